/*
 * Gives a visual container a window of its own. The container is made when it is first needed and
 * bound to the window as its owner; from then on the window passes on painting, mouse, keys,
 * gestures, timers and changes of the system. Most mouse input inside the client area is passed on
 * only if it lies in the container's rectangle, while a captured mouse is followed beyond it, and
 * input in the frame goes through methods of its own. What needs more than passing on is done
 * here: keeping the scroll position when the resolution changes, scrolling to the focused field,
 * taking the wheel from hosted windows and drawing the ground behind them. The container can be
 * missing, and most methods then do nothing or give an empty answer.
 */
#include "visual/ZynVisualContainerCtrl.h"

#include <algorithm>
#include <utility>

#include "controls/TurnedByWheel.h"
#include "core/WindowNesting.h"
#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "drawing/NoColor.h"
#include "visual/ZynVisualContainer.h"

IMPLEMENT_DYNCREATE(CZynVisualContainerCtrl, CZynBaseVisualCtrl)

BEGIN_MESSAGE_MAP(CZynVisualContainerCtrl, CZynBaseVisualCtrl)
ON_WM_MOUSEWHEEL()
ON_MESSAGE(WM_DPICHANGED_BEFOREPARENT, &CZynVisualContainerCtrl::OnDpiChangedBefore)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynVisualContainerCtrl::OnChangeVisualManager)
ON_REGISTERED_MESSAGE(ZYLM_ENABLECONTROLTRANSLATION, &CZynVisualContainerCtrl::OnEnableTranslation)
ON_REGISTERED_MESSAGE(ZYLM_ONERASECHILDCONTROLBACKGROUND, &CZynVisualContainerCtrl::OnEraseChildBackground)
END_MESSAGE_MAP()

CZynVisualContainerCtrl::~CZynVisualContainerCtrl()
{
    // Looks at the member itself, as GetVisualContainer would make a container just to release it.
    if (!m_pContainer)
        return;
    m_pContainer->SetOwnerWnd(nullptr); // a screen reader may keep it longer
    CZynBaseAccessibleObject::ReleaseAccessibleObject(m_pContainer);
}

// Makes the container at the first call, of m_pContainerClass if one is set. If that class makes
// something other than a container, the object is deleted again and null is returned, so callers
// have to check. Nothing is remembered of the failure: the next call tries again.
CZynVisualContainer* CZynVisualContainerCtrl::GetVisualContainer()
{
    if (m_pContainer)
        return m_pContainer;
    if (!m_pContainerClass)
        return m_pContainer = new CZynVisualContainer;
    CObject* made = m_pContainerClass->CreateObject();
    m_pContainer = DYNAMIC_DOWNCAST(CZynVisualContainer, made);
    if (!m_pContainer)
        delete made;
    return m_pContainer;
}

CZynBaseAccessibleObject* CZynVisualContainerCtrl::GetVisualObject()
{
    return GetVisualContainer();
}

BOOL CZynVisualContainerCtrl::IsInside(const CZynPoint& point)
{
    const CZynVisualContainer* container = GetVisualContainer();
    return container && container->m_rect.PtInRect(point);
}

// --- Window

void CZynVisualContainerCtrl::BindVisualObject()
{
    if (CZynVisualContainer* container = GetVisualContainer()) {
        // The bars are drawn and hit in the window's frame, through GetNcMargins, DrawNcArea and
        // the OnNc methods.
        container->m_bNcScrollBars = TRUE;
        container->SetOwnerWnd(this);
    }
}

LRESULT CZynVisualContainerCtrl::OnDpiChangedBefore(WPARAM, LPARAM)
{
    // This message reaches child windows before their parent deals with the new resolution. The
    // offset is noted now, as resizing on the way may change it before OnChangeDPI runs. No
    // container is made just for this.
    if (m_pContainer)
        m_scrolledBefore = m_pContainer->m_ptScrollOffset;
    return Default();
}

