// Programs act on what the ribbon tells them: they rebuild a group, drop a tab, close the window.
#include "menus/ZynPopupMenu.h"
#include "ribbon/RibbonFrame.h"
#include "ribbon/ZynRibbonCheckBox.h"
#include "ribbon/ZynRibbonColorButton.h"
#include "ribbon/ZynRibbonComboBox.h"
#include "ribbon/ZynRibbonCommandsComboBox.h"
#include "ribbon/ZynRibbonPaletteButton.h"
#include "ribbon/ZynRibbonQuickAccessToolbar.h"
#include "ribbon/ZynRibbonSlider.h"

namespace
{

// Counted on from 2001 to 2008, apart from the ids of the ribbon that MakeFrame builds.
enum : UINT { Menu = 2001, Styles, Ink, Font, Name, Zoom, Bold, Split };

// Runs one long round of clicks and keys over a ribbon with many kinds of elements, again and
// again, and lets the owner interfere at a later notification each time. The tests compare no
// results; what counts is that each round gets to its end.
struct RibbonOwnerTest : RibbonProgram {
    using Act = void (*)(RibbonFrame&);

    // The setting is static and stays in force after this test.
    RibbonOwnerTest() { CZynPopupMenu::m_nAnimationType = CZynPopupMenu::NoAnimation; }

    static RibbonFrame* MakeFullFrame()
    {
        // Wider than the usual 900 to give the added elements room, because Use passes over those
        // whose rectangle is empty.
        RibbonFrame* full = MakeFrame(1300);
        CZynRibbonBar& ribbon = full->bar;
        // Comes after Clipboard and Editing, so its index is 2, on which MayEmptyTheGroup relies.
        CZynRibbonPanel* panel = ribbon.GetCategory(0)->AddPanel(u"All");
        for (UINT id : {Menu, Split}) {
            CZynRibbonButton* button = Add(panel, id, id == Menu ? u"Menu\nM" : u"Split\nS");
            // Split gets a command of its own beside its menu, Menu doesn't; that is why Use
            // clicks Split near its right edge.
            button->SetDefaultCommand(id == Split);
            button->AddSubItem(new CZynRibbonButton(3001, u"First"));
            auto* inner = new CZynRibbonButton(3002, u"Second");
            inner->AddSubItem(new CZynRibbonButton(3003, u"Third"));
            button->AddSubItem(inner);
        }
        auto* gallery = new CZynRibbonPaletteButton(Styles, u"Styles", 0, 0, CSize(40, 30), 0);
        gallery->AddGroup(u"All", 14);
        panel->Add(gallery);
        panel->Add(new CZynRibbonColorButton(Ink, u"Ink"));
        auto* combo = new CZynRibbonComboBox(Font, TRUE, 80);
        for (LPCTSTR text : {u"Arial", u"Bell", u"Century"})
            combo->AddItem(text);
        panel->Add(combo);
        auto* edit = new CZynRibbonEdit(Name, 80);
        edit->EnableSpinButtons(1, 10);
        edit->EnableAutoComplete(TRUE);
        panel->Add(edit);
        panel->Add(new CZynRibbonSlider(Zoom));
        panel->Add(new CZynRibbonCheckBox(Bold, u"Bold"));
        CZynRibbonBar::Commands commands;
        for (UINT id : {Menu, Ink, Font})
            commands.AddTail(id);
        ribbon.SetQuickAccessToolbarOnTop(FALSE);
        ribbon.SetQuickAccessCommands(commands);
        ribbon.EnableCommandSearch(TRUE, u"Search");
        ribbon.ForceRecalcLayout();
        full->RecalcLayout();
        test::Settle();
        return full;
    }

