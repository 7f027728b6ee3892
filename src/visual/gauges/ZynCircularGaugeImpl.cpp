// A dial's scales, pointers and inner gauges, and its answers to changes around it.

#include "visual/gauges/ZynCircularGaugeImpl.h"

#include <algorithm>

#include "core/AccessibleParts.h"
#include "graphics/GeometryMath.h"
#include "visual/ZynVisualContainer.h"

// Keeps a dial's scales and pointers, and passes what happens to the dial on to the gauges that
// lie inside it. Setters write to a scale or pointer and then mark the dial dirty or invalidate
// it; LayoutSubGauges later gives inner gauges their rectangles when the dial or the gauge itself
// is dirty. Scales turn by animation: while it runs the offset is only added on reading, and at
// its end it goes into the stored angles. AddSubGauge brings a new inner gauge to the dial's
// window, container, DPI, scale ratio and state, and the handlers for later changes loop over the
// same list. RemoveAllSubGauges cuts those links again, and must run before the list goes.
IMPLEMENT_DYNCREATE(CZynCircularGaugeScale, CZynGaugeScaleObject)
IMPLEMENT_DYNCREATE(CZynCircularGaugePointer, CZynGaugeDataObject)
IMPLEMENT_DYNCREATE(CZynCircularGaugeImpl, CZynGaugeImpl)

// --- Scales that turn

void CZynCircularGaugeScale::CopyFrom(const CZynGaugePart& other)
{
    CZynGaugeScaleObject::CopyFrom(other);
    auto* source = dynamic_cast<const CZynCircularGaugeScale*>(&other);
    if (!source || source == this)
        return;
    // The stored angles are read here, not GetStartAngle() and GetFinishAngle(), so the offset of
    // a turn still under way in the source is left out.
    m_dblStartAngle = source->m_dblStartAngle;
    m_dblFinishAngle = source->m_dblFinishAngle;
    m_bRotateLabels = source->m_bRotateLabels;
    m_bEquidistantLabels = source->m_bEquidistantLabels;
    m_bClosed = source->m_bClosed;
    m_bDrawLastTickMark = source->m_bDrawLastTickMark;
    m_bAnimationThroughStart = source->m_bAnimationThroughStart;
}

// Linear between the two ends, and beyond them for values outside the range. With the default
// angles 225 and -45 and a range of 0 to 100, value 50 gives 225 - 2.7 * 50 = 90, straight up. A
// range of no length gives the start angle instead of a division by zero.
double CZynCircularGaugeScale::GetAngle(double value) const
{
    const double start = GetStartAngle(), span = m_dblFinish - m_dblStart;
    return span == 0 ? start : start + (GetFinishAngle() - start) / span * (value - m_dblStart);
}

// The new value is not stored in the angles: GetStartAngle() and GetFinishAngle() add it
// themselves while the animation runs. The gauge only has to follow and redraw.
void CZynCircularGaugeScale::OnAnimationValueChanged(double, double newValue)
{
    if (!m_pGauge)
        return;
    m_pGauge->OnScaleAnimationStep(newValue);
    m_pGauge->SetDirty(TRUE, TRUE);
}

void CZynCircularGaugeScale::OnAnimationFinished()
{
    // The getters stop adding the value once nothing runs, so without this the scale would jump
    // back. Both ends move by the same amount, which keeps the sweep: 90 and -270 turned by 30
    // become 120 and -240. It comes before the gauge test, so a scale without a gauge keeps its
    // turn too.
    m_dblStartAngle += GetValue();
    m_dblFinishAngle += GetValue();
    if (!m_pGauge)
        return;
    m_pGauge->OnScaleAnimationFinished();
    m_pGauge->SetDirty(TRUE, TRUE);
}

void CZynCircularGaugePointer::CopyFrom(const CZynVisualDataObject& other)
{
    CZynGaugeDataObject::CopyFrom(other);
    auto* source = dynamic_cast<const CZynCircularGaugePointer*>(&other);
    if (!source)
        return;
    m_dblSize = source->m_dblSize;
    m_dblWidth = source->m_dblWidth;
    m_bExtraLength = source->m_bExtraLength;
    m_nStyle = source->m_nStyle;
}

