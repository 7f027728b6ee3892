/*
 * Drives dialogs, scroll dialogs and form views with messages, keys, clicks and theme changes,
 * then checks focus, styles, hit tests and pixels. A typical test picks a theme through the visual
 * manager, creates a dialog from a template, turns on its themed look, shows it and calls
 * test::Settle before reading a picture. The manager class, the class for themed buttons, the
 * translator and the desktop's palette belong to the whole process, so a test that changes one of
 * them sets it back at its end. Helper classes expose what plain dialogs hide, such as how many
 * buttons are alive or where a field was designed.
 */
#include "dialogs/ZynDialog.h"

#include <set>

#include "bars/ZynStatusBar.h"
#include "controls/ZynButton.h"
#include "controls/ZynColorButton.h"
#include "controls/ZynComboBox.h"
#include "controls/ZynDateTimeCtrl.h"
#include "controls/ZynDateTimeList.h"
#include "controls/ZynDropDownListBox.h"
#include "controls/ZynEdit.h"
#include "controls/ZynMenuButton.h"
#include "controls/ZynTreeCtrl.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "dialogs/ZynControlsLayout.h"
#include "dialogs/ZynScrollDialog.h"
#include "frames/ZynFormView.h"
#include "menus/ZynPopupMenu.h"
#include "menus/ZynTabWnd.h"
#include "platform/host/MemoryDesktop.h"
#include "resources/dialogs/Ids.h"
#include "support/Picture.h"
#include "support/Program.h"
#include "support/TestWindow.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"

using ZynDialogTest = Program;

namespace
{

class CountedButton : public CZynButton
{
    // The dialog support gets this class as a CRuntimeClass and makes the buttons itself, which
    // needs dynamic creation and a constructor without arguments.
    DECLARE_DYNCREATE(CountedButton)

public:
    CountedButton() { ++count; }
    ~CountedButton() override { --count; }

    // Static, so that both can still be read after the dialog has deleted its buttons.
    static inline int count = 0, countAfterClick = 0;

protected:
    // The base class handles the message first. If the click destroys the dialog, the count is
    // taken after that but before this call returns, so it tells whether the button survived its
    // own message. Nothing after the base call reads a member of the object.
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        const LRESULT result = CZynButton::WindowProc(message, wParam, lParam);
        if (message == WM_LBUTTONUP)
            countAfterClick = count;
        return result;
    }
};
IMPLEMENT_DYNCREATE(CountedButton, CZynButton)

class GrowingForm : public CZynFormView
{
    // OpenForm names the form only by its runtime class, so the frame must be able to create it
    // without arguments.
    DECLARE_DYNCREATE(GrowingForm)

public:
    GrowingForm() : CZynFormView(901u)
    {
        // Enabled before there is a window, because OnInitDialog fetches the layout and uses it
        // without checking for null.
        EnableControlsLayout();
        GetDialogSupport()->EnableTranslation();
    }
    // Gives the field's place in client coordinates of the form, so moving the frame on the screen
    // doesn't change the result, while scrolling or a new layout does.
    CRect GetFieldRect()
    {
        CRect rect;
        GetDlgItem(11)->GetWindowRect(rect);
        ScreenToClient(rect);
        return rect;
    }

    // Where field 11 stood when the form was initialized; FieldsOfAFormGrowFromWhereTheyWereDrawn
    // compares the later position with it.
    CRect designed;

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        if (message == WM_SIZE)
            UpdateWindow(); // a control may have it painted before its scroll bars know the size
        return CZynFormView::WindowProc(message, wParam, lParam);
    }
    // Runs the base handler first, then ties field 11 to the layout. None keeps its position and
    // Horizontal lets its width follow the form, so a form that is 100 pixels wider makes the
    // field 100 pixels wider. The cast is unchecked and relies on the layout being a static one.
    LRESULT OnInitDialog(WPARAM wParam, LPARAM lParam)
    {
        const LRESULT result = OnInitDialogMessage(wParam, lParam);
        auto* layout = static_cast<CZynStaticLayout*>(GetDialogSupport()->GetControlsLayout());
        EXPECT_TRUE(layout->AddControlByID(11, CZynStaticLayout::None, CZynStaticLayout::Horizontal));
        // Measured here because the frame resizes the form later, and after that the designed
        // place couldn't be told from a shifted one.
        designed = GetFieldRect();
        return result;
    }
    DECLARE_MESSAGE_MAP()
};
IMPLEMENT_DYNCREATE(GrowingForm, CZynFormView)
BEGIN_MESSAGE_MAP(GrowingForm, CZynFormView)
ON_MESSAGE(WM_INITDIALOG, &GrowingForm::OnInitDialog)
END_MESSAGE_MAP()

GrowingForm* OpenForm(CFrameWnd& frame)
{
    // Without WS_VISIBLE the frame starts hidden. The rectangle holds edges, not a size, so the
    // frame is 800 wide and 500 high.
    frame.Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW, CRect(100, 100, 900, 600));
    CCreateContext context;
    context.m_pNewViewClass = RUNTIME_CLASS(GrowingForm);
    // CreateView makes an object of the class named in the context, which is what makes this cast
    // valid.
    return static_cast<GrowingForm*>(frame.CreateView(&context));
}

class DialogInLanguages : public CZynDialog
{
public:
    int changes = 0;

protected:
    // Doesn't pass the message on to the base class, and returns the new count as the message's
    // result.
    LRESULT OnChangeLanguage(WPARAM, LPARAM) { return ++changes; }
    DECLARE_MESSAGE_MAP()
};
// The number of a registered message is known only at run time, so it needs this macro instead of
// ON_MESSAGE.
BEGIN_MESSAGE_MAP(DialogInLanguages, CZynDialog)
ON_REGISTERED_MESSAGE(ZYLM_AFTER_CHANGE_UI_LANGUAGE, &DialogInLanguages::OnChangeLanguage)
END_MESSAGE_MAP()

}

