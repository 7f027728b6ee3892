/*
 * Drives a visual control in a real window with simulated mouse, keys and time, and checks what
 * its object is told and what appears on the screen. The control is 200 by 50 pixels and values
 * run from 0 to 100, so a value's red part ends at twice that many pixels. Input goes through the
 * window to the bar, whose log and draw count are read back, while pictures of the window show the
 * result.
 */
#include "visual/ZynVisualCtrl.h"

#include <filesystem>

#include "support/Program.h"
#include "visual/TestObjects.h"

using namespace test;

namespace
{

constexpr COLORREF Red = RGB(255, 0, 0), Grey = RGB(200, 200, 200);

class ZynVisualCtrlTest : public Program
{
protected:
    // The window must exist before it can be the parent, and the destructor destroys the control
    // while that parent is still alive.
    ZynVisualCtrlTest() { control.CreateCtrl(CRect(20, 10, 220, 60), CWnd::FromHandle(window), 7); }
    ~ZynVisualCtrlTest() override { control.DestroyWindow(); }

    COLORREF At(int x, int y) { return TakeWindow(control).At(x, y); }

    TestWindow window;
    BarCtrl control;
    // Bound before the constructor body runs, so it has to stay declared after control.
    Bar& bar = control.GetBar();
};

TEST_F(ZynVisualCtrlTest, APressKeepsTheMouseUntilItsRelease)
{
    Move(control, 20, 20);
    Press();
    EXPECT_EQ(::GetCapture(), control.m_hWnd);
    EXPECT_EQ(::GetFocus(), control.m_hWnd);
    // At x = 300 the mouse is outside the 200 pixel width, so the object hears of this move only
    // through the capture.
    Move(control, 300, 20);
    EXPECT_EQ(bar.lastMove, CZynPoint(300, 20));
    Release();
    EXPECT_EQ(bar.said, "down up ");
    EXPECT_NE(::GetCapture(), control.m_hWnd);

    Move(control, 20, 20);
    Press();
    Key(VK_ESCAPE);
    EXPECT_EQ(bar.said, "down up down cancelled ");
    EXPECT_NE(::GetCapture(), control.m_hWnd);
    Release();
}

TEST_F(ZynVisualCtrlTest, AValueMovesOnTheScreenAndThenRests)
{
    Settle();
    EXPECT_EQ(At(50, 20), Grey);
    bar.SetValue(100, 0, 100); // for a second
    const int before = bar.drawn;
    Pass(450);
    // At sixty a second, 450 ms give 27 pictures; 24 leaves room for a few late ones.
    EXPECT_GE(bar.drawn - before, 24); // some sixty pictures a second
    const double half = bar.m_arData[0]->GetShownValue();
    EXPECT_GT(half, 5);
    EXPECT_LT(half, 95);
    EXPECT_EQ(At(2, 20), Red);
    EXPECT_EQ(At(197, 20), Grey);
    // 450 and 700 ms make 1150, past the end of the one-second move.
    Pass(700);
    EXPECT_EQ(At(197, 20), Red);

    const int drawn = bar.drawn;
    Pass(2000);
    // A finished move must stop asking for pictures, so two idle seconds add none.
    EXPECT_EQ(bar.drawn, drawn);
}

TEST_F(ZynVisualCtrlTest, ANewMoveGoesOnFromWhatIsSeen)
{
    bar.SetValue(100, 0, 100);
    Pass(500);
    const double shown = bar.m_arData[0]->GetShownValue();
    EXPECT_LT(shown, 95);
    bar.SetValue(0, 0, 100);
    // No time passes after the second SetValue: a jump to either end value would show here.
    EXPECT_NEAR(bar.m_arData[0]->GetShownValue(), shown, 1);
}

TEST_F(ZynVisualCtrlTest, APostedRedrawComesLater)
{
    Settle();
    const int drawn = bar.drawn;
    bar.PostRedraw();
    EXPECT_EQ(bar.drawn, drawn);
    Settle();
    EXPECT_EQ(bar.drawn, drawn + 1);
}

// Says in which half the mouse is.
class TippedBar : public Bar
{
public:
    BOOL GetToolTip(const CZynPoint& point, CString& text, CString&) override
    {
        text = point.x < 100 ? u"left" : u"right";
        return TRUE;
    }
};

class VisualCtrlTipTest : public Program, public testing::WithParamInterface<BOOL>
{
protected:
    TestWindow window;
    Hosting<TippedBar> control;
};

TEST_P(VisualCtrlTipTest, AShownTipTakesTheNextTextOrGoes)
{
    // Both flags are set before CreateCtrl, which is why the fixture leaves creation to the test.
    control.m_bToolTips = TRUE;
    control.m_bRefreshTips = GetParam();
    control.CreateCtrl(CRect(20, 10, 220, 60), CWnd::FromHandle(window), 7);
    const auto shown = [] {
        CString text;
        // Each tip found is the starting point for the next search; with none visible the text
        // stays empty.
        for (HWND tip = nullptr; (tip = ::FindWindowExW(nullptr, tip, TOOLTIPS_CLASSW, nullptr)) != nullptr;)
            if (::IsWindowVisible(tip))
                CWnd::FromHandle(tip)->GetWindowText(text);
        return text;
    };
    Move(control, 90, 20);
    Pass(2000);
    EXPECT_EQ(shown(), u"left");
    // Going from 90 to 110 crosses the object's border at 100, so its text changes while the tip
    // is up.
    Move(control, 110, 20);
    EXPECT_EQ(shown(), GetParam() ? u"right" : u"");
    control.DestroyWindow();
}
INSTANTIATE_TEST_SUITE_P(Refresh, VisualCtrlTipTest, testing::Values(FALSE, TRUE));

TEST_F(ZynVisualCtrlTest, AnInteractiveObjectHasTheArrowKeysOfADialog)
{
    EXPECT_FALSE(control.SendMessage(WM_GETDLGCODE) & DLGC_WANTARROWS);
    bar.m_bInteractive = TRUE;
    EXPECT_TRUE(control.SendMessage(WM_GETDLGCODE) & DLGC_WANTARROWS);
}

// The part that is painted has its own bitmap; everything must lie in it where it lies in the window.
TEST_F(ZynVisualCtrlTest, ASmallPartIsPaintedInItsPlace)
{
    bar.SetValue(50, 0);
    Settle();
    const Picture whole = TakeWindow(control);
    EXPECT_EQ(whole.At(95, 40), Red);
    EXPECT_EQ(whole.At(105, 40), Grey);
    // The first part straddles the colour edge at x = 100 and neither starts at the window's
    // corner, so a wrong offset would change the picture.
    for (const CRect& part : {CRect(90, 20, 120, 40), CRect(3, 5, 17, 50)}) {
        control.RedrawWindow(part, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
        EXPECT_EQ(Differences(whole, TakeWindow(control)), 0);
    }
}

TEST_F(ZynVisualCtrlTest, APictureIsOfTheWholeObjectWhereverItStands)
{
    bar.SetValue(50, 0);
    // CZynRect takes left, right, top, bottom, unlike CRect: this is 40 by 20, with the colour
    // edge at x = 20 of the image.
    bar.SetRect({500, 540, 300, 320});
    HBITMAP bitmap = bar.CreateImage(control.GetGraphicsManager(), CZynBrush());
    ASSERT_TRUE(bitmap);
    HDC dc = CreateCompatibleDC(nullptr);
    HGDIOBJ old = SelectObject(dc, bitmap);
    EXPECT_EQ(GetPixel(dc, 10, 10), Red);
    EXPECT_EQ(GetPixel(dc, 30, 10), Grey);
    // GDI can't delete a bitmap that is still selected into a device context.
    SelectObject(dc, old);
    DeleteDC(dc);
    DeleteObject(bitmap);
    EXPECT_EQ(bar.m_rect, CZynRect(500, 540, 300, 320));
}

TEST_F(ZynVisualCtrlTest, APictureIsNotSavedAsWhatItIsNot)
{
    const std::filesystem::path folder = std::filesystem::temp_directory_path();
    for (auto [name, isSaved] : {std::pair("control-test.png", TRUE), std::pair("control-test.BMP", TRUE),
                                 std::pair("control-test.pdf", FALSE), std::pair("control-test.JPG", FALSE)}) {
        const std::filesystem::path path = folder / name;
        EXPECT_EQ(control.ExportImageEx(CString(path.c_str())), isSaved) << name;
        // remove returns true only if there was a file, so this cleans up and also proves that a
        // refused export left nothing behind.
        EXPECT_EQ(std::filesystem::remove(path), bool(isSaved)) << name;
    }
}

}