// --- The gauge

CZynCircularGaugeImpl::CZynCircularGaugeImpl(CZynVisualContainer* container)
{
    m_nFrameSize = 5;
    m_bCacheDrawing = TRUE;
    m_nRtlMode = Mirrored;
    m_dwEditOptions = ZynEditKeepsShape;
    m_effect.m_bVertical = TRUE;
    m_colors.SetTheme(0);
    // The scale has to come first, since AddPointer refuses a pointer whose scale does not exist.
    AddScale();
    AddPointer(CZynCircularGaugePointer());
    if (container)
        container->AddObject(this);
}

CZynCircularGaugeImpl::~CZynCircularGaugeImpl()
{
    // Inner gauges hold plain pointers to this dial, so they are cut loose while the list still
    // exists. An override in a derived class does not run here, as that part of the object is
    // already gone.
    CZynCircularGaugeImpl::RemoveAllSubGauges();
}

void CZynCircularGaugeImpl::CopyFrom(const CZynBaseVisualObject& other)
{
    CZynGaugeImpl::CopyFrom(other);
    auto* source = dynamic_cast<const CZynCircularGaugeImpl*>(&other);
    // Copying a dial onto itself has to stop here, or the last step would throw away its own inner
    // gauges.
    if (!source || source == this)
        return;
    m_bShapeArea = source->m_bShapeArea;
    m_bShapeAreaBestFit = source->m_bShapeAreaBestFit;
    m_bLabelsOutside = source->m_bLabelsOutside;
    m_bScaleOutsideFace = source->m_bScaleOutsideFace;
    m_dblCapSize = source->m_dblCapSize;
    m_dblOuterScaleRadius = source->m_dblOuterScaleRadius;
    m_colors = source->m_colors;
    // m_colorStates is built on this dial's own m_colors, so only the looks are taken over, not
    // the whole object.
    m_colorStates.looks = source->m_colorStates.looks;
    // Inner gauges are not copied. Each has one parent and may be released by it, so two dials
    // must not list the same one; the copy ends up with none.
    RemoveAllSubGauges();
}

// --- Scales

CZynCircularGaugeScale* CZynCircularGaugeImpl::GetScale(int scale) const
{
    // Null if the base finds none or the scale is of another class, hence the tests in the methods
    // below.
    return dynamic_cast<CZynCircularGaugeScale*>(CZynGaugeImpl::GetScale(scale));
}

int CZynCircularGaugeImpl::AddScale()
{
    return AdoptScale(new CZynCircularGaugeScale);
}

void CZynCircularGaugeImpl::SetScaleRangeEx(double start, double finish, double startAngle, BOOL drawLastTickMark,
                                            BOOL animationThroughStart, int index)
{
    SetScaleRange(start, finish, index);
    CZynCircularGaugeScale* scale = GetScale(index);
    if (!scale)
        return;
    scale->m_bClosed = TRUE;
    scale->m_bDrawLastTickMark = drawLastTickMark;
    scale->m_bAnimationThroughStart = animationThroughStart;
    // The 0 is not used: m_bClosed is already set, so SetScaleAngles works out the finish from the
    // start. Setting the flag after this call would leave a finish angle of 0.
    SetScaleAngles(startAngle, 0, index);
}

void CZynCircularGaugeImpl::SetScaleAngles(double startAngle, double finishAngle, int index)
{
    CZynCircularGaugeScale* scale = GetScale(index);
    if (!scale)
        return;
    // Stopped before the angles are written, because a running animation is added to them on
    // reading and, at its end, to the stored values. Either would shift the new angles.
    if (scale->IsRunning())
        scale->Stop(TRUE);
    scale->m_dblStartAngle = scale->m_bClosed ? NormalizeAngleDeg(startAngle) : startAngle;
    // A closed scale ignores the given finish and goes one full turn clockwise, so a start of 90
    // ends at -270.
    scale->m_dblFinishAngle = scale->m_bClosed ? scale->m_dblStartAngle - 360 : finishAngle;
    SetDirty(TRUE);
}

