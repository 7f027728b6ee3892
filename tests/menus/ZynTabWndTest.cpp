/*
 * Drives a real tab control through simulated mouse and keyboard input and checks the geometry,
 * focus and pictures that result. The fixture puts the control into a visible popup window, and
 * Open() creates it in a given style with one child window as page for each label. Most checks
 * compare the rectangle of a tab with that of the strip, both in client coordinates of the
 * control, to see whether tabs are scrolled, shrunk or shifted properly. Others look at which
 * window holds the focus or the capture, or compare two pictures of the window pixel by pixel.
 * Tests that try several styles destroy the control and clear the pages before they open it again.
 */
#include "menus/ZynTabWnd.h"

#include <functional>
#include <set>

#include "app/ZynContextMenuManager.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "support/Hand.h"
#include "support/Program.h"
#include "theme/ZynVisualManager2022.h"

namespace
{

// Owns the host, the control and its pages. Members go in reverse order, the page objects first,
// so the windows have to be gone before that; the destructor sees to it.
class ZynTabWndTest : public Program
{
public:
    ZynTabWndTest()
    {
        // The control is 150 high in a host of 200, so tests can put a window of their own below
        // it, from y = 160 on.
        host.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, 100, 100, 800, 200, nullptr, nullptr);
        // The page objects belong to the vector and not to the control. The test that removes
        // views made with new sets this to TRUE.
        tabs.m_bDestroyTabWnd = FALSE;
    }
    // Windows destroys children along with their parent, so the control and its pages lose their
    // windows here while all the C++ objects still exist.
    ~ZynTabWndTest() override { host.DestroyWindow(); }

    // Pages start without size and invisible; the control places and shows them. To call this
    // twice in a test, destroy the control and clear the pages first, because Create needs an
    // object without a window and the IDs are counted from the size of the vector.
    void Open(CZynTabWnd::Style style, int width, std::initializer_list<const char16_t*> labels,
              CZynBaseTabWnd::Location location = CZynBaseTabWnd::Top)
    {
        tabs.Create(style, CRect(0, 0, width, 150), &host, 1, location, TRUE);
        for (const char16_t* label : labels) {
            pages.push_back(std::make_unique<CWnd>());
            // The page is already in the vector when its ID is computed, so the first one gets
            // 101.
            pages.back()->Create(AfxRegisterWndClass(0), u"", WS_CHILD, CRect(0, 0, 0, 0), &tabs,
                                 UINT(100 + pages.size()));
            tabs.AddTab(pages.back().get(), label);
        }
    }
    CRect RectOf(int tab) const
    {
        CRect rect;
        tabs.GetTabRect(tab, rect);
        return rect;
    }
    void ClickTab(int tab)
    {
        CPoint point = RectOf(tab).CenterPoint();
        test::Click(tabs, point.x, point.y);
    }

    CWnd host;
    CZynTabWnd tabs;
    std::vector<std::unique_ptr<CWnd>> pages;
};

}

// Inactive pages stay visible here, so the one below has to be clipped by the one above. An empty
// clip region means that nothing it paints reaches the screen.
TEST_F(ZynTabWndTest, PagesUnderTheActiveOneDontPaintOverIt)
{
    tabs.m_bHideInactiveWnd = FALSE;
    Open(CZynTabWnd::Flat, 400, {u"One", u"Two"});
    // Going to 1, 0 and 1 again puts each page on top of the other, and one of them for a second
    // time. With two pages, 1 - active is the covered one.
    for (const int active : {1, 0, 1}) {
        tabs.SetActiveTab(active);
        CClientDC under(pages[1 - active].get());
        CRect seen;
        EXPECT_EQ(under.GetClipBox(&seen), NULLREGION) << active;
    }
}

TEST_F(ZynTabWndTest, AScrolledTabStaysInSightWhenItIsDraggedAndOthersAreClosed)
{
    Open(CZynTabWnd::VS2005, 400, {u"Berlin", u"Hamburg", u"Munich", u"Cologne", u"Dresden", u"Leipzig", u"Bremen"});
    tabs.SetActiveTab(6);
    // Dropped on its left neighbour, Bremen takes index 5 and Leipzig moves to 6. Bremen stays
    // active and has to end inside the strip although another tab now follows.
    test::Drag(tabs, RectOf(6).CenterPoint(), RectOf(5).CenterPoint());
    EXPECT_EQ(tabs.GetActiveTab(), 5);
    EXPECT_LT(RectOf(5).right, tabs.GetTabsRect().right);
    // Taking away index 0 five times leaves Bremen and Leipzig. They fit into the strip, so no
    // scroll offset may remain and the first one begins at the left edge.
    for (int i = 0; i < 5; i++)
        tabs.RemoveTab(0);
    EXPECT_EQ(RectOf(0).left, tabs.GetTabsRect().left);
}

