#include "core/ResolutionChange.h"
#include "core/ZynCommonTools.h"
#include "drawing/ZynImageStrip.h"

namespace
{

// Halves away from zero. A scale of exactly 1 costs nothing: nearly every layout and paint asks.
int Scale(int value, double scale)
{
    return scale == 1.0 ? value : int(scale * value + (value < 0 ? -0.5 : 0.5));
}

double Ratio(UINT dpiFrom, UINT dpiTo)
{
    return dpiFrom && dpiTo ? double(dpiTo) / dpiFrom : 1.0;
}

HWND HandleOf(const CWnd* window)
{
    return window == &CWnd::wndTop ? SystemInfo().GetDpiContext() : AfxGetSafeHwnd(window);
}

UINT DpiForPoints(const CWnd* window)
{
    HWND hwnd = HandleOf(window);
    return hwnd ? SystemInfo().GetDpiForWindow(hwnd) : 96;
}

}

CZynDpiContextScope::CZynDpiContextScope(const CWnd* window) : m_hwnd(AfxGetSafeHwnd(window))
{
    SystemInfo().PushDpiContext(m_hwnd);
}

CZynDpiContextScope::~CZynDpiContextScope()
{
    if (m_hwnd)
        SystemInfo().PopDpiContext(m_hwnd);
}

const COleDateTime& CZynCommonTools::GetNullDate()
{
    static const COleDateTime date;
    return date;
}

HWND CZynCommonTools::GetDpiContextHwnd()
{
    return SystemInfo().GetDpiContext();
}

CWnd* CZynCommonTools::GetDpiContextWnd()
{
    return CWnd::FromHandle(SystemInfo().GetDpiContext());
}

CZynDpiMetrics* CZynCommonTools::GetDpiMetrics(const CWnd* window)
{
    return SystemInfo().GetDpiMetrics(HandleOf(window));
}

double CZynCommonTools::GetDpiScale(const CWnd* window)
{
    return GetDpiMetrics(window)->m_dScale;
}

UINT CZynCommonTools::GetDpiForWindow(const CWnd* window)
{
    return SystemInfo().GetDpiForWindow(HandleOf(window));
}

UINT CZynCommonTools::GetSystemDpi()
{
    return UINT(SystemInfo().m_nSystemDpi);
}

int CZynCommonTools::GetSystemMetricsForDpi(int index, UINT dpi)
{
    return CZynSystemInfo::GetSystemMetricsForDpi(index, dpi);
}

int CZynCommonTools::GetSystemMetricsForWindow(const CWnd* window, int index)
{
    return GetSystemMetricsForDpi(index, GetDpiForWindow(window ? window : &CWnd::wndTop));
}

int CZynCommonTools::ScaleByDpi(int value, const CWnd* window)
{
    return Scale(value, GetDpiScale(window));
}

CPoint CZynCommonTools::ScalePointByDpi(int x, int y, const CWnd* window)
{
    double scale = GetDpiScale(window);
    return CPoint(Scale(x, scale), Scale(y, scale));
}

CRect CZynCommonTools::ScaleRectByDpi(CRect rect, const CWnd* window, BOOL aroundCenter)
{
    double scale = GetDpiScale(window);
    if (scale == 1.0)
        return rect;
    if (!aroundCenter)
        return CRect(Scale(rect.left, scale), Scale(rect.top, scale), Scale(rect.right, scale),
                     Scale(rect.bottom, scale));
    int x = (rect.left + rect.right) / 2, y = (rect.top + rect.bottom) / 2;
    int halfWidth = int((rect.Width() * scale + 1) * 0.5), halfHeight = int((rect.Height() * scale + 1) * 0.5);
    return CRect(x - halfWidth, y - halfHeight, x + halfWidth, y + halfHeight);
}

double CZynCommonTools::ScaleDoubleByDpi(double value, const CWnd* window)
{
    return value * GetDpiScale(window);
}

float CZynCommonTools::ScaleFloatByDpi(float value, const CWnd* window)
{
    return float(value * GetDpiScale(window));
}

CZynPoint CZynCommonTools::ScalePointFByDpi(const CZynPoint& point, const CWnd* window)
{
    double scale = GetDpiScale(window);
    return CZynPoint(point.x * scale, point.y * scale, point.z);
}

CZynSize CZynCommonTools::ScalePointFByDpi(const CZynSize& size, const CWnd* window)
{
    double scale = GetDpiScale(window);
    return CZynSize(size.cx * scale, size.cy * scale);
}

CZynRect CZynCommonTools::ScaleRectFByDpi(const CZynRect& rect, const CWnd* window, BOOL aroundCenter)
{
    double scale = GetDpiScale(window);
    if (!aroundCenter || scale == 1.0)
        return CZynRect(rect.left * scale, rect.right * scale, rect.top * scale, rect.bottom * scale);
    CZynPoint center = rect.CenterPoint();
    double halfWidth = rect.Width() * scale * 0.5, halfHeight = rect.Height() * scale * 0.5;
    return CZynRect(center.x - halfWidth, center.x + halfWidth, center.y - halfHeight, center.y + halfHeight);
}

CSize CZynCommonTools::GetScaledImageSize(CZynImageStrip& strip, const CWnd* window)
{
    const double scale = GetDpiScale(window);
    const bool isKnown = strip.m_dScale == 1.0 || std::ranges::find(scalesBefore, strip.m_dScale) != scalesBefore.end();
    if (scale != strip.m_dScale && isKnown && strip.Scale(scale / strip.m_dScale))
        strip.m_dScale = scale;
    return strip.GetImageSize();
}

int CZynCommonTools::ScaleByDpiRatio(int value, UINT dpiFrom, UINT dpiTo)
{
    return Scale(value, Ratio(dpiFrom, dpiTo));
}

CPoint CZynCommonTools::ScalePointByDpiRatio(int x, int y, UINT dpiFrom, UINT dpiTo)
{
    return CPoint(ScaleByDpiRatio(x, dpiFrom, dpiTo), ScaleByDpiRatio(y, dpiFrom, dpiTo));
}

double CZynCommonTools::ScaleDoubleByDpiRatio(double value, UINT dpiFrom, UINT dpiTo)
{
    return value * Ratio(dpiFrom, dpiTo);
}

int CZynCommonTools::PointsToPixels(int points, const CWnd* window)
{
    return int(double(DpiForPoints(window)) * points / 72 + (points < 0 ? -0.5 : 0.5));
}

int CZynCommonTools::PixelsToPoints(int pixels, const CWnd* window)
{
    return int(pixels * 72.0 / DpiForPoints(window) + (pixels < 0 ? -0.5 : 0.5));
}
