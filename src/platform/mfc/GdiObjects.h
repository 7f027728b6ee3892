/*
 * Wraps the GDI create and query calls in typed classes over one base, CGdiObject, which holds the
 * handle in m_hObject. A create method passes the new handle to Attach, so failure comes back as
 * FALSE and success replaces the handle held before. The typed FromHandle methods hand their own
 * class to the base as a fallback and cast the result without a check. An object starts empty, and
 * the methods that work on an existing GDI object need a successful create, load or Attach first.
 */
#pragma once
// Pens, brushes, fonts, bitmaps, regions and palettes as objects that own their handle.

#include "platform/base/Geometry.h"
#include "platform/base/Object.h"
#include "platform/base/String.h"
#include "platform/gdi/Gdi.h"
#include "platform/gdi/Text.h"
#include "platform/system/Settings.h"

class CBitmap;
class CDC;

// Holds at most one handle and deletes it at the end. The thread's table maps the handle back to
// this object, so code that gets a bare handle from the system finds the same object again.
class CGdiObject : public CObject
{
    // FromHandle makes its objects through the runtime class, which needs this macro and a default
    // constructor.
    DECLARE_DYNCREATE(CGdiObject)

public:
    CGdiObject() = default;
    ~CGdiObject() override { DeleteObject(); }
    // Two copies would hold the same handle, and both destructors would delete it.
    CGdiObject(const CGdiObject&) = delete;
    CGdiObject& operator=(const CGdiObject&) = delete;

    HGDIOBJ GetSafeHandle() const { return m_hObject; }
    // Only lends the handle: the object stays its owner, so the result must not be deleted or kept
    // beyond the object's life.
    operator HGDIOBJ() const { return m_hObject; }
    // Compares handles, not contents: two pens made with the same values differ, while two empty
    // objects are equal.
    bool operator==(const CGdiObject& other) const { return m_hObject == other.m_hObject; }

    // The permanent object of a handle, else a temporary one that lives until the next idle time.
    static CGdiObject* FromHandle(HGDIOBJ object);
    // Pointers that FromHandle returned for handles without a permanent object must not be used
    // after this. Keep the handle and ask again.
    static void DeleteTempMap();

    // Takes over ownership: from here on the destructor or the next successful Attach deletes the
    // handle.
    BOOL Attach(HGDIOBJ object);
    // Hands ownership to the caller, who has to delete the handle. Returns null if the object was
    // empty.
    HGDIOBJ Detach();
    BOOL DeleteObject();

    // Returns the number of bytes written, or 0 on failure.
    int GetObject(int count, LPVOID object) const { return ::GetObjectW(m_hObject, count, object); }
    UINT GetObjectType() const { return ::GetObjectType(m_hObject); }
    // Stock objects belong to the system. Deleting one does no harm, so the destructor needs no
    // special case for them.
    BOOL CreateStockObject(int index) { return Attach(::GetStockObject(index)); }
    BOOL UnrealizeObject() { return TRUE; }

    // Null while the object is empty. Change it through Attach and Detach, which keep the thread's
    // table in step.
    HGDIOBJ m_hObject = nullptr;

protected:
    // runtimeClass is used only if GDI reports a kind that has no class here.
    static CGdiObject* FromHandle(HGDIOBJ objectHandle, const CRuntimeClass* runtimeClass);
};

class CPen : public CGdiObject
{
    DECLARE_DYNCREATE(CPen)

public:
    CPen() = default;
    // A constructor can't return the result of the create call. Check GetSafeHandle for null
    // afterwards.
    CPen(int penStyle, int width, COLORREF crColor) { CreatePen(penStyle, width, crColor); }
    CPen(int penStyle, int width, const LOGBRUSH* logBrush, int styleCount = 0, const DWORD* style = nullptr)
    {
        CreatePen(penStyle, width, logBrush, styleCount, style);
    }

    // The cast isn't checked, so the handle must really be that of a pen.
    static CPen* FromHandle(HPEN pen) { return static_cast<CPen*>(CGdiObject::FromHandle(pen, RUNTIME_CLASS(CPen))); }
    operator HPEN() const { return HPEN(m_hObject); }

    BOOL CreatePen(int penStyle, int width, COLORREF crColor) { return Attach(::CreatePen(penStyle, width, crColor)); }
    // The extended form: penStyle combines type, style, end caps and joins. The style array gives
    // dash and gap lengths and goes with PS_USERSTYLE only.
    BOOL CreatePen(int penStyle, int width, const LOGBRUSH* logBrush, int styleCount = 0, const DWORD* style = nullptr)
    {
        return Attach(::ExtCreatePen(penStyle, width, logBrush, styleCount, style));
    }
    // LOGPEN keeps the width in the x of a POINT; its y has no meaning.
    BOOL CreatePenIndirect(LOGPEN* logPen)
    {
        return CreatePen(logPen->lopnStyle, logPen->lopnWidth.x, logPen->lopnColor);
    }
    // Fits pens made from a plain colour. GDI describes an extended pen with an EXTLOGPEN instead.
    int GetLogPen(LOGPEN* logPen) const { return GetObject(sizeof(LOGPEN), logPen); }
};

