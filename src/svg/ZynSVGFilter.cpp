/*
 * Reads the steps of an SVG filter from XML and turns each into a bitmap operation on request. The
 * constructors put the attributes into stored values, so making an operation needs no XML.
 * SetBounds has to come before AdjustRegion and CreateEffect, because it sets the scale and corner
 * they work with; until then one unit counts as one pixel. Blur, shadow, colour matrix and
 * component transfer take the region with a margin, while flood, convolution and lighting keep to
 * the step's own subregion. A null operation means that the step adds nothing.
 */
#include "svg/ZynSVGFilter.h"

#include <algorithm>

#include "core/ZynXmlDocument.h"
#include "drawing/ZynConvolveOperation.h"
#include "drawing/ZynLightingOperation.h"

using svg::ReadNumber;
using svg::View;

// The two classes with IMPLEMENT_DYNAMIC are abstract and cannot be created by their runtime
// class. Steps built on the CZynSVGFilterStep template name CZynSVGFilterBase as their base here,
// since the template has no runtime class of its own.
IMPLEMENT_DYNCREATE(CZynSVGFilter, CZynSVGGroup)
IMPLEMENT_DYNAMIC(CZynSVGFilterBase, CZynSVGBase)
IMPLEMENT_DYNCREATE(CZynSVGFilterGaussianBlur, CZynSVGFilterBase)
IMPLEMENT_DYNCREATE(CZynSVGFilterDropShadow, CZynSVGFilterGaussianBlur)
IMPLEMENT_DYNCREATE(CZynSVGFilterOffset, CZynSVGFilterBase)
IMPLEMENT_DYNCREATE(CZynSVGFilterFlood, CZynSVGFilterBase)
IMPLEMENT_DYNCREATE(CZynSVGFilterColorMatrix, CZynSVGFilterBase)
IMPLEMENT_DYNCREATE(CZynSVGFilterComponentTransfer, CZynSVGFilterBase)
IMPLEMENT_DYNCREATE(CZynSVGFilterConvolveMatrix, CZynSVGFilterBase)
IMPLEMENT_DYNAMIC(CZynSVGFilterLighting, CZynSVGFilterBase)
IMPLEMENT_DYNCREATE(CZynSVGFilterDiffuseLighting, CZynSVGFilterLighting)
IMPLEMENT_DYNCREATE(CZynSVGFilterSpecularLighting, CZynSVGFilterLighting)

namespace
{

// Numbers with blanks between them.
std::vector<double> ReadList(const CZynXmlElement& element, LPCTSTR name, svg::Text separators = {})
{
    const CString text = element.GetAttribute(name);
    std::vector<double> values;
    for (const svg::Text word : svg::SplitTokens(View(text), separators))
        values.push_back(svg::ParseLength(word));
    return values;
}

}

// --- What all steps have

CZynSVGFilterBase::CZynSVGFilterBase(CZynSVGBase* parent, const CZynXmlElement& element) : CZynSVGBase(parent, element)
{
    // x and y are set only when written, because 0 differs from nothing: with the element at 50
    // and a scale of 2, x="0" moves the subregion by -100 pixels, while no x leaves it in place.
    if (!element.GetAttribute(u"x").IsEmpty())
        m_x = ReadLength(element, u"x", Horizontal, FALSE);
    if (!element.GetAttribute(u"y").IsEmpty())
        m_y = ReadLength(element, u"y", Vertical, FALSE);
    m_size = {ReadLength(element, u"width", Horizontal, TRUE), ReadLength(element, u"height", Vertical, TRUE)};
    if (const CString color = element.GetAttribute(u"flood-color"); !color.IsEmpty())
        m_floodColor = svg::ParseColor(View(color));
    // Has to follow the colour, whose assignment replaces the alpha as well. The opacity then
    // decides alone, whatever alpha the colour brought along.
    m_floodColor.a = svg::ParseOpacity(View(element.GetAttribute(u"flood-opacity")), 1);
    // Any other input, also the named result of another step, counts as the drawn element.
    m_isSourceAlpha = element.GetAttribute(u"in") == u"SourceAlpha";
}

// The other object must be a filter step, as the cast is not checked. Scale and corner are not
// copied: they belong to the place of the filtered element and come from SetBounds.
void CZynSVGFilterBase::CopyFrom(const CZynSVGBase& other)
{
    CZynSVGBase::CopyFrom(other);
    const auto& step = static_cast<const CZynSVGFilterBase&>(other);
    m_floodColor = step.m_floodColor;
    m_isSourceAlpha = step.m_isSourceAlpha;
    m_x = step.m_x;
    m_y = step.m_y;
    m_size = step.m_size;
}

