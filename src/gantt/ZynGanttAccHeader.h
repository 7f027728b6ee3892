#pragma once
// A header row of a Gantt chart for screen readers; its children are the cells in view.

#include "core/ZynBaseAccessibleObject.h"

class CZynGanttChart;
struct CZynGanttHeaderCell;

class CZynGanttAccHeader : public CZynBaseAccessibleObject
{
    DECLARE_DYNAMIC(CZynGanttAccHeader)

public:
    CZynGanttAccHeader(CZynGanttChart* chart, int index) : m_pChart(chart), m_nIndex(index) {}

    static void Release(CZynGanttAccHeader* header); // readers may keep it: it knows no chart any more

    HRESULT get_accParent(IDispatch** parent) override;
    LONG GetAccChildCount() override;
    HRESULT accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child) override;
    HRESULT accHitTest(LONG x, LONG y, VARIANT* child) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;
    BOOL OnSetAccData(LONG child) override;
    CWnd* GetParentWnd() const override;

private:
    std::vector<CZynGanttHeaderCell> GetCells() const;

    CZynGanttChart* m_pChart;
    int m_nIndex;
};
