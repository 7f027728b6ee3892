/*
 * Wraps a frame, scrolling and input handling around the bar in m_wndRibbonBar, which holds the
 * elements. Keys and wheel turns are offered to that bar first, and the base popup gets them only
 * if the bar did not use them and the window still exists. Such input can close the popup, so both
 * handlers hold a KeepAlive and look at m_hWnd before they go on. Sizes come from the base class,
 * with a second layout pass for a gallery that overflows.
 */
#include "ribbon/ZynRibbonPanelMenu.h"

#include "core/KeyAsShown.h"
#include "core/ZynValueScope.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonPaletteButton.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonPanelMenu, CZynPopupMenu)

BEGIN_MESSAGE_MAP(CZynRibbonPanelMenu, CZynPopupMenu)
ON_WM_KEYDOWN()
ON_WM_MOUSEWHEEL()
ON_WM_DESTROY()
END_MESSAGE_MAP()

CZynRibbonPanelMenu::CZynRibbonPanelMenu(CZynRibbonPaletteButton* gallery) : m_wndRibbonBar(gallery)
{
    m_bScrollable = TRUE; // for the wheel; its icons have a scroll bar of their own
    if (!gallery->m_bMenuResize && !gallery->m_bMenuResizeVertical)
        return;
    CSize size = m_wndRibbonBar.GetPanel()->GetPaletteMenuSize();
    // A gallery without a usable menu size leaves the popup at a fixed size.
    if (size.cx <= 0 || size.cy <= 0)
        return;
    // The palette size covers the contents only, so the border is added on both sides: 200 x 100
    // with a border of 3 gives 206 x 106.
    size += CSize(2 * GetBorderSize(), 2 * GetBorderSize());
    if (gallery->m_bMenuResizeVertical)
        EnableVertResize(size.cy);
    else
        EnableResize(size);
}

void CZynRibbonPanelMenu::RecalcLayout(BOOL notify)
{
    CZynPopupMenu::RecalcLayout(notify);
    // A gallery that finds no room for all its rows becomes wider by its scroll bar, not narrower by a column.
    CZynRibbonPanel* panel = m_wndRibbonBar.GetPanel();
    // The flag asks for the room and also ends the repetition: while it is set, later calls stop
    // after the first pass.
    if (!m_hWnd || !panel || !panel->m_pGallery || !panel->m_bOverflow || panel->m_bScrollBarRoom)
        return;
    panel->m_bScrollBarRoom = TRUE;
    CZynPopupMenu::RecalcLayout(notify);
}

BOOL CZynRibbonPanelMenu::IsScrollDownAvailable() const
{
    const CZynRibbonPanel* panel = m_wndRibbonBar.GetPanel();
    return panel && !panel->m_pGallery && panel->m_bOverflow;
}

BOOL CZynRibbonPanelMenu::DrawFrame(CDC* dc)
{
    const BOOL drawn = CZynPopupMenu::DrawFrame(dc);
    if (CZynRibbonPanel* panel = m_wndRibbonBar.GetPanel())
        panel->OnDrawExtras(dc, &m_wndRibbonBar);
    return drawn;
}

int CZynRibbonPanelMenu::GetBorderSize() const
{
    return m_wndRibbonBar.m_bDropDown ? CZynPopupMenu::GetBorderSize() : Theme().GetRibbonPanelMenuFlag();
}

void CZynRibbonPanelMenu::UpdateCommandUI()
{
    const CZynRibbonBar* bar = m_wndRibbonBar.GetRibbonBar();
    // A bar that has a window but no frame sits in a dialog, and there the owner window answers
    // for the state of the commands.
    const BOOL isInDialog = AfxGetSafeHwnd(bar) && !bar->GetFrame();
    CCmdTarget* target = isInDialog ? bar->GetOwnerWindow() : GetMenuFrame();
    m_wndRibbonBar.UpdateElements(target, TRUE);
}

// The first row from which the last one can be seen.
int CZynRibbonPanelMenu::GetMaxFirstRow() const
{
    const CZynRibbonPanel* panel = m_wndRibbonBar.GetPanel();
    if (!panel || !panel->m_bMenuMode || panel->IsMainPanel())
        return 0;
    CRect client;
    m_wndRibbonBar.GetClientRect(client);
    // Goes up from the last row while whole rows still fit. Ten rows of 20 in a height of 70 leave
    // 50, 30, 10 and then -10, so the result is 7 and rows 7 to 9 are seen. If everything fits, it
    // is 0.
    int first = panel->GetCount(), room = client.Height();
    while (first > 0 && (room -= panel->GetElement(first - 1)->GetRect().Height()) >= 0)
        --first;
    return first;
}

BOOL CZynRibbonPanelMenu::OnMouseWheel(UINT flags, short delta, CPoint point)
{
    // A wheel message that arrives while another is being handled counts as done, which stops any
    // recursion through the bar or the base class.
    if (m_bInWheel)
        return TRUE;
    CZynValueScope guard(m_bInWheel, TRUE);
    KeepAlive keep(this);
    if (!m_wndRibbonBar.ScrollLines(CZynRibbonPanelMenuBar::GetWheelLines(delta)) && m_hWnd)
        CZynPopupMenu::OnMouseWheel(flags, delta, point);
    if (!m_wndRibbonBar.m_hWnd)
        return TRUE;
    // Another element is under the mouse now, and the next click is for that one.
    CRect client;
    m_wndRibbonBar.GetClientRect(client);
    // Wheel messages carry screen coordinates, while the hit test and WM_MOUSEMOVE need those of
    // the bar.
    m_wndRibbonBar.ScreenToClient(&point);
    if (client.PtInRect(point))
        m_wndRibbonBar.SendMessage(WM_MOUSEMOVE, 0, MAKELPARAM(point.x, point.y));
    return TRUE;
}

void CZynRibbonPanelMenu::OnDestroy()
{
    CZynRibbonBar* bar = m_wndRibbonBar.GetRibbonBar();
    // Asked before the base class takes the window down; the focus itself moves only afterwards.
    const BOOL focusFrame = m_wndRibbonBar.GetCategory() && m_wndRibbonBar.IsLeftByEscape() && AfxGetSafeHwnd(bar);
    CFrameWnd* frame = focusFrame ? bar->GetTopLevelFrame() : nullptr;
    CZynPopupMenu::OnDestroy();
    if (AfxGetSafeHwnd(frame))
        frame->SetFocus();
}

void CZynRibbonPanelMenu::OnKeyDown(UINT character, UINT repCnt, UINT flags)
{
    KeepAlive keep(this);
    CZynRibbonBar* bar = m_wndRibbonBar.GetRibbonBar();
    if (character == VK_F1 && GetKeyState(VK_CONTROL) < 0 && m_wndRibbonBar.GetCategory() && bar &&
        bar->IsMinimized()) {
        // Posted, so that the window closes only after this handler has returned.
        PostMessage(WM_CLOSE);
        bar->ToggleMinimize();
        return;
    }
    if (!m_wndRibbonBar.OnKey(KeyAsShown(*this, character)) && m_hWnd)
        CZynPopupMenu::OnKeyDown(character, repCnt, flags);
}
