// The way of data between controls and members, with what is checked on it.
#include <cmath>
#include <limits>

#include "platform/base/Exceptions.h"
#include "platform/com/AccessibleTraits.h"
#include "platform/com/WrittenNumber.h"
#include "platform/controls/RangeControls.h"
#include "platform/mfc/Dialogs.h"
#include "platform/mfc/State.h"
#include "platform/system/RunTimeLocale.h"

// Builds an exchange for this window and lets DoDataExchange make its DDX and DDV calls in order;
// the first failure throws and ends the pass. Nothing is rolled back: members read before the
// failing control keep their new values.
BOOL CWnd::UpdateData(BOOL saveAndValidate)
{
    // Writing into controls makes them report changes that nobody made; while this runs, those reports are lost.
    struct Lockout {
        explicit Lockout(HWND window)
            : place(AfxGetThreadState()->m_hLockoutNotifyWindow), outer(std::exchange(place, window))
        {
        }
        // Puts back what was there before, so an UpdateData nested in another one doesn't end the
        // outer lockout, and an exception can't leave it set.
        ~Lockout() { place = outer; }
        // Must stay declared before outer: members are initialised in the order of their
        // declaration, and the initialiser of outer already goes through this reference.
        HWND& place;
        HWND outer;
    } lockout(m_hWnd);

    CDataExchange exchange(this, saveAndValidate);
    try {
        DoDataExchange(&exchange);
        return TRUE;
    } catch (CUserException* exception) {
        exception->Delete(); // the user knows already
    } catch (CException* exception) {
        exception->ReportError(MB_ICONEXCLAMATION, AFX_IDP_INTERNAL_FAILURE);
        exception->Delete();
    }
    return FALSE;
}

// Remembers the control, so that Fail and the checks know which one they speak of. An id without a
// control throws, so callers needn't test the result.
HWND CDataExchange::PrepareCtrl(int idc)
{
    HWND control = ::GetDlgItem(m_pDlgWnd->m_hWnd, idc);
    if (!control)
        AfxThrowNotSupportedException();
    m_hWndLastControl = control;
    m_idLastControl = idc;
    m_bEditLastControl = FALSE;
    return control;
}

HWND CDataExchange::PrepareEditCtrl(int idc)
{
    HWND control = PrepareCtrl(idc);
    // Only after PrepareCtrl, which clears the mark.
    m_bEditLastControl = TRUE;
    return control;
}

// Never returns: it ends in the user exception that UpdateData swallows without a message, so the
// user must have been told before. When saving, the focus first goes to the control in question,
// and an edit control gets its whole text selected, ready to be typed over.
void CDataExchange::Fail()
{
    if (m_bSaveAndValidate && m_hWndLastControl) {
        ::SetFocus(m_hWndLastControl);
        if (m_bEditLastControl)
            ::SendMessageW(m_hWndLastControl, EM_SETSEL, 0, -1);
    }
    AfxThrowUserException();
}

namespace
{

CString TextOf(HWND window)
{
    CString text;
    CWnd::FromHandle(window)->GetWindowText(text);
    return text;
}

// Leaves a control alone that shows the text already: no flicker, and the caret stays.
void SetText(HWND window, LPCTSTR text)
{
    if (TextOf(window) != text)
        ::SetWindowTextW(window, text);
}

[[noreturn]] void Refuse(CDataExchange* exchange, UINT prompt)
{
    AfxMessageBox(prompt, MB_ICONEXCLAMATION, prompt);
    exchange->Fail();
}

template <class Number>
void ExchangeWhole(CDataExchange* exchange, int id, Number& value, UINT prompt)
{
    HWND control = exchange->PrepareEditCtrl(id);
    if (exchange->m_bSaveAndValidate) {
        if (!platform::ReadWrittenWhole(TextOf(control), value))
            Refuse(exchange, prompt);
        return;
    }
    // Small types are promoted to int here, so a BYTE of 65 is written as "65" and not as "A".
    std::string digits = std::to_string(value);
    SetText(control, std::u16string(digits.begin(), digits.end()).c_str());
}

// Reads the control in both directions, when showing only to find out whether the text stands for
// the value already. Unreadable text is refused on saving and overwritten on showing. The
// comparison is made in Number: "0.1" read as a double differs from 0.1f, but narrowed to float it
// is equal.
template <class Number>
void ExchangeReal(CDataExchange* exchange, int id, Number& value, int precision)
{
    HWND control = exchange->PrepareEditCtrl(id);
    const std::optional<double> shown = platform::ReadWrittenReal(TextOf(control));
    if (exchange->m_bSaveAndValidate) {
        if (!shown)
            Refuse(exchange, AFX_IDP_PARSE_REAL);
        value = Number(*shown);
    } else if (!shown || Number(*shown) != value) { // "1.50" isn't changed to "1.5"
        CString text;
        text.Format(u"%.*g", precision, double(value));
        text.Replace(u'.', platform::RunTimePoint());
        SetText(control, text);
    }
}

}

