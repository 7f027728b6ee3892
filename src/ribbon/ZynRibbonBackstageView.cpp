/*
 * Covers the frame's client area below the ribbon with a child window while the backstage view is
 * open. Creating the window runs OnShowView(TRUE), which hides the frame's other children;
 * destroying it runs OnShowView(FALSE), which brings them back and returns the focus. The object
 * deletes itself in PostNcDestroy, so it must live on the heap. Many calls here can destroy
 * windows, so guards are asked before members are used again.
 */
#include "ribbon/ZynRibbonBackstageView.h"

#include "bars/docking/ZynDockManager.h"
#include "core/WindowNesting.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynWindowGuard.h"
#include "frames/ZynFrameSupport.h"
#include "frames/ZynLibraryFrame.h"
#include "frames/ZynMDIFrameWnd.h"
#include "menus/ZynPopupMenu.h"
#include "ribbon/HostedWindows.h"
#include "ribbon/ZynRibbonBackstageViewPanel.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonMainButton.h"

IMPLEMENT_DYNAMIC(CZynRibbonBackstageView, CZynRibbonPanelMenuBar)

BEGIN_MESSAGE_MAP(CZynRibbonBackstageView, CZynRibbonPanelMenuBar)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_MOUSEWHEEL()
ON_WM_CANCELMODE()
ON_WM_ERASEBKGND()
ON_REGISTERED_MESSAGE(ZYLM_POSTDPICHANGED, &CZynRibbonBackstageView::OnPostedDpi)
END_MESSAGE_MAP()

CZynRibbonBackstageView::CZynRibbonBackstageView(CZynRibbonBar* bar, CZynRibbonPanel* panel)
    : CZynRibbonPanelMenuBar(panel)
{
    m_pRibbonBar = bar;
}

CZynRibbonBackstageViewPanel* CZynRibbonBackstageView::GetViewPanel() const
{
    return DYNAMIC_DOWNCAST(CZynRibbonBackstageViewPanel, m_pPanel);
}

// Empty without a frame window. In a client area 700 high, a ribbon ending at 150 puts the top at
// 150; one ending at 750 puts it at 700, so the height is never negative.
CRect CZynRibbonBackstageView::GetViewRect() const
{
    CRect rect(0, 0, 0, 0);
    CFrameWnd* frame = m_pRibbonBar->GetFrame();
    if (!AfxGetSafeHwnd(frame))
        return rect;
    frame->GetClientRect(rect);
    CRect bar;
    m_pRibbonBar->GetWindowRect(bar);
    frame->ScreenToClient(bar);
    rect.top = std::min(bar.bottom, rect.bottom);
    return rect;
}

BOOL CZynRibbonBackstageView::CreateView()
{
    CFrameWnd* frame = AfxGetSafeHwnd(m_pRibbonBar) ? m_pRibbonBar->GetFrame() : nullptr;
    LPCTSTR windowClass =
        AfxRegisterWndClass(CS_SAVEBITS, LoadCursorW(nullptr, IDC_ARROW), HBRUSH(COLOR_BTNFACE + 1), nullptr);
    // Read before the window is created, because OnCreate hides the frame's children and the focus
    // can be lost with them. The parent stands in if the focused window is gone by then.
    const HWND focus = ::GetFocus(), around = ::GetParent(focus); // an editor of a cell ends as it is hidden
    if (!AfxGetSafeHwnd(frame) ||
        !CWnd::CreateEx(0, windowClass, u"", WS_CHILD | WS_VISIBLE, GetViewRect(), frame, UINT(-1))) {
        if (!m_hWnd)
            delete this;
        return FALSE;
    }
    ribbon::TakeFocusFrom(m_pRibbonBar, CWnd::FromHandle(::IsWindow(focus) ? focus : around));
    // OnShowView has made the ribbon recalculate its layout meanwhile, so the rectangle given to
    // CreateEx may be out of date.
    AdjustLocation();
    SetFocus();
    return m_hWnd != nullptr;
}

int CZynRibbonBackstageView::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynRibbonPanelMenuBar::OnCreate(createStruct) == -1)
        return -1;
    // The window only becomes visible after WM_CREATE, so the other children are hidden before it
    // appears.
    OnShowView(TRUE);
    ModifyStyle(0, WS_CLIPSIBLINGS | WS_CLIPCHILDREN);
    return 0;
}

void CZynRibbonBackstageView::OnDestroy()
{
    // OnShowView calls into the frame and the ribbon; the base class is only called if this window
    // outlives that.
    const CZynWindowGuard guard(this);
    OnShowView(FALSE);
    if (guard.IsAlive())
        CZynRibbonPanelMenuBar::OnDestroy();
}

void CZynRibbonBackstageView::PostNcDestroy()
{
    delete this;
}

