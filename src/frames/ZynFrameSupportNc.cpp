// Caption and borders of a frame: what the theme draws in place of the system, and the shadow round it.

#include <utility>

#include "bars/toolbars/ZynToolBar.h"
#include "core/FramePlaces.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "dialogs/ZynLightBoxDialog.h"
#include "frames/AltKey.h"
#include "frames/ZynFrameShadow.h"
#include "frames/ZynFrameSupport.h"
#include "frames/ZynFullScreenMode.h"
#include "frames/ZynLibraryFrame.h"
#include "frames/ZynTitleBarAccessibleObject.h"
#include "menus/ZynMenuBar.h"
#include "menus/ZynPopupMenu.h"
#include "ribbon/ZynRibbonBackstageView.h"
#include "ribbon/ZynRibbonBar.h"
#include "theme/ZynVisualManager.h"

namespace
{

// What the frame paints in its client area is painted again, too, and needs a fresh ground.
constexpr UINT FrameOnly = RDW_FRAME | RDW_UPDATENOW | RDW_NOCHILDREN | RDW_INVALIDATE | RDW_ERASE;
constexpr UINT InPlace = SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE;
constexpr int TaskbarStrip = 2; // left free, so that the mouse can call a hidden taskbar

BOOL IsMdiChild(const CWnd* frame)
{
    return (frame->GetStyle() & WS_CHILD) != 0;
}

void ChangeFrame(CWnd* frame)
{
    // Place and size stay as they are; SWP_FRAMECHANGED makes the system send WM_NCCALCSIZE all
    // the same, without which changed border styles would leave the old client area.
    frame->SetWindowPos(nullptr, 0, 0, 0, 0, InPlace | SWP_FRAMECHANGED);
}

// The edges are separate bits, so several can shrink at once. With a hidden taskbar at the bottom,
// (0, 0, 1920, 1080) becomes (0, 0, 1920, 1078).
void KeepTaskbarReachable(CRect& rect)
{
    int taskbars = SystemInfo().UpdateAutoHideTaskbars();
    rect.left += taskbars & CZynSystemInfo::TaskbarLeft ? TaskbarStrip : 0;
    rect.top += taskbars & CZynSystemInfo::TaskbarTop ? TaskbarStrip : 0;
    rect.right -= taskbars & CZynSystemInfo::TaskbarRight ? TaskbarStrip : 0;
    rect.bottom -= taskbars & CZynSystemInfo::TaskbarBottom ? TaskbarStrip : 0;
}

}

// --- What the frame is like

BOOL CZynFrameSupport::HasWindowsMenu() const
{
    // GetMenu gives no menu handle for a child window, so MDI children have to be ruled out before
    // it is called.
    return m_pFrame->GetSafeHwnd() && !IsMdiChild(m_pFrame) && ::GetMenu(m_pFrame->m_hWnd) != nullptr;
}

// The gate for the non-client methods below. It is worked out at every call, since the theme,
// EnableFrameDrawing and a native menu can each change the answer while the frame lives.
BOOL CZynFrameSupport::IsNcOwned() const
{
    return !m_bNoFrameDrawing && Theme().DrawsFrameNcArea() && !HasWindowsMenu();
}

CZynRibbonBar* CZynFrameSupport::GetRibbonCaption() const
{
    // The ribbon's own WS_VISIBLE bit is tested, not IsWindowVisible, so a ribbon counts even
    // while the frame round it is still hidden.
    const BOOL seen = m_pRibbonBar && m_pRibbonBar->GetSafeHwnd() && m_pRibbonBar->ReplacesFrameCaption() &&
                      (m_pRibbonBar->GetStyle() & WS_VISIBLE);
    return seen ? m_pRibbonBar : nullptr;
}

BOOL CZynFrameSupport::HasMenuInBar() const
{
    return m_pMenuBar || (m_pRibbonBar && m_pRibbonBar->m_bRemoveFrameMenu);
}

