/*
 * Fills a ribbon combo box with the fonts that pass a filter of type, character set and pitch, and
 * draws each name beside a picture of its kind. The constructor stores only the filter;
 * LookUpItems enumerates the fonts later and gives each item a pointer into the list held by
 * m_fonts. Copies share that list instead of enumerating again. A changed filter drops it, and the
 * next lookup builds another.
 */
#include "ribbon/ZynRibbonFontComboBox.h"

#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "controls/ZynFontComboBox.h"
#include "core/ZynCommonTools.h"
#include "drawing/Rects.h"

IMPLEMENT_DYNCREATE(CZynRibbonFontComboBox, CZynRibbonComboBox)

namespace
{

constexpr int ListHeight = 400, KindMargin = 6;

}

CZynRibbonFontComboBox::CZynRibbonFontComboBox(UINT id, int fontTypes, BYTE charSet, BYTE pitchAndFamily, int width,
                                               int simplifiedType, BOOL hideInFullMode)
    : CZynRibbonComboBox(id, TRUE, width, nullptr, -1, Unsorted, simplifiedType, hideInFullMode),
      m_nFontTypes(fontTypes), m_nCharSet(charSet), m_nPitchAndFamily(pitchAndFamily)
{
    EnableInlineCompletion(TRUE);
    SetDropDownHeight(CZynCommonTools::ScaleByDpi(ListHeight, nullptr));
}

void CZynRibbonFontComboBox::SetFontFilter(int fontTypes, BYTE charSet, BYTE pitchAndFamily)
{
    // An unchanged filter keeps the list and saves another enumeration.
    if (m_nFontTypes == fontTypes && m_nCharSet == charSet && m_nPitchAndFamily == pitchAndFamily)
        return;
    m_nFontTypes = fontTypes;
    m_nCharSet = charSet;
    m_nPitchAndFamily = pitchAndFamily;
    m_fonts = nullptr; // looked up when they are needed
}

// The chosen text stays, whether there is such a font or not.
void CZynRibbonFontComboBox::LookUpItems()
{
    // The pointer, not the number of fonts, tells that the lookup is done: a filter that matches
    // nothing still leaves a list, an empty one.
    if (m_fonts)
        return;
    m_items.clear();
    auto fonts =
        std::make_shared<const FontList>(CZynFontDescription::Enumerate(m_nFontTypes, m_nCharSet, m_nPitchAndFamily));
    // The item data is a bare pointer; the shared list is what owns the description.
    for (const auto& font : *fonts)
        m_items.push_back({font->m_strName, DWORD_PTR(font.get())});
    // Set before the call below, since OnEditChange returns FALSE as long as m_fonts is null. A
    // text entered earlier is handled now.
    m_fonts = fonts;
    OnEditChange();
}

void CZynRibbonFontComboBox::TakeItems(const CZynBaseRibbonElement& source)
{
    const auto before = m_fonts; // until no item refers to them
    if (const auto* combo = DYNAMIC_DOWNCAST(CZynRibbonFontComboBox, &source); combo && combo->GetCount() >= 0)
        m_fonts = combo->m_fonts; // looked up now; without them this one would look up its own
    CZynRibbonComboBox::TakeItems(source);
}

const CZynFontDescription* CZynRibbonFontComboBox::GetFontDescription(int index) const
{
    return reinterpret_cast<const CZynFontDescription*>(GetItemData(index));
}

// A text alone needs no fonts yet: a ribbon with its first one should be there at once.
BOOL CZynRibbonFontComboBox::OnEditChange()
{
    return m_fonts && CZynRibbonComboBox::OnEditChange();
}

BOOL CZynRibbonFontComboBox::OnDrawDropListItem(CDC* dc, int index, CZynToolbarMenuButton* item, BOOL)
{
    const CZynFontDescription* description = GetFontDescription(index);
    if (!description)
        return FALSE;
    // Loaded at the first drawing. A change of DPI or visual manager empties the strip, so the
    // next drawing loads the pictures anew.
    if (m_kinds.GetCount() == 0)
        CZynFontDescription::LoadKindImages(m_kinds, GetParentWnd());
    CRect rect = Shrunk(item->GetRect(), Scale(KindMargin), 0);
    const CRect picture = CutLeft(rect, Scale(16));
    if (const int kind = description->GetKindImage(); kind >= 0)
        m_kinds.DrawEx(dc, picture, kind, CZynImageStrip::AlignCenter, CZynImageStrip::AlignCenter);
    rect.left += Scale(KindMargin);
    CFont font;
    // Without a sample font the name is drawn in the font already selected. Otherwise that one
    // must be selected back before the local font is destroyed, as GDI does not delete a font
    // still in use by a device context.
    CFont* before = description->CreateSampleFont(GetFont(), font) ? dc->SelectObject(&font) : nullptr;
    dc->DrawText(description->m_strName, rect, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS);
    if (before)
        dc->SelectObject(before);
    return TRUE;
}

CSize CZynRibbonFontComboBox::OnMeasureDropListItem(CDC*, int, CSize size)
{
    // A name in its own font may run wider, so half as much again is allowed. At 100% a width of
    // 100 becomes 150 + 16 + 12 = 178, or 128 without sample fonts.
    const int text = CZynFontComboBox::m_bDrawUsingFont ? size.cx * 3 / 2 : size.cx;
    return CSize(text + Scale(16) + 2 * Scale(KindMargin), size.cy);
}

void CZynRibbonFontComboBox::OnChangeDPI(UINT oldDpi, UINT newDpi)
{
    CZynRibbonComboBox::OnChangeDPI(oldDpi, newDpi);
    m_kinds.Clear();
}

void CZynRibbonFontComboBox::OnChangeVisualManager()
{
    CZynRibbonComboBox::OnChangeVisualManager();
    m_kinds.Clear();
}

void CZynRibbonFontComboBox::CopyFrom(const CZynBaseRibbonElement& other)
{
    const auto before = m_fonts; // until no item refers to them
    CZynRibbonComboBox::CopyFrom(other);
    const auto* combo = DYNAMIC_DOWNCAST(CZynRibbonFontComboBox, &other);
    // From any other kind of element only the base class's part is copied; the filter and the list
    // here stay.
    if (!combo)
        return;
    m_fonts = combo->m_fonts;
    m_nFontTypes = combo->m_nFontTypes;
    m_nCharSet = combo->m_nCharSet;
    m_nPitchAndFamily = combo->m_nPitchAndFamily;
}
