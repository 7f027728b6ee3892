/*
 * Checks that the record of the active in-place frame, one for the whole library, follows the
 * activation of windows and is empty once the active frame is destroyed.
 */
#include "frames/ZynOleIPFrameWnd.h"

#include "support/Hand.h"
#include "support/Program.h"

struct ZynOleIPFrameWndTest : Program {
};

TEST_F(ZynOleIPFrameWndTest, TheLibraryWorksForTheActiveOneOnly)
{
    CZynOleIPFrameWnd* frames[2];
    for (CZynOleIPFrameWnd*& frame : frames) {
        frame = new CZynOleIPFrameWnd;
        ASSERT_TRUE(frame->Create(nullptr, u"In place", WS_POPUP | WS_VISIBLE, CRect(50, 50, 350, 250)));
        frame->SetActiveWindow();
        test::Settle();
        EXPECT_EQ(frame, CZynOleIPFrameWnd::GetActiveInPlaceFrame());
    }
    frames[1]->DestroyWindow();
    // The older frame must be able to take the record back.
    frames[0]->SetActiveWindow();
    test::Settle();
    EXPECT_EQ(frames[0], CZynOleIPFrameWnd::GetActiveInPlaceFrame());
    frames[0]->DestroyWindow();
    EXPECT_FALSE(CZynOleIPFrameWnd::GetActiveInPlaceFrame());
}
