#pragma once
// The stored form of what a user made of a ribbon. Categories are named by their number, panels by a key made of their
// number and that of their category (CZynRibbonUserChanges::GetPanelKey).

#include <map>

#include "ribbon/customize/ZynRibbonCustomItems.h"

struct CZynRibbonCategoryDataInfo {
    void Fields(TagFields& fields);

    std::vector<int> m_hidden; // in the order in which they were hidden
    std::map<int, int> m_places;
    std::map<int, CString> m_names;
    std::map<int, CString> m_programNames;          // whose numbers these are
    std::vector<CZynRibbonCustomCategory> m_custom; // in the order in which they were made
};

struct CZynRibbonPanelDataInfo {
    void Fields(TagFields& fields);

    std::vector<int> m_hidden;
    std::map<int, int> m_places;
    std::map<int, CString> m_names;
    std::map<int, CString> m_programNames;
    std::map<int, CString> m_programCommands;      // by which they are known when they get other names
    std::map<int, CZynRibbonCustomPanel> m_custom; // those in tabs of the program
};

struct CZynRibbonCustomizationInfo {
    BOOL Read(const CString& text); // FALSE: it is no such text, or not all of it; use nothing of what came
    void Write(CString& text) const;

    UINT m_nVersion = 1;
    UINT m_nVersionStamp = 0; // of the ribbon that the numbers belong to
    CZynRibbonCategoryDataInfo m_categories;
    CZynRibbonPanelDataInfo m_panels;
};
