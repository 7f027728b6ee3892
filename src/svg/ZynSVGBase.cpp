/*
 * Answers what holds for an element of a picture and paints with it. Questions about paint,
 * strokes, fonts and opacity start at the element and climb through m_parent until they are
 * answered, and the document at the root supplies defaults. PaintShape collects these answers and
 * hands them to the drawing functions of its caller, while GetPaintedRect uses the same ones to
 * tell how far the result reaches. Changes of colours run through Recolor, which alters the
 * element's own paints and goes on to its mask. Gradients, markers and masks are looked up by id
 * from the root, so an element must hang in its tree to find them.
 */
#include "svg/ZynSVGBase.h"

#include <algorithm>
#include <cmath>

#include "core/ZynValueScope.h"
#include "graphics/ZynGraphicsManager.h"
#include "svg/ZynSVG.h"
#include "svg/ZynSVGClipPath.h"
#include "svg/ZynSVGGradient.h"

IMPLEMENT_DYNAMIC(CZynSVGBase, CObject)

CZynSVGBase::CZynSVGBase(CZynSVGBase* parent, const CZynXmlElement& element) : m_parent(parent)
{
    // The parent has to be set by now: reading looks up style rules at the root and takes
    // percentages and fonts from the ancestors. Virtual calls made from here reach this class's
    // versions, not those of derived classes.
    ReadAttributes(element);
}

const CZynSVGBase* CZynSVGBase::GetRoot() const
{
    const CZynSVGBase* root = this;
    while (root->m_parent)
        root = root->m_parent;
    return root;
}

CZynSVG* CZynSVGBase::GetDocument() const
{
    // Elements of a nested "svg" get the outermost picture too, not the nearest one. The cast
    // gives null if the root is of another class, and also while the root is still inside this
    // class's constructor.
    return dynamic_cast<CZynSVG*>(const_cast<CZynSVGBase*>(GetRoot()));
}

CStringArray* CZynSVGBase::GetErrorLog() const
{
    CZynSVG* document = GetDocument();
    return document ? &document->m_errors : nullptr;
}

void CZynSVGBase::Report(const CString& message) const
{
    if (CStringArray* errors = GetErrorLog())
        errors->Add(message);
}

std::unique_ptr<CZynSVGBase> CZynSVGBase::Clone(CZynSVGBase* newParent, const CRuntimeClass* record) const
{
    // A class without DECLARE_DYNCREATE creates nothing, and one that isn't an element fails the
    // cast below. Both end in null, and the smart pointer deletes whatever was made.
    std::unique_ptr<CObject> object((record ? record : GetRuntimeClass())->CreateObject());
    auto* copy = dynamic_cast<CZynSVGBase*>(object.get());
    if (!copy)
        return nullptr;
    object.release();
    // CopyFrom leaves the parent alone, so it is set here, and the copy already stands in its new
    // tree while its content is copied.
    copy->m_parent = newParent;
    copy->CopyFrom(*this);
    return std::unique_ptr<CZynSVGBase>(copy);
}

void CZynSVGBase::CopyFrom(const CZynSVGBase& other)
{
    m_own = other.m_own;
}

BOOL CZynSVGBase::IsEqual(const CZynSVGBase& other) const
{
    // Ids and selectors count as well: two elements that look the same but have different ids are
    // not equal.
    return m_own == other.m_own;
}

CZynSVGBase* CZynSVGBase::FindById(const CString& id)
{
    return !id.IsEmpty() && id == m_own.id ? this : nullptr;
}

BOOL CZynSVGBase::ResolvePercentage(double& value, Axis axis, BOOL isSize) const
{
    // Climbs until a class overrides this. When the root is reached without an answer, the value
    // stays as it was and the result is FALSE.
    return m_parent && m_parent->ResolvePercentage(value, axis, isSize);
}

CZynRect CZynSVGBase::GetGeometryBounds() const
{
    const CZynGeometry* geometry = GetGeometry();
    if (!geometry)
        return CZynRect();
    std::vector<POINT> points;
    std::vector<int> counts;
    geometry->GetPathPoints(points, counts);
    if (points.empty())
        return CZynRect();
    const auto [left, right] =
        std::minmax_element(points.begin(), points.end(), [](const POINT& a, const POINT& b) { return a.x < b.x; });
    const auto [top, bottom] =
        std::minmax_element(points.begin(), points.end(), [](const POINT& a, const POINT& b) { return a.y < b.y; });
    // The order is left, right, top, bottom: the points (2,5) and (8,1) give 2, 8, 1, 5. Without
    // the test for no points above, the ends of an empty range would be read.
    return CZynRect(left->x, right->x, top->y, bottom->y);
}