BOOL CZynFrameSupport::KeepsSystemBorders() const
{
    // A host frame's answer goes before the setting for the whole program.
    CZynLibraryFrame* host = GetHost();
    return host ? host->KeepsSystemBorders() : SystemInfo().m_bKeepSystemBorders;
}

// Has to run while the frame still has its original styles: ApplyFrameStyle takes WS_BORDER away,
// and from then on only these members tell what the frame was given.
void CZynFrameSupport::RememberStyles()
{
    DWORD style = m_pFrame->GetStyle();
    m_bHadBorder = (style & WS_BORDER) != 0;
    // WS_CAPTION is WS_BORDER and WS_DLGFRAME together, so a test for nonzero would also accept a
    // frame that has just a border.
    m_bHadCaption = (style & WS_CAPTION) == WS_CAPTION;
    m_bWasMaximized = m_pFrame->IsZoomed();
}

CSize CZynFrameSupport::GetBorderSize() const
{
    BOOL keeps = KeepsSystemBorders();
    // A maximized frame without system borders fills its work area to the edge, so there is
    // nothing to leave for a border.
    if (m_pFrame->IsIconic() || (m_pFrame->IsZoomed() && !keeps))
        return CSize(0, 0);
    // The theme's border width counts only where OnNcCalcSize makes room for it; with composition,
    // in MDI children and in maximized frames with system borders the system's width holds.
    if (Theme().IsOwnerDrawnFrame() && !Theme().IsDwmCompositionUsed() && !IsMdiChild(m_pFrame) &&
        !(m_pFrame->IsZoomed() && keeps))
        return Theme().GetFrameBorderSize();
    return CZynCommonTools::GetFrameBorderSize(m_pFrame);
}

CRect CZynFrameSupport::GetCaptionRect() const
{
    BOOL hasCaption = (m_pFrame->GetStyle() & WS_CAPTION) == WS_CAPTION;
    // Taking WS_BORDER away also breaks the WS_CAPTION test, as it is one of its two bits.
    // m_bHadCaption therefore keeps the caption alive for frames whose border the theme has
    // replaced.
    if (!hasCaption && (KeepsSystemBorders() || !m_bHadCaption))
        return CRect(0, 0, 0, 0);
    CRect window;
    m_pFrame->GetWindowRect(window);
    // From here on the coordinates count from the frame's upper left corner, as a window DC does
    // and as OnNcHitTest expects.
    window.OffsetRect(-window.TopLeft());

    CSize border = GetBorderSize();
    BOOL small = (m_pFrame->GetExStyle() & WS_EX_TOOLWINDOW) != 0;
    int height = CZynCommonTools::GetSystemMetricsForWindow(m_pFrame, small ? SM_CYSMCAPTION : SM_CYCAPTION);
    // For a window of 800 by 600 with borders of 8 and a caption height of 23, this gives (8, 8,
    // 792, 31).
    CRect caption(window.left + border.cx, window.top + border.cy, window.right - border.cx,
                  window.top + border.cy + height);
    if (m_pFrame->IsIconic()) {
        int inset = CZynCommonTools::GetSystemMetricsForWindow(m_pFrame, SM_CXDLGFRAME);
        caption.DeflateRect(inset, 0);
        // Centres the caption in the minimized window. With a window height of 31 and a caption of
        // 23 the top comes to 4; a window lower than the caption gets 0.
        caption.OffsetRect(0, std::max(0, (window.Height() - height) / 2) - caption.top);
    }
    return caption;
}

// --- Caption buttons

BOOL CZynFrameSupport::AddCustomCaptionButton(UINT command, HICON icon, UINT stringId, BOOL ownsIcon)
{
    if (!m_Buttons.AddCustom(command, icon, stringId, ownsIcon))
        return FALSE;
    UpdateCaption();
    return TRUE;
}

