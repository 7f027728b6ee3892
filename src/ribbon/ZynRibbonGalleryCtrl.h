#pragma once
#include "ribbon/ZynRibbonPaletteButton.h"
#include "ribbon/ZynRibbonPanelMenuBar.h"

// A gallery as a control in a dialog.
class CZynRibbonGalleryCtrl : public CZynRibbonPanelMenuBar
{
    DECLARE_DYNCREATE(CZynRibbonGalleryCtrl)

public:
    using CZynRibbonPanelMenuBar::Create;
    BOOL Create(const RECT& rect, CWnd* parent, UINT id) { return FALSE; }
    CZynRibbonPaletteButton& GetGallery() { return m_gallery; } // the program fills it, then lays the control out

    virtual void OnDrawItem(CDC* dc, CRect rect, int image, CZynRibbonPaletteIcon* icon, COLORREF text) {}
    virtual void OnActivateItem(BOOL byMouse) {}
    virtual CString GetItemName(const CZynRibbonPaletteIcon* icon) const { return CString(); }

private:
    CZynRibbonPaletteButton m_gallery;
};

// The templates of new documents.
class CZynNewDocumentGalleryCtrl : public CZynRibbonGalleryCtrl
{
    DECLARE_DYNCREATE(CZynNewDocumentGalleryCtrl)
};
