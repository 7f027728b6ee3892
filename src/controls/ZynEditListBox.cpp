/*
 * Shows a caption with small buttons above a child list whose items can be added, deleted, moved
 * and renamed. The base class keeps the caption, the buttons and the commands, while the derived
 * class supplies the list view and turns its notifications into calls to the base. A click on a
 * button and its key both end in OnClickButton, which works on the selected item. Renaming runs
 * from EditItem through the list's label field to OnEndEditLabel, with the buttons disabled in
 * between. RecalcLayout needs the list, so the list is created first.
 */
#include "controls/ZynEditListBox.h"

#include <algorithm>

#include "app/ZynKeyboardManager.h"
#include "bars/toolbars/MenuKeys.h"
#include "controls/ControlBorder.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynResourceScope.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGlyphImages.h"
#include "resources/controls/Ids.h"
#include "resources/ribbon/CustomizeIds.h"
#include "resources/ribbon/Ids.h"
#include "theme/ZynVisualManager.h"

static constexpr UINT ListScaled = WM_APP + 1;

BEGIN_MESSAGE_MAP(CZynEditListBase, CStatic)
ON_WM_CREATE()
ON_WM_PAINT()
ON_WM_NCPAINT()
ON_WM_ERASEBKGND()
ON_WM_SIZE()
ON_WM_SETFOCUS()
ON_WM_ENABLE()
ON_WM_GETDLGCODE()
ON_MESSAGE(WM_PRINTCLIENT, &CZynEditListBase::OnPrintClient)
ON_MESSAGE(WM_SETFONT, &CZynEditListBase::OnSetFont)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynEditListBase::OnDpiChangedAfterParent)
ON_MESSAGE(ListScaled, &CZynEditListBase::OnListScaled)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLVMMODE, &CZynEditListBase::OnSetControlVMMode)
END_MESSAGE_MAP()

void CZynEditListEdit::OnBrowse()
{
    if (m_pOwner)
        m_pOwner->OnBrowse();
    // The owner's handler may have ended the edit, and letting go of the field clears m_hWnd;
    // nothing is left to focus then.
    if (m_hWnd)
        SetFocus();
}

// --- Life

CZynEditListBase::CZynEditListBase() : m_bVisualManagerStyle(SystemInfo().m_bControlsVisualManagerStyle) {}

int CZynEditListBase::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CStatic::OnCreate(createStruct) == -1)
        return -1;
    CreateList();
    RecalcLayout();
    return 0;
}

// Serves a window that exists before it is attached, as from a dialog template, where no WM_CREATE
// follows. If OnCreate comes as well, CreateList hands back the list that is there.
void CZynEditListBase::PreSubclassWindow()
{
    CStatic::PreSubclassWindow();
    if (!(GetStyle() & WS_CHILD) || GetListWnd())
        return;
    ModifyStyle(0, SS_NOTIFY | WS_CLIPCHILDREN); // the mouse doesn't go through it
    ModifyStyleEx(0, WS_EX_CONTROLPARENT);
    CreateList();
    RecalcLayout();
}

// Adds to the buttons that are there and replaces none. They come in the order of the table,
// whatever the mask: New | Up (1 | 4 = 5) puts New first, then Up.
void CZynEditListBase::SetStandardButtons(UINT buttons)
{
    static constexpr struct {
        UINT flag;
        int glyph;
        UINT key;
        BYTE modifiers;
        int command;
        UINT tip;
    } Known[] = {
        {New, CZynGlyphImages::Plus, VK_INSERT, 0, NewCommand, IDS_ZYN_NEW_DOCUMENT},
        {Delete, CZynGlyphImages::Close, VK_DELETE, 0, DeleteCommand, IDS_RIBBON_DELETE},
        {Up, CZynGlyphImages::LargeUp, VK_UP, FALT, UpCommand, IDS_RIBBON_MOVE_UP},
        {Down, CZynGlyphImages::LargeDown, VK_DOWN, FALT, DownCommand, IDS_RIBBON_MOVE_DOWN},
    };
    const CZynResourceScope own;
    for (const auto& known : Known) {
        CString tip;
        if (!(buttons & known.flag) || !tip.LoadString(known.tip))
            continue;
        AddButton(known.glyph, tip, known.key, known.modifiers, known.command);
    }
}

