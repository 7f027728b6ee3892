/*
 * Holds the paint description of a brush and keeps it in step with the native objects made from
 * it. Setters change the fields after dropping those objects through ResetHandle or Destroy, while
 * a mere change of opacity is passed on to the managers instead. The colour operations go through
 * ChangeColors, which visits both colours and the gradient stops and destroys the native objects
 * only if something changed. Copying, assigning and emptying all go through CopyFrom, which does
 * nothing for an equal brush.
 */
#include "graphics/ZynBrush.h"

#include <algorithm>

#include "graphics/ZynGraphicsManager.h"
#include "graphics/ZynImage.h"

namespace
{

const CZynColor White(1, 1, 1, 1);

// Compares the raw coefficients exactly, without tolerance, along with the reference point and the
// relative flag, so transforms that differ in any of these make two brushes unequal.
bool IsSameTransform(const CZynMatrix& a, const CZynMatrix& b)
{
    return a.IsEmpty() == b.IsEmpty() && a.m11 == b.m11 && a.m12 == b.m12 && a.m21 == b.m21 && a.m22 == b.m22 &&
           a.dx == b.dx && a.dy == b.dy && a.GetReferencePoint() == b.GetReferencePoint() &&
           a.IsRelativeTranslation() == b.IsRelativeTranslation();
}

}

CZynBrush::CZynBrush() = default;
CZynBrush::~CZynBrush() = default;

CZynBrush::CZynBrush(const CZynColor& color, double opacity) : m_color1(color), m_opacity(opacity) {}

CZynBrush::CZynBrush(const CZynColor& color1, const CZynColor& color2, int gradientType, double opacity)
    : m_color1(color1), m_color2(color2), m_opacity(opacity), m_gradientType(gradientType)
{
}

CZynBrush::CZynBrush(const CZynColor& color, int gradientType, double opacity)
    : CZynBrush(color, White, gradientType, opacity)
{
}

// The base is constructed afresh instead of copied, so the new brush doesn't take over the other's
// native objects. The fields have their defaults before CopyFrom compares them.
CZynBrush::CZynBrush(const CZynBrush& other) : CZynGraphicsResource()
{
    CopyFrom(other);
}

CZynBrush& CZynBrush::operator=(const CZynBrush& other)
{
    CopyFrom(other);
    return *this;
}

// A picture object that is itself empty counts as no picture.
BOOL CZynBrush::HasImage() const
{
    return m_image && !m_image->IsEmpty();
}

// The second colour doesn't count here: a brush with only that one is empty, but not fully empty.
BOOL CZynBrush::IsEmpty() const
{
    return m_color1.IsEmpty() && !HasImage() && m_stops.empty();
}

BOOL CZynBrush::IsFullyEmpty() const
{
    return IsEmpty() && m_color2.IsEmpty();
}

void CZynBrush::SetColor(const CZynColor& color, double opacity)
{
    SetColors(color, CZynColor(), ZynGradientNone, opacity);
}

void CZynBrush::SetColors(const CZynColor& color1, const CZynColor& color2, int gradientType, double opacity)
{
    const bool sameColors = m_color1 == color1 && m_color2 == color2;
    if (sameColors && m_gradientType == gradientType && m_opacity == opacity)
        return;
    if (HasImage()) {
        // With a picture and unchanged colours only the opacity is taken over; the picture stays
        // and the gradient type is ignored. Other colours drop the picture.
        if (sameColors)
            return SetOpacity(opacity);
        m_image = nullptr;
    }
    ResetHandle();
    m_color1 = color1;
    m_color2 = color2;
    m_gradientType = gradientType;
    m_opacity = opacity;
    m_stops.clear();
}

void CZynBrush::SetOpacity(double opacity)
{
    if (m_opacity == opacity)
        return;
    m_opacity = opacity;
    // The native objects stay alive; each manager is asked to adjust its own, which spares making
    // them again.
    ForEachManager([this](CZynGraphicsManager& manager) { manager.SetBrushOpacity(*this); });
}

void CZynBrush::SetImage(const CZynImage& image, const CZynColor& color, BOOL alignToSurface)
{
    if (m_image && m_image->IsEqual(image) && m_color1 == color && m_alignImage == alignToSurface)
        return;
    ResetHandle();
    // The given image may be this brush's own.
    auto copy = image.IsEmpty() ? nullptr : std::make_unique<CZynImage>(image);
    // Assigning frees the old picture, so the copy has to be complete by now.
    m_image = std::move(copy);
    m_color1 = color;
    m_color2 = CZynColor();
    m_stops.clear();
    m_gradientType = ZynGradientNone;
    m_alignImage = alignToSurface;
}

