/*
 * Hosts a date or time picker on a toolbar button and keeps its value in step with the other
 * buttons of the same command. The value lives in m_Value and m_bNoValue; the ReadValue functions
 * fetch it from a control and the WriteValue functions show it there. A change reaches
 * NotifyCommand, which reads the window and hands the value to the twins through SendValueTo,
 * while m_bSynchronising keeps them from sending it back. OnChangeParentWnd creates the window
 * once a parent has a handle, and saves the old window's value first. The dialog gets a second
 * control, whose value comes back through ApplyContentResult.
 */
#include "bars/toolbars/ZynToolbarDateTimeCtrl.h"

#include <algorithm>
#include <utility>

#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "controls/ZynDateTimeCtrl.h"
#include "core/ZynAccessible.h"
#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "core/ZynXmlDocument.h"
#include "theme/ZynVisualManager.h"

// --- The system's picker

IMPLEMENT_DYNAMIC(CZynDateTimeCtrlWin, CDateTimeCtrl)

BEGIN_MESSAGE_MAP(CZynDateTimeCtrlWin, CDateTimeCtrl)
ON_NOTIFY_REFLECT(DTN_DATETIMECHANGE, &CZynDateTimeCtrlWin::OnDateTimeChange)
ON_NOTIFY_REFLECT(DTN_DROPDOWN, &CZynDateTimeCtrlWin::OnDropDown)
ON_NOTIFY_REFLECT(DTN_CLOSEUP, &CZynDateTimeCtrlWin::OnCloseUp)
END_MESSAGE_MAP()

void CZynDateTimeCtrlWin::NotifyOwner()
{
    // The message is posted, so the command is handled after the picker has returned from its own
    // notification. The high word is 0, a code that NotifyCommand lets through as a change.
    if (CWnd* owner = GetOwner())
        owner->PostMessage(WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(), 0), LPARAM(m_hWnd));
}

void CZynDateTimeCtrlWin::OnDateTimeChange(NMHDR*, LRESULT* result)
{
    *result = 0;
    // With the calendar open nothing is sent from here, or each step through the days would raise
    // the command.
    if (!m_bDroppedDown)
        NotifyOwner();
}

void CZynDateTimeCtrlWin::OnDropDown(NMHDR*, LRESULT* result)
{
    *result = 0;
    m_bDroppedDown = TRUE;
}

void CZynDateTimeCtrlWin::OnCloseUp(NMHDR*, LRESULT* result)
{
    *result = 0;
    m_bDroppedDown = FALSE;
    // This is sent even if the date stayed the same, as nothing here compares it with the old one.
    NotifyOwner();
}

// --- The button

IMPLEMENT_SERIAL(CZynToolbarDateTimeCtrl, CZynToolbarButton, 1)

namespace
{

constexpr int DefaultWidth = 100;
constexpr int Margin = 3;
constexpr int FirstYear = 1970, LastYear = 2037; // of a CTime as it is stored

int GetDefaultWidth()
{
    // Otherwise it is scaled whenever it is used.
    return CZynToolbarButton::m_bNormalizeDpi ? DefaultWidth : CZynCommonTools::ScaleByDpi(DefaultWidth, nullptr);
}

// A date that is invalid or lies outside FirstYear to LastYear is replaced by the current time,
// not by the nearest limit: 5 May 2040 becomes now, not the end of 2037. CZynToolbarDateTimeCtrl2
// writes the full date after this one.
CTime ToStoredTime(const COleDateTime& date)
{
    SYSTEMTIME time{};
    if (!date.GetAsSystemTime(time) || time.wYear < FirstYear || time.wYear > LastYear)
        return CTime::GetCurrentTime();
    return CTime(time);
}

// A CTime that has no system time gives the current time, so callers get a usable date in either
// case.
COleDateTime ToDate(const CTime& time)
{
    SYSTEMTIME value{};
    return time.GetAsSystemTime(value) ? COleDateTime(value) : COleDateTime::GetCurrentTime();
}

}

CZynToolbarDateTimeCtrl::CZynToolbarDateTimeCtrl()
    : m_nWidth(GetDefaultWidth()), m_Value(COleDateTime::GetCurrentTime())
{
}

