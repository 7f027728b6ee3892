/*
 * Opens menus from toolbar buttons with mouse and keyboard, and checks which menu is open, which
 * command arrives and who gets it. The fixture fills a bar with three kinds of menu button, and
 * tests add fields, galleries or palettes to it where they need them. The frame logs commands,
 * keeps the last status bar prompt and has two hooks that let a test change the bar while a menu
 * opens or closes. Tearing off is tested with ids that must be enabled first and disabled at the
 * end, as they are set for the whole program.
 */
#include "app/ZynWorkspace.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/CustomizeButton.h"
#include "bars/toolbars/ZynColorMenuButton.h"
#include "bars/toolbars/ZynToolbarComboBoxButton.h"
#include "bars/toolbars/ZynToolbarEditBoxButton.h"
#include "bars/toolbars/ZynToolbarSlider.h"
#include "bars/toolbars/ZynToolbarUndoButton.h"
#include "controls/ZynColorBar.h"
#include "dialogs/ZynDialog.h"
#include "frames/ZynFrameWnd.h"
#include "menus/PopupProgram.h"
#include "menus/ZynTearOffIds.h"
#include "resources/drawing/Ids.h"
#include "ribbon/ZynRibbonPaletteMenuButton.h"

// Menus of a toolbar in a frame of the library, which hands them their input.
class ToolbarMenusTest : public Program
{
protected:
    class Frame : public CZynFrameWnd
    {
    public:
        BOOL OnCommand(WPARAM wParam, LPARAM) override
        {
            Log().push_back("command " + std::to_string(LOWORD(wParam)));
            return TRUE;
        }
        BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override
        {
            // Unlike PopupFrame this enables all items, the one with id 99 included.
            if (code != CN_UPDATE_COMMAND_UI)
                return CZynFrameWnd::OnCmdMsg(id, code, extra, info);
            static_cast<CCmdUI*>(extra)->Enable(TRUE);
            return TRUE;
        }
        BOOL OnShowPopupMenu(CZynPopupMenu* menu) override
        {
            // Called before the base class, so a test can change the bar while the menu is still
            // being opened.
            if (onShowMenu)
                onShowMenu();
            return CZynFrameWnd::OnShowPopupMenu(menu);
        }
        void OnClosePopupMenu(CZynPopupMenu* menu) override
        {
            if (onCloseMenu)
                onCloseMenu();
            CZynFrameWnd::OnClosePopupMenu(menu);
        }

        LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            // The message carries the id of the text for the status bar, which tells a test what
            // is being explained without reading the bar.
            if (message == WM_SETMESSAGESTRING)
                prompt = UINT(wParam);
            return CZynFrameWnd::WindowProc(message, wParam, lParam);
        }

        std::function<void()> onShowMenu, onCloseMenu;
        UINT prompt = 0;
    };

    ToolbarMenusTest() : frame(new Frame)
    {
        TakeLog();
        frame->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(100, 100, 900, 700));
        app.m_pMainWnd = frame;
        HMENU menu = PopupProgram::Sample();
        bar.Create(frame);
        // The ids decide what a click does: with 0 there is no command and the whole button opens
        // the menu, with 50 the text sends the command and the arrow opens the menu. The third has
        // an id too, but opens its menu from anywhere.
        bar.InsertButton(CZynToolbarMenuButton(0, menu, -1, u"&First"));
        bar.InsertButton(CZynToolbarMenuButton(50, menu, -1, u"S&plit"));
        bar.InsertButton(CZynToolbarMenuButtonNoSplit(51, menu, -1, u"&Whole"));
        // The buttons have read the items by now and don't need the handle any more.
        DestroyMenu(menu);
        bar.SetWindowPos(nullptr, 0, 0, 400, 30, SWP_NOZORDER | SWP_SHOWWINDOW);
        bar.LayoutButtons();
        test::Settle();
    }
    ~ToolbarMenusTest() override { CZynPopupMenu::CloseAllMenus(); }

    CZynToolbarMenuButton* Button(int index) { return static_cast<CZynToolbarMenuButton*>(bar.GetButton(index)); }
    // 8 pixels from the left is on the text, and 5 from the right, below, on the arrow. The
    // difference matters for the split button.
    void ClickText(int index) { test::Click(bar, Button(index)->m_rect.left + 8, 12); }
    void ClickArrow(int index) { test::Click(bar, Button(index)->m_rect.right - 5, 12); }

    Frame* frame;
    CZynToolBar bar;
};