// Brings buttons, their places and the painted caption up to date. Buttons are built only when
// there are none, so whoever needs other buttons has to call Drop first, as OnStyleChanged and
// OnChangeVisualManager do. The tooltip goes before the early return, so none is left over a
// caption that is no longer drawn here.
void CZynFrameSupport::UpdateCaption()
{
    m_Buttons.DeleteToolTip();
    if (!m_pFrame->GetSafeHwnd() || !IsNcOwned())
        return;
    if (m_Buttons.IsEmpty())
        m_Buttons.Build();
    m_rectCaption = GetCaptionRect();
    if (!m_rectCaption.IsRectEmpty()) {
        CWindowDC dc(m_pFrame);
        // A theme that takes care of the system buttons itself answers TRUE, and then they get
        // neither a layout nor a tooltip here.
        if (!Theme().DrawCaptionSysButtons(m_pFrame, &dc, m_rectCaption)) {
            m_Buttons.LayOut(m_rectCaption);
            if (m_bCaptionToolTips && !IsMdiChild(m_pFrame))
                m_Buttons.CreateToolTip();
        }
    }
    m_Buttons.UpdateStates();
    HWND frame = m_pFrame->m_hWnd;
    ::SendMessageW(frame, ZYLM_ONAFTERUPDATECAPTION, 0, 0);
    ::RedrawWindow(frame, nullptr, nullptr, FrameOnly);
}

BOOL CZynFrameSupport::OnNcMouseMove(UINT hitTest, CPoint screenPoint)
{
    if (!IsNcOwned())
        return FALSE;
    // Tracking runs for every hit code, so that a button can also lose its highlight when the
    // mouse moves off it.
    m_Buttons.Track(screenPoint);
    return hitTest == HTCAPTION && m_pFrame->IsZoomed();
}

BOOL CZynFrameSupport::OnNcButton(CPoint screenPoint, BOOL up)
{
    return IsNcOwned() && (up ? m_Buttons.Release(screenPoint) : m_Buttons.Press(screenPoint));
}

// --- Places in the non-client area

UINT CZynFrameSupport::OnNcHitTest(CPoint screenPoint)
{
    if (!IsNcOwned())
        return 0;
    // The buttons lie inside the caption rectangle and so have to be asked before it, or they
    // would be taken for HTCAPTION.
    if (CZynFrameCaptionButton* button = m_Buttons.FromPoint(screenPoint)) {
        // Windows 11 offers its snap layouts only over HTMAXBUTTON, so the button's own code is
        // replaced there, but not for MDI children or while a popup menu is open.
        BOOL asSystem = button->m_nHit == CZynCaptionButton::HitMaximize && SystemInfo().m_bIsWindows11OrLater &&
                        !IsMdiChild(m_pFrame) && !CZynPopupMenu::GetActiveMenu();
        return asSystem ? UINT(HTMAXBUTTON) : button->m_nHit;
    }
    CRect caption = GetCaptionRect();
    CPoint point = ToFrame(*m_pFrame, screenPoint);
    // The answer is 0, that is HTNOWHERE, both here and for a frame whose caption is not drawn by
    // the theme.
    if (!caption.PtInRect(point))
        return 0;
    if (!(m_pFrame->GetStyle() & WS_SYSMENU))
        return HTCAPTION;
    // The zone of the system menu is the small icon and 2 pixels: with an icon of 16 and a caption
    // starting at 8, points up to x = 26 belong to it.
    int icon = CZynCommonTools::GetSystemMetricsForWindow(m_pFrame, SM_CXSMICON) + 2;
    if (m_pFrame->IsZoomed())
        icon += CZynCommonTools::GetFrameBorderSize(m_pFrame).cx;
    return point.x <= caption.left + icon ? HTSYSMENU : HTCAPTION;
}

