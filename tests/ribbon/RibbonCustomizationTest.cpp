// What users make of a ribbon, kept and brought back.
#include "app/ZynWorkspace.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynSelectors.h"
#include "ribbon/RibbonFrame.h"
#include "ribbon/ZynRibbonEdit.h"
#include "ribbon/ZynRibbonQuickAccessToolbar.h"
#include "ribbon/ZynRibbonUserChanges.h"

namespace
{

// SaveState and LoadState take this path together with a number. Three tests use the number 7, so
// each has to save its own state before it loads one.
constexpr LPCTSTR Profile = u"Software\\Test\\";

// Tests that change tabs and groups do it in one of two ways: they collect the changes in a
// CZynRibbonUserChanges of their own, confirm and apply them, as a dialog would, or they write
// into the bar's own record, which GetCustomization returns by reference. Describe then tells what
// the ribbon shows.
struct RibbonCustomizationTest : RibbonProgram {
    // Covers the fixture's own bar only. A test that loads a customization into a further frame
    // has to enable it on that bar first.
    RibbonCustomizationTest() { bar.EnableCustomization(); }

    // A tab of the user's with one group, as the pages make them.
    static CZynRibbonCategory* AddOwnTab(CZynRibbonBar& bar, CZynRibbonUserChanges& changes)
    {
        auto* category = new CZynRibbonCategory(&bar);
        category->SetName(u"Mine");
        // The tab is in the bar from here on but doesn't show: Describe leaves it out until the
        // changes are confirmed and applied.
        bar.AddCustomCategory(category, TRUE);
        changes.AddCustomCategory(category, 1);
        CZynRibbonPanel* panel = category->AddPanel(u"Tools");
        panel->m_bPending = TRUE;
        changes.AddCustomPanel(panel, 0);
        for (UINT id : {Chart, Paste}) {
            // The program's element stays where it is; the user's group gets a copy with the same
            // command, which can be renamed without touching the original.
            CZynBaseRibbonElement* copy = bar.FindOriginal(id)->CreateCustomCopy();
            panel->Add(copy);
            // The bar's panel and the record of changes are two separate things, so each element
            // has to be entered in both, as the tab and the group are above.
            changes.AddCustomElement(panel, copy);
        }
        return category;
    }
};

// Describe writes a tab as its name with its groups in brackets, and a group as its name, a colon
// and its elements, each followed by a space. Hidden groups are left out, so a tab with nothing to
// show reads "Insert()".
const std::string AsBuilt = "Home(Clipboard:Paste Cut Copy Editing:Find Replace )Insert(Objects:Table Chart )";
// Home is renamed, Editing stands before Clipboard, the user's tab has its copy of Paste renamed
// to Clip, and Insert has lost its only group because that is hidden.
const std::string Customized = "Start(Editing:Find Replace Clipboard:Paste Cut Copy )Mine(Tools:Chart Clip )Insert()";

}

TEST_F(RibbonCustomizationTest, ComesBackAfterARestart)
{
    CZynRibbonUserChanges changes;
    changes.CopyFrom(bar.GetCustomization());
    CZynRibbonCategory::Panels panels;
    home->GetPanelsInOrder(panels);
    // Copied a second time, so that whatever the bar's record gained while the panels were put in
    // order is in this one too.
    changes.CopyFrom(bar.GetCustomization());
    changes.SetCategoryName(home, u"Start");
    // Panel 1 is Editing; place 0 brings it in front of Clipboard.
    changes.SetPanelOrder(home->GetPanel(1), 0);
    changes.ShowPanel(insert->GetPanel(0), FALSE);
    CZynRibbonCategory* own = AddOwnTab(bar, changes);
    changes.SetElementName(own->GetPanel(0)->GetElement(1), u"Clip");
    EXPECT_EQ(Describe(bar), AsBuilt); // nothing shows before it is confirmed

    // TRUE confirms what was pending, as OK would, and Apply then brings the bar in line with the
    // record. With FALSE, as in the cancelling test, the pending things are taken back.
    bar.ResetCustomCategories(TRUE);
    changes.Apply(&bar);
    EXPECT_EQ(Describe(bar), Customized);
    CZynRibbonBar::Commands toolbar;
    toolbar.AddTail(Cut);
    bar.SetQuickAccessCommands(toolbar);
    // One state holds both the customization and the toolbar, and the new window gets both from a
    // single load.
    ASSERT_TRUE(bar.SaveState(Profile, 3));

    RibbonFrame* next = MakeFrame();
    next->bar.EnableCustomization();
    ASSERT_TRUE(next->bar.LoadState(Profile, 3));
    EXPECT_TRUE(next->bar.GetQuickAccessToolbar().HasCommand(Cut)); // where the program places none itself
    next->RecalcLayout();
    test::Settle();
    EXPECT_EQ(Describe(next->bar), Customized);
    CString before, after;
    // Describe tells only what is visible. The saved texts have to be equal as well, so loading
    // may neither lose nor add anything in the record.
    bar.GetCustomization().Save(before);
    next->bar.GetCustomization().Save(after);
    EXPECT_EQ(after, before); // however often
    // GetCategory doesn't count in the order shown: the user's tab has index 2, behind the two of
    // the program, although it is displayed second.
    CZynRibbonCategory* back = next->bar.GetCategory(2);
    // AddOwnTab gives no keys, so these come from the ribbon itself: Y1 for the tab and Z1 for its
    // group.
    EXPECT_EQ(back->GetTab().GetKeys(), u"Y1");
    EXPECT_EQ(back->GetPanel(0)->GetDefaultButton().GetKeys(), u"Z1");

    // Its commands work.
    const auto click = [next](const CRect& rect) {
        test::Click(next->bar, rect.CenterPoint().x, rect.CenterPoint().y);
        test::Settle();
    };
    // The tab has to be chosen first, so that its group is on display and has a rectangle to
    // click.
    click(back->GetTab().GetRect());
    // Empties the log after the click on the tab, which leaves the command as the only entry to
    // expect.
    TakeLog();
    click(back->GetPanel(0)->GetElement(0)->GetRect());
    EXPECT_EQ(TakeLog(), std::vector<std::string>{"command 1022"});
    next->DestroyWindow();
}

