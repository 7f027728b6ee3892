/*
 * Sizes, places and draws a tooltip with a label and, if wanted, an image, a description and a
 * footer. OnShow settles the parameters, image size and padding, measures with CalcSize and moves
 * the window; OnPaint then draws from the same members. The label, description and footer methods
 * serve both passes, with bCalcOnly telling them apart, so a change to fonts, widths or spacing
 * must keep measuring and drawing in step. Description, footer and location last for one showing,
 * as OnPop clears them. Balloon tooltips are left to the common control.
 */
#include "core/ZynToolTipCtrl.h"

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynMemoryDC.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynToolTipCtrl, CToolTipCtrl)

BEGIN_MESSAGE_MAP(CZynToolTipCtrl, CToolTipCtrl)
ON_WM_CREATE()
ON_WM_PAINT()
ON_WM_ERASEBKGND()
ON_NOTIFY_REFLECT(TTN_SHOW, &CZynToolTipCtrl::OnShow)
ON_NOTIFY_REFLECT(TTN_POP, &CZynToolTipCtrl::OnPop)
END_MESSAGE_MAP()

CZynToolTipCtrl::CZynToolTipCtrl(const CZynToolTipParams* pParams)
{
    SetParams(pParams);
}

// Null brings back the default parameters. When the old ones set a delay and the new ones set
// none, the control would keep the old times, so a reset is noted. Without a window nothing more
// happens here; OnCreate applies style and delays later.
void CZynToolTipCtrl::SetParams(const CZynToolTipParams* pParams)
{
    const auto hasDelays = [](const CZynToolTipParams& params) {
        return params.m_nAutomaticDelay || params.m_nAutoPopDelay || params.m_nInitialDelay || params.m_nReshowDelay;
    };
    const CZynToolTipParams old = m_Params;
    m_Params = pParams ? *pParams : CZynToolTipParams();
    if (hasDelays(old) && !hasDelays(m_Params))
        m_bRestoreDelays = TRUE;
    if (!m_hWnd)
        return;
    if (old.m_bBalloonTooltip != m_Params.m_bBalloonTooltip)
        ModifyStyle(m_Params.m_bBalloonTooltip ? 0u : TTS_BALLOON, m_Params.m_bBalloonTooltip ? TTS_BALLOON : 0u);
    ApplyDelays();
}

void CZynToolTipCtrl::SetFixedWidth(int nWidthRegular, int nWidthLargeImage)
{
    m_nFixedWidthRegular = nWidthRegular;
    m_nFixedWidthLargeImage = nWidthLargeImage;
}

void CZynToolTipCtrl::ApplyDelays()
{
    // The exchange clears the flag, so the reset runs once; -1 returns all the times to their
    // defaults.
    if (std::exchange(m_bRestoreDelays, FALSE)) {
        SetDelayTime(TTDT_AUTOMATIC, -1);
        return;
    }
    // The automatic delay sets the other three times as well, so it excludes the separate ones.
    // Zero means that a time isn't set.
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

int CZynToolTipCtrl::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (CToolTipCtrl::OnCreate(lpCreateStruct) == -1)
        return -1;
    m_hHost = lpCreateStruct->hwndParent;
    ModifyStyle(WS_BORDER, m_Params.m_bBalloonTooltip ? TTS_BALLOON : 0u);
    ApplyDelays();
    return 0;
}

void CZynToolTipCtrl::SetDescription(CString strDescription)
{
    strDescription.Replace(u"\t", u"    ");
    m_strDescription = strDescription;
}

CString CZynToolTipCtrl::GetLabel()
{
    CString strLabel;
    GetWindowText(strLabel);
    return strLabel;
}

// A description that merely repeats the label, in whatever case, can be left out. The label is the
// window's text, so this comparison needs a window.
BOOL CZynToolTipCtrl::IsDescriptionShown()
{
    return m_Params.m_bDrawDescription && !m_strDescription.IsEmpty() &&
           !(m_Params.m_bHideRepeatedDescription && m_hWnd && m_strDescription.CompareNoCase(GetLabel()) == 0);
}

// Having no image counts as small too, as its width is 0; the regular fixed width applies then.
BOOL CZynToolTipCtrl::IsImageSmall() const
{
    return m_sizeImage.cx < CZynCommonTools::ScaleByDpi(32, this);
}