TEST_F(ToolbarMenusTest, OnADialogTheirCommandsAreTheDialogs)
{
    struct Dialog : CZynDialog {
        BOOL OnCommand(WPARAM wParam, LPARAM) override { return commands.push_back(LOWORD(wParam)), TRUE; }
        DLGTEMPLATE header{WS_POPUP | WS_VISIBLE, 0, 0, 0, 0, 300, 100};
        // A dialog template goes on right after its header with menu, class and title; three zero
        // words stand for none, the standard class and an empty title. No member may come between
        // the two.
        WORD noMenuClassTitle[3]{};
        std::vector<UINT> commands;
    } dialog;
    ASSERT_TRUE(dialog.CreateIndirect(&dialog.header, frame));
    CZynToolBar own;
    own.Create(&dialog);
    // The copy brings the menu of the frame's button along, but its parent is now the dialog.
    own.InsertButton(*Button(0));
    own.SetWindowPos(nullptr, 0, 0, 400, 30, SWP_NOZORDER | SWP_SHOWWINDOW);
    own.LayoutButtons();
    test::Click(own, 8, 12);
    test::Key(VK_DOWN);
    test::Key(VK_RETURN);
    EXPECT_EQ(dialog.commands, std::vector<UINT>{1});
    // The frame owns the dialog and would have logged the command if it had been sent there.
    EXPECT_EQ(TakeLog(), Lines{});
    dialog.DestroyWindow();
}

TEST_F(ToolbarMenusTest, AClickOpensAndClosesThem)
{
    ClickText(0);
    CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu();
    ASSERT_TRUE(menu);
    EXPECT_EQ(Button(0)->m_pPopupMenu, menu);
    CRect window, button = Button(0)->m_rect;
    menu->GetWindowRect(window);
    bar.ClientToScreen(button);
    // The button's rectangle is turned from the bar's to screen coordinates first. The menu covers
    // the last row of the button: one that ends at 130 has its menu start at 129.
    EXPECT_EQ(window.TopLeft(), CPoint(button.left, button.bottom - 1));
    ClickText(0);
    EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());

    ClickText(1); // its own command
    EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
    EXPECT_EQ(TakeLog(), Lines{"command 50"});
    ClickArrow(1);
    EXPECT_TRUE(Button(1)->IsDroppedDown());
    ClickText(2);
    EXPECT_FALSE(Button(1)->IsDroppedDown());
    if (!Button(2)->IsDroppedDown()) // the click that closed the other menu may have done no more
        ClickText(2);
    EXPECT_TRUE(Button(2)->IsDroppedDown());
    test::Click(*frame, 500, 400);
    EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
    EXPECT_FALSE(Button(2)->IsDroppedDown());
    // Neither the opening nor the click beside the menu may send a command; "command 50" was
    // already taken from the log above.
    EXPECT_EQ(TakeLog(), Lines{});
}

TEST_F(ToolbarMenusTest, AButtonThatOnlyOpensItsMenuDoesSoInTheNextRun)
{
    Button(1)->SetMenuOnly();
    CMemFile file;
    {
        // The block ends the archive, which writes out its buffer, before the file is rewound and
        // read.
        CArchive archive(&file, CArchive::store);
        bar.Serialize(archive);
    }
    file.SeekToBegin();
    CArchive archive(&file, CArchive::load);
    bar.Serialize(archive);
    // The text of this button would send command 50 if the setting had been lost in the file.
    ClickText(1);
    EXPECT_TRUE(Button(1)->IsDroppedDown());
}

TEST_F(ToolbarMenusTest, TheKeyboardGoesFromMenuToMenu)
{
    ClickText(0);
    test::Key(VK_RIGHT);
    EXPECT_TRUE(Button(1)->IsDroppedDown());
    test::Key(VK_LEFT);
    ASSERT_TRUE(Button(0)->IsDroppedDown());
    // Coming back by key opens the menu with its first item highlighted, which a click on the
    // button need not do.
    EXPECT_EQ(PopupProgram::Highlighted(CZynPopupMenu::GetActiveMenu()), 1u);
    // Opens the submenu "More". Its items have no submenu of their own, so the next key to the
    // right leaves for the neighbour on the toolbar.
    test::Key('M');
    test::Key(VK_RIGHT); // an item without a submenu
    EXPECT_TRUE(Button(1)->IsDroppedDown());
    test::Key('E');
    EXPECT_EQ(TakeLog(), Lines{"command 5"});
    EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
}

