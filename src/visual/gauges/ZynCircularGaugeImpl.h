#pragma once
// A dial: scales round a centre, pointers, ranges, level bars, and smaller gauges inside it.

#include "theme/ControlColors.h"
#include "visual/gauges/GaugeLabels.h"
#include "visual/gauges/ZynGaugeImpl.h"

// Angles are in degrees, counter-clockwise from three o'clock. The animation turns the scale by as many degrees as its
// value says; at its end the scale stays there.
class CZynCircularGaugeScale : public CZynGaugeScaleObject, public CZynAnimationController
{
    DECLARE_DYNCREATE(CZynCircularGaugeScale)

public:
    void CopyFrom(const CZynGaugePart& other) override;

    // As it stands now.
    double GetStartAngle() const { return m_dblStartAngle + (IsRunning() ? GetValue() : 0); }
    double GetFinishAngle() const { return m_dblFinishAngle + (IsRunning() ? GetValue() : 0); }
    double GetAngle(double value) const; // of a value that may lie outside

    double m_dblStartAngle = 225;
    double m_dblFinishAngle = -45;
    BOOL m_bRotateLabels = FALSE;
    BOOL m_bEquidistantLabels = TRUE;
    BOOL m_bClosed = FALSE;               // goes all round
    BOOL m_bDrawLastTickMark = TRUE;      // of a closed one: else the first, which stands in the same place
    BOOL m_bAnimationThroughStart = TRUE; // of a closed one: pointers never turn back

protected:
    void OnAnimationValueChanged(double oldValue, double newValue) override;
    void OnAnimationFinished() override;
};

class CZynCircularGaugePointer : public CZynGaugeDataObject
{
    DECLARE_DYNCREATE(CZynCircularGaugePointer)

public:
    enum Style { Needle, Bar, Arrow, BarbedArrow, TriangleMarker, SquareMarker, Dot, DiamondMarker };

    explicit CZynCircularGaugePointer(int style = Needle, double size = 0, double width = 0, BOOL extraLength = FALSE)
        : m_dblSize(size), m_dblWidth(width), m_bExtraLength(extraLength), m_nStyle(style)
    {
    }
    void CopyFrom(const CZynVisualDataObject& other) override;
    BOOL IsEllipseShape() const override { return m_nStyle == Dot; }

    double m_dblSize;    // of the radius, from a half to 1; 0: up to the tick marks
    double m_dblWidth;   // 0: the style's own
    BOOL m_bExtraLength; // it goes on behind the centre
    int m_nStyle;
};

class CZynCircularGaugeImpl : public CZynGaugeImpl
{
    DECLARE_DYNCREATE(CZynCircularGaugeImpl)

public:
    explicit CZynCircularGaugeImpl(CZynVisualContainer* container = nullptr);
    ~CZynCircularGaugeImpl() override;

    // --- Scales

    using CZynGaugeImpl::GetScale;
    CZynCircularGaugeScale* GetScale(int scale) const;
    int AddScale();
    // Makes it a closed one.
    virtual void SetScaleRangeEx(double start, double finish, double startAngle, BOOL drawLastTickMark,
                                 BOOL animationThroughStart, int scale);
    void SetScaleAngles(double startAngle, double finishAngle, int scale = 0);
    double GetScaleStartAngle(int scale = 0) const;
    double GetScaleFinishAngle(int scale = 0) const;
    void SetRotateLabels(BOOL rotate, int scale = 0);
    BOOL IsRotateLabels(int scale = 0) const;
    void SetEquidistantLabels(BOOL equidistant, int scale = 0);
    BOOL IsEquidistantLabels(int scale = 0) const;
    BOOL IsClosedScale(int scale = 0) const;
    BOOL IsDrawLastTickMark(int scale = 0) const;
    BOOL IsAnimationThroughStart(int scale = 0) const;
    BOOL ValueToAngle(double value, double& angle, int scale) const;
    BOOL AngleToValue(double angle, double& value, int scale) const;

    // --- Pointers, cap, face

    int AddPointer(const CZynCircularGaugePointer& pointer, int scale = 0, BOOL redraw = FALSE);
    BOOL ModifyPointer(int pointer, const CZynCircularGaugePointer& source, BOOL redraw = FALSE);
    BOOL RemovePointer(int pointer, BOOL redraw);
    void SetCapSize(double size);
    double GetCapSize() const; // scaled
    // The face only covers the sector of the scales, as large as there is room with bestFit.
    void SetShapeArea(BOOL shapeArea, BOOL bestFit = FALSE, BOOL redraw = FALSE);
    BOOL IsShapeArea() const { return m_bShapeArea; }
    BOOL IsShapeAreaBestFit() const { return m_bShapeAreaBestFit; }

    // --- Gauges inside it. A size of 0 is their own one.

    enum SubGaugePosition { TopLeftCorner, AboveCap, BelowCap, LeftOfCap, RightOfCap, OnCenter };
    void AddSubGauge(CZynGaugeImpl* gauge, int position, const CZynSize& size = {}, const CZynPoint& offset = {},
                     BOOL autoDestroy = TRUE);
    virtual void RemoveAllSubGauges();
    int GetSubGaugesCount() const { return int(m_subGauges.size()); }
    CZynGaugeImpl* GetSubGauge(int index) const;

