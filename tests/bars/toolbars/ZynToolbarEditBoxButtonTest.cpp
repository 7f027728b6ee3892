/*
 * Puts buttons that hold edit boxes, spin boxes, sliders, font lists and dates on real toolbars
 * and checks typing, focus, notification codes, storing and layout. The shared fixture has two
 * bars under a window that logs the codes of one command. Its helpers insert a model and return
 * the bar's copy, or send a button through an archive into another one. Buttons of the same
 * command follow each other, so several tests change one and read its twin. The last tests deal
 * with hidden commands, changes of scale and tabbed toolbars.
 */
#include "app/ZynContextMenuManager.h"
#include "app/ZynWorkspace.h"
#include "bars/toolbars/ZynColorMenuButton.h"
#include "bars/toolbars/ZynDropDownToolBar.h"
#include "bars/toolbars/ZynTabbedToolbar.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarDateTimeCtrl.h"
#include "bars/toolbars/ZynToolbarFontCombo.h"
#include "bars/toolbars/ZynToolbarSlider.h"
#include "bars/toolbars/ZynToolbarSpinEditBoxButton.h"
#include "bars/toolbars/ZynToolbarUndoButton.h"
#include "controls/ZynDateTimeCtrl.h"
#include "core/ZynMessages.h"
#include "core/ZynXmlDocument.h"
#include "support/Program.h"

using namespace test;

namespace
{

// Two bars, each with a button of the same command
class HostedControls : public Program
{
protected:
    static constexpr UINT Command = 300;

    HostedControls()
    {
        // Typing arrives here as EN_UPDATE and a finished entry as 0, so the tests can count the
        // two apart.
        window.on[WM_COMMAND] = [this](HWND, WPARAM wParam, LPARAM) {
            if (LOWORD(wParam) == Command)
                codes.push_back(HIWORD(wParam));
            return 0;
        };
    }
    ~HostedControls() override
    {
        // A bar that was never created, or that went with its parent, has no window, and the call
        // then does nothing.
        for (CZynToolBar& bar : bars)
            bar.DestroyWindow();
    }

    // The bar keeps its own copy of the model, which has the same class, so the cast holds. Later
    // changes to the model don't reach the bar; tests have to use the returned reference.
    template <class Button>
    Button& Make(int index, const Button& button)
    {
        CZynToolBar& bar = bars[index];
        bar.Create(CWnd::FromHandle(window), WS_CHILD | WS_VISIBLE | CBRS_TOP, UINT(10 + index));
        bar.InsertButton(button);
        bar.MoveWindow(CRect(0, 40 * index, 300, 40 * index + 30), TRUE, nullptr);
        bar.LayoutButtons();
        bar.SetButtonStyle(0, 0);
        return *static_cast<Button*>(bar.GetButton(0));
    }

    static void Copy(CZynToolbarButton& from, CZynToolbarButton& to)
    {
        CMemFile file;
        CArchive storing(&file, CArchive::store);
        from.Serialize(storing);
        // Closing flushes the buffer, so the position read next is the full length of what was
        // written.
        storing.Close();
        const ULONGLONG length = file.GetPosition();
        file.SeekToBegin();
        CArchive loading(&file, CArchive::load);
        to.Serialize(loading);
        // Closing a loading archive moves the file back over bytes that were buffered but not
        // read. The position then tells how much Serialize really took, and a difference in either
        // direction fails.
        loading.Close();
        EXPECT_EQ(file.GetPosition(), length) << "what comes next in the file would be misread";
    }

    int Count(int code) { return int(std::ranges::count(codes, code)); }

