/*
 * Sets ratings by clicks, drags and keys and checks both the value and how often the parent is
 * told. The parent makes its window while it is constructed and is declared before the rating, so
 * it is ready when the fixture creates the control and outlives it at the end.
 */
#include "controls/ZynRatingCtrl.h"

#include "support/Hand.h"
#include "support/Program.h"

namespace
{

class Parent : public CWnd
{
public:
    Parent() { CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, 100, 100, 300, 200, nullptr, nullptr); }
    ~Parent() override { DestroyWindow(); }

    int clicks = 0;

protected:
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override
    {
        // Adds 1 for BN_CLICKED and 0 for other codes.
        clicks += HIWORD(wParam) == BN_CLICKED;
        return CWnd::OnCommand(wParam, lParam);
    }
};

struct ZynRatingCtrlTest : Program {
    ZynRatingCtrlTest()
    {
        rating.Create(u"", WS_CHILD | WS_VISIBLE | WS_TABSTOP, CRect(50, 10, 200, 34), &parent, 7);
        test::Settle();
    }
    // Gives an x 6 pixels inside a star, counted from 1: for the third star, two star widths and
    // 6.
    int Star(int number) { return (number - 1) * rating.GetStarSize().cx + 6; }

    Parent parent;
    CZynRatingCtrl rating;
};

TEST_F(ZynRatingCtrlTest, AClickOnAStarGivesItsRating)
{
    test::Click(rating, Star(3), 12);
    EXPECT_EQ(rating.m_nRating, 3);
    // The rating is 3 already, so the parent hears of one click and not of two.
    test::Click(rating, Star(3), 12); // nothing new
    EXPECT_EQ(parent.clicks, 1);
    rating.SetReadOnly();
    test::Click(rating, Star(5), 12);
    EXPECT_EQ(rating.m_nRating, 3);
}

TEST_F(ZynRatingCtrlTest, DraggingOutToTheLeftTakesTheRatingBackWhereThatIsAllowed)
{
    rating.SetRating(4);
    // The end point is 20 pixels left of the control. As long as zero is not allowed, the 4 stays
    // and no click is sent; the second drag sends the one that is counted.
    test::Drag(rating, CPoint(Star(4), 12), CPoint(-20, 12));
    EXPECT_EQ(rating.m_nRating, 4);
    rating.m_bAllowZero = TRUE;
    test::Drag(rating, CPoint(Star(4), 12), CPoint(-20, 12));
    EXPECT_EQ(rating.m_nRating, 0);
    EXPECT_EQ(parent.clicks, 1);
}

TEST_F(ZynRatingCtrlTest, KeysChooseARating)
{
    rating.SetFocus();
    // Each step starts from the rating the one before it left. With 5 stars the keys 7 and 0
    // change nothing, Right stops at 5, and Left and Up stay at 1. With 10 stars the key 0 means
    // ten.
    const struct {
        int key, stars, expected;
    } steps[] = {{'4', 5, 4},     {'7', 5, 4},     {'0', 5, 4},   {VK_RIGHT, 5, 5}, {VK_RIGHT, 5, 5},
                 {VK_HOME, 5, 1}, {VK_LEFT, 5, 1}, {VK_UP, 5, 1}, {'0', 10, 10},    {VK_LEFT, 10, 9}};
    for (const auto& step : steps) {
        rating.m_nStars = step.stars;
        test::Key(step.key);
        EXPECT_EQ(rating.m_nRating, step.expected) << step.key;
    }
}

TEST_F(ZynRatingCtrlTest, AMirroredRatingGrowsToTheLeft)
{
    rating.ModifyStyleEx(0, WS_EX_LAYOUTRTL);
    rating.SetFocus();
    rating.SetRating(3);
    test::Key(VK_LEFT);
    EXPECT_EQ(rating.m_nRating, 4);
}

}
