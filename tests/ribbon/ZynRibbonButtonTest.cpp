/*
 * Drives a ribbon button by hand, with no ribbon around it. A plain window takes the commands, and
 * the fixture or the test itself sets the highlight, the pressed state and the rectangles that a
 * ribbon and its layout would otherwise supply. The tests cover copies and their originals, the
 * split of a text into name and keys, menus turned into elements, clicks on split buttons and the
 * width of large texts.
 */
#include "ribbon/ZynRibbonButton.h"

#include <memory>

#include "ribbon/ZynRibbonSeparator.h"
#include "support/Program.h"

namespace
{

// Gets the commands of elements that stand on no ribbon.
class Target : public CWnd
{
public:
    // Created without WS_VISIBLE; a real handle is needed for commands to arrive and for the
    // device context that the width test measures with.
    Target() { CreateEx(0, AfxRegisterWndClass(0), u"", WS_OVERLAPPED, CRect(0, 0, 300, 200), nullptr, 0); }
    ~Target() override { DestroyWindow(); }

    std::vector<UINT> commands;

private:
    BOOL OnCommand(WPARAM id, LPARAM) override
    {
        commands.push_back(UINT(id));
        return TRUE;
    }
};

using Commands = std::vector<UINT>;

class ZynRibbonButtonTest : public Program
{
protected:
    void Point(CZynRibbonButton& button, CPoint point)
    {
        // The button is highlighted first, since no ribbon does it here; the move then tells it
        // which of its parts the mouse is over.
        button.m_bHighlighted = TRUE;
        button.OnMouseMoveOver(point);
    }

    Target target;
};

TEST_F(ZynRibbonButtonTest, CopiesSendThroughTheFirstOriginalAndOutliveIt)
{
    auto original = std::make_unique<CZynRibbonButton>(100, u"Save");
    original->m_pCommandTarget = &target;
    // The second copy is made from the first while that still has 100, and yet its original is the
    // button itself, not the copy between.
    std::unique_ptr<CZynBaseRibbonElement> copy(original->CreateQATCopy()), second(copy->CreateQATCopy());
    EXPECT_EQ(second->GetOriginal(), original.get());
    copy->m_nID = 999; // isn't asked
    EXPECT_TRUE(second->SendCommand(FALSE));
    EXPECT_EQ(target.commands, Commands{100});

    original.reset();
    EXPECT_EQ(second->GetOriginal(), nullptr);
    // With its original gone the copy still sends 100 to the same target.
    second->SendCommand(FALSE);
    EXPECT_EQ(target.commands, (Commands{100, 100}));
}

TEST_F(ZynRibbonButtonTest, TextsCarryTheirKeys)
{
    CZynRibbonButton button(100, u"&Paste\nV\nX");
    button.SetKeys(u"V", u"M");
    // Only V is given this time, so M from SetKeys has to survive.
    button.SetText(u"&Paste\nV");
    EXPECT_EQ(button.GetText(), u"&Paste");
    EXPECT_EQ(button.GetKeys(), u"V");
    EXPECT_EQ(button.GetMenuKeys(), u"M");

    for (auto [text, key] :
         {std::pair{u"Save &As", u"A"}, {u"Bread && &Butter", u""}, {u"End&", u""}, {u"None", u""}}) {
        button.SetText(text);
        EXPECT_EQ(button.GetDefaultKey(), key) << CStringA(text);
    }
}

TEST_F(ZynRibbonButtonTest, MenusBecomeElements)
{
    CMenu menu, more;
    more.CreatePopupMenu();
    more.AppendMenu(MF_STRING, 12, u"Inner");
    menu.CreatePopupMenu();
    menu.AppendMenu(MF_STRING, 10, u"Open\tCtrl+O");
    menu.AppendMenu(MF_SEPARATOR);
    // Detach hands the handle to the outer menu, which destroys its submenus with itself;
    // otherwise both objects would destroy it.
    menu.AppendMenu(MF_POPUP, UINT_PTR(more.Detach()), u"More");

    CZynRibbonButton button(0, u"File");
    button.SetMenu(menu, TRUE);
    const CZynRibbonElementArray& items = button.GetSubItems();
    ASSERT_EQ(items.GetSize(), 3);
    EXPECT_EQ(items[0]->GetText(), u"Open");
    EXPECT_TRUE(items[1]->IsSeparator());
    EXPECT_TRUE(items[2]->HasMenu());
    EXPECT_NE(button.FindByID(12), nullptr);
    EXPECT_FALSE(button.HasDefaultCommand()); // it has no command
}

TEST_F(ZynRibbonButtonTest, TheTwoPartsOfASplitButtonReactEachForItself)
{
    CZynRibbonButton button(100, u"Paste");
    button.m_pCommandTarget = &target;
    button.AddSubItem(new CZynRibbonButton(101, u"Special"));
    button.m_rect = CRect(0, 0, 80, 22);
    button.m_rectCommand = CRect(0, 0, 60, 22);
    button.m_rectMenu = CRect(60, 0, 80, 22);
    auto click = [&](CPoint point) {
        Point(button, point);
        // PtInRect leaves out the right edge, 60: x = 10 presses the command part, x = 70 falls on
        // the menu part.
        button.m_bPressed = button.m_rectCommand.PtInRect(point);
        button.OnMouseButtonDown(point);
        button.OnMouseButtonUp(point);
        // Hands out the commands and empties the list, so that each click is judged alone.
        return std::exchange(target.commands, {});
    };
    EXPECT_EQ(click(CPoint(10, 10)), Commands{100});
    EXPECT_EQ(click(CPoint(70, 10)), Commands{});
    button.m_bDisabled = TRUE;
    EXPECT_EQ(click(CPoint(10, 10)), Commands{});
}

TEST_F(ZynRibbonButtonTest, LargeTextsBreakWhereTheButtonIsNarrowest)
{
    CClientDC dc(&target);
    HICON icon = LoadIconW(nullptr, IDI_APPLICATION);
    auto width = [&](LPCTSTR text) {
        CZynRibbonButton button(100, text, icon, FALSE, icon);
        button.MeasureText(&dc);
        return button.GetLargeSize(&dc).cx;
    };
    // Both break beside the long word, as in "Extraordinary" over "is it", so that word alone sets
    // the width; without a space there is no place to break.
    EXPECT_EQ(width(u"Extraordinary is it"), width(u"Extraordinary"));
    EXPECT_EQ(width(u"is it Extraordinary"), width(u"Extraordinary"));
    EXPECT_GT(width(u"Extraordinaryisit"), width(u"Extraordinary is it"));

    CZynRibbonButton button(100, u"Paste", icon, FALSE, icon);
    button.MeasureText(&dc);
    EXPECT_GE(button.GetLargeSize(&dc).cy, 70);

    CZynRibbonButton single(100, icon, u"Paste");
    EXPECT_EQ(single.GetImageSize(TRUE), CSize(16, 16));
    EXPECT_EQ(single.GetImageSize(FALSE), CSize(0, 0));
}

}
