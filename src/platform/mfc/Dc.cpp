/*
 * Draws and measures through two device handles: m_hDC takes the output, while m_hAttribDC answers
 * questions about mapping and text size. Attach makes them the same; where they differ, settings
 * that both must share go through ForBoth, so that what is measured on one fits what is drawn on
 * the other. Attach also enters the object in the thread's map, and Detach takes it out before the
 * handle goes back to the system. ~CDC deletes a handle that is still attached, so the classes for
 * window contexts detach and release theirs in their own destructors.
 */
#include "platform/mfc/Dc.h"

#include "platform/gdi/Printing.h"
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

// The object made for an unknown handle doesn't own it and is only good until DeleteTempMap, so
// don't keep the pointer.
CDC* CDC::FromHandle(HDC handle)
{
    return AfxGetThreadState()->m_deviceContexts.FindOrMake(handle, [=] {
        auto* dc = new CDC;
        dc->m_hDC = dc->m_hAttribDC = handle;
        return dc;
    });
}

void CDC::DeleteTempMap()
{
    // Both handles are emptied first, or ~CDC would delete a device context that belongs to
    // someone else.
    AfxGetThreadState()->m_deviceContexts.DeleteTemporaries([](CDC& dc) { dc.m_hDC = dc.m_hAttribDC = nullptr; });
}

CWnd* CDC::GetWindow() const
{
    return CWnd::FromHandle(::WindowFromDC(m_hDC));
}

// A null handle is refused and changes nothing, so the Create functions can pass on whatever the
// system returns. The object should be empty before, as a handle it already holds is overwritten
// and not deleted.
BOOL CDC::Attach(HDC dc)
{
    if (!dc)
        return FALSE;
    m_hDC = dc;
    AfxGetThreadState()->m_deviceContexts.Attach(dc, this);
    SetAttribDC(dc);
    return TRUE;
}

// The caller owns the returned handle from then on. The attribute handle is dropped as well. Null
// comes back if nothing was attached.
HDC CDC::Detach()
{
    HDC dc = m_hDC;
    if (dc)
        AfxGetThreadState()->m_deviceContexts.Detach(dc);
    ReleaseAttribDC();
    m_hDC = nullptr;
    return dc;
}

BOOL CDC::CreateDC(LPCTSTR driverName, LPCTSTR deviceName, LPCTSTR output, const void* initData)
{
    return Attach(::CreateDCW(driverName, deviceName, output, static_cast<const DEVMODE*>(initData)));
}

BOOL CDC::CreateIC(LPCTSTR driverName, LPCTSTR deviceName, LPCTSTR output, const void* initData)
{
    return Attach(::CreateICW(driverName, deviceName, output, static_cast<const DEVMODE*>(initData)));
}

BOOL CDC::CreateCompatibleDC(CDC* dc)
{
    return Attach(::CreateCompatibleDC(dc ? dc->m_hDC : nullptr));
}

BOOL CDC::DeleteDC()
{
    return m_hDC && ::DeleteDC(Detach());
}

// Calls the function for the output device and then, if it is another one, for the attribute
// device. The later result counts, and so does what is written through a pointer such as &old:
// both then tell of the attribute device. A shared handle is called only once, or an offset of 10
// would move it by 20. Must stand above its callers, because its return type is deduced from the
// body.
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

// The number goes to both devices, so a positive one fits only if both have equally many saved
// states; -1 means the latest on each.
BOOL CDC::RestoreDC(int savedDC)
{
    return ForBoth(::RestoreDC, savedDC);
}

CPoint CDC::GetDCOrg() const
{
    CPoint origin;
    ::GetDCOrgEx(m_hDC, &origin);
    return origin;
}

// --- Objects

HGDIOBJ CDC::Select(HGDIOBJ object)
{
    return ForBoth(::SelectObject, object);
}

CPen* CDC::SelectObject(CPen* pen)
{
    return CPen::FromHandle(HPEN(Select(pen ? pen->m_hObject : nullptr)));
}

CBrush* CDC::SelectObject(CBrush* brush)
{
    return CBrush::FromHandle(HBRUSH(Select(brush ? brush->m_hObject : nullptr)));
}

CFont* CDC::SelectObject(CFont* font)
{
    return CFont::FromHandle(HFONT(Select(font ? font->m_hObject : nullptr)));
}

