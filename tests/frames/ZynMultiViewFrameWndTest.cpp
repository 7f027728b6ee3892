/*
 * Drives a frame that shows several views in the same place, one at a time, and makes them when
 * they are wanted. The views count themselves in theViews, write to the log on their first update
 * and leave their state at activation in theActivated, so the tests read what happened from these
 * globals. As the globals outlive a test, the fixture resets the count and empties the log before
 * it makes its frame. Of the four registered views only 0 and 2 can be selected: 1 is reported as
 * not available and 3 has no class.
 */
#include "frames/ZynMultiViewFrameWnd.h"

#include "support/Program.h"

namespace
{

int theViews;
struct {
    CSize size;
    BOOL isToBePainted;
} theActivated;

template <int Number>
class View : public CView
{
public:
    View() { theViews++; }
    ~View() override { theViews--; }
    void OnDraw(CDC*) override {}
    // A preview needs the printer's device context, which DoPreparePrinting gets; the default of
    // CView would not fetch it.
    BOOL OnPreparePrinting(CPrintInfo* info) override { return DoPreparePrinting(info); }
    using CView::OnFilePrintPreview;
    // Written once for a view that is made, so a second "view 2" in the log would mean that the
    // frame had made it again.
    void OnInitialUpdate() override { Log().push_back("view " + std::to_string(Number)); }
    void OnActivateView(BOOL activate, CView* activated, CView* deactivated) override
    {
        // Measured before the base class runs, so theActivated holds what the view looked like at
        // the moment the activation came in. GetUpdateRect with a null rectangle only answers
        // whether something still waits to be painted.
        CRect place;
        GetWindowRect(place);
        if (activate)
            theActivated = {place.Size(), GetUpdateRect(nullptr)};
        CView::OnActivateView(activate, activated, deactivated);
    }
};

class First : public View<0>
{
    DECLARE_DYNCREATE(First)
};
class Second : public View<1>
{
    DECLARE_DYNCREATE(Second)
};
class Third : public View<2>
{
    DECLARE_DYNCREATE(Third)
};
// The template has no runtime class of its own, so CView is named as the base.
IMPLEMENT_DYNCREATE(First, CView)
IMPLEMENT_DYNCREATE(Second, CView)
IMPLEMENT_DYNCREATE(Third, CView)

class Frame : public CZynMultiViewFrameWnd
{
public:
    struct Views : CZynMultiViewList {
        BOOL IsViewAvailable(int index) const override
        {
            return CZynMultiViewList::IsViewAvailable(index) && index != 1;
        }
    };

    Frame()
    {
        // First comes from the create context and not from SelectView, so the frame must be told
        // which index it has.
        m_nActive = 0;
        m_bHistoryEnabled = TRUE;
        views.AddView(u"First", RUNTIME_CLASS(First));
        views.AddView(u"Second", RUNTIME_CLASS(Second));
        views.AddView(u"Third", RUNTIME_CLASS(Third));
        views.AddView(u"Nothing", nullptr);
    }
    CZynMultiViewList* GetViewList() override { return &views; }
    void OnActiveViewChanged(int index) override { Log().push_back("active " + std::to_string(index)); }

    using CZynMultiViewFrameWnd::IsPrintPreview;

    Views views;
};

struct ZynMultiViewFrameWndTest : Program {
    ZynMultiViewFrameWndTest()
    {
        theViews = 0;
        TakeLog();
        context.m_pNewViewClass = RUNTIME_CLASS(First);
        // Frame windows delete themselves when their window is destroyed, so this must be on the
        // heap and is not deleted here.
        frame = new Frame;
        frame->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW, CRect(100, 100, 700, 500), nullptr, nullptr, 0, &context);
        app.m_pMainWnd = frame;
        frame->InitialUpdateFrame(nullptr, TRUE);
        test::Settle();
    }

    CCreateContext context;
    Frame* frame;
};

}

TEST_F(ZynMultiViewFrameWndTest, MakesAViewWhenItIsFirstWantedAndKeepsIt)
{
    EXPECT_EQ(TakeLog(), (Lines{"view 0", "active 0"})); // the view that came with the frame
    frame->SelectView(2);
    frame->SelectView(2);
    frame->SelectView(0);
    frame->SelectView(2);
    frame->SelectView(3); // can't be made
    test::Settle();
    // Only the first SelectView(2) makes a view. The second one changes nothing, the later two
    // merely switch, and index 3 leaves no line at all.
    EXPECT_EQ(TakeLog(), (Lines{"view 2", "active 2", "active 0", "active 2"}));
    EXPECT_EQ(theViews, 2);

    CWnd* shown = frame->GetView(2);
    EXPECT_EQ(frame->GetDlgItem(AFX_IDW_PANE_FIRST), shown);
    EXPECT_TRUE(shown->IsWindowVisible());
    EXPECT_FALSE(frame->GetView(0)->IsWindowVisible());
    CRect client, place;
    frame->GetClientRect(client);
    shown->GetWindowRect(place);
    EXPECT_EQ(place.Size(), client.Size());
}

