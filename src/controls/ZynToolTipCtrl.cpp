/*
 * Sizes, places and draws a tooltip with a label, description, image and footer, but leaves
 * balloons to the system. When the text is set, OnSetText may look up a description; OnShow then
 * refreshes the look, measures through CalcSize and places the window. OnPaint uses the same
 * OnDraw methods, whose last argument chooses between measuring and drawing, so a change to one
 * affects both. Image size, padding and border size are found in OnShow and reused in painting.
 * OnPop clears the texts and the position, which hold for one showing.
 */
#include "controls/ZynToolTipCtrl.h"

#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynSelectors.h"
#include "menus/ZynOutlookBarPane.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynToolTipCtrl, CToolTipCtrl)

BEGIN_MESSAGE_MAP(CZynToolTipCtrl, CToolTipCtrl)
ON_WM_CREATE()
ON_WM_PAINT()
ON_WM_ERASEBKGND()
ON_NOTIFY_REFLECT(TTN_SHOW, &CZynToolTipCtrl::OnShow)
ON_NOTIFY_REFLECT(TTN_POP, &CZynToolTipCtrl::OnPop)
ON_MESSAGE(WM_SETTEXT, &CZynToolTipCtrl::OnSetText)
END_MESSAGE_MAP()

CZynToolTipCtrl::CZynToolTipCtrl(const CZynToolTipParams* params)
{
    SetParams(params);
}

void CZynToolTipCtrl::SetParams(const CZynToolTipParams* newParams)
{
    const auto hasDelays = [](const CZynToolTipParams& params) {
        return params.m_nAutomaticDelay || params.m_nAutoPopDelay || params.m_nInitialDelay || params.m_nReshowDelay;
    };
    const CZynToolTipParams old = m_Params;
    m_Params = newParams ? *newParams : CZynToolTipParams();
    // Zero delays are skipped when applied, so dropping earlier ones needs an explicit reset. The
    // flag keeps that request until a window exists.
    if (hasDelays(old) && !hasDelays(m_Params))
        m_bRestoreDelays = TRUE;
    // Without a window the parameters are just stored; OnCreate applies the style and the delays.
    if (!m_hWnd)
        return;
    if (old.m_bBalloonTooltip != m_Params.m_bBalloonTooltip)
        ModifyStyle(m_Params.m_bBalloonTooltip ? 0u : TTS_BALLOON, m_Params.m_bBalloonTooltip ? TTS_BALLOON : 0u);
    ApplyDelays();
}

void CZynToolTipCtrl::SetFixedWidth(int widthRegular, int widthLargeImage)
{
    m_nFixedWidthRegular = widthRegular;
    m_nFixedWidthLargeImage = widthLargeImage;
}

void CZynToolTipCtrl::ApplyDelays()
{
    if (std::exchange(m_bRestoreDelays, FALSE)) {
        // With -1 the control returns all three times to its defaults.
        SetDelayTime(TTDT_AUTOMATIC, -1);
        return;
    }
    // One automatic value sets all three times, so the separate ones are ignored: 500 gives 500 ms
    // before showing, 5000 ms on display and 100 ms between tips.
    if (m_Params.m_nAutomaticDelay) {
        SetDelayTime(TTDT_AUTOMATIC, m_Params.m_nAutomaticDelay);
        return;
    }
    const std::pair<DWORD, int> delays[] = {{TTDT_AUTOPOP, m_Params.m_nAutoPopDelay},
                                            {TTDT_INITIAL, m_Params.m_nInitialDelay},
                                            {TTDT_RESHOW, m_Params.m_nReshowDelay}};
    for (auto [nKind, nDelay] : delays)
        if (nDelay)
            SetDelayTime(nKind, nDelay);
}

int CZynToolTipCtrl::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CToolTipCtrl::OnCreate(createStruct) == -1)
        return -1;
    m_hHost = createStruct->hwndParent;
    // OnDrawBorder paints the frame inside the client area, so the window's own border is removed.
    ModifyStyle(WS_BORDER, m_Params.m_bBalloonTooltip ? TTS_BALLOON : 0u);
    ApplyDelays();
    return 0;
}

