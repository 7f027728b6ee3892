// What tabs tell screen readers and tooltips.

#include "core/AccessibleChildren.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "menus/ZynBaseTabWnd.h"
#include "resources/bars/Ids.h"

BOOL CZynBaseTabWnd::OnNeedTipText(UINT, NMHDR* pNMHDR, LRESULT* pResult)
{
    static CString strTip; // the tooltip reads it after this has returned
    CWnd* pTips = CWnd::FromHandle(pNMHDR->hwndFrom);
    if (pTips != m_pToolTip && pTips != m_pCloseToolTip)
        return FALSE;
    *pResult = 0;
    strTip.Empty();
    if (pTips == m_pCloseToolTip) {
        strTip.LoadString(IDS_ZYN_CLOSE);
    } else {
        CPoint point;
        ::GetCursorPos(&point);
        ScreenToClient(&point);
        int nTab = GetTabFromPoint(point);
        const CZynTabRecord* pTab = GetTab(nTab);
        if (!pTab || pTab->m_rectClose.PtInRect(point))
            return TRUE;
        CZynTabToolTipInfo info{CString(), this, nTab};
        HWND hWnd = m_hWnd;
        CWnd* pParent = GetParent();
        if (pParent)
            pParent->SendMessage(ZYLM_ON_GET_TAB_TOOLTIP, 0, LPARAM(&info));
        CWnd* pFrame = ::IsWindow(hWnd) ? GetNotifyFrame() : nullptr;
        if (pFrame && pFrame != pParent)
            pFrame->SendMessage(ZYLM_ON_GET_TAB_TOOLTIP, 0, LPARAM(&info));
        strTip = info.m_strText;
    }
    if (!strTip.IsEmpty())
        reinterpret_cast<TOOLTIPTEXT*>(pNMHDR)->lpszText = const_cast<LPWSTR>(LPCTSTR(strTip));
    return TRUE;
}

// --- Screen readers: the visible tabs from 1 on, behind them the active window.

namespace
{

std::vector<int> PlacedTabs(const CZynBaseTabWnd& tabs)
{
    std::vector<int> placed;
    CRect rect;
    for (int i = 0; i < tabs.GetTabsNum(); i++)
        if (tabs.GetTabRect(i, rect) && !rect.IsRectEmpty())
            placed.push_back(i);
    return placed;
}

VARIANT ChildNumber(LONG nChild)
{
    VARIANT number{};
    number.vt = VT_I4;
    number.lVal = nChild;
    return number;
}

}

int CZynBaseTabWnd::CountVisibleBefore(int nIndex) const
{
    std::vector<int> placed = PlacedTabs(*this);
    return int(std::lower_bound(placed.begin(), placed.end(), nIndex) - placed.begin());
}

void CZynBaseTabWnd::FillTabAccData(const CZynTabRecord& tab, CZynAccessibilityData& data, BOOL bActive) const
{
    data = CZynAccessibilityData();
    data.m_strName = tab.m_strLabel;
    data.m_strDefaultAction = u"Switch";
    data.m_nRole = ROLE_SYSTEM_PAGETAB;
    data.m_nState = STATE_SYSTEM_SELECTABLE;
    if (bActive)
        data.m_nState |= STATE_SYSTEM_SELECTED;
    if (!tab.m_bVisible || tab.m_rect.IsRectEmpty())
        data.m_nState |= STATE_SYSTEM_INVISIBLE;
    data.m_rect = tab.m_rect;
    ClientToScreen(data.m_rect);
}

BOOL CZynBaseTabWnd::OnSetAccData(long lVal)
{
    m_accData = CZynAccessibilityData();
    if (lVal == CHILDID_SELF) {
        m_accData.m_nRole = ROLE_SYSTEM_PAGETABLIST;
        GetWindowText(m_accData.m_strName);
        GetWindowRect(m_accData.m_rect);
        return TRUE;
    }
    std::vector<int> placed = PlacedTabs(*this);
    if (lVal < 1 || lVal > int(placed.size()))
        return FALSE;
    int nTab = placed[lVal - 1];
    FillTabAccData(*m_tabs[nTab], m_accData, nTab == m_nActiveTab);
    return TRUE;
}

HRESULT CZynBaseTabWnd::get_accChildCount(LONG* pCount)
{
    if (!pCount)
        return E_INVALIDARG;
    *pCount = LONG(PlacedTabs(*this).size()) + (AfxGetSafeHwnd(GetActiveWnd()) ? 1 : 0);
    return S_OK;
}

HRESULT CZynBaseTabWnd::get_accChild(VARIANT child, IDispatch** ppChild)
{
    if (!ppChild)
        return E_INVALIDARG;
    *ppChild = nullptr;
    CWnd* pActive = GetActiveWnd();
    if (child.vt != VT_I4 || child.lVal != LONG(PlacedTabs(*this).size()) + 1 || !AfxGetSafeHwnd(pActive))
        return S_FALSE;
    return ::AccessibleObjectFromWindow(pActive->m_hWnd, DWORD(OBJID_WINDOW), IID_IAccessible, (void**)ppChild);
}

HRESULT CZynBaseTabWnd::get_accValue(VARIANT child, BSTR* pValue)
{
    if (!pValue || child.vt != VT_I4 || child.lVal != CHILDID_SELF)
        return CZynWnd::get_accValue(child, pValue);
    return AnswerUnlessEmpty(pValue, GetTabLabel(m_nActiveTab));
}

HRESULT CZynBaseTabWnd::accNavigate(LONG nDirection, VARIANT start, VARIANT* pEnd)
{
    if (!pEnd || start.vt != VT_I4)
        return E_INVALIDARG;
    return StepToChild(nDirection, start.lVal, LONG(PlacedTabs(*this).size()), pEnd);
}

HRESULT CZynBaseTabWnd::accHitTest(LONG x, LONG y, VARIANT* pChild)
{
    if (!pChild)
        return E_INVALIDARG;
    CPoint point(x, y);
    CWnd* pActive = GetActiveWnd();
    CRect rect;
    if (AfxGetSafeHwnd(pActive) && pActive->IsWindowVisible()) {
        pActive->GetWindowRect(rect);
        if (rect.PtInRect(point)) {
            *pChild = VARIANT{};
            HRESULT hr = ::AccessibleObjectFromWindow(pActive->m_hWnd, DWORD(OBJID_WINDOW), IID_IAccessible,
                                                      (void**)&pChild->pdispVal);
            pChild->vt = SUCCEEDED(hr) ? VT_DISPATCH : VT_EMPTY;
            return hr;
        }
    }
    ScreenToClient(&point);
    int nTab = GetTabFromPoint(point);
    *pChild = ChildNumber(nTab == -1 ? CHILDID_SELF : CountVisibleBefore(nTab) + 1);
    return OnSetAccData(pChild->lVal) ? S_OK : S_FALSE;
}

HRESULT CZynBaseTabWnd::accDoDefaultAction(VARIANT child)
{
    std::vector<int> placed = PlacedTabs(*this);
    if (child.vt != VT_I4 || child.lVal < 1 || child.lVal > LONG(placed.size()))
        return S_FALSE;
    SetTabActiveByUser(placed[child.lVal - 1]);
    return S_OK;
}
