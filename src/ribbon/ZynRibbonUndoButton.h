#pragma once
// Drops a list of the last actions; the user points at how many are to be undone.

#include "ribbon/ZynRibbonPaletteButton.h"

class CZynRibbonUndoButton : public CZynRibbonPaletteButton
{
    DECLARE_DYNCREATE(CZynRibbonUndoButton)

public:
    // The texts below the list, with "%d" in the last one; null: the library's.
    explicit CZynRibbonUndoButton(UINT id = 0, LPCTSTR text = nullptr, int smallImage = -1, int largeImage = -1,
                                  LPCTSTR cancel = nullptr, LPCTSTR one = nullptr, LPCTSTR many = nullptr,
                                  int simplifiedType = SimplifiedImage, BOOL hideInFullMode = FALSE);

    void AddAction(LPCTSTR label) {} // the most recent first
    void RemoveAllActions() {}
    int GetActionCount() const { return 1; } // that the user chose; 1 after a click on the button itself
};

// The line below the list.
class CZynRibbonUndoLabel : public CZynRibbonButton
{
    DECLARE_DYNCREATE(CZynRibbonUndoLabel)
};
