// What the user's changes make of the ribbon. Names, order and what is hidden are asked for where they are needed; here
// stands what brings categories and panels of the user's own into the bar and out of it.

#include <algorithm>

#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonContextCaption.h"
#include "ribbon/ZynRibbonMainButton.h"
#include "ribbon/ZynRibbonQuickAccessToolbar.h"
#include "ribbon/ZynRibbonUserChanges.h"

CString CZynRibbonBar::FormatCustomKeyTip(const CString& prefix, int number)
{
    CString keys;
    if (number < 10)
        keys.Format(u"%s%d", LPCTSTR(prefix), number);
    else
        keys.Format(u"%s%c", LPCTSTR(prefix), u'A' + number - 10);
    return keys;
}

void CZynRibbonBar::RecomputeNextKeys(BOOL categories, BOOL panels)
{
    int maxCategory = 1, maxPanel = 1, categoryCount = 0, panelCount = 0;
    for (int i = 0; i < GetCategoryCount(); ++i) {
        const CZynRibbonCategory& category = *m_arCategories[i];
        maxCategory = std::max(maxCategory, category.m_nID);
        categoryCount += category.m_nID != -1;
        for (int k = 0; k < category.GetPanelCount(); ++k) {
            maxPanel = std::max(maxPanel, category.GetPanel(k)->m_nExtraIndex);
            panelCount += category.GetPanel(k)->m_nExtraIndex != -1;
        }
    }
    if (categories)
        m_nNextCategoryKey = std::max(maxCategory, categoryCount) + 1;
    if (panels)
        m_nNextPanelKey = std::max(maxPanel, panelCount) + 1;
}

void CZynRibbonBar::AddCustomCategory(CZynRibbonCategory* category, int custom)
{
    if (custom != 2)
        category->m_bCustom = custom;
    if (category->m_nID == -1)
        category->m_nID = m_nNextCategoryKey;
    m_nNextCategoryKey = std::max(m_nNextCategoryKey, category->m_nID + 1);
    m_arCategories.Add(category);
}

void CZynRibbonBar::ResetCustomCategories(BOOL keep)
{
    for (int i = GetCategoryCount() - 1; i >= 0; --i) {
        CZynRibbonCategory* category = m_arCategories[i];
        if (!keep && category->m_bCustom) {
            RemoveCategory(i);
            continue;
        }
        category->m_bCustom = FALSE;
        category->RemoveCustomPanels(keep);
    }
    if (!keep)
        RecomputeNextKeys(TRUE, TRUE);
}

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
    if (!commandsOnly)
        for (CZynRibbonButtonsGroup* group : std::initializer_list<CZynRibbonButtonsGroup*>{
                 m_pQAT.get(), m_pCaptionElements.get(), m_pTabElements.get()})
            for (int i = 0; i < group->GetCount(); ++i)
                group->GetButton(i)->CollectElements(elements);
    return int(elements.GetSize());
}

void CZynRibbonBar::ApplyCustomization(const CZynRibbonUserChanges& changes)
{
    if (!m_bCustomization)
        return;
    m_pCustomization->CopyFrom(changes);

    int customCategories = 0, customPanels = 0;
    for (int i = 0; i < GetCategoryCount();) {
        CZynRibbonCategory* category = m_arCategories[i];
        if (category->m_bCustom) {
            if (!m_pCustomization->FindCustomCategory(category->m_nID)) {
                RemoveCategory(i);
                continue;
            }
            category->ApplyCustomization(*m_pCustomization);
            category->SetKeys(FormatCustomKeyTip(m_strCustomCategoryKeys, ++customCategories));
        } else
            for (int k = 0; k < category->GetPanelCount();) {
                CZynRibbonPanel* panel = category->GetPanel(k);
                if (panel->m_bCreatedByCustomization && !m_pCustomization->FindCustomPanel(panel)) {
                    category->RemovePanel(k);
                    continue;
                }
                if (panel->m_bCreatedByCustomization)
                    panel->SetKeys(FormatCustomKeyTip(m_strCustomPanelKeys, ++customPanels));
                ++k;
            }
        ++i;
    }
    RecomputeNextKeys(TRUE, TRUE);

    const auto isUsable = [this](const CZynRibbonCategory* category) {
        return category->IsVisible() && !category->IsHiddenInAppMode() && !m_pCustomization->IsCategoryHidden(category);
    };
    if (m_pActiveCategory && m_pCustomization->IsCategoryHidden(m_pActiveCategory)) {
        m_pActiveCategory->SetActive(FALSE);
        m_pActiveCategory = nullptr;
    }
    for (int i = 0; !m_pActiveCategory && i < GetCategoryCount(); ++i)
        if (isUsable(m_arCategories[i]) && !m_arCategories[i]->m_pContextCaption) {
            m_pActiveCategory = m_arCategories[i];
            m_pActiveCategory->SetActive(TRUE);
        }
    m_bNoActiveCategory = !m_pActiveCategory;

    // Buttons for panels that are gone go, too.
    for (int i = m_pQAT->GetCount() - 1; i >= 0; --i)
        if (auto* button = DYNAMIC_DOWNCAST(CZynRibbonDefaultPanelButton, m_pQAT->GetButton(i));
            button && !IsPanelInRibbon(button))
            m_pQAT->RemoveButton(i);
    ForceRecalcLayout();
    if (GetSafeHwnd())
        RedrawWindow();
}
