#include <algorithm>

#include "controls/ZynCalendarLocaleScope.h"
#include "controls/ZynDateTimeCtrl.h"
#include "controls/ZynDateTimeListPopup.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynPaintDC.h"
#include "drawing/ZynSelectors.h"
#include "theme/ZynVisualManager.h"

// Its window: layout, painting, mouse and the calendar that drops down.

IMPLEMENT_DYNAMIC(CZynDateTimeCtrl, CButton)

namespace
{

constexpr UINT PostedLayout = 2026; // once a dialog's control is ours
constexpr UINT SpinId = 1;
constexpr int LongestShownRange = 366; // days

CZynVisualManager& Theme()
{
    return *CZynVisualManager::GetInstance();
}

}

BEGIN_MESSAGE_MAP(CZynDateTimeCtrl, CButton)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_SIZE()
ON_WM_ENABLE()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONDBLCLK()
ON_WM_LBUTTONUP()
ON_WM_RBUTTONDOWN()
ON_WM_RBUTTONUP()
ON_WM_MOUSEMOVE()
ON_WM_MOUSELEAVE()
ON_WM_MOUSEWHEEL()
ON_WM_CANCELMODE()
ON_WM_KEYDOWN()
ON_WM_GETDLGCODE()
ON_WM_SETFOCUS()
ON_WM_KILLFOCUS()
ON_WM_ERASEBKGND()
ON_WM_NCCALCSIZE()
ON_WM_NCPAINT()
ON_WM_SETCURSOR()
ON_WM_SETTINGCHANGE()
ON_MESSAGE(WM_PRINT, &CZynDateTimeCtrl::OnPrint)
ON_MESSAGE(WM_SETFONT, &CZynDateTimeCtrl::OnSetFont)
ON_MESSAGE(WM_GETFONT, &CZynDateTimeCtrl::OnGetFont)
ON_MESSAGE(WM_GETTEXT, &CZynDateTimeCtrl::OnGetText)
ON_MESSAGE(WM_GETTEXTLENGTH, &CZynDateTimeCtrl::OnGetTextLength)
ON_MESSAGE(PostedLayout, &CZynDateTimeCtrl::OnPostedLayout)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLVMMODE, &CZynDateTimeCtrl::OnSetControlVisualManagerMode)
ON_REGISTERED_MESSAGE(ZYLM_ROUNDED_CORNERS_ALLOWED, &CZynDateTimeCtrl::OnRoundedCornersAllowed)
ON_REGISTERED_MESSAGE(ZYLM_IS_CONTROL_ACTIVE, &CZynDateTimeCtrl::OnIsControlActive)
ON_REGISTERED_MESSAGE(ZYLM_ENABLECONTROLTRANSLATION, &CZynDateTimeCtrl::OnEnableTranslation)
END_MESSAGE_MAP()

// --- Birth and end

BOOL CZynDateTimeCtrl::PreCreateWindow(CREATESTRUCT& cs)
{
    m_bCreated = TRUE;
    cs.style = (cs.style & ~BS_TYPEMASK) | BS_OWNERDRAW;
    return CButton::PreCreateWindow(cs);
}

void CZynDateTimeCtrl::PreSubclassWindow()
{
    CZynCommonTools::GetParentDialogFont(m_hWnd, m_hFont, TRUE);
    ModifyStyle(BS_TYPEMASK, BS_OWNERDRAW | (m_bCreated ? 0 : WS_BORDER) | WS_CLIPSIBLINGS | WS_CLIPCHILDREN);
    CButton::PreSubclassWindow();
    if (!m_bCreated)
        PostMessage(PostedLayout);
}

LRESULT CZynDateTimeCtrl::OnPostedLayout(WPARAM, LPARAM)
{
    RecalcLayout();
    return 0;
}

int CZynDateTimeCtrl::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (CButton::OnCreate(lpCreateStruct) == -1)
        return -1;
    RecalcLayout();
    return !HasSpin() || m_wndSpin.m_hWnd ? 0 : -1;
}

void CZynDateTimeCtrl::OnDestroy()
{
    m_hFont = nullptr;
    OnCalendarClosed(CZynCommonTools::GetNullDate());
    CButton::OnDestroy();
}

BOOL CZynDateTimeCtrl::IsInGrid() const
{
    return IsOfClass(GetParent(), {"CZynGridCtrl"});
}

