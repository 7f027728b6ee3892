/*
 * Checks list boxes that keep badges, icons, captions, pins and checks beside their items,
 * together with a list of document templates. The frame in the fixture is the lists' parent and
 * records the notification codes and pin clicks they send. Make creates a list in it and gives it
 * the focus, so that mouse and key input can follow. Lists that are local to a test are destroyed
 * at its end, as the frame outlives them.
 */
#include "controls/ZynCheckListBox.h"

#include "controls/ZynDocTemplateListBox.h"
#include "core/ZynMessages.h"
#include "support/Program.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"

using namespace test;

namespace
{

class ZynListBoxTest : public Program
{
protected:
    class Frame : public CWnd // sends on what lists ask their parent
    {
    public:
        std::vector<int> codes, pins;

    protected:
        BOOL OnCommand(WPARAM wParam, LPARAM lParam) override
        {
            codes.push_back(HIWORD(wParam));
            // The base class hands notifications back to the list that sent them, so the call has
            // to go on after recording.
            return CWnd::OnCommand(wParam, lParam);
        }
        LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            // lParam carries the index of the item whose pin was used.
            if (message == ZYLM_ON_CLICK_LISTBOX_PIN)
                pins.push_back(int(lParam));
            return CWnd::WindowProc(message, wParam, lParam);
        }
    };

    ZynListBoxTest()
    {
        frame.CreateEx(0, AfxRegisterWndClass(0), u"", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(100, 100, 500, 500),
                       nullptr, 0);
    }
    ~ZynListBoxTest() override { frame.DestroyWindow(); }

    void Make(CZynListBox& list, DWORD style)
    {
        list.m_bVisualManagerStyle = TRUE;
        list.Create(WS_CHILD | WS_VISIBLE | LBS_NOTIFY | style, CRect(0, 0, 200, 300), &frame, 7);
        list.SetFocus();
    }

    CPoint Middle(CZynListBox& list, int item)
    {
        CRect rect;
        list.GetItemRect(item, rect);
        return rect.CenterPoint();
    }

    Frame frame;
    CZynListBox list;
    CZynCheckListBox checks;
};

TEST_F(ZynListBoxTest, ItemDataAreTheApplicationsWhateverTheListKeepsBesides)
{
    Make(list, LBS_OWNERDRAWFIXED | LBS_HASSTRINGS);
    for (LPCTSTR text : {u"a", u"b", u"c"})
        list.SetItemData(list.AddString(text), DWORD_PTR(text[0]));
    // The badge belongs to "b" and not to index 1: inserting "new" moves it to 2, and deleting "a"
    // brings it back to 1.
    list.SetItemBadge(1, 5);
    list.InsertString(0, u"new");
    list.DeleteString(1);
    // Reads through the base class, as an application would. The list's own records must not show
    // there, so the new item without data gives 0.
    EXPECT_EQ(list.CListBox::GetItemData(0), 0u);
    EXPECT_EQ(list.CListBox::GetItemData(1), DWORD_PTR(u'b'));
    EXPECT_EQ(list.GetItemBadgeNumber(1), 5);

    // The items move to a new window with another style, and text, data and badge have to come
    // along.
    ASSERT_TRUE(list.RecreateWithStyle(0, LBS_EXTENDEDSEL, CZynListBox::CopyItems | CZynListBox::CopyItemData));
    EXPECT_EQ(list.GetCount(), 3);
    EXPECT_EQ(list.CListBox::GetItemData(1), DWORD_PTR(u'b'));
    EXPECT_EQ(list.GetItemBadgeNumber(1), 5);

    list.SetSel(0); // new
    // Sorting gives b, c, new. The badge therefore moves from 1 to 0 and the selection from 0 to
    // 2, still as the only one.
    ASSERT_TRUE(list.RecreateWithStyle(0, LBS_SORT, CZynListBox::CopyItems | CZynListBox::CopySelection));
    EXPECT_EQ(list.GetItemBadgeNumber(0), 5);
    EXPECT_GT(list.GetSel(2), 0);
    EXPECT_EQ(list.GetSelCount(), 1);
}

