#include "bars/toolbars/ZynToolbarComboBoxButton.h"

#include <algorithm>
#include <map>

#include "app/ZynWorkspace.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "controls/ZynComboBox.h"
#include "core/WindowNesting.h"
#include "core/ZynAccessible.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "core/ZynXmlDocument.h"
#include "drawing/ZynGlyphImages.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynToolbarComboBoxButton, CZynToolbarButton, 1)

namespace
{

// Before scaling. The constructors take it for the height of the open list as well, and
// GetContentSize as the least width.
constexpr int DefaultWidth = 150;
constexpr UINT WholeText = 0xFFFF; // as an end of a selection: none of it

// Shared by the buttons of this class; GetComboHeight adds a resolution when it first needs one.
std::map<UINT, int>& ComboHeights() // by resolution
{
    static std::map<UINT, int> heights;
    return heights;
}

BOOL IsOpen(const CComboBox* combo)
{
    return AfxGetSafeHwnd(combo) && combo->GetDroppedState();
}

}

CZynToolbarComboBoxButton::CZynToolbarComboBoxButton()
    : m_nDropDownHeight(CZynCommonTools::ScaleByDpi(DefaultWidth, nullptr)),
      m_iWidth(CZynCommonTools::ScaleByDpi(DefaultWidth, nullptr))
{
}

// A width of 0 stands for the scaled default; another one is taken as it is, without scaling.
CZynToolbarComboBoxButton::CZynToolbarComboBoxButton(UINT id, int image, DWORD style, int width)
    : CZynToolbarButton(id, image), m_dwStyle(style | WS_CHILD | WS_VISIBLE | WS_VSCROLL),
      m_nDropDownHeight(CZynCommonTools::ScaleByDpi(DefaultWidth, nullptr)),
      m_iWidth(width ? width : CZynCommonTools::ScaleByDpi(DefaultWidth, nullptr))
{
}

CZynToolbarComboBoxButton::~CZynToolbarComboBoxButton()
{
    // The combo box points back to this button through m_pParentButton, so its window must not
    // outlive it.
    DestroyWindows();
}

// --- Items

int CZynToolbarComboBoxButton::CompareItems(LPCTSTR item1, LPCTSTR item2)
{
    // Case counts for the order here, while FindItem ignores it: "Red" and "red" sort differently
    // but are one and the same item.
    return CString(item1).Compare(item2);
}

int CZynToolbarComboBoxButton::FindItem(LPCTSTR text) const
{
    // Case is ignored as in the combo box's own FindStringExact, so that InsertItem gets the same
    // answer from the array and from the window.
    const auto it =
        std::ranges::find_if(m_arItems, [&](const Item& item) { return item.m_strText.CompareNoCase(text) == 0; });
    return it == m_arItems.end() ? -1 : int(it - m_arItems.begin());
}

INT_PTR CZynToolbarComboBoxButton::AddItem(LPCTSTR item, DWORD_PTR data)
{
    InsertItem(item, data, int(m_arItems.size()));
    return GetCount() - 1;
}

INT_PTR CZynToolbarComboBoxButton::AddSortedItem(LPCTSTR item, DWORD_PTR data)
{
    int index = 0;
    // Expects a list that is sorted already. An item goes behind those equal to it: "b" into "a",
    // "c" passes "a", stops at "c" and gets index 1.
    while (index < int(m_arItems.size()) && CompareItems(item, m_arItems[size_t(index)].m_strText) >= 0)
        ++index;
    return InsertItem(item, data, index) ? index : GetCount() - 1;
}

// FALSE: it is there already, and only selected.
BOOL CZynToolbarComboBoxButton::InsertItem(LPCTSTR item, DWORD_PTR data, int index)
{
    // The first item put into an empty button also gives it its text, so that it doesn't stand
    // blank.
    if (m_strEdit.IsEmpty()) {
        m_strEdit = item;
        SetEditText(m_strEdit);
    }
    const BOOL isNew = FindItem(item) < 0;
    if (isNew)
        m_arItems.insert(m_arItems.begin() + index, Item{CString(item), data});
    // InsertString keeps the given place even in a sorted combo box, unlike AddString. The indexes
    // of the window and of m_arItems must agree, as GetItemData and SetItemData use one index for
    // both.
    if (m_pWndCombo) {
        int itemIndex = m_pWndCombo->FindStringExact(-1, item);
        if (itemIndex == CB_ERR)
            itemIndex = m_pWndCombo->InsertString(index, item);
        // This moves the selection of the window and not m_iSelIndex, so code that fills a live
        // list has to select the wanted item afterwards.
        m_pWndCombo->SetCurSel(itemIndex);
        m_pWndCombo->SetItemData(itemIndex, data);
        m_pWndCombo->SetEditSel(0, WholeText);
    }
    return isNew;
}

LPCTSTR CZynToolbarComboBoxButton::GetItem(int index) const
{
    // -1 asks for the current selection, which a live combo box knows better than m_iSelIndex. The
    // pointer returned belongs to the string in m_arItems and holds only until the items change;
    // it is null where nothing is selected.
    if (index == -1)
        index = m_pWndCombo ? m_pWndCombo->GetCurSel() : m_iSelIndex;
    return index >= 0 && index < GetCount() ? LPCTSTR(m_arItems[size_t(index)].m_strText) : nullptr;
}

DWORD_PTR CZynToolbarComboBoxButton::GetItemData(int index) const
{
    if (index == -1)
        index = m_pWndCombo ? m_pWndCombo->GetCurSel() : m_iSelIndex;
    // 0 may thus mean that there is no such item, or that its data is 0.
    if (index < 0 || index >= GetCount())
        return 0;
    return m_pWndCombo ? m_pWndCombo->GetItemData(index) : m_arItems[size_t(index)].m_dwData;
}

void CZynToolbarComboBoxButton::SetItemData(int index, DWORD_PTR data)
{
    if (index < 0 || index >= GetCount())
        return;
    // Both copies are needed: GetItemData reads the window while there is one, and FillComboList
    // takes the data for the next window from the array.
    m_arItems[size_t(index)].m_dwData = data;
    if (m_pWndCombo)
        m_pWndCombo->SetItemData(index, data);
}

void CZynToolbarComboBoxButton::RemoveAllItems()
{
    m_arItems.clear();
    // Lets a derived class drop what it knows about the old items, as the colour button does with
    // its mode.
    OnRemoveAllItems();
    if (m_pWndCombo)
        m_pWndCombo->ResetContent();
    m_strEdit.Empty();
    SetEditText(m_strEdit);
}

