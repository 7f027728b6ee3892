#include "planner/ZynPlannerView.h"

#include "planner/ZynAppointmentStorage.h"
#include "planner/ZynPlannerManagerCtrl.h"

IMPLEMENT_DYNAMIC(CZynPlannerView, CObject)

CZynPlannerView::CZynPlannerView() {}

CZynPlannerView::~CZynPlannerView() {}

void CZynPlannerView::OnActivate(CZynPlannerManagerCtrl* control, CZynPlannerView* previous) {}

void CZynPlannerView::OnDeactivate(CZynPlannerManagerCtrl* control) {}

CString CZynPlannerView::GetSelectionText() const
{
    return {};
}

HFONT CZynPlannerView::SetFont(HFONT font)
{
    return {};
}

void CZynPlannerView::SetDate(const COleDateTime& date) {}

void CZynPlannerView::SetCurrentDate(const COleDateTime& date) {}

int CZynPlannerView::GetDayCount() const
{
    return {};
}

int CZynPlannerView::GetDayIndex(const COleDateTime& date) const
{
    return {};
}

COleDateTime CZynPlannerView::GetDay(int index) const
{
    return {};
}

void CZynPlannerView::SetSelection(const COleDateTime& start, const COleDateTime& end, BOOL redraw) {}

BOOL CZynPlannerView::IsDateInSelection(const COleDateTime& date) const
{
    return {};
}

void CZynPlannerView::AdjustLayout(BOOL redraw) {}

void CZynPlannerView::AdjustCaptionFormat(CDC* dc) {}

void CZynPlannerView::AdjustScrollSizes() {}

void CZynPlannerView::CheckVisibleAppointments(const COleDateTime& date, const CRect& rect, BOOL whole) {}

void CZynPlannerView::ClearUpDownIcons() {}

void CZynPlannerView::AdjustUpDownIcons(BOOL all) {}

void CZynPlannerView::QueryAppointments() {}

COleDateTime CZynPlannerView::GetDateFromPoint(CPoint point) const
{
    return {};
}

CRect CZynPlannerView::GetDayRect(const COleDateTime& date) const
{
    return {};
}

UINT CZynPlannerView::GetResourceFromPoint(CPoint point) const
{
    return {};
}

CZynAppointment* CZynPlannerView::GetAppointmentFromPoint(CPoint point) const
{
    return {};
}

int CZynPlannerView::HitTest(CPoint point) const
{
    return {};
}

int CZynPlannerView::HitTestArea(CPoint point) const
{
    return {};
}

int CZynPlannerView::HitTestAppointment(CPoint point) const
{
    return {};
}

void CZynPlannerView::OnFillBackground(CDC* dc, const CRect& rect) {}

int CZynPlannerView::OnDrawAppointments(CDC* dc, const CRect& clip, const COleDateTime& date)
{
    return {};
}

void CZynPlannerView::OnDrawAppointment(CDC* dc, CZynAppointment* appointment, CZynAppointmentViewPiece& piece) {}

void CZynPlannerView::OnDrawUpDownIcons(CDC* dc) {}

CSize CZynPlannerView::GetMoreIconSize() const
{
    return {};
}

void CZynPlannerView::OnDrawHeader(CDC* dc, const CRect& rect, int dayWidth) {}

void CZynPlannerView::GetCaptionText(const COleDateTime& date, CString& text, const CString& format) {}

void CZynPlannerView::OnDrawCaption(CDC* dc, const CRect& rect, const COleDateTime& date, COLORREF color, int alignment,
                                    BOOL highlighted)
{
}

void CZynPlannerView::OnDrawCaptionText(CDC* dc, const CRect& rect, const CString& text, COLORREF color, int alignment,
                                        BOOL highlighted)
{
}

COLORREF CZynPlannerView::OnDrawDayCaption(CDC* dc, const CRect& rect, BOOL today, BOOL selected, BOOL noBorder)
{
    return {};
}

void CZynPlannerView::OnFillTimeCell(CDC* dc, const CRect& rect, BOOL working) {}

COLORREF CZynPlannerView::GetFrameColor(BOOL working, BOOL hourLine) const
{
    return {};
}

