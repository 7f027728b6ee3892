// Pages that slide, fade or follow a finger. The new page is active from the start; pictures of both lie above it until
// they have come to rest.

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "dialogs/ZynPropertySheet.h"
#include "drawing/ZynMemoryDC.h"
#include "theme/ZynVisualManager.h"

// The values only take effect with the next transition. m_nEffect also decides in
// SetActivePageWithTransition which pages take part.
void CZynPropertySheet::SetPageTransitionEffect(int effect, int duration, int easing, const Parameters* parameters,
                                                BOOL animateFirst)
{
    m_nEffect = effect;
    m_nDuration = duration;
    m_nEasing = easing;
    // Null keeps the easing parameters that were set before.
    if (parameters)
        m_EasingParams = *parameters;
    m_bAnimateFirst = animateFirst;
}

BOOL CZynPropertySheet::AreTransitionsAllowed() const
{
    // While placement is saved, a sheet that starts on a later page than its first shows no
    // transition until it is initialized.
    return m_nEffect != NoEffect && m_Support.IsThemedLook() &&
           !(m_psh.nStartPage > 0 && !m_bInitialized && m_Support.m_bSavePlacement);
}

// Creates the page's window if need be and gives it the size of the page area, so that its picture
// fits. Null means that there is no such page or that it could not be created.
HWND CZynPropertySheet::EnsurePage(int pageIndex)
{
    CPropertyPage* page = GetPage(pageIndex);
    if (!page || !CreatePage(page))
        return nullptr;
    const CRect area = GetPageArea();
    page->SetWindowPos(nullptr, area.left, area.top, area.Width(), area.Height(), SWP_NOZORDER | SWP_NOACTIVATE);
    return page->m_hWnd;
}

// Changes the page first and animates afterwards. TRUE therefore tells that the page has changed,
// even if ShowTransition could not start.
BOOL CZynPropertySheet::SetActivePageWithTransition(int pageIndex)
{
    const int old = GetActiveIndex();
    if (IsTransitionRunning())
        return FALSE;
    if (!m_hWnd || !AfxGetSafeHwnd(GetActivePage()) || !AreTransitionsAllowed() || pageIndex == old)
        return SetActivePage(pageIndex);
    // Changing the page runs code of the pages, which may destroy the sheet. The handle shows
    // afterwards whether members may still be used.
    const HWND window = m_hWnd;
    if (!SetActivePage(pageIndex) || !::IsWindow(window))
        return FALSE;
    pageIndex = GetActiveIndex(); // it may have handed over to another
    std::vector<HWND> windows;
    // The list runs by ascending index, whatever the direction. From page 1 to page 4, the two
    // effects that slide through all take 1, 2, 3 and 4, the others only 1 and 4.
    for (int i = std::min(old, pageIndex); i <= std::max(old, pageIndex); i++)
        if (i == old || i == pageIndex || m_nEffect == SlideThroughAll || m_nEffect == SlideDownThroughAll)
            if (HWND page = EnsurePage(i))
                windows.push_back(page);
    ShowTransition(windows, IsTransitionBackward(old, pageIndex));
    return TRUE;
}

BOOL CZynPropertySheet::ShowTransition(const std::vector<HWND>& windows, BOOL backward)
{
    const CRect area = GetPageArea();
    if (!m_wndTransition.GetSafeHwnd())
        m_wndTransition.Create(AfxRegisterWndClass(0), nullptr, WS_CHILD | WS_CLIPSIBLINGS, area, this, 0);
    m_wndTransition.SetWindowPos(&wndTop, area.left, area.top, area.Width(), area.Height(), SWP_NOACTIVATE);
    // Remembered before the start, so that a control of the active page that loses the focus
    // meanwhile gets it back below.
    const HWND focus = ::GetFocus();
    const BOOL isStarted = StartTransition(m_wndTransition.m_hWnd, windows, backward);
    if (isStarted)
        m_wndTransition.ShowWindow(SW_SHOWNA);
    if (CPropertyPage* page = GetActivePage()) {
        page->ShowWindow(SW_SHOWNA); // its picture was taken
        if (::IsChild(page->m_hWnd, focus) && ::GetFocus() != focus)
            ::SetFocus(focus);
    }
    return isStarted;
}

