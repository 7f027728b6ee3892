// Caption and frame of a dialog, where the theme draws them, and the passage of the owner's messages.

#include <algorithm>
#include <cmath>

#include "controls/ZynTooltipFactory.h"
#include "core/FramePlaces.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynDialogHost.h"
#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "dialogs/ControlsToCome.h"
#include "dialogs/ZynDialogSupport.h"
#include "frames/ZynTitleBarAccessibleObject.h"
#include "menus/ZynPopupMenu.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr UINT InPlace = SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE;

// What the owner paints in its client area is painted again, too, and needs a fresh ground.
constexpr UINT FrameOnly = RDW_FRAME | RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW | RDW_NOCHILDREN;

int Metric(CWnd* window, int index)
{
    return CZynCommonTools::GetSystemMetricsForWindow(window, index);
}

bool IsActive(const CWnd* window)
{
    return ::GetActiveWindow() == window->m_hWnd || (window->m_nFlags & WF_STAYACTIVE) != 0;
}

}

// --- The owner's messages

BOOL CZynDialogSupport::BeforeMessage(UINT message, WPARAM& wParam, LPARAM& lParam, LRESULT& result)
{
    result = 0;
    switch (message) {
    case WM_NCCALCSIZE: return OnNcCalcSize(reinterpret_cast<RECT*>(lParam));
    case WM_NCPAINT: return IsOwnerDrawnFrame() && DrawThemedFrame();
    case WM_NCHITTEST: result = OnNcHitTest(CPoint(lParam)); return result != 0;
    case WM_NCMOUSEMOVE:
    case WM_MOUSEMOVE:
        if (IsOwnerDrawnFrame()) {
            CPoint point(lParam);
            if (message == WM_MOUSEMOVE)
                m_pOwner->ClientToScreen(&point);
            m_Buttons.Track(point);
        }
        return FALSE;
    case WM_LBUTTONUP: return ClickInfoTip(CPoint(lParam));
    case WM_NCLBUTTONDOWN: return ProcessNcClick(CPoint(lParam), FALSE);
    case WM_NCLBUTTONUP: return ProcessNcClick(CPoint(lParam), TRUE);
    case WM_MOUSELEAVE:
    case WM_NCMOUSELEAVE: m_Buttons.Leave(); return FALSE;
    case WM_NCACTIVATE:
        // With -1 the window's own procedure leaves the frame alone.
        if (SystemInfo().m_bSnapLayout && IsOwnerDrawnFrame())
            lParam = -1;
        return FALSE;
    case WM_GETMINMAXINFO: OnGetMinMaxInfo(reinterpret_cast<MINMAXINFO*>(lParam)); return FALSE;
    case WM_SETCURSOR: result = TRUE; return OnSetCursor();
    case WM_SYSCOMMAND:
        if ((wParam & 0xFFF0) == SC_CONTEXTHELP)
            m_pOwner->SendMessageToDescendants(ZYLM_ONCCONTEXTHELPMODE, 1, 0, TRUE, FALSE);
        if ((wParam & 0xFFF0) == SC_MINIMIZE && m_pShadow)
            m_pShadow->ShowSideWindows(FALSE);
        return FALSE;
    case WM_SHOWWINDOW:
        if (wParam)
            LoadPlacement();
        return FALSE;
    case WM_WINDOWPOSCHANGED:
        if (reinterpret_cast<WINDOWPOS*>(lParam)->flags & SWP_FRAMECHANGED)
            OnWindowPosChanged(reinterpret_cast<WINDOWPOS*>(lParam));
        return FALSE;
    case WM_GETOBJECT: return (result = OnGetObject(wParam, lParam)) != 0;
    }
    if (message < 0xC000)
        return FALSE;
    // A derived dialog may have something to add to these.
    if (message == ZYLM_CHANGEVISUALMANAGER) {
        OnChangeVisualManager();
        return FALSE;
    }
    if (message == ZYLM_AFTER_CHANGE_UI_LANGUAGE) {
        OnUILanguageChanged();
        return FALSE;
    }
    if (message == ZYLM_UPDATETOOLTIPS) {
        if (wParam & CZynTooltipFactory::Controls)
            UpdateToolTips();
        return FALSE;
    }
    if (message == ZYLM_ONUPDATECAPTION)
        UpdateCaption(TRUE, FALSE);
    else if (message == ZYLM_ONERASECHILDCONTROLBACKGROUND)
        result = EraseChildBackground(CDC::FromHandle(HDC(wParam)), CWnd::FromHandle(HWND(lParam)));
    else
        return FALSE;
    return TRUE;
}

