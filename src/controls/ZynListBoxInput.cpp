// Mouse, keyboard and tooltips of the themed list box.

#include <algorithm>

#include "controls/ZynListBox.h"
#include "controls/ZynToolTipCtrl.h"
#include "controls/ZynTooltipFactory.h"
#include "core/KeyAsShown.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynUILanguageManager.h"
#include "theme/ZynVisualManager.h"

namespace
{

// In unscaled pixels: GetCheckBoxRect brings it to the window's DPI before use.
constexpr int Margin = 4;

}

// --- Where things are

int CZynListBox::HitTest(int x, int y, BOOL* onPin, BOOL* onCheckBox)
{
    // Both flags are cleared first, so that each early return leaves the caller with defined
    // values.
    if (onPin)
        *onPin = FALSE;
    if (onCheckBox)
        *onCheckBox = FALSE;
    if (GetStyle() & LBS_NOSEL)
        return -1;
    CRect clientRect;
    GetClientRect(clientRect);
    for (int i = std::max(0, GetTopIndex() - 1); i < GetCount(); ++i) {
        CRect rect;
        GetItemRect(i, rect);
        // In a single column the tops grow with the index, so nothing further down can match. In
        // several columns the tops start again in each one, and the loop has to go on.
        if (!m_bMultiColumn && rect.top > clientRect.bottom)
            break;
        if (!rect.PtInRect(CPoint(x, y)))
            continue;
        // A caption gives the same answer as empty space, so callers can't select, press or click
        // it.
        if (IsCaptionItem(i))
            return -1;
        if (onPin && m_bHasPins && IsItemEnabled(i)) {
            // The pin has the last GetPinWidth() pixels of the row. With alignment 0 its area is
            // cut to a square at the top, and a click below that square counts for the item.
            CRect pinRect = rect;
            pinRect.left = pinRect.right - GetPinWidth();
            if (m_nVertAlign == 0)
                pinRect.bottom = pinRect.top + pinRect.Width();
            *onPin = pinRect.PtInRect(CPoint(x + (GetHorizontalExtent() > 0 ? GetScrollPos(SB_HORZ) : 0), y));
        }
        if (onCheckBox && m_bHasCheckBoxes && IsItemEnabled(i) && IsCheckEnabled(i)) {
            CRect itemRect = rect;
            itemRect.DeflateRect(2, 0);
            // Follows the way DoPaint and DrawItemContent take to the left edge of a left-aligned
            // row: 2 pixels, selection inset, colour bar, indent. Change both together, or clicks
            // miss the drawn box.
            itemRect.left += Theme().GetListBoxSelectionInset(this) + GetColorBarWidth() + GetItemIndent(i);
            CRect checkRect = GetCheckBoxRect(itemRect);
            checkRect.DeflateRect(1, 1);
            *onCheckBox = checkRect.PtInRect(CPoint(x, y));
        }
        return i;
    }
    return -1;
}

// Shared by HitTest and DrawItemContent, so the box is hit where it is drawn.
CRect CZynListBox::GetCheckBoxRect(const CRect& itemRect)
{
    const CSize size = Theme().GetCheckBoxSize();
    CRect rect;
    // Comes to about half the margin: margin 4 and box 16 give 20 / 2 - 8 = 2 pixels.
    rect.left =
        itemRect.left + std::max(0, (CZynCommonTools::ScaleByDpi(Margin, this) + int(size.cx)) / 2 - int(size.cx) / 2);
    rect.right = std::min(rect.left + size.cx, itemRect.right);
    // Beside descriptions the box stays near the first line, half a text height down. Otherwise it
    // is centred: a box of 16 in a row of 24 starts 4 pixels down.
    rect.top = m_nDescriptionLines > 0 ? int(itemRect.top) + GetTextHeight() / 2
                                       : int(itemRect.top) + std::max(0, (itemRect.Height() - int(size.cy)) / 2);
    rect.bottom =
        m_nDescriptionLines > 0 ? int(rect.top + size.cy) : int(std::min(rect.top + size.cy, itemRect.bottom));
    return rect;
}

// --- Mouse

