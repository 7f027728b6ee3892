/*
 * Reads, measures and draws groups with a view box, and the markers built on them. ReadViewBox
 * takes in the view box, size and children, and SetSize works out the scale from view box to size.
 * Draw and GetPaintedRect make the same mapping, one with transforms and one with sums, so they
 * must change together. DrawAt puts a marker on a point and then uses the base class's drawing.
 */
#include "svg/ZynSVGViewBox.h"

#include <cmath>
#include <numbers>

#include "core/ZynValueScope.h"
#include "core/ZynXmlDocument.h"
#include "graphics/ZynGraphicsManager.h"
#include "svg/ZynSVG.h"

IMPLEMENT_DYNCREATE(CZynSVGViewBox, CZynSVGGroup)
IMPLEMENT_DYNCREATE(CZynSVGSymbol, CZynSVGViewBox)
IMPLEMENT_DYNCREATE(CZynSVGMarker, CZynSVGViewBox)

CZynSVGViewBox::CZynSVGViewBox(CZynSVGBase* parent, const CZynXmlElement& element)
{
    // Must be set before reading: ReadViewBox takes an element without a parent for the outermost
    // one and resolves references there.
    m_parent = parent;
    ReadViewBox(element, FALSE);
}

void CZynSVGViewBox::ReadViewBox(const CZynXmlElement& element, BOOL applyStyleSheet)
{
    RemoveAllChildren();
    m_own.tagName = element.GetTagName();
    if (CZynSVG::m_bKeepSourceText)
        element.GetXml(m_sourceText);
    const CString text = element.GetAttribute(u"viewBox");
    // Read before width and height, because the view box's size stands in for them where they are
    // missing.
    if (const svg::Words words = svg::SplitNumbers(svg::View(text)); words.size() == 4) {
        const CZynPoint corner(svg::ParseLength(words[0]), svg::ParseLength(words[1]));
        m_size = {svg::ParseLength(words[2]), svg::ParseLength(words[3])};
        m_viewBox = CZynRect(corner, m_size);
        m_keepsAspectRatio = element.GetAttribute(u"preserveAspectRatio") != u"none";
    }
    m_own.position = {ReadLength(element, u"x", Horizontal, FALSE), ReadLength(element, u"y", Vertical, FALSE)};
    CZynSize size(ReadLength(element, u"width", Horizontal, TRUE, m_size.cx),
                  ReadLength(element, u"height", Vertical, TRUE, m_size.cy));
    if (m_keepsAspectRatio && !m_size.IsEmpty()) { // icons often say only how high they are
        const bool hasWidth = !element.GetAttribute(u"width").IsEmpty();
        const bool hasHeight = !element.GetAttribute(u"height").IsEmpty();
        // m_size still holds the view box's size, whose proportions give the missing side: a view
        // box of 24 by 12 with height 24 gets width 48.
        if (hasHeight && !hasWidth)
            size.cx = size.cy * m_size.cx / m_size.cy;
        else if (hasWidth && !hasHeight)
            size.cy = size.cx * m_size.cy / m_size.cx;
    }
    SetSize(size);
    ReadAttributes(element);
    ReadChildren(element);
    // Waits until all children are read, so that references can point to elements further down.
    if (!m_parent)
        ResolveReferences();
    if (applyStyleSheet)
        ApplyStyleSheet();
}

// With an empty size or view box the scale stays as it was. A box of 24 by 24 shown at 48 by 24
// has scales 2 and 1; keeping the aspect ratio makes both 1, so that all of it fits.
void CZynSVGViewBox::SetSize(const CZynSize& size)
{
    m_size = size;
    if (m_size.IsEmpty() || m_viewBox.Size().IsEmpty())
        return;
    m_viewBoxScale = {m_size.cx / m_viewBox.Width(), m_size.cy / m_viewBox.Height()};
    if (m_keepsAspectRatio)
        m_viewBoxScale.cx = m_viewBoxScale.cy = std::min(m_viewBoxScale.cx, m_viewBoxScale.cy);
}

