// The classic look of the ribbon: elements and panels.
#include "theme/ZynVisualManager.h"

int CZynVisualManager::GetRibbonImageEffect(CZynBaseRibbonElement* element)
{
    return 0;
}

COLORREF CZynVisualManager::DrawRibbonPanelBackground(CDC* dc, CZynRibbonPanel* panel, CRect rect)
{
    return COLORREF(-1);
}

COLORREF CZynVisualManager::GetRibbonPanelTextColor(CZynRibbonPanel* panel)
{
    return COLORREF(-1);
}

COLORREF CZynVisualManager::DrawRibbonPanel(CDC* dc, CZynRibbonPanel* panel, CRect rect, CRect caption)
{
    return COLORREF(-1);
}

void CZynVisualManager::DrawRibbonPanelCaption(CDC* dc, CZynRibbonPanel* panel, CRect rect) {}

COLORREF CZynVisualManager::FillRibbonPanelCaption(CDC* dc, CZynRibbonPanel* panel, CRect rect)
{
    return COLORREF(-1);
}

void CZynVisualManager::DrawRibbonLaunchButton(CDC* dc, CZynRibbonLaunchButton* button, CZynRibbonPanel* panel) {}

void CZynVisualManager::DrawRibbonDefaultPanelButton(CDC* dc, CZynRibbonDefaultPanelButton* button) {}

void CZynVisualManager::DrawRibbonDefaultPanelButtonContent(CDC* dc, CZynRibbonDefaultPanelButton* button) {}

void CZynVisualManager::DrawRibbonDefaultPanelButtonImage(CDC* dc, CZynRibbonDefaultPanelButton* button, CRect rect) {}

COLORREF CZynVisualManager::FillRibbonButton(CDC* dc, CZynRibbonButton* button)
{
    return COLORREF(-1);
}

COLORREF CZynVisualManager::FillRecentFileButton(CDC* dc, CZynRibbonButton* button)
{
    return COLORREF(-1);
}

COLORREF CZynVisualManager::GetRibbonEditBackColor(CZynRibbonEditCtrl* edit, BOOL hot, BOOL focused, BOOL disabled)
{
    return COLORREF(-1);
}

COLORREF CZynVisualManager::GetRibbonEditTextColor(BOOL disabled)
{
    return COLORREF(-1);
}

COLORREF CZynVisualManager::GetRibbonEditPromptColor()
{
    return COLORREF(-1);
}

void CZynVisualManager::DrawRibbonButtonBorder(CDC* dc, CZynRibbonButton* button) {}

void CZynVisualManager::DrawRecentFileButtonBorder(CDC* dc, CZynRibbonButton* button) {}

void CZynVisualManager::DrawRibbonButtonCheckFrame(CDC* dc, CRect rect) {}

COLORREF CZynVisualManager::FillRibbonMainPanelButton(CDC* dc, CZynRibbonButton* button)
{
    return COLORREF(-1);
}

void CZynVisualManager::DrawRibbonMainPanelButtonBorder(CDC* dc, CZynRibbonButton* button) {}

COLORREF CZynVisualManager::GetRibbonComboTextColor(BOOL disabled, BOOL prompt)
{
    return COLORREF(-1);
}

void CZynVisualManager::DrawDropDownSeparator(CDC* dc, CZynBaseRibbonElement* element, CRect rect) {}

COLORREF CZynVisualManager::GetRibbonDisabledTextColor(CZynBaseRibbonElement* element)
{
    return COLORREF(-1);
}

BOOL CZynVisualManager::UseLightImagesInPanelMenu(CZynBaseRibbonElement* element)
{
    return FALSE;
}

BOOL CZynVisualManager::UseLightImagesInTabRow(CZynBaseRibbonElement* element)
{
    return FALSE;
}

BOOL CZynVisualManager::UseLightImagesInRibbonStatusBar(CZynBaseRibbonElement* element)
{
    return FALSE;
}

BOOL CZynVisualManager::UseLightImagesOnRibbonButton(CZynBaseRibbonElement* element)
{
    return FALSE;
}

