// Tasks panes as office programs have them: pages of groups that open and close. The left one has its ways between the
// pages in the caption, the right one on a toolbar and tabs.

#include "app/ZynContextMenuManager.h"
#include "controls/ZynEdit.h"
#include "core/ZynCommonTools.h"
#include "gallery/Gallery.h"
#include "menus/ZynTasksPane.h"
#include "resources/demo/Ids.h"
#include "support/DockingFrame.h"
#include "theme/ZynVisualManager.h"

namespace
{

// Holds two tasks panes with the same contents. It is created with new and deletes itself, so its
// creators keep no pointer.
class Frame : public DockingFrame
{
public:
    // ClientOf is static because it runs before the base class is constructed.
    explicit Frame(CWnd* parent) : DockingFrame(ClientOf(*parent), parent)
    {
        Add(CBRS_ALIGN_LEFT, FALSE);
        Add(CBRS_ALIGN_RIGHT, TRUE);
    }

    // Turns the left pane, which the constructor adds first, to its Search page and takes it out
    // of the dock.
    void Float()
    {
        CRect rect;
        GetWindowRect(rect);
        // These are screen coordinates: a frame at (100, 100) puts the pane at (370, 160) at 96
        // DPI.
        rect = CZynCommonTools::ScaleRectByDpi(CRect(CPoint(270, 60), CSize(240, 380)), this) + rect.TopLeft();
        m_panes[0]->SetActivePage(1);
        m_panes[0]->FloatControlBar(rect, ZYN_DOCK_UNKNOWN);
    }

private:
    static CRect ClientOf(const CWnd& window)
    {
        CRect rect;
        window.GetClientRect(rect);
        return rect;
    }
    void Add(DWORD side, BOOL toolBar)
    {
        auto* pane = m_panes.emplace_back(std::make_unique<CZynTasksPane>()).get();

        // One flag chooses the whole look: the pane with the toolbar also gets tabs, history menus
        // and monochrome images.
        pane->m_bNavigationToolBar = pane->m_bPageTabs = pane->m_bHistoryMenus = pane->m_bMonochromeImages = toolBar;
        const int size = CZynCommonTools::ScaleByDpi(230, this);
        // The two sides have different values, so adding the side gives each pane its own control
        // id.
        pane->Create(u"Getting started", this, CRect(0, 0, size, size), TRUE, 1000 + side,
                     WS_CHILD | WS_VISIBLE | side | (toolBar ? CBRS_FLOAT_MULTI : 0));
        // Page 0 comes with the pane and is only named; the added ones become 1 and 2, the numbers
        // that Fill uses.
        pane->SetPageName(0, u"Document");
        pane->AddPage(u"Search");
        pane->AddPage(u"Help");
        if (toolBar)
            pane->SetTabImages(IDR_VIEW_IMAGES);
        Fill(*pane);
        GetDockManager()->DockControlBar(pane);
    }
    void Fill(CZynTasksPane& pane)
    {
        // Counts on through the groups: the documents take offsets 0 to 3, the blank ones 4 and 5,
        // the template 6, the searches 7 to 9 and the contents 10. Both panes start anew, so equal
        // tasks have equal commands.
        UINT command = ID_VIEW_FIRST;
        CZynTaskGroup* open = pane.AddGroup(0, u"Open a document", TRUE);
        for (LPCTSTR name :
             {u"Budget 2027.xlsx", u"Letter to the board.docx", u"Holiday plan.docx", u"More documents..."})
            pane.AddTask(open, name, -1, command++);
        CZynTaskGroup* make = pane.AddGroup(0, u"New");
        for (LPCTSTR name : {u"Blank document", u"Blank e-mail message"})
            pane.AddTask(make, name, -1, command++);
        pane.AddSeparator(make);
        pane.AddTask(make, u"From a template", -1, command++)->m_bEnabled = FALSE;
        CZynTaskGroup* details = pane.AddGroup(0, u"Details");
        pane.AddLabel(details, u"Letter to the board", -1, TRUE);
        pane.AddLabel(details, u"Written on 1 January 2027");
        CZynTaskGroup* notes = pane.AddGroup(0, u"Notes");
        // The frame owns the edit object, while the pane gets just its window handle. The pointer
        // stays valid when the vector grows, since the object itself lies on the heap.
        CZynEdit* edit = m_edits.emplace_back(std::make_unique<CZynEdit>()).get();
        // The size is provisional; AddWindow is told the height to use.
        edit->Create(WS_CHILD | WS_VISIBLE | ES_MULTILINE | WS_BORDER, CRect(0, 0, 9, 9), &pane, 77);
        edit->SetFont(CZynCommonTools::GetRegularFont(this));
        edit->m_bVisualManagerStyle = TRUE;
        edit->SetWindowText(u"Ask Anna for the figures.");
        pane.AddWindow(notes, edit->m_hWnd, CZynCommonTools::ScaleByDpi(60, this));
        CZynTaskGroup* search = pane.AddGroup(1, u"Search for");
        for (LPCTSTR name : {u"Files", u"Pictures", u"People"})
            pane.AddTask(search, name, -1, command++);
        CZynTaskGroup* help = pane.AddGroup(2, u"Assistance");
        pane.AddTask(help, u"Table of contents", -1, command++);
    }
    // The window is gone by now, so the object can go too. No member may be touched afterwards.
    void PostNcDestroy() override { delete this; }

    std::vector<std::unique_ptr<CZynEdit>> m_edits;
    // Destroyed before m_edits, so the edit objects outlive the panes that show them.
    std::vector<std::unique_ptr<CZynTasksPane>> m_panes;
};

gallery::Page floating(
    u"FloatingTasksPane",
    [](HWND window) {
        // The timer belongs to the frame's window, so the handle that comes back is that of a
        // Frame and the cast holds. It is stopped at once, so the pane is floated a single time.
        auto* frame = new Frame(CWnd::FromHandle(window));
        ::SetTimer(frame->m_hWnd, 1, 50, [](HWND frame, UINT, UINT_PTR timer, DWORD) { // when the page is there
            ::KillTimer(frame, timer);
            static_cast<Frame*>(CWnd::FromHandlePermanent(frame))->Float();
        });
    },
    800, 560);
gallery::Page page(
    u"TasksPanes", [](HWND window) { new Frame(CWnd::FromHandle(window)); }, 800, 560);

}
