// The menus that the right mouse button opens, and that of the display modes.
#include "app/ZynContextMenuManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "frames/ZynMDIFrameWnd.h"
#include "frames/ZynMainClientAreaWnd.h"
#include "menus/ZynPopupMenu.h"
#include "resources/ribbon/Ids.h"
#include "ribbon/HostedWindows.h"
#include "ribbon/RibbonBarParts.h"
#include "ribbon/ZynRibbonCaptionMDITab.h"
#include "ribbon/ZynRibbonPaletteButton.h"
#include "ribbon/customize/ZynRibbonCustomize.h"

namespace
{

// The bar's own items. Others in its menus send their command to the frame.
enum MenuCommand : int {
    // AppendLabel gives this to headings, which are disabled; RunMenuCommand ignores it too.
    Label = -2,
    CustomizeQAT = -102,
    QATBelow = -103,
    QATAbove = -104,
    AddToQAT = -105,
    RemoveFromQAT = -106,
    Minimize = -107,
    Restore = -108,
    CustomizeRibbon = -109,
    ToggleQAT = -110,
    ToggleLabels = -111,
    ClassicRibbon = -202,
    SimplifiedRibbon = -203,
    FullScreen = -204,
    TabsOnly = -205,
    AlwaysShow = -206,
    // The offered command with index n gets -1000 - n, so the third one is -1002. New items of the
    // bar's own must stay above -1000, or they would be taken for toolbar commands.
    FirstQATCommand = -1000, // downwards, one for each command that the toolbar may have
};

void AppendLabel(CMenu& menu, UINT text)
{
    // A heading starts a new group, but the first group needs no line above it.
    if (menu.GetMenuItemCount())
        menu.AppendMenu(MF_SEPARATOR);
    menu.AppendMenu(MF_STRING | MF_DISABLED, UINT_PTR(UINT(Label)), LoadRibbonText(text));
}

void Append(CMenu& menu, int command, const CString& text, BOOL checked = FALSE, BOOL enabled = TRUE)
{
    // The negative number goes through UINT so that it fills only 32 bits: -105 becomes
    // 0xFFFFFF97, and the cast to int in Track turns it back into -105.
    menu.AppendMenu(MF_STRING | (checked ? MF_CHECKED : MF_UNCHECKED) | (enabled ? MF_ENABLED : MF_GRAYED),
                    UINT_PTR(UINT(command)), text);
}

void Append(CMenu& menu, int command, UINT text, BOOL checked = FALSE, BOOL enabled = TRUE)
{
    Append(menu, command, LoadRibbonText(text), checked, enabled);
}

void AppendSeparator(CMenu& menu)
{
    // On an empty menu or right after a separator nothing is added, so callers can start a group
    // without knowing what came before.
    int count = int(menu.GetMenuItemCount());
    if (count && !(menu.GetMenuState(UINT(count - 1), MF_BYPOSITION) & MF_SEPARATOR))
        menu.AppendMenu(MF_SEPARATOR);
}

void RemoveLastSeparator(CMenu& menu)
{
    // A separator stays at the end when the group that should follow it turns out empty, as when
    // the ribbon can be neither customized nor minimized.
    int last = int(menu.GetMenuItemCount()) - 1;
    if (last >= 0 && (menu.GetMenuState(UINT(last), MF_BYPOSITION) & MF_SEPARATOR))
        menu.DeleteMenu(UINT(last), MF_BYPOSITION);
}

// A popup in which the menu opens stays.
int Track(CZynContextMenuManager& menus, CMenu& menu, int x, int y, CWnd* window, BOOL inPopup)
{
    // An outer call may have set the flag already, so it is only ever raised here; the scope puts
    // the old value back on return.
    CZynValueScope<BOOL> keep(menus.m_bKeepActivePopup, inPopup || menus.m_bKeepActivePopup);
    // The handle is kept, not the object, because the popup may be destroyed while the menu is
    // open.
    const HWND popup = inPopup ? AfxGetSafeHwnd(CZynPopupMenu::GetActiveMenu()) : nullptr;
    const int command = int(menus.TrackPopupMenu(menu, x, y, window));
    // FromHandlePermanent gives null for a window that is gone, and for the null handle used
    // outside popups; then the active menu is left as it is.
    if (auto* open = DYNAMIC_DOWNCAST(CZynPopupMenu, CWnd::FromHandlePermanent(popup)))
        CZynPopupMenu::SetActiveMenu(open);
    return command;
}

// On it, or in one of its fields; null: the focus is elsewhere.
CZynRibbonBar* GetBarWithFocus()
{
    CWnd* focus = CWnd::GetFocus();
    auto* bar = DYNAMIC_DOWNCAST(CZynRibbonBar, focus);
    // With no focus at all the null bar is returned at once, so GetParent is called only on a real
    // window.
    return bar || !focus ? bar : DYNAMIC_DOWNCAST(CZynRibbonBar, focus->GetParent());
}

// OnShowRibbonContextMenu lets the frame fill a gallery's menu first and leaves out the items for
// the toolbar's place and for minimizing. Null counts as no gallery.
BOOL IsGallery(const CZynBaseRibbonElement* element)
{
    return element && (element->IsKindOf(RUNTIME_CLASS(CZynRibbonPaletteIcon)) ||
                       element->IsKindOf(RUNTIME_CLASS(CZynRibbonPaletteButton)));
}

}

