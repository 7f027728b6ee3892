/*
 * Checks a grid that lives as an object inside a visual container: its colours, its font size and
 * its scrolling. The fixture puts the container control into a test window. Each test adds one
 * object and reaches the real grid through GetGridCtrl once the container has it.
 */
#include "grid/ZynGridVisualObject.h"

#include "core/ZynMessages.h"
#include "grid/ZynGridCtrl.h"
#include "support/Hand.h"
#include "support/Program.h"
#include "visual/ZynVisualContainer.h"
#include "visual/ZynVisualContainerCtrl.h"

namespace
{

class ZynGridVisualObjectTest : public Program
{
protected:
    ZynGridVisualObjectTest() { control.CreateCtrl(CRect(0, 0, 300, 200), CWnd::FromHandle(window), 7); }
    ~ZynGridVisualObjectTest() override { control.DestroyWindow(); }

    test::TestWindow window;
    CZynVisualContainerCtrl control;
};

}

TEST_F(ZynGridVisualObjectTest, ItsColoursOutliveAnotherTheme)
{
    CZynVisualContainer& container = *control.GetVisualContainer();
    auto* object = new CZynGridVisualObject;
    CZynGridColors colors;
    colors.m_SelColors.m_clrBack = RGB(0, 191, 255);
    // The colours are set before the object joins the container, so they have to be handed on to
    // the grid.
    object->SetColorTheme(colors);
    object->SetRect(CZynRect(10, 200, 10, 150));
    container.AddObject(object);
    CZynGridCtrl* grid = object->GetGridCtrl();
    ASSERT_TRUE(grid);
    const auto selection = [grid] { return grid->GetColorTheme().m_SelColors.m_clrBack; };
    container.OnChangeVisualManager();
    // The grid also hears of the change directly, and its own colour must survive both ways.
    grid->SendMessage(ZYLM_CHANGEVISUALMANAGER);
    EXPECT_EQ(selection(), colors.m_SelColors.m_clrBack);

    container.EnableVisualManagerColors(TRUE, FALSE, TRUE);
    EXPECT_NE(selection(), colors.m_SelColors.m_clrBack);
    // Switching the theme's colours off restores the chosen ones, so they must have been kept and
    // not overwritten.
    container.EnableVisualManagerColors(FALSE, FALSE, TRUE);
    EXPECT_EQ(selection(), colors.m_SelColors.m_clrBack);
}

TEST_F(ZynGridVisualObjectTest, ItsLettersGrowWithTheContainerAndComeBack)
{
    CZynVisualContainer& container = *control.GetVisualContainer();
    auto* object = new CZynGridVisualObject;
    object->SetRect(CZynRect(10, 200, 10, 150));
    container.AddObject(object);
    const auto getHeight = [object] {
        LOGFONT font{};
        ::GetObjectW(object->GetGridCtrl()->GetGridFont(), sizeof font, &font);
        // lfHeight is negative when it gives the character height, so just its size counts.
        return std::abs(font.lfHeight);
    };
    const LONG first = getHeight();
    container.SetScaleRatio({1.5, 1.5});
    EXPECT_NEAR(getHeight(), 1.5 * first, 1);
    // Sizes must come from the original font. If each step scaled the last result, 12 would shrink
    // to 8 and come back as 11.
    container.SetScaleRatio({0.7, 0.7});
    container.SetScaleRatio({1, 1});
    EXPECT_EQ(getHeight(), first);
}

TEST_F(ZynGridVisualObjectTest, TabKeepsAHighGridWhereItIsRead)
{
    CZynVisualContainer& container = *control.GetVisualContainer();
    container.EnableScrollBars(TRUE);
    auto* object = new CZynGridVisualObject;
    object->SetRect(CZynRect(10, 200, 10, 900));
    container.AddObject(object);
    test::Settle();
    container.ScrollTo({0, 300}, TRUE);
    object->GetGridCtrl()->SetFocus();
    test::Key(VK_TAB); // to the next cell
    // The grid is far higher than the 200 pixel control. Bringing the whole object into view on
    // Tab would lose the reader's place.
    EXPECT_EQ(container.m_ptScrollOffset.y, 300);
}