TEST_F(ZynListBoxTest, CaptionsAreSteppedOver)
{
    Make(list, LBS_OWNERDRAWFIXED | LBS_HASSTRINGS);
    list.AddCaption(u"First");
    list.AddString(u"a");
    list.AddCaption(u"Second");
    list.AddString(u"b");
    // The captions are items 0 and 2, so Down from 1 has to pass 2 and reach 3.
    list.SetCurSel(1);
    Key(VK_DOWN);
    EXPECT_EQ(list.GetCurSel(), 3);
    Key(VK_UP);
    EXPECT_EQ(list.GetCurSel(), 1);
    Key(VK_UP);
    EXPECT_EQ(list.GetCurSel(), 1) << "only captions are above";
    const CPoint caption = Middle(list, 2);
    Click(list, caption.x, caption.y);
    EXPECT_EQ(list.GetCurSel(), 1);
    const CPoint item = Middle(list, 1);
    // Drags from an item onto a caption. The selection must not follow the mouse there.
    list.SendMessage(WM_LBUTTONDOWN, MK_LBUTTON, MAKELPARAM(item.x, item.y));
    list.SendMessage(WM_MOUSEMOVE, MK_LBUTTON, MAKELPARAM(caption.x, caption.y));
    list.SendMessage(WM_LBUTTONUP, 0, MAKELPARAM(caption.x, caption.y));
    EXPECT_EQ(list.GetCurSel(), 1);
    // The letter finds the caption "Second" at index 2, which cannot be selected, so the item
    // behind it is taken.
    list.SendMessage(WM_CHAR, u's');
    EXPECT_EQ(list.GetCurSel(), 3) << "what stands below the caption";
}

TEST_F(ZynListBoxTest, PinsAnswerMouseAndKeyboard)
{
    Make(list, LBS_OWNERDRAWFIXED | LBS_HASSTRINGS);
    list.EnablePins();
    list.AddString(u"a");
    list.AddString(u"b");
    // The pin sits at the right end of the item, hence x 190 in a list 200 pixels wide.
    Click(list, 190, Middle(list, 1).y);
    EXPECT_EQ(frame.pins, std::vector{1});
    Key(VK_UP);
    Key(VK_SPACE);
    EXPECT_EQ(frame.pins.size(), 1u) << "the pin has no focus yet";
    // Right moves the keyboard from the item to its pin, after which Space answers for item 0.
    Key(VK_RIGHT);
    Key(VK_SPACE);
    EXPECT_EQ(frame.pins, (std::vector{1, 0}));
}

TEST_F(ZynListBoxTest, ChecksCycleAndRadioItemsExcludeTheirNeighbours)
{
    Make(checks, LBS_OWNERDRAWFIXED | LBS_HASSTRINGS);
    checks.SetCheckStyle(BS_AUTO3STATE);
    for (LPCTSTR text : {u"a", u"b", u"c", u"d", u"e"})
        checks.AddString(text);
    const CPoint check = checks.GetCheckBoxRect(CRect(2, 0, 198, checks.GetItemHeight(0))).CenterPoint();
    std::vector<int> states;
    for (int i = 0; i < 3; ++i) {
        Click(checks, check.x, check.y);
        states.push_back(checks.GetCheck(0));
    }
    // Three clicks go through checked and undetermined back to unchecked, and each one reports a
    // change.
    EXPECT_EQ(states, (std::vector{1, 2, 0}));
    EXPECT_EQ(std::ranges::count(frame.codes, CLBN_CHKCHANGE), 3);
    Key(VK_SPACE);
    EXPECT_EQ(checks.GetCheck(0), 1);

    // Item 3 stays a check item and parts the radio items into the groups 1, 2 and 4.
    for (int i : {1, 2, 4})
        checks.SetRadioItem(i);
    checks.SetCheck(1, 1);
    checks.SetCheck(4, 1);
    // Takes the check from item 1, its neighbour, but not from 4, nor from check item 0.
    checks.SetCheck(2, 1);
    EXPECT_EQ(checks.GetCheck(1), 0);
    EXPECT_EQ(checks.GetCheck(4), 1) << "another group begins behind a check item";
    EXPECT_EQ(checks.GetCheck(0), 1);
}

