#pragma once
// The edit of the library: framed and coloured by the theme, with a prompt or an error text in place of the text, a
// button at its right, an image at its left, completion, and scroll bars of the theme.

#include <functional>

#include "controls/FrameKeys.h"
#include "controls/ZynControlLook.h"
#include "controls/ZynNcScrollBars.h"
#include "drawing/NoColor.h"
#include "drawing/ZynImageStrip.h"

class CZynCalculator;
class CZynCalculatorPopup;
class CZynDialog;
class CZynEditDropDownList;

// -1: the theme's or the system's.
struct CZynEditColorTheme {
    COLORREF clrBackground = NoColor;
    COLORREF clrText = NoColor;
    COLORREF clrPrompt = NoColor; // and the button's image
    COLORREF clrBorder = NoColor;
    COLORREF clrBorderFocused = NoColor;
    COLORREF clrImageHot = NoColor;
};

class CZynEdit : public CEdit, public CZynControlLook
{
    DECLARE_DYNCREATE(CZynEdit)

public:
    enum BrowseMode { NoBrowse, Custom, Calculator, File, Folder, PopupDialog, PasswordPeek }; // what the button does
    enum ButtonSide { NoButton, Right, Left };

    CZynEdit();
    ~CZynEdit() override;

    // --- Texts in place of the text. The prompt shows while there is none; the error text covers any, until the user
    // changes it.
    void SetPrompt(LPCTSTR prompt, COLORREF clr = NoColor, BOOL redraw = TRUE, BOOL showWhenFocused = FALSE);
    void SetErrorMessage(LPCTSTR text, COLORREF clr = NoColor, BOOL redraw = TRUE, BOOL showWhenFocused = FALSE);
    const CString& GetPrompt() const { return m_strPrompt; }

    // --- Look
    void SetColorTheme(const CZynEditColorTheme& colors, BOOL redraw = TRUE);
    virtual void SetVerticalAlignment(int alignment); // of a single line: 0 at the top, 6 centred, else at the bottom
    void SetRecolorImages(BOOL recolor = TRUE);       // the button's images take the prompt's colour
    BOOL SetLeftImage(UINT imageId);                  // 0: none
    void SetLeftImage(HICON icon);                    // the caller's
    // Draws its border together with an up-down control beside it.
    void SetBuddySpin(CWnd* spin);

    // --- The button
    void EnableBrowseButton(BOOL enable = TRUE, LPCTSTR label = u"..."); // OnBrowse is the owner's
    void EnableSearchMode(BOOL enable = TRUE, LPCTSTR prompt = nullptr, COLORREF promptColor = NoColor,
                          BOOL redraw = TRUE, BOOL showWhenFocused = TRUE);
    void EnableFileButton(BOOL open = TRUE, LPCTSTR defaultExtension = nullptr, LPCTSTR filter = nullptr,
                          LPCTSTR folder = nullptr);
    // The kind is that of CZynShellServices::BrowseForFolder.
    void EnableFolderButton(LPCTSTR title = nullptr, LPCTSTR folder = nullptr, UINT flags = 1, int kind = 0);
    void EnablePasswordPeek(BOOL enable = TRUE); // the text can be read as long as the button is pressed
    void EnableCalculatorButton(const CStringList* additionalCommands = nullptr,
                                const CList<UINT, UINT>* userCommands = nullptr, LPCTSTR format = nullptr);
    // The dialog's class is derived from CZynDialog; CZynPopupDlg knows how to give its result back.
    void EnablePopupDialogButton(CRuntimeClass* dialogClass, UINT dialogId, LPARAM userValue = 0,
                                 BOOL resizable = FALSE, BOOL rightAlign = FALSE);
    void SetBrowseButtonToolTip(LPCTSTR text, LPCTSTR description = nullptr);
    void SetWholeControlIsButton(BOOL set = TRUE); // every point of it; there is no caret
    BrowseMode GetBrowseMode() const { return m_browseMode; }
    CZynCalculatorPopup* GetCalculatorPopup() const { return m_pCalculatorPopup; } // null while there is none
    void OnCalculatorClosed();
    BOOL LoadDefaultImages();

