/*
 * Drives ribbon galleries, undo lists, color buttons and the small floating toolbar with simulated
 * mouse and key input, and checks what the user would see and which commands reach the program. A
 * typical test adds an element to a panel, lays the ribbon out again, opens a popup and finds its
 * icon, clicks it, and then compares the command log with the state of the button. The popup is
 * looked up through the active menu each time, because a click can close it or put another in its
 * place. Layout must come before any rectangle is read, and the log is emptied when it is taken.
 */
#include "ribbon/ZynRibbonPaletteButton.h"

#include "app/ZynContextMenuManager.h"
#include "menus/ZynPopupMenu.h"
#include "ribbon/RibbonFrame.h"
#include "ribbon/ZynRibbonColorButton.h"
#include "ribbon/ZynRibbonFloaty.h"
#include "ribbon/ZynRibbonGalleryCtrl.h"
#include "ribbon/ZynRibbonPanelMenu.h"
#include "ribbon/ZynRibbonQuickAccessToolbar.h"
#include "ribbon/ZynRibbonUndoButton.h"

namespace
{

using Lines = std::vector<std::string>;
// The expected log lines spell these numbers out, as in "command 2001", so a changed value must be
// changed there too.
enum : UINT { Styles = 2001, Undo = 2002, Ink = 2003 };

// Records the item it was last told to highlight, with -1 for none. Popups work with copies of a
// gallery, so the record is static: whichever copy is notified, the test reads the same variable.
class PreviewGallery : public CZynRibbonPaletteButton // and its copies
{
    DECLARE_DYNCREATE(PreviewGallery)

public:
    // Dynamic creation needs a constructor without arguments, so the command, text and item size
    // are fixed here.
    PreviewGallery() : CZynRibbonPaletteButton(Styles, u"Styles\nS", 0, 0, CSize(40, 30), 0) {}
    LRESULT NotifyHighlightListItem(int index) override { return shown = index; }

    static inline int shown = -1;
};
IMPLEMENT_DYNCREATE(PreviewGallery, CZynRibbonPaletteButton)

class GalleryTest : public RibbonProgram
{
protected:
    // The animation type is a static member, so it stays set after the fixture is gone. The test
    // that narrows the ribbon returns to 1400 at its end and relies on this starting width.
    GalleryTest() : RibbonProgram(1400) { CZynPopupMenu::m_nAnimationType = CZynPopupMenu::NoAnimation; }

    // Items of 40 x 30, which are large: one row on the panel
    CZynRibbonPaletteButton* AddGallery(int count, CZynRibbonCategory* category = nullptr)
    {
        auto* gallery = new CZynRibbonPaletteButton(Styles, u"Styles\nS", 0, 0, CSize(40, 30), 0);
        gallery->AddGroup(u"All", count);
        (category ? category : home)->AddPanel(u"Styles")->Add(gallery);
        // New elements have no usable rectangles until the ribbon is laid out, and the tests click
        // by rectangle.
        Relayout();
        return gallery;
    }

