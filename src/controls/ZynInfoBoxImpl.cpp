#include "controls/ZynInfoBoxImpl.h"

#include <cmath>

#include "core/ZynCommonTools.h"
#include "core/ZynDpiMetrics.h"
#include "core/ZynSystemInfo.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynGlyphImages.h"
#include "resources/drawing/Ids.h"
#include "theme/ZynVisualManager.h"

struct CZynInfoBoxImpl::Layout {
    CRect outer;   // without the shadow
    CRect margins; // in pixels of the device
    CRect content; // texts, picture and strip
    CRect box;
    CSize image{0, 0};
    int imageBlock = 0; // with the gap behind it
    int strip = 0;
    int radius = 0;
    int shadow = 0;
    int captionHeight = 0;
    int captionBlock = 0;
    CSize link{0, 0};
    int linkGap = 0;
    COLORREF back, text, border, linkColor;
};

CWnd* CZynInfoBoxImpl::GetWindow() const
{
    return m_pOwner ? m_pOwner : CZynCommonTools::GetDpiContextWnd();
}

// --- Fonts, and the printer's finer dots

void CZynInfoBoxImpl::ResetFonts()
{
    for (CFont* font : {&m_fontPrint, &m_fontBold, &m_fontLink, &m_fontLarge})
        font->DeleteObject();
    m_nCaptionHeight = 0;
}

int CZynInfoBoxImpl::ForPrinter(int value, BOOL vert) const
{
    int screen = vert ? m_sizeScreenDpi.cy : m_sizeScreenDpi.cx;
    int printer = vert ? m_sizePrinterDpi.cy : m_sizePrinterDpi.cx;
    return m_bPrinting && screen && printer ? int(std::lround(double(value) * printer / screen)) : value;
}

void CZynInfoBoxImpl::FollowPrinter(CDC* dc)
{
    BOOL printing = dc->IsPrinting();
    if (printing == m_bPrinting)
        return;
    ResetFonts();
    m_bPrinting = printing;
    int dpi = printing ? int(CZynCommonTools::GetDpiForWindow(GetWindow())) : 0;
    m_sizeScreenDpi = CSize(dpi, dpi);
    m_sizePrinterDpi = printing ? CSize(dc->GetDeviceCaps(LOGPIXELSX), dc->GetDeviceCaps(LOGPIXELSY)) : CSize(0, 0);
}

CFont* CZynInfoBoxImpl::MakeFont(CFont& font, BOOL bold, BOOL underline, CFont* source)
{
    LOGFONT data;
    if (!font.GetSafeHandle() && source && source->GetLogFont(&data)) {
        if (bold)
            data.lfWeight = FW_BOLD;
        data.lfUnderline = BYTE(underline);
        font.CreateFontIndirect(&data);
    }
    return font.GetSafeHandle() ? &font : source;
}

CFont* CZynInfoBoxImpl::GetBaseFont()
{
    CFont* base = m_hFont ? CFont::FromHandle(m_hFont) : CZynCommonTools::GetWindowFont(GetWindow());
    LOGFONT data;
    if (!m_bPrinting || !base || !base->GetLogFont(&data))
        return base;
    if (!m_fontPrint.GetSafeHandle()) {
        data.lfHeight = ForPrinter(data.lfHeight, TRUE);
        data.lfWidth = ForPrinter(data.lfWidth, FALSE);
        m_fontPrint.CreateFontIndirect(&data);
    }
    return &m_fontPrint;
}

CFont* CZynInfoBoxImpl::GetCaptionFont()
{
    if (m_nCaptionFont == BoldFont)
        return MakeFont(m_fontBold, TRUE, FALSE, GetBaseFont());
    if (m_nCaptionFont != LargeFont)
        return GetBaseFont();
    CFont* large = CZynCommonTools::GetLargeFont(GetWindow());
    LOGFONT data;
    if (!m_bPrinting || !large || !large->GetLogFont(&data))
        return large;
    if (!m_fontLarge.GetSafeHandle()) {
        data.lfHeight = ForPrinter(data.lfHeight, TRUE);
        data.lfWidth = ForPrinter(data.lfWidth, FALSE);
        m_fontLarge.CreateFontIndirect(&data);
    }
    return &m_fontLarge;
}

