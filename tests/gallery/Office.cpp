/*
 * Lays a frame window with a ribbon over the page's own window and shows it in several states, one
 * for each page. Every page goes through Open, which creates the application object on first use
 * and then a Frame, whose constructor builds the ribbon and the view. What has to be opened on
 * top, such as a dropped gallery or the File menu, follows 100 ms later from a timer on the frame.
 * Commands aren't carried out: Frame::OnCmdMsg writes those in its range into the title.
 */
#include "gallery/Office.h"

#include <cmath>

#include "app/ZynContextMenuManager.h"
#include "app/ZynWorkspace.h"
#include "controls/ZynToolTipCtrl.h"
#include "controls/ZynTooltipFactory.h"
#include "core/ZynCommonTools.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynGdiPainter.h"
#include "frames/ZynFrameWnd.h"
#include "gallery/FramePage.h"
#include "gallery/Gallery.h"
#include "gallery/Story.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonButtonsGroup.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonColorButton.h"
#include "ribbon/ZynRibbonFloaty.h"
#include "ribbon/ZynRibbonMainButton.h"
#include "ribbon/ZynRibbonPaletteButton.h"
#include "ribbon/ZynRibbonQATDefaultState.h"
#include "ribbon/ZynRibbonSeparator.h"
#include "ribbon/ZynRibbonUndoButton.h"

// A ribbon as an office program has it: galleries on its page and dropped down, colours, a list of actions to undo.
namespace
{

using namespace office;

// These ids are given to elements in AddHome and AddInsert, and OpenDropped finds the elements
// again by them. None may be 0, which OpenDropped takes as nothing to drop.
enum : UINT { Styles = 1100, Pictures, TextStyles, Ink, UndoList };

// Samples of paragraph styles
class StyleGallery : public CZynRibbonPaletteButton
{
    DECLARE_DYNCREATE(StyleGallery)

public:
    // DECLARE_DYNCREATE makes objects without arguments and so needs this constructor. It adds no
    // groups or items.
    StyleGallery() = default;
    explicit StyleGallery(UINT id) : CZynRibbonPaletteButton(id, u"Styles\nL", Brush, Brush, CSize(76, 46), 0)
    {
        // 4 + 8 = 12 samples, as many as the table in OnDrawPaletteIcon has entries. A new style
        // needs a change in both places.
        AddGroup(u"In This Document", 4);
        AddGroup(u"Recommended", 8);
        AddSubItem(new CZynRibbonButton(FirstCommand + 70, u"Create a Style...", Brush), -1, FALSE);
        AddSubItem(new CZynRibbonButton(FirstCommand + 71, u"Clear Formatting", Cut), -1, FALSE);
    }