// --- What holds for the element

CZynSVGPaint CZynSVGBase::GetPaint(BOOL isFill, BOOL applyDefaultFill) const
{
    const auto kind = isFill ? &Properties::fill : &Properties::stroke;
    CZynSVGPaint paint;
    // "currentColor" is resolved at the element that says it, not at the one that asks. If a group
    // has the colour red and fills with "currentColor", a shape inside it with the colour blue and
    // no fill of its own is still filled red.
    for (const CZynSVGBase* element = this; element && !paint.IsSpecified(); element = element->m_parent) {
        paint = element->m_own.*kind;
        if (!paint.m_isCurrentColor)
            continue;
        paint = element->GetCurrentColor();
    }
    const CZynSVG* document = GetDocument();
    if (!paint.IsSpecified() && isFill && applyDefaultFill && document)
        paint.SetColor(document->m_defaultFillColor);
    if (!paint.m_reference.IsEmpty()) {
        if (const auto* gradient = FindElement<CZynSVGGradient>(paint.m_reference))
            paint = gradient->GetGradientPaint();
    }
    // Comes on top of the opacity that the paint has already: 0.5 and 0.5 give 0.25. A result
    // below 0 means that nobody said anything and must not be multiplied.
    const double opacity = isFill ? GetFillOpacity() : GetStrokeOpacity();
    if (opacity >= 0)
        paint.SetOpacity(paint.GetOpacity() * opacity);
    return paint;
}

CZynSVGPaint CZynSVGBase::GetCurrentColor() const
{
    for (const CZynSVGBase* element = this; element; element = element->m_parent) {
        if (element->m_own.color.HasPaint())
            return element->m_own.color;
    }
    CZynSVGPaint paint;
    if (const CZynSVG* document = GetDocument())
        paint.SetColor(document->m_defaultFillColor);
    return paint;
}

// The nearest element that says anything about opacity decides.
double CZynSVGBase::GetOpacity(double Properties::*ofPaint) const
{
    for (const CZynSVGBase* element = this; element; element = element->m_parent) {
        const double whole = element->m_own.opacity;
        const double part = element->m_own.*ofPaint;
        if (whole >= 0 && part >= 0)
            return whole * part;
        // Just one of the two is said here and the other is below 0, so the larger one is the one
        // that counts. Ancestors are not multiplied in.
        if (whole >= 0 || part >= 0)
            return std::max(whole, part);
    }
    return -1;
}

double CZynSVGBase::GetStrokeWidth(BOOL applyDefault) const
{
    for (const CZynSVGBase* element = this; element; element = element->m_parent) {
        if (element->m_own.strokeWidth >= 0)
            return element->m_own.strokeWidth;
    }
    return applyDefault ? 1 : -1;
}

CZynSVGStrokeStyle CZynSVGBase::GetStrokeStyle() const
{
    CZynSVGStrokeStyle style;
    // Goes all the way to the root instead of stopping at the first answer, since the line cap may
    // come from one element and the dashes from another.
    for (const CZynSVGBase* element = this; element; element = element->m_parent)
        style.InheritFrom(element->m_own.strokeStyle);
    return style;
}

CZynSVGStrokeStyle CZynSVGBase::GetScaledStrokeStyle(double lineWidth) const
{
    constexpr double Tolerance = 1e-6;
    CZynSVGStrokeStyle style = GetStrokeStyle();
    std::vector<float> dashes = style.GetCustomDashes();
    // Widths near 0 can't be divided by, and a width of 1 changes nothing. Otherwise, with a width
    // of 2, dashes of 6 and 3 become 3 and 1.5, which drawn in line widths are 6 and 3 units
    // again.
    if (lineWidth <= Tolerance || std::abs(lineWidth - 1) <= Tolerance || (dashes.empty() && !style.GetDashOffset()))
        return style;
    for (float& dash : dashes)
        dash = float(dash / lineWidth);
    style.SetCustomDashes(dashes);
    style.SetDashOffset(float(style.GetDashOffset() / lineWidth));
    return style;
}

CString CZynSVGBase::GetFillRule() const
{
    for (const CZynSVGBase* element = this; element; element = element->m_parent) {
        if (!element->m_own.fillRule.IsEmpty())
            return element->m_own.fillRule;
    }
    return CString();
}

const CZynTextFormat& CZynSVGBase::GetTextFormat() const
{
    for (const CZynSVGBase* element = this; element; element = element->m_parent) {
        const auto& format = element->m_own.textFormat;
        // A format that lacks its family or size is passed over as a whole, even if it says
        // something about weight or style.
        if (format && !format->GetFontFamily().IsEmpty() && format->GetFontSize() != 0)
            return *format;
    }
    static const CZynTextFormat none;
    CZynSVG* document = GetDocument();
    return document ? document->GetDefaultTextFormat() : none;
}

