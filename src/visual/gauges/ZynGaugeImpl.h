#pragma once
// What every gauge is: scales, coloured ranges and level bars, pointers (its data), labels, and values that the user
// may drag. The kinds lay out and draw.

#include <optional>

#include "visual/ZynBaseVisualObject.h"
#include "visual/gauges/ZynGaugeColorStates.h"
#include "visual/gauges/ZynGaugeParts.h"

struct CZynGaugeEffects {
    CZynVisualEffect pointer, label, tickMark, cap;
};

// What the owner window hears of a value that the user changes; the point is in the window.
struct CZynGaugeTrackData {
    UINT message = 0;
    CZynPoint point;
    double value = 0;
    int scale = 0;
    CZynGaugeImpl* gauge = nullptr;
    int pointer = 0;
};

class CZynGaugeImpl : public CZynBaseVisualObject
{
    DECLARE_DYNAMIC(CZynGaugeImpl)

public:
    CZynGaugeImpl();
    ~CZynGaugeImpl() override;

    // --- What the kinds say

    virtual CZynSize GetDefaultSize(CZynGraphicsManager* manager, CZynGaugeImpl* host) = 0; // as a sub-gauge
    virtual CString GetGaugeName() const { return u"GaugeCtrl"; }
    virtual BOOL HasStaticPart() const { return TRUE; } // drawn in a host gauge's kept picture
    // The value below a point; with isPress only where the gauge can be pressed.
    virtual BOOL ValueFromPoint(const CZynPoint& point, double& value, int scale, BOOL isPress) { return FALSE; }
    virtual BOOL CanSetValue(double value, int scale) { return TRUE; } // a drag may go there
    virtual int HitTestPointer(const CZynPoint& point, int scale, BOOL* onPointer) { return 0; }
    virtual int HitTestScale(const CZynPoint& point) { return 0; }
    virtual double GetTickMarkLineWidth(BOOL major) { return 1; }
    virtual void OnScaleAnimationStep(double value) {}
    virtual void OnScaleAnimationFinished() {}
    virtual void OnClick(const CZynPoint& point); // tells the owner window

    // --- Labels and pointers

    // A format is one for a single number; any other counts as the default one.
    virtual void FormatLabel(CString& text, const CString& format, double value, int scale);
    virtual CZynSize GetLabelSize(CZynGraphicsManager* manager, const CString& text, const CZynTextFormat& format);
    virtual void DrawLabel(CZynGraphicsManager* manager, const CZynTextFormat& format, const CZynRect& rect,
                           const CString& text, double value, int scale, const CZynBrush& brush);
    // Corners of a polygon, the ends of a line, or a centre and the radii. The brushes are for pointers without own
    // ones.
    virtual void DrawPointer(CZynGraphicsManager* manager, const CZynPointsArray& points, const CZynPointsArray& shadow,
                             int pointer, const CZynBrush& outline, const CZynBrush& fill);
    // Of an effect without a colour of its own, on what is painted with these brushes.
    virtual CZynColor GetShadowColor(int effectType, const CZynBrush& first, const CZynBrush& second);
    virtual CZynColor GetShadowColorEx(int effectType, const CZynBrush& first, const CZynBrush& second);
    virtual void SetTextFormat(const CZynTextFormat& format);
    virtual void ResetTextFormat(); // the window's font

    // --- Scales. Setters leave wrong indexes alone, getters answer 0, -1 or nothing.

    using CZynBaseVisualObject::GetScale;
    CZynGaugeScaleObject* GetScale(int scale) const;
    int GetScalesCount() const { return int(m_scales.size()); }
    virtual BOOL RemoveScale(int scale, BOOL redraw = FALSE);
    void RemoveAllScales(BOOL redraw = FALSE);
    virtual void SetScaleRange(double start, double finish, int scale = 0);
    double GetScaleStart(int scale = 0) const;
    double GetScaleFinish(int scale = 0) const;
    void SetScaleStep(double step, int scale = 0);
    double GetScaleStep(int scale = 0) const;
    void SetLabelFormat(const CString& format, int scale = 0);
    CString GetLabelFormat(int scale = 0) const;
    void SetTickMarkSize(double size, BOOL major, int scale = 0);
    double GetTickMarkSize(BOOL major, int scale = 0) const;
    void SetMajorTickMarkStep(double step, int scale = 0); // every so many tick marks
    double GetMajorTickMarkStep(int scale = 0) const;
    enum TickMarkStyle { TickLine, TickTriangleInward, TickBar, TickCircle, TickTriangleOutward };
    void SetTickMarkStyle(int style, BOOL major, double size = -1, int scale = 0); // -1: the size stays
    int GetTickMarkStyle(BOOL major, int scale = 0) const;
    void SetMinorTickMarkPosition(int position, int scale = 0); // 0 near, 1 centre, 2 far
    int GetMinorTickMarkPosition(int scale = 0) const;
    void SetScaleOffsetFromFrame(double offset, int scale = 0); // room for a bar beside the marks
    double GetScaleOffsetFromFrame(int scale = 0) const;

