/*
 * Checks themes by exact outlines, exact colours and contrast. The colour tests install a theme
 * for the whole process with SetManagerClass and fetch it with GetInstance before they read a
 * colour; the fixture's destructor uninstalls it, so that the next test doesn't inherit it.
 */
#include "theme/ZynVisualManagerVS2005.h"

#include "bars/ZynStatusBar.h"
#include "core/ZynSystemInfo.h"
#include "drawing/ReadableColor.h"
#include "support/Program.h"
#include "theme/ThemeRegistry.h"

namespace
{

using Points = std::vector<CPoint>;

class ZynVisualManagerVS2005Test : public Program
{
protected:
    ~ZynVisualManagerVS2005Test() override { CZynVisualManager::SetManagerClass(nullptr); }
};

TEST_F(ZynVisualManagerVS2005Test, AutoHideButtonsOpenTowardsTheFramesEdge)
{
    CZynVisualManagerVS2005 look(TRUE);
    // The outline stays open on the side the button is aligned to, and its two far corners are cut
    // by two pixels. At the top, 40 by 20 pixels end at x = 39 and y = 19, so one cut goes from
    // (39, 17) to (37, 19).
    EXPECT_EQ(look.CreateAutoHideButtonOutline(CRect(0, 0, 40, 20), CBRS_ALIGN_TOP),
              (Points{{39, 0}, {39, 17}, {37, 19}, {2, 19}, {0, 17}, {0, 0}}));
    EXPECT_EQ(look.CreateAutoHideButtonOutline(CRect(0, 0, 40, 20), CBRS_ALIGN_BOTTOM),
              (Points{{39, 20}, {39, 2}, {37, 0}, {2, 0}, {0, 2}, {0, 20}}));
    EXPECT_EQ(look.CreateAutoHideButtonOutline(CRect(0, 0, 20, 40), CBRS_ALIGN_RIGHT),
              (Points{{20, 39}, {2, 39}, {0, 37}, {0, 2}, {2, 0}, {20, 0}}));
}

TEST_F(ZynVisualManagerVS2005Test, EveryLookOfTheFamilyHasItsGround)
{
    const struct {
        int theme;
        COLORREF face;
    } cases[] = {
        {11, RGB(240, 240, 240)}, {18, RGB(214, 219, 233)}, {19, RGB(255, 255, 255)}, {21, RGB(229, 229, 229)},
        {26, RGB(171, 171, 171)}, {28, RGB(54, 54, 54)},    {31, RGB(204, 213, 240)}, {37, RGB(189, 189, 189)},
        {39, RGB(41, 41, 41)},    {41, RGB(31, 31, 31)},    {43, RGB(240, 240, 240)}, {44, RGB(41, 41, 41)},
    };
    for (const auto& expected : cases) {
        CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(expected.theme));
        // The result is dropped: the call is here for its effect on SystemInfo, which is read
        // next.
        CZynVisualManager::GetInstance();
        EXPECT_EQ(SystemInfo().m_clrBarFace, expected.face) << expected.theme;
    }
}

TEST_F(ZynVisualManagerVS2005Test, KeysThatAreOffCanBeReadOnTheDarkStatusBar)
{
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(11));
    CZynStatusPaneRecord pane{};
    pane.nStyle = SBPS_DISABLED;
    pane.clrTextDisabled = COLORREF(-1);
    const COLORREF text = CZynVisualManager::GetInstance()->GetStatusBarPaneTextColor(nullptr, &pane);
    EXPECT_GE(GetContrast(text, RGB(41, 57, 85)), ReadableContrast);
}

}
