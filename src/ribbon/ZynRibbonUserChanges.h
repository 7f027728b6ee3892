#pragma once
// What the user made of a ribbon: categories and panels hidden, renamed, moved or added. Nothing lets the user do so
// yet: every answer is that of a ribbon as its program made it.

#include "platform/platform.h"

class CZynRibbonBar;
class CZynRibbonCategory;
class CZynRibbonPanel;

class CZynRibbonUserChanges
{
public:
    BOOL Load(const CString& text, CZynRibbonBar* bar) { return FALSE; } // FALSE: it can't be read, nothing changed
    BOOL Save(CString& text) const { return FALSE; }                     // FALSE: there is nothing to keep
    void StampVersion(CZynRibbonBar* bar) {}
    void Apply(CZynRibbonBar* bar) {}
    void RemoveAll() {}
    void CopyFrom(const CZynRibbonUserChanges& other) {}
    int GetVersionStamp() const { return 0; }

    BOOL IsCategoryHidden(const CZynRibbonCategory* category) const { return FALSE; }
    BOOL IsPanelHidden(const CZynRibbonPanel* panel) const { return FALSE; }
    BOOL IsCommandHidden(UINT id) const { return FALSE; }
    // What the user has made; null: it isn't among it.
    const CObject* FindCustomCategory(int id) const { return nullptr; }
    const CObject* FindCustomPanel(const CZynRibbonPanel* panel) const { return nullptr; }
    BOOL GetCategoryName(const CZynRibbonCategory* category, CString& name) const { return FALSE; } // as renamed
    void GetSortedPanels(const CArray<CZynRibbonPanel*, CZynRibbonPanel*>& panels,
                         CArray<CZynRibbonPanel*, CZynRibbonPanel*>& list) const
    {
        list.Copy(panels);
    }
    // In the user's order; the bar's own where there is none.
    void GetSortedCategories(const CZynRibbonBar* bar, CArray<CZynRibbonCategory*, CZynRibbonCategory*>& list) const;
};
