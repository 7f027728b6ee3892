#include "planner/ZynPlannerViewDay.h"

#include "planner/ZynAppointmentStorage.h"
#include "planner/ZynPlannerManagerCtrl.h"

IMPLEMENT_DYNCREATE(CZynPlannerViewDay, CZynPlannerView)

CZynPlannerViewDay::CZynPlannerViewDay() {}

CZynPlannerViewDay::~CZynPlannerViewDay() {}

void CZynPlannerViewDay::OnActivate(CZynPlannerManagerCtrl* control, CZynPlannerView* previous) {}

void CZynPlannerViewDay::OnDeactivate(CZynPlannerManagerCtrl* control) {}

COleDateTime CZynPlannerViewDay::CalculateDateStart(const COleDateTime& date) const
{
    return {};
}

COleDateTimeSpan CZynPlannerViewDay::GetMinimumSpan() const
{
    return {};
}

void CZynPlannerViewDay::SetDate(const COleDateTime& date) {}

void CZynPlannerViewDay::SetDateInterval(const COleDateTime& first, const COleDateTime& last) {}

void CZynPlannerViewDay::SetSelection(const COleDateTime& start, const COleDateTime& end, BOOL redraw) {}

BOOL CZynPlannerViewDay::IsDateInSelection(const COleDateTime& date) const
{
    return {};
}

COleDateTime CZynPlannerViewDay::GetNextPageDate() const
{
    return {};
}

COleDateTime CZynPlannerViewDay::GetPrevPageDate() const
{
    return {};
}

void CZynPlannerViewDay::AdjustLayoutRects(CDC* dc, const CRect& client) {}

void CZynPlannerViewDay::AdjustDayRects() {}

void CZynPlannerViewDay::GetCaptionFormats(CStringArray& formats) {}

void CZynPlannerViewDay::AdjustAppointments() {}

void CZynPlannerViewDay::AdjustScrollSizes() {}

void CZynPlannerViewDay::CheckVisibleAppointments(const COleDateTime& date, const CRect& rect, BOOL whole) {}

void CZynPlannerViewDay::ClearUpDownIcons() {}

void CZynPlannerViewDay::AdjustUpDownIcons(BOOL all) {}

void CZynPlannerViewDay::AddUpDownIcon(int sides, const CRect& dayRect) {}

void CZynPlannerViewDay::AddAllDayScrollIcons(int sides, const CRect& dayRect) {}

COleDateTime CZynPlannerViewDay::GetDateFromPoint(CPoint point) const
{
    return {};
}

CRect CZynPlannerViewDay::GetDayRect(const COleDateTime& date) const
{
    return {};
}

int CZynPlannerViewDay::HitTest(CPoint point) const
{
    return {};
}

int CZynPlannerViewDay::HitTestArea(CPoint point) const
{
    return {};
}

BOOL CZynPlannerViewDay::EnsureAppointmentVisible(CZynAppointment* appointment, BOOL partly)
{
    return {};
}

BOOL CZynPlannerViewDay::EnsureTimeVisible(const COleDateTime& time, BOOL partly)
{
    return {};
}

BOOL CZynPlannerViewDay::ScrollToTime(int kind, BOOL partly)
{
    return {};
}

void CZynPlannerViewDay::OnPaint(CDC* dc, const CRect& rect) {}

void CZynPlannerViewDay::OnDrawClient(CDC* dc, const CRect& rect) {}

int CZynPlannerViewDay::OnDrawAppointments(CDC* dc, const CRect& clip, const COleDateTime& date)
{
    return {};
}

void CZynPlannerViewDay::OnDrawAppointment(CDC* dc, CZynAppointment* appointment, CZynAppointmentViewPiece& piece) {}

void CZynPlannerViewDay::OnDrawUpDownIcons(CDC* dc) {}

void CZynPlannerViewDay::GetCaptionText(const COleDateTime& date, CString& text, const CString& format) {}

void CZynPlannerViewDay::DrawDayCaptions(CDC* dc, const CRect& rect) {}

void CZynPlannerViewDay::DrawAllDayArea(CDC* dc, const CRect& rect) {}

void CZynPlannerViewDay::DrawDurationBars(CDC* dc) {}

void CZynPlannerViewDay::DrawTimeMarker(CDC* dc, const CRect& rect) {}

void CZynPlannerViewDay::DrawTimeBar(CDC* dc, const CRect& rect, BOOL marker) {}

void CZynPlannerViewDay::GetTimeMarkerRect(const COleDateTime& time, CRect& rect) const {}

BOOL CZynPlannerViewDay::OnLButtonDown(UINT flags, CPoint point)
{
    return {};
}

BOOL CZynPlannerViewDay::OnMouseMove(UINT flags, CPoint point)
{
    return {};
}

BOOL CZynPlannerViewDay::OnMouseWheel(UINT flags, short delta, CPoint screenPoint)
{
    return {};
}

BOOL CZynPlannerViewDay::OnPanGesture(CPoint from, CPoint to)
{
    return {};
}

BOOL CZynPlannerViewDay::OnKeyDown(UINT key, UINT repeat, UINT flags)
{
    return {};
}

BOOL CZynPlannerViewDay::OnVScroll(UINT code, UINT position, CScrollBar* bar)
{
    return {};
}

BOOL CZynPlannerViewDay::OnTimer(UINT_PTR id)
{
    return {};
}

BOOL CZynPlannerViewDay::EditAppointment(CZynAppointment* appointment)
{
    return {};
}

DROPEFFECT CZynPlannerViewDay::OnDragOver(COleDataObject* data, DWORD keyState, CPoint point)
{
    return {};
}

CRect CZynPlannerViewDay::GetDragScrollRect() const
{
    return {};
}

CRect CZynPlannerViewDay::GetDragScrollInsets() const
{
    return {};
}

int CZynPlannerViewDay::GetFirstVisibleRow() const
{
    return {};
}

BOOL CZynPlannerViewDay::IsCurrentTimeInView() const
{
    return {};
}

CZynPlannerTimeScale CZynPlannerViewDay::GetTimeScale() const
{
    return {};
}

void CZynPlannerViewDay::StartTimeMarkerTimer() {}

void CZynPlannerViewDay::StopTimeMarkerTimer() {}
