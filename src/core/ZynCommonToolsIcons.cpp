// Cursors and icons in the size of a window's resolution.

#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "drawing/BitmapEffects.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynImageStrip.h"
#include "resources/drawing/Ids.h"
#include "svg/ZynSVGImage.h"

namespace
{

// A strip with the icon as its one image.
bool TakeIcon(CZynImageStrip& strip, HICON icon)
{
    HBITMAP bitmapHandle = IconToBitmap32(icon);
    if (!bitmapHandle)
        return false;
    BITMAP bitmap{};
    GetObjectW(bitmapHandle, sizeof bitmap, &bitmap);
    // The image size has to be set before AddImage, so that the whole bitmap is taken as one
    // image.
    strip.m_sizeImage = CSize(bitmap.bmWidth, std::abs(bitmap.bmHeight));
    const bool taken = strip.AddImage(bitmapHandle, TRUE) >= 0;
    DeleteObject(bitmapHandle);
    return taken;
}

// The cursor is loaded at its first use and kept in the slot passed by reference, a member of the
// DPI metrics. A failed load leaves the slot null, so the next call tries again.
HCURSOR KeepCursor(HCURSOR& cached, UINT id, const CWnd* window)
{
    if (!cached)
        cached = CZynCommonTools::LoadCursorForDpi(id, window);
    return cached;
}

}

// The cursor is not loaded as a shared one, so whoever receives it owns it; KeepCursor leaves it
// in the metrics for that reason.
HCURSOR CZynCommonTools::LoadCursorForDpi(UINT id, const CWnd* window)
{
    CSize size(0, 0);
    // Without scaling the size stays 0, 0, and LR_DEFAULTSIZE below then asks for the system's
    // cursor size. The same happens if either measure comes back as 0.
    if (SystemInfo().m_bScaleCursors)
        size = CSize(GetSystemMetricsForWindow(window, SM_CXCURSOR), GetSystemMetricsForWindow(window, SM_CYCURSOR));
    LPCWSTR name = MAKEINTRESOURCEW(id);
    return HCURSOR(LoadImageW(AfxFindResourceHandle(name, RT_GROUP_CURSOR), name, IMAGE_CURSOR, size.cx, size.cy,
                              size.cx && size.cy ? 0u : UINT(LR_DEFAULTSIZE)));
}

HCURSOR CZynCommonTools::GetSizingCursor(BOOL horz, const CWnd* window)
{
    CZynDpiMetrics& metrics = *GetDpiMetrics(window);
    HCURSOR& cursor = horz ? metrics.m_hcurSizingHorz : metrics.m_hcurSizingVert;
    if (cursor)
        return cursor;
    metrics.m_bSystemSizingCursors = FALSE;
    if (!KeepCursor(cursor, horz ? IDC_SIZE_HORZ : IDC_SIZE_VERT, window)) {
        // The program has no such cursor, so the system's own is taken. That one is shared and
        // must not be destroyed.
        cursor = LoadCursorW(nullptr, horz ? IDC_SIZEWE : IDC_SIZENS);
        metrics.m_bSystemSizingCursors = TRUE;
    }
    return cursor;
}

HCURSOR CZynCommonTools::GetSizeAllCursor(const CWnd* window)
{
    HCURSOR& cursor = GetDpiMetrics(window)->m_hcurSizeAll;
    if (!cursor)
        cursor = LoadCursorW(nullptr, IDC_SIZEALL);
    return cursor;
}

HCURSOR CZynCommonTools::GetTabDragCursor(const CWnd* window)
{
    return KeepCursor(GetDpiMetrics(window)->m_hcurTabDrag, IDC_TAB_INSIDE, window);
}

HCURSOR CZynCommonTools::GetTabDragOutsideCursor(const CWnd* window)
{
    return KeepCursor(GetDpiMetrics(window)->m_hcurTabDragOutside, IDC_TAB_OUTSIDE, window);
}

HCURSOR CZynCommonTools::GetMarginCursor(const CWnd* window)
{
    return KeepCursor(GetDpiMetrics(window)->m_hcurMargin, IDC_EDITOR_MARGIN, window);
}

HCURSOR CZynCommonTools::GetMagnifyCursor(const CWnd* window)
{
    return KeepCursor(GetDpiMetrics(window)->m_hcurMagnify, IDC_MAGNIFY, window);
}

CSize CZynCommonTools::GetSmallIconSize(const CWnd* window)
{
    return GetDpiMetrics(window)->m_sizeSmallIcon;
}

CSize CZynCommonTools::GetLargeIconSize(const CWnd* window)
{
    return GetDpiMetrics(window)->m_sizeLargeIcon;
}

HICON CZynCommonTools::GetStandardIcon(const CWnd* window, UINT_PTR id, BOOL large)
{
    return GetDpiMetrics(window)->GetStandardIcon(id, large);
}

