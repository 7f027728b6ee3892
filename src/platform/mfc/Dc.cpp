#include "platform/mfc/Dc.h"

#include "platform/mfc/State.h"

IMPLEMENT_DYNCREATE(CDC, CObject)
IMPLEMENT_DYNAMIC(CPaintDC, CDC)
IMPLEMENT_DYNAMIC(CClientDC, CDC)
IMPLEMENT_DYNAMIC(CWindowDC, CDC)

CDC::~CDC()
{
    if (m_hDC)
        ::DeleteDC(Detach());
}

CDC* CDC::FromHandle(HDC hDC)
{
    return AfxGetThreadState()->m_deviceContexts.FindOrMake(hDC, [=] {
        auto* dc = new CDC;
        dc->m_hDC = dc->m_hAttribDC = hDC;
        return dc;
    });
}

void CDC::DeleteTempMap()
{
    AfxGetThreadState()->m_deviceContexts.DeleteTemporaries([](CDC& dc) { dc.m_hDC = dc.m_hAttribDC = nullptr; });
}

CWnd* CDC::GetWindow() const
{
    return CWnd::FromHandle(::WindowFromDC(m_hDC));
}

BOOL CDC::Attach(HDC hDC)
{
    if (!hDC)
        return FALSE;
    m_hDC = hDC;
    AfxGetThreadState()->m_deviceContexts.Attach(hDC, this);
    SetAttribDC(hDC);
    return TRUE;
}

HDC CDC::Detach()
{
    HDC dc = m_hDC;
    if (dc)
        AfxGetThreadState()->m_deviceContexts.Detach(dc);
    ReleaseAttribDC();
    m_hDC = nullptr;
    return dc;
}

BOOL CDC::CreateCompatibleDC(CDC* pDC)
{
    return Attach(::CreateCompatibleDC(pDC ? pDC->m_hDC : nullptr));
}

BOOL CDC::DeleteDC()
{
    return m_hDC && ::DeleteDC(Detach());
}

template <class Function, class... Arguments>
auto CDC::ForBoth(Function function, Arguments... arguments)
{
    auto result = function(m_hDC ? m_hDC : m_hAttribDC, arguments...);
    if (m_hDC && m_hAttribDC && m_hAttribDC != m_hDC)
        result = function(m_hAttribDC, arguments...);
    return result;
}

int CDC::SaveDC()
{
    return ForBoth(::SaveDC);
}

BOOL CDC::RestoreDC(int nSavedDC)
{
    return ForBoth(::RestoreDC, nSavedDC);
}

CPoint CDC::GetDCOrg() const
{
    CPoint origin;
    ::GetDCOrgEx(m_hDC, &origin);
    return origin;
}

// --- Objects

HGDIOBJ CDC::Select(HGDIOBJ hObject)
{
    return ForBoth(::SelectObject, hObject);
}

CPen* CDC::SelectObject(CPen* pPen)
{
    return CPen::FromHandle(HPEN(Select(pPen ? pPen->m_hObject : nullptr)));
}

CBrush* CDC::SelectObject(CBrush* pBrush)
{
    return CBrush::FromHandle(HBRUSH(Select(pBrush ? pBrush->m_hObject : nullptr)));
}

CFont* CDC::SelectObject(CFont* pFont)
{
    return CFont::FromHandle(HFONT(Select(pFont ? pFont->m_hObject : nullptr)));
}

CBitmap* CDC::SelectObject(CBitmap* pBitmap)
{
    return CBitmap::FromHandle(HBITMAP(::SelectObject(m_hDC, pBitmap ? pBitmap->m_hObject : nullptr)));
}

int CDC::SelectObject(CRgn* pRgn)
{
    return SelectClipRgn(pRgn);
}

CGdiObject* CDC::SelectObject(CGdiObject* pObject)
{
    return CGdiObject::FromHandle(Select(pObject ? pObject->m_hObject : nullptr));
}

CGdiObject* CDC::SelectStockObject(int nIndex)
{
    return CGdiObject::FromHandle(Select(::GetStockObject(nIndex)));
}

CPalette* CDC::SelectPalette(CPalette* pPalette, BOOL bForceBackground)
{
    return CPalette::FromHandle(::SelectPalette(m_hDC, pPalette ? HPALETTE(*pPalette) : nullptr, bForceBackground));
}

// --- Colours and modes

COLORREF CDC::SetBkColor(COLORREF crColor)
{
    return ForBoth(::SetBkColor, crColor);
}

int CDC::SetBkMode(int nBkMode)
{
    return ForBoth(::SetBkMode, nBkMode);
}

