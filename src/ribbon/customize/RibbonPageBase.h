#pragma once
// What the pages share in which users customize a ribbon.

#include "controls/ZynButton.h"
#include "dialogs/customize/CustomizePageBase.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonCustomGroup.h"

class CZynRibbonBar;
class CZynRibbonCategory;
class CZynRibbonCustomizeTree;

class CRibbonPageBase : public CCustomizePageBase
{
public:
    ~CRibbonPageBase() override;

    virtual void OnTreeContextMenu(CZynRibbonCustomizeTree& tree, int x, int y) {} // -1: asked for by a key

    BOOL m_bKeyboardAllowed = TRUE; // the page leads to the shortcut keys

protected:
    // While it lives, other frames can't be used: their menus would show a ribbon that is being changed.
    CRibbonPageBase(UINT dialogTemplate, CZynRibbonBar* bar);

    // Where commands come from. Separators have neither.
    struct Source {
        CString name;
        const CZynRibbonCustomGroup* group = nullptr;
        WeakRef<CZynRibbonCategory> category;
        BOOL IsSeparator() const { return name == Separator; }
        static constexpr LPCTSTR Separator = u"----------";
    };
    std::vector<Source> GetSources(BOOL customTabs) const;
    static void FillSources(CComboBox& combo, const std::vector<Source>& sources);
    // Separators can't stay selected: what lies behind them is taken. -1: nothing does.
    static int SelectSource(CComboBox& combo, const std::vector<Source>& sources);

    void DoDataExchange(CDataExchange* dx) override;
    BOOL OnInitDialog() override;
    afx_msg void OnCustomizeKeyboard();
    DECLARE_MESSAGE_MAP()

    void EnableMoving(BOOL up, BOOL down);
    void EnableControl(UINT id, BOOL enable);

    CZynRibbonBar* m_pRibbonBar;
    CZynButton m_btnUp;
    CZynButton m_btnDown;
    BOOL m_bFilling = FALSE; // nothing is selected for a moment; the button in use must keep the focus

private:
    BOOL m_bFramesDisabled;
};
