/*
 * Answers accessibility queries about a self-drawn caption and its buttons. A child number is
 * looked up in the host's list on each call, so changes to the list show at once, but a number may
 * mean another button after a change. GetButton gives null both for the title bar itself and for
 * an unknown child, so most methods ask IsKnown first and then take null as the title bar.
 * Positions come from GetScreenRect, which the state, location and hit test share.
 */
#include "core/ZynTitleBarAccessibleObject.h"

#include "bars/ZynCaptionButton.h"
#include "core/ZynCommonTools.h"

// The list and the rectangle are held by reference, so the host must keep both alive for as long
// as this object may be asked.
CZynTitleBarAccessibleObject::CZynTitleBarAccessibleObject(CWnd* pHost, const CObList& lstButtons,
                                                           const CRect& rectCaption)
    : m_pHost(pHost), m_lstButtons(lstButtons), m_rectCaption(rectCaption)
{
    EnableAutomation();
}

const CZynCaptionButton* CZynTitleBarAccessibleObject::GetButton(LONG nChild) const
{
    POSITION pos = nChild > 0 ? m_lstButtons.FindIndex(nChild - 1) : nullptr;
    return pos ? static_cast<const CZynCaptionButton*>(m_lstButtons.GetAt(pos)) : nullptr;
}

// The type is checked first, because lVal means something only for VT_I4.
bool CZynTitleBarAccessibleObject::IsKnown(const VARIANT& child) const
{
    return child.vt == VT_I4 && (child.lVal == CHILDID_SELF || GetButton(child.lVal));
}

// Rectangles count from the window's corner: a button at 100, 4 in a window at 200, 300 lands at
// 300, 304. In a right-to-left window ClientToScreen does the mapping, but it counts from the
// client area below the caption, hence the shift up by the caption's height.
CRect CZynTitleBarAccessibleObject::GetScreenRect(const CZynCaptionButton* pButton) const
{
    CRect rect = pButton ? pButton->GetRect() : m_rectCaption;
    if (pButton && CZynCommonTools::IsWindowRTL(m_pHost)) {
        m_pHost->ClientToScreen(rect);
        rect.OffsetRect(CZynCommonTools::GetFrameBorderSize(m_pHost).cx / 2, -m_rectCaption.Height());
    } else {
        CRect rectWindow;
        m_pHost->GetWindowRect(rectWindow);
        rect.OffsetRect(rectWindow.TopLeft());
    }
    return rect;
}

HRESULT CZynTitleBarAccessibleObject::get_accParent(IDispatch** ppParent)
{
    if (!ppParent)
        return E_INVALIDARG;
    *ppParent = nullptr;
    if (!HasWindow())
        return E_FAIL;
    IAccessible* pClient = nullptr;
    HRESULT result = AccessibleObjectFromWindow(m_pHost->m_hWnd, DWORD(OBJID_CLIENT), IID_IAccessible,
                                                reinterpret_cast<void**>(&pClient));
    *ppParent = SUCCEEDED(result) ? pClient : nullptr;
    // These two failures are reported as having no parent, with the pointer already null, rather
    // than as an error.
    return result == E_FAIL || result == E_NOINTERFACE ? S_FALSE : result;
}

HRESULT CZynTitleBarAccessibleObject::get_accChildCount(LONG* pCount)
{
    // Hidden buttons are counted too and keep their numbers; get_accState reports them as
    // invisible.
    if (!pCount)
        return E_INVALIDARG;
    *pCount = LONG(m_lstButtons.GetCount());
    return S_OK;
}

HRESULT CZynTitleBarAccessibleObject::get_accName(VARIANT child, BSTR* pName)
{
    if (!pName || !IsKnown(child))
        return E_INVALIDARG;
    CString strName = u"Title bar";
    if (const CZynCaptionButton* pButton = GetButton(child.lVal); pButton && !pButton->GetAccessibleName(strName))
        strName = u"Caption button";
    return Answer(pName, strName);
}

HRESULT CZynTitleBarAccessibleObject::get_accValue(VARIANT child, BSTR* pValue)
{
    if (!pValue)
        return E_INVALIDARG;
    CString strText;
    if (child.vt == VT_I4 && child.lVal == CHILDID_SELF && HasWindow())
        m_pHost->GetWindowText(strText);
    return Answer(pValue, strText);
}