// The angle as it stands during an animation, not the stored one. A missing scale also gives 0,
// which is a valid angle too.
double CZynCircularGaugeImpl::GetScaleStartAngle(int scale) const
{
    return GetScale(scale) ? GetScale(scale)->GetStartAngle() : 0;
}

double CZynCircularGaugeImpl::GetScaleFinishAngle(int scale) const
{
    return GetScale(scale) ? GetScale(scale)->GetFinishAngle() : 0;
}

void CZynCircularGaugeImpl::SetRotateLabels(BOOL rotate, int scale)
{
    if (GetScale(scale))
        GetScale(scale)->m_bRotateLabels = rotate;
    SetDirty(TRUE);
}

BOOL CZynCircularGaugeImpl::IsRotateLabels(int scale) const
{
    return GetScale(scale) && GetScale(scale)->m_bRotateLabels;
}

void CZynCircularGaugeImpl::SetEquidistantLabels(BOOL equidistant, int scale)
{
    if (GetScale(scale))
        GetScale(scale)->m_bEquidistantLabels = equidistant;
    SetDirty(TRUE);
}

BOOL CZynCircularGaugeImpl::IsEquidistantLabels(int scale) const
{
    return GetScale(scale) && GetScale(scale)->m_bEquidistantLabels;
}

BOOL CZynCircularGaugeImpl::IsClosedScale(int scale) const
{
    return GetScale(scale) && GetScale(scale)->m_bClosed;
}

BOOL CZynCircularGaugeImpl::IsDrawLastTickMark(int scale) const
{
    return GetScale(scale) && GetScale(scale)->m_bDrawLastTickMark;
}

BOOL CZynCircularGaugeImpl::IsAnimationThroughStart(int scale) const
{
    return GetScale(scale) && GetScale(scale)->m_bAnimationThroughStart;
}

// --- Pointers, cap, face

int CZynCircularGaugeImpl::AddPointer(const CZynCircularGaugePointer& pointer, int scale, BOOL redraw)
{
    if (!GetScale(scale))
        return -1;
    // The dial keeps a copy of its own, so a temporary will do, as in the constructor.
    auto* copy = new CZynCircularGaugePointer;
    copy->CopyFrom(pointer);
    return AdoptPointer(copy, scale, redraw);
}

// Takes over the look field by field instead of calling CopyFrom, so whatever else the pointer
// holds, stays.
BOOL CZynCircularGaugeImpl::ModifyPointer(int pointer, const CZynCircularGaugePointer& source, BOOL redraw)
{
    auto* changed = dynamic_cast<CZynCircularGaugePointer*>(GetPointer(pointer));
    if (!changed)
        return FALSE;
    changed->m_nStyle = source.m_nStyle;
    changed->m_dblSize = source.m_dblSize;
    changed->m_dblWidth = source.m_dblWidth;
    changed->m_bExtraLength = source.m_bExtraLength;
    changed->m_colors.fill.CopyFrom(source.m_colors.fill, TRUE);
    changed->m_colors.outline.CopyFrom(source.m_colors.outline, TRUE);
    if (redraw)
        Invalidate();
    return TRUE;
}

BOOL CZynCircularGaugeImpl::RemovePointer(int pointer, BOOL redraw)
{
    if (pointer < 0 || pointer >= int(m_arData.size()))
        return FALSE;
    delete m_arData[pointer];
    // Pointers behind this one move down by one: after removing 1, the former 2 answers to 1.
    // Indices kept by callers have to follow.
    m_arData.erase(m_arData.begin() + pointer);
    m_tracking = Tracking(); // it may have been the one
    if (redraw)
        Invalidate();
    return TRUE;
}

