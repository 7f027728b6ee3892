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

    HRESULT get_accParent(IDispatch** ppParent) override;
    HRESULT get_accChildCount(LONG* pCount) override;
    HRESULT get_accDefaultAction(VARIANT child, BSTR* pAction) override;
    HRESULT accNavigate(LONG nDirection, VARIANT start, VARIANT* pEnd) override;
    HRESULT accHitTest(LONG x, LONG y, VARIANT* pChild) override;
    HRESULT accDoDefaultAction(VARIANT child) override;
    BOOL OnSetAccData(LONG nChild) override;
    BOOL SetAccData(CWnd* pParent, CZynAccessibilityData& data) override;

private:
    CWnd* GetBarWindow() const; // null: there is none yet
};
