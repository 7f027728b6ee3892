/*
 * Drives the main window with mouse, keys and commands, and checks its themes, its scale, its
 * files, its menus and how it closes. The tests of the scale change the dpi of the desktop in
 * memory, let the program follow in Idle, and compare the rectangles of the visible child windows.
 * That desktop isn't made anew by Start, so each of them ends at 96 dpi for the tests that come
 * after. Tests of menus plan their keys with test::Later before they open the menu.
 */
#include "demo/MainFrame.h"

#include <algorithm>
#include <filesystem>
#include <fstream>

#include "bars/toolbars/ZynToolbarComboBoxButton.h"
#include "core/ZynSystemInfo.h"
#include "demo/DemoTest.h"
#include "demo/View1.h"
#include "demo/View4.h"
#include "menus/ZynPopupMenu.h"
#include "platform/gdi/DeviceContext.h"
#include "platform/host/MemoryDesktop.h"

namespace
{

struct MainFrameTest : DemoTest {
    // Finds the box anew at each call, since a restart replaces the toolbar and its buttons. It
    // gives null when no toolbar has the command or the button is of another type.
    static CZynToolbarComboBoxButton* ThemeBox()
    {
        CObList boxes;
        CZynToolBar::GetCommandButtons(ID_THEME, boxes);
        return boxes.IsEmpty() ? nullptr : dynamic_cast<CZynToolbarComboBoxButton*>(boxes.GetHead());
    }
};

}

TEST_F(MainFrameTest, RemembersTheThemeThatWasChosenWithTheMouse)
{
    ASSERT_TRUE(ThemeBox());
    EXPECT_EQ(ThemeBox()->GetCurSel(), 0);
    CWnd* bar = frame->GetDlgItem(AFX_IDW_TOOLBAR);
    // GetDlgItem finds only direct children of the frame, while GetDescendantWindow also looks
    // inside them.
    if (!bar)
        bar = frame->GetDescendantWindow(AFX_IDW_TOOLBAR, TRUE);
    ASSERT_TRUE(bar);
    CRect box = ThemeBox()->m_rect;
    // The click near the right edge opens the list, Down goes from item 0 to item 1, and Return
    // takes it.
    test::Click(bar->m_hWnd, box.right - 8, box.CenterPoint().y);
    test::Key(VK_DOWN);
    test::Key(VK_RETURN);
    Idle();
    EXPECT_EQ(ThemeBox()->GetCurSel(), 1);
    EXPECT_EQ(app->m_nVisualTheme, int(CZynWinApp::NativeTheme));
    // Quit destroys the application object, so after Start the choice can only come from what was
    // stored.
    Quit();
    Start();
    EXPECT_EQ(ThemeBox()->GetCurSel(), 1);
}

namespace
{

// The screen keeps its 3840 by 2160 pixels at any dpi, which leaves room for a window to double.
// 96 dpi is scale 1, and 192 is scale 2.
void ScaleDesktop(int dpi)
{
    platform::host::Memory().SetScreens({{{0, 0, 3840, 2160}, {0, 0, 3840, 2160}, true, u"Screen"}}, dpi);
}

// Lists the screen rectangles of all visible descendants, not only of direct children.
// IsWindowVisible also asks the parents, so the children of a hidden view are left out. The order
// is that of the enumeration, and comparing two lists by index relies on it staying the same.
std::vector<CRect> ShownPlaces(HWND window)
{
    std::vector<CRect> places;
    EnumChildWindows(
        window,
        [](HWND child, LPARAM lParam) -> BOOL {
            CRect rect;
            GetWindowRect(child, rect);
            if (IsWindowVisible(child))
                reinterpret_cast<std::vector<CRect>*>(lParam)->push_back(rect);
            return TRUE;
        },
        LPARAM(&places));
    return places;
}

}

