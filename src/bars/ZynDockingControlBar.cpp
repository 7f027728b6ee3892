/*
 * Gives docking panes their window behaviour: creation, a caption and border in the non-client
 * area, scroll buttons, tooltips, focus, titles, and changes of theme or resolution. Geometry is
 * settled in OnNcCalcSize, which cuts border, caption and scroll buttons off the window and stores
 * where the buttons stand; painting and tooltips read that later. Whatever affects the frame
 * therefore stores its new value and calls RefreshFrame, which has the geometry calculated again.
 * The caption height is shared by these steps: 0 means no caption, and GetCaptionHeight also
 * reports 0 while the pane floats or is a document tab.
 */
#include "bars/ZynDockingControlBar.h"

#include <algorithm>
#include <utility>

#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynMultiMiniFrameWnd.h"
#include "bars/ZynSlider.h"
#include "bars/ZynTabbedControlBar.h"
#include "bars/docking/ZynAutoHideToolBar.h"
#include "bars/docking/ZynDockManager.h"
#include "controls/ZynTooltipFactory.h"
#include "core/FramePlaces.h"
#include "core/WindowNesting.h"
#include "core/WorkingFocus.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynWindowGuard.h"
#include "drawing/ZynGlyphImages.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynPaintDC.h"
#include "frames/ZynFrameSupport.h"
#include "frames/ZynMDIChildWnd.h"
#include "menus/ZynBaseTabWnd.h"
#include "menus/ZynOutlookBar.h"
#include "resources/bars/Ids.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynDockingControlBar, CZynControlBar, VERSIONABLE_SCHEMA | 2)

constexpr UINT WM_REDRAW_FRAME = WM_USER + 1001;

BEGIN_MESSAGE_MAP(CZynDockingControlBar, CZynControlBar)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_CLOSE()
ON_WM_NCCALCSIZE()
ON_WM_NCPAINT()
ON_WM_NCHITTEST()
ON_WM_NCMOUSEMOVE()
ON_WM_NCLBUTTONDOWN()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_LBUTTONDBLCLK()
ON_WM_MOUSEMOVE()
ON_WM_RBUTTONDOWN()
ON_WM_CONTEXTMENU()
ON_WM_CANCELMODE()
ON_WM_TIMER()
ON_WM_SETFOCUS()
ON_WM_SIZE()
ON_WM_MOUSEWHEEL()
ON_WM_SETTINGCHANGE()
ON_MESSAGE(WM_SETTEXT, &CZynDockingControlBar::OnSetText)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynDockingControlBar::OnDpiChangedAfterParent)
ON_MESSAGE(WM_REDRAW_FRAME, &CZynDockingControlBar::OnRedrawFrame)
ON_REGISTERED_MESSAGE(ZYLM_UPDATETOOLTIPS, &CZynDockingControlBar::OnUpdateToolTips)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynDockingControlBar::OnChangeVisualManager)
ON_REGISTERED_MESSAGE(ZYLM_AFTER_CHANGE_UI_LANGUAGE, &CZynDockingControlBar::OnRedrawFrame)
ON_NOTIFY_EX_RANGE(TTN_NEEDTEXTW, 0, 0xFFFF, &CZynDockingControlBar::OnNeedTipText)
END_MESSAGE_MAP()

constexpr UINT HitMenu = CZynCaptionButton::HitPin; // in panes this number is the docking menu's
constexpr UINT HitPin = CZynCaptionButton::HitMaximizePane;
constexpr UINT HitClose = CZynCaptionButton::HitClose;

// The buttons with a tooltip; a tool's number is its place here and one more.
static const struct {
    UINT hit;
    UINT textId;
} CaptionTips[] = {{HitClose, IDS_ZYN_CLOSE},
                   {HitPin, IDS_ZYN_AUTOHIDE},
                   {HitMenu, IDS_ZYN_WINDOW_POSITION},
                   {CZynCaptionButton::HitBack, IDS_ZYN_BACK},
                   {CZynCaptionButton::HitForward, IDS_ZYN_FORWARD},
                   {CZynCaptionButton::HitPages, IDS_ZYN_OTHER_PAGES}};

CZynDockingControlBar::CZynDockingControlBar() : m_nSlideMode(m_nDefaultSlideMode)
{
    constexpr UINT Hits[] = {CZynCaptionButton::HitScrollUp, CZynCaptionButton::HitScrollDown,
                             CZynCaptionButton::HitScrollLeft, CZynCaptionButton::HitScrollRight};
    // The order up, down, left, right must match the ScrollUp to ScrollRight indexes of the
    // layout. All start hidden, so none is shown before the first layout.
    for (size_t i = 0; i < m_scrollButtons.size(); ++i) {
        m_scrollButtons[i].m_nHit = Hits[i];
        m_scrollButtons[i].m_pWndParent = this;
        m_scrollButtons[i].m_bHidden = TRUE;
    }
}

static void DeleteAll(CObArray& objects)
{
    for (INT_PTR i = 0; i < objects.GetSize(); ++i)
        delete objects[i];
    // Emptying the array makes a second call harmless: OnDestroy runs this, and the destructor
    // runs it again.
    objects.RemoveAll();
}

