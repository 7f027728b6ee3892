/*
 * Checks the quick access toolbar of a ribbon in a running window: which commands it takes, how
 * its buttons look and act, and what happens to those that don't fit. Tests hand a list of command
 * IDs to the bar, which fills the toolbar from the elements of the ribbon, and then read the
 * toolbar or click on it. Several change the ribbon's element afterwards and expect the toolbar's
 * button to follow. Rectangles count after a layout, and the log is emptied before an action where
 * earlier entries would disturb.
 */
#include "ribbon/ZynRibbonQuickAccessToolbar.h"
#include "ribbon/RibbonFrame.h"
#include "ribbon/ZynRibbonEdit.h"
#include "ribbon/ZynRibbonProgressBar.h"

namespace
{

// Starts with three entries. The 0 takes a place of its own, so Chart is button 2, not 1.
struct QuickAccessToolbarTest : RibbonProgram {
    QuickAccessToolbarTest() { SetCommands({Cut, 0, Chart}); }

    // The toolbar goes below the ribbon first, and the layout comes last so that the buttons have
    // their rectangles when a test clicks on them.
    void SetCommands(std::initializer_list<UINT> ids)
    {
        CZynCommandIdList commands;
        for (UINT id : ids)
            commands.AddTail(id);
        bar.SetQuickAccessToolbarOnTop(FALSE);
        bar.SetQuickAccessCommands(commands);
        Relayout();
    }
    std::vector<UINT> Commands() const
    {
        CZynCommandIdList commands;
        toolbar.GetCommands(commands);
        std::vector<UINT> ids;
        // GetNext returns the current entry and moves the position on; it becomes null behind the
        // last one, and at once for an empty list.
        for (POSITION position = commands.GetHeadPosition(); position;)
            ids.push_back(commands.GetNext(position));
        return ids;
    }

    CZynRibbonQuickAccessToolbar& toolbar = bar.GetQuickAccessToolbar();
};

}

TEST_F(QuickAccessToolbarTest, KeepsTheCommandsThatTheRibbonHas)
{
    EXPECT_EQ(Commands(), (std::vector<UINT>{Cut, 0, Chart}));
    // The ribbon has no command 4711, so it is dropped, while the 0 stays.
    SetCommands({Cut, 4711, 0, Find});
    EXPECT_EQ(Commands(), (std::vector<UINT>{Cut, 0, Find}));

    // Place 0 puts the command in front. Place 99 is far beyond the end and just appends it.
    toolbar.AddCommand(home->FindByID(Paste), 0);
    toolbar.AddCommand(home->FindByID(Copy), 99);
    EXPECT_EQ(Commands(), (std::vector<UINT>{Paste, Cut, 0, Find, Copy}));
    // The customize button remains the last one, even after a command was appended.
    EXPECT_TRUE(toolbar.IsCustomizeButton(toolbar.GetButton(toolbar.GetCount() - 1)));
    toolbar.RemoveCommand(home->FindByID(Cut));
    EXPECT_FALSE(toolbar.HasCommand(Cut));
}

TEST_F(QuickAccessToolbarTest, ATallerCommandGetsItsRoomAtOnce)
{
    home->GetPanel(0)->Add(new CZynRibbonEdit(3001, 60));
    Relayout();
    CZynCommandIdList commands;
    commands.AddTail(3001);
    bar.SetQuickAccessCommands(commands);
    // The first rectangle is taken right after the commands were set, with no layout in between.
    // If the layout that follows changed it, the taller edit would have been without its room
    // until then.
    CRect now, later;
    bar.GetWindowRect(now);
    Relayout();
    bar.GetWindowRect(later);
    EXPECT_EQ(now, later);
}

TEST_F(QuickAccessToolbarTest, ItsButtonsRunTheCommands)
{
    Click(toolbar.GetButton(2)->GetRect());
    EXPECT_EQ(TakeLog(), Lines{"command 1022"});
    // The mouse still stands on the button after the click. A complete redraw must give the same
    // picture, or something of the pressed state was left behind.
    const test::Picture stillHot = test::TakeWindow(bar);
    bar.RedrawWindow();
    EXPECT_EQ(test::Differences(stillHot, test::TakeWindow(bar)), 0);
}

TEST_F(QuickAccessToolbarTest, WhiteImagesAreAsLargeAsTheApplicationsOwn)
{
    constexpr int side = 24;
    // Opaque black pixels, so that white ones in the button can come only from the recolouring.
    std::vector<DWORD> pixels(side * side, 0xFF000000);
    CBitmap bitmap;
    bitmap.Attach(CreateBitmap(side, side, 1, 32, pixels.data()));
    CZynImageStrip& images = home->GetImages(CZynRibbonCategory::SmallImages);
    images.m_sizeImage = CSize(side, side);
    images.AddImage(HBITMAP(bitmap.m_hObject));
    bar.m_lightImages[CZynRibbonBar::OnToolbar] = CZynRibbonBar::WhiteImages;
    Relayout();
    const test::Picture button = test::TakeWindow(bar).Part(toolbar.GetButton(0)->GetRect());
    // The whole image has to be white and unscaled: 24 * 24 = 576 pixels, neither fewer nor more.
    int white = 0;
    for (int y = 0; y < button.height; ++y)
        for (int x = 0; x < button.width; ++x)
            white += button.At(x, y) == RGB(255, 255, 255);
    EXPECT_EQ(white, side * side);
}