void CZynCircularGaugeImpl::SetCapSize(double size)
{
    m_dblCapSize = size;
    SetDirty(TRUE);
}

double CZynCircularGaugeImpl::GetCapSize() const
{
    // GetScale() without an index is the drawing factor, not a scale of the dial. The limit is
    // divided by it because PlaceSubGauge multiplies the result by it again. At factor 1 a dial 30
    // wide has a radius of 15, so a cap of 15 shrinks to 11.25. With an empty rectangle there is
    // nothing to measure against, and the size stays unlimited.
    const double size = ScaleDoubleByDpi(this, m_dblCapSize), radius = std::min(m_rect.Width(), m_rect.Height()) / 2;
    return radius > 0 ? std::min(size, 0.75 * radius / GetScale()) : size; // or it covers more than a tiny dial
}

void CZynCircularGaugeImpl::SetShapeArea(BOOL shapeArea, BOOL bestFit, BOOL redraw)
{
    m_bShapeArea = shapeArea;
    m_bShapeAreaBestFit = bestFit;
    SetDirty(TRUE, redraw);
}

// --- Gauges inside it

void CZynCircularGaugeImpl::AddSubGauge(CZynGaugeImpl* gauge, int position, const CZynSize& size,
                                        const CZynPoint& offset, BOOL autoDestroy)
{
    // A dial inside itself would make every handler that loops over the inner gauges call itself
    // without end.
    if (!gauge || gauge == this)
        return;
    // The size is kept as at 96 DPI, since PlaceSubGauge scales it up again: 200 given at 192 DPI
    // is stored as 100. A gauge with no DPI yet has its size taken as it is.
    const double unit = gauge->m_nDpi ? 96.0 / gauge->m_nDpi : 1;
    gauge->m_nSubGaugePosition = position;
    gauge->m_szSubGauge = {size.cx * unit, size.cy * unit};
    gauge->m_ptSubGaugeOffset = offset;
    gauge->m_bAutoDestroy = autoDestroy;
    gauge->m_bCacheDrawing = FALSE; // this one keeps the picture
    gauge->SetOwnerWnd(m_pOwnerWnd);
    gauge->m_pContainer = m_pContainer;
    gauge->SetScrollOffset(m_ptScrollOffset);
    gauge->OnValueChanged();
    m_subGauges.push_back(gauge);
    gauge->m_pParentGauge = this;
    gauge->SetStatesCount(GetStatesCount());
    gauge->SetCurrentState(m_nCurrentState);
    // Skipped when both agree, so nothing is scaled twice. m_nDpi changes only after the call,
    // which can still see the old value.
    if (gauge->m_nDpi != m_nDpi) {
        gauge->OnChangeDPI(m_nDpi);
        gauge->m_nDpi = m_nDpi;
    }
    // The new ratio has to be in place first, because SetScaleRatio is given the old one and
    // compares it with the member.
    const CZynSize previous = std::exchange(gauge->m_szScaleRatio, m_szScaleRatio);
    if (previous != m_szScaleRatio)
        gauge->SetScaleRatio(previous);
    gauge->SetDirty(TRUE);
    SetDirty(TRUE);
}

void CZynCircularGaugeImpl::RemoveAllSubGauges()
{
    // The list is emptied before the loop, so nothing that runs during a release finds a gauge
    // that is half gone.
    for (CZynGaugeImpl* gauge : std::exchange(m_subGauges, {})) {
        gauge->m_pParentGauge = nullptr;
        gauge->m_pOwnerWnd = nullptr;
        gauge->m_pContainer = nullptr;
        // Without m_bAutoDestroy the gauge lives on with its owner, by now without pointers to
        // this dial, its window or its container.
        if (gauge->m_bAutoDestroy)
            Release(gauge);
    }
}

CZynGaugeImpl* CZynCircularGaugeImpl::GetSubGauge(int index) const
{
    // Any index out of range gives null; get_accChild counts on that.
    return index >= 0 && index < GetSubGaugesCount() ? m_subGauges[index] : nullptr;
}

