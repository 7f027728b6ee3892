/*
 * Provides a gauge that is on or off, toggled by mouse, keyboard or accessibility action and drawn
 * in one of six styles. The state changes at the beginning of a slide, not at its end; the nested
 * Slide calls back for repaints and, when it has finished, for the click that is still to be told.
 * Pairs of labels, pictures and thumb flags hold off at index 0 and on at index 1.
 */
#pragma once
// On or off: a thumb that slides in its track.

#include "theme/ControlColors.h"
#include "visual/gauges/ZynStaticGaugeImpl.h"

class CZynSwitchImpl : public CZynStaticGaugeImpl
{
    DECLARE_DYNCREATE(CZynSwitchImpl)

public:
    explicit CZynSwitchImpl(CZynVisualContainer* container = nullptr);

    // Nobody is told. A click that the owner hasn't heard of yet stays.
    void SetOn(BOOL on, BOOL redraw = TRUE, BOOL animate = FALSE);
    // Gives the new state even while the thumb is still on its way.
    BOOL IsOn() const { return m_bOn; }
    void SetAnimationTime(UINT milliseconds);
    UINT GetAnimationTime() const { return m_nAnimationTime; }
    void SetVisualManagerMode(BOOL visualManagerColors, BOOL redraw);
    void SetColors(const CZynSwitchColors& colors);
    const CZynSwitchColors& GetColors() const { return m_colors; }
    // The values are indexes into the table of shapes in DrawTrack, so a new style needs a row
    // there at the same position.
    enum Style { Framed, Flat, Rounded, RoundedFlat, Pill, Slim };
    void SetStyle(int style);
    int GetStyle() const { return m_nStyle; }
    void SetDrawLabel(BOOL draw);
    BOOL IsDrawLabel() const { return m_bDrawLabel; }
    void SetOnLabel(const CString& label);
    // The label as it was set; the translated one is made for drawing, measuring and screen
    // readers.
    const CString& GetOnLabel() const { return m_strLabels[1]; }
    void SetOffLabel(const CString& label);
    const CString& GetOffLabel() const { return m_strLabels[0]; }
    // In place of what is drawn.
    void SetTrackImages(const CZynImage& off, const CZynImage& on, BOOL stretch = TRUE);
    void SetThumbImage(const CZynImage& thumb);
    void HideThumb(BOOL whenOff, BOOL whenOn);

    void OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes) override;
    CZynSize GetDefaultSize(CZynGraphicsManager* manager, CZynGaugeImpl* host) override;
    void ResetTextFormat() override;
    void OnClick(const CZynPoint& point) override;
    BOOL OnKeyboardDown(UINT key, UINT repeat, UINT flags) override;
    void EnableVisualManagerColors(BOOL enable, BOOL recursive = TRUE) override { SetVisualManagerMode(enable, FALSE); }
    void OnChangeVisualManager() override;
    void StopAnimation() override;
    void CopyFrom(const CZynBaseVisualObject& other) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;
    HRESULT accDoDefaultAction(VARIANT child) override;

    CZynSwitchColors m_colors;
    // Must stay below m_colors, from which it is initialised.
    CZynGaugeColorStatesOf<CZynSwitchColors> m_colorStates{m_colors};

protected:
    CZynGaugeColorStates* GetColorStates() override { return &m_colorStates; }
    // Nothing has to be passed on, since drawing reads m_colors directly.
    void OnColorsChanged() override {}
    virtual void DrawTrack(CZynGraphicsManager* manager, const CZynRect& rect, double margin, double thumb);
    virtual void DrawLabel(CZynGraphicsManager* manager, const CZynRect& rect);
    // The rectangle is the thumb's place at this moment of the slide.
    virtual void DrawThumb(CZynGraphicsManager* manager, const CZynRect& rect, double radius);

private:
    // Refers to the switch that contains it, so it can't outlive its owner.
    class Slide : public CZynAnimationController
    {
    public:
        explicit Slide(CZynSwitchImpl& owner) : m_owner(owner) {}
        // The value isn't kept here; OnDraw asks the controller for it.
        void OnAnimationValueChanged(double, double) override { m_owner.Invalidate(); }
        void OnAnimationFinished() override { m_owner.OnSlideEnd(); }

    private:
        CZynSwitchImpl& m_owner;
    };

    void Change(BOOL on, BOOL redraw, BOOL animate, std::optional<CZynPoint> click);
    void OnSlideEnd();
    void DrawPicture(CZynGraphicsManager* manager, const CZynImage& picture, const CZynRect& rect) const;
    CZynBrush Shown(const CZynBrush& brush) const; // grey while disabled
    const CZynBrush& Pick(int on, int other) const;
    CString GetLabel(BOOL on) const;

    BOOL m_bOn = FALSE;
    int m_nStyle = Framed;
    BOOL m_bDrawLabel = FALSE;
    CString m_strLabels[2]{u"Off", u"On"};
    CZynImage m_track[2];
    CZynImage m_thumb;
    BOOL m_bStretchImages = TRUE;
    BOOL m_bHideThumb[2]{};
    // In milliseconds, at most 3000 through SetAnimationTime.
    UINT m_nAnimationTime = 200;
    std::optional<CZynPoint> m_pendingClick; // told when the thumb has arrived
    Slide m_slide{*this};
};