void CZynDialogSupport::AfterMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result)
{
    switch (message) {
    case WM_INITDIALOG:
        if (ControlsToCome::End(m_pOwner->m_hWnd) && m_bThemedLook) // the program calls another class's OnInitDialog
            SetThemedLook(TRUE, m_bThemedCaption);
        break;
    case WM_ACTIVATE: OnActivate(LOWORD(wParam), HWND(lParam)); break;
    case WM_NCACTIVATE:
        if (result)
            OnNcActivate(BOOL(wParam));
        break;
    case WM_ENABLE: // one that looked active would come to the front
        OnNcActivate(wParam && (IsChild() || IsActive(m_pOwner)));
        if (!wParam && !IsChild())
            CZynPopupMenu::CloseForQuestion();
        break;
    case WM_SYSCOMMAND:
        if ((wParam & 0xFFF0) == SC_CONTEXTHELP)
            m_pOwner->SendMessageToDescendants(ZYLM_ONCCONTEXTHELPMODE, 0, 0, TRUE, FALSE);
        break;
    case WM_WINDOWPOSCHANGED:
        if (m_pShadow)
            m_pShadow->Reposition();
        break;
    case WM_SETTEXT:
        if (result && IsOwnerDrawnFrame())
            m_pOwner->RedrawWindow(nullptr, nullptr, FrameOnly);
        break;
    case WM_SETICON:
        if (IsOwnerDrawnFrame())
            m_pOwner->RedrawWindow(nullptr, nullptr, FrameOnly);
        break;
    case WM_STYLECHANGED: UpdateCaption(TRUE, TRUE); break;
    case WM_SETTINGCHANGE: DeleteFonts(); break;
    case WM_THEMECHANGED: OnChangeVisualManager(); break;
    case WM_UPDATEUISTATE: // labels have no ground of their own to write on again
        if (m_bThemedLook)
            m_pOwner->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN);
        break;
    case WM_DWMCOMPOSITIONCHANGED: OnCompositionChanged(); break;
    case WM_DPICHANGED:
        if (CZynSystemInfo::IsPerMonitorDpiAwareV2())
            OnDpiChanged(HIWORD(wParam));
        break;
    case WM_DPICHANGED_AFTERPARENT:
        if (IsChild())
            OnDpiChanged(CZynCommonTools::GetDpiForWindow(m_pOwner));
        break;
    case WM_DESTROY: OnDestroy(); break; // the program may have read its controls once more
    case WM_NOTIFY:
        if (reinterpret_cast<NMHDR*>(lParam)->code == UINT(TTN_GETDISPINFOW) &&
            OnToolTipText(reinterpret_cast<NMHDR*>(lParam)))
            result = TRUE;
        break;
    }
}

// --- Who draws the frame

BOOL CZynDialogSupport::HasMenu() const
{
    return m_pOwner->GetSafeHwnd() && !IsChild() && ::IsMenu(::GetMenu(m_pOwner->m_hWnd));
}

BOOL CZynDialogSupport::IsOwnerDrawnFrame() const
{
    const auto isPart = [this] { // of another window, without a title
        return m_pOwner->GetSafeHwnd() && IsChild() && (m_pOwner->GetStyle() & WS_CAPTION) != WS_CAPTION;
    };
    return m_bThemedLook && m_bThemedCaption && !m_bBackstageMode && !HasMenu() && !isPart() &&
           Theme().DrawsFrameNcArea();
}

BOOL CZynDialogSupport::GetLookOption() const
{
    CZynDialogHost* host = GetHost();
    return host && host->GetLookOption();
}

