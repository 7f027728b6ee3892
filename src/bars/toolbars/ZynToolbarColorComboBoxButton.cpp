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

constexpr COLORREF DefaultColor = 0xFF000000;
constexpr int PaletteColors = 10;
constexpr int LastSystemColor = 30;

}

CZynToolbarColorComboBoxButton::CZynToolbarColorComboBoxButton(UINT uiID, int iImage, int iWidth)
    : CZynToolbarComboBoxButton(uiID, iImage, CBS_DROPDOWNLIST, iWidth)
{
}

// --- Filling

void CZynToolbarColorComboBoxButton::EnableNoneColor(BOOL bEnable, const CString& strLabel)
{
    m_bNoneColor = bEnable;
    m_strNoneLabel = strLabel;
}

void CZynToolbarColorComboBoxButton::BeginFilling()
{
    RemoveAllItems();
    if (m_bNoneColor)
        AddItem(m_strNoneLabel, DWORD(-1));
}

void CZynToolbarColorComboBoxButton::FillThemeColors(COLORREF clrDefault)
{
    BeginFilling();
    if (clrDefault != COLORREF(-1))
        AddItem(CZynColorComboBox::GetPaletteColorName(-1), DefaultColor);
    for (int i = 0; i < PaletteColors; ++i)
        AddItem(CZynColorComboBox::GetPaletteColorName(i), CZynVisualManager::GetInstance()->GetThemePaletteColor(i));
    m_nColorsMode = ThemeColors;
    m_clrDefault = clrDefault;
    if (auto* pCombo = DYNAMIC_DOWNCAST(CZynColorComboBox, GetComboBox()))
        pCombo->SetDefaultColor(clrDefault);
}

int CZynToolbarColorComboBoxButton::FillNamedColors()
{
    BeginFilling();
    const std::vector<COLORREF>& colors = CZynColor::InitNamedColors();
    for (COLORREF clr : colors)
        AddItem(CZynColor::GetColorNames().at(clr), clr);
    m_nColorsMode = NamedColors;
    return int(colors.size());
}

void CZynToolbarColorComboBoxButton::FillSystemColors()
{
    BeginFilling();
    for (int i = 0; i <= LastSystemColor; ++i)
        if (const CString strName = CZynColorComboBox::GetSystemColorName(i); !strName.IsEmpty())
            AddItem(strName, ::GetSysColor(i));
    m_nColorsMode = SystemColors;
}

// --- As other combo boxes

CComboBox* CZynToolbarColorComboBoxButton::CreateCombo(CWnd* pWndParent, const CRect& rect)
{
    auto pCombo = std::make_unique<CZynColorComboBox>();
    const CZynValueScope style(m_dwStyle, m_dwStyle | CBS_OWNERDRAWFIXED | CBS_HASSTRINGS);
    if (!PrepareCombo(*pCombo, pWndParent, rect))
        return nullptr;
    pCombo->m_bVisualManagerStyle = TRUE;
    pCombo->SetDefaultColor(m_clrDefault);
    return pCombo.release();
}

COleVariant CZynToolbarColorComboBoxButton::GetValue() const
{
    return GetCurSel() >= 0 ? COleVariant(LONG(GetItemData(GetCurSel()))) : CZynToolbarComboBoxButton::GetValue();
}

void CZynToolbarColorComboBoxButton::CopyFrom(const CZynToolbarButton& src)
{
    CZynToolbarComboBoxButton::CopyFrom(src);
    if (const auto* pOther = DYNAMIC_DOWNCAST(CZynToolbarColorComboBoxButton, const_cast<CZynToolbarButton*>(&src)))
        m_clrDefault = pOther->m_clrDefault;
}

void CZynToolbarColorComboBoxButton::SaveToXML(CZynXmlElement& element)
{
    CZynToolbarComboBoxButton::SaveToXML(element);
    if (m_clrDefault != DefaultColor)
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
    const int nSelected = GetCurSel();
    m_clrDefault = COLORREF(element.GetAttributeLong(u"colorDefault", LONG(DefaultColor)));
    EnableNoneColor(element.GetAttributeBool(u"noneColor"), element.GetAttribute(u"noneColorLabel"));
    switch (element.GetAttributeLong(u"colorsMode", OtherColors)) {
    case ThemeColors: FillThemeColors(m_clrDefault); break;
    case NamedColors: FillNamedColors(); break;
    case SystemColors: FillSystemColors(); break;
    default: return;
    }
    SelectItem(nSelected, FALSE);
}

void CZynToolbarColorComboBoxButton::LoadChildFromXML(const CZynXmlElement& child)
{
    // The saved texts are those that filling has brought already, with their colours.
    if (m_nColorsMode == OtherColors)
        CZynToolbarComboBoxButton::LoadChildFromXML(child);
}