void CZynCircularGaugeImpl::LayoutSubGauges(CZynGraphicsManager* manager)
{
    for (CZynGaugeImpl* gauge : m_subGauges) {
        // A dirty dial may have moved or changed size, so all are placed anew; otherwise only
        // those that are dirty themselves.
        if (m_bDirty || gauge->m_bDirty)
            PlaceSubGauge(manager, *gauge);
    }
}

void CZynCircularGaugeImpl::PlaceSubGauge(CZynGraphicsManager* manager, CZynGaugeImpl& gauge)
{
    CZynSize size(ScaleDoubleByDpi(this, gauge.m_szSubGauge.cx) * m_szScaleRatio.cx,
                  ScaleDoubleByDpi(this, gauge.m_szSubGauge.cy) * m_szScaleRatio.cy);
    // No size was asked for, so the gauge chooses one, with this dial as its host. If that is
    // empty as well, its rectangle stays as it was.
    if (size.IsEmpty())
        size = gauge.GetDefaultSize(manager, this);
    if (size.IsEmpty())
        return;
    const CZynRect square = GetGaugeRect();
    CZynRect inside = square;
    const double frame = GetFrameSize() * GetScale();
    inside.DeflateRect(frame, frame);
    const double cap = GetCapSize() * GetScale() / 2;
    CZynPoint center = square.CenterPoint();
    // The four places round the cap lie halfway between the frame and the edge of the cap. In a
    // square from 0 to 200 with a frame of 5 and a cap of 15 at factor 1, AboveCap gives (5 + 100
    // - 7.5) / 2 = 48.75 and BelowCap 151.25. TopLeftCorner starts from the whole square, frame
    // included; OnCenter has no case and keeps the centre.
    switch (gauge.m_nSubGaugePosition) {
    case TopLeftCorner: center = square.TopLeft() + CZynPoint(size.cx / 2, size.cy / 2); break;
    case AboveCap: center.y = (inside.top + center.y - cap) / 2; break;
    case BelowCap: center.y = (inside.bottom + center.y + cap) / 2; break;
    case LeftOfCap: center.x = (inside.left + center.x - cap) / 2; break;
    case RightOfCap: center.x = (inside.right + center.x + cap) / 2; break;
    }
    const CZynPoint offset(ScaleDoubleByDpi(this, gauge.m_ptSubGaugeOffset.x) * m_szScaleRatio.cx,
                           ScaleDoubleByDpi(this, gauge.m_ptSubGaugeOffset.y) * m_szScaleRatio.cy);
    gauge.SetRect({center - CZynPoint(size.cx / 2, size.cy / 2) + offset, size});
}

// A square of two sevenths of the shorter side, so a host of 350 by 280 gives 80 by 80. Without a
// host the dial measures itself.
CZynSize CZynCircularGaugeImpl::GetDefaultSize(CZynGraphicsManager*, CZynGaugeImpl* host)
{
    constexpr double Part = 2.0 / 7;
    const CZynSize area = host ? host->m_rect.Size() : m_rect.Size();
    const double side = std::min(area.cx, area.cy) * Part;
    return {side, side};
}

// --- Changes around it, which its inner gauges hear of too

CWnd* CZynCircularGaugeImpl::SetOwnerWnd(CWnd* window, BOOL redraw)
{
    CWnd* previous = CZynGaugeImpl::SetOwnerWnd(window, redraw);
    for (CZynGaugeImpl* gauge : m_subGauges)
        gauge->SetOwnerWnd(window);
    return previous;
}

void CZynCircularGaugeImpl::OnAddToContainer(CZynVisualContainer* container)
{
    for (CZynGaugeImpl* gauge : m_subGauges) {
        // Inner gauges are not added to the container as objects; they only point to it and are
        // reached through this dial.
        gauge->m_pContainer = container;
        gauge->m_pOwnerWnd = m_pOwnerWnd;
    }
}

