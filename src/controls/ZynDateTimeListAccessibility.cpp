#include "controls/ZynDateTimeList.h"

// What screen readers hear: the list, and in it the tabs of its pages, the rows in sight, the buttons.

BOOL CZynDateTimeList::OnSetAccData(long lVal)
{
    m_accData = {};
    const Areas areas = GetAreas();
    CRect rect;
    if (lVal == CHILDID_SELF) {
        GetClientRect(rect);
        m_accData.m_strName = u"DateTimeListControl";
        m_accData.m_strHelp = u"DateTimeList";
        m_accData.m_strValue = m_Value.Format();
        m_accData.m_strDefaultAction = u"Select";
        m_accData.m_nRole = ROLE_SYSTEM_LIST;
        if (::GetFocus() == m_hWnd)
            m_accData.m_nState = STATE_SYSTEM_FOCUSED;
    } else if (int nPart = int(lVal) - 1; nPart < GetTabCount()) {
        rect = areas.header;
        (nPart == DatePage ? rect.right : rect.left) = areas.header.CenterPoint().x;
        m_accData.m_strName = nPart == DatePage ? u"Date" : u"Time";
        nPart == DatePage ? FormatDate(m_Value, m_accData.m_strValue) : FormatTime(m_Value, m_accData.m_strValue);
        m_accData.m_strDefaultAction = u"Switch";
        m_accData.m_nRole = ROLE_SYSTEM_PAGETAB;
        if (nPart == m_nPage)
            m_accData.m_nState = STATE_SYSTEM_SELECTED;
    } else if (nPart -= GetTabCount(); nPart < GetRowsInSight()) {
        const int nOffset = nPart - GetRowsInSight() / 2;
        rect = areas.band;
        rect.OffsetRect(0, nOffset * m_nRowHeight);
        rect.DeflateRect(0, 2);
        for (Kind kind : m_Columns)
            m_accData.m_strName += (m_accData.m_strName.IsEmpty() ? u"" : u" ") + GetRowText(kind, nOffset);
        m_accData.m_strValue = m_accData.m_strName;
        m_accData.m_strDefaultAction = u"Select";
        m_accData.m_nRole = ROLE_SYSTEM_LISTITEM;
        if (nOffset == 0)
            m_accData.m_nState = STATE_SYSTEM_SELECTED | STATE_SYSTEM_FOCUSED;
    } else {
        nPart -= GetRowsInSight();
        rect = GetButtonRect(Button(nPart));
        m_accData.m_strName = nPart == OkButton ? m_strOk : nPart == CancelButton ? m_strCancel : m_strToday;
        m_accData.m_strName.Remove(u'&');
        m_accData.m_strDefaultAction = u"Press";
        m_accData.m_nRole = ROLE_SYSTEM_PUSHBUTTON;
    }
    if (!IsWindowEnabled())
        m_accData.m_nState |= STATE_SYSTEM_UNAVAILABLE;
    ClientToScreen(rect);
    m_accData.m_rect = rect;
    return TRUE;
}

BOOL CZynDateTimeList::Describe(const VARIANT& child)
{
    LONG nCount = 0;
    get_accChildCount(&nCount);
    return m_hWnd && child.vt == VT_I4 && child.lVal >= 0 && child.lVal <= nCount && OnSetAccData(child.lVal);
}

HRESULT CZynDateTimeList::get_accChildCount(LONG* pCount)
{
    if (!pCount)
        return E_INVALIDARG;
    MeasureRows();
    *pCount = m_hWnd ? GetTabCount() + GetRowsInSight() + GetButtonCount() : 0;
    return S_OK;
}

HRESULT CZynDateTimeList::get_accChild(VARIANT child, IDispatch** ppChild)
{
    return ppChild && Describe(child) ? S_FALSE : E_INVALIDARG; // they are no objects
}

HRESULT CZynDateTimeList::get_accName(VARIANT child, BSTR* pName)
{
    return Describe(child) ? Answer(pName, m_accData.m_strName) : E_INVALIDARG;
}

HRESULT CZynDateTimeList::get_accValue(VARIANT child, BSTR* pValue)
{
    return Describe(child) ? AnswerUnlessEmpty(pValue, m_accData.m_strValue) : E_INVALIDARG;
}

HRESULT CZynDateTimeList::get_accRole(VARIANT child, VARIANT* pRole)
{
    return pRole && Describe(child) ? Answer(pRole, m_accData.m_nRole) : E_INVALIDARG;
}

HRESULT CZynDateTimeList::get_accState(VARIANT child, VARIANT* pState)
{
    return pState && Describe(child) ? Answer(pState, m_accData.m_nState) : E_INVALIDARG;
}

HRESULT CZynDateTimeList::get_accHelp(VARIANT child, BSTR* pHelp)
{
    return Describe(child) ? AnswerUnlessEmpty(pHelp, m_accData.m_strHelp) : E_INVALIDARG;
}

HRESULT CZynDateTimeList::get_accDefaultAction(VARIANT child, BSTR* pAction)
{
    return Describe(child) ? AnswerUnlessEmpty(pAction, m_accData.m_strDefaultAction) : E_INVALIDARG;
}

HRESULT CZynDateTimeList::accLocation(LONG* pLeft, LONG* pTop, LONG* pWidth, LONG* pHeight, VARIANT child)
{
    if (!pLeft || !pTop || !pWidth || !pHeight || !Describe(child))
        return E_INVALIDARG;
    *pLeft = m_accData.m_rect.left;
    *pTop = m_accData.m_rect.top;
    *pWidth = m_accData.m_rect.Width();
    *pHeight = m_accData.m_rect.Height();
    return S_OK;
}

HRESULT CZynDateTimeList::accHitTest(LONG x, LONG y, VARIANT* pChild)
{
    LONG nCount = 0;
    if (!pChild || get_accChildCount(&nCount) != S_OK)
        return E_INVALIDARG;
    for (LONG nChild = 1; nChild <= nCount; ++nChild) {
        OnSetAccData(nChild);
        if (m_accData.m_rect.PtInRect(CPoint(x, y)))
            return Answer(pChild, nChild);
    }
    return Answer(pChild, CHILDID_SELF);
}
