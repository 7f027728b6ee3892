#pragma once
// A scroll view that fingers can pan.

#include "core/ZynGestures.h"

class CZynScrollView : public CScrollView, public CZynGestureHandler
{
    DECLARE_DYNAMIC(CZynScrollView)

public:
    BOOL OnGesturePan(const CPoint& ptFrom, const CPoint& ptTo, CSize& sizeOverPan) override;

protected:
    afx_msg int OnCreate(LPCREATESTRUCT lpCreateStruct);
    afx_msg LRESULT OnGesture(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()
};
