#include "app/ZynThemeList.h"

#include "app/ZynWinApp.h"

void CZynThemeList::FillThemeList()
{
    static constexpr struct {
        DWORD group;
        int first, last;
    } groups[] = {
        {NativeThemes, 0, 0},       {Office2000Themes, 1, 1},
        {OfficeXPThemes, 2, 2},     {Office2003Themes, 3, 3},
        {VS2005Themes, 4, 4},       {Office2007Themes, 5, 8},
        {CarbonThemes, 9, 9},       {VS2008Themes, 10, 10},
        {VS2010Themes, 11, 11},     {ScenicThemes, 12, 12},
        {Office2010Themes, 13, 15}, {Office2013Themes, 19, 21},
        {Office2016Themes, 25, 28}, {VS2017Themes, 22, 24},
        {VS2019Themes, 29, 31},     {Office2019Themes, 32, 35},
        {Office2024Themes, 36, 39}, {VS2022Themes, 40, 42},
        {VS2026Themes, 43, 55},     {SystemModeThemes, CZynWinApp::SystemModeTheme, CZynWinApp::SystemModeTheme},
    };
    ClearThemes();
    if (auto* app = DYNAMIC_DOWNCAST(CZynWinApp, AfxGetApp()))
        app->LoadDefaultThemeNames();
    for (const auto& entry : groups)
        if ((m_dwThemeGroups & entry.group) && !AddThemeRange(entry.first, entry.last))
            return;
}