BOOL CZynDialogSupport::GetFrameOption() const
{
    CZynDialogHost* host = GetHost();
    return host && host->GetFrameOption();
}

int CZynDialogSupport::GetCaptionHeight() const
{
    if (!m_pOwner->GetSafeHwnd() ||
        ((m_pOwner->GetStyle() & WS_CAPTION) != WS_CAPTION && (GetFrameOption() || !m_bResizableFrame)))
        return 0;
    return Metric(m_pOwner, m_pOwner->GetExStyle() & WS_EX_TOOLWINDOW ? SM_CYSMCAPTION : SM_CYCAPTION);
}

CRect CZynDialogSupport::GetCaptionRect() const
{
    const int height = GetCaptionHeight();
    if (height == 0)
        return CRect(0, 0, 0, 0);
    CRect window;
    m_pOwner->GetWindowRect(window);
    window.OffsetRect(-window.TopLeft());
    const bool isIconic = m_pOwner->IsIconic();
    CSize border(0, 0);
    if (!isIconic && !(m_pOwner->IsZoomed() && !GetFrameOption()))
        border = CZynCommonTools::GetFrameBorderSize(m_pOwner);
    CRect caption(border.cx, border.cy, window.right - border.cx, border.cy + height);
    if (isIconic) {
        caption.DeflateRect(Metric(m_pOwner, SM_CXDLGFRAME), 0);
        caption.OffsetRect(0, std::max(0, (window.Height() - height) / 2) - caption.top);
    }
    return caption;
}

void CZynDialogSupport::UpdateCaption(BOOL redraw, BOOL rebuild)
{
    m_Buttons.DeleteToolTip();
    if (!m_pOwner->GetSafeHwnd() || !IsOwnerDrawnFrame())
        return;
    if (rebuild)
        m_Buttons.Drop();
    if (m_Buttons.IsEmpty())
        m_Buttons.Build();
    m_rectCaption = GetCaptionRect();
    CWindowDC dc(m_pOwner);
    if (!m_rectCaption.IsRectEmpty() && !Theme().DrawCaptionSysButtons(m_pOwner, &dc, m_rectCaption)) {
        m_Buttons.LayOut(m_rectCaption);
        if (m_bCaptionToolTips)
            m_Buttons.CreateToolTip();
    }
    m_Buttons.UpdateStates();
    const HWND owner = m_pOwner->m_hWnd;
    ::SendMessageW(owner, ZYLM_ONAFTERUPDATECAPTION, 0, 0);
    if (redraw)
        ::RedrawWindow(owner, nullptr, nullptr, FrameOnly);
}

BOOL CZynDialogSupport::AddCaptionButton(UINT command, HICON icon, UINT stringId)
{
    return m_Buttons.AddCustom(command, icon, stringId);
}

BOOL CZynDialogSupport::DrawThemedFrame()
{
    return !SystemInfo().m_bNoThemedCaptions && Theme().DrawFrameNcArea(m_pOwner, m_Buttons.GetRedrawRect());
}

// --- Sizes and places

BOOL CZynDialogSupport::OnNcCalcSize(RECT* rect)
{
    if (HasMenu() || !IsOwnerDrawnFrame())
        return FALSE;
    const BOOL isZoomed = m_pOwner->IsZoomed();
    if (isZoomed || (m_pOwner->GetStyle() & WS_CAPTION) != WS_CAPTION) // else the system leaves room for it
        rect->top += GetCaptionHeight();
    return isZoomed;
}

