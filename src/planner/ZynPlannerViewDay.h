#pragma once
// Days side by side with their hours, above them the band of the appointments that last for days, on top the captions.
// Also the base of the other views by hours.

#include "planner/ZynPlannerPlacement.h"
#include "planner/ZynPlannerView.h"

class CZynPlannerViewDay : public CZynPlannerView
{
    DECLARE_DYNCREATE(CZynPlannerViewDay)

public:
    CZynPlannerViewDay();
    ~CZynPlannerViewDay() override;

    void OnActivate(CZynPlannerManagerCtrl* control, CZynPlannerView* previous) override;
    void OnDeactivate(CZynPlannerManagerCtrl* control) override;
    CString GetName() const override { return CString(u"Day View"); }

    COleDateTime CalculateDateStart(const COleDateTime& date) const override;
    COleDateTimeSpan GetMinimumSpan() const override; // a row
    void SetDate(const COleDateTime& date) override;
    void SetDateInterval(const COleDateTime& first, const COleDateTime& last) override;
    void SetSelection(const COleDateTime& start, const COleDateTime& end, BOOL redraw) override; // whole rows
    BOOL IsDateInSelection(const COleDateTime& date) const override;
    virtual COleDateTime GetNextPageDate() const;
    virtual COleDateTime GetPrevPageDate() const;

    BOOL UseAppointmentShadow() const override { return TRUE; }
    BOOL HasHeaderScrollBar() const override { return TRUE; }
    BOOL IsAreaChangeDrag() const override { return TRUE; }
    BOOL IsRelayoutOnLongChange() const override { return TRUE; }

    void AdjustLayoutRects(CDC* dc, const CRect& client) override;
    void AdjustDayRects() override;
    void GetCaptionFormats(CStringArray& formats) override;
    void AdjustAppointments() override;
    void AdjustScrollSizes() override;
    void CheckVisibleAppointments(const COleDateTime& date, const CRect& rect, BOOL whole) override;
    void ClearUpDownIcons() override;
    void AdjustUpDownIcons(BOOL all) override;
    void AddUpDownIcon(int sides, const CRect& dayRect) override;
    virtual void AddAllDayScrollIcons(int sides, const CRect& dayRect);

    COleDateTime GetDateFromPoint(CPoint point) const override;
    CRect GetDayRect(const COleDateTime& date) const override; // the row of a time
    CZynAppointment* GetAppointmentFromPoint(CPoint point) const override;
    int HitTest(CPoint point) const override;
    int HitTestArea(CPoint point) const override;
    BOOL EnsureAppointmentVisible(CZynAppointment* appointment, BOOL partly) override;
    BOOL EnsureTimeVisible(const COleDateTime& time, BOOL partly) override;
    BOOL ScrollToTime(int kind, BOOL partly) override;

    void OnPaint(CDC* dc, const CRect& rect) override;
    void OnDrawClient(CDC* dc, const CRect& rect) override;
    int OnDrawAppointments(CDC* dc, const CRect& clip, const COleDateTime& date) override;
    void OnDrawAppointment(CDC* dc, CZynAppointment* appointment, CZynAppointmentViewPiece& piece) override;
    void OnDrawUpDownIcons(CDC* dc) override;
    void GetCaptionText(const COleDateTime& date, CString& text, const CString& format) override;
    virtual void DrawDayCaptions(CDC* dc, const CRect& rect);
    virtual void DrawAllDayArea(CDC* dc, const CRect& rect);
    virtual void DrawDurationBars(CDC* dc); // of long appointments, beside the hours
    virtual void DrawTimeMarker(CDC* dc, const CRect& rect);
    virtual void DrawTimeBar(CDC* dc, const CRect& rect, BOOL marker);
    virtual void GetTimeMarkerRect(const COleDateTime& time, CRect& rect) const; // sets top and bottom, or empties it

    BOOL OnLButtonDown(UINT flags, CPoint point) override;
    BOOL OnMouseMove(UINT flags, CPoint point) override;
    BOOL OnMouseWheel(UINT flags, short delta, CPoint screenPoint) override;
    BOOL OnPanGesture(CPoint from, CPoint to) override;
    BOOL OnKeyDown(UINT key, UINT repeat, UINT flags) override;
    BOOL OnVScroll(UINT code, UINT position, CScrollBar* bar) override;
    BOOL OnTimer(UINT_PTR id) override;
    BOOL EditAppointment(CZynAppointment* appointment) override;
    DROPEFFECT GetDropEffect(DWORD keyState, CPoint point) const override;
    void FitToDropPlace(CZynAppointment* appointment) const override;
    CRect GetDragScrollRect() const override;
    CRect GetDragScrollInsets() const override;

