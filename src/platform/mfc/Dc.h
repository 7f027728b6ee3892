/*
 * Wraps a GDI drawing target, together with the device used for measuring, in one object, so that
 * callers draw, measure and convert coordinates through methods rather than raw handles. A context
 * is attached or created first; the inline methods then go straight to the GDI function with one
 * of the two handles. Text and mapping state is read back from the attribute handle, so a change
 * that reaches just one handle makes measuring drift from drawing. Overloads taking a CString,
 * POINT, SIZE or RECT unpack it and call the plain form, so overriding a virtual plain form covers
 * them too. The derived classes at the end bind a window's context to the lifetime of a C++
 * object.
 */
#pragma once
// Device contexts as objects. Drawing goes to m_hDC, questions about the device to m_hAttribDC: a print preview
// draws on the screen while text is measured on the printer. Functions that do both tell both, once when they are one.

#include "platform/gdi/Edges.h"
#include "platform/gdi/Icons.h"
#include "platform/mfc/GdiObjects.h"
#include "platform/user/Windows.h"

class CWnd;

class CDC : public CObject
{
    DECLARE_DYNCREATE(CDC)

public:
    // Both handles start null, so GDI calls fail until Attach, one of the Create functions or the
    // setters below supply a context. DECLARE_DYNCREATE depends on this constructor.
    CDC() = default;
    ~CDC() override;
    // A copy would hold the same handles, leaving two objects responsible for one context.
    CDC(const CDC&) = delete;
    CDC& operator=(const CDC&) = delete;

    // The result may be a temporary wrapper, so use it at once and do not store the pointer.
    static CDC* FromHandle(HDC handle);
    static void DeleteTempMap();

    operator HDC() const { return m_hDC; }
    HDC GetSafeHdc() const { return m_hDC; }
    CWnd* GetWindow() const;

    BOOL Attach(HDC dc);
    HDC Detach();
    // These setters replace one handle and leave the other alone. The handle they overwrite is not
    // freed, so whoever supplied it still has to release it.
    virtual void SetAttribDC(HDC dc) { m_hAttribDC = dc; }
    virtual void SetOutputDC(HDC dc) { m_hDC = dc; }
    // Forgets the handle without giving it back to the system. Afterwards the inline getters that
    // ask m_hAttribDC have no device to ask, until SetAttribDC is called again.
    virtual void ReleaseAttribDC() { m_hAttribDC = nullptr; }
    virtual void ReleaseOutputDC() { m_hDC = nullptr; }
    BOOL IsPrinting() const { return m_bPrinting; }

    BOOL CreateDC(LPCTSTR driverName, LPCTSTR deviceName, LPCTSTR output, const void* initData);
    BOOL CreateIC(LPCTSTR driverName, LPCTSTR deviceName, LPCTSTR output, const void* initData);
    BOOL CreateCompatibleDC(CDC* dc);
    BOOL DeleteDC();

    virtual int SaveDC();
    virtual BOOL RestoreDC(int savedDC);
    // During a print preview this describes the printer, so a resolution read here suits layout
    // but not the pixels of the screen.
    int GetDeviceCaps(int index) const { return ::GetDeviceCaps(m_hAttribDC, index); }
    CPoint GetDCOrg() const;

