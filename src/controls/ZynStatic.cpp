/*
 * Paints a static control's text, icon or image in the theme's look and leaves to the system what
 * none of its own features touch. Painting and WM_PRINT both lead to OnDraw, which picks the
 * image, the etched frame, the icon or the label; frames and separator lines go through
 * OnDrawNonClient. SizeToContent measures with the same text, font and format that drawing uses,
 * so a change to one must suit the other. The handlers for text, font, resolution and theme keep
 * the shared state, such as m_hFont, m_labelSize and the mnemonic flag, in step before they
 * repaint.
 */
#include "controls/ZynStatic.h"

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynSelectors.h"
#include "platform/controls/LabelPlace.h"
#include "theme/ZynVisualManager.h"

namespace
{

// Private to this control and posted only to its own window, so another control class may use the
// same number.
constexpr UINT PostedRedraw = WM_USER + 101;
}

IMPLEMENT_DYNCREATE(CZynStatic, CStatic)

BEGIN_MESSAGE_MAP(CZynStatic, CStatic)
ON_WM_ERASEBKGND()
ON_WM_PAINT()
ON_WM_NCPAINT()
ON_WM_ENABLE()
ON_WM_DESTROY()
ON_WM_SYSCOLORCHANGE()
ON_MESSAGE(WM_SETTEXT, &CZynStatic::OnSetText)
ON_MESSAGE(WM_SETFONT, &CZynStatic::OnSetFont)
ON_MESSAGE(WM_PRINT, &CZynStatic::OnPrint)
ON_MESSAGE(WM_DPICHANGED_BEFOREPARENT, &CZynStatic::OnBeforeDpiChange)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynStatic::OnDpiChanged)
ZYN_CONTROL_LOOK_MESSAGES()
ON_REGISTERED_MESSAGE(ZYLM_ONCHANGEUNDERLINE, &CZynStatic::OnChangeUnderline)
ON_REGISTERED_MESSAGE(ZYLM_ENABLECONTROLTRANSLATION, &CZynStatic::OnEnableTranslation)
ON_MESSAGE(PostedRedraw, &CZynStatic::OnPostedRedraw)
END_MESSAGE_MAP()

CZynStatic::CZynStatic() : m_bShowMnemonics(SystemInfo().m_bShowMnemonics)
{
    m_Image.EnableRTLMirror(FALSE); // a photo stays as it was taken
}

void CZynStatic::PreSubclassWindow()
{
    // This also runs for windows that a dialog template made, whose WM_SETFONT came before the
    // object was attached. OnSetFont can't have seen that font, so it is asked for here.
    CZynCommonTools::GetParentDialogFont(m_hWnd, m_hFont, FALSE);
    CStatic::PreSubclassWindow();
}

// --- Styles

BOOL CZynStatic::HasFrame() const
{
    return (GetExStyle() & (WS_EX_CLIENTEDGE | WS_EX_STATICEDGE | WS_EX_DLGMODALFRAME)) || (GetStyle() & WS_BORDER);
}

BOOL CZynStatic::ShowsTextOrIcon() const
{
    const DWORD type = GetType();
    // The system keeps rectangles, plain frames, bitmaps, metafiles, separators and owner-drawn
    // statics. SS_ETCHEDFRAME isn't ruled out, which is how OnPaint lets it through to OnDraw.
    // Without a window GetType gives 0, which counts as left-aligned text.
    return !(type >= SS_BLACKRECT && type <= SS_USERITEM) && type != SS_BITMAP && type != SS_ENHMETAFILE &&
           type != SS_ETCHEDHORZ && type != SS_ETCHEDVERT && type != SS_OWNERDRAW;
}

BOOL CZynStatic::IsCustomDrawn()
{
    // One of these features is enough to take the painting from the system. A new one that changes
    // the look has to be added here, or OnPaint and OnPrint go on calling Default and it doesn't
    // show.
    return m_bVisualManagerStyle || m_bTranslate || m_bOnGlass || m_clrText != NoColor || m_clrBack != NoColor ||
           m_Image.GetCount() > 0 || m_bLargeFont || m_bMediumFont;
}

