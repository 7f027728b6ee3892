/*
 * Holds the place, look, values and mouse behaviour of one thing drawn in a window, and works out
 * what to paint again when they change. A change marks the object dirty and may call Redraw, which
 * widens the rectangle by effects and edges, turns it into window pixels and repaints them, or has
 * a layered control draw itself anew. New places go through SetRect, also when scaling, so the
 * handles for editing, the container's cache and the redrawing keep up. Without an owner window
 * that has a handle, changes are stored but nothing is painted.
 */
#include "visual/ZynBaseVisualObject.h"

#include <algorithm>
#include <cmath>

#include "core/ZynCommonTools.h"
#include "core/ZynGestures.h"
#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynConvolveOperation.h"
#include "graphics/ZynOperationLayer.h"
#include "visual/ZynBaseVisualCtrl.h"
#include "visual/ZynVisualContainer.h"

IMPLEMENT_DYNAMIC(CZynBaseVisualObject, CZynBaseAccessibleObject)

CZynBaseVisualObject::CZynBaseVisualObject() : m_nDpi(CZynCommonTools::GetSystemDpi()) {}

CZynBaseVisualObject::~CZynBaseVisualObject()
{
    // It leaves the container while its data still exists, so no pointer to it stays there. After
    // Release there is no container left to tell.
    if (m_pContainer)
        m_pContainer->RemoveObject(this, FALSE);
    DeleteData();
}

// Null is allowed. The ties to the window and the container are cut before the release, so should
// the object live on for someone else, it has nowhere to paint. The container isn't told about it
// here.
void CZynBaseVisualObject::Release(CZynBaseVisualObject* object)
{
    if (!object)
        return;
    object->StopAnimation();
    object->m_pOwnerWnd = nullptr;
    object->m_pContainer = nullptr;
    ReleaseAccessibleObject(object);
}

void CZynBaseVisualObject::DeleteData()
{
    // The object owns its data. Places may be null, which delete accepts.
    for (CZynVisualDataObject* data : m_arData)
        delete data;
    m_arData.clear();
}

// --- Drawing

void CZynBaseVisualObject::SetDirty(BOOL dirty, BOOL redraw)
{
    m_bDirty = dirty;
    if (dirty && redraw)
        Redraw();
}

// With its shadow, and the lines along its edges.
CZynRect CZynBaseVisualObject::GetRedrawArea(CZynRect rect)
{
    rect.NormalizeRect();
    const double effect = 3 * GetEffectSize(m_effect); // as far as a blur is seen
    const CZynPoint offset = GetEffectOffset(m_effect);
    // An effect of size 4 reaches 12, and with the 2 for lines along the edges the margin is 14 on
    // each side.
    const double margin = 2 + effect + (m_bWideRedraw ? 10 : 0);
    rect.InflateRect(margin + m_szRedrawMargin.cx, margin + m_szRedrawMargin.cy);
    // An offset widens the area only on the side it points to: one of 4 and 4 adds 4 at the right
    // and at the bottom.
    rect.left += std::min(offset.x, 0.0);
    rect.top += std::min(offset.y, 0.0);
    rect.right += std::max(offset.x, 0.0);
    rect.bottom += std::max(offset.y, 0.0);
    return rect;
}

void CZynBaseVisualObject::Redraw()
{
    RedrawRect(GetRedrawArea(m_rect));
}

// In whole pixels of the owner window; empty where there is nothing to paint on.
CRect CZynBaseVisualObject::GetPaintedArea(const CZynRect& rect) const
{
    CRect area;
    if (!m_bRedrawEnabled || rect.Width() == 0 || rect.Height() == 0 || !AfxGetSafeHwnd(m_pOwnerWnd))
        return area;
    const CZynRect shown = ToWindow(rect);
    // Rounded outward, so pixels that are covered in part are painted too: from 10.2 to 20.3
    // becomes 10 to 21.
    area = CRect(int(std::floor(shown.left)), int(std::floor(shown.top)), int(std::ceil(shown.right)),
                 int(std::ceil(shown.bottom)));
    // Here the container mirrors the drawing as a whole, within the client area. With a client
    // area 300 wide, 10 to 50 becomes 250 to 290.
    if (m_pContainer && m_pContainer->m_bDrawingMirrored) {
        CRect client;
        m_pOwnerWnd->GetClientRect(client);
        area = CRect(client.right - area.right, area.top, client.right - area.left, area.bottom);
    }
    return area;
}

