// The plain message box: a picture, a text and up to four buttons.
#include <algorithm>
#include <span>
#include <string>

#include "platform/gdi/Gdi.h"
#include "platform/gdi/Icons.h"
#include "platform/gdi/Text.h"
#include "platform/system/Settings.h"
#include "platform/system/Sound.h"
#include "platform/user/DialogsInternal.h"
#include "platform/user/DialogsTemplate.h"
#include "platform/user/Menus.h"
#include "platform/user/MessageBoxLook.h"
#include "platform/user/Queue.h"
#include "platform/user/Windows.h"

namespace platform
{

namespace
{

// Differs from the button ids below, so GetDlgItem finds the text and nothing else.
constexpr int TextId = 0xFFFF;

// In pixels of 96 DPI.
constexpr int Margin = 16;
constexpr int IconSize = 32;
constexpr int IconGap = 12;
constexpr int ButtonWidth = 88;
constexpr int ButtonHeight = 26;
constexpr int ButtonGap = 8;
constexpr int ButtonMargin = 12;
constexpr int WidestText = 480;
constexpr int NarrowestBox = 180;

struct Button {
    int id;
    const char16_t* text;
};

// The order in these tables is the order on screen, of Tab and of the MB_DEFBUTTON values. The
// arrays are static because the returned span only refers to them. An unknown type gets the single
// OK, so the span is never empty.
std::span<const Button> ButtonsOf(UINT type)
{
    static constexpr Button Ok[] = {{IDOK, u"OK"}};
    static constexpr Button OkCancel[] = {{IDOK, u"OK"}, {IDCANCEL, u"Cancel"}};
    static constexpr Button AbortRetryIgnore[] = {{IDABORT, u"&Abort"}, {IDRETRY, u"&Retry"}, {IDIGNORE, u"&Ignore"}};
    static constexpr Button YesNoCancel[] = {{IDYES, u"&Yes"}, {IDNO, u"&No"}, {IDCANCEL, u"Cancel"}};
    static constexpr Button YesNo[] = {{IDYES, u"&Yes"}, {IDNO, u"&No"}};
    static constexpr Button RetryCancel[] = {{IDRETRY, u"&Retry"}, {IDCANCEL, u"Cancel"}};
    static constexpr Button CancelTryContinue[] = {
        {IDCANCEL, u"Cancel"}, {IDTRYAGAIN, u"&Try Again"}, {IDCONTINUE, u"&Continue"}};
    switch (type & MB_TYPEMASK) {
    case MB_OKCANCEL: return OkCancel;
    case MB_ABORTRETRYIGNORE: return AbortRetryIgnore;
    case MB_YESNOCANCEL: return YesNoCancel;
    case MB_YESNO: return YesNo;
    case MB_RETRYCANCEL: return RetryCancel;
    case MB_CANCELTRYCONTINUE: return CancelTryContinue;
    default: return Ok;
    }
}

// Null, for no icon bits or a value without a picture here such as MB_USERICON, also makes Arrange
// leave out the icon's column.
HICON IconOf(UINT type)
{
    switch (type & MB_ICONMASK) {
    case MB_ICONHAND: return LoadIconW(nullptr, IDI_HAND);
    case MB_ICONQUESTION: return LoadIconW(nullptr, IDI_QUESTION);
    case MB_ICONEXCLAMATION: return LoadIconW(nullptr, IDI_EXCLAMATION);
    case MB_ICONASTERISK: return LoadIconW(nullptr, IDI_ASTERISK);
    default: return nullptr;
    }
}

// The object must outlive the modal loop, since the window keeps only a bare pointer to it. Run
// returns after that loop has ended, so a temporary is enough.
class MessageBox
{
public:
    MessageBox(std::u16string text, UINT type)
        : m_text(std::move(text)), m_buttons(ButtonsOf(type)), m_type(type), m_icon(IconOf(type))
    {
    }

