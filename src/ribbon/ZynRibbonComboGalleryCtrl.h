#pragma once
#include "controls/ZynMenuButton.h"
#include "ribbon/ZynRibbonPaletteButton.h"

// A combo box for dialogs whose list is a gallery: an image, a text and perhaps a description for each item. The parent
// gets its id as a command when the user has chosen.
class CZynRibbonComboGalleryCtrl : public CZynMenuButton
{
    DECLARE_DYNCREATE(CZynRibbonComboGalleryCtrl)

public:
    CZynRibbonComboGalleryCtrl();
    ~CZynRibbonComboGalleryCtrl() override;

    int AddItem(LPCTSTR text, int image); // "text\ndescription"; its index
    void AddSubItem(UINT commandID, LPCTSTR text, BOOL onTop = FALSE);
    void RemoveAll();
    void SetImages(UINT id, int imageWidth);
    void SetImages(const CZynImageStrip& images);
    int GetCurSel() const { return m_gallery->GetSelectedItem(); }
    void SetCurSel(int index);
    CZynRibbonPaletteButton& GetGallery() { return *m_gallery; }

    void OnDrawContent(CDC* dc, CRect rect, UINT state) override;
    void OnShowMenu() override;
    BOOL PreTranslateMessage(MSG* msg) override;

protected:
    afx_msg LRESULT OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam);
    afx_msg void OnKeyDown(UINT character, UINT repCnt, UINT flags);
    DECLARE_MESSAGE_MAP()

private:
    std::unique_ptr<CZynRibbonPaletteButton> m_gallery;
    BOOL m_bDescriptions = FALSE; // some item has one, and so every row has room for it
    UINT m_nDpi = 0;
};
