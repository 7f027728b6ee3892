/*
 * Opens menus and collapsed panels of a ribbon with mouse and keys and checks which command the
 * frame receives and which popup is left. The frame builds one panel with a nested menu and a
 * plain button, and notes each command ID in a list. Tests find the open popup again through Shown
 * after each step, since a click or key may have opened, changed or closed it.
 */
#include "ribbon/ZynRibbonPanelMenu.h"

#include "core/ZynValueScope.h"
#include "frames/ZynFrameWnd.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "support/Program.h"

namespace
{

class Frame : public CZynFrameWnd
{
public:
    Frame()
    {
        Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW, CRect(100, 100, 900, 600));
        m_bAutoMenuEnable = FALSE;
        ribbon.Create(this);
        CZynRibbonCategory* home = ribbon.AddCategory(u"Home");
        panel = home->AddPanel(u"Edit");
        HICON icon = LoadIconW(nullptr, IDI_APPLICATION);
        menu = new CZynRibbonButton(0, u"More", icon, FALSE, icon);
        // The ID is 101 plus the number of entries so far, which gives 101 for First and 102 for
        // Second.
        for (LPCTSTR text : {u"&First", u"&Second"})
            menu->AddSubItem(new CZynRibbonButton(UINT(101 + menu->GetSubItems().GetSize()), text));
        auto* inner = new CZynRibbonButton(0, u"&Inner");
        inner->AddSubItem(new CZynRibbonButton(110, u"&Deep"));
        menu->AddSubItem(inner);
        panel->Add(menu);
        panel->Add(new CZynRibbonButton(120, u"Plain", icon, FALSE, icon));
        ribbon.ForceRecalcLayout();
        ShowWindow(SW_SHOW);
    }

    CZynRibbonBar ribbon;
    CZynRibbonPanel* panel;
    CZynRibbonButton* menu;
    std::vector<UINT> commands;

private:
    // Takes the command before MFC looks for a handler, and keeps the order in which commands
    // arrive.
    BOOL OnCommand(WPARAM id, LPARAM) override
    {
        commands.push_back(UINT(id));
        return TRUE;
    }
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override
    {
        if (code != CN_UPDATE_COMMAND_UI)
            return CZynFrameWnd::OnCmdMsg(id, code, extra, info);
        // There are no handlers for these IDs, so each update is answered with enabled here; a
        // disabled button couldn't be clicked.
        static_cast<CCmdUI*>(extra)->Enable();
        return TRUE;
    }
};

using Commands = std::vector<UINT>;

class ZynRibbonPanelMenuTest : public Program
{
protected:
    ZynRibbonPanelMenuTest()
    {
        CZynPopupMenu::m_nAnimationType = CZynPopupMenu::NoAnimation;
        app.m_pMainWnd = frame = new Frame;
        test::Settle();
    }

    // Null means that no menu is open or that the active one is of another kind, so the tests also
    // use it to check that a menu has closed.
    CZynRibbonPanel* Shown()
    {
        auto* popup = dynamic_cast<CZynRibbonPanelMenu*>(CZynPopupMenu::GetActiveMenu());
        return popup ? popup->GetPanelMenuBar().GetPanel() : nullptr;
    }
    void Click(const CZynBaseRibbonElement* element)
    {
        const CPoint middle = element->GetRect().CenterPoint();
        const HWND host = element->GetParentWnd()->m_hWnd;
        // The mouse first enters the element near its corner, as it would on the way to the
        // middle. The window comes from the element, so this works on the bar and in a popup
        // alike.
        test::Move(host, element->GetRect().left + 1, element->GetRect().top + 1);
        test::Click(host, middle.x, middle.y);
    }

    Frame* frame;
};

TEST_F(ZynRibbonPanelMenuTest, AnItemSendsItsCommandAndEndsTheMenu)
{
    Click(frame->menu);
    ASSERT_NE(Shown(), nullptr);
    EXPECT_TRUE(frame->menu->IsDroppedDown());
    Click(Shown()->GetElement(1));
    EXPECT_EQ(frame->commands, Commands{102});
    EXPECT_EQ(Shown(), nullptr);
    EXPECT_FALSE(frame->menu->IsDroppedDown());
}

TEST_F(ZynRibbonPanelMenuTest, AQuickClickCountsWhileTheMenuUnfolds)
{
    // Overrides the setting of the fixture, which turns animation off, so that the second click
    // comes while the menu is still opening.
    CZynValueScope unfolds(CZynPopupMenu::m_nAnimationType, int(CZynPopupMenu::Unfold));
    Click(frame->menu);
    ASSERT_NE(Shown(), nullptr);
    Click(Shown()->GetElement(1));
    EXPECT_EQ(frame->commands, Commands{102});
}

TEST_F(ZynRibbonPanelMenuTest, KeysLeadIntoAnInnerMenuAndOut)
{
    Click(frame->menu);
    ASSERT_NE(Shown(), nullptr);
    const CZynRibbonPanel* outer = Shown();
    // End goes to the last entry, Inner, and Right opens it. Enter then needs no further arrow
    // key, since the first entry inside is already chosen.
    test::Key(VK_END);
    test::Key(VK_RIGHT);
    ASSERT_NE(Shown(), nullptr);
    ASSERT_NE(Shown(), outer);
    test::Key(VK_LEFT);
    EXPECT_EQ(Shown(), outer);
    test::Key(VK_RIGHT);
    test::Key(VK_RETURN);
    EXPECT_EQ(frame->commands, Commands{110});
    EXPECT_EQ(CZynPopupMenu::GetActiveMenu(), nullptr);
}

TEST_F(ZynRibbonPanelMenuTest, ACollapsedPanelOpensWhole)
{
    frame->panel->SetAlwaysCollapsed(TRUE);
    frame->ribbon.ForceRecalcLayout();
    ASSERT_TRUE(frame->panel->IsCollapsed());
    Click(&frame->panel->GetDefaultButton());
    ASSERT_NE(Shown(), nullptr);
    // The popup shows a panel of its own state: the one on the ribbon stays collapsed while this
    // one has its elements laid out, so Plain can be clicked at index 1.
    EXPECT_FALSE(Shown()->IsCollapsed());
    Click(Shown()->GetElement(1));
    EXPECT_EQ(frame->commands, Commands{120});
    EXPECT_EQ(Shown(), nullptr);
}

}
