#include "bars/toolbars/ZynToolbarFontCombo.h"

#include <map>

#include "controls/ZynFontComboBox.h"
#include "core/ZynValueScope.h"
#include "core/ZynXmlDocument.h"

IMPLEMENT_SERIAL(CZynToolbarFontCombo, CZynToolbarComboBoxButton, 1)
IMPLEMENT_SERIAL(CZynToolbarFontSizeCombo, CZynToolbarComboBoxButton, 1)

CZynToolbarFontCombo::CZynToolbarFontCombo(UINT uiID, int iImage, int nFontType, BYTE nCharSet, DWORD dwStyle,
                                           int iWidth, BYTE nPitchAndFamily)
    : CZynToolbarComboBoxButton(uiID, iImage, dwStyle, iWidth), m_nFontType(nFontType), m_nCharSet(nCharSet),
      m_nPitchAndFamily(nPitchAndFamily)
{
    FillFonts();
}

CZynToolbarFontCombo::CZynToolbarFontCombo(CObList* pLstFonts, int nFontType, BYTE nCharSet, BYTE nPitchAndFamily)
    : m_nFontType(nFontType), m_nCharSet(nCharSet), m_nPitchAndFamily(nPitchAndFamily)
{
    for (auto& pFont : CZynFontDescription::Enumerate(nFontType, nCharSet, nPitchAndFamily))
        pLstFonts->AddTail(pFont.release());
}

CZynToolbarFontCombo::~CZynToolbarFontCombo()
{
    OnChangeParentWnd(nullptr); // its list draws the descriptions that go now
}

void CZynToolbarFontCombo::FillFonts()
{
    static std::map<std::pair<BYTE, BYTE>, std::weak_ptr<const FontList>> lists;
    auto& pShared = lists[{m_nCharSet, m_nPitchAndFamily}];
    auto pFonts = pShared.lock();
    if (!pFonts) {
        pFonts = std::make_shared<const FontList>(
            CZynFontDescription::Enumerate(AllFontTypes, m_nCharSet, m_nPitchAndFamily));
        pShared = pFonts;
    }
    RemoveAllItems();
    for (const auto& pFont : *pFonts)
        if (pFont->m_nType & m_nFontType)
            AddItem(pFont->m_strName, DWORD_PTR(pFont.get()));
    m_pFonts = pFonts; // after the items of the old one have gone
}

const CZynFontDescription* CZynToolbarFontCombo::GetSelectedFont() const
{
    return reinterpret_cast<const CZynFontDescription*>(GetItemData());
}

CComboBox* CZynToolbarFontCombo::CreateCombo(CWnd* pWndParent, const CRect& rect)
{
    auto pCombo = std::make_unique<CZynFontComboBox>();
    pCombo->m_bExternalList = TRUE;
    const CZynValueScope style(m_dwStyle, m_dwStyle | CBS_OWNERDRAWFIXED | CBS_HASSTRINGS);
    return PrepareCombo(*pCombo, pWndParent, rect) ? pCombo.release() : nullptr;
}

void CZynToolbarFontCombo::CopyFrom(const CZynToolbarButton& src)
{
    const auto pOldFonts = m_pFonts; // until no item refers to them
    CZynToolbarComboBoxButton::CopyFrom(src);
    const auto* pOther = DYNAMIC_DOWNCAST(CZynToolbarFontCombo, const_cast<CZynToolbarButton*>(&src));
    if (!pOther)
        return;
    m_pFonts = pOther->m_pFonts;
    m_nFontType = pOther->m_nFontType;
    m_nCharSet = pOther->m_nCharSet;
    m_nPitchAndFamily = pOther->m_nPitchAndFamily;
}

void CZynToolbarFontCombo::Serialize(CArchive& ar)
{
    CZynToolbarButton::Serialize(ar); // the fonts are looked up again
    if (ar.IsStoring()) {
        ar << GetWidth() << m_dwStyle << GetCurSel() << GetCurrentText() << m_nDropDownHeight << m_nFontType
           << m_nCharSet;
        return;
    }
    int nWidth = 0, nSelected = -1;
    CString strText;
    ar >> nWidth >> m_dwStyle >> nSelected >> strText >> m_nDropDownHeight >> m_nFontType >> m_nCharSet;
    SetWidth(nWidth);
    m_rect.right = m_rect.left + nWidth;
    FillFonts();
    // By its name: other fonts may have come or gone.
    if (FindItem(strText) >= 0)
        SelectItem(strText);
    else
        SetText(strText);
}

void CZynToolbarFontCombo::SaveToXML(CZynXmlElement& element)
{
    CZynToolbarComboBoxButton::SaveToXML(element);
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
    const int nSelected = GetCurSel();
    m_nFontType = element.GetAttributeLong(u"fontType", AllFontTypes);
    m_nCharSet = BYTE(element.GetAttributeLong(u"charSet", DEFAULT_CHARSET));
    m_nPitchAndFamily = BYTE(element.GetAttributeLong(u"pitchAndFamily", 0));
    FillFonts();
    SelectItem(nSelected, FALSE);
}
