#include "bars/docking/ZynAutoHideToolBar.h"

#include "bars/ZynDockingControlBar.h"
#include "bars/docking/ZynAutoHideButton.h"
#include "bars/docking/ZynAutoHideDockBar.h"
#include "bars/docking/ZynDockBarRow.h"
#include "bars/docking/ZynDockManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynObjects.h"
#include "drawing/ZynMemoryDC.h"

namespace
{

constexpr UINT_PTR HoverTimer = 1;
constexpr UINT WM_POSTEDREDRAW = WM_USER + 1001;

} // namespace

IMPLEMENT_DYNCREATE(CZynAutoHideToolBar, CZynControlBar)

BEGIN_MESSAGE_MAP(CZynAutoHideToolBar, CZynControlBar)
ON_WM_MOUSEMOVE()
ON_MESSAGE(WM_MOUSELEAVE, &CZynAutoHideToolBar::OnMouseLeave)
ON_WM_LBUTTONDOWN()
ON_WM_TIMER()
ON_WM_NCDESTROY()
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynAutoHideToolBar::OnChangeVisualManager)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynAutoHideToolBar::OnDpiChangedAfterParent)
ON_MESSAGE(WM_POSTEDREDRAW, &CZynAutoHideToolBar::OnPostedRedraw)
END_MESSAGE_MAP()

CZynAutoHideToolBar::~CZynAutoHideToolBar()
{
    RemoveAllButtons();
}

CZynAutoHideButton* CZynAutoHideToolBar::AddAutoHideButton(CZynDockingControlBar* pPane, DWORD dwAlignment)
{
    if (!pPane)
        return nullptr;
    CObject* pObject = (m_pButtonClass ? m_pButtonClass : RUNTIME_CLASS(CZynAutoHideButton))->CreateObject();
    auto* pButton = dynamic_cast<CZynAutoHideButton*>(pObject);
    if (!pButton || !pButton->Create(this, pPane, dwAlignment)) {
        delete pObject;
        return nullptr;
    }
    if (m_lstButtons.IsEmpty()) {
        CRect rect;
        GetWindowRect(rect);
        const CSize size = rect.Size() + pButton->CalcSize(FALSE);
        SetWindowPos(nullptr, 0, 0, size.cx, size.cy, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE, nullptr);
    }
    m_lstButtons.AddTail(pButton);
    return pButton;
}

BOOL CZynAutoHideToolBar::RemoveAutoHideButton(CZynDockingControlBar* pPane)
{
    KillHoverTimer();
    CZynAutoHideButton* pButton = FindButton(pPane);
    if (!pButton)
        return FALSE;
    if (m_pCurrentButton == pButton)
        m_pCurrentButton = nullptr;
    if (m_pHotButton == pButton)
        m_pHotButton = nullptr;
    m_lstButtons.RemoveAt(m_lstButtons.Find(pButton));
    delete pButton;
    if (!m_lstButtons.IsEmpty()) {
        CalcSize(!IsHorizontal());
        Invalidate();
        return TRUE;
    }
    if (CZynDockBar* pDockBar = GetParentDockBar()) {
        pDockBar->RemoveControlBar(this);
        CRect rect;
        pDockBar->GetClientRect(rect);
        pDockBar->RepositionBars(rect);
    }
    DestroyWindow();
    return TRUE;
}

BOOL CZynAutoHideToolBar::ShowAutoHideButton(CZynDockingControlBar* pPane, BOOL bShow)
{
    CZynAutoHideButton* pButton = FindButton(pPane);
    if (!pButton)
        return FALSE;
    pButton->ShowButton(bShow);
    UpdateVisibility();
    return TRUE;
}

void CZynAutoHideToolBar::RemoveAllButtons()
{
    for (auto* pButton : ObjectsOf<CZynAutoHideButton>(m_lstButtons))
        delete pButton;
    m_lstButtons.RemoveAll();
    m_pCurrentButton = m_pHotButton = nullptr;
}

void CZynAutoHideToolBar::UpdateVisibility()
{
    const BOOL bShow = GetVisibleButtonCount() > 0;
    if (bShow && IsVisible())
        return;
    if (CZynDockBar* pDockBar = GetParentDockBar())
        pDockBar->ShowBarInRow(this, bShow, FALSE);
}

int CZynAutoHideToolBar::GetVisibleButtonCount() const
{
    int nCount = 0;
    for (auto* pButton : ObjectsOf<CZynAutoHideButton>(m_lstButtons))
        nCount += pButton->IsVisible() ? 1 : 0;
    return nCount;
}

CZynAutoHideButton* CZynAutoHideToolBar::FindButton(const CZynDockingControlBar* pPane) const
{
    for (auto* pButton : ObjectsOf<CZynAutoHideButton>(m_lstButtons))
        if (pButton->m_pPane == pPane)
            return pButton;
    return nullptr;
}

