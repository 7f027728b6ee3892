/*
 * Opens MDI documents in a real frame and checks the tabs that stand for them in its caption bar.
 * The fixture creates the frame, then the bar, then switches the tabs on, and only then opens Fox,
 * Dog and Owl, so the tabs are built up one document at a time and Owl ends up active. Mouse and
 * keyboard input is played through the test helpers, mostly in the bar's client coordinates, and
 * the tests read back the order, rectangles, pictures and tips of the tabs. The last test leaves
 * the tabs for the command search that shares the caption with them.
 */
#include "ribbon/ZynRibbonCaptionMDITabs.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "frames/ZynMDIChildWnd.h"
#include "frames/ZynMDIFrameWnd.h"
#include "menus/ZynPopupMenu.h"
#include "ribbon/ZynRibbonCommandsComboBox.h"
#include "ribbon/ZynRibbonFrameCaptionBar.h"
#include "support/Program.h"

namespace
{

// Stands in for a program's main frame: it answers for the tips of tabs, enables the test's own
// commands and remembers the last command sent.
class Frame : public CZynMDIFrameWnd
{
public:
    BOOL GetTabToolTip(CMDIChildWnd* child, int tab, CString& text, CString& description) override
    {
        child->GetWindowText(text);
        text = CString(u"Letter ") + text;
        description = u"Not sent";
        // Texts are filled in for any tab, but only tab 1 is answered with TRUE, so a caller that
        // ignored the result would show a tip on tab 0 too.
        return tab == 1;
    }

    CZynRibbonFrameCaptionBar bar;
    UINT command = 0; // the last one

protected:
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override
    {
        // The high word holds the notification code, so only the low word is the command. It is
        // noted before the base class handles it.
        command = LOWORD(wParam);
        return CZynMDIFrameWnd::OnCommand(wParam, lParam);
    }
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override
    {
        // MFC disables commands that have no handler. IDs from 200 on are those of the search
        // test's toolbar, and without this the search would have nothing it could run. Only with
        // this code is extra a CCmdUI.
        if (code == CN_UPDATE_COMMAND_UI && id >= 200)
            static_cast<CCmdUI*>(extra)->Enable();
        return CZynMDIFrameWnd::OnCmdMsg(id, code, extra, info);
    }
};

struct CaptionMDITabsTest : Program {
    CaptionMDITabsTest() : frame(new Frame)
    {
        app.m_pMainWnd = frame;
        frame->Create(nullptr, u"Letters", WS_OVERLAPPEDWINDOW | WS_CLIPCHILDREN | WS_VISIBLE, CRect(50, 50, 850, 550));
        frame->bar.Create(frame);
        frame->bar.EnableCaptionMDITabs(TRUE);
        // Gives null if the bar made tabs of another class; the first test asserts that it did
        // not.
        tabs = DYNAMIC_DOWNCAST(CZynRibbonCaptionMDITabs, frame->bar.GetCaptionMDITabs());
        for (LPCTSTR name : {u"Fox", u"Dog", u"Owl"})
            Open(name);
    }

    CZynMDIChildWnd* Open(LPCTSTR name)
    {
        // Not deleted here, nor is the frame: MFC frame windows delete themselves when their
        // window is destroyed.
        auto* child = new CZynMDIChildWnd;
        child->Create(nullptr, name, WS_CHILD | WS_VISIBLE | WS_OVERLAPPEDWINDOW, CFrameWnd::rectDefault, frame);
        test::Settle();
        return child;
    }
    // Every name is followed by a space, the last one too: "Fox Dog Owl ".
    std::u16string Names() const
    {
        std::u16string names;
        for (int i = 0; i < tabs->GetTabsNum(); ++i)
            names += LPCTSTR(tabs->GetTab(i)->GetText() + u' ');
        return names;
    }
    // The tab follows the mouse until the button is released.
    void Press(
        int tab, std::function<void()> then = [] {})
    {
        test::Move(frame->bar, Middle(tab).x, Middle(tab).y);
        // The release is queued before the press, because from the press on the tab may hold the
        // control until the button is up. What is passed as then runs in between, with the button
        // still down.
        test::Later([=] {
            then();
            test::Release();
        });
        test::Press();
        test::Settle();
    }
    // In client coordinates of the bar, as test::Move takes them. It is worked out anew at each
    // call, since tabs move while they are dragged.
    CPoint Middle(int tab) const { return tabs->GetTab(tab)->GetRect().CenterPoint(); }

