#include <algorithm>

#include "controls/BoldFont.h"
#include "controls/ZynCalendar.h"
#include "controls/ZynCalendarLocaleScope.h"
#include "core/ZynCommonTools.h"
#include "core/ZynResourceScope.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynGlyphImages.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynPaintDC.h"
#include "drawing/ZynSelectors.h"
#include "frames/ZynDropShadowWnd.h"
#include "resources/controls/Ids.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr UINT TodayButtonId = 101;
constexpr int Spacing = 2; // around the month in a popup
constexpr int DaysInWeek = 7, WeeksInPanel = 6;

// A theme that leaves a colour open means another one.
COLORREF Choose(COLORREF clr, COLORREF clrDefault)
{
    return clr == COLORREF(-1) ? clrDefault : clr;
}

void DrawFrame(CDC* pDC, const CRect& rect, COLORREF clr)
{
    CBrush brush(clr);
    pDC->FrameRect(rect, &brush);
}

}

// --- Birth and end

BOOL CZynCalendar::Create(DWORD dwStyle, const RECT& rect, CWnd* pParent, UINT nID)
{
    const CString strClass = SystemInfo().RegisterWindowClass(u"ZynCalendar");
    m_bPopup = (dwStyle & WS_POPUP) != 0;
    if (!m_bPopup)
        return CZynWnd::Create(strClass, u"", dwStyle, rect, pParent, nID);
    const DWORD dwMirrored = CZynCommonTools::IsWindowRTL(pParent) ? WS_EX_LAYOUTRTL : 0;
    return CZynWnd::CreateEx(WS_EX_PALETTEWINDOW | dwMirrored, strClass, u"", dwStyle | WS_BORDER, rect, nullptr, 0);
}

int CZynCalendar::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (CZynWnd::OnCreate(lpCreateStruct) == -1)
        return -1;
    CString strToday;
    {
        CZynResourceScope resources;
        strToday.LoadString(IDS_TODAY);
    }
    m_btnToday.Create(strToday, WS_CHILD | WS_TABSTOP, CRect(0, 0, 0, 0), this, TodayButtonId);
    m_btnToday.useTheme = m_bVisualManagerStyle;

    BOOL bNeverBold = FALSE;
    if (HFONT hFont = m_bPopup && m_pHost ? m_pHost->GetCalendarFont(bNeverBold) : nullptr) {
        LOGFONT lf{};
        if (bNeverBold && ::GetObjectW(hFont, sizeof lf, &lf) && lf.lfWeight == FW_BOLD) {
            lf.lfWeight = FW_NORMAL;
            m_fontNormal.CreateFontIndirect(&lf);
            hFont = HFONT(m_fontNormal.GetSafeHandle());
        }
        SendMessage(WM_SETFONT, WPARAM(hFont), FALSE);
    }
    if (m_bPopup) {
        PopUp();
        return 0;
    }
    if (HFONT hFont = nullptr; CZynCommonTools::GetParentDialogFont(m_hWnd, hFont, TRUE))
        SendMessage(WM_SETFONT, WPARAM(hFont), FALSE);
    return 0;
}

CSize CZynCalendar::GetIdealSize()
{
    if (m_sizePanel.cx == 0)
        RecalcLayout(FALSE);
    return {m_sizePanel.cx, m_sizePanel.cy + (m_bTodayButton ? m_nTodayHeight : 0)};
}

