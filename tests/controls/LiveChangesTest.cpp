// What a program changes on a control that is already seen.

#include <algorithm>

#include "controls/ZynButton.h"
#include "controls/ZynCalendar.h"
#include "controls/ZynCheckListBox.h"
#include "controls/ZynColorComboBox.h"
#include "controls/ZynComboBox.h"
#include "controls/ZynDateTimeCtrl.h"
#include "controls/ZynDateTimeList.h"
#include "controls/ZynDurationCtrl.h"
#include "controls/ZynEdit.h"
#include "controls/ZynGroup.h"
#include "controls/ZynIPAddressCtrl.h"
#include "controls/ZynLineStyleComboBox.h"
#include "controls/ZynListCtrl.h"
#include "controls/ZynRatingCtrl.h"
#include "controls/ZynSliderCtrl.h"
#include "controls/ZynSpinButtonCtrl.h"
#include "core/ZynMessages.h"
#include "dialogs/ZynDialog.h"
#include "platform/host/MemoryDesktop.h"
#include "resources/dialogs/Ids.h"
#include "support/Hand.h"
#include "support/Picture.h"
#include "support/Program.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr DWORD Shown = WS_CHILD | WS_VISIBLE;

// Gives each test a visible popup window as parent for its controls, under a prepared visual
// manager. Tests that need another theme set it themselves, and the destructor takes it back.
struct LiveChangesTest : Program {
    LiveChangesTest()
    {
        CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(43));
        // A window class takes a system colour as its index plus one in place of a brush, so the
        // parent erases its own background.
        parent.CreateEx(0, AfxRegisterWndClass(0, nullptr, HBRUSH(COLOR_WINDOW + 1)), u"", WS_POPUP | WS_VISIBLE, 100,
                        100, 300, 300, nullptr, nullptr);
    }
    ~LiveChangesTest() override
    {
        // The window goes while its manager class is still set. The class is then reset so that
        // the next test does not inherit it.
        parent.DestroyWindow();
        CZynVisualManager::SetManagerClass(nullptr);
    }

    // Checks a change in two steps. The picture must differ without the test asking for a redraw,
    // and a full redraw afterwards must not alter it any more, since a difference there would mean
    // that some part had kept its old look.
    template <typename Change>
    void ExpectSeen(Change change)
    {
        // Painting that is still pending would otherwise be counted as an effect of the change.
        test::Settle();
        const test::Picture before = test::TakeWindow(parent);
        change();
        test::Settle();
        const test::Picture after = test::TakeWindow(parent);
        EXPECT_GT(test::Differences(before, after), 0);
        // The frame and all child windows are included, so stale borders and buttons are found
        // too.
        parent.RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_FRAME | RDW_ALLCHILDREN);
        test::Settle();
        EXPECT_EQ(test::Differences(after, test::TakeWindow(parent)), 0);
    }

    const CRect rect{10, 10, 210, 210};
    CWnd parent;
};

TEST_F(LiveChangesTest, TheWholeEditTurnsReadOnly)
{
    CZynEdit edit;
    edit.m_bVisualManagerStyle = TRUE;
    edit.Create(Shown | WS_BORDER | ES_AUTOHSCROLL, CRect(10, 10, 210, 50), &parent, 1);
    edit.EnableBrowseButton();
    edit.SetVerticalAlignment(6);
    // The browse button lies beside the text and has to follow the new state as well. The way back
    // is checked from the read-only picture.
    ExpectSeen([&] { edit.SetReadOnly(); });
    ExpectSeen([&] { edit.SetReadOnly(FALSE); });
}

TEST_F(LiveChangesTest, ALineStaysInTheMiddleInAnotherFont)
{
    CFont large;
    large.CreatePointFont(140, u"Arial");
    CZynEdit edits[2];
    test::Picture pictures[2];
    for (int i : {0, 1}) {
        edits[i].Create(Shown | WS_BORDER | ES_AUTOHSCROLL, CRect(10, 10, 210, 60), &parent, 1);
        edits[i].SetWindowText(u"text");
        // The first edit has the large font before it is aligned, the second one gets it just
        // afterwards. Both end with the same settings, so their pictures must be equal.
        if (i == 0)
            edits[i].SetFont(&large);
        edits[i].EnableBrowseButton();
        edits[i].SetVerticalAlignment(6);
        test::Settle();
        edits[i].SetFont(&large);
        test::Settle();
        pictures[i] = test::TakeWindow(edits[i]);
        // Both edits use the same place and the same parent, so the first must be gone before the
        // second is pictured.
        edits[i].DestroyWindow();
    }
    EXPECT_EQ(test::Differences(pictures[0], pictures[1]), 0);
}

