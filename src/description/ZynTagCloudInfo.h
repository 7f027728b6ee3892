#pragma once

#include "description/ZynVisualElementInfo.h"

class CZynTagCloudItemInfo
{
public:
    void Fields(TagFields& fields);

    double m_dblValue = 0;
    CString m_strLabel;
    CZynBrush m_brFill;
    CZynColor m_textColor;
    CZynColor m_textColorHighlighted;
    CZynColor m_borderColor;
};

class CZynTagCloudInfo : public CZynVisualElementInfo
{
public:
    CZynTagCloudInfo();
    void Fields(TagFields& fields) override;

    int m_nSortOrder = 0;
    BOOL m_bSortDescending = FALSE;
    int m_nMaxWeight = 5;
    double m_dblFontSizeStep = 0;
    double m_dblHorzMargin = 5;
    double m_dblVertMargin = 5;
    CZynTextFormat m_textFormat; // the interface's own font, twice as large
    CZynBrush m_brFill{CZynColor(1, 1, 1)};
    CZynColor m_textColor{0, 0, 0};
    CZynColor m_textColorHighlighted{RGB(70, 130, 180)};
    std::vector<CZynTagCloudItemInfo> m_items;
};
