#pragma once
#include "core/ZynBaseAccessibleObject.h"

class CZynCaptionButton;

// What screen readers see of a caption that a frame or dialog draws itself: the title bar, and its buttons as children
// from 1 on. The host owns the list of buttons and the caption's rectangle, both may change at any time.
class CZynTitleBarAccessibleObject : public CZynBaseAccessibleObject
{
public:
    CZynTitleBarAccessibleObject(CWnd* pHost, const CObList& lstButtons, const CRect& rectCaption);

    CWnd* GetParentWnd() const override { return m_pHost; }

    HRESULT get_accParent(IDispatch** ppParent) override;
    HRESULT get_accChildCount(LONG* pCount) override;
    HRESULT get_accName(VARIANT child, BSTR* pName) override;
    HRESULT get_accValue(VARIANT child, BSTR* pValue) override;
    HRESULT get_accDescription(VARIANT child, BSTR* pDescription) override;
    HRESULT get_accRole(VARIANT child, VARIANT* pRole) override;
    HRESULT get_accState(VARIANT child, VARIANT* pState) override;
    HRESULT get_accDefaultAction(VARIANT child, BSTR* pAction) override;
    HRESULT accLocation(LONG* pLeft, LONG* pTop, LONG* pWidth, LONG* pHeight, VARIANT child) override;
    HRESULT accHitTest(LONG x, LONG y, VARIANT* pChild) override;

private:
    bool HasWindow() const { return IsWindow(AfxGetSafeHwnd(m_pHost)); }
    const CZynCaptionButton* GetButton(LONG nChild) const; // null where there is none
    bool IsKnown(const VARIANT& child) const;
    CRect GetScreenRect(const CZynCaptionButton* pButton) const; // null: of the caption

    CWnd* m_pHost;
    const CObList& m_lstButtons;
    const CRect& m_rectCaption; // from the corner of the host's window
};
