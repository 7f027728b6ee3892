// Check boxes and switches, borders, edit and spin buttons, the app bar, desktop alerts, tooltips, scroll bars, push
// buttons, sliders, tab controls, and the metrics of menus.

#include "bars/ZynCaptionButton.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "controls/ZynButton.h"
#include "controls/ZynEdit.h"
#include "controls/ZynGroup.h"
#include "controls/ZynSliderCtrl.h"
#include "controls/ZynStatic.h"
#include "controls/ZynTabCtrl.h"
#include "controls/ZynToolTipCtrl.h"
#include "core/ZynValueScope.h"
#include "drawing/ReadableColor.h"
#include "frames/ZynPopupWindow.h"
#include "graphics/ZynBrush.h"
#include "theme/ControlColors.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManager.h"

using namespace theme;

namespace
{

void Raised(CDC* dc, CRect rect)
{
    Frame(dc, rect, SystemInfo().m_clrBarHilite, SystemInfo().m_clrBarShadow);
}

// Raised with its two colours swapped; that swap alone makes the area look pressed in.
void Sunken(CDC* dc, CRect rect)
{
    Frame(dc, rect, SystemInfo().m_clrBarShadow, SystemInfo().m_clrBarHilite);
}

// The four strips of a border with these widths.
template <class FillStrip>
void ForEachSide(const CRect& rect, const CRect& widths, FillStrip fill)
{
    // Left and right strips take the full height and top and bottom the full width, so corners are
    // filled twice. For a rect of 0,0,100,50 with widths of 4 the left strip is 0,0,4,50 and the
    // top one 0,0,100,4. A width of 0 or less leaves its side out. The flag tells the callback
    // whether the strip is vertical.
    if (widths.left > 0)
        fill(CRect(rect.left, rect.top, rect.left + widths.left, rect.bottom), true);
    if (widths.top > 0)
        fill(CRect(rect.left, rect.top, rect.right, rect.top + widths.top), false);
    if (widths.right > 0)
        fill(CRect(rect.right - widths.right, rect.top, rect.right, rect.bottom), true);
    if (widths.bottom > 0)
        fill(CRect(rect.left, rect.bottom - widths.bottom, rect.right, rect.bottom), false);
}

// GetWindowRect gives screen coordinates, but a CWindowDC has its origin at the window's own top
// left corner. Moving the rect to 0,0 makes the two fit.
CRect WindowRectAtOrigin(CWnd* window)
{
    CRect rect;
    window->GetWindowRect(rect);
    rect.OffsetRect(-rect.TopLeft());
    return rect;
}

}

// Check boxes, radio buttons, switches, badges

CSize CZynVisualManager::GetCheckBoxSize()
{
    // Tries three sources in turn: a fixed size in high contrast, the size from the visual style,
    // and last the menu check mark of the system.
    UINT dpi = CZynCommonTools::GetDpiForWindow(CZynCommonTools::GetDpiContextWnd());
    if (SystemInfo().IsHighContrastMode()) {
        // 13 pixels at 96 dpi, scaled with rounding: 120 dpi gives 16 (16.25) and 144 dpi gives 20
        // (19.5).
        int side = ::MulDiv(13, int(dpi), 96);
        return CSize(side, side);
    }
    CSize size(0, 0);
    HTHEME theme = GetHandlesForWindow(nullptr)->m_hThemeButton;
    if (theme && m_pfGetThemePartSize)
        m_pfGetThemePartSize(theme, nullptr, 3, 1, nullptr, 1, &size);
    // Still 0,0 when there was no theme, no function to ask or the call set nothing, so this one
    // test covers all three failures.
    if (size != CSize(0, 0))
        return size;
    return CSize(CZynCommonTools::GetSystemMetricsForDpi(SM_CXMENUCHECK, dpi) + 1,
                 CZynCommonTools::GetSystemMetricsForDpi(SM_CYMENUCHECK, dpi) + 1);
}

// Scales the glyph with the box but never below its natural size. With a usual box of 13, a box 26
// wide doubles the glyph; a box 10 wide keeps the natural size, and the cap then holds the glyph
// to 8 so that a pixel stays free at each side.
CSize CZynVisualManager::GetCheckMarkSize(const CRect& box)
{
    const CSize glyph = CZynGlyphImages::GetSize();
    // The floor of 1 keeps the division below from a zero divisor. The height of the glyph is
    // scaled by the same ratio as its width, which keeps its shape even in a box that is not
    // square.
    const int usual = std::max(int(GetCheckBoxSize().cx), 1), side = std::max(box.Width(), usual);
    return CSize(std::min(box.Width() - 2, ::MulDiv(glyph.cx, side, usual)),
                 std::min(box.Height() - 2, ::MulDiv(glyph.cy, side, usual)));
}

void CZynVisualManager::DrawControlCheckBox(CDC* dc, CRect rect, BOOL checked, BOOL hot, BOOL pressed, BOOL enabled)
{
    DrawCheckBox(dc, rect, checked ? 1 : 0, hot, pressed, enabled);
}

int CZynVisualManager::DrawCheckBox(CDC* dc, CRect rect, int state, BOOL hot, BOOL pressed, BOOL enabled)
{
    // The flag is set for the length of the call, so the themed drawing below runs with it on.
    // Note that the themed method takes hot before state and enabled before pressed, unlike this
    // one.
    CZynValueScope<BOOL> own(m_bOwnDrawnChecks, TRUE);
    return DrawThemedCheckBox(dc, rect, hot, state, enabled, pressed);
}

int CZynVisualManager::DrawZoomedRadioButton(CDC* dc, CRect rect, BOOL hot, BOOL checked, BOOL enabled, BOOL pressed)
{
    // Works as in DrawCheckBox: the flag must be on before the themed drawing starts.
    CZynValueScope<BOOL> own(m_bOwnDrawnChecks, TRUE);
    return DrawThemedRadioButton(dc, rect, hot, checked, enabled, pressed);
}

void CZynVisualManager::DrawRadioButton(CDC* dc, CRect rect, BOOL checked, BOOL hot, BOOL pressed, BOOL enabled)
{
    const CZynSystemInfo& info = SystemInfo();
    bool highContrast = info.IsHighContrastMode();
    rect.DeflateRect(1, 1);
    // The circle has to be round whatever rect comes in, so the largest square is centred in it. A
    // rect of 15 by 13 becomes 13 by 11 after the deflation, the side is 11 and the square moves 1
    // pixel to the right.
    int side = std::min(rect.Width(), rect.Height());
    rect =
        CRect(CPoint(rect.left + (rect.Width() - side) / 2, rect.top + (rect.Height() - side) / 2), CSize(side, side));
    // High contrast gets the strong outline even without the mouse; otherwise only a hot, enabled
    // button does. A disabled one has the weaker colour in both modes.
    COLORREF mark = enabled && (hot || highContrast) ? info.m_clrBarDkShadow : info.m_clrBarShadow;
    CZynGdiPainter painter(*dc);
    painter.DrawEllipse(rect, highContrast || !enabled ? info.m_clrBarFace : info.m_clrBarHilite, mark);
    if (checked) {
        // Leaves about the middle third as the dot: a side of 11 gives an inset of 3 and a dot 5
        // wide.
        rect.DeflateRect(side / 3, side / 3);
        painter.DrawEllipse(rect, enabled ? info.m_clrBarDkShadow : mark, None); // grey would look disabled
    }
}

CSize CZynVisualManager::GetToggleSwitchSize()
{
    return CSize(Scale(34), Scale(14));
}

void CZynVisualManager::DrawToggleSwitchDefault(CDC* dc, CRect rect, BOOL on, BOOL hot, BOOL pressed, BOOL enabled)
{
    // UnsetColor for both colours leaves the choice to DrawToggleSwitch.
    DrawToggleSwitch(dc, rect, on, hot, pressed, enabled, UnsetColor, UnsetColor);
}

CSize CZynVisualManager::GetExpandoButtonSize()
{
    CSize size(0, 0);
    HTHEME theme = GetHandlesForWindow(nullptr)->m_hThemeTaskDialog;
    if (!IsHighContrast() && theme && m_pfGetThemePartSize)
        m_pfGetThemePartSize(theme, nullptr, 13, 4, nullptr, 1, &size);
    // As with check boxes, a size still at 0,0 means that the visual style gave none. The fallback
    // is twice the glyph, which leaves room for the border around it.
    if (size != CSize(0, 0))
        return size;
    CSize glyph = CZynGlyphImages::GetSize();
    return CSize(2 * glyph.cx, 2 * glyph.cy);
}

void CZynVisualManager::DrawExpandoButton(CDC* dc, CWnd*, CRect rect, BOOL expanded, BOOL hot, BOOL pressed,
                                          BOOL enabled)
{
    DrawExpandoButtonState(dc, rect, expanded, hot, pressed, enabled);
}