    void OnDrawPaletteIcon(CDC* dc, CRect rect, int index, CZynRibbonPaletteIcon*, COLORREF text) override
    {
        struct Style {
            LPCTSTR name;
            int size, weight;
            BOOL italic;
            COLORREF color;
        };
        static constexpr Style styles[] = {{u"Normal", 12, 400, FALSE, NoColor},
                                           {u"No Spacing", 12, 400, FALSE, NoColor},
                                           {u"Heading 1", 15, 600, FALSE, RGB(0, 95, 165)},
                                           {u"Heading 2", 13, 600, FALSE, RGB(0, 120, 200)},
                                           {u"Title", 20, 300, FALSE, NoColor},
                                           {u"Subtitle", 13, 400, FALSE, RGB(130, 130, 130)},
                                           {u"Emphasis", 13, 400, TRUE, NoColor},
                                           {u"Strong", 13, 700, FALSE, NoColor},
                                           {u"Quote", 13, 400, TRUE, RGB(110, 110, 110)},
                                           {u"Caption", 11, 600, FALSE, RGB(110, 110, 110)},
                                           {u"Note", 12, 400, FALSE, RGB(20, 140, 70)},
                                           {u"Warning", 12, 700, FALSE, RGB(180, 40, 40)}};
        // An index without an entry leaves the icon blank.
        if (index < 0 || index >= int(std::size(styles)))
            return;
        const Style& style = styles[index];
        CFont font;
        // A negative height asks for the height of the characters rather than that of the line.
        // The sizes in the table are therefore pixels before scaling.
        font.CreateFont(-CZynCommonTools::ScaleByDpi(style.size, GetParentWnd()), 0, 0, 0, style.weight,
                        BYTE(style.italic), 0, 0, DEFAULT_CHARSET, 0, 0, 0, 0, u"Segoe UI");
        CRect sample = rect, name = rect;
        // The sample gets the upper six tenths and the name the rest. Of a height of 46, that is
        // 46 * 6 / 10 = 27 and 19.
        name.top = sample.bottom = rect.top + rect.Height() * 6 / 10;
        CFont* before = dc->SelectObject(&font);
        const COLORREF color = dc->GetTextColor();
        if (style.color != NoColor)
            dc->SetTextColor(style.color);
        // Comes after the style's colour is set, because that is the colour in which the sample is
        // drawn.
        KeepTextReadable(dc, sample);
        dc->DrawText(u"AaBbCc", sample, DT_SINGLELINE | DT_CENTER | DT_VCENTER);
        // The name is drawn in the font and colour that the caller had selected. The font must
        // also be out of the device context before its object is destroyed at the end of the
        // function.
        dc->SetTextColor(color);
        dc->SelectObject(before);
        KeepTextReadable(dc, name);
        dc->DrawText(style.name, name, DT_SINGLELINE | DT_CENTER | DT_VCENTER | DT_END_ELLIPSIS);
    }
};
IMPLEMENT_DYNCREATE(StyleGallery, CZynRibbonPaletteButton)

class Frame : public CZynFrameWnd
{
public:
    Frame(const CRect& place, BOOL backstage)
    {
        Create(nullptr, u"Coastal Walks", WS_OVERLAPPEDWINDOW | WS_CLIPCHILDREN, place);
        // Otherwise MFC would grey commands for which it finds no handler, and this frame has no
        // message map entries for its own.
        m_bAutoMenuEnable = FALSE;
        m_ribbon.Create(this);
        m_ribbon.SetImagesLuminosity(-1, TRUE); // inverts the dark images on dark themes
        m_mainButton.SetTabText(u"File");
        m_mainButton.SetKeys(u"F");
        m_ribbon.SetMainButton(&m_mainButton, CSize(45, 45));
        m_ribbon.SetTabStyleMainButton(TRUE, FALSE);
        m_ribbon.ShowMinimizeButton(TRUE, FALSE);
        m_ribbon.SetDisplayOptions(3);
        AddHome();
        AddInsert();
        AddOfficeFileMenu(m_ribbon, backstage);

        CZynRibbonQATDefaultState toolbar;
        // AddHome has given these three commands hidden elements, as no panel contains them.
        for (Image image : {Save, Undo, Redo})
            toolbar.AddCommand(Command(image));
        m_ribbon.SetQuickAccessDefaultState(toolbar);
        m_view = new Story; // goes with its window
        // The size is a placeholder. AFX_IDW_PANE_FIRST marks the view as the pane that fills what
        // the bars leave of the frame.
        m_view->Create(AfxRegisterWndClass(0, nullptr, ::GetSysColorBrush(COLOR_WINDOW)), u"", WS_CHILD | WS_VISIBLE,
                       CRect(0, 0, 1, 1), this, AFX_IDW_PANE_FIRST);
        SetActiveView(m_view, FALSE);
        m_ribbon.ForceRecalcLayout();
        ShowWindow(SW_SHOW);
        m_view->SetFocus();
    }

