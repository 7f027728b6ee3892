// What tabs tell screen readers and tooltips.

#include "core/AccessibleChildren.h"
#include "core/TranslatedText.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "menus/ZynBaseTabWnd.h"
#include "resources/bars/Ids.h"

BOOL CZynBaseTabWnd::OnNeedTipText(UINT, NMHDR* nmhdr, LRESULT* result)
{
    static CString tip; // the tooltip reads it after this has returned
    CWnd* tips = CWnd::FromHandle(nmhdr->hwndFrom);
    if (tips != m_pToolTip && tips != m_pCloseToolTip)
        return FALSE;
    *result = 0;
    tip.Empty();
    if (tips == m_pCloseToolTip) {
        tip = LoadTranslatedText(IDS_ZYN_CLOSE);
    } else if (!m_bToolTipCallback) {
        if (const CZynTabRecord* tab = GetTab(GetTabByID(int(nmhdr->idFrom))))
            tip = TranslateLabel(*tab);
        if (!m_bNoPrefix)
            CZynCommonTools::RemoveAmpersands(tip); // a tip has no keys
    } else {
        CPoint point;
        ::GetCursorPos(&point);
        ScreenToClient(&point);
        int tab = GetTabFromPoint(point);
        const CZynTabRecord* tabRecord = GetTab(tab);
        if (!tabRecord || tabRecord->m_rectClose.PtInRect(point))
            return TRUE;
        CZynTabToolTipInfo info{CString(), this, tab};
        HWND window = m_hWnd;
        CWnd* parent = GetParent();
        if (parent)
            parent->SendMessage(ZYLM_ON_GET_TAB_TOOLTIP, 0, LPARAM(&info));
        CWnd* frame = ::IsWindow(window) ? GetNotifyFrame() : nullptr;
        if (frame && frame != parent)
            frame->SendMessage(ZYLM_ON_GET_TAB_TOOLTIP, 0, LPARAM(&info));
        tip = info.m_strText;
    }
    if (!tip.IsEmpty())
        reinterpret_cast<TOOLTIPTEXT*>(nmhdr)->lpszText = const_cast<LPWSTR>(LPCTSTR(tip));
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

VARIANT ChildNumber(LONG child)
{
    VARIANT number{};
    number.vt = VT_I4;
    number.lVal = child;
    return number;
}

}

int CZynBaseTabWnd::CountVisibleBefore(int index) const
{
    std::vector<int> placed = PlacedTabs(*this);
    return int(std::lower_bound(placed.begin(), placed.end(), index) - placed.begin());
}

void CZynBaseTabWnd::FillTabAccData(const CZynTabRecord& tab, CZynAccessibilityData& data, BOOL active) const
{
    data = CZynAccessibilityData();
    data.m_strName = tab.m_strLabel;
    if (!m_bNoPrefix)
        CZynCommonTools::RemoveAmpersands(data.m_strName);
    data.m_strDefaultAction = u"Switch";
    data.m_nRole = ROLE_SYSTEM_PAGETAB;
    data.m_nState = STATE_SYSTEM_SELECTABLE;
    if (active)
        data.m_nState |= STATE_SYSTEM_SELECTED;
    if (!tab.m_bVisible || tab.m_rect.IsRectEmpty())
        data.m_nState |= STATE_SYSTEM_INVISIBLE;
    data.m_rect = tab.m_rect;
    ClientToScreen(data.m_rect);
}

BOOL CZynBaseTabWnd::OnSetAccData(long val)
{
    m_accData = CZynAccessibilityData();
    if (val == CHILDID_SELF) {
        m_accData.m_nRole = ROLE_SYSTEM_PAGETABLIST;
        GetWindowText(m_accData.m_strName);
        GetWindowRect(m_accData.m_rect);
        return TRUE;
    }
    std::vector<int> placed = PlacedTabs(*this);
    if (val < 1 || val > int(placed.size()))
        return FALSE;
    int tab = placed[val - 1];
    FillTabAccData(*m_tabs[tab], m_accData, tab == m_nActiveTab);
    return TRUE;
}

LONG CZynBaseTabWnd::GetAccChildCount()
{
    return LONG(PlacedTabs(*this).size()) + (AfxGetSafeHwnd(GetActiveWnd()) ? 1 : 0);
}

HRESULT CZynBaseTabWnd::get_accChild(VARIANT child, IDispatch** childObject)
{
    if (!childObject)
        return E_INVALIDARG;
    *childObject = nullptr;
    CWnd* active = GetActiveWnd();
    if (child.vt != VT_I4 || child.lVal != LONG(PlacedTabs(*this).size()) + 1 || !AfxGetSafeHwnd(active))
        return S_FALSE;
    return ::AccessibleObjectFromWindow(active->m_hWnd, DWORD(OBJID_WINDOW), IID_IAccessible, (void**)childObject);
}

HRESULT CZynBaseTabWnd::get_accValue(VARIANT child, BSTR* value)
{
    if (!value || child.vt != VT_I4 || child.lVal != CHILDID_SELF)
        return CZynWnd::get_accValue(child, value);
    return AnswerUnlessEmpty(value, GetTabLabel(m_nActiveTab));
}

HRESULT CZynBaseTabWnd::accNavigate(LONG direction, VARIANT start, VARIANT* end)
{
    if (!end || start.vt != VT_I4)
        return E_INVALIDARG;
    return StepToChild(direction, start.lVal, LONG(PlacedTabs(*this).size()), end);
}

HRESULT CZynBaseTabWnd::accHitTest(LONG x, LONG y, VARIANT* child)
{
    if (!child)
        return E_INVALIDARG;
    CPoint point(x, y);
    CWnd* active = GetActiveWnd();
    CRect rect;
    if (AfxGetSafeHwnd(active) && active->IsWindowVisible()) {
        active->GetWindowRect(rect);
        if (rect.PtInRect(point)) {
            *child = VARIANT{};
            HRESULT hr = ::AccessibleObjectFromWindow(active->m_hWnd, DWORD(OBJID_WINDOW), IID_IAccessible,
                                                      (void**)&child->pdispVal);
            child->vt = SUCCEEDED(hr) ? VT_DISPATCH : VT_EMPTY;
            return hr;
        }
    }
    ScreenToClient(&point);
    int tab = GetTabFromPoint(point);
    *child = ChildNumber(tab == -1 ? CHILDID_SELF : CountVisibleBefore(tab) + 1);
    return OnSetAccData(child->lVal) ? S_OK : S_FALSE;
}

HRESULT CZynBaseTabWnd::accDoDefaultAction(VARIANT child)
{
    std::vector<int> placed = PlacedTabs(*this);
    if (child.vt != VT_I4 || child.lVal < 1 || child.lVal > LONG(placed.size()))
        return S_FALSE;
    SetTabActiveByUser(placed[child.lVal - 1]);
    return S_OK;
}
