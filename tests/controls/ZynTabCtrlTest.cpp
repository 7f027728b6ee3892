#include "controls/ZynTabCtrl.h"

#include <set>

#include "core/ZynMessages.h"
#include "support/Hand.h"
#include "support/Picture.h"
#include "support/Program.h"

namespace
{

class Parent : public CWnd
{
public:
    Parent() { CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, 100, 100, 300, 200, nullptr, nullptr); }
    ~Parent() override { DestroyWindow(); }

    int changes = 0;
    BOOL keep = FALSE;

protected:
    BOOL OnNotify(WPARAM, LPARAM lParam, LRESULT* pResult) override
    {
        const UINT code = reinterpret_cast<const NMHDR*>(lParam)->code;
        changes += code == TCN_SELCHANGE;
        *pResult = code == TCN_SELCHANGING && keep;
        return TRUE;
    }
};

struct ZynTabCtrlTest : Program {
    ZynTabCtrlTest()
    {
        tabs.Create(WS_CHILD | WS_VISIBLE, CRect(10, 10, 210, 110), &parent, 5);
        tabs.SendMessage(ZYLM_ONSETCONTROLVMMODE, TRUE);
        for (LPCTSTR name : {u"One", u"Two", u"Three", u"Four", u"Five", u"Six", u"Seven", u"Eight"})
            tabs.InsertItem(tabs.GetItemCount(), name);
        test::Settle();
    }
    CRect Tab(int index)
    {
        CRect rect;
        tabs.GetItemRect(index, rect);
        return rect;
    }

    Parent parent;
    CZynTabCtrl tabs;
};

TEST_F(ZynTabCtrlTest, TheMouseSelectsATab)
{
    test::Click(tabs, Tab(1).CenterPoint().x, Tab(1).CenterPoint().y);
    EXPECT_EQ(tabs.GetCurSel(), 1);
    parent.keep = TRUE;
    test::Click(tabs, Tab(0).CenterPoint().x, Tab(0).CenterPoint().y);
    EXPECT_EQ(tabs.GetCurSel(), 1);
    EXPECT_EQ(parent.changes, 1);
}

TEST_F(ZynTabCtrlTest, ArrowsScrollToTabsThatHaveNoRoom)
{
    CWnd* arrows = tabs.GetDlgItem(1);
    ASSERT_TRUE(arrows && arrows->IsWindowVisible());
    CRect place;
    arrows->GetWindowRect(place);
    tabs.ScreenToClient(place);
    EXPECT_GT(Tab(7).right, place.left);
    for (int i = 0; i < 8; ++i)
        test::Click(*arrows, place.Width() - 5, 8);
    EXPECT_LE(Tab(7).right, place.left);
    EXPECT_LT(Tab(0).right, 5);
    tabs.SetCurSel(0);
    EXPECT_GE(Tab(0).left, 0);
}

TEST_F(ZynTabCtrlTest, AVerticalTabWithALongNameIsSeen)
{
    tabs.ModifyStyle(0, TCS_VERTICAL | TCS_MULTILINE);
    tabs.InsertItem(8, u"A name that is longer than this control is high");
    test::Settle();
    ASSERT_GT(Tab(8).bottom, 100);
    const test::Picture place = test::TakeWindow(tabs).Part(CRect(Tab(8).TopLeft(), CSize(Tab(8).Width(), 90)));
    EXPECT_GT(std::set(place.pixels.begin(), place.pixels.end()).size(), 1u);
}

}
