#pragma once
// The edit of the library: framed and coloured by the theme, with a prompt or an error text in place of the text, a
// button at its right, an image at its left, completion, and scroll bars of the theme.

#include <functional>

#include "controls/ZynNcScrollBars.h"
#include "drawing/ZynImageStrip.h"

class CZynCalculator;
class CZynCalculatorPopup;
class CZynDialog;
class CZynEditDropDownList;

// -1: the theme's or the system's.
struct CZynEditColorTheme {
    COLORREF clrBackground = COLORREF(-1);
    COLORREF clrText = COLORREF(-1);
    COLORREF clrPrompt = COLORREF(-1); // and the button's image
    COLORREF clrBorder = COLORREF(-1);
    COLORREF clrBorderFocused = COLORREF(-1);
    COLORREF clrImageHot = COLORREF(-1);
};

class CZynEdit : public CEdit
{
    DECLARE_DYNCREATE(CZynEdit)

public:
    enum BrowseMode { NoBrowse, Custom, Calculator, File, Folder, PopupDialog, PasswordPeek }; // what the button does
    enum ButtonSide { NoButton, Right, Left };

    CZynEdit();
    ~CZynEdit() override;

    // --- Texts in place of the text. The prompt shows while there is none; the error text covers any, until the user
    // changes it.
    void SetPrompt(LPCTSTR lpszPrompt, COLORREF clr = COLORREF(-1), BOOL bRedraw = TRUE, BOOL bShowWhenFocused = FALSE);
    void SetErrorMessage(LPCTSTR lpszText, COLORREF clr = COLORREF(-1), BOOL bRedraw = TRUE,
                         BOOL bShowWhenFocused = FALSE);
    const CString& GetPrompt() const { return m_strPrompt; }

    // --- Look
    void SetColorTheme(const CZynEditColorTheme& colors, BOOL bRedraw = TRUE);
    virtual void SetVerticalAlignment(int nAlignment); // of a single line: 0 at the top, 6 centred, else at the bottom
    void SetRecolorImages(BOOL bRecolor = TRUE);       // the button's images take the prompt's colour
    BOOL SetLeftImage(UINT nImageId);                  // 0: none
    void SetLeftImage(HICON hIcon);                    // the caller's
    // Draws its border together with an up-down control beside it.
    void SetBuddySpin(CWnd* pSpin);

    // --- The button
    void EnableBrowseButton(BOOL bEnable = TRUE, LPCTSTR lpszLabel = u"..."); // OnBrowse is the owner's
    void EnableSearchMode(BOOL bEnable = TRUE, LPCTSTR lpszPrompt = nullptr, COLORREF clrPrompt = COLORREF(-1),
                          BOOL bRedraw = TRUE, BOOL bShowWhenFocused = TRUE);
    void EnableFileButton(BOOL bOpen = TRUE, LPCTSTR lpszDefaultExtension = nullptr, LPCTSTR lpszFilter = nullptr,
                          LPCTSTR lpszFolder = nullptr);
    // The kind is that of CZynShellServices::BrowseForFolder.
    void EnableFolderButton(LPCTSTR lpszTitle = nullptr, LPCTSTR lpszFolder = nullptr, UINT nFlags = 1, int nKind = 0);
    void EnablePasswordPeek(BOOL bEnable = TRUE); // the text can be read as long as the button is pressed
    void EnableCalculatorButton(const CStringList* pAdditionalCommands = nullptr,
                                const CList<UINT, UINT>* pUserCommands = nullptr, LPCTSTR lpszFormat = nullptr);
    // The dialog's class is derived from CZynDialog; CZynPopupDlg knows how to give its result back.
    void EnablePopupDialogButton(CRuntimeClass* pDialogClass, UINT nDialogId, LPARAM lUserValue = 0,
                                 BOOL bResizable = FALSE, BOOL bRightAlign = FALSE);
    void SetBrowseButtonToolTip(LPCTSTR lpszText, LPCTSTR lpszDescription = nullptr);
    void SetWholeControlIsButton(BOOL bSet = TRUE); // every point of it; there is no caret
    BrowseMode GetBrowseMode() const { return m_browseMode; }
    CZynCalculatorPopup* GetCalculatorPopup() const { return m_pCalculatorPopup; } // null while there is none
    void OnCalculatorClosed();
    BOOL LoadDefaultImages();