// Returns 0, 0 for a null or invalid icon and for one without a colour bitmap. DrawIconAligned
// takes this as nothing to draw.
CSize CZynCommonTools::GetIconSize(HICON icon)
{
    ICONINFO info{};
    if (!icon || !GetIconInfo(icon, &info))
        return CSize(0, 0);
    BITMAP bitmap{};
    if (info.hbmColor)
        GetObjectW(info.hbmColor, sizeof bitmap, &bitmap);
    // GetIconInfo creates both bitmaps anew, so they must be deleted here or each call would leak
    // two GDI objects.
    DeleteObject(info.hbmColor);
    DeleteObject(info.hbmMask);
    return CSize(bitmap.bmWidth, bitmap.bmHeight);
}

// In a window that reads from the right the DC is mirrored, and DI_NOMIRROR keeps the icon from
// being flipped with it. Without a usable window the main window decides.
UINT CZynCommonTools::GetDrawIconFlags(const CWnd* window)
{
    return IsWindowRTL(AfxGetSafeHwnd(window) ? window : AfxGetMainWnd()) ? DI_NORMAL | DI_NOMIRROR : DI_NORMAL;
}

// Asks the window for its small icon, then its large one, then the window class for both, and at
// last takes the application's icon. destroy is TRUE just when a new icon was made here, which the
// caller must then pass to DestroyIcon; the others belong to someone else.
HICON CZynCommonTools::GetWindowSmallIcon(CWnd* window, BOOL& destroy, BOOL noDefault)
{
    destroy = FALSE;
    HWND hwnd = AfxGetSafeHwnd(window);
    if (!IsWindow(hwnd))
        return nullptr;
    if (HICON icon = HICON(SendMessageW(hwnd, WM_GETICON, ICON_SMALL, 0)))
        return icon;
    if (HICON icon = HICON(SendMessageW(hwnd, WM_GETICON, ICON_BIG, 0))) {
        // The image list scales the large icon to the small size when it is added. If no icon can
        // be extracted, the large one itself is returned and destroy stays FALSE.
        CImageList list;
        const CSize size = GetSmallIconSize(window);
        list.Create(size.cx, size.cy, ILC_COLOR32 | ILC_MASK, 1, 1);
        list.Add(icon);
        HICON small = list.GetImageCount() == 1 ? list.ExtractIcon(0) : nullptr;
        destroy = small != nullptr;
        return small ? small : icon;
    }
    if (HICON icon = HICON(GetClassLongPtrW(hwnd, GCLP_HICONSM)))
        return icon;
    HICON icon = HICON(GetClassLongPtrW(hwnd, GCLP_HICON));
    // Dialogs and property sheets without an icon get null, even if noDefault is not set.
    if (icon || noDefault || IsOfClass(window, {"CDialog", "CPropertySheet"}))
        return icon;
    return SystemInfo().m_hApplicationIcon;
}

// Works on a copy in a strip and leaves the given icon alone. The result is a new icon that the
// caller must destroy, or null if any step fails.
HICON CZynCommonTools::CreateGrayIcon(HICON icon)
{
    CZynImageStrip strip;
    return icon && TakeIcon(strip, icon) && strip.ConvertToGrayScale() ? strip.ExtractIcon(0) : nullptr;
}

HICON CZynCommonTools::CreateInvertedIcon(HICON icon)
{
    CZynImageStrip strip;
    return icon && TakeIcon(strip, icon) && strip.InvertLightness() ? strip.ExtractIcon(0) : nullptr;
}

// Returns where the icon was drawn, or an empty rectangle at the top left corner if nothing was.
// The icon is shrunk to fit but never enlarged, each side by itself: 32 x 32 in a space of 40 x 16
// is drawn as 32 x 16.
CRect CZynCommonTools::DrawIconAligned(CDC* dc, HICON icon, CRect rect, int horzAlign, int vertAlign,
                                       const CWnd* window, BOOL gray)
{
    CSize size = GetIconSize(icon);
    if (rect.IsRectEmpty() || size == CSize(0, 0))
        return CRect(rect.TopLeft(), CSize(0, 0));
    size.cx = std::min<LONG>(size.cx, rect.Width());
    size.cy = std::min<LONG>(size.cy, rect.Height());
    rect = AlignRect(rect, size, horzAlign, vertAlign);
    HICON grayHandle = gray ? CreateGrayIcon(icon) : nullptr;
    // If the gray copy could not be made, the icon is drawn in its own colours rather than not at
    // all.
    DrawIconEx(dc->m_hDC, rect.left, rect.top, grayHandle ? grayHandle : icon, size.cx, size.cy, 0, nullptr,
               GetDrawIconFlags(window));
    if (grayHandle)
        DestroyIcon(grayHandle);
    return rect;
}

// Tests the index by extracting its icon. If that fails the answer is 0, which does not promise
// that the list has an image there. The icon is a copy and has to be destroyed.
int CZynCommonTools::ValidateImageListIndex(HIMAGELIST list, int index)
{
    HICON icon = ImageList_GetIcon(list, index, ILD_NORMAL);
    if (!icon)
        return 0;
    DestroyIcon(icon);
    return index;
}
