/*
 * Edits a label in place, in an edit control laid over its parent. Open creates the field hidden
 * and puts Procedure before its own one; Start shows it and stores the callback. Enter, Escape or
 * loss of the focus then sends EndMessage to the parent, which is to call End, and End destroys
 * the field before it calls back. If a dialog took the focus, End also keeps text and selection,
 * which TakeInterrupted hands out so that GoOn can resume in a field opened anew.
 */
#include "platform/controls/LabelEdit.h"

#include <utility>

#include "platform/controls/Control.h"
#include "platform/gdi/Text.h"
#include "platform/system/Time.h"
#include "platform/user/Dialogs.h"

namespace platform
{

namespace
{
constexpr LPCWSTR StateName = u"LabelEdit";
constexpr int Margin = 4;

// As far as there is room.
void GrowWithText(HWND window, LONG minimumWidth)
{
    HDC dc = GetDC(window);
    auto font = reinterpret_cast<HFONT>(SendMessageW(window, WM_GETFONT, 0, 0));
    HGDIOBJ old = font ? SelectObject(dc, font) : nullptr;
    std::u16string text(size_t(GetWindowTextLengthW(window)), 0);
    GetWindowTextW(window, text.data(), int(text.size()) + 1);
    SIZE size{};
    GetTextExtentPoint32W(dc, text.c_str(), int(text.size()), &size);
    if (old)
        SelectObject(dc, old);
    ReleaseDC(window, dc);
    RECT rect{}, room{};
    GetWindowRect(window, &rect);
    GetClientRect(GetParent(window), &room);
    MapWindowPoints(nullptr, GetParent(window), reinterpret_cast<POINT*>(&rect), 2);
    LONG width = std::max(minimumWidth, LONG(size.cx + Scaled(4 * Margin)));
    // The parent's right edge limits the width, but never below the first width. With a minimum of
    // 50, a wanted 116 and 100 left to the edge it is 100; with 30 left it is 50.
    width = std::min(width, std::max(room.right - rect.left, minimumWidth));
    if (width != rect.right - rect.left)
        SetWindowPos(window, nullptr, 0, 0, width, rect.bottom - rect.top, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}
}

struct LabelEdit::State {
    HWND window = nullptr;
    WNDPROC procedure = nullptr;
    LONG minimumWidth = 0;
    std::u16string firstText;
    bool wasInterrupted = false; // the label has changed since
    Finish finish;
};

HWND LabelEdit::Window() const
{
    return m_state ? m_state->window : nullptr;
}

HWND LabelEdit::Open(HWND parent, const RECT& rect, const std::u16string& text, HFONT font)
{
    // Editing that is still going on ends first, and its callback hears null.
    End(false);
    m_interrupted.reset();
    auto state = std::make_shared<State>();
    state->firstText = text;
    state->minimumWidth = rect.right - rect.left;
    state->window = CreateWindowExW(0, u"Edit", text.c_str(), WS_CHILD | WS_BORDER | WS_CLIPSIBLINGS | ES_AUTOHSCROLL,
                                    rect.left, rect.top, rect.right - rect.left, rect.bottom - rect.top, parent,
                                    reinterpret_cast<HMENU>(1), nullptr, nullptr);
    if (!state->window)
        return nullptr;
    SendMessageW(state->window, WM_SETFONT, reinterpret_cast<WPARAM>(font), 0);
    SendMessageW(state->window, EM_SETSEL, 0, -1);
    state->procedure = reinterpret_cast<WNDPROC>(GetWindowLongPtrW(state->window, GWLP_WNDPROC));
    // The property has to be there before the procedure is replaced: without it Procedure hands
    // messages to DefWindowProcW. It holds a bare pointer, which m_state keeps valid.
    SetPropW(state->window, StateName, state.get());
    SetWindowLongPtrW(state->window, GWLP_WNDPROC, reinterpret_cast<LONG_PTR>(&Procedure));
    m_state = std::move(state);
    return m_state->window;
}

void LabelEdit::Start(Finish finish)
{
    if (!m_state)
        return;
    // Until this is set, Procedure sends no EndMessage, so a field that was opened but not started
    // can't report an end.
    m_state->finish = std::move(finish);
    ShowWindow(m_state->window, SW_SHOW);
    SetFocus(m_state->window);
}

void LabelEdit::End(bool takesText, bool goesOn)
{
    // Taking the state out first makes a nested End, from the focus change or the parent, do
    // nothing. The local pointer keeps it alive until the callback has returned.
    std::shared_ptr<State> state = std::exchange(m_state, nullptr);
    if (!state)
        return;
    std::u16string text(size_t(GetWindowTextLengthW(state->window)), 0);
    text.resize(size_t(GetWindowTextW(state->window, text.data(), int(text.size()) + 1)));
    if (goesOn) {
        m_interrupted = {text, state->firstText};
        SendMessageW(state->window, EM_GETSEL, WPARAM(&m_interrupted->start), LPARAM(&m_interrupted->end));
    }
    HWND parent = GetParent(state->window);
    bool hadFocus = GetFocus() == state->window;
    // Both are undone before the window is destroyed, or the loss of focus on the way would ask
    // for another end.
    RemovePropW(state->window, StateName);
    SetWindowLongPtrW(state->window, GWLP_WNDPROC, reinterpret_cast<LONG_PTR>(state->procedure));
    DestroyWindow(state->window);
    if (hadFocus && IsWindow(parent))
        SetFocus(parent);
    else if (IsWindow(parent)) // its frame may have shown that the focus was inside
        RedrawWindow(parent, nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE);
    if (state->finish)
        state->finish(takesText ? &text : nullptr);
}

std::optional<LabelEdit::Interrupted> LabelEdit::TakeInterrupted(HWND parent)
{
    // What was interrupted is kept in this case, for a later call.
    if (GetFocus() != parent) // the next message has come up
        return std::nullopt;
    return std::exchange(m_interrupted, std::nullopt);
}

void LabelEdit::GoOn(const Interrupted& typing)
{
    if (!m_state)
        return;
    // The field was opened with the text typed so far, so the label from before the interruption
    // has to be put back here for Escape.
    m_state->firstText = typing.firstText;
    m_state->wasInterrupted = true;
    SendMessageW(m_state->window, EM_SETSEL, typing.start, typing.end);
}

void LabelEdit::ParentHasFocus(HWND parent)
{
    m_focusTime = GetTickCount();
    if (GetKeyState(VK_LBUTTON) < 0 || GetKeyState(VK_RBUTTON) < 0)
        m_interrupted.reset(); // the user goes on where he clicks
    if (m_interrupted)
        PostMessageW(parent, GoOnMessage, 0, 0);
}

bool LabelEdit::HasPressBroughtFocus() const
{
    constexpr LONG AtOnce = 100; // the desktop tells of the focus first, and of the press then
    // The signed difference survives a wrap of the tick count and also takes in a press stamped
    // earlier than the focus: -10 counts, 300 doesn't.
    return LONG(DWORD(GetMessageTime()) - m_focusTime) < AtOnce;
}

LRESULT CALLBACK LabelEdit::Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    auto* state = static_cast<State*>(GetPropW(window, StateName));
    if (!state)
        return DefWindowProcW(window, message, wParam, lParam);
    // By message, so that the owner lives as long as it works on it.
    auto end = [&](bool takesText, bool goesOn = false) {
        if (state->finish)
            SendMessageW(GetParent(window), EndMessage, takesText, goesOn);
    };
    WNDPROC procedure = state->procedure;
    switch (message) {
    case WM_GETDLGCODE: { // Tab leaves with the text, for the dialog's next control
        auto* asked = reinterpret_cast<const MSG*>(lParam);
        const bool isTab = asked && asked->message == WM_KEYDOWN && asked->wParam == VK_TAB;
        // Tab isn't claimed, so the dialog moves the focus and WM_KILLFOCUS ends with the text.
        // The other keys are claimed, or the dialog would take Enter and Escape.
        return (isTab ? DLGC_WANTCHARS | DLGC_WANTARROWS : DLGC_WANTALLKEYS) | DLGC_HASSETSEL;
    }
    case WM_KEYDOWN:
        if (wParam == VK_RETURN || wParam == VK_ESCAPE) {
            if (wParam == VK_ESCAPE && state->wasInterrupted)
                SetWindowTextW(window, state->firstText.c_str());
            // After an interruption the owner already has the typed text, so Escape must write the
            // old one back: if "a" became "ab", the callback gets "a" as a new text and not null.
            end(wParam == VK_RETURN || state->wasInterrupted);
            return 0;
        }
        break;
    case WM_CHAR:
        if (wParam == VK_RETURN || wParam == VK_ESCAPE)
            return 0;
        [[fallthrough]];
    case WM_PASTE:
    case WM_CUT:
    case WM_UNDO: {
        LRESULT answer = CallWindowProcW(procedure, window, message, wParam, lParam);
        if (IsWindow(window))
            GrowWithText(window, state->minimumWidth);
        return answer;
    }
    case WM_KILLFOCUS: {
        LRESULT answer = CallWindowProcW(procedure, window, message, wParam, lParam);
        // The first call may have led to End already; then the property is gone and there is
        // nothing left to report.
        if (IsWindow(window) && GetPropW(window, StateName)) {
            const bool isInterrupted = wParam && !IsWindowEnabled(GetAncestor(window, GA_ROOT)); // by a dialog
            end(true, isInterrupted);
        }
        return answer;
    }
    }
    return CallWindowProcW(procedure, window, message, wParam, lParam);
}

}
