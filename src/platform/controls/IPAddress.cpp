// "SysIPAddress32": four fields of up to three digits, with dots between them.
#include <algorithm>
#include <array>
#include <string>

#include "platform/base/Geometry.h"
#include "platform/controls/CommonControls.h"
#include "platform/controls/Control.h"
#include "platform/gdi/Gdi.h"
#include "platform/system/Settings.h"
#include "platform/user/Dialogs.h"

namespace platform
{

namespace
{

constexpr int FIELDS = 4;
constexpr int DIGITS = 3;
constexpr UINT FIELD_KEY = WM_USER + 0x300; // wParam: the key or character, lParam: the field; TRUE when it was used
constexpr UINT FIELD_TYPED = FIELD_KEY + 1;

class IPAddress final : public Control
{
public:
    using Control::Control;
    LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    struct Field {
        HWND window = nullptr;
        // Both ends belong to the range. IPM_SETRANGE refuses lower > upper, which std::clamp
        // needs wherever these two are used.
        int lower = 0, upper = 255;
        // It starts at -1, the value of an empty field, so leaving a field that was never filled
        // tells the owner nothing.
        int told = -1; // the value that the owner knows
    };

    void Paint(HDC dc, const RECT& client) override;

    void CreateFields();
    void Arrange();
    int Value(int field) const; // -1: empty
    void SetValue(int field, int value);
    int IndexOf(HWND window) const;
    bool IsInside(HWND window) const { return window == m_window || IsChild(m_window, window); }
    void GoTo(int field, int from, int to);
    bool PressKey(int field, WPARAM key);
    void Typed(int field);
    void Leave(int field);
    void SetAddress(const std::array<int, FIELDS>& values); // -1: empty
    LRESULT HandleField(int field, int code, HWND window);
    void TextChanged();

