/*
 * Moves the descriptions of the ribbon bar and the status bar between their members and tagged
 * text. One Fields method serves both directions: the same calls read or write, depending on the
 * TagFields object, and IsReading is asked only where the two differ. The bar's method hands
 * nested blocks to the Fields methods of its parts, which do the same with their own elements. Tag
 * names and defaults are therefore stated once for both directions.
 */
#include "ribbon/description/ZynRibbonBarInfo.h"

#include <algorithm>

namespace
{

// A description that is made once its tag stands there.
template <class Info>
void Optional(TagFields& fields, LPCWSTR tag, std::unique_ptr<Info>& info)
{
    // The object has to exist before its block is entered, as the block fills its members. A
    // description without the tag leaves the pointer null, and nothing is written for a null
    // pointer.
    if (fields.Has(tag))
        info = std::make_unique<Info>();
    if (info)
        fields.Block(tag, [&info](TagFields& block) { info->Fields(block); });
}

}

// --- The parts of the bar

void CZynRibbonQATItemInfo::Fields(TagFields& fields)
{
    ResourceField(fields, u"ID", m_ID);
    fields.Bool(u"VISIBLE", m_bVisible, TRUE);
}

// The commands stand in a block or, in older descriptions, beside the options.
void CZynRibbonQATInfo::Fields(TagFields& fields)
{
    CZynRibbonInfo::Fields(fields);
    fields.Bool(u"QAT_TOP", m_bOnTop, TRUE);
    fields.Bool(u"QAT_ALWAYS_CREATE", m_bAlwaysCreate);
    fields.Bool(u"QAT_VISIBLE", m_bVisible, TRUE);
    fields.Bool(u"QAT_LABELS", m_bLabels);
    fields.UInt(u"QAT_EDITFLAGS", m_nEditFlags, 4);
    const auto list = [](TagFields& fields, CZynRibbonQATItemInfo& item) { item.Fields(fields); };
    fields.Items(u"ITEMS", u"ITEM", m_items, list);
    // Loose items are only looked for when reading. When writing, the block above already holds
    // them all, and a second list would double them.
    if (fields.IsReading())
        fields.List(u"ITEM", m_items, list);
}

void CZynRibbonCaptionInfo::Fields(TagFields& fields)
{
    // A caption without elements whose two options both have their default of 2 adds nothing to a
    // written description. One element, or an option of 0 or 1, is enough to have everything
    // written.
    if (!fields.IsReading() && m_elements.empty() && m_nFrameIcon == 2 && m_nTextAlign == 2)
        return;
    CZynRibbonInfo::Fields(fields);
    fields.Int(u"SYSTEM_ICON", m_nFrameIcon, 2, 0, 2);
    fields.Int(u"TEXT_ALIGN", m_nTextAlign, 2, 0, 2);
    InfosField(fields, u"ELEMENTS", u"ELEMENT", m_elements);
}

void CZynRibbonBarInfo::CommandSearch::Fields(TagFields& fields)
{
    fields.Bool(u"ENABLE", m_bEnabled);
    fields.Length(u"WIDTH", m_nWidth, -1);
    fields.Text(u"TOOLTIP_PROMPT", m_strPrompt, TRUE);
    fields.Text(u"TOOLTIP", m_strToolTip);
    fields.Text(u"DESCRIPTION", m_strDescription);
    fields.Text(u"KEYS", m_strKeys);
    fields.Block(u"COMMAND_SEARCH_OPTIONS", [this](TagFields& options) {
        options.Bool(u"SUPPRESS_DISABLED", m_bSkipDisabled);
        // Unlike the two options with a range below, this one names only its default.
        options.Int(u"MAX_RESULTS", m_nMaxResults, 5);
        options.Bool(u"HIDDEN_CATEGORIES", m_bAllCategories, TRUE);
        options.Bool(u"ALWAYS_REBUILD", m_bAlwaysRebuild);
        options.Bool(u"DROPDOWN_FIXEDWIDTH", m_bFixedWidth);
        options.Int(u"LOCATION", m_nPlacement, 0, 0, 2);
        options.Int(u"ICON", m_nIconStyle, 0, 0, 2);
    });
}

// --- The ribbon bar

