/*
 * Drives a tab window with mouse and keyboard input and compares its tabs, written as one string,
 * with what is expected. Tabs lays them out with fixed widths, so that the tests can aim at them
 * by x position. Host is the parent: it notes the messages sent to it, refuses some on request and
 * runs handlers that change the tabs while they are still telling it something. The fixture puts
 * the tabs into the host and six hidden pages into the tabs; a page is only seen once its tab is
 * active.
 */
#include "menus/ZynBaseTabWnd.h"

#include <functional>

#include "bars/ZynDockingControlBar.h"
#include "controls/ZynEdit.h"
#include "core/ZynMessages.h"
#include "editor/ZynEditCtrl.h"
#include "platform/gdi/Icons.h"
#include "resources/drawing/Ids.h"
#include "support/Hand.h"
#include "support/Program.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"

namespace
{

// Tabs in a row, 50 pixels wide unless their label says otherwise, on windows without a life of their own.
class Tabs : public CZynBaseTabWnd
{
public:
    // The parent is asked before anything changes, so a refusal leaves the index and both pages as
    // they were. It isn't asked about a tab that doesn't exist.
    BOOL SetActiveTab(int index) override
    {
        if (!GetTab(index) || FireChangingActiveTab(index))
            return FALSE;
        // GetActiveWnd follows m_nActiveTab, so the old page has to be fetched before the index
        // moves on. After that the same call gives the page to show.
        if (CWnd* old = GetActiveWnd())
            old->ShowWindow(SW_HIDE);
        m_nActiveTab = index;
        GetActiveWnd()->ShowWindow(SW_SHOW);
        return TRUE;
    }
    void RecalcLayout() override
    {
        int x = 0;
        for (const auto& tab : m_tabs) {
            // A hidden tab keeps its place in m_tabs but takes no width. A, Wide and C start at 0,
            // 50 and 200.
            int width = !tab->m_bVisible ? 0 : tab->m_strLabel == u"Wide" ? 150 : 50;
            tab->m_rect = CRect(x, 0, x + width, 20);
            x += width;
        }
    }
    BOOL IsPtInTabArea(CPoint point) const override { return CRect(0, 0, 400, 20).PtInRect(point); }
    void CalcEditRect(CRect& rect) const override { rect.DeflateRect(1, 1); }

    // Writes the labels in order, with * behind the active tab and - behind a hidden one, then a
    // space. An active B before a hidden A gives "B* A- ".
    std::string Order() const
    {
        std::string order;
        for (int i = 0; i < GetTabsNum(); i++) {
            order += CStringA(GetTabLabel(i));
            order += i == m_nActiveTab ? "*" : "";
            order += IsTabVisible(i) ? " " : "- ";
        }
        return order;
    }
};

class Host : public CWnd
{
public:
    // changed starts at -2 because -1 is what the tabs report when none is active any more.
    int changing = -1, changed = -2, moves = 0, swaps = 0, renames = 0;
    int changes = 0;
    BOOL refuse = FALSE;
    CString tip;
    std::function<void()> onChanged, onRenamed;

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        if (message == ZYLM_ON_CHANGING_ACTIVE_TAB)
            return changing = int(wParam), refuse;
        if (message == ZYLM_ONCHANGE_ACTIVE_TAB) {
            changed = int(wParam);
            changes++;
            if (onChanged)
                onChanged();
        }
        // Counts a move from place 0 to place 1 only.
        if (message == ZYLM_ON_MOVE_TAB)
            moves += int(wParam) == 0 && int(lParam) == 1;
        if (message == ZYLM_ON_SWAP_TABS)
            return swaps++, refuse;
        if (message == ZYLM_ON_RENAME_TAB) {
            renames++;
            if (onRenamed)
                onRenamed();
        }
        return CWnd::WindowProc(message, wParam, lParam);
    }
};