    TestWindow window;
    CZynToolBar bars[2];
    std::vector<int> codes;
};

// This fixture and the three after it add nothing; they sort the tests by control under names of
// their own.
class ZynToolbarEditBoxButtonTest : public HostedControls
{
};
class ZynToolbarEditBoxButtonTestSpin : public HostedControls
{
};
class ZynToolbarEditBoxButtonTestSlider : public HostedControls
{
};
class ZynToolbarEditBoxButtonTestFonts : public HostedControls
{
};

// Reads the edit window and not the stored contents, so a test sees what the user would see. The
// button must have its edit box.
CString TextOf(const CZynToolbarEditBoxButton& button)
{
    CString text;
    button.GetEditCtrl()->GetWindowText(text);
    return text;
}

TEST_F(ZynToolbarEditBoxButtonTest, InADialogTabAndEscapeLeadToItsOtherFields)
{
    // A dialog template in memory: the header has to be followed directly by menu, class and
    // title. Three zero words mean no menu, the standard dialog class and an empty title.
    struct Dialog : CDialog {
        DLGTEMPLATE header{WS_POPUP | WS_VISIBLE, 0, 0, 0, 0, 300, 100};
        WORD noMenuClassTitle[3]{};
    };
    // A CFrameWnd deletes itself when its window is destroyed, so it is made with new and ended by
    // DestroyWindow.
    auto* frame = new CFrameWnd;
    frame->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(100, 100, 900, 700));
    for (CFrameWnd* owner : {static_cast<CFrameWnd*>(nullptr), frame}) {
        Dialog dialog;
        // The frame is disabled while it owns the dialog, as under a modal one, so it can't take
        // the focus in that round.
        frame->EnableWindow(!owner);
        ASSERT_TRUE(dialog.CreateIndirect(&dialog.header, owner));
        CZynToolBar bar;
        bar.Create(&dialog);
        bar.InsertButton(CZynToolbarEditBoxButton(Command, -1, 80));
        bar.SetWindowPos(nullptr, 0, 0, 400, 30, SWP_NOZORDER | SWP_SHOWWINDOW);
        bar.LayoutButtons();
        CEdit name;
        // The one field outside the toolbar, so both Tab and Escape have to lead here.
        name.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP, CRect(0, 40, 90, 60), &dialog, 1);
        for (const int key : {VK_TAB, VK_ESCAPE}) {
            static_cast<CZynToolbarEditBoxButton*>(bar.GetButton(0))->GetEditCtrl()->SetFocus();
            Key(key);
            EXPECT_EQ(CWnd::GetFocus(), &name) << key;
        }
        // Escape in the toolbar must not close the dialog.
        EXPECT_TRUE(dialog.IsWindowVisible());
        dialog.DestroyWindow();
    }

    // The last round left the frame disabled, and it has to be enabled to receive the focus below.
    frame->EnableWindow();
    CWnd pane; // floating
    pane.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, CRect(900, 100, 1100, 300), frame, 0);
    // Here the dialog is a child inside a floating window and has no field beside the toolbar, so
    // Escape goes on to the frame.
    Dialog part;
    part.header.style = WS_CHILD | WS_VISIBLE;
    ASSERT_TRUE(part.CreateIndirect(&part.header, &pane));
    CZynToolBar bar;
    bar.Create(&part);
    bar.InsertButton(CZynToolbarEditBoxButton(Command, -1, 80));
    static_cast<CZynToolbarEditBoxButton*>(bar.GetButton(0))->GetEditCtrl()->SetFocus();
    Key(VK_ESCAPE);
    EXPECT_EQ(CWnd::GetFocus(), frame);
    frame->DestroyWindow();
}

TEST_F(ZynToolbarEditBoxButtonTest, TypingIsToldOnceAndItsTwinFollows)
{
    auto& button = Make(0, CZynToolbarEditBoxButton(Command));
    auto& twin = Make(1, CZynToolbarEditBoxButton(Command));
    ASSERT_TRUE(button.GetEditCtrl());
    button.GetEditCtrl()->SetFocus();
    Type(u"ab");
    EXPECT_EQ(TextOf(twin), u"ab");
    // Two letters make two updates, while code 0 waits for Enter.
    EXPECT_EQ(Count(EN_UPDATE), 2);
    EXPECT_EQ(Count(0), 0);
    Key(VK_RETURN);
    EXPECT_EQ(Count(0), 1);

    codes.clear();
    // With TRUE the program sets the text of both twins and nothing is sent. With FALSE, below,
    // the one button changes, a single EN_UPDATE is sent and the twin keeps its text.
    twin.SetContents(u"by program", TRUE);
    EXPECT_EQ(TextOf(button), u"by program");
    EXPECT_EQ(Count(EN_UPDATE), 0);
    button.SetContents(u"told", FALSE);
    Settle();
    EXPECT_EQ(TextOf(twin), u"by program");
    EXPECT_EQ(Count(EN_UPDATE), 1);
}