BOOL CZynRibbonBar::OnShowControlBarMenu(CWnd* frame, CPoint point)
{
    // In a dialog the base class decides. From here on every path returns TRUE, even where no menu
    // is shown.
    if (m_bInDialog || m_bInDialogBar)
        return CZynControlBar::OnShowControlBarMenu(frame, point);
    if (IsAutoHideCollapsed())
        return TRUE;
    CZynWindowGuard window(this);
    // Windows reports (-1, -1) when the menu is asked for by keyboard. It then opens at the top
    // left corner of the focused element, and without such an element it doesn't open.
    if (point == CPoint(-1, -1)) {
        CZynBaseRibbonElement* focused = GetFocused();
        if (!focused)
            return TRUE;
        CPoint corner = focused->GetRect().TopLeft();
        ClientToScreen(&corner);
        OnShowRibbonContextMenu(this, corner.x, corner.y, focused);
        // The chosen command may have destroyed the bar, so GetFrame is called only after the
        // check.
        if (window.IsAlive() && GetFrame())
            GetFrame()->SetFocus();
        return TRUE;
    }
    HideKeyTips(TRUE);
    ribbon::GiveFocusBack(GetBarWithFocus()); // the menu has the keys
    // Moving the focus runs other windows' handlers, which may destroy the bar.
    if (!window.IsAlive())
        return TRUE;
    CPoint client = point;
    ScreenToClient(&client);
    CZynBaseRibbonElement* element = HitTest(client, FALSE, TRUE);
    // A document's tab in the caption gets the menu of the MDI frame, not that of the ribbon.
    if (auto* documents = DYNAMIC_DOWNCAST(CZynMDIFrameWnd, GetFrame());
        documents && DYNAMIC_DOWNCAST(CZynRibbonCaptionMDITab, element)) {
        HideToolTip();
        documents->OnShowMDITabContextMenu(point, DWORD(documents->GetClientArea().GetTabGroupMenuFlags()), FALSE);
        return TRUE;
    }
    if (element && element->IsCaptionButton())
        return TRUE;
    // Only the bare caption opens the system menu. An element that lies in the caption still gets
    // the ribbon's menu.
    if (!element && m_rectCaption.PtInRect(client))
        ShowSystemMenu(point);
    else if (!IsFrameCaptionBar())
        OnShowRibbonContextMenu(this, point.x, point.y, element);
    return TRUE;
}

BOOL CZynRibbonBar::OnShowQATCustomizeMenu(CWnd* window, int x, int y, CZynBaseRibbonElement* element)
{
    // The flag holds for this one menu. It makes OnShowRibbonContextMenu list the toolbar's
    // default commands and use the shorter texts.
    CZynValueScope<BOOL> mode(m_bQATMenuMode, TRUE);
    return OnShowRibbonContextMenu(window, x, y, element);
}

