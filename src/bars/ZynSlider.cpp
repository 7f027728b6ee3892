#include "bars/ZynSlider.h"

#include <algorithm>

#include "bars/ZynDockingControlBar.h"
#include "bars/docking/ZynBarContainer.h"
#include "bars/docking/ZynBarContainerManager.h"
#include "bars/docking/ZynDragHighlightWnd.h"
#include "core/ZynCommonTools.h"
#include "core/ZynObjects.h"
#include "core/ZynSystemInfo.h"
#include "drawing/ZynMemoryDC.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynSlider, CZynBaseControlBar)

BEGIN_MESSAGE_MAP(CZynSlider, CZynBaseControlBar)
ON_WM_SETCURSOR()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_MOUSEMOVE()
ON_WM_CANCELMODE()
ON_WM_DESTROY()
ON_WM_NCDESTROY()
END_MESSAGE_MAP()

CZynSlider::CZynSlider() : m_rectDrag(0, 0, 0, 0), m_rectLimit(0, 0, 0, 0) {}

CZynSlider* CZynSlider::CreateSliderObject(BOOL bDefault, CWnd* pOwner, CRuntimeClass* pClass)
{
    if (!pClass)
        pClass = m_pSliderClass;
    auto* pSlider = pClass ? static_cast<CZynSlider*>(pClass->CreateObject()) : new CZynSlider;
    pSlider->Init(bDefault, pOwner);
    return pSlider;
}

void CZynSlider::Init(BOOL bDefault, CWnd* pOwner)
{
    m_bDefault = bDefault;
    m_pOwner = pOwner;
}

BOOL CZynSlider::Create(DWORD dwStyle, const RECT& rect, CWnd* pParent, UINT nID, CCreateContext* pContext)
{
    return CreateEx(0, dwStyle, rect, pParent, nID, pContext);
}

BOOL CZynSlider::CreateEx(DWORD dwExStyle, DWORD dwStyle, const RECT& rect, CWnd* pParent, UINT nID,
                          CCreateContext* pContext)
{
    m_nControlId = int(nID);
    m_dwSliderStyle = dwStyle;
    m_nThickness = dwStyle & ZYN_SLIDER_VERTICAL ? rect.right - rect.left : rect.bottom - rect.top;
    if (m_bDefault && !m_pManager) {
        m_pManager = m_pManagerClass ? static_cast<CZynBarContainerManager*>(m_pManagerClass->CreateObject())
                                     : new CZynBarContainerManager;
        m_pManager->Create(pParent, this);
    }
    CWnd* pFrame = pParent;
    while (pFrame && !dynamic_cast<CFrameWnd*>(pFrame))
        pFrame = pFrame->GetParent();
    SetDockSite(static_cast<CFrameWnd*>(pFrame));
    // The slider's own bits mean nothing to the window.
    const DWORD dwWindowStyle = (dwStyle & ~DWORD(0xFFFF)) | WS_CHILD | WS_CLIPSIBLINGS | WS_CLIPCHILDREN;
    return CWnd::CreateEx(dwExStyle, SystemInfo().RegisterWindowClass(u"ZynSlider"), nullptr, dwWindowStyle, rect,
                          pParent, nID, pContext);
}

// --- The group of a default slider

BOOL CZynSlider::AddPane(CZynDockingControlBar* pPane)
{
    if (!m_pManager)
        return FALSE;
    const BOOL bAdded = m_pManager->AddPane(pPane);
    CheckVisibility();
    return bAdded;
}

CZynDockingControlBar* CZynSlider::AddRecentPane(CZynDockingControlBar* pPane)
{
    const CZynRecentDockInfo& info = pPane->m_recentDockInfo;
    CZynBarContainer* pNode = info.GetRecentContainer(TRUE);
    if (!pNode)
        pNode = info.GetRecentContainer(FALSE);
    if (!pNode || !m_pManager)
        return nullptr;
    CZynDockingControlBar* pResult = m_pManager->AddPaneToRecentContainer(pPane, pNode);
    CheckVisibility();
    return pResult;
}

