#include "controls/ZynCalendar.h"

#include <algorithm>
#include <cmath>

#include "controls/ZynCalendarLocaleScope.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "frames/ZynDropShadowWnd.h"

IMPLEMENT_DYNCREATE(CZynCalendar, CZynWnd)

BEGIN_MESSAGE_MAP(CZynCalendar, CZynWnd)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_SIZE()
ON_WM_ENABLE()
ON_WM_PAINT()
ON_WM_ERASEBKGND()
ON_WM_NCCALCSIZE()
ON_WM_NCPAINT()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONDBLCLK()
ON_WM_LBUTTONUP()
ON_WM_MOUSEMOVE()
ON_WM_MOUSEWHEEL()
ON_WM_TIMER()
ON_WM_CANCELMODE()
ON_WM_KEYDOWN()
ON_WM_GETDLGCODE()
ON_WM_SETFOCUS()
ON_WM_KILLFOCUS()
ON_WM_SETCURSOR()
ON_MESSAGE(WM_PRINT, &CZynCalendar::OnPrint)
ON_MESSAGE(WM_PRINTCLIENT, &CZynCalendar::OnPrintClient)
ON_MESSAGE(WM_SETFONT, &CZynCalendar::OnSetFont)
ON_MESSAGE(WM_GETFONT, &CZynCalendar::OnGetFont)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLVMMODE, &CZynCalendar::OnSetControlVisualManagerMode)
ON_REGISTERED_MESSAGE(ZYLM_GET_ROUNDED_CORNERS_BORDER_COLOR, &CZynCalendar::OnGetBorderColor)
ON_COMMAND(101, &CZynCalendar::OnToday)
END_MESSAGE_MAP()

namespace
{

int GetLocaleDigit(LCTYPE type)
{
    WCHAR text[10] = {};
    GetLocaleInfoW(LOCALE_USER_DEFAULT, type, text, 10);
    return text[0] >= u'0' && text[0] <= u'9' ? text[0] - u'0' : 0;
}

// The days that can be selected when nobody has set others.
int FirstOfAllDays()
{
    return CZynCalendar::DayOf(COleDateTime(101, 1, 1, 0, 0, 0));
}

int LastOfAllDays()
{
    return CZynCalendar::DayOf(COleDateTime(9997, 12, 31, 0, 0, 0));
}

}

CZynCalendar::CZynCalendar() : m_nMinDay(FirstOfAllDays()), m_nMaxDay(LastOfAllDays())
{
    SetFirstDayOfWeek(-1);
    SetFirstWeekOfYear(-1);
    const COleDateTime dateToday = COleDateTime::GetCurrentTime();
    m_nFirstMonth = MonthOf(DayOf(dateToday));
    SetDate(dateToday);
}

CZynCalendar::~CZynCalendar() = default;

// --- Days and months by number

int CZynCalendar::DayOf(const COleDateTime& date)
{
    return date.GetStatus() == COleDateTime::valid ? int(std::trunc(date.m_dt)) : 0;
}

int CZynCalendar::MonthOf(int nDay)
{
    const COleDateTime date = ToDate(nDay);
    return date.GetYear() * 12 + date.GetMonth() - 1;
}

int CZynCalendar::FirstDayOf(int nMonth)
{
    return DayOf(COleDateTime(nMonth / 12, nMonth % 12 + 1, 1, 0, 0, 0));
}

int CZynCalendar::GetDaysInMonth(int nMonth, int nYear)
{
    return CZynCommonTools::GetDaysInMonth(nMonth, nYear);
}

int CZynCalendar::StartOfWeek(int nDay) const
{
    const int nDayOfWeek = ToDate(nDay).GetDayOfWeek() - 1;
    return nDay - (nDayOfWeek - m_nFirstDayOfWeek + 7) % 7;
}

BOOL CZynCalendar::IsShown(int nMonth) const
{
    return nMonth >= m_nFirstMonth && nMonth < m_nFirstMonth + m_nPanels;
}

// --- Selection

void CZynCalendar::SetFocusDay(int nDay)
{
    const int nOld = std::exchange(m_nFocusDay, nDay);
    if (nOld != nDay) {
        RedrawDate(nOld);
        RedrawDate(nDay);
    }
}

