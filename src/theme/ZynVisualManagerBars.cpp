// Bars with their grippers, separators and captions, status bar, progress, caption bar and shortcut bar.

#include "bars/ZynCaptionBar.h"
#include "bars/ZynCaptionButton.h"
#include "bars/ZynStatusBar.h"
#include "bars/toolbars/ZynToolBar.h"
#include "controls/ZynProgressCtrl.h"
#include "core/ZynClassTests.h"
#include "dialogs/ZynDialogSupport.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManager.h"

using namespace theme;

namespace
{

// A bar is drawn in the colours of bars, in a dialog in those of buttons.
struct BarColors {
    COLORREF highlight, shadow, face;
    // A reference to the brush kept in SystemInfo, so nothing here owns or deletes it.
    CBrush& brush;
};

// A missing bar gets the colours of bars, not those of buttons.
BarColors ColorsOf(const CZynBaseControlBar* bar)
{
    CZynSystemInfo& info = SystemInfo();
    if (bar && bar->UsesDialogColors())
        return {info.m_clrBtnHilite, info.m_clrBtnShadow, info.m_clrBtnFace, info.m_brBtnFace};
    return {info.m_clrBarHilite, info.m_clrBarShadow, info.m_clrBarFace, info.m_brBarFace};
}

}

// Picks the ground by a chain of class tests in which the first match wins; whatever matches none
// gets the plain brush of ColorsOf.
void CZynVisualManager::DrawBarBackground(CDC* dc, CZynBaseControlBar* bar, CRect client, CRect clip, BOOL)
{
    CZynSystemInfo& info = SystemInfo();
    // An empty clip stands for the whole client area.
    CRect rect = clip.IsRectEmpty() ? client : clip;
    // The handle is tested before GetParent, as a bar without a window has no parent to ask. This
    // branch paints with the client area and not with the clip.
    if (IsOfClass(bar, "CZynReBar") || (bar && bar->GetSafeHwnd() && IsOfClass(bar->GetParent(), "CZynReBar"))) {
        DrawThemedParentBackground(dc, bar, client);
    } else if (IsOfClass(bar, "CZynOutlookBarPane") && !IsHighContrast()) {
        if (IsShortcutPaneFlat())
            Fill(dc, rect, CZynGdiPainter::DarkerColor(info.m_clrBtnShadow, 0.2));
        else
            dc->FillRect(rect, &info.m_brWindow);
    } else if (IsOfClass(bar, "CZynOutlookBar")) {
        dc->FillRect(rect, &info.m_brBtnFace);
    } else if (auto* caption = DYNAMIC_DOWNCAST(CZynCaptionBar, bar);
               caption && !caption->IsMessageBarMode() && !IsHighContrast()) {
        COLORREF color = caption->m_clrBackground;
        // A colour set on the bar is used as it is; only the default is darkened.
        Fill(dc, rect, color == NoColor ? CZynGdiPainter::DarkerColor(info.m_clrBarShadow, 0.2) : color);
    } else {
        dc->FillRect(rect, &ColorsOf(bar).brush);
    }
}

// Lets a child paint the piece of its parent bar that lies behind it. FALSE means that nothing was
// painted and the caller needs another ground.
BOOL CZynVisualManager::DrawParentBarBackground(CDC* dc, CWnd* child, LPCRECT clip)
{
    auto* bar = DYNAMIC_DOWNCAST(CZynBaseControlBar, child && child->GetSafeHwnd() ? child->GetParent() : nullptr);
    CZynDialogSupport* dialog = bar ? CZynCommonTools::GetDialogSupport(bar) : nullptr;
    // These have a ground of their own.
    if (!bar || (dialog && dialog->IsThemedLook()) || IsOfClass(bar, "CZynTasksPane"))
        return FALSE;
    // Restores clip and origin when the method ends, so the child's own drawing is not shifted.
    SavedDC saved(dc);
    // Set before the origin moves, so the clip is read in the child's coordinates.
    if (clip)
        dc->IntersectClipRect(clip);
    // The child's corner in the bar's coordinates. If it is 30, 4, the origin moves by that much
    // and the bar's point 30, 4 lands on the child's 0, 0.
    CPoint place(0, 0);
    child->MapWindowPoints(bar, &place, 1);
    dc->OffsetWindowOrg(place.x, place.y);
    CRect client;
    bar->GetClientRect(client);
    DrawBarBackground(dc, bar, client, client, FALSE);
    return TRUE;
}