void CZynVisualContainerCtrl::OnChangeDPI(UINT dpi)
{
    CZynVisualContainer* container = GetVisualContainer();
    // The note is taken and cleared in one step, even if the method returns at once. Otherwise an
    // old position could be used at some later change.
    const std::optional<CZynPoint> before = std::exchange(m_scrolledBefore, std::nullopt);
    if (!container || (!container->m_nRatioDpi && dpi == container->m_nDpi))
        return;
    const CZynPoint scrolled = before.value_or(container->m_ptScrollOffset);
    // From 96 to 144 the factor is 1.5, and content that was scrolled by 100 is scrolled by 150
    // afterwards, so that the same part stays in view.
    double factor = double(dpi) / (container->m_nRatioDpi ? container->m_nRatioDpi : container->m_nDpi);
    // Here the zoom makes up for the resolution: a ratio of 1 at 96 becomes 1.5 at 144. The
    // objects' rectangles and m_nDpi are left alone, or the change would count twice.
    if (container->m_nRatioDpi) {
        container->m_nRatioDpi = dpi;
        const CZynSize ratio = container->m_szScaleRatio;
        container->SetScaleRatio({ratio.cx * factor, ratio.cy * factor});
    } else {
        // Runs while m_nDpi still holds the old value; the new one is set only afterwards.
        container->OnChangeDPI(dpi);
        container->m_nDpi = dpi;
        // Objects that keep their size need the old offset unchanged.
        if (!container->m_bRescaleOnDpiChange)
            factor = 1;
    }
    if (container->m_bScrollBars)
        container->ScrollTo({scrolled.x * factor, scrolled.y * factor}, FALSE);
}

void CZynVisualContainerCtrl::SetObjectRect(const CZynRect& rect, BOOL redraw)
{
    if (CZynVisualContainer* container = GetVisualContainer())
        container->SetRect(rect, TRUE, redraw);
}

// Those that have been drawn are clean already; others may still wait for it.
void CZynVisualContainerCtrl::SetObjectDirty(BOOL dirty)
{
    if (CZynVisualContainer* container = GetVisualContainer(); container && dirty)
        container->SetDirty(TRUE);
}

CZynPoint CZynVisualContainerCtrl::TransformPoint(const CPoint& point)
{
    CZynPoint place(point);
    if (const CZynVisualContainer* container = GetVisualContainer())
        place.x = container->MirrorX(place.x);
    return place;
}

// The clip is set before the drawing is mirrored, and compared with what lies below the mirror.
BOOL CZynVisualContainerCtrl::ApplyClipRect(CRect& clip)
{
    const BOOL clipped = CZynBaseVisualCtrl::ApplyClipRect(clip);
    const CZynVisualContainer* container = GetVisualContainer();
    // Mirroring swaps the sides, so the new left edge comes from the old right one. In a mirror
    // from 0 to 200, a clip from 10 to 50 becomes 150 to 190. Without the swap, left would lie
    // beyond right and the clip would be empty.
    if (clipped && container && container->m_bDrawingMirrored)
        clip = CRect(int(container->MirrorX(clip.right)), clip.top, int(container->MirrorX(clip.left)), clip.bottom);
    return clipped;
}

// A hosted list or grid has changed one of its items.
BOOL CZynVisualContainerCtrl::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    const auto* header = reinterpret_cast<const NMHDR*>(lParam);
    CZynVisualContainer* container = GetVisualContainer();
    // The codes of list views are negative numbers, while the header's field is unsigned; hence
    // the cast. Other notifications go to the base class.
    if (!container || header->code != UINT(LVN_ITEMCHANGED))
        return CZynBaseVisualCtrl::OnNotify(wParam, lParam, result);
    // The id is that of the control that sent the notification. With TRUE and a result of 0 it
    // counts as handled, and the base class doesn't see it.
    container->OnObjectCreated(int(header->idFrom));
    *result = 0;
    return TRUE;
}

LRESULT CZynVisualContainerCtrl::OnChangeVisualManager(WPARAM, LPARAM)
{
    CZynVisualContainer* container = GetVisualContainer();
    if (!container)
        return 0;
    // The change is passed to all objects, and an owner told of it may destroy this window. Only a
    // live one is repainted.
    const CZynWindowGuard guard(this);
    container->OnChangeVisualManager();
    if (guard.IsAlive())
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME);
    return 0;
}

LRESULT CZynVisualContainerCtrl::OnEnableTranslation(WPARAM wParam, LPARAM)
{
    if (CZynVisualContainer* container = GetVisualContainer())
        container->EnableControlTranslation(BOOL(wParam));
    Invalidate();
    return 0;
}

