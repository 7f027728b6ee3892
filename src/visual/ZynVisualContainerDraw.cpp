// How a container draws itself and its objects, on the screen and into pictures. The objects draw in their own
// coordinates: the manager's origin is moved by what is scrolled out of sight.

#include <algorithm>
#include <cmath>

#include "core/WeakRef.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "visual/PaintedBitmap.h"
#include "visual/ZynBaseVisualCtrl.h"
#include "visual/ZynBaseVisualObject.h"
#include "visual/ZynVisualContainer.h"

namespace
{

class OriginScope
{
public:
    // The origin comes after a mirror, which turns what goes sideways round.
    OriginScope(CZynGraphicsManager* manager, const CZynPoint& offset, BOOL isMirrored = FALSE)
        : m_manager(manager), m_old(manager->GetOrigin())
    {
        manager->SetOrigin(m_old + CZynPoint(isMirrored ? -offset.x : offset.x, offset.y));
    }
    ~OriginScope() { m_manager->SetOrigin(m_old); }
    OriginScope(const OriginScope&) = delete;

private:
    CZynGraphicsManager* m_manager;
    CZynPoint m_old;
};

BOOL Overlap(const CZynRect& a, const CZynRect& b)
{
    return a.left < b.right && b.left < a.right && a.top < b.bottom && b.top < a.bottom;
}

// Quickly tells most of those that are far away: only effects reach further than this.
BOOL MayReach(const CZynBaseVisualObject& object, const CZynRect& area)
{
    constexpr double Margin = 14; // 2 around everything, 10 more for a while, and rounding
    const CZynRect& rect = object.m_rect;
    const double x = Margin + object.m_szRedrawMargin.cx, y = Margin + object.m_szRedrawMargin.cy;
    return (std::max(rect.top, rect.bottom) + y > area.top && std::min(rect.top, rect.bottom) - y < area.bottom &&
            std::max(rect.left, rect.right) + x > area.left && std::min(rect.left, rect.right) - x < area.right) ||
           object.m_effect.IsOn();
}

CZynRect Scaled(const CZynRect& rect, double factor)
{
    return {rect.left * factor, rect.right * factor, rect.top * factor, rect.bottom * factor};
}

}

// --- The picture, from the ground to the scroll bars

void CZynVisualContainer::OnDraw(CZynGraphicsManager* manager, const CZynRect& clip)
{
    EnsureLayout();
    ApplyPendingZoom();
    CZynTransformScope mirrored(manager, m_rect, m_bRightToLeft);
    m_bDrawingMirrored = mirrored.IsActive();

    if (!DrawFromCache(manager))
        DrawContent(manager, clip);
    if (m_bDynamicOnTop)
        DrawObjects(manager, clip, ZynDrawDynamic, m_ptScrollOffset);
    if (m_bExporting)
        return;

    {
        OriginScope scrolled(manager, m_ptScrollOffset, m_bDrawingMirrored);
        OnDrawSelection(manager);
        if (m_pInserted && m_bDragging)
            m_pInserted->OnDraw(manager, m_pInserted->m_rect, ZynDrawBoth);
    }
    if (const CZynRect band = GetRubberBand(); !band.IsRectEmpty())
        OnDrawRubberBand(manager, band);
    if (m_bNcScrollBars && m_bScrollBars)
        return; // the frame has both
    OnDrawBorder(manager);
    DrawScrollBars(manager, clip);
}

void CZynVisualContainer::DrawContent(CZynGraphicsManager* manager, const CZynRect& clip)
{
    OnDrawBackground(manager);
    DrawObjects(manager, clip, m_bDynamicOnTop ? ZynDrawStatic : ZynDrawBoth, m_ptScrollOffset);
}

