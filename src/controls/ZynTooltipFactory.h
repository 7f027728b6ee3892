#pragma once
// Makes the tooltips of all the library's windows. While the application has a factory object, each kind of window may
// have tooltips of another class and look, and a change of them reaches all windows at once.

#include <array>
#include <map>

#include "core/ZynToolTipParams.h"

class CZynTooltipFactory : public CObject
{
public:
    enum Kinds : UINT { // the windows that they belong to
        Controls = 1,
        ToolBars = 2,
        Tabs = 4,
        MiniFrames = 8,
        DockingPanes = 0x10,
        Editors = 0x20,
        VisualControls = 0x40,
        Planners = 0x100,
        Ribbons = 0x200,
        CaptionBars = 0x400,
        GanttCharts = 0x1000,
        Grids = 0x2000,
        AllKinds = 0xFFFF
    };
    static constexpr int KindCount = 14;

    CZynTooltipFactory();
    ~CZynTooltipFactory() override;

    // A kind is one bit. A tooltip that is there already is replaced.
    static BOOL CreateToolTip(CToolTipCtrl*& toolTip, CWnd* window, UINT tipKind);
    static void DeleteToolTip(CToolTipCtrl*& toolTip);
    // For OnToolHitTest and the like: the text in ti is a copy of its own, to be released with free().
    static void SetTooltipText(TOOLINFO* ti, CToolTipCtrl* toolTip, UINT tipKind, const CString& shownText,
                               LPCTSTR descriptionText = nullptr);

    // Without a class the tooltips are plain ones; the look is for classes derived from CZynToolTipCtrl.
    void SetTooltipParams(UINT kinds, CRuntimeClass* runtimeClass, const CZynToolTipParams* params = nullptr);
    // Lets the windows make their tooltips anew (ZYLM_UPDATETOOLTIPS).
    void UpdateTooltips(UINT kinds = AllKinds);

private:
    struct Kind {
        CRuntimeClass* m_pClass = nullptr;
        CZynToolTipParams m_Params;
    };

    CToolTipCtrl* New(int tipKind) const;

    std::array<Kind, KindCount> m_Kinds;
    std::map<HWND, HWND> m_mapOwners; // by tooltip
};

CZynTooltipFactory* GetTooltipFactory(); // null while there is none
