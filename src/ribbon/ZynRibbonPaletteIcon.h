#pragma once
// One cell of a gallery: an item, or one of the icons at its right edge that scroll it and drop it down. The gallery
// has all that it shows.

#include "ribbon/ZynRibbonButton.h"

class CZynRibbonPaletteButton;

class CZynRibbonPaletteIcon : public CZynRibbonButton
{
    DECLARE_DYNCREATE(CZynRibbonPaletteIcon)

public:
    enum Navigation { RowUp = -1, RowDown = -2, More = -3 }; // in place of the item's index

    explicit CZynRibbonPaletteIcon(CZynRibbonPaletteButton* gallery = nullptr, int index = 0);

    CZynRibbonPaletteButton* GetGallery() const { return m_pGallery; }
    int GetIndex() const { return m_nIndex; }
    BOOL IsRowUpIcon() const { return m_nIndex == RowUp; }
    BOOL IsMoreIcon() const { return m_nIndex == More; }
    void SetCheckState(BOOL checked, BOOL redraw = TRUE) { m_bCheckState = checked; } // of the item's check box
    BOOL GetCheckState() const { return m_bCheckState; }

    WeakRef<CZynRibbonPaletteIcon> m_neighbours[4]; // left, right, up, down in a popup

private:
    CZynRibbonPaletteButton* m_pGallery;
    int m_nIndex;
    BOOL m_bCheckState = FALSE;
};
