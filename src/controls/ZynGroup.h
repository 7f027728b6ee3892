#pragma once
#include "platform/platform.h"

class CZynGroup : public CButton
{
    DECLARE_DYNAMIC(CZynGroup)

public:
    virtual CRect GetCaptionTextRect(CDC* dc) const;
    virtual CRect GetCaptionArea(CDC* dc) const; // what the frame leaves free
    virtual void DrawFrame(CDC* dc, CRect rect); // with the caption
    virtual int DrawCaption(CDC* dc, CRect area, CRect text, int offset);

    BOOL m_bOwnDrawn = FALSE;
};
