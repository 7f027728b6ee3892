/*
 * Declares a planner view whose time runs from left to right, so that it scrolls sideways through
 * the hours and, if needed, down through rows or lanes. It takes the list of resources from its
 * base class and replaces the base's layout, hit testing and drawing. The layout overrides fill
 * the step width, the day length and the rectangles, and the methods for points and times read
 * them, so they give useful results only after a layout. The two public switches take effect with
 * the next layout.
 */
#pragma once
// One line of time from left to right, below it a row for each resource. An appointment reaches from its start to its
// finish; those that overlap stand below each other in lanes.

#include "planner/ZynPlannerViewResources.h"

class AppointmentPainter;

class CZynPlannerViewSchedule : public CZynPlannerViewResources
{
    DECLARE_DYNCREATE(CZynPlannerViewSchedule)

public:
    // 0 without rows, even though the base class still remembers the last resource.
    UINT GetCurrentResourceID() const override { return m_arRows.empty() ? 0 : m_CurrentResourceID; }
    BOOL SetCurrentResourceID(UINT id, BOOL redraw, BOOL notify) override;
    BOOL UpdateResources() override;
    // Lanes are given out in the order of the appointments, so this order also affects which one
    // stands higher.
    int GetArrangeMode() const override { return CZynAppointment::SortByStart; }
    BOOL HasHeaderScrollBar() const override { return FALSE; }
    BOOL IsAreaChangeDrag() const override { return FALSE; }
    BOOL IsRelayoutOnLongChange() const override { return FALSE; }
    BOOL IsTimeAcross() const override { return TRUE; }
    BOOL IsScrollBarVisible(int bar) const override { return TRUE; }

    void AdjustLayoutRects(CDC* dc, const CRect& client) override;
    void AdjustDayRects() override;
    void GetCaptionFormats(CStringArray& formats) override;
    void AdjustAppointments() override;
    void AdjustScrollSizes() override;
    // The date is ignored, because an appointment is a single piece here, however many days it
    // covers.
    void CheckVisibleAppointments(const COleDateTime& date, const CRect& rect, BOOL whole) override;
    // With all set, appointments that are cut off at an edge count as well as those beyond it.
    void AdjustUpDownIcons(BOOL all) override;
    void AddUpDownIcon(int sides, const CRect& dayRect) override;
    CSize GetMoreIconSize() const override;

    COleDateTime GetDateFromPoint(CPoint point) const override;
    UINT GetResourceFromPoint(CPoint point) const override;
    CRect GetDayRect(const COleDateTime& date) const override; // the step of a time
    CZynAppointment* GetAppointmentFromPoint(CPoint point) const override;
    int HitTest(CPoint point) const override;
    int HitTestArea(CPoint point) const override;
    int HitTestAppointment(CPoint point) const override;
    BOOL EnsureAppointmentVisible(CZynAppointment* appointment, BOOL partly) override;
    BOOL EnsureTimeVisible(const COleDateTime& time, BOOL partly) override;
    int GetFirstVisibleRow() const override; // in pixels from midnight
    BOOL IsCurrentTimeInView() const override;
    void GetTimeMarkerRect(const COleDateTime& time, CRect& rect) const override; // sets left and right, or empties it

    void OnPaint(CDC* dc, const CRect& rect) override;
    void OnDrawClient(CDC* dc, const CRect& rect) override;
    int OnDrawAppointments(CDC* dc, const CRect& clip, const COleDateTime& date) override;
    void OnDrawAppointment(CDC* dc, CZynAppointment* appointment, CZynAppointmentViewPiece& piece) override;
    // Skips the version of the day view and uses that of the general view.
    void OnDrawUpDownIcons(CDC* dc) override { CZynPlannerView::OnDrawUpDownIcons(dc); }
    void DrawTimeBar(CDC* dc, const CRect& rect, BOOL marker) override;
    void DrawDurationBars(CDC* dc) override;
    virtual void DrawDurationBandBackground(CDC* dc, const CRect& rect, BOOL marker);
    virtual void DrawResourceColumn(CDC* dc, const CRect& rect);