// The control needs its window by now, as the button becomes its child. The vector owns the
// button; the returned pointer stays good when the vector grows, since just the unique_ptr moves.
CZynButton* CZynEditListBase::AddButton(int glyph, LPCTSTR toolTip, UINT virtKey, BYTE modifiers, int command,
                                        LPCTSTR text)
{
    auto button = std::make_unique<CZynButton>();
    // The id is the index plus 2, because the list has id 1: the first button gets 2, the third 4.
    // OnCommand counts back from it.
    button->Create(text ? text : toolTip, WS_CHILD | WS_VISIBLE | BS_OWNERDRAW | (GetStyle() & WS_DISABLED),
                   CRect(0, 0, 0, 0), this, UINT(m_Buttons.size()) + 2);
    button->borderStyle = CZynButton::BorderSemiFlat;
    button->useTheme = m_bVisualManagerStyle;
    if (glyph >= 0) {
        button->SetShowText(FALSE, FALSE);
        button->SetStdImage(glyph, CZynButton::ThemedGlyph);
    }
    CString tip = toolTip;
    if (virtKey) {
        const ACCEL accelerator{BYTE(FVIRTKEY | modifiers), WORD(virtKey), 0};
        CString key;
        CZynKeyHelper(&accelerator).Format(key);
        tip += u" (" + key + u")";
    }
    button->SetTooltip(tip);
    m_Buttons.push_back({std::move(button), virtKey, modifiers, command});
    RecalcLayout();
    return m_Buttons.back().window.get();
}

CFont* CZynEditListBase::GetCaptionFont()
{
    CFont* font = GetFont();
    return font ? font : GetParent()->GetFont();
}

// To be called after a change of size, font, scale or buttons. It does nothing until the list
// exists.
void CZynEditListBase::RecalcLayout()
{
    HWND list = GetListWnd();
    if (!list)
        return;
    CFont* font = GetCaptionFont();
    ::SendMessageW(list, WM_SETFONT, WPARAM(font ? font->m_hObject : nullptr), TRUE);
    TEXTMETRIC metrics{};
    {
        CClientDC dc(this);
        CFont* old = font ? dc.SelectObject(font) : nullptr;
        dc.GetTextMetrics(&metrics);
        if (old)
            dc.SelectObject(old);
    }
    CRect client;
    GetClientRect(client);
    const int size = CZynCommonTools::ScaleByDpi(20, this);
    m_rectCaption = client;
    // With a size of 20 and a font height of 16, the caption is max(22, 16 * 4 / 3 = 21) = 22
    // high; a font height of 24 makes it 32.
    m_rectCaption.bottom = m_rectCaption.top + std::max(size + 2, int(metrics.tmHeight) * 4 / 3);
    // Goes leftwards from the last button, so the first one added ends up leftmost. With a right
    // edge of 200 and a size of 20, the last starts at 179, the one before at 159.
    int x = client.right - 1;
    for (auto button = m_Buttons.rbegin(); button != m_Buttons.rend(); ++button) {
        x -= size;
        button->window->SetWindowPos(nullptr, x, m_rectCaption.top + 1, size, m_rectCaption.Height() - 2,
                                     SWP_NOZORDER | SWP_NOACTIVATE);
    }
    ::SetWindowPos(list, nullptr, client.left, m_rectCaption.bottom, client.Width(),
                   std::max(0, int(client.bottom - m_rectCaption.bottom)), SWP_NOZORDER | SWP_NOACTIVATE);
    OnSizeList();
}

