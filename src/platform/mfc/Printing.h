#pragma once
// Printing a view: the dialog that asks how, the pages one by one, and their preview.

#include <memory>

#include "platform/gdi/Printing.h"
#include "platform/mfc/Frames.h"

enum : DWORD {
    PD_ALLPAGES = 0,
    PD_SELECTION = 0x1,
    PD_PAGENUMS = 0x2,
    PD_NOSELECTION = 0x4,
    PD_NOPAGENUMS = 0x8,
    PD_COLLATE = 0x10,
    PD_PRINTTOFILE = 0x20,
    PD_PRINTSETUP = 0x40,
    PD_NOWARNING = 0x80,
    PD_RETURNDC = 0x100,
    PD_RETURNIC = 0x200,
    PD_RETURNDEFAULT = 0x400, // no dialog: the default printer's settings
    PD_USEDEVMODECOPIES = 0x40000,
    PD_USEDEVMODECOPIESANDCOLLATE = 0x40000,
    PD_DISABLEPRINTTOFILE = 0x80000,
    PD_HIDEPRINTTOFILE = 0x100000,
};

struct PRINTDLG {
    DWORD lStructSize;
    HWND hwndOwner;
    HGLOBAL hDevMode;  // DEVMODE
    HGLOBAL hDevNames; // DEVNAMES
    HDC hDC;
    DWORD Flags;
    WORD nFromPage;
    WORD nToPage;
    WORD nMinPage;
    WORD nMaxPage;
    WORD nCopies;
};

// The dialogs for printing and, with `printSetupOnly`, for the printer and its paper. Whoever gets hDevMode and
// hDevNames out of m_pd owns them (CWinApp::SelectPrinter takes them), and the device context.
class CPrintDialog : public CDialog
{
    DECLARE_DYNAMIC(CPrintDialog)

public:
    explicit CPrintDialog(BOOL printSetupOnly,
                          DWORD flags = PD_ALLPAGES | PD_USEDEVMODECOPIES | PD_NOPAGENUMS | PD_HIDEPRINTTOFILE |
                                        PD_NOSELECTION,
                          CWnd* parentWnd = nullptr);
    CPrintDialog(const CPrintDialog&) = delete;

    INT_PTR DoModal() override;
    BOOL GetDefaults(); // the default printer's, without asking

    int GetCopies() const;
    BOOL PrintCollate() const { return (m_pd.Flags & PD_COLLATE) != 0; }
    BOOL PrintSelection() const { return (m_pd.Flags & PD_SELECTION) != 0; }
    BOOL PrintRange() const { return (m_pd.Flags & PD_PAGENUMS) != 0; }
    BOOL PrintAll() const { return !PrintRange() && !PrintSelection(); }
    int GetFromPage() const { return PrintRange() ? m_pd.nFromPage : -1; }
    int GetToPage() const { return PrintRange() ? m_pd.nToPage : -1; }
    LPDEVMODE GetDevMode() const; // locked once more: GlobalUnlock(m_pd.hDevMode)
    CString GetDriverName() const;
    CString GetDeviceName() const;
    CString GetPortName() const;
    HDC GetPrinterDC() const { return m_pd.hDC; }
    HDC CreatePrinterDC(); // from the names and the mode; also stands in m_pd

    PRINTDLG m_pd{};

protected:
    BOOL OnInitDialog() override;
    void OnOK() override;
    afx_msg void OnPrinterSelected();
    afx_msg void OnProperties();
    afx_msg void OnRangeChanged();
    afx_msg void OnPagesChanged();
    afx_msg void OnCopiesChanged();
    afx_msg void OnPaperChanged();
    DECLARE_MESSAGE_MAP()

private:
    struct State; // the lists that the controls show
    std::shared_ptr<State> m_state;
};

// One print job or preview, as the view and whoever drives it see it.
struct CPrintInfo {
    CPrintInfo();
    ~CPrintInfo();
    CPrintInfo(const CPrintInfo&) = delete;
    CPrintInfo& operator=(const CPrintInfo&) = delete;

    CPrintDialog* m_pPD; // owned
    BOOL m_bDocObject = FALSE;
    BOOL m_bPreview = FALSE;
    BOOL m_bDirect = FALSE;          // without the dialog
    BOOL m_bContinuePrinting = TRUE; // OnPrepareDC clears it when there are no more pages
    UINT m_nCurPage = 1;
    UINT m_nNumPreviewPages = 0; // 1 or 2; 0: as last time
    CString m_strPageDesc;       // "Page %u\nPages %u-%u\n"
    LPVOID m_lpUserData = nullptr;
    CRect m_rectDraw; // where a page is drawn, in logical units
    UINT m_nOffsetPage = 0;
    DWORD m_dwFlags = 0;

    void SetMinPage(UINT minPage) { m_pPD->m_pd.nMinPage = WORD(minPage); }
    void SetMaxPage(UINT maxPage) { m_pPD->m_pd.nMaxPage = WORD(maxPage); }
    UINT GetMinPage() const { return m_pPD->m_pd.nMinPage; }
    UINT GetMaxPage() const { return m_pPD->m_pd.nMaxPage; } // 0xFFFF: nobody knows
    UINT GetFromPage() const { return m_pPD->m_pd.nFromPage; }
    UINT GetToPage() const { return m_pPD->m_pd.nToPage; }
    UINT GetOffsetPage() const { return m_nOffsetPage; }
};

