#pragma once
#include "core/ZynAccessible.h"
#include "core/ZynAccessibleProxy.h"
#include "core/ZynGestures.h"

// The base of the library's own windows: they speak to screen readers, keep the font they are given, and know how
// their parent wants them to look.
class CZynWnd : public CWnd, public CZynGestureHandler, public CZynAccessibleAnswers, private CZynAccessibleSite
{
    DECLARE_DYNCREATE(CZynWnd)

public:
    CZynWnd();
    ~CZynWnd() override;

    void InheritParentLook(CWnd* host); // of a dialog, page, sheet, dialog bar or form view

    // Fills the data for a child, or for a point on the screen while a hit is tested.
    virtual BOOL OnSetAccData(long val) { return TRUE; }
    virtual BOOL HasAccessibility() { return TRUE; }
    virtual void OnChangeRTL(BOOL rtl) {}

    HRESULT get_accParent(IDispatch** parent) override;
    HRESULT get_accChild(VARIANT child, IDispatch** childObject) override;
    HRESULT get_accName(VARIANT child, BSTR* name) override;
    HRESULT get_accValue(VARIANT child, BSTR* value) override;
    HRESULT get_accDescription(VARIANT child, BSTR* description) override;
    HRESULT get_accRole(VARIANT child, VARIANT* role) override;
    HRESULT get_accState(VARIANT child, VARIANT* state) override;
    HRESULT get_accHelp(VARIANT child, BSTR* help) override;
    HRESULT get_accHelpTopic(BSTR*, VARIANT, LONG*) override { return S_FALSE; }
    HRESULT get_accKeyboardShortcut(VARIANT child, BSTR* shortcut) override;
    HRESULT get_accFocus(VARIANT* child) override { return child ? DISP_E_MEMBERNOTFOUND : E_INVALIDARG; }
    HRESULT get_accSelection(VARIANT* children) override { return children ? DISP_E_MEMBERNOTFOUND : E_INVALIDARG; }
    HRESULT get_accDefaultAction(VARIANT child, BSTR* action) override;
    HRESULT accSelect(LONG, VARIANT) override { return E_FAIL; }
    HRESULT accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child) override;
    HRESULT accNavigate(LONG, VARIANT, VARIANT*) override { return S_FALSE; }
    HRESULT accHitTest(LONG x, LONG y, VARIANT* child) override { return HitTestIn(this, x, y, child); }
    HRESULT HitTestAccChild(CPoint point, VARIANT* child) override;
    HRESULT accDoDefaultAction(VARIANT) override { return S_FALSE; }
    HRESULT put_accName(VARIANT, BSTR) override { return S_FALSE; }
    HRESULT put_accValue(VARIANT, BSTR) override { return S_FALSE; }

    virtual HRESULT CreateStdAccessibleObject();
    void SetAccDataProvider(IZynAccessibleProxy* proxy) override { m_pAccProxy = proxy; }
    virtual HRESULT GetAccessibleObject(WPARAM wParam, LPARAM lParam, LRESULT* result);

    BOOL m_bVisualManagerStyle; // drawn through the visual manager
    BOOL m_bOnGlass = FALSE;    // on a translucent frame

protected:
    afx_msg void OnDestroy();
    afx_msg void OnStyleChanged(int styleType, LPSTYLESTRUCT styleStruct);
    afx_msg LRESULT OnGetObject(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetControlVisualManagerMode(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetControlAero(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGesture(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnQuerySystemGestureStatus(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetFont(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

    CZynAccessibilityData m_accData;
    HFONT m_hFont = nullptr; // whoever gave it keeps it

private:
    HWND GetAccessibleHwnd() const override { return m_hWnd; }
    void ReleaseAccessibility();
    HRESULT AnswerOfChild(const VARIANT& child, BSTR* text, CString CZynAccessibilityData::*member);

    IAccessible* m_pStdObject = nullptr;
    IZynAccessibleProxy* m_pAccProxy = nullptr; // lives as long as its readers
    CZynAccessiblePart m_xAccessible{*this, *this};

    DECLARE_INTERFACE_MAP()
};
