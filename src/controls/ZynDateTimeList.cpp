#include "controls/ZynDateTimeList.h"

#include <algorithm>
#include <cmath>

#include "controls/BoldFont.h"
#include "controls/ZynCalendarLocaleScope.h"
#include "controls/ZynDateTimeListPopup.h"
#include "core/ZynCommonTools.h"
#include "core/ZynUILanguageManager.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynPaintDC.h"
#include "drawing/ZynSelectors.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynDateTimeList, CZynPopupMenuBar)

BEGIN_MESSAGE_MAP(CZynDateTimeList, CZynPopupMenuBar)
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONDBLCLK()
ON_WM_LBUTTONUP()
ON_WM_MOUSEMOVE()
ON_WM_MOUSEWHEEL()
ON_WM_CANCELMODE()
ON_WM_KEYDOWN()
ON_WM_GETDLGCODE()
ON_WM_SETFOCUS()
ON_WM_KILLFOCUS()
ON_MESSAGE(WM_MOUSELEAVE, &CZynDateTimeList::OnMouseLeave)
ON_MESSAGE(WM_SETFONT, &CZynDateTimeList::OnSetFont)
END_MESSAGE_MAP()

namespace
{

enum MonthFormat { ShortMonth, LongMonth, MonthNumber };
constexpr int RowsInPopup = 8;
constexpr double ClickGlide = 0.5, SwitchGlide = 0.3; // seconds

CString ReadLocale(LCTYPE type)
{
    WCHAR text[100] = {};
    GetLocaleInfoW(LOCALE_USER_DEFAULT, type, text, 100);
    return text;
}

CZynVisualManager& Theme()
{
    return *CZynVisualManager::GetInstance();
}

int WrapInto(int nValue, int nFirst, int nLast)
{
    const int nCount = nLast - nFirst + 1;
    return nFirst + ((nValue - nFirst) % nCount + nCount) % nCount;
}

}

CZynDateTimeList::CZynDateTimeList() : m_Value(COleDateTime::GetCurrentTime())
{
    Rebuild(FALSE);
}

BOOL CZynDateTimeList::CreateControl(CWnd* pParent, const RECT& rect, UINT nID)
{
    SetHasImages(FALSE);
    if (!Create(pParent, WS_CHILD | WS_VISIBLE | CBRS_ALIGN_TOP, nID))
        return FALSE;
    SetBarStyle(GetBarStyle() & ~(CBRS_BORDER_ANY | CBRS_GRIPPER));
    SetOwner(pParent);
    InheritParentLook(pParent);
    if (HFONT hFont = nullptr; CZynCommonTools::GetParentDialogFont(m_hWnd, hFont, TRUE))
        SendMessage(WM_SETFONT, WPARAM(hFont), FALSE);
    SetWindowPos(&wndTop, rect.left, rect.top, rect.right - rect.left, rect.bottom - rect.top, SWP_NOACTIVATE);
    return TRUE;
}

// --- Settings

void CZynDateTimeList::SetValue(const COleDateTime& date, BOOL bRedraw)
{
    m_Value = date;
    if (bRedraw && m_hWnd)
        Invalidate();
}

void CZynDateTimeList::SetPages(int nPages, BOOL bRedraw, int nPage)
{
    m_nPages = nPages;
    m_nPage = nPage;
    Rebuild(bRedraw);
}

void CZynDateTimeList::SetWholeDateColumn(BOOL bOn, BOOL bRedraw)
{
    m_bWholeDate = bOn;
    Rebuild(bRedraw);
}

void CZynDateTimeList::SetWholeTimeColumn(BOOL bOn, BOOL bRedraw)
{
    m_bWholeTime = bOn;
    Rebuild(bRedraw);
}

void CZynDateTimeList::SetMonthFormat(int nFormat, BOOL bRedraw)
{
    if (nFormat == -1) {
        const CString strFormat = ReadLocale(LOCALE_SSHORTDATE).MakeUpper();
        nFormat = strFormat.Find(u"MMMM") >= 0 ? LongMonth : strFormat.Find(u"MMM") >= 0 ? ShortMonth : MonthNumber;
    }
    m_nMonthFormat = nFormat;
    m_arMonthNames.RemoveAll();
    m_nRowHeight = 0;
    Rebuild(bRedraw);
}

void CZynDateTimeList::SetDateOrder(int nOrder, BOOL bRedraw)
{
    m_nDateOrder = nOrder;
    Rebuild(bRedraw);
}

