// A cell under the mouse, and its editor: an edit over the text, with the options' list and up and down where it has
// them. Derived items replace single steps.

#include <algorithm>
#include <cmath>

#include "controls/ZynComboBox.h"
#include "controls/ZynHyperlinkText.h"
#include "controls/ZynMaskEdit.h"
#include "controls/ZynSpinButtonCtrl.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/NoColor.h"
#include "drawing/ReadableColor.h"
#include "grid/ZynGridCtrl.h"
#include "platform/com/WrittenNumber.h"
#include "theme/ZynVisualManager.h"

// Opens an editor over a grid cell, feeds it mouse and key input, and carries its text back into
// the cell's value. OnEdit makes the edit first, then the combo box and the up-down control, which
// are placed by it or attached to it. Typed text and chosen options both end up in the edit;
// OnUpdateValue parses that text and OnItemChanged reports the change. OnEndEdit destroys the
// windows. Grid, row and window calls may run code that ends the edit or deletes the item, so
// several methods hold a WeakRef or a window handle across them.
BOOL CZynGridItem::IsTypedType(VARTYPE type)
{
    // VT_BOOL and VT_EMPTY fall to the default: a yes or no is chosen from its options, and such
    // cells get no text cursor from OnSetCursor.
    switch (type) {
    case VT_I2:
    case VT_I4:
    case VT_R4:
    case VT_R8:
    case VT_CY:
    case VT_DATE:
    case VT_BSTR:
    case VT_UI1:
    case VT_UI2:
    case VT_UI4:
    case VT_I8:
    case VT_UI8:
    case VT_INT:
    case VT_UINT: return TRUE;
    default: return FALSE;
    }
}

// Typing changes the text; else only its options can be chosen.
BOOL CZynGridItem::CanType()
{
    // Where this is FALSE the editor still opens for cells that may choose, but CreateInPlaceEdit
    // makes it read-only and OnEdit hides its caret.
    return m_bEnabled && m_bAllowEdit && !m_bReadOnly && !GetHyperlinkText();
}

// --- Under the mouse

CZynGridItem* CZynGridItem::HitTest(CPoint point, int* area)
{
    CZynGridCtrl* grid = GetGrid();
    if (!grid)
        return nullptr;
    // A merged cell answers for the whole merged area.
    CRect rect = GetMerged() ? GetMergedCellsRect() : GetRect();
    // Checked before the rectangle grows: an empty one at 0,0 would become one pixel wide and high
    // and be hit at 0,0.
    if (rect.IsRectEmpty())
        return nullptr;
    ++rect.right; // its lines
    ++rect.bottom;
    const CZynGridColumnsInfo& columns = *grid->GetColumnsInfo();
    // With the grid scrolled sideways, cells that aren't frozen slide under the frozen columns, so
    // a point left of that area's right edge isn't theirs. OnHitTestItem can refuse the hit as
    // well.
    if (!rect.PtInRect(point) || !grid->OnHitTestItem(point, this, rect) ||
        (grid->GetHScrollPos() && point.x < grid->GetFrozenAreaRight() && !columns.IsFrozenColumn(m_nColumn)))
        return nullptr;
    if (area)
        *area = ZynGridHitItem;
    return this;
}

// TRUE means that a cursor has been set here; FALSE leaves the choice to the caller.
BOOL CZynGridItem::OnSetCursor()
{
    CZynGridCtrl* grid = GetGrid();
    if (!grid || m_bEditing)
        return FALSE;
    CPoint point;
    ::GetCursorPos(&point);
    // Hit tests work in the grid's client coordinates, while GetCursorPos gives screen
    // coordinates.
    grid->ScreenToClient(&point);
    if (grid->ShowsAsLink(this) || HitTestLink(point) >= 0) {
        ::SetCursor(::LoadCursorW(nullptr, IDC_HAND));
        return TRUE;
    }
    // The text cursor shows where a click can lead to typing: on the current cell, or on others if
    // the first click already edits.
    if (!grid->IsEditEnabled() || !IsAllowEdit() || m_bReadOnly || !IsTypedType(m_value.vt) ||
        !(IsCurrent() || grid->IsEditFirstClick()))
        return FALSE;
    ::SetCursor(::LoadCursorW(nullptr, IDC_IBEAM));
    return TRUE;
}

BOOL CZynGridItem::OnClickValue(CPoint point)
{
    // Command buttons go before the list and need no open editor.
    if (const int button = GetCommandButtonAt(point); button >= 0) {
        OnClickCommandButton(button);
        return TRUE;
    }
    CWnd* combo = GetInPlaceCombo();
    if (!combo || !m_bEnabled || !GetInPlaceWnd())
        return FALSE;
    // Stays set while the list is open; OnCloseCombo or OnEndEdit clears it.
    m_bButtonPressed = true;
    Redraw();
    // The handle is kept because taking the focus can end the edit and delete the combo object.
    // The list opens on the option that matches the edit's text; -1 selects none.
    const HWND hwnd = combo->m_hWnd;
    ::SendMessageW(hwnd, CB_SETCURSEL, WPARAM(GetSelectedOption()), 0);
    ::SetFocus(hwnd);
    if (::IsWindow(hwnd))
        ::SendMessageW(hwnd, CB_SHOWDROPDOWN, TRUE, 0);
    return TRUE;
}

