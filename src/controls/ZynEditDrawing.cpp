// What CZynEdit draws: border, button, images, prompt.

#include "controls/ZynEdit.h"
#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynPaintDC.h"
#include "resources/controls/Ids.h"
#include "svg/ZynSVGImage.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr COLORREF NoColor = COLORREF(-1);
constexpr COLORREF ClearImageColor = RGB(0x52, 0x6F, 0x99);

CZynVisualManager& Theme()
{
    return *CZynVisualManager::GetInstance();
}

COLORREF BrushColor(HBRUSH hBrush)
{
    LOGBRUSH brush{};
    ::GetObjectW(hBrush, sizeof(brush), &brush);
    return brush.lbColor;
}

// The owner's drawing area is limited to one part, unless the whole goes to a printer.
class ClipScope
{
public:
    ClipScope(CDC* pDC, const CRect& rect, BOOL bOn) : m_pDC(pDC), m_nSaved(bOn ? pDC->SaveDC() : 0)
    {
        if (bOn)
            pDC->IntersectClipRect(rect);
    }
    ~ClipScope()
    {
        if (m_nSaved)
            m_pDC->RestoreDC(m_nSaved);
    }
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

void CZynEdit::ButtonImages::Recolor(COLORREF clrFrom, COLORREF clrNormal, COLORREF clrHot)
{
    auto change = [clrFrom](CZynImageStrip& strip, COLORREF clr) {
        for (int i = 0; i < strip.GetCount(); ++i)
            if (CZynSVGImage* pPicture = strip.GetSVG(i))
                pPicture->ReplaceColor(clrFrom, clr);
        strip.MapTo3DColors(FALSE, clrFrom, clr); // where it has pixels
    };
    change(normal, clrNormal);
    change(hot, clrHot);
}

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

BOOL CZynEdit::GetImageColors(COLORREF& clrImage, COLORREF& clrHot, COLORREF& clrFrom, BOOL bSearch)
{
    clrImage = SystemInfo().m_clrPrompt;
    clrHot = CZynGdiPainter::DarkerColor(clrImage, 0.2);
    clrFrom = RGB(0, 0, 0);
    if (m_bVisualManagerStyle)
        Theme().GetEditPromptAndLinkColors(clrImage, clrHot);
    const BOOL bOwnColors = m_Colors.clrPrompt != NoColor || m_Colors.clrImageHot != NoColor;
    if (!m_bVisualManagerStyle && !m_brBackground.GetSafeHandle() && !bOwnColors)
        return FALSE;

    COLORREF clrBack = SystemInfo().m_clrWindow;
    if (m_Colors.clrBackground != NoColor) {
        clrBack = m_Colors.clrBackground;
        clrImage = CZynGdiPainter::ContrastingGray(clrBack, NoColor, 0.7);
    } else if (m_bVisualManagerStyle) {
        clrBack = BrushColor(Theme().GetEditBackBrush(m_hWnd ? this : nullptr));
    }
    if (m_Colors.clrPrompt != NoColor)
        clrImage = m_Colors.clrPrompt;
    if (m_Colors.clrImageHot != NoColor)
        clrHot = m_Colors.clrImageHot;
    if (bSearch || !CZynGdiPainter::IsDarkColor(clrBack))
        return FALSE;
    clrFrom = RGB(255, 255, 255);
    return TRUE;
}

void CZynEdit::PrepareRecoloredImages(BOOL bForce)
{
    ButtonImages& images = m_ButtonImages;
    if (!bForce && images.normal.GetCount())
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
        images.plain.CopyTo(images.normal);
    }
    COLORREF clrImage, clrHot, clrFrom;
    if (GetImageColors(clrImage, clrHot, clrFrom, FALSE))
        images.normal.InvertColors();
    images.normal.CopyTo(images.hot);
    images.Recolor(clrFrom, clrImage, clrHot);
}

