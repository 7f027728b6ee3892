#pragma once
#include "ribbon/ZynRibbonButtonsGroup.h"

// The row of tabs as screen readers see it. The tabs belong to their categories; the bar places and draws them.
class CZynRibbonTabsGroup : public CZynRibbonButtonsGroup
{
    DECLARE_DYNCREATE(CZynRibbonTabsGroup)

public:
    CZynRibbonTabsGroup();
    ~CZynRibbonTabsGroup() override;

    void SetTabs(const CArray<CZynRibbonCategory*, CZynRibbonCategory*>& categories); // those that can be seen
    BOOL HasTabElements() const; // the elements beside the tabs are its last child

    HRESULT get_accParent(IDispatch** parent) override;
    LONG GetAccChildCount() override;
    HRESULT get_accDefaultAction(VARIANT child, BSTR* action) override;
    HRESULT accNavigate(LONG direction, VARIANT start, VARIANT* end) override;
    HRESULT accHitTest(LONG x, LONG y, VARIANT* child) override;
    HRESULT accDoDefaultAction(VARIANT child) override;
    BOOL OnSetAccData(LONG child) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;

private:
    CWnd* GetBarWindow() const; // null: there is none yet
};