// --- Look

void CZynDateTimeCtrl::SetSpinBorderless(BOOL bOn)
{
    m_bSpinBorderless = bOn;
    if (m_wndSpin.m_hWnd) {
        m_wndSpin.insideEdit = bOn;
        m_wndSpin.Invalidate();
    }
    InvalidateButton();
}

void CZynDateTimeCtrl::SetTextColor(COLORREF clr, BOOL bRedraw)
{
    m_clrText = clr;
    if (bRedraw && m_hWnd)
        Invalidate();
}

void CZynDateTimeCtrl::SetBackgroundColor(COLORREF clr, BOOL bRedraw)
{
    m_clrBackground = m_wndSpin.backColor = clr;
    if (bRedraw && m_hWnd)
        Invalidate();
}

void CZynDateTimeCtrl::SetThemedLook(BOOL bOn)
{
    m_bThemedLook = m_wndSpin.useTheme = bOn;
    if (m_hWnd)
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME | RDW_ALLCHILDREN);
}

void CZynDateTimeCtrl::SetEmptyText(const CString& strText, BOOL bRedraw)
{
    m_strEmptyText = strText;
    if (bRedraw && m_hWnd)
        Invalidate();
}

CFont* CZynDateTimeCtrl::GetCurrentFont() const
{
    HFONT hFont = m_hFont;
    CZynCommonTools::ValidateFont(hFont);
    return hFont ? CFont::FromHandle(hFont) : CZynCommonTools::GetWindowFont(this);
}

LRESULT CZynDateTimeCtrl::OnSetFont(WPARAM wParam, LPARAM lParam)
{
    m_hFont = HFONT(wParam);
    RecalcLayout();
    if (LOWORD(lParam))
        UpdateWindow();
    return 0;
}

BOOL CZynDateTimeCtrl::HasDropButton() const
{
    return Has(DropButton) && (Has(ShowDate) || Has(ListDropDown)) && !m_pAttachedCalendar && !m_bListMode;
}

// The texts of this date give the parts their widths, so that they stand still while the date changes.
COleDateTime CZynDateTimeCtrl::GetWidestDate(CDC& dc) const
{
    int nWidest = 9;
    int nWidth = 0;
    for (int nMonth = 1; nMonth <= 12 && m_nMonthFormat != MonthNumber; ++nMonth) {
        const CSize size = dc.GetTextExtent(GetPartText(MonthPart, COleDateTime(1998, nMonth, 1, 0, 0, 0)));
        if (size.cx > nWidth) {
            nWidth = size.cx;
            nWidest = nMonth;
        }
    }
    return COleDateTime(2000, nWidest, 20, 0, 0, 0);
}

