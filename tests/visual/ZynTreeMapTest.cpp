/*
 * Checks that a tree map gives its nodes areas in proportion to their values and reports clicks on
 * nodes that still exist. AddGroup builds a group with its leaves, Settle lets the map lay them
 * out, and after that m_rect and GetCaptionRect hold places. The clicked nodes are collected from
 * the messages the map sends to its parent window.
 */
#include "visual/ZynTreeMap.h"

#include <cmath>
#include <limits>

#include "core/ZynMessages.h"
#include "support/Program.h"
#include "visual/TestObjects.h"

using namespace test;

namespace
{

class ZynTreeMapTest : public Program
{
protected:
    ZynTreeMapTest()
    {
        window.on[ZYLM_ON_CLICK_TREEMAP_NODE] = [this](HWND, WPARAM wParam, LPARAM lParam) {
            EXPECT_EQ(wParam, 5u);
            clicked.push_back(reinterpret_cast<CZynBaseTreeMapNode*>(lParam));
            return 0;
        };
        control.CreateCtrl(CRect(0, 0, 300, 200), CWnd::FromHandle(window), 7);
        // Comes back as wParam of the click message, where the handler checks it.
        map.m_nId = 5;
    }
    ~ZynTreeMapTest() override { control.DestroyWindow(); }

    CZynTreeMapGroup* AddGroup(std::vector<double> values, LPCTSTR label = u"")
    {
        auto* group = new CZynTreeMapGroup(CZynBrush(CZynColor(0.2, 0.4, 0.8)), label);
        // The group joins the map while it is empty, so the leaves added afterwards have to reach
        // the map's sums too.
        map.AddGroup(group);
        for (double value : values)
            group->AddSubNode(new CZynTreeMapNode(value, u"leaf"));
        return group;
    }
    static double AreaOf(const CZynBaseTreeMapNode* node) { return node->m_rect.Width() * node->m_rect.Height(); }

    TestWindow window;
    CZynTreeMapCtrl control;
    CZynTreeMap& map = *control.GetTreeMap();
    std::vector<CZynBaseTreeMapNode*> clicked;
};

// Groups are filled after they were added; the last one holds most.
TEST_F(ZynTreeMapTest, AreasStandForValuesWhateverTheirOrder)
{
    constexpr double None = std::numeric_limits<double>::quiet_NaN();
    // Without margins the areas of the groups fill the whole window and can be calculated.
    map.SetGroupMargins({0, 0});
    for (int type : {CZynTreeMap::LayoutBisection, CZynTreeMap::LayoutSliceAndDice}) {
        // Deletes nothing the loop still uses: the vector of groups is made anew for each layout.
        map.RemoveAll();
        map.SetLayoutType(type);
        std::vector<CZynTreeMapGroup*> groups{AddGroup({1, 2}), AddGroup({0, -7, None}), AddGroup({4, 3}),
                                              AddGroup({90})};
        Settle();
        // Zero, -7 and NaN count for nothing, so the sum is 3 + 7 + 90 = 100 and one unit has
        // 60000 / 100 = 600 square pixels.
        const double unit = 300.0 * 200 / 100;
        EXPECT_NEAR(AreaOf(groups[0]), 3 * unit, 1);
        EXPECT_NEAR(AreaOf(groups[2]), 7 * unit, 1);
        EXPECT_NEAR(AreaOf(groups[3]), 90 * unit, 1);
        EXPECT_EQ(AreaOf(groups[1]), 0);
        EXPECT_NEAR(AreaOf(groups[2]->GetNodes()[0]), 4 * unit, 1);
        // The largest group leads the nodes, although it was added last.
        EXPECT_EQ(map.GetRoot().GetNodes()[0], groups[3]);
    }
}

TEST_F(ZynTreeMapTest, AClickTellsTheNodeAndNeverOneThatIsGone)
{
    CZynTreeMapGroup* group = AddGroup({3, 3}, u"Folder");
    Settle();
    auto center = [](const CZynRect& rect) { return CPoint(int(rect.CenterPoint().x), int(rect.CenterPoint().y)); };
    const CPoint first = center(group->GetNodes()[0]->m_rect), second = center(group->GetNodes()[1]->m_rect);
    Click(control, first.x, first.y);
    Drag(control, first, second); // no click
    // The caption stands for the group itself, the rest of it for its leaves.
    const CPoint caption = center(group->GetCaptionRect());
    Click(control, caption.x, caption.y);
    EXPECT_EQ(clicked, (std::vector<CZynBaseTreeMapNode*>{group->GetNodes()[0], group}));

    clicked.clear();
    // Called directly, so that both clicks are still waiting when the leaf goes.
    map.OnClickNode(group->GetNodes()[1]);
    map.OnClickNode(group);
    group->RemoveAll();
    Settle();
    // The messages arrive during Settle. The leaf's click is dropped with the leaf, while the
    // group is still there and is told.
    EXPECT_EQ(clicked, std::vector<CZynBaseTreeMapNode*>{group});
}

}
