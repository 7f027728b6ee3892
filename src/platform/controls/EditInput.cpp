// Mouse, keys and menu of edit controls.
#include <algorithm>
#include <cstdlib>
#include <utility>

#include "platform/base/Geometry.h"
#include "platform/controls/Edit.h"
#include "platform/system/Settings.h"
#include "platform/system/Sound.h"
#include "platform/user/Caret.h"
#include "platform/user/Dialogs.h"
#include "platform/user/Menus.h"

namespace platform
{

namespace
{

// One timer serves the drag of the mouse. PressMouse starts it together with the capture, WM_TIMER
// repeats the drag, and WM_CAPTURECHANGED kills it.
constexpr UINT_PTR DRAG_TIMER = 1;
// In milliseconds, so a pointer resting outside the window extends the selection up to 20 times a
// second.
constexpr UINT DRAG_INTERVAL = 50;

}

// A case that returns 0 has used the message up; one that breaks hands it on to Control::Handle,
// as happens with a key that PressKey does not want.
LRESULT Edit::HandleInput(UINT message, WPARAM wParam, LPARAM lParam)
{
    // Signed, because with the capture the pointer may be left of or above the window. Only the
    // mouse cases use it.
    POINT point{GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam)};
    switch (message) {
    case WM_GETDLGCODE: return DialogCode(reinterpret_cast<const MSG*>(lParam));
    case WM_SETFOCUS: GotFocus(); return 0;
    case WM_KILLFOCUS: LostFocus(reinterpret_cast<HWND>(wParam)); return 0;

    case WM_LBUTTONDOWN: PressMouse(point, wParam & MK_SHIFT, false); return 0;
    case WM_LBUTTONDBLCLK: PressMouse(point, false, true); return 0;
    case WM_MOUSEMOVE:
        if (m_isDragging)
            DragMouse(point);
        return 0;
    case WM_TIMER:
        // A pointer that rests sends no WM_MOUSEMOVE, so outside the window the timer repeats the
        // drag and the text goes on scrolling. Inside, the moves are enough.
        if (wParam == DRAG_TIMER) {
            POINT cursor{};
            GetCursorPos(&cursor);
            ScreenToClient(m_window, &cursor);
            RECT client = Client();
            if (!PtInRect(&client, cursor))
                DragMouse(cursor);
        }
        return 0;
    // ReleaseCapture brings WM_CAPTURECHANGED, which does the rest.
    case WM_LBUTTONUP:
        if (m_isDragging)
            ReleaseCapture();
        return 0;
    // Each drag ends here, also when another window takes the capture, so the flag and the timer
    // are cleared in one place.
    case WM_CAPTURECHANGED:
        m_isDragging = false;
        KillTimer(m_window, DRAG_TIMER);
        return 0;
    case WM_RBUTTONDOWN: SetFocus(m_window); return 0;
    case WM_CONTEXTMENU: OpenMenu(lParam); return 0;
    case WM_MOUSEWHEEL:
        if (PassKeyToCombo(message, wParam, lParam) ||
            (!(wParam & (MK_SHIFT | MK_CONTROL)) && TurnWheel(SHORT(HIWORD(DWORD_PTR(wParam))))))
            return 0;
        break;
    case WM_HSCROLL: Scroll(SB_HORZ, LOWORD(DWORD_PTR(wParam)), HIWORD(DWORD_PTR(wParam))); return 0;
    case WM_VSCROLL: Scroll(SB_VERT, LOWORD(DWORD_PTR(wParam)), HIWORD(DWORD_PTR(wParam))); return 0;

    case WM_KEYDOWN:
        if (PassKeyToCombo(message, wParam, lParam) || PressKey(wParam))
            return 0;
        break;
    case WM_SYSKEYDOWN:
        if (PassKeyToCombo(message, wParam, lParam))
            return 0;
        // Bit 29 of lParam says that Alt is down. WM_SYSKEYDOWN also comes without it, when no
        // window has the focus.
        if (wParam == VK_BACK && lParam & KF_ALTDOWN << 16) {
            Undo();
            return 0;
        }
        break;
    case WM_CHAR: TypeCharacter(char16_t(wParam)); return 0;
    }
    return Control::Handle(message, wParam, lParam);
}