CZynDockingControlBar::~CZynDockingControlBar()
{
    if (m_hWnd)
        DestroyWindow(); // while it is still a pane: tabs and auto-hide buttons let go of it
    DeleteAll(m_arrButtons);
}

// --- Creation

BOOL CZynDockingControlBar::CreateWithSize(LPCTSTR caption, CWnd* parentWnd, int cx, int cy, BOOL hasGripper, UINT id,
                                           DWORD style, DWORD tabbedStyle, DWORD options)
{
    return CreateEx(0, caption, parentWnd, CRect(0, 0, cx, cy), hasGripper, id, style, tabbedStyle, options);
}

BOOL CZynDockingControlBar::Create(LPCTSTR caption, CWnd* parentWnd, const RECT& rect, BOOL hasGripper, UINT id,
                                   DWORD style, DWORD tabbedStyle, DWORD options, CCreateContext* context)
{
    return CreateEx(0, caption, parentWnd, rect, hasGripper, id, style, tabbedStyle, options, context);
}

BOOL CZynDockingControlBar::CreateEx(DWORD exStyle, LPCTSTR caption, CWnd* parentWnd, const RECT& rect, BOOL hasGripper,
                                     UINT id, DWORD style, DWORD tabbedStyle, DWORD options, CCreateContext* context)
{
    if (style & CBRS_FLOAT_MULTI)
        m_pMiniFrameClass = RUNTIME_CLASS(CZynMultiMiniFrameWnd);
    if (tabbedStyle & ZYN_TABS_OUTLOOK)
        m_pTabbedBarClass = RUNTIME_CLASS(CZynOutlookBar);
    else if (tabbedStyle & ZYN_TABS_REGULAR)
        m_pTabbedBarClass = RUNTIME_CLASS(CZynTabbedControlBar);
    // WS_CAPTION would be the system's caption, above ours.
    m_bHasGripper = hasGripper || (style & WS_CAPTION) == WS_CAPTION;
    // WS_CAPTION is two bits, WS_BORDER and WS_DLGFRAME; only both together ask for a caption, and
    // a lone WS_BORDER stays in the style.
    if ((style & WS_CAPTION) == WS_CAPTION)
        style &= ~DWORD(WS_CAPTION);
    m_nCaptionHeight = 0; // the window before it may have had one

    if (!CZynControlBar::CreateEx(exStyle, nullptr, style, rect, parentWnd, id, options, context))
        return FALSE;
    m_rectCreated = rect;
    SetBarAlignment(style & CBRS_ALIGN_ANY);
    // Only now is there a window whose fonts can be measured. Up to here the caption height is 0,
    // so the first frame calculation left no room for a caption, and this call makes up for it.
    EnableGripper(m_bHasGripper);
    if (m_lpszTemplate && m_sizeTemplate != CSize(0, 0)) {
        // The caption is cut off the top of the window. A template of 200 by 150 under a caption
        // of 20 therefore needs a window 170 high.
        m_sizeTemplate.cy += GetCaptionHeight();
        CWnd::SetWindowPos(nullptr, 0, 0, m_sizeTemplate.cx, m_sizeTemplate.cy,
                           SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
        m_rectCreated = CRect(m_rectCreated.TopLeft(), m_sizeTemplate);
        // Made without a rectangle, it would float in a stub at first.
        if (parentWnd && CRect(rect).IsRectEmpty()) {
            constexpr CSize Borders(12, 12); // of the window that it floats in
            // Kept in screen coordinates, as a floating window has no parent area to count from: a
            // pane of 200 by 170 gets a place of 212 by 182.
            m_recentDockInfo.m_rectRecentFloat = CRect(m_rectCreated.TopLeft(), m_sizeTemplate + Borders);
            parentWnd->ClientToScreen(m_recentDockInfo.m_rectRecentFloat);
        }
    }
    // Comes last because it runs OnSetText, which refreshes the frame with the title; null leaves
    // the pane without one.
    if (caption)
        SetWindowText(caption);
    return TRUE;
}

int CZynDockingControlBar::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynControlBar::OnCreate(createStruct) == -1)
        return -1;
    // The window before it may have been pinned, or a document.
    m_bAutoHideMode = m_bSliding = m_bSlidingIn = m_bKeepSlidOut = FALSE;
    m_nCheckTimer = m_nSlideTimer = 0;
    SetMDITabbed(FALSE);
    m_nDpi = CZynCommonTools::GetDpiForWindow(this);
    SetCaptionButtons();
    OnUpdateToolTips(CZynTooltipFactory::DockingPanes, 0);
    if (m_nIconIndex >= 0)
        if (CZynFrameSupport* support = CZynFrameSupport::Of(GetTopLevelFrame()))
            support->SetBarIcon(int(CZynCommonTools::GetDpiForWindow(this)), this);
    return 0;
}

void CZynDockingControlBar::OnClose()
{
    DestroyWindow();
}