void CZynRibbonBarInfo::Fields(TagFields& fields)
{
    CZynRibbonInfo::Fields(fields);
    fields.Bool(u"ENABLE_TOOLTIPS", m_bToolTips, TRUE);
    fields.Bool(u"ENABLE_TOOLTIPS_DESCRIPTION", m_bToolTipDescriptions, TRUE);
    fields.Bool(u"ENABLE_KEYS", m_bKeyTips, TRUE);
    fields.Bool(u"ENABLE_PRINTPREVIEW", m_bPrintPreview, TRUE);
    fields.Bool(u"HIDE_SINGLETAB", m_bHideSingleTab);
    fields.Bool(u"ENABLE_DRAWUSINGFONT", m_bDrawUsingFont);
    fields.Bool(u"ENABLE_BACKSTAGEMODE", m_bBackstageMode);
    fields.Bool(u"ENABLE_BACKSTAGEPAGECAPTIONS", m_bBackstagePageCaptions);
    fields.Int(u"CONTEXT_CAPTION_VISIBLE", m_nContextCaptions, 2, 0, 2);
    fields.Bool(u"ENABLE_PALETTESCROLLBUTTONS", m_bPaletteScrollButtons, TRUE);
    fields.Size(u"SIZE_SPACING", m_sizeSpacing);
    fields.Block(u"DARK_THEME", [this](TagFields& theme) {
        theme.Double(u"IMAGES_LUMINOSITY", m_dImagesLuminosity, 1);
        // The values 0 and -1 pass unchanged; all others are forced into 1 to 5. So 0.5 becomes 1,
        // 7 becomes 5 and -3 becomes 1.
        if (m_dImagesLuminosity != 0 && m_dImagesLuminosity != -1)
            m_dImagesLuminosity = std::clamp(m_dImagesLuminosity, 1.0, 5.0);
        theme.Int(u"GALLERY_ICONS_LOOK", m_nGalleryIconsLook, 0, 0, 3);
    });
    ImageField(fields, u"IMAGE", m_images);
    ImageField(fields, u"IMAGE_MEDIUM", m_mediumImages);
    // These three parts may be missing altogether, and the builder makes a main button, main
    // category or backstage only for a pointer that is set.
    Optional(fields, u"BUTTON_MAIN", m_mainButton);
    Optional(fields, u"CATEGORY_MAIN", m_mainCategory);
    Optional(fields, u"CATEGORY_BACKSTAGE", m_backstageCategory);
    fields.Block(u"HELP_CONTEXT", [this](TagFields& help) {
        help.Bool(u"ENABLE", m_bHelpPrompt);
        help.Text(u"TOOLTIP_PROMPT", m_strHelpPrompt, TRUE);
    });
    fields.Block(u"COMMAND_SEARCH", [this](TagFields& search) { m_commandSearch.Fields(search); });
    fields.Block(u"QAT_ELEMENTS", [this](TagFields& toolbar) { m_quickAccess.Fields(toolbar); });
    fields.Block(u"CAPTION", [this](TagFields& caption) { m_caption.Fields(caption); });
    // Groups without elements are left out when writing, but their blocks are always looked for
    // when reading.
    if (fields.IsReading() || !m_tabElements.m_elements.empty())
        fields.Block(u"TAB_ELEMENTS", [this](TagFields& group) { m_tabElements.Fields(group); });
    if (fields.IsReading() || !m_leftTabElements.m_elements.empty())
        fields.Block(u"TAB_ELEMENTS_LEFT", [this](TagFields& group) { m_leftTabElements.Fields(group); });
    InfosField(fields, u"CATEGORIES", u"CATEGORY", m_categories);
    InfosField(fields, u"CONTEXTS", u"CONTEXT", m_contexts);
}

// --- The status bar

// Label and visibility stand among the tags of the element itself.
void CZynRibbonStatusBarElementsInfo::Item::Fields(TagFields& fields)
{
    m_element->Fields(fields);
    fields.Text(u"LABEL", m_strLabel);
    // Writing the tag here as well would put it into a separator's block twice. When reading, the
    // flag is taken from the block for separators, too.
    if (fields.IsReading() || !dynamic_cast<CZynRibbonSeparatorInfo*>(m_element.get())) // writes it itself
        fields.Bool(u"VISIBLE", m_bVisible, TRUE);
}

void CZynRibbonStatusBarElementsInfo::Fields(TagFields& fields)
{
    // When writing, each item gets a block of its own, in list order; the call below is for
    // reading and appends to the list.
    if (!fields.IsReading())
        for (Item& item : m_items)
            fields.Block(u"ELEMENT", [&item](TagFields& block) { item.Fields(block); });
    fields.ForEach(u"ELEMENT", [this](TagFields& block) {
        // The block itself tells which kind of element to create. A block that yields none is
        // passed over, so the list never gets an item without an element from here.
        if (auto element = CreateInfo<CZynRibbonBaseElementInfo>(block)) {
            // The element is stored before the item reads its fields, because Item::Fields goes
            // through m_element at once.
            m_items.push_back({std::move(element)});
            m_items.back().Fields(block);
        }
    });
}

void CZynRibbonStatusBarInfo::Fields(TagFields& fields)
{
    CZynRibbonInfo::Fields(fields);
    fields.Int(u"ICONS_STYLE", m_nIconsStyle, 1, 0, 2);
    ImageField(fields, u"IMAGE", m_images);
    fields.Block(u"ELEMENTS", [this](TagFields& list) { m_elements.Fields(list); });
    fields.Block(u"ELEMENTS_EXTENDED", [this](TagFields& list) { m_extendedElements.Fields(list); });
}