    // Objects. What comes back is the one that was selected before; a temporary wrapper if need be.
    CPen* SelectObject(CPen* pen);
    // Keep the returned object and select it again when done: GDI will not properly delete a pen,
    // brush or font while it is selected in a context.
    CBrush* SelectObject(CBrush* brush);
    virtual CFont* SelectObject(CFont* font);
    CBitmap* SelectObject(CBitmap* bitmap);
    // Regions differ from the other overloads: the result is a region type such as SIMPLEREGION,
    // not the previous object. GDI clips with a copy, so the caller still owns the region and may
    // delete it.
    int SelectObject(CRgn* rgn);
    CGdiObject* SelectObject(CGdiObject* object);
    virtual CGdiObject* SelectStockObject(int index);
    CPalette* SelectPalette(CPalette* palette, BOOL forceBackground);
    UINT RealizePalette() { return ::RealizePalette(m_hDC); }
    void UpdateColors() {}
    CPen* GetCurrentPen() const { return CPen::FromHandle(HPEN(::GetCurrentObject(m_hAttribDC, OBJ_PEN))); }
    CBrush* GetCurrentBrush() const { return CBrush::FromHandle(HBRUSH(::GetCurrentObject(m_hAttribDC, OBJ_BRUSH))); }
    CFont* GetCurrentFont() const { return CFont::FromHandle(HFONT(::GetCurrentObject(m_hAttribDC, OBJ_FONT))); }
    // Asks the output handle, unlike the getters around it, because the bitmap is the surface
    // being drawn on.
    CBitmap* GetCurrentBitmap() const { return CBitmap::FromHandle(HBITMAP(::GetCurrentObject(m_hDC, OBJ_BITMAP))); }
    CPalette* GetCurrentPalette() const
    {
        return CPalette::FromHandle(HPALETTE(::GetCurrentObject(m_hAttribDC, OBJ_PAL)));
    }

    // Colours and modes
    COLORREF GetNearestColor(COLORREF crColor) const { return ::GetNearestColor(m_hAttribDC, crColor); }
    COLORREF GetBkColor() const { return ::GetBkColor(m_hAttribDC); }
    int GetBkMode() const { return ::GetBkMode(m_hAttribDC); }
    int GetPolyFillMode() const { return ::GetPolyFillMode(m_hAttribDC); }
    int GetROP2() const { return ::GetROP2(m_hAttribDC); }
    int GetStretchBltMode() const { return ::GetStretchBltMode(m_hAttribDC); }
    COLORREF GetTextColor() const { return ::GetTextColor(m_hAttribDC); }
    virtual COLORREF SetBkColor(COLORREF crColor);
    int SetBkMode(int bkMode);
    int SetPolyFillMode(int polyFillMode);
    int SetROP2(int drawMode);
    int SetStretchBltMode(int stretchMode);
    virtual COLORREF SetTextColor(COLORREF crColor);
    // The DC brush and pen colours are both set and read on the output handle, so they stay
    // consistent without the attribute device. They show up when the stock DC_BRUSH or DC_PEN is
    // selected.
    COLORREF GetDCBrushColor() const { return ::GetDCBrushColor(m_hDC); }
    COLORREF SetDCBrushColor(COLORREF crColor) { return ::SetDCBrushColor(m_hDC, crColor); }
    COLORREF GetDCPenColor() const { return ::GetDCPenColor(m_hDC); }
    COLORREF SetDCPenColor(COLORREF crColor) { return ::SetDCPenColor(m_hDC, crColor); }
    CPoint GetBrushOrg() const;
    CPoint SetBrushOrg(int x, int y);
    CPoint SetBrushOrg(POINT point) { return SetBrushOrg(point.x, point.y); }
    DWORD GetLayout() const { return ::GetLayout(m_hAttribDC); }
    DWORD SetLayout(DWORD layout);

