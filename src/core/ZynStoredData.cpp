#include "core/ZynStoredData.h"

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "core/ZynRegistry.h"
#include "core/ZynValueScope.h"

std::unique_ptr<CObject> ReadNewObject(CArchive& ar, const CRuntimeClass* expected)
{
    constexpr int DeepestNesting = 200; // of lists within lists
    static thread_local int nesting = 0;
    if (nesting >= DeepestNesting)
        AfxThrowArchiveException(CArchiveException::genericException);
    CZynValueScope level(nesting, nesting + 1);

    UINT schema = 0;
    CRuntimeClass* record = ar.ReadClass(expected, &schema); // throws where a known object is named instead
    std::unique_ptr<CObject> object(record->CreateObject());
    if (!object)
        AfxThrowArchiveException(CArchiveException::badClass);
    ar.MapObject(object.get());
    const UINT outerSchema = ar.GetObjectSchema();
    ar.SetObjectSchema(schema);
    object->Serialize(ar);
    ar.SetObjectSchema(outerSchema);
    return object;
}

int FromStoredDpi(int length)
{
    return CZynCommonTools::ScaleByDpiRatio(length, storedDpi, CZynCommonTools::GetSystemDpi());
}

CRect FromStoredDpi(const CRect& screenRect)
{
    const CSize scaled(FromStoredDpi(screenRect.Width()), FromStoredDpi(screenRect.Height()));
    if (scaled == screenRect.Size())
        return screenRect;
    // Larger than it was, it may reach beyond the screen.
    const CRect area = CZynCommonTools::GetMonitorRectFromRect(screenRect);
    const CSize size(std::min<LONG>(scaled.cx, area.Width()), std::min<LONG>(scaled.cy, area.Height()));
    return {CPoint(std::clamp(screenRect.left, area.left, area.right - size.cx),
                   std::clamp(screenRect.top, area.top, area.bottom - size.cy)),
            size};
}

CRect PlaceFromStoredDpi(const CRect& rect)
{
    return {FromStoredDpi(rect.left), FromStoredDpi(rect.top), FromStoredDpi(rect.right), FromStoredDpi(rect.bottom)};
}

constexpr char16_t DpiValue[] = u"DPI";

BOOL WriteStoredDpi(CZynRegistry& registry)
{
    return registry.Write(DpiValue, int(CZynCommonTools::GetSystemDpi()));
}

UINT ReadStoredDpi(CZynRegistry& registry)
{
    int dpi = 0;
    return registry.Read(DpiValue, dpi) && dpi >= 48 && dpi <= 960 ? UINT(dpi) : 0;
}

static CRect ReadSoundRect(CArchive& ar)
{
    CRect rect;
    ar >> rect;
    constexpr LONG farthest = 0xFFFF; // minimized windows lie at -32000, and in mirrored ones all is left of that
    for (LONG edge : {rect.left, rect.top, rect.right, rect.bottom})
        if (edge < -farthest || edge > farthest)
            AfxThrowArchiveException(CArchiveException::badIndex);
    return rect;
}

CRect ReadPlace(CArchive& ar)
{
    return PlaceFromStoredDpi(ReadSoundRect(ar));
}

CRect ReadScreenPlace(CArchive& ar)
{
    return FromStoredDpi(ReadSoundRect(ar));
}
