/*
 * Holds the data of pages as a tree: contexts contain categories, categories contain panels, and
 * panels contain elements. The application menu and the backstage stand apart from that tree and
 * list their elements directly, without panels. Initial values match the defaults that the Fields
 * methods pass, so a change to one belongs in the other too.
 */
#pragma once
// Descriptions of pages and what stands on them: panels, categories, contexts, the application menu, the backstage.

#include "ribbon/description/ZynRibbonButtonInfo.h"

class CZynRibbonPanelInfo : public CZynRibbonInfo
{
public:
    // Stored as a number in COLLAPSE_MODE, with 0, 1 and 2 in this order. Add new modes at the
    // end, or descriptions already written change their meaning.
    enum CollapseMode { CollapsesWhenNarrow, NeverCollapses, AlwaysCollapsed };

    CZynRibbonPanelInfo() : CZynRibbonInfo(u"Panel") {}
    void Fields(TagFields& fields) override;

    CString m_strName;
    CString m_strKeys;
    int m_nImage = -1;
    BOOL m_bJustifyColumns = FALSE;
    BOOL m_bCenterColumnVert = FALSE;
    int m_nCollapseMode = CollapsesWhenNarrow;
    // Held by value, so a panel has this object even without a launch button; an ID value of 0
    // marks that case and keeps it from being written.
    CZynRibbonLaunchButtonInfo m_launchButton;
    InfoList<CZynRibbonBaseElementInfo> m_elements;
    UINT m_nApplicationModes = UINT(-1);
    BOOL m_bAlwaysAlignByColumn = FALSE;
    BOOL m_bPreserveElementOrder = FALSE;
};

class CZynRibbonCategoryInfo : public CZynRibbonInfo
{
public:
    CZynRibbonCategoryInfo() : CZynRibbonInfo(u"Category") {}
    void Fields(TagFields& fields) override;

    CString m_strName;
    CString m_strKeys;
    CZynXmlImageEntry m_smallImages;
    CZynXmlImageEntry m_largeImages;
    CZynXmlImageEntry m_mediumImages;
    InfoList<CZynRibbonPanelInfo> m_panels;
    InfoList<CZynRibbonBaseElementInfo> m_elements; // on none of its panels
    // Kept in the given sequence, and written as one text with semicolons, not as a list of tags.
    std::vector<int> m_collapseOrder;
    UINT m_nApplicationModes = UINT(-1);
};

class CZynRibbonContextInfo : public CZynRibbonInfo
{
public:
    CZynRibbonContextInfo() : CZynRibbonInfo(u"Context") {}
    void Fields(TagFields& fields) override;

    CZynXmlNameValue m_ID;
    CString m_strText;
    int m_nColor = 0;
    // The same type as for ordinary categories, so a page of a context has the same tags and can
    // hold the same things.
    InfoList<CZynRibbonCategoryInfo> m_categories;
};

class CZynRibbonMainCategoryInfo : public CZynRibbonInfo
{
public:
    CZynRibbonMainCategoryInfo() : CZynRibbonInfo(u"Category_Main") {}
    void Fields(TagFields& fields) override;

    CString m_strName;
    CZynXmlImageEntry m_smallImages;
    CZynXmlImageEntry m_largeImages;
    InfoList<CZynRibbonBaseElementInfo> m_elements;

    BOOL m_bRecentFiles = FALSE;
    CString m_strRecentFiles;
    // The default in Fields is the same 300; keep them equal.
    int m_nRecentFilesWidth = 300;
    BOOL m_bRecentFilePins = FALSE;

    BOOL m_bSearch = FALSE;
    CString m_strSearch;
    CString m_strSearchKeys;
    int m_nSearchWidth = 0;
};

class CZynRibbonBackstageCategoryInfo : public CZynRibbonInfo
{
public:
    CZynRibbonBackstageCategoryInfo() : CZynRibbonInfo(u"Category_Backstage") {}
    void Fields(TagFields& fields) override;

    CString m_strName;
    CZynXmlImageEntry m_smallImages;
    InfoList<CZynRibbonBaseElementInfo> m_elements;
    InfoList<CZynRibbonBaseElementInfo> m_bottomElements;
};