// Colours, opacity and picture stay as they were; only the gradient's own fields are replaced.
void CZynBrush::SetLinearGradient(const std::vector<CZynGradientStop>& stops, const CZynGradientPoint& start,
                                  const CZynGradientPoint& end, const std::vector<CZynMatrix>& transforms, int spread)
{
    ResetHandle();
    m_gradientType = ZynGradientHorizontal;
    m_stops = stops;
    m_start = start;
    m_end = end;
    m_transforms = transforms;
    m_spread = spread;
}

void CZynBrush::SetRadialGradient(const std::vector<CZynGradientStop>& stops, const CZynGradientPoint& center,
                                  const CZynGradientPoint& radius, const CZynGradientPoint& focus,
                                  const std::vector<CZynMatrix>& transforms, int spread)
{
    ResetHandle();
    m_gradientType = ZynGradientRadialCenter;
    m_stops = stops;
    m_start = center;
    // The end point does double duty: for radial gradients it holds the focus, and m_start the
    // centre.
    m_end = focus;
    m_radius = radius;
    m_transforms = transforms;
    m_spread = spread;
}

// Copies a default brush, so opacity returns to 1 and the bevel depth to -1 as well.
void CZynBrush::Empty()
{
    CopyFrom(CZynBrush());
}

BOOL CZynBrush::IsEqual(const CZynBrush& other) const
{
    // A missing picture equals an empty one; the pictures themselves are compared only if both
    // brushes have one.
    const bool sameImage =
        HasImage() && other.HasImage() ? m_image->IsEqual(*other.m_image) : HasImage() == other.HasImage();
    return sameImage && m_gradientType == other.m_gradientType && m_opacity == other.m_opacity &&
           m_color1 == other.m_color1 && m_color2 == other.m_color2 && m_bevelDepth == other.m_bevelDepth &&
           m_alignImage == other.m_alignImage && m_spread == other.m_spread && m_stops == other.m_stops &&
           m_start == other.m_start && m_end == other.m_end && m_radius == other.m_radius &&
           std::equal(m_transforms.begin(), m_transforms.end(), other.m_transforms.begin(), other.m_transforms.end(),
                      IsSameTransform);
}

// The flags are checked before anything else, so even copying a brush to itself can give FALSE. An
// equal brush gives TRUE and keeps its native objects. The picture is duplicated, since each brush
// owns its own.
BOOL CZynBrush::CopyFrom(const CZynBrush& other, BOOL skipFromEmpty, BOOL skipToEmpty)
{
    if ((skipToEmpty && IsFullyEmpty()) || (skipFromEmpty && other.IsFullyEmpty()))
        return FALSE;
    if (this == &other || IsEqual(other))
        return TRUE;
    Destroy();
    m_color1 = other.m_color1;
    m_color2 = other.m_color2;
    m_opacity = other.m_opacity;
    m_gradientType = other.m_gradientType;
    m_bevelDepth = other.m_bevelDepth;
    m_spread = other.m_spread;
    m_alignImage = other.m_alignImage;
    m_image = other.m_image ? std::make_unique<CZynImage>(*other.m_image) : nullptr;
    m_stops = other.m_stops;
    m_start = other.m_start;
    m_end = other.m_end;
    m_radius = other.m_radius;
    m_transforms = other.m_transforms;
    return TRUE;
}

// The weight x belongs to this brush: 1 keeps it and 0 takes the other's values. Opacities of 1
// here and 0.5 there with x = 0.25 give 0.625.
void CZynBrush::Blend(const CZynBrush& other, double x)
{
    x = std::clamp(x, 0.0, 1.0);
    Destroy();
    m_color1.Blend(other.m_color1, x);
    m_color2.Blend(other.m_color2, x);
    m_opacity = (1 - x) * other.m_opacity + x * m_opacity;
}

// `change` answers whether it changed the colour; the native objects go only when one did.
template <class Change>
void CZynBrush::ChangeColors(Change change)
{
    bool isChanged = change(m_color1);
    // The |= has no short circuit, so the second colour is changed even if the first already was.
    isChanged |= change(m_color2);
    for (CZynGradientStop& stop : m_stops)
        isChanged |= change(stop.color);
    if (isChanged)
        Destroy();
}

