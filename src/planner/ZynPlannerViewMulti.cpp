/*
 * Shows the resources side by side within each day of a day view. AdjustDayRects cuts every day
 * column into one slice for each entry of m_arRows and keeps the slices in DayRects, indexed by
 * day. Placing, drawing, hit testing and tooltips all work from these slices, so the rows and
 * their slices must be in step with m_arDayRects. Without resources the methods fall back to
 * CZynPlannerViewDay, which they name directly and so pass by the class in between. Placing and
 * duration bars do this with a single resource, too.
 */
#include "planner/ZynPlannerViewMulti.h"

#include "drawing/ZynSelectors.h"
#include "planner/ZynPlannerDates.h"
#include "planner/ZynPlannerManagerCtrl.h"
#include "theme/ZynVisualManager.h"

using Dates = CZynPlannerDates;
using Hit = CZynPlannerHit;
using Style = CZynPlannerStyle;

IMPLEMENT_DYNCREATE(CZynPlannerViewMulti, CZynPlannerViewResources)

namespace
{

// The numbers go to OnDrawCaptionText, so the order counts: Centred has to stay 1, as in the month
// view.
enum Alignment { Left, Centred };

}

UINT CZynPlannerViewMulti::GetResourceFromPoint(CPoint point) const
{
    // From the names downwards only x decides, because the point may be in the names or the
    // all-day area, above the slices. The right edge is left out, so neighbouring slices cannot
    // both claim a point. Higher up there are only days, and the day view answers.
    if (point.y >= GetNamesRect().top) {
        for (const ScheduleResourceRow& resource : m_arRows) {
            for (const CRect& rect : resource.DayRects) {
                if (point.x >= rect.left && point.x < rect.right)
                    return resource.ResourceID;
            }
        }
    }
    return CZynPlannerViewDay::GetResourceFromPoint(point);
}

// --- Layout

int CZynPlannerViewMulti::CountLongRows() const
{
    int most = 0;
    std::vector<CZynAppointment*> longOnes = GetPlaced();
    // Works on a copy of the list, so the short appointments are not lost to the view.
    std::erase_if(longOnes, [](const CZynAppointment* appointment) { return !appointment->IsAllOrMultiDay(FALSE); });
    for (const ScheduleResourceRow& resource : m_arRows) {
        const auto own = OfResource(longOnes, resource.ResourceID);
        for (int day = 0; day < GetDayCount(); ++day) {
            const COleDateTime date = GetDay(day);
            // Resources have columns of their own, so their counts are not added up: two long
            // appointments for one and three for another need three rows, not five.
            most =
                std::max(most, int(std::count_if(own.begin(), own.end(), [&date](const CZynAppointment* appointment) {
                             return appointment->IsOnDate(date);
                         })));
        }
    }
    return m_arRows.empty() ? CZynPlannerViewDay::CountLongRows() : most;
}

void CZynPlannerViewMulti::AdjustDayRects()
{
    // Has to come first, as it sets the day columns that are divided below.
    CZynPlannerViewDay::AdjustDayRects();
    const int count = int(m_arRows.size());
    for (int i = 0; i < count; ++i) {
        m_arRows[i].DayRects.clear();
        for (const CRect& day : m_arDayRects) {
            // The last slice takes what rounding leaves: a day of 100 pixels for three resources
            // gives slices at 0, 33 and 66, the last one 34 wide. With no resources the loop does
            // not run, so there is no division by zero.
            const int width = Dates::RoundHalfUp(double(day.Width()) / count), left = day.left + i * width;
            m_arRows[i].DayRects.emplace_back(left, day.top, i == count - 1 ? int(day.right) : left + width,
                                              day.bottom);
        }
    }
}

CRect CZynPlannerViewMulti::GetDayRect(const COleDateTime& date) const
{
    // A date belongs to several slices here, so the one of the current resource is meant. If there
    // is none, or the date is not shown or has no slice yet, the whole day column is used.
    const ScheduleResourceRow* current = Find(m_CurrentResourceID);
    const int day = GetDayIndex(date);
    return current && day >= 0 && day < int(current->DayRects.size()) ? GetRowRect(date, current->DayRects[day])
                                                                      : CZynPlannerViewDay::GetDayRect(date);
}

