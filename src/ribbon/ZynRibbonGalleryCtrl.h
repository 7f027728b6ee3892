#pragma once
#include "ribbon/ZynRibbonPaletteButton.h"
#include "ribbon/ZynRibbonPanelMenuBar.h"

// A gallery as a control in a dialog. It reports the selected item by ZYLM_ON_HIGHLIGHT_RIBBON_LIST_ITEM, and the
// choice of one by its command.
class CZynRibbonGalleryCtrl : public CZynRibbonPanelMenuBar
{
    DECLARE_DYNCREATE(CZynRibbonGalleryCtrl)

public:
    CZynRibbonGalleryCtrl();
    ~CZynRibbonGalleryCtrl() override;

    using CZynRibbonPanelMenuBar::Create;
    BOOL Create(const RECT& rect, CWnd* parent, UINT id);
    CZynRibbonPaletteButton& GetGallery() { return *m_gallery; } // after it has been filled: RecalcLayout
    void RecalcLayout();
    void SelectItem(int index); // and scrolls to it
    int GetSelectedItem() const { return m_gallery->GetSelectedItem(); }

    virtual void OnDrawItem(CDC* dc, CRect rect, int image, CZynRibbonPaletteIcon* icon, COLORREF text) {}
    virtual void OnActivateItem(BOOL byMouse); // sends the command
    virtual CString GetItemName(const CZynRibbonPaletteIcon* icon) const { return CString(); }

    BOOL m_bClickActivates = FALSE; // a click on the selected item; else two quick ones

    void OnClickButton(CZynRibbonButton* button, CPoint point) override;
    BOOL ClosesByOwnerClick() const override { return FALSE; }
    BOOL OnKey(UINT key) override;

protected:
    afx_msg BOOL OnMouseWheel(UINT flags, short delta, CPoint point);
    afx_msg void OnDestroy();
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point);
    afx_msg void OnKeyDown(UINT key, UINT repeat, UINT flags);
    afx_msg void OnSetFocus(CWnd* oldWindow);
    afx_msg void OnKillFocus(CWnd* newWindow);
    afx_msg void OnEnable(BOOL enable);
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg UINT OnGetDlgCode() { return DLGC_WANTARROWS | DLGC_WANTCHARS; }
    afx_msg LRESULT OnEraseScrollBar(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    void ShowItem(int index);
    void ReportSelection();
    CZynRibbonPaletteIcon* GetShownIcon(int index) const; // the copy on its panel

    std::unique_ptr<CZynRibbonPaletteButton> m_gallery;
    WeakRef<CZynRibbonPaletteIcon> m_pressed;
};

// The templates of new documents.
class CZynNewDocumentGalleryCtrl : public CZynRibbonGalleryCtrl
{
    DECLARE_DYNCREATE(CZynNewDocumentGalleryCtrl)
};
