#pragma once
#include "platform/platform.h"

class CZynBaseControlBar;

// Border, gripper and background of a bar outside its client area.
class CZynBarNcHandler
{
public:
    explicit CZynBarNcHandler(CZynBaseControlBar* bar) : m_pBar(bar) {}
    virtual ~CZynBarNcHandler() = default;

    NCCALCSIZE_PARAMS* CalcNonClientSize(NCCALCSIZE_PARAMS* params) const;
    // Empty unless the bar is docked. In client coordinates, else from the window's corner.
    void GetGripperRect(CRect& rect, BOOL clientCoordinates) const;
    void DrawParentBackground(CDC* dc) const;
    void OnNcPaint();

private:
    bool HasGripper() const;
    bool IsHorizontal() const;

    CZynBaseControlBar* m_pBar;
};
