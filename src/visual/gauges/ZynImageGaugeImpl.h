/*
 * Declares a gauge element that shows a picture from a resource, placed in its rectangle by one
 * alignment for each direction.
 */
#pragma once
// A picture among gauges.

#include "visual/gauges/ZynStaticGaugeImpl.h"

class CZynImageGaugeImpl : public CZynStaticGaugeImpl
{
    DECLARE_DYNCREATE(CZynImageGaugeImpl)

public:
    explicit CZynImageGaugeImpl(UINT resourceId = 0, CZynVisualContainer* container = nullptr,
                                HINSTANCE module = nullptr);

    void SetImage(UINT resourceId, BOOL redraw = FALSE, HINSTANCE module = nullptr);
    // AlignStretch fills the rectangle in its direction; the others only choose where the picture
    // lies there.
    enum Alignment { AlignNear, AlignCenter, AlignFar, AlignStretch };
    void SetImageAlign(int horizontal, int vertical, BOOL keepAspectRatio = TRUE, BOOL redraw = FALSE);
    int GetHorzAlign() const { return m_nHorzAlign; }
    int GetVertAlign() const { return m_nVertAlign; }
    BOOL IsKeepAspectRatio() const { return m_bKeepAspectRatio; }

    void OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes) override;
    CZynSize GetDefaultSize(CZynGraphicsManager* manager, CZynGaugeImpl* host) override;
    CString GetGaugeName() const override { return u"ImageIndicator"; }
    void CopyFrom(const CZynBaseVisualObject& other) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;

    // A direct change bypasses the UpdateLook call that SetImage makes.
    CZynImage m_picture; // after a change: SetDirty

private:
    int m_nHorzAlign = AlignNear;
    int m_nVertAlign = AlignNear;
    // Matters only while exactly one direction is AlignStretch.
    BOOL m_bKeepAspectRatio = TRUE;
};
