/*
 * Puts eight general combo boxes, a colour box and a font box on one board, so that their kinds
 * and states can be compared. The constructor does it all: Add creates a box in a grid of three
 * columns, with the style that its index selects, and gives it five fruits, after which single
 * boxes are changed. The colour box also goes through Add and then has its items replaced, while
 * the font box is created separately. A list is dropped down only at the very end, when all the
 * boxes are there.
 */
#include "controls/ZynColorComboBox.h"
#include "controls/ZynFontComboBox.h"
#include "core/ZynCommonTools.h"
#include "gallery/Board.h"
#include "resources/drawing/Ids.h"

// Combo boxes: of each kind, and with all that an item can show. One list is open.
namespace
{

class Host : public gallery::Board
{
public:
    explicit Host(CWnd* parent) : gallery::Board(parent)
    {
        for (int i = 0; i < 8; ++i)
            Add(m_combos[i], i);
        // Add has selected the second item. A cue shows only while nothing is chosen, so the
        // selection is removed first.
        m_combos[2].SetCurSel(-1);
        m_combos[2].SetCueBanner(u"Choose a fruit");
        m_combos[3].EnableWindow(FALSE);
        m_combos[5].SetCurSel(-1);
        m_combos[5].SetCueBanner(u"Type a fruit");

        CZynComboBox& rich = m_combos[4];
        rich.m_Images.m_sizeImage = CSize(16, 16);
        rich.m_Images.Load(IDR_SEARCH);
        rich.m_sizeImage = CZynCommonTools::GetScaledImageSize(rich.m_Images, this);
        for (int i = 0; i < 5; ++i) {
            // Banana and Damson get the first picture, the other three -1 in its place. Damson and
            // Elderberry are also indented, by a scaled 10.
            rich.SetItemImage(i, i % 2 ? 0 : -1);
            rich.SetItemIndent(i, i > 2 ? S(10) : 0);
        }
        rich.SetItemSeparator(3);

        Add(m_colors, 8);
        // Add has filled in the fruits, which have to go before the colours come.
        m_colors.ResetContent();
        // AddString returns the index at which the item ended up, so the colour is attached to the
        // right item even if the box sorts.
        for (COLORREF color : {COLORREF(-1), COLORREF(0xFF000000), RGB(16, 124, 65), RGB(242, 169, 0)})
            m_colors.SetItemData(m_colors.AddString(color == COLORREF(-1) ? u"None" : u"A colour"), color);
        m_colors.SetCurSel(2);
        m_fonts.m_bVisualManagerStyle = TRUE;
        m_fonts.Create(WS_CHILD | WS_VISIBLE | WS_VSCROLL | CBS_OWNERDRAWFIXED | CBS_HASSTRINGS | CBS_DROPDOWNLIST,
                       CRect(CPoint(S(168), S(180)), CSize(S(144), S(110))), this, 200);
        m_fonts.SetFont(CZynCommonTools::GetRegularFont(this));
        m_fonts.SetCurSel(0);
        m_combos[4].ShowDropDown();
    }

private:
    void Add(CZynComboBox& combo, int index)
    {
        static constexpr DWORD drawn = CBS_OWNERDRAWFIXED | CBS_HASSTRINGS;
        // One entry for each index that Add is called with, 0 to 8; the last is the colour box.
        // Boxes drawn by their owner also need CBS_HASSTRINGS, as they would otherwise keep only
        // the pointer passed to AddString and not the text.
        static constexpr DWORD kinds[] = {
            CBS_DROPDOWNLIST, CBS_DROPDOWN, CBS_DROPDOWNLIST,     CBS_DROPDOWNLIST,        CBS_DROPDOWNLIST | drawn,
            CBS_DROPDOWN,     CBS_SIMPLE,   CBS_DROPDOWN | drawn, CBS_DROPDOWNLIST | drawn};
        combo.m_bVisualManagerStyle = TRUE;
        // Index 7 gives column 1 and row 2, so 168, 92. For a box that drops down, the height of
        // 110 includes the open list, which is why it exceeds the row distance of 40.
        const CRect rect(CPoint(S(12 + index % 3 * 156), S(12 + index / 3 * 40)), CSize(S(144), S(110)));
        combo.Create(WS_CHILD | WS_VISIBLE | WS_VSCROLL | kinds[index], rect, this, UINT(100 + index));
        combo.SetFont(CZynCommonTools::GetRegularFont(this));
        for (LPCTSTR item : {u"Apple", u"Banana", u"Cherry", u"Damson", u"Elderberry"})
            combo.AddString(item);
        combo.SetCurSel(1);
    }

    CZynComboBox m_combos[8];
    CZynColorComboBox m_colors;
    CZynFontComboBox m_fonts;
};

gallery::ThemedPages pages(u"Combos", gallery::Show<Host>, 480, 220);

}
