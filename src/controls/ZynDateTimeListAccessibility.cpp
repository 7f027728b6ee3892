#include "controls/ZynDateTimeList.h"

// What screen readers hear: the list, and in it the tabs of its pages, the rows in sight, the buttons.

BOOL CZynDateTimeList::OnSetAccData(long val)
{
    m_accData = {};
    const Areas areas = GetAreas();
    CRect rect;
    if (val == CHILDID_SELF) {
        GetClientRect(rect);
        m_accData.m_strName = u"DateTimeListControl";
        m_accData.m_strHelp = u"DateTimeList";
        m_accData.m_strValue = m_Value.Format();
        m_accData.m_strDefaultAction = u"Select";
        m_accData.m_nRole = ROLE_SYSTEM_LIST;
        if (::GetFocus() == m_hWnd)
            m_accData.m_nState = STATE_SYSTEM_FOCUSED;
    } else if (int part = int(val) - 1; part < GetTabCount()) {
        rect = areas.header;
        (part == DatePage ? rect.right : rect.left) = areas.header.CenterPoint().x;
        m_accData.m_strName = part == DatePage ? u"Date" : u"Time";
        part == DatePage ? FormatDate(m_Value, m_accData.m_strValue) : FormatTime(m_Value, m_accData.m_strValue);
        m_accData.m_strDefaultAction = u"Switch";
        m_accData.m_nRole = ROLE_SYSTEM_PAGETAB;
        if (part == m_nPage)
            m_accData.m_nState = STATE_SYSTEM_SELECTED;
    } else if (part -= GetTabCount(); part < GetRowsInSight()) {
        const int offset = part - GetRowsInSight() / 2;
        rect = areas.band;
        rect.OffsetRect(0, offset * m_nRowHeight);
        rect.DeflateRect(0, 2);
        for (Kind kind : m_Columns)
            m_accData.m_strName += (m_accData.m_strName.IsEmpty() ? u"" : u" ") + GetRowText(kind, offset);
        m_accData.m_strValue = m_accData.m_strName;
        m_accData.m_strDefaultAction = u"Select";
        m_accData.m_nRole = ROLE_SYSTEM_LISTITEM;
        if (offset == 0)
            m_accData.m_nState = STATE_SYSTEM_SELECTED | STATE_SYSTEM_FOCUSED;
    } else {
        part -= GetRowsInSight();
        rect = GetButtonRect(Button(part));
        m_accData.m_strName = GetButtonText(Button(part));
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
    return m_hWnd && child.vt == VT_I4 && child.lVal >= 0 && child.lVal <= GetAccChildCount() &&
           OnSetAccData(child.lVal);
}

LONG CZynDateTimeList::GetAccChildCount()
{
    MeasureRows();
    return m_hWnd ? GetTabCount() + GetRowsInSight() + GetButtonCount() : 0;
}

HRESULT CZynDateTimeList::get_accChild(VARIANT child, IDispatch** childObject)
{
    return childObject && Describe(child) ? S_FALSE : E_INVALIDARG; // they are no objects
}

HRESULT CZynDateTimeList::get_accName(VARIANT child, BSTR* name)
{
    return Describe(child) ? Answer(name, m_accData.m_strName) : E_INVALIDARG;
}

HRESULT CZynDateTimeList::get_accValue(VARIANT child, BSTR* value)
{
    return Describe(child) ? AnswerUnlessEmpty(value, m_accData.m_strValue) : E_INVALIDARG;
}

HRESULT CZynDateTimeList::get_accRole(VARIANT child, VARIANT* role)
{
    return role && Describe(child) ? Answer(role, m_accData.m_nRole) : E_INVALIDARG;
}

HRESULT CZynDateTimeList::get_accState(VARIANT child, VARIANT* state)
{
    return state && Describe(child) ? Answer(state, m_accData.m_nState) : E_INVALIDARG;
}

HRESULT CZynDateTimeList::get_accHelp(VARIANT child, BSTR* help)
{
    return Describe(child) ? AnswerUnlessEmpty(help, m_accData.m_strHelp) : E_INVALIDARG;
}

HRESULT CZynDateTimeList::get_accDefaultAction(VARIANT child, BSTR* action)
{
    return Describe(child) ? AnswerUnlessEmpty(action, m_accData.m_strDefaultAction) : E_INVALIDARG;
}

HRESULT CZynDateTimeList::accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child)
{
    if (!left || !top || !width || !height || !Describe(child))
        return E_INVALIDARG;
    *left = m_accData.m_rect.left;
    *top = m_accData.m_rect.top;
    *width = m_accData.m_rect.Width();
    *height = m_accData.m_rect.Height();
    return S_OK;
}

HRESULT CZynDateTimeList::accHitTest(LONG x, LONG y, VARIANT* child)
{
    if (!child)
        return E_INVALIDARG;
    for (LONG childIndex = 1; childIndex <= GetAccChildCount(); ++childIndex) {
        OnSetAccData(childIndex);
        if (m_accData.m_rect.PtInRect(CPoint(x, y)))
            return Answer(child, childIndex);
    }
    return Answer(child, CHILDID_SELF);
}
