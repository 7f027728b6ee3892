/*
 * Shows a report list, a tree and a folder as icons on one board, and a folder dialog on a page of
 * its own. Host creates and fills its controls in the constructor, through one helper for style
 * and place. The dialog is modeless: a timer creates it, it puts itself over the page window, and
 * it frees itself when its window is gone.
 */
#include "controls/ZynShellList.h"
#include "controls/ZynTreeCtrl.h"
#include "dialogs/ZynFolderBrowseDialog.h"
#include "gallery/Board.h"
#include "resources/dialogs/Ids.h"

// List and tree views with checks, borders and sorted columns, files as icons, and the choice of a folder.
namespace
{

class Host : public gallery::Board
{
public:
    explicit Host(CWnd* parent) : gallery::Board(parent)
    {
        Place(m_list, LVS_REPORT | LVS_SHOWSELALWAYS, 12, 12, 300, 170);
        m_list.SetExtendedStyle(LVS_EX_CHECKBOXES | LVS_EX_FULLROWSELECT | LVS_EX_GRIDLINES);
        m_list.EnableMarkSortedColumn();
        m_list.InsertColumn(0, u"Fruit", LVCFMT_LEFT, S(120));
        m_list.InsertColumn(1, u"Pieces", LVCFMT_RIGHT, S(70));
        m_list.InsertColumn(2, u"Taste", LVCFMT_CENTER, S(80));
        for (LPCTSTR text : {u"Apple", u"Banana", u"Cherry", u"Damson", u"Elderberry", u"Fig", u"Grape", u"Hazelnut"}) {
            int item = m_list.InsertItem(m_list.GetItemCount(), text);
            m_list.SetItemText(item, 1, u"12");
            m_list.SetItemText(item, 2, u"sweet");
            // Checks the items 0, 3 and 6, so both states of the box are seen.
            m_list.SetCheck(item, item % 3 == 0);
        }
        m_list.Sort(0);
        // Selected after sorting, because an index names a row and the sort may put another item
        // there.
        m_list.SetItemState(2, LVIS_SELECTED, LVIS_SELECTED);

        Place(m_tree, TVS_HASBUTTONS | TVS_HASLINES | TVS_LINESATROOT | TVS_CHECKBOXES | TVS_SHOWSELALWAYS, 324, 12,
              200, 170);
        HTREEITEM root = m_tree.InsertItem(u"Garden"), herbs = m_tree.InsertItem(u"Herbs", root);
        m_tree.InsertItem(u"Thyme", herbs);
        m_tree.SetCheck(m_tree.InsertItem(u"Sage", herbs));
        // Flowers is not expanded, so its child stays hidden and the button of a closed branch is
        // seen.
        m_tree.InsertItem(u"Closed", m_tree.InsertItem(u"Flowers", root));
        m_tree.InsertItem(u"Trees", root);
        m_tree.Expand(root, TVE_EXPAND);
        m_tree.Expand(herbs, TVE_EXPAND);
        m_tree.SelectItem(herbs);

        Place(m_files, LVS_ICON | LVS_AUTOARRANGE, 12, 194, 512, 190);
        // Set before DisplayFolder, which does the filling.
        m_files.SetSortAfterFill();
        m_files.DisplayFolder(u"/usr");
    }

private:
    // A template, as the flag is set on the control's own class. The identifier comes from the
    // position: 124 for the list, 436 for the tree, 306 for the files. Another control needs a
    // different sum of left and top.
    template <class Control>
    void Place(Control& control, DWORD style, int left, int top, int width, int height)
    {
        control.m_bVisualManagerStyle = TRUE;
        control.Create(WS_CHILD | WS_VISIBLE | WS_BORDER | WS_TABSTOP | style,
                       CRect(CPoint(S(left), S(top)), CSize(S(width), S(height))), this, UINT(100 + left + top));
    }

    // Declared before the controls, so it is constructed before them and destroyed after them.
    CZynShellServices m_services;
    CZynListCtrl m_list;
    CZynTreeCtrl m_tree;
    CZynShellList m_files;
};

gallery::ThemedPages pages(u"ListViews", gallery::Show<Host>, 536, 396);

// The dialog as a child, so that it is seen without a loop of its own.
class FolderDialog : public CZynFolderBrowseDialog
{
public:
    explicit FolderDialog(CWnd* parent)
        : CZynFolderBrowseDialog(parent, u"/usr/share", u"Where the pictures are kept:",
                                 BIF_EDITBOX | BIF_NEWDIALOGSTYLE)
    {
        Create(IDD_FOLDER_BROWSE, parent);
        CRect page;
        parent->GetWindowRect(page);
        // The position is in screen coordinates, like the rectangle from GetWindowRect; the size
        // stays that of the template, and the zeros are ignored.
        SetWindowPos(nullptr, page.left + 8, page.top + 34, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_SHOWWINDOW);
    }

protected:
    // The last call a window object gets, so it may delete itself here; the dialog must therefore
    // be made with new.
    void PostNcDestroy() override { delete this; }

private:
    CZynShellServices m_services;
};

gallery::Page folder(
    u"FolderDialog",
    [](HWND window) {
        // The window gets its place first.
        ::SetTimer(window, 1, 50, [](HWND window, UINT, UINT_PTR timer, DWORD) {
            ::KillTimer(window, timer);
            new FolderDialog(CWnd::FromHandle(window));
        });
    },
    420, 500);

}