BOOL CZynToolbarComboBoxButton::SelectItem(int index, BOOL notify)
{
    if (index >= GetCount())
        return FALSE;
    // Any negative index means no selection. One past the end was refused above and leaves the old
    // choice in place.
    m_iSelIndex = std::max(index, -1);
    // Without a window the index is enough for now: OnChangeParentWnd fetches the text for it when
    // the combo box is made.
    if (!m_pWndCombo)
        return TRUE;
    m_strEdit = m_iSelIndex < 0 ? CString() : m_arItems[size_t(m_iSelIndex)].m_strText;
    SetEditText(m_strEdit);
    if (m_pWndCombo->GetCurSel() == m_iSelIndex)
        return TRUE;
    // SetCurSel returns CB_ERR for -1 even though it clears the selection, so that result is a
    // failure only for a real index.
    if (m_pWndCombo->SetCurSel(m_iSelIndex) == CB_ERR && m_iSelIndex >= 0)
        return FALSE;
    // Leads to OnItemChosen, which hands the choice to the twins. It calls them with FALSE, so
    // that they don't send it back.
    if (notify)
        NotifyCommand(CBN_SELENDOK);
    RedrawCombo();
    return TRUE;
}

BOOL CZynToolbarComboBoxButton::SelectItem(LPCTSTR text)
{
    const int index = FindItem(text);
    return index >= 0 && SelectItem(index, TRUE);
}

void CZynToolbarComboBoxButton::SetText(LPCTSTR text)
{
    // A text that is in the list becomes a choice of that item; another one is kept as free text,
    // without touching m_iSelIndex.
    if (SelectItem(text))
        return;
    m_strEdit = text;
    if (m_pWndCombo) {
        CString old;
        m_pWndCombo->GetWindowText(old);
        // The comparison keeps twins from calling each other without end: the notification reaches
        // OnEditChanged, which calls SetText on the twins, and these may notify in turn.
        if (old != m_strEdit) {
            m_pWndCombo->SetWindowText(m_strEdit);
            if (!m_bFlat)
                NotifyCommand(CBN_EDITCHANGE);
        }
    }
    SetEditText(m_strEdit);
}

void CZynToolbarComboBoxButton::SetEditText(const CString& text)
{
    if (!m_pWndEdit)
        return;
    CString old;
    // Setting a text puts the caret back to the start, so an equal text is left alone.
    m_pWndEdit->GetWindowText(old);
    if (old != text)
        m_pWndEdit->SetWindowText(text);
}

void CZynToolbarComboBoxButton::SetPrompt(const CString& prompt, COLORREF clr)
{
    // Kept here too, because CreateEdit and CreateContentControl need the prompt for windows made
    // later.
    m_strPrompt = prompt;
    m_clrPrompt = clr;
    if (m_pWndEdit)
        m_pWndEdit->SetPrompt(prompt, clr);
    RedrawCombo();
}

COleVariant CZynToolbarComboBoxButton::GetValue() const
{
    // An editable one gives its text, as that need not be in the list; a plain list gives the
    // index, with -1 for no selection.
    return IsEditable() ? COleVariant(m_strEdit) : COleVariant(LONG(m_iSelIndex));
}

void CZynToolbarComboBoxButton::CopyFrom(const CZynToolbarButton& src)
{
    CZynToolbarButton::CopyFrom(src);
    // A source of another class still hands over the fields of the base class. DYNAMIC_DOWNCAST
    // wants a pointer that isn't const; the source is not changed.
    const auto* other = DYNAMIC_DOWNCAST(CZynToolbarComboBoxButton, const_cast<CZynToolbarButton*>(&src));
    if (!other)
        return;
    // The two hooks enclose the exchange of the items, so that a derived class can forget the old
    // ones before and take note of the new ones after it. Windows are not copied: the copy gets
    // its own from OnChangeParentWnd.
    OnRemoveAllItems();
    m_arItems = other->m_arItems;
    OnItemsLoaded();
    m_dwStyle = other->m_dwStyle;
    m_iWidth = other->m_iWidth;
    m_iSelIndex = other->m_iSelIndex;
    m_strEdit = other->m_strEdit;
    m_nDropDownHeight = other->m_nDropDownHeight;
    m_uiMenuResID = other->m_uiMenuResID;
    m_nSelectionBarInDropDown = other->m_nSelectionBarInDropDown;
    m_nDropDownAutoWidth = other->m_nDropDownAutoWidth;
    m_strPrompt = other->m_strPrompt;
    m_clrPrompt = other->m_clrPrompt;
    // Just the pointer is copied, so the font must outlive both buttons.
    m_pFont = other->m_pFont;
    m_nEditTextHeight = other->m_nEditTextHeight;
    m_bOwnerDraw = other->m_bOwnerDraw;
}

// Another button of the command knows what there is to choose from.
void CZynToolbarComboBoxButton::CopyFromSameCommand()
{
    const CZynToolbarComboBoxButton* source = nullptr;
    // The first twin is taken. ForEachTwin can't be stopped, hence the test, and the copying waits
    // until the walk is over.
    ForEachTwin([&](CZynToolbarComboBoxButton& twin) {
        if (!source)
            source = &twin;
    });
    if (source)
        CopyFrom(*source);
}

void CZynToolbarComboBoxButton::ForEachTwin(const std::function<void(CZynToolbarComboBoxButton&)>& call)
{
    CObList buttons;
    // The pointers are gathered before the first call, so the function passed in must not delete
    // any of these buttons.
    CZynToolBar::GetCommandButtons(m_nID, buttons);
    for (POSITION pos = buttons.GetHeadPosition(); pos;) {
        // A command may also have buttons of other classes; for those the cast gives null and they
        // are skipped.
        auto* twin = DYNAMIC_DOWNCAST(CZynToolbarComboBoxButton, buttons.GetNext(pos));
        if (twin && twin != this)
            call(*twin);
    }
}

// --- Its windows

int CZynToolbarComboBoxButton::ScaleByParent(int value) const
{
    return CZynCommonTools::ScaleByDpi(value, m_pWndParent);
}

CFont* CZynToolbarComboBoxButton::GetFont() const
{
    return m_pFont ? m_pFont : CZynCommonTools::GetRegularFont(m_pWndParent);
}

CZynToolBar* CZynToolbarComboBoxButton::GetParentToolBar() const
{
    // Climbs through the parents, as the combo box may sit in a window inside the bar. Before it
    // is made, the search starts at m_pWndParent.
    for (CWnd* window = AfxGetSafeHwnd(m_pWndCombo.get()) ? m_pWndCombo->GetParent() : m_pWndParent; window;
         window = window->GetParent())
        if (auto* toolBar = DYNAMIC_DOWNCAST(CZynToolBar, window))
            return toolBar;
    return nullptr;
}

void CZynToolbarComboBoxButton::DestroyWindows()
{
    // The member is emptied before the window goes, so that messages sent during DestroyWindow
    // find a button without a combo box rather than one half destroyed.
    if (auto combo = std::exchange(m_pWndCombo, nullptr))
        combo->DestroyWindow();
    if (auto edit = std::exchange(m_pWndEdit, nullptr))
        edit->DestroyWindow();
}

