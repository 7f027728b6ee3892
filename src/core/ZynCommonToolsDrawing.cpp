// Rectangles, and small things that are drawn the same way everywhere.

#include <cmath>

#include "core/ZynCommonTools.h"
#include "drawing/ZynGdiPainter.h"

namespace
{

int HalfRoundedUp(int nValue)
{
    return int((nValue + 1) * 0.5);
}

int Interpolate(int nStart, int nEnd, double dProgress)
{
    return nStart + int(dProgress * (nEnd - nStart) + 0.5);
}

// Colours for a highlighted part of a text; the old ones come back at its end.
class HighlightColors
{
public:
    HighlightColors(CDC& dc, COLORREF clrBack, COLORREF clrText)
        : m_dc(dc), m_clrOldBack(dc.GetBkColor()), m_clrOldText(dc.GetTextColor()),
          m_nOldMode(dc.SetBkMode(clrBack == COLORREF(-1) ? TRANSPARENT : OPAQUE))
    {
        if (clrBack != COLORREF(-1))
            dc.SetBkColor(clrBack);
        if (clrText != COLORREF(-1))
            dc.SetTextColor(clrText);
    }
    ~HighlightColors()
    {
        m_dc.SetBkColor(m_clrOldBack);
        m_dc.SetTextColor(m_clrOldText);
        m_dc.SetBkMode(m_nOldMode);
    }
    HighlightColors(const HighlightColors&) = delete;

private:
    CDC& m_dc;
    COLORREF m_clrOldBack;
    COLORREF m_clrOldText;
    int m_nOldMode;
};

// How many characters stand on the line that begins at nStart, with the blank or line feed that ends it.
int GetLineLength(CDC& dc, const CString& strText, int nStart, int nWidth)
{
    int nRest = strText.GetLength() - nStart;
    if (int nFeed = strText.Find(u'\n', nStart); nFeed >= 0)
        nRest = nFeed - nStart + 1;
    int nFit = 0;
    CSize size;
    LPCWSTR lpszLine = strText.GetString() + nStart;
    GetTextExtentExPointW(dc.m_hDC, lpszLine, nRest, nWidth, &nFit, nullptr, &size);
    if (nFit >= nRest)
        return nRest;
    for (int i = nFit; i > 0; --i)
        if (lpszLine[i] == u' ' || lpszLine[i] == u'\n')
            return i + 1;
    return std::max(nFit, 1);
}

int DrawHighlightedLines(CDC& dc, const CString& strText, const CRect& rect, int nStart, int nLength, COLORREF clrBack,
                         COLORREF clrText)
{
    TEXTMETRIC tm{};
    dc.GetTextMetrics(&tm);
    int y = rect.top;
    for (int nLine = 0, nLineLength; nLine < strText.GetLength(); nLine += nLineLength, y += tm.tmHeight) {
        nLineLength = GetLineLength(dc, strText, nLine, rect.Width());
        const CString strLine = strText.Mid(nLine, nLineLength).TrimRight(u"\r\n");
        int nFrom = std::clamp(nStart - nLine, 0, strLine.GetLength());
        int nTo = std::clamp(nStart + nLength - nLine, 0, strLine.GetLength());
        if (nFrom >= nTo) {
            dc.TextOut(rect.left, y, strLine);
            continue;
        }
        // The parts stand where the whole line would have them.
        dc.TextOut(rect.left, y, strLine.Left(nFrom));
        dc.TextOut(rect.left + dc.GetTextExtent(strLine.Left(nTo)).cx, y, strLine.Mid(nTo));
        HighlightColors colors(dc, clrBack, clrText);
        dc.TextOut(rect.left + dc.GetTextExtent(strLine.Left(nFrom)).cx, y, strLine.Mid(nFrom, nTo - nFrom));
    }
    return y - rect.top;
}

}

CRect CZynCommonTools::AlignRect(CRect rect, CSize size, int nHorz, int nVert, BOOL bRoundUp)
{
    const auto align = [bRoundUp](LONG& nFrom, LONG& nTo, int nSize, bool bCenter, bool bFar) {
        if (nTo - nFrom == nSize)
            return;
        if (bCenter)
            nFrom = bRoundUp ? int((nTo - nSize + nFrom + 1) * 0.5) : (nFrom + nTo) / 2 - HalfRoundedUp(nSize);
        else if (bFar)
            nFrom = nTo - nSize;
        nTo = nFrom + nSize;
    };
    align(rect.left, rect.right, size.cx, nHorz == AlignCenter, nHorz == AlignRight);
    align(rect.top, rect.bottom, size.cy, nVert == AlignCenter, nVert == AlignBottom);
    return rect;
}

