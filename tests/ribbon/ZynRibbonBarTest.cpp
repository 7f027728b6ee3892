/*
 * Drives a ribbon bar inside a real top-level window and checks what it does from outside, by
 * rectangles, window states and a log. The fixture builds a fresh frame with its ribbon for each
 * test, lets pending messages run and empties the log. A test then changes the bar by calls,
 * clicks or keys, usually settles so that the layout catches up, and compares. Commands, closing,
 * dragging and minimizing arrive at the frame, which writes them to the shared log instead of
 * acting on most of them. TakeLog hands over that log, so its order and completeness are checked
 * together.
 */
#include "ribbon/ZynRibbonBar.h"
#include "app/ZynContextMenuManager.h"
#include "app/ZynThemeLook.h"
#include "app/ZynUserToolsManager.h"
#include "controls/ZynToolTipCtrl.h"
#include "core/ZynMessages.h"
#include "core/ZynRegistry.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "dialogs/ZynDialog.h"
#include "frames/ZynFrameWnd.h"
#include "menus/ZynPopupMenu.h"
#include "ribbon/ZynRibbonButtonsGroup.h"
#include "ribbon/ZynRibbonCaptionButton.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonContextCaption.h"
#include "ribbon/ZynRibbonEdit.h"
#include "ribbon/ZynRibbonMainButton.h"
#include "ribbon/ZynRibbonMinimizeButton.h"
#include "ribbon/ZynRibbonPanelMenu.h"
#include "ribbon/ZynRibbonQuickAccessToolbar.h"
#include "support/Program.h"
#include "theme/ZynVisualManager.h"

namespace
{

using Lines = std::vector<std::string>;
// States are kept in the registry below this path, in keys that end in the number given to
// SaveState, so tests use different numbers to stay apart.
constexpr LPCTSTR Profile = u"Software\\Test\\";
// PictureTools names a context of categories and is not a command, so it never goes through
// OnCommand.
enum : UINT { Paste = 1001, Copy = 1002, Table = 1003, Crop = 1004, PictureTools = 7 };

// The ribbon is its caption.
class Frame : public CZynFrameWnd
{
public:
    Frame()
    {
        // The window is 800 by 500, the size to which IsTheCaption returns after its extremes.
        Create(nullptr, u"Fox", WS_OVERLAPPEDWINDOW | WS_VISIBLE | WS_CLIPCHILDREN, CRect(100, 100, 900, 600));
        // The framework would otherwise disable commands for which the frame has no handler, and
        // it has none for those of the ribbon.
        m_bAutoMenuEnable = FALSE;
        bar.Create(this);
        mainButton.SetTabText(u"File");
        bar.SetMainButton(&mainButton, CSize(45, 45));
        bar.SetTabStyleMainButton();
        // Home has to be added first and Insert second, because both are fetched by their index
        // right after.
        Add(u"Home", Paste, u"Paste");
        home = bar.GetCategory(0);
        home->GetPanel(0)->Add(new CZynRibbonButton(Copy, u"Copy"));
        Add(u"Insert", Table, u"Table");
        insert = bar.GetCategory(1);
        // A context category has no visible tab until ShowContextCategories is called with its id,
        // so the tests start with two tabs.
        format = bar.AddContextCategory(u"Format", u"Picture Tools", PictureTools, 2);
        format->AddPanel(u"Size")->Add(new CZynRibbonButton(Crop, u"Crop"));
        CZynRibbonBar::Commands commands;
        commands.AddTail(Copy);
        // The zero is an entry of its own between the two commands and counts as one of the three.
        commands.AddTail(UINT(0));
        commands.AddTail(Table);
        bar.SetQuickAccessCommands(commands);
        bar.ForceRecalcLayout();
    }

    // The category's name serves for its one panel, too. The button is handed over to the panel,
    // and nothing here deletes it.
    void Add(LPCTSTR category, UINT id, LPCTSTR text)
    {
        bar.AddCategory(category)->AddPanel(category)->Add(new CZynRibbonButton(id, text));
    }

    // A control that sends a notification passes its handle in lParam, so only commands proper get
    // into the log. The line is written before onCommand runs, because that function may destroy
    // the bar. The base class is not asked.
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override
    {
        if (!lParam)
            Log().push_back("command " + std::to_string(LOWORD(wParam)));
        if (onCommand)
            onCommand();
        return TRUE;
    }
    // Enables whatever asks for its state, so buttons can be clicked although no handler exists.
    // Everything but these updates goes the usual way.
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override
    {
        if (code != CN_UPDATE_COMMAND_UI)
            return CZynFrameWnd::OnCmdMsg(id, code, extra, info);
        static_cast<CCmdUI*>(extra)->Enable();
        return TRUE;
    }
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        // Windows uses the low four bits of wParam itself, so they are masked before the
        // comparison: 0xF063 still counts as SC_CLOSE, 0xF060. Returning here keeps the frame
        // alive for the rest of the test.
        if (message == WM_SYSCOMMAND && (wParam & 0xFFF0) == SC_CLOSE) {
            Log().push_back("close");
            return 0;
        }
        // The default handling would start a loop that moves the window and waits for the mouse,
        // which would hold up the test.
        if (message == WM_NCLBUTTONDOWN && wParam == HTCAPTION) {
            Log().push_back("drag");
            return 0;
        }
        // Unlike the two messages above, this one is logged and still passed on to the base class.
        if (message == ZYLM_ON_TOGGLE_RIBBON_MINIMIZE_STATE)
            Log().push_back(wParam ? "minimized" : "restored");
        return CZynFrameWnd::WindowProc(message, wParam, lParam);
    }