TEST_F(MainFrameTest, FollowsTheDesktopsScaleWhileItRuns)
{
    ScaleDesktop(96);
    Idle();
    CRect before, after;
    frame->GetWindowRect(before);
    const std::vector<CRect> places = ShownPlaces(*frame);
    ScaleDesktop(192);
    Idle();
    frame->GetWindowRect(after);
    EXPECT_EQ(after.Size(), CSize(2 * before.Width(), 2 * before.Height()));
    EXPECT_EQ(SystemInfo().m_dScale, 2);
    const std::vector<CRect> scaled = ShownPlaces(*frame);
    ASSERT_EQ(scaled.size(), places.size());
    for (size_t i = 0; i < places.size(); ++i) {
        // Borders and rounded text don't double exactly. A window 300 wide should become 600, and
        // 38 either way is let through: 0.1 * 300 + 8.
        EXPECT_NEAR(scaled[i].Width(), 2 * places[i].Width(), 0.1 * places[i].Width() + 8) << i;
        EXPECT_NEAR(scaled[i].Height(), 2 * places[i].Height(), 0.1 * places[i].Height() + 8) << i;
    }
    ScaleDesktop(96);
    Idle();
    // Back at the first scale nothing is tolerated: a rounding error that stayed after the way up
    // and down would show here.
    EXPECT_EQ(ShownPlaces(*frame), places);
}

TEST_F(MainFrameTest, ViewsThatWereMadeLargeAreAsAnyOtherWhenTheyAreSmall)
{
    struct Sizes {
        CSize form, name;
        int line;
    };
    // Reads the line height of the editor first, then the size of the form and of one field in it.
    // Showing both also makes them, if they aren't there yet.
    const auto show = [this] {
        const int line = Show<CView4>(ID_VIEW_FIRST + 4)->GetEditCtrl()->m_nLineHeight;
        auto* form = Show<CView1>(ID_VIEW_FIRST + 1);
        CRect name;
        form->GetDlgItem(IDC_HOTEL_NAME)->GetWindowRect(name);
        return Sizes{form->GetTotalSize(), name.Size(), line};
    };
    ScaleDesktop(192);
    Idle();
    // Only the visit counts here, not the result: the views come into being at 192 dpi.
    show();
    ScaleDesktop(96);
    Idle();
    const Sizes sizes = show();
    // After the restart the views are made at 96 dpi from the beginning, which gives the sizes to
    // compare with.
    Quit();
    Start();
    const Sizes usual = show();
    EXPECT_NEAR(sizes.form.cx, usual.form.cx, 3);
    EXPECT_NEAR(sizes.form.cy, usual.form.cy, 3);
    EXPECT_EQ(sizes.name, usual.name);
    EXPECT_EQ(sizes.line, usual.line);
}

TEST_F(MainFrameTest, FollowsTheDesktopsScaleBehindThePrintPreview)
{
    // The command goes to the active view, and the preview then takes its place. The assertion
    // leaves only the lambda, not the test.
    const auto preview = [this] {
        frame->GetActiveView()->SendMessage(WM_COMMAND, ID_FILE_PRINT_PREVIEW);
        Idle();
        ASSERT_TRUE(dynamic_cast<CPreviewView*>(frame->GetActiveView()));
    };
    // While the preview is open, WM_CLOSE ends the preview and not the program, so the editor must
    // be active again afterwards.
    const auto closePreview = [this] {
        frame->SendMessage(WM_CLOSE);
        Idle();
        ASSERT_TRUE(dynamic_cast<CView4*>(frame->GetActiveView()));
    };
    ScaleDesktop(96);
    frame->SendMessage(WM_COMMAND, ID_VIEW_FIRST + 4);
    Idle();
    // Both layouts are recorded without a preview. Later the scale changes only while the preview
    // covers the editor, once in each direction, and closing it must bring back the matching
    // layout.
    const std::vector<CRect> places = ShownPlaces(*frame);
    ScaleDesktop(192);
    Idle();
    const std::vector<CRect> scaled = ShownPlaces(*frame);
    preview();
    ScaleDesktop(96);
    Idle();
    closePreview();
    EXPECT_EQ(ShownPlaces(*frame), places);
    preview();
    ScaleDesktop(192);
    Idle();
    closePreview();
    EXPECT_EQ(ShownPlaces(*frame), scaled);
    ScaleDesktop(96);
    Idle();
}

