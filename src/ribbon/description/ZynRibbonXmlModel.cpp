/*
 * Maps a whole ribbon to text and back, creates descriptions by the name of their kind, and knows
 * where the images of a ribbon are. FromTag checks the root, runs Fields for the parts that the
 * flags select, and then gives the images their sizes. A walk over bars, categories, panels and
 * elements hands every image entry it meets, with its size, to a visitor. The same walk sets the
 * sizes and collects the entries for the loader, so an image left out of it gets neither.
 */
#include "ribbon/description/ZynRibbonXmlModel.h"

#include "core/ZynTagParser.h"
#include "ribbon/description/ZynRibbonEditInfo.h"
#include "ribbon/description/ZynRibbonPaletteButtonInfo.h"

namespace
{

// Both roots are accepted on reading, but only the first is written.
constexpr LPCWSTR Root = u"ZYN_RIBBON", OlderRoot = u"AFX_RIBBON";

// Gives each class a plain function of the same signature, so that the table below can hold them
// all.
template <class Info>
CZynRibbonInfo* New()
{
    return new Info;
}

// What a text can name as ELEMENT_NAME. Whole names are compared and none occurs twice, so the
// order doesn't matter. Button_LinkCtrl and Button_Gallery are second names of a class that has
// another. A new class needs a line here, or its elements can't be created from a text.
constexpr struct {
    LPCWSTR name;
    CZynRibbonInfo* (*create)();
} Kinds[] = {
    {u"Panel", New<CZynRibbonPanelInfo>},
    {u"Category_Main", New<CZynRibbonMainCategoryInfo>},
    {u"Category_Backstage", New<CZynRibbonBackstageCategoryInfo>},
    {u"Category", New<CZynRibbonCategoryInfo>},
    {u"RibbonBar", New<CZynRibbonBarInfo>},
    {u"StatusBar", New<CZynRibbonStatusBarInfo>},
    {u"QAT", New<CZynRibbonQATInfo>},
    {u"Caption", New<CZynRibbonCaptionInfo>},
    {u"Context", New<CZynRibbonContextInfo>},

    {u"Button", New<CZynRibbonButtonInfo>},
    {u"Button_Check", New<CZynRibbonCheckBoxInfo>},
    {u"Button_Radio", New<CZynRibbonRadioButtonInfo>},
    {u"Button_Hyperlink", New<CZynRibbonHyperlinkInfo>},
    {u"Button_LinkCtrl", New<CZynRibbonHyperlinkInfo>},
    {u"Button_UserAccount", New<CZynRibbonUserAccountButtonInfo>},
    {u"Button_Main", New<CZynRibbonMainButtonInfo>},
    {u"Button_Main_Panel", New<CZynRibbonMainPanelButtonInfo>},
    {u"Button_Command", New<CZynRibbonCommandButtonInfo>},
    {u"Button_Launch", New<CZynRibbonLaunchButtonInfo>},
    {u"Label", New<CZynRibbonLabelInfo>},
    {u"StatusPane", New<CZynRibbonStatusBarPaneInfo>},
    {u"Edit", New<CZynRibbonEditInfo>},
    {u"ComboBox", New<CZynRibbonComboBoxInfo>},
    {u"ComboBox_Font", New<CZynRibbonFontComboBoxInfo>},
    {u"ComboBox_FontSize", New<CZynRibbonFontSizeComboBoxInfo>},
    {u"ComboBox_Color", New<CZynRibbonColorComboBoxInfo>},
    {u"Button_Palette", New<CZynRibbonPaletteButtonInfo>},
    {u"Button_Gallery", New<CZynRibbonPaletteButtonInfo>},
    {u"Button_Undo", New<CZynRibbonUndoButtonInfo>},
    {u"Button_Color", New<CZynRibbonColorButtonInfo>},
    {u"Separator", New<CZynRibbonSeparatorInfo>},
    {u"Group", New<CZynRibbonButtonsGroupInfo>},
    {u"Slider", New<CZynRibbonSliderInfo>},
    {u"Progress", New<CZynRibbonProgressBarInfo>},
};

void SetImageSize(CZynXmlImageEntry& entry, CSize size)
{
    entry.m_images.m_sizeImage = size;
}

}

// A new model covers both bars until other flags are set. The images that exist from the start get
// their sizes here, so a model that is never read from a text has them as well.
CZynRibbonXmlModel::CZynRibbonXmlModel() : CZynRibbonXmlBase(1, RibbonBar | StatusBar)
{
    for (CZynXmlImageEntry* entry : {&m_ribbonBar.m_images, &m_ribbonBar.m_mediumImages})
        entry->m_images.EnableAutoScale();
    VisitRibbonImages(SetImageSize);
    VisitStatusBarImages(SetImageSize);
}