// Without a WM_KEYDOWN at hand the answer is general; with one it may also claim that key from the
// dialog. A multi-line edit claims Ctrl+Enter and Ctrl+Tab, and plain Enter only with
// ES_WANTRETURN. In a combo box Enter and Escape are claimed only while a list is dropped down,
// and never for CBS_SIMPLE, whose list is not one that closes.
LRESULT Edit::DialogCode(const MSG* message) const
{
    LRESULT code = DLGC_WANTCHARS | DLGC_HASSETSEL | DLGC_WANTARROWS;
    if (!message || message->message != WM_KEYDOWN)
        return code;
    bool isEnter = message->wParam == VK_RETURN;
    bool wantsKey = IsMultiLine() && isEnter && (Has(ES_WANTRETURN) || IsKeyHeld(VK_CONTROL));
    if (IsMultiLine() && message->wParam == VK_TAB && IsKeyHeld(VK_CONTROL))
        wantsKey = true;
    // With them an open list is closed.
    if (Has(ES_COMBO) && (isEnter || message->wParam == VK_ESCAPE))
        wantsKey = SendMessageW(Parent(), CB_GETDROPPEDSTATE, 0, 0) &&
                   (GetWindowLongPtrW(Parent(), GWL_STYLE) & 3) != CBS_SIMPLE;
    return wantsKey ? code | DLGC_WANTMESSAGE : code;
}

// True means that the parent has had the message and the edit must leave it alone. For the wheel
// wParam holds no key, so the list of keys is not asked.
bool Edit::PassKeyToCombo(UINT message, WPARAM wParam, LPARAM lParam)
{
    if (!Has(ES_COMBO))
        return false;
    if (message != WM_MOUSEWHEEL) {
        constexpr WPARAM KEYS[] = {VK_UP, VK_DOWN, VK_PRIOR, VK_NEXT, VK_F4, VK_RETURN, VK_ESCAPE};
        if (std::ranges::find(KEYS, wParam) == std::end(KEYS))
            return false;
        bool isArrow = wParam == VK_UP || wParam == VK_DOWN;
        // With Alt only the arrows go to the combo box. Alt+F4 in particular must get past, though
        // F4 is among the keys.
        if (message == WM_SYSKEYDOWN && !isArrow)
            return false;
    }
    SendMessageW(Parent(), message, wParam, lParam);
    return true;
}

// --- Focus

void Edit::GotFocus()
{
    // A new caret is hidden, so it is put in its place before it is shown.
    CreateCaret(m_window, nullptr, LineWidth(), m_lineHeight);
    UpdateCaret();
    ShowCaret(m_window);
    RedrawFrame();
    Notify(EN_SETFOCUS);
}

void Edit::LostFocus(HWND next)
{
    // Ends the drag while the window still exists in its usual state; the timer goes with it
    // through WM_CAPTURECHANGED.
    if (m_isDragging)
        ReleaseCapture();
    HideBalloon();
    DestroyCaret();
    RedrawFrame();
    // A combo box that gets the focus only gives it back.
    if (!Has(ES_COMBO) || next != Parent())
        Notify(EN_KILLFOCUS);
}

// --- Keys

void Edit::MoveCaret(int position, bool extends)
{
    // When extending, the anchor stays and only the caret moves; otherwise both meet at the
    // position and nothing is selected.
    Select(extends ? m_anchor : position, position);
    ShowCaretPlace();
}

void Edit::MoveLines(int lines, bool extends)
{
    int line = std::clamp(LineOf(m_caret) + lines, 0, int(m_lines.size()) - 1);
    int x = m_wantedX >= 0 ? m_wantedX : PlaceOf(m_caret).x + m_left;
    if (line == LineOf(m_caret)) // at the first or last line: to its end
        MoveCaret(lines < 0 ? m_lines[size_t(line)].start : Length(), extends);
    else
        MoveCaret(PositionInLine(line, x - m_left), extends);
    // Set after the move, so that it holds whatever the move did to it.
    m_wantedX = x;
}

