// How an element reads what it says: from its attributes, its "style" attribute and the picture's style sheet.

#include <algorithm>

#include "core/ZynXmlDocument.h"
#include "svg/ZynSVG.h"
#include "svg/ZynSVGStyle.h"

using svg::Text;
using svg::View;

namespace
{

// A reference, or none: "none" takes an earlier one away.
void SetReference(CString& id, Text text)
{
    // Blanks are taken out everywhere, so "url( #a )" reads like "url(#a)". A text of nothing but
    // blanks leaves the earlier reference alone.
    std::u16string reference(text);
    std::erase_if(reference, svg::IsBlank);
    if (!reference.empty())
        id = svg::ExtractUrlId(reference);
}

void SetOpacity(double& opacity, Text text)
{
    opacity = svg::ParseOpacity(text, opacity);
}

bool IsInstalled(const CString& family)
{
    // The callback captures nothing, as Windows wants a plain function, so the flag travels as the
    // LPARAM. Returning 0 ends the search at the first font, which is all that has to be known.
    bool isFound = false;
    auto stop = [](const LOGFONT*, const TEXTMETRIC*, DWORD, LPARAM found) {
        *reinterpret_cast<bool*>(found) = true;
        return 0;
    };
    CClientDC screen(nullptr);
    ::EnumFontFamiliesW(screen, family, stop, LPARAM(&isFound));
    return isFound;
}

// Drawing programs write names in quotes, and several of them: the first one that is there counts.
CString ChooseFontFamily(Text list)
{
    CString first;
    // For "'Foo', Arial" the first round cuts at the comma and tries Foo, the second finds no
    // comma and tries Arial. After the last name `end` is npos, so `end + 1` wraps to 0, nothing
    // is removed, and the condition ends the loop.
    for (size_t end = 0; end != Text::npos && !list.empty(); list.remove_prefix(std::min(end + 1, list.size()))) {
        end = list.find(u',');
        CString family(svg::Trim(list.substr(0, end)));
        family.Trim(u"'\"");
        if (family == u"serif")
            family = u"Times New Roman";
        else if (family == u"monospace")
            family = u"Courier New";
        // The fallback if none of the names is installed: the first that isn't empty. The format
        // then still has a family, without which GetTextFormat would pass it over.
        if (first.IsEmpty())
            first = family;
        if (!family.IsEmpty() && IsInstalled(family))
            return family;
    }
    return first;
}

}

// What comes later wins: a rule for the element's class or id, the attributes, the "style" attribute, and then once
// more the attributes of strokes and fonts.
void CZynSVGBase::ReadAttributes(const CZynXmlElement& element, BOOL append)
{
    auto attribute = [&](LPCTSTR name) { return element.GetAttribute(name); };
    auto parse = [&](LPCTSTR name, auto&& read) {
        // The value is kept in a variable because the reader gets only a view of it. A missing or
        // empty attribute is not read at all, so what a rule or the original of a copy said stays.
        const CString value = attribute(name);
        if (!value.IsEmpty())
            read(View(value));
    };

    // These three are replaced even when the attribute is missing, so a copy that is read with
    // `append` does not keep the id of its original.
    m_own.id = attribute(u"id");
    m_own.title = attribute(u"title");
    m_own.description = attribute(u"desc");
    // A class goes before the id: an element with both is looked up by its class alone. With
    // neither, a copy keeps the selector that it was given.
    if (const CString name = attribute(u"class"); !name.IsEmpty())
        m_own.selector = u"." + name;
    else if (!m_own.id.IsEmpty())
        m_own.selector = u"#" + m_own.id;
    // Only rules that the root knows by now are found. The mark keeps ApplyStyleSheet from
    // applying rules a second time, over the attributes that are read below.
    const CZynSVGStyle* rule = m_own.selector.IsEmpty() ? nullptr : GetRoot()->FindStyle(m_own.selector);
    if (rule) {
        ApplyStyle(*rule);
        m_own.isStyled = TRUE;
    }

    parse(u"stroke", [&](Text text) { m_own.stroke.Parse(text); });
    parse(u"fill", [&](Text text) { m_own.fill.Parse(text); });
    parse(u"color", [&](Text text) { m_own.color.Parse(text); });
    parse(u"fill-rule", [&](Text text) { m_own.fillRule = text == u"inherit" ? CString() : CString(text); });
    // Here the earlier one wins: a marker from a rule, or from the original of a copy, is not
    // replaced by the attribute. The "style" attribute further down can still replace it.
    if (m_own.markerStart.IsEmpty())
        parse(u"marker-start", [&](Text text) { m_own.markerStart = svg::ExtractUrlId(text); });
    if (m_own.markerEnd.IsEmpty())
        parse(u"marker-end", [&](Text text) { m_own.markerEnd = svg::ExtractUrlId(text); });
    parse(u"stroke-width", [&](Text text) { m_own.strokeWidth = svg::ParseLength(text); });
    parse(u"opacity", [&](Text text) { SetOpacity(m_own.opacity, text); });
    parse(u"fill-opacity", [&](Text text) { SetOpacity(m_own.fillOpacity, text); });
    parse(u"stroke-opacity", [&](Text text) { SetOpacity(m_own.strokeOpacity, text); });
    // The attributes can only hide. An element that a rule has hidden is not shown again by them,
    // though the "style" attribute below can do so.
    if (attribute(u"visibility") == u"hidden" || attribute(u"display") == u"none")
        m_own.isVisible = FALSE;

    ApplyStyleText(View(attribute(u"style")));

    ReadTransform(element, u"transform", append);
    ReadStrokeAttributes(element);
    parse(u"clip-path", [&](Text text) { SetReference(m_own.clipPath, text); });
    parse(u"mask", [&](Text text) { SetReference(m_own.mask, text); });
    parse(u"filter", [&](Text text) { SetReference(m_own.filter, text); });
    ReadFontAttributes(element);
    parse(u"paint-order", [&](Text text) { SetPaintOrder(text); });
}