// The first rectangle comes in as the window and goes out as the client area. With a caption of 23
// and theme borders of 4, (100, 100, 900, 700) becomes (104, 127, 896, 696). TRUE is returned only
// if something was cut off.
BOOL CZynFrameSupport::OnNcCalcSize(BOOL, NCCALCSIZE_PARAMS* params)
{
    BOOL owned = IsNcOwned();
    if (KeepsSystemBorders())
        return FALSE; // the frame has run the system's calculation, which leaves room for caption and borders
    CRect rect = params->rgrc[0];
    CRect before = rect;
    // The remembered flags are used, since the current style no longer has WS_BORDER once
    // ApplyFrameStyle has run.
    if (owned && m_bHadCaption)
        rect.top += CZynCommonTools::GetSystemMetricsForWindow(m_pFrame, SM_CYCAPTION);
    if (owned && m_bHadBorder && !m_pFrame->IsZoomed() && Theme().IsOwnerDrawnFrame() &&
        !Theme().IsDwmCompositionUsed()) {
        CSize border = Theme().GetFrameBorderSize();
        rect.DeflateRect(border.cx, border.cy);
    }
    if (rect == before)
        return FALSE;
    params->rgrc[0] = rect;
    return TRUE;
}

// The result is relative to the monitor, as MINMAXINFO wants it. A monitor at (1920, 0, 3840,
// 1080) with a work area of (1920, 0, 3840, 1040) gives (0, 0, 1920, 1040).
CRect CZynFrameSupport::GetMaximizedWorkArea() const
{
    CRect monitor = CZynCommonTools::GetMonitorRectFromWindow(m_pFrame, FALSE);
    CRect area = CZynCommonTools::GetMonitorRectFromWindow(m_pFrame, TRUE);
    area.OffsetRect(-monitor.TopLeft());
    KeepTaskbarReachable(area);
    return area;
}

void CZynFrameSupport::OnGetMinMaxInfo(MINMAXINFO* info)
{
    // Full screen mode has the first word; the limits below would shrink it to the work area.
    if (m_pFullScreen->OnGetMinMaxInfo(info))
        return;
    if (GetRibbonCaption()) { // without a caption of its own the system would let it shrink to nothing
        info->ptMinTrackSize.x = std::max<LONG>(info->ptMinTrackSize.x, ::GetSystemMetrics(SM_CXMINTRACK));
        info->ptMinTrackSize.y = std::max<LONG>(info->ptMinTrackSize.y, ::GetSystemMetrics(SM_CYMINTRACK));
    }
    if (KeepsSystemBorders() || IsMdiChild(m_pFrame) || !IsNcOwned())
        return;
    m_rectWorkArea = GetMaximizedWorkArea();
    info->ptMaxPosition = m_rectWorkArea.TopLeft();
    info->ptMaxSize = CPoint(m_rectWorkArea.Width(), m_rectWorkArea.Height());
}

// Holds a maximized frame to the same area as OnGetMinMaxInfo, also when a size is set directly.
// It only makes sizes smaller, and with SWP_NOSIZE cx and cy carry no request.
void CZynFrameSupport::AdjustMaxSize(WINDOWPOS* pos)
{
    if (KeepsSystemBorders() || !m_pFrame->IsZoomed() || IsMdiChild(m_pFrame) || !IsNcOwned() ||
        (pos->flags & SWP_NOSIZE))
        return;
    CRect area = GetMaximizedWorkArea();
    pos->cx = std::min(pos->cx, area.Width());
    pos->cy = std::min(pos->cy, area.Height());
}

// --- Painting and activation

BOOL CZynFrameSupport::OnNcPaint()
{
    return (IsNcOwned() || GetRibbonCaption()) && Theme().DrawFrameNcArea(m_pFrame, m_Buttons.GetRedrawRect());
}