    // Mapping
    int GetMapMode() const { return ::GetMapMode(m_hAttribDC); }
    // Set the mode before the extents: GDI ignores extent changes unless the mode is MM_ISOTROPIC
    // or MM_ANISOTROPIC. For MM_ISOTROPIC the window extent must come before the viewport extent,
    // which GDI then adjusts to keep both axes equal.
    virtual int SetMapMode(int mapMode);
    CPoint GetViewportOrg() const;
    virtual CPoint SetViewportOrg(int x, int y);
    // Calls the virtual form, so an override of that one also catches points. A derived class that
    // overrides one overload hides the others of that name unless it adds a using declaration.
    CPoint SetViewportOrg(POINT point) { return SetViewportOrg(point.x, point.y); }
    virtual CPoint OffsetViewportOrg(int width, int height);
    CSize GetViewportExt() const;
    virtual CSize SetViewportExt(int cx, int cy);
    CSize SetViewportExt(SIZE size) { return SetViewportExt(size.cx, size.cy); }
    // GDI multiplies first and divides afterwards: an extent of 100 with xNum 3 and xDenom 2
    // becomes 150. The denominators must not be zero.
    virtual CSize ScaleViewportExt(int xNum, int xDenom, int yNum, int yDenom);
    CPoint GetWindowOrg() const;
    CPoint SetWindowOrg(int x, int y);
    CPoint SetWindowOrg(POINT point) { return SetWindowOrg(point.x, point.y); }
    CPoint OffsetWindowOrg(int width, int height);
    CSize GetWindowExt() const;
    virtual CSize SetWindowExt(int cx, int cy);
    CSize SetWindowExt(SIZE size) { return SetWindowExt(size.cx, size.cy); }
    virtual CSize ScaleWindowExt(int xNum, int xDenom, int yNum, int yDenom);
    void DPtoLP(LPPOINT points, int count = 1) const { ::DPtoLP(m_hAttribDC, points, count); }
    // A RECT has the memory layout of two POINTs, so its corners are converted as a pair: {10, 20,
    // 110, 70} is handled as (10, 20) and (110, 70). The result is not normalised; in a mode where
    // y grows upwards, top ends up greater than bottom.
    void DPtoLP(LPRECT rect) const { DPtoLP(reinterpret_cast<LPPOINT>(rect), 2); }
    void DPtoLP(LPSIZE size) const;
    void LPtoDP(LPPOINT points, int count = 1) const { ::LPtoDP(m_hAttribDC, points, count); }
    void LPtoDP(LPRECT rect) const { LPtoDP(reinterpret_cast<LPPOINT>(rect), 2); }
    void LPtoDP(LPSIZE size) const;
    // HIMETRIC units are hundredths of a millimetre, so an inch is 2540 of them.
    void DPtoHIMETRIC(LPSIZE size) const;
    void HIMETRICtoDP(LPSIZE size) const;
    void LPtoHIMETRIC(LPSIZE size) const;
    void HIMETRICtoLP(LPSIZE size) const;

    // Clipping
    virtual int GetClipBox(LPRECT rect) const { return ::GetClipBox(m_hDC, rect); }
    // Clipping questions go to the output handle, since that is where pixels are kept or cut off.
    // They are virtual, and the POINT overload follows an override.
    virtual BOOL PtVisible(int x, int y) const { return ::PtVisible(m_hDC, x, y); }
    BOOL PtVisible(POINT point) const { return PtVisible(point.x, point.y); }
    virtual BOOL RectVisible(LPCRECT rect) const { return ::RectVisible(m_hDC, rect); }
    int SelectClipRgn(CRgn* rgn);
    int SelectClipRgn(CRgn* rgn, int mode);
    int ExcludeClipRect(int x1, int y1, int x2, int y2);
    int ExcludeClipRect(LPCRECT r) { return ExcludeClipRect(r->left, r->top, r->right, r->bottom); }
    int ExcludeUpdateRgn(CWnd* window);
    int IntersectClipRect(int x1, int y1, int x2, int y2);
    int IntersectClipRect(LPCRECT r) { return IntersectClipRect(r->left, r->top, r->right, r->bottom); }
    int OffsetClipRgn(int x, int y);
    int OffsetClipRgn(SIZE size) { return OffsetClipRgn(size.cx, size.cy); }