class ZynBaseTabWndTest : public Program
{
public:
    ZynBaseTabWndTest()
    {
        host.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, 100, 100, 400, 200, nullptr, nullptr);
        // Without CS_DBLCLKS Windows would send no double clicks, and renaming starts with one.
        tabs.Create(AfxRegisterWndClass(CS_DBLCLKS), u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 400, 200), &host, 1);
        for (CWnd& page : pages)
            page.Create(AfxRegisterWndClass(0), u"", WS_CHILD, CRect(0, 20, 400, 200), &tabs,
                        UINT(100 + (&page - pages)));
    }
    // The tabs and pages are children of the host, so their windows go with it while their objects
    // still exist.
    ~ZynBaseTabWndTest() override { host.DestroyWindow(); }

    // Takes the next unused page for each label, so a test can add six at most, removed ones
    // included.
    void Add(std::initializer_list<const char16_t*> labels)
    {
        for (const char16_t* label : labels)
            tabs.AddTab(&pages[count++], label, -1, FALSE);
    }

    Host host;
    Tabs tabs;
    CWnd pages[6];
    int count = 0;
};

}

// The active index has to follow its tab. B goes from 1 to 2 when D comes before it, stays there
// when C behind it goes, and is back at 1 when D goes.
TEST_F(ZynBaseTabWndTest, TheSameTabStaysActiveWhileOthersComeAndGo)
{
    Add({u"A", u"B", u"C"});
    tabs.SetActiveTab(1);
    EXPECT_EQ("A B* C ", tabs.Order());

    tabs.InsertTab(&pages[3], u"D", 0, -1, FALSE);
    EXPECT_EQ("D A B* C ", tabs.Order());
    tabs.RemoveTab(3);
    EXPECT_EQ("D A B* ", tabs.Order());
    tabs.RemoveTab(0);
    EXPECT_EQ("A B* ", tabs.Order());
    tabs.MoveTab(1, 0);
    EXPECT_EQ("B* A ", tabs.Order());
    EXPECT_EQ(0, host.changed);
    tabs.ShowTab(1, FALSE);
    EXPECT_EQ("B* A- ", tabs.Order());
    tabs.InsertTab(&pages[4], u"E", 0, -1, FALSE);
    EXPECT_EQ("E B* A- ", tabs.Order());
    EXPECT_TRUE(pages[1].IsWindowVisible()) << "where somebody may be writing";
}

// The next visible tab behind takes over, as C does for B. With D and C hidden there is none, so A
// in front gets its turn. With nothing visible the index is -1.
TEST_F(ZynBaseTabWndTest, TheNearestTabFollowsTheActiveOne)
{
    Add({u"A", u"B", u"C", u"D"});
    tabs.SetActiveTab(1);
    tabs.RemoveTab(1);
    EXPECT_EQ("A C* D ", tabs.Order());
    EXPECT_FALSE(pages[1].IsWindowVisible()) << "it would lie over the next one";
    tabs.ShowTab(2, FALSE);
    tabs.ShowTab(1, FALSE);
    EXPECT_EQ("A* C- D- ", tabs.Order()) << "nothing visible behind it";
    tabs.ShowTab(0, FALSE);
    EXPECT_EQ(-1, tabs.GetActiveTab());
    tabs.ShowTab(2, TRUE, TRUE, FALSE);
    EXPECT_EQ("A- C- D* ", tabs.Order()) << "the only one";

    tabs.RemoveAllTabs();
    EXPECT_EQ(-1, host.changed);
    EXPECT_EQ(0, tabs.GetTabsNum());
}

// D was clicked before B, so closing B goes back to D and not to the neighbour C. D had index 3
// when it was clicked and has 1 now, so remembering the index wouldn't do.
TEST_F(ZynBaseTabWndTest, ClosingGoesBackToTheTabBefore)
{
    tabs.m_bActivatePrevious = TRUE;
    Add({u"A", u"B", u"C", u"D"});
    test::Click(tabs, 175, 10); // D
    test::Click(tabs, 75, 10);  // B
    tabs.RemoveTab(0);
    tabs.RemoveTab(0);
    EXPECT_EQ("C D* ", tabs.Order());
}