// What stands still is drawn anew only when an object or the view has changed.
BOOL CZynVisualContainer::DrawFromCache(CZynGraphicsManager* manager)
{
    if (!m_bCacheContent || m_bEditMode || m_bExporting || m_bPrinting || manager->IsOffscreen())
        return FALSE;
    if (!m_bDynamicOnTop) // what moves is drawn among what stands still
        return FALSE;
    if (manager->m_isRightToLeft) // one picture would be turned round as a whole, with all texts in it
        return FALSE;
    auto hasChanged = [this](CZynBaseVisualObject* object) {
        return object->m_bVisible && object->m_bDirty &&
               Overlap(object->GetRedrawArea(object->m_rect), ToContentRect(m_rect));
    };
    std::vector<const CZynBaseVisualObject*> visible;
    std::copy_if(m_arObjects.begin(), m_arObjects.end(), std::back_inserter(visible),
                 [](const CZynBaseVisualObject* object) { return object->m_bVisible; });
    if (m_cache.IsNull() || visible != m_cachedObjects ||
        std::any_of(m_arObjects.begin(), m_arObjects.end(), hasChanged)) {
        m_cachedObjects = std::move(visible);
        m_cache.Destroy();
        std::unique_ptr<CZynGraphicsManager> offscreen(manager->CreateOffscreenManager(m_rect, &m_cache));
        if (!offscreen)
            return FALSE;
        offscreen->SetOrigin(m_rect.TopLeft());
        CZynValueScope plain(m_bDrawingMirrored, FALSE); // the picture is mirrored as it is drawn
        DrawContent(offscreen.get(), m_rect);
    }
    manager->DrawImage(m_cache, m_rect.TopLeft());
    return TRUE;
}

void CZynVisualContainer::ApplyPendingZoom()
{
    if (!m_bPendingZoom)
        return;
    m_bPendingZoom = FALSE;
    CZynValueScope changing(m_bChangingDpi, TRUE); // nobody is told while it paints
    for (int i = 0; i < GetCount(); ++i) {
        CZynBaseVisualObject* object = m_arObjects[i];
        const double factor = std::exchange(object->m_dblPendingZoom, 1);
        if (factor == 1)
            continue;
        const CZynSize size = object->m_rect.Size();
        object->Rescale(factor, factor);
        if (!object->IsConnector() && !object->IsScalable()) {
            CZynValueScope scaling(object->m_bScaling, TRUE);
            object->SetRect({object->m_rect.TopLeft(), size});
        }
        object->OnContainerZoom(factor);
    }
    m_cache.Destroy();
}

void CZynVisualContainer::DrawObjects(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes,
                                      const CZynPoint& scrollOffset)
{
    OriginScope scrolled(manager, scrollOffset, m_bDrawingMirrored);
    CZynRect seen = clip;
    seen.OffsetRect(scrollOffset); // may be another than the present one: that of a printed page
    const BOOL mayCache = m_bDynamicOnTop && !m_bCacheContent;
    const WeakRef<CZynVisualContainer> self(this);
    for (int i = 0; self && i < GetCount(); ++i) {
        CZynBaseVisualObject* object = m_arObjects[i];
        if (!object->m_bVisible) {
            object->OnHidden();
            continue;
        }
        if (!MayReach(*object, seen) || !Overlap(object->GetRedrawArea(object->m_rect), seen))
            continue;
        const WeakRef<CZynBaseVisualObject> alive(object); // charts tell their owner of the drawing
        const BOOL isCached = std::exchange(object->m_bCacheDrawing, object->m_bCacheDrawing && mayCache);
        const BOOL hasEffects = std::exchange(object->m_bDrawEffects, m_bDrawEffects && !m_bPrinting);
        object->m_bDrawnMirrored = manager->m_isRightToLeft && object->m_nRtlMode == CZynBaseVisualObject::Mirrored;
        CZynTransformScope mirrored(manager, object->m_rect, object->m_bDrawnMirrored);
        // What has changed is drawn whole, for whatever it keeps of its picture.
        object->OnDraw(manager, object->m_bDirty ? object->m_rect : seen, passes);
        if (!alive)
            continue;
        if (passes & ZynDrawDynamic)
            object->OnDrawn();
        object->m_bCacheDrawing = isCached;
        object->m_bDrawEffects = hasEffects;
    }
}