TEST_F(ZynDialogTest, ListsKeepWhatTheirItemsHoldWhenTheThemeDrawsThem)
{
    // A static setting that all dialogs share, so it is changed through a scope object that lives
    // as long as the test.
    const CZynValueScope themed(CZynDialog::m_bThemeLists, TRUE);
    CZynDialog dialog;
    ASSERT_TRUE(dialog.Create(IDD_ABOUT, nullptr));
    // The first letter of the class name doubles as the control's ID: 'L' for the list box and 'C'
    // for the combo box. The lambda below addresses them by these letters.
    for (const char16_t* type : {u"ListBox", u"ComboBox"})
        ::CreateWindowExW(0, type, u"", WS_CHILD | WS_VISIBLE | (*type == u'C' ? DWORD(CBS_DROPDOWNLIST) : 0), 0, 0,
                          100, 80, dialog, HMENU(UINT_PTR(*type)), nullptr, nullptr);
    const auto send = [&](char16_t type, UINT message, WPARAM wParam = 0, LPARAM lParam = 0) {
        return dialog.SendDlgItemMessage(type, message, wParam, lParam);
    };
    // The inner call returns the index of the new item, which the outer call needs to attach the
    // data. Each list has a single item, so the later reads can use the default index 0.
    send(u'L', LB_SETITEMDATA, WPARAM(send(u'L', LB_ADDSTRING, 0, LPARAM(u"one"))), 11);
    send(u'C', CB_SETITEMDATA, WPARAM(send(u'C', CB_ADDSTRING, 0, LPARAM(u"two"))), 22);
    send(u'C', CB_SETCURSEL, 0);
    // The second round matters as much as the first: text, data and selection have to survive the
    // way back to the plain look too.
    for (const BOOL on : {TRUE, FALSE}) {
        dialog.SetThemedLook(on);
        char16_t text[9] = {};
        send(u'L', LB_GETTEXT, 0, LPARAM(text));
        EXPECT_EQ(std::u16string(text), u"one") << on;
        EXPECT_EQ(send(u'L', LB_GETITEMDATA), 11) << on;
        EXPECT_EQ(send(u'C', CB_GETITEMDATA), 22) << on;
        EXPECT_EQ(send(u'C', CB_GETCURSEL), 0) << on;
    }
    dialog.DestroyWindow();
}

// The system draws them white.
TEST_F(ZynDialogTest, TheProgramsOwnControlsComeBeforeThoseOfTheTheme)
{
    // Holds two combo boxes: 7 is bound to a member by DoDataExchange, while 8 has no object of
    // the program and is left to the theme. Both have to end up as the library's combo box with
    // the library's drop-down list.
    struct Dialog : CZynDialog {
        CZynComboBox combo;
        BOOL isOld = FALSE; // from before it had this base
        BOOL OnInitDialog() override
        {
            for (UINT_PTR id : {7, 8})
                ::CreateWindowExW(0, u"ComboBox", u"", WS_CHILD | WS_VISIBLE | CBS_DROPDOWN, 0, 0, 100, 80, m_hWnd,
                                  HMENU(id), nullptr, nullptr);
            // Asked for before the base class runs DoDataExchange. If the theme attached an object
            // of its own to combo box 7 at once, DDX_Control would find the window already taken.
            SetThemedLook();
            // The old way skips CZynDialog's step but still exchanges data, since
            // CDialog::OnInitDialog calls UpdateData, so the member is bound in both rounds.
            return isOld ? CDialog::OnInitDialog() : CZynDialog::OnInitDialog();
        }
        void DoDataExchange(CDataExchange* dx) override { DDX_Control(dx, 7, combo); }
    };
    for (const BOOL isOld : {FALSE, TRUE}) {
        Dialog dialog;
        dialog.isOld = isOld;
        ASSERT_TRUE(dialog.Create(IDD_ABOUT, nullptr));
        for (int id : {7, 8}) {
            // The permanent map knows just the windows with a lasting object attached. A plain
            // system combo box gives null here and fails the assertion below.
            const auto* combo = DYNAMIC_DOWNCAST(CZynComboBox, CWnd::FromHandlePermanent(::GetDlgItem(dialog, id)));
            // The first member is the structure's size, which GetComboBoxInfo requires to be set
            // before the call.
            COMBOBOXINFO info{sizeof(info)};
            ASSERT_TRUE(::GetComboBoxInfo(::GetDlgItem(dialog, id), &info));
            const auto* list = DYNAMIC_DOWNCAST(CZynDropDownListBox, CWnd::FromHandlePermanent(info.hwndList));
            ASSERT_TRUE(combo && list) << isOld;
            EXPECT_EQ(list->m_pCombo, combo) << "draws its items";
        }
    }
}

TEST_F(ZynDialogTest, AProgramsDialogHearsOfAnotherLanguage)
{
    DialogInLanguages dialog;
    ASSERT_TRUE(dialog.Create(IDD_ABOUT, nullptr));
    // One message must give exactly one call of the handler: 0 would mean that it got lost, 2 that
    // it was delivered twice.
    dialog.SendMessage(ZYLM_AFTER_CHANGE_UI_LANGUAGE);
    EXPECT_EQ(dialog.changes, 1);
    dialog.DestroyWindow();
}

TEST_F(ZynDialogTest, ListsTurnDarkWithTheTheme)
{
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(43));
    CZynDialog dialog;
    ASSERT_TRUE(dialog.Create(IDD_ABOUT, nullptr));
    // The fourth letter of the class name is the ID here, since it differs for all three: 't' in
    // ListBox, 'T' in SysTreeView32 and 'L' in SysListView32.
    for (const char16_t* type : {u"ListBox", WC_TREEVIEWW, WC_LISTVIEWW})
        ::CreateWindowExW(0, type, u"", WS_CHILD | WS_VISIBLE, 0, 0, 100, 80, dialog, HMENU(UINT_PTR(type[3])), nullptr,
                          nullptr);
    // The look is applied under one theme and the theme changed afterwards, so the lists have to
    // take new colors while they exist, not just when they are first themed.
    dialog.SetThemedLook(TRUE);
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(44));
    dialog.SendMessage(ZYLM_CHANGEVISUALMANAGER);
    dialog.ShowWindow(SW_SHOW);
    test::Settle();
    for (const char16_t* type : {u"ListBox", WC_TREEVIEWW, WC_LISTVIEWW}) {
        // All three lists cover the same rectangle, so each is raised to the top before its
        // picture is taken.
        HWND list = ::GetDlgItem(dialog, type[3]);
        ::SetWindowPos(list, HWND_TOP, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE);
        test::Settle();
        // The lists are empty, so the point near the bottom of their 100 by 80 pixels shows plain
        // background. A green part below 100 of 255 counts as dark.
        EXPECT_LT(GetGValue(test::TakeWindow(list).At(50, 70)), 100) << platform::ToUtf8(type);
    }
    dialog.DestroyWindow();
    CZynVisualManager::SetManagerClass(nullptr);
}