void CZynFrameSupport::RedrawCaption()
{
    if (IsMenuBarInCaption()) { // the title has another length
        m_pMenuBar->LayoutButtons();
        m_pMenuBar->Invalidate();
    }
    // A ribbon draws the title in its client area, which WM_NCPAINT would not reach, so its
    // rectangle is invalidated instead.
    if (CZynRibbonBar* ribbon = GetRibbonCaption())
        ribbon->InvalidateRect(ribbon->GetCaptionRect(), FALSE);
    else if (m_pFrame->GetSafeHwnd() && IsNcOwned())
        m_pFrame->SendMessage(WM_NCPAINT);
}

// Settles whether the frame looks active, repaints it and passes the state on to menu bar, shadow
// and system colours. TRUE means that the system's own handling has already been run here.
BOOL CZynFrameSupport::OnNcActivate(BOOL active)
{
    if (m_bNoFrameDrawing)
        return FALSE;
    // A disabled frame, such as one behind a modal dialog, looks inactive even if it carries
    // WF_STAYACTIVE.
    if (!m_pFrame->IsWindowEnabled())
        active = FALSE;
    else if (m_pFrame->m_nFlags & WF_STAYACTIVE)
        active = TRUE;
    // Nothing can be painted yet. OnFramePosChanged calls again when the frame is shown and is the
    // active window.
    if (!m_pFrame->IsWindowVisible()) {
        if (!m_bLoadingFrame)
            Theme().ResetFrameCache(m_pFrame);
        return FALSE;
    }
    BOOL handled = Theme().UpdateFrameCaptionState(m_pFrame, active);
    CZynRibbonBar* ribbon = GetRibbonCaption();
    if (ribbon) {
        CRect head = ribbon->GetCaptionRect();
        head.bottom += ribbon->GetTabsHeight(); // they stand on the caption's colour in some themes
        ribbon->InvalidateRect(head, FALSE);
    }
    if (ribbon || IsNcOwned())
        m_pFrame->RedrawWindow(nullptr, nullptr, FrameOnly);
    UpdateShadowActive(active);
    if (!handled || Theme().IsDwmCompositionUsed())
        return FALSE;
    // The system shall know, too, without painting: another theme may leave the caption to it.
    ::DefWindowProcW(m_pFrame->m_hWnd, WM_NCACTIVATE, WPARAM(active), -1);
    return TRUE;
}

void CZynFrameSupport::OnActivateApp(BOOL active)
{
    if (m_bNoFrameDrawing)
        return;
    // The program comes back with one of its windows, and that may be a dialog over this frame or another frame.
    if (active && !(m_pFrame->m_nFlags & WF_STAYACTIVE) && ::GetActiveWindow() != m_pFrame->m_hWnd)
        return;
    Theme().SetFrameActiveState(m_pFrame, active);
    // Alt shows which keys belong to menus and buttons, also when it only leads to another program.
    if (!active)
        HideKeyboardCues();
    if (m_pShadow)
        m_pShadow->Show(active && m_pFrame->IsWindowEnabled());
    Theme().ApplyDwmFrameColors(m_pFrame, active);
}

// Also reached from OnNcActivate with a state already corrected there. The shadow still asks
// whether the frame is enabled, because WF_STAYACTIVE sets the state again here.
void CZynFrameSupport::UpdateShadowActive(BOOL isActive)
{
    BOOL active = isActive || (m_pFrame->m_nFlags & WF_STAYACTIVE) != 0;
    HideKeyboardCues(); // another window may get the release of Alt, and Alt+Tab leads back with it
    if (m_pMenuBar)
        m_pMenuBar->OnFrameActivate(active);
    if (m_pShadow)
        m_pShadow->Show(active && m_pFrame->IsWindowEnabled());
    Theme().ApplyDwmFrameColors(m_pFrame, active);
}