// Compares the text before and after the click, so a value that OnClickValue or its override
// changes directly is reported through OnItemChanged.
void CZynGridItem::OnClickButton(CPoint point)
{
    CZynGridCtrl* grid = GetGrid();
    const CString before = FormatItem();
    const WeakRef<CZynGridItem> self = this;
    {
        // The inner scope ends the wait cursor before the owner hears of the change.
        std::optional<CWaitCursor> waiting;
        if (!grid || grid->m_bWaitCursor)
            waiting.emplace();
        OnClickValue(point);
    }
    if (self && FormatItem() != before)
        OnItemChanged();
}

void CZynGridItem::OpenList()
{
    // The point -1,-1 stands for a call without a mouse position.
    if (GetInPlaceCombo() || HasButton())
        OnClickButton(CPoint(-1, -1));
}

void CZynGridItem::OnClickCommandButton(int index)
{
    if (CZynGridCtrl* grid = GetGrid())
        grid->OnItemCommandClick(this, m_pRow->GetIndex(), m_nColumn, index);
}

void CZynGridItem::OnClickLink(int link, const CString& text, const CString& target)
{
    if (CZynGridCtrl* grid = GetGrid())
        grid->OnItemLinkClick(this, link, text, target);
}

// Ctrl+Z in the cell takes the choice back.
static void ChooseText(CWnd& edit, const CString& text)
{
    // The same text isn't set again, which keeps the undo buffer as it is.
    CString oldText;
    edit.GetWindowText(oldText);
    if (text == oldText)
        return;
    // Masked edits and windows of other classes take the text as a whole, without undo.
    if (!edit.IsKindOf(RUNTIME_CLASS(CEdit)) || edit.IsKindOf(RUNTIME_CLASS(CZynMaskEdit))) {
        edit.SetWindowText(text);
        return;
    }
    // SetWindowText would empty the undo buffer; replacing the selected text with the undo flag
    // TRUE keeps the old one.
    edit.SendMessage(EM_SETSEL, 0, -1);
    edit.SendMessage(EM_REPLACESEL, TRUE, LPARAM(text.GetString()));
}

// Takes the next option if there are at least two, else opens the list of a cell that is flagged
// to have one. TRUE means that the double click was used.
BOOL CZynGridItem::OnDblClk(CPoint)
{
    CWnd* edit = GetInPlaceWnd();
    if (!edit)
        return FALSE;
    if (GetOptionCount() > 1 && m_bEnabled) { // on to the next option
        CString text;
        edit->GetWindowText(text);
        for (int option = 0; option < GetOptionCount(); ++option)
            if (GetOption(option) == text) {
                // The last option is followed by the first: with three options, index 2 gives (2 +
                // 1) % 3 = 0.
                ChooseText(*edit, GetOption((option + 1) % GetOptionCount()));
                OnUpdateValue();
                return TRUE;
            }
        // A text that matches no option has no next one, so it stays.
        return FALSE;
    }
    if (!(m_dwFlags & OptionsList) || !m_bEnabled)
        return FALSE;
    OnClickButton(CPoint(-1, -1));
    return TRUE;
}

// Hands a mouse message that the grid received to the up-down control under the point, or else to
// the edit.
BOOL CZynGridItem::RelayMouseMessage(UINT message, CPoint point)
{
    CZynGridCtrl* grid = GetGrid();
    if (CZynHyperlinkText* links = GetHyperlinkText()) {
        const int link = HitTestLink(point);
        // A link is clicked when the button goes up over the link on which it went down; the
        // focused link remembers which one that was.
        if (message == WM_LBUTTONDOWN && link >= 0) {
            links->SetFocusedLink(link);
            Redraw();
        } else if (message == WM_LBUTTONUP && link >= 0 && link == links->GetFocusedLink()) {
            return ClickLink(link);
        }
    }
    CWnd* edit = GetInPlaceWnd();
    if (!edit || !grid)
        return FALSE;
    // The point goes from the grid's client area to the screen and from there into the window. The
    // button counts as held in WM_LBUTTONDOWN alone.
    const auto send = [&](CWnd* wnd) {
        CPoint inWnd = point;
        grid->ClientToScreen(&inWnd);
        wnd->ScreenToClient(&inWnd);
        wnd->SendMessage(message, message == WM_LBUTTONDOWN ? MK_LBUTTON : 0, MAKELPARAM(inWnd.x, inWnd.y));
        return TRUE;
    };
    if (CWnd* spin = GetInPlaceSpin()) {
        CRect rect;
        spin->GetWindowRect(&rect);
        grid->ScreenToClient(&rect);
        if (rect.PtInRect(point))
            return send(spin);
    }
    return send(edit);
}