namespace
{

// Runs the operation on every colour that there is.
template <class Operation>
auto OnColors(Operation operation)
{
    return [operation](CZynColor& color) {
        if (color.IsEmpty())
            return false;
        operation(color);
        return true;
    };
}

}

// Destroy comes first because ChangeColors answers for the colours alone: a brush with a picture
// and no colours would otherwise keep native objects of the old picture.
void CZynBrush::MakeLighter(double ratio)
{
    Destroy();
    if (m_image)
        m_image->MakeLighter(ratio);
    ChangeColors(OnColors([&](CZynColor& color) { color.MakeLighter(ratio); }));
}

void CZynBrush::MakeDarker(double ratio)
{
    Destroy();
    if (m_image)
        m_image->MakeDarker(ratio);
    ChangeColors(OnColors([&](CZynColor& color) { color.MakeDarker(ratio); }));
}

void CZynBrush::SetLuminance(double value)
{
    Destroy();
    if (m_image)
        m_image->SetLuminance(value);
    ChangeColors(OnColors([&](CZynColor& color) { color.SetLuminance(value); }));
}

// One number serves two purposes: the lightness set on the colours and the ratio by which the
// picture is darkened.
void CZynBrush::SetLuminanceDarkImage(double value)
{
    Destroy();
    if (m_image)
        m_image->MakeDarker(value);
    ChangeColors(OnColors([&](CZynColor& color) { color.SetLuminance(value); }));
}

// Scales the alpha of the single colours and leaves m_opacity as it is.
void CZynBrush::ScaleOpacity(double factor)
{
    ChangeColors(OnColors([&](CZynColor& color) { color.ScaleOpacity(factor); }));
}

void CZynBrush::AdaptColors(COLORREF baseColor, COLORREF toneColor, BOOL keepLightness)
{
    ChangeColors([&](CZynColor& color) { return color.AdaptColors(baseColor, toneColor, keepLightness) != FALSE; });
}

void CZynBrush::ReplaceColor(const CZynColor& from, const CZynColor& to)
{
    ChangeColors([&](CZynColor& color) { return color.ReplaceColor(from, to) != FALSE; });
}

void CZynBrush::ReplaceColors(const std::function<COLORREF(COLORREF)>& change)
{
    // Each colour is compared with itself, so the match is certain unless it is empty. The
    // callback runs for an empty colour too, but its answer is then dropped.
    ChangeColors([&](CZynColor& color) { return color.ReplaceColor(color, change(color.ToCOLORREF())) != FALSE; });
}

void CZynBrush::InvertColors()
{
    ChangeColors(OnColors([](CZynColor& color) { color.InvertColor(); }));
}

void CZynBrush::InvertLightness()
{
    ChangeColors(OnColors([](CZynColor& color) { color.InvertLightness(); }));
}

void CZynBrush::ConvertToGrayscale(double factor)
{
    ChangeColors(OnColors([&](CZynColor& color) { color.ConvertToGrayscale(factor); }));
}

void CZynBrush::MakeMonochrome()
{
    ChangeColors(OnColors([](CZynColor& color) { color.MakeMonochrome(); }));
}

// Without stops the alpha becomes the brush's opacity; with stops it goes into each stop's colour.
// A colour alpha of 0.5 and an opacity of 0.8 give 0.4, while an alpha outside 0 to below 1 counts
// as opaque.
void CZynBrush::MakeWhiteMask(double opacity)
{
    if (opacity < 0)
        opacity = m_opacity;
    auto alphaOf = [&](const CZynColor& color) { return color.a >= 0 && color.a < 1 ? color.a * opacity : opacity; };
    if (m_stops.empty())
        return SetColor(White, alphaOf(m_color1));
    Destroy();
    for (CZynGradientStop& stop : m_stops)
        stop.color = CZynColor(1, 1, 1, alphaOf(stop.color));
}

void CZynBrush::SerializeData(CArchive& archive)
{
    // Two numbers of an earlier back end stand between the gradient and the bevel.
    int penWidth = 0;
    int penStyle = 0;
    if (archive.IsLoading())
        Destroy();
    m_color1.Serialize(archive);
    m_color2.Serialize(archive);
    // Both branches must keep the same order of fields. The two unused numbers are written as 0,
    // and whatever is read for them is thrown away.
    if (archive.IsStoring()) {
        archive << m_opacity << m_gradientType << penWidth << penStyle << m_bevelDepth;
    } else {
        archive >> m_opacity >> m_gradientType >> penWidth >> penStyle >> m_bevelDepth;
        m_alignImage = FALSE;
    }
}
