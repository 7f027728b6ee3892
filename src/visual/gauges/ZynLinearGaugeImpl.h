#pragma once
// Straight scales, from left to right or from bottom to top. All of them share one axis; each has its own distance from
// the frame.

#include "theme/ControlColors.h"
#include "visual/gauges/ZynGaugeImpl.h"

class CZynLinearGaugePointer : public CZynGaugeDataObject
{
    DECLARE_DYNCREATE(CZynLinearGaugePointer)

public:
    enum Style { TriangleAway, Box, Circle, Diamond, TriangleToScale };

    explicit CZynLinearGaugePointer(int style = TriangleAway, double size = 0, double width = 0, int position = 0)
        : m_dblSize(size), m_dblWidth(width), m_nStyle(style), m_nPosition(position)
    {
    }
    void CopyFrom(const CZynVisualDataObject& other) override;
    BOOL IsEllipseShape() const override { return m_nStyle == Circle; }

    double m_dblSize;  // of the tick marks' length, up to 1; 0: all of it
    double m_dblWidth; // 0: as wide as it is long
    int m_nStyle;
    int m_nPosition; // of a shorter one: 0 at the scale's line, 1 centred, 2 at the far end
};

class CZynLinearGaugeImpl : public CZynGaugeImpl
{
    DECLARE_DYNCREATE(CZynLinearGaugeImpl)

public:
    explicit CZynLinearGaugeImpl(CZynVisualContainer* container = nullptr);

    int AddScale();
    int AddPointer(const CZynLinearGaugePointer& pointer, int scale = 0, BOOL redraw = FALSE);
    void SetVerticalOrientation(BOOL vertical);
    BOOL IsVerticalOrientation() const { return m_bVertical; }
    enum LevelBarStyle { PlainBar, RoundedBar, ThermometerBar };
    BOOL ValueToPoint(double value, CZynPoint& point, int scale) const; // on the scale's line

    void OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes) override;
    CZynSize GetDefaultSize(CZynGraphicsManager* manager, CZynGaugeImpl* host) override;
    CString GetGaugeName() const override { return u"LinearGauge"; }
    BOOL ValueFromPoint(const CZynPoint& point, double& value, int scale, BOOL isPress) override;
    int HitTestPointer(const CZynPoint& point, int scale, BOOL* onPointer) override;
    int HitTestScale(const CZynPoint& point) override;
    BOOL OnSetCursor(const CZynPoint& point) override;
    double GetEffectSize(const CZynVisualEffect& effect) override;
    void EnableVisualManagerColors(BOOL enable, BOOL recursive = TRUE) override;
    void OnChangeVisualManager() override;
    void CopyFrom(const CZynBaseVisualObject& other) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;

    CZynLinearGaugeColors m_colors;
    CZynGaugeColorStatesOf<CZynLinearGaugeColors> m_colorStates{m_colors};

protected:
    CZynGaugeColorStates* GetColorStates() override { return &m_colorStates; }
    void DrawStatic(CZynGraphicsManager* manager) override;
    virtual void DrawScale(CZynGraphicsManager* manager, int scale);
    virtual void CreatePointerPoints(CZynPointsArray& points, int pointer, BOOL shadow) const;

private:
    CZynPoint Along() const { return m_bVertical ? CZynPoint(0, -1) : CZynPoint(1, 0); }
    CZynPoint Across() const { return m_bVertical ? CZynPoint(1, 0) : CZynPoint(0, 1); }
    CZynRect GetGaugeRect() const;
    CZynRect GetScaleRect(int scale) const;
    CZynPoint GetAxisPoint(double part, const CZynGaugeScaleObject& scale) const; // 0: its start, 1: its finish
    double GetTicksLength(const CZynGaugeScaleObject& scale) const;
    void MeasureLabels(CZynGraphicsManager* manager);
    void DrawFrame(CZynGraphicsManager* manager);
    void DrawBand(CZynGraphicsManager* manager, int scale, double start, double finish, double startWidth,
                  double finishWidth, double offset, const CZynBrush& fill, const CZynBrush& outline);
    BOOL CreateLevelBar(const CZynGaugeLevelBarObject& bar, CZynComplexGeometry& shape) const;
    void DrawLevelValue(CZynGraphicsManager* manager, const CZynGaugeLevelBarObject& bar);

    BOOL m_bVertical = FALSE;
    // Known once it is drawn: the largest label, and the room at both ends of the axis.
    CZynSize m_szLabel;
    double m_dblStartRoom = 0;
    double m_dblFinishRoom = 0;
};