UINT CZynDialogSupport::OnNcHitTest(CPoint screenPoint)
{
    CPoint point = screenPoint;
    m_pOwner->ScreenToClient(&point);
    const bool isPlain = !m_pOwner->IsIconic() && !m_pOwner->IsZoomed();
    if (isPlain && m_rectSizeGrip.PtInRect(point))
        return m_pOwner->GetExStyle() & WS_EX_LAYOUTRTL ? HTBOTTOMLEFT : HTBOTTOMRIGHT;
    if (m_bDragByClient && isPlain && !IsChild()) {
        CRect client;
        m_pOwner->GetClientRect(client);
        if (client.PtInRect(point) && ::WindowFromPoint(screenPoint) == m_pOwner->m_hWnd && !HitTestInfoTip(point))
            return HTCAPTION;
    }
    if (!IsOwnerDrawnFrame())
        return 0;
    if (CZynFrameCaptionButton* button = m_Buttons.FromPoint(screenPoint)) {
        const bool asSystem =
            button->m_nHit == CZynCaptionButton::HitMaximize && SystemInfo().m_bSnapLayout && !IsChild();
        return asSystem ? UINT(HTMAXBUTTON) : button->m_nHit;
    }
    const CRect caption = GetCaptionRect();
    point = ToFrame(*m_pOwner, screenPoint);
    if (!caption.PtInRect(point))
        return 0;
    if (!(m_pOwner->GetStyle() & WS_SYSMENU) || (m_pOwner->GetExStyle() & WS_EX_TOOLWINDOW))
        return HTCAPTION;
    const int icon = Metric(m_pOwner, SM_CXSMICON) + 2 +
                     (m_pOwner->IsZoomed() ? CZynCommonTools::GetFrameBorderSize(m_pOwner).cx : 0);
    if (point.x > caption.left + icon)
        return HTCAPTION;
    BOOL destroy = FALSE;
    const HICON shown = CZynCommonTools::GetWindowSmallIcon(m_pOwner, destroy, TRUE);
    if (destroy)
        ::DestroyIcon(shown);
    return shown ? HTSYSMENU : HTCAPTION;
}

BOOL CZynDialogSupport::ProcessNcClick(CPoint screenPoint, BOOL up)
{
    return IsOwnerDrawnFrame() && (up ? m_Buttons.Release(screenPoint) : m_Buttons.Press(screenPoint));
}

void CZynDialogSupport::OnGetMinMaxInfo(MINMAXINFO* info)
{
    if (!GetFrameOption() && !(m_pOwner->GetStyle() & WS_BORDER) && IsOwnerDrawnFrame()) {
        const CRect monitor = CZynCommonTools::GetMonitorRectFromWindow(m_pOwner, FALSE);
        CRect area = CZynCommonTools::GetMonitorRectFromWindow(m_pOwner, TRUE);
        area.OffsetRect(-monitor.TopLeft());
        info->ptMaxPosition = area.TopLeft();
        info->ptMaxSize = CPoint(area.Width(), area.Height());
    }
    if (!m_pLayout || m_sizeDesignWindow == CSize(0, 0))
        return;
    const double scale = m_pLayout->GetScale(CZynCommonTools::GetDpiForWindow(m_pOwner)); // it may be changing
    POINT& least = info->ptMinTrackSize;
    least = CPoint(int(std::floor(m_sizeDesignWindow.cx * scale + 0.5)),
                   int(std::floor(m_sizeDesignWindow.cy * scale + 0.5)));
    CZynDialogBaseUnits units;
    if (scale != 1 && !IsSheet() && m_units.IsKnown() && units.FromWindow(m_pOwner)) {
        // Its letters don't grow by just as much.
        CRect rect(CPoint(0, 0), units.UnitsToPixels(m_sizeDesignClient));
        CZynSystemInfo::AdjustWindowRectForDpi(rect, m_pOwner->GetStyle(), HasMenu(), m_pOwner->GetExStyle(),
                                               CZynCommonTools::GetDpiForWindow(m_pOwner));
        least = CPoint(rect.Width(), rect.Height());
    }
    // What scrolls fits into each screen.
    const CRect screen = CZynCommonTools::GetMonitorRectFromWindow(m_pOwner);
    if (m_pOwner->GetStyle() & WS_HSCROLL)
        least.x = std::min<int>(least.x, screen.Width());
    if (m_pOwner->GetStyle() & WS_VSCROLL)
        least.y = std::min<int>(least.y, screen.Height());
}