    CZynRibbonBar& Ribbon() { return m_ribbon; }

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        // The test of m_view matters because messages pass through here while the constructor is
        // still creating the frame, before there is a view.
        if (message == WM_CONTEXTMENU && m_view &&
            HWND(wParam) == m_view->m_hWnd) { // as if something were selected there
            CZynRibbonElementArray elements;
            // The cast gives the list a single type, which the loop needs. An id without an
            // element is left out of the floating bar.
            for (UINT id : {Command(Bold), Command(Italic), Command(Underline), UINT(Ink), Command(Copy)})
                if (CZynBaseRibbonElement* element = m_ribbon.FindByID(id, FALSE))
                    elements.Add(element);
            (new CZynRibbonFloaty)->ShowAt(&m_ribbon, elements, CPoint(lParam));
            // The message ends here, so the base class doesn't get to open a context menu of its
            // own.
            return 0;
        }
        return CZynFrameWnd::WindowProc(message, wParam, lParam);
    }

    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override
    {
        // TRUE reports the command as handled, which ends its routing. Commands outside the range
        // go to the base class.
        if (code == CN_COMMAND && id >= FirstCommand && id < FirstCommand + 1000) { // its title tells what arrived
            CString title;
            title.Format(u"Command %u, item %d", id, CZynRibbonPaletteButton::GetLastSelectedItem(id));
            SetWindowText(title);
            return TRUE;
        }
        if (code != CN_UPDATE_COMMAND_UI)
            return CZynFrameWnd::OnCmdMsg(id, code, extra, info);
        // With this notification, extra points to a CCmdUI. Each element that asks is enabled,
        // whatever its id, since the handlers that would normally decide don't exist here.
        static_cast<CCmdUI*>(extra)->Enable();
        return TRUE;
    }

private:
    void AddHome()
    {
        CZynRibbonCategory* home = m_ribbon.AddCategory(u"&Home", SmallImages, LargeImages);
        CZynRibbonPanel* clipboard = home->AddPanel(u"Clipboard");
        clipboard->EnableLaunchButton(FirstCommand + 50);
        clipboard->Add(New(Paste, u"Paste\nV"));
        clipboard->Add(New(Cut, u"Cut\nX", FALSE));
        clipboard->Add(New(Copy, u"Copy\nC", FALSE));
        clipboard->Add(New(Brush, u"Format Painter\nFP", FALSE));

        CZynRibbonPanel* font = home->AddPanel(u"Font");
        auto* styles = new CZynRibbonButtonsGroup;
        styles->AddButton(New(Bold, u"\n1", FALSE));
        styles->AddButton(New(Italic, u"\n2", FALSE));
        styles->AddButton(New(Underline, u"\n3", FALSE));
        styles->AddButton(NewInk());
        font->Add(styles);

        home->AddPanel(u"Styles")->Add(new StyleGallery(Styles));

        CZynRibbonPanel* editing = home->AddPanel(u"Editing");
        editing->Add(New(Find, u"Find and Replace\nFD"));
        for (Image image : {Save, Undo, Redo}) {
            constexpr LPCTSTR texts[] = {u"Save", u"Undo", u"Redo"};
            // Works only as long as Save, Undo and Redo follow each other in this order in Image,
            // since their distance from Save is the index.
            home->AddHidden(New(image, texts[image - Save]));
        }
    }

