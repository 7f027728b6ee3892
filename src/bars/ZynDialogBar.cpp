/*
 * Shows a dialog template inside a docking pane and scrolls it when the pane is too small.
 * Messages go to m_Support first, and what it does not answer goes on to the docking base class.
 * The scroll state consists of the content size, the range and the position: UpdateScrollBars
 * derives the range from the client area, and ScrollBy limits the position and moves the child
 * windows. A content size of zero means that the dialog does not scroll. When the resolution
 * changes, the content returns to its origin before the controls are scaled, and is measured again
 * afterwards.
 */
#include "bars/ZynDialogBar.h"

#include <vector>

#include "bars/ZynCaptionButton.h"
#include "bars/ZynReBar.h"
#include "core/WindowNesting.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGlyphImages.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynDialogBar, CZynDockingControlBar, VERSIONABLE_SCHEMA | 1)

BEGIN_MESSAGE_MAP(CZynDialogBar, CZynDockingControlBar)
ON_WM_CREATE()
ON_MESSAGE(WM_INITDIALOG, &CZynDialogBar::OnInitDialogMessage)
ON_WM_SIZE()
ON_WM_ERASEBKGND()
ON_WM_CTLCOLOR()
ON_WM_WINDOWPOSCHANGING()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONDBLCLK()
ON_MESSAGE(WM_DPICHANGED_BEFOREPARENT, &CZynDialogBar::OnDpiChangedBeforeParent)
END_MESSAGE_MAP()

namespace
{
constexpr CSize LineStep(5, 5);
}

BOOL CZynDialogBar::Create(LPCTSTR caption, CWnd* parentWnd, BOOL hasGripper, LPCTSTR docTemplate, DWORD style, UINT id,
                           DWORD tabbedStyle, DWORD options)
{
    // A resource number travels in the pointer itself and must not be read as text. A name is
    // copied into the member, because m_lpszTemplate is read again after creation has begun and
    // the caller's buffer may be gone by then.
    if (!IS_INTRESOURCE(docTemplate)) {
        m_strTemplate = docTemplate;
        docTemplate = m_strTemplate;
    }
    SetDialogTemplate(docTemplate);
    // The sizes are cleared before the window is made, so what OnInitDialogMessage measures is not
    // wiped out.
    m_sizeContent = m_sizeScroll = m_sizeScrollRange = CSize(0, 0); // those of the window before it
    if (!CZynDockingControlBar::Create(caption, parentWnd, CRect(0, 0, 0, 0), hasGripper, id, style, tabbedStyle,
                                       options))
        return FALSE;
    if (caption)
        SetWindowText(caption);
    // A template says nothing of the pane that it is shown in.
    constexpr DWORD own = WS_CLIPCHILDREN | WS_CLIPSIBLINGS | WS_VISIBLE | WS_DISABLED;
    // Styles are only added here. A style that the template has and the caller left out stays on.
    ModifyStyle(0, style & own);
    return TRUE;
}

int CZynDialogBar::OnCreate(LPCREATESTRUCT createStruct)
{
    return CZynDockingControlBar::OnCreate(createStruct) == -1 ? -1 : m_Support.OnCreate();
}

LRESULT CZynDialogBar::OnInitDialogMessage(WPARAM wParam, LPARAM lParam)
{
    if (!CZynDockingControlBar::OnInitDialogMessage(wParam, lParam))
        return FALSE;
    CRect client;
    GetClientRect(client);
    // These settings can be made before there is a window, so they are applied again now that the
    // controls exist.
    if (m_Support.IsThemedLook())
        m_Support.SetThemedLook(TRUE);
    if (m_Support.IsTranslated())
        m_Support.EnableTranslation();
    m_Support.FinishInit();
    if (m_bScrolling) {
        // The size and its resolution are kept as the dialog was made, so that ScaleContent can
        // return to them exactly. Without scrolling m_sizeContent stays zero, which turns off
        // UpdateScrollBars and OnGesturePan.
        m_sizeContent = m_sizeMade = client.Size();
        m_nMadeDpi = CZynCommonTools::GetDpiForWindow(this);
        m_Support.ConfigureGestures(TRUE);
    }
    m_Support.LoadDynamicLayout(m_lpszTemplate);
    return OnInitDialog();
}

void CZynDialogBar::SetThemedLook(BOOL on, const CList<int, int>* excludedIds)
{
    m_Support.SetThemedLook(on, FALSE, excludedIds);
}

