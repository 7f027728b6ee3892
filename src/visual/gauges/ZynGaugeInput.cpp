// A gauge's values under the mouse and the keyboard, and who hears of them.

#include "core/KeyAsShown.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynUILanguageManager.h"
#include "visual/ZynVisualCtrl.h"
#include "visual/gauges/ZynGaugeImpl.h"

namespace
{

// The window that shows a gauge, and whoever owns that.
CWnd* OwnerOf(CWnd* window)
{
    // GetOwner answers the parent where no owner was set. A window without a handle counts as
    // none, so callers need only test for null.
    CWnd* owner = window->GetOwner();
    return AfxGetSafeHwnd(owner) ? owner : nullptr;
}

// A grabbed pointer moved by less than this has only been clicked: moves are ignored and the
// release cancels.
constexpr double LeastDrag = 4;
// From this distance between press and release on, the release asks CanSetValue; a nearer one is
// taken without asking.
constexpr double LeastMove = 10;

}

// Sends the message to the gauge's window and, only if that answers 0, to the window's owner. Both
// see the same record, which lives on the stack and is gone after the call. The caller's value
// changes only when one of them answers nonzero.
BOOL CZynGaugeImpl::NotifyOwner(UINT message, double& value, const CZynPoint& point)
{
    if (!AfxGetSafeHwnd(m_pOwnerWnd))
        return FALSE;
    CZynGaugeTrackData data{message, point, value, m_tracking.scale, this, m_tracking.pointer};
    const LPARAM record = message == ZYLM_ON_GAUGE_CANCEL_TRACK ? 0 : LPARAM(&data);
    const WPARAM id = WPARAM(m_nId);
    // Found before the first send, since a handler may destroy the gauge and its windows.
    // Afterwards only locals are used, and the second handle is checked with IsWindow.
    CWnd* owner = OwnerOf(m_pOwnerWnd);
    const HWND second = AfxGetSafeHwnd(owner);
    if (!m_pOwnerWnd->SendMessage(message, id, record) &&
        !(::IsWindow(second) && ::SendMessageW(second, message, id, record)))
        return FALSE;
    value = data.value;
    return TRUE;
}

void CZynGaugeImpl::NotifyValueChange() const
{
    SystemInfo().NotifyWinEvent(EVENT_OBJECT_VALUECHANGE, AfxGetSafeHwnd(m_pOwnerWnd), OBJID_CLIENT, CHILDID_SELF);
}

// A gauge that sits inside another hosted object gets FALSE here, even while the window has the
// focus.
BOOL CZynGaugeImpl::HasFocus() const
{
    auto* host = dynamic_cast<CZynVisualCtrl*>(m_pOwnerWnd);
    return AfxGetSafeHwnd(host) && host->GetHostedObject() == this && ::GetFocus() == host->m_hWnd;
}

// Posted rather than sent, so the handlers run only after the click has been dealt with. Unlike in
// NotifyOwner, both windows hear of it, whatever the first one does.
void CZynGaugeImpl::OnClick(const CZynPoint& point)
{
    const HWND window = AfxGetSafeHwnd(m_pOwnerWnd);
    if (!window)
        return;
    if (m_bInteractive) {
        SystemInfo().NotifyWinEvent(EVENT_OBJECT_STATECHANGE, window, OBJID_CLIENT, CHILDID_SELF);
        SystemInfo().NotifyWinEvent(EVENT_OBJECT_FOCUS, window, OBJID_CLIENT, CHILDID_SELF);
    }
    const CZynPoint place = ToWindow(point);
    // Each coordinate is cut to 16 bits: -5 travels as 0xFFFB and must be read as a signed word.
    const LPARAM position = MAKELPARAM(WORD(int(place.x)), WORD(int(place.y)));
    m_pOwnerWnd->PostMessage(ZYLM_ON_GAUGE_CLICK, WPARAM(m_nId), position);
    if (CWnd* owner = OwnerOf(m_pOwnerWnd))
        owner->PostMessage(ZYLM_ON_GAUGE_CLICK, WPARAM(m_nId), position);
}