    std::array<Field, FIELDS> m_fields;
    // True while SetAddress writes the fields, so that their EN_CHANGE notices are passed over and
    // the owner hears of one change instead of four.
    bool m_isSetting = false;
};

// Numbers between dots. What is missing or no number is empty.
std::array<int, FIELDS> Read(const char16_t* text)
{
    // "10.300..7" gives 10, 255, -1, 7: the third field finds its dot at once and stays empty. A
    // character that is neither digit nor dot is not stepped over, so "1.x.3" gives 1, -1, -1, -1.
    // Null text leaves all four empty.
    std::array<int, FIELDS> values;
    for (int& value : values) {
        value = -1;
        for (; text && *text >= u'0' && *text <= u'9'; ++text)
            value = std::min(std::max(value, 0) * 10 + (*text - u'0'), 255);
        if (text && *text == u'.')
            ++text;
    }
    return values;
}

// What the fields do beyond plain edit controls.
LRESULT CALLBACK FieldProcedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    // The class's own procedure is looked up once and shared by the fields, since CreateFields
    // replaces it in each of them. Whatever isn't handled here must go on to it, or the field
    // stops being an edit control.
    static const WNDPROC plain = [] {
        WNDCLASS edit{};
        GetClassInfoW(nullptr, u"Edit", &edit);
        return edit.lpfnWndProc;
    }();
    auto self = reinterpret_cast<LPARAM>(window);
    if (message == WM_KEYDOWN && SendMessageW(GetParent(window), FIELD_KEY, wParam, self))
        return 0;
    // These characters never reach the edit control, whether or not PressKey moves on. They share
    // VK_DECIMAL with the keypad's key, so there is one rule for all of them.
    if (message == WM_CHAR && (wParam == u'.' || wParam == u' ' || wParam == u',')) {
        SendMessageW(GetParent(window), FIELD_KEY, VK_DECIMAL, self);
        return 0;
    }
    bool isFull = false;
    const bool isDigit = message == WM_CHAR && wParam >= u'0' && wParam <= u'9';
    if (isDigit) {
        // EM_GETSEL answers with start and end in one value; equal halves mean that nothing is
        // selected. With "192" fully selected, a typed 1 replaces it, so the field isn't full and
        // the digit counts as typed.
        const LRESULT selection = CallWindowProcW(plain, window, EM_GETSEL, 0, 0);
        isFull = GetWindowTextLengthW(window) == DIGITS && LOWORD(selection) == HIWORD(selection);
    }
    LRESULT answer = CallWindowProcW(plain, window, message, wParam, lParam);
    // The edit control has sent EN_CHANGE by now, and the owner may have destroyed the window in
    // reply.
    if (isDigit && !isFull && IsWindow(window)) // a full field refuses it
        SendMessageW(GetParent(window), FIELD_TYPED, 0, self);
    return answer;
}

LRESULT IPAddress::Handle(UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_NCCREATE: // it has an edge, whoever makes it
        SetWindowLongPtrW(m_window, GWL_EXSTYLE, GetWindowLongPtrW(m_window, GWL_EXSTYLE) | WS_EX_CLIENTEDGE);
        SetWindowLongPtrW(m_window, GWL_STYLE, LONG_PTR(Style() & ~WS_BORDER));
        break;
    case WM_CREATE: CreateFields(); return 0;
    case WM_SIZE: Arrange(); return 0;
    case WM_SETFONT:
        for (const Field& field : m_fields)
            SendMessageW(field.window, WM_SETFONT, wParam, lParam);
        break;
    case WM_ENABLE:
        for (const Field& field : m_fields)
            EnableWindow(field.window, wParam != 0);
        break;
    // The control doesn't keep the focus itself: the first field gets it, with its text selected.
    case WM_SETFOCUS: GoTo(0, 0, -1); return 0;
    case WM_GETDLGCODE: return DLGC_WANTCHARS | DLGC_WANTARROWS;
    // The frame looks focused when any field has the focus, which is why HandleField redraws it as
    // fields gain and lose it.
    case WM_NCPAINT: {
        LRESULT answer = Control::Handle(message, wParam, lParam);
        PaintFieldFrame(IsInside(GetFocus()));
        return answer;
    }
    case WM_COMMAND:
        if (int field = IndexOf(reinterpret_cast<HWND>(lParam)); field >= 0)
            return HandleField(field, HIWORD(DWORD_PTR(wParam)), reinterpret_cast<HWND>(lParam));
        break;
    case WM_CTLCOLOREDIT:
    // The owner is asked with this window in place of the field, as it knows nothing of the
    // fields. A disabled edit control asks with WM_CTLCOLORSTATIC.
    case WM_CTLCOLORSTATIC: return SendMessageW(Parent(), message, wParam, reinterpret_cast<LPARAM>(m_window));
    case FIELD_KEY: return PressKey(IndexOf(reinterpret_cast<HWND>(lParam)), wParam);
    case FIELD_TYPED: Typed(IndexOf(reinterpret_cast<HWND>(lParam))); return 0;

    case IPM_CLEARADDRESS:
        for (int field = 0; field < FIELDS; ++field)
            SetValue(field, -1);
        return 0;
    case IPM_SETADDRESS: {
        const DWORD address = DWORD(lParam);
        // The highest byte is the first field: 0xC0A80001 becomes 192, 168, 0, 1.
        SetAddress({int(address >> 24), int(address >> 16 & 255), int(address >> 8 & 255), int(address & 255)});
        return 0;
    }
    case WM_SETTEXT: SetAddress(Read(reinterpret_cast<const char16_t*>(lParam))); return TRUE;
    case IPM_GETADDRESS: {
        DWORD address = 0;
        int filled = 0;
        for (int field = 0; field < FIELDS; ++field) {
            const int value = Value(field);
            const Field& range = m_fields[field]; // who still types may be beyond it
            // An empty field gives 0 and isn't counted in the answer: 10, empty, 0, 5 stores
            // 0x0A000005 and returns 3. A typed 300 is answered as the upper limit, while the
            // field keeps its text until it is left.
            address = address << 8 | (value < 0 ? 0 : DWORD(std::clamp(value, range.lower, range.upper)));
            filled += value >= 0;
        }
        if (lParam)
            *reinterpret_cast<DWORD*>(lParam) = address;
        return filled;
    }
    case IPM_SETRANGE: {
        // The low byte is the lower limit and the next one the upper: 0xC80A allows 10 to 200. A
        // value that is already there stays, and is fitted when it is read as an address or the
        // field is left.
        int lower = LOBYTE(LOWORD(lParam)), upper = HIBYTE(LOWORD(lParam));
        if (wParam >= FIELDS || lower > upper)
            return FALSE;
        m_fields[wParam].lower = lower;
        m_fields[wParam].upper = upper;
        return TRUE;
    }
    case IPM_SETFOCUS: {
        // The minimum is taken before the cast, so that huge values, -1 among them, become FIELDS
        // as well. The search below stops at the last field when all before it are filled.
        int field = int(std::min<WPARAM>(wParam, FIELDS));
        if (field == FIELDS) // the first that is still to be filled
            for (field = 0; field < FIELDS - 1 && Value(field) >= 0;)
                ++field;
        GoTo(field, 0, -1);
        return 0;
    }
    case IPM_ISBLANK:
        return std::ranges::none_of(m_fields, [](const Field& field) { return GetWindowTextLengthW(field.window); });
    }
    return Control::Handle(message, wParam, lParam);
}

