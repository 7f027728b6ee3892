/*
 * Shows a date, a time or both in a grid cell and edits them with a picker that is laid over it.
 * CreateInPlaceEdit fills the picker and notes the value it began with; from then on each change
 * runs through OnDateChanged to OnUpdateValue, which stores it at once and tells the owner. Escape
 * therefore has to put the first value back. A cell can be without a date in two ways: its value
 * is empty, or m_bHasValue is off and a date waits behind the check box. The owner's handlers may
 * destroy window or item, so both are checked after such calls.
 */
#include "grid/ZynGridDateTimeItem.h"

#include <algorithm>
#include <cmath>

#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/NoColor.h"
#include "grid/ZynGridCtrl.h"

// MFC looks the class up by this name when it reads an archive, so a new name would shut out grids
// that were stored before.
IMPLEMENT_SERIAL(CZynGridDateTimeItem, CZynGridItem, VERSIONABLE_SCHEMA | 1)

using Picker = CZynDateTimeCtrl;

// --- The editor

void CZynGridInPlaceDateTimeCtrl::OnDateChanged()
{
    auto* grid = m_hWnd ? dynamic_cast<CZynGridCtrl*>(GetParent()) : nullptr;
    CZynGridItem* item = grid && grid->IsEditing() ? grid->GetCurSelItem() : nullptr;
    // Kept aside because the owner's handler may destroy this picker; afterwards the handle can be
    // tested, but no member may be read.
    const HWND hwnd = m_hWnd;
    // While CreateInPlaceEdit still fills the picker, the item doesn't have it yet, so changes
    // made there don't count as the user's choice.
    if (item && item->GetInPlaceWnd() == this) {
        // Must come before OnUpdateValue, which leaves an empty cell alone until something was
        // chosen.
        m_bChosen = TRUE;
        item->OnUpdateValue();
    }
    if (::IsWindow(hwnd)) // the owner has heard of it
        CZynDateTimeCtrl::OnDateChanged();
}

// The grid ends the edit when the list has done its part.
void CZynGridInPlaceDateTimeCtrl::EndEdit()
{
    // Posted, not sent: the picker is still inside its own handler, and the end of the edit would
    // destroy it there.
    if (CWnd* grid = m_hWnd ? GetParent() : nullptr)
        grid->PostMessage(WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(), CZynGridCtrl::DatePicked), LPARAM(m_hWnd));
}

void CZynGridInPlaceDateTimeCtrl::OnListClosed()
{
    CZynDateTimeCtrl::OnListClosed();
    EndEdit();
}

void CZynGridInPlaceDateTimeCtrl::OnCalendarClosed(const COleDateTime& date)
{
    const HWND hwnd = m_hWnd;
    // Asked before the base class handles the closing, as are the flags that depend on it. A date
    // of 0 means here that the calendar was closed without a choice; the editor then stays open.
    const BOOL wasOpen = IsDroppedDown();
    m_bChosen |= wasOpen && date.m_dt != 0; // today may have stood there
    // True if the focus is in another top-level window than the picker, as in a calendar that pops
    // up. It then comes back to the picker, so that the user can type on.
    const BOOL hadFocus = wasOpen && ::GetAncestor(::GetFocus(), GA_ROOT) != ::GetAncestor(hwnd, GA_ROOT);
    CZynDateTimeCtrl::OnCalendarClosed(date);
    if (hadFocus && ::IsWindow(hwnd))
        SetFocus();
    if (wasOpen && date.m_dt != 0 && ::IsWindow(hwnd))
        EndEdit();
}

// --- The item

CZynGridDateTimeItem::CZynGridDateTimeItem() : CZynGridItem(COleVariant(COleDateTime(DATE(0)))) {}

void CZynGridDateTimeItem::SetDateTimeFlags(UINT flags)
{
    if (flags == m_nDateTimeFlags)
        return;
    m_nDateTimeFlags = flags;
    SetLabelDirty();
    Redraw();
}

void CZynGridDateTimeItem::SetEmptyText(LPCTSTR text)
{
    m_strEmpty = text;
    SetLabelDirty();
    Redraw();
}

void CZynGridDateTimeItem::SetHasValue(BOOL hasValue)
{
    // Only the flag changes. The date stays in m_value and shows again once the flag is back on.
    m_bHasValue = hasValue != FALSE;
    SetLabelDirty();
    Redraw();
}

