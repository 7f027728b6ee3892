#pragma once
// The field in which the label of an item is written anew, in list and tree views.

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "platform/user/Windows.h"

namespace platform
{

class LabelEdit
{
public:
    // Sent to the parent when the user is done, which then calls End; wParam: the text counts, lParam: it is only taken
    // in between, and the user writes on.
    static constexpr UINT EndMessage = 0x7F00;
    // Posted to the parent when it has the focus again after that.
    static constexpr UINT GoOnMessage = 0x7F0F;
    struct Interrupted {
        std::u16string text; // has been taken
        std::u16string firstText;
        DWORD start = 0, end = 0; // of the selection
    };
    // `finish` hears the end once: with the new text, or with null when nothing is to change.
    using Finish = std::function<void(const std::u16string* text)>;

    LabelEdit() = default;
    LabelEdit(const LabelEdit&) = delete;
    ~LabelEdit() { End(false); }

    HWND Open(HWND parent, const RECT& rect, const std::u16string& text, HFONT font);
    void Start(Finish finish); // shows it; before that the owner's notification may take it back
    void End(bool takesText, bool goesOn = false);
    HWND Window() const;
    bool IsOpen() const { return Window() != nullptr; }
    std::optional<Interrupted> TakeInterrupted(HWND parent);
    void GoOn(const Interrupted& typing); // once it is open again

    // A press on a selected item writes its label anew, but not one that has only brought the window to the front.
    void ParentHasFocus(HWND parent);
    bool HasPressBroughtFocus() const;

private:
    struct State;
    static LRESULT CALLBACK Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam);

    std::shared_ptr<State> m_state;
    std::optional<Interrupted> m_interrupted;
    DWORD m_focusTime = 0; // when it came to the parent
};

}
