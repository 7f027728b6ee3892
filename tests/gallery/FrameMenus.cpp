/*
 * Builds a complete frame in its constructor: the menu, a menu bar that is docked or sits in the
 * caption, two toolbars in a rebar, a docked form, a view and a document treated as maximized.
 * Open sets the theme, creates the frame over the page's window and starts a timer that plays Alt
 * and then Down to open a menu. While it runs, the frame handles the full-screen command itself
 * and reports every command as enabled.
 */
#include "bars/ZynDialogBar.h"
#include "bars/ZynReBar.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "core/ZynCommonTools.h"
#include "frames/ZynFrameWnd.h"
#include "gallery/Gallery.h"
#include "gallery/Story.h"
#include "menus/ZynFrameMenuBar.h"
#include "resources/demo/Ids.h"
#include "theme/ZynVisualManager.h"
#include "theme/ZynVisualManagerXP.h"

// A frame whose menu is a bar, with a maximized document, toolbars in the bands of a rebar and a form that scrolls.
// Alt, F10 and the arrows work; View, Full Screen and Escape lead to full screen and back.
namespace
{

// The same ID must be used in the menu, in EnableFullScreenMode and in OnCommand.
constexpr UINT FullScreen = 40;

// Each popup belongs to the bar once it is appended with MF_POPUP and is destroyed along with it.
// The part of a text behind \t is the shortcut shown at the right; it is only text and sets up no
// key.
HMENU CreateMenus()
{
    HMENU bar = CreateMenu(), file = CreatePopupMenu(), edit = CreatePopupMenu(), view = CreatePopupMenu();
    AppendMenuW(file, MF_STRING, 1, u"&New\tCtrl+N");
    AppendMenuW(file, MF_STRING, 2, u"&Open...\tCtrl+O");
    AppendMenuW(file, MF_SEPARATOR, 0, nullptr);
    AppendMenuW(file, MF_STRING, ID_APP_EXIT, u"E&xit");
    AppendMenuW(edit, MF_STRING, 3, u"&Copy\tCtrl+C");
    AppendMenuW(view, MF_STRING, FullScreen, u"&Full Screen");
    AppendMenuW(bar, MF_POPUP, UINT_PTR(file), u"&File");
    AppendMenuW(bar, MF_POPUP, UINT_PTR(edit), u"&Edit");
    AppendMenuW(bar, MF_POPUP, UINT_PTR(view), u"&View");
    // A command directly on the bar, without a popup.
    AppendMenuW(bar, MF_STRING, 4, u"&Help");
    return bar;
}

class Frame : public CZynFrameWnd
{
public:
    Frame(const CRect& place, BOOL inCaption)
    {
        Create(nullptr, u"Fox and Dog", WS_OVERLAPPEDWINDOW | WS_CLIPCHILDREN, place);
        // Set before the menu bar is created; the bar is never handed a menu directly, just the
        // frame.
        SetMenu(CMenu::FromHandle(CreateMenus()));
        GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
        m_menuBar.Create(this);
        m_menuBar.EnableDocking(CBRS_ALIGN_ANY);
        // In the caption the bar is only made known to the dock manager; otherwise it is docked
        // like any other.
        if (inCaption) {
            GetDockManager()->AddControlBar(&m_menuBar, FALSE);
            m_menuBar.SetInCaption();
        } else {
            GetDockManager()->DockControlBar(&m_menuBar);
        }

        m_rebar.Create(this);
        // The bars get the IDs 100 and 200, their buttons 110 to 114 and 210 to 214, so no two
        // collide.
        UINT id = 100;
        for (CZynToolBar* bar : {&m_first, &m_second}) {
            bar->Create(this, WS_CHILD | WS_VISIBLE | CBRS_TOP, id);
            bar->SetBarStyle(bar->GetBarStyle() & ~CBRS_GRIPPER);
            CZynToolBarImageIds images;
            images.m_nImages = IDR_TOOLBAR_IMAGES;
            // The button size is scaled here only if the process isn't per-monitor aware (V2); the
            // image size is passed as 16 by 16 either way.
            bar->SetLockedSizes(CZynSystemInfo::IsPerMonitorDpiAwareV2()
                                    ? CSize(23, 22)
                                    : CSize(CZynCommonTools::ScalePointByDpi(23, 22, this)),
                                CSize(16, 16));
            bar->LoadBitmapEx(images, TRUE);
            for (int i = 0; i < 5; i++)
                bar->InsertButton(CZynToolbarButton(id + UINT(i) + 10, i, nullptr, FALSE, TRUE));
            m_rebar.AddBar(bar);
            id += 100;
        }
        m_form.SetThemedLook();
        m_form.Create(u"Find", this, TRUE, 900, WS_CHILD | WS_VISIBLE | CBRS_LEFT, 700);
        m_form.EnableDocking(CBRS_ALIGN_ANY);
        GetDockManager()->DockControlBar(&m_form);
        // AFX_IDW_PANE_FIRST marks the window that gets the room left by the bars, so RecalcLayout
        // replaces the size of 1 by 1.
        m_view.Create(AfxRegisterWndClass(0, nullptr, ::GetSysColorBrush(COLOR_WINDOW)), u"", WS_CHILD | WS_VISIBLE,
                      CRect(0, 0, 1, 1), this, AFX_IDW_PANE_FIRST);

        // Created without WS_VISIBLE.
        m_document.Create(nullptr, u"Document", WS_CHILD | WS_SYSMENU | WS_MINIMIZEBOX | WS_MAXIMIZEBOX,
                          CRect(0, 0, 9, 9), this);
        auto* story = new Story; // without a view the document wouldn't fill the screen
        story->Create(nullptr, u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 9, 9), &m_document, AFX_IDW_PANE_FIRST);
        m_document.SetActiveView(story);
        m_menuBar.SetMaximizeMode(TRUE, &m_document);
        m_Support.EnableFullScreenMode(FullScreen);
        // Comes after all bars and views exist, so that one pass places them before the frame is
        // shown.
        RecalcLayout();
        ShowWindow(SW_SHOW);
        m_view.SetFocus();
    }

