#pragma once
// The stored form of what a user made of a ribbon. Categories are named by their number, panels by a key made of their
// number and that of their category (CZynRibbonUserChanges::GetPanelKey).

#include <functional>
#include <set>

#include "ribbon/RibbonPlaces.h"
#include "ribbon/customize/ZynRibbonCustomItems.h"

// What became of the tabs, or of the groups, that are there anyway.
struct CZynRibbonPartChanges {
    enum : int { NoKey = -1 };

    BOOL IsHidden(int key) const;
    const CString* FindName(int key) const;
    void Forget();
    void Renumber(const std::function<int(int)>& getKey); // what has none now is forgotten

    std::vector<int> m_hidden; // in the order in which they were hidden
    RibbonPlaces m_places;
    std::map<int, CString> m_names;
    std::map<int, CString> m_programNames; // whose numbers these are
};

struct CZynRibbonCategoryDataInfo : CZynRibbonPartChanges {
    void Fields(TagFields& fields);

    std::vector<CZynRibbonCustomCategory> m_custom; // in the order in which they were made
};

struct CZynRibbonPanelDataInfo : CZynRibbonPartChanges {
    void Fields(TagFields& fields);

    static int MakeKey(int panel, int category) { return (panel & 0xFFFF) << 16 | (category & 0xFFFF); }
    static int GetPanel(int key) { return key >> 16; }
    static int GetCategory(int key) { return key & 0xFFFF; }

    std::map<int, CString> m_programCommands;      // by which they are known when they get other names
    std::map<int, CZynRibbonCustomPanel> m_custom; // those in tabs of the program
};

struct CZynRibbonCustomizationInfo {
    BOOL Read(const CString& text); // FALSE: it is no such text, or not all of it; use nothing of what came
    void Write(CString& text) const;

    std::set<int> GetOwnNumbers() const; // of what the user made
    void RenumberOwn();                  // where texts from elsewhere have used those of the program

    UINT m_nVersion = 1;
    UINT m_nVersionStamp = 0; // of the ribbon that the numbers belong to
    CZynRibbonCategoryDataInfo m_categories;
    CZynRibbonPanelDataInfo m_panels;
};
