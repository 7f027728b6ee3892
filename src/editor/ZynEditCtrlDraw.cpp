// Painting: what lies around and behind the text.

#include <algorithm>

#include "core/ZynSystemInfo.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynMemoryDC.h"
#include "editor/ZynEditCtrl.h"
#include "editor/ZynEditMarker.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr COLORREF NoColor = COLORREF(-1);
constexpr int ChangeBarWidth = 3;

CZynVisualManager& Theme()
{
    return *CZynVisualManager::GetInstance();
}

// The areas to the left of the text, in their order.
struct Margins {
    explicit Margins(const CZynEditCtrl& edit)
    {
        CRect rect;
        edit.GetClientRect(&rect);
        int x = edit.m_nLeftOffset;
        const auto take = [&](int nWidth) {
            const CRect rectArea(x, rect.top, x + nWidth, rect.bottom);
            x += nWidth;
            return rectArea;
        };
        rectMarkers = take(edit.ScaleValue(edit.m_nMarkerMarginWidth));
        rectNumbers = take(edit.m_nLineNumberAreaWidth);
        const int nChange = edit.m_bChangeTracking ? edit.ScaleValue(ChangeBarWidth) : 0;
        if (edit.m_nLineNumberAreaWidth > 0) {
            rectChanges = rectNumbers;
            rectChanges.left = rectChanges.right - nChange;
        } else {
            rectChanges = take(nChange);
        }
        const int nOutline = !edit.m_bOutlineMargin                   ? 0
                             : edit.m_nOutlineMarginWidthOverride > 0 ? edit.m_nOutlineMarginWidthOverride
                                                                      : edit.ScaleValue(edit.m_nOutlineMarginWidth);
        rectOutline = take(nOutline);
        nWidth = x;
    }

    CRect rectMarkers, rectNumbers, rectChanges, rectOutline;
    int nWidth = 0;
};

int CurrentLineStyle(CZynEditCtrl* pEdit)
{
    return pEdit->m_nCurrentLineStyle ? pEdit->m_nCurrentLineStyle : Theme().GetEditorCurrentLineStyle(pEdit);
}

// The visible lines that a rectangle touches, with the offset where each begins.
template <class Function>
void ForVisibleLines(const CZynEditCtrl& edit, const CRect& rect, Function function)
{
    if (edit.m_nLineHeight == 0)
        return;
    const int nSkipped = std::max<int>(0, rect.top - edit.m_rectText.top) / edit.m_nLineHeight;
    int nOffset = edit.LineToOffset(edit.m_nFirstVisibleLine + nSkipped, TRUE);
    for (int nTop = edit.m_rectText.top + nSkipped * edit.m_nLineHeight;
         nOffset != -1 && nOffset <= edit.GetLength() && nTop < rect.bottom; nTop += edit.m_nLineHeight) {
        function(nOffset, nTop);
        nOffset = edit.GetLineEnd(nOffset, TRUE) + 1;
    }
}

}

// --- Margins

int CZynEditCtrl::GetLeftMarginsWidth() const
{
    return Margins(*this).nWidth;
}

int CZynEditCtrl::GetLineNumberWidth() const
{
    return m_nLineNumberAreaWidth > 0 ? m_nLineNumberAreaWidth : m_nLineNumberWidth;
}

BOOL CZynEditCtrl::RecalcMarginWidth(CDC* pDC)
{
    if (!m_hWnd)
        return FALSE;
    int nWidth = 0;
    if (m_bLineNumbers) {
        CClientDC dcClient(this);
        if (!pDC)
            pDC = &dcClient;
        CFont* pOldFont = SelectFont(pDC);
        CString strCount;
        strCount.Format(u"%d", GetLineCount() + 1);
        for (char16_t ch = u'0'; ch <= u'9'; ++ch)
            nWidth = std::max(nWidth, int(pDC->GetTextExtent(CString(ch, strCount.GetLength())).cx));
        pDC->SelectObject(pOldFont);
        const int nGap =
            std::max({2, ScaleValue(m_nLineNumberExtraWidth), m_bChangeTracking ? ScaleValue(ChangeBarWidth) : 0});
        nWidth = std::max(nWidth + nGap + 1, ScaleValue(m_nLineNumberWidth));
    } else if (m_bSelectionMargin) {
        nWidth = std::max(2 * m_nAvgCharWidth, ScaleValue(16));
    }
    if (nWidth == m_nLineNumberAreaWidth)
        return FALSE;
    m_nLineNumberAreaWidth = nWidth;
    return TRUE;
}