// --- Opening the editor

BOOL CZynGridItem::OnEdit(LPPOINT)
{
    CZynGridCtrl* grid = GetGrid();
    // Such a cell opens even where editing is switched off, because its value comes from the list.
    const BOOL isYesOrNo = m_value.vt == VT_BOOL && (m_dwFlags & OptionsList); // chosen, never typed
    if (!grid || !m_bEnabled || GetHyperlinkText() || (!m_bAllowEdit && !isYesOrNo))
        return FALSE;
    const WeakRef<CZynGridItem> self = this;
    // A restarted edit isn't announced again; OnEndEdit leaves out its notice for the same reason.
    if (grid->m_edit.beginReason != ZynGridBeginAgain)
        NotifyBeginEdit();
    // The owner may have deleted the item while he was told.
    if (!self)
        return FALSE;

    CRect editRect(0, 0, 0, 0), spinRect(0, 0, 0, 0);
    CalcEditRects(editRect, spinRect);
    BOOL setText = FALSE;
    // CreateInPlaceEdit sets setText if the text is still to be filled in; an override that fills
    // its own window can leave it FALSE.
    CWnd* edit = CreateInPlaceEdit(editRect, setText);
    // The owner has to hear of the end even where no window could be made.
    if (!edit) {
        NotifyEndEdit();
        return FALSE;
    }
    // Stored at once, because the steps below find the edit through GetInPlaceWnd, such as the
    // up-down control for its buddy.
    MakeExtras().wndEdit = edit;
    grid->OnInplaceEditCreated(this, edit);
    if (setText)
        edit->SetWindowText(FormatItem());
    if (m_dwFlags & OptionsList)
        OpenCombo(editRect);
    if (m_dwFlags & SpinControl)
        MakeExtras().wndSpin = CreateSpinControl(spinRect);
    OnSetEditFocus(FALSE);
    SetInPlaceEditFont();
    // Set before the focus moves, since focus messages can run code that asks whether the cell is
    // being edited or ends the edit.
    m_bEditing = true;
    grid->m_refs.editedItem = this;
    Redraw();
    edit->SetFocus();
    if (self && !CanType())
        edit->HideCaret();
    // FALSE if the item has gone or the edit was ended while the focus moved.
    return self != nullptr && m_bEditing;
}

void CZynGridItem::OpenCombo(const CRect& editRect)
{
    CZynGridCtrl* grid = GetGrid();
    CRect cell = GetMerged() ? GetMergedCellsRect() : GetRect();
    // The list starts near the text rather than under the cell's image, but never left of the
    // cell.
    cell.left = std::max(cell.left, editRect.left - 4);
    CComboBox* combo = CreateCombo(grid, cell);
    MakeExtras().wndCombo = combo;
    if (!combo)
        return;
    if (auto* themed = dynamic_cast<CZynComboBox*>(combo))
        themed->SetThemedDropDown(1);
    SetInPlaceComboFont();
    CRect comboRect;
    combo->GetWindowRect(&comboRect); // its field ends with the cell, the list hangs below
    // A cell 30 high with a combo 23 high leaves 30 + 1 - 23 = 8, so a field height of 15 becomes
    // 23 and the combo 31. With the cell from 100 to 130 it then stands at 130 + 1 - 31 = 100.
    if (const int free = int(cell.Height()) + 1 - int(comboRect.Height()); free > 0) { // or stands above a high cell
        combo->SetItemHeight(-1, UINT(combo->GetItemHeight(-1) + free));
        combo->GetWindowRect(&comboRect);
    }
    combo->SetWindowPos(nullptr, cell.left, cell.bottom + 1 - comboRect.Height(), 0, 0,
                        SWP_NOSIZE | SWP_NOACTIVATE | SWP_NOZORDER);
    // A yes-or-no cell gets its two options on each opening. DestroyInPlaceEdit removes them, or
    // they would pile up.
    if (m_value.vt == VT_BOOL) {
        AddOption(grid->m_strTrue, 1);
        AddOption(grid->m_strFalse, 0);
    }
    for (int option = 0; option < GetOptionCount(); ++option)
        AddComboItem(option, GetOption(option), GetOptionData(option));
}

