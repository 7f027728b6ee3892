/*
 * Opens a property sheet in each of several looks, and a frame with a menu bar and a toolbar for
 * the customize dialog to work on. In both halves a macro defines the pages, and a timer of 50 ms
 * puts off the final step until messages are being handled. The application objects are statics
 * inside functions, made when first needed and kept until the process ends. For customization,
 * OpenCustomize stores the wanted page and the resize flag in App, and the overrides of App read
 * them when the dialog opens.
 */
#include "app/ZynContextMenuManager.h"
#include "app/ZynKeyboardManager.h"
#include "app/ZynMouseManager.h"
#include "app/ZynUserToolsManager.h"
#include "app/ZynWinApp.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "dialogs/ZynPropertySheet.h"
#include "dialogs/customize/ZynToolbarCustomize.h"
#include "frames/ZynFrameWnd.h"
#include "gallery/Gallery.h"
#include "menus/ZynMenuBar.h"
#include "resources/demo/Ids.h"
#include "theme/ZynVisualManager.h"
#include "theme/ZynVisualManagerXP.h"

// Property sheets in their looks, and the dialog that arranges toolbars over a frame with some.
namespace
{

// --- Looks

void OpenSheet(HWND, int look);

void OpenSheetSoon(HWND window, int look)
{
    // A timer procedure is a plain function, so the lambda can't capture anything. The look
    // reaches it through this static, which the first call sets.
    static int chosen = look;
    ::SetTimer(window, 77, 50, [](HWND own, UINT, UINT_PTR timer, DWORD) {
        ::KillTimer(own, timer);
        // The timer is killed before this call, so it doesn't fire again while the sheet is being
        // built.
        OpenSheet(own, chosen);
    });
}

void OpenSheet(HWND window, int look)
{
    static CWinApp app(u"Sheets");
    gallery::WearTheme(RUNTIME_CLASS(CZynVisualManagerXP));
    auto* sheet = new CZynPropertySheet(u"Properties", CWnd::FromHandle(window));
    sheet->SetThemedLook(TRUE);
    sheet->SetLook(look, -1);
    // These two looks get an icon list of 16 pixel images; the others go without.
    if (look == CZynPropertySheet::LookButtons || look == CZynPropertySheet::LookOneNoteTabs)
        sheet->SetIconsList(IDR_TOOLBAR_IMAGES, 16, COLORREF(-1), TRUE);
    const char16_t* names[] = {u"General", u"Security", u"Details", u"Previous Versions"};
    // Stays null except in the tree look, and so also decides below how pages are added.
    CZynPropSheetCategory* files = nullptr;
    if (look == CZynPropertySheet::LookTree)
        files = sheet->AddTreeCategory(u"Files");
    // Counts the pages to vary them. Security, at 1, gets the badge 3. Groups begin at 0 and 2, so
    // Common holds General and Security, and More holds the other two. In a tree the first two
    // pages go under Files and the rest get no category.
    int count = 0;
    for (const char16_t* name : names) {
        auto* page = new CZynPropertyPage(910);
        page->m_strCaption = name;
        page->SetBadgeNumber(count == 1 ? 3 : 0);
        if (count == 0 || count == 2)
            sheet->AddGroup(count ? u"More" : u"Common");
        if (files)
            sheet->AddPageToTree(count < 2 ? files : nullptr, page);
        else
            sheet->AddPage(page);
        count++;
    }
    // Starts on the second of the four pages, so that there is a page to go back to as well as one
    // to go on to. It has to be set before Create.
    if (look == CZynPropertySheet::LookHeaderWizard)
        sheet->m_psh.nStartPage = 1;
    app.m_pMainWnd = sheet;
    sheet->Create(CWnd::FromHandle(window), DS_MODALFRAME | WS_POPUP | WS_CAPTION | WS_SYSMENU | WS_VISIBLE);
}

// The name becomes both the variable and the end of the page's title, so Tabs gives SheetTabs. The
// look is put after the class name, so it must be one of the constants of CZynPropertySheet.
#define SHEET_PAGE(name, look)                                                                                         \
    const gallery::Page name(                                                                                          \
        u"Sheet" #name, [](HWND window) { OpenSheetSoon(window, CZynPropertySheet::look); }, 520, 320)
SHEET_PAGE(Tabs, LookTabs);
SHEET_PAGE(Buttons, LookButtons);
SHEET_PAGE(Tree, LookTree);
SHEET_PAGE(OneNote, LookOneNoteTabs);
SHEET_PAGE(List, LookList);
SHEET_PAGE(Wizard, LookWizard);
SHEET_PAGE(HeaderWizard, LookHeaderWizard);
SHEET_PAGE(Boxes, LookSlidingBoxTabs);
SHEET_PAGE(Dots, LookDots);
SHEET_PAGE(Underlined, LookUnderlinedTabs);

// --- Customization

constexpr UINT Customize = 40;

// Makes a new set of menus on each call, so the frame and the context menu don't share handles.
// The popups belong to the returned bar and are destroyed with it.
HMENU CreateMenus()
{
    HMENU bar = CreateMenu(), file = CreatePopupMenu(), edit = CreatePopupMenu(), view = CreatePopupMenu();
    AppendMenuW(file, MF_STRING, ID_FILE_NEW, u"&New\tCtrl+N");
    AppendMenuW(file, MF_STRING, ID_FILE_OPEN, u"&Open...\tCtrl+O");
    AppendMenuW(file, MF_STRING, ID_FILE_SAVE, u"&Save\tCtrl+S");
    AppendMenuW(file, MF_SEPARATOR, 0, nullptr);
    AppendMenuW(file, MF_STRING, ID_APP_EXIT, u"E&xit");
    AppendMenuW(edit, MF_STRING, ID_EDIT_CUT, u"Cu&t\tCtrl+X");
    AppendMenuW(edit, MF_STRING, ID_EDIT_COPY, u"&Copy\tCtrl+C");
    AppendMenuW(edit, MF_STRING, ID_EDIT_PASTE, u"&Paste\tCtrl+V");
    AppendMenuW(view, MF_STRING, Customize, u"&Customize...");
    AppendMenuW(bar, MF_POPUP, UINT_PTR(file), u"&File");
    AppendMenuW(bar, MF_POPUP, UINT_PTR(edit), u"&Edit");
    AppendMenuW(bar, MF_POPUP, UINT_PTR(view), u"&View");
    return bar;
}

class Frame : public CZynFrameWnd
{
public:
    explicit Frame(const CRect& place)
    {
        Create(nullptr, u"Toolbars", WS_OVERLAPPEDWINDOW | WS_CLIPCHILDREN, place);
        SetMenu(CMenu::FromHandle(CreateMenus()));
        // Copy is listed twice, with Ctrl+C and Ctrl+Insert, so there is a command with more than
        // one key.
        ACCEL keys[] = {{FVIRTKEY | FCONTROL, 'N', ID_FILE_NEW},
                        {FVIRTKEY | FCONTROL, 'S', ID_FILE_SAVE},
                        {FVIRTKEY | FCONTROL, 'C', ID_EDIT_COPY},
                        {FVIRTKEY | FCONTROL, VK_INSERT, ID_EDIT_COPY}};
        m_hAccelTable = ::CreateAcceleratorTableW(keys, int(std::size(keys)));
        GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
        m_menuBar.Create(this);
        m_menuBar.EnableDocking(CBRS_ALIGN_ANY);
        GetDockManager()->DockControlBar(&m_menuBar);

        // The cast drops the fraction: at a scale of 1.5 the buttons stay 23 by 22, and at 2 they
        // become 46 by 44.
        const int scale = int(CZynCommonTools::GetDpiScale(this));
        CZynToolBar::SetSizes(CSize(23 * scale, 22 * scale), CSize(16, 16));
        CZynToolBarImageIds images;
        images.m_nImages = IDR_TOOLBAR_IMAGES;
        m_bar.Create(this, WS_CHILD | WS_VISIBLE | CBRS_TOP | CBRS_TOOLTIPS, 100);
        m_bar.SetWindowText(u"Standard");
        m_bar.LoadBitmapEx(images);
        // The 0 stands for a separator between the file and the edit buttons.
        const UINT ids[] = {ID_FILE_NEW, ID_FILE_OPEN, ID_FILE_SAVE, 0, ID_EDIT_CUT, ID_EDIT_COPY, ID_EDIT_PASTE};
        m_bar.SetButtons(ids, int(std::size(ids)));
        m_bar.EnableCustomizeButton(TRUE, Customize, u"Customize...");
        m_bar.EnableDocking(CBRS_ALIGN_ANY);
        GetDockManager()->DockControlBar(&m_bar);
        // The range of ids for user toolbars must match the one that App puts in its frame
        // options.
        m_Support.InitUserToolbars(nullptr, 5000, 5009);
        // The id of the first pane makes RecalcLayout give this window the room that the bars
        // leave, so its starting size of 1 by 1 doesn't matter.
        m_view.Create(AfxRegisterWndClass(0, nullptr, ::GetSysColorBrush(COLOR_WINDOW)), u"", WS_CHILD | WS_VISIBLE,
                      CRect(0, 0, 1, 1), this, AFX_IDW_PANE_FIRST);
        RecalcLayout();
        ShowWindow(SW_SHOW);
    }

    // The toolbar's own menu, and in it the one of its buttons
    void ShowToolbarMenu()
    {
        SetForegroundWindow();
        m_bar.DropDownMenu(reinterpret_cast<CZynToolbarButton*>(m_bar.m_pCustomizeButton));
        // The keys are posted, not sent, so they wait in the queue and are handled after the menu
        // has opened.
        for (const UINT key : {VK_DOWN, VK_RIGHT, VK_RIGHT, VK_DOWN})
            ::PostMessageW(m_hWnd, WM_KEYDOWN, key, 1);
    }

protected:
    // Customize goes the normal way, updates included, so that its real handler is found. For
    // other commands an update enables the item and counts as handled, which keeps the buttons
    // usable without handlers.
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override
    {
        if (id == Customize)
            return CZynFrameWnd::OnCmdMsg(id, code, extra, info);
        if (code == CN_UPDATE_COMMAND_UI)
            static_cast<CCmdUI*>(extra)->Enable();
        return code == CN_UPDATE_COMMAND_UI || CZynFrameWnd::OnCmdMsg(id, code, extra, info);
    }

private:
    CZynMenuBar m_menuBar;
    CZynToolBar m_bar;
    CWnd m_view;
};

class App : public CZynWinApp
{
public:
    App()
    {
        m_FrameOptions.m_nCustomizeCommand = Customize;
        m_FrameOptions.m_nUserToolbarFirst = 5000;
        m_FrameOptions.m_nUserToolbarLast = 5009;
    }
    void OnPreShowCustomizeDialog(CZynToolbarCustomize* pDialog) override { pDialog->SetActivePage(m_nPage); }
    BOOL ShowCustomizeDialog() override
    {
        // The flag must be in the options before the base class creates the dialog from them.
        if (m_bResized)
            m_FrameOptions.m_nCustomizeFlags |= CZynToolbarCustomize::Resizable;
        const BOOL isShown = CZynWinApp::ShowCustomizeDialog();
        // The sheet is looked up only when it is to be resized, and may be null even then. It
        // grows by 100 in width and moves left by 50, so it stays centred: 400 wide at 200 becomes
        // 500 wide at 150.
        if (CWnd* dialog = m_bResized ? CZynToolbarCustomize::GetOpenSheet() : nullptr) {
            CRect place;
            dialog->GetWindowRect(place);
            dialog->SetWindowPos(nullptr, place.left - 50, place.top - 20, place.Width() + 100, place.Height() + 60,
                                 SWP_NOZORDER);
        }
        return isShown;
    }

    int m_nPage = 0;
    BOOL m_bResized = FALSE;
};

void OpenCustomize(HWND window, int page, BOOL isResized = FALSE)
{
    // The application object comes before the managers, so it is also destroyed after them. As a
    // static it can be used in the timer's lambda without a capture.
    static App app;
    static CZynKeyboardManager keys;
    static CZynContextMenuManager menus;
    static CZynMouseManager mouse;
    // The ids for tools, 6000 to 6009, have to stay apart from those of the user toolbars, 5000 to
    // 5009.
    static CZynUserToolsManager tools(0, 6000, 6009);
    app.m_nPage = page;
    app.m_bResized = isResized;
    mouse.AddView(1, u"Document");
    mouse.AddView(2, u"Outline");
    mouse.SetCommandForDblClick(1, ID_FILE_OPEN);
    // The menu is wrapped in an outer one with a single unnamed item, the form that context menus
    // have in resources.
    HMENU context = CreateMenu();
    AppendMenuW(context, MF_POPUP, UINT_PTR(CreateMenus()), u"");
    menus.AddMenu(u"Document", 77, context);
    CZynUserTool* tool = tools.CreateNewTool();
    tool->m_strLabel = u"Calculator";
    tool->SetCommand(u"/usr/bin/bc");
    CZynToolBar::AddBasicCommand(ID_FILE_OPEN);
    SystemInfo().m_bThemedDialogs = TRUE;
    gallery::WearTheme(RUNTIME_CLASS(CZynVisualManagerXP));
    CRect place;
    ::GetWindowRect(window, place); // it lies over the page's own window
    // The constructor creates and shows the frame, so its window exists when the timer is set on
    // it.
    app.m_pMainWnd = new Frame(place);
    ::SetTimer(app.m_pMainWnd->m_hWnd, 77, 50, [](HWND own, UINT, UINT_PTR timer, DWORD) {
        ::KillTimer(own, timer);
        // A negative page means no dialog at all, but the toolbar's own menu.
        if (app.m_nPage < 0)
            static_cast<Frame*>(app.m_pMainWnd)->ShowToolbarMenu();
        else
            app.ShowCustomizeDialog();
    });
}

#define CUSTOMIZE_PAGE(name, page)                                                                                     \
    const gallery::Page name(                                                                                          \
        u"Customize" #name, [](HWND window) { OpenCustomize(window, page); }, 640, 520)
CUSTOMIZE_PAGE(ToolbarMenu, -1);
CUSTOMIZE_PAGE(Commands, 0);
CUSTOMIZE_PAGE(Toolbars, 1);
CUSTOMIZE_PAGE(Tools, 2);
CUSTOMIZE_PAGE(Keyboard, 3);
CUSTOMIZE_PAGE(Menu, 4);
CUSTOMIZE_PAGE(Mouse, 5);
CUSTOMIZE_PAGE(Options, 6);
// Written out, because the macro has no argument for the resize flag. It opens page 3, the same as
// Keyboard.
const gallery::Page resized(
    u"CustomizeResized", [](HWND window) { OpenCustomize(window, 3, TRUE); }, 700, 560);

}