    // Declared before the bar, which is given its address, so that it is built earlier and
    // destroyed later.
    CZynRibbonMainButton mainButton;
    CZynRibbonBar bar;
    CZynRibbonCategory* home;
    CZynRibbonCategory* insert;
    CZynRibbonCategory* format;
    // Empty unless a test sets it. It runs inside the handling of a command, while the bar is
    // still busy with the click.
    std::function<void()> onCommand;
};

// The toolbar's last button stands apart from the others.
class ApartLook : public CZynVisualManager
{
    // SetManagerClass gets only the runtime class, so an instance must be creatable from that.
    DECLARE_DYNCREATE(ApartLook)
public:
    int GetQatLeftOffset() override { return 90; }
};
IMPLEMENT_DYNCREATE(ApartLook, CZynVisualManager)

struct RibbonBarTest : Program {
    // The frame is created with new and never deleted here, as frame windows delete themselves
    // once their window is gone. The log is emptied at the end so that nothing from the start-up
    // shows in a test.
    RibbonBarTest() : frame(new Frame), bar(frame->bar)
    {
        app.m_pMainWnd = frame;
        test::Settle();
        TakeLog();
    }

    // The rectangle is in client coordinates of the bar. Tests that have to look before messages
    // are processed, or that aim at another window, call test::Click directly.
    void Click(const CRect& rect)
    {
        test::Click(bar, rect.CenterPoint().x, rect.CenterPoint().y);
        test::Settle();
    }
    // The place is looked up at the time of the click, so the layout must be up to date and the
    // command must be present.
    void Click(UINT id) { Click(bar.FindByID(id, TRUE, TRUE)->GetRect()); }
    // Width and height are those of the whole window, with its borders, not of the client area.
    void SetSize(int width, int height)
    {
        frame->SetWindowPos(nullptr, 0, 0, width, height, SWP_NOMOVE | SWP_NOZORDER);
        test::Settle();
    }
    // Many tests compare this height, since it tells a whole ribbon from a minimized, hidden or
    // collapsed one.
    int GetHeight()
    {
        CRect client;
        bar.GetClientRect(client);
        return client.Height();
    }

    // The order matters: the reference below is bound through this pointer, and members are
    // initialized in the order of their declaration.
    Frame* frame;
    CZynRibbonBar& bar;
};

TEST_F(RibbonBarTest, TheToolbarsLastButtonStandsBesideAContextsCaption)
{
    CZynVisualManager::SetManagerClass(RUNTIME_CLASS(ApartLook));
    // The frame's constructor has turned the tab style on, so it is taken back here.
    bar.SetTabStyleMainButton(FALSE);
    bar.ShowContextCategories(PictureTools);
    bar.ForceRecalcLayout();
    const CRect caption = bar.FindContext(PictureTools)->GetRect();
    const CRect last = bar.GetQuickAccessToolbar().GetCustomizeButton()->GetRect();
    // An empty rectangle at the origin would pass the next comparison without any button being
    // there.
    EXPECT_FALSE(last.IsRectEmpty());
    EXPECT_LE(last.right, caption.left);
    // The class is set for the whole program, so it is put back for later tests. Failed
    // expectations above do not end the test, so this line is still reached.
    CZynVisualManager::SetManagerClass(nullptr);
}

TEST_F(RibbonBarTest, IsTheCaption)
{
    // WS_CAPTION consists of two bits, 0x00C00000. A window with WS_BORDER alone, 0x00800000,
    // would give a nonzero result without having a caption, hence the comparison with the whole
    // mask.
    EXPECT_FALSE((frame->GetStyle() & WS_CAPTION) == WS_CAPTION);
    Click(bar.GetCaptionButton(2).GetRect());
    EXPECT_EQ(TakeLog(), Lines{"close"});

    const CRect title = bar.GetCaptionTextRect();
    // Without a title of some width the clicks at its centre would hit something else, so the test
    // stops here.
    ASSERT_GT(title.Width(), 100);
    test::Click(bar, title.CenterPoint().x, title.CenterPoint().y);
    EXPECT_EQ(TakeLog(), Lines{"drag"});
    // The log is not read again in this test, so it does not matter what the double click adds to
    // it.
    test::DoubleClick(bar, title.CenterPoint().x, title.CenterPoint().y);
    test::Settle();
    EXPECT_TRUE(frame->IsZoomed());
    EXPECT_EQ(bar.GetCaptionButton(1).GetID(), UINT(SC_RESTORE));
    // A minimized window is not zoomed at that moment, but it will be once it is restored. A
    // layout made in between must not turn the middle button back into the one that maximizes.
    frame->ShowWindow(SW_MINIMIZE);
    bar.ForceRecalcLayout(); // as by a change of the theme
    frame->ShowWindow(SW_RESTORE);
    EXPECT_EQ(bar.GetCaptionButton(1).GetID(), UINT(SC_RESTORE));
    Click(bar.GetCaptionButton(1).GetRect());
    EXPECT_FALSE(frame->IsZoomed());

    CRect least;
    SetSize(20, 20); // as by hand
    frame->GetWindowRect(least);
    // The request for 20 by 20 is raised to the smallest size the system allows for a window.
    EXPECT_EQ(least.Size(), CSize(::GetSystemMetrics(SM_CXMINTRACK), ::GetSystemMetrics(SM_CYMINTRACK)));
    SetSize(280, 400); // there is room for nothing else
    EXPECT_EQ(GetHeight(), bar.GetCaptionHeight());
    SetSize(800, 500);
    // Caption and tabs alone do not reach this height. The 40 pixels more show that the panels are
    // back after the narrow window.
    EXPECT_GT(GetHeight(), bar.GetCaptionHeight() + bar.GetTabsHeight() + 40);
}

