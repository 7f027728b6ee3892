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

enum Alignment { Left, Centred };

}

UINT CZynPlannerViewMulti::GetResourceFromPoint(CPoint point) const
{
    if (point.y >= GetNamesRect().top) {
        for (const Resource& resource : m_Resources) {
            for (const CRect& rect : resource.rects) {
                if (point.x >= rect.left && point.x < rect.right)
                    return resource.id;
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
    std::erase_if(longOnes, [](const CZynAppointment* appointment) { return !appointment->IsAllOrMultiDay(FALSE); });
    for (const Resource& resource : m_Resources) {
        const auto own = OfResource(longOnes, resource.id);
        for (int day = 0; day < GetDayCount(); ++day) {
            const COleDateTime date = GetDay(day);
            most =
                std::max(most, int(std::count_if(own.begin(), own.end(), [&date](const CZynAppointment* appointment) {
                             return appointment->IsOnDate(date);
                         })));
        }
    }
    return m_Resources.empty() ? CZynPlannerViewDay::CountLongRows() : most;
}

void CZynPlannerViewMulti::AdjustLayoutRects(CDC* dc, const CRect& client)
{
    UpdateResources();
    CZynPlannerViewDay::AdjustLayoutRects(dc, client);
}

void CZynPlannerViewMulti::AdjustDayRects()
{
    CZynPlannerViewDay::AdjustDayRects();
    const int count = int(m_Resources.size());
    for (int i = 0; i < count; ++i) {
        m_Resources[i].rects.clear();
        for (const CRect& day : m_arDayRects) {
            const int width = Dates::RoundHalfUp(double(day.Width()) / count), left = day.left + i * width;
            m_Resources[i].rects.emplace_back(left, day.top, i == count - 1 ? int(day.right) : left + width,
                                              day.bottom);
        }
    }
}

CRect CZynPlannerViewMulti::GetDayRect(const COleDateTime& date) const
{
    const Resource* current = Find(m_nCurrentResource);
    const int day = GetDayIndex(date);
    return current && day >= 0 && day < int(current->rects.size()) ? GetRowRect(date, current->rects[day])
                                                                   : CZynPlannerViewDay::GetDayRect(date);
}

void CZynPlannerViewMulti::AdjustCaptionFormat(CDC* dc)
{
    CZynPlannerViewDay::AdjustCaptionFormat(dc);
    for (Resource& resource : m_Resources) {
        const BOOL cut =
            !resource.rects.empty() && dc->GetTextExtent(resource.name).cx + Scale(8) >= resource.rects.front().Width();
        m_bToolTipsOutdated |= cut != resource.nameCut;
        resource.nameCut = cut;
    }
}

void CZynPlannerViewMulti::AdjustAppointments()
{
    const auto placed = GetPlaced();
    if (m_Resources.size() < 2 || placed.empty() || int(m_arDayRects.size()) != GetDayCount()) {
        CZynPlannerViewDay::AdjustAppointments();
        return;
    }
    for (CZynAppointment* appointment : placed)
        appointment->ResetDraw(FALSE); // days of one resource don't lie side by side
    for (const Resource& resource : m_Resources)
        PlaceInDays(OfResource(placed, resource.id), resource.rects);
    FinishPlacing();
}

CRect CZynPlannerViewMulti::GetNamesRect() const
{
    const int bottom = m_rectTimeBar.top + m_nHeaderHeight;
    return CRect(m_rect.left, bottom - GetExtraHeaderRows() * m_nRowHeight, m_rect.right, bottom);
}

int CZynPlannerViewMulti::HitTestArea(CPoint point) const
{
    const int area = CZynPlannerViewDay::HitTestArea(point);
    return area == Hit::Header && !m_Resources.empty() && point.y >= GetNamesRect().top ? int(Hit::Resource) : area;
}

// --- Drawing

void CZynPlannerViewMulti::OnDrawClient(CDC* dc, const CRect& rect)
{
    if (m_Resources.empty()) {
        CZynPlannerViewDay::OnDrawClient(dc, rect);
        return;
    }
    Theme().SetPlannerDrawContext(FALSE, FALSE);
    OnFillTimeCell(dc, rect, FALSE);
    for (const Resource& resource : m_Resources) {
        const BOOL selectable = resource.id == m_pControl->GetCurrentResourceID();
        for (size_t day = 0; day < resource.rects.size(); ++day)
            DrawDayCells(dc, resource.rects[day], GetDay(int(day)),
                         {resource.id, GetWorkingMinutesOf(resource), selectable, FALSE});
    }
    for (const Resource& resource : m_Resources) {
        for (const CRect& column : resource.rects)
            DrawColumnEdge(dc, column, column.left > rect.left);
    }
    Theme().SetPlannerDrawContext(FALSE, FALSE);
}

void CZynPlannerViewMulti::DrawDayCaptions(CDC* dc, const CRect& rect)
{
    CRect days = rect;
    days.bottom -= GetExtraHeaderRows() * m_nRowHeight;
    CZynPlannerViewDay::DrawDayCaptions(dc, days);
    if (!m_Resources.empty())
        DrawResourceCaptions(dc, CRect(rect.left, days.bottom, rect.right, rect.bottom));
}

void CZynPlannerViewMulti::DrawResourceCaptions(CDC* dc, const CRect& rect)
{
    const CZynFontSelector font(*dc, GetFont((GetStyleFlags() & Style::BoldCaptions) != 0, FALSE));
    m_bDrawingResources = TRUE;
    Theme().SetPlannerDrawState(TRUE);
    for (size_t day = 0; day < m_arDayRects.size(); ++day) {
        const BOOL today = Dates::IsSameDay(GetDay(int(day)), COleDateTime::GetCurrentTime());
        for (size_t i = 0; i < m_Resources.size(); ++i) {
            const Resource& resource = m_Resources[i];
            const CRect piece(resource.rects[day].left, rect.top, resource.rects[day].right, rect.bottom);
            OnDrawHeader(dc, piece, piece.Width());
            m_nCaptionEdges = (i == 0 ? FirstCaption : 0) | (i + 1 == m_Resources.size() ? LastCaption : 0);
            const COLORREF color = OnDrawDayCaption(dc, piece, today, FALSE, FALSE);
            OnDrawCaptionText(dc, piece, resource.name, color, resource.nameCut ? Left : Centred, FALSE);
        }
    }
    Theme().SetPlannerDrawState(FALSE);
    m_bDrawingResources = FALSE;
    m_nCaptionEdges = 0;
}

void CZynPlannerViewMulti::DrawAllDayArea(CDC* dc, const CRect& rect)
{
    if (m_Resources.empty()) {
        CZynPlannerViewDay::DrawAllDayArea(dc, rect);
        return;
    }
    Theme().DrawPlannerResourceHeader(dc, this, rect);
    const COLORREF line = Theme().GetPlannerLineColor(this);
    for (size_t day = 0; day < m_arDayRects.size(); ++day) {
        const BOOL today = Dates::IsSameDay(GetDay(int(day)), COleDateTime::GetCurrentTime());
        for (const Resource& resource : m_Resources) {
            const CRect& column = resource.rects[day];
            const BOOL selected = m_arWholeDays[day] && resource.id == m_pControl->GetCurrentResourceID();
            Theme().DrawPlannerSelection(dc, this, CRect(column.left, rect.top, column.right, rect.bottom - 1), today,
                                         selected);
            if (column.left > rect.left)
                dc->FillSolidRect(CRect(column.left, rect.top, column.left + 1, rect.bottom - 1), line);
        }
        Theme().DrawPlannerMarkerLine(dc, this,
                                      CRect(m_arDayRects[day].left, rect.top, m_arDayRects[day].right, rect.bottom - 1),
                                      today, m_arWholeDays[day]);
    }
}

void CZynPlannerViewMulti::DrawDurationBars(CDC* dc)
{
    if (m_Resources.size() < 2) {
        CZynPlannerViewDay::DrawDurationBars(dc);
        return;
    }
    if (GetStyleFlags() & Style::NoStripsInGrid)
        return;
    for (CZynAppointment* appointment : GetPlaced()) {
        const Resource* resource = Find(appointment->GetResourceID());
        if (resource && appointment->IsAllOrMultiDay(FALSE) && !IsHiddenByDrag(appointment))
            DrawDurationBar(dc, *appointment, resource->rects);
    }
}

// --- Names that are cut have a tooltip

void CZynPlannerViewMulti::AddToolTips()
{
    CZynPlannerViewDay::AddToolTips();
    const CRect names = GetNamesRect();
    for (const Resource& resource : m_Resources) {
        if (!resource.nameCut)
            continue;
        for (const CRect& rect : resource.rects)
            m_pControl->AddToolTip(CRect(rect.left, names.top, rect.right, names.bottom));
    }
}

CString CZynPlannerViewMulti::GetToolTipText(CPoint point) const
{
    if (HitTestArea(point) != Hit::Resource)
        return CZynPlannerViewDay::GetToolTipText(point);
    const Resource* resource = Find(GetResourceFromPoint(point));
    return resource ? resource->name : CString();
}