UINT CZynStatic::GetTextFormat(const CString& text) const
{
    const DWORD style = GetStyle(), type = GetType(), ellipsis = style & SS_ELLIPSISMASK;
    UINT format = 0;
    if (type != SS_SIMPLE) {
        if (style & SS_CENTER)
            format |= DT_CENTER;
        else if (style & SS_RIGHT)
            format |= DT_RIGHT;
        if (style & SS_NOPREFIX)
            format |= DT_NOPREFIX;
        // DrawText centres vertically only on a single line, so the two flags have to go together.
        if (style & SS_CENTERIMAGE)
            format |= DT_VCENTER | DT_SINGLELINE;
    }
    // An ellipsis style takes the place of word wrap: with SS_ENDELLIPSIS, DT_WORDBREAK stays off
    // and a text that is too long ends in dots instead of going on below.
    if (ellipsis)
        format |= ellipsis == SS_ENDELLIPSIS    ? DT_END_ELLIPSIS
                  : ellipsis == SS_PATHELLIPSIS ? DT_PATH_ELLIPSIS
                                                : DT_WORD_ELLIPSIS;
    else if ((style & SS_LEFTNOWORDWRAP) != SS_LEFTNOWORDWRAP)
        format |= DT_WORDBREAK | (style & SS_EDITCONTROL ? UINT(DT_EDITCONTROL) : 0);
    if (text.Find(u'\t') >= 0)
        format |= DT_EXPANDTABS | DT_TABSTOP;
    return format;
}

CString CZynStatic::GetShownText()
{
    CString text;
    GetWindowText(text);
    // Translation comes before the ampersands are removed, because the translated text may bring
    // its own. With SS_NOPREFIX an ampersand is an ordinary character and stays.
    if (m_bTranslate)
        GetUILanguageManager()->TranslateString(text, CZynUILanguageManager::ControlValue, this);
    if (!m_bShowMnemonics && !(GetStyle() & SS_NOPREFIX))
        CZynCommonTools::RemoveAmpersands(text);
    return text;
}

CFont* CZynStatic::GetFont()
{
    // The font belongs to someone else, who may have deleted it since, so the handle is checked
    // before it is used. The setters keep the large and the medium font from being on together.
    // FromHandle may give a temporary object, so callers shouldn't store the pointer.
    CZynCommonTools::ValidateFont(m_hFont);
    if (m_bLargeFont)
        return CZynCommonTools::GetLargeFont(this, TRUE);
    if (m_bMediumFont)
        return CZynCommonTools::GetMediumFont(this, TRUE);
    return m_hFont ? CFont::FromHandle(m_hFont) : CZynCommonTools::GetWindowFont(this);
}

COLORREF CZynStatic::GetTextColor()
{
    const BOOL enabled = IsWindowEnabled();
    // A heading font without a colour of its own takes the link colour. The qualified call skips
    // the current theme's override and gets the base class's colour, for controls that don't
    // follow the theme.
    if ((m_bLargeFont || m_bMediumFont) && m_clrText == NoColor && enabled)
        return m_bVisualManagerStyle ? Theme().GetLinkColor() : Theme().CZynVisualManager::GetLinkColor();
    // The disabled colour goes before m_clrText, except for SS_SIMPLE, which keeps its usual
    // colour even when disabled.
    if (!enabled && GetType() != SS_SIMPLE)
        return Theme().GetDisabledTextColor();
    if (m_clrText != NoColor)
        return m_clrText;
    if (m_bBackstageMode)
        return Theme().GetHeadingTextColor();
    return m_bVisualManagerStyle ? Theme().GetDialogTextColor(GetParent()) : SystemInfo().m_clrBtnText;
}

// --- Drawing

void CZynStatic::OnPaint()
{
    const DWORD type = GetType();
    // Separators that the theme draws need no buffer or parent background: OnDrawNonClient fills
    // behind the line where that is needed. The CPaintDC also validates the window, without which
    // WM_PAINT would keep coming.
    if (m_bVisualManagerStyle && (type == SS_ETCHEDHORZ || type == SS_ETCHEDVERT) &&
        !Theme().UseDefaultSeparatorLook(this)) {
        CPaintDC dc(this);
        OnDrawNonClient(&dc);
        return;
    }
    if (!IsCustomDrawn() || (!ShowsTextOrIcon() && m_Image.GetCount() == 0)) {
        Default();
        return;
    }
    CPaintDC paintDC(this);
    // Declared after the paint DC, so it is destroyed first, while the DC it was made from still
    // exists. The parent's background goes in before OnDraw, since the label or image may not
    // cover the whole control.
    CZynMemoryDC memoryDC(paintDC, this);
    CZynCommonTools::DrawParentBackground(this, &memoryDC.GetDC());
    OnDraw(&memoryDC.GetDC());
}

