#pragma once
// The dialog that asks for the name of a file.

#include "platform/base/Collections.h"
#include "platform/mfc/Dialogs.h"

enum : DWORD {
    OFN_READONLY = 0x00000001,
    OFN_OVERWRITEPROMPT = 0x00000002,
    OFN_HIDEREADONLY = 0x00000004,
    OFN_NOCHANGEDIR = 0x00000008,
    OFN_EXTENSIONDIFFERENT = 0x00000400,
    OFN_PATHMUSTEXIST = 0x00000800,
    OFN_FILEMUSTEXIST = 0x00001000,
    OFN_CREATEPROMPT = 0x00002000,
    OFN_NOREADONLYRETURN = 0x00008000,
    OFN_EXPLORER = 0x00080000,
    OFN_ENABLESIZING = 0x00800000,
    OFN_DONTADDTORECENT = 0x02000000,
    OFN_FORCESHOWHIDDEN = 0x10000000,
};

struct OPENFILENAME {
    DWORD lStructSize;
    HWND hwndOwner;
    HINSTANCE hInstance;
    LPCTSTR lpstrFilter; // pairs of a text and its patterns, each ended by 0, with one more 0 at the end
    LPTSTR lpstrCustomFilter;
    DWORD nMaxCustFilter;
    DWORD nFilterIndex; // from 1
    LPTSTR lpstrFile;
    DWORD nMaxFile;
    LPTSTR lpstrFileTitle;
    DWORD nMaxFileTitle;
    LPCTSTR lpstrInitialDir;
    LPCTSTR lpstrTitle;
    DWORD Flags;
    WORD nFileOffset;
    WORD nFileExtension;
    LPCTSTR lpstrDefExt;
};
using OPENFILENAMEW = OPENFILENAME;

// The name without its folder. 0: done; else how much room it needs; negative where the path names no file.
short GetFileTitleW(LPCWSTR path, LPWSTR title, WORD size);

class CFileDialog : public CDialog
{
    DECLARE_DYNAMIC(CFileDialog)

public:
    // The filter's parts stand between "|" and end with "||".
    explicit CFileDialog(BOOL openFileDialog, LPCTSTR defExt = nullptr, LPCTSTR fileName = nullptr,
                         DWORD flags = OFN_HIDEREADONLY | OFN_OVERWRITEPROMPT, LPCTSTR filter = nullptr,
                         CWnd* parentWnd = nullptr);
    CFileDialog(const CFileDialog&) = delete;

    INT_PTR DoModal() override;

    CString GetPathName() const { return m_path; }
    CString GetFileName() const;  // without the folder
    CString GetFileTitle() const; // and without the extension
    CString GetFileExt() const;
    CString GetFolderPath() const;

    OPENFILENAME m_ofn{};
    BOOL m_bOpenFileDialog;

protected:
    BOOL OnInitDialog() override;
    void OnOK() override;
    virtual BOOL OnFileNameOK() { return FALSE; } // TRUE keeps the dialog open
    virtual void OnFileNameChange() {}
    virtual void OnFolderChange() {}
    virtual void OnTypeChange() {}

    afx_msg void OnItemChosen();
    afx_msg void OnItemSelected();
    afx_msg void OnFilterSelected();
    afx_msg void OnUp();
    DECLARE_MESSAGE_MAP()

private:
    struct Entry {
        std::u16string name;
        bool isFolder;
    };
    struct Filter {
        CString text;
        CString patterns;
    };

    void ReadFilters(LPCTSTR texts, TCHAR separator);
    bool ShowFolder(const std::u16string& folder);
    const CString* CurrentPatterns();
    BOOL Accept(std::u16string path);

    std::vector<Filter> m_filters;
    std::vector<Entry> m_entries; // as the list shows them
    std::u16string m_folder;
    CString m_path;
    TCHAR m_fileBuffer[MAX_PATH];
};
