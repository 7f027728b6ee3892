/*
 * Shows 22 tab windows, the 11 styles with tabs at the top and again at the bottom, on themed
 * pages and on one with native tabs. Opening a page creates a Host, whose constructor builds
 * everything; the Host owns the tab windows and their empty pages.
 */
#include "core/ZynCommonTools.h"
#include "gallery/Board.h"
#include "menus/ZynTabWnd.h"
#include "theme/ZynWinXPVisualManager.h"

// Tab windows in every look.
namespace
{

// Its window class is registered without a brush, so the background has to be filled here.
class Page : public CWnd
{
protected:
    BOOL OnEraseBkgnd(CDC* dc)
    {
        CRect rect;
        GetClientRect(rect);
        dc->FillSolidRect(rect, SystemInfo().m_clrWindow);
        return TRUE;
    }
    DECLARE_MESSAGE_MAP()
};

BEGIN_MESSAGE_MAP(Page, CWnd)
ON_WM_ERASEBKGND()
END_MESSAGE_MAP()

class Host : public gallery::Board
{
public:
    explicit Host(CWnd* parent) : gallery::Board(parent)
    {
        for (int style = 0; style < 11; style++)
            for (int column = 0; column < 2; column++)
                AddTabs(CZynTabWnd::Style(style), column);
    }

private:
    void AddTabs(CZynTabWnd::Style style, int column)
    {
        auto tabs = std::make_unique<CZynTabWnd>();
        // Column 1 of style 2 starts at (408, 144) before scaling.
        CRect rect(CPoint(8 + column * 400, 8 + style * 68), CSize(column ? 290 : 392, 60));
        rect = CZynCommonTools::ScaleRectByDpi(rect, this);
        tabs->Create(style, rect, this, UINT(10 + style), column ? CZynTabWnd::Bottom : CZynTabWnd::Top, TRUE);
        if (style == CZynTabWnd::Tabs3D || style == CZynTabWnd::Rounded)
            tabs->EnableTabCloseButtons();
        for (const char16_t* label : {u"Files", u"Classes and functions", u"Output", u"Search results", u"Errors"}) {
            m_pages.push_back(std::make_unique<Page>());
            m_pages.back()->Create(AfxRegisterWndClass(0), nullptr, WS_CHILD, CRect(0, 0, 0, 0), tabs.get(), 100);
            tabs->AddTab(m_pages.back().get(), label);
        }
        if (style == CZynTabWnd::OneNote)
            tabs->EnableAutoColor();
        // Needs the pages added above: index 1 is the second tab.
        tabs->SetActiveTab(1);
        m_tabs.push_back(std::move(tabs));
    }

    // Declared before m_tabs and so destroyed after it: a tab window goes while the objects of its
    // pages still exist.
    std::vector<std::unique_ptr<Page>> m_pages;
    std::vector<std::unique_ptr<CZynTabWnd>> m_tabs;
};

gallery::ThemedPages pages(u"TabWindows", gallery::Show<Host>, 710, 768);

// As the desktop draws them.
gallery::Page native(
    u"TabWindowsNative",
    [](HWND window) {
        // Flag and theme are set before the Host creates its tab windows.
        CZynWinXPVisualManager::m_bNativeTabs = TRUE;
        gallery::WearTheme(RUNTIME_CLASS(CZynWinXPVisualManager));
        new Host(CWnd::FromHandle(window));
    },
    710, 768);
}
