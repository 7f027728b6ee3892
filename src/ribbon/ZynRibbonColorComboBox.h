#pragma once
// Colours, each with a square of it before its name. NoColor is no colour.

#include "drawing/NoColor.h"
#include "ribbon/ZynRibbonComboBox.h"

class CZynRibbonColorComboBox : public CZynRibbonComboBox
{
    DECLARE_DYNCREATE(CZynRibbonColorComboBox)

public:
    explicit CZynRibbonColorComboBox(UINT id = 0, int width = -1, LPCTSTR text = nullptr, int smallImage = -1,
                                     int simplifiedType = SimplifiedImage, BOOL hideInFullMode = FALSE);

    int AddColor(COLORREF color, LPCTSTR text) { return AddItem(text, color); }
    COLORREF GetColor(int index = -1) const;           // -1: the selected one
    BOOL SelectColor(COLORREF color);                  // sends nothing; FALSE: it isn't listed
    void EnableAutomaticItem(BOOL show, LPCTSTR text); // the first item, which is no colour
    // Each empties the list first. NoColor: the theme's colours without an automatic one; UnsetColor: that is the
    // theme's accent.
    void FillThemeColors(COLORREF automatic);
    void FillNamedColors();
    void FillSystemColors();

    BOOL OnDrawDropListItem(CDC* dc, int index, CZynToolbarMenuButton* item, BOOL highlighted) override;
    CSize OnMeasureDropListItem(CDC* dc, int index, CSize size) override;
    void OnChangeVisualManager() override;
    void CopyFrom(const CZynBaseRibbonElement& other) override;

protected:
    void DrawBoxContent(CDC* dc) override;

private:
    enum Colors { OwnColors, ThemeColors, NamedColors, SystemColors };

    void BeginFilling(Colors colors);
    void DrawItem(CDC* dc, int index, const CRect& rect);

    COLORREF m_clrAutomatic = UnsetColor;
    BOOL m_bAutomaticItem = FALSE;
    CString m_strAutomatic;
    int m_nColors = OwnColors;
};