TEST_F(ToolbarMenusTest, TheyAreSizedByTheirOuterCorner)
{
    for (const bool isRightToLeft : {false, true}) {
        frame->ModifyStyleEx(WS_EX_LAYOUTRTL, isRightToLeft ? WS_EX_LAYOUTRTL : 0);
        auto* menu = new CZynPopupMenu;
        menu->EnableResize(CSize(50, 40));
        ASSERT_TRUE(menu->Create(frame, 500, 300, PopupProgram::Sample()));
        // Time for the opening to finish, so that the rectangle read next is the final one.
        test::Pass(1000);
        CRect before, after;
        menu->GetWindowRect(before);
        const int outwards = isRightToLeft ? -1 : 1;
        // Both points lie 10 pixels inside the outermost one, as right and bottom are just past
        // the window. For a menu from 500 to 600 that is x = 589, or 510 when the layout is
        // mirrored.
        const CPoint corner(isRightToLeft ? before.left + 10 : before.right - 11, before.bottom - 11);
        test::Drag(nullptr, corner, corner + CPoint(60 * outwards, 20));
        menu->GetWindowRect(after);
        EXPECT_NEAR(after.Width(), before.Width() + 60, 8);
        // The inner edge must stay at the x given to Create. In a mirrored frame the menu extends
        // to the left of it, so there it is the right edge.
        EXPECT_EQ(isRightToLeft ? after.right : after.left, 500);
        menu->SendMessage(WM_CLOSE);
    }
}

TEST_F(ToolbarMenusTest, WhatAnItemSaysGoesWithTheMenu)
{
    for (const bool byKey : {true, false}) {
        ClickText(0);
        test::Move(*CZynPopupMenu::GetActiveMenu()->GetMenuBar(), 20, 10);
        EXPECT_EQ(frame->prompt, 1u);
        // Both ways of closing have to bring the idle text back, though the mouse has not left the
        // item in the first case.
        byKey ? test::Key(VK_ESCAPE) : test::Click(*frame, 500, 400);
        EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
        EXPECT_EQ(frame->prompt, AFX_IDS_IDLEMESSAGE);
    }
}

TEST_F(ToolbarMenusTest, TheyGetTheKeysFromTheFieldsOfTheirToolbar)
{
    // The fields push the menu buttons back by two, so index 2 is "First" from here on.
    bar.InsertButton(CZynToolbarEditBoxButton(60, -1, 50), 0);
    bar.InsertButton(CZynToolbarComboBoxButton(61, -1, CBS_DROPDOWN, 50), 1);
    bar.LayoutButtons();
    for (const int field : {0, 1}) {
        ClickText(field);
        EXPECT_TRUE(::IsChild(bar, ::GetFocus()));
        ClickText(2);
        test::Key(VK_DOWN);
        test::Key(VK_RETURN);
        // Only the last line counts, as using the field may have logged something before it.
        EXPECT_EQ(TakeLog().back(), "command 1") << field;
        ClickText(2);
        test::Key(VK_ESCAPE);
        EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
    }
    auto* combo = static_cast<CZynToolbarComboBoxButton*>(bar.GetButton(1));
    combo->AddItem(u"One");
    ClickText(1);
    test::Key({VK_MENU, VK_DOWN});
    EXPECT_TRUE(combo->IsListDroppedDown());
    test::Key(VK_ESCAPE);
}

