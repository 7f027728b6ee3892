#pragma once
// Darker dark, softer blue: framed highlights, and in the dark scheme captions that a thin strip of the accent colour
// marks as active.

#include "theme/ZynVisualManagerVS2019.h"

class CZynVisualManagerVS2022 : public CZynVisualManagerVS2019
{
    DECLARE_DYNCREATE(CZynVisualManagerVS2022)

public:
    explicit CZynVisualManagerVS2022(BOOL temporary = FALSE);

    void UpdateBarColors() override;
    void SetupSchemeColors() override;
    COLORREF DrawBarCaption(CDC* dc, CZynBaseControlBar* bar, BOOL active, CRect rect, CRect buttons) override;
    void DrawBarCaptionText(CDC* dc, CZynBaseControlBar* bar, BOOL active, const CString& text, CRect rect) override;
    void DrawBarCaptionButton(CDC* dc, CZynCaptionButton* button, BOOL active, BOOL horizontal, BOOL maximized,
                              BOOL disabled, int glyph) override;
    COLORREF DrawMiniFrameCaption(CDC* dc, CRect rect, CZynMiniFrameWnd* frame, BOOL active) override;
    void DrawMenuItemHighlight(CDC* dc, CZynToolbarButton* button, CRect rect, COLORREF& text) override;
    void GetTilesColors(CZynTilesColors& colors) override;

protected:
    using Base = CZynVisualManagerVS2019;

private:
    COLORREF m_clrFlatCaptionTextActive = COLORREF(-1);
    COLORREF m_clrFlatCaptionTextInactive = COLORREF(-1);
};