    Frame* frame;
    CZynRibbonCaptionMDITabs* tabs;
};

}

TEST_F(CaptionMDITabsTest, FollowTheDocuments)
{
    ASSERT_TRUE(tabs);
    EXPECT_EQ(Names(), u"Fox Dog Owl ");
    EXPECT_EQ(tabs->GetActiveTab(), 2);
    Press(0);
    CString active;
    frame->MDIGetActive()->GetWindowText(active);
    EXPECT_EQ(std::u16string(LPCTSTR(active)), u"Fox");
    EXPECT_EQ(tabs->GetActiveTab(), 0);

    const CRect rect = tabs->GetTab(0)->GetRect(); // its close button is at its right end
    test::Click(frame->bar, rect.right - 10, rect.CenterPoint().y);
    EXPECT_EQ(Names(), u"Dog Owl ");
}

TEST_F(CaptionMDITabsTest, ASecondClickOnACrossDoesNothingToWhatStandsThereThen)
{
    const CRect rect = tabs->GetTab(2)->GetRect();
    // The first click closes Owl. The second lands where Owl stood, and must neither close a
    // neighbour nor count as a double click on the caption, which would zoom the frame.
    test::DoubleClick(frame->bar, rect.right - 10, rect.CenterPoint().y);
    EXPECT_EQ(Names(), u"Fox Dog ");
    EXPECT_FALSE(frame->IsZoomed()) << "by a caption that was clicked twice";
}

TEST_F(CaptionMDITabsTest, MovingImagesTakeThePlaceOfIcons)
{
    std::vector<DWORD> pixels(32 * 16);
    // The bitmap is two 16 by 16 images side by side, told apart by the column, i % 32: pixel 40
    // is in column 8 and red, pixel 50 in column 18 and green.
    for (size_t i = 0; i < pixels.size(); ++i)
        pixels[i] = i % 32 < 16 ? 0xFFFF0000 : 0xFF00FF00; // red, then green
    CBitmap bitmap;
    bitmap.Attach(CreateBitmap(32, 16, 1, 32, pixels.data()));
    CZynImageStrip& images = frame->GetTabAnimationImages();
    // Set before AddImage, as this size tells how a bitmap 32 wide is cut into two images.
    images.m_sizeImage = CSize(16, 16);
    images.AddImage(HBITMAP(bitmap.m_hObject));
    tabs->SetImages(&images);
    tabs->SetTabIcon(1, 0); // the red one
    frame->bar.ForceRecalcLayout();
    // Draws tab 1 into a bitmap of its own and looks along the middle row for the color, so
    // nothing that covers the window on the screen can disturb it. The 800 by 60 canvas has to
    // contain the tab's rectangle.
    const auto shows = [&](COLORREF color) {
        CClientDC screen(&frame->bar);
        CDC dc;
        dc.CreateCompatibleDC(&screen);
        CBitmap canvas;
        canvas.CreateCompatibleBitmap(&screen, 800, 60);
        CBitmap* before = dc.SelectObject(&canvas);
        tabs->GetTab(1)->OnDraw(&dc);
        const CRect rect = tabs->GetTab(1)->GetRect();
        BOOL found = FALSE;
        for (int x = rect.left; x < rect.right && !found; ++x)
            found = dc.GetPixel(x, rect.CenterPoint().y) == color;
        // The canvas is destroyed before dc, and a bitmap can't be deleted while a device context
        // has it selected.
        dc.SelectObject(before);
        return found;
    };
    EXPECT_TRUE(shows(RGB(255, 0, 0)));
    tabs->SetAnimationInterval(100);
    tabs->StartTabAnimation(1);
    // With an interval of 100, one step falls into 150 and shows image 1, the green one; a second
    // step at 200 would bring the red one back.
    test::Pass(150);
    EXPECT_TRUE(shows(RGB(0, 255, 0)));
    EXPECT_TRUE(tabs->StopTabAnimation(1));
    // A tab whose animation has stopped shows its icon again, which is image 0.
    EXPECT_TRUE(shows(RGB(255, 0, 0)));
}

