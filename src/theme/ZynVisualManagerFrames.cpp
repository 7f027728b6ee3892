// Frames with a ribbon in their caption, the active state of skinned windows, and the ground of dialogs.

#include "core/FramePlaces.h"
#include "frames/ZynFrameSupport.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManager.h"

using namespace theme;

// Goes through the frame's support object for its ribbon caption. Null means no support object or
// no ribbon, and the methods below then neither shape nor paint the frame.
CZynRibbonBar* CZynVisualManager::GetFrameNcHelper(CWnd* window)
{
    const CZynFrameSupport* support = CZynFrameSupport::Of(window);
    return support ? support->GetRibbonCaption() : nullptr;
}

// Rounds the two upper corners and leaves the lower ones square. FALSE means that no region was
// touched. A maximized frame gets a null region, which takes off the rounding of its normal state.
BOOL CZynVisualManager::GetFrameWindowRegion(CWnd* frame, int width, int height)
{
    if (IsDwmCompositionUsed() || !frame || !GetFrameNcHelper(frame))
        return FALSE;
    if (frame->IsZoomed()) {
        frame->SetWindowRgn(nullptr, TRUE);
        return TRUE;
    }
    CRgn region, part;
    region.CreateRectRgn(0, 0, width, height);
    // Attach wants an empty CRgn, so each shape is deleted once it is combined.
    auto combine = [&](HRGN shape, int mode) {
        part.Attach(shape);
        region.CombineRgn(&region, &part, mode);
        part.DeleteObject();
    };
    // Each corner loses a 5 by 5 square, then an ellipse puts back what lies inside the curve. At
    // width 200 the right square spans 195 to 200 and its ellipse 190 to 201.
    combine(::CreateRectRgn(0, 0, 5, 5), RGN_DIFF);
    combine(::CreateEllipticRgn(0, 0, 11, 11), RGN_OR);
    combine(::CreateRectRgn(width - 5, 0, width, 5), RGN_DIFF);
    combine(::CreateEllipticRgn(width - 10, 0, width + 1, 11), RGN_OR);
    // The system owns the region after SetWindowRgn, so Detach keeps the CRgn destructor from
    // deleting it.
    frame->SetWindowRgn(HRGN(region.Detach()), TRUE);
    return TRUE;
}

// The test for a skinned window comes first because it also rejects null. A disabled window is
// stored as inactive whatever the caller asks.
BOOL CZynVisualManager::SetFrameActiveState(CWnd* window, BOOL active)
{
    return IsWindowSkinned(window) && SetWindowActiveState(window, active && window->IsWindowEnabled()) != 0;
}

BOOL CZynVisualManager::DrawFrameNcArea(CWnd* window, CRect update)
{
    if (!GetFrameNcHelper(window))
        return FALSE;
    CWindowDC dc(window);
    CRect frame;
    window->GetWindowRect(frame);
    dc.ExcludeClipRect(ClientInFrame(*window));
    CZynSystemInfo& info = SystemInfo();
    // An empty update rectangle means the whole border. With m_bHighContrastLight set, update is
    // not used to narrow the painting.
    if (!update.IsRectEmpty() && !info.m_bHighContrastLight)
        dc.IntersectClipRect(update);
    frame.OffsetRect(-frame.TopLeft());
    // Of one piece with the ribbon's caption.
    COLORREF back = GetRibbonQatBackColor();
    Fill(&dc, frame, back == NoColor ? info.m_clrBarFace : back);
    if (!window->IsZoomed())
        Frame(&dc, frame, IsWindowActiveCached(window) ? info.m_clrBarDkShadow : info.m_clrBarShadow);
    return TRUE;
}

// Records the state without a repaint, unlike SetWindowActiveState. WF_STAYACTIVE keeps a window
// active, but not while it is disabled.
BOOL CZynVisualManager::UpdateFrameCaptionState(CWnd* window, BOOL active)
{
    if (!IsWindowSkinned(window)) {
        RemoveWindowCache(window); // the next theme shall not take it for new
        return FALSE;
    }
    m_windowStates[window->GetSafeHwnd()] =
        window->IsWindowEnabled() && ((window->m_nFlags & WF_STAYACTIVE) != 0 || active);
    return TRUE;
}