void CZynGaugeImpl::SetByUser(double value, int pointer)
{
    SetValue(value, pointer);
    NotifyValueChange();
}

// --- The mouse. Whoever hears of a value may change it, and may remove pointers or the gauge itself.

BOOL CZynGaugeImpl::IsTracking() const
{
    return m_bInteractive && m_tracking.scale >= 0;
}

BOOL CZynGaugeImpl::OnMouseDown(int button, const CZynPoint& point)
{
    EndTracking();
    if (!m_bInteractive || !m_bEnabled || button != ZynMouseLeft || IsEditMode())
        return FALSE;
    const int scale = HitTestScale(point);
    BOOL onPointer = FALSE;
    // Without a scale the pointer becomes -1, which the next check turns down.
    const int pointer = GetScale(scale) ? HitTestPointer(point, scale, &onPointer) : -1;
    double value = 0;
    if (!GetPointer(pointer) || !ValueFromPoint(point, value, scale, TRUE))
        return FALSE;
    // Set before the owner hears of it, because NotifyOwner fills its record from m_tracking.
    m_tracking = {scale, pointer, point, onPointer};
    const WeakRef<CZynGaugeImpl> self(this);
    // An owner that answers keeps the value from being set here. A grabbed pointer stays put too,
    // so it does not jump to the exact point of the press.
    if (!NotifyOwner(ZYLM_ON_GAUGE_START_TRACK, value, ToWindow(point)) && self && !onPointer)
        SetByUser(value, pointer);
    return TRUE;
}

void CZynGaugeImpl::OnMouseMove(const CZynPoint& point)
{
    const int pointer = m_tracking.pointer;
    const CZynGaugeScaleObject* scale = GetScale(m_tracking.scale);
    double value = 0;
    // IsTracking comes first: only a press sets the scale, and it sets the press point as well.
    // With a grabbed pointer, 3 to the right does nothing and 4 begins the drag.
    if (!IsTracking() || !scale || !GetPointer(pointer) ||
        (m_tracking.onPointer && m_tracking.press->DistanceTo(point) < LeastDrag) ||
        !ValueFromPoint(point, value, m_tracking.scale, FALSE))
        return;
    m_tracking.onPointer = FALSE; // the drag has begun: it may go back to where it started
    // Clamped before it is compared, so a mouse that wanders beyond the end of the scale does not
    // repeat the same value to the owner.
    value = scale->Clamp(value);
    if (value == GetDataValue(pointer) || !CanSetValue(value, m_tracking.scale))
        return;
    const WeakRef<CZynGaugeImpl> self(this);
    // Here the value is set whatever the owner answers; an answer can only replace it, and the
    // replacement is not clamped here.
    NotifyOwner(ZYLM_ON_GAUGE_TRACK, value, ToWindow(point));
    if (self)
        SetByUser(value, pointer);
}

void CZynGaugeImpl::OnMouseUp(int button, const CZynPoint& point)
{
    if (!IsTracking() || button != ZynMouseLeft)
        return;
    // A copy, because EndTracking and the handlers may reset the member while its data is still
    // needed.
    const Tracking tracking = m_tracking;
    const CZynGaugeScaleObject* scale = GetScale(tracking.scale);
    const double present = GetDataValue(tracking.pointer);
    double value = present;
    if (tracking.onPointer && tracking.press->DistanceTo(point) < LeastDrag) {
        EndTracking();
        // Nothing of the gauge is touched after this call, so it needs no WeakRef.
        NotifyOwner(ZYLM_ON_GAUGE_CANCEL_TRACK, value, ToWindow(point));
        return;
    }
    if (!scale || !GetPointer(tracking.pointer) || !ValueFromPoint(point, value, tracking.scale, FALSE))
        return EndTracking();
    value = scale->Clamp(value);
    // A refused release goes back to the value the pointer has now, and the finish message still
    // goes out with it.
    if (tracking.press->DistanceTo(point) >= LeastMove && !CanSetValue(value, tracking.scale))
        value = present;
    const WeakRef<CZynGaugeImpl> self(this);
    NotifyOwner(ZYLM_ON_GAUGE_FINISH_TRACK, value, ToWindow(point));
    if (!self)
        return;
    // Not earlier: the finish message takes its scale and pointer from m_tracking.
    EndTracking();
    SetByUser(value, tracking.pointer);
}

