#pragma once
// Rows of digits: numbers, dates and times, clocks.

#include "description/ZynGaugeInfo.h"
#include "visual/gauges/ZynDateTimeIndicatorImpl.h"

class CZynNumericIndicatorInfo : public CZynColoredInfo<CZynGaugeInfo, CZynNumericIndicatorColors>
{
public:
    explicit CZynNumericIndicatorInfo(const CString& elementName = u"NumericIndicator") : CZynColoredInfo(elementName)
    {
        m_nFrameSize = GetDefaultFrameSize();
    }

    void Fields(TagFields& fields) override;
    void ColorSetFields(TagFields& fields, CZynNumericIndicatorColors& colors) override;

    CZynTextFormat m_textFormat;
    BOOL m_bTextFormatAutoSize = FALSE;
    int m_nStyle = CZynNumericIndicatorImpl::TextStyle;
    int m_nDigitType = 0;
    int m_nFormat = 0;
    int m_nState = 0;
    int m_nCells = 7;
    int m_nDecimals = 1;
    int m_nSeparatorWidth = 1;
    BOOL m_bSign = FALSE;
    BOOL m_bDecimalPoint = FALSE;
    BOOL m_bLeadingZeros = TRUE;
    BOOL m_bInvisibleSegments = FALSE;
    int m_nAlignHorz = 3;
    int m_nAlignVert = 1;
    double m_dblValue = 0;

protected:
    int GetDefaultFrameSize() const override { return 1; }
    virtual BOOL IsPlainNumber() const { return TRUE; } // not a date or a time
    virtual BOOL HasValue() const { return TRUE; }      // not the clock's
};

class CZynNumericDateTimeIndicatorInfo : public CZynNumericIndicatorInfo
{
public:
    explicit CZynNumericDateTimeIndicatorInfo(const CString& elementName = u"NumericDateTimeIndicator");
    void Fields(TagFields& fields) override;

    CZynNumericDateTimeIndicatorImpl::Settings m_settings;

protected:
    BOOL IsPlainNumber() const override { return FALSE; }
};

class CZynDigitalClockInfo : public CZynNumericDateTimeIndicatorInfo
{
public:
    CZynDigitalClockInfo() : CZynNumericDateTimeIndicatorInfo(u"DigitalClock") {}
    void Fields(TagFields& fields) override;

    UINT m_nAnimationTime = 0;
    double m_dblTimeOffset = 0; // in days

protected:
    BOOL HasValue() const override { return FALSE; }
};