// Where the text stands, so that it doesn't move when the editor opens.
void CZynGridItem::CalcEditRects(CRect& editRect, CRect& spinRect)
{
    spinRect.SetRectEmpty();
    CZynGridCtrl* grid = GetGrid();
    if (!grid)
        return;
    const CRect& area = grid->GetRowsArea();
    CRect cell = GetMerged() ? GetMergedCellsRect() : GetRect();
    // A merged area can reach beyond the visible rows, but its editor must not.
    if (GetMerged()) {
        cell.top = std::max(cell.top, area.top);
        cell.bottom = std::min(cell.bottom, area.bottom);
    }
    // Text that runs over into neighbouring cells is edited in that wider space; 0 means that it
    // doesn't.
    if (GetExtras().spillRight > 0)
        cell.right = GetExtras().spillRight;
    if (GetExtras().spillLeft > 0)
        cell.left = GetExtras().spillLeft;
    cell.left = std::max(cell.left, area.left);
    cell.right = std::min(cell.right, area.right);
    editRect = cell;
    // The edit has an inner margin of its own, which is taken off. With the cell at 100, 20 for
    // the image, a text margin of 5 and an edit margin of 2, the edit starts at 123 and its text
    // at 125.
    editRect.left += GetImageRoom() + grid->GetScaledTextMarginX() - grid->GetEditMargins().left;
    editRect.DeflateRect(0, grid->GetScaledTextMarginY());
    ++editRect.bottom; // as the text that it covers
    if (m_dwFlags & MultiLine) {
        --editRect.top; // where the edit keeps a pixel free above its first line
    } else {
        // A single line gets an edit one text line high. In 25 pixels with text of 15, 10 are
        // free: the edit moves down by 5 when centred, by 10 at the bottom and by 0 at the top.
        // Too low a cell gives 0 instead of a negative shift.
        const int free = std::max(0, int(editRect.Height()) - grid->GetTextHeight());
        if (!(m_dwFlags & AlignTop))
            editRect.top += m_dwFlags & AlignBottom ? free : free / 2;
        editRect.bottom = std::min(editRect.bottom, editRect.top + LONG(grid->GetTextHeight()));
    }
    if (HasButton()) {
        // The button's place must be up to date before the edit and the up-down control are fitted
        // to its left.
        AdjustButtonRect();
        editRect.right = m_rectButton.IsRectEmpty() ? editRect.right : std::min(editRect.right, m_rectButton.left - 1);
    } else {
        editRect.right += grid->GetEditMargins().right - grid->GetScaledTextMarginX();
    }
    // The up-down control stands left of the button and the edit ends where it begins. With a cell
    // from 0 to 100, a button at 82 and a width of 16, it goes from 65 to 81.
    if (m_dwFlags & SpinControl) {
        spinRect = cell;
        spinRect.right = std::min(cell.right, m_rectButton.IsRectEmpty() ? cell.right : m_rectButton.left - 1);
        spinRect.left = std::max(cell.left, spinRect.right - LONG(grid->GetButtonWidth()));
        spinRect.top += 2;
        --spinRect.bottom;
        editRect.right = std::min(editRect.right, spinRect.left);
    }
}

// Derived items can return their own kind of edit here. The caller owns it and creates its window;
// cells with a mask don't come this way.
CEdit* CZynGridItem::NewInPlaceEdit()
{
    return new CZynEdit;
}

// Masked fields select their first digits whenever they get the focus. Who was in another program goes on typing.
class CellMaskEdit : public CZynMaskEdit
{
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        // The message names the window that gets the focus; it is null when the focus goes to
        // another program.
        if (message == WM_KILLFOCUS)
            m_bLeft = !wParam;
        const BOOL comesBack = message == WM_SETFOCUS && m_bLeft;
        // Read before the base class handles the focus, which changes the selection.
        const DWORD selection = comesBack ? GetSel() : 0;
        const HWND hwnd = m_hWnd;
        const LRESULT result = CZynMaskEdit::WindowProc(message, wParam, lParam);
        // The window may have been destroyed while it took the focus.
        if (comesBack && ::IsWindow(hwnd))
            SetSel(selection);
        return result;
    }

    // Tells how the focus was last lost, and stays as it is until it is lost again.
    BOOL m_bLeft = FALSE;
};

// Also sets up the untouched copy in OnUpdateValue. Both edits must get the same rules, or their
// texts can't be compared.
template <class Extras>
static void SetMask(CZynMaskEdit& edit, const Extras& extras)
{
    // A mask needs its template too; one without the other is ignored.
    if (!extras.editMask.IsEmpty() && !extras.editTemplate.IsEmpty())
        edit.SetMask(extras.editMask, extras.editTemplate, ' ');
    if (!extras.validCharacters.IsEmpty())
        edit.SetValidChars(extras.validCharacters);
}

