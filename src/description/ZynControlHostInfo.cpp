/*
 * Lists the fields of controls hosted in a visual container: a common part with name, text format
 * and colours, then what edit boxes and grids add. The colours go through a ColorSetFields method
 * that works on whichever set it is given. A grid has more to keep together, as its scroll bars
 * have colours in their own block, in the grid's colours and in each visual theme. The order of
 * the calls in its Fields and VisualThemeFields takes care of that.
 */
#include "description/ZynControlHostInfo.h"

void CZynWndHostVisualInfo::Fields(TagFields& fields)
{
    CZynVisualElementInfo::Fields(fields);
    fields.Text(u"RTC_CONTROL_NAME", m_strControlName);
    fields.TextFormat(u"TEXTFORMAT", m_textFormat);
    // This runs before the fields of derived classes, which call this method first.
    ColorsAndThemes(fields);
}

void CZynControlHostInfo::ColorSetFields(TagFields& fields, CZynControlHostColors& colors)
{
    fields.Color(u"BACKGROUND_COLOR", colors.background);
    fields.Color(u"TEXT_COLOR", colors.text);
    fields.Color(u"HIGHLIGHTED_COLOR", colors.highlighted);
    fields.Color(u"TEXTHIGHLIGHTED_COLOR", colors.textHighlighted);
    fields.Color(u"BORDER_COLOR", colors.border);
}

// --- Edit boxes

void CZynEditVisualInfo::Fields(TagFields& fields)
{
    CZynWndHostVisualInfo::Fields(fields);
    fields.Text(u"TEXT_VALUE", m_strText);
    fields.Text(u"TEXT_PROMPT", m_strPrompt);
}

void CZynEditVisualInfo::ColorSetFields(TagFields& fields, CZynEditColorTheme& colors)
{
    fields.Color(u"BACKGROUND_COLOR", colors.clrBackground);
    fields.Color(u"TEXT_COLOR", colors.clrText);
    fields.Color(u"PROMPT_COLOR", colors.clrPrompt);
    fields.Color(u"BORDER_COLOR", colors.clrBorder);
    fields.Color(u"BORDERFOCUSED_COLOR", colors.clrBorderFocused);
}

// --- Grids

void CZynScrollBarColorsInfo::Fields(TagFields& fields)
{
    fields.Int(u"STYLE", m_nStyle, 1, 0, 4);
    // The object is itself a set of scroll bar colours, so it can be passed on directly.
    // ColorFields takes the set as an argument because the grid's visual themes use it as well.
    fields.Block(u"COLORS", [this](TagFields& colors) { ColorFields(colors, *this); });
}

void CZynScrollBarColorsInfo::ColorFields(TagFields& fields, CZynScrollBarColors& colors)
{
    // The names differ from the members: FACE is the track, BUTTON is the thumb.
    fields.Color(u"FACE_COLOR", colors.clrTrack);
    fields.Color(u"FACE_PRESSED_COLOR", colors.clrTrackPressed);
    fields.Color(u"BORDER_COLOR", colors.clrTrackBorder);
    fields.Color(u"BUTTON_COLOR", colors.clrThumb);
    fields.Color(u"BUTTON_PRESSED_COLOR", colors.clrThumbPressed);
    fields.Color(u"BUTTON_BORDER_COLOR", colors.clrThumbBorder);
    fields.Color(u"BUTTON_BORDER_PRESSED_COLOR", colors.clrThumbPressedBorder);
    fields.Bool(u"HIGHLIGHT_EFFECT", colors.bAutoHotColors);
    fields.Bool(u"3D_EFFECT", colors.bGradient);
}

void CZynGridHeaderInfo::Fields(TagFields& fields)
{
    fields.Bool(u"ENABLE", m_bEnabled, TRUE);
    fields.Bool(u"SELECT_ALL_MARKER", m_bSelectAllMarker, TRUE);
    fields.Bool(u"DRAG_ITEMS", m_bDragItems, TRUE);
    // By default all bits are set.
    fields.UInt(u"FLAGS", m_dwFlags, UINT(-1));
}