TEST_F(ZynBaseTabWndTest, AClickActivatesUnlessTheParentForbidsIt)
{
    Add({u"A", u"B", u"C"});
    test::Click(tabs, 75, 10);
    EXPECT_EQ("A B* C ", tabs.Order());
    EXPECT_EQ(1, host.changed);
    host.refuse = TRUE;
    test::Click(tabs, 125, 10);
    EXPECT_EQ("A B* C ", tabs.Order());
    EXPECT_EQ(2, host.changing);
    EXPECT_EQ(1, host.changed);

    host.refuse = FALSE;
    tabs.m_bActivateOnButtonUp = TRUE;
    test::Move(tabs, 125, 10);
    test::Press();
    EXPECT_EQ("A B* C ", tabs.Order());
    test::Move(tabs, 25, 10);
    test::Release();
    EXPECT_EQ("A B* C ", tabs.Order()) << "released elsewhere";
    test::Click(tabs, 125, 10);
    EXPECT_EQ("A B C* ", tabs.Order());
}

// Wide covers 50 to 200, so the drag reaches it at x = 50. After the exchange it covers 0 to 150,
// and a mouse left at 50 would be over it again and change them back with the next move. So the
// mouse is put to 175, in the middle of A.
TEST_F(ZynBaseTabWndTest, ADraggedTabChangesPlacesOnceWithAWideOne)
{
    Add({u"A", u"Wide", u"C"});
    test::Move(tabs, 25, 10);
    test::Press();
    for (int x = 30; x <= 50; x += 10)
        test::Move(tabs, x, 10);
    EXPECT_EQ("Wide A* C ", tabs.Order());
    CPoint point;
    ::GetCursorPos(&point);
    tabs.ScreenToClient(&point);
    EXPECT_EQ(175, point.x) << "still in the middle of the dragged tab";
    test::Release();
    EXPECT_EQ("Wide A* C ", tabs.Order());
    EXPECT_EQ(1, host.moves);
    EXPECT_EQ(1, host.swaps);
}

// A goes to index 1, past C and D to 3, and back to 2. The tabs it passes move up by one instead
// of changing places with it: first B C D A, then B C A D.
TEST_F(ZynBaseTabWndTest, ADragThatIsGivenUpPutsTheTabBack)
{
    Add({u"A", u"B", u"C", u"D"});
    test::Move(tabs, 25, 10);
    test::Press();
    for (int x : {75, 175, 125}) // over some of them at once
        test::Move(tabs, x, 10);
    EXPECT_EQ("B C A* D ", tabs.Order()) << "the others keep theirs";
    tabs.SendMessage(WM_CANCELMODE);
    EXPECT_EQ("A* B C D ", tabs.Order());
    test::Release();
    EXPECT_EQ("A* B C D ", tabs.Order());
    // The first step led from 0 to 1, which Host would have counted. So a move is not told while
    // the drag goes on.
    EXPECT_EQ(0, host.moves);
}

TEST_F(ZynBaseTabWndTest, ADragIsGivenUpAfterItsTabHasGone)
{
    Add({u"A", u"B", u"C"});
    test::Move(tabs, 25, 10);
    test::Press();
    for (int x : {75, 125})
        test::Move(tabs, x, 10);
    // This is the dragged tab itself, at the end of B C A. Cancelling mustn't take another one
    // back to where A came from.
    tabs.RemoveTab(2);
    const std::string order = tabs.Order();
    tabs.SendMessage(WM_CANCELMODE);
    EXPECT_EQ(order, tabs.Order());
    test::Release();
}

TEST_F(ZynBaseTabWndTest, TabsMayComeWhileOneIsPressedOrDragged)
{
    Add({u"A", u"B", u"C"});
    test::Move(tabs, 25, 10);
    test::Press();
    // D pushes A from 0 to 1, the very move that Host counts, but without a drag.
    tabs.InsertTab(&pages[3], u"D", 0, -1, FALSE);
    test::Release();
    EXPECT_EQ(0, host.moves) << "nobody has moved it";

    // Lets the time for a double click pass, as the next press comes at the same place.
    test::Pass(600);
    test::Press(); // D
    test::Move(tabs, 125, 10);
    tabs.InsertTab(&pages[4], u"E", 0, -1, FALSE);
    ASSERT_EQ("E A B D* C ", tabs.Order());
    tabs.SendMessage(WM_CANCELMODE);
    // D started at 0, but E has come in front since, so its old place is 1 now.
    EXPECT_EQ("E D* A B C ", tabs.Order());
    test::Release();

    test::Move(tabs, 175, 10); // B
    test::Press();
    test::Move(tabs, 25, 10);
    tabs.RemoveTab(3);
    ASSERT_EQ("B* E D C ", tabs.Order());
    tabs.SendMessage(WM_CANCELMODE);
    // B started at 3. A, which stood before it, has gone, so it returns to 2.
    EXPECT_EQ("E D B* C ", tabs.Order());
    test::Release();
}

