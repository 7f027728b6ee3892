/*
 * Declares the week view as a set of overrides on CZynPlannerViewCells, which keeps the common
 * work. They supply the start and length of a page, the day rectangles, the captions, the
 * brightness of a day and the target of the arrow keys.
 */
#pragma once
// A week as in a paper diary: two columns with three cells each, one of them for Saturday and Sunday.

#include "planner/ZynPlannerViewCells.h"

class CZynPlannerViewWeek : public CZynPlannerViewCells
{
    DECLARE_DYNCREATE(CZynPlannerViewWeek)

public:
    CZynPlannerViewWeek();

    CString GetName() const override { return CString(u"Week View"); }
    void SetDate(const COleDateTime& date) override;
    void GetCaptionFormats(CStringArray& formats) override;
    void AdjustLayoutRects(CDC* dc, const CRect& client) override;
    void AdjustDayRects() override;
    void OnPaint(CDC* dc, const CRect& rect) override;

protected:
    COleDateTime GetPageStart(const CZynPlannerManagerCtrl& control, const COleDateTime& date) const override
    {
        return GetWeekStart(control, date);
    }
    // Sets the range of days, and is also what GetNeighbour adds or takes off to change weeks.
    int GetPageLength() const override { return 7; }
    Scroll GetScrollMiddle() const override { return {25, 50, 1}; }
    BOOL IsBrightDay(const COleDateTime& day) const override;
    CString GetDayCaption(CDC* dc, const COleDateTime& day, int width) const override;
    COleDateTime GetNeighbour(const COleDateTime& day, UINT key) const override;
};
