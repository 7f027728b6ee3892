/*
 * Sends a window through a table of round trips, each of which changes something and changes it
 * back, and reports where the screen then looks different. GoOn does one leg per call and returns,
 * so the program can come to rest between a change, its reversal and each picture. The functions
 * of a round trip take no arguments: what the leaving one stores in the file-level variables, the
 * returning one reads, so one trip must end before another begins. Two pictures taken before
 * leaving show which pixels move by themselves, and only the others are compared with the picture
 * taken after the return.
 */
#include "gallery/ThereAndBack.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <ranges>

#include "app/ZynWorkspace.h"
#include "core/ZynSystemInfo.h"
#include "gallery/Gallery.h"
#include "platform/host/MemoryDesktop.h"
#include "platform/user/Window.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"

namespace gallery
{

namespace
{

using platform::host::Memory;

constexpr RECT Screen{0, 0, 1920, 1080};
constexpr int NewestDark = 44; // theme

// What a way changes, and what it needs to find back.
HWND window = nullptr;
// Filled by GoOn just before a way is left; the way "size" computes the old width and height from
// it.
RECT place{};
CRuntimeClass* themeBefore = nullptr;
BOOL wasDark = FALSE;
COLORREF faceBefore = 0;
int dpiBefore = 0;
// Holds only the children that Disable or Hide really altered, so that Enable and Show leave alone
// those that were disabled or hidden before.
std::vector<HWND> changed;

template <class Visit>
void ForWindows(Visit visit)
{
    // A callback can't capture, so the visitor's address travels in the LPARAM; it stays valid
    // because EnumWindows returns only after the last call. The comma drops the visitor's result,
    // and TRUE keeps the enumeration going.
    EnumWindows([](HWND each, LPARAM visit) -> BOOL { return (*reinterpret_cast<Visit*>(visit))(each), TRUE; },
                LPARAM(&visit));
}

void Repaint()
{
    ForWindows([](HWND each) {
        RedrawWindow(each, nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_FRAME | RDW_ALLCHILDREN | RDW_UPDATENOW);
    });
}

// As another window that passes over uncovers it.
void RepaintPieces()
{
    // A client area 300 wide gives columns at 0, 147 and 294, the last reaching past the edge.
    // RDW_UPDATENOW paints each piece before the next is invalidated; without it the pieces would
    // merge into one update region.
    constexpr int Width = 147, Height = 37; // cut through texts and controls
    ForWindows([](HWND each) {
        RECT client;
        GetClientRect(each, &client);
        for (int y = 0; y < client.bottom; y += Height)
            for (int x = 0; x < client.right; x += Width) {
                const RECT piece{x, y, x + Width, y + Height};
                RedrawWindow(each, &piece, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN | RDW_UPDATENOW);
            }
    });
}

void WearEverywhere(CRuntimeClass* theme)
{
    ForWindows([=](HWND each) { ChangeTheme(each, theme); });
}

void WearDark()
{
    // All three values must be read before the new theme is worn, since they describe the current
    // one.
    themeBefore = Theme().GetRuntimeClass();
    wasDark = Theme().IsDarkTheme();
    faceBefore = SystemInfo().m_clrBarFace;
    WearEverywhere(ThemeRegistry::Prepare(NewestDark));
}

// Some themes have several schemes, and some of these a colour that the user chooses.
void WearAsBefore()
{
    const auto wear = [](bool exactly) {
        WearEverywhere(themeBefore);
        return exactly ? SystemInfo().m_clrBarFace == faceBefore : Theme().IsDarkTheme() == wasDark;
    };
    // The first round accepts only the same bar face colour, the second is content with the same
    // darkness. Each tries the class as it stands, then each number whose Prepare yields that
    // class; Prepare has to run before wear. If nothing matches, the last attempt stays.
    for (const bool exactly : {true, false}) {
        if (wear(exactly))
            return;
        for (int number = 1; number <= NewestDark; ++number)
            if (ThemeRegistry::Prepare(number) == themeBefore && wear(exactly))
                return;
    }
}

template <int Percent>
void Scale()
{
    dpiBefore = int(GetDpiForSystem());
    // Scale<150> sets 96 * 150 / 100 = 144 dpi, Scale<200> sets 192. The screens themselves are
    // handed back unchanged.
    Memory().SetScreens(Memory().Screens(), 96 * Percent / 100);
}

void ScaleBack()
{
    Memory().SetScreens(Memory().Screens(), dpiBefore);
}

void SetContrast(bool isHigh)
{
    platform::host::Palette palette = platform::host::DesktopPalette();
    palette.highContrast = isHigh;
    Memory().SetPalette(palette);
}

void Size(LONG width, LONG height)
{
    SetWindowPos(window, nullptr, 0, 0, width, height, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

void RestoreMinimized() // whichever it was: a dialog takes its owner along
{
    ForWindows([](HWND each) {
        if (IsWindowVisible(each) && IsIconic(each))
            ShowWindow(each, SW_RESTORE);
    });
}

// Without a program nobody else does.
void TellOfIdleTime()
{
    EnumWindows(
        [](HWND each, LPARAM) -> BOOL {
            // MFC sends this message from its idle loop to update toolbars and the like; TRUE lets
            // controls without a command handler be disabled.
            SendMessageW(each, WM_IDLEUPDATECMDUI, TRUE, 0);
            return TRUE;
        },
        0);
}

// As somebody comes back to the window: a dialog brings its owners along.
void ComeToFront()
{
    std::vector<HWND> owners;
    // The walk goes from the nearest owner outwards, the raising in reverse. If A owns B and B
    // owns the window, the list is B, A; A is raised first and B ends above it.
    for (HWND owner = GetWindow(window, GW_OWNER); owner; owner = GetWindow(owner, GW_OWNER))
        owners.push_back(owner);
    for (HWND owner : owners | std::views::reverse)
        SetWindowPos(owner, HWND_TOP, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    if (GetForegroundWindow() == window)
        return;
    if (const platform::Window* top = platform::WindowOf(window))
        Memory().SwitchBack(top->top->id);
    SetForegroundWindow(window);
}

// Where lists and texts are scrolled to.
std::vector<LRESULT> ScrollPlaces()
{
    // Static, because the callbacks without captures can still reach it. It is emptied on each
    // call, and the caller gets a copy.
    static std::vector<LRESULT> places;
    places.clear();
    ForWindows([](HWND each) {
        EnumChildWindows(
            each,
            [](HWND child, LPARAM) -> BOOL {
                for (int bar : {SB_HORZ, SB_VERT, SB_CTL})
                    places.push_back(GetScrollPos(child, bar));
                char16_t name[8] = u"";
                // An edit control can scroll without a scroll bar, so the position of its first
                // character tells instead. A class name longer than the buffer is cut to seven
                // characters and can't equal "Edit".
                if (GetClassNameW(child, name, 8) && std::u16string_view(name) == u"Edit")
                    places.push_back(SendMessageW(child, EM_POSFROMCHAR, 0, 0));
                return TRUE;
            },
            0);
    });
    return places;
}

test::Picture TakeScreen()
{
    // Shadows made anew lie above all others where no window manager orders them.
    if (const platform::Window* top = platform::WindowOf(window))
        Memory().RaiseWindow(top->top->id);
    return test::TakeArea(Screen);
}

template <class Change>
void ChangeChildren(Change change)
{
    // The handles are gathered first because a change may destroy other children; IsWindow then
    // passes over those that are gone.
    std::vector<HWND> children;
    EnumChildWindows(
        window,
        [](HWND child, LPARAM all) -> BOOL {
            reinterpret_cast<std::vector<HWND>*>(all)->push_back(child);
            return TRUE;
        },
        LPARAM(&children));
    changed.clear();
    for (HWND child : children)
        if (IsWindow(child) && change(child))
            changed.push_back(child);
}

void Disable()
{
    // EnableWindow returns the former state, not success, so the comma replaces its result with
    // true.
    ChangeChildren([](HWND child) { return IsWindowEnabled(child) && (EnableWindow(child, FALSE), true); });
}

void Enable()
{
    for (HWND child : changed)
        EnableWindow(child, TRUE);
}

void Hide()
{
    ChangeChildren([](HWND child) {
        // The style bit is asked rather than IsWindowVisible, which is also false for a child
        // whose parent has just been hidden. So nested children are hidden, and later shown, on
        // their own account.
        return (GetWindowLongW(child, GWL_STYLE) & WS_VISIBLE) && (ShowWindow(child, SW_HIDE), true);
    });
}

void Show()
{
    for (HWND child : changed)
        ShowWindow(child, SW_SHOWNA);
}

void StoreAndLoad()
{
    if (CZynWorkspace* workspace = GetWorkspace()) {
        workspace->SaveState(nullptr);
        workspace->LoadState(nullptr);
    }
}

// GoOn walks the entries in this order. Where leave is empty, all the work happens in comeBack.
// Compare recognises "disable" by its function pointer, so that entry must go on naming Disable
// itself.
constexpr struct {
    const char* name;
    void (*leave)();
    void (*comeBack)();
    bool closesPopups = false; // and takes away the marks of the keyboard: another program does so before
    bool givesRoom = false;    // what was scrolled to its end then fits, and stays where it is
} Ways[] = {
    {"repaint", [] {}, Repaint},
    {"pieces", [] {}, RepaintPieces},
    {"theme", WearDark, WearAsBefore, true},
    {"scale", Scale<150>, ScaleBack, true, true},
    {"double", Scale<200>, ScaleBack, true, true},
    {"contrast", [] { SetContrast(true); }, [] { SetContrast(false); }, true},
    {"size", [] { Size(260, 180); }, [] { Size(place.right - place.left, place.bottom - place.top); }, true, true},
    {"maximize", [] { ShowWindow(window, SW_MAXIMIZE); }, [] { ShowWindow(window, SW_RESTORE); }, true, true},
    {"minimize", [] { Memory().MinimizeFromOutside(Memory().ActiveWindow()); }, RestoreMinimized, true},
    {"disable", Disable, Enable},
    {"hide", Hide, Show},
    {"state", [] {}, StoreAndLoad},
};

// What comes back otherwise. A way of "" is each; a page also stands for those that begin as it does.
constexpr struct {
    // An excepted page still goes the way; only its differences are dropped. By its beginning,
    // "Chart" under "theme" also covers "ChartKinds".
    const char *way, *page, *reason;
} Exceptions[] = {
    {"", "Gauges", "a clock runs"},
    {"", "Instruments", "a clock runs"},
    {"", "PlannerSheets", "the time of printing stands on the sheets"},
    {"disable", "Buttons", "the page holds buttons hot and pressed, which disabling ends"},
    {"pieces", "Theme2003Blue", "texts follow the shade that they see of their ground"},
    {"theme", "ButtonAppearance", "buttons that a theme has drawn stay the library's"},
    {"theme", "RibbonCustomizeTabsPlain", "buttons that a theme has drawn stay the library's"},
    {"theme", "RibbonCustomizeToolbarPlain", "buttons that a theme has drawn stay the library's"},
    {"theme", "Chart", "the page makes its charts anew, as they were before they were turned or scaled"},
    {"double", "ChartKinds", "the page is larger than the screen then"},
};

bool IsException(std::string_view way, std::string_view page)
{
    return std::any_of(std::begin(Exceptions), std::end(Exceptions), [&](const auto& each) {
        return page.starts_with(each.page) && (!*each.way || way == each.way);
    });
}

bool Differ(std::uint32_t a, std::uint32_t b)
{
    // Compares the three low bytes one by one and ignores the highest. 128 against 136 still
    // counts as equal, 128 against 137 doesn't.
    constexpr int Tolerance = 8;
    for (int shift : {0, 8, 16})
        if (std::abs(int(a >> shift & 255) - int(b >> shift & 255)) > Tolerance)
            return true;
    return false;
}

}

ThereAndBack::ThereAndBack(std::string page, std::string pictures)
    : m_page(std::move(page)), m_pictures(std::move(pictures))
{
}

bool ThereAndBack::GoOn()
{
    switch (m_leg) {
    case Start:
        window = GetForegroundWindow();
        if (m_way == std::size(Ways) || !window || IsZoomed(window)) {
            // Once set, this stays set through later rounds. While it is unset here, m_way is
            // below the size of the table, which makes the index in the message valid.
            m_isComplete |= m_way == std::size(Ways);
            if (!m_isComplete)
                std::fprintf(stderr, "%s: the way %s can't be gone\n", m_page.c_str(), Ways[m_way].name);
            m_way = 0;
            return false;
        }
        RestoreMinimized(); // the way back does so, too
        Memory().MovePointer({Screen.right - 10, Screen.bottom - 10});
        // This comes before the pictures, so that popups closed by it are missing from both sides
        // of the comparison.
        if (Ways[m_way].closesPopups || GetCapture()) // an open menu takes all that follows
            Memory().SwitchToOtherProgram();
        m_leg = Settle;
        break;
    case Settle:
        // Switching away may have destroyed the window if it was a popup; the topmost one takes
        // its place.
        if (!IsWindow(window))
            window = GetTopWindow(nullptr);
        ComeToFront();
        TellOfIdleTime();
        m_leg = Look;
        break;
    case Look:
        m_still = TakeScreen();
        m_leg = Leave;
        break;
    case Leave:
        // Picture, focus, scroll places and rectangle must all be taken before leave() alters
        // them.
        m_before = TakeScreen();
        m_focus = GetFocus();
        m_scrolled = ScrollPlaces();
        GetWindowRect(window, &place);
        Ways[m_way].leave();
        m_leg = Return;
        break;
    case Return:
        Ways[m_way].comeBack();
        if (IsWindow(window))
            ComeToFront();
        // Hiding or disabling a control can cost it the focus, and a missing caret or focus mark
        // would count as a difference.
        if (IsWindow(m_focus) && GetFocus() != m_focus)
            SetFocus(m_focus);
        TellOfIdleTime();
        m_leg = Compare;
        break;
    case Compare: {
        // An editor that closes when disabled doesn't return, so the pictures can't agree; the
        // comparison is left out and no fault is counted. The same holds for places that scrolled
        // when there was more room.
        const bool hasClosed = Ways[m_way].leave == Disable && m_focus && !IsWindow(m_focus); // the cell of a grid
        const bool hasScrolled = Ways[m_way].givesRoom && ScrollPlaces() != m_scrolled;
        if (!hasClosed && !hasScrolled)
            CompareWith(TakeScreen());
        Repaint(); // what one way leaves is nothing for the next
        ++m_way;
        m_leg = Start;
        break;
    }
    }
    return true;
}

void ThereAndBack::CompareWith(const test::Picture& after)
{
    constexpr int Unseen = 20; // pixels
    CRect place;
    int count = 0;
    for (int y = 0; y < after.height; ++y)
        for (int x = 0; x < after.width; ++x) {
            // One index serves all three pictures, which therefore must have the same size;
            // TakeScreen always takes the same area. With a width of 1920, x = 5 and y = 2 give
            // 3845.
            const size_t index = size_t(y) * size_t(after.width) + size_t(x);
            if (m_still.pixels[index] == m_before.pixels[index] &&
                Differ(after.pixels[index], m_before.pixels[index])) {
                // UnionRect ignores empty rectangles: the first differing pixel thus sets the box,
                // and each pixel has to be given an extent of 1 by 1.
                place.UnionRect(place, CRect(x, y, x + 1, y + 1));
                ++count;
            }
        }
    const char* way = Ways[m_way].name;
    // Twenty differing pixels still pass, twenty-one are a fault. A way adds at most one fault,
    // however many pixels differ.
    if (count <= Unseen || IsException(way, m_page))
        return;
    ++m_faults;
    std::printf("%s %s: %d pixels in %d,%d %d,%d\n", way, m_page.c_str(), count, int(place.left), int(place.top),
                int(place.right), int(place.bottom));
    std::fflush(stdout);
    if (m_pictures.empty())
        return;
    // The margin shows some surroundings in the saved pictures; the printed rectangle is without
    // it.
    place.InflateRect(40, 40);
    const std::string name = m_pictures + "/" + way + "-" + m_page;
    m_before.Part(place).Save(name + "-before.png");
    after.Part(place).Save(name + "-after.png");
}

}
