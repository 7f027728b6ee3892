// Mouse, keyboard, gestures and tips of a visual control.

#include "bars/toolbars/MenuKeys.h"
#include "controls/ZynToolTipCtrl.h"
#include "controls/ZynTooltipFactory.h"
#include "core/KeyAsShown.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynWindowGuard.h"
#include "dialogs/ZynPopupDlg.h"
#include "drawing/NoColor.h"
#include "drawing/ZynGdiPainter.h"
#include "frames/ZynPopupWindow.h"
#include "menus/ZynPopupMenu.h"
#include "visual/ZynBaseVisualCtrl.h"
#include "visual/ZynBaseVisualObject.h"

namespace
{

// The time between two ticks while a button is held. The first repeat comes after one whole
// interval, since a timer doesn't fire when it is set.
constexpr UINT RepeatMilliseconds = 200;

// An alert that only tells: nothing to take hold of, nothing to close.
class TipWindow : public CZynPopupWindow
{
public:
    TipWindow() { m_bSmallCaption = m_bCloseButton = m_bGrip = FALSE; }
    int GetCaptionHeight() override { return 0; }
};

CPoint PointOf(const MSG& message)
{
    // Read as signed: while the mouse is captured it may be left of the window or above it.
    // Without short, an x of -5 would arrive as 65531.
    return {short(LOWORD(message.lParam)), short(HIWORD(message.lParam))};
}

// Moves and the wheel are absent on purpose: OnMove and OnWheel see to the tips themselves, after
// what is shown has answered.
BOOL EndsTips(UINT message)
{
    switch (message) {
    case WM_LBUTTONDOWN:
    case WM_LBUTTONUP:
    case WM_RBUTTONDOWN:
    case WM_RBUTTONUP:
    case WM_MBUTTONDOWN:
    case WM_MBUTTONUP:
    case WM_NCLBUTTONDOWN:
    case WM_NCLBUTTONUP:
    case WM_NCRBUTTONDOWN:
    case WM_NCRBUTTONUP:
    case WM_NCMBUTTONDOWN:
    case WM_NCMBUTTONUP:
    case WM_KEYDOWN:
    case WM_SYSKEYDOWN: return TRUE;
    default: return FALSE;
    }
}

}

