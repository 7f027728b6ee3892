/*
 * Creates the calendar's window, measures it and paints it. RecalcLayout turns font and client
 * size into cell size, panel size, number of panels and arrow rectangles; GetMonthRect, GetDayRect
 * and GetCell derive places from these, for painting and hit testing alike. A zero in
 * m_nHorzMargin or m_sizePanel.cx means not measured yet, and font changes or destruction bring it
 * back. A popup also places itself on the screen, takes the focus and deletes itself at the end,
 * while a child leaves its object to its holder.
 */
#include <algorithm>

#include "controls/BoldFont.h"
#include "controls/ZynCalendar.h"
#include "controls/ZynCalendarLocaleScope.h"
#include "core/TranslatedText.h"
#include "core/ZynCommonTools.h"
#include "core/ZynResourceScope.h"
#include "drawing/ReadableColor.h"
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
constexpr double InactiveContrast = 3;
constexpr int DaysInWeek = 7, WeeksInPanel = 6;

// A theme that leaves a colour open means another one.
COLORREF Choose(COLORREF clr, COLORREF defaultColor)
{
    return clr == NoColor ? defaultColor : clr;
}

void DrawFrame(CDC* dc, const CRect& rect, COLORREF clr)
{
    CBrush brush(clr);
    dc->FrameRect(rect, &brush);
}

}

// --- Birth and end

BOOL CZynCalendar::Create(DWORD style, const RECT& rect, CWnd* parent, UINT id)
{
    const CString runtimeClass = SystemInfo().RegisterWindowClass(u"ZynCalendar");
    // OnCreate reads this during the creation below, so it has to be set first.
    m_bPopup = (style & WS_POPUP) != 0;
    if (!m_bPopup)
        return CZynWnd::Create(runtimeClass, u"", style, rect, parent, id);
    // The popup is created without a parent and inherits no direction from one, so mirroring is
    // asked for explicitly.
    const DWORD mirrored = CZynCommonTools::IsWindowRTL(parent) ? WS_EX_LAYOUTRTL : 0;
    return CZynWnd::CreateEx(WS_EX_PALETTEWINDOW | mirrored, runtimeClass, u"", style | WS_BORDER, rect, nullptr, 0);
}

int CZynCalendar::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynWnd::OnCreate(createStruct) == -1)
        return -1;
    // Starts hidden and without size; UpdateTodayButton places and shows it.
    m_btnToday.Create(LoadTranslatedText(IDS_TODAY), WS_CHILD | WS_TABSTOP, CRect(0, 0, 0, 0), this, TodayButtonId);
    m_btnToday.useTheme = m_bVisualManagerStyle;

    BOOL neverBold = FALSE;
    if (HFONT font = m_bPopup && m_pHost ? m_pHost->GetCalendarFont(neverBold) : nullptr) {
        LOGFONT lf{};
        // Only a weight of exactly FW_BOLD is brought down to normal. The new font is a member
        // because m_hFont keeps just the handle, which must outlive this block.
        if (neverBold && ::GetObjectW(font, sizeof lf, &lf) && lf.lfWeight == FW_BOLD) {
            lf.lfWeight = FW_NORMAL;
            m_fontNormal.CreateFontIndirect(&lf);
            font = HFONT(m_fontNormal.GetSafeHandle());
        }
        SendMessage(WM_SETFONT, WPARAM(font), FALSE);
    }
    // A popup is done here: it neither looks for a dialog's font nor accepts drops.
    if (m_bPopup) {
        PopUp();
        return 0;
    }
    if (HFONT font = nullptr; CZynCommonTools::GetParentDialogFont(m_hWnd, font, TRUE))
        SendMessage(WM_SETFONT, WPARAM(font), FALSE);
    m_DropTarget.Register(this, this);
    return 0;
}

CSize CZynCalendar::GetIdealSize()
{
    // Measured on first use. The size is that of one panel plus the strip for today's button,
    // however many panels the window shows.
    if (m_sizePanel.cx == 0)
        RecalcLayout(FALSE);
    return {m_sizePanel.cx, m_sizePanel.cy + (m_bTodayButton ? m_nTodayHeight : 0)};
}

