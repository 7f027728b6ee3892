/*
 * Lets one toolbar button stand for a whole toolbar: a short click runs its current command, a
 * longer press opens a popup with a copy of the bar. OnClick starts a delay, and when it ends the
 * button creates a frame that builds the copy from the source bar and takes the mouse capture. A
 * choice there becomes the button's command, the frame is hidden, and the command goes out. Button
 * and frame point at each other, and whichever goes first clears the other's pointer. The frame
 * deletes itself, so its pointer must not be used after that.
 */
#include "bars/toolbars/ZynDropDownToolBar.h"

#include <algorithm>

#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynPaintDC.h"
#include "resources/bars/Ids.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynDropDownToolBar, CZynToolBar, 1)
IMPLEMENT_DYNCREATE(CZynDropDownFrame, CMiniFrameWnd)
IMPLEMENT_SERIAL(CZynDropDownToolbarButton, CZynToolbarButton, VERSIONABLE_SCHEMA | 1)

// --- The toolbar

BEGIN_MESSAGE_MAP(CZynDropDownToolBar, CZynToolBar)
ON_WM_MOUSEMOVE()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
END_MESSAGE_MAP()

// On dark themes they look as those of other toolbars, unless the program wants them otherwise.
static void TakeThemeKind(CZynToolBarImages& images)
{
    // Only strips still at 0 take the shared kind, so a value set before loading stays.
    for (CZynImageStrip* strip : images.All())
        if (strip->m_nThemeKind == 0)
            strip->m_nThemeKind = CZynToolBar::GetImages().m_images.m_nThemeKind;
}

// The caller's wish about locking is ignored and TRUE passed on, because the popup and the button
// read their images from m_LockedImages.
BOOL CZynDropDownToolBar::LoadBitmap(UINT id, UINT coldId, UINT menuId, BOOL, UINT disabledId, UINT menuDisabledId)
{
    TakeThemeKind(m_LockedImages);
    return CZynToolBar::LoadBitmap(id, coldId, menuId, TRUE, disabledId, menuDisabledId);
}

BOOL CZynDropDownToolBar::LoadToolBar(UINT id, UINT coldId, UINT menuId, BOOL, UINT disabledId, UINT menuDisabledId,
                                      UINT hotId)
{
    TakeThemeKind(m_LockedImages);
    return CZynToolBar::LoadToolBar(id, coldId, menuId, TRUE, disabledId, menuDisabledId, hotId);
}

// Tells the copy in the popup from the application's own bar by the class of the parent window;
// the mouse and command handlers branch on it. The window is checked first because GetParent needs
// one.
CZynDropDownFrame* CZynDropDownToolBar::GetDropDownFrame() const
{
    return m_hWnd ? DYNAMIC_DOWNCAST(CZynDropDownFrame, GetParent()) : nullptr;
}

// The small frame knows no commands, the owner does.
CCmdTarget* CZynDropDownToolBar::GetUpdateTarget() const
{
    CWnd* owner = GetCommandTarget();
    if (!GetDropDownFrame() || !owner)
        return CZynToolBar::GetUpdateTarget();
    // An owner that is no frame, such as a view, leads to the frame around it. Only when there is
    // none does the owner itself become the target.
    CFrameWnd* frame = owner->IsFrameWnd() ? static_cast<CFrameWnd*>(owner) : owner->GetParentFrame();
    return frame ? frame : static_cast<CCmdTarget*>(owner);
}

// In the popup the given target is replaced by the owner's frame. If that is no CFrameWnd the cast
// gives null, and the buttons keep the state they have.
void CZynDropDownToolBar::OnUpdateCmdUI(CFrameWnd* target, BOOL disableIfNoHandler)
{
    if (GetDropDownFrame())
        target = DYNAMIC_DOWNCAST(CFrameWnd, GetUpdateTarget());
    if (target)
        CZynToolBar::OnUpdateCmdUI(target, disableIfNoHandler);
}

// Takes client coordinates, which can lie beyond the window while the mouse is captured. PtInRect
// leaves out the right and bottom edges: in a bar 100 wide, x = 99 is inside and x = 100 is
// outside.
bool CZynDropDownToolBar::IsOutside(CPoint point) const
{
    CRect rect;
    GetClientRect(rect);
    return !rect.PtInRect(point);
}