void CZynToolTipCtrl::SetDescription(CString description)
{
    description.Replace(u"\t", u"    ");
    m_strDescription = description;
}

CString CZynToolTipCtrl::GetLabel()
{
    CString label;
    GetWindowText(label);
    return label;
}

BOOL CZynToolTipCtrl::IsDescriptionShown()
{
    // A description that repeats the label can be hidden, ignoring case: "Save" and "save" count
    // as the same. The label is the window text, hence the test for a window.
    return m_Params.m_bDrawDescription && !m_strDescription.IsEmpty() &&
           !(m_Params.m_bHideRepeatedDescription && m_hWnd && m_strDescription.CompareNoCase(GetLabel()) == 0);
}

BOOL CZynToolTipCtrl::IsImageSmall() const
{
    // The limit follows the DPI: 48 pixels at 150%. A tip without an image has width 0 and counts
    // as small, so it gets the regular fixed width.
    return m_sizeImage.cx < CZynCommonTools::ScaleByDpi(32, this);
}

int CZynToolTipCtrl::GetFixedWidth() const
{
    const int width = IsImageSmall() ? m_nFixedWidthRegular : m_nFixedWidthLargeImage;
    return m_Params.m_bScaleByDpi ? CZynCommonTools::ScaleByDpi(width, this) : width;
}

CString CZynToolTipCtrl::PrepareText(CString text) const
{
    text.Replace(u"\t", u"    ");
    // The text is drawn with DT_NOPREFIX, which would show both characters of an escaped
    // ampersand: "Cut && Paste" has to become "Cut & Paste" first.
    if (CZynCommonTools::m_bStripMnemonics && !m_bKeepAmpersands)
        text.Replace(u"&&", u"&");
    return text;
}

namespace
{

struct ButtonImage {
    CZynImageStrip* strip = nullptr;
    int index = -1;
};

CZynToolbarButton* FindButtonUnderMouse(CZynToolBar* bar)
{
    if (!bar || DYNAMIC_DOWNCAST(CZynOutlookBarPane, bar))
        return nullptr;
    // The button is looked up by the cursor's position at the time of the call, and both measuring
    // and drawing the icon look it up afresh.
    CPoint cursorPoint;
    GetCursorPos(&cursorPoint);
    bar->ScreenToClient(&cursorPoint);
    return bar->GetButton(bar->HitTest(cursorPoint));
}

ButtonImage FindButtonImage(CWnd* host)
{
    auto* bar = DYNAMIC_DOWNCAST(CZynToolBar, host);
    CZynToolbarButton* button = FindButtonUnderMouse(bar);
    if (!button || button->GetImage() < 0)
        return {};
    CZynToolBarImages& images = bar->m_bLocked ? bar->m_LockedImages : CZynToolBar::GetImages();
    // The large strip is used when it has images and either the bar is locked or there are no
    // regular ones.
    const bool isLarge = images.m_large.GetCount() > 0 && (bar->m_bLocked || images.m_images.GetCount() == 0);
    CZynImageStrip* strip = isLarge ? &images.m_large : &images.m_images;
    if (button->m_bUserButton) {
        CZynImageStrip& scaled = CZynToolBar::GetScaledUserImages();
        strip = scaled.GetCount() > 0 ? &scaled : CZynToolBar::GetUserImages();
    }
    bar->GetTooltipImages(button, strip);
    // An index past the end of the strip becomes -1, which callers take as no image: image 12 in a
    // strip of 10 isn't drawn.
    return {strip, strip && button->GetImage() < strip->GetCount() ? button->GetImage() : -1};
}

}

CSize CZynToolTipCtrl::GetIconSize()
{
    CWnd* host = GetHost();
    CSize size(0, 0);
    // The host is asked first. If it answers with nonzero, its size counts and the flag makes
    // OnDrawIcon send the drawing back to it as well.
    m_bOwnerDrawsImage = host && host->SendMessage(ZYLM_GET_TOOLTIP_IMAGE_SIZE, 0, LPARAM(&size));
    if (m_bOwnerDrawsImage)
        return size;
    const ButtonImage image = FindButtonImage(host);
    return image.index >= 0 ? image.strip->GetImageSize(TRUE, host) : CSize(0, 0);
}