// Builds the menu, tracks it and runs the choice. FALSE means that no menu was opened; TRUE means
// that one was, even if nothing was chosen or the bar was destroyed meanwhile.
BOOL CZynRibbonBar::OnShowRibbonContextMenu(CWnd* window, int x, int y, CZynBaseRibbonElement* element)
{
    HideKeyTips(TRUE);
    StopRepeating();
    CZynContextMenuManager* menus = GetContextMenuManager();
    if (!menus || m_bInDialog || m_bInDialogBar || m_bBackstageMode)
        return FALSE;

    CPoint point(x, y);
    ScreenToClient(&point);
    // The toolbar's own menu counts as opened on the toolbar wherever the point lies. This decides
    // only whether the item for the labels is offered.
    BOOL onToolbar = m_bQATMenuMode || m_pQAT->GetRect().PtInRect(point);
    BOOL gallery = IsGallery(element);
    CZynWindowGuard bar(this); // the program changes the menu, or more
    // Turns null when the element is deleted. Once program code or the menu has run, go by this
    // and not by the plain pointer.
    const WeakRef<CZynBaseRibbonElement> target(element);
    CMenu menu;
    menu.CreatePopupMenu();
    // The position in this list is what the menu number encodes, so commands that are skipped
    // below must not be added.
    std::vector<UINT> offered;
    if (m_bQATMenuMode) {
        AppendLabel(menu, IDS_ZYN_CUSTOMIZE_QAT);
        const CZynRibbonQATDefaultState& state = m_pQAT->m_defaultState;
        for (INT_PTR i = 0; i < state.m_arCommands.GetSize(); ++i) {
            UINT id = state.m_arCommands[i];
            CZynBaseRibbonElement* command = id ? FindByID(id, FALSE, TRUE) : nullptr;
            if (!command || command->IsHiddenByCustomization())
                continue;
            CString name = command->GetText();
            if (name.IsEmpty()) { // as of a field without a label
                command->UpdateTooltipInfo();
                name = command->m_strToolTip;
            }
            BOOL held = m_pQAT->HasCommand(id);
            // The number is taken before the push: with two commands listed, this one gets -1002
            // and lands at index 2. A held command is checked and stays enabled even if it
            // couldn't be added, since choosing it removes it.
            Append(menu, FirstQATCommand - int(offered.size()), name, held, !held || command->CanBeAddedToQAT());
            offered.push_back(id);
        }
    } else if (element && m_pQAT->GetCount() > 0) {
        // A button on the toolbar can only be removed, and one that can't be removed gets no item
        // in its place.
        if (m_pQAT->Find(element) && !element->IsQATCustomizeButton()) {
            if (element->CanBeRemovedFromQAT())
                Append(menu, RemoveFromQAT, IDS_ZYN_QAT_REMOVE);
        } else if (element->GetParentPanel() || element->IsInsideCategory()) {
            // The frame can refuse the menu. Its handler is program code, so the bar and the
            // element are checked again before they are used.
            if (gallery && (!OnBeforeShowPaletteContextMenu(element, menu) || !bar.IsAlive() || !target))
                return FALSE;
            AppendSeparator(menu);
            // A command that the toolbar already holds shows the item grayed instead of leaving it
            // out.
            BOOL possible = element->CanBeAddedToQAT() && !m_pQAT->HasCommand(element->GetQATCommandID());
            Append(menu, AddToQAT, gallery ? IDS_ZYN_QAT_ADD_GALLERY : IDS_ZYN_QAT_ADD, FALSE, possible);
        }
    }
    if (!gallery) {
        AppendSeparator(menu);
        if (m_pQAT->GetCount() > 0) {
            if (m_bQATVisible)
                Append(menu, CustomizeQAT, m_bQATMenuMode ? IDS_ZYN_QAT_MORE : IDS_ZYN_QAT_CUSTOMIZE_LONG);
            // Of the edit flags, 4 allows moving the toolbar, 1 hiding it and 2 switching its
            // labels. Moving also needs a visible toolbar and a bar that replaces the frame's
            // caption.
            if ((m_nQATEditFlags & 4) && m_bReplaceFrameCaption && m_bQATVisible) {
                if (m_bQATOnTop)
                    Append(menu, QATBelow, m_bQATMenuMode ? IDS_ZYN_QAT_BELOW_SHORT : IDS_ZYN_QAT_BELOW);
                else
                    Append(menu, QATAbove, m_bQATMenuMode ? IDS_ZYN_QAT_ABOVE_SHORT : IDS_ZYN_QAT_ABOVE);
            }
            if (m_nQATEditFlags & 1)
                Append(menu, ToggleQAT, m_bQATVisible ? IDS_ZYN_QAT_HIDE : IDS_ZYN_QAT_SHOW);
            if ((m_nQATEditFlags & 2) && m_bQATVisible && onToolbar)
                Append(menu, ToggleLabels, m_bQATLabels ? IDS_ZYN_QAT_HIDE_LABELS : IDS_ZYN_QAT_SHOW_LABELS);
            AppendSeparator(menu);
        }
        if (!m_bQATMenuMode && m_bCustomization)
            Append(menu, CustomizeRibbon, IDS_ZYN_CUSTOMIZE_RIBBON);
        // The text is the same in both states. A minimized ribbon shows it checked and sends
        // Restore, otherwise it is unchecked and sends Minimize.
        if (CanMinimize() && !m_bAutoHideMode && (m_pActiveCategory || m_bPrintPreviewMode)) {
            BOOL minimized = m_nRibbonState == StateMinimized;
            Append(menu, minimized ? Restore : Minimize, IDS_ZYN_MINIMIZE_RIBBON, minimized);
        }
    }
    OnBeforeShowContextMenu(menu);
    // Done after the program's changes, so that a menu with nothing but a separator counts as
    // empty below.
    RemoveLastSeparator(menu);
    if (!menu.GetMenuItemCount())
        return FALSE;

    if (!bar.IsAlive() || (element && !target))
        return FALSE;
    // Marks the element that the menu belongs to; the mark is taken off again after tracking, if
    // the element still exists.
    if (element) {
        element->m_bHighlighted = TRUE;
        element->Redraw();
    }
    const BOOL inPopup = window != this; // which stays until something is chosen
    const int command = Track(*menus, menu, x, y, window, inPopup);
    if (!bar.IsAlive())
        return TRUE;
    if (target) {
        target->m_bHighlighted = target->m_bDroppedDown = target->m_bPressed = FALSE;
        target->Redraw();
    }
    if (command)
        m_arrangement.Change();
    // Undoes the numbering: -1002 gives index 2, while AddToQAT, -105, gives -895 and goes to
    // RunMenuCommand. A cancelled menu gives 0 and does nothing.
    int index = FirstQATCommand - command;
    if (command < 0 && index >= 0 && index < int(offered.size())) {
        // Looked up again by its id, because the menu ran messages since the list was made.
        // Whether it is removed or added depends on what the toolbar holds now.
        CZynBaseRibbonElement* original = FindByID(offered[size_t(index)], FALSE, TRUE);
        ReleaseElements();
        if (original && m_pQAT->HasCommand(original->GetID()))
            m_pQAT->RemoveCommand(original);
        else if (original)
            m_pQAT->AddCommand(original);
        RefreshAfterQATChange(TRUE);
    } else if (command) {
        RunMenuCommand(window, command, target);
    }
    // Track kept the popup open, so it is closed once something was chosen. Nothing of the bar is
    // used from here on, as the command may have destroyed it.
    if (command && inPopup)
        CZynPopupMenu::CloseAllMenus();
    return TRUE;
}

