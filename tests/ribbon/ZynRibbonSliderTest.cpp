/*
 * Drives ribbon sliders with the mouse, keys and direct calls, and checks position, twins and sent
 * commands. The fixture puts two sliders of one command into different panels and a third with
 * another command beside them. Mouse tests turn a position into a point with AtPosition, move
 * there and press, then compare positions and the log. Rectangles come from the layout at the end
 * of the constructor, so a test that rebuilds a panel has to lay out again.
 */
#include "ribbon/ZynRibbonSlider.h"

#include "menus/ZynPopupMenu.h"
#include "ribbon/RibbonFrame.h"
#include "support/Hand.h"

namespace
{

struct ZynRibbonSliderTest : RibbonProgram {
    enum : UINT { Zoom = 1031, Other = 1032 };

    // Slider and twin share the command Zoom but differ in width, so positions have to agree while
    // pixels don't.
    ZynRibbonSliderTest()
    {
        CZynRibbonPanel* panel = home->AddPanel(u"View");
        panel->Add(slider = new CZynRibbonSlider(Zoom, 100));
        home->GetPanel(0)->Add(twin = new CZynRibbonSlider(Zoom, 60));
        panel->Add(other = new CZynRibbonSlider(Other));
        slider->SetZoomButtons(TRUE, u"Zoom In", u"Zoom Out");
        Relayout();
    }

    // From its left end, in the middle of its height
    CPoint At(int x) const { return CPoint(slider->GetRect().left + x, slider->GetRect().CenterPoint().y); }
    CPoint AtPosition(int position) const // of the thumb's middle
    {
        // The thumb's middle can't get nearer to a zoom button than half its width. A slider 146
        // pixels wide leaves a channel of 146 - 36 - 10 = 100, so position 40 lies at 18 + 5 + 40
        // = 63. This holds for a range from 0 to 100.
        const int button = 18, half = 5, channel = slider->GetRect().Width() - 2 * button - 2 * half;
        return At(button + half + channel * position / 100);
    }

