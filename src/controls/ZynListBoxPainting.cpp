// The list paints itself whole; the system's way item by item is not used.

#include <algorithm>

#include "controls/ControlBorder.h"
#include "controls/ZynListBox.h"
#include "core/ZynCommonTools.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynPaintDC.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr int Margin = 4;
// The value of m_nVertAlign that centres content in the row; the drawing below puts it at the top
// for others.
constexpr int Centered = 6;
constexpr int PinPadding = 10;

int Scale(int value, const CWnd* window)
{
    return CZynCommonTools::ScaleByDpi(value, window);
}

}

// What holds for all items of one painting.
struct CZynListBox::ListLook {
    // Starts as the system's window text colour; FillBackground may replace it before any item is
    // drawn.
    COLORREF textColor = 0;
    BOOL hasHotHighlight = FALSE;
    BOOL isFocused = FALSE;
    // Set by whoever draws the focus rectangle first, so that one painting shows it once.
    BOOL isFocusDrawn = FALSE;
    // Read once for each painting; IsSelectedNow searches it instead of asking the system item by
    // item.
    std::vector<int> selectedItems;
};

void CZynListBox::OnPaint()
{
    if (!IsOwnerDraw()) {
        Default();
        return;
    }
    CZynPaintDC dc(this);
    CZynMemoryDC memoryDC(dc, this);
    DoPaint(&memoryDC.GetDC());
}

// Draws straight into the caller's DC, without the memory DC that OnPaint puts between.
LRESULT CZynListBox::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    if (!IsOwnerDraw() || !(lParam & PRF_CLIENT))
        return Default();
    DoPaint(CDC::FromHandle(HDC(wParam)));
    return 0;
}

// Reports the background as erased, because DoPaint fills it together with the items. Erasing here
// as well would flicker.
BOOL CZynListBox::OnEraseBkgnd(CDC* dc)
{
    return IsOwnerDraw() || CListBox::OnEraseBkgnd(dc);
}

void CZynListBox::OnNcPaint()
{
    Default();
    if (!m_bVisualManagerStyle && !m_bOnGlass)
        return;
    const CZynValueScope alpha(CZynGdiPainter::m_bAlphaCorrect, m_bOnGlass);
    PaintControlBorder(this);
}

LRESULT CZynListBox::OnPrint(WPARAM wParam, LPARAM lParam)
{
    const LRESULT result = Default();
    if (m_bVisualManagerStyle || m_bOnGlass)
        PrintControlBorder(this, wParam, lParam, m_bOnGlass);
    return result;
}

