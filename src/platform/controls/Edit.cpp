// What other windows ask of edit controls.
#include "platform/controls/Edit.h"

#include "platform/com/Accessibility.h"
#include "platform/controls/ToolTips.h"
#include "platform/gdi/Text.h"
#include "platform/system/Settings.h"
#include "platform/user/Dialogs.h"

namespace platform
{

// Messages to the window itself are answered in the switch. What it leaves goes by number: the two
// EM_ ranges to HandleEdit, which answers 0 for those it does not know, and all the rest to
// HandleInput. An edit message outside both ranges would therefore end up as input.
LRESULT Edit::Handle(UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_CREATE: {
        constexpr char16_t DISC = 0x25CF;
        auto* create = reinterpret_cast<const CREATESTRUCT*>(lParam);
        // The sign comes before the first text, because the layout depends on it:
        // EM_SETPASSWORDCHAR has to lay out again after changing it.
        if (Has(ES_PASSWORD))
            m_secretSign = DISC;
        SetFont(nullptr);
        // The name can be a resource number in place of a pointer, and reading that as a string
        // would crash.
        if (create->lpszName && !IS_INTRESOURCE(create->lpszName))
            SetText(create->lpszName);
        return 0;
    }
    case WM_DESTROY: HideBalloon(); return 0;
    case WM_NCPAINT: {
        LRESULT answer = Control::Handle(message, wParam, lParam);
        PaintFieldFrame();
        return answer;
    }
    case WM_SIZE:
        if (Wraps())
            WrapAgain();
        // m_lines must hold at least one line even when there is no text, since this reads the
        // first and the maximum below needs one.
        if (!IsMultiLine() && !HasSelection() && (HasFocus() || ReadsFromRight(m_lines[0]))) {
            ShowCaretPlace();
        } else { // what there is room for now comes back into view
            const RECT text = TextRect();
            const int longest = std::ranges::max(m_lines, {}, &Line::width).width;
            // With 10 lines, m_top at 6 and room grown to 8 lines, the top goes back to min(6, 10
            // - 8) = 2. The left edge is held the same way by the longest line. When everything
            // fits, both become 0.
            SetScroll(std::min(m_top, std::max(int(m_lines.size()) - PageLines(), 0)),
                      std::min(m_left, std::max(longest - int(text.right - text.left), 0)));
        }
        UpdateBars();
        UpdateCaret();
        Redraw();
        return 0;
    case WM_SETFONT:
        SetFont(reinterpret_cast<HFONT>(wParam));
        if (LOWORD(DWORD_PTR(lParam)))
            Redraw();
        return 0;

    case WM_SETTEXT:
        SetText(reinterpret_cast<LPCWSTR>(lParam));
        // Only those with one line tell that somebody else has set their text.
        if (!IsMultiLine()) {
            Notify(EN_UPDATE);
            // The parent may destroy the control while it handles EN_UPDATE, so the second notice
            // needs a living window.
            if (IsAlive())
                Notify(EN_CHANGE);
        }
        return TRUE;
    case WM_GETTEXTLENGTH: return Length();
    case WM_GETTEXT: {
        auto* buffer = reinterpret_cast<LPWSTR>(lParam);
        if (!buffer || !wParam)
            return 0;
        // wParam counts the closing zero too: with 5, "abcdef" gives "abcd" and the answer 4. A
        // wParam of 0 has been turned away above, as 0 - 1 would wrap to a huge count.
        size_t length = m_text.copy(buffer, wParam - 1);
        buffer[length] = 0;
        return LRESULT(length);
    }
    case WM_CUT: Cut(); return 0;
    case WM_COPY: Copy(); return 0;
    case WM_PASTE: Paste(); return 0;
    case WM_CLEAR: Erase(SelectionStart(), SelectionEnd()); return 0;
    case WM_UNDO:
    case EM_UNDO: {
        // Read before Undo, which may change the flag; the answer tells whether there was anything
        // to undo.
        bool canUndo = m_canUndo;
        Undo();
        return canUndo;
    }
    }
    if ((message >= EM_GETSEL && message <= EM_GETIMESTATUS) ||
        (message >= EM_SETCUEBANNER && message <= EM_HIDEBALLOONTIP))
        return HandleEdit(message, wParam, lParam);
    return HandleInput(message, wParam, lParam);
}