TEST_F(ZynDialogTest, AMenuOutlivesTheMessagesOfAnotherDialog)
{
    CZynDialog first, second;
    ASSERT_TRUE(first.Create(IDD_ABOUT, nullptr));
    ASSERT_TRUE(second.Create(IDD_ABOUT, nullptr));
    // There is one active menu for all dialogs, read through a static method. Destroying the
    // second dialog must leave it alone, and destroying the first, which owns the menu, must clear
    // it.
    auto* menu = new CZynPopupMenu;
    ASSERT_TRUE(menu->Create(&first, 300, 300, ::CreatePopupMenu()));
    first.SetActiveMenu(menu);
    second.DestroyWindow();
    EXPECT_EQ(CZynDialogSupport::GetActiveMenu(), menu);
    first.DestroyWindow();
    EXPECT_FALSE(CZynDialogSupport::GetActiveMenu());
}

// The dialog paints them, so it has to hear of them.
TEST_F(ZynDialogTest, GroupBoxesComeBackWhenTheyAreShownAgain)
{
    CZynDialog dialog;
    ASSERT_TRUE(dialog.Create(IDD_FIND, nullptr));
    dialog.SetThemedLook(TRUE);
    dialog.ShowWindow(SW_SHOW);
    test::Settle();
    const test::Picture before = test::TakeWindow(dialog);
    CWnd* group = dialog.GetDlgItem(IDC_FIND_DIRECTION);
    group->ShowWindow(SW_HIDE);
    test::Settle();
    // Proves that hiding really removes the frame from the picture. Without this step, the
    // comparison with zero below would pass even if nothing had ever been painted.
    EXPECT_GT(test::Differences(before, test::TakeWindow(dialog)), 50);
    group->ShowWindow(SW_SHOW);
    test::Settle();
    EXPECT_EQ(test::Differences(before, test::TakeWindow(dialog)), 0);
    dialog.DestroyWindow();
}

TEST_F(ZynDialogTest, APartOfAnotherWindowHasNoTitle)
{
    constexpr int FirstWithTitles = 5;
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(FirstWithTitles));
    CZynDialog dialog, part;
    ASSERT_TRUE(dialog.Create(IDD_ABOUT, nullptr));
    // Set before the window is created, so the look already applies when the frame's size is first
    // worked out.
    part.SetThemedLook(TRUE, TRUE);
    ASSERT_TRUE(part.Create(905, &dialog));
    CRect client, window;
    part.GetClientRect(client);
    part.GetWindowRect(window);
    // Equal sizes mean that neither a caption nor a border was cut from the window, as fits a part
    // lying inside another dialog.
    EXPECT_EQ(client.Size(), window.Size());
    part.DestroyWindow();
    dialog.DestroyWindow();
    CZynVisualManager::SetManagerClass(nullptr);
}

TEST_F(ZynDialogTest, TheShadowFollowsTheScale)
{
    constexpr int FirstWithShadows = 5;
    CZynDialog dialog;
    ASSERT_TRUE(dialog.Create(IDD_FIND, nullptr));
    dialog.SetThemedLook(TRUE, TRUE);
    dialog.ShowWindow(SW_SHOW);
    // Chosen when the dialog is already visible, so the shadow has to appear through the change of
    // theme and not through showing the dialog.
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(FirstWithShadows));
    test::Settle();
    // Walks the top-level windows from front to back and counts the visible ones owned by the
    // dialog. The shadow is made of such windows, one for each side; the comparison adds 1 or 0.
    const auto countSides = [&] {
        int count = 0;
        for (HWND window = ::GetTopWindow(nullptr); window; window = ::GetWindow(window, GW_HWNDNEXT))
            count += ::GetWindow(window, GW_OWNER) == dialog.m_hWnd && ::IsWindowVisible(window);
        return count;
    };
    EXPECT_EQ(countSides(), 4);
    auto& desktop = platform::host::Memory();
    // Goes to 150 percent and back. A count below 4 would mean that sides were lost on the way,
    // and a higher one that old sides stayed behind the new ones.
    for (const int dpi : {144, 96}) {
        // The present screens are handed back unchanged, so only the scale differs.
        desktop.SetScreens(desktop.Screens(), dpi);
        test::Settle();
        EXPECT_EQ(countSides(), 4) << dpi;
    }
    dialog.DestroyWindow();
    CZynVisualManager::SetManagerClass(nullptr);
}

TEST_F(ZynDialogTest, AThemeThatDrawsFramesLeavesTheFrontToWhoHasIt)
{
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(2));
    CZynDialog dialogs[2];
    for (CZynDialog& dialog : dialogs) {
        ASSERT_TRUE(dialog.Create(IDD_ABOUT, nullptr));
        dialog.SetThemedLook(TRUE);
        dialog.ShowWindow(SW_SHOW);
    }
    // The dialog shown last has the front. This is asserted before the change, because otherwise
    // the check after it would prove nothing.
    ASSERT_EQ(::GetActiveWindow(), dialogs[1].m_hWnd);
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(37));
    EXPECT_EQ(::GetActiveWindow(), dialogs[1].m_hWnd);
    for (CZynDialog& dialog : dialogs)
        dialog.DestroyWindow();
    CZynVisualManager::SetManagerClass(nullptr);
}

TEST_F(ZynDialogTest, TheLibrarysDialogsTurnDarkWhileTheyAreOpen)
{
    constexpr int Light = 43, Dark = 44;
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(Light));
    // Three ways to settle the look: the first dialog follows the theme, the second was told FALSE
    // by its program, and the third follows the theme but was then told TRUE.
    CZynDialog dialog, programs, chosen;
    dialog.GetDialogSupport()->FollowTheme(); // as they do
    programs.SetThemedLook(FALSE, TRUE);
    chosen.GetDialogSupport()->FollowTheme();
    // Comes after FollowTheme on purpose: an explicit choice has to win over following the theme.
    chosen.SetThemedLook(TRUE, TRUE);
    ASSERT_TRUE(dialog.Create(IDD_FIND, nullptr));
    ASSERT_TRUE(programs.Create(IDD_FIND, nullptr));
    ASSERT_TRUE(chosen.Create(IDD_FIND, nullptr));
    EXPECT_FALSE(dialog.GetDialogSupport()->IsThemedLook());
    EXPECT_TRUE(chosen.GetDialogSupport()->IsThemedLook()) << "the program wants it in every theme";
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(Dark));
    // No message is sent by the test, so changing the manager class has to reach the open dialog
    // by itself.
    EXPECT_TRUE(dialog.GetDialogSupport()->IsThemedLook());
    EXPECT_FALSE(programs.GetDialogSupport()->IsThemedLook()) << "its program decides";
    dialog.DestroyWindow();
    programs.DestroyWindow();
    chosen.DestroyWindow();
    CZynVisualManager::SetManagerClass(nullptr);
}