TEST_F(RibbonCustomizationTest, OfSeveralWindowsTheRibbonThatTheUserArrangedLastComesBack)
{
    RibbonFrame* arranged = MakeFrame();
    CZynRibbonBar::Commands toolbar;
    toolbar.AddTail(Cut);
    arranged->bar.SetQuickAccessCommands(toolbar);
    // Marks this window's arrangement as the later one. It is nevertheless saved first and the
    // untouched bar second, so if simply the last save counted, Cut would be missing from the next
    // window.
    arranged->bar.m_arrangement.Change();
    for (CZynRibbonBar* closing : {&arranged->bar, &bar})
        ASSERT_TRUE(closing->SaveState(Profile, 20));
    arranged->DestroyWindow();
    RibbonFrame* next = MakeFrame();
    ASSERT_TRUE(next->bar.LoadState(Profile, 20));
    EXPECT_TRUE(next->bar.GetQuickAccessToolbar().HasCommand(Cut));
    next->DestroyWindow();
}

TEST_F(RibbonCustomizationTest, TheFullScreenAndOtherLayoutsKeepTheChosenTab)
{
    CZynRibbonUserChanges changes;
    changes.CopyFrom(bar.GetCustomization());
    AddOwnTab(bar, changes);
    bar.ResetCustomCategories(TRUE);
    changes.Apply(&bar);
    ASSERT_TRUE(bar.SaveState(Profile, 7));
    CZynWorkspace workspace;
    // While this is set, a load must leave the user on the tab he is on, be it his own or one of
    // the program.
    workspace.m_bReloadingFullScreen = TRUE;
    for (LPCTSTR tab : {u"Mine", u"Insert"}) {
        for (int i = 0; i < bar.GetCategoryCount(); ++i)
            if (bar.GetCategory(i)->GetDisplayName() == tab)
                bar.SetActiveCategory(bar.GetCategory(i));
        ASSERT_TRUE(bar.LoadState(Profile, 7)); // makes the user's tab anew
        // Compared by name, since the user's tab is a different object after the load and an older
        // pointer to it would be of no use.
        EXPECT_EQ(bar.GetActiveCategory()->GetDisplayName(), tab);
    }
    // An ordinary load has to keep the tab as well; Insert is still the active one from the last
    // round of the loop.
    workspace.m_bReloadingFullScreen = FALSE;
    ASSERT_TRUE(bar.LoadState(Profile, 7));
    EXPECT_EQ(bar.GetActiveCategory()->GetDisplayName(), u"Insert");
}

TEST_F(RibbonCustomizationTest, TheTabThatIsShownAfterLoadingIsLaidOut)
{
    CString text;
    bar.GetCustomization().Save(text);
    CZynBaseRibbonElement* paste = home->GetPanel(0)->GetElement(0);
    const int width = paste->GetRect().Width();
    // Home is out of sight while the text of Paste grows, so the rectangle measured above belongs
    // to the short text.
    bar.SetActiveCategory(insert);
    paste->SetText(u"Whatever was copied before");
    ASSERT_TRUE(bar.LoadCustomization(text));
    EXPECT_EQ(bar.GetActiveCategory(), home);
    // Nothing here calls for a layout, so a wider rectangle shows that loading has laid out Home
    // after making it the active tab.
    EXPECT_GT(paste->GetRect().Width(), width);
}

TEST_F(RibbonCustomizationTest, AGroupThatWasMovedToAnotherTabStaysThere)
{
    CZynRibbonUserChanges changes;
    changes.CopyFrom(bar.GetCustomization());
    auto* panel = new CZynRibbonPanel(u"Tools");
    // Made with new and not by the tab, the panel is marked here as the user's and as not yet
    // confirmed.
    panel->m_bPending = panel->m_bCustom = TRUE;
    home->InsertCustomPanel(panel);
    changes.AddCustomPanel(panel, 2);
    CZynBaseRibbonElement* copy = bar.FindOriginal(Chart)->CreateCustomCopy();
    panel->Add(copy);
    changes.AddCustomElement(panel, copy);
    // The group moves while it is still pending, from place 2 in Home to Insert. FALSE puts it at
    // the end, behind Objects; TRUE, as in the cancelling test, puts it in front.
    ASSERT_TRUE(changes.MovePanelToCategory(panel, insert, FALSE));
    bar.ResetCustomCategories(TRUE);
    changes.Apply(&bar);
    const std::string expected =
        "Home(Clipboard:Paste Cut Copy Editing:Find Replace )Insert(Objects:Table Chart Tools:Chart )";
    EXPECT_EQ(Describe(bar), expected);
    CString text;
    changes.Save(text);

    RibbonFrame* next = MakeFrame();
    next->bar.EnableCustomization();
    ASSERT_TRUE(next->bar.LoadCustomization(text));
    // The move has to be in the saved text too: another window shows the group in Insert and none
    // in Home.
    EXPECT_EQ(Describe(next->bar), expected);
    next->DestroyWindow();
}

TEST_F(RibbonCustomizationTest, NamesAreLiteral)
{
    // In a label "&&" is one ampersand and a single "&" marks the key, so this one reads "Plan &
    // Chart". It is set before AddOwnTab, whose copy of Chart takes it over.
    bar.FindOriginal(Chart)->SetText(u"&Plan && Chart");
    CZynRibbonUserChanges changes;
    changes.CopyFrom(bar.GetCustomization());
    CZynRibbonCategory* own = AddOwnTab(bar, changes);
    // What the user types is no label: the single ampersand belongs to the name and has to stay.
    changes.SetElementName(own->GetPanel(0)->GetElement(1), u"Cut & Clip");
    bar.ResetCustomCategories(TRUE);
    changes.Apply(&bar);
    // The user's tab was added last, so it has the highest index wherever it is displayed.
    const CZynRibbonPanel* group = bar.GetCategory(bar.GetCategoryCount() - 1)->GetPanel(0);
    for (const auto& [index, name] : {std::pair(0, u"Plan & Chart"), {1, u"Cut & Clip"}}) {
        CZynBaseRibbonElement* element = group->GetElement(index);
        CString record;
        EXPECT_TRUE(bar.GetCustomization().GetElementName(element, record));
        EXPECT_EQ(record, name);
        CZynAccessibilityData data;
        // What assistive programs are told must be the same name as in the record, with no
        // ampersand lost or doubled.
        element->SetAccData(&bar, data);
        EXPECT_EQ(data.m_strName, name);
    }
}