// Whatever becomes of the categories, the active one can be seen.
TEST_F(RibbonBarTest, ActiveCategoryIsAlwaysSeen)
{
    // Being active is not enough: the category must be shown and its tab must have a place in the
    // layout. With null, only the absence of an active category is checked.
    auto check = [&](CZynRibbonCategory* expected) {
        EXPECT_EQ(bar.GetActiveCategory(), expected);
        if (expected) {
            EXPECT_TRUE(bar.IsCategoryShown(expected));
            EXPECT_FALSE(expected->GetTab().GetRect().IsRectEmpty());
        }
    };
    check(frame->home);
    // A category whose context is hidden cannot be made active, and the refusal leaves Home where
    // it was.
    EXPECT_FALSE(bar.SetActiveCategory(frame->format));
    bar.ShowContextCategories(PictureTools);
    test::Settle();
    // Showing a context adds its tab but does not switch to it.
    check(frame->home);
    CZynRibbonContextCaption* context = bar.FindContext(PictureTools);
    EXPECT_EQ(context->GetRect().left, frame->format->GetTab().GetRect().left);
    // A click on the caption above the tabs activates the category of that context, as one on the
    // tab would.
    Click(context->GetRect());
    check(frame->format);
    bar.ShowContextCategories(PictureTools, FALSE);
    check(frame->home);
    bar.ToggleMinimize();
    bar.ShowContextCategories(PictureTools);
    test::Settle();
    // In a minimized ribbon a click on a tab opens its page as a popup. The assertion ensures that
    // there is one for the next step to close.
    Click(frame->format->GetTab().GetRect());
    ASSERT_TRUE(frame->format->GetTab().IsDroppedDown());
    // The popup belongs to a tab that now goes away, so it has to be closed along with it.
    bar.ShowContextCategories(PictureTools, FALSE);
    EXPECT_EQ(bar.GetDroppedDown(), nullptr);
    bar.ToggleMinimize();
    Click(frame->insert->GetTab().GetRect());
    check(frame->insert);
    // The removed category is the active one. After this, frame->insert is not used again.
    bar.RemoveCategory(bar.GetCategoryIndex(frame->insert));
    check(frame->home);
    // Only Format is left, and its context is hidden, so there is no category to fall back on.
    bar.RemoveCategory(0);
    EXPECT_EQ(bar.GetActiveCategory(), nullptr);
    test::Settle();
    // Without an active category the bar keeps no room for panels.
    EXPECT_LE(GetHeight(), bar.GetCaptionHeight() + bar.GetTabsHeight());
}

// A long toolbar gives way to the captions of contexts; the room behind these is the title's.
TEST_F(RibbonBarTest, TitleFollowsTheCaptionsOfContexts)
{
    CZynRibbonBar::Commands commands;
    // The buttons go onto the panel first, so that the ids name elements of the bar by the time
    // the toolbar is filled with them. Ten of them are more than fits before the context's
    // caption.
    for (UINT id = 3000; id < 3010; ++id) {
        frame->home->GetPanel(0)->Add(new CZynRibbonButton(id, u"Contact sheet"));
        commands.AddTail(id);
    }
    bar.SetQuickAccessCommands(commands);
    bar.ShowContextCategories(PictureTools);
    test::Settle();
    const CRect context = bar.FindContext(PictureTools)->GetRect();
    EXPECT_LE(bar.GetQuickAccessToolbar().GetRect().right, context.left);
    // Together with the next line this leaves the title 0 to 9 pixels behind the context's
    // caption.
    EXPECT_GE(bar.GetCaptionTextRect().left, context.right);
    EXPECT_LT(bar.GetCaptionTextRect().left, context.right + 10);
}

TEST_F(RibbonBarTest, NothingOverlapsAtAnyWidth)
{
    bar.ShowContextCategories(PictureTools);
    // Seven tabs, with the three of the frame, are enough to make them shrink at small widths.
    for (int i = 0; i < 4; ++i)
        frame->Add(u"Some more", 2000 + UINT(i), u"More");
    bar.ShowMinimizeButton();
    // The widths go down, so each layout starts from a roomier one, and the last is the narrowest.
    for (int width : {1200, 800, 520, 420, 330}) {
        SetSize(width, 500);
        CRect client;
        bar.GetClientRect(client);
        CZynRibbonBar::Elements elements;
        bar.CollectVisible(elements);
        for (int i = 0; i < 3; ++i)
            elements.Add(&bar.GetCaptionButton(i));
        for (int i = 0; i < int(elements.GetSize()); ++i) {
            const CRect rect = elements[i]->GetRect();
            EXPECT_TRUE(rect.left >= client.left && rect.right <= client.right) << width << " " << i;
            // Looking only at earlier elements compares each pair once. IntersectRect returns zero
            // for an empty intersection, so elements may touch at their edges.
            for (int k = 0; k < i; ++k) {
                CRect common;
                EXPECT_FALSE(common.IntersectRect(rect, elements[k]->GetRect())) << width << " " << i << " " << k;
            }
        }
    }
    // The window still has the last width of the loop, 330, where the tabs no longer fit at full
    // size.
    EXPECT_GT(bar.GetTabsShrinkPercent(), 0);
}

