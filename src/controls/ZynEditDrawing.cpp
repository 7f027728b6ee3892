// What CZynEdit draws: border, button, images, prompt.

#include "controls/ControlBorder.h"
#include "controls/ZynEdit.h"
#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynPaintDC.h"
#include "platform/gdi/TextOrder.h"
#include "resources/controls/Ids.h"
#include "svg/ZynSVGImage.h"
#include "theme/ZynVisualManager.h"

namespace
{

// The colour that PrepareClearImages looks for in the clear button's pictures and replaces with
// the current image colours.
constexpr COLORREF ClearImageColor = RGB(0x52, 0x6F, 0x99);

// Reads the colour back out of a brush. The structure starts zeroed, so a handle that GetObjectW
// can't read gives 0, which is black.
COLORREF BrushColor(HBRUSH brushHandle)
{
    LOGBRUSH brush{};
    ::GetObjectW(brushHandle, sizeof(brush), &brush);
    return brush.lbColor;
}

// The owner's drawing area is limited to one part, unless the whole goes to a printer.
class ClipScope
{
public:
    // With on FALSE nothing is saved, m_nSaved is 0, and the destructor leaves the DC alone.
    // Otherwise RestoreDC also undoes colours, fonts and modes set within the scope, not just the
    // clipping.
    ClipScope(CDC* dc, const CRect& rect, BOOL on) : m_pDC(dc), m_nSaved(on ? dc->SaveDC() : 0)
    {
        if (on)
            dc->IntersectClipRect(rect);
    }
    ~ClipScope()
    {
        if (m_nSaved)
            m_pDC->RestoreDC(m_nSaved);
    }
    // A copy would restore the same saved state a second time.
    ClipScope(const ClipScope&) = delete;

private:
    CDC* m_pDC;
    int m_nSaved;
};

}

// --- Images

void CZynEdit::ButtonImages::Clear()
{
    plain.Clear();
    normal.Clear();
    hot.Clear();
}

// Leaves the plain strip as it is: the normal and hot strips start as copies, and plain is what
// gets drawn when recolouring is off.
void CZynEdit::ButtonImages::Recolor(COLORREF fromColor, COLORREF normalColor, COLORREF hotColor)
{
    auto change = [fromColor](CZynImageStrip& strip, COLORREF clr) {
        // A strip can hold SVG pictures, pixels or both, so an index without an SVG is skipped
        // here and the pixels are mapped afterwards.
        for (int i = 0; i < strip.GetCount(); ++i)
            if (CZynSVGImage* picture = strip.GetSVG(i))
                picture->ReplaceColor(fromColor, clr);
        strip.MapTo3DColors(FALSE, fromColor, clr); // where it has pixels
    };
    change(normal, normalColor);
    change(hot, hotColor);
}

// The order matters: m_bDefaultImages has to be set before PrepareRecoloredImages, which reads it
// to choose between the one-colour drawings and a copy of the plain strip.
BOOL CZynEdit::LoadDefaultImages()
{
    m_ButtonImages.Clear();
    m_ButtonImages.plain.m_sizeImage = CSize(16, 16);
    m_ButtonImages.plain.m_nThemeKind = ZYN_IMAGES_CONTROLS;
    m_bDefaultImages = m_ButtonImages.plain.Load(IDR_EDIT_BUTTONS);
    CZynCommonTools::GetScaledImageSize(m_ButtonImages.plain, this);
    PrepareRecoloredImages(TRUE);
    return m_bDefaultImages;
}