// The mouse is taken here, before anyone else sees it: a control in a dialog gets all keys and buttons too.
BOOL CZynBaseVisualCtrl::PreTranslateMessage(MSG* message)
{
    // This comes before the test of the target window, so a press or key meant for a child window
    // ends the tip too.
    if (EndsTips(message->message)) {
        ClosePopupTip();
        if (m_pToolTip)
            m_pToolTip->RelayEvent(message);
    }

    BOOL handled = FALSE;
    // The handlers below may destroy this control. After such a call, self has to be asked before
    // a member is touched.
    const CZynWindowGuard self(this);
    if (message->hwnd == m_hWnd) {
        switch (message->message) {
        case WM_MOUSEMOVE:
            OnMove(PointOf(*message));
            // After the move: the tip of the last place is gone, and that of the new one may come.
            if (self.IsAlive() && m_pToolTip)
                m_pToolTip->RelayEvent(message);
            break;
        case WM_LBUTTONDOWN: handled = OnButtonDown(ZynMouseLeft, PointOf(*message)); break;
        case WM_RBUTTONDOWN: handled = OnButtonDown(ZynMouseRight, PointOf(*message)); break;
        case WM_MBUTTONDOWN: handled = OnButtonDown(ZynMouseMiddle, PointOf(*message)); break;
        case WM_LBUTTONUP: handled = OnButtonUp(ZynMouseLeft, PointOf(*message)); break;
        case WM_RBUTTONUP: handled = OnButtonUp(ZynMouseRight, PointOf(*message)); break;
        case WM_MBUTTONUP: handled = OnButtonUp(ZynMouseMiddle, PointOf(*message)); break;
        case WM_LBUTTONDBLCLK: handled = OnDoubleClick(ZynMouseLeft, PointOf(*message)); break;
        case WM_RBUTTONDBLCLK: handled = OnDoubleClick(ZynMouseRight, PointOf(*message)); break;
        case WM_MBUTTONDBLCLK: handled = OnDoubleClick(ZynMouseMiddle, PointOf(*message)); break;
        case WM_MOUSEWHEEL: handled = OnWheel(PointOf(*message), short(HIWORD(message->wParam))); break;
        // Messages of the frame carry screen coordinates, and they are passed on as such, while
        // the client messages above carry client ones.
        case WM_NCMOUSEMOVE:
            OnObjectNcMouseMove(PointOf(*message));
            if (self.IsAlive())
                CZynCommonTools::TrackMouseLeave(this, TME_LEAVE | TME_NONCLIENT);
            break;
        // A tick of another timer, or one left in the queue after StopTimer has set the id to 0,
        // isn't handled here and goes on as usual.
        case WM_TIMER: handled = m_nRepeatTimer && int(message->wParam) == m_nRepeatTimer && OnRepeatTimer(); break;
        default: break;
        }
    }
    // TRUE for a destroyed control too: its message must not be dispatched, and the base class
    // would work on an object that is gone.
    if (handled || !self.IsAlive())
        return TRUE;

    // A dialog would take Escape and Return for its own buttons, so what is shown is asked first.
    // Return is taken here when a child has the focus; otherwise it goes the usual way. The low
    // word of lParam is the repeat count.
    if (message->message == WM_KEYDOWN && !AreKeysForMenu(m_hWnd)) {
        const UINT key = UINT(message->wParam);
        if ((key == VK_ESCAPE || (key == VK_RETURN && HasFocusedChild())) &&
            OnObjectKeyDown(KeyAsShown(*this, key), LOWORD(message->lParam), 0))
            return TRUE;
        if (!self.IsAlive())
            return TRUE;
        // What is shown didn't want Escape, so it ends a drag. Without a drag it goes on, and can
        // still close the dialog.
        if (key == VK_ESCAPE && m_bCaptured) {
            CancelDrag();
            return TRUE;
        }
        // Frames have commands for the keys of the clipboard.
        CWnd* field = CWnd::GetFocus();
        // Direct children of the class Edit qualify. The last argument is FALSE for a read-only
        // field.
        if (field && field->GetParent() == this && CZynCommonTools::IsWindowClass(field, u"Edit") &&
            CZynCommonTools::ProcessEditKey(field, key, !(field->GetStyle() & ES_READONLY)))
            return TRUE;
    }
    return CStatic::PreTranslateMessage(message);
}

// --- Buttons

BOOL CZynBaseVisualCtrl::OnButtonDown(int button, const CPoint& point)
{
    const CZynWindowGuard self(this);
    // Moving the focus runs the handlers of other windows, which may destroy this one; hence the
    // test of self before the object is asked.
    if (!m_bPopup)
        SetFocus();
    // Asked again after the object's answer, since its handler may close the window. With FALSE
    // the mouse isn't captured, and a living control passes the message on to the base class.
    if (!self.IsAlive() || !OnObjectMouseDown(button, TransformPoint(point)) || !self.IsAlive())
        return FALSE;
    // A menu open elsewhere is closed here. It is sent and not posted, so the closing is over
    // before TakeMouse sets the capture.
    if (CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu(); menu && !CZynCommonTools::IsInActivePopupMenu(this))
        menu->SendMessage(WM_CLOSE);
    if (self.IsAlive())
        TakeMouse();
    return TRUE;
}

// What knows no double clicks takes the second press like the first: quick clicks all count.
BOOL CZynBaseVisualCtrl::OnDoubleClick(int button, const CPoint& point)
{
    const CZynWindowGuard self(this);
    // The order matters: a handled double click ends here, a destroyed control counts as handled,
    // and what remains becomes a press. Four quick clicks arrive as down, double, down, double,
    // and so make four presses.
    return OnObjectMouseDblClick(button, TransformPoint(point)) || !self.IsAlive() || OnButtonDown(button, point);
}

BOOL CZynBaseVisualCtrl::OnButtonUp(int button, const CPoint& point)
{
    const CZynWindowGuard self(this);
    // If the object's handler loses the capture, by opening a window for example, OnCaptureChanged
    // must not cancel the drag that is just being completed.
    m_bReleasing = TRUE;
    OnObjectMouseUp(button, TransformPoint(point));
    // The flag isn't reset then: it went with the control.
    if (!self.IsAlive())
        return TRUE;
    m_bReleasing = FALSE;
    LetGoOfMouse();
    // The release of another button goes on to the window as well. The system makes WM_CONTEXTMENU
    // from that of the right one.
    return button == ZynMouseLeft;
}

