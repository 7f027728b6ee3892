// The classic look of the ribbon: the bar, its caption and its application button.
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCaptionButton.h"
#include "ribbon/ZynRibbonContextCaption.h"
#include "ribbon/ZynRibbonMainButton.h"
#include "ribbon/ZynRibbonMinimizeButton.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManager.h"

using namespace theme;

namespace
{

// Paints the bar itself: its bottom line, the application button, the caption with title and
// buttons, and the captions of contexts. DrawRibbonCaption lays the ground first, then the frame's
// icon, then the title. Whether the bar is on glass matters twice: the caption's ground is then
// left alone, and a context's caption is filled flat instead of with a gradient. The glyph of a
// caption button follows from its command, and its shade from the ground that FillRibbonButton has
// left beneath it.
BOOL IsHot(const CZynBaseRibbonElement* element)
{
    return element->IsHighlighted() || element->IsFocused() || element->IsDroppedDown();
}

// A button without an owner bar does not count as tab style, so DrawRibbonMainButton draws it
// round.
BOOL IsTabStyle(const CZynRibbonButton* button)
{
    const CZynRibbonBar* bar = button->GetOwnerRibbonBar();
    return bar && bar->IsTabStyleMainButton();
}

// Gives -1 for a command that is not one of the four window commands; DrawRibbonCaptionButton then
// leaves the glyph out but still draws ground and border.
int GetSystemGlyph(UINT command)
{
    BOOL modern = SystemInfo().m_bIsWindows10OrLater;
    switch (command) {
    case SC_MINIMIZE: return modern ? CZynGlyphImages::MinimizeWindow : CZynGlyphImages::Minimize;
    case SC_MAXIMIZE: return modern ? CZynGlyphImages::MaximizeWindow : CZynGlyphImages::Maximize;
    case SC_RESTORE: return modern ? CZynGlyphImages::RestoreWindow : CZynGlyphImages::Restore;
    case SC_CLOSE: return modern ? CZynGlyphImages::CloseWindow : CZynGlyphImages::Close;
    }
    return -1;
}

}

// --- The row of tabs

COLORREF CZynVisualManager::DrawRibbonBottomLine(CDC* dc, CZynRibbonBar* bar, CRect rect)
{
    const CZynSystemInfo& info = SystemInfo();
    // The line closes the bar only while it is minimized. The bottom of a rectangle lies just
    // outside it, hence the - 1.
    if (bar->IsMinimized())
        Line(dc, rect.left, rect.bottom - 1, rect.right, rect.bottom - 1, info.m_clrBarShadow);
    return info.m_bHighContrast ? info.m_clrBtnText : None;
}

BOOL CZynVisualManager::IsRibbonBackgroundDark()
{
    return CZynGdiPainter::IsDarkColor(SystemInfo().m_clrBarFace);
}

void CZynVisualManager::DrawRibbonMinimizeButton(CDC* dc, CZynRibbonButton* button, CRect rect)
{
    const CZynRibbonBar* bar = button->GetOwnerRibbonBar();
    const auto* minimize = DYNAMIC_DOWNCAST(CZynRibbonMinimizeButton, button);
    // Without a bar the minimized state is unknown, and DYNAMIC_DOWNCAST gives null for a button
    // of another class; in both cases nothing is drawn.
    if (!bar || !minimize)
        return;
    // Serves only to choose a glyph that shows up on this ground; the method itself fills nothing.
    COLORREF back = IsHighContrast() && IsHot(button) ? SystemInfo().m_clrHilite : SystemInfo().m_clrBarFace;
    int variant = button->IsDisabled() ? int(CZynGlyphImages::LightGray) : VariantOn(back);
    CZynGlyphImages::DrawCentered(dc, minimize->GetGlyph(bar->IsMinimized()), rect, variant);
}

void CZynVisualManager::DrawRibbonBarFrame(CDC* dc, CRect rect)
{
    Frame(dc, rect, SystemInfo().m_clrBarShadow);
}

// --- The application button