void CZynVisualManager::DrawBarBorder(CDC* dc, CZynBaseControlBar* bar, CRect& rect)
{
    DWORD style = bar->GetBarStyle();
    // A bar may draw its border itself; then, or if no side is asked for, nothing is taken off
    // rect here.
    if (bar->OnDrawBorder(dc, rect) || !(style & CBRS_BORDER_ANY))
        return;
    BarColors colors = ColorsOf(bar);
    // The right and bottom edges start with the face colour, so they blend into the bar unless a
    // toolbar has its own border colour.
    COLORREF light = colors.highlight, dark = colors.face;
    if (bar->IsKindOf(RUNTIME_CLASS(CZynToolBar))) {
        // Each of the two colours is replaced on its own, so setting one leaves the other at its
        // default.
        if (m_clrToolbarBorder[0] != NoColor)
            light = m_clrToolbarBorder[0];
        if (m_clrToolbarBorder[1] != NoColor)
            dark = m_clrToolbarBorder[1];
    }
    // The edges are placed from 0, 0, so rect is expected to start there. The left and top lines
    // stop one pixel short, leaving the corners to the right and bottom lines.
    int width = rect.Width(), height = rect.Height();
    if (style & CBRS_BORDER_LEFT)
        Fill(dc, CRect(0, 0, 1, height - 1), light);
    if (style & CBRS_BORDER_TOP)
        Fill(dc, CRect(0, 0, width - 1, 1), light);
    if (style & CBRS_BORDER_RIGHT)
        Fill(dc, CRect(rect.right - 1, 0, rect.right, height - 1), dark);
    if (style & CBRS_BORDER_BOTTOM)
        Fill(dc, CRect(0, rect.bottom - 1, width, rect.bottom), dark);
    // Painted over the top line from above: a dark row first and a light one under it, whichever
    // sides the style asks for.
    if (!bar->HasFlatBorder()) {
        Fill(dc, CRect(0, 0, width - 1, 1), dark);
        Fill(dc, CRect(0, 1, width - 1, 2), light);
    }
    // Hands the inner area back through the reference, one pixel less for each side in the style.
    rect.left += (style & CBRS_BORDER_LEFT) ? 1 : 0;
    rect.top += (style & CBRS_BORDER_TOP) ? 1 : 0;
    rect.right -= (style & CBRS_BORDER_RIGHT) ? 1 : 0;
    rect.bottom -= (style & CBRS_BORDER_BOTTOM) ? 1 : 0;
}

void CZynVisualManager::DrawPopupMenuBorder(CDC* dc, CRect rect, CZynPopupMenu*)
{
    // Two nested frames, each one pixel wide, make the raised edge.
    const CZynSystemInfo& info = SystemInfo();
    Frame(dc, rect, info.m_clrBarLight, info.m_clrBarDkShadow);
    rect.DeflateRect(1, 1);
    Frame(dc, rect, info.m_clrBarHilite, info.m_clrBarShadow);
}

void CZynVisualManager::DrawPopupMenuShadow(CDC* dc, CRect rect, int depth, int minBrightness, int maxBrightness,
                                            CBitmap* bottom, CBitmap* right, BOOL rightToLeft, CRect)
{
    CZynGdiPainter(*dc).DrawShadow(rect, depth, minBrightness, maxBrightness, bottom, right, NoColor, !rightToLeft);
}