BOOL CZynCalendar::SelectDate(const COleDateTime& date, BOOL bAdd, BOOL bNotify, BOOL bRedraw)
{
    const int nDay = DayOf(date);
    if (!nDay || nDay < m_nMinDay || nDay > m_nMaxDay)
        return FALSE;
    if (!m_nFocusDay || !m_bMultiple || !bAdd) // the keyboard goes on from there
        SetFocusDay(nDay);
    if (IsSelected(nDay) && (m_Selected.size() == 1 || (m_bMultiple && bAdd)))
        return TRUE;
    std::set<int> changed{nDay};
    if (!m_bMultiple || !bAdd) {
        changed.insert(m_Selected.begin(), m_Selected.end());
        m_Selected.clear();
    }
    if (m_bMultiple && m_nMaxDays > 0 && int(m_Selected.size()) >= m_nMaxDays)
        return FALSE;
    m_Selected.insert(nDay);
    m_bSelectionChanged = TRUE;
    if (!IsShown(MonthOf(nDay))) {
        m_nFirstMonth = MonthOf(nDay);
        RecalcLayout();
    } else if (bRedraw && m_hWnd) {
        if (changed.size() > 2)
            InvalidateRect(m_rectMonths);
        else
            for (int nChanged : changed)
                RedrawDate(nChanged);
    }
    if (bNotify)
        NotifySelChanged();
    return TRUE;
}

BOOL CZynCalendar::UnselectDate(const COleDateTime& date, BOOL bNotify, BOOL bRedraw)
{
    const int nDay = DayOf(date);
    if (!m_Selected.erase(nDay))
        return FALSE;
    m_bSelectionChanged = TRUE;
    if (bRedraw)
        RedrawDate(nDay);
    if (bNotify)
        NotifySelChanged();
    return TRUE;
}

BOOL CZynCalendar::SelectRange(const COleDateTime& dateFrom, const COleDateTime& dateTo, BOOL bNotify, BOOL bRedraw)
{
    const auto [nFrom, nTo] = std::minmax({DayOf(dateFrom), DayOf(dateTo)});
    CList<DATE, DATE> lstDates;
    for (int nDay = nFrom; nDay <= nTo; ++nDay)
        lstDates.AddTail(nDay);
    return SetSelectedDates(lstDates, bNotify, bRedraw);
}

std::set<int> CZynCalendar::DaysOf(const CList<DATE, DATE>& lstDates)
{
    std::set<int> days;
    for (POSITION pos = lstDates.GetHeadPosition(); pos;)
        days.insert(DayOf(COleDateTime(lstDates.GetNext(pos))));
    return days;
}

BOOL CZynCalendar::SetSelectedDates(const CList<DATE, DATE>& lstDates, BOOL bNotify, BOOL bRedraw)
{
    if (!m_bMultiple || (m_nMaxDays > 0 && lstDates.GetCount() > m_nMaxDays))
        return FALSE;
    m_Selected.clear();
    // What can't be selected by hand can't be selected here.
    for (int nDay : DaysOf(lstDates))
        if (nDay && nDay >= m_nMinDay && nDay <= m_nMaxDay)
            m_Selected.insert(nDay);
    m_bSelectionChanged = TRUE;
    BOOL bScrolled = FALSE;
    if (const int nFirst = lstDates.IsEmpty() ? 0 : DayOf(COleDateTime(lstDates.GetHead())); IsSelected(nFirst)) {
        SetFocusDay(nFirst);
        if (!IsShown(MonthOf(nFirst))) {
            m_nFirstMonth = MonthOf(nFirst);
            bScrolled = TRUE;
        }
    }
    if (bScrolled)
        RecalcLayout();
    else if (bRedraw && m_hWnd)
        InvalidateRect(m_rectMonths);
    if (bNotify)
        NotifySelChanged();
    return TRUE;
}

void CZynCalendar::GetSelectedDates(CList<DATE, DATE>& lstDates, BOOL) const
{
    for (int nDay : m_Selected)
        lstDates.AddTail(nDay);
}

void CZynCalendar::ClearSelectedDates(BOOL bNotify, BOOL bRedraw)
{
    if (m_Selected.empty())
        return;
    m_Selected.clear();
    m_bSelectionChanged = TRUE;
    if (bRedraw && m_hWnd)
        InvalidateRect(m_rectMonths);
    if (bNotify)
        NotifySelChanged();
}

COleDateTime CZynCalendar::GetSelectionBound(BOOL bFirst) const
{
    if (m_Selected.empty())
        return CZynCommonTools::GetNullDate();
    return ToDate(bFirst ? *m_Selected.begin() : *m_Selected.rbegin());
}

BOOL CZynCalendar::IsDateSelected(const COleDateTime& date) const
{
    return IsSelected(DayOf(date)) && date == ToDate(DayOf(date));
}