void CZynSVGBase::ReadStrokeAttributes(const CZynXmlElement& element)
{
    m_own.strokeStyle.ParseLineCap(View(element.GetAttribute(u"stroke-linecap")));
    m_own.strokeStyle.ParseLineJoin(View(element.GetAttribute(u"stroke-linejoin")));
    // There is no test for missing attributes here: they arrive as empty texts, for which this and
    // ParseDashOffset return without touching what is there.
    ParseDashArray(View(element.GetAttribute(u"stroke-dasharray")));
    ParseDashOffset(View(element.GetAttribute(u"stroke-dashoffset")));
    m_own.strokeStyle.ParseMiterLimit(View(element.GetAttribute(u"stroke-miterlimit")));
}

void CZynSVGBase::ReadFontAttributes(const CZynXmlElement& element)
{
    auto parse = [&](LPCTSTR name, void (CZynSVGBase::*set)(Text)) {
        const CString value = element.GetAttribute(name);
        if (!value.IsEmpty())
            (this->*set)(View(value));
    };
    if (const CString family = element.GetAttribute(u"font-family"); !family.IsEmpty())
        EnsureOwnTextFormat().SetFontFamily(ChooseFontFamily(View(family)));
    if (const CString size = element.GetAttribute(u"font-size"); !size.IsEmpty())
        SetFontSize(View(size), FALSE);
    parse(u"text-anchor", &CZynSVGBase::SetTextAnchor);
    parse(u"dominant-baseline", &CZynSVGBase::SetDominantBaseline);
    parse(u"font-weight", &CZynSVGBase::SetFontWeight);
    parse(u"font-style", &CZynSVGBase::SetFontStyle);
    parse(u"text-decoration", &CZynSVGBase::SetTextDecoration);
    // Has to follow the font size, as the shift is half of the size that holds at this moment.
    parse(u"baseline-shift", &CZynSVGBase::SetBaselineShift);
}

double CZynSVGBase::ReadLength(const CZynXmlElement& element, LPCTSTR name, Axis axis, BOOL isSize,
                               double defaultValue) const
{
    const CString text = element.GetAttribute(name);
    // The number is read first and then turned into user units if the text has a percent sign. The
    // default is used as it is, since the sign is looked for in the attribute's text and not in
    // the default.
    double value = svg::ParseLength(View(text), defaultValue);
    if (value != 0 && text.Find(u'%') >= 0)
        ResolvePercentage(value, axis, isSize);
    return value;
}

