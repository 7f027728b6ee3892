/*
 * Keeps a list of named colours in a toolbar combo box, with the colour value as the item data.
 * The three filling methods share one course: BeginFilling empties the list and puts the "none"
 * item first if it is enabled, then the colours are added, and m_nColorsMode is set last. That
 * mode tells OnThemeChanged whether to renew the palette, and LoadChildFromXML whether the items
 * still have to be read. The default colour is kept in the button as well, so that a combo box
 * made later gets it too.
 */
#include "bars/toolbars/ZynToolbarColorComboBoxButton.h"

#include <memory>

#include "controls/ZynColorComboBox.h"
#include "core/ZynValueScope.h"
#include "core/ZynXmlDocument.h"
#include "graphics/ZynColor.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynToolbarColorComboBoxButton, CZynToolbarComboBoxButton, 1)

namespace
{

// FillThemeColors and OnThemeChanged share this count, so that a theme change reaches the same
// items that were filled in.
constexpr int PaletteColors = 10;
constexpr int LastSystemColor = 30;

}

CZynToolbarColorComboBoxButton::CZynToolbarColorComboBoxButton(UINT id, int image, int width)
    : CZynToolbarComboBoxButton(id, image, CBS_DROPDOWNLIST, width)
{
}

// --- Filling

void CZynToolbarColorComboBoxButton::EnableNoneColor(BOOL enable, const CString& label)
{
    // OnThemeChanged works out its first index from this flag, so the list has to be filled again
    // after a change.
    m_bNoneColor = enable;
    m_strNoneLabel = label;
}

void CZynToolbarColorComboBoxButton::BeginFilling()
{
    // This resets m_nColorsMode to OtherColors through OnRemoveAllItems, which is why the filling
    // methods set their mode after it.
    RemoveAllItems();
    if (m_bNoneColor)
        AddItem(m_strNoneLabel, DWORD(-1));
}

void CZynToolbarColorComboBoxButton::FillThemeColors(COLORREF defaultColor)
{
    BeginFilling();
    // The item carries UnsetColor and not defaultColor, so that choosing it can be told from
    // choosing the same colour in the palette.
    if (defaultColor != NoColor)
        AddItem(CZynColorComboBox::GetPaletteColorName(-1), UnsetColor);
    for (int i = 0; i < PaletteColors; ++i)
        AddItem(CZynColorComboBox::GetPaletteColorName(i), Theme().GetThemePaletteColor(i));
    m_nColorsMode = ThemeColors;
    m_clrDefault = defaultColor;
    if (auto* combo = DYNAMIC_DOWNCAST(CZynColorComboBox, GetComboBox()))
        combo->SetDefaultColor(defaultColor);
}

// The palette's colours are the new theme's. What a program has added behind them stays.
void CZynToolbarColorComboBoxButton::OnThemeChanged()
{
    if (m_nColorsMode != ThemeColors)
        return;
    // With both the "none" and the default item, first is 2 and the palette takes indexes 2 to 11;
    // with neither it takes 0 to 9.
    const int first = (m_bNoneColor ? 1 : 0) + (m_clrDefault != NoColor ? 1 : 0);
    for (int i = 0; i < PaletteColors; ++i)
        SetItemData(first + i, Theme().GetThemePaletteColor(i));
}

int CZynToolbarColorComboBoxButton::FillNamedColors()
{
    BeginFilling();
    const std::vector<COLORREF>& colors = CZynColor::InitNamedColors();
    for (COLORREF clr : colors)
        AddItem(CZynColor::GetColorNames().at(clr), clr);
    m_nColorsMode = NamedColors;
    // The "none" item is not counted.
    return int(colors.size());
}

void CZynToolbarColorComboBoxButton::FillSystemColors()
{
    BeginFilling();
    // The last index is included; those without a name are left out, so an item's index may differ
    // from its system colour number.
    for (int i = 0; i <= LastSystemColor; ++i)
        if (const CString name = CZynColorComboBox::GetSystemColorName(i); !name.IsEmpty())
            AddItem(name, ::GetSysColor(i));
    m_nColorsMode = SystemColors;
}

// --- As other combo boxes

CComboBox* CZynToolbarColorComboBoxButton::CreateCombo(CWnd* wndParent, const CRect& rect)
{
    auto combo = std::make_unique<CZynColorComboBox>();
    // PrepareCombo reads m_dwStyle, so the owner-draw bits are there just for this call and don't
    // get into the saved style. CBS_HASSTRINGS lets the list keep its texts, by which items are
    // found.
    const CZynValueScope style(m_dwStyle, m_dwStyle | CBS_OWNERDRAWFIXED | CBS_HASSTRINGS);
    if (!PrepareCombo(*combo, wndParent, rect))
        return nullptr;
    combo->m_bVisualManagerStyle = TRUE;
    combo->SetDefaultColor(m_clrDefault);
    return combo.release();
}

COleVariant CZynToolbarColorComboBoxButton::GetValue() const
{
    // As a LONG the "none" colour comes out as -1.
    return GetCurSel() >= 0 ? COleVariant(LONG(GetItemData(GetCurSel()))) : CZynToolbarComboBoxButton::GetValue();
}

void CZynToolbarColorComboBoxButton::CopyFrom(const CZynToolbarButton& src)
{
    CZynToolbarComboBoxButton::CopyFrom(src);
    if (const auto* other = DYNAMIC_DOWNCAST(CZynToolbarColorComboBoxButton, const_cast<CZynToolbarButton*>(&src)))
        m_clrDefault = other->m_clrDefault;
}

void CZynToolbarColorComboBoxButton::SaveToXML(CZynXmlElement& element)
{
    // Values equal to those LoadFromXML takes for a missing attribute are not written.
    CZynToolbarComboBoxButton::SaveToXML(element);
    if (m_clrDefault != UnsetColor)
        element.SetAttribute(u"colorDefault", COleVariant(LONG(m_clrDefault)));
    if (m_bNoneColor) {
        element.SetAttribute(u"noneColor", COleVariant(true));
        element.SetAttribute(u"noneColorLabel", COleVariant(m_strNoneLabel));
    }
    if (m_nColorsMode != OtherColors)
        element.SetAttribute(u"colorsMode", COleVariant(LONG(m_nColorsMode)));
}

void CZynToolbarColorComboBoxButton::LoadFromXML(const CZynXmlElement& element)
{
    CZynToolbarComboBoxButton::LoadFromXML(element);
    // Taken before filling, because a live combo box selects the items as they are added.
    const int selected = GetCurSel();
    m_clrDefault = COLORREF(element.GetAttributeLong(u"colorDefault", LONG(UnsetColor)));
    // This has to come before the filling, as BeginFilling reads the flag and the label.
    EnableNoneColor(element.GetAttributeBool(u"noneColor"), element.GetAttribute(u"noneColorLabel"));
    switch (element.GetAttributeLong(u"colorsMode", OtherColors)) {
    case ThemeColors: FillThemeColors(m_clrDefault); break;
    case NamedColors: FillNamedColors(); break;
    case SystemColors: FillSystemColors(); break;
    default: return;
    }
    SelectItem(selected, FALSE);
}

// Needs the mode that LoadFromXML sets, so the attributes have to be read before the children.
void CZynToolbarColorComboBoxButton::LoadChildFromXML(const CZynXmlElement& child)
{
    // The saved texts are those that filling has brought already, with their colours.
    if (m_nColorsMode == OtherColors)
        CZynToolbarComboBoxButton::LoadChildFromXML(child);
}
