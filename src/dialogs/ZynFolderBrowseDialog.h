#pragma once
#include "platform/platform.h"
// Asks for a folder: a tree of them, and perhaps a field in which its path can be typed. A callback may follow what the
// user selects and steer the dialog by the BFFM_ messages, as it is used from the system's dialog.

#include "controls/ZynTreeCtrl.h"
#include "dialogs/ZynDialog.h"

class CZynFolderBrowseDialog : public CZynDialog
{
    DECLARE_DYNAMIC(CZynFolderBrowseDialog)

public:
    // BIF_ flags
    explicit CZynFolderBrowseDialog(CWnd* pParent, LPCTSTR lpszInitialFolder = nullptr, LPCTSTR lpszTitle = nullptr,
                                    UINT nFlags = BIF_RETURNONLYFSDIRS, BFFCALLBACK pfnCallback = nullptr,
                                    LPARAM lParam = 0);

    const CString& GetPath() const { return m_strPath; }
    int GetImageIndex() const { return m_nImage; } // in the system's image lists

protected:
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* pDX) override;
    void OnOK() override;

    afx_msg void OnDestroy();
    afx_msg void OnChangeName();
    afx_msg void OnSelectionChanged(NMHDR* pNMHDR, LRESULT* pResult);
    afx_msg void OnExpanding(NMHDR* pNMHDR, LRESULT* pResult);
    afx_msg void OnDeleteItem(NMHDR* pNMHDR, LRESULT* pResult);
    afx_msg LRESULT OnEnableOK(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetOKText(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetSelection(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetExpanded(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetStatusText(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    void ArrangeControls();
    int Tell(UINT nMessage, LPARAM lParam) const;
    HTREEITEM AddItem(HTREEITEM hParent, LPITEMIDLIST pidl); // takes the list over
    LPCITEMIDLIST GetItem(HTREEITEM hItem) { return static_cast<LPCITEMIDLIST>(m_wndTree.GetItemDataPtr(hItem)); }
    void FillItem(HTREEITEM hItem);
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
