#include "controls/ZynMenuButton.h"

#include "app/ZynContextMenuManager.h"
#include "controls/MousePress.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "dialogs/ZynDlgPopupMenu.h"
#include "dialogs/ZynPopupDlg.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynGlyphImages.h"
#include "menus/ZynPopupMenu.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynMenuButton, CZynButton)

BEGIN_MESSAGE_MAP(CZynMenuButton, CZynButton)
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_LBUTTONDBLCLK()
ON_WM_KEYDOWN()
ON_WM_KILLFOCUS()
ON_WM_GETDLGCODE()
ON_WM_DESTROY()
END_MESSAGE_MAP()

BOOL CZynMenuButton::SetMenuResource(UINT menuId, int subMenu, BOOL split, BOOL libraryMenus)
{
    menu.DestroyMenu();
    menuHandle = nullptr;
    if (!menu.LoadMenu(menuId))
        return FALSE;
    menuHandle = subMenu < 0 ? menu.m_hMenu : ::GetSubMenu(menu.m_hMenu, subMenu);
    splitMode = split;
    useSystemTracking = !libraryMenus;
    return menuHandle != nullptr;
}

// --- Menu

UINT CZynMenuButton::TrackMenu(CPoint point)
{
    CZynContextMenuManager* manager = GetContextMenuManager();
    if (useSystemTracking || !manager)
        return UINT(::TrackPopupMenu(menuHandle, TPM_RETURNCMD | TPM_NONOTIFY, point.x, point.y, 0, m_hWnd, nullptr));
    if (manager->IsTracking())
        return 0;
    const HWND window = m_hWnd;
    BOOL& cues = SystemInfo().m_bShowKeyboardCues;
    const CZynValueScope underlined(cues, BOOL(cues || showMnemonics)); // as the button's own letter
    const UINT command = manager->TrackPopupMenu(menuHandle, point.x, point.y, this, rightAligned);
    if (::IsWindow(window))
        ::SetFocus(window);
    return command;
}

void CZynMenuButton::ShowPopupDialog(CPoint point)
{
    const HWND window = m_hWnd;
    CZynPopupMenu::CloseAllMenus(this);
    if (!::IsWindow(window))
        return;
    auto* popup = new CZynDlgPopupMenu(this, popupDialogClass, popupDialogTemplate);
    popup->m_bResizable = popupOption;
    popup->SetRightAlign(rightAligned);
    popupDialog = popup->GetDialog();
    if (auto* dialog = DYNAMIC_DOWNCAST(CZynPopupDlg, popupDialog))
        dialog->m_lUserValue = popupDialogUserValue;
    if (popupDialog)
        OnBeforeShowPopupDialog(popupDialog);
    if (stayPressed)
        pushed = hot = TRUE;
    menuOpen = TRUE;
    if (!popup->Create(this, point.x, point.y, nullptr) && ::IsWindow(window)) {
        popupDialog = nullptr;
        pushed = hot = menuOpen = FALSE;
    }
    if (::IsWindow(window))
        RedrawWindow();
}

void CZynMenuButton::ClosePopupDialog()
{
    CZynDialog* dialog = std::exchange(popupDialog, nullptr);
    if (dialog && dialog->m_hWnd)
        dialog->GetParent()->PostMessage(WM_CLOSE);
    pushed = hot = menuOpen = FALSE;
    RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW);
}

void CZynMenuButton::OnShowMenu()
{
    if (popupDialog) {
        ClosePopupDialog();
        return;
    }
    if ((!menuHandle && !popupDialogClass) || menuOpen)
        return;
    CRect rect;
    GetWindowRect(rect);
    const BOOL atRight = (openToRight || rightAligned) != CZynCommonTools::IsWindowRTL(this);
    const CPoint point(atRight ? rect.right : rect.left, openToRight ? rect.top : rect.bottom);
    if (popupDialogClass) {
        ShowPopupDialog(point);
        return;
    }
    if (stayPressed)
        pushed = hot = TRUE;
    menuOpen = TRUE;
    // Return comes here before any window procedure is at work that would take an exception.
    const HWND window = m_hWnd;
    RedrawWindow();
    if (!::IsWindow(window))
        return;

    const UINT command = TrackMenu(point);
    if (!::IsWindow(window))
        return;
    chosenCommand = command;
    if (command) {
        const HWND parent = ::GetParent(window);
        if (postCommand)
            ::PostMessageW(parent, WM_COMMAND, WPARAM(GetDlgCtrlID()), LPARAM(window));
        else
            ::SendMessageW(parent, WM_COMMAND, WPARAM(GetDlgCtrlID()), LPARAM(window));
        if (!::IsWindow(window))
            return;
    }
    pushed = hot = menuOpen = FALSE;
    RedrawWindow();
    if (::IsWindow(window))
        ReleaseMouseCapture();
}

void CZynMenuButton::OpenByUser()
{
    openedByUser = TRUE;
    OnShowMenu();
}

// --- Mouse and keyboard