TEST_F(RibbonCustomizationTest, ChosenImagesFollowDarkThemes)
{
    const CSize size(16, 16);
    const auto makeBitmap = [size](COLORREF color) {
        CZynBitmapRef bitmap(CZynGdiPainter::CreateDIB24(size));
        CZynBitmapDC(bitmap).FillSolidRect(CRect(CPoint(0, 0), size), color);
        return bitmap;
    };
    bar.m_customImages.m_sizeImage = size;
    // The first image gets index 0, the value by which the element refers to it below.
    ASSERT_EQ(bar.m_customImages.AddImage(makeBitmap(RGB(32, 32, 32)), TRUE), 0);
    CZynBaseRibbonElement* element = bar.FindOriginal(Chart);
    element->m_nCustomValue = 0;
    const auto draw = [&] {
        // The target is red, so that an image that isn't drawn can't be mistaken for a gray one.
        CZynBitmapRef target = makeBitmap(RGB(255, 0, 0));
        CZynBitmapDC dc(target);
        EXPECT_TRUE(bar.DrawCommandImage(&dc, element, CRect(CPoint(0, 0), size)));
        return dc.GetPixel(8, 8);
    };
    EXPECT_EQ(draw(), RGB(32, 32, 32));
    bar.ApplyImagesLuminosity(-1, CZynRibbonBar::OwnLook);
    // The dark gray is turned into a light one, each channel mirrored: 255 - 32 = 223.
    EXPECT_EQ(draw(), RGB(223, 223, 223));
}

TEST_F(RibbonCustomizationTest, CancellingLeavesTheRibbonAsItWas)
{
    CZynRibbonUserChanges changes;
    changes.CopyFrom(bar.GetCustomization());
    CZynRibbonCategory* own = AddOwnTab(bar, changes);
    bar.ResetCustomCategories(TRUE);
    changes.Apply(&bar);
    const std::string before = Describe(bar);
    // If the confirmed tab didn't show, the comparison at the end would prove nothing about
    // keeping it.
    ASSERT_NE(before, AsBuilt);

    // Another tab, and the group of the first one moved there with one command less.
    CZynRibbonPanel* group = own->GetPanel(0);
    CZynRibbonCategory* second = AddOwnTab(bar, changes);
    // Both groups hold Chart and Paste, and a group takes a command only once. The move is refused
    // until Chart has gone from the second group, and then succeeds.
    EXPECT_FALSE(changes.MoveElementToPanel(group->GetElement(0), second->GetPanel(0), TRUE)); // it is there
    // The record lets go of the element while it is still in the panel, the reverse of the order
    // in which AddOwnTab enters it.
    changes.RemoveCustomElement(second->GetPanel(0)->GetElement(0));
    second->GetPanel(0)->RemoveAt(0);
    ASSERT_TRUE(changes.MoveElementToPanel(group->GetElement(0), second->GetPanel(0), TRUE));
    ASSERT_TRUE(changes.MovePanelToCategory(group, home, TRUE));
    EXPECT_EQ(home->GetPanel(0), group);
    // FALSE undoes all that was done since Apply: the second tab goes, and the moved group returns
    // from Home to the first tab with Chart in it again.
    bar.ResetCustomCategories(FALSE);
    EXPECT_EQ(Describe(bar), before);
}

TEST_F(RibbonCustomizationTest, ShowingAGroupAgainKeepsTheOrderOfTheOthers)
{
    CZynRibbonPanel* third = home->AddPanel(u"Third");
    Relayout();
    // A reference to the bar's own record and not a copy, so the changes show without being
    // confirmed or applied.
    CZynRibbonUserChanges& changes = bar.GetCustomization();
    changes.SetPanelOrder(third, 0);
    // Panel 0 is still Clipboard: SetPanelOrder changes the order shown, not the index by which
    // GetPanel finds a panel.
    changes.ShowPanel(home->GetPanel(0), FALSE);
    // The first 34 characters reach to the "I" of Insert, which shows that Home ends after
    // Editing. Third has no elements, so nothing follows its colon.
    EXPECT_EQ(Describe(bar).substr(0, 34), "Home(Third:Editing:Find Replace )I");
    changes.ShowPanel(home->GetPanel(0), TRUE);
    CZynRibbonCategory::Panels panels;
    home->GetPanelsInOrder(panels);
    // Clipboard's return must not disturb the others: Third was put before Editing, which is panel
    // 1, and has to stay before it.
    EXPECT_LT(changes.GetPanelOrder(third), changes.GetPanelOrder(home->GetPanel(1)));
}

