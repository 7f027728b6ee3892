// What the user's changes make of the ribbon. Names, order and what is hidden are asked for where they are needed; here
// stands what brings categories and panels of the user's own into the bar and out of it.

#include <algorithm>
#include <set>

#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonContextCaption.h"
#include "ribbon/ZynRibbonMainButton.h"
#include "ribbon/ZynRibbonQuickAccessToolbar.h"
#include "ribbon/ZynRibbonUserChanges.h"

// Numbers 1 to 9 become digits and 10 to 35 the letters A to Z: with the prefix "Y", 3 gives "Y3"
// and 12 gives "YC".
CString CZynRibbonBar::FormatCustomKeyTip(const CString& prefix, int number)
{
    CString keys;
    if (number < 10)
        keys.Format(u"%s%d", LPCTSTR(prefix), number);
    else
        keys.Format(u"%s%c", LPCTSTR(prefix), u'A' + number - 10);
    return keys;
}

// Numbers of what users made lie above those of the program and don't count.
void CZynRibbonBar::RecomputeNextKeys(BOOL categories, BOOL panels)
{
    // Both maxima start at 1, so the first number given out is at least 2.
    int maxCategory = 1, maxPanel = 1, categoryCount = 0, panelCount = 0;
    const auto note = [](int key, int& highest, int& count) {
        if (key >= CZynRibbonUserChanges::FirstCustomID)
            return;
        highest = std::max(highest, key);
        // -1 stands for an object without a number and isn't counted.
        count += key != -1;
    };
    for (int i = 0; i < GetCategoryCount(); ++i) {
        const CZynRibbonCategory& category = *m_arCategories[i];
        if (category.m_bRemoved)
            continue;
        note(category.m_nID, maxCategory, categoryCount);
        for (int k = 0; k < category.GetPanelCount(); ++k)
            if (const CZynRibbonPanel* panel = category.GetPanel(k); !panel->m_bRemoved)
                note(panel->m_nExtraIndex, maxPanel, panelCount);
    }
    // The larger of the highest number and the count decides: 1, 2 and 5 lead to 6, while three
    // categories that all have the number 1 lead to 4.
    if (categories)
        m_nNextCategoryKey = std::max(maxCategory, categoryCount) + 1;
    if (panels)
        m_nNextPanelKey = std::max(maxPanel, panelCount) + 1;
}

// Finds the lowest free number from FirstCustomID on. Categories and panels draw from the same
// range, so a number taken by either is passed over.
int CZynRibbonBar::AllocCustomKey() const
{
    std::set<int> used = m_pCustomization->GetData().GetOwnNumbers(); // some have no live object
    for (int i = 0; i < GetCategoryCount(); ++i) {
        used.insert(m_arCategories[i]->m_nID);
        for (int k = 0; k < m_arCategories[i]->GetPanelCount(); ++k)
            used.insert(m_arCategories[i]->GetPanel(k)->m_nExtraIndex);
    }
    int key = CZynRibbonUserChanges::FirstCustomID;
    while (used.contains(key))
        ++key;
    return key;
}

void CZynRibbonBar::AddCustomCategory(CZynRibbonCategory* category, int pending)
{
    // 0 and 1 set the flag; 2 leaves it as the category has it.
    if (pending != 2)
        category->m_bPending = pending;
    if (category->m_nID == -1)
        category->m_nID = category->m_bCustom ? AllocCustomKey() : m_nNextCategoryKey;
    // Keeps the next number above every program number added: if the next is 5 and a category
    // comes with 7, it becomes 8. Numbers of the user's own don't move it.
    if (category->m_nID < CZynRibbonUserChanges::FirstCustomID)
        m_nNextCategoryKey = std::max(m_nNextCategoryKey, category->m_nID + 1);
    m_arCategories.Add(category);
}

// Ends a round of changes. With keep, what was pending becomes permanent; without it, pending
// categories go and the stored customization is applied again.
void CZynRibbonBar::ResetCustomCategories(BOOL keep)
{
    Commands commands;
    // Noted before anything is removed, because the toolbar loses buttons on the way and is
    // rebuilt from this list at the end.
    m_pQAT->GetCommands(commands);
    // Runs backwards, since RemoveCategory moves the later ones down.
    for (int i = GetCategoryCount() - 1; i >= 0; --i) {
        CZynRibbonCategory* category = m_arCategories[i];
        if (!keep && category->m_bPending) {
            RemoveCategory(i);
            continue;
        }
        category->m_bPending = FALSE;
        category->RemoveCustomPanels(keep);
    }
    if (keep)
        return;
    // What was moved or emptied meanwhile is made anew, and so are its buttons on the toolbar.
    ApplyCustomization(*m_pCustomization);
    if (!m_pQAT->GetCustomizeButton())
        return;
    m_pQAT->RebuildCommands(commands);
    m_bFullRedraw = TRUE;
    AdjustLayout();
}

// A category key of -1 searches all categories. Otherwise only the first category with that number
// is looked at, and a panel missing there gives null even if another category has it.
CZynRibbonPanel* CZynRibbonBar::FindPanelByKey(int categoryKey, int panelKey) const
{
    for (int i = 0; i < GetCategoryCount(); ++i) {
        const CZynRibbonCategory& category = *m_arCategories[i];
        if (categoryKey != -1 && category.m_nID != categoryKey)
            continue;
        for (int k = 0; k < category.GetPanelCount(); ++k)
            if (category.GetPanel(k)->m_nExtraIndex == panelKey)
                return category.GetPanel(k);
        if (categoryKey != -1)
            return nullptr;
    }
    return nullptr;
}