// The result tells whether pictures must be inverted because the ground is dark, not whether the
// call succeeded; the three colours are set in either case. fromColor is the colour to be replaced
// after that step: black for pictures left alone, white for inverted ones. For the search button
// the result is FALSE on any ground.
BOOL CZynEdit::GetImageColors(COLORREF& imageColor, COLORREF& hotColor, COLORREF& fromColor, BOOL search)
{
    imageColor = SystemInfo().m_clrPrompt;
    hotColor = CZynGdiPainter::DarkerColor(imageColor, 0.2);
    fromColor = RGB(0, 0, 0);
    if (m_bVisualManagerStyle)
        Theme().GetEditPromptAndLinkColors(imageColor, hotColor);
    // Without the visual manager, an own ground or own image colours, the system prompt colour and
    // its darker shade are enough, and nothing needs inverting.
    const BOOL ownColors = m_Colors.clrPrompt != NoColor || m_Colors.clrImageHot != NoColor;
    if (!m_bVisualManagerStyle && !m_brBackground.GetSafeHandle() && !ownColors)
        return FALSE;

    COLORREF backColor = SystemInfo().m_clrWindow;
    // An own ground outranks the theme's, so the image colour is a grey computed against it
    // instead of the theme's prompt colour.
    if (m_Colors.clrBackground != NoColor) {
        backColor = m_Colors.clrBackground;
        imageColor = CZynGdiPainter::ContrastingGray(backColor, NoColor, 0.7);
    } else if (m_bVisualManagerStyle) {
        // Images can be prepared before the window exists; the theme is then asked without a
        // control.
        backColor = BrushColor(Theme().GetEditBackBrush(m_hWnd ? this : nullptr));
    }
    // Colours set explicitly come last so that they win over the theme's and over the computed
    // grey.
    if (m_Colors.clrPrompt != NoColor)
        imageColor = m_Colors.clrPrompt;
    if (m_Colors.clrImageHot != NoColor)
        hotColor = m_Colors.clrImageHot;
    if (search || !CZynGdiPainter::IsDarkColor(backColor))
        return FALSE;
    fromColor = RGB(255, 255, 255);
    return TRUE;
}

// Without force an existing normal strip is kept. If recolouring is off or there are no plain
// images, both strips stay empty, and outside search mode DrawsRecoloredImages then reports FALSE.
void CZynEdit::PrepareRecoloredImages(BOOL force)
{
    ButtonImages& images = m_ButtonImages;
    if (!force && images.normal.GetCount())
        return;
    images.normal.Clear();
    images.hot.Clear();
    if (!m_bRecolorImages || !images.plain.GetCount())
        return;
    if (m_bDefaultImages) { // there are drawings for one colour
        images.normal.m_sizeImage = CSize(16, 16);
        images.normal.Load(IDR_EDIT_BUTTONS_PLAIN);
        CZynCommonTools::GetScaledImageSize(images.normal, this);
    } else {
        // Images supplied from elsewhere have no one-colour version, so their own drawing is the
        // starting point.
        images.plain.CopyTo(images.normal);
    }
    COLORREF imageColor, hotColor, fromColor;
    // Inverting must come before Recolor: on a dark ground a black line turns from RGB(0, 0, 0) to
    // RGB(255, 255, 255), which is the fromColor just returned. Without this step Recolor would
    // look for white and miss the black line.
    if (GetImageColors(imageColor, hotColor, fromColor, FALSE))
        images.normal.InvertColors();
    // Copied after inverting, so that both strips start from the same drawing and differ just in
    // the colour they get.
    images.normal.CopyTo(images.hot);
    images.Recolor(fromColor, imageColor, hotColor);
}

// Does nothing outside search mode. Without force, strips that are already loaded are kept.
void CZynEdit::PrepareClearImages(BOOL force)
{
    ButtonImages& images = m_ClearImages;
    if (!m_bSearchMode || (!force && images.plain.GetCount()))
        return;
    images.Clear();
    images.plain.m_sizeImage = CSize(16, 16);
    if (!images.plain.Load(IDR_EDIT_CLEAR))
        return;
    CZynCommonTools::GetScaledImageSize(images.plain, this);
    images.plain.CopyTo(images.normal);
    images.plain.CopyTo(images.hot);
    if (m_bVisualManagerStyle && CZynGdiPainter::IsLightColor(SystemInfo().m_clrBarText) && images.plain.GetSVG(0))
        images.plain.GetSVG(0)->ReplaceColor(ClearImageColor, Theme().GetPromptTextColor());
    COLORREF imageColor, hotColor, fromColor;
    // The result is of no use here, since it is FALSE for search, and so is fromColor: these
    // pictures are drawn in ClearImageColor, which Recolor is given instead.
    GetImageColors(imageColor, hotColor, fromColor, TRUE);
    images.Recolor(ClearImageColor, imageColor, hotColor);
}

void CZynEdit::PrepareImages()
{
    PrepareRecoloredImages(TRUE);
    PrepareClearImages(TRUE);
}

// The rebuild has to be forced, as strips made under the old setting would otherwise stay.
// Switching off leaves them empty, and the plain images show again.
void CZynEdit::SetRecolorImages(BOOL recolor)
{
    m_bRecolorImages = recolor;
    PrepareRecoloredImages(TRUE);
    RedrawFrame(FALSE);
}