TEST_F(RibbonCustomizationTest, TextsFromElsewhere)
{
    CZynRibbonUserChanges changes;
    changes.CopyFrom(bar.GetCustomization());
    AddOwnTab(bar, changes);
    // A name full of characters that mean something in the tagged text. They have to be escaped on
    // saving, and "&lt;" must come back as these four characters, not as "<".
    changes.SetCategoryName(home, u"Q&A <&lt;>");
    bar.ResetCustomCategories(TRUE);
    changes.Apply(&bar);
    const std::string before = Describe(bar);
    CString kept;
    ASSERT_TRUE(bar.GetCustomization().Save(kept));

    // What can't be read changes nothing.
    for (const CString& text : {CString(), CString(u"<RIBBON></RIBBON>"), kept.Left(kept.GetLength() / 2),
                                CString(u"<ZYN_RIBBON_CUSTOMIZATION></ZYN_RIBBON_CUSTOMIZATION>")}) {
        // An empty text, a foreign root, a text cut off in the middle and a root with nothing in
        // it are each refused, and the ribbon shows what it did before.
        EXPECT_FALSE(bar.LoadCustomization(text));
        EXPECT_EQ(Describe(bar), before);
    }
    // The refused loads must have left the record alone too, not only what is displayed.
    CString after;
    bar.GetCustomization().Save(after);
    EXPECT_EQ(after, kept);

    // Another version of the program: its tabs may have other numbers, but what the user made stays.
    bar.SetVersionStamp(2);
    ASSERT_TRUE(bar.LoadCustomization(kept));
    // With another stamp the new name of Home isn't applied, since it may belong to a different
    // tab, whereas the user's tab is there with both its commands, behind those of the program.
    EXPECT_EQ(
        Describe(bar),
        "Home(Clipboard:Paste Cut Copy Editing:Find Replace )Insert(Objects:Table Chart )Mine(Tools:Chart Paste )");

    // Numbers that a tab of the program has don't hide the user's.
    kept.Replace(u"16384", u"1");
    ASSERT_TRUE(bar.LoadCustomization(kept));
    // Looks for the two tabs separately, so their order is left open; what counts is that neither
    // takes the place of the other.
    EXPECT_NE(Describe(bar).find("Mine(Tools:Chart Paste )"), std::string::npos);
    EXPECT_NE(Describe(bar).find("Home(Clipboard"), std::string::npos);
}

TEST_F(RibbonCustomizationTest, CopiesOfGroupsAndTabs)
{
    CZynRibbonUserChanges changes;
    changes.CopyFrom(bar.GetCustomization());
    // Copied before Clipboard joins Insert, so the new tab has Objects alone although both are
    // called Insert.
    CZynRibbonCategory* tab = insert->CreateCustomizationCopy(&bar);
    bar.AddCustomCategory(tab, TRUE);
    changes.AddCustomCategory(tab, 2);
    CZynRibbonPanel* copy = home->GetPanel(0)->CreateCategoryCopy(insert);
    copy->m_bPending = TRUE;
    // The place is given twice, to the tab and to the record. Both say 0, in front of Objects, so
    // the loaded ribbon looks like this one.
    insert->InsertCustomPanel(copy, 0);
    changes.AddCustomPanel(copy, 0);
    bar.ResetCustomCategories(TRUE);
    changes.Apply(&bar);
    const std::string expected = "Home(Clipboard:Paste Cut Copy Editing:Find Replace )"
                                 "Insert(Clipboard:Paste Cut Copy Objects:Table Chart )Insert(Objects:Table Chart )";
    EXPECT_EQ(Describe(bar), expected);
    CString text;
    changes.Save(text);

    RibbonFrame* next = MakeFrame();
    next->bar.EnableCustomization();
    ASSERT_TRUE(next->bar.LoadCustomization(text));
    EXPECT_EQ(Describe(next->bar), expected);

    // A group that goes takes its button off the toolbar.
    next->bar.GetCustomization().ClearAll(&next->bar);
    next->bar.GetCustomization().Apply(&next->bar);
    // With the record cleared and applied, both the copied tab and the copied group have to be
    // gone, and the program's own remain.
    EXPECT_EQ(Describe(next->bar), AsBuilt);
    next->DestroyWindow();
}

TEST_F(RibbonCustomizationTest, GroupsFollowTheirTabsIntoAnotherVersion)
{
    CZynRibbonUserChanges changes;
    CZynRibbonPanel* copy = home->GetPanel(0)->CreateCategoryCopy(insert);
    insert->InsertCustomPanel(copy, 0);
    changes.AddCustomPanel(copy, 0);
    changes.Apply(&bar);
    CString text;
    changes.Save(text);

    RibbonFrame* next = MakeFrame();
    next->bar.EnableCustomization();
    next->bar.SetVersionStamp(2);
    // The higher index goes first, since Insert would move to 0 if Home went before it.
    next->bar.RemoveCategory(1);
    next->bar.RemoveCategory(0);
    next->bar.AddCategory(u"Draw");
    // Insert and Home have changed places behind a new tab, so their old numbers point to the
    // wrong tabs and their names have to find them.
    Add(next->bar.AddCategory(u"&Insert")->AddPanel(u"Objects"), Table, u"Table");
    // What follows the line feed doesn't belong to the name that is shown: Describe tells only
    // "Clipboard".
    Add(next->bar.AddCategory(u"&Home")->AddPanel(u"Clipboard\nC"), Paste, u"Paste");
    ASSERT_TRUE(next->bar.LoadCustomization(text));
    // The copy is made anew from the Clipboard of this version, which holds nothing but Paste, and
    // it goes behind Objects.
    EXPECT_EQ(Describe(next->bar), "Draw()Insert(Objects:Table Clipboard:Paste )Home(Clipboard:Paste )");
    next->DestroyWindow();

    // One that has lost the group copies no other in its place.
    next = MakeFrame();
    next->bar.EnableCustomization();
    next->bar.RemoveCategory(1);
    next->bar.RemoveCategory(0);
    Add(next->bar.AddCategory(u"&Home")->AddPanel(u"Editing"), Find, u"Find");
    Add(next->bar.AddCategory(u"&Insert")->AddPanel(u"Objects"), Table, u"Table");
    ASSERT_TRUE(next->bar.LoadCustomization(text));
    EXPECT_EQ(Describe(next->bar), "Home(Editing:Find )Insert(Objects:Table )");
    // Saved by the version that couldn't show the copy. The text has to carry it all the same,
    // because the first version loads this very text below.
    next->bar.GetCustomization().Save(text);
    next->DestroyWindow();

    // Who goes back to the first one has the copy again.
    ASSERT_TRUE(bar.LoadCustomization(text));
    EXPECT_EQ(Describe(bar), "Home(Clipboard:Paste Cut Copy Editing:Find Replace )"
                             "Insert(Clipboard:Paste Cut Copy Objects:Table Chart )");
}