TEST_F(RibbonBarTest, LongerTextsGetRoom)
{
    CZynRibbonCmdUI state;
    // The element is set by hand, as an update of the user interface would do it.
    state.m_pElement = bar.FindByID(Paste);
    const int before = state.m_pElement->GetRect().Width();
    state.SetText(u"Paste what was copied before\nV");
    // No layout is asked for here: the change of the text alone must lead to one.
    test::Settle();
    EXPECT_GT(state.m_pElement->GetRect().Width(), before + 20);
}

TEST_F(RibbonBarTest, ToolsComeIntoAMenuThatHadNone)
{
    CZynUserToolsManager tools(500, 501, 510);
    // The entry command is the id of the item called Tools below, which marks the place for the
    // tools.
    CZynValueScope entry(SystemInfo().m_nUserToolsEntryCmd, UINT(500));
    auto* button = static_cast<CZynRibbonButton*>(bar.FindByID(Paste));
    button->AddSubItem(new CZynRibbonButton(Crop, u"Special"));
    button->AddSubItem(new CZynRibbonButton(500, u"Tools"));
    button->m_bUserTools = TRUE;
    // Opening the menu is what brings the tools in, so the items are counted after it has been
    // open once.
    const auto open = [button] {
        button->ShowPopupMenu();
        test::Settle();
        button->ClosePopupMenu();
        test::Settle();
        return int(button->GetSubItems().GetSize());
    };
    // Without tools, the two items added above are all there is.
    EXPECT_EQ(open(), 2);
    tools.CreateNewTool();
    EXPECT_EQ(open(), 3);
    // A second opening must not add the same tool again: 2 items and 1 tool stay 3.
    EXPECT_EQ(open(), 3);
}

TEST_F(RibbonBarTest, CommandsMayRebuildOrDestroyTheBar)
{
    Click(Paste);
    EXPECT_EQ(TakeLog(), Lines{"command 1001"});
    // This removes the category with the very button whose click is being handled, so the bar must
    // not touch that button after sending the command.
    frame->onCommand = [&] { bar.RemoveCategory(0); };
    Click(Paste);
    EXPECT_EQ(TakeLog(), Lines{"command 1001"});
    EXPECT_EQ(bar.GetActiveCategory(), frame->insert);
    // Here the window itself goes away during the click. Insert is active by now, so Table can be
    // clicked.
    frame->onCommand = [&] { bar.DestroyWindow(); };
    Click(Table);
    EXPECT_EQ(TakeLog(), Lines{"command 1003"});
    EXPECT_FALSE(bar.GetSafeHwnd());
}

TEST_F(RibbonBarTest, APageThatWasJustShownDropsDownUnderItsTab)
{
    // The layout that follows gives Insert no place, so its tab has no usable rectangle when it is
    // shown again.
    frame->insert->SetVisible(FALSE);
    bar.ForceRecalcLayout();
    bar.ToggleMinimize();
    test::Settle();
    frame->insert->SetVisible(TRUE);
    // Neither a layout nor a settling comes between showing the category and activating it, so the
    // call itself has to find the tab's place before it opens the popup.
    EXPECT_TRUE(bar.SetActiveCategory(frame->insert));
    CRect tab = frame->insert->GetTab().GetRect(), popup;
    ASSERT_TRUE(frame->insert->GetTab().IsDroppedDown());
    frame->insert->GetTab().GetPopupMenu()->GetWindowRect(popup);
    // The popup's rectangle is in screen coordinates, the tab's in those of the bar, so they are
    // brought together first.
    bar.ClientToScreen(tab);
    // The popup may cover the last row of pixels of the tab.
    EXPECT_GE(popup.top, tab.bottom - 1);
    EXPECT_FALSE(tab.IsRectEmpty());
}

