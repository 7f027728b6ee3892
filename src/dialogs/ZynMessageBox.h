#pragma once
// The library's message box. Besides a text and the system's sets of buttons it has a main instruction, a check box
// and buttons of the caller's, and can be copied as text.

#include <memory>
#include <vector>

#include "controls/ZynButton.h"
#include "controls/ZynStatic.h"
#include "dialogs/LayoutColumn.h"
#include "dialogs/ZynDialog.h"

using MSGBOXCALLBACK = void (*)(LPHELPINFO helpInfo);

// Texts are pointers or, up to 0xFFFF, ids of strings in hInstance.
struct ZYN_MSGBOXPARAMS {
    UINT cbSize = sizeof(ZYN_MSGBOXPARAMS);
    HWND hwndOwner = nullptr;
    HINSTANCE hInstance = nullptr;
    LPCTSTR lpszText = nullptr;
    LPCTSTR lpszCaption = nullptr; // empty: the application's name
    DWORD dwStyle = MB_OK;
    LPCTSTR lpszIcon = nullptr; // with MB_USERICON
    DWORD_PTR dwContextHelpId = 0;
    MSGBOXCALLBACK lpfnMsgBoxCallback = nullptr; // for help
    DWORD dwLanguageId = 0;
    BOOL bNoThemedLook = FALSE;
    BOOL bNoThemedCaption = FALSE;
    BOOL bUseButtonBand = TRUE;
    BOOL bHasCheckBox = FALSE;
    BOOL bCheckBoxChecked = FALSE;
    BOOL bCheckBoxSeparator = FALSE;
    LPCTSTR lpszCheckBoxText = nullptr;
    int* pCheckBoxResult = nullptr; // the button's id when the box was checked, else 0
    HFONT hMessageFont = nullptr;
    HFONT hButtonFont = nullptr;
    LPCTSTR lpszMainInstruction = nullptr;
    BOOL bNoStandardButtons = FALSE;
    int nCenterMode = 1; // 0 as it comes, 1 on the parent, 2 on the owner
    BOOL bWrapMainInstruction = TRUE;
    BOOL bWrapText = TRUE;
    LPCTSTR lpszButtonText[4] = {};
    UINT nButtonID[4] = {}; // 0: no button
    BOOL bNoIdleMessage = FALSE;
    CRuntimeClass* pRuntimeClass = nullptr; // derived from CZynMessageBox
};

// Each gives the id of the button that closed the box.
int ShowMessageBox(HWND hwndOwner, LPCTSTR text, LPCTSTR caption = nullptr, DWORD style = MB_OK,
                   LPCTSTR checkBoxText = nullptr, int* checkBoxResult = nullptr, LPCTSTR mainInstruction = nullptr);
int ShowAppMessageBox(LPCTSTR text, DWORD style = MB_OK, LPCTSTR checkBoxText = nullptr, int* checkBoxResult = nullptr,
                      LPCTSTR mainInstruction = nullptr);
int ShowMessageBoxEx(HWND hwndOwner, LPCTSTR text, LPCTSTR caption, DWORD style, WORD languageId,
                     LPCTSTR checkBoxText = nullptr, int* checkBoxResult = nullptr, LPCTSTR mainInstruction = nullptr);
int ShowMessageBoxIndirect(const ZYN_MSGBOXPARAMS& params);
CWnd* GetMessageBoxOwner();

// A button of the box: the one with the focus is the one that Enter presses.
class CZynButtonMB : public CZynButton
{
protected:
    afx_msg void OnSetFocus(CWnd* oldWnd);
    DECLARE_MESSAGE_MAP()
};

// Builds the content of a dialog, lays it out and answers its buttons.
class CZynMessageBoxImpl
{
public:
    CZynMessageBoxImpl(CZynDialog* dialog, const ZYN_MSGBOXPARAMS* params);
    virtual ~CZynMessageBoxImpl();

    void SetParams(const ZYN_MSGBOXPARAMS& params);
    BOOL CopyToClipboard();

protected:
    virtual CSize MeasureMessageText(CDC& dc, int captionWidth, int allowedWidth);
    virtual BOOL CreateMessageTextControl(CRect rect, DWORD style);
    virtual CSize GetIconSize();
    virtual void DrawIcon(CDC* dc);
    virtual void OnClose(UINT id) {}
    virtual CRect GetWorkArea(int& allowedWidth);
    virtual BOOL UseButtonBand();

    void Initialize();
    BOOL InitDialog(); // FALSE: the focus is set
    void FinishInit();
    void OnButton(UINT id);
    void SendHelp();
    void Paint(CDC* dc);
    void EraseBackground(CDC* dc);
    HBRUSH ColorText(CDC* dc, const CWnd* text);
    BOOL TranslateKey(const MSG* msg);
    void OnDpiChanged(UINT dpi);
    BOOL CanCancel() const { return m_bCanCancel; }

