// Caption and borders of a frame: what the theme draws in place of the system, and the shadow round it.

#include <utility>

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynTitleBarAccessibleObject.h"
#include "core/ZynTooltipFactory.h"
#include "core/ZynValueScope.h"
#include "frames/ZynFrameShadow.h"
#include "frames/ZynFrameSupport.h"
#include "frames/ZynLibraryFrame.h"
#include "menus/ZynPopupMenu.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr UINT FrameOnly = RDW_FRAME | RDW_UPDATENOW | RDW_NOCHILDREN | RDW_INVALIDATE;
constexpr UINT InPlace = SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE;
constexpr int TaskbarStrip = 2; // left free, so that the mouse can call a hidden taskbar

CZynVisualManager& Theme()
{
    return *CZynVisualManager::GetInstance();
}

BOOL IsMdiChild(const CWnd* frame)
{
    return (frame->GetStyle() & WS_CHILD) != 0;
}

CPoint FromScreen(const CWnd* frame, CPoint point) // to the corner of its window
{
    CRect window;
    frame->GetWindowRect(window);
    return CPoint(point.x - window.left, point.y - window.top);
}

void ChangeFrame(CWnd* frame)
{
    frame->SetWindowPos(nullptr, 0, 0, 0, 0, InPlace | SWP_FRAMECHANGED);
}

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
    return m_pFrame->GetSafeHwnd() && !IsMdiChild(m_pFrame) && ::GetMenu(m_pFrame->m_hWnd) != nullptr;
}

BOOL CZynFrameSupport::IsNcOwned() const
{
    return !m_bNoFrameDrawing && Theme().DrawsFrameNcArea() && !HasWindowsMenu();
}

BOOL CZynFrameSupport::KeepsSystemBorders() const
{
    CZynLibraryFrame* host = GetHost();
    return host ? host->KeepsSystemBorders() : SystemInfo().m_bKeepSystemBorders;
}

void CZynFrameSupport::RememberStyles()
{
    DWORD style = m_pFrame->GetStyle();
    m_bHadBorder = (style & WS_BORDER) != 0;
    m_bHadCaption = (style & WS_CAPTION) == WS_CAPTION;
    m_bWasMaximized = m_pFrame->IsZoomed();
}

CSize CZynFrameSupport::GetBorderSize() const
{
    BOOL keeps = KeepsSystemBorders();
    if (m_pFrame->IsIconic() || (m_pFrame->IsZoomed() && !keeps))
        return CSize(0, 0);
    if (Theme().IsOwnerDrawnFrame() && !Theme().IsDwmCompositionUsed() && !IsMdiChild(m_pFrame) &&
        !(m_pFrame->IsZoomed() && keeps))
        return Theme().GetFrameBorderSize();
    return CZynCommonTools::GetFrameBorderSize(m_pFrame);
}

CRect CZynFrameSupport::GetCaptionRect() const
{
    BOOL hasCaption = (m_pFrame->GetStyle() & WS_CAPTION) == WS_CAPTION;
    if (!hasCaption && (KeepsSystemBorders() || !m_bHadCaption))
        return CRect(0, 0, 0, 0);
    CRect window;
    m_pFrame->GetWindowRect(window);
    window.OffsetRect(-window.TopLeft());

    CSize border = GetBorderSize();
    BOOL small = (m_pFrame->GetExStyle() & WS_EX_TOOLWINDOW) != 0;
    int height = CZynCommonTools::GetSystemMetricsForWindow(m_pFrame, small ? SM_CYSMCAPTION : SM_CYCAPTION);
    CRect caption(window.left + border.cx, window.top + border.cy, window.right - border.cx,
                  window.top + border.cy + height);
    if (m_pFrame->IsIconic()) {
        int inset = CZynCommonTools::GetSystemMetricsForWindow(m_pFrame, SM_CXDLGFRAME);
        caption.DeflateRect(inset, 0);
        caption.OffsetRect(0, std::max(0, (window.Height() - height) / 2) - caption.top);
    }
    return caption;
}

// --- Caption buttons

void CZynFrameSupport::DropCaptionButtons()
{
    m_pHotButton = m_pPushedButton = nullptr;
    m_lstButtons.RemoveAll();
    m_arSystemButtons.clear();
}

