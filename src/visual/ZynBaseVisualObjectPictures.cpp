// Pictures of a visual object: bitmaps, files, the clipboard.

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynImageStrip.h"
#include "visual/PaintedBitmap.h"
#include "visual/ZynBaseVisualObject.h"

namespace
{

BOOL TakeBitmap(CZynImageStrip& strip, HBITMAP bitmap)
{
    BITMAP info{};
    if (!bitmap || !::GetObjectW(bitmap, sizeof info, &info))
        return FALSE;
    if (strip.SetBitmap(bitmap, CSize(info.bmWidth, std::abs(info.bmHeight))))
        return TRUE;
    ::DeleteObject(bitmap);
    return FALSE;
}

// A BMP by such a name would look saved, and open nowhere.
BOOL NamesOtherFormat(const CString& path)
{
    const CString extension = CZynCommonTools::GetFileExtension(path);
    return std::ranges::any_of(std::initializer_list<LPCTSTR>{u".jpg", u".jpeg", u".gif", u".tif", u".tiff", u".webp",
                                                              u".emf", u".wmf", u".pdf"},
                               [&](LPCTSTR other) { return !extension.CompareNoCase(other); });
}

}

// All of it, from the corner of the manager's picture, whatever is kept or scrolled out of sight.
void CZynBaseVisualObject::DrawWhole(CZynGraphicsManager* manager, const CZynBrush& background)
{
    const CZynPoint origin = manager->GetOrigin();
    manager->SetOrigin(m_rect.TopLeft());
    {
        CZynValueScope cache(m_bCacheDrawing, FALSE);
        SetDirty(TRUE, FALSE);
        if (!background.IsFullyEmpty())
            manager->FillRectangle(m_rect, background);
        CZynTransformScope mirrored(manager, m_rect, m_nRtlMode == Mirrored);
        OnDraw(manager, m_rect, ZynDrawBoth);
    }
    SetDirty(TRUE, FALSE);
    manager->SetOrigin(origin);
}

HBITMAP CZynBaseVisualObject::CreateImage(CZynGraphicsManager* manager, const CZynBrush& background)
{
    return PaintBitmap(manager, CSize(int(m_rect.Width()), int(m_rect.Height())),
                       [&] { DrawWhole(manager, background); });
}

BOOL CZynBaseVisualObject::DrawOffscreen(CZynGraphicsManager* manager, CZynImage& target, const CZynBrush& background)
{
    if (!manager)
        return FALSE;
    std::unique_ptr<CZynGraphicsManager> offscreen(manager->CreateOffscreenManager(m_rect, &target));
    if (!offscreen)
        return FALSE;
    DrawWhole(offscreen.get(), background);
    return TRUE;
}

BOOL CZynBaseVisualObject::CopyToClipboard(CZynGraphicsManager* manager, const CZynBrush& background)
{
    return CopyBitmapToClipboard(CreateImage(manager, background));
}

BOOL CZynBaseVisualObject::ExportToFile(const CString& path, CZynGraphicsManager* manager, const CZynBrush& background)
{
    return SaveBitmapToFile(CreateImage(manager, background), path);
}

BOOL CZynBaseVisualObject::CopyBitmapToClipboard(HBITMAP bitmap)
{
    CZynImageStrip strip;
    return TakeBitmap(strip, bitmap) && strip.CopyToClipboard(0);
}

BOOL CZynBaseVisualObject::SaveBitmapToFile(HBITMAP bitmap, const CString& path)
{
    CZynImageStrip strip;
    return TakeBitmap(strip, bitmap) && !NamesOtherFormat(path) && strip.Save(path);
}