// Each insertion at the front pushes the active tab to the right and raises its index, from 2 up
// to 5. That is why the rectangle is looked up through GetActiveTab() and checked after every
// step.
TEST_F(ZynTabWndTest, TheActiveTabStaysInSightWhenOthersComeBeforeIt)
{
    Open(CZynTabWnd::Tabs3DScrolled, 300, {u"Berlin", u"Hamburg", u"Munich"});
    tabs.SetActiveTab(2);
    for (int i = 0; i < 3; i++) {
        pages.push_back(std::make_unique<CWnd>());
        pages.back()->Create(AfxRegisterWndClass(0), u"", WS_CHILD, CRect(), &tabs, UINT(200 + i));
        tabs.InsertTab(pages.back().get(), u"Cologne", 0);
        EXPECT_LE(RectOf(tabs.GetActiveTab()).right, tabs.GetTabsRect().right);
    }
}

TEST_F(ZynTabWndTest, ScrolledTabsBeginAtTheStartOnceTheyAreListed)
{
    Open(CZynTabWnd::Tabs3DScrolled, 250, {u"Berlin", u"Hamburg", u"Munich", u"Cologne", u"Dresden", u"Leipzig"});
    tabs.SetActiveTab(5);
    // The last tab is scrolled into view, and once tab 0 is removed it has index 4. It must not
    // jump, so the scroll offset has to shrink by the width of the tab that went.
    const int place = RectOf(5).left;
    tabs.RemoveTab(0);
    EXPECT_EQ(RectOf(4).left, place);
    tabs.EnableTabListMenu();
    // The width changes from 250 to 260 to have the strip laid out anew, now with the list of
    // tabs. An offset left over from scrolling would keep tab 0 out of sight.
    tabs.SetWindowPos(nullptr, 0, 0, 260, 150, SWP_NOMOVE | SWP_NOZORDER);
    EXPECT_EQ(RectOf(0).left, tabs.GetTabsRect().left);
}

// Measures the tabs at their natural widths first, then makes the strip too narrow for them. The
// short tab keeps its width and the longest gets more than a third of the strip.
TEST_F(ZynTabWndTest, WideTabsShareWhatNarrowOnesLeaveOver)
{
    Open(CZynTabWnd::Tabs3D, 1000,
         {u"A", u"A little longer label", u"A label that is longer than all others together"});
    int widths[] = {RectOf(0).Width(), RectOf(1).Width(), RectOf(2).Width()};
    // Room for the first two tabs in full, while the third gets only the width of the first and 40
    // more. For instance, 30, 130 and 300 give an area of 230: if the first keeps 30, 200 remain
    // for two tabs, or 100 each, where an equal share would be 76.
    int area = widths[0] + widths[1] + widths[0] + 40;
    // The difference between 1000 and the strip is what the control uses beside it. Adding that to
    // the area makes the strip itself as wide as the area.
    tabs.SetWindowPos(nullptr, 0, 0, area + 1000 - tabs.GetTabsRect().Width(), 150, SWP_NOMOVE | SWP_NOZORDER);
    EXPECT_EQ(widths[0], RectOf(0).Width());
    EXPECT_LE(RectOf(1).Width(), widths[1]);
    EXPECT_LT(RectOf(2).Width(), widths[2]);
    EXPECT_GT(RectOf(2).Width(), area / 3) << "more than an equal share";
    EXPECT_LE(RectOf(2).right, tabs.GetTabsRect().right);
}

TEST_F(ZynTabWndTest, ThePageFillsWhatTheStripLeaves)
{
    for (auto location : {CZynBaseTabWnd::Top, CZynBaseTabWnd::Bottom}) {
        Open(CZynTabWnd::Tabs3DScrolled, 300, {u"A", u"B"}, location);
        CRect strip = tabs.GetTabsRect(), page;
        pages.front()->GetWindowRect(page);
        // GetWindowRect gives screen coordinates, but the page area is in those of the control.
        tabs.ScreenToClient(page);
        EXPECT_EQ(tabs.GetPageArea(), page);
        EXPECT_TRUE(location == CZynBaseTabWnd::Top ? strip.bottom < page.top : strip.top > page.bottom);
        // With one of two tabs hidden a single one is left, so the strip disappears and the page
        // area must grow by its room.
        tabs.SetSingleTabHidden();
        tabs.ShowTab(1, FALSE);
        EXPECT_GT(tabs.GetPageArea().Height(), page.Height()) << "no strip for one tab";
        tabs.DestroyWindow();
        // The same object is opened again for the other location, where the strip has to be there
        // at first.
        tabs.SetSingleTabHidden(FALSE);
        pages.clear();
    }
}

// Goes to the last tab and back to the first in each style that scrolls. The six labels are too
// wide for 400, which the position of tab 0 left of the strip confirms.
TEST_F(ZynTabWndTest, AChosenTabIsScrolledIntoView)
{
    for (auto style : {CZynTabWnd::Tabs3DScrolled, CZynTabWnd::Flat, CZynTabWnd::OneNote, CZynTabWnd::VS2005,
                       CZynTabWnd::RoundedScrolled, CZynTabWnd::SlidingBox, CZynTabWnd::Underline}) {
        SCOPED_TRACE(style);
        Open(style, 400, {u"First one", u"Second one", u"Third one", u"Fourth one", u"Fifth one", u"Sixth one"});
        tabs.SetActiveTab(5);
        EXPECT_GE(RectOf(5).left, tabs.GetTabsRect().left);
        // Flat tabs may reach beyond the strip by half its height; the others have to end within
        // it.
        EXPECT_LE(RectOf(5).right - (tabs.IsFlatTab() ? tabs.GetTabsHeight() / 2 : 0), tabs.GetTabsRect().right);
        EXPECT_LT(RectOf(0).left, tabs.GetTabsRect().left);
        tabs.SetActiveTab(0);
        EXPECT_EQ(tabs.GetTabsRect().left, RectOf(0).left);
        tabs.DestroyWindow();
        pages.clear();
    }
}

