#include "controls/ZynDurationCtrl.h"

#include <algorithm>

#include "controls/MousePress.h"
#include "controls/SeparatorKey.h"
#include "core/WorkingFocus.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "drawing/ZynMemoryDC.h"
#include "platform/com/AccessibleTraits.h"
#include "theme/ZynVisualManager.h"

static constexpr UINT PostedFrame = 2025; // a dialog's control gets our border once it is ours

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
ON_MESSAGE(PostedFrame, &CZynDurationCtrl::OnPostedFrame)
ON_MESSAGE(WM_PRINT, &CZynDurationCtrl::OnPrint)
ON_MESSAGE(WM_PRINTCLIENT, &CZynDurationCtrl::OnPrintClient)
ZYN_CONTROL_LOOK_MESSAGES()
ON_REGISTERED_MESSAGE(ZYLM_ROUNDED_CORNERS_ALLOWED, &CZynDurationCtrl::OnRoundedCornersAllowed)
ON_REGISTERED_MESSAGE(WM_GETTRAITS, &CZynDurationCtrl::OnGetTraits)
END_MESSAGE_MAP()

namespace
{

constexpr int Limits[] = {1000, 24, 60, 60};

bool IsValue(int part)
{
    return part >= 0 && part % 2 == 0;
}

}

CZynDurationCtrl::CZynDurationCtrl() : m_Labels{u"d ", u"h ", u"min ", u"s"} {}

BOOL CZynDurationCtrl::Create(DWORD style, const RECT& rect, CWnd* parentWnd, UINT id)
{
    return CButton::Create(nullptr, style | BS_OWNERDRAW, rect, parentWnd, id);
}

void CZynDurationCtrl::OnValueChanged()
{
    SystemInfo().NotifyWinEvent(EVENT_OBJECT_VALUECHANGE, m_hWnd, OBJID_CLIENT, CHILDID_SELF);
    if (CWnd* parent = GetParent())
        parent->SendMessage(WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(), EN_CHANGE), LPARAM(m_hWnd));
}

// --- Value and fields

void CZynDurationCtrl::SetValue(int days, int hours, int minutes, int seconds, BOOL redraw)
{
    const int values[] = {days, hours, minutes, seconds};
    for (int i = 0; i < 4; ++i)
        m_Values[i] = std::clamp(values[i], 0, Limits[i] - 1);
    m_nTyped = -1;
    if (m_hWnd && redraw)
        Invalidate();
}

void CZynDurationCtrl::SetValue(const COleDateTimeSpan& span, BOOL redraw)
{
    SetValue(int(span.GetDays()), int(span.GetHours()), int(span.GetMinutes()), int(span.GetSeconds()), redraw);
}

COleDateTimeSpan CZynDurationCtrl::GetValue() const
{
    return COleDateTimeSpan(m_Values[0], m_Values[1], m_Values[2], m_Values[3]);
}

void CZynDurationCtrl::SetFields(BOOL days, BOOL hoursAndMinutes, BOOL seconds)
{
    m_bDays = days || (!hoursAndMinutes && !seconds);
    m_bHoursAndMinutes = hoursAndMinutes;
    m_bSeconds = seconds;
    m_nTyped = -1;
    if (!IsShown(m_nCurrent))
        m_nCurrent = NoPart;
    RecalcLayout();
}

void CZynDurationCtrl::SetLabels(LPCTSTR days, LPCTSTR hours, LPCTSTR minutes, LPCTSTR seconds)
{
    m_Labels = {days, hours, minutes, seconds};
    RecalcLayout();
}