TEST_F(MainFrameTest, AtAnotherScaleItComesBackAsLargeAsItWas)
{
    ScaleDesktop(96);
    Idle();
    CRect before, after;
    frame->GetWindowRect(before);
    std::vector<CRect> places = ShownPlaces(*frame);
    Quit();
    ScaleDesktop(192);
    MSG next;
    PeekMessageW(&next, nullptr, 0, 0, PM_NOREMOVE);
    Start();
    frame->GetWindowRect(after);
    EXPECT_EQ(after.Size(), CSize(2 * before.Width(), 2 * before.Height()));
    std::vector<CRect> scaled = ShownPlaces(*frame); // in another order, perhaps
    ASSERT_EQ(scaled.size(), places.size());
    // Sorting by width pairs the windows without their order. It says nothing about heights, so
    // only widths are compared.
    std::ranges::sort(scaled, {}, &CRect::Width);
    std::ranges::sort(places, {}, &CRect::Width);
    for (size_t i = 0; i < places.size(); ++i)
        EXPECT_NEAR(scaled[i].Width(), 2 * places[i].Width(), 0.1 * places[i].Width() + 8) << i;
    ScaleDesktop(96);
    Idle();
}

TEST_F(MainFrameTest, AFileOpensInTheEditorAndStaysAsItIs)
{
    const auto file = std::filesystem::temp_directory_path() / "panoply-test.cpp";
    // The temporary stream is closed at the end of the statement, so the text is on the disk
    // before the program opens it.
    std::ofstream(file) << "int answer = 42;\n";
    const std::u16string path = file.u16string();
    ASSERT_TRUE(app->OpenDocumentFile(path.c_str()));
    Idle();
    auto* view = dynamic_cast<CView4*>(frame->GetActiveView());
    ASSERT_TRUE(view);
    CString text;
    view->GetEditCtrl()->GetWindowText(text);
    EXPECT_EQ(text, u"int answer = 42;\n");
    test::Key('X');
    view->GetEditCtrl()->GetWindowText(text);
    EXPECT_EQ(text, u"int answer = 42;\n") << "it couldn't be stored";
    std::filesystem::remove(file);
}

TEST_F(MainFrameTest, ThemesLeaveNothingBehindInItsViews)
{
    // Showing every view first keeps the objects that come with a new view out of the first count.
    for (UINT view = ID_VIEW_FIRST; view <= ID_VIEW_LAST; ++view)
        frame->SendMessage(WM_COMMAND, view);
    const auto tryAllThemes = [this] {
        for (int i = 0; i < ThemeBox()->GetCount(); ++i) {
            ThemeBox()->SelectItem(i);
            frame->SendMessage(WM_COMMAND, MAKEWPARAM(ID_THEME, CBN_SELENDOK), 0);
            Idle();
        }
        return platform::GdiObjects().Count();
    };
    // The first pass may fill what is kept for good. Both passes end with the same theme, so a
    // higher second count means that changing themes left objects behind.
    const size_t objects = tryAllThemes();
    EXPECT_EQ(tryAllThemes(), objects);
}

TEST_F(MainFrameTest, OpensAndSavesNoFileAway)
{
    auto path = std::filesystem::temp_directory_path() / "panoply-document.txt";
    std::ofstream(path) << "text";
    app->OpenDocumentFile(platform::paths::FromNative(path.native()).c_str());
    test::Settle();
    test::Key({VK_CONTROL, 'S'});
    frame->SendMessage(WM_COMMAND, ID_FILE_SAVE);
    // Four bytes are the length of "text". Neither the keys nor the command may have changed that.
    EXPECT_EQ(std::filesystem::file_size(path), 4u);
    std::filesystem::remove(path);
}

