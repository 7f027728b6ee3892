#include "ribbon/ZynRibbonSearchBox.h"

#include "ribbon/ZynRibbonMainPanel.h"

IMPLEMENT_DYNCREATE(CZynRibbonSearchBox, CZynRibbonEdit)

BOOL CZynRibbonSearchBox::OnEditChange()
{
    if (auto* panel = DYNAMIC_DOWNCAST(CZynRibbonMainPanel, GetParentPanel()))
        panel->OnSearchTextChanged(GetEditText());
    return FALSE;
}

// The arrows walk through what was found, while the caret stays here.
BOOL CZynRibbonSearchBox::OnProcessKey(UINT key)
{
    auto* panel = DYNAMIC_DOWNCAST(CZynRibbonMainPanel, GetParentPanel());
    const CZynBaseRibbonElement* highlighted = panel ? panel->GetHighlighted() : nullptr;
    if (!panel || highlighted == this || (highlighted && highlighted->IsDroppedDown()))
        return FALSE;
    return panel->OnSearchKey(key);
}
