// Cursors and icons in the size of a window's resolution.

#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "drawing/BitmapEffects.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynImageStrip.h"
#include "resources/drawing/Ids.h"
#include "svg/ZynSVGImage.h"
#include "theme/ZynVisualManager.h"

namespace
{

// A strip with the icon as its one image.
bool TakeIcon(CZynImageStrip& strip, HICON hIcon)
{
    HBITMAP hBitmap = IconToBitmap32(hIcon);
    if (!hBitmap)
        return false;
    BITMAP bitmap{};
    GetObjectW(hBitmap, sizeof bitmap, &bitmap);
    strip.m_sizeImage = CSize(bitmap.bmWidth, std::abs(bitmap.bmHeight));
    const bool bTaken = strip.AddImage(hBitmap, TRUE) >= 0;
    DeleteObject(hBitmap);
    return bTaken;
}

HCURSOR KeepCursor(HCURSOR& hCached, UINT nId, const CWnd* pWnd)
{
    if (!hCached)
        hCached = CZynCommonTools::LoadCursorForDpi(nId, pWnd);
    return hCached;
}

}

HCURSOR CZynCommonTools::LoadCursorForDpi(UINT nId, const CWnd* pWnd)
{
    CSize size(0, 0);
    if (SystemInfo().m_bScaleCursors)
        size = CSize(GetSystemMetricsForWindow(pWnd, SM_CXCURSOR), GetSystemMetricsForWindow(pWnd, SM_CYCURSOR));
    LPCWSTR lpszName = MAKEINTRESOURCEW(nId);
    return HCURSOR(LoadImageW(AfxFindResourceHandle(lpszName, RT_GROUP_CURSOR), lpszName, IMAGE_CURSOR, size.cx,
                              size.cy, size.cx && size.cy ? 0u : UINT(LR_DEFAULTSIZE)));
}

HCURSOR CZynCommonTools::GetSizingCursor(BOOL bHorz, const CWnd* pWnd)
{
    CZynDpiMetrics& metrics = *GetDpiMetrics(pWnd);
    HCURSOR& hCursor = bHorz ? metrics.m_hcurSizingHorz : metrics.m_hcurSizingVert;
    if (hCursor)
        return hCursor;
    metrics.m_bSystemSizingCursors = FALSE;
    if (!KeepCursor(hCursor, bHorz ? IDC_SIZE_HORZ : IDC_SIZE_VERT, pWnd)) {
        hCursor = LoadCursorW(nullptr, bHorz ? IDC_SIZEWE : IDC_SIZENS);
        metrics.m_bSystemSizingCursors = TRUE;
    }
    return hCursor;
}

HCURSOR CZynCommonTools::GetSizeAllCursor(const CWnd* pWnd)
{
    HCURSOR& hCursor = GetDpiMetrics(pWnd)->m_hcurSizeAll;
    if (!hCursor)
        hCursor = LoadCursorW(nullptr, IDC_SIZEALL);
    return hCursor;
}

HCURSOR CZynCommonTools::GetTabDragCursor(const CWnd* pWnd)
{
    return KeepCursor(GetDpiMetrics(pWnd)->m_hcurTabDrag, IDC_TAB_INSIDE, pWnd);
}

HCURSOR CZynCommonTools::GetTabDragOutsideCursor(const CWnd* pWnd)
{
    return KeepCursor(GetDpiMetrics(pWnd)->m_hcurTabDragOutside, IDC_TAB_OUTSIDE, pWnd);
}

HCURSOR CZynCommonTools::GetMarginCursor(const CWnd* pWnd)
{
    return KeepCursor(GetDpiMetrics(pWnd)->m_hcurMargin, IDC_EDITOR_MARGIN, pWnd);
}

HCURSOR CZynCommonTools::GetMagnifyCursor(const CWnd* pWnd)
{
    return KeepCursor(GetDpiMetrics(pWnd)->m_hcurMagnify, IDC_MAGNIFY, pWnd);
}