// The capture brings moves and the release here even when the mouse is outside the window.
// m_bCaptured remembers that it was taken here, and LetGoOfMouse is the counterpart.
void CZynBaseVisualCtrl::TakeMouse()
{
    SetCapture();
    m_bCaptured = TRUE;
    StartTimer();
}

void CZynBaseVisualCtrl::LetGoOfMouse()
{
    StopTimer();
    if (!m_bCaptured)
        return;
    // Cleared before the capture is released: releasing it sends WM_CAPTURECHANGED at once, and
    // CancelDrag must then find nothing to cancel.
    m_bCaptured = FALSE;
    // The capture may belong to another window by now, from which it must not be taken.
    if (::GetCapture() == m_hWnd)
        ::ReleaseCapture();
}

// Whatever was dragged stays where it was.
void CZynBaseVisualCtrl::CancelDrag()
{
    // Escape, WM_CANCELMODE and a lost capture all lead here, and one may bring on another. The
    // first does the work, and those after it return here.
    if (!m_bCaptured)
        return;
    LetGoOfMouse();
    OnObjectMouseLeave();
}

void CZynBaseVisualCtrl::OnCancelMode()
{
    // The system's handling may itself release the capture, which calls CancelDrag through
    // OnCaptureChanged. The call below then does nothing.
    CStatic::OnCancelMode();
    ClosePopupTip();
    CancelDrag();
}

void CZynBaseVisualCtrl::OnCaptureChanged(CWnd* window)
{
    if (!m_bReleasing)
        CancelDrag();
}

void CZynBaseVisualCtrl::StartTimer()
{
    // An empty rectangle means that holding the button repeats nothing, and no timer is set.
    const CZynRect rect = GetAutoRepeatRect();
    if (rect.Width() == 0 || rect.Height() == 0)
        return;
    m_nRepeatTimer = GetAutoRepeatTimerId();
    SetTimer(m_nRepeatTimer, RepeatMilliseconds, nullptr);
}

void CZynBaseVisualCtrl::StopTimer()
{
    // The id is set to 0 before the timer is killed, so a tick still waiting in the queue no
    // longer matches.
    if (m_nRepeatTimer)
        KillTimer(std::exchange(m_nRepeatTimer, 0));
}

BOOL CZynBaseVisualCtrl::OnRepeatTimer()
{
    // WM_TIMER carries no mouse position, so the cursor is asked for.
    CPoint cursor;
    ::GetCursorPos(&cursor);
    ScreenToClient(&cursor);
    // The option tells how the repeat rectangle is measured: in the coordinates of what is drawn,
    // or in client pixels.
    const CZynPoint point = GetAutoRepeatOption() ? TransformPoint(cursor) : CZynPoint(cursor);
    // Outside the rectangle the tick does nothing but the timer runs on: repeating resumes when
    // the mouse comes back with the button still down.
    if (!GetAutoRepeatRect().PtInRect(point))
        return FALSE;
    IsObjectScrollPoint(GetAutoRepeatTimerId(), point);
    return TRUE;
}

// --- Moves

void CZynBaseVisualCtrl::OnMove(const CPoint& point)
{
    const CZynWindowGuard self(this);
    OnObjectMouseMove(TransformPoint(point));
    if (!self.IsAlive())
        return;
    // The system's tracking ends with the one WM_MOUSELEAVE it sends. The flag saves asking on
    // each move, and OnMouseLeave clears it so that the next entry asks again.
    if (!m_bTrackingLeave)
        m_bTrackingLeave = CZynCommonTools::TrackMouseLeave(this);
    if (m_pToolTip || m_bPopupTips)
        UpdateTips(TransformPoint(point));
}

void CZynBaseVisualCtrl::OnMouseLeave()
{
    m_bTrackingLeave = FALSE;
    ClosePopupTip();
    OnObjectCancelMode();
}

void CZynBaseVisualCtrl::OnNcMouseLeave()
{
    OnObjectCancelMode();
}

BOOL CZynBaseVisualCtrl::OnWheel(const CPoint& screenPoint, short delta)
{
    // While a menu is open elsewhere, the wheel isn't for this control.
    if (CZynPopupMenu::GetActiveMenu() && !CZynCommonTools::IsInActivePopupMenu(this))
        return FALSE;
    // Unlike the other client messages, the wheel's carries screen coordinates.
    CPoint point = screenPoint;
    ScreenToClient(&point);
    const CZynWindowGuard self(this);
    if (!OnObjectMouseWheel(TransformPoint(point), delta))
        return FALSE;
    // After a turn of the wheel something else may lie under the mouse, so the tip may no longer
    // fit.
    if (self.IsAlive()) {
        if (m_pToolTip)
            m_pToolTip->Pop();
        ClosePopupTip();
    }
    return TRUE;
}

