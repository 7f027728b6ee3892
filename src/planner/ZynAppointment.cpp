#include "planner/ZynAppointment.h"

#include "planner/ZynPlannerDates.h"
#include "planner/ZynRecurrence.h"
#include "planner/ZynRecurrenceRule.h"

template <class Piece>
void CZynAppointmentPlace<Piece>::Reset(BOOL merge)
{
    single = Piece();
    pieces.clear();
    days.clear();
    mergeDays = merge;
}

template <class Piece>
int CZynAppointmentPlace<Piece>::Find(const COleDateTime& date) const
{
    if (CZynPlannerDates::IsNull(date))
        return -1;
    for (size_t i = 0; i < days.size(); ++i) {
        if (days[i].first <= date && date <= days[i].last)
            return int(i);
    }
    return -1;
}

template <class Piece>
const Piece& CZynAppointmentPlace<Piece>::Get(const COleDateTime& date) const
{
    const int piece = Find(date);
    return piece < 0 ? single : pieces[piece];
}

template <class Piece>
void CZynAppointmentPlace<Piece>::SetVisible(BOOL visible, const COleDateTime& date)
{
    if (pieces.empty() || CZynPlannerDates::IsNull(date))
        single.visible = visible;
    else if (const int piece = Find(date); piece >= 0)
        pieces[piece].visible = visible;
}

template <class Piece>
void CZynAppointmentPlace<Piece>::Add(const CRect& rect, const COleDateTime& date)
{
    if (const int piece = Find(date); piece >= 0) {
        pieces[piece].rect = rect;
        return;
    }
    Piece added;
    added.flags = pieces.empty() ? Piece::StartsHere : Piece::EndsHere;
    if (!pieces.empty()) {
        Piece& last = pieces.back();
        if (mergeDays && days.back().last < date && date - days.back().last <= COleDateTimeSpan(1, 0, 0, 0) &&
            last.rect.top == rect.top && last.rect.bottom == rect.bottom) {
            last.rect.UnionRect(last.rect, rect);
            last.flags |= Piece::EndsHere;
            days.back().last = date;
            return;
        }
        last.flags &= ~Piece::EndsHere;
    }
    added.rect = rect;
    pieces.push_back(added);
    days.push_back({date, date});
}

template <class Piece>
void CZynAppointmentPlace<Piece>::Set(const CZynAppointment& appointment, const CRect& rect, const COleDateTime& date)
{
    const COleDateTime &start = appointment.GetStart(), &finish = appointment.GetFinish();
    if (CZynPlannerDates::IsNull(date) || CZynPlannerDates::IsSameDay(start, finish)) {
        single.rect = rect;
        return;
    }
    const BOOL isFirst = pieces.empty();
    const BOOL startsHere = CZynPlannerDates::IsSameDay(date, start);
    BOOL endsHere = CZynPlannerDates::IsSameDay(date, finish);
    const COleDateTime nextDay = date + COleDateTimeSpan(1, 0, 0, 0);

    // One that ends at midnight has nothing to show on its last day: the day before stands for both.
    if (!appointment.IsAllDay() && finish.GetHour() == 0 && finish.GetMinute() == 0 &&
        (endsHere || nextDay == finish)) {
        if (!isFirst && endsHere) {
            const int before = Find(date - COleDateTimeSpan(1, 0, 0, 0));
            Add(before < 0 ? rect : CRect(pieces[before].rect), date);
        } else {
            Add(rect, date);
            if (!isFirst)
                Add(pieces[Find(date)].rect, nextDay);
        }
        endsHere = TRUE;
    } else {
        Add(rect, date);
    }

    const int found = Find(date);
    if (found < 0)
        return;
    DWORD& flags = pieces[found].flags;
    if (isFirst && !startsHere)
        flags &= ~Piece::StartsHere;
    if (endsHere)
        flags |= Piece::EndsHere;
    else if (!isFirst)
        flags &= ~Piece::EndsHere;
}

template struct CZynAppointmentPlace<CZynAppointmentPiece>;
template struct CZynAppointmentPlace<CZynAppointmentViewPiece>;

CZynAppointmentGuard::CZynAppointmentGuard(CZynAppointment* appointment) {}

CZynAppointmentGuard::~CZynAppointmentGuard() {}

