#pragma once
// What the user made of a ribbon: tabs and groups hidden, renamed, moved or added. Changes to what the program built
// are never written into the live ribbon; it asks for them where it lays out, draws and names its parts. Of what the
// user added, the bar makes live objects (CZynRibbonBar::ApplyCustomization).
//
// Everything is named by numbers: a category by its own, a group by a key made of its number and its category's.

#include "ribbon/customize/ZynRibbonCustomizationInfo.h"

class CZynRibbonUserChanges
{
public:
    using Categories = CArray<CZynRibbonCategory*, CZynRibbonCategory*>;
    using Panels = CArray<CZynRibbonPanel*, CZynRibbonPanel*>;

    enum : int {
        FirstCustomID = 0x4000,  // of categories and groups that users made; the program's lie below
        FirstWaitingID = 0x6000, // of those that this version of the program lacks
        LastCustomID = 0x7FFF
    };
    static BOOL IsWaiting(int key); // that of a group may also belong to such a tab

    // --- As a whole
    BOOL Load(const CString& text, CZynRibbonBar* bar = nullptr); // FALSE: it can't be read, nothing changed
    BOOL Save(CString& text, BOOL formatted = FALSE) const;
    void CopyFrom(const CZynRibbonUserChanges& other); // without the stamp
    void RemoveAll();                                  // what the user made stays
    void ClearAll(CZynRibbonBar* bar = nullptr);       // the bar drops it when the changes are applied
    void StampVersion(CZynRibbonBar* bar);             // unless they have one
    void FollowNames(const CZynRibbonBar* bar);        // where the program's tabs and groups have other numbers now
    void Apply(CZynRibbonBar* bar);
    UINT GetVersionStamp() const { return m_data.m_nVersionStamp; }
    const CZynRibbonCustomizationInfo& GetData() const { return m_data; }

    // --- For the ribbon
    BOOL IsCategoryHidden(const CZynRibbonCategory* category) const;
    BOOL IsPanelHidden(const CZynRibbonPanel* panel, const CZynRibbonCategory* category = nullptr) const;
    BOOL GetCategoryName(const CZynRibbonCategory* category, CString& name) const; // FALSE: the program's counts
    BOOL GetPanelName(const CZynRibbonPanel* panel, CString& name) const;
    UINT GetCategoryContext(const CZynRibbonCategory* category) const;
    void GetSortedCategories(const Categories& all, Categories& list); // new ones get their place
    void GetSortedPanels(const Panels& all, Panels& list);
    int GetCategoryOrder(const CZynRibbonCategory* category) const; // -1: it has none
    int GetPanelOrder(const CZynRibbonPanel* panel) const;
    static int GetPanelKey(const CZynRibbonPanel* panel, const CZynRibbonCategory* category = nullptr); // -1: none

    // --- Records, null where there are none. They stay where they are until the next edit.
    CZynRibbonCustomCategory* FindCustomCategory(int id) const;
    CZynRibbonCustomPanel* FindCustomPanel(const CZynRibbonPanel* panel) const;
    CZynRibbonCustomPanel* FindCustomPanel(int categoryID, int panelID) const;
    CZynRibbonCustomPanel* FindCustomPanelByKey(int panelID) const; // in any category
    CZynRibbonCustomElement* FindCustomElement(const CZynBaseRibbonElement* element) const;
    int GetElementImage(const CZynBaseRibbonElement* element) const;
    BOOL GetElementName(const CZynBaseRibbonElement* element, CString& name) const;
    void GetCustomElements(const CZynRibbonPanel* panel, CArray<CZynBaseRibbonElement*, CZynBaseRibbonElement*>& list);

    // --- Edits
    void ShowCategory(const CZynRibbonCategory* category, BOOL show);
    void ShowPanel(const CZynRibbonPanel* panel, BOOL show, const CZynRibbonCategory* category = nullptr);
    void SetCategoryName(const CZynRibbonCategory* category, const CString& name);
    void SetPanelName(const CZynRibbonPanel* panel, const CString& name);
    void SetCategoryOrder(const CZynRibbonCategory* category, int place);
    void SetPanelOrder(const CZynRibbonPanel* panel, int place);
    void AddCustomCategory(const CZynRibbonCategory* category, int place, UINT contextID = 0);
    void AddCustomPanel(const CZynRibbonPanel* panel, int place);
    void RemoveCustomCategory(const CZynRibbonCategory* category);
    void RemoveCustomPanel(const CZynRibbonPanel* panel);
    BOOL MovePanelToCategory(CZynRibbonPanel* panel, CZynRibbonCategory* target, BOOL first);
    CZynRibbonCustomElement* AddCustomElement(const CZynRibbonPanel* panel, const CZynBaseRibbonElement* element);
    void RemoveCustomElement(const CZynBaseRibbonElement* element);
    void SetElementName(const CZynBaseRibbonElement* element, const CString& name);
    void SetElementImage(const CZynBaseRibbonElement* element, int image);
    BOOL MoveElement(const CZynBaseRibbonElement* element, int step);
    BOOL MoveElementToPanel(CZynBaseRibbonElement* element, CZynRibbonPanel* target, BOOL first);

private:
    // In the program's own order, then those that wait for another version. These keep their place among the others.
    RibbonPlaces::Keys GetTabKeys(const Categories& categories) const;
    RibbonPlaces::Keys GetTabKeys(const CZynRibbonBar* bar) const;
    RibbonPlaces::Keys GetPanelKeys(const CZynRibbonCategory* category) const;
    void TakePanelRecord(int key, CZynRibbonCustomPanel& record);
    void StorePanelRecord(const CZynRibbonPanel* panel, CZynRibbonCustomPanel record, int index = -1);

    CZynRibbonCustomizationInfo m_data;
    BOOL m_bStamped = FALSE;
};
