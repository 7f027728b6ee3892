/*
 * Maps edits and combo boxes to tags, in both directions. Flags are handled before the tags that
 * depend on them, because in reading the flag just read decides which tags are looked at next. The
 * combo box adds to the edit, and the font and color boxes add to the combo box. Lists of
 * calculator commands are kept as numbers in memory but as names in the text.
 */
#include "ribbon/description/ZynRibbonEditInfo.h"

#include "controls/ZynCalculator.h"
#include "core/ZynTagParser.h"

// A search box has no spin buttons, and an edit with spin buttons no suggestions.
void CZynRibbonEditInfo::Fields(TagFields& fields)
{
    CZynRibbonButtonInfo::Fields(fields);
    fields.Length(u"WIDTH", m_nWidth);
    fields.Length(u"WIDTH_FLOATY", m_nFloatyWidth);
    fields.Int(u"TEXT_ALIGN", m_nTextAlign);
    fields.Text(u"SEARCH_PROMPT", m_strSearchPrompt);
    fields.Bool(u"SEARCH_MODE", m_bSearchMode);
    // Has to follow SEARCH_MODE, whose value it tests, and come before the choice between limits
    // and suggestions below.
    if (!m_bSearchMode)
        fields.Bool(u"SPIN_BUTTONS", m_bSpinButtons);
    if (m_bSpinButtons) {
        fields.Int(u"MIN", m_nMin, NoLimit);
        fields.Int(u"MAX", m_nMax, NoLimit);
    } else {
        fields.Bool(u"ENABLE_ACL", m_bSuggestions);
        fields.Color(u"ACL_HIGHLIGHTED_TEXT", m_clrSuggestionText, NoColor);
        fields.Color(u"ACL_HIGHLIGHTED_FILL", m_clrSuggestionFill, NoColor);
    }
    fields.Text(u"VALUE", m_strValue);
}

void CZynRibbonComboBoxInfo::Fields(TagFields& fields)
{
    CZynRibbonEditInfo::Fields(fields);
    fields.Bool(u"CALCULATOR_MODE", m_bCalculator);
    // A calculator has no list, so the list tags are neither read nor written. The return leaves
    // this method alone: a derived Fields still goes on to its own tags.
    if (m_bCalculator) {
        DescribeCalculator(fields);
        return;
    }
    fields.Bool(u"EDIT_BOX", m_bEditBox);
    fields.Bool(u"DROPDOWN_LIST", m_bDropDownList, TRUE);
    fields.Bool(u"DROPDOWN_LIST_RESIZE", m_bResizableList, TRUE);
    fields.Bool(u"AUTO_COMPLETE", m_bAutoComplete);
    fields.Int(u"SORT_ORDER", m_nSortOrder, 0, 0, 2);
    fields.Length(u"DROPDOWN_HEIGHT", m_nDropDownHeight, 150);
    fields.Bool(u"DUPLICATED_ITEMS", m_bDuplicates);
    fields.Int(u"SELBAR_IN_DROPDOWN", m_nSelectionBar, 2, 0, 2);
    fields.Block(u"ITEMS", [this](TagFields& items) { items.Texts(u"ITEM", m_items); });
}

void CZynRibbonComboBoxInfo::DescribeCalculator(TagFields& fields)
{
    // Joins the names with semicolons, in the order of the commands; when reading, the text is
    // then parsed again below.
    CString names;
    for (const UINT command : m_calculatorCommands)
        names += (names.IsEmpty() ? u"" : u";") + CZynCalculator::GetExtCommandName(command);
    fields.Text(u"CALCULATOR_CMD_EXT", names);
    if (!fields.IsReading())
        return;
    // Emptied first, so that a second reading does not double the commands. A name for which the
    // lookup gives 0 is dropped: of two names with one unknown, a single command remains.
    m_calculatorCommands.clear();
    CStringArray list;
    CZynTagParser::ParseStringArray(names, u";", list, TRUE, FALSE);
    for (const CString& name : list)
        if (const UINT command = CZynCalculator::GetExtCommandByName(name))
            m_calculatorCommands.push_back(command);
}

void CZynRibbonFontComboBoxInfo::Fields(TagFields& fields)
{
    CZynRibbonComboBoxInfo::Fields(fields);
    fields.Int(u"FONT_TYPE", m_nFontTypes, 7);
    ByteField(fields, u"CHAR_SET", m_nCharSet, DEFAULT_CHARSET);
    ByteField(fields, u"PITCH_AND_FAMILY", m_nPitchAndFamily, 0);
}

void CZynRibbonColorComboBoxInfo::Fields(TagFields& fields)
{
    CZynRibbonComboBoxInfo::Fields(fields);
    // NoColors and SystemColors are the ends of the range as well as modes, so a new mode has to
    // lie between them or move the upper end here.
    fields.Int(u"COLORSMODE", m_nColors, NoColors, NoColors, SystemColors);
    fields.Bool(u"COLOR_NONE", m_bNoneItem);
    fields.Text(u"COLOR_NONE_TEXT", m_strNoneItem);
    // The default is UnsetColor, unlike the suggestion colors of the edit, which use NoColor.
    fields.Color(u"COLOR_ACCENT_DEFAULT", m_clrAutomatic, UnsetColor);
}
