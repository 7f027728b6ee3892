// The buttons as screen readers and other programs see them.
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "core/AccessibleChildren.h"
#include "core/ZynSystemInfo.h"

// Gives screen readers a view of the buttons and answers the messages that other programs send to
// a system toolbar. Accessibility calls name a button by a one-based child number that counts only
// visible buttons, while the toolbar messages use the plain list index or the command, so the two
// numberings part as soon as a button is hidden. GetAccChildButton and GetAccChildId translate
// between them. Data queries, focus events and hit tests refill the shared m_accData.
LONG CZynToolBar::GetAccChildCount()
{
    int count = 0;
    for (POSITION pos = m_Buttons.GetHeadPosition(); pos;)
        count += static_cast<CZynToolbarButton*>(m_Buttons.GetNext(pos))->IsVisibleButton() ? 1 : 0;
    return count;
}

// With buttons shown, hidden and shown, child 2 skips the hidden one and gives the third. A child
// of 0 or one beyond the count gives null.
CZynToolbarButton* CZynToolBar::GetAccChildButton(int child) const
{
    for (POSITION pos = m_Buttons.GetHeadPosition(); pos;) {
        auto* button = static_cast<CZynToolbarButton*>(m_Buttons.GetNext(pos));
        if (button->IsVisibleButton() && --child == 0)
            return button;
    }
    return nullptr;
}

int CZynToolBar::GetAccChildId(int index) const
{
    const CZynToolbarButton* wanted = GetButton(index);
    int child = 0;
    // A hidden or unknown button ends the loop before its first pass, and the 0 returned is no
    // button's number.
    for (POSITION pos = m_Buttons.GetHeadPosition(); wanted && wanted->IsVisibleButton() && pos;) {
        const auto* button = static_cast<CZynToolbarButton*>(m_Buttons.GetNext(pos));
        child += button->IsVisibleButton() ? 1 : 0;
        if (button == wanted)
            return child;
    }
    return 0;
}

BOOL CZynToolBar::OnSetAccData(long child)
{
    // Cleared first, so that an unknown child doesn't leave the previous child's data behind.
    m_accData = CZynAccessibilityData();
    CZynToolbarButton* button = GetAccChildButton(int(child));
    return button && button->FillAccessibilityData(this, m_accData);
}

void CZynToolBar::NotifyAccFocus(int index)
{
    CZynToolbarButton* button = GetButton(index);
    if (!SystemInfo().m_bAccessibilitySupport || !button)
        return;
    button->FillAccessibilityData(this, m_accData);
    // Child 0 would name the bar itself, so a hidden button isn't announced.
    if (const int child = GetAccChildId(index); child > 0)
        SystemInfo().NotifyWinEvent(EVENT_OBJECT_FOCUS, m_hWnd, OBJID_CLIENT, child);
}

namespace
{
bool IsNumber(const VARIANT& child)
{
    return child.vt == VT_I4;
}

bool IsBarItself(const VARIANT& child)
{
    return IsNumber(child) && child.lVal == CHILDID_SELF;
}
}

HRESULT CZynToolBar::get_accChild(VARIANT, IDispatch** result)
{
    // S_FALSE with a null object tells the client to ask the bar about this child by number.
    if (result)
        *result = nullptr;
    return S_FALSE;
}

HRESULT CZynToolBar::get_accRole(VARIANT child, VARIANT* role)
{
    return role && IsBarItself(child) ? Answer(role, ROLE_SYSTEM_CLIENT) : CZynBaseToolBar::get_accRole(child, role);
}

HRESULT CZynToolBar::get_accState(VARIANT child, VARIANT* state)
{
    return state && IsBarItself(child) ? Answer(state, IsVisible() ? 0 : STATE_SYSTEM_INVISIBLE)
                                       : CZynBaseToolBar::get_accState(child, state);
}

HRESULT CZynToolBar::accNavigate(LONG direction, VARIANT start, VARIANT* end)
{
    if (!end)
        return E_INVALIDARG;
    end->vt = VT_EMPTY;
    if (!IsNumber(start))
        return S_FALSE;
    return StepToChild(direction, start.lVal, GetAccChildCount(), end);
}

HRESULT CZynToolBar::HitTestAccChild(CPoint point, VARIANT* result)
{
    int child = 0;
    for (POSITION pos = m_Buttons.GetHeadPosition(); pos;) {
        auto* button = static_cast<CZynToolbarButton*>(m_Buttons.GetNext(pos));
        if (!button->IsVisibleButton())
            continue;
        // Counted before the layout and position tests, so that the number agrees with
        // GetAccChildButton.
        child++;
        if (button->m_bHiddenByLayout || !button->GetRect().PtInRect(point))
            continue;
        button->FillAccessibilityData(this, m_accData);
        IAccessible* own = button->GetAccessibleObject();
        if (!own)
            return Answer(result, child);
        result->vt = VT_DISPATCH;
        result->pdispVal = own;
        return S_OK;
    }
    return S_FALSE;
}

HRESULT CZynToolBar::accDoDefaultAction(VARIANT child)
{
    if (!IsNumber(child))
        return E_INVALIDARG;
    CZynToolbarButton* button = GetAccChildButton(child.lVal);
    if (!button || button->IsDisabled())
        return S_FALSE;
    // Without a command the click itself is the action. Otherwise the id is read before OnClickUp
    // runs, and the command is sent only if that returns FALSE.
    if (!button->HasCommand())
        button->OnClick(this, FALSE);
    else if (const UINT command = button->m_nID; !button->OnClickUp())
        SendButtonCommand(command, FALSE);
    return S_OK;
}

// --- Messages of the system's toolbars

LRESULT CZynToolBar::OnGetButtonCount(WPARAM, LPARAM)
{
    return GetCount();
}

LRESULT CZynToolBar::OnGetItemRect(WPARAM index, LPARAM rect)
{
    if (!rect)
        return FALSE;
    CRect found;
    GetItemRect(int(index), found);
    *reinterpret_cast<RECT*>(rect) = found;
    return TRUE;
}

LRESULT CZynToolBar::OnGetButton(WPARAM index, LPARAM result)
{
    const CZynToolbarButton* button = GetButton(int(index));
    if (!button || !result)
        return FALSE;
    auto& data = *reinterpret_cast<TBBUTTON*>(result);
    data = TBBUTTON();
    data.idCommand = int(button->m_nID);
    data.fsStyle = BYTE(button->m_nStyle);
    // One number holds both parts: a style of 0x00040002 gives 2 for fsStyle and 4 for fsState.
    data.fsState = BYTE(button->m_nStyle >> 16);
    return TRUE;
}

// The length returned leaves out the terminator, and a null buffer only asks for it; a buffer
// needs room for one character more.
LRESULT CZynToolBar::OnGetButtonText(WPARAM command, LPARAM buffer)
{
    const CZynToolbarButton* button = FindButton(UINT(command));
    const CString text = button ? button->m_strText : CString();
    if (buffer)
        std::copy_n(LPCTSTR(text), text.GetLength() + 1, reinterpret_cast<LPWSTR>(buffer));
    return text.GetLength();
}
