/*
 * Drops down a list of actions from a toolbar button and reports how many of them the user picked.
 * CreatePopupMenu has the bar's owner fill m_lstActions, the menu's bar copies the texts into its
 * list, and mouse and keys move the end of a selection that starts at the first action and has no
 * gaps. Choose then closes the menu and calls OnSelectActions, which stores the count and tells
 * the owner. A message that is sent on the way may end the menu, the bar or the button, and the
 * order of the steps allows for that.
 */
#include "bars/toolbars/ZynToolbarUndoButton.h"

#include <algorithm>

#include "controls/ZynListBox.h"
#include "core/TranslatedText.h"
#include "core/ZynCommandManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynResourceScope.h"
#include "core/ZynUILanguageManager.h"
#include "menus/ZynPopupMenu.h"
#include "resources/bars/Ids.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynToolbarUndoButton, CZynToolbarMenuButton, VERSIONABLE_SCHEMA | 1)

namespace
{

constexpr CSize ListSize(160, 120);
constexpr int Margin = 5;

class UndoBar;

class UndoList : public CZynListBox
{
public:
    explicit UndoList(UndoBar& bar) : m_bar(bar)
    {
        m_bVisualManagerStyle = TRUE;
        m_bFocusRect = FALSE;
    }

    // Selects the actions from the first up to and including `last`. A miss of HitTest can be
    // passed in: an index outside the list changes nothing.
    void SelectTo(int last);
    int GetLast() const { return m_nLast; }

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

    // The press must not take the focus from where it is, so the system's list doesn't get it.
    afx_msg void OnLButtonDown(UINT, CPoint point) { SelectTo(HitTest(point.x, point.y)); }
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg BOOL OnMouseWheel(UINT flags, short zDelta, CPoint point);
    DECLARE_MESSAGE_MAP()

private:
    UndoBar& m_bar;
    // -1 until something is selected, so one more than this is always the number of selected
    // actions.
    int m_nLast = -1;
};

// The list, and below it how many actions are selected.
class UndoBar : public CZynPopupMenuBar
{
public:
    CSize GetPopupBarSize(BOOL) override
    {
        return CSize(CZynCommonTools::ScaleByDpi(ListSize.cx, this), CZynCommonTools::ScaleByDpi(ListSize.cy, this));
    }
    void LayoutButtons() override {}
    void DoPaint(CDC* dc) override;
    BOOL OnKey(UINT key) override;

    void ShowCount(int count);
    void Choose();

    UndoList m_wndList{*this};

protected:
    afx_msg int OnCreate(LPCREATESTRUCT create);
    afx_msg void OnSize(UINT type, int cx, int cy);
    DECLARE_MESSAGE_MAP()

private:
    CZynToolbarUndoButton* GetUndoButton() const
    {
        // Looked up through the menu each time and not kept; null if there is no menu or it hangs
        // on another kind of button.
        const CZynPopupMenu* menu = GetPopupMenu();
        return DYNAMIC_DOWNCAST(CZynToolbarUndoButton, menu ? menu->m_pParentButton : nullptr);
    }

