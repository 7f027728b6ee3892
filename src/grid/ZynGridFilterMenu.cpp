/*
 * Shows a column's values with check boxes inside a popup menu, and keeps for each column which
 * values are let through. The menu creates the dialog as its child and reserves room for it below
 * its own items. The dialog asks the menu through virtual methods what is checked, and on OK
 * writes the choice back the same way before the command goes out, so that the receiver finds the
 * new one. In the grid's menu these methods read and write a CZynGridFilterParams, against which
 * FilterRow compares the labels of rows.
 */
#include "grid/ZynGridFilterMenu.h"

#include <algorithm>

#include "core/TranslatedText.h"
#include "core/WindowNesting.h"
#include "core/ZynCommonTools.h"
#include "dialogs/ZynControlsLayout.h"
#include "dialogs/ZynPopupDlg.h"
#include "grid/ZynGridCtrl.h"
#include "platform/mfc/DialogItem.h"
#include "resources/grid/Ids.h"
#include "theme/ZynVisualManager.h"

// --- What is chosen for each column

void CZynGridFilterParams::UpdateLookup()
{
    // The set is a copy: after a change of m_lstValues it has to be built again, or Accepts goes
    // on answering from the old values.
    m_lookup.clear();
    for (POSITION position = m_lstValues.GetHeadPosition(); position;)
        m_lookup.insert(m_lstValues.GetNext(position));
}

BOOL CZynGridFilterParams::Accepts(const CString& value) const
{
    // With an empty set the list itself is searched, which gives the same answer more slowly.
    // Values must match as a whole and in case. If m_bAll is off and the list is empty, nothing is
    // accepted.
    return m_bAll || (m_lookup.empty() ? m_lstValues.Find(value) != nullptr : m_lookup.contains(value));
}

CZynGridFilterParams* CZynGridFilterParamsMap::GetParams(int column) const
{
    const auto params = m_params.find(column);
    return params == m_params.end() ? nullptr : params->second.get();
}

void CZynGridFilterParamsMap::ShiftColumns(int insertedColumn)
{
    // Built as a new map, since keys can't be changed in place. With choices for columns 1, 2 and
    // 3, a column inserted at 2 leaves them at 1, 3 and 4. The key and m_nColumn have to move
    // together, because FilterRow reads the latter. Only the pointers are moved, so references to
    // the choices stay good.
    std::map<int, std::unique_ptr<CZynGridFilterParams>> shifted;
    for (auto& [column, params] : m_params) {
        params->m_nColumn += params->m_nColumn >= insertedColumn;
        shifted[column + (column >= insertedColumn)] = std::move(params);
    }
    m_params = std::move(shifted);
}

CZynGridFilterParams* CZynGridFilterParamsMap::SetParams(int column, std::unique_ptr<CZynGridFilterParams> params)
{
    // A new entry starts with m_bAll on and thus hides nothing. One that is passed in keeps its
    // own m_nColumn, so the caller sets that first. Either way the column's former entry is
    // deleted, and pointers to it end here.
    if (!params) {
        params = std::make_unique<CZynGridFilterParams>();
        params->m_nColumn = column;
    }
    return (m_params[column] = std::move(params)).get();
}

CZynGridFilterParams* CZynGridFilterParamsProvider::GetColumnParams(int column)
{
    // Asking can change the map. With m_bSingleColumn on and a choice for column 1, asking for
    // column 1 just returns it, but asking for column 4 drops it and starts a new one for 4.
    if (CZynGridFilterParams* params = m_map.GetParams(column))
        return params;
    if (m_bSingleColumn)
        m_map.RemoveAll();
    return m_map.SetParams(column);
}

BOOL CZynGridFilterParamsProvider::FilterRow(CZynGridRow* row, const CZynGridFilterParams* params)
{
    // Groups stay, and so do rows that have no item in this column.
    if (row->IsGroup() || params->m_bAll)
        return FALSE;
    CZynGridItem* item = row->GetItem(params->m_nColumn);
    return item && !params->Accepts(item->GetLabel());
}

// --- The list

BEGIN_MESSAGE_MAP(CZynFilterListDialog, CZynDialog)
ON_WM_ERASEBKGND()
ON_EN_CHANGE(IDC_GRID_FILTER_SEARCH, &CZynFilterListDialog::OnChangeSearch)
ON_CONTROL(CLBN_CHKCHANGE, IDC_GRID_FILTER_LIST, &CZynFilterListDialog::OnChangeCheck)
END_MESSAGE_MAP()

