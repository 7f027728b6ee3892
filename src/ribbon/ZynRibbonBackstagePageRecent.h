/*
 * Declares a dialog page that shows recent files and folders in two lists of the same class, with
 * one set of mode bits for both.
 */
#pragma once
#include "dialogs/ZynDialog.h"
#include "ribbon/ZynRecentFilesListBox.h"

// The page of the backstage view with the recent files and folders.
class CZynRibbonBackstagePageRecent : public CZynDialog
{
    DECLARE_DYNCREATE(CZynRibbonBackstagePageRecent)

public:
    CZynRibbonBackstagePageRecent();

    using CZynDialog::Create;
    BOOL Create(UINT templateID, CWnd* parentWnd = nullptr) override; // 0: the library's

    enum Mode { ShowFolders = 1, ShowPins = 2 };
    // All bits are set, so folders and pins both show by default; 2 would keep the pins and drop
    // the folders.
    int m_nMode = 0xFFFF;

protected:
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* dx) override;
    afx_msg void OnPaint();
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    void DrawCaptions(CDC* dc);

    CZynRecentFilesListBox m_files;
    CZynRecentFilesListBox m_folders;
};