// Cases that change the toolbar break and end in RefreshAfterQATChange; the others return, since
// they leave the toolbar as it is.
void CZynRibbonBar::RunMenuCommand(CWnd* window, int command, CZynBaseRibbonElement* element)
{
    switch (command) {
    case Label: return;
    case ToggleLabels: m_bQATLabels = !m_bQATLabels; break;
    case ToggleQAT: m_bQATVisible = !m_bQATVisible; break;
    case QATAbove: m_bQATOnTop = TRUE; break;
    case QATBelow: m_bQATOnTop = FALSE; break;
    case RemoveFromQAT:
        ReleaseElements(); // it may be the one that goes
        if (element)
            m_pQAT->RemoveCommand(element);
        break;
    case AddToQAT:
        if (!element)
            return;
        if (CZynBaseRibbonElement* original = element->GetOriginal()) // menus show copies
            element = original;
        // A command added to a hidden toolbar would not be seen, so the toolbar is shown, provided
        // that users may hide it again.
        if (element->AddToQAT(m_pQAT.get()) && (m_nQATEditFlags & 1))
            m_bQATVisible = TRUE;
        break;
    case Minimize:
    case Restore: SetMinimized(command == Minimize); return;
    case CustomizeQAT:
    case CustomizeRibbon:
        CZynPopupMenu::CloseAllMenus();
        if (CFrameWnd* frame = GetFrame()) {
            const CZynWindowGuard bar(this);
            // A nonzero answer means that the program has dealt with it, and the built-in dialog
            // stays away. The message carries 1 for the ribbon and 0 for the toolbar, while the
            // dialog's last argument is the other way round.
            if (!frame->SendMessage(ZYLM_ON_RIBBON_CUSTOMIZE, command == CustomizeRibbon, LPARAM(this)) &&
                bar.IsAlive())
                CZynRibbonCustomize(frame, this, command == CustomizeQAT).DoModal();
        }
        return;
    default:
        // Posted, so the frame handles it after the menu code has returned.
        if (CFrameWnd* frame = GetFrame())
            frame->PostMessage(WM_COMMAND, UINT(command));
        return;
    }
    RefreshAfterQATChange(TRUE);
}

