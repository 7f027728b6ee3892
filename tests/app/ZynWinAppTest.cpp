/*
 * Plays short lives of a program against the settings it keeps, and checks what its themes, window
 * place, dialogs, messages, documents and tools do. A Session object is one run: its constructor
 * sets defaults, makes the frame and loads the stored state, and its destructor takes the frame
 * and the theme down again. Two sessions one after the other therefore act as a restart, with the
 * registry as the link between them. Modal windows block the call that opens them, so the keys
 * that answer them are queued with test::Later beforehand.
 */
#include "app/ZynWinApp.h"

#include <cstring>

#include "app/ZynDocManager.h"
#include "app/ZynUserToolsManager.h"
#include "core/ZynMessages.h"
#include "core/ZynOccManager.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "frames/ZynFrameSupport.h"
#include "frames/ZynFrameWnd.h"
#include "support/Support.h"
#include "theme/ZynVisualManager.h"

namespace
{

// Two managers without behaviour of their own, so that a test can tell by runtime class which
// theme is in force. They must be creatable dynamically, because the application gets them as a
// CRuntimeClass under the numbers 38 and 39.
class Light : public CZynVisualManager
{
    DECLARE_DYNCREATE(Light)
};
IMPLEMENT_DYNCREATE(Light, CZynVisualManager)

class Dark : public CZynVisualManager
{
    DECLARE_DYNCREATE(Dark)
};
IMPLEMENT_DYNCREATE(Dark, CZynVisualManager)

// Counts how often it is started.
class Tool : public CZynUserTool
{
    DECLARE_DYNCREATE(Tool)

public:
    // The new count doubles as the result: it is at least 1 after a start, which reads as TRUE.
    BOOL Invoke() override { return ++m_nStarts; }

    int m_nStarts = 0;
};
IMPLEMENT_DYNCREATE(Tool, CZynUserTool)

// One run of a program: its application and its main frame.
struct Session : CZynWinApp {
    // The default place is a frame of 600 by 400 at (100, 100).
    explicit Session(CRect rect = {100, 100, 700, 500}, int defaultTheme = NativeTheme)
    {
        // Comes before LoadState, so that a stored theme can still replace it.
        SetVisualTheme(defaultTheme);
        SetRegistryKey(u"Test\\WinApp");
        SetThemeClass(38, RUNTIME_CLASS(Light));
        SetThemeClass(39, RUNTIME_CLASS(Dark));
        SetThemeCommand(1000, BaseTheme);
        // Sending command 1001 selects theme 39, which the lines above tie to Dark.
        SetThemeCommand(1001, 39);
        InitInstance();
        // On the heap and without a matching delete, because a CFrameWnd deletes itself once its
        // window is destroyed.
        frame = new CFrameWnd;
        frame->Create(nullptr, u"Main", WS_OVERLAPPEDWINDOW, rect);
        support = std::make_unique<CZynFrameSupport>(frame);
        m_pMainWnd = frame;
        LoadState(nullptr, support.get());
        frame->ShowWindow(SW_SHOW);
    }
    ~Session() override
    {
        m_pMainWnd = nullptr; // its end would be the program's
        // This frees the frame too, so the pointer is dead from here on. The support object is a
        // member and thus still alive while the window goes; it is released after this body.
        frame->DestroyWindow();
        // The manager is shared by the whole process. If it stayed, the next session would begin
        // in the theme of this one.
        CZynVisualManager::SetManagerClass(nullptr);
        CZynVisualManager::DestroyInstance(FALSE);
    }

    // The outer rectangle in screen coordinates.
    CRect Place() const
    {
        CRect rect;
        frame->GetWindowRect(rect);
        return rect;
    }
    // IsKindOf accepts derived classes as well, but Light and Dark are siblings, so neither passes
    // for the other.
    static bool Wears(CRuntimeClass* theme) { return ::Theme().IsKindOf(theme); }

