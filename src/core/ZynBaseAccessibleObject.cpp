#include "core/ZynBaseAccessibleObject.h"

#include "core/ZynSystemInfo.h"

IMPLEMENT_DYNAMIC(CZynBaseAccessibleObject, CCmdTarget)

BEGIN_INTERFACE_MAP(CZynBaseAccessibleObject, CCmdTarget)
INTERFACE_PART(CZynBaseAccessibleObject, IID_IAccessible, Accessible)
END_INTERFACE_MAP()

CZynBaseAccessibleObject::CZynBaseAccessibleObject() = default;

CZynBaseAccessibleObject::~CZynBaseAccessibleObject()
{
    if (SystemInfo().m_bAccessibilitySupport)
        ExternalDisconnect();
}

void CZynBaseAccessibleObject::ReleaseAccessibleObject(CZynBaseAccessibleObject* object)
{
    if (!object)
        return;
    object->EmptyReferences();
    if (SystemInfo().m_bAccessibilitySupport)
        object->ExternalRelease();
    else
        delete object;
}

LRESULT CZynBaseAccessibleObject::Serve(CZynBaseAccessibleObject* object, WPARAM wParam)
{
    if (!SystemInfo().m_bAccessibilitySupport || !object || !object->HasAccessibility())
        return 0;
    IUnknown* accessible = object->GetInterface(&IID_IAccessible);
    if (!accessible)
        return 0;
    object->SetAccessibleInterface(accessible);
    return LresultFromObject(IID_IAccessible, wParam, accessible);
}

BOOL CZynBaseAccessibleObject::GetAccTestingName(CString& name)
{
    if ((SystemInfo().m_nAccTestingNames & 1) == 0 || m_strAccTestingName.IsEmpty())
        return FALSE;
    name = m_strAccTestingName;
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
    CWnd* parent = GetParentWnd();
    if (!IsWindow(AfxGetSafeHwnd(parent)))
        return Nobody;
    SetAccData(parent, m_accData);
    return Self;
}

HRESULT CZynBaseAccessibleObject::get_accParent(IDispatch** parent)
{
    if (!parent)
        return E_INVALIDARG;
    *parent = nullptr;
    return S_OK;
}

HRESULT CZynBaseAccessibleObject::get_accChild(VARIANT child, IDispatch** childObject)
{
    if (!childObject || child.vt != VT_I4)
        return E_INVALIDARG;
    *childObject = nullptr;
    return S_FALSE;
}

HRESULT CZynBaseAccessibleObject::get_accName(VARIANT child, BSTR* name)
{
    switch (Fill(child)) {
    case Self: return Answer(name, m_accData.m_strName);
    case Child: return AnswerUnlessEmpty(name, m_accData.m_strName);
    default: return S_OK;
    }
}

HRESULT CZynBaseAccessibleObject::get_accValue(VARIANT child, BSTR* value)
{
    return Fill(child) == Nobody ? S_FALSE : AnswerUnlessEmpty(value, m_accData.m_strValue);
}

HRESULT CZynBaseAccessibleObject::get_accDescription(VARIANT child, BSTR* description)
{
    switch (Fill(child)) {
    case Self: return Answer(description, m_accData.m_strDescription);
    case Child: return AnswerUnlessEmpty(description, m_accData.m_strDescription);
    default: return S_FALSE;
    }
}

HRESULT CZynBaseAccessibleObject::get_accRole(VARIANT child, VARIANT* role)
{
    if (!role || (child.vt != VT_I4 && child.lVal != 0))
        return E_INVALIDARG;
    return Fill(child) == Nobody ? S_OK : Answer(role, m_accData.m_nRole);
}

HRESULT CZynBaseAccessibleObject::get_accState(VARIANT child, VARIANT* state)
{
    return Fill(child) == Nobody ? E_INVALIDARG : Answer(state, m_accData.m_nState);
}

HRESULT CZynBaseAccessibleObject::get_accHelp(VARIANT child, BSTR* help)
{
    if (!help || child.vt != VT_I4 || child.lVal < 0)
        return E_INVALIDARG;
    if (child.lVal == CHILDID_SELF)
        return S_FALSE;
    OnSetAccData(child.lVal);
    return Answer(help, m_accData.m_strHelp);
}

HRESULT CZynBaseAccessibleObject::get_accKeyboardShortcut(VARIANT child, BSTR* shortcut)
{
    if (child.vt != VT_I4 && child.lVal != 0)
        return E_INVALIDARG;
    return Fill(child) == Nobody ? S_FALSE : Answer(shortcut, m_accData.m_strKeyboardShortcut);
}

HRESULT CZynBaseAccessibleObject::get_accDefaultAction(VARIANT child, BSTR* action)
{
    if (child.vt != VT_I4 && child.lVal != 0)
        return E_INVALIDARG;
    if (Fill(child) == Self)
        return Answer(action, m_accData.m_strDefaultAction);
    if (child.vt != VT_I4 || child.lVal <= 0)
        OnSetAccData(child.lVal);
    return AnswerUnlessEmpty(action, m_accData.m_strDefaultAction);
}
