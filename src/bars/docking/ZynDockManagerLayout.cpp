// How the frame's client area is shared out among its bars.

#include <algorithm>

#include "bars/ZynDockingControlBar.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/ZynSlider.h"
#include "bars/docking/ZynAutoHideDockBar.h"
#include "bars/docking/ZynBarContainerManager.h"
#include "bars/docking/ZynDockManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynObjects.h"
#include "core/ZynValueScope.h"

namespace
{

constexpr UINT FrameChanged = SWP_FRAMECHANGED | SWP_NOACTIVATE | SWP_NOZORDER | SWP_NOMOVE | SWP_NOSIZE;

// Cuts a rectangle to a size from the edge that it is docked to.
void CutToSize(CRect& rect, CSize size, DWORD dwAlignment)
{
    if (dwAlignment & CBRS_ALIGN_TOP)
        rect.bottom = rect.top + size.cy;
    else if (dwAlignment & CBRS_ALIGN_BOTTOM)
        rect.top = rect.bottom - size.cy;
    else if (dwAlignment & CBRS_ALIGN_RIGHT)
        rect.left = rect.right - size.cx;
    else
        rect.right = rect.left + size.cx;
}

} // namespace

void CZynDockManager::RelayoutDockBarRows()
{
    for (auto* pDockBar : ObjectsOf<CZynDockBar>(m_lstBars))
        pDockBar->AdjustSizeImmediate();
    AdjustDockingLayout();
}

BOOL CZynDockManager::RecalcLayout(BOOL)
{
    if (m_bLayoutLocked || m_bInRecalc || m_bLayoutSuspended || !m_bEnabled)
        return FALSE;
    CZynValueScope inRecalc(m_bInRecalc, TRUE);
    for (auto* pBar : ObjectsOf<CZynBaseControlBar>(m_lstBars))
        if (m_lstBars.Find(pBar))
            pBar->AdjustSizeImmediate();
    for (auto* pMiniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstMiniFrames))
        if (m_lstMiniFrames.Find(pMiniFrame))
            pMiniFrame->AdjustLayout();
    AdjustDockingLayout();
    return TRUE;
}

void CZynDockManager::AdjustDockingLayout(HDWP hdwp)
{
    if (m_bLayoutLocked || m_bInLayout || !AfxGetSafeHwnd(m_pDockSite))
        return;
    if (m_rectClientOverride.IsRectEmpty())
        m_pDockSite->GetClientRect(m_rectClientBounds);
    else
        m_rectClientBounds = m_rectClientOverride;
    if (!m_bEnabled || m_lstBars.IsEmpty()) {
        m_rectInnerBounds = m_rectClientBounds;
        return;
    }
    CFrameWnd* pTopFrame = m_pDockSite->GetTopLevelFrame();
    if (pTopFrame && pTopFrame->IsIconic())
        return;

    CZynValueScope inLayout(m_bInLayout, TRUE);
    const CRect rectOldInner = m_rectInnerBounds;
    const BOOL bOwnBatch = !hdwp && !m_bPrintPreview;
    if (bOwnBatch)
        hdwp = ::BeginDeferWindowPos(int(m_lstBars.GetCount()));

    CRect rectWorking = m_rectClientBounds;
    m_pDockSite->ClientToScreen(rectWorking);
    CRect rectInner(0, 0, 0, 0);
    const std::vector<CZynBaseControlBar*> arBars = ObjectsOf<CZynBaseControlBar>(m_lstBars);
    const auto lastDockBar = std::find_if(arBars.rbegin(), arBars.rend(),
                                          [](auto* pBar) { return dynamic_cast<CZynDockBar*>(pBar) != nullptr; });
    for (CZynBaseControlBar* pBar : arBars) {
        if (m_lstBars.Find(pBar) && TakesPart(pBar))
            PlaceBar(pBar, rectWorking, hdwp);
        if (lastDockBar != arBars.rend() && pBar == *lastDockBar)
            rectInner = rectWorking;
    }

    m_pDockSite->ScreenToClient(rectWorking);
    m_rectClientBounds = rectWorking;
    if (rectInner.IsRectEmpty()) {
        m_rectInnerBounds = rectWorking;
    } else {
        m_pDockSite->ScreenToClient(rectInner);
        m_rectInnerBounds = rectInner;
    }
    if (m_rectInnerBounds != rectOldInner)
        HideAutoHideBars(nullptr, TRUE);

    for (auto* pDockBar : ObjectsOf<CZynAutoHideDockBar>(m_lstBars))
        pDockBar->m_nStartOffset = pDockBar->m_nEndOffset = 0;
    for (auto* pDockBar : ObjectsOf<CZynAutoHideDockBar>(m_lstBars))
        FitAutoHideDockBars(pDockBar);
    if (bOwnBatch && hdwp)
        ::EndDeferWindowPos(hdwp);
    for (auto* pDockBar : ObjectsOf<CZynDockBar>(m_lstBars))
        if (pDockBar->GetCurrentAlignment() == CBRS_ALIGN_RIGHT)
            pDockBar->RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_UPDATENOW | RDW_ALLCHILDREN | RDW_INVALIDATE);
}

