/*
 * Passes what happens to a control's window on to the one visual object it shows, and answers the
 * control's questions from that object. Everything but the destructor reaches it through
 * GetHostedObject, which makes it on first use. Calls for presses, the wheel, the cursor, tooltips
 * and gestures stop here if their point is outside the object's rectangle, while keys and system
 * changes have no point and always go through. Drawing sets the mirroring first and then runs a
 * static and a dynamic pass.
 */
#include "visual/ZynVisualCtrl.h"

#include <algorithm>

#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "drawing/NoColor.h"

IMPLEMENT_DYNAMIC(CZynVisualCtrl, CZynBaseVisualCtrl)

BEGIN_MESSAGE_MAP(CZynVisualCtrl, CZynBaseVisualCtrl)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynVisualCtrl::OnChangeVisualManager)
ON_REGISTERED_MESSAGE(ZYLM_ENABLECONTROLTRANSLATION, &CZynVisualCtrl::OnEnableTranslation)
END_MESSAGE_MAP()

CZynVisualCtrl::~CZynVisualCtrl()
{
    // The field is used directly: GetHostedObject could try to make an object just to release it,
    // and the derived part that knows how is already gone.
    CZynBaseVisualObject::Release(m_pObject);
}

CZynBaseVisualObject* CZynVisualCtrl::GetHostedObject()
{
    // Creation has to wait for a first use, because a constructor of this class couldn't reach the
    // derived CreateHostedObject.
    if (!m_pObject)
        m_pObject = CreateHostedObject();
    return m_pObject;
}

void CZynVisualCtrl::BindVisualObject()
{
    GetHostedObject()->SetOwnerWnd(this);
}

void CZynVisualCtrl::OnAfterCreateWnd()
{
    GetHostedObject()->OnValueChanged();
}

void CZynVisualCtrl::OnBeforeDestroyWnd()
{
    // The object has to exist for this call, so a control that never used it makes it here.
    GetHostedObject()->StopAnimation();
}

void CZynVisualCtrl::SetObjectsFlag(BOOL enabled)
{
    // Only the flag changes; nothing is drawn again here.
    GetHostedObject()->m_bEnabled = enabled;
}

void CZynVisualCtrl::OnChangeDPI(UINT dpi)
{
    CZynBaseVisualObject* object = GetHostedObject();
    if (object->IsSameDPI(dpi))
        return;
    // The object's m_nDpi is replaced only after the call, so that the object can still compare
    // old and new there: from 96 to 144 is a factor of 1.5.
    object->OnChangeDPI(dpi);
    object->m_nDpi = dpi;
}

CZynRect CZynVisualCtrl::GetObjectBounds()
{
    return GetHostedObject()->m_rect;
}

void CZynVisualCtrl::SetObjectRect(const CZynRect& rect, BOOL redraw)
{
    // What is too small for it cuts the object off.
    CZynBaseVisualObject* object = GetHostedObject();
    const CZynSize least = object->GetMinSize();
    CZynRect place = rect;
    // With a least size of 100 x 50, a rectangle of 80 x 60 becomes 100 x 60. An empty rectangle
    // is passed as it is, so a control without area doesn't blow its object up to the least size.
    if (!least.IsEmpty() && !rect.Size().IsEmpty())
        place.SetSize({std::max(rect.Width(), least.cx), std::max(rect.Height(), least.cy)});
    object->SetRect(place, redraw);
}

BOOL CZynVisualCtrl::IsObjectDirty()
{
    return GetHostedObject()->m_bDirty;
}

CZynPoint CZynVisualCtrl::TransformPoint(const CPoint& point)
{
    return {GetHostedObject()->MirrorX(point.x), double(point.y)};
}

void CZynVisualCtrl::SetObjectDirty(BOOL dirty)
{
    GetHostedObject()->SetDirty(dirty, FALSE);
}