// WS_CHILD and WS_VISIBLE are added whatever the caller passes, because the system picker is
// created with this style as a child of the bar.
CZynToolbarDateTimeCtrl::CZynToolbarDateTimeCtrl(UINT id, int image, DWORD style, int width)
    : CZynToolbarButton(id, image), m_dwDateTimeStyle(style | WS_CHILD | WS_VISIBLE),
      m_nWidth(width ? width : GetDefaultWidth()), m_Value(COleDateTime::GetCurrentTime())
{
}

CZynToolbarDateTimeCtrl::~CZynToolbarDateTimeCtrl()
{
    DestroyControl();
}

// --- The window

void CZynToolbarDateTimeCtrl::DestroyControl()
{
    // m_pWnd is emptied before the window goes, so a call that comes back during DestroyWindow
    // finds GetHwnd null. The local pointer then frees the object. Destroying the window here, not
    // in the destructor of CWnd, lets the control's own handlers still run.
    if (auto window = std::exchange(m_pWnd, nullptr); AfxGetSafeHwnd(window.get()))
        window->DestroyWindow();
}

CZynDateTimeCtrlWin* CZynToolbarDateTimeCtrl::CreateDateTimeCtrl(CWnd* parent, const CRect& rect)
{
    auto control = std::make_unique<CZynDateTimeCtrlWin>();
    // ListStyle is a bit of this class and not one of the DTS_ styles, so the system control must
    // not see it. If Create fails, the unique_ptr frees the object.
    return control->Create(m_dwDateTimeStyle & ~ListStyle, rect, parent, m_nID) ? control.release() : nullptr;
}

CZynDateTimeCtrl* CZynToolbarDateTimeCtrl::CreateThemedDateTimeCtrl(CWnd* parent, const CRect& rect)
{
    using Control = CZynDateTimeCtrl;
    auto control = std::make_unique<Control>();
    control->SetAutoResize(FALSE);
    // The button's style is not passed on here; the lines below translate its bits into options of
    // the themed control.
    if (!control->Create(u"", WS_CHILD | WS_VISIBLE | WS_BORDER, rect, parent, m_nID))
        return nullptr;

    // A button shows a time or a date, not both. With DTS_TIMEFORMAT it gets hours to seconds and
    // no drop button, otherwise a date that can be dropped down.
    WORD options = IsTime() ? Control::ShowTime | Control::ShowSeconds : Control::ShowDate | Control::DropButton;
    if (!IsTime()) {
        control->m_nMonthFormat =
            m_dwDateTimeStyle & DTS_LONGDATEFORMAT ? Control::LongMonth : Control::MonthFromLocale;
        // CZynToolbarDateTimeCtrl2 answers FALSE here, which leaves its control without these
        // limits.
        if (LimitsToTimeRange()) {
            // The range begins on 2 January because in time zones ahead of UTC local midnight of 1
            // January 1970 lies before the first moment of a CTime.
            control->SetMinDate(COleDateTime(FirstYear, 1, 2, 0, 0, 0));
            control->SetMaxDate(COleDateTime(LastYear, 12, 31, 23, 59, 59));
        }
    }
    if (m_dwDateTimeStyle & DTS_UPDOWN)
        options |= Control::SpinButton;
    if (m_dwDateTimeStyle & DTS_SHOWNONE)
        options |= Control::ShowCheckBox;
    if (m_dwDateTimeStyle & ListStyle) {
        control->SetListMode();
        options |= Control::ListDropDown;
    }
    // Clock24 is named only in the second argument, as nothing above puts it into options.
    control->SetState(options, Control::SpinButton | Control::ShowDate | Control::ShowTime | Control::ShowCheckBox |
                                   Control::DropButton | Control::Clock24 | Control::ShowSeconds |
                                   Control::ListDropDown);
    control->SetThemedLook(TRUE);
    return control.release();
}

// Serves the bar and the dialog alike, so both controls start with the value held by the button.
// Null means that creation failed; otherwise the caller takes over the control.
CWnd* CZynToolbarDateTimeCtrl::CreateControl(CWnd* parent, const CRect& rect)
{
    CWnd* control = m_bThemedControl ? static_cast<CWnd*>(CreateThemedDateTimeCtrl(parent, rect))
                                     : static_cast<CWnd*>(CreateDateTimeCtrl(parent, rect));
    if (control)
        WriteValueToCtrl(control);
    return control;
}