    int Run(HWND owner, const char16_t* caption)
    {
        // No size or position is set here: Arrange works them out once the window and its font
        // exist.
        DialogTemplate box;
        box.style = WS_POPUP | WS_CAPTION | WS_SYSMENU | WS_VISIBLE | DS_MODALFRAME | DS_SETFONT | DS_CENTER;
        if (m_type & MB_TOPMOST)
            box.exStyle |= WS_EX_TOPMOST;
        if (m_type & MB_RTLREADING)
            box.exStyle |= WS_EX_LAYOUTRTL;
        box.title = caption;
        box.face = u"Segoe UI";
        box.pointSize = 9;
        auto add = [&](const char16_t* className, int id, const char16_t* text, DWORD style) {
            DialogItem item;
            item.className = className;
            item.id = DWORD(id);
            item.text = text;
            item.style = style | WS_VISIBLE;
            box.items.push_back(std::move(item));
        };
        // SS_NOPREFIX keeps an ampersand in the message visible, and stops the letter after it
        // from acting as a shortcut.
        add(u"Static", TextId, m_text.c_str(), SS_LEFT | SS_NOPREFIX);
        // A default beyond the last button falls back to the last: MB_DEFBUTTON3 on a Yes/No box
        // gives min(2, 1) = 1, which is No.
        size_t standard = std::min<size_t>((m_type & MB_DEFMASK) >> 8, m_buttons.size() - 1);
        // WS_GROUP on the first button alone puts the buttons in one group, so the arrow keys go
        // round among them and leave the text out.
        for (size_t index = 0; index < m_buttons.size(); ++index)
            add(u"Button", m_buttons[index].id, m_buttons[index].text,
                WS_TABSTOP | (index == standard ? BS_DEFPUSHBUTTON : BS_PUSHBUTTON) | (index ? 0 : WS_GROUP));
        // Must be set before the dialog runs, because WM_INITDIALOG reads it to place the focus.
        m_standard = m_buttons[standard].id;
        return int(RunDialog(nullptr, box, owner, Procedure, LPARAM(this)));
    }

private:
    static INT_PTR CALLBACK Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
    {
        // The pointer comes with WM_INITDIALOG. Messages sent before that find null and are left
        // to the default handling.
        if (message == WM_INITDIALOG)
            SetWindowLongPtrW(window, DWLP_USER, lParam);
        auto* box = reinterpret_cast<MessageBox*>(GetWindowLongPtrW(window, DWLP_USER));
        return box ? box->Handle(window, message, wParam, lParam) : FALSE;
    }