void CZynCalendar::PopUp()
{
    RecalcLayout(FALSE);
    CRect rect;
    GetWindowRect(rect);
    CRect clientRect;
    GetClientRect(clientRect);
    const CSize clientSize = GetIdealSize() + CSize(2 * Spacing, 2 * Spacing);
    // Adds what border and frame take up: a window 102 wide with a client area of 100 gets 2 more
    // than its contents need.
    const CSize size(clientSize.cx + rect.Width() - clientRect.Width(),
                     clientSize.cy + rect.Height() - clientRect.Height());
    // Hangs below the anchor with the right edges aligned. Without a host or an anchor the popup
    // keeps the corner it was created at.
    if (const CRect anchorRect = m_pHost ? m_pHost->GetCalendarAnchor() : CRect(0, 0, 0, 0); !anchorRect.IsRectNull())
        rect.SetRect(anchorRect.right - size.cx, anchorRect.bottom, anchorRect.right, anchorRect.bottom + size.cy);
    else
        rect.SetRect(rect.left, rect.top, rect.left + size.cx, rect.top + size.cy);
    const CRect screenRect = CZynCommonTools::GetMonitorRectFromPoint(rect.CenterPoint());
    // Pushes the popup back onto the monitor: on a screen from 0 to 1000, one from 900 to 1100
    // moves by -100. If it is larger than the screen, the left and top edges win.
    rect.OffsetRect(std::max(std::min(0, int(screenRect.right - rect.right)), int(screenRect.left - rect.left)),
                    std::max(std::min(0, int(screenRect.bottom - rect.bottom)), int(screenRect.top - rect.top)));

    // A shadow window of its own is made only if the system does not take the corner type.
    if (!SystemInfo().SetWindowCornerType(m_hWnd, SystemInfo().m_nMenuCornerType)) {
        m_pShadowWnd = std::make_unique<CZynDropShadowWnd>(this);
        m_pShadowWnd->m_nDepth = CZynCommonTools::ScaleByDpi(5, this);
        m_pShadowWnd->Create();
        m_pShadowWnd->SetAlpha(CZynDropShadowWnd::MenuAlpha);
    }
    // Shown only now, at its final place. The size change also runs OnSize, which lays out anew
    // and moves the shadow along.
    SetWindowPos(&wndTop, rect.left, rect.top, rect.Width(), rect.Height(), SWP_SHOWWINDOW);
    SetFocus();
}

void CZynCalendar::OnDestroy()
{
    // The month picker was given a pointer to this calendar, so it is closed before the calendar
    // goes.
    if (::IsWindow(m_hwndMonthPicker))
        ::SendMessageW(m_hwndMonthPicker, WM_CLOSE, 0, 0);
    StopArrow();
    if (m_pShadowWnd && m_pShadowWnd->m_hWnd)
        m_pShadowWnd->DestroyWindow();
    m_fontBold.DeleteObject();
    // The handle belongs to whoever set it, so it is forgotten and not deleted.
    m_hFont = nullptr;
    m_nHorzMargin = 0; // the next window may have another scale
    m_sizePanel = CSize(0, 0);
    CZynWnd::OnDestroy();
}

void CZynCalendar::PostNcDestroy()
{
    CZynWnd::PostNcDestroy();
    // A popup must therefore be made with new, and nobody may use it once its window is gone.
    if (m_bPopup)
        delete this;
}

void CZynCalendar::OnSize(UINT type, int cx, int cy)
{
    CZynWnd::OnSize(type, cx, cy);
    RecalcLayout();
    if (m_pShadowWnd && m_pShadowWnd->m_hWnd)
        m_pShadowWnd->Reposition();
}

void CZynCalendar::OnEnable(BOOL enable)
{
    CZynWnd::OnEnable(enable);
    // Lays out anew because today's button is enabled or disabled there, following the calendar.
    RecalcLayout();
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME); // the border shows it
}

// --- Fonts

