/*
 * Builds an office window from a ribbon description kept as a resource: the loader reads the text
 * into a model, and the builder makes the elements of the ribbon and the status bar from it. The
 * frame then adds what the text leaves to the program, such as backstage pages and undo actions,
 * and loads the user's arrangement last. Text and code meet only in the command numbers. OnCommand
 * changes the letter or the state kept in m_on, m_unit and m_zoom; OnCmdMsg shows the switches and
 * the unit when the framework asks, while ShowZoom sets the sliders itself.
 */
#include <set>

#include "app/ZynContextMenuManager.h"
#include "app/ZynKeyboardManager.h"
#include "app/ZynWorkspace.h"
#include "controls/ZynToolTipCtrl.h"
#include "controls/ZynTooltipFactory.h"
#include "core/ZynSystemInfo.h"
#include "dialogs/ZynPropertyPage.h"
#include "editor/ZynEditView.h"
#include "frames/ZynFrameWnd.h"
#include "gallery/FramePage.h"
#include "gallery/Gallery.h"
#include "ribbon/ZynRibbonBackstagePagePrint.h"
#include "ribbon/ZynRibbonBackstagePageRecent.h"
#include "ribbon/ZynRibbonBackstageViewItem.h"
#include "ribbon/ZynRibbonFloaty.h"
#include "ribbon/ZynRibbonSlider.h"
#include "ribbon/ZynRibbonStatusBar.h"
#include "ribbon/ZynRibbonUndoButton.h"
#include "ribbon/customize/ZynRibbonCustomize.h"
#include "ribbon/description/ZynRibbonBuilder.h"
#include "ribbon/description/ZynRibbonInfoLoader.h"

// A whole ribbon of an office program, and its status bar, from the text of Ribbon.xml, around a letter that is
// written. The user arranges it; it is kept from run to run.
namespace
{

enum : UINT { Description = 904, SmallImages = 901, LargeImages = 902, GeneralPage = 910, InfoPage = 911 };

// Commands of the text that answer here
enum : UINT { Paste = 1000, Cut, Copy, Bold = 1004, Italic, Underline, Table = 1008, Undo = 1013, Redo };
// The code tests Ruler to NavigationPane and Centimetres to Points as ranges, so the values must
// stay in this order. The first range is 1060 to 1062 and takes in 1061, which has no name here;
// the second begins right after it at 1063.
enum : UINT { FontName = 1040, FontSize, TextColor, Ruler = 1060, NavigationPane = 1062, Centimetres, Inches, Points };
enum : UINT { TableTools = 7, DeleteTable = 1080 };
enum : UINT { Zoom = 1070, Options = 1093, Exit = 1094, ShowInfo = 1200, ShowRecent, ShowPrint, ShowShare, Close };

// Adds nothing to the edit view but the runtime class, through which the frame creates it with
// CreateObject.
class Letter : public CZynEditView
{
    DECLARE_DYNCREATE(Letter)
};
IMPLEMENT_DYNCREATE(Letter, CZynEditView)

class Frame : public CZynFrameWnd
{
public:
    Frame(const CRect& place, BOOL backstage)
    {
        Create(nullptr, u"Letter", WS_OVERLAPPEDWINDOW | WS_CLIPCHILDREN, place);
        m_bAutoMenuEnable = FALSE;
        ACCEL keys[] = {{FVIRTKEY | FCONTROL, u'B', Bold}, {FVIRTKEY | FCONTROL, u'I', Italic}};
        m_hAccelTable = ::CreateAcceleratorTableW(keys, int(std::size(keys)));
        m_ribbon.Create(this);
        m_ribbon.SetTabStyleMainButton(TRUE, FALSE);
        m_ribbon.ShowMinimizeButton(TRUE, FALSE);
        m_ribbon.SetDisplayOptions(3);
        m_status.Create(this);
        CZynRibbonXmlModel model;
        CZynRibbonInfoLoader loader(&model, CZynRibbonXmlModel::RibbonBar | CZynRibbonXmlModel::StatusBar);
        // If the resource can't be read, both bars stay without the described elements. The steps
        // below bear that, since they look their commands up and pass over those not found.
        if (loader.ReadFromResource(MAKEINTRESOURCEW(Description))) {
            CZynRibbonBuilder builder(model);
            builder.ConstructRibbonBar(m_ribbon);
            builder.ConstructStatusBar(m_status);
        }
        // The pages hang on commands that the builder has just made, so this can't come earlier.
        AddBackstagePages();
        m_ribbon.SetBackstageEnabled(backstage);
        m_ribbon.EnableCustomization();
        m_ribbon.m_customImages.m_sizeImage = CSize(16, 16);
        m_ribbon.m_customImages.Load(SmallImages);
        m_ribbon.m_customLargeImages.m_sizeImage = CSize(32, 32);
        m_ribbon.m_customLargeImages.Load(LargeImages);

        m_view = static_cast<Letter*>(RUNTIME_CLASS(Letter)->CreateObject()); // goes with its window
        m_view->m_bDefaultFont = TRUE;
        m_view->Create(nullptr, u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 1, 1), this, AFX_IDW_PANE_FIRST);
        // The other methods take an active view as the sign that m_view can be used. An MFC view
        // withdraws as the active one when its window is destroyed, so the test also holds while
        // the frame closes.
        SetActiveView(m_view, FALSE);
        m_view->GetEditCtrl()->SetWindowText(
            u"Dear Anna,\r\n\r\nthe boat leaves at nine, and the tide is with us. Bring "
            u"a warm coat & the good map.\r\n\r\nYours, Tom\r\n");
        // Loaded once all elements, pages and images are in place, so that the kept arrangement
        // meets the complete ribbon.
        m_ribbon.LoadState(nullptr);
        m_ribbon.ForceRecalcLayout();
        ShowWindow(SW_SHOW);
        m_view->SetFocus();
    }