// Sliders and rounded boxes show what lies behind them. As they may ask for it amid a painting, it has a manager of its
// own.
LRESULT CZynVisualContainerCtrl::OnEraseChildBackground(WPARAM wParam, LPARAM lParam)
{
    CZynVisualContainer* container = GetVisualContainer();
    CDC* dc = CDC::FromHandle(HDC(wParam));
    const std::unique_ptr<CZynGraphicsManager> manager(CreateGraphicsManager(FALSE));
    if (!container || !dc || !manager)
        return FALSE;
    // The child's client area, turned into this window's coordinates. Both corners are mapped in
    // one call, which keeps left and right in order if one of the windows is mirrored.
    CRect place, client;
    ::GetClientRect(HWND(lParam), place);
    ::MapWindowPoints(HWND(lParam), m_hWnd, reinterpret_cast<POINT*>(&place), 2);
    GetClientRect(client);
    // The device context is the child's, but drawing is done in this window's coordinates. For a
    // child at (30, 40) the origin moves by as much, so that what this window has at (30, 40)
    // lands in the child's corner.
    const CPoint origin = dc->OffsetWindowOrg(place.left, place.top);
    // The plain ground comes first and covers the child even if BeginDraw fails.
    OnFillBackground(dc, place);
    CZynValueScope asOnScreen(container->m_bPrinting, FALSE); // pictures for paper are turned light as a whole
    // Bound to the whole client area and clipped to the child only later. A gradient bound to the
    // child's place alone would run its full course there and not match what surrounds it.
    manager->BindDCAndRect(dc, client);
    if (manager->BeginDraw()) {
        manager->SetClipRect(place);
        container->OnDrawBackground(manager.get());
        manager->ReleaseClip();
        manager->EndDraw();
    }
    manager->BindDC(nullptr);
    // The caller goes on using the device context, so it gets its old origin back, after the
    // manager has let go of it.
    dc->SetWindowOrg(origin);
    return TRUE;
}

// --- Pictures

CZynSize CZynVisualContainerCtrl::GetPrintSize()
{
    CZynVisualContainer* container = GetVisualContainer();
    return container ? container->GetPictureSize(TRUE) : CZynSize();
}

void CZynVisualContainerCtrl::DrawForPrint(CZynGraphicsManager* manager)
{
    CZynVisualContainer* container = GetVisualContainer();
    // The container is marked as printing for as long as it draws. White lies behind the whole
    // content, including what is scrolled out of view.
    CZynValueScope printing(container->m_bPrinting, TRUE);
    container->DrawPicture(manager, TRUE, CZynBrush(CZynColor(1, 1, 1)));
}

// Of the four exports, this one and ExportImageEx take only what is seen, while the two with a 2
// in their names take the whole content. Those ending in Ex write a file, the others fill the
// clipboard.
BOOL CZynVisualContainerCtrl::ExportImage()
{
    CZynVisualContainer* container = GetVisualContainer();
    return container && container->CopyToClipboard(GetGraphicsManager(), FALSE, GetFillBrush());
}

BOOL CZynVisualContainerCtrl::ExportImageEx(const CString& path)
{
    CZynVisualContainer* container = GetVisualContainer();
    return container && container->ExportToFile(path, GetGraphicsManager(), FALSE, GetFillBrush());
}

BOOL CZynVisualContainerCtrl::ExportImage2()
{
    CZynVisualContainer* container = GetVisualContainer();
    return container && container->CopyToClipboard(GetGraphicsManager(), TRUE, GetFillBrush());
}

BOOL CZynVisualContainerCtrl::ExportImage2Ex(const CString& path)
{
    CZynVisualContainer* container = GetVisualContainer();
    return container && container->ExportToFile(path, GetGraphicsManager(), TRUE, GetFillBrush());
}

// --- All else the container does

void CZynVisualContainerCtrl::PrepareObject()
{
    // Carries out a layout that RequestLayout has only noted.
    if (CZynVisualContainer* container = GetVisualContainer())
        container->EnsureLayout();
}

void CZynVisualContainerCtrl::OnAfterCreateWnd()
{
    if (CZynVisualContainer* container = GetVisualContainer())
        container->OnAfterCreateWnd();
}