    // Lines
    CPoint GetCurrentPosition() const;
    CPoint MoveTo(int x, int y);
    CPoint MoveTo(POINT point) { return MoveTo(point.x, point.y); }
    BOOL LineTo(int x, int y);
    BOOL LineTo(POINT point) { return LineTo(point.x, point.y); }
    // The first four values bound the ellipse; the last two points merely give directions from its
    // centre and need not lie on the curve. With bounds 0, 0, 100, 100, start (100, 50) and end
    // (50, 0), the default counterclockwise direction draws the upper right quarter. Chord and Pie
    // read their arguments the same way.
    BOOL Arc(int x1, int y1, int x2, int y2, int x3, int y3, int x4, int y4)
    {
        return ::Arc(m_hDC, x1, y1, x2, y2, x3, y3, x4, y4);
    }
    BOOL Arc(LPCRECT r, POINT startPoint, POINT endPoint)
    {
        return Arc(r->left, r->top, r->right, r->bottom, startPoint.x, startPoint.y, endPoint.x, endPoint.y);
    }
    BOOL ArcTo(int x1, int y1, int x2, int y2, int x3, int y3, int x4, int y4);
    BOOL ArcTo(LPCRECT r, POINT startPoint, POINT endPoint)
    {
        return ArcTo(r->left, r->top, r->right, r->bottom, startPoint.x, startPoint.y, endPoint.x, endPoint.y);
    }
    int GetArcDirection() const { return ::GetArcDirection(m_hAttribDC); }
    int SetArcDirection(int arcDirection);
    // Neither uses nor moves the current position, so the output handle suffices. PolylineTo
    // starts at that position and moves it.
    BOOL Polyline(const POINT* points, int count) { return ::Polyline(m_hDC, points, count); }
    BOOL PolylineTo(const POINT* points, int count);
    // polyPoints holds count entries, and points must hold their sum: lengths {3, 2} with a count
    // of 2 read five points.
    BOOL PolyPolyline(const POINT* points, const DWORD* polyPoints, int count)
    {
        return ::PolyPolyline(m_hDC, points, polyPoints, count);
    }
    // Each curve takes three points after a shared starting point, so two curves need 7.
    // PolyBezierTo starts from the current position and needs 6 for the same two.
    BOOL PolyBezier(const POINT* points, int count) { return ::PolyBezier(m_hDC, points, count); }
    BOOL PolyBezierTo(const POINT* points, int count);

    // Areas
    void FillRect(LPCRECT rect, CBrush* brush) { ::FillRect(m_hDC, rect, HBRUSH(brush->m_hObject)); }
    // The brush is dereferenced here and in FillRect, so it must not be null. The right and bottom
    // edges lie outside: in MM_TEXT, {0, 0, 10, 5} covers 10 by 5 pixels.
    void FrameRect(LPCRECT rect, CBrush* brush) { ::FrameRect(m_hDC, rect, HBRUSH(brush->m_hObject)); }
    void InvertRect(LPCRECT rect) { ::InvertRect(m_hDC, rect); }
    // Region and brush are both dereferenced to get their handles, so neither pointer may be null.
    BOOL FillRgn(CRgn* rgn, CBrush* brush) { return ::FillRgn(m_hDC, *rgn, *brush); }
    BOOL FrameRgn(CRgn* rgn, CBrush* brush, int width, int height)
    {
        return ::FrameRgn(m_hDC, *rgn, *brush, width, height);
    }
    BOOL InvertRgn(CRgn* rgn) { return ::InvertRgn(m_hDC, *rgn); }
    BOOL PaintRgn(CRgn* rgn) { return ::PaintRgn(m_hDC, *rgn); }
    // These two leave the background colour at the last colour they used.
    void FillSolidRect(LPCRECT rect, COLORREF clr);
    // Text drawn afterwards in OPAQUE mode gets that colour behind it unless SetBkColor is called
    // again.
    void FillSolidRect(int x, int y, int cx, int cy, COLORREF clr);
    void Draw3dRect(LPCRECT rect, COLORREF topLeftColor, COLORREF bottomRightColor);
    void Draw3dRect(int x, int y, int cx, int cy, COLORREF topLeftColor, COLORREF bottomRightColor);