    CString m_strLabel;
    CRect m_rectLabel = CRect(0, 0, 0, 0);
    int m_nLabelHeight = 0;
};

class CZynUndoPopupMenu : public CZynPopupMenu
{
    DECLARE_DYNAMIC(CZynUndoPopupMenu)

public:
    CZynUndoPopupMenu() { m_bScrollable = TRUE; } // or frames keep the wheel from it
    CZynPopupMenuBar* GetMenuBar() override { return &m_wndUndoBar; }

protected:
    afx_msg BOOL OnMouseWheel(UINT flags, short zDelta, CPoint point);
    DECLARE_MESSAGE_MAP()

private:
    UndoBar m_wndUndoBar;
};

IMPLEMENT_DYNAMIC(CZynUndoPopupMenu, CZynPopupMenu)

BEGIN_MESSAGE_MAP(CZynUndoPopupMenu, CZynPopupMenu)
ON_WM_MOUSEWHEEL()
END_MESSAGE_MAP()

BOOL CZynUndoPopupMenu::OnMouseWheel(UINT flags, short zDelta, CPoint point)
{
    UndoList& list = m_wndUndoBar.m_wndList;
    CRect rect;
    if (!list.GetSafeHwnd())
        return FALSE;
    // Wheel messages carry screen coordinates, as this rectangle does, so the point is passed on
    // unchanged.
    list.GetWindowRect(rect);
    return rect.PtInRect(point) &&
           BOOL(list.SendMessage(WM_MOUSEWHEEL, MAKEWPARAM(flags, zDelta), MAKELPARAM(point.x, point.y)));
}

// --- The list

BEGIN_MESSAGE_MAP(UndoList, CZynListBox)
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_MOUSEMOVE()
ON_WM_MOUSEWHEEL()
END_MESSAGE_MAP()

// A choice ends the menu, and the list with it.
LRESULT UndoList::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    // It has to last past the handler: OnLButtonUp calls Choose, whose WM_CLOSE is sent and not
    // posted, so control comes back into this list afterwards.
    const CZynPopupMenu::KeepAlive keep(m_bar.GetPopupMenu());
    return CZynListBox::WindowProc(message, wParam, lParam);
}

void UndoList::SelectTo(int last)
{
    if (last < 0 || last >= GetCount() || last == m_nLast)
        return;
    // Going from 5 to 2 clears 3, 4 and 5; then 0 to 2 are selected and the label gets 3. When the
    // selection grows, this loop doesn't run.
    for (int i = last + 1; i <= m_nLast; ++i)
        SetSel(i, FALSE);
    // LB_SELITEMRANGEEX selects only if its first index is below its last, so a range from 0 to 0
    // wouldn't select the first action.
    if (last == 0)
        SetSel(0, TRUE);
    else
        SendMessage(LB_SELITEMRANGEEX, 0, last);
    m_nLast = last;
    m_bar.ShowCount(last + 1);
}

void UndoList::OnMouseMove(UINT flags, CPoint point)
{
    CZynListBox::OnMouseMove(flags, point);
    SelectTo(HitTest(point.x, point.y));
}

// Another action is under the mouse then, up to which a click undoes them.
BOOL UndoList::OnMouseWheel(UINT flags, short zDelta, CPoint point)
{
    // Scrolling comes first, because HitTest has to find the items where they are afterwards. It
    // takes client coordinates, hence the conversion.
    const BOOL scrolled = CZynListBox::OnMouseWheel(flags, zDelta, point);
    ScreenToClient(&point);
    SelectTo(HitTest(point.x, point.y));
    return scrolled;
}

void UndoList::OnLButtonUp(UINT, CPoint point)
{
    const int item = HitTest(point.x, point.y);
    // A release beside the items chooses nothing and leaves the menu open.
    if (item < 0)
        return;
    SelectTo(item);
    m_bar.Choose();
}

// --- The bar

BEGIN_MESSAGE_MAP(UndoBar, CZynPopupMenuBar)
ON_WM_CREATE()
ON_WM_SIZE()
END_MESSAGE_MAP()

int UndoBar::OnCreate(LPCREATESTRUCT create)
{
    if (CZynPopupMenuBar::OnCreate(create) == -1)
        return -1;
    ModifyStyle(0, WS_CLIPCHILDREN);
    m_nLabelHeight = CZynCommonTools::GetTextHeight(this) + CZynCommonTools::ScaleByDpi(2, this);
    constexpr DWORD style = WS_CHILD | WS_VISIBLE | WS_VSCROLL | LBS_NOINTEGRALHEIGHT | LBS_HASSTRINGS |
                            LBS_OWNERDRAWFIXED | LBS_MULTIPLESEL | LBS_NOTIFY;
    if (!m_wndList.Create(style, CRect(0, 0, 0, 0), this, 1))
        return -1;
    m_wndList.ModifyStyleEx(0, WS_EX_CLIENTEDGE, SWP_FRAMECHANGED);
    m_wndList.SetFont(CZynCommonTools::GetRegularFont(this));
    const CZynToolbarUndoButton* button = GetUndoButton();
    // Without the button the bar still comes up, with an empty list.
    if (!button)
        return 0;
    for (POSITION pos = button->m_lstActions.GetHeadPosition(); pos;) {
        // The translation changes this copy; the button's list keeps the texts of the owner.
        CString text = button->m_lstActions.GetNext(pos);
        GetUILanguageManager()->TranslateString(text, CZynUILanguageManager::ControlValue);
        m_wndList.AddString(text);
    }
    return 0;
}