void CZynDateTimeList::Set12HourClock(int nOn, BOOL bRedraw)
{
    m_n12Hours = nOn;
    Rebuild(bRedraw);
}

void CZynDateTimeList::SetYearRange(int nFirst, int nLast)
{
    nFirst = std::max(nFirst, 100);
    nLast = nLast < 0 ? 9998 : std::min(nLast, 9998);
    if (nLast < nFirst)
        return;
    m_nFirstYear = nFirst;
    m_nLastYear = nLast;
    const int nYear = std::clamp(m_Value.GetYear(), nFirst, nLast);
    if (nYear == m_Value.GetYear())
        return;
    const int nDay = std::min(m_Value.GetDay(), CZynCommonTools::GetDaysInMonth(m_Value.GetMonth(), nYear));
    SetValue(
        COleDateTime(nYear, m_Value.GetMonth(), nDay, m_Value.GetHour(), m_Value.GetMinute(), m_Value.GetSecond()));
    OnValueChanged();
}

void CZynDateTimeList::Rebuild(BOOL bRedraw)
{
    m_strDateSeparator = ReadLocale(LOCALE_SDATE);
    m_strTimeSeparator = ReadLocale(LOCALE_STIME);
    if (m_nDateOrder == -1) {
        const CString strOrder = ReadLocale(LOCALE_IDATE);
        m_nDateOrder = strOrder == u"1" ? 1 : strOrder == u"2" ? 2 : 0;
    }
    if (m_n12Hours == -1)
        m_n12Hours = ReadLocale(LOCALE_ITIME).Left(1) != u"1";
    m_strAm = ReadLocale(LOCALE_S1159).MakeUpper();
    if (m_strAm.IsEmpty())
        m_strAm = u"AM";
    m_strPm = ReadLocale(LOCALE_S2359).MakeUpper();
    if (m_strPm.IsEmpty())
        m_strPm = u"PM";

    m_Columns.clear();
    const auto add = [this](std::initializer_list<Kind> kinds) {
        m_Columns.insert(m_Columns.end(), kinds.begin(), kinds.end());
    };
    if (m_nPages == DateOnly || m_nPages == DateAndTime || (m_nPages == DateOrTime && m_nPage == DatePage)) {
        if (m_bWholeDate)
            add({WholeDate});
        else if (m_nDateOrder == 1)
            add({Day, Month, Year});
        else if (m_nDateOrder == 2)
            add({Year, Month, Day});
        else
            add({Month, Day, Year});
    }
    if (m_nPages == TimeOnly || m_nPages == DateAndTime || (m_nPages == DateOrTime && m_nPage == TimePage)) {
        if (m_bWholeTime)
            add({WholeTime});
        else
            add({Hour, Minute});
        if (!m_bWholeTime && m_n12Hours)
            add({AmPm});
    }
    m_nCurrent = 0;
    m_nDragged = -1;
    if (bRedraw && m_hWnd)
        Invalidate();
}

// --- Values

int CZynDateTimeList::GetColumnValue(Kind kind, int nOffset) const
{
    switch (kind) {
    case Day:
        return WrapInto(m_Value.GetDay() + nOffset, 1,
                        CZynCommonTools::GetDaysInMonth(m_Value.GetMonth(), m_Value.GetYear()));
    case Month: return WrapInto(m_Value.GetMonth() + nOffset, 1, 12);
    case Year: {
        const int nYear = m_Value.GetYear() + nOffset;
        return nYear < m_nFirstYear || nYear > m_nLastYear ? -1 : nYear;
    }
    case Hour:
        return m_n12Hours ? WrapInto(m_Value.GetHour() % 12 + nOffset, 1, 12)
                          : WrapInto(m_Value.GetHour() + nOffset, 0, 23);
    case Minute: return WrapInto(m_Value.GetMinute() + nOffset, 0, 59);
    default: return nOffset;
    }
}

CString CZynDateTimeList::GetRowText(Kind kind, int nOffset)
{
    CString strText;
    const int nValue = GetColumnValue(kind, nOffset);
    switch (kind) {
    case Month: GetMonthName(nValue, strText); break;
    case Year:
        if (nValue == -1)
            break;
        [[fallthrough]];
    case Day:
    case Hour:
    case Minute: strText.Format(u"%02d", nValue); break;
    case WholeDate: FormatDate(m_Value + COleDateTimeSpan(nOffset, 0, 0, 0), strText); break;
    case WholeTime: FormatTime(m_Value + COleDateTimeSpan(0, 0, nOffset, 0), strText); break;
    case AmPm: {
        // Two values only: the other one stands above or below.
        const int nHalf = (m_Value.GetHour() > 11) + nOffset;
        if (nHalf == 0 || nHalf == 1)
            strText = nHalf ? m_strPm : m_strAm;
        break;
    }
    }
    return strText;
}

