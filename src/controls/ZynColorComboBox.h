#pragma once
#include "controls/ZynComboBox.h"
#include "drawing/NoColor.h"

// Its items are colours, each with a square of it before its name. The item data is the colour: UnsetColor stands for
// the default, -1 for none.
class CZynColorComboBox : public CZynComboBox
{
    DECLARE_DYNAMIC(CZynColorComboBox)

public:
    void SetDefaultColor(COLORREF clr) { m_clrDefault = clr; } // UnsetColor: the theme's accent colour

    // TRUE when the name found room. Without a font it is the window's regular one.
    static BOOL DrawColorItem(CDC* dc, const RECT& itemRect, CFont* font, COLORREF clr, const CString& name,
                              BOOL disabled, COLORREF defaultColor, CWnd* window);

    static CString GetSystemColorName(int index);  // empty where there is no such colour
    static CString GetPaletteColorName(int index); // -1: the default

    void DrawItem(LPDRAWITEMSTRUCT draw) override;
    CSize GetImageSize() override;
    BOOL IsThemedDropDown() override { return FALSE; }
    void UpdateMetrics() override;

protected:
    void PreSubclassWindow() override;

private:
    COLORREF m_clrDefault = UnsetColor;
    BOOL m_bMeasuringText = FALSE;
};