CZynAutoHideButton* CZynAutoHideToolBar::ButtonFromPoint(CPoint point, int& nIndex) const
{
    const std::vector<CZynAutoHideButton*> arButtons = ObjectsOf<CZynAutoHideButton>(m_lstButtons);
    // Highlighted buttons lie on top of their neighbours.
    for (bool bHighlightedOnly : {true, false}) {
        for (size_t i = 0; i < arButtons.size(); ++i) {
            CZynAutoHideButton* pButton = arButtons[i];
            if (!pButton->IsVisible() || (bHighlightedOnly && !pButton->IsHighlighted()) ||
                !pButton->m_rect.PtInRect(point))
                continue;
            nIndex = int(i);
            return pButton;
        }
    }
    nIndex = -1;
    return nullptr;
}

CZynAutoHideButton* CZynAutoHideToolBar::GetButtonByIndex(int nIndex) const
{
    const POSITION pos = nIndex > 0 ? m_lstButtons.FindIndex(nIndex - 1) : nullptr;
    return pos ? static_cast<CZynAutoHideButton*>(m_lstButtons.GetAt(pos)) : nullptr;
}

CZynDockingControlBar* CZynAutoHideToolBar::GetFirstPane() const
{
    const CZynAutoHideButton* pButton = GetButtonByIndex(1);
    return pButton ? pButton->m_pPane : nullptr;
}

void CZynAutoHideToolBar::SetButtonsAlignment(DWORD dwAlignment)
{
    for (auto* pButton : ObjectsOf<CZynAutoHideButton>(m_lstButtons))
        pButton->m_dwAlignment = dwAlignment;
}

CSize CZynAutoHideToolBar::CalcSize(BOOL)
{
    // One after another; the strip ends with the last.
    CSize size(0, 0);
    for (auto* pButton : ObjectsOf<CZynAutoHideButton>(m_lstButtons)) {
        const CSize sizeButton = pButton->CalcSize(m_bRecalcSizes);
        const CPoint point = pButton->IsHorizontal() ? CPoint(size.cx, 0) : CPoint(0, size.cy);
        pButton->m_rect = CRect(point, sizeButton);
        if (!pButton->IsVisible())
            continue;
        size = pButton->IsHorizontal() ? CSize(size.cx + sizeButton.cx, std::max(size.cy, sizeButton.cy))
                                       : CSize(std::max(size.cx, sizeButton.cx), size.cy + sizeButton.cy);
    }
    m_bRecalcSizes = FALSE;
    SetWindowPos(nullptr, 0, 0, size.cx, size.cy, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE, nullptr);
    return size;
}

CSize CZynAutoHideToolBar::CalcFixedLayout(BOOL, BOOL)
{
    CRect rect;
    GetWindowRect(rect);
    return rect.Size();
}

void CZynAutoHideToolBar::DoPaint(CDC* pDC)
{
    CZynMemoryDC memory(*pDC, this);
    CDC* pMemory = &memory.GetDC();
    CZynControlBar::DoPaint(pMemory);
    CZynAutoHideButton* pLast = nullptr;
    for (auto* pButton : ObjectsOf<CZynAutoHideButton>(m_lstButtons)) {
        if (pButton->IsHighlighted())
            pLast = pButton;
        else if (pButton->IsVisible())
            pButton->OnDraw(pMemory);
    }
    if (pLast && pLast->IsVisible())
        pLast->OnDraw(pMemory);
}

void CZynAutoHideToolBar::SetGroupFlag(BOOL bActive)
{
    CZynControlBar::SetGroupFlag(bActive);
    CZynDockBar* pDockBar = GetParentDockBar();
    if (!bActive || !pDockBar)
        return;
    // Of a group, only the active strip shows its text.
    if (CZynDockBarRow* pRow = GetDockBarRow()) {
        CObList lstGroup;
        pRow->GetBarGroup(this, lstGroup);
        for (auto* pBar : ObjectsOf<CZynControlBar>(lstGroup))
            if (pBar != this)
                pBar->SetGroupFlag(FALSE);
    }
    pDockBar->RepositionBars(CRect(0, 0, 0, 0));
}

void CZynAutoHideToolBar::OnMouseMove(UINT nFlags, CPoint point)
{
    int nIndex;
    CZynAutoHideButton* pButton = ButtonFromPoint(point, nIndex);
    if (!m_bTrackingLeave)
        m_bTrackingLeave = CZynCommonTools::TrackMouseLeave(this);
    if (!pButton || m_bShowPending)
        return;
    if (pButton->m_pPane && !pButton->m_pPane->IsWindowVisible()) {
        KillHoverTimer();
        if (!IsShowOnClick()) {
            m_bShowPending = TRUE;
            m_nHoverTimer = SetTimer(HoverTimer, m_nHoverDelay, nullptr);
        }
    }
    SetHotButton(pButton);
}

LRESULT CZynAutoHideToolBar::OnMouseLeave(WPARAM, LPARAM)
{
    SetHotButton(nullptr);
    m_bTrackingLeave = FALSE;
    return 0;
}

