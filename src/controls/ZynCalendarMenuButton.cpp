#include "controls/ZynCalendarMenuButton.h"

IMPLEMENT_SERIAL(CZynCalendarMenuButton, CZynToolbarMenuButton, VERSIONABLE_SCHEMA | 1)
IMPLEMENT_DYNAMIC(CCalendarPopup, CZynPopupMenu)

BEGIN_MESSAGE_MAP(CCalendarPopup, CZynPopupMenu)
ON_WM_CREATE()
ON_WM_KEYDOWN()
END_MESSAGE_MAP()

CZynCalendarMenuButton::CZynCalendarMenuButton() : m_Date(COleDateTime::GetCurrentTime())
{
    m_bMenuOnly = TRUE;
}

CZynCalendarMenuButton::CZynCalendarMenuButton(UINT nID, int nImage, LPCTSTR lpszText)
    : CZynToolbarMenuButton(nID, nullptr, nImage, lpszText), m_Date(COleDateTime::GetCurrentTime())
{
    m_bMenuOnly = TRUE;
}

COleDateTime CZynCalendarMenuButton::GetCommandDate(UINT nCommand)
{
    const auto found = m_mapDates.find(nCommand);
    return found == m_mapDates.end() ? COleDateTime(DATE(0)) : found->second;
}

void CZynCalendarMenuButton::SetDate(const COleDateTime& date, BOOL bNotify)
{
    m_Date = date;
    StoreCommandDate(m_nID, date);
    Redraw();
    if (!bNotify)
        return;
    CObList lstButtons;
    CZynToolBar::GetCommandButtons(m_nID, lstButtons);
    for (POSITION pos = lstButtons.GetHeadPosition(); pos;)
        if (auto* pButton = DYNAMIC_DOWNCAST(CZynCalendarMenuButton, lstButtons.GetNext(pos));
            pButton && pButton != this)
            pButton->SetDate(date, FALSE);
    CZynToolBar::ForEachToolBar([date, nCommand = m_nID](CZynToolBar& bar) {
        if (auto* pBar = DYNAMIC_DOWNCAST(CZynCalendarBar, &bar); pBar && pBar->GetCommandId() == nCommand)
            pBar->GetCalendar().SetDate(date);
    });
}

void CZynCalendarMenuButton::Serialize(CArchive& archive)
{
    CZynToolbarMenuButton::Serialize(archive);
    for (int& nValue : m_nReserved)
        archive.IsStoring() ? archive << nValue : archive >> nValue;
    if (archive.IsStoring())
        return;
    CObList lstButtons;
    CZynToolBar::GetCommandButtons(m_nID, lstButtons);
    for (POSITION pos = lstButtons.GetHeadPosition(); pos;)
        if (auto* pButton = DYNAMIC_DOWNCAST(CZynCalendarMenuButton, lstButtons.GetNext(pos));
            pButton && pButton != this)
            m_Date = pButton->m_Date;
}

void CZynCalendarMenuButton::CopyFrom(const CZynToolbarButton& other)
{
    CZynToolbarMenuButton::CopyFrom(other);
    auto* pSource = DYNAMIC_DOWNCAST(CZynCalendarMenuButton, &other);
    if (!pSource)
        return;
    m_Date = pSource->m_Date;
    StoreCommandDate(m_nID, m_Date);
    std::copy(std::begin(pSource->m_nReserved), std::end(pSource->m_nReserved), m_nReserved);
}

void CZynCalendarMenuButton::OnChangeParentWnd(CWnd* parent)
{
    CZynToolbarMenuButton::OnChangeParentWnd(parent);
    m_bDrawArrow = TRUE;
}

CZynPopupMenu* CZynCalendarMenuButton::CreatePopupMenu(CZynPopupMenu*)
{
    return new CCalendarPopup(m_Date, m_nID);
}

// --- The popup

int CCalendarPopup::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (CZynToolBar::m_bCustomizeMode && !m_bInCustomizeMode)
        return -1;
    CZynCalendar& calendar = m_Bar.GetCalendar();
    const COleDateTime date = calendar.GetDate();
    calendar.SetThemeMode();
    m_Bar.SetCalendarStyle(0x18, DWORD(-1)); // a single day, without the weeks' numbers
    if (CZynPopupMenu::OnCreate(lpCreateStruct) == -1)
        return -1;
    calendar.SetDate(date);
    return 0;
}

void CCalendarPopup::OnKeyDown(UINT nChar, UINT nRepCnt, UINT nFlags)
{
    if (nChar == VK_ESCAPE)
        CZynPopupMenu::OnKeyDown(nChar, nRepCnt, nFlags);
    else
        m_Bar.OnKey(nChar);
}

CZynToolBar* CCalendarPopup::CreateTearOffBar(CFrameWnd* pFrame, UINT nID, LPCTSTR lpszTitle)
{
    auto* pButton = DYNAMIC_DOWNCAST(CZynCalendarMenuButton, m_pParentButton);
    if (!pButton)
        return nullptr;
    auto pBar = std::make_unique<CZynCalendarBar>(m_Bar, pButton->m_nID, FALSE);
    if (!pBar->Create(pFrame,
                      WS_CHILD | WS_VISIBLE | CBRS_GRIPPER | CBRS_ALIGN_TOP | CBRS_BORDER_BOTTOM | CBRS_HIDE_INPLACE,
                      nID, FALSE))
        return nullptr;
    pBar->SetWindowText(lpszTitle);
    pBar->SetBarStyle(pBar->GetBarStyle() | CBRS_TOOLTIPS | CBRS_FLYBY);
    pBar->EnableDocking(CBRS_ALIGN_ANY);
    return pBar.release();
}
