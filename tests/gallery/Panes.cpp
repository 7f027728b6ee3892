/*
 * Opens a frame window with four docked panes over the gallery page's window, under the theme the
 * page asks for. Open sets the theme, creates the frame and makes it the main window of a static
 * application object; one page then floats two of the panes from a timer. The frame must live on
 * the heap, since it deletes itself when its window is gone.
 */
#include <vector>

#include "app/ZynContextMenuManager.h"
#include "bars/ZynDockingCBWrapper.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "gallery/Gallery.h"
#include "support/DockingFrame.h"
#include "theme/ZynVisualManager.h"
#include "theme/ZynVisualManagerXP.h"

// A frame with docking panes to drag, to float, to hide and to put beside each other.
namespace
{

class Frame : public DockingFrame
{
public:
    explicit Frame(HWND page) : DockingFrame(PlaceOf(page)) // it lies over the page's own window
    {
        CZynFrameSupport::AddFrame(this); // hears of new themes
        Add(u"Files", CBRS_ALIGN_LEFT, 170, u"readme.txt\r\nnotes.txt");
        Add(u"Output", CBRS_ALIGN_BOTTOM, 110, u"Ready.");
        Add(u"Properties", CBRS_ALIGN_RIGHT, 150, u"Name\r\nSize");
        // Docked first like the others, then switched to auto-hide, so it starts collapsed at the
        // left edge.
        Add(u"Search", CBRS_ALIGN_LEFT, 170, u"Nothing found.").SetAutoHideMode(TRUE, CBRS_ALIGN_LEFT, nullptr, FALSE);
    }

    // Two panes on frames of their own.
    void Float()
    {
        // Positions are relative to the frame's corner on the screen. At 96 DPI the first pane
        // starts 120 pixels in and the second at 410; with a width of 250 that leaves a gap of 40
        // between them.
        CRect place;
        GetWindowRect(place);
        const auto scaled = [this](int pixels) { return CZynCommonTools::ScaleByDpi(pixels, this); };
        for (size_t i = 0; i < 2; ++i)
            m_panes[i]->FloatControlBar(CRect(CPoint(place.left + scaled(120 + 290 * int(i)), place.top + scaled(90)),
                                              CSize(scaled(250), scaled(200))),
                                        0);
    }

private:
    static CRect PlaceOf(HWND window)
    {
        CRect rect;
        ::GetWindowRect(window, rect);
        return rect;
    }
    // Makes a pane around a text box and docks it. The size is given for 96 DPI and used for both
    // width and height, so the same call suits a side pane and a bottom pane.
    CZynDockingControlBar& Add(LPCTSTR caption, DWORD side, int size, LPCTSTR text)
    {
        auto* pane = new CZynDockingCBWrapper;
        pane->m_bAutoDelete = TRUE;
        size = CZynCommonTools::ScaleByDpi(size, this);
        // The count rises before use, so the IDs run from 1001 upwards and differ from pane to
        // pane.
        const UINT id = UINT(1000 + ++m_count);
        pane->Create(caption, this, CRect(0, 0, size, size), TRUE, id, WS_CHILD | WS_VISIBLE | side | CBRS_FLOAT_MULTI);
        // The vector owns the edit object, so its address stays good even when the vector grows.
        CEdit* edit = m_edits.emplace_back(std::make_unique<CEdit>()).get();
        edit->Create(WS_CHILD | WS_VISIBLE | ES_MULTILINE | WS_BORDER, CRect(0, 0, 9, 9), pane, 1);
        edit->SetWindowText(text);
        edit->SetFont(CZynCommonTools::GetRegularFont(this));
        pane->SetWrappedWindow(edit);
        GetDockManager()->DockControlBar(pane);
        m_panes.push_back(pane);
        return *pane;
    }
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        // Taken off the list before the base class handles the message, so that no theme notice
        // goes to a frame being torn down.
        if (message == WM_DESTROY)
            CZynFrameSupport::RemoveFrame(this);
        const LRESULT result = DockingFrame::WindowProc(message, wParam, lParam);
        // The base class has dealt with the new theme by now. Floating frames and bars are told
        // next, and the layout comes last because their sizes may have changed.
        if (message == ZYLM_CHANGEVISUALMANAGER) {
            GetDockManager()->SendToMiniFrames(message);
            GetDockManager()->SendToBars(message);
            RecalcLayout();
        }
        return result;
    }
    void PostNcDestroy() override { delete this; }

    int m_count = 0;
    std::vector<std::unique_ptr<CEdit>> m_edits;
    // Pointers in the order of the Add calls, so Float moves Files and Output.
    std::vector<CZynDockingControlBar*> m_panes;
};

// A program whose floating panes find their way back.
Frame& Open(HWND page, CRuntimeClass* theme)
{
    static CWinApp app(u"Panes");
    // Set before the frame exists, so its panes are created under the right theme.
    CZynVisualManager::SetManagerClass(theme);
    auto* frame = new Frame(page);
    app.m_pMainWnd = frame;
    ::SetTimer(frame->m_hWnd, 77, 50, [](HWND own, UINT, UINT_PTR timer, DWORD) {
        ::KillTimer(own, timer); // the page's window has come up by now
        ::SetForegroundWindow(own);
    });
    return *frame;
}

gallery::Page base(
    u"Panes", [](HWND window) { Open(window, RUNTIME_CLASS(CZynVisualManager)); }, 800, 560);
gallery::Page floating(
    u"FloatingPanes",
    [](HWND window) {
        // This timer has ID 1 and the one in Open has 77; with equal IDs on the same window, the
        // second would replace the first.
        Frame& frame = Open(window, RUNTIME_CLASS(CZynVisualManager));
        ::SetTimer(frame.m_hWnd, 1, 50, [](HWND frame, UINT, UINT_PTR timer, DWORD) { // when the page is there
            ::KillTimer(frame, timer);
            static_cast<Frame*>(CWnd::FromHandlePermanent(frame))->Float();
        });
    },
    800, 560);
gallery::Page xp(
    u"PanesXP", [](HWND window) { Open(window, RUNTIME_CLASS(CZynVisualManagerXP)); }, 800, 560);

}
