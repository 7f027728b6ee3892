#include "controls/ZynDurationCtrl.h"

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynMemoryDC.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynDurationCtrl, CButton)

BEGIN_MESSAGE_MAP(CZynDurationCtrl, CButton)
ON_WM_PAINT()
ON_WM_ERASEBKGND()
ON_WM_SIZE()
ON_WM_NCCALCSIZE()
ON_WM_NCPAINT()
ON_WM_GETDLGCODE()
ON_WM_KEYDOWN()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_LBUTTONDBLCLK()
ON_WM_MOUSEWHEEL()
ON_WM_SETCURSOR()
ON_WM_SETFOCUS()
ON_WM_KILLFOCUS()
ON_WM_ENABLE()
ON_WM_DESTROY()
ON_WM_VSCROLL()
ON_NOTIFY(UDN_DELTAPOS, 1, &CZynDurationCtrl::OnSpin)
ON_MESSAGE(WM_SETFONT, &CZynDurationCtrl::OnSetFont)
ON_MESSAGE(WM_GETFONT, &CZynDurationCtrl::OnGetFont)
ON_MESSAGE(WM_PRINT, &CZynDurationCtrl::OnPrint)
ON_MESSAGE(WM_PRINTCLIENT, &CZynDurationCtrl::OnPrintClient)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLVMMODE, &CZynDurationCtrl::OnSetControlVisualManagerMode)
ON_REGISTERED_MESSAGE(ZYLM_ROUNDED_CORNERS_ALLOWED, &CZynDurationCtrl::OnRoundedCornersAllowed)
END_MESSAGE_MAP()

namespace
{

constexpr int Limits[] = {1000, 24, 60, 60};

bool IsValue(int part)
{
    return part >= 0 && part % 2 == 0;
}

}

CZynDurationCtrl::CZynDurationCtrl()
    : m_Labels{u"d ", u"h ", u"min ", u"s"}, m_bThemeMode(SystemInfo().m_bControlsVisualManagerStyle)
{
}

BOOL CZynDurationCtrl::Create(DWORD dwStyle, const RECT& rect, CWnd* pParentWnd, UINT nID)
{
    return CButton::Create(nullptr, dwStyle | BS_OWNERDRAW, rect, pParentWnd, nID);
}

void CZynDurationCtrl::OnValueChanged()
{
    if (CWnd* pParent = GetParent())
        pParent->SendMessage(WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(), EN_CHANGE), LPARAM(m_hWnd));
}

// --- Value and fields

void CZynDurationCtrl::SetValue(int nDays, int nHours, int nMinutes, int nSeconds, BOOL bRedraw)
{
    const int values[] = {nDays, nHours, nMinutes, nSeconds};
    for (int i = 0; i < 4; ++i)
        m_Values[i] = std::clamp(values[i], 0, Limits[i] - 1);
    m_nTyped = -1;
    if (m_hWnd && bRedraw)
        Invalidate();
}

void CZynDurationCtrl::SetValue(const COleDateTimeSpan& span, BOOL bRedraw)
{
    SetValue(int(span.GetDays()), int(span.GetHours()), int(span.GetMinutes()), int(span.GetSeconds()), bRedraw);
}

COleDateTimeSpan CZynDurationCtrl::GetValue() const
{
    return COleDateTimeSpan(m_Values[0], m_Values[1], m_Values[2], m_Values[3]);
}

void CZynDurationCtrl::SetFields(BOOL bDays, BOOL bHoursAndMinutes, BOOL bSeconds)
{
    m_bDays = bDays || (!bHoursAndMinutes && !bSeconds);
    m_bHoursAndMinutes = bHoursAndMinutes;
    m_bSeconds = bSeconds;
    m_nTyped = -1;
    if (!IsShown(m_nCurrent))
        m_nCurrent = NoPart;
    RecalcLayout();
}

void CZynDurationCtrl::SetLabels(LPCTSTR lpszDays, LPCTSTR lpszHours, LPCTSTR lpszMinutes, LPCTSTR lpszSeconds)
{
    m_Labels = {lpszDays, lpszHours, lpszMinutes, lpszSeconds};
    RecalcLayout();
}

BOOL CZynDurationCtrl::IsShown(int nPart) const
{
    switch (nPart / 2) {
    case 0: return nPart >= 0 && m_bDays;
    case 3: return m_bSeconds;
    default: return m_bHoursAndMinutes;
    }
}