void CZynDockingControlBar::OnPressCloseButton()
{
    // The frame's handler, the unpinning and the hiding may each destroy the window and even the
    // object. The tests therefore use this copy of the handle, not the member. A nonzero answer
    // from the frame means that it has dealt with the press.
    HWND hwnd = m_hWnd;
    CFrameWnd* frame = CZynSystemInfo::FindParentFrame(this);
    if ((frame && frame->SendMessage(ZYLM_ON_PRESS_CLOSE_BUTTON, 0, LPARAM(this))) || !::IsWindow(hwnd))
        return;
    if (m_bAutoHideMode) {
        CZynSlider* slider = GetDefaultSlider();
        SetAutoHideMode(FALSE, slider ? slider->GetCurrentAlignment() : GetCurrentAlignment(), nullptr, TRUE);
    }
    if (!::IsWindow(hwnd))
        return;
    Hide();
    if (::IsWindow(hwnd))
        AdjustDockingLayout();
}

void CZynDockingControlBar::OnDestroy()
{
    DeleteAll(m_arrButtons);
    // The member is cleared before the toolbar is called, so whatever that call sets off finds no
    // toolbar to leave a second time.
    if (CZynAutoHideToolBar* toolBar = std::exchange(m_pAutoHideToolBar, nullptr))
        toolBar->RemoveAutoHideButton(this);
    m_pAutoHideButton = nullptr;
    // Fetched while the pane is still docked, for the tabbed-document step after the undocking.
    CZynDockManager* dockManager = GetDockSiteManager();
    UndockControlBar(TRUE);
    if (CFrameWnd* frame = GetDockSiteFrameWnd())
        frame->DelayRecalcLayout(); // others take its room
    if (m_bMDITabbed && dockManager) {
        dockManager->RemoveMDITabbedPane(this);
        // A pane shown as a document has a frame of its own, which has to go too. It is posted the
        // close, so this destruction ends first, and the comparison keeps the dock site's frame
        // from being closed.
        if (CFrameWnd* documentFrame = GetParentFrame(); documentFrame && documentFrame != GetDockSiteFrameWnd())
            documentFrame->PostMessage(WM_CLOSE);
    }
    CZynTooltipFactory::DeleteToolTip(m_pToolTip);
    CZynControlBar::OnDestroy();
}

// --- Caption and border

int CZynDockingControlBar::CalcCaptionHeight() const
{
    if (!m_bHasGripper)
        return 0;
    int text = Theme().UseLargeCaptionFont() ? CZynCommonTools::GetMediumTextHeight(this)
                                             : CZynCommonTools::GetTextHeight(this);
    CZynCaptionButton button(HitClose, const_cast<CZynDockingControlBar*>(this));
    // A caption is never lower than its close button. With text of 15, vertical margins of 3, a
    // text margin of 2 and a button of 16, this is max(15 + 6 - 2 + 3, 16) = 22.
    return std::max<int>(text + 2 * m_nCaptionVertMargin - CZynCommonTools::GetTextMargin(this) + 3,
                         button.GetSize(this).cy);
}

void CZynDockingControlBar::EnableGripper(BOOL enable)
{
    // Enabling does nothing for a pane made without a gripper, as CalcCaptionHeight then gives 0.
    int height = enable ? CalcCaptionHeight() : 0;
    if (height == m_nCaptionHeight)
        return;
    m_nCaptionHeight = height;
    RefreshFrame();
}

int CZynDockingControlBar::GetCaptionHeight() const
{
    if (!m_nCaptionHeight || IsFloating() || IsMDITabbed())
        return 0;
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    return manager->GetBarCaptionExtraHeight() + manager->GetBarCaptionPadding().cy + m_nCaptionHeight;
}

COLORREF CZynDockingControlBar::GetCaptionVisualState(int state) const
{
    return Theme().GetDockingBarBorderColor(state == CaptionAsIs ? m_bActive : state == CaptionActive);
}

COLORREF CZynDockingControlBar::GetBorderColor() const
{
    if (m_bNoBorder || IsTabbed() || IsFloating() || IsMDITabbed())
        return NoColor;
    // One pixel of border is kept in both states as soon as the theme has a colour for either, so
    // the client area doesn't move when the pane gains or loses activity. With a colour for the
    // active state alone, an inactive pane gets the shadow colour; with one for the inactive state
    // alone, the active pane uses that.
    COLORREF activeColor = GetCaptionVisualState(CaptionActive), inactiveColor = GetCaptionVisualState(CaptionInactive);
    if (activeColor == NoColor && inactiveColor == NoColor)
        return NoColor;
    COLORREF clr = m_bActive && activeColor != NoColor ? activeColor : inactiveColor;
    return clr == NoColor ? SystemInfo().m_clrBarShadow : clr;
}

BOOL CZynDockingControlBar::AdjustPaneLayout()
{
    BOOL border = GetBorderColor() != NoColor;
    if (border && GetSafeHwnd())
        RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_UPDATENOW | RDW_ALLCHILDREN | RDW_INVALIDATE);
    return border;
}

void CZynDockingControlBar::RefreshFrame(UINT flags)
{
    // SWP_FRAMECHANGED makes Windows send WM_NCCALCSIZE although place and size stay, and that
    // runs OnNcCalcSize with the new values. Without a window there is nothing to refresh yet.
    if (GetSafeHwnd())
        CWnd::SetWindowPos(nullptr, 0, 0, 0, 0,
                           flags | SWP_NOSIZE | SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED);
}

CRect CZynDockingControlBar::GetWindowBox() const
{
    CRect rect;
    GetWindowRect(rect);
    return CRect(CPoint(0, 0), rect.Size());
}

