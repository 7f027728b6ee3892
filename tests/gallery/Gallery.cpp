/*
 * Opens self-registered pages in a window, saves a picture of one, or plays at random on one page,
 * on a share of them or on the demo program. Page constructors link themselves into a chain; Run
 * reads the command line into file-wide settings (theme, later scale, later theme, direction) and
 * picks the kind of run. A page run goes through Open, which makes the window, lets the page fill
 * it and then puts on a chosen theme, and through RunLoop, which pumps messages until the window's
 * destruction posts the quit. For a picture, an idle hook installed between the two moves a
 * stopped clock and ends the process itself.
 */
#include "gallery/Gallery.h"

#include <cctype>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <string>
#include <vector>

#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "demo/Panoply.h"
#include "drawing/ZynImageStrip.h"
#include "frames/LostFocus.h"
#include "gallery/Hands.h"
#include "platform/host/Host.h"
#include "platform/host/MemoryDesktop.h"
#include "platform/system/Registry.h"
#include "platform/user/Resolution.h"
#include "resources/demo/Ids.h"
#include "support/Picture.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"

namespace gallery
{

namespace
{

// The head is a local static, so it exists as soon as the first Page of whatever source file is
// constructed; a plain global could be initialized after that. The reference lets the constructor
// replace the head.
Page*& FirstPage()
{
    static Page* first = nullptr;
    return first;
}

using Draw = std::function<void(HDC, const RECT&)>;

// Pages place their controls once, in the window or in one of their own.
void GrowControls(HWND window, SIZE from, SIZE to)
{
    for (HWND child = GetWindow(window, GW_CHILD); child; child = GetWindow(child, GW_HWNDNEXT)) {
        RECT rect = platform::GivenPlace(child);
        // SetWindowPos below takes the parent's client coordinates, so both corners are mapped
        // from the screen in one call.
        MapWindowPoints(nullptr, window, reinterpret_cast<POINT*>(&rect), 2);
        const CWnd* own = CWnd::FromHandlePermanent(child);
        // The class must be exactly CWnd: such a window is a mere holder of the page's controls,
        // which grow by the same ratio. A derived class is left to arrange its own children.
        if (own && own->GetRuntimeClass() == RUNTIME_CLASS(CWnd))
            GrowControls(child, from, to);
        // From a client area of 640 x 480 to 960 x 720, a control at 12, 10 with size 110 x 26
        // goes to 18, 15 with size 165 x 39.
        SetWindowPos(child, nullptr, MulDiv(rect.left, to.cx, from.cx), MulDiv(rect.top, to.cy, from.cy),
                     MulDiv(rect.right - rect.left, to.cx, from.cx), MulDiv(rect.bottom - rect.top, to.cy, from.cy),
                     SWP_NOZORDER | SWP_NOACTIVATE); // last: it may place them itself
    }
}

// The ratio comes from the client area measured on both sides of the default handling, not from
// the two DPI values. If the size stays the same, the controls keep theirs.
void Grow(HWND window, WPARAM wParam, LPARAM lParam)
{
    RECT before, after;
    GetClientRect(window, &before);
    DefWindowProcW(window, WM_DPICHANGED, wParam, lParam);
    GetClientRect(window, &after);
    GrowControls(window, {before.right, before.bottom}, {after.right, after.bottom});
}

// Takes the first child that is visible and enabled, and looks inside it if it is a plain CWnd. A
// holder without a usable control is returned itself; null means that the window has no such
// child.
HWND FirstControl(HWND window)
{
    HWND child = GetWindow(window, GW_CHILD);
    while (child && !(IsWindowVisible(child) && IsWindowEnabled(child)))
        child = GetWindow(child, GW_HWNDNEXT);
    const CWnd* own = CWnd::FromHandlePermanent(child);
    HWND inside = own && own->GetRuntimeClass() == RUNTIME_CLASS(CWnd) ? FirstControl(child) : nullptr;
    return inside ? inside : child;
}

LRESULT CALLBACK Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    // Shared by all windows of this class, so it may hold a handle from another window or one that
    // is gone; WM_SETFOCUS checks it before use.
    static HWND left;
    // Null unless the page was made with Drawing, and also while the window is being created, as
    // the property is set later by the page's open function.
    auto* draw = static_cast<Draw*>(GetPropW(window, u"Draw"));
    switch (message) {
    case WM_PAINT:
        if (draw) {
            PAINTSTRUCT paint;
            // BeginPaint also validates the area to be painted; without it WM_PAINT would come
            // again and again.
            HDC dc = BeginPaint(window, &paint);
            RECT client;
            GetClientRect(window, &client);
            (*draw)(dc, client);
            EndPaint(window, &paint);
            return 0;
        }
        break;
    // Grow calls the default handling itself, so the message must not reach it a second time
    // below.
    case WM_DPICHANGED: Grow(window, wParam, lParam); return 0;
    case WM_ACTIVATE:
        // The focus is still in the window at this moment, so GetFocus gives the control that is
        // being left.
        if (LOWORD(wParam) == WA_INACTIVE)
            left = GetFocus();
        break;
    case WM_SETFOCUS: // coming back to the window, the control that was left goes on, or the first one
        // IsChild fails for null too, so the first activation ends up at the first control.
        if (!IsChild(window, left) || !IsWindowVisible(left) || !IsWindowEnabled(left))
            left = FirstControl(window);
        if (left)
            SetFocus(left);
        return 0;
    case WM_DESTROY:
        // The window owns the copy that Drawing has put on the heap. For other pages the pointer
        // is null and the delete does nothing.
        delete draw;
        RemovePropW(window, u"Draw");
        PostQuitMessage(0);
        return 0;
    }
    return DefWindowProcW(window, message, wParam, lParam);
}

std::string ToUtf8(std::u16string_view text) // names are plain ASCII
{
    return {text.begin(), text.end()};
}

// Ignores case and returns null for an unknown name.
const Page* Find(const char* name)
{
    for (Page* page = FirstPage(); page; page = page->next)
        if (strcasecmp(ToUtf8(page->name).c_str(), name) == 0)
            return page;
    return nullptr;
}

CRuntimeClass* theme = nullptr; // in place of the page's own
int later = 0;                  // the desktop's scale once the page has come to rest, in percent
// Negative for no change; 0 already counts as a request.
int laterTheme = -1;
bool isMirrored = false;

// All windows run from right to left, as a program in such a language does, if so chosen.
void SetDirection()
{
    if (!isMirrored)
        return;
    // The default layout applies to windows created afterwards, so this has to run before the
    // first one is made.
    SetProcessDefaultLayout(LAYOUT_RTL);
    SystemInfo().m_bRTL = TRUE;
    CZynImageStrip::SetRTL();
}

HWND Open(const Page& page, int scale)
{
    SetDirection();
    WatchForLostFocus();
    // 150 percent gives 144 DPI. It is set before the window and its controls are made, so that
    // they can measure by it.
    if (scale != 100)
        platform::Answers().dpi = UINT(MulDiv(96, scale, 100));
    WNDCLASS description{};
    description.style = CS_HREDRAW | CS_VREDRAW;
    description.lpfnWndProc = Procedure;
    description.hCursor = LoadCursorW(nullptr, MAKEINTRESOURCEW(32512));
    description.hbrBackground = reinterpret_cast<HBRUSH>(UINT_PTR(COLOR_BTNFACE + 1));
    description.lpszClassName = u"Gallery";
    // A second Open in the same process finds the class registered already; the call then fails
    // and its result is not needed.
    RegisterClassW(&description);
    DWORD style = WS_OVERLAPPEDWINDOW | WS_CLIPCHILDREN;
    RECT rect{0, 0, MulDiv(page.width, scale, 100), MulDiv(page.height, scale, 100)};
    // The page's size is that of the client area, so the frame and title are added to it: 640 x
    // 480 at 150 percent is 960 x 720 before this call.
    AdjustWindowRectEx(&rect, style, FALSE, 0);
    HWND window = CreateWindowExW(0, u"Gallery", page.name, style, 120, 80, rect.right - rect.left,
                                  rect.bottom - rect.top, nullptr, nullptr, nullptr, nullptr);
    page.open(window);
    // After the page's own code, so that the chosen theme wins over one set there, and so that the
    // controls exist and can be told of it.
    if (theme)
        ChangeTheme(window, theme);
    ShowWindow(window, SW_SHOW);
    UpdateWindow(window);
    return window;
}

void RunLoop()
{
    MSG message;
    if (CWinThread* program = AfxGetThread()) { // a page with an application: its frame sees the keys first
        do {
            // Idle work goes on with a rising count until a message arrives or OnIdle has no more
            // to do. PumpMessage then waits for a message, and returns false on the quit message.
            for (LONG idle = 0; !PeekMessageW(&message, nullptr, 0, 0, PM_NOREMOVE) && program->OnIdle(idle); ++idle) {
            }
        } while (program->PumpMessage());
        return;
    }
    while (GetMessageW(&message, nullptr, 0, 0)) {
        // The null end lets the walk go from the message's window up through all its parents; true
        // means that one of them has used up the message, as with a dialog key.
        if (CWnd::WalkPreTranslateTree(nullptr, &message))
            continue;
        TranslateMessage(&message);
        DispatchMessageW(&message);
    }
}

// The picture is taken when the page has come to rest, wherever that is: a page may show an open menu.
int SavePicture(const Page& page, const std::string& file, int scale)
{
    constexpr int TimeToRest = 500; // for timers, on a clock that moves only while nothing else is to do
    // Before the window opens, so that no timer of the page runs by the real time and the picture
    // comes out the same.
    platform::StopClock();
    platform::SetRegistryFolder("/dev/null"); // what somebody has changed by hand isn't in it
    const int largest = std::max(scale, later);
    // Large enough for the larger of the two scales, with 200 pixels to spare for the offset at
    // which Open places the window. A page of 1090 x 640 at 400 percent needs 4560 x 2760; at 100
    // percent the minimum of 1920 x 1080 holds.
    RECT screen{0, 0, std::max(1920, MulDiv(page.width, largest, 100) + 200),
                std::max(1080, MulDiv(page.height, largest, 100) + 200)};
    platform::host::Memory().SetScreens({{screen, screen, true, u"Picture"}}, 96);
    HWND window = Open(page, scale);
    platform::host::SetIdleHook([=, path = std::filesystem::absolute(file)](int milliseconds) {
        static int rested = 0; // the hook is copied for each call
        // A negative number skips the waiting. Below the limit the upper bound of the clamp is at
        // least 1, so its bounds are in order.
        if (milliseconds >= 0 && rested < TimeToRest) {
            // No further: a timer may wait for midnight, and the picture is one of today.
            const int pause = std::clamp(milliseconds, 1, TimeToRest - rested);
            // With 480 already rested, a wait of 60000 is cut to 20; a wait of 0 still counts as
            // 1, so the loop comes to its end.
            platform::MoveClock(DWORD(pause));
            rested += pause;
            return true;
        }
        // The flag begins as true if no later scale was given; otherwise the exchange lets this
        // block run exactly once. Setting the rest back to 0 gives the page another 500
        // milliseconds to settle at the new scale.
        if (static bool isLater = later == 0; !std::exchange(isLater, true)) {
            platform::host::Memory().SetScreens({{screen, screen, true, u"Picture"}}, MulDiv(96, later, 100));
            rested = 0;
            return true;
        }
        // Works in the same way, and comes only after the later scale has had its rest, so both
        // changes can be asked for together.
        if (static bool isChanged = laterTheme < 0; !std::exchange(isChanged, true)) {
            ChangeTheme(window, ThemeRegistry::Prepare(laterTheme));
            RedrawWindow(window, nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_FRAME | RDW_ALLCHILDREN);
            rested = 0;
            return true;
        }
        RECT rect;
        GetWindowRect(window, &rect);
        bool saved = test::TakeArea(rect).Save(path);
        if (!saved)
            std::fprintf(stderr, "Can't write %s\n", path.c_str());
        std::fflush(stderr);
        // Leaves at once, without destructors of static objects and without writing out buffers,
        // which is why stderr is flushed first.
        std::_Exit(saved ? 0 : 1);
    });
    RunLoop();
    // Reached only if the loop ended before the hook took the picture, which counts as a failure.
    return 1;
}

// The program itself stands beside the pages.
bool RunProgram(UINT view = ID_VIEW_FIRST)
{
    SetDirection();
    CPanoplyApp program;
    if (!program.InitInstance())
        return false;
    // Sent before Run, so that the program is already at this view when its loop begins.
    AfxGetMainWnd()->SendMessage(WM_COMMAND, view);
    program.Run();
    return true;
}

// The hands are a copy, so the page's name written here doesn't reach the caller's.
int Play(Hands hands, const Page& page)
{
    hands.page = ToUtf8(page.name);
    return PlayAtRandom(hands, [&] {
        Open(page, 100);
        RunLoop();
        return !AfxGetThread(); // an application ends once
    });
}

// With the first of so many equal shares of the pages, or the second...
int PlayShare(Hands hands, int share, int shares)
{
    int result = 0, number = 0;
    // The program's views take part only with --back. They are shared out by their own count from
    // 0, and named from 1: ID_VIEW_FIRST is View1.
    for (UINT view = ID_VIEW_FIRST; hands.isBackAndForth && view <= ID_VIEW_LAST; ++view)
        if (int(view - ID_VIEW_FIRST) % shares == share - 1) {
            hands.page = "View" + std::to_string(view - ID_VIEW_FIRST + 1);
            result = std::max(result, PlayAtRandom(hands, [=] { return RunProgram(view); }));
        }
    for (Page* page = FirstPage(); page; page = page->next) {
        // The share counts from 1 and the number from 0: 2/8 takes the pages numbered 1, 9, 17 and
        // so on.
        if (number++ % shares != share - 1)
            continue;
        // A page that ends badly is reported and the others still get their turn; the last such
        // number becomes the result.
        if (int end = Play(hands, *page)) {
            std::fprintf(stderr, "The page %s ended with %d.\n", ToUtf8(page->name).c_str(), end);
            result = end;
        }
    }
    return result;
}

int Usage()
{
    std::fprintf(stderr, "gallery PAGE                                 opens the page in a window\n"
                         "gallery --picture FILE.png PAGE              saves its picture, without a screen\n"
                         "        --scale 150                          at that scale, in percent\n"
                         "        --later 150                          which the desktop gets while the page is open\n"
                         "        --later-theme 44                     to which it changes while the page is open\n"
                         "gallery --hands SEED --acts COUNT [PAGE]     plays at random with it, or with the program\n"
                         "        --share 2/8                          with every eighth page, from the second on\n"
                         "        --back                               now and then changes the theme, the scale, the\n"
                         "                                             size... and back: it must look as before\n"
                         "        --pictures FOLDER                    leaves what doesn't there\n"
                         "        --hiding                             now and then the program hides or disables\n"
                         "                                             the control where the user is\n"
                         "        --patience COUNT                     in one of so many notices the owner destroys,\n"
                         "                                             empties, hides... who sent it\n"
                         "        --ways FILE                          it destroys once on each way through the code\n"
                         "                                             that tells it something; FILE knows them\n"
                         "        --theme CLASS or NUMBER              changes to that theme\n"
                         "        --rtl                                runs from right to left\n\nPages:");
    for (Page* page = FirstPage(); page; page = page->next)
        std::fprintf(stderr, " %s", ToUtf8(page->name).c_str());
    std::fprintf(stderr, "\n");
    return 2;
}

}

