// Colours: the grid's own theme, else the visual manager's.

#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "drawing/NoColor.h"
#include "grid/ZynGridColumnChooser.h"
#include "grid/ZynGridCtrl.h"
#include "grid/ZynGridFindDialog.h"
#include "theme/ZynVisualManager.h"

// Stands for "not set" in the theme's colours: where it is found, the code takes the visual
// manager's or the system's colour, or creates no brush at all.
static constexpr COLORREF None = NoColor;

// --- Brushes and pens

void CZynGridCtrl::ReleaseColors()
{
    // CreateSolidBrush and CreatePen need an object without a handle, so each one is deleted here
    // before InitColors makes it anew.
    for (CGdiObject* object :
         std::initializer_list<CGdiObject*>{&m_brBackground, &m_brLeftOffset, &m_brSelection, &m_penHorzLine,
                                            &m_penVertLine, &m_penTreeLine, &m_penDropLine})
        if (object->GetSafeHandle())
            object->DeleteObject();
}

void CZynGridCtrl::InitColors()
{
    // The brushes and pens are made from m_colors as it stands, so a changed colour has to be
    // stored there before this runs.
    ReleaseColors();
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    const CZynSystemInfo& info = SystemInfo();
    // While the theme is asked, with this grid as its argument, the member holds None and no
    // longer the colour of the former theme.
    m_clrEvenRow = None;
    m_clrEvenRow = theme->GetGridEvenRowColor(this);
    // A colour that isn't set leaves its brush without a handle, so whoever paints with one of
    // these brushes has to check for that.
    const auto create = [](CBrush& brush, COLORREF color) {
        if (color != None)
            brush.CreateSolidBrush(color);
    };
    create(m_brBackground, m_colors.m_clrBackground);
    create(m_brLeftOffset, m_colors.m_GroupColors.m_clrBack);
    create(m_brSelection, m_colors.m_SelColors.m_clrBack);
    // Fetched before the pens are made, since both the horizontal and the vertical one fall back
    // on it. The tree line has a fallback of its own.
    m_clrGridLine = theme->GetGridLineColor(this);
    const auto line = [&](COLORREF color) { return color == None ? m_clrGridLine : color; };
    m_penHorzLine.CreatePen(PS_SOLID, 1, line(m_colors.m_clrHorzLine));
    m_penVertLine.CreatePen(PS_SOLID, 1, line(m_colors.m_clrVertLine));
    m_penTreeLine.CreatePen(
        PS_SOLID, 1, m_colors.m_clrTreeLine == None ? theme->GetGridTreeLineColor(this) : m_colors.m_clrTreeLine);
    m_penDropLine.CreatePen(PS_SOLID, 1, info.m_clrBtnDkShadow);
}

// --- Themes

void CZynGridCtrl::SetColorTheme(const CZynGridColors& colors, BOOL redraw, BOOL)
{
    m_colors = colors;
    // Whatever the given colours say about a flat header is replaced: it depends on the theme, and
    // only while the grid follows the visual manager's style.
    m_colors.m_bFlatHeader = m_bVisualManagerStyle && Theme().IsGridHeaderFlat();
    InitColors();
    for (CZynScrollBar* bar : {&m_wndVertBar, &m_wndHorzBar}) {
        if (m_colors.m_ScrollBarColors.clrTrack != None) {
            bar->m_nDrawMode = CZynScrollBar::OwnColors;
            bar->m_Colors = m_colors.m_ScrollBarColors;
            bar->UpdateCustomColors();
        } else {
            // Takes back OwnColors when an earlier theme coloured the bars and this one doesn't.
            bar->m_nDrawMode = m_nScrollBarDraw;
        }
        if (bar->GetSafeHwnd())
            bar->Invalidate();
    }
    UpdateFilterBarColors();
    UpdateCurrentItemLook();
    UpdateColumnChooser();
    OnColorThemeChanged();
    if (redraw && m_hWnd)
        RedrawWindow();
}

void CZynGridCtrl::SetVisualManagerColorTheme(BOOL use, BOOL redraw, BOOL follow, BOOL scrollBars)
{
    CZynGridColors colors;
    // SetColorTheme reads this flag for the header and m_nScrollBarDraw for the bars, so both are
    // set before it is called. When use is FALSE, the colours stay as their constructor left them,
    // and m_bFollowVisualManager keeps its value.
    m_bVisualManagerStyle = use;
    if (use) {
        Theme().GetGridColors(this, colors);
        m_bFollowVisualManager = follow;
    }
    if (scrollBars)
        m_nScrollBarDraw = use ? CZynScrollBar::ThemeDraw : CZynScrollBar::SystemDraw;
    if (m_bFilter)
        LoadFilterButtonImages(); // in the colour of the header's texts
    SetColorTheme(colors, redraw);
}