BOOL CZynBaseVisualCtrl::OnSetCursor(CWnd* window, UINT hitTest, UINT message)
{
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    // The message also comes for child windows, which keep their own cursors. HTBORDER is what
    // OnNcHitTest answers for the margins, where the object draws too.
    if (window == this && (hitTest == HTCLIENT || hitTest == HTBORDER) && OnObjectSetCursor(TransformPoint(point)))
        return TRUE;
    return CStatic::OnSetCursor(window, hitTest, message);
}

void CZynBaseVisualCtrl::OnNcLButtonDown(UINT hitTest, CPoint point)
{
    if (!HasNcArea())
        return CStatic::OnNcLButtonDown(hitTest, point);
    // From the screen to the client area: in the left or top margin the coordinates become
    // negative. Once the mouse is captured, its release comes as a client message and ends in
    // OnButtonUp.
    ScreenToClient(&point);
    const CZynWindowGuard self(this);
    if (OnNcMouseDown(ZynMouseLeft, TransformPoint(point)) && self.IsAlive())
        TakeMouse();
}

void CZynBaseVisualCtrl::OnNcLButtonUp(UINT hitTest, CPoint point)
{
    if (!HasNcArea())
        return CStatic::OnNcLButtonUp(hitTest, point);
    const CZynWindowGuard self(this);
    OnNcMouseUp(ZynMouseLeft, point);
    if (self.IsAlive())
        LetGoOfMouse();
}

void CZynBaseVisualCtrl::OnNcLButtonDblClk(UINT hitTest, CPoint point)
{
    if (!HasNcArea())
        return CStatic::OnNcLButtonDblClk(hitTest, point);
    // A copy, because OnNcLButtonDown below expects screen coordinates and converts them itself.
    CPoint inside = point;
    ScreenToClient(&inside);
    const CZynWindowGuard self(this);
    if (!OnNcMouseDblClick(ZynMouseLeft, TransformPoint(inside)) && self.IsAlive())
        OnNcLButtonDown(hitTest, point);
}

// --- Keyboard

void CZynBaseVisualCtrl::OnSetFocus(CWnd* oldWnd)
{
    CStatic::OnSetFocus(oldWnd);
    m_bHasFocus = TRUE;
    Invalidate();
}

void CZynBaseVisualCtrl::OnKillFocus(CWnd* newWnd)
{
    CStatic::OnKillFocus(newWnd);
    m_bHasFocus = FALSE;
    Invalidate();
}

void CZynBaseVisualCtrl::OnKeyDown(UINT key, UINT repeat, UINT flags)
{
    const CZynWindowGuard self(this);
    // The object gets the key as KeyAsShown returns it, the base class the one that came.
    if (!OnObjectKeyDown(KeyAsShown(*this, key), repeat, flags) && self.IsAlive())
        CStatic::OnKeyDown(key, repeat, flags);
}

void CZynBaseVisualCtrl::OnKeyUp(UINT key, UINT repeat, UINT flags)
{
    const CZynWindowGuard self(this);
    if (!OnObjectKeyUp(key, repeat, flags) && self.IsAlive())
        CStatic::OnKeyUp(key, repeat, flags);
}

UINT CZynBaseVisualCtrl::OnGetDlgCode()
{
    // A code that was set replaces the rest. Without DLGC_WANTARROWS a dialog would use the arrow
    // keys to move the focus.
    if (m_nDialogCode)
        return m_nDialogCode;
    return WantsArrowKeys() ? DLGC_WANTARROWS : CStatic::OnGetDlgCode();
}

// --- Fingers

LRESULT CZynBaseVisualCtrl::OnGesture(WPARAM wParam, LPARAM lParam)
{
    return ProcessGestureEvent(this, wParam, lParam) ? Default() : 0;
}

LRESULT CZynBaseVisualCtrl::OnQuerySystemGestureStatus(WPARAM, LPARAM)
{
    constexpr LRESULT DisablePressAndHold = 1;
    return SystemInfo().m_bDisablePressAndHold ? DisablePressAndHold : 0;
}

