// The way of Tab, arrows, Enter, Esc and underlined letters through the controls of a dialog.
#include <algorithm>
#include <string>
#include <vector>

#include "platform/system/Sound.h"
#include "platform/user/Dialogs.h"
#include "platform/user/DialogsInternal.h"
#include "platform/user/Keys.h"
#include "platform/user/Windows.h"

using namespace platform;

namespace
{

DWORD StyleOf(HWND window)
{
    return DWORD(GetWindowLongPtrW(window, GWL_STYLE));
}

UINT CodeOf(HWND control, const MSG* message = nullptr)
{
    return UINT(SendMessageW(control, WM_GETDLGCODE, message ? message->wParam : 0, LPARAM(message)));
}

bool IsAvailable(HWND control) // whether or not the dialog itself is shown yet
{
    return (StyleOf(control) & (WS_VISIBLE | WS_DISABLED)) == WS_VISIBLE;
}

bool IsControlParent(HWND window)
{
    return GetWindowLongPtrW(window, GWL_EXSTYLE) & WS_EX_CONTROLPARENT;
}

// All controls in the order of the template; panes that only hold controls give way to these.
void Gather(HWND window, std::vector<HWND>& controls)
{
    for (HWND child = GetWindow(window, GW_CHILD); child; child = GetWindow(child, GW_HWNDNEXT)) {
        if (!IsControlParent(child))
            controls.push_back(child);
        else if (IsAvailable(child))
            Gather(child, controls);
    }
}

std::vector<HWND> ControlsOf(HWND dialog)
{
    std::vector<HWND> controls;
    Gather(dialog, controls);
    return controls;
}

// The control itself, or the one that it is a part of.
size_t IndexOf(const std::vector<HWND>& controls, HWND control)
{
    auto found =
        std::ranges::find_if(controls, [=](HWND other) { return other == control || IsChild(other, control); });
    return size_t(found - controls.begin());
}

template <class Wanted>
HWND NextFrom(const std::vector<HWND>& controls, HWND control, bool previous, Wanted isWanted)
{
    size_t count = controls.size();
    size_t start = control ? IndexOf(controls, control) : count;
    for (size_t step = 1; step <= count; ++step) {
        // Without a start the first or the last comes first.
        size_t index = start == count ? (previous ? count - step : step - 1)
                                      : (previous ? start + count - step : start + step) % count;
        if (isWanted(controls[index]))
            return controls[index];
    }
    return nullptr;
}

bool IsPushButton(UINT code)
{
    return code & (DLGC_DEFPUSHBUTTON | DLGC_UNDEFPUSHBUTTON);
}

void SetButtonStyle(HWND button, DWORD type)
{
    SendMessageW(button, BM_SETSTYLE, type, TRUE);
}

bool HasMnemonic(HWND control, char16_t character)
{
    char16_t text[256];
    int length = GetWindowTextW(control, text, int(std::size(text)));
    for (int index = 0; index + 1 < length; ++index)
        if (text[index] == u'&' && text[++index] != u'&' && IsKeyFor(text[index], character))
            return true;
    return false;
}

// Wherever a handler has led the focus.
void MarkDefaultButton(HWND dialog)
{
    if (HWND focus = GetFocus(); focus && IsChild(dialog, focus))
        UpdateDefaultButton(dialog, focus);
}

bool FollowMnemonic(HWND dialog, char16_t character)
{
    std::vector<HWND> controls = ControlsOf(dialog);
    auto matches = [&](HWND control) {
        if (!IsAvailable(control))
            return false;
        UINT code = CodeOf(control);
        bool hidesPrefix = (code & DLGC_STATIC) && (StyleOf(control) & SS_NOPREFIX);
        return !(code & DLGC_WANTCHARS) && !hidesPrefix && HasMnemonic(control, character);
    };
    HWND focus = GetFocus();
    HWND control = NextFrom(controls, focus && IsChild(dialog, focus) ? focus : nullptr, false, matches);
    if (!control)
        return false;
    UINT code = CodeOf(control);
    // Buttons that open something want the arrow keys, and say no more.
    bool isLabel = !(code & (DLGC_BUTTON | DLGC_WANTARROWS)) || (code & DLGC_STATIC);
    if (isLabel) {
        HWND next = GetNextDlgTabItem(dialog, control, FALSE);
        FocusControl(next);
        UpdateDefaultButton(dialog, next);
        return true;
    }
    // Where two buttons share a letter, it only leads from one to the other.
    bool isOnly = std::ranges::count_if(controls, matches) == 1;
    FocusControl(control);
    UpdateDefaultButton(dialog, control);
    if (isOnly && IsWindow(control)) {
        SendMessageW(control, BM_CLICK, 0, 0);
        MarkDefaultButton(dialog);
    }
    return true;
}

void PressButton(HWND dialog, int id)
{
    HWND button = GetDlgItem(dialog, id);
    if (button && !IsWindowEnabled(button))
        MessageBeep(0);
    else
        SendMessageW(dialog, WM_COMMAND, MAKEWPARAM(id, BN_CLICKED), LPARAM(button));
}

void ShowKeyboardCues(HWND dialog, UINT cues)
{
    SendMessageW(dialog, WM_CHANGEUISTATE, MAKEWPARAM(UIS_CLEAR, cues), 0);
}

void MoveInGroup(HWND dialog, HWND control, bool previous)
{
    HWND next = GetNextDlgGroupItem(dialog, control, previous);
    // Past labels, where nobody would see the focus.
    for (size_t left = ControlsOf(dialog).size(); left > 0 && next && (CodeOf(next) & DLGC_STATIC); --left)
        next = GetNextDlgGroupItem(dialog, next, previous);
    if (!next || next == control || (CodeOf(next) & DLGC_STATIC))
        return;
    FocusControl(next);
    UpdateDefaultButton(dialog, next);
    if (IsWindow(next) && (CodeOf(next) & DLGC_RADIOBUTTON) && SendMessageW(next, BM_GETCHECK, 0, 0) != BST_CHECKED)
        SendMessageW(next, BM_CLICK, 0, 0);
}

// As whoever comes to a text finds it. Tab would take its place.
bool IsAllSelected(HWND edit)
{
    DWORD from = 0, to = 0;
    SendMessageW(edit, EM_GETSEL, reinterpret_cast<WPARAM>(&from), reinterpret_cast<LPARAM>(&to));
    return from == 0 && to > 0 && int(to) == GetWindowTextLengthW(edit);
}

// Tab leads nowhere from a control that stands alone, as in a pane: a table goes on to the next cell, a text of several
// lines takes it in.
bool IsAloneWithTab(HWND dialog, HWND control, UINT code)
{
    const bool isLine = (code & DLGC_HASSETSEL) && !(StyleOf(control) & ES_MULTILINE);
    return (code & DLGC_WANTCHARS) && !isLine && !(code & DLGC_HASSETSEL && IsAllSelected(control)) &&
           GetNextDlgTabItem(dialog, control, FALSE) == control;
}

// True when the key was the dialog's.
bool FollowKey(HWND dialog, const MSG& message)
{
    UINT code = message.hwnd == dialog ? 0 : CodeOf(message.hwnd, &message);
    if (!IsWindow(dialog) || (code & DLGC_WANTMESSAGE))
        return false;
    const WPARAM key = KeyInLayoutOf(dialog, message.wParam);
    switch (key) {
    case VK_TAB:
        if ((code & DLGC_WANTTAB) || IsAloneWithTab(dialog, message.hwnd, code))
            return false;
        ShowKeyboardCues(dialog, UISF_HIDEFOCUS);
        SendMessageW(dialog, WM_NEXTDLGCTL, GetKeyState(VK_SHIFT) < 0, 0);
        return true;
    case VK_LEFT:
    case VK_UP:
    case VK_RIGHT:
    case VK_DOWN:
        if ((code & DLGC_WANTARROWS) || message.hwnd == dialog)
            return false;
        ShowKeyboardCues(dialog, UISF_HIDEFOCUS);
        MoveInGroup(dialog, message.hwnd, key == VK_LEFT || key == VK_UP);
        return true;
    case VK_CANCEL:
    case VK_ESCAPE: PressButton(dialog, IDCANCEL); return true;
    case VK_EXECUTE:
    case VK_RETURN:
        if (code & DLGC_DEFPUSHBUTTON)
            SendMessageW(GetParent(message.hwnd), WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(message.hwnd), BN_CLICKED),
                         LPARAM(message.hwnd));
        else if (UINT id = DefaultButton(dialog))
            PressButton(dialog, int(id));
        else
            PressButton(dialog, IDOK);
        return true;
    }
    return false;
}

}

