// Caption, border and caption buttons of a floating frame.

#include <algorithm>
#include <utility>

#include "bars/ZynCaptionButton.h"
#include "bars/ZynCaptionMenuButton.h"
#include "bars/ZynDockingControlBar.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/CustomizeButton.h"
#include "bars/toolbars/ZynToolBar.h"
#include "controls/ZynTooltipFactory.h"
#include "core/FramePlaces.h"
#include "core/WindowNesting.h"
#include "core/WorkingFocus.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynObjects.h"
#include "core/ZynResourceScope.h"
#include "core/ZynUILanguageManager.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynPaintDC.h"
#include "menus/ZynPopupMenu.h"
#include "resources/bars/Ids.h"
#include "theme/ZynVisualManager.h"

namespace
{

// Places, tracks, paints and hit-tests the caption buttons of a floating frame, together with its
// caption and border. The button list is the shared state: SetCaptionButtons rebuilds it,
// RepositionCaptionButtons places its buttons relative to the window's top left corner, and hit
// testing, tooltips and painting read those places. Painting goes through WM_NCPAINT to OnNcPaint,
// and m_rectRedraw narrows it to one button when it isn't empty. The hot and the pressed button
// are kept as hit codes, 0 for none, and looked up in the list when needed. At the end stands the
// handling of activation and focus, which passes the focus on to the pane.
constexpr int ButtonGap = 4;

}

// --- Buttons

void CZynMiniFrameWnd::SetCaptionButtons(DWORD flags)
{
    const BOOL maximized = IsMaximized();
    RemoveAllCaptionButtons();
    const CZynDockManager* dockManager = GetDockManager();
    // Overrides the caller's bit: the dock manager's settings decide on the maximize and menu
    // buttons, whatever was passed in. With a hosted toolbar the maximize bit is cleared, while
    // the menu bit stays as the caller gave it.
    const auto follow = [&flags](DWORD flag, BOOL on) { flags = on ? flags | flag : flags & ~flag; };
    follow(MaximizeButton, !m_bHostsToolbar && dockManager && dockManager->m_bMaximizeFloating);
    if (!m_bHostsToolbar)
        follow(MenuButton, dockManager && dockManager->m_bWindowPositionMenu);

    const CZynBaseControlBar* bar = GetFirstBar();
    if ((flags & CloseButton) && bar && bar->CanBeClosed())
        AddCaptionButton(HitClose);
    if (flags & MaximizeButton)
        AddCaptionButton(maximized ? HitRestore : HitMaximize);
    if (flags & PinButton)
        AddCaptionButton(HitPin);
    if (flags & AutoHideButton)
        AddCaptionButton(HitAutoHide);
    if (flags & MenuButton)
        AddCaptionButton(HitMenu);
    // Stored only now because RemoveAllCaptionButtons has set it to 0. It holds the adjusted
    // flags, so CloseButton may be set although the bar can't be closed and has no such button.
    m_dwCaptionButtons = flags;
    // The tools must exist before RepositionCaptionButtons, which ends by giving each of them its
    // rectangle.
    UpdateTooltips(FALSE);
    RepositionCaptionButtons();
    RedrawFrame();
}

// Adding a hit code twice gives back the position of the button that is already there. The list
// owns the new button until RemoveAllCaptionButtons deletes it.
POSITION CZynMiniFrameWnd::AddCaptionButton(UINT hit)
{
    if (CZynCaptionButton* button = FindCaptionButton(hit))
        return m_lstCaptionButtons.Find(button);
    return m_lstCaptionButtons.AddHead(hit == HitMenu ? new CZynCaptionMenuButton(this)
                                                      : new CZynCaptionButton(hit, this));
}

// Pointers to buttons taken earlier are invalid after this. m_nHotButton and m_nPressedButton are
// left alone: as codes they find the rebuilt button again, or nothing.
void CZynMiniFrameWnd::RemoveAllCaptionButtons()
{
    for (auto* button : ObjectsOf<CZynCaptionButton>(m_lstCaptionButtons))
        delete button;
    m_lstCaptionButtons.RemoveAll();
    m_dwCaptionButtons = 0;
}

