#pragma once
#include <memory>
#include <vector>

#include "controls/ZynEdit.h"
#include "controls/ZynSliderCtrl.h"
#include "controls/ZynSpinButtonCtrl.h"
#include "controls/ZynStatic.h"
#include "controls/ZynURLLinkButton.h"
#include "dialogs/ZynDialog.h"
#include "ribbon/ZynRibbonComboGalleryCtrl.h"

class CZynPrintPreviewCtrl;

struct CZynPrinterEntry {
    CString m_strServer;
    CString m_strName;
    CString m_strPort;
    CString m_strDriver;
    DWORD m_dwAttributes = 0; // PRINTER_ATTRIBUTE_
    DWORD m_dwStatus = 0;     // PRINTER_STATUS_

    CString GetDisplayText() const; // "name\nstatus"
    CString GetStatusText() const;
};

struct CZynPaperEntry {
    WORD m_nPaper = 0; // DMPAPER_
    CString m_strName;
    CSize m_size; // tenths of a millimetre
};

// The page of the backstage view that prints the active view: printer, pages and paper on the left, the pages as they
// will be printed on the right. "Print" closes the backstage view, and the view prints without asking again.
class CZynRibbonBackstagePagePrint : public CZynDialog
{
    DECLARE_DYNCREATE(CZynRibbonBackstagePagePrint)

public:
    explicit CZynRibbonBackstagePagePrint(UINT templateID = 0, CWnd* parentWnd = nullptr); // 0: the library's
    ~CZynRibbonBackstagePagePrint() override;

    using CZynDialog::Create;
    BOOL Create(UINT templateID, CWnd* parentWnd = nullptr) override;

    int m_nPreviewZoom = 100; // percent, at most

protected:
    virtual void InitControls();
    virtual CView* GetPrintView() { return nullptr; } // null: the frame's active view
    virtual void UpdateFonts();
    // Between the controls and the printer's settings; with refresh the preview follows.
    virtual void UpdateSettings(BOOL save, BOOL refresh);
    virtual CZynPrintPreviewCtrl* CreatePreviewCtrl();
    virtual void ResetPendingPrint();
    virtual BOOL PreparePrint(); // FALSE: something was entered that can't be printed
    virtual BOOL IsCurrentPrinter(LPCTSTR name, LPCTSTR port) { return FALSE; }

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* dx) override;
    void OnOK() override {} // the page stays where it is
    void OnCancel() override {}

    afx_msg void OnDestroy();
    afx_msg void OnHScroll(UINT code, UINT pos, CScrollBar* scrollBar);
    afx_msg void OnSettingChange(UINT flags, LPCTSTR section);
    afx_msg LRESULT OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    afx_msg void OnPrint();
    afx_msg void OnPrinterChanged();
    afx_msg void OnPrinterProperties();
    afx_msg void OnPrintToFile();
    afx_msg void OnUpdatePrintToFile(CCmdUI* cmdUI);
    afx_msg void OnCollationChanged();
    afx_msg void OnPaperChanged();
    afx_msg void OnPagesTyped();
    afx_msg void OnPreviousPage();
    afx_msg void OnNextPage();
    afx_msg void UpdatePageNumber();
    afx_msg void UpdateZoom();
    DECLARE_MESSAGE_MAP()

private:
    enum PageChoice { AllPages, Selection, CurrentPage, Range }; // in the order of their images

    CView* FindView();
    void ShowPreview(const CRect& rect, CWnd* before);
    void AnchorControls();
    PRINTDLG* GetSettings() const; // null without a preview
    BOOL HasPrinter() const;
    void FillPages(const PRINTDLG& settings);
    void FillPrinters();
    void FillPapers(int preferred);
    void SelectPaper(int paper);
    void SaveSettings(PRINTDLG& settings);
    void LoadSettings(const PRINTDLG& settings);
    void SetCopies(int copies, BOOL byPrinter);
    int GetCopies() const;
    PageChoice GetPageChoice() const;

    CZynStatic m_headings[3];
    CZynButton m_btnPrint;
    CZynEdit m_wndCopies;
    CZynSpinButtonCtrl m_wndCopiesSpin;
    CZynRibbonComboGalleryCtrl m_wndPrinters;
    CZynURLLinkButton m_btnProperties;
    CZynRibbonComboGalleryCtrl m_wndPages;
    CZynEdit m_wndFrom;
    CZynEdit m_wndTo;
    CZynRibbonComboGalleryCtrl m_wndCollation;
    CZynRibbonComboGalleryCtrl m_wndOrientation;
    CZynRibbonComboGalleryCtrl m_wndPapers;
    CZynButton m_btnPrevious;
    CZynButton m_btnNext;
    CZynStatic m_wndPageNumber;
    CZynStatic m_wndZoomText;
    CZynSliderCtrl m_wndZoom;
    std::unique_ptr<CZynPrintPreviewCtrl> m_pPreview;

    int m_nCopies = 1;
    UINT m_nFrom = 1;
    UINT m_nTo = 0xFFFF; // not said
    std::vector<PageChoice> m_arPages;
    std::vector<CZynPrinterEntry> m_arPrinters;
    std::vector<CZynPaperEntry> m_arPapers;
    HWND m_hPrintTarget = nullptr; // prints when the page has gone
    BOOL m_bChangingPrinter = FALSE;
    BOOL m_bFillingPages = FALSE; // the page writes to "From" and "To" itself
};