void CZynGridVisualInfo::Fields(TagFields& fields)
{
    CZynWndHostVisualInfo::Fields(fields);
    fields.Block(u"SCROLLBARS", [this](TagFields& scrollBars) { m_scrollBars.Fields(scrollBars); });
    // The grid's colours hold a set for the scroll bars, too, and it has to follow what was just
    // read. Writing needs no copy, as the block is written from m_scrollBars.
    if (fields.IsReading())
        m_colors.m_ScrollBarColors = m_scrollBars;
    fields.Block(u"HEADER", [this](TagFields& header) { m_header.Fields(header); });
}

void CZynGridVisualInfo::ColorSetFields(TagFields& fields, CZynGridColors& colors)
{
    fields.Color(u"BACKGROUND_COLOR", colors.m_clrBackground);
    fields.Color(u"TEXT_COLOR", colors.m_clrText);
    fields.Color(u"HEADER_COLOR", colors.m_clrHeader);
    fields.Color(u"HORZLINE_COLOR", colors.m_clrHorzLine);
    fields.Color(u"VERTLINE_COLOR", colors.m_clrVertLine);
    fields.Color(u"TEXTPREVIEW_COLOR", colors.m_clrPreviewText);
    fields.Color(u"BORDER_COLOR", colors.m_clrBorder);
    // Ten sets with the same five fields each. The pointers lead into the given colours, so the
    // loop works directly on them, and a further set needs just one more line here.
    const std::pair<LPCWSTR, CZynGridColorData*> sets[] = {
        {u"COLORS_EVEN", &colors.m_EvenColors},
        {u"COLORS_ODD", &colors.m_OddColors},
        {u"COLORS_GROUP", &colors.m_GroupColors},
        {u"COLORS_GROUP_SEL", &colors.m_GroupSelColors},
        {u"COLORS_GROUP_SEL_INACTIVE", &colors.m_InactiveGroupSelColors},
        {u"COLORS_SEL", &colors.m_SelColors},
        {u"COLORS_SEL_INACTIVE", &colors.m_InactiveSelColors},
        {u"COLORS_HEADER", &colors.m_HeaderColors},
        {u"COLORS_HEADER_SEL", &colors.m_HeaderSelColors},
        {u"COLORS_LEFTOFFSET", &colors.m_OffsetColors},
    };
    for (const auto& [name, set] : sets) {
        fields.Block(name, [set = set](TagFields& setFields) {
            setFields.Color(u"BACKGROUND_COLOR", set->m_clrBack);
            setFields.Color(u"TEXT_COLOR", set->m_clrText);
            setFields.Color(u"GRADIENT_COLOR", set->m_clrGradient);
            // A missing angle means 90, for each of the sets.
            setFields.Int(u"GRADIENT_ANGLE", set->m_nGradientAngle, 90);
            setFields.Color(u"BORDER_COLOR", set->m_clrBorder);
        });
    }
}

void CZynGridVisualInfo::VisualThemeFields(TagFields& fields, int index)
{
    // Has to come first: when reading, the theme in hand is taken from the end of the looks, so it
    // must have been added by then.
    CZynColoredInfo::VisualThemeFields(fields, index);
    std::vector<CZynGridColors>& looks = m_colorStates.looks;
    // The index counts only for writing. Calling back() needs at least one look in the list.
    CZynGridColors& theme = fields.IsReading() ? looks.back() : looks[index];
    // The same fields as in the grid's own SCROLLBARS block, but under another name and without
    // the style.
    fields.Block(
        u"SCROLLBAR_COLORS",
        [&](TagFields& colors) { CZynScrollBarColorsInfo::ColorFields(colors, theme.m_ScrollBarColors); }, TRUE);
}
