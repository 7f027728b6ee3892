/*
 * Builds a frame window with a ribbon in its caption and registers gallery pages that show it in
 * different states. A page's function gets the page's window, Open makes a Frame over that
 * window's rectangle, and the page then changes what it needs through Frame::Ribbon. States that
 * need a visible ribbon and a running message loop, such as key tips, an open category or a modal
 * dialog, are started by a one-shot timer on the frame. OpenCustomized first sets up the managers,
 * the registry key and the image strips, and then either loads the kept arrangement or opens a
 * dialog.
 */
#include "app/ZynContextMenuManager.h"
#include "app/ZynKeyboardManager.h"
#include "controls/ZynToolTipCtrl.h"
#include "controls/ZynTooltipFactory.h"
#include "core/ZynCommonTools.h"
#include "frames/ZynFrameWnd.h"
#include "gallery/FramePage.h"
#include "gallery/Gallery.h"
#include "gallery/Office.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonButtonsGroup.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonMainButton.h"
#include "ribbon/ZynRibbonQATDefaultState.h"
#include "ribbon/customize/ZynRibbonCustomize.h"
#include "ribbon/customize/ZynRibbonKeyboardDlg.h"
#include "theme/ZynVisualManager.h"
#include "theme/ZynVisualManagerXP.h"

// A frame with a ribbon for its caption: two pages, the tools of a context, commands at hand in the caption. A double
// click on a tab minimizes it; the right mouse button offers the rest.
namespace
{

using namespace office;

// AddPictureTools files its category under the number PictureTools and the constructor shows it by
// the same number, so both must use one value.
enum : UINT { CaptionPicture = 905, PictureTools = 7 };

class Frame : public CZynFrameWnd
{
public:
    // The order counts: the window comes before its children, the categories before the toolbar
    // and the context that refer to them, and a single layout pass follows all changes, so the
    // window first appears in its final shape.
    Frame(const CRect& place, BOOL context, BOOL minimized)
    {
        Create(nullptr, u"Fox and Dog", WS_OVERLAPPEDWINDOW | WS_CLIPCHILDREN, place);
        // With automatic enabling on, an MFC frame grays the commands that have no handler, and
        // here the buttons have none.
        m_bAutoMenuEnable = FALSE;
        // The command field of ACCEL is a WORD, and braces reject an implicit narrowing of a value
        // that isn't constant, hence the casts.
        ACCEL keys[] = {{FVIRTKEY | FCONTROL, u'V', WORD(Command(Paste))},
                        {FVIRTKEY | FCONTROL, u'S', WORD(Command(Save))}};
        m_hAccelTable = ::CreateAcceleratorTableW(keys, int(std::size(keys)));
        m_ribbon.Create(this);
        m_ribbon.SetImagesLuminosity(-1, TRUE); // inverts the dark images on dark themes
        m_mainButton.SetTabText(u"File");
        m_mainButton.SetKeys(u"F");
        m_ribbon.SetMainButton(&m_mainButton, CSize(45, 45));
        m_ribbon.SetTabStyleMainButton(TRUE, FALSE);
        m_ribbon.ShowMinimizeButton(TRUE, FALSE);
        AddMainMenu();
        AddHome();
        AddInsert();
        AddPictureTools();

        // The toolbar is given command numbers only. AddHome adds hidden buttons for the same
        // three images, with their texts, because Undo and Redo stand on no panel.
        CZynRibbonQATDefaultState toolbar;
        for (Image image : {Save, Undo, Redo})
            toolbar.AddCommand(Command(image));
        m_ribbon.SetQuickAccessDefaultState(toolbar);
        // The size of one pixel doesn't matter: the number AFX_IDW_PANE_FIRST marks the view as
        // the pane that the frame's layout stretches over the space left by the bars.
        m_view.Create(AfxRegisterWndClass(0, nullptr, ::GetSysColorBrush(COLOR_WINDOW)), u"", WS_CHILD | WS_VISIBLE,
                      CRect(0, 0, 1, 1), this, AFX_IDW_PANE_FIRST);
        if (context)
            m_ribbon.ShowContextCategories(PictureTools);
        // This flips the state instead of setting it, so it counts on a new ribbon being expanded.
        if (minimized)
            m_ribbon.ToggleMinimize();
        m_ribbon.ForceRecalcLayout();
        ShowWindow(SW_SHOW);
        m_view.SetFocus();
    }

