/*
 * Reads and writes the fields of galleries and of colour buttons, which are galleries with a few
 * fields more. Each Fields method calls that of its base class first and then handles its own
 * values, in the same order for both directions. Lists of texts share one field with TABs between
 * them, while groups and the two extra buttons of a colour button have nested blocks.
 */
#include "ribbon/description/ZynRibbonPaletteButtonInfo.h"

#include "core/ZynTagParser.h"

namespace
{

// Texts with a TAB between them, in one value. Empty ones keep their place.
void TabbedTexts(TagFields& fields, LPCWSTR tag, CStringArray& values)
{
    // The present values are joined first, which is what gets written: "Cut", "" and "Paste"
    // become "Cut", two TABs and "Paste".
    CString text;
    for (INT_PTR i = 0; i < values.GetSize(); i++)
        text += (i > 0 ? u"\t" : u"") + values[i];
    fields.Text(tag, text);
    // Split only if the field is there; without it the array isn't touched.
    if (fields.IsReading() && fields.Has(tag))
        CZynTagParser::ParseStringArray(text, u"\t", values, FALSE, TRUE);
}

}

void CZynRibbonPaletteButtonInfo::Fields(TagFields& fields)
{
    CZynRibbonButtonInfo::Fields(fields);
    fields.Bool(u"BUTTON_MODE", m_bButtonMode, TRUE);
    fields.Bool(u"MENU_RESIZE", m_bMenuResize);
    fields.Bool(u"MENU_RESIZE_VERTICAL", m_bMenuResizeVertical);
    fields.Bool(u"DRAW_DISABLED_ITEMS", m_bDrawDisabledItems);
    fields.Int(u"INITIAL_COLUMNS", m_nInitialColumns, 0, -SHRT_MAX, SHRT_MAX);
    fields.Int(u"ICONS_IN_ROW", m_nIconsInRow, -1, -1, SHRT_MAX);
    fields.Int(u"SCROLL_BUTTONS", m_nScrollButtons, 2, 0, 2);
    fields.Int(u"SELBAR_IN_DROPDOWN", m_nSelectionBar, 0, 0, 2);
    fields.Bool(u"AUTO_SYNC_SELECTION", m_bSyncSelection, TRUE);
    fields.Bool(u"CALC_ICON_POSITIONS", m_bCalcIconPositions);
    // A text that has SIZE_BOX gives the size of the icons with it, and SIZE_ICON is then not
    // looked at.
    fields.Size(fields.Has(u"SIZE_BOX") ? u"SIZE_BOX" : u"SIZE_ICON", m_sizeIcon);
    fields.Bool(u"ENABLE_CHECKBOXES", m_bCheckBoxes);
    fields.Int(u"CHECKBOX_LOCATION", m_nCheckBoxLocation, 3, 0, 3);
    fields.Bool(u"CHECKBOX_OVERLAPS", m_bCheckBoxOverlaps, TRUE);
    fields.Bool(u"ENABLE_LABELS", m_bLabels);
    fields.Int(u"LABEL_LOCATION", m_nLabelLocation, 2, 0, 2);
    fields.Color(u"LABEL_COLOR", m_clrLabel, NoColor);
    TabbedTexts(fields, u"TOOLTIPS", m_toolTips);
    TabbedTexts(fields, u"ICONKEYS", m_iconKeys);
    // The inner fields are those of a single group and hide the outer ones, so NAME and ITEMS are
    // looked up within its GROUP.
    fields.Items(u"GROUPS", u"GROUP", m_groups, [](TagFields& fields, CZynRibbonPaletteGroupInfo& group) {
        fields.Text(u"NAME", group.m_strName);
        fields.Int(u"ITEMS", group.m_nItems);
    });
    ImageField(fields, u"IMAGE", m_image);
    // (0, 0) means that the gallery names no size. The strip must know its size before the loader
    // fills it, so this is done while reading.
    if (fields.IsReading() && m_sizeIcon != CSize(0, 0))
        m_image.m_images.m_sizeImage = m_sizeIcon;
}

void CZynRibbonColorButtonInfo::Fields(TagFields& fields)
{
    CZynRibbonPaletteButtonInfo::Fields(fields);
    fields.Color(u"COLOR", m_color, 0);
    fields.Bool(u"SIMPLE_LOOK", m_bSimpleLook);
    // The block keeps these tags apart from others of the same name: COLOR in here is the
    // automatic colour, COLOR outside is the chosen one.
    fields.Block(u"AUTOMATIC_BTN", [this](TagFields& button) {
        button.Text(u"LABEL", m_strAutomatic);
        button.Text(u"TOOLTIP", m_strAutomaticToolTip);
        button.Color(u"COLOR", m_clrAutomatic, 0);
        button.Bool(u"PALETTE_TOP", m_bAutomaticOnTop, TRUE);
        button.Bool(u"BORDER", m_bAutomaticBorder);
    });
    fields.Block(u"OTHER_BTN", [this](TagFields& button) {
        button.Text(u"LABEL", m_strOther);
        button.Text(u"TOOLTIP", m_strOtherToolTip);
    });
}