// The cast isn't checked, so other must be a CZynSVGViewBox or derived from it.
void CZynSVGViewBox::CopyFrom(const CZynSVGBase& other)
{
    CZynSVGGroup::CopyFrom(other);
    const auto& box = static_cast<const CZynSVGViewBox&>(other);
    m_isMirrored = box.m_isMirrored;
    m_viewBox = box.m_viewBox;
    m_keepsAspectRatio = box.m_keepsAspectRatio;
    m_size = box.m_size;
    m_viewBoxScale = box.m_viewBoxScale;
    m_sourceText = box.m_sourceText;
}

BOOL CZynSVGViewBox::IsEqual(const CZynSVGBase& other) const
{
    const auto* box = dynamic_cast<const CZynSVGViewBox*>(&other);
    return box && CZynSVGGroup::IsEqual(other) && m_isMirrored == box->m_isMirrored && m_viewBox == box->m_viewBox &&
           m_keepsAspectRatio == box->m_keepsAspectRatio && m_size == box->m_size &&
           m_viewBoxScale == box->m_viewBoxScale && m_sourceText == box->m_sourceText;
}

// Takes the number before the percent sign. In a view box of 10 0 200 100, 50% is 100 as a width
// but 110 as an x, since places count from the left edge. With neither view box nor size the
// parent is asked, and the outermost gives 0.
BOOL CZynSVGViewBox::ResolvePercentage(double& value, Axis axis, BOOL isSize) const
{
    const bool hasViewBox = !m_viewBox.Size().IsEmpty();
    if (!hasViewBox && m_size.IsEmpty()) {
        if (m_parent)
            return CZynSVGGroup::ResolvePercentage(value, axis, isSize);
        value = 0;
        return TRUE;
    }
    const CZynSize size = hasViewBox ? m_viewBox.Size() : m_size;
    const double whole = axis == Horizontal ? size.cx
                         : axis == Vertical ? size.cy
                                            : std::hypot(size.cx, size.cy) / std::numbers::sqrt2;
    value *= whole / 100;
    if (!isSize && axis != Diagonal)
        value += axis == Horizontal ? m_viewBox.left : m_viewBox.top;
    return TRUE;
}

// Mirroring takes x to sum - x: a view box from 10 to 34 gives 44, so its edges change places.
std::optional<double> CZynSVGViewBox::GetMirrorSum() const
{
    if (!m_isMirrored)
        return std::nullopt;
    if (m_viewBox.Width() > 0)
        return m_viewBox.left + m_viewBox.right;
    return m_size.cx > 0 ? std::optional(m_size.cx) : std::nullopt;
}

BOOL CZynSVGViewBox::Draw(CZynGraphicsManager* manager)
{
    // Later transforms reach a point first, so the steps work backwards: mirror, take off the view
    // box's corner, scale, move to the position. With position 5, corner 10 and scale 2, x = 14
    // lands on 5 + 4 * 2 = 13.
    const CZynSize scale(GetScaleX() * m_viewBoxScale.cx, GetScaleY() * m_viewBoxScale.cy);
    manager->PushTransform();
    const CZynSize before = manager->GetScale();
    manager->TranslateTransform({m_own.position.x, m_own.position.y});
    if (scale != CZynSize(1, 1))
        manager->ScaleTransform(scale);
    manager->TranslateTransform({-m_viewBox.left, -m_viewBox.top});
    if (const std::optional<double> sum = GetMirrorSum()) {
        manager->TranslateTransform({*sum, 0});
        manager->SetTransformMatrix(CZynMatrix(-1, 0, 0, 1, 0, 0));
    }
    // Of all others the group around them has done this.
    const int transforms = m_parent ? 0 : ApplyTransform(manager);
    CZynSVGGroup::Draw(manager);
    // ApplyTransform returns how many transforms to pop, and these must go before the one pushed
    // at the start.
    for (int i = 0; i < transforms; ++i)
        manager->PopTransform();
    manager->PopTransform();
    manager->SetScale(before);
    return TRUE;
}