    BOOL Chord(int x1, int y1, int x2, int y2, int x3, int y3, int x4, int y4)
    {
        return ::Chord(m_hDC, x1, y1, x2, y2, x3, y3, x4, y4);
    }
    BOOL Chord(LPCRECT r, POINT startPoint, POINT endPoint)
    {
        return Chord(r->left, r->top, r->right, r->bottom, startPoint.x, startPoint.y, endPoint.x, endPoint.y);
    }
    // Drawn with XOR, so a second call with the same rectangle removes it. Scrolling in between
    // leaves remnants.
    void DrawFocusRect(LPCRECT rect) { ::DrawFocusRect(m_hDC, rect); }
    BOOL Ellipse(int x1, int y1, int x2, int y2) { return ::Ellipse(m_hDC, x1, y1, x2, y2); }
    BOOL Ellipse(LPCRECT r) { return Ellipse(r->left, r->top, r->right, r->bottom); }
    BOOL Pie(int x1, int y1, int x2, int y2, int x3, int y3, int x4, int y4)
    {
        return ::Pie(m_hDC, x1, y1, x2, y2, x3, y3, x4, y4);
    }
    BOOL Pie(LPCRECT r, POINT startPoint, POINT endPoint)
    {
        return Pie(r->left, r->top, r->right, r->bottom, startPoint.x, startPoint.y, endPoint.x, endPoint.y);
    }
    BOOL Polygon(const POINT* points, int count) { return ::Polygon(m_hDC, points, count); }
    // As with PolyPolyline, points holds the sum of the counts: {3, 4} needs seven. Each polygon
    // is closed automatically, so its first point need not be repeated.
    BOOL PolyPolygon(const POINT* points, const INT* polyCounts, int count)
    {
        return ::PolyPolygon(m_hDC, points, polyCounts, count);
    }
    BOOL Rectangle(int x1, int y1, int x2, int y2) { return ::Rectangle(m_hDC, x1, y1, x2, y2); }
    BOOL Rectangle(LPCRECT r) { return Rectangle(r->left, r->top, r->right, r->bottom); }
    // x3 and y3 are the full width and height of the corner ellipse, so 20 and 20 give corners
    // with a radius of 10.
    BOOL RoundRect(int x1, int y1, int x2, int y2, int x3, int y3)
    {
        return ::RoundRect(m_hDC, x1, y1, x2, y2, x3, y3);
    }
    BOOL RoundRect(LPCRECT r, POINT point) { return RoundRect(r->left, r->top, r->right, r->bottom, point.x, point.y); }

    // Icons, frames, states
    BOOL DrawIcon(int x, int y, HICON icon) { return ::DrawIcon(m_hDC, x, y, icon); }
    BOOL DrawIcon(POINT point, HICON icon) { return DrawIcon(point.x, point.y, icon); }
    // The rectangle is writable because BF_ADJUST shrinks it to the area inside the edge.
    BOOL DrawEdge(LPRECT rect, UINT edge, UINT flags) { return ::DrawEdge(m_hDC, rect, edge, flags); }
    BOOL DrawFrameControl(LPRECT rect, UINT type, UINT state) { return ::DrawFrameControl(m_hDC, rect, type, state); }
    BOOL DrawState(CPoint pt, CSize size, HBITMAP bitmap, UINT flags, HBRUSH brush = nullptr);
    BOOL DrawState(CPoint pt, CSize size, CBitmap* bitmap, UINT flags, CBrush* brush = nullptr);
    BOOL DrawState(CPoint pt, CSize size, HICON icon, UINT flags, HBRUSH brush = nullptr);
    // No default for the brush here: with one, a call that leaves it out would be ambiguous with
    // the HBRUSH overload above.
    BOOL DrawState(CPoint pt, CSize size, HICON icon, UINT flags, CBrush* brush);
    // A textLen of 0 means the text is null-terminated and its length is worked out.
    BOOL DrawState(CPoint pt, CSize size, LPCTSTR text, UINT flags, BOOL prefixText = TRUE, int textLen = 0,
                   HBRUSH brush = nullptr);
    // The rectangle that follows a drag: what the last one covered is restored in the same stroke.
    void DrawDragRect(LPCRECT rect, SIZE size, LPCRECT lastRect, SIZE lastSize, CBrush* brushObject = nullptr,
                      CBrush* brushLast = nullptr);
    static CBrush* GetHalftoneBrush(); // every second pixel; owned by the library