BOOL CZynSVGBase::ReadTransform(const CZynXmlElement& element, LPCTSTR name, BOOL append)
{
    // Without `append` the old transforms go even if the attribute is missing. With it, the new
    // ones are placed behind those of the original.
    if (!append)
        m_own.transforms.clear();
    const CString text = element.GetAttribute(name);
    if (text.IsEmpty())
        return FALSE;
    // Each round takes one function. In "translate(10,20) rotate(45)" the brackets are at 9 and
    // 15, so the name is "translate", the numbers come from "(10,20", and " rotate(45)" is left.
    // If a bracket is missing, its place is the end of the text, so the loop always comes to an
    // end.
    for (Text rest = View(text); !rest.empty();) {
        const size_t open = std::min(rest.find(u'('), rest.size());
        const size_t close = std::min(rest.find(u')', open), rest.size());
        Text function = svg::Trim(rest.substr(0, open));
        if (function.starts_with(u','))
            function = svg::Trim(function.substr(1));
        const svg::Words words = svg::SplitNumbers(rest.substr(open, close - open), u",(");
        rest.remove_prefix(std::min(close + 1, rest.size()));
        double values[6];
        int count = 0;
        // The count is tested before a number is read, so a seventh one never lands behind the
        // array. Numbers that are missing become 0 below, and a function without any is skipped.
        for (size_t i = 0; count < int(std::size(values)) && svg::ReadNextNumber(words, i, values[count]);)
            ++count;
        std::fill(values + count, std::end(values), 0);
        if (!count)
            continue;
        CZynMatrix matrix;
        if (function == u"translate")
            matrix.SetTranslate(values[0], values[1]);
        else if (function == u"scale")
            matrix.SetScale(values[0], values[1]);
        else if (function == u"rotate")
            matrix.SetRotate(values[0], values[1], values[2], count > 1);
        else if (function == u"skewX")
            matrix.SetSkewX(values[0]);
        else if (function == u"skewY")
            matrix.SetSkewY(values[0]);
        else if (function == u"matrix" && count == int(std::size(values)))
            matrix.Set(values[0], values[1], values[2], values[3], values[4], values[5]);
        else
            continue;
        // Reached only by functions that were understood: others, and a "matrix" without its six
        // numbers, are left out while the rest still counts. The order of the text is kept for
        // svg::Combine.
        m_own.transforms.push_back(matrix);
    }
    return TRUE;
}

// --- Style declarations

BOOL CZynSVGBase::ApplyStyleText(Text declarations)
{
    if (declarations.empty())
        return FALSE;
    ApplyStyle(CZynSVGStyle(declarations));
    return TRUE;
}

void CZynSVGBase::ApplyStyle(const CZynSVGStyle& style)
{
    using Style = CZynSVGStyle;
    auto parse = [&](Style::Property property, auto&& read) {
        // Properties that the style doesn't name are skipped, so several styles can be applied one
        // after another, each changing only what it says.
        if (const CString& value = style[property]; !value.IsEmpty())
            read(View(value));
    };

    parse(Style::Fill, [&](Text text) { m_own.fill.Parse(text); });
    parse(Style::Color, [&](Text text) { m_own.color.Parse(text); });
    parse(Style::FillRule, [&](Text text) { m_own.fillRule = CString(text); });
    parse(Style::Opacity, [&](Text text) {
        SetOpacity(m_own.opacity, text);
        // Never more than the ancestors have.
        for (const CZynSVGBase* element = this; element && element->m_own.opacity > 0; element = element->m_parent)
            m_own.opacity = std::min(m_own.opacity, element->m_own.opacity);
    });
    parse(Style::FillOpacity, [&](Text text) { SetOpacity(m_own.fillOpacity, text); });
    parse(Style::Stroke, [&](Text text) { m_own.stroke.Parse(text); });
    parse(Style::StrokeWidth, [&](Text text) { m_own.strokeWidth = svg::ParseLength(text); });
    parse(Style::StrokeDashArray, [&](Text text) { ParseDashArray(text); });
    parse(Style::StrokeDashOffset, [&](Text text) { ParseDashOffset(text); });
    parse(Style::StrokeOpacity, [&](Text text) { SetOpacity(m_own.strokeOpacity, text); });
    parse(Style::StrokeLineCap, [&](Text text) { m_own.strokeStyle.ParseLineCap(text); });
    parse(Style::StrokeLineJoin, [&](Text text) { m_own.strokeStyle.ParseLineJoin(text); });
    parse(Style::StrokeMiterLimit, [&](Text text) { m_own.strokeStyle.ParseMiterLimit(text); });
    parse(Style::ClipPath, [&](Text text) { SetReference(m_own.clipPath, text); });
    parse(Style::Mask, [&](Text text) { SetReference(m_own.mask, text); });
    parse(Style::FontFamily, [&](Text text) { EnsureOwnTextFormat().SetFontFamily(ChooseFontFamily(text)); });
    parse(Style::FontSize, [&](Text text) { SetFontSize(text, TRUE); });
    parse(Style::FontWeight, [&](Text text) { SetFontWeight(text); });
    parse(Style::FontStyle, [&](Text text) { SetFontStyle(text); });
    parse(Style::TextDecoration, [&](Text text) { SetTextDecoration(text); });
    parse(Style::TextAnchor, [&](Text text) { SetTextAnchor(text); });
    parse(Style::DominantBaseline, [&](Text text) { SetDominantBaseline(text); });
    parse(Style::BaselineShift, [&](Text text) { SetBaselineShift(text); });
    // Once the style names either of the two, both are decided anew from the style alone. One that
    // isn't named doesn't hide, so "visibility: visible" also takes back an earlier hiding.
    if (!style[Style::Visibility].IsEmpty() || !style[Style::Display].IsEmpty())
        m_own.isVisible = style[Style::Visibility] != u"hidden" && style[Style::Display] != u"none";
    parse(Style::MarkerStart, [&](Text text) { m_own.markerStart = svg::ExtractUrlId(text); });
    parse(Style::MarkerEnd, [&](Text text) { m_own.markerEnd = svg::ExtractUrlId(text); });
    parse(Style::BackgroundColor, [&](Text text) { SetExtraColor(svg::ParseColor(text)); });
    parse(Style::PaintOrder, [&](Text text) { SetPaintOrder(text); });
    parse(Style::Filter, [&](Text text) { SetReference(m_own.filter, text); });
}

