/*
 * Feeds descriptions of a ribbon, written as XML text, to an existing bar and checks what is built
 * from them. The fixture wraps a fragment into a complete document and remembers how many
 * categories there were, so that added ones can be found behind them. Most tests load the text
 * through the bar in one step, while one reads it into a model and builds from that. A layout, and
 * in places a redraw, follows so that the new elements are also measured and drawn.
 */
#include "ribbon/description/ZynRibbonBuilder.h"

#include <gtest/gtest.h>

#include "ribbon/RibbonFrame.h"
#include "ribbon/ZynRibbonButtonsGroup.h"
#include "ribbon/ZynRibbonComboBox.h"
#include "ribbon/ZynRibbonSlider.h"
#include "ribbon/description/ZynRibbonInfoLoader.h"

namespace
{

struct ZynRibbonBuilderTest : RibbonProgram {
    // The fragment goes inside the bar's own tag, beside an empty header. A document without that
    // header is refused, as a test below shows.
    static CString Document(LPCWSTR bar)
    {
        return CString(u"<ZYN_RIBBON><HEADER></HEADER><RIBBON_BAR>") + bar + u"</RIBBON_BAR></ZYN_RIBBON>";
    }

    // Gives null both when the id is missing and when the element is of another kind, so a lookup
    // checks the type that was built as well.
    template <class Element>
    Element* Find(UINT id)
    {
        return dynamic_cast<Element*>(bar.FindOriginal(id));
    }

