#include "bars/ZynControlBar.h"

#include <algorithm>

#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynDockingCBWrapper.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/docking/ZynDockBar.h"
#include "bars/docking/ZynDockBarRow.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/docking/ZynDragFrameImpl.h"
#include "core/ZynCommonTools.h"
#include "core/ZynRegistry.h"
#include "core/ZynUILanguageManager.h"
#include "menus/ZynBaseTabWnd.h"

IMPLEMENT_DYNCREATE(CZynControlBar, CZynBaseControlBar)

BEGIN_MESSAGE_MAP(CZynControlBar, CZynBaseControlBar)
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_MOUSEMOVE()
ON_WM_LBUTTONDBLCLK()
ON_WM_CONTEXTMENU()
ON_WM_CANCELMODE()
ON_WM_CHAR()
ON_WM_DESTROY()
ON_WM_NCDESTROY()
END_MESSAGE_MAP()

constexpr int GripperSize = 7;

CZynControlBar::CZynControlBar()
    : m_pMiniFrameClass(RUNTIME_CLASS(CZynMiniFrameWnd)), m_recentDockInfo(this),
      m_pDragFrame(std::make_unique<CZynDragFrameImpl>())
{
}

CZynControlBar::~CZynControlBar() = default;

BOOL CZynControlBar::Create(DWORD dwStyle, const RECT& rect, CWnd* pParentWnd, UINT nID, DWORD dwOptions,
                            CCreateContext* pContext)
{
    return CreateEx(0, nullptr, dwStyle, rect, pParentWnd, nID, dwOptions, pContext);
}

BOOL CZynControlBar::CreateEx(DWORD dwExStyle, LPCTSTR lpszClassName, DWORD dwStyle, const RECT& rect, CWnd* pParentWnd,
                              UINT nID, DWORD dwOptions, CCreateContext* pContext)
{
    CString strClass = lpszClassName ? CString(lpszClassName) : SystemInfo().RegisterWindowClass(u"ZynControlBar");
    m_nControlID = nID;
    if (!CreateBarWindow(dwExStyle, strClass, nullptr, dwStyle | WS_CLIPSIBLINGS | WS_CLIPCHILDREN, rect, pParentWnd,
                         nID, dwOptions, pContext))
        return FALSE;

    CRect rectScreen = rect;
    if (pParentWnd)
        pParentWnd->ClientToScreen(rectScreen);
    CZynRecentDockInfo& recent = m_recentDockInfo;
    for (BOOL bDocked : {FALSE, TRUE})
        if (recent.GetRecentRect(bDocked) == CRect(0, 0, 30, 30) || recent.GetRecentRect(bDocked).IsRectEmpty())
            recent.GetSide(bDocked).m_rect = rectScreen;
    if (!rectScreen.IsRectEmpty())
        recent.m_rectRecentFloat = rectScreen;

    SetOwner(pParentWnd);
    RefreshBarRect();
    if (CanFloat())
        m_pDragFrame->Init(this);
    return TRUE;
}

BOOL CZynControlBar::AllocElements(int nCount, int nElementSize)
{
    std::vector<BYTE> elements;
    try {
        elements.resize(size_t(std::max(nCount, 0)) * std::max(nElementSize, 0));
    } catch (const std::bad_alloc&) {
        return FALSE;
    }
    m_elements.swap(elements);
    m_nElements = nCount;
    return TRUE;
}

// --- Size

int CZynControlBar::GetAvailableExpandLength() const
{
    CRect rect;
    GetWindowRect(rect);
    return std::max(0, IsHorizontal() ? m_rectBar.Width() - rect.Width() : m_rectBar.Height() - rect.Height());
}

int CZynControlBar::GetAvailableShrinkLength() const
{
    CRect rect;
    GetWindowRect(rect);
    CSize sizeMin;
    GetMinSize(sizeMin);
    return IsHorizontal() ? rect.Width() - sizeMin.cx : rect.Height() - sizeMin.cy;
}