CPoint CZynDockingControlBar::ScreenToWindow(CPoint point) const
{
    return ToFrame(*this, point);
}

CRect CZynDockingControlBar::GetCaptionRect() const
{
    CRect rect = GetWindowBox();
    int border = GetBorderColor() != NoColor;
    rect.DeflateRect(border, border);
    rect.bottom = rect.top + GetCaptionHeight();
    return rect;
}

void CZynDockingControlBar::OnNcCalcSize(BOOL calcValidRects, NCCALCSIZE_PARAMS* lpncsp)
{
    CZynControlBar::OnNcCalcSize(calcValidRects, lpncsp);
    CRect clientRect(lpncsp->rgrc[0]);
    const CPoint windowPoint = clientRect.TopLeft();
    // Windows gives the rectangle in the parent's or the screen's coordinates. It is moved to the
    // origin, since the buttons are kept in window coordinates, and moved back at the end.
    clientRect.OffsetRect(-windowPoint);
    CRect captionRect = clientRect;
    if (IsFloating()) {
        captionRect.bottom = captionRect.top; // the frame has the caption
    } else {
        // In a window of 300 by 200 with a border and a caption of 20, the rectangle shrinks to
        // (1, 1, 299, 199), the caption takes (1, 1, 299, 21) and the client area starts at 21.
        if (GetBorderColor() != NoColor)
            clientRect.DeflateRect(1, 1);
        captionRect = clientRect;
        captionRect.bottom = captionRect.top + GetCaptionHeight();
        clientRect.top = captionRect.bottom;
    }
    LayoutCaptionButtons(captionRect);
    // A window lower than its caption would turn the rectangle inside out. With a border, a
    // caption of 20 and a height of 10, the top is at 21 and the bottom at 9; the bottom is raised
    // to 21, and the area is empty.
    clientRect.right = std::max(clientRect.left, clientRect.right);
    clientRect.bottom = std::max(clientRect.top, clientRect.bottom);
    LayoutScrollButtons(clientRect);
    TakeScrollButtons(clientRect);
    UpdateToolTipRects();
    clientRect.OffsetRect(windowPoint);
    lpncsp->rgrc[0] = clientRect;
}

void CZynDockingControlBar::SetCaptionButtons()
{
    DeleteAll(m_arrButtons);
    // LayoutCaptionButtons goes from the right edge inwards in this order, so close stands
    // outermost.
    for (UINT hit : {HitClose, HitPin, HitMenu})
        m_arrButtons.Add(new CZynCaptionButton(hit, this));
}

void CZynDockingControlBar::LayoutCaptionButtons(const CRect& captionRect)
{
    int left = captionRect.left + m_nCaptionButtonMargin;
    int right = captionRect.right - m_nCaptionButtonMargin;
    std::vector<CZynCaptionButton*> leftButtons;
    for (INT_PTR i = 0; i < m_arrButtons.GetSize(); ++i) {
        auto* button = static_cast<CZynCaptionButton*>(m_arrButtons[i]);
        BOOL applies = button->m_nHit == HitPin ? CanAutoHide() : button->m_nHit == HitClose ? CanBeClosed() : TRUE;
        // A button that doesn't apply is shown disabled, unless m_bHideInapplicableButtons removes
        // it. A floating pane passes a caption without height, which hides them all.
        button->m_bEnabled = applies;
        button->m_bHidden = captionRect.Height() <= 0 || (!applies && m_bHideInapplicableButtons) ||
                            (button->m_nHit == HitMenu && !m_bCaptionMenuButton) ||
                            !IsCaptionButtonShown(button->m_nHit, button->m_bEnabled);
        if (button->m_bHidden)
            continue;
        CSize size = button->GetSize(this);
        int y = captionRect.top + (captionRect.Height() - size.cy) / 2;
        if (button->m_bLeft) {
            button->m_point = CPoint(left, y);
            left += size.cx + m_nCaptionButtonMargin;
            leftButtons.push_back(button);
        } else {
            // From a right limit of 198, with a margin of 2 and a width of 16, the first button
            // stands at 182 and the next at 164.
            right -= size.cx;
            button->m_point = CPoint(right, y);
            right -= m_nCaptionButtonMargin;
        }
    }
    // Where the buttons at the right end is known only after the loop. A button at the left that
    // would reach over that limit is hidden, so the right ones win in a narrow caption.
    for (CZynCaptionButton* button : leftButtons)
        if (button->GetRect().right > right)
            button->m_bHidden = TRUE;
}

void CZynDockingControlBar::LayoutScrollButtons(const CRect& rect)
{
    CZynDpiContextScope scope(this);
    const int side = CZynGlyphImages::GetSize().cx + CZynCommonTools::ScaleByDpi(4, this);
    // With a side of 20 the pane needs 60 by 60: buttons at both ends then leave at least 20 for
    // the content. In less, all four are hidden.
    const BOOL room = rect.Width() >= 3 * side && rect.Height() >= 3 * side;
    const BOOL shown[] = {room && CanScrollVertically(TRUE), room && CanScrollVertically(FALSE),
                          room && CanScrollHorizontally(TRUE), room && CanScrollHorizontally(FALSE)};
    // Those at the sides stand between the upper and the lower one.
    CRect betweenRect = rect;
    betweenRect.top += shown[ScrollUp] ? side : 0;
    betweenRect.bottom -= shown[ScrollDown] ? side : 0;
    const CRect places[] = {CRect(rect.left, rect.top, rect.right, rect.top + side),
                            CRect(rect.left, rect.bottom - side, rect.right, rect.bottom),
                            CRect(rect.left, betweenRect.top, rect.left + side, betweenRect.bottom),
                            CRect(rect.right - side, betweenRect.top, rect.right, betweenRect.bottom)};
    for (int i = ScrollUp; i <= ScrollRight; ++i) {
        m_scrollButtons[i].m_bHidden = !shown[i];
        m_scrollButtons[i].m_point = places[i].TopLeft();
        m_scrollButtons[i].m_size = places[i].Size();
    }
}

