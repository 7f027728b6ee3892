/*
 * Keeps the program's single caret and shows it as an overlay on the native window that holds its
 * field. The public calls, the blink timer and the window layer all work on the same state: Update
 * shows what is visible of the caret, or calls TakeAway if there is nothing to show. A new caret
 * starts hidden, so ShowCaret has to follow CreateCaret before it appears. The input method of
 * that native window is told the caret's place as well, even while the caret is hidden.
 */
#include "platform/user/Caret.h"

#include <algorithm>
#include <optional>
#include <utility>
#include <vector>

#include "platform/gdi/Gdi.h"
#include "platform/system/Settings.h"
#include "platform/system/Time.h"
#include "platform/user/CaretComposition.h"
#include "platform/user/MenusPopup.h"
#include "platform/user/Window.h"

namespace platform
{

namespace
{

// Exclusive or with this inverts a pixel: white becomes black.
constexpr std::uint32_t Solid = 0xFFFFFF;
// Flips the top bit of each colour: white 0xFFFFFF becomes 0x7F7F7F, black becomes 0x808080.
constexpr std::uint32_t Gray = 0x808080;

// A null window means that there is no caret. The mask holds width * height pixels, row after row.
struct Caret {
    HWND window = nullptr;
    int width = 0, height = 0;
    std::vector<std::uint32_t> mask; // turns the pixels below by exclusive or
    POINT position{};
    int hidden = 1; // calls of HideCaret without a ShowCaret
    bool isOn = true;
    UINT_PTR timer = 0;