void CZynListBox::DoPaint(CDC* dc)
{
    const CZynDpiContextScope scope(this);
    // The tools have fixed rectangles, so scrolling makes them stale. The flag is cleared before
    // the rebuild; if DrawItemText finds newly cut texts further down, it raises the flag again
    // for the next painting.
    if (m_bToolTipsDirty || GetScrollPos(SB_VERT) != m_nLastScrollPos) {
        m_bToolTipsDirty = FALSE;
        m_nLastScrollPos = GetScrollPos(SB_VERT);
        UpdateToolTips();
    }

    ListLook look;
    look.textColor = SystemInfo().m_clrWindowText;
    look.hasHotHighlight = IsHotHighlightOn();
    look.isFocused = ::GetFocus() == m_hWnd && m_bFocusRect;
    CRect clientRect;
    GetClientRect(clientRect);
    // Has to come before any text, since it may also change the text colour passed by reference.
    FillBackground(dc, clientRect, look.textColor);

    CFont* oldFont = dc->SelectObject(GetItemFont());
    dc->SetBkMode(TRANSPARENT);
    if (GetCount() == 0 && !m_strEmptyPrompt.IsEmpty()) {
        CRect promptRect = clientRect;
        promptRect.DeflateRect(10, 0);
        // A third of the way down, but at most three items: with a height of 300 and items of 20
        // the prompt starts at 60, not at 100.
        promptRect.top += std::min(clientRect.Height() / 3, 3 * CalcItemHeight());
        dc->SetTextColor(look.textColor);
        dc->DrawText(m_strEmptyPrompt, promptRect, DT_CENTER | DT_WORDBREAK);
    }

    // A list with single selection has no list of selected items to ask for, so its current item
    // is taken as the only one.
    if (!IsSelectionMultiple() || (GetStyle() & LBS_NOSEL)) {
        if (GetCurSel() >= 0)
            look.selectedItems.push_back(GetCurSel());
    } else if (const int selected = GetSelCount(); selected > 0) {
        look.selectedItems.resize(size_t(selected));
        GetSelItems(selected, look.selectedItems.data());
    }
    for (int i = std::max(0, GetTopIndex()); i < GetCount(); ++i) {
        CRect rect;
        GetItemRect(i, rect);
        // Items fill a list downwards, or column by column to the right; the first one beyond that
        // edge ends the painting.
        if (m_bMultiColumn ? rect.left > clientRect.right : rect.top > clientRect.bottom)
            break;
        // With horizontal scrolling the row gets the full extent, so that its right-hand parts
        // scroll along. Taking off rect.left too makes the left edge exactly minus the scroll
        // position: extent 500 scrolled by 120 runs from -120 to 380.
        rect.right = std::max(rect.right, rect.left + GetHorizontalExtent());
        if (!m_bMultiColumn && GetHorizontalExtent() > 0)
            rect.OffsetRect(-GetScrollPos(SB_HORZ) - rect.left, 0);
        // HitTest takes off the same 2 pixels before it looks for the check box.
        rect.DeflateRect(2, 0);
        PaintItem(dc, i, rect, look);
    }
    dc->SelectObject(oldFont);
}

// During a plain drag the range alone decides, in whichever direction it runs: started at 6 and
// now at 3, items 3 to 6 are shown as selected, and the system's selection is ignored.
BOOL CZynListBox::IsSelectedNow(int index, const ListLook& look) const
{
    // The system commits a dragged selection when the mouse is released.
    if (m_nRangeStart >= 0 && ::GetKeyState(VK_CONTROL) >= 0 && ::GetKeyState(VK_SHIFT) >= 0)
        return index >= std::min(m_nRangeStart, m_nRangeEnd) && index <= std::max(m_nRangeStart, m_nRangeEnd);
    return std::ranges::find(look.selectedItems, index) != look.selectedItems.end();
}

// Is 0 without pins, so callers may subtract it unasked. An image 16 pixels wide gives 26.
int CZynListBox::GetPinWidth() const
{
    return m_bHasPins ? int(Theme().GetMenuImageSize().cx) + PinPadding : 0;
}