CFont* CZynCalendar::GetCurrentFont(BOOL bold)
{
    CZynCommonTools::ValidateFont(m_hFont);
    if (!m_hFont)
        return bold ? CZynCommonTools::GetBoldFont(this) : CZynCommonTools::GetRegularFont(this);
    // The bold form is kept in m_fontBold until OnSetFont or OnDestroy deletes it.
    return bold ? GetBoldForm(m_hFont, m_fontBold) : CFont::FromHandle(m_hFont);
}

LRESULT CZynCalendar::OnSetFont(WPARAM wParam, LPARAM lParam)
{
    m_hFont = HFONT(wParam);
    // The bold form and the margins came from the old font. The zero makes RecalcLayout set the
    // margins again.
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
    // A third of the font's measures: a widest character of 20 gives 6, a height of 16 gives 5.
    // The minimum of 1 matters, since a horizontal margin of 0 would count as not measured.
    m_nHorzMargin = std::max(int(tm.tmMaxCharWidth) / 3, 1);
    m_nVertMargin = std::max(int(tm.tmHeight) / 3, 1);
}

// --- Layout

void CZynCalendar::UpdateTodayButton(CDC& dc, int horzMargin, int vertMargin)
{
    CRect clientRect;
    GetClientRect(clientRect);
    // The months get the whole client area first; the strip for the button comes off below only if
    // the button exists and is wanted.
    m_rectMonths = clientRect;
    m_nTodayHeight = 0;
    if (!m_btnToday.m_hWnd)
        return;
    if (!m_bTodayButton) {
        m_btnToday.ShowWindow(SW_HIDE);
        m_btnToday.EnableWindow(FALSE);
        return;
    }
    const auto scale = [this](int n) { return CZynCommonTools::ScaleByDpi(n, this); };
    CString text;
    m_btnToday.GetWindowText(text);
    const CSize textSize = dc.GetTextExtent(text);
    // Unscaled, text 15 high gives a button of 23 and a strip of 31, which leaves 4 above the
    // button and 4 below.
    const CSize size(2 * horzMargin + textSize.cx + scale(8), scale(8) + textSize.cy);
    m_nTodayHeight = size.cy + scale(8);
    m_rectMonths.bottom -= m_nTodayHeight;
    m_btnToday.SendMessage(WM_SETFONT, WPARAM(GetCurrentFont(FALSE)->GetSafeHandle()));
    m_btnToday.SetWindowPos(&wndTop, (clientRect.Width() - size.cx) / 2, clientRect.bottom - size.cy - scale(4),
                            size.cx, size.cy, SWP_SHOWWINDOW | SWP_NOACTIVATE);
    const int today = DayOf(COleDateTime::GetCurrentTime());
    // Today may lie outside the allowed days, and then the button could lead nowhere.
    m_btnToday.EnableWindow(IsWindowEnabled() && today >= m_nMinDay && today <= m_nMaxDay);
}