// In search mode the answer depends on the setting alone; otherwise there must also be a normal
// strip to draw.
BOOL CZynEdit::DrawsRecoloredImages() const
{
    return m_bRecolorImages && (m_bSearchMode || m_ButtonImages.normal.GetCount());
}

// --- Colours and grounds

void CZynEdit::SetColorTheme(const CZynEditColorTheme& colors, BOOL redraw)
{
    m_Colors = colors;
    // CreateSolidBrush needs a brush object without a handle, so the old one goes first. With
    // NoColor it stays empty, and the empty handle is how the other methods know that there is no
    // own ground.
    m_brBackground.DeleteObject();
    if (colors.clrBackground != NoColor)
        m_brBackground.CreateSolidBrush(colors.clrBackground);
    // Comes after the colours and the brush, because GetImageColors reads both.
    PrepareImages();
    if (redraw)
        RedrawFrame();
}

// The own brush stays the property of m_brBackground and is replaced by SetColorTheme, so callers
// must neither delete nor keep it.
HBRUSH CZynEdit::GetBackBrush()
{
    const auto own = HBRUSH(m_brBackground.GetSafeHandle());
    return own ? own : Theme().GetEditBackBrush(this);
}

// A dark colour is lightened by 0.5 but a light one darkened by just 0.1.
COLORREF CZynEdit::GetHighlightColor(COLORREF clr) const
{
    return CZynGdiPainter::IsDarkColor(clr) ? CZynGdiPainter::LighterColor(clr, 0.5)
                                            : CZynGdiPainter::DarkerColor(clr, 0.1);
}

// An own brush wins over the theme, and the theme over the system colours. Those tell an editable
// field, in the window colour, from one that can't be edited, in the button face colour. Callers
// may pass empty strips.
void CZynEdit::OnFillBackground(CDC* dc, CRect rect)
{
    if (rect.IsRectEmpty())
        return;
    CZynSystemInfo& info = SystemInfo();
    if (m_brBackground.GetSafeHandle())
        dc->FillRect(rect, &m_brBackground);
    else if (m_bVisualManagerStyle)
        ::FillRect(*dc, rect, GetBackBrush());
    else
        dc->FillRect(rect, IsEditable() ? &info.m_brWindow : &info.m_brBtnFace);
}

// Returning null leaves the colours to the parent or to Windows, as nothing here differs from the
// standard.
HBRUSH CZynEdit::CtlColor(CDC* dc, UINT)
{
    if (!m_bVisualManagerStyle && m_Colors.clrText == NoColor && !m_brBackground.GetSafeHandle())
        return nullptr;
    const HBRUSH brush = GetBackBrush();
    COLORREF textColor = Theme().GetEditTextColor(this);
    // The own text colour applies while the edit is editable. An enabled edit that can't be edited
    // takes the bar text colour instead.
    if (IsEditable() && m_Colors.clrText != NoColor)
        textColor = m_Colors.clrText;
    else if (IsWindowEnabled() && !IsEditable())
        textColor = SystemInfo().m_clrBarText;
    // The edit paints the cells behind its characters in the DC's background colour; if that
    // differed from the brush, the text would stand in visible boxes.
    dc->SetBkColor(BrushColor(brush));
    // A disabled edit keeps its hue but is fitted to the ground with the contrast meant for
    // disabled text.
    dc->SetTextColor(IsWindowEnabled() ? textColor : ReadableColor(textColor, BrushColor(brush), DisabledContrast));
    return brush;
}

void CZynEdit::OnEnable(BOOL enable)
{
    CEdit::OnEnable(enable);
    // The button and the strips around the text lie outside the client area, which the base class
    // does not draw.
    RedrawFrame(FALSE);
}

// Its button and the room around its line have another ground, too.
LRESULT CZynEdit::OnSetReadOnly(WPARAM, LPARAM)
{
    // The style must have changed before the redraw, since the grounds depend on whether the edit
    // can be edited.
    const LRESULT result = Default();
    RedrawFrame(FALSE);
    return result;
}

// --- The frame