void CZynSVGFilterBase::SetBounds(const CZynRect& element, const CZynRect& device)
{
    // An empty side would give a scale of 0 or a division by zero, so it counts as 1. The sign is
    // dropped, so mirrored bounds still give a positive scale: -200 pixels over 50 units make 4.
    auto ratio = [](double pixels, double units) { return pixels == 0 || units == 0 ? 1 : std::abs(pixels / units); };
    m_scale = {ratio(device.Width(), element.Width()), ratio(device.Height(), element.Height())};
    m_corner = element.TopLeft();
}

CZynRect CZynSVGFilterBase::WithMargin(const CZynRect& region) const
{
    constexpr double Share = 0.1;
    CZynRect wide = region;
    // Each side grows by a tenth of the region plus one user unit in pixels. A region 200 pixels
    // wide at a scale of 2 gets 22 on the left and on the right, 244 in all.
    wide.InflateRect(region.Width() * Share + m_scale.cx, region.Height() * Share + m_scale.cy);
    return wide;
}

CZynRect CZynSVGFilterBase::GetSubregion(const CZynRect& region) const
{
    // What the step does not say is taken from the region. With the region's left at 100, a corner
    // at 10 and a scale of 2, x="15" moves the left to 110 and width="30" then puts the right at
    // 170. Without a width the right moves along with the left. The result is not cut to the
    // region.
    CZynRect part = region;
    if (m_x)
        part.OffsetRect((*m_x - m_corner.x) * m_scale.cx, 0);
    if (m_y)
        part.OffsetRect(0, (*m_y - m_corner.y) * m_scale.cy);
    // A size of 0 stands for not given and leaves the extent of the region.
    if (m_size.cx != 0)
        part.right = part.left + m_size.cx * m_scale.cx;
    if (m_size.cy != 0)
        part.bottom = part.top + m_size.cy * m_scale.cy;
    return part;
}

// --- Blur and drop shadow

CZynSVGFilterGaussianBlur::CZynSVGFilterGaussianBlur(CZynSVGBase* parent, const CZynXmlElement& element,
                                                     double defaultDeviation)
    : CZynSVGFilterStep(parent, element)
{
    m_said.deviation = ReadNumber(element, u"stdDeviation", defaultDeviation);
}

std::unique_ptr<CZynBitmapOperation> CZynSVGFilterGaussianBlur::CreateEffect(const CZynRect& region,
                                                                             const CZynPoint& offset) const
{
    // Only a negative deviation turns the step off; 0 still makes an operation.
    if (m_said.deviation < 0)
        return nullptr;
    auto blur = std::make_unique<CZynGaussianBlurOperation>(WithMargin(region), offset);
    // The stored deviation is in user units: 3 at a horizontal scale of 2 becomes 6 pixels.
    blur->SetStdDeviation(m_said.deviation * m_scale.cx);
    return blur;
}

CZynSVGFilterDropShadow::CZynSVGFilterDropShadow(const CZynSVGShadowValues& values, const CZynColor& color)
{
    // For a shadow that does not come from XML. The values are in the same user units as parsed
    // ones, so SetBounds is needed here too.
    m_said = values;
    m_floodColor = color;
    m_isSourceAlpha = TRUE;
}

// Hands 2 to the blur as default deviation, where a plain blur has 0, so a shadow without
// attributes is the same as one from the default constructor.
CZynSVGFilterDropShadow::CZynSVGFilterDropShadow(CZynSVGBase* parent, const CZynXmlElement& element)
    : CZynSVGFilterGaussianBlur(parent, element, 2)
{
    m_said.offset = {ReadNumber(element, u"dx", 2), ReadNumber(element, u"dy", 2)};
    // Replaces what the base class read from the input attribute: a shadow starts from the alpha
    // of the element in any case.
    m_isSourceAlpha = TRUE;
}

// Only small offsets grow with the picture.
void CZynSVGFilterDropShadow::AdjustRegion(CZynRect& region) const
{
    // At a scale of 3 an offset of 1 becomes 3 pixels, but an offset of 2 stays 2 pixels. The
    // limit holds for each direction by itself and for negative offsets alike.
    auto scaled = [](double offset, double scale) { return std::abs(offset) <= 1 ? offset * scale : offset; };
    region.OffsetRect(scaled(m_said.offset.cx, m_scale.cx), scaled(m_said.offset.cy, m_scale.cy));
}