void CZynCalendar::RecalcLayout(BOOL redraw)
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

    CSize digitSize;
    // Digits may differ in width, so the widest decides and every day of two digits fits.
    for (WCHAR c = u'0'; c <= u'9'; ++c) {
        const CSize size = dc.GetTextExtent(&c, 1);
        digitSize = CSize(std::max(digitSize.cx, size.cx), std::max(digitSize.cy, size.cy));
    }
    m_nExtraWidth = 2 * digitSize.cx + 2;
    m_sizeCell = CSize(m_nHorzMargin + 2 * digitSize.cx, m_nVertMargin + digitSize.cy);
    {
        CZynCalendarLocaleScope names(m_bKeepRunTimeLocale);
        for (int i = 0; i < DaysInWeek; ++i) {
            m_strDayNames[i] = GetDayName(i);
            // Day names widen the cells only if they are longer than two letters or in a popup;
            // otherwise two digits set the width.
            if (m_nDayNameLetters > 2 || m_bPopup)
                m_sizeCell.cx = std::max(m_sizeCell.cx,
                                         CZynCommonTools::ScaleByDpi(4, this) + dc.GetTextExtent(m_strDayNames[i]).cx);
        }
    }
    {
        CZynFontSelector small(dc, CZynCommonTools::GetSmallFont(this));
        m_nWeekWidth = digitSize.cx + dc.GetTextExtent(u"99", 2).cx;
    }

    CRect clientRect;
    GetClientRect(clientRect);
    // A stretched calendar shows one month whose cells grow to at most one and a half times their
    // size. With a cell 20 wide, room for 256 allows 36 and the limit gives 30; room for 156 gives
    // 22. The height is shared by eight rows: caption, day names and six weeks.
    if (m_bStretch) {
        const int room = clientRect.Width() - 2 * Spacing - m_nExtraWidth - m_nWeekWidth;
        m_sizeCell.cx = std::max(std::min(int(m_sizeCell.cx) * 3 / 2, room / DaysInWeek), 1);
        m_sizeCell.cy = std::max(std::min(int(m_sizeCell.cy) * 3 / 2, (m_rectMonths.Height() - 2 * Spacing) / 8), 1);
    }
    // Always counts six weeks, so the panel keeps its height from month to month.
    m_sizePanel = CSize(DaysInWeek * m_sizeCell.cx + m_nExtraWidth + m_nWeekWidth,
                        3 * m_nVertMargin + (WeeksInPanel + 2) * m_sizeCell.cy);
    // As many whole panels as fit, but at least one even if it is cut off: 500 wide with panels of
    // 180 makes two columns.
    m_nColumns = m_bStretch ? 1 : std::max(clientRect.Width() / int(m_sizePanel.cx), 1);
    m_nPanels = m_nColumns * (m_bStretch ? 1 : std::max(m_rectMonths.Height() / int(m_sizePanel.cy), 1));

    CRect panelRect;
    // GetMonthRect uses the columns, panels and panel size, so these must be settled before the
    // arrows are placed.
    GetMonthRect(0, panelRect);
    const int caption = m_nVertMargin + m_sizeCell.cy;
    m_rectArrows[PreviousArrow] = CRect(panelRect.TopLeft(), CSize(m_sizeCell.cx, caption));
    m_rectArrows[NextArrow] = m_rectArrows[PreviousArrow];
    // The second arrow stands at the right end of the top row of panels, not of the first month.
    m_rectArrows[NextArrow].OffsetRect(m_nColumns * m_sizePanel.cx - m_sizeCell.cx, 0);
    // Told after all sizes are known and before the repaint.
    if (m_pPartner)
        m_pPartner->OnCalendarLaidOut();
    if (redraw)
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
}

BOOL CZynCalendar::GetMonthRect(int panel, CRect& rect) const
{
    rect.SetRectEmpty();
    // A month past the last allowed one gives FALSE and an empty rectangle, so its panel stays
    // blank.
    if (panel < 0 || panel >= m_nPanels || m_nFirstMonth + panel > GetMaxMonth())
        return FALSE;
    CRect clientRect;
    GetClientRect(clientRect);
    // The columns are centred: two of 180 in 500 leave 70 at the left. Panel 3 is then in the
    // second column of the second row, at 250.
    const CPoint point(std::max((clientRect.Width() - m_nColumns * int(m_sizePanel.cx)) / 2, 0) +
                           m_sizePanel.cx * (panel % m_nColumns),
                       m_sizePanel.cy * (panel / m_nColumns));
    rect = CRect(point, m_sizePanel);
    return TRUE;
}

CRect CZynCalendar::GetDayRect(const CRect& panelRect, int cell) const
{
    // Cell 9 is column 2 of row 1. Above the first row are the caption and the day names, each
    // with a margin.
    const CPoint point(panelRect.left + m_nWeekWidth + cell % DaysInWeek * m_sizeCell.cx,
                       panelRect.top + 2 * (m_nVertMargin + m_sizeCell.cy) + cell / DaysInWeek * m_sizeCell.cy);
    return CRect(point, m_sizeCell);
}

int CZynCalendar::GetFirstColumn(int month) const
{
    const int first = FirstDayOf(month);
    // The number of cells before the 1st: a month that starts on a Wednesday, in weeks from
    // Monday, gives 2.
    return first - StartOfWeek(first);
}