BOOL CZynBaseVisualCtrl::OnGestureZoom(const CPoint& point, double factor)
{
    return OnObjectGestureZoom(TransformPoint(point), factor);
}

BOOL CZynBaseVisualCtrl::OnGesturePan(const CPoint& from, const CPoint& to, CSize& overshoot)
{
    CZynSize over;
    const BOOL handled = OnObjectGesturePan(TransformPoint(from), TransformPoint(to), over);
    // The fractions are cut off toward zero: 2.9 becomes 2, and -2.9 becomes -2.
    overshoot = CSize(int(over.cx), int(over.cy));
    return handled;
}

BOOL CZynBaseVisualCtrl::OnGestureRotate(const CPoint& point, double radians)
{
    return OnObjectGestureRotate(TransformPoint(point), radians);
}

BOOL CZynBaseVisualCtrl::OnGestureTwoFingerTap(const CPoint& point)
{
    return OnObjectGestureTwoFingerTap(TransformPoint(point));
}

BOOL CZynBaseVisualCtrl::OnGesturePressAndTap(const CPoint& point, long delta)
{
    return OnObjectGesturePressAndTap(TransformPoint(point), delta);
}

// --- Tips

void CZynBaseVisualCtrl::CreateToolTip()
{
    if (!m_bToolTips || !CZynTooltipFactory::CreateToolTip(m_pToolTip, this, CZynTooltipFactory::VisualControls))
        return;
    // One tool covers the client area. The callback makes the tooltip ask OnNeedTipText for the
    // text, so it can differ from place to place.
    m_pToolTip->AddTool(this, LPSTR_TEXTCALLBACKW, CRect(GetClientArea()), 1);
}

LRESULT CZynBaseVisualCtrl::OnUpdateToolTips(WPARAM wParam, LPARAM)
{
    if (wParam & (CZynTooltipFactory::Controls | CZynTooltipFactory::VisualControls))
        CreateToolTip();
    return 0;
}

BOOL CZynBaseVisualCtrl::OnNeedTipText(UINT, NMHDR* nmhdr, LRESULT* result)
{
    // Requests of other tooltips pass through here too, and are left to others.
    if (!m_pToolTip || nmhdr->hwndFrom != m_pToolTip->GetSafeHwnd())
        return FALSE;
    // It is shared by the controls of this class, so the pointer given out holds until the next
    // tip is asked for.
    static CString tip; // the tooltip reads it after this call
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    CString description;
    tip.Empty();
    if (!GetObjectToolTip(TransformPoint(point), tip, description) || tip.IsEmpty())
        return FALSE;
    if (auto* control = DYNAMIC_DOWNCAST(CZynToolTipCtrl, m_pToolTip))
        control->SetDescription(description);
    reinterpret_cast<NMTTDISPINFO*>(nmhdr)->lpszText = tip.GetBuffer();
    // Remembered as shown: otherwise UpdateTips would see a change at the next move and take this
    // tip away at once.
    m_strTip = tip;
    m_strTipDescription = description;
    *result = 0;
    return TRUE;
}

// Each part of what is shown may say something else.
void CZynBaseVisualCtrl::UpdateTips(const CZynPoint& point)
{
    CString text, description;
    if (!GetObjectToolTip(point, text, description)) {
        text.Empty();
        description.Empty();
    }
    // The same words as before: the mouse is still on the same part, and a popup just follows it.
    if (text == m_strTip && description == m_strTipDescription) {
        MovePopupTip();
        return;
    }
    m_strTip = text;
    m_strTipDescription = description;
    // A popup takes the new text. A visible tooltip is asked to update in place if that is wanted.
    // Otherwise it is hidden, and the event that PreTranslateMessage relays after the move lets
    // the next one come.
    if (m_bPopupTips)
        ShowPopupTip(point);
    else if (m_pToolTip && m_bRefreshTips && !text.IsEmpty() && m_pToolTip->IsWindowVisible())
        m_pToolTip->Update();
    else if (m_pToolTip)
        m_pToolTip->Pop();
}

void CZynBaseVisualCtrl::EnableInfoTips(BOOL enable, const CZynPopupTipOptions* options)
{
    if (!enable)
        ClosePopupTip();
    m_bPopupTips = enable;
    // Null keeps the earlier options. New ones count from the next popup on, since an open one
    // gets just its text changed.
    if (options)
        m_tipOptions = *options;
}