LRESULT CZynFrameSupport::OnGetObject(WPARAM wParam, LPARAM objectId)
{
    // Object identifiers are negative 32-bit numbers and may arrive in a 64-bit LPARAM without
    // their sign extended; the cast to LONG makes the comparison hold in both cases.
    if (LONG(objectId) != OBJID_TITLEBAR || !SystemInfo().m_bAccessibilitySupport || !IsNcOwned())
        return 0;
    // Made at the first request and kept for later ones.
    if (!m_pAccessible)
        m_pAccessible = new CZynTitleBarAccessibleObject(m_pFrame, m_Buttons.GetButtons(), m_rectCaption);
    return CZynBaseAccessibleObject::Serve(m_pAccessible, wParam);
}

// --- Changes of place, style and theme

void CZynFrameSupport::ApplyWindowRegion(CSize size)
{
    // SetWindowRgn sends WM_WINDOWPOSCHANGED, which would lead through OnFramePosChanged back to
    // here; the flag stops that round.
    CZynValueScope<BOOL> updating(m_bInRegionUpdate, TRUE);
    BOOL wanted = IsNcOwned() && !(KeepsSystemBorders() && m_pFrame->IsZoomed());
    BOOL has = wanted && Theme().GetFrameWindowRegion(m_pFrame, size.cx, size.cy);
    // Only a region that was in force before is taken off, so a frame that never had one is spared
    // the call and its redraw.
    if (!has && m_bHasRegion)
        m_pFrame->SetWindowRgn(nullptr, TRUE);
    m_bHasRegion = has;
}

// Follows moves, size changes and showing, from the cheapest to the most costly step. A mere move
// ends before region and ribbon layout, since both depend on the size alone.
void CZynFrameSupport::OnFramePosChanged(const WINDOWPOS* pos)
{
    // Stands before the guards, so that a light box follows the frame even when the frame is not
    // drawn here.
    if (CZynLightBoxDialog* lightBox = CZynLightBoxDialog::GetActiveLightBox(m_pFrame))
        lightBox->UpdateLayout(FALSE);
    if (m_bInRegionUpdate || m_bNoFrameDrawing || !m_pFrame->GetSafeHwnd())
        return;
    if ((pos->flags & SWP_SHOWWINDOW) && ::GetActiveWindow() == m_pFrame->m_hWnd)
        OnNcActivate(TRUE); // it may have become active before anything of it was shown
    BOOL maximized = m_pFrame->IsZoomed();
    // The exchange comes first in the condition, so the new state is remembered even when the
    // corners are not rounded.
    if (std::exchange(m_bWasMaximized, maximized) != maximized && m_bRoundedCorners)
        SystemInfo().SetWindowCornerType(m_pFrame->m_hWnd, maximized ? 1 : SystemInfo().m_nFrameCornerType);
    constexpr UINT still = SWP_NOMOVE | SWP_NOSIZE;
    // Both bits set means that neither place nor size changed. With only SWP_NOSIZE the frame may
    // have moved, and the key tips go.
    if ((pos->flags & still) != still && AfxGetSafeHwnd(m_pRibbonBar) && m_pRibbonBar->GetKeyTipLevel() >= 0) {
        m_pRibbonBar->HideKeyTips(TRUE); // they would stay where they are
        // Hiding the key tips runs other code, after which the frame's window may be gone.
        if (!m_pFrame->GetSafeHwnd())
            return;
    }
    if ((pos->flags & SWP_NOSIZE) && !(pos->flags & SWP_FRAMECHANGED))
        return;
    // A region left from an earlier theme also leads here, because ApplyWindowRegion is what
    // removes it.
    if (IsNcOwned() || m_bHasRegion)
        ApplyWindowRegion(CSize(pos->cx, pos->cy));
    if (m_pRibbonBar && m_pRibbonBar->GetSafeHwnd() && !m_pFrame->IsIconic())
        m_pRibbonBar->OnFrameSizeChanged(pos->cx, pos->cy);
}