// Draws from back to front: selection or alternate fill, content, focus, pin, drop mark. The pin's
// area is cut off first, so that selection and text end before it.
void CZynListBox::PaintItem(CDC* dc, int index, CRect rect, ListLook& look)
{
    const BOOL caption = IsCaptionItem(index);
    // Stays empty for captions and lists without pins; later steps take that as having no pin.
    CRect pinRect(0, 0, 0, 0);
    if (m_bHasPins && !caption) {
        pinRect = rect;
        pinRect.left = pinRect.right - GetPinWidth();
        if (m_nVertAlign == 0)
            pinRect.bottom = pinRect.top + pinRect.Width();
        rect.right = pinRect.left;
    }
    const BOOL selected = IsSelectedNow(index, look);
    // In a focused list the selected item is drawn as hot too, wherever the mouse is.
    const BOOL hot = index == m_nHotItem || (selected && look.isFocused);
    const BOOL alternate = !SystemInfo().IsHighContrastMode() && IsAlternateRow(index);
    // A derived list that returns TRUE has drawn the whole item, with its pin and drop mark;
    // nothing is added here.
    if (OnCustomDrawItem(dc, index, rect, pinRect, hot, selected, alternate))
        return;

    COLORREF textColor = NoColor;
    // With the mouse on the pin, the highlight belongs to the pin and PaintPin draws it.
    const BOOL showsHot = hot && look.hasHotHighlight && !m_bHotPin;
    if ((selected || showsHot) && !caption && !(GetStyle() & LBS_NOSEL)) {
        textColor = DrawItemSelection(dc, index, rect, hot, selected, IsItemDisabled(index), look.isFocusDrawn);
        // The selection ends before the pin, so the alternate fill still has to be put behind it.
        if (alternate && !pinRect.IsRectEmpty())
            FillAlternateRow(dc, index, pinRect);
    } else if (alternate) {
        FillAlternateRow(dc, index, CRect(rect.left, rect.top, std::max(rect.right, pinRect.right), rect.bottom));
    }
    m_clrDescription = textColor; // on a selection both lines have its colour
    // Comes after m_clrDescription was taken, so the description doesn't get the disabled colour
    // from there.
    if (IsItemDisabled(index))
        textColor = Theme().GetDisabledTextColor();
    // Neither value is a real colour; both mean that the selection or theme has no wish, and the
    // list's own text colour is used.
    if (textColor == NoColor || textColor == UnsetColor)
        textColor = look.textColor;
    dc->SetTextColor(textColor);
    DrawItemContent(dc, rect, index);
    PaintFocus(dc, index, rect, hot, look);
    if (!pinRect.IsRectEmpty())
        PaintPin(dc, index, pinRect, look.textColor);
    // The drop mark is a bar 2 pixels high on the upper edge of the item under the drag, inverted
    // to show on any background.
    if (index == GetDragTargetIndex())
        dc->InvertRect(CRect(rect.left, rect.top, rect.right, rect.top + 2));
}

void CZynListBox::PaintFocus(CDC* dc, int index, CRect rect, BOOL, ListLook& look)
{
    const DWORD style = GetStyle();
    // With multiple selection, or with nothing selected, the caret item has the focus; otherwise
    // the selected one.
    if (!look.isFocused || look.isFocusDrawn || IsCaptionItem(index) || (style & LBS_NOSEL) ||
        index != (IsSelectionMultiple() || GetCurSel() < 0 ? GetCaretIndex() : GetCurSel()))
        return;
    // In a list with LBS_MULTIPLESEL the caret can stand on an unselected item, so there the
    // rectangle is needed even beside a selection.
    if (!(style & LBS_MULTIPLESEL) && !look.selectedItems.empty())
        return; // the selection shows where it is
    if (m_bVisualManagerStyle && !Theme().ShowListBoxFocusRect(this))
        return;
    look.isFocusDrawn = TRUE;
    // The colours change for the rectangle alone. The same DC goes on to the pin and the next
    // items, so both are put back.
    const COLORREF oldTextColor = dc->GetTextColor(), oldBackColor = dc->GetBkColor();
    if (m_bVisualManagerStyle && CZynGdiPainter::IsLightColor(look.textColor)) {
        dc->SetBkColor(SystemInfo().m_clrBarFace);
        dc->SetTextColor(SystemInfo().m_clrBarShadow);
    }
    dc->DrawFocusRect(rect);
    dc->SetTextColor(oldTextColor);
    dc->SetBkColor(oldBackColor);
}

void CZynListBox::PaintPin(CDC* dc, int index, CRect pinRect, COLORREF textColor)
{
    const BOOL focused = m_bPinFocused && index == GetCurSel();
    // The pin lights up under the mouse or when the keyboard is on it, but not during a drag.
    const BOOL hot = ((m_bHotPin && index == m_nHotItem) || focused) && GetDragTargetIndex() < 0;
    if (hot) {
        // A local flag, so that a focus rectangle round the pin isn't taken for that of the item.
        BOOL focusDrawn = FALSE;
        const COLORREF hotColor = DrawItemSelection(dc, index, pinRect, TRUE, FALSE, FALSE, focusDrawn);
        if (hotColor != NoColor && hotColor != UnsetColor)
            textColor = hotColor;
    }
    // Light means all three channels above 192: (200, 200, 200) is light, while (255, 255, 0)
    // isn't because of its blue.
    const BOOL light = GetRValue(textColor) > 192 && GetGValue(textColor) > 192 && GetBValue(textColor) > 192;
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    const CRect rect = CZynCommonTools::AlignRect(pinRect, manager->GetMenuImageSize(), CZynCommonTools::AlignCenter,
                                                  CZynCommonTools::AlignCenter);
    manager->DrawPinGlyph(dc, rect, IsItemPinned(index), !light, hot, FALSE, IsItemDisabled(index));
}

