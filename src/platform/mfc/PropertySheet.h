#pragma once
// Dialogs with several pages: side by side behind tabs, or one after the other as a wizard.

#include "platform/base/Collections.h"
#include "platform/mfc/Dialogs.h"
#include "platform/mfc/TabCtrl.h"

// --- What sheets and pages tell each other

enum : DWORD {
    PSH_WIZARD = 0x00000020,
    PSH_NOAPPLYNOW = 0x00000080,
    PSH_HASHELP = 0x00000200,
    PSH_MODELESS = 0x00000400,
    PSH_WIZARD97 = 0x00002000,
};
enum : DWORD { PSWIZB_BACK = 1, PSWIZB_NEXT = 2, PSWIZB_FINISH = 4, PSWIZB_DISABLEDFINISH = 8 };
enum : int { PSBTN_BACK, PSBTN_NEXT, PSBTN_FINISH, PSBTN_OK, PSBTN_APPLYNOW, PSBTN_CANCEL, PSBTN_HELP };

constexpr UINT PSM_SETCURSEL = WM_USER + 101; // the index in wParam
constexpr UINT PSM_CHANGED = WM_USER + 104;   // the page's window in wParam
constexpr UINT PSM_CANCELTOCLOSE = WM_USER + 107;
constexpr UINT PSM_QUERYSIBLINGS = WM_USER + 108;
constexpr UINT PSM_UNCHANGED = WM_USER + 109;
constexpr UINT PSM_APPLY = WM_USER + 110;
constexpr UINT PSM_SETWIZBUTTONS = WM_USER + 112; // PSWIZB_ bits in lParam
constexpr UINT PSM_PRESSBUTTON = WM_USER + 113;
constexpr UINT PSM_GETTABCONTROL = WM_USER + 116;
constexpr UINT PSM_GETCURRENTPAGEHWND = WM_USER + 118;
constexpr UINT PSM_SETFINISHTEXTW = WM_USER + 121;

constexpr UINT PSN_FIRST = UINT(-200);
constexpr UINT PSN_SETACTIVE = PSN_FIRST;      // -1: not this one; another id: the page with that template
constexpr UINT PSN_KILLACTIVE = PSN_FIRST - 1; // TRUE: it stays
constexpr UINT PSN_APPLY = PSN_FIRST - 2;
constexpr UINT PSN_RESET = PSN_FIRST - 3;
constexpr UINT PSN_HELP = PSN_FIRST - 5;
constexpr UINT PSN_WIZBACK = PSN_FIRST - 6; // 0: the neighbour; -1: it stays; else the page with that template
constexpr UINT PSN_WIZNEXT = PSN_FIRST - 7;
constexpr UINT PSN_WIZFINISH = PSN_FIRST - 8; // TRUE: it stays
constexpr UINT PSN_QUERYCANCEL = PSN_FIRST - 9;
constexpr LRESULT PSNRET_NOERROR = 0;
constexpr LRESULT PSNRET_INVALID = 1;
constexpr LRESULT PSNRET_INVALID_NOCHANGEPAGE = 2;

struct PSHNOTIFY {
    NMHDR hdr;
    LPARAM lParam;
};

constexpr UINT ID_APPLY_NOW = 0x3021;
constexpr UINT ID_WIZBACK = 0x3023;
constexpr UINT ID_WIZNEXT = 0x3024;
constexpr UINT ID_WIZFINISH = 0x3025;
constexpr UINT ID_WIZLINE = 0x3026; // the line above a wizard's buttons
constexpr UINT AFX_IDC_TAB_CONTROL = 0x3020;

struct PROPSHEETHEADER {
    DWORD dwFlags; // PSH_
    UINT nStartPage;
};

class CPropertySheet;

class CPropertyPage : public CDialog
{
    DECLARE_DYNAMIC(CPropertyPage)

public:
    CPropertyPage() = default;
    explicit CPropertyPage(UINT idTemplate, UINT idCaption = 0);
    explicit CPropertyPage(LPCTSTR templateName, UINT idCaption = 0);

    void SetModified(BOOL changed = TRUE);
    void CancelToClose();
    LRESULT QuerySiblings(WPARAM wParam, LPARAM lParam);