void CZynCalendar::PopUp()
{
    RecalcLayout(FALSE);
    CRect rect;
    GetWindowRect(rect);
    CRect rectClient;
    GetClientRect(rectClient);
    const CSize sizeClient = GetIdealSize() + CSize(2 * Spacing, 2 * Spacing);
    const CSize size(sizeClient.cx + rect.Width() - rectClient.Width(),
                     sizeClient.cy + rect.Height() - rectClient.Height());
    if (const CRect rectAnchor = m_pHost ? m_pHost->GetCalendarAnchor() : CRect(0, 0, 0, 0); !rectAnchor.IsRectNull())
        rect.SetRect(rectAnchor.right - size.cx, rectAnchor.bottom, rectAnchor.right, rectAnchor.bottom + size.cy);
    else
        rect.SetRect(rect.left, rect.top, rect.left + size.cx, rect.top + size.cy);
    const CRect rectScreen = CZynCommonTools::GetMonitorRectFromPoint(rect.CenterPoint());
    rect.OffsetRect(std::max(std::min(0, int(rectScreen.right - rect.right)), int(rectScreen.left - rect.left)),
                    std::max(std::min(0, int(rectScreen.bottom - rect.bottom)), int(rectScreen.top - rect.top)));

    if (!SystemInfo().SetWindowCornerType(m_hWnd, SystemInfo().m_nMenuCornerType)) {
        m_pShadowWnd = std::make_unique<CZynDropShadowWnd>(this);
        m_pShadowWnd->m_nDepth = CZynCommonTools::ScaleByDpi(5, this);
        m_pShadowWnd->Create();
        m_pShadowWnd->SetAlpha(CZynDropShadowWnd::MenuAlpha);
    }
    SetWindowPos(&wndTop, rect.left, rect.top, rect.Width(), rect.Height(), SWP_SHOWWINDOW);
    SetFocus();
}

void CZynCalendar::OnDestroy()
{
    if (::IsWindow(m_hwndMonthPicker))
        ::SendMessageW(m_hwndMonthPicker, WM_CLOSE, 0, 0);
    StopArrow();
    if (m_pShadowWnd && m_pShadowWnd->m_hWnd)
        m_pShadowWnd->DestroyWindow();
    m_fontBold.DeleteObject();
    CZynWnd::OnDestroy();
}

void CZynCalendar::PostNcDestroy()
{
    CZynWnd::PostNcDestroy();
    if (m_bPopup)
        delete this;
}

void CZynCalendar::OnSize(UINT nType, int cx, int cy)
{
    CZynWnd::OnSize(nType, cx, cy);
    RecalcLayout();
    if (m_pShadowWnd && m_pShadowWnd->m_hWnd)
        m_pShadowWnd->Reposition();
}

void CZynCalendar::OnEnable(BOOL bEnable)
{
    CZynWnd::OnEnable(bEnable);
    RecalcLayout();
}

// --- Fonts

CFont* CZynCalendar::GetCurrentFont(BOOL bBold)
{
    CZynCommonTools::ValidateFont(m_hFont);
    if (!m_hFont)
        return bBold ? CZynCommonTools::GetBoldFont(this) : CZynCommonTools::GetRegularFont(this);
    return bBold ? GetBoldForm(m_hFont, m_fontBold) : CFont::FromHandle(m_hFont);
}

LRESULT CZynCalendar::OnSetFont(WPARAM wParam, LPARAM lParam)
{
    m_hFont = HFONT(wParam);
    m_fontBold.DeleteObject();
    m_nHorzMargin = 0;
    RecalcLayout(LOWORD(lParam));
    return 0;
}

LRESULT CZynCalendar::OnGetFont(WPARAM, LPARAM)
{
    return LRESULT(GetCurrentFont(FALSE)->GetSafeHandle());
}

void CZynCalendar::AdjustMargins()
{
    if (!m_hWnd)
        return;
    CZynClientDC dc(this);
    CZynFontSelector font(dc, GetCurrentFont(FALSE));
    TEXTMETRIC tm{};
    dc.GetTextMetrics(&tm);
    m_nHorzMargin = std::max(int(tm.tmMaxCharWidth) / 3, 1);
    m_nVertMargin = std::max(int(tm.tmHeight) / 3, 1);
}

// --- Layout