UINT CZynInfoBoxImpl::GetTextFlags() const
{
    return m_nHorzAlign == AlignEnd ? DT_RIGHT : m_nHorzAlign == AlignCenter ? DT_CENTER : DT_LEFT;
}

CSize CZynInfoBoxImpl::GetImageSize(HICON icon)
{
    CWnd* window = GetWindow();
    int dpi = int(CZynCommonTools::GetDpiForWindow(window));
    if (m_nImage == -1)
        return icon ? CZynCommonTools::GetIconSize(icon) : CSize(0, 0);
    if (dpi != m_nDpi)
        m_Images.Clear();
    m_nDpi = dpi;
    if (m_Images.GetCount() == 0) {
        m_Images.EnableRTLMirror(FALSE);
        m_Images.m_sizeImage = CSize(32, 32);
        m_Images.Load(IDR_STANDARD_ICONS);
        m_Images.Scale(CZynCommonTools::GetDpiScale(window), FALSE);
    }
    return m_Images.GetCount() ? m_Images.GetImageSize() : CSize(0, 0);
}

// The link becomes the last one of the text.
CString CZynInfoBoxImpl::GetMarkup(const CString& body) const
{
    if (m_strLink.IsEmpty())
        return body;
    const CString tag = m_strLinkURL.IsEmpty() ? CString(u"<a>") : u"<a href=\"" + m_strLinkURL + u"\">";
    return body + u"\r\n\r\n" + tag + m_strLink + u"</a>";
}

// --- Layout

void CZynInfoBoxImpl::Measure(Layout& layout, CDC* dc, const CString& body, const CString& captionText, HICON icon)
{
    CWnd* window = GetWindow();
    auto scale = [&](int value, BOOL vert = FALSE) {
        return std::max(0, ForPrinter(CZynCommonTools::ScaleByDpi(value, window), vert));
    };
    auto margin = [&](int value, BOOL vert) { return scale(value < 0 ? 10 : value, vert); };
    layout.margins = CRect(margin(m_rectMargins.left, FALSE), margin(m_rectMargins.top, TRUE),
                           margin(m_rectMargins.right, FALSE), margin(m_rectMargins.bottom, TRUE));
    layout.image = GetImageSize(icon);
    layout.image = CSize(ForPrinter(layout.image.cx, FALSE), ForPrinter(layout.image.cy, TRUE));
    layout.imageBlock = layout.image.cx < 1 ? 0 : layout.image.cx + scale(10);
    layout.strip = m_clrStrip == NoColor || m_nStripWidth < 1 ? 0 : scale(m_nStripWidth);
    layout.radius = m_bRoundedCorners ? scale(11) : 0;
    layout.shadow = m_bShadow && !m_bPrinting ? scale(3) : 0;
    layout.outer.right -= layout.shadow;
    layout.outer.bottom -= layout.shadow;

    dc->SelectObject(GetBaseFont());
    TEXTMETRIC metrics;
    dc->GetTextMetrics(&metrics);
    if (m_nCaptionHeight == 0)
        m_nCaptionHeight = metrics.tmHeight + metrics.tmInternalLeading + ForPrinter(1, TRUE);

    CRect text = layout.outer;
    text.DeflateRect(layout.margins);
    text.left += layout.imageBlock;
    (m_bStripOnLeft ? text.left : text.right) += m_bStripOnLeft ? layout.strip : -layout.strip;
    const CRect available = text;
    if (m_bHyperlinkBody) {
        m_Hyperlinks.SetText(GetMarkup(body));
        const int focused = m_Hyperlinks.GetFocusedLink();
        const CSize size = m_Hyperlinks.Draw(dc, text, TRUE);
        m_Hyperlinks.SetFocusedLink(focused);
        text.right = text.left + size.cx;
        text.bottom = text.top + size.cy;
    } else {
        m_Hyperlinks.SetText(CString());
        dc->DrawText(body, text, DT_CALCRECT | DT_NOPREFIX | DT_WORDBREAK | GetTextFlags());
    }
    text.right = std::min(text.right, available.right);

    if (!captionText.IsEmpty()) {
        CRect caption = available;
        dc->SelectObject(GetCaptionFont());
        dc->DrawText(captionText, caption, DT_CALCRECT | DT_SINGLELINE | DT_NOPREFIX);
        dc->SelectObject(GetBaseFont());
        text.right = std::max(text.right, std::min(available.right, text.left + caption.Width()));
        layout.captionHeight = m_nCaptionFont == LargeFont
                                   ? ForPrinter(CZynCommonTools::GetLargeTextHeight(window), TRUE)
                                   : m_nCaptionHeight;
        layout.captionBlock = layout.captionHeight + layout.margins.top / 2;
    }
    if (!m_strLink.IsEmpty() && !m_bPrinting && !m_bHyperlinkBody) {
        CRect link = text;
        dc->DrawText(m_strLink, link, DT_CALCRECT | DT_NOPREFIX | DT_WORDBREAK);
        layout.link = CSize(std::min(link.Width(), text.Width()), link.Height());
        layout.linkGap = m_bLinkGapByMargin ? layout.margins.top : metrics.tmHeight + metrics.tmExternalLeading;
    }

    layout.content = text;
    layout.content.left -= layout.imageBlock;
    (m_bStripOnLeft ? layout.content.left : layout.content.right) += m_bStripOnLeft ? -layout.strip : layout.strip;
    int height = text.Height() + layout.captionBlock + (layout.link.cy ? layout.link.cy + layout.linkGap : 0);
    layout.content.bottom = layout.content.top + std::max<int>(height, layout.image.cy);

    auto shift = [](int free, int align) { return std::max(0, align == AlignCenter ? free / 2 : align ? free : 0); };
    int freeWidth = layout.outer.Width() - layout.margins.left - layout.margins.right - layout.content.Width();
    int freeHeight = layout.outer.Height() - layout.margins.top - layout.margins.bottom - layout.content.Height();
    layout.content.OffsetRect(shift(freeWidth, m_nHorzAlign == -1 ? AlignCenter : m_nHorzAlign),
                              shift(freeHeight, m_nVertAlign == -1 ? AlignCenter : m_nVertAlign));
    layout.box = layout.content;
    layout.box.InflateRect(layout.margins);
}