    // The document is a plain child frame and not part of a real MDI frame, so it has to be named
    // here as the active one.
    CFrameWnd* GetActiveMDIChild() override { return &m_document; }

protected:
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override
    {
        if (LOWORD(wParam) != FullScreen)
            return CZynFrameWnd::OnCommand(wParam, lParam);
        m_Support.ShowFullScreen();
        return TRUE;
    }
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override
    {
        // MFC greys commands that have no handler, and most here have none. For this code, extra
        // points to a CCmdUI, which makes the cast below valid.
        if (code != CN_UPDATE_COMMAND_UI)
            return CZynFrameWnd::OnCmdMsg(id, code, extra, info);
        static_cast<CCmdUI*>(extra)->Enable();
        return TRUE;
    }

private:
    struct Document : CFrameWnd {
        // CFrameWnd would delete itself here, but the document is a member of the frame and not
        // made with new.
        void PostNcDestroy() override {}
    } m_document;
    CZynFrameMenuBar m_menuBar;
    CZynReBar m_rebar;
    CZynToolBar m_first, m_second;
    CZynDialogBar m_form;
    CWnd m_view;
};

void Open(HWND window, CRuntimeClass* theme, BOOL inCaption)
{
    // Static, so that it is made once, at the first call, and outlives the frame that it points
    // to.
    static CWinApp app(u"Frames");
    CZynVisualManager::SetManagerClass(theme);
    CRect place;
    ::GetWindowRect(window, place); // it lies over the page's own window
    app.m_pMainWnd = new Frame(place, inCaption);
    // Once the page is shown, too: Alt, then Down
    ::SetTimer(app.m_pMainWnd->m_hWnd, 77, 50, [](HWND own, UINT, UINT_PTR timer, DWORD) {
        // Tells the two ticks apart. At the first, std::exchange returns false and Alt is pressed
        // and released, with bit 29 saying that Alt is down; at the second it returns true, the
        // timer ends and Down goes to whatever has the focus by then.
        static bool isOnBar = false;
        if (std::exchange(isOnBar, true)) {
            ::KillTimer(own, timer);
            ::PostMessageW(::GetFocus(), WM_KEYDOWN, VK_DOWN, 1);
            return;
        }
        ::SetForegroundWindow(own);
        ::PostMessageW(own, WM_SYSKEYDOWN, VK_MENU, 1 << 29);
        ::PostMessageW(own, WM_SYSKEYUP, VK_MENU, 1 << 29);
    });
}

const gallery::Page classic(
    u"FrameMenus", [](HWND window) { Open(window, RUNTIME_CLASS(CZynVisualManager), FALSE); }, 640, 320);
const gallery::Page xp(
    u"FrameMenusXP", [](HWND window) { Open(window, RUNTIME_CLASS(CZynVisualManagerXP), FALSE); }, 640, 320);
// The only page that passes TRUE, which puts the menu bar into the caption.
const gallery::Page caption(
    u"CaptionMenus", [](HWND window) { Open(window, RUNTIME_CLASS(CZynVisualManagerXP), TRUE); }, 640, 320);

}