void CZynCalendar::UpdateTodayButton(CDC& dc, int nHorzMargin, int nVertMargin)
{
    CRect rectClient;
    GetClientRect(rectClient);
    m_rectMonths = rectClient;
    m_nTodayHeight = 0;
    if (!m_btnToday.m_hWnd)
        return;
    if (!m_bTodayButton) {
        m_btnToday.ShowWindow(SW_HIDE);
        m_btnToday.EnableWindow(FALSE);
        return;
    }
    const auto scale = [this](int n) { return CZynCommonTools::ScaleByDpi(n, this); };
    CString strText;
    m_btnToday.GetWindowText(strText);
    const CSize sizeText = dc.GetTextExtent(strText);
    const CSize size(2 * nHorzMargin + sizeText.cx + scale(8), scale(8) + sizeText.cy);
    m_nTodayHeight = size.cy + scale(8);
    m_rectMonths.bottom -= m_nTodayHeight;
    m_btnToday.SendMessage(WM_SETFONT, WPARAM(GetCurrentFont(FALSE)->GetSafeHandle()));
    m_btnToday.SetWindowPos(&wndTop, (rectClient.Width() - size.cx) / 2, rectClient.bottom - size.cy - scale(4),
                            size.cx, size.cy, SWP_SHOWWINDOW | SWP_NOACTIVATE);
    const int nToday = DayOf(COleDateTime::GetCurrentTime());
    m_btnToday.EnableWindow(IsWindowEnabled() && nToday >= m_nMinDay && nToday <= m_nMaxDay);
}

void CZynCalendar::RecalcLayout(BOOL bRedraw)
{
    if (!m_hWnd)
        return;
    if (!m_nHorzMargin) {
        m_nHorzMargin = CZynCommonTools::ScaleByDpi(5, this);
        m_nVertMargin = CZynCommonTools::ScaleByDpi(2, this);
        if (m_bPopup)
            AdjustMargins();
    }
    CZynClientDC dc(this);
    CZynFontSelector font(dc, GetCurrentFont(FALSE));
    UpdateTodayButton(dc, m_nHorzMargin, m_nVertMargin);

    CSize sizeDigit;
    for (WCHAR c = u'0'; c <= u'9'; ++c) {
        const CSize size = dc.GetTextExtent(&c, 1);
        sizeDigit = CSize(std::max(sizeDigit.cx, size.cx), std::max(sizeDigit.cy, size.cy));
    }
    m_nExtraWidth = 2 * sizeDigit.cx + 2;
    m_sizeCell = CSize(m_nHorzMargin + 2 * sizeDigit.cx, m_nVertMargin + sizeDigit.cy);
    {
        CZynCalendarLocaleScope names(m_bKeepRunTimeLocale);
        for (int i = 0; i < DaysInWeek; ++i) {
            m_strDayNames[i] = GetDayName(i);
            if (m_nDayNameLetters > 2 || m_bPopup)
                m_sizeCell.cx = std::max(m_sizeCell.cx,
                                         CZynCommonTools::ScaleByDpi(4, this) + dc.GetTextExtent(m_strDayNames[i]).cx);
        }
    }
    {
        CZynFontSelector small(dc, CZynCommonTools::GetSmallFont(this));
        m_nWeekWidth = sizeDigit.cx + dc.GetTextExtent(u"99", 2).cx;
    }

    CRect rectClient;
    GetClientRect(rectClient);
    if (m_bStretch) {
        const int nRoom = rectClient.Width() - 2 * Spacing - m_nExtraWidth - m_nWeekWidth;
        m_sizeCell.cx = std::max(std::min(int(m_sizeCell.cx) * 3 / 2, nRoom / DaysInWeek), 1);
        m_sizeCell.cy = std::max(std::min(int(m_sizeCell.cy) * 3 / 2, (m_rectMonths.Height() - 2 * Spacing) / 8), 1);
    }
    m_sizePanel = CSize(DaysInWeek * m_sizeCell.cx + m_nExtraWidth + m_nWeekWidth,
                        3 * m_nVertMargin + (WeeksInPanel + 2) * m_sizeCell.cy);
    m_nColumns = m_bStretch ? 1 : std::max(rectClient.Width() / int(m_sizePanel.cx), 1);
    m_nPanels = m_nColumns * (m_bStretch ? 1 : std::max(m_rectMonths.Height() / int(m_sizePanel.cy), 1));

    CRect rectPanel;
    GetMonthRect(0, rectPanel);
    const int nCaption = m_nVertMargin + m_sizeCell.cy;
    m_rectArrows[PreviousArrow] = CRect(rectPanel.TopLeft(), CSize(m_sizeCell.cx, nCaption));
    m_rectArrows[NextArrow] = m_rectArrows[PreviousArrow];
    m_rectArrows[NextArrow].OffsetRect(m_nColumns * m_sizePanel.cx - m_sizeCell.cx, 0);
    if (bRedraw)
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
}