// Days of neighbouring months stand only before the first month and after the last.
CZynCalendar::DayHit CZynCalendar::GetCell(int panel, int cell) const
{
    const int month = m_nFirstMonth + panel;
    // With 2 cells before the 1st, cell 0 is two days before it and cell 2 is the 1st itself.
    const int day = FirstDayOf(month) + cell - GetFirstColumn(month);
    DayHit hit;
    hit.side = day < FirstDayOf(month) ? PreviousMonth : day > LastDayOf(month) ? NextMonth : OwnMonth;
    // A cell that is not shown still tells its side, but its nDay stays 0, which is what the
    // callers test.
    if ((hit.side == PreviousMonth && panel != 0) || (hit.side == NextMonth && panel != m_nPanels - 1) ||
        day < m_nMinDay || day > m_nMaxDay)
        return hit;
    CRect panelRect;
    if (GetMonthRect(panel, panelRect)) {
        hit.nDay = day;
        hit.rect = GetDayRect(panelRect, cell);
    }
    return hit;
}

CRect CZynCalendar::GetDateRect(const COleDateTime& date) const
{
    const int day = DayOf(date);
    const int month = day ? MonthOf(day) : 0;
    if (!m_hWnd || !IsShown(month))
        return CRect(0, 0, 0, 0);
    // The way back from GetCell: the 15th with 2 cells before the 1st is cell 16. A date is always
    // sought in its own month's panel, even if a neighbour shows it too.
    return GetCell(month - m_nFirstMonth, day - FirstDayOf(month) + GetFirstColumn(month)).rect;
}

void CZynCalendar::RedrawDate(int day)
{
    CRect rect = GetDateRect(ToDate(day));
    if (rect.IsRectEmpty())
        return;
    rect.InflateRect(3, 3);
    InvalidateRect(rect);
}

// --- Painting

// The button for today asks for what is under its corners.
BOOL CZynCalendar::OnEraseBkgnd(CDC* dc)
{
    CRect client;
    GetClientRect(client);
    dc->FillSolidRect(client, GetColors().clrBackground);
    return TRUE;
}

void CZynCalendar::OnPaint()
{
    CZynPaintDC paintDC(this);
    CZynMemoryDC memoryDC(paintDC, this);
    OnDraw(&memoryDC.GetDC());
    // Another day is today then.
    const COleDateTime now = COleDateTime::GetCurrentTime();
    // At 22:30 this gives 90 minutes. Seconds are left out, so the timer fires up to a minute
    // after midnight and not before it; each paint sets it anew.
    const int minutes = 24 * 60 - now.GetHour() * 60 - now.GetMinute();
    SetTimer(MidnightTimer, UINT(minutes) * 60000, nullptr);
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
    // Without custom colours the theme is asked on each call, so a change of theme shows at the
    // next paint.
    if (!m_bCustomColors) {
        m_Colors = {};
        CZynVisualManager& theme = *CZynVisualManager::GetInstance();
        // The qualified call in the other branch takes the base manager's own colours, even if the
        // current theme overrides them.
        if (m_bVisualManagerStyle)
            theme.GetCalendarColors(this, m_Colors);
        else
            theme.CZynVisualManager::GetCalendarColors(this, m_Colors);
    }
    const CZynSystemInfo& system = SystemInfo();
    CZynCalendarColors colors = m_Colors;
    // The order counts: the caption's text falls back on the text colour, and the selected text is
    // made readable against the selection colour chosen just before it.
    colors.clrText = Choose(colors.clrText, system.m_clrWindowText);
    colors.clrCaptionText = Choose(colors.clrCaptionText, colors.clrText);
    colors.clrSelected = Choose(colors.clrSelected, system.m_clrHilite);
    colors.clrSelectedText = ReadableColor(Choose(colors.clrSelectedText, system.m_clrTextHilite), colors.clrSelected);
    colors.clrTodayBorder = Choose(colors.clrTodayBorder, system.m_clrHilite);
    colors.clrBackground = Choose(colors.clrBackground, system.m_clrWindow);
    colors.clrInactiveText = Choose(colors.clrInactiveText, system.m_clrGrayText);
    // A disabled calendar keeps its grey as it is and is not raised to the contrast.
    if (IsWindowEnabled()) // the names of the days, too
        colors.clrInactiveText = ReadableColor(colors.clrInactiveText, colors.clrBackground, InactiveContrast);
    colors.clrSeparator = Choose(colors.clrSeparator, system.m_clrBtnShadow);
    return colors;
}