void CZynRibbonBackstageView::OnShowView(BOOL show)
{
    CFrameWnd* frame = AfxGetSafeHwnd(m_pRibbonBar) ? m_pRibbonBar->GetFrame() : nullptr;
    if (!AfxGetSafeHwnd(frame))
        return;
    const CZynWindowGuard alive(frame), ribbon(m_pRibbonBar);
    if (show) {
        m_hidden.clear();
        // Only children visible now are noted, so those hidden before stay hidden on closing. They
        // are collected first and hidden afterwards, since hiding sends messages that could change
        // the chain of siblings during the walk.
        for (HWND child = ::GetWindow(frame->m_hWnd, GW_CHILD); child; child = ::GetWindow(child, GW_HWNDNEXT))
            if (child != m_hWnd && child != m_pRibbonBar->m_hWnd && ::IsWindowVisible(child))
                m_hidden.push_back(child);
        for (HWND child : m_hidden)
            ::ShowWindow(child, SW_HIDE);
    }
    CZynLibraryFrame* libraryFrame = CZynLibraryFrame::Of(frame);
    if (auto* mdiFrame = DYNAMIC_DOWNCAST(CZynMDIFrameWnd, frame))
        mdiFrame->SetBackstageView(show ? this : nullptr);
    else if (CZynFrameSupport* support = libraryFrame ? libraryFrame->GetFrameSupport() : nullptr)
        support->SetBackstageView(show ? this : nullptr);
    if (CZynDockManager* docking = libraryFrame ? libraryFrame->GetDockManager() : nullptr)
        docking->ShowFloatingFrames(!show);
    m_pRibbonBar->SetBackstageMode(show);
    if (!show && m_pRibbonBar->GetMainButton())
        m_pRibbonBar->GetMainButton()->SetDroppedDown(nullptr);
    if (!ribbon.IsAlive()) // its frame heard of that
        return;
    if (!show) { // before the layout, or the document would get their room for a moment, and scroll
        // The list is emptied before the loop, so a nested call can't change what is being walked.
        // Children destroyed in the meantime are skipped.
        for (HWND child : std::exchange(m_hidden, {}))
            if (::IsWindow(child))
                ::ShowWindow(child, SW_SHOWNOACTIVATE);
        if (!ribbon.IsAlive())
            return;
    }
    m_pRibbonBar->ForceRecalcLayout();
    if (!alive.IsAlive())
        return;
    // Opening ends here; what follows is for closing only.
    if (show) {
        SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
        return;
    }
    frame->RecalcLayout();
    if (!alive.IsAlive())
        return;
    // The focus is given back at once only if it is still inside the frame.
    if (HasFocusWithin(*frame))
        ribbon::GiveFocusBack(m_pRibbonBar);
    else
        ribbon::GiveFocusBackLater(m_pRibbonBar);
    // Comes last, when the children, the layout and the focus have been dealt with, and only if
    // frame and ribbon still exist.
    if (alive.IsAlive() && AfxGetSafeHwnd(m_pRibbonBar))
        m_pRibbonBar->OnBackstageClosed();
}

void CZynRibbonBackstageView::AdjustLocation()
{
    if (!m_hWnd)
        return;
    const CRect rect = GetViewRect();
    SetWindowPos(&wndTop, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOACTIVATE);
    LayoutButtons();
    Invalidate();
}

LRESULT CZynRibbonBackstageView::OnPostedDpi(WPARAM wParam, LPARAM lParam)
{
    if (CZynRibbonBackstageViewPanel* panel = GetViewPanel()) {
        const UINT now = CZynCommonTools::GetDpiForWindow(this);
        // Without an earlier DPI the current one serves as both old and new, so nothing is
        // rescaled.
        panel->OnChangeDPI(m_nDpi ? m_nDpi : now, now);
        if (panel->m_pOpener)
            panel->m_nTopOffset = CZynCommonTools::ScaleByDpi(6, this); // as the button opens it
    }
    const CZynWindowGuard guard(this);
    const LRESULT result = OnPostDPIChanged(wParam, lParam); // measures it as a menu
    if (!guard.IsAlive())
        return result;
    // The inherited handler has sized the window as a menu, so it is fitted to the frame again.
    AdjustLocation();
    m_pRibbonBar->ForceRecalcLayout(); // the column reaches up to its caption
    return result;
}

// --- Input

BOOL CZynRibbonBackstageView::PreTranslateMessage(MSG* msg)
{
    // Kept in a local because closing or a key can destroy the window and delete this object;
    // after OnKey only the copy may be tested.
    const HWND hwnd = m_hWnd;
    if (msg->message == WM_KEYDOWN && !CZynPopupMenu::GetActiveMenu()) {
        if (msg->wParam == VK_ESCAPE) {
            SendMessage(WM_CLOSE);
            return TRUE;
        }
        // The controls of a page have the keys to themselves.
        if ((msg->hwnd == hwnd || !::IsChild(hwnd, msg->hwnd)) && OnKey(UINT(msg->wParam)))
            return TRUE;
        if (!::IsWindow(hwnd))
            return TRUE;
    }
    return CZynRibbonPanelMenuBar::PreTranslateMessage(msg);
}

BOOL CZynRibbonBackstageView::OnMouseWheel(UINT, short delta, CPoint)
{
    if (!AfxGetSafeHwnd(&m_wndVertScroll) || !m_wndVertScroll.IsWindowVisible())
        return FALSE;
    // While a popup menu is open the wheel is swallowed and nothing scrolls.
    return CZynPopupMenu::GetActiveMenu() || ScrollLines(GetWheelLines(delta));
}

void CZynRibbonBackstageView::OnScrollTo(int position, BOOL horizontal)
{
    if (!m_pPanel)
        return;
    (horizontal ? m_pPanel->m_nHorzScrollOffset : m_pPanel->m_nScrollOffset) = position;
    LayoutButtons();
    // The ribbon has to follow sideways scrolling to stay in line with the view.
    if (horizontal)
        m_pRibbonBar->ScrollBackstage(position);
}

void CZynRibbonBackstageView::OnCancelMode()
{
    // Calls CZynToolBar's handler directly, past the immediate base class.
    CZynToolBar::OnCancelMode();
    if (m_pPanel)
        m_pPanel->ClearHighlight();
}

// Leaves the view open and only informs the ribbon.
void CZynRibbonBackstageView::Deactivate()
{
    if (AfxGetSafeHwnd(m_pRibbonBar))
        m_pRibbonBar->SkipKeyTipsOnFocus();
}
