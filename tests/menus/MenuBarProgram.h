/*
 * Sets up a main window with a docked menu bar and a focused view, all in the constructor, so a
 * test only makes the frame and sends it input. Commands and requests to reset a menu end as lines
 * in the shared log, in the order in which they arrive. The frame also answers update requests
 * itself, which fixes the state of the sample's items without handlers.
 */
#pragma once
// A frame whose menu is a bar, with a view that has the focus; it writes down the commands that it gets.

#include "app/ZynWinApp.h"
#include "bars/docking/ZynDockManager.h"
#include "core/ZynMessages.h"
#include "frames/ZynFrameSupport.h"
#include "frames/ZynFrameWnd.h"
#include "frames/ZynFullScreenMode.h"
#include "menus/ZynMenuBar.h"
#include "menus/ZynMenuCache.h"
#include "menus/ZynPopupMenu.h"
#include "support/Program.h"

class MenuBarFrame : public CZynFrameWnd
{
public:
    static constexpr UINT FullScreen = 900;

    // &File with &New (1), a submenu &Recent with &Poem (11), &Never (99); &Edit with &Copy (2); &Help (3)
    static HMENU Sample()
    {
        HMENU bar = CreateMenu(), file = CreatePopupMenu(), recent = CreatePopupMenu(), edit = CreatePopupMenu();
        AppendMenuW(recent, MF_STRING, 11, u"&Poem");
        AppendMenuW(file, MF_STRING, 1, u"&New\tCtrl+N");
        AppendMenuW(file, MF_POPUP, UINT_PTR(recent), u"&Recent");
        AppendMenuW(file, MF_STRING, 99, u"Ne&ver");
        AppendMenuW(edit, MF_STRING, 2, u"&Copy\tCtrl+C");
        AppendMenuW(bar, MF_POPUP, UINT_PTR(file), u"&File");
        AppendMenuW(bar, MF_POPUP, UINT_PTR(edit), u"&Edit");
        AppendMenuW(bar, MF_STRING, 3, u"&Help");
        return bar;
    }

    // With a resource's id the menu is that one.
    explicit MenuBarFrame(UINT menuId = 0)
    {
        m_Support.m_nResourceId = menuId;
        Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW, CRect(100, 100, 700, 500));
        SetMenu(CMenu::FromHandle(menuId ? ::LoadMenuW(AfxGetResourceHandle(), MAKEINTRESOURCEW(menuId)) : Sample()));
        GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
        menuBar.Create(this);
        menuBar.EnableDocking(CBRS_ALIGN_ANY);
        GetDockManager()->DockControlBar(&menuBar);
        // MFC's layout finds the pane that fills the space left by the bars through this id, so
        // the size of 1 by 1 is just a start until RecalcLayout.
        view.Create(nullptr, u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 1, 1), this, AFX_IDW_PANE_FIRST);
        m_Support.EnableFullScreenMode(FullScreen);
        RecalcLayout();
        ShowWindow(SW_SHOW);
        view.SetFocus();
    }

    // Null until a test points document at a frame, which this class doesn't delete.
    CFrameWnd* GetActiveMDIChild() override { return document; }
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override
    {
        // Must be asked before the range below, which would hand 900 to the base class.
        if (LOWORD(wParam) == FullScreen) {
            m_Support.ShowFullScreen();
            return TRUE;
        }
        // A nonzero lParam is the handle of a control. So 11 from a menu is logged as "command
        // 11", while 0, 100 or a control's notification go on to the base class.
        if (lParam || LOWORD(wParam) < 1 || LOWORD(wParam) > 99)
            return CZynFrameWnd::OnCommand(wParam, lParam);
        Log().push_back("command " + std::to_string(LOWORD(wParam)));
        return TRUE;
    }
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        if (message == ZYLTOOLBAR_RESETMENU)
            Log().push_back("reset " + std::to_string(wParam));
        return CZynFrameWnd::WindowProc(message, wParam, lParam);
    }
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override
    {
        // The cast holds for this code alone, as extra points to other things with other codes.
        // Ids from 1 to 999 count as handled, and of these just 99 is disabled.
        if (code == CN_UPDATE_COMMAND_UI && id > 0 && id < 1000) {
            static_cast<CCmdUI*>(extra)->Enable(id != 99);
            return TRUE;
        }
        return CZynFrameWnd::OnCmdMsg(id, code, extra, info);
    }

    CZynMenuBar menuBar;
    CWnd view;
    CFrameWnd* document = nullptr;
};