// Puts the page at the head of the chain, so the chain runs from the last constructed to the
// first. The chain keeps the object's address: a page has to stay where it is, as a static object
// does.
Page::Page(const char16_t* name, std::function<void(HWND)> open, int width, int height)
    : name(name), open(std::move(open)), width(width), height(height), next(FirstPage())
{
    FirstPage() = this;
}

bool HasChosenTheme()
{
    return theme != nullptr;
}

// Without the check, a page that opens something after Open has put on the chosen theme would
// replace it.
void WearTheme(CRuntimeClass* own)
{
    if (!HasChosenTheme())
        CZynVisualManager::SetManagerClass(own);
}

void ShowOver(const CWnd& page, CWnd& dialog)
{
    CRect place;
    page.GetWindowRect(place);
    dialog.SetWindowPos(nullptr, place.left + 8, place.top + 34, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_SHOWWINDOW);
}

void ShowAt(HWND window, HWND page, POINT place)
{
    RECT rect;
    GetWindowRect(window, &rect);
    // The right side is worked out in full before the assignment, so it still reads the old place.
    // A window of 200 x 100 at 10, 20 gives 10, 20, 210, 120 in the page's coordinates; the full
    // rectangle is mapped so that its left side is also right in a mirrored page.
    rect = {place.x, place.y, place.x + rect.right - rect.left, place.y + rect.bottom - rect.top};
    MapWindowPoints(page, nullptr, reinterpret_cast<POINT*>(&rect), 2);
    SetWindowPos(window, nullptr, rect.left, rect.top, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_SHOWWINDOW);
}