std::unique_ptr<CZynBitmapOperation> CZynSVGFilterDropShadow::CreateEffect(const CZynRect& region,
                                                                           const CZynPoint& offset) const
{
    // Without a visible shadow there is no operation, but KeepsSourceGraphic still asks for the
    // element to be drawn.
    if (m_said.deviation < 0 || m_floodColor.a == 0)
        return nullptr;
    auto shadow = std::make_unique<CZynGaussianBlurOperation>(WithMargin(region), offset);
    // The shadow's own dx and dy are not used here; they act only through AdjustRegion. The offset
    // parameter is a different one.
    shadow->SetDropShadow(m_said.deviation * m_scale.cx, m_floodColor);
    return shadow;
}

CZynSVGFilterOffset::CZynSVGFilterOffset(CZynSVGBase* parent, const CZynXmlElement& element)
    : CZynSVGFilterStep(parent, element)
{
    m_said = {ReadNumber(element, u"dx"), ReadNumber(element, u"dy")};
}

std::unique_ptr<CZynBitmapOperation> CZynSVGFilterOffset::CreateEffect(const CZynRect&, const CZynPoint&) const
{
    // The distances are only kept for GetValues, in the units of the attributes.
    return nullptr;
}

// --- Colours

std::unique_ptr<CZynBitmapOperation> CZynSVGFilterFlood::CreateEffect(const CZynRect& region,
                                                                      const CZynPoint& offset) const
{
    // A flood paints its whole rectangle, so it takes the exact subregion; a margin would show as
    // a wider patch of colour.
    const CZynRect part = GetSubregion(region);
    if (m_floodColor.a == 0 || part.IsRectEmpty())
        return nullptr;
    auto flood = std::make_unique<CZynFloodOperation>(part, offset);
    flood->SetColor(m_floodColor);
    return flood;
}

CZynSVGFilterColorMatrix::CZynSVGFilterColorMatrix(CZynSVGBase* parent, const CZynXmlElement& element)
    : CZynSVGFilterStep(parent, element)
{
    const CString type = element.GetAttribute(u"type");
    // A missing or unknown type counts as a matrix.
    m_said.type = type == u"saturate"           ? CZynColorMatrixOperation::Saturate
                  : type == u"hueRotate"        ? CZynColorMatrixOperation::HueRotate
                  : type == u"luminanceToAlpha" ? CZynColorMatrixOperation::LuminanceToAlpha
                                                : CZynColorMatrixOperation::Matrix;
    const std::vector<double> values = ReadList(element, u"values");
    // Surplus numbers are dropped and missing ones stay 0, so SetType can count on 20 cells: "0.5"
    // for saturate fills the first and leaves 19 zeros.
    std::copy_n(values.begin(), std::min(values.size(), m_said.values.size()), m_said.values.begin());
}

std::unique_ptr<CZynBitmapOperation> CZynSVGFilterColorMatrix::CreateEffect(const CZynRect& region,
                                                                            const CZynPoint& offset) const
{
    auto matrix = std::make_unique<CZynColorMatrixOperation>(WithMargin(region), offset);
    matrix->SetType(m_said.type, m_said.values.data());
    matrix->UpdateRegion();
    return matrix;
}

CZynSVGFilterComponentTransfer::CZynSVGFilterComponentTransfer(CZynSVGBase* parent, const CZynXmlElement& element)
    : CZynSVGFilterStep(parent, element)
{
    // The place of a tag is the index into m_said, and CreateEffect passes the four in this order.
    // A different order here would swap the channels.
    constexpr svg::Text Tags[] = {u"feFuncR", u"feFuncG", u"feFuncB", u"feFuncA"};
    const CZynXmlNodeList nodes = element.GetChildNodes();
    const int count = nodes.GetLength();
    for (int i = 0; i < count; ++i) {
        const CZynXmlElement child(nodes.GetItem(i));
        // Nodes that are not elements get an empty tag, which matches none of the four.
        const CString tag = child.IsEmpty() ? CString() : child.GetTagName();
        const auto found = std::find(std::begin(Tags), std::end(Tags), View(tag));
        if (found != std::end(Tags))
            ReadFunction(child, m_said[found - Tags]);
    }
}