BOOL CZynDateTimeList::Step(int nColumn, int nRows)
{
    if (nColumn < 0 || nColumn >= int(m_Columns.size()) || !nRows)
        return FALSE;
    const Kind kind = m_Columns[nColumn];
    int nYear = m_Value.GetYear(), nMonth = m_Value.GetMonth(), nDay = m_Value.GetDay();
    int nHour = m_Value.GetHour(), nMinute = m_Value.GetMinute();
    const int nValue = GetColumnValue(kind, -nRows);
    COleDateTime date;
    switch (kind) {
    case WholeDate: date = m_Value - COleDateTimeSpan(nRows, 0, 0, 0); break;
    case WholeTime: date = m_Value - COleDateTimeSpan(0, 0, nRows, 0); break;
    case Year:
        if (nValue == -1)
            return FALSE;
        nYear = nValue;
        break;
    case Month: nMonth = nValue; break;
    case Day: nDay = nValue; break;
    case Hour: nHour = m_n12Hours ? nValue % 12 + (nHour > 11 ? 12 : 0) : nValue; break;
    case Minute: nMinute = nValue; break;
    case AmPm: nHour = nHour % 12 + (nRows > 0 ? 0 : 12); break;
    }
    if (kind != WholeDate && kind != WholeTime)
        date = COleDateTime(nYear, nMonth, std::min(nDay, CZynCommonTools::GetDaysInMonth(nMonth, nYear)), nHour,
                            nMinute, m_Value.GetSecond());
    if (date.GetStatus() != COleDateTime::valid || date == m_Value || date.GetYear() < m_nFirstYear ||
        date.GetYear() > m_nLastYear)
        return FALSE;
    SetValue(date);
    OnValueChanged();
    return TRUE;
}

void CZynDateTimeList::OnValueChanged()
{
    if (m_hWnd && !IsInPopup())
        if (CWnd* pParent = GetParent())
            pParent->SendMessage(WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(), 0), LPARAM(m_hWnd));
}

void CZynDateTimeList::AcceptValue()
{
    CZynDateTimeListPopup::m_Result = m_Value;
}

void CZynDateTimeList::GetMonthName(int nMonth, CString& strName)
{
    if (m_arMonthNames.IsEmpty()) {
        CZynCalendarLocaleScope names(m_bKeepRunTimeLocale);
        const LPCTSTR lpszFormat = m_nMonthFormat == LongMonth ? u"%B" : m_nMonthFormat == MonthNumber ? u"%m" : u"%b";
        for (int i = 1; i <= 12; ++i)
            m_arMonthNames.Add(COleDateTime(2000, i, 1, 0, 0, 0).Format(lpszFormat));
    }
    strName = m_arMonthNames[nMonth - 1];
}

void CZynDateTimeList::FormatDate(const COleDateTime& date, CString& strText)
{
    CString strMonth, strDay, strYear;
    GetMonthName(date.GetMonth(), strMonth);
    strDay.Format(u"%02d", date.GetDay());
    strYear.Format(u"%04d", date.GetYear());
    const CString& s = m_strDateSeparator;
    strText = m_nDateOrder == 1   ? strDay + s + strMonth + s + strYear
              : m_nDateOrder == 2 ? strYear + s + strMonth + s + strDay
                                  : strMonth + s + strDay + s + strYear;
}

void CZynDateTimeList::FormatTime(const COleDateTime& date, CString& strText)
{
    const int nHour = date.GetHour();
    if (m_n12Hours)
        strText.Format(u"%02d%s%02d %s", WrapInto(nHour, 1, 12), LPCTSTR(m_strTimeSeparator), date.GetMinute(),
                       LPCTSTR(nHour > 11 ? m_strPm : m_strAm));
    else
        strText.Format(u"%02d%s%02d", nHour, LPCTSTR(m_strTimeSeparator), date.GetMinute());
}

// --- Measures

CFont* CZynDateTimeList::GetListFont(BOOL bBold)
{
    CZynCommonTools::ValidateFont(m_hFont);
    if (!m_hFont)
        return bBold ? CZynCommonTools::GetBoldFont(this) : CZynCommonTools::GetRegularFont(this);
    return bBold ? GetBoldForm(m_hFont, m_fontBold) : CFont::FromHandle(m_hFont);
}

