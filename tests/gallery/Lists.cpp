/*
 * Shows four list boxes side by side on one board, each with a different set of item features, the
 * last one left empty for its prompt. The constructor passes each list to Add, which creates its
 * window, and gives three of them strings through Fill. Calls that address an item by index come
 * after Fill, because the item has to exist by then.
 */
#include "controls/ZynCheckListBox.h"
#include "core/ZynCommonTools.h"
#include "gallery/Board.h"
#include "resources/drawing/Ids.h"

// List boxes with all that an item can show.
namespace
{

class Host : public gallery::Board
{
public:
    explicit Host(CWnd* parent) : gallery::Board(parent)
    {
        Add(m_groups, 0, LBS_OWNERDRAWVARIABLE);
        m_groups.EnablePins();
        m_groups.AddCaption(u"Recent");
        Fill(m_groups, 3);
        m_groups.AddCaption(u"Older");
        Fill(m_groups, 3);
        m_groups.SetCurSel(2);
        m_groups.SetItemPinned(1);
        m_groups.EnableItem(3, FALSE);

        // These two are set before Add because a list box with LBS_OWNERDRAWFIXED asks for its
        // item height just once, while it is being created.
        m_described.m_bHasDescriptions = TRUE;
        m_described.m_nDescriptionLines = 1;
        Add(m_described, 1, LBS_OWNERDRAWFIXED);
        Fill(m_described, 4);
        for (int i = 0; i < 4; ++i) {
            m_described.SetItemIcon(i, CZynCommonTools::GetStandardIcon(this, UINT_PTR(IDI_INFORMATION), FALSE));
            m_described.SetItemDescription(i, u"What it is good for");
        }
        m_described.SetCurSel(1);
        m_described.SetItemBadge(2, 3);

        Add(m_checks, 2, LBS_OWNERDRAWFIXED);
        m_checks.SetCheckStyle(BS_AUTO3STATE);
        m_checks.m_bAlternateRows = TRUE;
        m_checks.m_bHasColorBars = TRUE;
        Fill(m_checks, 6);
        for (int i = 0; i < 3; ++i) {
            // The index doubles as the state, so items 0, 1 and 2 become unchecked, checked and
            // indeterminate. The last needs the three-state style set above. Items 3 to 5 become
            // radio items, of which the middle one is checked below.
            m_checks.SetCheck(i, i);
            m_checks.SetRadioItem(i + 3);
            m_checks.SetItemColor(i, RGB(16, 124, 65));
        }
        m_checks.SetCheck(4, 1);
        m_checks.SetCurSel(0);

        m_empty.m_strEmptyPrompt = u"Nothing was found.";
        Add(m_empty, 3, LBS_OWNERDRAWFIXED);
    }

private:
    void Add(CZynListBox& list, int index, DWORD style)
    {
        list.m_bVisualManagerStyle = TRUE;
        // List 3 starts at 12 + 3 * 156 = 480 and ends at 480 + 144 = 624, within the page width
        // of 640.
        const CRect rect(CPoint(S(12 + index * 156), S(12)), CSize(S(144), S(190)));
        list.Create(WS_CHILD | WS_VISIBLE | WS_BORDER | WS_VSCROLL | LBS_HASSTRINGS | LBS_NOTIFY | style, rect, this,
                    UINT(100 + index));
        list.SetFont(CZynCommonTools::GetRegularFont(this));
    }

    // Each call begins again at the first string, and a count above six adds just the six there
    // are.
    static void Fill(CZynListBox& list, int count)
    {
        for (LPCTSTR item : {u"Apple", u"Banana", u"Cherry", u"Damson", u"Elderberry", u"Fig"})
            if (count-- > 0)
                list.AddString(item);
    }

    CZynListBox m_groups, m_described, m_empty;
    CZynCheckListBox m_checks;
};

gallery::ThemedPages pages(u"Lists", gallery::Show<Host>, 640, 216);

}
