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

    virtual BOOL IsRibbonMainButtonAccent(); // the application button is filled

    BOOL UseModernRibbonTabs() override;
    CRect GetRibbonActiveTabMarkRect(CZynRibbonTab* tab) override;
    BOOL DrawRibbonTabModern(CDC* dc, CZynRibbonTab* tab, BOOL active) override;
    COLORREF DrawRibbonCategoryTab(CDC* dc, CZynRibbonTab* tab, BOOL active) override;
    void DrawRibbonCategoryBackground(CDC* dc, CZynRibbonCategory* category, CRect rect) override;
    void DrawRibbonMainButton(CDC* dc, CZynRibbonButton* button) override;
    void DrawRibbonMainButtonText(CDC* dc, CZynRibbonButton* button, CRect rect) override;
    COLORREF GetRibbonApplicationButtonTextColor(CZynRibbonButton* button) override;
    BOOL IsFrameBarRowTinted() override { return FALSE; }
    void UpdateRibbonMetrics(CZynRibbonBar* bar, CRect& imageRect) override;

protected:
    using Base = CZynVisualManager2016;

    CRect GetTabMark(CZynRibbonTab* tab, BOOL fullWidth) const;

    int m_nActiveTabMarkHeight = 3;
    BOOL m_bRibbonHotTabMark = FALSE; // tabs under the mouse have a mark, too, in place of a fill
};
