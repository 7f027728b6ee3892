#pragma once
// Times of the day as small clocks, to five minutes: dark hands on white before noon, white ones on black after it.

#include "platform/platform.h"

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
    CImageList m_ImageList; // 12 for each hour
    CSize m_sizeIcon = CSize(0, 0);
    BOOL m_bBuilt = FALSE;
};