// The height follows the font and not the bar: a text height of 16 and a scaled margin of 3 give
// 19.
int CZynToolbarDateTimeCtrl::GetControlHeight() const
{
    return CZynCommonTools::GetTextHeight(m_pWndParent) + CZynCommonTools::ScaleByDpi(Margin, m_pWndParent);
}

// Changing the parent replaces the window, with m_Value carrying the date across. Without a usable
// parent the button stays without a window but keeps its value.
void CZynToolbarDateTimeCtrl::OnChangeParentWnd(CWnd* parent)
{
    CZynToolbarButton::OnChangeParentWnd(parent);
    if (GetHwnd()) {
        if (m_pWnd->GetParent() == parent)
            return;
        // What the user entered may be only in the window, so it is read before DestroyControl.
        ReadValueFromWindow();
    }
    DestroyControl();
    if (!AfxGetSafeHwnd(parent))
        return;
    // This place is provisional. OnMove sets the final one, but it does nothing as long as the
    // window is not visible.
    CRect rect = m_rect;
    rect.DeflateRect(2, 0);
    rect.bottom = rect.top + GetControlHeight();
    m_pWnd.reset(CreateControl(parent, rect));
    if (!GetHwnd())
        return;
    OnMove();
    OnGlobalFontsChanged();
    // A new window starts enabled, so the state of the button has to be applied again.
    if (IsCustomizing() || IsDisabled())
        EnableWindow(FALSE);
}

BOOL CZynToolbarDateTimeCtrl::OnDpiChanged(UINT, UINT)
{
    OnGlobalFontsChanged(); // what is being typed stays in the window
    OnMove();
    return FALSE;
}

void CZynToolbarDateTimeCtrl::OnGlobalFontsChanged()
{
    if (GetHwnd())
        m_pWnd->SetFont(CZynCommonTools::GetRegularFont(m_pWndParent));
}

void CZynToolbarDateTimeCtrl::ShowControl(BOOL show)
{
    // The comparison needs show to be exactly TRUE or FALSE; another nonzero value would never
    // equal the answer of IsWindowVisible.
    if (!GetHwnd() || IsWindowVisible() == show)
        return;
    if (!show)
        ReleaseFocus(); // while the window can still give it away
    m_pWnd->ShowWindow(show ? SW_SHOWNOACTIVATE : SW_HIDE);
}

void CZynToolbarDateTimeCtrl::OnShow(BOOL show)
{
    // On a vertical bar there is no room for the picker, so its window stays hidden and OnDraw
    // paints an ordinary button.
    const BOOL visible = show && m_bHorz;
    // The window is shown before OnMove, which returns at once for a hidden one.
    ShowControl(visible);
    if (visible)
        OnMove();
    if (show && m_bOnGlass)
        SetOnGlass(TRUE);
}

void CZynToolbarDateTimeCtrl::SetStyle(UINT style)
{
    m_nStyle = style;
    // The window is disabled while the bar is being customized, too. EnableWindow is called only
    // if the window is in the other state.
    const BOOL enable = !IsCustomizing() && !IsDisabled();
    if (GetHwnd() && m_pWnd->IsWindowEnabled() != enable)
        EnableWindow(enable);
}

BOOL CZynToolbarDateTimeCtrl::IsListDroppedDown() const
{
    // DTM_GETMONTHCAL returns the handle of the calendar, which is null while it is closed. For
    // the themed control the answer is FALSE, since only the system picker is asked.
    return DYNAMIC_DOWNCAST(CZynDateTimeCtrlWin, m_pWnd.get()) && m_pWnd->SendMessage(DTM_GETMONTHCAL);
}

void CZynToolbarDateTimeCtrl::OnCancelMode()
{
    // The picker closes its calendar on Escape, so the key is sent to it as if it had been typed.
    if (IsListDroppedDown())
        m_pWnd->SendMessage(WM_KEYDOWN, VK_ESCAPE);
}

// --- Place and size

void CZynToolbarDateTimeCtrl::MeasureText(CDC* dc, int width)
{
    // A height of 0 also tells OnMove that there is no text below and that the control is to be
    // centred.
    m_sizeText = CSize(0, 0);
    if (!m_bTextBelow || m_strText.IsEmpty())
        return;
    // The width is fixed and the height practically open, so DT_CALCRECT can wrap the text into as
    // many lines as it needs.
    CRect textRect(0, 0, width, 32767);
    dc->DrawText(GetDisplayText(), textRect, DT_CALCRECT | DT_WORDBREAK | DT_CENTER);
    m_sizeText = textRect.Size();
}