TEST_F(ZynDialogTest, AMessageGivesTheFrontBackToWhoHadIt)
{
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(44));
    auto* frame = new CFrameWnd; // deletes itself
    frame->Create(nullptr, u"Frame", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(100, 100, 900, 700));
    app.m_pMainWnd = frame;
    CZynDialog beside; // disabled as long as the message is there
    ASSERT_TRUE(beside.Create(IDD_FIND, frame));
    beside.SetThemedLook(TRUE, TRUE);
    beside.ShowWindow(SW_SHOW);
    // One more top-level window, which could wrongly get the front when the message closes.
    test::TestWindow other(WS_OVERLAPPEDWINDOW | WS_VISIBLE);
    for (const HWND front : {frame->m_hWnd, beside.m_hWnd}) {
        ::SetActiveWindow(front);
        // Has to be arranged beforehand, since AfxMessageBox runs its own message loop and returns
        // only after a key or click has closed the box.
        test::Later([] { test::Key(VK_RETURN); });
        AfxMessageBox(u"Nothing was found.");
        EXPECT_TRUE(beside.IsWindowEnabled());
        EXPECT_EQ(::GetActiveWindow(), front);
        // The theme keeps its own note of which window is active. It has to agree with the system,
        // or the dialog's caption would be painted in the wrong state.
        EXPECT_EQ(Theme().IsWindowActiveCached(&beside), front == beside.m_hWnd);
    }
    beside.DestroyWindow();
    frame->DestroyWindow();
    // The frame has deleted itself by now, so the application must not keep the pointer.
    app.m_pMainWnd = nullptr;
    CZynVisualManager::SetManagerClass(nullptr);
}

TEST_F(ZynDialogTest, TheCloseButtonIsSeenBelowAColorfulFramesCaption)
{
    for (const int colorful : {25, 36}) {
        CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(colorful));
        CZynDialog dialog;
        ASSERT_TRUE(dialog.Create(IDD_FIND, nullptr));
        dialog.SetThemedLook(TRUE, TRUE);
        dialog.ShowWindow(SW_SHOW);
        test::Settle();
        const test::Picture picture = test::TakeWindow(dialog);
        int darkest = 255;
        // Searches the area where the close button is expected, 20 rows high and 30 columns wide
        // at the top right, for its darkest green value. If nothing there is below 150, the button
        // doesn't stand out from a light caption.
        for (int y = 5; y < 25; y++)
            for (int x = picture.width - 35; x < picture.width - 5; x++)
                darkest = std::min(darkest, int(GetGValue(picture.At(x, y))));
        EXPECT_LT(darkest, 150) << colorful;
        dialog.DestroyWindow();
    }
    CZynVisualManager::SetManagerClass(nullptr);
}

TEST_F(ZynDialogTest, ACalendarOpensInADialogWithAShadow)
{
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(44));
    CZynDialog dialog;
    ASSERT_TRUE(dialog.Create(IDD_FIND, nullptr));
    dialog.SetThemedLook(TRUE, TRUE);
    dialog.ShowWindow(SW_SHOW);
    CZynDateTimeCtrl date;
    date.Create(u"", WS_CHILD | WS_VISIBLE, CRect(10, 10, 160, 34), &dialog, 1);
    // Keys go to the window with the focus, so without this Alt+Down would never reach the date
    // field.
    date.SetFocus();
    test::Settle();
    test::Key({VK_MENU, VK_DOWN});
    test::Settle();
    EXPECT_TRUE(date.IsDroppedDown());
    dialog.DestroyWindow();
    CZynVisualManager::SetManagerClass(nullptr);
}

TEST_F(ZynDialogTest, ADialogMayReadItsControlsAsItEnds)
{
    class Dialog : public CZynDialog
    {
    public:
        CString last;

    protected:
        BOOL OnWndMsg(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result) override
        {
            // A parent gets WM_DESTROY while its children still exist, so the text can be read
            // here. It is read before the base class handles the message and may let go of the
            // controls.
            if (message == WM_DESTROY)
                GetDlgItemText(7, last);
            return CZynDialog::OnWndMsg(message, wParam, lParam, result);
        }
    } dialog;
    ASSERT_TRUE(dialog.Create(IDD_FIND, nullptr));
    ::CreateWindowExW(0, u"Edit", u"Amber", WS_CHILD | WS_VISIBLE, 0, 0, 80, 20, dialog, HMENU(7), nullptr, nullptr);
    dialog.SetThemedLook(TRUE);
    dialog.DestroyWindow();
    EXPECT_EQ(dialog.last, u"Amber");
}

TEST_F(ZynDialogTest, AButtonOfTheThemeMayCloseItsDialog)
{
    class Dialog : public CZynDialog
    {
        // Destroys the window at once, from within the button's click. The inherited method would
        // only end the dialog, which leaves a modeless one alive.
        void OnCancel() override { DestroyWindow(); }
    } dialog;
    CZynDialogSupport::SetControlClass(CZynDialogSupport::KindButton, RUNTIME_CLASS(CountedButton));
    ASSERT_TRUE(dialog.Create(IDD_FIND, nullptr));
    dialog.SetThemedLook(TRUE);
    // Set back right after the look is applied, so later dialogs get their usual buttons. The
    // count asserted below shows that this dialog's buttons were made in time.
    CZynDialogSupport::SetControlClass(CZynDialogSupport::KindButton, nullptr);
    dialog.ShowWindow(SW_SHOW);
    test::Settle();
    const int buttons = CountedButton::count;
    ASSERT_GT(buttons, 0);
    test::Click(::GetDlgItem(dialog, IDCANCEL), 5, 5);
    EXPECT_FALSE(dialog.m_hWnd);
    // Together the two counts pin down the moment of deletion: the button had to live until its
    // own WindowProc was done with the click, and afterwards none may be left over.
    EXPECT_GT(CountedButton::countAfterClick, 0) << "it is still at work";
    EXPECT_EQ(CountedButton::count, 0);
}

