/*
 * Drops a calendar from a toolbar button and keeps the chosen date in step across everything that
 * shows the same command. Each button holds its own date, while a static map holds the latest by
 * command ID; SetDate writes both and then passes the date to the command's other buttons and
 * calendar bars. The popup gets the button's date when it is made, and a torn-off bar is built
 * from the popup's bar.
 */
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

CZynCalendarMenuButton::CZynCalendarMenuButton(UINT id, int image, LPCTSTR text)
    : CZynToolbarMenuButton(id, nullptr, image, text), m_Date(COleDateTime::GetCurrentTime())
{
    m_bMenuOnly = TRUE;
}

COleDateTime CZynCalendarMenuButton::GetCommandDate(UINT command)
{
    const auto found = m_mapDates.find(command);
    return found == m_mapDates.end() ? COleDateTime(DATE(0)) : found->second;
}

void CZynCalendarMenuButton::SetDate(const COleDateTime& date, BOOL notify)
{
    m_Date = date;
    StoreCommandDate(m_nID, date);
    Redraw();
    if (!notify)
        return;
    CObList buttons;
    CZynToolBar::GetCommandButtons(m_nID, buttons);
    // The others are called with FALSE, so they store and redraw but don't look for their siblings
    // in turn; two buttons would otherwise call each other without end.
    for (POSITION pos = buttons.GetHeadPosition(); pos;)
        if (auto* button = DYNAMIC_DOWNCAST(CZynCalendarMenuButton, buttons.GetNext(pos)); button && button != this)
            button->SetDate(date, FALSE);
    CZynToolBar::ForEachToolBar([date, nCommand = m_nID](CZynToolBar& bar) {
        if (auto* calendarBar = DYNAMIC_DOWNCAST(CZynCalendarBar, &bar);
            calendarBar && calendarBar->GetCommandId() == nCommand)
            calendarBar->GetCalendar().SetDate(date);
    });
}

void CZynCalendarMenuButton::Serialize(CArchive& archive)
{
    CZynToolbarMenuButton::Serialize(archive);
    for (int& value : m_nReserved)
        archive.IsStoring() ? archive << value : archive >> value;
    if (archive.IsStoring())
        return;
    // No date is read here: a loaded button takes it from the other buttons of its command, the
    // last one found winning, and keeps its own if there are none.
    CObList buttons;
    CZynToolBar::GetCommandButtons(m_nID, buttons);
    for (POSITION pos = buttons.GetHeadPosition(); pos;)
        if (auto* button = DYNAMIC_DOWNCAST(CZynCalendarMenuButton, buttons.GetNext(pos)); button && button != this)
            m_Date = button->m_Date;
}

void CZynCalendarMenuButton::CopyFrom(const CZynToolbarButton& other)
{
    CZynToolbarMenuButton::CopyFrom(other);
    auto* source = DYNAMIC_DOWNCAST(CZynCalendarMenuButton, &other);
    if (!source)
        return;
    m_Date = source->m_Date;
    StoreCommandDate(m_nID, m_Date);
    std::copy(std::begin(source->m_nReserved), std::end(source->m_nReserved), m_nReserved);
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

int CCalendarPopup::OnCreate(LPCREATESTRUCT createStruct)
{
    // Failing WM_CREATE stops the window's creation, so no calendar opens during customizing
    // unless the flag allows it.
    if (CZynToolBar::m_bCustomizeMode && !m_bInCustomizeMode)
        return -1;
    CZynCalendar& calendar = m_Bar.GetCalendar();
    // Read before the style changes and the base creation and set again after them, so the
    // calendar opens on this date whatever they do to it.
    const COleDateTime date = calendar.GetDate();
    calendar.SetThemeMode();
    m_Bar.SetCalendarStyle(0x18, DWORD(-1)); // a single day, without the weeks' numbers
    if (CZynPopupMenu::OnCreate(createStruct) == -1)
        return -1;
    calendar.SetDate(date);
    return 0;
}

void CCalendarPopup::OnKeyDown(UINT character, UINT repCnt, UINT flags)
{
    // Return picks the date only while no month picker is open; otherwise it goes to the bar like
    // other keys.
    if (character == VK_ESCAPE)
        CZynPopupMenu::OnKeyDown(character, repCnt, flags);
    else if (character == VK_RETURN && !m_Bar.GetCalendar().m_hwndMonthPicker)
        m_Bar.OnDatePicked(m_Bar.GetCalendar().GetDate());
    else
        m_Bar.OnKey(character);
}

CZynToolBar* CCalendarPopup::CreateTearOffBar(CFrameWnd* frame, UINT id, LPCTSTR title)
{
    auto* button = DYNAMIC_DOWNCAST(CZynCalendarMenuButton, m_pParentButton);
    if (!button)
        return nullptr;
    // Owned here until the end, so a failed Create frees the bar; release() then hands it to the
    // caller.
    auto bar = std::make_unique<CZynCalendarBar>(m_Bar, button->m_nID, FALSE);
    if (!bar->Create(frame,
                     WS_CHILD | WS_VISIBLE | CBRS_GRIPPER | CBRS_ALIGN_TOP | CBRS_BORDER_BOTTOM | CBRS_HIDE_INPLACE, id,
                     FALSE))
        return nullptr;
    bar->SetWindowText(title);
    bar->SetBarStyle(bar->GetBarStyle() | CBRS_TOOLTIPS | CBRS_FLYBY);
    bar->EnableDocking(CBRS_ALIGN_ANY);
    return bar.release();
}
