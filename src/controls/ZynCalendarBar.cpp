/*
 * Puts a calendar window inside a popup menu bar and turns what the calendar reports into messages
 * and commands. The constructors and Create only set members; OnCreate hands them to the calendar
 * as it makes its window, and OnSize keeps that window filling the bar. A picked day passes from
 * OnCalendarDatePicked to OnDatePicked, which serves the popup's button if there is one and
 * otherwise the owner.
 */
#include "controls/ZynCalendarBar.h"

#include "controls/ZynCalendarMenuButton.h"
#include "core/ZynMessages.h"

namespace
{

constexpr int Spacing = 2; // around the month

}

IMPLEMENT_SERIAL(CZynCalendarBar, CZynPopupMenuBar, VERSIONABLE_SCHEMA | 1)

BEGIN_MESSAGE_MAP(CZynCalendarBar, CZynPopupMenuBar)
ON_WM_CREATE()
ON_WM_SIZE()
END_MESSAGE_MAP()

CZynCalendarBar::CZynCalendarBar()
{
    m_bLocked = TRUE;
    m_bNoImageColumn = TRUE;
    m_Calendar.m_pHost = this;
}

CZynCalendarBar::CZynCalendarBar(const COleDateTime& date, UINT commandId) : CZynCalendarBar()
{
    m_nCommandId = commandId;
    m_bNotify = FALSE;
    m_Calendar.SelectDate(date, FALSE, FALSE, FALSE);
}

CZynCalendarBar::CZynCalendarBar(const CZynCalendarBar& source, UINT commandId, BOOL multiple) : CZynCalendarBar()
{
    m_nCommandId = commandId;
    // m_dwStyle still holds DefaultStyle here, 27, in which the bit 4 is clear: multiple selection
    // makes it 31, single selection leaves 27.
    m_dwStyle = multiple ? m_dwStyle | MultipleSelection : m_dwStyle & ~DWORD(MultipleSelection);
    m_Calendar.SelectDate(source.m_Calendar.GetDate(), FALSE, FALSE, FALSE);
}

LRESULT CZynCalendarBar::Calendar::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    CWnd* bar = m_hWnd ? GetParent() : nullptr;
    // A click handled below can close the popup that holds the bar, so the popup is held until the
    // message is done. Outside a popup the cast gives null.
    CZynPopupMenu::KeepAlive keep(bar ? DYNAMIC_DOWNCAST(CZynPopupMenu, bar->GetParent()) : nullptr);
    return CZynCalendar::WindowProc(message, wParam, lParam);
}

BOOL CZynCalendarBar::Create(CWnd* parent, DWORD style, UINT id, BOOL multiple)
{
    // Must precede the base call, because OnCreate runs inside it and reads m_dwStyle.
    // CreateControl sets m_bBorder early for the same reason.
    m_dwStyle = multiple ? m_dwStyle | MultipleSelection : m_dwStyle & ~DWORD(MultipleSelection);
    return CZynPopupMenuBar::Create(parent, style, id);
}

BOOL CZynCalendarBar::CreateControl(CWnd* parent, const RECT& rect, UINT id, BOOL multiple, DWORD style)
{
    m_bBorder = TRUE;
    if (!Create(parent, style | CBRS_ALIGN_TOP, id, multiple))
        return FALSE;
    SetBarStyle(GetBarStyle() & ~(CBRS_BORDER_ANY | CBRS_GRIPPER));
    SetOwner(parent);
    m_nCommandId = id;
    MoveWindow(&rect);
    m_Calendar.InheritParentLook(parent);
    return TRUE;
}

int CZynCalendarBar::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynPopupMenuBar::OnCreate(createStruct) == -1)
        return -1;
    m_Calendar.EnableMultipleSelection((m_dwStyle & MultipleSelection) != 0);
    m_Calendar.EnableWeekNumbers((m_dwStyle & WeekNumbers) != 0);
    if (!m_Calendar.Create(WS_CHILD | WS_VISIBLE | (m_bBorder ? WS_BORDER : 0), CRect(0, 0, 0, 0), this, 1))
        return -1;
    SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    return 0;
}