// --- Commands

BOOL CZynEditListBase::OnCommand(WPARAM wParam, LPARAM lParam)
{
    // Both the id and the window must be those of a button. Menu commands, which carry no window,
    // go to the base class.
    const int button = int(LOWORD(wParam)) - 2;
    if (!lParam || button < 0 || button >= int(m_Buttons.size()) ||
        HWND(lParam) != m_Buttons[size_t(button)].window->m_hWnd)
        return CStatic::OnCommand(wParam, lParam);
    ::SetFocus(GetListWnd());
    OnClickButton(button);
    return TRUE;
}

void CZynEditListBase::OnClickButton(int button)
{
    const int selected = GetSelItem();
    switch (m_Buttons[size_t(button)].command) {
    case NewCommand: CreateNewItem(); break;
    case DeleteCommand:
        if (selected >= 0 && OnBeforeRemoveItem(selected))
            RemoveItem(selected);
        break;
    case UpCommand: MoveItem(-1); break;
    case DownCommand: MoveItem(1); break;
    }
}

void CZynEditListBase::MoveItem(int step)
{
    const int from = GetSelItem(), to = from + step;
    if (from < 0 || to < 0 || to >= GetCount())
        return;
    ::SendMessageW(GetListWnd(), WM_SETREDRAW, FALSE, 0);
    {
        // RemoveItem selects a neighbour on the way, and SelectItem returns to the moved item;
        // under this flag neither reaches OnSelectionChanged.
        CZynValueScope moving(m_bMoving, TRUE);
        const CString text = GetItemText(from);
        const DWORD_PTR data = GetItemData(from);
        RemoveItem(from);
        // The index needs no correction after the removal: moving B down in A, B, C leaves A, C,
        // and inserting at 2 gives A, C, B.
        AddItem(text, data, to);
        SelectItem(to);
    }
    ::SendMessageW(GetListWnd(), WM_SETREDRAW, TRUE, 0);
    ::InvalidateRect(GetListWnd(), nullptr, TRUE);
    if (step < 0)
        OnAfterMoveItemUp(to);
    else
        OnAfterMoveItemDown(to);
}

// The new item is selected before its field opens, because OnEndEditLabel takes the selected item
// for the edited one. m_bNewItem tells it that this is no renaming.
BOOL CZynEditListBase::CreateNewItem()
{
    const int item = AddItem(u"");
    if (item < 0)
        return FALSE;
    m_bNewItem = TRUE;
    SelectItem(item);
    return EditItem(item);
}

void CZynEditListBase::OnEndEditLabel(LPCTSTR text)
{
    const int item = GetSelItem();
    const BOOL isNew = std::exchange(m_bNewItem, FALSE);
    if (item < 0)
        return;
    // An empty text counts as giving up: an old item keeps its text, a new one is taken out.
    if (text && *text) {
        SetItemText(item, text);
        if (isNew)
            OnAfterAddItem(item);
        else
            OnAfterRenameItem(item);
    } else if (isNew) {
        RemoveItem(item);
    }
}

// Gets the keys that no button has taken. It returns nothing, so PreTranslateMessage looks at
// m_wndEdit to learn whether a field was opened.
void CZynEditListBase::OnKey(UINT key, BYTE modifiers)
{
    if (modifiers == 0 && (key == VK_SPACE || key == VK_F2) && GetSelItem() >= 0)
        EditItem(GetSelItem());
}

BOOL CZynEditListBase::TranslateKey(UINT key)
{
    BYTE modifiers = 0;
    if (::GetKeyState(VK_CONTROL) < 0)
        modifiers |= FCONTROL;
    if (::GetKeyState(VK_MENU) < 0)
        modifiers |= FALT;
    if (::GetKeyState(VK_SHIFT) < 0)
        modifiers |= FSHIFT;
    // Modifiers must match exactly: Ctrl+Insert doesn't press New, whose key has none. A disabled
    // button leaves its key to OnKey.
    for (size_t i = 0; i < m_Buttons.size(); i++)
        if (m_Buttons[i].key == key && m_Buttons[i].modifiers == modifiers && m_Buttons[i].window->IsWindowEnabled()) {
            OnClickButton(int(i));
            return TRUE;
        }
    OnKey(key, modifiers);
    return FALSE;
}