CZynRect CZynCommonTools::AlignRectF(const CZynRect& rect, const CZynSize& size, int nHorz, int nVert)
{
    CZynRect rectResult(rect);
    const auto align = [](double& dFrom, double& dTo, double dSize, bool bCenter, bool bFar) {
        if (dTo - dFrom == dSize)
            return;
        if (bCenter)
            dFrom = (dFrom + dTo) * 0.5 - dSize * 0.5;
        else if (bFar)
            dFrom = dTo - dSize;
        dTo = dFrom + dSize;
    };
    align(rectResult.left, rectResult.right, size.cx, nHorz == AlignCenter, nHorz == AlignRight);
    align(rectResult.top, rectResult.bottom, size.cy, nVert == AlignCenter, nVert == AlignBottom);
    return rectResult;
}

CRect& CZynCommonTools::RotateRect(CRect& rect, int nAngle)
{
    const CRect old(rect);
    switch (nAngle) {
    case 90: rect.SetRect(old.bottom, old.left, old.top, old.right); break;
    case 180: std::swap(rect.top, rect.bottom); break;
    case 270:
    case -90: rect.SetRect(old.top, old.right, old.bottom, old.left); break;
    }
    return rect;
}

CRect CZynCommonTools::InterpolateRect(const CRect& rectStart, const CRect& rectEnd, double dProgress)
{
    const CSize size(Interpolate(rectStart.Width(), rectEnd.Width(), dProgress),
                     Interpolate(rectStart.Height(), rectEnd.Height(), dProgress));
    const CPoint ptStart = rectStart.CenterPoint(), ptEnd = rectEnd.CenterPoint();
    // An edge that both rectangles share stays where it is.
    CPoint ptCorner = rectStart.TopLeft();
    if (rectStart.left != rectEnd.left)
        ptCorner.x = Interpolate(ptStart.x, ptEnd.x, dProgress) - HalfRoundedUp(size.cx);
    if (rectStart.top != rectEnd.top)
        ptCorner.y = Interpolate(ptStart.y, ptEnd.y, dProgress) - HalfRoundedUp(size.cy);
    return CRect(ptCorner, size);
}

CRect CZynCommonTools::CalcProgressRect(CRect rect, int nMin, int nMax, int nPos, BOOL bVert, int nMarquee)
{
    if (nMin >= nMax || rect.IsRectEmpty() || nPos <= nMin)
        return CRect(0, 0, 0, 0);
    const int nTrack = bVert ? rect.Height() : rect.Width();
    const LONGLONG nDone = LONGLONG(nPos) - nMin, nRange = LONGLONG(nMax) - nMin;
    int nFrom = 0, nTo;
    if (nMarquee == 0) {
        nTo = int(std::min<LONGLONG>(nDone * nTrack / nRange, nTrack));
    } else {
        const int nThickness = bVert ? rect.Width() : rect.Height();
        const int nSegment = std::max(nMarquee == 1 ? nTrack / 6 : nTrack * 2 / 3, 3 * nThickness);
        nFrom = int(double(nTrack + nSegment) * double(nDone) / double(nRange) + 0.5) - nSegment;
        nTo = std::clamp(nFrom + nSegment, 0, nTrack);
        nFrom = std::clamp(nFrom, 0, nTrack);
    }
    return bVert ? CRect(rect.left, rect.bottom - nTo, rect.right, rect.bottom - nFrom)
                 : CRect(rect.left + nFrom, rect.top, rect.left + nTo, rect.bottom);
}

CRect CZynCommonTools::GetNonClientPaintRect(CWnd* pWnd, CDC* pDC)
{
    if (!IsWindow(AfxGetSafeHwnd(pWnd)))
        return CRect(0, 0, 0, 0);
    CRect rect;
    pWnd->GetWindowRect(rect);
    if (pDC) {
        CRect rectClient;
        pWnd->GetClientRect(rectClient);
        pWnd->ClientToScreen(rectClient);
        rectClient.OffsetRect(-rect.left, -rect.top);
        pDC->ExcludeClipRect(rectClient);
    }
    return CRect(CPoint(0, 0), rect.Size());
}