void CZynCalendar::OnDraw(CDC* dc)
{
    if (m_sizePanel.cx == 0) // a dialog's control that is ours now
        RecalcLayout(FALSE);
    const CZynCalendarColors colors = GetColors();
    CRect clientRect;
    GetClientRect(clientRect);
    dc->FillSolidRect(clientRect, colors.clrBackground);
    CZynFontSelector font(*dc, GetCurrentFont(FALSE), colors.clrText);
    {
        CZynCalendarLocaleScope names(m_bKeepRunTimeLocale);
        for (int i = 0; i < m_nPanels; ++i)
            if (CRect rect; GetMonthRect(i, rect) && dc->RectVisible(rect))
                DrawMonth(dc, rect, i);
    }
    if (const CRect focusRect = GetDateRect(ToDate(m_nFocusDay)); !focusRect.IsRectEmpty() && ::GetFocus() == m_hWnd) {
        // DrawFocusRect works by inverting and depends on the text and background colours, so
        // black and white are set for it.
        CZynTextColorSelector inverting(*dc, RGB(0, 0, 0), RGB(255, 255, 255));
        dc->DrawFocusRect(focusRect);
    }
    if (CRect rect = GetDateRect(ToDate(m_nDropDay)); m_nDropDay && !rect.IsRectEmpty()) {
        CBrush frame(colors.clrText);
        // Two frames of one pixel, one inside the other.
        for (int width = 0; width < 2; ++width, rect.DeflateRect(1, 1))
            dc->FrameRect(rect, &frame);
    }
    CZynVisualManager& theme = *CZynVisualManager::GetInstance();
    // Indexed by Arrow, so the order must match its values.
    const int glyphs[] = {theme.GetCollapseArrowGlyph(), theme.GetExpandArrowGlyph()};
    const int variant = IsWindowEnabled() ? CZynGlyphImages::VariantForBackground(colors.clrCaptionText, TRUE)
                        : SystemInfo().IsHighContrastMode() ? CZynGlyphImages::Gray
                                                            : CZynGlyphImages::LightGray;
    for (Arrow arrow : {PreviousArrow, NextArrow})
        CZynGlyphImages::DrawCentered(dc, glyphs[arrow], m_rectArrows[arrow], variant);
}