    // Counts the requests and hands them on, so a test sees whether the application was asked for
    // the dialog.
    CZynFileDialogEx* CreateFileDialog(BOOL open, DWORD flags, CWnd* parent) override
    {
        fileDialogs++;
        return CZynWinApp::CreateFileDialog(open, flags, parent);
    }

    // Assigns the result of the comparison, so a later call for another frame sets the flag back
    // to false.
    void OnApplyThemeLook(CZynThemeLook&, CFrameWnd* dressed) override { isDressed = dressed == frame; }

    int fileDialogs = 0;
    bool isDressed = false; // the ribbon and the tabs are as the theme wants them
    CFrameWnd* frame;
    std::unique_ptr<CZynFrameSupport> support;
};

}

TEST(ZynWinAppTest, ACommandStandsForAListOfThemes)
{
    Session session;
    session.SetThemeSelector(2000, CZynThemeList::Office2000Themes | CZynThemeList::OfficeXPThemes);
    // With two themes in a list that begins at 2000, number 2002 is the last that belongs to it
    // and stands for the second theme, XP; 2003 is beyond the end.
    EXPECT_TRUE(session.IsThemeSelectorCommand(2002));
    EXPECT_FALSE(session.IsThemeSelectorCommand(2003));
    session.OnCmdMsg(2002, CN_COMMAND, nullptr, nullptr);
    EXPECT_EQ(session.m_nVisualTheme, int(CZynWinApp::XPTheme));
    // Zero takes the list away: 2002 then means no theme, which is -1, while 1001 keeps the theme
    // it got through SetThemeCommand.
    session.SetThemeSelector(0);
    EXPECT_EQ(session.GetThemeFromCommand(2002), -1);
    EXPECT_EQ(session.GetThemeFromCommand(1001), 39);
}

TEST(ZynWinAppTest, ThemeAndWindowComeBackAfterARestart)
{
    CRect place;
    {
        // The inner block ends the first run before the second starts, since both use the one
        // visual manager of the process.
        Session first;
        ASSERT_TRUE(first.OnCmdMsg(1001, CN_COMMAND, nullptr, nullptr));
        EXPECT_TRUE(Session::Wears(RUNTIME_CLASS(Dark)));
        first.frame->MoveWindow(333, 222, 640, 480);
        // Taken while the frame is neither maximized nor minimized, because this normal place is
        // what restoring must bring back in the next run.
        place = first.Place();
        first.frame->ShowWindow(SW_SHOWMAXIMIZED);
        first.frame->ShowWindow(SW_MINIMIZE); // before it is ended from the taskbar
        // Has to happen while the frame still has its window, whose placement is read here. The
        // frame is minimized now, yet the next run must find it maximized.
        first.OnClosingMainFrame(first.support.get());
    }
    Session second;
    EXPECT_EQ(second.m_nVisualTheme, 39);
    EXPECT_TRUE(Session::Wears(RUNTIME_CLASS(Dark)));
    MSG message; // for the view that becomes the active one now
    const UINT change = ZYLM_CHANGEVISUALMANAGER;
    // Equal lower and upper limits let this message alone through, and PM_REMOVE takes it from the
    // queue.
    EXPECT_TRUE(::PeekMessageW(&message, *second.frame, change, change, PM_REMOVE));
    EXPECT_TRUE(second.frame->IsZoomed());
    second.frame->ShowWindow(SW_RESTORE);
    EXPECT_EQ(second.Place(), place);

    // A number that no theme has is not taken over.
    second.WriteInt(second.m_strThemeValueName, 777);
    second.LoadState(nullptr);
    EXPECT_EQ(second.m_nVisualTheme, 39);
}