void CZynRibbonBar::RefreshAfterQATChange(BOOL redrawChildren)
{
    if (!GetSafeHwnd())
        return;
    // The height before the change. The frame's children are redrawn only if the caller wants it
    // and the newly calculated height differs from this one.
    int height = m_nBarHeight;
    m_bFullRedraw = TRUE;
    RecalcFrameLayout(redrawChildren && CalcFixedLayout(FALSE, TRUE).cy != height);
    // The frame's layout runs foreign handlers, so the window is checked again.
    if (GetSafeHwnd())
        AdjustLayout();
}

BOOL CZynRibbonBar::OnShowDisplayOptionsMenu(CWnd* window, int x, int y, CZynBaseRibbonElement*)
{
    HideKeyTips(TRUE);
    CZynContextMenuManager* menus = GetContextMenuManager();
    if (!menus || m_bInDialog || m_bInDialogBar || m_bBackstageMode)
        return FALSE;
    CMenu menu;
    menu.CreatePopupMenu();
    if (m_nDisplayOptions & 1) {
        AppendLabel(menu, IDS_ZYN_RIBBON_LAYOUT);
        Append(menu, ClassicRibbon, IDS_ZYN_CLASSIC_RIBBON, !m_bSimplifiedMode);
        Append(menu, SimplifiedRibbon, IDS_ZYN_SIMPLIFIED_RIBBON, m_bSimplifiedMode);
    }
    // The same three conditions that SetAutoHideMode tests, so the item isn't offered where the
    // mode would be refused.
    BOOL canHide = m_bAutoHideEnabled && !m_bVMDrawsCaption && m_bReplaceFrameCaption;
    if ((m_nDisplayOptions & 2) && (canHide || CanMinimize())) {
        AppendLabel(menu, IDS_ZYN_SHOW_RIBBON);
        if (canHide)
            Append(menu, FullScreen, IDS_ZYN_FULL_SCREEN, m_bAutoHideMode);
        // The checks exclude one another: auto-hide mode comes first, and outside it IsMinimized
        // decides between this item and the next.
        if (CanMinimize())
            Append(menu, TabsOnly, IDS_ZYN_TABS_ONLY, !m_bAutoHideMode && IsMinimized());
        Append(menu, AlwaysShow, IDS_ZYN_ALWAYS_SHOW, !m_bAutoHideMode && !IsMinimized());
    }
    OnBeforeShowDisplayOptionsMenu(menu);
    if (!menu.GetMenuItemCount())
        return FALSE;

    CZynWindowGuard bar(this);
    int command = int(menus->TrackPopupMenu(menu, x, y, window));
    if (!bar.IsAlive())
        return TRUE;
    switch (command) {
    // Zero is a menu closed without a choice.
    case 0:
    case Label: break;
    case ClassicRibbon:
    case SimplifiedRibbon: SetSimplifiedMode(command == SimplifiedRibbon); break;
    case FullScreen:
        if (!m_bAutoHideMode) {
            HideKeyTipsAndToolTip();
            SetAutoHideMode(TRUE);
        }
        break;
    case TabsOnly:
    case AlwaysShow:
        // Auto-hide mode has to end first, because ToggleMinimize does nothing while it is on.
        // From full screen to tabs only, the mode goes off, IsMinimized is still FALSE, and the
        // ribbon is then minimized.
        if (m_bAutoHideMode)
            SetAutoHideMode(FALSE);
        if (bar.IsAlive() && IsMinimized() != (command == TabsOnly))
            ToggleMinimize();
        break;
    // Items that the program added are sent on to the frame.
    default: RunMenuCommand(window, command, nullptr);
    }
    return TRUE;
}

BOOL CZynRibbonBar::OnBeforeShowPaletteContextMenu(const CZynBaseRibbonElement* element, CMenu& menu)
{
    CFrameWnd* frame = GetFrame();
    // TRUE lets the menu go on. The frame refuses by a nonzero answer; without a frame nobody can
    // refuse.
    return !frame ||
           !frame->SendMessage(ZYLM_ON_BEFORE_SHOW_PALETTE_CONTEXTMENU, WPARAM(menu.m_hMenu), LPARAM(element));
}