    CZynRibbonBar& Ribbon() { return m_ribbon; }

    // Sets the flag first, so that DestroyWindow will save, then reads what an earlier run saved.
    // The loaded state can change the space the ribbon takes, so the frame is laid out again.
    void KeepRibbon() // from run to run
    {
        m_keep = TRUE;
        m_ribbon.LoadState(nullptr);
        RecalcLayout();
    }

    // Saves before the base call, because destroying the frame destroys the ribbon's window too.
    // Without KeepRibbon nothing is written, so the other pages leave the kept arrangement alone.
    BOOL DestroyWindow() override
    {
        if (m_keep)
            m_ribbon.SaveState(nullptr);
        return CZynFrameWnd::DestroyWindow();
    }

protected:
    // Only for CN_UPDATE_COMMAND_UI is extra treated as a CCmdUI, so the test must stay ahead of
    // the cast. Returning TRUE marks the request as handled, and every command stays enabled.
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override
    {
        if (code != CN_UPDATE_COMMAND_UI)
            return CZynFrameWnd::OnCmdMsg(id, code, extra, info);
        static_cast<CCmdUI*>(extra)->Enable();
        return TRUE;
    }

private:
    // Fills panel 0, which the main category brings with it, instead of adding one. Save As and
    // Open borrow the images of Copy and Find.
    void AddMainMenu()
    {
        CZynRibbonCategory* menu = m_ribbon.AddMainCategory(u"File", SmallImages, LargeImages);
        CZynRibbonPanel* panel = menu->GetPanel(0);
        panel->Add(New(Save, u"&Save"));
        panel->Add(New(Copy, u"Save &As"));
        panel->Add(New(Find, u"&Open"));
    }

    void AddHome()
    {
        CZynRibbonCategory* home = m_ribbon.AddCategory(u"&Home", SmallImages, LargeImages);
        CZynRibbonPanel* clipboard = home->AddPanel(u"Clipboard");
        clipboard->EnableLaunchButton(FirstCommand + 50);
        // The line feed parts the label from the letters of the key tip: "Paste\nV" shows Paste
        // and answers to V.
        clipboard->Add(New(Paste, u"Paste\nV"));
        // Element 0 is Paste because it was added first to an empty panel. Anything added ahead of
        // it would take over this tooltip and description.
        clipboard->GetElement(0)->SetToolTipText(u"Paste (Ctrl+V)");
        clipboard->GetElement(0)->SetDescription(u"Puts the contents of the clipboard where the caret is.");
        clipboard->Add(New(Cut, u"Cut\nX", FALSE));
        clipboard->Add(New(Copy, u"Copy\nC", FALSE));
        clipboard->Add(New(Brush, u"Format Painter\nFP", FALSE));

        CZynRibbonPanel* font = home->AddPanel(u"Font");
        auto* styles = new CZynRibbonButtonsGroup;
        for (Image image : {Bold, Italic, Underline})
            styles->AddButton(New(image, u"", FALSE));
        font->Add(styles);

        CZynRibbonPanel* editing = home->AddPanel(u"Editing");
        editing->Add(New(Find, u"Find and Replace\nFD"));
        for (Image image : {Save, Undo, Redo}) {
            // The index works only while Save, Undo and Redo follow each other in Image: Undo -
            // Save is 1 and picks the second text, Redo - Save is 2 and picks the third.
            constexpr LPCTSTR texts[] = {u"Save", u"Undo", u"Redo"};
            home->AddHidden(New(image, texts[image - Save]));
        }
    }

    void AddInsert()
    {
        CZynRibbonCategory* insert = m_ribbon.AddCategory(u"&Insert", SmallImages, LargeImages);
        insert->AddPanel(u"Tables")->Add(New(Table, u"Table"));
        CZynRibbonPanel* illustrations = insert->AddPanel(u"Illustrations");
        illustrations->Add(New(Picture, u"Picture"));
        illustrations->Add(New(Chart, u"Chart"));
        insert->AddPanel(u"Links")->Add(New(Link, u"Hyperlink"));
    }

    // The category is made on every page but stays unseen until ShowContextCategories is called
    // with its number.
    void AddPictureTools()
    {
        constexpr int orange = 2;
        CZynRibbonCategory* format =
            m_ribbon.AddContextCategory(u"&Format", u"Picture Tools", PictureTools, orange, SmallImages, LargeImages);
        format->AddPanel(u"Adjust")->Add(New(Picture, u"Change Picture"));
    }