BOOL CZynToolTipCtrl::OnDrawIcon(CDC* dc, CRect rect)
{
    CWnd* host = GetHost();
    if (m_bOwnerDrawsImage)
        return host && host->SendMessage(ZYLM_ON_DRAW_TOOLTIP_IMAGE, WPARAM(dc->GetSafeHdc()), LPARAM(&rect)) != 0;
    const ButtonImage image = FindButtonImage(host);
    return image.index >= 0 &&
           image.strip->DrawEx(dc, rect, image.index, CZynImageStrip::AlignStretch, CZynImageStrip::AlignStretch);
}

// --- Showing

CSize CZynToolTipCtrl::CalcSize()
{
    CRect rect;
    GetClientRect(rect);
    const int fixedWidth = GetFixedWidth();
    // The parts are measured in at least the fixed width, so that a narrow window left from an
    // earlier tip doesn't wrap the description too early.
    rect.right = std::max(rect.right, rect.left + fixedWidth);
    CClientDC dc(this);
    CSize size = OnDrawLabel(&dc, rect, TRUE);
    const bool description = IsDescriptionShown();
    if (description) {
        const CSize descriptionSize = OnDrawDescription(&dc, rect, TRUE);
        size.cx = std::max(size.cx, descriptionSize.cx);
        size.cy += descriptionSize.cy + 2 * m_sizePadding.cy;
    }
    // The image stands beside the texts, so the taller of the two counts. With padding 6 x 4, a 32
    // x 32 image, a label of 100 x 16 and a description of 180 x 30, the texts take 180 x 54; the
    // image makes that 218 x 54, and the outer padding 230 x 62.
    size.cy = std::max(size.cy, m_sizeImage.cy);
    if (const CSize footerSize = OnDrawFooter(&dc, rect, TRUE); footerSize != CSize(0, 0)) {
        size.cx = std::max(size.cx, footerSize.cx);
        size.cy += footerSize.cy + 2 * m_sizePadding.cy;
    }
    if (m_sizeImage.cx > 0)
        size.cx += m_sizeImage.cx + m_sizePadding.cx;
    size += CSize(2 * m_sizePadding.cx, 2 * m_sizePadding.cy);
    // The fixed width is a minimum just for tips with a description; a lone label keeps its tight
    // size.
    if (description)
        size.cx = std::max<LONG>(size.cx, fixedWidth);
    return size;
}