TEST_F(ZynToolbarEditBoxButtonTest, AFrameHearsWhatIsTyped)
{
    // Counts the updates that come through command routing and passes each message on to the base
    // class.
    struct Frame : CFrameWnd {
        Frame() { Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(100, 100, 500, 300)); }
        BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override
        {
            updates += id == Command && code == EN_UPDATE;
            return CFrameWnd::OnCmdMsg(id, code, extra, info);
        }
        // The base class would delete the frame here, but this one lives on the stack.
        void PostNcDestroy() override {}
        int updates = 0;
    } frame;
    CZynToolBar bar;
    bar.InsertButton(CZynToolbarEditBoxButton(Command)); // gets its edit box with the bar's window
    bar.Create(&frame, WS_CHILD | WS_VISIBLE | CBRS_TOP, 10);
    bar.MoveWindow(CRect(0, 0, 300, 30), TRUE, nullptr);
    CEdit* edit = static_cast<CZynToolbarEditBoxButton*>(bar.GetButton(0))->GetEditCtrl();
    ASSERT_TRUE(edit);
    edit->SetFocus();
    Type(u"ab");
    EXPECT_EQ(frame.updates, 2);
    frame.DestroyWindow();
}

TEST_F(ZynToolbarEditBoxButtonTest, WithoutRoomItOpensADialog)
{
    CZynToolBar::EnableButtonContentDialogs(TRUE);
    auto& button = Make(0, CZynToolbarEditBoxButton(Command));
    CClientDC dc(&bars[0]);
    button.OnCalculateSize(&dc, CSize(23, 22), FALSE); // upright
    ASSERT_FALSE(button.IsWindowVisible());
    // Starts as TRUE, so that FALSE after the call proves that it was set. The return value is
    // TRUE in both calls below; whether the user gave up is told by this variable alone.
    BOOL cancelled = TRUE;
    Later([] {
        Type(u"typed");
        Key(VK_RETURN);
    });
    EXPECT_TRUE(button.ShowCommandContent(cancelled));
    EXPECT_FALSE(cancelled);
    EXPECT_EQ(button.GetContents(), u"typed");
    Settle();
    EXPECT_EQ(Count(0), 1) << "as after Enter on the toolbar";
    // The toolbar may be set up anew meanwhile.
    Later([this] { bars[0].RemoveAllButtons(); });
    // The button leaves the bar while its dialog is open. The call must still return, report a
    // cancelled entry and send nothing, so the count stays at 1. The reference isn't used after
    // this.
    EXPECT_TRUE(button.ShowCommandContent(cancelled));
    EXPECT_TRUE(cancelled);
    Settle();
    EXPECT_EQ(Count(0), 1);
    CZynToolBar::EnableButtonContentDialogs(FALSE);
}

TEST_F(ZynToolbarEditBoxButtonTest, ItsMenuIsShownAlthoughNobodyElseKnowsIt)
{
    // No menu is registered with the manager, so the button has to get it by its own resource
    // number.
    CZynContextMenuManager menus;
    auto& button = Make(0, CZynToolbarEditBoxButton(Command));
    button.m_uiMenuResID = 102;
    // The menu runs inside SendMessage below, so the keys are arranged first. Down marks the first
    // item and Enter picks it, which arrives as Command with code 0.
    Later([] {
        Key(VK_DOWN);
        Key(VK_RETURN);
    });
    button.GetEditCtrl()->SendMessage(WM_CONTEXTMENU, WPARAM(button.GetHwnd()), MAKELPARAM(50, 50));
    Settle();
    EXPECT_EQ(Count(0), 1);
}