TEST_F(ZynListBoxTest, KindsOfDocumentsAreListedByName)
{
    class Template : public CMultiDocTemplate
    {
    public:
        explicit Template(LPCTSTR name)
            : CMultiDocTemplate(1, RUNTIME_CLASS(CDocument), RUNTIME_CLASS(CFrameWnd), RUNTIME_CLASS(CView)), name(name)
        {
        }
        // Supplies the name directly, so no string resource is needed for the template.
        BOOL GetDocString(CString& text, DocStringIndex) const override
        {
            text = name;
            return TRUE;
        }
        CString name;
    };
    auto* drawing = new Template(u"Drawing");
    app.AddDocTemplate(new Template(u""));
    app.AddDocTemplate(drawing);
    CZynDocTemplateListBox templates;
    Make(templates, LBS_OWNERDRAWFIXED | LBS_HASSTRINGS);
    templates.Fill();
    // The template with an empty name is left out, so one of the two remains.
    EXPECT_EQ(templates.GetCount(), 1);
    EXPECT_EQ(templates.GetSelectedTemplate(), drawing);
    // The window must go before the local object does, as the frame is destroyed later, in the
    // fixture's destructor.
    templates.DestroyWindow();
}

TEST_F(ZynListBoxTest, AmongIconsAllTextsStandBelowEachOther)
{
    // Records where the text of each item begins. There is room for the indices 0 and 1 only.
    struct List : CZynListBox {
        int DrawItemText(CDC* dc, CRect rect, int index, const CString& text, UINT format) override
        {
            lefts[index] = rect.left;
            return CZynListBox::DrawItemText(dc, rect, index, text, format);
        }
        LONG lefts[2] = {};
    } icons;
    Make(icons, LBS_OWNERDRAWFIXED | LBS_HASSTRINGS);
    icons.AddString(u"With");
    icons.AddString(u"Without");
    icons.SetItemIcon(0, ::LoadIconW(nullptr, IDI_WARNING));
    icons.RedrawWindow();
    EXPECT_GT(icons.lefts[0], 10);
    // The item without an icon is indented by the same amount, so that the texts line up.
    EXPECT_EQ(icons.lefts[1], icons.lefts[0]);
    icons.DestroyWindow();
}

TEST_F(ZynListBoxTest, ItemsAreAsHighAsTheThemeWantsThem)
{
    // Switches the theme, tells the list and returns the new height of item 1. With nullptr the
    // former height has to come back.
    const auto changeTo = [&](CRuntimeClass* theme) {
        CZynVisualManager::SetManagerClass(theme);
        list.SendMessage(ZYLM_CHANGEVISUALMANAGER);
        return list.GetItemHeight(1);
    };
    Make(list, LBS_OWNERDRAWVARIABLE | LBS_HASSTRINGS);
    list.AddString(u"Amber");
    list.AddString(u"Blue");
    const int plain = list.GetItemHeight(1);
    EXPECT_GT(changeTo(ThemeRegistry::Prepare(5)), plain);
    EXPECT_EQ(changeTo(nullptr), plain);
    list.DestroyWindow();

    CZynListBox boxes; // whose boxes are larger there
    boxes.m_bVisualManagerStyle = boxes.m_bHasCheckBoxes = TRUE;
    Make(boxes, LBS_OWNERDRAWFIXED | LBS_HASSTRINGS);
    boxes.AddString(u"Amber");
    CFont small;
    // The size is given in tenths of a point, so this is 5 points: small enough for the box rather
    // than the text to decide the height.
    small.CreatePointFont(50, u"Arial");
    boxes.SetFont(&small);
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(5));
    boxes.SendMessage(ZYLM_CHANGEVISUALMANAGER);
    EXPECT_EQ(boxes.GetItemHeight(0), boxes.CalcItemHeight());
    boxes.DestroyWindow();

    // Asks for 10 pixels more than the base class, so the height is right only if the list goes
    // through the virtual method when the theme changes.
    class HighList : public CZynListBox
    {
        int CalcItemHeight() override { return CZynListBox::CalcItemHeight() + 10; }
    } high;
    Make(high, LBS_OWNERDRAWFIXED | LBS_HASSTRINGS);
    CImageList images;
    images.Create(32, 32, ILC_COLOR32, 0, 1);
    high.SetImageList(images);
    const int before = high.GetItemHeight(0);
    high.SendMessage(ZYLM_CHANGEVISUALMANAGER);
    // Sent twice, since a height worked out from the previous one would grow with each message.
    high.SendMessage(ZYLM_CHANGEVISUALMANAGER);
    EXPECT_EQ(high.GetItemHeight(0), before);
    high.DestroyWindow();
}

}