void CZynDateTimeCtrl::RecalcLayout()
{
    if (m_nMonthFormat == MonthFromLocale) {
        WCHAR text[100] = {};
        GetLocaleInfoW(LOCALE_USER_DEFAULT, LOCALE_SSHORTDATE, text, 100);
        const CString strFormat = CString(text).MakeUpper();
        m_nMonthFormat = strFormat.Find(u"MMMM") >= 0  ? LongMonth
                         : strFormat.Find(u"MMM") >= 0 ? ShortMonth
                                                       : MonthNumber;
    }
    if (!m_hWnd || m_bInLayout)
        return;
    CZynValueScope layout(m_bInLayout, TRUE);
    BuildParts();
    m_nCurrent = HasCheckBox();

    // The frame may be new to the window, and so change the client area.
    constexpr UINT nFlags = SWP_FRAMECHANGED | SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE;
    SetWindowPos(nullptr, 0, 0, 0, 0, nFlags | SWP_NOSIZE);
    CRect rectWindow, rectClient;
    GetWindowRect(rectWindow);
    GetClientRect(rectClient);
    const int nMargin = CZynCommonTools::ScaleByDpi(2, this);

    CZynClientDC dc(this);
    CZynFontSelector font(dc, GetCurrentFont());
    CZynCalendarLocaleScope names(m_bKeepRunTimeLocale);
    const COleDateTime dateWidest = GetWidestDate(dc);
    const int nHeight = m_bAutoResize ? dc.GetTextExtent(u"0", 1).cy + 3 * nMargin : rectClient.Height();
    int x = nMargin;
    for (size_t i = 0; i < m_Parts.size(); ++i) {
        Part& part = m_Parts[i];
        if (part.kind == CheckPart) {
            CSize size = Theme().GetCheckBoxSize();
            if (m_bCheckBoxFillsHeight || size.cy > nHeight)
                size = CSize(nHeight, nHeight);
            part.rect = CRect(CPoint(x, (nHeight - size.cy) / 2), size);
            x = part.rect.right + nMargin;
            continue;
        }
        const CString strText = GetPartText(part.kind, part.kind == YearPart ? m_Date : dateWidest);
        part.rect.SetRect(x, 0, x + dc.GetTextExtent(strText).cx, nHeight);
        x = part.rect.right + dc.GetTextExtent(GetSeparator(i)).cx;
    }
    x += nMargin;

    const int nSpin = HasSpin() ? nHeight - 2 * nMargin : 0;
    const int nButton = HasDropButton() ? nHeight - nMargin : 0;
    const int nRight = m_bAutoResize ? x + nMargin + nSpin + nButton : rectClient.Width();
    m_rectDropButton.SetRect(nRight - nSpin - nButton, 0, nRight - nSpin, nHeight);
    const int nPartsLeft = HasCheckBox() ? m_Parts[0].rect.right + nMargin : nMargin;
    m_rectParts.SetRect(nPartsLeft, 0, std::min(x, int(m_rectDropButton.left) - 1), nHeight);
    if (m_bAutoResize)
        SetWindowPos(nullptr, 0, 0, nRight + rectWindow.Width() - rectClient.Width(),
                     nHeight + rectWindow.Height() - rectClient.Height(), nFlags);
    UpdateSpin(CRect(nRight - nSpin, 0, nRight, nHeight));
    Invalidate();
}

void CZynDateTimeCtrl::UpdateSpin(const CRect& rect)
{
    if (!HasSpin()) {
        if (m_wndSpin.m_hWnd)
            m_wndSpin.ShowWindow(SW_HIDE);
        return;
    }
    if (!m_wndSpin.m_hWnd) {
        m_wndSpin.useTheme = m_bThemedLook;
        m_wndSpin.insideEdit = m_bSpinBorderless;
        m_wndSpin.host = this;
        if (!m_wndSpin.Create(WS_CHILD | UDS_ALIGNRIGHT, rect, this, SpinId))
            return;
    }
    m_wndSpin.SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(),
                           SWP_SHOWWINDOW | SWP_NOZORDER | SWP_NOACTIVATE);
    m_wndSpin.EnableWindow(IsWindowEnabled() && IsOn());
}

void CZynDateTimeCtrl::InvalidatePart(int nPart)
{
    if (!m_hWnd || nPart < 0 || nPart >= int(m_Parts.size()))
        return;
    CRect rect = m_Parts[nPart].rect;
    rect.InflateRect(2, 2);
    InvalidateRect(rect);
}

void CZynDateTimeCtrl::InvalidateButton()
{
    if (!m_hWnd)
        return;
    CRect rect = m_rectDropButton;
    rect.InflateRect(2, 2);
    InvalidateRect(rect);
}