int CDC::SetPolyFillMode(int nPolyFillMode)
{
    return ForBoth(::SetPolyFillMode, nPolyFillMode);
}

int CDC::SetROP2(int nDrawMode)
{
    return ForBoth(::SetROP2, nDrawMode);
}

int CDC::SetStretchBltMode(int nStretchMode)
{
    return ForBoth(::SetStretchBltMode, nStretchMode);
}

COLORREF CDC::SetTextColor(COLORREF crColor)
{
    return ForBoth(::SetTextColor, crColor);
}

DWORD CDC::SetLayout(DWORD dwLayout)
{
    return ForBoth(::SetLayout, dwLayout);
}

CPoint CDC::GetBrushOrg() const
{
    CPoint origin;
    ::GetBrushOrgEx(m_hDC, &origin);
    return origin;
}

CPoint CDC::SetBrushOrg(int x, int y)
{
    CPoint old;
    ::SetBrushOrgEx(m_hDC, x, y, &old);
    return old;
}

// --- Mapping

int CDC::SetMapMode(int nMapMode)
{
    return ForBoth(::SetMapMode, nMapMode);
}

CPoint CDC::GetViewportOrg() const
{
    CPoint origin;
    ::GetViewportOrgEx(m_hAttribDC, &origin);
    return origin;
}

CPoint CDC::SetViewportOrg(int x, int y)
{
    CPoint old;
    ForBoth(::SetViewportOrgEx, x, y, &old);
    return old;
}

CPoint CDC::OffsetViewportOrg(int nWidth, int nHeight)
{
    CPoint old;
    ForBoth(::OffsetViewportOrgEx, nWidth, nHeight, &old);
    return old;
}

CSize CDC::GetViewportExt() const
{
    CSize extent;
    ::GetViewportExtEx(m_hAttribDC, &extent);
    return extent;
}

CSize CDC::SetViewportExt(int cx, int cy)
{
    CSize old;
    ForBoth(::SetViewportExtEx, cx, cy, &old);
    return old;
}

CSize CDC::ScaleViewportExt(int xNum, int xDenom, int yNum, int yDenom)
{
    CSize old;
    ForBoth(::ScaleViewportExtEx, xNum, xDenom, yNum, yDenom, &old);
    return old;
}

CPoint CDC::GetWindowOrg() const
{
    CPoint origin;
    ::GetWindowOrgEx(m_hAttribDC, &origin);
    return origin;
}

CPoint CDC::SetWindowOrg(int x, int y)
{
    CPoint old;
    ForBoth(::SetWindowOrgEx, x, y, &old);
    return old;
}

CPoint CDC::OffsetWindowOrg(int nWidth, int nHeight)
{
    CPoint old;
    ForBoth(::OffsetWindowOrgEx, nWidth, nHeight, &old);
    return old;
}

CSize CDC::GetWindowExt() const
{
    CSize extent;
    ::GetWindowExtEx(m_hAttribDC, &extent);
    return extent;
}

CSize CDC::SetWindowExt(int cx, int cy)
{
    CSize old;
    ForBoth(::SetWindowExtEx, cx, cy, &old);
    return old;
}

CSize CDC::ScaleWindowExt(int xNum, int xDenom, int yNum, int yDenom)
{
    CSize old;
    ForBoth(::ScaleWindowExtEx, xNum, xDenom, yNum, yDenom, &old);
    return old;
}

// A size is a distance, so the origins cancel out, and its sign doesn't matter.
void CDC::DPtoLP(LPSIZE lpSize) const
{
    POINT points[2] = {{0, 0}, {lpSize->cx, lpSize->cy}};
    DPtoLP(points, 2);
    *lpSize = {std::abs(points[1].x - points[0].x), std::abs(points[1].y - points[0].y)};
}

void CDC::LPtoDP(LPSIZE lpSize) const
{
    POINT points[2] = {{0, 0}, {lpSize->cx, lpSize->cy}};
    LPtoDP(points, 2);
    *lpSize = {std::abs(points[1].x - points[0].x), std::abs(points[1].y - points[0].y)};
}

constexpr int HIMETRIC_INCH = 2540;

void CDC::DPtoHIMETRIC(LPSIZE lpSize) const
{
    lpSize->cx = MulDiv(lpSize->cx, HIMETRIC_INCH, GetDeviceCaps(LOGPIXELSX));
    lpSize->cy = MulDiv(lpSize->cy, HIMETRIC_INCH, GetDeviceCaps(LOGPIXELSY));
}

