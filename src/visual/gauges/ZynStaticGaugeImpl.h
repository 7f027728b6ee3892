#pragma once
// Gauges without a scale: texts, buttons, lamps, pictures, switches, frames. They can be pressed, flash and scroll.

#include "visual/gauges/ZynGaugeImpl.h"

struct CZynStaticGaugeColors {
    CZynBrush fill, outline;
};

class CZynStaticGaugeImpl : public CZynGaugeImpl
{
    DECLARE_DYNAMIC(CZynStaticGaugeImpl)

public:
    CZynStaticGaugeImpl();

    virtual void SetOpacity(double opacity, BOOL redraw = FALSE);
    virtual CZynSize GetContentSize(CZynGraphicsManager* manager) { return {}; } // what scrolls, if it is larger
    void SetOutlineBrush(const CZynBrush& brush, BOOL redraw = FALSE);
    virtual void OnOutlineBrushChanged() { m_shapeColors.outline = m_brOutline; }
    void SetDrawFlags(DWORD passes, BOOL redraw = FALSE); // the passes in which it is drawn

    // The interval is in milliseconds. Without a count it goes on until it is stopped.
    void StartFlash(UINT interval, UINT count = 0);
    void StopFlash();

    // Times in seconds: from one end to the other, and of the pause before it runs again. FALSE where all can be seen.
    enum ScrollFlag : DWORD { ScrollBackAndForth = 1, ScrollPausesUnderMouse = 2 };
    BOOL StartScroll(double time, double delay, BOOL horizontal, DWORD flags, int transition = 1,
                     const CZynAnimationController::Parameters* parameters = nullptr);
    void StopScroll(BOOL resetOffset);

    BOOL HasStaticPart() const override { return (m_dwDrawFlags & ZynDrawStatic) != 0; }
    BOOL IsTracking() const override { return m_bPressed; }
    BOOL OnMouseDown(int button, const CZynPoint& point) override;
    void OnMouseUp(int button, const CZynPoint& point) override;
    void OnMouseMove(const CZynPoint& point) override;
    void OnMouseLeave() override;
    void OnCancelMode() override;
    BOOL OnSetCursor(const CZynPoint& point) override;
    void OnAnimationValueChanged(CZynVisualDataObject* data) override;
    void OnAnimationFinished(CZynVisualDataObject* data) override;
    void OnFillBrushChanged() override { m_shapeColors.fill = m_brFill; }
    void SetScaleRatio(const CZynSize& previous) override;
    CWnd* SetOwnerWnd(CWnd* window, BOOL redraw = FALSE) override;
    void CopyFrom(const CZynBaseVisualObject& other) override;

    BOOL m_bPressed = FALSE;
    BOOL m_bHot = FALSE;
    BOOL m_bTrackHover = FALSE; // a release elsewhere is no click
    BOOL m_bFlashPhase = FALSE;
    double m_dblScrollOffset = 0;
    DWORD m_dwDrawFlags = ZynDrawStatic;
    CZynBrush m_brOutline;
    CZynStaticGaugeColors m_shapeColors; // fill and outline again
    CZynGaugeColorStatesOf<CZynStaticGaugeColors> m_shapeStates{m_shapeColors};

protected:
    CZynGaugeColorStates* GetColorStates() override { return &m_shapeStates; }
    void OnColorsChanged() override;

    BOOL IsDrawnIn(DWORD passes) const { return m_bVisible && !m_rect.IsRectEmpty() && (passes & m_dwDrawFlags); }
    // What is longer than its place begins at its start then, and is cut off.
    BOOL IsScrolled() const { return m_mode == Scrolling || m_bScrollPaused || m_dblScrollOffset != 0; }
    BOOL IsScrolledSideways() const { return m_scroll.horizontal; }
    BOOL IsPressable() const { return m_bInteractive && m_bEnabled && !IsEditMode(); }
    void UpdateLook(BOOL redraw = TRUE); // only what stands in a kept picture makes that out of date

private:
    enum Mode { Resting, Flashing, Scrolling };
    struct Scroll {
        double time = 0;
        double delay = 0;
        BOOL horizontal = TRUE;
        DWORD flags = 0;
        int transition = 1;
        CZynAnimationController::Parameters parameters;
        double ratio = 1; // of the zoom when it began
    };

    CZynAnimationController& GetController() const { return m_arData[0]->GetAnimation(); }
    BOOL RunScroll(double delay);
    void SetLook(BOOL pressed, BOOL hot);

    Mode m_mode = Resting;
    UINT m_nFlashInterval = 0;
    UINT m_nFlashCount = 0;
    UINT m_nFlashSteps = 0;
    Scroll m_scroll;
    BOOL m_bScrollPaused = FALSE;
};

// A rectangle with a line around it.
class CZynStaticFrameImpl : public CZynStaticGaugeImpl
{
    DECLARE_DYNCREATE(CZynStaticFrameImpl)

public:
    explicit CZynStaticFrameImpl(CZynVisualContainer* container = nullptr);

    void SetFrameWidth(double width, BOOL redraw = FALSE);
    double GetFrameWidth() const { return m_dblFrameWidth; }
    void SetStrokeStyle(const CZynStrokeStyle& style, BOOL redraw = FALSE);
    const CZynStrokeStyle& GetStrokeStyle() const { return m_strokeStyle; }

    void OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes) override;
    CZynSize GetDefaultSize(CZynGraphicsManager*, CZynGaugeImpl*) override { return {100, 100}; }
    void CopyFrom(const CZynBaseVisualObject& other) override;

private:
    double m_dblFrameWidth = 1;
    CZynStrokeStyle m_strokeStyle;
};