CZynFilterListDialog::CZynFilterListDialog(UINT command, const CStringList* values, CWnd*) : m_nCommand(command)
{
    SetThemedLook();
    CList<int, int> asTheyAre;
    asTheyAre.AddTail(IDC_GRID_FILTER_LIST);
    m_Support.EnableTranslation(TRUE, &asTheyAre);
    // The values are copied, so the caller's list isn't needed after this. A null list leaves just
    // the entry for all.
    for (POSITION position = values ? values->GetHeadPosition() : nullptr; position;)
        m_values.AddTail(values->GetNext(position));
}

void CZynFilterListDialog::DoDataExchange(CDataExchange* exchange)
{
    CZynDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_GRID_FILTER_SEARCH, m_wndSearch);
    DDX_Control(exchange, IDC_GRID_FILTER_LIST, m_wndList);
    DDX_Text(exchange, IDC_GRID_FILTER_SEARCH, m_strSearch);
    m_strSearch.Trim(); // blanks alone look for nothing
}

BOOL CZynFilterListDialog::OnInitDialog()
{
    CZynDialog::OnInitDialog();
    SetWindowText(u"Filter list"); // for screen readers
    EnableControlsLayout(TRUE, RUNTIME_CLASS(CZynStaticLayout), FALSE);
    if (auto* layout = DYNAMIC_DOWNCAST(CZynStaticLayout, m_Support.GetControlsLayout())) {
        layout->AddControlByID(IDC_GRID_FILTER_SEARCH, CZynStaticLayout::None, CZynStaticLayout::Horizontal);
        layout->AddControlByID(IDC_GRID_FILTER_LIST, CZynStaticLayout::None, CZynStaticLayout::Both);
        for (UINT id : {IDOK, IDCANCEL})
            layout->AddControlByID(id, CZynStaticLayout::Both, CZynStaticLayout::None);
    }
    m_wndSearch.EnableSearchMode(TRUE, LoadLibraryText(IDS_GRID_SEARCH));
    FillList();
    // FALSE keeps the dialog manager from setting the focus; the menu's Create does that once
    // everything stands.
    return FALSE;
}

// It is a part of the menu.
BOOL CZynFilterListDialog::OnEraseBkgnd(CDC* dc)
{
    if (!m_pPopup)
        return CZynDialog::OnEraseBkgnd(dc);
    // The menu bar's area is converted to this window's coordinates, so that the theme paints the
    // part of the bar's background that belongs here.
    CRect client, bar;
    GetClientRect(&client);
    CZynPopupMenuBar* items = m_pPopup->GetMenuBar();
    items->GetClientRect(&bar);
    items->MapWindowPoints(this, &bar);
    Theme().DrawBarBackground(dc, items, bar, client);
    return TRUE;
}

// High enough for ten values, if there are so many.
CSize CZynFilterListDialog::GetWantedSize()
{
    constexpr int mostEntries = 10;
    CRect window, list;
    GetWindowRect(&window);
    m_wndList.GetClientRect(&list);
    // The entry for all is counted, too. With 25 entries of 18 pixels and a list 60 high, 180 are
    // wanted and the dialog grows by 120; with 3 entries 54 would do, and it keeps its height.
    const int wanted = std::min(m_wndList.GetCount(), mostEntries) * m_wndList.GetItemHeight(0);
    return CSize(window.Width(), window.Height() + std::max(0, wanted - int(list.Height())));
}

