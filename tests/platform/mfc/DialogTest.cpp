/*
 * Runs dialogs made from template 200 against a real message loop and checks what they do with
 * their owners, the focus and their data. DoModal blocks, so a test first queues steps with
 * test::Later, which then run inside the dialog's loop, and looks at the outcome when DoModal
 * returns. Steps queued one after the other can land in different loops when a step opens another
 * dialog or a message box. The later tests use the data exchange, spin buttons, combo boxes and
 * templates without a modal loop.
 */
#include <functional>

#include "platform/mfc/RangeControls.h"
#include "platform/mfc/State.h"
#include "platform/system/Settings.h"
#include "support/Program.h"

namespace
{

// Has to run before a dialog is made from template 200, and may run again, as AfxRegisterClass
// accepts a class that is already registered.
void RegisterField()
{
    WNDCLASS field{};
    field.lpfnWndProc = [](HWND window, UINT message, WPARAM wParam, LPARAM lParam) -> LRESULT {
        // The text is stored first, so that whoever hears of the change reads the new one.
        LRESULT result = DefWindowProcW(window, message, wParam, lParam);
        if (message == UINT(WM_SETTEXT)) // as edit controls do
            SendMessageW(GetParent(window), WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(window), EN_CHANGE), LPARAM(window));
        return result;
    };
    field.hInstance = AfxGetInstanceHandle();
    field.lpszClassName = u"TestField";
    AfxRegisterClass(&field);
}

// A dialog with a number from 1 to 100 in item 1001 and a name in item 1002. It counts its
// initialisations and the change notices of both fields.
class SizeDialog : public CDialog
{
public:
    explicit SizeDialog(CWnd* parent = nullptr) : CDialog(200u, parent) { RegisterField(); }

    void DoDataExchange(CDataExchange* exchange) override
    {
        CDialog::DoDataExchange(exchange);
        // Attaches `nameField` to the control on the first exchange; later exchanges find it
        // attached already.
        DDX_Control(exchange, 1002, nameField);
        DDX_Text(exchange, 1001, size);
        // Must directly follow the exchange of the same field, because a failed check puts the
        // focus on the field that was exchanged last.
        DDV_MinMaxInt(exchange, size, 1, 100);
        DDX_Text(exchange, 1002, name);
    }
    BOOL OnInitDialog() override
    {
        CDialog::OnInitDialog();
        ++inits;
        return TRUE;
    }
    void OnChangeOf(UINT) { ++changes; }
    // Runs `openOther` as a command would, so that the test goes on in the dialog it opens.
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        // Returns only when the dialog opened in it has ended, so this dialog's own loop stands
        // still meanwhile.
        if (message == WM_APP)
            openOther();
        return CDialog::WindowProc(message, wParam, lParam);
    }

    int size = 5;
    CString name = u"five";
    CWnd nameField;
    int inits = 0, changes = 0;
    std::function<void()> openOther;
    DECLARE_MESSAGE_MAP()
};

// One range entry covers both fields, so `changes` is the sum of their notices.
BEGIN_MESSAGE_MAP(SizeDialog, CDialog)
ON_CONTROL_RANGE(EN_CHANGE, 1001, 1002, &SizeDialog::OnChangeOf)
END_MESSAGE_MAP()

}

class DialogTest : public Program
{
public:
    DialogTest()
    {
        // A dialog without a parent takes the program's main window as its owner, which is how the
        // tests without a parent reach `owner`.
        app.m_pMainWnd = &owner;
        owner.CreateEx(0, nullptr, u"", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(200, 200, 800, 700), nullptr, 0);
    }
    CWnd owner;
};

TEST_F(DialogTest, ModalDialogsTakeTheirOwnersPlaceAndReturnTheirData)
{
    SizeDialog dialog;
    // Queued before DoModal, which returns only after the Return key below has closed the dialog.
    test::Later([&] {
        EXPECT_FALSE(owner.IsWindowEnabled());
        EXPECT_EQ(GetActiveWindow(), dialog.m_hWnd);
        CRect place, around;
        dialog.GetWindowRect(&place);
        owner.GetWindowRect(&around);
        EXPECT_NE(place.CenterPoint(), around.CenterPoint()); // the template has a place

        CString text;
        dialog.GetDlgItemText(1001, text);
        EXPECT_EQ(text, u"5");
        EXPECT_EQ(dialog.changes, 0) << "writing its own data isn't a change";
        // The spaces are dropped when the number is read, so `size` becomes 42.
        dialog.SetDlgItemText(1001, u" 42 ");
        dialog.nameField.SetWindowText(u"more");
        // One notice for each of the two texts, whether set through the dialog or through the
        // attached control.
        EXPECT_EQ(dialog.changes, 2);
        test::Key(VK_RETURN);
    });
    EXPECT_EQ(dialog.DoModal(), IDOK);
    EXPECT_EQ(dialog.size, 42);
    EXPECT_EQ(dialog.name, u"more");
    EXPECT_EQ(dialog.inits, 1);
    EXPECT_EQ(dialog.m_hWnd, nullptr);
    EXPECT_TRUE(owner.IsWindowEnabled());
    EXPECT_EQ(GetActiveWindow(), owner.m_hWnd);

    // The same object can be run a second time once its window is gone.
    test::Later([] { test::Key(VK_ESCAPE); });
    EXPECT_EQ(dialog.DoModal(), IDCANCEL);
}