BOOL CZynCalendar::GetMonthRect(int nPanel, CRect& rect) const
{
    rect.SetRectEmpty();
    if (nPanel < 0 || nPanel >= m_nPanels || m_nFirstMonth + nPanel > GetMaxMonth())
        return FALSE;
    CRect rectClient;
    GetClientRect(rectClient);
    const CPoint point(std::max((rectClient.Width() - m_nColumns * int(m_sizePanel.cx)) / 2, 0) +
                           m_sizePanel.cx * (nPanel % m_nColumns),
                       m_sizePanel.cy * (nPanel / m_nColumns));
    rect = CRect(point, m_sizePanel);
    return TRUE;
}

CRect CZynCalendar::GetDayRect(const CRect& rectPanel, int nCell) const
{
    const CPoint point(rectPanel.left + m_nWeekWidth + nCell % DaysInWeek * m_sizeCell.cx,
                       rectPanel.top + 2 * (m_nVertMargin + m_sizeCell.cy) + nCell / DaysInWeek * m_sizeCell.cy);
    return CRect(point, m_sizeCell);
}

int CZynCalendar::GetFirstColumn(int nMonth) const
{
    const int nFirst = FirstDayOf(nMonth);
    return nFirst - StartOfWeek(nFirst);
}

// Days of neighbouring months stand only before the first month and after the last.
CZynCalendar::DayHit CZynCalendar::GetCell(int nPanel, int nCell) const
{
    const int nMonth = m_nFirstMonth + nPanel;
    const int nDay = FirstDayOf(nMonth) + nCell - GetFirstColumn(nMonth);
    DayHit hit;
    hit.side = nDay < FirstDayOf(nMonth) ? PreviousMonth : nDay > LastDayOf(nMonth) ? NextMonth : OwnMonth;
    if ((hit.side == PreviousMonth && nPanel != 0) || (hit.side == NextMonth && nPanel != m_nPanels - 1) ||
        nDay < m_nMinDay || nDay > m_nMaxDay)
        return hit;
    CRect rectPanel;
    if (GetMonthRect(nPanel, rectPanel)) {
        hit.nDay = nDay;
        hit.rect = GetDayRect(rectPanel, nCell);
    }
    return hit;
}

CRect CZynCalendar::GetDateRect(const COleDateTime& date) const
{
    const int nDay = DayOf(date);
    const int nMonth = nDay ? MonthOf(nDay) : 0;
    if (!m_hWnd || !IsShown(nMonth))
        return CRect(0, 0, 0, 0);
    return GetCell(nMonth - m_nFirstMonth, nDay - FirstDayOf(nMonth) + GetFirstColumn(nMonth)).rect;
}

void CZynCalendar::RedrawDate(int nDay)
{
    CRect rect = GetDateRect(ToDate(nDay));
    if (rect.IsRectEmpty())
        return;
    rect.InflateRect(3, 3);
    InvalidateRect(rect);
}

// --- Painting

void CZynCalendar::OnPaint()
{
    CZynPaintDC dcPaint(this);
    CZynMemoryDC dcMemory(dcPaint, this);
    OnDraw(&dcMemory.GetDC());
}

LRESULT CZynCalendar::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    if (!(lParam & PRF_CLIENT))
        return Default();
    OnDraw(CDC::FromHandle(HDC(wParam)));
    return 0;
}