void CZynVisualManager::DrawExpandoButtonState(CDC* dc, CRect rect, BOOL expanded, BOOL hot, BOOL pressed, BOOL enabled)
{
    const CZynSystemInfo& info = SystemInfo();
    HTHEME theme = GetHandlesForWindow(nullptr)->m_hThemeTaskDialog;
    if (!IsHighContrast() && theme && m_pfDrawThemeBackground) {
        // Collapsed states are 1 to 3 and expanded ones 4 to 6, in the order normal, hot, pressed.
        // Expanded and hot gives 4 + 1 = 5. Pressed is tested before hot, so a button that is both
        // counts as pressed.
        int state = (expanded ? 4 : 1) + (pressed ? 2 : hot ? 1 : 0);
        m_pfDrawThemeBackground(theme, dc->GetSafeHdc(), 13, state, rect, nullptr);
        return;
    }
    COLORREF fill = !enabled ? info.m_clrBarFace : hot ? info.m_clrBarLight : info.m_clrBarHilite;
    COLORREF border = hot && enabled ? info.m_clrBarDkShadow : info.m_clrBarShadow;
    // Replaces both colours chosen above, because the bar shades need not differ enough in high
    // contrast. The glyph below is picked for whatever fill results, so it must be drawn after
    // this choice.
    if (IsHighContrast()) {
        fill = hot && enabled ? info.m_clrHilite : info.m_clrWindow;
        border = enabled ? info.m_clrBarDkShadow : info.m_clrBarShadow;
    }
    Box(dc, rect, fill, border);
    CZynGlyphImages::DrawCentered(dc, expanded ? CZynGlyphImages::LargeUp : CZynGlyphImages::LargeDown, rect,
                                  CZynGlyphImages::VariantForBackground(fill));
}

// Borders of controls and views

void CZynVisualManager::DrawControlBorder(CDC* dc, CRect rect, CWnd* control, BOOL alphaDrawing)
{
    // None has to be the starting value: GetControlBorderColors leaves outer alone for popups and
    // combo boxes, and the code below takes second in its place when it finds None.
    COLORREF outer = None, second = None, inner = None;
    GetControlBorderColors(control, outer, second, inner);
    int lines = GetNcBorderWidth(control);
    // Must run before the first frame. For an edit with a button it widens rect, which is passed
    // by reference, and all the lines below then follow the widened rect.
    DrawEditBorderBackground(dc, DYNAMIC_DOWNCAST(CZynEdit, control), rect, alphaDrawing);
    if (alphaDrawing)
        Box(dc, rect, None, outer == None ? second : outer);
    else
        Frame(dc, rect, outer == None ? second : outer, second);
    // One border line has been drawn already; this adds one inner line for each further pixel of
    // GetNcBorderWidth. A width of 0 or less adds none.
    while (lines-- > 0) {
        rect.DeflateRect(1, 1);
        if (alphaDrawing)
            Box(dc, rect, None, inner);
        else
            Frame(dc, rect, inner);
    }
}

void CZynVisualManager::DrawControlNcBorder(CWnd* window)
{
    CWindowDC dc(window);
    // The window DC covers the non-client area, which is why the rect starts at 0,0 and not at the
    // client corner.
    DrawControlBorder(&dc, WindowRectAtOrigin(window), window, CZynGdiPainter::m_bAlphaCorrect);
}

BOOL CZynVisualManager::UseThemedScrollBars(CWnd* window)
{
    return !IsHighContrast() && DrawsOwnScrollBars() && window && window->GetSafeHwnd();
}

BOOL CZynVisualManager::DrawViewBorder(CWnd* window, COLORREF color, COLORREF inner)
{
    // FALSE means that nothing was drawn and the caller has to do the border itself. That is so
    // when the window has neither of the two border styles or when the theme does not draw its
    // scroll bars.
    if (!UseThemedScrollBars(window) ||
        (!(window->GetStyle() & WS_BORDER) && !(window->GetExStyle() & WS_EX_CLIENTEDGE)))
        return FALSE;
    int lines = CZynCommonTools::GetBorderType(window);
    if (color == UnsetColor)
        color = GetViewBorderColor(window);
    // The inner colour is looked for in three steps: the caller's, the one of the theme, and last
    // the outer colour, which gives a border of one colour. It must come after the outer colour is
    // settled, as the last step copies it.
    if (inner == UnsetColor)
        inner = GetViewBorderColor2(window);
    if (inner == UnsetColor)
        inner = color;
    CWindowDC dc(window);
    CRect rect = WindowRectAtOrigin(window);
    for (int i = 0; i < lines; i++) {
        Frame(&dc, rect, i == 0 ? color : inner);
        rect.DeflateRect(1, 1);
    }
    return TRUE;
}

COLORREF CZynVisualManager::GetViewBorderColor(CWnd*)
{
    return SystemInfo().m_clrBarFace;
}

COLORREF CZynVisualManager::GetViewBackColor(CWnd*)
{
    return IsHighContrast() ? SystemInfo().m_clrWindow : SystemInfo().m_clrBarHilite;
}

COLORREF CZynVisualManager::GetViewTextColor(CWnd*)
{
    return IsHighContrast() ? SystemInfo().m_clrWindowText : SystemInfo().m_clrBarText;
}

// Writes inner and second in both cases, but outer only for the last one. A caller must give outer
// a start value and be ready to find it unchanged, as DrawControlBorder does with None.
void CZynVisualManager::GetControlBorderColors(CWnd* window, COLORREF& outer, COLORREF& second, COLORREF& inner)
{
    const CZynSystemInfo& info = SystemInfo();
    inner = info.m_clrWindow;
    if ((window && window->GetSafeHwnd() && (window->GetStyle() & WS_POPUP)) || IsOfClass(window, "CZynComboBox")) {
        second = info.m_clrBarShadow;
        return;
    }
    outer = info.m_clrBarDkShadow;
    second = info.m_clrBarLight;
}

void CZynVisualManager::DrawThemedControlBorder(CDC* dc, CRect rect, CWnd* window, BOOL hot)
{
    const CZynSystemInfo& info = SystemInfo();
    COLORREF outer = info.m_clrBtnShadow, themed = None;
    // The theme colour is taken only when the call reports S_OK; a failure keeps the button shadow
    // as the outline.
    if (m_hThemeEdit && m_pfGetThemeColor && m_pfGetThemeColor(m_hThemeEdit, 5, 0, 3801, &themed) == S_OK)
        outer = themed;
    // Counts down to 0 inclusive, so it draws one line more than the border width: a width of 1
    // gives two lines, the outline and then one in the window colour. The max makes sure that at
    // least the outline is drawn when the width is negative.
    for (int lines = std::max(GetNcBorderWidth(window), 0); lines >= 0; lines--) {
        if (hot)
            Box(dc, rect, None, outer);
        else
            Frame(dc, rect, outer);
        outer = info.m_clrWindow;
        rect.DeflateRect(1, 1);
    }
}

void CZynVisualManager::DrawThemedControlNcBorder(CWnd* window)
{
    CWindowDC dc(window);
    // The last argument, named hot in the other method, picks Box instead of Frame there. What
    // goes in is the painter's alpha setting, so here it chooses the way of drawing and not a
    // mouse state.
    DrawThemedControlBorder(&dc, WindowRectAtOrigin(window), window, CZynGdiPainter::m_bAlphaCorrect);
}

void CZynVisualManager::DrawStaticFrame(CDC* dc, CWnd* window, CRect rect, BOOL hot)
{
    const CZynSystemInfo& info = SystemInfo();
    COLORREF light = info.m_clrBarHilite;
    // If the highlight is too close to the bar face, the light side of the frame could not be
    // seen. It is then made a little darker.
    if (!CZynGdiPainter::ColorsDiffer(light, info.m_clrBarFace, 0.1))
        light = CZynGdiPainter::DarkerColor(light, 0.075);
    auto* box = DYNAMIC_DOWNCAST(CZynStatic, window);
    DWORD extended = window && window->GetSafeHwnd() ? window->GetExStyle() : 0;
    UINT edge = 0;
    // The first match wins, so the order is the priority: the control's own etched frame, then
    // modal frame, client edge and static edge. A window with both client and static edge gets the
    // sunken look of the client edge. With none of them edge stays 0 and a single line is drawn.
    if (box && box->IsEtchedFrame())
        edge = EDGE_ETCHED;
    else if (extended & WS_EX_DLGMODALFRAME)
        edge = EDGE_RAISED;
    else if (extended & WS_EX_CLIENTEDGE)
        edge = EDGE_SUNKEN;
    else if (extended & WS_EX_STATICEDGE)
        edge = BDR_SUNKENOUTER;
    if (edge != 0)
        CZynGdiPainter(*dc).DrawEdge(rect, edge, BF_RECT, hot, light);
    else if (hot)
        Box(dc, rect, None, info.m_clrBarShadow);
    else
        Frame(dc, rect, info.m_clrBarShadow, light);
}

// Pin, auto-hide buttons, calculator

CSize CZynVisualManager::GetMenuImageSize(CZynToolbarButton*)
{
    return CZynGlyphImages::GetSize();
}

void CZynVisualManager::DrawPinGlyph(CDC* dc, CRect rect, BOOL pinned, BOOL dark, BOOL, BOOL, BOOL onCaption)
{
    // The caption is decided first, and there only the theme's darkness counts. Elsewhere the dark
    // flag or high contrast gives 0 and the rest 3.
    int variant = onCaption ? (IsDarkTheme() ? 1 : 2) : dark || SystemInfo().m_bHighContrast ? 0 : 3;
    CZynGlyphImages::DrawCentered(dc, pinned ? CZynGlyphImages::PinStuck : CZynGlyphImages::PinLying, rect, variant);
}

