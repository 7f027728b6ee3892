#pragma once
#include "bars/ZynBaseControlBar.h"

// The splitter between docked panes and the frame's view.
class CZynSlider : public CZynBaseControlBar
{
    DECLARE_DYNAMIC(CZynSlider)

public:
    BOOL IsHorizontal() const { return (m_dwBarStyle & (CBRS_ALIGN_TOP | CBRS_ALIGN_BOTTOM)) != 0; }
};
