/*
 * Gives a window class, passed as the template argument, scroll bars that can be drawn in the
 * theme's look. Messages go to m_ScrollBars first, and what it does not handle goes on to Base.
 * The bars call back through OwnerWindowProc, and they leave the ground of their area to the
 * derived class.
 */
#pragma once
// What windows that preview a print have in common: scroll bars in the theme's look, on the preview's own ground.

#include "controls/ZynNcScrollBars.h"
#include "core/ZynSystemInfo.h"

template <class Base>
class CZynPreviewWnd : public Base
{
protected:
    CZynPreviewWnd() : m_ScrollBars(*this) {}

    virtual void FillScrollBarArea(CDC* dc, const CRect& rect) = 0;
    DWORD GetScrollStyles() { return m_ScrollBars.GetScrollStyles(); } // of the bars that are shown

    void PreSubclassWindow() override
    {
        Base::PreSubclassWindow();
        m_ScrollBars.ReadStyles();
    }
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        BOOL handled = FALSE;
        const LRESULT result = m_ScrollBars.ProcessMessage(message, wParam, lParam, &handled);
        return handled ? result : Base::WindowProc(message, wParam, lParam);
    }

private:
    class ScrollBars : public CZynNcScrollBars
    {
    public:
        explicit ScrollBars(CZynPreviewWnd& window) : CZynNcScrollBars(&window), m_window(window) {}
        // Names Base on purpose: the virtual WindowProc would hand the message to ProcessMessage
        // again, without end.
        LRESULT OwnerWindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            return m_window.Base::WindowProc(message, wParam, lParam);
        }
        BOOL IsEnabled() override { return (SystemInfo().m_dwThemedScrollBarKinds & ZYN_SCROLLBARS_PREVIEW) != 0; }
        BOOL OnFillScrollBarArea(CDC* dc, CRect rect, BOOL, COLORREF*) override
        {
            m_window.FillScrollBarArea(dc, rect);
            return TRUE;
        }

    private:
        CZynPreviewWnd& m_window;
    };

    ScrollBars m_ScrollBars;
};
