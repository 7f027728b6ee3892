#pragma once
// A body that the user turns, with its scale around it.

#include "visual/gauges/ZynCircularGaugeImpl.h"

class CZynKnobPointer : public CZynGaugeDataObject
{
    DECLARE_DYNCREATE(CZynKnobPointer)

public:
    enum Style { Circle, Line, Needle };

    explicit CZynKnobPointer(int style = Circle, double offsetFromCenter = 0, double width = 0)
        : m_dblOffsetFromCenter(offsetFromCenter), m_dblWidth(width), m_nStyle(style)
    {
    }
    void CopyFrom(const CZynVisualDataObject& other) override;
    BOOL IsEllipseShape() const override { return m_nStyle == Circle; }

    double m_dblOffsetFromCenter; // where a line begins: a part of the radius; 0: the half
    double m_dblWidth;            // 0: the style's own
    int m_nStyle;
};

class CZynKnob : public CZynCircularGaugeImpl
{
    DECLARE_DYNCREATE(CZynKnob)

public:
    explicit CZynKnob(CZynVisualContainer* container = nullptr);

    void SetKnobPointer(const CZynKnobPointer& pointer, BOOL redraw = FALSE);
    // Labels from a strip of pictures, one for each; a width of 0 means texts. Sizes are for 96 DPI.
    void SetLabelImage(const CZynImage& strip, double cellWidth, const CZynSize& margins = {});

    CZynSize GetMinSize() override { return {20, 20}; }
    CString GetGaugeName() const override { return u"KnobCtrl"; }
    CZynSize GetLabelSize(CZynGraphicsManager* manager, const CString& text, const CZynTextFormat& format) override;
    void DrawLabel(CZynGraphicsManager* manager, const CZynTextFormat& format, const CZynRect& rect,
                   const CString& text, double value, int scale, const CZynBrush& brush) override;
    void CreatePointerPoints(double radius, CZynPointsArray& points, int pointer, BOOL shadow) override;
    void DrawPointer(CZynGraphicsManager* manager, const CZynPointsArray& points, const CZynPointsArray& shadow,
                     int pointer, const CZynBrush& outline, const CZynBrush& fill) override;
    void AdjustColorTheme(CZynGaugeColors& colors, int theme) override;
    BOOL GetGestureConfig(CZynGestureConfig& config) override;
    BOOL OnGestureRotate(const CZynPoint& point, double radians) override;
    void CopyFrom(const CZynBaseVisualObject& other) override;

private:
    CZynImage m_labels;
    double m_dblLabelWidth = 0;
    CZynSize m_szLabelMargins;
};