    INT_PTR Handle(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
    {
        switch (message) {
        case WM_INITDIALOG:
            Arrange(window);
            if (!CanCancel())
                EnableMenuItem(GetSystemMenu(window, FALSE), SC_CLOSE, MF_GRAYED);
            MessageBeep(m_type & MB_ICONMASK);
            SetFocus(GetDlgItem(window, m_standard));
            // FALSE tells the dialog that the focus is already set. TRUE would move it to the
            // first button, whatever the default is.
            return FALSE;
        case WM_ERASEBKGND: Erase(window, reinterpret_cast<HDC>(wParam)); return TRUE;
        // The text control paints its own background, so it needs the colour that Erase gives the
        // upper part. The brush belongs to the system and must not be deleted.
        case WM_CTLCOLORSTATIC:
            SetTextColor(reinterpret_cast<HDC>(wParam), GetSysColor(COLOR_WINDOWTEXT));
            SetBkColor(reinterpret_cast<HDC>(wParam), GetSysColor(COLOR_WINDOW));
            return INT_PTR(GetSysColorBrush(COLOR_WINDOW));
        case WM_COMMAND:
            // Esc sends IDCANCEL even without such a button. A box with OK alone then answers
            // IDOK, while Yes/No stays open because neither answer would be neutral.
            if (int id = LOWORD(wParam); id == IDCANCEL && !HasButton(IDCANCEL)) {
                if (CanCancel())
                    EndDialog(window, IDOK);
            } else if (HasButton(id)) {
                EndDialog(window, id);
            }
            return TRUE;
        }
        return FALSE;
    }

    bool HasButton(int id) const
    {
        return std::ranges::any_of(m_buttons, [=](const Button& button) { return button.id == id; });
    }
    // Esc and the close button need an answer that says nothing.
    bool CanCancel() const { return HasButton(IDCANCEL) || m_buttons.size() == 1; }

    // Rounds to the nearest pixel at the system's DPI: at 144 DPI a margin of 16 becomes 24.
    static int Scale(int pixels) { return MulDiv(pixels, int(GetDpiForSystem()), 96); }

    void Arrange(HWND window)
    {
        HWND text = GetDlgItem(window, TextId);
        HDC dc = GetDC(text);
        // Measuring needs the font the text is drawn with, as a fresh DC holds another. The old
        // one goes back before the DC is released.
        HGDIOBJ old = SelectObject(dc, reinterpret_cast<HFONT>(SendMessageW(window, WM_GETFONT, 0, 0)));
        RECT size{0, 0, Scale(WidestText), 0};
        // Only measures: bottom becomes the height of the wrapped text and right the width it
        // really takes.
        DrawTextW(dc, m_text.c_str(), -1, &size, DT_CALCRECT | DT_WORDBREAK | DT_NOPREFIX | DT_EXPANDTABS);
        SelectObject(dc, old);
        ReleaseDC(text, dc);

        int left = Scale(Margin) + (m_icon ? Scale(IconSize + IconGap) : 0);
        int contentHeight = std::max<int>(size.bottom, m_icon ? Scale(IconSize) : 0);
        // The last button has no gap after it: at 96 DPI three buttons take 3 * 96 - 8 = 280
        // pixels, so the box is at least 280 + 24 = 304 wide.
        int buttons = int(m_buttons.size()) * Scale(ButtonWidth + ButtonGap) - Scale(ButtonGap);
        int width = std::max(
            {left + int(size.right) + Scale(2 * Margin), buttons + Scale(2 * ButtonMargin), Scale(NarrowestBox)});
        // Erase divides the colours at this height. One line of text beside an icon gives 32 + 32
        // = 64 at 96 DPI.
        m_footer = Scale(2 * Margin) + contentHeight;
        int height = m_footer + Scale(ButtonHeight + 2 * ButtonMargin);
        // Text lower than the icon is centred beside it: with 16 pixels of height it starts at 16
        // + (32 - 16) / 2 = 24. Taller text starts at the margin.
        MoveWindow(text, left, Scale(Margin) + (contentHeight - size.bottom) / 2, size.right, size.bottom, FALSE);
        int x = width - Scale(ButtonMargin) - buttons;
        for (const Button& button : m_buttons) {
            MoveWindow(GetDlgItem(window, button.id), x, m_footer + Scale(ButtonMargin), Scale(ButtonWidth),
                       Scale(ButtonHeight), FALSE);
            x += Scale(ButtonWidth + ButtonGap);
        }

        // Sizes so far are those of the client area. The frame pushes left and top below zero,
        // hence the differences for the outer size.
        RECT rect{0, 0, width, height};
        AdjustWindowRectEx(&rect, DWORD(GetWindowLongPtrW(window, GWL_STYLE)), FALSE,
                           DWORD(GetWindowLongPtrW(window, GWL_EXSTYLE)));
        SIZE outer{rect.right - rect.left, rect.bottom - rect.top};
        // Over its owner, as far as the screen allows.
        HWND owner = GetWindow(window, GW_OWNER);
        MONITORINFO monitor{};
        monitor.cbSize = sizeof monitor;
        GetMonitorInfoW(MonitorFromWindow(owner ? owner : window, MONITOR_DEFAULTTONEAREST), &monitor);
        const RECT& work = monitor.rcWork;
        RECT over = work;
        // A hidden or minimised owner has no useful place, so the box is then centred on the work
        // area.
        if (owner && IsWindowVisible(owner) && !IsIconic(owner))
            GetWindowRect(owner, &over);
        // With a work area from 0 to 1920 and a box 400 wide, a centred left of 1800 is pulled
        // back to 1520. The inner max keeps the bounds in order when the box is wider than the
        // work area, which std::clamp requires; its left edge then stays visible.
        int left0 = std::clamp<int>((over.left + over.right - outer.cx) / 2, work.left,
                                    std::max(work.left, work.right - outer.cx));
        int top0 = std::clamp<int>((over.top + over.bottom - outer.cy) / 2, work.top,
                                   std::max(work.top, work.bottom - outer.cy));
        SetWindowPos(window, nullptr, left0, top0, outer.cx, outer.cy, SWP_NOZORDER | SWP_NOACTIVATE);
    }

    void Erase(HWND window, HDC dc)
    {
        RECT client;
        GetClientRect(window, &client);
        RECT content{0, 0, client.right, m_footer}, footer{0, m_footer, client.right, client.bottom};
        FillRect(dc, &content, GetSysColorBrush(COLOR_WINDOW));
        FillRect(dc, &footer, GetSysColorBrush(COLOR_3DFACE));
        // The icon is no control but part of the background. DI_NOMIRROR keeps it from being
        // flipped in a right-to-left box.
        if (m_icon)
            DrawIconEx(dc, Scale(Margin), Scale(Margin), m_icon, Scale(IconSize), Scale(IconSize), 0, nullptr,
                       DI_NORMAL | DI_NOMIRROR);
    }

    std::u16string m_text;
    std::span<const Button> m_buttons;
    UINT m_type;
    HICON m_icon;
    int m_standard = IDOK;
    int m_footer = 0; // where the white part ends
};

MessageBoxLook messageBoxLook = nullptr;

}

// Takes effect from the next message box on; null brings back the built-in one.
void SetMessageBoxLook(MessageBoxLook look)
{
    messageBoxLook = look;
}

}

int MessageBoxW(HWND owner, LPCWSTR text, LPCWSTR caption, UINT type)
{
    // The lambda copies the pointers and not the strings, so both texts must stay valid until the
    // interface thread has answered.
    if (!platform::IsInterfaceThread())
        return int(platform::DoOnInterfaceThread(owner ? owner : GetTopWindow(nullptr),
                                                 [=] { return MessageBoxW(owner, text, caption, type); }));
    // Has to come before the MessageBox is built, since a std::u16string cannot be made from null.
    text = text ? text : u"";
    caption = caption ? caption : u"Error";
    // The look is asked first, and an empty optional from it leads to the built-in box.
    const auto answer = platform::messageBoxLook ? platform::messageBoxLook(owner, text, caption, type) : std::nullopt;
    // RunDialog gives -1 when the dialog could not be made, but callers of MessageBoxW expect 0
    // for failure.
    return std::max(answer ? *answer : platform::MessageBox(text, type).Run(owner, caption), 0);
}