TEST_F(ToolbarMenusTest, FieldsInAMenuAreUsedAsOnAToolbar)
{
    ClickText(0);
    CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu();
    ASSERT_TRUE(menu);
    // The ids 1 and 2 are those of the first two items of the sample, whose places the fields
    // take.
    CZynToolbarComboBoxButton box(1, -1, CBS_DROPDOWNLIST, 90);
    box.AddItem(u"One");
    box.AddItem(u"Two");
    menu->GetMenuBar()->ReplaceButton(1, box);
    menu->GetMenuBar()->ReplaceButton(2, CZynToolbarSlider(2, -1, 0, 90));
    menu->RecalcItemLayout();
    // The menu holds a copy, so the box made above would not show what happens there.
    auto* combo = static_cast<CZynToolbarComboBoxButton*>(menu->GetMenuBar()->FindButton(1));
    PopupProgram::Click(menu, combo);
    ASSERT_EQ(CZynPopupMenu::GetActiveMenu(), menu);
    EXPECT_TRUE(combo->IsListDroppedDown());
    test::Key({VK_DOWN, VK_RETURN});
    // Nothing was selected before, so one step down lands on the first entry. Return is used up by
    // the list and leaves the menu open.
    EXPECT_EQ(combo->GetCurSel(), 0);
    EXPECT_EQ(CZynPopupMenu::GetActiveMenu(), menu);

    CZynPopupMenuBar& items = *menu->GetMenuBar();
    items.SetHighlightedButton(items.CommandToIndex(2));
    test::Key(VK_RETURN);
    // Return on a slider moves the focus into it instead of sending a command and closing the
    // menu.
    EXPECT_EQ(::GetFocus(), items.FindButton(2)->GetHwnd());
    // The first Escape just gives up the focus of the field; it takes a second one to close the
    // menu.
    test::Key(VK_ESCAPE);
    EXPECT_FALSE(::IsChild(menu->m_hWnd, ::GetFocus()));
    EXPECT_EQ(CZynPopupMenu::GetActiveMenu(), menu);
    test::Key(VK_ESCAPE);
    EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
}

TEST_F(ToolbarMenusTest, GalleriesDropFromThem)
{
    CZynImageStrip images;
    images.m_sizeImage = CSize(16, 16);
    ASSERT_TRUE(images.Load(IDR_TOOL, nullptr, TRUE));
    CZynRibbonPaletteMenuButton gallery(70, u"Gallery");
    gallery.GetGallery().SetItems(images, CStringArray(), CArray<int, int>(), CStringArray(), CStringArray());
    bar.InsertButton(gallery);
    bar.LayoutButtons();
    ClickText(3);
    ASSERT_TRUE(Button(3)->IsDroppedDown());
    test::Key({VK_DOWN, VK_RETURN});
    // The command is the gallery's own id, whichever picture was chosen.
    EXPECT_EQ(TakeLog().back(), "command 70");

    CZynRibbonPaletteMenuButton texts(71, u"Woods");
    texts.GetGallery().SetTextItems(TRUE);
    texts.GetGallery().AddTextItem(u"Oak", u"", -1);
    bar.InsertButton(texts);
    bar.LayoutButtons();
    ClickText(4);
    ASSERT_TRUE(Button(4)->IsDroppedDown());
    CRect menu;
    CZynPopupMenu::GetActiveMenu()->GetWindowRect(menu);
    // There is no picture to give the entry a height, so it has to come from the text.
    EXPECT_GT(menu.Height(), 16);
    test::Key(VK_ESCAPE);
}

// Press on the button, drag into the menu, release.
TEST_F(ToolbarMenusTest, OneDragChoosesAnItem)
{
    test::Move(bar, Button(0)->m_rect.left + 8, 12);
    test::Press();
    // The menu must be open while the button is still down, or the drag would have nowhere to go.
    CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu();
    ASSERT_TRUE(menu);
    PopupProgram::Over(menu, PopupProgram::Item(menu, 2));
    EXPECT_EQ(PopupProgram::Highlighted(menu), 2u);
    test::Release();
    EXPECT_EQ(TakeLog(), Lines{"command 2"});
}

// A program may fill the bar anew whenever a menu opens or closes.
TEST_F(ToolbarMenusTest, TheBarMayBeRebuiltUnderItsMenus)
{
    frame->onCloseMenu = [this] {
        frame->onCloseMenu = nullptr;
        bar.RemoveAllButtons();
    };
    ClickText(0);
    ASSERT_TRUE(CZynPopupMenu::GetActiveMenu());
    // This click closes the menu, and the bar loses its buttons while the one that was clicked is
    // still handling it.
    ClickText(0);
    EXPECT_EQ(bar.GetCount(), 0);

    HMENU menu = PopupProgram::Sample();
    bar.InsertButton(CZynToolbarMenuButton(0, menu, -1, u"&First"));
    DestroyMenu(menu);
    bar.LayoutButtons();
    frame->onShowMenu = [this] {
        frame->onShowMenu = nullptr;
        bar.RemoveAllButtons();
    };
    ClickText(0);
    EXPECT_EQ(bar.GetCount(), 0);
    // The button went away while its menu was being opened, so the menu must not stay.
    EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
}