// The caller owns the result, which is null if the window couldn't be made. Overriding this is the
// way to another kind of combo box.
CComboBox* CZynToolbarComboBoxButton::CreateCombo(CWnd* wndParent, const CRect& rect)
{
    auto combo = std::make_unique<CZynComboBox>();
    return PrepareCombo(*combo, wndParent, rect) ? combo.release() : nullptr;
}

// What all kinds of combo boxes have in common.
BOOL CZynToolbarComboBoxButton::PrepareCombo(CZynComboBox& combo, CWnd* wndParent, const CRect& rect)
{
    // The fields are set before Create, so that they are in place for the messages that arrive
    // while the window is being made.
    combo.m_pParentButton = this;
    combo.m_pButtonData = reinterpret_cast<void*>(m_dwItemData);
    combo.m_bDropDownList = !IsEditable();
    combo.m_bTranslate = TRUE;
    combo.m_bRestoreSelectionOnCancel = TRUE; // nothing was chosen
    combo.SetAutoDroppedWidth(m_nDropDownAutoWidth);
    combo.SetThemedDropDown(m_nSelectionBarInDropDown);
    // A copy, because m_dwStyle itself is stored in streams and must not pick up these changes.
    DWORD style = m_dwStyle;
    if (m_bOwnerDrawnList) {
        combo.m_bVisualManagerStyle = TRUE;
        style |= CBS_OWNERDRAWFIXED | CBS_HASSTRINGS;
    }
    if (m_bFlat && wndParent->IsKindOf(RUNTIME_CLASS(CZynToolBar)))
        style &= ~DWORD(WS_VISIBLE);
    return combo.Create(style, rect, wndParent, m_nID);
}

CZynEdit* CZynToolbarComboBoxButton::CreateEdit(CWnd* wndParent, const CRect& rect, DWORD editStyle)
{
    auto edit = std::make_unique<CZynComboEdit>(*this);
    if (!edit->Create(editStyle, rect, wndParent, m_nID))
        return nullptr;
    if (const CString prompt = GetPrompt(); !prompt.IsEmpty())
        edit->SetPrompt(prompt, m_clrPrompt);
    if (m_bRowHeight)
        edit->SetVerticalAlignment(6);
    return edit.release();
}

void CZynToolbarComboBoxButton::OnChangeParentWnd(CWnd* wndParent)
{
    CZynToolbarButton::OnChangeParentWnd(wndParent);
    // With the right parent already, the windows stay, and with them the focus and an open list.
    if (m_pWndCombo && m_pWndCombo->GetSafeHwnd() && m_pWndCombo->GetParent() == wndParent)
        return;
    DestroyWindows();
    // Without a parent window the button lives on with its fields alone, and a later call builds
    // the windows from them.
    if (!AfxGetSafeHwnd(wndParent))
        return;

    CRect rect = m_rect;
    rect.DeflateRect(2, 0);
    // The height given to a drop-down combo box covers the open list, not just the face.
    rect.bottom = rect.top + m_nDropDownHeight;
    m_pWndCombo.reset(CreateCombo(wndParent, rect));
    if (!m_pWndCombo)
        return;
    // The combo box is hidden in this case, so typing needs an edit that can be seen.
    if (m_bFlat && IsEditable()) {
        DWORD style = WS_CHILD | WS_VISIBLE | ES_AUTOHSCROLL | ES_WANTRETURN;
        // The edit takes the place of the hidden combo box in the tab order as well.
        if (m_pWndCombo->GetStyle() & WS_TABSTOP)
            style |= WS_TABSTOP;
        m_pWndEdit.reset(CreateEdit(wndParent, rect, style));
        if (!m_pWndEdit)
            return;
        m_pWndEdit->SetFont(GetFont(), FALSE);
        m_pWndEdit->SetOwner(wndParent->GetOwner());
    }
    EnableWindow(!IsDisabledNow());
    m_pWndCombo->SetFont(GetFont(), FALSE);
    // A face of the system's own font would be too low for the bar's.
    m_pWndCombo->SetItemHeight(-1, UINT(CZynCommonTools::GetTextHeight(wndParent) - ScaleByParent(2)));
    // Must follow the font and the item height, since it measures the face that they determine.
    AdjustRect();

    // An override of CreateCombo may return a list with items in it; then the window is the source
    // and the button's own items are replaced.
    if (m_pWndCombo->GetCount() < 1)
        FillComboList(*m_pWndCombo);
    else
        ReadItemsFromCombo();
    // The selected item decides the text. Without a selection m_strEdit stays as it is, so a text
    // typed freely survives the new window.
    if (m_iSelIndex >= 0 && m_iSelIndex < m_pWndCombo->GetCount()) {
        m_pWndCombo->GetLBText(m_iSelIndex, m_strEdit);
        m_pWndCombo->SetWindowText(m_strEdit);
    }
    SetEditText(m_strEdit);
}

void CZynToolbarComboBoxButton::FillComboList(CComboBox& combo)
{
    combo.ResetContent();
    for (const Item& item : m_arItems)
        combo.SetItemData(combo.AddString(item.m_strText), item.m_dwData);
    if (m_iSelIndex >= 0)
        combo.SetCurSel(m_iSelIndex);
}

// The opposite of FillComboList. Serialize calls it before storing, as the program may have
// changed the window's list directly.
void CZynToolbarComboBoxButton::ReadItemsFromCombo()
{
    OnRemoveAllItems();
    m_arItems.clear();
    for (int i = 0; i < m_pWndCombo->GetCount(); ++i) {
        CString text;
        m_pWndCombo->GetLBText(i, text);
        m_arItems.push_back({text, m_pWndCombo->GetItemData(i)});
    }
    m_iSelIndex = m_pWndCombo->GetCurSel();
}

BOOL CZynToolbarComboBoxButton::OnDpiChanged(UINT, UINT)
{
    if (!AfxGetSafeHwnd(m_pWndParent))
        return FALSE;
    // While this is set, AdjustRect doesn't centre the button in its row.
    const CZynWindowValueScope changing(m_pWndParent, m_bInDpiChange, TRUE);
    if (AfxGetSafeHwnd(m_pWndCombo.get()))
        m_iSelIndex = m_pWndCombo->GetCurSel(); // none while the edit holds a text of its own
    // The fields hold items and text while the windows are gone. m_bDpiChanged then lets
    // GetComboHeight take the height of a trial combo box where the command has several buttons.
    RenewWindow([this] {
        DestroyWindows();
        m_bDpiChanged = TRUE;
    });
    return TRUE;
}