// Layers have no paint messages.
BOOL CZynBaseVisualObject::RedrawLayer()
{
    // The owner window must exist. Both callers make sure by asking GetPaintedArea first, which is
    // empty without one.
    auto* control =
        (m_pOwnerWnd->GetExStyle() & WS_EX_LAYERED) ? dynamic_cast<CZynBaseVisualCtrl*>(m_pOwnerWnd) : nullptr;
    if (control)
        control->RedrawLayered();
    return control != nullptr;
}

void CZynBaseVisualObject::RedrawRect(const CZynRect& rect)
{
    const CRect area = GetPaintedArea(rect);
    // RDW_UPDATENOW paints before this returns. InvalidateRect below leaves the painting to the
    // next paint message instead.
    if (!area.IsRectEmpty() && !RedrawLayer())
        m_pOwnerWnd->RedrawWindow(area, nullptr,
                                  RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN | RDW_UPDATENOW | RDW_FRAME);
}

void CZynBaseVisualObject::InvalidateRect(const CZynRect& rect)
{
    const CRect area = GetPaintedArea(rect);
    if (!area.IsRectEmpty() && !RedrawLayer())
        m_pOwnerWnd->InvalidateRect(area, FALSE);
}

// The request is posted, so it is dealt with after the message that is being handled now.
void CZynBaseVisualObject::PostRedraw(BOOL setDirty)
{
    if (AfxGetSafeHwnd(m_pOwnerWnd) && !m_rect.IsRectEmpty())
        m_pOwnerWnd->PostMessage(ZYLM_POSTREDRAW, WPARAM(setDirty));
}

void CZynBaseVisualObject::UpdateWindow()
{
    if (AfxGetSafeHwnd(m_pOwnerWnd))
        m_pOwnerWnd->UpdateWindow();
}

void CZynBaseVisualObject::SetFillBrush(const CZynBrush& brush, BOOL redraw)
{
    m_brFill = brush;
    OnFillBrushChanged();
    SetDirty(TRUE, redraw);
}

void CZynBaseVisualObject::SetEffect(const CZynVisualEffect& effect, BOOL redraw)
{
    m_effect = effect;
    m_effect.SetStatesCount(GetStatesCount());
    BOOL wide = m_bWideRedraw;
    m_bWideRedraw = TRUE; // what the old effect covered is drawn again too
    SetDirty(TRUE, redraw);
    m_bWideRedraw = wide;
}

double CZynBaseVisualObject::GetEffectSize(const CZynVisualEffect& effect)
{
    if (!effect.IsOn())
        return 0;
    // A size counts up to 10. Zero, a negative one or no number at all gives way to a default: 5
    // for other effects, 4 for a vertical shadow and 2 for a plain one. At 144 dpi and a ratio of
    // 1 those 4 become 6.
    double size = std::min(effect.GetForState(m_nCurrentState).m_dblSize, 10.0);
    if (!(size > 0))
        size = effect.m_nType != CZynVisualEffect::Shadow ? 5 : effect.m_bVertical ? 4 : 2;
    return ScaleDoubleByDpi(this, size) * std::max(m_szScaleRatio.cx, m_szScaleRatio.cy);
}

CZynPoint CZynBaseVisualObject::GetEffectOffset(const CZynVisualEffect& effect)
{
    // An offset that was set applies to effects of every type. Without one only shadows are moved,
    // by their own size: downward if vertical, otherwise to the right as well.
    if (effect.m_ptOffset != CZynPoint())
        return {ScaleDoubleByDpi(this, effect.m_ptOffset.x) * m_szScaleRatio.cx,
                ScaleDoubleByDpi(this, effect.m_ptOffset.y) * m_szScaleRatio.cy};
    if (effect.m_nType != CZynVisualEffect::Shadow)
        return {};
    double size = GetEffectSize(effect);
    return {effect.m_bVertical ? 0 : size, size};
}

