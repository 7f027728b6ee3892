#pragma once
// Descriptions of elements that are no buttons: separators, groups, sliders, progress bars.

#include "drawing/NoColor.h"
#include "ribbon/description/ZynRibbonBaseElementInfo.h"

// Of the common fields it has the application modes only.
class CZynRibbonSeparatorInfo : public CZynRibbonBaseElementInfo
{
public:
    CZynRibbonSeparatorInfo() : CZynRibbonBaseElementInfo(u"Separator") {}
    void Fields(TagFields& fields) override;

    BOOL m_bHorz = FALSE;
    BOOL m_bVisible = TRUE;
};

class CZynRibbonButtonsGroupInfo : public CZynRibbonBaseElementInfo
{
public:
    CZynRibbonButtonsGroupInfo() : CZynRibbonBaseElementInfo(u"Group") {}
    void Fields(TagFields& fields) override;

    CZynXmlImageEntry m_images; // of its members
    CZynXmlImageEntry m_mediumImages;
    InfoList<CZynRibbonBaseElementInfo> m_elements;
};

// What a slider and a progress bar have in common.
class CZynRibbonRangeInfo : public CZynRibbonBaseElementInfo
{
public:
    int m_nWidth = 100;
    int m_nMin = 0;
    int m_nMax = 100;
    int m_nPos = 0; // within the range
    CString m_strSecondLabel;
    CString m_strWidthText; // whose room the label keeps

protected:
    using CZynRibbonBaseElementInfo::CZynRibbonBaseElementInfo;
    void DescribeRange(TagFields& fields);
    void DescribeLabels(TagFields& fields);
};

class CZynRibbonSliderInfo : public CZynRibbonRangeInfo
{
public:
    CZynRibbonSliderInfo() : CZynRibbonRangeInfo(u"Slider") {}
    void Fields(TagFields& fields) override;

    UINT m_nStyle = 0;
    BOOL m_bZoomButtons = FALSE;
    CString m_strZoomInToolTip;
    CString m_strZoomOutToolTip;
    COLORREF m_clrChannel = NoColor;
};

class CZynRibbonProgressBarInfo : public CZynRibbonRangeInfo
{
public:
    CZynRibbonProgressBarInfo() : CZynRibbonRangeInfo(u"Progress") {}
    void Fields(TagFields& fields) override;

    int m_nHeight = 22;
    BOOL m_bInfinite = FALSE;
    BOOL m_bVertical = FALSE;
    BOOL m_bThin = FALSE;
};