BOOL CZynSlider::InsertPane(CZynDockingControlBar* pNew, CZynDockingControlBar* pTarget, DWORD dwAlignment, LPCRECT)
{
    if (!m_pManager)
        return FALSE;
    const BOOL bInserted = m_pManager->InsertPane(pNew, pTarget, dwAlignment);
    CheckVisibility();
    return bInserted;
}

BOOL CZynSlider::ReplacePane(CZynDockingControlBar* pOld, CZynDockingControlBar* pNew)
{
    if (!m_pManager)
        return FALSE;
    pNew->SetDefaultSlider(m_hWnd);
    const BOOL bReplaced = m_pManager->ReplacePane(pOld, pNew);
    CheckVisibility();
    return bReplaced;
}

void CZynSlider::RemovePane(CZynDockingControlBar* pPane)
{
    if (!m_pManager)
        return;
    m_pManager->RemovePane(pPane);
    TakeOutOfDockManager(pPane, FALSE, FALSE, m_bAutoHide);
    if (m_pManager->IsEmpty() && pPane->m_recentDockInfo.m_hwndRecentSlider != m_hWnd &&
        !m_pManager->GetTotalRefCount())
        CheckEmpty();
    else if (!CheckVisibility())
        ShowWindow(SW_HIDE);
}

void CZynSlider::CheckEmpty()
{
    if (!m_pManager || !m_pManager->IsEmpty() || m_pManager->GetTotalRefCount() > 0)
        return;
    const HWND hwnd = m_hWnd;
    TakeOutOfDockManager(this, TRUE, FALSE, m_bAutoHide);
    if (IsWindow(hwnd)) // no dock manager knew it
        ::DestroyWindow(hwnd);
}

BOOL CZynSlider::AddManagerBeside(CZynDockingControlBar* pTarget, CZynBarContainerManager& other, DWORD dwAlignment)
{
    if (!m_pManager)
        return FALSE;
    const BOOL bAdded = m_pManager->AddManagerBeside(pTarget, dwAlignment, other, TRUE);
    CheckVisibility();
    return bAdded;
}

BOOL CZynSlider::TakeOverManager(CZynBarContainerManager& other, BOOL bOuter)
{
    if (!m_pManager)
        return FALSE;
    const BOOL bTaken = m_pManager->TakeOverManager(other, bOuter);
    CheckVisibility();
    return bTaken;
}

BOOL CZynSlider::CheckVisibility()
{
    if (!m_bDefault || m_bAutoHide || !m_pManager)
        return FALSE;
    const BOOL bVisible = m_pManager->IsTreeVisible();
    ShowWindow(bVisible ? SW_SHOW : SW_HIDE);
    return bVisible;
}

void CZynSlider::OnShowPane(CZynDockingControlBar* pPane, BOOL bShow)
{
    if (m_bAutoHide || !m_pManager)
        return;
    const BOOL bVisible = m_pManager->UpdateVisibility();
    ShowWindow(bShow || bVisible ? SW_SHOW : SW_HIDE);
    BOOL bFirst;
    if (CZynBarContainer* pNode = bShow ? nullptr : m_pManager->FindContainer(pPane, bFirst))
        pNode->FitRemainingPane(pPane, FALSE);
}

BOOL CZynSlider::CanFloatAny()
{
    return m_pManager && m_pManager->CanFloatAny();
}

BOOL CZynSlider::AllowsOuterInsert() const
{
    return !m_pManager || m_pManager->AllowsOuterInsertAny();
}

BOOL CZynSlider::FindDockTarget(CPoint point, CZynDockingControlBar*& pTarget, DWORD& dwAlignment, BOOL& bTab)
{
    return m_pManager && CZynCommonTools::FindContainerPlace(*m_pManager, point, pTarget, dwAlignment, bTab);
}

CZynDockingControlBar* CZynSlider::FindPaneByTabId(UINT nID)
{
    return m_pManager ? m_pManager->FindPaneByTabId(nID) : nullptr;
}