// The caller owns the layer. It gets null if there is nothing to apply: the effect is off, the
// rectangle is unset, or a coloured effect has no colour.
CZynEffectLayer* CZynBaseVisualObject::CreateEffectLayer(const CZynVisualEffect& effect, const CZynRect& rect,
                                                         BOOL noOffset)
{
    if (!effect.IsOn() || rect == CZynRect())
        return nullptr;
    int kind = effect.m_nLayerKind;
    if (kind == CZynVisualEffect::Automatic && effect.m_nType <= CZynVisualEffect::Glow)
        kind = CZynVisualEffect::Colored;
    const CZynColor color = effect.GetForState(m_nCurrentState).m_color;
    if (kind == CZynVisualEffect::Colored && color.IsEmpty())
        return nullptr;

    CZynRect area = rect;
    area.NormalizeRect();
    // The drawing is mirrored within m_rect, so the effect's area has to be too: with m_rect from
    // 0 to 100, 10 to 30 becomes 70 to 90.
    if (m_bDrawnMirrored)
        area = {m_rect.left + m_rect.right - area.right, m_rect.left + m_rect.right - area.left, area.top, area.bottom};
    constexpr double Thinnest = 1.5; // a line has an effect too
    // A horizontal line has a height of 0 and would leave the blur nothing to work on. It gets 1
    // on either side, and so 2 in all.
    area.InflateRect(area.Width() < Thinnest ? 1 : 0, area.Height() < Thinnest ? 1 : 0);

    auto blur = std::make_unique<CZynGaussianBlurOperation>(area, noOffset ? CZynPoint() : GetEffectOffset(effect));
    const double size = GetEffectSize(effect);
    if (kind == CZynVisualEffect::Colored)
        blur->SetDropShadow(size, color);
    else
        blur->SetStdDeviation(size);
    return new CZynOperationLayer(std::move(blur));
}

// --- Place

void CZynBaseVisualObject::SetRect(const CZynRect& rect, BOOL redraw)
{
    CZynRect previous = m_rect;
    if (rect != previous) {
        m_rect = rect;
        // Whoever places the object directly makes the remembered unscaled rectangle stale.
        // Rescale and RestoreUnscaledRect set m_bScaling to get past this.
        if (!m_bScaling)
            m_rectUnscaled = UnknownRect();
        if (m_pContainer)
            m_pContainer->DropCachedContent();
        OnAfterSetRect(previous);
        SetDirty(TRUE, FALSE);
    }
    // The handles are computed anew around the new rectangle. Outside edit mode this does nothing.
    if (m_bSelected)
        SetSelected(TRUE);
    if (!redraw)
        return;
    // One painting where it has only moved a little.
    const auto mirrored = [this](const CZynRect& area, const CZynRect& place) {
        return m_bDrawnMirrored ? CZynRect(MirrorX(area.right, place), MirrorX(area.left, place), area.top, area.bottom)
                                : area;
    };
    const auto getArea = [&](const CZynRect& place) { // as it is seen
        CZynRect area = mirrored(GetRedrawArea(place), place);
        // Handles are centred on the edge, so half of each sticks out of the frame.
        const double handles = m_bSelected ? ScaleDoubleByDpi(this, 4) : 0;
        area.InflateRect(handles, handles);
        return area;
    };
    // RedrawRect mirrors within m_rect once more on the way to the window. The areas here are
    // already as seen, so they are mirrored back first, and the two cancel out.
    const auto redrawArea = [&](const CZynRect& area) { RedrawRect(mirrored(area, m_rect)); };
    CZynRect now = getArea(m_rect), both;
    // An object that had no size before left nothing behind that would have to be painted over.
    if (!previous.Size().IsEmpty() && previous != m_rect) {
        const CZynRect before = getArea(previous);
        // Where the areas don't touch, the old one is painted by itself. Moved from 0 to 10 with a
        // width of 100, they overlap, and one area covers both.
        if (!both.IntersectRect(before, now))
            redrawArea(before);
        else
            now.UnionRect(now, before);
    }
    redrawArea(now);
}