CSize CZynControlBar::AdjustBarRect(CRect rect, BOOL bForce)
{
    CWnd* pParent = GetSafeHwnd() ? GetParent() : nullptr;
    if (!AfxGetSafeHwnd(pParent))
        return CSize(0, 0);
    CRect rectNow;
    GetWindowRect(rectNow);
    if (!bForce) {
        CSize sizeMin;
        GetMinSize(sizeMin);
        // The edge that stays keeps its place.
        if (rect.Width() < sizeMin.cx) {
            if (rect.left == rectNow.left || rect.right != rectNow.right)
                rect.right = rect.left + sizeMin.cx;
            else
                rect.left = rect.right - sizeMin.cx;
        }
        if (rect.Height() < sizeMin.cy) {
            if (rect.top == rectNow.top || rect.bottom != rectNow.bottom)
                rect.bottom = rect.top + sizeMin.cy;
            else
                rect.top = rect.bottom - sizeMin.cy;
        }
    }
    CSize sizeChange = rect.Size() - rectNow.Size();
    pParent->ScreenToClient(rect);
    MoveWindow(rect, TRUE, nullptr);
    return sizeChange;
}

int CZynControlBar::StretchBar(int nDelta, HDWP& hdwp)
{
    if (nDelta > 0)
        nDelta = std::min(nDelta, GetAvailableExpandLength());
    else
        nDelta = std::max(nDelta, -std::max(0, GetAvailableShrinkLength()));
    if (nDelta == 0)
        return 0;
    CRect rect;
    GetWindowRect(rect);
    OnBeforeStretch(nDelta);
    if (nDelta == 0)
        return 0;
    (IsHorizontal() ? rect.right : rect.bottom) += nDelta;
    if (CWnd* pParent = GetParent())
        pParent->ScreenToClient(rect);
    hdwp = MoveWindow(rect, TRUE, hdwp);
    OnAfterStretch(nDelta);
    return nDelta;
}

CSize CZynControlBar::CalcSizeChange(CRect rect) const
{
    CRect rectNow;
    GetClientRect(rectNow);
    CSize sizeMin;
    GetMinSize(sizeMin);
    return CSize(std::max<int>(rect.Width(), sizeMin.cx) - rectNow.Width(),
                 std::max<int>(rect.Height(), sizeMin.cy) - rectNow.Height());
}

void CZynControlBar::FitToFixedLayout(BOOL bRecalc)
{
    if (!GetSafeHwnd() || DYNAMIC_DOWNCAST(CZynBaseTabWnd, GetParent()))
        return;
    CSize size = CalcFixedLayout(FALSE, IsHorizontal());
    CRect rect;
    GetWindowRect(rect);
    if (rect.Size() != size)
        SetWindowPos(nullptr, 0, 0, size.cx, size.cy, SWP_NOMOVE | SWP_NOACTIVATE | SWP_NOZORDER, nullptr);
    if (!m_pParentDockBar)
        return;
    RefreshBarRect();
    if (!bRecalc)
        return;
    if (m_pDockBarRow)
        m_pDockBarRow->FixLayout(this);
    if (CFrameWnd* pFrame = CZynSystemInfo::FindParentFrame(this))
        pFrame->RecalcLayout();
}

void CZynControlBar::SetBorders(int nLeft, int nTop, int nRight, int nBottom, int nGap)
{
    m_nLeftBorder = nLeft;
    m_nTopBorder = nTop;
    m_nRightBorder = nRight;
    m_nBottomBorder = nBottom;
    m_nGap = nGap;
}

void CZynControlBar::SetBorders(const CRect& rect, int nGap)
{
    SetBorders(rect.left, rect.top, rect.right, rect.bottom, nGap);
}