void IPAddress::CreateFields()
{
    for (int index = 0; index < FIELDS; ++index) {
        HWND field =
            CreateWindowExW(0, u"Edit", nullptr, WS_CHILD | WS_VISIBLE | ES_CENTER | ES_NUMBER | ES_AUTOHSCROLL, 0, 0,
                            0, 0, m_window, reinterpret_cast<HMENU>(INT_PTR(index)), nullptr, nullptr);
        // This limit makes the edit control refuse a fourth digit; FieldProcedure's test for a
        // full field relies on the same number.
        SendMessageW(field, EM_SETLIMITTEXT, DIGITS, 0);
        SendMessageW(field, EM_SETMARGINS, EC_LEFTMARGIN | EC_RIGHTMARGIN, 0);
        SetWindowLongPtrW(field, GWLP_WNDPROC, reinterpret_cast<LONG_PTR>(&FieldProcedure));
        if (!IsEnabled())
            EnableWindow(field, FALSE);
        // Until this is stored, IndexOf doesn't know the window, and notices that it sends while
        // being set up aren't treated as a field's.
        m_fields[size_t(index)].window = field;
    }
    Arrange();
}

void IPAddress::Arrange()
{
    RECT client = Client();
    int dot = Scaled(6), room = std::max(int(client.right) - (FIELDS - 1) * dot, 0);
    for (int index = 0; index < FIELDS; ++index) {
        // Both edges are computed from the whole room, so rounding leaves no remainder at the end.
        // With a width of 178 and dots of 6, room is 160 and the fields are 0-40, 46-86, 92-132
        // and 138-178.
        int left = room * index / FIELDS + index * dot, right = room * (index + 1) / FIELDS + index * dot;
        SetWindowPos(m_fields[size_t(index)].window, nullptr, left, 0, right - left, client.bottom,
                     SWP_NOZORDER | SWP_NOACTIVATE);
    }
    Redraw();
}

void IPAddress::Paint(HDC dc, const RECT& client)
{
    HBRUSH background = AskColors(dc, IsEnabled() ? WM_CTLCOLOREDIT : WM_CTLCOLORSTATIC);
    FillRect(dc, &client, background);
    SetBkMode(dc, TRANSPARENT);
    if (!IsEnabled())
        SetTextColor(dc, GetSysColor(COLOR_GRAYTEXT));
    for (size_t index = 0; index + 1 < m_fields.size(); ++index) {
        RECT before{}, after{};
        GetWindowRect(m_fields[index].window, &before);
        GetWindowRect(m_fields[index + 1].window, &after);
        // The gap is taken from where the fields really are, in screen coordinates, and then
        // brought into the client area.
        RECT gap{before.right, before.top, after.left, before.bottom};
        MapWindowPoints(nullptr, m_window, reinterpret_cast<POINT*>(&gap), 2);
        DrawTextW(dc, u".", 1, &gap, DT_CENTER | DT_VCENTER | DT_SINGLELINE | DT_NOPREFIX | DT_NOCLIP);
    }
}

