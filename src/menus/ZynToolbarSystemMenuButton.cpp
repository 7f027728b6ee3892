/*
 * Draws a window's caption buttons and its system menu icon as toolbar buttons, sized by the
 * system's menu button metrics. For the icon's popup, CreateMenu first brings the system menu in
 * line with the active document frame and then copies its checks and grey states to the new menu;
 * OnAfterCreatePopupMenu directs the choice to that frame. The frame is looked up anew from
 * m_pWndParent each time and may be missing. Menu and icon handles are only held, not destroyed
 * here.
 */
#include "menus/ZynToolbarSystemMenuButton.h"

#include <algorithm>

#include "bars/toolbars/ZynToolBar.h"
#include "core/TranslatedText.h"
#include "core/ZynAccessible.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "frames/ZynLibraryFrame.h"
#include "menus/ZynPopupMenu.h"
#include "resources/menus/Ids.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynToolbarMenuButtonsButton, CZynToolbarButton, VERSIONABLE_SCHEMA | 1)
IMPLEMENT_SERIAL(CZynToolbarSystemMenuButton, CZynToolbarMenuButton, VERSIONABLE_SCHEMA | 1)

namespace
{
CSize GetMenuButtonMetrics(const CWnd* window)
{
    return CSize(CZynCommonTools::GetSystemMetricsForWindow(window, SM_CXMENUSIZE),
                 CZynCommonTools::GetSystemMetricsForWindow(window, SM_CYMENUSIZE));
}

}

// --- The caption buttons

CSize CZynToolbarMenuButtonsButton::OnCalculateSize(CDC*, const CSize&, BOOL horz)
{
    m_bHorz = horz;
    // The default size is ignored, so these buttons don't grow with the toolbar row.
    return GetMenuButtonMetrics(m_pWndParent);
}

void CZynToolbarMenuButtonsButton::OnDraw(CDC* dc, const CRect& rect, CZynImageStrip*, BOOL, BOOL, BOOL highlight, BOOL,
                                          BOOL)
{
    // The theme knows the states of owner-drawn items.
    UINT state = 0;
    if (IsPressed())
        state |= ODS_SELECTED;
    if (IsDisabled())
        state |= ODS_DISABLED;
    Theme().DrawMenuBarSystemButton(dc, rect, m_nID, state, highlight);
}

BOOL CZynToolbarMenuButtonsButton::FillAccessibilityData(CWnd* window, CZynAccessibilityData& data)
{
    if (!CZynToolbarButton::FillAccessibilityData(window, data))
        return FALSE;
    // The button's command is itself a system command. For any other id the name set by the base
    // class stays.
    switch (m_nID) {
    case SC_MINIMIZE: data.m_strName = LoadTranslatedText(IDS_ZYN_MINIMIZE); break;
    case SC_MAXIMIZE: data.m_strName = LoadTranslatedText(IDS_ZYN_MAXIMIZE); break;
    case SC_RESTORE: data.m_strName = LoadTranslatedText(IDS_ZYN_RESTORE); break;
    case SC_CLOSE: data.m_strName = LoadTranslatedText(IDS_ZYN_PANE_CLOSE); break;
    }
    return TRUE;
}

// --- The icon with the system menu

CZynToolbarSystemMenuButton::CZynToolbarSystemMenuButton(HMENU systemMenu, HICON icon)
    : m_hIcon(icon ? icon : SystemInfo().m_hApplicationIcon), m_hSystemMenu(systemMenu)
{
    // The base class builds its menu from the handle now. States that change later are picked up
    // in CreateMenu, which is why the handle is kept as well.
    CZynToolbarMenuButton::CreateFromMenu(systemMenu);
}

BOOL CZynToolbarSystemMenuButton::CanClose(HMENU systemMenu)
{
    // A menu without a Close item gives -1, which counts as not closable.
    const UINT state = ::GetMenuState(systemMenu, SC_CLOSE, MF_BYCOMMAND);
    return state != UINT(-1) && !(state & (MF_GRAYED | MF_DISABLED));
}

void CZynToolbarSystemMenuButton::CopyFrom(const CZynToolbarButton& other)
{
    CZynToolbarMenuButton::CopyFrom(other);
    // Another kind of button has neither field, and then the present values stay. The handles are
    // shared by both buttons, not duplicated.
    if (auto* source = DYNAMIC_DOWNCAST(CZynToolbarSystemMenuButton, &other)) {
        m_hIcon = source->m_hIcon;
        m_hSystemMenu = source->m_hSystemMenu;
    }
}

CFrameWnd* CZynToolbarSystemMenuButton::GetDocumentFrame() const
{
    // Null when the toolbar isn't within a library frame, or when no document is active.
    CZynLibraryFrame* frame = CZynLibraryFrame::Around(m_pWndParent);
    return frame ? frame->GetActiveMDIChild() : nullptr;
}