CZynCaptionButton* CZynMiniFrameWnd::FindCaptionButton(UINT hit) const
{
    for (auto* button : ObjectsOf<CZynCaptionButton>(m_lstCaptionButtons))
        if (button->m_nHit == hit)
            return button;
    return nullptr;
}

// Takes screen coordinates and converts them to those of the frame, in which the buttons are
// placed.
CZynCaptionButton* CZynMiniFrameWnd::CaptionButtonFromPoint(CPoint point) const
{
    point = ToFrame(*this, point);
    for (auto* button : ObjectsOf<CZynCaptionButton>(m_lstCaptionButtons))
        if (button->GetRect().PtInRect(point))
            return button;
    return nullptr;
}

// The gaps are not counted: two buttons 16 wide give 32, not 36.
int CZynMiniFrameWnd::GetCaptionButtonsWidth() const
{
    int width = 0;
    for (auto* button : ObjectsOf<CZynCaptionButton>(m_lstCaptionButtons))
        width += button->GetRect().Width();
    return width;
}

// Buttons of the left are laid out from the left edge inwards, the others from the right edge.
// With the caption's right edge at 200 and buttons 16 wide, the first right one starts at 184 and
// the next at 164, ButtonGap apart. A hidden button takes no room and keeps its old point.
void CZynMiniFrameWnd::RepositionCaptionButtons()
{
    if (!m_hWnd)
        return;
    const CRect captionRect = GetCaptionRect();
    int left = captionRect.left, right = captionRect.right;
    for (auto* button : ObjectsOf<CZynCaptionButton>(m_lstCaptionButtons)) {
        if (button->m_bHidden)
            continue;
        const CSize size = button->GetSize(this);
        button->m_point.y = captionRect.top + (captionRect.Height() - size.cy) / 2;
        if (button->m_bLeft) {
            button->m_point.x = left;
            left += size.cx + ButtonGap;
        } else {
            // In a caption that is too narrow the buttons pile up at its left edge instead of
            // leaving it.
            button->m_point.x = std::max<int>(captionRect.left, right - size.cx);
            right = button->m_point.x - ButtonGap;
        }
    }
    UpdateTooltipRects();
}

void CZynMiniFrameWnd::RedrawCaptionButton(CZynCaptionButton* button)
{
    if (!button || !m_hWnd)
        return;
    // OnNcPaint clips to this rectangle. It has to be emptied after the painting, or the next
    // redraw of the whole frame would be cut down to this button.
    m_rectRedraw = button->GetRect();
    SendMessage(WM_NCPAINT);
    m_rectRedraw.SetRectEmpty();
    UpdateWindow();
}

// Takes screen coordinates. An open popup menu freezes the highlighting as it is.
void CZynMiniFrameWnd::OnTrackCaptionButtons(CPoint point)
{
    if (CZynPopupMenu::GetActiveMenu())
        return;
    CZynCaptionButton* button = CaptionButtonFromPoint(point);
    // A disabled button counts as none, so it neither lights up nor can be pressed.
    const UINT hot = button && button->m_bEnabled ? button->m_nHit : 0;
    if (hot != m_nHotButton) {
        // The new code is stored before anything is redrawn, and the old button is looked up by
        // the code it replaces.
        CZynCaptionButton* old = FindCaptionButton(std::exchange(m_nHotButton, hot));
        if (old)
            old->m_bHighlighted = FALSE;
        if (hot)
            button->m_bHighlighted = TRUE;
        RedrawCaptionButton(hot ? button : nullptr);
        RedrawCaptionButton(old);
    }
    // While a button is pressed the capture stays as it is, so the release arrives here even when
    // the mouse has left the button.
    if (m_nPressedButton)
        return;
    // Only with the mouse captured is its leaving noticed.
    if (m_nHotButton && GetCapture() != this)
        SetCapture();
    else if (!m_nHotButton && GetCapture() == this)
        ReleaseCapture();
}