void CZynEditListBase::EnableButtons(BOOL enable)
{
    for (const Button& button : m_Buttons)
        button.window->EnableWindow(enable);
}

// --- Look

void CZynEditListBase::OnDrawCaption(CDC* dc)
{
    COLORREF color = SystemInfo().m_clrBtnText;
    CRect rect = m_rectCaption;
    // Three edges move a pixel out of the client area and are clipped; the one towards the list
    // stays.
    if (CZynCommonTools::GetBorderType(this) > 0)
        rect.InflateRect(1, 1, 1, 0); // one frame is enough
    if (m_bVisualManagerStyle) {
        color = Theme().DrawListBoxCaption(dc, this, rect);
    } else {
        dc->FillRect(rect, &SystemInfo().m_brBtnFace);
        dc->Draw3dRect(rect, SystemInfo().m_clrBtnHilite, SystemInfo().m_clrBtnShadow);
    }
    CString text;
    GetWindowText(text);
    rect.DeflateRect(CZynCommonTools::ScaleByDpi(5, this), 0);
    CFont* font = GetCaptionFont();
    CFont* old = font ? dc->SelectObject(font) : nullptr;
    dc->SetBkMode(TRANSPARENT);
    dc->SetTextColor(IsWindowEnabled() ? color : SystemInfo().m_clrGrayText);
    dc->DrawText(text, rect, DT_SINGLELINE | DT_VCENTER | DT_HIDEPREFIX);
    if (old)
        dc->SelectObject(old);
}

void CZynEditListBase::OnPaint()
{
    CPaintDC dc(this);
    OnDrawCaption(&dc);
}

LRESULT CZynEditListBase::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    if (!(lParam & PRF_CLIENT))
        return Default();
    OnDrawCaption(CDC::FromHandle(HDC(wParam)));
    return 0;
}

void CZynEditListBase::OnNcPaint()
{
    Default();
    if (m_bVisualManagerStyle)
        PaintControlBorder(this);
}

// The buttons ask for what is under them.
BOOL CZynEditListBase::OnEraseBkgnd(CDC* dc)
{
    OnDrawCaption(dc);
    return TRUE;
}

void CZynEditListBase::OnSize(UINT type, int cx, int cy)
{
    CStatic::OnSize(type, cx, cy);
    RecalcLayout();
}

void CZynEditListBase::OnSetFocus(CWnd*)
{
    ::SetFocus(GetListWnd());
}

// A disabled parent keeps input from its children but doesn't change their look, so the list and
// the buttons are switched too.
void CZynEditListBase::OnEnable(BOOL enable)
{
    CStatic::OnEnable(enable);
    EnableButtons(enable);
    ::EnableWindow(GetListWnd(), enable);
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME);
}

UINT CZynEditListBase::OnGetDlgCode()
{
    return DLGC_WANTALLKEYS;
}

LRESULT CZynEditListBase::OnSetFont(WPARAM, LPARAM)
{
    // The font is stored first, since RecalcLayout asks for it through GetFont.
    const LRESULT result = Default();
    RecalcLayout();
    return result;
}

LRESULT CZynEditListBase::OnDpiChangedAfterParent(WPARAM, LPARAM)
{
    RecalcLayout();
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN);
    PostMessage(ListScaled); // the list, which hears of it later, scales its column as well
    return 0;
}

LRESULT CZynEditListBase::OnListScaled(WPARAM, LPARAM)
{
    OnSizeList();
    return 0;
}