// Hidden dock bars have no thickness, but they keep their place; other hidden bars are left out.
BOOL CZynDockManager::TakesPart(CZynBaseControlBar* pBar) const
{
    if (!AfxGetSafeHwnd(pBar))
        return FALSE;
    if (!(pBar->GetStyle() & WS_VISIBLE)) { // as it is, also while a stored layout is put back
        if (!dynamic_cast<CZynDockBar*>(pBar))
            return FALSE;
        if (m_bPrintPreview || m_bInPlaceHidden)
            return FALSE;
    }
    // The panes of a group are placed by its slider.
    auto* pPane = dynamic_cast<CZynDockingControlBar*>(pBar);
    return !pPane || (!pPane->GetDefaultSlider() && !pPane->GetParentMiniFrame(TRUE) && !pPane->IsAutoHideMode());
}

void CZynDockManager::PlaceBar(CZynBaseControlBar* pBar, CRect& rectWorking, HDWP& hdwp)
{
    const DWORD dwAlignment = pBar->GetCurrentAlignment();
    const BOOL bHorz = (dwAlignment & CBRS_ORIENT_HORZ) != 0;
    CRect rectOld;
    pBar->GetWindowRect(rectOld);
    CRect rect = rectOld;
    CSize size = pBar->CalcFixedLayout(FALSE, bHorz);
    LONG& nThickness = bHorz ? size.cy : size.cx;
    const auto squeezed = m_mapSqueezed.find(pBar->m_hWnd);
    if (squeezed != m_mapSqueezed.end()) {
        // Where there was hardly room for its slider, a group can't say what it got.
        const int nHardly = 2 * CZynBarContainerManager::m_nSliderThickness;
        const auto [nPlaced, nWanted] = squeezed->second;
        if (nPlaced == nThickness || std::max<int>(nPlaced, nThickness) <= nHardly)
            nThickness = nWanted;
        m_mapSqueezed.erase(squeezed);
    }
    CutToSize(rect, size, dwAlignment);
    rect = AlignBarRect(rectWorking, rect, dwAlignment, bHorz, pBar->IsResizable());
    if (const int nPlaced = bHorz ? rect.Height() : rect.Width(); nPlaced < nThickness)
        m_mapSqueezed[pBar->m_hWnd] = {nPlaced, int(nThickness)};

    auto* pDockBar = dynamic_cast<CZynDockBar*>(pBar);
    if (pDockBar && (bHorz ? rect.Width() : rect.Height()) > 0)
        pDockBar->RepositionBars(CRect(CPoint(0, 0), rect.Size()));
    if (auto* pSlider = dynamic_cast<CZynSlider*>(pBar)) {
        pSlider->RepositionInDockSite(rect, hdwp);
    } else {
        CRect rectClient = rect;
        pBar->GetParent()->ScreenToClient(rectClient);
        const HDWP hdwpNew = pBar->SetWindowPos(nullptr, rectClient.left, rectClient.top, rectClient.Width(),
                                                rectClient.Height(), SWP_NOZORDER | SWP_NOACTIVATE, hdwp);
        if (hdwp)
            hdwp = hdwpNew;
    }
    if (pDockBar) {
        CPoint ptOffset(rectOld.left - rect.left, rectOld.top - rect.top);
        m_pDockSite->SendMessage(ZYLM_ON_MOVE_DOCK_BAR, WPARAM(pDockBar), LPARAM(&ptOffset));
    }

    if (dwAlignment & CBRS_ALIGN_TOP)
        rectWorking.top += rect.Height();
    else if (dwAlignment & CBRS_ALIGN_BOTTOM)
        rectWorking.bottom -= rect.Height();
    else if (dwAlignment & CBRS_ALIGN_LEFT)
        rectWorking.left += rect.Width();
    else
        rectWorking.right -= rect.Width();
}