void CZynDockingControlBar::TakeScrollButtons(CRect& rect) const
{
    // There is no test for m_bHidden: this relies on GetRect being empty for a hidden button.
    rect.top += m_scrollButtons[ScrollUp].GetRect().Height();
    rect.bottom -= m_scrollButtons[ScrollDown].GetRect().Height();
    rect.left += m_scrollButtons[ScrollLeft].GetRect().Width();
    rect.right -= m_scrollButtons[ScrollRight].GetRect().Width();
}

UINT CZynDockingControlBar::ScrollButtonsState() const
{
    UINT state = 0;
    // One bit for each button, up 1, down 2, left 4 and right 8, so up and left together give 5.
    // OnSize compares two such values.
    for (size_t i = 0; i < m_scrollButtons.size(); ++i)
        state |= m_scrollButtons[i].m_bHidden ? 0 : 1u << i;
    return state;
}

// --- Painting

void CZynDockingControlBar::OnNcPaint()
{
    PaintLock lock;
    CZynWindowDC dc(this);
    DoNcPaint(&dc);
}

void CZynDockingControlBar::DoNcPaint(CDC* dc)
{
    const CRect windowRect = GetWindowBox();
    const CRect clientRect = ClientInFrame(*this);
    const int saved = dc->SaveDC();
    dc->ExcludeClipRect(clientRect);
    // Mostly there is but the caption, a small part of the window.
    CRect paintRect = windowRect;
    // Holds where there is neither a border nor a scroll button at the sides or below: with the
    // client area from 20 down, only the top 20 rows are painted.
    if (clientRect.left == 0 && clientRect.right == windowRect.right && clientRect.bottom == windowRect.bottom)
        paintRect.bottom = clientRect.top;
    if (!m_rectPartialPaint.IsRectEmpty())
        paintRect.IntersectRect(paintRect, m_rectPartialPaint);
    if (!paintRect.IsRectEmpty()) {
        dc->IntersectClipRect(paintRect);
        CZynMemoryDC memoryDC(*dc, paintRect);
        CDC* memory = &memoryDC.GetDC();
        FillBackground(memory, windowRect);

        CRect captionRect = GetCaptionRect();
        if (captionRect.Height() > 0) {
            captionRect.bottom -= Theme().IsBarCaptionFilled() ? 2 : 1;
            DrawCaption(memory, captionRect);
            for (INT_PTR i = 0; i < m_arrButtons.GetSize(); ++i) {
                auto* found = static_cast<CZynCaptionButton*>(m_arrButtons[i]);
                BOOL menu = found->m_nHit == HitMenu;
                found->OnDraw(memory, m_bActive, !menu && IsHorizontal(),
                              menu || (found->m_nHit == HitPin && IsAutoHideMode()));
                // The colour that DrawCaption lent the button holds for this painting only.
                found->m_clrForeground = NoColor;
            }
        }
        // Highlighted buttons come in the second pass and so lie over neighbours that they touch.
        // The comparison needs m_bHighlighted to be exactly TRUE or FALSE.
        for (BOOL highlighted : {FALSE, TRUE})
            for (CZynPaneScrollButton& button : m_scrollButtons)
                if (button.m_bHighlighted == highlighted)
                    button.OnDraw(memory, m_bActive);

        COLORREF borderColor = GetBorderColor();
        if (borderColor != NoColor)
            DrawBorder(memory, windowRect, borderColor);
    }
    dc->RestoreDC(saved);
}

void CZynDockingControlBar::DrawBorder(CDC* dc, CRect rect, COLORREF borderColor) const
{
    CRect topRect, bottomRect;
    GetTabArea(topRect, bottomRect);
    if (!Theme().UseFlatTabbedBarLayout() || (topRect.IsRectEmpty() && bottomRect.IsRectEmpty())) {
        dc->Draw3dRect(rect, borderColor, borderColor);
        return;
    }
    // Flat tabs hang on the page, with nothing around them. Those of a shortcut bar take the whole pane.
    if (std::max(topRect.Height(), bottomRect.Height()) >= ClientInFrame(*this).Height())
        return;
    if (!bottomRect.IsRectEmpty()) {
        // The side with the tabs stays open. In a window 200 high with tabs over the last 24 rows,
        // the sides run from 0 to 176, with a line at the top only; tabs above mirror this.
        rect.bottom = ScreenToWindow(bottomRect.TopLeft()).y;
        dc->FillSolidRect(rect.left, rect.top, rect.Width(), 1, borderColor);
    } else {
        rect.top = ScreenToWindow(topRect.BottomRight()).y;
        dc->FillSolidRect(rect.left, rect.bottom - 1, rect.Width(), 1, borderColor);
    }
    dc->FillSolidRect(rect.left, rect.top, 1, rect.Height(), borderColor);
    dc->FillSolidRect(rect.right - 1, rect.top, 1, rect.Height(), borderColor);
}