void CZynGridCtrl::OnColorThemeChanged()
{
    // In virtual mode the loop ends before its first step, and no cell is told.
    for (int place = 0; !m_virtual.on && place < m_rows.GetCount(); ++place)
        for (CZynGridItem* item : m_rows.GetAt(place)->m_items)
            item->OnColorThemeChanged();
}

void CZynGridCtrl::UpdateCurrentItemLook()
{
    CZynGridItem* item = GetCurSelItem();
    CWnd* edit = item && item->IsEditing() ? item->GetInPlaceWnd() : nullptr;
    if (!edit || !edit->GetSafeHwnd())
        return;
    // The editor is a window of its own, which the grid's own redrawing doesn't reach with
    // certainty. It is told of the change and then painted at once, frame included.
    edit->SendMessage(ZYLM_CHANGEVISUALMANAGER);
    edit->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_FRAME | RDW_UPDATENOW);
}

void CZynGridCtrl::UpdateFindDialogLook()
{
    if (m_pFindDialog)
        m_pFindDialog->Redraw();
}

void CZynGridCtrl::EnableAutoHideScrollBars(BOOL enable)
{
    m_wndVertBar.GetImpl().SetAutoHide(enable);
    m_wndHorzBar.GetImpl().SetAutoHide(enable);
}

// --- Single colours

COLORREF CZynGridCtrl::GetBackgroundColor()
{
    return m_bVisualManagerStyle ? Theme().GetWindowBackColor() : SystemInfo().m_clrWindow;
}

COLORREF CZynGridCtrl::GetTextColor() const
{
    return m_colors.m_clrText == None ? SystemInfo().m_clrWindowText : m_colors.m_clrText;
}

COLORREF CZynGridCtrl::SetTextColor(COLORREF color, BOOL redraw)
{
    // The stored value is returned, which may be None, whereas GetTextColor would give the
    // system's colour for it. No brush or pen depends on the text colour, so InitColors isn't
    // needed here.
    const COLORREF previous = std::exchange(m_colors.m_clrText, color);
    if (previous == color)
        return previous;
    OnColorThemeChanged();
    if (redraw && m_hWnd)
        RedrawWindow();
    return previous;
}

COLORREF CZynGridCtrl::GetGroupTextColor(BOOL selected)
{
    // The inactive colours count only while the grid lacks the focus and only if they have a text
    // colour. Otherwise a selected group row looks the same with and without the focus.
    const CZynGridColorData& selectedColors = !m_bFocused && m_colors.m_InactiveGroupSelColors.m_clrText != None
                                                  ? m_colors.m_InactiveGroupSelColors
                                                  : m_colors.m_GroupSelColors;
    const COLORREF color = selected ? selectedColors.m_clrText : m_colors.m_GroupColors.m_clrText;
    return color == None ? Theme().GetGridGroupRowTextColor(this, selected) : color;
}

COLORREF CZynGridCtrl::GetRowHeaderTextColor()
{
    const COLORREF color = m_bRowHeader ? m_colors.m_HeaderSelColors.m_clrText : m_colors.m_GroupColors.m_clrText;
    return color == None ? GetTextColor() : color;
}

COLORREF CZynGridCtrl::GetLineColor() const
{
    // An unset colour is reported as 0xFF000000, and SetLineColor turns that value back into None.
    // So what SetLineColor returns can be passed to it later to restore the former state.
    return m_colors.m_clrTreeLine == None ? 0xFF000000 : m_colors.m_clrTreeLine;
}

COLORREF CZynGridCtrl::SetLineColor(COLORREF color, BOOL redraw)
{
    const COLORREF previous = GetLineColor();
    if (previous == color)
        return previous;
    m_colors.m_clrTreeLine = color == 0xFF000000 ? None : color;
    // The pen of the tree lines is made from this colour and has to be made again.
    InitColors();
    OnColorThemeChanged();
    if (redraw && m_hWnd)
        RedrawWindow();
    return previous;
}
