/*
 * Opens print previews over a view of seven pages: the library's own in a frame, the plain one of
 * CView, and a control that stands by itself. Letters counts open print jobs and size messages in
 * static members, so the tests can tell that a preview ends its job and leaves the view alone. A
 * frame's preview takes the place of the view, and closing it must bring back the view and the
 * bars. The last test leaves the windows aside and hands a stored choice of pages to the next job.
 */
#include "frames/ZynPrintPreviewCtrl.h"
#include "frames/ZynPrintPreviewView.h"

#include "bars/ZynStatusBar.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/ZynToolBar.h"
#include "frames/ZynFrameWnd.h"
#include "frames/ZynPrintSettings.h"
#include "platform/host/MemoryDesktop.h"
#include "ribbon/ZynRibbonBar.h"
#include "support/Program.h"

namespace
{

constexpr UINT Pages = 7;

// Doesn't say before how many pages there are.
class Letters : public CView
{
    DECLARE_DYNCREATE(Letters)

public:
    using CView::OnFilePrintPreview;
    BOOL OnPreparePrinting(CPrintInfo* info) override { return PrepareViewPrinting(this, info); }
    void OnPrepareDC(CDC* dc, CPrintInfo* info) override
    {
        // There is no info when the view is drawn on the screen. Page 7 still goes on and page 8
        // does not, which is the only way to learn the number of pages here.
        if (info)
            info->m_bContinuePrinting = info->m_nCurPage <= Pages;
    }
    // Goes up and down with the jobs, so it is 0 when none is open.
    void OnBeginPrinting(CDC*, CPrintInfo*) override { ++Begun; }
    void OnEndPrinting(CDC*, CPrintInfo*) override { --Begun; }
    void OnPrint(CDC* dc, CPrintInfo* info) override
    {
        const int inch = dc->GetDeviceCaps(LOGPIXELSX);
        // Page 2 gets a bar two inches wide, page 3 one of three, so the pages differ.
        dc->FillSolidRect(0, 0, inch * int(info->m_nCurPage), inch, RGB(200, 0, 0));
    }
    void OnDraw(CDC*) override {}
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        Sizes += message == WM_SIZE;
        return CView::WindowProc(message, wParam, lParam);
    }

    static inline int Begun = 0;
    static inline int Sizes = 0;
};
IMPLEMENT_DYNCREATE(Letters, CView)

struct ZynPrintPreviewTest : Program {
    ZynPrintPreviewTest() : frame(new CZynFrameWnd)
    {
        app.m_pMainWnd = frame;
        frame->Create(nullptr, u"Letters", WS_OVERLAPPEDWINDOW, CRect(100, 100, 900, 700));
        status.Create(frame);
        const UINT text = ID_SEPARATOR;
        status.SetIndicators(&text, 1);
        CCreateContext context;
        context.m_pNewViewClass = RUNTIME_CLASS(Letters);
        view = static_cast<Letters*>(frame->CreateView(&context));
        frame->SetActiveView(view);
        frame->ShowWindow(SW_SHOW);
        frame->RecalcLayout();
        test::Settle();
    }
    ~ZynPrintPreviewTest() override
    {
        // The frame deletes itself with its window, so the pointer must not be used after this.
        frame->DestroyWindow(); // before the bar's object
        app.m_pMainWnd = nullptr;
    }
    CRect PlaceOf(const CWnd& window)
    {
        CRect rect;
        window.GetWindowRect(rect);
        return rect;
    }

    CZynFrameWnd* frame;
    CZynStatusBar status;
    Letters* view;
};

}