void CZynToolTipCtrl::OnShow(NMHDR*, LRESULT* result)
{
    *result = 0;
    m_bOwnerDrawsImage = FALSE;
    CZynVisualManager* visualManager = CZynVisualManager::GetInstance();
    if (m_Params.m_bVisualManagerLook) {
        // The look is fetched anew at each showing, so a changed theme takes effect. SetParams
        // replaces everything, so the settings that belong to this tip are carried over first.
        CZynToolTipParams params;
        visualManager->GetToolTipParams(params, -1);
        params.m_bHideRepeatedDescription = m_Params.m_bHideRepeatedDescription;
        params.m_bScaleByDpi = m_Params.m_bScaleByDpi;
        params.m_bVisualManagerLook = TRUE;
        SetParams(&params);
    }
    // A result of 0 leaves the placing of a balloon to the system.
    if (m_Params.m_bBalloonTooltip)
        return;

    CPoint cursorPoint;
    GetCursorPos(&cursorPoint);
    m_sizeImage = m_Params.m_bDrawIcon ? GetIconSize() : CSize(0, 0);
    m_sizePadding = CSize(CZynCommonTools::ScalePointByDpi(6, 4, this)) +
                    CSize(m_Params.m_nExtraHorzPadding, m_Params.m_nExtraVertPadding);
    const CSize size = CalcSize();

    CRect windowRect;
    GetWindowRect(windowRect);
    CPoint placePoint = windowRect.TopLeft();
    // (-1, -1) means that no position was asked for, and the system's own is the starting point.
    bool moves = m_ptLocation != CPoint(-1, -1);
    if (moves)
        placePoint = m_ptLocation;
    const CRect monitorRect = CZynCommonTools::GetMonitorRectFromPoint(placePoint);
    const int belowCursor = cursorPoint.y + CZynCommonTools::GetSystemMetricsForWindow(this, SM_CYCURSOR) + size.cy;
    // The tip goes above the cursor if it would pass the monitor's bottom, either where it is or
    // directly below the cursor. With the bottom at 1080, the cursor at 1040 and 32 high, and a
    // tip of 40, 1112 is too low, so the top becomes 1040 - 40 - 1 = 999.
    if (monitorRect.bottom < std::max<int>(placePoint.y + size.cy + 2, belowCursor)) {
        placePoint.y = cursorPoint.y - size.cy - 1;
        moves = true;
    }
    if (monitorRect.right < placePoint.x + size.cx + 2) {
        // A tip that has already been moved ends left of the cursor, so that it doesn't cover it;
        // otherwise it is pushed in from the monitor's edge. A tip 300 wide on a monitor ending at
        // 1920 then starts at 1619.
        placePoint.x = (moves ? cursorPoint.x : monitorRect.right) - size.cx - 1;
        moves = true;
    }
    // These limits come last, so a tip larger than the monitor still shows its top left corner.
    placePoint.x = std::max<int>(placePoint.x, monitorRect.left);
    placePoint.y = std::max<int>(placePoint.y, monitorRect.top);
    // The result reports whether the position was set here. Nonzero keeps the control from
    // applying its own placement over it.
    SetWindowPos(nullptr, placePoint.x, placePoint.y, size.cx, size.cy,
                 SWP_NOACTIVATE | SWP_NOZORDER | (moves ? 0 : SWP_NOMOVE));
    *result = moves;
    m_sizeBorder = visualManager->GetToolTipBorderSize(this);
    PlaceInZOrder();
}

void CZynToolTipCtrl::PlaceInZOrder()
{
    CWnd* active = GetActiveWindow();
    // While a window under another top-level frame is active, the order stays as it is. With no
    // active window in this thread the tip is still raised.
    if (active && active->GetTopLevelFrame() != AfxGetMainWnd())
        return;
    SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_FRAMECHANGED | SWP_NOACTIVATE | SWP_NOMOVE | SWP_NOSIZE);
}

void CZynToolTipCtrl::OnPop(NMHDR*, LRESULT* result)
{
    m_strFooter.Empty();
    m_strDescription.Empty();
    m_ptLocation = CPoint(-1, -1);
    if (std::exchange(m_bLabelIsTitle, FALSE))
        SetTitle(TTI_NONE, u""); // or a place without a text would show it
    *result = 0;
}

// The system draws balloons, and knows a title and a text. Whoever brings both itself has the description as the text.
LRESULT CZynToolTipCtrl::OnSetText(WPARAM wParam, LPARAM lParam)
{
    const CString label(reinterpret_cast<LPCTSTR>(lParam));
    auto* bar = DYNAMIC_DOWNCAST(CZynToolBar, GetHost());
    // A description that is already set wins over the command's message. Without a toolbar no
    // button is found, so bar is valid inside the branch.
    if (CZynToolbarButton* button = FindButtonUnderMouse(bar);
        button && button->HasCommand() && m_strDescription.IsEmpty())
        bar->GetMessageString(button->m_nID, m_strDescription); // fields there bring only a label
    TCHAR text[100] = {};
    TTGETTITLE title{.dwSize = sizeof(TTGETTITLE), .cch = UINT(std::size(text)), .pszTitle = text};
    SendMessage(TTM_GETTITLE, 0, LPARAM(&title));
    // The label becomes the title only if the description says something else and no foreign title
    // is present: one that was set elsewhere, with m_bLabelIsTitle still FALSE, is left alone.
    const BOOL hasBoth = m_Params.m_bBalloonTooltip && m_Params.m_bDrawDescription && !m_strDescription.IsEmpty() &&
                         m_strDescription.CompareNoCase(label) != 0 && (m_bLabelIsTitle || !*text);
    // The title read back holds at most 99 characters, so just that much of the label is compared;
    // a label of 120 would otherwise look changed every time.
    if (hasBoth != m_bLabelIsTitle || (hasBoth && label.Left(int(std::size(text)) - 1) != text)) {
        m_bLabelIsTitle = hasBoth;
        SetTitle(hasBoth ? TTI_INFO : TTI_NONE, hasBoth ? LPCTSTR(label) : u"");
    }
    // Where both are shown, the window text is the description, and GetLabel returns that from
    // then on.
    return DefWindowProc(WM_SETTEXT, wParam, hasBoth ? LPARAM(LPCTSTR(m_strDescription)) : lParam);
}