// There an edit gets its size after its font.
TEST_F(LiveChangesTest, ALongTextStaysScrolledAtAnotherScale)
{
    const CRect screen(0, 0, 1920, 1080);
    platform::Answers().perMonitorDpi = true;
    CZynDialog dialog;
    dialog.m_bPreferLibraryResources = TRUE;
    dialog.Create(IDD_FIND, nullptr);
    CZynEdit edit;
    CEdit plain;
    // A plain CEdit goes through the same steps and serves as the measure for the library's edit.
    for (CEdit* each : {static_cast<CEdit*>(&edit), &plain}) {
        each->Create(Shown | WS_VSCROLL | ES_MULTILINE | ES_AUTOVSCROLL, CRect(0, 0, 100, 100), &dialog, 900);
        each->SetFont(dialog.GetFont());
        // A hundred line breaks are far more than the window can show, so there is something to
        // scroll.
        each->SetWindowText(CString(u'\n', 100));
        each->LineScroll(100);
    }
    // The scale goes up and comes back to 96, so the place in the text has to survive two changes
    // of size and font.
    for (int dpi : {144, 96}) {
        platform::host::Memory().SetScreens({{screen, screen, true, u"Screen"}}, dpi);
        test::Settle();
    }
    EXPECT_EQ(edit.GetFirstVisibleLine(), plain.GetFirstVisibleLine());
    dialog.DestroyWindow();
}

TEST_F(LiveChangesTest, AFieldOfColoursIsAsHighAsItsTextAtEachScale)
{
    const CRect screen(0, 0, 1920, 1080);
    platform::Answers().perMonitorDpi = true;
    CZynDialog dialog;
    dialog.m_bPreferLibraryResources = TRUE;
    dialog.Create(IDD_FIND, nullptr);
    CZynColorComboBox combo;
    combo.Create(Shown | CBS_DROPDOWNLIST | CBS_OWNERDRAWFIXED | CBS_HASSTRINGS, CRect(0, 0, 100, 100), &dialog, 900);
    combo.SetFont(dialog.GetFont());
    combo.AddString(u"Red");
    int heights[2];
    for (int i : {0, 1}) {
        platform::host::Memory().SetScreens({{screen, screen, true, u"Screen"}}, i ? 96 : 144);
        test::Settle();
        // The qualified call asks the combo box itself and passes by an override in the derived
        // class. The index -1 stands for the field, not for an item of the list.
        heights[i] = combo.CComboBox::GetItemHeight(-1);
    }
    // 144 / 96 = 1.5. Two pixels are allowed for rounding.
    EXPECT_NEAR(heights[0], heights[1] * 1.5, 2);
    dialog.DestroyWindow();
}

// By a dialog's template, or by the program.
TEST_F(LiveChangesTest, ControlsLookTheSameWhoeverCreatesThem)
{
    // A window from a template exists before its object is attached, so WM_CREATE has passed by
    // then and set-up done in its handler would be missing. Both ways use the same style and the
    // same 200 by 24 pixels.
    const auto look = [&](CWnd& control, LPCTSTR kind, bool isFromTemplate) {
        constexpr DWORD style = Shown | WS_BORDER;
        if (isFromTemplate)
            control.SubclassWindow(
                ::CreateWindowExW(0, kind, u"", style, 10, 10, 200, 24, parent, HMENU(7), nullptr, nullptr));
        else
            control.CreateEx(0, kind, u"", style, CRect(10, 10, 210, 34), &parent, 7);
        control.SendMessage(ZYLM_ONSETCONTROLVMMODE, TRUE);
        test::Settle();
        const test::Picture picture = test::TakeWindow(control);
        control.DestroyWindow();
        return picture;
    };
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(44));
    CZynIPAddressCtrl addresses[2];
    // The order in which the two calls run is not fixed. That does no harm, as each destroys its
    // window before it returns.
    EXPECT_EQ(
        test::Differences(look(addresses[0], u"SysIPAddress32", true), look(addresses[1], u"SysIPAddress32", false)),
        0);
    CZynDurationCtrl durations[2];
    EXPECT_EQ(test::Differences(look(durations[0], u"Button", true), look(durations[1], u"Button", false)), 0);
}

