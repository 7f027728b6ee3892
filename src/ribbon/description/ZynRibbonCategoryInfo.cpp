/*
 * Maps pages and their parts to nested tags, for reading and writing alike. The nesting follows
 * the data: a context lists categories, a category lists panels and loose elements, and a panel
 * lists elements and holds a launch button in a block. Most members go straight to a tag, but the
 * collapse order travels as a text and is converted on both sides of the call.
 */
#include "ribbon/description/ZynRibbonCategoryInfo.h"

#include "core/ZynTagParser.h"

void CZynRibbonPanelInfo::Fields(TagFields& fields)
{
    CZynRibbonInfo::Fields(fields);
    fields.Text(u"NAME", m_strName);
    fields.Text(u"KEYS", m_strKeys);
    fields.Int(u"INDEX", m_nImage, -1);
    fields.Bool(u"JUSTIFY_COLUMNS", m_bJustifyColumns);
    fields.Bool(u"CENTER_COLUMN_VERT", m_bCenterColumnVert);
    fields.Int(u"COLLAPSE_MODE", m_nCollapseMode, CollapsesWhenNarrow);
    // UINT(-1) has all bits set, 0xFFFFFFFF for a 32-bit UINT, and equals the initial value in the
    // header.
    fields.UInt(u"APPLICATION_MODES", m_nApplicationModes, UINT(-1));
    fields.Bool(u"ALWAYS_ALIGN_BY_COLUMN", m_bAlwaysAlignByColumn);
    fields.Bool(u"PRESERVE_ELEMENT_ORDER", m_bPreserveElementOrder);
    // The launch button's own Fields runs inside the block, so its tags do not mix with the
    // panel's tags of the same name, such as KEYS or INDEX-like ones. Without a command it writes
    // nothing there.
    fields.Block(u"BUTTON_LAUNCH", [this](TagFields& button) { m_launchButton.Fields(button); });
    InfosField(fields, u"ELEMENTS", u"ELEMENT", m_elements);
}

void CZynRibbonCategoryInfo::Fields(TagFields& fields)
{
    CZynRibbonInfo::Fields(fields);
    fields.Text(u"NAME", m_strName);
    fields.Text(u"KEYS", m_strKeys);
    fields.UInt(u"APPLICATION_MODES", m_nApplicationModes, UINT(-1));
    ImageField(fields, u"IMAGE_SMALL", m_smallImages);
    ImageField(fields, u"IMAGE_LARGE", m_largeImages);
    ImageField(fields, u"IMAGE_MEDIUM", m_mediumImages);
    InfosField(fields, u"PANELS", u"PANEL", m_panels);
    InfosField(fields, u"ELEMENTS", u"ELEMENT", m_elements);

    // The text is built before the call because RawText takes it from here when writing. The
    // separator is put before each number but the first: 2, 0, 1 becomes "2;0;1".
    CString order;
    for (const int panel : m_collapseOrder)
        order.AppendFormat(order.IsEmpty() ? u"%d" : u";%d", panel);
    fields.RawText(u"COLLAPSE_ORDER", order);
    // Writing ends here; what follows turns the text that was read back into numbers.
    if (!fields.IsReading())
        return;
    CStringArray numbers;
    CZynTagParser::ParseStringArray(order, u";", numbers, TRUE, FALSE);
    // Cleared first, so that reading into a used object replaces the old order instead of adding
    // to it. The numbers keep their sequence and repeats, and _wtol gives 0 for a part that does
    // not begin with a number.
    m_collapseOrder.clear();
    for (const CString& number : numbers)
        m_collapseOrder.push_back(int(_wtol(number)));
}

void CZynRibbonContextInfo::Fields(TagFields& fields)
{
    CZynRibbonInfo::Fields(fields);
    ResourceField(fields, u"ID", m_ID);
    fields.Text(u"TEXT", m_strText);
    fields.Int(u"COLOR", m_nColor);
    InfosField(fields, u"CATEGORIES", u"CATEGORY", m_categories);
}

void CZynRibbonMainCategoryInfo::Fields(TagFields& fields)
{
    CZynRibbonInfo::Fields(fields);
    fields.Text(u"NAME", m_strName);
    ImageField(fields, u"IMAGE_SMALL", m_smallImages);
    ImageField(fields, u"IMAGE_LARGE", m_largeImages);
    InfosField(fields, u"ELEMENTS", u"ELEMENT", m_elements);
    // ENABLE, LABEL and WIDTH occur in the search block as well; the enclosing block keeps the two
    // sets apart.
    fields.Block(u"RECENT_FILE_LIST", [this](TagFields& list) {
        list.Bool(u"ENABLE", m_bRecentFiles);
        list.Text(u"LABEL", m_strRecentFiles);
        list.Int(u"WIDTH", m_nRecentFilesWidth, 300);
        list.Bool(u"SHOW_PINS", m_bRecentFilePins);
    });
    fields.Block(u"SEARCH_COMMAND", [this](TagFields& box) {
        box.Bool(u"ENABLE", m_bSearch);
        box.Text(u"LABEL", m_strSearch);
        box.Text(u"KEYS", m_strSearchKeys);
        box.Int(u"WIDTH", m_nSearchWidth);
    });
}

void CZynRibbonBackstageCategoryInfo::Fields(TagFields& fields)
{
    CZynRibbonInfo::Fields(fields);
    fields.Text(u"NAME", m_strName);
    ImageField(fields, u"IMAGE_SMALL", m_smallImages);
    InfosField(fields, u"ELEMENTS", u"ELEMENT", m_elements);
    // Both lists name their items ELEMENT, so the outer tag alone tells the bottom ones from the
    // rest.
    InfosField(fields, u"ELEMENTS_BOTTOM", u"ELEMENT", m_bottomElements);
}