// Goes to the output alone, since a bitmap can be selected into only one device context at a time.
CBitmap* CDC::SelectObject(CBitmap* bitmap)
{
    return CBitmap::FromHandle(HBITMAP(::SelectObject(m_hDC, bitmap ? bitmap->m_hObject : nullptr)));
}

int CDC::SelectObject(CRgn* rgn)
{
    return SelectClipRgn(rgn);
}

CGdiObject* CDC::SelectObject(CGdiObject* object)
{
    return CGdiObject::FromHandle(Select(object ? object->m_hObject : nullptr));
}

CGdiObject* CDC::SelectStockObject(int index)
{
    return CGdiObject::FromHandle(Select(::GetStockObject(index)));
}

CPalette* CDC::SelectPalette(CPalette* palette, BOOL forceBackground)
{
    return CPalette::FromHandle(::SelectPalette(m_hDC, palette ? HPALETTE(*palette) : nullptr, forceBackground));
}

// --- Colours and modes

COLORREF CDC::SetBkColor(COLORREF crColor)
{
    return ForBoth(::SetBkColor, crColor);
}

int CDC::SetBkMode(int bkMode)
{
    return ForBoth(::SetBkMode, bkMode);
}

int CDC::SetPolyFillMode(int polyFillMode)
{
    return ForBoth(::SetPolyFillMode, polyFillMode);
}

int CDC::SetROP2(int drawMode)
{
    return ForBoth(::SetROP2, drawMode);
}

int CDC::SetStretchBltMode(int stretchMode)
{
    return ForBoth(::SetStretchBltMode, stretchMode);
}

COLORREF CDC::SetTextColor(COLORREF crColor)
{
    return ForBoth(::SetTextColor, crColor);
}