void CZynVisualManager::DrawBarGripper(CDC* dc, CRect rect, BOOL horizontal, CZynBaseControlBar* bar)
{
    BarColors colors = ColorsOf(bar);
    const int ridge = 3;
    int ridges = m_bLook2000 ? 1 : 2;
    // With two ridges the extent is 2 * 3 + 1 = 7 and the inset 2; the 2000 look has one ridge, an
    // extent of 3 and an inset of 3.
    int inset = ridge - (m_bLook2000 ? 0 : 1);
    int extent = ridges * ridge + (ridges - 1); // 4 pixels apart
    if (horizontal) {
        rect.DeflateRect(0, inset);
        // Centres the ridges: in a width of 11, (11 - 7) / 2 = 2, so they lie at 2 to 5 and 6 to
        // 9.
        rect.left += (rect.Width() - extent) / 2;
        rect.right = rect.left + ridge;
    } else {
        rect.DeflateRect(inset, 0);
        rect.top += (rect.Height() - extent) / 2;
        rect.bottom = rect.top + ridge;
    }
    for (int i = 0; i < ridges; i++) {
        Frame(dc, rect, colors.highlight, colors.shadow);
        // Steps on by the ridge and its gap, so after the loop rect lies one step beyond the last
        // ridge.
        rect.OffsetRect(horizontal ? ridge + 1 : 0, horizontal ? 0 : ridge + 1);
    }
    if (m_bLook2000)
        dc->SetPixel(horizontal ? rect.left - ridge - 1 : rect.left, rect.bottom - 1, colors.highlight);
}

// The flag describes the bar and not the line: a horizontal bar has upright separators.
void CZynVisualManager::DrawSeparator(CDC* dc, CZynBaseControlBar* bar, CRect rect, BOOL horizontal)
{
    BarColors colors = ColorsOf(bar);
    CPoint center = rect.CenterPoint();
    // Here a single line in the shadow colour replaces the etched pair below.
    if (CZynGdiPainter::m_bAlphaCorrect) {
        if (horizontal)
            Line(dc, center.x, rect.top, center.x, rect.bottom, colors.shadow);
        else
            Line(dc, rect.left, center.y, rect.right, center.y, colors.shadow);
        return;
    }
    // Two pixels around the centre, 9 to 11 for a centre of 10. The frame then shows as a shadow
    // line with a highlight line beside it.
    if (horizontal) {
        rect.left = center.x - 1;
        rect.right = rect.left + 2;
    } else {
        rect.top = center.y - 1;
        rect.bottom = rect.top + 2;
    }
    Frame(dc, rect, colors.shadow, colors.highlight);
}

COLORREF CZynVisualManager::GetSeparatorColor()
{
    return SystemInfo().m_clrBarShadow;
}

COLORREF CZynVisualManager::DrawMenuLabel(CDC* dc, CRect rect)
{
    CZynSystemInfo& info = SystemInfo();
    dc->FillRect(rect, &info.m_brBtnFace);
    // The frame gets only the two lowest rows, which makes it an etched line under the label.
    rect.top = rect.bottom - 2;
    Frame(dc, rect, info.m_clrBtnShadow, info.m_clrBtnHilite);
    return info.m_clrBtnText;
}

COLORREF CZynVisualManager::DrawMenuLabelEx(CDC* dc, CRect rect, CZynToolbarMenuButton*)
{
    return DrawMenuLabel(dc, rect);
}

COLORREF CZynVisualManager::DrawBarCaption(CDC* dc, CZynBaseControlBar*, BOOL active, CRect rect, CRect)
{
    CZynSystemInfo& info = SystemInfo();
    // Only the ground is painted; the returned text colour belongs to the same state, active or
    // not.
    dc->FillRect(rect, active ? &info.m_brActiveCaption : &info.m_brInactiveCaption);
    return active ? info.m_clrCaptionText : info.m_clrInactiveCaptionText;
}

void CZynVisualManager::DrawBarCaptionText(CDC* dc, CZynBaseControlBar* bar, BOOL, const CString& text, CRect rect)
{
    if (bar)
        bar->OnDrawCaptionText(dc, text, rect);
    else // an empty floating frame, about to go
        dc->DrawText(text, rect, DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS);
}