// Gives FALSE for the application's own bar and for buttons that are disabled or have no command.
BOOL CZynDropDownToolBar::OnButtonClicked(CZynToolbarButton* button)
{
    CZynDropDownFrame* frame = GetDropDownFrame();
    if (!frame || button->IsDisabled() || !button->HasCommand())
        return FALSE;
    // The id is read first, so that nothing below needs the button any more.
    const UINT command = button->m_nID;
    if (frame->m_pParentButton)
        frame->m_pParentButton->SetDefaultCommand(command);
    // Hides the popup before the command runs, so it does not stay on the screen over whatever the
    // command opens.
    frame->Close();
    SendButtonCommand(command, TRUE);
    return TRUE;
}

// As in a menu, the button under the mouse is the pressed one.
void CZynDropDownToolBar::OnMouseMove(UINT flags, CPoint point)
{
    if (!GetDropDownFrame()) {
        CZynToolBar::OnMouseMove(flags, point);
        return;
    }
    // Windows also sends this message when the mouse has not moved, for example after windows
    // change beneath it.
    if (point == m_ptLastMouse)
        return;
    m_ptLastMouse = point;
    int hot = HitTest(point);
    if (const CZynToolbarButton* button = GetButton(hot);
        button && (button->IsSeparator() || (button->IsDisabled() && !AllowsDisabledHighlight())))
        hot = -1;
    // From here on the hot button has changed. Going from button 2 to 4 takes the Pressed bit from
    // 2, gives it to 4 and repaints both; -1 on either side means that there is none.
    if (hot == m_nHot)
        return;
    const int old = std::exchange(m_nHot, hot);
    m_nPressed = hot;
    if (old >= 0)
        SetButtonStyle(old, GetButtonStyle(old) & ~UINT(CZynToolbarButton::Pressed));
    if (hot >= 0)
        SetButtonStyle(hot, GetButtonStyle(hot) | CZynToolbarButton::Pressed);
    InvalidateButton(old);
    InvalidateButton(hot);
    SetHighlightedButton(hot);
    if (hot >= 0)
        ShowCommandMessageString(GetItemID(hot));
    else if (CWnd* target = GetCommandTarget())
        target->SendMessage(WM_SETMESSAGESTRING, AFX_IDS_IDLEMESSAGE);
    // Paints at once, so that the mark keeps up with a mouse that moves fast.
    UpdateWindow();
}

// A press outside arrives here only because the toolbar holds the capture.
void CZynDropDownToolBar::OnLButtonDown(UINT flags, CPoint point)
{
    if (CZynDropDownFrame* frame = GetDropDownFrame(); frame && IsOutside(point))
        frame->Close();
    else
        CZynToolBar::OnLButtonDown(flags, point);
}

// Ends the press that opened the popup as well as later clicks. A release outside closes it, one
// on a button goes to the base class, and one on a separator leaves the popup open.
void CZynDropDownToolBar::OnLButtonUp(UINT flags, CPoint point)
{
    CZynDropDownFrame* frame = GetDropDownFrame();
    if (!frame || m_bCustomizeMode) {
        CZynToolBar::OnLButtonUp(flags, point);
        return;
    }
    if (IsOutside(point)) {
        frame->Close();
        return;
    }
    // The base class may run a command that destroys this window and its frame. The handle is kept
    // in a local so that it can be tested afterwards without touching a member.
    const HWND hwnd = m_hWnd;
    // The press may have begun on the drop-down button in another bar, so the button now under the
    // mouse is entered as the pressed one.
    m_nPressed = m_nHot;
    if (m_nHot >= 0)
        SetButtonStyle(m_nHot, GetButtonStyle(m_nHot) & ~UINT(CZynToolbarButton::Pressed));
    CZynToolBar::OnLButtonUp(flags, point);
    if (::IsWindow(hwnd) && frame->IsWindowVisible())
        SetCapture(); // the next press beside it closes the frame
}

// --- Its frame

BEGIN_MESSAGE_MAP(CZynDropDownFrame, CMiniFrameWnd)
ON_WM_CREATE()
ON_WM_CLOSE()
ON_WM_DESTROY()
ON_WM_SIZE()
ON_WM_ERASEBKGND()
ON_WM_PAINT()
ON_WM_MOUSEACTIVATE()
ON_WM_ACTIVATEAPP()
END_MESSAGE_MAP()

