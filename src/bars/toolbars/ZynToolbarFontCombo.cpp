/*
 * Fills a toolbar combo box with installed fonts and keeps alive the descriptions that its items
 * point to. The item data are raw pointers into a list which buttons share, so a button must hold
 * that list in m_pFonts for as long as it has the items. The constructor for a command, Serialize
 * and LoadFromXML first set the filter fields and then call FillFonts, which reads them. After a
 * refill the selection has to be made again.
 */
#include "bars/toolbars/ZynToolbarFontCombo.h"

#include <map>

#include "controls/ZynFontComboBox.h"
#include "core/ZynValueScope.h"
#include "core/ZynXmlDocument.h"

IMPLEMENT_SERIAL(CZynToolbarFontCombo, CZynToolbarComboBoxButton, 1)
IMPLEMENT_SERIAL(CZynToolbarFontSizeCombo, CZynToolbarComboBoxButton, 1)

CZynToolbarFontCombo::CZynToolbarFontCombo(UINT id, int image, int fontType, BYTE charSet, DWORD style, int width,
                                           BYTE pitchAndFamily)
    : CZynToolbarComboBoxButton(id, image, style, width), m_nFontType(fontType), m_nCharSet(charSet),
      m_nPitchAndFamily(pitchAndFamily)
{
    FillFonts();
}

CZynToolbarFontCombo::CZynToolbarFontCombo(CObList* fonts, int fontType, BYTE charSet, BYTE pitchAndFamily)
    : m_nFontType(fontType), m_nCharSet(charSet), m_nPitchAndFamily(pitchAndFamily)
{
    // The descriptions pass to the caller's list, which has to delete them; this object itself
    // gets no items.
    for (auto& font : CZynFontDescription::Enumerate(fontType, charSet, pitchAndFamily))
        fonts->AddTail(font.release());
}

CZynToolbarFontCombo::~CZynToolbarFontCombo()
{
    OnChangeParentWnd(nullptr); // its list draws the descriptions that go now
}

void CZynToolbarFontCombo::FillFonts()
{
    // The map holds weak pointers, so a list dies with the last button that uses it and is
    // enumerated afresh later. The font type is not part of the key, because each button filters
    // by it below.
    static std::map<std::pair<BYTE, BYTE>, std::weak_ptr<const FontList>> lists;
    auto& shared = lists[{m_nCharSet, m_nPitchAndFamily}];
    auto fonts = shared.lock();
    if (!fonts) {
        fonts = std::make_shared<const FontList>(
            CZynFontDescription::Enumerate(AllFontTypes, m_nCharSet, m_nPitchAndFamily));
        shared = fonts;
    }
    RemoveAllItems();
    // The types are bits: a TrueType font (4) passes AllFontTypes (1 | 2 | 4 = 7) but not
    // RASTER_FONTTYPE (1).
    for (const auto& font : *fonts)
        if (font->m_nType & m_nFontType)
            AddItem(font->m_strName, DWORD_PTR(font.get()));
    m_pFonts = fonts; // after the items of the old one have gone
}

const CZynFontDescription* CZynToolbarFontCombo::GetSelectedFont() const
{
    return reinterpret_cast<const CZynFontDescription*>(GetItemData());
}

CComboBox* CZynToolbarFontCombo::CreateCombo(CWnd* wndParent, const CRect& rect)
{
    auto combo = std::make_unique<CZynFontComboBox>();
    combo->m_bExternalList = TRUE;
    const CZynValueScope style(m_dwStyle, m_dwStyle | CBS_OWNERDRAWFIXED | CBS_HASSTRINGS);
    // On success the caller gets the combo box; on failure the unique_ptr deletes it.
    return PrepareCombo(*combo, wndParent, rect) ? combo.release() : nullptr;
}

void CZynToolbarFontCombo::CopyFrom(const CZynToolbarButton& src)
{
    const auto oldFonts = m_pFonts; // until no item refers to them
    CZynToolbarComboBoxButton::CopyFrom(src);
    const auto* other = DYNAMIC_DOWNCAST(CZynToolbarFontCombo, const_cast<CZynToolbarButton*>(&src));
    if (!other)
        return;
    m_pFonts = other->m_pFonts;
    m_nFontType = other->m_nFontType;
    m_nCharSet = other->m_nCharSet;
    m_nPitchAndFamily = other->m_nPitchAndFamily;
}

void CZynToolbarFontCombo::Serialize(CArchive& ar)
{
    CZynToolbarButton::Serialize(ar); // the fonts are looked up again
    if (ar.IsStoring()) {
        ar << GetWidth() << m_dwStyle << GetCurSel() << GetCurrentText() << m_nDropDownHeight << m_nFontType
           << m_nCharSet;
        return;
    }
    // The index is read just to keep the archive in step. The selection is made by the text.
    int width = 0, selected = -1;
    CString text;
    ar >> width >> m_dwStyle >> selected >> text >> m_nDropDownHeight >> m_nFontType >> m_nCharSet;
    SetWidth(width);
    m_rect.right = m_rect.left + width;
    FillFonts();
    // By its name: other fonts may have come or gone.
    if (FindItem(text) >= 0)
        SelectItem(text);
    else
        SetText(text);
}

void CZynToolbarFontCombo::SaveToXML(CZynXmlElement& element)
{
    CZynToolbarComboBoxButton::SaveToXML(element);
    // Defaults are left out. LoadFromXML must assume the same ones, or such a button would come
    // back with another filter.
    if (m_nFontType != AllFontTypes)
        element.SetAttribute(u"fontType", COleVariant(LONG(m_nFontType)));
    if (m_nCharSet != DEFAULT_CHARSET)
        element.SetAttribute(u"charSet", COleVariant(LONG(m_nCharSet)));
    if (m_nPitchAndFamily != 0)
        element.SetAttribute(u"pitchAndFamily", COleVariant(LONG(m_nPitchAndFamily)));
}

void CZynToolbarFontCombo::LoadFromXML(const CZynXmlElement& element)
{
    CZynToolbarComboBoxButton::LoadFromXML(element);
    // Taken before FillFonts, which removes the items and the selection with them.
    const int selected = GetCurSel();
    m_nFontType = element.GetAttributeLong(u"fontType", AllFontTypes);
    m_nCharSet = BYTE(element.GetAttributeLong(u"charSet", DEFAULT_CHARSET));
    m_nPitchAndFamily = BYTE(element.GetAttributeLong(u"pitchAndFamily", 0));
    FillFonts();
    SelectItem(selected, FALSE);
}
