/*
 * Follows alert windows from opening to closing: their place, timing, animation, mouse, keys,
 * pointer, text and theme. Open makes an alert without animation unless its setup function chooses
 * one, and leaves the handle in window. IsOpen asks the system about that handle, so it can be
 * called after the alert has closed by itself. A second Open overwrites the handle, and a test
 * with two alerts must save the first one before.
 */
#include "frames/ZynPopupWindow.h"

#include "controls/ZynEdit.h"
#include "controls/ZynMultiLinkCtrl.h"
#include "core/ZynMessages.h"
#include "dialogs/ZynPopupDlg.h"
#include "platform/com/AccessibleTraits.h"
#include "platform/host/MemoryDesktop.h"
#include "support/Program.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"

using namespace test;

namespace
{

class ZynPopupWindowTest : public Program
{
protected:
    // Parks the mouse on the owner, since an alert under the mouse would not close by itself.
    ZynPopupWindowTest() { Move(owner, 5, 5); }
    ~ZynPopupWindowTest() override
    {
        // Runs while owner still exists, as members are destroyed after this body.
        if (IsOpen())
            ::DestroyWindow(window);
    }

    CZynPopupWindow* Open(std::function<void(CZynPopupWindow&)> setup = nullptr, int x = -1, int y = -1)
    {
        auto* alert = new CZynPopupWindow;
        alert->m_nAnimation = CZynPopupWindow::NoAnimation;
        // Called before Create so that pin button, pointer and animation are set when the window
        // is made, and after the default above so that it can replace it.
        if (setup)
            setup(*alert);
        CZynPopupWindowParams params;
        params.strHeader = u"Mail";
        params.strText = u"The rooms are free.";
        params.strLink = u"Open";
        params.nLinkId = 77;
        params.bLinkIsCommand = TRUE;
        // With -1 for both coordinates the alert goes to the corner of the work area. This is no
        // ASSERT because those can't stand in a function that returns a value.
        EXPECT_TRUE(alert->Create(CWnd::FromHandle(owner), params, nullptr, x, y));
        window = alert->m_hWnd;
        return alert;
    }
    bool IsOpen() const { return ::IsWindow(window); }
    static CRect RectOf(HWND hwnd)
    {
        CRect rect;
        ::GetWindowRect(hwnd, rect);
        return rect;
    }