void CZynAutoHideToolBar::OnTimer(UINT_PTR nIDEvent)
{
    if (nIDEvent == HoverTimer) {
        CPoint point;
        ::GetCursorPos(&point);
        ScreenToClient(&point);
        int nIndex;
        CZynAutoHideButton* pButton = ButtonFromPoint(point, nIndex);
        const BOOL bPending = m_bShowPending;
        KillHoverTimer();
        if (bPending && pButton && pButton->m_pPane && !pButton->m_pPane->IsWindowVisible())
            pButton->ShowPane(TRUE);
    }
    CZynControlBar::OnTimer(nIDEvent);
}

void CZynAutoHideToolBar::OnLButtonDown(UINT nFlags, CPoint point)
{
    int nIndex;
    CZynAutoHideButton* pButton = ButtonFromPoint(point, nIndex);
    if (pButton && pButton->m_pPane) {
        const HWND hwndPane = AfxGetSafeHwnd(pButton->m_pPane);
        const BOOL bHidden = !pButton->m_pPane->IsWindowVisible();
        if (bHidden || IsShowOnClick()) {
            KillHoverTimer();
            pButton->ShowPane(bHidden);
        }
        if (::IsWindow(hwndPane))
            ::SetFocus(hwndPane);
    }
    if (GetSafeHwnd())
        CZynControlBar::OnLButtonDown(nFlags, point);
}

void CZynAutoHideToolBar::KillHoverTimer()
{
    if (m_nHoverTimer && m_hWnd)
        KillTimer(m_nHoverTimer);
    m_nHoverTimer = 0;
    m_bShowPending = FALSE;
}

void CZynAutoHideToolBar::SetHotButton(CZynAutoHideButton* pButton)
{
    if (m_pHotButton == pButton)
        return;
    if (m_pHotButton)
        m_pHotButton->HighlightButton(FALSE);
    m_pHotButton = pButton;
    if (m_pHotButton)
        m_pHotButton->HighlightButton(TRUE);
    Invalidate();
}

BOOL CZynAutoHideToolBar::IsShowOnClick() const
{
    const CZynDockManager* pDockManager = CZynCommonTools::GetDockManager(GetDockSiteFrameWnd());
    return pDockManager && pDockManager->m_bShowOnClick;
}

void CZynAutoHideToolBar::OnNcDestroy()
{
    KillHoverTimer();
    CZynControlBar::OnNcDestroy();
    delete this;
}

LRESULT CZynAutoHideToolBar::OnChangeVisualManager(WPARAM, LPARAM)
{
    m_bRecalcSizes = TRUE;
    return 0;
}

LRESULT CZynAutoHideToolBar::OnDpiChangedAfterParent(WPARAM, LPARAM)
{
    const LRESULT lResult = Default();
    PostMessage(WM_POSTEDREDRAW);
    return lResult;
}

LRESULT CZynAutoHideToolBar::OnPostedRedraw(WPARAM, LPARAM)
{
    RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_UPDATENOW | RDW_ALLCHILDREN | RDW_ERASE | RDW_INVALIDATE);
    return 0;
}

BOOL CZynAutoHideToolBar::OnSetAccData(long lVal)
{
    m_accData = {};
    CZynAutoHideButton* pButton = GetButtonByIndex(int(lVal));
    return pButton && pButton->GetAccessibilityData(lVal, m_accData);
}

HRESULT CZynAutoHideToolBar::get_accChildCount(LONG* pCount)
{
    if (!pCount)
        return E_INVALIDARG;
    *pCount = LONG(m_lstButtons.GetCount());
    return S_OK;
}

HRESULT CZynAutoHideToolBar::get_accRole(VARIANT child, VARIANT* pRole)
{
    if (!pRole || child.vt != VT_I4 || child.lVal != CHILDID_SELF)
        return CZynControlBar::get_accRole(child, pRole);
    pRole->vt = VT_I4;
    pRole->lVal = ROLE_SYSTEM_TOOLBAR;
    return S_OK;
}

HRESULT CZynAutoHideToolBar::get_accState(VARIANT child, VARIANT* pState)
{
    if (!pState || child.vt != VT_I4 || child.lVal != CHILDID_SELF)
        return CZynControlBar::get_accState(child, pState);
    pState->vt = VT_I4;
    pState->lVal = IsVisible() ? 0 : STATE_SYSTEM_INVISIBLE;
    return S_OK;
}

HRESULT CZynAutoHideToolBar::accHitTest(LONG x, LONG y, VARIANT* pChild)
{
    if (!pChild)
        return E_INVALIDARG;
    CPoint point(x, y);
    ScreenToClient(&point);
    int nIndex;
    pChild->vt = VT_I4;
    pChild->lVal = ButtonFromPoint(point, nIndex) ? nIndex + 1 : CHILDID_SELF;
    if (pChild->lVal != CHILDID_SELF)
        OnSetAccData(pChild->lVal);
    return S_OK;
}
