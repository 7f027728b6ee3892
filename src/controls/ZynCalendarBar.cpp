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

CZynCalendarBar::CZynCalendarBar(const COleDateTime& date, UINT nCommandId) : CZynCalendarBar()
{
    m_nCommandId = nCommandId;
    m_bNotify = FALSE;
    m_Calendar.SelectDate(date, FALSE, FALSE, FALSE);
}

CZynCalendarBar::CZynCalendarBar(const CZynCalendarBar& source, UINT nCommandId, BOOL bMultiple) : CZynCalendarBar()
{
    m_nCommandId = nCommandId;
    m_dwStyle = bMultiple ? m_dwStyle | MultipleSelection : m_dwStyle & ~DWORD(MultipleSelection);
    m_Calendar.SelectDate(source.m_Calendar.GetDate(), FALSE, FALSE, FALSE);
}

LRESULT CZynCalendarBar::Calendar::WindowProc(UINT nMessage, WPARAM wParam, LPARAM lParam)
{
    CWnd* pBar = m_hWnd ? GetParent() : nullptr;
    CZynPopupMenu::KeepAlive keep(pBar ? DYNAMIC_DOWNCAST(CZynPopupMenu, pBar->GetParent()) : nullptr);
    return CZynCalendar::WindowProc(nMessage, wParam, lParam);
}

BOOL CZynCalendarBar::Create(CWnd* pParent, DWORD dwStyle, UINT nID, BOOL bMultiple)
{
    m_dwStyle = bMultiple ? m_dwStyle | MultipleSelection : m_dwStyle & ~DWORD(MultipleSelection);
    return CZynPopupMenuBar::Create(pParent, dwStyle, nID);
}

BOOL CZynCalendarBar::CreateControl(CWnd* pParent, const RECT& rect, UINT nID, BOOL bMultiple, DWORD dwStyle)
{
    m_bBorder = TRUE;
    if (!Create(pParent, dwStyle | CBRS_ALIGN_TOP, nID, bMultiple))
        return FALSE;
    SetBarStyle(GetBarStyle() & ~(CBRS_BORDER_ANY | CBRS_GRIPPER));
    SetOwner(pParent);
    m_nCommandId = nID;
    MoveWindow(&rect);
    m_Calendar.InheritParentLook(pParent);
    return TRUE;
}

int CZynCalendarBar::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (CZynPopupMenuBar::OnCreate(lpCreateStruct) == -1)
        return -1;
    m_Calendar.EnableMultipleSelection((m_dwStyle & MultipleSelection) != 0);
    m_Calendar.EnableWeekNumbers((m_dwStyle & WeekNumbers) != 0);
    if (!m_Calendar.Create(WS_CHILD | WS_VISIBLE | (m_bBorder ? WS_BORDER : 0), CRect(0, 0, 0, 0), this, 1))
        return -1;
    SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    return 0;
}

void CZynCalendarBar::OnSize(UINT nType, int cx, int cy)
{
    CZynPopupMenuBar::OnSize(nType, cx, cy);
    if (m_Calendar.m_hWnd)
        m_Calendar.SetWindowPos(nullptr, 0, 0, cx, cy, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

void CZynCalendarBar::SetCalendarStyle(DWORD dwStyle, DWORD dwMask)
{
    m_dwStyle = (m_dwStyle & ~dwMask) | (dwStyle & dwMask);
    const BOOL bMultiple = (m_dwStyle & MultipleSelection) != 0;
    if (!bMultiple)
        m_Calendar.ClearSelectedDates(TRUE, TRUE);
    m_Calendar.EnableMultipleSelection(bMultiple);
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
    if (archive.IsStoring()) {
        archive << m_bNotify << m_nCommandId;
        return;
    }
    archive >> m_bNotify >> m_nCommandId;
    m_Calendar.RecalcLayout();
}

void CZynCalendarBar::ShowCommandMessageString(UINT)
{
    if (CWnd* pOwner = GetOwner())
        pOwner->SendMessage(WM_SETMESSAGESTRING, m_nCommandId == UINT(-1) ? UINT(AFX_IDS_IDLEMESSAGE) : m_nCommandId);
}

// The popup hands its keys over.
BOOL CZynCalendarBar::OnKey(UINT nKey)
{
    m_Calendar.SendMessage(WM_KEYDOWN, nKey);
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
    if (CWnd* pOwner = m_bNotify && m_hWnd ? GetOwner() : nullptr)
        pOwner->SendMessage(ZYLM_CALENDAR_ON_SELCHANGED, WPARAM(GetDlgCtrlID()), LPARAM(m_hWnd));
}

void CZynCalendarBar::OnCalendarDatePicked(const COleDateTime& date)
{
    if (date.m_dt != 0)
        OnDatePicked(date);
    else if (CZynPopupMenu* pMenu = GetPopupMenu())
        pMenu->SendMessage(WM_CLOSE);
}

BOOL CZynCalendarBar::OnDatePicked(const COleDateTime& date)
{
    CZynPopupMenu* pMenu = GetPopupMenu();
    if (auto* pButton = pMenu ? DYNAMIC_DOWNCAST(CZynCalendarMenuButton, pMenu->m_pParentButton) : nullptr) {
        pButton->SetDate(date, TRUE);
        CZynPopupMenuBar::InvokeCommand(pButton->m_nID, pButton);
        return TRUE;
    }
    CObList lstButtons;
    CZynToolBar::GetCommandButtons(m_nCommandId, lstButtons);
    for (POSITION pos = lstButtons.GetHeadPosition(); pos;)
        if (auto* pButton = DYNAMIC_DOWNCAST(CZynCalendarMenuButton, lstButtons.GetNext(pos)))
            pButton->SetDate(date, FALSE);
    CZynCalendarMenuButton::StoreCommandDate(m_nCommandId, date);
    if (CWnd* pOwner = GetOwner())
        pOwner->SendMessage(WM_COMMAND, m_nCommandId);
    return TRUE;
}