LRESULT CZynDateTimeList::OnSetFont(WPARAM wParam, LPARAM lParam)
{
    m_hFont = HFONT(wParam);
    m_fontBold.DeleteObject();
    m_nRowHeight = 0;
    if (LOWORD(lParam))
        Invalidate();
    return 0;
}

int CZynDateTimeList::CalcRowHeight(CDC* pDC)
{
    TEXTMETRIC tm{};
    pDC->GetTextMetrics(&tm);
    return (tm.tmHeight + tm.tmExternalLeading) * 3 / 2;
}

int CZynDateTimeList::GetMonthWidth(CDC& dc)
{
    if (m_nMonthFormat == MonthNumber)
        return 0;
    int nWidest = 0;
    for (int i = 1; i <= 12; ++i) {
        CString strName;
        GetMonthName(i, strName);
        nWidest = std::max(nWidest, int(dc.GetTextExtent(strName).cx));
    }
    TEXTMETRIC tm{};
    dc.GetTextMetrics(&tm);
    return nWidest + 4 * tm.tmAveCharWidth;
}

void CZynDateTimeList::MeasureRows()
{
    if (m_nRowHeight || !m_hWnd)
        return;
    CZynClientDC dc(this);
    CZynFontSelector font(dc, GetListFont(FALSE));
    m_nRowHeight = CalcRowHeight(&dc);
    m_nMonthWidth = GetMonthWidth(dc);
}

CSize CZynDateTimeList::GetPopupBarSize(BOOL)
{
    if (!m_hWnd || m_Columns.empty())
        return CSize(10, 10);
    MeasureRows();
    CZynClientDC dc(this);
    CZynFontSelector font(dc, GetListFont(TRUE));
    TEXTMETRIC tm{};
    dc.GetTextMetrics(&tm);
    const int nCharacters = (m_nPages == DateAndTime ? 10 : 6) - (m_nPages != TimeOnly);
    const int nMargin = CZynCommonTools::ScaleByDpi(10, this);
    const auto width = [&](CString strText) {
        CZynCommonTools::RemoveAmpersands(strText);
        return int(dc.GetTextExtent(strText).cx) + 2 * nMargin;
    };
    int nWidth = (m_nPages == TimeOnly ? 0 : m_nMonthWidth) + 4 * tm.tmAveCharWidth * nCharacters;
    // The buttons are equally wide.
    int nButton = std::max(width(m_strOk), width(m_strCancel));
    if (m_bShowToday)
        nButton = std::max(nButton, width(m_strToday));
    nWidth = std::max(nWidth, nButton * (m_bShowToday ? 3 : 2));
    if (m_nPages == DateOrTime) {
        CString strDate, strTime;
        FormatDate(m_Value, strDate);
        FormatTime(m_Value, strTime);
        nWidth = std::max(nWidth, 2 * std::max(width(strDate), width(strTime)));
    }
    return CSize(nWidth, m_nRowHeight * (m_nPages == DateOrTime ? RowsInPopup + 1 : RowsInPopup));
}

CZynDateTimeList::Areas CZynDateTimeList::GetAreas() const
{
    Areas areas;
    GetClientRect(areas.content);
    areas.header = areas.buttons = areas.content;
    areas.header.bottom = areas.header.top;
    areas.buttons.top = areas.buttons.bottom;
    if (m_nPages == DateOrTime) {
        areas.header.bottom = areas.header.top + m_nRowHeight;
        areas.content.top = areas.header.bottom + CZynCommonTools::ScaleByDpi(2, this);
    }
    if (IsInPopup())
        areas.content.bottom = areas.buttons.top = areas.buttons.bottom - m_nRowHeight;
    areas.band = areas.content;
    areas.band.top += (areas.content.Height() - m_nRowHeight) / 2;
    areas.band.bottom = areas.band.top + m_nRowHeight;
    return areas;
}

int CZynDateTimeList::GetRowsInSight() const
{
    return std::max(GetAreas().content.Height() / std::max(m_nRowHeight, 1), 1);
}