    // Pixels
    BOOL PatBlt(int x, int y, int width, int height, DWORD rop) { return ::PatBlt(m_hDC, x, y, width, height, rop); }
    // A null source is passed on as a null handle, which suits raster operations that read no
    // source, such as BLACKNESS or PATCOPY. Otherwise pixels come from the source's output handle.
    BOOL BitBlt(int x, int y, int width, int height, CDC* srcDC, int xSrc, int ySrc, DWORD rop)
    {
        return ::BitBlt(m_hDC, x, y, width, height, srcDC ? srcDC->m_hDC : nullptr, xSrc, ySrc, rop);
    }
    BOOL StretchBlt(int x, int y, int width, int height, CDC* srcDC, int xSrc, int ySrc, int srcWidth, int srcHeight,
                    DWORD rop)
    {
        return ::StretchBlt(m_hDC, x, y, width, height, srcDC ? srcDC->m_hDC : nullptr, xSrc, ySrc, srcWidth, srcHeight,
                            rop);
    }
    // Unlike BitBlt, this needs a source object. With AC_SRC_ALPHA the source colours must already
    // be multiplied by their alpha: half-transparent pure red is stored as about 128, not 255.
    BOOL AlphaBlend(int x, int y, int width, int height, CDC* srcDC, int xSrc, int ySrc, int srcWidth, int srcHeight,
                    BLENDFUNCTION blend)
    {
        return ::AlphaBlend(m_hDC, x, y, width, height, srcDC->m_hDC, xSrc, ySrc, srcWidth, srcHeight, blend);
    }
    BOOL TransparentBlt(int x, int y, int width, int height, CDC* srcDC, int xSrc, int ySrc, int srcWidth,
                        int srcHeight, UINT transparentColor)
    {
        return ::TransparentBlt(m_hDC, x, y, width, height, srcDC->m_hDC, xSrc, ySrc, srcWidth, srcHeight,
                                transparentColor);
    }
    COLORREF GetPixel(int x, int y) const { return ::GetPixel(m_hDC, x, y); }
    COLORREF GetPixel(POINT point) const { return GetPixel(point.x, point.y); }
    COLORREF SetPixel(int x, int y, COLORREF crColor) { return ::SetPixel(m_hDC, x, y, crColor); }
    COLORREF SetPixel(POINT point, COLORREF crColor) { return SetPixel(point.x, point.y, crColor); }
    // Reports success alone, not the colour actually set, which spares GDI reading it back.
    BOOL SetPixelV(int x, int y, COLORREF crColor) { return ::SetPixelV(m_hDC, x, y, crColor); }
    BOOL SetPixelV(POINT point, COLORREF crColor) { return SetPixelV(point.x, point.y, crColor); }
    // crColor is the boundary at which filling stops. To replace an area of one colour instead,
    // use ExtFloodFill with FLOODFILLSURFACE.
    BOOL FloodFill(int x, int y, COLORREF crColor) { return ::FloodFill(m_hDC, x, y, crColor); }
    BOOL ExtFloodFill(int x, int y, COLORREF crColor, UINT fillType)
    {
        return ::ExtFloodFill(m_hDC, x, y, crColor, fillType);
    }