void CZynMiniFrameWnd::StopCaptionButtonsTracking()
{
    // Each code is cleared before the capture is released and the button redrawn, so whatever
    // these calls trigger already finds tracking stopped. The capture is given back even if the
    // button no longer exists.
    for (UINT* hit : {&m_nPressedButton, &m_nHotButton}) {
        if (!*hit)
            continue;
        CZynCaptionButton* button = FindCaptionButton(std::exchange(*hit, 0));
        if (GetCapture() == this)
            ReleaseCapture();
        if (!button)
            continue;
        button->m_bPushed = button->m_bHighlighted = FALSE;
        RedrawCaptionButton(button);
    }
}

void CZynMiniFrameWnd::OnNcMouseMove(UINT hitTest, CPoint point)
{
    // The flag is only read here; OnMouseMove is what clears it.
    if (!m_bSkipMouseMove && !m_bInDrag)
        OnTrackCaptionButtons(point);
    CWnd::OnNcMouseMove(hitTest, point);
}

// A floating toolbar's options are those of its last button.
void CZynMiniFrameWnd::OnPressCaptionButton(UINT hit)
{
    CZynToolBar* toolBar = GetHostedToolBar();
    const CZynCaptionButton* button = FindCaptionButton(hit);
    // Apart from picking out the toolbar's menu button, this makes sure that there is a last
    // button: with a count of 0 the index below would be -1.
    if (hit != HitMenu || !button || !toolBar || toolBar->GetCount() == 0 || CZynToolBar::m_bCustomizeMode)
        return;
    auto* customize = dynamic_cast<CCustomizeButton*>(toolBar->GetButton(toolBar->GetCount() - 1));
    CZynPopupMenu* menu = customize ? customize->CreatePopupMenu() : nullptr;
    if (!menu)
        return;
    const CRect rect = FrameToScreen(*this, button->GetRect());
    // The menu opens at the button's lower edge, from its left side in a right-to-left layout and
    // from its right side otherwise.
    menu->Create(this, GetExStyle() & WS_EX_LAYOUTRTL ? rect.left : rect.right, rect.bottom, nullptr);
}

// --- Tooltips

void CZynMiniFrameWnd::UpdateTooltips(BOOL force)
{
    if (!AfxGetSafeHwnd(m_pToolTip))
        return;
    const int buttons = int(m_lstCaptionButtons.GetCount());
    // An equal count is enough, since a tool holds neither text nor a lasting rectangle: OnNotify
    // supplies the one and UpdateTooltipRects the other.
    if (!force && m_pToolTip->GetToolCount() == buttons)
        return;
    for (int tool = m_pToolTip->GetToolCount(); tool > 0; --tool)
        m_pToolTip->DelTool(this, UINT_PTR(tool));
    // The callback text makes the tooltip ask with TTN_NEEDTEXTW, which OnNotify answers. The
    // numbers start at 1, so the button at list index 0 has tool 1.
    for (int tool = 1; tool <= buttons; ++tool)
        m_pToolTip->AddTool(this, LPSTR_TEXTCALLBACKW, CRect(0, 0, 0, 0), UINT_PTR(tool));
}

void CZynMiniFrameWnd::UpdateTooltipRects()
{
    if (!AfxGetSafeHwnd(m_pToolTip))
        return;
    CRect rect;
    GetWindowRect(rect);
    // Tools are placed in client coordinates, where the caption lies above 0. With the window's
    // corner at (-8, -31) there, a button at (100, 8) of the frame gets its tool at (92, -23).
    ScreenToClient(rect);
    int tool = 0;
    for (auto* button : ObjectsOf<CZynCaptionButton>(m_lstCaptionButtons)) {
        // There can be fewer tools than buttons when the list has changed since UpdateTooltips
        // last ran.
        if (++tool > m_pToolTip->GetToolCount())
            break;
        const CRect buttonRect = button->m_bHidden ? CRect(0, 0, 0, 0) : button->GetRect() + rect.TopLeft();
        m_pToolTip->SetToolRect(this, UINT_PTR(tool), buttonRect);
    }
}