CString CZynSVGBase::GetPaintOrder() const
{
    for (const CZynSVGBase* element = this; element; element = element->m_parent) {
        if (!element->m_own.paintOrder.IsEmpty())
            return element->m_own.paintOrder;
    }
    return CString();
}

int CZynSVGBase::GetFillPaintOrder() const
{
    return std::max(0, GetPaintOrder().Find(u'f'));
}

int CZynSVGBase::GetStrokePaintOrder() const
{
    // With no order given, the fill is at 0 and the stroke at 1, so the fill is painted first.
    // With "sfm" the stroke is at 0 and the fill at 1, and PaintShape turns them round.
    const int place = GetPaintOrder().Find(u's');
    return place < 0 ? 1 : place;
}

// --- Drawing

int CZynSVGBase::ApplyTransform(CZynGraphicsManager* manager) const
{
    if (!HasTransform())
        return 0;
    manager->PushTransform();
    manager->SetTransformMatrix(GetTransform());
    return 1;
}

void CZynSVGBase::PaintShape(CZynGraphicsManager& manager, const FillShape& fill, const StrokeShape& stroke) const
{
    auto withGradient = [&](CZynSVGPaint& paint, const std::function<void()>& draw) {
        const CZynSVG* document = GetDocument();
        // Paints that don't count in user units have their transforms fitted to the bounds of the
        // shape itself. The others need a document, because its view box, or else its width and
        // height, is their frame.
        if (!paint.m_isUserSpace || !document) {
            if (!paint.GetTransforms().empty())
                paint.FitTransform(GetExactBounds(manager));
            return draw();
        }
        // Percentages in user units are parts of the whole picture.
        CZynRect frame = document->GetViewBoxRect();
        if (frame.Size().IsEmpty())
            frame = CZynRect(CZynPoint(), {document->GetWidth(), document->GetHeight()});
        CZynValueScope reference(manager.m_rectBrushReference, frame);
        draw();
    };
    auto drawFill = [&] {
        CZynSVGPaint paint = fill ? GetPaint(TRUE) : CZynSVGPaint();
        if (!paint.IsEmpty())
            withGradient(paint, [&] { fill(paint); });
    };
    auto drawStroke = [&] {
        CZynSVGPaint paint = stroke ? GetPaint(FALSE) : CZynSVGPaint();
        const double width = GetStrokeWidth();
        if (paint.IsEmpty() || width <= 0)
            return;
        const CZynSVGStrokeStyle style = GetScaledStrokeStyle(width);
        withGradient(paint, [&] { stroke(paint, width, IsDefaultStrokeStyle(style) ? nullptr : &style); });
    };
    const bool isStrokeFirst = GetStrokePaintOrder() < GetFillPaintOrder();
    if (isStrokeFirst)
        drawStroke();
    drawFill();
    if (!isStrokeFirst)
        drawStroke();
}

CZynRect CZynSVGBase::GetExactBounds(CZynGraphicsManager& manager) const
{
    CZynRect bounds = GetBoundingRect();
    if (const CZynGeometry* geometry = GetGeometry())
        manager.GetGeometryBoundingRect(*geometry, bounds);
    return bounds;
}

CZynRect CZynSVGBase::GetPaintedRect(CZynGraphicsManager& manager) const
{
    CZynRect rect = GetExactBounds(manager);
    if (rect == CZynRect())
        return rect;
    rect.NormalizeRect();
    if (const double width = GetStrokeWidth(); width > 0 && !GetPaint(FALSE).IsEmpty()) {
        const CZynSVGStrokeStyle style = GetStrokeStyle();
        const bool hasSpikes = GetGeometry() && style.GetLineJoin() == ZynJoinMiter;
        // A side grows by half the line width times this factor: a width of 2 with a miter limit
        // of 4 reaches 4 units. The factor of 2 for everything else also covers the corners of
        // square line ends, which lie about 1.41 half widths away.
        const double reach = width / 2 * (hasSpikes ? std::max(double(style.GetMiterLimit()), 2.0) : 2.0);
        rect.InflateRect(reach, reach);
    }
    for (const auto& [id, place] :
         {std::pair(&m_own.markerStart, &m_own.startPlace), std::pair(&m_own.markerEnd, &m_own.endPlace)}) {
        const auto* marker = FindElement<CZynSVGMarker>(*id);
        if (!marker)
            continue;
        const double reach = std::hypot(marker->GetWidth(), marker->GetHeight()); // whichever way it is turned
        const CZynPoint& at = place->point;
        rect.UnionRect(rect, {at.x - reach, at.x + reach, at.y - reach, at.y + reach});
    }
    return rect;
}