TEST_F(ZynToolbarEditBoxButtonTest, TheTextOutlivesTheWindow)
{
    auto& button = Make(0, CZynToolbarEditBoxButton(Command));
    button.m_uiMenuResID = 7;
    button.SetPrompt(u"Find", RGB(1, 2, 3));
    button.SetContents(u"kept");
    // The first copy is read from a button with a window and the second from one without, so the
    // text must be kept in the button as well as in its edit box.
    CZynToolbarEditBoxButton copy, second;
    Copy(button, copy);
    Copy(copy, second); // it has no window
    EXPECT_EQ(second.GetContents(), u"kept");
    EXPECT_EQ(second.m_uiMenuResID, 7u);

    EXPECT_TRUE(button.OnDpiChanged(96, 96)) << "its window is made anew";
    EXPECT_EQ(TextOf(button), u"kept");

    CClientDC dc(&bars[0]);
    // Upright layout hides the edit box and level layout shows it again; the text has to last
    // through both.
    button.OnCalculateSize(&dc, CSize(23, 22), FALSE);
    EXPECT_FALSE(button.IsWindowVisible()) << "an upright bar has an image in its place";
    button.OnCalculateSize(&dc, CSize(23, 22), TRUE);
    EXPECT_TRUE(button.IsWindowVisible());
    EXPECT_EQ(TextOf(button), u"kept");
}

TEST_F(ZynToolbarEditBoxButtonTestSpin, ArrowsStepWithinTheRange)
{
    CZynToolbarSpinEditBoxButton model(Command);
    model.SetRange(3, 5);
    model.SetContents(u"4");
    auto& button = Make(0, model);
    CRect edit, spin;
    button.GetEditCtrl()->GetWindowRect(edit);
    button.GetSpinCtrl().GetWindowRect(spin);
    EXPECT_EQ(edit.right, spin.left);
    EXPECT_GT(spin.Width(), 4);
    // From 4 the first click gives 5, the upper bound. The other two change nothing and so send
    // nothing, which leaves one EN_UPDATE. A height of 2 hits the upper arrow.
    for (int i = 0; i < 3; ++i)
        Click(button.GetSpinCtrl(), spin.Width() / 2, 2);
    EXPECT_EQ(TextOf(button), u"5");
    EXPECT_EQ(button.GetContents(), u"5");
    EXPECT_EQ(Count(EN_UPDATE), 1);

    CZynToolbarSpinEditBoxButton copy;
    Copy(button, copy);
    int low = 0, high = 0;
    copy.GetRange(low, high);
    EXPECT_EQ(low, 3);
    EXPECT_EQ(high, 5);
}

TEST_F(ZynToolbarEditBoxButtonTestSlider, AMoveIsOneCommandAndItsTwinFollows)
{
    CZynToolbarSlider model(Command);
    model.SetRange(10, 20);
    model.SetPos(15, FALSE);
    auto& button = Make(0, model);
    auto& twin = Make(1, model);
    button.GetSliderCtrl().SetFocus();
    // One step to the right, from 15 to 16. The position is checked in the twin and in its slider
    // window too, as they hold it separately.
    Key(VK_RIGHT);
    EXPECT_EQ(button.GetPos(), 16);
    EXPECT_EQ(twin.GetPos(), 16);
    EXPECT_EQ(twin.GetSliderCtrl().GetPos(), 16);
    EXPECT_EQ(Count(0), 1);
    // Loading a state of the same command must not move the buttons on the bars: the copy gets 15
    // and the shown one stays at 16.
    CZynToolbarSlider fromReset;
    Copy(model, fromReset); // as a toolbar reads the buttons that it can be reset to
    EXPECT_EQ(fromReset.GetPos(), 15);
    EXPECT_EQ(button.GetPos(), 16) << "where the user left it";

    CZynXmlDocument document;
    ASSERT_TRUE(document.Create());
    CZynXmlElement root = document.CreateElement(u"slider");
    // The position is the text of the element and the upper bound an attribute. A position cut to
    // a smaller range would not come back as 150.
    root.SetText(u"150");
    root.SetAttribute(u"maxValue", COleVariant(LONG(200)));
    CZynToolbarSlider loaded;
    loaded.LoadFromXML(root);
    EXPECT_EQ(loaded.GetPos(), 150);
    EXPECT_EQ(loaded.GetRangeMax(), 200);
}