// Puts the bar against its side of what is left, and gives it the whole length of that side.
CRect CZynDockManager::AlignBarRect(CRect rectWorking, CRect rectBar, DWORD dwAlignment, BOOL bHorz,
                                    BOOL bResizable) const
{
    const bool bFarSide = (dwAlignment & (CBRS_ALIGN_RIGHT | CBRS_ALIGN_BOTTOM)) != 0;
    if (bFarSide)
        rectBar.OffsetRect(rectWorking.right - rectBar.right, rectWorking.bottom - rectBar.bottom);
    else
        rectBar.OffsetRect(rectWorking.left - rectBar.left, rectWorking.top - rectBar.top);
    if (bHorz) {
        rectBar.left = rectWorking.left;
        rectBar.right = rectWorking.right;
        if (bResizable && rectBar.Height() > rectWorking.Height()) {
            rectBar.top = rectWorking.top;
            rectBar.bottom = rectWorking.bottom;
        }
    } else {
        rectBar.top = rectWorking.top;
        rectBar.bottom = rectWorking.bottom;
        if (bResizable && rectBar.Width() > rectWorking.Width()) {
            rectBar.left = rectWorking.left;
            rectBar.right = rectWorking.right;
        }
    }
    return rectBar;
}

// Where two auto-hide dock bars share a corner, the buttons of one keep clear of the other.
void CZynDockManager::FitAutoHideDockBars(CZynAutoHideDockBar* pDockBar)
{
    CRect rect;
    pDockBar->GetWindowRect(rect);
    if (rect.IsRectEmpty())
        return;
    const DWORD dwAlignment = pDockBar->GetCurrentAlignment();
    for (auto* pOther : ObjectsOf<CZynAutoHideDockBar>(m_lstBars)) {
        CRect rectOther;
        pOther->GetWindowRect(rectOther);
        if (pOther == pDockBar || rectOther.IsRectEmpty() || pOther->IsHorizontal() == pDockBar->IsHorizontal())
            continue;
        const DWORD dwOther = pOther->GetCurrentAlignment();
        const int nThickness = pDockBar->IsHorizontal() ? rect.Height() : rect.Width();
        const int nOther = pOther->IsHorizontal() ? rectOther.Height() : rectOther.Width();
        if (dwAlignment == CBRS_ALIGN_LEFT && dwOther == CBRS_ALIGN_TOP) {
            if (rect.top == rectOther.bottom)
                pOther->m_nStartOffset = nThickness;
            else if (rect.right == rectOther.left)
                pDockBar->m_nStartOffset = nOther;
        } else if (dwAlignment == CBRS_ALIGN_TOP && dwOther == CBRS_ALIGN_RIGHT) {
            if (rect.right == rectOther.left)
                pOther->m_nStartOffset = nThickness;
            else if (rect.bottom == rectOther.top)
                pDockBar->m_nEndOffset = nOther;
        } else if (dwAlignment == CBRS_ALIGN_RIGHT && dwOther == CBRS_ALIGN_BOTTOM) {
            if (rect.bottom == rectOther.top)
                pOther->m_nEndOffset = nThickness;
            else if (rect.left == rectOther.right)
                pDockBar->m_nEndOffset = nOther;
        } else if (dwAlignment == CBRS_ALIGN_LEFT && dwOther == CBRS_ALIGN_BOTTOM) {
            if (rect.bottom == rectOther.top)
                pOther->m_nStartOffset = nThickness;
            else if (rect.right == rectOther.left)
                pDockBar->m_nEndOffset = nOther;
        }
    }
}

void CZynDockManager::RefreshBarFrames()
{
    for (auto* pBar : ObjectsOf<CZynBaseControlBar>(m_lstBars))
        if (AfxGetSafeHwnd(pBar))
            pBar->SetWindowPos(nullptr, 0, 0, 0, 0, FrameChanged, nullptr);
    for (auto* pMiniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstMiniFrames)) {
        pMiniFrame->SetWindowPos(nullptr, 0, 0, 0, 0, FrameChanged);
        pMiniFrame->SetCaptionButtons(pMiniFrame->GetCaptionButtons());
    }
}

BOOL CZynDockManager::ClampDockRect(CRect& rect, DWORD dwAlignment)
{
    const int nShare = SystemInfo().m_nMaxDockShare;
    if (dwAlignment & CBRS_ORIENT_HORZ) {
        const int nLimit = nShare * m_rectClientBounds.Height() / 100;
        if (rect.Height() < nLimit)
            return FALSE;
        if (dwAlignment & CBRS_ALIGN_TOP)
            rect.bottom = rect.top + nLimit;
        else
            rect.top = rect.bottom - nLimit;
        return TRUE;
    }
    const int nLimit = nShare * m_rectClientBounds.Width() / 100;
    if (rect.Width() < nLimit)
        return FALSE;
    const bool bLeft = (dwAlignment & CBRS_ALIGN_LEFT) != 0;
    if (bLeft != bool(CZynCommonTools::IsWindowRTL(m_pDockSite)))
        rect.right = rect.left + nLimit;
    else
        rect.left = rect.right - nLimit;
    return TRUE;
}