TEST_F(ZynTabWndTest, ScrollButtonsLeaveTheFocusWhereItIs)
{
    Open(CZynTabWnd::Tabs3DScrolled, 200, {u"First one", u"Second one", u"Third one", u"Fourth one"});
    CEdit edit;
    edit.Create(WS_CHILD | WS_VISIBLE, CRect(0, 160, 90, 180), &host, 2);
    edit.SetFocus();
    std::set<int> places;
    // The children include pages as well as buttons, so only visible, enabled tab buttons are
    // clicked. Their state is asked when their turn comes, as an earlier click may have changed
    // it.
    for (CWnd* child = tabs.GetWindow(GW_CHILD); child; child = child->GetNextWindow()) {
        if (!child->IsKindOf(RUNTIME_CLASS(CZynTabButton)) || !child->IsWindowVisible() || !child->IsWindowEnabled())
            continue;
        test::Click(*child, 5, 5);
        EXPECT_EQ(CWnd::GetFocus(), &edit);
        // The place of tab 0 shows the scroll offset. At least two different places mean that the
        // buttons really moved the tabs, without which the focus check would prove little.
        places.insert(RectOf(0).left);
    }
    EXPECT_GT(places.size(), 1u) << "scrolled there and back";
}

TEST_F(ZynTabWndTest, ALookWithoutScrollButtonsShowsTabsFromTheFirst)
{
    Open(CZynTabWnd::Tabs3DScrolled, 200, {u"First one", u"Second one", u"Third one", u"Fourth one"});
    tabs.SetActiveTab(3);
    ASSERT_LT(RectOf(0).left, tabs.GetTabsRect().left);
    // The new style has no buttons to scroll back with, so an offset kept from the old one would
    // leave the first tabs out of reach.
    tabs.ModifyTabStyle(CZynTabWnd::Tabs3D);
    tabs.SendMessage(ZYLM_CHANGEVISUALMANAGER); // the theme has asked for it
    EXPECT_EQ(RectOf(0).left, tabs.GetTabsRect().left);
}

// The control captures the mouse while it is over a tab with a close button. If the tab vanishes
// and the capture stays, mouse input would go on to this window wherever the mouse is.
TEST_F(ZynTabWndTest, ATabThatIsClosedUnderTheMouseLetsItGo)
{
    Open(CZynTabWnd::Tabs3D, 500, {u"A", u"B"});
    tabs.EnableTabCloseButtons(CZynTabWnd::EveryTab);
    const CPoint last = RectOf(1).CenterPoint();
    test::Move(tabs, last.x, last.y);
    ASSERT_EQ(::GetCapture(), tabs.m_hWnd);
    tabs.RemoveTab(1);
    EXPECT_FALSE(::GetCapture());
}

// With B hidden the round is 0, 2, 3 and 0 again. Three steps forward therefore end at 0, and one
// step back from there leads to 3.
TEST_F(ZynTabWndTest, KeysAndWheelGoRoundTheVisibleTabs)
{
    Open(CZynTabWnd::Tabs3D, 500, {u"A", u"B", u"C", u"D"});
    tabs.ShowTab(1, FALSE);
    // The focus is in a page and not on the strip, so the keys have to work from there.
    pages[0]->SetFocus();
    test::Key({VK_CONTROL, VK_NEXT});
    EXPECT_EQ(2, tabs.GetActiveTab());
    test::Key({VK_CONTROL, VK_NEXT});
    test::Key({VK_CONTROL, VK_NEXT});
    EXPECT_EQ(0, tabs.GetActiveTab());
    test::Key({VK_CONTROL, VK_PRIOR});
    EXPECT_EQ(3, tabs.GetActiveTab());

    tabs.EnableWheelSwitching();
    CPoint point = RectOf(0).CenterPoint();
    // WM_MOUSEWHEEL carries screen coordinates, unlike other mouse messages.
    tabs.ClientToScreen(&point);
    // One step of the wheel is 120, so 119 must not switch yet. The next 120 makes a single step
    // even if the rest is added, as 239 holds 120 only once.
    tabs.SendMessage(WM_MOUSEWHEEL, MAKEWPARAM(0, 119), MAKELPARAM(point.x, point.y));
    EXPECT_EQ(3, tabs.GetActiveTab());
    tabs.SendMessage(WM_MOUSEWHEEL, MAKEWPARAM(0, 120), MAKELPARAM(point.x, point.y));
    EXPECT_EQ(2, tabs.GetActiveTab());
}

// Hiding the active tab makes the other one active. The focus has to go along, or it would be left
// in a page that can't be seen.
TEST_F(ZynTabWndTest, TheFocusGoesOnFromAHiddenTab)
{
    Open(CZynTabWnd::Tabs3D, 500, {u"A", u"B"});
    tabs.SetActiveTab(1);
    pages[1]->SetFocus();
    tabs.ShowTab(1, FALSE);
    EXPECT_EQ(pages[0]->m_hWnd, ::GetFocus());
}