void CZynEdit::DrawBorder(CDC* dc, CRect rect)
{
    // The focus colour replaces the normal one only where it is set, so an edit without it keeps
    // its border when it gets the focus.
    COLORREF borderColor = m_Colors.clrBorder;
    if (::GetFocus() == m_hWnd && m_Colors.clrBorderFocused != NoColor)
        borderColor = m_Colors.clrBorderFocused;
    if (CZynCommonTools::GetBorderType(this) == 0 || !(m_bVisualManagerStyle || m_bOnGlass || borderColor != NoColor))
        return;
    const int spinSide = GetSpinSide();
    if (borderColor == NoColor) {
        // While the theme draws, the edit poses as one whose button is on the side of its spin
        // control, so that the two look joined. The real m_buttonSide returns at the end of the
        // block.
        const CZynWindowValueScope joined(this, m_buttonSide,
                                          SystemInfo().m_bEditWithSpin ? ButtonSide(spinSide) : NoButton);
        Theme().DrawControlBorder(dc, rect, this, m_bOnGlass);
        return;
    }
    // The coloured frame ends 2 pixels short on the side of the spin control. With the arrows at
    // the right, a width of 100 is drawn as 98.
    rect.DeflateRect(spinSide == Left ? 2 : 0, 0, spinSide == Right ? 2 : 0, 0);
    DrawColoredBorder(dc, rect, this, borderColor, m_Colors.clrBackground, m_bVisualManagerStyle);
}

void CZynEdit::OnNcPaint()
{
    const BOOL ownBorder =
        m_bVisualManagerStyle || m_bOnGlass || m_Colors.clrBorder != NoColor || m_Colors.clrBorderFocused != NoColor;
    // Scroll bars also lie in the frame and are drawn by the base class, so it must run for them
    // even when the border is our own.
    if (!ownBorder || GetStyle() & (WS_HSCROLL | WS_VSCROLL))
        CEdit::OnNcPaint();
    CZynWindowDC dc(this);
    CRect rect;
    GetWindowRect(rect);
    CRect clientRect;
    GetClientRect(clientRect);
    ClientToScreen(clientRect);
    // A window DC covers the client area, too; without this the border and grounds could paint
    // over the text. The rectangle goes from screen to window coordinates first.
    dc.ExcludeClipRect(clientRect - rect.TopLeft());
    DrawBorder(&dc, CRect(CPoint(0, 0), rect.Size()));
    if (m_browseMode != NoBrowse || m_nTopOffset || m_nBottomOffset || m_LeftImage.GetCount() || GetSpinSide())
        OnDrawNonClientParts(&dc, FALSE);
}

// Works in window coordinates, with the origin at the outer corner of the frame. When printing,
// the parts are not clipped.
void CZynEdit::OnDrawNonClientParts(CDC* dc, BOOL printing)
{
    CRect windowRect, clientRect;
    GetWindowRect(windowRect);
    GetClientRect(clientRect);
    ClientToScreen(clientRect);
    clientRect.OffsetRect(-windowRect.left, -windowRect.top);
    const int right = windowRect.Width() - m_nLeftBorder;
    // The offsets are the room kept free above and below the text. With a client area from 5 to 21
    // and offsets of 3 and 2, top is 2 and bottom 23, so the strips to fill are 2 to 5 and 21 to
    // 23.
    const int top = clientRect.top - m_nTopOffset, bottom = clientRect.bottom + m_nBottomOffset;
    OnFillBackground(dc, CRect(m_nLeftBorder, top, right, clientRect.top));
    OnFillBackground(dc, CRect(m_nLeftBorder, clientRect.bottom, right, bottom));
    if (const int side = m_browseMode == NoBrowse ? GetSpinSide() : NoButton) // between the text and the arrows
        OnFillBackground(dc, side == Right ? CRect(clientRect.right, top, right, bottom)
                                           : CRect(m_nLeftBorder, top, clientRect.left, bottom));

    if (const int width = GetImageAreaWidth()) {
        // The image stands before the text: at its left, or at its right in right-to-left reading.
        // With the client area starting at 30 and a width of 22, it takes 8 to 30.
        const int left = GetExStyle() & WS_EX_RTLREADING ? clientRect.right : clientRect.left - width;
        const CRect rect(left, top, left + width, bottom);
        ClipScope clip(dc, rect, !printing);
        OnFillBackground(dc, rect);
        OnDrawImage(dc, rect);
    }
    const CRect buttonRect = GetButtonRect();
    if (buttonRect.IsRectEmpty())
        return;
    if (IsMultiLine()) // the button has only the upper end of its column
        OnFillBackground(
            dc, CRect(buttonRect.left, buttonRect.bottom, buttonRect.right, windowRect.Height() - m_nTopBorder));
    ClipScope clip(dc, buttonRect, !printing);
    // The button stays pressed as long as the popup or calculator it opened is there, even after
    // the mouse is released.
    OnDrawBrowseButton(dc, buttonRect, m_bButtonPressed || m_pPopupDlg || m_pCalculatorPopup, m_bButtonHot);
}

