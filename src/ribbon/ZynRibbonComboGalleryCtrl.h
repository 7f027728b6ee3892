#pragma once
#include "controls/ZynMenuButton.h"
#include "ribbon/ZynRibbonPaletteButton.h"

// A combo box for dialogs whose list is a gallery: an image, a text and a description for each item.
class CZynRibbonComboGalleryCtrl : public CZynMenuButton
{
    DECLARE_DYNCREATE(CZynRibbonComboGalleryCtrl)

public:
    int AddItem(LPCTSTR text, int image) { return -1; } // "text\ndescription"; its index
    void AddSubItem(UINT commandID, LPCTSTR text, BOOL onTop = FALSE) {}
    void RemoveAll() {}
    void SetImages(UINT id, int imageWidth) {}
    void SetImages(const CZynImageStrip& images) {}
    int GetCurSel() const { return -1; }
    void SetCurSel(int index) {}
};
