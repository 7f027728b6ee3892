/*
 * Holds the lamp's brushes, shape and fit, and plugs them into the static gauge through overrides.
 * m_colors is open to direct writes, after which UpdateFlashColors must be called; OnColorsChanged
 * does that by itself.
 */
#pragma once
// A lamp: it speaks by its colour, and by flashing.

#include "visual/gauges/ZynStaticGaugeImpl.h"

struct CZynColorIndicatorColors {
    CZynColorIndicatorColors();
    CZynBrush fill, outline;
};

class CZynColorIndicatorImpl : public CZynStaticGaugeImpl
{
    DECLARE_DYNCREATE(CZynColorIndicatorImpl)

public:
    explicit CZynColorIndicatorImpl(CZynVisualContainer* container = nullptr, BOOL scaledDefaultSize = FALSE);

    void UpdateFlashColors(); // after a change of m_colors

    void OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes) override;
    CZynSize GetDefaultSize(CZynGraphicsManager* manager, CZynGaugeImpl* host) override;
    CString GetGaugeName() const override { return u"ColorIndicator"; }
    void SetOpacity(double opacity, BOOL redraw = FALSE) override;
    void CopyFrom(const CZynBaseVisualObject& other) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;

    CZynColorIndicatorColors m_colors;
    CZynGaugeColorStatesOf<CZynColorIndicatorColors> m_colorStates{m_colors};
    enum Style { Ellipse, Rectangle };
    int m_nStyle = Ellipse;
    BOOL m_bStretched = FALSE; // else as wide as it is high

protected:
    CZynGaugeColorStates* GetColorStates() override { return &m_colorStates; }
    void OnColorsChanged() override { UpdateFlashColors(); }

private:
    // Without the outline only the fill is drawn, in the colours of the current flash phase.
    void DrawShape(CZynGraphicsManager* manager, const CZynRect& rect, BOOL withOutline);

    // Rebuilt from m_colors by UpdateFlashColors, so a change made only here is lost at its next
    // call.
    CZynColorIndicatorColors m_flashColors;
    // Whether the default side of 15 is scaled by the DPI.
    BOOL m_bScaledDefaultSize;
};