LRESULT CZynMiniFrameWnd::OnUpdateTooltips(WPARAM wParam, LPARAM)
{
    if (wParam & CZynTooltipFactory::MiniFrames) {
        CZynTooltipFactory::CreateToolTip(m_pToolTip, this, CZynTooltipFactory::MiniFrames);
        UpdateTooltips(FALSE);
        UpdateTooltipRects();
    }
    return 0;
}

// A name the button gives itself comes first and is returned untranslated. A hit code without a
// case leaves the text empty before it is translated, and OnNotify shows no tooltip for an empty
// text.
CString CZynMiniFrameWnd::GetTooltipText(CZynCaptionButton* button) const
{
    CString text;
    if (button->GetAccessibleName(text) && !text.IsEmpty())
        return text;
    CZynResourceScope resources;
    switch (button->m_nHit) {
    case HitAutoHide:
    case HitPin: text.LoadString(IDS_ZYN_AUTOHIDE); break;
    case HitClose: text.LoadString(IDS_ZYN_PANE_CLOSE); break;
    case HitMenu: text.LoadString(m_bHostsToolbar ? IDS_ZYN_TOOLBAR_OPTIONS : IDS_ZYN_WINDOW_POSITION); break;
    case HitMaximize: text = u"Maximize"; break;
    case HitRestore: text = u"Restore Down"; break;
    }
    GetUILanguageManager()->TranslateString(text, CZynUILanguageManager::MessageString);
    return text;
}

BOOL CZynMiniFrameWnd::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    auto* header = reinterpret_cast<NMHDR*>(lParam);
    if (header->code != UINT(TTN_NEEDTEXTW) || header->hwndFrom != AfxGetSafeHwnd(m_pToolTip) ||
        CZynPopupMenu::GetActiveMenu())
        return CWnd::OnNotify(wParam, lParam, result);
    // Turns the tool number back into a list index: tool 3 is index 2. FindIndex gives null past
    // the end of the list, and then no text is supplied.
    const POSITION pos = header->idFrom > 0 ? m_lstCaptionButtons.FindIndex(INT_PTR(header->idFrom) - 1) : nullptr;
    if (!pos)
        return FALSE;
    // There is one buffer for all floating frames, so each request overwrites the text of the one
    // before.
    static CString text; // the tooltip reads it after this has returned
    text = GetTooltipText(static_cast<CZynCaptionButton*>(m_lstCaptionButtons.GetAt(pos)));
    if (text.IsEmpty())
        return FALSE;
    reinterpret_cast<NMTTDISPINFO*>(lParam)->lpszText = const_cast<LPWSTR>(LPCWSTR(text));
    if (result)
        *result = 0;
    return TRUE;
}

BOOL CZynMiniFrameWnd::PreTranslateMessage(MSG* msg)
{
    if (AfxGetSafeHwnd(m_pToolTip))
        m_pToolTip->RelayEvent(msg);
    // The key is addressed to the focused window inside the frame, so it is passed to the frame's
    // OnChar by hand. Returning TRUE keeps the pane from handling the same Escape.
    if (m_bInDrag && msg->message == WM_KEYDOWN && msg->wParam == VK_ESCAPE) {
        SendMessage(WM_CHAR, VK_ESCAPE); // the pane has the focus
        return TRUE;
    }
    return CWnd::PreTranslateMessage(msg);
}

// A letter with Alt that no field in the pane has is for the frame's menu bar.
LRESULT CZynMiniFrameWnd::OnMenuChar(UINT character, UINT flags, CMenu*)
{
    CFrameWnd* frame = GetTopLevelFrame();
    // Character and flags are packed into wParam again as WM_MENUCHAR carries them; the menu
    // handle is not passed on.
    return frame ? frame->SendMessage(WM_MENUCHAR, MAKEWPARAM(character, flags)) : Default();
}