// --- What derived lists may draw in their own way

void CZynListBox::FillBackground(CDC* dc, CRect rect, COLORREF& textColor)
{
    // Without the theme textColor keeps the value DoPaint has put in.
    if (m_bVisualManagerStyle)
        textColor = Theme().FillListBoxBackground(dc, this, rect);
    else
        ::FillRect(*dc, rect, ::GetSysColorBrush(COLOR_WINDOW));
}

// Returns the colour for text on the selection, or NoColor to leave the choice to the caller.
COLORREF CZynListBox::DrawItemSelection(CDC* dc, int index, CRect rect, BOOL hot, BOOL selected, BOOL, BOOL& focusDrawn)
{
    if (m_bVisualManagerStyle)
        return Theme().DrawListBoxItemSelection(dc, this, index, rect, hot, selected);
    if (selected)
        ::FillRect(*dc, rect, ::GetSysColorBrush(COLOR_HIGHLIGHT));
    // The system draws this rectangle by inverting, and a second one in the same place would erase
    // it. That is why it is reported through focusDrawn, which PaintFocus checks.
    if (hot && m_bFocusRect) {
        dc->DrawFocusRect(rect);
        focusDrawn = TRUE;
    }
    return selected ? ::GetSysColor(COLOR_HIGHLIGHTTEXT) : NoColor;
}

void CZynListBox::FillAlternateRow(CDC* dc, int, CRect rect)
{
    const COLORREF clr = Theme().GetListBoxItemFillColor(this);
    if (clr != NoColor)
        CZynGdiPainter(*dc).DrawRect(rect, clr, NoColor);
}

void CZynListBox::DrawItemColorBar(CDC* dc, CRect rect, int, COLORREF clr)
{
    CZynGdiPainter(*dc).DrawRect(rect, clr, NoColor);
}

void CZynListBox::DrawItemBadge(CDC* dc, CRect rect, int, int number, COLORREF clr)
{
    // A tall area is cut to a square round its middle: 20 wide and 60 high leaves 40 to spare, so
    // 20 go at the top and 20 at the bottom.
    if (const int spare = rect.Height() - rect.Width(); spare > 0) // beside several lines
        rect.DeflateRect(0, spare / 2);
    Theme().DrawBadge(dc, rect, number, clr);
}

