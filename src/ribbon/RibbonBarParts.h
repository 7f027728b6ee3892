/*
 * Holds the bodies of the ribbon bar's two visitor templates, which a source must see to call them
 * with a visit of its own, and a helper that loads a string resource by its number.
 */
#pragma once
// For the sources of the ribbon bar: visits of all that stands on it.

#include "core/ZynWindowGuard.h"
#include "ribbon/ZynRibbonBackstageCloseButton.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonButtonsGroup.h"
#include "ribbon/ZynRibbonCaptionButton.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonContextCaption.h"
#include "ribbon/ZynRibbonMainButton.h"
#include "ribbon/ZynRibbonMinimizeButton.h"
#include "ribbon/ZynRibbonQuickAccessToolbar.h"
#include "ribbon/ZynRibbonTabsGroup.h"
#include "ribbon/ZynRibbonUserChanges.h"

template <class Visit>
void CZynRibbonBar::ForEachOwnElement(Visit visit) const
{
    // Only the main button, the search box and the MDI tabs are tested here; the rest reaches the
    // visit as it is.
    if (m_pMainButton)
        visit(m_pMainButton);
    visit(m_pQAT.get());
    visit(m_pTabElements.get());
    visit(m_pCaptionElements.get());
    for (const auto& button : m_captionButtons)
        visit(button.get());
    for (INT_PTR i = 0; i < m_arExtraElements.GetSize(); ++i)
        visit(m_arExtraElements[i]);
    if (m_pSearchBox)
        visit(m_pSearchBox);
    if (m_pCaptionMDITabs)
        visit(m_pCaptionMDITabs);
}

template <class Visit>
void CZynRibbonBar::ForEachCategory(Visit visit) const
{
    // These three may be null and come before the tabs of m_arCategories, in this order.
    for (CZynRibbonCategory* category : {m_pMainCategory, m_pBackstageCategory, m_pStartBackstageCategory})
        if (category)
            visit(category);
    for (INT_PTR i = 0; i < m_arCategories.GetSize(); ++i)
        visit(m_arCategories[i]);
}

inline CString LoadRibbonText(UINT id)
{
    CString text;
    text.LoadString(id);
    return text;
}