void CZynToolbarComboBoxButton::OnGlobalFontsChanged()
{
    for (CWnd* window : {static_cast<CWnd*>(m_pWndCombo.get()), static_cast<CWnd*>(m_pWndEdit.get())})
        if (AfxGetSafeHwnd(window))
            window->SetFont(GetFont());
}

// --- Place and size

int CZynToolbarComboBoxButton::GetComboHeight()
{
    if (!AfxGetSafeHwnd(m_pWndCombo.get()))
        return 0;
    CZynToolBar* toolBar = GetParentToolBar();
    const UINT dpi = CZynCommonTools::GetDpiForWindow(m_pWndParent);
    int height = 0;
    // A combo that was made for another resolution keeps its old height for a while.
    if (CObList twins;
        toolBar && m_bDpiChanged && !m_bCustomizationLocked && CZynToolBar::GetCommandButtons(m_nID, twins) > 1) {
        int& cached = ComboHeights()[dpi];
        // operator[] has put 0 for a resolution not met before. The trial combo box is made
        // without WS_VISIBLE, measured with the regular font and destroyed, so this costs one
        // window for each resolution.
        if (cached == 0) {
            CComboBox combo;
            combo.Create(WS_CHILD | CBS_DROPDOWNLIST, CRect(0, 0, 100, ScaleByParent(20)), toolBar, UINT(-1));
            combo.SetFont(CZynCommonTools::GetRegularFont(toolBar));
            CRect rect;
            combo.GetWindowRect(rect);
            cached = rect.Height() + ScaleByParent(1);
            combo.DestroyWindow();
        }
        height = cached;
    } else {
        CRect rect;
        m_pWndCombo->GetWindowRect(rect); // so that the list opens right below the face
        height = rect.Height();
    }
    // With m_bRowHeight the face is at least as high as the bar's buttons: 22 becomes 24 where
    // those are 24, while 26 stays.
    if (m_bRowHeight && toolBar)
        height = std::max(height, int(toolBar->GetButtonOrImageSize().cy));
    return height + (m_bCustomizationLocked ? ScaleByParent(2) : 0);
}

void CZynToolbarComboBoxButton::AdjustRect()
{
    // Empty rectangles mean that there is no face to draw or hit. This is also so on a vertical
    // bar, where the button looks like an ordinary one.
    if (!AfxGetSafeHwnd(m_pWndCombo.get()) || m_rect.IsRectEmpty() || !m_bHorz) {
        m_rectCombo.SetRectEmpty();
        m_rectButton.SetRectEmpty();
        return;
    }
    const CZynDpiContextScope scope(m_pWndParent);
    const int height = GetComboHeight();
    const BOOL textBelow = m_bTextBelow && !m_strText.IsEmpty();
    // Moves m_rect down by half of the free height: in a row of 40 a face of 24 goes down by 8. A
    // face higher than its row stays at the top, because the shift can't be negative.
    if (CZynToolBar* toolBar = GetParentToolBar(); m_bCenterVertically && !m_bInDpiChange && !textBelow && toolBar) {
        const int own = m_rectCombo.IsRectEmpty() ? height : m_rectCombo.Height();
        m_rect.OffsetRect(0, std::max(0, (toolBar->GetRowHeight() - own) / 2));
    }

    const int inset = std::max(int(Theme().GetRoundedCornerSize().cx) / 2, ScaleByParent(1));
    // Without its old picture: controls that move together pass over each other.
    constexpr UINT Flags = SWP_NOZORDER | SWP_NOACTIVATE | SWP_NOCOPYBITS;
    // The height is again that with the open list. The system works out the face itself, so it is
    // read back below instead of being assumed.
    m_pWndCombo->SetWindowPos(nullptr, m_rect.left + inset, m_rect.top, m_rect.Width() - 2 * inset, m_nDropDownHeight,
                              Flags);
    m_pWndCombo->SetEditSel(0, WholeText);

    // GetWindowRect gives screen coordinates, while the rectangles kept here are those of the
    // parent window.
    m_pWndCombo->GetWindowRect(m_rectCombo);
    m_pWndParent->ScreenToClient(m_rectCombo);
    m_rectCombo.bottom = m_rectCombo.top + height;
    // Here the face has to hold the edit's text with 4 to spare: with a height of 22 and a text of
    // 20 it becomes 24.
    if (m_bOwnerDrawnList && m_pWndEdit) {
        const int text = m_nEditTextHeight == -1 ? CZynCommonTools::GetTextHeight(m_pWndParent) : m_nEditTextHeight;
        m_rectCombo.top = m_rect.top;
        m_rectCombo.bottom = m_rectCombo.top + std::max(height, text + 4);
    }
    // An unflat combo box draws and handles its own arrow.
    if (!m_bFlat) {
        m_rectButton.SetRectEmpty();
        return;
    }
    m_rectButton = m_rectCombo;
    // Room for the arrow is twice the glyph's width, less 2 on each side: a glyph 9 wide gives 18,
    // then 14.
    m_rectButton.left = m_rectButton.right - 2 * CZynGlyphImages::GetSize().cx;
    m_rectButton.DeflateRect(2, 2);
    // The button shrinks to its face with 1 on either side. Where a text stands below, top and
    // bottom stay, as they enclose that too.
    m_rect.left = m_rectCombo.left - 1;
    m_rect.right = m_rectCombo.right + 1;
    if (!textBelow) {
        m_rect.top = m_rectCombo.top;
        m_rect.bottom = m_rectCombo.bottom;
    }
    // The edit has to end before the arrow. With m_rect 150 wide, a button of 14, and both the
    // inset and the scaled unit at 1, its width is 150 - 14 - 1 - 1 - 6 = 128.
    if (m_pWndEdit) // only its left side lies at a rounded corner
        m_pWndEdit->SetWindowPos(nullptr, m_rect.left + inset + 3, m_rect.top + 3,
                                 m_rect.Width() - m_rectButton.Width() - inset - ScaleByParent(1) - 6,
                                 m_rectCombo.Height() - 6, Flags);
}

void CZynToolbarComboBoxButton::OnMove()
{
    if (AfxGetSafeHwnd(m_pWndCombo.get()))
        AdjustRect();
}

void CZynToolbarComboBoxButton::OnSize(int size)
{
    m_iWidth = NormalizeLength(size);
    // The rectangle follows at once, so that AdjustRect can fit the windows without waiting for a
    // new layout.
    m_rect.right = m_rect.left + size;
    if (AfxGetSafeHwnd(m_pWndCombo.get()))
        AdjustRect();
}

void CZynToolbarComboBoxButton::ShowCombo(BOOL show)
{
    // Looks at the window's own style bit, because IsWindowVisible would also say no when just a
    // parent is hidden, and hiding would then be left out.
    if (AfxGetSafeHwnd(m_pWndCombo.get()) && ((m_pWndCombo->GetStyle() & WS_VISIBLE) != 0) != !!show)
        m_pWndCombo->ShowWindow(show ? SW_SHOWNOACTIVATE : SW_HIDE);
}