TEST_F(DialogTest, TheFocusComesBackWhereItWas)
{
    SizeDialog outer;
    outer.openOther = [&] {
        // Opened from inside the message handler of the outer dialog, so two modal loops are
        // nested here.
        SizeDialog inner(&outer);
        inner.DoModal();
        EXPECT_EQ(GetActiveWindow(), outer.m_hWnd);
        EXPECT_EQ(::GetFocus(), ::GetDlgItem(outer, 1002));
        outer.EndDialog(IDCANCEL);
    };
    test::Later([&] {
        ::SetFocus(::GetDlgItem(outer, 1002));
        // Posted rather than sent, so that this step ends before the inner dialog opens and the
        // next one can run in the inner loop.
        outer.PostMessage(WM_APP);
    });
    // Reaches the inner dialog, as the outer one is waiting in its handler by then.
    test::Later([] { test::Key(VK_ESCAPE); });
    outer.DoModal();
}

TEST_F(DialogTest, OneThatIsAnsweredTooEarlyLeavesTheKeysToTheQuestionOfAnotherFrame)
{
    CWnd other;
    other.CreateEx(0, nullptr, u"", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(900, 200, 1300, 500), nullptr, 0);
    // The first belongs to the main window and the second to `other`, so neither dialog owns the
    // other although their loops are nested.
    SizeDialog first, second(&other);
    first.openOther = [&] { second.DoModal(); };
    test::Later([&] { first.PostMessage(WM_APP); });
    test::Later([&] {
        // Ends the outer dialog while the inner loop is running. It hides at once, but its DoModal
        // can't return before the second has ended, and the keys must go to the second until then.
        first.SetActiveWindow();
        test::Key(VK_ESCAPE);
    });
    test::Later([&] {
        EXPECT_FALSE(first.IsWindowVisible());
        EXPECT_EQ(GetActiveWindow(), second.m_hWnd);
        test::Key(VK_ESCAPE);
    });
    first.DoModal();
    other.DestroyWindow();
}

TEST_F(DialogTest, AnOwnerThatHidesMeanwhileGetsNoKeys)
{
    CWnd tool;
    tool.CreateEx(0, nullptr, u"", WS_POPUP | WS_VISIBLE, CRect(300, 300, 400, 400), &owner, 0);
    SizeDialog dialog(&tool);
    test::Later([&] {
        // On closing, the dialog would normally make its owner active. A hidden window can't take
        // the keys, so they go on to the tool's own owner.
        tool.ShowWindow(SW_HIDE);
        test::Key(VK_ESCAPE);
    });
    dialog.DoModal();
    // Lets activation that is still under way finish before it is checked.
    test::Settle();
    EXPECT_EQ(GetActiveWindow(), owner.m_hWnd);
    tool.DestroyWindow();
}

