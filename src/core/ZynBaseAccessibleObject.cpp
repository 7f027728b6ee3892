#include "core/ZynBaseAccessibleObject.h"

#include "core/ZynSystemInfo.h"

IMPLEMENT_DYNAMIC(CZynBaseAccessibleObject, CCmdTarget)

BEGIN_INTERFACE_MAP(CZynBaseAccessibleObject, CCmdTarget)
INTERFACE_PART(CZynBaseAccessibleObject, IID_IAccessible, Accessible)
END_INTERFACE_MAP()

CZynBaseAccessibleObject::CZynBaseAccessibleObject()
{
    if (SystemInfo().m_bAccessibilitySupport)
        EnableAutomation();
}

CZynBaseAccessibleObject::~CZynBaseAccessibleObject()
{
    if (SystemInfo().m_bAccessibilitySupport)
        ExternalDisconnect();
}

void CZynBaseAccessibleObject::ReleaseAccessibleObject(CZynBaseAccessibleObject* pObject)
{
    if (!pObject)
        return;
    if (SystemInfo().m_bAccessibilitySupport)
        pObject->ExternalRelease();
    else
        delete pObject;
}

LRESULT CZynBaseAccessibleObject::Serve(CZynBaseAccessibleObject* pObject, WPARAM wParam)
{
    if (!SystemInfo().m_bAccessibilitySupport || !pObject || !pObject->HasAccessibility())
        return 0;
    IUnknown* pAccessible = pObject->GetInterface(&IID_IAccessible);
    if (!pAccessible)
        return 0;
    pObject->SetAccessibleInterface(pAccessible);
    return LresultFromObject(IID_IAccessible, wParam, pAccessible);
}

BOOL CZynBaseAccessibleObject::GetAccTestingName(CString& strName)
{
    if ((SystemInfo().m_nAccTestingNames & 1) == 0 || m_strAccTestingName.IsEmpty())
        return FALSE;
    strName = m_strAccTestingName;
    return TRUE;
}

void CZynBaseAccessibleObject::OnFinalRelease()
{
    if (!m_bKeepAlive)
        CCmdTarget::OnFinalRelease();
}

CZynBaseAccessibleObject::Subject CZynBaseAccessibleObject::Fill(const VARIANT& child)
{
    if (child.vt != VT_I4 || child.lVal < 0)
        return Nobody;
    if (child.lVal > 0) {
        OnSetAccData(child.lVal);
        return Child;
    }
    CWnd* pParent = GetParentWnd();
    if (!IsWindow(AfxGetSafeHwnd(pParent)))
        return Nobody;
    SetAccData(pParent, m_accData);
    return Self;
}

HRESULT CZynBaseAccessibleObject::get_accParent(IDispatch** ppParent)
{
    if (!ppParent)
        return E_INVALIDARG;
    *ppParent = nullptr;
    return S_OK;
}

HRESULT CZynBaseAccessibleObject::get_accChildCount(LONG* pCount)
{
    if (!pCount)
        return E_INVALIDARG;
    *pCount = 0;
    return S_OK;
}

HRESULT CZynBaseAccessibleObject::get_accChild(VARIANT child, IDispatch** ppChild)
{
    if (!ppChild || child.vt != VT_I4)
        return E_INVALIDARG;
    *ppChild = nullptr;
    return S_FALSE;
}

HRESULT CZynBaseAccessibleObject::get_accName(VARIANT child, BSTR* pName)
{
    switch (Fill(child)) {
    case Self: return Answer(pName, m_accData.m_strName);
    case Child: return AnswerUnlessEmpty(pName, m_accData.m_strName);
    default: return S_OK;
    }
}

HRESULT CZynBaseAccessibleObject::get_accValue(VARIANT child, BSTR* pValue)
{
    return Fill(child) == Nobody ? S_FALSE : AnswerUnlessEmpty(pValue, m_accData.m_strValue);
}

HRESULT CZynBaseAccessibleObject::get_accDescription(VARIANT child, BSTR* pDescription)
{
    switch (Fill(child)) {
    case Self: return Answer(pDescription, m_accData.m_strDescription);
    case Child: return AnswerUnlessEmpty(pDescription, m_accData.m_strDescription);
    default: return S_FALSE;
    }
}

HRESULT CZynBaseAccessibleObject::get_accRole(VARIANT child, VARIANT* pRole)
{
    if (!pRole || (child.vt != VT_I4 && child.lVal != 0))
        return E_INVALIDARG;
    return Fill(child) == Nobody ? S_OK : Answer(pRole, m_accData.m_nRole);
}

HRESULT CZynBaseAccessibleObject::get_accState(VARIANT child, VARIANT* pState)
{
    return Fill(child) == Nobody ? E_INVALIDARG : Answer(pState, m_accData.m_nState);
}

HRESULT CZynBaseAccessibleObject::get_accHelp(VARIANT child, BSTR* pHelp)
{
    if (!pHelp || child.vt != VT_I4 || child.lVal < 0)
        return E_INVALIDARG;
    if (child.lVal == CHILDID_SELF)
        return S_FALSE;
    OnSetAccData(child.lVal);
    return Answer(pHelp, m_accData.m_strHelp);
}

HRESULT CZynBaseAccessibleObject::get_accKeyboardShortcut(VARIANT child, BSTR* pShortcut)
{
    if (child.vt != VT_I4 && child.lVal != 0)
        return E_INVALIDARG;
    return Fill(child) == Nobody ? S_FALSE : Answer(pShortcut, m_accData.m_strKeyboardShortcut);
}

HRESULT CZynBaseAccessibleObject::get_accDefaultAction(VARIANT child, BSTR* pAction)
{
    if (child.vt != VT_I4 && child.lVal != 0)
        return E_INVALIDARG;
    if (Fill(child) == Self)
        return Answer(pAction, m_accData.m_strDefaultAction);
    if (child.vt != VT_I4 || child.lVal <= 0)
        OnSetAccData(child.lVal);
    return AnswerUnlessEmpty(pAction, m_accData.m_strDefaultAction);
}