// --- Messages that the support knows how to answer

LRESULT CZynDialogBar::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    // Any message may destroy the pane, so the handle is copied first and tested before members
    // are used again.
    const HWND hwnd = m_hWnd;
    const LRESULT result =
        m_Support.Handle(message, wParam, lParam, [this](UINT message, WPARAM wParam, LPARAM lParam) {
            return CZynDockingControlBar::WindowProc(message, wParam, lParam);
        });
    if (message == WM_DPICHANGED_AFTERPARENT && ::IsWindow(hwnd))
        ScaleContent(); // as the controls have by now
    // The support keeps these, but the pane has a caption and tips of its own.
    if ((message == ZYLM_CHANGEVISUALMANAGER || message == ZYLM_UPDATETOOLTIPS) && ::IsWindow(hwnd))
        return CZynDockingControlBar::WindowProc(message, wParam, lParam);
    return result;
}

BOOL CZynDialogBar::OnCommand(WPARAM wParam, LPARAM lParam)
{
    return m_Support.OnCommand(wParam, lParam) || CZynDockingControlBar::OnCommand(wParam, lParam);
}

BOOL CZynDialogBar::PreTranslateMessage(MSG* msg)
{
    if (msg->message == WM_SYSKEYDOWN && IsActive())
        m_Support.BroadcastUnderlineChange(TRUE, TRUE);
    // The focus before the key is compared with the one after it. Only a key that moved the focus
    // scrolls the dialog, so typing in a field does not pull back what the user has scrolled away.
    const HWND hwnd = m_hWnd, oldFocus = ::GetFocus();
    const BOOL isDone = (msg->message == WM_KEYDOWN && m_Support.ProcessEditKey(UINT(msg->wParam))) ||
                        CZynDockingControlBar::PreTranslateMessage(msg);
    const bool isKey = msg->message == WM_KEYDOWN || msg->message == WM_SYSKEYDOWN || msg->message == WM_SYSCHAR;
    if (isKey && ::IsWindow(hwnd) && m_sizeScrollRange != CSize(0, 0) && ::GetFocus() != oldFocus)
        ScrollToFocus();
    return isDone;
}

// The controls lie in all of the dialog, also in what is scrolled away.
void CZynDialogBar::AdjustLayoutRect(CRect& rect)
{
    // The origin moves by the scroll position. With the dialog scrolled down by 40, a top of 0
    // becomes -40, and the layout places the controls where ScrollBy has put them.
    rect.left -= m_sizeScroll.cx;
    rect.top -= m_sizeScroll.cy;
}

BOOL CZynDialogBar::AdjustPaneLayout()
{
    const BOOL result = CZynDockingControlBar::AdjustPaneLayout();
    if (!IsActive() && GetSafeHwnd())
        m_Support.BroadcastUnderlineChange(FALSE, TRUE);
    return result;
}

// The dialog's own place begins below the caption, whose clicks are the pane's.
BOOL CZynDialogBar::IsOnCaption(CPoint point, BOOL scrollButtonsOnly) const
{
    ClientToScreen(&point);
    // As an unsigned value a negative hit code such as HTTRANSPARENT becomes very large, so it
    // falls outside the range of the scroll buttons.
    const auto hit = UINT(HitTest(point, TRUE));
    if (hit == UINT(HTCAPTION) || (hit >= CZynCaptionButton::HitScrollUp && hit <= CZynCaptionButton::HitScrollRight))
        return TRUE;
    return !scrollButtonsOnly && (hit == CZynCaptionButton::HitPin || hit == CZynCaptionButton::HitMaximizePane ||
                                  hit == CZynCaptionButton::HitClose);
}

void CZynDialogBar::OnLButtonDown(UINT flags, CPoint point)
{
    // A press on the dialog itself goes to Default(), so it does not start dragging the pane.
    if (IsOnCaption(point, FALSE))
        CZynDockingControlBar::OnLButtonDown(flags, point);
    else
        Default();
}

void CZynDialogBar::OnLButtonDblClk(UINT flags, CPoint point)
{
    // Double clicks on the pin, maximize and close buttons are not passed to the pane, which would
    // take them for clicks on its caption.
    if (IsOnCaption(point, TRUE))
        CZynDockingControlBar::OnLButtonDblClk(flags, point);
    else
        Default();
}

// --- Background