BOOL CZynDurationCtrl::IsShown(int part) const
{
    switch (part / 2) {
    case 0: return part >= 0 && m_bDays;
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

void CZynDurationCtrl::SetCurrentPart(int part)
{
    if (part < 0)
        return;
    part -= part % 2;
    if (part == m_nCurrent || !IsShown(part))
        return;
    const int old = std::exchange(m_nCurrent, part);
    RedrawPart(old);
    RedrawPart(part);
}

void CZynDurationCtrl::NextPart()
{
    int part = m_nCurrent;
    do
        part = part < 0 || part >= GetLastPart() ? GetFirstPart() : part + 2;
    while (!IsShown(part));
    SetCurrentPart(part);
}

void CZynDurationCtrl::PrevPart()
{
    int part = m_nCurrent;
    do
        part = part <= GetFirstPart() ? GetLastPart() : part - 2;
    while (!IsShown(part));
    SetCurrentPart(part);
}

// Two digits fill a field, three the days; typing goes on in the next one.
void CZynDurationCtrl::TypeDigit(int digit)
{
    if (!IsValue(m_nCurrent))
        return;
    int& value = m_Values[m_nCurrent / 2];
    const bool days = m_nCurrent == Days;
    const int fresh = m_nTyped < 0 ? digit : (days ? value : m_nTyped) * 10 + digit;
    if (fresh >= Limits[m_nCurrent / 2])
        return;
    value = fresh;
    RedrawPart(m_nCurrent);
    if (m_nTyped < 0) {
        m_nTyped = digit;
    } else if (!days || value >= 100) {
        m_nTyped = -1;
        if (m_nCurrent != GetLastPart())
            NextPart();
    }
    OnValueChanged();
}

BOOL CZynDurationCtrl::CanBorrow(int field) const
{
    if (!m_bHoursAndMinutes)
        return FALSE;
    for (int i = m_bDays ? 0 : 1; i < field; ++i)
        if (m_Values[i] > 0)
            return TRUE;
    return FALSE;
}

void CZynDurationCtrl::AddToCurrentPart(int step)
{
    if (!IsValue(m_nCurrent))
        return;
    const std::array<int, 4> before = m_Values;
    const int current = m_nCurrent / 2;
    if (current == 0 && (m_Values[0] + step < 0 || m_Values[0] + step >= Limits[0]))
        return;
    m_Values[current] += step;
    for (int i = current; i > 0; --i) {
        int& value = m_Values[i];
        if (value < 0) {
            const BOOL borrow = !m_bIndependentFields && CanBorrow(i);
            value = borrow || m_bIndependentFields ? Limits[i] - 1 : 0;
            if (borrow)
                --m_Values[i - 1];
        } else if (value >= Limits[i]) {
            value = 0;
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

int CZynDurationCtrl::MeasureText(CDC& dc, const CString& text) const
{
    if (text.IsEmpty())
        return 0;
    CRect rect(0, 0, 0, 0);
    dc.DrawText(text, rect, DT_CALCRECT | DT_SINGLELINE | DT_VCENTER);
    return rect.Width();
}

CString CZynDurationCtrl::GetPartText(int part, BOOL toMeasure) const
{
    if (!IsShown(part))
        return CString();
    if (!IsValue(part))
        return m_Labels[part / 2];
    if (toMeasure)
        return part == Days ? u"000" : u"00";
    CString text;
    text.Format(part == Days ? u"%d" : u"%02d", m_Values[part / 2]);
    return text;
}

LRESULT CZynDurationCtrl::OnGetTraits(WPARAM, LPARAM lParam)
{
    CString text;
    for (int part = 0; part < Parts; ++part)
        text += GetPartText(part, FALSE);
    auto& traits = *reinterpret_cast<AccessibleTraits*>(lParam);
    traits.role = ROLE_SYSTEM_SPINBUTTON;
    traits.value = text;
    return 0;
}

void CZynDurationCtrl::RecalcLayout()
{
    if (!m_hWnd)
        return;
    CRect rect;
    GetClientRect(rect);
    RecalcLayout(rect);
}

void CZynDurationCtrl::RecalcLayout(CRect rect, BOOL redraw)
{
    if (!m_hWnd || m_bInLayout)
        return;
    CZynValueScope inLayout(m_bInLayout, TRUE);
    const int gap = CZynCommonTools::ScaleByDpi(2, this), margin = CZynCommonTools::ScaleByDpi(1, this);
    CClientDC dc(this);
    CFont* oldFont = dc.SelectObject(GetControlFont());
    int height = m_bAutoSize ? int(dc.GetTextExtent(u"0").cy) + CZynCommonTools::ScaleByDpi(6, this) : rect.Height();
    const int spin = m_bSpin ? std::max(height - 2 * gap, 0) : 0;

    int x = rect.left + gap, right = x;
    for (int i = 0; i < Parts; ++i) {
        const int width = MeasureText(dc, GetPartText(i, TRUE));
        m_Rects[i] = CRect(x, rect.top + margin, x + width, rect.top + height - margin);
        if (width > 0) {
            right = x + width;
            x = right + gap;
        }
    }
    dc.SelectObject(oldFont);
    if (GetExStyle() & WS_EX_LAYOUTRTL) // the whole is read as always
        for (CRect& part : m_Rects)
            part =
                CRect(rect.left + gap + right - part.right, part.top, rect.left + gap + right - part.left, part.bottom);

    int width = rect.Width();
    if (m_bAutoSize) {
        width = right - rect.left + gap + spin;
        CRect window(0, 0, width, height), client;
        GetWindowRect(window);
        GetClientRect(client);
        SetWindowPos(nullptr, 0, 0, width + window.Width() - client.Width(), height + window.Height() - client.Height(),
                     SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED);
    }

    if (m_bSpin && !m_wndSpin.m_hWnd) {
        ModifyStyle(0, WS_CLIPSIBLINGS | WS_CLIPCHILDREN);
        m_wndSpin.followImmersiveColors = TRUE;
        m_wndSpin.insideEdit = TRUE; // the frame is around both
        if (m_wndSpin.Create(WS_CHILD | WS_VISIBLE | UDS_ALIGNRIGHT, CRect(0, 0, 0, 0), this, 1)) {
            m_wndSpin.SetRange32(0, 2); // only its steps count
            m_wndSpin.SetPos32(1);
            m_wndSpin.SendMessage(ZYLM_ONSETCONTROLVMMODE, WPARAM(m_bVisualManagerStyle));
        }
    }
    if (m_wndSpin.m_hWnd) {
        m_wndSpin.SetWindowPos(nullptr, rect.left + width - spin, rect.top, spin, m_bSpin ? height : 0,
                               SWP_NOZORDER | SWP_NOACTIVATE | (m_bSpin ? SWP_SHOWWINDOW : SWP_HIDEWINDOW));
        m_wndSpin.EnableWindow(IsWindowEnabled());
    }
    if (redraw)
        Invalidate();
}

void CZynDurationCtrl::PreSubclassWindow()
{
    CButton::PreSubclassWindow();
    RecalcLayout();
    PostMessage(PostedFrame);
}

LRESULT CZynDurationCtrl::OnPostedFrame(WPARAM, LPARAM)
{
    SetWindowPos(nullptr, 0, 0, 0, 0, SWP_FRAMECHANGED | SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    return 0;
}

void CZynDurationCtrl::OnSize(UINT type, int cx, int cy)
{
    CButton::OnSize(type, cx, cy);
    RecalcLayout();
}

// --- Look

void CZynDurationCtrl::RedrawPart(int part)
{
    if (m_hWnd && part >= 0)
        InvalidateRect(m_Rects[part]);
}

void CZynDurationCtrl::RedrawFrame()
{
    RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE);
}

void CZynDurationCtrl::DrawItem(LPDRAWITEMSTRUCT drawItemStruct)
{
    Draw(CDC::FromHandle(drawItemStruct->hDC));
}

void CZynDurationCtrl::OnPaint()
{
    CPaintDC dc(this);
    CZynMemoryDC memory(dc, this);
    Draw(&memory.GetDC());
}

void CZynDurationCtrl::Draw(CDC* dc)
{
    CZynVisualManager& theme = *CZynVisualManager::GetInstance();
    const BOOL enabled = IsWindowEnabled();
    const CZynSystemInfo& info = SystemInfo();
    CRect client;
    GetClientRect(client);
    HBRUSH brush = enabled ? ::GetSysColorBrush(COLOR_WINDOW) : ::GetSysColorBrush(COLOR_BTNFACE);
    COLORREF textColor = enabled ? info.m_clrWindowText : ::GetSysColor(COLOR_GRAYTEXT);
    if (m_bVisualManagerStyle) {
        if (HBRUSH themeBrush = theme.GetEditBackBrush(this))
            brush = themeBrush;
        if (const COLORREF clr = enabled ? theme.GetEditTextColor(this) : theme.GetDisabledTextColor(); clr != NoColor)
            textColor = clr;
    }
    ::FillRect(dc->m_hDC, client, brush);

    CFont* oldFont = dc->SelectObject(GetControlFont());
    const int oldMode = dc->SetBkMode(TRANSPARENT);
    const BOOL focused = ::GetFocus() == m_hWnd, mirrored = (GetExStyle() & WS_EX_LAYOUTRTL) != 0;
    for (int i = 0; i < Parts; ++i) {
        const BOOL marked = focused && i == m_nCurrent;
        if (marked)
            ::FillRect(dc->m_hDC, m_Rects[i], ::GetSysColorBrush(COLOR_HIGHLIGHT));
        dc->SetTextColor(marked ? ::GetSysColor(COLOR_HIGHLIGHTTEXT) : textColor);
        CRect rect = m_Rects[i];
        dc->DrawText(GetPartText(i, FALSE), rect,
                     (!IsValue(i) == mirrored ? DT_RIGHT : DT_LEFT) | DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
    }
    dc->SetBkMode(oldMode);
    dc->SelectObject(oldFont);
}

void CZynDurationCtrl::OnNcCalcSize(BOOL calcValidRects, NCCALCSIZE_PARAMS* lpncsp)
{
    if ((GetStyle() & WS_BORDER) && !(GetExStyle() & WS_EX_CLIENTEDGE))
        ::InflateRect(&lpncsp->rgrc[0], -1, -1);
    CButton::OnNcCalcSize(calcValidRects, lpncsp);
}

void CZynDurationCtrl::OnNcPaint()
{
    if (!(GetStyle() & WS_BORDER))
        Default();
    else if (m_bVisualManagerStyle)
        Theme().DrawControlNcBorder(this);
    else
        Theme().DrawThemedControlNcBorder(this);
}

LRESULT CZynDurationCtrl::OnPrint(WPARAM wParam, LPARAM lParam)
{
    if ((lParam & PRF_NONCLIENT) && (GetStyle() & WS_BORDER)) {
        CDC* dc = CDC::FromHandle(HDC(wParam));
        CRect rect;
        GetWindowRect(rect);
        rect.OffsetRect(-rect.TopLeft());
        if (m_bVisualManagerStyle)
            Theme().DrawControlBorder(dc, rect, this, FALSE);
        else
            Theme().DrawThemedControlBorder(dc, rect, this, FALSE);
    }
    return Default();
}

LRESULT CZynDurationCtrl::OnPrintClient(WPARAM wParam, LPARAM)
{
    Draw(CDC::FromHandle(HDC(wParam)));
    return 0;
}

void CZynDurationCtrl::SetThemeMode(BOOL themeMode)
{
    m_bVisualManagerStyle = themeMode;
    if (m_wndSpin.m_hWnd)
        m_wndSpin.SendMessage(ZYLM_ONSETCONTROLVMMODE, WPARAM(themeMode));
    if (m_hWnd)
        RedrawFrame();
}

void CZynDurationCtrl::OnLookChanged(LookChange change)
{
    if (change == StyleChanged)
        SetThemeMode(m_bVisualManagerStyle);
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

void CZynDurationCtrl::OnEnable(BOOL enable)
{
    CButton::OnEnable(enable);
    if (m_wndSpin.m_hWnd)
        m_wndSpin.EnableWindow(enable);
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME); // the border shows it
}

// --- Input

int CZynDurationCtrl::HitTest(CPoint point) const
{
    for (int i = 0; i < Parts; ++i)
        if (m_Rects[i].PtInRect(point))
            return i;
    return NoPart;
}

void CZynDurationCtrl::OnKeyDown(UINT character, UINT repCnt, UINT flags)
{
    if (character >= '0' && character <= '9') {
        TypeDigit(int(character - '0'));
        return;
    }
    if (character >= VK_NUMPAD0 && character <= VK_NUMPAD9) {
        TypeDigit(int(character - VK_NUMPAD0));
        return;
    }
    if (character == VK_SHIFT || character == VK_CONTROL) // a colon may follow, or a look into another document
        return CButton::OnKeyDown(character, repCnt, flags);
    const HWND hwnd = m_hWnd;
    const BOOL typed = std::exchange(m_nTyped, -1) >= 0;
    if (typed && m_nCurrent != GetLastPart() && IsSeparatorKey(character)) { // 7:30
        NextPart();
        return;
    }
    switch (character) {
    case VK_HOME: SetCurrentPart(GetFirstPart()); break;
    case VK_END: SetCurrentPart(GetLastPart()); break;
    case VK_LEFT: PrevPart(); break;
    case VK_RIGHT: NextPart(); break;
    case VK_UP: AddToCurrentPart(1); break;
    case VK_DOWN: AddToCurrentPart(-1); break;
    }
    if (::IsWindow(hwnd))
        CButton::OnKeyDown(character, repCnt, flags);
}

void CZynDurationCtrl::OnLButtonDown(UINT flags, CPoint point)
{
    if (!TakeFocusByMouse(this))
        return;
    const HWND hwnd = m_hWnd;
    CButton::OnLButtonDown(flags, point);
    if (!::IsWindow(hwnd))
        return;
    m_nTyped = -1;
    SetCurrentPart(HitTest(point));
    Invalidate();
}

void CZynDurationCtrl::OnLButtonUp(UINT flags, CPoint point)
{
    const HWND hwnd = m_hWnd;
    CButton::OnLButtonUp(flags, point);
    if (::IsWindow(hwnd))
        Invalidate();
}

BOOL CZynDurationCtrl::OnMouseWheel(UINT, short zDelta, CPoint)
{
    const int notches = CZynCommonTools::NormalizeWheelDelta(int(zDelta), TRUE);
    if (m_nCurrent < 0)
        SetCurrentPart(GetFirstPart());
    const HWND hwnd = m_hWnd;
    for (int i = 0; i < std::abs(notches) && ::IsWindow(hwnd); ++i)
        AddToCurrentPart(notches < 0 ? 1 : -1); // towards the user counts up
    return TRUE;
}

void CZynDurationCtrl::OnSpin(NMHDR* nmhdr, LRESULT* result)
{
    *result = TRUE; // its own position stays
    const HWND hwnd = m_hWnd;
    const int delta = reinterpret_cast<const NMUPDOWN*>(nmhdr)->iDelta;
    m_nTyped = -1;
    SetFocus();
    if (!::IsWindow(hwnd))
        return;
    if (m_nCurrent < 0)
        SetCurrentPart(GetFirstPart());
    AddToCurrentPart(delta > 0 ? 1 : -1);
}

BOOL CZynDurationCtrl::OnSetCursor(CWnd* window, UINT hitTest, UINT message)
{
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    if (hitTest != HTCLIENT || window != this || !IsValue(HitTest(point)))
        return CButton::OnSetCursor(window, hitTest, message);
    ::SetCursor(::LoadCursorW(nullptr, IDC_IBEAM));
    return TRUE;
}

void CZynDurationCtrl::OnSetFocus(CWnd* oldWnd)
{
    const CZynWindowGuard guard(this);
    CButton::OnSetFocus(oldWnd);
    if (!guard.IsAlive())
        return;
    const BOOL beginsAnew = ComesFromBeside(this, oldWnd);
    if (beginsAnew)
        m_nTyped = -1;
    if (beginsAnew || m_nCurrent < 0)
        SetCurrentPart(GetFirstPart());
    RedrawPart(m_nCurrent);
    if (m_bVisualManagerStyle)
        RedrawFrame();
}

void CZynDurationCtrl::OnKillFocus(CWnd* newWnd)
{
    const CZynWindowGuard guard(this);
    CButton::OnKillFocus(newWnd);
    if (!guard.IsAlive())
        return;
    if (HasGoneOn(this, newWnd)) { // else it is only for a while, and he goes on typing
        m_nTyped = -1;
        SetCurrentPart(GetFirstPart()); // who comes back types from the start
    }
    if (m_bVisualManagerStyle)
        RedrawFrame();
    else
        RedrawPart(m_nCurrent);
}