void CZynBaseVisualCtrl::ClosePopupTip()
{
    // The handle is cleared first, so whatever runs during the destruction finds no tip. The
    // window may also have closed by itself, hence IsWindow.
    HWND tip = std::exchange(m_hPopupTip, nullptr);
    if (::IsWindow(tip))
        ::DestroyWindow(tip);
    // With the text forgotten, the next move over the same part counts as a change and can show
    // the popup again.
    if (tip)
        m_strTip.Empty();
}

void CZynBaseVisualCtrl::ShowPopupTip(const CZynPoint& point)
{
    CString text = m_strTip;
    if (text.IsEmpty())
        return ClosePopupTip();
    if (!m_strTipDescription.IsEmpty())
        text += u"\r\n\r\n" + m_strTipDescription;
    // A popup that is already open keeps its window and gets the new text, which avoids closing
    // one and opening another.
    if (auto* shown = DYNAMIC_DOWNCAST(CZynPopupWindow, CWnd::FromHandlePermanent(m_hPopupTip));
        shown && shown->GetDialog()) {
        shown->GetDialog()->SetText(text);
        MovePopupTip();
        return;
    }

    // The kinds used below are 1 for the fill, 2 for the text and 3 for the border. A colour from
    // the options goes before that of the object at this point.
    auto colorOf = [&](COLORREF chosen, int kind) {
        return chosen != NoColor ? chosen : GetObjectColorAt(point, kind);
    };
    const COLORREF fill = colorOf(m_tipOptions.fill, 1);
    const COLORREF textColor = colorOf(m_tipOptions.text, 2);
    COLORREF border = colorOf(m_tipOptions.border, 3);
    // Derived just from the object's own border colour: a dark one is made lighter, a light one
    // darker. A border chosen in the options stays as it is.
    if (m_tipOptions.deriveBorder && m_tipOptions.border == NoColor && border != NoColor)
        border = CZynGdiPainter::IsDarkColor(border) ? CZynGdiPainter::LighterColor(border, 0.4)
                                                     : CZynGdiPainter::DarkerColor(border, 0.4);

    auto* tip = new TipWindow;
    tip->SetVisualStyle(CZynPopupWindow::ToolTipStyle);
    // Without both a fill and a text colour the style's own are used: one of them alone might be
    // unreadable on the other.
    if (fill != NoColor && textColor != NoColor)
        tip->SetCustomColors(fill, border, textColor, border, NoColor, NoColor, NoColor);
    tip->m_nAutoCloseTime = 0;
    tip->m_nTransparency = BYTE(m_tipOptions.opacity);
    tip->m_nAnimation = m_tipOptions.animate ? CZynPopupWindow::Fade : CZynPopupWindow::NoAnimation;
    tip->m_nAnimationTick = m_tipOptions.delay;
    CZynPopupWindowParams params;
    params.strText = text;
    params.nVertMargin = m_tipOptions.vertMargin;
    params.nHorzMargin = m_tipOptions.horzMargin;
    CPoint cursor;
    ::GetCursorPos(&cursor);
    // A first place only, as the size isn't known yet. MovePopupTip then puts the finished window
    // within the work area.
    if (!tip->Create(this, params, nullptr, cursor.x + 20, cursor.y + 20))
        return;
    m_hPopupTip = tip->m_hWnd;
    MovePopupTip();
}

// It follows the mouse, within the work area. Under the mouse it would end the hovering that it belongs to.
void CZynBaseVisualCtrl::MovePopupTip()
{
    auto* tip = DYNAMIC_DOWNCAST(CZynPopupWindow, CWnd::FromHandlePermanent(m_hPopupTip));
    if (!tip)
        return;
    CPoint cursor;
    ::GetCursorPos(&cursor);
    CRect rect;
    tip->GetWindowRect(rect);
    rect.MoveToXY(cursor.x + 20, cursor.y + 20);
    CZynCommonTools::AdjustRectToWorkArea(rect, FALSE);
    // Near the lower right corner the work area may push the tip back under the mouse. With the
    // cursor at y 1030 and a tip 40 high, it then moves to 986 and ends at 1026, just above the
    // cursor.
    if (rect.PtInRect(cursor))
        rect.MoveToY(cursor.y - rect.Height() - 4);
    tip->MoveTo(rect.TopLeft());
}