    // Builds the colour list and the groups separately, and they have to agree: 10 theme colours,
    // 5 rows of 10 shades and 10 standard colours make 70, just like the groups of 10, 50 and 10.
    // The order of the list decides which group a colour falls into.
    static CZynRibbonColorButton* NewInk()
    {
        auto* ink = new CZynRibbonColorButton(Ink, u"Font Color\nFC", FALSE, Brush, -1, RGB(200, 40, 40));
        ink->EnableAutomaticButton(u"&Automatic", RGB(0, 0, 0));
        ink->EnableOtherButton(u"&More Colors...");
        ink->SetDocumentColors(u"Document Colors");
        ink->SetColorBoxSize(CSize(22, 22));
        ink->m_nIconsInMenuRow = 10;
        constexpr COLORREF base[] = {RGB(255, 255, 255), RGB(0, 0, 0),      RGB(231, 230, 230), RGB(68, 84, 106),
                                     RGB(0, 120, 212),   RGB(216, 59, 1),   RGB(160, 160, 160), RGB(245, 170, 0),
                                     RGB(16, 124, 65),   RGB(135, 100, 184)};
        std::vector<COLORREF> colors(std::begin(base), std::end(base));
        // Moves each channel by the given part of its way towards other. For RGB(0, 120, 212), 255
        // and 0.8 this gives RGB(204, 228, 246), while 0 and 0.25 give RGB(0, 90, 159).
        const auto mixed = [](COLORREF color, int other, double part) {
            const auto mix = [&](int value) { return int(std::lround(value + (other - value) * part)); };
            return RGB(mix(GetRValue(color)), mix(GetGValue(color)), mix(GetBValue(color)));
        };
        // White can only get darker and black only lighter, so each has its own column. In the
        // first row white becomes 242 in each channel (255 * 0.95, rounded) and black 128 (255 *
        // 0.5, rounded up).
        constexpr struct {
            double usual, ofWhite, ofBlack; // lighter, or below 0 darker
        } rows[] = {
            {0.8, -0.05, 0.5}, {0.6, -0.15, 0.35}, {0.4, -0.25, 0.25}, {-0.25, -0.35, 0.15}, {-0.5, -0.5, 0.05}};
        for (const auto& row : rows)
            for (COLORREF color : base) {
                // The sign selects the target, 255 or 0, and the absolute value the part of the
                // way.
                const double shade = color == RGB(255, 255, 255) ? row.ofWhite : color == 0 ? row.ofBlack : row.usual;
                colors.push_back(mixed(color, shade > 0 ? 255 : 0, std::abs(shade)));
            }
        // Comes before the groups so that the three below are the only ones and their counts match
        // the list from its start.
        ink->Clear();
        ink->AddGroup(u"Theme Colors", 10);
        ink->AddGroup(u"", 50);
        ink->AddGroup(u"Standard Colors", 10);
        for (COLORREF color :
             {RGB(168, 30, 45), RGB(209, 52, 56), RGB(245, 170, 0), RGB(255, 225, 130), RGB(146, 195, 83),
              RGB(16, 124, 65), RGB(43, 136, 216), RGB(0, 120, 212), RGB(0, 60, 110), RGB(135, 100, 184)})
            colors.push_back(color);
        ink->SetColors(colors);
        ink->LockGroups();
        CArray<DWORD, DWORD> shades;
        // The low word is the first index and the high word the last. 10 to 59 are the fifty
        // shades, after the ten theme colours at 0 to 9.
        shades.Add(MAKELONG(10, 59));
        ink->SetShadeRanges(shades);
        return ink;
    }

    void AddInsert()
    {
        CZynRibbonCategory* insert = m_ribbon.AddCategory(u"&Insert", SmallImages, LargeImages);
        // The ids differ from the labels here: Pictures belongs to the Shapes gallery and
        // TextStyles to the one labelled Pictures. The pages at the end use the ids in the same
        // way.
        auto* shapes = new CZynRibbonPaletteButton(Pictures, u"Shapes\nS", Picture, Picture, SmallImages, 16);
        insert->AddPanel(u"Shapes")->Add(shapes);
        auto* large = new CZynRibbonPaletteButton(TextStyles, u"Pictures\nP", Chart, Chart, LargeImages, 32);
        large->m_bCheckBoxes = TRUE;
        large->m_bMenuResize = TRUE;
        insert->AddPanel(u"Pictures")->Add(large);
        auto* undo = new CZynRibbonUndoButton(UndoList, u"Undo\nU", Undo, Undo);
        for (LPCTSTR action : {u"Typing \"harbour\"", u"Bold", u"Paste", u"Typing", u"Cut"})
            undo->AddAction(action);
        insert->AddPanel(u"Undo")->Add(undo);
        insert->AddPanel(u"Links")->Add(New(Link, u"Hyperlink"));
    }

    CZynRibbonMainButton m_mainButton;
    CZynRibbonBar m_ribbon;
    Story* m_view = nullptr;
};

// Its recent files are those of its document folder. The workspace knows which are pinned.
class Program : public CWinApp, public CZynWorkspace
{
public:
    Program() : CWinApp(u"Office")
    {
        // Creates the list of recent files, with room for nine, so it has to come before the names
        // are added. Each new name goes to the top, which leaves the last one first.
        LoadStdProfileSettings(9);
        for (LPCTSTR name : {u"Budget.odt", u"Invitation & Menu.odt", u"Coastal Walks.odt", u"Tide Tables 2027.ods"})
            AddToRecentFileList(CString(u"/home/anna/Documents/") + name);
    }
};

Frame* Open(HWND window, BOOL backstage = FALSE)
{
    // Static, so that the first call creates them and later ones use them again. MFC allows a
    // single CWinApp, and it has to exist before the frame is created.
    static Program app;
    static CZynContextMenuManager menus;
    static CZynTooltipFactory factory;
    factory.SetTooltipParams(CZynTooltipFactory::AllKinds, RUNTIME_CLASS(CZynToolTipCtrl));
    CRect place;
    ::GetWindowRect(window, place); // it lies over the page's own window
    auto* frame = new Frame(place, backstage);
    // OfficeSimplified gets back to the frame through this pointer.
    app.m_pMainWnd = frame;
    gallery::ComeToFront(app.m_pMainWnd->m_hWnd);
    return frame;
}

