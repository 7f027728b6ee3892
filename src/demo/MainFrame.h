/*
 * Declares the main window, which holds its bars as members, so that they live as long as it does.
 * The shortcuts bar has two roles: it is a bar of the window and, through GetViewList, the base
 * class's list of views.
 */
#pragma once
#include "bars/ZynCaptionBar.h"
#include "bars/ZynStatusBar.h"
#include "bars/toolbars/ZynExplorerToolBar.h"
#include "demo/ShortcutsBar.h"
#include "frames/ZynMultiViewFrameWnd.h"

// The program's window: bars round one view at a time, and the choice of the theme.
class CMainFrame : public CZynMultiViewFrameWnd
{
    DECLARE_DYNCREATE(CMainFrame)

public:
    CMainFrame();

    // May be called before the views exist; the choice is then left in m_nActive.
    void ShowEditor();

protected:
    BOOL PreCreateWindow(CREATESTRUCT& cs) override;
    void OnActiveViewChanged(int index) override;
    CZynMultiViewList* GetViewList() override { return &m_wndShortcutsBar; }

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnSelectView(UINT id);
    afx_msg void OnUpdateSelectView(CCmdUI* cmdUI);
    afx_msg void OnAutoHideScrollBars();
    afx_msg void OnUpdateAutoHideScrollBars(CCmdUI* cmdUI);
    // Takes the choice from the toolbar's boxes and updates the two members below from it.
    // OnCreate calls it directly as well.
    afx_msg void OnChangeVisualManager();
    afx_msg void OnUpdateVisualManager(CCmdUI* cmdUI);
    DECLARE_MESSAGE_MAP()

private:
    BOOL CreateExplorerToolBar();
    BOOL CreateStatusBar();
    BOOL CreateShortcutsBar();
    BOOL CreateCaptionBar();
    void FillViewsPane();

    CZynStatusBar m_wndStatusBar;
    CZynExplorerToolBar m_wndToolBar;
    CDemoShortcutsBar m_wndShortcutsBar;
    CDemoShortcutsPane m_wndShortcutsPane;
    CZynCaptionBar m_wndCaptionBar;
    int m_nVisualTheme; // items of the boxes on the toolbar
    int m_nAccentColor;
};
