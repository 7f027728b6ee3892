/*
 * Works the dialog for the look of a toolbar button, the image editor it opens and the list of
 * images, by clicks and keys. Start loads the image file into the strip given to the toolbars,
 * builds a frame with a docked toolbar and loads the workspace state. Restart saves that state,
 * takes the frame down and calls Start again, so what is still there afterwards came from storage.
 * Choose sends a button command and takes queued steps in the dialogs that open. The last test
 * uses the list alone, in a window of its own.
 */
#include "dialogs/customize/ZynButtonAppearanceDlg.h"

#include <filesystem>

#include "app/ZynWorkspace.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "core/ZynCommandManager.h"
#include "dialogs/customize/ZynImageEditDlg.h"
#include "dialogs/customize/ZynToolbarCustomize.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynSelectors.h"
#include "menus/MenuBarProgram.h"
#include "resources/bars/Ids.h"
#include "resources/customize/Ids.h"
#include "support/Picture.h"

using namespace test;

namespace
{

constexpr CSize ImageSize(16, 15);

// Two images of the user, red and green, and a toolbar whose first button has neither.
struct ZynButtonAppearanceDlgTest : Program {
    ZynButtonAppearanceDlgTest()
    {
        // Has to come before Start, which loads the workspace state kept under this key.
        app.SetRegistryKey(u"Appearance");
        CZynImageStrip made;
        made.m_sizeImage = ImageSize;
        for (COLORREF color : {RGB(255, 0, 0), RGB(0, 255, 0)}) {
            CBitmap bitmap;
            bitmap.Attach(CZynGdiPainter::CreateDIB32(ImageSize));
            CZynBitmapDC dc(bitmap);
            // Leaves a margin of 2 pixels on every side; the pixels of row 4 that the drawing test
            // reads, x = 3 to 10, lie inside the coloured part.
            CZynGdiPainter(dc).DrawRect(CRect(2, 2, 14, 13), color, color);
            made.AddImage(bitmap);
        }
        EXPECT_TRUE(made.Save(path));
        Start();
    }
    ~ZynButtonAppearanceDlgTest() override
    {
        // MFC ends the message loop when the main window is destroyed, so the frame must stop
        // being that first.
        app.m_pMainWnd = nullptr;
        frame->DestroyWindow();
        std::filesystem::remove(file);
        CZynToolBar::CleanUpImages();
        TakeLog();
    }

    void Start()
    {
        // The strip lives on across a Restart; without this the images of the file would be added
        // to the old ones.
        images.Clear();
        images.m_sizeImage = ImageSize;
        ASSERT_TRUE(images.LoadFromFile(path));
        ASSERT_TRUE(CZynToolBar::SetUserImages(&images, TRUE));
        frame = new MenuBarFrame;
        app.m_pMainWnd = frame;
        bar = new CZynToolBar;
        bar->Create(frame, WS_CHILD | WS_VISIBLE | CBRS_TOP, 500);
        bar->SetWindowText(u"Standard");
        bar->m_nResourceId = 1;
        for (const auto& [id, text] : {std::pair(1U, u"New"), std::pair(2U, u"Copy\tCtrl+C")}) {
            CZynToolbarButton button(id, CZynToolbarButton::NoImage, text);
            // The buttons begin with text alone, which the first step of the drawing test counts
            // on.
            button.m_bText = TRUE;
            button.m_bImage = FALSE;
            bar->InsertButton(button);
            bar->m_OrigButtons.AddTail(new CZynToolbarButton(id, CZynToolbarButton::NoImage, text));
        }
        bar->EnableDocking(CBRS_ALIGN_ANY);
        frame->GetDockManager()->DockControlBar(bar);
        frame->RecalcLayout();
        // Comes last, since the saved state needs a docked toolbar to be applied to.
        workspace.LoadState(nullptr, frame->GetFrameSupport());
        Settle();
    }

    void Restart()
    {
        EXPECT_TRUE(workspace.SaveState(nullptr, frame->GetFrameSupport()));
        app.m_pMainWnd = nullptr;
        frame->DestroyWindow();
        // The window is gone by now, so only the object is left to delete. Pointers to its buttons
        // end here too and have to be fetched anew.
        delete std::exchange(bar, nullptr);
        Start();
    }

    using Steps = std::vector<std::function<void()>>;

    // What the menu of a button does; the steps are taken in the dialogs that open, each when the last is done.
    void Choose(int button, UINT command, Steps steps)
    {
        auto* sheet = new CZynToolbarCustomize(frame, TRUE);
        EXPECT_TRUE(sheet->Create());
        Settle();
        size_t done = 0;
        // Runs one step and queues itself again while steps remain: with three steps, done goes 1,
        // 2, 3 and the third queues nothing. The next step is queued only after the current one
        // returns, so a step must not wait for a dialog to close.
        std::function<void()> next = [&] {
            steps[done++]();
            if (done < steps.size())
                Later(next);
        };
        Later(next);
        // The command acts on the selected button, so the selection is set before it is sent.
        bar->m_nSelected = button;
        bar->SendMessage(WM_COMMAND, command);
        Settle();
        // Fails if the dialogs closed before the steps were used up.
        EXPECT_EQ(done, steps.size());
        sheet->DestroyWindow();
    }

