#pragma once
#include "core/ZynBaseAccessibleObject.h"

class CZynCaptionButton;

// What screen readers see of a caption that a frame or dialog draws itself: the title bar, and its buttons as children
// from 1 on. The host owns the list of buttons and the caption's rectangle, both may change at any time.
class CZynTitleBarAccessibleObject : public CZynBaseAccessibleObject
{
public:
    CZynTitleBarAccessibleObject(CWnd* host, const CObList& buttons, const CRect& captionRect);

    CWnd* GetParentWnd() const override { return m_pHost; }

    HRESULT get_accParent(IDispatch** parent) override;
    LONG GetAccChildCount() override;
    HRESULT get_accName(VARIANT child, BSTR* name) override;
    HRESULT get_accValue(VARIANT child, BSTR* value) override;
    HRESULT get_accDescription(VARIANT child, BSTR* description) override;
    HRESULT get_accRole(VARIANT child, VARIANT* role) override;
    HRESULT get_accState(VARIANT child, VARIANT* state) override;
    HRESULT get_accDefaultAction(VARIANT child, BSTR* action) override;
    HRESULT accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child) override;
    HRESULT accHitTest(LONG x, LONG y, VARIANT* child) override;

private:
    bool HasWindow() const { return IsWindow(AfxGetSafeHwnd(m_pHost)); }
    const CZynCaptionButton* GetButton(LONG child) const; // null where there is none
    bool IsKnown(const VARIANT& child) const;
    CRect GetScreenRect(const CZynCaptionButton* button) const; // null: of the caption

    CWnd* m_pHost;
    const CObList& m_lstButtons;
    const CRect& m_rectCaption; // from the corner of the host's window
};
