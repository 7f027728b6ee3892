/*
 * Turns descriptions of elements into tagged text and back, and creates the right info object from
 * a name. One Fields method serves both directions: FromTag and ToTag hand it a TagFields that
 * reads or writes, and it asks IsReading where the two must differ. Nested parts such as effects
 * and colours go through Block with a callback. The CreateByName functions look names up in
 * constant tables that pair each name with a factory, and give null for an unknown name.
 */
#include "description/ZynVisualElementInfo.h"

#include "description/ZynChartVisualInfo.h"
#include "description/ZynCircularGaugeInfo.h"
#include "description/ZynControlHostInfo.h"
#include "description/ZynDiagramInfo.h"
#include "description/ZynLinearGaugeInfo.h"
#include "description/ZynNumericIndicatorInfo.h"
#include "description/ZynStaticGaugeInfo.h"
#include "description/ZynTagCloudInfo.h"
#include "description/ZynTreeMapInfo.h"
#include "description/ZynWinUITilesInfo.h"

namespace
{

// Shared by the blocks for element IDs and picture resources, so both use the same NAME and VALUE
// tags.
void NameValueFields(TagFields& fields, CZynXmlNameValue& value)
{
    fields.Text(u"NAME", value.m_strName);
    fields.UInt(u"VALUE", value.m_nValue);
}

template <class Base>
struct Kind {
    LPCWSTR name;
    // A plain function pointer, which lets the tables be constexpr.
    std::unique_ptr<Base> (*create)();
};

// Every instance has the same signature whatever Info is, so factories for different kinds fit
// into one table.
template <class Base, class Info>
std::unique_ptr<Base> Make()
{
    return std::make_unique<Info>();
}

// Searches from the top and returns the first exact match, or null. Count is deduced from the
// array, so a table can grow without a change here.
template <class Base, size_t Count>
std::unique_ptr<Base> Create(const Kind<Base> (&kinds)[Count], const CString& name)
{
    for (const Kind<Base>& kind : kinds) {
        if (name == kind.name)
            return kind.create();
    }
    return nullptr;
}

using Element = CZynVisualElementInfo;
// Short names for the table entries: each is the address of a Make instance and creates nothing by
// itself.
template <class Info>
constexpr auto NewElement = Make<Element, Info>;
template <class Info>
constexpr auto NewData = Make<CZynVisualDataInfo, Info>;

}

// --- Effects

void CZynVisualEffectInfo::Fields(TagFields& fields)
{
    // The types run from 0 to 3. With m_bAlwaysWriteType the default passed is -1, which no valid
    // type equals, so that even type 0 differs from it and gets written.
    fields.Int(u"TYPE_EFFECT", m_nType, m_bAlwaysWriteType ? -1 : 0, 0, 3);
    // Reading asks for every field, while writing leaves out the details of an effect that is off.
    if (fields.IsReading() || IsOn()) {
        fields.Color(u"COLOR_EFFECT", m_color);
        fields.Double(u"DEVIATION_EFFECT", m_dblSize, 0, 0, 10);
        fields.Bool(u"SHAPE_EFFECT", m_bVertical);
        // On writing, the offset goes out for shadows alone.
        if (fields.IsReading() || m_nType == Shadow)
            fields.Point(u"OFFSET_EFFECT", m_ptOffset);
    }
    // Themes are written just for an effect that has a type and at least one look; reading always
    // tries them.
    if (fields.IsReading() || (m_nType != None && !m_states.looks.empty())) {
        fields.Items(u"VISUAL_THEMES", u"VISUAL_THEME", m_states.looks,
                     [](TagFields& themeFields, CZynVisualEffectState& state) {
                         themeFields.Color(u"COLOR_EFFECT", state.color);
                         themeFields.Double(u"DEVIATION_EFFECT", state.size);
                     });
    }
}

// --- Pictures