void CZynDateTimeCtrl::DrawItem(LPDRAWITEMSTRUCT lpDraw)
{
    CDC* pOuterDC = CDC::FromHandle(lpDraw->hDC);
    CZynMemoryDC dcMemory(*pOuterDC, this);
    CDC* pDC = &dcMemory.GetDC();
    CZynCalendarLocaleScope names(m_bKeepRunTimeLocale);
    const BOOL bEnabled = !(lpDraw->itemState & ODS_DISABLED);
    const BOOL bOn = IsOn();
    const CZynSystemInfo& system = SystemInfo();

    CRect rectClient;
    GetClientRect(rectClient);
    if (m_clrBackground != COLORREF(-1))
        pDC->FillSolidRect(rectClient, m_clrBackground);
    else
        ::FillRect(pDC->GetSafeHdc(), rectClient,
                   m_bThemedLook ? Theme().GetEditBackBrush(this)
                                 : HBRUSH((bEnabled ? system.m_brWindow : system.m_brBtnFace).GetSafeHandle()));
    const COLORREF clrDisabled = m_bThemedLook ? Theme().GetDisabledTextColor() : system.m_clrGrayText;
    COLORREF clrText = m_clrText;
    if (clrText == COLORREF(-1))
        clrText = m_bThemedLook ? Theme().GetEditTextColor(this) : system.m_clrWindowText;
    CZynFontSelector font(*pDC, GetCurrentFont(), clrText);

    const BOOL bWhole = !m_bTextOnly && !m_pAttachedCalendar;
    if (bWhole && HasCheckBox()) {
        const BOOL bHot = m_bCheckBoxHot || (::GetFocus() == m_hWnd && GetCurrentKind() == CheckPart);
        if (m_bThemedLook)
            Theme().DrawControlCheckBox(pDC, m_Parts[0].rect, Has(Checked), bHot, FALSE, bEnabled);
        else
            Theme().CZynVisualManager::DrawCheckBox(pDC, m_Parts[0].rect, Has(Checked), bHot, FALSE, bEnabled);
    }
    if (bWhole && !bOn && !m_strEmptyText.IsEmpty()) {
        pDC->SetTextColor(clrDisabled);
        const BOOL bFits = pDC->GetTextExtent(m_strEmptyText).cx <= m_rectParts.Width();
        pDC->DrawText(m_strEmptyText, m_rectParts, DT_SINGLELINE | DT_VCENTER | (bFits ? DT_CENTER : DT_END_ELLIPSIS));
    } else {
        DrawParts(pDC, bOn && bEnabled ? clrText : clrDisabled, bEnabled);
    }
    if (bWhole && HasDropButton()) {
        const BOOL bDisabled = !bEnabled || !bOn;
        Theme().DrawDateTimeDropButton(pDC, m_rectDropButton, bDisabled, m_bDropButtonPressed && !bDisabled,
                                       m_bDropButtonHot && !bDisabled, this);
    }
}

void CZynDateTimeCtrl::DrawParts(CDC* pDC, COLORREF clrText, BOOL bEnabled)
{
    CZynCalendarColors colors;
    if (m_bThemedLook)
        Theme().GetCalendarColors(this, colors);
    const COLORREF clrSelected = colors.clrSelected == COLORREF(-1) ? SystemInfo().m_clrHilite : colors.clrSelected;
    const COLORREF clrSelectedText =
        colors.clrSelectedText == COLORREF(-1) ? SystemInfo().m_clrTextHilite : colors.clrSelectedText;
    const BOOL bShowsCurrent = ::GetFocus() == m_hWnd && IsOn() && bEnabled && !m_pAttachedCalendar && !m_bListMode;
    const int nEnd = m_rectParts.right + 1; // what is left for texts
    for (size_t i = HasCheckBox(); i < m_Parts.size(); ++i) {
        CRect rect = m_Parts[i].rect;
        if (rect.left >= nEnd)
            break;
        const CString strText = GetPartText(m_Parts[i].kind, m_Date);
        const CSize size = pDC->GetTextExtent(strText);
        const BOOL bCurrent = bShowsCurrent && int(i) == m_nCurrent;
        if (bCurrent) {
            CRect rectMark =
                CZynCommonTools::AlignRect(rect, size, CZynCommonTools::AlignCenter, CZynCommonTools::AlignCenter);
            rectMark.right = std::min(int(rectMark.right), nEnd);
            pDC->FillSolidRect(rectMark, clrSelected);
            pDC->SetBkMode(TRANSPARENT);
        }
        pDC->SetTextColor(bCurrent ? clrSelectedText : clrText);
        const BOOL bCut = rect.right > nEnd;
        rect.right = std::min(int(rect.right), nEnd);
        pDC->DrawText(strText, rect, DT_SINGLELINE | DT_VCENTER | (bCut ? DT_LEFT : DT_CENTER | DT_NOCLIP));
        if (bCut || i + 1 == m_Parts.size())
            continue;
        CRect rectSeparator(rect.right, rect.top, std::min(int(m_Parts[i + 1].rect.left), nEnd), rect.bottom);
        pDC->SetTextColor(clrText);
        pDC->DrawText(GetSeparator(i), rectSeparator, DT_SINGLELINE | DT_VCENTER);
    }
}

// --- Border