// --- Painting

CRect CZynMiniFrameWnd::GetCaptionRect() const
{
    CRect rect;
    GetWindowRect(rect);
    const CRect borderRect = GetFrameBorder();
    // Relative to the window's corner, not to the screen: a window 300 wide with a border of 4 and
    // a caption height of 20 gives (4, 4, 296, 24). Callers that compare with screen points add
    // the window's top left.
    return CRect(borderRect.left, borderRect.top, rect.Width() - borderRect.right, borderRect.top + m_nCaptionHeight);
}

void CZynMiniFrameWnd::RedrawFrame()
{
    if (m_hWnd)
        SendMessage(WM_NCPAINT);
}

void CZynMiniFrameWnd::OnNcPaint()
{
    const CZynDockManager* dockManager = GetDockManager();
    if (!dockManager || dockManager->IsUpdateLocked() || !IsWindowVisible())
        return;
    // Themes colour the border by the focus: what has been drawn is what the next change must differ from.
    if (const BOOL active = IsWithin(m_hWnd, GetWorkingFocus()); active != m_bCaptionActive) {
        m_bCaptionActive = active;
        m_rectRedraw.SetRectEmpty(); // one button was to be drawn, but all of it has another colour now
        UpdateShadowColor();
    }
    CZynWindowDC dc(this);
    const CRect rect = CZynCommonTools::GetNonClientPaintRect(this, &dc);
    // PaintFrame draws the whole frame each time; the clipping is what limits a button's redraw to
    // that button.
    if (!m_rectRedraw.IsRectEmpty())
        dc.IntersectClipRect(m_rectRedraw);
    CZynMemoryDC memory(dc, rect);
    PaintFrame(&memory.GetDC());
}

void CZynMiniFrameWnd::PaintFrame(CDC* dc)
{
    // The order matters, as each step paints over the one before: border, caption background,
    // text, buttons.
    DrawBorders(dc);
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    const COLORREF textColor = manager->DrawMiniFrameCaption(dc, GetCaptionRect(), this, IsCaptionActive());
    // This colour lasts for one painting only; DrawCaptionButtons sets it back to NoColor. The
    // buttons get the theme's colour as it is, while the text's goes through ReadableColor.
    for (auto* button : ObjectsOf<CZynCaptionButton>(m_lstCaptionButtons))
        button->m_clrForeground = textColor;

    CFont* font = manager->UseLargeCaptionFont()      ? CZynCommonTools::GetMediumFont(this)
                  : manager->IsMiniFrameCaptionBold() ? CZynCommonTools::GetBoldFont(this)
                                                      : CZynCommonTools::GetRegularFont(this);
    CFont* oldFont = dc->SelectObject(font);
    dc->SetBkMode(TRANSPARENT);
    constexpr double CaptionContrast = 3; // as much as bold letters need
    dc->SetTextColor(ReadableColor(dc, GetCaptionTextRect(), textColor, CaptionContrast));
    manager->DrawBarCaptionText(dc, GetFirstPane(), IsCaptionActive(), GetDrawnCaptionText(), GetCaptionTextRect());
    dc->SelectObject(oldFont);
    DrawCaptionButtons(dc);
}

void CZynMiniFrameWnd::DrawBorders(CDC* dc)
{
    CRect rect;
    GetWindowRect(rect);
    // A window DC has its origin at the window's corner, so the rectangle is moved to (0, 0).
    rect.OffsetRect(-rect.TopLeft());
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    if (auto* toolBar = GetHostedToolBar()) {
        dc->FillRect(rect, &SystemInfo().m_brBtnFace);
        manager->DrawToolbarFrameBorder(dc, toolBar, rect, GetFrameBorder());
    } else {
        manager->DrawMiniFrameBorder(dc, this, rect, GetFrameBorder());
    }
}