TEST_F(ZynToolbarEditBoxButtonTestFonts, TheChosenFontComesBack)
{
    CZynToolbarFontCombo model(Command, -1, CZynToolbarFontCombo::AllFontTypes, DEFAULT_CHARSET, CBS_DROPDOWNLIST);
    // Item 1 is selected below, so the list needs at least two fonts.
    ASSERT_GT(model.GetCount(), 1);
    auto& button = Make(0, model);
    ASSERT_TRUE(button.SelectItem(1));
    CZynToolbarFontCombo copy;
    Copy(button, copy);
    EXPECT_EQ(copy.GetCount(), button.GetCount());
    EXPECT_EQ(copy.GetCurSel(), 1);
    EXPECT_EQ(copy.GetSelectedFont(), button.GetSelectedFont()) << "the fonts are looked up once";
}

class ZynToolbarEditBoxButtonTestRestart : public HostedControls
{
protected:
    // Saving and loading have to name the same place.
    static constexpr LPCTSTR Profile = u"Software\\Test\\";
};

TEST_F(ZynToolbarEditBoxButtonTestRestart, AllControlsComeBackWithTheToolbar)
{
    CZynWorkspace workspace(TRUE);
    // Both bars get the id 10, so that the second finds the state which the first has saved.
    for (CZynToolBar& bar : bars)
        bar.Create(CWnd::FromHandle(window), WS_CHILD | WS_VISIBLE | CBRS_TOP, 10);
    CZynToolBar &stored = bars[0], &loaded = bars[1];
    UINT command = 600;
    // Hands out ids from 600 on, so that no button is the twin of another. With eight buttons they
    // run from 600 to 607, and command ends at 608, from which the expected count and the last id
    // are derived.
    const auto insert = [&](auto&& button) {
        button.m_nID = command++;
        stored.InsertButton(button);
    };
    CZynToolbarEditBoxButton edit;
    edit.SetContents(u"Text");
    insert(edit);
    CZynToolbarSpinEditBoxButton spin;
    spin.SetRange(1, 9);
    spin.SetContents(u"7");
    insert(spin);
    CZynToolbarSlider slider;
    slider.SetPos(30, FALSE);
    insert(slider);
    CZynToolbarFontCombo fonts(0, -1);
    fonts.SelectItem(1);
    insert(fonts);
    insert(CZynToolbarUndoButton());
    CZynColorMenuButton color;
    color.SetColors({1, 2, 3});
    insert(color);
    insert(CZynDropDownToolbarButton());
    insert(CZynToolbarButton(0, 5)); // whose turn comes where the others left off
    ASSERT_TRUE(stored.SaveState(Profile));
    // Read now, because the next step empties the bar that holds it.
    const CString font = static_cast<CZynToolbarFontCombo*>(stored.GetButton(3))->GetCurrentText();
    stored.RemoveAllButtons(); // the new ones are not to learn from them

    ASSERT_TRUE(loaded.LoadState(Profile));
    ASSERT_EQ(loaded.GetCount(), int(command - 600));
    EXPECT_EQ(static_cast<CZynToolbarEditBoxButton*>(loaded.GetButton(0))->GetContents(), u"Text");
    EXPECT_EQ(TextOf(*static_cast<CZynToolbarSpinEditBoxButton*>(loaded.GetButton(1))), u"7");
    EXPECT_EQ(static_cast<CZynToolbarSlider*>(loaded.GetButton(2))->GetPos(), 30);
    EXPECT_EQ(static_cast<CZynToolbarFontCombo*>(loaded.GetButton(3))->GetCurrentText(), font);
    EXPECT_TRUE(loaded.GetButton(5)->IsKindOf(RUNTIME_CLASS(CZynColorMenuButton)));
    EXPECT_EQ(loaded.GetItemID(7), command - 1);
}

}