// Its documents hold nothing, whatever is typed into a view.
TEST_F(MainFrameTest, DoesNotOfferToSave)
{
    // Counts visible captioned top-level windows besides the frame. WS_CAPTION consists of two
    // bits, one of which is WS_BORDER, so the whole mask is compared: a window with a mere border
    // doesn't count.
    const auto boxes = [this] {
        int count = 0;
        for (HWND window = ::GetTopWindow(nullptr); window; window = ::GetWindow(window, GW_HWNDNEXT))
            count += window != frame->m_hWnd && ::IsWindowVisible(window) &&
                     (::GetWindowLongW(window, GWL_STYLE) & WS_CAPTION) == WS_CAPTION;
        return count;
    };
    test::Later([&] { // in a dialog, if there is one
        EXPECT_EQ(boxes(), 0);
        // Without the Escape a modal dialog would keep the test from going on.
        if (boxes())
            test::Key(VK_ESCAPE);
    });
    test::Key({VK_CONTROL, 'S'});
    test::Settle();
    // With a modified document, MFC's usual way of closing would ask whether to save.
    frame->GetActiveDocument()->SetModifiedFlag(TRUE);
    // The handle is kept because the frame object is gone once its window is destroyed.
    const HWND window = frame->m_hWnd;
    frame->SendMessage(WM_CLOSE);
    EXPECT_FALSE(::IsWindow(window));
    Start();
}

TEST_F(MainFrameTest, ItsBarsStayInReach)
{
    CWnd* bar = frame->GetDescendantWindow(AFX_IDW_TOOLBAR, TRUE);
    ASSERT_TRUE(bar);
    CRect client;
    bar->GetClientRect(client);
    test::DoubleClick(*bar, client.right - 60, client.CenterPoint().y);
    // A bar that was torn off by the double click would have another parent.
    EXPECT_EQ(bar->GetParent(), frame);
    test::Click(*bar, client.right - 60, client.CenterPoint().y, VK_RBUTTON);
    EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
}

TEST_F(MainFrameTest, EscapeChoosesNoTheme)
{
    CWnd* bar = frame->GetDescendantWindow(AFX_IDW_TOOLBAR, TRUE);
    ASSERT_TRUE(bar);
    CRect box = ThemeBox()->m_rect;
    test::Click(bar->m_hWnd, box.right - 8, box.CenterPoint().y);
    test::Key(VK_DOWN);
    test::Key(VK_DOWN);
    test::Key(VK_ESCAPE);
    Idle();
    // Down has moved the mark in the open list twice. Escape must take back both the list's
    // selection and the one that the button shows.
    EXPECT_EQ(ThemeBox()->GetComboBox()->GetCurSel(), 0);
    EXPECT_EQ(ThemeBox()->GetCurSel(), 0);
}

TEST_F(MainFrameTest, EscapeClosesAFieldsMenuFirst)
{
    CView* planner = Show<CView>(ID_VIEW_FIRST + 6);
    ASSERT_TRUE(planner);
    CRect client;
    planner->GetClientRect(client);
    test::DoubleClick(CWnd::GetFocus()->m_hWnd, client.CenterPoint().x, client.CenterPoint().y); // a new appointment
    auto* field = dynamic_cast<CEdit*>(CWnd::GetFocus());
    ASSERT_TRUE(field);
    // Planned before the menu opens, so that the key arrives while it is up. The field still has
    // the focus afterwards, which shows that Escape went to the menu and didn't end the entry.
    test::Later([] { test::Key(VK_ESCAPE); });
    app->OnShowEditContextMenu(field, CPoint(300, 300));
    EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
    EXPECT_EQ(CWnd::GetFocus(), field);
}

TEST_F(MainFrameTest, AClickOnItsIconOpensTheSystemMenu)
{
    CRect icon;
    frame->GetWindowRect(icon);
    // Click takes client coordinates, in which the window's corner can be negative. If the client
    // area began 8 to the right and 31 below it, the click would go to (5, -17), in the title bar.
    frame->ScreenToClient(icon);
    BOOL wasOpen = FALSE;
    test::Later([&wasOpen] {
        // Noted before the Escape, since the menu is closed by the time the test looks.
        wasOpen = CZynPopupMenu::GetActiveMenu() != nullptr;
        test::Key(VK_ESCAPE);
    });
    test::Click(*frame, icon.left + 13, icon.top + 14);
    EXPECT_TRUE(wasOpen);
}
