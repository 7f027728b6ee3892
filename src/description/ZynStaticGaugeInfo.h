#pragma once
// Gauges without a scale: frames, lamps, texts, buttons, pictures, switches.

#include "description/ZynGaugeInfo.h"
#include "visual/gauges/ZynColorIndicatorImpl.h"
#include "visual/gauges/ZynSwitchImpl.h"
#include "visual/gauges/ZynTextGaugeImpl.h"

class CZynStaticGaugeInfo : public CZynGaugeInfo
{
public:
    explicit CZynStaticGaugeInfo(const CString& elementName, UINT drawFlags = ZynDrawStatic)
        : CZynGaugeInfo(elementName), m_dwDrawFlags(drawFlags), m_dwDefaultDrawFlags(drawFlags)
    {
    }

    void Fields(TagFields& fields) override;
    int GetVisualThemeCount() const override { return int(m_backThemes.size()); }
    void VisualThemeFields(TagFields& fields, int index) override;

    CZynStaticGaugeColors m_back;
    std::vector<CZynStaticGaugeColors> m_backThemes;
    double m_dblOpacity = 1;
    UINT m_dwDrawFlags;

private:
    const UINT m_dwDefaultDrawFlags;
};

class CZynStaticFrameInfo : public CZynStaticGaugeInfo
{
public:
    CZynStaticFrameInfo() : CZynStaticGaugeInfo(u"Frame") {}
    void Fields(TagFields& fields) override;

    CZynStrokeStyle m_strokeStyle;
    double m_dblFrameWidth = 1;

protected:
    int GetDefaultFrameSize() const override { return -1; } // the frame's width stands for it
};

class CZynColorIndicatorInfo : public CZynColoredInfo<CZynStaticGaugeInfo, CZynColorIndicatorColors>
{
public:
    CZynColorIndicatorInfo() : CZynColoredInfo(u"ColorIndicator") {}
    void Fields(TagFields& fields) override;
    void ColorSetFields(TagFields& fields, CZynColorIndicatorColors& colors) override;

    int m_nStyle = 0;
    BOOL m_bStretched = FALSE;
};

class CZynTextGaugeInfo : public CZynColoredInfo<CZynStaticGaugeInfo, CZynTextGaugeColors>
{
public:
    explicit CZynTextGaugeInfo(const CString& elementName = u"TextIndicator");
    void Fields(TagFields& fields) override;
    void ColorSetFields(TagFields& fields, CZynTextGaugeColors& colors) override;

    CZynTextFormat m_textFormat;
    CString m_strText;
    CString m_strSign;
    double m_dblSignRatio = 0.5;
    BOOL m_bFillFromTheme = FALSE;
};

class CZynPushButtonGaugeInfo : public CZynTextGaugeInfo
{
public:
    CZynPushButtonGaugeInfo() : CZynTextGaugeInfo(u"PushButton") {}
    void Fields(TagFields& fields) override;
    void EffectFields(TagFields& fields) override;
    void ColorSetFields(TagFields& fields, CZynTextGaugeColors& colors) override;

    int m_nIconLocation = 0;
    CZynVisualEffectInfo m_lookEffects[CZynTextGaugeImpl::LooksCount];
};

class CZynImageGaugeInfo : public CZynStaticGaugeInfo
{
public:
    CZynImageGaugeInfo() : CZynStaticGaugeInfo(u"Image", ZynDrawDynamic) {}
    void Fields(TagFields& fields) override;

    CZynImageInfo m_image;
    int m_nAlignHorz = 0;
    int m_nAlignVert = 0;
    BOOL m_bKeepAspectRatio = TRUE;
};

class CZynSwitchInfo : public CZynColoredInfo<CZynStaticGaugeInfo, CZynSwitchColors>
{
public:
    CZynSwitchInfo() : CZynColoredInfo(u"Switch") {}
    void Fields(TagFields& fields) override;
    void ColorSetFields(TagFields& fields, CZynSwitchColors& colors) override;

    int m_nStyle = 0;
    CZynTextFormat m_textFormat;
    CString m_strOffLabel = u"Off";
    CString m_strOnLabel = u"On";
    BOOL m_bDrawLabel = FALSE;
    BOOL m_bOn = FALSE;
    UINT m_nAnimationTime = 200;
};