BOOL CZynEditCtrl::RecalcLineNumberWidth()
{
    if (!RecalcMarginWidth())
        return FALSE;
    RecalcLayout();
    SetCaret(m_nCaret, FALSE, FALSE, FALSE);
    Invalidate(FALSE);
    return TRUE;
}

BOOL CZynEditCtrl::IsInOutlineMargin(CPoint point) const
{
    const CRect rect = Margins(*this).rectOutline;
    return point.x >= rect.left && point.x < rect.right;
}

BOOL CZynEditCtrl::IsInLineNumberMargin(CPoint point) const
{
    return point.x >= 0 && point.x < Margins(*this).rectOutline.left;
}

// --- Painting

void CZynEditCtrl::OnPaint()
{
    CPaintDC dcPaint(this);
    CRect rectClip;
    dcPaint.GetClipBox(&rectClip);
    if (rectClip.IsRectEmpty())
        return;
    CZynMemoryDC dcMemory(dcPaint, rectClip);
    OnDraw(&dcMemory.GetDC(), &rectClip);
}

LRESULT CZynEditCtrl::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    if (lParam & PRF_CLIENT)
        OnDraw(CDC::FromHandle(HDC(wParam)));
    return 0;
}

void CZynEditCtrl::OnDraw(CDC* pDC, LPCRECT lpRectClip)
{
    CRect rectClient;
    GetClientRect(&rectClient);
    const CRect rectClip = lpRectClip ? CRect(lpRectClip) : rectClient;
    m_bDarkBackground = OnFillBackground(pDC);
    std::erase_if(m_errorWords, [&](const CZynEditErrorWord& word) {
        CRect rect;
        return rect.IntersectRect(&word.m_rect, &rectClip) != 0;
    });
    if (m_nLineHeight == 0)
        return;

    const int nOldMode = pDC->SetBkMode(TRANSPARENT);
    const COLORREF clrOldText = pDC->SetTextColor(GetDefaultTextColor());
    CFont* pOldFont = SelectFont(pDC);
    Margins margins(*this);
    const auto isSeen = [&](const CRect& rect) {
        CRect rectSeen;
        return rect.Width() > 0 && rectSeen.IntersectRect(&rect, &rectClip);
    };

    if (isSeen(margins.rectNumbers))
        OnDrawLineNumbersBar(pDC, margins.rectNumbers);
    if (isSeen(margins.rectOutline))
        OnFillOutlineMargin(pDC, margins.rectOutline);
    if (m_nHotOutlineButton != -1)
        OnFillHighlightedBlock(pDC, m_rectText);
    if (m_bHighlightCurrentLine)
        OnDrawCurrentLine(pDC, m_rectCurrentLine);
    if (isSeen(margins.rectMarkers))
        OnDrawSideBar(pDC, margins.rectMarkers);
    if (m_bLineNumbers && isSeen(margins.rectNumbers))
        OnDrawLineNumbers(pDC, margins.rectNumbers);
    if (isSeen(margins.rectChanges))
        OnDrawChangeBar(pDC, margins.rectChanges);
    if (margins.rectOutline.Width() > 0)
        OnDrawOutlineMargin(pDC, margins.rectOutline);

    CRect rectText = m_rectText;
    if (!m_text.IsEmpty() && rectText.IntersectRect(&rectText, &rectClip)) {
        const int nSaved = pDC->SaveDC();
        pDC->IntersectClipRect(&rectText);
        OnDrawText(pDC);
        pDC->RestoreDC(nSaved);
    }
    const CRect rectCorner(m_rectText.right, m_rectText.bottom, rectClient.right, rectClient.bottom);
    if (isSeen(rectCorner) && rectCorner.Height() > 0)
        OnDrawScrollCorner(pDC, rectCorner);
    pDC->SelectObject(pOldFont);
    pDC->SetTextColor(clrOldText);
    pDC->SetBkMode(nOldMode);
}

BOOL CZynEditCtrl::OnFillBackground(CDC* pDC)
{
    CRect rect;
    GetClientRect(&rect);
    const COLORREF clrBack = GetDefaultBackColor();
    const HBRUSH hBrush = m_clrBack == NoColor ? Theme().GetEditorBackBrush(this) : nullptr;
    if (hBrush)
        ::FillRect(pDC->GetSafeHdc(), &rect, hBrush);
    else
        pDC->FillSolidRect(&rect, clrBack);
    double dblHue = 0, dblSaturation = 0, dblLightness = 1;
    CZynGdiPainter::RGBToHSL(clrBack, &dblHue, &dblSaturation, &dblLightness);
    return dblLightness < 0.7;
}