// --- Drawing

void CZynInfoBoxImpl::DrawGround(const Layout& layout, CDC* dc, HICON icon)
{
    CZynGdiPainter painter(*dc);
    const CRect& box = layout.box;
    const CSize corner(layout.radius, layout.radius);
    BOOL filled = layout.back != NoColor;
    if (layout.shadow && !layout.radius)
        painter.DrawShadow(box, layout.shadow, 100, 75);
    else if (layout.shadow && filled)
        painter.DrawShadow(box - CPoint(layout.radius, layout.radius), layout.shadow + layout.radius * 5 / 4, 100, 75);
    if (filled && layout.radius)
        painter.DrawRoundRect(box, corner, layout.back, NoColor);
    else if (filled)
        dc->FillSolidRect(box, layout.back);

    if (layout.strip) {
        CRect strip = box;
        (m_bStripOnLeft ? strip.right : strip.left) =
            m_bStripOnLeft ? box.left + layout.strip : box.right - layout.strip;
        if (layout.radius) { // only the outer corners are round
            CRect wide = strip;
            (m_bStripOnLeft ? wide.right : wide.left) += m_bStripOnLeft ? layout.strip : -layout.strip;
            painter.DrawRoundRect(wide, corner, m_clrStrip, NoColor, &strip);
        } else {
            dc->FillSolidRect(strip, m_clrStrip);
        }
    }
    if (layout.image.cx >= 1) {
        CRect image(CPoint(layout.content.left + (m_bStripOnLeft ? layout.strip : 0), layout.content.top),
                    layout.image);
        image.OffsetRect(0, std::max(0, int(layout.captionHeight - layout.image.cy) / 2));
        if (m_nImage == -1)
            ::DrawIconEx(dc->GetSafeHdc(), image.left, image.top, icon, image.Width(), image.Height(), 0, nullptr,
                         CZynCommonTools::GetDrawIconFlags(GetWindow()));
        else
            m_Images.DrawEx(dc, image, m_nImage, CZynImageStrip::AlignStretch, CZynImageStrip::AlignStretch);
    }

    COLORREF border = layout.border == NoColor && layout.radius ? layout.back : layout.border;
    if (border == NoColor)
        return;
    if (m_bPrinting) {
        CPen pen(PS_SOLID, std::max(1, ForPrinter(1, TRUE)), border);
        CPen* oldPen = dc->SelectObject(&pen);
        auto* oldBrush = static_cast<CBrush*>(dc->SelectStockObject(NULL_BRUSH));
        if (layout.radius)
            dc->RoundRect(box, CPoint(layout.radius, layout.radius));
        else
            dc->Rectangle(box);
        dc->SelectObject(oldPen);
        dc->SelectObject(oldBrush);
    } else if (layout.radius) {
        painter.DrawRoundRect(box, corner, NoColor, border);
    } else {
        dc->Draw3dRect(box, border, border);
    }
}