// Returns a new window that the item then owns and DestroyInPlaceEdit deletes, or null if none
// could be made.
CWnd* CZynGridItem::CreateInPlaceEdit(CRect rect, BOOL& setText)
{
    CZynGridCtrl* grid = GetGrid();
    if (!grid || !grid->m_hWnd)
        return nullptr;
    if (m_value.vt == VT_EMPTY)
        grid->ClearItemValue(this);
    const Extras& extras = GetExtras();
    CEdit* edit = nullptr;
    // Any one of the three settings is enough to call for a masked edit.
    if (extras.editMask.IsEmpty() && extras.editTemplate.IsEmpty() && extras.validCharacters.IsEmpty()) {
        edit = NewInPlaceEdit();
    } else {
        auto* masked = new CellMaskEdit;
        SetMask(*masked, extras);
        masked->bGetInputOnly = masked->bSetInputOnly = FALSE;
        edit = masked;
    }
    const int side = GetAlign() & HDF_JUSTIFYMASK;
    DWORD style = WS_CHILD | ES_AUTOVSCROLL;
    // While the grid is animated the edit is created hidden; ShowInPlaceEdit shows it later.
    style |= grid->m_animation.IsRunning() ? 0 : WS_VISIBLE;
    style |= m_dwFlags & MultiLine ? ES_MULTILINE : 0;
    // Without ES_AUTOHSCROLL a multiline edit wraps its words at the right edge.
    style |= ((m_dwFlags & MultiLine) && (m_dwFlags & WordWrap)) || GetMerged() ? 0 : ES_AUTOHSCROLL;
    style |= CanType() ? 0 : ES_READONLY;
    style |= side == HDF_RIGHT ? ES_RIGHT : side == HDF_CENTER ? ES_CENTER : 0;
    if (!edit->Create(style, rect, grid, CZynGridCtrl::EditId)) {
        delete edit;
        return nullptr;
    }
    setText = TRUE;
    return edit;
}

// The combo is created without WS_VISIBLE: the edit goes on showing the text and the combo
// supplies the list.
CComboBox* CZynGridItem::CreateCombo(CWnd* wnd, CRect rect)
{
    CZynGridCtrl* grid = GetGrid();
    rect.right = std::max(rect.right, rect.left + LONG(GetExtras().listMinWidth));
    // The height given to a drop-down combo box includes its open list.
    rect.bottom = rect.top + GetExtras().listHeight;
    auto* combo = new CZynComboBox;
    DWORD style = WS_CHILD | WS_VSCROLL | CBS_DROPDOWNLIST;
    if (grid && grid->IsVisualManagerStyle()) {
        // An owner-drawn combo keeps its texts only with CBS_HASSTRINGS, and GetSelectedOption and
        // OnSelectComboText search and read them.
        style |= CBS_OWNERDRAWFIXED | CBS_HASSTRINGS;
        combo->m_bVisualManagerStyle = TRUE;
    }
    if (combo->Create(style, rect, wnd, CZynGridCtrl::ComboId))
        return combo;
    delete combo;
    return nullptr;
}

// Returns the place in the list, or a negative number if there is no combo or the text couldn't be
// added.
int CZynGridItem::AddComboItem(int, LPCTSTR text, DWORD data)
{
    CWnd* combo = GetInPlaceCombo();
    const int index = combo ? int(combo->SendMessage(CB_ADDSTRING, 0, LPARAM(text))) : -1;
    if (index >= 0 && data)
        combo->SendMessage(CB_SETITEMDATA, WPARAM(index), data);
    return index;
}

CSpinButtonCtrl* CZynGridItem::CreateSpinControl(CRect rect)
{
    CZynGridCtrl* grid = GetGrid();
    if (!grid)
        return nullptr;
    auto* spin = new CZynSpinButtonCtrl;
    // The control writes its number into the edit itself. UDS_NOTHOUSANDS keeps separators out of
    // that text.
    DWORD style = WS_CHILD | UDS_SETBUDDYINT | UDS_ARROWKEYS | UDS_NOTHOUSANDS;
    style |= grid->m_animation.IsRunning() ? 0 : WS_VISIBLE;
    style |= m_bEnabled ? 0 : WS_DISABLED;
    if (!spin->Create(style, rect, grid, CZynGridCtrl::EditId)) {
        delete spin;
        return nullptr;
    }
    spin->SetBuddy(GetInPlaceWnd());
    spin->SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOACTIVATE | SWP_NOZORDER);
    spin->useTheme = grid->IsVisualManagerStyle();
    // Two zeros mean that no range was given, and the control keeps its own.
    if (GetExtras().spinMin || GetExtras().spinMax)
        spin->SetRange32(GetExtras().spinMin, GetExtras().spinMax);
    return spin;
}

// Widens the rectangle by the cell's borders, each side by its own amount, except in print.
void CZynGridItem::AdjustInPlaceEditRect(CRect& rect)
{
    CRect sides(0, 0, 0, 0);
    CZynGridCtrl* grid = GetGrid();
    if (grid && !grid->IsPrinting() && GetBorderFlags(sides))
        rect.InflateRect(&sides);
}

// Shows what was created hidden during an animation, and gives the edit the focus.
void CZynGridItem::ShowInPlaceEdit()
{
    if (CWnd* edit = GetInPlaceWnd()) {
        edit->ShowWindow(SW_SHOWNOACTIVATE);
        edit->SetFocus();
    }
    if (CWnd* spin = GetInPlaceSpin())
        spin->ShowWindow(SW_SHOWNOACTIVATE);
}

static void GiveGridFont(CZynGridCtrl* grid, CWnd* wnd)
{
    // A new child window starts with the system font until it is sent another.
    if (grid && wnd)
        wnd->SendMessage(WM_SETFONT, WPARAM(grid->GetGridFont()), TRUE);
}