TEST_F(RibbonCustomizationTest, TheUsersGroupsFollowATranslationIntoTheNextVersion)
{
    CZynRibbonUserChanges& changes = bar.GetCustomization();
    CZynRibbonPanel* copy = home->GetPanel(1)->CreateCategoryCopy(insert);
    insert->InsertCustomPanel(copy, 0);
    changes.AddCustomPanel(copy, 0);
    const CZynRibbonCategory* own = AddOwnTab(bar, changes);
    changes.SetElementName(own->GetPanel(0)->GetElement(0), u"Mine");
    changes.Apply(&bar);
    CString text;
    changes.Save(text);
    // Each round saves into the text that the next one loads, so the second version starts from
    // what the first one has made of the customization.
    for (const bool newGroup : {false, true}) { // first it is only translated
        // Built by hand, as MakeFrame would bring the tabs and names of the untranslated program.
        auto* next = new RibbonFrame;
        next->Create(nullptr, u"Ribbon");
        next->bar.Create(next);
        next->bar.EnableCustomization();
        CZynRibbonCategory* start = next->bar.AddCategory(u"Start");
        // One more group in front moves the rest on by one: Editing was panel 1, which is now
        // Ablage, and the copy must still be made of Suche.
        if (newGroup)
            Add(start->AddPanel(u"Neu"), Cut, u"Schere");
        Add(start->AddPanel(u"Ablage"), Paste, u"Kleben");
        Add(start->AddPanel(u"Suche"), Find, u"Finden");
        Add(next->bar.AddCategory(u"Mehr")->AddPanel(u"Dinge"), Chart, u"Diagramm");
        ASSERT_TRUE(next->bar.LoadCustomization(text));
        const std::string first = newGroup ? "Start(Neu:Schere " : "Start(";
        // The groups are recognised by their commands. Suche holds Find, so its copy goes into
        // Mehr, the tab with Chart. The user's own names stay: the tab Mine and the copy of Chart
        // called Mine; the copy of Paste, never renamed, takes the new text Kleben.
        EXPECT_EQ(Describe(next->bar), first + "Ablage:Kleben Suche:Finden )Mine(Tools:Mine Kleben )"
                                               "Mehr(Suche:Finden Dinge:Diagramm )");
        next->bar.GetCustomization().Save(text);
        next->DestroyWindow();
    }
}

TEST_F(RibbonCustomizationTest, TabsWithANewNameAndNumberAreKnownByTheirCommands)
{
    CZynRibbonUserChanges& changes = bar.GetCustomization();
    CZynRibbonPanel* copy = insert->GetPanel(0)->CreateCategoryCopy(home);
    home->InsertCustomPanel(copy, 0);
    changes.AddCustomPanel(copy, 0);
    changes.SetCategoryName(insert, u"Mine");
    // InsertCustomPanel does shift the indices: the copy of Objects is 0 and Clipboard 1, so 2 is
    // Editing.
    changes.ShowPanel(home->GetPanel(2), FALSE);
    changes.Apply(&bar);
    const std::string before = Describe(bar);
    CString text;
    changes.Save(text);

    // Saves back into the text it has loaded, so that one call hands the customization on to the
    // next. The ribbon is described before its window is destroyed.
    const auto load = [&](RibbonFrame* frame) {
        frame->bar.EnableCustomization();
        EXPECT_TRUE(frame->bar.LoadCustomization(text));
        frame->bar.GetCustomization().Save(text);
        const std::string shown = Describe(frame->bar);
        frame->DestroyWindow();
        return shown;
    };
    RibbonFrame* next = MakeFrame();
    next->bar.RemoveCategory(1);
    next->bar.RemoveCategory(0);
    // A tab whose command the first version doesn't have, so it may not be taken for either of the
    // old ones.
    Add(next->bar.AddCategory(u"Neu")->AddPanel(u"Ding"), 1090, u"Ding");
    CZynRibbonPanel* things = next->bar.AddCategory(u"Mehr")->AddPanel(u"Dinge");
    Add(things, Table, u"Tabelle");
    Add(things, Chart, u"Diagramm");
    CZynRibbonCategory* start = next->bar.AddCategory(u"Start");
    // Find sits inside a group of buttons here. Suche can be known as the hidden Editing only if
    // the search for commands looks into such groups as well.
    auto* row = new CZynRibbonButtonsGroup;
    row->AddButton(new CZynRibbonButton(Find, u"Finden"));
    start->AddPanel(u"Suche")->Add(row);
    Add(start->AddPanel(u"Ablage"), Paste, u"Kleben");
    // Start is known as Home by Paste and Find: it gets the copy in front, and Suche is hidden.
    // Mehr is known as Insert by Table and Chart and is called Mine. Neu stays as the program made
    // it.
    EXPECT_EQ(load(next), "Neu(Ding:Ding )Start(Dinge:Tabelle Diagramm Ablage:Kleben )Mine(Dinge:Tabelle Diagramm )");
    EXPECT_EQ(load(MakeFrame()), before); // back to the first version
}

TEST_F(RibbonCustomizationTest, WhatAVersionLacksIsAsTheUserLeftItInTheNextOneThatHasIt)
{
    CZynRibbonUserChanges& changes = bar.GetCustomization();
    Describe(bar); // all have their places
    changes.SetCategoryName(insert, u"Add");
    changes.SetCategoryOrder(insert, 0);
    changes.SetPanelOrder(home->GetPanel(1), 0);
    changes.SetPanelName(home->GetPanel(1), u"Search");
    CZynRibbonPanel* copy = home->GetPanel(0)->CreateCategoryCopy(insert);
    insert->InsertCustomPanel(copy, 0);
    changes.AddCustomPanel(copy, 0);
    changes.Apply(&bar);
    const std::string arranged = Describe(bar);
    ASSERT_TRUE(bar.SaveState(Profile, 7));
    // Two rounds without Insert and Editing, so that a state saved by a poorer version is also
    // loaded and saved by one; only then comes the whole ribbon.
    for (const bool isWhole : {false, false, true}) {
        RibbonFrame* next = MakeFrame();
        next->bar.EnableCustomization();
        if (!isWhole) {
            next->bar.RemoveCategory(1);
            next->bar.GetCategory(0)->RemovePanel(1);
        }
        ASSERT_TRUE(next->bar.LoadState(Profile, 7));
        // The copy of Clipboard was in Insert and is absent with it. In the last round everything
        // is back, names and places included.
        EXPECT_EQ(Describe(next->bar), isWhole ? arranged : "Home(Clipboard:Paste Cut Copy )");
        ASSERT_TRUE(next->bar.SaveState(Profile, 7));
        next->DestroyWindow();
    }
}