class CBrush : public CGdiObject
{
    DECLARE_DYNCREATE(CBrush)

public:
    CBrush() = default;
    // Explicit, so that a plain number isn't silently taken for a brush where one is expected.
    explicit CBrush(COLORREF crColor) { CreateSolidBrush(crColor); }
    CBrush(int index, COLORREF crColor) { CreateHatchBrush(index, crColor); }
    explicit CBrush(CBitmap* bitmap) { CreatePatternBrush(bitmap); }

    static CBrush* FromHandle(HBRUSH brush)
    {
        return static_cast<CBrush*>(CGdiObject::FromHandle(brush, RUNTIME_CLASS(CBrush)));
    }
    operator HBRUSH() const { return HBRUSH(m_hObject); }

    BOOL CreateSolidBrush(COLORREF crColor) { return Attach(::CreateSolidBrush(crColor)); }
    BOOL CreateHatchBrush(int index, COLORREF crColor) { return Attach(::CreateHatchBrush(index, crColor)); }
    BOOL CreateBrushIndirect(const LOGBRUSH* logBrush) { return Attach(::CreateBrushIndirect(logBrush)); }
    // The bitmap pointer is dereferenced and must not be null.
    BOOL CreatePatternBrush(CBitmap* bitmap);
    // The system's own brush, which follows when the user changes that colour.
    BOOL CreateSysColorBrush(int index) { return Attach(::GetSysColorBrush(index)); }
    int GetLogBrush(LOGBRUSH* logBrush) const { return GetObject(sizeof(LOGBRUSH), logBrush); }
};

class CFont : public CGdiObject
{
    DECLARE_DYNCREATE(CFont)

public:
    CFont() = default;

    static CFont* FromHandle(HFONT font)
    {
        return static_cast<CFont*>(CGdiObject::FromHandle(font, RUNTIME_CLASS(CFont)));
    }
    operator HFONT() const { return HFONT(m_hObject); }

    // The other font methods all end here. lfHeight is in logical units by now: positive for the
    // cell height, negative for the character height.
    BOOL CreateFontIndirect(const LOGFONT* logFont) { return Attach(::CreateFontIndirectW(logFont)); }
    BOOL CreateFont(int height, int width, int escapement, int orientation, int weight, BYTE italic, BYTE underline,
                    BYTE cStrikeOut, BYTE charSet, BYTE outPrecision, BYTE clipPrecision, BYTE quality,
                    BYTE pitchAndFamily, LPCTSTR facename);
    // The size in tenths of a point, for the given device or the screen.
    BOOL CreatePointFont(int pointSize, LPCTSTR faceName, CDC* dc = nullptr);
    // Here lfHeight holds tenths of a point. The caller's structure isn't changed, as the
    // conversion works on a copy.
    BOOL CreatePointFontIndirect(const LOGFONT* logFont, CDC* paintDC = nullptr);
    int GetLogFont(LOGFONT* logFont) const { return GetObject(sizeof(LOGFONT), logFont); }
};

class CBitmap : public CGdiObject
{
    DECLARE_DYNCREATE(CBitmap)

public:
    CBitmap() = default;

    static CBitmap* FromHandle(HBITMAP bitmap)
    {
        return static_cast<CBitmap*>(CGdiObject::FromHandle(bitmap, RUNTIME_CLASS(CBitmap)));
    }
    operator HBITMAP() const { return HBITMAP(m_hObject); }

    BOOL LoadBitmap(LPCTSTR resourceName);
    // The number travels inside the pointer value, so the overload for names serves both.
    BOOL LoadBitmap(UINT idResource) { return LoadBitmap(MAKEINTRESOURCEW(idResource)); }
    BOOL LoadOEMBitmap(UINT idBitmap);
    // Each row in bits is padded to a multiple of two bytes: a monochrome row of 10 pixels takes 2
    // bytes. With null the contents start out undefined.
    BOOL CreateBitmap(int width, int height, UINT planes, UINT bitcount, const void* bits)
    {
        return Attach(::CreateBitmap(width, height, planes, bitcount, bits));
    }
    BOOL CreateCompatibleBitmap(CDC* dc, int width, int height);

    int GetBitmap(BITMAP* bitMap) const { return GetObject(sizeof(BITMAP), bitMap); }
    // The count is in bytes, not pixels.
    DWORD GetBitmapBits(DWORD count, LPVOID bits) const { return ::GetBitmapBits(HBITMAP(m_hObject), count, bits); }
    DWORD SetBitmapBits(DWORD count, const void* bits) { return ::SetBitmapBits(HBITMAP(m_hObject), count, bits); }
};

class CRgn : public CGdiObject
{
    DECLARE_DYNCREATE(CRgn)

public:
    CRgn() = default;

