/*
 * Gives tests of popup menus a frame, a sample menu and helpers that work on an open menu by item
 * instead of by coordinates. A test opens a menu with Open, finds an item by its command with
 * Item, and moves to it or clicks it. The input passes through the frame's PreTranslateMessage to
 * the menus, and the chosen command comes back to the frame, which logs it.
 */
#pragma once
// A program whose frame opens popup menus and writes down the commands that they send.

#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynCommonTools.h"
#include "menus/ZynPopupMenu.h"
#include "support/Program.h"
#include "support/Support.h"

class PopupFrame : public CFrameWnd
{
public:
    PopupFrame() { Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(100, 100, 900, 700)); }

    BOOL PreTranslateMessage(MSG* message) override
    {
        // Open menus are asked first; the frame sees just the input that they leave.
        return CZynPopupMenu::TranslateInput(*message) || CFrameWnd::PreTranslateMessage(message);
    }
    BOOL OnCommand(WPARAM wParam, LPARAM) override
    {
        // The suffix shows whether the command came before the menus were closed: "command 2" or
        // "command 2, a menu is open".
        Log().push_back("command " + std::to_string(LOWORD(wParam)) +
                        (CZynPopupMenu::GetActiveMenu() ? ", a menu is open" : ""));
        return TRUE;
    }
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override
    {
        if (code == CN_UPDATE_COMMAND_UI) {
            static_cast<CCmdUI*>(extra)->Enable(id != 99);
            return TRUE;
        }
        return CFrameWnd::OnCmdMsg(id, code, extra, info);
    }

protected:
    // MFC would delete the frame here, but it is a member of PopupProgram and not from new.
    void PostNcDestroy() override {}
};

class PopupProgram : public Program
{
public:
    PopupProgram()
    {
        // Drops what was logged while the frame was being made, so a test starts with an empty
        // log.
        TakeLog();
        app.m_pMainWnd = &frame;
        test::Settle();
    }
    ~PopupProgram() override
    {
        // The menus have the frame as their parent, so they are closed while it still exists.
        CZynPopupMenu::CloseAllMenus();
        frame.DestroyWindow();
        app.m_pMainWnd = nullptr;
    }

    // &One, T&wo, a submenu &More with &Inner (21) and &Last (22), an item that is disabled (99), &End (5)
    static HMENU Sample()
    {
        // The submenu belongs to the menu once it is appended, and DestroyMenu on the outer one
        // frees both. With the separator the outer menu has six entries.
        HMENU more = CreatePopupMenu(), menu = CreatePopupMenu();
        AppendMenuW(more, MF_STRING, 21, u"&Inner");
        AppendMenuW(more, MF_STRING, 22, u"&Last");
        AppendMenuW(menu, MF_STRING, 1, u"&One\tCtrl+1");
        AppendMenuW(menu, MF_STRING, 2, u"T&wo");
        AppendMenuW(menu, MF_SEPARATOR, 0, nullptr);
        AppendMenuW(menu, MF_POPUP, UINT_PTR(more), u"&More");
        AppendMenuW(menu, MF_STRING, 99, u"&Never");
        AppendMenuW(menu, MF_STRING, 5, u"&End");
        return menu;
    }

    CZynPopupMenu* Open(HMENU menu, int x = 200, int y = 200)
    {
        auto* popup = new CZynPopupMenu;
        if (!popup->Create(&frame, x, y, menu))
            return nullptr;
        test::Settle();
        return popup;
    }

    static CZynToolbarButton* Item(CZynPopupMenu* menu, UINT id) { return menu->FindSubItemByCommand(id); }
    static void Over(CZynPopupMenu* menu, const CZynToolbarButton* item)
    {
        // An item's rectangle is relative to the bar inside the popup, so the mouse is sent to
        // that bar and not to the popup's window.
        CPoint center = item->GetRect().CenterPoint();
        test::Move(*menu->GetMenuBar(), center.x, center.y);
    }
    static void Click(CZynPopupMenu* menu, const CZynToolbarButton* item)
    {
        CPoint center = item->GetRect().CenterPoint();
        test::Click(*menu->GetMenuBar(), center.x, center.y);
    }
    // Gives 0 without a menu or a highlighted item, so a test can compare without checking for
    // null.
    static UINT Highlighted(CZynPopupMenu* menu)
    {
        CZynToolbarMenuButton* item = menu ? menu->GetHighlightedMenuButton() : nullptr;
        return item ? item->m_nID : 0;
    }

    PopupFrame frame;
};