CZynDockingControlBar* CZynSlider::GetFirstPane()
{
    return m_pManager ? m_pManager->GetFirstPane() : nullptr;
}

void CZynSlider::StoreRecentContainerOf(CZynDockingControlBar* pPane)
{
    if (m_pManager)
        m_pManager->StoreRecentContainerOf(pPane);
}

CZynBarContainer* CZynSlider::FindContainer(CZynDockingControlBar* pPane, BOOL& bFirst)
{
    return m_pManager ? m_pManager->FindContainer(pPane, bFirst) : nullptr;
}

void CZynSlider::CollectVisiblePanes(CObList& panes)
{
    if (m_pManager)
        m_pManager->CollectVisible(&panes, nullptr);
}

BOOL CZynSlider::IsAnyPaneActive()
{
    return m_pManager && m_pManager->IsAnyPaneActive();
}

void CZynSlider::GetRootRect(CRect& rect)
{
    rect.SetRectEmpty();
    if (m_pManager)
        m_pManager->GetRootRect(rect);
}

// --- Layout

CSize CZynSlider::CalcFixedLayout(BOOL, BOOL)
{
    CRect rect, rectTree(0, 0, 0, 0);
    GetWindowRect(rect);
    if (m_bDefault)
        GetRootRect(rectTree);
    return rect.Size() + rectTree.Size();
}

void CZynSlider::RepositionInDockSite(CRect rect, HDWP& hdwp)
{
    CRect rectSlider = rect, rectTree = rect;
    switch (GetCurrentAlignment()) {
    case CBRS_ALIGN_LEFT: rectSlider.left = rectTree.right = rect.right - m_nThickness; break;
    case CBRS_ALIGN_TOP: rectSlider.top = rectTree.bottom = rect.bottom - m_nThickness; break;
    case CBRS_ALIGN_RIGHT: rectSlider.right = rectTree.left = rect.left + m_nThickness; break;
    case CBRS_ALIGN_BOTTOM: rectSlider.bottom = rectTree.top = rect.top + m_nThickness; break;
    }
    GetParent()->ScreenToClient(rectSlider);
    GetParent()->ScreenToClient(rectTree);
    hdwp = SetWindowPos(nullptr, rectSlider.left, rectSlider.top, rectSlider.Width(), rectSlider.Height(),
                        SWP_NOZORDER | SWP_NOACTIVATE, hdwp);
    if (!m_pManager)
        return;
    m_pManager->ResizeTree(rectTree, hdwp);
    if (CZynBarContainer::m_bKeepMinSizes)
        ClipPanes(rectTree);
}

// Panes that keep their minimum size may stand over the edge of their group's place.
void CZynSlider::ClipPanes(const CRect& rect)
{
    CSize sizeMin;
    m_pManager->GetMinSize(sizeMin);
    const BOOL bClip = rect.Width() < sizeMin.cx || rect.Height() < sizeMin.cy;
    if (!bClip && !m_bClipped)
        return;
    m_bClipped = bClip;
    CObList panes, sliders;
    m_pManager->CollectVisible(&panes, &sliders);
    for (CWnd* pPane : ObjectsOf<CWnd>(panes)) {
        CRect rectPane;
        pPane->GetWindowRect(rectPane);
        GetParent()->ScreenToClient(rectPane);
        const CPoint ptOrigin = rectPane.TopLeft();
        rectPane.IntersectRect(rectPane, rect);
        rectPane.OffsetRect(-ptOrigin);
        pPane->SetWindowRgn(bClip ? CreateRectRgnIndirect(rectPane) : nullptr, TRUE);
    }
    for (CWnd* pSlider : ObjectsOf<CWnd>(sliders))
        if (bClip)
            pSlider->SetWindowPos(&CWnd::wndBottom, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
}

void CZynSlider::MoveSlider(CPoint ptOffset)
{
    if (!(m_dwSliderStyle & (ZYN_SLIDER_HORIZONTAL | ZYN_SLIDER_VERTICAL)))
        return;
    CWnd* pParent = GetParent();
    CRect rect;
    GetWindowRect(rect);
    pParent->ScreenToClient(rect);
    if (pParent->GetExStyle() & WS_EX_LAYOUTRTL)
        ptOffset.x = -ptOffset.x;
    const int nDelta = IsHorizontal() ? ptOffset.y : ptOffset.x;
    if (!nDelta)
        return;
    rect.OffsetRect(IsHorizontal() ? 0 : nDelta, IsHorizontal() ? nDelta : 0);
    HDWP hdwp = BeginDeferWindowPos(50);
    if (m_pManager)
        m_pManager->OnSliderMove(this, nDelta, hdwp);
    hdwp = SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOZORDER | SWP_NOACTIVATE, hdwp);
    if (hdwp)
        EndDeferWindowPos(hdwp);
    AdjustDockingLayout();
}