void CZynVisualContainerCtrl::OnBeforeDestroyWnd()
{
    CZynVisualContainer* container = GetVisualContainer();
    if (!container)
        return;
    // Animations end first, so that none is still running while OnCleanUp does its work.
    container->StopAnimations();
    container->OnCleanUp();
}

void CZynVisualContainerCtrl::SetObjectsFlag(BOOL enabled)
{
    if (CZynVisualContainer* container = GetVisualContainer())
        container->SetObjectsFlag(enabled);
}

CZynRect CZynVisualContainerCtrl::GetObjectBounds()
{
    CZynVisualContainer* container = GetVisualContainer();
    return container ? container->m_rect : CZynRect();
}

void CZynVisualContainerCtrl::DrawObject(CZynGraphicsManager* manager, const CZynRect& clip)
{
    if (CZynVisualContainer* container = GetVisualContainer())
        container->OnDraw(manager, clip);
}

BOOL CZynVisualContainerCtrl::OnObjectMouseDown(int button, const CZynPoint& point)
{
    CZynVisualContainer* container = GetVisualContainer();
    // A press outside the container's rectangle is refused, which leaves it to the window.
    return container && IsInside(point) && container->OnMouseDown(button, point);
}

void CZynVisualContainerCtrl::OnObjectMouseUp(int button, const CZynPoint& point)
{
    // With the mouse captured, the release counts wherever it happens. A drag that ends outside
    // the rectangle would otherwise never be finished.
    if (CZynVisualContainer* container = GetVisualContainer(); container && (m_bCaptured || IsInside(point)))
        container->OnMouseUp(button, point);
}

BOOL CZynVisualContainerCtrl::OnObjectMouseDblClick(int button, const CZynPoint& point)
{
    CZynVisualContainer* container = GetVisualContainer();
    return container && IsInside(point) && container->OnMouseDblClick(button, point);
}

void CZynVisualContainerCtrl::OnObjectMouseMove(const CZynPoint& point)
{
    if (CZynVisualContainer* container = GetVisualContainer(); container && (m_bCaptured || IsInside(point)))
        container->OnMouseMove(point);
}

void CZynVisualContainerCtrl::OnObjectNcMouseMove(const CZynPoint& screenPoint)
{
    // Takes screen coordinates, unlike the other methods of the frame, and passes them on as they
    // are.
    if (CZynVisualContainer* container = GetVisualContainer())
        container->OnNcMouseMove(screenPoint);
}

void CZynVisualContainerCtrl::OnObjectCancelMode()
{
    if (CZynVisualContainer* container = GetVisualContainer())
        container->OnCancelMode();
}

BOOL CZynVisualContainerCtrl::OnObjectMouseWheel(const CZynPoint& point, short delta)
{
    CZynVisualContainer* container = GetVisualContainer();
    // The place isn't tested here, unlike with the buttons: the container gets every turn and
    // decides for itself.
    return container && container->OnMouseWheel(point, delta);
}

// The key may have led to a field that isn't seen.
void CZynVisualContainerCtrl::ScrollToFocus()
{
    const HWND field = ChildAround(::GetFocus(), m_hWnd);
    CZynVisualContainer* container = GetVisualContainer();
    if (!field || !container || !container->m_bScrollBars)
        return;
    CRect place, seen;
    ::GetWindowRect(field, place);
    ScreenToClient(place);
    GetClientRect(seen);
    // How far to scroll along one axis so that the field is seen, 0 if it is already. With 200
    // seen, a field from 250 to 280 gives 80, which brings its end to the edge; one from -30 to 0
    // gives -30. A field longer than the view, from 300 to 600, gives 300, so its beginning is
    // shown rather than its end. Negative beginnings are dealt with before the clamp, whose upper
    // limit must not be below 0.
    const auto getStep = [](LONG first, LONG end, LONG length) {
        if (end - first > length && first < length && end > 0)
            return LONG(0); // the key may have moved within a large one, which stays where it is seen
        return first < 0 ? first : std::clamp<LONG>(end - length, 0, first);
    };
    // The client area starts at 0, so its right and bottom are also its width and height. Each
    // axis is worked out by itself.
    const CZynPoint step(getStep(place.left, place.right, seen.right), getStep(place.top, place.bottom, seen.bottom));
    if (step != CZynPoint())
        container->ScrollTo(container->m_ptScrollOffset + step, TRUE);
}

