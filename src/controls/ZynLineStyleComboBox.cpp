/*
 * Fills a combo box with the translated names of line styles and draws a sample line for each from
 * an image strip. Three copies of the strip are coloured for normal, selected and disabled items,
 * and are built again when system colours, theme or DPI change. Filling starts from OnCreate for a
 * new window and from PreSubclassWindow for one that already exists.
 */
#include "controls/ZynLineStyleComboBox.h"

#include "bars/toolbars/ZynToolbarComboBoxButton.h"
#include "core/TranslatedText.h"
#include "core/ZynCommonTools.h"
#include "core/ZynResourceScope.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "resources/controls/Ids.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynLineStyleComboBox, CZynComboBox)

BEGIN_MESSAGE_MAP(CZynLineStyleComboBox, CZynComboBox)
ON_WM_CREATE()
ON_WM_SYSCOLORCHANGE()
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynLineStyleComboBox::OnDpiChanged)
END_MESSAGE_MAP()

void CZynLineStyleComboBox::PreSubclassWindow()
{
    CZynComboBox::PreSubclassWindow();
    // While a new window is being created its list does not exist yet, and OnCreate fills it
    // later. A list that is there already means that the object was attached to a finished combo
    // box.
    COMBOBOXINFO info{sizeof info};
    if (SystemInfo().GetComboBoxInfo(m_hWnd, &info) && info.hwndList)
        Fill();
}

int CZynLineStyleComboBox::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynComboBox::OnCreate(createStruct) == -1)
        return -1;
    Fill();
    return 0;
}

void CZynLineStyleComboBox::Fill()
{
    // GetImageSize reads a strip that is loaded here, so the pictures come before the item height.
    UpdateImages();
    UpdateItemHeight();
    if (!m_bDefaultItems)
        return;
    CStringArray styles;
    CZynCommonTools::SplitString(LoadTranslatedText(IDS_LINE_STYLES), u"\n", styles);
    // The selection is kept by index, because ResetContent drops it; -1 leaves nothing selected.
    const int selected = GetCurSel();
    ResetContent();
    for (INT_PTR i = 0; i < styles.GetSize(); ++i)
        AddString(styles[i]);
    SetCurSel(selected);
}

void CZynLineStyleComboBox::UpdateImages()
{
    const CZynSystemInfo& info = SystemInfo();
    COLORREF normal = info.m_clrWindowText, selected = info.m_clrTextHilite;
    if (m_bVisualManagerStyle && !info.IsHighContrastMode()) {
        // The theme is asked by way of a toolbar button, so a temporary one is passed for its
        // colours.
        CZynToolbarComboBoxButton button;
        CZynVisualManager& theme = *CZynVisualManager::GetInstance();
        normal = theme.GetComboTextColor(&button, FALSE, FALSE, FALSE);
        selected = theme.GetComboTextColor(&button, FALSE, FALSE, TRUE);
    }
    const struct {
        CZynImageStrip& strip;
        COLORREF color;
    } looks[] = {{m_ImagesNormal, normal}, {m_ImagesSelected, selected}, {m_ImagesDisabled, info.m_clrGrayText}};
    const CZynResourceScope own;
    for (const auto& look : looks) {
        // Each strip is loaded afresh at 16 by 4. Black has been replaced after the first run, so
        // recolouring an old strip would find none, and scaling would start from a scaled picture.
        look.strip.Clear();
        look.strip.m_sizeImage = CSize(16, 4);
        look.strip.Load(IDR_LINE_STYLES);
        look.strip.AdaptColors(RGB(0, 0, 0), look.color);
        CZynCommonTools::GetScaledImageSize(look.strip, this);
    }
}

CSize CZynLineStyleComboBox::GetImageSize()
{
    // An unloaded strip gives an empty size. A picture of 16 by 4 gives 32 by 4.
    const CSize size = m_ImagesNormal.GetCount() > 0 ? m_ImagesNormal.GetImageSize(TRUE, this) : CSize(0, 0);
    return CSize(2 * size.cx, size.cy); // two lengths of the pattern
}

void CZynLineStyleComboBox::DrawItemContent(CDC* dc, CRect rect, int index, COLORREF textColor, BOOL isSelected,
                                            BOOL disabled)
{
    // DrawItemImage has no parameter for the selection, so it is passed through the member during
    // the base class's drawing.
    const CZynWindowValueScope selected(this, m_bDrawingSelected, isSelected);
    CZynComboBox::DrawItemContent(dc, rect, index, textColor, isSelected, disabled);
}

void CZynLineStyleComboBox::DrawItemImage(CDC* dc, CRect rect, int index, BOOL disabled)
{
    CZynImageStrip& strip = disabled ? m_ImagesDisabled : m_bDrawingSelected ? m_ImagesSelected : m_ImagesNormal;
    if (index < 0 || index >= strip.GetCount())
        return;
    // A rectangle from 0 to 32 is drawn as 0 to 16 and 16 to 32, which makes the line run on.
    CRect half = rect;
    half.right = rect.CenterPoint().x;
    strip.DrawEx(dc, half, index, CZynImageStrip::AlignCenter, CZynImageStrip::AlignCenter);
    half.OffsetRect(half.Width(), 0);
    strip.DrawEx(dc, half, index, CZynImageStrip::AlignCenter, CZynImageStrip::AlignCenter);
}

void CZynLineStyleComboBox::OnSysColorChange()
{
    CZynComboBox::OnSysColorChange();
    if (!SystemInfo().m_bIgnoreSysColorChange)
        UpdateImages();
}

void CZynLineStyleComboBox::OnLookChanged(LookChange change)
{
    if (change == StyleChanged || change == ThemeChanged)
        UpdateImages();
    CZynComboBox::OnLookChanged(change);
}

LRESULT CZynLineStyleComboBox::OnDpiChanged(WPARAM wParam, LPARAM lParam)
{
    const LRESULT result = CZynComboBox::OnDpiChanged(wParam, lParam);
    UpdateImages();
    UpdateItemHeight();
    return result;
}