COLORREF CZynPlannerView::GetContrastTextColor(COLORREF text, COLORREF back) const
{
    return {};
}

int CZynPlannerView::GetDayKind(UINT resource, const COleDateTime& start, const COleDateTime& end,
                                CZynPlannerDayDetails& details) const
{
    return {};
}

void CZynPlannerView::OnViewHook(const COleDateTime& firstDay, const COleDateTime& lastDay, CString& weekBarText) {}

CString CZynPlannerView::GetToolTipText(CPoint point) const
{
    return {};
}

BOOL CZynPlannerView::OnLButtonDown(UINT flags, CPoint point)
{
    return {};
}

BOOL CZynPlannerView::OnLButtonUp(UINT flags, CPoint point)
{
    return {};
}

BOOL CZynPlannerView::OnLButtonDblClk(UINT flags, CPoint point)
{
    return {};
}

BOOL CZynPlannerView::OnRButtonDown(UINT flags, CPoint point)
{
    return {};
}

BOOL CZynPlannerView::OnMouseMove(UINT flags, CPoint point)
{
    return {};
}

BOOL CZynPlannerView::OnSetCursor()
{
    return {};
}

BOOL CZynPlannerView::OnTimer(UINT_PTR id)
{
    return {};
}

BOOL CZynPlannerView::OnMouseWheel(UINT flags, short delta, CPoint screenPoint)
{
    return {};
}

BOOL CZynPlannerView::OnPanGesture(CPoint from, CPoint to)
{
    return {};
}

BOOL CZynPlannerView::OnVScroll(UINT code, UINT position, CScrollBar* bar)
{
    return {};
}

BOOL CZynPlannerView::OnHScroll(UINT code, UINT position, CScrollBar* bar)
{
    return {};
}

BOOL CZynPlannerView::OnScroll(UINT code, UINT position, BOOL doScroll)
{
    return {};
}

BOOL CZynPlannerView::EditAppointment(CZynAppointment* appointment)
{
    return {};
}

void CZynPlannerView::EndEditAppointment() {}

BOOL CZynPlannerView::CanStartDrag() const
{
    return {};
}

BOOL CZynPlannerView::CanResize(int hit) const
{
    return {};
}

void CZynPlannerView::BeginDrag() {}

void CZynPlannerView::EndDrag() {}

void CZynPlannerView::UndoResize() {}

BOOL CZynPlannerView::IsDragUnchanged() const
{
    return {};
}

DROPEFFECT CZynPlannerView::OnDragOver(COleDataObject* data, DWORD keyState, CPoint point)
{
    return {};
}

DROPEFFECT CZynPlannerView::GetDropEffect(DWORD keyState, CPoint point) const
{
    return {};
}

DROPEFFECT CZynPlannerView::GetDefaultDropEffect(DWORD keyState, CPoint point) const
{
    return {};
}

void CZynPlannerView::ClearDragPreview() {}

void CZynPlannerView::StartEditTimer() {}

void CZynPlannerView::StopEditTimer() {}

void CZynPlannerView::RefreshToolTips() {}

void CZynPlannerView::OnAppointmentDeleted(CZynAppointment* appointment) {}

COLORREF CZynPlannerView::GetBackColor() const
{
    return {};
}

DWORD CZynPlannerView::GetStyleFlags() const
{
    return {};
}

DWORD CZynPlannerView::GetDrawFlags() const
{
    return {};
}

std::vector<CZynAppointment*> CZynPlannerView::GetPlaced() const
{
    return {};
}

BOOL CZynPlannerView::IsPreviewShown() const
{
    return {};
}

BOOL CZynPlannerView::IsHiddenByDrag(const CZynAppointment* appointment) const
{
    return {};
}

CFont* CZynPlannerView::SelectFont(CDC* dc, BOOL bold, BOOL large) const
{
    return {};
}

CFont* CZynPlannerView::GetFont(BOOL bold, BOOL large) const
{
    return {};
}

CFont* CZynPlannerView::GetVerticalFont() const
{
    return {};
}

int CZynPlannerView::GetCaptionRowHeight() const
{
    return {};
}

int CZynPlannerView::Scale(int value) const
{
    return {};
}

HWND CZynPlannerView::GetControlWindow() const
{
    return {};
}