// --- Dragging

void CZynSlider::OnLButtonDown(UINT nFlags, CPoint point)
{
    if (!m_bTracking) {
        m_bTracking = TRUE;
        SetCapture();
        GetWindowRect(m_rectDrag);
        m_rectLimit = m_rectDrag;
        if (m_pManager) {
            m_pManager->GetSliderLimits(this, m_nDragMin, m_nDragMax, m_nLengthLimit);
            (IsHorizontal() ? m_rectLimit.top : m_rectLimit.left) += m_nDragMin;
            (IsHorizontal() ? m_rectLimit.bottom : m_rectLimit.right) += m_nDragMax;
            m_pManager->SetKeepSlidOut(TRUE);
        }
        auto* pDragImage = new CZynDragHighlightWnd;
        if (pDragImage->Create(m_rectDrag, this, TRUE))
            m_hwndDragImage = pDragImage->GetSafeHwnd();
    }
    CZynBaseControlBar::OnLButtonDown(nFlags, point);
}

void CZynSlider::OnMouseMove(UINT nFlags, CPoint point)
{
    if (m_bTracking) {
        ClientToScreen(&point);
        const int nMargin = std::max(CZynCommonTools::ScaleByDpi(m_nDragMargin, this), 0);
        const BOOL bHorz = IsHorizontal();
        const int nMin = (bHorz ? m_rectLimit.top : m_rectLimit.left) + nMargin;
        const int nMax = (bHorz ? m_rectLimit.bottom : m_rectLimit.right) - nMargin - m_nThickness;
        if (nMin <= nMax) { // else there is no room to move
            const int nPos = std::clamp((bHorz ? point.y : point.x) - m_nThickness / 2, nMin, nMax);
            bHorz ? m_rectDrag.MoveToY(nPos) : m_rectDrag.MoveToX(nPos);
            if (IsWindow(m_hwndDragImage))
                ::SetWindowPos(m_hwndDragImage, HWND_TOPMOST, m_rectDrag.left, m_rectDrag.top, 0, 0,
                               SWP_NOOWNERZORDER | SWP_NOACTIVATE | SWP_NOSIZE);
        }
    }
    CZynBaseControlBar::OnMouseMove(nFlags, point);
}

void CZynSlider::StopTracking(BOOL bApply)
{
    if (!m_bTracking)
        return;
    m_bTracking = FALSE; // releasing the capture comes back here
    CRect rect;
    GetWindowRect(rect);
    const CPoint ptOffset(m_rectDrag.left - rect.left, m_rectDrag.top - rect.top);
    m_rectDrag.SetRectEmpty();
    if (HWND hwnd = std::exchange(m_hwndDragImage, nullptr); IsWindow(hwnd))
        ::DestroyWindow(hwnd);
    ReleaseCapture();
    if (bApply)
        MoveSlider(ptOffset);
    if (m_pManager)
        m_pManager->SetKeepSlidOut(FALSE);
}

void CZynSlider::OnLButtonUp(UINT nFlags, CPoint point)
{
    StopTracking(TRUE);
    CZynBaseControlBar::OnLButtonUp(nFlags, point);
    Invalidate();
    UpdateWindow();
}