int CZynToolTipCtrl::GetFixedWidth() const
{
    const int nWidth = IsImageSmall() ? m_nFixedWidthRegular : m_nFixedWidthLargeImage;
    return m_Params.m_bScaleByDpi ? CZynCommonTools::ScaleByDpi(nWidth, this) : nWidth;
}

CString CZynToolTipCtrl::PrepareText(CString strText) const
{
    strText.Replace(u"\t", u"    ");
    if (CZynCommonTools::m_bStripMnemonics && !m_bKeepAmpersands)
        strText.Replace(u"&&", u"&");
    return strText;
}

// A nonzero reply means that the host gave a size and will draw the image itself. OnDrawIcon
// relies on that flag, so this has to run before painting.
CSize CZynToolTipCtrl::GetIconSize()
{
    CWnd* pHost = GetHost();
    CSize size(0, 0);
    m_bOwnerDrawsImage = pHost && pHost->SendMessage(ZYLM_GET_TOOLTIP_IMAGE_SIZE, 0, LPARAM(&size));
    return m_bOwnerDrawsImage ? size : CSize(0, 0);
}

BOOL CZynToolTipCtrl::OnDrawIcon(CDC* pDC, CRect rect)
{
    CWnd* pHost = GetHost();
    return m_bOwnerDrawsImage && pHost &&
           pHost->SendMessage(ZYLM_ON_DRAW_TOOLTIP_IMAGE, WPARAM(pDC->GetSafeHdc()), LPARAM(&rect)) != 0;
}

// --- Showing

CSize CZynToolTipCtrl::CalcSize()
{
    // Stacks the parts as OnPaint does. With a label 16 high, a description 40 high and a vertical
    // padding of 4, the height is 16 + 40 + 8 = 64; an image 32 high fits beside that, and the
    // outer padding makes it 72.
    CRect rect;
    GetClientRect(rect);
    const int nFixedWidth = GetFixedWidth();
    rect.right = std::max(rect.right, rect.left + nFixedWidth);
    CClientDC dc(this);
    CSize size = OnDrawLabel(&dc, rect, TRUE);
    const bool bDescription = IsDescriptionShown();
    if (bDescription) {
        const CSize sizeDescription = OnDrawDescription(&dc, rect, TRUE);
        size.cx = std::max(size.cx, sizeDescription.cx);
        size.cy += sizeDescription.cy + 2 * m_sizePadding.cy;
    }
    // The image stands beside label and description, so the taller side counts. The footer lies
    // below both and is added afterwards.
    size.cy = std::max(size.cy, m_sizeImage.cy);
    if (const CSize sizeFooter = OnDrawFooter(&dc, rect, TRUE); sizeFooter != CSize(0, 0)) {
        size.cx = std::max(size.cx, sizeFooter.cx);
        size.cy += sizeFooter.cy + 2 * m_sizePadding.cy;
    }
    if (m_sizeImage.cx > 0)
        size.cx += m_sizeImage.cx + m_sizePadding.cx;
    size += CSize(2 * m_sizePadding.cx, 2 * m_sizePadding.cy);
    // The fixed width is a minimum only with a description; a label alone keeps a narrow window.
    if (bDescription)
        size.cx = std::max<LONG>(size.cx, nFixedWidth);
    return size;
}

