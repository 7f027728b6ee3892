// Toolboxes: with a shortcut bar on the left; on the right with groups, and a text that narrows the tools.

#include "core/ZynCommonTools.h"
#include "gallery/Gallery.h"
#include "menus/ZynToolBox.h"
#include "resources/demo/Ids.h"
#include "support/DockingFrame.h"

namespace
{

class Frame : public DockingFrame
{
public:
    // ClientOf runs before the base class is constructed, so it is static and works on the parent
    // it is given.
    explicit Frame(CWnd* parent) : DockingFrame(ClientOf(*parent), parent)
    {
        const int size = CZynCommonTools::ScaleByDpi(190, this);
        // The two toolboxes need different ids, 1001 and 1002, within the same frame.
        m_plain.Create(u"Toolbox", this, CRect(0, 0, size, size), TRUE, 1001, WS_CHILD | WS_VISIBLE | CBRS_ALIGN_LEFT);
        Fill(m_plain.AddPage(u"Controls"), Controls);
        Fill(m_plain.AddPage(u"Data"), Data);
        GetDockManager()->DockControlBar(&m_plain);

        // The filter and its message are set before the window is created.
        m_grouped.EnableFilter();
        m_grouped.m_strNoMatches = u"No tool has this name.";
        m_grouped.Create(u"Toolbox", this, CRect(0, 0, size, size), TRUE, 1002,
                         WS_CHILD | WS_VISIBLE | CBRS_ALIGN_RIGHT);
        Fill(m_grouped.AddToolPage(u"Controls"), Controls);
        Fill(m_grouped.AddToolPage(u"Data"), Data);
        // Repeats the tools of the first page as bare icons, for comparison with the pages that
        // show names.
        CZynToolBoxPage* icons = m_grouped.AddToolPage(u"Icons");
        icons->m_bIconsOnly = TRUE;
        Fill(icons, Controls);
        GetDockManager()->DockControlBar(&m_grouped);
    }

private:
    static constexpr LPCWSTR Controls[] = {u"Pointer",  u"Button",      u"Check box", u"Combo box",
                                           u"Edit box", u"Label",       u"List box",  u"Progress bar",
                                           u"Slider",   u"Spin button", u"Tabs",      u"Tree"};
    static constexpr LPCWSTR Data[] = {u"Chart", u"Grid", u"Table"};

    static CRect ClientOf(const CWnd& window)
    {
        CRect rect;
        window.GetClientRect(rect);
        return rect;
    }
    // The array length is deduced, so names can be added without a count to maintain. Pictures
    // repeat after ten: Tabs, at index 10, gets picture 0 and id 11. Ids start at 1 on every page,
    // so they don't tell pages apart.
    template <size_t Count>
    static void Fill(CZynToolBoxPage* page, const LPCWSTR (&names)[Count])
    {
        page->SetImages(IDR_VIEW_IMAGES);
        for (size_t i = 0; i < Count; ++i)
            page->AddTool(names[i], int(i % 10), UINT(1 + i));
    }
    // Runs after the window is gone, so the frame has to be allocated with new.
    void PostNcDestroy() override { delete this; }

    CZynToolBox m_plain;
    CZynToolBoxEx m_grouped;
};

gallery::Page page(
    u"ToolBoxes", [](HWND window) { new Frame(CWnd::FromHandle(window)); }, 800, 560);

}