void CZynSVGBase::ApplyStyleSheet()
{
    // Such an element got its rule while its attributes were read. Only those whose rule wasn't
    // known at that time go on.
    if (m_own.isStyled)
        return;
    const CZynSVGBase* root = GetRoot();
    bool isFound = false;
    auto apply = [&](const CString& selector) {
        const CZynSVGStyle* rule = root->FindStyle(selector);
        if (!rule)
            return;
        ApplyStyle(*rule);
        isFound = true;
    };
    // Of several classes the first has its full stop already.
    const svg::Words words = svg::SplitTokens(View(m_own.selector), {});
    // The selector ".a b" comes from two classes and is tried as ".a" and then ".b". Both rules
    // are applied if both exist, and where they disagree the later class wins.
    for (size_t i = 0; i < words.size(); ++i)
        apply(i ? u"." + CString(words[i]) : CString(words[i]));
    // A rule for the tag is the last resort: it is asked for only if no class or id had one.
    if (!isFound && !m_own.tagName.IsEmpty())
        apply(m_own.tagName);
}

// --- Single properties

void CZynSVGBase::ParseDashArray(Text text)
{
    text = svg::Trim(text);
    if (text.empty())
        return;
    const svg::Words words = svg::SplitNumbers(text);
    std::vector<float> dashes;
    double value;
    bool isPercent;
    // Percent signs belong to single numbers, so "5 10%" keeps the 5 and resolves only the second
    // value, as a size along the diagonal.
    for (size_t i = 0; svg::ReadNextNumber(words, i, value, &isPercent, true);) {
        if (isPercent)
            ResolvePercentage(value, Diagonal, TRUE);
        dashes.push_back(float(value));
    }
    m_own.strokeStyle.SetCustomDashes(dashes);
    // The mark is set even if no number was found: the element has then said something about its
    // dashes, namely that it has none.
    m_own.strokeStyle.m_specified |= CZynSVGStrokeStyle::Dashes;
}

void CZynSVGBase::ParseDashOffset(Text text)
{
    text = svg::Trim(text);
    // An empty text says nothing and leaves the offset alone. The test also has to come before the
    // look at the last character below.
    if (text.empty())
        return;
    double offset = svg::ParseLength(text);
    if (text.back() == u'%')
        ResolvePercentage(offset, Diagonal, TRUE);
    m_own.strokeStyle.SetDashOffset(float(offset));
    m_own.strokeStyle.m_specified |= CZynSVGStrokeStyle::DashOffset;
}

