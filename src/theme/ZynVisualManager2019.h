#pragma once
// The office whose ribbon has one ground: a bar under its name marks the active tab.

#include "theme/ZynVisualManager2016.h"

class CZynVisualManager2019 : public CZynVisualManager2016
{
    DECLARE_DYNCREATE(CZynVisualManager2019)

public:
    explicit CZynVisualManager2019(BOOL temporary = FALSE);

    virtual COLORREF GetRibbonTabMarkColor(CZynRibbonTab* tab, BOOL active);
    virtual COLORREF GetRibbonTabTextColor(CZynRibbonTab* tab);

    BOOL UseModernRibbonTabs() override;
    BOOL IsFrameBarRowTinted() override { return FALSE; }

protected:
    using Base = CZynVisualManager2016;

    int m_nActiveTabMarkHeight = 3;
    BOOL m_bRibbonHotTabMark = FALSE; // tabs under the mouse have a mark, too, in place of a fill
};