BOOL CZynSVGBase::DrawMarkers(CZynGraphicsManager* manager) const
{
    BOOL isDrawn = FALSE;
    auto draw = [&](const CString& id, const MarkerPlace& place) {
        // The call stands before the "or": the other way round, the second marker would not be
        // drawn once the first had been.
        if (auto* marker = FindElement<CZynSVGMarker>(id))
            isDrawn = marker->DrawAt(manager, place.point, place.angle) || isDrawn;
    };
    draw(m_own.markerStart, m_own.startPlace);
    draw(m_own.markerEnd, m_own.endPlace);
    return isDrawn;
}

// --- Colours

BOOL CZynSVGBase::IsRecolorTarget() const
{
    const CZynSVG* document = GetDocument();
    if (!document || document->m_recolorIds.IsEmpty())
        return TRUE;
    for (const CZynSVGBase* element = this; element; element = element->m_parent) {
        if (document->m_recolorIds.Find(element->m_own.id))
            return TRUE;
    }
    return FALSE;
}

// Gives the element the colour that it would be filled with, so that it can be changed.
BOOL CZynSVGBase::ApplyDefaultFill()
{
    for (const CZynSVGBase* element = this; element; element = element->m_parent) {
        // A fill that an ancestor gives is changed there. Setting one here would cover it and cut
        // the element off from the ancestor's new colour.
        if (element->m_own.fill.IsSpecified())
            return FALSE;
    }
    const CZynSVG* document = GetDocument();
    if (!document)
        return FALSE;
    m_own.fill.SetColor(document->m_defaultFillColor);
    return TRUE;
}

void CZynSVGBase::Recolor(CZynSVGRecoloring& recoloring)
{
    if (!IsRecolorTarget())
        return;
    // Must come before the changes: an element that nobody gives a fill is painted in the default
    // colour, and without a fill of its own there would be nothing to change.
    ApplyDefaultFill();
    recoloring.change(m_own.fill);
    recoloring.change(m_own.stroke);
    recoloring.change(m_own.color);
    auto* mask = FindElement<CZynSVGMask>(m_own.mask);
    if (mask && !recoloring.reached.contains(mask))
        mask->Recolor(recoloring);
}

namespace
{

// Each change starts with an empty set of reached elements. Members call this as ::Recolor,
// because inside the class the method of that name hides it.
void Recolor(CZynSVGBase& element, const CZynSVGRecoloring::Change& change, const CZynSVGRecoloring::Change& changeMask)
{
    CZynSVGRecoloring recoloring{change, changeMask, {}};
    element.Recolor(recoloring);
}

}

// The brightness of a mask says what it hides, so its colours stay.
void CZynSVGBase::AdaptColors(COLORREF baseColor, COLORREF toneColor, BOOL keepLightness)
{
    auto change = [=](CZynBrush& brush) { brush.AdaptColors(baseColor, toneColor, keepLightness); };
    ::Recolor(*this, change, nullptr);
}

void CZynSVGBase::ReplaceColor(COLORREF from, COLORREF to)
{
    auto change = [=](CZynBrush& brush) { brush.ReplaceColor(from, to); };
    ::Recolor(*this, change, nullptr);
}

void CZynSVGBase::InvertColors()
{
    ::Recolor(*this, &CZynBrush::InvertColors, nullptr);
}

void CZynSVGBase::InvertLightness()
{
    ::Recolor(*this, &CZynBrush::InvertLightness, nullptr);
}

void CZynSVGBase::ConvertToMonochrome()
{
    ::Recolor(*this, &CZynBrush::MakeMonochrome, nullptr);
}

void CZynSVGBase::ConvertToGrayScale(double lightness)
{
    auto change = [=](CZynBrush& brush) { brush.ConvertToGrayscale(lightness); };
    ::Recolor(*this, change, nullptr);
}

void CZynSVGBase::MakeLighter(double ratio)
{
    auto change = [=](CZynBrush& brush) { brush.MakeLighter(ratio); };
    ::Recolor(*this, change, nullptr);
}

void CZynSVGBase::MakeDarker(double ratio)
{
    auto change = [=](CZynBrush& brush) { brush.MakeDarker(ratio); };
    ::Recolor(*this, change, nullptr);
}

void CZynSVGBase::MultiplyOpacity(double factor)
{
    // Goes to the paints, not to the element's "opacity". It is handed over for masks too, unlike
    // the changes of colours above.
    auto change = [=](CZynBrush& brush) { brush.ScaleOpacity(factor); };
    ::Recolor(*this, change, change);
}
