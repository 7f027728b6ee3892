#pragma once
// The library's own dialog for files to open and to save. It is used as CFileDialog is.

#include "dialogs/ZynFilePane.h"
#include "resources/dialogs/Ids.h"

class CZynFileDialogEx : public CZynDialog
{
    DECLARE_DYNAMIC(CZynFileDialogEx)

public:
    // The filter's parts stand between "|" and end with "||".
    explicit CZynFileDialogEx(BOOL openFileDialog, LPCTSTR defExt = nullptr, LPCTSTR fileName = nullptr,
                              DWORD flags = OFN_HIDEREADONLY | OFN_OVERWRITEPROMPT, LPCTSTR filter = nullptr,
                              CWnd* parentWnd = nullptr, const CZynFileDialogOptions& options = {},
                              UINT idTemplate = IDD_FILE_DIALOG);

    CString GetPathName() const { return m_Pane.GetPathName(); }
    const std::vector<CString>& GetPathNames() const { return m_Pane.GetPathNames(); } // with OFN_ALLOWMULTISELECT
    CZynFilePane& GetPane() { return m_Pane; }

    virtual UINT GetPlaceholderId() const { return IDC_FILE_PANE; } // the control whose place the pane takes
    virtual void OnSelectionChanged(int item, const CString& path, BOOL folder) {} // -1: no single one
    virtual void OnFolderAccepted(const CString& folder) {}
    virtual void OnTypeChanged() {}

    // With several files lpstrFile gets the folder and their names, each ended by 0, with one more 0 at the end.
    OPENFILENAME m_ofn{};

    void OnOK() override;

protected:
    BOOL PreTranslateMessage(MSG* msg) override;
    BOOL OnInitDialog() override;

    afx_msg LRESULT OnKickIdle(WPARAM, LPARAM);
    DECLARE_MESSAGE_MAP()

    const BOOL m_bOpenFileDialog;
    const CZynFileDialogOptions m_options;

private:
    void SetOKText(const CString& text);

    std::u16string m_filter;
    std::u16string m_file; // for callers without a buffer
    CZynFilePane m_Pane;
};

class CZynFolderPickerDialog : public CZynFileDialogEx
{
    DECLARE_DYNAMIC(CZynFolderPickerDialog)

public:
    explicit CZynFolderPickerDialog(LPCTSTR folder = nullptr, DWORD flags = 0, CWnd* parentWnd = nullptr,
                                    CZynFileDialogOptions options = {}, UINT idTemplate = IDD_FILE_DIALOG);

    int GetImageIndex() { return GetPane().GetFolderImage(); } // in the system's image lists
};