// Two colors serve three tabs in turn, so C gets the first one again. B keeps the second after its
// move, though its index is then 0.
TEST_F(ZynBaseTabWndTest, AutomaticColorsStayWithTheirTabs)
{
    tabs.SetAutoColors({RGB(1, 0, 0), RGB(2, 0, 0)});
    tabs.EnableAutoColor();
    tabs.SetAutoColors({RGB(1, 0, 0), RGB(2, 0, 0)});
    Add({u"A", u"B", u"C"});
    EXPECT_EQ(RGB(1, 0, 0), tabs.GetTabBkColor(2));
    EXPECT_EQ(RGB(2, 0, 0), tabs.GetTabBkColor(1));
    tabs.MoveTab(1, 0);
    EXPECT_EQ(RGB(2, 0, 0), tabs.GetTabBkColor(0));
    tabs.EnableAutoColor(FALSE);
    EXPECT_EQ(COLORREF(-1), tabs.GetTabBkColor(0));
}

TEST_F(ZynBaseTabWndTest, LinesOfImagesAreSeenInDarkAndLightThemes)
{
    const auto isLight = [&] {
        HICON icon = tabs.GetImageList()->ExtractIcon(0);
        const platform::IconPixels image = platform::PixelsOfIcon(icon);
        const bool found = std::any_of(image.pixels, image.pixels + image.width * image.height,
                                       [](std::uint32_t pixel) { return (pixel & 0xFF) > 0x80; });
        ::DestroyIcon(icon);
        return found;
    };
    tabs.m_bThemedImages = TRUE;
    ASSERT_TRUE(tabs.SetImageList(IDR_EXPLORER_GLYPHS, 16));
    // Going back to 43 shows that the images turn dark again after having been light.
    for (int theme : {43, 44, 43}) {
        CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(theme));
        EXPECT_EQ(theme == 44, isLight()) << theme;
    }
    CZynVisualManager::SetManagerClass(nullptr);
}

TEST_F(ZynBaseTabWndTest, ATabIsRenamedInPlace)
{
    Add({u"A", u"B"});
    tabs.EnableInPlaceEdit();
    test::DoubleClick(tabs, 25, 10);
    test::Type(u"New");
    test::Key(VK_RETURN);
    EXPECT_EQ("New* B ", tabs.Order());
    EXPECT_EQ(1, host.renames);

    test::DoubleClick(tabs, 25, 10);
    test::Type(u"Other");
    test::Key(VK_ESCAPE);
    EXPECT_EQ("New* B ", tabs.Order());
    test::DoubleClick(tabs, 25, 10);
    test::Type(u"Last");
    test::Click(tabs, 200, 100);
    EXPECT_EQ("Last* B ", tabs.Order()) << "a click elsewhere takes it";
    EXPECT_EQ(nullptr, ::GetCapture());
    test::DoubleClick(tabs, 25, 10);
    test::Type(u"End");
    test::Click(tabs, 75, 10);
    EXPECT_EQ("End B* ", tabs.Order()) << "and does what it is meant for";
}

TEST_F(ZynBaseTabWndTest, ASecondClickMissesATabThatHasMovedUnderTheMouse)
{
    Add({u"A", u"B", u"C"});
    // The first click activates B, and then the parent widens A to 150. The second click at 75
    // therefore falls on A, which mustn't become active by it.
    host.onChanged = [&] { tabs.SetTabLabel(0, u"Wide"); };
    test::DoubleClick(tabs, 75, 10);
    EXPECT_EQ("Wide B* C ", tabs.Order());
}

