#include "core/ZynCommonTools.h"
#include "drawing/ZynImageStrip.h"

namespace
{

// Halves away from zero. A scale of exactly 1 costs nothing: nearly every layout and paint asks.
int Scale(int nValue, double dScale)
{
    return dScale == 1.0 ? nValue : int(dScale * nValue + (nValue < 0 ? -0.5 : 0.5));
}

double Ratio(UINT nDpiFrom, UINT nDpiTo)
{
    return nDpiFrom && nDpiTo ? double(nDpiTo) / nDpiFrom : 1.0;
}

HWND HandleOf(const CWnd* pWnd)
{
    return pWnd == &CWnd::wndTop ? SystemInfo().GetDpiContext() : AfxGetSafeHwnd(pWnd);
}

UINT DpiForPoints(const CWnd* pWnd)
{
    HWND hwnd = HandleOf(pWnd);
    return hwnd ? SystemInfo().GetDpiForWindow(hwnd) : 96;
}

}

CZynDpiContextScope::CZynDpiContextScope(const CWnd* pWnd) : m_hwnd(AfxGetSafeHwnd(pWnd))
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

CZynDpiMetrics* CZynCommonTools::GetDpiMetrics(const CWnd* pWnd)
{
    return SystemInfo().GetDpiMetrics(HandleOf(pWnd));
}

double CZynCommonTools::GetDpiScale(const CWnd* pWnd)
{
    return GetDpiMetrics(pWnd)->m_dScale;
}

UINT CZynCommonTools::GetDpiForWindow(const CWnd* pWnd)
{
    return SystemInfo().GetDpiForWindow(HandleOf(pWnd));
}

UINT CZynCommonTools::GetSystemDpi()
{
    return UINT(SystemInfo().m_nSystemDpi);
}

int CZynCommonTools::GetSystemMetricsForDpi(int nIndex, UINT nDpi)
{
    return CZynSystemInfo::GetSystemMetricsForDpi(nIndex, nDpi);
}

int CZynCommonTools::GetSystemMetricsForWindow(const CWnd* pWnd, int nIndex)
{
    return GetSystemMetricsForDpi(nIndex, GetDpiForWindow(pWnd ? pWnd : &CWnd::wndTop));
}

int CZynCommonTools::ScaleByDpi(int nValue, const CWnd* pWnd)
{
    return Scale(nValue, GetDpiScale(pWnd));
}

CPoint CZynCommonTools::ScalePointByDpi(int x, int y, const CWnd* pWnd)
{
    double dScale = GetDpiScale(pWnd);
    return CPoint(Scale(x, dScale), Scale(y, dScale));
}

CRect CZynCommonTools::ScaleRectByDpi(CRect rect, const CWnd* pWnd, BOOL bAroundCenter)
{
    double dScale = GetDpiScale(pWnd);
    if (dScale == 1.0)
        return rect;
    if (!bAroundCenter)
        return CRect(Scale(rect.left, dScale), Scale(rect.top, dScale), Scale(rect.right, dScale),
                     Scale(rect.bottom, dScale));
    int x = (rect.left + rect.right) / 2, y = (rect.top + rect.bottom) / 2;
    int halfWidth = int((rect.Width() * dScale + 1) * 0.5), halfHeight = int((rect.Height() * dScale + 1) * 0.5);
    return CRect(x - halfWidth, y - halfHeight, x + halfWidth, y + halfHeight);
}

double CZynCommonTools::ScaleDoubleByDpi(double dValue, const CWnd* pWnd)
{
    return dValue * GetDpiScale(pWnd);
}

float CZynCommonTools::ScaleFloatByDpi(float fValue, const CWnd* pWnd)
{
    return float(fValue * GetDpiScale(pWnd));
}

CZynPoint CZynCommonTools::ScalePointFByDpi(const CZynPoint& point, const CWnd* pWnd)
{
    double dScale = GetDpiScale(pWnd);
    return CZynPoint(point.x * dScale, point.y * dScale, point.z);
}

CZynSize CZynCommonTools::ScalePointFByDpi(const CZynSize& size, const CWnd* pWnd)
{
    double dScale = GetDpiScale(pWnd);
    return CZynSize(size.cx * dScale, size.cy * dScale);
}

CZynRect CZynCommonTools::ScaleRectFByDpi(const CZynRect& rect, const CWnd* pWnd, BOOL bAroundCenter)
{
    double dScale = GetDpiScale(pWnd);
    if (!bAroundCenter || dScale == 1.0)
        return CZynRect(rect.left * dScale, rect.right * dScale, rect.top * dScale, rect.bottom * dScale);
    CZynPoint center = rect.CenterPoint();
    double halfWidth = rect.Width() * dScale * 0.5, halfHeight = rect.Height() * dScale * 0.5;
    return CZynRect(center.x - halfWidth, center.x + halfWidth, center.y - halfHeight, center.y + halfHeight);
}

CSize CZynCommonTools::GetScaledImageSize(CZynImageStrip& strip, const CWnd* pWnd)
{
    const double dScale = GetDpiScale(pWnd);
    if (dScale != 1.0 && strip.m_dScale == 1.0)
        strip.Scale(dScale);
    return strip.GetImageSize();
}

int CZynCommonTools::ScaleByDpiRatio(int nValue, UINT nDpiFrom, UINT nDpiTo)
{
    return Scale(nValue, Ratio(nDpiFrom, nDpiTo));
}

CPoint CZynCommonTools::ScalePointByDpiRatio(int x, int y, UINT nDpiFrom, UINT nDpiTo)
{
    return CPoint(ScaleByDpiRatio(x, nDpiFrom, nDpiTo), ScaleByDpiRatio(y, nDpiFrom, nDpiTo));
}

double CZynCommonTools::ScaleDoubleByDpiRatio(double dValue, UINT nDpiFrom, UINT nDpiTo)
{
    return dValue * Ratio(nDpiFrom, nDpiTo);
}

int CZynCommonTools::PointsToPixels(int nPoints, const CWnd* pWnd)
{
    return int(double(DpiForPoints(pWnd)) * nPoints / 72 + (nPoints < 0 ? -0.5 : 0.5));
}

int CZynCommonTools::PixelsToPoints(int nPixels, const CWnd* pWnd)
{
    return int(nPixels * 72.0 / DpiForPoints(pWnd) + (nPixels < 0 ? -0.5 : 0.5));
}
