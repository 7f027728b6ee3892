#pragma once
// A dial: scales round a centre, pointers, ranges, level bars, and smaller gauges inside it.

#include "theme/ControlColors.h"
#include "visual/gauges/ZynGaugeImpl.h"

// Angles are in degrees, counter-clockwise from three o'clock.
class CZynCircularGaugeScale : public CZynGaugeScaleObject, public CZynAnimationController
{
    DECLARE_DYNCREATE(CZynCircularGaugeScale)

public:
    double m_dblStartAngle = 225;
    double m_dblFinishAngle = -45;
    BOOL m_bRotateLabels = FALSE;
    BOOL m_bEquidistantLabels = TRUE;
    BOOL m_bClosed = FALSE;
    BOOL m_bDrawLastTickMark = TRUE;
    BOOL m_bAnimationThroughStart = TRUE; // on a closed scale pointers take the shorter way
};

class CZynCircularGaugePointer : public CZynGaugeDataObject
{
    DECLARE_DYNCREATE(CZynCircularGaugePointer)

public:
    double m_dblSize = 0;
    double m_dblWidth = 0;
    BOOL m_bExtraLength = FALSE;
    int m_nStyle = 0;
};

class CZynCircularGaugeImpl : public CZynGaugeImpl
{
    DECLARE_DYNCREATE(CZynCircularGaugeImpl)

public:
    explicit CZynCircularGaugeImpl(CZynVisualContainer* container = nullptr);
    ~CZynCircularGaugeImpl() override;

    void OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes) override;
    CZynSize GetDefaultSize(CZynGraphicsManager* manager, CZynGaugeImpl* host) override;

    // --- Scales and pointers

    using CZynGaugeImpl::GetScale;
    CZynCircularGaugeScale* GetScale(int scale) const;
    int AddScale();
    int AddPointer(const CZynCircularGaugePointer& pointer, int scale = 0, BOOL redraw = FALSE);
    BOOL ModifyPointer(int pointer, const CZynCircularGaugePointer& source, BOOL redraw = FALSE);
    BOOL RemovePointer(int pointer, BOOL redraw);

    // --- Gauges inside it

    void AddSubGauge(CZynGaugeImpl* gauge, int position, const CZynSize& size = {}, const CZynPoint& offset = {},
                     BOOL autoDestroy = TRUE);
    virtual void RemoveAllSubGauges();
    int GetSubGaugesCount() const { return int(m_subGauges.size()); }
    CZynGaugeImpl* GetSubGauge(int index) const;

    virtual void ResetGeometries();
    virtual double GetMaxLabelSize(CZynGraphicsManager* manager, int scale) { return 0; }

    // --- Rings, clocks and knobs override these

    virtual void SetScaleRangeEx(double start, double finish, double startAngle, BOOL drawLastTickMark,
                                 BOOL animationThroughStart, int scale);
    virtual void AdjustColorTheme(CZynGaugeColors& colors, int theme) {}
    virtual void CreatePointerPoints(double radius, CZynPointsArray& points, int pointer, BOOL shadow) {}
    virtual void RecalcLevelBarGeometries(CZynGraphicsManager* manager) {}
    virtual BOOL HasCustomDraw() const { return FALSE; }
    virtual void DrawGeometryPart(CZynGraphicsManager* manager, const CZynComplexGeometry& geometry,
                                  const CZynBrush& fill, const CZynBrush& outline, double lineWidth, BOOL fillOnly);
    virtual BOOL CreateLevelBarGeometry(const CZynPoint& center, double radius, BOOL toValue,
                                        CZynComplexGeometry& geometry, double width, double offset, int scale,
                                        double value);

    double m_dblCapSize = 15;
    CZynGaugeColors m_colors;
    CZynStateList<CZynGaugeColors> m_colorStates;

protected:
    std::vector<CZynGaugeImpl*> m_subGauges;
};