void CZynVisualManager::DrawRibbonMainButton(CDC* dc, CZynRibbonButton* button)
{
    const CZynSystemInfo& info = SystemInfo();
    const BOOL hot = IsHot(button), down = button->IsPressed() || button->IsDroppedDown();
    CRect rect = button->GetRect();
    // The tab style is a filled rectangle and is finished here; the rest of the method draws the
    // round button.
    if (IsTabStyle(button)) {
        // NoColor in m_clrMainButton means that no colour has been set, so the system's highlight
        // is used. High contrast uses it even if a colour is set.
        COLORREF fill = m_clrMainButton == NoColor || IsHighContrast() ? info.m_clrHilite : m_clrMainButton;
        // Being down is tested before being hot, so a pressed button blends with black even under
        // the mouse, and a merely hot one with white.
        if (!IsHighContrast() && (hot || down))
            fill = CZynGdiPainter::BlendColors(fill, down ? RGB(0, 0, 0) : RGB(255, 255, 255), 80);
        Fill(dc, rect, button->IsDisabled() ? info.m_clrBarShadow : fill);
        return;
    }
    rect.DeflateRect(2, 2);
    COLORREF fill = IsHighContrast() ? info.m_clrBarFace : info.m_clrBarLight;
    if (!IsHighContrast() && down)
        fill = CZynGdiPainter::BlendColors(fill, info.m_clrBarShadow, 60);
    // On the round button heat changes only the outline; the fill tells whether it is down.
    CZynGdiPainter(*dc).DrawEllipse(rect, fill, hot ? info.m_clrBarDkShadow : info.m_clrBarShadow);
}

void CZynVisualManager::DrawRibbonMainButtonText(CDC* dc, CZynRibbonButton* button, CRect rect)
{
    const auto* main = DYNAMIC_DOWNCAST(CZynRibbonMainButton, button);
    // The text comes from the main button's own class, so a button of any other class gets none.
    if (!main)
        return;
    CString text = main->GetTabText();
    button->ReplaceShortcutText(text);
    COLORREF color = button->IsDisabled() ? SystemInfo().m_clrGrayText : SystemInfo().m_clrTextHilite;
    button->DrawElementText(dc, text, rect, DT_SINGLELINE | DT_CENTER | DT_VCENTER, color);
}

// --- The caption

int CZynVisualManager::GetRibbonQatOffset(CZynRibbonBar* bar)
{
    return Scale(GetButtonsGroupPadding().cx, bar);
}

CSize CZynVisualManager::GetRibbonCaptionMargins()
{
    return CSize(Scale(14), Scale(5));
}

// DrawRibbonCaption compares the result with 0, its Near: only then does the title stay at the
// start of its space. Without a bar the answer is 1, which allows centring.
int CZynVisualManager::GetRibbonCaptionStyle(CZynRibbonBar* bar)
{
    return !bar ? 1 : bar->IsFrameCaptionBar() ? 0 : bar->GetCaptionStyle();
}

COLORREF CZynVisualManager::GetRibbonCaptionTextColor(CZynRibbonBar*, BOOL active)
{
    // The caption is as light or dark as the bar; the system's colours may be meant for another ground.
    const CZynSystemInfo& info = SystemInfo();
    COLORREF text = active ? info.m_clrCaptionText : info.m_clrInactiveCaptionText;
    // Equal answers mean that text and bar are both dark or both light, and the text would be
    // lost. White text on a dark bar gives FALSE and TRUE and is kept; on a light bar both are
    // FALSE and the bar's own colours step in.
    if (CZynGdiPainter::IsDarkColor(text) == CZynGdiPainter::IsDarkColor(info.m_clrBarFace))
        text = active ? info.m_clrBarText : info.m_clrGrayText;
    return text;
}