void DDX_Text(CDataExchange* dx, int idc, BYTE& value)
{
    ExchangeWhole(dx, idc, value, AFX_IDP_PARSE_BYTE);
}

void DDX_Text(CDataExchange* dx, int idc, short& value)
{
    ExchangeWhole(dx, idc, value, AFX_IDP_PARSE_INT);
}

void DDX_Text(CDataExchange* dx, int idc, int& value)
{
    ExchangeWhole(dx, idc, value, AFX_IDP_PARSE_INT);
}

void DDX_Text(CDataExchange* dx, int idc, UINT& value)
{
    ExchangeWhole(dx, idc, value, AFX_IDP_PARSE_UINT);
}

void DDX_Text(CDataExchange* dx, int idc, LONGLONG& value)
{
    ExchangeWhole(dx, idc, value, AFX_IDP_PARSE_INT);
}

void DDX_Text(CDataExchange* dx, int idc, ULONGLONG& value)
{
    ExchangeWhole(dx, idc, value, AFX_IDP_PARSE_UINT);
}

void DDX_Text(CDataExchange* dx, int idc, float& value)
{
    ExchangeReal(dx, idc, value, std::numeric_limits<float>::digits10);
}

void DDX_Text(CDataExchange* dx, int idc, double& value)
{
    ExchangeReal(dx, idc, value, std::numeric_limits<double>::digits10);
}

void DDX_Text(CDataExchange* dx, int idc, CString& value)
{
    HWND control = dx->PrepareEditCtrl(idc);
    if (dx->m_bSaveAndValidate)
        value = TextOf(control);
    else
        SetText(control, value);
}

// maxLen counts the terminating null: with 8, at most 7 characters arrive, and a longer text is
// cut without a message.
void DDX_Text(CDataExchange* dx, int idc, LPTSTR value, int maxLen)
{
    HWND control = dx->PrepareEditCtrl(idc);
    if (dx->m_bSaveAndValidate)
        ::GetWindowTextW(control, value, maxLen);
    else
        SetText(control, value);
}

// 0, 1 and 2 are unchecked, checked and indeterminate. Other values are shown as checked, so -1
// and 5 both become 1.
void DDX_Check(CDataExchange* dx, int idc, int& value)
{
    HWND control = dx->PrepareCtrl(idc);
    if (dx->m_bSaveAndValidate)
        value = int(::SendMessageW(control, BM_GETCHECK, 0, 0));
    else
        ::SendMessageW(control, BM_SETCHECK, WPARAM(value < 0 || value > 2 ? 1 : value), 0);
}

// Starts at the button idc and walks its siblings until one has WS_GROUP, which begins the next
// group. The value counts radio buttons alone, from zero: in a group of button, label, button, the
// last is 1. -1 means that none is checked, and showing it clears them all.
void DDX_Radio(CDataExchange* dx, int idc, int& value)
{
    HWND control = dx->PrepareCtrl(idc);
    if (dx->m_bSaveAndValidate)
        value = -1;
    int index = 0;
    do {
        if (::SendMessageW(control, WM_GETDLGCODE, 0, 0) & DLGC_RADIOBUTTON) {
            if (!dx->m_bSaveAndValidate)
                ::SendMessageW(control, BM_SETCHECK, index == value, 0);
            else if (::SendMessageW(control, BM_GETCHECK, 0, 0))
                value = index;
            ++index;
        }
        control = ::GetWindow(control, GW_HWNDNEXT);
    } while (control && !(::GetWindowLongPtrW(control, GWL_STYLE) & WS_GROUP));
}