TEST_F(RibbonBarTest, MinimizesAndComesBackAfterARestart)
{
    const int whole = GetHeight();
    bar.ToggleMinimize();
    test::Settle();
    EXPECT_EQ(TakeLog(), Lines{"minimized"});
    EXPECT_LT(GetHeight(), whole - 40);
    bar.SetQuickAccessToolbarOnTop(FALSE);
    EXPECT_TRUE(bar.SaveState(Profile, 5));

    CZynRegistryHolder holder;
    BYTE* data = nullptr;
    UINT size = 0;
    ASSERT_TRUE(holder.GetRegistry().Open(u"Software\\Test\\ZylRibbonBar-5"));
    // The buffer is allocated by the call and belongs to the caller, who copies it and frees it
    // with delete[].
    ASSERT_TRUE(holder.GetRegistry().Read(u"QuickAccessToolbarCommands", &data, &size));
    const std::vector<BYTE> commands(data, data + size);
    delete[] data;
    // The stored bytes are fixed exactly, since states saved earlier must stay readable.
    EXPECT_EQ(commands, (std::vector<BYTE>{3, 0, 0xEA, 3, 0, 0, 0, 0, 0, 0, 0xEB, 3, 0, 0}));

    // A second frame in the same process takes the part of the restarted program, with a ribbon
    // built in the same way.
    auto* next = new Frame;
    const int fullHeight = next->bar.GetCategoryHeight();
    EXPECT_GT(fullHeight, 40);
    CZynRibbonBar::Commands none;
    // The constructor has put Copy on the toolbar. Emptying it first proves that the command found
    // later comes from the stored state.
    next->bar.SetQuickAccessCommands(none);
    EXPECT_TRUE(next->bar.LoadState(Profile, 5));
    next->RecalcLayout();
    test::Settle();
    EXPECT_TRUE(next->bar.IsMinimized());
    EXPECT_FALSE(next->bar.IsQuickAccessToolbarOnTop());
    EXPECT_TRUE(next->bar.GetQuickAccessToolbar().HasCommand(Copy));
    // With the toolbar below the ribbon, it lies lower than the tabs.
    EXPECT_GT(next->bar.GetQuickAccessToolbar().GetRect().top, next->home->GetTab().GetRect().top);
    next->DestroyWindow();

    bar.ShowMinimizeButton();
    // The second frame may have taken the focus, and the keys must reach the first one, which is
    // still minimized.
    frame->SetFocus();
    test::Key({VK_CONTROL, VK_F1});
    test::Settle();
    // Both frames write to the same log, so this also shows that loading the state did not report
    // a change.
    EXPECT_EQ(TakeLog(), Lines{"restored"});
    // The height may exceed the first one, because the toolbar now lies below the ribbon.
    EXPECT_GE(GetHeight(), whole);
}

TEST_F(RibbonBarTest, ALayoutThatWasStoredWithTheWholeRibbonBringsItBack)
{
    const int whole = GetHeight();
    ASSERT_TRUE(bar.SaveState(Profile, 21));
    bar.ToggleMinimize();
    ASSERT_TRUE(bar.SaveState(Profile, 22));
    // The bar is minimized at the start, so the sequence restores it, minimizes it and restores it
    // once more.
    for (int layout : {21, 22, 21}) {
        ASSERT_TRUE(bar.LoadState(Profile, layout));
        test::Settle();
        EXPECT_EQ(bar.IsMinimized(), layout == 22);
        EXPECT_EQ(GetHeight() == whole, layout == 21);
    }
    // A stored whole ribbon has to end this mode as well, not just the minimized state.
    bar.SetAutoHideMode(TRUE);
    ASSERT_TRUE(bar.IsAutoHideModeOn());
    ASSERT_TRUE(bar.LoadState(Profile, 21));
    EXPECT_FALSE(bar.IsAutoHideModeOn());
}

TEST_F(RibbonBarTest, NothingStaysPressedWhenTheMouseLetsGoElsewhere)
{
    // Coordinates refer to the element's own parent window, which is the bar in the first use and
    // a popup in the second.
    const auto slideOff = [this](CZynBaseRibbonElement& element) {
        const CPoint place = element.GetRect().CenterPoint();
        test::Move(*element.GetParentWnd(), place.x - 9, place.y); // the click that has opened a popup is over
        test::Move(*element.GetParentWnd(), place.x, place.y);
        test::Press();
        EXPECT_TRUE(element.IsPressed());
        // The button is let go over the frame, away from the element, so the element has to notice
        // that the press is over without seeing the release on itself.
        test::Move(*frame, 500, 400);
        test::Release();
        EXPECT_FALSE(element.IsPressed());
    };
    slideOff(*frame->home->FindByID(Paste));
    bar.ToggleMinimize();
    test::Settle();
    Click(frame->home->GetTab().GetRect());
    CZynRibbonBar::Elements shown;
    // A page that has dropped down has elements of its own with the same id, so the one in the
    // popup is looked for and not the one on the bar.
    bar.CollectByID(Paste, shown, TRUE);
    ASSERT_TRUE(shown[0]->IsInPopup());
    slideOff(*shown[0]);
    // Neither of the two presses has led to a command.
    EXPECT_EQ(TakeLog(), Lines{"minimized"});
}

TEST_F(RibbonBarTest, ItsButtonIsReleasedThoughItsMenuHasRebuiltTheToolbar)
{
    CZynContextMenuManager menus;
    bar.SetDisplayOptions(1);
    bar.ShowMinimizeButton();
    test::Settle();
    // The keys are arranged before the click, so that they come while the menu it opens is there.
    test::Later([] {
        test::Key(VK_UP); // the last: a simplified ribbon
        test::Key(VK_RETURN);
    });
    Click(bar.GetMinimizeButton()->GetRect());
    EXPECT_TRUE(bar.IsSimplifiedMode());
    // Choosing the item changes the mode while the button still belongs to an open menu, and the
    // pressed state must not outlast that.
    EXPECT_FALSE(bar.GetMinimizeButton()->IsPressed());
}

TEST_F(RibbonBarTest, ComesBackWithItsFrame)
{
    bar.ToggleMinimize();
    bar.GetQuickAccessToolbar().RemoveCommand(bar.FindByID(Copy));
    frame->GetFrameSupport()->SaveDockState(Profile);
    auto* next = new Frame;
    EXPECT_TRUE(next->GetFrameSupport()->LoadDockState(Profile));
    // Loading only reads the state; this step brings it onto the windows.
    next->GetFrameSupport()->ApplyDockState();
    test::Settle();
    EXPECT_TRUE(next->bar.IsWindowVisible());
    EXPECT_TRUE(next->bar.IsMinimized());
    // The new frame's constructor has added Copy and Table. Copy missing and Table present means
    // that the stored list has replaced the default one.
    EXPECT_FALSE(next->bar.GetQuickAccessToolbar().HasCommand(Copy));
    EXPECT_TRUE(next->bar.GetQuickAccessToolbar().HasCommand(Table));
    next->DestroyWindow();
}