// Each part takes its room from rect and leaves the rest to the next: inset, colour bar, indent,
// badge, check box, image, and the texts last. HitTest follows the first steps to find the check
// box, so their order and widths matter there too.
void CZynListBox::DrawItemContent(CDC* dc, CRect rect, int index)
{
    const BOOL right = (GetExStyle() & WS_EX_RIGHT) != 0;
    rect.left += Theme().GetListBoxSelectionInset(this);
    if (m_bHasColorBars) {
        CRect barRect = rect;
        barRect.right = barRect.left + GetColorBarWidth();
        rect.left = barRect.right;
        barRect.DeflateRect(1, 1);
        if (const COLORREF clr = GetItemColor(index); clr != NoColor)
            DrawItemColorBar(dc, barRect, index, clr);
    }
    (right ? rect.right : rect.left) += right ? -GetItemIndent(index) : GetItemIndent(index);

    CRect badgeRect(0, 0, 0, 0);
    if (const int number = GetItemBadgeNumber(index); number > 0) {
        // The proposed badge is a square 8 pixels higher than the text, 24 for a text of 16.
        // GetItemBadgeSize has the last word, except that the height can't exceed the row's.
        const int side = 8 + GetTextHeight();
        CSize size = GetItemBadgeSize(CSize(side, side), index, number, rect.Size());
        size.cy = std::min(size.cy, LONG(rect.Height()));
        const int top = m_nVertAlign == Centered ? (rect.Height() - size.cy) / 2 : 0;
        // The badge stands at the far end of the row, on the left in right-aligned lists, and the
        // text is shortened by its width. It is drawn last, in the room kept free here.
        badgeRect = CRect(CPoint(right ? rect.left : rect.right - size.cx, rect.top + top), size);
        (right ? rect.left : rect.right) = right ? badgeRect.right : badgeRect.left;
    }

    const CString text = GetShownText(index);
    // An ampersand is shown as it is, and a text too long ends in dots.
    const UINT format =
        DT_SINGLELINE | DT_NOPREFIX | DT_END_ELLIPSIS | (m_nVertAlign == Centered ? UINT(DT_VCENTER) : 0);
    if (IsCaptionItem(index)) {
        PaintCaption(dc, rect, index, text, format);
    } else {
        if (m_bHasCheckBoxes) {
            const CRect checkRect = GetCheckBoxRect(rect);
            PaintCheckBox(dc, checkRect, index);
            // The image and texts start where the box ends.
            rect.left = checkRect.right;
        }
        DrawItemImage(dc, rect, index);
        PaintTexts(dc, rect, index, text, format);
    }
    if (!badgeRect.IsRectEmpty())
        DrawItemBadge(dc, badgeRect, index, GetItemBadgeNumber(index), GetItemBadgeColor(index));
}

// What is painted is also what SelectByTranslatedKey compares with a typed letter. Sorted lists
// stay untranslated: the system has ordered them by the stored texts, and translations would seem
// out of order.
CString CZynListBox::GetShownText(int index)
{
    CString text = GetItemText(index);
    if (m_bTranslate && !(GetStyle() & LBS_SORT)) {
        struct {
            int control;
            CZynListBox* list;
            int item;
        } context{GetDlgCtrlID(), this, index};
        // Once one text was translated the flag stays up, and letters are then looked up in the
        // shown texts instead of by the system.
        m_bTextsTranslated |=
            GetUILanguageManager()->TranslateString(text, CZynUILanguageManager::ControlValue, &context);
    }
    return text;
}

void CZynListBox::PaintCheckBox(CDC* dc, CRect rect, int index)
{
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    const BOOL hot = m_bHotCheckBox && index == m_nHotItem;
    // The box looks disabled if either the item or just its check is.
    const BOOL enabled = !IsItemDisabled(index) && IsCheckEnabled(index);
    if (IsRadioItem(index))
        manager->DrawRadioButton(dc, rect, GetCheck(index) != 0, hot, FALSE, enabled);
    else
        manager->DrawCheckBox(dc, rect, GetCheck(index), hot, FALSE, enabled);
}

void CZynListBox::PaintCaption(CDC* dc, CRect rect, int index, const CString& text, UINT format)
{
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    // Stays null without large captions, and then there is no font to put back.
    CFont* oldFont = m_bLargeCaptions ? dc->SelectObject(GetCaptionFont()) : nullptr;
    TEXTMETRIC metrics;
    dc->GetTextMetrics(&metrics);
    m_nCaptionTextHeight = metrics.tmHeight;
    // A row too low for the large font gets the item font. m_nCaptionTextHeight still keeps the
    // height the large one would need.
    if (oldFont && rect.Height() < m_nCaptionTextHeight) {
        dc->SelectObject(oldFont);
        oldFont = nullptr;
    }
    int height = 0;
    if (!text.IsEmpty()) {
        CRect textRect = rect;
        height = DrawItemImage(dc, textRect, index);
        if (const COLORREF clr = GetItemTextColor(index); clr != NoColor)
            dc->SetTextColor(clr);
        height = std::max(height, DrawItemText(dc, textRect, index, text, format));
    }
    if (oldFont)
        dc->SelectObject(oldFont);
    // The line goes halfway between the text's lower edge and the bottom of the row: from 0 to 30
    // with a text of 16 it lies at 23. Without text it lies in the middle, at 15. It never goes
    // below the last pixel row.
    const int y = std::min(int(rect.top + rect.bottom + height) / 2, int(rect.bottom) - 1);
    const CRect lineRect(rect.left, y, rect.right - Scale(Margin, this) - 1, y + 1);
    if (manager->UseDefaultSeparatorLook(this) && !SystemInfo().IsHighContrastMode())
        manager->DrawControlSeparator(dc, this, lineRect, TRUE);
    else
        CZynGdiPainter(*dc).DrawRect(lineRect, SystemInfo().m_clrBtnShadow, NoColor);
}