void CZynListBox::OnMouseMove(UINT flags, CPoint point)
{
    CListBox::OnMouseMove(flags, point);
    if ((GetStyle() & LBS_NOSEL) || GetDragTargetIndex() >= 0)
        return;
    BOOL onPin = FALSE, onCheckBox = FALSE;
    const int item = HitTest(point.x, point.y, &onPin, &onCheckBox);
    // Leaving is asked for once, and again only after OnMouseLeave has cleared m_bTracked.
    if (!m_bTracked) {
        m_bTracked = CZynCommonTools::TrackMouseLeave(this);
        if (m_bTracked && IsBackstageMode())
            GetTopLevelParent()->SendMessage(ZYLM_ON_CHANGE_BACKSTAGE_PROP_HIGHLIGHTING);
    }
    if (item == m_nHotItem && onPin == m_bHotPin && onCheckBox == m_bHotCheckBox)
        return;
    const int before = std::exchange(m_nHotItem, item);
    m_bHotPin = onPin;
    m_bHotCheckBox = onCheckBox;
    // While a plain drag selects a range, the whole list is redrawn: a quick move from item 3 to 7
    // also changes the items between. With Ctrl or Shift down IsSelectedNow ignores the range, so
    // the hot items are enough.
    if (m_nRangeStart >= 0 && item >= 0 && ::GetKeyState(VK_CONTROL) >= 0 && ::GetKeyState(VK_SHIFT) >= 0) {
        m_nRangeEnd = item;
        RedrawAll();
    } else if (IsHotHighlightOn() || (flags & MK_LBUTTON)) {
        RedrawItem(before);
        RedrawItem(item);
    }
}

void CZynListBox::OnMouseLeave()
{
    m_bTracked = m_bHotPin = m_bHotCheckBox = FALSE;
    const int before = std::exchange(m_nHotItem, -1);
    if (before >= 0 && IsHotHighlightOn())
        RedrawItem(before);
}

void CZynListBox::OnLButtonDown(UINT flags, CPoint point)
{
    if (GetStyle() & LBS_NOSEL) {
        CListBox::OnLButtonDown(flags, point);
        return;
    }
    m_bPinFocused = FALSE;
    const int item = HitTest(point.x, point.y);
    // In a list with captions, a press on a caption or on empty space just takes the focus. The
    // base class would move the selection.
    if (item < 0 && m_nCaptions > 0) {
        SetFocus();
        return;
    }
    // The base call notifies the parent, which may destroy the window. The local handle lets us
    // find out before any member is touched again.
    HWND hwnd = m_hWnd;
    CListBox::OnLButtonDown(flags, point);
    if (!::IsWindow(hwnd))
        return;
    m_nPressedItem = item;
    if (GetStyle() & LBS_EXTENDEDSEL)
        m_nRangeStart = m_nRangeEnd = item;
    if ((GetStyle() & LBS_EXTENDEDSEL) || !IsHotHighlightOn())
        RedrawAll();
}

void CZynListBox::OnLButtonUp(UINT flags, CPoint point)
{
    if (GetStyle() & LBS_NOSEL) {
        CListBox::OnLButtonUp(flags, point);
        return;
    }
    // The range ends before the base call, so that painting from here on goes by the selection the
    // system commits on release.
    m_nRangeStart = m_nRangeEnd = -1;
    const int pressed = std::exchange(m_nPressedItem, -1);
    HWND hwnd = m_hWnd;
    CListBox::OnLButtonUp(flags, point);
    if (!::IsWindow(hwnd))
        return;
    if (pressed >= 0)
        RedrawAll();
    BOOL onPin = FALSE;
    const int item = HitTest(point.x, point.y, &onPin);
    // A click needs press and release on the same item: pressed on 3 and released on 4 does
    // nothing.
    if (item < 0 || item != pressed)
        return;
    if (onPin)
        OnClickPin(item);
    else
        OnClickItem(item);
}

// Drops a press or a dragged range without a click, for instance when a dialog takes the capture
// away.
void CZynListBox::OnCancelMode()
{
    CListBox::OnCancelMode();
    m_nPressedItem = -1;
    if (std::exchange(m_nRangeStart, -1) >= 0) {
        m_nRangeEnd = -1;
        RedrawAll();
    }
}