// Months and whole values need more room than numbers.
std::vector<CRect> CZynDateTimeList::GetColumnRects(const CRect& rectContent) const
{
    std::vector<int> widths(m_Columns.size(), 0);
    int nLeft = rectContent.Width();
    int nNarrow = 0;
    const int nEqual = rectContent.Width() / std::max(int(m_Columns.size()), 1);
    for (size_t i = 0; i < m_Columns.size(); ++i) {
        if (m_Columns[i] == Month && m_nMonthWidth > nEqual)
            widths[i] = m_nMonthWidth;
        else if (m_nPages == DateAndTime && (m_Columns[i] == WholeDate || m_Columns[i] == WholeTime))
            widths[i] = rectContent.Width() / 2;
        else
            ++nNarrow;
        nLeft -= widths[i];
    }
    std::vector<CRect> rects;
    int x = rectContent.left;
    for (int nWidth : widths) {
        if (!nWidth) { // what is left, without a gap at the end
            nWidth = nLeft / nNarrow--;
            nLeft -= nWidth;
        }
        rects.emplace_back(x, rectContent.top, x + nWidth, rectContent.bottom);
        x += nWidth;
    }
    return rects;
}

CRect CZynDateTimeList::GetButtonRect(Button button) const
{
    CRect rect = GetAreas().buttons;
    const int nCount = m_bShowToday ? 3 : 2;
    const int nWidth = rect.Width() / nCount;
    rect.left += nWidth * button;
    if (button + 1 < nCount)
        rect.right = rect.left + nWidth;
    return rect;
}

int CZynDateTimeList::HitTestColumn(CPoint point) const
{
    const std::vector<CRect> rects = GetColumnRects(GetAreas().content);
    for (size_t i = 0; i < rects.size(); ++i)
        if (rects[i].PtInRect(point))
            return int(i);
    return -1;
}

CZynDateTimeList::Button CZynDateTimeList::HitTestButton(CPoint point) const
{
    if (IsInPopup())
        for (Button button : {OkButton, CancelButton, TodayButton})
            if ((button != TodayButton || m_bShowToday) && GetButtonRect(button).PtInRect(point))
                return button;
    return NoButton;
}

// --- Painting

COLORREF CZynDateTimeList::GetTextColor(BOOL bEnabled) const
{
    if (m_bVisualManagerStyle)
        return bEnabled ? Theme().GetWindowTextColor() : Theme().GetDisabledTextColor();
    return bEnabled ? SystemInfo().m_clrWindowText : SystemInfo().m_clrGrayText;
}

COLORREF CZynDateTimeList::GetLineColor() const
{
    return m_bVisualManagerStyle ? SystemInfo().m_clrBarShadow : SystemInfo().m_clrBtnShadow;
}

void CZynDateTimeList::DoPaint(CDC* pOuterDC)
{
    MeasureRows();
    CZynMemoryDC dcMemory(*pOuterDC, this);
    CDC* pDC = &dcMemory.GetDC();
    CRect rectClient;
    GetClientRect(rectClient);
    const COLORREF clrBack = m_bVisualManagerStyle ? Theme().GetWindowBackColor() : SystemInfo().m_clrWindow;
    pDC->FillSolidRect(rectClient, clrBack);

    const BOOL bEnabled = IsWindowEnabled();
    const COLORREF clrText = GetTextColor(bEnabled);
    const COLORREF clrDimmed = !bEnabled                              ? clrText
                               : CZynGdiPainter::IsDarkColor(clrText) ? CZynGdiPainter::LighterColor(clrText, 0.5)
                                                                      : CZynGdiPainter::DarkerColor(clrText, 0.5);
    CZynFontSelector font(*pDC, GetListFont(FALSE), clrText);
    const Areas areas = GetAreas();
    const int nInset = CZynCommonTools::ScaleByDpi(10, this);
    for (int y : {int(areas.band.top), int(areas.band.bottom) - 1})
        pDC->FillSolidRect(areas.band.left + nInset, y, areas.band.Width() - 2 * nInset, 1, GetLineColor());
    pDC->SetBkMode(TRANSPARENT);

    const std::vector<CRect> rects = GetColumnRects(areas.content);
    pDC->SaveDC();
    pDC->IntersectClipRect(areas.content);
    for (size_t i = 0; i < rects.size(); ++i) {
        DrawColumn(pDC, int(i), rects[i], areas.band, clrText, clrDimmed);
        if (i + 1 == rects.size())
            continue;
        const Kind kind = m_Columns[i], next = m_Columns[i + 1];
        const BOOL bDate = kind <= WholeDate && next <= WholeDate;
        const BOOL bTime = kind >= Hour && (next == Minute || next == WholeTime);
        CRect rectSeparator(rects[i].right - nInset, areas.band.top, rects[i].right + nInset, areas.band.bottom);
        pDC->SetTextColor(clrText);
        if (bDate || bTime)
            pDC->DrawText(bDate ? m_strDateSeparator : m_strTimeSeparator, rectSeparator,
                          DT_CENTER | DT_VCENTER | DT_SINGLELINE | DT_NOCLIP);
    }
    pDC->RestoreDC(-1);
    if (m_nPages == DateOrTime)
        DrawHeader(pDC, areas, clrText);
    if (IsInPopup())
        DrawButtons(pDC, areas.buttons);
    else
        DrawBorder(pDC);
}