// --- Ground, grid, border

void CZynVisualContainer::OnDrawBackground(CZynGraphicsManager* manager)
{
    // Gradients and pictures grow with the objects; the view is filled in any case.
    CZynRect area = m_rect;
    if (m_bScaleBackground || m_bPrinting)
        area.UnionRect(area, Scaled(area, GetZoom()));
    const CZynBrush& fill = m_brFill;
    if (fill.GetImage() && fill.IsImageAlignedToSurface())
        area.OffsetRect(CZynPoint() - m_ptScrollOffset);
    if (!m_brUnderlay.IsFullyEmpty())
        manager->FillRectangle(area, m_brUnderlay);
    if (!fill.IsFullyEmpty())
        manager->FillRectangle(area, m_bPrinting && m_bVisualManagerColors ? CZynBrush(CZynColor(1, 1, 1)) : fill);
    if (m_bEditMode && (m_nEditOptions & ZynEditGrid) && !m_bExporting && !m_bPrinting)
        OnDrawGrid(manager);
}

double CZynVisualContainer::GetZoom() const
{
    return m_szScaleRatio.cx == m_szScaleRatio.cy ? m_szScaleRatio.cx : (m_szScaleRatio.cx + m_szScaleRatio.cy) / 2;
}

CZynSize CZynVisualContainer::GetGridSize() const
{
    const double scale = m_bGridScalesByDpi && m_nDpi ? m_nDpi / 96.0 : 1;
    return {std::max(1.0, m_szGrid.cx * m_szScaleRatio.cx * scale),
            std::max(1.0, m_szGrid.cy * m_szScaleRatio.cy * scale)};
}

// The lines are where objects snap to, so they scroll with them.
void CZynVisualContainer::OnDrawGrid(CZynGraphicsManager* manager)
{
    const CZynBrush& brush = m_bGridDots ? m_brGridDot : m_brGridLine;
    CZynSize step = GetGridSize();
    if (brush.IsFullyEmpty())
        return;
    constexpr double Densest = 4; // pixels; below it the grid would be a grey ground
    while (step.cx < Densest)
        step.cx *= 2;
    while (step.cy < Densest)
        step.cy *= 2;
    auto first = [](double edge, double offset, double distance) {
        return std::ceil((edge + offset) / distance) * distance - offset;
    };
    const double left = first(m_rect.left, m_ptScrollOffset.x, step.cx);
    const double top = first(m_rect.top, m_ptScrollOffset.y, step.cy);
    if (m_bGridDots) {
        const double radius = std::clamp(GetZoom(), 0.5, 2.0);
        for (double x = left; x <= m_rect.right; x += step.cx) {
            for (double y = top; y <= m_rect.bottom; y += step.cy)
                manager->FillEllipse(CZynEllipse({x, y}, radius, radius), brush);
        }
        return;
    }
    for (double x = left; x < m_rect.right; x += step.cx)
        manager->DrawLineXY(x, m_rect.top, x, m_rect.bottom, brush);
    for (double y = top; y < m_rect.bottom; y += step.cy)
        manager->DrawLineXY(m_rect.left, y, m_rect.right, y, brush);
}

void CZynVisualContainer::OnDrawSelection(CZynGraphicsManager* manager)
{
    if (!m_bEditMode || m_bPrinting)
        return;
    for (CZynBaseVisualObject* object : m_arObjects)
        object->DrawTrackers(manager, m_brSelectionOutline, m_brSelectionFill);
}

void CZynVisualContainer::OnDrawRubberBand(CZynGraphicsManager* manager, const CZynRect& rect)
{
    if (manager->GetCapabilities() & ZynCanDrawTranslucentBand)
        manager->FillRectangle(rect, m_brSelectionFill);
    manager->DrawRectangle(rect, m_brSelectionOutline);
}