void CZynStatic::OnDraw(CDC* dc)
{
    CRect rect;
    GetClientRect(rect);
    if (m_bPrinting) {
        const CSize border = GetBorderSize();
        rect.OffsetRect(-border.cx, -border.cy);
    }
    // The order decides: an image replaces whatever the style would show, and the label is what
    // remains when nothing else fits.
    if (m_Image.GetCount() > 0)
        DrawImage(dc, rect);
    else if (IsEtchedFrame())
        Theme().DrawStaticFrame(dc, this, rect, m_bOnGlass);
    else if (GetType() == SS_ICON)
        DrawIcon(dc, rect);
    else
        DrawLabel(dc, rect);
}

void CZynStatic::DrawImage(CDC* dc, CRect rect)
{
    const CSize size = GetImageSize();
    if (size.cx <= 0 || size.cy <= 0)
        return;
    // The image is only ever made smaller, and by one factor for both sides. A 200 x 100 image in
    // a 100 x 80 control gets min(1, 0.5, 0.8) = 0.5 and is drawn as 100 x 50, with its corner at
    // (0, 15).
    const double scale = std::min({1.0, double(rect.Width()) / size.cx, double(rect.Height()) / size.cy});
    if (scale >= 1) {
        const int align = GetStyle() & SS_CENTERIMAGE ? CZynImageStrip::AlignCenter : CZynImageStrip::AlignNear;
        m_Image.DrawEx(dc, rect, 0, align, align);
        return;
    }
    const CSize shrunk(int(size.cx * scale), int(size.cy * scale));
    if (shrunk.cx <= 1 || shrunk.cy <= 1)
        return;
    const int oldMode = dc->SetStretchBltMode(HALFTONE);
    const CPoint corner((rect.left + rect.right) / 2 - shrunk.cx / 2, (rect.top + rect.bottom) / 2 - shrunk.cy / 2);
    m_Image.DrawEx(dc, CRect(corner, shrunk), 0, CZynImageStrip::AlignStretch, CZynImageStrip::AlignStretch);
    dc->SetStretchBltMode(oldMode);
}

void CZynStatic::DrawIcon(CDC* dc, CRect rect)
{
    HICON icon = GetIcon();
    if (!icon)
        return;
    // Without either option the rectangle stays the whole client area and the icon is stretched to
    // fill it. With m_bScaleIcon, a 32 pixel icon at a system resolution of 96 becomes 48 pixels
    // in a window at 144.
    if (m_bScaleIcon || (GetStyle() & SS_REALSIZEIMAGE)) {
        CSize size = CZynCommonTools::GetIconSize(icon);
        if (m_bScaleIcon) {
            const UINT from = CZynCommonTools::GetSystemDpi(), to = CZynCommonTools::GetDpiForWindow(this);
            size = CSize(CZynCommonTools::ScaleByDpiRatio(size.cx, from, to),
                         CZynCommonTools::ScaleByDpiRatio(size.cy, from, to));
        }
        const int align = GetStyle() & SS_CENTERIMAGE ? CZynCommonTools::AlignCenter : CZynCommonTools::AlignNear;
        rect = CZynCommonTools::AlignRect(rect, size, align, align);
    }
    if (m_bOnGlass)
        Theme().DrawIconScaled(dc, icon, rect);
    else
        ::DrawIconEx(dc->GetSafeHdc(), rect.left, rect.top, icon, rect.Width(), rect.Height(), 0, nullptr,
                     CZynCommonTools::GetDrawIconFlags(GetParent()));
}