void CZynVisualCtrl::DrawObject(CZynGraphicsManager* manager, const CZynRect& clip)
{
    CZynBaseVisualObject* object = GetHostedObject();
    // Needs both a manager that draws from right to left and an object in Mirrored mode. It is
    // found anew at each drawing, so a change of either shows at the next one.
    object->m_bDrawnMirrored = manager->m_isRightToLeft && object->m_nRtlMode == CZynBaseVisualObject::Mirrored;
    // The scope lasts to the end of the method, so both passes and OnDrawn run under the same
    // transform.
    CZynTransformScope mirrored(manager, object->m_rect, object->m_bDrawnMirrored);
    // The dynamic parts come second and so lie on top of the static ones.
    object->OnDraw(manager, clip, ZynDrawStatic);
    object->OnDraw(manager, clip, ZynDrawDynamic);
    object->OnDrawn();
}

CZynSize CZynVisualCtrl::GetPrintSize()
{
    CZynBaseVisualObject* object = GetHostedObject();
    return object ? object->m_rect.Size() : CZynSize();
}

void CZynVisualCtrl::DrawForPrint(CZynGraphicsManager* manager)
{
    CZynBaseVisualObject* object = GetHostedObject();
    CZynValueScope printing(object->m_bPrinting, TRUE);
    // Printing brings its own background brush, where the two exports take the control's fill
    // brush.
    object->DrawWhole(manager, CZynBrush(CZynColor(1, 1, 1)));
}

BOOL CZynVisualCtrl::ExportImage()
{
    return GetHostedObject()->CopyToClipboard(GetGraphicsManager(), GetFillBrush());
}

BOOL CZynVisualCtrl::ExportImageEx(const CString& path)
{
    return GetHostedObject()->ExportToFile(path, GetGraphicsManager(), GetFillBrush());
}

LRESULT CZynVisualCtrl::OnChangeVisualManager(WPARAM, LPARAM)
{
    // The object's handler may lead to the end of this window, after which no member may be
    // touched; hence the test before Invalidate.
    const CZynWindowGuard guard(this);
    GetHostedObject()->OnChangeVisualManager();
    if (guard.IsAlive())
        Invalidate();
    return 0;
}

LRESULT CZynVisualCtrl::OnEnableTranslation(WPARAM wParam, LPARAM)
{
    // The object's own flag is all that changes, so the control must ask for the new drawing
    // itself.
    GetHostedObject()->m_bTranslateName = BOOL(wParam);
    Invalidate();
    return 0;
}

// --- Input: the object hears of what happens in its rectangle, and of all while it has the mouse

BOOL CZynVisualCtrl::IsInObject(const CZynPoint& point)
{
    // The point must be in the coordinates of the object's m_rect.
    return GetHostedObject()->m_rect.PtInRect(point);
}

BOOL CZynVisualCtrl::OnObjectMouseDown(int button, const CZynPoint& point)
{
    // FALSE means either that the press was outside or that the object didn't take it.
    return IsInObject(point) && GetHostedObject()->OnMouseDown(button, point);
}

void CZynVisualCtrl::OnObjectMouseUp(int button, const CZynPoint& point)
{
    // A button pressed inside may be released outside; without the test for capture the object
    // would never hear of the release.
    if (m_bCaptured || IsInObject(point))
        GetHostedObject()->OnMouseUp(button, point);
}

BOOL CZynVisualCtrl::OnObjectMouseDblClick(int button, const CZynPoint& point)
{
    return IsInObject(point) && GetHostedObject()->OnMouseDblClick(button, point);
}

void CZynVisualCtrl::OnObjectMouseMove(const CZynPoint& point)
{
    // Without capture, moves outside the rectangle are dropped.
    if (m_bCaptured || IsInObject(point))
        GetHostedObject()->OnMouseMove(point);
}

void CZynVisualCtrl::OnObjectNcMouseMove(const CZynPoint& screenPoint)
{
    // Screen coordinates can't be compared with the object's rectangle, so there is no test here.
    GetHostedObject()->OnMouseMoveAux(screenPoint);
}

void CZynVisualCtrl::OnObjectCancelMode()
{
    GetHostedObject()->OnCancelMode();
}

BOOL CZynVisualCtrl::OnObjectMouseWheel(const CZynPoint& point, short delta)
{
    return IsInObject(point) && GetHostedObject()->OnMouseWheel(point, delta);
}