void CDC::HIMETRICtoDP(LPSIZE lpSize) const
{
    lpSize->cx = MulDiv(lpSize->cx, GetDeviceCaps(LOGPIXELSX), HIMETRIC_INCH);
    lpSize->cy = MulDiv(lpSize->cy, GetDeviceCaps(LOGPIXELSY), HIMETRIC_INCH);
}

void CDC::LPtoHIMETRIC(LPSIZE lpSize) const
{
    LPtoDP(lpSize);
    DPtoHIMETRIC(lpSize);
}

void CDC::HIMETRICtoLP(LPSIZE lpSize) const
{
    HIMETRICtoDP(lpSize);
    DPtoLP(lpSize);
}

// --- Clipping concerns the output alone, since attributes aren't drawn.

int CDC::SelectClipRgn(CRgn* pRgn)
{
    return ForBoth(::SelectClipRgn, pRgn ? HRGN(*pRgn) : nullptr);
}

int CDC::SelectClipRgn(CRgn* pRgn, int nMode)
{
    return ForBoth(::ExtSelectClipRgn, pRgn ? HRGN(*pRgn) : nullptr, nMode);
}

int CDC::ExcludeClipRect(int x1, int y1, int x2, int y2)
{
    return ForBoth(::ExcludeClipRect, x1, y1, x2, y2);
}

int CDC::ExcludeUpdateRgn(CWnd* pWnd)
{
    return ::ExcludeUpdateRgn(m_hDC, pWnd->m_hWnd);
}

int CDC::IntersectClipRect(int x1, int y1, int x2, int y2)
{
    return ForBoth(::IntersectClipRect, x1, y1, x2, y2);
}

int CDC::OffsetClipRgn(int x, int y)
{
    return ForBoth(::OffsetClipRgn, x, y);
}

BOOL CDC::SelectClipPath(int nMode)
{
    if (!::SelectClipPath(m_hDC, nMode))
        return FALSE;
    if (m_hAttribDC == m_hDC)
        return TRUE;
    CRgn region;
    region.CreateRectRgn(0, 0, 0, 0);
    return ::GetClipRgn(m_hDC, region) >= 0 && ::SelectClipRgn(m_hAttribDC, region) != ERROR;
}

// --- Lines

CPoint CDC::GetCurrentPosition() const
{
    CPoint position;
    ::GetCurrentPositionEx(m_hAttribDC, &position);
    return position;
}

CPoint CDC::MoveTo(int x, int y)
{
    CPoint old;
    ForBoth(::MoveToEx, x, y, &old);
    return old;
}

// Both devices keep the current position.
BOOL CDC::LineTo(int x, int y)
{
    if (m_hAttribDC && m_hAttribDC != m_hDC)
        ::MoveToEx(m_hAttribDC, x, y, nullptr);
    return ::LineTo(m_hDC, x, y);
}

static BOOL FollowPosition(HDC output, HDC attributes)
{
    POINT position;
    return attributes == output ||
           (::GetCurrentPositionEx(output, &position) && ::MoveToEx(attributes, position.x, position.y, nullptr));
}

BOOL CDC::ArcTo(int x1, int y1, int x2, int y2, int x3, int y3, int x4, int y4)
{
    return ::ArcTo(m_hDC, x1, y1, x2, y2, x3, y3, x4, y4) && FollowPosition(m_hDC, m_hAttribDC);
}

int CDC::SetArcDirection(int nArcDirection)
{
    return ForBoth(::SetArcDirection, nArcDirection);
}

BOOL CDC::PolylineTo(const POINT* lpPoints, int nCount)
{
    return ::PolylineTo(m_hDC, lpPoints, nCount) && FollowPosition(m_hDC, m_hAttribDC);
}

BOOL CDC::PolyBezierTo(const POINT* lpPoints, int nCount)
{
    return ::PolyBezierTo(m_hDC, lpPoints, nCount) && FollowPosition(m_hDC, m_hAttribDC);
}

float CDC::GetMiterLimit() const
{
    float limit = 0;
    ::GetMiterLimit(m_hDC, &limit);
    return limit;
}

// --- Areas

void CDC::FillSolidRect(LPCRECT lpRect, COLORREF clr)
{
    ::SetBkColor(m_hDC, clr);
    ::ExtTextOutW(m_hDC, 0, 0, ETO_OPAQUE, lpRect, nullptr, 0, nullptr);
}

void CDC::FillSolidRect(int x, int y, int cx, int cy, COLORREF clr)
{
    CRect rect(x, y, x + cx, y + cy);
    FillSolidRect(&rect, clr);
}