void CZynDialogBar::FillBackground(CDC* dc, CRect rect)
{
    if (!m_Support.IsThemedLook() || !Theme().FillDialogBackground(dc, this, rect))
        CZynDockingControlBar::FillBackground(dc, rect);
}

BOOL CZynDialogBar::EraseThemed(CDC* dc, const CRect& rect)
{
    return m_Support.IsThemedLook() && Theme().FillDialogBackground(dc, this, rect);
}

BOOL CZynDialogBar::OnEraseBkgnd(CDC* dc)
{
    CZynDpiContextScope dpi(this);
    CRect client;
    GetClientRect(client);
    if (!EraseThemed(dc, client))
        dc->FillRect(client, &SystemInfo().m_brBtnFace);
    // Group boxes and markers are drawn after the fill, which would cover them. The result TRUE
    // tells Windows that the background is done.
    m_Support.DrawGroupBoxes(dc);
    m_Support.DrawInfoTipMarkers(dc);
    return TRUE;
}

HBRUSH CZynDialogBar::OnCtlColor(CDC* dc, CWnd* window, UINT ctlColor)
{
    HBRUSH brush = m_Support.IsThemedLook() ? m_Support.OnCtlColor(dc, window, ctlColor) : nullptr;
    return brush ? brush : CZynDockingControlBar::OnCtlColor(dc, window, ctlColor);
}

// --- Size

void CZynDialogBar::OnSize(UINT type, int cx, int cy)
{
    CZynDockingControlBar::OnSize(type, cx, cy);
    CZynValueScope sizing(m_Support.m_bInLayout, TRUE);
    UpdateSizeGrip();
    m_Support.UpdateInfoTipToolRect();
    if (CZynControlsLayout* layout = m_Support.GetControlsLayout())
        layout->AdjustLayout();
}

void CZynDialogBar::OnWindowPosChanging(WINDOWPOS* lpwndpos)
{
    CZynDockingControlBar::OnWindowPosChanging(lpwndpos);
    if (CanBeResized() || (lpwndpos->flags & SWP_NOSIZE))
        return;
    CSize least;
    GetMinSize(least);
    // The reference changes the WINDOWPOS itself, so Windows applies the larger size. A horizontal
    // pane that needs 60 and is given 45 gets 60; along its length nothing changes.
    int& across = IsHorizontal() ? lpwndpos->cy : lpwndpos->cx;
    const int wanted = IsHorizontal() ? least.cy : least.cx;
    if (across >= wanted)
        return;
    across = wanted;
    lpwndpos->hwndInsertAfter = HWND_BOTTOM; // it covers no neighbour that has its room
}

// --- Scrolling

int CZynDialogBar::GetScrollButtonSize() const
{
    CZynDpiContextScope scope(this);
    return CZynGlyphImages::GetSize().cx + CZynCommonTools::ScaleByDpi(4, this);
}

BOOL CZynDialogBar::CanScrollHorizontally(BOOL left) const
{
    // A mirrored window does not scroll sideways, as positions here are counted from the left
    // edge.
    if (m_sizeScrollRange.cx <= 0 || !m_hWnd || (GetExStyle() & WS_EX_LAYOUTRTL))
        return FALSE;
    return left ? m_sizeScroll.cx > 0 : m_sizeScroll.cx < m_sizeScrollRange.cx;
}

BOOL CZynDialogBar::CanScrollVertically(BOOL up) const
{
    return m_sizeScrollRange.cy > 0 && (up ? m_sizeScroll.cy > 0 : m_sizeScroll.cy < m_sizeScrollRange.cy);
}

UINT CZynDialogBar::GetScrollDirections() const
{
    // One bit for each button: 1 left, 2 right, 4 up, 8 down. A dialog scrolled halfway down gives
    // 12. UpdateScrollBars compares this value to see whether the frame needs other buttons.
    return (CanScrollHorizontally(TRUE) ? 1u : 0) | (CanScrollHorizontally(FALSE) ? 2u : 0) |
           (CanScrollVertically(TRUE) ? 4u : 0) | (CanScrollVertically(FALSE) ? 8u : 0);
}

void CZynDialogBar::RefreshFrame()
{
    CWnd::SetWindowPos(nullptr, 0, 0, 0, 0, SWP_NOSIZE | SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED);
}

