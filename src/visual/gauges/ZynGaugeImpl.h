#pragma once
// What every gauge is: scales, coloured ranges and level bars, pointers (its data), labels, and values that the user
// may drag. The kinds lay out and draw.

#include "visual/ZynBaseVisualObject.h"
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

    virtual CZynSize GetDefaultSize(CZynGraphicsManager* manager, CZynGaugeImpl* host) = 0;
    virtual BOOL LayoutSubGauges(CZynGraphicsManager* manager) { return FALSE; }
    virtual CString GetGaugeName() const { return u"GaugeCtrl"; }
    virtual BOOL ValueFromPoint(const CZynPoint& point, double& value, int scale, BOOL isPress) { return FALSE; }
    virtual BOOL CanSetValue(double value, int scale) { return TRUE; }
    virtual void OnClick(const CZynPoint& point) {}
    virtual int HitTestPointer(const CZynPoint& point, int scale, BOOL* onPointer) { return 0; }
    virtual int HitTestScale(const CZynPoint& point) { return 0; }
    virtual double GetTickMarkLineWidth(BOOL major) { return 1; }
    virtual void OnScaleAnimationStep(double value) {}
    virtual void OnScaleAnimationFinished() {}

    // --- Labels and pointers

    virtual void FormatLabel(CString& text, const CString& format, double value, int scale) {}
    virtual CZynSize GetLabelSize(CZynGraphicsManager* manager, const CString& text, const CZynTextFormat& format);
    virtual void DrawLabel(CZynGraphicsManager* manager, const CZynTextFormat& format, const CZynRect& rect,
                           const CString& text, double value, int scale, const CZynBrush& brush);
    virtual void DrawPointer(CZynGraphicsManager* manager, const CZynPointsArray& points, const CZynPointsArray& shadow,
                             int pointer, const CZynBrush& outline, const CZynBrush& fill);
    virtual CZynColor GetShadowColor(int effectType, const CZynBrush& first, const CZynBrush& second) { return {}; }
    virtual CZynColor GetShadowColorEx(int effectType, const CZynBrush& first, const CZynBrush& second) { return {}; }
    virtual void SetTextFormat(const CZynTextFormat& format);
    virtual void ResetTextFormat() {} // the window's font

    // --- Scales. Setters leave wrong indexes alone, getters answer 0, -1 or nothing.

    using CZynBaseVisualObject::GetScale;
    CZynGaugeScaleObject* GetScale(int scale) const;
    virtual BOOL RemoveScale(int scale, BOOL redraw = FALSE);
    virtual void SetScaleRange(double start, double finish, int scale = 0);

    // --- Ranges and level bars

    int AddColoredRange(double start, double finish, const CZynBrush& fill, const CZynBrush& outline = {},
                        int scale = 0, double startWidth = 0, double finishWidth = 0, double offset = 0,
                        const CZynBrush& text = {}, const CZynBrush& tickOutline = {}, const CZynBrush& tick = {},
                        BOOL redraw = FALSE);
    int AddLevelBar(const CZynBrush& fill, const CZynBrush& outline, const CZynBrush& value, int scale = 0,
                    double width = 0, double offset = 0, int style = 0, BOOL redraw = FALSE);
    virtual BOOL SetLevelBarValue(double value, int bar, UINT animationTime = 0, BOOL redraw = TRUE);

    // --- The rest

    BOOL NotifyOwner(UINT message, double& value, const CZynPoint& point); // not FALSE: it may change the value
    void SetFrameSize(int size);
    int GetFrameSize() const; // scaled
    void SetCornerRadius(double radius, BOOL redraw = FALSE);
    double GetCornerRadius() const; // scaled
    void SetToolTip(LPCTSTR text, LPCTSTR description);

    std::vector<CZynGaugeScaleObject*> m_scales; // owned, like the next two
    std::vector<CZynGaugeColoredRangeObject*> m_ranges;
    std::vector<CZynGaugeLevelBarObject*> m_levelBars;
    CZynGaugeEffects m_effects;
    CZynTextFormat m_textFormat;

    CZynGaugeImpl* m_pParentGauge = nullptr; // makes it a sub-gauge
    int m_nSubGaugePosition = 0;
    CZynPoint m_ptSubGaugeOffset;
    int m_nFrameSize = 6;
    double m_dblCornerRadius = 0;
    CString m_strToolTip;
    CString m_strToolTipDescription;
};
