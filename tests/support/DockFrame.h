#pragma once
// A frame without a caption, whose panes are soon made and whose places are easily read.

#include <string>

#include "support/DockingFrame.h"

namespace test
{

// Goes with its window.
class DockFrame : public DockingFrame
{
public:
    DockFrame() : DockingFrame(CRect(100, 100, 900, 700), nullptr, WS_POPUP) {}

    // Docked at an edge unless the alignment is 0.
    CZynDockingControlBar* AddPane(LPCWSTR caption, UINT id, DWORD alignment, CSize size = CSize(200, 150),
                                   DWORD style = 0)
    {
        auto* pane = new Pane;
        pane->Create(caption, this, CRect(CPoint(0, 0), size), TRUE, id,
                     WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS | WS_CLIPCHILDREN | style |
                         (alignment ? alignment : DWORD(CBRS_ALIGN_LEFT)));
        pane->EnableDocking(CBRS_ALIGN_ANY);
        if (alignment)
            GetDockManager()->DockControlBar(pane);
        return pane;
    }

    // In the frame, as "left,top,right,bottom".
    std::string PlaceOf(const CWnd& wnd) const { return Text(RectOf(wnd)); }
    static std::string Text(const CRect& rect)
    {
        return std::to_string(rect.left) + "," + std::to_string(rect.top) + "," + std::to_string(rect.right) + "," +
               std::to_string(rect.bottom);
    }

private:
    class Pane : public CZynDockingControlBar
    {
        void PostNcDestroy() override { delete this; }
    };

    void PostNcDestroy() override { delete this; }
};

}
