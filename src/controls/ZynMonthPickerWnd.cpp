#include "controls/ZynMonthPickerWnd.h"

#include <algorithm>

#include "controls/ZynCalendar.h"
#include "controls/ZynCalendarLocaleScope.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynPaintDC.h"
#include "drawing/ZynSelectors.h"
#include "frames/ZynDropShadowWnd.h"

IMPLEMENT_DYNAMIC(CZynMonthPickerWnd, CMiniFrameWnd)

BEGIN_MESSAGE_MAP(CZynMonthPickerWnd, CMiniFrameWnd)
ON_WM_CREATE()
ON_WM_PAINT()
ON_WM_ERASEBKGND()
ON_WM_MOUSEMOVE()
ON_WM_LBUTTONUP()
ON_WM_TIMER()
ON_WM_CANCELMODE()
ON_WM_MOUSEACTIVATE()
ON_WM_SIZE()
ON_WM_NCDESTROY()
ON_REGISTERED_MESSAGE(ZYLM_GET_ROUNDED_CORNERS_BORDER_COLOR, &CZynMonthPickerWnd::OnGetBorderColor)
END_MESSAGE_MAP()

namespace
{

constexpr int Rows = 7, MiddleRow = 3;
constexpr UINT_PTR ScrollTimer = 1;
constexpr int ScrollPeriod = 200, FastestPeriod = 50;

}

CZynMonthPickerWnd::CZynMonthPickerWnd(CZynCalendar* calendar, int panel)
    : m_pCalendar(calendar), m_nPanel(panel), m_nTopMonth(calendar->GetFirstMonth() + panel - MiddleRow),
      m_nSelectedRow(MiddleRow)
{
}

CZynMonthPickerWnd::~CZynMonthPickerWnd() = default;

BOOL CZynMonthPickerWnd::Create(int x, int y)
{
    const CString runtimeClass = AfxRegisterWndClass(0, ::LoadCursorW(nullptr, IDC_ARROW));
    return CreateEx(WS_EX_TOPMOST | WS_EX_TOOLWINDOW | WS_EX_WINDOWEDGE, runtimeClass, u"", WS_POPUP | MFS_SYNCACTIVATE,
                    CRect(x, y, x, y));
}

int CZynMonthPickerWnd::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CMiniFrameWnd::OnCreate(createStruct) == -1)
        return -1;
    m_pCalendar->m_hwndMonthPicker = m_hWnd;
    SetCapture();

    CSize size;
    {
        CZynClientDC dc(this);
        CZynFontSelector font(dc, m_pCalendar->GetFont());
        CZynCalendarLocaleScope names(m_pCalendar->m_bKeepRunTimeLocale);
        for (int i = 0; i < 12; ++i) {
            m_strMonths[i] = COleDateTime(2000, i + 1, 1, 0, 0, 0).Format(u"%B");
            const CSize nameSize = dc.GetTextExtent(m_strMonths[i]);
            size = CSize(std::max(size.cx, nameSize.cx), std::max(size.cy, nameSize.cy));
        }
        size.cx += dc.GetTextExtent(u" WWWW", 5).cx;
    }
    const auto scale = [this](int n) { return CZynCommonTools::ScaleByDpi(n, this); };
    m_nRowHeight = size.cy + scale(4);
    size = CSize(size.cx + scale(20), scale(2) + Rows * m_nRowHeight);
    if (!SystemInfo().SetWindowCornerType(m_hWnd, SystemInfo().m_nMenuCornerType)) {
        m_pShadowWnd = std::make_unique<CZynDropShadowWnd>(this);
        m_pShadowWnd->m_nDepth = scale(4);
        m_pShadowWnd->Create();
        m_pShadowWnd->SetAlpha(CZynDropShadowWnd::MenuAlpha);
    }
    SetWindowPos(&wndTop, createStruct->x - size.cx / 2, createStruct->y - size.cy / 2, size.cx, size.cy,
                 SWP_NOACTIVATE | SWP_SHOWWINDOW);
    SetTimer(ScrollTimer, ScrollPeriod, nullptr);
    return 0;
}

BOOL CZynMonthPickerWnd::IsRowEnabled(int row) const
{
    const int month = m_nTopMonth + row;
    return row >= 0 && row < Rows && month >= m_pCalendar->GetMinMonth() && month <= m_pCalendar->GetMaxMonth();
}

