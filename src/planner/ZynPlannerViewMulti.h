#pragma once
// Days by hours, each divided among the resources.

#include "planner/ZynPlannerViewDay.h"

class CZynPlannerViewMulti : public CZynPlannerViewDay
{
    DECLARE_DYNCREATE(CZynPlannerViewMulti)

public:
    CString GetName() const override;
    void OnActivate(CZynPlannerManagerCtrl* control, CZynPlannerView* previous) override;
    UINT GetCurrentResourceID() const override { return m_nCurrentResource; }
    BOOL SetCurrentResourceID(UINT id, BOOL redraw, BOOL notify) override;
    BOOL UpdateResources() override;
    UINT GetResourceFromPoint(CPoint point) const override;
    CRect GetDayRect(const COleDateTime& date) const override; // in the column of the current resource

    void AdjustLayoutRects(CDC* dc, const CRect& client) override;
    void AdjustDayRects() override;
    void AdjustAppointments() override;
    void AdjustCaptionFormat(CDC* dc) override;
    int HitTestArea(CPoint point) const override;

    void OnDrawClient(CDC* dc, const CRect& rect) override;
    void DrawDayCaptions(CDC* dc, const CRect& rect) override;
    void DrawAllDayArea(CDC* dc, const CRect& rect) override;
    void DrawDurationBars(CDC* dc) override;
    virtual void DrawResourceCaptions(CDC* dc, const CRect& rect);
    void AddToolTips() override;
    CString GetToolTipText(CPoint point) const override;

protected:
    struct Resource {
        UINT id = 0;
        CString name;
        COleDateTime workStart;
        COleDateTime workEnd;
        BOOL nameCut = FALSE;
        std::vector<CRect> rects; // one for each day
    };

    int GetExtraHeaderRows() const override { return m_Resources.empty() ? 0 : 1; } // for their names
    int CountLongRows() const override;

    UINT m_nCurrentResource = 0;
    std::vector<Resource> m_Resources;

private:
    const Resource* Find(UINT id) const;
    CRect GetNamesRect() const; // the last row of the captions
    Minutes GetWorkingMinutesOf(const Resource& resource) const;
};
