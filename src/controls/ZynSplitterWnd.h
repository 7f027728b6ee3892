#pragma once
#include "platform/platform.h"

class CZynSplitterWnd : public CSplitterWnd
{
    DECLARE_DYNAMIC(CZynSplitterWnd)

public:
    virtual BOOL IsHighlighted() const { return FALSE; } // the mouse is over a bar of it, or drags one

    int m_nBorderStyle = 2; // lines of its border
};
