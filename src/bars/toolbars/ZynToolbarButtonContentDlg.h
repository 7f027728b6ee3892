#pragma once
// A combo box, edit or slider of a toolbar that has no room there, in a small dialog of its own.

#include "dialogs/ZynTaskDialog.h"

class CZynToolbarButton;

class CZynToolbarButtonContentDlg : public CZynTaskDialog
{
public:
    // OK takes the control's value over.
    CZynToolbarButtonContentDlg(CZynToolbarButton& button, LPCTSTR prompt, LPCTSTR title);
    ~CZynToolbarButtonContentDlg() override;

    void OnButtonGone(); // with its toolbar, while the dialog is open

protected:
    BOOL OnInitDialog() override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    BOOL OnButtonClicked(int id) override;
    BOOL GetCustomControlSize(CSize& size, int availableWidth) override;
    CWnd* CreateCustomControl(const CRect& rect) override;

private:
    CZynToolbarButton* m_pButton;
    CWnd* m_pControl = nullptr; // the base owns it
};