    // Text
    virtual BOOL TextOut(int x, int y, LPCTSTR string, int count);
    // Passes the stored length, so null characters inside the string count as text.
    BOOL TextOut(int x, int y, const CString& str) { return TextOut(x, y, str, str.GetLength()); }
    // dxWidths may be null for the font's own spacing; otherwise it needs an entry for each of the
    // count characters.
    virtual BOOL ExtTextOut(int x, int y, UINT options, LPCRECT rect, LPCTSTR string, UINT count, const INT* dxWidths);
    BOOL ExtTextOut(int x, int y, UINT options, LPCRECT rect, const CString& str, const INT* dxWidths)
    {
        return ExtTextOut(x, y, options, rect, str, UINT(str.GetLength()), dxWidths);
    }
    // With zero tab positions and a null array, GDI places stops at every eight average character
    // widths. A single position is repeated as the distance between stops.
    virtual CSize TabbedTextOut(int x, int y, LPCTSTR string, int count, int tabPositions,
                                const INT* lpnTabStopPositions, int tabOrigin);
    CSize TabbedTextOut(int x, int y, const CString& str, int tabPositions, const INT* lpnTabStopPositions,
                        int tabOrigin)
    {
        return TabbedTextOut(x, y, str, str.GetLength(), tabPositions, lpnTabStopPositions, tabOrigin);
    }
    // A count of -1 means null-terminated text. With DT_CALCRECT nothing is drawn and rect is
    // changed to fit the text, which is why it is not const.
    virtual int DrawText(LPCTSTR string, int count, LPRECT rect, UINT format);
    int DrawText(const CString& str, LPRECT rect, UINT format) { return DrawText(str, str.GetLength(), rect, format); }
    // The string is writable because DT_MODIFYSTRING stores the shortened text with its ellipsis
    // there. GDI may add up to four characters, so the buffer needs room for them.
    virtual int DrawTextEx(LPTSTR string, int count, LPRECT rect, UINT format, LPDRAWTEXTPARAMS dtParams);
    int DrawTextEx(const CString& str, LPRECT rect, UINT format, LPDRAWTEXTPARAMS dtParams);
    CSize GetTextExtent(LPCTSTR string, int count) const;
    CSize GetTextExtent(const CString& str) const { return GetTextExtent(str, str.GetLength()); }
    CSize GetOutputTextExtent(LPCTSTR string, int count) const;
    CSize GetOutputTextExtent(const CString& str) const { return GetOutputTextExtent(str, str.GetLength()); }
    CSize GetTabbedTextExtent(LPCTSTR string, int count, int tabPositions, const INT* lpnTabStopPositions) const;
    CSize GetTabbedTextExtent(const CString& str, int tabPositions, const INT* lpnTabStopPositions) const
    {
        return GetTabbedTextExtent(str, str.GetLength(), tabPositions, lpnTabStopPositions);
    }
    virtual BOOL GrayString(CBrush* brush, GRAYSTRINGPROC output, LPARAM data, int count, int x, int y, int width,
                            int height);
    UINT GetTextAlign() const { return ::GetTextAlign(m_hAttribDC); }
    UINT SetTextAlign(UINT flags);
    int GetTextFace(int count, LPTSTR facename) const { return ::GetTextFaceW(m_hAttribDC, count, facename); }
    int GetTextFace(CString& rString) const;
    BOOL GetTextMetrics(TEXTMETRIC* metrics) const { return ::GetTextMetricsW(m_hAttribDC, metrics); }
    // Measures on the output device, while GetTextMetrics measures on the attribute device. In a
    // preview the two can differ, so do not mix their values in one layout.
    BOOL GetOutputTextMetrics(TEXTMETRIC* metrics) const { return ::GetTextMetricsW(m_hDC, metrics); }
    // Spreads breakExtra over breakCount break characters, normally spaces, in the text that
    // follows. GDI carries the rounding error to the next call, so reset it with 0, 0 before a new
    // line.
    int SetTextJustification(int breakExtra, int breakCount);
    int GetTextCharacterExtra() const { return ::GetTextCharacterExtra(m_hAttribDC); }
    int SetTextCharacterExtra(int charExtra);
    // The range includes both ends, so buffer needs lastChar - firstChar + 1 entries: 65 to 90
    // fills 26.
    BOOL GetCharWidth(UINT firstChar, UINT lastChar, int* buffer) const
    {
        return ::GetCharWidthW(m_hAttribDC, firstChar, lastChar, buffer);
    }
    BOOL GetOutputCharWidth(UINT firstChar, UINT lastChar, int* buffer) const
    {
        return ::GetCharWidthW(m_hDC, firstChar, lastChar, buffer);
    }
    // Works for TrueType and OpenType fonts and fails for raster ones. A character advances by A +
    // B + C, and A or C may be negative where it overhangs its neighbours.
    BOOL GetCharABCWidths(UINT firstChar, UINT lastChar, ABC* lpabc) const
    {
        return ::GetCharABCWidthsW(m_hAttribDC, firstChar, lastChar, lpabc);
    }

