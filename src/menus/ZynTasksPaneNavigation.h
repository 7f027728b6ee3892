#pragma once
// The ways between the pages of a tasks pane: a toolbar, tabs, or buttons in the caption.

#include "bars/ZynMiniFrameWnd.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "controls/ZynButton.h"
#include "menus/ZynTabWnd.h"
#include "menus/ZynTasksPane.h"

class CZynTasksPaneNavigateButton : public CZynToolbarButton
{
    DECLARE_SERIAL(CZynTasksPaneNavigateButton)

public:
    CZynTasksPaneNavigateButton() = default;
    CZynTasksPaneNavigateButton(UINT command, int image, LPCTSTR text) : CZynToolbarButton(command, image, text) {}
};

// Back or forward, with a menu of the pages on the way.
class CZynTasksPaneHistoryButton : public CZynToolbarMenuButton
{
    DECLARE_SERIAL(CZynTasksPaneHistoryButton)

public:
    CZynTasksPaneHistoryButton() = default;
    CZynTasksPaneHistoryButton(UINT command, int image, LPCTSTR text)
        : CZynToolbarMenuButton(command, nullptr, image, text)
    {
    }

    void RebuildMenu();
    BOOL TakesMenuCommand(UINT command) override;
    void OnChangeParentWnd(CWnd* parent) override;

    CZynTasksPane* m_pPane = nullptr;
};

// Names the page that is shown, and lists all.
class CZynTasksPaneMenuButton : public CZynToolbarMenuButton
{
    DECLARE_SERIAL(CZynTasksPaneMenuButton)

public:
    CZynTasksPaneMenuButton() = default;
    explicit CZynTasksPaneMenuButton(LPCTSTR text) : CZynToolbarMenuButton(SubMenu, nullptr, -1, text) {}

    HMENU CreateMenu() const override;
    CZynPopupMenu* CreatePopupMenu(CZynPopupMenu* parent = nullptr) override;
    BOOL TakesMenuCommand(UINT command) override;
    BOOL IsEmptyMenuAllowed() const override { return TRUE; }
    BOOL GetCustomToolTipText(CString& text) const override;
    void OnChangeParentWnd(CWnd* parent) override;

    CZynTasksPane* m_pPane = nullptr;
};

class CZynTasksPaneToolBar : public CZynToolBar
{
    DECLARE_DYNAMIC(CZynTasksPaneToolBar)

public:
    explicit CZynTasksPaneToolBar(CZynTasksPane& pane) : m_pane(pane) {}

    void Fill();
    void SetPageMenuButtonText(LPCTSTR text);
    void UpdateHistoryButtons();

    BOOL AllowShowOnList() const override { return FALSE; } // it is a part of its pane
    void LayoutButtons() override;
    void AdjustSizeImmediate(BOOL recalc = TRUE) override;
    BOOL GetMessageString(UINT id, CString& text) const override;
    void OnUpdateCmdUI(CFrameWnd* target, BOOL disableIfNoHandler) override;
    CCmdTarget* GetUpdateTarget() const override { return &m_pane; }

private:
    CZynTasksPane& m_pane;
};

// Its tabs have no windows; the pane shows their pages.
class CZynTaskPaneTabWnd : public CZynTabWnd
{
    DECLARE_DYNAMIC(CZynTaskPaneTabWnd)

public:
    BOOL SetActiveTab(int index) override;
};

// Stands over the content and scrolls it while the mouse rests on it.
class CZynTasksPaneScrollButton : public CZynButton
{
public:
    CZynTasksPaneScrollButton(CZynTasksPane& pane, BOOL up) : m_bUp(up), m_pane(pane) {}

    void OnDraw(CDC* dc, CRect rect, UINT state) override;

    const BOOL m_bUp;

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    CZynTasksPane& m_pane;
};

// The frame of a floating pane has its buttons.
class CZynTaskPaneMiniFrameWnd : public CZynMiniFrameWnd
{
    DECLARE_SERIAL(CZynTaskPaneMiniFrameWnd)

public:
    void SetCaptionButtons(DWORD flags) override;
    POSITION AddCaptionButton(UINT hit) override;
    void OnPressCaptionButton(UINT hit) override;
    void UpdateNavigation();

private:
    CZynTasksPane* GetPane() const;
};