void CZynDateTimeList::DrawColumn(CDC* pDC, int nColumn, const CRect& rect, const CRect& rectBand, COLORREF clrText,
                                  COLORREF clrDimmed)
{
    const Kind kind = m_Columns[nColumn];
    int nOffset = nColumn == m_nDragged ? int(std::lround(m_dDragOffset)) : 0;
    if (kind == AmPm) { // no farther than to the other half of the day
        const BOOL bPm = m_Value.GetHour() > 11;
        nOffset = std::clamp(nOffset, bPm ? 0 : -m_nRowHeight, bPm ? m_nRowHeight : 0);
    }
    const int nRows = rect.Height() / m_nRowHeight / 2 + 1 + std::abs(nOffset) / m_nRowHeight;
    for (int i = -nRows; i <= nRows; ++i) {
        const int nAway = i * m_nRowHeight + nOffset;
        CRect rectRow(rect.left, rectBand.top + nAway, rect.right, rectBand.bottom + nAway);
        const int nMiddle = rectRow.CenterPoint().y;
        if (nMiddle < rect.top || nMiddle > rect.bottom)
            continue;
        const CString strText = GetRowText(kind, i);
        const BOOL bInMiddle = 2 * std::abs(nAway) < m_nRowHeight;
        CZynFontSelector font(*pDC, GetListFont(bInMiddle), bInMiddle ? clrText : clrDimmed);
        pDC->DrawText(strText, rectRow, DT_CENTER | DT_VCENTER | DT_SINGLELINE | DT_NOCLIP);
        if (bInMiddle && m_bKeyboard && nColumn == m_nCurrent && (IsInPopup() || ::GetFocus() == m_hWnd)) {
            CRect rectFocus = rectRow;
            const int nMargin = CZynCommonTools::ScaleByDpi(6, this);
            const int nWidth = std::min(int(pDC->GetTextExtent(strText).cx) + 2 * nMargin, rectRow.Width());
            rectFocus.left += (rectRow.Width() - nWidth) / 2;
            rectFocus.right = rectFocus.left + nWidth;
            rectFocus.DeflateRect(0, 2);
            CZynTextColorSelector inverting(*pDC, RGB(0, 0, 0), RGB(255, 255, 255));
            pDC->DrawFocusRect(rectFocus);
        }
    }
}

void CZynDateTimeList::DrawHeader(CDC* pDC, const Areas& areas, COLORREF clrText)
{
    COLORREF clrInactive = clrText, clrActive = clrText, clrMark = clrText;
    if (m_bVisualManagerStyle) {
        Theme().GetDateTimeListColors(pDC, areas.header, this, clrInactive, clrActive, clrMark);
    } else {
        pDC->FillSolidRect(areas.header, SystemInfo().m_clrBtnFace);
        if (IsWindowEnabled())
            clrActive = clrMark = SystemInfo().GetSystemAccentColor();
    }
    pDC->SetBkMode(TRANSPARENT);
    CString strTexts[2];
    FormatDate(m_Value, strTexts[DatePage]);
    FormatTime(m_Value, strTexts[TimePage]);
    const int nHalf = areas.header.Width() / 2;
    for (int nPage : {DatePage, TimePage}) {
        CRect rect = areas.header;
        (nPage == DatePage ? rect.right : rect.left) = areas.header.left + nHalf;
        pDC->SetTextColor(nPage == m_nPage ? clrActive : clrInactive);
        pDC->DrawText(strTexts[nPage], rect, DT_CENTER | DT_VCENTER | DT_SINGLELINE);
    }
    pDC->FillSolidRect(areas.header.left, areas.header.bottom - 1, areas.header.Width(), 1, GetLineColor());
    const int nThickness = CZynCommonTools::ScaleByDpi(4, this);
    const int nLeft = areas.header.left + (m_nPage == TimePage ? nHalf : 0) + int(std::lround(m_dSwitchOffset));
    pDC->FillSolidRect(nLeft, areas.header.bottom - nThickness / 2, nHalf, nThickness, clrMark);
    pDC->SetBkMode(TRANSPARENT);
}