void CZynVisualManager::DrawAutoHideButtonBackground(CDC* dc, CRect rect, CZynAutoHideButton*)
{
    dc->FillRect(rect, &SystemInfo().m_brBarFace);
}

void CZynVisualManager::DrawAutoHideButtonBorder(CDC* dc, CRect rect, CRect widths, CZynAutoHideButton* button)
{
    COLORREF color = GetAutoHideButtonBorderColor(button);
    // The callback ignores the direction flag, because a plain fill is the same for all four
    // sides.
    ForEachSide(rect, widths, [&](const CRect& side, bool) { Fill(dc, side, color); });
}

COLORREF CZynVisualManager::GetAutoHideButtonTextColor(CZynAutoHideButton*)
{
    return SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManager::GetAutoHideButtonBorderColor(CZynAutoHideButton*)
{
    return SystemInfo().m_clrBarShadow;
}

BOOL CZynVisualManager::DrawCalculatorButton(CDC* dc, CRect rect, CZynToolbarButton*, int state, int command)
{
    // Only states 1 and 2 get a filled ground; in any other state the ground is left as the caller
    // painted it. State 1 alone is sunken, so state 2 is a filled button that still stands out.
    if (state == 1 || state == 2)
        dc->FillRect(rect, &SystemInfo().m_brLight);
    if (state == 1)
        Sunken(dc, rect);
    else
        Raised(dc, rect);
    if (command == 14) { // the result
        rect.DeflateRect(1, 1);
        Frame(dc, rect, SystemInfo().m_clrHilite);
    }
    return TRUE;
}

BOOL CZynVisualManager::DrawCalculatorDisplay(CDC* dc, CRect rect, const CString&, BOOL)
{
    dc->FillRect(rect, &SystemInfo().m_brWindow);
    Sunken(dc, rect);
    return TRUE;
}

// High contrast comes first and drops the colour coding for the one system colour. Otherwise the
// extended flag outranks the command number, and commands 0 and 11 are told apart from all others.
COLORREF CZynVisualManager::GetCalculatorButtonTextColor(BOOL extended, int command)
{
    if (IsHighContrast())
        return SystemInfo().m_clrBarText;
    if (extended)
        return RGB(255, 0, 255);
    return command == 0 || command == 11 ? RGB(0, 0, 255) : RGB(255, 0, 0);
}

// Edits and spin buttons

BOOL CZynVisualManager::DrawEditBrowseButton(CDC* dc, CRect rect, CZynEdit* edit, int state)
{
    CZynSystemInfo& info = SystemInfo();
    bool pressed = state == 1;
    // With the flag set on the edit, a flat box is enough and the classic bevel below is skipped.
    // A null edit takes the classic way.
    if (edit && edit->m_bVisualManagerStyle) {
        Box(dc, rect, pressed ? info.m_clrBtnShadow : info.m_clrBtnFace, info.m_clrBtnText);
        return TRUE;
    }
    dc->FillRect(rect, &info.m_brBtnFace);
    CRect outer = rect;
    // Grows the frame by a pixel at the top, right and bottom but not at the left. There the edge
    // drawn afterwards covers it, so the dark line shows on three sides.
    outer.InflateRect(0, 1, 1, 1);
    Frame(dc, outer, info.m_clrBtnDkShadow);
    dc->DrawEdge(rect, pressed ? BDR_SUNKENINNER : BDR_RAISEDINNER, BF_RECT);
    return TRUE;
}

void CZynVisualManager::DrawRibbonHostedButton(CDC* dc, CZynButton* button, CRect rect)
{
    CZynSystemInfo& info = SystemInfo();
    bool pressed = button && button->IsPressed();
    // When the painter has to keep alpha correct, the plain GDI fill and DrawEdge below are
    // avoided and everything goes through Box.
    if (CZynGdiPainter::m_bAlphaCorrect) {
        Box(dc, rect, info.m_clrBarFace, pressed ? info.m_clrBarDkShadow : info.m_clrBarShadow);
        return;
    }
    dc->FillRect(rect, &info.m_brBtnFace);
    rect.DeflateRect(1, 1);
    dc->DrawEdge(rect, pressed ? BDR_SUNKENINNER : BDR_RAISEDINNER, BF_RECT);
}

HBRUSH CZynVisualManager::GetEditBackBrush(CWnd* edit)
{
    // A missing edit or one without a window counts as a normal, editable one. Just a disabled or
    // read-only edit takes the brush of its parent dialog, so that it blends in with its
    // surroundings.
    if (!edit || !edit->GetSafeHwnd() || (edit->IsWindowEnabled() && !(edit->GetStyle() & ES_READONLY)))
        return HBRUSH(SystemInfo().m_brWindow.GetSafeHandle());
    return GetDialogBackBrush(edit->GetParent());
}

COLORREF CZynVisualManager::GetEditTextColor(CWnd*)
{
    return SystemInfo().m_clrWindowText;
}

void CZynVisualManager::GetEditPromptAndLinkColors(COLORREF& prompt, COLORREF& link)
{
    // The prompt comes from a virtual method and follows an override of it; the link is read
    // straight from the system colours and does not follow GetLinkColor.
    prompt = GetPromptTextColor();
    link = SystemInfo().m_clrHotLinkText;
}

// Paints the strip between an edit and its button and changes the caller's rect, so that the
// border drawn next has no line there. For a button at the right and a rect from 0 to 100, the
// strip is 94 to 100 and the rect then ends at 105, where the window clips its right side away.
void CZynVisualManager::DrawEditBorderBackground(CDC* dc, CZynEdit* edit, CRect& rect, BOOL hot)
{
    if (!edit || edit->m_buttonSide == CZynEdit::NoButton)
        return;
    CRect strip = rect;
    if (edit->m_buttonSide == CZynEdit::Right) {
        strip.left = strip.right - 6;
        rect.right += 5; // beyond the window, so that there is no line between the two
    } else {
        strip.right = strip.left + 6;
        rect.left -= 5;
    }
    // Without a static edge the strip is a pixel shorter at the top and the bottom, which leaves
    // the rows of the border's outer line alone.
    if (!(edit->GetExStyle() & WS_EX_STATICEDGE))
        strip.DeflateRect(0, 1);
    // Must be the same brush that the edit itself uses, otherwise the strip shows as a bar between
    // edit and button.
    HBRUSH brush = GetEditBackBrush(edit);
    if (hot)
        Box(dc, strip, BrushColor(brush), None);
    else
        ::FillRect(dc->GetSafeHdc(), strip, brush);
}

// Draws both halves in one call and reads their state from flags: the low two bits name the hot
// half as 1 or 2, 4 and 8 say that the first or second is pressed, and 16 disables both. So 5 is a
// first half that is hot and pressed, and 10 the same for the second.
void CZynVisualManager::DrawSpinButton(CDC* dc, CRect rect, BOOL horizontal, UINT flags, CWnd* window)
{
    // A border is added only around a real window that has none of its own. The rect then shrinks
    // by a pixel, so the halves don't paint over it.
    if (window && window->GetSafeHwnd() && !HasSpinButtonOwnBorder(window)) {
        DrawControlBorder(dc, rect, window, CZynGdiPainter::m_bAlphaCorrect);
        rect.DeflateRect(1, 1);
    }
    // Either source is enough: the flag or a disabled window. A disabled button gets no highlight
    // even if hot or pressed bits are set.
    bool disabled = (flags & 16) || (window && window->GetSafeHwnd() && !window->IsWindowEnabled());
    for (int i = 0; i < 2; i++) {
        bool first = i == 0;
        CRect half = rect;
        // The conditional picks which side of the half is moved to the middle, so both halves meet
        // at the same coordinate without a gap. First means left or top.
        if (horizontal)
            (first ? half.right : half.left) = rect.CenterPoint().x;
        else
            (first ? half.bottom : half.top) = rect.CenterPoint().y;
        bool hot = (flags & 3) == UINT(i + 1), pressed = flags & (4u << i);
        int variant = CZynGlyphImages::Base;
        if (!disabled && (hot || pressed)) {
            // -1 means that the highlight has no wish about the glyph, and the base variant stays.
            // Any other value is used as the variant.
            if (int marked = DrawSpinButtonHighlight(dc, half, pressed, first, window); marked != -1)
                variant = marked;
        } else {
            DrawSpinButtonBackground(dc, half, first, disabled, window);
            // The ground is read from the DC, so this has to follow the drawing of the background.
            // A theme can override that drawing and the arrow still gets a colour that suits the
            // ground.
            const COLORREF ground = GroundColor(dc, half.CenterPoint());
            const bool dark = CZynGdiPainter::IsDarkColor(ground);
            variant = !disabled ? VariantOn(ground) : dark ? CZynGlyphImages::DarkGray : CZynGlyphImages::LightGray;
        }
        int glyph = horizontal ? (first ? 9 : 1) : (first ? 7 : 0);
        CZynGlyphImages::DrawCentered(dc, glyph, half, variant);
    }
}

void CZynVisualManager::DrawSpinButtonBackground(CDC* dc, CRect half, BOOL, BOOL, CWnd*)
{
    CZynSystemInfo& info = SystemInfo();
    if (CZynGdiPainter::m_bAlphaCorrect) {
        Box(dc, half, info.m_clrBarFace, info.m_clrBtnShadow);
        return;
    }
    dc->FillRect(half, &info.m_brBarFace);
    Frame(dc, half, info.m_clrBtnHilite, info.m_clrBtnShadow);
}

int CZynVisualManager::DrawSpinButtonHighlight(CDC* dc, CRect half, BOOL pressed, BOOL, CWnd*)
{
    CZynSystemInfo& info = SystemInfo();
    if (CZynGdiPainter::m_bAlphaCorrect) {
        Box(dc, half, pressed ? info.m_clrBtnLight : info.m_clrBtnFace,
            pressed ? info.m_clrBtnDkShadow : info.m_clrBtnShadow);
        return -1;
    }
    dc->FillRect(half, &info.m_brBarFace);
    if (pressed)
        Frame(dc, half, info.m_clrBtnShadow, info.m_clrBtnHilite);
    else
        Frame(dc, half, info.m_clrBtnHilite, info.m_clrBtnShadow);
    // No special glyph variant is asked for; DrawSpinButton then keeps its base glyph.
    return -1;
}

BOOL CZynVisualManager::HasSpinButtonOwnBorder(CWnd* window)
{
    // A missing window has no border of its own, but DrawSpinButton also checks for a window
    // before it draws one, so nothing is framed in that case.
    return window && window->GetSafeHwnd() &&
           ((window->GetStyle() & WS_BORDER) || IsOfClass(window, "CZynSpinButtonCtrl"));
}

int CZynVisualManager::RedrawMdiChildFrames(HWND mdiClient)
{
    // The broad way: all children are invalidated in one call and painted later with the usual
    // messages.
    if (SystemInfo().m_bRedrawMdiClients)
        return ::RedrawWindow(mdiClient, nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN);
    // The careful way goes through the direct children and repaints only frames that are visible,
    // not maximised and of the MDI child class. RDW_UPDATENOW does it at once, and RDW_NOCHILDREN
    // leaves their contents alone. The result is 0 here, not that of RedrawWindow.
    for (HWND child = ::GetWindow(mdiClient, GW_CHILD); child; child = ::GetWindow(child, GW_HWNDNEXT)) {
        if (::IsWindowVisible(child) && !::IsZoomed(child) &&
            IsOfClass(CWnd::FromHandlePermanent(child), "CMDIChildWnd"))
            ::RedrawWindow(child, nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE | RDW_UPDATENOW | RDW_NOCHILDREN);
    }
    return 0;
}

// App bar, toolbox, smart docking, desktop alerts

void CZynVisualManager::DrawAppBarBorder(CDC* dc, CRect rect, CRect widths)
{
    // Paints in two layers: the full border in the button face, then light strips of the same
    // widths moved 2 pixels inwards.
    CZynSystemInfo& info = SystemInfo();
    ForEachSide(rect, widths, [&](const CRect& side, bool) { dc->FillRect(side, &info.m_brBtnFace); });
    rect.DeflateRect(2, 2);
    ForEachSide(rect, widths, [&](CRect side, bool vertical) {
        // Shortens the light strip by a pixel at both of its ends: a vertical one at the top and
        // bottom, a horizontal one at the left and right.
        side.DeflateRect(vertical ? 0 : 1, vertical ? 1 : 0);
        dc->FillRect(side, &info.m_brLight);
    });
}

void CZynVisualManager::DrawAppBarCaption(CDC* dc, CZynAppBarWnd*, CRect rect, const CString& text)
{
    CZynSystemInfo& info = SystemInfo();
    dc->FillRect(rect, &info.m_brBarFace);
    // The font, text colour and background mode are changed below; saving the DC first spares the
    // method from putting each of them back.
    SavedDC saved(dc);
    dc->SetBkMode(TRANSPARENT);
    dc->SetTextColor(info.m_clrBarText);
    dc->SelectObject(UseLargeCaptionFont() ? CZynCommonTools::GetMediumFont(nullptr)
                                           : CZynCommonTools::GetBoldFont(nullptr));
    rect.DeflateRect(Scale(4), 0);
    dc->DrawText(text, rect, DT_SINGLELINE | DT_VCENTER);
}

int CZynVisualManager::DrawPushButtonThemed(CZynButton* button, CDC* dc, CRect rect, BOOL flag)
{
    return DrawThemedPushButton(dc, rect, button, flag);
}

BOOL CZynVisualManager::DrawToolBoxItemHighlight(CDC* dc, CRect rect, CZynToolBox*, CZynToolbarButton* item)
{
    // Just a checked and enabled item gets a highlight. The result is TRUE in every case, so it
    // does not tell whether something was painted.
    if (!(item->m_nStyle & CZynToolbarButton::Checked) || item->IsDisabled())
        return TRUE;
    if (IsHighContrast()) {
        dc->FillRect(rect, &SystemInfo().m_brHilite);
        return TRUE;
    }
    rect.DeflateRect(1, 1);
    Fill(dc, rect, BrushColor(HBRUSH(SystemInfo().m_brLight.GetSafeHandle())));
    return TRUE;
}

BOOL CZynVisualManager::DrawToolBoxItemBorder(CDC* dc, CRect rect, CZynToolbarButton* item)
{
    // Checked outranks highlighted. An item that is neither gets no border.
    if (item->m_nStyle & CZynToolbarButton::Checked)
        Sunken(dc, rect);
    else if (item->m_bHighlighted)
        Raised(dc, rect);
    return TRUE;
}

// Disabled is tested first and wins even over a checked item in high contrast. A null item gets
// the normal text colour.
COLORREF CZynVisualManager::GetToolBoxItemTextColor(CZynToolbarButton* item)
{
    const CZynSystemInfo& info = SystemInfo();
    if (item && item->IsDisabled())
        return info.m_clrGrayText;
    bool checked = item && (item->m_nStyle & CZynToolbarButton::Checked);
    return IsHighContrast() && checked ? info.m_clrTextHilite : info.m_clrWindowText;
}

int CZynVisualManager::GetToolBoxItemImageEffect(CZynToolbarButton* item)
{
    const CZynSystemInfo& info = SystemInfo();
    // Only a checked, enabled item in high contrast lies on the strong highlight colour, so only
    // there can the image need an effect. Which one depends on how light that highlight is.
    if (!IsHighContrast() || !(item->m_nStyle & CZynToolbarButton::Checked) || item->IsDisabled())
        return 0;
    if (info.m_bHighContrast)
        return CZynGdiPainter::IsLightColor(info.m_clrHilite) ? 2 : 0;
    return CZynGdiPainter::IsDarkColor(info.m_clrHilite) ? 1 : 0;
}

// Paints an arrow pointing down as rows that each lose a pixel at both ends. In a rect of 16 by
// 16, half is 4 and the rows are 9, 7, 5, 3 and 1 wide. The odd width is what gives the tip a
// single pixel.
void CZynVisualManager::DrawDropTriangle(CDC* dc, CRect rect, BOOL disabled, BOOL)
{
    const int half = std::min(rect.Width(), rect.Height()) / 4;
    const CPoint top(rect.CenterPoint().x - half, rect.CenterPoint().y - half / 2);
    CRect triangle(top.x, top.y, top.x + 2 * half + 1, top.y + half + 1);
    const bool plain = SystemInfo().IsHighContrastMode();
    const COLORREF light = disabled ? SystemInfo().m_clrBtnShadow : RGB(160, 208, 128);
    const COLORREF dark = disabled ? SystemInfo().m_clrGrayText : plain ? RGB(0, 127, 0) : RGB(71, 117, 44);
    for (int line = 0; line <= half; line++) {
        // With half at 4 the blend value runs 0, 25, 50, 75, 100 from the top row to the tip. A
        // rect narrower or lower than 4 gives half 0, and the max then prevents a division by zero
        // for the single pixel that is left.
        const COLORREF color = plain ? dark : CZynGdiPainter::BlendColors(dark, light, line * 100 / std::max(half, 1));
        dc->FillSolidRect(triangle.left + line, triangle.top + line, triangle.Width() - 2 * line, 1, color);
    }
}

void CZynVisualManager::GetSmartDockingColors(COLORREF& face, COLORREF& border)
{
    face = SystemInfo().m_clrBarFace;
    border = SystemInfo().m_clrBarShadow;
}

COLORREF CZynVisualManager::GetSmartDockingHighlightColor()
{
    return SystemInfo().m_clrActiveCaption;
}

void CZynVisualManager::DrawPopupWindowBackground(CDC* dc, CRect rect)
{
    dc->FillRect(rect, &SystemInfo().m_brBarFace);
}

void CZynVisualManager::DrawPopupWindowBorder(CDC* dc, CRect rect)
{
    Frame(dc, rect, SystemInfo().m_clrBarDkShadow);
    rect.DeflateRect(1, 1);
    Raised(dc, rect);
}

COLORREF CZynVisualManager::GetPopupWindowBorderColor()
{
    return SystemInfo().m_clrBarDkShadow;
}

void CZynVisualManager::DrawPopupWindowRoundedBorder(CDC* dc, CRect rect, int corner)
{
    SavedDC saved(dc);
    // RoundRect also fills its inside with the current brush. The null brush keeps the content of
    // the window from being painted over.
    dc->SelectStockObject(NULL_BRUSH);
    CPen outer(PS_SOLID, 1, SystemInfo().m_clrBarShadow), inner(PS_SOLID, 1, SystemInfo().m_clrBarLight);
    dc->SelectObject(&outer);
    dc->RoundRect(rect, CPoint(corner + 1, corner + 1));
    rect.DeflateRect(1, 1);
    dc->SelectObject(&inner);
    dc->RoundRect(rect, CPoint(corner, corner));
    // The local pens are destroyed before the saved state is restored, and a pen still selected in
    // a DC cannot be deleted. Selecting a stock pen here frees the inner one.
    dc->SelectStockObject(BLACK_PEN);
}

// Returns the text colour that suits the ground just painted. A small caption without a colour of
// its own looks like the window background; anything else takes the active caption colours.
COLORREF CZynVisualManager::DrawPopupWindowCaption(CDC* dc, CRect rect, CZynPopupWindow* popup)
{
    CZynSystemInfo& info = SystemInfo();
    rect = popup->GetCaptionGround(rect);
    if (popup->m_bSmallCaption && popup->GetCustomCaptionColor() == None) {
        DrawPopupWindowBackground(dc, rect);
        return info.m_clrBarText;
    }
    dc->FillRect(rect, &info.m_brActiveCaption);
    return info.m_clrCaptionText;
}

COLORREF CZynVisualManager::GetPopupWindowTextColor(CZynPopupWindow*, CZynButton*)
{
    return SystemInfo().m_clrCaptionText;
}

COLORREF CZynVisualManager::GetPopupDialogTextColor(CWnd*)
{
    return SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManager::GetPopupWindowLinkColor(CZynPopupWindow*, BOOL visited)
{
    return visited ? SystemInfo().m_clrHotLinkVisitedText : SystemInfo().m_clrHotLinkText;
}

void CZynVisualManager::DrawPopupWindowButton(CDC* dc, CRect rect, CZynButton* button)
{
    CZynCommonTools::DrawParentBackground(button, dc, rect);
}

void CZynVisualManager::DrawPopupWindowButtonBorder(CDC* dc, CRect rect, CZynButton* button)
{
    const CZynSystemInfo& info = SystemInfo();
    // Draws two nested bevels, with the inner one a pixel inside. Pressed swaps the colours of
    // both, except in high contrast, where a single highlight line replaces them.
    if (!button->IsPressed()) {
        Frame(dc, rect, info.m_clrBarLight, info.m_clrBarDkShadow);
        rect.DeflateRect(1, 1);
        Raised(dc, rect);
    } else if (IsHighContrast()) {
        Frame(dc, rect, info.m_clrHilite);
    } else {
        Frame(dc, rect, info.m_clrBarDkShadow, info.m_clrBarLight);
        rect.DeflateRect(1, 1);
        Sunken(dc, rect);
    }
    if (button->GetSafeHwnd() && ::GetFocus() == button->GetSafeHwnd()) {
        rect.DeflateRect(1, 1);
        SavedDC saved(dc);
        // DrawFocusRect combines its pattern with the pixels below, and the text and background
        // colours take part in that. Setting black on white gives the same dots whatever colours
        // the caller had.
        dc->SetBkColor(RGB(255, 255, 255));
        dc->SetTextColor(RGB(0, 0, 0));
        dc->DrawFocusRect(rect);
    }
}

// Text, icons, print preview, tooltips

int CZynVisualManager::DrawControlText(CDC* dc, const CString& text, CRect rect, UINT format, int glowSize,
                                       COLORREF color)
{
    COLORREF old = dc->GetTextColor();
    CZynSystemInfo& info = SystemInfo();
    bool composited = m_hThemeButton && info.IsDwmCompositionEnabled();
    // On a composited desktop the text is drawn with colour 0. The colour wanted by the caller
    // still goes to DrawThemeTextEx as its own argument.
    if (composited)
        dc->SetTextColor(0);
    int result = info.DrawThemeTextEx(m_hThemeButton, dc, 0, 0, text, rect, format, glowSize, color);
    // The DC belongs to the caller, so its text colour is put back before the result is returned.
    dc->SetTextColor(old);
    return result;
}

void CZynVisualManager::DrawIconScaled(CDC* dc, HICON icon, CRect rect)
{
    if (icon)
        SystemInfo().DrawThemeIcon(m_hThemeWindow, dc, rect, icon);
}

COLORREF CZynVisualManager::GetPrintPreviewBackColor()
{
    return SystemInfo().m_clrBarFace;
}

COLORREF CZynVisualManager::GetPrintPreviewPageFrameColor(BOOL selected)
{
    return selected ? SystemInfo().m_clrHilite : SystemInfo().m_clrBarDkShadow;
}

BOOL CZynVisualManager::GetToolTipParams(CZynToolTipParams& params, int)
{
    // Resets everything that the caller may have put in, so a derived theme should call this first
    // and then change single values.
    params = CZynToolTipParams();
    return TRUE;
}

void CZynVisualManager::FillToolTipBackground(CDC* dc, CZynToolTipCtrl*, CRect rect, COLORREF& text, COLORREF& border)
{
    HTHEME theme = GetHandlesForWindow(nullptr)->m_hThemeToolTip;
    // Without a visual style all three colours come from the window pair of the system. Text and
    // border are blends of the two, so they stay related to the ground; high contrast uses the
    // pure colour instead.
    if (!theme || !m_pfDrawThemeBackground) {
        // As the desktop draws its own.
        const COLORREF back = ::GetSysColor(COLOR_WINDOW), front = ::GetSysColor(COLOR_WINDOWTEXT);
        Fill(dc, rect, back);
        text = IsHighContrast() ? front : CZynGdiPainter::BlendColors(front, back, 80);
        border = IsHighContrast() ? front : CZynGdiPainter::BlendColors(front, back, 45);
        return;
    }
    m_pfDrawThemeBackground(theme, dc->GetSafeHdc(), 1, 0, rect, nullptr);
    // Text and border are written only if the function is there, so the caller should pass both in
    // with usable values.
    if (m_pfGetThemeColor) {
        m_pfGetThemeColor(theme, 1, 0, 3803, &text);
        m_pfGetThemeColor(theme, 1, 0, 3807, &border);
    }
}

// Looks in three places in turn: the fill set on the tooltip itself, the visual style, and the
// window colour. A null tooltip simply starts at the second. The colour stays None if the style
// has no answer, which leads to the last step.
COLORREF CZynVisualManager::GetToolTipBackColor(CZynToolTipCtrl* tooltip)
{
    COLORREF color = tooltip ? tooltip->GetParams().m_clrFill : None;
    if (color == None && m_hThemeToolTip && m_pfGetThemeColor)
        m_pfGetThemeColor(m_hThemeToolTip, 1, 0, 3802, &color);
    return color == None ? ::GetSysColor(COLOR_WINDOW) : color;
}

CSize CZynVisualManager::GetToolTipBorderSize(CZynToolTipCtrl*)
{
    return m_pfGetWindowTheme && m_hThemeToolTip ? CSize(3, 3) : CSize(0, 0);
}

void CZynVisualManager::DrawInformationSign(CDC* dc, CRect rect, CWnd* window)
{
    const CZynSystemInfo& info = SystemInfo();
    COLORREF fill = info.m_clrBtnHilite;
    // With a null window or one not yet created, the instruction colour is asked for without a
    // dialog. Outside high contrast this value is replaced by fixed blues below, so it matters
    // only for high contrast.
    COLORREF outline = GetMainInstructionColor(window && window->GetSafeHwnd() ? window->GetParent() : nullptr);
    COLORREF letter = outline;
    if (!info.IsHighContrastMode()) {
        fill = RGB(255, 255, 255);
        outline = RGB(147, 175, 215);
        letter = RGB(90, 127, 173);
    }
    CZynGdiPainter(*dc).DrawEllipse(rect, fill, outline);
    DrawInformationLetter(dc, rect, letter);
}

// Scroll bars

void CZynVisualManager::DrawScrollBarThumb(CDC* dc, CWnd* bar, CRect rect, BOOL horizontal, BOOL hot, BOOL pressed,
                                           BOOL disabled)
{
    HTHEME theme = GetHandlesForWindow(bar)->m_hThemeScrollBar;
    if (theme && m_pfDrawThemeBackground) {
        // The state takes the first match of disabled, pressed, hot and normal, so a disabled
        // thumb never looks hot.
        m_pfDrawThemeBackground(theme, dc->GetSafeHdc(), horizontal ? 2 : 3,
                                disabled  ? 4
                                : pressed ? 3
                                : hot     ? 2
                                          : 1,
                                rect, nullptr);
        return;
    }
    const CZynSystemInfo& info = SystemInfo();
    // Without a visual style a disabled bar gets no thumb at all, just its track.
    if (!disabled) {
        Box(dc, rect, pressed ? info.m_clrBarShadow : info.m_clrBarFace,
            pressed || hot ? info.m_clrBarDkShadow : info.m_clrBarShadow);
    }
}

void CZynVisualManager::DrawScrollBarFrame(CDC* dc, CWnd*, CRect rect, COLORREF color)
{
    // A color of None asks for the default outline and not for an invisible one.
    Box(dc, rect, None, color == None ? SystemInfo().m_clrBarDkShadow : color);
}

void CZynVisualManager::DrawScrollBarArrow(CDC* dc, CWnd* bar, CRect rect, BOOL horizontal, BOOL hot, BOOL pressed,
                                           BOOL first, BOOL disabled)
{
    HTHEME theme = GetHandlesForWindow(bar)->m_hThemeScrollBar;
    if (theme && m_pfDrawThemeBackground) {
        // Each direction has a block of four states: up starts at 1, down at 5, left at 9 and
        // right at 13. A pressed left arrow is 3 + 8 + 0 = 11 and a disabled right arrow 4 + 8 + 4
        // = 16.
        int state = (disabled ? 4 : pressed ? 3 : hot ? 2 : 1) + (horizontal ? 8 : 0) + (first ? 0 : 4);
        m_pfDrawThemeBackground(theme, dc->GetSafeHdc(), 1, state, rect, nullptr);
        return;
    }
    const CZynSystemInfo& info = SystemInfo();
    COLORREF fill = pressed ? info.m_clrBarShadow : info.m_clrBarFace;
    Box(dc, rect, fill, pressed || hot ? info.m_clrBarDkShadow : info.m_clrBarShadow);
    int glyph = horizontal ? (first ? 21 : 20) : (first ? 24 : 13);
    // The glyph follows the fill, which differs when pressed, so it stays readable on both.
    // Disabled has a fixed grey.
    CZynGlyphImages::DrawCentered(dc, glyph, rect,
                                  disabled ? CZynGlyphImages::LightGray : CZynGlyphImages::VariantForBackground(fill));
}

void CZynVisualManager::DrawScrollBarTrack(CDC* dc, CWnd* bar, CRect rect, BOOL horizontal, BOOL hot, BOOL pressed,
                                           BOOL lower, BOOL disabled)
{
    HTHEME theme = GetHandlesForWindow(bar)->m_hThemeScrollBar;
    if (theme && m_pfDrawThemeBackground) {
        // Gives 4 and 5 for a horizontal bar and 6 and 7 for a vertical one, with the even number
        // for the lower part.
        int part = (horizontal ? 4 : 6) + (lower ? 0 : 1);
        m_pfDrawThemeBackground(theme, dc->GetSafeHdc(), part, disabled ? 4 : pressed ? 3 : hot ? 2 : 1, rect, nullptr);
        return;
    }
    COLORREF face = SystemInfo().m_clrBarFace;
    // The track has to differ from the thumb, which is painted in the bar face. A very light face
    // can't get any lighter, so there the track is darkened; otherwise it is lightened.
    Box(dc, rect,
        CZynGdiPainter::IsVeryLightColor(face) ? CZynGdiPainter::DarkerColor(face, 0.1)
                                               : CZynGdiPainter::LighterColor(face, 0.1),
        None);
}

int CZynVisualManager::DrawScrollBarSizeBox(CDC* dc, CRect rect, BOOL grip)
{
    if (rect.IsRectEmpty())
        return 0;
    // The corner must match the bars that meet in it: the theme's own track if it draws them, the
    // button face if the system does. The grip goes on top and so comes last.
    if (DrawsOwnScrollBars())
        DrawScrollBarTrack(dc, nullptr, rect, FALSE, FALSE, FALSE, FALSE, FALSE);
    else
        dc->FillRect(rect, &SystemInfo().m_brBtnFace);
    return grip ? DrawDialogSizeBox(dc, nullptr, rect) : 0;
}

// Buttons, links, group boxes, separators

BOOL CZynVisualManager::DrawButtonBackground(CDC* dc, CRect rect, CZynButton* button, COLORREF& text)
{
    CZynSystemInfo& info = SystemInfo();
    // Without a window the button counts as enabled, not pressed, not checked and not default, so
    // its state methods are not called then.
    bool window = button->GetSafeHwnd();
    bool disabled = window && !button->IsWindowEnabled(), pressed = window && button->IsPressed();
    bool checked = window && button->IsChecked(), isDefault = window && button->IsDefaultButton(TRUE);
    text = disabled ? info.m_clrGrayText : info.m_clrBarText;
    // On glass all painting goes through Box, and the states differ by fill and outline instead of
    // by bevels. The ordinary way further down uses GDI fills and double bevels.
    if (button->onGlass) {
        COLORREF fill = checked ? info.m_clrBarLight : info.m_clrBarFace;
        if (pressed)
            fill = CZynGdiPainter::DarkerColor(fill, 0.1);
        if (isDefault) {
            Box(dc, rect, None, info.m_clrBarDkShadow);
            rect.DeflateRect(1, 1);
        }
        Box(dc, rect, fill, pressed ? info.m_clrBarDkShadow : info.m_clrBarShadow);
        return TRUE;
    }
    dc->FillRect(rect, &info.m_brBarFace);
    if (checked)
        CZynGdiPainter(*dc).HighlightRect(rect);
    // The extra line of the default button takes the outermost pixel, and the rect shrinks so that
    // the bevel lies inside it and isn't overpainted.
    if (isDefault) {
        Frame(dc, rect, info.m_clrBarDkShadow);
        rect.DeflateRect(1, 1);
    }
    if (pressed || checked) {
        Frame(dc, rect, info.m_clrBarDkShadow, info.m_clrBarHilite);
        rect.DeflateRect(1, 1);
        Frame(dc, rect, info.m_clrBarShadow, info.m_clrBarLight);
    } else {
        Frame(dc, rect, info.m_clrBarLight, info.m_clrBarDkShadow);
        rect.DeflateRect(1, 1);
        Raised(dc, rect);
    }
    return TRUE;
}

COLORREF CZynVisualManager::GetLinkButtonColor(CWnd* button, BOOL visited, BOOL)
{
    const CZynSystemInfo& info = SystemInfo();
    // Disabled is tested before visited. A null button or one without a window counts as enabled.
    if (button && button->GetSafeHwnd() && !button->IsWindowEnabled())
        return info.m_clrGrayText;
    return visited ? info.m_clrHotLinkVisitedText : info.m_clrHotLinkText;
}

COLORREF CZynVisualManager::GetUrlLinkColor(CWnd* button, BOOL visited)
{
    // Always passes FALSE for hot, so a theme that colours hot link buttons in GetLinkButtonColor
    // doesn't do so through this method.
    return GetLinkButtonColor(button, visited, FALSE);
}

int CZynVisualManager::GetButtonGlyphState(CZynButton* button, BOOL checked)
{
    // Without a window there is no state to read, so all three flags go in as FALSE. With one, the
    // focus is found by comparing handles.
    if (!button || !button->GetSafeHwnd())
        return GetGlyphStateForButton(button, checked, FALSE, FALSE, FALSE);
    return GetGlyphStateForButton(button, checked, button->pushed, button->IsPressed(),
                                  ::GetFocus() == button->GetSafeHwnd());
}

int CZynVisualManager::GetGlyphStateForButton(CZynButton* button, BOOL checked, BOOL pushed, BOOL pressed, BOOL focused)
{
    // Buttons on this path show no difference between plain and hot icons: 0 at rest, 2 when
    // checked and 5 for anything else. High contrast also ends up here.
    if (!button || !button->GetSafeHwnd() || button->noThemedIcons || SystemInfo().m_bHighContrast ||
        IsOfClass(button, "CZynOutlookSrcrollButton")) {
        if (!checked && !pushed && !pressed && !focused)
            return 0;
        return checked ? 2 : 5;
    }
    // Checked decides first: an unchecked button that is pushed or pressed gives 5, and a checked
    // one gives 4 in a dark theme and 2 in a light one. The resting state is 6, unlike the 0 of
    // the path above.
    if (checked || pushed || pressed)
        return !checked ? 5 : IsDarkTheme() ? 4 : 2;
    return focused ? 5 : 6;
}

void CZynVisualManager::DrawMenuButtonSplit(CDC* dc, CZynMenuButton*, CRect rect)
{
    Frame(dc, rect, SystemInfo().m_clrBtnDkShadow, SystemInfo().m_clrBtnHilite);
}

int CZynVisualManager::DrawGroupBox(CDC* dc, CZynGroup* group, CRect rect, const CString& text)
{
    const CSize check = group->GetCheckSize();
    const CRect caption = group->GetCaptionRect(dc, text, rect, check);
    // Lowers the top edge by half a line of text, so that the frame line runs through the middle
    // of the caption. The caption rect has to be computed before this, from the full rect.
    rect.top += dc->GetTextExtent(u"A", 1).cy / 2;
    {
        // The clip hole keeps the frame out of the caption area. It ends with this block, because
        // the caption drawn afterwards would otherwise be clipped away by it. Without text there
        // is no hole and the line is unbroken.
        SavedDC saved(dc);
        if (!text.IsEmpty())
            dc->ExcludeClipRect(caption);
        HTHEME theme = GetHandlesForWindow(nullptr)->m_hThemeButton;
        if (theme && m_pfDrawThemeBackground && !group->useTheme) {
            m_pfDrawThemeBackground(theme, dc->GetSafeHdc(), 4, group->IsWindowEnabled() ? 1 : 2, rect, nullptr);
        } else {
            Box(dc, rect, None, SystemInfo().m_clrBarDkShadow);
        }
    }
    return text.IsEmpty() ? 0 : group->OnDrawCaption(dc, caption, check, Scale(6, group));
}

void CZynVisualManager::DrawControlSeparator(CDC* dc, CWnd* control, CRect rect, BOOL horizontal)
{
    CZynSystemInfo& info = SystemInfo();
    if (info.IsHighContrastMode())
        dc->FillRect(rect, &info.m_brWindow);
    else
        CZynCommonTools::DrawParentBackground(control, dc, rect);
    CPoint middle((rect.left + rect.right) / 2, (rect.top + rect.bottom) / 2);
    if (horizontal)
        Line(dc, rect.left, middle.y, rect.right, middle.y, info.m_clrBtnShadow);
    else
        Line(dc, middle.x, rect.top, middle.x, rect.bottom, info.m_clrBtnShadow);
}

// Sliders

void CZynVisualManager::DrawSliderChannel(CDC* dc, CZynSliderCtrl* slider, BOOL vertical, CRect rect, BOOL flat)
{
    const CZynSystemInfo& info = SystemInfo();
    // A channel thinner than 3 pixels has no room for two edges and something between them, so it
    // grows by one. This changes the local copy only, but the selection below is limited by the
    // grown rect.
    if (!vertical && rect.Height() < 3)
        rect.bottom++;
    if (vertical && rect.Width() < 3)
        rect.right++;
    if (m_hThemeTrackBar && m_pfDrawThemeBackground && !info.IsHighContrastMode())
        m_pfDrawThemeBackground(m_hThemeTrackBar, dc->GetSafeHdc(), vertical ? 2 : 1, 1, rect, nullptr);
    else if (flat)
        Box(dc, rect, None, info.m_clrBarShadow);
    else
        Sunken(dc, rect);

    if (!slider || !slider->HasSelectionRange())
        return;
    CRect selection;
    slider->GetSelectionRect(selection);
    if (selection.IsRectEmpty())
        return;
    // Outside fill mode the selection is made a pixel narrower across the channel and is kept
    // inside its left and right edges, so that the border stays visible. In fill mode it covers
    // the whole rect that the slider gives.
    if (!slider->m_bFillMode) {
        selection.DeflateRect(vertical ? 1 : 0, vertical ? 0 : 1);
        selection.left = std::max(selection.left, rect.left + 1);
        selection.right = std::min(selection.right, rect.right - 1);
    }
    Box(dc, selection, GetSliderSelectionColor(slider, slider->IsDisabled()), None);
}

void CZynVisualManager::DrawSliderCtrlThumb(CDC* dc, CZynSliderCtrl* slider, CRect rect, BOOL hot, BOOL pressed,
                                            BOOL disabled, BOOL vertical, BOOL ticks, BOOL bothSides)
{
    const CZynSystemInfo& info = SystemInfo();
    COLORREF fill = GetSliderThumbFillColor(slider, hot, pressed, disabled);
    COLORREF outline = GetSliderOutlineColor(slider, hot, pressed, disabled);
    // Fill mode has a round thumb. The size is taken along the slider and the rect is recentred
    // across it, so the circle stays on the channel however wide the rect was.
    if (slider && slider->m_bFillMode) {
        int size = vertical ? rect.Height() : rect.Width();
        int radius = int((size + 1) * 0.5);
        // Too small for a readable circle: a size of 10 gives radius 5 and becomes a plain bar, a
        // size of 11 gives 6 and is drawn round.
        if (radius < 6) {
            Box(dc, rect, disabled ? info.m_clrBarShadow : info.m_clrHilite, None);
            return;
        }
        CPoint center = rect.CenterPoint();
        if (vertical)
            rect.left = center.x - radius, rect.right = rect.left + size;
        else
            rect.top = center.y - radius, rect.bottom = rect.top + size;
        CZynGdiPainter(*dc).DrawEllipse(rect, fill, outline);
        return;
    }
    HTHEME theme = GetHandlesForWindow(slider)->m_hThemeTrackBar;
    if (theme && m_pfDrawThemeBackground && !info.IsHighContrastMode()) {
        // The part depends on where the ticks are: on both sides, on one side or nowhere, each
        // with a vertical and a horizontal number. The bothSides flag has no effect unless ticks
        // is set too.
        int part = ticks && bothSides ? (vertical ? 6 : 3) : ticks ? (vertical ? 7 : 5) : (vertical ? 8 : 4);
        m_pfDrawThemeBackground(theme, dc->GetSafeHdc(), part, disabled ? 5 : pressed ? 3 : hot ? 2 : 1, rect, nullptr);
        return;
    }
    if (vertical) {
        rect.DeflateRect(2, 1);
        int center = rect.CenterPoint().x, height = rect.Height();
        // Without a visual style the thumb is twice as long across the slider as along it. A
        // vertical one 11 high shrinks to 9 and is then 18 wide, centred; the width that came in
        // does not matter. The horizontal case does the same with the axes swapped.
        rect.left = center - height;
        rect.right = center + height;
    } else {
        rect.DeflateRect(1, 2);
        int center = rect.CenterPoint().y, width = rect.Width();
        rect.top = center - width;
        rect.bottom = center + width;
    }
    Box(dc, rect, fill, outline);
}

void CZynVisualManager::DrawSliderTicks(CDC* dc, CZynSliderCtrl* slider, CRect rect, BOOL, BOOL, BOOL alternateLook)
{
    const CZynSystemInfo& info = SystemInfo();
    bool disabled = slider && slider->IsDisabled();
    // The two looks have separate pairs of enabled and disabled colours. A null slider counts as
    // enabled.
    COLORREF color = alternateLook ? (disabled ? info.m_clrBtnShadow : info.m_clrBtnDkShadow)
                                   : (disabled ? info.m_clrGrayText : m_clrBarShadowCopy);
    Box(dc, rect, None, color);
}

void CZynVisualManager::DrawSliderMarks(CDC* dc, CZynSliderCtrl* slider, CRect rect, BOOL first, BOOL, BOOL topSide,
                                        BOOL alternateLook)
{
    COLORREF color = slider && !slider->m_bVisualManagerStyle ? SystemInfo().m_clrBtnText : m_clrBarTextCopy;
    // The alternate look is a plain filled box and needs none of the triangle work below.
    if (alternateLook) {
        Box(dc, rect, color, None);
        return;
    }
    // Each mark is a right-angled triangle, and two of them form a pair. For a rect of 10,5,16,9
    // at the top, the first is 10,5 16,9 16,5 and the other 10,5 10,9 16,5, so their upright sides
    // face each other. On the other side the slope is turned upside down, with some points moved
    // out by a pixel.
    POINT points[3];
    if (topSide) {
        points[0] = {rect.left, rect.top};
        points[1] = {first ? rect.right : rect.left, rect.bottom};
        points[2] = {rect.right, rect.top};
    } else {
        points[0] = {first ? rect.right : rect.left, rect.top - 1};
        points[1] = {first ? rect.right : rect.right + 1, rect.bottom};
        points[2] = {first ? rect.left - 1 : rect.left, rect.bottom};
    }
    SavedDC saved(dc);
    CBrush brush(color);
    dc->SelectObject(&brush);
    dc->SelectStockObject(NULL_PEN);
    dc->Polygon(points, 3);
    // The brush is destroyed before the saved state comes back, so it must not be selected any
    // more at that point; the stock brush takes its place.
    dc->SelectStockObject(WHITE_BRUSH);
}

COLORREF CZynVisualManager::GetSliderSelectionColor(CZynSliderCtrl* slider, BOOL disabled)
{
    const CZynSystemInfo& info = SystemInfo();
    // The order is a priority: the disabled grey beats the slider's own fill, that beats the
    // colour of the visual style, and the highlight is the last resort. The hint stays None when
    // the style gives nothing.
    if (disabled)
        return info.m_clrBarShadow;
    if (slider && slider->GetSafeHwnd() && slider->m_clrFill != None)
        return slider->m_clrFill;
    COLORREF hint = None;
    if (m_hThemeProgress && m_pfGetThemeColor)
        m_pfGetThemeColor(m_hThemeProgress, 3, 0, 3821, &hint);
    return hint == None ? info.m_clrHilite : hint;
}

COLORREF CZynVisualManager::GetSliderThumbFillColor(CZynSliderCtrl*, BOOL hot, BOOL pressed, BOOL disabled)
{
    if (disabled)
        return SystemInfo().m_clrBarShadow;
    return hot || pressed ? GetSliderChannelColor(!pressed) : SystemInfo().m_clrHilite;
}

COLORREF CZynVisualManager::GetSliderOutlineColor(CZynSliderCtrl*, BOOL hot, BOOL pressed, BOOL disabled)
{
    const CZynSystemInfo& info = SystemInfo();
    // Disabled uses the same colour as the thumb's fill, which makes the outline vanish into it.
    return disabled ? info.m_clrBarShadow : hot || pressed ? info.m_clrHilite : info.m_clrBarDkShadow;
}

COLORREF CZynVisualManager::GetSliderChannelFillColor(BOOL flat)
{
    if (!flat)
        return SystemInfo().m_clrBarFace;
    // Flat uses fixed greys in dark themes; here and in the border method below, the pair is 130
    // for the fill and 150 for the border, so the border stays the lighter of the two. Change them
    // together.
    return IsDarkTheme() ? RGB(130, 130, 130) : GetWindowBackColor();
}

COLORREF CZynVisualManager::GetSliderChannelBorderColor(BOOL flat)
{
    return flat && IsDarkTheme() ? RGB(150, 150, 150) : SystemInfo().m_clrBarShadow;
}

// Explorer toolbar and tab control

int CZynVisualManager::GetNavButtonImageState(BOOL hot, BOOL, BOOL disabled, BOOL)
{
    if (!disabled)
        return hot ? 5 : 0;
    return GetInstance()->IsDarkTheme() ? 4 : 1;
}

COLORREF CZynVisualManager::GetTabCtrlBorderColor(CZynTabCtrl*)
{
    return GetSeparatorColor();
}

COLORREF CZynVisualManager::GetTabCtrlBackColor(CZynTabCtrl* tabs)
{
    // The parent's colour is used only by a real tab control that asks for it; a null one gets the
    // window colour. The brush of the parent is turned into a plain colour, so a patterned ground
    // can't be carried over.
    if (!tabs || !tabs->GetSafeHwnd() || !tabs->m_bParentBackground)
        return SystemInfo().m_clrWindow;
    return BrushColor(GetDialogBackBrush(tabs->GetParent()));
}

COLORREF CZynVisualManager::GetTabCtrlTextColor(CZynTabCtrl* tabs, BOOL hot, BOOL, BOOL selected, BOOL)
{
    const CZynSystemInfo& info = SystemInfo();
    // Hot and selected are treated alike. An unmarked tab lies on the dialog and so takes the text
    // colour of the parent. The tabs pointer is used without a test and must be valid.
    bool marked = hot || selected;
    if (tabs->GetStyle() & 0x100) // buttons instead of tabs
        return marked && IsHighContrast() ? info.m_clrTextHilite : info.m_clrBarText;
    return marked ? info.m_clrBarText : GetDialogTextColor(tabs->GetParent());
}

void CZynVisualManager::DrawTabCtrlTab(CDC* dc, CZynTabCtrl*, CRect rect, int, BOOL selected, BOOL, BOOL hot,
                                       BOOL separatorOnly)
{
    CZynSystemInfo& info = SystemInfo();
    // Selected or hot comes first, so separatorOnly has an effect on resting tabs only. Those then
    // get a 2 pixel line at their right end instead of a full bevel.
    if (selected || hot) {
        Fill(dc, rect, IsHighContrast() ? info.m_clrHilite : info.m_clrBarHilite);
        Frame(dc, rect, info.m_clrBarDkShadow, info.m_clrBarLight);
        rect.DeflateRect(1, 1);
        Frame(dc, rect, info.m_clrBarLight, info.m_clrBarShadow);
    } else if (separatorOnly) {
        rect.left = rect.right - 2;
        rect.DeflateRect(0, 1);
        Sunken(dc, rect);
    } else {
        dc->FillRect(rect, &info.m_brBarFace);
        Frame(dc, rect, info.m_clrBarShadow, info.m_clrBarDkShadow);
        rect.DeflateRect(1, 1);
        Raised(dc, rect);
    }
}

void CZynVisualManager::FillTabCtrlItem(CDC* dc, CZynTabCtrl* tabs, CRect rect, int, BOOL selected, BOOL, BOOL)
{
    // Unselected tabs are left unpainted, so what was drawn below them stays visible. The selected
    // one gets the control's back colour and merges with the page.
    if (selected)
        Fill(dc, rect, GetTabCtrlBackColor(tabs));
}

// Draws three sides and leaves open the one facing the page, with the pen that the caller has
// selected. The points depend on which side of the page the tabs are.
void CZynVisualManager::DrawTabCtrlBorder(CDC* dc, CZynTabCtrl* tabs, CRect rect, int, BOOL, BOOL, BOOL, BOOL)
{
    int left = rect.left, top = rect.top, right = rect.right, bottom = rect.bottom;
    DWORD style = tabs->GetStyle();
    bool farSide = style & 2; // at the right, or at the bottom
    // A line leaves its last pixel out, so the last one ends a pixel further on.
    POINT points[4];
    if (style & 0x80) {
        // Swapping left and right mirrors the outline, so one list of points serves both vertical
        // positions. For 0,0,50,20 the far side starts at 0,0, goes over 50,0 and 50,20 and ends
        // at -1,20, where the last pixel drawn is 0,20.
        if (farSide)
            std::swap(left, right);
        else
            right--;
        POINT vertical[] = {{right, top}, {left, top}, {left, bottom}, {right + (farSide ? -1 : 1), bottom}};
        std::copy(vertical, vertical + 4, points);
    } else if (!farSide) {
        // For 0,0,50,20 this runs from 0,19 up to 0,0, across to 50,0 and down to 50,20, so the
        // last pixel drawn is 50,19 and both legs end on the same row.
        POINT atTop[] = {{left, bottom - 1}, {left, top}, {right, top}, {right, bottom}};
        std::copy(atTop, atTop + 4, points);
    } else {
        POINT atBottom[] = {{left, top}, {left, bottom}, {right, bottom}, {right, top - 1}};
        std::copy(atBottom, atBottom + 4, points);
    }
    dc->Polyline(points, 4);
}

// Search marks, tiles, strips of markers

COLORREF CZynVisualManager::GetFindHighlightColor(BOOL background)
{
    return background ? RGB(253, 252, 172) : RGB(30, 30, 30);
}

COLORREF CZynVisualManager::GetTileBorderColor(CWnd*, int)
{
    return SystemInfo().m_clrBtnDkShadow;
}

COLORREF CZynVisualManager::GetTileHighlightColor(CWnd*, int, BOOL)
{
    return IsHighContrast() ? SystemInfo().m_clrHilite : GetLinkColor();
}

void CZynVisualManager::SetItemBrushColor(void*, int, COLORREF color, CZynBrush& brush)
{
    // None clears the brush, so the item is not filled; it must not reach SetColor as if it were a
    // colour.
    if (color == None)
        brush.Empty();
    else
        brush.SetColor(CZynColor(color), 1.0);
}

COLORREF CZynVisualManager::GetTilesBackBorderColor(CWnd*)
{
    return SystemInfo().m_clrBtnShadow;
}

COLORREF CZynVisualManager::GetMarkerBaseColor(CWnd*)
{
    return SystemInfo().m_clrBarFace;
}

COLORREF CZynVisualManager::GetMarkerTextColor(CWnd*)
{
    return SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManager::DrawMarkerStrip(CDC* dc, CWnd* window, CRect rect)
{
    // The strip has to stand out from its base without being far from it. Dark bases need the big
    // step of 0.35, while lighter ones are darkened by only 0.05 or 0.07. The base comes from the
    // virtual method, so an override shifts the strip with it.
    COLORREF color = GetMarkerBaseColor(window);
    if (CZynGdiPainter::IsDarkColor(color))
        color = CZynGdiPainter::LighterColor(color, 0.35);
    else
        color = CZynGdiPainter::DarkerColor(color, CZynGdiPainter::IsLightColor(color) ? 0.07 : 0.05);
    rect.DeflateRect(0, Scale(2, window));
    Fill(dc, rect, color);
    // Hands back the text colour for the caller to write on the strip; nothing is set in the DC.
    return GetMarkerTextColor(window);
}

int CZynVisualManager::DrawFrameSysButton(CDC* dc, CWnd*, CZynCaptionButton* button, UINT command)
{
    static const struct {
        UINT command;
        int glyph;
    } glyphs[] = {{SC_CLOSE, 48}, {SC_MINIMIZE, 51}, {SC_MAXIMIZE, 49}, {SC_RESTORE, 50}, {SC_CONTEXTHELP, 44}};
    auto* found = std::find_if(std::begin(glyphs), std::end(glyphs), [=](auto& g) { return g.command == command; });
    // An unknown command leaves the method before anything is painted. The result is 0 here as
    // well as after drawing, so the caller can't tell the two apart.
    if (found == std::end(glyphs))
        return 0;
    CZynSystemInfo& info = SystemInfo();
    CRect rect = button->GetRect(), place = rect;
    // Pushed alone isn't enough: the button must be highlighted too, or it is drawn raised again.
    bool pressed = button->m_bPushed && button->m_bHighlighted;
    dc->FillRect(rect, &info.m_brBarFace);
    // Only the glyph moves, by a pixel down and right, while the ground and the bevels keep the
    // original rect. Together with the reversed bevel this makes the button look pressed in.
    if (pressed)
        place.OffsetRect(1, 1);
    CZynGlyphImages::DrawCentered(dc, found->glyph, place);
    if (pressed) {
        Frame(dc, rect, info.m_clrBarDkShadow, info.m_clrBarLight);
        rect.DeflateRect(1, 1);
        Frame(dc, rect, info.m_clrBarDkShadow, info.m_clrBarHilite);
    } else {
        Raised(dc, rect);
    }
    return 0;
}

// Menus

CRect CZynVisualManager::GetMenuItemPadding()
{
    return CZynCommonTools::ScaleRectByDpi(CRect(2, 1, 0, 2), &CWnd::wndTop);
}

int CZynVisualManager::GetCustomizeButtonMargin()
{
    return Scale(2);
}

int CZynVisualManager::GetShowAllButtonHeight()
{
    // Leaves 3 scaled pixels above and below the glyph. DrawShowAllButton centres the same kind of
    // glyph in its rect, so that margin comes out evenly.
    return CZynGlyphImages::GetSize().cy + 2 * Scale(3);
}

int CZynVisualManager::DrawShowAllButton(CDC* dc, CRect rect, int)
{
    return CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::ShowAll, rect);
}