// --- Drawing

void CZynToolTipCtrl::OnPaint()
{
    if (m_Params.m_bBalloonTooltip) {
        Default();
        return;
    }
    CPaintDC paintDC(this);
    CZynMemoryDC memDC(paintDC, this);
    CDC* dc = &memDC.GetDC();

    CRect rect, marginRect;
    GetClientRect(rect);
    GetMargin(marginRect);
    CRect innerRect(rect);
    innerRect.DeflateRect(marginRect);
    // The same padding that CalcSize added on all sides comes off again here; the two have to
    // agree or the text won't fit.
    innerRect.DeflateRect(m_sizePadding);

    const auto orSystem = [](COLORREF clr) { return clr == NoColor ? ::GetSysColor(COLOR_INFOTEXT) : clr; };
    COLORREF textColor = orSystem(m_Params.m_clrText), borderColor = orSystem(m_Params.m_clrBorder);
    // The fill takes both colours by reference and the theme may replace them, so the pen and the
    // text colour are set after it.
    OnFillBackground(dc, rect, textColor, borderColor);
    const CZynPenSelector pen(*dc, borderColor);
    OnDrawBorder(dc, rect, borderColor);

    int imageBottom = 0;
    if (m_sizeImage != CSize(0, 0) && m_Params.m_bDrawIcon) {
        OnDrawIcon(dc, CRect(innerRect.TopLeft(), m_sizeImage));
        imageBottom = innerRect.top + m_sizeImage.cy + m_sizePadding.cy;
        innerRect.left += m_sizeImage.cx + m_sizePadding.cx;
    }
    dc->SetBkMode(TRANSPARENT);
    dc->SetTextColor(textColor);
    // The label is followed by one and a half paddings, with the separator half a padding above
    // the description. With padding 4, top 4 and a label 16 high, y is 4 + 16 + 6 = 26 and the
    // line is at 24.
    int y = innerRect.top + OnDrawLabel(dc, innerRect, FALSE).cy + 3 * m_sizePadding.cy / 2;
    if (IsDescriptionShown()) {
        if (m_Params.m_bDrawSeparator)
            OnDrawSeparator(dc, innerRect.left, innerRect.right, y - m_sizePadding.cy / 2);
        const CRect descriptionRect(innerRect.left, y, innerRect.right, innerRect.bottom);
        y += m_sizePadding.cy + OnDrawDescription(dc, descriptionRect, FALSE).cy;
    }
    if (!m_strFooter.IsEmpty()) {
        // The footer runs under the image as well, so it starts below whichever of image and texts
        // reaches further down.
        y = std::max(y, imageBottom);
        const int inset = CZynCommonTools::ScaleByDpi(5, this);
        CZynGdiPainter(*dc).DrawLineAlpha(rect.left + inset, y, rect.right - inset, y,
                                          m_Params.m_clrBorder == NoColor ? Theme().GetSeparatorColor()
                                                                          : m_Params.m_clrBorder);
        OnDrawFooter(dc, CRect(rect.left + m_sizePadding.cx, y, rect.right - m_sizePadding.cx, rect.bottom), FALSE);
    }
}

BOOL CZynToolTipCtrl::OnEraseBkgnd(CDC* dc)
{
    CRect rect;
    GetClientRect(rect);
    // The colours are needed for the call alone; OnPaint gets its own from the same method.
    COLORREF textColor = NoColor, borderColor = NoColor;
    OnFillBackground(dc, rect, textColor, borderColor);
    return TRUE;
}

