/*
 * Opens the drop-downs of toolbar buttons with simulated mouse and keyboard input and checks what
 * reaches the parent window. DroppedParts owns that window and a toolbar, puts one button under
 * test at index 0 and gathers the ids of the commands sent. Tests call Add first, since the layout
 * it runs gives the button the rectangle they aim at. They then click the button, act within the
 * popup or frame that opens, and compare the gathered commands or undo counts. The derived
 * fixtures add undo notifications or a second toolbar as the source of a drop-down.
 */
#include "bars/toolbars/ZynToolbarUndoButton.h"

#include "bars/toolbars/ZynColorMenuButton.h"
#include "bars/toolbars/ZynDropDownToolBar.h"
#include "controls/ZynListBox.h"
#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "dialogs/ZynColorDialog.h"
#include "menus/ZynPopupMenu.h"
#include "support/Program.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"

using namespace test;

namespace
{

// The window's handlers capture `this`, so what a test gathers lives in the fixture and is fresh
// for each test.
class DroppedParts : public Program
{
protected:
    DroppedParts()
    {
        // LOWORD keeps the command id and drops the notification code in the upper half of wParam.
        window.on[WM_COMMAND] = [this](HWND, WPARAM wParam, LPARAM) {
            commands.push_back(LOWORD(wParam));
            return 0;
        };
        bar.Create(CWnd::FromHandle(window), WS_CHILD | WS_VISIBLE | CBRS_TOP, 10);
    }
    ~DroppedParts() override
    {
        // Menus close first, while the button that opened them still exists in the bar. The bar is
        // destroyed here because its parent, a member, is still alive until this body has ended.
        CZynPopupMenu::CloseAllMenus();
        bar.DestroyWindow();
        Settle();
    }

    // The result is the bar's own button, not the argument, which may be a temporary. The cast
    // relies on index 0 holding a `Button`, so a test adds one button and drops the reference once
    // that is removed.
    template <class Button>
    Button& Add(const Button& button)
    {
        bar.InsertButton(button);
        // The size comes before the layout, which needs the width to place the button.
        bar.MoveWindow(CRect(0, 0, 300, 30), TRUE, nullptr);
        bar.LayoutButtons();
        // Index 0 gets style 0, so no flag such as disabled keeps it from taking clicks.
        bar.SetButtonStyle(0, 0);
        return *static_cast<Button*>(bar.GetButton(0));
    }

    TestWindow window;
    CZynToolBar bar;
    std::vector<int> commands;
};

// The window plays the application's part: it supplies the list of actions on request and is told
// how many were chosen.
class ZynToolbarUndoButtonTest : public DroppedParts
{
protected:
    ZynToolbarUndoButtonTest()
    {
        // The button asks for its actions just before it opens and passes itself in lParam. A
        // result other than 0 keeps the list from opening.
        window.on[ZYLM_ON_BEFORE_SHOW_UNDO_ACTIONS_LIST] = [this](HWND, WPARAM, LPARAM lParam) {
            for (LPCTSTR action : {u"Typing", u"Bold", u"Paste", u"Delete", u"Move"})
                reinterpret_cast<CZynToolbarUndoButton*>(lParam)->m_lstActions.AddTail(action);
            return LRESULT(isRefused);
        };
        // The count is read inside the handler, while the button is still reporting its choice.
        // wParam carries the button's command id, which is why the tests create it with 300.
        window.on[ZYLM_ON_SELECT_UNDO_ACTIONS] = [this](HWND, WPARAM wParam, LPARAM lParam) {
            EXPECT_EQ(wParam, 300u);
            undone.push_back(reinterpret_cast<CZynToolbarUndoButton*>(lParam)->GetSelectedCount());
            return 0;
        };
    }

