/*
 * Answers accessibility requests for a window and the items inside it, and keeps the font and look
 * settings that messages bring. The first WM_GETOBJECT for the client area creates a standard
 * object and a proxy attached to the window's own accessible part. Questions about a child go
 * through OnSetAccData, which derived classes override to fill the shared m_accData; the getter
 * then picks one field from it, so that data holds until the next fill. WM_DESTROY, or else the
 * destructor, detaches the proxy and releases the standard object.
 */
#include "core/ZynWnd.h"

#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynUILanguageManager.h"

namespace
{

bool IsSelf(const VARIANT& child)
{
    return child.vt == VT_I4 && child.lVal == CHILDID_SELF;
}

// CHILDID_SELF is 0, so children count from 1: a VT_I4 of 3 is a child, while 0 is the window and
// -2 is neither.
bool IsChildId(const VARIANT& child)
{
    return child.vt == VT_I4 && child.lVal > 0;
}

// A zeroed VT_EMPTY is not foreign, and neither self nor child, so a caller that tells these cases
// apart needs a branch for what remains.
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
    // MFC wants this in the constructor of a class that is reached through IDispatch.
    EnableAutomation();
}

CZynWnd::~CZynWnd()
{
    // A window that ends with its object is past its own WM_DESTROY.
    ReleaseAccessibility();
}

// Runs from both OnDestroy and the destructor. Each member is cleared before the object behind it
// is called, so a second or nested run finds null and does nothing. The proxy is only detached,
// not released, because m_pAccProxy holds no reference; the standard object is owned and gets its
// Release.
void CZynWnd::ReleaseAccessibility()
{
    if (IZynAccessibleProxy* proxy = std::exchange(m_pAccProxy, nullptr))
        proxy->Attach(nullptr, nullptr);
    if (IAccessible* object = std::exchange(m_pStdObject, nullptr))
        object->Release();
}

void CZynWnd::OnDestroy()
{
    // Detach while the window handle still exists; readers may keep the proxy longer than the
    // window.
    ReleaseAccessibility();
    CWnd::OnDestroy();
}

void CZynWnd::OnStyleChanged(int styleType, LPSTYLESTRUCT styleStruct)
{
    CWnd::OnStyleChanged(styleType, styleStruct);
    // The XOR leaves the bits that differ, so other changes of the extended style do not report a
    // new direction.
    if (styleType == GWL_EXSTYLE && ((styleStruct->styleOld ^ styleStruct->styleNew) & WS_EX_LAYOUTRTL))
        OnChangeRTL((styleStruct->styleNew & WS_EX_LAYOUTRTL) != 0);
}

LRESULT CZynWnd::OnGetObject(WPARAM wParam, LPARAM lParam)
{
    LRESULT result = 0;
    // Any failure, such as a request for an object other than the client area, falls through to
    // the default handling.
    if (SystemInfo().m_bAccessibilitySupport && HasAccessibility() &&
        SUCCEEDED(GetAccessibleObject(wParam, lParam, &result)))
        return result;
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
    // A nonzero result means the gesture was not consumed and goes on to the default procedure; 0
    // ends the message here.
    return ProcessGestureEvent(this, wParam, lParam) ? Default() : 0;
}

LRESULT CZynWnd::OnQuerySystemGestureStatus(WPARAM, LPARAM)
{
    constexpr LRESULT DisablePressAndHold = 1;
    return SystemInfo().m_bDisablePressAndHold ? DisablePressAndHold : 0;
}

