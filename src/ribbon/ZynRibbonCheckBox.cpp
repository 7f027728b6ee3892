/*
 * Measures, draws and describes a check box or radio button in the ribbon. An element that counts
 * as a menu item leaves its size and drawing to CZynRibbonButton; otherwise CalcMediumSize
 * measures mark and text, and OnDraw places them with the margin stored there. OnDraw calls the
 * virtual DrawCheckMark, so the radio button changes the mark and keeps the layout. The state is
 * read from GetCheckState and is not changed here.
 */
#include "ribbon/ZynRibbonCheckBox.h"

#include <cmath>

#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/Rects.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonCheckBox, CZynRibbonButton)
IMPLEMENT_DYNCREATE(CZynRibbonRadioButton, CZynRibbonCheckBox)

CZynRibbonCheckBox::CZynRibbonCheckBox(UINT id, LPCTSTR text, int style, BOOL markOnLeft, int simplifiedType,
                                       BOOL hideInFullMode)
    : CZynRibbonButton(id, text, -1, -1, FALSE, simplifiedType, hideInFullMode), m_bMarkOnLeft(markOnLeft)
{
    m_nCheckStyle = style;
}

COleVariant CZynRibbonCheckBox::GetValueAsVariant(VARTYPE type)
{
    // An Indeterminate state goes out as 2 in the integer types, while the VT_BOOL case treats it
    // like Checked. A type not listed gets an empty variant.
    const int state = GetCheckState();
    switch (type) {
    case VT_I2: return COleVariant(SHORT(state));
    case VT_I4:
    case VT_INT: return COleVariant(LONG(state));
    case VT_BOOL: return COleVariant(state != Unchecked);
    case VT_UNKNOWN: return COleVariant(BYTE(state));
    default: return COleVariant();
    }
}

// --- Size

CSize CZynRibbonCheckBox::GetMarkSize() const
{
    CZynVisualManager& theme = *CZynVisualManager::GetInstance();
    CSize size = m_nCheckStyle == Switch ? theme.GetToggleSwitchSize() : theme.GetCheckBoxSize();
    // Both sides grow by a quarter and are rounded: a mark of 13 by 13 becomes 16 by 16, since
    // 16.25 rounds down.
    if (m_bSimplified && theme.IsRibbonCheckBoxFlat()) // its row is higher
        size = CSize(int(std::lround(1.25 * size.cx)), int(std::lround(1.25 * size.cy)));
    return size;
}

CSize CZynRibbonCheckBox::CalcMediumSize(CDC* dc)
{
    if (IsMenuItem())
        return CZynRibbonButton::CalcMediumSize(dc);
    CZynDpiContextScope dpi(GetParentWnd());
    // OnDraw uses this margin again to place the mark, so the size has to be calculated before the
    // first drawing.
    m_sizeMargin = ScaleSize(2, 3);
    MeasureText(dc);
    const CSize mark = GetMarkSize();
    // With a padding of 6 by 6, a text of 50 by 15, a mark of 13 by 13 and no scaling, the width
    // is 6 + 50 + 2 + 13 + 10 = 81 and the height 15 + 6 + 6 = 27.
    return CSize(m_sizePadding.cx + m_sizeText.cx + m_sizeMargin.cx + mark.cx + Scale(10),
                 std::max(m_sizeText.cy, mark.cy) + 2 * m_sizeMargin.cy + m_sizePadding.cy);
}

// --- Drawing

void CZynRibbonCheckBox::OnDraw(CDC* dc)
{
    if (m_rect.IsRectEmpty())
        return;
    if (IsMenuItem()) {
        CZynRibbonButton::OnDraw(dc);
        return;
    }
    CZynDpiContextScope dpi(GetParentWnd());
    const CSize size = GetMarkSize();
    const int shift = m_bTabRowElement ? Scale(2) : 0;
    CRect mark = Moved(Centered(size, m_rect), 0, shift);
    // Centered has set the height, so only x changes here. With a margin of 2, an element from 100
    // to 200 and a mark 13 wide, x is 103 on the left or 184 on the right; unscaled, the text then
    // starts at 120 or ends at 180.
    mark.MoveToX(m_bMarkOnLeft ? m_rect.left + m_sizeMargin.cx + 1 : m_rect.right - m_sizeMargin.cx - 1 - size.cx);
    DrawCheckMark(dc, mark);
    if (m_strText.IsEmpty())
        return;

    CRect text = Moved(m_rect, 0, shift);
    if (m_bMarkOnLeft)
        text.left = mark.right + Scale(4);
    else
        text.right = mark.left - Scale(4);
    CString shown = m_strText;
    ReplaceShortcutText(shown);
    DrawElementText(dc, shown, text, DT_VCENTER | DT_SINGLELINE | (m_bMarkOnLeft ? 0u : UINT(DT_RIGHT)),
                    GetTextColor());
    // The negative inset widens the frame by two pixels towards the mark, so that it does not
    // touch the letters.
    if (IsFocused())
        DrawFocusFrame(dc, m_bMarkOnLeft ? Shrunk(text, -2, 2, 0, 2) : Shrunk(text, 0, 2, -2, 2));
}