void CZynEditCtrl::OnDrawSideBar(CDC* pDC, CRect rect)
{
    COLORREF clr = Theme().GetEditorBackColor(this);
    if (clr == NoColor && SystemInfo().IsHighContrastMode())
        clr = GetDefaultBackColor();
    if (clr == NoColor)
        clr = m_clrMarkerMargin;
    if (clr == NoColor) // beside a dark text a light stripe would be the first thing seen
        clr = m_bDarkBackground ? CZynGdiPainter::LighterColor(GetDefaultBackColor(), 0.1) : SystemInfo().m_clrBtnFace;
    pDC->FillSolidRect(&rect, clr);
    if (m_bHighlightCurrentLine && CurrentLineStyle(this) == 3)
        OnDrawCurrentLine(pDC, m_rectCurrentLine, &rect, clr != GetDefaultBackColor());

    // The most important ones come first in the list and are seen on top of the others.
    std::vector<CZynEditMarker*> markers;
    for (POSITION pos = m_markers.GetHeadPosition(); pos;) {
        auto* pMarker = static_cast<CZynEditMarker*>(m_markers.GetNext(pos));
        if (pMarker->m_dwType & CZynEditMarker::Bookmark)
            markers.push_back(pMarker);
    }
    std::stable_sort(markers.begin(), markers.end(), [](const auto* pFirst, const auto* pSecond) {
        return pFirst->m_nPriority < pSecond->m_nPriority;
    });
    for (CZynEditMarker* pMarker : markers) {
        const int nOffset = LineToOffset(pMarker->m_nLine);
        if (nOffset == -1)
            continue;
        const int nTop = m_rectText.top + (OffsetToLine(nOffset, TRUE) - m_nFirstVisibleLine) * m_nLineHeight;
        if (nTop + m_nLineHeight > rect.top && nTop < rect.bottom)
            OnDrawMarker(pDC, CRect(rect.left, nTop, rect.right, nTop + m_nLineHeight), pMarker);
    }
}

void CZynEditCtrl::OnDrawLineNumbersBar(CDC* pDC, CRect& rect)
{
    COLORREF clr = m_clrLineNumberBack;
    if (clr == NoColor)
        clr = m_clrBack;
    if (clr == NoColor)
        clr = Theme().GetEditorMarginBackColor(this);
    pDC->FillSolidRect(&rect, clr == NoColor ? GetDefaultBackColor() : clr);
    if (!Theme().UseEditorMarginSeparator(this))
        return;
    --rect.right;
    const COLORREF clrDots = GetDimTextColor();
    for (int y = rect.top; y < rect.bottom; y += 2)
        pDC->SetPixelV(rect.right, y, clrDots);
}

void CZynEditCtrl::OnDrawLineNumbers(CDC* pDC, CRect rect)
{
    CRect rectClip;
    pDC->GetClipBox(&rectClip);
    if (!rectClip.IntersectRect(&rectClip, &rect))
        return;
    pDC->SetBkMode(TRANSPARENT);
    COLORREF clr = m_clrLineNumberText != NoColor ? m_clrLineNumberText : m_clrText;
    const bool bOwn = clr != NoColor;
    if (!bOwn)
        clr = Theme().GetEditorGutterColor(this);
    const COLORREF clrCurrent = bOwn || !m_bHighlightCurrentLine ? NoColor : Theme().GetEditorLineNumberColor(this);
    const int nCaretLine = OffsetToLine(m_nCaret, TRUE);
    int nVisible = OffsetToLine(LineToOffset(m_nFirstVisibleLine, TRUE), TRUE) +
                   std::max<int>(0, rectClip.top - m_rectText.top) / m_nLineHeight;
    ForVisibleLines(*this, rectClip, [&](int nOffset, int nTop) {
        pDC->SetTextColor(clrCurrent != NoColor && nVisible == nCaretLine ? clrCurrent : clr);
        OnDrawLineNumber(pDC, CRect(rect.left, nTop, rect.right, nTop + m_nLineHeight), OffsetToLine(nOffset));
        ++nVisible;
    });
    pDC->SetTextColor(GetDefaultTextColor());
}

