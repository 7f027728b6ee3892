/*
 * Opens a frame over a gallery page's own window and fills it with bars that dock. The page's
 * callback makes the application object and then the frame, whose constructor does the rest in one
 * go: menu, status bar, docking sides, toolbars, panes and the view in the middle, and only then
 * the layout and the first showing. Menu entries, toolbars, buttons and panes draw their ids from
 * one counter, so no two of them share one. The frame answers each command update itself, so
 * entries without a handler look usable too.
 */
#include "bars/ZynDockingCBWrapper.h"
#include "bars/ZynStatusBar.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "core/ZynCommonTools.h"
#include "frames/ZynFrameWnd.h"
#include "gallery/Gallery.h"
#include "menus/ZynFrameMenuBar.h"
#include "resources/demo/Ids.h"
#include "theme/ZynVisualManager.h"

// A frame with everything that docks: menu bar, toolbars side by side and upright, panes as tabs, a status bar. With
// --theme it shows how a theme's parts go together.
namespace
{

class Frame : public CZynFrameWnd
{
public:
    explicit Frame(const CRect& place)
    {
        Create(nullptr, u"Workbench", WS_OVERLAPPEDWINDOW | WS_CLIPCHILDREN, place);
        CMenu menu;
        menu.CreateMenu();
        for (LPCTSTR name : {u"&File", u"&Edit", u"&View", u"&Help"})
            menu.AppendMenu(MF_STRING, ++m_id, name);
        SetMenu(&menu);
        // CMenu destroys its handle when it goes out of scope, so it has to let go of the one that
        // the frame now uses.
        menu.Detach();
        m_status.Create(this);
        const UINT panes[] = {0, ID_INDICATOR_CAPS, ID_INDICATOR_NUM};
        m_status.SetIndicators(panes, 3);
        GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
        m_menuBar.Create(this);
        m_menuBar.EnableDocking(CBRS_ALIGN_ANY);
        GetDockManager()->DockControlBar(&m_menuBar);

        for (CZynToolBar* bar : {&m_first, &m_second, &m_upright}) {
            const DWORD side = bar == &m_upright ? CBRS_LEFT : CBRS_TOP;
            bar->Create(this, WS_CHILD | WS_VISIBLE | CBRS_GRIPPER | CBRS_SIZE_DYNAMIC | side, ++m_id);
            CZynToolBarImageIds images;
            images.m_nImages = IDR_TOOLBAR_IMAGES;
            // Under per-monitor V2 awareness the button size is passed unscaled; otherwise it is
            // scaled here by the frame's DPI.
            bar->SetLockedSizes(CZynSystemInfo::IsPerMonitorDpiAwareV2()
                                    ? CSize(23, 22)
                                    : CSize(CZynCommonTools::ScalePointByDpi(23, 22, this)),
                                CSize(16, 16));
            bar->LoadBitmapEx(images, TRUE);
            for (int i = 0; i < 6; i++) {
                CZynToolbarButton button(++m_id, i, nullptr, FALSE, TRUE);
                bar->InsertButton(button);
                if (i % 3 == 2)
                    bar->InsertSeparator();
            }
            // Index 1 lies before the first separator, so separators don't shift it.
            bar->SetButtonStyle(1, CZynToolbarButton::CheckBox | CZynToolbarButton::Checked);
            bar->EnableCustomizeButton(TRUE, 900, u"Customize...");
            bar->EnableDocking(CBRS_ALIGN_ANY);
            GetDockManager()->DockControlBar(bar, bar == &m_upright ? AFX_IDW_DOCKBAR_LEFT : AFX_IDW_DOCKBAR_TOP);
        }

        AddPane(m_panes[0], u"Files", CBRS_ALIGN_LEFT, nullptr);
        AddPane(m_panes[1], u"Classes", CBRS_ALIGN_LEFT, &m_panes[0]);
        AddPane(m_panes[2], u"Output", CBRS_ALIGN_BOTTOM, nullptr);
        AddPane(m_panes[3], u"Search", CBRS_ALIGN_RIGHT, nullptr);
        AddPane(m_panes[4], u"Properties", CBRS_ALIGN_RIGHT, nullptr);
        m_panes[4].SetAutoHideMode(TRUE, CBRS_ALIGN_RIGHT, nullptr, FALSE);
        // MFC's layout gives the child with this id the room that the bars leave, so the size of
        // one pixel doesn't last.
        m_view.Create(AfxRegisterWndClass(0, nullptr, ::GetSysColorBrush(COLOR_WINDOW)), u"", WS_CHILD | WS_VISIBLE,
                      CRect(0, 0, 1, 1), this, AFX_IDW_PANE_FIRST);
        RecalcLayout();
        ShowWindow(SW_SHOW);
    }

protected:
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override
    {
        if (code != CN_UPDATE_COMMAND_UI)
            return CZynFrameWnd::OnCmdMsg(id, code, extra, info);
        // Returning TRUE without this would leave the entry as it was; passing the update on would
        // let MFC grey entries that have no handler.
        static_cast<CCmdUI*>(extra)->Enable();
        return TRUE;
    }

private:
    void AddPane(CZynDockingCBWrapper& pane, LPCTSTR caption, DWORD side, CZynDockingCBWrapper* neighbour)
    {
        const int size = CZynCommonTools::ScaleByDpi(130, this);
        pane.Create(caption, this, CRect(0, 0, size, size), TRUE, ++m_id, WS_CHILD | WS_VISIBLE | side);
        // The pane must be an element of m_panes, as its place there picks the edit: 2 for Output.
        CEdit& edit = m_edits[&pane - m_panes];
        edit.Create(WS_CHILD | WS_VISIBLE | ES_MULTILINE, CRect(0, 0, 9, 9), &pane, 1);
        pane.SetWrappedWindow(&edit);
        pane.EnableDocking(CBRS_ALIGN_ANY);
        if (neighbour)
            pane.AttachToTabWnd(neighbour, ZYN_DOCK_UNKNOWN, TRUE);
        else
            GetDockManager()->DockControlBar(&pane);
    }

    CZynFrameMenuBar m_menuBar;
    CZynToolBar m_first, m_second, m_upright;
    CZynStatusBar m_status;
    CZynDockingCBWrapper m_panes[5];
    CEdit m_edits[5];
    CWnd m_view;
    // Raised before each use: the menu takes 1001 to 1004, the first toolbar 1005 and its buttons
    // 1006 to 1011.
    UINT m_id = 1000;
};

const gallery::Page page(
    u"Workbench",
    [](HWND window) {
        // Static, because the frame outlives this callback.
        static CWinApp app(u"Workbench");
        CRect place;
        ::GetWindowRect(window, place); // it lies over the page's own window
        app.m_pMainWnd = new Frame(place);
        ::SetTimer(app.m_pMainWnd->m_hWnd, 77, 50, [](HWND own, UINT, UINT_PTR timer, DWORD) {
            ::KillTimer(own, timer); // the page's window has come up by now
            ::SetForegroundWindow(own);
        });
    },
    800, 520);

}
