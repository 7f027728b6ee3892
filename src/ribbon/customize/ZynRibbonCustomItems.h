#pragma once
// What users made for their ribbon: tabs, groups, and the commands in them. Such records outlive the ribbon and are
// stored; the bar makes live categories, panels and elements of them. They never point at live objects.

#include <vector>

#include "platform/platform.h"

class CZynBaseRibbonElement;
class CZynRibbonBar;
class CZynRibbonCategory;
class CZynRibbonPanel;
class TagFields;

struct CZynRibbonCustomElement {
    CZynRibbonCustomElement() = default;
    explicit CZynRibbonCustomElement(const CZynBaseRibbonElement* element);
    void Fields(TagFields& fields);

    CZynBaseRibbonElement* CreateElement(CZynRibbonBar* bar) const; // the caller's; null: the ribbon lacks the command
    BOOL IsShownBy(const CZynBaseRibbonElement* element) const;     // as it is now

    UINT m_nCommand = 0;
    CString m_strName;
    CString m_strProgramName; // another language or version of the program may have another one
    int m_nImage = -1;        // among those that the ribbon offers; -1: the command's own
};

struct CZynRibbonCustomPanel {
    CZynRibbonCustomPanel() = default;
    CZynRibbonCustomPanel(const CZynRibbonPanel* panel, int index);
    void Fields(TagFields& fields);

    // The caller's. Null: it copies a panel that the ribbon lacks.
    CZynRibbonPanel* CreatePanel(CZynRibbonBar* bar, CZynRibbonCategory* category) const;
    BOOL IsCopy() const { return m_nOriginalKey > 0; } // its commands are those of the other panel
    CZynRibbonCustomElement* FindElement(UINT command);
    BOOL RemoveElement(UINT command);

    UINT m_nDefaultButton = 0; // the command that stands for it when it is collapsed
    int m_nID = 0;
    CString m_strName;
    int m_nIndex = -1;
    int m_nOriginalKey = -1; // of the panel that it copies
    std::vector<CZynRibbonCustomElement> m_elements;

    // The program's own names for its tab and for what it copies. Another version may have given them other numbers.
    CString m_strTab;
    CString m_strOriginalTab;
    CString m_strOriginalPanel;
};

struct CZynRibbonCustomCategory {
    CZynRibbonCustomCategory() = default;
    explicit CZynRibbonCustomCategory(const CZynRibbonCategory* category);
    void Fields(TagFields& fields);

    CZynRibbonCategory* CreateCategory(CZynRibbonBar* bar) const; // the caller's
    CZynRibbonCustomPanel* FindPanel(int id);

    int m_nID = 0;
    CString m_strName;
    UINT m_nContextID = 0; // 0: an ordinary tab
    std::vector<CZynRibbonCustomPanel> m_panels;
};
