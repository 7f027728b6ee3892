#include "ribbon/ZynRibbonUserChanges.h"

#include "ribbon/ZynRibbonBar.h"

void CZynRibbonUserChanges::GetSortedCategories(const CZynRibbonBar* bar,
                                                CArray<CZynRibbonCategory*, CZynRibbonCategory*>& list) const
{
    list.RemoveAll();
    for (int i = 0; i < bar->GetCategoryCount(); ++i)
        list.Add(bar->GetCategory(i));
}
