#pragma once
#include "core/WeakRef.h"
#include "core/ZynAccessible.h"

// What screen readers see of a part that has no window: its host hands the object out. Derived classes fill the data
// and override answers about their children.
class CZynBaseAccessibleObject : public CCmdTarget, public CZynAccessibleAnswers, public WeakTarget
{
    DECLARE_DYNAMIC(CZynBaseAccessibleObject)

public:
    CZynBaseAccessibleObject();
    ~CZynBaseAccessibleObject() override;

    // Of the owner: references to it are empty now, though a screen reader may keep it for a while.
    static void ReleaseAccessibleObject(CZynBaseAccessibleObject* object);
    // The host's answer to WM_GETOBJECT; 0 where there is nothing to hand out.
    static LRESULT Serve(CZynBaseAccessibleObject* object, WPARAM wParam);

    // Names for automatic tests, which the application switches on.
    virtual BOOL GetAccTestingName(CString& name);
    virtual void SetAccTestingName(const CString& name) { m_strAccTestingName = name; }

    HRESULT get_accParent(IDispatch** parent) override;
    HRESULT get_accChild(VARIANT child, IDispatch** childObject) override;
    HRESULT get_accName(VARIANT child, BSTR* name) override;
    HRESULT get_accValue(VARIANT child, BSTR* value) override;
    HRESULT get_accDescription(VARIANT child, BSTR* description) override;
    HRESULT get_accRole(VARIANT child, VARIANT* role) override;
    HRESULT get_accState(VARIANT child, VARIANT* state) override;
    HRESULT get_accHelp(VARIANT child, BSTR* help) override;
    HRESULT get_accHelpTopic(BSTR*, VARIANT, LONG*) override { return E_NOTIMPL; }
    HRESULT get_accKeyboardShortcut(VARIANT child, BSTR* shortcut) override;
    HRESULT get_accFocus(VARIANT* child) override { return child ? E_NOTIMPL : E_INVALIDARG; }
    HRESULT get_accSelection(VARIANT* children) override { return children ? E_NOTIMPL : E_INVALIDARG; }
    HRESULT get_accDefaultAction(VARIANT child, BSTR* action) override;
    HRESULT accSelect(LONG, VARIANT) override { return S_FALSE; }
    HRESULT accLocation(LONG*, LONG*, LONG*, LONG*, VARIANT) override { return S_FALSE; }
    HRESULT accNavigate(LONG, VARIANT, VARIANT*) override { return S_FALSE; }
    HRESULT accHitTest(LONG x, LONG y, VARIANT* child) override { return HitTestIn(GetParentWnd(), x, y, child); }
    HRESULT accDoDefaultAction(VARIANT) override { return S_FALSE; }
    HRESULT put_accName(VARIANT, BSTR) override { return S_FALSE; }
    HRESULT put_accValue(VARIANT, BSTR) override { return S_FALSE; }

    virtual CWnd* GetParentWnd() const { return nullptr; } // the host
    virtual BOOL OnSetAccData(LONG child) { return FALSE; }
    virtual BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) { return FALSE; } // of the object itself
    virtual BOOL HasAccessibility() const { return TRUE; }
    virtual void SetAccessibleInterface(IUnknown* accessible) {} // about to be handed out

    void OnFinalRelease() override;

protected:
    CZynAccessibilityData m_accData;
    BOOL m_bKeepAlive = FALSE; // the owner deletes the object, not its last reader

private:
    enum Subject { Nobody, Self, Child };
    Subject Fill(const VARIANT& child); // Nobody: there is no host, or the child is no number

    CString m_strAccTestingName;
    CZynAccessiblePart m_xAccessible{*this, *this};

    DECLARE_INTERFACE_MAP()
};
