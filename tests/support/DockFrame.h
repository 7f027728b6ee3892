#pragma once
// A frame with a dock manager and docking panes to try things on.

#include <string>

#include "bars/ZynDockingControlBar.h"
#include "bars/docking/ZynDockManager.h"
#include "frames/ZynLibraryFrame.h"

namespace test
{

class DockFrame : public CFrameWnd, public CZynLibraryFrame
{
public:
    explicit DockFrame(const CRect& rect = CRect(100, 100, 900, 700))
    {
        m_dockManager.Create(this);
        Create(AfxRegisterWndClass(0, ::LoadCursorW(nullptr, IDC_ARROW), ::GetSysColorBrush(COLOR_WINDOW)), u"Frame",
               WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN, rect);
        m_dockManager.EnableDocking(CBRS_ALIGN_ANY);
        m_dockManager.EnableAutoHide(CBRS_ALIGN_ANY);
    }

    CFrameWnd* GetFrameWnd() override { return this; }
    CZynFrameSupport* GetFrameSupport() override { return nullptr; }
    CZynDockManager* GetDockManager() override { return &m_dockManager; }
    void AdjustDockingLayout(HDWP hdwp = nullptr) override { m_dockManager.AdjustDockingLayout(hdwp); }
    void RecalcLayout(BOOL notify = TRUE) override { m_dockManager.RecalcLayout(notify); }

    // A pane with a white page; docked at an edge unless the alignment is 0.
    CZynDockingControlBar* AddPane(LPCWSTR caption, UINT id, DWORD alignment, CSize size = CSize(200, 150),
                                   DWORD style = 0)
    {
        auto* pane = new Pane;
        pane->Create(caption, this, CRect(CPoint(0, 0), size), TRUE, id,
                     WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS | WS_CLIPCHILDREN | style |
                         (alignment ? alignment : DWORD(CBRS_ALIGN_LEFT)));
        pane->EnableDocking(CBRS_ALIGN_ANY);
        if (alignment)
            m_dockManager.DockControlBar(pane);
        return pane;
    }

    // In the frame, as "left,top,right,bottom".
    std::string PlaceOf(const CWnd& wnd) const
    {
        CRect rect;
        wnd.GetWindowRect(rect);
        ScreenToClient(rect);
        return Text(rect);
    }
    static std::string Text(const CRect& rect)
    {
        return std::to_string(rect.left) + "," + std::to_string(rect.top) + "," + std::to_string(rect.right) + "," +
               std::to_string(rect.bottom);
    }

private:
    class Pane : public CZynDockingControlBar
    {
    protected:
        void PostNcDestroy() override { delete this; }
    };

    CZynDockManager m_dockManager;
};

}
