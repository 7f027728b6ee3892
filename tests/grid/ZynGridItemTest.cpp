#include "grid/ZynGridItem.h"

#include "grid/GridFixture.h"
#include "grid/ZynGridCheckItem.h"
#include "grid/ZynGridDateTimeItem.h"
#include "platform/system/Settings.h"
#include "support/Hand.h"

namespace test
{
namespace
{

class ZynGridItemTest : public GridFixture<>
{
protected:
    ZynGridItemTest() { AddColumns(3); }
    CZynGridItem* Add(const COleVariant& value)
    {
        CZynGridRow* row = MakeRow();
        auto* item = new CZynGridItem(value);
        row->AddItem(item);
        grid.AddRow(row);
        return item;
    }
    static std::u16string Text(CZynGridItem* item) { return item->GetLabel().GetString(); }
};

COleVariant Typed(VARTYPE type, LONG number)
{
    COleVariant value(number);
    value.ChangeType(type);
    return value;
}

TEST_F(ZynGridItemTest, TypedTextBecomesAValueOfTheSameTypeOrIsRefused)
{
    const struct {
        COleVariant value;
        const char16_t* shown;
        const char16_t* typed;
        const char16_t* after; // null: refused
    } cases[] = {
        {Typed(VT_I2, 5), u"5", u"-32768", u"-32768"},
        {Typed(VT_I2, 5), u"5", u"70000", nullptr},
        {Typed(VT_I4, 5), u"5", u" 12 ", u"12"},
        {Typed(VT_I4, 5), u"5", u"abc", nullptr},
        {Typed(VT_I4, 5), u"5", u"12x", nullptr},
        {Typed(VT_I4, 5), u"5", u"99999999999999999999", nullptr},
        {Typed(VT_I4, 5), u"5", u"", u"0"},
        {Typed(VT_I4, 5), u"5", u"-1,234,567", u"-1234567"},
        {Typed(VT_I4, 5), u"5", u"1,2345678", nullptr},
        {Typed(VT_I4, 5), u"5", u"$ 1,200.00", u"1200"},
        {Typed(VT_I4, 5), u"5", u"$ 12.50", nullptr},
        {Typed(VT_I4, 5), u"5", u"12 %", u"12"},
        {Typed(VT_UI1, 5), u"5", u"255", u"255"},
        {Typed(VT_UI1, 5), u"5", u"256", nullptr},
        {Typed(VT_UI1, 5), u"5", u"-1", nullptr},
        {Typed(VT_UI4, 5), u"5", u"4294967295", u"4294967295"},
        {COleVariant(5L), u"5", u"9223372036854775807", u"9223372036854775807"},
        {COleVariant(5L), u"5", u"9223372036854775808", nullptr},
        {COleVariant(5UL), u"5", u"$ 12.00", u"12"},
        {COleVariant(3.14159), u"3.14", u"2.5", u"2.50"},
        {COleVariant(3.14159), u"3.14", u"2,5x", nullptr},
        {COleVariant(3.14159), u"3.14", u"$ 12.50", u"12.50"},
        {COleVariant(3.14159), u"3.14", u"7.5%", u"7.50"},
        {COleVariant(3.14159), u"3.14", u"%", nullptr},
        {COleVariant(3.14159), u"3.14", u"1,234.50", u"1234.50"},
        {COleVariant(3.14159), u"3.14", u"2,5", u"2.50"},
        {COleVariant(u"old"), u"old", u"new", u"new"},
        {COleVariant(true), u"True", u"False", u"False"},
        {COleVariant(false), u"False", u"TRUE", u"True"},
        {COleVariant(COleDateTime(2027, 6, 14, 0, 0, 0)), u"6/14/2027", u"6/15/2027", u"6/15/2027"},
        {COleVariant(COleDateTime(2027, 6, 14, 0, 0, 0)), u"6/14/2027", u"soon", nullptr},
    };
    for (const auto& entry : cases) {
        CZynGridItem* item = Add(entry.value);
        const VARTYPE type = item->GetValue().vt;
        EXPECT_EQ(Text(item), entry.shown);
        EXPECT_EQ(item->TextToVar(entry.typed), entry.after != nullptr) << CStringA(entry.typed).GetString();
        item->SetLabelDirty();
        EXPECT_EQ(Text(item), entry.after ? entry.after : entry.shown);
        EXPECT_EQ(item->GetValue().vt, type);
    }
}

TEST_F(ZynGridItemTest, YesAndNoAreChosenInCellsThatGetTheirValueLater)
{
    CZynGridItem* item = Add(COleVariant());
    item->SetValue(COleVariant(true));
    EXPECT_TRUE(item->HasButton());
    item->SetItemFlags(0, CZynGridItem::OptionsList);
    item->SetValue(COleVariant(false));
    EXPECT_FALSE(item->HasButton()); // as the host wished
}

TEST_F(ZynGridItemTest, NumbersAreTypedAsTheCountryWritesThem)
{
    const struct {
        const char16_t* locale;
        COleVariant value;
        const char16_t* typed;
        const char16_t* after; // null: refused
    } cases[] = {
        {u"de-DE", COleVariant(1.0), u"1,5", u"1.50"},
        {u"de-DE", COleVariant(1.0), u"1.5", u"1.50"},
        {u"de-DE", COleVariant(1.0), u"-1.234,5", u"-1234.50"},
        {u"de-DE", COleVariant(1.0), u"1234.50", u"1234.50"},
        {u"de-DE", COleVariant(1.0), u"1,234.5", nullptr},
        {u"de-DE", COleVariant(1.0), u"1.234.567", u"1234567.00"},
        {u"de-DE", Typed(VT_I4, 1), u"1.234", u"1234"},
        {u"de-DE", Typed(VT_I4, 1), u"1,5", nullptr},
        {u"fr-FR", COleVariant(1.0), u"1\u202F234,5", u"1234.50"},
        {u"fr-FR", Typed(VT_CY, 1), u"1\u202F234,5", u"1234,5"},
        {u"ar-EG", Typed(VT_CY, 1), u"1,234.5", u"1234.5"},
    };
    platform::AnswersScope scope;
    for (const auto& entry : cases) {
        platform::Answers().userLocale = entry.locale;
        CZynGridItem* item = Add(entry.value);
        EXPECT_EQ(item->TextToVar(entry.typed), entry.after != nullptr) << CStringA(entry.typed).GetString();
        item->SetLabelDirty();
        if (entry.after) {
            EXPECT_EQ(Text(item), entry.after);
        }
    }
}

TEST_F(ZynGridItemTest, NumbersHaveTheCommaOfTheLocaleThatTheProgramChose)
{
    platform::AnswersScope scope;
    platform::Answers().userLocale = u"de-DE";
    _wsetlocale(LC_ALL, u"");
    CZynGridItem* item = Add(COleVariant(2.5));
    EXPECT_EQ(Text(item), u"2,50");
    for (auto [typed, after] :
         {std::pair(u"5.000", u"5000,00"), std::pair(u"1.5", u"1,50"), std::pair(u"1,25", u"1,25")}) {
        EXPECT_TRUE(item->TextToVar(typed));
        item->SetLabelDirty();
        EXPECT_EQ(Text(item), after);
    }
    _wsetlocale(LC_ALL, u"German");
    platform::Answers().userLocale = u"en-US";
    EXPECT_TRUE(item->TextToVar(u"3,50")) << "as it is shown";
    EXPECT_EQ(item->GetValue().dblVal, 3.5);
    _wsetlocale(LC_ALL, u"C");
}

TEST_F(ZynGridItemTest, ItemsKeepTheirType)
{
    CZynGridItem* item = Add(COleVariant(LONG(1)));
    item->SetValue(COleVariant(u"12"));
    EXPECT_EQ(item->GetValue().vt, VT_I4);
    EXPECT_EQ(Text(item), u"12");
    item->SetValue(COleVariant(u"x"));
    EXPECT_EQ(Text(item), u"12");
}

TEST_F(ZynGridItemTest, ItemsGoThroughArchivesUnchanged)
{
    CZynGridItem item(COleVariant(u"text"), 7, u"DD", u"__", u"0123");
    item.AddOption(u"one", 1);
    item.AddOption(u"two", 2);
    item.SetItemFlags(CZynGridItem::AlignRight | CZynGridItem::SpinControl);
    item.SetSpinRange(1, 9);
    item.SetBackgroundColor(RGB(1, 2, 3), FALSE);
    item.SetImage(4);
    CZynGridCheckItem check(TRUE, 0, CZynGridCheckItem::RadioButton);
    check.SetText(u"label");

    CMemFile file;
    {
        CArchive archive(&file, CArchive::store);
        item.WriteToArchive(archive);
        check.WriteToArchive(archive);
    }
    EXPECT_EQ(check.GetItemFlags(), DWORD(CZynGridItem::AlignMiddle));
    file.SeekToBegin();
    CArchive archive(&file, CArchive::load);
    CZynGridItem copy;
    copy.ReadFromArchive(archive, FALSE);
    EXPECT_EQ(copy.GetLabel(), u"text");
    EXPECT_EQ(copy.GetData(), 7u);
    EXPECT_EQ(copy.GetOption(1), u"two");
    EXPECT_EQ(copy.GetOptionData(1), 2u);
    EXPECT_EQ(copy.GetItemFlags(), item.GetItemFlags());
    EXPECT_EQ(copy.GetItemBackColor(), RGB(1, 2, 3));
    EXPECT_EQ(copy.GetImage(), 4);
    CZynGridCheckItem checkCopy;
    checkCopy.ReadFromArchive(archive, FALSE);
    EXPECT_EQ(checkCopy.GetState(), 1);
    EXPECT_EQ(checkCopy.GetText(), u"label");
    EXPECT_EQ(checkCopy.GetStyle(), CZynGridCheckItem::RadioButton);
    EXPECT_EQ(checkCopy.GetItemFlags(), DWORD(CZynGridItem::AlignMiddle));
}

TEST_F(ZynGridItemTest, ThousandsAreEditedWhereACellPartsThem)
{
    struct Pieces : CZynGridItem {
        using CZynGridItem::CZynGridItem;
        CString FormatItem() override { return u"12,345"; }
    };
    for (const VARTYPE type : {VT_I4, VT_R8, VT_CY}) {
        CZynGridRow* row = grid.NewRow();
        auto* item = new Pieces(Typed(type, 12345));
        row->AddItem(item);
        grid.AddRow(row);
        Settle();
        grid.SetCurSel(row->GetIndex(), 0, SM_SINGLE | SM_SELECT);
        Key(VK_F2);
        Key(VK_END);
        Key(VK_BACK);
        Key(VK_RETURN);
        COleVariant value = item->GetValue();
        value.ChangeType(VT_R8);
        EXPECT_EQ(value.dblVal, 1234) << type;
    }
}

TEST_F(ZynGridItemTest, AVisitLeavesADateAsItIs)
{
    const COleDateTime whole(2024, 2, 29, 14, 30, 15);
    for (const UINT flags : {UINT(CZynGridDateTimeItem::ShowDate), UINT(CZynGridDateTimeItem::ShowTime), 0u}) {
        auto* item = new CZynGridDateTimeItem;
        item->SetDateTimeFlags(flags);
        item->SetValue(COleVariant(whole), FALSE);
        CZynGridRow* row = grid.NewRow();
        row->AddItem(item);
        grid.AddRow(row);
        Settle();
        window.records.clear();
        grid.SetCurSel(row->GetIndex(), 0, SM_SINGLE | SM_SELECT);
        Key(VK_F2);
        EXPECT_TRUE(item->GetInPlaceWnd());
        Key(VK_RETURN);
        EXPECT_EQ(item->GetValue().date, whole.m_dt) << flags;
        EXPECT_EQ(window.Count(ZYLM_GRID_ITEM_CHANGED), 0) << flags;
    }
}

TEST_F(ZynGridItemTest, APastedDateSwitchesItsCheckBoxOn)
{
    CZynGridDateTimeItem item;
    item.SetDateTimeFlags(CZynGridDateTimeItem::ShowDate | CZynGridDateTimeItem::CheckBox);
    item.SetEmptyText(u"unknown");
    item.SetHasValue(FALSE);
    EXPECT_EQ(item.FormatItem(), u"unknown");
    EXPECT_TRUE(item.TextToVar(u"6/2/1780"));
    EXPECT_EQ(item.FormatItem(), u"6/2/1780");
    EXPECT_FALSE(item.TextToVar(u"long ago"));
    EXPECT_TRUE(item.HasValue());
    EXPECT_TRUE(item.TextToVar(u"unknown"));
    EXPECT_FALSE(item.HasValue());

    for (const COleVariant& nothing : {COleVariant(), COleVariant(u"")}) {
        item.SetValue(COleVariant());
        item.SetValue(nothing);
        EXPECT_FALSE(item.TextToVar(u"long ago"));
        EXPECT_TRUE(item.TextToVar(u"unknown"));
        item.SetHasValue(TRUE);
        EXPECT_EQ(item.FormatItem(), u"unknown") << "and no date of 1899";
    }
}

TEST_F(ZynGridItemTest, AMaskChangesNothingBeforeSomethingIsTyped)
{
    for (LPCTSTR number : {u"030 555", u"+49 30 77", u""}) {
        CZynGridRow* row = grid.NewRow();
        auto* item = new CZynGridItem(COleVariant(number), 0, u"DDD DDDDDDD", u"___ _______");
        row->AddItem(item);
        grid.AddRow(row);
        Settle();
        window.records.clear();
        grid.SetCurSel(row->GetIndex(), 0, SM_SINGLE | SM_SELECT);
        Key(VK_F2);
        EXPECT_TRUE(item->GetInPlaceWnd());
        Key(VK_RETURN);
        EXPECT_EQ(item->GetLabel(), number);
        EXPECT_EQ(window.Count(ZYLM_GRID_ITEM_CHANGED), 0);
        Key('1');
        Key(VK_RETURN);
        EXPECT_EQ(item->GetLabel().Left(1), u"1");
    }
}

TEST_F(ZynGridItemTest, TicksSurviveTheWayThroughASpreadsheet)
{
    for (const int style : {CZynGridCheckItem::CheckBox, CZynGridCheckItem::RadioButton}) {
        CZynGridCheckItem item;
        item.SetStyle(style, TRUE);
        for (int state = 0; state < (style == CZynGridCheckItem::CheckBox ? 3 : 2); ++state) {
            item.SetState(state);
            for (const CString& text : {item.FormatText(), item.FormatHTML()}) {
                item.SetState(!state);
                EXPECT_TRUE(item.TextToVar(text));
                EXPECT_EQ(item.GetState(), state) << CStringA(text).GetString();
            }
        }
        EXPECT_TRUE(item.TextToVar(u"FALSE"));
        EXPECT_EQ(item.GetState(), 0);
        EXPECT_TRUE(item.TextToVar(u"TRUE"));
        EXPECT_EQ(item.GetState(), 1);
    }
}

TEST_F(ZynGridItemTest, CheckItemsGoThroughTheirStates)
{
    CZynGridCheckItem item(TRUE);
    EXPECT_EQ(item.GetState(), 1);
    EXPECT_TRUE(item.Toggle());
    EXPECT_EQ(item.GetState(), 0);
    item.SetStyle(CZynGridCheckItem::CheckBox, TRUE);
    for (const int state : {1, 2, 0}) {
        item.Toggle();
        EXPECT_EQ(item.GetState(), state);
    }
    item.SetReadOnly(TRUE);
    EXPECT_FALSE(item.Toggle());
}

TEST_F(ZynGridItemTest, AThirdStateCanBeSetLikeAnyValue)
{
    CZynGridCheckItem item(TRUE);
    item.SetStyle(CZynGridCheckItem::CheckBox, TRUE);
    EXPECT_EQ(item.GetState(), 1);
    for (const int state : {2, 0, 1}) {
        item.SetValue(COleVariant(LONG(state)), FALSE);
        EXPECT_EQ(item.GetState(), state);
    }
    item.SetValue(COleVariant(true), FALSE);
    EXPECT_EQ(item.GetState(), 1);
}

TEST_F(ZynGridItemTest, TextsWithLinksWrapInRowsThatBecomeHigherLater)
{
    CZynGridRow* row = AddRow(u"", u"", u"");
    CZynGridItem* item = row->GetItem(0);
    item->EnableHyperlinks(TRUE);
    item->SetValue(COleVariant(u"many words stand before it, and then <a href=\"#1\">there</a>"));
    row->SetLines(6);
    grid.AdjustLayout();
    Settle();
    EXPECT_GE(item->GetHyperlinkText()->GetLinkRect(0).top, item->GetRect().top + grid.GetTextHeight());
}

TEST_F(ZynGridItemTest, ALinkInMergedCellsIsClickedWhereverItStands)
{
    for (int row = 0; row < 3; ++row)
        AddRow(u"", u"", u"");
    Settle();
    CZynGridItem* main = grid.MergeRange({0, 0, 1, 2});
    ASSERT_TRUE(main);
    main->SetItemFlags(CZynGridItem::AlignBottom);
    main->EnableHyperlinks(TRUE);
    main->SetValue(COleVariant(u"<a href=\"#1\">there</a>"));
    Settle();
    const CRect last = grid.GetRowAt(2)->GetItem(0)->GetRect();
    Click(grid, last.left + 8, last.CenterPoint().y);
    EXPECT_EQ(window.Count(ZYLM_GRID_ITEM_LINK_CLICK), 1);
    EXPECT_FALSE(grid.IsEditing());
}

} // namespace
} // namespace test