void CZynListBox::PaintTexts(CDC* dc, CRect rect, int index, const CString& text, UINT format)
{
    const BOOL described = m_bHasDescriptions && m_nDescriptionLines > 0;
    CFont* oldFont = dc->SelectObject(described || index == m_nBoldItem ? GetBoldItemFont() : GetItemFont());
    if (!described) {
        DrawItemText(dc, rect, index, text, format);
        dc->SelectObject(oldFont);
        return;
    }
    CRect lineRect = rect;
    lineRect.DeflateRect(0, GetTextHeight() / 3);
    // The row is shared evenly by title and description lines. With a row of 60 and text of 15, 5
    // go at each end, and with two description lines the title gets 50 / 3 = 16.
    lineRect.bottom = lineRect.top + lineRect.Height() / (m_nDescriptionLines + 1);
    const int textHeight = DrawItemText(dc, lineRect, index, text, format);
    // Back from bold before the description, which is drawn in the font DoPaint has selected.
    dc->SelectObject(oldFont);

    CString description = GetItemDescription(index);
    if (description.IsEmpty())
        return;
    if (m_bTranslate)
        GetUILanguageManager()->TranslateString(description, CZynUILanguageManager::MessageString);
    CRect descriptionRect = rect;
    // A centred title has its share of the row and the description starts below that. Otherwise it
    // starts 2 pixels below the height actually drawn.
    descriptionRect.top = m_nVertAlign == Centered ? int(lineRect.bottom) : int(rect.top) + 2 + textHeight;
    DrawItemDescription(dc, descriptionRect, index, description, DT_WORDBREAK | DT_NOPREFIX | DT_END_ELLIPSIS);
}

// Disabled items use their own strip if it has images, else the normal one; null means neither has
// any.
CZynImageStrip* CZynListBox::GetStrip(BOOL disabled)
{
    return disabled && m_DisabledImages.GetCount() > 0 ? &m_DisabledImages
           : m_Images.GetCount() > 0                   ? &m_Images
                                                       : nullptr;
}

// Moves rect.left past the image for the text that follows and returns the image's height, or 0 if
// no room was taken. PaintCaption needs that height to place its line.
int CZynListBox::DrawItemImage(CDC* dc, CRect& rect, int index)
{
    const int margin = Scale(Margin, this);
    auto* record = GetRecord(index);
    const BOOL hasImage = record && (record->m_nImageIndex >= 0 || record->m_hIcon);
    const CSize size = GetImageSize();
    if ((!hasImage && m_nIcons == 0) || size.cx == 0) { // among icons all texts stand below each other
        if (!IsCaptionItem(index))
            rect.DeflateRect(margin, 0);
        return 0;
    }
    const BOOL described = m_bHasDescriptions && m_nDescriptionLines > 0;
    CRect imageRect(CPoint(rect.left + margin, rect.top + Scale(m_nDescriptionLines > 0 ? 4 : 1, this)), size);
    if (m_nVertAlign == Centered) {
        // A small image stands beside the title, a big one in the middle of the row. With a row of
        // 60 and two description lines, an image of 16 is centred in the first 20 and starts 2
        // pixels down.
        const BOOL firstLine = described && size.cy < rect.Height() / 2;
        const int height = firstLine ? rect.Height() / (m_nDescriptionLines + 1) : rect.Height();
        imageRect.MoveToY(rect.top + std::max(0, (height - int(size.cy)) / 2));
    }

    const BOOL disabled = IsItemDisabled(index);
    CZynImageStrip* strip = GetStrip(disabled);
    // An icon of the item's own goes before image list and strip. Its grey copy is made at the
    // first disabled painting and kept in the record.
    if (record && record->m_hIcon) {
        if (disabled && !record->m_hIconDisabled)
            record->m_hIconDisabled = CZynCommonTools::CreateGrayIcon(record->m_hIcon);
        ::DrawIconEx(*dc, imageRect.left, imageRect.top, disabled ? record->m_hIconDisabled : record->m_hIcon, size.cx,
                     size.cy, 0, nullptr, CZynCommonTools::GetDrawIconFlags(this));
    } else if (hasImage && m_hImageList && !(disabled && strip)) {
        // The image list goes before the strips, except for a disabled item when GetStrip has
        // found one.
        ImageList_Draw(m_hImageList, record->m_nImageIndex, *dc, imageRect.left, imageRect.top, ILD_TRANSPARENT);
    } else if (hasImage && strip) {
        strip->DrawEx(dc, imageRect, record->m_nImageIndex);
    }
    // The gap grows with the image: with a margin of 4, an image of 16 is followed by 8 pixels and
    // one of 48 by 16.
    rect.left = imageRect.right + std::max(int(size.cx) / 3, 2 * margin);
    rect.right -= 2 * margin;
    return size.cy;
}

