#include "theme/ZynVisualManager2019.h"

#include "ribbon/ZynRibbonTab.h"
#include "theme/DrawTools.h"
#include "theme/ThemeRegistry.h"

using namespace theme;

IMPLEMENT_DYNCREATE(CZynVisualManager2019, CZynVisualManager2016)

namespace
{

constexpr int FirstNumber = 32;

void ChooseScheme(int theme)
{
    CZynVisualManager2016::SetScheme(theme - FirstNumber);
}

ThemeRegistry colorful(32, RUNTIME_CLASS(CZynVisualManager2019), &ChooseScheme);
ThemeRegistry darkGray(33, RUNTIME_CLASS(CZynVisualManager2019), &ChooseScheme);
ThemeRegistry white(34, RUNTIME_CLASS(CZynVisualManager2019), &ChooseScheme);
ThemeRegistry black(35, RUNTIME_CLASS(CZynVisualManager2019), &ChooseScheme);

}

CZynVisualManager2019::CZynVisualManager2019(BOOL temporary) : CZynVisualManager2016(temporary)
{
    CZynVisualManager2019::SetupColors();
}

BOOL CZynVisualManager2019::UseModernRibbonTabs()
{
    return !IsLowColor();
}

COLORREF CZynVisualManager2019::GetRibbonTabMarkColor(CZynRibbonTab*, BOOL active)
{
    return active ? m_clrAccentText : SystemInfo().m_clrBarDkShadow;
}

COLORREF CZynVisualManager2019::GetRibbonTabTextColor(CZynRibbonTab* tab)
{
    const bool marked = tab && ((GetScheme() == White && tab->IsHighlighted()) || tab->m_clrContext != None);
    return marked ? m_clrAccentText : m_clrRibbonBottomLine;
}