CZynRect CZynSVGViewBox::GetBoundingRect() const
{
    return m_viewBox.Size().IsEmpty() ? CZynSVGGroup::GetBoundingRect() : m_viewBox;
}

CZynRect CZynSVGViewBox::GetPaintedRect(CZynGraphicsManager& manager) const
{
    CZynRect rect = CZynSVGGroup::GetPaintedRect(manager);
    if (rect.IsRectEmpty())
        return rect;
    // Left and right change places, so the width stays positive: 4 to 8 with a sum of 24 becomes
    // 16 to 20.
    if (const std::optional<double> sum = GetMirrorSum())
        rect = {*sum - rect.right, *sum - rect.left, rect.top, rect.bottom};
    const CZynSize scale(GetScaleX() * m_viewBoxScale.cx, GetScaleY() * m_viewBoxScale.cy);
    return {CZynPoint(m_own.position.x + (rect.left - m_viewBox.left) * scale.cx,
                      m_own.position.y + (rect.top - m_viewBox.top) * scale.cy),
            {rect.Width() * scale.cx, rect.Height() * scale.cy}};
}

// --- Markers

CZynSVGMarker::CZynSVGMarker(CZynSVGBase* parent, const CZynXmlElement& element) : CZynSVGViewBox(parent, element)
{
    // The x and y read by the base class don't count, as DrawAt gives the place. Its width and
    // height stay where markerWidth or markerHeight is missing.
    m_own.position = CZynPoint();
    m_reference = {ReadLength(element, u"refX", Horizontal, FALSE), ReadLength(element, u"refY", Vertical, FALSE)};
    SetSize({ReadLength(element, u"markerWidth", Horizontal, TRUE, GetWidth()),
             ReadLength(element, u"markerHeight", Vertical, TRUE, GetHeight())});
}

// Turns the marker about its reference, which lands on point. With a view box from -5, reference 0
// and scale 0.5, the shift here is -2.5 and the base class's Draw adds 2.5, so they cancel.
BOOL CZynSVGMarker::DrawAt(CZynGraphicsManager* manager, const CZynPoint& point, double angle)
{
    if (m_isBeingDrawn) // one of its own shapes bears it
        return FALSE;
    CZynValueScope drawing(m_isBeingDrawn, TRUE);
    CZynMatrix turn;
    turn.SetRotate(angle);
    const CZynPoint reference = m_reference - GetViewBoxRect().TopLeft();
    manager->PushTransform();
    manager->TranslateTransform({point.x, point.y});
    manager->SetTransformMatrix(turn);
    manager->TranslateTransform({-reference.x * GetViewBoxScale().cx, -reference.y * GetViewBoxScale().cy});
    // The base class's Draw leaves out the transform of an element with a parent, so it is applied
    // here. That Draw is named in full because the marker's own draws nothing.
    const int transforms = ApplyTransform(manager);
    CZynSVGViewBox::Draw(manager);
    for (int i = 0; i < transforms; ++i)
        manager->PopTransform();
    manager->PopTransform();
    return TRUE;
}

// m_isBeingDrawn isn't copied, as it belongs to a drawing under way.
void CZynSVGMarker::CopyFrom(const CZynSVGBase& other)
{
    CZynSVGViewBox::CopyFrom(other);
    m_reference = static_cast<const CZynSVGMarker&>(other).m_reference;
}

BOOL CZynSVGMarker::IsEqual(const CZynSVGBase& other) const
{
    const auto* marker = dynamic_cast<const CZynSVGMarker*>(&other);
    return marker && CZynSVGViewBox::IsEqual(other) && m_reference == marker->m_reference;
}