BOOL CZynDropDownFrame::Create(CWnd* parent, int x, int y, CZynDropDownToolBar* source)
{
    // Source and place must be set before CreateEx, since OnCreate and RecalcLayout run inside it
    // and read them.
    m_pSource = source;
    m_ptPlace = CPoint(x, y);
    // Without a window as parent, (-1, -1) becomes the screen's origin; otherwise it becomes the
    // point 5 pixels into the parent's client area.
    if (x == -1 && y == -1) {
        m_ptPlace = CPoint(0, 0);
        if (AfxGetSafeHwnd(parent)) {
            m_ptPlace = CPoint(5, 5);
            parent->ClientToScreen(&m_ptPlace);
        }
    }
    DWORD exStyle = 0;
    CWnd* owner = parent;
    if (AfxGetSafeHwnd(parent)) {
        // Only the mirrored layout is taken from the parent, none of its other extended styles.
        exStyle = parent->GetExStyle() & WS_EX_LAYOUTRTL;
        if (parent->GetOwner())
            owner = parent->GetOwner();
    }
    LPCTSTR runtimeClass =
        AfxRegisterWndClass(CS_SAVEBITS, ::LoadCursorW(nullptr, IDC_ARROW), HBRUSH(COLOR_BTNFACE + 1));
    // The window starts empty and gets its size from RecalcLayout in OnCreate. After a failure the
    // object has already been deleted by PostNcDestroy, so no member may be used.
    if (!CMiniFrameWnd::CreateEx(exStyle, runtimeClass, nullptr, WS_POPUP, CRect(m_ptPlace, CSize(0, 0)), owner))
        return FALSE;
    // Shown without activation, so that the application's window keeps the focus.
    ShowWindow(SW_SHOWNOACTIVATE);
    return TRUE;
}

// Without a parent button, or with one whose parent is not a toolbar, the answer is horizontal. So
// FALSE also means that there is a parent bar, on which RecalcLayout relies.
bool CZynDropDownFrame::IsParentHorizontal() const
{
    const auto* bar = DYNAMIC_DOWNCAST(CZynToolBar, m_pParentButton ? m_pParentButton->m_pWndParent : nullptr);
    return !bar || bar->IsHorizontal();
}

int CZynDropDownFrame::OnCreate(LPCREATESTRUCT create)
{
    if (CMiniFrameWnd::OnCreate(create) == -1 || !m_pSource)
        return -1;
    // Creates the same class as the source, so a derived toolbar also behaves as itself in the
    // popup. An object that does not fit is deleted here, and -1 stops the creation of the window.
    auto* object = m_pSource->GetRuntimeClass()->CreateObject();
    m_pToolBar.reset(DYNAMIC_DOWNCAST(CZynDropDownToolBar, object));
    if (!m_pToolBar) {
        delete object;
        return -1;
    }
    // It stands across the bar that it drops from.
    const DWORD align = IsParentHorizontal() ? CBRS_ALIGN_LEFT | CBRS_ALIGN_RIGHT : CBRS_ALIGN_TOP | CBRS_ALIGN_BOTTOM;
    if (!m_pToolBar->CreateEx(this, TBSTYLE_FLAT, WS_CHILD | WS_VISIBLE | align, CRect(1, 1, 1, 1),
                              AFX_IDW_TOOLBAR + 39))
        return -1;
    m_pToolBar->SetBarStyle(m_pToolBar->GetBarStyle() & ~DWORD(CBRS_GRIPPER));
    // The strips are paired by their index, which works because both lists come from All() of the
    // same type.
    const auto from = m_pSource->m_LockedImages.All(), to = m_pToolBar->m_LockedImages.All();
    for (size_t i = 0; i < from.size(); ++i)
        from[i]->ShareTo(*to[i]);
    m_pToolBar->m_LockedSizes = m_pSource->m_LockedSizes;
    m_pToolBar->m_bLockedNoDpiScaling = m_pSource->m_bLockedNoDpiScaling;
    // Commands and updates have to reach the window that serves the source bar, not this small
    // frame.
    CWnd* owner = m_pSource->GetOwner();
    m_pToolBar->SetOwner(owner ? owner : m_pSource->GetParent());
    for (int i = 0; i < m_pSource->GetCount(); ++i)
        m_pToolBar->InsertButton(*m_pSource->GetButton(i));
    // The size depends on the buttons, so this comes after they are inserted.
    RecalcLayout();
    m_pToolBar->SetCapture(); // the mouse button is still down
    return 0;
}