void CZynDateTimeList::DrawButtons(CDC* pDC, const CRect& rect)
{
    const CString* pTexts[] = {&m_strOk, &m_strCancel, &m_strToday};
    for (Button button : {OkButton, CancelButton, TodayButton}) {
        if (button == TodayButton && !m_bShowToday)
            continue;
        CRect rectButton = GetButtonRect(button);
        const BOOL bPressed = m_pressed == button && m_hot == button;
        const BOOL bHot = m_pressed == button || (m_hot == button && m_pressed == NoButton);
        COLORREF clrText;
        if (m_bVisualManagerStyle) {
            clrText = Theme().DrawDateTimeListItem(pDC, rectButton, this, bPressed ? 1 : bHot ? 2 : 9);
        } else {
            pDC->FillSolidRect(rectButton, bHot ? SystemInfo().m_clrHilite : SystemInfo().m_clrBtnFace);
            clrText = bHot ? SystemInfo().m_clrTextHilite : SystemInfo().m_clrBtnText;
        }
        CString strText = *pTexts[button];
        if (m_bTranslate)
            GetUILanguageManager()->TranslateString(strText, CZynUILanguageManager::MessageString, this);
        pDC->SetBkMode(TRANSPARENT);
        pDC->SetTextColor(clrText);
        pDC->DrawText(strText, rectButton, DT_CENTER | DT_VCENTER | DT_SINGLELINE);
    }
    pDC->FillSolidRect(rect.left, rect.top, rect.Width(), 1, GetLineColor());
}

void CZynDateTimeList::DrawBorder(CDC* pDC)
{
    CRect rect;
    GetClientRect(rect);
    CBrush brush(GetLineColor());
    pDC->FrameRect(rect, &brush);
}

// --- Mouse

void CZynDateTimeList::SwitchPage()
{
    const int nHalf = GetAreas().header.Width() / 2;
    m_nPage = m_nPage == DatePage ? TimePage : DatePage;
    Rebuild(TRUE);
    m_dGlideEnd = 0;
    m_Glide.Start(m_nPage == TimePage ? -nHalf : nHalf, 0, SwitchGlide, CZynAnimationController::SmoothStop);
}

void CZynDateTimeList::OnGlide(double dValue)
{
    (m_nDragged == -1 ? m_dSwitchOffset : m_dDragOffset) = dValue;
    if (m_hWnd)
        Invalidate();
}

void CZynDateTimeList::OnGlideEnd()
{
    m_dSwitchOffset = 0;
    if (m_nDragged != -1)
        EndDrag();
}

void CZynDateTimeList::FinishGlide()
{
    if (!m_Glide.IsRunning())
        return;
    m_Glide.Stop();
    OnGlide(m_dGlideEnd);
    OnGlideEnd();
}

void CZynDateTimeList::EndDrag()
{
    const int nColumn = std::exchange(m_nDragged, -1);
    const int nRows = int(std::floor(m_dDragOffset / std::max(m_nRowHeight, 1) + 0.5));
    m_dDragOffset = 0;
    if (m_hWnd)
        Invalidate();
    Step(nColumn, nRows);
}

void CZynDateTimeList::OnLButtonDown(UINT, CPoint point)
{
    const HWND hwnd = m_hWnd;
    if (!IsInPopup())
        SetFocus();
    if (!::IsWindow(hwnd))
        return;
    FinishGlide();
    const Areas areas = GetAreas();
    if (areas.header.PtInRect(point)) {
        if ((point.x >= areas.header.CenterPoint().x) != (m_nPage == TimePage))
            SwitchPage();
        return;
    }
    m_pressed = m_hot = HitTestButton(point);
    if (m_pressed == NoButton) {
        m_nDragged = HitTestColumn(point);
        m_dDragOffset = 0;
        m_bDragMoved = FALSE;
        m_nDragStart = point.y;
        if (m_nDragged == -1)
            return;
        m_bKeyboard = FALSE;
    }
    SetCapture();
    Invalidate();
}

void CZynDateTimeList::OnMouseMove(UINT, CPoint point)
{
    if (const Button hot = HitTestButton(point); hot != m_hot) {
        m_hot = hot;
        Invalidate();
        if (hot != NoButton && !m_bTrackingLeave)
            m_bTrackingLeave = CZynCommonTools::TrackMouseLeave(this);
    }
    if (m_nDragged == -1 || m_Glide.IsRunning())
        return;
    m_dDragOffset = point.y - m_nDragStart;
    m_bDragMoved |= std::abs(m_dDragOffset) >= CZynCommonTools::GetSystemMetricsForWindow(this, SM_CYDRAG);
    Invalidate();
}

