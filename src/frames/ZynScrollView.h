#pragma once
// A scroll view that fingers can pan. Its scroll bars are the theme's.

#include "controls/ZynNcScrollBars.h"
#include "core/ZynGestures.h"

class CZynScrollView : public CScrollView, public CZynGestureHandler
{
    DECLARE_DYNAMIC(CZynScrollView)

public:
    CZynScrollView() : m_ScrollBars(*this) {}

    BOOL OnGesturePan(const CPoint& ptFrom, const CPoint& ptTo, CSize& sizeOverPan) override;
    // What is seen behind a narrow scroll bar; the thumb's colour may be changed. FALSE: the theme knows.
    virtual BOOL OnFillScrollBarArea(CDC* pDC, CRect rect, BOOL bHorz, COLORREF* pclrThumb) { return FALSE; }

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

    afx_msg int OnCreate(LPCREATESTRUCT lpCreateStruct);
    afx_msg LRESULT OnGesture(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    class ScrollBars : public CZynNcScrollBars
    {
    public:
        explicit ScrollBars(CZynScrollView& view) : CZynNcScrollBars(&view), m_view(view) {}
        LRESULT OwnerWindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            return m_view.CScrollView::WindowProc(message, wParam, lParam);
        }
        BOOL OnFillScrollBarArea(CDC* pDC, CRect rect, BOOL bHorz, COLORREF* pclrThumb) override
        {
            return m_view.OnFillScrollBarArea(pDC, rect, bHorz, pclrThumb);
        }

    private:
        CZynScrollView& m_view;
    };

    ScrollBars m_ScrollBars;
};
