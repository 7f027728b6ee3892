/*
 * Measures and draws a text without any action, in one of two looks: plain on a panel, or as a
 * heading in menus and galleries. HasPanelLook makes that choice, and the font, margins,
 * background and line breaks follow from it. CalcMediumSize sets the margins and has MeasureText
 * fill m_sizeText; OnDraw relies on both, so a label must be measured before it is drawn.
 */
#include "ribbon/ZynRibbonLabel.h"

#include "core/ZynCommonTools.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonLabel, CZynRibbonButton)

CZynRibbonLabel::CZynRibbonLabel(LPCTSTR text, BOOL multiLine, UINT id)
{
    m_bNoPrefix = TRUE;
    SetID(id);
    SetText(text ? text : u"");
    m_bAlwaysLarge = multiLine;
}

BOOL CZynRibbonLabel::HasPanelLook() const
{
    // A label in the main panel keeps the panel look even in menu mode or as a palette group.
    return (!IsMenuMode() && !m_bIsPaletteGroup) || IsMainPanelElement();
}

BOOL CZynRibbonLabel::IsBold() const
{
    // Regular and Bold are 0 and 1, so the mode itself serves as the answer; AutoBold makes
    // headings bold.
    return m_nBoldMode == AutoBold ? !HasPanelLook() : m_nBoldMode;
}

CString CZynRibbonLabel::GetShownText()
{
    CString text = m_strText;
    if (m_bReplaceShortcutText)
        ReplaceShortcutText(text);
    return CString(u' ', m_nIndent) + text;
}

CSize CZynRibbonLabel::CalcMediumSize(CDC* dc)
{
    if (!HasPanelLook())
        m_sizeMargin = CSize(3, 3);
    else if (IsSimplifiedMode())
        return CSize(0, 0);
    else
        m_sizeMargin = IsMainPanelElement() ? GetDefaultMargins() : CSize(2, 4);
    MeasureText(dc);
    // With a text of 50 x 13, margins of 3 and a vertical padding of 4, the label is 56 wide and 2
    // + 6 + 13 = 21 high.
    return CSize(m_sizeText.cx + 2 * m_sizeMargin.cx, m_sizePadding.cy / 2 + 2 * m_sizeMargin.cy + m_sizeText.cy);
}

void CZynRibbonLabel::MeasureText(CDC* dc)
{
    const CString text = GetShownText();
    CFont* before = IsBold() ? dc->SelectObject(CZynCommonTools::GetBoldFont(GetParentWnd())) : nullptr;
    if (!IsMultiLine())
        m_sizeText = dc->GetTextExtent(text);
    else if (m_pParentCategory) {
        // The narrowest block that isn't higher than two large images, and not upright.
        BOOL usedDefault = FALSE;
        const int maxHeight = 2 * m_pParentCategory->GetImageSize(TRUE, GetParentWnd(), usedDefault).cy;
        // Tries widths from 10 to 190. With images 32 high, the limit is 64: a block of 48 x 65 is
        // refused, one of 58 x 52 ends the search. If none fits, the result for 190 stays.
        for (int width = 10; width < 200; width += 10) {
            CRect rect(0, 0, width, 10000);
            dc->DrawText(text, rect, DT_CALCRECT | DT_WORDBREAK | DT_NOPREFIX);
            m_sizeText = rect.Size();
            if (rect.Height() <= maxHeight && rect.Width() >= rect.Height())
                break;
        }
    }
    if (before)
        dc->SelectObject(before);
}

void CZynRibbonLabel::OnDraw(CDC* dc)
{
    if (m_rect.IsRectEmpty())
        return;
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    CRect rect = m_rect;
    rect.DeflateRect(m_sizeMargin.cx, 0);
    COLORREF color = NoColor;
    if (HasPanelLook()) {
        theme->DrawRibbonLabelBackground(dc, this, m_rect);
        if (m_bOnStatusBar)
            color = theme->GetRibbonLabelTextColor(this);
        else if (IsMainPanelElement())
            color = theme->GetRibbonPanelTextColor();
    } else {
        color = theme->DrawMenuLabel(dc, m_rect);
        rect.bottom -= 2;
    }

    UINT format = m_bNoPrefix ? UINT(DT_NOPREFIX) : 0;
    if (IsMultiLine()) {
        format |= DT_WORDBREAK;
        // DT_VCENTER works for single lines only, so a wrapped block is centred by hand: in a
        // height of 66, a text 26 high gets 20 above and below. The max keeps a text that is too
        // high from turning the inset negative.
        rect.DeflateRect(0, std::max<int>(0, (rect.Height() - m_sizeText.cy) / 2));
    } else
        format |= DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS;

    const COLORREF colorBefore = dc->GetTextColor();
    if (color != NoColor)
        dc->SetTextColor(color);
    CFont* fontBefore = IsBold() ? dc->SelectObject(CZynCommonTools::GetBoldFont(GetParentWnd())) : nullptr;
    DrawElementText(dc, GetShownText(), rect, format);
    if (fontBefore)
        dc->SelectObject(fontBefore);
    dc->SetTextColor(colorBefore);
}

int CZynRibbonLabel::CollectForCustomize(CZynRibbonElementArray& elements, int kind)
{
    // Labels are left out of the overflow list; for other kinds the button's own collecting
    // applies.
    return kind == InOverflow ? 0 : CZynRibbonButton::CollectForCustomize(elements, kind);
}

void CZynRibbonLabel::CopyFrom(const CZynBaseRibbonElement& other)
{
    CZynRibbonButton::CopyFrom(other);
    if (auto* label = DYNAMIC_DOWNCAST(CZynRibbonLabel, const_cast<CZynBaseRibbonElement*>(&other))) {
        m_bIsPaletteGroup = label->m_bIsPaletteGroup;
        m_nIndent = label->m_nIndent;
        m_nBoldMode = label->m_nBoldMode;
    }
}

BOOL CZynRibbonLabel::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    CZynRibbonButton::SetAccData(parent, data);
    data.m_nRole = m_bIsPaletteGroup ? ROLE_SYSTEM_GROUPING : ROLE_SYSTEM_STATICTEXT;
    data.m_nState = m_bIsPaletteGroup ? STATE_SYSTEM_FOCUSED | STATE_SYSTEM_FOCUSABLE : 0;
    data.m_strDefaultAction.Empty();
    return TRUE;
}