void CZynFrameSupport::BuildCaptionButtons()
{
    DWORD style = m_pFrame->GetStyle();
    auto add = [this](UINT hit) {
        m_arSystemButtons.push_back(std::make_unique<CZynFrameCaptionButton>(hit, m_pFrame));
        m_lstButtons.AddTail(m_arSystemButtons.back().get());
    };
    if ((style & WS_SYSMENU) && m_pFrame->GetSystemMenu(FALSE)) {
        add(CZynCaptionButton::HitClose);
        if (style & WS_MAXIMIZEBOX)
            add(CZynCaptionButton::HitMaximize);
        if (style & WS_MINIMIZEBOX)
            add(CZynCaptionButton::HitMinimize);
    }
    for (const CustomButton& own : m_arCustomButtons)
        m_lstButtons.AddTail(own.pButton.get());
}

BOOL CZynFrameSupport::AddCustomCaptionButton(UINT nCommand, HICON hIcon, UINT nStringId, BOOL bOwnsIcon)
{
    constexpr size_t limit = 5; // hit codes are free from HitCustom on
    if (m_arCustomButtons.size() == limit)
        return FALSE;
    auto button = std::make_unique<CZynCustomCaptionButton>(int(m_arCustomButtons.size()), m_pFrame,
                                                            nStringId ? nStringId : nCommand, hIcon, bOwnsIcon);
    button->m_nHit = CZynCaptionButton::HitCustom + UINT(m_arCustomButtons.size());
    m_arCustomButtons.push_back({std::move(button), nCommand});
    DropCaptionButtons();
    UpdateCaption();
    return TRUE;
}

void CZynFrameSupport::LayOutCaptionButtons(const CRect& caption)
{
    CZynVisualManager& theme = Theme();
    CSize size = theme.GetCaptionButtonSize();
    if (size == CSize(0, 0))
        size = CZynCommonTools::GetCaptionButtonSize(m_pFrame, SC_CLOSE);
    size.cy = std::min(size.cy, LONG(caption.Height() - 2));
    if (m_pFrame->IsIconic() && IsMdiChild(m_pFrame))
        size.cx = std::min(size.cx, size.cy);
    CSize correction = theme.GetFrameBorderCorrection();

    int right = caption.right + correction.cx;
    int top = caption.top + correction.cy;
    if (!m_pFrame->IsZoomed())
        top = std::max(caption.top, caption.top + (caption.Height() - size.cy) / 2) + correction.cy;
    for (POSITION position = m_lstButtons.GetHeadPosition(); position;) {
        auto* button = static_cast<CZynFrameCaptionButton*>(m_lstButtons.GetNext(position));
        button->m_rect = CRect(right - size.cx, top, right, top + size.cy);
        button->m_point = button->m_rect.TopLeft();
        right -= size.cx;
    }
}

void CZynFrameSupport::UpdateCaption()
{
    CZynTooltipFactory::DeleteToolTip(m_pCaptionToolTip);
    if (!m_pFrame->GetSafeHwnd() || !IsNcOwned())
        return;
    if (m_lstButtons.IsEmpty())
        BuildCaptionButtons();
    m_rectCaption = GetCaptionRect();
    if (!m_rectCaption.IsRectEmpty()) {
        CWindowDC dc(m_pFrame);
        if (!Theme().DrawCaptionSysButtons(m_pFrame, &dc, m_rectCaption)) {
            LayOutCaptionButtons(m_rectCaption);
            CreateCaptionToolTip();
        }
    }
    CMenu* menu = m_pFrame->GetSystemMenu(FALSE);
    UINT state = menu ? menu->GetMenuState(SC_CLOSE, MF_BYCOMMAND) : UINT(-1);
    for (auto& button : m_arSystemButtons) {
        if (button->m_nHit == CZynCaptionButton::HitClose)
            button->m_bEnabled = state != UINT(-1) && !(state & (MF_GRAYED | MF_DISABLED));
    }
    HWND frame = m_pFrame->m_hWnd;
    ::SendMessageW(frame, ZYLM_ONAFTERUPDATECAPTION, 0, 0);
    ::RedrawWindow(frame, nullptr, nullptr, FrameOnly);
}