// Looks at the value alone and not at m_bHasValue. An empty string counts as cleared, also one
// with a null pointer, whose length is 0.
BOOL CZynGridDateTimeItem::IsCleared() const
{
    const VARIANT& value = GetValue();
    return value.vt == VT_EMPTY || (value.vt == VT_BSTR && !::SysStringLen(value.bstrVal));
}

// Numbers and texts that can be read as a date work as well. What can't be converted gives 0,
// which is midnight of 30 December 1899, so callers that must tell this from a real date ask
// IsCleared first.
COleDateTime CZynGridDateTimeItem::GetDate() const
{
    COleVariant value;
    const VARIANT& own = GetValue();
    return SUCCEEDED(::VariantChangeType(&value, &own, 0, VT_DATE)) ? COleDateTime(value.date) : COleDateTime(DATE(0));
}

CString CZynGridDateTimeItem::FormatItem()
{
    // The check box goes before the value: when it is off, the date behind it must not show.
    // Without a text for this case a single blank is returned, whereas a cleared value may give an
    // empty string.
    if (!m_bHasValue)
        return m_strEmpty.IsEmpty() ? CString(u" ") : m_strEmpty;
    if (IsCleared())
        return m_strEmpty;
    SYSTEMTIME time{};
    if (!GetDate().GetAsSystemTime(time))
        return CString();
    // Both start empty, so a part that isn't wanted or fails to format adds nothing, and the blank
    // comes in only between two parts that are there.
    WCHAR dateText[260] = {}, timeText[260] = {};
    if (HasPart(ShowDate))
        ::GetDateFormatW(LOCALE_USER_DEFAULT, DATE_SHORTDATE, &time, nullptr, dateText, int(std::size(dateText)));
    if (HasPart(ShowTime))
        ::GetTimeFormatW(LOCALE_USER_DEFAULT, m_nDateTimeFlags & Seconds ? 0 : TIME_NOSECONDS, &time, nullptr, timeText,
                         int(std::size(timeText)));
    return CString(dateText) + (*dateText && *timeText ? u" " : u"") + timeText;
}

// Pasted texts work the check box, too: a date would stay hidden behind it.
BOOL CZynGridDateTimeItem::TextToVar(const CString& text)
{
    const BOOL none = (m_nDateTimeFlags & CheckBox) && !m_strEmpty.IsEmpty() && text == m_strEmpty;
    // Noted before m_value changes, so that a failure can be undone: with "abc" in a cleared cell,
    // the date 0 is put in, the conversion fails, and the value is emptied again.
    const BOOL wasCleared = IsCleared();
    if (wasCleared)
        m_value = COleVariant(COleDateTime(DATE(0))); // it becomes a date again
    const BOOL isTaken = none || CZynGridItem::TextToVar(text);
    if (wasCleared && (none || !isTaken))
        m_value.Clear();
    if (isTaken)
        m_bHasValue = !none;
    return isTaken;
}

void CZynGridDateTimeItem::SetValue(const COleVariant& value, BOOL redraw)
{
    if (value.vt == VT_EMPTY)
        m_value.Clear(); // it would become a date of 1899
    CZynGridItem::SetValue(value, redraw);
}

void CZynGridDateTimeItem::CopyFrom(const CZynGridItem& source)
{
    CZynGridItem::CopyFrom(source);
    // From a cell of another kind only the base class's part is taken; flags and empty text stay.
    if (const auto* other = dynamic_cast<const CZynGridDateTimeItem*>(&source)) {
        m_nDateTimeFlags = other->m_nDateTimeFlags;
        m_bHasValue = other->m_bHasValue;
        m_strEmpty = other->m_strEmpty;
    }
}

// --- Editing

CZynDateTimeCtrl* CZynGridDateTimeItem::GetPicker() const
{
    return dynamic_cast<CZynDateTimeCtrl*>(GetInPlaceWnd());
}

// The picker draws its own button, and centres its parts in the cell.
void CZynGridDateTimeItem::CalcEditRects(CRect& editRect, CRect& spinRect)
{
    CZynGridItem::CalcEditRects(editRect, spinRect);
    const CRect cell = GetMerged() ? GetMergedCellsRect() : GetRect();
    // One pixel up, but never out of the cell. At a scale of 1, with a cell from 100 to 160, a top
    // of 102 and text 16 high, the editor goes from 101 to 120.
    editRect.top = std::max(cell.top, editRect.top - 1);
    const CZynGridCtrl* grid = GetGrid(); // its button is as wide as high, so it takes one line of a high row
    editRect.bottom = std::min(cell.bottom, editRect.top + LONG(grid->GetTextHeight() + grid->ScaleByDpi(3)));
    editRect.right = cell.right;
    if (CZynDateTimeCtrl* picker = GetPicker())
        WidenForParts(*picker, editRect);
}