// The pointers get the full positions, whatever the answer can hold. A selection from 3 to 7
// answers 0x00070003. The step through DWORD keeps an end of 0x8000 or more from turning the
// 64-bit answer negative, where it could be taken for the -1 of failure.
LRESULT Edit::GetSelection(int* start, int* end) const
{
    if (start)
        *start = SelectionStart();
    if (end)
        *end = SelectionEnd();
    // The answer has 16 bits for each.
    return SelectionEnd() > 0xFFFF ? -1 : LRESULT(DWORD(MAKELONG(SelectionStart(), SelectionEnd())));
}

// The anchor stays put and the caret is the moving end, so it may lie before the anchor. Positions
// out of range are clamped to the text, not refused.
void Edit::Select(int anchor, int caret)
{
    m_anchor = std::clamp(anchor, 0, Length());
    m_caret = std::clamp(caret, 0, Length());
    m_wantedX = -1;
    m_isTyping = false;
    UpdateCaret();
    Redraw();
    TellReaders(EVENT_OBJECT_TEXTSELECTIONCHANGED);
}

LRESULT Edit::CopyLine(int line, LPWSTR buffer) const
{
    if (line < 0 || line >= int(m_lines.size()) || !buffer)
        return 0;
    // The caller puts the room into the first character of the buffer, so it must be read before
    // the copy overwrites it. No closing zero is written: with room for 4, "Hello" gives "Hell"
    // and the answer 4.
    size_t room = buffer[0];
    return LRESULT(std::u16string_view(m_text)
                       .substr(size_t(m_lines[size_t(line)].start), size_t(m_lines[size_t(line)].length))
                       .copy(buffer, room));
}

// For -1 what the selection leaves of its lines.
int Edit::LineLengthAt(int position) const
{
    if (position >= 0)
        return position > Length() ? 0 : m_lines[size_t(LineOf(position))].length;
    const Line& first = m_lines[size_t(LineOf(SelectionStart()))];
    const Line& last = m_lines[size_t(LineOf(SelectionEnd()))];
    // With lines at 0 and 7, each 5 long, and a selection from 2 to 9, this is 2 + (12 - 9) = 5.
    // The maximum keeps the second part at 0 when the selection ends past the counted length of
    // its line.
    return SelectionStart() - first.start + std::max(last.start + last.length - SelectionEnd(), 0);
}