void CZynToolTipCtrl::OnShow(NMHDR*, LRESULT* pResult)
{
    *pResult = 0;
    m_bOwnerDrawsImage = FALSE;
    CZynVisualManager* pVisualManager = CZynVisualManager::GetInstance();
    if (m_Params.m_bVisualManagerLook) {
        // The theme's parameters replace the owner's on each showing, except for these settings.
        // Without m_bVisualManagerLook carried over, the next showing might no longer ask the
        // theme.
        CZynToolTipParams params;
        pVisualManager->GetToolTipParams(params, -1);
        params.m_bHideRepeatedDescription = m_Params.m_bHideRepeatedDescription;
        params.m_bScaleByDpi = m_Params.m_bScaleByDpi;
        params.m_bVisualManagerLook = TRUE;
        SetParams(&params);
    }
    if (m_Params.m_bBalloonTooltip)
        return;

    CPoint ptCursor;
    GetCursorPos(&ptCursor);
    // Image size and padding have to be known before CalcSize, which uses both.
    m_sizeImage = m_Params.m_bDrawIcon ? GetIconSize() : CSize(0, 0);
    m_sizePadding = CSize(CZynCommonTools::ScalePointByDpi(6, 4, this)) +
                    CSize(m_Params.m_nExtraHorzPadding, m_Params.m_nExtraVertPadding);
    const CSize size = CalcSize();

    CRect rectWindow;
    GetWindowRect(rectWindow);
    CPoint ptPlace = rectWindow.TopLeft();
    bool bMoves = m_ptLocation != CPoint(-1, -1);
    if (bMoves)
        ptPlace = m_ptLocation;
    const CRect rectMonitor = CZynCommonTools::GetMonitorRectFromPoint(ptPlace);
    const int nBelowCursor = ptCursor.y + CZynCommonTools::GetSystemMetricsForWindow(this, SM_CYCURSOR) + size.cy;
    // Goes above the cursor if the tooltip wouldn't fit below it. With the monitor ending at 1080,
    // the cursor at 1050 and 32 high, and a tooltip 60 high, 1142 is too low, so the top becomes
    // 1050 - 60 - 1 = 989.
    if (rectMonitor.bottom < std::max<int>(ptPlace.y + size.cy + 2, nBelowCursor)) {
        ptPlace.y = ptCursor.y - size.cy - 1;
        bMoves = true;
    }
    // A tooltip already moved goes left of the cursor; otherwise it is pushed against the
    // monitor's right edge. On a monitor ending at 1920, one 200 wide at 1800 moves to 1719.
    if (rectMonitor.right < ptPlace.x + size.cx + 2) {
        ptPlace.x = (bMoves ? ptCursor.x : rectMonitor.right) - size.cx - 1;
        bMoves = true;
    }
    // Left and top are limited last, so that the start of a tooltip too large for the monitor
    // stays in view.
    ptPlace.x = std::max<int>(ptPlace.x, rectMonitor.left);
    ptPlace.y = std::max<int>(ptPlace.y, rectMonitor.top);
    // The window is always resized but moved only if a new place was chosen. The nonzero result
    // then keeps the control from putting it back at its own position.
    SetWindowPos(nullptr, ptPlace.x, ptPlace.y, size.cx, size.cy,
                 SWP_NOACTIVATE | SWP_NOZORDER | (bMoves ? 0 : SWP_NOMOVE));
    *pResult = bMoves;
    m_sizeBorder = pVisualManager->GetToolTipBorderSize(this);
    PlaceInZOrder();
}

void CZynToolTipCtrl::PlaceInZOrder()
{
    CWnd* pActive = GetActiveWindow();
    // With another top-level frame than the main window active, the order of windows is left
    // alone.
    if (pActive && pActive->GetTopLevelFrame() != AfxGetMainWnd())
        return;
    SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_FRAMECHANGED | SWP_NOACTIVATE | SWP_NOMOVE | SWP_NOSIZE);
}

void CZynToolTipCtrl::OnPop(NMHDR*, LRESULT* pResult)
{
    m_strFooter.Empty();
    m_strDescription.Empty();
    m_ptLocation = CPoint(-1, -1);
    *pResult = 0;
}

// --- Drawing