// The usual way to keep somebody in a field: a message when it is left, and back.
TEST_F(ZynDialogTest, AFieldThatAsksWhenItIsLeftEndsThePressOfTheMouse)
{
    constexpr DWORD style = WS_CHILD | WS_VISIBLE | WS_TABSTOP;
    struct Parent : CWnd {
        BOOL OnCommand(WPARAM wParam, LPARAM lParam) override
        {
            // The low word holds the control's ID and the high word its notification. The message
            // box opens while the newly pressed control is still handling the mouse button, which
            // is the situation under test.
            if (wParam == MAKEWPARAM(1, EN_KILLFOCUS) && asks) {
                ++questions;
                MessageBox(u"A number, please.");
                ::SetFocus(HWND(lParam));
            }
            // Adds 1 for each click of the button and 0 for other commands. The test expects 0 in
            // the end, since the question interrupts each press.
            clicks += wParam == MAKEWPARAM(2, BN_CLICKED);
            return CWnd::OnCommand(wParam, lParam);
        }
        bool asks = true;
        int questions = 0, clicks = 0;
    } parent;
    parent.CreateEx(0, AfxRegisterWndClass(0), u"", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(100, 100, 500, 400),
                    nullptr, 0);
    CEdit field, other;
    CZynButton button;
    CZynColorButton color;
    color.Create(u"", style, CRect(10, 100, 110, 120), &parent, 4);
    field.Create(style, CRect(10, 10, 110, 30), &parent, 1);
    button.Create(u"OK", style, CRect(10, 40, 110, 60), &parent, 2);
    other.Create(style, CRect(10, 70, 110, 90), &parent, 3);
    field.SetFocus();
    for (CWnd* left : std::initializer_list<CWnd*>{&button, &other, &color}) {
        parent.questions = 0;
        // Queued before the click, because the click doesn't return until the question has been
        // answered.
        test::Later([] { test::Key(VK_RETURN); });
        test::Click(*left, 5, 5);
        EXPECT_EQ(parent.questions, 1);
        EXPECT_EQ(::GetFocus(), field.m_hWnd);
        // Moves the mouse far outside the window. A control that still believed itself pressed
        // would hold on to the capture, and the color button could have its menu open.
        test::Move(nullptr, 800, 800);
        EXPECT_FALSE(::GetCapture());
        EXPECT_FALSE(CZynPopupMenu::GetActiveMenu());
    }
    EXPECT_EQ(parent.clicks, 0);
    // Destroying the field takes its focus away and would ask once more, with no key waiting to
    // close the message.
    parent.asks = false;
    parent.DestroyWindow();
}

// What opens over a dialog doesn't decide how the program reads, and a field's menu reads as its dialog does.
TEST_F(ZynDialogTest, AProgramReadsOnFromTheRightAfterAMenu)
{
    // Affects windows created from now on that have no parent or owner. The dialog is therefore
    // mirrored, and once the setting is reset below, the field and the menu can take their
    // direction only from the dialog.
    SetProcessDefaultLayout(LAYOUT_RTL);
    CZynDialog dialog;
    app.m_pMainWnd = &dialog;
    ASSERT_TRUE(dialog.Create(IDD_ABOUT, nullptr));
    SetProcessDefaultLayout(0);
    CEdit field;
    field.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 90, 20), &dialog, 5);
    CMenu commands;
    commands.CreatePopupMenu();
    commands.AppendMenu(MF_STRING, 32771, u"Copy");
    auto* menu = new CZynPopupMenu;
    // Detach hands the menu handle over, so the local CMenu doesn't destroy it when it leaves
    // scope.
    ASSERT_TRUE(menu->Create(&field, 200, 200, commands.Detach()));
    EXPECT_TRUE(menu->GetExStyle() & WS_EX_LAYOUTRTL);
    test::Key(VK_ESCAPE);
    // The direction is stored once for the whole program, so opening and closing the menu must not
    // have overwritten it. The next line resets it for later tests.
    EXPECT_TRUE(CZynImageStrip::IsRTL());
    CZynImageStrip::SetRTL(FALSE);
    app.m_pMainWnd = nullptr;
    dialog.DestroyWindow();
}

// Keys that a control doesn't need lead on, press buttons and close the dialog, whichever control has the focus.
TEST_F(ZynDialogTest, EveryControlLeavesTheDialogItsKeys)
{
    CZynDialog dialog;
    ASSERT_TRUE(dialog.Create(IDD_ABOUT, nullptr));
    dialog.ShowWindow(SW_SHOW);
    constexpr DWORD Style = WS_CHILD | WS_VISIBLE | WS_TABSTOP;
    CZynDateTimeCtrl date;
    date.Create(u"", Style, CRect(0, 0, 150, 24), &dialog, 901);
    CZynDateTimeList list;
    list.CreateControl(&dialog, CRect(0, 30, 200, 130), 902);
    CButton save;
    save.Create(u"&Save", Style, CRect(160, 0, 220, 24), &dialog, 903);
    // Each control starts with the focus twice, once for the letter and once for Tab, because the
    // first key has already moved it to the button.
    for (CWnd* control : {static_cast<CWnd*>(&date), static_cast<CWnd*>(&list)}) {
        control->SetFocus();
        test::Key({VK_MENU, 'S'});
        EXPECT_EQ(CWnd::GetFocus(), &save);
        control->SetFocus();
        test::Key(VK_TAB);
        EXPECT_NE(CWnd::GetFocus(), control);
    }
    list.SetFocus();
    test::Click(date, 5, 5);
    EXPECT_EQ(CWnd::GetFocus(), &date); // not the one before the list
    list.DestroyWindow();
    dialog.DestroyWindow();
}

TEST_F(ZynDialogTest, TabTakesNoPlaceOfTheOnlyTextInADialog)
{
    // A dialog template in memory. The header names no controls, and the three zero words after it
    // mean no menu, the standard window class and no title.
    struct {
        DLGTEMPLATE header{WS_POPUP | WS_VISIBLE, 0, 0, 0, 0, 150, 80};
        WORD noMenuClassTitle[3]{};
    } dialogTemplate;
    CZynDialog dialog;
    ASSERT_TRUE(dialog.CreateIndirect(&dialogTemplate.header, nullptr));
    CEdit notes;
    notes.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP | ES_MULTILINE, CRect(0, 0, 90, 60), &dialog, 901);
    notes.SetWindowText(u"Notes");
    dialog.NextDlgCtrl(); // which selects the text
    // The whole text is selected now, so a Tab typed into the field would replace it. This one
    // must leave the text alone.
    test::Key(VK_TAB);
    // Puts the caret behind the fifth letter with nothing selected. Here Tab is ordinary typing,
    // which turns "Notes" into "Notes\t"; had the first Tab been typed as well, the word would be
    // gone.
    notes.SetSel(5, 5);
    test::Key(VK_TAB);
    CString text;
    notes.GetWindowText(text);
    EXPECT_EQ(text, u"Notes\t");
    dialog.DestroyWindow();
}