CZynCalendarColors CZynCalendar::GetColors()
{
    if (!m_bCustomColors) {
        m_Colors = {};
        CZynVisualManager& theme = *CZynVisualManager::GetInstance();
        if (m_bVisualManagerStyle)
            theme.GetCalendarColors(this, m_Colors);
        else
            theme.CZynVisualManager::GetCalendarColors(this, m_Colors);
    }
    const CZynSystemInfo& system = SystemInfo();
    CZynCalendarColors colors = m_Colors;
    colors.clrText = Choose(colors.clrText, system.m_clrWindowText);
    colors.clrCaptionText = Choose(colors.clrCaptionText, colors.clrText);
    colors.clrSelected = Choose(colors.clrSelected, system.m_clrHilite);
    colors.clrSelectedText = Choose(colors.clrSelectedText, system.m_clrTextHilite);
    colors.clrTodayBorder = Choose(colors.clrTodayBorder, system.m_clrHilite);
    colors.clrBackground = Choose(colors.clrBackground, system.m_clrWindow);
    colors.clrInactiveText = Choose(colors.clrInactiveText, system.m_clrGrayText);
    colors.clrSeparator = Choose(colors.clrSeparator, system.m_clrBtnShadow);
    return colors;
}

void CZynCalendar::OnDraw(CDC* pDC)
{
    const CZynCalendarColors colors = GetColors();
    CRect rectClient;
    GetClientRect(rectClient);
    pDC->FillSolidRect(rectClient, colors.clrBackground);
    CZynFontSelector font(*pDC, GetCurrentFont(FALSE), colors.clrText);
    {
        CZynCalendarLocaleScope names(m_bKeepRunTimeLocale);
        for (int i = 0; i < m_nPanels; ++i)
            if (CRect rect; GetMonthRect(i, rect) && pDC->RectVisible(rect))
                DrawMonth(pDC, rect, i);
    }
    if (const CRect rectFocus = GetDateRect(ToDate(m_nFocusDay)); !rectFocus.IsRectEmpty() && ::GetFocus() == m_hWnd) {
        CZynTextColorSelector inverting(*pDC, RGB(0, 0, 0), RGB(255, 255, 255));
        pDC->DrawFocusRect(rectFocus);
    }
    CZynVisualManager& theme = *CZynVisualManager::GetInstance();
    const int nGlyphs[] = {theme.GetCollapseArrowGlyph(), theme.GetExpandArrowGlyph()};
    const int nVariant = IsWindowEnabled() ? CZynGlyphImages::VariantForBackground(colors.clrCaptionText, TRUE)
                         : SystemInfo().IsHighContrastMode() ? CZynGlyphImages::Gray
                                                             : CZynGlyphImages::LightGray;
    for (Arrow arrow : {PreviousArrow, NextArrow})
        CZynGlyphImages::DrawCentered(pDC, nGlyphs[arrow], m_rectArrows[arrow], nVariant);
}