void CZynToolbarComboBoxButton::ShowEdit(BOOL show)
{
    if (AfxGetSafeHwnd(m_pWndEdit.get()) && ((m_pWndEdit->GetStyle() & WS_VISIBLE) != 0) != !!show)
        m_pWndEdit->ShowWindow(show ? SW_SHOWNOACTIVATE : SW_HIDE);
}

void CZynToolbarComboBoxButton::HideWindows()
{
    // Comes first, so that the keys don't go on to a window that is no longer seen.
    ReleaseFocus();
    ShowCombo(FALSE);
    ShowEdit(FALSE);
}

// Besides measuring, this brings the windows to the state the layout calls for, so a call has
// visible effects.
CSize CZynToolbarComboBoxButton::OnCalculateSize(CDC* dc, const CSize& defaultSize, BOOL horz)
{
    m_sizeText = CSize(0, 0);
    m_bHorz = horz;
    if (!m_bVisible) {
        HideWindows();
        return CSize(0, 0);
    }
    // On a vertical bar there is no room for a combo box, and the base class gives the size of an
    // ordinary button.
    if (!horz) {
        HideWindows();
        return CZynToolbarButton::OnCalculateSize(dc, defaultSize, horz);
    }
    if (m_bFlat)
        ShowCombo(FALSE);
    else if (!m_bHiddenByLayout)
        ShowCombo(TRUE);

    const int width = m_bNormalizeDpi ? ScaleByParent(m_iWidth) : m_iWidth;
    // The text is wrapped to the width of the combo box, and its height is added to the result at
    // the end.
    if (m_bTextBelow && !m_strText.IsEmpty()) {
        CRect textRect(0, 0, width, defaultSize.cy);
        dc->DrawText(GetDisplayText(), textRect, DT_CALCRECT | DT_WORDBREAK | DT_CENTER);
        m_sizeText = textRect.Size();
    }
    // Before the window exists the default height has to do.
    int height = AfxGetSafeHwnd(m_pWndCombo.get()) ? GetComboHeight() : int(defaultSize.cy);
    if (m_pWndEdit && m_bFlat) {
        if (!m_bHiddenByLayout) // else only the height counts: the bar keeps its own when it gets narrow
            ShowEdit(TRUE);
        // Its face needs that room, where letters are higher than buttons.
        if (m_bOwnerDrawnList && m_nEditTextHeight == -1)
            height = std::max(height, CZynCommonTools::GetTextHeight(m_pWndParent) + 4);
        height = std::max(height, int(defaultSize.cy));
        // A height set for the text takes part in the maximum with 2 to spare: 30 asks for at
        // least 32.
        if (m_nEditTextHeight != -1)
            height = std::max(height, m_nEditTextHeight + 2);
    }
    return CSize(width, height + m_sizeText.cy);
}

void CZynToolbarComboBoxButton::OnShow(BOOL show)
{
    if (!AfxGetSafeHwnd(m_pWndCombo.get()))
        return;
    if (!show)
        ReleaseFocus();
    // On a vertical bar the windows stay hidden even when the button is shown.
    const BOOL visible = show && m_bHorz;
    ShowCombo(visible && !m_bFlat);
    ShowEdit(visible);
    // The place may have changed while the combo box was hidden, so it is fitted in again.
    if (visible && !m_bFlat)
        OnMove();
    if (show && m_bOnGlass)
        SetOnGlass(TRUE);
}

// --- State

void CZynToolbarComboBoxButton::SetStyle(UINT style)
{
    m_nStyle = style;
    const BOOL enable = !IsDisabledNow();
    // EnableWindow redraws as well, so it is called only when the state really changes.
    if (AfxGetSafeHwnd(m_pWndCombo.get()) && m_pWndCombo->IsWindowEnabled() != enable)
        EnableWindow(enable);
}

void CZynToolbarComboBoxButton::EnableWindow(BOOL enable)
{
    if (AfxGetSafeHwnd(m_pWndCombo.get()))
        m_pWndCombo->EnableWindow(enable);
    if (AfxGetSafeHwnd(m_pWndEdit.get()))
        m_pWndEdit->EnableWindow(enable);
    RedrawHostedWindow();
}

BOOL CZynToolbarComboBoxButton::IsWindowVisible() const
{
    // Asks for the windows' own style bits, so the answer can be yes while the whole bar is
    // hidden. IsWindowHidden, in contrast, takes the parents into account and looks at the combo
    // box alone.
    return (AfxGetSafeHwnd(m_pWndCombo.get()) && (m_pWndCombo->GetStyle() & WS_VISIBLE)) ||
           (AfxGetSafeHwnd(m_pWndEdit.get()) && (m_pWndEdit->GetStyle() & WS_VISIBLE));
}

BOOL CZynToolbarComboBoxButton::IsWindowHidden() const
{
    return !AfxGetSafeHwnd(m_pWndCombo.get()) || !m_pWndCombo->IsWindowVisible();
}

BOOL CZynToolbarComboBoxButton::IsOwnerOf(HWND hwnd) const
{
    // The focus may be in a child, such as the edit inside the combo box, so nested windows count
    // too.
    return IsWithin(AfxGetSafeHwnd(m_pWndCombo.get()), hwnd) || IsWithin(AfxGetSafeHwnd(m_pWndEdit.get()), hwnd);
}

BOOL CZynToolbarComboBoxButton::IsListDroppedDown() const
{
    return IsOpen(m_pWndCombo.get());
}

BOOL CZynToolbarComboBoxButton::HasFocus() const
{
    // An open list counts as having the focus, wherever the focus itself is.
    return IsListDroppedDown() || (::GetFocus() && IsOwnerOf(::GetFocus()));
}

void CZynToolbarComboBoxButton::TakeFocus()
{
    // If there is an edit, the combo box is the hidden part, so the edit goes first.
    if (m_pWndEdit)
        m_pWndEdit->SetFocus();
    else if (m_pWndCombo)
        m_pWndCombo->SetFocus();
}

void CZynToolbarComboBoxButton::ReleaseFocus()
{
    CZynToolbarButton::ReleaseFocus();
    CWnd* frame = m_pWndParent ? m_pWndParent->GetTopLevelFrame() : nullptr;
    // Moves the focus only if it is in one of this button's windows; another window keeps it.
    if (frame && ::GetFocus() && IsOwnerOf(::GetFocus()))
        frame->SetFocus();
}

LRESULT CZynToolbarComboBoxButton::SetOnGlass(BOOL on)
{
    const LRESULT result = CZynToolbarButton::SetOnGlass(on);
    if (m_pWndEdit)
        m_pWndEdit->m_bOnGlass = on;
    return result;
}