// A cell that fits its text may be too narrow for leading zeros and the button.
void CZynGridDateTimeItem::WidenForParts(CZynDateTimeCtrl& picker, CRect& rect) const
{
    // The picker is made to fit its parts just to measure it, then gets its old size back. The
    // caller decides whether it moves.
    CRect before, whole;
    picker.GetWindowRect(before);
    picker.SetAutoResize(TRUE);
    picker.GetWindowRect(whole);
    picker.SetAutoResize(FALSE);
    picker.SetWindowPos(nullptr, 0, 0, before.Width(), before.Height(), SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
    const CRect& area = GetGrid()->GetRowsArea();
    const int width = std::max(rect.Width(), whole.Width());
    // Moves left if the right side lacks room. In an area from 0 to 300, an editor from 250 to 290
    // that needs 80 goes from 220 to 300. If the area itself is too narrow, its left edge wins
    // over its right.
    rect.left = std::min(int(rect.left), std::max(int(area.left), int(area.right) - width));
    rect.right = rect.left + width;
}

static int GetMonthFormat()
{
    WCHAR format[260] = {};
    ::GetLocaleInfoW(LOCALE_USER_DEFAULT, LOCALE_SSHORTDATE, format, int(std::size(format)));
    const CString text = format;
    // The longer pattern is looked for first, since it contains the shorter. "d. MMM yyyy" gives
    // the short name, "dd/MM/yyyy" the number, and so does a format that couldn't be read.
    return text.Find(u"MMMM") >= 0  ? Picker::LongMonth
           : text.Find(u"MMM") >= 0 ? Picker::ShortMonth
                                    : Picker::MonthNumber;
}

// The caller owns the picker that is returned. Null means that the cell can't be edited now or
// that the window wasn't created, and then the picker is freed here.
CWnd* CZynGridDateTimeItem::CreateInPlaceEdit(CRect rect, BOOL& setText)
{
    CZynGridCtrl* grid = GetGrid();
    if (!grid || !grid->m_hWnd || !CanType() || !IsEditable())
        return nullptr;
    auto picker = std::make_unique<CZynGridInPlaceDateTimeCtrl>();
    picker->SetAutoResize(FALSE);
    picker->m_bCheckBoxFillsHeight = grid->GetScale() != 1;
    picker->m_nMonthFormat = GetMonthFormat();
    // What TakeBack returns to on Escape. It has to be noted before the first change reaches
    // m_value.
    picker->m_firstValue = GetValue();
    picker->m_bHadValue = m_bHasValue;
    if (!picker->Create(u"", WS_CHILD | BS_NOTIFY, rect, grid, CZynGridCtrl::EditId))
        return nullptr;
    picker->SendMessage(WM_SETFONT, WPARAM(grid->GetGridFont()), TRUE);

    constexpr WORD all = 0x3BF; // but for the check itself
    WORD state = 0;
    if (HasPart(ShowDate))
        state |= Picker::ShowDate | Picker::DropButton;
    if (HasPart(ShowTime))
        state |= WORD(Picker::ShowTime | Picker::ClockFromLocale | (m_nDateTimeFlags & Seconds));
    state |= WORD(m_nDateTimeFlags & (TimeList | CheckBox));
    picker->SetState(state, all);
    // An empty cell offers the present minute with 0 seconds. This is only a proposal:
    // OnUpdateValue doesn't store it until the user has chosen something.
    const COleDateTime now = COleDateTime::GetCurrentTime();
    picker->SetDateTime(
        !IsCleared() ? GetDate()
                     : COleDateTime(now.GetYear(), now.GetMonth(), now.GetDay(), now.GetHour(), now.GetMinute(), 0));
    if (m_nDateTimeFlags & CheckBox) {
        // An empty value starts unchecked even if m_bHasValue is on.
        picker->SetState(m_bHasValue && !IsCleared() ? Picker::Checked : 0, Picker::Checked);
        picker->SetEmptyText(m_strEmpty, FALSE);
    }
    if (grid->IsVisualManagerStyle())
        picker->SendMessage(ZYLM_ONSETCONTROLVMMODE, TRUE);
    CRect wide = rect;
    WidenForParts(*picker, wide);
    picker->SetWindowPos(nullptr, wide.left, wide.top, wide.Width(), wide.Height(), SWP_NOZORDER | SWP_NOACTIVATE);
    if (!grid->m_animation.IsRunning())
        picker->ShowWindow(SW_SHOW);
    const CRect cell = GetRect(); // what drops hangs below the cell
    // In a high row the editor covers one line only, so the list is pushed down to the cell's
    // edge: with the cell ending at 160 and the editor at 120, by 41. It is never moved up.
    picker->SetDropDownOffset({state & Picker::ListDropDown ? cell.left - rect.left - 1 : 0,
                               std::max(LONG(0), cell.bottom - rect.bottom + 1)});
    // The picker already has its date and needs no text.
    setText = FALSE;
    return picker.release();
}

void CZynGridDateTimeItem::OnSetEditFocus(BOOL redraw)
{
    CZynDateTimeCtrl* picker = GetPicker();
    CZynGridCtrl* grid = GetGrid();
    if (!picker || !grid)
        return;
    const COLORREF back = grid->GetColorTheme().m_clrBackground;
    picker->SetTextColor(grid->GetTextColor(), FALSE);
    // A theme without a background of its own gives NoColor, which is no colour to paint with, so
    // the system's window colour is used.
    picker->SetBackgroundColor(back == NoColor ? SystemInfo().m_clrWindow : back, redraw);
    // Both sides are negated to compare them as true or false; the message is sent only if the
    // look really differs.
    if (!picker->m_bThemedLook != !grid->IsVisualManagerStyle())
        picker->SendMessage(ZYLM_ONSETCONTROLVMMODE, WPARAM(grid->IsVisualManagerStyle()));
}

// What isn't shown stays as it was. A time that is typed without seconds has none.
COleDateTime CZynGridDateTimeItem::GetPickedDate(const CZynDateTimeCtrl& picker) const
{
    const COleDateTime date(picker.GetDateTime());
    SYSTEMTIME picked{}, own{};
    // If either date can't be split into its parts, there is nothing to merge, and the picker's is
    // returned as it is.
    if (!date.GetAsSystemTime(picked) || !GetDate().GetAsSystemTime(own))
        return date;
    // Where seconds aren't shown, a stored 10:15:42 keeps its 42 as long as hour and minute are
    // the same, for instance when only the day is changed.
    const BOOL sameMinute = picked.wHour == own.wHour && picked.wMinute == own.wMinute;
    if (!HasPart(ShowTime) || (!(m_nDateTimeFlags & Seconds) && sameMinute)) {
        picked.wHour = own.wHour;
        picked.wMinute = own.wMinute;
        picked.wSecond = own.wSecond;
    }
    if (!HasPart(ShowDate)) {
        picked.wYear = own.wYear;
        picked.wMonth = own.wMonth;
        picked.wDay = own.wDay;
    }
    const COleDateTime result(picked);
    // The way through SYSTEMTIME can lose fractions of a second. Less than half a second apart,
    // the stored date is returned itself, so that the exact comparison in OnUpdateValue finds no
    // change.
    constexpr double second = 1.0 / 86400;
    return std::abs(result.m_dt - GetDate().m_dt) < second / 2 ? GetDate() : result; // with its fractions
}

void CZynGridDateTimeItem::OpenList()
{
    if (auto* picker = dynamic_cast<CZynGridInPlaceDateTimeCtrl*>(GetInPlaceWnd()))
        picker->Open();
}

BOOL CZynGridDateTimeItem::OnUpdateValue()
{
    CZynDateTimeCtrl* picker = GetPicker();
    if (!picker || !IsEditable())
        return TRUE;
    const auto* own = dynamic_cast<CZynGridInPlaceDateTimeCtrl*>(picker);
    if (IsCleared() && own && !own->m_bChosen)
        return TRUE; // it was only looked at
    // Without a check box the cell always counts as checked.
    const BOOL checked = !(m_nDateTimeFlags & CheckBox) || (picker->GetState() & Picker::Checked);
    COleDateTime date = GetDate(); // behind an empty check box the last one waits
    if (checked)
        date = GetPickedDate(*picker);
    // Nothing new, so the owner isn't told. The check state is compared too, as it can change
    // while the date stays.
    if (date.GetStatus() == COleDateTime::valid && date.m_dt == GetDate().m_dt && !checked == !m_bHasValue)
        return TRUE;
    // Flag and value are both set before OnItemChanged, so that whoever it tells finds them in
    // agreement.
    m_bHasValue = checked;
    m_value = COleVariant(date);
    OnItemChanged();
    return TRUE;
}

BOOL CZynGridDateTimeItem::OnUpdateInPlaceText(UINT ch)
{
    CZynDateTimeCtrl* picker = GetPicker();
    if (!picker || !CanType())
        return CZynGridItem::OnUpdateInPlaceText(ch);
    // The picker gets a key, not a character. Codes of letter keys are those of the capitals: a
    // small "a" is 0x61, which as a key would be 1 on the number pad.
    picker->SendMessage(WM_KEYDOWN, WPARAM(CString(WCHAR(ch)).MakeUpper()[0]));
    return TRUE;
}

// The owner hears of each part that is typed, and of its end when the user thinks better of it.
void CZynGridDateTimeItem::TakeBack(const CZynGridInPlaceDateTimeCtrl& picker)
{
    // If nothing has changed since the editor opened, the owner hears nothing.
    if (GetValue() == picker.m_firstValue && !m_bHasValue == !picker.m_bHadValue)
        return;
    m_value = picker.m_firstValue;
    m_bHasValue = picker.m_bHadValue;
    OnItemChanged();
}

// Returns TRUE for a key that is used up. Escape puts the first value back but still gives FALSE,
// so that the grid can go on with it, unless the owner deleted the item meanwhile. With a list or
// calendar open, Escape isn't handled here.
BOOL CZynGridDateTimeItem::OnEditKey(UINT key)
{
    CZynDateTimeCtrl* picker = GetPicker();
    if (auto* own = dynamic_cast<CZynGridInPlaceDateTimeCtrl*>(picker);
        own && key == VK_ESCAPE && !own->IsDroppedDown()) {
        const WeakRef<CZynGridItem> self = this;
        TakeBack(*own);
        return !self;
    }
    // Return goes to the picker only while its list is open, where it picks the entry.
    if (key != VK_RETURN || !picker || !picker->IsDroppedDown() || !(picker->GetState() & Picker::ListDropDown))
        return FALSE;
    picker->SendMessage(WM_KEYDOWN, VK_RETURN);
    return TRUE;
}

BOOL CZynGridDateTimeItem::IsComboDroppedDown()
{
    const CZynDateTimeCtrl* picker = GetPicker();
    return picker ? picker->IsDroppedDown() : CZynGridItem::IsComboDroppedDown();
}

// --- Archive: the text for no date and whether there is one go where others have their editor's template and limits

void CZynGridDateTimeItem::WriteToArchive(CArchive& archive)
{
    {
        // The base class writes these fields anyway, so the text and the flag travel in them. They
        // are borrowed just for its call, hence the inner block.
        Extras& extras = MakeExtras();
        CZynValueScope text(extras.editTemplate, m_strEmpty);
        CZynValueScope hasValue(extras.spinMax, int(m_bHasValue));
        // An unchecked cell is written with the date 0, by which ReadFromArchive knows it again;
        // the date behind the box isn't stored.
        const BOOL isEmpty = (m_nDateTimeFlags & CheckBox) && !m_bHasValue;
        CZynValueScope value(m_value, isEmpty ? COleVariant(COleDateTime(DATE(0))) : m_value);
        CZynGridItem::WriteToArchive(archive);
    }
    // Follows the base class's data, and ReadFromArchive must read in the same order.
    archive << m_nDateTimeFlags;
}

void CZynGridDateTimeItem::ReadFromArchive(CArchive& archive, BOOL skip)
{
    CZynGridItem::ReadFromArchive(archive, skip);
    // Read even when the cell is skipped, or all that follows in the archive would be read from
    // the wrong place.
    UINT flags = 0;
    archive >> flags;
    if (skip)
        return;
    m_nDateTimeFlags = flags;
    m_bHasValue = TRUE;
    // The borrowed fields are emptied as they are read, so that they don't act as a template and a
    // limit in this cell.
    if (m_pExtras) {
        m_strEmpty = std::exchange(m_pExtras->editTemplate, {});
        m_bHasValue = std::exchange(m_pExtras->spinMax, 0) != 0;
    }
    // The date 0 behind a check box means no date. The present time takes its place, so that the
    // picker doesn't start in 1899 when it is opened.
    if ((m_nDateTimeFlags & CheckBox) && GetDate().m_dt == 0) {
        m_bHasValue = FALSE;
        m_value = COleVariant(COleDateTime::GetCurrentTime());
    }
    // Without a check box the user could never turn the flag on again, and the date would stay
    // hidden.
    if (!(m_nDateTimeFlags & CheckBox))
        m_bHasValue = TRUE;
    SetLabelDirty();
}