void CDC::Draw3dRect(LPCRECT lpRect, COLORREF clrTopLeft, COLORREF clrBottomRight)
{
    Draw3dRect(lpRect->left, lpRect->top, lpRect->right - lpRect->left, lpRect->bottom - lpRect->top, clrTopLeft,
               clrBottomRight);
}

void CDC::Draw3dRect(int x, int y, int cx, int cy, COLORREF clrTopLeft, COLORREF clrBottomRight)
{
    FillSolidRect(x, y, cx - 1, 1, clrTopLeft);
    FillSolidRect(x, y, 1, cy - 1, clrTopLeft);
    FillSolidRect(x + cx, y, -1, cy, clrBottomRight);
    FillSolidRect(x, y + cy, cx, -1, clrBottomRight);
}

CBrush* CDC::GetHalftoneBrush()
{
    static auto* brush = [] {
        WORD pattern[8];
        for (int row = 0; row < 8; ++row)
            pattern[row] = row & 1 ? 0xAAAA : 0x5555;
        CBitmap bitmap;
        bitmap.CreateBitmap(8, 8, 1, 1, pattern);
        auto* made = new CBrush;
        made->CreatePatternBrush(&bitmap);
        return made;
    }();
    return brush;
}

void CDC::DrawDragRect(LPCRECT lpRect, SIZE size, LPCRECT lpRectLast, SIZE sizeLast, CBrush* pBrush, CBrush* pBrushLast)
{
    // A frame is what lies between the rectangle and the one inside it.
    auto frame = [](const RECT* outer, SIZE width, CRgn& region) {
        CRect inner(outer);
        inner.InflateRect(-width.cx, -width.cy);
        inner.IntersectRect(&inner, outer);
        CRgn hole;
        hole.CreateRectRgnIndirect(&inner);
        region.CreateRectRgnIndirect(outer);
        region.CombineRgn(&region, &hole, RGN_XOR);
    };
    auto invert = [this](CRgn& region, CBrush* brush) {
        SelectClipRgn(&region);
        CRect box;
        GetClipBox(&box);
        CBrush* old = SelectObject(brush);
        PatBlt(box.left, box.top, box.Width(), box.Height(), PATINVERT);
        SelectObject(old);
    };

    if (!pBrush)
        pBrush = GetHalftoneBrush();
    if (!pBrushLast)
        pBrushLast = pBrush;

    CRgn now, last;
    frame(lpRect, size, now);
    if (lpRectLast) {
        frame(lpRectLast, sizeLast, last);
        // With one brush for both, what they share stays as it is, and nothing flickers.
        if (pBrush->m_hObject == pBrushLast->m_hObject)
            now.CombineRgn(&now, &last, RGN_XOR);
        else
            invert(last, pBrushLast);
    }
    invert(now, pBrush);
    SelectClipRgn(nullptr);
}

BOOL CDC::DrawState(CPoint pt, CSize size, HBITMAP hBitmap, UINT nFlags, HBRUSH hBrush)
{
    return ::DrawStateW(m_hDC, hBrush, nullptr, LPARAM(hBitmap), 0, pt.x, pt.y, size.cx, size.cy, nFlags | DST_BITMAP);
}

BOOL CDC::DrawState(CPoint pt, CSize size, CBitmap* pBitmap, UINT nFlags, CBrush* pBrush)
{
    return DrawState(pt, size, HBITMAP(*pBitmap), nFlags, pBrush ? HBRUSH(*pBrush) : nullptr);
}

BOOL CDC::DrawState(CPoint pt, CSize size, HICON hIcon, UINT nFlags, HBRUSH hBrush)
{
    return ::DrawStateW(m_hDC, hBrush, nullptr, LPARAM(hIcon), 0, pt.x, pt.y, size.cx, size.cy, nFlags | DST_ICON);
}

BOOL CDC::DrawState(CPoint pt, CSize size, HICON hIcon, UINT nFlags, CBrush* pBrush)
{
    return DrawState(pt, size, hIcon, nFlags, pBrush ? HBRUSH(*pBrush) : nullptr);
}

BOOL CDC::DrawState(CPoint pt, CSize size, LPCTSTR lpszText, UINT nFlags, BOOL bPrefixText, int nTextLen, HBRUSH hBrush)
{
    return ::DrawStateW(m_hDC, hBrush, nullptr, LPARAM(lpszText), WPARAM(nTextLen), pt.x, pt.y, size.cx, size.cy,
                        nFlags | (bPrefixText ? DST_PREFIXTEXT : DST_TEXT));
}

// --- Text

BOOL CDC::TextOut(int x, int y, LPCTSTR lpszString, int nCount)
{
    return ::TextOutW(m_hDC, x, y, lpszString, nCount);
}