TEST_F(DialogTest, AQuestionOutlivesTheMenuThatWasOpen)
{
    class Frame : public CWnd
    {
    public:
        CWnd menu;

    protected:
        LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            // The menu closes as soon as its frame is disabled, which happens while the question
            // is being opened. The window that was active a moment ago is therefore gone when the
            // question needs an owner.
            if (message == WM_ENABLE && !wParam)
                menu.DestroyWindow();
            return CWnd::WindowProc(message, wParam, lParam);
        }
    };
    for (const bool isDialog : {false, true}) { // which has disabled the main window
        Frame frame;
        frame.CreateEx(0, nullptr, u"", WS_POPUP | WS_VISIBLE, CRect(200, 200, 800, 700), isDialog ? &owner : nullptr,
                       0);
        // In the second turn the frame stands for a dialog that is already open: it belongs to the
        // main window, which is disabled. In the first the frame is itself the main window.
        owner.EnableWindow(!isDialog);
        app.m_pMainWnd = isDialog ? &owner : &frame;
        frame.menu.CreateEx(0, nullptr, u"", WS_POPUP | WS_VISIBLE, CRect(300, 300, 400, 400), &frame, 0);
        frame.menu.SetActiveWindow();
        // Gets no parent, so its owner has to be found from the active window, the menu, and must
        // come out as the frame around it.
        SizeDialog question;
        test::Later([&] {
            EXPECT_FALSE(frame.menu.m_hWnd);
            EXPECT_FALSE(frame.IsWindowEnabled());
            test::Key(VK_RETURN);
        });
        EXPECT_EQ(question.DoModal(), IDOK);
        EXPECT_TRUE(frame.IsWindowEnabled());
        EXPECT_EQ(GetActiveWindow(), frame.m_hWnd);
        // The frame ends with this turn, so the program must not keep pointing to it as its main
        // window.
        app.m_pMainWnd = &owner;
        owner.EnableWindow();
        frame.DestroyWindow();
    }
}

TEST_F(DialogTest, ADialogOfAPageLeavesItsSheetActive)
{
    // A page is a child; what it opens belongs to the sheet around it.
    SizeDialog sheet;
    CWnd page;
    sheet.openOther = [&] {
        page.CreateEx(0, nullptr, u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 50, 50), &sheet, 0);
        // Another window of the program that could wrongly become active when the inner dialog
        // closes.
        test::TestWindow other(WS_OVERLAPPEDWINDOW | WS_VISIBLE);
        ::SetActiveWindow(sheet);
        SizeDialog inner(&page);
        inner.DoModal();
        EXPECT_EQ(GetActiveWindow(), sheet.m_hWnd);
        page.DestroyWindow();
        sheet.EndDialog(IDCANCEL);
    };
    test::Later([&] { sheet.PostMessage(WM_APP); });
    test::Later([] { test::Key(VK_ESCAPE); });
    sheet.DoModal();
}

TEST_F(DialogTest, WrongInputIsToldAndKeepsTheDialogOpen)
{
    // Empty, no number, two fractions, just below and just above the range 1 to 100, and a number
    // too large for an int.
    for (const char16_t* wrong : {u"", u"x", u"1.5", u"1,5", u"0", u"101", u"99999999999"}) {
        SizeDialog dialog;
        test::Later([&] {
            dialog.SetDlgItemText(1001, wrong);
            // The first step closes the message box from within its loop. The second then finds
            // the dialog open again, with the focus on the faulty field.
            test::Later([] { test::Key(VK_RETURN); }); // the message box
            test::Later([&] {
                EXPECT_TRUE(dialog.IsWindowVisible());
                EXPECT_EQ(::GetFocus(), ::GetDlgItem(dialog, 1001));
                dialog.EndDialog(IDCANCEL);
            });
            // Posted, so that this step is over before the message box starts its own loop.
            dialog.PostMessage(WM_COMMAND, IDOK);
        });
        EXPECT_EQ(dialog.DoModal(), IDCANCEL);
    }
}

TEST_F(DialogTest, WholeNumbersMayBeWrittenAsSpinButtonsDoIt)
{
    SizeDialog dialog;
    ASSERT_TRUE(dialog.Create(200u, &owner));
    dialog.SetDlgItemText(1001, u"-1,234,567");
    // TRUE reads from the controls into the variables, FALSE writes the other way.
    CDataExchange exchange(&dialog, TRUE);
    int value = 0;
    DDX_Text(&exchange, 1001, value);
    EXPECT_EQ(value, -1234567);
    CSpinButtonCtrl spin;
    spin.Create(WS_CHILD | UDS_SETBUDDYINT, CRect(0, 0, 10, 10), &dialog, 7);
    spin.SetBuddy(dialog.GetDlgItem(1001));
    spin.SetRange32(0, 99999);
    // Separators are skipped wherever they stand, since a user who deletes a digit leaves them in
    // odd places.
    dialog.SetDlgItemText(1001, u"12,50");
    EXPECT_EQ(spin.GetPos32(), 1250) << "12,500 without a digit";
    dialog.DestroyWindow();
}

