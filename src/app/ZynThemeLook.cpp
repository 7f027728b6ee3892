#include "app/ZynThemeLook.h"

#include "core/ZynSystemInfo.h"

CZynThemeLook CZynThemeLook::Of(int theme)
{
    // Where the application button says "File".
    enum Ribbon { Round, Tab, TabWithFile };
    static const struct {
        int nFirst, nLast, nTabStyle, nValue1, nValue2, nValue4, nValue5;
        Ribbon ribbon;
    } looks[] = {
        {3, 3, 4, 1, 1, 0, 1, Round},         {4, 4, 5, 0, 0, 0, 1, Round},
        {5, 8, 4, 1, 1, 0, 1, Round},         {10, 10, 5, 0, 0, 0, 1, Round},
        {11, 11, 3, 3, 0, 0, 0, Round},       {12, 12, 4, 1, 1, 0, 1, Tab},
        {13, 13, 4, 1, 1, 0, 1, TabWithFile}, {14, 14, 3, 1, 0, 0, 1, TabWithFile},
        {15, 15, 4, 1, 1, 0, 1, TabWithFile}, {16, 18, 3, 3, 0, 0, 0, TabWithFile},
        {19, 21, 3, 1, 0, 1, 0, TabWithFile}, {22, 24, 3, 3, 0, 0, 0, TabWithFile},
        {25, 28, 3, 1, 0, 1, 0, TabWithFile}, {29, 31, 3, 3, 0, 0, 0, TabWithFile},
        {32, 39, 3, 1, 0, 1, 0, TabWithFile}, {40, 42, 3, 3, 0, 0, 0, TabWithFile},
        {43, 56, 3, 1, 0, 0, 0, TabWithFile},
    };
    CZynThemeLook result;
    for (const auto& look : looks) {
        if (theme < look.nFirst || theme > look.nLast)
            continue;
        result.m_nMDITabStyle = look.nTabStyle;
        result.m_nMDITabValue1 = look.nValue1;
        result.m_nMDITabValue2 = look.nValue2;
        result.m_nMDITabValue4 = look.nValue4;
        result.m_nMDITabValue5 = look.nValue5;
        result.m_bRibbonMainButtonTab = look.ribbon != Round;
        if (look.ribbon == TabWithFile || (look.ribbon == Tab && SystemInfo().m_bIsWindows8OrLater)) {
            result.m_bRibbonMinimizeButton = TRUE;
            result.m_strMainButtonLabel = u"File";
        }
    }
    result.m_bRibbonMinimizeOnCategory = (theme >= 19 && theme <= 21) || (theme >= 25 && theme <= 28) ||
                                         (theme >= 32 && theme <= 39) || (theme >= 43 && theme <= 56);
    return result;
}