void UndoBar::OnSize(UINT type, int cx, int cy)
{
    CZynPopupMenuBar::OnSize(type, cx, cy);
    if (!m_wndList.GetSafeHwnd())
        return;
    const int margin = CZynCommonTools::ScaleByDpi(Margin, this);
    CRect rect(0, 0, cx, cy);
    rect.DeflateRect(margin, margin);
    m_rectLabel = rect;
    // Unscaled, a bar of 160 by 120 with a margin of 5 leaves 5 to 155 across and 5 to 115 down. A
    // label 18 high then starts at 97, and the list ends at 92. In a very low bar the list's
    // height becomes 0 and not negative.
    m_rectLabel.top = std::max(rect.top, rect.bottom - m_nLabelHeight);
    rect.bottom = std::max(rect.top, m_rectLabel.top - margin);
    m_wndList.SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOACTIVATE | SWP_NOZORDER);
}

void UndoBar::DoPaint(CDC* dc)
{
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    CRect rect;
    GetClientRect(rect);
    ::FillRect(dc->GetSafeHdc(), rect, manager->GetDialogBackBrush(this));
    if (m_strLabel.IsEmpty())
        return;
    CFont* oldFont = dc->SelectObject(CZynCommonTools::GetRegularFont(this));
    dc->SetBkMode(TRANSPARENT);
    dc->SetTextColor(manager->GetDialogTextColor(this));
    rect = m_rectLabel;
    rect.DeflateRect(1, 1);
    dc->DrawText(m_strLabel, rect, DT_CENTER | DT_VCENTER | DT_SINGLELINE);
    dc->SelectObject(oldFont);
}

void UndoBar::ShowCount(int count)
{
    const CZynResourceScope resources;
    const CZynToolbarUndoButton* button = GetUndoButton();
    // The command decides on the wording: only ID_EDIT_REDO reads as redo, and a missing button
    // reads as undo.
    const BOOL redoes = button && button->m_nID == ID_EDIT_REDO;
    CString format;
    if (count == 1) {
        m_strLabel = LoadTranslatedText(redoes ? IDS_ZYN_REDO_ONE : IDS_ZYN_UNDO_ONE);
    } else {
        format = LoadTranslatedText(redoes ? IDS_ZYN_REDO_MANY : IDS_ZYN_UNDO_MANY);
        m_strLabel.Format(format, count);
    }
    // Painted at once and not with the next WM_PAINT, so that the count keeps pace with the
    // selection.
    RedrawWindow(m_rectLabel, nullptr, RDW_UPDATENOW | RDW_ERASE | RDW_INVALIDATE);
}

BOOL UndoBar::OnKey(UINT key)
{
    const int last = m_wndList.GetLast(), count = m_wndList.GetCount();
    // With nothing selected `last` is -1, and both Down and Up go to the first action.
    int fresh = last;
    switch (key) {
    case VK_DOWN: fresh = std::min(last + 1, count - 1); break;
    case VK_UP: fresh = std::max(last - 1, 0); break;
    case VK_HOME: fresh = 0; break;
    case VK_END: fresh = count - 1; break;
    case VK_RETURN:
        if (last >= 0)
            Choose();
        return TRUE;
    default: return FALSE;
    }
    m_wndList.SelectTo(fresh);
    if (fresh < m_wndList.GetTopIndex())
        m_wndList.SetTopIndex(fresh);
    // Scrolls down line by line until the bottom of the item fits. It ends at the latest when the
    // item is the top one, even if the list is lower than a single item.
    for (CRect rect, client; fresh > m_wndList.GetTopIndex(); m_wndList.SetTopIndex(m_wndList.GetTopIndex() + 1)) {
        m_wndList.GetItemRect(fresh, rect);
        m_wndList.GetClientRect(client);
        if (rect.bottom <= client.bottom)
            break;
    }
    return TRUE;
}