TEST(ZynWinAppTest, WhoNeverChoseAThemeGetsTheDefaultOfTheNextVersion)
{
    // One whole run per call: it reports the theme found at the start, then leaves another one
    // behind for the next call.
    const auto run = [](int defaultTheme, int chosen) {
        Session session({100, 100, 700, 500}, defaultTheme);
        // Read before the choice below changes it.
        const int theme = session.m_nVisualTheme;
        session.SetVisualTheme(chosen);
        session.PreSaveState();
        return theme;
    };
    // Setting 38 while 38 is in force is no choice, so the next run follows its own default, 39.
    EXPECT_EQ(run(38, 38), 38);
    EXPECT_EQ(run(39, 38), 39);
    EXPECT_EQ(run(38, 39), 38);
    // The run before changed 38 to 39. That was a choice, so 39 comes back although the default is
    // 38.
    EXPECT_EQ(run(38, 38), 39);
    EXPECT_EQ(run(39, 39), 38); // chosen, though it was the default then
}

TEST(ZynWinAppTest, AFurtherMainWindowKeepsWhatTheUserHasChangedSinceTheStart)
{
    {
        Session last;
        last.SetVisualTheme(38);
        // Stores 38, which the next session starts with. Leaving the theme out of the registry
        // later on is the point of the test.
        last.SaveState(nullptr);
    }
    Session session;
    EXPECT_EQ(session.m_nVisualTheme, 38);
    session.SetVisualTheme(39);
    session.SetPinned(TRUE, u"/notes", TRUE);
    auto* next = new CZynFrameWnd;
    // Loading a further frame must not read the stored state again: 38 is still in the registry
    // and would replace the unsaved 39, and the pin would be lost.
    next->LoadFrame(1);
    EXPECT_EQ(session.m_nVisualTheme, 39);
    EXPECT_TRUE(session.IsPinned(TRUE, u"/notes"));
    next->DestroyWindow();
}

TEST(ZynWinAppTest, AFrameWearsItsThemeFromTheFirstStart)
{
    Session session;
    EXPECT_TRUE(session.isDressed);

    // That of a single document isn't the main window yet when the user's theme comes back.
    session.m_pMainWnd = nullptr;
    // Cleared, so that nothing but the coming LoadState can set it again.
    session.isDressed = false;
    session.WriteInt(session.m_strThemeValueName, 39);
    // With m_pMainWnd null, the support object is the way to the frame that has to be dressed.
    session.LoadState(nullptr, session.support.get());
    EXPECT_EQ(session.m_nVisualTheme, 39);
    EXPECT_TRUE(session.isDressed);

    // A secondary frame is dressed only when m_bAllFramesTheme is set: the round with FALSE must
    // leave the flag false, the one with TRUE must set it.
    session.support->m_bSecondaryFrame = TRUE;
    for (BOOL all : {FALSE, TRUE}) {
        session.isDressed = false;
        session.m_bAllFramesTheme = all;
        session.support->OnLoadFrame();
        EXPECT_EQ(session.isDressed, all);
    }
}

TEST(ZynWinAppTest, AWindowFromALostMonitorIsSeenAgain)
{
    Session session;
    // Both places are 600 by 300, one far to the right and below, the other left of the screen.
    // The size is kept and the corner moves to (0, 0).
    for (CRect lost : {CRect(5000, 4000, 5600, 4300), CRect(-3000, 100, -2400, 400)}) {
        ASSERT_TRUE(session.StoreWindowPlacement(lost, 0, SW_SHOWNORMAL));
        ASSERT_TRUE(session.ReloadWindowPlacement(session.frame));
        EXPECT_EQ(session.Place(), CRect(CPoint(0, 0), lost.Size()));
    }
}

TEST(ZynWinAppTest, AWindowThatGoesToItsPlaceLeavesTheUserInAnotherOne)
{
    Session session;
    session.frame->ShowWindow(SW_SHOW);
    auto* other = new CFrameWnd;
    other->Create(nullptr, u"Other", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(0, 0, 300, 200));
    // Given to ShowWindow as they are, both values would activate the frame and take the focus
    // from the other window.
    for (int show : {SW_SHOWNORMAL, SW_SHOWMAXIMIZED}) {
        other->SetFocus();
        ASSERT_TRUE(session.StoreWindowPlacement(CRect(10, 10, 400, 300), 0, show));
        ASSERT_TRUE(session.ReloadWindowPlacement(session.frame));
        EXPECT_EQ(CWnd::GetFocus(), other) << show;
    }
    other->DestroyWindow();
}