// --- Lists

namespace
{

// Lets the functions below serve list boxes and combo boxes alike, as both have the same kinds of
// messages under different numbers.
struct ListMessages {
    UINT getCurrent, setCurrent, getText, getLength, select, findExact;
};
constexpr ListMessages listBox{LB_GETCURSEL,  LB_SETCURSEL,    LB_GETTEXT,
                               LB_GETTEXTLEN, LB_SELECTSTRING, LB_FINDSTRINGEXACT};
constexpr ListMessages comboBox{CB_GETCURSEL,    CB_SETCURSEL,    CB_GETLBTEXT,
                                CB_GETLBTEXTLEN, CB_SELECTSTRING, CB_FINDSTRINGEXACT};

CString SelectedText(HWND control, const ListMessages& list)
{
    CString text;
    LRESULT index = ::SendMessageW(control, list.getCurrent, 0, 0);
    if (index < 0)
        return text;
    // The length leaves out the terminating null, hence one more in the buffer.
    LRESULT length = ::SendMessageW(control, list.getLength, WPARAM(index), 0);
    ::SendMessageW(control, list.getText, WPARAM(index), LPARAM(text.GetBuffer(int(length) + 1)));
    text.ReleaseBuffer();
    return text;
}

// Looks through the whole list for an equal entry first, so "Bauer" isn't caught by an earlier
// "Bauer & Sons". Only if there is none and exact is false will an entry do that begins with the
// text. With exact, the negative index goes on to setCurrent and clears the selection.
bool Select(HWND control, const ListMessages& list, const CString& text, bool exact)
{
    LRESULT index = ::SendMessageW(control, list.findExact, WPARAM(-1), LPARAM(text.GetString()));
    if (index < 0 && !exact)
        return ::SendMessageW(control, list.select, WPARAM(-1), LPARAM(text.GetString())) >= 0;
    ::SendMessageW(control, list.setCurrent, WPARAM(index), 0);
    return index >= 0;
}

// CBS_DROPDOWNLIST consists of two bits that the other kinds of combo box set singly, so it takes
// a comparison and not a mere test. Where text can be typed, only an equal entry is selected;
// DDX_CBString and DDX_CBStringExact thus differ for drop-down lists alone.
void ExchangeComboText(CDataExchange* exchange, int id, CString& value, bool exact)
{
    HWND control = exchange->PrepareCtrl(id);
    // What is typed counts, not what is selected. It is shown again as it was: "Bauer" isn't "Bauer & Sons".
    const bool typed = (::GetWindowLongW(control, GWL_STYLE) & CBS_DROPDOWNLIST) != CBS_DROPDOWNLIST;
    if (exchange->m_bSaveAndValidate)
        value = TextOf(control);
    else if (!Select(control, comboBox, value, exact || typed))
        SetText(control, value);
}

void ExchangeListText(CDataExchange* exchange, int id, CString& value, bool exact)
{
    HWND control = exchange->PrepareCtrl(id);
    if (exchange->m_bSaveAndValidate)
        value = SelectedText(control, listBox);
    else
        Select(control, listBox, value, exact);
}

// An index of -1 stands for no selection, in both directions.
void ExchangeIndex(CDataExchange* exchange, int id, int& index, const ListMessages& list)
{
    HWND control = exchange->PrepareCtrl(id);
    if (exchange->m_bSaveAndValidate)
        index = int(::SendMessageW(control, list.getCurrent, 0, 0));
    else
        ::SendMessageW(control, list.setCurrent, WPARAM(index), 0);
}

}

void DDX_LBString(CDataExchange* dx, int idc, CString& value)
{
    ExchangeListText(dx, idc, value, false);
}

