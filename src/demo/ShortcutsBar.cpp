/*
 * Pairs the view names loaded by the application with view classes, and keeps the checked button
 * in sight when its pane changes size.
 */
#include "demo/ShortcutsBar.h"

#include "demo/Panoply.h"

CDemoShortcutsBar::CDemoShortcutsBar()
{
    // In the order of the commands that show them. By name, so that none of them is tied to the frame.
    static const char* const classes[] = {"CPanoplyView", "CView1",  "CView2",  "CView3",  "CView4",
                                          "CView5",       "CView6",  "CView7",  "CView8",  "CView9",
                                          "CView10",      "CView11", "CView12", "CView13", "CView14"};
    const CStringArray& names = static_cast<CPanoplyApp*>(AfxGetApp())->m_arViewNames;
    // FromName gives null for a class that isn't linked in. AddView is called all the same, so
    // that later entries keep their pairing.
    for (INT_PTR i = 0; i < names.GetSize() && i < INT_PTR(std::size(classes)); i++)
        AddView(names[i], CRuntimeClass::FromName(classes[i]));
}

BOOL CDemoShortcutsBar::IsViewAvailable(int index) const
{
    const CZynMultiViewEntry* entry = GetEntry(index);
    return entry && entry->m_pViewClass;
}

LRESULT CDemoShortcutsPane::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    // The base class lays out the buttons first; scrolling before that would go by their old
    // places.
    const LRESULT result = CZynOutlookBarPane::WindowProc(message, wParam, lParam);
    if (message == WM_SIZE || message == WM_DPICHANGED_AFTERPARENT) {
        for (int i = 0; i < GetCount(); ++i)
            if (GetButton(i)->IsChecked())
                EnsureVisible(i);
    }
    return result;
}
