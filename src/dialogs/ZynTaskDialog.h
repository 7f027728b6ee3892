#pragma once
// A question with room: a main instruction, a text, radio buttons, large buttons that explain themselves, progress, a
// check box, more information on demand, and a footer. Derived dialogs hear of everything the user does.

#include <memory>
#include <vector>

#include "controls/ZynButton.h"
#include "controls/ZynMultiLinkCtrl.h"
#include "controls/ZynProgressCtrl.h"
#include "dialogs/LayoutColumn.h"
#include "dialogs/ZynScrollDialog.h"

constexpr int TDF_ENABLE_HYPERLINKS = 0x1;
constexpr int TDF_USE_HICON_MAIN = 0x2;
constexpr int TDF_USE_HICON_FOOTER = 0x4;
constexpr int TDF_ALLOW_DIALOG_CANCELLATION = 0x8;
constexpr int TDF_EXPAND_FOOTER_AREA = 0x40;
constexpr int TDF_EXPANDED_BY_DEFAULT = 0x80;
constexpr int TDF_VERIFICATION_FLAG_CHECKED = 0x100;
constexpr int TDF_SHOW_PROGRESS_BAR = 0x200;
constexpr int TDF_SHOW_MARQUEE_PROGRESS_BAR = 0x400;
constexpr int TDF_CALLBACK_TIMER = 0x800;
constexpr int TDF_CAN_BE_MINIMIZED = 0x8000;

constexpr int TDCBF_OK_BUTTON = 0x1;
constexpr int TDCBF_YES_BUTTON = 0x2;
constexpr int TDCBF_NO_BUTTON = 0x4;
constexpr int TDCBF_CANCEL_BUTTON = 0x8;
constexpr int TDCBF_RETRY_BUTTON = 0x10;
constexpr int TDCBF_CLOSE_BUTTON = 0x20;

constexpr UINT TDM_CLICK_BUTTON = 0x466;
constexpr UINT TDM_SET_ELEMENT_TEXT = 0x46C;
constexpr UINT TDM_CLICK_RADIO_BUTTON = 0x46E;
constexpr UINT TDM_ENABLE_BUTTON = 0x46F;
constexpr UINT TDM_ENABLE_RADIO_BUTTON = 0x470;
constexpr UINT TDM_CLICK_VERIFICATION = 0x471;
constexpr UINT TDM_UPDATE_ELEMENT_TEXT = 0x472;
constexpr UINT TDM_SET_BUTTON_ELEVATION_REQUIRED_STATE = 0x473;

enum TASKDIALOG_ELEMENTS { TDE_CONTENT, TDE_EXPANDED_INFORMATION, TDE_FOOTER, TDE_MAIN_INSTRUCTION };

class CZynTaskDialog : public CZynScrollDialog
{
    DECLARE_DYNAMIC(CZynTaskDialog)

public:
    CZynTaskDialog(LPCTSTR content, LPCTSTR mainInstruction, LPCTSTR title, int commonButtons = TDCBF_OK_BUTTON,
                   int flags = TDF_ENABLE_HYPERLINKS, LPCTSTR footer = nullptr, CWnd* parentWnd = nullptr);
    ~CZynTaskDialog() override;

    // --- Before it is shown
    void SetCommonButtons(int buttons, int disabled = 0, int shield = 0); // in place of all that were there
    void AddPushButton(int id, LPCTSTR text, BOOL enabled = TRUE);
    void AddCommandLink(int id, LPCTSTR text, LPCTSTR note = nullptr, BOOL enabled = TRUE, BOOL shield = FALSE);
    void AddRadioButton(int id, LPCTSTR text, BOOL enabled = TRUE);
    void SetDefaultButton(int id) { m_nDefaultId = id; }
    void SetDefaultRadioButton(int id) { m_nRadioId = id; }
    void SetMainIcon(UINT_PTR standardIcon); // IDI_ and so on
    void SetMainIcon(HICON icon);            // takes a copy
    void SetFooterIcon(UINT_PTR standardIcon);
    void SetVerificationText(LPCTSTR text) { m_strVerification = text; }
    void SetExpandedInformation(LPCTSTR text, LPCTSTR collapsed = nullptr, LPCTSTR expanded = nullptr);
    void SetContentWidth(int width) { m_nContentWidth = width; } // at 96 DPI

    // --- At any time
    void SetProgressRange(int min, int max);
    void SetProgressPos(int pos);
    void SetProgressState(int state); // PBST_
    int GetChosenRadioButton() const { return m_nRadioId; }
    BOOL IsVerificationChecked() const { return m_bVerificationChecked; }
    BOOL IsExpanded() const { return m_bExpanded; }
    BOOL CopyToClipboard();

