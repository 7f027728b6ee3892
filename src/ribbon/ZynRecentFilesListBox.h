#pragma once
#include "controls/ZynListBox.h"

// The recent files, or their folders, with those that the user has pinned first.
class CZynRecentFilesListBox : public CZynListBox
{
    DECLARE_DYNCREATE(CZynRecentFilesListBox)

public:
    void SetFolderMode(BOOL folders) { m_bFolders = folders; }
    void Refresh(LPCTSTR select = nullptr) {}
    BOOL CloseBackstageView() { return FALSE; }

protected:
    BOOL m_bFolders = FALSE;
};