    CZynRibbonSlider* slider;
    CZynRibbonSlider* twin;
    CZynRibbonSlider* other;
};

TEST_F(ZynRibbonSliderTest, SlidersOfACommandMoveTogetherAndSendItOnce)
{
    TakeLog();
    const CPoint point = AtPosition(50);
    test::Click(bar, point.x, point.y);
    // A pixel needn't match a position exactly, so one more or less is accepted.
    EXPECT_NEAR(slider->GetPos(), 50, 1);
    EXPECT_EQ(twin->GetPos(), slider->GetPos());
    EXPECT_EQ(other->GetPos(), 0);
    EXPECT_EQ(TakeLog(), Lines{"command 1031"});

    // Beyond the range: both sliders stop at 100.
    slider->SetPos(150);
    EXPECT_EQ(twin->GetPos(), 100);
    EXPECT_EQ(TakeLog(), Lines{}); // the program has moved it
}

TEST_F(ZynRibbonSliderTest, TheThumbFollowsTheMouseBeyondTheSlider)
{
    const CPoint thumb = AtPosition(0);
    test::Move(bar, thumb.x + 3, thumb.y); // not in its middle
    test::Press();
    EXPECT_EQ(slider->GetPos(), 0);
    // The 3 pixels between the mouse and the thumb's middle are kept while dragging, so the thumb
    // itself arrives at 40.
    test::Move(bar, AtPosition(40).x + 3, thumb.y);
    EXPECT_NEAR(slider->GetPos(), 40, 1);
    // The mouse is far to the right and below, but the button is still down: the drag goes on and
    // ends at the maximum.
    test::Move(bar, thumb.x + 600, thumb.y + 300);
    EXPECT_EQ(slider->GetPos(), 100);
    test::Release();
    TakeLog();
    test::Move(bar, thumb.x, thumb.y);
    EXPECT_EQ(slider->GetPos(), 100);
    EXPECT_EQ(TakeLog(), Lines{});
}

TEST_F(ZynRibbonSliderTest, ItIsDraggedInPopupsToo)
{
    CZynPopupMenu::m_nAnimationType = CZynPopupMenu::NoAnimation;
    CZynRibbonPanel* panel = slider->GetParentPanel();
    // A collapsed panel shows its sliders in a popup, which the click on its default button opens.
    panel->SetAlwaysCollapsed(TRUE);
    slider->SetSecondLabel(u"10%", TRUE);
    Relayout();
    Click(panel->GetDefaultButton().GetRect());
    ASSERT_NE(CZynPopupMenu::GetActiveMenu(), nullptr);
    CWnd& popup = *CZynPopupMenu::GetActiveMenu()->GetMenuBar();
    CZynRibbonElementArray sliders;
    // Finds the sliders of the command, those in the popup among them.
    bar.CollectByID(Zoom, sliders, TRUE);
    for (CZynBaseRibbonElement* element : sliders)
        if (element->IsInPopup()) {
            // 23 is the zoom button's 18 plus half a thumb, the middle of the thumb at position 0.
            const CPoint thumb(element->GetRect().left + 23, element->GetRect().CenterPoint().y);
            test::Move(popup, thumb.x + 9, thumb.y); // the click that has opened it is over
            test::Move(popup, thumb.x, thumb.y);
            test::Press();
            test::Move(popup, thumb.x + 600, thumb.y + 300);
            test::Release();
        }
    // The one in the popup was dragged, and the panel's own has to follow.
    EXPECT_EQ(slider->GetPos(), 100);
    slider->SetPos(30); // a program moves all of them
    for (CZynBaseRibbonElement* element : sliders)
        EXPECT_EQ(static_cast<CZynRibbonSlider*>(element)->GetPos(), 30);
    const test::Picture before = test::TakeWindow(popup);
    slider->SetSecondLabel(u"30%");
    EXPECT_GT(test::Differences(before, test::TakeWindow(popup)), 0);
}

TEST_F(ZynRibbonSliderTest, TheButtonsStepAndRepeatUntilTheEnd)
{
    // Five pixels from the right end lie within the 18 of the plus button.
    const CPoint plus = At(slider->GetRect().Width() - 5);
    test::Click(bar, plus.x, plus.y);
    EXPECT_EQ(slider->GetPos(), 10);
    test::Press();
    // The mouse is still on the button from the click. Steps of 10 lead from 10 to 100, and
    // holding on must not go further.
    test::Pass(5000);
    EXPECT_EQ(slider->GetPos(), 100);
    TakeLog();
    test::Pass(1000);
    EXPECT_EQ(TakeLog(), Lines{}); // nothing changes any more
    test::Release();
    const CPoint minus = At(5);
    test::Click(bar, minus.x, minus.y);
    EXPECT_EQ(slider->GetPos(), 90);
}

TEST_F(ZynRibbonSliderTest, KeysFollowItsDirection)
{
    CZynRibbonSlider vertical(Other, 100, CZynRibbonSlider::Vertical);
    // Up raises the vertical slider, and Home brings it to its maximum, as that is at the top. The
    // page keys move by 10, in opposite directions for the two.
    struct {
        UINT key;
        int horizontalPosition, verticalPosition; // -1: not its key
    } cases[] = {{VK_RIGHT, 51, -1}, {VK_LEFT, 49, -1}, {VK_UP, -1, 51},    {VK_DOWN, -1, 49}, {VK_HOME, 0, 100},
                 {VK_END, 100, 0},   {VK_NEXT, 60, 40}, {VK_PRIOR, 40, 60}, {VK_ADD, 60, -1},  {'A', -1, -1}};
    for (const auto& [key, horizontalPosition, verticalPosition] : cases) {
        for (auto [tested, expected] : {std::pair{slider, horizontalPosition}, {&vertical, verticalPosition}}) {
            // Each key starts from 50 again, so the results don't depend on the order of the
            // cases. A key that isn't taken must leave it there.
            tested->SetPos(50);
            EXPECT_EQ(tested->OnProcessKey(key), expected != -1) << key;
            EXPECT_EQ(tested->GetPos(), expected == -1 ? 50 : expected) << key;
        }
    }
}

TEST_F(ZynRibbonSliderTest, AnEmptyRangeHoldsOneValue)
{
    // With the minimum equal to the maximum there is no span to divide by, and a click has to
    // leave the one value.
    slider->SetRange(7, 7);
    const CPoint point = AtPosition(50);
    test::Click(bar, point.x, point.y);
    EXPECT_EQ(slider->GetPos(), 7);
}

}