void CZynImageInfo::Fields(TagFields& fields)
{
    fields.Block(u"RESOURCE_ID", [this](TagFields& idFields) { NameValueFields(idFields, m_resource); });
    fields.Text(u"RESOURCE_TYPE", m_strResourceType);
    fields.Text(u"PATH", m_strPath);
    fields.Size(u"ICON_SIZE", m_szIcon);
    fields.Bool(u"ALPHA_ICON", m_bAlphaIcon);
    fields.Bool(u"IGNORE_ALPHA_BITMAP", m_bIgnoreAlpha);
    fields.Bool(u"MAPTO3D", m_bMapTo3D);
    // The default here is 1, not 0 as one might expect for a number.
    fields.Double(u"LIGHT_RATIO", m_dblLightRatio, 1);
    fields.Color(u"COLOR_THEME", m_colorTheme);
    fields.Size(u"SIZE_DEST", m_szDestination);
}

// --- Values

void CZynVisualDataInfo::Fields(TagFields& fields)
{
    // Works on a copy, so a name found while reading is dropped and m_strDataName stays as it is.
    CString name = m_strDataName;
    fields.Text(u"DATA_NAME", name);
    fields.Double(u"DATA_VALUE", m_dblValue);
}

// Handles the names of pointers and diagram texts: "PointerKnob" gives a CZynKnobPointerInfo. The
// caller has to check for null.
std::unique_ptr<CZynVisualDataInfo> CZynVisualDataInfo::CreateByName(const CString& name)
{
    static constexpr Kind<CZynVisualDataInfo> Kinds[] = {
        {u"PointerCircular", NewData<CZynCircularGaugePointerInfo>},
        {u"PointerKnob", NewData<CZynKnobPointerInfo>},
        {u"PointerLinear", NewData<CZynLinearGaugePointerInfo>},
        {u"DataDiagramText", NewData<CZynDiagramTextDataInfo>},
    };
    return Create(Kinds, name);
}

// --- Elements

BOOL CZynVisualElementInfo::FromTag(const CString& text)
{
    // Reading and writing run the same Fields, so a new field is added there once and both
    // directions stay in step.
    TagFields::Read(text, [this](TagFields& fields) { Fields(fields); });
    return TRUE;
}

void CZynVisualElementInfo::ToTag(CString& text)
{
    TagFields::Write(text, [this](TagFields& fields) { Fields(fields); });
}

void CZynVisualElementInfo::Fields(TagFields& fields)
{
    // When reading, the object exists already and its kind is settled, so m_strElementName keeps
    // its own value. An element read as "Shape" is thus not renamed by its tag.
    if (!fields.IsReading()) // the name may be another one for the same kind
        fields.Text(u"ELEMENT_NAME", m_strElementName);
    fields.Text(u"ACCTESTING_NAME", m_strAccName);
    // The last argument is the default, TRUE for this flag and for the three further down.
    fields.Bool(u"TRANSLATION_ALLOWED", m_bTranslationAllowed, TRUE);
    fields.Block(u"ID", [this](TagFields& idFields) { NameValueFields(idFields, m_id); });
    fields.Rect(u"RECT", m_rect);
    fields.Bool(u"VISIBLE", m_bVisible, TRUE);
    fields.Bool(u"ENABLED", m_bEnabled, TRUE);
    fields.Bool(u"AUTO_DESTROY", m_bAutoDestroy, TRUE);
    EffectFields(fields);
}

// Kept apart from Fields, which calls it last.
void CZynVisualElementInfo::EffectFields(TagFields& fields)
{
    fields.Block(u"EFFECT", [this](TagFields& effectFields) { m_effect.Fields(effectFields); });
}

// A helper for kinds that have colours; Fields doesn't call it, so such a kind has to do so
// itself.
void CZynVisualElementInfo::ColorsAndThemes(TagFields& fields)
{
    fields.Block(u"COLORS", [this](TagFields& colorFields) { ColorFields(colorFields); });
    const auto themes = [this](TagFields& themesFields) {
        if (themesFields.IsReading()) {
            // The index -1 tells VisualThemeFields that the theme comes from the text and has no
            // place among the existing ones.
            themesFields.ForEach(u"VISUAL_THEME", [this](TagFields& theme) { VisualThemeFields(theme, -1); });
            return;
        }
        // On writing, the index picks an existing theme: with a count of 2 the calls get 0 and 1,
        // each in a VISUAL_THEME block of its own.
        for (int i = 0; i < GetVisualThemeCount(); ++i)
            themesFields.Block(
                u"VISUAL_THEME", [&](TagFields& theme) { VisualThemeFields(theme, i); }, TRUE);
    };
    fields.Block(u"VISUAL_THEMES", themes);
}