    // Paths
    BOOL BeginPath() { return ::BeginPath(m_hDC); }
    // Drawing calls between BeginPath and this one are recorded rather than shown. The path must
    // be ended before it can be filled, stroked or made into a clip region.
    BOOL EndPath() { return ::EndPath(m_hDC); }
    BOOL AbortPath() { return ::AbortPath(m_hDC); }
    BOOL CloseFigure() { return ::CloseFigure(m_hDC); }
    BOOL FillPath() { return ::FillPath(m_hDC); }
    BOOL StrokePath() { return ::StrokePath(m_hDC); }
    // Does both in one call because FillPath and StrokePath each discard the path, leaving nothing
    // for the other.
    BOOL StrokeAndFillPath() { return ::StrokeAndFillPath(m_hDC); }
    BOOL SelectClipPath(int mode);
    float GetMiterLimit() const;
    // The previous limit is not returned; call GetMiterLimit first if it has to be restored.
    BOOL SetMiterLimit(float miterLimit) { return ::SetMiterLimit(m_hDC, miterLimit, nullptr); }

    HDC m_hDC = nullptr;
    // Usually equal to m_hDC and different when measuring for another device. Code that changes
    // text or mapping state through a raw handle must treat both.
    HDC m_hAttribDC = nullptr;
    BOOL m_bPrinting = FALSE;

private:
    HGDIOBJ Select(HGDIOBJ object);
    // Calls the function for the output and, when it is another one, for the attribute device.
    template <class Function, class... Arguments>
    auto ForBoth(Function function, Arguments... arguments);
};

// For WM_PAINT.
class CPaintDC : public CDC
{
    DECLARE_DYNAMIC(CPaintDC)

public:
    // Belongs in a WM_PAINT handler, as one object per message: beginning to paint validates the
    // update region, so a second one would find nothing left to draw.
    explicit CPaintDC(CWnd* window);
    ~CPaintDC() override;

    // BeginPaint fills this and EndPaint needs the same contents back, so handlers should just
    // read it. Its rcPaint tells which part needs painting.
    PAINTSTRUCT m_ps{};

protected:
    // Kept because ending the paint needs the window handle as well as m_ps.
    HWND m_hWnd;
};

// Draws in the client area outside WM_PAINT, with the origin at that area's top left corner. Best
// kept as a local variable, so that the context goes back as soon as drawing ends.
class CClientDC : public CDC
{
    DECLARE_DYNAMIC(CClientDC)

public:
    explicit CClientDC(CWnd* window); // null: the screen
    ~CClientDC() override;

protected:
    // ReleaseDC wants the window the context came from; null stands for the screen.
    HWND m_hWnd;
};

// Covers the whole window, with its caption and borders, so (0, 0) is the window's top left corner
// and client coordinates have to be shifted before use.
class CWindowDC : public CDC
{
    DECLARE_DYNAMIC(CWindowDC)

public:
    explicit CWindowDC(CWnd* window); // null: the screen
    ~CWindowDC() override;

protected:
    HWND m_hWnd;
};