// Switches the parts that exist; a button or a list made later takes m_bVisualManagerStyle over
// when it is created.
LRESULT CZynEditListBase::OnSetControlVMMode(WPARAM wParam, LPARAM)
{
    m_bVisualManagerStyle = BOOL(wParam);
    ::SendMessageW(GetListWnd(), ZYLM_ONSETCONTROLVMMODE, wParam, 0);
    for (const Button& button : m_Buttons)
        button.window->useTheme = m_bVisualManagerStyle;
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ALLCHILDREN);
    return 0;
}

// --- The list itself

CWnd* CZynEditListBox::CreateList()
{
    if (m_wndList.GetSafeHwnd())
        return &m_wndList;
    m_wndList.m_bVisualManagerStyle = m_bVisualManagerStyle;
    if (!m_wndList.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP | LVS_NOCOLUMNHEADER | LVS_EDITLABELS | LVS_SHOWSELALWAYS |
                              LVS_SINGLESEL | LVS_REPORT,
                          CRect(0, 0, 0, 0), this, 1))
        return nullptr;
    m_wndList.SetExtendedStyle(LVS_EX_FULLROWSELECT);
    m_wndList.InsertColumn(0, u"", LVCFMT_LEFT, 100);
    return &m_wndList;
}

void CZynEditListBox::OnSizeList()
{
    // A client width of 200, edges of 2 and a scroll bar of 17 give a column of 200 - 4 - 17 =
    // 179.
    CRect client;
    m_wndList.GetClientRect(client);
    // With room for a vertical scroll bar, or many items would bring a horizontal one, too.
    m_wndList.SetColumnWidth(0, client.Width() - 2 * CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXEDGE) -
                                    CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL));
}

// A negative index appends. An item that lands at index 0 is selected, so a list has a selection
// from its first item on; MoveItem selects for itself.
int CZynEditListBox::AddItem(LPCTSTR text, DWORD_PTR data, int index)
{
    const int item = m_wndList.InsertItem(index < 0 ? GetCount() : index, text, -1);
    m_wndList.SetItemData(item, data);
    if (item == 0 && !m_bMoving)
        SelectItem(0);
    return item;
}

// The selection passes to the item that fills the gap, or else to the last one: deleting the
// selected index 2 of 3 items selects min(2, 1) = 1.
BOOL CZynEditListBox::RemoveItem(int index)
{
    const BOOL wasSelected = index == GetSelItem();
    if (!m_wndList.DeleteItem(index))
        return FALSE;
    if (wasSelected && GetCount() > 0)
        SelectItem(std::min(index, GetCount() - 1));
    return TRUE;
}

BOOL CZynEditListBox::SelectItem(int index)
{
    constexpr UINT state = LVIS_SELECTED | LVIS_FOCUSED;
    return m_wndList.SetItemState(index, state, state) && m_wndList.EnsureVisible(index, FALSE);
}

BOOL CZynEditListBox::EditItem(int index)
{
    // m_wndEdit holds one field at a time, so one that is still attached is let go first.
    if (m_wndEdit.GetSafeHwnd())
        m_wndEdit.UnsubclassWindow();
    m_wndList.SetFocus();
    const CEdit* field = m_wndList.EditLabel(index);
    if (!AfxGetSafeHwnd(field))
        return FALSE;
    m_wndEdit.m_pOwner = this;
    m_wndEdit.SubclassWindow(field->m_hWnd);
    m_wndEdit.EnableBrowseButton(m_bBrowse);
    // Keeps clicks and keys from deleting or moving the item while its text is typed.
    // LVN_ENDLABELEDIT enables the buttons again.
    EnableButtons(FALSE);
    return TRUE;
}