// Changes an existing entry only. A new one would stop IsWindowActiveCached from working out the
// state of an unknown window.
void CZynVisualManager::ResetFrameCache(CWnd* window)
{
    auto state = m_windowStates.find(window->GetSafeHwnd());
    if (state != m_windowStates.end())
        state->second = FALSE;
}

void CZynVisualManager::RemoveWindowCache(CWnd* window)
{
    m_windowStates.erase(window->GetSafeHwnd());
}

// For active, -1 asks for the cached state; other values are taken as given.
void CZynVisualManager::ApplyDwmFrameColors(CWnd* window, int active)
{
    bool isActive = window->IsWindowEnabled() && (active == -1 ? IsWindowActiveCached(window) : active);
    SystemInfo().SetWindowBorderColor(window->GetSafeHwnd(), GetFrameAccentBorderColor(isActive));
}

// Before Windows 10 a ribbon frame drawn with composition does not count as skinned; from Windows
// 10 on it does.
BOOL CZynVisualManager::IsWindowSkinned(CWnd* window)
{
    const CZynSystemInfo& info = SystemInfo();
    return window && window->GetSafeHwnd() && GetFrameNcHelper(window) &&
           !(info.IsDwmCompositionEnabled() && IsDwmCompositionUsed() && !info.m_bIsWindows10OrLater);
}

LRESULT CZynVisualManager::SetWindowActiveState(CWnd* window, BOOL active)
{
    HWND handle = window->GetSafeHwnd();
    // A new entry starts with the opposite of active, so the first call for a window counts as a
    // change.
    BOOL& state = m_windowStates.try_emplace(handle, !active).first->second;
    const BOOL changed = std::exchange(state, active) != active;
    // Sent after the state is stored, since DrawFrameNcArea reads it while painting.
    const LRESULT result = ::IsWindowVisible(handle) ? ::SendMessageW(handle, WM_NCPAINT, 0, 0) : 0;
    // The frames of its documents go with it.
    if (auto* frame = changed ? DYNAMIC_DOWNCAST(CMDIFrameWnd, CWnd::FromHandlePermanent(handle)) : nullptr)
        RedrawMdiChildFrames(frame->m_hWndMDIClient);
    return result;
}

// A stored state wins. One worked out here is not stored, so the next call asks again.
BOOL CZynVisualManager::IsWindowActiveCached(CWnd* window)
{
    if (!window || !window->GetSafeHwnd())
        return FALSE;
    if (auto state = m_windowStates.find(window->GetSafeHwnd()); state != m_windowStates.end())
        return state->second;
    // Nobody has told this theme yet. Document windows go with their frame; a window under a dialog waits.
    if (window->GetExStyle() & WS_EX_MDICHILD)
        return HWND(::SendMessageW(::GetParent(window->m_hWnd), WM_MDIGETACTIVE, 0, 0)) == window->m_hWnd &&
               IsWindowActiveCached(window->GetParentFrame());
    // GetActiveWindow knows only this thread's windows. If it gives null, no other window stands
    // in the way and being enabled is enough.
    const HWND active = ::GetActiveWindow();
    const bool isOtherActive = active && active != window->m_hWnd && !(window->m_nFlags & WF_STAYACTIVE);
    return window->IsWindowEnabled() && !isOtherActive;
}

// Takes the narrowest gap between window and client area, less one and at most 3: gaps of 8, 31, 8
// and 8 give 3, a narrowest gap of 2 gives 1.
int CZynVisualManager::GetNcBorderWidth(CWnd* window)
{
    if (!window || !window->GetSafeHwnd())
        return 0;
    CRect outer, client;
    window->GetWindowRect(outer);
    window->GetClientRect(client);
    window->ClientToScreen(client);
    int width = std::min(
        {client.left - outer.left, client.top - outer.top, outer.right - client.right, outer.bottom - client.bottom});
    return std::min(width - 1, 3);
}

// Dialogs

