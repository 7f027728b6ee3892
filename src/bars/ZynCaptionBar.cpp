#include "bars/ZynCaptionBar.h"

#include <algorithm>

#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynToolTipCtrl.h"
#include "core/ZynTooltipFactory.h"
#include "core/ZynUILanguageManager.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynGlyphImages.h"
#include "drawing/ZynMemoryDC.h"
#include "frames/ZynLibraryFrame.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynCaptionBar, CZynControlBar)

BEGIN_MESSAGE_MAP(CZynCaptionBar, CZynControlBar)
ON_WM_CREATE()
ON_WM_ERASEBKGND()
ON_WM_SIZE()
ON_WM_SYSCOLORCHANGE()
ON_WM_NCCALCSIZE()
ON_WM_NCPAINT()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_MOUSEMOVE()
ON_WM_MOUSELEAVE()
ON_WM_RBUTTONUP()
ON_WM_DESTROY()
ON_WM_SETCURSOR()
ON_MESSAGE(WM_SETFONT, &CZynCaptionBar::OnSetFont)
ON_MESSAGE(WM_GETFONT, &CZynCaptionBar::OnGetFont)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynCaptionBar::OnDpiChanged)
ON_REGISTERED_MESSAGE(ZYLM_UPDATETOOLTIPS, &CZynCaptionBar::OnUpdateToolTips)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynCaptionBar::OnChangeVisualManager)
ON_NOTIFY_EX_RANGE(TTN_NEEDTEXTW, 0, 0xFFFF, &CZynCaptionBar::OnNeedTipText)
END_MESSAGE_MAP()

namespace
{

constexpr UINT RedrawNow = RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW;
constexpr TCHAR LinkMark = 7;
constexpr TCHAR BoldMark = 8;
constexpr int ArrowRoom = 10; // of a drop-down button; the same at both ends of a message's button
constexpr int DefaultSpace = 4;
constexpr int ToolTipWidth = 640;

}

CZynCaptionBar::~CZynCaptionBar()
{
    if (m_hBitmap)
        DeleteObject(m_hBitmap);
}

BOOL CZynCaptionBar::Create(DWORD dwStyle, CWnd* pParentWnd, UINT uID, int nHeight, BOOL bIsMessageBarMode)
{
    m_nFixedHeight = nHeight;
    m_bMessageBarMode = bIsMessageBarMode;
    SetBarAlignment(dwStyle & CBRS_ALIGN_ANY);
    dwStyle |= CBRS_TOP;
    const DWORD dwOptions = bIsMessageBarMode ? DWORD(ZYN_BAR_CLOSE) : 0;
    if (!CZynControlBar::Create(dwStyle, CRect(0, 0, 0, 0), pParentWnd, uID, dwOptions))
        return FALSE;
    if (auto* pFrame = CZynLibraryFrame::Of(pParentWnd))
        pFrame->AddControlBar(this, TRUE);
    else if (pParentWnd->IsKindOf(RUNTIME_CLASS(CDialog)) && pParentWnd == AfxGetMainWnd())
        CZynCommonTools::m_bDialogApp = TRUE;
    return TRUE;
}

int CZynCaptionBar::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (CZynControlBar::OnCreate(lpCreateStruct) == -1)
        return -1;
    UpdateMetrics();
    CreateToolTip();
    SetWindowText(u"Caption Bar");
    return 0;
}

void CZynCaptionBar::OnDestroy()
{
    CZynTooltipFactory::DeleteToolTip(m_pToolTip);
    CZynControlBar::OnDestroy();
}

int CZynCaptionBar::Scale(int nValue) const
{
    return CZynCommonTools::ScaleByDpi(nValue, this);
}

void CZynCaptionBar::UpdateMetrics()
{
    m_nBorderSize = m_nMargin = m_nSpacing = Scale(DefaultSpace);
}

// --- Content

void CZynCaptionBar::SetText(const CString& strText, int nAlignment)
{
    const BOOL bHadText = !m_strText.IsEmpty();
    m_strText = strText;
    m_nTextAlignment = nAlignment;

    m_arRuns.clear();
    Run run;
    const auto endRun = [&](RunKind next) {
        if (!run.m_strText.IsEmpty())
            m_arRuns.push_back(run);
        run = Run{CString(), next};
    };
    for (int i = 0; i < strText.GetLength(); ++i) {
        const TCHAR ch = strText[i];
        if (ch != LinkMark && ch != BoldMark)
            run.m_strText += ch;
        else if (run.m_kind != PlainRun)
            endRun(PlainRun);
        else
            endRun(ch == LinkMark ? LinkRun : BoldRun);
    }
    endRun(PlainRun);

    if (!GetSafeHwnd())
        return;
    if (m_nHeight > 0 && bHadText) {
        AdjustLayout();
        RedrawWindow(nullptr, nullptr, RedrawNow);
    } else {
        AdjustSizeImmediate();
    }
}

CString CZynCaptionBar::GetPlainText() const
{
    CString strText;
    for (const Run& run : m_arRuns)
        strText += run.m_strText;
    return strText;
}