bool Edit::PressKey(WPARAM key)
{
    bool withShift = IsKeyHeld(VK_SHIFT), withControl = IsKeyHeld(VK_CONTROL), isMultiLine = IsMultiLine();
    // A reference into m_lines, which an edit of the text replaces. Read it before erasing or
    // inserting.
    const Line& line = m_lines[size_t(LineOf(m_caret))];
    // Where the line reads from the right, Left goes forward in the text. This comes before Up and
    // Down are turned into Left and Right, so that in a single line Up still goes back.
    if ((key == VK_LEFT || key == VK_RIGHT) && ReadsFromRight(line))
        key = key == VK_LEFT ? VK_RIGHT : VK_LEFT;
    if (!isMultiLine)
        key = key == VK_UP ? VK_LEFT : key == VK_DOWN ? VK_RIGHT : key;
    switch (key) {
    case VK_LEFT:
        // A plain arrow only drops the selection, with the caret at the side the arrow points to.
        if (HasSelection() && !withShift && !withControl)
            MoveCaret(SelectionStart(), false);
        else
            MoveCaret(withControl ? PreviousWord(m_caret) : PreviousCharacter(m_caret), withShift);
        return true;
    case VK_RIGHT:
        if (HasSelection() && !withShift && !withControl)
            MoveCaret(SelectionEnd(), false);
        else
            MoveCaret(withControl ? NextWord(m_caret) : NextCharacter(m_caret), withShift);
        return true;
    case VK_UP: MoveLines(-1, withShift); return true;
    case VK_DOWN: MoveLines(1, withShift); return true;
    case VK_PRIOR:
    case VK_NEXT: {
        if (!isMultiLine)
            return false;
        // One line of the old page stays in sight: of 10 lines, 9 are turned.
        int page = std::max(PageLines() - 1, 1) * (key == VK_PRIOR ? -1 : 1);
        SetScroll(std::clamp(m_top + page, 0, std::max(int(m_lines.size()) - PageLines(), 0)), m_left);
        MoveLines(page, withShift);
        return true;
    }
    case VK_HOME: MoveCaret(withControl ? 0 : line.start, withShift); return true;
    case VK_END: {
        // The end of a wrapped line is the start of the next one, and LineOf would put the caret
        // there. So for a line from 0 to 10 it stops at 9, before the last character.
        bool isWrapped = !line.isBroken && line.end < Length();
        int end = isWrapped ? PreviousCharacter(line.end) : line.start + line.length;
        MoveCaret(withControl ? Length() : end, withShift);
        return true;
    }
    case VK_DELETE:
        if (HasSelection() && withShift)
            Command(WM_CUT);
        else if (HasSelection())
            Erase(SelectionStart(), SelectionEnd());
        else
            Erase(m_caret, withControl ? NextWord(m_caret) : NextCharacter(m_caret));
        return true;
    case VK_INSERT:
        if (withControl)
            Command(WM_COPY);
        else if (withShift)
            Command(WM_PASTE);
        return withControl || withShift;
    default: return false;
    }
}

void Edit::Command(UINT message)
{
    SendMessageW(m_window, message, 0, 0);
}

void Edit::TypeCharacter(char16_t character)
{
    // What WM_CHAR brings for Ctrl with a letter is its number in the alphabet, as 1 for A; 127 is
    // Ctrl+Backspace.
    constexpr char16_t SELECT_ALL = 1, COPY = 3, BACKSPACE = 8, PASTE = 22, CUT = 24, UNDO = 26, ERASE_WORD = 127;
    bool isMultiLine = IsMultiLine();
    switch (character) {
    case SELECT_ALL: Select(0, Length()); return;
    case COPY: Command(WM_COPY); return;
    case CUT: Command(WM_CUT); return;
    case PASTE: Command(WM_PASTE); return;
    case UNDO: Command(WM_UNDO); return;
    case BACKSPACE:
    case ERASE_WORD:
        if (HasSelection())
            Erase(SelectionStart(), SelectionEnd());
        else
            Erase(character == BACKSPACE ? PreviousCharacter(m_caret) : PreviousWord(m_caret), m_caret);
        return;
    // Enter gives the first and Ctrl+Enter the second; both put in the pair, which Break takes as
    // one line break.
    case u'\r':
    case u'\n':
        if (isMultiLine && !IsReadOnly())
            Insert(u"\r\n", By::Typing);
        return;
    case u'\t':
        if (!isMultiLine)
            return;
        break;
    default:
        if (character < u' ')
            return;
    }
    bool isDigit = character >= u'0' && character <= u'9';
    if (IsReadOnly() || (Has(ES_NUMBER) && !isDigit)) {
        MessageBeep(0);
        return;
    }
    // A character beyond U+FFFF comes as two messages, U+1F600 as D83D and DE00. The first half
    // waits, so that both go in with one Insert and the text never holds it alone meanwhile.
    if (character >= 0xD800 && character <= 0xDBFF) {
        m_firstHalf = character;
        return;
    }
    std::u16string text;
    if (char16_t first = std::exchange(m_firstHalf, char16_t(0)))
        text += first;
    text += character;
    Insert(text, By::Typing);
}

// --- Mouse