TEST_F(LiveChangesTest, ASlidersLabelHasRoomForItsNewRange)
{
    CZynSliderCtrl slider;
    slider.Create(Shown | TBS_NOTICKS, CRect(10, 10, 210, 40), &parent, 1);
    slider.SetLabel(u"%d");
    CRect before, after;
    slider.GetClientRect(before);
    // The label takes its room from the client area, so the longer text for 1000000 must leave a
    // narrower client area, without the slider being resized from outside.
    slider.SetRange(0, 1000000, TRUE);
    slider.GetClientRect(after);
    EXPECT_LT(after.Width(), before.Width());
}

TEST_F(LiveChangesTest, ItemsAndWheelsShowWhatIsNew)
{
    CZynCheckListBox list;
    list.Create(Shown | LBS_OWNERDRAWFIXED | LBS_HASSTRINGS, rect, &parent, 1);
    list.AddString(u"One");
    list.AddString(u"Two");
    ExpectSeen([&] { list.SetItemIndent(0, 20); });
    ExpectSeen([&] { list.SetRadioItem(1); });
    // The wheels take the same rectangle, and the list would share the place with them.
    list.DestroyWindow();
    CZynDateTimeList wheels;
    wheels.SetValue(COleDateTime(2024, 3, 5, 14, 30, 0));
    wheels.CreateControl(&parent, rect, 1);
    // The chosen year 2024 lies within the new range, so the difference is expected from the years
    // around it.
    ExpectSeen([&] { wheels.SetYearRange(2023, 2024); });
}

TEST_F(LiveChangesTest, AGroupBoxHasOneFrameWhenItGetsItsCheckBox)
{
    CZynGroup group;
    group.Create(u"Group", Shown | BS_GROUPBOX, rect, &parent, 1);
    // A leftover of the old frame would vanish in the full redraw at the end of ExpectSeen and so
    // be noticed there.
    ExpectSeen([&] { group.SetCheckKind(CZynGroup::CheckBox); });
}

// As the members of a dialog that is opened twice.
template <typename Control>
void ExpectFreshTheSecondTime(CWnd& parent, LPCTSTR kind, DWORD style)
{
    const auto open = [&](Control& control) {
        control.SubclassWindow(::CreateWindowExW(0, kind, u"", Shown | WS_BORDER | style, 10, 10, 200, 80, parent,
                                                 HMENU(7), nullptr, nullptr));
        control.SendMessage(ZYLM_ONSETCONTROLVMMODE, TRUE);
        // Both messages are sent so that one helper serves list boxes and combo boxes. A control
        // acts on the one it knows.
        for (UINT message : {LB_ADDSTRING, CB_ADDSTRING})
            control.SendMessage(message, 0, LPARAM(u"item"));
        test::Settle();
    };
    const auto look = [&](Control& control) {
        // The mouse is moved off the control first, or the picture would show it highlighted.
        test::Move(nullptr, 5, 5);
        open(control);
        const test::Picture picture = test::TakeWindow(control);
        control.DestroyWindow();
        return picture;
    };
    Control used, fresh;
    for (int x : {12, 195}) { // on its content, or on its button
        open(used);
        test::Move(used, x, 8);
        test::Settle();
        // The window is destroyed with the mouse still on it, so the object may be left with a
        // highlight that no later message takes back. Opened again, it must look like the object
        // the mouse has never touched.
        used.DestroyWindow();
        // The message takes the first six characters of the class name, so a name passed as kind
        // must have at least six.
        EXPECT_EQ(test::Differences(look(used), look(fresh)), 0) << std::string(kind, kind + 6) << ' ' << x;
    }
}

