/*
 * Checks how a ribbon panel places its elements, shrinks them step by step and moves its highlight
 * by keys. Most tests fill the fixture's panel, call LayOut for a width and read the elements'
 * rectangles, so nothing is measured before a layout has run. Where widths matter, RecalcWidths
 * comes first, because it fills the list of widths that the test then walks through. The test of
 * default button numbers uses static counters instead, and the one of open windows uses a list
 * shared by the program; each sets that state itself before it looks at results.
 */
#include "ribbon/ZynRibbonPanel.h"

#include <memory>

#include "ribbon/ZynRibbonButtonsGroup.h"
#include "ribbon/ZynRibbonLabel.h"
#include "ribbon/ZynRibbonWindowList.h"
#include "support/Program.h"

namespace
{

class ZynRibbonPanelTest : public Program
{
protected:
    // The ID follows from the number of elements: the first button gets 100, the second 101. The
    // icon is a shared one of the system, so nobody has to destroy it.
    CZynRibbonButton* Add(LPCTSTR text)
    {
        HICON icon = LoadIconW(nullptr, IDI_APPLICATION);
        auto* button = new CZynRibbonButton(UINT(100 + panel.GetCount()), text, icon, FALSE, icon);
        panel.Add(button);
        return button;
    }
    // The width includes the panel's margins. Callers that start from an entry of m_arWidths add
    // the margins themselves.
    void LayOut(int width) { panel.LayOutElements(&dc, CRect(0, 0, width, height)); }
    // L, M and S for large, medium and small elements, - for those that aren't shown
    std::string Sizes()
    {
        std::string sizes;
        for (int i = 0; i < panel.GetCount(); i++) {
            const CZynBaseRibbonElement* element = panel.GetElement(i);
            // The empty rectangle is asked for first, as an element that isn't shown may still be
            // marked as medium or small. One that is both intermediate and compact counts as M.
            sizes += element->m_rect.IsRectEmpty() ? '-'
                     : element->IsIntermediate()   ? 'M'
                     : element->IsCompact()        ? 'S'
                                                   : 'L';
        }
        return sizes;
    }