TEST_F(DialogTest, NumbersAreReadAsTheCountryWritesThem)
{
    platform::AnswersScope scope;
    platform::Answers().userLocale = u"de-DE";
    SizeDialog dialog;
    ASSERT_TRUE(dialog.Create(200u, &owner));
    CDataExchange exchange(&dialog, TRUE);
    CSpinButtonCtrl spin;
    spin.Create(WS_CHILD | UDS_SETBUDDYINT, CRect(0, 0, 10, 10), &dialog, 7);
    spin.SetBuddy(dialog.GetDlgItem(1001));
    spin.SetRange32(0, 99999);
    CString text;
    int whole = 0;
    double real = 0;
    // The user's country stays German in both turns, and only the program's locale changes. German
    // groups the digits, "C" doesn't, and both ways of writing must be read as 12500.
    for (const auto& [locale, shown] : {std::pair(u"de-DE", u"12.500"), std::pair(u"C", u"12500")}) {
        _wsetlocale(LC_ALL, locale);
        spin.SetPos32(12500);
        dialog.GetDlgItemText(1001, text);
        EXPECT_EQ(text, shown);
        DDX_Text(&exchange, 1001, whole);
        DDX_Text(&exchange, 1001, real);
        EXPECT_EQ(whole, 12500);
        EXPECT_EQ(real, 12500);
    }
    // The program's locale is "C" since the last turn, so the comma is understood through the
    // user's country.
    dialog.SetDlgItemText(1001, u"1,5");
    DDX_Text(&exchange, 1001, real);
    EXPECT_EQ(real, 1.5);

    // The program may have chosen another country than its user.
    platform::Answers().userLocale = u"en-US";
    _wsetlocale(LC_ALL, u"de-DE");
    // Written with a German comma, this must not come back as 1234, as it could if writing and
    // reading followed different countries.
    real = 1.234;
    CDataExchange show(&dialog, FALSE);
    DDX_Text(&show, 1001, real);
    DDX_Text(&exchange, 1001, real);
    // The locale belongs to the whole process, so it is put back for the tests that follow.
    _wsetlocale(LC_ALL, u"C");
    EXPECT_EQ(real, 1.234);
    dialog.DestroyWindow();
}

TEST_F(DialogTest, ADialogMayVanishInItsLoop)
{
    SizeDialog dialog;
    // No EndDialog here: the loop has to notice by itself that its window is gone, and still
    // enable the owner.
    test::Later([&] { dialog.DestroyWindow(); });
    dialog.DoModal();
    EXPECT_TRUE(owner.IsWindowEnabled());

    test::Later([&] { PostQuitMessage(3); });
    dialog.DoModal();
    MSG message{};
    // The loop that took the quit message posts it again for the loops around it. Removing it here
    // also keeps it from ending later ones.
    EXPECT_TRUE(PeekMessageW(&message, nullptr, WM_QUIT, WM_QUIT, PM_REMOVE)) << "the outer loops have to end too";
    EXPECT_EQ(message.wParam, 3u);
    EXPECT_TRUE(owner.IsWindowEnabled());
}

TEST_F(DialogTest, AProgramThatIsADialogEndsWithoutAnError)
{
    CWinThread thread;
    // The last message was a key, whose wParam would otherwise become the exit code: 13 for Return
    // instead of 0. Only the value of a WM_QUIT counts.
    thread.m_msgCur = {nullptr, WM_KEYDOWN, VK_RETURN};
    EXPECT_EQ(thread.ExitInstance(), 0);
    thread.m_msgCur = {nullptr, WM_QUIT, 3};
    EXPECT_EQ(thread.ExitInstance(), 3);
}

// A dialog made by Create ends its loop with EndDialog as well.
TEST_F(DialogTest, ModelessDialogsCanRunALoop)
{
    SizeDialog dialog;
    ASSERT_TRUE(dialog.Create(200u, &owner));
    EXPECT_FALSE(dialog.IsWindowVisible());
    test::Later([&] {
        EXPECT_TRUE(dialog.IsWindowVisible());
        dialog.EndDialog(77);
    });
    // The flag shows the dialog as soon as the queue is empty, which is why the queued step
    // already sees it.
    EXPECT_EQ(dialog.RunModalLoop(MLF_SHOWONIDLE), 77);
    // EndDialog has only ended the loop and hidden the window; one made by Create is destroyed by
    // its maker.
    dialog.DestroyWindow();
}

TEST_F(DialogTest, DialogsAppearBesideADrawingThatNeverRests)
{
    SizeDialog dialog(&owner);
    test::TestWindow drawing;
    int drawn = 0;
    drawing.on[WM_TIMER] = [&](HWND, WPARAM, LPARAM) -> LRESULT {
        // The timer is due every 10 ms and each drawing takes 20, so the next is always waiting
        // and the queue never empties. Showing the dialog can't depend on an idle moment.
        platform::MoveClock(20); // longer than until the next one
        if (++drawn == 50) {
            EXPECT_TRUE(dialog.IsWindowVisible());
            dialog.EndDialog(IDOK);
        }
        return 0;
    };
    SetTimer(drawing, 1, 10, nullptr);
    // Makes the first timer due before the loop starts.
    platform::MoveClock(20);
    EXPECT_EQ(dialog.DoModal(), IDOK);
}