void CZynToolTipCtrl::OnPaint()
{
    // Has to come before CPaintDC, which would mark the window as painted and leave the control
    // nothing to draw.
    if (m_Params.m_bBalloonTooltip) {
        Default();
        return;
    }
    CPaintDC dcPaint(this);
    CZynMemoryDC memDC(dcPaint, this);
    CDC* pDC = &memDC.GetDC();

    CRect rect, rectMargin;
    GetClientRect(rect);
    GetMargin(rectMargin);
    CRect rectInner(rect);
    rectInner.DeflateRect(rectMargin);
    rectInner.DeflateRect(m_sizePadding);

    const auto orSystem = [](COLORREF clr) { return clr == COLORREF(-1) ? ::GetSysColor(COLOR_INFOTEXT) : clr; };
    // Both colours go by reference into OnFillBackground, where the theme may change them. Pen and
    // text colour must therefore be set after that call.
    COLORREF clrText = orSystem(m_Params.m_clrText), clrBorder = orSystem(m_Params.m_clrBorder);
    OnFillBackground(pDC, rect, clrText, clrBorder);
    CPen pen(PS_SOLID, 1, clrBorder);
    CPen* pOldPen = pDC->SelectObject(&pen);
    OnDrawBorder(pDC, rect, clrBorder);

    int nImageBottom = 0;
    if (m_sizeImage != CSize(0, 0) && m_Params.m_bDrawIcon) {
        OnDrawIcon(pDC, CRect(rectInner.TopLeft(), m_sizeImage));
        nImageBottom = rectInner.top + m_sizeImage.cy + m_sizePadding.cy;
        rectInner.left += m_sizeImage.cx + m_sizePadding.cx;
    }
    pDC->SetBkMode(TRANSPARENT);
    pDC->SetTextColor(clrText);
    // Leaves one and a half paddings below the label. With top 4, label height 16 and padding 4, y
    // is 26, and the separator goes half a padding higher, at 24.
    int y = rectInner.top + OnDrawLabel(pDC, rectInner, FALSE).cy + 3 * m_sizePadding.cy / 2;
    if (IsDescriptionShown()) {
        if (m_Params.m_bDrawSeparator)
            OnDrawSeparator(pDC, rectInner.left, rectInner.right, y - m_sizePadding.cy / 2);
        const CRect rectDescription(rectInner.left, y, rectInner.right, rectInner.bottom);
        y += m_sizePadding.cy + OnDrawDescription(pDC, rectDescription, FALSE).cy;
    }
    if (!m_strFooter.IsEmpty()) {
        // The footer starts below the image even when the text beside it is shorter, and it runs
        // under the image across the whole width.
        y = std::max(y, nImageBottom);
        const int nInset = CZynCommonTools::ScaleByDpi(5, this);
        CZynGdiPainter(*pDC).DrawLineAlpha(rect.left + nInset, y, rect.right - nInset, y,
                                           m_Params.m_clrBorder == COLORREF(-1)
                                               ? CZynVisualManager::GetInstance()->GetSeparatorColor()
                                               : m_Params.m_clrBorder);
        OnDrawFooter(pDC, CRect(rect.left + m_sizePadding.cx, y, rect.right - m_sizePadding.cx, rect.bottom), FALSE);
    }
    // The pen must leave the device context before it is destroyed, as GDI doesn't delete a
    // selected object.
    pDC->SelectObject(pOldPen);
}

BOOL CZynToolTipCtrl::OnEraseBkgnd(CDC* pDC)
{
    CRect rect;
    GetClientRect(rect);
    COLORREF clrText = COLORREF(-1), clrBorder = COLORREF(-1);
    OnFillBackground(pDC, rect, clrText, clrBorder);
    return TRUE;
}

// Without a fill colour the theme paints and may change the text and border colours; without a
// second colour the fill is solid. The two colours stay as they came in these other cases.
void CZynToolTipCtrl::OnFillBackground(CDC* pDC, CRect rect, COLORREF& clrText, COLORREF& clrBorder)
{
    if (m_Params.m_clrFill == COLORREF(-1))
        CZynVisualManager::GetInstance()->FillToolTipBackground(pDC, this, rect, clrText, clrBorder);
    else if (m_Params.m_clrFillGradient == COLORREF(-1))
        pDC->FillSolidRect(rect, m_Params.m_clrFill);
    else
        CZynGdiPainter(*pDC).FillAngleGradient(rect, m_Params.m_clrFillGradient, m_Params.m_clrFill,
                                               m_Params.m_nGradientAngle == -1 ? 90 : m_Params.m_nGradientAngle);
}

void CZynToolTipCtrl::OnDrawBorder(CDC* pDC, CRect rect, COLORREF clrBorder)
{
    const int bx = m_sizeBorder.cx / 2, by = m_sizeBorder.cy / 2;
    if (SystemInfo().m_bIsWindows8OrLater || bx == 0 || by == 0) {
        pDC->Draw3dRect(rect, clrBorder, clrBorder);
        return;
    }
    // Cuts the corners by half the border size. Right and bottom lie just outside the rectangle,
    // hence the - 1, and the first point is repeated because Polyline doesn't close the shape. The
    // line uses the pen that OnPaint selected.
    const POINT points[] = {{rect.left + bx, rect.top},
                            {rect.right - bx - 1, rect.top},
                            {rect.right - 1, rect.top + by},
                            {rect.right - 1, rect.bottom - by - 1},
                            {rect.right - bx - 1, rect.bottom - 1},
                            {rect.left + bx, rect.bottom - 1},
                            {rect.left, rect.bottom - by - 1},
                            {rect.left, rect.top + by},
                            {rect.left + bx, rect.top}};
    pDC->Polyline(points, int(std::size(points)));
}