int CZynDurationCtrl::GetFirstPart() const
{
    return m_bDays ? Days : m_bHoursAndMinutes ? Hours : Seconds;
}

int CZynDurationCtrl::GetLastPart() const
{
    return m_bSeconds ? Seconds : m_bHoursAndMinutes ? Minutes : Days;
}

void CZynDurationCtrl::SetCurrentPart(int nPart)
{
    if (nPart < 0)
        return;
    nPart -= nPart % 2;
    if (nPart == m_nCurrent || !IsShown(nPart))
        return;
    const int nOld = std::exchange(m_nCurrent, nPart);
    RedrawPart(nOld);
    RedrawPart(nPart);
}

void CZynDurationCtrl::NextPart()
{
    int nPart = m_nCurrent;
    do
        nPart = nPart < 0 || nPart >= GetLastPart() ? GetFirstPart() : nPart + 2;
    while (!IsShown(nPart));
    SetCurrentPart(nPart);
}

void CZynDurationCtrl::PrevPart()
{
    int nPart = m_nCurrent;
    do
        nPart = nPart <= GetFirstPart() ? GetLastPart() : nPart - 2;
    while (!IsShown(nPart));
    SetCurrentPart(nPart);
}

// Two digits fill a field, three the days; typing goes on in the next one.
void CZynDurationCtrl::TypeDigit(int nDigit)
{
    if (!IsValue(m_nCurrent))
        return;
    int& nValue = m_Values[m_nCurrent / 2];
    const bool bDays = m_nCurrent == Days;
    const int nNew = m_nTyped < 0 ? nDigit : (bDays ? nValue : m_nTyped) * 10 + nDigit;
    if (nNew >= Limits[m_nCurrent / 2])
        return;
    nValue = nNew;
    RedrawPart(m_nCurrent);
    if (m_nTyped < 0) {
        m_nTyped = nDigit;
    } else if (!bDays || nValue >= 100) {
        m_nTyped = -1;
        if (m_nCurrent != GetLastPart())
            NextPart();
    }
    OnValueChanged();
}

BOOL CZynDurationCtrl::CanBorrow(int nField) const
{
    if (!m_bHoursAndMinutes)
        return FALSE;
    for (int i = m_bDays ? 0 : 1; i < nField; ++i)
        if (m_Values[i] > 0)
            return TRUE;
    return FALSE;
}

void CZynDurationCtrl::AddToCurrentPart(int nStep)
{
    if (!IsValue(m_nCurrent))
        return;
    const std::array<int, 4> before = m_Values;
    const int nCurrent = m_nCurrent / 2;
    if (nCurrent == 0 && (m_Values[0] + nStep < 0 || m_Values[0] + nStep >= Limits[0]))
        return;
    m_Values[nCurrent] += nStep;
    for (int i = nCurrent; i > 0; --i) {
        int& nValue = m_Values[i];
        if (nValue < 0) {
            const BOOL bBorrow = !m_bIndependentFields && CanBorrow(i);
            nValue = bBorrow || m_bIndependentFields ? Limits[i] - 1 : 0;
            if (bBorrow)
                --m_Values[i - 1];
        } else if (nValue >= Limits[i]) {
            nValue = 0;
            if (!m_bIndependentFields && m_bHoursAndMinutes && (i > 1 || (m_bDays && m_Values[0] < Limits[0] - 1)))
                ++m_Values[i - 1];
        }
    }
    for (int i = 0; i < 4; ++i)
        if (m_Values[i] != before[i])
            RedrawPart(2 * i);
    if (m_hWnd)
        UpdateWindow();
    OnValueChanged();
}

// --- Layout

CFont* CZynDurationCtrl::GetControlFont() const
{
    return m_hFont ? CFont::FromHandle(m_hFont) : CZynCommonTools::GetWindowFont(this);
}

int CZynDurationCtrl::MeasureText(CDC& dc, const CString& strText) const
{
    if (strText.IsEmpty())
        return 0;
    CRect rect(0, 0, 0, 0);
    dc.DrawText(strText, rect, DT_CALCRECT | DT_SINGLELINE | DT_VCENTER);
    return rect.Width();
}

