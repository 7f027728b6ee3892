#pragma once
// A scroll view that fingers can pan. Its scroll bars are the theme's.

#include "controls/ZynNcScrollBars.h"
#include "core/ZynGestures.h"

class CZynScrollView : public CScrollView, public CZynGestureHandler
{
    DECLARE_DYNAMIC(CZynScrollView)

public:
    CZynScrollView() : m_ScrollBars(*this) {}

    BOOL OnGesturePan(const CPoint& fromPoint, const CPoint& toPoint, CSize& overPanSize) override;
    // What is seen behind a narrow scroll bar; the thumb's colour may be changed. FALSE: the theme knows.
    virtual BOOL OnFillScrollBarArea(CDC* dc, CRect rect, BOOL horz, COLORREF* thumb) { return FALSE; }
    virtual BOOL HasThemedScrollBars() { return TRUE; } // FALSE: the system draws them

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg LRESULT OnGesture(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    class ScrollBars : public CZynNcScrollBars
    {
    public:
        explicit ScrollBars(CZynScrollView& view) : CZynNcScrollBars(&view), m_view(view) { m_bDrawViewBorder = TRUE; }
        LRESULT OwnerWindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            return m_view.CScrollView::WindowProc(message, wParam, lParam);
        }
        BOOL IsEnabled() override { return m_view.HasThemedScrollBars(); }
        BOOL OnThumbTrack(int bar, int pos) override;
        BOOL OnFillScrollBarArea(CDC* dc, CRect rect, BOOL horz, COLORREF* thumb) override
        {
            return m_view.OnFillScrollBarArea(dc, rect, horz, thumb);
        }

    private:
        CZynScrollView& m_view;
    };

    ScrollBars m_ScrollBars;
};