    // What a user does with it; each step only while there is something to do it with.
    static void Use(RibbonFrame* full)
    {
        // The frame may be gone after any step, so its state is asked through this copy and full
        // is used only while the window exists.
        const HWND window = full->m_hWnd;
        const auto find = [&](UINT id) -> CZynBaseRibbonElement* {
            if (!::IsWindow(window) || !full->bar.m_hWnd)
                return nullptr;
            // Looked up anew for each step, since an act may have removed the element that an
            // earlier search found.
            CZynBaseRibbonElement* element = full->bar.FindByID(id, TRUE, TRUE);
            return element && !element->GetRect().IsRectEmpty() ? element : nullptr;
        };
        const auto click = [&](const CZynBaseRibbonElement* element, int fromRight = 0) {
            if (!element)
                return;
            const CRect rect = element->GetRect();
            // Zero means the middle. Otherwise the distance counts from the right edge: with right
            // at 200, a 6 gives x = 194, where a drop-down arrow is.
            const CPoint point(fromRight ? rect.right - fromRight : rect.CenterPoint().x, rect.CenterPoint().y);
            const HWND ribbon = full->bar.m_hWnd;
            test::Move(ribbon, point.x - 2, point.y);
            // The move alone can set off a notification that closes the window, so the handle is
            // checked again before the click.
            if (::IsWindow(ribbon))
                test::Click(ribbon, point.x, point.y);
            test::Settle();
        };
        const auto keys = [&](std::initializer_list<UINT> list) {
            for (UINT key : list) {
                if (::IsWindow(window))
                    test::Key(key);
                test::Settle();
            }
        };
        click(find(Menu));
        keys({VK_DOWN, VK_RETURN});
        click(find(Split), 6);
        // Down twice to Second, Right into its submenu and Return on Third; the Escapes close what
        // may still be open.
        keys({VK_DOWN, VK_DOWN, VK_RIGHT, VK_RETURN, VK_ESCAPE, VK_ESCAPE});
        click(find(Styles));
        // The cast of a null pointer gives null, so a gallery that is no longer there is simply
        // passed over.
        if (auto* gallery = dynamic_cast<CZynRibbonPaletteButton*>(find(Styles)))
            click(gallery->GetLastIcon());
        keys({VK_DOWN, VK_RETURN, VK_ESCAPE});
        click(find(Ink), 6);
        keys({VK_DOWN, VK_RETURN, VK_ESCAPE});
        click(find(Font), 6);
        keys({VK_DOWN, VK_RETURN});
        click(find(Font), 40);
        if (find(Font))
            test::Type(u"be");
        keys({VK_RETURN});
        click(find(Name), 40);
        if (find(Name))
            test::Type(u"7");
        keys({VK_UP, VK_RETURN});
        click(find(Name), 6);
        click(find(Zoom));
        click(find(Bold));
        if (::IsWindow(window) && full->bar.GetSearchBox())
            click(full->bar.GetSearchBox());
        if (::IsWindow(window))
            test::Type(u"c");
        keys({VK_DOWN, VK_RETURN, VK_ESCAPE});
        if (::IsWindow(window) && full->bar.GetCategoryCount() > 1)
            click(&full->bar.GetCategory(1)->GetTab());
        if (::IsWindow(window) && full->bar.GetCategoryCount() > 0) {
            const CPoint tab = full->bar.GetCategory(0)->GetTab().GetRect().CenterPoint();
            test::DoubleClick(full->bar, tab.x, tab.y);
            test::Settle();
        }
        keys({VK_MENU, 'H', 'M', VK_DOWN, VK_RETURN, VK_ESCAPE, VK_ESCAPE, VK_ESCAPE});
        if (::IsWindow(window) && full->bar.GetQuickAccessToolbar().GetCount() > 1)
            click(full->bar.GetQuickAccessToolbar().GetButton(0));
        keys({VK_DOWN, VK_RETURN, VK_ESCAPE});
    }

    // Each notification in turn is answered by the act.
    void AnswerEach(Act act)
    {
        BOOL answered = TRUE;
        // With three notifications, turns 0, 1 and 2 act on the first, second and third. In turn 3
        // none is left to answer, answered stays FALSE and the loop ends, after four frames in
        // all.
        for (int turn = 0; answered; ++turn) {
            RibbonFrame* full = MakeFullFrame();
            const HWND window = full->m_hWnd;
            answered = FALSE;
            int count = 0;
            full->onNotification = [&](UINT) {
                // The count goes up before the act runs, so notifications that the act itself
                // causes have higher numbers and don't start it again.
                if (count++ != turn)
                    return;
                answered = TRUE;
                act(*full);
            };
            Use(full);
            if (::IsWindow(window)) {
                // Destroying the window can send notifications too. Without this, one of them
                // could reach the number awaited and start the act on a frame that is closing.
                full->onNotification = nullptr;
                full->DestroyWindow();
            }
            test::Settle();
        }
    }
};

}

TEST_F(RibbonOwnerTest, MayEmptyTheGroup)
{
    // Takes away the elements of the group while one of them may still be in the middle of its own
    // notification.
    AnswerEach([](RibbonFrame& owner) { owner.bar.GetCategory(0)->GetPanel(2)->RemoveAll(); });
}

TEST_F(RibbonOwnerTest, MayRemoveTheTab)
{
    // Home goes with its panels, and Insert moves up to index 0; Use asks for the number of tabs
    // before it clicks one.
    AnswerEach([](RibbonFrame& owner) { owner.bar.RemoveCategory(0); });
}

TEST_F(RibbonOwnerTest, MayRemoveAllTabs)
{
    AnswerEach([](RibbonFrame& owner) {
        // The first is removed each time, as the others move up, until the ribbon has no tab left
        // to make active.
        while (owner.bar.GetCategoryCount() > 0)
            owner.bar.RemoveCategory(0);
    });
}

TEST_F(RibbonOwnerTest, MayCloseTheWindow)
{
    // The frame's WindowProc finds its window gone after the hook and returns without calling the
    // base class.
    AnswerEach([](RibbonFrame& owner) { owner.DestroyWindow(); });
}