TEST_F(HostedControls, HiddenCommandsAreSeenAsSoonAsHidingEnds)
{
    auto& button = Make(0, CZynToolbarSpinEditBoxButton(Command));
    CList<UINT, UINT> commands;
    commands.AddTail(Command);
    // The list is static and applies to all bars. The edit box and its arrows are separate
    // windows, so each must hide and come back; the second call also lifts the hiding for later
    // tests.
    CZynToolBar::SetHiddenCommands(commands);
    EXPECT_FALSE(button.IsWindowVisible());
    EXPECT_FALSE(button.GetSpinCtrl().IsWindowVisible());
    CZynToolBar::SetHiddenCommands(commands, FALSE);
    EXPECT_TRUE(button.IsWindowVisible());
    EXPECT_TRUE(button.GetSpinCtrl().IsWindowVisible());
}

TEST_F(HostedControls, ADateIsSharedByTheButtonsOfItsCommand)
{
    auto& first = Make(0, CZynToolbarDateTimeCtrl2(Command, CZynToolbarButton::NoImage, DTS_SHOWNONE));
    // Set just while the second button is made, so that its window is a CZynDateTimeCtrl, as the
    // cast below needs. The date thus has to pass between two kinds of control.
    CZynToolbarDateTimeCtrl::m_bThemedControl = TRUE;
    auto& second = Make(1, CZynToolbarDateTimeCtrl2(Command, CZynToolbarButton::NoImage, DTS_SHOWNONE));
    CZynToolbarDateTimeCtrl::m_bThemedControl = FALSE;
    const COleDateTime date(1912, 6, 23, 0, 0, 0);
    EXPECT_TRUE(first.SetTime(&date));
    EXPECT_EQ(date, second.GetDateTime());
    EXPECT_EQ(DATE(date), static_cast<CZynDateTimeCtrl*>(second.GetDateTimeWnd())->GetDateTime());

    // By the user: a step of the first field
    first.GetDateTimeWnd()->SetFocus();
    first.GetDateTimeWnd()->SendMessage(WM_KEYDOWN, VK_UP);
    Settle();
    // A count of 1 also shows that SetTime by the program sent no code 0.
    EXPECT_EQ(1, Count(0));
    EXPECT_NE(date, first.GetDateTime());
    EXPECT_EQ(first.GetDateTime(), second.GetDateTime());

    // Null means no date, which DTS_SHOWNONE permits. The state reaches the twin and is stored
    // along with the date.
    EXPECT_TRUE(second.SetTime(nullptr));
    EXPECT_FALSE(first.HasTime());
    CZynToolbarDateTimeCtrl2 copy;
    Copy(first, copy);
    EXPECT_FALSE(copy.HasTime());
    EXPECT_EQ(first.GetDateTime(), copy.GetDateTime());
}

