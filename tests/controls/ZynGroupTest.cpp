/*
 * Checks group boxes whose caption carries a check box or radio button that enables and disables
 * the controls lying within the frame. The fixture puts two such groups side by side, a button
 * inside each, and a plain group box around them. Tests click the captions and then look at the
 * enabled state, the focus or the painted picture.
 */
#include "controls/ZynGroup.h"

#include "core/ZynMessages.h"
#include "support/Hand.h"
#include "support/Picture.h"
#include "support/Program.h"

namespace
{

struct ZynGroupTest : Program {
    ZynGroupTest()
    {
        const LPCTSTR name = AfxRegisterWndClass(0, nullptr, HBRUSH(COLOR_BTNFACE + 1));
        parent.CreateEx(0, name, u"", WS_POPUP | WS_VISIBLE, 100, 100, 400, 300, nullptr, nullptr);
        const CRect places[] = {{10, 10, 190, 100}, {200, 10, 380, 100}};
        for (int i = 0; i < 2; ++i) {
            // The button, like the groups, is a child of parent, so its place alone puts it
            // inside: in the first group it covers 30 to 120 by 50 to 74 of a frame reaching from
            // 10 to 190 by 10 to 100.
            inside[i].Create(u"Inside", WS_CHILD | WS_VISIBLE,
                             CRect(places[i].TopLeft() + CPoint(20, 40), CSize(90, 24)), &parent, UINT(20 + i));
            groups[i].Create(u"Group", WS_CHILD | WS_VISIBLE | BS_GROUPBOX, places[i], &parent, UINT(10 + i));
            groups[i].SendMessage(ZYLM_ONSETCONTROLVMMODE, TRUE);
        }
        around.Create(u"Around", WS_CHILD | WS_VISIBLE | BS_GROUPBOX, CRect(0, 0, 390, 200), &parent, 30);
    }
    ~ZynGroupTest() override { parent.DestroyWindow(); }
    // Hides test::Click within the tests. Settle runs before checkRect is read, and the click
    // lands 8 pixels from its left edge.
    void Click(CZynGroup& group)
    {
        test::Settle();
        test::Click(group, group.checkRect.left + 8, group.checkRect.CenterPoint().y);
    }

    CWnd parent;
    CZynGroup groups[2];
    CButton inside[2], around;
};

TEST_F(ZynGroupTest, TheCheckEnablesWhatIsInside)
{
    // The check starts without a tick, so the button inside is disabled at once. The second group
    // and the box around both must stay untouched.
    groups[0].SetCheckKind(CZynGroup::CheckBox, TRUE);
    EXPECT_FALSE(inside[0].IsWindowEnabled());
    EXPECT_TRUE(inside[1].IsWindowEnabled());
    EXPECT_TRUE(around.IsWindowEnabled());
    Click(groups[0]);
    EXPECT_EQ(groups[0].GetCheck(), BST_CHECKED);
    EXPECT_TRUE(inside[0].IsWindowEnabled());
}

TEST_F(ZynGroupTest, TheLetterOfItsCaptionTicksIt)
{
    groups[0].SetCheckKind(CZynGroup::CheckBox, TRUE);
    groups[0].SetWindowText(u"&Refused");
    groups[0].ModifyStyle(0, WS_TABSTOP);
    groups[1].SetFocus();
    // Bit 29 of lParam says that Alt is held down. IsDialogMessage then looks for the control
    // whose caption marks the letter, although the focus is in another group.
    MSG key{parent.m_hWnd, WM_SYSCHAR, 'r', 1 << 29};
    ::IsDialogMessageW(parent.m_hWnd, &key);
    EXPECT_EQ(groups[0].GetCheck(), BST_CHECKED);
    EXPECT_TRUE(inside[0].IsWindowEnabled());
}

TEST_F(ZynGroupTest, TakesTheFocusFromWhatItDisables)
{
    groups[0].SetCheckKind(CZynGroup::CheckBox, TRUE);
    Click(groups[0]);
    inside[0].SetFocus();
    // Removing the tick disables the button that has the focus. A disabled window gets no keys, so
    // the group takes the focus itself.
    Click(groups[0]);
    EXPECT_FALSE(inside[0].IsWindowEnabled());
    EXPECT_EQ(CWnd::GetFocus(), &groups[0]);
    inside[1].SetFocus();
    // Ticks and unticks again. The focus is now outside this group and must not be drawn in.
    Click(groups[0]);
    Click(groups[0]);
    EXPECT_EQ(CWnd::GetFocus(), &inside[1]);
}

TEST_F(ZynGroupTest, RadioCaptionsOfOneGroupExcludeEachOther)
{
    // The shared number 1 ties both radio captions together, so ticking one unticks the other and
    // disables what is inside it.
    for (CZynGroup& group : groups)
        group.SetCheckKind(CZynGroup::RadioButton, TRUE, 1);
    Click(groups[0]);
    Click(groups[0]); // stays
    EXPECT_EQ(groups[0].GetCheck(), BST_CHECKED);
    Click(groups[1]);
    EXPECT_EQ(groups[0].GetCheck(), BST_UNCHECKED);
    EXPECT_FALSE(inside[0].IsWindowEnabled());
    EXPECT_TRUE(inside[1].IsWindowEnabled());
}

TEST_F(ZynGroupTest, NothingIsLeftOfTheFormerFrame)
{
    test::Settle();
    groups[0].SetWindowPos(nullptr, 0, 0, 150, 120, SWP_NOMOVE | SWP_NOZORDER);
    around.SetWindowPos(nullptr, 4, 6, 380, 250, SWP_NOZORDER);
    test::Settle();
    around.SetFont(CFont::FromHandle(HFONT(GetStockObject(ANSI_FIXED_FONT))));
    test::Settle();
    // The picture left by the partial repaints after moving, sizing and changing the font must
    // equal that of a full redraw. A differing pixel would be a remainder of an old frame or
    // caption.
    const test::Picture seen = test::TakeWindow(parent);
    parent.RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN);
    test::Settle();
    EXPECT_EQ(test::Differences(seen, test::TakeWindow(parent)), 0);
}

}
