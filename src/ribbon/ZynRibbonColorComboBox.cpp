#include "ribbon/ZynRibbonColorComboBox.h"

#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "controls/ZynColorComboBox.h"
#include "drawing/Rects.h"
#include "graphics/ZynColor.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonColorComboBox, CZynRibbonComboBox)

namespace
{

constexpr int PaletteColors = 10;
constexpr int LastSystemColor = 30;

}

CZynRibbonColorComboBox::CZynRibbonColorComboBox(UINT id, int width, LPCTSTR text, int smallImage, int simplifiedType,
                                                 BOOL hideInFullMode)
    : CZynRibbonComboBox(id, FALSE, width, text, smallImage, Unsorted, simplifiedType, hideInFullMode)
{
    SetSelectionBarStyle(PlainBar);
}

COLORREF CZynRibbonColorComboBox::GetColor(int index) const
{
    return GetItem(index) ? COLORREF(GetItemData(index)) : NoColor;
}

BOOL CZynRibbonColorComboBox::SelectColor(COLORREF color)
{
    for (int i = 0; i < GetCount(); i++)
        if (GetColor(i) == color)
            return SelectItemByIndex(i);
    return FALSE;
}

// --- Filling

void CZynRibbonColorComboBox::EnableAutomaticItem(BOOL show, LPCTSTR text)
{
    const BOOL isShown = GetCount() > 0 && GetColor(0) == NoColor;
    m_bAutomaticItem = show;
    m_strAutomatic = text ? text : u"";
    if (isShown && !show)
        DeleteItem(0);
    else if (!isShown && show)
        InsertItem(0, m_strAutomatic, NoColor);
}

void CZynRibbonColorComboBox::BeginFilling(Colors colors)
{
    RemoveAllItems();
    m_nColors = colors;
    if (m_bAutomaticItem)
        AddColor(NoColor, m_strAutomatic);
}

void CZynRibbonColorComboBox::FillThemeColors(COLORREF automatic)
{
    BeginFilling(ThemeColors);
    m_clrAutomatic = automatic;
    if (automatic != NoColor)
        AddColor(UnsetColor, CZynColorComboBox::GetPaletteColorName(-1));
    for (int i = 0; i < PaletteColors; i++)
        AddColor(Theme().GetThemePaletteColor(i), CZynColorComboBox::GetPaletteColorName(i));
}

void CZynRibbonColorComboBox::FillNamedColors()
{
    BeginFilling(NamedColors);
    for (const COLORREF color : CZynColor::InitNamedColors())
        AddColor(color, CZynColor::GetColorNames().at(color));
}

void CZynRibbonColorComboBox::FillSystemColors()
{
    BeginFilling(SystemColors);
    for (int i = 0; i <= LastSystemColor; i++)
        if (const CString name = CZynColorComboBox::GetSystemColorName(i); !name.IsEmpty())
            AddColor(::GetSysColor(i), name);
}

// The theme's colours follow the theme.
void CZynRibbonColorComboBox::OnChangeVisualManager()
{
    CZynRibbonComboBox::OnChangeVisualManager();
    if (m_nColors != ThemeColors)
        return;
    const int selected = GetCurSel();
    FillThemeColors(m_clrAutomatic);
    SelectItemByIndex(selected);
}

// --- Drawing

void CZynRibbonColorComboBox::DrawItem(CDC* dc, int index, const CRect& rect)
{
    const int mode = dc->SetBkMode(TRANSPARENT);
    CZynColorComboBox::DrawColorItem(dc, rect, GetFont(), GetColor(index), Translated(GetItem(index)), IsDisabled(),
                                     m_clrAutomatic, GetParentWnd());
    dc->SetBkMode(mode);
}

BOOL CZynRibbonColorComboBox::OnDrawDropListItem(CDC* dc, int index, CZynToolbarMenuButton* item, BOOL)
{
    DrawItem(dc, index, Shrunk(item->GetRect(), Scale(2), Scale(2)));
    return TRUE;
}

CSize CZynRibbonColorComboBox::OnMeasureDropListItem(CDC*, int, CSize size)
{
    return CSize(size.cx + 2 * size.cy, size.cy);
}

void CZynRibbonColorComboBox::DrawBoxContent(CDC* dc)
{
    if (GetCurSel() < 0) {
        CZynRibbonComboBox::DrawBoxContent(dc);
        return;
    }
    const COLORREF color = Theme().GetRibbonComboTextColor(this, m_bHighlighted, IsDisabled(), FALSE);
    const COLORREF before = color == NoColor ? color : dc->SetTextColor(color);
    DrawItem(dc, GetCurSel(), Shrunk(m_rectCommand, Scale(3), 2, 0, 2));
    if (color != NoColor)
        dc->SetTextColor(before);
}

void CZynRibbonColorComboBox::CopyFrom(const CZynBaseRibbonElement& other)
{
    CZynRibbonComboBox::CopyFrom(other);
    const auto* combo = DYNAMIC_DOWNCAST(CZynRibbonColorComboBox, &other);
    if (!combo)
        return;
    m_clrAutomatic = combo->m_clrAutomatic;
    m_bAutomaticItem = combo->m_bAutomaticItem;
    m_strAutomatic = combo->m_strAutomatic;
    m_nColors = combo->m_nColors;
}