void CZynMonthPickerWnd::OnPaint()
{
    CZynPaintDC paintDC(this);
    CZynMemoryDC memoryDC(paintDC, this);
    CDC* dc = &memoryDC.GetDC();
    const CZynCalendarColors colors = m_pCalendar->GetColors();
    CRect rect;
    GetClientRect(rect);
    dc->FillSolidRect(rect, colors.clrBackground);
    CBrush frameBrush(colors.clrSeparator);
    dc->FrameRect(rect, &frameBrush);
    rect.DeflateRect(1, 1);
    rect.bottom = rect.top + m_nRowHeight;
    for (int i = 0; i < Rows; ++i, rect.OffsetRect(0, m_nRowHeight)) {
        if (!IsRowEnabled(i))
            continue;
        const int month = m_nTopMonth + i;
        if (i == m_nSelectedRow)
            dc->FillSolidRect(rect, colors.clrSelected);
        CZynFontSelector font(*dc, m_pCalendar->GetFont(),
                              i == m_nSelectedRow ? colors.clrSelectedText : colors.clrText);
        CString year;
        year.Format(u" %04d", month / 12);
        dc->DrawText(m_strMonths[month % 12] + year, rect, DT_CENTER | DT_VCENTER | DT_SINGLELINE);
    }
}

// --- The held mouse

void CZynMonthPickerWnd::OnMouseMove(UINT, CPoint point)
{
    CRect rect;
    GetClientRect(rect);
    const int row = rect.PtInRect(point) ? std::min((int(point.y) - 1) / m_nRowHeight, Rows - 1) : -1;
    if (row == m_nSelectedRow)
        return;
    m_nSelectedRow = row;
    if (row == -1)
        SetTimer(ScrollTimer, ScrollPeriod, nullptr);
    else
        KillTimer(ScrollTimer);
    Invalidate();
}

void CZynMonthPickerWnd::Scroll(int months)
{
    m_nTopMonth = std::clamp(m_nTopMonth + months, m_pCalendar->GetMinMonth(),
                             std::max(m_pCalendar->GetMaxMonth() - Rows + 1, m_pCalendar->GetMinMonth()));
    Invalidate();
}

void CZynMonthPickerWnd::OnTimer(UINT_PTR idEvent)
{
    if (idEvent != ScrollTimer) {
        CMiniFrameWnd::OnTimer(idEvent);
        return;
    }
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    CRect rect;
    GetClientRect(rect);
    int period = ScrollPeriod;
    // The farther away, the faster.
    if (const int away = point.y < rect.top ? rect.top - point.y : point.y - rect.bottom; away >= 0) {
        Scroll(point.y < rect.top ? -1 : 1);
        period = std::max(ScrollPeriod * m_nRowHeight / std::max(away, 1), FastestPeriod);
    }
    SetTimer(ScrollTimer, UINT(period), nullptr);
}

void CZynMonthPickerWnd::Close()
{
    KillTimer(ScrollTimer);
    if (::GetCapture() == m_hWnd)
        ReleaseCapture();
    SendMessage(WM_CLOSE);
}

void CZynMonthPickerWnd::OnLButtonUp(UINT, CPoint)
{
    const HWND hwnd = m_hWnd;
    KillTimer(ScrollTimer);
    if (::GetCapture() == m_hWnd)
        ReleaseCapture();
    if (m_nSelectedRow != -1 && IsRowEnabled(m_nSelectedRow))
        m_pCalendar->ScrollTo(m_nTopMonth + m_nSelectedRow - m_nPanel);
    if (::IsWindow(hwnd))
        Close();
}

BOOL CZynMonthPickerWnd::PreTranslateMessage(MSG* msg)
{
    if (msg->message == WM_KEYDOWN && msg->wParam == VK_ESCAPE) {
        Close();
        return TRUE;
    }
    return CMiniFrameWnd::PreTranslateMessage(msg);
}

void CZynMonthPickerWnd::OnCancelMode()
{
    Close();
}

int CZynMonthPickerWnd::OnMouseActivate(CWnd*, UINT, UINT)
{
    return MA_NOACTIVATE;
}

void CZynMonthPickerWnd::OnSize(UINT type, int cx, int cy)
{
    CMiniFrameWnd::OnSize(type, cx, cy);
    if (m_pShadowWnd && m_pShadowWnd->m_hWnd)
        m_pShadowWnd->Reposition();
}

void CZynMonthPickerWnd::OnNcDestroy()
{
    if (m_pCalendar->m_hwndMonthPicker == m_hWnd)
        m_pCalendar->m_hwndMonthPicker = nullptr;
    if (m_pShadowWnd && m_pShadowWnd->m_hWnd)
        m_pShadowWnd->DestroyWindow();
    CMiniFrameWnd::OnNcDestroy(); // deletes it
}

LRESULT CZynMonthPickerWnd::OnGetBorderColor(WPARAM, LPARAM)
{
    return SystemInfo().m_bHighContrast || SystemInfo().m_bHighContrastLight;
}