void CZynBaseVisualObject::ApplyZoom(const CZynSize& zoom)
{
    // An empty current zoom can't be divided by, and the same zoom changes nothing.
    if (zoom == m_szZoom || m_szZoom.IsEmpty())
        return;
    CZynSize previous = m_szScaleRatio;
    // Zoomed back and forth it is 1 again, and not nearly: fonts would lose a pixel.
    const auto exact = [](double ratio) { return std::round(ratio * 1e9) / 1e9; };
    // The ratio changes by the relation of the zooms and keeps what was scaled before: a ratio of
    // 2, zoomed from 1 to 1.5, becomes 3.
    m_szScaleRatio = {exact(previous.cx * zoom.cx / m_szZoom.cx), exact(previous.cy * zoom.cy / m_szZoom.cy)};
    m_szZoom = zoom;
    // The new ratio is already in the member, so the old one is passed along: from both follows
    // how far to scale.
    SetScaleRatio(previous);
}

double CZynBaseVisualObject::GetScale() const
{
    return m_szScaleRatio.cx == m_szScaleRatio.cy ? m_szScaleRatio.cx : (m_szScaleRatio.cx + m_szScaleRatio.cy) / 2;
}

void CZynBaseVisualObject::Rescale(double sx, double sy, BOOL, BOOL)
{
    CZynValueScope<BOOL> scaling(m_bScaling, TRUE);
    // Scaled from the origin and not from the object's own corner, so it moves as well: with a
    // factor of 2, 10 to 30 becomes 20 to 60.
    SetRect({m_rect.left * sx, m_rect.right * sx, m_rect.top * sy, m_rect.bottom * sy});
}

BOOL CZynBaseVisualObject::RestoreUnscaledRect()
{
    if (m_rectUnscaled == UnknownRect())
        return FALSE;
    CZynValueScope scaling(m_bScaling, TRUE);
    // The remembered rectangle is taken out as it is used, so a second call returns FALSE. It
    // comes back exactly, without the rounding of a division.
    SetRect(std::exchange(m_rectUnscaled, UnknownRect()));
    return TRUE;
}

double CZynBaseVisualObject::ScaleDoubleByDpi(const CZynBaseVisualObject* object, double value)
{
    // Values are meant for 96 dpi: 10 becomes 15 at 144. Without an object or a resolution they
    // stay as they are.
    return object && object->m_nDpi ? value * object->m_nDpi / 96 : value;
}

int CZynBaseVisualObject::ScaleIntByDpi(const CZynBaseVisualObject* object, int value)
{
    // Rounded to the nearest whole number: 5 gives 6 at 120 dpi and 8 at 144.
    return int(std::lround(ScaleDoubleByDpi(object, value)));
}

CZynRect CZynBaseVisualObject::ToWindow(const CZynRect& rect) const
{
    CZynRect moved = rect;
    if (m_bDrawnMirrored) {
        // The sides change places, so that left stays the smaller one: within 0 to 100, 10 to 30
        // becomes 70 to 90.
        moved.left = MirrorX(rect.right);
        moved.right = MirrorX(rect.left);
    }
    moved.OffsetRect(-m_ptScrollOffset.x, -m_ptScrollOffset.y);
    return moved;
}

CZynPoint CZynBaseVisualObject::FromWindow(const CZynPoint& point) const
{
    // The steps of ToWindow in reverse: first the scrolling is added, then the mirroring undone.
    // The other order would mirror a point that is off by the scrolled distance.
    const CZynPoint inside = point + m_ptScrollOffset;
    return {MirrorX(inside.x), inside.y};
}

// --- Belonging