void CZynCalendar::DrawMonth(CDC* pDC, CRect rect, int nPanel)
{
    const CZynCalendarColors colors = GetColors();
    const COleDateTime dateFirst = ToDate(FirstDayOf(m_nFirstMonth + nPanel));
    const int nCaption = m_nVertMargin + m_sizeCell.cy;

    CRect rectCaption(rect.left + 1, rect.top + 1, rect.right - 1, rect.top + nCaption);
    if (m_bStretch) {
        GetClientRect(rectCaption);
        rectCaption.SetRect(rectCaption.left + Spacing, rect.top + Spacing, rectCaption.right - Spacing,
                            rect.top + nCaption);
    }
    if (colors.clrCaption != COLORREF(-1)) {
        if (m_bGradientCaptions) {
            const COLORREF clr = colors.clrCaption;
            const BOOL bLight = GetRValue(clr) >= 193 && GetGValue(clr) >= 193 && GetBValue(clr) >= 193;
            const COLORREF clrOther = CZynGdiPainter::ScaleColorPercent(clr, bLight ? 80 : 120);
            CZynGdiPainter(*pDC).FillGradient(rectCaption, bLight ? clrOther : clr, bLight ? clr : clrOther);
        } else {
            pDC->FillSolidRect(rectCaption, colors.clrCaption);
        }
        pDC->SetBkMode(TRANSPARENT);
    }
    pDC->SetTextColor(colors.clrCaptionText);
    CString strYear;
    strYear.Format(u" %04d", dateFirst.GetYear());
    pDC->DrawText(dateFirst.Format(u"%B") + strYear, rectCaption, DT_CENTER | DT_VCENTER | DT_SINGLELINE);

    // The names of the days, over a line.
    const CRect rectFirst = GetDayRect(rect, 0);
    const int nLine = rectFirst.top - m_nVertMargin - 1;
    const int nRight = rectFirst.left + DaysInWeek * m_sizeCell.cx + 2;
    pDC->SetTextColor(colors.clrInactiveText);
    const UINT nAlign = m_bStretch || m_nDayNameLetters >= 2 ? DT_CENTER : DT_RIGHT;
    for (int i = 0; i < DaysInWeek; ++i) {
        CRect rectName(CPoint(rectFirst.left + i * m_sizeCell.cx, rect.top + nCaption), m_sizeCell);
        pDC->DrawText(m_strDayNames[i], rectName, nAlign | DT_VCENTER | DT_SINGLELINE);
    }
    pDC->FillSolidRect(rectFirst.left, nLine, nRight - rectFirst.left, 1, colors.clrSeparator);
    pDC->SetBkMode(TRANSPARENT);

    DrawDays(pDC, rect, nPanel, colors);

    int nRows = WeeksInPanel;
    while (nRows > 0 && !GetCell(nPanel, (nRows - 1) * DaysInWeek).nDay &&
           !GetCell(nPanel, nRows * DaysInWeek - 1).nDay)
        --nRows;
    if (m_bWeekNumbers)
        DrawWeekNumbers(pDC, rect, nPanel, nRows, colors);
    if (m_bTodayButton && (m_bStretch || m_bPopup))
        pDC->FillSolidRect(rectFirst.left, rectFirst.top + WeeksInPanel * m_sizeCell.cy, nRight - rectFirst.left, 1,
                           colors.clrSeparator);
    pDC->SetBkMode(TRANSPARENT);
}

BOOL CZynCalendar::IsDrawnSelected(int nDay) const
{
    const BOOL bSelected = IsSelected(nDay);
    if (!m_nDragAnchor)
        return bSelected;
    int nFrom = 0, nTo = 0;
    GetDragRange(nFrom, nTo);
    if (nDay < nFrom || nDay > nTo)
        return bSelected;
    return !(bSelected && m_bMultiple && ::GetAsyncKeyState(VK_CONTROL) < 0);
}

void CZynCalendar::DrawDays(CDC* pDC, const CRect& rect, int nPanel, const CZynCalendarColors& colors)
{
    const int nToday = DayOf(COleDateTime::GetCurrentTime());
    for (int i = 0; i < DaysInWeek * WeeksInPanel; ++i) {
        const DayHit cell = GetCell(nPanel, i);
        if (!cell.nDay || !pDC->RectVisible(cell.rect))
            continue;
        const COleDateTime date = ToDate(cell.nDay);
        const BOOL bOwn = cell.side == OwnMonth;
        COLORREF clrText = bOwn ? Choose(GetDateColor(date), colors.clrText) : colors.clrInactiveText;
        if (bOwn && IsDrawnSelected(cell.nDay)) {
            pDC->FillSolidRect(cell.rect, colors.clrSelected);
            clrText = colors.clrSelectedText;
        }
        CZynFontSelector font(*pDC, GetCurrentFont(bOwn && IsDateMarked(date)), clrText);
        CString strDay;
        strDay.Format(u"%d", date.GetDay());
        CRect rectText = cell.rect;
        if (!m_bStretch)
            rectText.OffsetRect(-1, 0);
        rectText.DeflateRect(m_nHorzMargin / 2, 0);
        pDC->DrawText(strDay, rectText, (m_bStretch ? DT_CENTER : DT_RIGHT) | DT_VCENTER | DT_SINGLELINE | DT_NOCLIP);
        if (bOwn && cell.nDay == nToday)
            DrawFrame(pDC, cell.rect, colors.clrTodayBorder);
    }
}