void DDX_LBStringExact(CDataExchange* dx, int idc, CString& value)
{
    ExchangeListText(dx, idc, value, true);
}

void DDX_LBIndex(CDataExchange* dx, int idc, int& index)
{
    ExchangeIndex(dx, idc, index, listBox);
}

void DDX_CBString(CDataExchange* dx, int idc, CString& value)
{
    ExchangeComboText(dx, idc, value, false);
}

void DDX_CBStringExact(CDataExchange* dx, int idc, CString& value)
{
    ExchangeComboText(dx, idc, value, true);
}

void DDX_CBIndex(CDataExchange* dx, int idc, int& index)
{
    ExchangeIndex(dx, idc, index, comboBox);
}

void DDX_Scroll(CDataExchange* dx, int idc, int& value)
{
    HWND control = dx->PrepareCtrl(idc);
    if (dx->m_bSaveAndValidate)
        value = ::GetScrollPos(control, SB_CTL);
    else
        ::SetScrollPos(control, SB_CTL, value, TRUE);
}

void DDX_Slider(CDataExchange* dx, int idc, int& value)
{
    HWND control = dx->PrepareCtrl(idc);
    if (dx->m_bSaveAndValidate)
        value = int(::SendMessageW(control, TBM_GETPOS, 0, 0));
    else
        ::SendMessageW(control, TBM_SETPOS, TRUE, value);
}

// Binds the object once, on the first pass that shows data; later passes and saving return at
// once. They also skip PrepareCtrl, so the last control is still that of the exchange before.
void DDX_Control(CDataExchange* dx, int idc, CWnd& rControl)
{
    if (rControl.m_hWnd || dx->m_bSaveAndValidate)
        return;
    if (!rControl.SubclassWindow(dx->PrepareCtrl(idc)))
        AfxThrowNotSupportedException();
}

// --- Checks. They follow the exchange of their control.

namespace
{

// Both ends belong to the range. A NaN fails the comparisons and so counts as out of range. The
// format must suit Number, as it is given the limits for the message.
template <class Number>
void CheckRange(CDataExchange* exchange, Number value, Number minimum, Number maximum, LPCTSTR format, UINT prompt)
{
    if (value >= minimum && value <= maximum)
        return;
    // A value out of range on its way into a control is the program's mistake, not the user's.
    if (!exchange->m_bSaveAndValidate)
        return;
    CString low, high, text;
    low.Format(format, minimum);
    high.Format(format, maximum);
    AfxFormatString2(text, prompt, low, high);
    AfxMessageBox(text, MB_ICONEXCLAMATION, prompt);
    exchange->Fail();
}

}

void DDV_MinMaxByte(CDataExchange* dx, BYTE value, BYTE minVal, BYTE maxVal)
{
    CheckRange<int>(dx, value, minVal, maxVal, u"%d", AFX_IDP_PARSE_INT_RANGE);
}

void DDV_MinMaxShort(CDataExchange* dx, short value, short minVal, short maxVal)
{
    CheckRange<int>(dx, value, minVal, maxVal, u"%d", AFX_IDP_PARSE_INT_RANGE);
}

void DDV_MinMaxInt(CDataExchange* dx, int value, int minVal, int maxVal)
{
    CheckRange(dx, value, minVal, maxVal, u"%d", AFX_IDP_PARSE_INT_RANGE);
}

void DDV_MinMaxLong(CDataExchange* dx, LONG value, LONG minVal, LONG maxVal)
{
    CheckRange(dx, value, minVal, maxVal, u"%d", AFX_IDP_PARSE_INT_RANGE);
}

void DDV_MinMaxUInt(CDataExchange* dx, UINT value, UINT minVal, UINT maxVal)
{
    CheckRange(dx, value, minVal, maxVal, u"%u", AFX_IDP_PARSE_INT_RANGE);
}

void DDV_MinMaxDWord(CDataExchange* dx, DWORD value, DWORD minVal, DWORD maxVal)
{
    CheckRange(dx, value, minVal, maxVal, u"%u", AFX_IDP_PARSE_INT_RANGE);
}