// Switching tabs moves the focus into the new page only while the control is visible. The second
// half shows that it does so again once the control is back.
TEST_F(ZynTabWndTest, APageThatNobodySeesLeavesTheFocusWhereItIs)
{
    Open(CZynTabWnd::Flat, 500, {u"Output", u"Errors"});
    CWnd document;
    document.Create(AfxRegisterWndClass(0), u"", WS_CHILD | WS_VISIBLE, CRect(0, 160, 500, 200), &host, 2);
    document.SetFocus();
    tabs.ShowWindow(SW_HIDE); // the user has closed its pane
    tabs.SetActiveTab(1);
    EXPECT_EQ(::GetFocus(), document.m_hWnd);
    tabs.ShowWindow(SW_SHOW);
    tabs.SetActiveTab(0);
    EXPECT_EQ(::GetFocus(), pages[0]->m_hWnd);
}

// The button counts as a tab, so two pages give 3. It keeps the last index while pages are added
// or moved, and choosing it leads to the last real tab.
TEST_F(ZynTabWndTest, TheButtonForANewTabStaysLast)
{
    Open(CZynTabWnd::Tabs3D, 500, {u"A", u"B"});
    tabs.SetNewTabLabel(u"+");
    tabs.EnableNewTab();
    EXPECT_EQ(3, tabs.GetTabsNum());
    tabs.SetActiveTab(2);
    EXPECT_EQ(1, tabs.GetActiveTab()) << "it can't be active itself";
    CWnd page;
    page.Create(AfxRegisterWndClass(0), u"", WS_CHILD, CRect(0, 0, 0, 0), &tabs, 200);
    // The new page takes index 2 and pushes the button to 3.
    EXPECT_EQ(2, tabs.AddTab(&page, u"C"));
    // The target -1 stands for the end, which is still before the button.
    tabs.MoveTab(0, -1);
    EXPECT_TRUE(tabs.IsNewTabPseudo(3));
    tabs.EnableNewTab(FALSE);
    EXPECT_EQ(3, tabs.GetTabsNum());
    // The page is a local object and goes at the end of this test, while the control lives until
    // the fixture is taken down; so it's removed first.
    tabs.RemoveAllTabs();
}

// Three kinds of controls take turns as the active page, each with content wider than itself. The
// bar in the strip has to follow the page, and a click on the bar has to scroll the page.
TEST_F(ZynTabWndTest, TheScrollBarBesideTheTabsIsThatOfTheActivePage)
{
    Open(CZynTabWnd::FlatSharedScrollBar, 600, {});
    CEdit edit;
    edit.Create(WS_CHILD | ES_MULTILINE | WS_HSCROLL, CRect(0, 0, 0, 0), &tabs, 1);
    edit.SetWindowText(CString(u'a', 300));
    CListBox box;
    box.Create(WS_CHILD | WS_HSCROLL | LBS_NOINTEGRALHEIGHT, CRect(0, 0, 0, 0), &tabs, 2);
    box.SetHorizontalExtent(2000);
    CListCtrl list;
    list.Create(WS_CHILD | LVS_REPORT, CRect(0, 0, 0, 0), &tabs, 3);
    list.InsertColumn(0, u"Wide", LVCFMT_LEFT, 2000);
    for (CWnd* page : std::initializer_list<CWnd*>{&edit, &box, &list}) {
        tabs.SetActiveTab(tabs.AddTab(page, u"Page"));
        const HWND bar = ::FindWindowExW(tabs, nullptr, u"ScrollBar", nullptr);
        // Scrolls the page itself to its right end; the shared bar must then show a position above
        // 0.
        page->SendMessage(WM_HSCROLL, SB_RIGHT);
        const int last = ::GetScrollPos(bar, SB_CTL);
        EXPECT_GT(last, 0);
        // This point lies on the left arrow of the bar, so the page goes back a little from its
        // end.
        test::Click(bar, 5, 5);
        EXPECT_LT(page->GetScrollPos(SB_HORZ), last);
        EXPECT_FALSE(page->GetStyle() & WS_HSCROLL) << "a second one";
    }
    // Without the shared bar the page needs its own again, so the style that was taken from it has
    // to come back.
    tabs.ModifyTabStyle(CZynTabWnd::Flat);
    EXPECT_TRUE(list.GetStyle() & WS_HSCROLL);
}