// --- Commands

BOOL CZynToolbarComboBoxButton::OnClick(CWnd* window, BOOL)
{
    if (!AfxGetSafeHwnd(m_pWndCombo.get()) || !m_bHorz)
        return FALSE;
    // A combo box that is shown deals with the mouse itself.
    if (!m_bFlat)
        return TRUE;
    HWND hwndCombo = *m_pWndCombo;
    // Remembered for GiveFocusBack, which returns it when the list closes. A window of the button
    // itself is not noted, or a second click would overwrite the one to return to.
    if (HWND hwndFocus = ::GetFocus(); !hwndFocus || !IsOwnerOf(hwndFocus))
        m_hwndFocusBefore = hwndFocus;
    TakeFocus();
    // Moving the focus runs handlers elsewhere that may destroy the combo box, and the button with
    // it. So the local handle is tested before members are used again, and once more after the
    // list has opened.
    if (!::IsWindow(hwndCombo))
        return TRUE;
    HFONT font = HFONT(m_pWndCombo->SendMessage(WM_GETFONT));
    if (!CZynCommonTools::ValidateFont(font))
        m_pWndCombo->SetFont(GetFont());
    m_pWndCombo->ShowDropDown();
    if (window && ::IsWindow(hwndCombo))
        window->InvalidateRect(m_rectCombo);
    return TRUE;
}

void CZynToolbarComboBoxButton::OnCancelMode()
{
    if (IsListDroppedDown())
        m_pWndCombo->ShowDropDown(FALSE);
}

BOOL CZynToolbarComboBoxButton::NotifyCommand(int notifyCode)
{
    if (!AfxGetSafeHwnd(m_pWndCombo.get()))
        return FALSE;
    const CZynWindowGuard combo(m_pWndCombo.get()); // it goes with the button
    if (m_bFlat) {
        if (notifyCode == 0) // Enter in the edit
            return TRUE;
        // Redrawing may also end in the combo box being destroyed, so the guard is asked before
        // the members are touched.
        RedrawCombo();
        if (!combo.IsAlive())
            return FALSE;
    }
    switch (notifyCode) {
    // The list is still being browsed: the edit shows the item, but m_iSelIndex and m_strEdit wait
    // for CBN_SELENDOK.
    case CBN_SELCHANGE:
        if (const int index = m_pWndCombo->GetCurSel(); m_pWndEdit && index >= 0) {
            CString text;
            m_pWndCombo->GetLBText(index, text);
            SetEditText(text);
        }
        return TRUE;
    case CBN_CLOSEUP:
        // The focus can reach other code, so the guard is asked again before the redraw.
        GiveFocusBack();
        if (!combo.IsAlive())
            return FALSE;
        RedrawCombo(); // after Escape it shows the old choice again
        return FALSE;
    case CBN_KILLFOCUS:
    case CBN_EDITUPDATE: return TRUE;
    case CBN_EDITCHANGE: return OnEditChanged();
    case CBN_SELENDOK: return OnItemChosen();
    default: return FALSE;
    }
}

// A combo box that nobody sees must not go on taking the keys and the wheel.
void CZynToolbarComboBoxButton::GiveFocusBack()
{
    // Taken out at once, so that a handle is used for one closing and not for a later one.
    HWND hwndBefore = std::exchange(m_hwndFocusBefore, nullptr);
    // This concerns the flat kind without an edit, whose combo box is hidden. With an edit the
    // focus may stay, as that can be seen.
    if (!m_bFlat || m_pWndEdit || !::GetFocus() || !IsOwnerOf(::GetFocus()))
        return;
    // The window that had the focus may be gone by now; then the frame gets it.
    if (::IsWindow(hwndBefore))
        ::SetFocus(hwndBefore);
    else
        ReleaseFocus();
}

BOOL CZynToolbarComboBoxButton::OnEditChanged()
{
    const CZynWindowGuard bar(m_pWndParent);
    if (m_pWndEdit) {
        CString text;
        m_pWndEdit->GetWindowText(text);
        // A search starts behind the index it is given. With item 3 selected, start is 2 and item
        // 3 is tried first; with item 0 or none it is -1, the top of the list.
        const int start = std::max(-1, m_pWndCombo->GetCurSel() - 1); // the one that was found may still fit
        int index = m_pWndCombo->FindStringExact(start, text);
        // The whole text goes before a mere beginning: typing "Ari" finds "Arial", unless an item
        // is called just "Ari".
        if (index == CB_ERR && !text.IsEmpty())
            index = m_pWndCombo->FindString(start, text);
        if (index != CB_ERR)
            m_pWndCombo->SetCurSel(index);
        // Must follow SetCurSel, which puts the item's full text into the combo box; this brings
        // back what was typed.
        m_pWndCombo->SetWindowText(text);
        if (!bar.IsAlive()) // its owner hears of that, too
            return TRUE;
        if (COMBOBOXINFO info{sizeof(info)}; IsListDroppedDown() && ::GetComboBoxInfo(*m_pWndCombo, &info))
            ::SendMessageW(info.hwndList, LB_SETCURSEL, WPARAM(index), 0); // for Enter; the text stays as it is typed
        m_strEdit = text;
    } else {
        m_pWndCombo->GetWindowText(m_strEdit);
    }
    // Twins that have the text already are passed over, which ends the exchange when their SetText
    // comes back here.
    ForEachTwin([this](CZynToolbarComboBoxButton& twin) {
        if (twin.m_strEdit != m_strEdit)
            twin.SetText(m_strEdit);
    });
    return TRUE;
}

BOOL CZynToolbarComboBoxButton::OnItemChosen()
{
    // ApplyContentResult has set the index and the text already, so they are not read from the
    // bar's combo box again.
    if (!m_bTakingOver) {
        const int index = m_pWndCombo->GetCurSel();
        if (index < 0)
            return FALSE;
        m_iSelIndex = index;
        m_pWndCombo->GetLBText(index, m_strEdit);
        SetEditText(m_strEdit);
    }
    // The twins get the index and not the text, so their lists need the same order. SelectItem
    // refuses an index beyond a shorter list.
    ForEachTwin([this](CZynToolbarComboBoxButton& twin) {
        twin.SelectItem(m_iSelIndex, FALSE);
        twin.RedrawCombo();
    });
    if (m_pWndEdit && (m_bTakingOver || HasFocus())) // where the program chooses, the user is at work elsewhere
        m_pWndEdit->SetFocus();
    return TRUE;
}

// --- Texts for others

BOOL CZynToolbarComboBoxButton::ExportToMenuButton(CZynToolbarMenuButton& menuButton) const
{
    // If the command has no such text, the menu button keeps its own.
    if (const CString text = CZynCommonTools::LoadTooltipText(m_nID); !text.IsEmpty())
        menuButton.m_strText = text;
    return TRUE;
}

