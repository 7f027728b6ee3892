#pragma once
// A day on paper: its hours from top to bottom, above them what lasts for days.

#include "planner/ZynPlannerPlacement.h"
#include "planner/ZynPlannerPrint.h"

class CZynPlannerPrintDay : public CZynPlannerPrint
{
    DECLARE_DYNCREATE(CZynPlannerPrintDay)

public:
    void SetDate(const COleDateTime& date) override;
    void GetCaptionFormats(CStringArray& formats) override;
    void GetCaptionText(const COleDateTime& date, CString& text, const CString& format) override;
    void AdjustLayoutRects(CDC* dc, CRect& body) override;
    void AdjustDayRects() override;
    void AdjustAppointments() override;
    void CheckVisibleAppointments(const COleDateTime& date, const CRect& area, BOOL whole) override;
    void OnPrint(CDC* dc, CPrintInfo* info) override;
    void OnDrawPageHeader(CDC* dc) override;
    void OnDrawClient(CDC* dc) override;
    void OnDrawAppointment(CDC* dc, CZynAppointment* appointment, CZynAppointmentPiece& piece) override;
    virtual void OnDrawCaptions(CDC* dc, const CRect& rect); // only of several days
    virtual void OnDrawAllDayArea(CDC* dc, const CRect& rect);
    virtual void OnDrawTimeBar(CDC* dc, const CRect& rect);
    virtual void OnDrawDurationBars(CDC* dc);
    BOOL HasHours() const override { return TRUE; }

    int m_nTimeScale = 0; // CZynPlannerDates::GetTimeStepMinutes

private:
    CZynPlannerTimeScale GetTimeScale() const;
    int CountLongRows() const;
    int GetMidnight() const; // where the row of that hour stands, or would

    CRect m_rectTimeBar = CRect(0, 0, 0, 0);
    int m_nCaptionHeight = 0;
    int m_nAllDayHeight = 0;
};
