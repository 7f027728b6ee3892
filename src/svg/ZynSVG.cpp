/*
 * Implements the svg element, both as the root of a drawing and nested in another one. It holds
 * what applies to the whole drawing: default colours, the default text format, the area on the
 * device and a budget of effort. Draw sets the area and the budget at the root before its children
 * are drawn, and Spend then takes from that budget.
 */
#include "svg/ZynSVG.h"

#include "core/ZynSystemInfo.h"
#include "core/ZynXmlDocument.h"
#include "svg/ZynSVGText.h"

IMPLEMENT_DYNCREATE(CZynSVG, CZynSVGViewBox)

BOOL CZynSVG::m_bKeepSourceText = FALSE;

CZynSVG::CZynSVG()
{
    // A document made without an XML element has no tag to take its name from.
    m_own.tagName = u"svg";
}

CZynSVG::CZynSVG(CZynSVGBase* parent, const CZynXmlElement& element) : CZynSVGViewBox(parent, element) {}

void CZynSVG::CopyFrom(const CZynSVGBase& other)
{
    CZynSVGViewBox::CopyFrom(other);
    // The cast isn't checked, so the source must be a CZynSVG as well.
    const auto& document = static_cast<const CZynSVG&>(other);
    m_defaultFillColor = document.m_defaultFillColor;
    m_extraColor = document.m_extraColor;
}

const CZynTextFormat& CZynSVG::GetDefaultTextFormat()
{
    // Made at the first call and then kept. As long as the family is empty or the size is 0, each
    // call tries again.
    if (m_defaultTextFormat.GetFontFamily().IsEmpty() || m_defaultTextFormat.GetFontSize() == 0) {
        LOGFONT font{};
        if (SystemInfo().m_fontRegular.GetLogFont(&font))
            m_defaultTextFormat.CreateFromLogFont(font);
        m_defaultTextFormat.SetParagraphAlignment(ZynParagraphFar);
    }
    return m_defaultTextFormat;
}

const CZynSVGText* CZynSVG::GetGlyphIconText() const
{
    // Only a drawing that consists of a single text without runs, under the expected id, counts as
    // a glyph; otherwise the result is null.
    const auto* text = GetChildCount() == 1 ? dynamic_cast<const CZynSVGText*>(GetChild(0)) : nullptr;
    return text && text->GetId() == GlyphIconId && !text->HasRuns() ? text : nullptr;
}

void CZynSVG::Recolor(CZynSVGRecoloring& recoloring)
{
    CZynSVGViewBox::Recolor(recoloring);
    if (!IsRecolorTarget())
        return;
    for (CZynColor* color : {&m_defaultFillColor, &m_extraColor}) {
        // The recolouring works on brushes, so each colour is wrapped in one and read back after
        // the change.
        CZynBrush brush(*color);
        recoloring.change(brush);
        *color = brush.GetColor();
    }
}

BOOL CZynSVG::Draw(CZynGraphicsManager* manager)
{
    // A nested svg has a parent and sets up neither an area nor a budget.
    if (!GetParent()) {
        constexpr double ForElements = 300000;
        CZynSize size(GetWidth(), GetHeight());
        // Without a width and height of its own, the drawing is measured by its content.
        if (size.IsEmpty())
            size = GetBoundingRect().Size();
        m_canvas = ToDevice(*manager, {GetPosition(), {size.cx * GetScaleX(), size.cy * GetScaleY()}});
        // The budget grows with the area: 100 x 50 on the device gives 305000.
        m_effort = ForElements + m_canvas.Width() * m_canvas.Height();
    }
    return CZynSVGViewBox::Draw(manager);
}

BOOL CZynSVG::Spend(double effort)
{
    m_effort -= effort;
    // An effort that uses up the budget exactly already yields FALSE.
    return m_effort > 0;
}

BOOL svg::LoadDocument(CZynXmlDocument& document, const void* data, UINT size)
{
    document.Create();
    // Drawings often begin with a DOCTYPE, which the parser would refuse otherwise. The two
    // settings below keep it from validating against that DTD and from fetching external parts.
    // All of them must be set before loading, as they govern the parsing.
    document.SetProperty(u"ProhibitDTD", COleVariant(SHORT(FALSE), VT_BOOL));
    document.SetValidateOnParse(FALSE);
    document.SetResolveExternals(FALSE);
    return document.LoadFromBuffer(data, size);
}