DWORD CDC::SetLayout(DWORD layout)
{
    return ForBoth(::SetLayout, layout);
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

int CDC::SetMapMode(int mapMode)
{
    return ForBoth(::SetMapMode, mapMode);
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

CPoint CDC::OffsetViewportOrg(int width, int height)
{
    CPoint old;
    ForBoth(::OffsetViewportOrgEx, width, height, &old);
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

CPoint CDC::OffsetWindowOrg(int width, int height)
{
    CPoint old;
    ForBoth(::OffsetWindowOrgEx, width, height, &old);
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
void CDC::DPtoLP(LPSIZE size) const
{
    // With a window origin of (100, 0) and two pixels to a unit, a size of 40 by 20 gives the
    // points (100, 0) and (120, 10), and so 20 by 10.
    POINT points[2] = {{0, 0}, {size->cx, size->cy}};
    DPtoLP(points, 2);
    *size = {std::abs(points[1].x - points[0].x), std::abs(points[1].y - points[0].y)};
}

void CDC::LPtoDP(LPSIZE size) const
{
    POINT points[2] = {{0, 0}, {size->cx, size->cy}};
    LPtoDP(points, 2);
    *size = {std::abs(points[1].x - points[0].x), std::abs(points[1].y - points[0].y)};
}

// Hundredths of a millimetre in an inch.
constexpr int HIMETRIC_INCH = 2540;

void CDC::DPtoHIMETRIC(LPSIZE size) const
{
    // MulDiv multiplies in 64 bits and rounds the quotient: 48 pixels at 96 to the inch become
    // 1270.
    size->cx = MulDiv(size->cx, HIMETRIC_INCH, GetDeviceCaps(LOGPIXELSX));
    size->cy = MulDiv(size->cy, HIMETRIC_INCH, GetDeviceCaps(LOGPIXELSY));
}

void CDC::HIMETRICtoDP(LPSIZE size) const
{
    size->cx = MulDiv(size->cx, GetDeviceCaps(LOGPIXELSX), HIMETRIC_INCH);
    size->cy = MulDiv(size->cy, GetDeviceCaps(LOGPIXELSY), HIMETRIC_INCH);
}

void CDC::LPtoHIMETRIC(LPSIZE size) const
{
    // By way of pixels, as only these have a known number to the inch.
    LPtoDP(size);
    DPtoHIMETRIC(size);
}

void CDC::HIMETRICtoLP(LPSIZE size) const
{
    HIMETRICtoDP(size);
    DPtoLP(size);
}

// --- Clipping concerns the output alone, since attributes aren't drawn.

int CDC::SelectClipRgn(CRgn* rgn)
{
    return ForBoth(::SelectClipRgn, rgn ? HRGN(*rgn) : nullptr);
}

int CDC::SelectClipRgn(CRgn* rgn, int mode)
{
    return ForBoth(::ExtSelectClipRgn, rgn ? HRGN(*rgn) : nullptr, mode);
}

int CDC::ExcludeClipRect(int x1, int y1, int x2, int y2)
{
    return ForBoth(::ExcludeClipRect, x1, y1, x2, y2);
}

int CDC::ExcludeUpdateRgn(CWnd* window)
{
    return ::ExcludeUpdateRgn(m_hDC, window->m_hWnd);
}

int CDC::IntersectClipRect(int x1, int y1, int x2, int y2)
{
    return ForBoth(::IntersectClipRect, x1, y1, x2, y2);
}

int CDC::OffsetClipRgn(int x, int y)
{
    return ForBoth(::OffsetClipRgn, x, y);
}

// Only the output device has the path, so the clip region that comes of it is copied to the
// attribute device. Clip regions are in device units, and the copy needs no conversion.
BOOL CDC::SelectClipPath(int mode)
{
    if (!::SelectClipPath(m_hDC, mode))
        return FALSE;
    if (m_hAttribDC == m_hDC)
        return TRUE;
    CRgn region;
    // GetClipRgn fills a region that must exist already; its first size doesn't matter.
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

// Brings the attribute device to where a drawing call left the output. The position is asked for,
// since an arc ends where a radial meets its ellipse and not at a point passed in. It is in
// logical units, so both devices need the same mapping.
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

int CDC::SetArcDirection(int arcDirection)
{
    return ForBoth(::SetArcDirection, arcDirection);
}

BOOL CDC::PolylineTo(const POINT* points, int count)
{
    return ::PolylineTo(m_hDC, points, count) && FollowPosition(m_hDC, m_hAttribDC);
}

BOOL CDC::PolyBezierTo(const POINT* points, int count)
{
    return ::PolyBezierTo(m_hDC, points, count) && FollowPosition(m_hDC, m_hAttribDC);
}

float CDC::GetMiterLimit() const
{
    float limit = 0;
    ::GetMiterLimit(m_hDC, &limit);
    return limit;
}

// --- Areas

void CDC::FillSolidRect(LPCRECT rect, COLORREF clr)
{
    ::SetBkColor(m_hDC, clr);
    ::ExtTextOutW(m_hDC, 0, 0, ETO_OPAQUE, rect, nullptr, 0, nullptr);
}

// Fills by way of opaque text output without any text, which needs no brush. The background colour
// of the output device stays at clr afterwards.
void CDC::FillSolidRect(int x, int y, int cx, int cy, COLORREF clr)
{
    CRect rect(x, y, x + cx, y + cy);
    FillSolidRect(&rect, clr);
}

void CDC::Draw3dRect(LPCRECT rect, COLORREF topLeftColor, COLORREF bottomRightColor)
{
    Draw3dRect(rect->left, rect->top, rect->right - rect->left, rect->bottom - rect->top, topLeftColor,
               bottomRightColor);
}

// Draws edges one unit thick. Negative widths reach back inside: with x 0 and cx 10, the right
// edge spans from 10 to 9 and is column 9. The top and left edges stop one short, so the corners
// at top right and bottom left have the second colour.
void CDC::Draw3dRect(int x, int y, int cx, int cy, COLORREF topLeftColor, COLORREF bottomRightColor)
{
    FillSolidRect(x, y, cx - 1, 1, topLeftColor);
    FillSolidRect(x, y, 1, cy - 1, topLeftColor);
    FillSolidRect(x + cx, y, -1, cy, bottomRightColor);
    FillSolidRect(x, y + cy, cx, -1, bottomRightColor);
}

// Made at the first call, shared by all callers and kept from then on, so nobody may delete it.
CBrush* CDC::GetHalftoneBrush()
{
    static auto* brush = [] {
        // Neighbouring rows have opposite bits, which gives a chequerboard. Each row is a WORD
        // because the rows of such a bitmap are padded to 16 bits.
        WORD pattern[8];
        for (int row = 0; row < 8; ++row)
            pattern[row] = row & 1 ? 0xAAAA : 0x5555;
        CBitmap bitmap;
        bitmap.CreateBitmap(8, 8, 1, 1, pattern);
        auto* made = new CBrush;
        // The brush keeps its own copy of the pattern, so the bitmap may go at the end of this
        // block.
        made->CreatePatternBrush(&bitmap);
        return made;
    }();
    return brush;
}

// Inverts the new frame, and takes the last one away by inverting it again, so lastRect, lastSize
// and brushLast must be what the call before used. The frames become clip regions, so the
// rectangles count in device units.
void CDC::DrawDragRect(LPCRECT rect, SIZE size, LPCRECT lastRect, SIZE lastSize, CBrush* brushObject, CBrush* brushLast)
{
    // A frame is what lies between the rectangle and the one inside it.
    auto frame = [](const RECT* outer, SIZE width, CRgn& region) {
        CRect inner(outer);
        inner.InflateRect(-width.cx, -width.cy);
        // A frame thicker than half the rectangle turns inner inside out, say with left 6 and
        // right 4; the intersection is then empty, and the frame is the whole rectangle.
        inner.IntersectRect(&inner, outer);
        CRgn hole;
        hole.CreateRectRgnIndirect(&inner);
        region.CreateRectRgnIndirect(outer);
        region.CombineRgn(&region, &hole, RGN_XOR);
    };
    // PatBlt covers the whole clip box, and the region selected before confines it to the frame.
    auto invert = [this](CRgn& region, CBrush* brush) {
        SelectClipRgn(&region);
        CRect box;
        GetClipBox(&box);
        CBrush* old = SelectObject(brush);
        PatBlt(box.left, box.top, box.Width(), box.Height(), PATINVERT);
        SelectObject(old);
    };

    if (!brushObject)
        brushObject = GetHalftoneBrush();
    // Comes after the default for brushObject, so that without either brush both frames use the
    // halftone one.
    if (!brushLast)
        brushLast = brushObject;

    CRgn now, last;
    frame(rect, size, now);
    if (lastRect) {
        frame(lastRect, lastSize, last);
        // With one brush for both, what they share stays as it is, and nothing flickers.
        if (brushObject->m_hObject == brushLast->m_hObject)
            now.CombineRgn(&now, &last, RGN_XOR);
        else
            invert(last, brushLast);
    }
    invert(now, brushObject);
    // Leaves no clip region at all, so a caller with one of its own has to select it again.
    SelectClipRgn(nullptr);
}

BOOL CDC::DrawState(CPoint pt, CSize size, HBITMAP bitmap, UINT flags, HBRUSH brush)
{
    return ::DrawStateW(m_hDC, brush, nullptr, LPARAM(bitmap), 0, pt.x, pt.y, size.cx, size.cy, flags | DST_BITMAP);
}

BOOL CDC::DrawState(CPoint pt, CSize size, CBitmap* bitmap, UINT flags, CBrush* brush)
{
    return DrawState(pt, size, HBITMAP(*bitmap), flags, brush ? HBRUSH(*brush) : nullptr);
}

BOOL CDC::DrawState(CPoint pt, CSize size, HICON icon, UINT flags, HBRUSH brush)
{
    return ::DrawStateW(m_hDC, brush, nullptr, LPARAM(icon), 0, pt.x, pt.y, size.cx, size.cy, flags | DST_ICON);
}

BOOL CDC::DrawState(CPoint pt, CSize size, HICON icon, UINT flags, CBrush* brush)
{
    return DrawState(pt, size, icon, flags, brush ? HBRUSH(*brush) : nullptr);
}

BOOL CDC::DrawState(CPoint pt, CSize size, LPCTSTR text, UINT flags, BOOL prefixText, int textLen, HBRUSH brush)
{
    return ::DrawStateW(m_hDC, brush, nullptr, LPARAM(text), WPARAM(textLen), pt.x, pt.y, size.cx, size.cy,
                        flags | (prefixText ? DST_PREFIXTEXT : DST_TEXT));
}

// --- Text

BOOL CDC::TextOut(int x, int y, LPCTSTR string, int count)
{
    return ::TextOutW(m_hDC, x, y, string, count);
}

BOOL CDC::ExtTextOut(int x, int y, UINT options, LPCRECT rect, LPCTSTR string, UINT count, const INT* dxWidths)
{
    return ::ExtTextOutW(m_hDC, x, y, options, rect, string, count, dxWidths);
}

// The width is in the low word and the height in the high one: 0x00100040 is 64 by 16.
static CSize SizeOf(DWORD packed)
{
    return {LOWORD(packed), HIWORD(packed)};
}

CSize CDC::TabbedTextOut(int x, int y, LPCTSTR string, int count, int tabPositions, const INT* lpnTabStopPositions,
                         int tabOrigin)
{
    return SizeOf(::TabbedTextOutW(m_hDC, x, y, string, count, tabPositions, lpnTabStopPositions, tabOrigin));
}

int CDC::DrawText(LPCTSTR string, int count, LPRECT rect, UINT format)
{
    return ::DrawTextW(m_hDC, string, count, rect, format);
}

int CDC::DrawTextEx(LPTSTR string, int count, LPRECT rect, UINT format, LPDRAWTEXTPARAMS dtParams)
{
    return ::DrawTextExW(m_hDC, string, count, rect, format, dtParams);
}

int CDC::DrawTextEx(const CString& str, LPRECT rect, UINT format, LPDRAWTEXTPARAMS dtParams)
{
    CString text(str); // DT_MODIFYSTRING may write into it, up to four characters more
    int length = text.GetLength();
    int height = DrawTextEx(text.GetBuffer(length + 4), length, rect, format, dtParams);
    text.ReleaseBuffer();
    return height;
}

CSize CDC::GetTextExtent(LPCTSTR string, int count) const
{
    CSize size;
    ::GetTextExtentPoint32W(m_hAttribDC, string, count, &size);
    return size;
}

// Differs from GetTextExtent in asking the output device, whose font may measure differently from
// that of the attribute device.
CSize CDC::GetOutputTextExtent(LPCTSTR string, int count) const
{
    CSize size;
    ::GetTextExtentPoint32W(m_hDC, string, count, &size);
    return size;
}

CSize CDC::GetTabbedTextExtent(LPCTSTR string, int count, int tabPositions, const INT* lpnTabStopPositions) const
{
    return SizeOf(::GetTabbedTextExtentW(m_hAttribDC, string, count, tabPositions, lpnTabStopPositions));
}

BOOL CDC::GrayString(CBrush* brush, GRAYSTRINGPROC output, LPARAM data, int count, int x, int y, int width, int height)
{
    return ::GrayStringW(m_hDC, brush ? HBRUSH(*brush) : nullptr, output, data, count, x, y, width, height);
}

UINT CDC::SetTextAlign(UINT flags)
{
    return ForBoth(::SetTextAlign, flags);
}

int CDC::GetTextFace(CString& rString) const
{
    int length = ::GetTextFaceW(m_hAttribDC, 0, nullptr);
    ::GetTextFaceW(m_hAttribDC, length, rString.GetBuffer(length));
    rString.ReleaseBuffer();
    return length;
}

int CDC::SetTextJustification(int breakExtra, int breakCount)
{
    return ForBoth(::SetTextJustification, breakExtra, breakCount);
}

int CDC::SetTextCharacterExtra(int charExtra)
{
    return ForBoth(::SetTextCharacterExtra, charExtra);
}

// --- Device contexts of windows

CPaintDC::CPaintDC(CWnd* window) : m_hWnd(window->m_hWnd)
{
    Attach(::BeginPaint(m_hWnd, &m_ps));
}

CPaintDC::~CPaintDC()
{
    // Comes before EndPaint, which releases the handle: once it is detached, ~CDC finds nothing to
    // delete.
    Detach();
    ::EndPaint(m_hWnd, &m_ps);
}

// A null window gives the device context of the whole screen.
CClientDC::CClientDC(CWnd* window) : m_hWnd(AfxGetSafeHwnd(window))
{
    Attach(::GetDC(m_hWnd));
}

// What GetDC gave must be released and not deleted; Detach empties the object before ~CDC runs.
CClientDC::~CClientDC()
{
    ::ReleaseDC(m_hWnd, Detach());
}

// Covers the whole window with frame and title, so the origin is the window's corner and not that
// of the client area.
CWindowDC::CWindowDC(CWnd* window) : m_hWnd(AfxGetSafeHwnd(window))
{
    Attach(::GetWindowDC(m_hWnd));
}

CWindowDC::~CWindowDC()
{
    ::ReleaseDC(m_hWnd, Detach());
}