CString CZynCaptionBar::GetLinkText(int nLink) const
{
    for (const Run& run : m_arRuns)
        if (run.m_kind == LinkRun && nLink-- == 0)
            return run.m_strText;
    return CString();
}

void CZynCaptionBar::SetImage(UINT uiImage, int nIndex, CSize sizeImage, int nAlignment)
{
    RemoveImage();
    m_nImageIndex = nIndex;
    m_nImageAlignment = nAlignment;
    if (sizeImage != CSize(0, 0)) {
        m_Images.m_sizeImage = sizeImage;
        m_Images.Load(uiImage);
    } else if (m_Images.Load(uiImage)) {
        m_Images.SetSingleImage();
    }
    CZynCommonTools::GetScaledImageSize(m_Images, this);
    AdjustSizeImmediate();
}

void CZynCaptionBar::SetBitmap(HBITMAP hBitmap, BOOL bStretch, int nAlignment)
{
    RemoveImage();
    m_hBitmap = hBitmap;
    m_bStretchImage = bStretch;
    m_nImageAlignment = nAlignment;
    AdjustSizeImmediate();
}

void CZynCaptionBar::RemoveImage()
{
    if (m_hBitmap)
        DeleteObject(m_hBitmap);
    m_hBitmap = nullptr;
    m_Images.Clear();
    m_bStretchImage = FALSE;
}

void CZynCaptionBar::SetImageToolTip(const CString& strToolTip, const CString& strDescription)
{
    m_strImageToolTip = strToolTip;
    m_strImageDescription = strDescription;
    UpdateToolTipRects();
}

void CZynCaptionBar::SetButton(const CString& strText, UINT uiCmd, int nAlignment, BOOL bDropDown)
{
    m_strButton = strText;
    m_uiBtnCmd = uiCmd;
    m_nButtonAlignment = nAlignment;
    m_bButtonDropDown = bDropDown;
    AdjustSizeImmediate();
}

void CZynCaptionBar::SetButtonToolTip(const CString& strToolTip, const CString& strDescription)
{
    m_strButtonToolTip = strToolTip;
    m_strButtonDescription = strDescription;
    UpdateToolTipRects();
}

void CZynCaptionBar::EnableButton(BOOL bEnable)
{
    if (m_bButtonEnabled == bEnable)
        return;
    m_bButtonEnabled = bEnable;
    AdjustLayout();
    if (GetSafeHwnd())
        Invalidate();
}

void CZynCaptionBar::RemoveButton()
{
    SetButton(CString(), 0);
}

void CZynCaptionBar::SetMargin(int nMargin)
{
    m_nMargin = nMargin;
    AdjustSizeImmediate();
}

CSize CZynCaptionBar::GetImageSize() const
{
    if (m_hBitmap) {
        BITMAP bitmap = {};
        ::GetObjectW(m_hBitmap, sizeof(bitmap), &bitmap);
        return CSize(bitmap.bmWidth, std::abs(bitmap.bmHeight));
    }
    return m_Images.GetCount() > 0 ? m_Images.GetImageSize(TRUE, const_cast<CZynCaptionBar*>(this)) : CSize(0, 0);
}

CWnd* CZynCaptionBar::GetCommandTarget()
{
    CWnd* pOwner = GetOwner();
    return pOwner ? pOwner : GetParent();
}

// --- Layout

void CZynCaptionBar::AdjustSizeImmediate(BOOL)
{
    if (!GetSafeHwnd())
        return;
    if (CFrameWnd* pFrame = GetTopLevelFrame())
        pFrame->RecalcLayout(TRUE);
    AdjustLayout();
    Invalidate();
}

CSize CZynCaptionBar::CalcFixedLayout(BOOL, BOOL)
{
    AdjustLayout();
    return CSize(32767, m_nHeight);
}

CFont* CZynCaptionBar::SelectBarFont(CDC* pDC)
{
    return m_hFont ? pDC->SelectObject(CFont::FromHandle(m_hFont))
                   : pDC->SelectObject(CZynCommonTools::GetRegularFont(this));
}

CFont* CZynCaptionBar::GetRunFont(const Run& run)
{
    if (run.m_kind == LinkRun)
        return CZynCommonTools::GetUnderlineFont(this);
    if (run.m_kind == BoldRun)
        return CZynCommonTools::GetBoldFont(this);
    return m_hFont ? CFont::FromHandle(m_hFont) : CZynCommonTools::GetRegularFont(this);
}

CSize CZynCaptionBar::GetTextSize(CDC* pDC, const CString& strText)
{
    if (m_arRuns.size() < 2 && (m_arRuns.empty() || m_arRuns.front().m_kind == PlainRun))
        return strText.IsEmpty() ? CSize(0, 0) : pDC->GetTextExtent(strText);
    CSize size(0, 0);
    for (const Run& run : m_arRuns) {
        CFont* pOldFont = pDC->SelectObject(GetRunFont(run));
        const CSize sizeRun = pDC->GetTextExtent(run.m_strText);
        pDC->SelectObject(pOldFont);
        size.cx += sizeRun.cx;
        size.cy = std::max(size.cy, sizeRun.cy);
    }
    return size;
}

// What is left of the bar while it is laid out, and what has to share its middle.
struct CZynCaptionBar::Room {
    CRect rectArea;
    int nLeft;
    int nRight;
    int nSpacing;
    std::vector<CRect*> arCentered = {};