TEST_F(ZynPrintPreviewTest, StandsInTheViewsPlaceAndGivesItBack)
{
    const CRect before = PlaceOf(*view);
    RunPrintPreview(view);
    auto* preview = dynamic_cast<CZynPrintPreviewView*>(frame->GetActiveView());
    ASSERT_TRUE(preview);
    RunPrintPreview(view); // one is enough
    EXPECT_EQ(frame->GetActiveView(), preview);
    Idle();
    test::Settle();
    EXPECT_FALSE(view->IsWindowVisible());
    EXPECT_TRUE(status.IsWindowVisible());
    // The status bar stays, so the lower edge does too; the preview's toolbar takes its room from
    // the top.
    EXPECT_EQ(PlaceOf(*preview).bottom, before.bottom);
    CWnd* bar = frame->GetDlgItem(AFX_IDW_PREVIEW_BAR);
    ASSERT_TRUE(bar);
    EXPECT_GT(PlaceOf(*bar).Height(), 20);
    EXPECT_EQ(PlaceOf(*preview).top, PlaceOf(*bar).bottom);

    // Ten steps would lead past the end, and the preview must stop at page 7.
    for (UINT i = 0; i < Pages + 3; ++i)
        preview->SendMessage(WM_COMMAND, AFX_ID_PREVIEW_NEXT);
    EXPECT_EQ(preview->m_nCurrentPage, Pages);
    // One job serves all the pages; turning them must not begin another.
    EXPECT_EQ(Letters::Begun, 1);

    // Ends the preview only. The frame has to live on, as the next lines use it.
    frame->SendMessage(WM_CLOSE);
    test::Settle();
    ASSERT_EQ(frame->GetActiveView(), view);
    EXPECT_EQ(PlaceOf(*view), before);
    EXPECT_TRUE(status.IsWindowVisible());
    CString text;
    status.GetWindowText(text);
    EXPECT_EQ(text, u"Ready");
    EXPECT_EQ(Letters::Begun, 0);
    frame->RecalcLayout(); // without the preview's toolbar
}

TEST_F(ZynPrintPreviewTest, ThePlainPreviewOfAViewHasRoomForItsButtons)
{
    const CRect before = PlaceOf(*view);
    view->OnFilePrintPreview();
    test::Settle();
    const CRect bar = PlaceOf(*frame->GetDlgItem(AFX_IDW_PREVIEW_BAR)), preview = PlaceOf(*frame->GetActiveView());
    EXPECT_GT(bar.Height(), 20);
    EXPECT_EQ(bar.Width(), preview.Width());
    EXPECT_EQ(bar.bottom, preview.top);
    frame->SendMessage(WM_CLOSE);
    EXPECT_EQ(PlaceOf(*view), before);
}

TEST_F(ZynPrintPreviewTest, ARibbonShowsTheButtonsOfThePlainPreviewAlone)
{
    CZynRibbonBar ribbon;
    ribbon.Create(frame);
    ribbon.AddCategory(u"Home", 0, 0);
    frame->RecalcLayout();
    view->OnFilePrintPreview();
    test::Settle();
    EXPECT_TRUE(ribbon.IsPrintPreviewMode());
    // The plain preview still makes its bar, but it is hidden and takes no room, so the page area
    // begins right under the ribbon.
    EXPECT_FALSE(frame->GetDlgItem(AFX_IDW_PREVIEW_BAR)->IsWindowVisible());
    EXPECT_EQ(PlaceOf(*frame->GetActiveView()).top, PlaceOf(ribbon).bottom);
    ribbon.SendMessage(WM_COMMAND, AFX_ID_PREVIEW_CLOSE);
    test::Settle();
    EXPECT_EQ(frame->GetActiveView(), view);
    EXPECT_FALSE(ribbon.IsPrintPreviewMode());
}

// One that grew into the room of the bars would have scrolled.
TEST_F(ZynPrintPreviewTest, TheViewKeepsItsSizeWhileTheBarsAreAway)
{
    CZynToolBar bar;
    bar.Create(frame, WS_CHILD | WS_VISIBLE | CBRS_TOP, 100);
    bar.EnableDocking(CBRS_ALIGN_ANY);
    frame->GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
    frame->GetDockManager()->DockControlBar(&bar);
    frame->RecalcLayout();
    test::Settle();
    const CRect before = PlaceOf(*view);
    // Makes sure that the toolbar really takes room; otherwise its going away could not change the
    // view.
    EXPECT_LT(before.Height(), PlaceOf(*frame).Height() - PlaceOf(status).Height());
    Letters::Sizes = 0;

    RunPrintPreview(view);
    Idle();
    test::Settle();
    EXPECT_FALSE(bar.IsWindowVisible());
    frame->SendMessage(WM_CLOSE);
    test::Settle();
    EXPECT_TRUE(bar.IsWindowVisible());
    EXPECT_EQ(PlaceOf(*view), before);
    // Equal rectangles before and after would not show a view that grew and shrank again, but a
    // size message would.
    EXPECT_EQ(Letters::Sizes, 0);
    // The bar's object ends with this test, before the fixture destroys the frame.
    bar.DestroyWindow();
}

