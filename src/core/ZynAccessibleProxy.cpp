#include "core/ZynAccessibleProxy.h"

namespace
{

class CZynAccessibleProxy final : public IZynAccessibleProxy, public IAccessible, public IOleWindow
{
public:
    HRESULT QueryInterface(REFIID iid, void** ppObject) override
    {
        if (!ppObject)
            return E_POINTER;
        *ppObject = nullptr;
        if (iid == IID_IZynAccessibleProxy || iid == IID_IUnknown)
            *ppObject = static_cast<IZynAccessibleProxy*>(this);
        else if (iid == IID_IAccessible || iid == IID_IDispatch)
            *ppObject = static_cast<IAccessible*>(this);
        else if (iid == IID_IOleWindow)
            *ppObject = static_cast<IOleWindow*>(this);
        else
            return E_NOINTERFACE;
        AddRef();
        return S_OK;
    }
    ULONG AddRef() override { return ++m_nReferences; }
    ULONG Release() override
    {
        if (const ULONG nLeft = --m_nReferences)
            return nLeft;
        m_nReferences = 1; // whoever is told of the end may take and release it once more
        if (m_pSite)
            m_pSite->SetAccDataProvider(nullptr);
        delete this;
        return 0;
    }

    HRESULT Attach(IAccessible* pAccessible, CZynAccessibleSite* pSite) override
    {
        m_pAccessible = pAccessible;
        m_pSite = pSite;
        return S_OK;
    }

    HRESULT GetWindow(HWND* pHwnd) override
    {
        if (!pHwnd)
            return E_POINTER;
        *pHwnd = m_pSite ? m_pSite->GetAccessibleHwnd() : nullptr;
        return m_pSite ? S_OK : RPC_E_DISCONNECTED;
    }
    HRESULT ContextSensitiveHelp(BOOL) override { return E_NOTIMPL; }

    HRESULT GetTypeInfoCount(UINT* pCount) override { return Forward(&IAccessible::GetTypeInfoCount, pCount); }
    HRESULT GetTypeInfo(UINT nIndex, LCID locale, ITypeInfo** ppInfo) override
    {
        return Forward(&IAccessible::GetTypeInfo, nIndex, locale, ppInfo);
    }
    HRESULT GetIDsOfNames(REFIID iid, LPOLESTR* pNames, UINT nCount, LCID locale, DISPID* pIds) override
    {
        return m_pAccessible ? m_pAccessible->GetIDsOfNames(iid, pNames, nCount, locale, pIds) : RPC_E_DISCONNECTED;
    }
    HRESULT Invoke(DISPID nMember, REFIID iid, LCID locale, WORD wFlags, DISPPARAMS* pParameters, VARIANT* pResult,
                   EXCEPINFO* pException, UINT* pBadArgument) override
    {
        return m_pAccessible
                   ? m_pAccessible->Invoke(nMember, iid, locale, wFlags, pParameters, pResult, pException, pBadArgument)
                   : RPC_E_DISCONNECTED;
    }

    HRESULT get_accParent(IDispatch** ppParent) override { return Ask(&IAccessible::get_accParent, ppParent); }
    HRESULT get_accChildCount(LONG* pCount) override { return Ask(&IAccessible::get_accChildCount, pCount); }
    HRESULT get_accChild(VARIANT child, IDispatch** ppChild) override
    {
        return Ask(&IAccessible::get_accChild, child, ppChild);
    }
    HRESULT get_accName(VARIANT child, BSTR* pText) override { return Ask(&IAccessible::get_accName, child, pText); }
    HRESULT get_accValue(VARIANT child, BSTR* pText) override { return Ask(&IAccessible::get_accValue, child, pText); }
    HRESULT get_accDescription(VARIANT child, BSTR* pText) override
    {
        return Ask(&IAccessible::get_accDescription, child, pText);
    }
    HRESULT get_accRole(VARIANT child, VARIANT* pRole) override { return Ask(&IAccessible::get_accRole, child, pRole); }
    HRESULT get_accState(VARIANT child, VARIANT* pState) override
    {
        return Ask(&IAccessible::get_accState, child, pState);
    }
    HRESULT get_accHelp(VARIANT child, BSTR* pText) override { return Ask(&IAccessible::get_accHelp, child, pText); }
    HRESULT get_accHelpTopic(BSTR* pFile, VARIANT child, LONG* pTopic) override
    {
        return Ask(&IAccessible::get_accHelpTopic, pFile, child, pTopic);
    }
    HRESULT get_accKeyboardShortcut(VARIANT child, BSTR* pText) override
    {
        return Ask(&IAccessible::get_accKeyboardShortcut, child, pText);
    }
    HRESULT get_accFocus(VARIANT* pChild) override { return Ask(&IAccessible::get_accFocus, pChild); }
    HRESULT get_accSelection(VARIANT* pChildren) override { return Ask(&IAccessible::get_accSelection, pChildren); }
    HRESULT get_accDefaultAction(VARIANT child, BSTR* pText) override
    {
        return Ask(&IAccessible::get_accDefaultAction, child, pText);
    }
    HRESULT accSelect(LONG nFlags, VARIANT child) override { return Forward(&IAccessible::accSelect, nFlags, child); }
    HRESULT accLocation(LONG* pLeft, LONG* pTop, LONG* pWidth, LONG* pHeight, VARIANT child) override
    {
        return Ask(&IAccessible::accLocation, pLeft, pTop, pWidth, pHeight, child);
    }
    HRESULT accNavigate(LONG nDirection, VARIANT start, VARIANT* pEnd) override
    {
        return Ask(&IAccessible::accNavigate, nDirection, start, pEnd);
    }
    HRESULT accHitTest(LONG x, LONG y, VARIANT* pChild) override { return Ask(&IAccessible::accHitTest, x, y, pChild); }
    HRESULT accDoDefaultAction(VARIANT child) override { return Forward(&IAccessible::accDoDefaultAction, child); }
    HRESULT put_accName(VARIANT, BSTR) override { return m_pAccessible ? E_NOTIMPL : RPC_E_DISCONNECTED; }
    HRESULT put_accValue(VARIANT, BSTR) override { return m_pAccessible ? E_NOTIMPL : RPC_E_DISCONNECTED; }

private:
    template <class Method, class... Arguments>
    HRESULT Forward(Method method, Arguments... arguments)
    {
        return m_pAccessible ? (m_pAccessible->*method)(arguments...) : RPC_E_DISCONNECTED;
    }

    template <class Argument>
    static bool IsMissing(const Argument& argument)
    {
        if constexpr (std::is_pointer_v<Argument>)
            return argument == nullptr;
        else
            return false;
    }

    // Questions want a place for the answer.
    template <class Method, class... Arguments>
    HRESULT Ask(Method method, Arguments... arguments)
    {
        if (m_pAccessible && (IsMissing(arguments) || ...))
            return E_POINTER;
        return Forward(method, arguments...);
    }

    ~CZynAccessibleProxy() = default;

    IAccessible* m_pAccessible = nullptr; // the window's; null when it is gone
    CZynAccessibleSite* m_pSite = nullptr;
    ULONG m_nReferences = 0;
};

}

HRESULT CreateAccessibleProxy(IZynAccessibleProxy** ppProxy)
{
    if (!ppProxy)
        return E_POINTER;
    return (new CZynAccessibleProxy)->QueryInterface(IID_IZynAccessibleProxy, reinterpret_cast<void**>(ppProxy));
}