    // --- Completion, in a list below the edit. Without files the owner fills it (ZYLM_EDIT_ON_FILL_AUTOCOMPLETE_LIST).
    void EnableFileSystemAutoComplete(BOOL foldersOnly, LPCTSTR baseFolder = nullptr,
                                      LPCTSTR filter = nullptr); // patterns between ";" or "|"
    void SetAutoCompleteHighlight(COLORREF backColor,
                                  COLORREF textColor); // of what was typed; UnsetColor is the theme's
    void CreateAutoCompleteList(const CStringList& texts);
    void CloseAutoCompleteList();
    BOOL UpdateAutoCompleteHighlight();
    BOOL IsAutoCompleteListOpen() const;
    // Completes in the text itself: gets what was typed and fills in the whole text; negative: there is none.
    std::function<int(const CString& text, CString& completion)> m_fnCompleteInline;
    std::function<void(int item)> m_fnCompleted; // the whole text is there

    // --- For derived edits, in their order
    virtual BOOL HasOwnerControl() { return FALSE; } // it belongs to a toolbar's button or a date picker
    virtual void OnBrowse();
    virtual void OnDrawBrowseButton(CDC* dc, CRect rect, BOOL pressed, BOOL hot);
    virtual void OnDrawImage(CDC* dc, CRect rect);
    virtual void OnChangeLayout();
    virtual void OnAfterUpdate(); // the button has changed the text
    virtual BOOL IsCalculatorChar(UINT character);
    virtual void OnCalculatorUserCommand(CZynCalculator* calculator, UINT command) {}
    virtual BOOL OnIllegalFileName(CString& name); // TRUE: the dialog opens with what is left in it
    virtual void OnBeforeShowPopupDlg(CZynDialog* dialog) {}
    virtual void ClosePopupDlg(BOOL ok, LPARAM lParam);
    virtual BOOL IsPromptVisible();
    virtual void OnDrawPrompt(CDC* dc, BOOL prompt, BOOL printing);
    virtual void OnDrawNonClientParts(CDC* dc, BOOL printing);
    virtual void OnFillBrowseButtonBack(CDC* dc, CRect rect);
    virtual BOOL OnGetAutoCompleteList(const CString& text, CStringList& texts);
    virtual BOOL IsBrowseButtonEnabled();
    virtual void OnFillBackground(CDC* dc, CRect rect);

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
    BOOL PreTranslateMessage(MSG* msg) override;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
    void OnLookChanged(LookChange change) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnDestroy();
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnNcCalcSize(BOOL calcValidRects, NCCALCSIZE_PARAMS* lpncsp);
    afx_msg void OnNcPaint();
    afx_msg LRESULT OnNcHitTest(CPoint point);
    afx_msg void OnNcMouseMove(UINT hitTest, CPoint point);
    afx_msg void OnNcLButtonDown(UINT hitTest, CPoint point);
    afx_msg void OnNcLButtonDblClk(UINT hitTest, CPoint point);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnCancelMode();
    afx_msg void OnCaptureChanged(CWnd* window);
    afx_msg BOOL OnSetCursor(CWnd* window, UINT hitTest, UINT message);
    afx_msg void OnPaint();
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnKillFocus(CWnd* newWnd);
    afx_msg void OnKeyDown(UINT character, UINT repCnt, UINT flags);
    afx_msg void OnContextMenu(CWnd* window, CPoint point);
    afx_msg void OnEnable(BOOL enable);
    afx_msg HBRUSH CtlColor(CDC* dc, UINT ctlColor);
    afx_msg BOOL OnTextChange();
    afx_msg BOOL OnNeedTipText(UINT id, NMHDR* nmhdr, LRESULT* result);
    afx_msg LRESULT OnSetText(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetReadOnly(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPrint(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnAfterChangeLanguage(WPARAM, LPARAM);
    afx_msg LRESULT OnSetCueBanner(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetCueBanner(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnShowBalloonTip(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPostedLayout(WPARAM wParam, LPARAM lParam);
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
        BOOL OnThumbTrack(int bar, int pos) override;
        BOOL OnFillScrollBarArea(CDC* dc, CRect rect, BOOL horz, COLORREF* thumb) override;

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
        void Recolor(COLORREF fromColor, COLORREF normalColor, COLORREF hotColor); // the last two strips
    };

    void Initialize();
    BOOL IsMultiLine() const { return (GetStyle() & ES_MULTILINE) != 0; }
    BOOL IsEditable() const { return IsWindowEnabled() && !(GetStyle() & ES_READONLY); }
    void RedrawFrame(BOOL now = TRUE);
    CWnd* GetOwnerOrParent() const;
    CString GetText() const;
    void ReplaceText(const CString& text); // without asking for completions

    // Prompt
    BOOL HasPrompt() const { return !m_strPrompt.IsEmpty() || !m_strError.IsEmpty(); }
    BOOL CheckTextEmpty(); // TRUE: it was otherwise
    void StorePrompt(CString& stored, COLORREF& storedColor, LPCTSTR text, COLORREF clr, BOOL redraw,
                     BOOL showWhenFocused);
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
    void AddTool(UINT_PTR tool, const CRect& rect);
    BOOL GetImageColors(COLORREF& imageColor, COLORREF& hotColor, COLORREF& fromColor, BOOL search);
    void PrepareRecoloredImages(BOOL force);
    void PrepareClearImages(BOOL force);
    void PrepareImages();
    HBRUSH GetBackBrush();
    COLORREF GetHighlightColor(COLORREF clr) const;
    BOOL DrawsRecoloredImages() const;
    void DrawBorder(CDC* dc, CRect rect);
    int GetSvgMode(); // how images that aren't recoloured show on the edit's ground
    void DrawStripImage(CDC* dc, CRect rect, CZynImageStrip& strip, int image, BOOL pressed, BOOL enabled);

    // Input
    BOOL TranslateListKey(MSG* msg);
    void PressButton();
    void ReleaseButton();
    void StartPeek();
    void EndPeek();
    void AfterFocusChange();
    void HideBalloon();

    // Completion
    BOOL CompleteInline();
    void UpdateAutoComplete();
    BOOL FindFiles(const CString& shownText, CStringList& texts) const;
    void TakeListItem(int index);

    void BrowseForFile();
    void BrowseForFolder();
    void ShowPopupDlg();
    void ShowCalculator();
    void TakeBrowsedPath(const CString& path);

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
    COLORREF m_clrPrompt = NoColor;
    CString m_strError;
    COLORREF m_clrError = NoColor;
    BOOL m_bPromptWithFocus = FALSE;
    BOOL m_bTextEmpty = TRUE; // when it was last looked at
    BOOL m_bPromptCutOff = FALSE;
    BOOL m_bPrintingSelf = FALSE;

    CZynImageStrip m_LeftImage;
    UINT m_nLeftImageId = 0; // where it comes from a resource
    HWND m_hwndBuddySpin = nullptr;
    FrameKeys m_frameKeys;
    BOOL m_bBalloon = FALSE;      // the system's is open
    HWND m_hwndBalloon = nullptr; // the library's
    BOOL m_bInSetText = FALSE;
    BOOL m_bInContextMenu = FALSE;
    BOOL m_bKeyMessage = FALSE;

    CZynEditDropDownList* m_pDropDown = nullptr; // deletes itself
    int m_nFileCompletion = 0;                   // 0 the owner completes, 1 folders, 2 files and folders
    CString m_strBaseFolder;                     // of relative paths; empty: the current one
    CStringList m_lstFilePatterns;
    COLORREF m_clrHighlightBack = NoColor;
    COLORREF m_clrHighlightText = NoColor;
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