CSize CZynCommonTools::GetSmallIconSize(const CWnd* pWnd)
{
    return GetDpiMetrics(pWnd)->m_sizeSmallIcon;
}

CSize CZynCommonTools::GetLargeIconSize(const CWnd* pWnd)
{
    return GetDpiMetrics(pWnd)->m_sizeLargeIcon;
}

HICON CZynCommonTools::GetStandardIcon(const CWnd* pWnd, UINT_PTR nId, BOOL bLarge)
{
    return GetDpiMetrics(pWnd)->GetStandardIcon(nId, bLarge);
}

CSize CZynCommonTools::GetIconSize(HICON hIcon)
{
    ICONINFO info{};
    if (!hIcon || !GetIconInfo(hIcon, &info))
        return CSize(0, 0);
    BITMAP bitmap{};
    if (info.hbmColor)
        GetObjectW(info.hbmColor, sizeof bitmap, &bitmap);
    DeleteObject(info.hbmColor);
    DeleteObject(info.hbmMask);
    return CSize(bitmap.bmWidth, bitmap.bmHeight);
}

UINT CZynCommonTools::GetDrawIconFlags(const CWnd* pWnd)
{
    return IsWindowRTL(AfxGetSafeHwnd(pWnd) ? pWnd : AfxGetMainWnd()) ? DI_NORMAL | DI_NOMIRROR : DI_NORMAL;
}

HICON CZynCommonTools::GetWindowSmallIcon(CWnd* pWnd, BOOL& bDestroy, BOOL bNoDefault)
{
    bDestroy = FALSE;
    HWND hwnd = AfxGetSafeHwnd(pWnd);
    if (!IsWindow(hwnd))
        return nullptr;
    if (HICON hIcon = HICON(SendMessageW(hwnd, WM_GETICON, ICON_SMALL, 0)))
        return hIcon;
    if (HICON hIcon = HICON(SendMessageW(hwnd, WM_GETICON, ICON_BIG, 0))) {
        CImageList list;
        const CSize size = GetSmallIconSize(pWnd);
        list.Create(size.cx, size.cy, ILC_COLOR32 | ILC_MASK, 1, 1);
        list.Add(hIcon);
        HICON hSmall = list.GetImageCount() == 1 ? list.ExtractIcon(0) : nullptr;
        bDestroy = hSmall != nullptr;
        return hSmall ? hSmall : hIcon;
    }
    if (HICON hIcon = HICON(GetClassLongPtrW(hwnd, GCLP_HICONSM)))
        return hIcon;
    HICON hIcon = HICON(GetClassLongPtrW(hwnd, GCLP_HICON));
    if (hIcon || bNoDefault || IsOfClass(pWnd, {"CDialog", "CPropertySheet"}))
        return hIcon;
    return SystemInfo().m_hApplicationIcon;
}

HICON CZynCommonTools::CreateGrayIcon(HICON hIcon)
{
    CZynImageStrip strip;
    return hIcon && TakeIcon(strip, hIcon) && strip.ConvertToGrayScale() ? strip.ExtractIcon(0) : nullptr;
}

HICON CZynCommonTools::CreateInvertedIcon(HICON hIcon)
{
    CZynImageStrip strip;
    return hIcon && TakeIcon(strip, hIcon) && strip.InvertLightness() ? strip.ExtractIcon(0) : nullptr;
}