// Gives the button its own width and a height that holds the control, a margin and the text below.
// With a default height of 20, a control of 19 and a margin of 3 the height is max(20, 22) = 22;
// 14 of text below make it 36.
CSize CZynToolbarDateTimeCtrl::OnCalculateSize(CDC* dc, const CSize& defaultSize, BOOL horz)
{
    m_sizeText = CSize(0, 0);
    m_bHorz = horz;
    if (!m_bVisible || !horz) {
        ShowControl(FALSE);
        return m_bVisible ? CZynToolbarButton::OnCalculateSize(dc, defaultSize, horz) : CSize(0, 0);
    }
    // A button hidden by the layout is still measured, but its window is not brought back.
    if (!m_bHiddenByLayout)
        ShowControl(TRUE);
    // Under m_bNormalizeDpi m_nWidth is kept unscaled. It is scaled only once there is a parent
    // window to take the DPI from.
    const BOOL scaled = m_bNormalizeDpi && AfxGetSafeHwnd(m_pWndParent);
    const int width = scaled ? CZynCommonTools::ScaleByDpi(m_nWidth, m_pWndParent) : m_nWidth;
    const int least = GetControlHeight() + CZynCommonTools::ScaleByDpi(Margin, m_pWndParent);
    MeasureText(dc, width);
    return CSize(width, std::max(int(defaultSize.cy), least) + m_sizeText.cy);
}

void CZynToolbarDateTimeCtrl::OnMove()
{
    if (IsWindowHidden())
        return;
    const int height = GetControlHeight(), margin = CZynCommonTools::ScaleByDpi(Margin, m_pWndParent);
    // With text below the control sits near the top, otherwise in the middle: a button 30 high and
    // a control of 19 give (30 - 19) / 2 = 5. The lower bound of 0 keeps it from starting above a
    // button that is too low.
    const int offset = m_sizeText.cy ? margin / 2 : std::max(0, (m_rect.Height() - height) / 2);
    m_pWnd->SetWindowPos(nullptr, m_rect.left + margin, m_rect.top + offset, m_rect.Width() - 2 * margin, height,
                         SWP_NOACTIVATE | SWP_NOZORDER | SWP_NOCOPYBITS); // its neighbours may have passed over it
}

void CZynToolbarDateTimeCtrl::OnSize(int width)
{
    // m_nWidth gets the normalized length because OnCalculateSize may scale it again, while m_rect
    // takes the pixels as given.
    m_nWidth = NormalizeLength(width);
    m_rect.right = m_rect.left + width;
    if (AfxGetSafeHwnd(m_pWndParent)) {
        // A new width can wrap the text below differently, so it is measured again with the font
        // of the bar. The old font goes back into the DC before the DC is released.
        CClientDC dc(m_pWndParent);
        CFont* oldFont = dc.SelectObject(CZynCommonTools::GetRegularFont(m_pWndParent));
        MeasureText(&dc, width);
        dc.SelectObject(oldFont);
    }
    OnMove();
}

// --- Drawing

void CZynToolbarDateTimeCtrl::OnDraw(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL horz, BOOL customize,
                                     BOOL highlight, BOOL border, BOOL grayDisabled)
{
    // A visible picker paints itself and leaves only the text below to do. Without one the base
    // class draws a plain button.
    if (IsWindowHidden()) {
        CZynToolbarButton::OnDraw(dc, rect, images, horz, customize, highlight, border, grayDisabled);
        return;
    }
    if (m_bTextBelow && horz && !m_strText.IsEmpty())
        DrawTextBelowControl(dc, highlight);
}

int CZynToolbarDateTimeCtrl::OnDrawOnCustomizeList(CDC* dc, const CRect& rect, BOOL selected)
{
    const int textWidth = CZynToolbarButton::OnDrawOnCustomizeList(dc, rect, selected);
    CZynSystemInfo& info = SystemInfo();
    CRect sample = rect;
    // The sample takes what the text leaves free, but at least 20: in a row 200 wide with text of
    // 120 it gets 70, with text of 180 it gets 20.
    sample.left = sample.right - std::max(20, rect.Width() - textWidth - 10);
    sample.DeflateRect(2, 3);
    dc->FillRect(sample, &info.m_brWindow);
    CRect button = sample;
    // The drop button is as wide as the sample is high.
    button.left = button.right - button.Height();
    button.DeflateRect(1, 1);
    Theme().DrawComboDropButton(dc, button, FALSE, FALSE, FALSE, nullptr);
    const COLORREF frame = info.IsHighContrastMode() ? info.m_clrWindowText : info.m_clrBtnShadow;
    dc->Draw3dRect(sample, frame, frame);
    return rect.Width();
}

