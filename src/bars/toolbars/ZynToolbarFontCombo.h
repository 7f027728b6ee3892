#pragma once
#include <memory>
#include <vector>

#include "bars/toolbars/ZynToolbarComboBoxButton.h"

class CZynFontDescription;

// A toolbar combo box of the installed fonts. An item's data is its CZynFontDescription. The fonts are looked up once
// and kept as long as there is any such button.
class CZynToolbarFontCombo : public CZynToolbarComboBoxButton
{
    DECLARE_SERIAL(CZynToolbarFontCombo)

public:
    static constexpr int AllFontTypes = RASTER_FONTTYPE | DEVICE_FONTTYPE | TRUETYPE_FONTTYPE;

    CZynToolbarFontCombo() = default; // empty until it is loaded
    CZynToolbarFontCombo(UINT id, int image, int fontType = AllFontTypes, BYTE charSet = DEFAULT_CHARSET,
                         DWORD style = CBS_DROPDOWN, int width = 0, BYTE pitchAndFamily = 0);
    // Only fills a list, with descriptions that are the caller's.
    CZynToolbarFontCombo(CObList* fonts, int fontType, BYTE charSet, BYTE pitchAndFamily);
    ~CZynToolbarFontCombo() override;

    const CZynFontDescription* GetSelectedFont() const;

    CComboBox* CreateCombo(CWnd* wndParent, const CRect& rect) override;
    void Serialize(CArchive& ar) override;
    void CopyFrom(const CZynToolbarButton& src) override;
    void SaveToXML(CZynXmlElement& element) override;
    void SaveChildrenToXML(CZynXmlDocument& document, CZynXmlElement& element) override {}
    void LoadFromXML(const CZynXmlElement& element) override;
    void LoadChildFromXML(const CZynXmlElement& child) override {}
    CString GetXMLText() const override { return CString(); }

private:
    using FontList = std::vector<std::unique_ptr<CZynFontDescription>>;

    void FillFonts();

    std::shared_ptr<const FontList> m_pFonts;
    int m_nFontType = AllFontTypes;
    BYTE m_nCharSet = DEFAULT_CHARSET;
    BYTE m_nPitchAndFamily = 0; // 0: any
};

class CZynToolbarFontSizeCombo : public CZynToolbarComboBoxButton
{
    DECLARE_SERIAL(CZynToolbarFontSizeCombo)

public:
    CZynToolbarFontSizeCombo() = default;
    CZynToolbarFontSizeCombo(UINT id, int image, DWORD style = CBS_DROPDOWN, int width = 0)
        : CZynToolbarComboBoxButton(id, image, style, width)
    {
    }
};