void CZynMenuButton::OnLButtonDown(UINT flags, CPoint point)
{
    if (menuOpen) {
        if (popupDialog)
            ClosePopupDialog();
        else
            Default();
        return;
    }
    if (splitMode && !arrowRect.PtInRect(point)) {
        openedByUser = FALSE;
        chosenCommand = 0;
        CZynButton::OnLButtonDown(flags, point);
        return;
    }
    if (!TakeFocusByMouse(this))
        return;
    ReleaseMouseCapture(); // a drag from here into the menu chooses there
    OpenByUser();
}

void CZynMenuButton::OnLButtonUp(UINT flags, CPoint point)
{
    if (StaysDown()) {
        armed = FALSE;
        Default();
        ReleaseMouseCapture();
    } else if (!openedByUser) {
        CZynButton::OnLButtonUp(flags, point);
    }
}

void CZynMenuButton::OnLButtonDblClk(UINT flags, CPoint point)
{
    if (!splitMode || arrowRect.PtInRect(point)) { // the second press opens it again
        OnLButtonDown(flags, point);
        return;
    }
    if (!menuOpen)
        CZynButton::OnLButtonDblClk(flags, point);
}

void CZynMenuButton::OnKeyDown(UINT character, UINT repCnt, UINT flags)
{
    if (character == VK_DOWN || (character == VK_SPACE && !splitMode)) {
        OpenByUser();
        return;
    }
    if (character == VK_SPACE)
        chosenCommand = 0;
    CZynButton::OnKeyDown(character, repCnt, flags);
}

BOOL CZynMenuButton::PreTranslateMessage(MSG* msg)
{
    const BOOL isFree = !CZynPopupMenu::GetActiveMenu() || CZynCommonTools::IsInActivePopupMenu(this);
    if (msg->message == WM_KEYDOWN && msg->wParam == VK_RETURN && isFree) {
        if (!splitMode) {
            OpenByUser();
            return TRUE;
        }
        chosenCommand = 0;
    }
    return CZynButton::PreTranslateMessage(msg);
}

void CZynMenuButton::OnKillFocus(CWnd* newWnd)
{
    if (!StaysDown()) {
        CZynButton::OnKillFocus(newWnd);
        return;
    }
    Default();
    ReleaseMouseCapture();
    armed = FALSE;
}

void CZynMenuButton::OnDestroy()
{
    menu.DestroyMenu();
    menuHandle = nullptr;
    CZynButton::OnDestroy();
}

// --- Look

CSize CZynMenuButton::SizeToContent(BOOL calcOnly)
{
    CSize size = CZynButton::SizeToContent(TRUE);
    size.cx += CZynGlyphImages::GetSize().cx;
    if (!calcOnly && GetSafeHwnd())
        SetWindowPos(nullptr, 0, 0, size.cx, size.cy, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
    return size;
}

void CZynMenuButton::OnDrawContent(CDC* dc, CRect rect, UINT state)
{
    CZynValueScope glass(CZynGdiPainter::m_bAlphaCorrect, onGlass || CZynGdiPainter::m_bAlphaCorrect);
    CRect content = rect;
    content.right -= CZynCommonTools::ScaleByDpi(8, this) + CZynGlyphImages::GetSize().cx;
    CZynButton::OnDrawContent(dc, content, state);

    CRect arrow = rect;
    arrow.left = content.right;
    GetClientRect(arrowRect); // the whole height counts, to the edge
    arrowRect.left = arrow.left;
    OnDrawArrow(dc, arrow, state);
    if (!splitMode)
        return;
    CRect line = arrow;
    line.right = line.left + CZynCommonTools::ScaleByDpi(2, this);
    if (IsPressed() && noThemedTracking)
        line.OffsetRect(pressedOffset);
    CZynVisualManager& theme = *CZynVisualManager::GetInstance();
    if (onGlass) {
        const int inset = CZynCommonTools::ScaleByDpi(2, this);
        CZynGdiPainter(*dc).DrawLineAlpha(line.left, line.top + inset, line.left, line.bottom - inset,
                                          SystemInfo().m_clrBarDkShadow);
    } else if (IsThemed()) {
        theme.DrawMenuButtonSplit(dc, this, line);
    } else {
        theme.CZynVisualManager::DrawMenuButtonSplit(dc, this, line);
    }
}

void CZynMenuButton::OnDrawArrow(CDC* dc, CRect rect, UINT state)
{
    const COLORREF color = currentTextColor == NoColor ? SystemInfo().m_clrBtnText : currentTextColor;
    const int variant = state & ODS_DISABLED ? CZynGlyphImages::Gray : CZynGlyphImages::VariantForText(color);
    int glyph = openToRight ? CZynGlyphImages::Right : CZynGlyphImages::Down;
    if (IsThemed()) {
        CZynVisualManager& theme = *CZynVisualManager::GetInstance();
        glyph = openToRight ? theme.GetExpandArrowGlyph() : theme.GetDropArrowGlyph(FALSE);
    }
    CZynGlyphImages::DrawCentered(dc, glyph, rect, variant);
}

void CZynMenuButton::OnDrawBadge(CDC* dc, CRect rect, int number, COLORREF color)
{
    if (splitMode)
        CZynButton::OnDrawBadge(dc, rect, number, color);
}