void CZynStatic::DrawLabel(CDC* dc, CRect rect)
{
    const CString text = GetShownText();
    // The background has to come before the text, and the font and colour have to be in the DC
    // before the calls below that work with it. A colour set by the owner is left alone; only the
    // theme's own choice is adjusted to stay readable.
    OnFillBackground(dc, rect);
    CZynFontSelector font(*dc, GetFont(), m_bOnGlass ? NoColor : GetTextColor());
    if (!m_bOnGlass && m_clrText == NoColor)
        KeepTextReadable(dc, rect, IsWindowEnabled());
    const UINT format = GetTextFormat(text);
    // A positive rise moves the top edge up and leaves the bottom where it was, so the rectangle
    // grows by that much.
    rect.top -= platform::GetLabelRise(dc->GetSafeHdc(), text, rect, format);
    OnDrawText(dc, text, rect, format, m_bOnGlass);
}

void CZynStatic::OnFillBackground(CDC* dc, const RECT& rect)
{
    if (m_clrBack == NoColor)
        return;
    // GDI's solid fill sets no alpha, and on glass such an area would look transparent, so the
    // painter fills it there.
    if (m_bOnGlass)
        CZynGdiPainter(*dc).DrawRect(rect, m_clrBack, NoColor);
    else
        dc->FillSolidRect(&rect, m_clrBack);
}

int CZynStatic::OnDrawText(CDC* dc, const CString& text, RECT& rect, UINT format, BOOL onGlass)
{
    // Measuring goes through plain DrawText even on glass, because the caller needs the rectangle
    // that DT_CALCRECT fills in.
    if (!onGlass || (format & DT_CALCRECT))
        return dc->DrawText(text, &rect, format);
    constexpr int glow = 6;
    return Theme().DrawControlText(dc, text, rect, format, glow,
                                   IsWindowEnabled() ? m_clrText : SystemInfo().m_clrGrayText);
}

BOOL CZynStatic::OnDrawNonClient(CDC* dc)
{
    if (!m_bVisualManagerStyle)
        return FALSE;
    const DWORD type = GetType();
    const BOOL isHorizontal = type == SS_ETCHEDHORZ;
    // A separator is drawn here only if the theme doesn't want the default look, the same test
    // that OnPaint makes. The two must agree, or OnPaint would leave the control empty.
    const BOOL isSeparator = (isHorizontal || type == SS_ETCHEDVERT) && !Theme().UseDefaultSeparatorLook(this);
    if (!isSeparator && !HasFrame() && !IsEtchedFrame())
        return FALSE;
    CRect rect;
    GetWindowRect(rect);
    // The DC's origin is the corner of the window, not of the screen, so the rectangle is moved to
    // (0, 0).
    rect.OffsetRect(-rect.left, -rect.top);
    if (!isSeparator) {
        Theme().DrawStaticFrame(dc, this, rect, m_bOnGlass);
        return TRUE;
    }
    // A separator line needs up to two pixels. In a thicker control the rest would keep old
    // pixels, so it gets the dialog's background first.
    if ((isHorizontal ? rect.Height() : rect.Width()) > 2)
        ::FillRect(dc->GetSafeHdc(), rect, Theme().GetDialogBackBrush(GetParent()));
    Theme().DrawControlSeparator(dc, this, rect, isHorizontal);
    return TRUE;
}

void CZynStatic::OnNcPaint()
{
    CWindowDC dc(this);
    if (!OnDrawNonClient(&dc))
        Default();
}

BOOL CZynStatic::OnEraseBkgnd(CDC* dc)
{
    // On glass nothing is erased, and TRUE tells the system that the background has been dealt
    // with.
    return m_bOnGlass || CStatic::OnEraseBkgnd(dc);
}

LRESULT CZynStatic::OnPrint(WPARAM wParam, LPARAM lParam)
{
    const DWORD type = GetType();
    const BOOL isSeparator = type == SS_ETCHEDHORZ || type == SS_ETCHEDVERT;
    if (!ShowsTextOrIcon() && !isSeparator && m_Image.GetCount() == 0)
        return Default();
    const CZynWindowValueScope printing(this, m_bPrinting, TRUE);
    CDC* dc = CDC::FromHandle(HDC(wParam));
    if (lParam & PRF_NONCLIENT)
        OnDrawNonClient(dc);
    // In backstage mode the system's own drawing is kept out altogether: even a label without
    // special features goes through OnDraw, and a request without PRF_CLIENT ends here.
    if (m_bBackstageMode && !isSeparator) {
        if (lParam & PRF_CLIENT)
            OnDraw(dc);
        return 0;
    }
    if (isSeparator || !IsCustomDrawn() || !(lParam & PRF_CLIENT))
        return Default();
    OnDraw(dc);
    return 0;
}

