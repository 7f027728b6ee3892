/*
 * Gives the shared helpers for answering accessibility questions, and the COM side of the object
 * that passes these on. Identity, reference count and IDispatch are all those of the owning
 * CCmdTarget, whose automation is enabled when first needed.
 */
#include "core/ZynAccessible.h"

HRESULT CZynAccessibleAnswers::Answer(BSTR* text, const CString& shownText)
{
    if (!text)
        return E_INVALIDARG;
    *text = shownText.AllocSysString();
    return S_OK;
}

// S_FALSE leaves `text` untouched, and comes before the check for null.
HRESULT CZynAccessibleAnswers::AnswerUnlessEmpty(BSTR* text, const CString& shownText)
{
    return shownText.IsEmpty() ? S_FALSE : Answer(text, shownText);
}

HRESULT CZynAccessibleAnswers::Answer(VARIANT* number, LONG value)
{
    if (!number)
        return E_INVALIDARG;
    number->vt = VT_I4;
    number->lVal = value;
    return S_OK;
}

// Few objects are ever asked, and a table has hundreds of thousands: what automation needs is made then.
static IDispatch* GetDispatch(CCmdTarget& owner)
{
    owner.EnableAutomation();
    // FALSE adds no reference, so the callers don't release what they get.
    return owner.GetIDispatch(FALSE);
}

HRESULT CZynAccessiblePart::QueryInterface(REFIID iid, void** object)
{
    // Must come before the query, or the owner couldn't offer IDispatch yet.
    m_owner.EnableAutomation();
    return HRESULT(m_owner.ExternalQueryInterface(&iid, object));
}

ULONG CZynAccessiblePart::AddRef()
{
    return m_owner.ExternalAddRef();
}

// May end the owner, and with it this part.
ULONG CZynAccessiblePart::Release()
{
    return m_owner.ExternalRelease();
}

HRESULT CZynAccessiblePart::GetTypeInfoCount(UINT* count)
{
    IDispatch* dispatch = GetDispatch(m_owner);
    return dispatch ? dispatch->GetTypeInfoCount(count) : E_NOTIMPL;
}

HRESULT CZynAccessiblePart::GetTypeInfo(UINT index, LCID locale, ITypeInfo** info)
{
    IDispatch* dispatch = GetDispatch(m_owner);
    return dispatch ? dispatch->GetTypeInfo(index, locale, info) : E_NOTIMPL;
}

HRESULT CZynAccessiblePart::GetIDsOfNames(REFIID iid, LPOLESTR* names, UINT count, LCID locale, DISPID* ids)
{
    IDispatch* dispatch = GetDispatch(m_owner);
    return dispatch ? dispatch->GetIDsOfNames(iid, names, count, locale, ids) : E_NOTIMPL;
}

HRESULT CZynAccessiblePart::Invoke(DISPID member, REFIID iid, LCID locale, WORD flags, DISPPARAMS* parameters,
                                   VARIANT* result, EXCEPINFO* exception, UINT* badArgument)
{
    IDispatch* dispatch = GetDispatch(m_owner);
    return dispatch ? dispatch->Invoke(member, iid, locale, flags, parameters, result, exception, badArgument)
                    : E_NOTIMPL;
}

HRESULT CZynAccessibleAnswers::HitTestIn(const CWnd* window, LONG x, LONG y, VARIANT* child)
{
    if (!child)
        return E_INVALIDARG;
    // Set first, so that the caller finds an empty answer when there is no window or no child is
    // hit.
    child->vt = VT_EMPTY;
    if (!AfxGetSafeHwnd(window))
        return S_FALSE;
    // Screen readers ask in screen coordinates, HitTestAccChild expects those of the window's
    // client area.
    CPoint point(x, y);
    window->ScreenToClient(&point);
    return HitTestAccChild(point, child);
}