void CZynEditCtrl::OnDrawLineNumber(CDC* pDC, CRect rect, int nLine)
{
    CString strNumber;
    strNumber.Format(u"%d", nLine + 1);
    rect.top += m_nLineSpacing / 2; // on one line with the text
    rect.right -=
        std::max({2, ScaleValue(m_nLineNumberExtraWidth), m_bChangeTracking ? ScaleValue(ChangeBarWidth) : 0});
    if (pDC->GetTextExtent(strNumber).cx <= rect.Width())
        pDC->DrawText(strNumber, &rect, DT_RIGHT | DT_SINGLELINE | DT_NOPREFIX | DT_NOCLIP);
}

void CZynEditCtrl::OnDrawChangeBar(CDC* pDC, CRect rect)
{
    ForVisibleLines(*this, rect, [&](int nOffset, int nTop) {
        // A collapsed block shows what happened to any of its lines.
        const int nLastLine = OffsetToLine(GetLineEnd(nOffset, TRUE));
        int nStatus = 0;
        for (int nLine = OffsetToLine(nOffset); nLine <= nLastLine; ++nLine)
            nStatus = CombineLineStatus(nStatus, GetLineStatus(nLine));
        if (nStatus >= 1 && nStatus <= int(m_clrLineStatus.size()))
            pDC->FillSolidRect(rect.left, nTop, rect.Width(), m_nLineHeight, m_clrLineStatus[size_t(nStatus - 1)]);
    });
}

void CZynEditCtrl::OnFillOutlineMargin(CDC* pDC, CRect rect)
{
    pDC->FillSolidRect(&rect, GetDefaultBackColor());
}

void CZynEditCtrl::OnDrawScrollCorner(CDC* pDC, CRect rect)
{
    Theme().DrawScrollBarSizeBox(pDC, rect, FALSE);
}

void CZynEditCtrl::OnDrawCurrentLine(CDC* pDC, CRect rect, LPCRECT lpRectClip, BOOL bFrameOnly)
{
    if (rect.IsRectEmpty() || HasSelection() || m_bPrinting || (lpRectClip && ::IsRectEmpty(lpRectClip)))
        return;
    const int nStyle = CurrentLineStyle(this);
    rect.left = nStyle == 3 ? 0 : m_rectText.left;
    rect.right = m_rectText.right;
    COLORREF clrFill = NoColor, clrBorder = NoColor, clrBar = NoColor;
    GetCurrentLineColors(clrFill, clrBorder, clrBar);
    const int nSaved = pDC->SaveDC();
    if (lpRectClip)
        pDC->IntersectClipRect(lpRectClip);
    if (!bFrameOnly && clrFill != NoColor)
        pDC->FillSolidRect(&rect, clrFill);
    pDC->Draw3dRect(&rect, clrBorder, clrBorder);
    if (nStyle == 3 && m_bCurrentLineBar)
        pDC->FillSolidRect(0, rect.top, ScaleValue(3), rect.Height(), clrBar);
    pDC->RestoreDC(nSaved);
}

// --- What is out of date

void CZynEditCtrl::RedrawLines(int nFirst, int nLast)
{
    if (!m_hWnd)
        return;
    CRect rect;
    GetClientRect(&rect);
    if (nFirst != -1)
        rect.top = std::max<int>(rect.top, m_rectText.top + (nFirst - m_nFirstVisibleLine) * m_nLineHeight);
    if (nLast != -1)
        rect.bottom = std::min<int>(rect.bottom, m_rectText.top + (nLast + 1 - m_nFirstVisibleLine) * m_nLineHeight);
    if (rect.top < rect.bottom)
        InvalidateRect(&rect, FALSE);
}

void CZynEditCtrl::RedrawTextRange(int nStart, int nEnd)
{
    if (nStart > nEnd)
        std::swap(nStart, nEnd);
    const int nLast = OffsetToLine(nEnd, TRUE);
    RedrawLines(std::max(m_nFirstVisibleLine, OffsetToLine(nStart, TRUE)), nEnd >= m_text.GetLength() ? -1 : nLast);
}

BOOL CZynEditCtrl::UpdateCurrentLineRect(BOOL bRedraw)
{
    if (!m_hWnd || m_nLineHeight == 0)
        return FALSE;
    const int nTop = m_rectText.top + (OffsetToLine(m_nCaret, TRUE) - m_nFirstVisibleLine) * m_nLineHeight;
    const CRect rect(0, nTop, m_rectText.right, nTop + m_nLineHeight);
    if (rect == m_rectCurrentLine)
        return FALSE;
    const CRect rectOld = std::exchange(m_rectCurrentLine, rect);
    if (bRedraw && m_bHighlightCurrentLine) {
        InvalidateRect(&rectOld, FALSE);
        InvalidateRect(&rect, FALSE);
    }
    return TRUE;
}
