#pragma once
// Asks for a folder: a tree of them, and perhaps a field in which its path can be typed. A callback may follow what the
// user selects and steer the dialog by the BFFM_ messages, as it is used from the system's dialog.

#include "controls/ZynTreeCtrl.h"
#include "dialogs/ZynDialog.h"
#include "platform/platform.h"

class CZynFolderBrowseDialog : public CZynDialog
{
    DECLARE_DYNAMIC(CZynFolderBrowseDialog)

public:
    // BIF_ flags
    explicit CZynFolderBrowseDialog(CWnd* parent, LPCTSTR initialFolder = nullptr, LPCTSTR title = nullptr,
                                    UINT flags = BIF_RETURNONLYFSDIRS, BFFCALLBACK callback = nullptr,
                                    LPARAM lParam = 0);

    const CString& GetPath() const { return m_strPath; }
    int GetImageIndex() const { return m_nImage; } // in the system's image lists

protected:
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* dx) override;
    void OnOK() override;

    afx_msg void OnDestroy();
    afx_msg void OnChangeName();
    afx_msg void OnSelectionChanged(NMHDR* nmhdr, LRESULT* result);
    afx_msg void OnExpanding(NMHDR* nmhdr, LRESULT* result);
    afx_msg void OnDeleteItem(NMHDR* nmhdr, LRESULT* result);
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnEnableOK(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetOKText(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetSelection(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetExpanded(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetStatusText(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    void LoadImages();
    void ArrangeControls();
    int Tell(UINT message, LPARAM lParam) const;
    HTREEITEM AddItem(HTREEITEM parent, LPITEMIDLIST pidl); // takes the list over
    LPCITEMIDLIST GetItem(HTREEITEM item) { return static_cast<LPCITEMIDLIST>(m_wndTree.GetItemDataPtr(item)); }
    void FillItem(HTREEITEM item);
    BOOL SelectItem(LPCITEMIDLIST pidl);
    BOOL Select(WPARAM wParam, LPARAM lParam);

    CZynTreeCtrl m_wndTree;
    CString m_strPath;
    CString m_strTitle;
    UINT m_nFlags;
    BFFCALLBACK m_pfnCallback;
    LPARAM m_lCallbackData;
    int m_nImage = -1;
};