    virtual BOOL OnSetActive(); // FALSE: the next one instead
    virtual BOOL OnKillActive();
    virtual BOOL OnApply();
    virtual void OnReset();
    void OnOK() override {}
    void OnCancel() override {}
    virtual BOOL OnQueryCancel() { return TRUE; }
    virtual LRESULT OnWizardBack() { return 0; }
    virtual LRESULT OnWizardNext() { return 0; }
    virtual BOOL OnWizardFinish() { return TRUE; }

    BOOL PreTranslateMessage(MSG* msg) override;

    CString m_strCaption; // empty: the template's

protected:
    BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) override;
    CPropertySheet* GetParentSheet() const;

private:
    BOOL m_bFirstSetActive = TRUE;
    friend class CPropertySheet;
};

class CPropertySheet : public CWnd
{
    DECLARE_DYNAMIC(CPropertySheet)

public:
    CPropertySheet() = default;
    explicit CPropertySheet(LPCTSTR caption, CWnd* parentWnd = nullptr, UINT selectPage = 0);
    explicit CPropertySheet(UINT idCaption, CWnd* parentWnd = nullptr, UINT selectPage = 0);
    ~CPropertySheet() override;

    // -1 for the style: that of a dialog
    using CWnd::Create;
    virtual BOOL Create(CWnd* parentWnd = nullptr, DWORD style = DWORD(-1), DWORD exStyle = 0);
    virtual INT_PTR DoModal();
    void EndDialog(int endID);

    // The pages stay the caller's.
    void AddPage(CPropertyPage* page);
    void RemovePage(CPropertyPage* page);
    void RemovePage(int pageIndex);
    int GetPageCount() const { return int(m_pages.GetSize()); }
    CPropertyPage* GetPage(int page) const; // null: there is none
    int GetPageIndex(const CPropertyPage* page) const;
    int GetActiveIndex() const { return m_nActive; }
    CPropertyPage* GetActivePage() const { return GetPage(m_nActive); }
    BOOL SetActivePage(int page);
    BOOL SetActivePage(CPropertyPage* page) { return SetActivePage(GetPageIndex(page)); }

    void SetTitle(LPCTSTR text, UINT style = 0);
    CTabCtrl* GetTabControl() const;
    void SetWizardMode() { m_psh.dwFlags |= PSH_WIZARD; }
    BOOL IsWizard() const { return (m_psh.dwFlags & PSH_WIZARD) != 0; }
    BOOL IsModeless() const { return m_bModeless; }
    void SetWizardButtons(DWORD flags);
    void SetFinishText(LPCTSTR text);
    BOOL PressButton(int button);
    void EnableStackedTabs(BOOL stacked) { m_bStacked = stacked; }

    virtual BOOL OnInitDialog();
    BOOL PreTranslateMessage(MSG* msg) override;
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* handlerInfo) override;

    PROPSHEETHEADER m_psh{};
    CString m_strCaption;
    CWnd* m_pParentWnd = nullptr;
    BOOL m_bStacked = TRUE;

protected:
    // Stands for the system's part of a sheet: whatever the message maps leave or pass on.
    LRESULT DefWindowProc(UINT msg, WPARAM wParam, LPARAM lParam) override;

    virtual CRect GetPageArea() const; // where pages are put, in the client area
    BOOL CreatePage(CPropertyPage* page);

    afx_msg LRESULT HandleInitDialog(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    BOOL CreateSheet(HWND wndParent, DWORD style, DWORD exStyle);
    void CreateControls();
    void AddTab(int pageIndex);
    BOOL ShowPage(int pageIndex, int step);
    BOOL LeavePage();
    LRESULT Tell(CPropertyPage* page, UINT code, LPARAM lParam = 0);
    BOOL Apply(BOOL closing);
    void Cancel(BOOL byCloseButton);
    BOOL OnButton(UINT id);
    void OnWizardStep(UINT code);
    void EnableApply();

    CArray<CPropertyPage*, CPropertyPage*> m_pages;
    int m_nActive = -1;
    BOOL m_bModeless = FALSE;
    CArray<HWND, HWND> m_changed; // pages with changes to apply
};