    void SetScaleFillBrush(const CZynBrush& brush, int scale = 0);
    CZynBrush GetScaleFillBrush(int scale = 0) const;
    void SetScaleOutlineBrush(const CZynBrush& brush, int scale = 0);
    CZynBrush GetScaleOutlineBrush(int scale = 0) const;
    void SetScaleTextBrush(const CZynBrush& brush, int scale = 0);
    CZynBrush GetScaleTextBrush(int scale = 0) const;
    void SetTickMarkBrush(const CZynBrush& brush, BOOL major, int scale = 0);
    CZynBrush GetTickMarkBrush(BOOL major, int scale = 0) const;
    void SetTickMarkOutlineBrush(const CZynBrush& brush, BOOL major, int scale = 0);
    CZynBrush GetTickMarkOutlineBrush(BOOL major, int scale = 0) const;

    // --- Ranges and level bars

    int AddColoredRange(double start, double finish, const CZynBrush& fill, const CZynBrush& outline = {},
                        int scale = 0, double startWidth = 0, double finishWidth = 0, double offset = 0,
                        const CZynBrush& text = {}, const CZynBrush& tickOutline = {}, const CZynBrush& tick = {},
                        BOOL redraw = FALSE);
    void RemoveAllColoredRanges(BOOL redraw = FALSE);
    enum RangeWith { RangeWithText = 1, RangeWithTicks = 2 };
    CZynGaugeColoredRangeObject* FindColoredRange(double value, int scale, DWORD with = 0) const; // the first one

    int AddLevelBar(const CZynBrush& fill, const CZynBrush& outline, const CZynBrush& value, int scale = 0,
                    double width = 0, double offset = 0, int style = 0, BOOL redraw = FALSE);
    void RemoveAllLevelBars(BOOL redraw = FALSE);
    CZynGaugeLevelBarObject* GetLevelBar(int bar) const;
    virtual BOOL SetLevelBarValue(double value, int bar, UINT animationTime = 0, BOOL redraw = TRUE);

    // --- The rest

    CZynGaugeDataObject* GetPointer(int pointer) const;
    BOOL NotifyOwner(UINT message, double& value, const CZynPoint& point); // not FALSE: it may change the value
    void SetFrameSize(int size);
    int GetFrameSize() const; // scaled
    void SetCornerRadius(double radius, BOOL redraw = FALSE);
    double GetCornerRadius() const; // scaled
    void SetToolTip(LPCTSTR text, LPCTSTR description);

    // --- As a visual object. Values are drawn in the dynamic pass: a change leaves the static picture as it is.

    void SetDirty(BOOL dirty, BOOL redraw = FALSE) override;
    // The move takes so many milliseconds for each ten units that the scale has, however far it goes.
    BOOL SetValue(double value, int pointer = 0, UINT animationTime = 0, BOOL redraw = TRUE) override;
    double GetValueSpan(int pointer) override;
    void StopAnimation() override;
    CZynBaseVisualObject* CreateCopy() const override;
    void CopyFrom(const CZynBaseVisualObject& other) override;

    BOOL IsTracking() const override;
    BOOL OnMouseDown(int button, const CZynPoint& point) override;
    void OnMouseUp(int button, const CZynPoint& point) override;
    void OnMouseMove(const CZynPoint& point) override;
    void OnMouseLeave() override;
    BOOL OnKeyboardDown(UINT key, UINT repeat, UINT flags) override;
    BOOL GetToolTip(const CZynPoint& point, CString& text, CString& description) override;