void CZynSVGBase::SetPaintOrder(Text text)
{
    constexpr Text Layers[] = {u"fill", u"stroke", u"markers"};
    // The first order stays, unlike most properties. One from a rule or from the "style" attribute
    // therefore holds against the "paint-order" attribute, which is read last.
    if (!m_own.paintOrder.IsEmpty())
        return;
    CString order;
    for (const Text word : svg::SplitTokens(text, {})) {
        for (const Text layer : Layers) {
            if (svg::EqualNoCase(word, layer) && order.Find(layer[0]) < 0)
                order += layer[0];
        }
    }
    if (order.IsEmpty())
        return;
    // Layers that weren't named follow in their usual order: "stroke" alone becomes "sfm",
    // "markers stroke" becomes "msf". A text without any known word has returned above and leaves
    // the order unset.
    for (const Text layer : Layers) {
        if (order.Find(layer[0]) < 0)
            order += layer[0];
    }
    m_own.paintOrder = order;
}

// The element's own format begins as what it inherits.
CZynTextFormat& CZynSVGBase::EnsureOwnTextFormat()
{
    // GetTextFormat begins at this element too, but finds nothing here yet and goes on to the
    // ancestors or the document's default. This happens at the first font property, and later ones
    // change the same format.
    if (!m_own.textFormat)
        m_own.textFormat = GetTextFormat();
    return *m_own.textFormat;
}

void CZynSVGBase::SetFontSize(Text text, BOOL resolvePercentage)
{
    const double size = svg::ParseLength(text);
    CZynTextFormat& format = EnsureOwnTextFormat();
    if (!resolvePercentage || svg::Trim(text).back() != u'%')
        format.SetFontSize(float(size));
    else if (m_parent)
        format.SetFontSize(float(m_parent->GetTextFormat().GetFontSize() * size / 100));
}

void CZynSVGBase::SetFontWeight(Text text)
{
    CZynTextFormat& format = EnsureOwnTextFormat();
    if (text == u"inherit")
        return;
    // Numbers are kept between 0 and 1000, so 1200 becomes 1000. A weight of 0 counts as none and
    // gives the normal one.
    const int weight = int(std::clamp(svg::ParseLength(text), 0.0, 1000.0));
    format.SetFontWeight(text == u"bold" ? FW_BOLD : weight ? weight : FW_NORMAL);
}

void CZynSVGBase::SetFontStyle(Text text)
{
    CZynTextFormat& format = EnsureOwnTextFormat();
    if (text != u"inherit")
        format.SetFontStyle(text == u"italic" ? ZynFontItalic : text == u"oblique" ? ZynFontOblique : ZynFontNormal);
}

void CZynSVGBase::SetTextDecoration(Text text)
{
    CZynTextFormat& format = EnsureOwnTextFormat();
    // Lines are only added here. Any other word, "none" included, keeps those that the format has
    // inherited.
    if (text == u"underline")
        format.SetUnderline(TRUE);
    else if (text == u"line-through")
        format.SetStrikethrough(TRUE);
}

void CZynSVGBase::SetTextAnchor(Text text)
{
    CZynTextFormat& format = EnsureOwnTextFormat();
    if (text == u"start")
        format.SetTextAlignment(ZynTextLeading);
    else if (text == u"end")
        format.SetTextAlignment(ZynTextTrailing);
    else if (text == u"middle")
        format.SetTextAlignment(ZynTextCenter);
}

void CZynSVGBase::SetDominantBaseline(Text text)
{
    CZynTextFormat& format = EnsureOwnTextFormat();
    // Set anew each time, so a later "middle" takes back an earlier "hanging". Words that are not
    // known here clear it too, but leave the alignment as it was.
    m_own.isHanging = text == u"hanging" || text == u"mathematical";
    if (text == u"alphabetic" || text == u"text-top")
        format.SetParagraphAlignment(ZynParagraphNear);
    else if (m_own.isHanging)
        format.SetParagraphAlignment(ZynParagraphFar);
    else if (text == u"middle" || text == u"central")
        format.SetParagraphAlignment(ZynParagraphCenter);
}

void CZynSVGBase::SetBaselineShift(Text text)
{
    EnsureOwnTextFormat();
    // With a font size of 16, "sub" gives 8 and "super" -8, since y grows downwards. Everything
    // else, lengths and percents too, gives 0.
    const double half = std::abs(GetTextFormat().GetFontSize()) / 2;
    m_own.baselineShift = text == u"sub" ? half : text == u"super" ? -half : 0;
}