void CZynEdit::PrepareClearImages(BOOL bForce)
{
    ButtonImages& images = m_ClearImages;
    if (!m_bSearchMode || (!bForce && images.plain.GetCount()))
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
    COLORREF clrImage, clrHot, clrFrom;
    GetImageColors(clrImage, clrHot, clrFrom, TRUE);
    images.Recolor(ClearImageColor, clrImage, clrHot);
}

void CZynEdit::PrepareImages()
{
    PrepareRecoloredImages(TRUE);
    PrepareClearImages(TRUE);
}

void CZynEdit::SetRecolorImages(BOOL bRecolor)
{
    m_bRecolorImages = bRecolor;
    PrepareRecoloredImages(TRUE);
    RedrawFrame(FALSE);
}

BOOL CZynEdit::DrawsRecoloredImages() const
{
    return m_bRecolorImages && (m_bSearchMode || m_ButtonImages.normal.GetCount());
}

// --- Colours and grounds

void CZynEdit::SetColorTheme(const CZynEditColorTheme& colors, BOOL bRedraw)
{
    m_Colors = colors;
    m_brBackground.DeleteObject();
    if (colors.clrBackground != NoColor)
        m_brBackground.CreateSolidBrush(colors.clrBackground);
    PrepareImages();
    if (bRedraw)
        RedrawFrame();
}

HBRUSH CZynEdit::GetBackBrush()
{
    const auto hOwn = HBRUSH(m_brBackground.GetSafeHandle());
    return hOwn ? hOwn : Theme().GetEditBackBrush(this);
}

COLORREF CZynEdit::GetHighlightColor(COLORREF clr) const
{
    return CZynGdiPainter::IsDarkColor(clr) ? CZynGdiPainter::LighterColor(clr, 0.5)
                                            : CZynGdiPainter::DarkerColor(clr, 0.1);
}

void CZynEdit::OnFillBackground(CDC* pDC, CRect rect)
{
    if (rect.IsRectEmpty())
        return;
    CZynSystemInfo& info = SystemInfo();
    if (m_brBackground.GetSafeHandle())
        pDC->FillRect(rect, &m_brBackground);
    else if (m_bVisualManagerStyle)
        ::FillRect(*pDC, rect, GetBackBrush());
    else
        pDC->FillRect(rect, IsEditable() ? &info.m_brWindow : &info.m_brBtnFace);
}

HBRUSH CZynEdit::CtlColor(CDC* pDC, UINT)
{
    if (!m_bVisualManagerStyle && m_Colors.clrText == NoColor && !m_brBackground.GetSafeHandle())
        return nullptr;
    const HBRUSH hBrush = GetBackBrush();
    COLORREF clrText = Theme().GetEditTextColor(this);
    if (IsEditable() && m_Colors.clrText != NoColor)
        clrText = m_Colors.clrText;
    else if (IsWindowEnabled() && !IsEditable())
        clrText = SystemInfo().m_clrBarText;
    pDC->SetBkColor(BrushColor(hBrush));
    pDC->SetTextColor(clrText);
    return hBrush;
}

void CZynEdit::OnEnable(BOOL bEnable)
{
    CEdit::OnEnable(bEnable);
    RedrawFrame(FALSE);
}

// --- The frame

