#pragma once
#include <vector>

#include "controls/ZynListBox.h"

// The recent files, or their folders, with those that the user has pinned first. A click opens one.
class CZynRecentFilesListBox : public CZynListBox
{
    DECLARE_DYNCREATE(CZynRecentFilesListBox)

public:
    CZynRecentFilesListBox();
    ~CZynRecentFilesListBox() override;

    void SetFolderMode(BOOL folders);
    void Refresh(LPCTSTR select = nullptr);                           // a path
    int AddItem(const CString& path, DWORD_PTR command, BOOL pinned); // -1: it is there already
    CString GetItemPath(int index) const { return GetItemDescription(index); }
    BOOL CloseBackstageView(); // in which the list stands
    // Who double-clicks a file has opened it with the first click. The second one isn't meant for what is there then.
    static BOOL IsSecondClick(CPoint screen);

    virtual void OpenCommand(UINT command);
    virtual void OpenFolder(const CString& path);
    virtual void OpenPath(const CString& path);

    void OnClickPin(int index) override;
    void OnClickItem(int index) override;
    BOOL OnReturnKey() override;
    int CalcItemHeight() override;
    void DrawItemContent(CDC* dc, CRect rect, int index) override;

private:
    CWnd* GetMainFrame();
    void DestroyIcons();

    BOOL m_bFolders = FALSE;
    std::vector<HICON> m_icons; // of the items; null: none
};