void CZynDialogSupport::OnWindowPosChanged(const WINDOWPOS* pos)
{
    if (m_bInRegionUpdate)
        return;
    m_bWasZoomed = m_pOwner->IsZoomed();
    if ((pos->flags & (SWP_NOSIZE | SWP_FRAMECHANGED)) == SWP_NOSIZE || (!IsOwnerDrawnFrame() && !m_bHasRegion))
        return;
    CRect window;
    m_pOwner->GetWindowRect(window);
    ApplyRegion(window.Size());
}

void CZynDialogSupport::OnSized()
{
    if (!IsOwnerDrawnFrame())
        return;
    WINDOWPOS place{};
    place.flags = SWP_FRAMECHANGED;
    OnWindowPosChanged(&place);
    m_pOwner->PostMessage(ZYLM_ONUPDATECAPTION, 1);
}

void CZynDialogSupport::ApplyRegion(CSize size)
{
    CZynValueScope updating(m_bInRegionUpdate, TRUE);
    const bool wanted = IsOwnerDrawnFrame() && !(m_pOwner->IsZoomed() && GetFrameOption());
    const BOOL has = wanted && Theme().GetFrameWindowRegion(m_pOwner, size.cx, size.cy);
    if (!has && m_bHasRegion)
        m_pOwner->SetWindowRgn(nullptr, TRUE);
    m_bHasRegion = has;
}

// --- Activation

void CZynDialogSupport::SetFrameActiveState(BOOL active)
{
    if (m_pShadow)
        m_pShadow->Show(active && m_pOwner->IsWindowEnabled());
    Theme().ApplyDwmFrameColors(m_pOwner, active);
}

void CZynDialogSupport::OnNcActivate(BOOL active)
{
    active = active && m_pOwner->IsWindowEnabled();
    if (IsOwnerDrawnFrame()) {
        Theme().UpdateFrameCaptionState(m_pOwner, active);
        m_pOwner->RedrawWindow(nullptr, nullptr, FrameOnly);
    }
    if (!IsChild())
        SetFrameActiveState(active);
}

void CZynDialogSupport::OnActivate(UINT state, HWND wndOther)
{
    const bool isActive = state != WA_INACTIVE || wndOther == m_pOwner->m_hWnd;
    if (isActive)
        m_pOwner->m_nFlags |= WF_STAYACTIVE;
    else
        m_pOwner->m_nFlags &= ~UINT(WF_STAYACTIVE);
    // Only now is it known whether the caption stays as it was.
    if (IsOwnerDrawnFrame() && Theme().IsWindowActiveCached(m_pOwner) != BOOL(isActive)) {
        Theme().UpdateFrameCaptionState(m_pOwner, isActive);
        m_pOwner->RedrawWindow(nullptr, nullptr, FrameOnly);
    }
    if (!IsChild())
        SetFrameActiveState(isActive);
    UpdateInfoTipToolRect();
    if (!isActive && m_pOwner->IsWindowVisible()) // one that closes keeps them for the next time
        BroadcastUnderlineChange(0, 1);
}

// --- Changes of the theme

void CZynDialogSupport::UpdateShadow()
{
    const bool wanted = !m_bNoShadow && SystemInfo().m_bFrameShadows && IsOwnerDrawnFrame();
    if (!wanted) {
        m_pShadow.reset();
        if (!m_bNoShadow)
            SystemInfo().SetWindowCornerType(m_pOwner->m_hWnd, SystemInfo().m_nDialogCornerType);
        return;
    }
    const BOOL resizable = m_pLayout || (m_pOwner->GetStyle() & WS_THICKFRAME);
    const CSize size(CZynCommonTools::ScalePointByDpi(6, 6, m_pOwner));
    // A new one would bring the dialog to the front.
    if (m_pShadow && m_pShadow->GetShadowSize() == size && m_pShadow->IsResizable() == resizable)
        return m_pShadow->UpdateShadow();
    // That of an inactive dialog stays hidden, as it would bring it to the front.
    const BOOL shown = m_pShadow ? m_pShadow->IsEnabled() : IsActive(m_pOwner);
    m_pShadow = std::make_unique<CZynFrameShadow>(m_pOwner, resizable);
    m_pShadow->Create(size);
    shown ? void(m_pShadow->Reposition()) : m_pShadow->Show(FALSE);
}