void CZynPropertySheet::HideTransition()
{
    // This also makes SwipeBy and EndSwipe do nothing until the next BeginSwipe.
    m_bControllerDriven = TRUE;
    if (m_wndTransition.GetSafeHwnd())
        m_wndTransition.ShowWindow(SW_HIDE);
}

void CZynPropertySheet::OnPageTransitionFinished()
{
    HideTransition();
    if (CPropertyPage* page = GetActivePage(); AfxGetSafeHwnd(page))
        page->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN);
}

LRESULT CZynPropertySheet::OnAnimateFirstPage(WPARAM wParam, LPARAM)
{
    // wParam is the page that was meant when the message was sent. If another has become active
    // since, nothing is animated.
    if (IsTransitionRunning() || GetActiveIndex() != int(wParam))
        return 0;
    m_bInitial = TRUE;
    ShowTransition({GetActivePage()->m_hWnd}, FALSE);
    return 0;
}

LRESULT CZynPropertySheet::TransitionWnd::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    // Nothing is erased, since WM_PAINT fills the whole client area in memory first. Erasing would
    // flicker.
    if (message == WM_ERASEBKGND)
        return TRUE;
    if (message != WM_PAINT)
        return CWnd::WindowProc(message, wParam, lParam);
    CPaintDC paint(this);
    CZynMemoryDC memory(paint, this);
    CDC* dc = &memory.GetDC();
    CRect client;
    GetClientRect(client);
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    if (m_sheet.IsInBackstage())
        theme->FillPropertySheetBackground(dc, &m_sheet, client);
    else if (!theme->FillDialogBackground(dc, &m_sheet, client))
        ::FillRect(dc->m_hDC, client, theme->GetDialogBackBrush(&m_sheet));
    m_sheet.DrawTransition(dc);
    return 0;
}

// --- Fingers

void CZynPropertySheet::BeginSwipe()
{
    if (IsTransitionRunning())
        return;
    const int active = GetActiveIndex();
    std::vector<HWND> windows;
    // The active page and its neighbours: pages 0 and 1 if the first is active, three pages in the
    // middle.
    for (int i = std::max(0, active - 1); i <= std::min(GetPageCount() - 1, active + 1); i++)
        if (HWND page = EnsurePage(i))
            windows.push_back(page);
    m_bControllerDriven = FALSE;
    if (!ShowTransition(windows, FALSE)) {
        HideTransition();
        return;
    }
    // With a page to the left, the active one lies one width into the strip. At a width of 400 it
    // starts at offset 400, the first page at 0.
    m_nOffset = active > 0 ? int(m_rectTransition.Width()) : 0;
    RedrawTransition();
}

BOOL CZynPropertySheet::SwipeBy(CPoint fromPoint, CPoint toPoint)
{
    if (m_bControllerDriven)
        return FALSE;
    // A finger that goes left from 300 to 250 adds 50 to the offset.
    const int offset = std::clamp(m_nOffset + int(fromPoint.x - toPoint.x), 0, std::max(0, m_nTotal));
    if (std::exchange(m_nOffset, offset) == offset)
        return FALSE;
    RedrawTransition();
    return TRUE;
}

void CZynPropertySheet::EndSwipe()
{
    if (m_bControllerDriven)
        return;
    // More than half a width turns the page. With a width and start of 400, an offset below 200
    // goes back, one above 600 goes on, and what lies between returns.
    const int active = GetActiveIndex(), width = m_rectTransition.Width(), start = active > 0 ? width : 0;
    int target = active;
    if (m_nOffset < start - width / 2)
        target = std::max(0, active - 1);
    else if (m_nOffset > start + width / 2)
        target = std::min(GetPageCount() - 1, active + 1);
    const HWND window = m_hWnd;
    if (target != active && !SetActivePage(target))
        target = active; // the page can't be left
    if (!::IsWindow(window))
        return;
    // The pictures glide from where the finger left them to the place of the target, say from 650
    // to 800. If that can't start, the end is handled at once.
    if (!Start(m_nOffset, start + (target - active) * width, 0.2, SmoothStop, &m_EasingParams))
        OnAnimationFinished();
}