// Between the buttons of the left and those of the right.
CRect CZynMiniFrameWnd::GetCaptionTextRect() const
{
    // With a caption from 4 to 296, a left button from 4 to 20 and a right one starting at 276,
    // the text gets 22 to 276, and 24 to 274 after deflating. It relies on the places
    // RepositionCaptionButtons has set.
    CRect rect = GetCaptionRect();
    for (auto* button : ObjectsOf<CZynCaptionButton>(m_lstCaptionButtons)) {
        if (button->m_bHidden)
            continue;
        const CRect buttonRect = button->GetRect();
        if (button->m_bLeft)
            rect.left = std::max<int>(rect.left, buttonRect.right + 2);
        else
            rect.right = std::min(rect.right, buttonRect.left);
    }
    rect.DeflateRect(2, 0);
    return rect;
}

CString CZynMiniFrameWnd::GetDrawnCaptionText() const
{
    CString text = GetCaptionText();
    // Translated before the change to upper case, so the lookup gets the text as the bar has it.
    // The control ID tells the language manager which bar it belongs to.
    if (CWnd* bar = GetControlBar())
        GetUILanguageManager()->TranslateString(text, CZynUILanguageManager::ControlBar,
                                                reinterpret_cast<void*>(INT_PTR(bar->GetDlgCtrlID())));
    if (Theme().IsCaptionTextUpperCase())
        text.MakeUpper();
    return text;
}

void CZynMiniFrameWnd::DrawCaptionButtons(CDC* dc)
{
    for (auto* button : ObjectsOf<CZynCaptionButton>(m_lstCaptionButtons)) {
        // This stays set after the drawing, so tracking treats these buttons as enabled too.
        if (CZynToolBar::m_bCustomizeMode)
            button->m_bEnabled = TRUE;
        // The last argument is FALSE only for the pin button of a pinned frame.
        button->OnDraw(dc, IsCaptionActive(), TRUE, button->m_nHit != HitPin || !m_bPinned);
        button->m_clrForeground = NoColor;
    }
}

void CZynMiniFrameWnd::SetCaptionActive(BOOL active)
{
    // OnIdleUpdateCmdUI calls this at every idle update, so an unchanged state must not cause a
    // repaint.
    if (m_bCaptionActive == active)
        return;
    m_bCaptionActive = active;
    RedrawFrame();
    UpdateShadowColor();
}

BOOL CZynMiniFrameWnd::OnNcActivate(BOOL active)
{
    // Remembers which window in the frame had the focus when the frame is deactivated; FocusPane
    // gives it back.
    if (const HWND focus = ::GetFocus(); !active && ::IsChild(m_hWnd, focus))
        m_hwndPaneFocus = focus;
    if (!(GetStyle() & MFS_SYNCACTIVE))
        SetCaptionActive(GetFocus() == this);
    // The base class is not called, since the default handling would draw a standard caption over
    // this one. TRUE lets the change of activation go ahead.
    return TRUE;
}

LRESULT CZynMiniFrameWnd::OnIdleUpdateCmdUI(WPARAM, LPARAM)
{
    SetCaptionActive(IsWithin(m_hWnd, GetWorkingFocus()));
    SendMessageToDescendants(WM_IDLEUPDATECMDUI, TRUE, 0, TRUE, TRUE);
    return 0;
}

// --- Where the mouse is

BOOL CZynMiniFrameWnd::IsCustomizeLocked() const
{
    // In customize mode only frames with a toolbar still react; for the others HitTest answers
    // HTNOWHERE.
    return CZynToolBar::m_bCustomizeMode && !GetHostedToolBar();
}