void CZynEdit::DrawBorder(CDC* pDC, CRect rect)
{
    COLORREF clrBorder = m_Colors.clrBorder;
    if (::GetFocus() == m_hWnd && m_Colors.clrBorderFocused != NoColor)
        clrBorder = m_Colors.clrBorderFocused;
    if (CZynCommonTools::GetBorderType(this) == 0 || !(m_bVisualManagerStyle || m_bOnGlass || clrBorder != NoColor))
        return;
    const int nSpinSide = GetSpinSide();
    if (clrBorder == NoColor) {
        CZynValueScope joined(m_buttonSide, SystemInfo().m_bEditWithSpin ? ButtonSide(nSpinSide) : NoButton);
        Theme().DrawControlBorder(pDC, rect, this, m_bOnGlass);
        return;
    }
    rect.DeflateRect(nSpinSide == Left ? 2 : 0, 0, nSpinSide == Right ? 2 : 0, 0);
    COLORREF clrInner = m_Colors.clrBackground;
    if (clrInner == NoColor)
        clrInner = m_bVisualManagerStyle ? SystemInfo().m_clrBarFace : SystemInfo().m_clrWindow;
    CZynGdiPainter painter(*pDC);
    painter.DrawRect(rect, NoColor, clrBorder);
    for (int nLines = Theme().GetNcBorderWidth(this); nLines > 0; --nLines) {
        rect.DeflateRect(1, 1);
        painter.DrawRect(rect, NoColor, clrInner);
    }
}

void CZynEdit::OnNcPaint()
{
    const BOOL bOwnBorder =
        m_bVisualManagerStyle || m_bOnGlass || m_Colors.clrBorder != NoColor || m_Colors.clrBorderFocused != NoColor;
    if (!bOwnBorder || GetStyle() & (WS_HSCROLL | WS_VSCROLL))
        CEdit::OnNcPaint();
    CZynWindowDC dc(this);
    CRect rect;
    GetWindowRect(rect);
    CRect rectClient;
    GetClientRect(rectClient);
    ClientToScreen(rectClient);
    dc.ExcludeClipRect(rectClient - rect.TopLeft());
    DrawBorder(&dc, CRect(CPoint(0, 0), rect.Size()));
    if (m_browseMode != NoBrowse || m_nTopOffset || m_nBottomOffset || m_LeftImage.GetCount())
        OnDrawNonClientParts(&dc, FALSE);
}

void CZynEdit::OnDrawNonClientParts(CDC* pDC, BOOL bPrinting)
{
    CRect rectWindow, rectClient;
    GetWindowRect(rectWindow);
    GetClientRect(rectClient);
    ClientToScreen(rectClient);
    rectClient.OffsetRect(-rectWindow.left, -rectWindow.top);
    const int nRight = rectWindow.Width() - m_nLeftBorder;
    const int nTop = rectClient.top - m_nTopOffset, nBottom = rectClient.bottom + m_nBottomOffset;
    OnFillBackground(pDC, CRect(m_nLeftBorder, nTop, nRight, rectClient.top));
    OnFillBackground(pDC, CRect(m_nLeftBorder, rectClient.bottom, nRight, nBottom));

    if (const int nWidth = GetImageAreaWidth()) {
        const CRect rect(rectClient.left - nWidth, nTop, rectClient.left, nBottom);
        ClipScope clip(pDC, rect, !bPrinting);
        OnFillBackground(pDC, rect);
        OnDrawImage(pDC, rect);
    }
    const CRect rectButton = GetButtonRect();
    if (rectButton.IsRectEmpty())
        return;
    if (IsMultiLine()) // the button has only the upper end of its column
        OnFillBackground(
            pDC, CRect(rectButton.left, rectButton.bottom, rectButton.right, rectWindow.Height() - m_nTopBorder));
    ClipScope clip(pDC, rectButton, !bPrinting);
    OnDrawBrowseButton(pDC, rectButton, m_bButtonPressed || m_pPopupDlg || m_pCalculatorPopup, m_bButtonHot);
}

void CZynEdit::OnDrawImage(CDC* pDC, CRect rect)
{
    m_LeftImage.DrawEx(pDC, rect, 0, CZynImageStrip::AlignCenter, CZynImageStrip::AlignCenter);
}

// --- The button