TEST_F(DialogTest, SlidersGiveAndTakeTheirPositions)
{
    CSliderCtrl slider;
    ASSERT_TRUE(slider.Create(WS_CHILD | TBS_HORZ, CRect(0, 0, 200, 30), &owner, 7));
    slider.SetRange(-50, 50);
    int value = -20;
    CDataExchange toControl(&owner, FALSE);
    DDX_Slider(&toControl, 7, value);
    EXPECT_EQ(slider.GetPos(), -20);
    slider.SetPos(30);
    CDataExchange fromControl(&owner, TRUE);
    DDX_Slider(&fromControl, 7, value);
    EXPECT_EQ(value, 30);
}

TEST_F(DialogTest, ATypedNameIsNotTakenForALongerOneOfTheList)
{
    for (DWORD style : {CBS_DROPDOWN, CBS_DROPDOWNLIST}) {
        CComboBox combo;
        ASSERT_TRUE(combo.Create(WS_CHILD | style, CRect(0, 0, 200, 100), &owner, 7));
        // The longer name comes first on purpose: a search by beginning alone would stop at it
        // when asked for "Bauer".
        for (LPCTSTR name : {u"Bauer & Sons", u"Bauer", u"Okafor Ltd."})
            combo.AddString(name);
        CDataExchange toControl(&owner, FALSE), fromControl(&owner, TRUE);
        // Taken by value, as the second exchange writes into it.
        for (CString name : {u"Bauer", u"Okafor"}) {
            // A plain list can show only its own entries, so "Okafor" selects the one that begins
            // with it. A combo box with an edit field keeps what was typed.
            const CString shown = name == u"Okafor" && style == CBS_DROPDOWNLIST ? CString(u"Okafor Ltd.") : name;
            DDX_CBString(&toControl, 7, name);
            DDX_CBString(&fromControl, 7, name);
            EXPECT_EQ(name, shown);
        }
    }
}

TEST_F(DialogTest, TemplatesTakeAnotherFont)
{
    // The face name lies in the template before the items, so a shorter or longer one moves them
    // all.
    for (LPCTSTR face : {u"X", u"A rather long name"}) {
        CDialogTemplate changed;
        ASSERT_TRUE(changed.Load(MAKEINTRESOURCEW(200)));
        ASSERT_TRUE(changed.SetFont(face, 9));
        CString name;
        WORD size = 0;
        ASSERT_TRUE(changed.GetFont(name, size));
        EXPECT_EQ(name, face);
        EXPECT_EQ(size, 9);

        // The items behind the font are still found.
        RegisterField();
        CDialog dialog;
        ASSERT_TRUE(dialog.CreateIndirect(changed.GetTemplate(), &owner));
        EXPECT_TRUE(dialog.GetDlgItem(1001));
        EXPECT_TRUE(dialog.GetDlgItem(1002));
        dialog.DestroyWindow();
    }
}

// The manager sees every template before its dialog is made.
TEST_F(DialogTest, TheControlManagerMayReplaceTheTemplate)
{
    class Manager : public COccManager
    {
    public:
        const DLGTEMPLATE* PreCreateDialog(AFX_OCCDIALOGINFO* info, const DLGTEMPLATE* original) override
        {
            CDialogTemplate changed(original);
            changed.SetFont(u"MS Sans Serif", 16);
            auto* first = reinterpret_cast<const BYTE*>(changed.GetTemplate());
            // The bytes have to outlive this call, but `changed` frees its own when it returns.
            // The copy in `info` is what the returned pointer refers to.
            info->m_replacement.assign(first, first + CDialogTemplate::GetTemplateSize(changed.GetTemplate()));
            return reinterpret_cast<const DLGTEMPLATE*>(info->m_replacement.data());
        }
    } manager;
    auto width = [this] {
        SizeDialog dialog;
        dialog.Create(200u, &owner);
        CRect client;
        dialog.GetClientRect(&client);
        dialog.DestroyWindow();
        return client.Width();
    };
    // Dialog units follow the font, so a larger font makes a wider window from the same template.
    int plain = width();
    AfxEnableControlContainer(&manager);
    EXPECT_GT(width(), plain * 3 / 2);
    // The manager is local to this test and must not stay registered after it.
    AfxEnableControlContainer(nullptr);
    EXPECT_EQ(width(), plain);
}
