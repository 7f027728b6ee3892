#pragma once
// Times of the day as small clocks, to five minutes: dark hands on white before noon, white ones on black after it.

#include "drawing/ZynImageStrip.h"

class CZynPlannerClockIcons : public CObject
{
    DECLARE_DYNCREATE(CZynPlannerClockIcons)

public:
    virtual void DrawIcon(CDC* dc, CPoint point, int hour, int minute);
    virtual void DrawTime(CDC* dc, CPoint point, const COleDateTime& time);
    virtual CSize GetIconSize(); // (0, 0): there are none
    virtual void Reset();        // makes them anew, for another resolution
    virtual BOOL Build();

    BOOL m_bScaleWithDpi = TRUE;

private:
    BOOL Load(std::unique_ptr<CZynImageStrip>& strip, UINT resourceId) const;

    std::unique_ptr<CZynImageStrip> m_pFaces; // null: not yet made
    std::unique_ptr<CZynImageStrip> m_pHands;
};