void CZynEdit::OnDrawImage(CDC* dc, CRect rect)
{
    // Uses picture 0 of the strip. GetSvgMode has it inverted on a dark ground.
    m_LeftImage.DrawEx(dc, rect, 0, CZynImageStrip::AlignCenter, CZynImageStrip::AlignCenter, CRect(0, 0, 0, 0), 255,
                       FALSE, GetSvgMode());
}

// --- The button

void CZynEdit::OnFillBrowseButtonBack(CDC* dc, CRect rect)
{
    const BOOL enabled = IsBrowseButtonEnabled();
    // The pressed highlight is left out where a press has nothing to show: on a disabled button,
    // on the magnifier of an empty search field and while peeking at a password.
    const BOOL highlighted = m_bRecolorImages && m_bButtonPressed && enabled && !(m_bSearchMode && m_bTextEmpty) &&
                             m_browseMode != PasswordPeek;
    if (!highlighted) {
        OnFillBackground(dc, rect);
        return;
    }
    COLORREF clr = Theme().GetSliderChannelColor(FALSE);
    // With an own or themed ground the highlight is derived from that ground, so it stands out on
    // dark and light alike; the slider colour serves the plain system look.
    if (m_brBackground.GetSafeHandle() || m_bVisualManagerStyle)
        clr = GetHighlightColor(BrushColor(GetBackBrush()));
    CZynGdiPainter(*dc).DrawRect(rect, clr, NoColor);
}

// Paints from back to front: the ground, then the button face where there is one, then a picture
// or, failing that, the label.
void CZynEdit::OnDrawBrowseButton(CDC* dc, CRect rect, BOOL pressed, BOOL hot)
{
    OnFillBrowseButtonBack(dc, rect);
    // An empty search field has nothing to clear, so it shows the search icon. This returns before
    // the text colour is changed, so there is nothing to restore.
    if (m_bSearchMode && m_bTextEmpty) {
        CZynCommonTools::DrawSearchIcon(dc, rect.left, rect.top, rect.right, rect.bottom, IsWindowEnabled(), this, TRUE,
                                        m_bVisualManagerStyle);
        return;
    }
    const BOOL enabled = IsBrowseButtonEnabled();
    const BOOL highContrast = SystemInfo().IsHighContrastMode();
    COLORREF textColor = m_bVisualManagerStyle ? SystemInfo().m_clrBarText : SystemInfo().m_clrBtnText;
    if (!enabled && !highContrast)
        textColor = SystemInfo().m_clrGrayText;
    const COLORREF oldTextColor = dc->SetTextColor(textColor);
    // Recoloured images and the clear button lie flat in the edit.
    const BOOL face = highContrast || (m_browseMode != PasswordPeek && !m_bSearchMode && !DrawsRecoloredImages());
    // A FALSE result from the theme ends the drawing here, without picture or label. The states
    // are 0 for normal or disabled, 1 for pressed and 2 for hot; pressed wins over hot.
    if (face && !Theme().DrawEditBrowseButton(dc, rect, this, !enabled ? 0 : pressed ? 1 : hot ? 2 : 0)) {
        dc->SetTextColor(oldTextColor);
        return;
    }

    ButtonImages& images = m_bSearchMode ? m_ClearImages : m_ButtonImages;
    const BOOL recolored = m_bSearchMode || DrawsRecoloredImages();
    CZynImageStrip& strip = !recolored ? images.plain : hot || pressed ? images.hot : images.normal;
    if (strip.GetCount()) {
        int image = 0;
        // Only the built-in strip has a picture for each mode. The clear strip and images supplied
        // from elsewhere use their first one.
        if (!m_bSearchMode && m_bDefaultImages)
            image = m_browseMode == File           ? EditButtonFile
                    : m_browseMode == Calculator   ? EditButtonCalculator
                    : m_browseMode == PasswordPeek ? EditButtonPeek
                                                   : EditButtonFolder;
        DrawStripImage(dc, rect, strip, image, pressed, enabled);
    } else if (!m_strButtonLabel.IsEmpty()) {
        CFont* oldFont = dc->SelectObject(GetFont());
        const int oldMode = dc->SetBkMode(TRANSPARENT);
        CRect textRect = rect;
        // The label sits slightly above the middle: a height of 0 to 20 shrinks to 2 to 18 and
        // moves up to 0 to 16, so the text is centred on 8 and not on 10.
        textRect.DeflateRect(1, 2);
        textRect.OffsetRect(0, -2);
        // A disabled label is skipped, as its grey is meant to stay faint.
        if (enabled)
            KeepTextReadable(dc, rect);
        dc->DrawText(m_strButtonLabel, textRect, DT_CENTER | DT_VCENTER | DT_SINGLELINE);
        dc->SetBkMode(oldMode);
        if (oldFont)
            dc->SelectObject(oldFont);
    }
    dc->SetTextColor(oldTextColor);
}