void CZynVisualManager::DrawBarCaptionButton(CDC* dc, CZynCaptionButton* button, BOOL, BOOL horizontal, BOOL maximized,
                                             BOOL disabled, int glyph)
{
    CZynSystemInfo& info = SystemInfo();
    CRect rect = button->GetRect();
    CRect inside = rect;
    // The ground and the glyph keep one pixel away from the edge, where the frame goes.
    inside.DeflateRect(1, 1);
    dc->FillRect(inside, &info.m_brBarFace);
    bool pushed = button->IsPressed();
    // Moves only the glyph, as the ground is already filled.
    if (pushed)
        inside.OffsetRect(1, 1);
    // A glyph of -1 means that the button picks its own by direction and maximized state.
    CZynGlyphImages::DrawCentered(dc, glyph == -1 ? button->GetIconID(horizontal, maximized) : glyph, inside,
                                  disabled ? CZynGlyphImages::Gray
                                           : CZynGlyphImages::VariantForBackground(info.m_clrBarFace));
    // A disabled button keeps its gray glyph but gets no frame.
    if (disabled)
        return;
    // In the 2000 look an idle button has no frame and an active one has a single frame. The older
    // look has a double frame in every enabled state.
    if (m_bLook2000) {
        if (pushed)
            Frame(dc, rect, info.m_clrBarShadow, info.m_clrBarHilite);
        else if (button->m_bHighlighted)
            Frame(dc, rect, info.m_clrBarHilite, info.m_clrBarShadow);
    } else if (pushed) {
        Frame(dc, rect, info.m_clrBarDkShadow, info.m_clrBarLight);
        rect.DeflateRect(1, 1);
        Frame(dc, rect, info.m_clrBarDkShadow, info.m_clrBarHilite);
    } else {
        Frame(dc, rect, info.m_clrBarLight, info.m_clrBarDkShadow);
        rect.DeflateRect(1, 1);
        Frame(dc, rect, info.m_clrBarHilite, info.m_clrBarShadow);
    }
}

void CZynVisualManager::DrawMenuBarSystemButton(CDC* dc, CRect rect, UINT command, UINT state, BOOL)
{
    UINT flags;
    switch (command) {
    case SC_CLOSE: flags = DFCS_CAPTIONCLOSE; break;
    case SC_MINIMIZE: flags = DFCS_CAPTIONMIN; break;
    case SC_RESTORE: flags = DFCS_CAPTIONRESTORE; break;
    // Other commands draw nothing, so flags has a value whenever the code below is reached.
    default: return;
    }
    if (state & ODS_SELECTED)
        flags |= DFCS_PUSHED;
    if (state & ODS_DISABLED)
        flags |= DFCS_INACTIVE;
    dc->DrawFrameControl(rect, DFC_CAPTION, flags);
}

void CZynVisualManager::DrawStatusBarPaneBorder(CDC* dc, CZynStatusBar*, CRect rect, int, UINT style)
{
    if (style & SBPS_NOBORDERS)
        return;
    const CZynSystemInfo& info = SystemInfo();
    // Raised for panes that pop out, sunken for the rest: the same two colours, swapped.
    if (style & SBPS_POPOUT)
        Frame(dc, rect, info.m_clrBarHilite, info.m_clrBarShadow);
    else
        Frame(dc, rect, info.m_clrBarShadow, info.m_clrBarHilite);
}

COLORREF CZynVisualManager::GetStatusBarPaneTextColor(CZynStatusBar*, const CZynStatusPaneRecord* pane)
{
    const CZynSystemInfo& info = SystemInfo();
    if (!pane)
        return info.m_clrBtnText;
    // Disabled is tested first, so the pane's normal colour plays no part then. NoColor means that
    // the pane has none of its own.
    if (pane->nStyle & SBPS_DISABLED)
        return pane->clrTextDisabled == NoColor ? info.m_clrGrayText : pane->clrTextDisabled;
    return pane->clrText == NoColor ? info.m_clrBtnText : pane->clrText;
}