// Carries the program's own changes of caption and border into the remembered flags. The changes
// that ApplyFrameStyle makes during a theme change must not count, or the frame would forget that
// it had a border and never get it back.
BOOL CZynFrameSupport::OnStyleChanging(int type, STYLESTRUCT* styles)
{
    if (type != GWL_STYLE || KeepsSystemBorders() || HasWindowsMenu() || IsMdiChild(m_pFrame) || m_bInThemeChange)
        return FALSE;
    auto follow = [styles](DWORD style, BOOL& had) {
        // Two things are needed: the style changes now, and the flag did not know it yet. If
        // WS_BORDER goes from set to clear while the flag is TRUE, the flag becomes FALSE and the
        // result is TRUE.
        BOOL was = (styles->styleOld & style) == style, is = (styles->styleNew & style) == style;
        return was != is && std::exchange(had, is) != is;
    };
    // Both calls are made before the results are joined; a direct || would skip the border
    // whenever the caption had changed.
    BOOL caption = follow(WS_CAPTION, m_bHadCaption), border = follow(WS_BORDER, m_bHadBorder);
    return caption || border;
}

BOOL CZynFrameSupport::OnStyleChanged(int type, const STYLESTRUCT* styles)
{
    constexpr DWORD buttons = WS_SYSMENU | WS_MINIMIZEBOX | WS_MAXIMIZEBOX;
    if (type != GWL_STYLE || !((styles->styleOld ^ styles->styleNew) & buttons) || !IsNcOwned())
        return FALSE;
    // Dropping is enough to get buttons for the new style, as UpdateCaption builds them when there
    // are none.
    m_Buttons.Drop();
    return TRUE;
}

void CZynFrameSupport::OnSysCommand(UINT id)
{
    // The system uses the low four bits of the command itself, so they are masked off: 0xF022
    // still counts as SC_MINIMIZE, 0xF020.
    if ((id & 0xFFF0) == SC_MINIMIZE && m_pShadow)
        m_pShadow->ShowSideWindows(FALSE);
}

// Ends in one of three ways: shadow windows of the library's own, the system's drop shadow
// switched on or off, or, with own shadows enabled for a frame that does not qualify, none.
void CZynFrameSupport::UpdateFrameShadow()
{
    DWORD style = m_pFrame->GetStyle();
    BOOL framed = !m_bCaptionHidden || (style & (WS_BORDER | WS_THICKFRAME));
    BOOL skinned = !m_bRoundedCorners && !m_bNoFrameDrawing && !HasWindowsMenu() && !IsMdiChild(m_pFrame) && framed &&
                   Theme().IsFrameSkinned();
    BOOL own = SystemInfo().m_bFrameShadows;
    if (skinned && own) {
        m_pShadow = std::make_unique<CZynFrameShadow>(m_pFrame, (style & WS_THICKFRAME) != 0);
        m_pShadow->Create();
        const BOOL active = ::GetActiveWindow() == m_pFrame->m_hWnd || (m_pFrame->m_nFlags & WF_STAYACTIVE) != 0;
        // The shadow starts in the state the frame is in, since no activation message need follow.
        m_pShadow->Show(active && m_pFrame->IsWindowEnabled() && Theme().IsWindowActiveCached(m_pFrame));
        m_pShadow->Reposition();
        return;
    }
    if (!own)
        CZynCommonTools::SetDropShadow(m_pFrame, skinned);
    m_pShadow.reset();
}