CZynRibbonInfo* CZynRibbonXmlModel::CreateInfoByType(const CString& type)
{
    // The match is exact, including upper and lower case.
    for (const auto& kind : Kinds)
        if (type == kind.name)
            return kind.create();
    return nullptr;
}

CZynRibbonInfo* CZynRibbonXmlModel::CreateInfoFromTag(const CString& text)
{
    // Declared outside, since the object has to outlive the reader. The same fields first choose
    // the class and then fill it; for an unknown kind nothing more is read and the result is null.
    std::unique_ptr<CZynRibbonInfo> info;
    TagFields::Read(text, [&info](TagFields& fields) {
        info = CreateInfo<CZynRibbonInfo>(fields);
        if (info)
            info->Fields(fields);
    });
    return info.release();
}

// --- Text

void CZynRibbonXmlModel::HeaderFields(TagFields& fields)
{
    // UInt needs an unsigned variable, so both numbers go through copies. These start with the
    // present values, which therefore survive a missing field and come back unchanged from
    // writing.
    UINT version = UINT(m_nVersion), stamp = m_dwVersionStamp;
    fields.UInt(u"VERSION", version);
    fields.UInt(u"VERSION_STAMP", stamp);
    m_nVersion = int(version);
    m_dwVersionStamp = stamp;
    // The size for the main button's image isn't among these; reading a text leaves it as it is.
    fields.Block(u"SIZES", [this](TagFields& sizes) {
        sizes.Size(u"IMAGE_SMALL", m_sizeSmallImage, CSize(16, 16));
        sizes.Size(u"IMAGE_LARGE", m_sizeLargeImage, CSize(32, 32));
        sizes.Size(u"IMAGE_SBGROUP", m_sizeStatusBarGroupImage, CSize(14, 14));
        sizes.Size(u"IMAGE_MEDIUM", m_sizeMediumImage, CSize(20, 20));
    });
}

// A bar whose flag isn't set is neither read nor written; the header and the application modes are
// handled for either.
void CZynRibbonXmlModel::Fields(TagFields& fields)
{
    fields.Block(u"HEADER", [this](TagFields& header) { HeaderFields(header); });
    fields.Block(u"APPLICATION_MODES", [this](TagFields& modes) { modes.Texts(u"MODE", m_applicationModes.m_modes); });
    if (m_dwFlags & RibbonBar)
        fields.Block(u"RIBBON_BAR", [this](TagFields& bar) { m_ribbonBar.Fields(bar); });
    if (m_dwFlags & StatusBar)
        fields.Block(u"STATUS_BAR", [this](TagFields& bar) { m_statusBar.Fields(bar); });
}

BOOL CZynRibbonXmlModel::FromTag(const CString& text)
{
    BOOL isRibbon = FALSE;
    TagFields::Read(text, [&](TagFields& root) {
        // The current root is preferred, and the older one is looked for only when that is
        // missing.
        root.Block(root.Has(Root) ? Root : OlderRoot, [&](TagFields& fields) {
            // Decided before a field is read, because Fields changes the model at once. A root
            // without a HEADER isn't taken for a ribbon.
            isRibbon = fields.Has(u"HEADER") && (m_dwFlags & (RibbonBar | StatusBar));
            if (isRibbon)
                Fields(fields);
        });
    });
    // Has to follow the fields: they may change the sizes, and the categories and elements that
    // own most entries exist only now.
    if (isRibbon && (m_dwFlags & RibbonBar))
        VisitRibbonImages(SetImageSize);
    if (isRibbon && (m_dwFlags & StatusBar))
        VisitStatusBarImages(SetImageSize);
    return isRibbon;
}

void CZynRibbonXmlModel::ToTag(CString& text)
{
    // With neither flag set, the text stays as it was passed in.
    if (m_dwFlags & (RibbonBar | StatusBar))
        TagFields::Write(text,
                         [this](TagFields& root) { root.Block(Root, [this](TagFields& fields) { Fields(fields); }); });
}

// --- Images

void CZynRibbonXmlModel::GetImages(ImageList& images)
{
    images.RemoveAll();
    // The list holds pointers into the model, so it is valid only until the descriptions are
    // changed or read again. The size is of no use here. Both bars are visited, whatever the flags
    // say.
    auto add = [&images](CZynXmlImageEntry& entry, CSize) { images.Add(&entry); };
    VisitRibbonImages(add);
    VisitStatusBarImages(add);
}