namespace platform
{

void FocusControl(HWND control)
{
    if (!IsWindow(control))
        return;
    SetFocus(control);
    if (IsWindow(control) && (CodeOf(control) & DLGC_HASSETSEL))
        SendMessageW(control, EM_SETSEL, 0, -1);
}

void UpdateDefaultButton(HWND dialog, HWND focus)
{
    if (!IsWindow(dialog))
        return;
    HWND wanted = focus && IsPushButton(CodeOf(focus)) ? focus : GetDlgItem(dialog, int(DefaultButton(dialog)));
    for (HWND control : ControlsOf(dialog))
        if (control != wanted && (CodeOf(control) & DLGC_DEFPUSHBUTTON))
            SetButtonStyle(control, BS_PUSHBUTTON);
    if (wanted && (CodeOf(wanted) & DLGC_UNDEFPUSHBUTTON))
        SetButtonStyle(wanted, BS_DEFPUSHBUTTON);
}

}

LRESULT platform::FollowNextControl(HWND window, WPARAM wParam, LPARAM lParam)
{
    HWND next = lParam ? reinterpret_cast<HWND>(wParam) : GetNextDlgTabItem(window, GetFocus(), wParam ? TRUE : FALSE);
    FocusControl(next);
    UpdateDefaultButton(window, next);
    return 0;
}