    // For the message map of the dialog
    LRESULT OnGetDefaultId(WPARAM, LPARAM);
    LRESULT OnSetDefaultId(WPARAM id, LPARAM);
    LRESULT OnCountdownEnd(WPARAM, LPARAM);

    ZYN_MSGBOXPARAMS m_params;
    CRect m_rectBand = CRect(0, 0, 0, 0); // the buttons stand on it

private:
    struct Metrics {
        CRect margins, buttonMargins;
        int iconGap, buttonWidth, buttonHeight, checkHeight, checkSpace, buttonGap;
    };
    struct ContentSize {
        CSize icon = CSize(0, 0);
        int indent = 0; // of all that stands beside the icon or below that
        CSize main = CSize(0, 0);
        int mainGap = 0; // below it
        CSize text = CSize(0, 0);
        DWORD mainBreaks = 0, textBreaks = 0; // styles: words that are too long are broken anywhere
        BOOL isCut = FALSE;                   // the text, which the screen has no room for
        int width = 0;                        // of all
    };

    CString LoadText(LPCTSTR chars, int category);
    void LoadIcon();
    void CreateFonts();
    void CalcMetrics();
    void AddButtons();
    void AddButton(UINT id, LPCTSTR chars);
    CSize Measure(CDC& dc, const CString& text, UINT format, int from, int to);
    int MeasureCaption(CDC& dc, int available);
    ContentSize MeasureContent();
    void KeepOnScreen(CDC& dc, ContentSize& content, int width, int widest);
    int GetButtonsWidth() const;
    void Layout();
    void ApplyStyle();
    void PlaceTexts(const ContentSize& content, LayoutColumn& column);
    void PlaceCheckBox(LayoutColumn& column, int indent);
    void PlaceButtons(int right, int top);
    void EnableClose(BOOL enable);

    CZynDialog* m_pDialog;
    HWND m_hwndOwner = nullptr;
    UINT m_nDpi = 96;
    CString m_strCaption, m_strMainInstruction, m_strText, m_strCheckBox;
    CFont m_fontMainInstruction, m_fontMessage, m_fontButtons;
    CZynImageStrip m_Icon;
    CRect m_rectIcon = CRect(0, 0, 0, 0);
    CZynStatic m_wndMainInstruction, m_wndText;
    CZynButton m_wndCheckBox;
    std::vector<std::unique_ptr<CZynButtonMB>> m_arButtons;
    int m_nDefault = 0;
    BOOL m_bRightAlign = FALSE;
    BOOL m_bCanCancel = FALSE;
    int m_nSeparator = -1;
    int m_nNextButton = 0;
    BOOL m_bCloseCountsDown = FALSE;
    Metrics m_metrics{};
};

class CZynMessageBox : public CZynDialog, public CZynMessageBoxImpl
{
    DECLARE_DYNCREATE(CZynMessageBox)

public:
    explicit CZynMessageBox(const ZYN_MSGBOXPARAMS* params = nullptr);
    ~CZynMessageBox() override;

    // For every box of the program
    static inline BOOL NoDefaultIcon = FALSE;
    static inline BOOL DefaultNoThemedLook = FALSE;
    static inline BOOL DefaultNoThemedCaption = FALSE;
    static inline BOOL ShowImmediately = FALSE;
    static inline int TextWidthToHeightRatio = 0; // 1 to 20: wider than a third of the screen, in that proportion
    static inline int MaxCaptionWidthPercent = 0; // of the work area
    static inline BOOL ShowCopyButton = FALSE;    // in a caption that the theme draws
    // For the next one: a button that can be pressed only after some seconds
    static inline UINT CountdownButtonId = 0;
    static inline int CountdownSeconds = 0;
    static inline CString CountdownFormat; // of the seconds left, behind its text: " (%d)"

    BOOL PreTranslateMessage(MSG* msg) override;
    BOOL ContinueModal() override { return ::IsWindow(m_hWnd) && CZynDialog::ContinueModal(); }

protected:
    BOOL OnInitDialog() override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    void OnOK() override {}
    void OnCancel() override { OnButton(IDCANCEL); }
    void UpdateCaptionButtons();

    afx_msg void OnPaint();
    afx_msg BOOL OnEraseBkgnd(CDC* dc);
    afx_msg HBRUSH OnCtlColor(CDC* dc, CWnd* window, UINT ctlColor);
    afx_msg BOOL OnHelpInfo(HELPINFO* helpInfo);
    afx_msg LRESULT OnDpiChangedMessage(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    HICON m_hCopyIcon = nullptr;
};