    BOOL DestroyWindow() override
    {
        // The ribbon's window goes down with the frame, so its state is saved before the base
        // call.
        m_ribbon.SaveState(nullptr);
        return CZynFrameWnd::DestroyWindow();
    }

protected:
    // Beside what the mouse has selected
    BOOL PreTranslateMessage(MSG* msg) override
    {
        const HWND edit = GetActiveView() ? m_view->GetEditCtrl()->GetSafeHwnd() : nullptr;
        const BOOL done = CZynFrameWnd::PreTranslateMessage(msg);
        // The edit hasn't received the button's release yet, as this runs ahead of dispatching.
        // The posted message arrives afterwards, when the selection is settled, and WindowProc
        // then decides whether to show the floating bar.
        if (!done && msg->message == WM_LBUTTONUP && msg->hwnd == edit)
            PostMessage(WM_APP);
        return done;
    }

    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        if (message == WM_APP && GetActiveView() && m_view->GetEditCtrl()->HasSelection()) {
            CZynRibbonElementArray elements;
            // The numbers come from different unnamed enums, and a braced list needs one type,
            // hence the casts. A command that the ribbon lacks is simply left out of the bar.
            for (UINT id : {UINT(FontName), UINT(FontSize), UINT(Bold), UINT(Italic), UINT(TextColor), UINT(Copy)})
                if (CZynBaseRibbonElement* element = m_ribbon.FindByID(id, FALSE))
                    elements.Add(element);
            CPoint cursor;
            GetCursorPos(&cursor);
            (new CZynRibbonFloaty)->ShowAt(&m_ribbon, elements, cursor);
            return 0;
        }
        return CZynFrameWnd::WindowProc(message, wParam, lParam);
    }

    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override
    {
        const UINT id = LOWORD(wParam);
        CZynEditCtrl* edit = GetActiveView() ? m_view->GetEditCtrl() : nullptr;
        // A nonzero lParam means that a control sent the message and not a menu, a key or the
        // ribbon, so its number isn't taken for a command here.
        if (lParam || !edit)
            return CZynFrameWnd::OnCommand(wParam, lParam);
        // For a switch, erase returns 1 if it was on, and the chain runs on without meeting
        // another match; it returns 0 if it was off, and the insert turns it on. Bold starts in
        // m_on, so the first press removes it and the second puts it back.
        if (id >= Centimetres && id <= Points)
            m_unit = id;
        else if (IsSwitch(id) && !m_on.erase(id))
            m_on.insert(id);
        else if (id == Cut)
            edit->Cut();
        else if (id == Copy)
            edit->Copy();
        else if (id == Paste)
            edit->Paste();
        else if (id == Undo)
            edit->Undo();
        else if (id == Table || id == DeleteTable)
            m_ribbon.ShowContextCategories(TableTools, id == Table);
        else if (id == Zoom)
            ShowZoom();
        else if (id == Options)
            CZynRibbonCustomize(this, &m_ribbon, FALSE).DoModal();
        else if (id == Exit || id == Close)
            PostMessage(WM_CLOSE);
        // The base class still gets the command, whatever was done above. For that reason Exit and
        // Close only post WM_CLOSE: the frame must outlive this call.
        return CZynFrameWnd::OnCommand(wParam, lParam);
    }

    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override
    {
        if (code != CN_UPDATE_COMMAND_UI)
            return CZynFrameWnd::OnCmdMsg(id, code, extra, info);
        auto* item = static_cast<CCmdUI*>(extra);
        // Everything but Redo is enabled. The switches show what m_on holds, and of the three
        // units only the one equal to m_unit gets its radio mark.
        item->Enable(id != Redo);
        if (IsSwitch(id))
            item->SetCheck(m_on.contains(id));
        else if (id >= Centimetres && id <= Points)
            item->SetRadio(id == m_unit);
        return TRUE;
    }