HBRUSH CZynToolbarDateTimeCtrl::OnCtlColor(CDC* dc, UINT)
{
    COLORREF textColor = 0, backColor = 0;
    const HBRUSH back = Theme().GetEditCtlColors(m_pWnd.get(), textColor, backColor);
    dc->SetTextColor(textColor);
    dc->SetBkColor(backColor);
    return back;
}

// --- The value and who hears of it

void CZynToolbarDateTimeCtrl::InitValue()
{
    m_Value = COleDateTime::GetCurrentTime();
    // Copies made after this no longer take the value, as m_bCopyValue is cleared as well.
    m_bNoValue = m_bCopyValue = FALSE;
}

void CZynToolbarDateTimeCtrl::ReadValueFromWindow()
{
    if (GetHwnd())
        ReadValueFromCtrl(m_pWnd.get());
}

void CZynToolbarDateTimeCtrl::ReadValueFromCtrl(CWnd* control)
{
    COleDateTime value;
    if (auto* themed = DYNAMIC_DOWNCAST(CZynDateTimeCtrl, control)) {
        const DATE date = themed->GetDateTime();
        // The themed control reports no value as 0. Taken as a date, 0 would be midnight on 30
        // December 1899.
        m_bNoValue = date == 0;
        value = COleDateTime(date);
    } else if (auto* plain = DYNAMIC_DOWNCAST(CDateTimeCtrl, control)) {
        // GetTime fails when the check box of a DTS_SHOWNONE picker is clear, which is how no
        // value shows here.
        m_bNoValue = !plain->GetTime(value);
    } else {
        return;
    }
    if (!m_bNoValue)
        m_Value = value;
}

void CZynToolbarDateTimeCtrl::WriteValueToWindow()
{
    if (GetHwnd())
        WriteValueToCtrl(m_pWnd.get());
}

BOOL CZynToolbarDateTimeCtrl::WriteValueToCtrl(CWnd* control)
{
    COleDateTime value = m_Value;
    if (m_bNoValue) {
        // A fresh COleDateTime is valid and stands for 30 December 1899. Only the null status
        // makes CDateTimeCtrl::SetTime show no date.
        value = COleDateTime();
        value.SetStatus(COleDateTime::null);
    }
    // The system picker can refuse a value, and SetValue relies on this answer to undo its change.
    // The themed branch below reports TRUE in any case.
    if (auto* plain = DYNAMIC_DOWNCAST(CDateTimeCtrl, control))
        return plain->SetTime(value);
    if (auto* themed = DYNAMIC_DOWNCAST(CZynDateTimeCtrl, control))
        themed->SetDateTime(value);
    return TRUE;
}

BOOL CZynToolbarDateTimeCtrl::SetTime(const CTime* time)
{
    if (!time)
        return SetValue(nullptr);
    const COleDateTime value = ToDate(*time);
    return SetValue(&value);
}

// Stores the value, shows it and passes it to the twins. If the control refuses it, the old value
// and m_bNoValue come back and the twins hear nothing. Without a window nothing is stored at all.
BOOL CZynToolbarDateTimeCtrl::SetValue(const COleDateTime* value)
{
    if (!GetHwnd())
        return FALSE;
    const COleDateTime oldValue = m_Value;
    const BOOL hadNone = m_bNoValue;
    m_bNoValue = !value;
    if (value)
        m_Value = *value;
    if (!WriteValueToCtrl(m_pWnd.get())) {
        m_Value = oldValue;
        m_bNoValue = hadNone;
        return FALSE;
    }
    // Unless this button is itself being synchronised, NotifyCommand reads the value back, so
    // m_Value ends up as the control holds it.
    NotifyCommand(int(DTN_DATETIMECHANGE));
    return TRUE;
}