// Its menu hears of it, and goes on without the button.
TEST_F(ToolbarMenusTest, ACommandMayRemoveTheButtonOfItsMenu)
{
    class Button : public CZynToolbarMenuButton
    {
    public:
        BOOL TakesMenuCommand(UINT) override
        {
            // Removing the buttons deletes this one, so the menu is fetched into a local first and
            // no member is used afterwards.
            CZynPopupMenu* menu = m_pPopupMenu;
            static_cast<CZynToolBar*>(m_pWndParent)->RemoveAllButtons();
            EXPECT_FALSE(menu->m_pParentButton);
            Log().push_back("taken");
            return TRUE;
        }
    };
    auto* button = new Button;
    HMENU menu = PopupProgram::Sample();
    button->CreateFromMenu(menu);
    DestroyMenu(menu);
    button->m_strText = u"Own";
    // Puts this very object on the bar, which owns it from now on. The override thus stays in use.
    bar.InsertButtonObject(button, 0);
    bar.LayoutButtons();
    ClickText(0);
    ASSERT_TRUE(CZynPopupMenu::GetActiveMenu());
    test::Key('E');
    // The button answered TRUE, so the frame gets no "command 5".
    EXPECT_EQ(TakeLog(), Lines{"taken"});
    EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
}

TEST_F(ToolbarMenusTest, TheFrameLooksActiveWhileAMenuHasTheFocus)
{
    frame->SetActiveWindow();
    ClickText(0);
    CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu();
    ASSERT_TRUE(menu);
    menu->SetActiveWindow(); // as a field in it does
    EXPECT_EQ(::GetActiveWindow(), menu->m_hWnd);
    // MFC's flag that keeps a frame's caption drawn as active while another window is the active
    // one.
    EXPECT_TRUE(frame->m_nFlags & WF_STAYACTIVE);
    CZynPopupMenu::CloseAllMenus();
}

TEST_F(ToolbarMenusTest, AMenuIsTornOffIntoAToolbar)
{
    CZynWorkspace workspace(FALSE);
    EnableTearOffMenus(40000, 40009);
    frame->GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
    // The id has to be in the range enabled above; the torn-off toolbar will have it as its own.
    Button(0)->SetTearOffId(40000);
    // Given up, nothing is left of it.
    ClickText(0);
    CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu();
    ASSERT_TRUE(menu);
    test::Move(*menu, 20, 6);
    test::Press();
    // Handed over before the move, because it has to happen while the move below is still being
    // handled. Escape comes before the release, so the drag is given up and not finished.
    test::Later([&] {
        test::Key(VK_ESCAPE);
        test::Release();
    });
    // 3 pixels above the menu's top, so the mouse has left the menu with the button held.
    test::Move(*menu, 20, -3);
    EXPECT_FALSE(frame->GetControlBar(40000));
    frame->GetFrameSupport()->SaveTearOffBars();
    CZynPopupMenu::CloseAllMenus();
    test::Settle();

    ClickText(0);
    menu = CZynPopupMenu::GetActiveMenu();
    ASSERT_TRUE(menu);
    test::Move(*menu, 20, 6);
    test::Press();
    // Pressing on the strip alone must neither close the menu nor tear it off.
    EXPECT_TRUE(CZynPopupMenu::GetActiveMenu());
    test::Later([&] { // the bar follows the mouse
        test::Move(*frame, 300, 300);
        test::Release();
    });
    test::Move(*menu, 20, -3);
    EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
    auto* torn = DYNAMIC_DOWNCAST(CZynToolBar, frame->GetControlBar(40000));
    ASSERT_TRUE(torn);
    EXPECT_TRUE(torn->IsWindowVisible());
    EXPECT_TRUE(torn->GetParentMiniFrame());
    // Five items and the separator.
    EXPECT_EQ(torn->GetCount(), 6);
    EXPECT_EQ(torn->GetButton(0)->m_strText, u"&One");
    DisableTearOffMenus();
}