void CZynGridItem::SetInPlaceEditFont()
{
    GiveGridFont(GetGrid(), GetInPlaceWnd());
}

void CZynGridItem::SetInPlaceComboFont()
{
    GiveGridFont(GetGrid(), GetInPlaceCombo());
}

void CZynGridItem::NotifyBeginEdit()
{
    if (CZynGridCtrl* grid = GetGrid())
        grid->OnBeginInplaceEdit(this, m_pRow->GetIndex(), m_nColumn);
}

void CZynGridItem::NotifyEndEdit()
{
    if (CZynGridCtrl* grid = GetGrid())
        grid->OnEndInplaceEdit(this, m_pRow->GetIndex(), m_nColumn);
}

// --- Its end

// Who takes a digit out of 12,345 leaves 12,34, which has no decimals.
static void DropThousands(CString& text, const CString& shown, const COleVariant& value)
{
    COleVariant number;
    // Text keeps its commas, and a number below 1000 has no thousands to part.
    if (value.vt == VT_BSTR || FAILED(VariantChangeType(&number, &value, 0, VT_R8)) || std::abs(number.dblVal) < 1000)
        return;
    // Goes by the text that was shown before. With 12,345 shown, a typed 12,34 becomes 1234. With
    // 12,345.50 shown, both signs occur and the typed text stays as it is.
    for (const auto& [sign, other] : {std::pair(u',', u'.'), std::pair(u'.', u',')})
        if (shown.Find(other) < 0 && platform::PartsThousands(shown.GetString(), sign))
            text.Remove(sign);
}

// FALSE means that the text couldn't be turned into a value; TRUE covers both a change and nothing
// to do.
BOOL CZynGridItem::OnUpdateValue()
{
    CWnd* edit = GetInPlaceWnd();
    if (!edit)
        return TRUE;
    CString text;
    edit->GetWindowText(text);
    // Merged cells keep their value in the main item, so that one is compared and changed.
    CZynGridItem* main = GetMergedMainItem();
    CZynGridItem& changed = main ? *main : *this;
    // Comparing the shown text protects hidden digits: 2.499 shown as 2.50 isn't rounded just
    // because its editor was open.
    if (changed.FormatItem() == text || !changed.IsEditable())
        return TRUE;
    // A mask fills up what is shorter and doesn't show what doesn't fit. Where nothing was typed, the value stays.
    if (edit->IsKindOf(RUNTIME_CLASS(CZynMaskEdit))) {
        // This copy has no window. It shows what the mask makes of the old text; if the edit holds
        // the same, nothing was typed.
        CZynMaskEdit untouched;
        SetMask(untouched, GetExtras());
        untouched.SetValue(changed.FormatItem());
        if (untouched.GetValue() == text)
            return TRUE;
    }
    DropThousands(text, changed.FormatItem(), changed.GetValue());
    if (!changed.TextToVar(text))
        return FALSE;
    // The value is already new when the owner hears of it. He may delete the item, so nothing is
    // touched afterwards.
    changed.OnItemChanged();
    return TRUE;
}

void CZynGridItem::OnItemChanged()
{
    // Set before the owner is told, so that he gets the new text if he asks for it.
    m_bLabelDirty = true;
    CZynGridCtrl* grid = GetGrid();
    if (const auto* column = grid ? grid->m_columns.GetColumn(m_nColumn) : nullptr)
        if (!column->m_bUseWidth && !column->m_bFixedWidth)
            grid->PostLayout(TRUE); // it is as wide as its widest item; a filter leaves the row for now
    const WeakRef<CZynGridItem> self = this;
    if (m_pRow)
        m_pRow->OnItemChanged(this, m_pRow->GetIndex(), m_nColumn);
    if (self) // the owner may have asked for the text before he changed the value again
        m_bLabelDirty = true;
}

BOOL CZynGridItem::OnEndEdit()
{
    // Cleared before the windows go, so that code they call back finds the edit already over.
    m_bEditing = false;
    m_bButtonPressed = false;
    CZynGridCtrl* grid = GetGrid();
    // Another item may have become the edited one by now, and its entry must stay.
    if (grid && grid->m_refs.editedItem == this)
        grid->m_refs.editedItem = nullptr;
    const WeakRef<CZynGridItem> self = this;
    Redraw(); // its frame
    DestroyInPlaceEdit();
    if (self && grid && grid->m_edit.beginReason != ZynGridBeginAgain)
        NotifyEndEdit();
    if (!self)
        return TRUE;
    // The windows that were painted with the brush are gone; GetEditBrush makes a new one when it
    // is next needed.
    if (m_pExtras && m_pExtras->editBrush.GetSafeHandle())
        m_pExtras->editBrush.DeleteObject();
    Redraw();
    return TRUE;
}