void CZynListBox::OnClickPin(int index)
{
    CWnd* owner = GetOwner();
    (owner ? owner : GetParent())->SendMessage(ZYLM_ON_CLICK_LISTBOX_PIN, WPARAM(GetDlgCtrlID()), index);
}

// --- Keyboard

void CZynListBox::OnKeyDown(UINT character, UINT repCnt, UINT flags)
{
    // Pin keys and letters of translated texts come first; a key used there doesn't reach the base
    // class.
    if (HandlePinKey(KeyAsShown(*this, character)) || SelectByTranslatedKey(character))
        return;
    const int before = GetCurSel();
    HWND hwnd = m_hWnd;
    CListBox::OnKeyDown(character, repCnt, flags);
    if (!::IsWindow(hwnd) || (GetStyle() & LBS_NOSEL) || GetCurSel() == before)
        return;
    // Once the selection has moved, the keyboard is back on the item and no longer on its pin.
    if (std::exchange(m_bPinFocused, FALSE))
        RedrawAll();
    if (IsCaptionItem(GetCurSel()))
        StepOverCaption(character, before);
}

// Right moves from the item to its pin, Left moves back, Space on the pin clicks it. Other keys,
// and a second Right, return FALSE and go to the list.
BOOL CZynListBox::HandlePinKey(UINT character)
{
    const int item = m_bHasPins && !m_bHasCheckBoxes && !IsSelectionMultiple() ? GetCurSel() : -1;
    if (item < 0 || !IsItemEnabled(item))
        return FALSE;
    if (character == VK_RIGHT && !m_bPinFocused)
        m_bPinFocused = TRUE;
    else if (character == VK_LEFT && m_bPinFocused)
        m_bPinFocused = FALSE;
    else if (character == VK_SPACE && m_bPinFocused)
        OnClickPin(item);
    else
        return FALSE;
    // The owner may have destroyed the window while it handled the pin click.
    if (GetSafeHwnd())
        RedrawItem(item);
    return TRUE;
}

// The system looks for a typed letter among the texts as they were before their translation.
BOOL CZynListBox::SelectByTranslatedKey(UINT character)
{
    const int count = GetCount();
    if (!m_bTextsTranslated || count < 2 || !(GetStyle() & LBS_HASSTRINGS))
        return FALSE;
    // Keys without a character, such as the arrows, give 0 and are left to the base class, as are
    // Space and Enter.
    const TCHAR chKey = TCHAR(::MapVirtualKeyW(character, MAPVK_VK_TO_CHAR));
    if (chKey <= u' ')
        return FALSE;
    CString key(chKey);
    key.MakeUpper();
    const int current = std::max(GetCurSel(), -1);
    // Starts behind the current item and wraps round: with 5 items and 3 selected it tries 4, 0,
    // 1, 2, 3. Without a selection, -1, it begins at 0.
    for (int i = 1; i <= count; ++i) {
        const int item = (current + i) % count;
        if (IsCaptionItem(item) || GetShownText(item).Left(1).MakeUpper() != key)
            continue;
        SetCurSel(item);
        // Setting the selection by code sends no notification of its own.
        NotifyParent(LBN_SELCHANGE);
        return TRUE;
    }
    return FALSE;
}

void CZynListBox::StepOverCaption(UINT character, int before)
{
    // Home counts as forward because it lands at the top, where the way on is down; End goes back.
    const int step =
        character == VK_NEXT || character == VK_HOME || character == VK_RIGHT || character == VK_DOWN ? 1 : -1;
    int item = GetCurSel();
    while (item >= 0 && item < GetCount() && IsCaptionItem(item))
        item += step;
    // With nothing but captions on the way, the old item returns: Up from item 1 to a caption at 0
    // steps to -1 and ends at 1 again, without a notification.
    if (item < 0 || item >= GetCount())
        item = before;
    SetCurSel(item);
    if (item != before)
        NotifyParent(LBN_SELCHANGE);
}