void CZynDateTimeCtrl::OnNcCalcSize(BOOL bCalcValidRects, NCCALCSIZE_PARAMS* lpncsp)
{
    CButton::OnNcCalcSize(bCalcValidRects, lpncsp);
    if (CZynCommonTools::GetBorderType(this) > 0)
        ::InflateRect(&lpncsp->rgrc[0], -1, -1);
}

void CZynDateTimeCtrl::OnNcPaint()
{
    if (!(GetStyle() & WS_BORDER))
        return;
    if (m_bThemedLook)
        Theme().DrawControlNcBorder(this);
    else
        Theme().DrawThemedControlNcBorder(this);
}

LRESULT CZynDateTimeCtrl::OnPrint(WPARAM wParam, LPARAM lParam)
{
    const LRESULT result = Default();
    if ((lParam & PRF_NONCLIENT) && (GetStyle() & WS_BORDER)) {
        CRect rect;
        GetWindowRect(rect);
        rect.OffsetRect(-rect.TopLeft());
        CDC* pDC = CDC::FromHandle(HDC(wParam));
        if (m_bThemedLook)
            Theme().DrawControlBorder(pDC, rect, this, FALSE);
        else
            Theme().DrawThemedControlBorder(pDC, rect, this, FALSE);
    }
    return result;
}

// --- Messages about the window

void CZynDateTimeCtrl::OnSize(UINT nType, int cx, int cy)
{
    CButton::OnSize(nType, cx, cy);
    RecalcLayout();
}

void CZynDateTimeCtrl::OnEnable(BOOL bEnable)
{
    CButton::OnEnable(bEnable);
    if (m_wndSpin.m_hWnd)
        m_wndSpin.EnableWindow(bEnable && IsOn());
    Invalidate();
}

void CZynDateTimeCtrl::OnSettingChange(UINT uFlags, LPCTSTR lpszSection)
{
    if (m_bHosted && lpszSection && CString(lpszSection).CompareNoCase(u"ImmersiveColorSet") == 0)
        return;
    CButton::OnSettingChange(uFlags, lpszSection);
    RecalcLayout();
}

LRESULT CZynDateTimeCtrl::OnGetText(WPARAM wParam, LPARAM lParam)
{
    if (!wParam || !lParam)
        return 0;
    const CString strText = GetText();
    const int nCount = int(std::min(wParam - 1, WPARAM(strText.GetLength())));
    LPTSTR lpszBuffer = reinterpret_cast<LPTSTR>(lParam);
    std::copy_n(LPCTSTR(strText), nCount, lpszBuffer);
    lpszBuffer[nCount] = 0;
    return nCount;
}

LRESULT CZynDateTimeCtrl::OnSetControlVisualManagerMode(WPARAM wParam, LPARAM)
{
    SetThemedLook(BOOL(wParam));
    return 0;
}

LRESULT CZynDateTimeCtrl::OnRoundedCornersAllowed(WPARAM, LPARAM)
{
    return !IsOfClass(GetParent(), {"CZynToolBar"});
}

LRESULT CZynDateTimeCtrl::OnIsControlActive(WPARAM, LPARAM)
{
    return m_pCalendar || ::IsWindow(m_hwndListPopup);
}

LRESULT CZynDateTimeCtrl::OnEnableTranslation(WPARAM wParam, LPARAM)
{
    m_bTranslate = BOOL(wParam);
    Invalidate();
    return 0;
}

void CZynDateTimeCtrl::OnSetFocus(CWnd* pOldWnd)
{
    CButton::OnSetFocus(pOldWnd);
    if (!IsOn())
        m_nCurrent = 0;
    Invalidate();
}

void CZynDateTimeCtrl::OnKillFocus(CWnd* pNewWnd)
{
    m_nPendingDigit = -1;
    const HWND hwnd = m_hWnd;
    CButton::OnKillFocus(pNewWnd);
    if (::IsWindow(hwnd))
        Invalidate();
}

// --- Mouse