// A frame that the theme draws gives up its caption style and gets it back from the next theme.
void CZynDialogSupport::ApplyFrameStyle()
{
    CRect window;
    m_pOwner->GetWindowRect(window);
    BOOL changed = FALSE;
    if (!GetFrameOption() && m_bSwitchCaptionStyle) {
        CZynValueScope updating(m_bInRegionUpdate, TRUE);
        const bool hasBorder = m_pOwner->GetStyle() & WS_BORDER;
        if (IsOwnerDrawnFrame() && hasBorder)
            changed = m_pOwner->ModifyStyle(WS_CAPTION, 0);
        else if (!IsOwnerDrawnFrame() && !hasBorder)
            changed = m_pOwner->ModifyStyle(0, WS_CAPTION);
    }
    ApplyRegion(window.Size());
    if (changed || IsOwnerDrawnFrame())
        m_pOwner->SetWindowPos(nullptr, 0, 0, 0, 0, InPlace | SWP_FRAMECHANGED);
}

void CZynDialogSupport::OnChangeVisualManager()
{
    const HWND owner = m_pOwner->GetSafeHwnd();
    if (!owner)
        return;
    // In light themes the program may leave dialogs to the system.
    if (m_bFollowsTheme && m_bThemedLook != AreDialogsThemed())
        return FollowTheme();
    if (!IsChild()) {
        Theme().ApplyDwmFrameColors(m_pOwner);
        UpdateShadow();
        ApplyFrameStyle();
        if (!::IsWindow(owner))
            return;
        UpdateCaption(TRUE, TRUE);
    }
    if (!::IsWindow(owner))
        return;
    // The system's lists and trees are always light. In a dark theme they become the library's.
    if (m_bThemedLook && Theme().IsDarkTheme())
        ForEachChild([this](HWND child) {
            if (!CWnd::FromHandlePermanent(child))
                SubclassControl(child);
        });
    m_pOwner->SendMessageToDescendants(ZYLM_CHANGEVISUALMANAGER, 0, 0, TRUE, FALSE);
}

// Parts of the window that get a look of their own: an area of the application's, the buttons' row, a decoration, and
// the image of the client area continued.
BOOL CZynDialogSupport::DrawNcArea(CRect rect, int kind)
{
    if (!m_bThemedLook || SystemInfo().IsHighContrastMode() || rect.IsRectEmpty() ||
        (kind == 3 && !HasBackgroundImage()))
        return FALSE;
    CWindowDC dc(m_pOwner);
    CRect window;
    m_pOwner->GetWindowRect(window);
    m_pOwner->ScreenToClient(window);
    const CPoint offset = window.TopLeft(); // of the window's corner, seen from the client area
    rect.OffsetRect(-offset);
    dc.IntersectClipRect(rect);
    switch (kind) {
    case 0: return m_pOwner->SendMessage(ZYLM_ONDRAWNCSPECIALAREA, WPARAM(dc.m_hDC), LPARAM(&rect)) != 0;
    case 1: Theme().DrawDialogButtonArea(&dc, m_pOwner, rect); break;
    case 2: Theme().DrawDialogDecoration(&dc, m_pOwner, rect); break;
    case 3: {
        CZynValueScope shifted(m_sizeImageOffset, m_sizeImageOffset + CSize(rect.left + offset.x, rect.top + offset.y));
        DrawBackgroundImage(&dc, rect);
    }
    }
    return TRUE;
}

LRESULT CZynDialogSupport::OnGetObject(WPARAM wParam, LPARAM lParam)
{
    if (LONG(lParam) != OBJID_TITLEBAR || !SystemInfo().m_bAccessibilitySupport || !IsOwnerDrawnFrame())
        return 0;
    if (!m_pAccessible)
        m_pAccessible = new CZynTitleBarAccessibleObject(m_pOwner, m_Buttons.GetButtons(), m_rectCaption);
    return CZynBaseAccessibleObject::Serve(m_pAccessible, wParam);
}