// GetImageColors is called just for its result here; the colours are dropped.
int CZynEdit::GetSvgMode()
{
    COLORREF image = NoColor, hot = NoColor, from = NoColor;
    return m_bVisualManagerStyle && GetImageColors(image, hot, from, FALSE) ? CZynImageStrip::SvgInverted
                                                                            : CZynImageStrip::SvgAsIs;
}

void CZynEdit::DrawStripImage(CDC* dc, CRect rect, CZynImageStrip& strip, int image, BOOL pressed, BOOL enabled)
{
    if (pressed && Theme().ShiftPressedButtonContent())
        rect.OffsetRect(1, 1);
    const CRect imageRect = CZynCommonTools::AlignRect(rect, strip.GetImageSize(), CZynCommonTools::AlignCenter,
                                                       CZynCommonTools::AlignCenter);
    CZynImageDrawState state;
    // EndDraw belongs to a successful PrepareDraw, so a failure returns before both drawing and
    // cleaning up.
    if (!strip.PrepareDraw(state))
        return;
    // Just the plain button strip is inverted while drawing. The normal and hot strips were
    // inverted when they were prepared, and a second time would turn them back.
    const int svgMode = &strip == &m_ButtonImages.plain ? GetSvgMode() : int(CZynImageStrip::SvgAsIs);
    strip.Draw(dc, imageRect.TopLeft(), image, {.disabled = !enabled, .svgMode = svgMode});
    strip.EndDraw(state);
}

// --- The text and what stands in its place

void CZynEdit::OnPaint()
{
    // Reset before each painting; OnDrawPrompt sets it again if the prompt still doesn't fit.
    m_bPromptCutOff = FALSE;
    const BOOL prompt = IsPromptVisible();
    // The edit can paint itself unless a prompt shows, it lies on glass, or a peeked text has no
    // password character that could be taken away. With such a character StartPeek has removed it,
    // and the edit shows the text unaided.
    if (!prompt && !m_bOnGlass && !(m_bPeeking && !m_cPassword)) {
        CEdit::OnPaint();
        return;
    }
    CZynPaintDC paintDC(this);
    CZynMemoryDC memoryDC(paintDC, this);
    OnDrawPrompt(&memoryDC.GetDC(), prompt, FALSE);
}

// The colour set for the error or the prompt comes first, then the colour theme's, then the visual
// manager's or the system's. An error without a colour of its own therefore looks like a prompt.
COLORREF CZynEdit::GetPromptColor()
{
    const COLORREF clr = m_strError.IsEmpty() ? m_clrPrompt : m_clrError;
    if (clr != NoColor)
        return clr;
    if (m_Colors.clrPrompt != NoColor)
        return m_Colors.clrPrompt;
    return m_bVisualManagerStyle ? Theme().GetPromptTextColor() : SystemInfo().m_clrPrompt;
}

UINT CZynEdit::GetPromptFormat() const
{
    const DWORD style = GetStyle();
    // An ampersand must appear as such and not underline the next letter. Several lines wrap; a
    // single one ends in an ellipsis when it is too long.
    UINT format = DT_NOPREFIX | (style & ES_MULTILINE ? DT_WORDBREAK : DT_SINGLELINE | DT_END_ELLIPSIS);
    if (style & ES_RIGHT || GetExStyle() & WS_EX_RIGHT)
        format |= DT_RIGHT;
    else if (style & ES_CENTER)
        format |= DT_CENTER;
    return format;
}