void CZynDateTimeCtrl::OnLButtonDown(UINT, CPoint point)
{
    if (std::exchange(m_bIgnorePress, FALSE))
        return;
    const HWND hwnd = m_hWnd;
    m_nPendingDigit = -1;
    SetFocus();
    if (!::IsWindow(hwnd) || m_pAttachedCalendar)
        return;
    const BOOL bOnCheckBox = HasCheckBox() && m_Parts[0].rect.PtInRect(point);
    if (m_bListMode && !bOnCheckBox) {
        if (IsOn())
            DropDownList(FALSE);
        return;
    }
    if (HasDropButton() && m_rectDropButton.PtInRect(point) && OnDropButton(TRUE))
        return;
    if (bOnCheckBox) {
        MoveToPart(0);
        ToggleCheckBox();
        return;
    }
    if (!IsOn())
        return;
    // A press on a separator means what follows it.
    int nPart = -1;
    if (m_rectParts.PtInRect(point))
        for (size_t i = HasCheckBox(); i < m_Parts.size() && nPart == -1; ++i)
            if (point.x < m_Parts[i].rect.right)
                nPart = int(i);
    MoveToPart(nPart);
}

void CZynDateTimeCtrl::OnLButtonUp(UINT, CPoint)
{
    if (m_bDropButtonPressed) {
        ReleaseDropButton();
        if (::GetCapture() == m_hWnd)
            ReleaseCapture();
        if (m_pCalendar)
            m_pCalendar->SetFocus();
    }
    m_bIgnorePress = FALSE;
}

void CZynDateTimeCtrl::ReleaseDropButton()
{
    m_bDropButtonPressed = FALSE;
    InvalidateButton();
}

void CZynDateTimeCtrl::SetHot(BOOL bDropButton, BOOL bCheckBox)
{
    if (std::exchange(m_bDropButtonHot, bDropButton) != bDropButton)
        InvalidateButton();
    if (std::exchange(m_bCheckBoxHot, bCheckBox) != bCheckBox)
        InvalidatePart(0);
}

void CZynDateTimeCtrl::OnMouseMove(UINT nFlags, CPoint point)
{
    CButton::OnMouseMove(nFlags, point);
    if (!IsWindowEnabled() || m_pAttachedCalendar)
        return;
    SetHot(HasDropButton() && m_rectDropButton.PtInRect(point), HasCheckBox() && m_Parts[0].rect.PtInRect(point));
    if ((m_bDropButtonHot || m_bCheckBoxHot) && !m_bTracking)
        m_bTracking = CZynCommonTools::TrackMouseLeave(this);
}

void CZynDateTimeCtrl::OnMouseLeave()
{
    m_bTracking = FALSE;
    SetHot(FALSE, FALSE);
}

void CZynDateTimeCtrl::OnCancelMode()
{
    CButton::OnCancelMode();
    m_bIgnorePress = FALSE;
    ReleaseDropButton();
    OnMouseLeave();
}

BOOL CZynDateTimeCtrl::OnMouseWheel(UINT nFlags, short zDelta, CPoint point)
{
    if (!IsWindowEnabled() || m_pAttachedCalendar)
        return FALSE;
    const HWND hwndOpen = m_pCalendar ? m_pCalendar->m_hWnd : m_hwndListPopup;
    if (::IsWindow(hwndOpen)) {
        ::SendMessageW(hwndOpen, WM_MOUSEWHEEL, MAKEWPARAM(nFlags, zDelta), MAKELPARAM(point.x, point.y));
        return TRUE;
    }
    if (m_bListMode)
        return FALSE;
    const HWND hwnd = m_hWnd;
    const int nNotches = CZynCommonTools::NormalizeWheelDelta(zDelta, TRUE);
    for (int i = std::abs(nNotches); i > 0 && ::IsWindow(hwnd); --i)
        Step(nNotches > 0 ? -1 : 1);
    return TRUE;
}

BOOL CZynDateTimeCtrl::OnSetCursor(CWnd* pWnd, UINT nHitTest, UINT message)
{
    if (pWnd == this && IsOn() && !m_pAttachedCalendar && !m_bListMode && !m_pCalendar &&
        !::IsWindow(m_hwndListPopup)) {
        CPoint point;
        ::GetCursorPos(&point);
        ScreenToClient(&point);
        if (m_rectParts.PtInRect(point)) {
            ::SetCursor(::LoadCursorW(nullptr, IDC_IBEAM));
            return TRUE;
        }
    }
    return CButton::OnSetCursor(pWnd, nHitTest, message);
}