    // Where it is on the screen now.
    host::WindowId host = 0;
    host::WindowId told = 0; // whose input method knows of it
    bool isBehindMenu = false;
};

Caret& TheCaret()
{
    static Caret caret;
    return caret;
}

// The program's own; without one the user's counts.
std::optional<UINT>& OwnBlinkTime()
{
    static std::optional<UINT> time;
    return time;
}

// Forgets the host, so a second call does nothing. Timer and hide count stay as they are.
void TakeAway()
{
    Caret& caret = TheCaret();
    if (caret.host)
        host::SetOverlay(caret.host, {}, {});
    caret.host = 0;
}

RECT PlaceOf(const Caret& caret, const Window& window) // on the screen
{
    const RECT place{caret.position.x, caret.position.y, caret.position.x + caret.width,
                     caret.position.y + caret.height};
    return Moved(InLayoutOf(window, place), ClientOrigin(window));
}

// The desktop shows a maximized window without its border.
RECT FromNative(const TopLevel& top, const RECT& onScreen)
{
    // From the screen to the native window: with its left edge at 100, a caret at 130 is at 30.
    return Moved(onScreen, -top.native.rect.left, -top.native.rect.top);
}

// Kept apart from the caret, because DestroyCaret resets that. So it is still known whom to tell
// when no new caret follows.
host::WindowId informed = 0; // whose input method takes the letters
bool (*areKeysForMenu)(HWND field) = nullptr;

bool IsBehindMenu(HWND field)
{
    return MenuPopup::IsPopup(GetCapture()) || (areKeysForMenu && areKeysForMenu(field));
}

// Input methods show their lists beside the text.
void TellInputMethod()
{
    Caret& caret = TheCaret();
    Window* window = WindowOf(caret.window);
    if (!window || !TopLevelOf(*window).top->id)
        return;
    const TopLevel& top = *TopLevelOf(*window).top;
    caret.told = top.id;
    // The input method of the window left behind loses its place before the next one gets it.
    if (informed && informed != top.id)
        host::SetInputRect(informed, {});
    informed = top.id;
    // Kept, so that UpdateInputMethod notices when a menu opens or closes.
    caret.isBehindMenu = IsBehindMenu(caret.window);
    // Behind a menu the place is empty. The last argument is true for fields that show a password
    // character instead of the text.
    host::SetInputRect(caret.told, caret.isBehindMenu ? RECT{} : FromNative(top, PlaceOf(caret, *window)),
                       SendMessageW(caret.window, EM_GETPASSWORDCHAR, 0, 0) != 0);
}

// Puts the mark where it belongs, without the parts that other windows cover.
void Update()
{
    Caret& caret = TheCaret();
    Window* window = WindowOf(caret.window);
    if (!window || caret.hidden > 0 || !caret.isOn || !IsShown(*window))
        return TakeAway();
    Window& top = TopLevelOf(*window);
    const RECT onScreen = PlaceOf(caret, *window);
    Region visible = VisibleRegion(*window, DCX_CLIPCHILDREN | DCX_CLIPSIBLINGS) & Region(onScreen);
    // Must come before the host is replaced below, or the overlay would stay on the former window.
    if (caret.host && caret.host != top.top->id)
        TakeAway();
    if (visible.IsEmpty() || !top.top->id)
        return TakeAway();
    // Zero leaves a pixel as it is, so covered parts of the caret don't show.
    std::vector<std::uint32_t> mask(caret.mask.size(), 0);
    for (const RECT& part : visible.Rects())
        for (int y = part.top; y < part.bottom; ++y) {
            // The mask counts from the caret's own corner. With a caret 8 wide at 100, the fourth
            // row starts at 24, and a visible part from 102 to 105 copies the pixels 26 to 28.
            size_t row = size_t(y - onScreen.top) * size_t(caret.width);
            std::copy(caret.mask.begin() + std::ptrdiff_t(row + size_t(part.left - onScreen.left)),
                      caret.mask.begin() + std::ptrdiff_t(row + size_t(part.right - onScreen.left)),
                      mask.begin() + std::ptrdiff_t(row + size_t(part.left - onScreen.left)));
        }
    if (caret.told != top.top->id) // the focus was set before the window was shown
        TellInputMethod();
    caret.host = top.top->id;
    PresentWindow(top, false); // the text that was typed and the mark behind it appear together
    host::SetOverlay(caret.host, FromNative(*top.top, onScreen), {mask.data(), caret.width, caret.width, caret.height});
}

void Blink(HWND, UINT, UINT_PTR, DWORD)
{
    TheCaret().isOn = !TheCaret().isOn;
    Update();
}

// Makes the caret lit for a whole interval from now on. It draws nothing itself; callers go on
// with Update or TakeAway. While the caret is hidden, or if the blink time is INFINITE, the old
// timer goes and no new one comes.
void RestartBlinking()
{
    Caret& caret = TheCaret();
    caret.isOn = true;
    if (caret.timer)
        KillTimer(nullptr, caret.timer);
    caret.timer =
        caret.hidden <= 0 && GetCaretBlinkTime() != INFINITE ? SetTimer(nullptr, 0, GetCaretBlinkTime(), Blink) : 0;
}

std::vector<std::uint32_t> MaskOfBitmap(HBITMAP handle, int& width, int& height)
{
    BITMAP bitmap{};
    GetObjectW(handle, sizeof bitmap, &bitmap);
    width = bitmap.bmWidth;
    height = bitmap.bmHeight;
    std::vector<std::uint32_t> mask;
    HDC dc = CreateCompatibleDC(nullptr);
    HGDIOBJ old = SelectObject(dc, handle);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            // COLORREF has red in its lowest byte, the mask has it above green and blue: RGB(0x11,
            // 0x22, 0x33) becomes 0x112233.
            COLORREF color = GetPixel(dc, x, y);
            mask.push_back(std::uint32_t(GetRValue(color) << 16 | GetGValue(color) << 8 | GetBValue(color)));
        }
    SelectObject(dc, old);
    DeleteDC(dc);
    return mask;
}

// A null window stands for whichever window has the caret. Without a caret nothing matches.
bool IsOf(HWND window)
{
    Caret& caret = TheCaret();
    return caret.window && (!window || window == caret.window);
}

}

HWND CaretWindow()
{
    return TheCaret().window;
}

int CaretWidth()
{
    return TheCaret().width;
}

void SetMenuKeysTest(bool (*areForMenu)(HWND field))
{
    areKeysForMenu = areForMenu;
}

