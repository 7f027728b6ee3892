// Styles of the 2010 look.

#include "theme/ZynVisualManager2010.h"

#include "core/WindowLists.h"
#include "core/ZynTagParser.h"
#include "theme/DrawTools.h"
#include "theme/ThemeRegistry.h"

using namespace theme;

// SetStyle() relies on this runtime class to tell the 2010 look from other looks, and the three
// registry entries below share it.
IMPLEMENT_DYNCREATE(CZynVisualManager2010, CZynVisualManager2007)

namespace
{

// Themes 13 to 15 become indexes 0 to 2 of the table, which has an order of its own: theme 14
// gives index 1, Black, though Black is 2 in the enum. A number outside that range would read past
// the table.
void ChooseStyle(int theme)
{
    constexpr int styles[] = {CZynVisualManager2010::Blue, CZynVisualManager2010::Black, CZynVisualManager2010::Silver};
    CZynVisualManager2010::SetStyle(styles[theme - 13]);
}

ThemeRegistry blue(13, RUNTIME_CLASS(CZynVisualManager2010), &ChooseStyle);
ThemeRegistry black(14, RUNTIME_CLASS(CZynVisualManager2010), &ChooseStyle);
ThemeRegistry silver(15, RUNTIME_CLASS(CZynVisualManager2010), &ChooseStyle);

}

CZynVisualManager2010::CZynVisualManager2010(BOOL temporary) : CZynVisualManager2007(temporary)
{
    // Virtual calls made while the base constructor runs don't reach this class, so the style in
    // m_nStyle2010 is set up here.
    CZynVisualManager2010::SetupColors();
}

CString CZynVisualManager2010::GetStyleResourceID(int style)
{
    // The entries follow the enum, so Silver (1) gives SILVER_IDX_ZYL_OFFICE2010_STYLE. A style
    // out of range gets the name without a prefix.
    constexpr LPCWSTR colors[] = {u"BLUE_", u"SILVER_", u"BLACK_"};
    return CString(style >= Blue && style <= Black ? colors[style] : u"") + u"IDX_ZYL_OFFICE2010_STYLE";
}

BOOL CZynVisualManager2010::SetStyle(int style, int)
{
    auto* installed = CZynThemeAnswers::IsInstalled() ? DYNAMIC_DOWNCAST(CZynVisualManager2010, &Theme()) : nullptr;
    // While no 2010 look is installed the number is just kept, unchecked, for the next constructor
    // to use.
    if (!installed) {
        m_nStyle2010 = style;
        return TRUE;
    }
    if (style == m_nStyle2010 && installed->m_bStyleLoaded)
        return TRUE;
    const CString resource = GetStyleResourceID(style);
    HINSTANCE module = AfxFindResourceHandle(resource, u"STYLE_XML");
    // AfxFindResourceHandle() returns a module even when it finds nothing, hence this second look.
    // It comes before any state changes, so a failure leaves the old style in use.
    if (!::FindResourceW(module, resource, u"STYLE_XML"))
        return FALSE;
    // SetupColors() picks the resource by this number, so it has to be set first.
    m_nStyle2010 = style;
    m_hStyleModule = module;
    installed->SetupColors();
    WindowLists::InvalidateAll();
    return TRUE;
}

void CZynVisualManager2010::CleanStyle()
{
    CZynVisualManager2007::CleanStyle();
    m_nStyle2010 = Silver;
}

void CZynVisualManager2010::SetupColors()
{
    SetupStyle(GetStyleResourceID(m_nStyle2010), 30);
    if (m_bStyleLoaded)
        Renew(m_brListBack, m_clrToolbarLight);
    // Without this a change of style would lose the colour chosen for the main button.
    if (m_clrMainButton != None) // the pictures have been read anew
        SetMainButtonColor(m_clrMainButton);
}

void CZynVisualManager2010::ReadRibbonSection(const CString& text)
{
    using namespace skin;
    CZynTagParser parser(text);
    CString group;
    if (parser.ExtractTag(u"BACKSTAGE", group)) {
        CZynTagParser backstage(group);
        ReadSkin(backstage, u"PANEL_BACK", BackstagePanel, u"RB_BS_PNL_BACK");
        ReadSkin(backstage, u"BUTTON_NORMAL", BackstageButton, u"RB_BS_BTN_NORMAL");
        ReadSkin(backstage, u"BUTTON_VIEW", BackstageView, u"RB_BS_BTN_VIEW");
        ReadSkin(backstage, u"BUTTON_VIEW_ICON", BackstageViewIcon, u"RB_BS_BTN_VIEW_ICON", CZynSkin::Scaled);
        ReadSkin(backstage, u"BUTTON_LIST_ICON", BackstageListIcon, u"RB_BS_BTN_LIST_ICON", CZynSkin::Scaled);
        ReadSkin(backstage, u"SEPARATOR_HORZ", BackstageSeparatorHorz, u"RB_BS_SEP_H");
        ReadSkin(backstage, u"SEPARATOR_VERT", BackstageSeparatorVert, u"RB_BS_SEP_V");
        ReadSkin(backstage, u"BUTTON_PUSH", BackstagePush, u"RB_BS_BTN_PUSH");
        backstage.ReadColor(u"TextNormal", m_style.backstage.normal);
        backstage.ReadColor(u"TextHighlighted", m_style.backstage.hot);
        backstage.ReadColor(u"TextActive", m_style.backstage.active);
        backstage.ReadColor(u"TextDisabled", m_style.backstage.disabled);
    }
    ReadRibbonPanels(parser);
    // The slider and the progress bar stand beside the status bar or in it.
    if (parser.ExtractTag(u"STATUS", group)) {
        // The same reader takes the inner text first and the whole section after it, so both
        // layouts are understood.
        CZynTagParser status(group);
        ReadRibbonStatus(status);
    }
    ReadRibbonStatus(parser);
    ReadRibbonRest(parser);
}