    BOOL OnLButtonDown(UINT flags, CPoint point) override;
    BOOL OnMouseMove(UINT flags, CPoint point) override;
    BOOL OnKeyDown(UINT key, UINT repeat, UINT flags) override;
    BOOL OnVScroll(UINT code, UINT position, CScrollBar* bar) override;
    BOOL OnHScroll(UINT code, UINT position, CScrollBar* bar) override;
    BOOL CanResize(int hit) const override;
    DROPEFFECT GetDropEffect(DWORD keyState, CPoint point) const override;
    void FitToDropPlace(CZynAppointment* appointment) const override;
    CRect GetDragScrollRect() const override { return m_rect; }
    // Half a step at the left and right; nothing at the top and bottom.
    CRect GetDragScrollInsets() const override { return CRect(m_nStepWidth / 2, 0, m_nStepWidth / 2, 0); }

    // Lay it out again after a change.
    BOOL m_bShowDurationBand = TRUE; // below the hours: where there is something, in its duration colour
    BOOL m_bShowResourceRows = TRUE; // else there is one row for all

protected:
    CString GetOwnName() const override { return CString(u"Schedule View"); }
    BOOL HasTimeLine() const override;
    CRect GetCaptionRect(size_t day, const CRect& row) const override;
    BOOL NoteDragPlace(CPoint point) override;
    // A preview takes part in the placing of lanes, so moving it calls for more than a repaint.
    int GetPreviewRedrawNeed() const override { return PlaceAgain; }

    // Pixels for one step of the time scale. AdjustLayoutRects sets it; until then it is 0 and
    // must not be used as a divisor.
    int m_nStepWidth = 0;
    // The steps of one day times m_nStepWidth, so it counts only the hours that are shown. It is 0
    // before the first layout, which GetDateFromPoint checks.
    int m_nDayLength = 0;                      // in pixels, too
    CRect m_rectResources = CRect(0, 0, 0, 0); // their names; empty without rows
    // Lies between the hours and the rows; empty while the band is switched off.
    CRect m_rectDurationBand = CRect(0, 0, 0, 0);

private:
    // A short-lived look at one row. It owns nothing and is valid only as long as the vectors that
    // it refers to stay unchanged.
    struct Row {
        const ScheduleResourceRow* resource; // null: the row is for all
        const std::vector<CRect>& rects;
    };
    std::vector<Row> GetRows() const;
    // Decides who scrolls: several rows move together as a block, while a single one moves by its
    // lanes.
    BOOL HasSeveralRows() const { return m_arRows.size() > 1; }
    int FindResourceRow(UINT id) const; // -1: none
    // With several rows it is empty for an appointment whose resource has no row.
    CRect GetCellOf(const CZynAppointment& appointment, size_t day) const;

    // Can be negative for times before the first day, and can exceed the length of all days for
    // times after the last.
    int GetTimelineMinutes(const COleDateTime& time) const;
    // Includes the scroll position, so the result may lie outside the view.
    int GetX(const COleDateTime& time) const;
    CRect GetTimeline() const;                                                      // the view as far as its days reach
    int PlaceRow(const std::vector<CZynAppointment*>& appointments, int top) const; // the lowest edge

    void DrawRow(CDC* dc, const Row& row, size_t day);
    void DrawTicks(CDC* dc, const CRect& rect, int hourTop, int stepTop, COLORREF line);
    void DrawHourLabel(CDC* dc, const CRect& room, int hour, BOOL isFirst, BOOL isLast, BOOL isNow);
    BOOL DrawTexts(AppointmentPainter& painter, const CZynAppointment& appointment, CRect room);

    BOOL MoveScroll(Scroll& scroll, UINT code, UINT position, const CScrollBar* bar, int line) const;
    void ScrollToPixel(int position, BOOL vertical);
    void SelectNextRow(BOOL down);
    COleDateTime GetNextStep(const COleDateTime& time, BOOL forward) const;
};