int CZynCommonTools::DrawTextWithHighlight(CDC* pDC, const CString& strText, CRect rect, UINT nFormat, int nStart,
                                           int nLength, COLORREF clrBack, COLORREF clrText)
{
    if (nStart < 0 || nLength < 1 || (clrBack == COLORREF(-1) && clrText == COLORREF(-1)) || strText.IsEmpty())
        return pDC->DrawText(strText, rect, nFormat);

    CString strShown(strText);
    if ((nFormat & DT_NOPREFIX) == 0)
        RemoveAmpersands(strShown);
    nStart = std::min(nStart, std::max(strShown.GetLength() - 1, 0));
    nLength = std::min(nLength, strShown.GetLength() - nStart);
    const int nWidth = pDC->GetTextExtent(strShown).cx;

    if ((nFormat & DT_WORDBREAK) && nWidth >= rect.Width()) {
        const int nSaved = pDC->SaveDC();
        if ((nFormat & DT_NOCLIP) == 0)
            pDC->IntersectClipRect(rect);
        pDC->SetTextAlign(TA_LEFT | TA_TOP);
        const int nHeight = DrawHighlightedLines(*pDC, strShown, rect, nStart, nLength, clrBack, clrText);
        pDC->RestoreDC(nSaved);
        return nHeight;
    }

    const int nHeight = pDC->DrawText(strText, rect, nFormat);
    CRect rectPart(rect);
    if (nFormat & DT_RIGHT)
        rectPart.left = rect.right - nWidth;
    else if (nFormat & DT_CENTER)
        rectPart.left += (rect.Width() - nWidth) / 2;
    rectPart.left += pDC->GetTextExtent(strShown.Left(nStart)).cx - int(ScaleDoubleByDpi(0.5, &CWnd::wndTop) + 0.25);
    const CString strPart = strShown.Mid(nStart, nLength);
    rectPart.right = std::min(rectPart.left + pDC->GetTextExtent(strPart).cx, rect.right);
    if (rectPart.left < rectPart.right) {
        HighlightColors colors(*pDC, clrBack, clrText);
        pDC->DrawText(strPart, rectPart, (nFormat & ~(DT_RIGHT | DT_CENTER)) | DT_NOPREFIX);
    }
    return nHeight;
}

BOOL CZynCommonTools::DrawParentBackground(CWnd* pWnd, CDC* pDC, const RECT* pRect)
{
    return SystemInfo().EraseChildBackground(pWnd, pDC, pRect);
}

BOOL CZynCommonTools::CaptureWindowBitmap(CBitmap& bitmap, CWnd* pWnd)
{
    bitmap.DeleteObject();
    HWND hwnd = AfxGetSafeHwnd(pWnd ? pWnd : AfxGetMainWnd());
    if (!IsWindow(hwnd))
        return FALSE;
    CRect rect;
    GetWindowRect(hwnd, &rect);
    const CSize size = rect.Size();
    void* pBits = nullptr;
    HBITMAP hBitmap = CZynGdiPainter::CreateDIB32(size, &pBits);
    if (!hBitmap)
        return FALSE;

    const bool bChild = (GetWindowLongPtrW(hwnd, GWL_STYLE) & WS_CHILD) != 0;
    {
        CDC dc;
        dc.CreateCompatibleDC(nullptr);
        HGDIOBJ hOldBitmap = SelectObject(dc.m_hDC, hBitmap);
        dc.FillRect(CRect(CPoint(0, 0), size), &SystemInfo().m_brBtnFace);
        constexpr UINT RenderFullContent = 2;
        if (bChild || !SystemInfo().PrintWindow(hwnd, dc.m_hDC, RenderFullContent))
            SendMessageW(hwnd, WM_PRINT, WPARAM(dc.m_hDC), PRF_CLIENT | PRF_NONCLIENT | PRF_CHILDREN | PRF_ERASEBKGND);
        SelectObject(dc.m_hDC, hOldBitmap);
    }

    // Where a frame is drawn by the window manager its picture has black holes.
    CRect rectClient(CPoint(0, 0), size);
    const bool bFillHoles = !bChild && SystemInfo().m_bIsWindows8OrLater && IsWindow(hwnd);
    if (bFillHoles) {
        GetClientRect(hwnd, &rectClient);
        MapWindowPoints(hwnd, nullptr, reinterpret_cast<POINT*>(&rectClient), 2);
        rectClient.OffsetRect(-rect.left, -rect.top);
    }
    DWORD* pPixel = static_cast<DWORD*>(pBits);
    for (int y = size.cy - 1; y >= 0; --y)
        for (int x = 0; x < size.cx; ++x, ++pPixel)
            if (bFillHoles && *pPixel == 0xFF000000 && !rectClient.PtInRect(CPoint(x, y)))
                *pPixel = 0xFFFFFFFF;
            else
                *pPixel |= 0xFF000000;
    return bitmap.Attach(hBitmap);
}