void CZynCalendar::EnableMultipleSelection(BOOL bEnable, int nMaxDays, BOOL bWeekSelection)
{
    m_bMultiple = bEnable;
    m_nMaxDays = nMaxDays;
    m_bWeekSelection = bWeekSelection;
    if (bEnable || m_Selected.size() < 2)
        return;
    m_Selected.clear();
    if (m_hWnd)
        Invalidate();
}

void CZynCalendar::NotifyOwner(UINT nMessage)
{
    if (!m_hWnd)
        return;
    if (CWnd* pOwner = GetOwner())
        pOwner->SendMessage(nMessage, WPARAM(GetDlgCtrlID()), LPARAM(m_hWnd));
}

void CZynCalendar::NotifySelChanged()
{
    if (!m_pHost || !m_pHost->OnCalendarSelectionChanged())
        NotifyOwner(ZYLM_CALENDAR_ON_SELCHANGED);
}

void CZynCalendar::OnDatePicked(const COleDateTime& date)
{
    if (m_pHost)
        m_pHost->OnCalendarDatePicked(date);
}

// --- Scrolling

void CZynCalendar::ScrollTo(int nMonth, BOOL bMoveSelection)
{
    nMonth = std::clamp(nMonth, GetMinMonth(), GetMaxMonth());
    if (nMonth == m_nFirstMonth)
        return;
    m_nFirstMonth = nMonth;
    const HWND hwnd = m_hWnd;
    if (bMoveSelection && !m_Selected.empty())
        SelectionFollowsScroll();
    if (!hwnd || ::IsWindow(hwnd))
        RecalcLayout();
}

// The days that were selected keep their place in the month when they scroll out of sight; weeks stay weeks.
void CZynCalendar::SelectionFollowsScroll()
{
    const int nLastMonth = m_nFirstMonth + m_nPanels - 1;
    const int nFirstShown = std::max(FirstDayOf(m_nFirstMonth), m_nMinDay);
    const int nLastShown = std::min(LastDayOf(nLastMonth), m_nMaxDay);
    const int nFirst = *m_Selected.begin();
    const int nLast = *m_Selected.rbegin();
    const int nSpan = nLast - nFirst;
    const BOOL bWeeks = m_bMultiple && m_bWeekSelection && (nSpan == 4 || nSpan >= 6) && StartOfWeek(nFirst) == nFirst;
    const BOOL bBefore = nFirst < nFirstShown;
    if (!bBefore && nFirst <= nLastShown && !(bWeeks && nLast > nLastShown))
        return;

    int nFrom = nFirst;
    int nTo;
    if (bWeeks) {
        if (nSpan == 4 || nSpan == 6)
            nFrom = StartOfWeek(FirstDayOf(MonthOf(nFirst)));
        nTo = StartOfWeek(bBefore ? nFirstShown : FirstDayOf(nLastMonth));
    } else {
        const int nMonth = bBefore ? m_nFirstMonth : nLastMonth;
        const int nDayOfMonth = nFirst - FirstDayOf(MonthOf(nFirst));
        nTo = std::clamp(std::min(FirstDayOf(nMonth) + nDayOfMonth, LastDayOf(nMonth)), nFirstShown, nLastShown);
    }
    if (m_bShiftSelectionOnScroll)
        ShiftSelection(nTo - nFrom);
}

void CZynCalendar::ShiftSelection(int nDays)
{
    const BOOL bFocus = IsSelected(m_nFocusDay);
    std::set<int> shifted;
    for (int nDay : m_Selected)
        if (nDay + nDays >= m_nMinDay && nDay + nDays <= m_nMaxDay)
            shifted.insert(nDay + nDays);
    m_Selected = std::move(shifted);
    if (bFocus)
        m_nFocusDay = std::clamp(m_nFocusDay + nDays, m_nMinDay, m_nMaxDay);
    m_bSelectionChanged = TRUE;
    NotifySelChanged();
}

// --- What it shows

void CZynCalendar::SetFirstDayOfWeek(int nDay)
{
    // The locale's week begins with Monday as 0.
    m_nFirstDayOfWeek = nDay < 0 ? (GetLocaleDigit(LOCALE_IFIRSTDAYOFWEEK) + 1) % 7 : nDay % 7;
    RecalcLayout();
}

void CZynCalendar::SetFirstWeekOfYear(int nRule)
{
    m_nFirstWeekOfYear = nRule < 0 ? GetLocaleDigit(LOCALE_IFIRSTWEEKOFYEAR) : nRule;
    RecalcLayout();
}

