/*
 * Answers accessibility queries about a caption that its host window draws. Child ids map onto the
 * host's list of buttons: 0 is the title bar itself, 1 the first button, and so on. The object
 * holds references, not copies, so an answer reflects the list and the rectangle as they are at
 * that moment. Queries that touch the window check first that it still exists.
 */
#include "frames/ZynTitleBarAccessibleObject.h"

#include "bars/ZynCaptionButton.h"
#include "core/FramePlaces.h"
#include "core/ZynCommonTools.h"

// The list and the rectangle must outlive every query made on this object.
CZynTitleBarAccessibleObject::CZynTitleBarAccessibleObject(CWnd* host, const CObList& buttons, const CRect& captionRect)
    : m_pHost(host), m_lstButtons(buttons), m_rectCaption(captionRect)
{
    EnableAutomation();
}

const CZynCaptionButton* CZynTitleBarAccessibleObject::GetButton(LONG child) const
{
    // FindIndex counts from 0 and child ids from 1, so id 3 is the element at index 2. Zero,
    // negative and too large ids give null.
    POSITION pos = child > 0 ? m_lstButtons.FindIndex(child - 1) : nullptr;
    return pos ? static_cast<const CZynCaptionButton*>(m_lstButtons.GetAt(pos)) : nullptr;
}

bool CZynTitleBarAccessibleObject::IsKnown(const VARIANT& child) const
{
    // The type is tested first, as lVal means nothing in a variant of another type.
    return child.vt == VT_I4 && (child.lVal == CHILDID_SELF || GetButton(child.lVal));
}

CRect CZynTitleBarAccessibleObject::GetScreenRect(const CZynCaptionButton* button) const
{
    // An unknown id would also end up as null and yield the caption's rectangle, hence the IsKnown
    // checks in the callers.
    return FrameToScreen(*m_pHost, button ? button->GetRect() : m_rectCaption);
}

HRESULT CZynTitleBarAccessibleObject::get_accParent(IDispatch** parent)
{
    if (!parent)
        return E_INVALIDARG;
    *parent = nullptr;
    if (!HasWindow())
        return E_FAIL;
    IAccessible* client = nullptr;
    HRESULT result = AccessibleObjectFromWindow(m_pHost->m_hWnd, DWORD(OBJID_CLIENT), IID_IAccessible,
                                                reinterpret_cast<void**>(&client));
    *parent = SUCCEEDED(result) ? client : nullptr;
    // These two codes are taken as "no parent", which is S_FALSE with a null pointer; other
    // failures are passed on.
    return result == E_FAIL || result == E_NOINTERFACE ? S_FALSE : result;
}

LONG CZynTitleBarAccessibleObject::GetAccChildCount()
{
    return LONG(m_lstButtons.GetCount());
}

HRESULT CZynTitleBarAccessibleObject::get_accName(VARIANT child, BSTR* name)
{
    if (!name || !IsKnown(child))
        return E_INVALIDARG;
    // Stays as it is for the title bar, since GetButton gives null for id 0.
    CString shownName = u"Title bar";
    if (const CZynCaptionButton* button = GetButton(child.lVal); button && !button->GetAccessibleName(shownName))
        shownName = u"Caption button";
    return Answer(name, shownName);
}

HRESULT CZynTitleBarAccessibleObject::get_accValue(VARIANT child, BSTR* value)
{
    if (!value)
        return E_INVALIDARG;
    // Only the title bar has a value, the window's text; buttons answer with an empty one.
    CString text;
    if (child.vt == VT_I4 && child.lVal == CHILDID_SELF && HasWindow())
        m_pHost->GetWindowText(text);
    return Answer(value, text);
}

HRESULT CZynTitleBarAccessibleObject::get_accDescription(VARIANT child, BSTR* description)
{
    if (!description || !IsKnown(child))
        return E_INVALIDARG;
    CString text = u"Window title bar";
    if (const CZynCaptionButton* button = GetButton(child.lVal); button && !button->GetAccessibleDescription(text))
        text = u"Window caption button";
    return Answer(description, text);
}

HRESULT CZynTitleBarAccessibleObject::get_accRole(VARIANT child, VARIANT* role)
{
    if (!role || child.vt != VT_I4)
        return E_INVALIDARG;
    return Answer(role, child.lVal == CHILDID_SELF ? ROLE_SYSTEM_TITLEBAR : ROLE_SYSTEM_PUSHBUTTON);
}

HRESULT CZynTitleBarAccessibleObject::get_accState(VARIANT child, VARIANT* state)
{
    if (!state || child.vt != VT_I4)
        return E_INVALIDARG;
    if (!HasWindow())
        return E_FAIL;
    if (!IsKnown(child))
        return E_INVALIDARG;
    // A disabled host makes its buttons unavailable too, whatever their own flag says.
    LONG stateBits = m_pHost->IsWindowEnabled() ? 0 : STATE_SYSTEM_UNAVAILABLE;
    if (const CZynCaptionButton* button = GetButton(child.lVal)) {
        CRect windowRect, rect = GetScreenRect(button);
        m_pHost->GetWindowRect(windowRect);
        if (!button->m_bEnabled)
            stateBits |= STATE_SYSTEM_UNAVAILABLE;
        // Both rectangles are in screen coordinates. One corner inside is enough to count as
        // visible: in a window from x 0 to 100, a button from 90 to 110 still shows, one from 105
        // to 125 does not.
        if (button->m_bHidden || (!windowRect.PtInRect(rect.TopLeft()) && !windowRect.PtInRect(rect.BottomRight())))
            stateBits |= STATE_SYSTEM_INVISIBLE;
        if (button->m_bPushed)
            stateBits |= STATE_SYSTEM_PRESSED;
    }
    return Answer(state, stateBits);
}

HRESULT CZynTitleBarAccessibleObject::get_accDefaultAction(VARIANT child, BSTR* action)
{
    if (!action)
        return E_INVALIDARG;
    *action = nullptr;
    // The title bar has nothing to press, so it answers S_FALSE with a null string.
    return child.vt == VT_I4 && child.lVal == CHILDID_SELF ? S_FALSE : Answer(action, u"Press");
}

HRESULT CZynTitleBarAccessibleObject::accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child)
{
    if (!left || !top || !width || !height || !IsKnown(child) || !HasWindow())
        return E_INVALIDARG;
    CRect rect = GetScreenRect(GetButton(child.lVal));
    *left = rect.left;
    *top = rect.top;
    *width = rect.Width();
    *height = rect.Height();
    return S_OK;
}

HRESULT CZynTitleBarAccessibleObject::accHitTest(LONG x, LONG y, VARIANT* child)
{
    if (!child)
        return E_INVALIDARG;
    if (!HasWindow())
        return E_FAIL;
    CPoint point(x, y);
    LONG childIndex = 0;
    for (POSITION pos = m_lstButtons.GetHeadPosition(); pos;) {
        // Counted before the test for hidden ones, so that they keep their number and the result
        // fits GetButton.
        ++childIndex;
        auto* button = static_cast<const CZynCaptionButton*>(m_lstButtons.GetNext(pos));
        if (!button->m_bHidden && GetScreenRect(button).PtInRect(point))
            return Answer(child, childIndex);
    }
    // Tried after the buttons, so that a button lying on the caption wins over it.
    if (GetScreenRect(nullptr).PtInRect(point))
        return Answer(child, CHILDID_SELF);
    child->vt = VT_EMPTY;
    return S_FALSE;
}