TEST_F(ToolbarMenusTest, PalettesAndMenusOfHiddenButtonsOpenFromTheMenuOfTheRest)
{
    bar.InsertButton(CZynColorMenuButton(500, u"Colour"));
    bar.InsertButton(CZynToolbarUndoButton(501, u"Undo"));
    bar.EnableCustomizeButton(TRUE, 0, CString());
    // 80 pixels don't hold all five buttons, so some move to the menu of the customize button.
    bar.SetWindowPos(nullptr, 0, 0, 80, 30, SWP_NOZORDER);
    bar.LayoutButtons();
    // True only if the click on the command's item opened a further menu. False can mean that the
    // item was not listed or that it opened nothing, so the log has to tell these apart.
    const auto choose = [&](UINT command) {
        const CPoint rest = bar.m_pCustomizeButton->GetRect().CenterPoint();
        test::Click(bar, rest.x, rest.y);
        CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu();
        const int index = menu ? menu->GetMenuBar()->CommandToIndex(command) : -1;
        if (index < 0)
            return false;
        const CPoint item = menu->GetMenuBar()->GetButton(index)->GetRect().CenterPoint();
        test::Click(*menu->GetMenuBar(), item.x, item.y);
        return CZynPopupMenu::GetActiveMenu() && CZynPopupMenu::GetActiveMenu() != menu;
    };
    ASSERT_TRUE(choose(50));
    // Command 5 is the sample's "End", which shows that the split button's own menu is open.
    EXPECT_TRUE(CZynPopupMenu::GetActiveMenu()->GetMenuBar()->CommandToIndex(5) >= 0);
    test::Key('E');
    EXPECT_EQ(TakeLog(), Lines{"command 5"});

    ASSERT_TRUE(choose(500));
    CZynPopupMenuBar* palette = CZynPopupMenu::GetActiveMenu()->GetMenuBar();
    const auto& cell = *static_cast<CZynToolBarColorButton*>(palette->GetButton(5));
    // Copied now, as the cell goes with the palette when the click closes it.
    const COLORREF color = cell.m_clr;
    const CPoint middle = CRect(cell.m_rect).CenterPoint();
    test::Click(*palette, middle.x, middle.y);
    EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
    EXPECT_EQ(TakeLog(), Lines{"command 500"});
    // The colour has to reach the button on the bar, not just the item that stood for it in the
    // menu.
    EXPECT_EQ(static_cast<CZynColorMenuButton*>(bar.FindButton(500))->GetColor(), color);

    EXPECT_FALSE(choose(501)) << "there is no list of actions";
    EXPECT_EQ(TakeLog(), Lines{"command 501"});
}

TEST_F(ToolbarMenusTest, APaletteThatIsTornOffGoesWithItsButton)
{
    CZynWorkspace workspace(FALSE);
    EnableTearOffMenus(40000, 40009);
    frame->GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
    // The bar takes the object itself, so this pointer stays good for checking the button later.
    auto* button = new CZynColorMenuButton(500, u"Colour");
    button->SetTearOffId(40001);
    bar.InsertButtonObject(button, 0);
    bar.LayoutButtons();
    ClickArrow(0);
    CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu();
    ASSERT_TRUE(menu);
    test::Move(*menu, 20, 6);
    test::Press();
    test::Later([&] {
        test::Move(*frame, 300, 300);
        test::Release();
    });
    test::Move(*menu, 20, -3);
    auto* torn = DYNAMIC_DOWNCAST(CZynColorBar, frame->GetControlBar(40001));
    ASSERT_TRUE(torn);
    // Leaves just what the click on the torn-off bar sends.
    TakeLog();
    const auto& cell = *static_cast<CZynToolBarColorButton*>(torn->GetButton(5));
    const CPoint middle = CRect(cell.m_rect).CenterPoint();
    const COLORREF color = cell.m_clr;
    test::Click(*torn, middle.x, middle.y);
    EXPECT_EQ(button->GetColor(), color);
    EXPECT_EQ(TakeLog(), Lines{"command 500"});
    button->SetColor(RGB(1, 2, 3));
    // The link works in both directions: above a click on the bar changed the button, here the
    // button changes the bar.
    EXPECT_EQ(torn->GetColor(), RGB(1, 2, 3));

    frame->GetFrameSupport()->SaveTearOffBars();
    frame->GetFrameSupport()->LoadTearOffBars();
    // Loading may put another object in the place of the old bar, so it is looked up again by its
    // id.
    torn = DYNAMIC_DOWNCAST(CZynColorBar, frame->GetControlBar(40001));
    ASSERT_TRUE(torn);
    // The command must come back from what was saved, or a restored palette would no longer belong
    // to its button.
    EXPECT_EQ(torn->GetCommandId(), 500);
    EXPECT_EQ(static_cast<CZynToolBarColorButton*>(torn->GetButton(5))->m_clr, color);
    DisableTearOffMenus();
}
