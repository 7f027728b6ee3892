#pragma once
// Weeks on paper, a row for each, as the view of a month has them.

#include "planner/ZynPlannerPrint.h"

class CZynPlannerPrintMonth : public CZynPlannerPrint
{
    DECLARE_DYNCREATE(CZynPlannerPrintMonth)

public:
    void SetCompressWeekend(BOOL on) override { m_bCompressWeekend = on; }
    BOOL IsCompressWeekend() const override { return m_bCompressWeekend; }
    void SetDrawTimeFinish(BOOL on) override { m_bDrawTimeFinish = on; }
    BOOL IsDrawTimeFinish() const override { return m_bDrawTimeFinish; }
    void SetLongCrossMidnight(BOOL on) override { m_bLongCrossMidnight = on; }
    BOOL IsLongCrossMidnight() const override { return m_bLongCrossMidnight; }
    void SetWeekBarStyle(int style) override { m_nWeekBarStyle = style; }
    int GetWeekBarStyle() const override { return m_nWeekBarStyle; }

    void SetDate(const COleDateTime& date) override; // keeps what a view of months shows
    void GetCaptionFormats(CStringArray& formats) override;
    CString GetPageCaption() const override;
    void AdjustLayoutRects(CDC* dc, CRect& body) override;
    void AdjustDayRects() override;
    void AdjustAppointments() override { PlaceInCells(); }
    void OnPrint(CDC* dc, CPrintInfo* info) override;
    void OnDrawClient(CDC* dc) override;
    virtual void OnDrawCaptions(CDC* dc, const CRect& rect); // the weekdays
    virtual void OnDrawWeekBar(CDC* dc, const CRect& rect);

private:
    // Days of the months that it really shows: a week at either end may belong to another one.
    struct Months {
        COleDateTime first;
        COleDateTime last;
    };
    Months GetMonths() const;

    int m_nHeaderHeight = 0;
    int m_nWeekBarWidth = 0;
    BOOL m_bDrawTimeFinish = TRUE;
    BOOL m_bCompressWeekend = TRUE;
    int m_nWeekBarStyle = 0;
    BOOL m_bLongCrossMidnight = FALSE;
    std::vector<CRect> m_arWeekBars;
};