void CZynToolbarDateTimeCtrl::SendValueTo(CZynToolbarDateTimeCtrl* button)
{
    // The flag is set on the receiver, whose SetValue would otherwise start a round of its own
    // through NotifyCommand.
    const CZynValueScope synchronising(button->m_bSynchronising, TRUE); // it needn't send it on
    button->SetValue(m_bNoValue ? nullptr : &m_Value);
}

BOOL CZynToolbarDateTimeCtrl::NotifyCommand(int code)
{
    if (!GetHwnd() || m_bSynchronising)
        return FALSE;
    // Only the low 16 bits are compared, as a code that travelled in a WM_COMMAND has no more.
    // Other codes are answered with TRUE but change nothing.
    if (code != 0 && LOWORD(code) != LOWORD(DTN_DATETIMECHANGE))
        return TRUE;
    // While the dialog's result is applied, the window still shows the old date, and reading it
    // would overwrite the new one.
    if (!m_bApplying)
        ReadValueFromWindow();
    const CZynValueScope synchronising(m_bSynchronising, TRUE);
    CObList buttons;
    CZynToolBar::GetCommandButtons(m_nID, buttons);
    // The button normally skips itself. While applying it is a receiver too, because its own
    // window has yet to take the value from the dialog.
    for (POSITION pos = buttons.GetHeadPosition(); pos;)
        if (auto* twin = DYNAMIC_DOWNCAST(CZynToolbarDateTimeCtrl, buttons.GetNext(pos));
            twin && (twin != this || m_bApplying))
            SendValueTo(twin);
    return TRUE;
}

void CZynToolbarDateTimeCtrl::CopyFrom(const CZynToolbarButton& other)
{
    CZynToolbarButton::CopyFrom(other);
    const auto* source = DYNAMIC_DOWNCAST(CZynToolbarDateTimeCtrl, const_cast<CZynToolbarButton*>(&other));
    // From a button of another class only the base part is copied.
    if (!source)
        return;
    m_dwDateTimeStyle = source->m_dwDateTimeStyle;
    m_nWidth = source->m_nWidth;
    // The flag is copied along with the value, so copies of a copy take the value as well. The
    // date is only stored here, not written to a window.
    m_bCopyValue = source->m_bCopyValue;
    if (m_bCopyValue) {
        m_Value = source->m_Value;
        m_bNoValue = source->m_bNoValue;
    }
}

void CZynToolbarDateTimeCtrl::CopyFromSameCommand()
{
    CObList buttons;
    CZynToolBar::GetCommandButtons(m_nID, buttons);
    for (POSITION pos = buttons.GetHeadPosition(); pos;) {
        auto* twin = DYNAMIC_DOWNCAST(CZynToolbarDateTimeCtrl, buttons.GetNext(pos));
        // The first other button of this class in the list is the model; without one this button
        // stays as it is.
        if (twin && twin != this) {
            CopyFrom(*twin);
            return;
        }
    }
}

// --- Tooltips, screen readers, menus

BOOL CZynToolbarDateTimeCtrl::AddToolTip(CWnd*, int, CToolTipCtrl* tip, LPCTSTR text)
{
    if (!GetHwnd() || !tip)
        return FALSE;
    CString toolText(text);
    GetCustomToolTipText(toolText);
    // The tool is the window of the picker, because it and not the bar gets the mouse there.
    tip->AddTool(m_pWnd.get(), toolText);
    return TRUE;
}

BOOL CZynToolbarDateTimeCtrl::FillAccessibilityData(CWnd* window, CZynAccessibilityData& data)
{
    if (!CZynToolbarButton::FillAccessibilityData(window, data))
        return FALSE;
    // On a vertical bar the button is an ordinary one, and the data of the base class suffice.
    if (!m_bHorz)
        return TRUE;
    // The value is read out as the themed control shows it or, for the system picker, in a fixed
    // form: 5 March 2024 becomes 05.03.24.
    data.m_nRole = m_dwDateTimeStyle & DTS_UPDOWN ? ROLE_SYSTEM_SPLITBUTTON : ROLE_SYSTEM_BUTTONDROPDOWN;
    if (m_bNoValue)
        data.m_strValue.Empty();
    else if (auto* themed = DYNAMIC_DOWNCAST(CZynDateTimeCtrl, m_pWnd.get()))
        data.m_strValue = themed->GetText();
    else
        data.m_strValue = m_Value.Format(IsTime() ? u"%H:%M:%S" : u"%d.%m.%y");
    return TRUE;
}