void CZynCircularGaugeImpl::SetScrollOffset(const CZynPoint& offset)
{
    CZynGaugeImpl::SetScrollOffset(offset);
    for (CZynGaugeImpl* gauge : m_subGauges)
        gauge->SetScrollOffset(offset);
}

void CZynCircularGaugeImpl::SetScaleRatio(const CZynSize& previous)
{
    CZynGaugeImpl::SetScaleRatio(previous);
    for (CZynGaugeImpl* gauge : m_subGauges) {
        // Each gauge hands on its own former ratio, not the dial's, as the two may differ.
        const CZynSize before = std::exchange(gauge->m_szScaleRatio, m_szScaleRatio);
        gauge->SetScaleRatio(before);
    }
}

void CZynCircularGaugeImpl::OnChangeDPI(UINT dpi)
{
    CZynGaugeImpl::OnChangeDPI(dpi);
    for (CZynGaugeImpl* gauge : m_subGauges) {
        // One that already has this DPI would otherwise be scaled a second time.
        if (gauge->m_nDpi == dpi)
            continue;
        gauge->OnChangeDPI(dpi);
        gauge->m_nDpi = dpi;
    }
}

void CZynCircularGaugeImpl::OnSettingChange(UINT flags, LPCTSTR section)
{
    CZynGaugeImpl::OnSettingChange(flags, section);
    for (CZynGaugeImpl* gauge : m_subGauges)
        gauge->OnSettingChange(flags, section);
}

void CZynCircularGaugeImpl::EnableVisualManagerColors(BOOL enable, BOOL recursive)
{
    m_colors.SetTheme(enable ? 5 : 4, this);
    SetDirty(TRUE);
    for (CZynGaugeImpl* gauge : m_subGauges) {
        if (recursive)
            gauge->EnableVisualManagerColors(enable, recursive);
    }
}

void CZynCircularGaugeImpl::OnChangeVisualManager()
{
    // Colours that do not come from the visual manager are left alone when it changes.
    if (!m_colors.fromVisualManager)
        return;
    m_colors.SetTheme(5, this);
    SetDirty(TRUE);
    for (CZynGaugeImpl* gauge : m_subGauges)
        gauge->OnChangeVisualManager();
    Invalidate();
}

// --- Screen readers

BOOL CZynCircularGaugeImpl::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    CZynGaugeImpl::SetAccData(parent, data);
    // Set after the base has filled in the data, so that its role does not replace this one.
    data.m_nRole = ROLE_SYSTEM_DIAL;
    return TRUE;
}

// Only inner gauges count as children; scales and pointers do not.
LONG CZynCircularGaugeImpl::GetAccChildCount()
{
    return GetSubGaugesCount();
}

HRESULT CZynCircularGaugeImpl::get_accChild(VARIANT child, IDispatch** answer)
{
    if (!answer)
        return E_INVALIDARG;
    *answer = nullptr;
    // Child ids start at 1, so id 1 is the inner gauge at index 0. Id 0, the dial itself, becomes
    // -1 and yields a null gauge.
    return child.vt == VT_I4 ? AnswerObject(GetSubGauge(child.lVal - 1), answer) : E_INVALIDARG;
}

HRESULT CZynCircularGaugeImpl::accHitTest(LONG x, LONG y, VARIANT* child)
{
    if (!child)
        return E_INVALIDARG;
    if (AfxGetSafeHwnd(m_pOwnerWnd)) {
        CPoint point(x, y);
        m_pOwnerWnd->ScreenToClient(&point);
        // The point arrives in screen coordinates and is compared in those of the gauges, hence
        // the two conversions. Where inner gauges overlap, the one added first answers; if none is
        // hit, or there is no window, the base does.
        for (CZynGaugeImpl* gauge : m_subGauges) {
            if (gauge->m_rect.PtInRect(FromWindow(point)))
                return AnswerObject(gauge, child);
        }
    }
    return CZynGaugeImpl::accHitTest(x, y, child);
}
