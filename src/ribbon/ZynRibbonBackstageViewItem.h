#pragma once
// What a command of the backstage view shows beside the commands. It is added to the command as its only sub-item.

#include "dialogs/ZynPropertySheetCtrl.h"
#include "drawing/ZynImageStrip.h"
#include "ribbon/ZynBaseRibbonElement.h"

// A dialog.
class CZynRibbonBackstageViewItemForm : public CZynBaseRibbonElement
{
    DECLARE_DYNCREATE(CZynRibbonBackstageViewItemForm)

public:
    // The class is CZynDialog, or one derived from it.
    explicit CZynRibbonBackstageViewItemForm(UINT templateID = 0, CRuntimeClass* dialogClass = nullptr,
                                             CSize corner = CSize(0, 0))
        : m_nTemplateID(templateID), m_pDialogClass(dialogClass), m_sizeCorner(corner)
    {
    }

    void SetImages(UINT id, CSize size) {}
    void SetTitle(LPCTSTR title) { m_strTitle = title; }
    void SetRecentPageMode(int mode) {}
    void SetPreviewZoom(int percent) {}
    CRuntimeClass* GetDialogClass() const { return m_pDialogClass; }

    CSize GetLargeSize(CDC* dc) override { return CSize(0, 0); }
    void OnDraw(CDC* dc) override {}
    BOOL CanBeAddedToQAT() const override { return FALSE; }

protected:
    UINT m_nTemplateID;
    CRuntimeClass* m_pDialogClass;
    CSize m_sizeCorner;
    CString m_strTitle;
};

// A property sheet. The caller keeps the pages.
class CZynRibbonBackstageViewItemPropertySheet : public CZynRibbonBackstageViewItemForm
{
    DECLARE_DYNCREATE(CZynRibbonBackstageViewItemPropertySheet)

public:
    void AddPage(CPropertyPage* page) {}
    void AddGroup(LPCTSTR caption) {} // of the pages added after it
    void SetIcons(UINT id, int width) {}
    void SetNavigationWidth(int width) {}
    void SetTransition(int effect, int duration) {} // else the ribbon's
};

class CZynBackstagePropertySheetCtrl : public CZynPropertySheetCtrl
{
    DECLARE_DYNCREATE(CZynBackstagePropertySheetCtrl)
};