CWnd* CZynBaseVisualObject::SetOwnerWnd(CWnd* window, BOOL redraw)
{
    CWnd* previous = m_pOwnerWnd;
    SetDirty(TRUE, FALSE);
    if (window != previous) {
        // A window without a handle yet has no resolution to ask for, so the object keeps its own.
        if (window && window->GetSafeHwnd()) {
            UINT dpi = CZynCommonTools::GetDpiForWindow(window);
            if (!IsSameDPI(dpi)) {
                // Called while m_nDpi still holds the old resolution, so the handler can compare
                // the two.
                OnChangeDPI(dpi);
                m_nDpi = dpi;
            }
        }
        m_pOwnerWnd = window;
    }
    if (redraw)
        Redraw();
    return previous;
}

BOOL CZynBaseVisualObject::IsEditMode() const
{
    return m_pContainer && m_pContainer->m_bEditMode;
}

void CZynBaseVisualObject::CopyFrom(const CZynBaseVisualObject& other)
{
    if (&other == this)
        return;
    SetDirty(TRUE, FALSE);
    // What belongs to the moment starts afresh. The owner window and the container aren't touched:
    // the copy stays where it belongs.
    m_bSelected = FALSE;
    m_bHover = FALSE;
    m_bScaling = FALSE;
    m_nId = other.m_nId;
    m_bInteractive = other.m_bInteractive;
    m_nUserValue = other.m_nUserValue;
    m_nAnimationType = other.m_nAnimationType;
    m_bVisible = other.m_bVisible;
    // Set directly and not through SetRect, so nothing is painted and OnAfterSetRect isn't called.
    m_rect = other.m_rect;
    m_dblOpacity = other.m_dblOpacity;
    m_bAutoDestroy = other.m_bAutoDestroy;
    m_bCacheDrawing = other.m_bCacheDrawing;
    m_dwEditOptions = other.m_dwEditOptions;
    m_szScaleRatio = other.m_szScaleRatio;
    m_szZoom = other.m_szZoom;
    m_rectUnscaled = other.m_rectUnscaled;
    m_nCurrentState = other.m_nCurrentState;
    m_nDpi = other.m_nDpi;
    m_bTranslateName = other.m_bTranslateName;
    m_bDrawEffects = other.m_bDrawEffects;
    m_nRtlMode = other.m_nRtlMode;
    // The object owns its values, so the old ones are deleted and copies are made of the others.
    DeleteData();
    for (const CZynVisualDataObject* data : other.m_arData)
        if (AddData(data ? data->CreateCopy() : nullptr) < 0)
            m_arData.push_back(nullptr); // the others keep their places
}

// --- Input

int CZynBaseVisualObject::HitTest(const CZynPoint& point)
{
    // Handles come before the inside, since they lie partly within the frame and partly outside
    // it, where the test below would find nothing.
    if (m_bSelected) {
        for (const auto& [hit, rect] : m_trackers) {
            if (rect.PtInRect(point))
                return hit;
        }
    }
    CZynRect rect = m_rect;
    // A frame may have its right side left of its left one. PtInRect needs them in order.
    rect.NormalizeRect();
    if (double tolerance = GetHitTolerance(); tolerance > 0)
        rect.InflateRect(tolerance, tolerance);
    if (!rect.PtInRect(point))
        return ZynHitNothing;
    return IsEditMode() && !(m_dwEditOptions & ZynEditNoMove) ? ZynHitMove : ZynHitInside;
}

static CPoint ToPixel(const CZynPoint& point)
{
    return {int(point.x), int(point.y)};
}

// A splitter takes the mouse itself.
BOOL CZynBaseVisualObject::OnMouseDown(int button, const CZynPoint& point)
{
    if (button == ZynMouseLeft)
        m_splitBoxes.OnMouseDown(ToPixel(point));
    return FALSE;
}

BOOL CZynBaseVisualObject::OnMouseDblClick(int button, const CZynPoint& point)
{
    return button == ZynMouseLeft && m_splitBoxes.OnDoubleClick(ToPixel(point));
}