BOOL CZynDateTimeCtrl::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* pResult)
{
    const auto* pHeader = reinterpret_cast<const NMHDR*>(lParam);
    if (m_wndSpin.m_hWnd && pHeader->hwndFrom == m_wndSpin.m_hWnd) {
        const HWND hwnd = m_hWnd;
        SetFocus();
        if (::IsWindow(hwnd) && pHeader->code == UINT(UDN_DELTAPOS)) {
            Step(reinterpret_cast<const NMUPDOWN*>(lParam)->iDelta < 0 ? 1 : -1);
            *pResult = TRUE; // it has no position of its own
            return TRUE;
        }
    }
    return CButton::OnNotify(wParam, lParam, pResult);
}

BOOL CZynDateTimeCtrl::PreTranslateMessage(MSG* pMsg)
{
    if (pMsg->message == WM_SYSKEYDOWN && ::GetFocus() == m_hWnd) {
        if (::IsWindow(m_hwndListPopup))
            ::SendMessageW(m_hwndListPopup, WM_CLOSE, 0, 0);
        else if (pMsg->wParam == VK_DOWN)
            OnDropButton(FALSE);
        return TRUE;
    }
    return CButton::PreTranslateMessage(pMsg);
}

// --- The calendar

BOOL CZynDateTimeCtrl::OnDropButton(BOOL bMouse)
{
    if (!IsWindowEnabled() || m_pAttachedCalendar || m_pCalendar || ::IsWindow(m_hwndListPopup) || !IsOn() ||
        !Has(DropButton) || !(Has(ShowDate) || Has(ListDropDown)))
        return FALSE;
    if (Has(ListDropDown) || m_bListMode) {
        DropDownList(GetCurrentKind() >= HourPart);
        return TRUE;
    }
    m_bDropButtonPressed = bMouse;
    InvalidateButton();
    DropDownCalendar();
    return TRUE;
}

CZynDateTimeCtrl* CZynDateTimeCtrl::GetLinkedControl()
{
    if (!::IsWindow(m_hwndLinked))
        m_hwndLinked = nullptr;
    return m_hwndLinked ? DYNAMIC_DOWNCAST(CZynDateTimeCtrl, CWnd::FromHandle(m_hwndLinked)) : nullptr;
}

CRect CZynDateTimeCtrl::GetCalendarAnchor()
{
    CRect rect;
    GetWindowRect(rect);
    rect.OffsetRect(m_ptDropDown);
    return rect;
}

HFONT CZynDateTimeCtrl::GetCalendarFont(BOOL& bNeverBold)
{
    bNeverBold = m_bHosted;
    return HFONT(GetCurrentFont()->GetSafeHandle());
}

CZynCalendar* CZynDateTimeCtrl::DropDownCalendar()
{
    if (m_pAttachedCalendar)
        return m_pAttachedCalendar;
    if (!Has(DropButton))
        return nullptr;
    if (m_pCalendar) {
        OnCalendarClosed(CZynCommonTools::GetNullDate());
        return nullptr;
    }
    auto* pCalendar = new CZynCalendar;
    pCalendar->m_pHost = this;
    pCalendar->m_bKeepRunTimeLocale = m_bKeepRunTimeLocale;
    pCalendar->m_nDayNameLetters = m_nDayNameLetters;
    pCalendar->SetFirstDayOfWeek(m_nFirstDayOfWeek - 1);
    pCalendar->EnableTodayButton(m_bShowToday);
    pCalendar->SetThemeMode(m_bThemedLook);
    pCalendar->SetMinDate(m_DateMin);
    pCalendar->SetMaxDate(m_DateMax);
    pCalendar->SelectDate(m_Date, FALSE, FALSE, FALSE);
    m_bRangeShown = FALSE;
    if (CZynDateTimeCtrl* pLinked = GetLinkedControl())
        if (std::abs(CZynCalendar::DayOf(m_Date) - CZynCalendar::DayOf(pLinked->m_Date)) < LongestShownRange) {
            pCalendar->EnableMultipleSelection(TRUE);
            pCalendar->SelectRange(m_Date, pLinked->m_Date, FALSE, FALSE);
            pCalendar->EnsureVisible(m_Date);
            m_bRangeShown = TRUE;
        }
    // Set first: it may close while it opens.
    m_pCalendar = pCalendar;
    if (!pCalendar->Create(WS_POPUP, CRect(0, 0, 0, 0), this, 0)) {
        m_pCalendar = nullptr;
        return nullptr;
    }
    // The calendar has the focus, and yet the user hasn't left the frame.
    if (m_pCalendar)
        ::SendMessageW(::GetAncestor(m_hWnd, GA_ROOT), WM_NCACTIVATE, TRUE, 0);
    return m_pCalendar;
}