void CZynFilterListDialog::FillList()
{
    CString search = m_strSearch;
    CString all = u"(" + LoadTranslatedText(IDS_GRID_SELECT_ALL);
    all += search.IsEmpty() ? CString(u")") : u": '" + search + u"')";
    // Only now, as the label above shows the text the way it was typed.
    search.MakeUpper();
    // While something is searched for, each match starts out checked, whatever was chosen before.
    // Otherwise the menu tells what is.
    const BOOL allChecked = !search.IsEmpty() || (m_pPopup && m_pPopup->IsAllSelected());

    m_wndList.SetRedraw(FALSE);
    m_wndList.ResetContent();
    // This entry has to be at index 0: SelectAll and the loops that start at 1 count on it.
    m_wndList.AddString(all);
    m_wndList.SetCheck(SelectAll, allChecked ? BST_CHECKED : BST_UNCHECKED, FALSE);
    BOOL anyChecked = FALSE;
    for (POSITION position = m_values.GetHeadPosition(); position;) {
        const CString& value = m_values.GetNext(position);
        if (!search.IsEmpty() && CString(value).MakeUpper().Find(search) < 0)
            continue;
        const int entry = m_wndList.AddString(value);
        const BOOL checked = allChecked || (m_pPopup && m_pPopup->IsValueChecked(value));
        m_wndList.SetCheck(entry, checked ? BST_CHECKED : BST_UNCHECKED, FALSE);
        anyChecked |= checked;
    }
    if (anyChecked && !allChecked)
        m_wndList.SetCheck(SelectAll, BST_INDETERMINATE, FALSE);
    m_wndList.EnableCheck(SelectAll, m_wndList.GetCount() > 1, FALSE);
    m_wndList.SetRedraw(TRUE);
    m_wndList.Invalidate();
    UpdateOK();
}

// With no value chosen all rows would go.
void CZynFilterListDialog::UpdateOK()
{
    BOOL anyChecked = FALSE;
    for (int entry = 1; entry < m_wndList.GetCount() && !anyChecked; ++entry)
        anyChecked = m_wndList.GetCheck(entry) != BST_UNCHECKED;
    DialogItem(*this, IDOK).EnableWindow(anyChecked);
}

void CZynFilterListDialog::OnChangeSearch()
{
    // Brings the typed text into m_strSearch, from which FillList works. The list is then filled
    // anew from the menu's stored choice, not from the checks it shows now.
    UpdateData();
    FillList();
}

void CZynFilterListDialog::OnChangeCheck()
{
    const int entry = m_wndList.GetCurSel();
    if (entry == LB_ERR)
        return;
    const int all = m_wndList.GetCheck(SelectAll);
    if (entry != SelectAll) {
        // A value that differs from the first entry makes that one undecided. It stays so even
        // when the last value gets its check; OnOK counts the values and doesn't rely on it.
        if (m_wndList.GetCheck(entry) != all)
            m_wndList.SetCheck(SelectAll, BST_INDETERMINATE);
    } else {
        const int state = all == BST_UNCHECKED ? BST_UNCHECKED : BST_CHECKED;
        for (int other = 1; other < m_wndList.GetCount(); ++other)
            m_wndList.SetCheck(other, state, FALSE);
        // With a search text the matches are only some of the values, so a check here is shown as
        // undecided.
        m_wndList.SetCheck(SelectAll, state && !m_strSearch.IsEmpty() ? int(BST_INDETERMINATE) : state, FALSE);
        m_wndList.Invalidate();
    }
    UpdateOK();
}

void CZynFilterListDialog::OnOK()
{
    if (!m_pPopup || !DialogItem(*this, IDOK).IsWindowEnabled())
        return;
    UpdateData();
    const int count = m_wndList.GetCount();
    int checked = 0;
    for (int entry = 1; entry < count; ++entry)
        checked += m_wndList.GetCheck(entry) == BST_CHECKED;
    // A choice counts as all only without a search. Of 6 entries 5 are values, and 5 checks mean
    // all. If a search leaves 2 matches, both checked, these two are stored by name, as the others
    // must go.
    const BOOL all = m_strSearch.IsEmpty() && checked == count - 1;
    // Has to come before the loop: the grid's menu empties its list of values here, and the loop
    // fills it again.
    m_pPopup->SetAllSelected(all);
    for (int entry = 1; entry < count && !all; ++entry) {
        if (m_wndList.GetCheck(entry) != BST_CHECKED)
            continue;
        CString value;
        m_wndList.GetText(entry, value);
        m_pPopup->AddCheckedValue(value);
    }
    // Posted, not sent: the dialog is a member of the menu and would be gone with it before the
    // command below is on its way.
    m_pPopup->PostMessage(WM_CLOSE);
    CWnd* target = m_pPopup->GetMessageWnd();
    m_pPopup->SendCommand(target ? target : GetOwner(), m_nCommand);
}

void CZynFilterListDialog::OnCancel()
{
    if (m_pPopup)
        m_pPopup->PostMessage(WM_CLOSE);
}