    // Looks in whichever dialog is active at the moment of the call, so the same helper serves the
    // button dialog and the image editor. Call it inside a step, not before.
    static HWND Control(int id) { return ::GetDlgItem(::GetActiveWindow(), id); }
    static void Press(int id)
    {
        // A click on a disabled control would do nothing and let the test fail much later, so it
        // is caught here.
        ASSERT_TRUE(::IsWindowEnabled(Control(id))) << id;
        Click(Control(id), 10, 5);
    }
    COLORREF ColorOf(int image, int x, int y)
    {
        CBitmap bitmap;
        // The extracted handle is handed to the CBitmap, which deletes it.
        bitmap.Attach(images.ExtractBitmap(image));
        return CZynBitmapDC(bitmap).GetPixel(x, y);
    }

    // The process id keeps test runs at the same time from sharing a file. path is made from this
    // member and must stay declared after it.
    const std::string file = std::filesystem::temp_directory_path() / ("images" + std::to_string(::getpid()) + ".png");
    const CString path{platform::FromUtf8(file).c_str()};
    CZynWorkspace workspace{FALSE};
    CZynImageStrip& images = *new CZynImageStrip; // toolbars go on using it
    MenuBarFrame* frame = nullptr;
    CZynToolBar* bar = nullptr;
};

}

TEST_F(ZynButtonAppearanceDlgTest, APictureDrawnAnewIsThereAfterARestart)
{
    auto draw = [](CPoint from, CPoint to) { Drag(Control(IDC_PAINT_AREA), from, to); };
    auto cell = [](int x, int y) {
        CRect area;
        ::GetClientRect(Control(IDC_PAINT_AREA), area);
        // The side of one enlarged pixel. An area 161 wide gives 160 / 16 = 10, so cell(3, 4) is
        // the point (35, 45), the middle of that pixel.
        const int side = (area.Width() - 1) / ImageSize.cx;
        return CPoint(side * x + side / 2, side * y + side / 2);
    };
    // At x = 35 the click falls on the second image, number 1. The first IDOK closes the editor,
    // the second the button dialog.
    Choose(0, IDC_ZYN_BUTTON_APPEARANCE,
           {[] { EXPECT_FALSE(::IsWindowEnabled(Control(IDC_USER_IMAGES))); }, // it shows text alone
            [] { Press(IDC_IMAGE_ONLY); }, [] { Click(Control(IDC_USER_IMAGES), 35, 10); },
            [] { Press(IDC_EDIT_IMAGE); }, [&] { draw(cell(3, 4), cell(9, 4)); }, [] { Press(IDOK); },
            [] { Press(IDOK); }});
    // The first run checks the live toolbar, the second the one built again from what was saved.
    for (int run = 0; run < 2; run++) {
        const CZynToolbarButton* button = bar->GetButton(0);
        EXPECT_TRUE(button->m_bUserButton && button->m_bImage && !button->m_bText);
        EXPECT_EQ(button->GetImage(), 1);
        // The stroke is black and includes both its ends, 3 and 9; pixel 10 keeps its green.
        EXPECT_EQ(ColorOf(1, 3, 4), 0U);
        EXPECT_EQ(ColorOf(1, 9, 4), 0U);
        EXPECT_EQ(ColorOf(1, 10, 4), RGB(0, 255, 0));
        if (run == 0)
            Restart();
    }
}

TEST_F(ZynButtonAppearanceDlgTest, ANewImageStaysWithTheOthersAndCancelLeavesTheButton)
{
    // The first new image is confirmed, the second cancelled, and then the button dialog itself is
    // cancelled.
    Choose(0, IDC_ZYN_BUTTON_APPEARANCE,
           {[] { Press(IDC_IMAGE_AND_TEXT); }, [] { Press(IDC_NEW_IMAGE); }, [] { Press(IDC_PAINT_AREA); },
            [] { Press(IDOK); }, [] { Press(IDC_NEW_IMAGE); }, [] { Press(IDC_PAINT_AREA); }, [] { Press(IDCANCEL); },
            [] { Press(IDCANCEL); }});
    // Two images from the file and the confirmed one: cancelling the outer dialog does not take it
    // back, though the button stays as it was.
    EXPECT_EQ(images.GetCount(), 3);
    EXPECT_EQ(ColorOf(2, 8, 8), 0U);
    EXPECT_FALSE(bar->GetButton(0)->m_bImage);
    Restart();
    // Start has emptied the strip and read the file again, so the new image was written to it.
    EXPECT_EQ(images.GetCount(), 3);
}