TEST_F(ZynTabWndTest, ATabIsClosedByItsButton)
{
    Open(CZynTabWnd::Tabs3D, 500, {u"A", u"B"});
    tabs.EnableTabCloseButtons();
    CRect close;
    BOOL hot = FALSE, pressed = FALSE;
    ASSERT_TRUE(tabs.GetTabCloseButton(0, close, hot, pressed));
    ASSERT_FALSE(close.IsRectEmpty());
    // Pressing on the button and releasing outside it must not close the tab.
    test::Move(tabs, close.CenterPoint().x, close.CenterPoint().y);
    test::Press();
    test::Move(tabs, 250, 100);
    test::Release();
    EXPECT_TRUE(::IsWindow(*pages[0])) << "released elsewhere";
    CRect rects[2];
    for (int tab : {0, 1})
        tabs.GetTabRect(tab, rects[tab]);
    test::Click(tabs, rects[1].CenterPoint().x, rects[1].CenterPoint().y);
    // After the cancelled press and a full click on tab 1, a mere move over tab 0 must not act as
    // a drag. The point is near the left edge, away from the button.
    test::Move(tabs, rects[0].left + 8, rects[0].CenterPoint().y);
    EXPECT_EQ(tabs.GetActiveTab(), 1) << "no tab is dragged after that";
    tabs.SetActiveTab(0);
    test::Click(tabs, close.CenterPoint().x, close.CenterPoint().y);
    EXPECT_FALSE(::IsWindow(*pages[0]));
}

TEST_F(ZynTabWndTest, QuickClicksCloseOneTabAfterTheOther)
{
    // The first two labels are equal, so the tabs are equally wide. When the first is closed, the
    // button of the second comes to lie at the same point and gets the second click.
    Open(CZynTabWnd::Tabs3D, 500, {u"A", u"A", u"Longer"});
    tabs.EnableTabCloseButtons(CZynTabWnd::EveryTab);
    tabs.EnableInPlaceEdit();
    CRect close;
    BOOL hot = FALSE, pressed = FALSE;
    tabs.GetTabCloseButton(0, close, hot, pressed);
    test::DoubleClick(tabs, close.CenterPoint().x, close.CenterPoint().y);
    EXPECT_EQ(tabs.GetTabsNum(), 1);
    // The remaining tab is longer and has its button further to the right, so nothing is closed at
    // the old point.
    test::DoubleClick(tabs, close.CenterPoint().x, close.CenterPoint().y);
    EXPECT_EQ(tabs.GetTabsNum(), 1) << "none under the mouse";
}

TEST_F(ZynTabWndTest, AmpersandsAreShownInTheMenuOfTabsOrMarkItsKeys)
{
    // Notes the text of the first item in place of showing the menu. Returning 0 means that
    // nothing was chosen, so the active tab isn't changed.
    class Menus : public CZynContextMenuManager
    {
    public:
        UINT TrackPopupMenu(HMENU menu, int, int, CWnd*, BOOL) override
        {
            CMenu::FromHandle(menu)->GetMenuString(0, text, MF_BYPOSITION);
            return 0;
        }
        CString text;
    } menus;
    // If ampersands are to be shown, a single one is doubled, but a doubled one stays as it is and
    // doesn't become four. Otherwise the label goes into the menu unchanged, where its ampersand
    // marks a key.
    struct {
        BOOL keep;
        const char16_t *label, *text;
    } const cases[] = {{TRUE, u"R&D", u"R&&D"}, {TRUE, u"R&&D", u"R&&D"}, {FALSE, u"R&D", u"R&D"}};
    Open(CZynTabWnd::Tabs3D, 800, {u""});
    for (const auto& [keep, label, text] : cases) {
        CZynValueScope scope(SystemInfo().m_bKeepMenuAmpersands, keep);
        tabs.SetTabLabel(0, label);
        tabs.ShowTabsMenu(0, 0);
        EXPECT_EQ(menus.text, text);
    }
}

// While the menu with A, B, C is open, C moves to the front, so the order becomes C, A, B. The
// second entry must still lead to B, now at index 2; taken as an index it would lead to A.
TEST_F(ZynTabWndTest, TheListOfTabsLeadsToTheChosenOneThoughOthersHaveCome)
{
    Open(CZynTabWnd::Tabs3D, 800, {u"A", u"B", u"C"});
    test::Later([this] {
        tabs.MoveTab(2, 0);
        test::Key(VK_DOWN);
        test::Key(VK_DOWN);
        test::Key(VK_RETURN);
    });
    tabs.ShowTabsMenu(0, 0);
    EXPECT_EQ(tabs.CZynBaseTabWnd::GetTabLabel(tabs.GetActiveTab()), u"B");
}

// The two rectangles leave out the middle of the tab, so only part of the label is painted again.
// New and old letters must match exactly, in colour as well as in place.
TEST_F(ZynTabWndTest, ALabelKeepsItsColourWhenPiecesOfItAreRepainted)
{
    Open(CZynTabWnd::Tabs3D, 300, {u"Classes", u"Files"});
    test::Settle();
    const test::Picture before = test::TakeWindow(tabs);
    const CRect rect = RectOf(0);
    const int right = rect.CenterPoint().x + 3;
    tabs.InvalidateRect(CRect(rect.left, rect.top, rect.left + 3, rect.top + 3)); // far from the letters
    tabs.InvalidateRect(CRect(right, rect.top, rect.right, rect.bottom));
    test::Settle();
    EXPECT_EQ(test::Differences(before, test::TakeWindow(tabs), 0), 0);
}

