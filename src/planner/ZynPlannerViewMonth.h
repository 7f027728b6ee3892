/*
 * Declares the view that fills the cell view's framework with whole weeks. The base class holds
 * the range and the day rectangles, while the overrides here choose the range, set the measures
 * and add the weekday header and the week bars. The layout methods write the protected measures,
 * and painting and hit testing only read them.
 */
#pragma once
// Weeks below each other, a cell for each day; above them the names of the days, at the left what week it is.

#include "planner/PlannerCaptions.h"
#include "planner/ZynPlannerViewCells.h"

class CZynPlannerViewMonth : public CZynPlannerViewCells
{
    DECLARE_DYNCREATE(CZynPlannerViewMonth)

public:
    CZynPlannerViewMonth();

    CString GetName() const override { return CString(u"Month View"); }
    void SetDate(const COleDateTime& date) override;
    void SetDateInterval(const COleDateTime& first, const COleDateTime& last) override; // two to six whole weeks

    void SetCompressWeekend(BOOL on) override; // Saturday and Sunday share a column
    BOOL IsCompressWeekend() const override { return m_bCompressWeekend; }
    void SetWeekBarStyle(int style) override; // PlannerCaptions
    int GetWeekBarStyle() const override { return m_nWeekBarStyle; }
    void SetCrossDayAsMultiDay(BOOL on) override;
    BOOL IsCrossDayAsMultiDay() const override { return m_bCrossDayAsMultiDay; }

    void GetCaptionFormats(CStringArray& formats) override; // of the weekdays
    void AdjustLayoutRects(CDC* dc, const CRect& client) override;
    void AdjustDayRects() override;
    int HitTestArea(CPoint point) const override;
    int GetWeekBarFromPoint(CPoint point) const override;

    void OnPaint(CDC* dc, const CRect& rect) override;
    void OnDrawHeader(CDC* dc, const CRect& rect, int dayWidth) override;
    virtual void OnDrawDayNames(CDC* dc, const CRect& rect);
    virtual void OnDrawWeekBars(CDC* dc, const CRect& rect);

protected:
    COleDateTime GetPageStart(const CZynPlannerManagerCtrl& control, const COleDateTime& date) const override;
    // Five weeks to begin with. SetDateInterval can make it 14 to 42 days, so the layout goes by
    // GetDayCount and not by this.
    int GetPageLength() const override { return 35; }
    Scroll GetScrollMiddle() const override { return {125, 250, 5}; }
    BOOL IsWeekendTogether() const override { return m_bCompressWeekend; }
    BOOL IsBrightDay(const COleDateTime& day) const override;
    CString GetDayCaption(CDC* dc, const COleDateTime& day, int width) const override;
    COleDateTime GetNeighbour(const COleDateTime& day, UINT key) const override;

    // Height of the strip with the weekday names, set by AdjustLayoutRects.
    int m_nHeaderHeight = 0;
    // 0 while the week bars are off.
    int m_nWeekBarWidth = 0;
    // One for each week from the top, or none if the bars are off. Index times seven gives the
    // first day of that week.
    std::vector<CRect> m_arWeekBars;

private:
    // Also keeps Sunday from being the first day of a row, see SetDateInterval.
    BOOL m_bCompressWeekend = TRUE;
    int m_nWeekBarStyle = PlannerCaptions::OfTheme;
    BOOL m_bCrossDayAsMultiDay = FALSE;
};
