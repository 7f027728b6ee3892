/*
 * Declares a ribbon combo box whose items are fonts chosen by a filter. The constructor or
 * SetFontFilter sets the filter, LookUpItems turns it into items, and the drawing code gets from
 * an item back to its font through GetFontDescription. Copies share the font list, while each
 * loads its own kind pictures.
 */
#pragma once
// The installed fonts, each with a picture of its kind. Where CZynFontComboBox::m_bDrawUsingFont is set, names show
// themselves.

#include "ribbon/ZynRibbonComboBox.h"

class CZynFontDescription;

class CZynRibbonFontComboBox : public CZynRibbonComboBox
{
    DECLARE_DYNCREATE(CZynRibbonFontComboBox)

public:
    enum : int { AllFontTypes = RASTER_FONTTYPE | DEVICE_FONTTYPE | TRUETYPE_FONTTYPE };

    explicit CZynRibbonFontComboBox(UINT id = 0, int fontTypes = AllFontTypes, BYTE charSet = DEFAULT_CHARSET,
                                    BYTE pitchAndFamily = DEFAULT_PITCH, int width = -1,
                                    int simplifiedType = SimplifiedImage, BOOL hideInFullMode = FALSE);

    void SetFontFilter(int fontTypes, BYTE charSet, BYTE pitchAndFamily);
    void SetHasEditBox(BOOL on) { SetEditBox(on); }
    const CZynFontDescription* GetFontDescription(int index = -1) const; // -1: of the selected font; null: none

    BOOL OnEditChange() override;
    void TakeItems(const CZynBaseRibbonElement& source) override;
    // Font names are proper names and must stay as the system gives them.
    BOOL TranslatesItems() const override { return FALSE; }
    BOOL OnDrawDropListItem(CDC* dc, int index, CZynToolbarMenuButton* item, BOOL highlighted) override;
    CSize OnMeasureDropListItem(CDC* dc, int index, CSize size) override;
    void OnChangeDPI(UINT oldDpi, UINT newDpi) override;
    void OnChangeVisualManager() override;
    void CopyFrom(const CZynBaseRibbonElement& other) override;

private:
    using FontList = std::vector<std::unique_ptr<CZynFontDescription>>;

    void LookUpItems() override;

    // Null before the first lookup and after a change of filter. The deleter is created along with
    // the list in the source file, so the forward declaration above is enough here.
    std::shared_ptr<const FontList> m_fonts; // of the items; copies share it
    int m_nFontTypes;
    BYTE m_nCharSet;
    BYTE m_nPitchAndFamily;
    CZynImageStrip m_kinds;
};