void CZynCalendar::DrawMonth(CDC* dc, CRect rect, int panel)
{
    const CZynCalendarColors colors = GetColors();
    const COleDateTime dateFirst = ToDate(FirstDayOf(m_nFirstMonth + panel));
    const int caption = m_nVertMargin + m_sizeCell.cy;

    CRect captionRect(rect.left + 1, rect.top + 1, rect.right - 1, rect.top + caption);
    if (m_bStretch) {
        // When stretched, the caption runs across the whole client area and not just the panel.
        GetClientRect(captionRect);
        captionRect.SetRect(captionRect.left + Spacing, rect.top + Spacing, captionRect.right - Spacing,
                            rect.top + caption);
    }
    if (colors.clrCaption != NoColor) {
        if (m_bGradientCaptions) {
            const COLORREF clr = colors.clrCaption;
            // Light means that all three parts reach 193. Such a colour is paired with a darker
            // shade and any other with a lighter one, and the lighter of the two always comes
            // second.
            const BOOL light = GetRValue(clr) >= 193 && GetGValue(clr) >= 193 && GetBValue(clr) >= 193;
            const COLORREF otherColor = CZynGdiPainter::ScaleColorPercent(clr, light ? 80 : 120);
            CZynGdiPainter(*dc).FillGradient(captionRect, light ? otherColor : clr, light ? clr : otherColor);
        } else {
            dc->FillSolidRect(captionRect, colors.clrCaption);
        }
        // FillSolidRect leaves its colour behind as the background colour, which would show as a
        // box behind the text. The later calls with TRANSPARENT are there for the same reason.
        dc->SetBkMode(TRANSPARENT);
    }
    dc->SetTextColor(colors.clrCaptionText);
    CString year;
    year.Format(u" %04d", dateFirst.GetYear());
    dc->DrawText(dateFirst.Format(u"%B") + year, captionRect, DT_CENTER | DT_VCENTER | DT_SINGLELINE);

    // The names of the days, over a line.
    const CRect firstRect = GetDayRect(rect, 0);
    const int line = firstRect.top - m_nVertMargin - 1;
    const int right = firstRect.left + DaysInWeek * m_sizeCell.cx + 2;
    dc->SetTextColor(colors.clrInactiveText);
    const UINT align = m_bStretch || m_nDayNameLetters >= 2 ? DT_CENTER : DT_RIGHT;
    for (int i = 0; i < DaysInWeek; ++i) {
        CRect nameRect(CPoint(firstRect.left + i * m_sizeCell.cx, rect.top + caption), m_sizeCell);
        dc->DrawText(m_strDayNames[i], nameRect, align | DT_VCENTER | DT_SINGLELINE);
    }
    dc->FillSolidRect(firstRect.left, line, right - firstRect.left, 1, colors.clrSeparator);
    dc->SetBkMode(TRANSPARENT);

    DrawDays(dc, rect, panel, colors);

    // Drops rows at the end that show no day. 30 days after 2 empty cells reach cell 31 and need
    // five rows; the last panel may keep six, as it shows days of the next month.
    int rows = WeeksInPanel;
    while (rows > 0 && !GetCell(panel, (rows - 1) * DaysInWeek).nDay && !GetCell(panel, rows * DaysInWeek - 1).nDay)
        --rows;
    if (m_bWeekNumbers)
        DrawWeekNumbers(dc, rect, panel, rows, colors);
    if (m_bTodayButton && (m_bStretch || m_bPopup))
        dc->FillSolidRect(firstRect.left, firstRect.top + WeeksInPanel * m_sizeCell.cy, right - firstRect.left, 1,
                          colors.clrSeparator);
    dc->SetBkMode(TRANSPARENT);
}

BOOL CZynCalendar::IsDrawnSelected(int day) const
{
    const BOOL selected = IsSelected(day);
    // During a drag the range is shown as the release would leave it: days in it appear selected,
    // except that with Ctrl held an already selected one appears cleared.
    if (!m_nDragAnchor)
        return selected;
    int from = 0, to = 0;
    GetDragRange(from, to);
    if (day < from || day > to)
        return selected;
    return !(selected && m_bMultiple && ::GetAsyncKeyState(VK_CONTROL) < 0);
}

void CZynCalendar::DrawDays(CDC* dc, const CRect& rect, int panel, const CZynCalendarColors& colors)
{
    const int today = DayOf(COleDateTime::GetCurrentTime());
    for (int i = 0; i < DaysInWeek * WeeksInPanel; ++i) {
        const DayHit cell = GetCell(panel, i);
        if (!cell.nDay || !dc->RectVisible(cell.rect))
            continue;
        const COleDateTime date = ToDate(cell.nDay);
        const BOOL own = cell.side == OwnMonth;
        // Only days of the panel's own month take a colour of their own, the selection, bold type
        // or today's frame. Neighbouring days stay in the inactive colour even if selected.
        COLORREF textColor = own ? Choose(GetDateColor(date), colors.clrText) : colors.clrInactiveText;
        if (own && IsDrawnSelected(cell.nDay)) {
            dc->FillSolidRect(cell.rect, colors.clrSelected);
            textColor = colors.clrSelectedText;
        }
        CZynFontSelector font(*dc, GetCurrentFont(own && IsDateMarked(date)), textColor);
        CString day;
        day.Format(u"%d", date.GetDay());
        CRect textRect = cell.rect;
        if (!m_bStretch)
            textRect.OffsetRect(-1, 0);
        textRect.DeflateRect(m_nHorzMargin / 2, 0);
        dc->DrawText(day, textRect, (m_bStretch ? DT_CENTER : DT_RIGHT) | DT_VCENTER | DT_SINGLELINE | DT_NOCLIP);
        // Drawn last, so the frame stays visible on a selected day.
        if (own && cell.nDay == today)
            DrawFrame(dc, cell.rect, colors.clrTodayBorder);
    }
}