void CZynRibbonXmlModel::VisitRibbonImages(const ImageVisitor& visit)
{
    visit(m_ribbonBar.m_images, m_sizeSmallImage);
    visit(m_ribbonBar.m_mediumImages, m_sizeMediumImage);
    // The button, the menu and the backstage are optional and are skipped when null.
    if (CZynRibbonMainButtonInfo* button = m_ribbonBar.m_mainButton.get()) {
        visit(button->m_image, m_sizeMainButtonImage);
        visit(button->m_tabImage, m_sizeSmallImage);
        VisitListImages(button->m_subItems, m_sizeSmallImage, visit);
    }
    if (CZynRibbonMainCategoryInfo* menu = m_ribbonBar.m_mainCategory.get()) {
        visit(menu->m_smallImages, m_sizeSmallImage);
        visit(menu->m_largeImages, m_sizeLargeImage);
        VisitListImages(menu->m_elements, m_sizeSmallImage, visit);
    }
    if (CZynRibbonBackstageCategoryInfo* backstage = m_ribbonBar.m_backstageCategory.get())
        visit(backstage->m_smallImages, m_sizeSmallImage);
    for (const auto& category : m_ribbonBar.m_categories)
        VisitCategoryImages(*category, visit);
    // Categories of a context belong to the context and aren't in the list of the bar, so they
    // need a loop of their own.
    for (const auto& context : m_ribbonBar.m_contexts)
        for (const auto& category : context->m_categories)
            VisitCategoryImages(*category, visit);
    for (auto* list : {&m_ribbonBar.m_tabElements.m_elements, &m_ribbonBar.m_leftTabElements.m_elements,
                       &m_ribbonBar.m_caption.m_elements})
        VisitListImages(*list, m_sizeSmallImage, visit);
}

void CZynRibbonXmlModel::VisitCategoryImages(CZynRibbonCategoryInfo& category, const ImageVisitor& visit)
{
    visit(category.m_smallImages, m_sizeSmallImage);
    visit(category.m_largeImages, m_sizeLargeImage);
    visit(category.m_mediumImages, m_sizeMediumImage);
    for (const auto& panel : category.m_panels)
        VisitListImages(panel->m_elements, m_sizeSmallImage, visit);
    VisitListImages(category.m_elements, m_sizeSmallImage, visit);
}

void CZynRibbonXmlModel::VisitStatusBarImages(const ImageVisitor& visit)
{
    visit(m_statusBar.m_images, m_sizeSmallImage);
    // Elements of the status bar start with the size for its groups, initially 14 x 14 instead of
    // 16 x 16. Each item must have an element, as it is used without a check.
    for (auto* list : {&m_statusBar.m_elements, &m_statusBar.m_extendedElements})
        for (auto& item : list->m_items)
            VisitElementImages(*item.m_element, m_sizeStatusBarGroupImage, visit);
}

// The small size is handed down unchanged, so elements at any depth get the one that their bar
// started with.
void CZynRibbonXmlModel::VisitListImages(InfoList<CZynRibbonBaseElementInfo>& list, CSize small,
                                         const ImageVisitor& visit)
{
    for (const auto& element : list)
        VisitElementImages(*element, small, visit);
}

// Galleries and groups have images of their own; others show those of their category.
void CZynRibbonXmlModel::VisitElementImages(CZynRibbonBaseElementInfo& element, CSize small, const ImageVisitor& visit)
{
    if (auto* group = dynamic_cast<CZynRibbonButtonsGroupInfo*>(&element)) {
        visit(group->m_images, small);
        // Only the small size depends on the place; medium images have the model's size
        // everywhere.
        visit(group->m_mediumImages, m_sizeMediumImage);
        VisitListImages(group->m_elements, small, visit);
    } else if (auto* button = dynamic_cast<CZynRibbonButtonInfo*>(&element)) {
        // The name is compared, not the class, so buttons named Button_Undo or Button_Color don't
        // enter here though they derive from the gallery. A Button_Gallery does, as its object
        // bears the name Button_Palette.
        if (button->m_strElementName == u"Button_Palette") {
            auto& gallery = static_cast<CZynRibbonPaletteButtonInfo&>(*button);
            // A size of its own comes first: 24 x 24 stays so anywhere, while (0, 0) gives 14 x 14
            // in the status bar and 16 x 16 in the ribbon, with the initial sizes.
            visit(gallery.m_image, gallery.m_sizeIcon == CSize(0, 0) ? small : gallery.m_sizeIcon);
        }
        VisitListImages(button->m_subItems, small, visit);
    }
}
