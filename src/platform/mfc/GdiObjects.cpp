/*
 * Ties GDI handles to C++ objects through m_gdiObjects, a table in the thread state. Attach takes
 * over a handle and enters the object as its owner, Detach takes the entry out again, and
 * DeleteObject destroys what Detach hands back. FromHandle goes the other way and finds or makes
 * an object for a bare handle. The create and load methods make the new handle first and leave the
 * rest to Attach.
 */
#include "platform/mfc/GdiObjects.h"

#include "platform/gdi/Icons.h"
#include "platform/mfc/State.h"
#include "platform/system/Modules.h"

IMPLEMENT_DYNCREATE(CGdiObject, CObject)
IMPLEMENT_DYNCREATE(CPen, CGdiObject)
IMPLEMENT_DYNCREATE(CBrush, CGdiObject)
IMPLEMENT_DYNCREATE(CFont, CGdiObject)
IMPLEMENT_DYNCREATE(CBitmap, CGdiObject)
IMPLEMENT_DYNCREATE(CRgn, CGdiObject)
IMPLEMENT_DYNCREATE(CPalette, CGdiObject)

namespace
{

// Null for kinds without a class here, such as a device context, and for an invalid handle.
const CRuntimeClass* ClassOf(HGDIOBJ object)
{
    switch (GetObjectType(object)) {
    case OBJ_PEN:
    case OBJ_EXTPEN: return RUNTIME_CLASS(CPen);
    case OBJ_BRUSH: return RUNTIME_CLASS(CBrush);
    case OBJ_FONT: return RUNTIME_CLASS(CFont);
    case OBJ_BITMAP: return RUNTIME_CLASS(CBitmap);
    case OBJ_REGION: return RUNTIME_CLASS(CRgn);
    case OBJ_PAL: return RUNTIME_CLASS(CPalette);
    default: return nullptr;
    }
}

}

CGdiObject* CGdiObject::FromHandle(HGDIOBJ object)
{
    return FromHandle(object, RUNTIME_CLASS(CGdiObject));
}

// The class passed in is only a fallback: what GDI reports wins, so a font handle gives a CFont
// even through the public overload.
CGdiObject* CGdiObject::FromHandle(HGDIOBJ objectHandle, const CRuntimeClass* runtimeClass)
{
    CGdiObject* object = AfxGetThreadState()->m_gdiObjects.FindOrMake(objectHandle, [&] {
        const CRuntimeClass* actual = ClassOf(objectHandle);
        return static_cast<CGdiObject*>((actual ? actual : runtimeClass)->CreateObject());
    });
    if (object)
        object->m_hObject = objectHandle; // also again, after it was detached
    return object;
}

void CGdiObject::DeleteTempMap()
{
    // The destructor deletes the handle an object still holds. Temporary objects only borrow
    // theirs, so it is cleared.
    AfxGetThreadState()->m_gdiObjects.DeleteTemporaries([](CGdiObject& object) { object.m_hObject = nullptr; });
}

// A null handle returns FALSE and leaves the present one in place, so a failed create call doesn't
// cost the object what it had.
BOOL CGdiObject::Attach(HGDIOBJ object)
{
    if (!object)
        return FALSE;
    // Must come before m_hObject changes, as it finds the old handle and its table entry through
    // that field.
    if (m_hObject)
        DeleteObject();
    m_hObject = object;
    AfxGetThreadState()->m_gdiObjects.Attach(object, this);
    return TRUE;
}

HGDIOBJ CGdiObject::Detach()
{
    HGDIOBJ object = m_hObject;
    if (object)
        AfxGetThreadState()->m_gdiObjects.Detach(object);
    m_hObject = nullptr;
    return object;
}

// Detach runs first, so the table no longer names the handle once GDI may reuse its value. The
// object ends up empty whatever GDI returns.
BOOL CGdiObject::DeleteObject()
{
    return m_hObject && ::DeleteObject(Detach());
}

BOOL CBrush::CreatePatternBrush(CBitmap* bitmap)
{
    return Attach(::CreatePatternBrush(*bitmap));
}

BOOL CFont::CreateFont(int height, int width, int escapement, int orientation, int weight, BYTE italic, BYTE underline,
                       BYTE cStrikeOut, BYTE charSet, BYTE outPrecision, BYTE clipPrecision, BYTE quality,
                       BYTE pitchAndFamily, LPCTSTR facename)
{
    // The values follow the member order of LOGFONT. The name starts out zeroed and stays empty if
    // facename is null.
    LOGFONT font{height,     width,   escapement,   orientation,   weight,  italic,         underline,
                 cStrikeOut, charSet, outPrecision, clipPrecision, quality, pitchAndFamily, {}};
    if (facename)
        lstrcpynW(font.lfFaceName, facename, LF_FACESIZE);
    return CreateFontIndirect(&font);
}

BOOL CFont::CreatePointFont(int pointSize, LPCTSTR faceName, CDC* dc)
{
    LOGFONT font{};
    font.lfHeight = pointSize;
    font.lfCharSet = DEFAULT_CHARSET;
    lstrcpynW(font.lfFaceName, faceName, LF_FACESIZE);
    return CreatePointFontIndirect(&font, dc);
}

// lfHeight comes in as tenths of a point, 720 to the inch. At 96 dots per inch, 120 (12 points)
// gives 96 * 120 / 720 = 16 pixels, and with a one-to-one mapping the font gets height -16.
BOOL CFont::CreatePointFontIndirect(const LOGFONT* logFont, CDC* paintDC)
{
    HDC dc = paintDC ? paintDC->m_hAttribDC : GetDC(nullptr);
    POINT size{0, MulDiv(GetDeviceCaps(dc, LOGPIXELSY), logFont->lfHeight, 720)};
    // Converting the origin too and subtracting it cancels any offset of the device context, so
    // only the scale counts.
    POINT origin{};
    DPtoLP(dc, &size, 1);
    DPtoLP(dc, &origin, 1);
    if (!paintDC)
        ReleaseDC(nullptr, dc);

    LOGFONT font = *logFont;
    // A negative height means the character height without internal leading. The absolute value
    // covers mappings whose y axis points up.
    font.lfHeight = -std::abs(size.y - origin.y);
    return CreateFontIndirect(&font);
}

BOOL CBitmap::LoadBitmap(LPCTSTR resourceName)
{
    return Attach(::LoadBitmapW(AfxFindResourceHandle(resourceName, RT_BITMAP), resourceName));
}

BOOL CBitmap::LoadOEMBitmap(UINT idBitmap)
{
    return Attach(::LoadBitmapW(nullptr, MAKEINTRESOURCEW(idBitmap)));
}

// The bitmap takes the format of what is selected into dc. A fresh memory context holds a
// monochrome bitmap, so pass the context of a window or the screen to get colours.
BOOL CBitmap::CreateCompatibleBitmap(CDC* dc, int width, int height)
{
    return Attach(::CreateCompatibleBitmap(dc->m_hDC, width, height));
}

BOOL CRgn::CreateFromPath(CDC* dc)
{
    return Attach(::PathToRegion(dc->m_hDC));
}

// The result replaces the region this object already holds, so one must have been created before,
// if only an empty one.
int CRgn::CombineRgn(const CRgn* rgn1, const CRgn* rgn2, int combineMode)
{
    return ::CombineRgn(*this, rgn1 ? HRGN(*rgn1) : nullptr, rgn2 ? HRGN(*rgn2) : nullptr, combineMode);
}

int CPalette::GetEntryCount() const
{
    WORD count = 0;
    GetObject(sizeof count, &count);
    return count;
}