void CZynCalendar::DrawWeekNumbers(CDC* dc, const CRect& rect, int panel, int rows, const CZynCalendarColors& colors)
{
    CZynFontSelector font(*dc, CZynCommonTools::GetSmallFont(this), colors.clrInactiveText);
    // Months are counted through the years from 0: 24011 leaves 11 and so means 12, December.
    const int monthOfYear = (m_nFirstMonth + panel) % 12 + 1;
    // 0 means that no row has a number yet. The first row with a day looks its number up; from
    // February to November the following rows count on from it, as in 9, 10, 11.
    int week = 0;
    for (int row = 0; row < rows; ++row) {
        int day = 0;
        // The first row may begin with empty cells, so the first day shown in it stands for the
        // week.
        for (int i = 0; i < DaysInWeek && !day; ++i)
            day = GetCell(panel, row * DaysInWeek + i).nDay;
        if (!day)
            continue;
        // Numbers begin anew only around the turn of the year.
        week = week && monthOfYear != 1 && monthOfYear != 12
                   ? week + 1
                   : CZynCommonTools::GetWeekNumber(ToDate(day), m_nFirstDayOfWeek, m_nFirstWeekOfYear);
        CString weekText;
        weekText.Format(u"%d", week);
        const CRect firstRect = GetDayRect(rect, row * DaysInWeek);
        CRect textRect(rect.left, firstRect.top, firstRect.left - (m_bStretch ? 0 : 4), firstRect.bottom);
        dc->DrawText(weekText, textRect, (m_bStretch ? DT_CENTER : DT_RIGHT) | DT_VCENTER | DT_SINGLELINE | DT_NOCLIP);
        if (!m_bStretch) {
            // In the first row the line reaches further up, to meet the line under the day names.
            const int top = row ? firstRect.top : firstRect.top - m_nVertMargin - 1;
            dc->FillSolidRect(firstRect.left - 1, top, 1, firstRect.bottom - top, colors.clrSeparator);
            dc->SetBkMode(TRANSPARENT);
        }
    }
}

// --- Border

void CZynCalendar::OnNcCalcSize(BOOL calcValidRects, NCCALCSIZE_PARAMS* lpncsp)
{
    CZynWnd::OnNcCalcSize(calcValidRects, lpncsp);
    // Takes one pixel more on each side than the base class left, as room for the border that
    // OnNcPaint draws. A client edge brings its own.
    if ((GetStyle() & WS_BORDER) && !(GetExStyle() & WS_EX_CLIENTEDGE))
        ::InflateRect(&lpncsp->rgrc[0], -1, -1);
}

void CZynCalendar::OnNcPaint()
{
    if (!(GetStyle() & WS_BORDER))
        return;
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    if (m_bVisualManagerStyle)
        theme->DrawControlNcBorder(this);
    else
        theme->DrawThemedControlNcBorder(this);
}

LRESULT CZynCalendar::OnPrint(WPARAM wParam, LPARAM lParam)
{
    if ((lParam & PRF_NONCLIENT) && (GetStyle() & WS_BORDER)) {
        CRect rect;
        GetWindowRect(rect);
        // The device context for printing starts at the window's corner, so the screen position is
        // taken out.
        rect.OffsetRect(-rect.TopLeft());
        CZynVisualManager* theme = CZynVisualManager::GetInstance();
        CDC* dc = CDC::FromHandle(HDC(wParam));
        if (m_bVisualManagerStyle)
            theme->DrawControlBorder(dc, rect, this, FALSE);
        else
            theme->DrawThemedControlBorder(dc, rect, this, FALSE);
    }
    // Runs after the border, so the default handling still prints the rest.
    return Default();
}

LRESULT CZynCalendar::OnGetBorderColor(WPARAM, LPARAM)
{
    // The answer is not a colour but 1 or 0, for whether either high contrast mode is on.
    return SystemInfo().m_bHighContrast || SystemInfo().m_bHighContrastLight;
}
