/*
 * Opens a list of texts as a popup, works it with keys and the mouse, and checks the selection,
 * the size and the choice made. List logs the index of a chosen item in place of acting on it.
 * Each list is filled and given its limits before Track opens it, and test::Settle lets it come up
 * before it is looked at.
 */
#include "menus/ZynDropDownList.h"

#include "menus/PopupProgram.h"

class ZynDropDownListTest : public PopupProgram
{
protected:
    class List : public CZynDropDownList
    {
    public:
        void OnChooseItem(UINT command) override
        {
            Log().push_back("chosen " + std::to_string(CommandToIndex(command)));
        }
    };

    // Nothing here deletes the list, and the pointer isn't used any more after a choice has closed
    // it.
    List* OpenList(std::initializer_list<const WCHAR*> texts, int maxHeight = -1)
    {
        auto* list = new List;
        for (const WCHAR* text : texts)
            list->AddString(text);
        list->SetMaxHeight(maxHeight);
        list->Track(CPoint(200, 200), &frame);
        test::Settle();
        return list;
    }
};

TEST_F(ZynDropDownListTest, TypingFindsATextAndEnterTakesIt)
{
    List* list = OpenList({u"Alpha", u"Beta", u"Bolt", u"Box", u"Gamma"});
    // Letters typed quickly make up one search: B finds Beta, BO finds Bolt. After a pause B
    // starts behind the selection, so it goes from Bolt to Box and from there round to Beta.
    test::Key('B');
    EXPECT_EQ(list->GetCurSel(), 1);
    test::Key('O');
    EXPECT_EQ(list->GetCurSel(), 2);
    test::Pass(1100);
    test::Key('B'); // a new search goes on from here
    EXPECT_EQ(list->GetCurSel(), 3);
    test::Pass(1100);
    test::Key('B');
    EXPECT_EQ(list->GetCurSel(), 1);
    test::Key('B'); // the same letter again
    EXPECT_EQ(list->GetCurSel(), 2);
    test::Key(VK_RETURN);
    EXPECT_EQ(TakeLog(), Lines{"chosen 2"});
    EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
}

TEST_F(ZynDropDownListTest, IndexesCountTextsOnly)
{
    auto* list = new List;
    list->AddSeparator(); // nothing to separate yet
    list->AddLabel(u"Fruit");
    list->AddString(u"Apple");
    list->AddSeparator();
    list->AddString(u"Pear");
    // The label, both texts and the separator between them; the one at the top isn't counted.
    // Indexes skip all but texts, so Pear is 1.
    EXPECT_EQ(list->GetCount(), 4);
    list->SetCurSel(1);
    list->Track(CPoint(200, 200), &frame);
    test::Settle();
    EXPECT_EQ(list->GetCurSel(), 1);
    CString text;
    list->GetItemText(1, text);
    EXPECT_EQ(text, u"Pear");
    test::Key(VK_DOWN); // the last one stays
    EXPECT_EQ(list->GetCurSel(), 1);
    test::Key(VK_HOME);
    EXPECT_EQ(list->GetCurSel(), 0);
    test::Key(VK_UP); // labels can't be chosen
    EXPECT_EQ(list->GetCurSel(), 0);
    // A wrong index gives -1 and leaves the selection alone, as the choice of 0 below shows.
    EXPECT_EQ(list->SetCurSel(7), -1);
    test::Key(VK_RETURN);
    EXPECT_EQ(TakeLog(), Lines{"chosen 0"});
}

TEST_F(ZynDropDownListTest, ALongListScrollsToItsSelection)
{
    auto* list = new List;
    for (int i = 0; i < 50; ++i)
        list->AddString(u"Text");
    list->SetMaxHeight(200);
    list->SetCurSel(40);
    list->Track(CPoint(200, 200), &frame);
    test::Settle();
    EXPECT_LE(list->GetFinalSize().cy, 202);
    // The item is fully visible if cutting it with the client area leaves it whole.
    auto isVisible = [&] {
        CRect client, item = list->GetHighlightedMenuButton()->GetRect();
        list->GetMenuBar()->GetClientRect(client);
        return (client & item) == item;
    };
    EXPECT_TRUE(isVisible());
    const int page = list->GetMenuBar()->m_nPageSize;
    EXPECT_GT(page, 3);
    test::Key(VK_PRIOR);
    EXPECT_EQ(list->GetCurSel(), 40 - page);
    EXPECT_TRUE(isVisible());
    test::Key(VK_END);
    EXPECT_EQ(list->GetCurSel(), 49);
    EXPECT_TRUE(isVisible());
}

TEST_F(ZynDropDownListTest, TheScrollBarStaysOnTheScreen)
{
    auto* list = new List;
    for (int i = 0; i < 50; ++i)
        list->AddString(u"Text");
    list->SetMaxHeight(200);
    // Only 20 pixels are left to the right of this point, so the list has to move to the left.
    list->Track(CPoint(1900, 200), &frame);
    test::Settle();
    CRect rect;
    list->GetWindowRect(rect);
    EXPECT_LE(rect.left + list->GetFinalSize().cx, 1920);
}

TEST_F(ZynDropDownListTest, TheUserMakesItAsHighAsNeeded)
{
    auto* list = new List;
    for (int i = 0; i < 50; ++i)
        list->AddString(u"Text");
    list->SetMaxHeight(200);
    list->EnableVertResize(40);
    list->Track(CPoint(200, 200), &frame);
    test::Settle();
    const CSize before = list->GetFinalSize();
    EXPECT_LE(before.cy, 202);
    test::Move(*list, before.cx / 2, before.cy - 4);
    // Queued before the press, which starts the sizing and may not return until the button is
    // released. The mouse goes to y = 500 on the screen and the list begins at 200, hence a height
    // of about 300.
    test::Later([] {
        test::Move(nullptr, 250, 500);
        test::Release();
    });
    test::Press();
    EXPECT_NEAR(list->GetFinalSize().cy, 300, 5);
}
