/*
 * Reads gradient elements and turns them into the paint that fills and strokes use. The
 * constructors record in m_said what the element itself says, with values it leaves out kept apart
 * from defaults. ResolveReferences later fills the gaps from the gradients referred to, then has
 * the linear or radial class set the brush in m_paint through UpdateBrush. Resolving does not
 * change m_said, so gradients can be resolved in whatever order.
 */
#include "svg/ZynSVGGradient.h"

#include <algorithm>

#include "core/ZynXmlDocument.h"
#include "drawing/ZynGdiPainter.h"
#include "svg/ZynSVGStyle.h"

using svg::View;

// The base leaves UpdateBrush pure and cannot be created, so it gets run-time class information
// only. The two classes below can be created through theirs, which needs their default
// constructors.
IMPLEMENT_DYNAMIC(CZynSVGGradient, CZynSVGBase)
IMPLEMENT_DYNCREATE(CZynSVGLinearGradient, CZynSVGGradient)
IMPLEMENT_DYNCREATE(CZynSVGRadialGradient, CZynSVGGradient)

CZynSVGGradient::CZynSVGGradient(CZynSVGBase* parent, const CZynXmlElement& element) : CZynSVGBase(parent, element)
{
    m_href = element.GetAttribute(u"xlink:href");
    if (m_href.IsEmpty())
        m_href = element.GetAttribute(u"href");
    m_href.Delete(0); // the number sign

    ReadTransform(element, u"gradientTransform", FALSE);
    // ReadTransform leaves its result among the element's own transforms. It is moved out because
    // it belongs to the brush, which gets it from m_said.
    m_said.transforms = std::exchange(m_own.transforms, {});
    if (const CString units = element.GetAttribute(u"gradientUnits"); !units.IsEmpty())
        m_said.isUserSpace = units == u"userSpaceOnUse";
    // An unknown word becomes Pad and still counts as said, so nothing is inherited in its place.
    // A missing attribute leaves the value open.
    if (const CString spread = element.GetAttribute(u"spreadMethod"); !spread.IsEmpty())
        m_said.spread = spread == u"repeat"    ? CZynBrush::Repeat
                        : spread == u"reflect" ? CZynBrush::Reflect
                                               : CZynBrush::Pad;
    ReadStops(element);
}

void CZynSVGGradient::ReadStops(const CZynXmlElement& element)
{
    const CZynXmlNodeList nodes = element.GetChildNodes();
    const int count = nodes.GetLength();
    for (int i = 0; i < count; ++i) {
        const CZynXmlElement stop(nodes.GetItem(i));
        if (stop.IsEmpty() || stop.GetTagName() != u"stop")
            continue;
        const CString style = stop.GetAttribute(u"style");
        // A declaration in the style attribute wins over the attribute of the same name. The
        // result is a temporary string, so a view of it must not outlive the statement that asks
        // for it.
        auto value = [&](LPCTSTR name) {
            const svg::Text declared = svg::GetStyleValue(View(style), name);
            return declared.empty() ? stop.GetAttribute(name) : CString(declared);
        };
        const CZynColor color = svg::ParseColor(View(value(u"stop-color")));
        const double opacity = svg::ParseOpacity(View(value(u"stop-opacity")), 1);
        const double offset = svg::ParseOpacity(View(stop.GetAttribute(u"offset")), 0);
        m_said.stops.push_back({CZynColor(color.r, color.g, color.b, opacity), offset});
    }
}

void CZynSVGGradient::ReadPlace(const CZynXmlElement& element, LPCTSTR name, Place place)
{
    const CString text = element.GetAttribute(name);
    // The percent sign is kept as a flag because "50%" and "50" are placed differently by
    // UpdateBrush. A missing attribute leaves the place unset, so that Complete can inherit it.
    if (!text.IsEmpty())
        m_said.places[place] = {svg::ParseLength(View(text)), text.Find(u'%') >= 0};
}

// Walks the chain of references, and the nearest gradient that says something wins. If this one
// has no stops, the next has three and the one after has five, the three are taken as a whole
// list.
CZynSVGGradient::Description CZynSVGGradient::Complete() const
{
    Description all = m_said;
    // Starting with this gradient in the set ends the walk when references form a ring, or when a
    // gradient refers to itself.
    std::set<const CZynSVGGradient*> seen{this};
    for (const auto* other = FindElement<CZynSVGGradient>(m_href); other && seen.insert(other).second;
         other = FindElement<CZynSVGGradient>(other->m_href)) {
        const Description& said = other->m_said;
        if (all.stops.empty())
            all.stops = said.stops;
        if (all.transforms.empty())
            all.transforms = said.transforms;
        if (!all.isUserSpace)
            all.isUserSpace = said.isUserSpace;
        if (!all.spread)
            all.spread = said.spread;
        // Places pass only between gradients of one class, since both kinds share the slots: slot
        // 0 is x1 in a linear gradient and cx in a radial one.
        for (int i = 0; i < PlaceCount && other->GetRuntimeClass() == GetRuntimeClass(); ++i) {
            if (!all.places[i])
                all.places[i] = said.places[i];
        }
    }
    return all;
}

void CZynSVGGradient::ResolveReferences()
{
    Description all = Complete();
    m_paint.m_isUserSpace = all.isUserSpace.value_or(FALSE);
    // Without small offsets and centres of its own, which brushes take as parts of the shape.
    if (!all.transforms.empty())
        all.transforms = {svg::Combine(all.transforms)};
    UpdateBrush(all);
    m_paint.m_lightness.clear();
    // Comes after UpdateBrush because it reads the stops of the finished brush. One lightness is
    // stored per stop, in the same order, and ToMaskBrush relies on the equal indices.
    for (const CZynGradientStop& stop : m_paint.GetGradientStops()) {
        double hue, saturation;
        CZynGdiPainter::RGBToHSL(stop.color.ToCOLORREF(), &hue, &saturation, &m_paint.m_lightness.emplace_back());
    }
}