void CZynDialogBar::UpdateScrollBars()
{
    // Scrolling can lead back here before the range is settled, and m_bInUpdate stops that second
    // call.
    if (m_bInUpdate || m_sizeContent == CSize(0, 0) || !GetSafeHwnd())
        return;
    const HWND hwnd = m_hWnd;
    const UINT directions = GetScrollDirections();
    {
        CZynValueScope updating(m_bInUpdate, TRUE);
        CRect client;
        GetClientRect(client);
        const int button = GetScrollButtonSize();
        // The buttons stand at the pane's edges, and whichever is shown takes its room from the client area. Without
        // them the content may fit. Where less is missing than a button takes, as in a theme with frames, one would
        // hide more than it shows.
        auto rangeOf = [button](int content, int room, bool back, bool forward) {
            const int shown = (back ? button : 0) + (forward ? button : 0);
            return content > room + shown + button ? content - room - (back && forward ? button : 0) : 0;
        };
        m_sizeScrollRange =
            CSize(rangeOf(m_sizeContent.cx, client.Width(), CanScrollHorizontally(TRUE), CanScrollHorizontally(FALSE)),
                  rangeOf(m_sizeContent.cy, client.Height(), CanScrollVertically(TRUE), CanScrollVertically(FALSE)));
        // If the pane has grown, the position may lie beyond the new range and is pulled back:
        // from 70 to 40 by -30. A position inside the range gives 0 and stays.
        ScrollBy(std::min<int>(0, m_sizeScrollRange.cx - m_sizeScroll.cx),
                 std::min<int>(0, m_sizeScrollRange.cy - m_sizeScroll.cy));
    }
    // This runs after m_bInUpdate has been restored, so an update caused by the new client area is
    // not blocked.
    if (::IsWindow(hwnd) && GetScrollDirections() != directions)
        RefreshFrame(); // with other buttons
}

void CZynDialogBar::ScrollContent(WORD scrollCode)
{
    CRect client;
    GetClientRect(client);
    const int button = GetScrollButtonSize();
    // The low byte steps sideways and the high byte up and down; an unknown code gives 0. With a
    // button of 20, the first line down from 0 moves 5 + 20 = 25, of which the new button takes
    // 20. Going back from 25 would leave 20, so the step becomes -25 and ends at 0.
    auto step = [button](int code, int line, int page, int content, int position) {
        int by = 0;
        switch (code) {
        case SB_LINEUP: by = -line; break;
        case SB_LINEDOWN: by = line; break;
        case SB_PAGEUP: by = -page; break;
        case SB_PAGEDOWN: by = page; break;
        case SB_TOP: by = -position; break;
        case SB_BOTTOM: by = content; break;
        }
        // The first step brings the button for the way back, whose room it makes up for; the last one takes it away.
        if (by > 0 && position == 0)
            by += button;
        else if (by < 0 && position + by <= button)
            by -= button;
        return by;
    };
    ScrollBy(step(LOBYTE(scrollCode), LineStep.cx, client.Width(), m_sizeContent.cx, m_sizeScroll.cx),
             step(HIBYTE(scrollCode), LineStep.cy, client.Height(), m_sizeContent.cy, m_sizeScroll.cy));
}

void CZynDialogBar::ScrollBy(int dx, int dy)
{
    const CSize old = m_sizeScroll;
    // The position stays between 0 and the range, so callers may pass too much, as SB_BOTTOM does
    // with the whole content.
    const CSize now(std::clamp<int>(old.cx + dx, 0, std::max<int>(m_sizeScrollRange.cx, 0)),
                    std::clamp<int>(old.cy + dy, 0, std::max<int>(m_sizeScrollRange.cy, 0)));
    if (now == old || !GetSafeHwnd())
        return;
    m_sizeScroll = now;
    const HWND hwnd = m_hWnd;
    // The handles are collected first, because moving a child can change or destroy its siblings
    // while the list is being walked.
    std::vector<HWND> children;
    for (HWND child = ::GetWindow(hwnd, GW_CHILD); child; child = ::GetWindow(child, GW_HWNDNEXT))
        children.push_back(child);
    for (HWND child : children) {
        CRect rect;
        if (!::GetWindowRect(child, rect))
            continue;
        // Each child moves against the scrolling: from position 10 to 30 a child at 100 goes to
        // 80. Drawing is left out here and done once for all of them below.
        ScreenToClient(rect);
        ::SetWindowPos(child, nullptr, rect.left + old.cx - now.cx, rect.top + old.cy - now.cy, 0, 0,
                       SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_NOREDRAW);
    }
    if (::IsWindow(hwnd))
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN | RDW_UPDATENOW);
}