void CZynEdit::OnFillBrowseButtonBack(CDC* pDC, CRect rect)
{
    const BOOL bEnabled = IsBrowseButtonEnabled();
    const BOOL bHighlighted = m_bRecolorImages && m_bButtonPressed && bEnabled && !(m_bSearchMode && m_bTextEmpty) &&
                              m_browseMode != PasswordPeek;
    if (!bHighlighted) {
        OnFillBackground(pDC, rect);
        return;
    }
    COLORREF clr = Theme().GetSliderChannelColor(FALSE);
    if (m_brBackground.GetSafeHandle() || m_bVisualManagerStyle)
        clr = GetHighlightColor(BrushColor(GetBackBrush()));
    CZynGdiPainter(*pDC).DrawRect(rect, clr, NoColor);
}

void CZynEdit::OnDrawBrowseButton(CDC* pDC, CRect rect, BOOL bPressed, BOOL bHot)
{
    OnFillBrowseButtonBack(pDC, rect);
    if (m_bSearchMode && m_bTextEmpty) {
        CZynCommonTools::DrawSearchIcon(pDC, rect.left, rect.top, rect.right, rect.bottom, IsWindowEnabled(), this,
                                        TRUE, m_bVisualManagerStyle);
        return;
    }
    const BOOL bEnabled = IsBrowseButtonEnabled();
    const BOOL bHighContrast = SystemInfo().IsHighContrastMode();
    COLORREF clrText = m_bVisualManagerStyle ? SystemInfo().m_clrBarText : SystemInfo().m_clrBtnText;
    if (!bEnabled && !bHighContrast)
        clrText = SystemInfo().m_clrGrayText;
    const COLORREF clrOldText = pDC->SetTextColor(clrText);
    // Recoloured images and the clear button lie flat in the edit.
    const BOOL bFace = bHighContrast || (m_browseMode != PasswordPeek && !m_bSearchMode && !DrawsRecoloredImages());
    if (bFace && !Theme().DrawEditBrowseButton(pDC, rect, this, !bEnabled ? 0 : bPressed ? 1 : bHot ? 2 : 0)) {
        pDC->SetTextColor(clrOldText);
        return;
    }

    ButtonImages& images = m_bSearchMode ? m_ClearImages : m_ButtonImages;
    const BOOL bRecolored = m_bSearchMode || DrawsRecoloredImages();
    CZynImageStrip& strip = !bRecolored ? images.plain : bHot || bPressed ? images.hot : images.normal;
    if (strip.GetCount()) {
        int nImage = 0;
        if (!m_bSearchMode && m_bDefaultImages)
            nImage = m_browseMode == File           ? EditButtonFile
                     : m_browseMode == Calculator   ? EditButtonCalculator
                     : m_browseMode == PasswordPeek ? EditButtonPeek
                                                    : EditButtonFolder;
        DrawStripImage(pDC, rect, strip, nImage, bPressed, bEnabled);
    } else if (!m_strButtonLabel.IsEmpty()) {
        CFont* pOldFont = pDC->SelectObject(GetFont());
        const int nOldMode = pDC->SetBkMode(TRANSPARENT);
        CRect rectText = rect;
        rectText.DeflateRect(1, 2);
        rectText.OffsetRect(0, -2);
        pDC->DrawText(m_strButtonLabel, rectText, DT_CENTER | DT_VCENTER | DT_SINGLELINE);
        pDC->SetBkMode(nOldMode);
        if (pOldFont)
            pDC->SelectObject(pOldFont);
    }
    pDC->SetTextColor(clrOldText);
}

void CZynEdit::DrawStripImage(CDC* pDC, CRect rect, CZynImageStrip& strip, int nImage, BOOL bPressed, BOOL bEnabled)
{
    if (bPressed && Theme().ShiftPressedButtonContent())
        rect.OffsetRect(1, 1);
    const CRect rectImage = CZynCommonTools::AlignRect(rect, strip.GetImageSize(), CZynCommonTools::AlignCenter,
                                                       CZynCommonTools::AlignCenter);
    CZynImageDrawState state;
    if (!strip.PrepareDraw(state))
        return;
    strip.Draw(pDC, rectImage.left, rectImage.top, nImage, FALSE, !bEnabled);
    strip.EndDraw(state);
}