CSize CZynToolTipCtrl::OnDrawLabel(CDC* pDC, CRect rect, BOOL bCalcOnly)
{
    const CString strLabel = PrepareText(GetLabel());
    const bool bDescription = IsDescriptionShown();
    CFont* pOldFont = pDC->SelectObject(m_Params.m_bBoldLabel && bDescription ? CZynCommonTools::GetBoldFont(this, TRUE)
                                                                              : CZynCommonTools::GetTooltipFont(this));
    CSize size(0, 0);
    if (strLabel.Find(u'\n') >= 0) {
        // DT_CALCRECT changes this method's own copy of rect, from which the width is then taken.
        const int nHeight = pDC->DrawText(strLabel, rect, DT_NOPREFIX | (bCalcOnly ? DT_CALCRECT : 0u));
        size = CSize(rect.Width(), nHeight);
    } else if (bCalcOnly) {
        size = pDC->GetTextExtent(strLabel);
    } else {
        UINT nFormat = DT_SINGLELINE | DT_NOCLIP | (m_bKeepAmpersands ? DT_NOPREFIX : 0u);
        // Centred only when the label stands alone; otherwise it has to start at the top, as the
        // next part is placed by its height.
        if (!bDescription && m_strFooter.IsEmpty())
            nFormat |= DT_VCENTER;
        const int nHeight = pDC->DrawText(strLabel, rect, nFormat);
        size = CSize(rect.Width(), nHeight);
    }
    pDC->SelectObject(pOldFont);
    return size;
}

CSize CZynToolTipCtrl::OnDrawDescription(CDC* pDC, CRect rect, BOOL bCalcOnly)
{
    if (!m_Params.m_bDrawDescription)
        return CSize(0, 0);
    const int nFixedWidth = GetFixedWidth();
    int nWidth = m_Params.m_bScaleByDpi ? CZynCommonTools::ScaleByDpi(m_Params.m_nMaxDescrWidth, this)
                                        : m_Params.m_nMaxDescrWidth;
    // The image's column comes off the fixed width: 210 with an image 16 wide and a padding of 6
    // leaves 188 for the text.
    if (nFixedWidth > 0 && IsImageSmall())
        nWidth = nFixedWidth - (m_sizeImage.cx > 0 ? m_sizeImage.cx + m_sizePadding.cx : 0);
    rect.right = std::max(rect.right, rect.left + nWidth);

    const COLORREF clrOld = pDC->GetTextColor();
    if (m_Params.m_bVisualManagerLook) {
        const COLORREF clrAccent = CZynVisualManager::GetInstance()->GetControlAccentColor(this);
        if (clrAccent != 0xFF000000) // the theme has one
            pDC->SetTextColor(clrAccent);
    }
    CFont* pOldFont = pDC->SelectObject(CZynCommonTools::GetTooltipFont(this));
    const int nHeight = pDC->DrawText(PrepareText(m_strDescription), rect,
                                      DT_WORDBREAK | DT_NOCLIP | DT_NOPREFIX | (bCalcOnly ? DT_CALCRECT : 0u));
    pDC->SelectObject(pOldFont);
    // The footer is drawn next in the same device context and must not inherit the accent colour.
    pDC->SetTextColor(clrOld);
    return CSize(rect.Width(), nHeight);
}

void CZynToolTipCtrl::OnDrawSeparator(CDC* pDC, int x1, int x2, int y)
{
    pDC->MoveTo(x1, y);
    pDC->LineTo(x2, y);
}

CSize CZynToolTipCtrl::OnDrawFooter(CDC* pDC, CRect rect, BOOL bCalcOnly)
{
    if (m_strFooter.IsEmpty())
        return CSize(0, 0);
    int nOffset = 0;
    if (HICON hIcon = m_Params.m_hFooterIcon) {
        // The icon's column is reserved while measuring too, and added to the width returned: an
        // icon 16 wide with paddings of 6 takes 28.
        nOffset = CZynCommonTools::GetSmallIconSize(this).cx + 2 * m_sizePadding.cx;
        if (!bCalcOnly) {
            CRect rectIcon(rect);
            rectIcon.right = rectIcon.left + nOffset;
            CZynCommonTools::DrawIconAligned(pDC, hIcon, rectIcon, CZynCommonTools::AlignCenter,
                                             CZynCommonTools::AlignCenter, this);
        }
        rect.left += nOffset;
    }
    CFont* pOldFont = pDC->SelectObject(CZynCommonTools::GetTooltipFont(this));
    const int nHeight = pDC->DrawText(m_strFooter, rect, DT_SINGLELINE | DT_VCENTER | (bCalcOnly ? DT_CALCRECT : 0u));
    pDC->SelectObject(pOldFont);
    return CSize(rect.Width() + nOffset, nHeight);
}
