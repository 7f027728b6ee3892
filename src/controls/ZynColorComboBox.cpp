/*
 * A combo box whose items are colours: the item data holds the colour and the item text its name.
 * DrawItem settles background, text colour and state, then hands over to DrawColorItem, which
 * needs no combo box and paints a colour square with the name beside it. The squares take their
 * size from the height of the selection field, which is why they count as empty while the text is
 * being measured.
 */
#include "controls/ZynColorComboBox.h"

#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGdiPainter.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynColorComboBox, CZynComboBox)

namespace
{

// By the number of GetSysColor
constexpr LPCTSTR SystemNames[] = {
    u"Scrollbar",
    u"Background",
    u"Active caption",
    u"Inactive caption",
    u"Menu",
    u"Window",
    u"Window frame",
    u"Menu text",
    u"Window text",
    u"Caption text",
    u"Active border",
    u"Inactive border",
    u"Application workspace",
    u"Highlight",
    u"Highlight text",
    u"Button face",
    u"Button shadow",
    u"Grayed text",
    u"Button text",
    u"Inactive caption text",
    u"Button highlight",
    u"3D dark shadow",
    u"3D light",
    u"Info text",
    u"Info background",
    nullptr,
    u"Hot light",
    u"Gradient active caption",
    u"Gradient inactive caption",
    u"Menu light",
    u"Menu bar",
};

constexpr LPCTSTR PaletteNames[] = {u"Blue",   u"Brown", u"Green",  u"Lime", u"Magenta",
                                    u"Orange", u"Pink",  u"Purple", u"Red",  u"Teal"};

}

CString CZynColorComboBox::GetSystemColorName(int index)
{
    // Index 25 lies inside the table but has no name, so it gives an empty string, as 31 and
    // negative numbers do; 26 gives "Hot light".
    return index >= 0 && index < int(std::size(SystemNames)) ? CString(SystemNames[index]) : CString();
}

CString CZynColorComboBox::GetPaletteColorName(int index)
{
    // Here -1 is a valid index with a name of its own, while 10, one past "Teal", gives an empty
    // string.
    if (index == -1)
        return u"Default";
    return index >= 0 && index < int(std::size(PaletteNames)) ? CString(PaletteNames[index]) : CString();
}

void CZynColorComboBox::PreSubclassWindow()
{
    CZynComboBox::PreSubclassWindow();
    // Their item data would otherwise be drawn as colours.
    if (GetCount() > 0) // a dialog template's, which are no colours
        ResetContent();
}

CSize CZynColorComboBox::GetImageSize()
{
    // Zero while UpdateMetrics measures, or the item height would depend on a square that is
    // itself derived from that height. It is also zero before the window exists.
    const int height = GetSafeHwnd() && !m_bMeasuringText ? CComboBox::GetItemHeight(-1) : 0;
    return CSize(height, height);
}

void CZynColorComboBox::UpdateMetrics()
{
    // The squares follow the height of the text, not the other way round.
    const CZynValueScope measuring(m_bMeasuringText, TRUE);
    CZynComboBox::UpdateMetrics();
}

void CZynColorComboBox::DrawItem(LPDRAWITEMSTRUCT draw)
{
    CDC* dc = CDC::FromHandle(draw->hDC);
    const int saved = dc->SaveDC();
    // An item number of -1, as an empty combo box sends, still gets its background but no square
    // or text.
    const int index = int(draw->itemID);
    const BOOL onFace = (draw->itemState & ODS_COMBOBOXEDIT) != 0;
    const BOOL disabled = (draw->itemState & ODS_DISABLED) || (!m_bOnToolBarFace && !IsWindowEnabled());
    COLORREF textColor = dc->GetTextColor();
    // On a toolbar face no background is painted here, and the text keeps the colour already set
    // in the device context unless the item is disabled.
    if (!m_bOnToolBarFace)
        textColor = DrawItemBackground(dc, index, CRect(draw->rcItem), (draw->itemState & ODS_SELECTED) != 0, FALSE);
    else if (disabled)
        textColor = Theme().GetDisabledTextColor();
    // With CBS_DROPDOWN the selection field holds an edit control that shows the text itself, so
    // only list items are drawn.
    if (index >= 0 && !(onFace && GetKind() == CBS_DROPDOWN)) {
        dc->SetBkMode(TRANSPARENT);
        dc->SetTextColor(textColor);
        CString text;
        GetLBText(index, text);
        TranslateItemText(index, text);
        DrawColorItem(dc, draw->rcItem, GetFont(), COLORREF(CComboBox::GetItemData(index)), text, disabled,
                      m_clrDefault, this);
        if (!onFace)
            DrawItemSeparator(dc, draw->rcItem, index);
    }
    dc->RestoreDC(saved);
}

// Returns whether the whole name fits; if not, it is drawn with an ellipsis.
BOOL CZynColorComboBox::DrawColorItem(CDC* dc, const RECT& itemRect, CFont* font, COLORREF clr, const CString& name,
                                      BOOL disabled, COLORREF defaultColor, CWnd* window)
{
    const int inset = CZynCommonTools::ScaleByDpi(2, window);
    CRect squareRect = itemRect;
    // With an inset of 2, an item 120 by 20 at the origin gets a square from 2 to 18, and its text
    // starts at 22.
    squareRect.right = squareRect.left + squareRect.Height();
    squareRect.DeflateRect(inset, inset);
    if (defaultColor == UnsetColor)
        defaultColor = Theme().GetAccentColor();

    const CZynSystemInfo& info = SystemInfo();
    CZynGdiPainter painter(*dc);
    // NoColor is shown as a red diagonal and UnsetColor as the default colour. A disabled item
    // keeps only a grey frame, whatever its colour.
    if (!disabled && clr == NoColor)
        painter.DrawLine(squareRect.right - 1, squareRect.top, squareRect.left - 1, squareRect.bottom, RGB(255, 0, 0));
    else if (!disabled)
        painter.DrawRect(squareRect, clr == UnsetColor ? defaultColor : clr, NoColor);
    const COLORREF frameColor = disabled ? info.m_clrGrayText : info.m_clrBtnText;
    dc->Draw3dRect(squareRect, frameColor, frameColor);

    CFont* oldFont = dc->SelectObject(font ? font : CZynCommonTools::GetRegularFont(window));
    CRect textRect = itemRect;
    textRect.left = squareRect.right + 2 * inset;
    dc->DrawText(name, textRect, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS | DT_NOCLIP);
    // Measured before the old font is selected again, since the width depends on the font that
    // drew the name.
    const BOOL fits = dc->GetTextExtent(name).cx <= textRect.Width();
    dc->SelectObject(oldFont);
    return fits;
}