// --- The text and what stands in its place

void CZynEdit::OnPaint()
{
    m_bPromptCutOff = FALSE;
    const BOOL bPrompt = IsPromptVisible();
    if (!bPrompt && !m_bOnGlass && !(m_bPeeking && !m_cPassword)) {
        CEdit::OnPaint();
        return;
    }
    CZynPaintDC dcPaint(this);
    CZynMemoryDC dcMemory(dcPaint, this);
    OnDrawPrompt(&dcMemory.GetDC(), bPrompt, FALSE);
}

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
    const DWORD dwStyle = GetStyle();
    UINT nFormat = DT_NOPREFIX | (dwStyle & ES_MULTILINE ? DT_WORDBREAK : DT_SINGLELINE | DT_END_ELLIPSIS);
    if (dwStyle & ES_RIGHT || GetExStyle() & WS_EX_RIGHT)
        nFormat |= DT_RIGHT;
    else if (dwStyle & ES_CENTER)
        nFormat |= DT_CENTER;
    return nFormat;
}

void CZynEdit::OnDrawPrompt(CDC* pDC, BOOL bPrompt, BOOL)
{
    const BOOL bShowsSecret = m_bPeeking && !m_cPassword;
    {
        // The edit's own ground, and its text where there is one to see.
        CZynValueScope printing(m_bPrintingSelf, TRUE);
        SendMessage(WM_PRINTCLIENT, WPARAM(pDC->GetSafeHdc()), PRF_CLIENT);
    }
    if (!bPrompt && !bShowsSecret)
        return;
    CRect rectClient;
    GetClientRect(rectClient);
    if (GetWindowTextLength() > 0)
        OnFillBackground(pDC, rectClient);

    CString strText = bPrompt ? GetShownPrompt() : GetText();
    COLORREF clrText = GetPromptColor();
    if (bShowsSecret) {
        strText = GetText();
        clrText = m_Colors.clrText != NoColor ? m_Colors.clrText
                  : m_bVisualManagerStyle     ? Theme().GetEditTextColor(this)
                                              : SystemInfo().m_clrWindowText;
    }
    CFont* pOldFont = pDC->SelectObject(GetFont());
    const int nOldMode = pDC->SetBkMode(TRANSPARENT);
    const COLORREF clrOld = pDC->SetTextColor(clrText);
    CRect rect; // where the text would stand
    GetRect(rect);
    if (!IsMultiLine() && pDC->GetTextExtent(strText).cx > rect.Width()) {
        m_bPromptCutOff = !bShowsSecret;
        if (m_bPromptCutOff)
            AddTool(PromptTool, rect);
    }
    if (m_bOnGlass)
        Theme().DrawControlText(pDC, strText, rect, GetPromptFormat(), 0, clrText);
    else
        pDC->DrawText(strText, rect, GetPromptFormat());
    pDC->SetTextColor(clrOld);
    pDC->SetBkMode(nOldMode);
    if (pOldFont)
        pDC->SelectObject(pOldFont);
}

LRESULT CZynEdit::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    if (!(lParam & PRF_CLIENT) || m_bPrintingSelf || !(m_bOnGlass || IsPromptVisible()))
        return Default();
    OnDrawPrompt(CDC::FromHandle(HDC(wParam)), IsPromptVisible(), TRUE);
    return 0;
}

LRESULT CZynEdit::OnPrint(WPARAM wParam, LPARAM lParam)
{
    const LRESULT result = Default();
    if (lParam & PRF_NONCLIENT) {
        CDC* pDC = CDC::FromHandle(HDC(wParam));
        CRect rect;
        GetWindowRect(rect);
        DrawBorder(pDC, CRect(CPoint(0, 0), rect.Size()));
        if (m_browseMode != NoBrowse || m_nVertAlignment || m_LeftImage.GetCount())
            OnDrawNonClientParts(pDC, TRUE);
    }
    return result;
}