TEST_F(ZynTabWndTest, LabelsHaveTheirRoomAgainWhenTheImagesAreGone)
{
    Open(CZynTabWnd::Tabs3D, 300, {u"Classes", u"Files"});
    CImageList images;
    images.Create(16, 16, ILC_COLOR32, 1, 1);
    images.SetImageCount(1);
    tabs.SetImageList(images.GetSafeHandle());
    tabs.ClearImageList();
    test::Picture pictures[2];
    // The rounds set icon -1, which is none, and then icon 0. As the image list is gone, both must
    // look the same, with no gap before the label.
    for (int image : {0, 1}) {
        tabs.SetTabIcon(0, image - 1);
        tabs.RecalcLayout();
        test::Settle();
        pictures[image] = test::TakeWindow(tabs);
    }
    EXPECT_EQ(test::Differences(pictures[0], pictures[1]), 0);
}

TEST_F(ZynTabWndTest, ThePlaceOfAPageThatIsntShownYetIsFilled)
{
    Open(CZynTabWnd::VS2005, 300, {u"A", u"B"});
    pages[0]->ShowWindow(SW_HIDE); // as while a message comes in the middle of a switch
    test::Settle();
    CClientDC dc(&tabs);
    const CPoint middle = tabs.GetPageArea().CenterPoint();
    // No page covers the middle of the page area, so its colour has to come from the control
    // itself.
    EXPECT_EQ(dc.GetPixel(middle), SystemInfo().m_clrBarFace);
}

TEST_F(ZynTabWndTest, AnotherThemeGivesTabsItsOwnRoom)
{
    Open(CZynTabWnd::Tabs3D, 800, {u"First", u"Second"});
    const int before = RectOf(0).Width();
    CZynVisualManager::SetManagerClass(RUNTIME_CLASS(CZynVisualManager2022));
    tabs.SendMessage(ZYLM_CHANGEVISUALMANAGER);
    const int padding = Theme().GetTabPadding(&tabs).cx;
    EXPECT_GT(padding, 0);
    // The theme wants its padding on both sides of the label, hence twice.
    EXPECT_EQ(RectOf(0).Width(), before + 2 * padding);
    // The theme is set for the whole program, so it would last into the tests that follow.
    CZynVisualManager::SetManagerClass(nullptr);
}

TEST_F(ZynTabWndTest, ItsButtonsKeepTheirLookAmongThemedControls)
{
    test::Picture pictures[2];
    for (BOOL themed : {FALSE, TRUE}) {
        CZynValueScope controls(SystemInfo().m_bControlsVisualManagerStyle, themed);
        Open(CZynTabWnd::Tabs3DScrolled, 300, {u"A", u"B"});
        test::Settle();
        pictures[themed] = test::TakeWindow(tabs);
        tabs.DestroyWindow();
        pages.clear();
    }
    EXPECT_EQ(test::Differences(pictures[0], pictures[1]), 0);
}

// Every change has to show without further help, and a RecalcLayout() after it must alter nothing.
// A difference in the second comparison would mean that a change was painted but not laid out.
TEST_F(ZynTabWndTest, AChangedLookIsSeenAtOnceWithTheRoomThatItNeeds)
{
    Open(CZynTabWnd::Tabs3D, 300, {u"a", u"r&&d", u"c"});
    // The changes add up, so their order matters: icon -1 is visible only since the icon before it
    // was set. Reversing the order of three tabs leaves the middle one at index 1, and the doubled
    // ampersand in its label makes the change of prefixes visible.
    const std::function<void()> changes[] = {[&] { tabs.SetTabTextColor(1, RGB(200, 0, 0)); },
                                             [&] { tabs.SetTabBkColor(1, RGB(0, 200, 0)); },
                                             [&] { tabs.SetActiveTabTextColor(RGB(0, 0, 200)); },
                                             [&] {
                                                 tabs.SetTabsOrder({2, 1, 0});
                                             },
                                             [&] { tabs.SetLabelsNoPrefix(); },
                                             [&] { tabs.SetLabelsUpperCase(); },
                                             [&] { tabs.SetTabHicon(1, ::LoadIconW(nullptr, IDI_WARNING)); },
                                             [&] { tabs.SetTabIcon(1, -1); },
                                             [&] { tabs.SetTabLabelHidden(1, TRUE); }};
    for (const auto& change : changes) {
        test::Settle();
        const test::Picture before = test::TakeWindow(tabs);
        change();
        test::Settle();
        const test::Picture after = test::TakeWindow(tabs);
        EXPECT_GT(test::Differences(before, after), 0);
        tabs.RecalcLayout();
        test::Settle();
        EXPECT_EQ(test::Differences(after, test::TakeWindow(tabs)), 0);
    }
}

TEST_F(ZynTabWndTest, TheFollowerOfAClosedViewIsTheFramesActiveView)
{
    class Page : public CView
    {
        void OnDraw(CDC*) override {}
    };
    // Frames and views delete themselves when their windows are destroyed, so they are made with
    // new and never deleted here.
    auto* frame = new CFrameWnd;
    frame->Create(nullptr, u"", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(100, 100, 500, 400));
    tabs.Create(CZynTabWnd::Tabs3D, CRect(0, 0, 300, 200), frame, 1);
    tabs.m_bDestroyTabWnd = TRUE;
    Page* views[] = {new Page, new Page, new Page};
    for (Page* view : views) {
        view->Create(nullptr, nullptr, WS_CHILD, CRect(0, 0, 0, 0), &tabs, UINT(100 + tabs.GetTabsNum()));
        tabs.AddTab(view, u"View");
    }
    tabs.SetActiveTab(0);
    frame->SetActiveView(views[0]);
    // The second view now has index 0 and takes over. Hiding it in turn leaves the third as the
    // only visible one.
    tabs.RemoveTab(0, TRUE);
    EXPECT_EQ(frame->GetActiveView(), views[1]);
    tabs.ShowTab(0, FALSE);
    EXPECT_EQ(frame->GetActiveView(), views[2]);
    frame->DestroyWindow();
}