// The entry point for any element name. Names outside the four groups tried below give null.
std::unique_ptr<CZynVisualElementInfo> CZynVisualElementInfo::CreateByName(const CString& name)
{
    static constexpr Kind<Element> Kinds[] = {
        {u"TagCloud", NewElement<CZynTagCloudInfo>},
        {u"TreeMap", NewElement<CZynTreeMapInfo>},
        {u"WinUITiles", NewElement<CZynWinUITilesInfo>},
        {u"Chart", NewElement<CZynChartVisualInfo>},
    };
    // The unary plus turns the lambda into a function pointer, so that all four items of the list
    // have one type. That works as it captures nothing; Kinds is static and needs no capture. The
    // groups are tried in this order, and the first one that knows the name wins.
    for (auto create : {+[](const CString& name) { return Create(Kinds, name); }, CreateGaugeByName,
                        CreateDiagramItemByName, CreateControlByName}) {
        if (std::unique_ptr<CZynVisualElementInfo> info = create(name))
            return info;
    }
    return nullptr;
}

// A new gauge kind needs an entry here to be read back, besides its test in CreateInfo, which
// serves collecting.
std::unique_ptr<CZynVisualElementInfo> CZynVisualElementInfo::CreateGaugeByName(const CString& name)
{
    static constexpr Kind<Element> Kinds[] = {
        {u"CircularGauge", NewElement<CZynCircularGaugeInfo>},
        {u"Knob", NewElement<CZynKnobInfo>},
        {u"AnalogClock", NewElement<CZynAnalogClockInfo>},
        {u"CircularProgressIndicator", NewElement<CZynCircularProgressIndicatorInfo>},
        {u"LinearGauge", NewElement<CZynLinearGaugeInfo>},
        {u"NumericIndicator", NewElement<CZynNumericIndicatorInfo>},
        {u"NumericDateTimeIndicator", NewElement<CZynNumericDateTimeIndicatorInfo>},
        {u"ColorIndicator", NewElement<CZynColorIndicatorInfo>},
        {u"TextIndicator", NewElement<CZynTextGaugeInfo>},
        {u"PushButton", NewElement<CZynPushButtonGaugeInfo>},
        {u"Image", NewElement<CZynImageGaugeInfo>},
        {u"Switch", NewElement<CZynSwitchInfo>},
        {u"Frame", NewElement<CZynStaticFrameInfo>},
        {u"DigitalClock", NewElement<CZynDigitalClockInfo>},
    };
    return Create(Kinds, name);
}

// Connector, shape and table each go by two names, with and without the prefix "Diagram", so the
// ten names lead to seven kinds. Both names must stay, or text that uses the dropped one gives
// null.
std::unique_ptr<CZynVisualElementInfo> CZynVisualElementInfo::CreateDiagramItemByName(const CString& name)
{
    static constexpr Kind<Element> Kinds[] = {
        {u"DiagramConnector", NewElement<CZynDiagramConnectorInfo>},
        {u"Connector", NewElement<CZynDiagramConnectorInfo>},
        {u"DiagramConnectorShelf", NewElement<CZynDiagramShelfConnectorInfo>},
        {u"DiagramConnectorElbow", NewElement<CZynDiagramElbowConnectorInfo>},
        {u"DiagramShape", NewElement<CZynDiagramShapeInfo>},
        {u"Shape", NewElement<CZynDiagramShapeInfo>},
        {u"DiagramTable", NewElement<CZynDiagramTableShapeInfo>},
        {u"Table", NewElement<CZynDiagramTableShapeInfo>},
        {u"DiagramImage", NewElement<CZynDiagramImageInfo>},
        {u"DiagramCustom", NewElement<CZynDiagramCustomShapeInfo>},
    };
    return Create(Kinds, name);
}

// The last group that CreateByName tries, so a null from here becomes its final answer.
std::unique_ptr<CZynVisualElementInfo> CZynVisualElementInfo::CreateControlByName(const CString& name)
{
    static constexpr Kind<Element> Kinds[] = {
        {u"ControlHost", NewElement<CZynControlHostInfo>},
        {u"ControlEdit", NewElement<CZynEditVisualInfo>},
        {u"ControlGrid", NewElement<CZynGridVisualInfo>},
    };
    return Create(Kinds, name);
}
