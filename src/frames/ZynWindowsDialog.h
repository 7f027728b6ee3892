#pragma once
// Lists the open documents of a frame, and of those that were torn off it: to go to one, and to save, close or arrange
// several.

#include <set>

#include "controls/ZynListBox.h"
#include "dialogs/ZynDialog.h"

class CZynMDIChildWnd;
class CZynMDIFrameWnd;

class CZynWindowsDialog : public CZynDialog
{
    DECLARE_DYNAMIC(CZynWindowsDialog)

public:
    explicit CZynWindowsDialog(CZynMDIFrameWnd* frame, BOOL showPaths = FALSE);

protected:
    void DoDataExchange(CDataExchange* dx) override;
    BOOL OnInitDialog() override;

    afx_msg void OnActivate();
    afx_msg void OnSave();
    afx_msg void OnCloseWindows();
    afx_msg void OnCascade() { ArrangeSelected(WM_MDICASCADE, 0); }
    afx_msg void OnTileHorz() { ArrangeSelected(WM_MDITILE, MDITILE_HORIZONTAL); }
    afx_msg void OnTileVert() { ArrangeSelected(WM_MDITILE, MDITILE_VERTICAL); }
    afx_msg void OnMinimize();
    afx_msg void OnSelChange() { UpdateButtons(); }
    afx_msg void OnHelpButton();
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    afx_msg BOOL OnHelpInfo(HELPINFO* helpInfo);
    DECLARE_MESSAGE_MAP()

private:
    void Refresh(); // list, selection and buttons
    void FillWindowList();
    int AddFrameChildren(CZynMDIFrameWnd& frame, CDC& dc); // answers the widest name
    void SelectCurrentWindows();
    void UpdateButtons();
    void ArrangeSelected(UINT message, WPARAM wParam);
    std::vector<HWND> GetSelected();
    HWND GetItemWindow(int index) { return HWND(m_wndList.GetItemData(index)); }

    CZynMDIFrameWnd* m_pFrame;
    CZynListBox m_wndList;
    CImageList m_Icons;
    BOOL m_bShowPaths;
    BOOL m_bCanArrange = TRUE; // every document is framed
    std::set<HWND> m_CannotClose;
    std::set<HWND> m_Panes;
};