CRect CZynCommonTools::DrawIconAligned(CDC* pDC, HICON hIcon, CRect rect, int nHorzAlign, int nVertAlign,
                                       const CWnd* pWnd, BOOL bGray)
{
    CSize size = GetIconSize(hIcon);
    if (rect.IsRectEmpty() || size == CSize(0, 0))
        return CRect(rect.TopLeft(), CSize(0, 0));
    size.cx = std::min<LONG>(size.cx, rect.Width());
    size.cy = std::min<LONG>(size.cy, rect.Height());
    rect = AlignRect(rect, size, nHorzAlign, nVertAlign);
    HICON hGray = bGray ? CreateGrayIcon(hIcon) : nullptr;
    DrawIconEx(pDC->m_hDC, rect.left, rect.top, hGray ? hGray : hIcon, size.cx, size.cy, 0, nullptr,
               GetDrawIconFlags(pWnd));
    if (hGray)
        DestroyIcon(hGray);
    return rect;
}

int CZynCommonTools::ValidateImageListIndex(HIMAGELIST hList, int nIndex)
{
    HICON hIcon = ImageList_GetIcon(hList, nIndex, ILD_NORMAL);
    if (!hIcon)
        return 0;
    DestroyIcon(hIcon);
    return nIndex;
}

BOOL CZynCommonTools::CreateSearchIcons(HICON& hEnabled, HICON& hDisabled, const CWnd* pWnd, BOOL bThemed)
{
    CZynImageStrip strip;
    strip.m_sizeImage = CSize(16, 16);
    if (!strip.Load(IDR_SEARCH) || !strip.GetSVG(0))
        return FALSE;
    GetScaledImageSize(strip, pWnd);

    constexpr COLORREF BaseColor = RGB(89, 115, 157);
    COLORREF clrEnabled = BaseColor;
    CZynVisualManager* pVisualManager = CZynVisualManager::GetInstance();
    if (SystemInfo().IsHighContrastMode() && CZynGdiPainter::IsDarkColor(SystemInfo().m_clrWindow)) {
        clrEnabled = RGB(200, 200, 200);
    } else if (bThemed && IsOfClass(pVisualManager, "CZynVisualManagerVS2012")) {
        COLORREF clrPrompt = COLORREF(-1), clrLink = COLORREF(-1);
        pVisualManager->GetEditPromptAndLinkColors(clrPrompt, clrLink);
        if (clrLink != COLORREF(-1))
            clrEnabled = clrLink;
    }
    strip.GetSVG(0)->ReplaceColor(BaseColor, clrEnabled);
    HICON hNewEnabled = strip.ExtractIcon(0);
    strip.GetSVG(0)->ReplaceColor(clrEnabled, pVisualManager->GetDisabledTextColor());
    HICON hNewDisabled = strip.ExtractIcon(0);
    if (!hNewEnabled || !hNewDisabled) {
        DestroyIcon(hNewEnabled ? hNewEnabled : hNewDisabled);
        return FALSE;
    }
    hEnabled = hNewEnabled;
    hDisabled = hNewDisabled;
    return TRUE;
}

BOOL CZynCommonTools::DrawSearchIcon(CDC* pDC, int left, int top, int right, int bottom, BOOL bEnabled,
                                     const CWnd* pWnd, BOOL bFit, BOOL bThemed)
{
    CZynDpiMetrics& metrics = *GetDpiMetrics(pWnd);
    CZynDpiMetrics::IconPair& icons = bThemed ? metrics.m_iconsSearchThemed : metrics.m_iconsSearch;
    if (!icons.enabled && !CreateSearchIcons(icons.enabled, icons.disabled, pWnd, bThemed))
        return FALSE;
    HICON hIcon = bEnabled ? icons.enabled : icons.disabled;
    const CRect rect(left, top, right, bottom);
    CSize size = GetIconSize(hIcon);
    if (bFit && (size.cx > rect.Width() || size.cy > rect.Height()))
        size.cx = size.cy = std::min(rect.Width(), rect.Height());
    const int nRight = int((rect.Width() - size.cx + 1) * 0.5), nDown = int((rect.Height() - size.cy + 1) * 0.5);
    return DrawIconEx(pDC->m_hDC, left + std::max(nRight, 0), top + std::max(nDown, 0), hIcon, size.cx, size.cy, 0,
                      nullptr, DI_NORMAL);
}