// The copy on the heap outlives this call and belongs to the window: Procedure calls it on
// WM_PAINT and deletes it on WM_DESTROY.
std::function<void(HWND)> Drawing(Draw draw)
{
    return [draw](HWND window) { SetPropW(window, u"Draw", new Draw(draw)); };
}

// The parameter hides the file-wide theme, so changing it here doesn't count as the user's choice
// in HasChosenTheme.
void ChangeTheme(HWND window, CRuntimeClass* theme)
{
    CZynVisualManager::SetManagerClass(theme);
    TellOfTheme(window);
}

void TellOfTheme(HWND window)
{
    // Reaches descendants at every depth, but only those with a permanent CWnd object.
    CWnd::SendMessageToDescendants(window, ZYLM_CHANGEVISUALMANAGER, 0, 0, TRUE, TRUE);
    for (HWND child = GetWindow(window, GW_CHILD); child; child = GetWindow(child, GW_HWNDNEXT))
        if (auto* frame = DYNAMIC_DOWNCAST(CFrameWnd, CWnd::FromHandlePermanent(child)))
            frame->RecalcLayout();
}

int Run(int argc, char** argv)
{
    std::string picture;
    Hands hands;
    int share = 0, shares = 0;
    int scale = 100;
    const Page* page = nullptr;
    // An option whose value is missing falls through to Find, which doesn't know it, and so to the
    // usage text. --share and --theme step over their value only once it is understood, so a bad
    // share or an unknown theme ends there too.
    for (int index = 1; index < argc; ++index) {
        bool hasValue = index + 1 < argc;
        if (std::strcmp(argv[index], "--picture") == 0 && hasValue)
            picture = argv[++index];
        else if (std::strcmp(argv[index], "--rtl") == 0)
            isMirrored = true;
        else if (std::strcmp(argv[index], "--scale") == 0 && hasValue)
            scale = std::atoi(argv[++index]);
        else if (std::strcmp(argv[index], "--later") == 0 && hasValue)
            later = std::atoi(argv[++index]);
        else if (std::strcmp(argv[index], "--later-theme") == 0 && hasValue)
            laterTheme = std::atoi(argv[++index]);
        else if (std::strcmp(argv[index], "--hands") == 0 && hasValue)
            hands.seed = unsigned(std::atoi(argv[++index]));
        else if (std::strcmp(argv[index], "--acts") == 0 && hasValue)
            hands.acts = std::atol(argv[++index]);
        else if (std::strcmp(argv[index], "--back") == 0)
            hands.isBackAndForth = true;
        else if (std::strcmp(argv[index], "--hiding") == 0)
            hands.isHiding = true;
        else if (std::strcmp(argv[index], "--pictures") == 0 && hasValue)
            hands.pictures = std::filesystem::absolute(argv[++index]);
        else if (std::strcmp(argv[index], "--patience") == 0 && hasValue)
            hands.patience = std::atoi(argv[++index]);
        else if (std::strcmp(argv[index], "--ways") == 0 && hasValue)
            hands.ways = std::filesystem::absolute(argv[++index]);
        else if (std::strcmp(argv[index], "--share") == 0 && hasValue &&
                 std::sscanf(argv[index + 1], "%d/%d", &share, &shares) == 2 && shares > 0)
            ++index;
        else if (std::strcmp(argv[index], "--theme") == 0 && hasValue &&
                 (theme = std::isdigit(argv[index + 1][0]) ? ThemeRegistry::Prepare(std::atoi(argv[index + 1]))
                                                           : CRuntimeClass::FromName(argv[index + 1])))
            ++index;
        else if (!(page = Find(argv[index])))
            return Usage();
    }
    // A count of acts decides for random play before the scale and the picture are looked at; a
    // named page goes before a share, and a share before the program.
    if (hands.acts > 0)
        return page     ? Play(hands, *page)
               : shares ? PlayShare(hands, share, shares)
                        : PlayAtRandom(hands, [] { return RunProgram(); });
    // A scale that isn't a number is read as 0 and is refused here as well.
    if (!page || scale < 50 || scale > 400 || later > 400)
        return Usage();
    // Qt reads this when its application object is made, so it has to be set before that; the 1
    // replaces a value from the environment.
    if (!picture.empty())
        setenv("QT_QPA_PLATFORM", "offscreen", 1);
    if (!picture.empty())
        return SavePicture(*page, picture, scale);
    Open(*page, scale);
    RunLoop();
    return 0;
}

}

int main(int argc, char** argv)
{
    // Has to come before the first window, as the awareness can't be changed reliably later.
    SetProcessDpiAwarenessContext(DPI_AWARENESS_CONTEXT_PER_MONITOR_AWARE_V2);
    return gallery::Run(argc, argv);
}