HRESULT CZynTitleBarAccessibleObject::get_accDescription(VARIANT child, BSTR* pDescription)
{
    if (!pDescription || !IsKnown(child))
        return E_INVALIDARG;
    CString strText = u"Window title bar";
    if (const CZynCaptionButton* pButton = GetButton(child.lVal);
        pButton && !pButton->GetAccessibleDescription(strText))
        strText = u"Window caption button";
    return Answer(pDescription, strText);
}

HRESULT CZynTitleBarAccessibleObject::get_accRole(VARIANT child, VARIANT* pRole)
{
    if (!pRole || child.vt != VT_I4)
        return E_INVALIDARG;
    return Answer(pRole, child.lVal == CHILDID_SELF ? ROLE_SYSTEM_TITLEBAR : ROLE_SYSTEM_PUSHBUTTON);
}

HRESULT CZynTitleBarAccessibleObject::get_accState(VARIANT child, VARIANT* pState)
{
    if (!pState || child.vt != VT_I4)
        return E_INVALIDARG;
    if (!HasWindow())
        return E_FAIL;
    if (!IsKnown(child))
        return E_INVALIDARG;
    LONG nState = m_pHost->IsWindowEnabled() ? 0 : STATE_SYSTEM_UNAVAILABLE;
    if (const CZynCaptionButton* pButton = GetButton(child.lVal)) {
        CRect rectWindow, rect = GetScreenRect(pButton);
        m_pHost->GetWindowRect(rectWindow);
        if (!pButton->m_bEnabled)
            nState |= STATE_SYSTEM_UNAVAILABLE;
        // A button counts as outside only when both its top left and bottom right corners miss the
        // window, so one that is partly cut off stays visible.
        if (pButton->m_bHidden || (!rectWindow.PtInRect(rect.TopLeft()) && !rectWindow.PtInRect(rect.BottomRight())))
            nState |= STATE_SYSTEM_INVISIBLE;
        if (pButton->m_bPushed)
            nState |= STATE_SYSTEM_PRESSED;
    }
    return Answer(pState, nState);
}

HRESULT CZynTitleBarAccessibleObject::get_accDefaultAction(VARIANT child, BSTR* pAction)
{
    if (!pAction)
        return E_INVALIDARG;
    *pAction = nullptr;
    return child.vt == VT_I4 && child.lVal == CHILDID_SELF ? S_FALSE : Answer(pAction, u"Press");
}

HRESULT CZynTitleBarAccessibleObject::accLocation(LONG* pLeft, LONG* pTop, LONG* pWidth, LONG* pHeight, VARIANT child)
{
    if (!pLeft || !pTop || !pWidth || !pHeight || !IsKnown(child) || !HasWindow())
        return E_INVALIDARG;
    // IsKnown has to come before this, as an unknown child would otherwise get the caption's
    // rectangle.
    CRect rect = GetScreenRect(GetButton(child.lVal));
    *pLeft = rect.left;
    *pTop = rect.top;
    *pWidth = rect.Width();
    *pHeight = rect.Height();
    return S_OK;
}

HRESULT CZynTitleBarAccessibleObject::accHitTest(LONG x, LONG y, VARIANT* pChild)
{
    if (!pChild)
        return E_INVALIDARG;
    if (!HasWindow())
        return E_FAIL;
    CPoint point(x, y);
    LONG nChild = 0;
    for (POSITION pos = m_lstButtons.GetHeadPosition(); pos;) {
        // Counts hidden buttons as well, so that the number fits GetButton. Buttons are tested
        // before the caption, which lies beneath them and would win otherwise.
        ++nChild;
        auto* pButton = static_cast<const CZynCaptionButton*>(m_lstButtons.GetNext(pos));
        if (!pButton->m_bHidden && GetScreenRect(pButton).PtInRect(point))
            return Answer(pChild, nChild);
    }
    if (GetScreenRect(nullptr).PtInRect(point))
        return Answer(pChild, CHILDID_SELF);
    pChild->vt = VT_EMPTY;
    return S_FALSE;
}