BOOL CZynRibbonBar::OnShowEditContextMenu(CWnd* edit, int x, int y)
{
    CZynContextMenuManager* menus = GetContextMenuManager();
    if (!menus || !edit->GetSafeHwnd())
        return FALSE;
    // DrawMenuItemImage repeats these numbers to find the images, so change them in both places.
    enum { Cut = -10002, Copy = -10003, Paste = -10004, SelectAll = -10005 };
    DWORD start = 0, end = 0;
    // The positions come through the pointers because the message's return value has only 16 bits
    // for each. Equal positions mean a caret without a selection.
    edit->SendMessage(EM_GETSEL, WPARAM(&start), LPARAM(&end));
    BOOL readOnly = (edit->GetStyle() & ES_READONLY) != 0, selected = start != end;
    CMenu menu;
    menu.CreatePopupMenu();
    const auto append = [&menu](int item, UINT command, LPCTSTR usual, BOOL enabled) {
        const CString text = CZynCommonTools::LoadTooltipText(command); // as the program calls it
        Append(menu, item, text.IsEmpty() ? CString(usual) : text, FALSE, enabled);
    };
    append(Cut, ID_EDIT_CUT, u"Cu&t", selected && !readOnly);
    append(Copy, ID_EDIT_COPY, u"&Copy", selected);
    append(Paste, ID_EDIT_PASTE, u"&Paste", !readOnly && ::IsClipboardFormatAvailable(CF_UNICODETEXT));
    menu.AppendMenu(MF_SEPARATOR);
    append(SelectAll, ID_EDIT_SELECT_ALL, u"Select &All", edit->GetWindowTextLength() > 0);

    CZynWindowGuard window(edit);
    CZynValueScope<BOOL> shown(m_bEditMenuShown, TRUE);
    // A field whose parent isn't the bar is taken to be in a popup, which then stays open under
    // the menu.
    const int command = Track(*menus, menu, x, y, edit, edit->GetParent() != this);
    if (!window.IsAlive())
        return TRUE;
    switch (command) {
    // Cut and Paste change the text and are posted, so they take effect after this method has
    // returned. Copy and SelectAll run at once.
    case Cut: edit->PostMessage(WM_CUT); break;
    case Copy: edit->SendMessage(WM_COPY); break;
    case Paste: edit->PostMessage(WM_PASTE); break;
    case SelectAll: edit->SendMessage(EM_SETSEL, 0, -1); break;
    }
    return TRUE;
}

BOOL CZynRibbonBar::DrawMenuItemImage(CDC* dc, UINT id, CRect rect, BOOL disabled, BOOL checked)
{
    constexpr struct {
        int item;
        UINT command;
    } edits[] = {{-10002, ID_EDIT_CUT}, {-10003, ID_EDIT_COPY}, {-10004, ID_EDIT_PASTE}, {-10005, ID_EDIT_SELECT_ALL}};
    // Turns the field menu's numbers into the usual edit commands, whose ribbon button then lends
    // its image.
    for (const auto& edit : edits)
        if (int(id) == edit.item)
            id = edit.command;
    // The bar's own items are no commands, though the button of a group may have the same number.
    CZynBaseRibbonElement* element = int(id) > 0 ? FindByID(id, FALSE, TRUE) : nullptr;
    if (!element)
        return FALSE;
    CSize size = element->GetImageSize(TRUE);
    // An image larger than its place is refused, except in simplified mode, where it may stick
    // out.
    if (size.cx <= 0 || size.cy <= 0 || (!m_bSimplifiedMode && (size.cx > rect.Width() || size.cy > rect.Height())))
        return FALSE;
    // The element is drawn in the state of the menu item, without highlight, and gets its own
    // state back when the scopes end.
    CZynValueScope<BOOL> disabledState(element->m_bDisabled, disabled), checkedState(element->m_bChecked, checked);
    CZynValueScope<BOOL> cold(element->m_bHighlighted, FALSE);
    // Centered: an image 16 wide in a place of 22 starts 3 from the left.
    CPoint corner(rect.left + (rect.Width() - size.cx) / 2, rect.top + (rect.Height() - size.cy) / 2);
    element->DrawImage(dc, TRUE, CRect(corner, size));
    return TRUE;
}