int CZynListBox::DrawItemText(CDC* dc, CRect rect, int index, const CString& text, UINT format)
{
    if (text.IsEmpty())
        return 0;
    if (GetStyle() & LBS_USETABSTOPS) {
        // Without tab stops of its own the list gets one of 8 average characters, measured in the
        // font of the first text drawn and kept from then on.
        if (m_arTabStops.empty()) {
            TEXTMETRIC metrics;
            dc->GetTextMetrics(&metrics);
            m_arTabStops.push_back(8 * metrics.tmAveCharWidth);
        }
        const int height = dc->GetTextExtent(text).cy;
        const int y = m_nVertAlign == Centered ? int(rect.top) + (rect.Height() - height) / 2 : int(rect.top);
        // Tabs count from the item's left edge, so columns move with indent and images. This
        // branch ignores the format, so such texts get no dots and no automatic tooltip.
        dc->TabbedTextOut(rect.left, y, text, int(m_arTabStops.size()), m_arTabStops.data(), rect.left);
        return height;
    }
    if (m_bPropertySheetList || m_bAutoToolTips) {
        CRect clientRect;
        GetClientRect(clientRect);
        // The client area's edge counts as well, because a scrolled row may be wider than what can
        // be seen. A text that fits passes an empty string and so removes an earlier tip.
        const BOOL cut = dc->GetTextExtent(text).cx > std::min(rect.right, clientRect.right) - rect.left;
        SetAutoToolTip(index, cut ? text : CString());
    }
    if (GetExStyle() & WS_EX_RIGHT)
        format |= DT_RIGHT;
    return dc->DrawText(text, rect, format);
}

int CZynListBox::DrawItemDescription(CDC* dc, CRect rect, int index, const CString& text, UINT format)
{
    // PaintItem has just set this for the same item: the selection's text colour, or no colour.
    // Only in the second case may the accent colour step in, and then it is adjusted to the
    // background.
    COLORREF clr = m_clrDescription;
    if ((clr == NoColor || clr == UnsetColor) && !IsItemDisabled(index) && !m_bPlainDescriptions &&
        m_bVisualManagerStyle)
        clr = Theme().GetControlAccentColor(this);
    if (clr != m_clrDescription && clr != UnsetColor)
        clr = ReadableColor(dc, rect, clr);
    const COLORREF oldColor = dc->GetTextColor();
    // Without a colour of its own the description keeps that of the title.
    if (clr != NoColor && clr != UnsetColor)
        dc->SetTextColor(clr);
    if ((GetExStyle() & WS_EX_RIGHT) && !(GetStyle() & LBS_USETABSTOPS))
        format |= DT_RIGHT;
    const int height = dc->DrawText(text, rect, format);
    dc->SetTextColor(oldColor);
    return height;
}