    static CRgn* FromHandle(HRGN rgn) { return static_cast<CRgn*>(CGdiObject::FromHandle(rgn, RUNTIME_CLASS(CRgn))); }
    operator HRGN() const { return HRGN(m_hObject); }

    // The right and bottom edges lie outside the region: (0, 0, 10, 10) contains the point (9, 9)
    // but not (10, 10).
    BOOL CreateRectRgn(int x1, int y1, int x2, int y2) { return Attach(::CreateRectRgn(x1, y1, x2, y2)); }
    BOOL CreateRectRgnIndirect(LPCRECT rect) { return Attach(::CreateRectRgnIndirect(rect)); }
    BOOL CreateEllipticRgn(int x1, int y1, int x2, int y2) { return Attach(::CreateEllipticRgn(x1, y1, x2, y2)); }
    BOOL CreateEllipticRgnIndirect(LPCRECT rect) { return Attach(::CreateEllipticRgnIndirect(rect)); }
    BOOL CreatePolygonRgn(const POINT* points, int count, int mode)
    {
        return Attach(::CreatePolygonRgn(points, count, mode));
    }
    BOOL CreatePolyPolygonRgn(const POINT* points, const INT* polyCounts, int count, int polyFillMode)
    {
        return Attach(::CreatePolyPolygonRgn(points, polyCounts, count, polyFillMode));
    }
    BOOL CreateRoundRectRgn(int x1, int y1, int x2, int y2, int x3, int y3)
    {
        return Attach(::CreateRoundRectRgn(x1, y1, x2, y2, x3, y3));
    }
    // Needs a closed path in dc and uses it up: GDI discards the path after the conversion.
    BOOL CreateFromPath(CDC* dc);
    // A null xForm means no transformation. The data has the layout that GetRegionData returns.
    BOOL CreateFromData(const void* xForm, int count, const RGNDATA* rgnData)
    {
        return Attach(::ExtCreateRegion(xForm, count, rgnData));
    }

    // Reshapes the region in place, unlike CreateRectRgn, so the handle stays the same and must
    // already exist.
    void SetRectRgn(int x1, int y1, int x2, int y2) { ::SetRectRgn(*this, x1, y1, x2, y2); }
    void SetRectRgn(LPCRECT rect) { SetRectRgn(rect->left, rect->top, rect->right, rect->bottom); }
    int CombineRgn(const CRgn* rgn1, const CRgn* rgn2, int combineMode);
    // RGN_COPY reads the first source only, hence the null. This object needs a region of its own
    // beforehand.
    int CopyRgn(const CRgn* rgnSrc) { return CombineRgn(rgnSrc, nullptr, RGN_COPY); }
    BOOL EqualRgn(const CRgn* rgn) const { return ::EqualRgn(*this, *rgn); }
    int OffsetRgn(int x, int y) { return ::OffsetRgn(*this, x, y); }
    int OffsetRgn(POINT point) { return OffsetRgn(point.x, point.y); }
    int GetRgnBox(LPRECT rect) const { return ::GetRgnBox(*this, rect); }
    BOOL PtInRegion(int x, int y) const { return ::PtInRegion(*this, x, y); }
    BOOL PtInRegion(POINT point) const { return PtInRegion(point.x, point.y); }
    BOOL RectInRegion(LPCRECT rect) const { return ::RectInRegion(*this, rect); }
    // With null for rgnData it returns the size needed, so call it twice: once for the size, once
    // for the data.
    int GetRegionData(RGNDATA* rgnData, int dataSize) const { return int(::GetRegionData(*this, dataSize, rgnData)); }
};

class CPalette : public CGdiObject
{
    DECLARE_DYNCREATE(CPalette)

public:
    CPalette() = default;

    static CPalette* FromHandle(HPALETTE palette)
    {
        return static_cast<CPalette*>(CGdiObject::FromHandle(palette, RUNTIME_CLASS(CPalette)));
    }
    operator HPALETTE() const { return HPALETTE(m_hObject); }

    BOOL CreatePalette(LOGPALETTE* logPalette) { return Attach(::CreatePalette(logPalette)); }
    BOOL CreateHalftonePalette(CDC* dc);
    int GetEntryCount() const;
    // With null for paletteColors it returns the number of entries in the palette instead of
    // copying.
    UINT GetPaletteEntries(UINT startIndex, UINT numEntries, PALETTEENTRY* paletteColors) const
    {
        return ::GetPaletteEntries(*this, startIndex, numEntries, paletteColors);
    }
    // Changes the logical palette only. The screen follows once the palette is realized again in a
    // device context.
    UINT SetPaletteEntries(UINT startIndex, UINT numEntries, const PALETTEENTRY* paletteColors)
    {
        return ::SetPaletteEntries(*this, startIndex, numEntries, paletteColors);
    }
    UINT GetNearestPaletteIndex(COLORREF crColor) const { return ::GetNearestPaletteIndex(*this, crColor); }
    BOOL ResizePalette(UINT numEntries) { return ::ResizePalette(*this, numEntries); }
};