void CZynFilterListDialog::FocusPopup(UINT key)
{
    // The key is posted so that the menu handles it as its own, with the focus already there.
    // Callers make sure that m_pPopup is set.
    m_pPopup->SetFocus();
    m_pPopup->PostMessage(WM_KEYDOWN, key);
}

BOOL CZynFilterListDialog::PreTranslateMessage(MSG* msg)
{
    CRect list;
    m_wndList.GetWindowRect(&list);
    // The wheel turns the list under the mouse even while the focus is in the search field.
    // Messages that are already the list's take the usual way.
    if (msg->message == WM_MOUSEWHEEL && list.PtInRect(msg->pt) && msg->hwnd != m_wndList.m_hWnd) {
        m_wndList.SendMessage(msg->message, msg->wParam, msg->lParam);
        return TRUE;
    }
    // The menu's items and the dialog form one ring for the keyboard: up from the search field
    // comes the last item, down from the Cancel button the first. Without items the dialog's own
    // order of controls holds.
    if (msg->message == WM_KEYDOWN && m_pPopup && m_pPopup->GetMenuItemCount() > 0) {
        const HWND focus = ::GetFocus();
        const BOOL shift = ::GetKeyState(VK_SHIFT) < 0;
        const BOOL tab = msg->wParam == VK_TAB;
        if (focus == m_wndSearch.m_hWnd && (msg->wParam == VK_UP || (tab && shift))) {
            FocusPopup(VK_END);
            return TRUE;
        }
        if (focus == DialogItem(*this, IDCANCEL).m_hWnd && (msg->wParam == VK_DOWN || (tab && !shift))) {
            FocusPopup(VK_HOME);
            return TRUE;
        }
    }
    return CZynDialog::PreTranslateMessage(msg);
}

// --- The menu around it

BEGIN_MESSAGE_MAP(CZynBaseFilterPopupMenu, CZynPopupMenu)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_KEYDOWN()
END_MESSAGE_MAP()

CZynBaseFilterPopupMenu::CZynBaseFilterPopupMenu(UINT command, const CStringList* values) : m_dialog(command, values)
{
    m_dialog.m_pPopup = this;
    m_bNoAnimation = TRUE; // the list can be used at once
}

CSize CZynBaseFilterPopupMenu::Items::GetPopupBarSize(BOOL vertical)
{
    // Items of 120 by 66 with a gutter of 24, and a dialog of 200 by 240, give 224 by 306.
    // RecalcLayout later uses m_nHeight, here 66, as the dialog's top. Without items the dialog
    // alone sets the size.
    CSize size = GetCount() ? CZynPopupMenuBar::GetPopupBarSize(vertical) : CSize(0, 0);
    m_bNoImageColumn = !GetCount();
    m_nHeight = size.cy;
    size.cx = std::max(size.cx, GetDialogLeft() + m_sizeDialog.cx);
    size.cy += m_sizeDialog.cy;
    return size;
}

BOOL CZynBaseFilterPopupMenu::Create(CWnd* window, int x, int y, HMENU menu, BOOL locked, BOOL ownMessage)
{
    // A menu's object goes with its window, which may happen within the base class's Create;
    // m_dialog is still read after that.
    const KeepAlive keep(this);
    if (!CZynPopupMenu::Create(window, x, y, menu, locked, ownMessage) || !m_dialog.m_hWnd)
        return FALSE;
    m_dialog.FocusSearch(); // a menu takes the focus only where one types
    return TRUE;
}

void CZynBaseFilterPopupMenu::SendCommand(CWnd* target, UINT command)
{
    if (AfxGetSafeHwnd(target))
        target->PostMessage(WM_COMMAND, command);
}