void CZynCalendar::DrawWeekNumbers(CDC* pDC, const CRect& rect, int nPanel, int nRows, const CZynCalendarColors& colors)
{
    CZynFontSelector font(*pDC, CZynCommonTools::GetSmallFont(this), colors.clrInactiveText);
    const int nMonthOfYear = (m_nFirstMonth + nPanel) % 12 + 1;
    int nWeek = 0;
    for (int nRow = 0; nRow < nRows; ++nRow) {
        int nDay = 0;
        for (int i = 0; i < DaysInWeek && !nDay; ++i)
            nDay = GetCell(nPanel, nRow * DaysInWeek + i).nDay;
        if (!nDay)
            continue;
        // Numbers begin anew only around the turn of the year.
        nWeek = nWeek && nMonthOfYear != 1 && nMonthOfYear != 12
                    ? nWeek + 1
                    : CZynCommonTools::GetWeekNumber(ToDate(nDay), m_nFirstDayOfWeek, m_nFirstWeekOfYear);
        CString strWeek;
        strWeek.Format(u"%d", nWeek);
        const CRect rectFirst = GetDayRect(rect, nRow * DaysInWeek);
        CRect rectText(rect.left, rectFirst.top, rectFirst.left - (m_bStretch ? 0 : 4), rectFirst.bottom);
        pDC->DrawText(strWeek, rectText, (m_bStretch ? DT_CENTER : DT_RIGHT) | DT_VCENTER | DT_SINGLELINE | DT_NOCLIP);
        if (!m_bStretch) {
            const int nTop = nRow ? rectFirst.top : rectFirst.top - m_nVertMargin - 1;
            pDC->FillSolidRect(rectFirst.left - 1, nTop, 1, rectFirst.bottom - nTop, colors.clrSeparator);
            pDC->SetBkMode(TRANSPARENT);
        }
    }
}

// --- Border

void CZynCalendar::OnNcCalcSize(BOOL bCalcValidRects, NCCALCSIZE_PARAMS* lpncsp)
{
    CZynWnd::OnNcCalcSize(bCalcValidRects, lpncsp);
    if ((GetStyle() & WS_BORDER) && !(GetExStyle() & WS_EX_CLIENTEDGE))
        ::InflateRect(&lpncsp->rgrc[0], -1, -1);
}

void CZynCalendar::OnNcPaint()
{
    if (!(GetStyle() & WS_BORDER))
        return;
    CZynVisualManager* pTheme = CZynVisualManager::GetInstance();
    if (m_bVisualManagerStyle)
        pTheme->DrawControlNcBorder(this);
    else
        pTheme->DrawThemedControlNcBorder(this);
}

LRESULT CZynCalendar::OnPrint(WPARAM wParam, LPARAM lParam)
{
    if ((lParam & PRF_NONCLIENT) && (GetStyle() & WS_BORDER)) {
        CRect rect;
        GetWindowRect(rect);
        rect.OffsetRect(-rect.TopLeft());
        CZynVisualManager* pTheme = CZynVisualManager::GetInstance();
        CDC* pDC = CDC::FromHandle(HDC(wParam));
        if (m_bVisualManagerStyle)
            pTheme->DrawControlBorder(pDC, rect, this, FALSE);
        else
            pTheme->DrawThemedControlBorder(pDC, rect, this, FALSE);
    }
    return Default();
}

LRESULT CZynCalendar::OnGetBorderColor(WPARAM, LPARAM)
{
    return SystemInfo().m_bHighContrast || SystemInfo().m_bHighContrastLight;
}
