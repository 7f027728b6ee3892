#include "app/ZynThemeLook.h"

#include "app/ThemeFamily.h"
#include "core/ZynSystemInfo.h"

CZynThemeLook CZynThemeLook::Of(int theme)
{
    CZynThemeLook look;
    const ThemeFamily* family = ThemeFamily::Of(theme);
    if (!family)
        return look;
    look.m_nMDITabStyle = family->tabStyle;
    look.m_nMDITabValue1 = family->closeButtons;
    look.m_nMDITabValue2 = family->autoColor;
    look.m_nMDITabValue4 = family->tabValue4;
    look.m_nMDITabValue5 = family->boldActiveTab;
    look.m_bRibbonMainButtonTab = family->ribbon != ThemeFamily::RoundButton;
    look.m_bRibbonMinimizeOnCategory = family->ribbon == ThemeFamily::FlatFileTab;
    if (family->ribbon >= ThemeFamily::FileTab ||
        (family->ribbon == ThemeFamily::TabButton && SystemInfo().m_bIsWindows8OrLater)) {
        look.m_bRibbonMinimizeButton = TRUE;
        look.m_strMainButtonLabel = u"File";
    }
    return look;
}