TEST_F(LiveChangesTest, ControlsOfADialogThatOpensAgainAreFresh)
{
    ExpectFreshTheSecondTime<CZynButton>(parent, u"Button", 0);
    ExpectFreshTheSecondTime<CZynDateTimeCtrl>(parent, u"Button", 0);
    ExpectFreshTheSecondTime<CZynRatingCtrl>(parent, u"Button", 0);
    ExpectFreshTheSecondTime<CZynCalendar>(parent, u"Button", 0);
    ExpectFreshTheSecondTime<CZynComboBox>(parent, u"ComboBox", CBS_DROPDOWN);
    ExpectFreshTheSecondTime<CZynListBox>(parent, u"ListBox", LBS_OWNERDRAWFIXED | LBS_HASSTRINGS);
    ExpectFreshTheSecondTime<CZynCheckListBox>(parent, u"ListBox", LBS_OWNERDRAWFIXED | LBS_HASSTRINGS);

    CZynListCtrl list;
    for (int i : {0, 1}) {
        list.Create(Shown | LVS_REPORT, rect, &parent, 1);
        list.InsertColumn(0, u"Name", 0, 100);
        // In the second round the same object has been sorted by column 0 before. The new window
        // must start unsorted again, with -1.
        EXPECT_EQ(list.GetSortColumn(), -1) << i;
        list.Sort(0);
        list.DestroyWindow();
    }
}

TEST_F(LiveChangesTest, ASpinButtonIsAsDarkAsItsEdit)
{
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(44));
    CZynEdit edit;
    edit.m_bVisualManagerStyle = TRUE;
    edit.Create(Shown | WS_BORDER, CRect(10, 10, 110, 34), &parent, 1);
    CZynSpinButtonCtrl spin;
    // UDS_AUTOBUDDY picks the window before it in the order of windows, so the edit has to be
    // created first. The empty rectangle is enough, because the spin button places itself at its
    // buddy's right edge.
    spin.Create(Shown | UDS_AUTOBUDDY | UDS_ALIGNRIGHT, CRect(0, 0, 0, 0), &parent, 2);
    spin.SendMessage(ZYLM_ONSETCONTROLVMMODE, TRUE);
    test::Settle();
    const test::Picture picture = test::TakeWindow(spin);
    // Counts pixels whose lowest colour byte is 230 or more. There must be some, for the arrows,
    // but fewer than a tenth of the picture, or the background would be bright.
    const auto bright = std::count_if(picture.pixels.begin(), picture.pixels.end(),
                                      [](std::uint32_t pixel) { return (pixel & 0xFF) >= 230; });
    EXPECT_GT(bright, 0) << "its arrows";
    EXPECT_LT(bright, int(picture.pixels.size()) / 10);
}

TEST_F(LiveChangesTest, CheckBoxesOfAListComeAndGo)
{
    CZynListCtrl list;
    list.m_bVisualManagerStyle = TRUE;
    list.Create(Shown | LVS_REPORT, rect, &parent, 1);
    list.InsertColumn(0, u"Name", 0, 100);
    list.InsertItem(0, u"item");
    test::Settle();
    const test::Picture before = test::TakeWindow(list);
    // The second round shows that nothing adds up: after each removal the list must look exactly
    // as it did before it had check boxes.
    for (int i : {0, 1}) {
        ExpectSeen([&] { list.SetExtendedStyle(LVS_EX_CHECKBOXES); });
        ExpectSeen([&] { list.SetExtendedStyle(0); });
        EXPECT_EQ(test::Differences(before, test::TakeWindow(list)), 0) << i;
    }
}

TEST_F(LiveChangesTest, LineStylesAreSeenOnADarkDialog)
{
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(44));
    CZynLineStyleComboBox lines;
    lines.Create(Shown | CBS_DROPDOWNLIST | CBS_OWNERDRAWFIXED | CBS_HASSTRINGS, rect, &parent, 1);
    // A style is selected so that the field shows a line whose colour can be compared.
    lines.SetCurSel(0);
    ExpectSeen([&] { lines.SendMessage(ZYLM_ONSETCONTROLVMMODE, TRUE); });
    const test::Picture told = test::TakeWindow(lines);
    // The manager is the same as before, so this message must change nothing. A difference would
    // mean that the first message had set just part of the colours.
    lines.SendMessage(ZYLM_CHANGEVISUALMANAGER);
    test::Settle();
    EXPECT_EQ(test::Differences(told, test::TakeWindow(lines)), 0);
}

}