void CZynDateTimeCtrl::OnCalendarClosed(const COleDateTime& date)
{
    CZynCalendar* pCalendar = std::exchange(m_pCalendar, nullptr);
    if (!pCalendar)
        return;
    ReleaseDropButton();
    const HWND hwnd = m_hWnd;
    const HWND hwndCalendar = pCalendar->m_hWnd;
    BOOL bChanged = FALSE;
    if (!(date == CZynCommonTools::GetNullDate())) {
        COleDateTime dateNew = date;
        if (CZynDateTimeCtrl* pLinked = m_bRangeShown ? GetLinkedControl() : nullptr) {
            const COleDateTime dateFirst = pCalendar->GetSelectionBound(TRUE);
            const COleDateTime dateLast = pCalendar->GetSelectionBound(FALSE);
            dateNew = m_bRangeStart ? dateFirst : dateLast;
            if (!(dateFirst == dateLast))
                pLinked->SetDateTime(m_bRangeStart ? dateLast : dateFirst);
        }
        if (CZynCalendar::DayOf(dateNew) != CZynCalendar::DayOf(COleDateTime(GetDateTime()))) {
            const Fields time = Split(m_Date);
            SetDateTime(COleDateTime(dateNew.GetYear(), dateNew.GetMonth(), dateNew.GetDay(), time.hour, time.minute,
                                     time.second));
            bChanged = TRUE;
        }
    }
    if (CZynCommonTools::IsPrimaryMouseButtonDown()) {
        CPoint point;
        ::GetCursorPos(&point);
        ScreenToClient(&point);
        m_bIgnorePress = m_rectDropButton.PtInRect(point);
    }
    // Before the calendar goes, so that the frame stays the active one.
    if (::GetFocus() == hwndCalendar && !m_bHosted && !IsInGrid())
        SetFocus();
    if (::IsWindow(hwndCalendar))
        ::SendMessageW(hwndCalendar, WM_CLOSE, 0, 0);
    if (!::IsWindow(hwnd))
        return;
    if (const HWND hwndFrame = ::GetAncestor(hwnd, GA_ROOT); ::GetActiveWindow() != hwndFrame)
        ::SendMessageW(hwndFrame, WM_NCACTIVATE, FALSE, 0);
    if (bChanged)
        OnDateChanged();
}

// --- The list

void CZynDateTimeCtrl::DropDownList(BOOL bTimePage)
{
    CZynDateTimeListParams params;
    params.bThemedLook = m_bThemedLook;
    params.bLargeFont = m_bListMode;
    if (!Has(ShowTime))
        params.nPages = CZynDateTimeList::DateOnly;
    else if (!Has(ShowDate))
        params.nPages = CZynDateTimeList::TimeOnly;
    params.nMonthFormat = m_nMonthFormat;
    params.nDateOrder = m_nDateOrder;
    params.n12HourClock = !Has(Clock24);
    params.bTimePage = bTimePage;
    params.nFirstYear = m_DateMin.GetYear();
    params.nLastYear = m_DateMax.GetYear();
    if (m_bHosted)
        params.fontKind = CZynDateTimeListParams::OwnerFontNotBold;
    params.bShowToday = m_bShowToday;
    params.bTranslate = m_bTranslate || m_bHosted;
    params.bKeepRunTimeLocale = m_bKeepRunTimeLocale;

    const HWND hwnd = m_hWnd;
    CRect rect;
    GetWindowRect(rect);
    if (!OnBeforeDropDownList(rect.left, rect.bottom, &params))
        return;
    const BOOL bMirrored = (GetExStyle() & WS_EX_LAYOUTRTL) != 0;
    const int x = bMirrored ? rect.right - m_ptDropDown.x : rect.left + m_ptDropDown.x;
    const DATE date =
        CZynDateTimeListPopup::RunDateTimeListPopup(this, &m_Date, x, rect.bottom + m_ptDropDown.y, &params);
    if (date != 0 && CWnd::FromHandlePermanent(hwnd) == this)
        Take(COleDateTime(date));
}