// Commands that were handed over and wait to be applied are those that count.
TEST_F(RibbonBarTest, KeepsPendingCommands)
{
    CZynRibbonBar::Commands commands;
    commands.AddTail(Paste);
    bar.SetQuickAccessToolbarState(commands, TRUE);
    // This call only hands the commands over. They reach the toolbar when the messages are
    // processed.
    EXPECT_FALSE(bar.GetQuickAccessToolbar().HasCommand(Paste));
    // Saved while the toolbar still shows the old commands, so the waiting ones must be what is
    // written.
    EXPECT_TRUE(bar.SaveState(Profile, 6));
    test::Settle();
    EXPECT_TRUE(bar.GetQuickAccessToolbar().HasCommand(Paste));
    // Emptied so that Paste can only come back from the stored state.
    bar.SetQuickAccessCommands(CZynRibbonBar::Commands());
    EXPECT_TRUE(bar.LoadState(Profile, 6));
    EXPECT_TRUE(bar.GetQuickAccessToolbar().HasCommand(Paste));
}

TEST_F(RibbonBarTest, DescriptionsInTipsAreTranslated)
{
    // Keeps the description it is given, so the text can be read without a window for the tip.
    struct Tip : CZynToolTipCtrl {
        void SetDescription(CString text) override { description = text; }
        CString description;
    } tip;
    auto* button = frame->home->GetPanel(0)->GetElement(0);
    button->SetDescription(u"Adds it");
    GetUILanguageManager()->SetTranslator([](const CString& text, int, void*, BOOL, BOOL* store) -> LPCTSTR {
        *store = FALSE;
        return text == u"Adds it" ? u"Ajoute" : nullptr;
    });
    bar.OnPrepareToolTip(&tip, button);
    // The translator serves the whole program, so it is removed before anything else is compared.
    GetUILanguageManager()->SetTranslator(nullptr);
    EXPECT_EQ(tip.description, u"Ajoute");
}

TEST_F(RibbonBarTest, MakesRoomForFingers)
{
    const int whole = GetHeight(), button = frame->home->GetPanel(0)->GetElement(0)->GetRect().Height();
    frame->GetFrameSupport()->SetInputMode(1);
    test::Settle();
    EXPECT_GT(frame->home->GetPanel(0)->GetElement(0)->GetRect().Height(), button);
    const int roomy = GetHeight();
    EXPECT_GT(roomy, whole);
    // Added while the larger spacing is in force, to show that it also holds for panels that come
    // later.
    CZynRibbonPanel* later = frame->home->AddPanel(u"Later"); // has as much room
    auto* last = new CZynRibbonButton(2000, u"Last");
    later->Add(last);
    bar.ForceRecalcLayout();
    test::Settle();
    EXPECT_EQ(last->GetRect().Height(), frame->home->GetPanel(0)->GetElement(0)->GetRect().Height());
    bar.SetSimplifiedMode(TRUE); // which has its own, and gives them back
    bar.SetSimplifiedMode(FALSE);
    test::Settle();
    EXPECT_EQ(GetHeight(), roomy);
    frame->GetFrameSupport()->SetInputMode(0);
    test::Settle();
    // Going back must restore the exact height, so nothing of the larger spacing or of the
    // simplified mode may remain.
    EXPECT_EQ(GetHeight(), whole);
}

TEST_F(RibbonBarTest, HidesBehindAThinCaption)
{
    const int whole = GetHeight();
    bar.SetAutoHideMode(TRUE);
    test::Settle();
    // Hiding the ribbon also maximizes the frame.
    EXPECT_TRUE(frame->IsZoomed());
    const int thin = GetHeight();
    EXPECT_LT(thin, 40);
    CRect client;
    bar.GetClientRect(client);
    // A click on the strip, near its right end, brings the whole ribbon out.
    test::Click(bar, client.right - 10, 5);
    test::Settle();
    // The ribbon that is brought out may be a few pixels lower than the normal one, hence the
    // allowance of 5.
    EXPECT_GE(GetHeight(), whole - 5);
    Click(Paste);
    EXPECT_EQ(TakeLog(), Lines{"command 1001"});
    frame->GetClientRect(client);
    // A click into the frame below the ribbon makes it hide again.
    test::Click(*frame, client.CenterPoint().x, client.bottom - 5);
    test::Settle();
    EXPECT_EQ(GetHeight(), thin);

    // The Alt key brings the ribbon out as the click did, and Escape hides it. No settling
    // follows, so both take effect at once.
    test::Key(VK_MENU);
    EXPECT_GE(GetHeight(), whole - 5);
    test::Key(VK_ESCAPE);
    EXPECT_EQ(GetHeight(), thin);
    bar.ShowAutoHidePopup(TRUE);
    test::Key(VK_ESCAPE);
    EXPECT_EQ(GetHeight(), thin);
    bar.SetAutoHideMode(FALSE);
    test::Settle();
    EXPECT_GE(GetHeight(), whole - 5);
}