// --- Size

CSize CZynStatic::GetBorderSize() const
{
    CRect rect(0, 0, 0, 0);
    if (HasFrame())
        CZynSystemInfo::AdjustWindowRectForDpi(rect, GetStyle(), FALSE, GetExStyle(),
                                               CZynCommonTools::GetDpiForWindow(this));
    // Adjusting an empty rectangle moves its left and top edges outwards by the border. With a
    // border of 2 they become -2, and the result is (2, 2). Without a frame it is (0, 0).
    return CSize(-rect.left, -rect.top);
}

void CZynStatic::ResizeTo(CSize size)
{
    SetWindowPos(nullptr, 0, 0, size.cx, size.cy, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

void CZynStatic::SizeToContent(int mode)
{
    if (!GetSafeHwnd())
        return;
    if (m_Image.GetCount() > 0) {
        ResizeTo(GetImageSize());
        return;
    }
    // An icon changes the control's size only with m_bScaleIcon. The size is worked out as in
    // DrawIcon, so that the icon fills the control exactly.
    if (GetType() == SS_ICON) {
        HICON icon = m_bScaleIcon ? GetIcon() : nullptr;
        if (icon) {
            const CSize size = CZynCommonTools::GetIconSize(icon);
            const UINT from = CZynCommonTools::GetSystemDpi(), to = CZynCommonTools::GetDpiForWindow(this);
            ResizeTo(CSize(CZynCommonTools::ScaleByDpiRatio(size.cx, from, to),
                           CZynCommonTools::ScaleByDpiRatio(size.cy, from, to)));
        }
        return;
    }
    const CString text = GetShownText();
    if (!ShowsTextOrIcon() || text.IsEmpty())
        return;
    CRect rect;
    GetClientRect(rect);
    {
        // The inner block gives the font and the DC back, in that order, before the control is
        // resized further down.
        CClientDC dc(this);
        CZynFontSelector font(dc, GetFont());
        TEXTMETRIC metrics;
        dc.GetTextMetrics(&metrics);
        // AutoLines goes by the present height: with letters 16 pixels high, a client area of 31
        // pixels counts as one line and one of 32 as several. One line is measured without a limit
        // to its width; otherwise the present width is where the text wraps.
        const BOOL isSingle = mode == AutoLines ? rect.Height() < 2 * metrics.tmHeight : mode != MultiLine;
        UINT format = GetTextFormat(text);
        if (isSingle) {
            format &= ~UINT(DT_WORDBREAK);
            rect.right = 0x7FFFFFFF;
        }
        rect.OffsetRect(-rect.left, -rect.top);
        // Measured from the left: a centred text would lie in the middle of a boundless line.
        OnDrawText(&dc, text, rect, (format & ~UINT(DT_CENTER | DT_RIGHT | DT_VCENTER)) | DT_CALCRECT, FALSE);
    }
    // The measured text is the client area, so the border is added on both sides: 100 x 16 with a
    // border of 2 becomes 104 x 20.
    const CSize border = GetBorderSize(), size(rect.Width() + 2 * border.cx, rect.Height() + 2 * border.cy);
    CWnd* parent = GetParent();
    const DWORD style = GetStyle();
    if (!m_bKeepAlignment || !parent || !(style & (SS_CENTER | SS_RIGHT))) {
        ResizeTo(size);
        return;
    }
    CRect window;
    GetWindowRect(window);
    parent->ScreenToClient(window);
    // For a control from 10 to 110 that shrinks to a width of 60, the centred case gives 60 - 30 =
    // 30 and the right-aligned one 110 - 60 = 50. These are the parent's coordinates, as
    // SetWindowPos expects for a child.
    const int left = style & SS_CENTER ? (window.left + window.right) / 2 - size.cx / 2 : window.right - size.cx;
    SetWindowPos(nullptr, left, window.top, size.cx, size.cy, SWP_NOZORDER | SWP_NOACTIVATE);
}

void CZynStatic::FitLabel()
{
    SizeToContent(SingleLine);
    CRect rect;
    GetWindowRect(rect);
    // The size is remembered as a mark that the control fits its text. OnBeforeDpiChange compares
    // it with the real size, and OnDpiChanged fits the label again only if the two still agreed.
    m_labelSize = rect.Size();
}

void CZynStatic::SetLargeFont(BOOL on, BOOL resize)
{
    m_bLargeFont = on;
    m_bMediumFont = FALSE;
    // Large text shows no mnemonics. OnChangeUnderline leaves the flag alone while a heading font
    // is on, so it has to be set here, and turning the font off brings the system's setting back.
    m_bShowMnemonics = !on && SystemInfo().m_bShowMnemonics;
    if (!GetSafeHwnd())
        return;
    if (resize)
        FitLabel();
    Repaint();
}

void CZynStatic::SetMediumFont(BOOL on, BOOL resize)
{
    m_bMediumFont = on;
    // The two heading fonts exclude each other, so even SetMediumFont(FALSE) turns a large font
    // off. Before there is a window only the flags change, and the size isn't made up for later.
    m_bLargeFont = FALSE;
    m_bShowMnemonics = SystemInfo().m_bShowMnemonics;
    if (!GetSafeHwnd())
        return;
    if (resize)
        FitLabel();
    Repaint();
}

// --- Image

CSize CZynStatic::GetImageSize()
{
    return m_Image.GetCount() > 0 ? m_Image.GetImageSize(TRUE, this) : CSize(0, 0);
}

BOOL CZynStatic::SetImage(UINT id, BOOL scaleForDpi, int resizeMode, HINSTANCE instance, BOOL keepColors, BOOL circular)
{
    // The old image goes first, so after a failed load the control doesn't keep it. With an id of
    // 0 the work ends here and the result is TRUE.
    m_Image.Clear();
    m_Image.EnableAutoScale(FALSE);
    BOOL loaded = TRUE;
    if (id) {
        // Where windows follow each monitor's resolution, the strip does the scaling itself. The
        // flag is then cleared, or the image would be scaled a second time below.
        if (scaleForDpi && CZynSystemInfo::IsPerMonitorDpiAwareV2()) {
            m_Image.EnableAutoScale();
            scaleForDpi = FALSE;
        }
        m_Image.m_bMapTo3DColors = !keepColors;
        // m_bReloadImage is handed over at this point, so an owner has to set it before calling
        // SetImage.
        loaded = m_Image.Load(id, instance, m_bReloadImage);
        if (loaded) {
            m_Image.SetSingleImage();
            if (scaleForDpi)
                CZynCommonTools::GetScaledImageSize(m_Image, this);
        }
    }
    if (GetSafeHwnd()) {
        if (loaded && (resizeMode != KeepSize || circular))
            FitImage(resizeMode, circular);
        Repaint();
    }
    return loaded;
}

void CZynStatic::FitImage(int resizeMode, BOOL circular)
{
    CSize size = GetImageSize();
    if (size.cx <= 0 || size.cy <= 0)
        return;
    if (circular) {
        // An SVG image has to become a bitmap first, since the round copy is made from the bitmap
        // in the image well. The copy exists before Clear drops its source, and the size is read
        // again because the image is a new one. If no copy can be made, the image stays as it was.
        m_Image.RenderSVGIntoWell();
        if (HBITMAP round = CZynGdiPainter::CreateRoundImage(m_Image.m_hbmImageWell)) {
            m_Image.Clear();
            m_Image.SetBitmap(round);
            m_Image.SetSingleImage();
            size = GetImageSize();
        }
    }
    if (resizeMode != ShrinkImage) {
        ResizeTo(size);
        return;
    }
    CRect client;
    GetClientRect(client);
    // A 400 x 200 image in a 100 x 100 control is scaled by 0.25 to 100 x 50. If only one side is
    // too long, the stored image stays as it is and DrawImage shrinks it with each painting.
    if (size.cx >= client.Width() && size.cy >= client.Height())
        m_Image.Scale(std::min(double(client.Width()) / size.cx, double(client.Height()) / size.cy));
}

// --- Messages

void CZynStatic::SetText(LPCTSTR text, BOOL redraw)
{
    // SetWindowText reaches OnSetText before it returns, so the flag is set for just that call.
    CZynValueScope noRedraw(m_bNoRedraw, !redraw);
    SetWindowText(text);
}

// What shows through changes too.
void CZynStatic::RedrawParent()
{
    CWnd* parent = GetParent();
    if (!parent || !(GetStyle() & WS_VISIBLE))
        return;
    CRect rect;
    GetWindowRect(rect);
    parent->ScreenToClient(rect);
    parent->RedrawWindow(rect, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW | RDW_ALLCHILDREN);
}

LRESULT CZynStatic::OnSetText(WPARAM, LPARAM)
{
    // The window may be gone once the text has been handled, and m_hWnd with it. The copy lets the
    // check below notice that, after which no member is touched.
    const HWND window = m_hWnd;
    // SetRedraw(FALSE) keeps the system from painting its own text at once. It works by clearing
    // WS_VISIBLE, and SetRedraw(TRUE) sets that style again, so a hidden control must be left out
    // or it would appear.
    const BOOL isHeld =
        (m_bBackstageMode || m_bNoRedraw) && !SystemInfo().IsHighContrastMode() && (GetStyle() & WS_VISIBLE);
    if (isHeld)
        SetRedraw(FALSE);
    const LRESULT result = Default();
    if (!::IsWindow(window))
        return result;
    if (isHeld) {
        SetRedraw(TRUE);
        if (!m_bNoRedraw)
            Repaint();
    }
    // This has to follow SetRedraw(TRUE), since RedrawParent does nothing while WS_VISIBLE is off.
    if (!m_bNoRedraw)
        RedrawParent();
    return result;
}

void CZynStatic::OnEnable(BOOL enable)
{
    CStatic::OnEnable(enable);
    RedrawParent();
}

void CZynStatic::OnDestroy()
{
    // The font isn't this object's to delete. The handle is only forgotten, so that the object
    // doesn't carry it over to its next window.
    m_hFont = nullptr;
    CStatic::OnDestroy();
}

void CZynStatic::OnSysColorChange()
{
    CStatic::OnSysColorChange();
    // Posted rather than sent, so the theme change is handled after this message is done.
    PostMessage(ZYLM_CHANGEVISUALMANAGER);
}

LRESULT CZynStatic::OnSetFont(WPARAM wParam, LPARAM)
{
    // Only the handle is kept, so the font must outlive its use here. Default passes it on to the
    // system's control, which still paints some kinds itself.
    m_hFont = HFONT(wParam);
    return Default();
}

LRESULT CZynStatic::OnBeforeDpiChange(WPARAM, LPARAM)
{
    CRect rect;
    GetWindowRect(rect);
    if (rect.Size() != m_labelSize)
        m_labelSize = CSize(0, 0); // its owner has chosen another size
    return Default();
}

LRESULT CZynStatic::OnDpiChanged(WPARAM, LPARAM)
{
    // The system handles the change first, so that fitting the label and the icon works from its
    // result. The repaint comes last and shows the final size.
    const LRESULT result = Default();
    if (m_labelSize != CSize(0, 0))
        FitLabel(); // letters don't grow as evenly as places
    if (m_bScaleIcon && GetType() == SS_ICON)
        SizeToContent();
    Repaint();
    return result;
}

LRESULT CZynStatic::OnChangeUnderline(WPARAM wParam, LPARAM lParam)
{
    // Brought to 0 or 1, so that comparing it with the stored flag works for every wParam.
    const BOOL show = wParam != 0;
    if (m_bLargeFont || m_bMediumFont || show == m_bShowMnemonics)
        return 0;
    m_bShowMnemonics = show;
    // A translated label is repainted through the queue, after this message, and the others at
    // once. When lParam is 0 the flag changes without a repaint.
    if (lParam && m_bTranslate)
        PostMessage(PostedRedraw);
    else if (lParam && IsCustomDrawn()) // the system's text would be drawn over itself, and its letters are its own
        Repaint();
    return 0;
}

void CZynStatic::OnLookChanged(LookChange change)
{
    // Only images loaded with m_bReloadImage set are read again, so that they can follow the new
    // theme. Other changes of the look need nothing here.
    if (change == ThemeChanged && m_bReloadImage && m_Image.GetCount() > 0) {
        m_Image.Reload();
        Repaint();
    }
}

LRESULT CZynStatic::OnEnableTranslation(WPARAM wParam, LPARAM)
{
    m_bTranslate = BOOL(wParam);
    Repaint();
    return 0;
}

LRESULT CZynStatic::OnPostedRedraw(WPARAM, LPARAM)
{
    Repaint();
    return 0;
}