void CZynDockingControlBar::FillBackground(CDC* dc, CRect rect)
{
    Theme().DrawBarBackground(dc, this, rect, rect, TRUE);
}

void CZynDockingControlBar::DrawCaption(CDC* dc, CRect captionRect)
{
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    CRect textRect = captionRect, buttonsRect(0, 0, 0, 0);
    for (INT_PTR i = 0; i < m_arrButtons.GetSize(); ++i) {
        auto* button = static_cast<CZynCaptionButton*>(m_arrButtons[i]);
        if (button->m_bHidden)
            continue;
        CRect rect = button->GetRect();
        if (button->m_bLeft) {
            textRect.left = std::max(textRect.left, rect.right);
        } else {
            textRect.right = std::min(textRect.right, rect.left);
            buttonsRect = rect;
        }
    }
    // Drawn before the buttons, because this call also yields the colour that the text and the
    // buttons use.
    COLORREF textColor = manager->DrawBarCaption(dc, this, m_bActive, captionRect, buttonsRect);
    for (INT_PTR i = 0; i < m_arrButtons.GetSize(); ++i)
        static_cast<CZynCaptionButton*>(m_arrButtons[i])->m_clrForeground = textColor;

    CString text;
    GetWindowTextEx(text, 0);
    GetUILanguageManager()->TranslateString(text, CZynUILanguageManager::ControlBar, this);
    if (manager->IsCaptionTextUpperCase())
        text.MakeUpper();
    CFont* oldFont = dc->SelectObject(manager->UseLargeCaptionFont() ? CZynCommonTools::GetMediumFont(this)
                                                                     : CZynCommonTools::GetRegularFont(this));
    int oldMode = dc->SetBkMode(TRANSPARENT);
    COLORREF oldColor = dc->SetTextColor(textColor);
    textRect.OffsetRect(0, 1);
    textRect.DeflateRect(2 * m_nCaptionButtonMargin, 0);
    if (textRect.Width() > 0)
        manager->DrawBarCaptionText(dc, this, m_bActive, text, textRect);
    dc->SetTextColor(oldColor);
    dc->SetBkMode(oldMode);
    dc->SelectObject(oldFont);
}

LRESULT CZynDockingControlBar::OnRedrawFrame(WPARAM, LPARAM)
{
    RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_UPDATENOW | RDW_INVALIDATE);
    return 0;
}

// --- Texts

void CZynDockingControlBar::GetTabArea(CRect& topRect, CRect& bottomRect) const
{
    // Two empty rectangles mean a pane without tabs, for which DrawBorder draws the full border.
    topRect.SetRectEmpty();
    bottomRect.SetRectEmpty();
}

void CZynDockingControlBar::GetWindowTextEx(CString& text, int) const
{
    GetWindowText(text);
}

void CZynDockingControlBar::GetTabCaption(CString& label, CString& toolTip, HICON& icon, BOOL& destroyIcon)
{
    GetWindowTextEx(label, 4);
    GetUILanguageManager()->TranslateString(label, CZynUILanguageManager::ControlBar, this);
    toolTip.Empty();
    icon = GetBarIcon(FALSE);
    // The icon stays the pane's, so the caller must not destroy it.
    destroyIcon = FALSE;
}

void CZynDockingControlBar::SetTabLabel(LPCTSTR label, BOOL setWindowText)
{
    // Stored before the title is set: OnSetText leaves the tab alone when there is a label. With
    // an empty label, the tab falls back to the window's title.
    m_strTabLabel = label;
    if (setWindowText)
        SetWindowText(label);
    HWND hwndTab;
    if (CZynBaseTabWnd* tabWnd = GetParentTabWnd(hwndTab)) {
        CString text = m_strTabLabel;
        if (text.IsEmpty())
            GetWindowTextEx(text, 2);
        tabWnd->SetTabLabel(tabWnd->GetTabFromHwnd(hwndTab), text);
        tabWnd->RecalcLayout();
    }
}

LRESULT CZynDockingControlBar::OnSetText(WPARAM, LPARAM)
{
    // Stores the new text first, as the code below reads it back. A result of 0 means that it was
    // refused, and nothing is updated.
    LRESULT result = Default();
    if (!result)
        return result;
    HWND hwndTab;
    if (IsMDITabbed()) {
        if (auto* document = dynamic_cast<CZynMDIChildWnd*>(GetParent()))
            document->UpdatePaneTitle();
    } else if (GetParentTabbedBar()) {
        CZynBaseTabWnd* tabWnd = GetParentTabWnd(hwndTab);
        CString text;
        GetWindowTextEx(text, 2);
        if (m_strTabLabel.IsEmpty())
            tabWnd->SetTabLabel(tabWnd->GetTabFromHwnd(hwndTab), text);
    } else if (CZynMiniFrameWnd* miniFrame = GetParentMiniFrame()) {
        // The title of a floating pane is in the frame around it, so that frame is recalculated.
        miniFrame->SetWindowPos(nullptr, 0, 0, 0, 0,
                                SWP_NOSIZE | SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED);
    } else {
        if (IsAutoHideMode())
            OnAutoHideStateChanged(TRUE);
        RefreshFrame();
        RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE);
        if (IsAutoHideMode())
            AdjustDockingLayout();
    }
    return result;
}