    // Gives the panel of the popup that is active at the moment of the call, or null if there is
    // none or it is a menu of another kind. Do not keep the result over a click or key that may
    // close the popup.
    CZynRibbonPanel* Shown()
    {
        auto* popup = dynamic_cast<CZynRibbonPanelMenu*>(CZynPopupMenu::GetActiveMenu());
        return popup ? popup->GetPanelMenuBar().GetPanel() : nullptr;
    }
    // Searches by the icon's own index and not by its position in the panel, since a popup also
    // holds labels, buttons and other elements. A null panel gives null, so the result of Shown()
    // can be passed on unchecked and the test asserts on the icon alone.
    static CZynRibbonPaletteIcon* IconOf(CZynRibbonPanel* panel, int index)
    {
        for (int i = 0; panel && i < panel->GetCount(); i++)
            if (auto* icon = dynamic_cast<CZynRibbonPaletteIcon*>(panel->GetElement(i));
                icon && icon->GetIndex() == index)
                return icon;
        return nullptr;
    }
    // Moves to the corner of the element first and then clicks its middle, so the element sees the
    // mouse arrive before the button goes down.
    void ClickOn(const CZynBaseRibbonElement* element)
    {
        // The middle and the window are read in advance because the click may destroy the element,
        // which is not touched afterwards.
        const CPoint middle = element->GetRect().CenterPoint();
        const HWND host = element->GetParentWnd()->m_hWnd;
        test::Move(host, element->GetRect().left + 1, element->GetRect().top + 1);
        test::Click(host, middle.x, middle.y);
    }
};

TEST_F(GalleryTest, TheKeyboardFindsNoIconsInACollapsedGroup)
{
    AddGallery(9);
    // Panels are appended, so the last one is the panel that AddGallery has just made.
    CZynRibbonPanel* panel = home->GetPanel(home->GetPanelCount() - 1);
    panel->SetAlwaysCollapsed(TRUE);
    Relayout();
    CZynRibbonElementArray elements;
    panel->CollectVisible(elements, FALSE);
    EXPECT_EQ(elements.GetSize(), 1); // the group's button
}

TEST_F(GalleryTest, TheSimplifiedRibbonGivesBackItsColumns)
{
    auto* gallery = new CZynRibbonPaletteButton(Styles, u"Shapes\nS", 0, 0, CSize(16, 16), 20);
    home->AddPanel(u"Shapes")->Add(gallery);
    Relayout();
    const int width = gallery->GetRect().Width();
    // The order matters: the ribbon goes into the simplified mode and comes back, and the width is
    // compared only after the return.
    for (BOOL simplified : {TRUE, FALSE}) {
        bar.SetSimplifiedMode(simplified);
        Relayout();
    }
    EXPECT_EQ(gallery->GetRect().Width(), width);
}

TEST_F(GalleryTest, AClickSelectsAndSendsTheCommandOnce)
{
    CZynRibbonPaletteButton* gallery = AddGallery(9);
    // This one has the same command but stands in the other category, so it can learn of the
    // choice only through the command they share.
    CZynRibbonPaletteButton* second = AddGallery(9, insert);
    ASSERT_FALSE(gallery->IsButtonMode());
    ClickOn(gallery->GetIcon(3));
    EXPECT_EQ(TakeLog(), Lines{"command 2001"});
    EXPECT_EQ(gallery->GetSelectedItem(), 3);
    EXPECT_EQ(second->GetSelectedItem(), 3); // all galleries of a command agree
    EXPECT_EQ(CZynRibbonPaletteButton::GetLastSelectedItem(Styles), 3);
}

// With six items to a row, the rows start at items 0, 6 and 12. An item scrolled out of view has
// an empty rectangle, which is how the visible row is recognized.
TEST_F(GalleryTest, RowsScrollBetweenTheirEnds)
{
    CZynRibbonPaletteButton* gallery = AddGallery(14); // 6, 6 and 2
    CZynRibbonPaletteIcon* up = gallery->GetIcon(CZynRibbonPaletteIcon::RowUp);
    CZynRibbonPaletteIcon* down = gallery->GetIcon(CZynRibbonPaletteIcon::RowDown);
    EXPECT_TRUE(up->IsDisabled());
    EXPECT_FALSE(gallery->GetIcon(0)->GetRect().IsRectEmpty());
    EXPECT_TRUE(gallery->GetIcon(6)->GetRect().IsRectEmpty());
    ClickOn(down);
    EXPECT_TRUE(gallery->GetIcon(0)->GetRect().IsRectEmpty());
    EXPECT_FALSE(gallery->GetIcon(6)->GetRect().IsRectEmpty());
    // The second step brings up the row of items 12 and 13, the last one, so there is nothing
    // further to scroll to.
    ClickOn(down);
    EXPECT_TRUE(down->IsDisabled());
    // Scrolling is no choice: neither click may send the command.
    EXPECT_EQ(TakeLog(), Lines());
    // The last row is in view here, and item 1 is in the first, so selecting it has to scroll back
    // two rows.
    gallery->SelectItem(1);
    EXPECT_FALSE(gallery->GetIcon(1)->GetRect().IsRectEmpty());
}

TEST_F(GalleryTest, TheDroppedGalleryShowsAllAndEndsWithTheChoice)
{
    CZynRibbonPaletteButton* gallery = AddGallery(14);
    ClickOn(gallery->GetLastIcon());
    ASSERT_NE(Shown(), nullptr);
    // Item 13 is the last of 14 and lies two rows below what the panel shows, so finding it with a
    // filled rectangle means the list is not cut to one row.
    CZynRibbonPaletteIcon* last = IconOf(Shown(), 13);
    ASSERT_NE(last, nullptr);
    EXPECT_FALSE(last->GetRect().IsRectEmpty());
    ClickOn(last);
    EXPECT_EQ(Shown(), nullptr);
    EXPECT_EQ(TakeLog(), Lines{"command 2001"});
    EXPECT_EQ(gallery->GetSelectedItem(), 13);
    EXPECT_FALSE(gallery->GetIcon(13)->GetRect().IsRectEmpty()); // it is scrolled to
    test::Move(*frame, 300, 300);
    EXPECT_FALSE(home->GetPanel(home->GetPanelCount() - 1)->IsHot()); // which the list had covered
}

TEST_F(GalleryTest, ItemsWithTextsStandBehindThePictures)
{
    auto* gallery = new CZynRibbonPaletteButton(Styles, u"Styles\nS", 0, 0, CSize(40, 30), 3);
    gallery->m_bButtonMode = TRUE;
    // The three pictures take the indexes 0 to 2, so the first text gets 3.
    EXPECT_EQ(gallery->AddTextItem(u"Oak", u"", 0), 3);
    gallery->SetTextItems(TRUE);
    home->AddPanel(u"Styles")->Add(gallery);
    Relayout();
    gallery->ShowPopupMenu();
    test::Settle();
    ASSERT_NE(IconOf(Shown(), 0), nullptr);
    ClickOn(IconOf(Shown(), 3));
    EXPECT_EQ(gallery->GetSelectedItem(), 3);
}

TEST_F(GalleryTest, TheNextClickCountsAfterTheListWasOpen)
{
    CZynRibbonPaletteButton* gallery = AddGallery(14);
    // Starts from a selection other than the one clicked later, so that item 2 is a real change.
    gallery->SelectItem(0);
    ClickOn(gallery->GetLastIcon());
    ASSERT_NE(Shown(), nullptr);
    test::Key(VK_ESCAPE);
    // Drops whatever opening and closing the list has logged, so that only the next click counts.
    TakeLog();
    ClickOn(gallery->GetIcon(2));
    EXPECT_EQ(TakeLog(), Lines{"command 2001"});
    EXPECT_EQ(gallery->GetSelectedItem(), 2);
}

// The list has five items to a row, thus six rows that start at 0, 5, 10, 15, 20 and 25, and a
// plain button below them. The panel is laid out too low for all of them, so the keys must scroll
// as they walk.
TEST_F(GalleryTest, KeysWalkThroughRowsThatAreScrolledAway)
{
    CZynRibbonPaletteButton* gallery = AddGallery(30);
    gallery->AddSubItem(new CZynRibbonButton(2010, u"Clear"));
    ClickOn(gallery->GetLastIcon());
    CZynRibbonPanel* panel = Shown();
    ASSERT_NE(panel, nullptr);
    CClientDC dc(panel->GetParentWnd());
    CRect rect = panel->GetRect();
    rect.bottom -= 60; // two rows less than it needs
    panel->LayOutElements(&dc, rect);
    const auto walk = [&](UINT key) {
        // Collects the index after each key. Anything that is not a gallery icon is written as
        // "clear", so the button itself is checked by its ID at the end.
        std::string way;
        for (int steps = 0; steps < 6; steps++) {
            panel->OnKey(key);
            const auto* icon = dynamic_cast<CZynRibbonPaletteIcon*>(panel->GetHighlighted());
            way += icon ? std::to_string(icon->GetIndex()) + " " : "clear ";
            if (icon) {
                // A highlighted icon must lie wholly within the visible part at each step, which
                // holds only if the list scrolls along with the key.
                EXPECT_GE(icon->GetRect().top, panel->GetPaletteClientRect().top);
                EXPECT_LE(icon->GetRect().bottom, panel->GetPaletteClientRect().bottom);
            }
        }
        return way;
    };
    panel->OnKey(VK_HOME);
    EXPECT_EQ(walk(VK_DOWN), "5 10 15 20 25 clear ");
    // Going up from the button enters the last row, 25 to 29, at its fourth item, 28, and each
    // further key takes off five until 3.
    EXPECT_EQ(walk(VK_UP), "28 23 18 13 8 3 "); // above the middle of that item
    panel->OnKey(VK_END);
    EXPECT_EQ(panel->GetHighlighted()->m_nID, 2010u);
}

// Of two groups, whose last rows are short
TEST_F(GalleryTest, KeysChooseInTheOneOfADialog)
{
    CZynNewDocumentGalleryCtrl templates;
    templates.Create(CRect(0, 0, 150, 400), frame, 77);
    CZynImageStrip images;
    images.m_sizeImage = CSize(32, 32);
    for (int i = 0; i < 8; i++)
        images.AddIcon(LoadIconW(nullptr, IDI_APPLICATION));
    CStringArray groups;
    CArray<int, int> sizes;
    // The names and sizes are parallel arrays, one entry for each group. The sizes add up to the
    // eight images: items 0 to 3 are in the first group, 4 to 7 in the second.
    for (LPCTSTR name : {u"Books", u"Letters"})
        groups.Add(name), sizes.Add(4);
    templates.GetGallery().SetItems(images, groups, sizes, CStringArray(), CStringArray());
    templates.RecalcLayout();
    templates.SetFocus();
    std::string way;
    for (UINT key : {VK_RIGHT, VK_LEFT, VK_DOWN, VK_DOWN, VK_DOWN, VK_DOWN, VK_UP, VK_END, VK_HOME}) {
        test::Key(key);
        way += std::to_string(templates.GetSelectedItem()) + " ";
    }
    // Three items fit in a row, so the rows are 0 1 2, 3, 4 5 6 and 7. Down goes from 0 to 3, over
    // the group border to 4, then to 7, where one more Down changes nothing. Up returns to 4.
    EXPECT_EQ(way, "1 0 3 4 7 7 4 7 0 ");
    // The window goes while the object is still whole, since overrides of a derived class no
    // longer run in the destructor of its base.
    templates.DestroyWindow();
}

TEST_F(GalleryTest, KeysReachAllItemsFromACollapsedPanel)
{
    CZynRibbonPanel* panel = AddGallery(14)->GetParentPanel();
    panel->SetAlwaysCollapsed(TRUE);
    Relayout();
    ClickOn(&panel->GetDefaultButton());
    ASSERT_NE(Shown(), nullptr);
    // Asks for the popup anew at each call and needs one to be open, which is asserted before the
    // first use.
    const auto isMore = [&] {
        auto* icon = dynamic_cast<CZynRibbonPaletteIcon*>(Shown()->GetHighlighted());
        return icon && icon->IsMoreIcon();
    };
    // Goes right up to seven times and then down, stopping as soon as the icon that opens the full
    // list is reached. The limit of 14 keys ends the loop if it never is.
    for (int i = 0; i < 14 && !isMore(); i++)
        test::Key(i < 7 ? VK_RIGHT : VK_DOWN);
    ASSERT_TRUE(isMore());
    test::Key(VK_RETURN);
    // Return has opened another popup, so Shown() now means the full list and no longer the
    // panel's.
    ASSERT_NE(IconOf(Shown(), 13), nullptr);
    EXPECT_FALSE(IconOf(Shown(), 13)->GetRect().IsRectEmpty());
}

TEST_F(GalleryTest, ItGivesUpColumnsAndThenBecomesAButton)
{
    CZynRibbonPaletteButton* gallery = AddGallery(14);
    int before = gallery->GetRect().Width();
    BOOL narrower = FALSE;
    // Stops once the gallery has become a button or has an empty rectangle. Otherwise the last
    // width tried is 320.
    for (int width = 1400; width > 300 && !gallery->IsButtonMode() && !gallery->GetRect().IsRectEmpty(); width -= 20) {
        SetWidth(width);
        // An empty rectangle has the width 0 and would pass for a narrower gallery, so it is
        // excluded.
        narrower |=
            !gallery->IsButtonMode() && gallery->GetRect().Width() < before && !gallery->GetRect().IsRectEmpty();
    }
    EXPECT_TRUE(narrower);
    SetWidth(1400);
    EXPECT_EQ(gallery->GetRect().Width(), before);
}

TEST_F(GalleryTest, ACommandMayRemoveTheGalleryItCameFrom)
{
    CZynRibbonPaletteButton* gallery = AddGallery(9);
    // The handler runs in the middle of the click and removes the panel that holds the clicked
    // icon. The gallery pointer must not be used after that, so the end of the test looks for the
    // command ID instead.
    frame->onCommand = [&] { home->RemovePanel(home->GetPanelCount() - 1); };
    ClickOn(gallery->GetIcon(2));
    // Reset at once, because any later command would remove another panel of the category.
    frame->onCommand = nullptr;
    Relayout();
    EXPECT_EQ(bar.FindByID(Styles), nullptr);
}

TEST_F(GalleryTest, TheUndoListCountsDownToTheMouse)
{
    auto* undo = new CZynRibbonUndoButton(Undo, u"Undo", 0, 0);
    for (LPCTSTR action : {u"Typing", u"Bold", u"Paste", u"Cut"})
        undo->AddAction(action);
    home->AddPanel(u"Undo")->Add(undo);
    Relayout();
    undo->ShowPopupMenu();
    test::Settle();
    ASSERT_NE(Shown(), nullptr);
    const CZynRibbonPaletteIcon* third = IconOf(Shown(), 2);
    ASSERT_NE(third, nullptr);
    test::Move(third->GetParentWnd()->m_hWnd, third->GetRect().left + 1, third->GetRect().top + 1);
    ClickOn(third);
    EXPECT_EQ(TakeLog(), Lines{"command 2002"});
    // Items count from 0, so the third has the index 2 and stands for three actions. The count
    // outlasts the closed list so that the program can still ask for it.
    EXPECT_EQ(undo->GetActionCount(), 3);
    EXPECT_EQ(Shown(), nullptr);
    bar.OnUpdateCmdUI(frame, FALSE); // the program is idle again
    EXPECT_EQ(undo->GetActionCount(), 1) << "for Ctrl+Z";
}

TEST_F(GalleryTest, TheRedoListSaysSo)
{
    auto* redo = new CZynRibbonUndoButton(ID_EDIT_REDO, u"Redo", 0, 0);
    redo->AddAction(u"Typing");
    redo->AddAction(u"Bold");
    home->AddPanel(u"Redo")->Add(redo);
    // Opens the list, points at one item and returns the text of the label below the items, then
    // closes the list so that the next call starts afresh.
    const auto below = [&](int index) {
        Relayout();
        redo->ShowPopupMenu();
        test::Settle();
        const CZynRibbonPaletteIcon* icon = IconOf(Shown(), index);
        // A lambda without a stated return type needs the same type at each return, hence the
        // CString around the literal.
        if (!icon)
            return CString(u"no list");
        test::Move(icon->GetParentWnd()->m_hWnd, icon->GetRect().left + 1, icon->GetRect().top + 1);
        CString text;
        for (int i = 0; i < Shown()->GetCount(); i++)
            if (auto* label = dynamic_cast<CZynRibbonUndoLabel*>(Shown()->GetElement(i)))
                text = label->m_strText;
        redo->ClosePopupMenu();
        test::Settle();
        return text;
    };
    EXPECT_EQ(below(0), u"Redo 1 Action");
    EXPECT_EQ(below(1), u"Redo 2 Actions");
    // The second text is the one for a single action, so it shows when the first item is pointed
    // at.
    redo->SetTexts(nullptr, u"One step", nullptr);
    EXPECT_EQ(below(0), u"One step");
}

TEST_F(GalleryTest, TheUndoListCountsOnAsTheWheelTurns)
{
    auto* undo = new CZynRibbonUndoButton(Undo, u"Undo", 0, 0);
    for (int i = 0; i < 200; ++i)
        undo->AddAction(u"Typing");
    home->AddPanel(u"Undo")->Add(undo);
    Relayout();
    undo->ShowPopupMenu();
    test::Settle();
    const CZynRibbonPaletteIcon* third = IconOf(Shown(), 2);
    ASSERT_NE(third, nullptr);
    test::Move(third->GetParentWnd()->m_hWnd, third->GetRect().left + 1, third->GetRect().top + 1);
    EXPECT_EQ(undo->GetActionCount(), 3);
    // Two notches towards the end move the list by two items under a resting mouse, so the count
    // goes from 3 to 5 without a mouse move.
    test::Wheel(-2);
    EXPECT_EQ(undo->GetActionCount(), 5) << "a click undoes as many";
    test::Key(VK_ESCAPE);
}

TEST_F(GalleryTest, TheToolbarsUndoListFollowsTheRibbons)
{
    auto* undo = new CZynRibbonUndoButton(Undo, u"Undo", 0, 0);
    home->AddPanel(u"Undo")->Add(undo);
    bar.GetQuickAccessToolbar().AddCommand(undo);
    Relayout();
    // The actions are added only after the toolbar has received its button, so its list shows them
    // only if the two stay connected.
    undo->AddAction(u"Typing");
    undo->AddAction(u"Bold");
    CZynBaseRibbonElement* copy = bar.GetQuickAccessToolbar().FindByID(Undo);
    ASSERT_NE(copy, nullptr);
    copy->ShowPopupMenu();
    test::Settle();
    EXPECT_NE(IconOf(Shown(), 1), nullptr);
}

TEST_F(GalleryTest, ItsButtonOpensItUntilAnItemIsChosen)
{
    // With -1 nothing is selected, and the command would have no item to apply. That is why the
    // first click on the toolbar button opens the list and sends nothing, while the second repeats
    // the choice.
    AddGallery(9)->SelectItem(-1);
    bar.SetQuickAccessToolbarOnTop(FALSE);
    CZynCommandIdList commands;
    commands.AddTail(Styles);
    bar.SetQuickAccessCommands(commands);
    Relayout();
    TakeLog();
    // Kept as a copy of the rectangle, which serves both clicks.
    const CRect button = bar.GetQuickAccessToolbar().GetButton(0)->GetRect();
    test::Click(bar, button.left + 5, button.top + 5);
    EXPECT_EQ(TakeLog(), Lines());
    ASSERT_NE(Shown(), nullptr);
    ClickOn(IconOf(Shown(), 2));
    EXPECT_EQ(TakeLog(), Lines{"command 2001"});
    test::Click(bar, button.left + 5, button.top + 5); // the same once more
    EXPECT_EQ(TakeLog(), Lines{"command 2001"});
    EXPECT_EQ(Shown(), nullptr);
}

TEST_F(GalleryTest, AColorIsSharedByTheButtonsOfTheCommand)
{
    auto* ink = new CZynRibbonColorButton(Ink, u"Ink", FALSE, 0, 0, RGB(1, 2, 3));
    auto* other = new CZynRibbonColorButton(Ink, u"Ink", FALSE, 0, 0, RGB(1, 2, 3));
    ink->EnableAutomaticButton(u"&Automatic", RGB(0, 0, 0));
    home->AddPanel(u"Ink")->Add(ink);
    insert->AddPanel(u"Ink")->Add(other);
    Relayout();
    ink->ShowPopupMenu();
    test::Settle();
    CZynRibbonPaletteIcon* cell = IconOf(Shown(), 4);
    ASSERT_NE(cell, nullptr);
    // Read before the click, so that the expected value does not depend on what the choice
    // changes.
    const COLORREF color = ink->GetColorByIndex(4);
    ClickOn(cell);
    EXPECT_EQ(TakeLog(), Lines{"command 2003"});
    EXPECT_EQ(ink->GetColor(), color);
    EXPECT_EQ(other->GetColor(), color);

    ink->ShowPopupMenu();
    test::Settle();
    ASSERT_NE(Shown(), nullptr);
    ClickOn(Shown()->GetElement(0)); // automatic
    EXPECT_EQ(TakeLog(), Lines{"command 2003"});
    // The automatic choice is reported as NoColor and not as the RGB(0, 0, 0) that was given with
    // the button.
    EXPECT_EQ(ink->GetColor(), NoColor);
    EXPECT_EQ(Shown(), nullptr);
}

TEST_F(GalleryTest, TheSmallToolbarStaysForClicksAndLeavesWithTheMouse)
{
    CZynRibbonElementArray elements;
    elements.Add(bar.FindByID(Paste));
    elements.Add(bar.FindByID(Cut));
    // Puts the mouse where the toolbar is about to appear, since the toolbar leaves when the mouse
    // is far from it.
    test::Move(nullptr, 400, 400);
    ASSERT_TRUE((new CZynRibbonFloaty)->ShowAt(&bar, elements, CPoint(400, 400)));
    test::Settle();
    CZynRibbonFloaty* floaty = CZynRibbonFloaty::GetCurrent();
    ASSERT_NE(floaty, nullptr);
    ClickOn(floaty->GetPanelMenuBar().GetPanel()->GetElement(0));
    EXPECT_EQ(TakeLog(), Lines{"command 1001"});
    EXPECT_EQ(CZynRibbonFloaty::GetCurrent(), floaty);
    // The mouse goes far off, and some time has to pass before the toolbar is gone.
    test::Move(nullptr, 900, 520);
    test::Pass(300);
    EXPECT_EQ(CZynRibbonFloaty::GetCurrent(), nullptr);
}

TEST_F(GalleryTest, WhatAnItemShowsEndsWhenItsGalleryIsHidden)
{
    auto* gallery = new PreviewGallery;
    gallery->AddGroup(u"All", 9);
    home->AddPanel(u"Styles")->Add(gallery);
    Relayout();
    const int& shown = PreviewGallery::shown;
    auto point = [](CZynRibbonPaletteIcon* icon) {
        test::Move(icon->GetParentWnd()->m_hWnd, icon->GetRect().CenterPoint().x, icon->GetRect().CenterPoint().y);
    };
    point(gallery->GetIcon(2));
    ASSERT_EQ(shown, 2);
    // The mouse has not moved here: hiding the category alone must end the preview.
    bar.SetActiveCategory(insert);
    EXPECT_EQ(shown, -1);

    bar.SetActiveCategory(home);
    test::Move(nullptr, 400, 400);
    gallery->ShowPopupMenu();
    test::Settle();
    // In the popup a key starts the preview as well, and closing with Escape has to take it back
    // just the same.
    test::Key(VK_RIGHT);
    ASSERT_NE(shown, -1);
    test::Key(VK_ESCAPE);
    EXPECT_EQ(shown, -1);
    gallery->ShowPopupMenu();
    test::Settle();
    point(IconOf(Shown(), 0)); // the popup has opened under the mouse
    point(IconOf(Shown(), 3));
    ASSERT_EQ(shown, 3);
    test::Key(VK_ESCAPE);
    EXPECT_EQ(shown, -1);                   // though the mouse lies over the gallery now
    gallery->GetIcon(1)->OnHighlight(TRUE); // by a key
    EXPECT_EQ(shown, 1);
    // The mouse takes over from the key: item 2 replaces item 1 as the one shown.
    point(gallery->GetIcon(2));
    EXPECT_EQ(shown, 2);

    CZynRibbonPanel* panel = home->GetPanel(home->GetPanelCount() - 1);
    panel->SetAlwaysCollapsed(TRUE);
    Relayout();
    panel->GetDefaultButton().ShowPopupMenu();
    test::Settle();
    ASSERT_NE(Shown(), nullptr);
    // The popup of a collapsed panel holds a copy of the gallery, not the gallery itself. The copy
    // reports to the same static variable, so the checks below still work.
    auto* copy = dynamic_cast<CZynRibbonPaletteButton*>(Shown()->GetElement(0));
    ASSERT_NE(copy, nullptr);
    point(copy->GetIcon(0)); // the popup has opened under the mouse
    point(copy->GetIcon(2));
    ASSERT_EQ(shown, 2);
    CZynPopupMenu::CloseAllMenus();
    EXPECT_EQ(shown, -1);
}

TEST_F(GalleryTest, KeysDoWhatTheyDoWithoutTheMiniToolbar)
{
    // With FVIRTKEY the letter is taken as a virtual key code, so Ctrl+B sends Cut.
    ACCEL key{FVIRTKEY | FCONTROL, u'B', Cut};
    frame->m_hAccelTable = ::CreateAcceleratorTableW(&key, 1);
    frame->SetFocus();
    CZynRibbonElementArray elements;
    elements.Add(bar.FindByID(Paste));
    // The first list names its type so that the type of the loop's range can be deduced, and the
    // second is then converted to it.
    for (const std::vector<int>& keys : {std::vector{VK_CONTROL, int(u'B')}, {VK_MENU}}) {
        test::Move(nullptr, 400, 400);
        ASSERT_TRUE((new CZynRibbonFloaty)->ShowAt(&bar, elements, CPoint(400, 400)));
        test::Settle();
        test::Key(keys);
        EXPECT_EQ(CZynRibbonFloaty::GetCurrent(), nullptr);
    }
    // Taken after both rounds: Ctrl+B sent its command once and Alt sent none, but Alt brought up
    // the key tips, whose level is then 0 or more.
    EXPECT_EQ(TakeLog(), Lines{"command 1002"});
    EXPECT_GE(bar.GetKeyTipLevel(), 0);
}

TEST_F(GalleryTest, TheMiniToolbarGoesWithItsContextMenuUnlessItIsClicked)
{
    CZynContextMenuManager menus;
    CZynRibbonElementArray elements;
    elements.Add(bar.FindByID(Paste));
    CMenu menu;
    menu.CreatePopupMenu();
    menu.AppendMenu(MF_STRING, Cut, u"Cut");
    // The first round closes the menu without touching the toolbar, the second clicks the toolbar
    // while the menu is open. Both start with a new toolbar.
    for (BOOL clicked : {FALSE, TRUE}) {
        test::Move(nullptr, 400, 400);
        ASSERT_TRUE((new CZynRibbonFloaty)->ShowAt(&bar, elements, CPoint(400, 400), TRUE));
        ASSERT_NE(menus.ShowPopupMenu(menu.m_hMenu, 400, 400, frame), nullptr);
        test::Settle();
        CZynRibbonFloaty* floaty = CZynRibbonFloaty::GetCurrent();
        ASSERT_NE(floaty, nullptr);
        // The context menu opened last and is the active one, although the toolbar is still there.
        EXPECT_NE(CZynPopupMenu::GetActiveMenu(), floaty);
        if (clicked)
            ClickOn(floaty->GetPanelMenuBar().GetPanel()->GetElement(0));
        else
            CZynPopupMenu::CloseAllMenus();
        test::Settle();
        EXPECT_EQ(CZynRibbonFloaty::GetCurrent(), clicked ? floaty : nullptr);
        // After a click the toolbar outlives the context menu and takes its place as the active
        // menu.
        EXPECT_EQ(CZynPopupMenu::GetActiveMenu(), clicked ? floaty : nullptr);
        EXPECT_FALSE(menus.m_bKeepActivePopup);
    }
}

TEST_F(GalleryTest, TheMiniToolbarGoesAfterAClickBesideOneOfItsLists)
{
    auto* ink = new CZynRibbonColorButton(Ink, u"Ink", FALSE, 0, 0, RGB(1, 2, 3));
    home->AddPanel(u"Ink")->Add(ink);
    Relayout();
    bar.ToggleMinimize();
    test::Settle();
    CZynRibbonElementArray elements;
    elements.Add(ink);
    test::Move(nullptr, 400, 400);
    ASSERT_TRUE((new CZynRibbonFloaty)->ShowAt(&bar, elements, CPoint(400, 400)));
    test::Settle();
    // The toolbar counts as a panel menu too, so Shown() gives its panel as long as no list is
    // open above it.
    ASSERT_NE(Shown(), nullptr);
    const CZynBaseRibbonElement* copy = Shown()->GetElement(0);
    // Three pixels from the right edge is the part of the color button that opens its list, which
    // the next check confirms by the change of the active menu.
    test::Click(copy->GetParentWnd()->m_hWnd, copy->GetRect().right - 3, copy->GetRect().CenterPoint().y);
    ASSERT_NE(CZynPopupMenu::GetActiveMenu(), CZynRibbonFloaty::GetCurrent());
    // The ribbon is minimized, so a click on a tab opens a popup of its own while the toolbar's
    // list is still open.
    ClickOn(&insert->GetTab()); // which drops its page
    test::Pass(300);
    EXPECT_EQ(CZynRibbonFloaty::GetCurrent(), nullptr);
}

}