// What an element drops, with its page shown
void OpenDropped(HWND window, int category, UINT id)
{
    // A timer callback is a plain function pointer, so the lambda can't capture anything and finds
    // its arguments in these statics. A second call before the timer fires would replace them for
    // both.
    static int page;
    static UINT command;
    page = category;
    command = id;
    ::SetTimer(Open(window)->m_hWnd, 78, 100, [](HWND own, UINT, UINT_PTR timer, DWORD) {
        ::KillTimer(own, timer);
        // The timer belongs to the frame and not to the page's window, so the handle leads
        // straight to the Frame object.
        CZynRibbonBar& ribbon = static_cast<Frame*>(CWnd::FromHandlePermanent(own))->Ribbon();
        // The category comes first, because an element can drop its list in the right place only
        // once its page is shown.
        ribbon.SetActiveCategory(ribbon.GetCategory(page));
        if (CZynBaseRibbonElement* element = command ? ribbon.FindByID(command) : nullptr)
            element->ShowPopupMenu();
    });
}

// What the File button opens
void OpenFileMenu(HWND window, BOOL backstage)
{
    ::SetTimer(Open(window, backstage)->m_hWnd, 78, 100, [](HWND own, UINT, UINT_PTR timer, DWORD) {
        ::KillTimer(own, timer);
        static_cast<Frame*>(CWnd::FromHandlePermanent(own))->Ribbon().GetMainButton()->ShowMainMenu();
    });
}

// Its page for printing
void OpenPrintPage(HWND window)
{
    ::SetTimer(Open(window, TRUE)->m_hWnd, 78, 100, [](HWND own, UINT, UINT_PTR timer, DWORD) {
        ::KillTimer(own, timer);
        // Belongs to the backstage view, which is why this page opens its frame with TRUE.
        static_cast<Frame*>(CWnd::FromHandlePermanent(own))->Ribbon().ShowBackstagePrintPage();
    });
}

gallery::Page pageMenu(
    u"OfficeMenu", [](HWND window) { OpenFileMenu(window, FALSE); }, 1160, 480);
gallery::Page pageBackstage(
    u"OfficeBackstage", [](HWND window) { OpenFileMenu(window, TRUE); }, 1160, 480);
gallery::Page pagePrint(u"OfficePrint", OpenPrintPage, 1160, 780);
// Category 0 is Home and 1 is Insert, in the order in which the constructor adds them. The command
// 0 drops nothing.
gallery::Page page(
    u"Office", [](HWND window) { OpenDropped(window, 0, 0); }, 1160, 480);
gallery::Page pageSimplified(
    u"OfficeSimplified",
    [](HWND window) {
        OpenDropped(window, 0, 0);
        // The frame exists as soon as OpenDropped returns, so the mode changes at once, before the
        // timer selects the category.
        static_cast<Frame*>(AfxGetApp()->m_pMainWnd)->Ribbon().SetSimplifiedMode(TRUE);
    },
    1160, 480);
gallery::Page pageInsert(
    u"OfficeInsert", [](HWND window) { OpenDropped(window, 1, 0); }, 1160, 480);
// The category has to be the one that holds the element: Styles and Ink are on Home, the other
// three on Insert.
gallery::Page pageStyles(
    u"OfficeStyles", [](HWND window) { OpenDropped(window, 0, Styles); }, 1160, 480);
gallery::Page pagePictures(
    u"OfficePictures", [](HWND window) { OpenDropped(window, 1, TextStyles); }, 1160, 480);
gallery::Page pageInk(
    u"OfficeColors", [](HWND window) { OpenDropped(window, 0, Ink); }, 1160, 480);
gallery::Page pageUndo(
    u"OfficeUndo", [](HWND window) { OpenDropped(window, 1, UndoList); }, 1160, 480);
gallery::Page pageShapes(
    u"OfficeShapes", [](HWND window) { OpenDropped(window, 1, Pictures); }, 1160, 480);

}