void CZynPlannerViewMulti::AdjustCaptionFormat(CDC* dc)
{
    CZynPlannerViewDay::AdjustCaptionFormat(dc);
    for (ScheduleResourceRow& resource : m_arRows) {
        // The slice of the first day decides for all days. At a scale of one, a name of 92 pixels
        // in a slice of 100 already counts as cut, since 8 are kept free.
        const BOOL cut = !resource.DayRects.empty() &&
                         dc->GetTextExtent(resource.Name).cx + Scale(8) >= resource.DayRects.front().Width();
        // One changed name is enough to renew the tooltips; the |= keeps a mark that was set
        // before.
        m_bToolTipsOutdated |= cut != resource.IsNameCut;
        resource.IsNameCut = cut;
    }
}

void CZynPlannerViewMulti::AdjustAppointments()
{
    const auto placed = GetPlaced();
    // With fewer than two resources there is nothing to separate, and if the day columns do not
    // match the range, the slices do not either.
    if (m_arRows.size() < 2 || placed.empty() || int(m_arDayRects.size()) != GetDayCount()) {
        CZynPlannerViewDay::AdjustAppointments();
        return;
    }
    for (CZynAppointment* appointment : placed)
        appointment->ResetDraw(FALSE); // days of one resource don't lie side by side
    // Each resource is placed by itself, so appointments at the same time only share the width
    // with others of their own resource. FinishPlacing comes once, after all of them.
    for (const ScheduleResourceRow& resource : m_arRows)
        PlaceInDays(OfResource(placed, resource.ResourceID), resource.DayRects);
    FinishPlacing();
}

CRect CZynPlannerViewMulti::GetNamesRect() const
{
    // The names take the lowest part of the header: with a top of 0, a header of 40 and an extra
    // height of 18, they reach from 22 to 40.
    const int bottom = m_rectTimeBar.top + m_nHeaderHeight;
    return CRect(m_rect.left, bottom - m_nExtraHeaderHeight, m_rect.right, bottom);
}

int CZynPlannerViewMulti::HitTestArea(CPoint point) const
{
    const int area = CZynPlannerViewDay::HitTestArea(point);
    // Only hits in the header are looked at again; its upper part still belongs to the days.
    return area == Hit::Header && !m_arRows.empty() && point.y >= GetNamesRect().top ? int(Hit::Resource) : area;
}

// --- Drawing

void CZynPlannerViewMulti::OnDrawClient(CDC* dc, const CRect& rect)
{
    if (m_arRows.empty()) {
        CZynPlannerViewDay::OnDrawClient(dc, rect);
        return;
    }
    Theme().SetPlannerDrawContext(FALSE, FALSE);
    OnFillTimeCell(dc, rect, FALSE);
    for (const ScheduleResourceRow& resource : m_arRows) {
        // A selected time shows only in the slices of the current resource, though the others have
        // the same hours.
        const BOOL selectable = resource.ResourceID == m_pControl->GetCurrentResourceID();
        for (size_t day = 0; day < resource.DayRects.size(); ++day)
            DrawDayCells(dc, resource.DayRects[day], GetDay(int(day)),
                         {resource.ResourceID, GetWorkingMinutesOf(resource), selectable, FALSE});
    }
    // A second pass, so that the cells of a neighbouring slice cannot cover an edge already drawn.
    for (const ScheduleResourceRow& resource : m_arRows) {
        for (const CRect& column : resource.DayRects)
            DrawColumnEdge(dc, column, column.left > rect.left);
    }
    Theme().SetPlannerDrawContext(FALSE, FALSE);
}

void CZynPlannerViewMulti::DrawDayCaptions(CDC* dc, const CRect& rect)
{
    // The day view gets only the upper part of the header; the strip cut off here is the one
    // GetNamesRect describes.
    CRect days = rect;
    days.bottom -= m_nExtraHeaderHeight;
    CZynPlannerViewDay::DrawDayCaptions(dc, days);
    if (!m_arRows.empty())
        DrawResourceCaptions(dc, CRect(rect.left, days.bottom, rect.right, rect.bottom));
}

