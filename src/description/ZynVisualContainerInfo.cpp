#include "description/ZynVisualContainerInfo.h"

void CZynVisualContainerScrollBarsInfo::Fields(TagFields& fields)
{
    fields.Bool(u"ENABLE", m_bEnabled);
    fields.UInt(u"AUTO_HIDE", m_nAutoHide, LikeAllScrollBars);
    fields.Int(u"STYLE", m_nStyle, 0, 0, 4);
    fields.Block(u"COLORS", [this](TagFields& colors) { ColorFields(colors, m_colors); });
}

void CZynVisualContainerScrollBarsInfo::ColorFields(TagFields& fields, CZynVisualScrollBarColors& colors)
{
    using Colors = CZynVisualScrollBarColors;
    fields.Brush(u"FILL_BRUSH", colors.brushes[Colors::Track]);
    fields.Brush(u"FILL_OUTLINE", colors.brushes[Colors::Outline]);
    fields.Brush(u"NORMAL_BRUSH", colors.brushes[Colors::Face]);
    fields.Brush(u"PRESSED_BRUSH", colors.brushes[Colors::FacePressed]);
    fields.Block(u"COMPACT", [&](TagFields& compact) {
        compact.Brush(u"FILL_BRUSH", colors.brushes[Colors::CollapsedTrack]);
        compact.Brush(u"NORMAL_BRUSH", colors.brushes[Colors::CollapsedThumb]);
    });
}

void CZynVisualContainerInfo::Fields(TagFields& fields)
{
    if (!fields.IsReading())
        fields.Text(u"ELEMENT_NAME", m_strElementName);
    fields.Text(u"ACCTESTING_NAME", m_strAccName);
    fields.Bool(u"TRANSLATION_ALLOWED", m_bTranslationAllowed, TRUE);
    fields.UInt(u"DPI", m_nDpi, 96);
    if (fields.IsReading() && (m_nDpi < 24 || m_nDpi > 2400)) // no screen has it
        m_nDpi = 96;
    fields.Bool(u"DYNAMIC_OBJECTS_ON_TOP", m_bDynamicOnTop, TRUE);
    fields.Rect(u"RECT", m_rect);
    fields.Brush(u"FILL_BRUSH", m_brFill);
    fields.Brush(u"FILL_OUTLINE", m_brOutline);
    fields.Block(u"SCROLLBARS", [this](TagFields& scrollBars) { m_scrollBars.Fields(scrollBars); });
    fields.Objects(u"ELEMENTS", u"ELEMENT", m_elements,
                   CZynVisualElementInfo::CreateFromTag<CZynVisualElementInfo::CreateByName>, FALSE);

    const auto themeFields = [](TagFields& theme, CZynVisualContainerColorTheme& colors) {
        theme.Text(u"THEME_NAME", colors.name);
        theme.Brush(u"FILL_BRUSH", colors.fill);
        theme.Brush(u"FILL_OUTLINE", colors.outline);
        theme.Block(u"SCROLLBARS", [&](TagFields& scrollBars) {
            CZynVisualContainerScrollBarsInfo::ColorFields(scrollBars, colors.scrollBars);
        });
    };
    if (fields.IsReading() || !m_themes.empty()) {
        fields.Block(u"VISUAL_THEMES", [&](TagFields& themes) {
            themes.Int(u"SELECTED", m_nSelectedTheme, -1);
            themes.List(u"VISUAL_THEME", m_themes, themeFields);
        });
    }
}