BOOL CZynEditListBox::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    const auto* header = reinterpret_cast<const NMHDR*>(lParam);
    if (header->hwndFrom != m_wndList.GetSafeHwnd())
        return CZynEditListBase::OnNotify(wParam, lParam, result);
    switch (header->code) {
    case NM_SETFOCUS:
    case NM_KILLFOCUS: RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME); break;
    case NM_DBLCLK:
        if (GetSelItem() >= 0)
            EditItem(GetSelItem());
        else
            TranslateKey(VK_INSERT); // as the New button does, where there is one
        return TRUE;
    case LVN_ITEMCHANGED: {
        const auto* change = reinterpret_cast<const NMLISTVIEW*>(lParam);
        // Counts just a change of the selected bit: from focused (1) to focused and selected (3)
        // the difference is 2, which is LVIS_SELECTED. When the selection goes from one item to
        // another, both report, so OnSelectionChanged can run twice.
        if ((change->uChanged & LVIF_STATE) && ((change->uNewState ^ change->uOldState) & LVIS_SELECTED) && !m_bMoving)
            OnSelectionChanged();
        break;
    }
    case LVN_ENDLABELEDITW: {
        // pszText is null after a cancelled edit, and CString makes an empty text of that.
        // OnEndEditLabel gets null in both cases.
        const CString text = reinterpret_cast<const NMLVDISPINFO*>(lParam)->item.pszText;
        if (m_wndEdit.GetSafeHwnd())
            m_wndEdit.UnsubclassWindow();
        // Comes before OnEndEditLabel, so that an override can disable a button there and it stays
        // disabled.
        EnableButtons(TRUE);
        OnEndEditLabel(text.IsEmpty() ? nullptr : LPCTSTR(text));
        *result = FALSE; // the text is set already
        return TRUE;
    }
    }
    return CZynEditListBase::OnNotify(wParam, lParam, result);
}

BOOL CZynEditListBox::PreTranslateMessage(MSG* msg)
{
    const BOOL isEditing = m_wndEdit.GetSafeHwnd() != nullptr;
    if (!isEditing && msg->hwnd == m_wndList.GetSafeHwnd() && ::GetFocus() == msg->hwnd) {
        const CPoint point(msg->lParam);
        LVHITTESTINFO hit{};
        hit.pt = point;
        switch (msg->message) {
        case WM_KEYDOWN:
        case WM_SYSKEYDOWN:
            // The key that has opened an item's field isn't one of the frame's, too.
            if (!AreKeysForMenu(msg->hwnd) && (TranslateKey(UINT(msg->wParam)) || m_wndEdit.GetSafeHwnd()))
                return TRUE;
            break;
        // A slow second click on the selected item renames it.
        case WM_LBUTTONDOWN:
            m_ptPress = CPoint(-1, -1);
            // The list hasn't seen this click yet, so the click that selects an item doesn't start
            // a renaming. The label flag also rules out empty space with nothing selected, where
            // -1 would equal -1.
            if (m_wndList.HitTest(&hit) == GetSelItem() && (hit.flags & LVHT_ONITEMLABEL))
                m_ptPress = point;
            break;
        case WM_LBUTTONDBLCLK: m_ptPress = CPoint(-1, -1); break;
        case WM_LBUTTONUP:
            // The press is forgotten in any case. The release needn't be at the same point, just
            // on the selected item.
            if (std::exchange(m_ptPress, CPoint(-1, -1)) != CPoint(-1, -1) && m_wndList.HitTest(&hit) == GetSelItem())
                m_wndList.PostMessage(WM_KEYDOWN, VK_F2); // once the list has seen the click
            break;
        }
    }
    // The text is taken in first: it may enable the control to which Tab leads.
    if (isEditing && msg->message == WM_KEYDOWN && msg->wParam == VK_TAB) {
        m_wndList.SetFocus();
        // Moving on by Tab starts from the list, as the field has lost the focus.
        msg->hwnd = m_wndList.GetSafeHwnd();
    }
    return CZynEditListBase::PreTranslateMessage(msg);
}