TEST_F(CaptionMDITabsTest, AreDraggedAndComeBackWithEscape)
{
    // Eight pixels past the middle of the last tab are enough to take its place: Fox goes from 0
    // to 2. Middle(2) is asked while the drag is under way.
    Press(0, [this] { test::Move(frame->bar, Middle(2).x + 8, Middle(2).y); });
    EXPECT_EQ(Names(), u"Dog Owl Fox ");
    // Tab 0 is now Dog. Without Escape this drag would leave "Owl Fox Dog "; the release that
    // follows Escape must not drop it there either.
    Press(0, [this] {
        test::Move(frame->bar, Middle(2).x + 8, Middle(2).y);
        test::Key(VK_ESCAPE);
    });
    EXPECT_EQ(Names(), u"Dog Owl Fox ");
}

TEST_F(CaptionMDITabsTest, ShowMovingImagesAndWhatTheFrameSaysOfDocuments)
{
    EXPECT_FALSE(tabs->StartTabAnimation(1)); // there are no images
    CBitmap bitmap;
    // The pixels are left undefined, since only the number of images matters here.
    bitmap.Attach(CreateBitmap(32, 16, 1, 32, nullptr));
    CZynImageStrip& images = frame->GetTabAnimationImages();
    images.m_sizeImage = CSize(16, 16);
    images.AddImage(HBITMAP(bitmap.m_hObject));
    ASSERT_GT(images.GetCount(), 0);
    EXPECT_TRUE(tabs->StartTabAnimation(1));
    EXPECT_FALSE(tabs->StartTabAnimation(1)); // it runs
    EXPECT_TRUE(tabs->IsTabAnimating(1));
    EXPECT_FALSE(tabs->IsTabAnimating(0));
    EXPECT_TRUE(tabs->StopTabAnimation(1));
    EXPECT_FALSE(tabs->IsTabAnimating(1));

    EXPECT_TRUE(tabs->GetTab(1)->GetToolTipText().IsEmpty()); // its name is seen whole
    CZynMDITabsParams params = tabs->GetParams();
    params.m_bFrameToolTips = TRUE;
    tabs->SetParams(params);
    // Name and description come from Frame::GetTabToolTip, asked only since m_bFrameToolTips is
    // set.
    EXPECT_EQ(std::u16string(LPCTSTR(tabs->GetTab(1)->GetToolTipText())), u"Letter Dog");
    EXPECT_EQ(std::u16string(LPCTSTR(tabs->GetTab(1)->GetDescription())), u"Not sent");
    EXPECT_TRUE(tabs->GetTab(0)->GetToolTipText().IsEmpty());
}

TEST_F(CaptionMDITabsTest, TheActiveOneIsAlwaysSeen)
{
    // With the three of the fixture and the last one these are 24 tabs, far more than a frame 800
    // wide has room for.
    for (int i = 0; i < 20; ++i)
        Open(u"A letter");
    Open(u"The last letter");
    const CZynRibbonCaptionMDITab* active = tabs->GetTab(tabs->GetActiveTab());
    ASSERT_TRUE(active);
    EXPECT_EQ(active->GetText(), u"The last letter");
    EXPECT_FALSE(active->GetRect().IsRectEmpty());
}

TEST_F(CaptionMDITabsTest, KeepTheirOrderWhileThereIsLittleRoom)
{
    // Changes only the width, checks that the order held, and returns where the middle of the
    // active tab, Owl, now is.
    const auto isSeenAt = [&](int width) {
        frame->SetWindowPos(nullptr, 0, 0, width, 500, SWP_NOMOVE | SWP_NOZORDER);
        test::Settle();
        EXPECT_EQ(Names(), u"Fox Dog Owl ");
        return Middle(2).x;
    };
    const int before = isSeenAt(800);
    int narrow = 0;
    // Goes on until the tab beside the active one has no room left; the lower bound of 200 ends
    // the loop if that never happens.
    for (int width = 780; width > 200 && !tabs->GetTab(1)->GetRect().IsRectEmpty(); width -= 20)
        narrow = isSeenAt(width);
    EXPECT_GT(narrow, 0); // the active one is always seen
    EXPECT_LT(narrow, before);
    // The place depends on the width alone: going narrow and back leaves no trace.
    EXPECT_EQ(isSeenAt(800), before);
}

