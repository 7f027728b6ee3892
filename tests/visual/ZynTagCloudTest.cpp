/*
 * Tests a cloud of words: their order, their sizes, scrolling by keys and wheel, and clicks. The
 * fixture keeps the element pointers that the click message carries, so a test can compare them
 * with the tags it added. Order is read by index through GetShown, sizes and places through
 * GetTagRect, which takes scrolling into account. Sizes exist after a layout, so the tests call
 * Settle between adding words and measuring them.
 */
#include "visual/ZynTagCloud.h"

#include "core/ZynMessages.h"
#include "support/Program.h"
#include "visual/TestObjects.h"

using namespace test;

namespace
{

class ZynTagCloudTest : public Program
{
protected:
    ZynTagCloudTest()
    {
        window.on[ZYLM_ON_CLICK_TAG_CLOUD] = [this](HWND, WPARAM, LPARAM lParam) {
            // The message carries the element itself in lParam.
            clicked.push_back(reinterpret_cast<CZynTagCloudElement*>(lParam));
            return 0;
        };
        control.CreateCtrl(CRect(0, 0, 200, 120), CWnd::FromHandle(window), 7);
    }
    ~ZynTagCloudTest() override { control.DestroyWindow(); }

    CZynTagCloudElement* Add(LPCTSTR label, double value)
    {
        auto* tag = new CZynTagCloudElement(label, value);
        cloud.Add(tag);
        return tag;
    }
    // Joins the labels in index order, with a blank after each, the last one too.
    std::u16string GetShown()
    {
        std::u16string shown;
        for (int i = 0; i < cloud.GetCount(); ++i)
            shown += std::u16string(cloud.GetTagByIndex(i)->m_strLabel) + u" ";
        return shown;
    }

    TestWindow window;
    CZynTagCloudCtrl control;
    CZynTagCloud& cloud = *control.GetTagCloud();
    std::vector<CZynTagCloudElement*> clicked;
};

TEST_F(ZynTagCloudTest, WordsAreSortedAndSizedByTheirValues)
{
    CZynTagCloudElement* low = Add(u"b", -9);
    CZynTagCloudElement* middle = Add(u"A", -5);
    CZynTagCloudElement* high = Add(u"a", -1);
    // Without a sort order the words stay as they were added.
    EXPECT_EQ(GetShown(), u"b A a ");
    cloud.SetSortOrder(CZynTagCloud::SortByLabel);
    EXPECT_EQ(GetShown(), u"A a b ");
    cloud.SetSortDescending(TRUE);
    EXPECT_EQ(GetShown(), u"b a A ");
    cloud.SetSortOrder(CZynTagCloud::SortByValue);
    // Descending is still set from above: -1, -5, -9.
    EXPECT_EQ(GetShown(), u"a A b ");
    Settle();
    EXPECT_LT(cloud.GetTagRect(*low).Width(), cloud.GetTagRect(*middle).Width());
    // Values below zero are weighed by their place between the lowest and the highest, so -1 gets
    // the largest word.
    EXPECT_LT(cloud.GetTagRect(*middle).Width(), cloud.GetTagRect(*high).Width());
    // Even a largest weight of 0 has to get through a layout.
    cloud.SetMaxWeight(0);
    Settle();
}

TEST_F(ZynTagCloudTest, SizesFollowTheResolutionAndComeBack)
{
    cloud.SetFontSizeStep(3);
    const CZynTagCloudElement* low = Add(u"low", 1);
    const CZynTagCloudElement* high = Add(u"high", 9);
    Settle();
    const CZynRect small = cloud.GetTagRect(*low), large = cloud.GetTagRect(*high);
    for (const UINT dpi : {192, 96}) {
        // Called while m_nDpi still holds the old resolution; the new one is stored after it, and
        // the redraw then lays the words out again.
        cloud.OnChangeDPI(dpi);
        cloud.m_nDpi = dpi;
        control.RedrawWindow();
    }
    // Up to 192 and back must give the very same rectangles, so no rounding may stay behind.
    EXPECT_EQ(cloud.GetTagRect(*low), small);
    EXPECT_EQ(cloud.GetTagRect(*high), large);
}

TEST_F(ZynTagCloudTest, KeysAndWheelBringEveryWordIntoView)
{
    for (int i = 0; i < 40; ++i)
        Add(u"word", i);
    Settle();
    CZynTagCloudElement* last = cloud.GetTagByIndex(39);
    // The forty words need more than the 120 pixels of the window; otherwise the keys would have
    // nothing to scroll.
    EXPECT_GT(cloud.GetTagRect(*last).top, 120);
    control.SetFocus();
    Key(VK_LEFT); // from none to the last
    EXPECT_EQ(cloud.GetFocusedTag(), last);
    EXPECT_LE(cloud.GetTagRect(*last).bottom, 120);
    Key(VK_RETURN);
    Key(VK_HOME);
    EXPECT_GE(cloud.GetTagRect(*cloud.GetTagByIndex(0)).top, 0);
    Key(VK_SPACE);
    // Return clicked the last word, and Space the first one after Home had led there.
    EXPECT_EQ(clicked, (std::vector{last, cloud.GetTagByIndex(0)}));

    Move(control, 50, 50);
    Wheel(-100);
    // A hundred notches go far past the end, and scrolling stops with the last word still in view.
    EXPECT_LE(cloud.GetTagRect(*last).bottom, 120);
}

TEST_F(ZynTagCloudTest, AClickBeginsAndEndsOnOneWord)
{
    CZynTagCloudElement* first = Add(u"one", 1);
    CZynTagCloudElement* second = Add(u"two", 1);
    Settle();
    auto center = [this](const CZynTagCloudElement& tag) {
        const CZynPoint point = cloud.GetTagRect(tag).CenterPoint();
        return CPoint(int(point.x), int(point.y));
    };
    // Pressed on one word and released on another, which counts as a click on neither.
    Drag(control, center(*first), center(*second));
    EXPECT_TRUE(clicked.empty());
    Click(control, center(*second).x, center(*second).y);
    EXPECT_EQ(clicked, std::vector{second});
    EXPECT_EQ(cloud.GetTagAt(CZynPoint(center(*first))), first);
}

}