// Swaps the WS_BORDER style against the theme's border and back, always by what m_bHadBorder says,
// so a frame made without a border never gains one. Window styles are left alone when the system
// keeps its borders.
void CZynFrameSupport::ApplyFrameStyle()
{
    CRect window;
    m_pFrame->GetWindowRect(window);
    if (KeepsSystemBorders()) {
        ApplyWindowRegion(window.Size());
        return;
    }
    BOOL owned = IsNcOwned();
    DWORD border = m_bHadBorder && !IsMdiChild(m_pFrame) ? WS_BORDER : 0;
    // ModifyStyle returns FALSE if the style was already as wanted, and always when border is 0;
    // the costly steps below are then left out.
    BOOL changed = owned ? m_pFrame->ModifyStyle(border, 0) : m_pFrame->ModifyStyle(0, border);
    if (changed)
        ChangeFrame(m_pFrame);
    ApplyWindowRegion(window.Size());
    if (!changed)
        return;
    if (m_pFrame->IsZoomed() && !IsMdiChild(m_pFrame)) {
        m_pFrame->ShowWindow(SW_RESTORE); // the system takes the new borders into account only on the way up
        m_pFrame->ShowWindow(SW_SHOWMAXIMIZED);
    }
}

// Brings the frame in line with a new theme, and also with changes to what is drawn. Shadow and
// styles come first and the buttons after them, because the caption rectangle depends on borders
// and styles.
void CZynFrameSupport::OnChangeVisualManager()
{
    if (!m_pFrame->GetSafeHwnd())
        return;
    HWND frame = m_pFrame->m_hWnd;
    CZynSystemInfo& info = SystemInfo();
    {
        // Tells OnStyleChanging that the style changes in this block are the theme's and not the
        // program's.
        CZynValueScope<BOOL> changing(m_bInThemeChange, TRUE);
        info.SetNcRenderingPolicy(frame, !IsNcOwned() || Theme().IsDwmCompositionUsed());
        m_bRoundedCorners = info.SetWindowCornerType(frame, info.m_nFrameCornerType);
        if (m_bRoundedCorners && m_pFrame->IsZoomed())
            info.SetWindowCornerType(frame, 1);
        Theme().ApplyDwmFrameColors(m_pFrame);
        UpdateFrameShadow();
        ApplyFrameStyle();
    }
    // The steps above send messages and may restore and maximize the frame, so its handle, kept in
    // a local, is checked before going on.
    if (!::IsWindow(frame))
        return;
    if (m_nBarIconsId)
        SetDockingBarsIcons(m_nBarIconsId, m_sizeBarIcon, m_clrBarIconsTransparent, m_bScaleBarIcons, m_bAdaptBarIcons);
    m_Buttons.Drop();
    UpdateCaption();
    if (const HWND backstage = AfxGetSafeHwnd(m_pBackstageView))
        CWnd::SendMessageToDescendants(backstage, ZYLM_CHANGEVISUALMANAGER, 0, 0, TRUE, TRUE);
}

void CZynFrameSupport::EnableFrameDrawing(BOOL enable)
{
    m_bNoFrameDrawing = !enable;
    OnChangeVisualManager();
}

void CZynFrameSupport::HideCaptionAndBorder(BOOL restore)
{
    constexpr DWORD styles = WS_CAPTION | WS_THICKFRAME | WS_BORDER;
    // With hidden and restore both FALSE this hides, and with both TRUE it restores. Any other
    // pair is a repeat: hiding twice would save styles already stripped and lose the real ones.
    if (m_bCaptionHidden != restore || !m_pFrame->GetSafeHwnd())
        return;
    m_bCaptionHidden = !restore;
    if (restore) {
        m_pFrame->ModifyStyleEx(0, m_nSavedExStyles);
        m_pFrame->ModifyStyle(0, m_nSavedStyles, SWP_FRAMECHANGED);
    } else {
        // Only bits that are set now are saved, so restoring adds nothing the frame did not have.
        m_nSavedStyles = m_pFrame->GetStyle() & styles;
        m_nSavedExStyles = m_pFrame->GetExStyle() & WS_EX_CLIENTEDGE;
        m_pFrame->ModifyStyleEx(m_nSavedExStyles, 0);
        m_pFrame->ModifyStyle(m_nSavedStyles, 0, SWP_FRAMECHANGED);
    }
    // Shadow, region and caption depend on the styles just changed.
    OnChangeVisualManager();
}