    // Declared before the ribbon, which is given its address, so that it is destroyed after the
    // ribbon.
    CZynRibbonMainButton m_mainButton;
    CZynRibbonBar m_ribbon;
    CWnd m_view;
    BOOL m_keep = FALSE;
};

Frame* Open(HWND window, BOOL context, BOOL minimized = FALSE)
{
    // Built on the first call and ahead of the frame, since MFC code reaches the application
    // through AfxGetApp. Being static, it outlives the call, as the message loop needs.
    static CWinApp app(u"Ribbon");
    static CZynTooltipFactory factory;
    factory.SetTooltipParams(CZynTooltipFactory::AllKinds, RUNTIME_CLASS(CZynToolTipCtrl));
    CRect place;
    ::GetWindowRect(window, place); // it lies over the page's own window
    auto* frame = new Frame(place, context, minimized);
    app.m_pMainWnd = frame;
    gallery::ComeToFront(app.m_pMainWnd->m_hWnd);
    return frame;
}

gallery::Page page(
    u"Ribbon", [](HWND window) { Open(window, FALSE); }, 640, 320);
gallery::Page pageContext(
    u"RibbonContext", [](HWND window) { Open(window, TRUE); }, 640, 320);
gallery::Page pageTouch( // with room for fingers
    u"RibbonTouch", [](HWND window) { Open(window, TRUE)->GetFrameSupport()->SetInputMode(1); }, 900, 380);
gallery::Page pagePicture( // behind the caption
    u"RibbonPicture",
    [](HWND window) {
        // A reference, because the picture must go into the ribbon's own strip and not into a
        // copy. The image size is set before the load, as for the other strips here.
        CZynImageStrip& picture = Open(window, FALSE)->Ribbon().m_captionImages[0];
        picture.m_sizeImage = CSize(260, 34);
        picture.Load(CaptionPicture);
    },
    640, 320);
gallery::Page pageMinimized(
    u"RibbonMinimized", [](HWND window) { Open(window, FALSE, TRUE); }, 640, 320);
gallery::Page pageNarrow(
    u"RibbonNarrow",
    [](HWND window) {
        CZynRibbonBar& ribbon = Open(window, FALSE)->Ribbon();
        for (LPCTSTR name : {u"Styles\nZS", u"Proofing\nZP"}) {
            CZynRibbonPanel* panel = ribbon.GetActiveCategory()->AddPanel(name);
            // Adding 60 keeps these numbers apart from FirstCommand + Chart and its like. Both
            // panels use the same three numbers, so equal buttons on them send the same command.
            panel->Add(new CZynRibbonButton(FirstCommand + 60 + Chart, u"Chart\nC", Chart, Chart));
            panel->Add(new CZynRibbonButton(FirstCommand + 60 + Link, u"Link\nL", Link, Link));
            panel->Add(new CZynRibbonButton(FirstCommand + 60 + Table, u"Table\nT", Table, Table));
        }
        ribbon.SetQuickAccessToolbarOnTop(FALSE);
        // The constructor's layout ran before these panels existed and while the toolbar was still
        // on top, so another pass is needed.
        ribbon.ForceRecalcLayout();
    },
    310, 240);
// Letters of the whole ribbon, then those of its page
void OpenKeyTips(HWND window, BOOL category)
{
    // A timer function is a plain function pointer, so its lambda can't capture anything; the
    // static carries the choice over to it. It is assigned on each call, not only initialized on
    // the first.
    static BOOL ofCategory;
    ofCategory = category;
    ::SetTimer(Open(window, FALSE)->m_hWnd, 78, 100, [](HWND own, UINT, UINT_PTR timer, DWORD) {
        ::KillTimer(own, timer);
        // The timer belongs to the frame's window, so the permanent handle map leads back to the
        // Frame object and the cast holds.
        CZynRibbonBar& ribbon = static_cast<Frame*>(CWnd::FromHandlePermanent(own))->Ribbon();
        ribbon.ShowKeyTips(ofCategory ? ribbon.GetActiveCategory() : nullptr, TRUE);
    });
}

gallery::Page pageKeyTips(
    u"RibbonKeyTips", [](HWND window) { OpenKeyTips(window, FALSE); }, 640, 320);
gallery::Page pageCategoryKeyTips(
    u"RibbonCategoryKeyTips", [](HWND window) { OpenKeyTips(window, TRUE); }, 640, 320);
// A minimized ribbon with a page open over the window, and the application menu
gallery::Page pageOpen(
    u"RibbonOpenPage",
    [](HWND window) {
        ::SetTimer(Open(window, FALSE, TRUE)->m_hWnd, 78, 100, [](HWND own, UINT, UINT_PTR timer, DWORD) {
            ::KillTimer(own, timer);
            CZynRibbonBar& ribbon = static_cast<Frame*>(CWnd::FromHandlePermanent(own))->Ribbon();
            ribbon.SetActiveCategory(ribbon.GetCategory(1), FALSE);
        });
    },
    640, 320);
gallery::Page pageMenu(
    u"RibbonMainMenu",
    [](HWND window) {
        ::SetTimer(Open(window, FALSE)->m_hWnd, 78, 100, [](HWND own, UINT, UINT_PTR timer, DWORD) {
            ::KillTimer(own, timer);
            static_cast<Frame*>(CWnd::FromHandlePermanent(own))->Ribbon().GetMainButton()->DoDefaultAction();
        });
    },
    640, 320);
gallery::Page pageXP(
    u"RibbonXP",
    [](HWND window) {
        // Set before the frame is made, so that the ribbon is built and laid out under this theme
        // from the start.
        CZynVisualManager::SetManagerClass(RUNTIME_CLASS(CZynVisualManagerXP));
        Open(window, TRUE);
    },
    640, 320);

// The ribbon as users arrange it: by its context menu, kept from run to run. The other pages show the dialog.
void OpenCustomized(HWND window, int sheetPage = -1, BOOL themedDialogs = TRUE)
{
    static CZynContextMenuManager menus;
    static CZynKeyboardManager keyboard;
    static int shownPage = sheetPage;
    Frame* frame = Open(window, FALSE);
    // This must follow Open, which creates the application object, and precede KeepRibbon, which
    // reads the stored state.
    AfxGetApp()->SetRegistryKey(u"Ribbon");
    SystemInfo().m_bThemedDialogs = themedDialogs;
    CZynRibbonBar& ribbon = frame->Ribbon();
    ribbon.EnableCustomization();
    ribbon.m_customImages.m_sizeImage = CSize(16, 16);
    ribbon.m_customImages.Load(SmallImages);
    ribbon.m_customLargeImages.m_sizeImage = CSize(32, 32);
    ribbon.m_customLargeImages.Load(LargeImages);
    // A negative page means no dialog: the user arranges the ribbon by its context menu, and this
    // page alone loads and saves the result.
    if (sheetPage < 0) {
        frame->KeepRibbon();
        return;
    }
    ::SetTimer(frame->m_hWnd, 78, 100, [](HWND own, UINT, UINT_PTR timer, DWORD) {
        ::KillTimer(own, timer);
        CZynRibbonBar& bar = static_cast<Frame*>(CWnd::FromHandlePermanent(own))->Ribbon();
        if (shownPage == 2) {
            // DoModal runs a message loop of its own. Had the timer not been killed above, it
            // would fire again in there and open a second dialog over the first.
            CZynRibbonKeyboardDlg(&bar, bar.GetParentFrame()).DoModal();
            return;
        }
        // Page 0 passes TRUE and shows the toolbar's commands, page 1 passes FALSE and shows the
        // tabs; page 2 has returned above.
        CZynRibbonCustomize(bar.GetParentFrame(), &bar, shownPage == 0).DoModal();
    });
}

gallery::Page pageCustomized(
    u"RibbonCustomized", [](HWND window) { OpenCustomized(window); }, 640, 320);
gallery::Page pageToolbarDialog(
    u"RibbonCustomizeToolbar", [](HWND window) { OpenCustomized(window, 0); }, 960, 700);
gallery::Page pageRibbonDialog(
    u"RibbonCustomizeTabs", [](HWND window) { OpenCustomized(window, 1); }, 960, 700);
gallery::Page pagePlainToolbarDialog(
    u"RibbonCustomizeToolbarPlain", [](HWND window) { OpenCustomized(window, 0, FALSE); }, 960, 700);
gallery::Page pagePlainRibbonDialog(
    u"RibbonCustomizeTabsPlain", [](HWND window) { OpenCustomized(window, 1, FALSE); }, 960, 700);
gallery::Page pageKeysDialog(
    u"RibbonKeys", [](HWND window) { OpenCustomized(window, 2); }, 900, 560);
}