TEST_F(QuickAccessToolbarTest, ItsMenusHaveWhatWasAddedLater)
{
    auto* original = static_cast<CZynRibbonButton*>(home->FindByID(Cut));
    original->AddSubItem(new CZynRibbonButton(3001, u"First"));
    // A click then opens the menu instead of running Cut.
    original->SetDefaultCommand(FALSE);
    SetCommands({Cut});
    // Added after the toolbar got its button, so a menu copied at that time would lack it.
    original->AddSubItem(new CZynRibbonButton(3002, u"Second"));
    TakeLog();
    Click(toolbar.GetButton(0)->GetRect());
    test::Key(VK_UP); // the last
    test::Key(VK_RETURN);
    EXPECT_EQ(TakeLog(), Lines{"command 3002"});
}

TEST_F(QuickAccessToolbarTest, ItsButtonsHaveTheNamesThatTheProgramGivesTheirCommands)
{
    // The commands aren't set again: the button has to take the new text, without the ampersand,
    // and later prefer the tooltip.
    home->FindByID(Cut)->SetText(u"Cu&t the page");
    EXPECT_EQ(toolbar.GetButton(0)->GetToolTipText(), u"Cut the page");
    home->FindByID(Cut)->SetToolTipText(u"Cut (nothing is selected)");
    EXPECT_EQ(toolbar.GetButton(0)->GetToolTipText(), u"Cut (nothing is selected)");
}

TEST_F(QuickAccessToolbarTest, ProgressIsSeenThereToo)
{
    auto* progress = new CZynRibbonProgressBar(3001);
    home->GetPanel(0)->Add(progress);
    SetCommands({3001});
    // Range and position change on the panel's element, and the toolbar's button has to report
    // them.
    progress->SetRange(0, 500);
    progress->SetPos(300);
    EXPECT_EQ(dynamic_cast<CZynRibbonProgressBar*>(toolbar.GetButton(0))->GetPos(), 300);
}

TEST_F(QuickAccessToolbarTest, KeysAreNumbered)
{
    CZynRibbonPanel* many = home->AddPanel(u"Many");
    CZynCommandIdList commands;
    for (UINT id = 3000; id < 3045; ++id) {
        Add(many, id, u"Command");
        commands.AddTail(id);
    }
    bar.SetQuickAccessCommands(commands);
    // Places 1 to 9 have one digit. Places 10 to 18 have 0 and 19 minus the place: 10 gives 09, 18
    // gives 01. Then come 26 letters, from 19 with 0a to 44 with 0z, and 45 has no keys left.
    const std::pair<int, const char16_t*> cases[] = {{1, u"1"},   {9, u"9"},   {10, u"09"}, {18, u"01"},
                                                     {19, u"0a"}, {44, u"0z"}, {45, u""}};
    for (const auto& [place, keys] : cases)
        EXPECT_EQ(toolbar.GetButton(place - 1)->GetKeys(), keys) << place;
}

TEST_F(QuickAccessToolbarTest, WhatFindsNoRoomIsInTheMenuOfTheLastButton)
{
    EXPECT_TRUE(toolbar.GetCustomizeButton()->m_arHiddenCommands.IsEmpty());
    CZynRibbonPanel* many = home->AddPanel(u"Many");
    CZynCommandIdList commands;
    for (UINT id = 3000; id < 3030; ++id) {
        Add(many, id, u"Command");
        commands.AddTail(id);
    }
    bar.SetQuickAccessCommands(commands);
    // Thirty commands don't fit into 300 pixels, so the last ones move to the menu.
    SetWidth(300);
    const CZynRibbonElementArray& hidden = toolbar.GetCustomizeButton()->m_arHiddenCommands;
    ASSERT_GT(hidden.GetSize(), 2);
    // The list ends with the customize button itself, and the last command, 3029, stands just
    // before it.
    EXPECT_EQ(hidden[hidden.GetSize() - 1], toolbar.GetCustomizeButton());
    EXPECT_EQ(hidden[hidden.GetSize() - 2]->GetID(), 3029u);
    EXPECT_LE(toolbar.GetCustomizeButton()->GetRect().right, 300);

    Click(toolbar.GetCustomizeButton()->GetRect());
    EXPECT_TRUE(toolbar.GetCustomizeButton()->IsDroppedDown());
    test::Key(VK_ESCAPE);
    EXPECT_FALSE(toolbar.GetCustomizeButton()->IsDroppedDown());
}