void CZynToolTipCtrl::OnFillBackground(CDC* dc, CRect rect, COLORREF& textColor, COLORREF& borderColor)
{
    // A fill colour in the parameters overrides the theme, and a second colour turns it into a
    // gradient, at 90 degrees unless an angle is given.
    if (m_Params.m_clrFill == NoColor)
        Theme().FillToolTipBackground(dc, this, rect, textColor, borderColor);
    else if (m_Params.m_clrFillGradient == NoColor)
        dc->FillSolidRect(rect, m_Params.m_clrFill);
    else
        CZynGdiPainter(*dc).FillAngleGradient(rect, m_Params.m_clrFillGradient, m_Params.m_clrFill,
                                              m_Params.m_nGradientAngle == -1 ? 90 : m_Params.m_nGradientAngle);
}

void CZynToolTipCtrl::OnDrawBorder(CDC* dc, CRect rect, COLORREF borderColor)
{
    const int bx = m_sizeBorder.cx / 2, by = m_sizeBorder.cy / 2;
    if (SystemInfo().m_bIsWindows8OrLater || bx == 0 || by == 0) {
        dc->Draw3dRect(rect, borderColor, borderColor);
        return;
    }
    // Cuts each corner by half the border size. For a 100 x 40 tip with a 4 x 4 border the line
    // runs from (2, 0) to (97, 0), (99, 2), (99, 37) and on round to its start. The extra 1 is
    // there because right and bottom lie just outside the rectangle.
    const POINT points[] = {{rect.left + bx, rect.top},
                            {rect.right - bx - 1, rect.top},
                            {rect.right - 1, rect.top + by},
                            {rect.right - 1, rect.bottom - by - 1},
                            {rect.right - bx - 1, rect.bottom - 1},
                            {rect.left + bx, rect.bottom - 1},
                            {rect.left, rect.bottom - by - 1},
                            {rect.left, rect.top + by},
                            {rect.left + bx, rect.top}};
    dc->Polyline(points, int(std::size(points)));
}

// How wide the lines of a label are that is wider than the screen; 0 for any other, which keeps its own lines.
static int GetWrappedWidth(const CToolTipCtrl& tip, CDC* dc, const CString& label)
{
    CRect lines(0, 0, 0, 0);
    dc->DrawText(label, lines, DT_CALCRECT | DT_NOPREFIX);
    const int screen = CZynCommonTools::GetMonitorRectFromWindow(&tip).Width();
    // On a 1920 pixel screen at 100% a label from 1900 pixels on is wrapped, to 960 or to a
    // smaller maximum tip width if one is set. An unset maximum is -1 and fails the test below.
    if (lines.Width() < screen - CZynCommonTools::ScaleByDpi(20, &tip))
        return 0;
    const int widest = tip.GetMaxTipWidth();
    return widest > 0 && widest < screen / 2 ? widest : screen / 2;
}

CSize CZynToolTipCtrl::OnDrawLabel(CDC* dc, CRect rect, BOOL calcOnly)
{
    const CString label = PrepareText(GetLabel());
    const bool description = IsDescriptionShown();
    // Bold type sets the label off from a description, so it is used just when one is shown.
    // Measuring and drawing must choose the same font.
    CFont* oldFont = dc->SelectObject(m_Params.m_bBoldLabel && description ? CZynCommonTools::GetBoldFont(this, TRUE)
                                                                           : CZynCommonTools::GetTooltipFont(this));
    CSize size(0, 0);
    if (const int width = GetWrappedWidth(*this, dc, label)) {
        rect.right = rect.left + width;
        const int height = dc->DrawText(label, rect, DT_WORDBREAK | DT_NOPREFIX | (calcOnly ? DT_CALCRECT : 0u));
        // DT_CALCRECT fits the rectangle to the text, so its width is the measured one; when
        // drawing it is simply the width given.
        size = CSize(rect.Width(), height);
    } else if (label.Find(u'\n') >= 0) {
        const int height = dc->DrawText(label, rect, DT_NOPREFIX | (calcOnly ? DT_CALCRECT : 0u));
        size = CSize(rect.Width(), height);
    } else if (calcOnly) {
        size = dc->GetTextExtent(label);
    } else {
        UINT format = DT_SINGLELINE | DT_NOCLIP | DT_NOPREFIX; // a tip has no keys to underline
        // Centring is for a label that stands alone. DrawText then returns the distance from the
        // rectangle's top to the text's bottom rather than the height, but OnPaint needs that
        // value just for parts absent in this case.
        if (!description && m_strFooter.IsEmpty())
            format |= DT_VCENTER;
        const int height = dc->DrawText(label, rect, format);
        size = CSize(rect.Width(), height);
    }
    dc->SelectObject(oldFont);
    return size;
}