// A corner's cursor points the other way where the window is mirrored but the drawing isn't.
BOOL CZynBaseVisualObject::OnSetCursor(const CZynPoint& point)
{
    // A splitter lies on top of the object, so its cursor goes before that of a handle.
    if (m_splitBoxes.OnSetCursor(ToPixel(point)))
        return TRUE;
    const BOOL isSwapped =
        m_pContainer && !m_pContainer->m_bDrawingMirrored && CZynCommonTools::IsWindowRTL(m_pOwnerWnd);
    LPCTSTR cursor = nullptr;
    switch (HitTest(point)) {
    case ZynHitMove: cursor = IDC_SIZEALL; break;
    case ZynHitLeft:
    case ZynHitRight: cursor = IDC_SIZEWE; break;
    case ZynHitTop:
    case ZynHitBottom: cursor = IDC_SIZENS; break;
    case ZynHitTopLeft:
    case ZynHitBottomRight: cursor = isSwapped ? IDC_SIZENESW : IDC_SIZENWSE; break;
    case ZynHitTopRight:
    case ZynHitBottomLeft: cursor = isSwapped ? IDC_SIZENWSE : IDC_SIZENESW; break;
    // Inside the object and outside edit mode there is no cursor of its own, and the caller
    // decides.
    default: return FALSE;
    }
    ::SetCursor(::LoadCursorW(nullptr, cursor));
    return TRUE;
}

void CZynBaseVisualObject::UpdateGestureConfig()
{
    if (!m_pOwnerWnd || !m_pOwnerWnd->GetSafeHwnd())
        return;
    CZynGestureConfig config;
    if (GetGestureConfig(config))
        CZynGestureApi::SetGestureConfig(m_pOwnerWnd->GetSafeHwnd(), config);
}

void CZynBaseVisualObject::SetAutoRepeat(const CZynRect& rect, int timerId, int option)
{
    m_rectAutoRepeat = rect;
    m_nAutoRepeatTimerId = timerId;
    m_nAutoRepeatOption = option;
}

// --- Selection

void CZynBaseVisualObject::SetSelected(BOOL select)
{
    // Outside edit mode neither selecting nor deselecting has an effect.
    if (!IsEditMode())
        return;
    m_bSelected = select;
    if (select)
        return CalcTrackers(m_rect);
    m_rectTracker = CZynRect();
    m_trackers.clear();
}

CZynRect CZynBaseVisualObject::MakeTrackerRect(const CZynPoint& point)
{
    return {point.x - 4, point.x + 4, point.y - 4, point.y + 4};
}

// Too small a frame has no handles: they would lie on one another.
void CZynBaseVisualObject::CalcTrackers(const CZynRect& rect)
{
    m_trackers.clear();
    // Set before the returns below: a frame without handles still gets its outline from
    // DrawTrackers.
    m_rectTracker = rect;
    const CZynSize least = GetMinSize();
    // The sides may be the wrong way round, so the width and height are compared without their
    // sign.
    if (!least.IsEmpty() && (std::abs(rect.Width()) < least.cx || std::abs(rect.Height()) < least.cy))
        return;
    if (m_dwEditOptions & ZynEditNoHandles)
        return;
    const double scale = std::max(1.0, m_nDpi / 96.0);
    auto add = [&](int hit, double x, double y, DWORD suppressors) {
        // One of the given bits is enough. A corner names both its sides, so it goes when either
        // side is to have no handles.
        if (m_dwEditOptions & suppressors)
            return;
        CZynRect handle = MakeTrackerRect({x, y});
        // A handle is 8 wide. At 144 dpi the scale is 1.5, which adds 2 on each side and makes it
        // 12; below 96 dpi it doesn't shrink.
        handle.InflateRect(4 * (scale - 1), 4 * (scale - 1));
        m_trackers[hit] = handle;
    };
    const CZynPoint center = rect.CenterPoint();
    const DWORD left = ZynEditNoLeftHandles, right = ZynEditNoRightHandles;
    const DWORD top = ZynEditNoTopHandles, bottom = ZynEditNoBottomHandles;
    add(ZynHitTopLeft, rect.left, rect.top, left | top);
    add(ZynHitTopRight, rect.right, rect.top, right | top);
    add(ZynHitBottomLeft, rect.left, rect.bottom, left | bottom);
    add(ZynHitBottomRight, rect.right, rect.bottom, right | bottom);
    add(ZynHitLeft, rect.left, center.y, left);
    add(ZynHitRight, rect.right, center.y, right);
    add(ZynHitTop, center.x, rect.top, top);
    add(ZynHitBottom, center.x, rect.bottom, bottom);
}