TEST_F(ZynTabWndTest, AViewAroundTabsHandsOnThatItIsTheActiveOne)
{
    class Page : public CView
    {
    public:
        void OnDraw(CDC*) override {}
    };
    // Passes the focus to the control, its child with ID 1, as a view does that only surrounds
    // others.
    class Outer : public Page
    {
        LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            if (message == WM_SETFOCUS)
                GetDlgItem(1)->SetFocus();
            return Page::WindowProc(message, wParam, lParam);
        }
    };
    auto* frame = new CFrameWnd;
    frame->Create(nullptr, u"", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(100, 100, 500, 400));
    auto* outer = new Outer;
    auto* page = new Page;
    outer->Create(nullptr, nullptr, WS_CHILD | WS_VISIBLE, CRect(0, 0, 300, 200), frame, AFX_IDW_PANE_FIRST);
    tabs.Create(CZynTabWnd::Tabs3D, CRect(0, 0, 300, 200), outer, 1);
    page->Create(nullptr, nullptr, WS_CHILD, CRect(0, 0, 0, 0), &tabs, 100);
    tabs.AddTab(page, u"View");
    // The focus goes from the outer view to the control and on to its page, which thereby becomes
    // the active view of the frame.
    frame->SetActiveView(outer); // as F6 does in a splitter
    EXPECT_EQ(frame->GetActiveView(), page);
    EXPECT_EQ(CWnd::GetFocus(), page);
    // Windows by default hands WM_MOUSEACTIVATE on to the parent, and a CView that gets it may
    // make itself active. The page has to remain the active view all the same.
    ClickTab(0);
    EXPECT_EQ(frame->GetActiveView(), page) << "its tab was clicked";
    frame->DestroyWindow();
}

// All four tabs must have some width and end within 300, and choosing the last one must not change
// its index.
TEST_F(ZynTabWndTest, WithoutAButtonForTheirListTabsShareTheStrip)
{
    Open(CZynTabWnd::Tabs3D, 300, {u"A first long label", u"A second long label", u"A third long label", u"Last"});
    tabs.EnableTabListMenu();
    for (int i = 0; i < 4; i++)
        EXPECT_FALSE(RectOf(i).IsRectEmpty());
    EXPECT_LE(RectOf(3).right, 300);
    tabs.SetActiveTab(3);
    EXPECT_EQ(tabs.GetTabLabel(3), u"Last");
}

// The control has no size yet, so no tab fits when it's made active. It must not be moved forward
// for that, or the order would be wrong once there is room.
TEST_F(ZynTabWndTest, TabsThatComeBeforeTheWindowHasItsSizeKeepTheirOrder)
{
    tabs.Create(CZynTabWnd::VS2005, CRect(), &host, 1, CZynBaseTabWnd::Top);
    tabs.EnableTabListMenu();
    for (const char16_t* label : {u"Berlin", u"Hamburg", u"Munich"}) {
        pages.push_back(std::make_unique<CWnd>());
        pages.back()->Create(AfxRegisterWndClass(0), u"", WS_CHILD, CRect(), &tabs, UINT(100 + pages.size()));
        tabs.SetActiveTab(tabs.AddTab(pages.back().get(), label));
    }
    tabs.MoveWindow(0, 0, 400, 150);
    EXPECT_EQ(tabs.GetTabLabel(0), u"Berlin");
    EXPECT_EQ(tabs.GetTabLabel(2), u"Munich");
}

TEST_F(ZynTabWndTest, WhoIsInterruptedWhileHeRenamesATabGoesOnWithItsName)
{
    Open(CZynTabWnd::VS2005, 400, {u"Berlin", u"Hamburg"});
    tabs.EnableInPlaceEdit();
    tabs.StartRenameTab(0);
    test::Type(u"Ne");
    // A longer label elsewhere has the tabs laid out anew in the middle of typing; the field and
    // its text must outlast that.
    tabs.SetTabLabel(1, u"Hamburg 50 %");
    test::Type(u"w");
    const HWND edit = ::GetFocus();
    CWnd message; // which comes by itself
    message.CreateEx(0, AfxRegisterWndClass(0), nullptr, WS_POPUP | WS_VISIBLE, CRect(0, 0, 9, 9), nullptr, 0);
    // The host is disabled as it would be under a modal message box, and enabled before the
    // message goes so that it can be activated again.
    host.EnableWindow(FALSE);
    message.SetFocus();
    host.EnableWindow();
    message.DestroyWindow();
    ASSERT_TRUE(::IsWindow(edit));
    ::SetFocus(edit);
    test::Type(u"er");
    // A click on the page ends the editing and keeps the text: Ne, w and er make Newer, and
    // nothing of Berlin is left.
    test::Click(tabs, 200, 100);
    EXPECT_EQ(tabs.GetTabLabel(0), u"Newer");
}

