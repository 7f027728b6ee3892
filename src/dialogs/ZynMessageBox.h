#pragma once
// The library's message box. Besides a text and the system's sets of buttons it has a main instruction, a check box
// and buttons of the caller's, and can be copied as text.

#include <memory>
#include <vector>

#include "controls/ZynButton.h"
#include "controls/ZynStatic.h"
#include "dialogs/ZynDialog.h"

using MSGBOXCALLBACK = void (*)(LPHELPINFO lpHelpInfo);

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
int ShowMessageBox(HWND hwndOwner, LPCTSTR lpszText, LPCTSTR lpszCaption = nullptr, DWORD dwStyle = MB_OK,
                   LPCTSTR lpszCheckBoxText = nullptr, int* pCheckBoxResult = nullptr,
                   LPCTSTR lpszMainInstruction = nullptr);
int ShowAppMessageBox(LPCTSTR lpszText, DWORD dwStyle = MB_OK, LPCTSTR lpszCheckBoxText = nullptr,
                      int* pCheckBoxResult = nullptr, LPCTSTR lpszMainInstruction = nullptr);
int ShowMessageBoxEx(HWND hwndOwner, LPCTSTR lpszText, LPCTSTR lpszCaption, DWORD dwStyle, WORD wLanguageId,
                     LPCTSTR lpszCheckBoxText = nullptr, int* pCheckBoxResult = nullptr,
                     LPCTSTR lpszMainInstruction = nullptr);
int ShowMessageBoxIndirect(const ZYN_MSGBOXPARAMS& params);
CWnd* GetMessageBoxOwner();

// A button of the box: the one with the focus is the one that Enter presses.
class CZynButtonMB : public CZynButton
{
protected:
    afx_msg void OnSetFocus(CWnd* pOldWnd);
    DECLARE_MESSAGE_MAP()
};

// Builds the content of a dialog, lays it out and answers its buttons.
class CZynMessageBoxImpl
{
public:
    CZynMessageBoxImpl(CZynDialog* pDialog, const ZYN_MSGBOXPARAMS* pParams);
    virtual ~CZynMessageBoxImpl();

    void SetParams(const ZYN_MSGBOXPARAMS& params);
    BOOL CopyToClipboard();

protected:
    virtual CSize MeasureMessageText(CDC& dc, int nCaptionWidth, int nAllowedWidth);
    virtual BOOL CreateMessageTextControl(CRect rect, DWORD dwStyle);
    virtual CSize GetIconSize();
    virtual void DrawIcon(CDC* pDC);
    virtual void OnClose(UINT nId) {}
    virtual CRect GetWorkArea(int& nAllowedWidth);
    virtual BOOL UseButtonBand();

    void Initialize();
    BOOL InitDialog(); // FALSE: the focus is set
    void FinishInit();
    void OnButton(UINT nId);
    void SendHelp();
    void Paint(CDC* pDC);
    void EraseBackground(CDC* pDC);
    void OnCountdownEnd();
    BOOL TranslateKey(const MSG* pMsg);
    UINT GetDefaultId() const;
    void SetDefaultId(UINT nId);
    void OnDpiChanged(UINT nDpi);
    BOOL IsMainInstruction(const CWnd* pWnd) const { return pWnd == &m_wndMainInstruction; }
    BOOL CanCancel() const { return m_bCanCancel; }

    ZYN_MSGBOXPARAMS m_params;
    CRect m_rectBand = CRect(0, 0, 0, 0); // the buttons stand on it

private:
    struct Metrics {
        CRect margins, buttonMargins;
        int iconGap, buttonWidth, buttonHeight, checkHeight, checkSpace, buttonGap;
    };

    CString LoadText(LPCTSTR lpszText, int nCategory);
    void LoadIcon();
    void CreateFonts();
    void CalcMetrics();
    void AddButtons();
    void AddButton(UINT nId, LPCTSTR lpszText);
    CSize Measure(CDC& dc, const CString& strText, UINT nFormat, int nFrom, int nTo);
    void Layout();
    void EnableClose(BOOL bEnable);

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
    explicit CZynMessageBox(const ZYN_MSGBOXPARAMS* pParams = nullptr);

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
    static inline CString CountdownFormat;

    BOOL PreTranslateMessage(MSG* pMsg) override;
    BOOL ContinueModal() override { return ::IsWindow(m_hWnd) && CZynDialog::ContinueModal(); }

protected:
    BOOL OnInitDialog() override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    void OnOK() override {}
    void OnCancel() override { OnButton(IDCANCEL); }

    afx_msg void OnPaint();
    afx_msg BOOL OnEraseBkgnd(CDC* pDC);
    afx_msg HBRUSH OnCtlColor(CDC* pDC, CWnd* pWnd, UINT nCtlColor);
    afx_msg BOOL OnHelpInfo(HELPINFO* pHelpInfo);
    afx_msg LRESULT OnGetDefaultId(WPARAM, LPARAM);
    afx_msg LRESULT OnSetDefaultId(WPARAM wParam, LPARAM);
    afx_msg LRESULT OnDpiChangedMessage(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnCountdownEndMessage(WPARAM, LPARAM);
    DECLARE_MESSAGE_MAP()
};
