// What screen readers are told of a container.

#include "core/AccessibleParts.h"
#include "visual/ZynBaseVisualObject.h"
#include "visual/ZynVisualContainer.h"

namespace
{

// The number under which an object is asked about itself. In its own interface that is
// CHILDID_SELF, 0, while the container counts the same object from 1 upwards.
VARIANT TheObject()
{
    VARIANT child{};
    child.vt = VT_I4;
    child.lVal = CHILDID_SELF;
    return child;
}

}

HRESULT CZynVisualContainer::get_accParent(IDispatch** parent)
{
    if (!parent)
        return E_INVALIDARG;
    // The parent told of is the window around the owner, not the owner itself. Without a live
    // owner window a null handle is handed on.
    return AnswerWindow(AfxGetSafeHwnd(m_pOwnerWnd) ? ::GetParent(m_pOwnerWnd->m_hWnd) : nullptr, parent);
}

LONG CZynVisualContainer::GetAccChildCount()
{
    // With three objects and scroll bars there are five children: 1 to 3 are the objects, 4 the
    // vertical bar, 5 the horizontal one. get_accChild and accLocation count the same way and must
    // change together with this.
    return GetCount() + (m_bScrollBars ? 2 : 0);
}

// Objects are told of by their number, the bars have parts of their own.
HRESULT CZynVisualContainer::get_accChild(VARIANT child, IDispatch** childObject)
{
    if (!childObject || child.vt != VT_I4)
        return E_INVALIDARG;
    *childObject = nullptr;
    // Places after the last object: of three objects, child 4 gives 1 and child 5 gives 2. Objects
    // give 0 or less and end in S_FALSE with a null pointer, which tells the client to go on
    // asking the container by number.
    const LONG bar = m_bScrollBars ? child.lVal - GetCount() : 0;
    return bar == 1   ? AnswerObject(&m_barVert, childObject)
           : bar == 2 ? AnswerObject(&m_barHorz, childObject)
                      : S_FALSE;
}

BOOL CZynVisualContainer::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    data = CZynAccessibilityData();
    parent->GetWindowText(data.m_strName);
    if (data.m_strName.IsEmpty())
        data.m_strName = u"Visual Container";
    data.m_nRole = ROLE_SYSTEM_GROUPING;
    return TRUE;
}

BOOL CZynVisualContainer::OnSetAccData(LONG child)
{
    m_accData = CZynAccessibilityData();
    CZynBaseVisualObject* object = GetAt(child - 1);
    if (!object)
        return FALSE;
    BSTR text = nullptr;
    VARIANT number{};
    const VARIANT self = TheObject();
    // Frees and clears the string whatever the result was, so that one answer can't leak or turn
    // up in the next field. A field that the object doesn't answer stays empty.
    auto take = [&](HRESULT result, CString& target) {
        if (result == S_OK && text)
            target = text;
        ::SysFreeString(std::exchange(text, nullptr));
    };
    // By its answers: some kinds of objects have their own.
    take(object->get_accName(self, &text), m_accData.m_strName);
    take(object->get_accValue(self, &text), m_accData.m_strValue);
    take(object->get_accDescription(self, &text), m_accData.m_strDescription);
    take(object->get_accDefaultAction(self, &text), m_accData.m_strDefaultAction);
    if (object->get_accRole(self, &number) == S_OK)
        m_accData.m_nRole = number.lVal;
    if (object->get_accState(self, &number) == S_OK)
        m_accData.m_nState = number.lVal;
    return TRUE;
}

HRESULT CZynVisualContainer::accSelect(LONG flags, VARIANT child)
{
    if (child.vt != VT_I4)
        return E_INVALIDARG;
    CZynBaseVisualObject* object = GetAt(child.lVal - 1);
    // Objects can only be selected in edit mode. Both flags have the same effect: the object
    // becomes the selection in place of the former one. Requests with neither flag, such as only
    // adding or removing, are turned down.
    if (!object || !m_bEditMode || !(flags & (SELFLAG_TAKEFOCUS | SELFLAG_TAKESELECTION)))
        return S_FALSE;
    Select(object, FALSE);
    return S_OK;
}

HRESULT CZynVisualContainer::accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child)
{
    if (!left || !top || !width || !height || child.vt != VT_I4)
        return E_INVALIDARG;
    if (!AfxGetSafeHwnd(m_pOwnerWnd))
        return S_FALSE;
    if (child.lVal == CHILDID_SELF) {
        CRect client;
        m_pOwnerWnd->GetClientRect(client);
        return AnswerLocation(m_pOwnerWnd, client, left, top, width, height);
    }
    // Objects are asked first and work out their own place. Only numbers that belong to none can
    // mean a bar.
    if (CZynBaseVisualObject* object = GetAt(child.lVal - 1))
        return object->accLocation(left, top, width, height, TheObject());
    const LONG bar = m_bScrollBars ? child.lVal - GetCount() : 0;
    if (bar != 1 && bar != 2)
        return S_FALSE;
    return AnswerLocation(m_pOwnerWnd, (bar == 1 ? m_barVert : m_barHorz).GetRect(), left, top, width, height);
}

HRESULT CZynVisualContainer::HitTestAccChild(CPoint point, VARIANT* child)
{
    // Bars go before objects and are compared with the point as it came. Only the search among the
    // objects takes it mirrored.
    for (CZynVisualScrollBar* bar : {&m_barVert, &m_barHorz}) {
        if (bar->IsShown() && bar->GetRect().PtInRect(point))
            return AnswerObject(bar, child);
    }
    child->vt = VT_I4;
    // Turns an index into a child number. An index of -1, for a point on no object, becomes 0,
    // which is CHILDID_SELF: the container itself was hit.
    child->lVal = IndexOf(GetObjectAt(CPoint(int(MirrorX(point.x)), point.y))) + 1;
    return S_OK;
}