void CZynFrameSupport::CreateCaptionToolTip()
{
    if (!m_bCaptionToolTips || !m_pFrame->IsWindowVisible() || IsMdiChild(m_pFrame) ||
        !CZynTooltipFactory::CreateToolTip(m_pCaptionToolTip, m_pFrame, CZynTooltipFactory::CaptionBars))
        return;
    CRect window;
    m_pFrame->GetWindowRect(window);
    m_pFrame->ScreenToClient(window);
    UINT_PTR id = 0;
    for (POSITION position = m_lstButtons.GetHeadPosition(); position;) {
        auto* button = static_cast<CZynFrameCaptionButton*>(m_lstButtons.GetNext(position));
        CString text;
        id++;
        if (button->GetAccessibleName(text) && !text.IsEmpty())
            m_pCaptionToolTip->AddTool(m_pFrame, text, button->m_rect + window.TopLeft(), id);
    }
}

void CZynFrameSupport::RelayCaptionToolTip(MSG* pMsg)
{
    if (!m_pCaptionToolTip || !m_pCaptionToolTip->GetSafeHwnd())
        return;
    switch (pMsg->message) {
    case WM_NCMOUSEMOVE:
    case WM_NCLBUTTONDOWN:
    case WM_NCLBUTTONUP:
    case WM_NCRBUTTONDOWN:
    case WM_NCRBUTTONUP:
    case WM_NCMBUTTONDOWN:
    case WM_NCMBUTTONUP:
    case WM_KEYDOWN:
    case WM_SYSKEYDOWN:
    case WM_MOUSEMOVE:
        if (Theme().IsWindowActiveCached(m_pFrame))
            m_pCaptionToolTip->RelayEvent(pMsg);
    }
}

CZynFrameCaptionButton* CZynFrameSupport::ButtonFromPoint(CPoint ptScreen) const
{
    CPoint point = FromScreen(m_pFrame, ptScreen);
    for (POSITION position = m_lstButtons.GetHeadPosition(); position;) {
        auto* button = static_cast<CZynFrameCaptionButton*>(m_lstButtons.GetNext(position));
        if (button->GetRect().PtInRect(point))
            return button;
    }
    return nullptr;
}

void CZynFrameSupport::RedrawCaptionButton(const CZynFrameCaptionButton* pButton)
{
    if (!pButton || !m_pFrame->GetSafeHwnd())
        return;
    m_rectRedraw = pButton->m_rect;
    m_pFrame->SendMessage(WM_NCPAINT);
    m_rectRedraw.SetRectEmpty();
    m_pFrame->UpdateWindow();
}

void CZynFrameSupport::SetButton(CZynFrameCaptionButton*& pSlot, CZynFrameCaptionButton* pButton,
                                 BOOL CZynCaptionButton::*flag)
{
    if (pSlot == pButton)
        return;
    CZynFrameCaptionButton* old = std::exchange(pSlot, pButton);
    if (old)
        old->*flag = FALSE;
    if (pButton)
        pButton->*flag = TRUE;
    RedrawCaptionButton(old);
    RedrawCaptionButton(pButton);
}

void CZynFrameSupport::TrackCaptionButtons(CPoint ptScreen)
{
    if (CZynPopupMenu::GetActiveMenu())
        return;
    CZynFrameCaptionButton* button = ButtonFromPoint(ptScreen);
    if (button && (!button->m_bEnabled || (IsMdiChild(m_pFrame) && ::WindowFromPoint(ptScreen) != m_pFrame->m_hWnd)))
        button = nullptr;
    SetButton(m_pHotButton, button, &CZynCaptionButton::m_bHighlighted);
    if (m_pHotButton && !m_pPushedButton && !m_bTracking) {
        TRACKMOUSEEVENT track{sizeof(TRACKMOUSEEVENT), TME_LEAVE | TME_NONCLIENT, m_pFrame->m_hWnd, HOVER_DEFAULT};
        m_bTracking = SystemInfo().TrackMouseEvent(&track);
    }
}

BOOL CZynFrameSupport::OnNcMouseMove(UINT nHitTest, CPoint ptScreen)
{
    if (!IsNcOwned())
        return FALSE;
    TrackCaptionButtons(ptScreen);
    return nHitTest == HTCAPTION && m_pFrame->IsZoomed();
}

BOOL CZynFrameSupport::OnNcButton(CPoint ptScreen, BOOL bUp)
{
    if (!IsNcOwned())
        return FALSE;
    if (!bUp) {
        TrackCaptionButtons(ptScreen); // a press may come without a move before it
        SetButton(m_pPushedButton, m_pHotButton, &CZynCaptionButton::m_bPushed);
        return m_pPushedButton != nullptr;
    }
    if (!m_pPushedButton)
        return FALSE;
    OnNcLButtonUp(ptScreen);
    return TRUE;
}