// May be called during creation, before there is a toolbar, and then does nothing. It starts from
// m_ptPlace each time and shifts only a local copy, so repeated calls do not make the popup
// wander.
void CZynDropDownFrame::RecalcLayout(BOOL)
{
    if (!m_hWnd || !m_pToolBar || !m_pToolBar->GetSafeHwnd())
        return;
    // The 6 and 8 hold the border of 2 on each side and a little room. A bar of 100 x 24 gives a
    // frame of 106 x 32, in which OnSize makes the toolbar 102 x 28.
    const CSize size = m_pToolBar->GetPopupBarSize(IsParentHorizontal()) + CSize(6, 8);
    const CRect workRect = CZynCommonTools::GetMonitorRectFromPoint(m_ptPlace);
    CPoint place = m_ptPlace;
    CWnd* parentBar = m_pParentButton ? m_pParentButton->m_pWndParent : nullptr;
    // With the work area ending at 1920 and a width of 106, x = 1850 becomes 1813. Beside a
    // vertical bar that could cover the button, so the popup goes to the bar's left side instead.
    if (place.x + size.cx > workRect.right) {
        place.x = workRect.right - size.cx - 1;
        if (!IsParentHorizontal()) {
            CRect barRect;
            parentBar->GetWindowRect(barRect);
            place.x = barRect.left - size.cx;
        }
    }
    // Flips the popup above the button. Under a horizontal bar with y = 1000, a popup height of 60
    // and a button height of 22, y becomes 1000 - 86 = 914, which leaves 4 pixels above the
    // button's top at 978. The work area's top is the limit.
    if (place.y + size.cy > workRect.bottom) {
        place.y -= m_pParentButton ? m_pParentButton->m_rect.Height() + size.cy + 4 : size.cy;
        place.y = std::max(place.y, workRect.top);
    }
    SetWindowPos(nullptr, place.x, place.y, size.cx, size.cy, SWP_NOACTIVATE | SWP_NOZORDER);
}

// Leaves free the 2 pixels that OnPaint uses for the border; the two must change together. WM_SIZE
// can come before the toolbar exists.
void CZynDropDownFrame::OnSize(UINT, int cx, int cy)
{
    if (m_pToolBar && m_pToolBar->GetSafeHwnd())
        m_pToolBar->CWnd::SetWindowPos(nullptr, 2, 2, cx - 4, cy - 4, SWP_NOACTIVATE | SWP_NOZORDER);
}

// Fills the whole background itself, since OnEraseBkgnd does nothing.
void CZynDropDownFrame::OnPaint()
{
    CZynPaintDC dc(this);
    CRect rect;
    GetClientRect(rect);
    dc.FillRect(rect, &SystemInfo().m_brBarFace);
    if (m_pToolBar)
        Theme().DrawToolbarFrameBorder(&dc, m_pToolBar.get(), rect, CRect(2, 2, 2, 2));
}

// Hides at once but destroys only when the posted message is handled, so a caller inside the
// toolbar can still finish its work with both objects alive.
void CZynDropDownFrame::Close()
{
    ShowWindow(SW_HIDE);
    PostMessage(WM_CLOSE);
}

// Skips the handling in CFrameWnd, which may ask the active document whether it can close.
void CZynDropDownFrame::OnClose()
{
    DestroyWindow();
}

// The frame is not activated by clicks, so switching to another application is noticed here. While
// toolbars are being customized it stays open.
void CZynDropDownFrame::OnActivateApp(BOOL active, DWORD)
{
    if (!active && !CZynToolBar::m_bCustomizeMode)
        PostMessage(WM_CLOSE);
}