BOOL CZynToolbarComboBoxButton::AddToolTip(CWnd* bar, int tool, CToolTipCtrl* tip, LPCTSTR text)
{
    if (!m_bHorz || !CZynToolBar::m_Options.m_bShowTooltips || !tip)
        return FALSE;
    CString shownText(text);
    GetCustomToolTipText(shownText);
    // The tip belongs to the window under the mouse. A flat one without an edit shows no window,
    // so a rectangle of the bar is used.
    if (!m_bFlat)
        tip->AddTool(m_pWndCombo.get(), shownText);
    else if (m_pWndEdit)
        tip->AddTool(m_pWndEdit.get(), shownText);
    else
        tip->AddTool(bar, shownText, m_rect, UINT_PTR(tool));
    return TRUE;
}

BOOL CZynToolbarComboBoxButton::FillAccessibilityData(CWnd* window, CZynAccessibilityData& data)
{
    if (!CZynToolbarButton::FillAccessibilityData(window, data))
        return FALSE;
    if (!m_bHorz)
        return TRUE;
    data.m_nRole = IsEditable() ? ROLE_SYSTEM_COMBOBOX : ROLE_SYSTEM_DROPLIST;
    if (IsDisabled()) {
        data.m_nState = STATE_SYSTEM_UNAVAILABLE;
    } else {
        data.m_nState = STATE_SYSTEM_FOCUSABLE;
        if (HasFocus())
            data.m_nState |= STATE_SYSTEM_FOCUSED;
        if (m_pWndCombo)
            data.m_nState |= IsListDroppedDown() ? STATE_SYSTEM_EXPANDED : STATE_SYSTEM_COLLAPSED;
    }
    // Assigned and not added: for a button that can't be seen the states above no longer count.
    if (m_bHiddenByLayout || !IsVisibleButton())
        data.m_nState = STATE_SYSTEM_INVISIBLE;
    if (data.m_strName.IsEmpty())
        data.m_strName = data.m_strDescription.IsEmpty() ? CString(u"ComboBox") : data.m_strDescription;
    // The combo box gets the same name, so that its window and the button are announced alike.
    if (auto* combo = DYNAMIC_DOWNCAST(CZynComboBox, m_pWndCombo.get()))
        combo->m_strAccName = data.m_strName;
    data.m_strDefaultAction = u"Open";
    data.m_strValue = m_strEdit;
    // An editable text may be the user's own words and is left untranslated.
    if (!IsEditable())
        GetUILanguageManager()->TranslateString(data.m_strValue, CZynUILanguageManager::ControlValue);
    return TRUE;
}

// The caller has to release the object. The result is null when the combo box can't be seen, or
// when the object couldn't be made.
IAccessible* CZynToolbarComboBoxButton::GetAccessibleObject()
{
    IAccessible* object = nullptr;
    if (AfxGetSafeHwnd(m_pWndCombo.get()) && m_pWndCombo->IsWindowVisible())
        ::CreateStdAccessibleObject(*m_pWndCombo, OBJID_CLIENT, IID_IAccessible, reinterpret_cast<void**>(&object));
    return object;
}

// --- In streams and XML

void CZynToolbarComboBoxButton::Serialize(CArchive& ar)
{
    // Data versions since which the fields have been stored. Storing and loading must ask the same
    // questions in the same order, or what follows is read from the wrong place.
    constexpr int ContextMenu = 0x60410;
    constexpr int Prompt = 0x150000;

    CZynToolbarButton::Serialize(ar);
    CStringList texts;
    if (ar.IsStoring()) {
        if (AfxGetSafeHwnd(m_pWndCombo.get()))
            ReadItemsFromCombo();
        ar << m_iWidth << m_dwStyle << m_iSelIndex << m_strEdit << m_nDropDownHeight;
        if (HasFieldsOf(ContextMenu))
            ar << m_uiMenuResID;
        for (const Item& item : m_arItems)
            texts.AddTail(item.m_strText);
        texts.Serialize(ar);
        // The data follow the texts in the same order, without a count of their own. Just 32 bits
        // are kept, so a 64-bit pointer can't be restored from here.
        for (const Item& item : m_arItems)
            ar << DWORD(item.m_dwData);
        ar << m_strPrompt << m_clrPrompt;
        return;
    }

    ar >> m_iWidth >> m_dwStyle >> m_iSelIndex >> m_strEdit >> m_nDropDownHeight;
    m_rect.right = m_rect.left + m_iWidth;
    if (HasFieldsOf(ContextMenu))
        ar >> m_uiMenuResID;
    texts.Serialize(ar);
    OnRemoveAllItems();
    m_arItems.clear();
    // There is one value to read for each text, and the pairs are joined again by their order.
    for (POSITION pos = texts.GetHeadPosition(); pos;) {
        DWORD data = 0;
        ar >> data;
        m_arItems.push_back({texts.GetNext(pos), data});
    }
    // What is stored now always has the prompt; only the data of old versions lack it.
    const CZynWorkspace* workspace = GetWorkspace();
    if (m_bDragging || !workspace || workspace->GetDataVersion() == -1 || workspace->GetDataVersion() >= Prompt)
        ar >> m_strPrompt >> m_clrPrompt;
    OnItemsLoaded();
    // With a window this also updates the text and notifies; without one it checks the index and
    // keeps it. An index past the end is refused, and the field then stays as it was read.
    SelectItem(m_iSelIndex, TRUE);
}

void CZynToolbarComboBoxButton::SaveToXML(CZynXmlElement& element)
{
    // Attributes are left out where the value is the one LoadFromXML takes for a missing one: 2
    // for the selection bar, 1 for the automatic width, -1 for the selection.
    CZynToolbarButton::SaveToXML(element);
    if (m_iWidth > 0)
        element.SetAttribute(u"width", COleVariant(LONG(m_iWidth)));
    if (!m_strPrompt.IsEmpty())
        element.SetAttribute(u"prompt", COleVariant(m_strPrompt));
    if (m_clrPrompt != NoColor)
        element.SetAttribute(u"colorPrompt", COleVariant(LONG(m_clrPrompt)));
    if (IsEditable())
        element.SetAttribute(u"dropDown", COleVariant(true));
    if (m_iSelIndex >= 0)
        element.SetAttribute(u"selected", COleVariant(LONG(m_iSelIndex)));
    if (m_nSelectionBarInDropDown != 2)
        element.SetAttribute(u"selectionBarInDropDown", COleVariant(LONG(m_nSelectionBarInDropDown)));
    if (m_nDropDownAutoWidth != 1)
        element.SetAttribute(u"dropDownAutoWidth", COleVariant(LONG(m_nDropDownAutoWidth)));
}