    void Place(CRect& rect, int nWidth, int nAlignment)
    {
        rect.left = nLeft;
        if (nAlignment == ALIGN_LEFT)
            nLeft += nWidth + nSpacing;
        else if (nAlignment == ALIGN_RIGHT)
            rect.left = nRight - nWidth, nRight = rect.left - nSpacing;
        else
            arCentered.push_back(&rect);
        rect.right = rect.left + nWidth;
    }

    void PlaceCentered()
    {
        int nWidth = -nSpacing;
        for (const CRect* pRect : arCentered)
            nWidth += pRect->Width() + nSpacing;
        int x = std::max(nLeft, int(rectArea.left + rectArea.right - nWidth) / 2);
        for (CRect* pRect : arCentered) {
            pRect->MoveToX(x);
            x = pRect->right + nSpacing;
        }
    }
};

void CZynCaptionBar::AdjustLayout()
{
    if (!GetSafeHwnd())
        return;
    m_hot = m_pressed = NoPart;
    m_nHotLink = m_nPressedLink = -1;

    CClientDC dc(nullptr);
    CFont* pOldFont = SelectBarFont(&dc);
    TEXTMETRIC metrics;
    dc.GetTextMetrics(&metrics);
    const CSize sizeText = GetTextSize(&dc, GetPlainText());
    int nButtonWidth = 0;
    if (!m_strButton.IsEmpty()) {
        nButtonWidth = dc.GetTextExtent(m_strButton).cx + 2 * m_nSpacing;
        if (m_bMessageBarMode)
            nButtonWidth += 2 * Scale(ArrowRoom);
        if (IsButtonDropDown())
            nButtonWidth += Scale(ArrowRoom);
    }
    dc.SelectObject(pOldFont);

    const CSize sizeImage = GetImageSize();
    const int nMessageMargin = m_bMessageBarMode ? Scale(CZynVisualManager::GetInstance()->GetCaptionBarMargin()) : 0;
    if (m_nFixedHeight != -1) {
        m_nHeight = m_nFixedHeight;
    } else {
        const int nLine = metrics.tmHeight + Scale(2) + (m_strButton.IsEmpty() ? 0 : 2 * nMessageMargin);
        m_nHeight = std::max(int(sizeImage.cy), nLine) + 2 * m_nMargin + (m_bMessageBarMode ? 0 : m_nBorderSize);
    }
    m_nHeight += 2 * nMessageMargin;

    CRect rectArea;
    GetClientRect(rectArea);
    PlaceCloseButton(rectArea);

    Room room{rectArea, int(rectArea.left) + m_nMargin, int(rectArea.right) - m_nMargin, m_nSpacing};
    for (CRect* pRect : {&m_rectImage, &m_rectText, &m_rectButton})
        pRect->SetRectEmpty();

    // What stands left of a centred image would be torn from it.
    const BOOL bImageCentered = HasImage() && m_nImageAlignment == ALIGN_CENTER;
    const auto alignmentOf = [&](int nAlignment) {
        return bImageCentered && nAlignment == ALIGN_LEFT ? int(ALIGN_CENTER) : nAlignment;
    };
    const auto placeText = [&] { room.Place(m_rectText, sizeText.cx, alignmentOf(m_nTextAlignment)); };
    const auto placeButton = [&] {
        if (nButtonWidth > 0)
            room.Place(m_rectButton, nButtonWidth, alignmentOf(m_nButtonAlignment));
    };
    if (HasImage())
        room.Place(m_rectImage, sizeImage.cx, m_nImageAlignment);
    if (m_bMessageBarMode && m_nTextAlignment != ALIGN_RIGHT && m_nButtonAlignment != ALIGN_RIGHT) {
        placeText();
        placeButton();
    } else {
        placeButton();
        placeText();
    }
    room.PlaceCentered();

    if (HasImage()) {
        const int nFree = rectArea.Height() - int(sizeImage.cy);
        m_rectImage.top = rectArea.top + (nFree < 0 || m_bMessageBarMode ? nFree / 2 : m_nMargin);
        m_rectImage.bottom = m_bStretchImage ? rectArea.bottom - m_nMargin : m_rectImage.top + sizeImage.cy;
    }
    if (nButtonWidth > 0) {
        m_rectButton.top = rectArea.top;
        m_rectButton.bottom = rectArea.bottom;
        m_rectButton.DeflateRect(0, nMessageMargin / 2);
    }
    m_rectText.top = rectArea.top + (rectArea.Height() - sizeText.cy) / 2;
    m_rectText.bottom = m_rectText.top + sizeText.cy;
    FitElements(rectArea);

    m_bTextTruncated = m_rectText.Width() < sizeText.cx;
    UpdateToolTipRects();
}