TEST(ZynWinAppTest, TheSystemThemeFollowsTheDarkSetting)
{
    // Changes what the platform answers first and announces it second, since the answer is looked
    // up when the announcement arrives. ImmersiveColorSet is the name Windows sends for a change
    // of its colour mode.
    const auto set = [](bool dark, CWnd* window) {
        platform::Answers().darkApps = dark;
        SystemInfo().OnSettingChange(u"ImmersiveColorSet", window);
    };
    Session session;
    set(false, session.frame);
    session.SetVisualTheme(CZynWinApp::SystemModeTheme);
    EXPECT_TRUE(Session::Wears(RUNTIME_CLASS(Light)));
    set(true, session.frame);
    EXPECT_TRUE(Session::Wears(RUNTIME_CLASS(Dark)));
    // The number stays that of the system mode and doesn't turn into 39; otherwise the next change
    // of the setting would no longer be followed.
    EXPECT_EQ(session.m_nVisualTheme, CZynWinApp::SystemModeTheme);
    // The first number is for light, the second for dark. The setting is still dark, so 38 and
    // with it Light applies at once, without another announcement.
    session.SetSystemModeThemes(39, 38);
    EXPECT_TRUE(Session::Wears(RUNTIME_CLASS(Light)));

    session.SetVisualTheme(39); // a chosen theme stays
    set(false, session.frame);
    EXPECT_TRUE(Session::Wears(RUNTIME_CLASS(Dark)));
}

TEST(ZynWinAppTest, NamesOfThemes)
{
    Session session;
    session.SetThemeName(1, u"Ours");
    // Runs after SetThemeName and fills in what has no name yet. Theme 1 is passed over as a
    // whole: its description stays empty instead of getting the default one.
    session.LoadDefaultThemeNames();
    EXPECT_EQ(session.GetThemeMenuText(1), u"Ours");
    EXPECT_EQ(session.GetThemeDescription(1), u"");
    // The ampersand marks the letter that selects the item from the keyboard, here the 3.
    EXPECT_EQ(session.GetThemeMenuText(3), u"Office 200&3");
    EXPECT_EQ(session.GetThemeDescription(3), u"Activate Office 2003 application theme");
    EXPECT_EQ(session.GetThemeMenuText(55), u"Visua&l Studio 2026 Silky Pin&k");
    EXPECT_EQ(session.GetThemeMenuText(CZynWinApp::SystemModeTheme), u"Use System Setting");
}

TEST(ZynWinAppTest, DialogsInTheOldFaceGetTheNewOne)
{
    // Builds a dialog template byte by byte: the 18 bytes of the header, then 16-bit units for no
    // menu, the standard class, an empty title, 8 points and the face. DS_SETFONT is what
    // announces the last two.
    const auto make = [](std::u16string face) {
        DLGTEMPLATE head{};
        head.style = DS_SETFONT | WS_POPUP;
        std::vector<BYTE> bytes(18);
        std::memcpy(bytes.data(), &head, 18);
        std::u16string rest{0, 0, 0, 8};
        // The terminating zero has to be part of the string, because size() doesn't count the
        // hidden one. Courier New makes 4 + 11 + 1 units, so 32 bytes follow the header.
        rest += face + u'\0';
        const auto* data = reinterpret_cast<const BYTE*>(rest.data());
        bytes.insert(bytes.end(), data, data + rest.size() * 2);
        return bytes;
    };
    // The spaces around the name must not end up in the template.
    CZynOccManager manager(u" Segoe UI ");
    // The old face is recognized in lower case too, while a face that was picked on purpose stays.
    // The size remains 8 in both cases.
    for (auto [face, expected] :
         {std::pair(u"ms sans serif", u"Segoe UI"), std::pair(u"Courier New", u"Courier New")}) {
        std::vector<BYTE> bytes = make(face);
        AFX_OCCDIALOGINFO info;
        CString name;
        WORD size = 0;
        CDialogTemplate::GetFont(manager.PreCreateDialog(&info, reinterpret_cast<DLGTEMPLATE*>(bytes.data())), name,
                                 size);
        EXPECT_EQ(name, expected);
        EXPECT_EQ(size, 8);
    }
}