int CZynBaseFilterPopupMenu::OnCreate(LPCREATESTRUCT createStruct)
{
    // Remembered before anything here can take the focus, for DestroyWindow to give back.
    m_hwndFocus = ::GetFocus();
    if (CZynPopupMenu::OnCreate(createStruct) == -1 ||
        !CZynPopupDlg::CreateInside(m_dialog, IDD_GRID_FILTER_LIST, this))
        return -1;
    m_wndItems.ModifyStyle(0, WS_CLIPSIBLINGS);
    m_dialog.SetFont(CZynCommonTools::GetRegularFont(this));
    m_dialog.SendMessageToDescendants(WM_SETFONT, WPARAM(CZynCommonTools::GetRegularFont(this)->GetSafeHandle()));
    m_dialog.SetOwner(GetTopLevelFrame());
    // The order matters: the bar's size includes the dialog's, and the limit for resizing below is
    // made from both.
    m_wndItems.m_sizeDialog = m_dialog.GetWantedSize();
    const CSize size = m_wndItems.GetPopupBarSize(FALSE);
    EnableResize(size + CSize(2 * GetBorderSize(), 2 * GetBorderSize() - CZynCommonTools::ScaleByDpi(9, this)));
    RecalcLayout();
    m_dialog.ShowWindow(SW_SHOWNOACTIVATE);
    return 0;
}

void CZynBaseFilterPopupMenu::RecalcLayout(BOOL notify)
{
    CZynPopupMenu::RecalcLayout(notify);
    // The base class may lay out the menu before the dialog exists.
    if (!m_dialog.m_hWnd || !m_wndItems.m_hWnd)
        return;
    CRect rect;
    m_wndItems.GetWindowRect(&rect);
    ScreenToClient(&rect);
    rect.left += m_wndItems.GetDialogLeft();
    // In a menu lower than its items the dialog gets no height, rather than a negative one.
    rect.top = std::min(rect.bottom, rect.top + LONG(m_wndItems.m_nHeight));
    m_dialog.SetWindowPos(&wndTop, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOACTIVATE);
}

void CZynBaseFilterPopupMenu::OnKeyDown(UINT key, UINT repeat, UINT flags)
{
    // Tab leads from the items into the search field; Shift+Tab is left to the base class.
    if (key == VK_TAB && ::GetKeyState(VK_SHIFT) >= 0) {
        m_wndItems.HighlightItem(-1);
        m_dialog.FocusSearch();
        return;
    }
    CZynPopupMenu::OnKeyDown(key, repeat, flags);
}

void CZynBaseFilterPopupMenu::OnDestroy()
{
    if (m_dialog.m_hWnd)
        m_dialog.DestroyWindow();
    CZynPopupMenu::OnDestroy();
}

// The keyboard goes back to where it came from, not just to the window below.
BOOL CZynBaseFilterPopupMenu::DestroyWindow()
{
    // Decided and copied before the window goes. If the focus is outside the menu by then, it
    // stays where it is.
    const HWND before = HasFocusWithin(m_hWnd) ? m_hwndFocus : nullptr;
    const BOOL destroyed = CZynPopupMenu::DestroyWindow(); // this object goes, too
    if (::IsWindow(before))
        ::SetFocus(before);
    return destroyed;
}

// --- The grid's own

CZynGridFilterPopupMenu::CZynGridFilterPopupMenu(UINT command, const CStringList* values, CZynGridFilterParams* params,
                                                 CZynGridCtrl* grid)
    : CZynBaseFilterPopupMenu(command, values), m_pParams(params), m_hwndGrid(grid->GetSafeHwnd())
{
}

BOOL CZynGridFilterPopupMenu::IsAllSelected()
{
    // If the grid has dropped its choices meanwhile, everything counts as selected, and the
    // methods that store do nothing.
    return !m_pParams || m_pParams->m_bAll;
}

void CZynGridFilterPopupMenu::SetAllSelected(BOOL all)
{
    if (!m_pParams)
        return;
    m_pParams->m_bAll = all;
    // Emptied in both cases, so that AddCheckedValue begins with no old values.
    m_pParams->m_lstValues.RemoveAll();
}

BOOL CZynGridFilterPopupMenu::IsValueChecked(LPCTSTR value)
{
    return m_pParams && m_pParams->m_lstValues.Find(value) != nullptr;
}

void CZynGridFilterPopupMenu::AddCheckedValue(LPCTSTR value)
{
    if (m_pParams)
        m_pParams->m_lstValues.AddTail(value);
}

void CZynGridFilterPopupMenu::SendCommand(CWnd* target, UINT command)
{
    // The grid's own command goes straight to the grid, whatever the target is; others go to the
    // target.
    if (command == CZynGridCtrl::FilterMenuId && ::IsWindow(m_hwndGrid))
        ::PostMessageW(m_hwndGrid, WM_COMMAND, command, 0);
    else
        CZynBaseFilterPopupMenu::SendCommand(target, command);
}