// The field that a key has led to is seen, whole where it has room.
void CZynDialogBar::ScrollToFocus()
{
    const HWND field = ChildAround(::GetFocus(), m_hWnd);
    if (!field)
        return;
    // A field that begins before the edge, or is larger than the room, is brought to its start.
    // Otherwise only the hidden rest counts: from 180 to 230 in a room of 200 gives 30, and a
    // field in full view gives 0.
    const auto distance = [](int from, int to, int room) {
        return from < 0 || to - from > room ? from : std::max(to - room, 0);
    };
    // Buttons for scrolling that come on the way take room.
    for (int i = 0; i < 2; i++) {
        CRect client, rect;
        GetClientRect(client);
        ::GetWindowRect(field, rect);
        ScreenToClient(rect);
        const UINT directions = GetScrollDirections();
        ScrollBy(distance(rect.left, rect.right, client.right), distance(rect.top, rect.bottom, client.bottom));
        // Unchanged buttons mean that the client area was the right one and the work is done.
        // Otherwise the frame is calculated again and the field is measured a second time.
        if (!GetSafeHwnd() || GetScrollDirections() == directions)
            return;
        RefreshFrame();
    }
}

BOOL CZynDialogBar::OnGesturePan(const CPoint& fromPoint, const CPoint& toPoint, CSize& overPanSize)
{
    if (m_sizeContent == CSize(0, 0))
        return FALSE;
    const bool isVertical = fromPoint.x == toPoint.x;
    // The content follows the finger, so a movement down or to the right scrolls back.
    const bool isBack = isVertical ? toPoint.y > fromPoint.y : toPoint.x > fromPoint.x;
    if (isVertical ? CanScrollVertically(isBack) : CanScrollHorizontally(isBack)) {
        const WORD code = isBack ? SB_LINEUP : SB_LINEDOWN;
        // The byte for the other direction is 0xFF, which matches no scroll code and gives no
        // step. A line down is 0x01FF, a line to the right 0xFF01.
        ScrollContent(isVertical ? WORD(code << 8 | 0xFF) : WORD(0xFF00 | code));
        RefreshFrame();
    } else {
        (isVertical ? overPanSize.cy : overPanSize.cx) = isVertical ? LineStep.cy : LineStep.cx;
    }
    return TRUE;
}

// --- Another resolution

LRESULT CZynDialogBar::OnDpiChangedBeforeParent(WPARAM, LPARAM)
{
    if (m_sizeScrollRange != CSize(0, 0))
        ScrollBy(-m_sizeScroll.cx, -m_sizeScroll.cy); // the controls are scaled at their own places
    return Default();
}

void CZynDialogBar::ScaleContent()
{
    const CSize design = m_Support.GetDesignClientSize();
    // Back at the first resolution the measured size is used again, so that repeated changes add
    // up no rounding. A design size of zero leaves the content size as it is.
    if (m_bScrolling && design.cx > 0 && design.cy > 0)
        m_sizeContent = CZynCommonTools::GetDpiForWindow(this) == m_nMadeDpi ? m_sizeMade : design; // that is rounded
    if (auto* rebar = DYNAMIC_DOWNCAST(CZynReBar, GetParent())) {
        for (int i = 0; i < rebar->GetBandCount(); i++) {
            REBARBANDINFO info;
            if (!rebar->GetBandInfo(i, info, RBBIM_CHILD | RBBIM_CHILDSIZE | RBBIM_IDEALSIZE) ||
                info.hwndChild != m_hWnd)
                continue;
            // The mask is narrowed to the sizes, so the band's child window is read for the
            // comparison but not set again.
            info.fMask = RBBIM_CHILDSIZE | RBBIM_IDEALSIZE;
            info.cxMinChild = info.cxIdeal = UINT(m_sizeContent.cx);
            info.cyMinChild = UINT(m_sizeContent.cy);
            rebar->SendMessage(RB_SETBANDINFOW, WPARAM(i), LPARAM(&info));
        }
    }
    // The frame comes first, because UpdateScrollBars measures the client area that the resized
    // buttons leave.
    RefreshFrame(); // the scroll buttons have another size
    UpdateScrollBars();
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN);
}