    BOOL SetCurrentState(int state, BOOL redraw = FALSE) override;
    int AddState(int from) override;
    BOOL RemoveState(int state) override;
    void SaveCurrentState() override;
    void SetStatesCount(int count) override;
    int GetStatesCount() const override;

    void OnValueChanged() override;
    void SetScaleRatio(const CZynSize& previous) override;
    void OnChangeDPI(UINT dpi) override;

    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;
    HRESULT get_accSelection(VARIANT* children) override;

    std::vector<CZynGaugeScaleObject*> m_scales; // owned, like the next two
    std::vector<CZynGaugeColoredRangeObject*> m_ranges;
    std::vector<CZynGaugeLevelBarObject*> m_levelBars;
    CZynGaugeEffects m_effects;
    CZynTextFormat m_textFormat;
    BOOL m_bTextFormatFromOwner = TRUE;
    BOOL m_bKeepFontSize = FALSE; // whatever the zoom and the resolution
    CZynBrush m_brPointerShadow{CZynColor(0.1, 0.1, 0.1, 0.2)};

    CZynGaugeImpl* m_pParentGauge = nullptr; // makes it a sub-gauge
    int m_nSubGaugePosition = 0;
    CZynSize m_szSubGauge; // at 96 DPI; 0: its default size
    CZynPoint m_ptSubGaugeOffset;
    int m_nFrameSize = 6;
    double m_dblCornerRadius = 0;
    CString m_strToolTip;
    CString m_strToolTipDescription;

    int m_nKeyboardPointer = 0;
    int m_nKeyboardScale = 0;

protected:
    virtual CZynGaugeColorStates* GetColorStates() { return nullptr; }
    virtual void OnColorsChanged() {} // another state's are in use
    virtual const std::vector<CZynGaugeImpl*>& GetSubGauges() const;

    double Scaled(double length) const { return ScaleDoubleByDpi(this, length) * GetScale(); } // from 96 DPI
    void NotifyValueChange() const;                                                            // screen readers
    BOOL HasFocus() const; // alone in the window with the focus
    int AdoptScale(CZynGaugeScaleObject* scale);
    int AdoptPointer(CZynGaugeDataObject* pointer, int scale, BOOL redraw); // it starts where the scale does

    static const CZynBrush& Pick(const CZynBrush& own, const CZynBrush& other)
    {
        return own.IsFullyEmpty() ? other : own;
    }
    static void DrawBox(CZynGraphicsManager* manager, const CZynRect& rect, double radius, const CZynBrush& fill,
                        const CZynBrush& outline, double lineWidth, const CZynStrokeStyle* style = nullptr);

    // The static part: from its kept picture while nothing has changed.
    virtual void DrawStatic(CZynGraphicsManager* manager) {}
    void DrawStaticPicture(CZynGraphicsManager* manager);
    void DrawTickMark(CZynGraphicsManager* manager, const CZynPoint& outer, const CZynPoint& inner,
                      const CZynGaugeTick& tick, int scale, const CZynBrush& fill, const CZynBrush& outline);

    // Draws something with its shadow or glow below it. The colour is for effects without one.
    template <class Draw>
    void DrawWithEffect(CZynGraphicsManager* manager, const CZynVisualEffect& source, const CZynRect& rect,
                        const CZynColor& color, Draw draw, BOOL noOffset = FALSE)
    {
        if (m_bDrawEffects && source.IsVisible(manager)) {
            CZynVisualEffect effect = source.GetForState(m_nCurrentState);
            effect.m_states.looks.clear();
            if (effect.m_color.IsEmpty())
                effect.m_color = color;
            if (CZynGraphicsManager* layer = manager->AddOffscreenLayer(CreateEffectLayer(effect, rect, noOffset)))
                draw(layer);
            manager->FlushOffscreenLayers();
        }
        draw(manager);
    }

    struct Tracking {
        int scale = -1;
        int pointer = -1;
        std::optional<CZynPoint> press;
        BOOL onPointer = FALSE; // grabbed: a small move is none
    };
    Tracking m_tracking;

private:
    template <class Act>
    void ForEachPart(Act act);
    CZynVisualEffect* GetEffect(int index);
    void SetByUser(double value, int pointer);
    void EndTracking() { m_tracking = Tracking(); }

    BOOL m_bSettingValue = FALSE;
};