// --- Tooltips of the caption buttons

LRESULT CZynDockingControlBar::OnUpdateToolTips(WPARAM wParam, LPARAM)
{
    if (!(wParam & CZynTooltipFactory::DockingPanes) ||
        !CZynTooltipFactory::CreateToolTip(m_pToolTip, this, CZynTooltipFactory::DockingPanes) || !m_pToolTip)
        return 0;
    // Tools start with empty places, which UpdateToolTipRects fills in, and with a text asked for
    // on demand through OnNeedTipText. Their numbers start at 1, since MFC takes no 0 for a tool
    // with a rectangle.
    for (UINT i = 0; i < std::size(CaptionTips); ++i)
        m_pToolTip->AddTool(this, LPSTR_TEXTCALLBACKW, CRect(0, 0, 0, 0), i + 1);
    UpdateToolTipRects();
    return 0;
}

void CZynDockingControlBar::UpdateToolTipRects()
{
    if (!AfxGetSafeHwnd(m_pToolTip))
        return;
    CRect windowRect;
    GetWindowRect(windowRect);
    CPoint clientPoint(0, 0);
    ClientToScreen(&clientPoint);
    for (UINT i = 0; i < std::size(CaptionTips); ++i) {
        CZynCaptionButton* button = FindCaptionButton(CaptionTips[i].hit);
        CRect rect = button ? button->GetRect() : CRect(0, 0, 0, 0);
        // From window to client coordinates: with a border of 1 and a caption of 20, a button at
        // (280, 3) goes to (279, -18), above the client area. An empty place stays empty and gets
        // no tip.
        if (!rect.IsRectEmpty())
            rect.OffsetRect(windowRect.TopLeft() - clientPoint);
        m_pToolTip->SetToolRect(this, i + 1, rect);
    }
}

BOOL CZynDockingControlBar::OnNeedTipText(UINT, NMHDR* nmhdr, LRESULT*)
{
    if (!AfxGetSafeHwnd(m_pToolTip) || nmhdr->hwndFrom != m_pToolTip->m_hWnd || nmhdr->idFrom < 1 ||
        nmhdr->idFrom > std::size(CaptionTips))
        return FALSE;
    const auto& tip = CaptionTips[nmhdr->idFrom - 1];
    CZynCaptionButton* button = FindCaptionButton(tip.hit);
    BOOL all = tip.hit == HitPin && m_bAutoHideAll && GetKeyState(VK_CONTROL) < 0;
    static CString text; // the tooltip reads it after this call
    // Only the close button may keep the name that it gives itself; the other tips, and a close
    // button without a name, load their text from the resources.
    if (!button || !button->GetAccessibleName(text) || text.IsEmpty() || all || tip.hit != HitClose)
        text.LoadString(all ? IDS_ZYN_AUTOHIDE_ALL : tip.textId);
    GetUILanguageManager()->TranslateString(text, CZynUILanguageManager::MessageString);
    reinterpret_cast<NMTTDISPINFO*>(nmhdr)->lpszText = const_cast<LPTSTR>(LPCTSTR(text));
    return TRUE;
}

// --- Focus, size and settings

void CZynDockingControlBar::OnUpdateCmdUI(CFrameWnd* target, BOOL disableIfNoHndler)
{
    // An update handler may destroy the pane, so the test afterwards needs a copy of the handle.
    HWND hwnd = m_hWnd;
    UpdateDialogControls(target, disableIfNoHndler);
    if (!::IsWindow(hwnd))
        return;
    // Activity is read from where the focus is, as Windows sends no focus message to the pane when
    // the focus moves into a child.
    const BOOL active = IsWithin(hwnd, GetWorkingFocus());
    if (active == m_bActive)
        return;
    m_bActive = active;
    AdjustPaneLayout();
    // AdjustPaneLayout redraws only a pane with a border; the caption has to follow the change in
    // any case.
    SendMessage(WM_NCPAINT);
}

void CZynDockingControlBar::OnSetFocus(CWnd* oldWnd)
{
    const CZynWindowGuard guard(this);
    CZynControlBar::OnSetFocus(oldWnd);
    if (!guard.IsAlive())
        return;
    if (auto* miniFrame = DYNAMIC_DOWNCAST(CZynMultiMiniFrameWnd, GetParentMiniFrame()))
        miniFrame->SetLastActivePane(this);
    // What the pane is there for gets the keys: the window that it was given, or the only one that it has. One that
    // goes has just handed them on.
    CWnd* child = AfxGetSafeHwnd(m_pFocusChild) ? m_pFocusChild : GetWindow(GW_CHILD);
    // A first child without a next window is the only one. With several and none assigned, the
    // focus stays with the pane, as it does where the child is hidden.
    if (child && (child->GetStyle() & WS_VISIBLE) && (child == m_pFocusChild || !child->GetNextWindow()))
        child->SetFocus();
}

void CZynDockingControlBar::GetPaneClientRect(CRect& rect) const
{
    GetClientRect(rect);
}