void CZynPlannerViewMulti::DrawResourceCaptions(CDC* dc, const CRect& rect)
{
    const CZynFontSelector font(*dc, GetFont((GetStyleFlags() & Style::BoldCaptions) != 0, FALSE));
    // Tells the shared caption code that resources and not days are being drawn. It has to be
    // cleared at the end, or the next day captions would be taken for resources.
    m_bDrawingResources = TRUE;
    Theme().SetPlannerDrawState(TRUE);
    for (size_t day = 0; day < m_arDayRects.size(); ++day) {
        const BOOL today = Dates::IsSameDay(GetDay(int(day)), COleDateTime::GetCurrentTime());
        for (size_t i = 0; i < m_arRows.size(); ++i) {
            const ScheduleResourceRow& resource = m_arRows[i];
            // Relies on AdjustDayRects having run since the rows or the days last changed, as the
            // index is not checked.
            const CRect piece(resource.DayRects[day].left, rect.top, resource.DayRects[day].right, rect.bottom);
            OnDrawHeader(dc, piece, piece.Width());
            // The edges are counted anew in each day, so the names below one day form a group of
            // their own.
            m_nCaptionEdges = (i == 0 ? FirstCaption : 0) | (i + 1 == m_arRows.size() ? LastCaption : 0);
            const COLORREF color = OnDrawDayCaption(dc, piece, today, FALSE, FALSE);
            // A name that is cut starts at the left, so that its beginning can be read.
            OnDrawCaptionText(dc, piece, resource.Name, color, resource.IsNameCut ? Left : Centred, FALSE);
        }
    }
    Theme().SetPlannerDrawState(FALSE);
    m_bDrawingResources = FALSE;
    m_nCaptionEdges = 0;
}

void CZynPlannerViewMulti::DrawAllDayArea(CDC* dc, const CRect& rect)
{
    if (m_arRows.empty()) {
        CZynPlannerViewDay::DrawAllDayArea(dc, rect);
        return;
    }
    Theme().DrawPlannerResourceHeader(dc, this, rect);
    const COLORREF line = Theme().GetPlannerLineColor(this);
    for (size_t day = 0; day < m_arDayRects.size(); ++day) {
        const BOOL today = Dates::IsSameDay(GetDay(int(day)), COleDateTime::GetCurrentTime());
        for (const ScheduleResourceRow& resource : m_arRows) {
            const CRect& column = resource.DayRects[day];
            // Whole days are marked by day alone, so the resource is compared as well; otherwise
            // the day would look selected for everyone.
            const BOOL selected = m_arWholeDays[day] && resource.ResourceID == m_pControl->GetCurrentResourceID();
            Theme().DrawPlannerSelection(dc, this, CRect(column.left, rect.top, column.right, rect.bottom - 1), today,
                                         selected);
            // The first slice has the border of the area at its left and needs no line.
            if (column.left > rect.left)
                dc->FillSolidRect(CRect(column.left, rect.top, column.left + 1, rect.bottom - 1), line);
        }
        // Drawn once across the whole day, over the slices, and therefore without regard to the
        // resource.
        Theme().DrawPlannerMarkerLine(dc, this,
                                      CRect(m_arDayRects[day].left, rect.top, m_arDayRects[day].right, rect.bottom - 1),
                                      today, m_arWholeDays[day]);
    }
}

void CZynPlannerViewMulti::DrawDurationBars(CDC* dc)
{
    if (m_arRows.size() < 2) {
        CZynPlannerViewDay::DrawDurationBars(dc);
        return;
    }
    if (GetStyleFlags() & Style::NoStripsInGrid)
        return;
    for (CZynAppointment* appointment : GetPlaced()) {
        const ScheduleResourceRow* resource = Find(appointment->GetResourceID());
        // An appointment whose resource has no row here gets no bar, as there are no slices to
        // draw it in.
        if (resource && appointment->IsAllOrMultiDay(FALSE) && !IsHiddenByDrag(appointment))
            DrawDurationBar(dc, *appointment, resource->DayRects);
    }
}

// --- Names that are cut have a tooltip

void CZynPlannerViewMulti::AddToolTips()
{
    CZynPlannerViewDay::AddToolTips();
    const CRect names = GetNamesRect();
    for (const ScheduleResourceRow& resource : m_arRows) {
        if (!resource.IsNameCut)
            continue;
        // The name is repeated below each day, so each of these places needs its own tooltip area.
        for (const CRect& rect : resource.DayRects)
            m_pControl->AddToolTip(CRect(rect.left, names.top, rect.right, names.bottom));
    }
}

CString CZynPlannerViewMulti::GetToolTipText(CPoint point) const
{
    if (HitTestArea(point) != Hit::Resource)
        return CZynPlannerViewDay::GetToolTipText(point);
    // The point is in the names row, so the slice is found by x alone. The full name is returned
    // whether it is cut or not, and an empty text if no row belongs to the point.
    const ScheduleResourceRow* resource = Find(GetResourceFromPoint(point));
    return resource ? resource->Name : CString();
}