void CZynInfoBoxImpl::DrawTexts(Layout& layout, CDC* dc, const CString& bodyText, const CString& captionText)
{
    CRect text = layout.content;
    text.left += layout.imageBlock + (m_bStripOnLeft ? layout.strip : 0);
    text.right -= m_bStripOnLeft ? 0 : layout.strip;
    text.bottom = std::min(text.bottom, layout.outer.bottom - layout.margins.bottom);
    CRect caption = text;
    caption.bottom = caption.top + layout.captionBlock;
    CRect body = text;
    body.top = caption.bottom;
    if (layout.link.cy) {
        m_rectLink = body;
        m_rectLink.top = body.bottom - layout.link.cy;
        if (m_nHorzAlign == AlignEnd)
            m_rectLink.left = m_rectLink.right - layout.link.cx;
        else if (m_nHorzAlign == AlignCenter)
            m_rectLink.left += (m_rectLink.Width() - layout.link.cx) / 2;
        m_rectLink.right = m_rectLink.left + layout.link.cx;
        body.bottom = m_rectLink.top - layout.linkGap;
    }

    dc->SetBkMode(TRANSPARENT);
    dc->SetTextColor(layout.text);
    dc->SelectObject(GetBaseFont());
    if (m_bHyperlinkBody) {
        m_Hyperlinks.m_Options.m_clrLink = m_clrLink;
        m_bCutOff = m_Hyperlinks.Draw(dc, body).cy > body.Height();
    } else {
        CRect whole = body;
        int height = dc->DrawText(bodyText, whole, DT_CALCRECT | DT_NOPREFIX | DT_WORDBREAK);
        m_bCutOff = height > body.Height();
        const int line = std::max<int>(dc->GetTextExtent(u"X", 1).cy, 1);
        if (m_bCutOff && body.Height() > line)
            body.bottom -= body.Height() % line; // whole lines only
        dc->DrawText(bodyText, body, DT_END_ELLIPSIS | DT_NOPREFIX | DT_WORDBREAK | GetTextFlags());
    }
    if (!captionText.IsEmpty()) {
        dc->SelectObject(GetCaptionFont());
        dc->SetTextColor(m_clrCaption == Themed ? layout.text : m_clrCaption);
        dc->DrawText(captionText, caption, DT_END_ELLIPSIS | DT_SINGLELINE | DT_NOPREFIX | GetTextFlags());
    }

    if (m_bExpander && m_bCutOff && !m_bPrinting) {
        constexpr int expanderGlyph = 13;
        int inset = CZynCommonTools::ScaleByDpi(3, GetWindow());
        CSize glyph = CZynGlyphImages::GetSize();
        CRect corner = layout.box;
        corner.right -= m_bStripOnLeft ? 0 : layout.strip;
        corner.DeflateRect(inset, inset);
        m_rectExpander =
            CRect(corner.right - glyph.cx - 2 * inset, corner.bottom - glyph.cy - inset, corner.right, corner.bottom);
        int variant = 0;
        if (layout.back != NoColor) {
            dc->FillSolidRect(m_rectExpander, layout.back);
            variant = CZynGdiPainter::IsDarkColor(layout.back) ? 3 : Theme().IsDarkTheme() ? 5 : 0;
        }
        CZynGlyphImages::DrawCentered(dc, expanderGlyph, m_rectExpander, variant);
        if (m_nHorzAlign == AlignEnd && !m_rectLink.IsRectEmpty())
            m_rectLink.OffsetRect(-m_rectExpander.Width(), 0);
    }
    if (!m_rectLink.IsRectEmpty()) {
        BOOL underlined = m_bAlwaysUnderlineLink || m_bLinkHot;
        dc->SelectObject(underlined ? MakeFont(m_fontLink, FALSE, TRUE, GetBaseFont()) : GetBaseFont());
        dc->SetTextColor(layout.linkColor);
        dc->DrawText(m_strLink, m_rectLink, DT_NOPREFIX | DT_WORDBREAK);
        if (m_bFocused) {
            CRect focus = m_rectLink;
            focus.InflateRect(1, 1);
            dc->DrawFocusRect(focus);
        }
    }
}