void CZynVisualCtrl::OnObjectMouseLeave()
{
    GetHostedObject()->OnMouseLeave();
}

BOOL CZynVisualCtrl::OnObjectSetCursor(const CZynPoint& point)
{
    return IsInObject(point) && GetHostedObject()->OnSetCursor(point);
}

BOOL CZynVisualCtrl::OnObjectKeyDown(UINT key, UINT repeat, UINT flags)
{
    // Keys have no position, so the object gets each one and its answer goes back unchanged.
    return GetHostedObject()->OnKeyboardDown(key, repeat, flags);
}

BOOL CZynVisualCtrl::OnObjectKeyUp(UINT key, UINT repeat, UINT flags)
{
    return GetHostedObject()->OnKeyboardUp(key, repeat, flags);
}

BOOL CZynVisualCtrl::HasFocusedChild()
{
    return GetHostedObject()->HasFocusedChild();
}

BOOL CZynVisualCtrl::WantsArrowKeys()
{
    // An object that is disabled or not interactive leaves the arrow keys to others, such as a
    // dialog that moves the focus with them.
    return GetHostedObject()->m_bInteractive && GetHostedObject()->m_bEnabled;
}

BOOL CZynVisualCtrl::GetObjectToolTip(const CZynPoint& point, CString& text, CString& description)
{
    // Outside the object both strings stay as the caller passed them.
    return IsInObject(point) && GetHostedObject()->GetToolTip(point, text, description);
}

COLORREF CZynVisualCtrl::GetObjectColorAt(const CZynPoint& point, int kind)
{
    // NoColor stands for a point where the object has no say.
    return IsInObject(point) ? GetHostedObject()->GetThemeColor(point, kind) : NoColor;
}

int CZynVisualCtrl::GetAutoRepeatTimerId()
{
    return GetHostedObject()->m_nAutoRepeatTimerId;
}

CZynRect CZynVisualCtrl::GetAutoRepeatRect()
{
    return GetHostedObject()->m_rectAutoRepeat;
}

int CZynVisualCtrl::GetAutoRepeatOption()
{
    return GetHostedObject()->m_nAutoRepeatOption;
}

void CZynVisualCtrl::IsObjectScrollPoint(int timerId, const CZynPoint& point)
{
    // Not tested against the rectangle: the object must judge points outside it as well.
    GetHostedObject()->IsScrollPoint(timerId, point);
}

BOOL CZynVisualCtrl::GetObjectGestureConfig(CZynGestureConfig& config)
{
    return GetHostedObject()->GetGestureConfig(config);
}

BOOL CZynVisualCtrl::OnObjectGestureZoom(const CZynPoint& point, double factor)
{
    return IsInObject(point) && GetHostedObject()->OnGestureZoom(point, factor);
}

BOOL CZynVisualCtrl::OnObjectGesturePan(const CZynPoint& from, const CZynPoint& to, CZynSize& overshoot)
{
    // Only the start is tested, so a pan that begins in the object may end outside it. If it
    // starts outside, overshoot keeps the caller's value.
    return IsInObject(from) && GetHostedObject()->OnGesturePan(from, to, overshoot);
}

BOOL CZynVisualCtrl::OnObjectGestureRotate(const CZynPoint& point, double radians)
{
    return IsInObject(point) && GetHostedObject()->OnGestureRotate(point, radians);
}

BOOL CZynVisualCtrl::OnObjectGestureTwoFingerTap(const CZynPoint& point)
{
    return IsInObject(point) && GetHostedObject()->OnGestureTwoFingerTap(point);
}

BOOL CZynVisualCtrl::OnObjectGesturePressAndTap(const CZynPoint& point, long delta)
{
    return IsInObject(point) && GetHostedObject()->OnGesturePressAndTap(point, delta);
}

void CZynVisualCtrl::OnObjectSettingChange(UINT flags, LPCTSTR section)
{
    // Concerns the object as a whole, so it is passed without a test, like the change of system
    // colors below.
    GetHostedObject()->OnSettingChange(flags, section);
}

void CZynVisualCtrl::OnObjectSysColorChange()
{
    GetHostedObject()->OnSysColorChange();
}