void CZynSlider::OnCancelMode()
{
    StopTracking(FALSE);
    CZynBaseControlBar::OnCancelMode();
    Invalidate();
    UpdateWindow();
}

BOOL CZynSlider::OnSetCursor(CWnd* pWnd, UINT nHitTest, UINT message)
{
    if (nHitTest != HTCLIENT || !(m_dwSliderStyle & (ZYN_SLIDER_HORIZONTAL | ZYN_SLIDER_VERTICAL)))
        return CZynBaseControlBar::OnSetCursor(pWnd, nHitTest, message);
    SetCursor(CZynCommonTools::GetSizingCursor(!IsHorizontal(), this));
    return TRUE;
}

// --- The window

void CZynSlider::DoPaint(CDC* pDC)
{
    CRect rect;
    GetClientRect(rect);
    CZynMemoryDC dc(*pDC, this);
    CZynVisualManager::GetInstance()->DrawDockingSplitter(&dc.GetDC(), this, rect, m_bAutoHide);
}

void CZynSlider::OnDestroy()
{
    if (HWND hwnd = std::exchange(m_hwndDragImage, nullptr); IsWindow(hwnd))
        ::DestroyWindow(hwnd);
    CZynBaseControlBar::OnDestroy();
}

void CZynSlider::OnNcDestroy()
{
    if (CZynBarContainerManager* pManager = std::exchange(m_pManager, nullptr)) {
        pManager->RemoveSlider(this);
        if (m_bDefault)
            delete pManager;
    }
    CZynBaseControlBar::OnNcDestroy();
}

void CZynSlider::PostNcDestroy()
{
    delete this;
}

HRESULT CZynSlider::get_accName(VARIANT child, BSTR* pName)
{
    if (!pName || child.vt != VT_I4 || child.lVal != CHILDID_SELF)
        return E_INVALIDARG;
    return Answer(pName, u"Slider");
}

HRESULT CZynSlider::get_accRole(VARIANT child, VARIANT* pRole)
{
    if (!pRole || child.vt != VT_I4 || child.lVal != CHILDID_SELF)
        return E_INVALIDARG;
    return Answer(pRole, ROLE_SYSTEM_SLIDER);
}

HRESULT CZynSlider::get_accHelp(VARIANT child, BSTR* pHelp)
{
    if (!pHelp || child.vt != VT_I4 || child.lVal != CHILDID_SELF)
        return E_INVALIDARG;
    return Answer(pHelp, CString());
}

void CZynSlider::Serialize(CArchive& ar)
{
    CZynBaseControlBar::Serialize(ar);
    CRect rect(0, 0, 0, 0);
    if (ar.IsStoring()) {
        GetWindowRect(rect);
        GetParent()->ScreenToClient(rect);
        ar << m_nControlId << m_nLengthLimit;
        ar.Write(&rect, sizeof(RECT));
        ar << int(IsWindowVisible() ? 1 : 0) << int(m_dwSliderStyle) << m_nThickness << int(m_bDefault) << m_nDragMin
           << m_nDragMax;
        if (m_bDefault && m_pManager)
            m_pManager->Serialize(ar);
        return;
    }
    int nVisible = 0, nStyle = 0, nThickness = 0, nDefault = 0;
    ar >> m_nControlId >> m_nLengthLimit;
    if (ar.Read(&rect, sizeof(RECT)) != sizeof(RECT))
        AfxThrowArchiveException(CArchiveException::endOfFile);
    ar >> nVisible >> nStyle >> nThickness >> nDefault >> m_nDragMin >> m_nDragMax;
    m_bDefault = nDefault != 0;
    const DWORD dwStyle = (DWORD(nStyle) & ~DWORD(WS_VISIBLE)) | (nVisible ? DWORD(WS_VISIBLE) : 0);
    if (!m_pOwner || !CreateEx(0, dwStyle, rect, m_pOwner, UINT(m_nControlId)))
        AfxThrowArchiveException(CArchiveException::genericException);
    m_nThickness = nThickness;
    if (m_bDefault)
        m_pManager->Serialize(ar);
}