void CZynCalendarBar::OnSize(UINT type, int cx, int cy)
{
    CZynPopupMenuBar::OnSize(type, cx, cy);
    // The bar can be sized before its calendar has a window.
    if (m_Calendar.m_hWnd)
        m_Calendar.SetWindowPos(nullptr, 0, 0, cx, cy, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

void CZynCalendarBar::SetCalendarStyle(DWORD style, DWORD mask)
{
    // Bits outside the mask stay: style 0 with mask 2 turns 27 into 25, which hides the week
    // numbers and nothing else.
    m_dwStyle = (m_dwStyle & ~mask) | (style & mask);
    const BOOL multiple = (m_dwStyle & MultipleSelection) != 0;
    if (!multiple)
        m_Calendar.ClearSelectedDates(TRUE, TRUE);
    m_Calendar.EnableMultipleSelection(multiple);
    m_Calendar.EnableWeekNumbers((m_dwStyle & WeekNumbers) != 0);
    m_Calendar.RecalcLayout();
}

CSize CZynCalendarBar::GetPopupBarSize(BOOL)
{
    return m_Calendar.GetIdealSize() + CSize(2 * Spacing, 2 * Spacing);
}

void CZynCalendarBar::Serialize(CArchive& archive)
{
    CZynPopupMenuBar::Serialize(archive);
    // Reading must follow the order of writing. Date and style are not part of what is stored
    // here.
    if (archive.IsStoring()) {
        archive << m_bNotify << m_nCommandId;
        return;
    }
    archive >> m_bNotify >> m_nCommandId;
    m_Calendar.RecalcLayout();
}

void CZynCalendarBar::ShowCommandMessageString(UINT)
{
    if (CWnd* owner = GetOwner())
        owner->SendMessage(WM_SETMESSAGESTRING, m_nCommandId == UINT(-1) ? UINT(AFX_IDS_IDLEMESSAGE) : m_nCommandId);
}

// The popup hands its keys over.
BOOL CZynCalendarBar::OnKey(UINT key)
{
    m_Calendar.SendMessage(WM_KEYDOWN, key);
    return TRUE;
}

// --- What the calendar tells

BOOL CZynCalendarBar::OnCalendarSelectionChanged()
{
    OnSelectionChanged();
    return TRUE;
}

void CZynCalendarBar::OnSelectionChanged()
{
    // Tells the owner only if notifying is on and the bar has a window, as the message carries its
    // id and handle.
    if (CWnd* owner = m_bNotify && m_hWnd ? GetOwner() : nullptr)
        owner->SendMessage(ZYLM_CALENDAR_ON_SELCHANGED, WPARAM(GetDlgCtrlID()), LPARAM(m_hWnd));
}

void CZynCalendarBar::OnCalendarDatePicked(const COleDateTime& date)
{
    // A date of exactly zero means that nothing was picked: it closes the popup, if any, and sends
    // no command.
    if (date.m_dt != 0)
        OnDatePicked(date);
    else if (CZynPopupMenu* menu = GetPopupMenu())
        menu->SendMessage(WM_CLOSE);
}

BOOL CZynCalendarBar::OnDatePicked(const COleDateTime& date)
{
    CZynPopupMenu* menu = GetPopupMenu();
    if (auto* button = menu ? DYNAMIC_DOWNCAST(CZynCalendarMenuButton, menu->m_pParentButton) : nullptr) {
        // The button takes the date before its command runs. This path returns early, so the owner
        // gets no second WM_COMMAND from below.
        button->SetDate(date, TRUE);
        CZynPopupMenuBar::InvokeCommand(button->m_nID, button);
        return TRUE;
    }
    CObList buttons;
    // Without such a button, all calendar buttons of this command take the date, and it is stored,
    // before the owner hears of the command.
    CZynToolBar::GetCommandButtons(m_nCommandId, buttons);
    for (POSITION pos = buttons.GetHeadPosition(); pos;)
        if (auto* button = DYNAMIC_DOWNCAST(CZynCalendarMenuButton, buttons.GetNext(pos)))
            button->SetDate(date, FALSE);
    CZynCalendarMenuButton::StoreCommandDate(m_nCommandId, date);
    if (CWnd* owner = GetOwner())
        owner->SendMessage(WM_COMMAND, m_nCommandId);
    return TRUE;
}