// Takes the frame apart from its button. The button's m_pFrame is cleared before the mouse message
// is sent, because OnClickUp would otherwise call Close on a frame that is being destroyed.
void CZynDropDownFrame::OnDestroy()
{
    if (m_pToolBar && ::GetCapture() == m_pToolBar->GetSafeHwnd())
        ::ReleaseCapture();
    if (CZynDropDownToolbarButton* button = std::exchange(m_pParentButton, nullptr)) {
        button->m_pFrame = nullptr;
        button->m_nStyle &= ~UINT(CZynToolbarButton::Pressed);
        button->Redraw();
        // The bar still waits for the mouse button to come up.
        if (CWnd* bar = button->m_pWndParent; AfxGetSafeHwnd(bar)) {
            CPoint point;
            ::GetCursorPos(&point);
            // WM_LBUTTONUP carries client coordinates, so the bar gets the real mouse position in
            // its own terms.
            bar->ScreenToClient(&point);
            bar->SendMessage(WM_LBUTTONUP, 0, MAKELPARAM(point.x, point.y));
        }
    }
    CMiniFrameWnd::OnDestroy();
}

// Runs after the last message of the window. It requires that the frame was made with new, and it
// also deletes the toolbar copy.
void CZynDropDownFrame::PostNcDestroy()
{
    delete this;
}

// --- The button

CZynDropDownToolbarButton::CZynDropDownToolbarButton(LPCTSTR name, CZynDropDownToolBar* toolBar)
    : m_pDropDownToolBar(toolBar), m_strName(name)
{
    m_bLocked = TRUE;
    // An empty bar gives no command yet; OnCalculateSize tries again later.
    if (toolBar && toolBar->GetCount() > 0)
        SetDefaultCommand(toolBar->GetItemID(0));
}

// Stops the timer, which would otherwise reach a deleted button through m_pWaiting. The frame's
// link is cleared before Close, because its OnDestroy comes later and would write to this button.
CZynDropDownToolbarButton::~CZynDropDownToolbarButton()
{
    StopDelay();
    if (m_pFrame) {
        m_pFrame->m_pParentButton = nullptr;
        m_pFrame->Close();
    }
}

// Looks the pointer up among the existing toolbars without following it, so one left over from a
// deleted bar gives null.
CZynDropDownToolBar* CZynDropDownToolbarButton::GetDropDownToolBar() const
{
    return CZynToolBar::GetAllToolbars().Find(m_pDropDownToolBar) ? m_pDropDownToolBar : nullptr;
}

// With the toolbar gone nothing changes. A command that the toolbar lacks still becomes m_nID, but
// the image and text stay as they were and the result is 0.
int CZynDropDownToolbarButton::SetDefaultCommand(UINT command)
{
    CZynDropDownToolBar* toolBar = GetDropDownToolBar();
    if (!toolBar)
        return 0;
    m_nID = command;
    const CZynToolbarButton* button = toolBar->FindButton(command);
    if (!button)
        return 0;
    m_nCurrentImage = button->GetImage();
    m_bCurrentUserTool = button->m_bUserButton;
    m_strCurrentText = button->m_strText;
    Redraw();
    return int(command);
}

// Text and user image come from the current command while drawing, so whatever the base class has
// set here is cleared.
void CZynDropDownToolbarButton::OnChangeParentWnd(CWnd* parent)
{
    CZynToolbarButton::OnChangeParentWnd(parent);
    m_bText = FALSE;
    m_strText.Empty();
    m_bUserButton = FALSE;
}

// A source of another class gives only its base part. The open frame is not copied, as it points
// back to one button only.
void CZynDropDownToolbarButton::CopyFrom(const CZynToolbarButton& other)
{
    CZynToolbarButton::CopyFrom(other);
    const auto* source = DYNAMIC_DOWNCAST(CZynDropDownToolbarButton, const_cast<CZynToolbarButton*>(&other));
    if (!source)
        return;
    m_pDropDownToolBar = source->m_pDropDownToolBar;
    m_strName = source->m_strName;
    m_nCurrentImage = source->m_nCurrentImage;
    m_strCurrentText = source->m_strCurrentText;
    m_bCurrentUserTool = source->m_bCurrentUserTool;
}

// Its resource, or below zero the number of a bar that code has filled.
static int GetStoredNumber(const CZynDropDownToolBar* bar)
{
    // A bar with resource 130 gives 130, one without a resource but with control id 200 gives
    // -200. 0 means that there is nothing to find again.
    if (!AfxGetSafeHwnd(bar))
        return 0;
    return bar->m_nResourceId ? int(bar->m_nResourceId) : -std::max(bar->GetDlgCtrlID(), 0);
}

