/*
 * Checks that ribbon descriptions survive reading and writing as tagged text, and that faulty text
 * is read as far as it makes sense. Single elements go through CreateInfoFromTag, which picks the
 * class by the ELEMENT_NAME tag; whole documents go through a model's FromTag and ToTag. Rewritten
 * serves the round trips, Read gives a typed object whose fields a test can look at, and
 * ReadDocument wraps a ribbon bar into the smallest complete document. Where written text is
 * compared as a whole, formatting of the tags is switched off first.
 */
#include "ribbon/description/ZynRibbonXmlModel.h"

#include <gtest/gtest.h>

#include "core/ZynTagParser.h"
#include "core/ZynValueScope.h"
#include "ribbon/description/ZynRibbonEditInfo.h"
#include "ribbon/description/ZynRibbonPaletteButtonInfo.h"

namespace
{

// The text of one element, on one line.
CString Rewritten(const CString& text)
{
    // The cases hold their tags without breaks or indents, so formatted output would never equal
    // them.
    CZynValueScope<BOOL> plain(CZynTagParser::m_bFormatTags, FALSE);
    std::unique_ptr<CZynRibbonInfo> info(CZynRibbonXmlModel::CreateInfoFromTag(text));
    CString written;
    // A text of no known kind gives an empty result, which then fails the comparison instead of
    // crashing.
    if (info)
        info->ToTag(written);
    return written;
}

// The content is put in as it is, so it can hold further tags. Characters such as & have to be
// escaped by the caller.
CString Tag(LPCWSTR name, LPCWSTR content)
{
    return CString(u"<") + name + u">" + content + u"</" + name + u">";
}

// Puts the kind in front of the tags, as the factory chooses the class by it. The result is null
// if the kind makes an object of another class than Info.
template <class Info>
std::unique_ptr<Info> Read(LPCWSTR kind, LPCWSTR tags)
{
    std::unique_ptr<CZynRibbonInfo> info(CZynRibbonXmlModel::CreateInfoFromTag(Tag(u"ELEMENT_NAME", kind) + tags));
    return std::unique_ptr<Info>(dynamic_cast<Info*>(info.release()));
}

// The empty header is needed, because the model refuses a document without one.
BOOL ReadDocument(CZynRibbonXmlModel& model, const CString& bar)
{
    return model.FromTag(Tag(u"ZYN_RIBBON", u"<HEADER></HEADER>" + Tag(u"RIBBON_BAR", bar)));
}

// Reads a text, writes the object and expects the same characters. The tags of a case therefore
// have to stand in the order in which they are written. Values at their defaults are left out in
// writing, as the nested Button with nothing but its name shows, so a case has to use other values
// to see them come back.
TEST(ZynRibbonXmlModelTest, EveryValueComesBackAsItWas)
{
    // 4000000000 is above 2147483647, the largest signed 32-bit number, so the ID comes back only
    // if it is treated as unsigned. The text has an escaped ampersand that must be escaped again
    // in writing.
    const LPCWSTR common = u"<ACCTESTING_NAME>it</ACCTESTING_NAME><TRANSLATION_ALLOWED>FALSE</TRANSLATION_ALLOWED>"
                           u"<ID><NAME>ID_IT</NAME><VALUE>4000000000</VALUE></ID><TEXT>a &amp; b</TEXT>"
                           u"<TOOLTIP>tip</TOOLTIP><DESCRIPTION>long</DESCRIPTION><KEYS>K</KEYS>"
                           u"<KEYS_MENU>M</KEYS_MENU><PALETTE_TOP>TRUE</PALETTE_TOP><ALWAYS_LARGE>TRUE</ALWAYS_LARGE>"
                           u"<APPLICATION_MODES>5</APPLICATION_MODES><SIMPLIFIEDMODE_TYPE>3</SIMPLIFIEDMODE_TYPE>"
                           u"<HIDE_IN_FULLMODE>TRUE</HIDE_IN_FULLMODE>";
    // Index 0 is a real image: it differs from the default of -1 and has to be written. The menu
    // holds a separator, so nested elements make the round trip too.
    const LPCWSTR button = u"<INDEX_SMALL>0</INDEX_SMALL><INDEX_LARGE>7</INDEX_LARGE>"
                           u"<DEFAULT_COMMAND>FALSE</DEFAULT_COMMAND><QAT_TYPE>2</QAT_TYPE>"
                           u"<DONTCLOSEPARENTPOPUP>TRUE</DONTCLOSEPARENTPOPUP><ELEMENTS><ELEMENT>"
                           u"<ELEMENT_NAME>Separator</ELEMENT_NAME><HORIZ>TRUE</HORIZ></ELEMENT></ELEMENTS>";
    const LPCWSTR edit = u"<WIDTH>80</WIDTH><WIDTH_FLOATY>60</WIDTH_FLOATY><TEXT_ALIGN>2</TEXT_ALIGN>";
    // Tabs are written as &#09;, and two in a row must not shrink to one. The second group has no
    // number of items, and none may be added in writing.
    const LPCWSTR gallery =
        u"<BUTTON_MODE>FALSE</BUTTON_MODE><MENU_RESIZE>TRUE</MENU_RESIZE>"
        u"<MENU_RESIZE_VERTICAL>TRUE</MENU_RESIZE_VERTICAL><DRAW_DISABLED_ITEMS>TRUE</DRAW_DISABLED_ITEMS>"
        u"<INITIAL_COLUMNS>4</INITIAL_COLUMNS><ICONS_IN_ROW>6</ICONS_IN_ROW><SCROLL_BUTTONS>1</SCROLL_BUTTONS>"
        u"<SELBAR_IN_DROPDOWN>2</SELBAR_IN_DROPDOWN><AUTO_SYNC_SELECTION>FALSE</AUTO_SYNC_SELECTION>"
        u"<CALC_ICON_POSITIONS>TRUE</CALC_ICON_POSITIONS><SIZE_ICON>48, 32</SIZE_ICON>"
        u"<ENABLE_CHECKBOXES>TRUE</ENABLE_CHECKBOXES><CHECKBOX_LOCATION>0</CHECKBOX_LOCATION>"
        u"<CHECKBOX_OVERLAPS>FALSE</CHECKBOX_OVERLAPS><ENABLE_LABELS>TRUE</ENABLE_LABELS>"
        u"<LABEL_LOCATION>1</LABEL_LOCATION><LABEL_COLOR>255, 0, 9</LABEL_COLOR>"
        u"<TOOLTIPS>Red&#09;&#09;Blue</TOOLTIPS><ICONKEYS>R&#09;B</ICONKEYS>"
        u"<GROUPS><GROUP><NAME>Basic</NAME><ITEMS>5</ITEMS></GROUP><GROUP><NAME>More</NAME></GROUP></GROUPS>";
    // The position lies between the limits, since one outside would be moved and not come back as
    // it was.
    const LPCWSTR range = u"<WIDTH>120</WIDTH>", position = u"<MIN>10</MIN><MAX>500</MAX><POS>90</POS>";
    const LPCWSTR labels = u"<TEXTEXT>90%</TEXTEXT><TEXTEXT_FIXED>500%</TEXTEXT_FIXED>";

    // Kinds that occur twice have options that are tested apart, such as an edit with spin buttons
    // and one with a search prompt. Some values are there for their edges: an empty item between
    // two others, -1 within a collapse order, and 4294967295, which is 2^32 - 1 and needs all 32
    // bits.
    const struct {
        LPCWSTR kind;
        CString tags;
    } cases[] = {
        {u"Button", CString(common) + button},
        {u"Button_Check", CString(common) + button +
                              u"<CHECKBOX_MODE>1</CHECKBOX_MODE>"
                              u"<TEXT_ALIGN_RIGHT>FALSE</TEXT_ALIGN_RIGHT>"},
        {u"Button_Radio", CString(common) + button + u"<CHECKBOX_MODE>1</CHECKBOX_MODE>"},
        {u"Button_Hyperlink", CString(common) + button + u"<LINK>https://a.b/?c&amp;d</LINK>"},
        {u"Button_UserAccount", CString(common) + button + u"<CIRCULAR_SHAPE>FALSE</CIRCULAR_SHAPE>"},
        {u"Button_Command", CString(common) + button + u"<MENU_MODE>TRUE</MENU_MODE>"},
        {u"Button_Launch", CString(common) + button},
        {u"Button_Main", CString(common) + button + u"<TEXT_SCENIC>File</TEXT_SCENIC>"},
        {u"Label", CString(common) + button + u"<BOLD_FONT>0</BOLD_FONT>"},
        {u"StatusPane", CString(common) + button +
                            u"<ALMOST_LARGE_TEXT>Page 99</ALMOST_LARGE_TEXT>"
                            u"<STATIC>FALSE</STATIC><TEXT_ALIGN>1</TEXT_ALIGN>"},
        {u"Edit", CString(common) + button + edit +
                      u"<SPIN_BUTTONS>TRUE</SPIN_BUTTONS><MIN>1</MIN><MAX>10</MAX><VALUE>12.5</VALUE>"},
        {u"Edit", CString(common) + button + edit +
                      u"<SEARCH_PROMPT>Find</SEARCH_PROMPT><SEARCH_MODE>TRUE</SEARCH_MODE>"
                      u"<ENABLE_ACL>TRUE</ENABLE_ACL><ACL_HIGHLIGHTED_TEXT>1, 2, 3</ACL_HIGHLIGHTED_TEXT>"},
        {u"ComboBox", CString(common) + button + edit +
                          u"<EDIT_BOX>TRUE</EDIT_BOX><DROPDOWN_LIST>FALSE</DROPDOWN_LIST>"
                          u"<DROPDOWN_LIST_RESIZE>FALSE</DROPDOWN_LIST_RESIZE><AUTO_COMPLETE>TRUE</AUTO_COMPLETE>"
                          u"<SORT_ORDER>2</SORT_ORDER><DROPDOWN_HEIGHT>99</DROPDOWN_HEIGHT>"
                          u"<DUPLICATED_ITEMS>TRUE</DUPLICATED_ITEMS><SELBAR_IN_DROPDOWN>0</SELBAR_IN_DROPDOWN>"
                          u"<ITEMS><ITEM>A</ITEM><ITEM></ITEM><ITEM>B</ITEM></ITEMS>"},
        {u"ComboBox", CString(common) + button + edit +
                          u"<CALCULATOR_MODE>TRUE</CALCULATOR_MODE><CALCULATOR_CMD_EXT>Sin;Pi</CALCULATOR_CMD_EXT>"},
        {u"ComboBox_Font",
         CString(common) + button + edit +
             u"<EDIT_BOX>TRUE</EDIT_BOX><DROPDOWN_HEIGHT>400</DROPDOWN_HEIGHT>"
             u"<FONT_TYPE>4</FONT_TYPE><CHAR_SET>2</CHAR_SET><PITCH_AND_FAMILY>200</PITCH_AND_FAMILY>"},
        {u"ComboBox_Color", CString(common) + button + edit +
                                u"<SELBAR_IN_DROPDOWN>0</SELBAR_IN_DROPDOWN><COLORSMODE>1</COLORSMODE>"
                                u"<COLOR_NONE>TRUE</COLOR_NONE><COLOR_NONE_TEXT>None</COLOR_NONE_TEXT>"
                                u"<COLOR_ACCENT_DEFAULT>255, 0, 0</COLOR_ACCENT_DEFAULT>"},
        {u"Button_Palette", CString(common) + button + gallery},
        {u"Button_Undo", CString(common) + button + gallery},
        {u"Button_Color", CString(common) + button + gallery +
                              u"<COLOR>0, 0, 255</COLOR><SIMPLE_LOOK>TRUE</SIMPLE_LOOK>"
                              u"<AUTOMATIC_BTN><LABEL>Automatic</LABEL><COLOR>255, 0, 0</COLOR>"
                              u"<BORDER>TRUE</BORDER></AUTOMATIC_BTN><OTHER_BTN><LABEL>More</LABEL></OTHER_BTN>"},
        {u"Separator", u"<HORIZ>TRUE</HORIZ><VISIBLE>FALSE</VISIBLE>"},
        {u"Group", CString(common) + u"<ELEMENTS><ELEMENT><ELEMENT_NAME>Button</ELEMENT_NAME></ELEMENT></ELEMENTS>"},
        {u"Slider", CString(common) + u"<STYLE>2</STYLE>" + range + position + u"<ZOOM_BUTTONS>TRUE</ZOOM_BUTTONS>" +
                        labels + u"<PROGRESS_COLOR>255</PROGRESS_COLOR>"},
        {u"Progress", CString(common) + u"<TEXT_2>a &amp; b</TEXT_2>" + range + u"<HEIGHT>30</HEIGHT>" + position +
                          u"<INFINITE>TRUE</INFINITE><VERTICAL>TRUE</VERTICAL>" + labels},
        {u"Panel", u"<NAME>Font</NAME><KEYS>FN</KEYS><INDEX>0</INDEX><JUSTIFY_COLUMNS>TRUE</JUSTIFY_COLUMNS>"
                   u"<COLLAPSE_MODE>2</COLLAPSE_MODE><BUTTON_LAUNCH><ELEMENT_NAME>Button_Launch</ELEMENT_NAME>"
                   u"<ID><VALUE>110</VALUE></ID></BUTTON_LAUNCH><ELEMENTS><ELEMENT><ELEMENT_NAME>Label</ELEMENT_NAME>"
                   u"</ELEMENT></ELEMENTS>"},
        {u"Category", u"<NAME>Home</NAME><PANELS><PANEL><ELEMENT_NAME>Panel</ELEMENT_NAME><NAME>Font</NAME></PANEL>"
                      u"</PANELS><COLLAPSE_ORDER>2;-1;0</COLLAPSE_ORDER>"},
        {u"Context", u"<ID><VALUE>7</VALUE></ID><TEXT>Table</TEXT><COLOR>3</COLOR><CATEGORIES><CATEGORY>"
                     u"<ELEMENT_NAME>Category</ELEMENT_NAME><NAME>Layout</NAME></CATEGORY></CATEGORIES>"},
        {u"Category_Main", u"<NAME>File</NAME><RECENT_FILE_LIST><ENABLE>TRUE</ENABLE><LABEL>Recent</LABEL>"
                           u"</RECENT_FILE_LIST><SEARCH_COMMAND><WIDTH>200</WIDTH></SEARCH_COMMAND>"},
        {u"QAT", u"<QAT_TOP>FALSE</QAT_TOP><QAT_EDITFLAGS>4294967295</QAT_EDITFLAGS>"
                 u"<ITEMS><ITEM><ID><VALUE>100</VALUE></ID><VISIBLE>FALSE</VISIBLE></ITEM></ITEMS>"},
        {u"StatusBar", u"<ICONS_STYLE>0</ICONS_STYLE><ELEMENTS><ELEMENT><ELEMENT_NAME>StatusPane</ELEMENT_NAME>"
                       u"<TEXT>Ready</TEXT><LABEL>State</LABEL><VISIBLE>FALSE</VISIBLE></ELEMENT></ELEMENTS>"},
    };
    for (const auto& [kind, tags] : cases) {
        // The kind has to stand first, as it does in what the elements write.
        const CString text = Tag(u"ELEMENT_NAME", kind) + tags;
        // The kind is added to the message, because the loop would otherwise not tell which case
        // has failed.
        EXPECT_EQ(Rewritten(text), text) << CStringA(kind);
    }
}

TEST(ZynRibbonXmlModelTest, ValuesBeyondTheirRangeAreMovedIntoIt)
{
    // The highest type is 3, so 9 ends there.
    EXPECT_EQ(Read<CZynRibbonButtonInfo>(u"Button", u"<QAT_TYPE>9</QAT_TYPE>")->m_nQATType, 3);
    // Below the range the value goes up to the lowest type, 0.
    EXPECT_EQ(
        Read<CZynRibbonButtonInfo>(u"Button", u"<SIMPLIFIEDMODE_TYPE>-2</SIMPLIFIEDMODE_TYPE>")->m_nSimplifiedType, 0);
    // Without a POS tag the position still has to fit the range, so it starts at the minimum of
    // 10.
    EXPECT_EQ(Read<CZynRibbonSliderInfo>(u"Slider", u"<MIN>10</MIN><MAX>50</MAX>")->m_nPos, 10);
    EXPECT_EQ(Read<CZynRibbonSliderInfo>(u"Slider", u"<MIN>10</MIN><MAX>50</MAX><POS>70</POS>")->m_nPos, 50);
    // The limits are crossed here, and the maximum wins: 55 is below the minimum of 60, yet it
    // ends at 50.
    EXPECT_EQ(Read<CZynRibbonSliderInfo>(u"Slider", u"<MIN>60</MIN><MAX>50</MAX><POS>55</POS>")->m_nPos, 50);
    // The lowest luminosity is 1.0, so 0.5 is raised to it.
    EXPECT_EQ(
        Read<CZynRibbonBarInfo>(u"RibbonBar", u"<DARK_THEME><IMAGES_LUMINOSITY>0.5</IMAGES_LUMINOSITY></DARK_THEME>")
            ->m_dImagesLuminosity,
        1.0);
}

// The same names stand on every level, in any order.
TEST(ZynRibbonXmlModelTest, NestedElementsKeepTheirTagsToThemselves)
{
    // The outer element has no values of its own, but the inner one has tags with the same names.
    // A plain search through the text would find those and give them to the outer one.
    auto gallery = Read<CZynRibbonPaletteButtonInfo>(
        u"Button_Gallery", u"<ELEMENTS><ELEMENT><ELEMENT_NAME>Button_Palette</ELEMENT_NAME>"
                           u"<BUTTON_MODE>FALSE</BUTTON_MODE><TEXT>Inner</TEXT><INDEX_SMALL>5</INDEX_SMALL>"
                           u"</ELEMENT></ELEMENTS>");
    ASSERT_TRUE(gallery);
    // A Button_Gallery is read as a palette button and bears that name from then on.
    EXPECT_EQ(gallery->m_strElementName, u"Button_Palette");
    // Still the default, though the inner button says FALSE; likewise the text stays empty and the
    // image -1.
    EXPECT_TRUE(gallery->m_bButtonMode);
    EXPECT_EQ(gallery->m_strText, u"");
    EXPECT_EQ(gallery->m_nSmallImage, -1);
    // Has to stop on failure, as the next line reads the first item.
    ASSERT_EQ(gallery->m_subItems.size(), 1u);
    EXPECT_EQ(gallery->m_subItems[0]->m_strText, u"Inner");

    // The VALUE belongs to the ID. Taken for the edit's own, it would show 200 in the box.
    auto edit = Read<CZynRibbonEditInfo>(u"Edit", u"<ID><VALUE>200</VALUE></ID>");
    EXPECT_EQ(edit->m_strValue, u"");
    // The color within AUTOMATIC_BTN goes to the automatic color, and the button's own stays 0.
    auto color =
        Read<CZynRibbonColorButtonInfo>(u"Button_Color", u"<AUTOMATIC_BTN><COLOR>255, 0, 0</COLOR></AUTOMATIC_BTN>");
    EXPECT_EQ(color->m_color, 0u);
    EXPECT_EQ(color->m_clrAutomatic, RGB(255, 0, 0));
}

TEST(ZynRibbonXmlModelTest, NamesKeepEveryCharacter)
{
    // The literal &lt; is the hard one: its ampersand has to be escaped too, so that reading turns
    // it back into &lt; and not into a bracket. The others bring markup characters, a tab and
    // letters beyond ASCII.
    for (LPCWSTR name : {u"R&D <new>", u"one\ttwo", u"literal &lt;", u"Über „Größe“ Ωμέγα 漢字"}) {
        CZynRibbonButtonInfo button;
        button.m_strText = name;
        CString text;
        button.ToTag(text);
        // A fresh object, so that the name can come only from the text.
        CZynRibbonButtonInfo read;
        read.FromTag(text);
        EXPECT_EQ(read.m_strText, name);
    }
}

// Children of a wrong kind are dropped one by one, while their neighbours and the document as a
// whole are still read.
TEST(ZynRibbonXmlModelTest, WhatIsNoPanelNeverStandsAmongPanels)
{
    CZynRibbonXmlModel model;
    // Of four panels, one has no kind and one is a button. The last one holds a category, a button
    // in lower case, which is no known kind, and a proper button. The second category calls itself
    // a panel.
    ASSERT_TRUE(ReadDocument(
        model, u"<CATEGORIES><CATEGORY><ELEMENT_NAME>Category</ELEMENT_NAME><PANELS>"
               u"<PANEL><ELEMENT_NAME>Panel</ELEMENT_NAME><NAME>One</NAME></PANEL>"
               u"<PANEL><NAME>Nameless kind</NAME></PANEL>"
               u"<PANEL><ELEMENT_NAME>Button</ELEMENT_NAME></PANEL>"
               u"<PANEL><ELEMENT_NAME>Panel</ELEMENT_NAME><ELEMENTS>"
               u"<ELEMENT><ELEMENT_NAME>Category</ELEMENT_NAME></ELEMENT>"
               u"<ELEMENT><ELEMENT_NAME>button</ELEMENT_NAME></ELEMENT>"
               u"<ELEMENT><ELEMENT_NAME>Button</ELEMENT_NAME></ELEMENT></ELEMENTS></PANEL></PANELS></CATEGORY>"
               u"<CATEGORY><ELEMENT_NAME>Panel</ELEMENT_NAME></CATEGORY></CATEGORIES>"));
    // Stops here if the number is wrong, because the next line takes the first category.
    ASSERT_EQ(model.m_ribbonBar.m_categories.size(), 1u);
    const auto& panels = model.m_ribbonBar.m_categories[0]->m_panels;
    // The first and the last of the four are left, in their order.
    ASSERT_EQ(panels.size(), 2u);
    EXPECT_EQ(panels[0]->m_strName, u"One");
    // Of the three elements the proper button remains; names of kinds have to match in case.
    EXPECT_EQ(panels[1]->m_elements.size(), 1u);
}

TEST(ZynRibbonXmlModelTest, DamagedAndHostileTextsAreReadAsFarAsTheyGo)
{
    CZynRibbonXmlModel model;
    EXPECT_FALSE(model.FromTag(u""));
    EXPECT_FALSE(model.FromTag(u"<ZYN_RIBBON><RIBBON_BAR></RIBBON_BAR></ZYN_RIBBON>")); // without a header
    // The outermost tag is never closed, so there is no document to read.
    EXPECT_FALSE(model.FromTag(u"<ZYN_RIBBON><HEADER></HEADER>"));
    // The declaration in front is passed over, and AFX_RIBBON is accepted as the outermost tag as
    // well.
    EXPECT_TRUE(model.FromTag(u"<?xml version=\"1.0\"?><AFX_RIBBON><HEADER></HEADER></AFX_RIBBON>"));

    // A tag that nobody closes doesn't swallow the rest.
    auto button = Read<CZynRibbonButtonInfo>(u"Button", u"<TEXT><KEYS>K</KEYS></ELEMENT><TOOLTIP>tip</TOOLTIP>");
    EXPECT_EQ(button->m_strKeys, u"K");
    EXPECT_EQ(button->m_strToolTip, u"tip");
    EXPECT_EQ(button->m_strText, u"");

    // Menus in menus without end, and names without end
    CString deep;
    // Each round opens one more menu within the last, 20000 levels deep. Reading them with
    // unlimited nested calls could use up the stack.
    for (int i = 0; i < 20000; i++)
        deep += u"<ELEMENTS><ELEMENT><ELEMENT_NAME>Button</ELEMENT_NAME>";
    // At this point none of the levels is closed. The test asks for an object, not for how many
    // levels it has.
    EXPECT_TRUE(Read<CZynRibbonButtonInfo>(u"Button", deep));
    // Closes as many levels as were opened, so the same depth is now read from properly nested
    // text.
    for (int i = 0; i < 20000; i++)
        deep += u"</ELEMENT></ELEMENTS>";
    EXPECT_TRUE(Read<CZynRibbonButtonInfo>(u"Button", deep));
}

TEST(ZynRibbonXmlModelTest, ADocumentWritesWhatItsFlagsSay)
{
    // The expected text below has no breaks between its tags.
    CZynValueScope<BOOL> plain(CZynTagParser::m_bFormatTags, FALSE);
    CZynRibbonXmlModel model;
    // With this flag alone, the status bar is written and the ribbon bar isn't.
    model.m_dwFlags = CZynRibbonXmlModel::StatusBar;
    // Above the largest signed 32-bit number again: it must not be written as a negative one.
    model.m_dwVersionStamp = 4000000000u;
    // Just this size is set, and it is the only one that appears under SIZES.
    model.m_sizeMediumImage = CSize(24, 24);
    model.m_applicationModes.m_modes.Add(u"Draft & Print");
    // A mode without a name still gets its tag, so that modes behind it would keep their places.
    model.m_applicationModes.m_modes.Add(u"");
    CString text;
    model.ToTag(text);
    // The status bar has nothing but default values, so its name is all that is written of it. The
    // ampersand of the first mode is escaped.
    EXPECT_EQ(text, u"<ZYN_RIBBON><HEADER><VERSION>1</VERSION><VERSION_STAMP>4000000000</VERSION_STAMP>"
                    u"<SIZES><IMAGE_MEDIUM>24, 24</IMAGE_MEDIUM></SIZES></HEADER><APPLICATION_MODES>"
                    u"<MODE>Draft &amp; Print</MODE><MODE></MODE></APPLICATION_MODES>"
                    u"<STATUS_BAR><ELEMENT_NAME>StatusBar</ELEMENT_NAME></STATUS_BAR></ZYN_RIBBON>");
}

}
