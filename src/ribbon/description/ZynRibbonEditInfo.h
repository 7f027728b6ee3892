/*
 * Holds the settings of ribbon edits and combo boxes in a chain of classes, from the plain edit to
 * the combo boxes for fonts, font sizes and colours. The constructors pass an element name up to
 * the base; it is written as ELEMENT_NAME and selects the class again when a text is read. A value
 * whose field is missing stays as the constructor left it, so the initial values here are also the
 * defaults of reading.
 */
#pragma once
// Descriptions of edits and combo boxes.

#include "drawing/NoColor.h"
#include "ribbon/description/ZynRibbonButtonInfo.h"

class CZynRibbonEditInfo : public CZynRibbonButtonInfo
{
public:
    // INT_MAX marks a bound that isn't set, which leaves 0 and negative numbers free to be real
    // bounds.
    enum : int { NoLimit = INT_MAX };

    explicit CZynRibbonEditInfo(LPCTSTR elementName = u"Edit") : CZynRibbonButtonInfo(elementName) {}
    void Fields(TagFields& fields) override;

    int m_nWidth = 0;
    int m_nFloatyWidth = 0;
    int m_nTextAlign = 0;
    BOOL m_bSpinButtons = FALSE;
    int m_nMin = NoLimit;
    int m_nMax = NoLimit;
    CString m_strValue;
    BOOL m_bSearchMode = FALSE;
    CString m_strSearchPrompt;
    BOOL m_bSuggestions = FALSE; // of the frame, in a list
    COLORREF m_clrSuggestionFill = NoColor;
    COLORREF m_clrSuggestionText = NoColor;
};

class CZynRibbonComboBoxInfo : public CZynRibbonEditInfo
{
public:
    explicit CZynRibbonComboBoxInfo(LPCTSTR elementName = u"ComboBox") : CZynRibbonEditInfo(elementName)
    {
        // Assigned in the body because the member belongs to the base class, which has already set
        // it to 0.
        m_nWidth = 108;
    }
    void Fields(TagFields& fields) override;

    BOOL m_bEditBox = FALSE;
    BOOL m_bDropDownList = TRUE;
    BOOL m_bResizableList = TRUE;
    CStringArray m_items;
    BOOL m_bCalculator = FALSE;
    std::vector<UINT> m_calculatorCommands;
    BOOL m_bAutoComplete = FALSE; // from its items
    int m_nSortOrder = 0;
    int m_nDropDownHeight = 150;
    BOOL m_bDuplicates = FALSE;
    int m_nSelectionBar = 2;

private:
    void DescribeCalculator(TagFields& fields);
};

class CZynRibbonFontComboBoxInfo : public CZynRibbonComboBoxInfo
{
public:
    CZynRibbonFontComboBoxInfo() : CZynRibbonComboBoxInfo(u"ComboBox_Font")
    {
        m_bEditBox = TRUE;
        m_nDropDownHeight = 400;
    }
    void Fields(TagFields& fields) override;

    int m_nFontTypes = 7;
    BYTE m_nCharSet = DEFAULT_CHARSET;
    BYTE m_nPitchAndFamily = 0;
};

class CZynRibbonFontSizeComboBoxInfo : public CZynRibbonComboBoxInfo
{
public:
    // Adds no fields of its own: it differs from a plain combo box by its element name and by
    // starting with an edit box.
    CZynRibbonFontSizeComboBoxInfo() : CZynRibbonComboBoxInfo(u"ComboBox_FontSize") { m_bEditBox = TRUE; }
};

class CZynRibbonColorComboBoxInfo : public CZynRibbonComboBoxInfo
{
public:
    // Counted from -1, so ThemeColors is 0, NamedColors 1 and SystemColors 2. m_nColors holds
    // these as a plain int.
    enum Colors { NoColors = -1, ThemeColors, NamedColors, SystemColors };

    CZynRibbonColorComboBoxInfo() : CZynRibbonComboBoxInfo(u"ComboBox_Color") { m_nSelectionBar = 0; }
    void Fields(TagFields& fields) override;

    int m_nColors = NoColors;
    COLORREF m_clrAutomatic = UnsetColor; // of the colours of the theme
    BOOL m_bNoneItem = FALSE;
    CString m_strNoneItem;
};