void CZynDropDownToolbarButton::Serialize(CArchive& archive)
{
    CZynToolbarButton::Serialize(archive);
    if (archive.IsStoring()) {
        archive << GetStoredNumber(GetDropDownToolBar()) << m_strName << m_nCurrentImage;
        return;
    }
    int number = 0;
    // The order must be the one used for storing.
    archive >> number >> m_strName >> m_nCurrentImage;
    m_pDropDownToolBar = nullptr;
    // Only bars that exist by now can be found, so they must be created before the button is
    // loaded. Other kinds of toolbars become null in the cast, give 0 and never match.
    for (POSITION pos = CZynToolBar::GetAllToolbars().GetHeadPosition(); pos && !m_pDropDownToolBar;) {
        auto* bar = DYNAMIC_DOWNCAST(CZynDropDownToolBar, CZynToolBar::GetAllToolbars().GetNext(pos));
        if (number != 0 && GetStoredNumber(bar) == number)
            m_pDropDownToolBar = bar;
    }
    // Takes image and text afresh from the bar found; the stored image number remains if the
    // command is not there.
    SetDefaultCommand(m_nID);
}

// --- Opening

void CZynDropDownToolbarButton::StopDelay()
{
    // One timer serves all buttons, so a button that is not waiting must not stop it for another
    // one.
    if (m_pWaiting != this)
        return;
    ::KillTimer(nullptr, std::exchange(m_nDelayTimer, 0));
    m_pWaiting = nullptr;
}

// Only starts the delay. A delay still running for another button is ended first, since the static
// members hold just one.
BOOL CZynDropDownToolbarButton::OnClick(CWnd*, BOOL)
{
    if (m_pWaiting)
        m_pWaiting->StopDelay();
    m_pWaiting = this;
    m_nDelayTimer = ::SetTimer(nullptr, 0, m_nDropDownDelay, &OnDelayOver);
    return FALSE;
}

void CZynDropDownToolbarButton::OnDelayOver(HWND, UINT, UINT_PTR timer, DWORD)
{
    CZynDropDownToolbarButton* button = m_pWaiting;
    // A timer message already queued when its timer was killed can still arrive. Its number no
    // longer fits, and it must not open anything.
    if (!button || timer != m_nDelayTimer) {
        ::KillTimer(nullptr, timer);
        return;
    }
    // The timer would repeat, so it is stopped before the popup opens.
    button->StopDelay();
    button->DropDownToolbar();
}

// FALSE means that no popup was open, TRUE that the release has closed one.
BOOL CZynDropDownToolbarButton::OnClickUp()
{
    StopDelay(); // a short click runs the command
    if (!m_pFrame)
        return FALSE;
    m_pFrame->Close();
    return TRUE;
}

// Opens the popup unless it is open already, the source bar is gone or the button has no window
// around it.
BOOL CZynDropDownToolbarButton::DropDownToolbar()
{
    CZynDropDownToolBar* toolBar = GetDropDownToolBar();
    if (!toolBar || m_pFrame || !AfxGetSafeHwnd(m_pWndParent))
        return FALSE;
    const auto* parentBar = DYNAMIC_DOWNCAST(CZynToolBar, m_pWndParent);
    const BOOL mirrored = (m_pWndParent->GetExStyle() & WS_EX_LAYOUTRTL) != 0;
    // For a button at (40, 2, 70, 24) the popup starts at (39, 24) below a horizontal bar and at
    // (71, 2) beside a vertical one. In a mirrored window the sides change places.
    CPoint point(mirrored ? m_rect.right + 1 : m_rect.left - 1, m_rect.bottom);
    if (parentBar && !parentBar->IsHorizontal())
        point = CPoint(mirrored ? m_rect.left - 1 : m_rect.right + 1, m_rect.top);
    m_pWndParent->ClientToScreen(&point);
    m_pFrame = new CZynDropDownFrame;
    // Must be set before Create, which already needs the button to find the bar's direction.
    m_pFrame->m_pParentButton = this;
    if (!m_pFrame->Create(m_pWndParent, point.x, point.y, toolBar)) {
        m_pFrame = nullptr; // it has deleted itself
        return FALSE;
    }
    Redraw();
    return TRUE;
}