void CZynBaseVisualObject::DrawTrackers(CZynGraphicsManager* manager, const CZynBrush& outline, const CZynBrush& fill)
{
    if (!m_bSelected || m_rectTracker.Width() == 0 || m_rectTracker.Height() == 0)
        return;
    manager->DrawRectangle(m_rectTracker, outline);
    for (const auto& [hit, rect] : m_trackers) {
        // Handles that move one side are squares, those at the corners are round.
        const BOOL isEdge = hit == ZynHitLeft || hit == ZynHitRight || hit == ZynHitTop || hit == ZynHitBottom;
        if (isEdge) {
            manager->FillRectangle(rect, fill);
            manager->DrawRectangle(rect, outline);
        } else {
            manager->FillEllipse(rect, fill);
            manager->DrawEllipse(rect, outline);
        }
    }
}

double CZynBaseVisualObject::MirrorX(double x, const CZynRect& rect) const
{
    // An empty rectangle stands for the object's own. Within 100 to 200, 120 becomes 180, and
    // mirroring that once more gives 120 again, which SetRect relies on.
    const CZynRect& area = rect.Size().IsEmpty() ? m_rect : rect;
    return m_bDrawnMirrored && !area.Size().IsEmpty() ? area.left + area.right - x : x;
}

// --- Values

int CZynBaseVisualObject::AddData(CZynVisualDataObject* data)
{
    // The object takes the value over and deletes it later. The result is its index, or -1 if
    // there was nothing to add.
    if (!data)
        return -1;
    data->m_pOwner = this;
    m_arData.push_back(data);
    return int(m_arData.size()) - 1;
}

CZynVisualDataObject* CZynBaseVisualObject::GetData(int index) const
{
    return index >= 0 && index < int(m_arData.size()) ? m_arData[index] : nullptr;
}

double CZynBaseVisualObject::GetDataValue(int index) const
{
    const CZynVisualDataObject* data = GetData(index);
    // A missing value reads as 0, just like one that is 0; GetData tells them apart.
    return data ? data->m_dblValue : 0;
}

BOOL CZynBaseVisualObject::SetValue(double value, int index, UINT animationTime, BOOL redraw)
{
    if (!GetData(index))
        return FALSE;
    CZynVisualDataObject& data = *GetData(index);
    // Read before the animation is stopped, as it is the start of the next one.
    const double shown = data.GetShownValue(); // a new move goes on from where the last one is
    if (data.GetAnimation().IsRunning())
        data.GetAnimation().Stop();
    SetDirty(TRUE, FALSE);
    // The value is the new one at once, even if an animation follows: only what is shown takes its
    // time.
    data.m_dblValue = value;
    // The time grows with the span of the value: 100 with an animation time of 500 gives 5
    // seconds.
    double seconds = animationTime ? GetValueSpan(index) * animationTime * 0.0001 : 0;
    // If the animation starts, this method paints nothing itself. If it can't, the new value is
    // shown at once, as without one.
    if (seconds > 0 && data.GetAnimation().Start(shown, value, seconds, m_nAnimationType))
        return TRUE;
    if (redraw)
        Redraw();
    return TRUE;
}

void CZynBaseVisualObject::StopAnimation()
{
    for (CZynVisualDataObject* data : m_arData) {
        // The value stays at its target, since SetValue has stored that before the start.
        if (data && data->GetAnimation().IsRunning())
            data->GetAnimation().Stop();
    }
}

// --- Colour themes, resolution

BOOL CZynBaseVisualObject::SetCurrentState(int state, BOOL)
{
    return m_effect.SetCurrentState(state, m_nCurrentState, IsEditMode());
}

void CZynBaseVisualObject::OnChangeDPI(UINT dpi)
{
    for (CZynVisualDataObject* data : m_arData) {
        if (!data)
            continue;
        // As in SetOwnerWnd, the handler runs before the new resolution is stored.
        data->OnChangeDPI(dpi);
        data->m_nDpi = dpi;
    }
}