TEST_F(HostedControls, WhoTypesGoesOnWhenTheScaleChanges)
{
    auto& edit = Make(0, CZynToolbarEditBoxButton(Command));
    edit.GetEditCtrl()->SetFocus();
    Type(u"ad");
    // Puts the caret between a and d. Typing bc gives abcd if the new edit box has both the focus
    // and the caret where they were.
    Key(VK_LEFT);
    bars[0].SendMessage(ZYLM_POSTDPICHANGED);
    Type(u"bc");
    EXPECT_EQ(TextOf(edit), u"abcd");

    // Another command, so that it isn't tied to the edit box. If the text came back selected, the
    // 2 would replace the 1 and not follow it.
    auto& combo = Make(1, CZynToolbarComboBoxButton(Command + 1, -1, CBS_DROPDOWN));
    combo.TakeFocus();
    Type(u"1");
    bars[1].SendMessage(ZYLM_POSTDPICHANGED);
    Type(u"2");
    EXPECT_EQ(combo.GetCurrentText(), u"12");

    CZynToolbarDateTimeCtrl2 model(Command + 2);
    auto& date = *static_cast<CZynToolbarDateTimeCtrl2*>(bars[1].GetButton(bars[1].InsertButton(model)));
    bars[1].LayoutButtons();
    const COleDateTime before(2027, 3, 5, 0, 0, 0);
    date.SetTime(&before);
    date.TakeFocus();
    // The change of scale comes in the middle of the month: 1 before and 2 after must make 12,
    // then 31 is the day. The year stays 2027.
    Type(u"1");
    bars[1].SendMessage(ZYLM_POSTDPICHANGED);
    Type(u"2/31");
    Settle();
    EXPECT_EQ(date.GetDateTime(), COleDateTime(2027, 12, 31, 0, 0, 0));
}

TEST_F(HostedControls, AProgramReplacesButtonsOfABarThatGetsItsTabLater)
{
    // Sent while the bar loads its buttons, with the bar in lParam. The bar is a child of the
    // tabbed toolbar and not yet one of its tabs, so the message has to find its way past that to
    // the window.
    window.on[ZYLTOOLBAR_RESETTOOLBAR] = [](HWND, WPARAM, LPARAM bar) {
        reinterpret_cast<CZynToolBar*>(bar)->ReplaceButton(1001, CZynToolbarEditBoxButton(1001, -1, 80));
        return 0;
    };
    CZynTabbedToolbar tabbed;
    ASSERT_TRUE(tabbed.Create(CWnd::FromHandle(window), WS_CHILD | WS_VISIBLE | CBRS_TOP, 20));
    bars[0].Create(&tabbed, WS_CHILD | WS_VISIBLE | CBRS_TOP, 10);
    ASSERT_TRUE(bars[0].LoadToolBar(100));
    EXPECT_TRUE(bars[0].GetButton(0)->IsKindOf(RUNTIME_CLASS(CZynToolbarEditBoxButton)));
    tabbed.DestroyWindow();
}

TEST_F(HostedControls, ATabbedToolbarIsAsLargeAsItsLargestBar)
{
    CZynTabbedToolbar tabbed;
    ASSERT_TRUE(tabbed.Create(CWnd::FromHandle(window), WS_CHILD | WS_VISIBLE | CBRS_LEFT, 20));
    // It lies level even when it is created for the left side.
    EXPECT_TRUE(tabbed.IsHorizontal());
    // The second bar is the wider one, so each new tab must enlarge the whole. Their commands
    // differ, or they would be twins.
    const int widths[] = {60, 200};
    int width = 0;
    for (int i = 0; i < 2; i++) {
        bars[i].Create(&tabbed, WS_CHILD | WS_VISIBLE | CBRS_TOP, UINT(10 + i));
        bars[i].InsertButton(CZynToolbarEditBoxButton(UINT(100 + i), -1, widths[i]));
        EXPECT_TRUE(tabbed.AddTab(&bars[i], TRUE, TRUE));
        EXPECT_GT(tabbed.CalcFixedLayout(FALSE, TRUE).cx, width);
        width = tabbed.CalcFixedLayout(FALSE, TRUE).cx;
    }
    // Laying out once more must give the same width, or it would grow at each call.
    tabbed.AdjustLayout();
    EXPECT_EQ(width, tabbed.CalcFixedLayout(FALSE, TRUE).cx) << "it doesn't grow by itself";
    // Each tab is activated as it is added, so the last one is shown and hides the first.
    EXPECT_FALSE(bars[0].IsWindowVisible());
    EXPECT_TRUE(bars[1].IsWindowVisible());
    CRect page;
    bars[1].GetWindowRect(page);
    EXPECT_GE(page.Width(), bars[1].CalcFixedLayout(FALSE, TRUE).cx) << "or its last button hides";
    tabbed.DestroyWindow();
}
