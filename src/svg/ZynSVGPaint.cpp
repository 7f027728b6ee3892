/*
 * Reads from attribute text how shapes are filled and stroked. Parse turns a text into a colour, a
 * keyword state or a reference by id, and FitTransform adapts a gradient's transform to the bounds
 * of a shape. A stroke style notes in m_specified which properties are set, and InheritFrom fills
 * in the others from a parent.
 */
#include "svg/ZynSVGPaint.h"

void CZynSVGPaint::Parse(svg::Text text)
{
    text = svg::Trim(text);
    if (text.empty())
        return;
    // Built aside and assigned at the end, so an unreadable colour leaves the former paint as it
    // was, while a readable text replaces it whole. The word inherit passes all branches and
    // resets the paint to its defaults.
    CZynSVGPaint said;
    if (text == u"none")
        said.m_isNone = true;
    else if (text == u"currentColor")
        said.m_isCurrentColor = true;
    else if (text == u"transparent")
        said.SetColor(CZynColor(0, 0, 0), 0);
    else if (text != u"inherit") {
        said.m_reference = svg::ExtractUrlId(text);
        if (said.m_reference.IsEmpty()) {
            const CZynColor color = svg::ParseColor(text);
            if (color.IsEmpty())
                return;
            said.SetColor(color);
        }
    }
    *this = said;
}

CZynMatrix svg::Combine(const std::vector<CZynMatrix>& transforms)
{
    CZynMatrix all;
    if (!transforms.empty())
        all.SetIdentity();
    for (const CZynMatrix& transform : transforms) {
        const CZynPoint center = transform.HasReferencePoint() ? transform.GetReferencePoint() : CZynPoint();
        // Makes the transform act around its reference point: in a half turn about (10, 10), that
        // point is moved to (0, 0), stays there and is moved back.
        all.Multiply(CZynMatrix(1, 0, 0, 1, center.x, center.y));
        all.Multiply(transform);
        all.Multiply(CZynMatrix(1, 0, 0, 1, -center.x, -center.y));
    }
    return all;
}

// The transform is meant for a box of 1 x 1, so it is put between the way into that box and the
// way back. With bounds of 200 x 100 at (100, 50) and a shift by 0.5 in x, the corner (100, 50)
// goes to (0, 0), (0.5, 0) and (200, 50). The result replaces the transforms, so a second call
// would wrap it again.
void CZynSVGPaint::FitTransform(const CZynRect& bounds)
{
    if (m_isUserSpace || GetTransforms().empty() || bounds.Size().IsEmpty())
        return;
    const double width = bounds.Width(), height = bounds.Height();
    CZynMatrix fitted(width, 0, 0, height, bounds.left, bounds.top);
    fitted.Multiply(svg::Combine(GetTransforms()));
    fitted.Multiply(CZynMatrix(1 / width, 0, 0, 1 / height, -bounds.left / width, -bounds.top / height));
    const std::vector<CZynGradientStop> stops = GetGradientStops();
    if (GetGradientType() == ZynGradientRadialCenter)
        SetRadialGradient(stops, GetGradientStart(), GetGradientRadius(), GetGradientEnd(), {fitted}, GetSpreadMode());
    else
        SetLinearGradient(stops, GetGradientStart(), GetGradientEnd(), {fitted}, GetSpreadMode());
}

bool CZynSVGPaint::operator==(const CZynSVGPaint& other) const
{
    return IsEqual(other) && m_reference == other.m_reference && m_isNone == other.m_isNone &&
           m_isCurrentColor == other.m_isCurrentColor && m_isUserSpace == other.m_isUserSpace;
}

namespace
{

struct Keyword {
    svg::Text text;
    int value;
};

template <size_t Count>
const Keyword* Find(const Keyword (&keywords)[Count], svg::Text text)
{
    for (const Keyword& keyword : keywords) {
        if (keyword.text == text)
            return &keyword;
    }
    return nullptr;
}

}

void CZynSVGStrokeStyle::ParseLineCap(svg::Text text)
{
    static constexpr Keyword Caps[] = {{u"butt", ZynCapFlat}, {u"round", ZynCapRound}, {u"square", ZynCapSquare}};
    text = svg::Trim(text);
    if (text.empty())
        return;
    const Keyword* found = Find(Caps, text);
    const int cap = found ? found->value : ZynCapFlat;
    SetStartCap(cap);
    SetEndCap(cap);
    SetDashCap(cap);
    // An unknown word gives the default but isn't marked by it, so InheritFrom can still take the
    // parent's cap.
    m_specified |= found ? LineCap : 0;
}

void CZynSVGStrokeStyle::ParseLineJoin(svg::Text text)
{
    static constexpr Keyword Joins[] = {{u"miter", ZynJoinMiter},
                                        {u"round", ZynJoinRound},
                                        {u"bevel", ZynJoinBevel},
                                        {u"miter-clip", ZynJoinMiterOrBevel}};
    text = svg::Trim(text);
    if (text.empty())
        return;
    const Keyword* found = Find(Joins, text);
    SetLineJoin(found ? found->value : ZynJoinMiter);
    m_specified |= found ? LineJoin : 0;
}

void CZynSVGStrokeStyle::ParseMiterLimit(svg::Text text)
{
    if (svg::Trim(text).empty())
        return;
    SetMiterLimit(float(svg::ParseLength(text)));
    m_specified |= MiterLimit;
}

void CZynSVGStrokeStyle::InheritFrom(const CZynSVGStrokeStyle& parent)
{
    // Where this style has set its cap and the parent has set cap and join, only the join is
    // taken.
    const int taken = parent.m_specified & ~m_specified;
    if (taken & LineCap) {
        SetStartCap(parent.GetStartCap());
        SetEndCap(parent.GetEndCap());
        SetDashCap(parent.GetDashCap());
    }
    if (taken & LineJoin)
        SetLineJoin(parent.GetLineJoin());
    if (taken & MiterLimit)
        SetMiterLimit(parent.GetMiterLimit());
    if (taken & Dashes)
        SetCustomDashes(parent.GetCustomDashes());
    if (taken & DashOffset)
        SetDashOffset(parent.GetDashOffset());
    // Marked here too, so that children of this style inherit them in turn; parents therefore have
    // to be completed before their children.
    m_specified |= taken;
}