void CZynVisualManager::DrawStatusBarProgress(CDC* dc, CZynStatusBar*, CRect rect, int total, int current,
                                              COLORREF barColor, COLORREF barEndColor, COLORREF text, BOOL showPercent)
{
    // Both the width and the percentage divide by total.
    if (total == 0)
        return;
    CRect filled = rect;
    // Multiplied in 64 bits: a width of 1000 times 3,000,000 is 3,000,000,000, too much for an
    // int, and over a total of 4,000,000 gives 750. The value is expected to lie between 0 and
    // total.
    filled.right = rect.left + int(std::int64_t(rect.Width()) * current / total);
    if (barEndColor == NoColor)
        Fill(dc, filled, barColor);
    else
        CZynGdiPainter(*dc).FillGradient(filled, barColor, barEndColor, FALSE);
    if (!showPercent)
        return;

    const CZynSystemInfo& info = SystemInfo();
    SavedDC saved(dc);
    CString percent;
    // The division drops the fraction, so 2 of 3 shows as 66%.
    percent.Format(u"%d%%", int(std::int64_t(current) * 100 / total));
    dc->SetBkMode(TRANSPARENT);
    // The percentage is drawn twice at the same place, once beside the filled part and once on it,
    // each time in a colour that reads well there. This one is judged by the unfilled ground.
    dc->SetTextColor(ReadableColor(dc, CRect(filled.right, rect.top, rect.right, rect.bottom), info.m_clrBarText));
    {
        SavedDC beside(dc); // or the text's soft edges would be seen twice
        dc->ExcludeClipRect(filled);
        dc->DrawText(percent, rect, DT_CENTER | DT_VCENTER | DT_SINGLELINE);
    }
    // The caller's text colour counts only on the filled part; without one it is fitted to
    // barColor.
    dc->SetTextColor(text == NoColor ? ReadableColor(info.m_clrTextHilite, barColor) : text);
    // Works only because the inner saved DC has ended: with filled still excluded, the
    // intersection would be empty and no text would show.
    dc->IntersectClipRect(filled);
    dc->DrawText(percent, rect, DT_CENTER | DT_VCENTER | DT_SINGLELINE);
}

void CZynVisualManager::DrawStatusBarSizeBox(CDC* dc, CZynStatusBar*, CRect rect)
{
    CZynSystemInfo& info = SystemInfo();
    SavedDC saved(dc);
    dc->SelectObject(&info.m_fontMarlett);
    dc->SetTextColor(info.m_clrBarShadow);
    dc->SetBkMode(TRANSPARENT);
    // The point given below is the lower right corner, and the glyph extends up and left from it.
    dc->SetTextAlign(TA_RIGHT | TA_BOTTOM);
    // The sign is a letter of the Marlett symbol font, with another one for right to left layouts.
    dc->ExtTextOut(rect.right, rect.bottom, ETO_CLIPPED, rect, info.m_bRTL ? CString(u"x") : CString(u"o"), nullptr);
}

void CZynVisualManager::DrawProgressBarBack(CDC* dc, CZynProgressCtrl* progress, CRect rect, CRect filled)
{
    const CZynSystemInfo& info = SystemInfo();
    // Without a control, state 1 applies, which gives the usual highlight colour.
    COLORREF color = GetProgressStateColor(progress ? progress->GetState() : 1);
    // Leaves a pixel around the filling for the border.
    filled.DeflateRect(1, 1);
    if (CZynGdiPainter::m_bAlphaCorrect) {
        Box(dc, filled, color, NoColor);
        Box(dc, rect, NoColor, info.m_clrBarShadow);
        return;
    }
    // Taking a pixel off each side can use up a short filling: one that is 2 wide has nothing
    // left.
    if (!filled.IsRectEmpty())
        Fill(dc, filled, color);
    // In high contrast both sides of the frame have the same colour, so it is flat.
    Frame(dc, rect, info.m_clrBarShadow, IsHighContrast() ? info.m_clrBarShadow : info.m_clrBarHilite);
}

void CZynVisualManager::DrawProgressBarChunk(CDC* dc, CZynProgressCtrl* progress, CRect chunk, BOOL)
{
    COLORREF color = progress->marqueeColor;
    // A marquee colour set on the control wins over the theme's and the system's.
    if (color == NoColor)
        color = progress->useTheme ? SystemInfo().m_clrHilite : ::GetSysColor(COLOR_HIGHLIGHT);
    double distance = GetProgressChunkDistance(progress, chunk);
    // Fades the chunk towards the parent's ground the further it is from the middle. The distance
    // exceeds 1 for a chunk beyond the end, hence the limit.
    if (distance > 0)
        color = CZynGdiPainter::InterpolateColor(color, progress->GetParentBackgroundColor(), std::min(distance, 1.0));
    if (progress->useTheme)
        Box(dc, chunk, color, NoColor);
    else
        dc->FillSolidRect(chunk, color);
}

