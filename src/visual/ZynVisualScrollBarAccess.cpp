// What screen readers are told of a visual scroll bar.

#include "core/AccessibleParts.h"
#include "visual/ZynBaseVisualObject.h"
#include "visual/ZynVisualContainer.h"
#include "visual/ZynVisualScrollBar.h"

HRESULT CZynVisualScrollBar::get_accParent(IDispatch** parent)
{
    if (!parent)
        return E_INVALIDARG;
    if (m_pOwnerObject)
        return AnswerObject(m_pOwnerObject, parent);
    return AnswerObject(m_pOwnerContainer, parent);
}

LONG CZynVisualScrollBar::GetAccChildCount()
{
    // Part values double as child ids, 1 to 3, so the last one is also the count. Reordering the
    // enum would change what screen readers are told.
    return Next;
}

BOOL CZynVisualScrollBar::SetAccData(CWnd*, CZynAccessibilityData& data)
{
    data = CZynAccessibilityData();
    data.m_strName = u"ScrollBar";
    data.m_strValue.Format(u"%f", m_dblPosition);
    data.m_strDescription = m_bHorizontal ? u"Horizontal scroll bar" : u"Vertical scroll bar";
    data.m_nRole = ROLE_SYSTEM_SCROLLBAR;
    return TRUE;
}

BOOL CZynVisualScrollBar::OnSetAccData(LONG child)
{
    m_accData = CZynAccessibilityData();
    if (child > Next)
        return FALSE;
    m_accData.m_strName = child == Previous ? u"Previous" : child == Thumb ? u"Thumb" : u"Next";
    m_accData.m_nRole = child == Thumb ? ROLE_SYSTEM_INDICATOR : ROLE_SYSTEM_PUSHBUTTON;
    if (child != Thumb)
        m_accData.m_strDefaultAction = u"Press";
    return TRUE;
}

HRESULT CZynVisualScrollBar::accDoDefaultAction(VARIANT child)
{
    if (child.vt != VT_I4 || (child.lVal != Previous && child.lVal != Next))
        return S_FALSE;
    // Scrolls as a click on the arrow does, but without pressing it, so no repeat starts that
    // would have to be stopped.
    Step(child.lVal == Next);
    return S_OK;
}

// Bars of an object scroll with it.
CZynRect CZynVisualScrollBar::GetWindowRect(const CZynRect& rect) const
{
    return m_pOwnerObject ? m_pOwnerObject->ToWindow(rect) : rect;
}

HRESULT CZynVisualScrollBar::accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child)
{
    if (!left || !top || !width || !height || child.vt != VT_I4)
        return E_INVALIDARG;
    // GetPartRect has already mirrored the part; an id above Next gets an empty rectangle.
    const CZynRect part = child.lVal == CHILDID_SELF ? m_rect
                          : child.lVal <= Next       ? GetPartRect(child.lVal)
                                                     : CZynRect();
    return AnswerLocation(GetOwnerWnd(), GetWindowRect(part), left, top, width, height);
}

HRESULT CZynVisualScrollBar::accHitTest(LONG x, LONG y, VARIANT* child)
{
    if (!child)
        return E_INVALIDARG;
    // Set before the next way out, so the caller gets a valid, empty answer when there is no
    // window.
    child->vt = VT_EMPTY;
    CWnd* owner = GetOwnerWnd();
    if (!AfxGetSafeHwnd(owner))
        return S_FALSE;
    CPoint point(x, y);
    owner->ScreenToClient(&point);
    child->vt = VT_I4;
    // Goes the way of accLocation backwards, from the screen over the window to the object. On the
    // track PartAt gives NoPart, 0, which is CHILDID_SELF and so means the bar itself.
    child->lVal = PartAt(m_pOwnerObject ? m_pOwnerObject->FromWindow(point) : CZynPoint(point));
    return S_OK;
}
