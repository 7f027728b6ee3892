/*
 * Holds the data a gauge is drawn from: a part keeps its geometry, one live set of brushes and a
 * list of such sets for the states. The gauge owns its parts and, on taking one, sets the back
 * pointer and brings the states count in line with its own. Ranges, level bars and pointers name
 * their scale by index. Pointers follow the same plan but descend from the visual data object, so
 * they declare the state functions afresh.
 */
#pragma once
// What a gauge is made of: scales, coloured ranges, level bars and pointers. Lengths are for 96 DPI. An empty brush
// leaves the colour to the gauge's colour set.

#include "graphics/ZynBrush.h"
#include "visual/ZynStateList.h"
#include "visual/ZynVisualDataObject.h"

class CZynGaugeImpl;

// What each colour theme keeps of a part.
struct CZynGaugeScaleColors {
    CZynBrush fill, outline, text, majorTick, minorTick, majorTickOutline, minorTickOutline;
};
// AddColoredRange fills this by position, and the members share one type, so a change of order
// here still compiles but swaps colours.
struct CZynGaugeColoredRangeColors {
    CZynBrush fill, outline, tick, tickOutline, text;
};
// Also filled by position, in AddLevelBar, whose parameters come in another order than these
// members.
struct CZynGaugeLevelBarColors {
    CZynBrush fill, value, outline;
};
struct CZynGaugePointerColors {
    CZynBrush fill, outline;
};

class CZynGaugePart : public CObject
{
    DECLARE_DYNAMIC(CZynGaugePart)

public:
    virtual CZynGaugePart* CreateCopy() const = 0; // the caller's
    virtual void CopyFrom(const CZynGaugePart& other) = 0;

    // The state functions are pure because each part keeps its own colour struct in its state
    // list, which this base cannot reach.
    virtual BOOL SetCurrentState(int state) = 0;
    virtual int AddState(int from) = 0;
    virtual BOOL RemoveState(int state) = 0;
    virtual void SaveCurrentState() = 0;
    virtual void SetStatesCount(int count) = 0;

    CZynGaugeImpl* m_pGauge = nullptr; // the owner
    int m_nCurrentState = -1;
    double m_dblOffset = 0; // from the frame

protected:
    void CopyBase(const CZynGaugePart& other);
};

struct CZynGaugeTick {
    double value;
    BOOL isMajor; // longer, and with a label
};

class CZynGaugeScaleObject : public CZynGaugePart
{
    DECLARE_DYNCREATE(CZynGaugeScaleObject)

public:
    // Ranges and level bars start with an offset of 0 instead.
    CZynGaugeScaleObject() { m_dblOffset = 5; }
    CZynGaugeScaleObject* CreateCopy() const override;
    void CopyFrom(const CZynGaugePart& other) override;

    BOOL SetCurrentState(int state) override;
    int AddState(int from) override;
    BOOL RemoveState(int state) override;
    void SaveCurrentState() override;
    void SetStatesCount(int count) override;

    // The ends may come in either order, so comparisons go through these two: start 100 and finish
    // 0 give 0 as the lowest and 100 as the highest.
    double GetLowest() const { return m_dblStart < m_dblFinish ? m_dblStart : m_dblFinish; }
    double GetHighest() const { return m_dblStart < m_dblFinish ? m_dblFinish : m_dblStart; }
    // Both ends belong to the scale.
    BOOL Contains(double value) const { return value >= GetLowest() && value <= GetHighest(); }
    double Clamp(double value) const;
    std::vector<CZynGaugeTick> GetTicks() const; // from the start to the finish

    double m_dblStart = 0;
    double m_dblFinish = 100; // may lie below the start
    double m_dblStep = 5;
    double m_dblMinorTickSize = 5;
    double m_dblMajorTickSize = 10;
    double m_dblMajorTickStep = 2; // in tick marks
    CString m_strLabelFormat = u"%.0f";
    int m_nMinorTickStyle = 0;
    int m_nMajorTickStyle = 0;
    int m_nMinorTickPosition = 0;
    // The live brushes. The gauge's brush setters and getters work on these and leave m_states
    // alone.
    CZynGaugeScaleColors m_colors;
    CZynStateList<CZynGaugeScaleColors> m_states;
};

class CZynGaugeColoredRangeObject : public CZynGaugePart
{
    DECLARE_DYNCREATE(CZynGaugeColoredRangeObject)

public:
    CZynGaugeColoredRangeObject* CreateCopy() const override;
    void CopyFrom(const CZynGaugePart& other) override;

    BOOL SetCurrentState(int state) override;
    int AddState(int from) override;
    BOOL RemoveState(int state) override;
    void SaveCurrentState() override;
    void SetStatesCount(int count) override;

    int m_nScale = 0;
    // May lie above the finish, since FindColoredRange sorts the two ends.
    double m_dblStart = 0;
    double m_dblFinish = 0;
    double m_dblStartWidth = 0;
    double m_dblFinishWidth = 0;
    CZynGaugeColoredRangeColors m_colors;
    CZynStateList<CZynGaugeColoredRangeColors> m_states;
};

class CZynGaugeLevelBarObject : public CZynGaugePart
{
    DECLARE_DYNCREATE(CZynGaugeLevelBarObject)

public:
    CZynGaugeLevelBarObject* CreateCopy() const override;
    void CopyFrom(const CZynGaugePart& other) override;

    BOOL SetCurrentState(int state) override;
    int AddState(int from) override;
    BOOL RemoveState(int state) override;
    void SaveCurrentState() override;
    void SetStatesCount(int count) override;

    CZynAnimationController& GetAnimation() { return m_animation; }
    double GetShownValue() const; // the moving one while it moves

    int m_nScale = 0;
    int m_nStyle = 0;
    double m_dblValue = 0;
    double m_dblWidth = 0;
    CZynGaugeLevelBarColors m_colors;
    CZynStateList<CZynGaugeLevelBarColors> m_states;

private:
    class Animation : public CZynAnimationController
    {
    public:
        // Just stores the reference, as the bar is still being built when m_animation receives it.
        explicit Animation(CZynGaugeLevelBarObject& bar) : m_bar(bar) {}
        void OnAnimationValueChanged(double, double) override;
        // The end counts as one more change, so what a step does is also done after the last one.
        void OnAnimationFinished() override { OnAnimationValueChanged(0, 0); }

    private:
        CZynGaugeLevelBarObject& m_bar;
    };
    Animation m_animation{*this};
};

// A pointer. It belongs to no scale until a gauge takes it.
class CZynGaugeDataObject : public CZynVisualDataObject
{
    DECLARE_DYNCREATE(CZynGaugeDataObject)

public:
    CZynGaugeDataObject* CreateCopy() const override;
    void CopyFrom(const CZynVisualDataObject& other) override;
    virtual BOOL IsEllipseShape() const { return FALSE; } // its points are then a centre and radii

    virtual BOOL SetCurrentState(int state);
    virtual int AddState(int from);
    virtual BOOL RemoveState(int state);
    virtual void SaveCurrentState();
    virtual void SetStatesCount(int count);

    // GetScale gives null for -1, so a knob builds no points for a pointer that has no scale yet.
    int m_nScale = -1;
    int m_nCurrentState = -1;
    CZynGaugePointerColors m_colors;
    CZynStateList<CZynGaugePointerColors> m_states;
};
