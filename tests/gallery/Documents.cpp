/*
 * Shows one kind of frame with several letters in many states, a page for each. Open makes the
 * application, sets the theme and creates a LettersFrame; OpenWithLetters adds four letters and
 * sends the command that picks the layout, and some pages then go on to minimize, split or open a
 * window. Menu and pages share the same commands, which all arrive in OnCommand. Letters are made
 * through Write, whether they come from the menu, a page or CreateNewWindow.
 */
#include "bars/ZynDockingControlBar.h"
#include "bars/docking/ZynDockManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynWindowGuard.h"
#include "frames/ZynMDIChildWnd.h"
#include "frames/ZynMDIFrameWnd.h"
#include "frames/ZynMainClientAreaWnd.h"
#include "gallery/Gallery.h"
#include "menus/ZynMenuBar.h"
#include "theme/ZynVisualManager.h"
#include "theme/ZynVisualManagerXP.h"

// Letters in a frame with many documents: framed, as tabs, in two groups. The last page opens what was open when it was
// closed the last time, in the same places.
namespace
{

// The values run from 1 to 8, and OnCmdMsg takes all ids up to Windows as its own. A new command
// therefore goes before Windows, or that test has to change.
enum Command : UINT { NewLetter = 1, CloseLetter, Framed, Tabs, Groups, SplitBeside, SplitBelow, Windows };

class Letter : public CDocument
{
    DECLARE_DYNCREATE(Letter)
};
IMPLEMENT_DYNCREATE(Letter, CDocument)

class LetterView : public CView
{
    DECLARE_DYNCREATE(LetterView)

public:
    void OnDraw(CDC* pDC) override
    {
        CRect client;
        GetClientRect(client);
        pDC->FillSolidRect(client, ::GetSysColor(COLOR_WINDOW));
        pDC->SetTextColor(::GetSysColor(COLOR_WINDOWTEXT));
        // The old font is put back at the end, so that the device context is returned as it came.
        CFont* old = static_cast<CFont*>(pDC->SelectStockObject(DEFAULT_GUI_FONT));
        client.DeflateRect(10, 8);
        // The title is the name given to Write, so each letter greets the one it is written to.
        pDC->DrawText(u"Dear " + GetDocument()->GetTitle() + u",\n\nthe quick brown fox jumps over the lazy dog.",
                      client, DT_WORDBREAK | DT_NOPREFIX | DT_NOPREFIX);
        pDC->SelectObject(old);
    }
};
IMPLEMENT_DYNCREATE(LetterView, CView)

class LetterFrame : public CZynMDIChildWnd
{
    DECLARE_DYNCREATE(LetterFrame)

public:
    // A system icon is shared and must not be destroyed.
    HICON GetFrameIcon() const override { return ::LoadIconW(nullptr, IDI_APPLICATION); }
    // A frame can be asked while it has no document, and the name is empty then. CreateNewWindow
    // goes the other way and turns a name into a letter.
    CString GetDocumentName(CObject**) override { return GetActiveDocument() ? GetActiveDocument()->GetTitle() : u""; }
};
IMPLEMENT_DYNCREATE(LetterFrame, CZynMDIChildWnd)

HMENU CreateMenus()
{
    HMENU bar = CreateMenu(), file = CreatePopupMenu(), view = CreatePopupMenu(), window = CreatePopupMenu();
    AppendMenuW(file, MF_STRING, NewLetter, u"&New Letter\tCtrl+N");
    AppendMenuW(file, MF_STRING, CloseLetter, u"&Close");
    AppendMenuW(file, MF_SEPARATOR, 0, nullptr);
    AppendMenuW(file, MF_STRING, ID_APP_EXIT, u"E&xit");
    AppendMenuW(view, MF_STRING, Framed, u"&Framed");
    AppendMenuW(view, MF_STRING, Tabs, u"&Tabs");
    AppendMenuW(view, MF_STRING, Groups, u"Tabs in &Groups");
    AppendMenuW(window, MF_STRING, ID_WINDOW_NEW, u"&New Window");
    AppendMenuW(window, MF_STRING, ID_WINDOW_CASCADE, u"&Cascade");
    AppendMenuW(window, MF_STRING, ID_WINDOW_TILE_HORZ, u"Tile &Horizontally");
    AppendMenuW(window, MF_STRING, ID_WINDOW_TILE_VERT, u"Tile &Vertically");
    AppendMenuW(window, MF_SEPARATOR, 0, nullptr);
    AppendMenuW(window, MF_STRING, SplitBeside, u"New Group &Beside");
    AppendMenuW(window, MF_STRING, SplitBelow, u"New Group Be&low");
    AppendMenuW(window, MF_STRING, Windows, u"&Windows...");
    AppendMenuW(bar, MF_POPUP, UINT_PTR(file), u"&File");
    AppendMenuW(bar, MF_POPUP, UINT_PTR(view), u"&View");
    AppendMenuW(bar, MF_POPUP, UINT_PTR(window), u"&Window");
    return bar;
}

class LettersFrame : public CZynMDIFrameWnd
{
public:
    // The frame has to be on the heap, since a frame window deletes itself when it is destroyed.
    LettersFrame(CWinApp& app, const CRect& place)
        : m_pLetters(
              new CMultiDocTemplate(1, RUNTIME_CLASS(Letter), RUNTIME_CLASS(LetterFrame), RUNTIME_CLASS(LetterView)))
    {
        // From here on the application owns the template and deletes it; m_pLetters just points to
        // it.
        app.AddDocTemplate(m_pLetters);
        app.m_pMainWnd = this;
        Create(nullptr, u"Letters", WS_OVERLAPPEDWINDOW | FWS_ADDTOTITLE | WS_CLIPCHILDREN, place);
        // Kept as the default menu too, which an MDI frame falls back on when no child brings its
        // own.
        m_hMenuDefault = CreateMenus();
        SetMenu(CMenu::FromHandle(m_hMenuDefault));
        // The frame is opened for docking on all sides before the menu bar is made and docked to
        // it.
        GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
        m_menuBar.Create(this);
        m_menuBar.EnableDocking(CBRS_ALIGN_ANY);
        GetDockManager()->DockControlBar(&m_menuBar);
        EnableDetach();
        m_Support.EnableWindowsNavigator();
        ShowWindow(SW_SHOW);
    }