TEST_F(ZynDialogTest, AnUnderlinedLetterPressesAMenuButton)
{
    CZynDialog dialog;
    ASSERT_TRUE(dialog.Create(IDD_ABOUT, nullptr));
    dialog.ShowWindow(SW_SHOW);
    CZynMenuButton button;
    button.splitMode = TRUE; // without a menu it is a plain click
    button.Create(u"&New", WS_CHILD | WS_VISIBLE | WS_TABSTOP, CRect(0, 0, 90, 24), &dialog, 901);
    // The button has no menu attached, so the press opens nothing and the focus can be checked at
    // once.
    test::Key({VK_MENU, 'N'});
    EXPECT_EQ(CWnd::GetFocus(), &button); // not the control behind it, as from a label
    dialog.DestroyWindow();
}

TEST_F(ZynDialogTest, AMainDialogFollowsHighContrastWithAllItsControls)
{
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(43));
    CZynDialog dialog;
    app.m_pMainWnd = &dialog;
    dialog.SetThemedLook(TRUE);
    ASSERT_TRUE(dialog.Create(IDD_ABOUT, nullptr));
    dialog.ShowWindow(SW_SHOW);
    CZynTreeCtrl tree;
    tree.m_bVisualManagerStyle = TRUE;
    tree.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 90, 60), &dialog, 901);
    test::Settle();
    const test::Picture before = test::TakeWindow(dialog);
    // A copy of the present palette with one member changed. Setting the same copy back with that
    // member false restores the rest exactly.
    platform::host::Palette palette = platform::host::DesktopPalette();
    palette.highContrast = true;
    platform::host::Memory().SetPalette(palette);
    test::Settle();
    // The tree is empty, so this point shows its background, which has to be pure black in high
    // contrast.
    EXPECT_EQ(test::TakeWindow(tree).At(50, 40), RGB(0, 0, 0));
    palette.highContrast = false;
    platform::host::Memory().SetPalette(palette);
    test::Settle();
    // Not one pixel may keep a high contrast color, whether it was painted by the dialog or by one
    // of its controls.
    EXPECT_EQ(test::Differences(before, test::TakeWindow(dialog)), 0);
    tree.DestroyWindow();
    app.m_pMainWnd = nullptr;
    dialog.DestroyWindow();
    CZynVisualManager::SetManagerClass(nullptr);
}

TEST_F(ZynDialogTest, AThinBorderHasNoGapsAtItsCorners)
{
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(43));
    CZynDialog dialog;
    dialog.SetThemedLook(TRUE);
    ASSERT_TRUE(dialog.Create(IDD_ABOUT, nullptr));
    dialog.ShowWindow(SW_SHOW);
    CZynEdit edit;
    edit.m_bVisualManagerStyle = TRUE;
    ASSERT_TRUE(edit.Create(WS_CHILD | WS_VISIBLE | WS_BORDER, CRect(0, 0, 60, 24), &dialog, 77));
    test::Settle();
    const test::Picture picture = test::TakeWindow(edit.m_hWnd);
    const COLORREF border = picture.At(30, 0);
    // Makes sure that border and inside differ. If they had the same color, the comparisons at the
    // corners would pass without any border.
    EXPECT_NE(border, picture.At(30, 12));
    // The edit is 60 by 24 pixels, so its last column is 59 and its last row 23. The points lie on
    // the border right beside the corners, where a gap would show the background.
    for (const CPoint beside : {CPoint(1, 0), CPoint(0, 1), CPoint(58, 0), CPoint(59, 22), CPoint(1, 23)})
        EXPECT_NEAR(GetRValue(picture.At(beside.x, beside.y)), GetRValue(border), 5) << beside.x << ' ' << beside.y;
    dialog.DestroyWindow();
    CZynVisualManager::SetManagerClass(nullptr);
}

TEST_F(ZynDialogTest, ANewIconIsSeenInTheCaptionAtOnce)
{
    CZynDialog dialog;
    dialog.SetThemedLook(TRUE, TRUE);
    ASSERT_TRUE(dialog.Create(IDD_ABOUT, nullptr));
    dialog.ModifyStyle(0, WS_SYSMENU);
    // A dialog frame of this style shows no icon, so it is taken away. SWP_FRAMECHANGED makes the
    // system work the frame out again, which also puts the system menu style set above into
    // effect.
    dialog.ModifyStyleEx(WS_EX_DLGMODALFRAME, 0, SWP_FRAMECHANGED);
    dialog.ShowWindow(SW_SHOW);
    test::Settle();
    const test::Picture before = test::TakeWindow(dialog);
    dialog.SetIcon(::LoadIconW(nullptr, IDI_INFORMATION), FALSE);
    test::Settle();
    EXPECT_GT(test::Differences(before, test::TakeWindow(dialog)), 0);
    dialog.DestroyWindow();
}

TEST_F(ZynDialogTest, ACaptionWithoutAnIconIsThereToBeDragged)
{
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(43));
    CZynDialog dialog;
    dialog.SetThemedLook(TRUE, TRUE);
    ASSERT_TRUE(dialog.Create(IDD_ABOUT, nullptr));
    dialog.ModifyStyle(0, WS_SYSMENU, SWP_FRAMECHANGED);
    dialog.ShowWindow(SW_SHOW);
    test::Settle();
    CRect place;
    dialog.GetWindowRect(place);
    // A hit test takes screen coordinates. The point lies 10 pixels from the left and 14 from the
    // top, inside the caption where an icon would stand.
    const LPARAM start = MAKELPARAM(place.left + 10, place.top + 14);
    EXPECT_EQ(dialog.SendMessage(WM_NCHITTEST, 0, start), HTCAPTION);
    dialog.SetIcon(::LoadIconW(nullptr, IDI_INFORMATION), FALSE);
    // Asked without waiting for a repaint: the answer has to depend on whether there is an icon,
    // not on what has been painted so far.
    EXPECT_EQ(dialog.SendMessage(WM_NCHITTEST, 0, start), HTSYSMENU);
    dialog.DestroyWindow();
    CZynVisualManager::SetManagerClass(nullptr);
}