// Changes only what the type calls for; with a missing or unknown type the function stays as it
// was.
void CZynSVGFilterComponentTransfer::ReadFunction(const CZynXmlElement& element, CZynSVGTransferFunction& function)
{
    const CString type = element.GetAttribute(u"type");
    if (type == u"identity") {
        function.nType = CZynTransferFunction::Identity;
    } else if (type == u"table" || type == u"discrete") {
        function.nType = type == u"table" ? CZynTransferFunction::Table : CZynTransferFunction::Discrete;
        // A list with fewer than two numbers is not taken, and the function keeps the values it
        // had.
        if (std::vector<double> values = ReadList(element, u"tableValues"); values.size() > 1)
            function.values = std::move(values);
    } else if (type == u"linear") {
        function.nType = CZynTransferFunction::Linear;
        // The meaning of a value lies in its place: slope first, then intercept. A slope of 2
        // alone gives {2, 0}.
        function.values = {ReadNumber(element, u"slope", 1), ReadNumber(element, u"intercept")};
    } else if (type == u"gamma") {
        function.nType = CZynTransferFunction::Gamma;
        // Amplitude, exponent, offset. Without attributes this is {1, 1, 0}, which leaves a
        // channel unchanged.
        function.values = {ReadNumber(element, u"amplitude", 1), ReadNumber(element, u"exponent", 1),
                           ReadNumber(element, u"offset")};
    }
}

std::unique_ptr<CZynBitmapOperation> CZynSVGFilterComponentTransfer::CreateEffect(const CZynRect& region,
                                                                                  const CZynPoint& offset) const
{
    auto transfer = std::make_unique<CZynComponentTransferOperation>(WithMargin(region), offset);
    transfer->SetFunctions(m_said[0], m_said[1], m_said[2], m_said[3]);
    transfer->UpdateRegion();
    return transfer;
}

// --- Convolution

CZynSVGFilterConvolveMatrix::CZynSVGFilterConvolveMatrix(CZynSVGBase* parent, const CZynXmlElement& element)
    : CZynSVGFilterStep(parent, element)
{
    // Larger kernels cost more than any picture is worth.
    static constexpr double MaxOrder = 32;
    // Clamps before the cast, since a double beyond the range of int has no defined result. 1e12
    // becomes 32, and anything below -1 becomes -1, the mark for the middle.
    auto toInt = [](double value) { return int(std::clamp(value, -1.0, MaxOrder)); };
    if (const std::vector<double> order = ReadList(element, u"order", u","); order.size() == 1 || order.size() == 2) {
        // With one number front and back are the same, so "5" means 5 by 5, while "3,5" means 3
        // across and 5 down. No number or more than two leave the default of 3 by 3.
        const double x = order.front(), y = order.back();
        if (x >= 1 && x <= MaxOrder && y >= 1 && y <= MaxOrder) {
            m_said.orderX = int(x);
            m_said.orderY = int(y);
        } else {
            Report(u"CZynSVGImage: Unsupported order of a convolution");
            // Zero orders empty the cells below, and by that CreateEffect knows that there is
            // nothing to do.
            m_said.orderX = m_said.orderY = 0;
        }
    }
    m_said.cells = ReadList(element, u"kernelMatrix");
    // Needs the final orders. SetKernel gets a bare pointer, so the count of cells must match
    // them: for 3 by 3, a list of 7 gets two zeros and a list of 12 loses its last three.
    m_said.cells.resize(size_t(m_said.orderX) * m_said.orderY);
    m_said.divisor = ReadNumber(element, u"divisor");
    m_said.bias = ReadNumber(element, u"bias");
    m_said.targetX = toInt(ReadNumber(element, u"targetX", -1));
    m_said.targetY = toInt(ReadNumber(element, u"targetY", -1));
    m_said.preserveAlpha = element.GetAttributeBool(u"preserveAlpha");
}

std::unique_ptr<CZynBitmapOperation> CZynSVGFilterConvolveMatrix::CreateEffect(const CZynRect& region,
                                                                               const CZynPoint& offset) const
{
    const CZynRect part = GetSubregion(region);
    // The cells are also empty in a default constructed step, although its orders are 3, so the
    // orders alone would not tell.
    if (m_said.cells.empty() || part.IsRectEmpty())
        return nullptr;
    auto convolution = std::make_unique<CZynConvolveOperation>(part, offset);
    convolution->SetKernel(m_said.cells.data(), m_said.orderX, m_said.orderY, m_said.divisor, m_said.bias,
                           m_said.targetX, m_said.targetY, m_said.preserveAlpha);
    return convolution;
}