LRESULT Edit::HandleEdit(UINT message, WPARAM wParam, LPARAM lParam)
{
    int number = int(wParam), lineCount = int(m_lines.size());
    switch (message) {
    case EM_GETSEL: return GetSelection(reinterpret_cast<int*>(wParam), reinterpret_cast<int*>(lParam));
    case EM_SETSEL: {
        int end = int(lParam);
        // Only a start of -1 has this meaning; 0 with an end of -1 selects everything.
        if (number == -1) // no selection, and on at the end
            Select(Length(), Length());
        else
            Select(number, end == -1 ? Length() : end);
        return TRUE;
    }
    case EM_REPLACESEL: {
        auto* text = reinterpret_cast<LPCWSTR>(lParam);
        int start = SelectionStart();
        std::u16string wanted = Filtered(text ? text : u"");
        // Empty text over a selection still goes on, and deletes it. With neither there is no
        // change, and the undo state stays as it was.
        if (wanted.empty() && !HasSelection())
            return 0;
        Change(start, SelectionEnd(), wanted, By::Program);
        // This must follow Change, so that nothing recorded there can be undone.
        if (!wParam)
            m_canUndo = false;
        return 0;
    }
    case EM_GETRECT: *reinterpret_cast<RECT*>(lParam) = TextRect(); return 0;
    case EM_SETRECT:
    case EM_SETRECTNP:
        m_rect = lParam ? *reinterpret_cast<const RECT*>(lParam) : RECT{};
        WrapAgain();
        UpdateBars();
        UpdateCaret();
        if (message == EM_SETRECT)
            Redraw();
        return 0;
    case EM_SCROLL: {
        int before = m_top;
        Scroll(SB_VERT, number);
        // The low word is the number of lines really moved, negative when going up.
        return MAKELONG(m_top - before, TRUE);
    }
    case EM_LINESCROLL:
        if (!IsMultiLine())
            return FALSE;
        // With 50 lines, 20 to a page and m_top at 25, 10 more lines give min(35, 30) = 30.
        // Sideways the caller counts characters, taken at their average width.
        SetScroll(std::min(m_top + int(lParam), std::max(lineCount - PageLines(), 0)), m_left + number * m_average);
        return TRUE;
    case EM_SCROLLCARET: ShowCaretPlace(); return TRUE;
    case EM_GETTHUMB: return m_top;
    case EM_GETFIRSTVISIBLELINE:
        return IsMultiLine() ? m_top : PositionInLine(0, TextRect().left); // the first character in sight

    case EM_GETMODIFY: return m_isModified;
    case EM_SETMODIFY: m_isModified = wParam; return 0;
    case EM_GETLINECOUNT: return lineCount;
    case EM_LINEINDEX:
        if (number == -1)
            number = LineOf(m_caret);
        return number >= 0 && number < lineCount ? m_lines[size_t(number)].start : -1;
    case EM_LINELENGTH: return LineLengthAt(number);
    case EM_GETLINE: return CopyLine(IsMultiLine() ? number : 0, reinterpret_cast<LPWSTR>(lParam));
    case EM_LINEFROMCHAR: return LineOf(number == -1 ? SelectionStart() : std::min(number, Length()));
    case EM_POSFROMCHAR: {
        POINT place = PlaceOf(std::clamp(number, 0, Length()));
        return LRESULT(DWORD(MAKELONG(place.x, place.y)));
    }
    case EM_CHARFROMPOS: {
        POINT point{GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam)};
        RECT client = Client();
        if (point.x < 0 || point.y < 0 || point.x >= client.right || point.y >= client.bottom)
            return -1;
        int position = PositionAt(point);
        return LRESULT(DWORD(MAKELONG(position, LineOf(position))));
    }

    case EM_GETLIMITTEXT: return m_limit;
    // The minimum is taken at full width, before the cast could cut off high bits. The upper bound
    // keeps positions within an int.
    case EM_SETLIMITTEXT: m_limit = wParam ? UINT(std::min<WPARAM>(wParam, 0x7FFFFFFE)) : 0x7FFFFFFE; return 0;
    case EM_CANUNDO: return m_canUndo && !IsReadOnly();
    case EM_EMPTYUNDOBUFFER: m_canUndo = m_isTyping = false; return 0;
    case EM_SETTABSTOPS: {
        auto* stops = reinterpret_cast<const int*>(lParam);
        if (!IsMultiLine() || (wParam && !stops))
            return FALSE;
        // A count of 0 with a null pointer is an empty range, which clears the stops.
        m_tabs.assign(stops, stops + wParam);
        LayOut();
        UpdateBars();
        return TRUE;
    }
    case EM_GETPASSWORDCHAR: return m_secretSign;
    case EM_SETPASSWORDCHAR:
        if (IsMultiLine())
            return FALSE;
        m_secretSign = char16_t(wParam);
        // The style has to follow the sign, as others read ES_PASSWORD from it. Zero takes both
        // away.
        SetWindowLongPtrW(m_window, GWL_STYLE, LONG_PTR(wParam ? Style() | ES_PASSWORD : Style() & ~ES_PASSWORD));
        LayOut();
        ShowCaretPlace();
        Redraw();
        return TRUE;
    case EM_SETREADONLY:
        SetWindowLongPtrW(m_window, GWL_STYLE, LONG_PTR(wParam ? Style() | ES_READONLY : Style() & ~ES_READONLY));
        Redraw();
        return TRUE;
    case EM_GETMARGINS: return MAKELONG(m_leftMargin, m_rightMargin);
    case EM_SETMARGINS:
        // EC_USEFONTINFO stands in wParam alone and means both margins; otherwise wParam picks the
        // sides, with left in the low word of lParam and right in the high one.
        SetMargins(UINT(wParam) == EC_USEFONTINFO ? EC_LEFTMARGIN | EC_RIGHTMARGIN : UINT(wParam),
                   UINT(wParam) == EC_USEFONTINFO ? EC_USEFONTINFO : LOWORD(DWORD_PTR(lParam)),
                   UINT(wParam) == EC_USEFONTINFO ? EC_USEFONTINFO : HIWORD(DWORD_PTR(lParam)));
        WrapAgain();
        UpdateBars();
        UpdateCaret();
        Redraw();
        return 0;

    case EM_SETCUEBANNER:
        m_cue = lParam ? reinterpret_cast<LPCWSTR>(lParam) : u"";
        m_cueStays = wParam;
        Redraw();
        return TRUE;
    case EM_GETCUEBANNER: {
        auto* buffer = reinterpret_cast<LPWSTR>(wParam);
        if (!buffer || lParam <= 0 || m_cue.empty())
            return FALSE;
        buffer[m_cue.copy(buffer, size_t(lParam) - 1)] = 0;
        return TRUE;
    }
    // A null tip only hides the old balloon and so answers FALSE.
    case EM_SHOWBALLOONTIP: ShowBalloon(reinterpret_cast<const EDITBALLOONTIP*>(lParam)); return m_balloon != nullptr;
    case EM_HIDEBALLOONTIP: HideBalloon(); return TRUE;
    default: return 0;
    }
}