BOOL CDC::ExtTextOut(int x, int y, UINT nOptions, LPCRECT lpRect, LPCTSTR lpszString, UINT nCount,
                     const INT* lpDxWidths)
{
    return ::ExtTextOutW(m_hDC, x, y, nOptions, lpRect, lpszString, nCount, lpDxWidths);
}

static CSize SizeOf(DWORD packed)
{
    return {LOWORD(packed), HIWORD(packed)};
}

CSize CDC::TabbedTextOut(int x, int y, LPCTSTR lpszString, int nCount, int nTabPositions,
                         const INT* lpnTabStopPositions, int nTabOrigin)
{
    return SizeOf(::TabbedTextOutW(m_hDC, x, y, lpszString, nCount, nTabPositions, lpnTabStopPositions, nTabOrigin));
}

int CDC::DrawText(LPCTSTR lpszString, int nCount, LPRECT lpRect, UINT nFormat)
{
    return ::DrawTextW(m_hDC, lpszString, nCount, lpRect, nFormat);
}

int CDC::DrawTextEx(LPTSTR lpszString, int nCount, LPRECT lpRect, UINT nFormat, LPDRAWTEXTPARAMS lpDTParams)
{
    return ::DrawTextExW(m_hDC, lpszString, nCount, lpRect, nFormat, lpDTParams);
}

int CDC::DrawTextEx(const CString& str, LPRECT lpRect, UINT nFormat, LPDRAWTEXTPARAMS lpDTParams)
{
    CString text(str); // DT_MODIFYSTRING may write into it, up to four characters more
    int length = text.GetLength();
    int height = DrawTextEx(text.GetBuffer(length + 4), length, lpRect, nFormat, lpDTParams);
    text.ReleaseBuffer();
    return height;
}

CSize CDC::GetTextExtent(LPCTSTR lpszString, int nCount) const
{
    CSize size;
    ::GetTextExtentPoint32W(m_hAttribDC, lpszString, nCount, &size);
    return size;
}

CSize CDC::GetOutputTextExtent(LPCTSTR lpszString, int nCount) const
{
    CSize size;
    ::GetTextExtentPoint32W(m_hDC, lpszString, nCount, &size);
    return size;
}

CSize CDC::GetTabbedTextExtent(LPCTSTR lpszString, int nCount, int nTabPositions, const INT* lpnTabStopPositions) const
{
    return SizeOf(::GetTabbedTextExtentW(m_hAttribDC, lpszString, nCount, nTabPositions, lpnTabStopPositions));
}

BOOL CDC::GrayString(CBrush* pBrush, GRAYSTRINGPROC lpfnOutput, LPARAM lpData, int nCount, int x, int y, int nWidth,
                     int nHeight)
{
    return ::GrayStringW(m_hDC, pBrush ? HBRUSH(*pBrush) : nullptr, lpfnOutput, lpData, nCount, x, y, nWidth, nHeight);
}

UINT CDC::SetTextAlign(UINT nFlags)
{
    return ForBoth(::SetTextAlign, nFlags);
}

int CDC::GetTextFace(CString& rString) const
{
    int length = ::GetTextFaceW(m_hAttribDC, 0, nullptr);
    ::GetTextFaceW(m_hAttribDC, length, rString.GetBuffer(length));
    rString.ReleaseBuffer();
    return length;
}

int CDC::SetTextJustification(int nBreakExtra, int nBreakCount)
{
    return ForBoth(::SetTextJustification, nBreakExtra, nBreakCount);
}

int CDC::SetTextCharacterExtra(int nCharExtra)
{
    return ForBoth(::SetTextCharacterExtra, nCharExtra);
}

// --- Device contexts of windows

CPaintDC::CPaintDC(CWnd* pWnd) : m_hWnd(pWnd->m_hWnd)
{
    Attach(::BeginPaint(m_hWnd, &m_ps));
}

CPaintDC::~CPaintDC()
{
    Detach();
    ::EndPaint(m_hWnd, &m_ps);
}

CClientDC::CClientDC(CWnd* pWnd) : m_hWnd(AfxGetSafeHwnd(pWnd))
{
    Attach(::GetDC(m_hWnd));
}

CClientDC::~CClientDC()
{
    ::ReleaseDC(m_hWnd, Detach());
}

CWindowDC::CWindowDC(CWnd* pWnd) : m_hWnd(AfxGetSafeHwnd(pWnd))
{
    Attach(::GetWindowDC(m_hWnd));
}

CWindowDC::~CWindowDC()
{
    ::ReleaseDC(m_hWnd, Detach());
}