    // --- What the user does
    virtual void OnCreated() {}
    virtual BOOL OnButtonClicked(int id) { return FALSE; }      // FALSE: the dialog ends with it
    virtual BOOL OnCommandLinkClicked(int id) { return FALSE; } // FALSE: the dialog ends with it
    virtual void OnRadioButtonClicked(int id) {}
    virtual void OnVerificationClicked(BOOL checked) {}
    virtual void OnExpandButtonClicked(BOOL expanded) {}
    virtual void OnHyperlinkClicked(LPCTSTR link) {}
    virtual void OnHelp() {}
    virtual BOOL OnTimer(DWORD milliseconds) { return FALSE; } // TRUE: it counts from 0 again
    virtual void GetAsText(CString& text);
    virtual BOOL GetCustomControlSize(CSize& size, int availableWidth) { return FALSE; }
    virtual CWnd* CreateCustomControl(const CRect& rect) { return nullptr; } // the dialog owns it
    virtual void OnLayoutChanged() {}

    BOOL PreTranslateMessage(MSG* msg) override;

protected:
    void GetContentSize(CSize& size) override { size = CSize(0, 0); } // it lays itself out
    BOOL OnInitDialog() override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) override;
    void OnCancel() override;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
    void RecalcLayout();

private:
    enum TextId { MainInstructionText = 101, ContentText, FooterText, ExpandedText };
    enum Kind { PushButton, CommandLink, RadioButton };
    struct Item {
        Kind kind;
        int nId;
        CString strText;
        CString strNote;
        BOOL bEnabled;
        BOOL bShield;
        std::unique_ptr<CZynButton> pButton;
    };
    struct Text {
        CString str;
        CZynMultiLinkCtrl ctrl;
    };
    struct Metrics {
        int margin = 0;
        int gap = 0;                // between things
        CSize space = CSize(0, 0);  // beside the icon; below an option
        CSize button = CSize(0, 0); // the least
        int options = 0;            // width of their column
        int width = 0;              // of the dialog
    };

    static CString ShortenTitle(const CString& str);
    static CString PlainText(const CString& str);
    Item* FindItem(int id, BOOL radio);
    Item* FindItem(HWND hwnd);
    void CreateControls();
    void CreateButton(Item& item);
    BOOL ExpandsInFooter() const { return (m_nFlags & TDF_EXPAND_FOOTER_AREA) != 0; }
    Metrics Measure();
    static int GetButtonWidth(const Item& item, const Metrics& metrics);
    void PlaceText(Text& text, int id, LayoutColumn& column, CFont* textFont);
    void PlaceExpanded(LayoutColumn& column);
    void PlaceItems(Kind kind, LayoutColumn& column);
    // The dialog's parts from the top; each gives the y of the next.
    int PlaceContent(const Metrics& metrics);
    int PlaceButtons(const Metrics& metrics, int y);
    int PlaceFooter(const Metrics& metrics, int y);
    void FitWindow(CSize content);
    void ClickItem(Item& item);
    void ChooseRadioButton(int id);
    void SetElementText(int element, LPCTSTR chars, BOOL layout);
    void Expand(BOOL expanded);
    void LoadIcons();
    BOOL HasProgress() const { return (m_nFlags & (TDF_SHOW_PROGRESS_BAR | TDF_SHOW_MARQUEE_PROGRESS_BAR)) != 0; }
    afx_msg void OnPaint();
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

    CString m_strTitle;
    Text m_MainInstruction, m_Content, m_Footer, m_Expanded;
    std::vector<Item> m_arItems;
    int m_nFlags;
    int m_nDefaultId = 0;
    int m_nRadioId = 0;
    CString m_strVerification;
    CZynButton m_btnVerification;
    BOOL m_bVerificationChecked;
    CString m_strCollapsedLabel, m_strExpandedLabel;
    CZynButton m_btnExpand;
    BOOL m_bExpanded;
    CZynProgressCtrl m_wndProgress;
    int m_nProgressMin = 0, m_nProgressMax = 100, m_nProgressPos = 0, m_nProgressState = 1;
    UINT_PTR m_nMainIcon = 0, m_nFooterIcon = 0;
    HICON m_hMainIcon = nullptr, m_hFooterIcon = nullptr;
    CRect m_rectMainIcon = CRect(0, 0, 0, 0), m_rectFooterIcon = CRect(0, 0, 0, 0);
    int m_nFooterLine = -1; // between the buttons and the footer
    std::unique_ptr<CWnd> m_pCustomControl;
    int m_nContentWidth = 360;
    BOOL m_bCanCancel = FALSE;
    BOOL m_bOnlyOk = FALSE; // it was given no buttons
    DWORD m_nMilliseconds = 0;
};
