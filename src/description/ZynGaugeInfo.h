#pragma once
// What all descriptions of gauges share, and the parts that gauges are made of. A part names its scale by the place of
// that in the list of scales. Members have the names that they have in the parts themselves.

#include "description/ZynVisualElementInfo.h"
#include "visual/gauges/ZynGaugeImpl.h"

// The look that a part has now, and one for each colour theme.
template <class Colors>
struct CZynGaugePartLook {
    Colors m_colors;
    CZynStateList<Colors> m_states;

    // Fills in the list of the part's colours.
    template <class List>
    void LookFields(TagFields& fields, List list, const Colors& fresh = Colors())
    {
        if (fields.IsReading())
            m_colors = fresh;
        list(fields, m_colors);
        if (fields.IsReading() || !m_states.looks.empty())
            fields.Items(u"VISUAL_THEMES", u"VISUAL_THEME", m_states.looks, list, TRUE, fresh);
    }
};

class CZynGaugeScaleInfo : public CZynGaugePartLook<CZynGaugeScaleColors>
{
public:
    virtual ~CZynGaugeScaleInfo() = default;
    virtual void Fields(TagFields& fields);

    double m_dblStart = 0;
    double m_dblFinish = 100;
    double m_dblStep = 5;
    double m_dblOffset = 5;
    CString m_strLabelFormat;
    double m_dblMajorTickStep = 2;
    double m_dblMinorTickSize = 5;
    double m_dblMajorTickSize = 10;
    int m_nMinorTickStyle = 0;
    int m_nMajorTickStyle = 0;
    int m_nMinorTickPosition = 0;
};

class CZynGaugeColoredRangeInfo : public CZynGaugePartLook<CZynGaugeColoredRangeColors>
{
public:
    void Fields(TagFields& fields);

    int m_nScale = 0;
    double m_dblStart = 0;
    double m_dblFinish = 0;
    double m_dblStartWidth = 0;
    double m_dblFinishWidth = 0;
    double m_dblOffset = 0;
};

class CZynGaugeLevelBarInfo : public CZynGaugePartLook<CZynGaugeLevelBarColors>
{
public:
    void Fields(TagFields& fields);

    int m_nScale = 0;
    double m_dblValue = 0;
    double m_dblWidth = 0;
    double m_dblOffset = 0;
    int m_nStyle = 0;
};

class CZynGaugeDataInfo : public CZynVisualDataInfo, public CZynGaugePartLook<CZynGaugePointerColors>
{
public:
    using CZynVisualDataInfo::CZynVisualDataInfo;
    void Fields(TagFields& fields) override;

    int m_nScale = 0;
};

class CZynGaugeEffectsInfo : public CZynGaugeEffects
{
public:
    void Fields(TagFields& fields);
};

class CZynGaugeInfo : public CZynVisualElementInfo
{
public:
    using CZynVisualElementInfo::CZynVisualElementInfo;

    void Fields(TagFields& fields) override;
    void EffectFields(TagFields& fields) override;

    int m_nFrameSize = 6;
    int m_nPosition = 0; // as a sub-gauge
    CPoint m_ptOffset = CPoint(0, 0);
    BOOL m_bInteractive = FALSE;
    CString m_strToolTip;
    CString m_strDescription;
    double m_dblCornerRadius = 0;
    CZynGaugeEffectsInfo m_effects;

    std::vector<std::unique_ptr<CZynGaugeScaleInfo>> m_scales;
    std::vector<std::unique_ptr<CZynGaugeColoredRangeInfo>> m_ranges;
    std::vector<std::unique_ptr<CZynGaugeLevelBarInfo>> m_levelBars;

protected:
    virtual int GetDefaultFrameSize() const { return 6; }

    // For kinds with scales. Pointers that nobody creates are left out.
    template <class Scale, class Pointer, class Create>
    void PartFields(TagFields& fields, std::vector<std::unique_ptr<Pointer>>& pointers, Create createPointer)
    {
        fields.Objects(u"SCALES", u"SCALE", m_scales, [](TagFields&) { return std::make_unique<Scale>(); });
        fields.Objects(u"POINTERS", u"POINTER", pointers, createPointer);
        fields.Objects(u"RANGES", u"RANGE", m_ranges,
                       [](TagFields&) { return std::make_unique<CZynGaugeColoredRangeInfo>(); });
        fields.Objects(u"LEVELBARS", u"LEVELBAR", m_levelBars,
                       [](TagFields&) { return std::make_unique<CZynGaugeLevelBarInfo>(); });
    }
};