void CZynFrameSupport::OnNcLButtonUp(CPoint ptScreen)
{
    TrackCaptionButtons(ptScreen);
    CZynFrameCaptionButton* pushed = m_pPushedButton;
    BOOL fired = pushed && pushed == m_pHotButton;
    UINT hit = pushed ? pushed->m_nHit : UINT(HTNOWHERE);
    SetButton(m_pPushedButton, nullptr, &CZynCaptionButton::m_bPushed);
    SetButton(m_pHotButton, nullptr, &CZynCaptionButton::m_bHighlighted);
    if (!fired)
        return;
    switch (hit) {
    case CZynCaptionButton::HitMaximize:
        m_pFrame->PostMessage(WM_SYSCOMMAND, m_pFrame->IsZoomed() ? SC_RESTORE : SC_MAXIMIZE);
        break;
    case CZynCaptionButton::HitMinimize:
        m_pFrame->PostMessage(WM_SYSCOMMAND, m_pFrame->IsIconic() ? SC_RESTORE : SC_MINIMIZE);
        break;
    case CZynCaptionButton::HitClose: {
        HWND frame = m_pFrame->m_hWnd;
        m_pFrame->SendMessageToDescendants(ZYLM_PRECLOSEFRAME, 0, 0, TRUE, FALSE);
        ::PostMessageW(frame, WM_SYSCOMMAND, SC_CLOSE, 0);
        break;
    }
    default:
        if (hit >= CZynCaptionButton::HitCustom && hit - CZynCaptionButton::HitCustom < m_arCustomButtons.size())
            m_pFrame->SendMessage(WM_COMMAND, m_arCustomButtons[hit - CZynCaptionButton::HitCustom].nCommand);
    }
}

void CZynFrameSupport::OnNcMouseLeave()
{
    m_bTracking = FALSE;
    SetButton(m_pPushedButton, nullptr, &CZynCaptionButton::m_bPushed);
    SetButton(m_pHotButton, nullptr, &CZynCaptionButton::m_bHighlighted);
}

// --- Places in the non-client area

UINT CZynFrameSupport::OnNcHitTest(CPoint ptScreen)
{
    if (!IsNcOwned())
        return 0;
    if (CZynFrameCaptionButton* button = ButtonFromPoint(ptScreen)) {
        BOOL asSystem = button->m_nHit == CZynCaptionButton::HitMaximize && SystemInfo().m_bIsWindows11OrLater &&
                        !IsMdiChild(m_pFrame) && !CZynPopupMenu::GetActiveMenu();
        return asSystem ? UINT(HTMAXBUTTON) : button->m_nHit;
    }
    CRect caption = GetCaptionRect();
    CPoint point = FromScreen(m_pFrame, ptScreen);
    if (!caption.PtInRect(point))
        return 0;
    if (!(m_pFrame->GetStyle() & WS_SYSMENU))
        return HTCAPTION;
    int icon = CZynCommonTools::GetSystemMetricsForWindow(m_pFrame, SM_CXSMICON) + 2;
    if (m_pFrame->IsZoomed())
        icon += CZynCommonTools::GetFrameBorderSize(m_pFrame).cx;
    return point.x <= caption.left + icon ? HTSYSMENU : HTCAPTION;
}

BOOL CZynFrameSupport::OnNcCalcSize(BOOL, NCCALCSIZE_PARAMS* pParams)
{
    BOOL owned = IsNcOwned();
    if (KeepsSystemBorders())
        return FALSE; // the frame has run the system's calculation, which leaves room for caption and borders
    CRect rect = pParams->rgrc[0];
    CRect before = rect;
    if (owned && m_bHadCaption)
        rect.top += CZynCommonTools::GetSystemMetricsForWindow(m_pFrame, SM_CYCAPTION);
    if (owned && m_bHadBorder && !m_pFrame->IsZoomed() && Theme().IsOwnerDrawnFrame() &&
        !Theme().IsDwmCompositionUsed()) {
        CSize border = Theme().GetFrameBorderSize();
        rect.DeflateRect(border.cx, border.cy);
    }
    if (rect == before)
        return FALSE;
    pParams->rgrc[0] = rect;
    return TRUE;
}

