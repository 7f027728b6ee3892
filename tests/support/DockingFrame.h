/*
 * A frame window that hands its layout to a dock manager and gives the space left over to a plain
 * static view. Every change of layout ends in AdjustDockingLayout(), which lets the manager place
 * the bars first and then fits the view into the remaining bounds. Messages pass through the frame
 * support before the base class sees them.
 */
#pragma once
// A frame that docks bars, with nothing else to it.

#include "bars/ZynDockingControlBar.h"
#include "bars/docking/ZynDockManager.h"
#include "frames/ZynFrameSupport.h"
#include "frames/ZynLibraryFrame.h"

class DockingFrame : public CFrameWnd, public CZynLibraryFrame
{
public:
    explicit DockingFrame(const RECT& rect = CRect(100, 100, 900, 700), CWnd* parent = nullptr,
                          DWORD style = WS_OVERLAPPEDWINDOW)
    {
        // The window comes first, as the dock manager and the view are attached to it. With a
        // parent the given style is dropped for WS_CHILD.
        Create(AfxRegisterWndClass(0, ::LoadCursorW(nullptr, IDC_ARROW), ::GetSysColorBrush(COLOR_WINDOW)), u"Frame",
               (parent ? WS_CHILD : style) | WS_CLIPCHILDREN, rect, parent);
        m_docking.Create(this);
        m_view.Create(u"Static", u"", WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS, CRect(0, 0, 0, 0), this,
                      AFX_IDW_PANE_FIRST);
        m_docking.EnableDocking(CBRS_ALIGN_ANY);
        m_docking.EnableAutoHide(CBRS_ALIGN_ANY);
        ShowWindow(SW_SHOW);
        AdjustDockingLayout();
    }

    CFrameWnd* GetFrameWnd() override { return this; }
    CZynFrameSupport* GetFrameSupport() override { return &m_support; }
    CZynDockManager* GetDockManager() override { return &m_docking; }
    void AdjustDockingLayout(HDWP hdwp = nullptr) override
    {
        // Creating the window can already ask for a layout, before the manager has its site.
        if (!m_docking.GetDockSite())
            return;
        m_docking.AdjustDockingLayout(hdwp);
        const CRect rect = m_docking.GetClientBounds();
        // At the bottom of the order, so that the view can't cover a docked pane.
        m_view.SetWindowPos(&CWnd::wndBottom, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOACTIVATE);
    }
    BOOL PreTranslateMessage(MSG* message) override
    {
        BOOL goOn = TRUE;
        if (m_support.PreTranslateMessage(message, goOn))
            return TRUE;
        // The support can clear goOn without using the message up: the base class is then skipped
        // and the message is still dispatched.
        return goOn && CFrameWnd::PreTranslateMessage(message);
    }
    void RecalcLayout(BOOL notify = TRUE) override
    {
        if (m_docking.GetDockSite())
            m_docking.RecalcLayout(notify);
        AdjustDockingLayout();
    }

    CRect RectOf(const CWnd& window) const
    {
        CRect rect;
        window.GetWindowRect(rect);
        ScreenToClient(rect);
        return rect;
    }

    CWnd m_view;

private:
    // The base class would delete the frame here, which must not happen to one on the stack or in
    // a fixture.
    void PostNcDestroy() override {} // lives as long as its test

    CZynFrameSupport m_support{this};
    CZynDockManager m_docking;
};