// What takes the focus draws itself at once: without its view around it, it would flash over the one before.
TEST_F(ZynMultiViewFrameWndTest, AViewIsSeenWholeBeforeItTakesTheFocus)
{
    frame->SelectView(2);
    CRect client;
    frame->GetClientRect(client);
    EXPECT_EQ(theActivated.size, client.Size());
    EXPECT_FALSE(theActivated.isToBePainted);
}

TEST_F(ZynMultiViewFrameWndTest, AnotherViewFollowsTheOneThatItsProgramDestroys)
{
    CRect client, place;
    frame->GetClientRect(client);
    // The first round replaces First. The second destroys the very view whose index is then asked
    // for again, so an unchanged index must not count as nothing to do. The third wants First,
    // which was destroyed in round one and must be made anew.
    for (int next : {2, 2, 0}) {
        frame->GetDlgItem(AFX_IDW_PANE_FIRST)->DestroyWindow();
        frame->SelectView(next);
        CWnd* shown = frame->GetDlgItem(AFX_IDW_PANE_FIRST);
        ASSERT_TRUE(shown);
        EXPECT_EQ(shown, frame->GetView(next));
        EXPECT_EQ(shown, frame->GetActiveView());
        EXPECT_TRUE(shown->GetStyle() & WS_VISIBLE);
        shown->GetWindowRect(place);
        EXPECT_EQ(place.Size(), client.Size());
    }
    EXPECT_EQ(theViews, 1);
}

TEST_F(ZynMultiViewFrameWndTest, BackAndForwardPassOverWhatIsNotAvailable)
{
    EXPECT_FALSE(frame->CanGoBack());
    // Index 1 is skipped, so the next after 0 is 2, and the way back leads from 2 to 0.
    EXPECT_TRUE(frame->SendMessage(WM_COMMAND, ID_NEXT_PANE) || frame->GetActiveViewIndex() == 2);
    EXPECT_EQ(frame->GetActiveViewIndex(), 2);
    frame->SendMessage(WM_COMMAND, ID_PREV_PANE);
    EXPECT_EQ(frame->GetActiveViewIndex(), 0);

    frame->SelectView(2);
    std::vector<CZynWindowListEntry> list;
    frame->GetWindowList(list);
    // Each view stands in the list once, however often it was shown, and the one selected last
    // comes first.
    ASSERT_EQ(list.size(), 2u);
    EXPECT_EQ(list[0].m_strTitle, u"Third");
    EXPECT_EQ(list[1].m_strTitle, u"First");
}

TEST_F(ZynMultiViewFrameWndTest, AnotherViewTakesThePlaceOfAPrintPreview)
{
    auto* first = static_cast<First*>(frame->GetView(0));
    first->OnFilePrintPreview();
    ASSERT_TRUE(frame->IsPrintPreview());
    frame->SelectView(2);
    EXPECT_FALSE(frame->IsPrintPreview());
    EXPECT_EQ(frame->GetDlgItem(AFX_IDW_PANE_FIRST), frame->GetView(2));
    EXPECT_FALSE(first->IsWindowVisible());
    // During a preview WM_CLOSE would end only the preview. Here it must reach the frame itself,
    // which is seen from the main window being gone.
    frame->SendMessage(WM_CLOSE);
    EXPECT_EQ(app.m_pMainWnd, nullptr);
}

TEST_F(ZynMultiViewFrameWndTest, TheActiveViewMayStandInTheOneThatIsShown)
{
    CWnd* const outer = frame->GetView(0);
    auto* page = new Third;
    page->Create(nullptr, nullptr, WS_CHILD | WS_VISIBLE, CRect(50, 50, 90, 90), outer, 1);
    // The active view is now a grandchild of the frame. What has to be hidden and shown again is
    // the outer view that fills the frame; the page must keep its own visibility and its control
    // id 1.
    frame->SetActiveView(page);
    frame->SelectView(2);
    test::Settle();
    CRect client, place;
    frame->GetClientRect(client);
    frame->GetView(2)->GetWindowRect(place);
    EXPECT_EQ(place.Size(), client.Size());
    EXPECT_FALSE(outer->IsWindowVisible());
    frame->SelectView(0);
    test::Settle();
    EXPECT_TRUE(page->IsWindowVisible());
    EXPECT_EQ(page->GetDlgCtrlID(), 1);
}

TEST_F(ZynMultiViewFrameWndTest, AViewThatIsAddedLaterCanBeShown)
{
    frame->views.AddExtraView(u"Extra", RUNTIME_CLASS(Second));
    // Extra views are counted from 0 on their own. Second can be shown here though index 1 of the
    // ordinary list refuses it.
    frame->SelectExtraView(0);
    EXPECT_EQ(frame->GetExtraViewIndex(), 0);
    EXPECT_TRUE(frame->GetActiveView()->IsKindOf(RUNTIME_CLASS(Second)));
}