void CZynCaptionBar::PlaceCloseButton(CRect& rectArea)
{
    m_rectClose.SetRectEmpty();
    if (!m_bMessageBarMode)
        return;
    const int nSpace = Scale(DefaultSpace);
    const CSize size = CZynGlyphImages::GetSize() + CSize(2 * nSpace, 2 * nSpace);
    const BOOL bFramed = CZynVisualManager::GetInstance()->IsCaptionBarMessageFramed();
    m_rectClose.right = rectArea.right - nSpace - (bFramed ? 0 : nSpace);
    m_rectClose.left = m_rectClose.right - size.cx;
    m_rectClose.top = rectArea.top + (bFramed ? nSpace : (rectArea.Height() - int(size.cy)) / 2);
    m_rectClose.bottom = m_rectClose.top + size.cy;
    rectArea.right = m_rectClose.left;
    rectArea.DeflateRect(nSpace, nSpace);
}

// Where there is too little room the text gives way first, then the button, then the image.
void CZynCaptionBar::FitElements(const CRect& rectArea)
{
    const CRect rectInner(rectArea.left + m_nMargin, rectArea.top, rectArea.right - m_nMargin, rectArea.bottom);
    if (m_rectImage.left < rectInner.left || m_rectImage.right > rectInner.right)
        m_rectImage.SetRectEmpty();

    if (m_rectButton.right > rectInner.right)
        m_rectButton.MoveToX(rectInner.right - m_rectButton.Width());
    CRect rectOverlap;
    if (m_rectButton.left < rectInner.left || rectOverlap.IntersectRect(m_rectButton, m_rectImage))
        m_rectButton.SetRectEmpty();

    m_rectText.left = std::max(m_rectText.left, rectInner.left);
    m_rectText.right = std::min(m_rectText.right, rectInner.right);
    for (const CRect& rect : {m_rectImage, m_rectButton}) {
        if (rect.IsRectEmpty() || rect.right <= m_rectText.left || rect.left >= m_rectText.right)
            continue;
        if (rect.left > m_rectText.left)
            m_rectText.right = rect.left - m_nSpacing;
        else
            m_rectText.left = rect.right + m_nSpacing;
    }
    m_rectText.right = std::max(m_rectText.left, m_rectText.right);
}

void CZynCaptionBar::OnNcCalcSize(BOOL, NCCALCSIZE_PARAMS* lpncsp)
{
    if (m_bMessageBarMode)
        return;
    lpncsp->rgrc[0].top += m_nBorderSize;
    lpncsp->rgrc[0].bottom -= m_nBorderSize;
}

void CZynCaptionBar::OnSize(UINT nType, int cx, int cy)
{
    CZynControlBar::OnSize(nType, cx, cy);
    AdjustLayout();
    Invalidate();
}

LRESULT CZynCaptionBar::OnSetFont(WPARAM wParam, LPARAM)
{
    m_hFont = HFONT(wParam);
    AdjustSizeImmediate();
    return 0;
}

LRESULT CZynCaptionBar::OnGetFont(WPARAM, LPARAM)
{
    return LRESULT(m_hFont);
}