TEST_F(RibbonCustomizationTest, TabsThatComeAfterTheStateIsLoadedAreStoredOnce)
{
    Describe(bar);
    bar.GetCustomization().SetCategoryOrder(insert, 0);
    ASSERT_TRUE(bar.SaveState(Profile, 7));
    int length = 0;
    for (int run = 0; run < 3; run++) {
        RibbonFrame* next = MakeFrame();
        next->bar.EnableCustomization();
        next->bar.RemoveCategory(1);
        ASSERT_TRUE(next->bar.LoadState(Profile, 7));
        // The tab arrives only after the state is loaded, as one from an add-in would.
        next->bar.AddCategory(u"Insert")->AddPanel(u"Objects");
        // Called for its effect: the late tab gets a place in the record before the state is
        // saved.
        Describe(next->bar);
        ASSERT_TRUE(next->bar.SaveState(Profile, 7));
        CString text;
        next->bar.GetCustomization().Save(text);
        // The length of the run before comes back and the new one is stored. From the second run
        // on they have to be equal; if the late tab were entered again each time, the text would
        // grow.
        const int before = std::exchange(length, text.GetLength());
        EXPECT_TRUE(run == 0 || length == before);
        ASSERT_TRUE(next->bar.LoadState(Profile, 7));
        EXPECT_EQ(Describe(next->bar).find("Insert"), 0u); // where the user has put it
        next->DestroyWindow();
    }
}

TEST_F(RibbonCustomizationTest, TabsOfSeveralContextsWithOneNameAreNotTakenForEachOther)
{
    CString text;
    for (const bool isNext : {false, true}) {
        RibbonFrame* next = MakeFrame();
        next->bar.EnableCustomization();
        if (isNext)
            next->bar.AddCategory(u"New");
        // Two tabs with the same name, distinguished by their context and by the one command in
        // each, 1091 and 1092.
        for (UINT context : {1, 2}) {
            CZynRibbonCategory* tab = next->bar.AddContextCategory(u"Format", u"Context", context, 1);
            Add(tab->AddPanel(u"Size"), 1090 + context, context == 1 ? u"Table" : u"Picture");
            tab->SetVisible(TRUE);
        }
        CZynRibbonUserChanges& changes = next->bar.GetCustomization();
        // In this round a tab New stands before them, so their numbers are one higher than in the
        // text, and their common name doesn't tell them apart either.
        if (isNext) {
            ASSERT_TRUE(next->bar.LoadCustomization(text));
            EXPECT_TRUE(Describe(next->bar).ends_with("Format(Size:Table )Mine(Size:Picture )"));
        } else {
            // The last tab is that of context 2, with Picture; the one with Table has to keep the
            // name Format.
            changes.SetCategoryName(next->bar.GetCategory(next->bar.GetCategoryCount() - 1), u"Mine");
            changes.Apply(&next->bar);
            changes.Save(text);
        }
        next->DestroyWindow();
    }
}

TEST_F(RibbonCustomizationTest, ToolbarCommandsComeBackWithTheVersionThatHasThem)
{
    constexpr UINT fax = 1090;
    const auto addFax = [](RibbonFrame& frame) { Add(frame.bar.GetCategory(1)->AddPanel(u"Send"), fax, u"Fax"); };
    addFax(*frame);
    CZynRibbonBar::Commands toolbar;
    // The casts give the braced list a single type, without which the loop wouldn't compile.
    for (UINT id : {UINT(Cut), fax, UINT(Paste)})
        toolbar.AddTail(id);
    bar.SetQuickAccessCommands(toolbar);
    ASSERT_TRUE(bar.SaveState(Profile, 5));
    for (const bool hasFax : {false, true}) {
        RibbonFrame* next = MakeFrame();
        if (hasFax)
            addFax(*next);
        ASSERT_TRUE(next->bar.LoadState(Profile, 5));
        CZynRibbonBar::Commands shown;
        next->bar.GetQuickAccessCommands(shown);
        // The command that is lacking leaves no gap: Cut and Paste remain, with Paste still last.
        EXPECT_EQ(shown.GetSize(), hasFax ? 3 : 2);
        EXPECT_EQ(shown.GetTail(), Paste);
        if (!hasFax) { // it comes later, and the user puts it back
            ASSERT_TRUE(next->bar.SaveState(Profile, 5));
            addFax(*next);
            // The fax is remembered from the load and is now set again. It may be stored only
            // once, because the next round expects exactly three commands.
            next->bar.SetQuickAccessCommands(toolbar);
        }
        ASSERT_TRUE(next->bar.SaveState(Profile, 5));
        next->DestroyWindow();
    }
}

TEST_F(RibbonCustomizationTest, TheToolbarGetsAnAddInsCommandWithTheAddIn)
{
    constexpr UINT scan = 1090;
    CZynRibbonQATDefaultState toolbar;
    toolbar.AddCommand(Cut);
    toolbar.AddCommand(scan);
    bar.SetQuickAccessDefaultState(toolbar);
    // No element has the command scan yet, so the state is saved while only the default names it.
    ASSERT_TRUE(bar.SaveState(Profile, 13));
    Add(bar.AddCategory(u"Scanner")->AddPanel(u"Scan"), scan, u"Scan");
    ASSERT_TRUE(bar.LoadState(Profile, 13));
    EXPECT_TRUE(bar.GetQuickAccessToolbar().HasCommand(scan));
}