TEST_F(CaptionMDITabsTest, DocumentsInFramesOfTheirOwnHaveThemToo)
{
    frame->EnableDetach();
    CZynMDIFrameWnd* other = frame->DetachChild(Open(u"Hen"), CRect(100, 100, 700, 500));
    ASSERT_TRUE(other);
    test::Settle();
    EXPECT_EQ(Names(), u"Fox Dog Owl ");
    const auto* caption = dynamic_cast<CZynRibbonFrameCaptionBar*>(other->GetFrameSupport()->GetRibbonBar());
    ASSERT_TRUE(caption);
    auto* own = dynamic_cast<CZynRibbonCaptionMDITabs*>(caption->GetCaptionMDITabs());
    ASSERT_TRUE(own);
    ASSERT_EQ(own->GetTabsNum(), 1);
    EXPECT_EQ(own->GetTab(0)->GetText(), u"Hen");
    EXPECT_FALSE(own->GetTab(0)->GetRect().IsRectEmpty());

    CZynRibbonFrameCaptionBar::EnableFrameCaptionBar(other, FALSE);
    EXPECT_FALSE(other->GetFrameSupport()->GetRibbonBar());
    // WS_CAPTION is made of two style bits, WS_BORDER and WS_DLGFRAME, so the test compares with
    // the whole value rather than with zero.
    EXPECT_EQ(other->GetStyle() & WS_CAPTION, DWORD(WS_CAPTION));
}

TEST_F(CaptionMDITabsTest, TheSearchBesideThemFindsTheCommandsOfTheToolbars)
{
    CZynToolBar toolBar;
    toolBar.Create(frame);
    // The count before each insertion gives the IDs 200, 201 and 202.
    for (LPCTSTR text : {u"Print", u"Copy", u"Print Preview"})
        toolBar.InsertButton(CZynToolbarButton(UINT(200 + toolBar.GetCount()), -1, text));
    const auto find = [&](int maximum) {
        CStringArray words;
        words.Add(u"print");
        CZynRibbonElementArray found;
        frame->SearchCommands(words, found, maximum);
        std::vector<UINT> commands;
        for (int i = 0; i < found.GetSize(); ++i) {
            commands.push_back(found[i]->m_nID);
            // The elements found belong to the caller, so each is deleted once its ID is noted.
            delete found[i];
        }
        return commands;
    };
    // The word "print" in small letters finds "Print" and "Print Preview", in the order of the
    // toolbar, while a maximum of 1 stops after the first.
    EXPECT_EQ(find(10), (std::vector<UINT>{200, 202}));
    EXPECT_EQ(find(1), std::vector<UINT>{200});

    frame->bar.EnableCommandSearch(TRUE, u"Search");
    test::Settle();
    const CPoint box = frame->bar.GetSearchBox()->GetRect().CenterPoint();
    test::Click(frame->bar, box.x, box.y);
    // Only "Print Preview" contains this, so Enter has to send 202.
    test::Type(u"prev");
    test::Key(VK_RETURN);
    test::Settle();
    EXPECT_EQ(frame->command, 202u);

    // From right to left what is found begins at the box's right end.
    frame->bar.ModifyStyleEx(0, WS_EX_LAYOUTRTL);
    test::Settle();
    CRect mirrored = frame->bar.GetSearchBox()->GetRect();
    test::Click(frame->bar, mirrored.CenterPoint().x, mirrored.CenterPoint().y);
    test::Type(u"prev");
    test::Settle();
    frame->bar.ClientToScreen(mirrored);
    // In a mirrored window x grows to the left, so the corners can come out crossed on the screen;
    // after this right is the greater one and can be compared with the menu's.
    mirrored.NormalizeRect();
    ASSERT_TRUE(CZynPopupMenu::GetActiveMenu());
    CRect menu;
    CZynPopupMenu::GetActiveMenu()->GetWindowRect(menu);
    EXPECT_NEAR(menu.right, mirrored.right, 2);
    test::Key(VK_ESCAPE);
}