HWND GetNextDlgTabItem(HWND dialog, HWND control, BOOL previous)
{
    HWND next = NextFrom(ControlsOf(dialog), control, previous,
                         [](HWND other) { return IsAvailable(other) && (StyleOf(other) & WS_TABSTOP); });
    return next ? next : control;
}

HWND GetNextDlgGroupItem(HWND dialog, HWND control, BOOL previous)
{
    std::vector<HWND> controls = ControlsOf(dialog);
    if (controls.empty())
        return nullptr;
    size_t index = control ? IndexOf(controls, control) : 0;
    if (index == controls.size())
        return nullptr;
    auto beginsGroup = [](HWND other) { return (StyleOf(other) & WS_GROUP) != 0; };
    size_t first = index, last = index + 1;
    while (first > 0 && !beginsGroup(controls[first]))
        --first;
    while (last < controls.size() && !beginsGroup(controls[last]))
        ++last;
    std::vector<HWND> group(controls.begin() + std::ptrdiff_t(first), controls.begin() + std::ptrdiff_t(last));
    HWND next = NextFrom(group, control, previous, IsAvailable);
    return next ? next : control;
}

BOOL IsDialogMessageW(HWND dialog, MSG* message)
{
    if (!message || !IsWindow(dialog))
        return FALSE;
    if (CallMsgFilterW(message, MSGF_DIALOGBOX))
        return TRUE;
    if (message->hwnd != dialog && !IsChild(dialog, message->hwnd))
        return FALSE;
    dialog = OutermostDialog(dialog); // or the keys would never lead out of a page of its own
    // So keys come after the control that had the focus was disabled. They must still lead on, or out.
    const bool hasNoFocus = !GetFocus() && !(HIWORD(message->lParam) & KF_ALTDOWN);
    switch (message->message) {
    case WM_KEYDOWN:
        if (FollowKey(dialog, *message))
            return TRUE;
        break;
    case WM_SYSKEYDOWN:
        if (hasNoFocus && FollowKey(dialog, *message))
            return TRUE;
        break;
    case WM_CHAR:
        // Letters without Alt lead to a button too where nobody types them.
        if (message->hwnd != dialog && (CodeOf(message->hwnd, message) & (DLGC_WANTCHARS | DLGC_WANTMESSAGE)))
            break;
        if (message->wParam == u'\t' || message->wParam == u'\r' || message->wParam == 27)
            break;
        if (FollowMnemonic(dialog, char16_t(message->wParam)))
            return TRUE;
        break;
    case WM_SYSCHAR:
        ShowKeyboardCues(dialog, UISF_HIDEACCEL | UISF_HIDEFOCUS);
        if (FollowMnemonic(dialog, char16_t(message->wParam)) || hasNoFocus)
            return TRUE; // a space alone opens no menu
        break;
    }
    const bool isPress = message->message == WM_LBUTTONDOWN;
    const HWND focus = GetFocus();
    TranslateMessage(message);
    DispatchMessageW(message);
    // The mouse takes the default button along as Tab does: Enter presses what was clicked last.
    if (isPress || GetFocus() != focus)
        MarkDefaultButton(dialog);
    return TRUE;
}