TEST_F(ZynTabWndTest, AnyTabCanBeRenamedNotOnlyTheActiveOne)
{
    Open(CZynTabWnd::VS2005, 500, {u"Berlin", u"Hamburg", u"Munich"});
    tabs.EnableTabCloseButtons(CZynTabWnd::ActiveTab);
    tabs.EnableInPlaceEdit();
    // The renamed tab is once right and once left of the active one. Only the active tab has a
    // close button, so the field must be measured for the renamed tab.
    for (const auto& [active, renamed] : {std::pair(0, 2), std::pair(2, 0)}) {
        tabs.SetActiveTab(active);
        ASSERT_TRUE(tabs.StartRenameTab(renamed));
        CRect edit, tab;
        ::GetWindowRect(::GetFocus(), edit);
        tabs.ScreenToClient(edit);
        tabs.GetTabRect(renamed, tab);
        EXPECT_GE(edit.left, tab.left);
        EXPECT_LE(edit.right, tab.right);
    }
}

// The second tab doesn't fit into the strip of 200, so its field has to be cut to what is visible
// and still be wide enough to type in.
TEST_F(ZynTabWndTest, ANameThatIsLongerThanTheStripIsTypedWhereItIsSeen)
{
    Open(CZynTabWnd::Flat, 200, {u"January", u"Household expenses of this year"});
    tabs.EnableInPlaceEdit();
    ASSERT_TRUE(tabs.StartRenameTab(1));
    CRect field;
    CWnd::GetFocus()->GetWindowRect(field);
    tabs.ScreenToClient(field);
    EXPECT_GT(field.Width(), 50);
    EXPECT_LE(field.right, tabs.GetTabsRect().right);
}

// Labels mark their key with an ampersand, but the field works with the name as it's seen. A typed
// ampersand is therefore doubled in the label, and a name that wasn't changed keeps its key.
TEST_F(ZynTabWndTest, AnAmpersandInANewNameIsNoKey)
{
    Open(CZynTabWnd::VS2005, 500, {u"&Berlin", u"Hamburg"});
    tabs.EnableInPlaceEdit();
    const auto rename = [&](LPCTSTR name) {
        EXPECT_TRUE(tabs.StartRenameTab(0));
        test::Type(name);
        test::Key(VK_RETURN);
        return tabs.GetTabLabel(0);
    };
    EXPECT_EQ(rename(u"Berlin"), u"&Berlin") << "as it was";
    EXPECT_EQ(rename(u"R&D"), u"R&&D");
    EXPECT_EQ(rename(u"R&D"), u"R&&D");
    BSTR read = nullptr;
    // Child IDs begin at 1, so this is the first tab. The name is read out with the one ampersand
    // that is seen, and the caller has to free the string.
    tabs.get_accName(CComVariant(LONG(1)), &read);
    EXPECT_EQ(CString(read), u"R&D");
    ::SysFreeString(read);
    // Without prefixes an ampersand is an ordinary character, so it's stored as typed.
    tabs.SetLabelsNoPrefix();
    EXPECT_EQ(rename(u"A&B"), u"A&B");
}

// The page that had the focus is closed and none is left to take it. The next page to be added has
// to get it, so that typing can go on.
TEST_F(ZynTabWndTest, WhoClosesTheLastPageWritesInTheNextOne)
{
    Open(CZynTabWnd::VS2005, 500, {u"Berlin"});
    pages[0]->SetFocus();
    tabs.CloseTabWnd(pages[0].get());
    pages.push_back(std::make_unique<CWnd>());
    pages.back()->Create(AfxRegisterWndClass(0), u"", WS_CHILD, CRect(), &tabs, 200);
    tabs.AddTab(pages.back().get(), u"Hamburg");
    EXPECT_EQ(::GetFocus(), pages.back()->m_hWnd);
}

TEST_F(ZynTabWndTest, BesideAListOfTabsThereIsRoomForTheButtonOfANewOne)
{
    tabs.EnableAutoColor();
    Open(CZynTabWnd::VS2005, 400, {u"Berlin"});
    tabs.EnableTabListMenu();
    tabs.EnableNewTab();
    std::set<COLORREF> colors;
    for (int i = 0; i < 9; i++) {
        pages.push_back(std::make_unique<CWnd>());
        pages.back()->Create(AfxRegisterWndClass(0), u"", WS_CHILD, CRect(), &tabs, UINT(200 + i));
        tabs.SetActiveTab(tabs.AddTab(pages.back().get(), u"Hamburg"));
        colors.insert(tabs.GetTabBkColor(tabs.GetActiveTab()));
    }
    EXPECT_GT(colors.size(), 5u);
    // Twelve widths from 300 to 399 in steps of 9 make the tabs end at different points. The last
    // index is the button for a new tab, which must fit each time.
    for (int width = 300; width < 400; width += 9) {
        tabs.MoveWindow(0, 0, width, 150);
        EXPECT_LE(RectOf(tabs.GetTabsNum() - 1).right, tabs.GetTabsRect().right) << width;
    }
}