// --- Values

int IPAddress::IndexOf(HWND window) const
{
    auto found = std::ranges::find(m_fields, window, &Field::window);
    // Null is refused because fields that aren't created yet have a null window and would be
    // found.
    return window && found != m_fields.end() ? int(found - m_fields.begin()) : -1;
}

int IPAddress::Value(int field) const
{
    char16_t text[DIGITS + 1]{};
    int length = GetWindowTextW(m_fields[size_t(field)].window, text, DIGITS + 1);
    int value = length ? 0 : -1;
    // "007" is 7. Anything that isn't a digit is forced into 0 to 9, so "1x" reads as 19. The
    // result can be as high as 999; callers fit it to the range.
    for (int index = 0; index < length; ++index)
        value = value * 10 + std::clamp(text[index] - u'0', 0, 9);
    return value;
}

void IPAddress::SetValue(int field, int value)
{
    std::u16string text;
    for (char digit : value < 0 ? std::string() : std::to_string(value))
        text += char16_t(digit);
    SetWindowTextW(m_fields[size_t(field)].window, text.c_str());
    // A value set by the program counts as known, so Leave won't report it as the user's change.
    // Setting the text sends EN_CHANGE, after which the window may be gone.
    if (IsAlive())
        m_fields[size_t(field)].told = value;
}

void IPAddress::SetAddress(const std::array<int, FIELDS>& values)
{
    m_isSetting = true;
    for (int field = 0; field < FIELDS && IsAlive(); ++field) {
        const Field& limits = m_fields[size_t(field)];
        const int value = values[size_t(field)];
        SetValue(field, value < 0 ? value : std::clamp(value, limits.lower, limits.upper));
    }
    m_isSetting = false;
    if (IsAlive())
        TextChanged();
}

// The address as text is the window's own.
void IPAddress::TextChanged()
{
    std::u16string text;
    for (const Field& field : m_fields) {
        char16_t part[DIGITS + 1]{};
        GetWindowTextW(field.window, part, DIGITS + 1);
        text += (text.empty() && &field == &m_fields.front() ? u"" : u".") + std::u16string(part);
    }
    // It goes straight to DefWindowProcW, because Handle would take WM_SETTEXT as a new address
    // and write the fields again. "1.2" ends up as "1.2..", and four empty fields as "...".
    DefWindowProcW(m_window, WM_SETTEXT, 0, reinterpret_cast<LPARAM>(text.c_str()));
    Notify(EN_CHANGE);
}

// --- Typing

LRESULT IPAddress::HandleField(int field, int code, HWND window)
{
    // Read before Leave, whose notice lets the owner move the focus elsewhere.
    HWND next = GetFocus();
    switch (code) {
    case EN_CHANGE:
        if (!m_isSetting)
            TextChanged();
        break;
    case EN_SETFOCUS:
        RedrawFrame();
        Notify(EN_SETFOCUS);
        break;
    case EN_KILLFOCUS:
        Leave(field);
        if (IsAlive())
            RedrawFrame();
        // Going from one field to another isn't a loss of focus for the owner.
        if (IsAlive() && !IsInside(next))
            Notify(EN_KILLFOCUS);
        break;
    }
    return 0;
}