private:
    static BOOL IsSwitch(UINT id) { return (id >= Bold && id <= Underline) || (id >= Ruler && id <= NavigationPane); }

    // The text names the commands; what they show is the program's.
    void AddBackstagePages()
    {
        // Hands the page to the button with this number. If there is none, or the element is of
        // another kind, nobody else would own the page, so it is deleted here.
        const auto add = [this](UINT id, CZynRibbonBackstageViewItemForm* page) {
            if (auto* command = DYNAMIC_DOWNCAST(CZynRibbonButton, m_ribbon.FindByID(id, FALSE)))
                command->AddSubItem(page);
            else
                delete page;
        };
        add(ShowInfo, new CZynRibbonBackstageViewItemForm(InfoPage));
        add(ShowRecent, new CZynRibbonBackstageViewItemForm(0, RUNTIME_CLASS(CZynRibbonBackstagePageRecent)));
        auto* print = new CZynRibbonBackstageViewItemForm(0, RUNTIME_CLASS(CZynRibbonBackstagePagePrint));
        print->SetTitle(u"Letter"); // the page itself begins with "Print"
        add(ShowPrint, print);
        // The sheet gets only the addresses of these pages, so they must outlive this method;
        // being static, they do.
        static CZynPropertyPage general(GeneralPage), details(InfoPage);
        auto* sheet = new CZynRibbonBackstageViewItemPropertySheet;
        sheet->AddPage(&general);
        sheet->AddPage(&details);
        add(ShowShare, sheet);
        if (auto* undo = DYNAMIC_DOWNCAST(CZynRibbonUndoButton, m_ribbon.FindByID(Undo, FALSE, TRUE)))
            for (LPCTSTR action : {u"Typing \"map\"", u"Bold", u"Paste", u"Typing", u"Cut"})
                undo->AddAction(action);
    }

    // The two bars don't know each other.
    void ShowZoom()
    {
        CZynRibbonElementArray sliders;
        m_ribbon.CollectByID(Zoom, sliders, TRUE); // with that of an open popup
        // If this yields null, the loops below skip it, since DYNAMIC_DOWNCAST passes null on.
        sliders.Add(m_status.FindElement(Zoom));
        int zoom = m_zoom;
        // The slider that the user moved is the one that differs from m_zoom. With m_zoom at 100
        // and the status bar's slider at 150, zoom becomes 150, and the second loop gives all
        // sliders the label "150%" and that position. Afterwards they agree again, which the next
        // search for a difference relies on.
        for (CZynBaseRibbonElement* element : sliders)
            if (auto* slider = DYNAMIC_DOWNCAST(CZynRibbonSlider, element); slider && slider->GetPos() != m_zoom)
                zoom = slider->GetPos();
        m_zoom = zoom;
        CString text;
        text.Format(u"%d%%", zoom);
        for (CZynBaseRibbonElement* element : sliders)
            if (auto* slider = DYNAMIC_DOWNCAST(CZynRibbonSlider, element)) {
                slider->SetSecondLabel(text);
                slider->SetPos(zoom);
            }
    }

    CZynRibbonBar m_ribbon;
    CZynRibbonStatusBar m_status;
    Letter* m_view = nullptr;
    std::set<UINT> m_on = {Bold, Ruler};
    UINT m_unit = Centimetres;
    int m_zoom = 100;
};

class Program : public CWinApp, public CZynWorkspace
{
public:
    // The registry key comes first because LoadStdProfileSettings reads the recent files from
    // under it, and that call in turn makes the list, here of at most nine, which the loop fills.
    // A file added goes to the top, so the last name stands first.
    Program() : CWinApp(u"Letters")
    {
        SetRegistryKey(u"Gallery");
        LoadStdProfileSettings(9);
        for (LPCTSTR name : {u"Budget.odt", u"Invitation & Menu.odt", u"Letter.odt", u"letter.odt"})
            AddToRecentFileList(CString(u"/home/anna/Documents/") + name);
    }
};

void Open(HWND window, BOOL backstage)
{
    // The application object comes first and the frame last, because the frame's constructor
    // already loads the kept state and counts on the application and the managers.
    static Program app;
    static CZynContextMenuManager menus;
    static CZynKeyboardManager keyboard;
    static CZynTooltipFactory factory;
    SystemInfo().m_bThemedDialogs = TRUE;
    factory.SetTooltipParams(CZynTooltipFactory::AllKinds, RUNTIME_CLASS(CZynToolTipCtrl));
    CRect place;
    ::GetWindowRect(window, place);
    app.m_pMainWnd = new Frame(place, backstage);
    gallery::ComeToFront(app.m_pMainWnd->m_hWnd);
}

gallery::Page page(
    u"RibbonDescription", [](HWND window) { Open(window, FALSE); }, 1100, 520);
gallery::Page pageBackstage(
    u"RibbonDescriptionBackstage", [](HWND window) { Open(window, TRUE); }, 1100, 620);

}