void CZynInfoBoxImpl::DoDraw(CRect& boxRect, CDC* dc, const CRect& boundsRect, const CString& body,
                             const CString& captionText, HICON icon, BOOL calcOnly, BOOL noClip)
{
    CString caption = captionText;
    caption.Trim();
    m_bCutOff = FALSE;
    m_rectExpander.SetRectEmpty();
    m_rectLink.SetRectEmpty();
    if (!CZynCommonTools::ValidateFont(m_hFont)) // its owner has deleted it
        ResetFonts();
    FollowPrinter(dc);

    int saved = dc->SaveDC();
    if (!calcOnly && !noClip)
        dc->IntersectClipRect(boundsRect);
    Layout layout;
    layout.outer = boundsRect;
    layout.back = m_clrBack;
    layout.text = m_clrText;
    layout.border = m_clrBorder;
    layout.linkColor = m_clrLink;
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    if (m_bThemeColors)
        theme->GetInfoBoxColors(this, layout.back, layout.text, layout.border, layout.linkColor);
    else
        theme->CZynVisualManager::GetInfoBoxColors(this, layout.back, layout.text, layout.border, layout.linkColor);
    if (const CWnd* window = GetWindow(); AfxGetSafeHwnd(window) && !window->IsWindowEnabled())
        layout.text = layout.linkColor = theme->GetDisabledTextColor();

    Measure(layout, dc, body, caption, icon);
    if (!calcOnly) {
        layout.box.bottom = std::min(layout.box.bottom, layout.outer.bottom);
        if (m_bFillWidth)
            layout.box.right = layout.outer.right;
        if (m_bFillHeight)
            layout.box.bottom = layout.outer.bottom;
        DrawGround(layout, dc, icon);
        DrawTexts(layout, dc, body, caption);
    }
    dc->RestoreDC(saved);
    boxRect = layout.box;
    boxRect.right += layout.shadow;
    boxRect.bottom += layout.shadow;
}

// --- The link under the mouse

void CZynInfoBoxImpl::RedrawLink()
{
    CRect rect = m_rectLink;
    if (rect.IsRectEmpty() || !AfxGetSafeHwnd(m_pOwner))
        return;
    rect.InflateRect(2, 2); // with its focus mark
    m_pOwner->RedrawWindow(rect, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW);
}

BOOL CZynInfoBoxImpl::OnSetCursor()
{
    if ((m_rectLink.IsRectEmpty() && m_Hyperlinks.GetLinkCount() == 0) || !AfxGetSafeHwnd(m_pOwner))
        return FALSE;
    CPoint point;
    ::GetCursorPos(&point);
    m_pOwner->ScreenToClient(&point);
    if (m_Hyperlinks.HitTest(point) >= 0) {
        ::SetCursor(CZynCommonTools::GetDpiMetrics(m_pOwner)->GetHandCursor());
        return TRUE;
    }
    BOOL over = m_rectLink.PtInRect(point);
    if (over)
        ::SetCursor(CZynCommonTools::GetDpiMetrics(m_pOwner)->GetHandCursor());
    if (!m_bAlwaysUnderlineLink && over != m_bLinkHot) {
        if (over && !m_bTracking)
            m_bTracking = CZynCommonTools::TrackMouseLeave(m_pOwner);
        m_bLinkHot = over;
        RedrawLink();
    }
    return over;
}

void CZynInfoBoxImpl::OnMouseLeave()
{
    m_bTracking = m_bLinkHot = FALSE;
    RedrawLink();
}