BOOL CZynRibbonBar::IsPanelInRibbon(const CZynRibbonDefaultPanelButton* button) const
{
    for (int i = 0; button && i < GetCategoryCount(); ++i)
        if (m_arCategories[i]->ContainsPanel(button->m_pPanel))
            return TRUE;
    return FALSE;
}

int CZynRibbonBar::CollectElements(Elements& elements, BOOL commandsOnly, BOOL withPreview, BOOL withHidden) const
{
    elements.RemoveAll();
    const auto add = [&elements](const CZynRibbonCategory* category) {
        if (!category)
            return;
        Elements own;
        // Each category fills a list of its own, which is then appended, so whatever GetElements
        // does to its array can't touch what was collected before.
        category->GetElements(own);
        elements.Append(own);
    };
    add(m_pMainCategory);
    add(m_pBackstageCategory);
    for (int i = 0; i < GetCategoryCount(); ++i) {
        const CZynRibbonCategory* category = m_arCategories[i];
        if ((withPreview || category != m_pPrintPreviewCategory) &&
            (withHidden || !m_pCustomization->IsCategoryHidden(category)))
            add(category);
    }
    // The quick access toolbar, the caption and the tab row aren't part of any category, so
    // callers who want only commands don't get them.
    if (!commandsOnly)
        for (CZynRibbonButtonsGroup* group : std::initializer_list<CZynRibbonButtonsGroup*>{
                 m_pQAT.get(), m_pCaptionElements.get(), m_pTabElements.get()})
            for (int i = 0; i < group->GetCount(); ++i)
                group->GetButton(i)->CollectElements(elements);
    return int(elements.GetSize());
}

// Brings the live categories in line with the recorded changes: first what has no place any more
// goes, then what is missing is made, and only then are keys, numbers and the active category
// settled, as they depend on what is in the bar.
void CZynRibbonBar::ApplyCustomization(const CZynRibbonUserChanges& changes)
{
    if (!m_bCustomization)
        return;
    // ResetCustomCategories passes the bar's own object, which must not be copied onto itself.
    if (&changes != m_pCustomization.get())
        m_pCustomization->CopyFrom(changes);
    const CZynRibbonCustomizationInfo& data = m_pCustomization->GetData();

    for (int i = GetCategoryCount() - 1; i >= 0; --i) {
        CZynRibbonCategory* category = m_arCategories[i];
        // A category of the user's own lives only as long as there is a record of it.
        if (category->m_bRemoved || (category->m_bCustom && !m_pCustomization->FindCustomCategory(category->m_nID)))
            RemoveCategory(i);
        else
            category->ApplyCustomization(*m_pCustomization);
    }
    const auto findCategory = [this](int id) -> CZynRibbonCategory* {
        for (int i = 0; i < GetCategoryCount(); ++i)
            if (m_arCategories[i]->m_nID == id)
                return m_arCategories[i];
        return nullptr;
    };
    const auto addMissing = [this](CZynRibbonCategory* category, const CZynRibbonCustomPanel& record) {
        // Looking for the number first lets the same changes be applied repeatedly without
        // doubling a panel.
        if (!category->FindPanelByID(record.m_nID))
            category->InsertCustomPanel(record.CreatePanel(this, category));
    };
    for (const CZynRibbonCustomCategory& record : data.m_categories.m_custom) {
        // A category that is still there only gets the panels it lacks; one that isn't is made
        // from its record.
        if (CZynRibbonCategory* category = findCategory(record.m_nID))
            for (const CZynRibbonCustomPanel& panel : record.m_panels)
                addMissing(category, panel);
        else
            AddCustomCategory(record.CreateCategory(this));
    }
    // The low 16 bits of the key are the number of the category: 0x00030005 belongs to category 5.
    // Records whose category isn't in the bar are passed over.
    for (const auto& [key, record] : data.m_panels.m_custom)
        if (CZynRibbonCategory* category = findCategory(key & 0xFFFF))
            addMissing(category, record);
    SetCustomKeys();
    RecomputeNextKeys(TRUE, TRUE);

    // The active category may have been hidden just now. It is let go first, so that the next step
    // looks for the first usable one; if there is none, the bar notes that it has no active
    // category.
    if (m_pActiveCategory && !IsCategoryShown(m_pActiveCategory))
        ActivateCategory(nullptr);
    if (!m_pActiveCategory)
        ActivateCategory(FindFirstUsableCategory());
    m_bNoActiveCategory = !m_pActiveCategory;

    // Buttons for panels that are gone go, too.
    for (int i = m_pQAT->GetCount() - 1; i >= 0; --i)
        if (auto* button = DYNAMIC_DOWNCAST(CZynRibbonDefaultPanelButton, m_pQAT->GetButton(i));
            button && !IsPanelInRibbon(button))
            m_pQAT->RemoveButton(i);
    UpdateTabsGroup();
    ForceRecalcLayout();
    if (GetSafeHwnd())
        RedrawWindow();
}

// Gives running numbers in the order of the bar. Panels are counted across all categories, so two
// categories with two user panels each have panels 1 to 4. Must run again whenever the order or
// the set changes.
void CZynRibbonBar::SetCustomKeys()
{
    int categories = 0, panels = 0;
    for (int i = 0; i < GetCategoryCount(); ++i) {
        CZynRibbonCategory* category = m_arCategories[i];
        if (category->m_bCustom)
            category->SetKeys(FormatCustomKeyTip(m_strCustomCategoryKeys, ++categories));
        for (int k = 0; k < category->GetPanelCount(); ++k)
            if (CZynRibbonPanel* panel = category->GetPanel(k); panel->IsMadeByUser())
                panel->SetKeys(FormatCustomKeyTip(m_strCustomPanelKeys, ++panels));
    }
}