CSize CZynToolTipCtrl::OnDrawDescription(CDC* dc, CRect rect, BOOL calcOnly)
{
    if (!m_Params.m_bDrawDescription)
        return CSize(0, 0);
    const int fixedWidth = GetFixedWidth();
    constexpr int UsualWidth = 200; // where the look names none
    int width = m_Params.m_nMaxDescrWidth > 0 ? m_Params.m_nMaxDescrWidth : UsualWidth;
    if (m_Params.m_bScaleByDpi)
        width = CZynCommonTools::ScaleByDpi(width, this);
    // With a small image or none, the fixed width replaces the look's maximum, less the room for
    // the image: 220 with a 16 pixel image and padding 6 leaves 198.
    if (fixedWidth > 0 && IsImageSmall())
        width = fixedWidth - (m_sizeImage.cx > 0 ? m_sizeImage.cx + m_sizePadding.cx : 0);
    // The width is a lower limit; a rectangle that is already wider stays so.
    rect.right = std::max(rect.right, rect.left + width);

    const COLORREF oldColor = dc->GetTextColor();
    if (m_Params.m_bVisualManagerLook) {
        const COLORREF accentColor = Theme().GetControlAccentColor(this);
        // Colour doesn't change the measured size, so the readable variant is worked out for
        // drawing alone.
        if (accentColor != UnsetColor) // the theme has one, for its own ground
            dc->SetTextColor(calcOnly ? accentColor : ReadableColor(dc, rect, accentColor));
    }
    CFont* oldFont = dc->SelectObject(CZynCommonTools::GetTooltipFont(this));
    const int height = dc->DrawText(PrepareText(m_strDescription), rect,
                                    DT_WORDBREAK | DT_NOCLIP | DT_NOPREFIX | (calcOnly ? DT_CALCRECT : 0u));
    dc->SelectObject(oldFont);
    dc->SetTextColor(oldColor);
    return CSize(rect.Width(), height);
}

void CZynToolTipCtrl::OnDrawSeparator(CDC* dc, int x1, int x2, int y)
{
    // Uses the pen that OnPaint has selected in the border colour.
    dc->MoveTo(x1, y);
    dc->LineTo(x2, y);
}

CSize CZynToolTipCtrl::OnDrawFooter(CDC* dc, CRect rect, BOOL calcOnly)
{
    if (m_strFooter.IsEmpty())
        return CSize(0, 0);
    int offset = 0;
    if (HICON icon = m_Params.m_hFooterIcon) {
        // The icon has one padding on either side: 16 + 2 * 6 = 28 pixels before the text. The
        // offset is computed when measuring too, so that the tip gets wide enough.
        offset = CZynCommonTools::GetSmallIconSize(this).cx + 2 * m_sizePadding.cx;
        if (!calcOnly) {
            CRect iconRect(rect);
            iconRect.right = iconRect.left + offset;
            CZynCommonTools::DrawIconAligned(dc, icon, iconRect, CZynCommonTools::AlignCenter,
                                             CZynCommonTools::AlignCenter, this);
        }
        rect.left += offset;
    }
    CFont* oldFont = dc->SelectObject(CZynCommonTools::GetTooltipFont(this));
    const int height =
        dc->DrawText(m_strFooter, rect, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | (calcOnly ? DT_CALCRECT : 0u));
    dc->SelectObject(oldFont);
    // The rectangle has lost the icon's share on the left, so it is added back: a text of 90 with
    // an offset of 28 needs 118.
    return CSize(rect.Width() + offset, height);
}