BOOL CZynListBox::PreTranslateMessage(MSG* msg)
{
    if (AfxGetSafeHwnd(m_pToolTip))
        m_pToolTip->RelayEvent(msg);
    if (msg->message == WM_KEYDOWN && msg->wParam == VK_RETURN && ::GetFocus() == m_hWnd && OnReturnKey())
        return TRUE;
    return CListBox::PreTranslateMessage(msg);
}

// --- Tooltips

BOOL CZynListBox::SetItemToolTip(int index, const CString& label, const CString& description)
{
    auto* record = EnsureRecord(index);
    if (!record)
        return FALSE;
    record->m_strToolTip = label;
    record->m_strToolTipDescription = description;
    m_bHasToolTips |= !label.IsEmpty();
    UpdateToolTips();
    return TRUE;
}

// Called by DrawItemText with the text if it was cut, or with an empty one if it fits. An
// unchanged text returns early, and an empty one makes no record.
void CZynListBox::SetAutoToolTip(int index, const CString& text)
{
    auto* record = GetRecord(index);
    if (record ? record->m_strAutoToolTip == text : text.IsEmpty())
        return;
    if (!record)
        record = EnsureRecord(index);
    if (!record)
        return;
    record->m_strAutoToolTip = text;
    m_bHasToolTips |= !text.IsEmpty();
    m_bToolTipsDirty = TRUE; // comes from painting, which is no time to make windows
}

CString CZynListBox::GetItemToolTip(int index) const
{
    const auto* record = GetRecord(index);
    if (!record)
        return CString();
    // The text of a cut item goes before the one set by the application, whose description is then
    // left out too.
    return record->m_strAutoToolTip.IsEmpty() ? record->m_strToolTip : record->m_strAutoToolTip;
}

CString CZynListBox::GetItemToolTipDescription(int index) const
{
    const auto* record = GetRecord(index);
    return record && record->m_strAutoToolTip.IsEmpty() ? record->m_strToolTipDescription : CString();
}

// Builds the tools anew for the visible items. Their rectangles are fixed, so DoPaint calls this
// again after scrolling.
void CZynListBox::UpdateToolTips()
{
    CZynTooltipFactory::DeleteToolTip(m_pToolTip);
    if (!GetSafeHwnd() || !m_bHasToolTips ||
        !CZynTooltipFactory::CreateToolTip(m_pToolTip, this, CZynTooltipFactory::Grids))
        return;
    CRect clientRect;
    GetClientRect(clientRect);
    for (int i = std::max(0, GetTopIndex()); i < GetCount(); ++i) {
        CRect rect, visibleRect;
        GetItemRect(i, rect);
        if (!visibleRect.IntersectRect(rect, clientRect))
            break;
        if (GetItemToolTip(i).IsEmpty())
            continue;
        if (!IsCaptionItem(i))
            rect.right -= GetPinWidth();
        // An ID of 0 is avoided by adding 1, which OnNeedTipText takes off again. The text is
        // asked for when the tip is about to show.
        m_pToolTip->AddTool(this, LPSTR_TEXTCALLBACKW, rect, UINT_PTR(i) + 1);
    }
    if (auto* tip = DYNAMIC_DOWNCAST(CZynToolTipCtrl, m_pToolTip))
        tip->m_bKeepAmpersands = ShowToolTipTextAsIs();
}

BOOL CZynListBox::OnNeedTipText(UINT, NMHDR* nmhdr, LRESULT* result)
{
    static CString shownTip; // the tooltip reads it after this call
    const int item = int(nmhdr->idFrom) - 1;
    shownTip = GetItemToolTip(item);
    if (shownTip.IsEmpty() || GetDragTargetIndex() >= 0)
        return FALSE;
    if (m_bTranslate)
        GetUILanguageManager()->TranslateString(shownTip, CZynUILanguageManager::ControlValue);
    if (auto* tip = DYNAMIC_DOWNCAST(CZynToolTipCtrl, m_pToolTip)) {
        CString description = GetItemToolTipDescription(item);
        if (m_bTranslate)
            GetUILanguageManager()->TranslateString(description, CZynUILanguageManager::MessageString);
        tip->SetDescription(description);
    }
    reinterpret_cast<NMTTDISPINFO*>(nmhdr)->lpszText = shownTip.GetBuffer();
    *result = 0;
    return TRUE;
}
