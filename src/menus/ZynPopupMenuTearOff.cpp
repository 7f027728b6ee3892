// The bar at the top of some menus, by which the user drags their items off into a toolbar.
#include "bars/ZynMiniFrameWnd.h"
#include "core/ZynCommonTools.h"
#include "core/ZynUILanguageManager.h"
#include "frames/ZynFrameSupport.h"
#include "frames/ZynLibraryFrame.h"
#include "menus/ZynPopupMenu.h"
#include "menus/ZynTearOffIds.h"

// The first call that succeeds creates the tip with its text as tool 1 over m_rectTearOff. Later
// calls only move that tool to where the rectangle lies now.
void CZynPopupMenu::UpdateTearOffTip()
{
    CString text;
    GetUILanguageManager()->LoadString(16028, text, u"Drag to make this menu float");
    if (!m_pTearOffTip) {
        m_pTearOffTip = new CToolTipCtrl;
        if (!m_pTearOffTip->Create(this)) {
            // The member is cleared as the control is deleted, so OnNotify, which tests the
            // pointer, meets null and the next call tries to create the tip again.
            delete std::exchange(m_pTearOffTip, nullptr);
            return;
        }
        m_pTearOffTip->Activate(TRUE);
        m_pTearOffTip->AddTool(this, text, m_rectTearOff, 1);
    } else {
        m_pTearOffTip->SetToolRect(this, 1, m_rectTearOff);
    }
}

BOOL CZynPopupMenu::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    const auto* header = reinterpret_cast<const NMHDR*>(lParam);
    if (m_pTearOffTip && header && header->hwndFrom == m_pTearOffTip->m_hWnd &&
        (header->code == UINT(TTN_SHOW) || header->code == UINT(TTN_POP))) {
        // The bar looks pressed for as long as its tip is on show: TTN_SHOW sets the flag and
        // TTN_POP takes it back.
        m_bTearOffPressed = header->code == UINT(TTN_SHOW);
        InvalidateRect(m_rectTearOff);
    }
    return CMiniFrameWnd::OnNotify(wParam, lParam, result);
}

void CZynPopupMenu::OnLButtonDown(UINT flags, CPoint point)
{
    if (m_rectTearOff.PtInRect(point) && !CZynToolBar::m_bCustomizeMode) {
        // A press alone tears nothing off. The capture lets OnMouseMove see the pointer leave
        // m_rectTearOff, and that is what starts the tear-off.
        m_bTearOffDrag = m_bTearOffPressed = TRUE;
        InvalidateRect(m_rectTearOff);
        SetCapture();
        return;
    }
    if (!m_bAnimationFinished) { // a quick hand doesn't wait until the menu has unfolded
        StopAnimation();
        CZynPopupMenuBar* bar = GetMenuBar();
        // A mouse message carries client coordinates of the window that receives it, so the point
        // is converted from the menu to its bar first.
        MapWindowPoints(bar, &point, 1);
        bar->SendMessage(WM_LBUTTONDOWN, flags, MAKELPARAM(point.x, point.y));
        return;
    }
    CMiniFrameWnd::OnLButtonDown(flags, point);
}

void CZynPopupMenu::OnLButtonUp(UINT flags, CPoint point)
{
    if (std::exchange(m_bTearOffDrag, FALSE)) {
        m_bTearOffPressed = FALSE;
        InvalidateRect(m_rectTearOff);
        ReleaseCapture();
        return;
    }
    CMiniFrameWnd::OnLButtonUp(flags, point);
}

void CZynPopupMenu::OnMouseMove(UINT flags, CPoint point)
{
    if (m_bTearOffDrag && GetCapture() == this) {
        if (!m_rectTearOff.PtInRect(point)) {
            // The drag is over and the capture released before TearOff runs, because there the
            // frame of the new bar takes up the same mouse press.
            m_bTearOffDrag = FALSE;
            ReleaseCapture();
            TearOff(point);
        }
        return;
    }
    StartScrolling(point);
    CMiniFrameWnd::OnMouseMove(flags, point);
}

BOOL CZynPopupMenu::OnSetCursor(CWnd* window, UINT hitTest, UINT message)
{
    CPoint point;
    GetCursorPos(&point);
    ScreenToClient(&point);
    if (m_rectTearOff.PtInRect(point)) {
        SetCursor(CZynCommonTools::GetSizeAllCursor(this));
        return TRUE;
    }
    return CMiniFrameWnd::OnSetCursor(window, hitTest, message);
}

