#include "core/ZynAccessible.h"

HRESULT CZynAccessibleAnswers::Answer(BSTR* pText, const CString& strText)
{
    if (!pText)
        return E_INVALIDARG;
    *pText = strText.AllocSysString();
    return S_OK;
}

HRESULT CZynAccessibleAnswers::AnswerUnlessEmpty(BSTR* pText, const CString& strText)
{
    return strText.IsEmpty() ? S_FALSE : Answer(pText, strText);
}

HRESULT CZynAccessibleAnswers::Answer(VARIANT* pNumber, LONG nNumber)
{
    if (!pNumber)
        return E_INVALIDARG;
    pNumber->vt = VT_I4;
    pNumber->lVal = nNumber;
    return S_OK;
}

HRESULT CZynAccessiblePart::QueryInterface(REFIID iid, void** ppObject)
{
    return HRESULT(m_owner.ExternalQueryInterface(&iid, ppObject));
}

ULONG CZynAccessiblePart::AddRef()
{
    return m_owner.ExternalAddRef();
}

ULONG CZynAccessiblePart::Release()
{
    return m_owner.ExternalRelease();
}

HRESULT CZynAccessiblePart::GetTypeInfoCount(UINT* pCount)
{
    IDispatch* pDispatch = m_owner.GetIDispatch(FALSE);
    return pDispatch ? pDispatch->GetTypeInfoCount(pCount) : E_NOTIMPL;
}

HRESULT CZynAccessiblePart::GetTypeInfo(UINT nIndex, LCID locale, ITypeInfo** ppInfo)
{
    IDispatch* pDispatch = m_owner.GetIDispatch(FALSE);
    return pDispatch ? pDispatch->GetTypeInfo(nIndex, locale, ppInfo) : E_NOTIMPL;
}

HRESULT CZynAccessiblePart::GetIDsOfNames(REFIID iid, LPOLESTR* pNames, UINT nCount, LCID locale, DISPID* pIds)
{
    IDispatch* pDispatch = m_owner.GetIDispatch(FALSE);
    return pDispatch ? pDispatch->GetIDsOfNames(iid, pNames, nCount, locale, pIds) : E_NOTIMPL;
}

HRESULT CZynAccessiblePart::Invoke(DISPID nMember, REFIID iid, LCID locale, WORD wFlags, DISPPARAMS* pParameters,
                                   VARIANT* pResult, EXCEPINFO* pException, UINT* pBadArgument)
{
    IDispatch* pDispatch = m_owner.GetIDispatch(FALSE);
    return pDispatch ? pDispatch->Invoke(nMember, iid, locale, wFlags, pParameters, pResult, pException, pBadArgument)
                     : E_NOTIMPL;
}
