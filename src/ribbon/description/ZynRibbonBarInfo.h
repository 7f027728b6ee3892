/*
 * Plain data that stands between the stored description and the controls: the Fields methods fill
 * or write it, and CZynRibbonBuilder turns it into a ribbon bar or a status bar. The initial
 * values agree with the defaults that the Fields methods name, so an object nobody has filled
 * describes a bar with default options. Optional parts and elements are held by unique_ptr and
 * belong to their description.
 */
#pragma once
// Descriptions of the ribbon bar and the status bar.

#include "ribbon/description/ZynRibbonCategoryInfo.h"
#include "ribbon/description/ZynRibbonSeparatorInfo.h"

struct CZynRibbonQATItemInfo {
    void Fields(TagFields& fields);

    CZynXmlNameValue m_ID;
    BOOL m_bVisible = TRUE;
};

class CZynRibbonQATInfo : public CZynRibbonInfo
{
public:
    CZynRibbonQATInfo() : CZynRibbonInfo(u"QAT") {}
    void Fields(TagFields& fields) override;

    // The builder adds these in this order to the default state of the toolbar.
    std::vector<CZynRibbonQATItemInfo> m_items;
    BOOL m_bOnTop = TRUE;
    // Matters when m_items is empty: the builder then sets a default state without commands, where
    // it would otherwise set none.
    BOOL m_bAlwaysCreate = FALSE;
    BOOL m_bVisible = TRUE;
    BOOL m_bLabels = FALSE;
    UINT m_nEditFlags = 4;
};

// With both options at 2 and no elements, nothing of it is written.
class CZynRibbonCaptionInfo : public CZynRibbonInfo
{
public:
    CZynRibbonCaptionInfo() : CZynRibbonInfo(u"Caption") {}
    void Fields(TagFields& fields) override;

    int m_nFrameIcon = 2;
    int m_nTextAlign = 2;
    InfoList<CZynRibbonBaseElementInfo> m_elements;
};

class CZynRibbonBarInfo : public CZynRibbonInfo
{
public:
    CZynRibbonBarInfo() : CZynRibbonInfo(u"RibbonBar") {}
    void Fields(TagFields& fields) override;

    BOOL m_bToolTips = TRUE;
    BOOL m_bToolTipDescriptions = TRUE;
    BOOL m_bKeyTips = TRUE;
    BOOL m_bPrintPreview = TRUE;
    BOOL m_bHideSingleTab = FALSE;
    BOOL m_bDrawUsingFont = FALSE;
    BOOL m_bBackstageMode = FALSE;
    BOOL m_bBackstagePageCaptions = FALSE;
    int m_nContextCaptions = 2;
    BOOL m_bPaletteScrollButtons = TRUE;
    CSize m_sizeSpacing = CSize(0, 0);
    double m_dImagesLuminosity = 1; // on dark themes; 0 and -1, or 1 to 5
    int m_nGalleryIconsLook = 0;

    CZynXmlImageEntry m_images; // of panels and of the elements beside the tabs
    CZynXmlImageEntry m_mediumImages;
    std::unique_ptr<CZynRibbonMainButtonInfo> m_mainButton; // null, like the next two: there is none
    std::unique_ptr<CZynRibbonMainCategoryInfo> m_mainCategory;
    std::unique_ptr<CZynRibbonBackstageCategoryInfo> m_backstageCategory;
    CZynRibbonQATInfo m_quickAccess;
    CZynRibbonCaptionInfo m_caption;
    CZynRibbonButtonsGroupInfo m_tabElements; // right of the tabs, left of them
    CZynRibbonButtonsGroupInfo m_leftTabElements;
    InfoList<CZynRibbonCategoryInfo> m_categories;
    InfoList<CZynRibbonContextInfo> m_contexts;

    BOOL m_bHelpPrompt = FALSE;
    CString m_strHelpPrompt;

    // Options of the search for commands in the bar. The builder hands the first six to
    // EnableCommandSearch and the rest over in a CZynRibbonSearchOptions.
    struct CommandSearch {
        void Fields(TagFields& fields);

        BOOL m_bEnabled = FALSE;
        int m_nWidth = -1;
        CString m_strPrompt;
        CString m_strToolTip;
        CString m_strDescription;
        CString m_strKeys;
        BOOL m_bSkipDisabled = FALSE;
        int m_nMaxResults = 5;
        BOOL m_bAllCategories = TRUE;
        BOOL m_bAlwaysRebuild = FALSE;
        BOOL m_bFixedWidth = FALSE;
        int m_nPlacement = 0;
        int m_nIconStyle = 0;
    } m_commandSearch;
};

struct CZynRibbonStatusBarElementsInfo {
    struct Item {
        void Fields(TagFields& fields);

        // Must not be null, as Item::Fields and the builder use it without a check.
        std::unique_ptr<CZynRibbonBaseElementInfo> m_element;
        CString m_strLabel = {};
        // The builder ignores it for separators in the main list and always shows those.
        BOOL m_bVisible = TRUE;
    };
    void Fields(TagFields& fields);

    std::vector<Item> m_items;
};

class CZynRibbonStatusBarInfo : public CZynRibbonInfo
{
public:
    CZynRibbonStatusBarInfo() : CZynRibbonInfo(u"StatusBar") {}
    void Fields(TagFields& fields) override;

    CZynRibbonStatusBarElementsInfo m_elements;
    // Built after m_elements and added through AddExtendedElement instead of AddElement.
    CZynRibbonStatusBarElementsInfo m_extendedElements;
    CZynXmlImageEntry m_images;
    int m_nIconsStyle = 1;
};

// The names of the modes that the program can be in.
struct CZynRibbonApplicationModesInfo {
    CStringArray m_modes;
};
