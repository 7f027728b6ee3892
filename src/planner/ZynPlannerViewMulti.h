#pragma once
// Days by hours, each divided among the resources.

#include "planner/ZynPlannerViewResources.h"

class CZynPlannerViewMulti : public CZynPlannerViewResources
{
    DECLARE_DYNCREATE(CZynPlannerViewMulti)

public:
    UINT GetResourceFromPoint(CPoint point) const override;
    CRect GetDayRect(const COleDateTime& date) const override; // in the column of the current resource

    void AdjustDayRects() override;
    void AdjustAppointments() override;
    void AdjustCaptionFormat(CDC* dc) override;
    int HitTestArea(CPoint point) const override;

    void OnDrawClient(CDC* dc, const CRect& rect) override;
    void DrawDayCaptions(CDC* dc, const CRect& rect) override;
    void DrawAllDayArea(CDC* dc, const CRect& rect) override;
    void DrawDurationBars(CDC* dc) override;
    virtual void DrawResourceCaptions(CDC* dc, const CRect& rect);
    void AddToolTips() override;
    CString GetToolTipText(CPoint point) const override;

protected:
    CString GetOwnName() const override { return CString(u"Day View"); }
    int GetExtraHeaderRows() const override { return m_arRows.empty() ? 0 : 1; } // for their names
    int CountLongRows() const override;

private:
    CRect GetNamesRect() const; // the last row of the captions
};
