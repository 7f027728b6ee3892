#pragma once
#include "bars/toolbars/ZynToolbarComboBoxButton.h"
#include "drawing/NoColor.h"

// A toolbar combo box of colours. The item data is the colour: -1 none, UnsetColor the default.
class CZynToolbarColorComboBoxButton : public CZynToolbarComboBoxButton
{
    DECLARE_SERIAL(CZynToolbarColorComboBoxButton)

public:
    CZynToolbarColorComboBoxButton() = default;
    CZynToolbarColorComboBoxButton(UINT id, int image, int width = 0);

    // The list becomes that of the theme's palette (with the default first, unless it is -1), of the colours that have
    // names, or of those of the system.
    void FillThemeColors(COLORREF defaultColor = UnsetColor);
    int FillNamedColors();
    void FillSystemColors();
    void EnableNoneColor(BOOL enable, const CString& label); // the list filled next begins with it

    COLORREF GetSelectedColor() const { return COLORREF(GetItemData()); }

    COleVariant GetValue() const override;
    void CopyFrom(const CZynToolbarButton& src) override;
    void SaveToXML(CZynXmlElement& element) override;
    void LoadFromXML(const CZynXmlElement& element) override;
    void LoadChildFromXML(const CZynXmlElement& child) override;
    CComboBox* CreateCombo(CWnd* wndParent, const CRect& rect) override;
    void OnRemoveAllItems() override { m_nColorsMode = OtherColors; }
    void OnThemeChanged() override;

private:
    enum ColorsMode { OtherColors = -1, ThemeColors, NamedColors, SystemColors };

    void BeginFilling();

    COLORREF m_clrDefault = UnsetColor;
    BOOL m_bNoneColor = FALSE;
    CString m_strNoneLabel;
    int m_nColorsMode = OtherColors;
};