COLORREF CZynRibbonCheckBox::GetTextColor() const
{
    CZynVisualManager& theme = *CZynVisualManager::GetInstance();
    // NoColor means that there is no special colour. A disabled element takes precedence over the
    // status bar, but if the theme has no colour for it, the later cases still apply.
    const COLORREF disabled = !IsDisabled() ? NoColor
                              : IsQATCopy() ? theme.GetRibbonDisabledTextColor(TRUE)
                                            : theme.GetRibbonDisabledColor(TRUE);
    if (disabled != NoColor)
        return disabled;
    if (m_bOnStatusBar)
        return theme.GetRibbonLabelTextColor(const_cast<CZynRibbonCheckBox*>(this));
    return IsQATCopy() && SystemInfo().IsHighContrastMode() ? SystemInfo().m_clrWindowText : NoColor;
}

// Held down it shows what a click will bring.
void CZynRibbonCheckBox::DrawCheckMark(CDC* dc, CRect rect)
{
    CZynVisualManager& theme = *CZynVisualManager::GetInstance();
    const BOOL hot = IsHot(), pressed = hot && IsPressed();
    if (m_nCheckStyle == Switch) {
        theme.DrawToggleSwitchDefault(dc, rect, GetCheckState() != Unchecked, hot, pressed, !IsDisabled());
        return;
    }
    // Pressing changes the picture of an unchecked box only; Checked and Indeterminate are drawn
    // as they are until the command's update.
    const int state = GetCheckState() == Unchecked && pressed ? int(Checked) : GetCheckState();
    theme.DrawCheckBox(dc, rect, state, hot, pressed, !IsDisabled());
}

void CZynRibbonCheckBox::DrawMenuCheckMark(CDC* dc, CRect rect)
{
    Theme().DrawRibbonCheckMark(dc, rect, Checked);
}

void CZynRibbonCheckBox::DrawInCustomizeList(CDC* dc, const CString& text, CRect rect, int, BOOL)
{
    // The list has its own disabled look, so m_bDisabled is replaced while the row is drawn and
    // gets its value back when the scope ends.
    CZynValueScope disabled(m_bDisabled, m_bListDisabledLook);
    DrawMenuCheckMark(dc, CutLeft(rect, rect.Height()));
    dc->DrawText(text, Shrunk(rect, Scale(3), 0), GetListTextFormat());
}

// --- Copies and screen readers

void CZynRibbonCheckBox::CopyFrom(const CZynBaseRibbonElement& other)
{
    CZynRibbonButton::CopyFrom(other);
    if (const auto* box = DYNAMIC_DOWNCAST(CZynRibbonCheckBox, &other))
        m_bMarkOnLeft = box->m_bMarkOnLeft;
}

BOOL CZynRibbonCheckBox::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    CZynRibbonButton::SetAccData(parent, data);
    data.m_nRole = ROLE_SYSTEM_CHECKBUTTON;
    // Indeterminate is not zero and may have been reported as checked by the base class, so that
    // bit is removed before the mixed one is set.
    if (GetCheckState() == Indeterminate)
        data.m_nState = (data.m_nState & ~STATE_SYSTEM_CHECKED) | STATE_SYSTEM_MIXED;
    data.m_strDefaultAction = IsChecked() ? u"Uncheck" : u"Check";
    return TRUE;
}

// --- The radio button

void CZynRibbonRadioButton::DrawCheckMark(CDC* dc, CRect rect)
{
    if (m_nCheckStyle == Switch) {
        CZynRibbonCheckBox::DrawCheckMark(dc, rect);
        return;
    }
    const BOOL hot = IsHot(), pressed = hot && IsPressed();
    // Held down, the button already looks selected. There is no third state, so a plain yes or no
    // is enough.
    Theme().DrawRadioButton(dc, rect, IsChecked() || pressed, hot, pressed, !IsDisabled());
}

void CZynRibbonRadioButton::DrawMenuCheckMark(CDC* dc, CRect rect)
{
    Theme().DrawRibbonRadioMark(dc, rect);
}

BOOL CZynRibbonRadioButton::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    CZynRibbonCheckBox::SetAccData(parent, data);
    // Role and action are set after the base call, which would otherwise leave the role of a check
    // box and offer "Uncheck" for a selected button.
    data.m_nRole = ROLE_SYSTEM_RADIOBUTTON;
    data.m_strDefaultAction = u"Check";
    return TRUE;
}