// The window text of the two edit windows is what the user has written, so a new label mustn't
// overwrite it. A plain page takes the label as its title.
TEST_F(ZynBaseTabWndTest, ANewNameLeavesWhatIsWrittenOnThePage)
{
    CZynEdit field;
    CZynEditCtrl editor;
    field.Create(WS_CHILD, CRect(), &tabs, 50);
    editor.Create(WS_CHILD, CRect(), &tabs, 51);
    int tab = 0;
    for (CWnd* page : std::initializer_list<CWnd*>{&field, &editor, &pages[0]}) {
        page->SetWindowText(u"Written");
        tabs.AddTab(page, u"Old", -1, FALSE);
        tabs.SetTabLabel(tab++, u"New");
        CString text;
        page->GetWindowText(text);
        EXPECT_EQ(page == &pages[0] ? u"New" : u"Written", text);
    }
    tabs.m_bWrapWindows = TRUE;
    tabs.RemoveTab(0);
    tabs.AddTab(&field, u"Old", -1, TRUE);
    tabs.SetTabLabel(2, u"New");
    CString caption;
    auto* pane = static_cast<CZynDockingControlBar*>(field.GetParent());
    pane->GetWindowText(caption);
    EXPECT_TRUE(u"New" == caption && pane->HasGripper()) << "of the pane that it can be taken out in";
    // field and editor are locals and go before the fixture destroys the tabs, so the tabs have to
    // let go of them first.
    tabs.RemoveAllTabs();
}

TEST_F(ZynBaseTabWndTest, AParentMayChangeEverythingThatItIsToldOf)
{
    Add({u"A", u"B", u"C"});
    // The handler takes itself out first, so that a change reported by RemoveAllTabs doesn't run
    // it again.
    host.onChanged = [&] { std::exchange(host.onChanged, nullptr), tabs.RemoveAllTabs(); };
    test::Click(tabs, 75, 10);
    EXPECT_EQ("", tabs.Order());

    Add({u"D", u"E"});
    tabs.EnableInPlaceEdit();
    // Removes the tab that is being renamed, so E has index 0 when the parent returns. A name
    // written to that index afterwards would land on E.
    host.onRenamed = [&] { tabs.RemoveTab(0); };
    test::DoubleClick(tabs, 25, 10);
    test::Type(u"New");
    test::Key(VK_RETURN);
    EXPECT_EQ("E* ", tabs.Order()) << "its neighbour keeps its name";

    host.onChanged = [&] { tabs.DestroyWindow(); };
    Add({u"F"});
    test::Click(tabs, 75, 10);
    EXPECT_FALSE(tabs.GetSafeHwnd());
}

TEST_F(ZynBaseTabWndTest, APageThatClosesTakesItsTabAlong)
{
    Add({u"A", u"B"});
    tabs.CloseTabWnd(&pages[0]);
    EXPECT_EQ("B* ", tabs.Order());

    class Form : public CDialog
    {
        // The base class would only call EndDialog, which doesn't destroy a dialog that was
        // created without a modal loop.
        void OnCancel() override { DestroyWindow(); }
    } form;
    const struct {
        DLGTEMPLATE header{WS_CHILD | DS_CONTROL, 0, 0, 0, 0, 60, 40};
        WORD rest[3]{}; // neither menu nor class nor title
    } dialog;
    ASSERT_TRUE(form.CreateIndirect(&dialog.header, &tabs));
    tabs.AddTab(&form, u"C");
    tabs.CloseTabWnd(&form);
    EXPECT_EQ("B* ", tabs.Order());
}

TEST_F(ZynBaseTabWndTest, AHiddenTabIsToldOnce)
{
    Add({u"A", u"B"});
    host.changes = 0;
    tabs.ShowTab(0, FALSE);
    EXPECT_EQ(1, host.changes);
    EXPECT_EQ("A- B* ", tabs.Order());
}

TEST_F(ZynBaseTabWndTest, NoTabStaysHotWhenTheMouseLeavesAfterAClick)
{
    Add({u"A", u"B"});
    tabs.m_bHotTracking = TRUE;
    test::Click(tabs, 25, 10);
    EXPECT_EQ(0, tabs.GetHotTab());
    test::Move(tabs, -50, -50);
    EXPECT_EQ(-1, tabs.GetHotTab());
    EXPECT_EQ(nullptr, ::GetCapture());
}