// The wheel scrolls and zooms over hosted windows, too, unless they use it themselves.
BOOL CZynVisualContainerCtrl::PreTranslateMessage(MSG* message)
{
    if (message->message == UINT(WM_MOUSEWHEEL) && IsTurnedByWheel(message->hwnd, m_hWnd)) {
        // A copy is sent through as if the wheel had been turned over this window. The message
        // itself stays as it was, so that it can still reach the hosted window if nobody here uses
        // it.
        MSG own = *message;
        own.hwnd = m_hWnd;
        if (CZynBaseVisualCtrl::PreTranslateMessage(&own))
            return TRUE;
    }
    // The focus moves when Tab is pressed, so by the time it is released the new field has it. The
    // key is not used up and goes on as usual.
    if (message->message == WM_KEYUP && message->wParam == VK_TAB)
        ScrollToFocus();
    return CZynBaseVisualCtrl::PreTranslateMessage(message);
}

// One of them has passed it on.
BOOL CZynVisualContainerCtrl::OnMouseWheel(UINT flags, short delta, CPoint screenPoint)
{
    // Whatever the turn sets off may destroy this window. Then the base class must not be called
    // any more, and the turn counts as handled.
    const CZynWindowGuard self(this);
    // A hosted window passes the wheel to its parent by sending it, and sent messages skip
    // PreTranslateMessage. So the message is put together again and given to the base class as if
    // it had come from the queue. The point stays in screen coordinates, as this message has them.
    MSG own{};
    own.hwnd = m_hWnd;
    own.message = WM_MOUSEWHEEL;
    own.wParam = MAKEWPARAM(flags, delta);
    own.lParam = MAKELPARAM(screenPoint.x, screenPoint.y);
    return CZynBaseVisualCtrl::PreTranslateMessage(&own) || !self.IsAlive() ||
           CZynBaseVisualCtrl::OnMouseWheel(flags, delta, screenPoint);
}

void CZynVisualContainerCtrl::OnObjectMouseLeave()
{
    if (CZynVisualContainer* container = GetVisualContainer())
        container->OnMouseLeave();
}

// In the frame only the split boxes have a cursor of their own.
BOOL CZynVisualContainerCtrl::OnObjectSetCursor(const CZynPoint& point)
{
    CZynVisualContainer* container = GetVisualContainer();
    if (!container)
        return FALSE;
    // Points outside the container's rectangle go to the split boxes, in whole pixels.
    return IsInside(point) ? container->OnSetCursor(point)
                           : container->m_splitBoxes.OnSetCursor({int(point.x), int(point.y)});
}

BOOL CZynVisualContainerCtrl::OnObjectKeyDown(UINT key, UINT repeat, UINT flags)
{
    CZynVisualContainer* container = GetVisualContainer();
    return container && container->OnKeyboardDown(key, repeat, flags);
}

BOOL CZynVisualContainerCtrl::OnObjectKeyUp(UINT key, UINT repeat, UINT flags)
{
    CZynVisualContainer* container = GetVisualContainer();
    return container && container->OnKeyboardUp(key, repeat, flags);
}

BOOL CZynVisualContainerCtrl::HasFocusedChild()
{
    CZynVisualContainer* container = GetVisualContainer();
    return container && container->HasFocusedChild();
}

BOOL CZynVisualContainerCtrl::WantsArrowKeys()
{
    CZynVisualContainer* container = GetVisualContainer();
    // True in edit mode or while an object has the keyboard, having taken the last press. The
    // arrow keys are then claimed for the container.
    return container && container->HasKeyboard();
}

BOOL CZynVisualContainerCtrl::GetObjectToolTip(const CZynPoint& point, CString& text, CString& description)
{
    CZynVisualContainer* container = GetVisualContainer();
    return container && IsInside(point) && container->GetToolTip(point, text, description);
}

COLORREF CZynVisualContainerCtrl::GetObjectColorAt(const CZynPoint& point, int kind)
{
    CZynVisualContainer* container = GetVisualContainer();
    // NoColor tells the caller that nothing here has a colour to give.
    return container && IsInside(point) ? container->GetThemeColorAt(point, kind) : NoColor;
}