CString CZynDurationCtrl::GetPartText(int nPart, BOOL bToMeasure) const
{
    if (!IsShown(nPart))
        return CString();
    if (!IsValue(nPart))
        return m_Labels[nPart / 2];
    if (bToMeasure)
        return nPart == Days ? u"000" : u"00";
    CString strText;
    strText.Format(nPart == Days ? u"%d" : u"%02d", m_Values[nPart / 2]);
    return strText;
}

void CZynDurationCtrl::RecalcLayout()
{
    if (!m_hWnd)
        return;
    CRect rect;
    GetClientRect(rect);
    RecalcLayout(rect);
}

void CZynDurationCtrl::RecalcLayout(CRect rect, BOOL bRedraw)
{
    if (!m_hWnd || m_bInLayout)
        return;
    CZynValueScope inLayout(m_bInLayout, TRUE);
    const int nGap = CZynCommonTools::ScaleByDpi(2, this), nMargin = CZynCommonTools::ScaleByDpi(1, this);
    CClientDC dc(this);
    CFont* pOldFont = dc.SelectObject(GetControlFont());
    int nHeight = m_bAutoSize ? int(dc.GetTextExtent(u"0").cy) + CZynCommonTools::ScaleByDpi(6, this) : rect.Height();
    const int nSpin = m_bSpin ? std::max(nHeight - 2 * nGap, 0) : 0;

    int x = rect.left + nGap, nRight = x;
    for (int i = 0; i < Parts; ++i) {
        const int nWidth = MeasureText(dc, GetPartText(i, TRUE));
        m_Rects[i] = CRect(x, rect.top + nMargin, x + nWidth, rect.top + nHeight - nMargin);
        if (nWidth > 0) {
            nRight = x + nWidth;
            x = nRight + nGap;
        }
    }
    dc.SelectObject(pOldFont);

    int nWidth = rect.Width();
    if (m_bAutoSize) {
        nWidth = nRight - rect.left + nGap + nSpin;
        CRect window(0, 0, nWidth, nHeight), client;
        GetWindowRect(window);
        GetClientRect(client);
        SetWindowPos(nullptr, 0, 0, nWidth + window.Width() - client.Width(),
                     nHeight + window.Height() - client.Height(),
                     SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED);
    }

    if (m_bSpin && !m_wndSpin.m_hWnd) {
        ModifyStyle(0, WS_CLIPSIBLINGS | WS_CLIPCHILDREN);
        m_wndSpin.followImmersiveColors = TRUE;
        if (m_wndSpin.Create(WS_CHILD | WS_VISIBLE | UDS_ALIGNRIGHT, CRect(0, 0, 0, 0), this, 1)) {
            m_wndSpin.SetRange32(0, 2); // only its steps count
            m_wndSpin.SetPos32(1);
            m_wndSpin.SendMessage(ZYLM_ONSETCONTROLVMMODE, WPARAM(m_bThemeMode));
        }
    }
    if (m_wndSpin.m_hWnd) {
        m_wndSpin.SetWindowPos(nullptr, rect.left + nWidth - nSpin, rect.top, nSpin, m_bSpin ? nHeight : 0,
                               SWP_NOZORDER | SWP_NOACTIVATE | (m_bSpin ? SWP_SHOWWINDOW : SWP_HIDEWINDOW));
        m_wndSpin.EnableWindow(IsWindowEnabled());
    }
    if (bRedraw)
        Invalidate();
}

void CZynDurationCtrl::OnSize(UINT nType, int cx, int cy)
{
    CButton::OnSize(nType, cx, cy);
    RecalcLayout();
}

// --- Look

void CZynDurationCtrl::RedrawPart(int nPart)
{
    if (m_hWnd && nPart >= 0)
        InvalidateRect(m_Rects[nPart]);
}

void CZynDurationCtrl::RedrawFrame()
{
    RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE);
}

void CZynDurationCtrl::DrawItem(LPDRAWITEMSTRUCT lpDrawItemStruct)
{
    Draw(CDC::FromHandle(lpDrawItemStruct->hDC));
}

void CZynDurationCtrl::OnPaint()
{
    CPaintDC dc(this);
    CZynMemoryDC memory(dc, this);
    Draw(&memory.GetDC());
}