    CClientDC dc{nullptr};
    CZynRibbonPanel panel{u"Edit"};
    int height = 100;
};

TEST_F(ZynRibbonPanelTest, GivesUpRoomStepByStep)
{
    for (LPCTSTR text : {u"Paste", u"Copy", u"Find"})
        Add(text);
    // Fills m_arWidths for this height; the loop below has nothing to walk through without it.
    panel.RecalcWidths(&dc, height);
    std::vector<std::string> steps;
    for (int i = 0; i < panel.m_arWidths.GetSize(); i++) {
        // The widths of the list leave out the margins, so one is added for each side.
        LayOut(panel.m_arWidths[i] + 2 * panel.m_nHorzMargin);
        // A step can be narrower than the collapsed panel, so the larger of the two widths is the
        // limit, with 8 pixels to spare.
        EXPECT_LE(panel.GetRect().Width(), std::max(panel.m_arWidths[i], panel.GetCollapsedWidth(&dc)) + 8);
        steps.push_back(Sizes());
    }
    // Stops here if there are too few steps, because the next lines index into them.
    ASSERT_GE(steps.size(), 3u);
    EXPECT_EQ(steps[0], "LLL");
    EXPECT_EQ(steps[1], "MMM");
    // Medium elements stand below each other.
    LayOut(panel.m_arWidths[1] + 2 * panel.m_nHorzMargin);
    // The first and third share a left edge, so the three stand in one column.
    EXPECT_EQ(panel.GetElement(0)->m_rect.left, panel.GetElement(2)->m_rect.left);
    EXPECT_LE(panel.GetElement(0)->m_rect.bottom, panel.GetElement(1)->m_rect.top);

    // Holds for one layout: 400 pixels are plenty, yet the first LayOut collapses the panel and
    // the second shows large elements again.
    panel.ForceCollapse();
    LayOut(400);
    EXPECT_TRUE(panel.IsCollapsed());
    EXPECT_EQ(Sizes(), "---");
    LayOut(400);
    EXPECT_EQ(Sizes(), "LLL");
    // An empty rectangle hides the elements, but that isn't the collapsed state.
    panel.LayOutElements(&dc, CRect(0, 0, 0, 0));
    EXPECT_EQ(Sizes(), "---");
    EXPECT_FALSE(panel.IsCollapsed());
}

TEST_F(ZynRibbonPanelTest, ASecondGroupPutsTheElementsInRows)
{
    // Gives back the group so that its rectangle can be read later. Both groups use the IDs 200 to
    // 203.
    auto addGroup = [&] {
        auto* group = new CZynRibbonButtonsGroup;
        for (int i = 0; i < 4; i++)
            group->AddButton(new CZynRibbonButton(UINT(200 + i), LoadIconW(nullptr, IDI_APPLICATION), u""));
        panel.Add(group);
        return group;
    };
    const auto* first = addGroup();
    EXPECT_TRUE(panel.m_bAlignByColumn);
    // Adding the second group switches the flag at once, before any layout.
    const auto* second = addGroup();
    EXPECT_FALSE(panel.m_bAlignByColumn);
    LayOut(400);
    EXPECT_EQ(first->m_rect.top, second->m_rect.top);
    // Neighbours may overlap by one pixel, as their borders can share it.
    EXPECT_LE(first->m_rect.right, second->m_rect.left + 1);

    // Each width of the list brings a layout of that width.
    panel.RecalcWidths(&dc, height);
    ASSERT_GE(panel.m_arWidths.GetSize(), 2);
    EXPECT_GT(panel.m_arWidths[0], panel.m_arWidths[1]);
    // Taking a group away has to work out the alignment anew, not just adding one.
    panel.RemoveAt(1);
    EXPECT_TRUE(panel.m_bAlignByColumn);
}

TEST_F(ZynRibbonPanelTest, TwoElementsOfACenteredColumnHaveEqualGaps)
{
    panel.m_bCenterColumnVert = TRUE;
    for (LPCTSTR text : {u"One", u"Two"})
        panel.Add(new CZynRibbonButton(100, text));
    LayOut(400);
    const CRect one = panel.GetElement(0)->m_rect, two = panel.GetElement(1)->m_rect;
    // The gap above the first is counted from y = 1. If it stands from 11 to 40, the second has to
    // start at 50, as both gaps are then 10.
    EXPECT_EQ(two.top - one.bottom, one.top - 1);
    EXPECT_NEAR(panel.GetCaptionRect().top - two.bottom, one.top, 4);
}

TEST_F(ZynRibbonPanelTest, ButtonsOfPanelsHaveNumbersOfTheirOwn)
{
    // The counter is static, so numbers handed out earlier would shift the results without this.
    CZynRibbonPanel::ResetDefaultButtonIds();
    std::vector<int> ids;
    for (int i = 0; i < 95; i++)
        ids.push_back(CZynRibbonPanel::GetNextDefaultButtonId());
    EXPECT_EQ(ids[0], -10);
    // Counting down from -10, index 91 holds -10 - 91 = -101. The next number is -110, so -102 to
    // -109 are left out.
    EXPECT_EQ(ids[91], -101);
    EXPECT_EQ(ids[92], -110); // others are commands of the docking menu
}

TEST_F(ZynRibbonPanelTest, KeysRunAMenu)
{
    for (LPCTSTR text : {u"&Open", u"&Save", u"&Close"})
        panel.Add(new CZynRibbonButton(UINT(100 + panel.GetCount()), text));
    // With the middle one disabled, the arrows go back and forth between elements 0 and 2.
    panel.GetElement(1)->m_bDisabled = TRUE;
    panel.m_bMenuMode = TRUE;
    LayOut(200);
    EXPECT_EQ(panel.GetElement(0)->m_rect.Width(), 200);

    panel.OnKey(VK_HOME);
    EXPECT_EQ(panel.GetHighlighted(), panel.GetElement(0));
    panel.OnKey(VK_UP); // round to the last
    EXPECT_EQ(panel.GetHighlighted(), panel.GetElement(2));
    panel.OnKey(VK_DOWN);
    EXPECT_EQ(panel.GetHighlighted(), panel.GetElement(0));
    EXPECT_FALSE(panel.OnKey('S')); // disabled
    EXPECT_EQ(panel.GetHighlighted(), panel.GetElement(0));

    // The offset counts elements, not pixels: two are scrolled away and the third stands at the
    // upper margin.
    panel.m_nScrollOffset = 2;
    LayOut(200);
    EXPECT_EQ(panel.GetElement(2)->m_rect.top, panel.m_nVertMargin);
}

TEST_F(ZynRibbonPanelTest, KeysPassHeadings)
{
    panel.Add(new CZynRibbonButton(100, u"Open"));
    panel.Add(new CZynRibbonLabel(u"Recent"));
    panel.Add(new CZynRibbonButton(101, u"First"));
    panel.Add(new CZynRibbonButton(102, u"Second"));
    panel.m_bMenuMode = TRUE;
    LayOut(200);
    // End highlights element 3 and Up element 2. The next Up has to pass the label at 1 and reach
    // 0, and Down passes it again.
    panel.OnKey(VK_END);
    panel.OnKey(VK_UP);
    EXPECT_EQ(panel.GetHighlighted(), panel.GetElement(2));
    panel.OnKey(VK_UP);
    EXPECT_EQ(panel.GetHighlighted(), panel.GetElement(0));
    panel.OnKey(VK_DOWN);
    EXPECT_EQ(panel.GetHighlighted(), panel.GetElement(2));
}

}

TEST_F(ZynRibbonPanelTest, ListsOpenWindowsBehindTheirCommand)
{
    enum : UINT { Windows = 1600, First = 1700, Last = 1799 };
    for (UINT id : {UINT(1), UINT(Windows), UINT(2)})
        panel.Add(new CZynRibbonButton(id, u"Button"));
    const auto ids = [this] {
        std::vector<UINT> result;
        for (int i = 0; i < panel.GetCount(); i++)
            result.push_back(panel.GetElement(i)->GetID());
        return result;
    };
    CZynRibbonWindowList& list = GetRibbonWindowList();
    // IDs from First to Last are kept for windows, and the buttons are to follow the command
    // Windows.
    list = {First, Last, Windows, {{First, u"&Fox"}, {First + 1, u"Dog"}}};
    panel.RecalcWidths(&dc, height);
    // RecalcWidths puts in the window buttons itself, between 1600 and the button that stood
    // behind it.
    EXPECT_EQ(ids(), (std::vector<UINT>{1, Windows, First, First + 1, 2}));
    EXPECT_EQ(std::u16string(LPCTSTR(panel.GetElement(2)->GetText())), u"Fox");
    // The next RecalcWidths has to replace the earlier window buttons: 1700 goes, and 1701 must
    // not appear twice.
    list.m_windows.erase(list.m_windows.begin());
    panel.RecalcWidths(&dc, height);
    EXPECT_EQ(ids(), (std::vector<UINT>{1, Windows, First + 1, 2}));
    // The list outlives this test, and panels of later tests would get these windows too.
    list = {};
}