void CZynToolbarComboBoxButton::SaveChildrenToXML(CZynXmlDocument& document, CZynXmlElement& element)
{
    CZynXmlElement items = document.CreateElement(u"items");
    // Texts and the mark of the selected one are written, but not the item data.
    for (int i = 0; i < GetCount(); ++i) {
        CZynXmlElement item = document.CreateElement(u"item");
        item.SetText(m_arItems[size_t(i)].m_strText);
        if (i == m_iSelIndex)
            item.SetAttribute(u"selected", COleVariant(true));
        items.AppendChild(item);
    }
    element.AppendChild(items);
}

CString CZynToolbarComboBoxButton::GetXMLText() const
{
    // Free text goes first, then the selected item. This becomes the element's own text, which
    // LoadFromXML reads back through GetOwnText.
    return m_strEdit.IsEmpty() ? CString(GetItem(m_iSelIndex)) : m_strEdit;
}

void CZynToolbarComboBoxButton::LoadFromXML(const CZynXmlElement& element)
{
    CZynToolbarButton::LoadFromXML(element);
    // Has to come before the fields are read, since it empties m_strEdit.
    RemoveAllItems();
    m_iSelIndex = element.GetAttributeLong(u"selected", -1);
    m_strEdit = GetOwnText(element);
    m_iWidth = element.GetAttributeLong(u"width", 0);
    m_strPrompt = element.GetAttribute(u"prompt");
    m_clrPrompt = COLORREF(element.GetAttributeLong(u"colorPrompt", -1));
    m_nSelectionBarInDropDown = element.GetAttributeLong(u"selectionBarInDropDown", 2);
    m_nDropDownAutoWidth = element.GetAttributeLong(u"dropDownAutoWidth", 1);
    const DWORD kind = element.GetAttributeBool(u"dropDown") ? CBS_DROPDOWN : CBS_DROPDOWNLIST;
    // CBS_DROPDOWN is 2 and CBS_DROPDOWNLIST is 3, so the mask clears both kinds: from 3, an
    // editable one becomes 0 and then 2. The other style bits stay.
    m_dwStyle = (m_dwStyle & ~DWORD(CBS_DROPDOWNLIST)) | kind;
}

// Without that of the items inside.
CString CZynToolbarComboBoxButton::GetOwnText(const CZynXmlElement& element)
{
    const CZynXmlNodeList nodes = element.GetChildNodes();
    for (int i = 0; i < nodes.GetLength(); ++i)
        if (const CZynXmlNode node = nodes.GetItem(i); node.GetNodeType() == NODE_TEXT)
            return node.GetText();
    return CString();
}

void CZynToolbarComboBoxButton::LoadChildFromXML(const CZynXmlElement& child)
{
    if (child.GetTagName().CompareNoCase(u"items") != 0)
        return;
    const CZynXmlNodeList nodes = child.GetChildNodes();
    for (int i = 0; i < nodes.GetLength(); ++i) {
        const CZynXmlElement item(nodes.GetItem(i));
        if (item.IsEmpty())
            continue;
        // Added directly and not by InsertItem, which would take the first item's text for
        // m_strEdit. The data is 0, as the XML holds none.
        m_arItems.push_back({item.GetText(), 0});
        if (!item.GetAttributeBool(u"selected"))
            continue;
        // The mark on an item overrides the index from the element's attribute, while a text that
        // was saved goes before the item's text.
        m_iSelIndex = int(m_arItems.size()) - 1;
        if (m_strEdit.IsEmpty())
            m_strEdit = item.GetText();
    }
}

// --- The dialog that stands in for it where it finds no room

CSize CZynToolbarComboBoxButton::GetContentSize()
{
    CSize size(std::max(ScaleByParent(DefaultWidth), int(m_rect.Width())), GetComboHeight());
    // The first item stands for the others here; if it isn't measured, the size above remains.
    if (m_bOwnerDraw && !m_arItems.empty() && m_pWndParent) {
        CClientDC dc(m_pWndParent);
        CSize itemSize(0, 0);
        if (OnMeasureDropDownItem(&dc, 0, itemSize, reinterpret_cast<void*>(m_dwItemData)))
            size = CSize(std::max(size.cx, itemSize.cx), std::max(size.cy, itemSize.cy));
    }
    return size;
}

CWnd* CZynToolbarComboBoxButton::CreateContentControl(CWnd* dialog, const CRect& rect)
{
    CRect comboRect = rect;
    // As on the bar, the height must include the list, or there would be no room for it to open.
    comboRect.bottom = std::max(comboRect.bottom, comboRect.top + m_nDropDownHeight);
    // CreateCombo takes its style from m_dwStyle, so the tab stop for the dialog is set for the
    // time of the call and isn't stored.
    const CZynValueScope style(m_dwStyle, m_dwStyle | WS_TABSTOP);
    // A second combo box beside the one on the bar: m_pWndCombo is untouched, and the caller gets
    // the new one.
    CComboBox* combo = CreateCombo(dialog, comboRect);
    if (!combo)
        return nullptr;
    FillComboList(*combo);
    if (auto* themed = DYNAMIC_DOWNCAST(CZynComboBox, combo); themed && !m_strPrompt.IsEmpty())
        themed->SetCueBanner(m_strPrompt, m_clrPrompt);
    // The text typed on the bar need not be an item, so selecting in FillComboList isn't enough.
    if (m_pWndEdit)
        combo->SetWindowText(m_strEdit);
    return combo;
}

void CZynToolbarComboBoxButton::OnContentControlCreated() {}

BOOL CZynToolbarComboBoxButton::ApplyContentResult(CWnd* control)
{
    auto* combo = DYNAMIC_DOWNCAST(CComboBox, control);
    if (!combo)
        return FALSE;
    int code = CBN_SELENDOK;
    m_iSelIndex = combo->GetCurSel();
    // The bar's combo box is brought in line first, because the handling of the notification reads
    // from it.
    if (AfxGetSafeHwnd(m_pWndCombo.get()))
        m_pWndCombo->SetCurSel(m_iSelIndex);
    if (m_iSelIndex >= 0) {
        combo->GetLBText(m_iSelIndex, m_strEdit);
    } else if (m_pWndEdit) {
        // No item was chosen but there may be text, so it is reported as typing and not as a
        // choice.
        combo->GetWindowText(m_strEdit);
        code = CBN_EDITCHANGE;
    }
    // Must come before the notification, since OnEditChanged reads the text from the edit.
    SetEditText(m_strEdit);
    // Tells OnItemChosen that the index and the text are set, and that the edit is to get the
    // focus.
    const CZynValueScope takingOver(m_bTakingOver, TRUE);
    NotifyCommand(code);
    return TRUE;
}