    // Passing no path makes a new document with its own frame and view. The title is set
    // afterwards, in place of the one the template gave, and the frames are then told to show it.
    // Returns null if no document could be made.
    CDocument* Write(LPCTSTR to)
    {
        CDocument* letter = m_pLetters->OpenDocumentFile(nullptr);
        if (letter) {
            letter->SetTitle(to);
            letter->UpdateFrameCounts();
        }
        return letter;
    }
    CMDIChildWnd* CreateNewWindow(LPCTSTR name, CObject*) override
    {
        CDocument* letter = Write(name);
        // GetNextView moves the position it is given, so a variable is needed. The way from letter
        // to window leads over its first view; a letter without a view gives null.
        POSITION first = letter ? letter->GetFirstViewPosition() : nullptr;
        return first ? dynamic_cast<CMDIChildWnd*>(letter->GetNextView(first)->GetParentFrame()) : nullptr;
    }

    BOOL OnShowMDITabContextMenu(CPoint point, DWORD allowed, BOOL) override
    {
        constexpr struct {
            CZynMainClientAreaWnd::GroupCommands command;
            LPCTSTR text;
        } items[] = {{CZynMainClientAreaWnd::NewGroupBeside, u"New Group &Beside"},
                     {CZynMainClientAreaWnd::NewGroupBelow, u"New Group Be&low"},
                     {CZynMainClientAreaWnd::ToPreviousGroup, u"Move to &Previous Group"},
                     {CZynMainClientAreaWnd::ToNextGroup, u"Move to &Next Group"}};
        CMenu menu;
        menu.CreatePopupMenu();
        // The commands are bits in allowed, so the menu offers just the moves that are possible
        // for this tab.
        for (const auto& item : items)
            if (allowed & item.command)
                menu.AppendMenu(MF_STRING, item.command, item.text);
        // With TPM_RETURNCMD the choice is returned and not sent as WM_COMMAND, where its number
        // could be taken for one of the frame's own commands. It is 0 when the menu is dismissed.
        const int command = menu.TrackPopupMenu(TPM_RETURNCMD, point.x, point.y, this);
        if (command)
            GetClientArea().MoveActiveTab(CZynMainClientAreaWnd::GroupCommands(command));
        return TRUE;
    }

protected:
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override
    {
        // Starts from a copy of the current settings, so that changing the layout keeps them,
        // apart from the icons, which are turned on.
        CZynMdiTabSettings settings = GetClientArea().GetSettings();
        settings.m_bIcons = TRUE;
        switch (LOWORD(wParam)) {
        case NewLetter: {
            CString to;
            // Counts up before use, so the first letter from the menu goes to Friend 1. The number
            // isn't given back when a letter is closed.
            to.Format(u"Friend %d", ++m_nFriends);
            return Write(to) != nullptr;
        }
        case CloseLetter:
            // There is no active child when all letters are closed, and the command then does
            // nothing.
            if (CMDIChildWnd* active = MDIGetActive())
                active->SendMessage(WM_CLOSE);
            return TRUE;
        case Framed: {
            // Framed has to leave both tab modes, one after the other. The guard tells after the
            // first call whether this frame still exists, before the second one touches it.
            const CZynWindowGuard guard(this);
            EnableMDITabs(FALSE, settings);
            if (guard.IsAlive())
                EnableMDITabbedGroups(FALSE, settings);
            return TRUE;
        }
        case Tabs: EnableMDITabs(TRUE, settings); return TRUE;
        case Groups: EnableMDITabbedGroups(TRUE, settings); return TRUE;
        case SplitBeside:
        case SplitBelow:
            GetClientArea().MoveActiveTab(LOWORD(wParam) == SplitBeside ? CZynMainClientAreaWnd::NewGroupBeside
                                                                        : CZynMainClientAreaWnd::NewGroupBelow);
            return TRUE;
        case Windows: ShowWindowsDialog(); return TRUE;
        // Exit, New Window, Cascade and the Tile commands are handled by the base class.
        default: return CZynMDIFrameWnd::OnCommand(wParam, lParam);
        }
    }
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override
    {
        // These commands are caught in OnCommand and have no entry in a message map, so the class
        // library would find no handler and grey their menu items. Enabling them here and
        // returning TRUE prevents that. Real commands and other ids take the normal way.
        if (code != CN_UPDATE_COMMAND_UI || id > Windows)
            return CZynMDIFrameWnd::OnCmdMsg(id, code, extra, info);
        static_cast<CCmdUI*>(extra)->Enable();
        return TRUE;
    }

private:
    CMultiDocTemplate* m_pLetters;
    CZynMenuBar m_menuBar;
    int m_nFriends = 0;
};

LettersFrame& Open(HWND window, CRuntimeClass* theme)
{
    static CWinApp app(u"Letters");
    // Settings are kept in the registry under this key, and so is what LoadMDIState reads for the
    // last page.
    app.SetRegistryKey(u"Gallery");
    // Set before the frame is created, so that its windows have the theme from the start.
    CZynVisualManager::SetManagerClass(theme);
    CRect place;
    ::GetWindowRect(window, place); // it lies over the page's own window, once that is shown
    // The timer set next brings the frame to the front once. It asks for the last active popup, so
    // a dialog that is open over the frame by then gets the focus and not the disabled frame
    // behind it.
    auto* frame = new LettersFrame(app, place);
    ::SetTimer(frame->m_hWnd, 77, 50, [](HWND own, UINT, UINT_PTR timer, DWORD) {
        ::KillTimer(own, timer);
        ::SetForegroundWindow(::GetLastActivePopup(own));
    });
    return *frame;
}

LettersFrame& OpenWithLetters(HWND window, CRuntimeClass* theme, UINT how)
{
    LettersFrame& frame = Open(window, theme);
    for (LPCTSTR to : {u"Ann", u"Bob", u"Cleo", u"Dan & Eve"})
        frame.Write(to);
    // Sent and not posted, so the layout is in place on return and callers can go on with
    // minimizing, splitting or maximizing.
    frame.SendMessage(WM_COMMAND, how);
    return frame;
}

const gallery::Page framed(
    u"Documents", [](HWND window) { OpenWithLetters(window, RUNTIME_CLASS(CZynVisualManager), Framed); }, 640, 420);
const gallery::Page framedXP(
    u"DocumentsXP",
    [](HWND window) {
        LettersFrame& frame = OpenWithLetters(window, RUNTIME_CLASS(CZynVisualManagerXP), Framed);
        frame.MDIGetActive()->ShowWindow(SW_MINIMIZE);
        // Another letter becomes active before tiling, which arranges the ones that aren't
        // minimized.
        frame.MDINext();
        frame.MDITile(MDITILE_VERTICAL);
    },
    640, 420);
const gallery::Page maximized(
    u"MaximizedDocument",
    [](HWND window) {
        LettersFrame& frame = OpenWithLetters(window, RUNTIME_CLASS(CZynVisualManagerXP), Framed);
        frame.MDIMaximize(frame.MDIGetActive());
    },
    640, 420);
const gallery::Page tabs(
    u"DocumentTabs", [](HWND window) { OpenWithLetters(window, RUNTIME_CLASS(CZynVisualManagerXP), Tabs); }, 640, 420);
const gallery::Page groups(
    u"DocumentGroups",
    [](HWND window) {
        LettersFrame& frame = OpenWithLetters(window, RUNTIME_CLASS(CZynVisualManagerXP), Groups);
        // Needs the groups that the command before has already turned on; it moves the active tab
        // into a new group.
        frame.SendMessage(WM_COMMAND, SplitBeside);
    },
    640, 420);
const gallery::Page dialog(
    u"WindowsDialog",
    [](HWND window) {
        LettersFrame& frame = OpenWithLetters(window, RUNTIME_CLASS(CZynVisualManagerXP), Framed);
        // Posted, because the dialog is modal: sending would keep this function from returning
        // until it is closed.
        frame.PostMessage(WM_COMMAND, Windows);
    },
    640, 420);
const gallery::Page navigator(
    u"WindowsNavigator",
    [](HWND window) {
        // The next timer has another id than the one in Open, which it would replace otherwise. It
        // fires at 100 ms, after the 50 ms of the other, so the frame has been brought to the
        // front by then.
        LettersFrame& frame = OpenWithLetters(window, RUNTIME_CLASS(CZynVisualManagerXP), Tabs);
        ::SetTimer(frame.m_hWnd, 78, 100, [](HWND own, UINT, UINT_PTR timer, DWORD) {
            ::KillTimer(own, timer);
            // Looks up the real frame object; FromHandle could make a temporary one for an unknown
            // handle.
            CZynFrameSupport::Of(CWnd::FromHandlePermanent(own))->ShowWindowsNavigator(FALSE);
        });
    },
    640, 420);
const gallery::Page kept(
    u"KeptDocuments",
    [](HWND window) {
        LettersFrame& frame = Open(window, RUNTIME_CLASS(CZynVisualManagerXP));
        // Set before loading, so what is open at closing is kept for the next run.
        frame.m_bSaveDocuments = TRUE;
        // With nothing to restore, as on the first run, the page starts with three letters.
        if (frame.LoadMDIState())
            return;
        for (LPCTSTR to : {u"Ann", u"Bob", u"Cleo"})
            frame.Write(to);
    },
    640, 420);

}
