/*
 * Describes a chart as named fields, with the same calls for reading and writing. Fields passes on
 * the kind and the theme and then turns to the colours; ColorSetFields gets the colour set to work
 * on as an argument and arranges its brushes in nested blocks.
 */
#include "description/ZynChartVisualInfo.h"

namespace
{

// Pairs a field's name with the index of its brush in m_brushes.
struct BrushTag {
    LPCWSTR name;
    int brush;
};

void BrushFields(TagFields& fields, CZynChartColors& colors, std::initializer_list<BrushTag> tags)
{
    for (const BrushTag& tag : tags)
        fields.Brush(tag.name, colors.m_brushes[tag.brush], FALSE);
}

}

void CZynChartVisualInfo::Fields(TagFields& fields)
{
    CZynVisualElementInfo::Fields(fields);
    // The last argument equals the member's initial value in the class; the two should change
    // together.
    fields.Int(u"CATEGORY", m_nCategory, 1);
    fields.Int(u"TYPE", m_nType, 1);
    fields.Int(u"THEME", m_nTheme);
    fields.Bool(u"THEME_VM", m_bVisualManagerColors);
    ColorsAndThemes(fields);
}

void CZynChartVisualInfo::ColorSetFields(TagFields& fields, CZynChartColors& colors)
{
    // Opens a block in the given parent and lists brushes in it. The inner lambda holds references
    // to the arguments, so it must not be kept beyond the call.
    const auto group = [&](TagFields& parent, LPCWSTR name, std::initializer_list<BrushTag> tags) {
        parent.Block(name, [&](TagFields& groupFields) { BrushFields(groupFields, colors, tags); });
    };
    group(fields, u"COLORS_CHART", {{u"FILL_BRUSH", ZynBrushChartArea}, {u"FILL_OUTLINE", ZynBrushChartAreaLine}});
    group(fields, u"COLORS_PLOT", {{u"FILL_BRUSH", ZynBrushPlotArea}, {u"FILL_OUTLINE", ZynBrushPlotAreaLine}});
    group(fields, u"COLORS_TITLE",
          {{u"FILL_BRUSH", ZynBrushTitle}, {u"FILL_OUTLINE", ZynBrushTitleLine}, {u"TEXT_BRUSH", ZynBrushTitleText}});
    // Written out instead of using group, as the axis has both brushes of its own and blocks
    // within. The inner COLORS_TITLE is for the axis name; the one above is for the chart's title,
    // and only the nesting tells them apart.
    fields.Block(u"COLORS_AXIS", [&](TagFields& axis) {
        BrushFields(axis, colors,
                    {{u"LINE_BRUSH", ZynBrushAxisLine},
                     {u"LINE_MAJOR_BRUSH", ZynBrushMajorGrid},
                     {u"LINE_MINOR_BRUSH", ZynBrushMinorGrid},
                     {u"INTERLACE_BRUSH", ZynBrushBand}});
        group(axis, u"COLORS_LABEL",
              {{u"FILL_BRUSH", ZynBrushAxisLabel},
               {u"FILL_OUTLINE", ZynBrushAxisLabelLine},
               {u"TEXT_BRUSH", ZynBrushAxisLabelText}});
        group(axis, u"COLORS_TITLE",
              {{u"FILL_BRUSH", ZynBrushAxisName},
               {u"FILL_OUTLINE", ZynBrushAxisNameLine},
               {u"TEXT_BRUSH", ZynBrushAxisNameText}});
    });
    fields.Block(u"COLORS_LEGEND", [&](TagFields& legend) {
        BrushFields(legend, colors, {{u"FILL_BRUSH", ZynBrushLegend}, {u"FILL_OUTLINE", ZynBrushLegendLine}});
        legend.Block(u"COLORS_ENTRY", [&](TagFields& entry) {
            // These two brushes are members of their own, outside m_brushes, so BrushFields can't
            // reach them.
            entry.Brush(u"FILL_BRUSH", colors.m_brLegendEntry, FALSE);
            entry.Brush(u"FILL_OUTLINE", colors.m_brLegendEntryLine, FALSE);
            BrushFields(entry, colors, {{u"TEXT_BRUSH", ZynBrushLegendText}});
        });
    });
}