LRESULT CZynDateTimeList::OnMouseLeave(WPARAM, LPARAM)
{
    m_bTrackingLeave = FALSE;
    m_hot = NoButton;
    Invalidate();
    return 0;
}

void CZynDateTimeList::PressButton(Button button)
{
    if (button == TodayButton) {
        SetValue(COleDateTime::GetCurrentTime());
        return;
    }
    if (button == OkButton)
        AcceptValue();
    if (CZynPopupMenu* pPopup = GetPopupMenu())
        pPopup->SendMessage(WM_CLOSE);
}

void CZynDateTimeList::OnLButtonUp(UINT, CPoint point)
{
    if (::GetCapture() == m_hWnd)
        ReleaseCapture();
    if (const Button pressed = std::exchange(m_pressed, NoButton); pressed != NoButton) {
        Invalidate();
        if (HitTestButton(point) == pressed)
            PressButton(pressed);
        return;
    }
    if (m_nDragged == -1 || m_Glide.IsRunning())
        return;
    m_nCurrent = m_nDragged;
    if (m_bDragMoved) {
        EndDrag();
        return;
    }
    // The clicked value moves to the middle.
    const CRect rectBand = GetAreas().band;
    const int nRows = int(std::floor(double(point.y - rectBand.top) / m_nRowHeight));
    m_dDragOffset = 0;
    m_dGlideEnd = -nRows * m_nRowHeight;
    if (!nRows || !m_Glide.Start(0, m_dGlideEnd, ClickGlide, CZynAnimationController::SmoothStop))
        m_nDragged = -1;
    Invalidate();
}

BOOL CZynDateTimeList::OnMouseWheel(UINT, short zDelta, CPoint point)
{
    FinishGlide();
    ScreenToClient(&point);
    Step(HitTestColumn(point), CZynCommonTools::NormalizeWheelDelta(zDelta, TRUE));
    return TRUE;
}

void CZynDateTimeList::OnCancelMode()
{
    CZynPopupMenuBar::OnCancelMode();
    m_nDragged = -1;
    m_pressed = NoButton;
    m_Glide.Stop();
    m_dDragOffset = m_dSwitchOffset = 0;
    Invalidate();
}

// --- Keyboard

BOOL CZynDateTimeList::OnKey(UINT nKey)
{
    if (m_Columns.empty())
        return FALSE;
    FinishGlide();
    const int nCount = int(m_Columns.size());
    if (m_nTodayKey && nKey == m_nTodayKey) {
        SetValue(COleDateTime::GetCurrentTime());
        return TRUE;
    }
    switch (nKey) {
    case VK_TAB:
        if (m_nPages != DateOrTime || !(IsInPopup() || ::GetKeyState(VK_CONTROL) < 0))
            return FALSE;
        SwitchPage();
        break;
    case VK_PRIOR:
    case VK_NEXT: Step(m_nCurrent, nKey == VK_NEXT ? -GetRowsInSight() : GetRowsInSight()); break;
    case VK_HOME: m_nCurrent = 0; break;
    case VK_END: m_nCurrent = nCount - 1; break;
    case VK_LEFT:
    case VK_RIGHT: m_nCurrent = (m_nCurrent + (nKey == VK_RIGHT ? 1 : nCount - 1)) % nCount; break;
    case VK_UP:
    case VK_DOWN: Step(m_nCurrent, nKey == VK_UP ? 1 : -1); break;
    default: return FALSE;
    }
    m_bKeyboard = TRUE;
    if (m_hWnd)
        Invalidate();
    return TRUE;
}

void CZynDateTimeList::OnKeyDown(UINT nChar, UINT nRepCnt, UINT nFlags)
{
    if (!OnKey(nChar))
        CZynPopupMenuBar::OnKeyDown(nChar, nRepCnt, nFlags);
}

void CZynDateTimeList::OnSetFocus(CWnd* pOldWnd)
{
    CZynPopupMenuBar::OnSetFocus(pOldWnd);
    Invalidate();
}

void CZynDateTimeList::OnKillFocus(CWnd* pNewWnd)
{
    CZynPopupMenuBar::OnKillFocus(pNewWnd);
    Invalidate();
}