TEST_F(ZynDialogTest, FieldsOfAFormGrowFromWhereTheyWereDrawn)
{
    SetProcessDpiAwarenessContext(DPI_AWARENESS_CONTEXT_PER_MONITOR_AWARE_V2);
    auto* frame = new CFrameWnd;
    app.m_pMainWnd = frame;
    GrowingForm* form = OpenForm(*frame);
    frame->InitialUpdateFrame(nullptr, TRUE);
    const CRect first = form->GetFieldRect();
    // The last two numbers are a size here, so the frame grows from 800 to 900 pixels in width
    // while its height stays 500.
    frame->MoveWindow(100, 100, 900, 500);
    const CRect field = form->GetFieldRect();
    EXPECT_EQ(first.TopLeft(), form->designed.TopLeft());
    // The 100 pixels gained by the frame go to the right edge alone; left, top and bottom must not
    // move.
    EXPECT_EQ(field, CRect(first.left, first.top, first.right + 100, first.bottom));
}

TEST_F(ZynDialogTest, AFormIsTranslatedAsDialogsAre)
{
    auto* frame = new CFrameWnd;
    app.m_pMainWnd = frame;
    GrowingForm* form = OpenForm(*frame);
    form->SetThemedLook();
    frame->InitialUpdateFrame(nullptr, TRUE);
    const test::Picture before = test::TakeWindow(*form);
    // Answers every text with the same word, whatever it is asked, so any control that gets
    // translated looks different afterwards.
    GetUILanguageManager()->SetTranslator([](const CString&, int, void*, BOOL, BOOL*) { return u"Drucken"; });
    form->SendMessage(ZYLM_AFTER_CHANGE_UI_LANGUAGE);
    EXPECT_GT(test::Differences(before, test::TakeWindow(*form)), 0);
    GetUILanguageManager()->SetTranslator(nullptr);
}

TEST_F(ZynDialogTest, TheScrollBarsOfAFormFollowItsSize)
{
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(43));
    auto* frame = new CFrameWnd;
    CWnd* form = OpenForm(*frame);
    frame->InitialUpdateFrame(nullptr, TRUE);
    // Both sizes are too small for the form, and the second is smaller than the first, so bars
    // that already exist have to move and shrink.
    for (const CSize size : {CSize(250, 100), CSize(180, 90)}) {
        frame->SetWindowPos(nullptr, 0, 0, size.cx, size.cy, SWP_NOMOVE | SWP_NOZORDER);
        test::Settle();
        EXPECT_TRUE(form->GetStyle() & WS_HSCROLL);
        const test::Picture sized = test::TakeWindow(*form);
        // Repaints the frame, the background and all children before it returns. If this changes
        // the picture, resizing had left something stale on the screen.
        form->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME | RDW_ERASE | RDW_ALLCHILDREN | RDW_UPDATENOW);
        EXPECT_EQ(test::Differences(sized, test::TakeWindow(*form)), 0);
    }
    frame->DestroyWindow();
    CZynVisualManager::SetManagerClass(nullptr);
}

TEST_F(ZynDialogTest, BarsTakeTheirSidesOfADialog)
{
    CZynDialog dialog;
    ASSERT_TRUE(dialog.Create(IDD_ABOUT, nullptr));
    CZynStatusBar bar;
    ASSERT_TRUE(bar.Create(&dialog));
    // Places each bar whose ID lies in the range, which is how the dialog finds the status bar
    // without being told about it.
    dialog.RepositionBars(AFX_IDW_CONTROLBAR_FIRST, AFX_IDW_CONTROLBAR_LAST, 0);
    CRect client, place, rest;
    dialog.GetClientRect(client);
    bar.GetWindowRect(place);
    dialog.ScreenToClient(place);
    EXPECT_GT(place.Height(), 10);
    EXPECT_EQ(place, CRect(client.left, client.bottom - place.Height(), client.right, client.bottom));
    // With reposQuery nothing is moved; the call only works out the area that the bars leave free,
    // and this has to end where the status bar begins.
    dialog.RepositionBars(AFX_IDW_CONTROLBAR_FIRST, AFX_IDW_CONTROLBAR_LAST, 0, CWnd::reposQuery, rest);
    EXPECT_EQ(rest.bottom, place.top);
    dialog.DestroyWindow();
}

TEST_F(ZynDialogTest, TheWheelScrollsADialogAndTurnsNoValueUnderTheMouse)
{
    struct Dialog : CZynScrollDialog {
        Dialog() : CZynScrollDialog(IDD_ABOUT) { m_bPreferLibraryResources = TRUE; }
        // 2000 pixels of content in a window 200 pixels high leave plenty to scroll.
        void GetContentSize(CSize& size) override { size = CSize(100, 2000); }
    } dialog;
    ASSERT_TRUE(dialog.Create(IDD_ABOUT, nullptr));
    dialog.ModifyStyle(0, WS_VSCROLL);
    dialog.SetWindowPos(nullptr, 100, 100, 300, 200, SWP_NOZORDER | SWP_SHOWWINDOW);
    CComboBox combo;
    combo.Create(WS_CHILD | WS_VISIBLE | CBS_DROPDOWNLIST, CRect(10, 10, 110, 110), &dialog, 901);
    for (LPCTSTR text : {u"one", u"two", u"three"})
        combo.AddString(text);
    combo.SetCurSel(0);
    dialog.SetFocus();
    test::Settle();
    // Turns the wheel one notch toward the user above the combo box. The message goes through
    // PreTranslateMessage first, as in a real message loop, and is dispatched only if the dialog
    // didn't use it up. The place is measured on each call, because the first turn scrolls the
    // combo box away.
    const auto turn = [&] {
        CRect rect;
        combo.GetWindowRect(rect);
        MSG message{};
        message.hwnd = combo;
        message.message = WM_MOUSEWHEEL;
        message.wParam = MAKEWPARAM(0, -WHEEL_DELTA);
        message.lParam = MAKELPARAM(rect.left + 5, rect.top + 5);
        if (!dialog.PreTranslateMessage(&message))
            ::DispatchMessageW(&message);
        return combo.GetCurSel();
    };
    // Without the focus, the combo box keeps item 0 and the dialog scrolls instead. Once it has
    // the focus, the same turn selects item 1.
    EXPECT_EQ(turn(), 0);
    CPoint offset;
    dialog.GetScrollOffset(offset);
    EXPECT_GT(offset.y, 0);
    combo.SetFocus();
    EXPECT_EQ(turn(), 1);
    dialog.DestroyWindow();
}