    // --- Rings, clocks and knobs override these

    virtual void AdjustColorTheme(CZynGaugeColors& colors, int theme) {}
    virtual void CreatePointerPoints(double radius, CZynPointsArray& points, int pointer, BOOL shadow);
    virtual double GetMaxLabelSize(CZynGraphicsManager* manager, int scale);
    virtual void LayoutSubGauges(CZynGraphicsManager* manager);
    virtual BOOL HasCustomDraw() const { return FALSE; } // hit out to its edge

    // --- As a gauge

    void OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes) override;
    CZynSize GetDefaultSize(CZynGraphicsManager* manager, CZynGaugeImpl* host) override;
    CString GetGaugeName() const override { return u"CircularGauge"; }
    CZynSize GetMinSize() override { return {150 * m_szZoom.cx, 150 * m_szZoom.cy}; }
    BOOL ValueFromPoint(const CZynPoint& point, double& value, int scale, BOOL isPress) override;
    int HitTestPointer(const CZynPoint& point, int scale, BOOL* onPointer) override;
    int HitTestScale(const CZynPoint& point) override;
    BOOL CanSetValue(double value, int scale) override;
    BOOL SetValue(double value, int pointer = 0, UINT animationTime = 0, BOOL redraw = TRUE) override;

    BOOL IsTracking() const override;
    BOOL OnMouseDown(int button, const CZynPoint& point) override;
    void OnMouseUp(int button, const CZynPoint& point) override;
    void OnMouseMove(const CZynPoint& point) override;
    void OnMouseLeave() override;
    void OnCancelMode() override;
    BOOL OnSetCursor(const CZynPoint& point) override;

    CWnd* SetOwnerWnd(CWnd* window, BOOL redraw = FALSE) override;
    void OnAddToContainer(CZynVisualContainer* container) override;
    void SetScrollOffset(const CZynPoint& offset) override;
    void SetScaleRatio(const CZynSize& previous) override;
    void OnChangeDPI(UINT dpi) override;
    void OnSettingChange(UINT flags, LPCTSTR section) override;
    void EnableVisualManagerColors(BOOL enable, BOOL recursive = TRUE) override;
    void OnChangeVisualManager() override;
    void CopyFrom(const CZynBaseVisualObject& other) override;

    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;
    LONG GetAccChildCount() override;
    HRESULT get_accChild(VARIANT child, IDispatch** answer) override;
    HRESULT accHitTest(LONG x, LONG y, VARIANT* child) override;

    BOOL m_bShapeArea = FALSE;
    BOOL m_bShapeAreaBestFit = FALSE;
    BOOL m_bLabelsOutside = FALSE;    // of the tick marks
    BOOL m_bScaleOutsideFace = FALSE; // all of the scales
    double m_dblCapSize = 15;
    CZynGaugeColors m_colors;
    CZynGaugeColorStatesOf<CZynGaugeColors> m_colorStates{m_colors};

protected:
    CZynGaugeColorStates* GetColorStates() override { return &m_colorStates; }
    const std::vector<CZynGaugeImpl*>& GetSubGauges() const override { return m_subGauges; }

    // Where its rings lie.
    struct Dial {
        CZynPoint center;
        CZynRect face;
        double radius = 0; // of scales, ranges and level bars
        double pointerRadius = 0;
        BOOL isShaped = FALSE;
    };
    Dial GetDial() const;
    CZynRect GetGaugeRect() const; // the square that the face fills

    void DrawStatic(CZynGraphicsManager* manager) override;
    virtual void DrawFace(CZynGraphicsManager* manager, const Dial& dial);
    virtual void DrawScale(CZynGraphicsManager* manager, int scale, const Dial& dial);
    virtual void DrawLevelBars(CZynGraphicsManager* manager, const Dial& dial, BOOL values); // else the tracks
    virtual void DrawCap(CZynGraphicsManager* manager, const CZynRect& rect);

    std::vector<CZynGaugeImpl*> m_subGauges;

private:
    void CreateShapeGeometry(const CZynPoint& center, double radius, CZynComplexGeometry& shape, BOOL inner) const;
    void DrawRange(CZynGraphicsManager* manager, const CZynGaugeColoredRangeObject& range, const Dial& dial);
    GaugeLabel PlaceLabel(CZynGraphicsManager* manager, int scale, const CZynGaugeTick& tick, const CZynPoint& outer,
                          const CZynPoint& inner, double angle, double extent);
    BOOL IsUnderCap(const GaugeLabel& label, const CZynPoint& center) const;
    void PlaceSubGauge(CZynGraphicsManager* manager, CZynGaugeImpl& gauge);
    CZynGaugeImpl* GetTrackingSubGauge() const;

    double m_dblOuterScaleRadius = 0; // room round the face; known once it is drawn
    BOOL m_bDragReversed = FALSE;     // the pointer was taken by its tail
};