void CZynVisualManager::DrawRibbonCaption(CDC* dc, CZynRibbonBar* bar, CRect rect)
{
    // Font, background mode and text colour change below; the saved state covers the early return
    // as well as the normal end.
    const SavedDC saved(dc);
    COLORREF back = GetRibbonQatBackColor();
    if (!bar->IsOnGlass())
        Fill(dc, bar->GetCaptionRect(), back == None ? SystemInfo().m_clrBarFace : back);
    bar->DrawFrameIcon(dc);
    CFrameWnd* frame = bar->GetFrame();
    // Without a frame or any width for a title, the caption ends with its ground and icon.
    if (!frame || rect.Width() <= 0)
        return;
    CString title;
    frame->GetWindowText(title);
    // The font must be selected before the title is measured, or the width used for centring would
    // belong to another font.
    dc->SelectObject(&CZynCommonTools::GetDpiMetrics(bar)->m_fontCaption);
    dc->SetBkMode(TRANSPARENT);
    dc->SetTextColor(ReadableTitle(dc, rect, GetRibbonCaptionTextColor(bar, IsWindowActiveCached(frame)),
                                   IsWindowActiveCached(frame)));

    // In the middle of the window, unless something stands there.
    constexpr UINT format = DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS | DT_NOPREFIX;
    CRect text = rect;
    text.DeflateRect(Scale(4, bar), 0);
    enum { Near };
    int width = dc->GetTextExtent(title).cx;
    // Centring needs a title narrower than its space. That also keeps the upper limit of the clamp
    // from falling below the lower one, which std::clamp requires.
    if (GetRibbonCaptionStyle(bar) != Near && width < text.Width()) {
        CRect caption = bar->GetCaptionRect();
        int left = caption.CenterPoint().x - width / 2;
        // Centres on the whole caption, then moves the title into the free space. With a caption
        // from 0 to 800 and a title of 200, left is 300; if the free space runs from 350 to 700,
        // the limits are 350 and 500 and the title starts at 350.
        text.left = std::clamp<int>(left, text.left, text.right - width);
        text.right = text.left + width;
    }
    dc->DrawText(title, text, format);
}

void CZynVisualManager::DrawRibbonCaptionButton(CDC* dc, CZynRibbonCaptionButton* button)
{
    COLORREF text = FillRibbonButton(dc, button);
    int glyph = GetSystemGlyph(button->GetID());
    if (glyph >= 0) {
        // FillRibbonButton returns the highlight's text colour when it has filled with the
        // highlight, so that result reveals which ground the glyph stands on.
        COLORREF back = IsHighContrast() && text == SystemInfo().m_clrTextHilite ? SystemInfo().m_clrHilite
                                                                                 : SystemInfo().m_clrBarFace;
        int variant = button->IsDisabled() ? int(CZynGlyphImages::Gray) : VariantOn(back);
        CZynGlyphImages::DrawCentered(dc, glyph, button->GetRect(), variant);
    }
    DrawRibbonButtonBorder(dc, button);
}

// UnsetColor means the caller has no colour in mind, and the slider channel's colour for the hot
// or normal state is used. High contrast ignores the colour passed in.
COLORREF CZynVisualManager::FillRibbonCaptionButton(CDC* dc, CZynBaseRibbonElement* button, CRect rect, COLORREF color)
{
    const CZynSystemInfo& info = SystemInfo();
    if (IsHighContrast()) {
        Fill(dc, rect, info.m_clrHilite);
        return info.m_clrTextHilite;
    }
    Fill(dc, rect, color == UnsetColor ? GetSliderChannelColor(IsHot(button)) : color);
    return info.m_clrBarText;
}

// --- Contexts

COLORREF CZynVisualManager::DrawRibbonContextCaption(CDC* dc, CZynRibbonContextCaption* caption)
{
    const CZynSystemInfo& info = SystemInfo();
    CRect rect = caption->GetRect();
    COLORREF color = GetRibbonContextColor(caption->m_nContextColor);
    // High contrast shows a context by a double frame and no fill, so the context's colour never
    // meets the text.
    if (IsHighContrast()) {
        Frame(dc, rect, info.m_clrBarLight);
        rect.DeflateRect(1, 1);
        Frame(dc, rect, info.m_clrBarLight);
        return info.m_clrBarText;
    }
    if (color == None)
        return info.m_clrBarText;
    const CZynRibbonBar* bar = caption->GetOwnerRibbonBar();
    // A caption may have no owner bar; it is then painted as if it were not on glass.
    if (bar && bar->IsOnGlass()) {
        rect.DeflateRect(0, 1);
        Fill(dc, rect, color);
        return info.m_clrBarText;
    }
    // The gradient starts from the bar's face, so the caption blends into the bar at one end.
    CZynGdiPainter(*dc).FillGradient(rect, info.m_clrBarFace, color);
    Frame(dc, rect, info.m_clrBarShadow);
    return CZynGdiPainter::IsDarkColor(info.m_clrBarFace) ? RGB(0, 0, 0) : info.m_clrBarText;
}

void CZynVisualManager::DrawRibbonContextCaptionText(CDC* dc, CZynRibbonContextCaption* caption, CRect rect,
                                                     const CString& text)
{
    caption->DrawElementText(dc, text, rect, DT_SINGLELINE | DT_CENTER | DT_VCENTER | DT_END_ELLIPSIS | DT_NOPREFIX);
}