// --- The balloon at the caret

void Edit::ShowBalloon(const EDITBALLOONTIP* tip)
{
    // The old balloon goes first, or its handle would be overwritten and the window left behind.
    HideBalloon();
    if (!tip)
        return;
    m_balloon = CreateWindowExW(WS_EX_TOPMOST, TOOLTIPS_CLASSW, nullptr, WS_POPUP | TTS_NOPREFIX | TTS_BALLOON, 0, 0, 0,
                                0, m_window, nullptr, nullptr, nullptr);
    if (!m_balloon)
        return;
    TOOLINFO tool{};
    tool.cbSize = sizeof(tool);
    // A tracked tool is shown and placed by messages alone, not by the mouse. The tip finds it
    // again by hwnd and uId, so it must be added before TTM_TRACKACTIVATE.
    tool.uFlags = TTF_TRACK | TTF_IDISHWND;
    tool.hwnd = m_window;
    tool.uId = reinterpret_cast<UINT_PTR>(m_window);
    tool.lpszText = const_cast<LPWSTR>(tip->pszText ? tip->pszText : u"");
    SendMessageW(m_balloon, TTM_ADDTOOLW, 0, reinterpret_cast<LPARAM>(&tool));
    SendMessageW(m_balloon, TTM_SETTITLEW, WPARAM(tip->ttiIcon), reinterpret_cast<LPARAM>(tip->pszTitle));
    // A maximum width also lets the tip break its text into several lines.
    SendMessageW(m_balloon, TTM_SETMAXTIPWIDTH, 0, Scaled(300));
    SetFocus(m_window);
    POINT place = PlaceOf(m_caret);
    // One line lower, so that the balloon points below the caret's line; the tip wants screen
    // coordinates, set before it appears.
    place.y += m_lineHeight;
    ClientToScreen(m_window, &place);
    SendMessageW(m_balloon, TTM_TRACKPOSITION, 0, MAKELPARAM(place.x, place.y));
    SendMessageW(m_balloon, TTM_TRACKACTIVATE, TRUE, reinterpret_cast<LPARAM>(&tool));
}

void Edit::HideBalloon()
{
    // The member is emptied before the window is destroyed, so a call that comes back here
    // meanwhile finds nothing to destroy twice.
    if (HWND balloon = std::exchange(m_balloon, nullptr))
        DestroyWindow(balloon);
}

// Without CS_DBLCLKS the window would get no double-click messages.
const SystemClass g_edit(u"Edit", ControlProcedure<Edit>, CS_DBLCLKS, sizeof(void*), -1, 32513);

}