// Takes screen coordinates and tests the client area, then the caption, then the border. With
// detectCaption the whole caption, buttons included, is HTCAPTION, which is what docking asks for;
// without it a button answers with its own code.
UINT CZynMiniFrameWnd::HitTest(CPoint point, BOOL detectCaption) const
{
    CRect rect, clientRect;
    GetWindowRect(rect);
    if (IsCustomizeLocked() || !rect.PtInRect(point))
        return HTNOWHERE;
    GetClientRect(clientRect);
    ClientToScreen(clientRect);
    if (clientRect.PtInRect(point))
        return HTCLIENT;
    if ((GetCaptionRect() + rect.TopLeft()).PtInRect(point)) {
        if (detectCaption)
            return HTCAPTION;
        const CZynCaptionButton* button = CaptionButtonFromPoint(point);
        return button ? button->m_nHit : UINT(HTCLIENT); // a press there begins a drag
    }

    const CRect borderRect = GetFrameBorder();
    if (borderRect == CRect(0, 0, 0, 0))
        return HTNOWHERE;
    const bool top = point.y < rect.top + borderRect.top, bottom = point.y >= rect.bottom - borderRect.bottom;
    const bool left = point.x < rect.left + borderRect.left, right = point.x >= rect.right - borderRect.right;
    // A toolbar's frame has no corners for sizing; where two edges meet, the top wins over the
    // sides and the left over the bottom.
    if (m_bHostsToolbar)
        return top ? HTTOP : left ? HTLEFT : bottom ? HTBOTTOM : right ? HTRIGHT : HTNOWHERE;

    // Corners reach half a cursor along each edge, further than the border is thick. With a 32
    // pixel cursor and a border of 4, a point on the top border 10 pixels from the left is still
    // HTTOPLEFT.
    const int cornerWidth = CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXCURSOR) / 2;
    const int cornerHeight = CZynCommonTools::GetSystemMetricsForWindow(this, SM_CYCURSOR) / 2;
    const bool nearTop = point.y < rect.top + cornerHeight, nearBottom = point.y >= rect.bottom - cornerHeight;
    const bool nearLeft = point.x < rect.left + cornerWidth, nearRight = point.x >= rect.right - cornerWidth;
    if (nearTop && nearLeft)
        return HTTOPLEFT;
    if (nearTop && nearRight)
        return HTTOPRIGHT;
    if (nearBottom && nearRight)
        return HTBOTTOMRIGHT;
    if (nearBottom && nearLeft)
        return HTBOTTOMLEFT;
    return top ? HTTOP : right ? HTRIGHT : bottom ? HTBOTTOM : left ? HTLEFT : HTNOWHERE;
}

LRESULT CZynMiniFrameWnd::OnNcHitTest(CPoint point)
{
    return HitTest(point, FALSE);
}

// Buttons of a toolbar leave the focus where the user types; its fields take it themselves.
int CZynMiniFrameWnd::OnMouseActivate(CWnd* desktopWnd, UINT hitTest, UINT message)
{
    if (!GetHostedToolBar())
        return CWnd::OnMouseActivate(desktopWnd, hitTest, message);
    // Since activation is refused below, the frame has to be raised here by hand.
    SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    return MA_NOACTIVATE;
}

void CZynMiniFrameWnd::OnSetFocus(CWnd* oldWnd)
{
    CWnd::OnSetFocus(oldWnd);
    if (GetHostedToolBar())
        m_hwndRestoreFocus = AfxGetSafeHwnd(oldWnd);
    // The frame doesn't keep the focus for itself but hands it to its first visible bar.
    FocusPane(dynamic_cast<CZynBaseControlBar*>(GetFirstVisibleBar()));
    if (CFrameWnd* frame = GetParentFrame())
        frame->SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
}

void CZynMiniFrameWnd::FocusPane(CZynBaseControlBar* pane)
{
    // Emptied on reading, so a remembered window is used once and OnNcActivate has to note it
    // again.
    const HWND before = std::exchange(m_hwndPaneFocus, nullptr);
    // IsWindowVisible is false for every child of a hidden frame, so the child's answer counts
    // only when the frame itself is visible.
    const BOOL isShown = ::IsWindowVisible(before) || !IsWindowVisible(); // or it is about to be
    // IsChild also turns down null, a destroyed window and one that has moved to another frame;
    // then the pane gets the focus if it can take it.
    if (::IsChild(m_hWnd, before) && isShown)
        ::SetFocus(before);
    else if (pane && pane->CanFocus())
        pane->SetFocus();
}