// Where a caret goes from a grid to its editor, they go on with the next word.
void UpdateInputMethod()
{
    const Caret& caret = TheCaret();
    if (!caret.window && informed)
        host::SetInputRect(std::exchange(informed, 0), {});
    else if (caret.window && caret.isBehindMenu != IsBehindMenu(caret.window))
        TellInputMethod();
}

// Whichever window changed, it may have covered or uncovered the caret.
void CaretWindowChanged(HWND)
{
    if (TheCaret().window)
        Update();
}

void CaretWindowGone(HWND window)
{
    if (window && window == TheCaret().window)
        DestroyCaret();
}

void CaretScrolled(HWND window, int dx, int dy, const RECT& area)
{
    Caret& caret = TheCaret();
    // A caret outside the scrolled part stays where it is.
    if (window != caret.window || !Contains(area, caret.position))
        return;
    caret.position.x += dx;
    caret.position.y += dy;
    Update();
}

}

using namespace platform;

BOOL CreateCaret(HWND window, HBITMAP bitmap, int width, int height)
{
    if (!IsWindow(window))
        return FALSE;
    DestroyCaret();
    Caret& caret = TheCaret();
    constexpr auto GrayCaret = UINT_PTR(1);
    // Null and 1 are kinds of caret, not handles; anything above is a bitmap, whose own size then
    // counts instead of the arguments.
    auto kind = reinterpret_cast<UINT_PTR>(bitmap);
    if (kind > GrayCaret) {
        caret.mask = MaskOfBitmap(bitmap, caret.width, caret.height);
    } else {
        caret.width = width > 0 ? width : GetSystemMetrics(SM_CXBORDER);
        caret.height = height > 0 ? height : GetSystemMetrics(SM_CYBORDER);
        caret.mask.assign(size_t(caret.width) * size_t(caret.height), kind == GrayCaret ? Gray : Solid);
    }
    caret.window = window;
    TellInputMethod();
    return TRUE;
}

BOOL DestroyCaret()
{
    Caret& caret = TheCaret();
    if (!caret.window)
        return FALSE;
    TakeAway();
    if (caret.timer)
        KillTimer(nullptr, caret.timer);
    // Comes last, as the overlay and the timer are found through the old values. It also sets the
    // hide count back to 1.
    caret = {};
    return TRUE;
}

BOOL ShowCaret(HWND window)
{
    if (!IsOf(window))
        return FALSE;
    // The count stops at 0, so surplus calls aren't saved up against a later HideCaret. After
    // CreateCaret and one HideCaret it is 2, and the second ShowCaret makes the caret appear.
    if (TheCaret().hidden > 0 && --TheCaret().hidden == 0) {
        RestartBlinking();
        Update();
    }
    return TRUE;
}

BOOL HideCaret(HWND window)
{
    if (!IsOf(window))
        return FALSE;
    if (TheCaret().hidden++ == 0) {
        // The count is already 1 here, so this just ends the timer.
        RestartBlinking();
        TakeAway();
    }
    return TRUE;
}

BOOL SetCaretPos(int x, int y)
{
    Caret& caret = TheCaret();
    if (!caret.window)
        return FALSE;
    // Setting the same place again lights a caret that is in its dark phase.
    if (caret.position.x != x || caret.position.y != y || !caret.isOn) {
        caret.position = {x, y};
        RestartBlinking();
        Update();
        TellInputMethod();
    }
    return TRUE;
}

// Without a caret this is 0, 0, as DestroyCaret resets the position.
BOOL GetCaretPos(POINT* position)
{
    *position = TheCaret().position;
    return TRUE;
}

UINT GetCaretBlinkTime()
{
    UINT users = host::UserHabits().caretBlinkTime;
    // The user's 0 means no blinking. The program's own time goes before the user's.
    return OwnBlinkTime().value_or(users ? users : INFINITE);
}

BOOL SetCaretBlinkTime(UINT milliseconds)
{
    // A timer that is running keeps its interval until RestartBlinking sets the next.
    OwnBlinkTime() = milliseconds;
    return TRUE;
}