    TestWindow owner;
    HWND window = nullptr;
};

TEST_F(ZynPopupWindowTest, ItStandsInTheCornerAndGoesByItself)
{
    Open();
    CRect work;
    ::SystemParametersInfoW(SPI_GETWORKAREA, 0, &work, 0);
    EXPECT_EQ(RectOf(window).BottomRight(), work.BottomRight());
    AccessibleTraits traits;
    ::SendMessageW(window, WM_GETTRAITS, 0, LPARAM(&traits));
    EXPECT_EQ(traits.role, ROLE_SYSTEM_ALERT); // readers say it though it never gets the focus
    // The alert must close between 2500 and 3500 after it opened; the other tests choose their
    // waiting times around this.
    Pass(2500);
    EXPECT_TRUE(IsOpen());
    Pass(1000);
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(owner.Count(ZYLM_ON_CLOSEPOPUPWINDOW), 1);
    EXPECT_EQ(CZynPopupWindow::GetLastPopupWindow(), nullptr);
}

TEST_F(ZynPopupWindowTest, ItStaysInTheCornerAtAnotherScale)
{
    const auto scaleTo = [](int dpi) {
        platform::host::Memory().SetScreens({{{0, 0, 1920, 1080}, {0, 0, 1920, 1080}, true, u"Screen"}}, dpi);
        Settle();
    };
    scaleTo(96);
    SetProcessDpiAwarenessContext(DPI_AWARENESS_CONTEXT_PER_MONITOR_AWARE_V2);
    Open();
    const CRect before = RectOf(window);
    scaleTo(144);
    // At 144 only the corner is compared. Back at 96 the whole rectangle has to match, so a change
    // of scale and back may not leave a rounding error.
    EXPECT_EQ(RectOf(window).BottomRight(), before.BottomRight());
    scaleTo(96);
    EXPECT_EQ(RectOf(window), before);
}

TEST_F(ZynPopupWindowTest, ItStaysUnderTheMouseAndWhilePinned)
{
    CZynPopupWindow* alert = Open([](CZynPopupWindow& alert) {
        alert.m_bPinButton = TRUE;
        alert.m_bSmallCaption = FALSE;
    });
    Move(window, 30, 40);
    // Far more than the 3500 after which an alert left alone is gone.
    Pass(10000);
    ASSERT_TRUE(IsOpen());
    HWND pin = ::FindWindowExW(window, nullptr, nullptr, u"Pin");
    ASSERT_TRUE(pin);
    Click(pin, 5, 5);
    EXPECT_TRUE(alert->IsPinned());
    // With the mouse away, only the pin can keep it open.
    Move(owner, 5, 5);
    Pass(10000);
    ASSERT_TRUE(IsOpen());
    Click(pin, 5, 5);
    // The click that took the pin out left the mouse on the alert, which would hold it open again.
    Move(owner, 5, 5);
    Pass(4000);
    EXPECT_FALSE(IsOpen());
}

TEST_F(ZynPopupWindowTest, OnlyTheNewestStaysWhileTheMouseLiesInItsCorner)
{
    Open();
    const HWND first = window;
    Open();
    Move(window, 30, 40);
    Pass(10000);
    EXPECT_FALSE(::IsWindow(first));
    EXPECT_TRUE(IsOpen());
}

TEST_F(ZynPopupWindowTest, ItGrowsOutOfItsCornerAndGoesTheSameWay)
{
    Open();
    // An alert without animation gives the final rectangle against which the animated ones are
    // measured.
    const CRect whole = RectOf(window);
    ::DestroyWindow(window);
    for (int animation : {CZynPopupWindow::Unfold, CZynPopupWindow::Slide}) {
        CZynPopupWindow* alert = Open([&](CZynPopupWindow& alert) { alert.m_nAnimation = animation; });
        // Stops in the middle of the animation: the window is still lower than at the end, but its
        // corner is already in place.
        Pass(130);
        EXPECT_LT(RectOf(window).Height(), whole.Height());
        EXPECT_EQ(RectOf(window).BottomRight(), whole.BottomRight());
        const CRect seen = RectOf(window);
        const Picture part = TakeArea(seen);
        EXPECT_FALSE(alert->GetDialog()->IsWindowVisible());
        Pass(1500);
        EXPECT_EQ(RectOf(window), whole);
        // The same piece of the screen is taken during the growth and after it. No difference
        // means that the controls, hidden until the end, appear exactly where the growing picture
        // showed them.
        EXPECT_EQ(Differences(part, TakeArea(seen)), 0);
        EXPECT_TRUE(alert->GetDialog()->IsWindowVisible());
        alert->Close();
        Pass(1500);
        EXPECT_FALSE(IsOpen());
    }
}

TEST_F(ZynPopupWindowTest, AnOldOneSlidesAwayBehindTheNew)
{
    CZynPopupWindow* old = Open([](CZynPopupWindow& alert) { alert.m_nAnimation = CZynPopupWindow::Slide; });
    // Long enough to slide in, and short enough that the alert has not begun to leave by itself.
    Pass(2000);
    const HWND oldWindow = window;
    Open();
    old->Close();
    Pass(60);
    EXPECT_TRUE(::IsWindow(oldWindow));
    const CPoint corner = RectOf(window).BottomRight() - CSize(5, 5);
    // The point lies in the corner that both alerts share. WindowFromPoint may hit a control
    // inside the alert, so its root window is compared.
    EXPECT_EQ(::GetAncestor(::WindowFromPoint(corner), GA_ROOT), window);
    Pass(1000);
    EXPECT_FALSE(::IsWindow(oldWindow));
}

TEST_F(ZynPopupWindowTest, TheMouseBringsBackWhatIsFadingOut)
{
    CZynPopupWindow* alert = Open([](CZynPopupWindow& alert) { alert.m_nAnimation = CZynPopupWindow::Fade; });
    Pass(1000);
    ASSERT_TRUE(alert->IsShown());
    alert->Close();
    Pass(60);
    ASSERT_TRUE(IsOpen());
    EXPECT_TRUE(alert->IsClosing());
    Move(window, 30, 40);
    Pass(200);
    ASSERT_TRUE(IsOpen());
    EXPECT_FALSE(alert->IsClosing());
    BYTE alpha = 0;
    // The call fails for a window without layered attributes. That one is opaque anyway, so there
    // is nothing to compare.
    if (::GetLayeredWindowAttributes(window, nullptr, &alpha, nullptr)) {
        EXPECT_EQ(alpha, 255);
    }
}

TEST_F(ZynPopupWindowTest, ItCanBeDraggedByItsTextAndClosedByItsButton)
{
    CZynPopupWindow* alert = Open(nullptr, 300, 300);
    const CRect before = RectOf(window);
    Drag(alert->GetDialog()->m_hWnd, {20, 30}, {60, 50});
    // The drag goes from (20, 30) to (60, 50), so the window moves by (40, 20).
    EXPECT_EQ(RectOf(window), before + CPoint(40, 20));
    // The link sends its id as a command and leaves the alert open, or the button below could not
    // be clicked.
    Click(::FindWindowExW(alert->GetDialog()->m_hWnd, nullptr, nullptr, u"Open"), 5, 5);
    ASSERT_TRUE(owner.Last(WM_COMMAND));
    EXPECT_EQ(owner.Last(WM_COMMAND)->wParam, 77u);
    Click(::FindWindowExW(alert->GetDialog()->m_hWnd, nullptr, nullptr, u"Close"), 5, 5);
    EXPECT_FALSE(IsOpen());
}

TEST_F(ZynPopupWindowTest, WhoAnswersOrClosesItGoesOnTyping)
{
    ::SetFocus(owner);
    CZynPopupWindow* alert = Open();
    // Counted after the alert has opened, so that only the two clicks can add to it.
    const int before = owner.Count(WM_KILLFOCUS);
    Click(::FindWindowExW(alert->GetDialog()->m_hWnd, nullptr, nullptr, u"Open"), 5, 5);
    EXPECT_EQ(owner.Count(WM_COMMAND), 1);
    Click(::FindWindowExW(alert->GetDialog()->m_hWnd, nullptr, nullptr, u"Close"), 5, 5);
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(owner.Count(WM_KILLFOCUS), before);
}

TEST_F(ZynPopupWindowTest, TheMainWindowKeepsItsKeysAfterAClickOnTheText)
{
    struct Frame : CFrameWnd {
        // The frame lies on the stack, and the base class would delete it here.
        void PostNcDestroy() override {}
        // Adds one for command 61 and returns the count, which is nonzero and so means handled
        // once the command has come.
        BOOL OnCommand(WPARAM wParam, LPARAM) override { return saved += LOWORD(wParam) == 61; }
        int saved = 0;
    } frame;
    ASSERT_TRUE(frame.Create(nullptr, u"Letters"));
    ACCEL save{FVIRTKEY | FCONTROL, 'S', 61};
    frame.m_hAccelTable = ::CreateAcceleratorTableW(&save, 1);
    app.m_pMainWnd = &frame;
    CZynPopupWindow* alert = Open();
    Click(alert->GetDialog()->m_hWnd, 20, 30);
    // The focus is inside the alert now, so Ctrl+S reaches the frame's accelerators only if the
    // alert passes its keys on.
    EXPECT_TRUE(::IsChild(window, ::GetFocus()));
    Key({VK_CONTROL, 'S'});
    EXPECT_EQ(frame.saved, 1);
    // Cleared first, because MFC ends the message loop when the main window is destroyed, and the
    // frame is gone after this test.
    app.m_pMainWnd = nullptr;
    frame.DestroyWindow();
}

TEST_F(ZynPopupWindowTest, ThePointerHasItsTipWhereTheAlertWasAskedToBe)
{
    const struct {
        int position, size, expected;
        double x, y; // of the tip, as parts of the window
    } cases[] = {{CZynPopupWindow::PointerLeft, 3, 7, 0, 0.5},
                 {CZynPopupWindow::PointerTop, 15, 15, 0.5, 0},
                 {CZynPopupWindow::PointerBottom, 500, ::GetSystemMetrics(SM_CYCAPTION), 0.5, 1}};
    for (const auto& c : cases) {
        CZynPopupWindow* alert = Open([&](CZynPopupWindow& alert) { alert.SetPointer(c.position, c.size); }, 700, 500);
        EXPECT_EQ(alert->GetPointerSize(), c.expected);
        const CRect rect = RectOf(window);
        // For PointerLeft the parts are 0 and 0.5: the left edge must be at 700 and the middle of
        // the height at 500. One pixel is allowed for the halving.
        EXPECT_NEAR(rect.left + rect.Width() * c.x, 700, 1);
        EXPECT_NEAR(rect.top + rect.Height() * c.y, 500, 1);
        ::DestroyWindow(window);
    }
}

TEST_F(ZynPopupWindowTest, AnEditBoxHasItsBalloonUntilTheCaretMoves)
{
    CZynEdit edit;
    edit.Create(WS_CHILD | WS_VISIBLE | WS_BORDER, CRect(10, 10, 200, 34), CWnd::FromHandle(owner), 5);
    edit.m_bVisualManagerStyle = TRUE;
    edit.SetWindowText(u"12a");
    const EDITBALLOONTIP tip{sizeof(EDITBALLOONTIP), u"Digits only", u"This is a number.", 3};
    ASSERT_TRUE(edit.SendMessage(EM_SHOWBALLOONTIP, 0, LPARAM(&tip)));
    CZynPopupWindow* balloon = CZynPopupWindow::GetLastPopupWindow();
    ASSERT_TRUE(balloon);
    // Lets IsOpen and the destructor look after a balloon that Open didn't make.
    window = balloon->m_hWnd;
    EXPECT_EQ(::GetFocus(), edit.m_hWnd);
    CRect rect = RectOf(window), rectEdit = RectOf(edit.m_hWnd);
    EXPECT_GE(rect.top, rectEdit.top + 10);
    EXPECT_NEAR(rect.left + balloon->GetPointerSize(), rectEdit.left, 10);
    Pass(1000);
    EXPECT_TRUE(IsOpen());
    Key(VK_END);
    EXPECT_FALSE(IsOpen());
    edit.DestroyWindow();
}

TEST_F(ZynPopupWindowTest, ANewTextHasRoom)
{
    CZynPopupWindow* alert = Open();
    const CRect before = RectOf(window);
    alert->GetDialog()->SetText(CString(u'x', 40) + u" " + CString(u'y', 600));
    CString text;
    // The longest text among the children is taken as that of the alert, whichever control holds
    // it.
    for (CWnd* child = alert->GetDialog()->GetWindow(GW_CHILD); child; child = child->GetNextWindow()) {
        CString part;
        child->GetWindowText(part);
        if (part.GetLength() > text.GetLength())
            text = part;
    }
    // 641 characters went in. What is left is 511 of them, 40 x, a space and 470 y, and then three
    // dots.
    EXPECT_EQ(text.GetLength(), 514);
    EXPECT_EQ(text.Right(4), u"y...");
    EXPECT_GT(RectOf(window).Width(), before.Width());
    EXPECT_EQ(RectOf(window).BottomRight(), before.BottomRight());
}

// A tip that follows the mouse, from one point of a chart to the next.
TEST_F(ZynPopupWindowTest, WhileItFadesInItTakesANewTextAndPlace)
{
    CZynPopupWindow* alert = Open([](CZynPopupWindow& alert) { alert.m_nAnimation = CZynPopupWindow::Fade; });
    ASSERT_FALSE(alert->IsShown());
    const CRect before = RectOf(window);
    alert->GetDialog()->SetText(CString(u'x', 40));
    // Text and place change in the middle of the fade. Both must still hold when it has ended,
    // with the given point as the top left corner.
    alert->MoveTo(CPoint(300, 200));
    Pass(1000);
    ASSERT_TRUE(alert->IsShown());
    EXPECT_EQ(RectOf(window).TopLeft(), CPoint(300, 200));
    EXPECT_GT(RectOf(window).Width(), before.Width());
}

TEST_F(ZynPopupWindowTest, AnOpenOneFollowsTheTheme)
{
    CZynPopupWindow* alert = Open();
    CZynStatic* header = nullptr;
    // Stops at the first link control, which is the header.
    for (CWnd* child = alert->GetDialog()->GetWindow(GW_CHILD); child && !header; child = child->GetNextWindow())
        header = dynamic_cast<CZynMultiLinkCtrl*>(child);
    ASSERT_TRUE(header);
    const COLORREF before = header->m_clrText;
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(44));
    EXPECT_NE(header->m_clrText, before);
    EXPECT_EQ(header->m_clrText, alert->GetTextColor());
    // The manager is shared by the whole program, so the theme must not stay for the next test.
    CZynVisualManager::SetManagerClass(nullptr);
}

}