void CZynCalendar::SetMinDate(const COleDateTime& date)
{
    m_nMinDay = DayOf(date) ? DayOf(date) : FirstOfAllDays();
    if (m_nFocusDay)
        m_nFocusDay = std::max(m_nFocusDay, m_nMinDay);
    if (m_hWnd)
        Invalidate();
}

void CZynCalendar::SetMaxDate(const COleDateTime& date)
{
    m_nMaxDay = DayOf(date) ? DayOf(date) : LastOfAllDays();
    if (m_nFocusDay)
        m_nFocusDay = std::min(m_nFocusDay, m_nMaxDay);
    if (m_hWnd)
        Invalidate();
}

BOOL CZynCalendar::EnsureVisible(const COleDateTime& date, BOOL bRecalcLayout)
{
    const int nDay = DayOf(date);
    if (!nDay || nDay < m_nMinDay || nDay > m_nMaxDay)
        return FALSE;
    if (!IsShown(MonthOf(nDay))) {
        m_nFirstMonth = MonthOf(nDay);
        if (bRecalcLayout)
            RecalcLayout();
    }
    return TRUE;
}

void CZynCalendar::EnableTodayButton(BOOL bShow)
{
    m_bTodayButton = bShow;
    RecalcLayout();
}

void CZynCalendar::EnableWeekNumbers(BOOL bShow)
{
    m_bWeekNumbers = bShow;
    RecalcLayout();
}

void CZynCalendar::SetThemeMode(BOOL bOn)
{
    m_bVisualManagerStyle = m_btnToday.useTheme = bOn;
    if (m_hWnd)
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME | RDW_ALLCHILDREN);
}

LRESULT CZynCalendar::OnSetControlVisualManagerMode(WPARAM wParam, LPARAM)
{
    SetThemeMode(BOOL(wParam));
    return 0;
}

void CZynCalendar::SetMarkedDates(const CArray<DATE, DATE>& arDates, BOOL bRedraw)
{
    m_Marked.clear();
    for (INT_PTR i = 0; i < arDates.GetSize(); ++i) {
        const int nDay = DayOf(COleDateTime(arDates[i]));
        if (nDay && IsShown(MonthOf(nDay)))
            m_Marked.insert(nDay);
    }
    if (bRedraw && m_hWnd)
        InvalidateRect(m_rectMonths);
}

void CZynCalendar::SetDateColor(const COleDateTime& date, COLORREF clr)
{
    const int nDay = DayOf(date);
    if (clr == COLORREF(-1))
        m_DayColors.erase(nDay);
    else
        m_DayColors[nDay] = clr;
    RedrawDate(nDay);
}

BOOL CZynCalendar::IsDateMarked(const COleDateTime& date) const
{
    return m_Marked.count(DayOf(date)) != 0;
}

BOOL CZynCalendar::IsDateMarked(int nYear, int nMonth, int nDay) const
{
    return IsDateMarked(COleDateTime(nYear, nMonth, nDay, 0, 0, 0));
}

COLORREF CZynCalendar::GetDateColor(const COleDateTime& date) const
{
    const auto found = m_DayColors.find(DayOf(date));
    return found == m_DayColors.end() ? COLORREF(-1) : found->second;
}

CString CZynCalendar::GetDayName(int nColumn) const
{
    const int nSunday = 1; // 31 December 1899
    return ToDate(nSunday + (nColumn + m_nFirstDayOfWeek) % 7).Format(u"%a").Left(m_nDayNameLetters);
}

// --- For screen readers: it has no parts of its own

HRESULT CZynCalendar::get_accName(VARIANT, BSTR* pName)
{
    CString strName;
    GetWindowText(strName);
    return Answer(pName, strName.IsEmpty() ? CString(u"CalendarCtrl") : strName);
}

HRESULT CZynCalendar::get_accValue(VARIANT, BSTR* pValue)
{
    const auto format = [](int nDay) { return ToDate(nDay).Format(u"%d.%m.%Y"); };
    CString strValue;
    if (!m_Selected.empty())
        strValue = format(*m_Selected.begin());
    if (m_Selected.size() > 1)
        strValue += (m_Selected.size() == 2 ? u", " : u" - ") + format(*m_Selected.rbegin());
    return AnswerUnlessEmpty(pValue, strValue);
}

HRESULT CZynCalendar::get_accRole(VARIANT, VARIANT* pRole)
{
    return pRole ? Answer(pRole, ROLE_SYSTEM_CLIENT) : E_INVALIDARG;
}

HRESULT CZynCalendar::get_accHelp(VARIANT, BSTR* pHelp)
{
    return Answer(pHelp, u"ZynCalendar");
}