TEST_F(RibbonCustomizationTest, WhoHasArrangedNothingGetsTheOrderOfTheNextVersion)
{
    CZynRibbonQATDefaultState toolbar;
    toolbar.AddCommand(Cut);
    bar.SetQuickAccessDefaultState(toolbar);
    Describe(bar); // all have their places
    // The state holds a place for each tab and group but no choice of the user's, so the places
    // must give way to the order of the next version.
    ASSERT_TRUE(bar.SaveState(Profile, 6));

    RibbonFrame* next = MakeFrame();
    next->bar.EnableCustomization();
    next->bar.RemoveCategory(1);
    next->bar.RemoveCategory(0);
    Add(next->bar.AddCategory(u"&Insert")->AddPanel(u"Objects"), Table, u"Table");
    CZynRibbonCategory* nextHome = next->bar.AddCategory(u"&Home");
    Add(nextHome->AddPanel(u"Editing"), Find, u"Find");
    Add(nextHome->AddPanel(u"Clipboard\nC"), Paste, u"Paste");
    // The default of the next version has Paste besides Cut. As the user never changed the
    // toolbar, the command has to reach it in spite of the older state.
    toolbar.AddCommand(Paste);
    next->bar.SetQuickAccessDefaultState(toolbar);
    ASSERT_TRUE(next->bar.LoadState(Profile, 6));
    EXPECT_EQ(Describe(next->bar), "Insert(Objects:Table )Home(Editing:Find Clipboard:Paste )");
    EXPECT_TRUE(next->bar.GetQuickAccessToolbar().HasCommand(Paste));
    next->DestroyWindow();
}

TEST_F(RibbonCustomizationTest, AGroupOnTheToolbarStaysThereInAnotherLanguage)
{
    CZynRibbonBar::Commands toolbar;
    // A whole group is put on the toolbar by the number of its default button.
    toolbar.AddTail(home->GetPanel(0)->GetDefaultButton().GetID());
    bar.SetQuickAccessCommands(toolbar);
    ASSERT_TRUE(bar.SaveState(Profile, 8));
    bar.RemoveCategory(1);
    bar.RemoveCategory(0);
    CZynRibbonPanel* group = bar.AddCategory(u"Start")->AddPanel(u"Ablage");
    // The tab, the group and the texts are all new; the three commands are what tells that this is
    // the old Clipboard.
    for (UINT id : {Paste, Cut, Copy})
        Add(group, id, u"Kleben");
    ASSERT_TRUE(bar.LoadState(Profile, 8));
    const auto* button = DYNAMIC_DOWNCAST(CZynRibbonDefaultPanelButton, bar.GetQuickAccessToolbar().GetButton(0));
    ASSERT_TRUE(button);
    // The old group went with its tab, so the button has to belong to the new object.
    EXPECT_EQ(button->m_pPanel, group);
}

TEST_F(RibbonCustomizationTest, AGroupOnTheToolbarIsReplacedByNoOtherAndComesBackWithItsVersion)
{
    const auto build = [](CZynRibbonBar& bar, bool isWhole) {
        while (bar.GetCategoryCount())
            bar.RemoveCategory(0);
        CZynRibbonPanel::ResetDefaultButtonIds(); // as after a start
        CZynRibbonCategory* tab = bar.AddCategory(u"Home");
        // Two groups without a name, which can be told apart only by their commands.
        Add(tab->AddPanel(u""), Cut, u"Cut");
        Add(tab->AddPanel(u""), Copy, u"Copy");
        if (isWhole)
            Add(tab->AddPanel(u"Clipboard"), Paste, u"Paste");
        Add(tab->AddPanel(u"Editing"), Find, u"Find");
    };
    build(bar, true);
    CZynRibbonBar::Commands toolbar;
    // Clipboard first and then the nameless group with Copy, against their order in the tab, so
    // that the toolbar's own order is checked too.
    for (int group : {2, 1})
        toolbar.AddTail(bar.GetCategory(0)->GetPanel(group)->GetDefaultButton().GetID());
    bar.SetQuickAccessCommands(toolbar);
    ASSERT_TRUE(bar.SaveState(Profile, 9));
    for (const bool isWhole : {false, false, true}) {
        RibbonFrame* next = MakeFrame();
        build(next->bar, isWhole);
        ASSERT_TRUE(next->bar.LoadState(Profile, 9));
        // Names each group by its first element, since the one with Copy has no name of its own.
        CString shown;
        for (int i = 0; i < next->bar.GetQuickAccessToolbar().GetCount(); ++i)
            if (const auto* group =
                    DYNAMIC_DOWNCAST(CZynRibbonDefaultPanelButton, next->bar.GetQuickAccessToolbar().GetButton(i)))
                shown += group->m_pPanel->GetElement(0)->GetText() + u" ";
        // Without Clipboard, Editing moves up to its index 2 but must not appear in its stead.
        // After two saves by the version without it, Clipboard is back in front of Copy.
        EXPECT_EQ(shown, isWhole ? u"Paste Copy " : u"Copy ");
        ASSERT_TRUE(next->bar.SaveState(Profile, 9));
        next->DestroyWindow();
    }
}

TEST_F(RibbonCustomizationTest, TheUserStaysOnHisTabWhenTheRibbonIsBuiltAgain)
{
    CZynRibbonUserChanges changes;
    changes.CopyFrom(bar.GetCustomization());
    AddOwnTab(bar, changes);
    bar.ResetCustomCategories(TRUE);
    changes.Apply(&bar);
    for (const int tab : {2, 1}) { // his own, and one of the program
        CZynRibbonBar::Categories order;
        bar.GetCategoriesInOrder(order);
        bar.SetActiveCategory(order[tab]);
        ASSERT_TRUE(bar.SaveState(Profile, 10));
        while (bar.GetCategoryCount())
            bar.RemoveCategory(0);
        // The program builds two tabs only, under new names. The third place in the order is
        // filled again when the load brings back the user's tab.
        Add(bar.AddCategory(u"Start")->AddPanel(u"Ablage"), Paste, u"Kleben");
        Add(bar.AddCategory(u"Mehr")->AddPanel(u"Dinge"), Chart, u"Diagramm");
        ASSERT_TRUE(bar.LoadState(Profile, 10));
        bar.GetCategoriesInOrder(order);
        // Compared by place, as the tabs of before have all been removed and their pointers are no
        // longer valid.
        EXPECT_EQ(bar.GetActiveCategory(), order[tab]);
    }

    // Also where one that he has put in front comes back.
    CZynRibbonCategory* active = bar.GetActiveCategory();
    bar.GetCustomization().SetCategoryOrder(bar.AddCategory(u"Extra"), 0);
    ASSERT_TRUE(bar.SaveState(Profile, 10));
    // Extra was added last, so it has the highest index although the user has put it in front.
    bar.RemoveCategory(bar.GetCategoryCount() - 1);
    bar.AddCategory(u"Extra");
    ASSERT_TRUE(bar.LoadState(Profile, 10));
    // The return of Extra moves the other tabs on by one, so a tab remembered by its place alone
    // would be the wrong one.
    EXPECT_EQ(bar.GetActiveCategory(), active);
}

