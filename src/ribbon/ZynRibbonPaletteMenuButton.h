/*
 * Holds a ribbon gallery by value inside a toolbar button, and builds the button's popup from it
 * each time one is asked for.
 */
#pragma once
#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "ribbon/ZynRibbonPaletteButton.h"

// A gallery that drops from a toolbar.
class CZynRibbonPaletteMenuButton : public CZynToolbarMenuButton
{
    DECLARE_DYNCREATE(CZynRibbonPaletteMenuButton)

public:
    // Dynamic creation comes through here, so the mode has to be set in this constructor as well.
    CZynRibbonPaletteMenuButton() { m_gallery.m_bButtonMode = TRUE; }
    CZynRibbonPaletteMenuButton(UINT id, LPCTSTR text, int image = NoImage);

    CZynRibbonPaletteButton& GetGallery() { return m_gallery; }
    CZynPopupMenu* CreatePopupMenu(CZynPopupMenu* parentMenu = nullptr) override; // null: the gallery is empty
    BOOL IsEmptyMenuAllowed() const override { return TRUE; }
    void CopyFrom(const CZynToolbarButton& other) override;
    void OnChangeParentWnd(CWnd* parent) override;

private:
    CZynRibbonPaletteButton m_gallery;
};