void CZynEdit::OnDrawPrompt(CDC* dc, BOOL prompt, BOOL)
{
    const BOOL showsSecret = m_bPeeking && !m_cPassword;
    {
        // The edit's own ground, and its text where there is one to see.
        const CZynWindowValueScope printing(this, m_bPrintingSelf, TRUE);
        AskPainted(this, WM_PRINTCLIENT, WPARAM(dc->GetSafeHdc()), PRF_CLIENT);
    }
    if (!prompt && !showsSecret)
        return;
    CRect clientRect;
    GetClientRect(clientRect);
    // The edit has just drawn its text in its own form; it must be covered before other text goes
    // in the same place.
    if (GetWindowTextLength() > 0)
        OnFillBackground(dc, clientRect);

    CString text = prompt ? GetShownPrompt() : GetText();
    COLORREF textColor = GetPromptColor();
    // A peeked password takes precedence over a prompt, in the colour of ordinary text.
    if (showsSecret) {
        text = GetText();
        textColor = m_Colors.clrText != NoColor ? m_Colors.clrText
                    : m_bVisualManagerStyle     ? Theme().GetEditTextColor(this)
                                                : SystemInfo().m_clrWindowText;
    }
    CFont* oldFont = dc->SelectObject(GetFont());
    const int oldMode = dc->SetBkMode(TRANSPARENT);
    CRect rect; // where the text would stand
    GetRect(rect);
    // Prompt colours chosen by the application are used as given. The others, and the colour of an
    // error, are adjusted to be readable on what has already been drawn, so the ground must be
    // there by now.
    const bool isOwn = m_clrPrompt != NoColor || m_Colors.clrPrompt != NoColor;
    if (prompt && !m_bOnGlass && (!m_strError.IsEmpty() || !isOwn))
        textColor = ReadableColor(dc, rect, textColor, IsWindowEnabled() ? ReadableContrast : DisabledContrast);
    const COLORREF oldColor = dc->SetTextColor(textColor);
    // The width is right only with the edit's font selected. A prompt that is too wide gets a
    // tooltip area; a peeked password gets none.
    if (!IsMultiLine() && dc->GetTextExtent(text).cx > rect.Width()) {
        m_bPromptCutOff = !showsSecret;
        if (m_bPromptCutOff)
            AddTool(PromptTool, rect);
    }
    UINT format = GetPromptFormat();
    // Both the window's reading order and the text itself must run from the right, so a Latin
    // prompt in such a window keeps its own order.
    if (GetExStyle() & WS_EX_RTLREADING && platform::ReadsFromRight(text.GetString()))
        format |= DT_RTLREADING;
    // Plain GDI text doesn't set the alpha that glass needs, so the theme draws it there.
    if (m_bOnGlass)
        Theme().DrawControlText(dc, text, rect, format, 0, textColor);
    else
        dc->DrawText(text, rect, format);
    dc->SetTextColor(oldColor);
    dc->SetBkMode(oldMode);
    if (oldFont)
        dc->SelectObject(oldFont);
}

LRESULT CZynEdit::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    // The edit prints itself when the client area isn't wanted, when OnDrawPrompt is the one
    // asking, or when there is neither glass nor a prompt.
    if (!(lParam & PRF_CLIENT) || m_bPrintingSelf || !(m_bOnGlass || IsPromptVisible()))
        return Default();
    OnDrawPrompt(CDC::FromHandle(HDC(wParam)), IsPromptVisible(), TRUE);
    return 0;
}

LRESULT CZynEdit::OnPrint(WPARAM wParam, LPARAM lParam)
{
    // The standard parts go first, so that our border and button are drawn over them.
    const LRESULT result = Default();
    if (lParam & PRF_NONCLIENT) {
        CDC* dc = CDC::FromHandle(HDC(wParam));
        CRect rect;
        GetWindowRect(rect);
        DrawBorder(dc, CRect(CPoint(0, 0), rect.Size()));
        if (m_browseMode != NoBrowse || m_nVertAlignment || m_LeftImage.GetCount())
            OnDrawNonClientParts(dc, TRUE);
    }
    return result;
}