IMPLEMENT_SERIAL(CZynAppointment, CObject, VERSIONABLE_SCHEMA | 1)

CZynAppointment::CZynAppointment() {}

CZynAppointment::CZynAppointment(const COleDateTime& start, const COleDateTime& finish, const CString& description,
                                 COLORREF backColor, COLORREF foreColor, COLORREF durationColor)
{
}

CZynAppointment::~CZynAppointment() {}

CString CZynAppointment::GetSummary() const
{
    return {};
}

BOOL CZynAppointment::EndEdit(BOOL cancel)
{
    return {};
}

void CZynAppointment::GetProperties(CZynAppointmentPropertyList& properties) const {}

BOOL CZynAppointment::SetProperties(const CZynAppointmentPropertyList& properties)
{
    return {};
}

int CZynAppointment::HitTest(CPoint point, BOOL crossDay) const
{
    return {};
}

int CZynAppointment::HitTestEx(CPoint point, DWORD edges) const
{
    return {};
}

void CZynAppointment::OnDraw(CDC* dc, CZynPlannerView* view, const COleDateTime& date) {}

void CZynAppointment::OnDraw(CDC* dc, CZynPlannerView* view) {}

BOOL CZynAppointment::BeginEdit(CWnd* parent)
{
    return {};
}

CEdit* CZynAppointment::CreateEdit(CWnd* parent)
{
    return {};
}

void CZynAppointment::DestroyEdit() {}

CString CZynAppointment::GetAccDescription() const
{
    return {};
}

CString CZynAppointment::GetAccRole() const
{
    return {};
}

void CZynAppointment::Serialize(CArchive& archive) {}

COleDateTimeSpan CZynAppointment::GetDuration() const
{
    return {};
}

const CString& CZynAppointment::GetStartText() const
{
    static CString value;
    return value;
}

const CString& CZynAppointment::GetFinishText() const
{
    static CString value;
    return value;
}

void CZynAppointment::SetInterval(const COleDateTime& start, const COleDateTime& finish) {}

void CZynAppointment::SetAllDay(BOOL allDay) {}

BOOL CZynAppointment::IsMultiDay(BOOL crossDay) const
{
    return {};
}

BOOL CZynAppointment::IsOnDate(const COleDateTime& date) const
{
    return {};
}

BOOL CZynAppointment::IsInDateRange(const COleDateTime& from, const COleDateTime& to) const
{
    return {};
}

void CZynAppointment::SortAppointments(CZynAppointmentArray& appointments, int mode, BOOL crossDay) {}

void CZynAppointment::MoveAppointments(const CZynAppointmentArray& appointments, const COleDateTimeSpan& span,
                                       BOOL forward)
{
}

void CZynAppointment::AddImage(int image, BOOL tail) {}

void CZynAppointment::SetRecurrenceRule(const CZynRecurrenceBaseRule* rule) {}

void CZynAppointment::SetRecurrence(CZynRecurrence* recurrence) {}

void CZynAppointment::UpdateRecurrenceTimes() {}

void CZynAppointment::RemoveRecurrence() {}

CZynAppointment* CZynAppointment::CreateRecurrenceClone(CZynAppointment* master, const COleDateTime& date)
{
    return {};
}

void CZynAppointment::SetFirstRect(const CRect& rect) {}

BOOL CZynAppointment::IsShown() const
{
    return {};
}

CRect CZynAppointment::GetFirstOrLastRect(BOOL first) const
{
    return {};
}

BOOL CZynAppointment::PointInRect(CPoint point) const
{
    return {};
}

BOOL CZynAppointment::PointInInnerRect(CPoint point) const
{
    return {};
}

void CZynAppointment::SetEditRectFromFirstPiece() {}

void CZynAppointment::SetEditRectAt(CPoint point) {}

void CZynAppointment::DeflateForInvalidation(CRect& rect, BOOL vertical, BOOL crossDay) const {}

CEdit* CZynAppointment::GetEdit() const
{
    return {};
}

void CZynAppointment::RemoveWatcher(CZynAppointmentWatcher* watcher) {}

void CZynAppointment::ClearRecurrence() {}

void CZynAppointment::UpdateTexts() const {}

const CZynAppointmentViewPiece* CZynAppointment::GetPieceAt(CPoint point) const
{
    return {};
}
