#pragma once
// The toolbar of the file dialog. Its commands are the pane's.

#include "bars/toolbars/ZynExplorerToolBar.h"

class CZynFilePane;

class CZynFileDialogExplorerToolBar : public CZynExplorerToolBar
{
    DECLARE_DYNAMIC(CZynFileDialogExplorerToolBar)

public:
    BOOL Create(CZynFilePane* pane, const CRect& rect);
    void SetView(int view); // shown by the picture of its button
    void UpdateCommands();

    void OnFillBackground(CDC* dc) override;
    COLORREF GetNavigationTextColor() override;
    void OnUpdateCmdUI(CFrameWnd*, BOOL) override { UpdateCommands(); } // not by any frame
    CCmdTarget* GetUpdateTarget() const override;
    BOOL GetButtonTooltipFromFrame(CZynToolbarButton* button, CString& text) const override;
    BOOL GetButtonShortcutText(CZynToolbarButton* button, CString& text) const override;
    BOOL CanReset() const override { return FALSE; }
    void FitToFixedLayout(BOOL) override { LayoutButtons(); } // the dialog gives it its place

protected:
    BOOL PreTranslateMessage(MSG* msg) override;

    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnContextMenu(CWnd*, CPoint) {}
    afx_msg LRESULT OnIdleUpdateCmdUI(WPARAM, LPARAM);
    DECLARE_MESSAGE_MAP()

private:
    HBRUSH GetBackBrush() const;

    CZynFilePane* m_pPane = nullptr;
};

// Goes on to the next view; the arrow opens the list of them.
class CZynFileDialogViewStyleMenuButton : public CZynToolbarMenuButton
{
    DECLARE_DYNCREATE(CZynFileDialogViewStyleMenuButton)

public:
    enum { FirstImage = 1 }; // of the toolbar's pictures, by view

    CZynFileDialogViewStyleMenuButton() = default;
    CZynFileDialogViewStyleMenuButton(HMENU menu, CWnd* pane);

    BOOL HidesRareCommands() const override { return FALSE; }
};