CRect CZynFrameSupport::GetMaximizedWorkArea() const
{
    CRect monitor = CZynCommonTools::GetMonitorRectFromWindow(m_pFrame, FALSE);
    CRect area = CZynCommonTools::GetMonitorRectFromWindow(m_pFrame, TRUE);
    area.OffsetRect(-monitor.TopLeft());
    KeepTaskbarReachable(area);
    return area;
}

void CZynFrameSupport::OnGetMinMaxInfo(MINMAXINFO* pInfo)
{
    if (KeepsSystemBorders() || IsMdiChild(m_pFrame) || !IsNcOwned())
        return;
    m_rectWorkArea = GetMaximizedWorkArea();
    pInfo->ptMaxPosition = m_rectWorkArea.TopLeft();
    pInfo->ptMaxSize = CPoint(m_rectWorkArea.Width(), m_rectWorkArea.Height());
}

void CZynFrameSupport::AdjustMaxSize(WINDOWPOS* pPos)
{
    if (KeepsSystemBorders() || !m_pFrame->IsZoomed() || IsMdiChild(m_pFrame) || !IsNcOwned() ||
        (pPos->flags & SWP_NOSIZE))
        return;
    CRect area = GetMaximizedWorkArea();
    pPos->cx = std::min(pPos->cx, area.Width());
    pPos->cy = std::min(pPos->cy, area.Height());
}

// --- Painting and activation

BOOL CZynFrameSupport::OnNcPaint()
{
    return IsNcOwned() && Theme().DrawFrameNcArea(m_pFrame, m_rectRedraw);
}

void CZynFrameSupport::RedrawCaption()
{
    if (m_pFrame->GetSafeHwnd() && IsNcOwned())
        m_pFrame->SendMessage(WM_NCPAINT);
}

BOOL CZynFrameSupport::OnNcActivate(BOOL bActive)
{
    if (m_bNoFrameDrawing)
        return FALSE;
    if (!m_pFrame->IsWindowEnabled())
        bActive = FALSE;
    else if (m_pFrame->m_nFlags & WF_STAYACTIVE)
        bActive = TRUE;
    if (!m_pFrame->IsWindowVisible()) {
        if (!m_bLoadingFrame)
            Theme().ResetFrameCache(m_pFrame);
        return FALSE;
    }
    BOOL handled = Theme().UpdateFrameCaptionState(m_pFrame, bActive);
    if (IsNcOwned())
        m_pFrame->RedrawWindow(nullptr, nullptr, FrameOnly);
    UpdateShadowActive(bActive);
    return handled && !Theme().IsDwmCompositionUsed();
}

void CZynFrameSupport::OnActivateApp(BOOL bActive)
{
    if (m_bNoFrameDrawing)
        return;
    Theme().SetFrameActiveState(m_pFrame, bActive);
    if (m_pShadow)
        m_pShadow->Show(bActive && m_pFrame->IsWindowEnabled());
    Theme().ApplyDwmFrameColors(m_pFrame, bActive);
}

void CZynFrameSupport::UpdateShadowActive(BOOL bActive)
{
    BOOL active = bActive || (m_pFrame->m_nFlags & WF_STAYACTIVE) != 0;
    if (m_pShadow)
        m_pShadow->Show(active && m_pFrame->IsWindowEnabled());
    Theme().ApplyDwmFrameColors(m_pFrame, active);
}

LRESULT CZynFrameSupport::OnGetObject(WPARAM wParam, LPARAM lObjectId)
{
    if (LONG(lObjectId) != OBJID_TITLEBAR || !SystemInfo().m_bAccessibilitySupport || !IsNcOwned())
        return 0;
    if (!m_pAccessible)
        m_pAccessible = new CZynTitleBarAccessibleObject(m_pFrame, m_lstButtons, m_rectCaption);
    return CZynBaseAccessibleObject::Serve(m_pAccessible, wParam);
}

// --- Changes of place, style and theme

void CZynFrameSupport::ApplyWindowRegion(CSize size)
{
    CZynValueScope<BOOL> updating(m_bInRegionUpdate, TRUE);
    BOOL wanted = IsNcOwned() && !(KeepsSystemBorders() && m_pFrame->IsZoomed());
    BOOL has = wanted && Theme().GetFrameWindowRegion(m_pFrame, size.cx, size.cy);
    if (!has && m_bHasRegion)
        m_pFrame->SetWindowRgn(nullptr, TRUE);
    m_bHasRegion = has;
}

