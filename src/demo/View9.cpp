/*
 * Fills the tree once with a root, 10 groups and 5 items in each group, then opens the root and
 * the first group.
 */
#include "demo/View9.h"

IMPLEMENT_DYNCREATE(CView9, CZynTreeView)

void CView9::OnInitialUpdate()
{
    CZynTreeView::OnInitialUpdate();
    if (m_bIsFilled)
        return;
    constexpr int Groups = 10, Items = 5;
    CZynTreeCtrl* tree = GetTreeCtrl();
    HTREEITEM root = tree->InsertItem(u"Root", 0, 0), first = nullptr;
    CString text;
    for (int group = 1; group <= Groups; group++) {
        text.Format(u"Group %d", group);
        HTREEITEM parent = tree->InsertItem(text, 0, 0, root);
        for (int item = 1; item <= Items; item++) {
            text.Format(u"Item %d", item);
            tree->InsertItem(text, 0, 0, parent);
        }
        // Keeps the handle of Group 1, which is expanded below once it has its items.
        if (!first)
            first = parent;
    }
    tree->Expand(first, TVE_EXPAND);
    tree->Expand(root, TVE_EXPAND);
    m_bIsFilled = TRUE;
}