TEST_F(ZynPrintPreviewTest, AControlCountsScalesAndScrollsThePages)
{
    CWnd host;
    host.Create(AfxRegisterWndClass(0), nullptr, WS_CHILD | WS_VISIBLE, CRect(0, 0, 600, 500), frame, 9);
    host.BringWindowToTop();
    CZynPrintPreviewCtrl control;
    ASSERT_TRUE(control.Create(CRect(0, 0, 600, 500), &host, 10));
    control.SetPrintView(view);
    EXPECT_TRUE(control.IsPrepared());
    EXPECT_EQ(control.GetLastPage(), Pages);
    EXPECT_EQ(Letters::Begun, 1);

    // Zoom is held between 0 and 100 and the page at the last one, 7, rather than being refused.
    control.SetZoom(150);
    EXPECT_EQ(control.GetZoom(), 100);
    control.SetZoom(-5);
    EXPECT_EQ(control.GetZoom(), 0);
    control.SetCurrentPage(100);
    EXPECT_EQ(control.GetCurrentPage(), int(Pages));

    // Small pages stand side by side, and a click chooses one.
    control.SetZoom(20);
    control.SetCurrentPage(1);
    // Walks one row of pixels from left to right. HitTestPage gives 0 between pages, and the
    // numbers must come as 1, 2, 3.
    int last = 0, found = 0;
    for (int x = 0; x < 600; ++x)
        if (const int page = control.HitTestPage(CPoint(x, 60)); page && page != last) {
            EXPECT_EQ(page, ++found);
            last = page;
            // Five pixels further in, to click the page and not its edge.
            test::Click(control, x + 5, 60);
            EXPECT_EQ(control.GetCurrentPage(), page);
        }
    EXPECT_EQ(found, 3);

    test::Move(control, 300, 200);
    test::HoldKey(VK_CONTROL);
    test::Wheel(1);
    EXPECT_EQ(control.GetZoom(), 30);
    test::Wheel(-1);
    test::Wheel(-1);
    test::Wheel(-1);
    test::ReleaseKey(VK_CONTROL);
    // One notch is ten: 20 becomes 30, and three notches back would give 0, but the wheel stops at
    // 10.
    EXPECT_EQ(control.GetZoom(), 10);
    host.DestroyWindow();
    EXPECT_EQ(Letters::Begun, 0);
}

TEST_F(ZynPrintPreviewTest, WhatIsReadStaysInViewWhenTheScaleChanges)
{
    SetProcessDpiAwarenessContext(DPI_AWARENESS_CONTEXT_PER_MONITOR_AWARE_V2);
    CZynPrintPreviewCtrl control;
    ASSERT_TRUE(control.Create(CRect(0, 0, 600, 500), frame, 10));
    control.SetPrintView(view);
    control.SetZoom(100);
    control.SendMessage(WM_VSCROLL, SB_PAGEDOWN);
    const int before = control.GetScrollPos(SB_VERT);
    // Without a good distance scrolled, the comparison below would prove little.
    EXPECT_GT(before, 100);
    for (const int dpi : {192, 96}) {
        platform::host::Memory().SetScreens({{{0, 0, 1920, 1080}, {0, 0, 1920, 1080}, true, u"Screen"}}, dpi);
        test::Settle();
        // A position of 300 at 96 must become 600 at 192 and 300 again at 96. Two pixels are left
        // for rounding.
        EXPECT_NEAR(control.GetScrollPos(SB_VERT), before * dpi / 96, 2);
    }
    control.DestroyWindow();
}

TEST_F(ZynPrintPreviewTest, TheNextJobTakesWhatWasChosenBefore)
{
    PendingPrint() = {PD_PAGENUMS, 2, 3, 1, true, view->m_hWnd};
    CPrintInfo info; // no dialog opens, which would wait for somebody
    ASSERT_TRUE(PrepareViewPrinting(view, &info));
    EXPECT_EQ(info.GetFromPage(), 2u);
    EXPECT_EQ(info.GetToPage(), 3u);
    // This flag makes MFC skip its print dialog, and it must not stay set for the caller.
    EXPECT_FALSE(info.m_bDirect);
    // The choice serves one job and is then used up.
    EXPECT_FALSE(PendingPrint().isPending);
    ::DeleteDC(info.m_pPD->m_pd.hDC);
}
