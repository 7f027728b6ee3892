#include "app/ZynThemeList.h"

#include "app/ThemeFamily.h"
#include "app/ZynWinApp.h"

void CZynThemeList::FillThemeList()
{
    ClearThemes();
    if (auto* app = DYNAMIC_DOWNCAST(CZynWinApp, AfxGetApp()))
        app->LoadDefaultThemeNames();
    for (const ThemeFamily& family : ThemeFamilies)
        if ((m_dwThemeGroups & family.group) && !AddThemeRange(family.first, family.last))
            return;
}