BOOL CZynToolbarDateTimeCtrl::ExportToMenuButton(CZynToolbarMenuButton& button) const
{
    // If the command has no tooltip text, the menu button keeps the text it has.
    if (const CString text = CZynCommonTools::LoadTooltipText(m_nID); !text.IsEmpty())
        button.m_strText = text;
    return TRUE;
}

// --- In streams and XML

void CZynToolbarDateTimeCtrl::Serialize(CArchive& archive)
{
    CZynToolbarButton::Serialize(archive);
    if (archive.IsStoring()) {
        // The user may have changed the date in the window since it was last read.
        ReadValueFromWindow();
        archive << m_nWidth << int(m_dwDateTimeStyle) << int(m_bNoValue) << ToStoredTime(m_Value);
        return;
    }
    int style = 0, noValue = 0;
    CTime time;
    // The order and types must match the storing line above, or everything after them in the
    // archive is misread.
    archive >> m_nWidth >> style >> noValue >> time;
    m_rect.right = m_rect.left + m_nWidth;
    m_dwDateTimeStyle = DWORD(style);
    m_bNoValue = noValue != 0;
    m_Value = ToDate(time);
    // The window is written last, when all fields are in place. Without a window, CreateControl
    // shows the value later.
    WriteValueToWindow();
}

IMPLEMENT_SERIAL(CZynToolbarDateTimeCtrl2, CZynToolbarDateTimeCtrl, 1)

void CZynToolbarDateTimeCtrl2::Serialize(CArchive& archive)
{
    CZynToolbarDateTimeCtrl::Serialize(archive);
    if (archive.IsStoring()) {
        archive << m_Value;
        return;
    }
    // The base class has already read its CTime, which for a date in 2040 holds the time of
    // saving. The full date replaces it here and is shown again, while m_bNoValue stays as the
    // base read it.
    archive >> m_Value;
    WriteValueToWindow();
}

void CZynToolbarDateTimeCtrl2::SaveToXML(CZynXmlElement& element)
{
    CZynToolbarDateTimeCtrl::SaveToXML(element);
    if (m_nWidth > 0)
        element.SetAttribute(u"width", COleVariant(LONG(m_nWidth)));
    element.SetAttribute(u"style", COleVariant(LONG(m_dwDateTimeStyle)));
}

void CZynToolbarDateTimeCtrl2::LoadFromXML(const CZynXmlElement& element)
{
    CZynToolbarDateTimeCtrl::LoadFromXML(element);
    // A missing width, or one that is not positive, leaves the present width unchanged.
    if (const int width = element.GetAttributeLong(u"width", 0); width > 0)
        m_nWidth = width;
    // Without the attribute the present style stays. The two window bits are added in any case,
    // since the control cannot do without them.
    m_dwDateTimeStyle = DWORD(element.GetAttributeLong(u"style", LONG(m_dwDateTimeStyle))) | WS_CHILD | WS_VISIBLE;
}

// --- The dialog that stands in for it where it finds no room

CSize CZynToolbarDateTimeCtrl::GetContentSize()
{
    // The dialog's control is at least 150 wide before scaling and one and a half text lines high:
    // a text height of 16 gives 24.
    const int width = m_bNormalizeDpi ? CZynCommonTools::ScaleByDpi(m_nWidth, m_pWndParent) : m_nWidth;
    return CSize(std::max(width, CZynCommonTools::ScaleByDpi(150, m_pWndParent)),
                 CZynCommonTools::GetTextHeight(m_pWndParent) * 3 / 2);
}

CWnd* CZynToolbarDateTimeCtrl::CreateContentControl(CWnd* dialog, const CRect& rect)
{
    // The dialog is to open with what the window shows now, so the value is read before the second
    // control is filled.
    ReadValueFromWindow();
    CWnd* control = CreateControl(dialog, rect);
    if (control)
        control->ModifyStyle(0, WS_TABSTOP);
    return control;
}

BOOL CZynToolbarDateTimeCtrl::ApplyContentResult(CWnd* control)
{
    ReadValueFromCtrl(control);
    // With this flag NotifyCommand keeps the value just read and also sends it to this button. If
    // the button has no window, NotifyCommand returns early and the value stays only in its
    // fields.
    const CZynValueScope applying(m_bApplying, TRUE);
    NotifyCommand(int(DTN_DATETIMECHANGE));
    return TRUE;
}
