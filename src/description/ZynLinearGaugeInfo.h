#pragma once
// Straight gauges.

#include "description/ZynGaugeInfo.h"
#include "visual/gauges/ZynLinearGaugeImpl.h"

class CZynLinearGaugePointerInfo : public CZynGaugeDataInfo
{
public:
    CZynLinearGaugePointerInfo() : CZynGaugeDataInfo(u"PointerLinear") {}
    void Fields(TagFields& fields) override;

    double m_dblSize = 0;
    double m_dblWidth = 0;
    int m_nStyle = 0;
    int m_nPosition = 0;
};

class CZynLinearGaugeInfo : public CZynColoredInfo<CZynGaugeInfo, CZynLinearGaugeColors>
{
public:
    CZynLinearGaugeInfo();

    void Fields(TagFields& fields) override;
    void ColorSetFields(TagFields& fields, CZynLinearGaugeColors& colors) override;
    CZynLinearGaugeColors CreateColorSet() const override;

    CZynTextFormat m_textFormat;
    BOOL m_bVertical = FALSE;
    std::vector<std::unique_ptr<CZynLinearGaugePointerInfo>> m_pointers;
};