// Puts the value right and tells the owner, who may choose another.
void IPAddress::Leave(int field)
{
    Field& left = m_fields[size_t(field)];
    int value = Value(field);
    // A value beyond the range is put right and always reported. With 10 to 200, a typed 250
    // becomes 200 and is sent even if 200 was known before.
    if (value >= 0 && value != std::clamp(value, left.lower, left.upper))
        SetValue(field, value = std::clamp(value, left.lower, left.upper));
    else if (value == left.told)
        return;
    if (!IsAlive())
        return;
    // Noted before the owner is told, so that leaving the field again during the notice doesn't
    // report the same value twice.
    left.told = value;
    NMIPADDRESS changed{{m_window, UINT_PTR(GetDlgCtrlID(m_window)), IPN_FIELDCHANGED}, field, value};
    SendMessageW(Parent(), WM_NOTIFY, changed.hdr.idFrom, reinterpret_cast<LPARAM>(&changed));
    // The owner answers by changing iValue. Its choice is fitted to the range too, so -1 becomes
    // the lower limit and doesn't empty the field.
    if (IsAlive() && changed.iValue != value)
        SetValue(field, std::clamp(changed.iValue, left.lower, left.upper));
}

void IPAddress::GoTo(int field, int from, int to)
{
    HWND window = m_fields[size_t(std::clamp(field, 0, FIELDS - 1))].window;
    // The focus moves first: the field that loses it runs Leave, and the owner may end the window
    // there. For the selection, 0 and -1 mean the whole text, and DIGITS twice puts the caret at
    // the end.
    SetFocus(window);
    if (IsWindow(window))
        SendMessageW(window, EM_SETSEL, WPARAM(from), to);
}

// The keys that lead from field to field.
bool IPAddress::PressKey(int field, WPARAM key)
{
    if (field < 0)
        return false;
    HWND window = m_fields[size_t(field)].window;
    int start = 0, end = 0, length = GetWindowTextLengthW(window);
    SendMessageW(window, EM_GETSEL, reinterpret_cast<WPARAM>(&start), reinterpret_cast<LPARAM>(&end));
    // In an empty field both are true, so the arrows lead out of it either way.
    bool isAtStart = start == 0 && end == 0, isAtEnd = start == length && end == length;
    bool hasNext = field + 1 < FIELDS, hasPrevious = field > 0;
    bool isPlain = GetKeyState(VK_SHIFT) >= 0 && GetKeyState(VK_CONTROL) >= 0;
    switch (key) {
    case VK_DECIMAL:
        // A dot is ignored in an empty field or one whose text is selected. After "192" Typed has
        // already moved on, so the dot that the user types next doesn't skip a field.
        if (length && start == end && hasNext)
            GoTo(field + 1, 0, -1);
        return true;
    case VK_RIGHT:
    case VK_DOWN:
        if (!isPlain || !isAtEnd || !hasNext)
            return false;
        GoTo(field + 1, 0, 0);
        return true;
    case VK_LEFT:
    case VK_UP:
    case VK_BACK:
        if (!isPlain || !isAtStart || !hasPrevious)
            return false;
        // Backspace deletes nothing on this step; it only puts the caret behind the previous
        // field's text, where the next press deletes.
        GoTo(field - 1, DIGITS, DIGITS);
        return true;
    case VK_HOME:
        if (isPlain)
            GoTo(0, 0, 0);
        return isPlain;
    case VK_END:
        if (isPlain)
            GoTo(FIELDS - 1, DIGITS, DIGITS);
        return isPlain;
    default: return false;
    }
}

// With the last digit that fits, the next field has its turn.
void IPAddress::Typed(int field)
{
    // Typing "25" stays in the field, "255" goes on. An unknown field arrives as -1 and is
    // ignored.
    if (field >= 0 && field + 1 < FIELDS && GetWindowTextLengthW(m_fields[size_t(field)].window) == DIGITS)
        GoTo(field + 1, 0, -1);
}

const SystemClass g_ipAddress(WC_IPADDRESSW, ControlProcedure<IPAddress>, CS_DBLCLKS | CS_HREDRAW | CS_VREDRAW,
                              sizeof(void*));

}

}