void Edit::PressMouse(POINT point, bool extends, bool isDouble)
{
    if (!HasFocus())
        SetFocus(m_window);
    // SetFocus runs handlers of the program before it returns, and these may destroy the window or
    // move the focus on.
    if (!IsAlive() || !HasFocus())
        return;
    int position = PositionAt(point);
    m_wordStart = m_wordEnd = -1;
    if (isDouble) {
        // One further than the click, so that a click right before a word finds that word: in "one
        // two" position 4 asks from 5 and gets 4, not 0.
        m_wordStart = PreviousWord(std::min(position + 1, Length()));
        m_wordEnd = EndOfWord(m_wordStart); // without the space, which stays when another word is typed
        // In "one", three spaces, "two", a click at 5 finds the word from 0 to 3, which ends
        // before it. The empty range at 5 still lets a drag go on by words.
        if (m_wordEnd < position)           // among spaces, or on an empty line
            m_wordStart = m_wordEnd = position;
        Select(m_wordStart, m_wordEnd);
    } else {
        Select(extends ? m_anchor : position, position);
    }
    m_isDragging = true;
    SetCapture(m_window);
    SetTimer(m_window, DRAG_TIMER, DRAG_INTERVAL, nullptr);
    ShowCaretPlace();
}

void Edit::DragMouse(POINT point)
{
    int position = PositionAt(point);
    // The clicked word stays selected on either side, since the anchor changes to its far end.
    // With "two" taken in "one two three", 4 to 7, a drag to 10 selects 4 to 13 and one to 1
    // selects from 7 back to 0.
    if (m_wordStart >= 0) { // after a double click whole words
        bool isBefore = position < m_wordStart;
        int caret = isBefore ? PreviousWord(position + 1) : position <= m_wordEnd ? m_wordEnd : EndOfWord(position - 1);
        if (caret != m_caret)
            Select(isBefore ? m_wordEnd : m_wordStart, caret);
    } else if (position != m_caret) {
        Select(m_anchor, position);
    }
    ShowCaretPlace();
}

// False when there is nothing to scroll, so that the wheel message goes on to Control::Handle. At
// the top or bottom of a longer text it is still true.
bool Edit::TurnWheel(int delta)
{
    int last = std::max(int(m_lines.size()) - PageLines(), 0);
    if (!IsMultiLine() || !last)
        return false;
    UINT lines = 3;
    SystemParametersInfoW(SPI_GETWHEELSCROLLLINES, 0, &lines, 0);
    // Fine wheels send less than a notch, so the rest is kept. At 3 lines a notch a delta of 30
    // adds 90, which moves nothing; the next makes 180, which moves one line and leaves 60.
    m_wheel += delta * (lines == WHEEL_PAGESCROLL ? PageLines() : int(lines));
    int moved = m_wheel / WHEEL_DELTA;
    m_wheel -= moved * WHEEL_DELTA;
    int before = m_top;
    SetScroll(std::clamp(m_top - moved, 0, last), m_left);
    if (m_top != before)
        Notify(EN_VSCROLL);
    return true;
}

void Edit::OpenMenu(LPARAM place)
{
    POINT point{GET_X_LPARAM(place), GET_Y_LPARAM(place)};
    // From the keyboard there is no point, so the menu opens under the caret. Only this point
    // needs turning into screen coordinates; that of the mouse is given in them.
    if (place == -1) {
        point = PlaceOf(m_caret);
        point.y += m_lineHeight;
        ClientToScreen(m_window, &point);
    }
    bool canChange = !IsReadOnly(), canCopy = HasSelection() && !IsSecret();
    bool isAll = SelectionStart() == 0 && SelectionEnd() == Length();
    HMENU menu = CreatePopupMenu();
    // The ids are the messages themselves, so the chosen one can be sent to the window as it is.
    // Zero is left for a menu closed without a choice.
    auto add = [&](UINT id, bool isEnabled, LPCWSTR text) {
        AppendMenuW(menu, isEnabled ? MF_STRING : MF_STRING | MF_GRAYED, id, text);
    };
    add(WM_UNDO, m_canUndo && canChange, u"&Undo");
    AppendMenuW(menu, MF_SEPARATOR, 0, nullptr);
    add(WM_CUT, canCopy && canChange, u"Cu&t");
    add(WM_COPY, canCopy, u"&Copy");
    add(WM_PASTE, canChange, u"&Paste");
    add(WM_CLEAR, HasSelection() && canChange, u"&Delete");
    AppendMenuW(menu, MF_SEPARATOR, 0, nullptr);
    add(EM_SETSEL, Length() && !isAll, u"Select &All");
    UINT chosen = UINT(TrackPopupMenu(menu, TPM_RETURNCMD | TPM_RIGHTBUTTON, point.x, point.y, 0, m_window, nullptr));
    DestroyMenu(menu);
    if (chosen)
        SendMessageW(m_window, chosen, 0, chosen == EM_SETSEL ? -1 : 0);
}

}