// Distance of the chunk's centre from the middle, as a share of half the length. In a bar 200 wide
// a chunk centred at 150 gives 50 / 100 = 0.5. A result of -1 means no fading.
double CZynVisualManager::GetProgressChunkDistance(CZynProgressCtrl* progress, CRect chunk)
{
    if (SystemInfo().IsHighContrastMode() || !progress || !progress->GetSafeHwnd() ||
        progress->marqueeLook != CZynProgressCtrl::MarqueeDots || !progress->useTheme)
        return -1;
    CRect client;
    progress->GetClientRect(client);
    bool vertical = progress->GetStyle() & PBS_VERTICAL;
    double half = (vertical ? client.Height() : client.Width()) / 2.0;
    // An empty client area would otherwise lead to a division by zero.
    if (half <= 0)
        return -1;
    CPoint center = chunk.CenterPoint(), middle = client.CenterPoint();
    return std::abs(vertical ? center.y - middle.y : center.x - middle.x) / half;
}

COLORREF CZynVisualManager::GetProgressBarStateColor(CZynProgressCtrl* progress)
{
    int state = progress ? progress->GetState() : 1;
    // Differs from GetProgressStateColor only in the remaining states: 0x8000 as a COLORREF is
    // RGB(0, 128, 0), a green, instead of the highlight.
    return state == 2 || state == 3 ? GetProgressStateColor(state) : 0x8000;
}

COLORREF CZynVisualManager::GetProgressStateColor(int state)
{
    switch (state) {
    case 2: return RGB(218, 38, 38);
    case 3: return RGB(218, 203, 38);
    default: return SystemInfo().m_clrHilite;
    }
}

// Caption bar

void CZynVisualManager::DrawSmallCaptionButton(CDC* dc, CZynCaptionButton* button)
{
    DrawBarCaptionButton(dc, button, FALSE, FALSE, FALSE, FALSE);
}

COLORREF CZynVisualManager::GetCaptionBarTextColor(CZynCaptionBar* bar)
{
    const CZynSystemInfo& info = SystemInfo();
    if (IsHighContrast())
        return info.m_clrBarText;
    // The system's info text goes with the info ground that DrawCaptionBarMessageArea paints by
    // default.
    return bar->IsMessageBarMode() ? ::GetSysColor(COLOR_INFOTEXT) : info.m_clrBarWindow;
}

void CZynVisualManager::DrawCaptionBarMessageArea(CDC* dc, CZynCaptionBar* bar, CRect rect)
{
    CZynSystemInfo& info = SystemInfo();
    // A message colour of the bar's own also gives the frame, scaled to 80 percent, and skips the
    // grooved border.
    if (bar->m_clrMessage != NoColor) {
        Fill(dc, rect, bar->m_clrMessage);
        Frame(dc, rect, CZynGdiPainter::ScaleColorPercent(bar->m_clrMessage, 80));
        return;
    }
    ::FillRect(dc->GetSafeHdc(), rect, IsHighContrast() ? info.m_hbrWindow : ::GetSysColorBrush(COLOR_INFOBK));
    // Two nested frames with their colours swapped look like a groove.
    Frame(dc, rect, info.m_clrBarShadow, info.m_clrBarHilite);
    rect.DeflateRect(1, 1);
    Frame(dc, rect, info.m_clrBarHilite, info.m_clrBarShadow);
}

void CZynVisualManager::DrawCaptionBarButton(CDC* dc, CZynCaptionBar*, CRect rect, COLORREF color, BOOL flat)
{
    CZynSystemInfo& info = SystemInfo();
    Fill(dc, rect, color == NoColor ? info.m_clrBarFace : color);
    if (!flat)
        Frame(dc, rect, info.m_clrBarHilite, info.m_clrBarShadow);
}

COLORREF CZynVisualManager::DrawCaptionBarMessageButton(CDC* dc, CZynCaptionBar* bar, CRect rect, BOOL, BOOL,
                                                        BOOL disabled, BOOL, BOOL)
{
    // Outside message mode nothing is painted, and NoColor says that no text colour was chosen.
    if (!bar->IsMessageBarMode())
        return NoColor;
    CZynSystemInfo& info = SystemInfo();
    dc->FillRect(rect, &info.m_brBarFace);
    return disabled ? info.m_clrGrayText : info.m_clrBarText;
}