int CZynVisualContainerCtrl::GetAutoRepeatTimerId()
{
    CZynVisualContainer* container = GetVisualContainer();
    // The answers without a container, 0 here and an empty rectangle below, are also those of one
    // in which no repeat has been set.
    return container ? container->GetAutoRepeatTimerId() : 0;
}

CZynRect CZynVisualContainerCtrl::GetAutoRepeatRect()
{
    CZynVisualContainer* container = GetVisualContainer();
    return container ? container->GetAutoRepeatRect() : CZynRect();
}

int CZynVisualContainerCtrl::GetAutoRepeatOption()
{
    CZynVisualContainer* container = GetVisualContainer();
    return container ? container->GetAutoRepeatOption() : 0;
}

void CZynVisualContainerCtrl::IsObjectScrollPoint(int timerId, const CZynPoint& point)
{
    // Nothing is tested or returned, whatever the name suggests: the container is told that the
    // time for another repeat has come.
    if (CZynVisualContainer* container = GetVisualContainer())
        container->OnAutoRepeat(timerId, point);
}

BOOL CZynVisualContainerCtrl::GetObjectGestureConfig(CZynGestureConfig& config)
{
    CZynVisualContainer* container = GetVisualContainer();
    return container && container->GetGestureConfig(config);
}

BOOL CZynVisualContainerCtrl::OnObjectGestureZoom(const CZynPoint& point, double factor)
{
    CZynVisualContainer* container = GetVisualContainer();
    return container && IsInside(point) && container->OnGestureZoom(point, factor);
}

BOOL CZynVisualContainerCtrl::OnObjectGesturePan(const CZynPoint& from, const CZynPoint& to, CZynSize& overshoot)
{
    CZynVisualContainer* container = GetVisualContainer();
    // Only the start of the movement has to lie inside; the fingers may leave the rectangle on
    // their way.
    return container && IsInside(from) && container->OnGesturePan(from, to, overshoot);
}

BOOL CZynVisualContainerCtrl::OnObjectGestureRotate(const CZynPoint& point, double radians)
{
    CZynVisualContainer* container = GetVisualContainer();
    return container && IsInside(point) && container->OnGestureRotate(point, radians);
}

BOOL CZynVisualContainerCtrl::OnObjectGestureTwoFingerTap(const CZynPoint& point)
{
    CZynVisualContainer* container = GetVisualContainer();
    return container && IsInside(point) && container->OnGestureTwoFingerTap(point);
}

BOOL CZynVisualContainerCtrl::OnObjectGesturePressAndTap(const CZynPoint& point, long delta)
{
    CZynVisualContainer* container = GetVisualContainer();
    return container && IsInside(point) && container->OnGesturePressAndTap(point, delta);
}

void CZynVisualContainerCtrl::GetNcMargins(CZynRect& margins)
{
    if (CZynVisualContainer* container = GetVisualContainer())
        container->GetNcMargins(margins);
}

void CZynVisualContainerCtrl::DrawNcArea(CZynGraphicsManager* manager, const CZynRect& rect)
{
    if (CZynVisualContainer* container = GetVisualContainer())
        container->OnNcPaint(manager, rect);
}

BOOL CZynVisualContainerCtrl::OnNcMouseDown(int button, const CZynPoint& point)
{
    CZynVisualContainer* container = GetVisualContainer();
    // Not tested with IsInside: the points are in client coordinates, but the frame lies around
    // the client area, so they can be negative or beyond its far edges. The container finds out
    // whether a bar was hit.
    return container && container->OnNcMouseDown(button, point);
}

void CZynVisualContainerCtrl::OnNcMouseUp(int button, const CZynPoint& point)
{
    if (CZynVisualContainer* container = GetVisualContainer())
        container->OnNcMouseUp(button, point);
}

BOOL CZynVisualContainerCtrl::OnNcMouseDblClick(int button, const CZynPoint& point)
{
    CZynVisualContainer* container = GetVisualContainer();
    return container && container->OnNcMouseDblClick(button, point);
}

void CZynVisualContainerCtrl::OnObjectSettingChange(UINT flags, LPCTSTR section)
{
    if (CZynVisualContainer* container = GetVisualContainer())
        container->OnSettingChange(flags, section);
}

void CZynVisualContainerCtrl::OnObjectSysColorChange()
{
    if (CZynVisualContainer* container = GetVisualContainer())
        container->OnSysColorChange();
}