// The tear-off id of the parent button serves as the id of the control bar, so tearing off the
// same menu again brings back the bar that exists instead of a second one. TRUE means that the bar
// is out; after FALSE a bar made here is destroyed again.
BOOL CZynPopupMenu::TearOff(CPoint point)
{
    CZynLibraryFrame* frame = GetLibraryFrame();
    if (!m_pParentButton || !m_pParentButton->GetTearOffId() || !frame)
        return FALSE;
    ClientToScreen(&point);
    const UINT id = m_pParentButton->GetTearOffId();
    auto* bar = DYNAMIC_DOWNCAST(CZynToolBar, frame->GetControlBar(id));
    const bool isNew = !bar;
    const BOOL wasVisible = bar && bar->IsVisible();
    if (isNew) {
        CString title = m_pParentButton->m_strText;
        title.Remove(u'&');
        bar = CreateTearOffBar(frame->GetFrameWnd(), id, title);
        if (!bar)
            return FALSE;
    }
    // The frame may refuse. Up to here an existing bar is untouched and a new one is not yet
    // registered, so only the new one has to be cleaned up.
    if (!frame->OnTearOffMenu(this, bar)) {
        if (isNew) {
            bar->DestroyWindow();
            delete bar;
        }
        return FALSE;
    }
    if (isNew)
        frame->GetFrameSupport()->AddTearOffBar(bar);
    bar->ShowControlBar(TRUE, FALSE, FALSE);
    bar->FloatControlBar(CRect(point, bar->CalcSize(FALSE)), ZYN_DOCK_UNKNOWN);
    frame->GetFrameWnd()->RecalcLayout();
    // The mouse, whose button is still down, carries the new bar on; the menu goes meanwhile.
    CZynMiniFrameWnd* miniFrame = bar->GetParentMiniFrame();
    // StartTearOff may end with the bar destroyed. The handle is kept so that the pointer is
    // merely compared and not followed; if they no longer belong together, nothing is left to
    // undo.
    const HWND hwndBar = bar->m_hWnd;
    if (!miniFrame || miniFrame->StartTearOff(this) || CWnd::FromHandlePermanent(hwndBar) != bar)
        return TRUE;
    // Given up. A bar that was there before only goes back to where it was not seen.
    if (isNew) {
        frame->GetFrameSupport()->RemoveTearOffBar(bar);
        bar->DestroyWindow();
        delete bar;
    } else {
        bar->ShowControlBar(wasVisible, FALSE, FALSE);
    }
    return FALSE;
}

CZynToolBar* CZynPopupMenu::CreateTearOffBar(CFrameWnd* frame, UINT id, LPCTSTR title)
{
    auto* bar = new CZynToolBar;
    if (!bar->Create(frame, WS_CHILD | WS_VISIBLE | CBRS_TOP, id)) {
        delete bar;
        return nullptr;
    }
    bar->SetWindowText(title);
    const int count = IsMenu(m_hMenu) ? ::GetMenuItemCount(m_hMenu) : 0;
    for (int i = 0; i < count; ++i) {
        const UINT item = GetMenuItemID(m_hMenu, i);
        CString text;
        CMenu::FromHandle(m_hMenu)->GetMenuString(UINT(i), text, MF_BYPOSITION);
        // The shortcut behind the tab is cut off: "Open\tCtrl+O" becomes "Open".
        if (int tab = text.Find(u'\t'); tab >= 0)
            text = text.Left(tab);
        if (item == 0) {
            // A separator at the very end of the menu is dropped, as nothing follows it in the
            // bar.
            if (i < count - 1)
                bar->InsertSeparator();
        } else if (item == CZynToolbarMenuButton::SubMenu) {
            const UINT tearOff = CZynTearOffIds::Parse(text);
            CZynToolbarMenuButton button(item, GetSubMenu(m_hMenu, i), -1, text);
            button.SetTearOffId(tearOff);
            bar->InsertButton(button);
        } else if (item < 0xF000 || item >= 0xF1F0) {
            // Ids from 0xF000 up to 0xF1EF get no button; 0xF1F0 gets one again.
            CZynToolbarButton button(item, CZynToolbarButton::ImageOfCommand, text);
            button.m_bText = button.GetImage() < 0;
            bar->InsertButton(button);
        }
    }
    bar->SetBarStyle(bar->GetBarStyle() | CBRS_TOOLTIPS | CBRS_FLYBY | CBRS_SIZE_DYNAMIC);
    bar->EnableDocking(CBRS_ALIGN_ANY);
    // The width is counted in columns: 40 items in 5 rows give 40 / 5 + 1 = 9 column widths. A row
    // count of 0 is taken as 1, so the division holds.
    if (GetMenuBar()->m_bPaletteMode)
        bar->CalcSize(bar->GetColumnWidth() * (count / std::max(GetMenuBar()->m_nPaletteRows, 1) + 1), FALSE);
    return bar;
}