void DDV_MinMaxFloat(CDataExchange* dx, const float& value, float minVal, float maxVal)
{
    CheckRange<double>(dx, value, minVal, maxVal, u"%.6g", AFX_IDP_PARSE_REAL_RANGE);
}

void DDV_MinMaxDouble(CDataExchange* dx, const double& value, double minVal, double maxVal)
{
    CheckRange(dx, value, minVal, maxVal, u"%.15g", AFX_IDP_PARSE_REAL_RANGE);
}

// Has to follow the exchange of an edit control. A combo box goes through PrepareCtrl alone, so it
// has no edit mark and gets no limit. The length is checked again on saving, because EM_LIMITTEXT
// holds back typing but not text that the program sets. Exactly chars characters are still
// allowed.
void DDV_MaxChars(CDataExchange* dx, const CString& value, int chars)
{
    if (!dx->m_bSaveAndValidate) {
        // The control itself stops longer input.
        if (dx->m_hWndLastControl && dx->m_bEditLastControl)
            ::SendMessageW(dx->m_hWndLastControl, EM_LIMITTEXT, WPARAM(chars), 0);
        return;
    }
    if (value.GetLength() <= chars)
        return;
    CString limit, text;
    limit.Format(u"%d", chars);
    AfxFormatString1(text, AFX_IDP_PARSE_STRING_SIZE, limit);
    AfxMessageBox(text, MB_ICONEXCLAMATION, AFX_IDP_PARSE_STRING_SIZE);
    dx->Fail();
}

// --- States of the commands that a window's controls stand for

void CWnd::UpdateDialogControls(CCmdTarget* target, BOOL disableIfNoHndler)
{
    // The handles are gathered first, because a handler may destroy or reorder windows while the
    // loop runs; that is also why each is tested with IsWindow.
    std::vector<HWND> children;
    for (HWND child = ::GetTopWindow(m_hWnd); child; child = ::GetWindow(child, GW_HWNDNEXT))
        children.push_back(child);
    for (HWND child : children) {
        if (!::IsWindow(child))
            continue;
        CWnd* control = FromHandle(child);
        CCmdUI state;
        state.m_pOther = control;
        state.m_nID = WORD(::GetDlgCtrlID(child));
        // The control's own handler first, then this window's, then the target's.
        if (const AFX_MSGMAP_ENTRY* own =
                platform::FindEntry(control->GetMessageMap(), AfxMsgKind::Reflected, 0, CN_UPDATE_COMMAND_UI, 0)) {
            AfxMsgCall call;
            call.pExtra = &state;
            own->thunk(control, call);
            // The control's own handler settles the matter unless it asked for more routing. The
            // flag is reset in the same step, so that the next handler starts without it.
            if (!std::exchange(state.m_bContinueRouting, FALSE))
                continue;
        }
        // Named with its class, so an override of OnCmdMsg with a wider route isn't used here; the
        // target's turn comes with DoUpdate below.
        if (CWnd::OnCmdMsg(state.m_nID, CN_UPDATE_COMMAND_UI, &state, nullptr))
            continue;
        // Only what looks like a command goes grey for want of a handler.
        BOOL disable = disableIfNoHndler;
        if (disable) {
            UINT type = control->GetStyle() & 0x0F;
            bool isPushButton = (control->SendMessage(WM_GETDLGCODE) & DLGC_BUTTON) && type != BS_AUTOCHECKBOX &&
                                type != BS_AUTO3STATE && type != BS_AUTORADIOBUTTON && type != BS_GROUPBOX;
            if (isPushButton && type == BS_OWNERDRAW) { // a check box may draw itself
                AccessibleTraits traits;
                // BS_OWNERDRAW takes the place of the real type in the style bits, so only the
                // control itself can tell its role.
                control->SendMessage(WM_GETTRAITS, 0, LPARAM(&traits));
                isPushButton = traits.role != ROLE_SYSTEM_CHECKBUTTON && traits.role != ROLE_SYSTEM_RADIOBUTTON;
            }
            disable = isPushButton;
        }
        state.DoUpdate(target, disable);
    }
}