void CZynVisualManager::DrawCaptionBarMessageButtonBorder(CDC* dc, CZynCaptionBar* bar, CRect rect, BOOL pressed,
                                                          BOOL hot, BOOL, BOOL, BOOL)
{
    const CZynSystemInfo& info = SystemInfo();
    // Pressed comes first. In a message bar the button has a raised frame even when idle;
    // elsewhere only while hot.
    if (pressed)
        Frame(dc, rect, info.m_clrBarDkShadow, info.m_clrBarHilite);
    else if (hot || bar->IsMessageBarMode())
        Frame(dc, rect, info.m_clrBarHilite, info.m_clrBarDkShadow);
}

void CZynVisualManager::DrawCaptionBarCloseGlyph(CDC* dc, CZynCaptionBar*, CRect rect, BOOL, BOOL, COLORREF color)
{
    CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::Close, rect, CZynGlyphImages::VariantForBackground(color, TRUE));
}

// Shortcut bar

void CZynVisualManager::DrawShortcutBarScrollButton(CDC* dc, CRect rect, BOOL, BOOL, COLORREF& text)
{
    dc->FillRect(rect, &SystemInfo().m_brBarFace);
    // The text colour goes back through the reference, to match the ground just filled.
    text = SystemInfo().m_clrBarText;
}

void CZynVisualManager::DrawShortcutBarScrollButtonBorder(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed)
{
    const CZynSystemInfo& info = SystemInfo();
    // Both flags give a sunken double frame, just one of them a raised double frame, and neither a
    // single raised one.
    if (highlighted && pressed) {
        Frame(dc, rect, info.m_clrBarDkShadow, info.m_clrBarFace);
        rect.DeflateRect(1, 1);
        Frame(dc, rect, info.m_clrBarShadow, info.m_clrBarHilite);
    } else if (highlighted || pressed) {
        Frame(dc, rect, info.m_clrBarFace, info.m_clrBarDkShadow);
        rect.DeflateRect(1, 1);
        Frame(dc, rect, info.m_clrBarHilite, info.m_clrBarShadow);
    } else {
        Frame(dc, rect, info.m_clrBarHilite, info.m_clrBarShadow);
    }
}

void CZynVisualManager::DrawShortcutBarFrame(CDC* dc, CRect rect)
{
    CZynSystemInfo& info = SystemInfo();
    dc->FillRect(rect, &info.m_brBarFace);
    Frame(dc, rect, info.m_clrBarHilite, info.m_clrBarShadow);
}

void CZynVisualManager::DrawShortcutBarCaption(CDC* dc, CRect rect, COLORREF& text)
{
    CZynSystemInfo& info = SystemInfo();
    // One pixel wider on both sides, so the frame's side lines fall outside the given area and
    // only the upper and lower ones stay in it.
    rect.InflateRect(1, 0);
    dc->FillRect(rect, &info.m_brBarFace);
    Frame(dc, rect, info.m_clrBarShadow);
    text = info.m_clrBarText;
}

void CZynVisualManager::DrawShortcutBarSeparatorLine(CDC* dc, CRect rect)
{
    Frame(dc, rect, SystemInfo().m_clrBarShadow);
}

COLORREF CZynVisualManager::DrawShortcutBarPageButton(CDC* dc, CRect rect, BOOL, BOOL pressed, BOOL)
{
    CZynSystemInfo& info = SystemInfo();
    dc->FillRect(rect, &info.m_brBarFace);
    // Only pressed changes the look, by swapping the frame's colours; the text colour is the same
    // in all states.
    if (pressed)
        Frame(dc, rect, info.m_clrBarShadow, info.m_clrBarHilite);
    else
        Frame(dc, rect, info.m_clrBarHilite, info.m_clrBarShadow);
    return info.m_clrBarText;
}

BOOL CZynVisualManager::IsShortcutToolbarFlat()
{
    return IsHighContrast();
}
