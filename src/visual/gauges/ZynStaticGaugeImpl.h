#pragma once
// Gauges without a scale: texts, buttons, lamps, pictures, switches, frames. They can be pressed, flash and scroll.

#include "visual/gauges/ZynGaugeImpl.h"

class CZynStaticGaugeImpl : public CZynGaugeImpl
{
    DECLARE_DYNAMIC(CZynStaticGaugeImpl)

public:
    BOOL IsTracking() const override { return m_bPressed; }

    virtual void SetOpacity(double opacity, BOOL redraw = FALSE);
    virtual CZynSize GetContentSize(CZynGraphicsManager* manager) { return {}; }
    void SetOutlineBrush(const CZynBrush& brush, BOOL redraw = FALSE);
    virtual void OnOutlineBrushChanged() {}
    void SetDrawFlags(DWORD passes, BOOL redraw = FALSE); // the passes in which it is drawn

    void StartFlash(UINT interval, UINT count);
    void StopFlash();
    BOOL StartScroll(double time, double delay, BOOL horizontal, DWORD flags, int transition = 1,
                     const CZynAnimationController::Parameters* parameters = nullptr);
    void StopScroll(BOOL resetOffset);

    BOOL m_bPressed = FALSE;
    BOOL m_bHot = FALSE;
    BOOL m_bTrackHover = FALSE;
    BOOL m_bFlashPhase = FALSE;
    double m_dblScrollOffset = 0;
    DWORD m_dwDrawFlags = ZynDrawStatic;
    CZynBrush m_brOutline;
};
