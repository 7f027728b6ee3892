// What screen readers are told of tiles.

#include "core/AccessibleParts.h"
#include "core/ZynSystemInfo.h"
#include "visual/tiles/ZynWinUITiles.h"

// Turns a child id into an index of m_elements. The first element has id 2, or 3 while a view is
// open, so id 5 then means index 2. The ids of the object, the scroll bar and the view give a
// negative index and thus null.
CZynWinUIBaseObject* CZynWinUITiles::GetElementByChildId(LONG child) const
{
    const LONG index = child - GetFirstElementId();
    return index >= 0 && index < LONG(m_elements.size()) ? m_elements[size_t(index)] : nullptr;
}

// Ids shift by one when a view opens or closes, so they should not be stored. An element that is
// not listed gives 0, which in MSAA is the object itself.
LONG CZynWinUITiles::GetChildId(const CZynWinUIBaseObject* element) const
{
    const auto found = std::find(m_elements.begin(), m_elements.end(), element);
    return found == m_elements.end() ? 0 : GetFirstElementId() + LONG(found - m_elements.begin());
}

void CZynWinUITiles::NotifyAccFocus(const CZynWinUIBaseObject* element)
{
    if (SystemInfo().m_bAccessibilitySupport && AfxGetSafeHwnd(m_pOwnerWnd))
        SystemInfo().NotifyWinEvent(EVENT_OBJECT_FOCUS, m_pOwnerWnd->m_hWnd, OBJID_CLIENT, GetChildId(element));
}

LONG CZynWinUITiles::GetAccChildCount()
{
    // The ids below the first element, less the object's own 0, are the scroll bar and an open
    // view: five elements make 6 children, or 7 with a view.
    return GetFirstElementId() - 1 + LONG(m_elements.size());
}

HRESULT CZynWinUITiles::get_accChild(VARIANT child, IDispatch** answer)
{
    if (!answer || child.vt != VT_I4)
        return E_INVALIDARG;
    *answer = nullptr;
    if (child.lVal == 1)
        return AnswerObject(&m_scrollBar, answer);
    // S_FALSE with a null answer tells the client that the child is a simple element, without an
    // object of its own. Its properties are then asked of the parent by id.
    return child.lVal == 2 && GetPopupWnd() ? AnswerWindow(m_hView, answer) : S_FALSE;
}

BOOL CZynWinUITiles::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    data = CZynAccessibilityData();
    data.m_strName = GetShownCaption();
    if (data.m_strName.IsEmpty())
        parent->GetWindowText(data.m_strName);
    if (data.m_strName.IsEmpty())
        data.m_strName = u"WinUITiles";
    GetUILanguageManager()->TranslateString(data.m_strName, CZynWinUIBaseObject::CaptionText, this);
    data.m_strDescription = u"WinUITiles Table";
    data.m_nRole = ROLE_SYSTEM_TABLE;
    return TRUE;
}

BOOL CZynWinUITiles::OnSetAccData(LONG child)
{
    // Emptied first, so that an unknown id does not leave the data of the child asked for before.
    m_accData = CZynAccessibilityData();
    CZynWinUIBaseObject* element = GetElementByChildId(child);
    if (!element)
        return FALSE;
    m_accData.m_strName = element->GetAccName();
    m_accData.m_strValue = element->GetAccValue();
    m_accData.m_strDescription = element->GetAccDescription();
    m_accData.m_nRole = element->GetAccRole();
    m_accData.m_nState = element->GetAccState();
    m_accData.m_strDefaultAction = element->GetAccDefaultAction();
    return TRUE;
}

HRESULT CZynWinUITiles::accSelect(LONG flags, VARIANT child)
{
    if (child.vt != VT_I4)
        return E_INVALIDARG;
    CZynWinUIBaseObject* element = GetElementByChildId(child.lVal);
    // Focus and selection are the same thing here; a request with neither flag changes nothing.
    if (!element || !(flags & (SELFLAG_TAKEFOCUS | SELFLAG_TAKESELECTION)))
        return S_FALSE;
    SetFocusedElement(element);
    return S_OK;
}

HRESULT CZynWinUITiles::accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child)
{
    const CZynWinUIBaseObject* element = child.vt == VT_I4 ? GetElementByChildId(child.lVal) : nullptr;
    // The object itself, the scroll bar and the view have no element and are left to the base
    // class.
    if (!element || !left || !top || !width || !height)
        return CZynBaseVisualObject::accLocation(left, top, width, height, child);
    return AnswerLocation(m_pOwnerWnd, ToWindow(element->GetRect()), left, top, width, height);
}

HRESULT CZynWinUITiles::accHitTest(LONG x, LONG y, VARIANT* child)
{
    if (!child)
        return E_INVALIDARG;
    child->vt = VT_EMPTY;
    if (!AfxGetSafeHwnd(m_pOwnerWnd))
        return S_FALSE;
    CPoint point(x, y);
    const HWND window = ::WindowFromPoint(point);
    // Another window lies at this point. If it is the open view, its own object is the answer;
    // otherwise the point is not ours.
    if (window != m_pOwnerWnd->m_hWnd) {
        IDispatch* view = nullptr;
        if (!GetPopupWnd() || window != m_hView || AnswerWindow(window, &view) != S_OK)
            return S_FALSE;
        child->vt = VT_DISPATCH;
        child->pdispVal = view;
        return S_OK;
    }
    // WindowFromPoint needed screen coordinates, so the conversion must not come earlier.
    m_pOwnerWnd->ScreenToClient(&point);
    const CZynPoint place = FromWindow(point);
    if (m_scrollBar.IsShown() && m_scrollBar.GetRect().PtInRect(place))
        return AnswerObject(&m_scrollBar, child);
    child->vt = VT_I4;
    // Between the elements this gives 0, the object itself.
    child->lVal = GetChildId(HitTestElement(place));
    return S_OK;
}

HRESULT CZynWinUITiles::accDoDefaultAction(VARIANT child)
{
    if (child.vt != VT_I4)
        return E_INVALIDARG;
    CZynWinUIBaseObject* element = GetElementByChildId(child.lVal);
    // Takes the same way as a click, so overrides of OnClickElement apply. The element may be gone
    // afterwards and is not touched again.
    return element && OnClickElement(element) ? S_OK : S_FALSE;
}