    // Read anew at each request, so a test can refuse a later opening after earlier ones were
    // allowed.
    bool isRefused = false;
    std::vector<int> undone;
};

TEST_F(ZynToolbarUndoButtonTest, UndoesAsManyAsTheMouseCovers)
{
    auto& button = Add(CZynToolbarUndoButton(300, u"Undo"));
    // Three pixels inside the right edge lies the part that opens the list.
    Click(bar, button.m_rect.right - 3, button.m_rect.CenterPoint().y);
    ASSERT_TRUE(button.IsDroppedDown());
    // The list is a child window of the popup's menu bar. The cast gives null for a window of
    // another class, hence the assertion before its first use.
    auto* list = DYNAMIC_DOWNCAST(CZynListBox, button.m_pPopupMenu->GetMenuBar()->GetWindow(GW_CHILD));
    ASSERT_TRUE(list);
    ASSERT_EQ(list->GetCount(), 5);
    // Turns an item's index into the centre of its row, in the coordinates of the list that Move
    // and Click are given.
    const auto place = [&](int item) {
        CRect rect;
        list->GetItemRect(item, rect);
        return rect.CenterPoint();
    };
    EXPECT_TRUE(button.m_pPopupMenu->IsScrollable()); // frames hand the wheel to no other menu
    // The selection runs from the first item to the one under the mouse: index 3 covers 0 to 3, so
    // 4. Going back to index 1 must shrink it to 2, and the click on index 2 undoes 3.
    Move(*list, place(3).x, place(3).y);
    EXPECT_EQ(list->GetSelCount(), 4);
    Move(*list, place(1).x, place(1).y);
    EXPECT_EQ(list->GetSelCount(), 2);
    Click(*list, place(2).x, place(2).y);
    EXPECT_EQ(undone, std::vector{3});
    EXPECT_FALSE(button.IsDroppedDown());

    Click(bar, button.m_rect.right - 3, button.m_rect.CenterPoint().y);
    ASSERT_TRUE(button.IsDroppedDown());
    // A new opening starts without the earlier choice: the first VK_DOWN covers one action, the
    // second two, and VK_RETURN undoes these 2.
    for (int key : {VK_DOWN, VK_DOWN, VK_RETURN}) // as frames hand them to the open menu
        CZynPopupMenu::GetActiveMenu()->SendMessage(WM_KEYDOWN, WPARAM(key));
    EXPECT_EQ(undone, (std::vector{3, 2}));
    // Choices from the list arrive by their own message alone; a WM_COMMAND besides it would undo
    // once more.
    EXPECT_TRUE(commands.empty());

    isRefused = true;
    Click(bar, button.m_rect.right - 3, button.m_rect.CenterPoint().y);
    EXPECT_FALSE(button.IsDroppedDown());
}

TEST_F(ZynToolbarUndoButtonTest, CountsOnAsTheWheelTurns)
{
    // Takes the place of the fixture's handler. With 200 actions the list is longer than its
    // window and has something to scroll.
    window.on[ZYLM_ON_BEFORE_SHOW_UNDO_ACTIONS_LIST] = [](HWND, WPARAM, LPARAM lParam) {
        for (int i = 0; i < 200; ++i)
            reinterpret_cast<CZynToolbarUndoButton*>(lParam)->m_lstActions.AddTail(u"Typing");
        return 0;
    };
    auto& button = Add(CZynToolbarUndoButton(300, u"Undo"));
    Click(bar, button.m_rect.right - 3, button.m_rect.CenterPoint().y);
    ASSERT_TRUE(button.IsDroppedDown());
    auto* list = DYNAMIC_DOWNCAST(CZynListBox, button.m_pPopupMenu->GetMenuBar()->GetWindow(GW_CHILD));
    ASSERT_TRUE(list);
    CRect second;
    list->GetItemRect(1, second);
    // The mouse stays on the second visible row while the items move beneath it. If the wheel
    // brings the top to index 3, the row shows index 4, and items 0 to 4 make 5 selected, which is
    // the top index plus 2.
    Move(*list, second.CenterPoint().x, second.CenterPoint().y);
    Wheel(-1);
    EXPECT_GT(list->GetTopIndex(), 0);
    EXPECT_EQ(list->GetSelCount(), list->GetTopIndex() + 2);
}

// Adds a second toolbar, created without WS_VISIBLE, whose buttons 401 to 403 fill the drop-down.
class ZynToolbarUndoButtonTestDropDownToolBar : public DroppedParts
{
protected:
    ZynToolbarUndoButtonTestDropDownToolBar()
    {
        source.Create(CWnd::FromHandle(window), WS_CHILD | CBRS_TOP, 11);
        for (UINT id : {401u, 402u, 403u})
            source.InsertButton(CZynToolbarButton(id, int(id - 401), u"Text"));
        // The delay is static and so holds for each button of this class. The tests wait 100,
        // twice as long, to be past it.
        CZynDropDownToolbarButton::m_nDropDownDelay = 50;
    }
    // Runs before the base destructor and the members' own, so the parent window still exists.
    ~ZynToolbarUndoButtonTestDropDownToolBar() override { source.DestroyWindow(); }