    virtual int GetFirstVisibleRow() const; // from midnight
    virtual BOOL IsCurrentTimeInView() const;
    CZynPlannerTimeScale GetTimeScale() const;
    void StartTimeMarkerTimer();
    void StopTimeMarkerTimer();

protected:
    using Minutes = CZynAppointment::Minutes;
    struct Cells { // of one column
        UINT resource;
        Minutes work;
        BOOL selectable; // the selected time shows in it
        BOOL withTexts;
    };

    // The days that it shows when it becomes active.
    virtual COleDateTime GetPageStart(const CZynPlannerManagerCtrl& control, const COleDateTime& date) const
    {
        return date;
    }
    virtual int GetPageLength(const CZynPlannerManagerCtrl& control) const { return 1; }
    virtual int GetExtraHeaderRows() const { return 0; }
    virtual int CountLongRows() const;
    virtual BOOL HasTimeLine() const; // the current time is marked in the cells, too
    virtual CRect GetCaptionRect(size_t day, const CRect& row) const
    {
        return CRect(m_arDayRects[day].left, row.top, m_arDayRects[day].right, row.bottom);
    }

    int GetDayWidth() const;
    int GetMidnight() const; // where the first row of the day stands, or would
    CRect GetRowRect(const COleDateTime& time, const CRect& column) const;
    Minutes GetWorkingMinutes() const;
    COleDateTime GetEdgeOfWork(BOOL last, BOOL allHours) const; // the first or the last row of the current day
    BOOL ScrollTo(int position, BOOL band);

    void PlaceInDays(const std::vector<CZynAppointment*>& appointments, const std::vector<CRect>& columns) const;
    void FinishPlacing();
    static BOOL IsWorkingStep(int kind, BOOL inHours, const COleDateTime& day); // kind: as GetDayKind answers
    void FillStep(CDC* dc, const CRect& cell, BOOL selected, BOOL working, const CZynPlannerDayDetails& details);
    void DrawCellText(CDC* dc, const CRect& cell, const CZynPlannerDayDetails& details);
    void DrawDayCells(CDC* dc, const CRect& column, const COleDateTime& day, const Cells& cells);
    void DrawColumnEdge(CDC* dc, const CRect& column, BOOL withLine);
    void DrawDurationBar(CDC* dc, CZynAppointment& appointment, const std::vector<CRect>& columns);

    BOOL NoteDragPlace(CPoint point) override;
    int GetPreviewRedrawNeed() const override;

    CRect m_rectTimeBar = CRect(0, 0, 0, 0);
    int m_nHeaderHeight = 0;
    int m_nExtraHeaderHeight = 0; // of its extra rows, which don't grow with those of the hours
    int m_nAllDayHeight = 0;      // of the band
    std::vector<CRect> m_arAllDayUpIcons;
    std::vector<CRect> m_arAllDayDownIcons;
    COleDateTime m_dtNow;             // as the marker shows it; 0: not yet
    std::vector<DWORD> m_arWholeDays; // those that are selected from midnight to midnight
    BOOL m_bShowWork = FALSE;         // the next layout scrolls to where work begins

private:
    void AddMoreIcons(int sides, const CRect& dayRect, std::vector<CRect>& up, std::vector<CRect>& down) const;
    void DrawHour(CDC* dc, const CRect& band, int hour, COLORREF text, BOOL isFirst);
    void DrawDayCaption(CDC* dc, const CRect& piece, const COleDateTime& day);
    int GetMinutesColumnWidth(CDC* dc, BOOL withSeparator) const;

    COleDateTime ScrollPage(BOOL down, const COleDateTime& from);
    COleDateTime GetNextRow(const COleDateTime& from, BOOL down) const;
    void ShowPageOf(const COleDateTime& date);
    BOOL CanScrollBand(CPoint point) const;

    UINT_PTR m_nMarkerTimer = 0;
    int m_nWantedPosition = 0; // of the vertical scrolling, and what the window's height made of it
    int m_nClampedPosition = 0;
    CZynPlannerTimeScale m_scrolledScale{0}; // whose rows these are
};