    // --- Completion, in a list below the edit. Without files the owner fills it (ZYLM_EDIT_ON_FILL_AUTOCOMPLETE_LIST).
    void EnableFileSystemAutoComplete(BOOL bFoldersOnly, LPCTSTR lpszBaseFolder = nullptr,
                                      LPCTSTR lpszFilter = nullptr);   // patterns between ";" or "|"
    void SetAutoCompleteHighlight(COLORREF clrBack, COLORREF clrText); // of what was typed; 0xFF000000 is the theme's
    void CreateAutoCompleteList(const CStringList& lstTexts);
    void CloseAutoCompleteList();
    BOOL UpdateAutoCompleteHighlight();
    BOOL IsAutoCompleteListOpen() const;
    // Completes in the text itself: gets what was typed and fills in the whole text; negative: there is none.
    std::function<int(const CString& strText, CString& strCompletion)> m_fnCompleteInline;

    // --- For derived edits, in their order
    virtual BOOL HasOwnerControl() { return FALSE; } // it belongs to a toolbar's button or a date picker
    virtual void OnBrowse();
    virtual void OnDrawBrowseButton(CDC* pDC, CRect rect, BOOL bPressed, BOOL bHot);
    virtual void OnDrawImage(CDC* pDC, CRect rect);
    virtual void OnChangeLayout();
    virtual void OnAfterUpdate(); // the button has changed the text
    virtual BOOL IsCalculatorChar(UINT nChar);
    virtual void OnCalculatorUserCommand(CZynCalculator* pCalculator, UINT nCommand) {}
    virtual BOOL OnIllegalFileName(CString& strName); // TRUE: the dialog opens with what is left in it
    virtual void OnBeforeShowPopupDlg(CZynDialog* pDialog) {}
    virtual void ClosePopupDlg(BOOL bOK, LPARAM lParam);
    virtual BOOL IsPromptVisible();
    virtual void OnDrawPrompt(CDC* pDC, BOOL bPrompt, BOOL bPrinting);
    virtual void OnDrawNonClientParts(CDC* pDC, BOOL bPrinting);
    virtual void OnFillBrowseButtonBack(CDC* pDC, CRect rect);
    virtual BOOL OnGetAutoCompleteList(const CString& strText, CStringList& lstTexts);
    virtual BOOL IsBrowseButtonEnabled();
    virtual void OnFillBackground(CDC* pDC, CRect rect);

    BOOL m_bVisualManagerStyle;
    BOOL m_bOnGlass = FALSE;
    BOOL m_bNoRoundedCorners = FALSE;
    BOOL m_bLibraryFileDialog = FALSE; // for the file button
    BOOL m_bReadOnlyDisablesButton = FALSE;
    BOOL m_bNoFrameAccelerators = FALSE; // the frame's keys are the edit's while it has the focus
    ButtonSide m_buttonSide = NoButton;  // while the border is painted: where a spin button joins it

    // What the calculator offers and how it shows numbers
    CStringList m_lstAdditionalCommands;
    CList<UINT, UINT> m_lstUserCommands;
    CString m_strDisplayFormat;

protected:
    void PreSubclassWindow() override;
    BOOL PreTranslateMessage(MSG* pMsg) override;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