    CZynDropDownToolBar source;
};

TEST_F(ZynToolbarUndoButtonTestDropDownToolBar, ItsImagesTurnLightOnADarkThemeAsThoseOfOtherToolbars)
{
    CZynValueScope<int> kind(CZynToolBar::GetImages().m_images.m_nThemeKind, 1);
    ASSERT_TRUE(source.LoadToolBar(100));
    // A reference, so the checks below see the strip as it is after each change of theme and each
    // load.
    const CZynImageStrip& images = source.m_LockedImages.m_images;
    const int count = images.GetCount();
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(44));
    EXPECT_FALSE(source.m_LockedImages.m_images.NeedsThemeReload());
    EXPECT_EQ(images.m_nThemeKind, 1);
    CZynVisualManager::SetManagerClass(nullptr);
    ASSERT_TRUE(source.LoadToolBar(100));
    // The second load has to replace the strip: with n images at first, appending would give 2n.
    EXPECT_EQ(images.GetCount(), count) << "in place of the first ones";
}

TEST_F(ZynToolbarUndoButtonTestDropDownToolBar, AShortClickRunsItALongOneChoosesAnother)
{
    auto& button = Add(CZynDropDownToolbarButton(u"Shapes", &source));
    const CPoint place = button.m_rect.CenterPoint();
    // Released before the delay is over, the press runs the button's current command, at first
    // that of the source's first button. The wait that follows shows that no frame opens late.
    Click(bar, place.x, place.y);
    EXPECT_EQ(commands, std::vector{401});
    Pass(100);
    EXPECT_FALSE(button.GetFrame());

    Move(bar, place.x, place.y);
    Press();
    // Held beyond the delay, the press opens the frame instead, and the mouse button stays down
    // until another command is picked.
    Pass(100);
    ASSERT_TRUE(button.GetFrame());
    auto* shown = DYNAMIC_DOWNCAST(CZynToolBar, button.GetFrame()->GetWindow(GW_CHILD));
    ASSERT_TRUE(shown);
    // Index 2 is the button with id 403. Releasing over it sends 403 and makes it the current
    // command, so the next short click sends 403 again.
    const CPoint other = shown->GetButton(2)->m_rect.CenterPoint();
    Move(*shown, other.x, other.y);
    Release();
    Settle();
    EXPECT_EQ(commands, (std::vector{401, 403}));
    EXPECT_FALSE(button.GetFrame());
    EXPECT_FALSE(button.IsPressed());
    Click(bar, place.x, place.y);
    EXPECT_EQ(commands, (std::vector{401, 403, 403}));

    Move(bar, place.x, place.y);
    Press();
    Pass(100);
    ASSERT_TRUE(button.GetFrame());
    // `button` must not be used after this, as the bar has let go of it. The release then finds no
    // button to run, and the count of commands stays at 3.
    bar.RemoveButton(0); // with its frame open
    Release();
    Settle();
    EXPECT_EQ(commands.size(), 3u);
}