void CZynDurationCtrl::Draw(CDC* pDC)
{
    CZynVisualManager& theme = *CZynVisualManager::GetInstance();
    const BOOL bEnabled = IsWindowEnabled();
    const CZynSystemInfo& info = SystemInfo();
    CRect client;
    GetClientRect(client);
    HBRUSH hBrush = bEnabled ? ::GetSysColorBrush(COLOR_WINDOW) : ::GetSysColorBrush(COLOR_BTNFACE);
    COLORREF clrText = info.m_clrWindowText;
    if (m_bThemeMode && bEnabled) {
        if (HBRUSH hTheme = theme.GetEditBackBrush(this))
            hBrush = hTheme;
        if (const COLORREF clr = theme.GetEditTextColor(this); clr != COLORREF(-1))
            clrText = clr;
    }
    if (!bEnabled)
        clrText = ::GetSysColor(COLOR_GRAYTEXT);
    ::FillRect(pDC->m_hDC, client, hBrush);

    CFont* pOldFont = pDC->SelectObject(GetControlFont());
    const int nOldMode = pDC->SetBkMode(TRANSPARENT);
    const BOOL bFocused = ::GetFocus() == m_hWnd;
    for (int i = 0; i < Parts; ++i) {
        const BOOL bMarked = bFocused && i == m_nCurrent;
        if (bMarked)
            ::FillRect(pDC->m_hDC, m_Rects[i], ::GetSysColorBrush(COLOR_HIGHLIGHT));
        pDC->SetTextColor(bMarked ? ::GetSysColor(COLOR_HIGHLIGHTTEXT) : clrText);
        CRect rect = m_Rects[i];
        pDC->DrawText(GetPartText(i, FALSE), rect,
                      (IsValue(i) ? DT_RIGHT : DT_LEFT) | DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
    }
    pDC->SetBkMode(nOldMode);
    pDC->SelectObject(pOldFont);
}

void CZynDurationCtrl::OnNcCalcSize(BOOL bCalcValidRects, NCCALCSIZE_PARAMS* lpncsp)
{
    if ((GetStyle() & WS_BORDER) && !(GetExStyle() & WS_EX_CLIENTEDGE))
        ::InflateRect(&lpncsp->rgrc[0], -1, -1);
    CButton::OnNcCalcSize(bCalcValidRects, lpncsp);
}

void CZynDurationCtrl::OnNcPaint()
{
    if (!(GetStyle() & WS_BORDER))
        Default();
    else if (m_bThemeMode)
        CZynVisualManager::GetInstance()->DrawControlNcBorder(this);
    else
        CZynVisualManager::GetInstance()->DrawThemedControlNcBorder(this);
}

LRESULT CZynDurationCtrl::OnPrint(WPARAM wParam, LPARAM lParam)
{
    if ((lParam & PRF_NONCLIENT) && (GetStyle() & WS_BORDER)) {
        CDC* pDC = CDC::FromHandle(HDC(wParam));
        CRect rect;
        GetWindowRect(rect);
        rect.OffsetRect(-rect.TopLeft());
        if (m_bThemeMode)
            CZynVisualManager::GetInstance()->DrawControlBorder(pDC, rect, this, FALSE);
        else
            CZynVisualManager::GetInstance()->DrawThemedControlBorder(pDC, rect, this, FALSE);
    }
    return Default();
}

LRESULT CZynDurationCtrl::OnPrintClient(WPARAM wParam, LPARAM)
{
    Draw(CDC::FromHandle(HDC(wParam)));
    return 0;
}

void CZynDurationCtrl::SetThemeMode(BOOL bThemeMode)
{
    m_bThemeMode = bThemeMode;
    if (m_wndSpin.m_hWnd)
        m_wndSpin.SendMessage(ZYLM_ONSETCONTROLVMMODE, WPARAM(bThemeMode));
    if (m_hWnd)
        RedrawFrame();
}

LRESULT CZynDurationCtrl::OnSetControlVisualManagerMode(WPARAM wParam, LPARAM)
{
    SetThemeMode(BOOL(wParam));
    return 0;
}

LRESULT CZynDurationCtrl::OnSetFont(WPARAM wParam, LPARAM lParam)
{
    m_hFont = HFONT(wParam);
    CRect rect;
    GetClientRect(rect);
    RecalcLayout(rect, BOOL(LOWORD(lParam)));
    return 0;
}

void CZynDurationCtrl::OnDestroy()
{
    m_hFont = nullptr;
    CButton::OnDestroy();
}

void CZynDurationCtrl::OnEnable(BOOL bEnable)
{
    CButton::OnEnable(bEnable);
    if (m_wndSpin.m_hWnd)
        m_wndSpin.EnableWindow(bEnable);
    Invalidate();
}

// --- Input

int CZynDurationCtrl::HitTest(CPoint point) const
{
    for (int i = 0; i < Parts; ++i)
        if (m_Rects[i].PtInRect(point))
            return i;
    return NoPart;
}

void CZynDurationCtrl::OnKeyDown(UINT nChar, UINT nRepCnt, UINT nFlags)
{
    if (nChar >= '0' && nChar <= '9') {
        TypeDigit(int(nChar - '0'));
        return;
    }
    if (nChar >= VK_NUMPAD0 && nChar <= VK_NUMPAD9) {
        TypeDigit(int(nChar - VK_NUMPAD0));
        return;
    }
    const HWND hwnd = m_hWnd;
    m_nTyped = -1;
    switch (nChar) {
    case VK_HOME: SetCurrentPart(GetFirstPart()); break;
    case VK_END: SetCurrentPart(GetLastPart()); break;
    case VK_LEFT: PrevPart(); break;
    case VK_RIGHT: NextPart(); break;
    case VK_UP: AddToCurrentPart(1); break;
    case VK_DOWN: AddToCurrentPart(-1); break;
    }
    if (::IsWindow(hwnd))
        CButton::OnKeyDown(nChar, nRepCnt, nFlags);
}

void CZynDurationCtrl::OnLButtonDown(UINT nFlags, CPoint point)
{
    const HWND hwnd = m_hWnd;
    CButton::OnLButtonDown(nFlags, point);
    if (!::IsWindow(hwnd))
        return;
    m_nTyped = -1;
    SetFocus();
    if (!::IsWindow(hwnd))
        return;
    SetCurrentPart(HitTest(point));
    Invalidate();
}

void CZynDurationCtrl::OnLButtonUp(UINT nFlags, CPoint point)
{
    const HWND hwnd = m_hWnd;
    CButton::OnLButtonUp(nFlags, point);
    if (::IsWindow(hwnd))
        Invalidate();
}

BOOL CZynDurationCtrl::OnMouseWheel(UINT, short zDelta, CPoint)
{
    const int nNotches = CZynCommonTools::NormalizeWheelDelta(int(zDelta), TRUE);
    if (m_nCurrent < 0)
        SetCurrentPart(GetFirstPart());
    const HWND hwnd = m_hWnd;
    for (int i = 0; i < std::abs(nNotches) && ::IsWindow(hwnd); ++i)
        AddToCurrentPart(nNotches < 0 ? 1 : -1); // towards the user counts up
    return TRUE;
}

void CZynDurationCtrl::OnSpin(NMHDR* pNMHDR, LRESULT* pResult)
{
    *pResult = TRUE; // its own position stays
    const HWND hwnd = m_hWnd;
    const int nDelta = reinterpret_cast<const NMUPDOWN*>(pNMHDR)->iDelta;
    m_nTyped = -1;
    SetFocus();
    if (!::IsWindow(hwnd))
        return;
    if (m_nCurrent < 0)
        SetCurrentPart(GetFirstPart());
    AddToCurrentPart(nDelta > 0 ? 1 : -1);
}

BOOL CZynDurationCtrl::OnSetCursor(CWnd* pWnd, UINT nHitTest, UINT message)
{
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    if (nHitTest != HTCLIENT || pWnd != this || !IsValue(HitTest(point)))
        return CButton::OnSetCursor(pWnd, nHitTest, message);
    ::SetCursor(::LoadCursorW(nullptr, IDC_IBEAM));
    return TRUE;
}

void CZynDurationCtrl::OnSetFocus(CWnd* pOldWnd)
{
    CButton::OnSetFocus(pOldWnd);
    if (m_nCurrent < 0)
        SetCurrentPart(GetFirstPart());
    else
        RedrawPart(m_nCurrent);
    if (m_bThemeMode)
        RedrawFrame();
}

void CZynDurationCtrl::OnKillFocus(CWnd* pNewWnd)
{
    CButton::OnKillFocus(pNewWnd);
    m_nTyped = -1;
    if (m_bThemeMode)
        RedrawFrame();
    else
        RedrawPart(m_nCurrent);
}