TEST_F(RibbonCustomizationTest, ThePrintPreviewTakesNoNameFromATabThatIsAbsent)
{
    bar.GetCustomization().SetCategoryName(insert, u"Mine");
    ASSERT_TRUE(bar.SaveState(Profile, 12));
    for (const bool isWhole : {false, true}) {
        auto* next = new RibbonFrame;
        next->Create(nullptr, u"Ribbon");
        next->bar.Create(next);
        next->bar.EnableCustomization();
        next->bar.AddCategory(u"&Home");
        if (isWhole)
            next->bar.AddCategory(u"&Insert");
        next->bar.AddPrintPreviewCategory(); // has the number of the absent one
        ASSERT_TRUE(next->bar.LoadState(Profile, 12));
        EXPECT_EQ(Describe(next->bar), isWhole ? "Home()Mine()" : "Home()");
        // Stored again by a ribbon without Insert; the name Mine must still be in this state for
        // the next round, where Insert is present.
        ASSERT_TRUE(next->bar.SaveState(Profile, 12));
        next->DestroyWindow();
    }
}

TEST_F(RibbonCustomizationTest, WhoTypesInAFieldGoesOnWhileAnAddInBringsItsTab)
{
    auto* field = new CZynRibbonEdit(1090, 80, u"Name");
    insert->GetPanel(0)->Add(field);
    bar.SetActiveCategory(insert);
    CZynRibbonBar::Commands toolbar;
    for (UINT id : {UINT(Cut), 1090u})
        toolbar.AddTail(id);
    bar.SetQuickAccessToolbarOnTop(FALSE);
    // The field is now in two places, in its group and as the second button of the toolbar, and
    // the user may type in either.
    bar.SetQuickAccessCommands(toolbar);
    Relayout();
    // Both pointers are taken once, before the first round, so its load must leave the toolbar's
    // button alive for the second.
    for (CZynBaseRibbonElement* place :
         {static_cast<CZynBaseRibbonElement*>(field), bar.GetQuickAccessToolbar().GetButton(1)}) {
        place->OnSetFocus(TRUE);
        ASSERT_TRUE(bar.SaveState(Profile, 11));
        bar.AddCategory(u"Extra");
        // Loads in the midst of typing; the field must not lose the focus to it, as the text typed
        // next is to arrive there.
        ASSERT_TRUE(bar.LoadState(Profile, 11));
        test::Type(u"new");
        // Takes the focus away, which ends the typing and hands the text over to the field.
        frame->SetFocus();
        test::Settle();
        // Read from the field in the group in both rounds, so what is typed on the toolbar has to
        // arrive here as well.
        EXPECT_EQ(field->GetEditText(), u"new");
        // Emptied, so that the second round can't pass with the text of the first.
        field->SetEditText(u"");
    }
}

TEST_F(RibbonCustomizationTest, WhatTheUserMadeOfATabFollowsItsName)
{
    CZynRibbonUserChanges& changes = bar.GetCustomization();
    CZynRibbonBar::Categories categories;
    bar.AddCategory(u"Temporary");        // its number is that of another one in the next version
    bar.GetCategoriesInOrder(categories); // gives them their places
    bar.RemoveCategory(2);
    changes.SetCategoryName(insert, u"Add");
    changes.SetPanelName(insert->GetPanel(0), u"Things");
    changes.ShowPanel(home->GetPanel(1), FALSE);
    changes.SetCategoryOrder(insert, 0);
    changes.Apply(&bar);
    CZynRibbonBar::Commands toolbar;
    toolbar.AddTail(home->GetPanel(0)->GetDefaultButton().GetID());
    bar.SetQuickAccessCommands(toolbar);
    ASSERT_TRUE(bar.SaveState(Profile, 4));

    // The program has got a tab before them, and a group before the hidden one.
    RibbonFrame* next = MakeFrame();
    next->bar.EnableCustomization();
    next->bar.RemoveCategory(1);
    next->bar.RemoveCategory(0);
    next->bar.AddCategory(u"Draw");
    CZynRibbonCategory* nextHome = next->bar.AddCategory(u"&Home");
    Add(nextHome->AddPanel(u"Clipboard\nC"), Paste, u"Paste");
    // Fonts takes index 1, which the hidden Editing had. It must be visible, and Editing, now at
    // 2, must be hidden.
    Add(nextHome->AddPanel(u"Fonts"), Cut, u"Cut");
    Add(nextHome->AddPanel(u"Editing"), Find, u"Find");
    Add(next->bar.AddCategory(u"&Insert")->AddPanel(u"Objects"), Table, u"Table");
    // Starts with an empty toolbar, so that the button found after the load can come only from the
    // state.
    next->bar.SetQuickAccessCommands(CZynRibbonBar::Commands());
    ASSERT_TRUE(next->bar.LoadState(Profile, 4));
    const auto* group = DYNAMIC_DOWNCAST(CZynRibbonDefaultPanelButton, next->bar.GetQuickAccessToolbar().GetButton(0));
    ASSERT_TRUE(group);
    EXPECT_EQ(group->m_pPanel, nextHome->GetPanel(0));
    // Draw is unknown to the state and stays in front. Insert is there under its name Add and
    // before Home, with Objects called Things, and of Home's three groups only Editing is missing.
    EXPECT_EQ(Describe(next->bar), "Draw()Add(Things:Table )Home(Clipboard:Paste Fonts:Cut )");
    next->DestroyWindow();
}