BOOL CZynVisualManager::FillDialogBackground(CDC* dc, CWnd* dialog, CRect rect)
{
    ::FillRect(dc->GetSafeHdc(), rect, GetDialogBackBrush(dialog));
    return TRUE;
}

// The brush stays the property of the system info, so callers must not delete it.
HBRUSH CZynVisualManager::GetDialogBackBrush(CWnd*)
{
    return HBRUSH(SystemInfo().m_brBtnFace.GetSafeHandle());
}

COLORREF CZynVisualManager::GetDialogTextColor(CWnd*)
{
    return SystemInfo().m_clrBtnText;
}

int CZynVisualManager::DrawDialogSizeBox(CDC* dc, CWnd*, CRect rect)
{
    int mode = dc->SetBkMode(TRANSPARENT);
    DrawStatusBarSizeBox(dc, nullptr, rect);
    // Puts the caller's mode back; the mode that was in force until then is the return value.
    return dc->SetBkMode(mode);
}

void CZynVisualManager::FillPropertySheetBackground(CDC* dc, CWnd*, CRect rect)
{
    CZynSystemInfo& info = SystemInfo();
    dc->FillRect(rect, info.m_bHighContrast || info.m_bHighContrastLight ? &info.m_brWindow : &info.m_brBarFace);
}

void CZynVisualManager::DrawDialogButtonArea(CDC* dc, CWnd* dialog, CRect rect)
{
    // If the brush method leaves this untouched, no line is drawn along the top.
    COLORREF line = NoColor;
    ::FillRect(dc->GetSafeHdc(), rect, GetDialogButtonAreaBrush(dialog, line));
    if (line != NoColor)
        Fill(dc, CRect(rect.left, rect.top, rect.right, rect.top + 1), line);
}

HBRUSH CZynVisualManager::GetDialogButtonAreaBrush(CWnd*, COLORREF& line)
{
    line = SystemInfo().m_clrBarDkShadow;
    return HBRUSH(m_brBarShadow.GetSafeHandle());
}

// Prefers the theme's text colour and falls back to the system highlight while color is still
// NoColor.
COLORREF CZynVisualManager::GetMainInstructionColor(CWnd*)
{
    COLORREF color = NoColor;
    if (m_hThemeTextStyle && m_pfGetThemeColor)
        m_pfGetThemeColor(m_hThemeTextStyle, 1, 1, 3803, &color);
    return color == NoColor ? ::GetSysColor(COLOR_HIGHLIGHT) : color;
}

void CZynVisualManager::DrawDialogDecoration(CDC* dc, CWnd*, CRect rect)
{
    CZynSystemInfo& info = SystemInfo();
    if (info.IsHighContrastMode())
        return;
    dc->FillRect(rect, &info.m_brBtnFace);
    Fill(dc, CRect(rect.left, rect.top, rect.right, rect.top + 1), info.m_clrBtnShadow);
}

// Both colours derive from the dialog's background: a dark one is lightened by 0.3 and 0.05, a
// light one darkened by 0.05 and 0.1. The result tells whether it was dark.
BOOL CZynVisualManager::GetDialogDecorationColors(CWnd* dialog, COLORREF& first, COLORREF& second)
{
    COLORREF back = BrushColor(GetDialogBackBrush(dialog));
    bool dark = CZynGdiPainter::IsDarkColor(back);
    first = dark ? CZynGdiPainter::LighterColor(back, 0.3) : CZynGdiPainter::DarkerColor(back, 0.05);
    second = dark ? CZynGdiPainter::LighterColor(back, 0.05) : CZynGdiPainter::DarkerColor(back, 0.1);
    return dark;
}

BOOL CZynVisualManager::IsDialogThemed(CWnd*)
{
    const CZynSystemInfo& info = SystemInfo();
    return !info.m_bHighContrast && !info.m_bHighContrastLight && !IsDarkTheme();
}

CFont* CZynVisualManager::GetDialogFont()
{
    return CZynCommonTools::GetRegularFont(&CWnd::wndTop);
}

COLORREF CZynVisualManager::GetDialogIconColor()
{
    return SystemInfo().m_clrWindowText;
}
