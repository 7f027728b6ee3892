#pragma once
#include "ribbon/ZynRibbonComboBox.h"

// The usual sizes in points. Others have their place among them, as numbers.
class CZynRibbonFontSizeComboBox : public CZynRibbonComboBox
{
    DECLARE_DYNCREATE(CZynRibbonFontSizeComboBox)

public:
    explicit CZynRibbonFontSizeComboBox(UINT id = 0, BOOL hasEditBox = TRUE, int width = -1,
                                        int simplifiedType = SimplifiedImage, BOOL hideInFullMode = FALSE);

    int CompareItems(LPCTSTR a, LPCTSTR b) const override;
    BOOL TranslatesItems() const override { return FALSE; }
};