// Then the theme's border is that of the view, and a second one would be too many.
static BOOL StandsInBorder(const CWnd* window)
{
    const CView* view = AfxGetSafeHwnd(window) ? DYNAMIC_DOWNCAST(CView, window->GetParent()) : nullptr;
    return view && CZynCommonTools::GetBorderType(view) != 0;
}

void CZynVisualContainer::OnDrawBorder(CZynGraphicsManager* manager)
{
    if (m_brOutline.IsFullyEmpty() || (m_bVisualManagerColors && StandsInBorder(m_pOwnerWnd)))
        return;
    CZynRect rect = m_rect;
    if (manager->GetKind() != ZynGraphicsGDI) {
        rect.right -= 1;
        rect.bottom -= 1;
    }
    manager->DrawRectangle(rect, m_brOutline);
}

// --- Scroll bars, in the client area or in the window's frame

void CZynVisualContainer::DrawScrollBars(CZynGraphicsManager* manager, const CZynRect& clip)
{
    if (!m_rectCorner.IsRectEmpty() && Overlap(m_rectCorner, clip))
        m_barVert.DrawCorner(manager, m_rectCorner);
    for (CZynVisualScrollBar* bar : {&m_barVert, &m_barHorz}) {
        if (!bar->IsShown() || !Overlap(bar->GetRect(), clip))
            continue;
        bar->m_bPaintBackground = m_bNcScrollBars;
        bar->OnDraw(manager);
    }
    m_splitBoxes.Draw(manager);
}

void CZynVisualContainer::OnNcPaint(CZynGraphicsManager* manager, const CZynRect& windowRect)
{
    if (!m_bNcScrollBars || !m_bScrollBars)
        return;
    CZynRect frame = windowRect;
    if (manager->GetKind() != ZynGraphicsGDI) {
        frame.right -= 1;
        frame.bottom -= 1;
    }
    const CZynBrush ground = m_barVert.GetBackgroundBrush();
    for (const CZynVisualScrollBar* bar : {&m_barVert, &m_barHorz}) {
        if (CZynRect gap = bar->GetRect(); bar->IsShown()) {
            gap.InflateRect(2, 2);
            gap.OffsetRect(1, 1);
            manager->FillRectangle(gap, m_brFill.IsFullyEmpty() ? ground : m_brFill);
        }
    }
    const BOOL isPlain = m_brOutline.IsFullyEmpty() || (m_bVisualManagerColors && StandsInBorder(m_pOwnerWnd));
    CZynBrush line = m_brFill.IsFullyEmpty() ? ground : m_brFill;
    if (!isPlain)
        line = m_brOutline;
    else if (m_pOwnerWnd->GetStyle() & WS_BORDER)
        line = CZynColor(SystemInfo().m_clrBarShadow);
    manager->DrawRectangle(frame, line);
    OriginScope client(manager, {-1, -1}); // the bars stand in client coordinates, one pixel inside the frame
    DrawScrollBars(manager, {-1, windowRect.right, -1, windowRect.bottom});
}

// --- Drawing again

void CZynVisualContainer::Redraw()
{
    if (!m_bRedrawEnabled || !AfxGetSafeHwnd(m_pOwnerWnd) || m_rect.Size().IsEmpty())
        return;
    if (m_pOwnerWnd->GetExStyle() & WS_EX_LAYERED) {
        if (auto* control = dynamic_cast<CZynBaseVisualCtrl*>(m_pOwnerWnd))
            return control->RedrawLayered();
    }
    m_pOwnerWnd->RedrawWindow(nullptr, nullptr,
                              RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN | RDW_UPDATENOW | RDW_FRAME);
}