BOOL CZynVisualManager::UseLightImagesOnBar(CZynBaseRibbonElement* element)
{
    return FALSE;
}

COLORREF CZynVisualManager::GetRibbonDisabledColor(BOOL flag)
{
    return COLORREF(-1);
}

void CZynVisualManager::DrawRibbonMainPanelFrame(CDC* dc, CRect rect) {}

void CZynVisualManager::FillRibbonMainPanel(CDC* dc, CRect rect) {}

void CZynVisualManager::FillRibbonMainPanelBottom(CDC* dc, CRect rect) {}

void CZynVisualManager::DrawRibbonPaletteIcon(CDC* dc, CZynRibbonPaletteIcon* icon) {}

void CZynVisualManager::DrawRibbonPaletteIconGlyph(CDC* dc, CZynRibbonPaletteIcon* icon, CRect rect, int glyph) {}

void CZynVisualManager::DrawRibbonPaletteFrame(CDC* dc, CRect rect) {}

void CZynVisualManager::DrawRibbonSliderThumbFrame(CDC* dc, CZynRibbonSlider* slider, CRect rect, BOOL hot,
                                                   BOOL pressed, BOOL disabled)
{
}

void CZynVisualManager::GetRibbonSliderButtonColors(CZynRibbonSlider* slider, BOOL hot, BOOL pressed, BOOL disabled,
                                                    COLORREF& frame, COLORREF& fill, COLORREF& glyph)
{
}

void CZynVisualManager::DrawSliderThumb(CDC* dc, CZynRibbonSlider* slider, CRect rect, BOOL hot, BOOL pressed,
                                        BOOL disabled)
{
}

void CZynVisualManager::DrawRibbonSliderChannel(CDC* dc, CZynRibbonSlider* slider, CRect rect) {}

void CZynVisualManager::DrawRibbonSliderZoomButton(CDC* dc, CZynRibbonSlider* slider, CRect rect, BOOL zoomIn, BOOL hot,
                                                   BOOL pressed, BOOL disabled)
{
}

void CZynVisualManager::DrawRibbonProgressBar(CDC* dc, CZynRibbonProgressBar* progress, CRect rect, CRect filled,
                                              BOOL infinite)
{
}

void CZynVisualManager::FillRibbonPanelMenuBar(CDC* dc, CRect rect) {}

void CZynVisualManager::FillRibbonMenuArea(CDC* dc, CRect rect) {}

void CZynVisualManager::DrawRibbonSeparator(CDC* dc, CRect rect, BOOL horizontal) {}

void CZynVisualManager::DrawRibbonKeyTip(CDC* dc, CZynBaseRibbonElement* element, CRect rect, const CString& text) {}

void CZynVisualManager::DrawRibbonCheckMark(CDC* dc, CRect rect, int state) {}

void CZynVisualManager::DrawRibbonRadioMark(CDC* dc, CRect rect) {}

COLORREF CZynVisualManager::GetRibbonHyperlinkColor(CZynBaseRibbonElement* element)
{
    return COLORREF(-1);
}

COLORREF CZynVisualManager::GetRibbonLabelTextColor(CZynBaseRibbonElement* element)
{
    return COLORREF(-1);
}

void CZynVisualManager::DrawRibbonColorButton(CDC* dc, CZynRibbonColorButton* button, CRect rect, COLORREF color) {}

void CZynVisualManager::DrawRibbonColorBoxBorder(CDC* dc, CZynBaseRibbonElement* element, CRect rect, BOOL hot,
                                                 BOOL pressed)
{
}

int CZynVisualManager::GetRibbonTabStyle(CZynBaseRibbonElement* element)
{
    return 0;
}

void CZynVisualManager::DrawRibbonMenuArrow(CDC* dc, CZynBaseRibbonElement* element, CRect rect) {}

CSize CZynVisualManager::GetRibbonPaletteBorderSize(CZynRibbonPaletteButton* palette)
{
    return CSize(0, 0);
}