void CZynControlBar::CalcInsideRect(CRect& rect, BOOL bHorz) const
{
    DWORD dwStyle = GetBarStyle();
    BOOL bFloating = IsFloating();
    if (!bFloating && !IsTabbed()) {
        rect.left += (dwStyle & CBRS_BORDER_LEFT) != 0;
        rect.top += (dwStyle & CBRS_BORDER_TOP) != 0;
        rect.right -= (dwStyle & CBRS_BORDER_RIGHT) != 0;
        rect.bottom -= (dwStyle & CBRS_BORDER_BOTTOM) != 0;
    }
    if (bHorz)
        rect.DeflateRect(m_nLeftBorder, m_nTopBorder, m_nRightBorder, m_nBottomBorder);
    else
        rect.DeflateRect(m_nTopBorder, m_nLeftBorder, m_nBottomBorder, m_nRightBorder);
    if (!(dwStyle & CBRS_GRIPPER) || bFloating)
        return;
    if (!bHorz)
        rect.top += GripperSize;
    else if (GetSafeHwnd() && (GetExStyle() & WS_EX_LAYOUTRTL))
        rect.right -= GripperSize;
    else
        rect.left += GripperSize;
}

void CZynControlBar::RefreshBarRect()
{
    if (!GetSafeHwnd())
        return;
    CRect rect;
    GetWindowRect(rect);
    m_rectBar = CRect(rect.TopLeft(), CalcFixedLayout(FALSE, IsHorizontal()));
    if (CWnd* pParent = GetParent())
        pParent->ScreenToClient(m_rectBar);
}

void CZynControlBar::OffsetBarRect(int dx, int dy)
{
    CWnd* pParent = GetSafeHwnd() ? GetParent() : nullptr;
    if (pParent && IsHorizontal() && (pParent->GetExStyle() & WS_EX_LAYOUTRTL))
        dx = -dx;
    m_rectBar.OffsetRect(dx, dy);
}

// --- What it is

void CZynControlBar::CopyControlBarState(CZynControlBar* pBar)
{
    CopyState(pBar);
    m_bGroupStart = pBar->m_bGroupStart;
    m_bGroupEnd = pBar->m_bGroupEnd;
    m_bGroupActive = pBar->m_bGroupActive;
    pBar->GetMinSize(m_sizeMin);
    m_recentDockInfo.CopyFrom(pBar->m_recentDockInfo);
    SetBorders(pBar->GetBorders(), pBar->m_nGap);
}

void CZynControlBar::GetBarName(CString& strName) const
{
    GetWindowText(strName);
}

BOOL CZynControlBar::IsTabbed() const
{
    CWnd* pParent = GetSafeHwnd() ? GetParent() : nullptr;
    if (!pParent)
        return FALSE;
    if (DYNAMIC_DOWNCAST(CZynBaseTabWnd, pParent))
        return DYNAMIC_DOWNCAST(CZynBaseTabbedBar, pParent->GetParent()) != nullptr;
    return DYNAMIC_DOWNCAST(CZynDockingCBWrapper, pParent) && DYNAMIC_DOWNCAST(CZynBaseTabWnd, pParent->GetParent());
}

void CZynControlBar::OnChangeRTL(BOOL bRTL)
{
    CZynBaseControlBar::OnChangeRTL(bRTL);
    SystemInfo().m_bRTL = bRTL;
    if (m_pParentDockBar && IsHorizontal())
        SetWindowPos(nullptr, m_rectBar.left, m_rectBar.top, m_rectBar.Width(), m_rectBar.Height(), SWP_NOZORDER,
                     nullptr);
}

BOOL CZynControlBar::OnSetAccData(long lVal)
{
    if (!GetSafeHwnd())
        return FALSE;
    m_accData = {};
    GetWindowText(m_accData.m_strName);
    GetUILanguageManager()->TranslateString(m_accData.m_strName, CZynUILanguageManager::ControlBar, this);
    return TRUE;
}

// --- Saved state

