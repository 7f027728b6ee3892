/*
 * Creates two explorer toolbars, one below the other, with the same label and combo boxes but
 * different navigation buttons. Each bar is filled first, then measured, placed and laid out. When
 * both are ready, a click on the first combo box of the upper bar is simulated.
 */
#include "bars/toolbars/ZynExplorerToolBar.h"
#include "bars/toolbars/ZynToolbarColorComboBoxButton.h"
#include "gallery/Board.h"

// The explorer's toolbar in both of its looks, with combo boxes; the list of one is open.
namespace
{

class Host : public gallery::Board
{
public:
    explicit Host(CWnd* parent) : gallery::Board(parent, COLOR_WINDOW)
    {
        for (int i = 0; i < 2; ++i)
            Add(m_bars[i], i == 0);
        // The bar's button is looked up by its ID, since the one built in Add was a local that is
        // gone by now.
        m_bars[0].FindButton(102)->OnClick(&m_bars[0]);
    }

private:
    void Add(CZynExplorerToolBar& bar, BOOL flat)
    {
        bar.Create(this, WS_CHILD | WS_VISIBLE | CBRS_TOP, flat ? 10 : 11);
        bar.SetNavigationButtons(201, 202, flat ? 0 : 203, 204, 15, flat ? 205 : 0, flat);
        bar.InsertButton(CZynToolbarLabel(101, u"Theme:"));
        CZynToolbarComboBoxButton themes(102, -1, CBS_DROPDOWNLIST, S(120));
        for (LPCTSTR item : {u"Classic", u"Flat", u"Glass"})
            themes.AddItem(item);
        themes.SelectItem(1);
        bar.InsertButton(themes);
        CZynToolbarColorComboBoxButton colors(103, -1, S(110));
        colors.FillThemeColors();
        colors.SelectItem(2);
        bar.InsertButton(colors);
        CZynToolbarComboBoxButton names(104, -1, CBS_DROPDOWN, S(100));
        names.AddItem(u"Typed");
        bar.InsertButton(names);
        // The height comes from the bar's own layout, so all buttons must have been inserted
        // before.
        bar.MoveWindow(CRect(CPoint(0, flat ? 0 : S(40)), CSize(S(600), bar.CalcFixedLayout(FALSE, TRUE).cy)), TRUE,
                       nullptr);
        bar.LayoutButtons();
        // Only the Disabled bit is cleared; the other style bits of each button stay.
        for (int i = 0; i < bar.GetCount(); ++i)
            bar.SetButtonStyle(i, bar.GetButtonStyle(i) & ~UINT(CZynToolbarButton::Disabled));
    }

    CZynExplorerToolBar m_bars[2];
};

gallery::ThemedPages pages(u"ExplorerBar", gallery::Show<Host>, 600, 130);

}
