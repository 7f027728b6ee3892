/*
 * Talks to the grid as a screen reader would, through child numbers in the IAccessible calls.
 * Number 0 is the grid itself and rows count from 1, unless the extended mode puts other parts
 * before them; cells have a range of their own that starts at 500001. The fixture fills five rows,
 * and Child and Name wrap the VARIANT and BSTR handling.
 */
#include "core/ZynSystemInfo.h"
#include "grid/GridFixture.h"
#include "grid/ZynGridCheckItem.h"

namespace test
{
namespace
{

class ZynGridCtrlAccessibilityTest : public GridFixture<>
{
protected:
    ZynGridCtrlAccessibilityTest()
    {
        AddColumns(3);
        for (int row = 0; row < 5; ++row)
            AddRow(u"text", LONG(row), u"more");
        Settle();
    }
    static VARIANT Child(LONG number)
    {
        VARIANT child{};
        child.vt = VT_I4;
        child.lVal = number;
        return child;
    }
    std::u16string Name(LONG number)
    {
        // The caller owns the returned string and frees it. A missing name reads as empty, and
        // SysFreeString accepts null.
        BSTR name = nullptr;
        grid.get_accName(Child(number), &name);
        const std::u16string text = name ? name : u"";
        ::SysFreeString(name);
        return text;
    }
};

TEST_F(ZynGridCtrlAccessibilityTest, RowsAreTheChildren)
{
    LONG count = 0;
    EXPECT_EQ(grid.get_accChildCount(&count), S_OK);
    EXPECT_EQ(count, 5);
    EXPECT_EQ(Name(0), u"GridControl");
    EXPECT_EQ(Name(1), u"Row 1");
    LONG left = 0, top = 0, width = 0, height = 0;
    EXPECT_EQ(grid.accLocation(&left, &top, &width, &height, Child(2)), S_OK);
    CRect rect = grid.GetRowAt(1)->GetRect();
    // The row knows its place in client coordinates, but accLocation answers in screen
    // coordinates. Child 2 is the row at index 1.
    grid.ClientToScreen(&rect);
    EXPECT_EQ(CPoint(left, top), rect.TopLeft());
    EXPECT_EQ(height, rect.Height());
}

TEST_F(ZynGridCtrlAccessibilityTest, WhatStandsAroundThemComesFirst)
{
    grid.m_bExtendedAccessibility = TRUE;
    grid.EnableRowHeader(TRUE);
    LONG count = 0;
    grid.get_accChildCount(&count);
    // "Select All" and the header, then the two scroll bars, then the five rows. The first row is
    // therefore child 5 instead of 1.
    EXPECT_EQ(count, 2 + 2 + 5); // with both scroll bars
    EXPECT_EQ(Name(1), u"Select All");
    EXPECT_EQ(Name(2), u"Grid Header");
    EXPECT_EQ(Name(5), u"Row 1");
    // The header as a whole has no default action, unlike its columns.
    EXPECT_EQ(grid.accDoDefaultAction(Child(2)), S_FALSE);
    EXPECT_EQ(grid.accDoDefaultAction(Child(1)), S_OK);
    EXPECT_TRUE(grid.IsWholeGridSelected());

    // The header is an accessible object of its own, with columns counted from 1. Child 2 is
    // column 1, and its action sorts it ascending.
    CZynBaseAccessibleObject* header = grid.GetColumnsInfo()->GetAccessibleObject();
    EXPECT_EQ(header->accDoDefaultAction(Child(2)), S_OK);
    EXPECT_EQ(grid.GetColumnsInfo()->GetColumnSortState(1), 1);
}

TEST_F(ZynGridCtrlAccessibilityTest, ACellTellsWhereItStandsAndWhetherItIsChecked)
{
    auto* row = new CZynGridRow(0);
    auto* box = new CZynGridCheckItem(FALSE);
    row->AddItem(box);
    grid.AddRow(row);
    grid.AdjustLayout();
    // Added after the five rows of the fixture, so the index is 5. The cell is child 500006 and
    // its description ends in "Row 6".
    const int index = row->GetIndex();
    SystemInfo().m_bAccessibilitySupport = TRUE;
    grid.SetCurSel(CZynGridItemID(index, 0), SM_SINGLE | SM_SELECT);
    constexpr LONG FirstCell = 500001;
    const auto isChecked = [&] {
        VARIANT state{};
        // Asks afresh on each call, so the same check serves before and after the action.
        EXPECT_EQ(grid.get_accState(Child(FirstCell + index), &state), S_OK);
        return (state.lVal & STATE_SYSTEM_CHECKED) != 0;
    };
    BSTR place = nullptr;
    EXPECT_EQ(grid.get_accDescription(Child(FirstCell + index), &place), S_OK);
    EXPECT_EQ(CString(place), grid.GetColumnName(0) + u", Row " + CString(char16_t(u'1' + index)));
    ::SysFreeString(place);
    EXPECT_FALSE(isChecked());
    EXPECT_EQ(grid.accDoDefaultAction(Child(FirstCell + index)), S_OK);
    EXPECT_TRUE(isChecked());
    // In a read-only grid the action is refused and the box keeps its check mark.
    grid.m_bReadOnly = TRUE;
    EXPECT_EQ(grid.accDoDefaultAction(Child(FirstCell + index)), S_FALSE);
    EXPECT_TRUE(isChecked());
}

} // namespace
} // namespace test