void CZynSVGGradient::CopyFrom(const CZynSVGBase& other)
{
    CZynSVGBase::CopyFrom(other);
    // The cast is unchecked, so the caller has to pass a gradient.
    const auto& gradient = static_cast<const CZynSVGGradient&>(other);
    m_said = gradient.m_said;
    m_href = gradient.m_href;
    m_paint = gradient.m_paint;
}

BOOL CZynSVGGradient::IsEqual(const CZynSVGBase& other) const
{
    const auto* gradient = dynamic_cast<const CZynSVGGradient*>(&other);
    return gradient && CZynSVGBase::IsEqual(other) && m_said == gradient->m_said && m_href == gradient->m_href &&
           m_paint == gradient->m_paint;
}

void CZynSVGGradient::Recolor(CZynSVGRecoloring& recoloring)
{
    // Several shapes can share a gradient. The set of reached elements keeps it from being changed
    // twice, when the second change would start from colours already changed.
    if (recoloring.reached.insert(this).second && IsRecolorTarget())
        recoloring.change(m_paint);
}

// --- Linear

CZynSVGLinearGradient::CZynSVGLinearGradient(CZynSVGBase* parent, const CZynXmlElement& element)
    : CZynSVGGradient(parent, element)
{
    m_own.tagName = u"linearGradient";
    ReadPlace(element, u"x1", X1);
    ReadPlace(element, u"y1", Y1);
    ReadPlace(element, u"x2", X2);
    ReadPlace(element, u"y2", Y2);
}

void CZynSVGLinearGradient::UpdateBrush(const Description& all)
{
    const bool isUserSpace = all.isUserSpace.value_or(FALSE);
    // In user space a plain 0.5 stays 0.5 and is flagged absolute; otherwise it becomes 50
    // percent, while a plain 25 is kept and taken as 25 percent. With no places set the line runs
    // from (0, 0) to (100, 0), from left to right.
    auto point = [&](Place x, Place y, double defaultX) {
        CZynGradientPoint made{defaultX, 0, 0};
        auto read = [&](Place place, double& value, int flag) {
            if (!all.places[place])
                return;
            value = all.places[place]->value;
            if (all.places[place]->isPercent)
                return;
            if (isUserSpace)
                made.flags |= flag;
            else if (std::abs(value) <= 1)
                value *= 100;
        };
        read(x, made.x, CZynGradientPoint::AbsoluteX);
        read(y, made.y, CZynGradientPoint::AbsoluteY);
        return made;
    };
    m_paint.SetLinearGradient(all.stops, point(X1, Y1, 0), point(X2, Y2, 100), all.transforms, all.spread.value_or(0));
}

// --- Radial

CZynSVGRadialGradient::CZynSVGRadialGradient(CZynSVGBase* parent, const CZynXmlElement& element)
    : CZynSVGGradient(parent, element)
{
    m_own.tagName = u"radialGradient";
    ReadPlace(element, u"cx", CenterX);
    ReadPlace(element, u"cy", CenterY);
    ReadPlace(element, u"fx", FocusX);
    ReadPlace(element, u"fy", FocusY);
    ReadPlace(element, u"r", Radius);
}

void CZynSVGRadialGradient::UpdateBrush(const Description& all)
{
    const bool isUserSpace = all.isUserSpace.value_or(FALSE);
    // Pictures that forget to say which units they use are understood by the size of their numbers.
    auto read = [&](Place place, double& value, int& flags, int flag) {
        value = all.places[place]->value;
        // The focus starts as a copy of the centre and may carry its flag. Without clearing it,
        // fx="30%" beside an absolute centre would count as 30 units.
        flags &= ~flag;
        if (all.places[place]->isPercent)
            return;
        if (isUserSpace || std::abs(value) > 1)
            flags |= flag;
        else
            value *= 100;
    };
    CZynGradientPoint center{50, 50, 0};
    if (all.places[CenterX])
        read(CenterX, center.x, center.flags, CZynGradientPoint::AbsoluteX);
    if (all.places[CenterY])
        read(CenterY, center.y, center.flags, CZynGradientPoint::AbsoluteY);
    // A missing fx or fy thus falls back to the centre, value and flag together.
    CZynGradientPoint focus = center;
    if (all.places[FocusX])
        read(FocusX, focus.x, focus.flags, CZynGradientPoint::AbsoluteX);
    if (all.places[FocusY])
        read(FocusY, focus.y, focus.flags, CZynGradientPoint::AbsoluteY);
    CZynGradientPoint radius{50, 50, 0};
    if (all.places[Radius]) {
        const Coordinate& said = *all.places[Radius];
        // The radius is not judged by its own size. Outside user space it is absolute when centre
        // and focus are absolute along a common axis: cx=120, cy=80, r=40 gives 40 units, while
        // cx=0.5, cy=0.5, r=0.4 gives 40 percent.
        const bool isAbsolute = !said.isPercent && (isUserSpace || (center.flags & focus.flags) != 0);
        radius.x = radius.y = said.isPercent || isAbsolute ? said.value : said.value * 100;
        radius.flags = isAbsolute ? CZynGradientPoint::AbsoluteX | CZynGradientPoint::AbsoluteY : 0;
    }
    m_paint.SetRadialGradient(all.stops, center, radius, focus, all.transforms, all.spread.value_or(0));
}