// --- Lighting

CZynSVGFilterLighting::CZynSVGFilterLighting(CZynSVGBase* parent, const CZynXmlElement& element)
    : CZynSVGFilterStep(parent, element)
{
    m_said.surfaceScale = ReadNumber(element, u"surfaceScale", 1);
    const CString color = element.GetAttribute(u"lighting-color");
    // The colour, white if none is given, goes into the light source itself and is not kept in the
    // step. Copies of the step share that light, which is const.
    m_said.light = ReadLight(element, color.IsEmpty() ? CZynColor(1, 1, 1) : svg::ParseColor(View(color)));
}

// The first of the children that is one.
std::shared_ptr<const CZynLightSource> CZynSVGFilterLighting::ReadLight(const CZynXmlElement& element,
                                                                        const CZynColor& color) const
{
    const CZynXmlNodeList nodes = element.GetChildNodes();
    const int count = nodes.GetLength();
    for (int i = 0; i < count; ++i) {
        const CZynXmlElement child(nodes.GetItem(i));
        const CString tag = child.IsEmpty() ? CString() : child.GetTagName();
        // Depth belongs to neither direction, so z is the mean of both readings: 20 and 10 give
        // 15, and equal ones stay as they are.
        auto point = [&](LPCTSTR x, LPCTSTR y, LPCTSTR z) {
            return CZynPoint(ReadLength(child, x, Horizontal, FALSE), ReadLength(child, y, Vertical, FALSE),
                             (ReadLength(child, z, Horizontal, FALSE) + ReadLength(child, z, Vertical, FALSE)) / 2);
        };
        if (tag == u"feDistantLight")
            return std::make_shared<CZynDistantLight>(color, ReadNumber(child, u"azimuth"),
                                                      ReadNumber(child, u"elevation"));
        if (tag == u"fePointLight")
            return std::make_shared<CZynPointLight>(color, point(u"x", u"y", u"z"));
        if (tag == u"feSpotLight")
            return std::make_shared<CZynSpotLight>(
                color, point(u"x", u"y", u"z"), point(u"pointsAtX", u"pointsAtY", u"pointsAtZ"),
                ReadNumber(child, u"specularExponent", 1), ReadNumber(child, u"limitingConeAngle", 180));
    }
    // Without a light both kinds of lighting return null from CreateEffect.
    return nullptr;
}

CZynSVGFilterDiffuseLighting::CZynSVGFilterDiffuseLighting(CZynSVGBase* parent, const CZynXmlElement& element)
    : CZynSVGFilterLighting(parent, element)
{
    // The base class has already read the light and the surface scale. The exponent keeps its
    // default, as SetDiffuse does not take one.
    m_said.constant = ReadNumber(element, u"diffuseConstant", 1);
}

std::unique_ptr<CZynBitmapOperation> CZynSVGFilterDiffuseLighting::CreateEffect(const CZynRect& region,
                                                                                const CZynPoint& offset) const
{
    const CZynRect part = GetSubregion(region);
    if (!m_said.light || part.IsRectEmpty())
        return nullptr;
    auto lighting = std::make_unique<CZynLightingOperation>(part, offset);
    lighting->SetDiffuse(*m_said.light, m_said.constant, m_said.surfaceScale);
    lighting->UpdateRegion();
    return lighting;
}

CZynSVGFilterSpecularLighting::CZynSVGFilterSpecularLighting(CZynSVGBase* parent, const CZynXmlElement& element)
    : CZynSVGFilterLighting(parent, element)
{
    m_said.constant = ReadNumber(element, u"specularConstant", 1);
    // This is the exponent of the surface. A spot light has an attribute of the same name on its
    // own element, which ReadLight puts into the light.
    m_said.exponent = ReadNumber(element, u"specularExponent", 1);
}

std::unique_ptr<CZynBitmapOperation> CZynSVGFilterSpecularLighting::CreateEffect(const CZynRect& region,
                                                                                 const CZynPoint& offset) const
{
    // Like the diffuse kind, this lights only the subregion, and an empty one makes no operation.
    const CZynRect part = GetSubregion(region);
    if (!m_said.light || part.IsRectEmpty())
        return nullptr;
    auto lighting = std::make_unique<CZynLightingOperation>(part, offset);
    lighting->SetSpecular(*m_said.light, m_said.constant, m_said.exponent, m_said.surfaceScale);
    lighting->UpdateRegion();
    return lighting;
}
