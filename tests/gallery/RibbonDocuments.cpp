/*
 * Opens an MDI frame whose child windows appear as tabs in the ribbon's caption, over a status bar
 * with plain and extended panes. The frame's constructor does all the work: it sets up the ribbon
 * and its tabs, then the status bar, then four children, and lays out at the end. The pages differ
 * only in the visual manager chosen beforehand.
 */
#include "core/ZynCommonTools.h"
#include "frames/ZynMDIChildWnd.h"
#include "frames/ZynMDIFrameWnd.h"
#include "gallery/FramePage.h"
#include "gallery/Gallery.h"
#include "ribbon/ZynRibbonCaptionMDITabs.h"
#include "ribbon/ZynRibbonFrameCaptionBar.h"
#include "ribbon/ZynRibbonStatusBar.h"
#include "theme/ZynVisualManager.h"
#include "theme/ZynVisualManagerXP.h"

// Documents as tabs in the ribbon's caption; they can be dragged to another place. Below, the ribbon's status bar: the
// right mouse button shows and hides what stands on it.
namespace
{

class Frame : public CZynMDIFrameWnd
{
public:
    Frame(CWinApp& app, const CRect& place)
    {
        // Set before any window is made, so that code running during the creation already finds
        // the main window. Open also relies on it, since it drops the result of new and reads the
        // frame back from the application.
        app.m_pMainWnd = this;
        Create(nullptr, u"Letters", WS_OVERLAPPEDWINDOW | WS_CLIPCHILDREN, place);
        m_bAutoMenuEnable = FALSE;
        m_ribbon.Create(this);
        m_ribbon.EnableCaptionMDITabs(TRUE);
        // The tabs exist only after EnableCaptionMDITabs, and the parameters are set only if they
        // are of this class.
        if (auto* tabs = DYNAMIC_DOWNCAST(CZynRibbonCaptionMDITabs, m_ribbon.GetCaptionMDITabs())) {
            CZynMDITabsParams params;
            params.m_bNewTabButton = TRUE;
            tabs->SetParams(params);
        }
        EnableDetach(); // by dragging a tab out
        m_ribbon.EnableCommandSearch(TRUE, u"Search", 120);

        m_statusBar.Create(this);
        m_statusBar.AddElement(new CZynRibbonStatusBarPane(1, u"Page 1 of 3"), u"Page Number");
        m_statusBar.AddSeparator();
        m_statusBar.AddElement(new CZynRibbonStatusBarPane(2, u"812 words"), u"Word Count");
        m_statusBar.AddExtendedElement(new CZynRibbonStatusBarPane(3, u"Read Only", TRUE), u"Permissions");
        m_statusBar.AddExtendedElement(new CZynRibbonStatusBarPane(4, u"100 %", FALSE, nullptr, u"1000 %"), u"Zoom");

        for (LPCTSTR name : {u"Fox", u"Dog", u"A letter with a long name", u"Owl"}) {
            auto* letter = new CZynMDIChildWnd;
            letter->Create(nullptr, name, WS_CHILD | WS_VISIBLE | WS_OVERLAPPEDWINDOW, rectDefault, this);
        }
        // This needs an active child, so it must follow the loop; without children MDIGetActive
        // would return null.
        MDIGetActive()->MDIMaximize();
        m_ribbon.ForceRecalcLayout();
        ShowWindow(SW_SHOW);
    }

protected:
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override
    {
        if (code != CN_UPDATE_COMMAND_UI)
            return CZynMDIFrameWnd::OnCmdMsg(id, code, extra, info);
        static_cast<CCmdUI*>(extra)->Enable();
        return TRUE;
    }

private:
    CZynRibbonFrameCaptionBar m_ribbon;
    CZynRibbonStatusBar m_statusBar;
};

void Open(HWND window)
{
    static CWinApp app(u"Letters");
    CRect place;
    ::GetWindowRect(window, place); // it lies over the page's own window
    new Frame(app, place);
    gallery::ComeToFront(app.m_pMainWnd->m_hWnd);
}

gallery::Page page(u"RibbonDocuments", Open, 640, 320);
gallery::Page pageXP(
    u"RibbonDocumentsXP",
    [](HWND window) {
        // The manager is chosen before Open, so that the frame is built with this theme and
        // needn't be changed over.
        CZynVisualManager::SetManagerClass(RUNTIME_CLASS(CZynVisualManagerXP));
        Open(window);
    },
    640, 320);

}