// Calls fn(name, member) for each value, in their order.
template <class Function>
static void ForEachStateValue(CZynControlBar& bar, BOOL& bFloating, Function fn)
{
    CZynRecentDockInfo& recent = bar.m_recentDockInfo;
    fn(u"RectRecentFloat", recent.m_rectRecentFloat);
    fn(u"RectRecentDocked", recent.m_docked.m_rect);
    fn(u"RecentFrameAlignment", recent.m_dwRecentAlignment);
    fn(u"RecentRowIndex", recent.m_nRecentRowIndex);
    fn(u"IsFloating", bFloating);
    fn(u"MRUWidth", bar.m_nMRUWidth);
    fn(u"PinState", bar.m_nPinState);
    fn(u"IsMaximized", bar.m_bMaximized);
}

BOOL CZynControlBar::LoadState(LPCTSTR lpszProfileName, int nIndex, UINT uiID)
{
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    if (!registry.Open(GetStateKey(ZYN_CONTROL_BARS_SECTION, u"ZynControlBar", lpszProfileName, nIndex, uiID)))
        return FALSE;
    int nID = int(m_nControlID);
    if (registry.Read(u"ID", nID))
        m_nControlID = UINT(nID);
    ForEachStateValue(*this, m_bWasFloating, [&](LPCTSTR lpszName, auto& value) {
        auto read = value;
        if (registry.Read(lpszName, read))
            value = read;
    });
    m_rectRecentDockedRead = m_recentDockInfo.GetRecentRect(TRUE);
    return CZynBaseControlBar::LoadState(lpszProfileName, nIndex, uiID);
}

BOOL CZynControlBar::SaveState(LPCTSTR lpszProfileName, int nIndex, UINT uiID)
{
    CZynMiniFrameWnd* pMiniFrame = GetParentMiniFrame();
    BOOL bFloating = IsFloating();
    if (bFloating && pMiniFrame) {
        pMiniFrame->GetWindowRect(m_recentDockInfo.m_rectRecentFloat);
    } else if (GetSafeHwnd()) {
        RefreshRecentDockedRect();
        if (m_pParentDockBar) {
            m_recentDockInfo.m_dwRecentAlignment = m_pParentDockBar->GetCurrentAlignment();
            m_recentDockInfo.m_nRecentRowIndex = m_pParentDockBar->GetRowIndex(m_pDockBarRow);
        }
    }
    m_bMaximized = pMiniFrame && pMiniFrame->IsMaximized();

    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry();
    BOOL bSaved =
        registry.CreateKey(GetStateKey(ZYN_CONTROL_BARS_SECTION, u"ZynControlBar", lpszProfileName, nIndex, uiID));
    if (bSaved) {
        bSaved = registry.Write(u"ID", int(m_nControlID));
        ForEachStateValue(*this, bFloating,
                          [&](LPCTSTR lpszName, auto& value) { bSaved = registry.Write(lpszName, value) && bSaved; });
    }
    return CZynBaseControlBar::SaveState(lpszProfileName, nIndex, uiID) && bSaved;
}

// --- Window messages

void CZynControlBar::OnContextMenu(CWnd*, CPoint point)
{
    if (IsMenuOpen())
        return;
    HWND hwnd = m_hWnd;
    if (ShowDockingContextMenu(point) || !::IsWindow(hwnd))
        return;
    CWnd* pFrame = GetDockSiteFrameWnd();
    if (!pFrame)
        pFrame = SystemInfo().m_pActiveFrame;
    OnShowControlBarMenu(pFrame ? pFrame : GetTopLevelFrame(), point);
}

void CZynControlBar::OnDestroy()
{
    HWND hwnd = m_hWnd;
    if (CZynBaseTabbedBar* pTabbedBar = GetParentTabbedBar()) {
        pTabbedBar->RemoveControlBar(this);
        if (!::IsWindow(hwnd))
            return;
    }
    CZynBaseControlBar::OnDestroy();
}

void CZynControlBar::OnNcDestroy()
{
    if (CZynMiniFrameWnd* pMiniFrame = GetParentMiniFrame()) {
        HWND hwndFrame = pMiniFrame->m_hWnd;
        pMiniFrame->RemoveControlBar(this);
        if (::IsWindow(hwndFrame))
            pMiniFrame->RemoveNonValidBars();
    }
    CZynBaseControlBar::OnNcDestroy();
}
