/*
 * Shows shortcut bars side by side on a board, a pair of them docked in a frame, and the options
 * dialog of a navigation pane. Host makes five bars that differ in pages, height and navigation
 * mode. NavigationFrame docks one bar on each side, collapses the right one, and can open the
 * dialog for the left one. In both, a bar is created first, then its panes with the bar as parent,
 * and each pane is filled before it becomes a tab.
 */
#include "core/ZynCommonTools.h"
#include "frames/ZynFrameWnd.h"
#include "gallery/Board.h"
#include "menus/ZynOutlookBar.h"
#include "menus/ZynOutlookOptionsDlg.h"
#include "menus/ZynOutlookWnd.h"
#include "resources/drawing/Ids.h"
#include "resources/menus/Ids.h"

// Shortcut bars: one page, several, with all buttons in view or not.
namespace
{

class Host : public gallery::Board
{
public:
    explicit Host(CWnd* parent) : gallery::Board(parent)
    {
        AddBar(0, 1, 400);
        AddBar(1, 3, 400);
        AddBar(2, 1, 190);
        AddBar(3, 3, 400);
        m_bars[3]->EnableNavigationPane();
        // Asks for two page buttons where there are three pages, so one page has to do without a
        // large button.
        m_bars[3]->GetOutlookWnd()->SetWantedPageButtons(2);
        AddBar(4, 3, 400); // with icons only, which are its own
        m_bars[4]->EnableNavigationPane(TRUE, TRUE);
        m_bars[4]->GetOutlookWnd()->SetToolbarImageList(IDR_EXPLORER_GLYPHS, 16);
    }

private:
    void AddBar(int index, int pages, int height)
    {
        auto bar = std::make_unique<CZynOutlookBar>();
        // Laid out for 96 dpi and then scaled as a whole. Bars are 150 wide and 160 apart, so the
        // fifth runs from 650 to 800 and just fits the page's 810.
        CRect rect = CZynCommonTools::ScaleRectByDpi(CRect(CPoint(10 + index * 160, 10), CSize(150, height)), this);
        bar->Create(u"Shortcuts", this, rect, UINT(10 + index), WS_CHILD | WS_VISIBLE | CBRS_ALIGN_LEFT, 0);
        // The qualified call runs the move of CWnd itself, past any version the bar has of its
        // own.
        bar->CWnd::MoveWindow(rect);
        for (int page = 0; page < pages; page++) {
            static const char16_t* names[] = {u"Views", u"Folders", u"Tools"};
            auto pane = std::make_unique<CZynOutlookBarPane>();
            pane->Create(bar.get(), CZynOutlookBarPane::Style, UINT(100 + page), 0);
            pane->SetFlatMode(CZynOutlookBarPane::FlatByTheme);
            pane->LoadImages(IDR_EXPLORER_BUTTONS, 24, 24);
            static const char16_t* labels[] = {u"Home", u"Charts", u"Grid and its many columns", u"Editor", u"Planner"};
            for (int i = 0; i < 5; i++)
                pane->AddButton(labels[i], UINT(200 + i), i % 2);
            // The tab gets a plain pointer while m_panes keeps the ownership. Moving the
            // unique_ptr afterwards doesn't move the pane, so the pointer stays good.
            bar->GetTabWnd()->AddTab(pane.get(), names[page], -1, FALSE);
            m_panes.push_back(std::move(pane));
        }
        // Tab 1 exists only where there are at least two pages.
        if (pages > 1)
            bar->GetTabWnd()->SetActiveTab(1);
        m_bars.push_back(std::move(bar));
    }

    // Declared before the bars, so the bars are destroyed first and don't outlive the panes their
    // tabs point to.
    std::vector<std::unique_ptr<CZynOutlookBarPane>> m_panes;
    std::vector<std::unique_ptr<CZynOutlookBar>> m_bars;
};

// A navigation pane docked to its frame, open and collapsed.
class NavigationFrame : public CZynFrameWnd
{
public:
    explicit NavigationFrame(CWnd* parent)
    {
        CRect rect;
        parent->GetClientRect(rect);
        Create(nullptr, nullptr, WS_CHILD | WS_VISIBLE, rect, parent);
        for (int i = 0; i < 2; i++)
            AddBar(i);
        RecalcLayout();
        // Comes after the layout, so the bar is collapsed from its full docked size.
        m_bars[1].GetOutlookWnd()->ExpandOrCollapse(FALSE);
    }

    // Needs the bars of the constructor, as the dialog works on the window inside the first one.
    void ShowOptions()
    {
        auto* dialog = new CZynOutlookOptionsDlg(*m_bars[0].GetOutlookWnd(), {1, 2, 3, 4});
        dialog->Create(IDD_NAVIGATION_PANE_OPTIONS, this);
        gallery::ShowOver(*this, *dialog);
    }

private:
    void AddBar(int index)
    {
        CZynOutlookBar& bar = m_bars[index];
        bar.Create(u"Shortcuts", this, CRect(0, 0, 180, 400), UINT(10 + index),
                   WS_CHILD | WS_VISIBLE | (index ? CBRS_RIGHT : CBRS_LEFT));
        bar.EnableNavigationPane();
        for (int page = 0; page < 4; page++) {
            static const char16_t* names[] = {u"Mail", u"Calendar", u"Contacts", u"Tasks"};
            // The panes are plain members of the frame, so the tab gets an address that stays
            // valid as long as the frame. Their ids repeat in the two bars, which is possible as
            // each bar is a parent of its own.
            CZynOutlookBarPane& pane = m_panes[index][page];
            pane.Create(&bar, CZynOutlookBarPane::Style, UINT(100 + page), 0);
            pane.SetFlatMode(CZynOutlookBarPane::FlatByTheme);
            pane.LoadImages(IDR_EXPLORER_BUTTONS, 24, 24);
            pane.AddButton(names[page], 200, 0);
            bar.GetTabWnd()->AddTab(&pane, names[page], -1, FALSE);
        }
        bar.GetOutlookWnd()->SetWantedPageButtons(2);
        bar.GetOutlookWnd()->SetToolbarImageList(IDR_EXPLORER_GLYPHS, 16);
        bar.GetOutlookWnd()->EnableMinimizeButton();
    }

    // Before the bars for the same reason as in Host: members are destroyed from the last to the
    // first.
    CZynOutlookBarPane m_panes[2][4];
    CZynOutlookBar m_bars[2];
};

gallery::Page options(
    u"NavigationPaneOptions",
    [](HWND window) {
        auto* frame = new NavigationFrame(CWnd::FromHandle(window));
        ::SetTimer(frame->m_hWnd, 81, 50, [](HWND own, UINT, UINT_PTR timer, DWORD) { // once the page is seen
            ::KillTimer(own, timer);
            // The timer gives only the window handle. The permanent map returns the very object
            // made above, which makes the cast valid; a temporary wrapper would not do.
            static_cast<NavigationFrame*>(CWnd::FromHandlePermanent(own))->ShowOptions();
        });
    },
    650, 420);
gallery::ThemedPages navigation(u"NavigationPane", gallery::Show<NavigationFrame>, 650, 420);
gallery::ThemedPages pages(u"ShortcutBar", gallery::Show<Host>, 810, 420);

}
