#include "core/ZynWnd.h"

#include "core/ZynClassTests.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynUILanguageManager.h"

namespace
{

bool IsSelf(const VARIANT& child)
{
    return child.vt == VT_I4 && child.lVal == CHILDID_SELF;
}

bool IsChildId(const VARIANT& child)
{
    return child.vt == VT_I4 && child.lVal > 0;
}

bool IsForeign(const VARIANT& child)
{
    return child.vt != VT_I4 && child.lVal != 0;
}

}

IMPLEMENT_DYNCREATE(CZynWnd, CWnd)

BEGIN_MESSAGE_MAP(CZynWnd, CWnd)
ON_WM_DESTROY()
ON_WM_STYLECHANGED()
ON_MESSAGE(WM_GETOBJECT, &CZynWnd::OnGetObject)
ON_MESSAGE(WM_SETFONT, &CZynWnd::OnSetFont)
ON_MESSAGE(WM_GETFONT, &CZynWnd::OnGetFont)
ON_MESSAGE(WM_GESTURE, &CZynWnd::OnGesture)
ON_MESSAGE(WM_TABLET_QUERYSYSTEMGESTURESTATUS, &CZynWnd::OnQuerySystemGestureStatus)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLVMMODE, &CZynWnd::OnSetControlVisualManagerMode)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLAERO, &CZynWnd::OnSetControlAero)
END_MESSAGE_MAP()

BEGIN_INTERFACE_MAP(CZynWnd, CWnd)
INTERFACE_PART(CZynWnd, IID_IAccessible, Accessible)
END_INTERFACE_MAP()

CZynWnd::CZynWnd() : m_bVisualManagerStyle(SystemInfo().m_bControlsVisualManagerStyle)
{
    EnableAutomation();
}

CZynWnd::~CZynWnd()
{
    // A window that ends with its object is past its own WM_DESTROY.
    ReleaseAccessibility();
}

void CZynWnd::ReleaseAccessibility()
{
    if (IZynAccessibleProxy* pProxy = std::exchange(m_pAccProxy, nullptr))
        pProxy->Attach(nullptr, nullptr);
    if (IAccessible* pObject = std::exchange(m_pStdObject, nullptr))
        pObject->Release();
}

void CZynWnd::InheritParentLook(CWnd* pHost)
{
    if (!AfxGetSafeHwnd(pHost) ||
        !IsOfClass(pHost, {"CZynDialog", "CZynPropertyPage", "CZynPropertySheet", "CZynDialogBar", "CZynFormView"}))
        return;
    if (auto* pLook = dynamic_cast<CZynWnd*>(pHost))
        m_bVisualManagerStyle = pLook->m_bVisualManagerStyle;
}

void CZynWnd::OnDestroy()
{
    ReleaseAccessibility();
    CWnd::OnDestroy();
}

void CZynWnd::OnStyleChanged(int nStyleType, LPSTYLESTRUCT lpStyleStruct)
{
    CWnd::OnStyleChanged(nStyleType, lpStyleStruct);
    if (nStyleType == GWL_EXSTYLE && ((lpStyleStruct->styleOld ^ lpStyleStruct->styleNew) & WS_EX_LAYOUTRTL))
        OnChangeRTL((lpStyleStruct->styleNew & WS_EX_LAYOUTRTL) != 0);
}

LRESULT CZynWnd::OnGetObject(WPARAM wParam, LPARAM lParam)
{
    LRESULT nResult = 0;
    if (SystemInfo().m_bAccessibilitySupport && HasAccessibility() &&
        SUCCEEDED(GetAccessibleObject(wParam, lParam, &nResult)))
        return nResult;
    return Default();
}

LRESULT CZynWnd::OnSetControlVisualManagerMode(WPARAM wParam, LPARAM)
{
    m_bVisualManagerStyle = BOOL(wParam);
    return 0;
}

LRESULT CZynWnd::OnSetControlAero(WPARAM wParam, LPARAM)
{
    m_bOnGlass = BOOL(wParam);
    return 0;
}

LRESULT CZynWnd::OnGesture(WPARAM wParam, LPARAM lParam)
{
    return ProcessGestureEvent(this, wParam, lParam) ? Default() : 0;
}

LRESULT CZynWnd::OnQuerySystemGestureStatus(WPARAM, LPARAM)
{
    constexpr LRESULT DisablePressAndHold = 1;
    return SystemInfo().m_bDisablePressAndHold ? DisablePressAndHold : 0;
}

LRESULT CZynWnd::OnSetFont(WPARAM wParam, LPARAM lParam)
{
    m_hFont = HFONT(wParam);
    if (LOWORD(lParam)) {
        Invalidate();
        UpdateWindow();
    }
    return 0;
}

LRESULT CZynWnd::OnGetFont(WPARAM, LPARAM)
{
    return LRESULT(m_hFont);
}

HRESULT CZynWnd::CreateStdAccessibleObject()
{
    return ::CreateStdAccessibleObject(m_hWnd, OBJID_CLIENT, IID_IAccessible, reinterpret_cast<void**>(&m_pStdObject));
}

HRESULT CZynWnd::GetAccessibleObject(WPARAM wParam, LPARAM lParam, LRESULT* pResult)
{
    *pResult = 0;
    if (LONG(lParam) != OBJID_CLIENT)
        return E_FAIL;
    if (!m_pStdObject)
        if (HRESULT hr = CreateStdAccessibleObject(); FAILED(hr))
            return hr;
    // The reference of this call keeps a new proxy until its first reader has one.
    CComPtr<IZynAccessibleProxy> pProxy;
    if (m_pAccProxy) {
        pProxy = m_pAccProxy;
    } else if (SUCCEEDED(CreateAccessibleProxy(&pProxy))) {
        m_pAccProxy = pProxy;
        pProxy->Attach(&m_xAccessible, this);
    }
    if (pProxy)
        *pResult = LresultFromObject(IID_IAccessible, wParam, pProxy);
    return S_OK;
}