TEST_F(RibbonBarTest, LivesInADialog)
{
    const struct {
        DLGTEMPLATE dialog{WS_POPUP | WS_CAPTION | WS_VISIBLE, 0, 0, 10, 10, 300, 200};
        // A dialog template continues with its menu, class and title, and a zero word means none,
        // the standard class and an empty title. DLGTEMPLATE takes 18 bytes and these words need
        // an alignment of 2, so they follow without a gap.
        WORD menu = 0, windowClass = 0, title = 0;
    } dialogTemplate;
    struct Dialog : CZynDialog {
        // Enables Paste alone. The frame behind enables every command, so the state of Crop later
        // tells which of the two was asked.
        BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override
        {
            if (id != Paste || code != CN_UPDATE_COMMAND_UI)
                return CZynDialog::OnCmdMsg(id, code, extra, info);
            static_cast<CCmdUI*>(extra)->Enable();
            return TRUE;
        }
    } dialog;
    ASSERT_TRUE(dialog.CreateIndirect(&dialogTemplate.dialog, frame));
    CZynRibbonBar own;
    ASSERT_TRUE(own.Create(&dialog, WS_CHILD | WS_VISIBLE | CBRS_TOP | WS_TABSTOP));
    own.AddCategory(u"Home")->AddPanel(u"Home")->Add(new CZynRibbonButton(Paste, u"Paste"));
    test::Settle();
    // The dialog keeps its own caption, so the bar has none to draw.
    EXPECT_EQ(own.GetCaptionHeight(), 0);
    CRect client, place;
    dialog.GetClientRect(client);
    own.GetClientRect(place);
    EXPECT_EQ(place.Width(), client.Width());
    EXPECT_GT(place.Height(), 60);
    EXPECT_FALSE(own.FindByID(Paste)->GetRect().IsRectEmpty());
    EXPECT_TRUE((dialog.GetStyle() & WS_CAPTION) == WS_CAPTION);

    // Who has typed there goes on in the dialog, not in the frame behind it.
    CEdit field;
    field.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP, CRect(10, 250, 90, 270), &dialog, 5);
    auto* name = new CZynRibbonEdit(Copy, 80);
    own.GetCategory(0)->GetPanel(0)->Add(name);
    own.ForceRecalcLayout();
    test::Settle();
    field.SetFocus();
    // The click moves the focus into the edit that the ribbon element hosts, and Return must give
    // it back to the field that had it.
    test::Click(*name->GetHostedWindow(), 5, 5);
    test::Key(VK_RETURN);
    EXPECT_EQ(CWnd::GetFocus(), &field);

    // Tab leads into it, from its tab to its last field, and on to the dialog's next one.
    for (int round = 0; round < 2; ++round) {
        test::Key(VK_TAB);
        EXPECT_EQ(CWnd::GetFocus(), &own);
        // The first Tab gave the focus to the bar, and three more lead to the edit. With the one
        // that leaves, a round takes five.
        for (int element = 0; element < 3; ++element)
            test::Key(VK_TAB);
        EXPECT_EQ(CWnd::GetFocus(), name->GetHostedWindow());
        test::Key(VK_TAB);
        EXPECT_EQ(CWnd::GetFocus(), &field);
    }

    // Its menus ask the dialog, not the frame behind it.
    auto* more = new CZynRibbonButton(0, u"More");
    for (const UINT command : {Paste, Crop})
        more->AddSubItem(new CZynRibbonButton(command, u"Item"));
    own.GetCategory(0)->GetPanel(0)->Add(more);
    own.ForceRecalcLayout();
    test::Settle();
    const CPoint point = more->GetRect().CenterPoint();
    test::Click(own, point.x, point.y);
    auto* menu = dynamic_cast<CZynRibbonPanelMenu*>(CZynPopupMenu::GetActiveMenu());
    ASSERT_TRUE(menu);
    const CZynRibbonPanel* items = menu->GetPanelMenuBar().GetPanel();
    EXPECT_FALSE(items->GetElement(0)->IsDisabled());
    // The frame would have enabled this one, so its being disabled shows that the dialog has
    // answered.
    EXPECT_TRUE(items->GetElement(1)->IsDisabled());
    dialog.DestroyWindow();

    // A plain window is neither a frame nor a dialog, and the bar refuses such a parent.
    CWnd plain;
    plain.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP, CRect(0, 0, 9, 9), nullptr, 0);
    CZynRibbonBar refused;
    EXPECT_FALSE(refused.Create(&plain));
}