void CZynFrameSupport::OnFramePosChanged(const WINDOWPOS* pPos)
{
    if (m_bInRegionUpdate || m_bNoFrameDrawing || !m_pFrame->GetSafeHwnd())
        return;
    BOOL maximized = m_pFrame->IsZoomed();
    if (std::exchange(m_bWasMaximized, maximized) != maximized && m_bRoundedCorners)
        SystemInfo().SetWindowCornerType(m_pFrame->m_hWnd, maximized ? 1 : SystemInfo().m_nFrameCornerType);
    if ((pPos->flags & SWP_NOSIZE) && !(pPos->flags & SWP_FRAMECHANGED))
        return;
    if (IsNcOwned() || m_bHasRegion)
        ApplyWindowRegion(CSize(pPos->cx, pPos->cy));
}

BOOL CZynFrameSupport::OnStyleChanging(int nType, STYLESTRUCT* pStyles)
{
    if (nType != GWL_STYLE || KeepsSystemBorders() || HasWindowsMenu() || IsMdiChild(m_pFrame) || m_bInThemeChange)
        return FALSE;
    auto follow = [pStyles](DWORD style, BOOL& had) {
        BOOL was = (pStyles->styleOld & style) == style, is = (pStyles->styleNew & style) == style;
        return was != is && std::exchange(had, is) != is;
    };
    BOOL caption = follow(WS_CAPTION, m_bHadCaption), border = follow(WS_BORDER, m_bHadBorder);
    return caption || border;
}

BOOL CZynFrameSupport::OnStyleChanged(int nType, const STYLESTRUCT* pStyles)
{
    constexpr DWORD buttons = WS_SYSMENU | WS_MINIMIZEBOX | WS_MAXIMIZEBOX;
    if (nType != GWL_STYLE || !((pStyles->styleOld ^ pStyles->styleNew) & buttons) || !IsNcOwned())
        return FALSE;
    DropCaptionButtons();
    return TRUE;
}

void CZynFrameSupport::OnSysCommand(UINT nID)
{
    if ((nID & 0xFFF0) == SC_MINIMIZE && m_pShadow)
        m_pShadow->ShowSideWindows(FALSE);
}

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
        m_pShadow->Reposition();
        return;
    }
    if (!own)
        CZynCommonTools::SetDropShadow(m_pFrame, skinned);
    m_pShadow.reset();
}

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

void CZynFrameSupport::OnChangeVisualManager()
{
    if (!m_pFrame->GetSafeHwnd())
        return;
    HWND frame = m_pFrame->m_hWnd;
    CZynSystemInfo& info = SystemInfo();
    {
        CZynValueScope<BOOL> changing(m_bInThemeChange, TRUE);
        info.SetNcRenderingPolicy(frame, !IsNcOwned() || Theme().IsDwmCompositionUsed());
        m_bRoundedCorners = info.SetWindowCornerType(frame, info.m_nFrameCornerType);
        if (m_bRoundedCorners && m_pFrame->IsZoomed())
            info.SetWindowCornerType(frame, 1);
        Theme().ApplyDwmFrameColors(m_pFrame);
        UpdateFrameShadow();
        ApplyFrameStyle();
    }
    if (!::IsWindow(frame))
        return;
    if (m_nBarIconsId)
        SetDockingBarsIcons(m_nBarIconsId, m_sizeBarIcon, m_clrBarIconsTransparent, m_bScaleBarIcons, m_bAdaptBarIcons);
    DropCaptionButtons();
    UpdateCaption();
}

void CZynFrameSupport::HideCaptionAndBorder(BOOL bRestore)
{
    constexpr DWORD styles = WS_CAPTION | WS_THICKFRAME | WS_BORDER;
    if (m_bCaptionHidden != bRestore || !m_pFrame->GetSafeHwnd())
        return;
    m_bCaptionHidden = !bRestore;
    if (bRestore) {
        m_pFrame->ModifyStyle(0, m_nSavedStyles, SWP_FRAMECHANGED);
    } else {
        m_nSavedStyles = m_pFrame->GetStyle() & styles;
        m_pFrame->ModifyStyle(m_nSavedStyles, 0, SWP_FRAMECHANGED);
    }
    OnChangeVisualManager();
}