void UndoBar::Choose()
{
    CZynPopupMenu* menu = GetPopupMenu();
    CZynToolbarUndoButton* button = GetUndoButton();
    if (!button)
        return;
    // The count and the handles are taken now, because closing the menu ends the list and may end
    // the button.
    const int count = m_wndList.GetLast() + 1;
    const HWND hwndMenu = *menu, hwndBar = AfxGetSafeHwnd(button->m_pWndParent);
    if (DYNAMIC_DOWNCAST(CZynPopupMenuBar, button->m_pWndParent)) {
        button->OnSelectActions(count); // the menu that holds the button ends together with this one
        if (::IsWindow(hwndMenu))
            ::SendMessageW(hwndMenu, WM_CLOSE, 0, 0);
        return;
    }
    ::SendMessageW(hwndMenu, WM_CLOSE, 0, 0);
    // Whatever the end of the menu set off, the button may have gone with it.
    auto* bar = ::IsWindow(hwndBar) ? DYNAMIC_DOWNCAST(CZynToolBar, CWnd::FromHandle(hwndBar)) : nullptr;
    // The bar is found again by its handle and the button by its place in it, before either is
    // used. If one has gone, the choice is dropped.
    if (bar && bar->ButtonToIndex(button) >= 0)
        button->OnSelectActions(count);
}

}

// --- The button

CZynToolbarUndoButton::CZynToolbarUndoButton(UINT id, LPCTSTR text, int image)
    : CZynToolbarMenuButton(id, nullptr, image < 0 ? GetCmdImage(id) : image, text)
{
}

void CZynToolbarUndoButton::OnChangeParentWnd(CWnd* parent)
{
    CZynToolbarMenuButton::OnChangeParentWnd(parent);
    // Comes after the base class, so that nothing it does there takes the arrow away.
    m_bDrawArrow = TRUE;
}

CWnd* CZynToolbarUndoButton::GetNotifiedWnd() const
{
    if (!AfxGetSafeHwnd(m_pWndParent))
        return nullptr;
    CWnd* owner = m_pWndParent->GetOwner();
    return owner ? owner : m_pWndParent->GetParent();
}

CZynPopupMenu* CZynToolbarUndoButton::CreatePopupMenu(CZynPopupMenu*)
{
    if (CZynToolBar::m_bCustomizeMode || IsDisabled() || !AfxGetSafeHwnd(m_pWndParent))
        return nullptr;
    // Each drop-down starts anew, so actions from an earlier one can't show up.
    m_nSelected = 0;
    m_lstActions.RemoveAll();
    // Kept as a handle, since the owner may destroy the bar, and this button with it, while it
    // handles the message.
    const HWND bar = m_pWndParent->m_hWnd;
    if (CWnd* owner = GetNotifiedWnd();
        owner && owner->SendMessage(ZYLM_ON_BEFORE_SHOW_UNDO_ACTIONS_LIST, m_nID, LPARAM(this)) != 0)
        return nullptr;
    // Gives null for a handle that no longer belongs to a window object. No member is read before
    // both tests have passed.
    auto* toolBar = DYNAMIC_DOWNCAST(CZynToolBar, CWnd::FromHandlePermanent(bar));
    if (!toolBar || toolBar->ButtonToIndex(this) < 0)
        return nullptr; // the owner has set up the bar anew
    return m_lstActions.IsEmpty() ? nullptr : new CZynUndoPopupMenu;
}

void CZynToolbarUndoButton::OnSelectActions(int count)
{
    // Stored before the message goes out, because the owner asks for the count while it handles
    // it.
    m_nSelected = count;
    if (CWnd* owner = GetNotifiedWnd())
        owner->SendMessage(ZYLM_ON_SELECT_UNDO_ACTIONS, m_nID, LPARAM(this));
}