TEST_F(RibbonBarTest, ShowsThePreviewAlone)
{
    bar.ShowContextCategories(PictureTools);
    bar.SetPrintPreviewMode(TRUE);
    test::Settle();
    EXPECT_EQ(bar.GetActiveCategory(), bar.GetPrintPreviewCategory());
    EXPECT_FALSE(bar.IsCategoryShown(frame->home));
    // The click only sends the command. Leaving the preview is up to the program, which does it by
    // the call below.
    Click(AFX_ID_PREVIEW_CLOSE);
    EXPECT_EQ(TakeLog(), Lines{"command " + std::to_string(AFX_ID_PREVIEW_CLOSE)});
    bar.SetPrintPreviewMode(FALSE);
    test::Settle();
    EXPECT_EQ(bar.GetActiveCategory(), frame->home);
    EXPECT_TRUE(bar.IsCategoryShown(frame->insert));

    // Format is active when the preview begins and loses its tab during it, so the preview cannot
    // simply return to it.
    bar.SetActiveCategory(frame->format);
    bar.SetPrintPreviewMode(TRUE);
    bar.ShowContextCategories(PictureTools, FALSE);
    bar.SetPrintPreviewMode(FALSE);
    EXPECT_EQ(bar.GetActiveCategory(), frame->home); // the page that was active has no tab now

    // Another document comes to the front, and back.
    bar.SetPrintPreviewMode(TRUE);
    frame->home->SetVisible(FALSE);
    // The choice is accepted but waits: the preview stays active, and Insert comes up when it
    // ends.
    EXPECT_TRUE(bar.SetActiveCategory(frame->insert));
    EXPECT_EQ(bar.GetActiveCategory(), bar.GetPrintPreviewCategory());
    EXPECT_FALSE(bar.IsCategoryShown(frame->insert));
    bar.SetPrintPreviewMode(FALSE);
    EXPECT_EQ(bar.GetActiveCategory(), frame->insert);
    EXPECT_FALSE(bar.IsCategoryShown(frame->home));
}

// The last buttons beside the tabs act on the document that is maximized now.
TEST_F(RibbonBarTest, HasTheButtonsOfAMaximizedDocument)
{
    struct Document : CFrameWnd {
        LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            // Commands of the system are noted and not carried out, so the document stays as it is
            // after the click.
            if (message != WM_SYSCOMMAND)
                return CFrameWnd::WindowProc(message, wParam, lParam);
            Log().push_back(std::to_string(wParam & 0xFFF0));
            return 0;
        }
        // The base class would delete the object here, but these documents are local variables.
        void PostNcDestroy() override {}
    } first, second;
    for (Document* document : {&first, &second})
        document->Create(nullptr, u"", WS_CHILD | WS_SYSMENU | WS_MAXIMIZEBOX, CRect(0, 0, 9, 9), frame);
    const CZynRibbonButtonsGroup& buttons = bar.GetCaptionElements();
    bar.SetMDIChildSystemButtons(TRUE, &first);
    EXPECT_EQ(buttons.GetCount(), 2);
    // The buttons for the second document take the place of the first one's, so there are still
    // two.
    bar.SetMDIChildSystemButtons(TRUE, &second);
    EXPECT_EQ(buttons.GetCount(), 2);
    for (const BOOL left : {FALSE, TRUE})
        bar.AddTabElement(new CZynRibbonButton(Paste, u"Paste"), left);
    // Removes the elements added on either side of the tabs but leaves the document's buttons,
    // though they stand in the same row.
    bar.RemoveTabElements();
    EXPECT_EQ(buttons.GetCount(), 2);
    EXPECT_EQ(bar.GetTabElements().GetCount(), 0);
    bar.ForceRecalcLayout();
    test::Settle();
    // With the first document gone, a button that still referred to it could not produce the entry
    // expected below.
    first.DestroyWindow();
    Click(buttons.GetButton(1)->GetRect());
    EXPECT_EQ(TakeLog(), Lines{std::to_string(SC_CLOSE)});
    bar.SetMDIChildSystemButtons(FALSE, nullptr);
    EXPECT_EQ(buttons.GetCount(), 0);
}

TEST_F(RibbonBarTest, TakesTheLookOfItsTheme)
{
    CZynThemeLook look = CZynThemeLook::Of(5);
    frame->ApplyThemeLook(look);
    EXPECT_FALSE(bar.IsTabStyleMainButton());
    EXPECT_FALSE(bar.GetMinimizeButton());
    look = CZynThemeLook::Of(20);
    frame->ApplyThemeLook(look);
    EXPECT_TRUE(bar.IsTabStyleMainButton());
    EXPECT_TRUE(bar.GetMinimizeButton());
    EXPECT_EQ(frame->mainButton.GetTabText(), u"File");
    frame->mainButton.SetTabText(u"Datei"); // in the language of the program
    // Each theme switches the style of the main button. Going through both must not replace the
    // program's text by a default one.
    for (int theme : {5, 20}) {
        look = CZynThemeLook::Of(theme);
        frame->ApplyThemeLook(look);
    }
    EXPECT_EQ(frame->mainButton.GetTabText(), u"Datei");
}

TEST_F(RibbonBarTest, TellsScreenReadersOfItsParts)
{
    VARIANT self{}, child{}, end{};
    // Left at zero, self stands for the bar itself, while its parts are numbered from 1.
    self.vt = child.vt = VT_I4;
    LONG count = 0;
    EXPECT_EQ(bar.get_accChildCount(&count), S_OK);
    // File, quick access toolbar, tabs, category, three caption buttons
    EXPECT_EQ(count, 7);
    child.lVal = 1;
    BSTR name = nullptr;
    // The string belongs to the caller, who has to free it.
    EXPECT_EQ(bar.get_accName(child, &name), S_OK);
    EXPECT_EQ(CString(name), u"Application menu");
    ::SysFreeString(name);
    EXPECT_EQ(bar.accNavigate(NAVDIR_LASTCHILD, self, &end), S_OK);
    EXPECT_EQ(end.lVal, 7);
    // There is nothing after the last part, and S_FALSE says so without being an error.
    EXPECT_EQ(bar.accNavigate(NAVDIR_NEXT, end, &end), S_FALSE);
}

}