// --- Look

int CZynDropDownToolbarButton::GetTriangleSize() const
{
    return CZynCommonTools::ScaleByDpi(7, m_pWndParent);
}

CSize CZynDropDownToolbarButton::OnCalculateSize(CDC* dc, const CSize& defaultSize, BOOL horz)
{
    if (const CZynDropDownToolBar* toolBar = GetDropDownToolBar(); !HasCommand() && toolBar && toolBar->GetCount())
        SetDefaultCommand(toolBar->GetItemID(0));
    // Lends the current command's image to the base class for measuring.
    const CZynValueScope image(m_nImage, m_nCurrentImage), shown(m_bImage, TRUE);
    CSize size = CZynToolbarButton::OnCalculateSize(dc, defaultSize, horz);
    // With a triangle size of 7, large icons add 9 and small ones 7 / 2 + 1 = 4. OnDraw takes a
    // similar strip away from the content.
    if (m_bVisible)
        size.cx += CZynToolBar::IsLargeIcons() ? GetTriangleSize() + 2 : GetTriangleSize() / 2 + 1;
    return size;
}

// Draws a right-angled triangle in the lower right corner. With size 7, small icons, a gap of 3
// and a button ending at (70, 24), its points are (63, 21), (67, 21) and (67, 17).
void CZynDropDownToolbarButton::DrawTriangle(CDC* dc, BOOL highlight, int size) const
{
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    const int shift = IsPressed() && manager->ShiftPressedButtonContent() ? 1 : 0;
    const int leg = CZynToolBar::IsLargeIcons() ? size : size / 2 + 1;
    const int gap = CZynCommonTools::ScaleByDpi(3, m_pWndParent);
    const CPoint corner(m_rect.right - gap + shift, m_rect.bottom - gap + shift);
    const POINT points[] = {{corner.x - leg, corner.y}, {corner.x, corner.y}, {corner.x, corner.y - leg}};

    const int state = highlight ? Hot : IsPressed() || IsChecked() ? Marked : Normal;
    CBrush brush(IsDisabled()
                     ? SystemInfo().m_clrBtnShadow
                     : manager->GetToolbarButtonTextColor(const_cast<CZynDropDownToolbarButton*>(this), state));
    // The old brush and pen go back into the DC before the local brush is destroyed. Without a pen
    // only the area is filled.
    CBrush* oldBrush = dc->SelectObject(&brush);
    CGdiObject* oldPen = dc->SelectStockObject(NULL_PEN);
    dc->Polygon(points, 3);
    dc->SelectObject(oldBrush);
    dc->SelectObject(static_cast<CPen*>(oldPen));
}