    afx_msg int OnCreate(LPCREATESTRUCT lpCreateStruct);
    afx_msg void OnDestroy();
    afx_msg void OnSize(UINT nType, int cx, int cy);
    afx_msg void OnNcCalcSize(BOOL bCalcValidRects, NCCALCSIZE_PARAMS* lpncsp);
    afx_msg void OnNcPaint();
    afx_msg LRESULT OnNcHitTest(CPoint point);
    afx_msg void OnNcMouseMove(UINT nHitTest, CPoint point);
    afx_msg void OnNcLButtonDown(UINT nHitTest, CPoint point);
    afx_msg void OnNcLButtonDblClk(UINT nHitTest, CPoint point);
    afx_msg void OnMouseMove(UINT nFlags, CPoint point);
    afx_msg void OnLButtonDown(UINT nFlags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT nFlags, CPoint point);
    afx_msg void OnLButtonUp(UINT nFlags, CPoint point);
    afx_msg void OnCancelMode();
    afx_msg void OnCaptureChanged(CWnd* pWnd);
    afx_msg BOOL OnSetCursor(CWnd* pWnd, UINT nHitTest, UINT message);
    afx_msg void OnPaint();
    afx_msg void OnSetFocus(CWnd* pOldWnd);
    afx_msg void OnKillFocus(CWnd* pNewWnd);
    afx_msg void OnKeyDown(UINT nChar, UINT nRepCnt, UINT nFlags);
    afx_msg void OnContextMenu(CWnd* pWnd, CPoint point);
    afx_msg void OnEnable(BOOL bEnable);
    afx_msg HBRUSH CtlColor(CDC* pDC, UINT nCtlColor);
    afx_msg BOOL OnTextChange();
    afx_msg BOOL OnNeedTipText(UINT nID, NMHDR* pNMHDR, LRESULT* pResult);
    afx_msg LRESULT OnSetText(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPrint(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetCueBanner(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetCueBanner(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnShowBalloonTip(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPostedLayout(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetControlVisualManagerMode(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetControlAero(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnRoundedCornersAllowed(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnIsControlActive(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    friend class CZynEditDropDownList;

    class ScrollBars : public CZynNcScrollBars
    {
    public:
        explicit ScrollBars(CZynEdit& edit) : CZynNcScrollBars(&edit), m_Edit(edit) {}
        LRESULT OwnerWindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
        BOOL IsEnabled() override;
        BOOL OnThumbTrack(int nBar, int nPos) override;
        BOOL OnFillScrollBarArea(CDC* pDC, CRect rect, BOOL bHorz, COLORREF* pclrThumb) override;

    private:
        CZynEdit& m_Edit;
    };

    enum Tool : UINT_PTR { PromptTool = 1, ButtonTool };

    // Three looks of the same images.
    struct ButtonImages {
        CZynImageStrip plain;
        CZynImageStrip normal; // recoloured
        CZynImageStrip hot;
        void Clear();
        void Recolor(COLORREF clrFrom, COLORREF clrNormal, COLORREF clrHot); // the last two strips
    };

    void Initialize();
    BOOL IsMultiLine() const { return (GetStyle() & ES_MULTILINE) != 0; }
    BOOL IsEditable() const { return IsWindowEnabled() && !(GetStyle() & ES_READONLY); }
    void RedrawFrame(BOOL bNow = TRUE);
    CWnd* GetOwnerOrParent() const;
    CString GetText() const;
    void ReplaceText(const CString& strText); // without asking for completions

    // Prompt
    BOOL HasPrompt() const { return !m_strPrompt.IsEmpty() || !m_strError.IsEmpty(); }
    BOOL CheckTextEmpty(); // TRUE: it was otherwise
    void StorePrompt(CString& strStored, COLORREF& clrStored, LPCTSTR lpszText, COLORREF clr, BOOL bRedraw,
                     BOOL bShowWhenFocused);
    CString GetShownPrompt() const; // translated
    UINT GetPromptFormat() const;
    COLORREF GetPromptColor();

    // Layout and images
    int GetImageAreaWidth() const;
    CRect GetButtonRect(); // in the window; empty: there is none
    CRect GetMouseRect();  // in client coordinates: where a press is one of the button
    BOOL IsOnButton(CPoint point) { return m_browseMode != NoBrowse && GetMouseRect().PtInRect(point); }
    int GetSpinSide() const; // ButtonSide
    void SetBrowseMode(BrowseMode mode);
    void UpdateToolTip();
    void AddTool(UINT_PTR nTool, const CRect& rect);
    BOOL GetImageColors(COLORREF& clrImage, COLORREF& clrHot, COLORREF& clrFrom, BOOL bSearch);
    void PrepareRecoloredImages(BOOL bForce);
    void PrepareClearImages(BOOL bForce);
    void PrepareImages();
    HBRUSH GetBackBrush();
    COLORREF GetHighlightColor(COLORREF clr) const;
    BOOL DrawsRecoloredImages() const;
    void DrawBorder(CDC* pDC, CRect rect);
    void DrawStripImage(CDC* pDC, CRect rect, CZynImageStrip& strip, int nImage, BOOL bPressed, BOOL bEnabled);

    // Input
    BOOL TranslateListKey(MSG* pMsg);
    void PressButton();
    void ReleaseButton();
    void StartPeek();
    void EndPeek();
    void SetFrameAccelerators(BOOL bOn);
    void AfterFocusChange();
    void HideBalloon();

    // Completion
    BOOL CompleteInline();
    void UpdateAutoComplete();
    BOOL FindFiles(const CString& strText, CStringList& lstTexts) const;
    void TakeListItem(int nIndex);

    void BrowseForFile();
    void BrowseForFolder();
    void ShowPopupDlg();
    void ShowCalculator();
    void TakeBrowsedPath(const CString& strPath);

    ScrollBars m_ScrollBars;
    CZynEditColorTheme m_Colors;
    CBrush m_brBackground;

    int m_nVertAlignment = 0;
    int m_nTopOffset = 0; // empty bands above and below the line
    int m_nBottomOffset = 0;
    int m_nLeftBorder = 0;
    int m_nTopBorder = 0;
    BOOL m_bLayoutPending = FALSE; // asked for before there was a window
    BOOL m_bInLayout = FALSE;

    BrowseMode m_browseMode = NoBrowse;
    CString m_strButtonLabel;
    int m_nButtonWidth = 20;
    ButtonImages m_ButtonImages;
    BOOL m_bDefaultImages = FALSE;
    BOOL m_bRecolorImages = FALSE;
    BOOL m_bWholeControlIsButton = FALSE;
    BOOL m_bButtonHot = FALSE;
    BOOL m_bButtonPressed = FALSE;
    BOOL m_bButtonCaptured = FALSE; // pressed, and the mouse may be elsewhere by now
    BOOL m_bPeeking = FALSE;
    TCHAR m_cPassword = 0; // while its text can be read
    CString m_strButtonTip;
    CString m_strButtonDescription;

    BOOL m_bSearchMode = FALSE;
    ButtonImages m_ClearImages;
    CString m_strPrompt;
    COLORREF m_clrPrompt = COLORREF(-1);
    CString m_strError;
    COLORREF m_clrError = COLORREF(-1);
    BOOL m_bPromptWithFocus = FALSE;
    BOOL m_bTextEmpty = TRUE; // when it was last looked at
    BOOL m_bPromptCutOff = FALSE;
    CToolTipCtrl* m_pToolTip = nullptr;
    BOOL m_bPrintingSelf = FALSE;

    CZynImageStrip m_LeftImage;
    HWND m_hwndBuddySpin = nullptr;
    HWND m_hwndAccelFrame = nullptr;
    HACCEL m_hSavedAccel = nullptr;
    BOOL m_bBalloon = FALSE;      // the system's is open
    HWND m_hwndBalloon = nullptr; // the library's
    BOOL m_bInSetText = FALSE;
    BOOL m_bInContextMenu = FALSE;
    BOOL m_bKeyMessage = FALSE;

    CZynEditDropDownList* m_pDropDown = nullptr; // deletes itself
    int m_nFileCompletion = 0;                   // 0 the owner completes, 1 folders, 2 files and folders
    CString m_strBaseFolder;                     // of relative paths; empty: the current one
    CStringList m_lstFilePatterns;
    COLORREF m_clrHighlightBack = COLORREF(-1);
    COLORREF m_clrHighlightText = COLORREF(-1);
    BOOL m_bTypedPrintable = FALSE;
    BOOL m_bNoAutoComplete = FALSE;

    BOOL m_bOpenDialog = TRUE;
    CString m_strDefaultFolder;
    CString m_strDefaultExtension;
    CString m_strFileFilter;
    CString m_strFolderTitle;
    UINT m_nFolderFlags = 1; // BIF_
    int m_nFolderDialogKind = 0;

    CRuntimeClass* m_pPopupDlgClass = nullptr;
    UINT m_nPopupDlgTemplate = 0;
    LPARAM m_lPopupDlgValue = 0;
    BOOL m_bPopupDlgResizable = FALSE;
    BOOL m_bPopupDlgRightAlign = FALSE;
    CZynDialog* m_pPopupDlg = nullptr;                 // while it is open; the menu owns it
    CZynCalculatorPopup* m_pCalculatorPopup = nullptr; // while it is open
    friend class CZynDlgPopupOwnerEdit;
};
