#include "core/ZynAccessibleProxy.h"

namespace
{

class CZynAccessibleProxy final : public IZynAccessibleProxy, public IAccessible, public IOleWindow
{
public:
    HRESULT QueryInterface(REFIID iid, void** object) override
    {
        if (!object)
            return E_POINTER;
        *object = nullptr;
        if (iid == IID_IZynAccessibleProxy || iid == IID_IUnknown)
            *object = static_cast<IZynAccessibleProxy*>(this);
        else if (iid == IID_IAccessible || iid == IID_IDispatch)
            *object = static_cast<IAccessible*>(this);
        else if (iid == IID_IOleWindow)
            *object = static_cast<IOleWindow*>(this);
        else
            return E_NOINTERFACE;
        AddRef();
        return S_OK;
    }
    ULONG AddRef() override { return ++m_nReferences; }
    ULONG Release() override
    {
        if (const ULONG left = --m_nReferences)
            return left;
        m_nReferences = 1; // whoever is told of the end may take and release it once more
        if (m_pSite)
            m_pSite->SetAccDataProvider(nullptr);
        delete this;
        return 0;
    }

    HRESULT Attach(IAccessible* accessible, CZynAccessibleSite* site) override
    {
        m_pAccessible = accessible;
        m_pSite = site;
        return S_OK;
    }

    HRESULT GetWindow(HWND* hwnd) override
    {
        if (!hwnd)
            return E_POINTER;
        *hwnd = m_pSite ? m_pSite->GetAccessibleHwnd() : nullptr;
        return m_pSite ? S_OK : RPC_E_DISCONNECTED;
    }
    HRESULT ContextSensitiveHelp(BOOL) override { return E_NOTIMPL; }

    HRESULT GetTypeInfoCount(UINT* count) override { return Forward(&IAccessible::GetTypeInfoCount, count); }
    HRESULT GetTypeInfo(UINT index, LCID locale, ITypeInfo** info) override
    {
        return Forward(&IAccessible::GetTypeInfo, index, locale, info);
    }
    HRESULT GetIDsOfNames(REFIID iid, LPOLESTR* names, UINT count, LCID locale, DISPID* ids) override
    {
        return m_pAccessible ? m_pAccessible->GetIDsOfNames(iid, names, count, locale, ids) : RPC_E_DISCONNECTED;
    }
    HRESULT Invoke(DISPID member, REFIID iid, LCID locale, WORD flags, DISPPARAMS* parameters, VARIANT* result,
                   EXCEPINFO* exception, UINT* badArgument) override
    {
        return m_pAccessible
                   ? m_pAccessible->Invoke(member, iid, locale, flags, parameters, result, exception, badArgument)
                   : RPC_E_DISCONNECTED;
    }

    HRESULT get_accParent(IDispatch** parent) override { return Ask(&IAccessible::get_accParent, parent); }
    HRESULT get_accChildCount(LONG* count) override { return Ask(&IAccessible::get_accChildCount, count); }
    HRESULT get_accChild(VARIANT child, IDispatch** childObject) override
    {
        return Ask(&IAccessible::get_accChild, child, childObject);
    }
    HRESULT get_accName(VARIANT child, BSTR* text) override { return Ask(&IAccessible::get_accName, child, text); }
    HRESULT get_accValue(VARIANT child, BSTR* text) override { return Ask(&IAccessible::get_accValue, child, text); }
    HRESULT get_accDescription(VARIANT child, BSTR* text) override
    {
        return Ask(&IAccessible::get_accDescription, child, text);
    }
    HRESULT get_accRole(VARIANT child, VARIANT* role) override { return Ask(&IAccessible::get_accRole, child, role); }
    HRESULT get_accState(VARIANT child, VARIANT* state) override
    {
        return Ask(&IAccessible::get_accState, child, state);
    }
    HRESULT get_accHelp(VARIANT child, BSTR* text) override { return Ask(&IAccessible::get_accHelp, child, text); }
    HRESULT get_accHelpTopic(BSTR* file, VARIANT child, LONG* topic) override
    {
        return Ask(&IAccessible::get_accHelpTopic, file, child, topic);
    }
    HRESULT get_accKeyboardShortcut(VARIANT child, BSTR* text) override
    {
        return Ask(&IAccessible::get_accKeyboardShortcut, child, text);
    }
    HRESULT get_accFocus(VARIANT* child) override { return Ask(&IAccessible::get_accFocus, child); }
    HRESULT get_accSelection(VARIANT* children) override { return Ask(&IAccessible::get_accSelection, children); }
    HRESULT get_accDefaultAction(VARIANT child, BSTR* text) override
    {
        return Ask(&IAccessible::get_accDefaultAction, child, text);
    }
    HRESULT accSelect(LONG flags, VARIANT child) override { return Forward(&IAccessible::accSelect, flags, child); }
    HRESULT accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child) override
    {
        return Ask(&IAccessible::accLocation, left, top, width, height, child);
    }
    HRESULT accNavigate(LONG direction, VARIANT start, VARIANT* end) override
    {
        return Ask(&IAccessible::accNavigate, direction, start, end);
    }
    HRESULT accHitTest(LONG x, LONG y, VARIANT* child) override { return Ask(&IAccessible::accHitTest, x, y, child); }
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

HRESULT CreateAccessibleProxy(IZynAccessibleProxy** proxy)
{
    if (!proxy)
        return E_POINTER;
    return (new CZynAccessibleProxy)->QueryInterface(IID_IZynAccessibleProxy, reinterpret_cast<void**>(proxy));
}