// Ignores the strip it is given and draws the current command with the images of the drop-down
// bar. If that bar is gone, only background, triangle and border remain.
void CZynDropDownToolbarButton::OnDraw(CDC* dc, const CRect& rect, CZynImageStrip*, BOOL horz, BOOL customize,
                                       BOOL highlight, BOOL border, BOOL grayDisabled)
{
    const CZynValueScope highlighted(m_bHighlighted, highlight);
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    FillBackground(dc, rect, highlight);
    const int size = GetTriangleSize();
    const BOOL large = CZynToolBar::IsLargeIcons();
    if (CZynDropDownToolBar* toolBar = GetDropDownToolBar()) {
        CZynToolBarImages& images = toolBar->m_LockedImages;
        CZynImageStrip* strip = large && images.m_large.GetCount() > 0 ? &images.m_large : &images.m_images;
        if (m_bCurrentUserTool)
            strip = CZynToolBar::GetUserImages();
        const double scale = toolBar->m_bLockedNoDpiScaling ? 1.0 : CZynCommonTools::GetDpiScale(m_pWndParent);
        // The strip belongs to the bar and is scaled only while its factor is still 1, so later
        // drawing does not scale it again.
        if (strip && scale != 1 && strip->m_dScale == 1 && !CZynSystemInfo::IsPerMonitorDpiAwareV2())
            strip->Scale(scale);
        const CSize imageSize = large ? toolBar->m_LockedSizes.m_largeImage : toolBar->m_LockedSizes.m_image;
        // Adding 0.5 rounds: at a scale of 1.5, 16 x 15 becomes 24 x 23.
        const CSize destSize(int(imageSize.cx * scale + 0.5), int(imageSize.cy * scale + 0.5));

        CString shownText = m_strText;
        if (m_bTextBelow && horz)
            shownText = m_strCurrentText.IsEmpty() ? CZynCommonTools::LoadTooltipText(m_nID) : m_strCurrentText;
        // m_bDrawingImage switches off the extra padding in WantsExtraPadding while the base class
        // draws.
        const CZynValueScope drawing(m_bDrawingImage, TRUE), background(m_bNoBackground, TRUE), shown(m_bImage, TRUE);
        const CZynValueScope image(m_nImage, m_nCurrentImage), user(m_nUserImage, m_nCurrentImage);
        const CZynValueScope isUser(m_bUserButton, m_bCurrentUserTool);
        const CZynValueScope text(m_strText, shownText);
        CRect contentRect = rect;
        contentRect.right -= (large ? 2 * size : size) / 2 + 1;
        CZynImageDrawState state;
        const BOOL hasImages = strip && strip->GetCount() > 0 && strip->PrepareDraw(state, destSize, FALSE, TRUE);
        // Drawn without a border, because the border below has to enclose the triangle too.
        CZynToolbarButton::OnDraw(dc, contentRect, hasImages ? strip : nullptr, horz, customize, highlight, FALSE,
                                  grayDisabled);
        if (hasImages)
            strip->EndDraw(state);
    }
    DrawTriangle(dc, highlight, size);

    if (customize || !border || !HasBorder())
        return;
    // An open popup keeps the button marked even when the mouse is elsewhere.
    if (m_pFrame || IsPressed() || IsChecked())
        manager->DrawButtonBorder(dc, this, rect, Marked);
    else if (highlight && !IsDisabled() && !IsIndeterminate())
        manager->DrawButtonBorder(dc, this, rect, Hot);
}

int CZynDropDownToolbarButton::OnDrawOnCustomizeList(CDC* dc, const CRect& rect, BOOL selected)
{
    // The button's own text is kept empty, so the list shows the name given to it.
    const CZynValueScope text(m_strText, m_strName);
    return CZynToolbarButton::OnDrawOnCustomizeList(dc, rect, selected);
}

// --- In menus and customization

BOOL CZynDropDownToolbarButton::ExportToMenuButton(CZynToolbarMenuButton& button) const
{
    // Turns the bar into a submenu with the same commands and separators. Without the bar it
    // returns FALSE.
    CZynToolbarButton::ExportToMenuButton(button);
    const CZynDropDownToolBar* toolBar = GetDropDownToolBar();
    if (!toolBar)
        return FALSE;
    CMenu menu;
    menu.CreatePopupMenu();
    for (int i = 0; i < toolBar->GetCount(); ++i) {
        const CZynToolbarButton* found = toolBar->GetButton(i);
        if (found->IsSeparator()) {
            menu.AppendMenu(MF_SEPARATOR);
            continue;
        }
        const CString text =
            found->m_strText.IsEmpty() ? CZynCommonTools::LoadTooltipText(found->m_nID) : found->m_strText;
        menu.AppendMenu(MF_STRING, found->m_nID, text);
    }
    // The entry only opens the submenu, so it has no command of its own.
    button.m_nID = 0;
    button.m_strText = m_strName;
    button.SetImage(NoImage);
    button.m_bImage = FALSE;
    // The local CMenu destroys its handle at the end of this method, so the handle may be used
    // only during this call.
    button.CreateFromMenu(menu.GetSafeHmenu());
    return TRUE;
}

BOOL CZynDropDownToolbarButton::OnCustomizeMenu(CMenu* menu)
{
    // Its look is that of the current command.
    for (UINT command : {IDC_ZYN_BUTTON_COPY_IMAGE, IDC_ZYN_BUTTON_APPEARANCE, IDC_ZYN_BUTTON_IMAGE,
                         IDC_ZYN_BUTTON_TEXT, IDC_ZYN_BUTTON_IMAGE_TEXT})
        menu->EnableMenuItem(command, MF_BYCOMMAND | MF_GRAYED);
    return TRUE;
}