void CZynGridItem::DestroyInPlaceEdit()
{
    if (!m_pExtras)
        return;
    // A window that goes may call back, and the cell may go with it.
    CWnd* const windows[] = {std::exchange(m_pExtras->wndCombo, nullptr), std::exchange(m_pExtras->wndEdit, nullptr),
                             std::exchange(m_pExtras->wndSpin, nullptr)};
    const WeakRef<CZynGridItem> self = this;
    // The item's pointers are already null, so a nested call finds nothing to destroy twice. The
    // loop uses just the local array and finishes even if the item is deleted on the way.
    for (CWnd* wnd : windows)
        if (wnd) {
            wnd->DestroyWindow();
            delete wnd;
        }
    if (self && m_value.vt == VT_BOOL)
        RemoveAllOptions(); // they are made with the editor
}

// --- Its keys

namespace
{

// What has been typed in one go.
struct TypedWord {
    // Compared but never followed, so it may outlive its item.
    const CZynGridItem* item = nullptr;
    DWORD time = 0;
    CString text;

    // Adds a letter to the word, or starts a new word after a change of cell or more than a second
    // without typing. The unsigned difference stays right when the tick count wraps to 0.
    void Add(const CZynGridItem* typedItem, TCHAR ch)
    {
        constexpr DWORD Pause = 1000;
        const DWORD now = ::GetTickCount();
        if (std::exchange(item, typedItem) != typedItem || now - time > Pause)
            text.Empty();
        time = now;
        text += ch;
    }
    // Case doesn't count. An option shorter than the word can't match.
    bool Begins(const CString& option) const { return option.Left(text.GetLength()).CollateNoCase(text) == 0; }
};

}

// A letter goes on to the next option that begins with it, a word to its own.
void CZynGridItem::PickOption(TCHAR ch)
{
    // One word serves all cells, as there is one keyboard; Add empties it when the cell changes.
    static TypedWord word;
    // The caller has to make sure that the edit exists.
    CWnd* edit = GetInPlaceWnd();
    const int count = GetOptionCount();
    CString text;
    edit->GetWindowText(text);
    int current = -1, wanted = -1;
    word.Add(this, ch);
    // Runs backwards so that the first match in the list wins.
    for (int option = count - 1; option >= 0; --option) {
        if (GetOption(option) == text)
            current = option;
        if (word.text.GetLength() > 1 && word.Begins(GetOption(option)))
            wanted = option;
    }
    // If the current option already fits the longer word, typing on doesn't move away from it.
    if (wanted >= 0 && current >= 0 && word.Begins(text))
        return;
    // A word that fits no option starts again with its last letter. With Mon, Sat and Sun, a first
    // s picks Sat; the second makes ss, which fits nothing, so s alone goes on to Sun.
    if (wanted < 0)
        word.text = ch;
    // Starts behind the current option and wraps round. Without a current one, -1 + 1 + 3 modulo 3
    // begins at index 0.
    for (int step = 1; step <= count && wanted < 0; ++step) {
        const int option = (current + step + count) % count;
        if (option != current && StartsWith(ch, GetOption(option)))
            wanted = option;
    }
    if (wanted < 0)
        return;
    edit->SetWindowText(GetOption(wanted));
    OnUpdateValue();
}

// Handles a character meant for the open cell. TRUE means that the edit has taken it; FALSE
// doesn't prove that the editor has closed, since a list cell can stay open.
BOOL CZynGridItem::OnUpdateInPlaceText(UINT ch)
{
    CWnd* edit = GetInPlaceWnd();
    CZynGridCtrl* grid = GetGrid();
    if (!edit || !grid)
        return FALSE;
    // Ends the edit through the row. The grid's handle is read beforehand, and the capture is
    // released only if the grid holds it.
    const auto close = [&] {
        const HWND hwnd = grid->m_hWnd;
        m_pRow->OnEndEdit();
        if (::GetCapture() == hwnd)
            ::ReleaseCapture();
        return FALSE;
    };
    const BOOL canType = CanType();
    if (canType && IsTypedType(m_value.vt)) {
        // Enter selects the text but isn't typed into it.
        if (ch == VK_RETURN) {
            edit->SendMessage(EM_SETSEL, 0, -1);
            return TRUE;
        }
        if (!edit->IsKindOf(RUNTIME_CLASS(CZynMaskEdit))) {
            edit->SendMessage(EM_SETSEL, 0, -1); // Ctrl+Z brings the old text back
            edit->SendMessage(WM_CHAR, ch, 0);
            return TRUE;
        }
        CString text;
        edit->GetWindowText(text);
        // Setting the text and sending the character can both end the edit, so the handle tells
        // whether the object may still be used.
        const HWND hwnd = edit->m_hWnd;
        edit->SetWindowText(u"");
        edit->SendMessage(WM_CHAR, ch, 0);
        // A mask that refuses the character leaves the cell as it was.
        const auto* masked = ::IsWindow(hwnd) ? DYNAMIC_DOWNCAST(CZynMaskEdit, edit) : nullptr;
        if (masked && masked->GetInputValue(FALSE).IsEmpty()) {
            edit->SetWindowText(text);
            edit->SendMessage(EM_SETSEL, 0, -1);
        }
        return TRUE;
    }
    // The cell could be typed in, but its value is of a type that can't be.
    if (canType)
        return close();
    const WeakRef<CZynGridItem> self = this;
    // Space acts as a double click: it takes the next option or opens the list.
    if (ch == ' ')
        OnDblClk(CPoint(-1, -1));
    else if (GetOptionCount() > 0)
        PickOption(TCHAR(ch));
    // A read-only cell with several options stays open after a choice, ready for the next key.
    if (!self || !m_bEditing || (HasOptionsList() && !IsComboDroppedDown()))
        return FALSE;
    return IsComboDroppedDown() ? FALSE : close();
}

