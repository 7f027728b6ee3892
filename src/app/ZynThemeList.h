#pragma once
// What lists the program's themes: a control, a menu. The groups are those of one family and year.

#include "platform/platform.h"

class CZynWinApp;

class CZynThemeList
{
public:
    enum Group : DWORD {
        NativeThemes = 0x1,
        Office2000Themes = 0x2,
        OfficeXPThemes = 0x4,
        Office2003Themes = 0x8,
        VS2005Themes = 0x10,
        Office2007Themes = 0x20,
        CarbonThemes = 0x40,
        VS2008Themes = 0x80,
        VS2010Themes = 0x100,
        ScenicThemes = 0x200,
        Office2010Themes = 0x400,
        Office2013Themes = 0x800,
        VS2017Themes = 0x1000,
        Office2016Themes = 0x2000,
        VS2019Themes = 0x4000,
        Office2019Themes = 0x8000,
        Office2024Themes = 0x10000,
        VS2022Themes = 0x20000,
        VS2026Themes = 0x40000,
        SystemModeThemes = 0x80000,
        AllThemes = 0xFFFFF
    };

    virtual ~CZynThemeList() = default;
    virtual BOOL AddThemeRange(int first, int last) = 0;
    virtual void ClearThemes() = 0;

    void FillThemeList(); // with the groups that are wanted

    DWORD m_dwThemeGroups = AllThemes;
};