// Draws a printer's page elsewhere, smaller: text breaks and measures as on the paper, because all of it is drawn in
// the printer's own units. The attribute device is the printer, the output a window's or a memory device context; what
// is drawn stands there when the output is released. Beside the printable part of the paper nothing is drawn.
class CPreviewDC : public CDC
{
    DECLARE_DYNAMIC(CPreviewDC)

public:
    CPreviewDC() { m_bPrinting = TRUE; }
    ~CPreviewDC() override;

    void SetAttribDC(HDC dc) override;
    void SetOutputDC(HDC dc) override;
    void ReleaseAttribDC() override;
    void ReleaseOutputDC() override;

    // How many pixels of the output stand for how many of the printer: 96 to 600 shows a page as large as it is.
    void SetScaleRatio(int numerator, int denominator);
    void SetTopLeftOffset(CSize topLeft); // where the printer's (0, 0) stands in the output, in its pixels

private:
    void Connect();

    HDC m_output = nullptr;
    CSize m_topLeft;
    int m_scaleNumerator = 1, m_scaleDenominator = 1;
};

// A bar made of a dialog template, which takes its height from the frame's client area.
class CDialogBar : public CWnd
{
    DECLARE_DYNAMIC(CDialogBar)

public:
    BOOL Create(CWnd* parentWnd, UINT idTemplate, DWORD style, UINT id);

    CSize m_sizeDefault;

protected:
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override; // the frame's commands
    afx_msg LRESULT OnSizeParent(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnIdleUpdateCmdUI(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()
};

// Takes the place of a view in its frame and shows the pages that it would print.
class CPreviewView : public CScrollView
{
    DECLARE_DYNCREATE(CPreviewView)

public:
    CPreviewView();
    ~CPreviewView() override;

    BOOL SetPrintView(CView* printView);

    enum { ZOOM_OUT = 0, ZOOM_MIDDLE = 1, ZOOM_IN = 2 };
    // Writes the pages' numbers to the frame's status bar.
    virtual void OnDisplayPageNumber(UINT page, UINT pagesDisplayed);
    // The point, in the page's pixels as it is shown, comes to the middle.
    virtual void SetZoomState(UINT newState, UINT page, CPoint point);
    void SetCurrentPage(UINT page);

    CView* m_pOrigView = nullptr;                  // the active one before, shown again afterwards
    CView* m_pPrintView = nullptr;                 // the one that prints
    CPrintPreviewState* m_pPreviewState = nullptr; // owned
    CPreviewDC* m_pPreviewDC = nullptr;
    CPrintInfo* m_pPreviewInfo = nullptr;
    CDialogBar* m_pToolBar = nullptr; // the frame's, for as long
    CDC m_dcPrint;
    UINT m_nZoomState = ZOOM_OUT;
    UINT m_nPages = 1;        // side by side
    UINT m_nZoomOutPages = 1; // as many again when zoomed out
    UINT m_nCurrentPage = 1;

protected:
    void OnDraw(CDC* dc) override {}
    void OnActivateView(BOOL activate, CView* activateView, CView* deactiveView) override;
    void OnUpdate(CView* sender, LPARAM hint, CObject* hintObject) override;

    afx_msg int OnCreate(LPCREATESTRUCT lpcs);
    afx_msg void OnDestroy();
    afx_msg void OnPaint();
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg BOOL OnEraseBkgnd(CDC* dc);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg BOOL OnSetCursor(CWnd* window, UINT hitTest, UINT message);
    afx_msg void OnVScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar);
    afx_msg void OnHScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar);
    afx_msg BOOL OnMouseWheel(UINT flags, short zDelta, CPoint pt);
    afx_msg void OnKeyDown(UINT character, UINT repCnt, UINT flags);
    afx_msg void OnPreviewClose();
    afx_msg void OnNumPageChange();
    afx_msg void OnNextPage();
    afx_msg void OnPrevPage();
    afx_msg void OnPreviewPrint();
    afx_msg void OnZoomIn();
    afx_msg void OnZoomOut();
    afx_msg void OnUpdateNumPageChange(CCmdUI* cmdUI);
    afx_msg void OnUpdateNextPage(CCmdUI* cmdUI);
    afx_msg void OnUpdatePrevPage(CCmdUI* cmdUI);
    afx_msg void OnUpdateZoomIn(CCmdUI* cmdUI);
    afx_msg void OnUpdateZoomOut(CCmdUI* cmdUI);
    DECLARE_MESSAGE_MAP()

private:
    friend class CView;
    struct Shown; // a page as it was drawn
    struct Places;

    Places Arrange() const;
    void UpdateBars();
    const Shown* Show(UINT page, CSize size);
    BOOL HasPage(UINT page);
    UINT LastPage() const;
    void PaintPages(CDC& dc, const CRect& client);

    std::vector<std::unique_ptr<Shown>> m_shown;
    CPoint m_scroll; // of one page that is larger than the view
};