TEST(ZynWinAppTest, MessagesWithoutAnIconGetOne)
{
    Session session;
    // Opens a message box and returns its picture. The queued function runs while AfxMessageBox is
    // still waiting, so the local variables it refers to are alive; its Enter key ends the box.
    const auto look = [&](UINT type) {
        test::Picture picture;
        // The box is painted at once by RDW_UPDATENOW, so the picture can't show it half drawn.
        test::Later([&] {
            ::RedrawWindow(::GetActiveWindow(), nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
            CRect rect;
            ::GetWindowRect(::GetActiveWindow(), rect);
            picture = test::TakeArea(rect);
            test::Key(VK_RETURN);
        });
        AfxMessageBox(u"Really?", type);
        return picture;
    };
    // Which icon a box gets follows from its buttons: a question where there is a Yes and a No, a
    // warning otherwise.
    const struct {
        UINT buttons, icon;
    } cases[] = {{MB_OK, MB_ICONWARNING},
                 {MB_OKCANCEL, MB_ICONWARNING},
                 {MB_YESNO, MB_ICONQUESTION},
                 {MB_YESNOCANCEL, MB_ICONQUESTION}};
    for (auto [buttons, icon] : cases) {
        const test::Picture own = look(buttons);
        // No pixel may differ between the box without an icon and the one that asks for the
        // expected icon.
        EXPECT_EQ(test::Differences(own, look(buttons | icon)), 0) << buttons;
        EXPECT_GT(test::Differences(own, look(buttons | MB_ICONERROR)), 50) << "another icon stays: " << buttons;
    }
}

TEST(ZynWinAppTest, AMessageAtTheStartStaysWhenThePictureBeforeItGoes)
{
    Session session;
    // Puts the application in the state before its main window is known.
    const CZynValueScope starting(session.m_pMainWnd, nullptr);
    session.frame->ShowWindow(SW_HIDE);
    CWnd picture;
    picture.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, CRect(0, 0, 90, 90), nullptr, 0);
    picture.SetActiveWindow();
    // Windows destroys owned windows together with their owner. Were the box owned by the picture,
    // it would be gone before the key arrives and the answer wouldn't be IDOK.
    test::Later([&] {
        picture.DestroyWindow();
        test::Key(VK_RETURN);
    });
    EXPECT_EQ(AfxMessageBox(u"The file is gone."), IDOK);
}

TEST(ZynWinAppTest, FileNamesAreAskedInTheApplicationsDialog)
{
    Session session;
    auto* notes = new CMultiDocTemplate(0, nullptr, nullptr, nullptr);
    // The parts between the line breaks are window title, document name, name for New, filter
    // name, filter extension and two for the registry.
    notes->m_strDocStrings = u"\nNote\nNote\nNotes (*.note)\n.note\n\n";
    CZynDocManager manager;
    manager.AddDocTemplate(notes);
    // This translation is known to the library's dialog and not to that of the system, so the
    // title tells which one came up.
    GetUILanguageManager()->GetCategoryMap(CZynUILanguageManager::DialogCaption)->SetAt(u"Save As", u"Speichern");
    // The order matters for the count: the first round asks the application once, and the second
    // must leave it at 1.
    for (bool own : {true, false}) {
        session.m_bLibraryFileDialog = own;
        CString name, title;
        test::Later([&] {
            CWnd::GetActiveWindow()->GetWindowText(title);
            test::Type(u"a plan nobody has");
            test::Key(VK_RETURN);
        });
        ASSERT_TRUE(manager.DoPromptFileName(name, AFX_IDS_SAVEFILE, OFN_PATHMUSTEXIST, FALSE, nullptr));
        // The typed name has 17 characters and the extension from the template 5, so the last 22
        // leave out the folder.
        EXPECT_EQ(name.Right(22), u"a plan nobody has.note");
        EXPECT_EQ(title, own ? u"Speichern" : u"Save As");
        EXPECT_EQ(session.fileDialogs, 1);
    }
    // The map belongs to the process, and other dialogs would get the translation too.
    GetUILanguageManager()->GetCategoryMap(CZynUILanguageManager::DialogCaption)->RemoveAll();
}

