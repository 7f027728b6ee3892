/*
 * Tells an application, for a theme's number, how the theme is listed and which ribbon button,
 * docking and document tabs go with it. The table is constant and each row covers an inclusive
 * range of numbers. ThemeFamily::Of goes through it from the top and returns a pointer into it, so
 * the caller frees nothing and may keep the pointer.
 */
#include "app/ThemeFamily.h"

#include <algorithm>

#include "app/ZynThemeList.h"
#include "app/ZynWinApp.h"

using List = CZynThemeList;
// The row of this theme has the number at both ends of its range, so it matches that one value. It
// stands last, so an earlier range containing the value would win.
constexpr int System = CZynWinApp::SystemModeTheme;

// clang-format off
const ThemeFamily ThemeFamilies[24] = {
    // numbers      listed as               names  ribbon                    smart  tabs of documents
    {0, 0,          List::NativeThemes,     17348, ThemeFamily::RoundButton, TRUE,  3, 0, 0, 0, 1},
    {1, 1,          List::Office2000Themes, 17349, ThemeFamily::RoundButton, FALSE, 3, 0, 0, 0, 1},
    {2, 2,          List::OfficeXPThemes,   17350, ThemeFamily::RoundButton, FALSE, 3, 0, 0, 0, 1},
    {3, 3,          List::Office2003Themes, 17351, ThemeFamily::RoundButton, FALSE, 4, 1, 1, 0, 1},
    {4, 4,          List::VS2005Themes,     17352, ThemeFamily::RoundButton, TRUE,  5, 0, 0, 0, 1},
    {5, 8,          List::Office2007Themes, 17353, ThemeFamily::RoundButton, TRUE,  4, 1, 1, 0, 1},
    {9, 9,          List::CarbonThemes,     17357, ThemeFamily::RoundButton, TRUE,  3, 0, 0, 0, 1},
    {10, 10,        List::VS2008Themes,     17358, ThemeFamily::RoundButton, TRUE,  5, 0, 0, 0, 1},
    {11, 11,        List::VS2010Themes,     17359, ThemeFamily::RoundButton, TRUE,  3, 3, 0, 0, 0},
    {12, 12,        List::ScenicThemes,     17360, ThemeFamily::TabButton,   TRUE,  4, 1, 1, 0, 1},
    {13, 13,        List::Office2010Themes, 17361, ThemeFamily::FileTab,     TRUE,  4, 1, 1, 0, 1},
    {14, 14,        List::Office2010Themes, 17362, ThemeFamily::FileTab,     TRUE,  3, 1, 0, 0, 1},
    {15, 15,        List::Office2010Themes, 17363, ThemeFamily::FileTab,     TRUE,  4, 1, 1, 0, 1},
    {16, 18,        0,                      0,     ThemeFamily::FileTab,     TRUE,  3, 3, 0, 0, 0},
    {19, 21,        List::Office2013Themes, 17364, ThemeFamily::FlatFileTab, TRUE,  3, 1, 0, 1, 0},
    {25, 28,        List::Office2016Themes, 17370, ThemeFamily::FlatFileTab, TRUE,  3, 1, 0, 1, 0},
    {22, 24,        List::VS2017Themes,     17367, ThemeFamily::FileTab,     TRUE,  3, 3, 0, 0, 0},
    {29, 31,        List::VS2019Themes,     17374, ThemeFamily::FileTab,     TRUE,  3, 3, 0, 0, 0},
    {32, 35,        List::Office2019Themes, 17377, ThemeFamily::FlatFileTab, TRUE,  3, 1, 0, 1, 0},
    {36, 39,        List::Office2024Themes, 17416, ThemeFamily::FlatFileTab, TRUE,  3, 1, 0, 1, 0},
    {40, 42,        List::VS2022Themes,     17430, ThemeFamily::FileTab,     TRUE,  3, 3, 0, 0, 0},
    {43, 55,        List::VS2026Themes,     17467, ThemeFamily::FlatFileTab, TRUE,  3, 1, 0, 0, 0},
    {56, 56,        0,                      0,     ThemeFamily::FlatFileTab, TRUE,  3, 1, 0, 0, 0},
    {System, System, List::SystemModeThemes, 17504, ThemeFamily::RoundButton, TRUE,  3, 0, 0, 0, 1},
};
// clang-format on

const ThemeFamily* ThemeFamily::Of(int theme)
{
    // Both ends count, and the first match wins, so ranges must not overlap. The rows are not
    // sorted by number, which rules out a binary search: 23 fails 25 to 28 first and is then found
    // in 22 to 24.
    const auto family = std::find_if(std::begin(ThemeFamilies), std::end(ThemeFamilies),
                                     [=](const ThemeFamily& row) { return theme >= row.first && theme <= row.last; });
    // Rows that are not listed are found too: 17 gives the row 16 to 18, whose group and names are
    // 0.
    return family == std::end(ThemeFamilies) ? nullptr : family;
}
