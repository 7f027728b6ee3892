#pragma once
// How much is done, as a ring round its percentage; or, as long as nobody knows, something that goes round.

#include "visual/gauges/ZynCircularGaugeImpl.h"
#include "visual/gauges/ZynTextGaugeImpl.h"

struct CZynCircularProgressIndicatorOptions {
    enum Shape { Arc, Dots, Ticks, Segments, GradientRing, RunningDots }; // the last two only go round
    static constexpr double Top = 1e300;

    bool operator==(const CZynCircularProgressIndicatorOptions&) const = default;

    BOOL marquee = FALSE; // no value, it goes round
    double width = 0;     // of the ring; below 1 a part of the radius, 0: what suits the shape
    int shape = Arc;
    BOOL fadeColor = TRUE;
    BOOL fadeSize = FALSE;
    BOOL clockwise = TRUE;
    CString valueFormat = u"%1.0f%%"; // of the percentage
    CString trailingSign;
    double trailingSignRatio = 0.5;
    BOOL alignTrailingSign = TRUE;
    double startAngle = Top; // in degrees, counter-clockwise from three o'clock
    double sweepAngle = 0;   // 0: all round
};

// Empty brushes: without a track, the trailing sign like the value.
struct CZynCircularProgressIndicatorColors {
    CZynCircularProgressIndicatorColors(); // the theme's

    CZynBrush fill, frameOutline, value, trailingSign, label;
    CZynBrush progressFill, progressOutline, progressFillGradient, progressOutlineGradient;
    CZynBrush trackFill, trackOutline;
};

class CZynCircularProgressIndicatorImpl : public CZynCircularGaugeImpl
{
    DECLARE_DYNCREATE(CZynCircularProgressIndicatorImpl)

public:
    using Options = CZynCircularProgressIndicatorOptions;
    using Colors = CZynCircularProgressIndicatorColors;

    explicit CZynCircularProgressIndicatorImpl(CZynVisualContainer* container = nullptr);

    void SetColorTheme(int theme);        // as of CZynGaugeColors
    void SetColors(const Colors& colors); // those unlike the theme's stay when that changes
    const Colors& GetColors() const { return m_ringColors; }
    void SetOptions(const Options& options); // the value goes back to the start
    const Options& GetOptions() const { return m_options; }
    void SetLabel(const CString& label);
    const CString& GetLabel() const { return m_strLabel; }

    void SetRange(double start, double finish);
    void GetRange(double& start, double& finish) const;
    double SetStep(double step) { return std::exchange(m_dblStep, step); } // only stored
    double GetStep(BOOL orDefault) const;
    double GetValue() const;
    BOOL SetValue(double value, int index = 0, UINT animationTime = 0, BOOL redraw = TRUE) override;
    virtual CString FormatValue(double value) const;

    // A speed from 0 to 1; 0 is the usual one.
    void StartMarquee(BOOL start, double speed = 0);
    BOOL IsMarqueeRunning() const { return m_bMarqueeRunning; }

    CZynSize GetMinSize() override { return {10, 10}; }
    CString GetGaugeName() const override { return u"CircularProgressGauge"; }
    BOOL HasCustomDraw() const override { return TRUE; }
    void OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes) override;
    void LayoutSubGauges(CZynGraphicsManager* manager) override;
    BOOL ValueFromPoint(const CZynPoint& point, double& value, int scale, BOOL isPress) override;
    void EnableVisualManagerColors(BOOL enable, BOOL recursive = TRUE) override;
    void OnChangeVisualManager() override;
    void StopAnimation() override;
    void CopyFrom(const CZynBaseVisualObject& other) override;

    BOOL IsTracking() const override { return m_bPressed; }
    BOOL HasFocusedChild() const override { return m_bInteractive; }
    BOOL OnMouseDown(int button, const CZynPoint& point) override;
    void OnMouseUp(int button, const CZynPoint& point) override;
    void OnMouseMove(const CZynPoint& point) override;
    void OnMouseLeave() override;
    BOOL OnKeyboardDown(UINT key, UINT repeat, UINT flags) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;

    CZynGaugeColorStatesOf<Colors> m_ringStates{m_ringColors};

protected:
    CZynGaugeColorStates* GetColorStates() override { return &m_ringStates; }
    void OnColorsChanged() override;
    void DrawFace(CZynGraphicsManager* manager, const Dial& dial) override;
    void DrawLevelBars(CZynGraphicsManager* manager, const Dial& dial, BOOL values) override;

private:
    class Marquee : public CZynAnimationController
    {
    public:
        explicit Marquee(CZynCircularProgressIndicatorImpl& owner) : m_owner(owner) {}
        void OnAnimationValueChanged(double, double) override { m_owner.Invalidate(); }
        void OnAnimationFinished() override { m_owner.RunMarquee(); }

    private:
        CZynCircularProgressIndicatorImpl& m_owner;
    };

    // What a drawing of the ring works with. Angles are in degrees, counter-clockwise from three o'clock.
    struct Ring {
        CZynPoint center;
        double radius = 0; // of its middle
        double width = 0;
        double start = 0;
        double sweep = 0; // below 0: clockwise
        double done = 0;  // from 0 to 1
        BOOL isWhole = TRUE;
    };
    Ring GetRing() const;
    double GetRingWidth() const;
    BOOL IsCompact() const; // without room for texts
    CZynTextGaugeImpl& GetValueText() const { return *static_cast<CZynTextGaugeImpl*>(m_subGauges[0]); }
    CZynTextGaugeImpl& GetLabelText() const { return *static_cast<CZynTextGaugeImpl*>(m_subGauges[1]); }
    void UpdateValueText();
    BOOL SetFromPoint(const CZynPoint& point, BOOL isTracking);
    BOOL IsInRing(const CZynPoint& point) const;
    void SetPressed(BOOL pressed);
    void RunMarquee();

    void DrawArc(CZynGraphicsManager& manager, const Ring& ring) const;
    void DrawGradientRing(CZynGraphicsManager& manager, const Ring& ring) const;
    void DrawSegments(CZynGraphicsManager& manager, const Ring& ring) const;
    void DrawRunningDots(CZynGraphicsManager& manager, const Ring& ring) const;
    CZynBrush GetSegmentBrush(const CZynBrush& own, const CZynBrush& gradient, double part) const;

    CString m_strLabel;
    Options m_options;
    Colors m_ringColors;
    Colors m_themeColors; // as the theme gave them
    double m_dblStep = 0;
    BOOL m_bPressed = FALSE;
    BOOL m_bMarqueeRunning = FALSE;
    double m_dblMarqueeSpeed = 0;
    Marquee m_marquee{*this};
};