LRESULT CZynCaptionBar::OnDpiChanged(WPARAM, LPARAM)
{
    const LRESULT lResult = Default();
    UpdateMetrics();
    if (m_pToolTip && m_pToolTip->GetSafeHwnd())
        m_pToolTip->SetMaxTipWidth(Scale(ToolTipWidth));
    SetWindowPos(nullptr, 0, 0, 0, 0, SWP_FRAMECHANGED | SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    AdjustLayout();
    return lResult;
}

void CZynCaptionBar::ReloadImages()
{
    constexpr DWORD HighContrastImages = 0x10;
    if (SystemInfo().m_dwImageOptions & HighContrastImages)
        m_Images.Reload();
}

void CZynCaptionBar::OnSysColorChange()
{
    CZynControlBar::OnSysColorChange();
    ReloadImages();
}

LRESULT CZynCaptionBar::OnChangeVisualManager(WPARAM, LPARAM)
{
    ReloadImages();
    AdjustLayout(); // themes differ in their margins
    Invalidate();
    return 0;
}

// --- Painting

COLORREF CZynCaptionBar::GetTextColor()
{
    return m_clrText == COLORREF(-1) ? CZynVisualManager::GetInstance()->GetCaptionBarTextColor(this) : m_clrText;
}

COLORREF CZynCaptionBar::GetLinkColor()
{
    const COLORREF clrText = GetTextColor();
    if (m_clrLink == COLORREF(-1))
        return clrText;
    if (m_clrLink != 0xFF000000)
        return m_clrLink;
    const COLORREF clrLink = CZynVisualManager::GetInstance()->GetUrlLinkColor(this, FALSE);
    // Light text stands on a dark ground, where the usual blue is hard to read.
    return CZynGdiPainter::IsLightColor(clrText) ? CZynGdiPainter::LighterColor(clrLink, 0.85) : clrLink;
}

void CZynCaptionBar::DoPaint(CDC* pDCPaint)
{
    CZynMemoryDC dcMemory(*pDCPaint, this);
    CDC* pDC = &dcMemory.GetDC();
    CRect rectClient;
    GetClientRect(rectClient);
    OnDrawBackground(pDC, rectClient);

    CFont* pOldFont = SelectBarFont(pDC);
    pDC->SetBkMode(TRANSPARENT);
    pDC->SetTextColor(GetTextColor());
    if (!m_rectButton.IsRectEmpty()) {
        CRect rectInside = rectClient, rectButton;
        rectInside.DeflateRect(0, 1);
        if (rectButton.IntersectRect(m_rectButton, rectInside))
            OnDrawButton(pDC, rectButton, m_strButton, m_bButtonEnabled);
    }
    pDC->SetTextColor(GetTextColor());
    m_arLinkRects.clear();
    if (!m_rectText.IsRectEmpty())
        OnDrawText(pDC, m_rectText, GetPlainText());
    if (!m_rectImage.IsRectEmpty())
        OnDrawImage(pDC, m_rectImage);

    if (!m_rectClose.IsRectEmpty()) {
        CZynVisualManager* pManager = CZynVisualManager::GetInstance();
        const BOOL bPressed = m_pressed == ClosePart, bHot = m_hot == ClosePart;
        COLORREF clrGlyph = GetTextColor();
        if (pManager->IsCaptionBarMessageFramed() || bHot || bPressed)
            clrGlyph =
                pManager->DrawCaptionBarMessageButton(pDC, this, m_rectClose, bPressed, bHot, FALSE, FALSE, FALSE);
        if (clrGlyph == COLORREF(-1))
            clrGlyph = GetTextColor();
        pManager->DrawCaptionBarCloseGlyph(pDC, this, m_rectClose, bPressed, bHot, clrGlyph);
        pManager->DrawCaptionBarMessageButtonBorder(pDC, this, m_rectClose, bPressed, bHot, FALSE, FALSE, FALSE);
    }
    pDC->SelectObject(pOldFont);
}

void CZynCaptionBar::OnDrawBackground(CDC* pDC, CRect rect)
{
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    pManager->DrawBarBackground(pDC, this, rect, rect);
    if (!m_bMessageBarMode)
        return;
    const int nMargin = Scale(pManager->GetCaptionBarMargin());
    rect.DeflateRect(nMargin, nMargin);
    if (pManager->IsCaptionBarMessageFramed())
        rect.right = m_rectClose.left - Scale(DefaultSpace);
    pManager->DrawCaptionBarMessageArea(pDC, this, rect);
}

void CZynCaptionBar::OnDrawText(CDC* pDC, CRect rect, const CString& strText)
{
    constexpr UINT nFormat = DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS;
    if (m_arRuns.size() < 2 && (m_arRuns.empty() || m_arRuns.front().m_kind == PlainRun)) {
        pDC->DrawText(strText, rect, nFormat);
        return;
    }
    const COLORREF clrText = pDC->GetTextColor();
    CRect rectRun = rect;
    for (const Run& run : m_arRuns) {
        const BOOL bLink = run.m_kind == LinkRun;
        const BOOL bHot = bLink && m_hot == LinkPart && m_nHotLink == int(m_arLinkRects.size());
        CFont* pOldFont = pDC->SelectObject(GetRunFont(run));
        rectRun.right = std::min(rectRun.left + pDC->GetTextExtent(run.m_strText).cx, rect.right);
        if (bHot) // its underline goes
            SelectBarFont(pDC);
        pDC->SetTextColor(bLink ? GetLinkColor() : clrText);
        if (rectRun.left < rect.right)
            pDC->DrawText(run.m_strText, rectRun, nFormat);
        pDC->SelectObject(pOldFont);
        if (bLink)
            m_arLinkRects.push_back(rectRun.left < rect.right ? rectRun : CRect(0, 0, 0, 0));
        rectRun.left = rectRun.right;
    }
    pDC->SetTextColor(clrText);
}

void CZynCaptionBar::OnDrawImage(CDC* pDC, CRect rect)
{
    if (m_hBitmap) {
        CDC dcSource;
        dcSource.CreateCompatibleDC(pDC);
        const CSize size = GetImageSize();
        HGDIOBJ hOld = ::SelectObject(dcSource, m_hBitmap);
        const int nOldMode = pDC->SetStretchBltMode(HALFTONE);
        pDC->StretchBlt(rect.left, rect.top, rect.Width(), rect.Height(), &dcSource, 0, 0, size.cx, size.cy, SRCCOPY);
        pDC->SetStretchBltMode(nOldMode);
        ::SelectObject(dcSource, hOld);
        return;
    }
    const int nAlign = m_bStretchImage ? CZynImageStrip::AlignStretch : CZynImageStrip::AlignNear;
    m_Images.DrawEx(pDC, rect, std::max(0, m_nImageIndex), nAlign, nAlign);
}

void CZynCaptionBar::OnDrawButton(CDC* pDC, CRect rect, const CString& strButton, BOOL bEnabled)
{
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    const BOOL bPressed = m_pressed == ButtonPart, bHot = m_hot == ButtonPart;
    const COLORREF clrOld = pDC->GetTextColor();
    COLORREF clr =
        pManager->DrawCaptionBarMessageButton(pDC, this, rect, bPressed, bHot, !bEnabled, m_bButtonDropDown, FALSE);
    if (clr == COLORREF(-1))
        clr = bEnabled ? clrOld : SystemInfo().m_clrGrayText;
    pDC->SetTextColor(clr);

    CRect rectText = rect;
    rectText.DeflateRect(m_nSpacing + (m_bMessageBarMode ? Scale(ArrowRoom) : 0), 0);
    if (IsButtonDropDown())
        rectText.right -= Scale(ArrowRoom);
    pDC->DrawText(strButton, rectText, DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS);

    if (IsButtonDropDown()) {
        const CRect rectArrow(rectText.right, rect.top, rectText.right + Scale(ArrowRoom), rect.bottom);
        const int nHalf = std::max(2, Scale(ArrowRoom) / 4);
        const CPoint ptMiddle = rectArrow.CenterPoint();
        const POINT points[] = {{ptMiddle.x - nHalf, ptMiddle.y - nHalf / 2},
                                {ptMiddle.x + nHalf, ptMiddle.y - nHalf / 2},
                                {ptMiddle.x, ptMiddle.y - nHalf / 2 + nHalf}};
        CBrush brush(SystemInfo().IsHighContrastMode() ? SystemInfo().m_clrWindowText : clr);
        CPen pen(PS_SOLID, 1, SystemInfo().IsHighContrastMode() ? SystemInfo().m_clrWindowText : clr);
        CBrush* pOldBrush = pDC->SelectObject(&brush);
        CPen* pOldPen = pDC->SelectObject(&pen);
        pDC->Polygon(points, 3);
        pDC->SelectObject(pOldPen);
        pDC->SelectObject(pOldBrush);
    }
    if (bEnabled && m_uiBtnCmd != 0)
        pManager->DrawCaptionBarMessageButtonBorder(pDC, this, rect, bPressed, bHot, FALSE, m_bButtonDropDown, FALSE);
    pDC->SetTextColor(clrOld);
}

void CZynCaptionBar::OnNcPaint()
{
    CWindowDC dc(this);
    DoNcPaint(&dc);
}

void CZynCaptionBar::DoNcPaint(CDC* pDC)
{
    if (m_bMessageBarMode)
        return;
    CRect rectWindow;
    GetWindowRect(rectWindow);
    rectWindow.OffsetRect(-rectWindow.TopLeft());
    CRect rectTop = rectWindow, rectBottom = rectWindow;
    rectTop.bottom = rectTop.top + m_nBorderSize;
    rectBottom.top = rectBottom.bottom - m_nBorderSize;
    OnDrawBorder(pDC, rectBottom);
    OnDrawBorder(pDC, rectTop);
}

void CZynCaptionBar::OnDrawBorder(CDC* pDC, CRect rect)
{
    rect.InflateRect(2, 0);
    CZynVisualManager::GetInstance()->DrawCaptionBarButton(pDC, this, rect, m_clrBorder, m_bFlatBorder);
}

// --- Mouse

CZynCaptionBar::Part CZynCaptionBar::HitTest(CPoint point, int* pnLink) const
{
    if (pnLink)
        *pnLink = -1;
    if (HasButton() && m_rectButton.PtInRect(point))
        return ButtonPart;
    if (m_rectClose.PtInRect(point))
        return ClosePart;
    for (size_t i = 0; i < m_arLinkRects.size(); ++i) {
        if (!m_arLinkRects[i].PtInRect(point))
            continue;
        if (pnLink)
            *pnLink = int(i);
        return LinkPart;
    }
    return NoPart;
}

void CZynCaptionBar::RedrawPart(Part part, int nLink)
{
    if (part == ButtonPart)
        RedrawWindow(m_rectButton, nullptr, RedrawNow);
    else if (part == ClosePart)
        RedrawWindow(m_rectClose, nullptr, RedrawNow);
    else if (part == LinkPart && nLink >= 0 && nLink < int(m_arLinkRects.size()))
        RedrawWindow(CRect(m_arLinkRects[size_t(nLink)]), nullptr, RedrawNow);
}

void CZynCaptionBar::SetHot(Part part, int nLink)
{
    if (part == ButtonPart && !m_bButtonEnabled)
        part = NoPart;
    if (part == m_hot && nLink == m_nHotLink)
        return;
    const Part before = std::exchange(m_hot, part);
    const int nLinkBefore = std::exchange(m_nHotLink, nLink);
    RedrawPart(before, nLinkBefore);
    RedrawPart(m_hot, m_nHotLink);
}

void CZynCaptionBar::OnLButtonDown(UINT nFlags, CPoint point)
{
    HWND hwnd = m_hWnd;
    CZynControlBar::OnLButtonDown(nFlags, point);
    if (!::IsWindow(hwnd))
        return;
    m_pressed = HitTest(point, &m_nPressedLink);
    if (m_pressed == ButtonPart && !m_bButtonEnabled)
        m_pressed = NoPart;
    RedrawPart(m_pressed, m_nPressedLink);
    if (m_pressed != ButtonPart || !m_bButtonDropDown)
        return;
    PressButton(); // its menu runs meanwhile, and takes the button's release
    if (::IsWindow(hwnd) && m_pressed == ButtonPart) {
        m_pressed = NoPart;
        RedrawPart(ButtonPart);
    }
}

void CZynCaptionBar::OnLButtonUp(UINT nFlags, CPoint point)
{
    HWND hwnd = m_hWnd;
    CZynControlBar::OnLButtonUp(nFlags, point);
    if (!::IsWindow(hwnd))
        return;
    int nLink = -1;
    const Part part = HitTest(point, &nLink);
    const Part pressed = std::exchange(m_pressed, NoPart);
    const int nPressedLink = std::exchange(m_nPressedLink, -1);
    RedrawPart(pressed, nPressedLink);
    if (part != pressed || nLink != nPressedLink)
        return;
    if (pressed == ButtonPart)
        PressButton();
    else if (pressed == ClosePart)
        PressClose();
    else if (pressed == LinkPart)
        PressLink(nLink);
}

void CZynCaptionBar::PressButton()
{
    if (m_uiBtnCmd != 0 && m_bButtonEnabled)
        GetCommandTarget()->SendMessage(WM_COMMAND, m_uiBtnCmd);
}

void CZynCaptionBar::PressClose()
{
    if (CanHideOnClose())
        ShowControlBar(FALSE, FALSE, FALSE);
}

void CZynCaptionBar::PressLink(int nLink)
{
    GetCommandTarget()->SendMessage(ZYLM_ON_CLICK_CAPTIONBAR_HYPERLINK, WPARAM(nLink), LPARAM(this));
}

void CZynCaptionBar::OnMouseMove(UINT nFlags, CPoint point)
{
    CZynControlBar::OnMouseMove(nFlags, point);
    if (!m_bTracked)
        m_bTracked = CZynCommonTools::TrackMouseLeave(this);
    int nLink = -1;
    const Part part = HitTest(point, &nLink);
    SetHot(part, nLink);
}

void CZynCaptionBar::OnMouseLeave()
{
    m_bTracked = FALSE;
    const Part pressed = std::exchange(m_pressed, NoPart);
    const int nLink = std::exchange(m_nPressedLink, -1);
    RedrawPart(pressed, nLink);
    SetHot(NoPart, -1);
}

void CZynCaptionBar::OnRButtonUp(UINT nFlags, CPoint point)
{
    if (CZynToolBar::m_bCustomizeMode) {
        CZynControlBar::OnRButtonUp(nFlags, point);
        return;
    }
    ClientToScreen(&point);
    OnShowControlBarMenu(GetCommandTarget(), point);
}

BOOL CZynCaptionBar::OnSetCursor(CWnd* pWnd, UINT nHitTest, UINT message)
{
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    if (HitTest(point) != LinkPart)
        return CZynControlBar::OnSetCursor(pWnd, nHitTest, message);
    ::SetCursor(::LoadCursorW(nullptr, IDC_HAND));
    return TRUE;
}

BOOL CZynCaptionBar::PreTranslateMessage(MSG* pMsg)
{
    if (AfxGetSafeHwnd(m_pToolTip))
        m_pToolTip->RelayEvent(pMsg);
    return CZynControlBar::PreTranslateMessage(pMsg);
}

// --- Tooltips

void CZynCaptionBar::CreateToolTip()
{
    if (!CZynTooltipFactory::CreateToolTip(m_pToolTip, this, CZynTooltipFactory::CaptionBars))
        return;
    for (UINT_PTR nTool : {CloseTool, TextTool, ImageTool, ButtonTool})
        m_pToolTip->AddTool(this, LPSTR_TEXTCALLBACKW, CRect(0, 0, 0, 0), nTool);
    m_pToolTip->SetMaxTipWidth(Scale(ToolTipWidth));
    UpdateToolTipRects();
}

void CZynCaptionBar::UpdateToolTipRects()
{
    if (!m_pToolTip || !m_pToolTip->GetSafeHwnd())
        return;
    const CRect rectNone(0, 0, 0, 0);
    m_pToolTip->SetToolRect(this, CloseTool, m_rectClose);
    m_pToolTip->SetToolRect(this, TextTool, m_bTextTruncated ? m_rectText : rectNone);
    m_pToolTip->SetToolRect(this, ImageTool, m_strImageToolTip.IsEmpty() ? rectNone : m_rectImage);
    m_pToolTip->SetToolRect(this, ButtonTool, m_strButtonToolTip.IsEmpty() ? rectNone : m_rectButton);
}

LRESULT CZynCaptionBar::OnUpdateToolTips(WPARAM wParam, LPARAM)
{
    if (wParam & CZynTooltipFactory::CaptionBars)
        CreateToolTip();
    return 0;
}

BOOL CZynCaptionBar::OnNeedTipText(UINT, NMHDR* pNMHDR, LRESULT* pResult)
{
    static CString strTip; // the tooltip reads it after this call
    CString strDescription;
    switch (pNMHDR->idFrom) {
    case CloseTool: GetUILanguageManager()->LoadString(16032, strTip, u"Close"); break;
    case TextTool: strTip = GetPlainText(); break;
    case ImageTool:
        strTip = m_strImageToolTip;
        strDescription = m_strImageDescription;
        break;
    case ButtonTool:
        strTip = m_strButtonToolTip;
        strDescription = m_strButtonDescription;
        break;
    default: return FALSE;
    }
    if (auto* pTip = DYNAMIC_DOWNCAST(CZynToolTipCtrl, m_pToolTip); pTip && !strDescription.IsEmpty())
        pTip->SetDescription(strDescription);
    reinterpret_cast<NMTTDISPINFO*>(pNMHDR)->lpszText = strTip.GetBuffer();
    *pResult = 0;
    return TRUE;
}

// --- Screen readers: the button, the close button, then each link, as far as they are there

CZynCaptionBar::Part CZynCaptionBar::PartFromChild(long nChild, int* pnLink) const
{
    if (HasButton() && !m_rectButton.IsRectEmpty() && --nChild == 0)
        return ButtonPart;
    if (!m_rectClose.IsRectEmpty() && --nChild == 0)
        return ClosePart;
    *pnLink = int(nChild) - 1;
    return *pnLink >= 0 && *pnLink < int(m_arLinkRects.size()) ? LinkPart : NoPart;
}

HRESULT CZynCaptionBar::get_accChildCount(LONG* pCount)
{
    if (!pCount)
        return E_INVALIDARG;
    *pCount = LONG(m_arLinkRects.size()) + (HasButton() && !m_rectButton.IsRectEmpty() ? 1 : 0) +
              (m_rectClose.IsRectEmpty() ? 0 : 1);
    return S_OK;
}

BOOL CZynCaptionBar::OnSetAccData(long lVal)
{
    m_accData = CZynAccessibilityData();
    int nLink = -1;
    const Part part = PartFromChild(lVal, &nLink);
    const BOOL bHot = m_hot == part && m_nHotLink == nLink;
    const BOOL bPressed = m_pressed == part && m_nPressedLink == nLink;
    CRect rect;
    switch (part) {
    case NoPart: return FALSE;
    case ButtonPart:
        rect = m_rectButton;
        m_accData.m_strName = m_strButton;
        m_accData.m_strDescription = m_strButtonDescription;
        m_accData.m_strDefaultAction = m_bButtonDropDown ? u"Open" : u"Press";
        m_accData.m_nRole = m_bButtonDropDown ? ROLE_SYSTEM_BUTTONDROPDOWN : ROLE_SYSTEM_PUSHBUTTON;
        m_accData.m_nState = STATE_SYSTEM_FOCUSABLE;
        if (!m_bButtonEnabled)
            m_accData.m_nState |= STATE_SYSTEM_UNAVAILABLE;
        if (bPressed)
            m_accData.m_nState |= STATE_SYSTEM_PRESSED;
        break;
    case ClosePart:
        rect = m_rectClose;
        m_accData.m_strName = u"Close";
        m_accData.m_strDescription = u"Close CaptionBar button";
        m_accData.m_strDefaultAction = u"Press";
        m_accData.m_nRole = ROLE_SYSTEM_PUSHBUTTON;
        break;
    case LinkPart:
        rect = m_arLinkRects[size_t(nLink)];
        m_accData.m_strName = GetLinkText(nLink);
        m_accData.m_strDefaultAction = u"Jump";
        m_accData.m_nRole = ROLE_SYSTEM_LINK;
        break;
    }
    if (bHot)
        m_accData.m_nState |= STATE_SYSTEM_HOTTRACKED;
    if (bPressed)
        m_accData.m_nState |= STATE_SYSTEM_FOCUSED;
    ClientToScreen(rect);
    m_accData.m_rect = rect;
    return TRUE;
}

HRESULT CZynCaptionBar::get_accName(VARIANT child, BSTR* pName)
{
    return child.vt == VT_I4 && child.lVal == CHILDID_SELF ? Answer(pName, u"Caption Bar")
                                                           : CZynControlBar::get_accName(child, pName);
}

HRESULT CZynCaptionBar::get_accValue(VARIANT child, BSTR* pValue)
{
    return child.vt == VT_I4 && child.lVal == CHILDID_SELF ? Answer(pValue, GetPlainText())
                                                           : CZynControlBar::get_accValue(child, pValue);
}

HRESULT CZynCaptionBar::get_accRole(VARIANT child, VARIANT* pRole)
{
    return pRole && child.vt == VT_I4 && child.lVal == CHILDID_SELF ? Answer(pRole, ROLE_SYSTEM_CLIENT)
                                                                    : CZynControlBar::get_accRole(child, pRole);
}

HRESULT CZynCaptionBar::accHitTest(LONG x, LONG y, VARIANT* pChild)
{
    if (!pChild)
        return E_INVALIDARG;
    CPoint point(x, y);
    ScreenToClient(&point);
    int nLink = -1;
    const Part part = HitTest(point, &nLink);
    LONG nCount = 0;
    get_accChildCount(&nCount);
    for (LONG nChild = 1; part != NoPart && nChild <= nCount; ++nChild) {
        int nChildLink = -1;
        if (PartFromChild(nChild, &nChildLink) == part && nChildLink == nLink)
            return Answer(pChild, nChild);
    }
    return Answer(pChild, CHILDID_SELF);
}

HRESULT CZynCaptionBar::accDoDefaultAction(VARIANT child)
{
    int nLink = -1;
    switch (child.vt == VT_I4 ? PartFromChild(child.lVal, &nLink) : NoPart) {
    case ButtonPart: PressButton(); return S_OK;
    case ClosePart: PressClose(); return S_OK;
    case LinkPart: PressLink(nLink); return S_OK;
    default: return S_FALSE;
    }
}