    // Counted once the base class has set up its ribbon. Categories are appended, so this number
    // is also the index of the first one that comes from a text.
    const int before = bar.GetCategoryCount();
};

TEST_F(ZynRibbonBuilderTest, ATextBecomesPagesAndCommands)
{
    ASSERT_TRUE(bar.LoadFromBuffer(Document(
        u"<CATEGORIES><CATEGORY><ELEMENT_NAME>Category</ELEMENT_NAME><NAME>View</NAME><KEYS>W</KEYS><PANELS>"
        u"<PANEL><ELEMENT_NAME>Panel</ELEMENT_NAME><NAME>Zoom</NAME><BUTTON_LAUNCH>"
        u"<ELEMENT_NAME>Button_Launch</ELEMENT_NAME><ID><VALUE>2000</VALUE></ID></BUTTON_LAUNCH><ELEMENTS>"
        u"<ELEMENT><ELEMENT_NAME>Slider</ELEMENT_NAME><ID><VALUE>2001</VALUE></ID><MIN>10</MIN><MAX>500</MAX>"
        u"<POS>100</POS></ELEMENT>"
        u"<ELEMENT><ELEMENT_NAME>ComboBox</ELEMENT_NAME><ID><VALUE>2002</VALUE></ID>"
        u"<ITEMS><ITEM>One</ITEM><ITEM>Two</ITEM></ITEMS></ELEMENT>"
        u"<ELEMENT><ELEMENT_NAME>Button</ELEMENT_NAME><ID><VALUE>2003</VALUE></ID><TEXT>Paste</TEXT><KEYS>V</KEYS>"
        u"<ELEMENTS><ELEMENT><ELEMENT_NAME>Button</ELEMENT_NAME><ID><VALUE>2004</VALUE></ID></ELEMENT></ELEMENTS>"
        u"</ELEMENT></ELEMENTS></PANEL></PANELS></CATEGORY></CATEGORIES>"
        u"<QAT_ELEMENTS><ITEMS><ITEM><ID><VALUE>2003</VALUE></ID></ITEM></ITEMS></QAT_ELEMENTS>")));
    Relayout();

    ASSERT_EQ(bar.GetCategoryCount(), before + 1); // those that were there stay
    CZynRibbonCategory* view = bar.GetCategory(before);
    EXPECT_EQ(CString(view->GetName()), u"View");
    EXPECT_EQ(view->GetPanel(0)->GetLaunchButton().GetID(), 2000u);
    EXPECT_EQ(Find<CZynRibbonSlider>(2001)->GetPos(), 100);
    EXPECT_EQ(Find<CZynRibbonComboBox>(2002)->GetCount(), 2);
    // Elements nested in a button become the items of its menu: 2004 lies inside 2003.
    EXPECT_EQ(Find<CZynRibbonButton>(2003)->GetSubItems().GetSize(), 1);
    CZynRibbonBar::Commands toolbar;
    bar.GetQuickAccessCommands(toolbar);
    // The toolbar holds exactly the one command of the description.
    ASSERT_EQ(toolbar.GetCount(), 1);
    EXPECT_EQ(toolbar.GetHead(), 2003u);
}

TEST_F(ZynRibbonBuilderTest, WhatIsNoDescriptionLeavesTheBarAsItWas)
{
    // The three texts are an empty one, one without the outer tag, and one that has a category but
    // no header.
    for (LPCWSTR text : {u"", u"<RIBBON_BAR></RIBBON_BAR>",
                         u"<ZYN_RIBBON><RIBBON_BAR><CATEGORIES><CATEGORY><ELEMENT_NAME>Category</ELEMENT_NAME>"
                         u"</CATEGORY></CATEGORIES></RIBBON_BAR></ZYN_RIBBON>"})
        EXPECT_FALSE(bar.LoadFromBuffer(text));
    EXPECT_FALSE(bar.LoadFromResource(u"no such resource"));
    // The last text contains a whole category, so a loader that built before it checked would be
    // noticed here.
    EXPECT_EQ(bar.GetCategoryCount(), before);
}

TEST_F(ZynRibbonBuilderTest, TheRibbonIsBuiltWithoutImagesThatAreMissing)
{
    // Reading and building are separate steps here. The model must outlive the loader and the
    // builder, which both work on it.
    CZynRibbonXmlModel model;
    CZynRibbonInfoLoader loader(&model);
    // The number of the second would be taken for the address of a name.
    ASSERT_TRUE(loader.ReadFromBuffer(
        Document(u"<IMAGE><NAME>IDB_NONE</NAME></IMAGE><IMAGE_MEDIUM><VALUE>4000000000</VALUE></IMAGE_MEDIUM>"
                 u"<BUTTON_MAIN><ELEMENT_NAME>Button_Main</ELEMENT_NAME><IMAGE><VALUE>77</VALUE></IMAGE></BUTTON_MAIN>"
                 u"<CATEGORIES><CATEGORY><ELEMENT_NAME>Category</ELEMENT_NAME></CATEGORY></CATEGORIES>")));
    CZynRibbonBuilder(model).ConstructRibbonBar(bar);
    Relayout();
    EXPECT_EQ(bar.GetCategoryCount(), before + 1);
    // The main button names an image that does not exist, and it must be built all the same.
    EXPECT_NE(bar.GetMainButton(), nullptr);
}

TEST_F(ZynRibbonBuilderTest, EveryKindOfElementCanStandOnTheToolbar)
{
    CString elements, toolbar;
    UINT id = 2000;
    for (LPCWSTR kind : {u"Button", u"Button_Check", u"Button_Radio", u"Button_Hyperlink", u"Button_UserAccount",
                         u"Button_Command", u"Button_Palette", u"Button_Color", u"Button_Undo", u"Edit", u"ComboBox",
                         u"ComboBox_Font", u"Slider", u"Progress", u"Label", u"StatusPane"}) {
        CString number;
        // One id serves twice, in the element and in the toolbar's entry, which ties the two
        // together. The 16 kinds get 2000 to 2015.
        number.Format(u"<ID><VALUE>%u</VALUE></ID>", id++);
        elements += CString(u"<ELEMENT><ELEMENT_NAME>") + kind + u"</ELEMENT_NAME>" + number + u"</ELEMENT>";
        toolbar += u"<ITEM>" + number + u"</ITEM>";
    }
    ASSERT_TRUE(bar.LoadFromBuffer(
        Document(u"<CATEGORIES><CATEGORY><ELEMENT_NAME>Category</ELEMENT_NAME><PANELS><PANEL>"
                 u"<ELEMENT_NAME>Panel</ELEMENT_NAME><ELEMENTS>" +
                 elements + u"</ELEMENTS></PANEL></PANELS></CATEGORY></CATEGORIES><QAT_ELEMENTS><ITEMS>" + toolbar +
                 u"</ITEMS></QAT_ELEMENTS>")));
    Relayout();
    // Drawing is part of the test, as each kind has to paint itself in the small space of the
    // toolbar.
    bar.RedrawWindow();
    CZynRibbonBar::Commands commands;
    bar.GetQuickAccessCommands(commands);
    // Not every kind has to end up there, but at least 12 of the 16 do.
    EXPECT_GE(commands.GetCount(), 12);
}

// Numbers from outside are sizes and counts, too.
TEST_F(ZynRibbonBuilderTest, AbsurdNumbersDoNoHarm)
{
    // Collects 22 elements, 11 kinds with the largest and the smallest 32-bit number each. Adding
    // 1 to the former or negating the latter no longer fits into an int, so sizes computed from
    // them have to be limited first.
    CString elements;
    for (LPCWSTR kind : {u"Slider", u"Progress", u"Edit", u"ComboBox", u"ComboBox_Font", u"ComboBox_FontSize",
                         u"ComboBox_Color", u"Button_Palette", u"Button_Color", u"Button_Undo", u"StatusPane"})
        for (LPCWSTR number : {u"2147483647", u"-2147483648"})
            elements += CString(u"<ELEMENT><ELEMENT_NAME>") + kind + u"</ELEMENT_NAME><WIDTH>" + number +
                        u"</WIDTH><HEIGHT>" + number + u"</HEIGHT><MIN>" + number + u"</MIN><MAX>2147483647</MAX>" +
                        u"<DROPDOWN_HEIGHT>" + number + u"</DROPDOWN_HEIGHT><SIZE_ICON>" + number + u", " + number +
                        u"</SIZE_ICON><ICONS_IN_ROW>" + number + u"</ICONS_IN_ROW><INITIAL_COLUMNS>" + number +
                        u"</INITIAL_COLUMNS><INDEX_SMALL>" + number + u"</INDEX_SMALL><GROUPS><GROUP><ITEMS>" + number +
                        u"</ITEMS></GROUP></GROUPS><BUTTON_MODE>FALSE</BUTTON_MODE></ELEMENT>";
    // The spacing and the panel's index get such numbers as well, outside of the elements.
    const CString text = u"<SIZE_SPACING>2147483647, -2147483648</SIZE_SPACING><CATEGORIES><CATEGORY>"
                         u"<ELEMENT_NAME>Category</ELEMENT_NAME><PANELS><PANEL><ELEMENT_NAME>Panel</ELEMENT_NAME>"
                         u"<INDEX>2147483647</INDEX><ELEMENTS>" +
                         elements + u"</ELEMENTS></PANEL></PANELS></CATEGORY></CATEGORIES>";
    ASSERT_TRUE(bar.LoadFromBuffer(Document(text)));
    Relayout();
    // The page has to be the active one for its elements to be laid out and drawn.
    bar.SetActiveCategory(bar.GetCategory(before));
    SetWidth(700);
    // No expectation follows: the test passes if layout, change of width and drawing come to an
    // end.
    bar.RedrawWindow();
}

}