TEST_F(ZynDialogTest, WhatHasNoRoomOnTheScreenIsReachedByScrolling)
{
    struct Dialog : CZynScrollDialog {
        Dialog() : CZynScrollDialog(IDD_ABOUT) { m_bPreferLibraryResources = TRUE; }
        BOOL OnInitDialog() override
        {
            ModifyStyle(0, WS_VSCROLL);
            // Asks for more height than a screen has, so the dialog has to be cut down to fit its
            // monitor.
            SetWindowPos(nullptr, 0, 0, 300, 5000, SWP_NOZORDER);
            // Lies below even the height that was asked for, so it can't be seen without
            // scrolling.
            m_last.Create(u"&Last", WS_CHILD | WS_VISIBLE | WS_TABSTOP, CRect(10, 5500, 90, 5520), this, 901);
            // Called last, so the base class finds the size and the button already in place.
            return CZynScrollDialog::OnInitDialog();
        }
        CButton m_last;
    } dialog;
    ASSERT_TRUE(dialog.Create(IDD_ABOUT, nullptr));
    dialog.ShowWindow(SW_SHOW);
    CRect window, client, place;
    dialog.GetWindowRect(window);
    EXPECT_LE(window.Height(), CZynCommonTools::GetMonitorRectFromWindow(&dialog).Height());
    dialog.GetClientRect(client);
    for (bool byKey : {false, true}) {
        if (byKey)
            test::Key({VK_MENU, 'L'});
        else
            dialog.SendMessage(WM_VSCROLL, SB_PAGEDOWN);
        dialog.m_last.GetWindowRect(place);
        dialog.ScreenToClient(place);
        EXPECT_GT(place.top, 0) << byKey;
        EXPECT_LE(place.bottom, client.bottom) << byKey;
        // Goes back up, so that the second round has to bring the button into view by its letter
        // and doesn't find it there already.
        dialog.SendMessage(WM_VSCROLL, SB_PAGEUP);
    }
    dialog.DestroyWindow();
}

TEST_F(ZynDialogTest, AFieldThatIsWiderThanItsFormShowsItsBeginning)
{
    CZynScrollDialog dialog(IDD_ABOUT);
    dialog.m_bPreferLibraryResources = TRUE;
    ASSERT_TRUE(dialog.Create(IDD_ABOUT, nullptr));
    dialog.ShowWindow(SW_SHOW);
    CRect client;
    dialog.GetClientRect(client);
    // With a client width of 300 the field reaches from 200 to 800. Showing its end would need an
    // offset of 500, but since it can't fit anyway, its beginning counts and the offset has to be
    // 200.
    const int left = client.Width() * 2 / 3;
    CEdit field;
    field.Create(WS_CHILD | WS_VISIBLE, CRect(left, 10, left + client.Width() * 2, 30), &dialog, 901);
    field.SetFocus();
    EXPECT_EQ(dialog.GetDialogSupport()->GetFocusScrollOffset().cx, left);
    dialog.DestroyWindow();
}

TEST_F(ZynDialogTest, ScrollBarsLieBesideTheControlsAndAreSeenAfterTheFrameIsPaintedAgain)
{
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(43));
    CZynScrollDialog dialog(904);
    dialog.EnableControlsLayout();
    dialog.SetThemedLook(TRUE, TRUE);
    ASSERT_TRUE(dialog.Create(904, nullptr));
    dialog.ShowWindow(SW_SHOW);
    test::Settle();
    CRect client, last;
    dialog.GetClientRect(client);
    dialog.GetDlgItem(11)->GetWindowRect(last);
    dialog.ScreenToClient(last);
    // The client area excludes the scroll bars, so a control that ends inside it can't be covered
    // by them.
    EXPECT_LT(last.right, client.right);
    EXPECT_LT(last.bottom, client.bottom);

    // Repaints the frame alone. A frame painted over the scroll bars would wipe them out, which
    // the colors below reveal.
    dialog.RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE | RDW_UPDATENOW | RDW_NOCHILDREN);
    dialog.ClientToScreen(client);
    // A strip one pixel wide, 8 pixels to the right of the client area, runs down the whole
    // vertical scroll bar. A bar that was painted over would leave a single color in it.
    const auto pixels = test::TakeArea(CRect(client.right + 8, client.top, client.right + 9, client.bottom)).pixels;
    const std::set<std::uint32_t> colors(pixels.begin(), pixels.end());
    EXPECT_GT(colors.size(), 1u) << "its arrows";

    dialog.ShowWindow(SW_SHOWMAXIMIZED);
    test::Settle();
    CRect window;
    dialog.GetWindowRect(window);
    dialog.GetClientRect(client);
    dialog.ClientToScreen(client);
    EXPECT_GT(window.right - client.right, 10) << "room for the scroll bar";
    dialog.DestroyWindow();
    CZynVisualManager::SetManagerClass(nullptr);
}

TEST_F(ZynDialogTest, KeysLeadToThePagesOnItsTabsAndBack)
{
    struct Page : CZynDialog {
        // The flag is TRUE when controls are read and FALSE when they are filled, so filling the
        // page at its creation adds nothing to the count.
        void DoDataExchange(CDataExchange* exchange) override { timesRead += exchange->m_bSaveAndValidate; }
        int timesRead = 0;
    } pages[2];
    CZynDialog dialog;
    ASSERT_TRUE(dialog.Create(904, nullptr));
    CZynTabWnd tabs;
    tabs.Create(CZynTabWnd::Tabs3D, CRect(0, 0, 300, 130), &dialog, 20, CZynBaseTabWnd::Top);
    for (Page& page : pages) {
        ASSERT_TRUE(page.Create(905, &tabs));
        tabs.AddTab(&page, u"Page", -1, FALSE);
    }
    tabs.SetActiveTab(0);
    dialog.ShowWindow(SW_SHOW);
    dialog.GetDlgItem(11)->SetFocus();
    // The walk leads from the dialog's field into the first page, with Ctrl+Page Down to the
    // second page, and with Tab out to the dialog again. Fields in all three have the ID 11, so
    // the handles are compared.
    test::Key(VK_TAB);
    EXPECT_EQ(::GetFocus(), pages[0].GetDlgItem(11)->m_hWnd);
    test::Key({VK_CONTROL, VK_NEXT});
    EXPECT_EQ(::GetFocus(), pages[1].GetDlgItem(11)->m_hWnd);
    test::Key(VK_TAB);
    EXPECT_EQ(::GetFocus(), dialog.GetDlgItem(11)->m_hWnd);
    for (const int command : {IDCANCEL, IDOK}) // Escape and Enter, where the tabs stand in a pane
        pages[1].SendMessage(WM_COMMAND, WPARAM(command));
    // Neither command may close a page, since that would leave an empty tab. Enter still has to
    // read the controls once, and Escape not at all.
    EXPECT_TRUE(pages[1].IsWindowVisible());
    EXPECT_EQ(pages[1].timesRead, 1) << "by Enter, for the program";
    dialog.DestroyWindow();
}
