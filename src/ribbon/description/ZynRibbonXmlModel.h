#pragma once
// A ribbon as a text describes it: options, menus, pages and commands of a ribbon bar and a status bar. The loader
// (ZynRibbonInfoLoader.h) fills it, the builder (ZynRibbonBuilder.h) makes live bars of it.

#include "ribbon/description/ZynRibbonBarInfo.h"

using CZynRibbonXmlBase = CZynXmlInfoBase;

class CZynRibbonXmlModel : public CZynRibbonXmlBase
{
public:
    enum Parts : DWORD { RibbonBar = 1, StatusBar = 2 };
    using ImageList = CArray<CZynXmlImageEntry*, CZynXmlImageEntry*>;

    CZynRibbonXmlModel();

    BOOL FromTag(const CString& text) override; // FALSE changes nothing: it is no ribbon
    void ToTag(CString& text) override;

    // The caller owns the description. Null: no such kind.
    static CZynRibbonInfo* CreateInfoByType(const CString& type);
    static CZynRibbonInfo* CreateInfoFromTag(const CString& text);

    void GetImages(ImageList& images); // all that are to be loaded

    CSize m_sizeSmallImage = CSize(16, 16);
    CSize m_sizeLargeImage = CSize(32, 32);
    CSize m_sizeStatusBarGroupImage = CSize(14, 14);
    CSize m_sizeMainButtonImage = CSize(27, 27);
    CSize m_sizeMediumImage = CSize(20, 20);
    CZynRibbonBarInfo m_ribbonBar;
    CZynRibbonStatusBarInfo m_statusBar;
    CZynRibbonApplicationModesInfo m_applicationModes;

private:
    using ImageVisitor = std::function<void(CZynXmlImageEntry&, CSize)>;

    void Fields(TagFields& fields);
    void HeaderFields(TagFields& fields);
    void VisitRibbonImages(const ImageVisitor& visit);
    void VisitStatusBarImages(const ImageVisitor& visit);
    void VisitElementImages(CZynRibbonBaseElementInfo& element, CSize small, const ImageVisitor& visit);
    void VisitListImages(InfoList<CZynRibbonBaseElementInfo>& list, CSize small, const ImageVisitor& visit);
    void VisitCategoryImages(CZynRibbonCategoryInfo& category, const ImageVisitor& visit);
};