// Only ends the drag. The values set on the way stay, as nothing here puts the first one back.
void CZynGaugeImpl::OnMouseLeave()
{
    double none = 0;
    const WeakRef<CZynGaugeImpl> self(this);
    NotifyOwner(ZYLM_ON_GAUGE_CANCEL_TRACK, none, {});
    if (self)
        EndTracking();
}

// --- The keyboard

BOOL CZynGaugeImpl::OnKeyboardDown(UINT key, UINT, UINT)
{
    const int pointer = m_nKeyboardPointer;
    const CZynGaugeScaleObject* scale = GetScale(m_nKeyboardScale);
    if (!m_bInteractive || !m_bEnabled || !scale || !GetPointer(pointer))
        return FALSE;
    const double present = GetDataValue(pointer);
    double value = present;
    if (m_bDrawnMirrored && m_pOwnerWnd)
        key = KeyAsShown(*m_pOwnerWnd, key); // the scale runs from left to right all the same
    switch (key) {
    // Home and End go by the direction of the scale: on one from 100 to 0, Home gives 100.
    case VK_HOME: value = scale->m_dblStart; break;
    case VK_END: value = scale->m_dblFinish; break;
    case VK_LEFT:
    case VK_DOWN:
    case VK_SUBTRACT: value = scale->Clamp(present - scale->m_dblStep); break;
    case VK_RIGHT:
    case VK_UP:
    case VK_ADD: value = scale->Clamp(present + scale->m_dblStep); break;
    default: return FALSE;
    }
    // With a scale of 0 to 100 in steps of 10, Right at 95 gives 100. Pressed again it changes
    // nothing, and the key counts as not handled.
    if (value == present)
        return FALSE;
    const WeakRef<CZynGaugeImpl> self(this);
    // A key is a whole change in itself, so there is no start message, and (-1, -1) stands for no
    // mouse position.
    NotifyOwner(ZYLM_ON_GAUGE_FINISH_TRACK, value, {-1, -1});
    if (self)
        SetByUser(value, pointer);
    return TRUE;
}

// --- Tips and screen readers

void CZynGaugeImpl::SetToolTip(LPCTSTR text, LPCTSTR description)
{
    m_strToolTip = text;
    m_strToolTipDescription = description;
}

// The text decides: a description alone gives no tip, and both outputs are then left as they were.
BOOL CZynGaugeImpl::GetToolTip(const CZynPoint&, CString& text, CString& description)
{
    if (m_strToolTip.IsEmpty())
        return FALSE;
    text = m_strToolTip;
    description = m_strToolTipDescription;
    return TRUE;
}

BOOL CZynGaugeImpl::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    CZynBaseVisualObject::SetAccData(parent, data);
    if (data.m_strName.IsEmpty())
        data.m_strName = m_strToolTip.IsEmpty() ? GetGaugeName() : m_strToolTip;
    data.m_strValue.Empty();
    if (m_arData.size() == 1) {
        if (GetDataValue(0) != 0)
            data.m_strValue.Format(u"%.2f", GetDataValue(0));
        return TRUE;
    }
    // Several pointers are read out as "Value1=12.50, Value2=0.00", numbered from 1; without
    // pointers the value stays empty.
    for (int i = 0; i < int(m_arData.size()); ++i) {
        CString value;
        value.Format(u"%sValue%d=%.2f", i ? u", " : u"", i + 1, GetDataValue(i));
        data.m_strValue += value;
    }
    return TRUE;
}

HRESULT CZynGaugeImpl::get_accSelection(VARIANT* children)
{
    if (!children)
        return E_INVALIDARG;
    // VT_EMPTY together with S_OK tells the screen reader that no child is selected.
    children->vt = VT_EMPTY;
    return S_OK;
}