CSize CZynToolbarSystemMenuButton::OnCalculateSize(CDC*, const CSize& defaultSize, BOOL horz)
{
    m_bHorz = horz;
    // Only the width comes from the system; the height is that of the row, and OnDraw centres the
    // icon in it.
    return CSize(GetMenuButtonMetrics(m_pWndParent).cx, defaultSize.cy);
}

void CZynToolbarSystemMenuButton::OnDraw(CDC* dc, const CRect& rect, CZynImageStrip*, BOOL, BOOL, BOOL, BOOL, BOOL)
{
    if (!m_hIcon)
        return;
    const CSize room = GetMenuButtonMetrics(m_pWndParent);
    // The small icon size, cut to the room of a menu button: 16 stays 16 in a room of 20 and
    // shrinks to 14 in a room of 14. In a row 24 high, an icon of 16 then starts 4 below the top.
    const CSize size(std::min<int>(room.cx, CZynCommonTools::GetSystemMetricsForWindow(m_pWndParent, SM_CXSMICON)),
                     std::min<int>(room.cy, CZynCommonTools::GetSystemMetricsForWindow(m_pWndParent, SM_CYSMICON)));
    ::DrawIconEx(dc->m_hDC, rect.left, rect.top + std::max<int>(0, (rect.Height() - size.cy) / 2), m_hIcon, size.cx,
                 size.cy, 0, nullptr, CZynCommonTools::GetDrawIconFlags(m_pWndParent));
}

HMENU CZynToolbarSystemMenuButton::CreateMenu() const
{
    // What the system does when it opens the menu itself
    if (const CFrameWnd* document = GetDocumentFrame()) {
        const DWORD style = document->GetStyle();
        auto enable = [this](UINT command, DWORD on) {
            ::EnableMenuItem(m_hSystemMenu, command, MF_BYCOMMAND | (on ? MF_ENABLED : MF_GRAYED));
        };
        // A maximised document gets Restore enabled and Move, Size and Maximize greyed; in the
        // normal state it is the other way round. Minimize depends on the window having that
        // button, and Close isn't touched.
        enable(SC_RESTORE, style & (WS_MAXIMIZE | WS_MINIMIZE));
        enable(SC_MOVE, !(style & WS_MAXIMIZE));
        enable(SC_SIZE, !(style & WS_MAXIMIZE));
        enable(SC_MINIMIZE, style & WS_MINIMIZEBOX);
        enable(SC_MAXIMIZE, !(style & WS_MAXIMIZE));
    }
    // Comes after the update above, as the loop below reads the states from m_hSystemMenu. If no
    // menu was made, the count is 0 and the loop doesn't run.
    HMENU menu = CZynToolbarMenuButton::CreateMenu();
    for (int i = 0, count = menu ? ::GetMenuItemCount(m_hSystemMenu) : 0; i < count; i++) {
        // Read by position but written by command, so the items of the two menus needn't stand in
        // the same places.
        const UINT id = ::GetMenuItemID(m_hSystemMenu, i);
        const UINT state = ::GetMenuState(m_hSystemMenu, UINT(i), MF_BYPOSITION);
        // Separators have the id 0 and submenus no command of their own, so neither could be found
        // by command.
        if (id == 0 || id == SubMenu)
            continue;
        ::CheckMenuItem(menu, id, MF_BYCOMMAND | (state & MF_CHECKED));
        ::EnableMenuItem(menu, id, MF_BYCOMMAND | (state & (MF_DISABLED | MF_GRAYED)));
    }
    return menu;
}

// What is chosen goes to the document's window, not to the frame.
void CZynToolbarSystemMenuButton::OnAfterCreatePopupMenu()
{
    // Without a document the popup keeps its usual target.
    if (CFrameWnd* document = GetDocumentFrame(); document && m_pPopupMenu)
        m_pPopupMenu->SetMessageWnd(document);
}

void CZynToolbarSystemMenuButton::OnDblClk(CWnd*)
{
    // While toolbars are customised, a double click must not close a document.
    if (CZynToolBar::m_bCustomizeMode)
        return;
    CFrameWnd* document = GetDocumentFrame();
    OnCancelMode();
    // Asks the document's own menu, not the held handle, whether it can be closed at this moment.
    const CMenu* menu = document ? document->GetSystemMenu(FALSE) : nullptr;
    if (menu && CanClose(menu->m_hMenu))
        document->SendMessage(WM_SYSCOMMAND, SC_CLOSE); // which may take this button away
}

void CZynToolbarSystemMenuButton::OnCancelMode()
{
    CZynToolbarMenuButton::OnCancelMode();
    // The button would otherwise go on looking pressed after the menu is gone.
    m_nStyle &= ~UINT(Pressed);
}

BOOL CZynToolbarSystemMenuButton::FillAccessibilityData(CWnd* window, CZynAccessibilityData& data)
{
    if (!CZynToolbarMenuButton::FillAccessibilityData(window, data))
        return FALSE;
    // Set after the base class has filled in the data, so that this name replaces the one given
    // there.
    data.m_strName = LoadTranslatedText(IDS_ZYN_DOCUMENT_WINDOW);
    return TRUE;
}