void CZynDockingControlBar::SetFocusChild(CWnd* window)
{
    // The pointer is kept and read at later sizes and focus changes, so the object must outlive
    // its use here or be replaced by null first.
    m_pFocusChild = window;
    PlaceFocusChild();
}

void CZynDockingControlBar::PlaceFocusChild()
{
    // While the pane slides in, the child keeps its size rather than shrink with each step.
    if (!GetSafeHwnd() || !AfxGetSafeHwnd(m_pFocusChild) || m_bSlidingIn)
        return;
    CRect rect;
    GetPaneClientRect(rect);
    m_pFocusChild->SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(),
                                SWP_NOACTIVATE | SWP_NOZORDER);
    m_pFocusChild->RedrawWindow();
}

void CZynDockingControlBar::OnSize(UINT type, int cx, int cy)
{
    CZynControlBar::OnSize(type, cx, cy);
    Invalidate(); // the ground may be a part of the frame's
    const UINT oldButtons = ScrollButtonsState();
    CRect rect = GetWindowBox();
    if (!IsFloating()) {
        int border = GetBorderColor() != NoColor;
        rect.DeflateRect(border, border);
        rect.top += GetCaptionHeight();
    }
    LayoutScrollButtons(rect);
    UpdateScrollBars();
    const UINT buttons = ScrollButtonsState();
    if (buttons != oldButtons)
        RefreshFrame();
    // Comes after the frame, since the client rectangle may have changed with the buttons.
    PlaceFocusChild();
    // The old state counts too, so that the place of vanished buttons is painted over. Posted, the
    // redraw comes after the sizing.
    if (buttons || oldButtons)
        PostMessage(WM_REDRAW_FRAME);
}

void CZynDockingControlBar::OnSettingChange(UINT flags, LPCTSTR section)
{
    CZynControlBar::OnSettingChange(flags, section);
    OnChangeVisualManager(0, 0);
}

LRESULT CZynDockingControlBar::OnChangeVisualManager(WPARAM, LPARAM)
{
    // Zero means that the caption is off, and it stays off. Otherwise the height is measured
    // again, as fonts and theme may have changed; OnSettingChange comes here too.
    if (m_nCaptionHeight)
        m_nCaptionHeight = CalcCaptionHeight();
    RefreshFrame(); // not all themes have a border around it
    return 0;
}

// What is shown of a group of panes is resized by its slider, and the rest by the layout that they are part of.
void CZynDockingControlBar::FollowResolution(UINT old, UINT dpi)
{
    // Scales the size and keeps the corner: 300 by 200 going from 96 to 144 becomes 450 by 300.
    const auto scaled = [=](const CRect& rect) {
        return CRect(rect.TopLeft(), CSize(CZynCommonTools::ScaleByDpiRatio(rect.Width(), old, dpi),
                                           CZynCommonTools::ScaleByDpiRatio(rect.Height(), old, dpi)));
    };
    // Remembered places are scaled in any case, as they are used when the pane floats, docks or
    // slides out later.
    for (CRect* rect : {&m_recentDockInfo.m_rectRecentFloat, &m_recentDockInfo.m_docked.m_rect, &m_rectSlidOut})
        *rect = scaled(*rect);
    const CWnd* parent = GetParent();
    const BOOL isAlone = !GetDefaultSlider() && parent && parent->IsFrameWnd() && !IsFloating() && !IsMDITabbed();
    const BOOL isHidden = !(GetStyle() & WS_VISIBLE) && !IsTabbed() && !IsFloating();
    // Resized here are only panes that nothing else resizes: one alone on a frame, one in
    // auto-hide mode, and a hidden one.
    if (!isAlone && !IsAutoHideMode() && !isHidden)
        return;
    CRect rect;
    GetWindowRect(rect);
    rect = scaled(rect);
    ::SetWindowPos(m_hWnd, nullptr, 0, 0, rect.Width(), rect.Height(), SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
    AdjustDockingLayout();
}

LRESULT CZynDockingControlBar::OnDpiChangedAfterParent(WPARAM, LPARAM)
{
    Default();
    if (m_nCaptionHeight)
        m_nCaptionHeight = CalcCaptionHeight();
    // The stored value is replaced at once, so a repeated message with the same resolution scales
    // nothing again.
    const UINT dpi = CZynCommonTools::GetDpiForWindow(this), old = std::exchange(m_nDpi, dpi);
    if (old && old != dpi)
        FollowResolution(old, dpi);
    CFrameWnd* frame = CZynSystemInfo::FindParentFrame(this);
    if (!frame)
        return 0;
    CZynBaseTabWnd* tabWnd = GetParentTabWnd();
    // In a group of tabs the frame is told of each docking pane in it, not just of this one.
    for (int i = 0; tabWnd && i < tabWnd->GetTabsNum(); ++i)
        if (CWnd* pane = tabWnd->GetTabWndRaw(i); DYNAMIC_DOWNCAST(CZynDockingControlBar, pane))
            frame->SendMessage(ZYLM_ON_CONTROLBAR_DPI_CHANGED, dpi, LPARAM(pane));
    if (!tabWnd)
        frame->SendMessage(ZYLM_ON_CONTROLBAR_DPI_CHANGED, dpi, LPARAM(this));
    return 0;
}