// --- Its list

int CZynGridItem::GetSelectedOption()
{
    CWnd* combo = GetInPlaceCombo();
    CString text;
    if (CWnd* edit = GetInPlaceWnd())
        edit->GetWindowText(text);
    // Starting at -1 searches the whole list, regardless of case. No combo, no text or no match
    // gives -1.
    return combo && !text.IsEmpty() ? int(combo->SendMessage(CB_FINDSTRINGEXACT, WPARAM(-1), LPARAM(text.GetString())))
                                    : -1;
}

BOOL CZynGridItem::HasOptionsList()
{
    // Cells that can be typed in don't count, and neither does a single option, which leaves no
    // choice.
    return (m_dwFlags & OptionsList) && GetOptionCount() > 1 && m_bReadOnly;
}

BOOL CZynGridItem::IsComboDroppedDown()
{
    CWnd* combo = GetInPlaceCombo();
    return combo && combo->SendMessage(CB_GETDROPPEDSTATE);
}

void CZynGridItem::OnSelectComboText()
{
    CWnd* combo = GetInPlaceCombo();
    CWnd* edit = GetInPlaceWnd();
    const LRESULT selected = combo ? combo->SendMessage(CB_GETCURSEL) : -1;
    // Both messages answer -1 on failure, so one test below covers a missing combo, no selection
    // and a failed length.
    const LRESULT length = selected >= 0 ? combo->SendMessage(CB_GETLBTEXTLEN, WPARAM(selected)) : -1;
    if (length < 0 || !edit)
        return;
    CString text;
    // The length leaves out the closing null, for which GetBuffer adds room itself.
    combo->SendMessage(CB_GETLBTEXT, WPARAM(selected), LPARAM(text.GetBuffer(int(length))));
    text.ReleaseBuffer();
    ChooseText(*edit, text);
    OnUpdateValue();
}

void CZynGridItem::OnCloseCombo()
{
    m_bButtonPressed = false;
    Redraw();
    CWnd* edit = GetInPlaceWnd();
    if (!edit)
        return;
    // The handle is taken first because moving the focus can end the edit and delete its object.
    const HWND hwnd = edit->m_hWnd;
    edit->SetFocus();
    if (::IsWindow(hwnd))
        ::SendMessageW(hwnd, EM_SETSEL, 0, -1);
}

// --- Its colours

// The editor has the ground of its cell.
HBRUSH CZynGridItem::GetEditBrush(CDC* dc)
{
    CZynGridCtrl* grid = GetGrid();
    if (!grid)
        return nullptr;
    COLORREF text = grid->GetTextColor();
    // A cell's own ground goes before the theme's brush.
    if (m_clrBack == NoColor) {
        if (const HBRUSH brush = Theme().GetGridItemBackBrush(this, text)) {
            // The colour behind the letters is read from the brush, or the text would stand on
            // patches of another colour.
            LOGBRUSH logBrush{};
            ::GetObjectW(brush, sizeof(logBrush), &logBrush);
            dc->SetTextColor(text);
            dc->SetBkColor(logBrush.lbColor);
            return brush;
        }
    } else {
        // With a ground of its own but no text colour, the cell gets one that can be read on it.
        text = m_clrText != NoColor ? m_clrText : ReadableColor(text, m_clrBack);
    }
    const COLORREF theme = grid->GetColorTheme().m_clrBackground; // without one, cells are light in all themes
    const COLORREF back = m_clrBack != NoColor ? m_clrBack : theme != NoColor ? theme : SystemInfo().m_clrWindow;
    // The item keeps and owns this brush, so repeated painting doesn't create a new one each time.
    // The caller must not delete it.
    CBrush& brush = MakeExtras().editBrush;
    LOGBRUSH made{};
    if (brush.GetSafeHandle() && brush.GetLogBrush(&made) && made.lbColor != back)
        brush.DeleteObject(); // the theme has changed
    if (!brush.GetSafeHandle())
        brush.CreateSolidBrush(back);
    dc->SetTextColor(text);
    dc->SetBkColor(back);
    return HBRUSH(brush.GetSafeHandle());
}