TEST_F(ZynToolbarUndoButtonTestDropDownToolBar, AStoredButtonFindsABarThatCodeHasFilled)
{
    CMemFile file;
    CArchive storing(&file, CArchive::store);
    CZynDropDownToolbarButton(u"Shapes", &source).Serialize(storing);
    // Closing writes out what the archive still buffers; only then can the file be read from its
    // start.
    storing.Close();
    file.SeekToBegin();
    CArchive loading(&file, CArchive::load);
    CZynDropDownToolbarButton loaded;
    loaded.Serialize(loading);
    // The same address shows that the living toolbar was found again, rather than a new one made
    // from stored data.
    EXPECT_EQ(loaded.GetDropDownToolBar(), &source);
}

class ZynToolbarUndoButtonTestColors : public DroppedParts
{
};

TEST_F(ZynToolbarUndoButtonTestColors, AChosenColourIsThatOfItsCommand)
{
    CZynColorMenuButton model(500, u"Colour");
    model.SetColors({RGB(1, 0, 0), RGB(0, 2, 0), RGB(0, 0, 3)});
    // The automatic button takes cell 0 and moves the colours to cells 1 to 3, four cells in all.
    model.EnableAutomaticButton(u"Automatic", RGB(9, 9, 9));
    auto& button = Add(model);
    // A failed assertion leaves only this lambda, and the test goes on after the call.
    const auto choose = [&](int cell) {
        Click(bar, button.m_rect.right - 3, button.m_rect.CenterPoint().y);
        ASSERT_TRUE(button.IsDroppedDown());
        CZynPopupMenuBar& cells = *button.m_pPopupMenu->GetMenuBar();
        ASSERT_EQ(cells.GetCount(), 4);
        const CPoint place = cells.GetButton(cell)->m_rect.CenterPoint();
        Click(cells, place.x, place.y);
        EXPECT_FALSE(button.IsDroppedDown());
    };
    // Cell 2 is the second colour, since cell 0 is the automatic one.
    choose(2);
    EXPECT_EQ(button.GetColor(), RGB(0, 2, 0));
    EXPECT_EQ(commands, std::vector{500});
    // A new button with the same command id starts with the chosen colour, so the choice is kept
    // by command and not by button.
    EXPECT_EQ(CZynColorMenuButton(500, u"Twin").GetColor(), RGB(0, 2, 0));
    choose(0);
    // The automatic choice is reported as -1, not as the colour it stands for.
    EXPECT_EQ(button.GetColor(), COLORREF(-1));
    EXPECT_EQ(commands.size(), 2u);

    button.EnableOtherButton(u"Others");
    Click(bar, button.m_rect.right - 3, button.m_rect.CenterPoint().y);
    ASSERT_TRUE(button.IsDroppedDown());
    CZynPopupMenuBar& cells = *button.m_pPopupMenu->GetMenuBar();
    // The entry for other colours follows the four cells, hence index 4.
    const CPoint others = cells.GetButton(4)->m_rect.CenterPoint();
    bool isAsked = false;
    // Set up before the click, because the dialog has to be answered while it is open. `isAsked`
    // stays false if this never runs or another window is active.
    Later([&] {
        isAsked = CWnd::GetActiveWindow()->IsKindOf(RUNTIME_CLASS(CZynColorDialog));
        EXPECT_FALSE(button.IsDroppedDown()) << "the menu has made room";
        CWnd::GetActiveWindow()->SendMessage(WM_COMMAND, IDOK);
    });
    Click(cells, others.x, others.y);
    Settle();
    EXPECT_TRUE(isAsked);
    EXPECT_EQ(button.GetColor(), RGB(9, 9, 9)) << "it begins with the automatic one";
    EXPECT_EQ(commands.size(), 3u);

    CMemFile file;
    CArchive storing(&file, CArchive::store);
    // A colour unlike the automatic one, so that the two values read back cannot be mistaken for
    // each other.
    button.SetColor(RGB(0, 0, 3));
    button.Serialize(storing);
    storing.Close();
    file.SeekToBegin();
    CArchive loading(&file, CArchive::load);
    CZynColorMenuButton loaded;
    loaded.Serialize(loading);
    EXPECT_EQ(loaded.GetColor(), RGB(0, 0, 3));
    EXPECT_EQ(loaded.GetAutomaticColor(), RGB(9, 9, 9));
}

}
