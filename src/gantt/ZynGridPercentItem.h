#pragma once
// A share between 0 and 1, shown and typed as a percentage.

#include "grid/ZynGridItem.h"

class CZynGridPercentItem : public CZynGridItem
{
    DECLARE_DYNCREATE(CZynGridPercentItem)

public:
    static BOOL ParsePercent(const CString& text, double& number); // "45,5": 45.5

    CString FormatItem() override;
    BOOL TextToVar(const CString& text) override;
    BOOL OnUpdateValue() override;

    double m_dblMaximum = 1;
    int m_nDecimals = 0;

private:
    double GetShare() const;
    BOOL ParseShare(CString text, double& share) const; // below 0: the old one
};