TEST(ZynWinAppTest, NewAsksForTheKindOfDocumentWhereThereAreSeveral)
{
    // Counts the requests for a document instead of making one, which is why it can do without
    // resources and classes.
    struct Kind : CMultiDocTemplate {
        explicit Kind(LPCTSTR name) : CMultiDocTemplate(0, nullptr, nullptr, nullptr)
        {
            // Six line breaks make the seven parts a template expects; the name fills those for
            // the document and for New.
            m_strDocStrings.Format(u"\n%s\n%s\n\n\n\n", name, name);
        }
        CDocument* OpenDocumentFile(LPCTSTR, BOOL = TRUE) override
        {
            ++opened;
            return nullptr;
        }
        // Leads to the form above, so a request counts once, whichever of the two is called.
        CDocument* OpenDocumentFile(LPCTSTR, BOOL, BOOL) override { return OpenDocumentFile(nullptr); }
        int opened = 0;
    };
    Session session;
    auto *letter = new Kind(u"Letter"), *note = new Kind(u"Note");
    // The application deletes its document manager, and that one its templates.
    session.m_pDocManager = new CZynDocManager;
    session.AddDocTemplate(letter);
    session.m_pDocManager->OnFileNew(); // there is nothing to ask
    EXPECT_EQ(letter->opened, 1);
    session.AddDocTemplate(note);
    // The list starts on the first kind, Letter; one step down leads to Note.
    test::Later([] {
        test::Key(VK_DOWN);
        test::Key(VK_RETURN);
    });
    session.m_pDocManager->OnFileNew();
    EXPECT_EQ(note->opened, 1);
    test::Later([] { test::Key(VK_ESCAPE); });
    session.m_pDocManager->OnFileNew();
    // After Esc neither kind is opened, so it stays at one each.
    EXPECT_EQ(letter->opened + note->opened, 2);
}

TEST(ZynWinAppTest, AToolRunsWhereverItsCommandComesFrom)
{
    Session session;
    CZynUserToolsManager tools(500, 501, 510, RUNTIME_CLASS(Tool));
    auto* tool = static_cast<Tool*>(tools.CreateNewTool());
    session.frame->SendMessage(WM_COMMAND, 501);                // a bar or a menu
    // The high word of WM_COMMAND is 1 for an accelerator and 0 for a menu, and the tool has to
    // run for both.
    session.frame->SendMessage(WM_COMMAND, MAKEWPARAM(501, 1)); // a key
    EXPECT_EQ(tool->m_nStarts, 2);

    // Catches the answer without a menu or button behind it. The -1 stands for no answer at all
    // and equals neither TRUE nor FALSE.
    struct State : CCmdUI {
        void Enable(BOOL on) override { isEnabled = on; }
        BOOL isEnabled = -1;
    };
    for (UINT id : {501u, 502u}) { // the second is no tool yet
        State state;
        state.m_nID = id;
        // TRUE disables a command that has no handler, which is how 502 gets its answer.
        state.DoUpdate(session.frame, TRUE);
        EXPECT_EQ(state.isEnabled, id == 501u);
    }
    // Asking whether the tool is available must not have started it.
    EXPECT_EQ(tool->m_nStarts, 2);
}