HRESULT CZynWnd::AnswerOfChild(const VARIANT& child, BSTR* pText, CString CZynAccessibilityData::*pMember)
{
    if (!IsChildId(child))
        return S_FALSE;
    OnSetAccData(child.lVal);
    return AnswerUnlessEmpty(pText, m_accData.*pMember);
}

HRESULT CZynWnd::get_accParent(IDispatch** ppParent)
{
    HWND hwndParent = IsWindow(m_hWnd) ? ::GetParent(m_hWnd) : nullptr;
    if (!ppParent || !hwndParent)
        return E_INVALIDARG;
    *ppParent = nullptr;
    AccessibleObjectFromWindow(hwndParent, DWORD(OBJID_CLIENT), IID_IAccessible, reinterpret_cast<void**>(ppParent));
    return *ppParent ? S_OK : S_FALSE;
}

HRESULT CZynWnd::get_accChildCount(LONG* pCount)
{
    if (!pCount)
        return E_INVALIDARG;
    *pCount = 0;
    return S_OK;
}

HRESULT CZynWnd::get_accChild(VARIANT child, IDispatch** ppChild)
{
    if (!ppChild || !IsChildId(child) || !m_pStdObject)
        return E_INVALIDARG;
    *ppChild = m_pStdObject;
    m_pStdObject->AddRef();
    return S_OK;
}

HRESULT CZynWnd::get_accName(VARIANT child, BSTR* pName)
{
    if (IsChildId(child))
        return AnswerOfChild(child, pName, &CZynAccessibilityData::m_strName);
    if (!IsSelf(child))
        return S_OK;
    CString strText;
    GetWindowText(strText);
    return Answer(pName, strText);
}

HRESULT CZynWnd::get_accValue(VARIANT child, BSTR* pValue)
{
    return AnswerOfChild(child, pValue, &CZynAccessibilityData::m_strValue);
}

HRESULT CZynWnd::get_accDescription(VARIANT child, BSTR* pDescription)
{
    if (!IsSelf(child))
        return AnswerOfChild(child, pDescription, &CZynAccessibilityData::m_strDescription);
    CString strText;
    GetWindowText(strText);
    GetUILanguageManager()->TranslateString(strText, CZynUILanguageManager::ControlBar,
                                            reinterpret_cast<void*>(INT_PTR(GetDlgCtrlID())));
    return Answer(pDescription, strText);
}

HRESULT CZynWnd::get_accRole(VARIANT child, VARIANT* pRole)
{
    if (!pRole || IsForeign(child))
        return E_INVALIDARG;
    if (IsSelf(child))
        return Answer(pRole, ROLE_SYSTEM_TOOLBAR);
    if (!IsChildId(child))
        return Answer(pRole, ROLE_SYSTEM_PUSHBUTTON);
    OnSetAccData(child.lVal);
    return Answer(pRole, m_accData.m_nRole);
}

HRESULT CZynWnd::get_accState(VARIANT child, VARIANT* pState)
{
    if (IsSelf(child))
        return Answer(pState, STATE_SYSTEM_HOTTRACKED);
    if (!IsChildId(child))
        return E_INVALIDARG;
    OnSetAccData(child.lVal);
    return Answer(pState, m_accData.m_nState);
}

HRESULT CZynWnd::get_accHelp(VARIANT child, BSTR* pHelp)
{
    if (IsForeign(child))
        return E_INVALIDARG;
    return IsSelf(child) ? Answer(pHelp, u"ControlPane")
                         : AnswerOfChild(child, pHelp, &CZynAccessibilityData::m_strHelp);
}

HRESULT CZynWnd::get_accKeyboardShortcut(VARIANT child, BSTR* pShortcut)
{
    if (IsForeign(child))
        return E_INVALIDARG;
    return IsSelf(child) ? Answer(pShortcut, CString())
                         : AnswerOfChild(child, pShortcut, &CZynAccessibilityData::m_strKeyboardShortcut);
}

HRESULT CZynWnd::get_accDefaultAction(VARIANT child, BSTR* pAction)
{
    return IsForeign(child) ? E_INVALIDARG : AnswerOfChild(child, pAction, &CZynAccessibilityData::m_strDefaultAction);
}

HRESULT CZynWnd::accLocation(LONG* pLeft, LONG* pTop, LONG* pWidth, LONG* pHeight, VARIANT child)
{
    if (!pLeft || !pTop || !pWidth || !pHeight)
        return E_INVALIDARG;
    CRect rect;
    if (IsSelf(child)) {
        GetWindowRect(rect);
    } else if (IsChildId(child)) {
        OnSetAccData(child.lVal);
        rect = m_accData.m_rect;
    } else {
        return S_OK;
    }
    *pLeft = rect.left;
    *pTop = rect.top;
    *pWidth = rect.Width();
    *pHeight = rect.Height();
    return S_OK;
}

HRESULT CZynWnd::accHitTest(LONG x, LONG y, VARIANT* pChild)
{
    if (!pChild)
        return E_INVALIDARG;
    const LONG nPoint = LONG(MAKELONG(x, y));
    m_accData.m_bHit = FALSE;
    OnSetAccData(nPoint);
    return Answer(pChild, m_accData.m_bHit ? nPoint : CHILDID_SELF);
}