void CZynVisualContainer::RedrawRect(const CZynRect& rect)
{
    if (!AfxGetSafeHwnd(m_pOwnerWnd) || rect.Size().IsEmpty())
        return;
    if (m_pOwnerWnd->GetExStyle() & WS_EX_LAYERED)
        return Redraw();
    const CRect area(int(std::floor(rect.left)), int(std::floor(rect.top)), int(std::ceil(rect.right)),
                     int(std::ceil(rect.bottom)));
    m_pOwnerWnd->RedrawWindow(area, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN | RDW_UPDATENOW | RDW_FRAME);
}

// While the mouse drags, one painting follows many moves.
void CZynVisualContainer::InvalidateContent(const CZynRect& rect)
{
    if (!AfxGetSafeHwnd(m_pOwnerWnd) || rect.Size().IsEmpty())
        return;
    if (m_pOwnerWnd->GetExStyle() & WS_EX_LAYERED)
        return Redraw();
    CZynRect shown = rect;
    shown.NormalizeRect();
    shown.OffsetRect(CZynPoint() - m_ptScrollOffset);
    if (m_bDrawingMirrored)
        shown = {MirrorX(shown.right), MirrorX(shown.left), shown.top, shown.bottom};
    shown.InflateRect(2, 2);
    m_pOwnerWnd->InvalidateRect(CRect(shown), FALSE);
}

double CZynVisualContainer::MirrorX(double x, const CZynRect& rect) const
{
    const CZynRect& area = rect.Size().IsEmpty() ? m_rect : rect;
    return m_bDrawingMirrored ? area.left + area.right - x : x;
}

void CZynVisualContainer::SetDrawDynamicObjectsOnTop(BOOL enable)
{
    m_bDynamicOnTop = enable;
    SetDirty(TRUE);
}

// --- Pictures

CZynSize CZynVisualContainer::GetPictureSize(BOOL wholeContent)
{
    EnsureLayout();
    if (!wholeContent)
        return m_rect.Size();
    const CZynRect content = GetObjectsBounds(TRUE);
    constexpr double Margin = 10;
    return {std::max(m_rect.Width(), content.right + Margin), std::max(m_rect.Height(), content.bottom + Margin)};
}

void CZynVisualContainer::DrawPicture(CZynGraphicsManager* manager, BOOL wholeContent, const CZynBrush& background)
{
    const CZynSize size = GetPictureSize(wholeContent);
    const CZynRect area = wholeContent ? CZynRect{0, size.cx, 0, size.cy} : m_rect;
    CZynValueScope exporting(m_bExporting, TRUE);
    CZynValueScope place(m_rect, area);
    CZynValueScope offset(m_ptScrollOffset, wholeContent ? CZynPoint() : m_ptScrollOffset);
    CZynValueScope mirrored(m_bDrawingMirrored, m_bDrawingMirrored);
    OriginScope corner(manager, area.TopLeft());
    if (!background.IsFullyEmpty())
        manager->FillRectangle(area, background);
    OnDraw(manager, area);
}

HBITMAP CZynVisualContainer::CreateBitmap(CZynGraphicsManager* manager, BOOL wholeContent, const CZynBrush& background)
{
    const CZynSize size = GetPictureSize(wholeContent);
    return PaintBitmap(manager, CSize(int(size.cx), int(size.cy)),
                       [&] { DrawPicture(manager, wholeContent, background); });
}

BOOL CZynVisualContainer::CopyToClipboard(CZynGraphicsManager* manager, BOOL wholeContent, const CZynBrush& background)
{
    return CZynBaseVisualObject::CopyBitmapToClipboard(CreateBitmap(manager, wholeContent, background));
}

BOOL CZynVisualContainer::ExportToFile(const CString& path, CZynGraphicsManager* manager, BOOL wholeContent,
                                       const CZynBrush& background)
{
    return CZynBaseVisualObject::SaveBitmapToFile(CreateBitmap(manager, wholeContent, background), path);
}