TEST_F(ZynButtonAppearanceDlgTest, AShortcutStaysBehindTheTextAndNothingEmptyIsTaken)
{
    std::vector<CString> said;
    // Reads the message box that is up: of its child windows, the one whose text ends in "!" is
    // the message. Return then closes the box.
    auto hear = [&] {
        char16_t text[100] = {};
        for (HWND child = ::GetWindow(::GetActiveWindow(), GW_CHILD); child; child = ::GetWindow(child, GW_HWNDNEXT))
            if (::GetWindowTextW(child, text, 100) && CString(text).Right(1) == u"!")
                said.push_back(text);
        Key(VK_RETURN);
    };
    CString shown;
    // The dialog refuses an empty text, then image and text with no image selected, and stays open
    // both times; text alone is accepted.
    Choose(1, IDC_ZYN_BUTTON_APPEARANCE,
           {[&] {
                CWnd::FromHandle(Control(IDC_BUTTON_TEXT))->GetWindowText(shown);
                ::SetWindowTextW(Control(IDC_BUTTON_TEXT), u"");
                Press(IDOK);
            },
            hear,
            [] {
                ::SetWindowTextW(Control(IDC_BUTTON_TEXT), u"Copy & keep");
                Press(IDC_IMAGE_AND_TEXT);
            },
            [] { Press(IDOK); }, hear, [] { Press(IDC_TEXT_ONLY); }, [] { Press(IDOK); }});
    EXPECT_EQ(shown, u"Copy");
    EXPECT_EQ(said, (std::vector<CString>{u"You should enter a text!", u"You should select an image!"}));
    // The typed ampersand is doubled so that it shows as a character and marks no access key, and
    // the shortcut returns behind the tab.
    EXPECT_EQ(bar->GetButton(1)->m_strText, u"Copy && keep\tCtrl+C");
}

// Twelve images in two columns and, as it turns out, fewer rows than they need
TEST_F(ZynButtonAppearanceDlgTest, TheListScrollsToWhatTheKeyboardSelects)
{
    CWnd window;
    window.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, CRect(800, 100, 1000, 300), nullptr, 0);
    const int arrow = ::GetSystemMetrics(SM_CXVSCROLL);
    CZynButtonsList list;
    // Room for two columns of 24 beside the scroll bar and three rows of 23, while twelve images
    // need six rows.
    list.Create(u"", WS_CHILD | WS_VISIBLE | BS_OWNERDRAW, CRect(0, 0, 2 * 24 + arrow + 3, 3 * 23 + 2), &window, 7);
    list.SetImages(&images);
    // The list is given addresses of these elements, so the vector has its full size from the
    // start and must not grow.
    std::vector<CZynToolbarButton> buttons(12);
    for (int i = 0; i < 12; i++) {
        buttons[size_t(i)].SetImage(i);
        list.AddButton(&buttons[size_t(i)]);
    }
    list.SetFocus();
    Settle();
    auto selected = [&] { return list.GetSelectedButton() ? list.GetSelectedButton()->GetImage() : -1; };
    // Right and Left go by one, Down by a row of two. With nothing selected Right takes 0; at the
    // edges Up stays at 0 and Right at 11.
    const std::pair<int, int> keys[] = {{VK_RIGHT, 0}, {VK_UP, 0},   {VK_DOWN, 2},   {VK_RIGHT, 3}, {VK_DOWN, 5},
                                        {VK_DOWN, 7},  {VK_END, 11}, {VK_RIGHT, 11}, {VK_LEFT, 10}};
    for (const auto& [key, image] : keys) {
        Key(key);
        EXPECT_EQ(selected(), image) << key;
    }
    // Image 10 is in row 5, counted from 0, so rows 3 to 5 show and the first of them starts with
    // 3 * 2 = 6.
    EXPECT_EQ(list.HitTest(CPoint(5, 5))->GetImage(), 6); // the last three rows are shown
    // 12 is one past the last image: it is refused and the selection stays.
    EXPECT_FALSE(list.SelectImage(12));
    EXPECT_EQ(selected(), 10);
    const Picture inUse = TakeWindow(list);
    window.SetFocus();
    Settle();
    EXPECT_GT(Differences(inUse, TakeWindow(list)), 0); // whose keys these are is seen
    Move(list, 5, 5);
    Wheel(1);
    // One notch goes back one row, 6 - 2 = 4, and the view may leave the selected image behind.
    EXPECT_EQ(list.HitTest(CPoint(5, 5))->GetImage(), 4);
    list.SelectImage(-1);
    EXPECT_EQ(selected(), -1);
    list.RemoveButtons();
    window.DestroyWindow();
}