LRESULT CZynWnd::OnSetFont(WPARAM wParam, LPARAM lParam)
{
    // The handle is stored without a copy, so the giver must keep the font alive as long as the
    // window may draw with it.
    m_hFont = HFONT(wParam);
    // The low word is the redraw flag of WM_SETFONT. UpdateWindow paints at once instead of
    // waiting for the next WM_PAINT.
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

HRESULT CZynWnd::GetAccessibleObject(WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    *result = 0;
    // OBJID_CLIENT is a negative 32-bit value. The cast drops the upper half of a 64-bit lParam,
    // so the comparison holds whether that half was filled with zeros or ones.
    if (LONG(lParam) != OBJID_CLIENT)
        return E_FAIL;
    if (!m_pStdObject)
        if (HRESULT hr = CreateStdAccessibleObject(); FAILED(hr))
            return hr;
    // The reference of this call keeps a new proxy until its first reader has one.
    CComPtr<IZynAccessibleProxy> proxy;
    if (m_pAccProxy) {
        proxy = m_pAccProxy;
    } else if (SUCCEEDED(CreateAccessibleProxy(&proxy))) {
        // The member takes no reference. It lets later requests reuse the same proxy instead of
        // creating another.
        m_pAccProxy = proxy;
        proxy->Attach(&m_xAccessible, this);
    }
    if (proxy)
        *result = LresultFromObject(IID_IAccessible, wParam, proxy);
    return S_OK;
}

// The member pointer chooses the field, so one routine serves value, help, shortcut and the other
// texts. OnSetAccData must run before the field is read, since m_accData may still describe the
// child asked about before.
HRESULT CZynWnd::AnswerOfChild(const VARIANT& child, BSTR* text, CString CZynAccessibilityData::*member)
{
    if (!IsChildId(child))
        return S_FALSE;
    OnSetAccData(child.lVal);
    return AnswerUnlessEmpty(text, m_accData.*member);
}

HRESULT CZynWnd::get_accParent(IDispatch** parent)
{
    HWND hwndParent = IsWindow(m_hWnd) ? ::GetParent(m_hWnd) : nullptr;
    if (!parent || !hwndParent)
        return E_INVALIDARG;
    *parent = nullptr;
    AccessibleObjectFromWindow(hwndParent, DWORD(OBJID_CLIENT), IID_IAccessible, reinterpret_cast<void**>(parent));
    return *parent ? S_OK : S_FALSE;
}

HRESULT CZynWnd::get_accChild(VARIANT child, IDispatch** childObject)
{
    // Every child ID yields the standard object of the whole window, which GetAccessibleObject
    // must have created earlier. The caller receives a reference of its own, hence the AddRef.
    if (!childObject || !IsChildId(child) || !m_pStdObject)
        return E_INVALIDARG;
    *childObject = m_pStdObject;
    m_pStdObject->AddRef();
    return S_OK;
}

HRESULT CZynWnd::get_accName(VARIANT child, BSTR* name)
{
    if (IsChildId(child))
        return AnswerOfChild(child, name, &CZynAccessibilityData::m_strName);
    if (!IsSelf(child))
        return S_OK;
    CString text;
    GetWindowText(text);
    return Answer(name, text);
}

HRESULT CZynWnd::get_accValue(VARIANT child, BSTR* value)
{
    return AnswerOfChild(child, value, &CZynAccessibilityData::m_strValue);
}

HRESULT CZynWnd::get_accDescription(VARIANT child, BSTR* description)
{
    if (!IsSelf(child))
        return AnswerOfChild(child, description, &CZynAccessibilityData::m_strDescription);
    CString text;
    GetWindowText(text);
    // The control ID goes along with the window text, so the language manager can tell apart bars
    // by ID.
    GetUILanguageManager()->TranslateString(text, CZynUILanguageManager::ControlBar,
                                            reinterpret_cast<void*>(INT_PTR(GetDlgCtrlID())));
    return Answer(description, text);
}

HRESULT CZynWnd::get_accRole(VARIANT child, VARIANT* role)
{
    if (!role || IsForeign(child))
        return E_INVALIDARG;
    if (IsSelf(child))
        return Answer(role, ROLE_SYSTEM_TOOLBAR);
    // What is neither foreign, self nor child, such as a negative ID, is reported as a push button
    // without asking OnSetAccData.
    if (!IsChildId(child))
        return Answer(role, ROLE_SYSTEM_PUSHBUTTON);
    OnSetAccData(child.lVal);
    return Answer(role, m_accData.m_nRole);
}

HRESULT CZynWnd::get_accState(VARIANT child, VARIANT* state)
{
    if (IsSelf(child))
        return Answer(state, STATE_SYSTEM_HOTTRACKED);
    if (!IsChildId(child))
        return E_INVALIDARG;
    OnSetAccData(child.lVal);
    return Answer(state, m_accData.m_nState);
}

HRESULT CZynWnd::get_accHelp(VARIANT child, BSTR* help)
{
    if (IsForeign(child))
        return E_INVALIDARG;
    return IsSelf(child) ? Answer(help, u"ControlPane") : AnswerOfChild(child, help, &CZynAccessibilityData::m_strHelp);
}

HRESULT CZynWnd::get_accKeyboardShortcut(VARIANT child, BSTR* shortcut)
{
    if (IsForeign(child))
        return E_INVALIDARG;
    return IsSelf(child) ? Answer(shortcut, CString())
                         : AnswerOfChild(child, shortcut, &CZynAccessibilityData::m_strKeyboardShortcut);
}

HRESULT CZynWnd::get_accDefaultAction(VARIANT child, BSTR* action)
{
    return IsForeign(child) ? E_INVALIDARG : AnswerOfChild(child, action, &CZynAccessibilityData::m_strDefaultAction);
}

HRESULT CZynWnd::accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child)
{
    if (!left || !top || !width || !height)
        return E_INVALIDARG;
    CRect rect;
    if (IsSelf(child)) {
        GetWindowRect(rect);
    } else if (IsChildId(child)) {
        OnSetAccData(child.lVal);
        // Taken as it stands, so an override of OnSetAccData has to fill in screen coordinates, as
        // GetWindowRect does for the window itself.
        rect = m_accData.m_rect;
    } else {
        return S_OK;
    }
    *left = rect.left;
    *top = rect.top;
    *width = rect.Width();
    *height = rect.Height();
    return S_OK;
}

// Packs the screen point into one LONG and lets OnSetAccData look for an item there. Point (300,
// 200) becomes 200 * 65536 + 300 = 13107500. On a hit that number is itself the child ID, so
// OnSetAccData must understand points as well as plain IDs.
HRESULT CZynWnd::HitTestAccChild(CPoint point, VARIANT* child)
{
    ClientToScreen(&point);
    const LONG place = LONG(MAKELONG(point.x, point.y));
    // Cleared first, because a hit left from an earlier test would otherwise count for this point.
    m_accData.m_bHit = FALSE;
    OnSetAccData(place);
    return Answer(child, m_accData.m_bHit ? place : CHILDID_SELF);
}
