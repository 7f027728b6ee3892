#include "gallery/Hands.h"

#include <algorithm>
#include <array>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <deque>
#include <filesystem>
#include <random>
#include <set>
#include <thread>

#include <execinfo.h>
#include <fcntl.h>
#include <malloc.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include "controls/ZynShellList.h"
#include "core/ZynMessages.h"
#include "gallery/Gallery.h"
#include "gallery/LostKeys.h"
#include "gallery/ThereAndBack.h"
#include "menus/ZynPopupMenu.h"
#include "platform/host/Fonts.h"
#include "platform/host/Host.h"
#include "platform/host/MemoryDesktop.h"
#include "platform/host/WebEngine.h"
#include "platform/system/Registry.h"
#include "platform/system/Time.h"
#include "support/Confine.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"

namespace gallery
{

namespace
{

using platform::host::Memory;

constexpr int SecondsToReturn = 60; // of real time; whoever needs more hangs
constexpr int DifferenceCode = 1, LostKeysCode = 76, HangCode = 77, CrashCode = 78;
constexpr int ActsToOpen = 25; // until its timers have opened what belongs to it
constexpr int LastTheme = 43;
constexpr int Left = 1, Right = 2, Middle = 3; // buttons of the mouse

// One thing that a hand does. Longer ones, such as a drag, are made of several, so that the program runs in between.
struct Act {
    const char* name;
    std::function<void()> run;
};

std::mt19937 random;
std::deque<Act> plan;
long done, most;
std::thread::id mainThread;
std::unique_ptr<ThereAndBack> ways; // null: none are gone
std::mt19937 mood;                  // of an impatient owner
int patience;
bool isHiding;
long openFrom; // so many acts later the page stands whole

// The last acts, each as a line that can be printed while everything lies in ruins.
std::array<std::array<char, 160>, 40> history;

int Below(int count)
{
    return int(random() % unsigned(count));
}

bool Once(int times)
{
    return Below(times) == 0;
}

void PrintHistory()
{
    std::fprintf(stderr, "After %ld acts, the last ones:\n", done);
    for (long index = std::max(0L, done - long(history.size())); index < done; ++index)
        std::fprintf(stderr, "   %s\n", history[size_t(index) % history.size()].data());
}

[[noreturn]] void End(const char* why, int code)
{
    std::fprintf(stderr, "%s\n", why);
    void* frames[60];
    backtrace_symbols_fd(frames, backtrace(frames, 60), STDERR_FILENO);
    PrintHistory();
    _exit(code);
}

void WatchForEnds()
{
    static std::array<char, 1 << 16> stack; // an overflown one is of no use to the handler
    stack_t other{stack.data(), 0, stack.size()};
    sigaltstack(&other, nullptr);
    auto on = [](int signal, void (*handler)(int)) {
        struct sigaction action {
        };
        action.sa_handler = handler;
        action.sa_flags = SA_ONSTACK;
        sigaction(signal, &action, nullptr);
    };
    on(SIGALRM, [](int) { End("The program hangs.", HangCode); });
    for (int signal : {SIGSEGV, SIGFPE, SIGILL, SIGBUS, SIGABRT})
        on(signal, [](int) { End("The program crashes.", CrashCode); });
}

void Remember(const Act& act, HWND window)
{
    POINT position = Memory().CursorPosition();
    char16_t name[40] = u"";
    if (window) {
        GetClassNameW(window, name, 40);
        ScreenToClient(window, &position);
    }
    auto& line = history[size_t(done) % history.size()];
    std::snprintf(line.data(), line.size(), "%ld %s at %d,%d of %s %d", done, act.name, int(position.x),
                  int(position.y), platform::ToUtf8(name).c_str(), window ? GetDlgCtrlID(window) : 0);
}

void Add(const char* name, std::function<void()> run)
{
    plan.push_back({name, std::move(run)});
}

void AddPause(int milliseconds)
{
    Add("wait", [=] { platform::MoveClock(DWORD(milliseconds)); });
}

void AddMove(POINT to)
{
    Add("move", [=] { Memory().MovePointer(to); });
}

void AddClick(int button)
{
    Add("press", [=] { Memory().PressButton(button); });
    Add("release", [=] { Memory().ReleaseButton(button); });
}

void AddKey(int key)
{
    Add("key down", [=] { Memory().PressKey(key); });
    Add("key up", [=] { Memory().ReleaseKey(key); });
}

int SomeButton()
{
    int number = Below(12);
    return number < 9 ? Left : number < 11 ? Right : Middle;
}

// Mostly in the topmost window, and often where captions and bars are.
POINT Somewhere()
{
    std::vector<RECT> shown;
    for (const auto& window : Memory().Windows()) {
        bool visible = window.state != platform::host::ShowState::Hidden &&
                       window.state != platform::host::ShowState::Minimized && !IsRectEmpty(&window.rect);
        if (visible)
            shown.push_back(window.rect);
    }
    if (shown.empty())
        return {Below(1920), Below(1080)};
    RECT rect = Once(3) ? shown[size_t(Below(int(shown.size())))] : shown.back();
    int height = rect.bottom - rect.top;
    if (Once(4))
        height = std::min(height, 90);
    return {rect.left + Below(rect.right - rect.left), rect.top + Below(height)};
}

void PlanDrag()
{
    POINT from = Somewhere();
    POINT to = Once(2) ? POINT{from.x + Below(81) - 40, from.y + Below(81) - 40} : Somewhere();
    int button = Once(8) ? Right : Left, steps = 2 + Below(6);
    AddMove(from);
    Add("press", [=] { Memory().PressButton(button); });
    for (int step = 1; step <= steps; ++step) {
        AddMove({from.x + (to.x - from.x) * step / steps, from.y + (to.y - from.y) * step / steps});
        if (Once(4))
            AddPause(Below(700));
    }
    if (Once(12))
        AddKey(VK_ESCAPE);
    Add("release", [=] { Memory().ReleaseButton(button); });
}

void PlanChord()
{
    static const int keys[] = {VK_TAB,    VK_RETURN, VK_ESCAPE, VK_SPACE,    VK_UP,      VK_DOWN,   VK_LEFT,
                               VK_RIGHT,  VK_HOME,   VK_END,    VK_PRIOR,    VK_NEXT,    VK_DELETE, VK_BACK,
                               VK_INSERT, VK_F1,     VK_F2,     VK_F3,       VK_F4,      VK_F5,     VK_F6,
                               VK_F10,    VK_APPS,   VK_ADD,    VK_SUBTRACT, VK_MULTIPLY};
    int key = Once(3) ? 'A' + Below(26) : keys[Below(int(std::size(keys)))];
    std::vector<int> held;
    for (int modifier : {VK_SHIFT, VK_CONTROL, VK_MENU})
        if (Once(5) && (key != VK_F4 || Once(8))) // windows that are always closed show little
            held.push_back(modifier);
    for (int modifier : held)
        Add("key down", [=] { Memory().PressKey(modifier); });
    AddKey(key);
    for (int modifier : held)
        Add("key up", [=] { Memory().ReleaseKey(modifier); });
}

void PlanTyping()
{
    for (int letters = 1 + Below(8); letters; --letters)
        AddKey(Once(4) ? '0' + Below(10) : 'A' + Below(26));
}

// Letters that no key has, from an input method.
void PlanForeignText()
{
    static const char16_t* texts[] = {u"\u00e4\u4e2d",   u"\U0001F600", u"e\u0301\u0301",
                                      u"\u05d0\u05d1 1", u"\t",         u"\u200d\ufe0f"};
    const char16_t* text = texts[Below(int(std::size(texts)))];
    Add("compose", [=] { Memory().ComposeText(text); });
}

void ChangeSomeTheme(int number)
{
    if (GetCapture() || CZynPopupMenu::GetActiveMenu()) // nobody changes it with the other hand
        return;
    CRuntimeClass* theme = ThemeRegistry::Prepare(number); // which alone recolours a theme in use
    if (!theme)
        return;
    CZynVisualManager::SetManagerClass(theme);
    EnumWindows(
        [](HWND window, LPARAM) -> BOOL {
            TellOfTheme(window);
            // as the library does with frames and dialogs, which not all pages are
            RedrawWindow(window, nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_FRAME | RDW_ALLCHILDREN);
            return TRUE;
        },
        0);
}

void ScaleDesktop(int dpi)
{
    Memory().SetScreens(Memory().Screens(), dpi);
}

void SizeWindow(SIZE size)
{
    HWND window = GetForegroundWindow();
    if (window && !IsZoomed(window) && GetWindowLongW(window, GWL_STYLE) & WS_THICKFRAME)
        SetWindowPos(window, nullptr, 0, 0, size.cx, size.cy, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

// What happens to a window from outside, seldom.
void PlanDesktop()
{
    switch (Below(60)) {
    case 0: Add("other program", [] { Memory().SwitchToOtherProgram(); }); break;
    case 1: Add("close", [] { Memory().CloseWindowFromOutside(Memory().ActiveWindow()); }); break;
    case 2: Add("minimize", [] { Memory().MinimizeFromOutside(Memory().ActiveWindow()); }); break;
    case 3: Add("theme", [number = 1 + Below(LastTheme)] { ChangeSomeTheme(number); }); break;
    case 4: Add("scale", [dpi = 96 + 24 * Below(5)] { ScaleDesktop(dpi); }); break;
    case 5:
    case 6:
    case 7: Add("size", [size = SIZE{150 + Below(1700), 100 + Below(950)}] { SizeWindow(size); }); break;
    }
}

void RestoreMinimized() // as from a task bar
{
    EnumWindows(
        [](HWND window, LPARAM) -> BOOL {
            if (IsWindowVisible(window) && IsIconic(window))
                ShowWindow(window, SW_RESTORE);
            return TRUE;
        },
        0);
}

void MakePlan()
{
    if (isHiding && Once(10))
        return Add("program hides or disables", [choice = unsigned(random())] { HideWhereTheUserIs(choice); });
    if (isHiding && Once(15))
        Add("program shows all again", &ShowAllAgain);
    int choice = Below(24);
    if (choice < 3) {
        AddMove(Somewhere());
    } else if (choice < 9) {
        AddMove(Somewhere());
        AddClick(SomeButton());
        if (!Once(3))
            AddPause(600);
    } else if (choice < 10) {
        AddMove(Somewhere());
        AddClick(Left);
        AddClick(Left);
    } else if (choice < 13) {
        PlanDrag();
    } else if (choice < 14) {
        Add("wheel", [delta = (Once(2) ? 120 : -120) * (1 + Below(3)), sideways = Once(5)] {
            Memory().TurnWheel(delta, sideways);
        });
    } else if (choice < 17) {
        PlanChord();
    } else if (choice < 19) {
        PlanTyping();
    } else if (choice < 20) {
        PlanForeignText();
    } else if (choice < 21) {
        AddPause(Below(3000));
    } else {
        PlanDesktop();
    }
}

// What the library's windows tell each other never reaches a program.
bool IsOfProgram(HWND window)
{
    const CWnd* object = CWnd::FromHandlePermanent(window);
    if (!object)
        return !GetParent(window); // the page
    const CRuntimeClass* type = object->GetRuntimeClass();
    return object->IsFrameWnd() || type == RUNTIME_CLASS(CWnd) ||
           (object->IsKindOf(RUNTIME_CLASS(CView)) && std::strncmp(type->m_lpszClassName, "CZyn", 4) != 0);
}

void Empty(HWND control)
{
    static const struct {
        const char16_t* className;
        UINT message;
        LPARAM lParam;
    } kinds[] = {{u"Edit", UINT(WM_SETTEXT), reinterpret_cast<LPARAM>(u"")},
                 {u"ListBox", UINT(LB_RESETCONTENT), 0},
                 {u"ComboBox", UINT(CB_RESETCONTENT), 0},
                 {u"SysListView32", UINT(LVM_DELETEALLITEMS), 0},
                 {u"SysTreeView32", UINT(TVM_DELETEITEM), reinterpret_cast<LPARAM>(TVI_ROOT)}};
    char16_t name[40] = u"";
    GetClassNameW(control, name, 40);
    for (const auto& kind : kinds)
        if (std::u16string_view(name) == kind.className)
            SendMessageW(control, kind.message, 0, kind.lParam);
}

void ChangeSize(HWND window)
{
    RECT rect;
    GetWindowRect(window, &rect);
    SetWindowPos(window, nullptr, 0, 0, (rect.right - rect.left) * 2 / 3, (rect.bottom - rect.top) * 2 / 3,
                 SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

// What an owner without patience may do to the window that tells it something.
constexpr size_t DeedsThatDestroy = 3; // the first ones
const struct {
    const char* name;
    void (*run)(HWND sender);
} deeds[] = {{"owner destroys who told it", [](HWND sender) { DestroyWindow(sender); }},
             {"owner destroys its parent", [](HWND sender) { DestroyWindow(GetParent(sender)); }},
             {"owner closes", [](HWND sender) { DestroyWindow(GetAncestor(sender, GA_ROOT)); }},
             {"owner hides who told it", [](HWND sender) { ShowWindow(sender, SW_HIDE); }},
             {"owner disables who told it", [](HWND sender) { EnableWindow(sender, FALSE); }},
             {"owner empties who told it", &Empty},
             {"owner makes it smaller", &ChangeSize},
             {"owner takes the focus", [](HWND sender) { SetFocus(GetAncestor(sender, GA_ROOT)); }},
             {"owner changes the theme", [](HWND) { ChangeSomeTheme(1 + int(mood() % unsigned(LastTheme))); }}};

// Messages by which the library tells what was done. Its others are questions, mostly while it paints.
bool IsNotice(UINT message)
{
    static const std::set<UINT> notices{ZYLM_CALENDAR_ON_MONTHCHANGED,
                                        ZYLM_CALENDAR_ON_SELCHANGED,
                                        ZYLM_CHANGE_TAB_SELECTION,
                                        ZYLM_CONTAINER_BEFORE_OBJECT_MOVE,
                                        ZYLM_CONTAINER_OBJECT_MOVED,
                                        ZYLM_CONTAINER_SCALE_CHANGED,
                                        ZYLM_CONTAINER_SELCHANGED,
                                        ZYLM_DIAGRAM_BEGININPLACEEDIT,
                                        ZYLM_DIAGRAM_ENDINPLACEEDIT,
                                        ZYLM_DIAGRAM_ITEM_CHANGED,
                                        ZYLM_DIAGRAM_POS_SIZE_CHANGED,
                                        ZYLM_GANTT_CHART_CLICK,
                                        ZYLM_GANTT_CHART_DBLCLICK,
                                        ZYLM_GANTT_CHART_ITEM_RESIZING,
                                        ZYLM_GANTT_HEADER_CLICK,
                                        ZYLM_GANTT_HEADER_DBLCLICK,
                                        ZYLM_GANTT_ITEM_CLICK,
                                        ZYLM_GANTT_ITEM_DBLCLICK,
                                        ZYLM_GANTT_ITEM_MOVING,
                                        ZYLM_GANTT_SCALE_CHANGED,
                                        ZYLM_GRID_BEGINDRAG,
                                        ZYLM_GRID_COLUMN_BTN_CLICK,
                                        ZYLM_GRID_COLUMN_CLICK,
                                        ZYLM_GRID_FILTERBAR_CHANGED,
                                        ZYLM_GRID_HEADERCHECKBOX_CLICK,
                                        ZYLM_GRID_HEADER_CHANGED,
                                        ZYLM_GRID_ITEM_BEGININPLACEEDIT,
                                        ZYLM_GRID_ITEM_CHANGED,
                                        ZYLM_GRID_ITEM_COMMAND_CLICK,
                                        ZYLM_GRID_ITEM_DBLCLICK,
                                        ZYLM_GRID_ITEM_ENDINPLACEEDIT,
                                        ZYLM_GRID_ITEM_LINK_CLICK,
                                        ZYLM_GRID_ROW_CHECKBOX_CLICK,
                                        ZYLM_GRID_SCALE_CHANGED,
                                        ZYLM_GRID_SEL_CHANGED,
                                        ZYLM_INFOBOX_LINK_CLICKED,
                                        ZYLM_NEW_TAB,
                                        ZYLM_ONCHANGE_ACTIVE_TAB,
                                        ZYLM_ONCLICKINFOTIP,
                                        ZYLM_ON_CHANGE_RIBBON_CATEGORY,
                                        ZYLM_ON_CHANGING_ACTIVE_TAB,
                                        ZYLM_ON_CHART_AXIS_SCROLLED,
                                        ZYLM_ON_CHART_AXIS_ZOOMED,
                                        ZYLM_ON_CHART_LEGEND_MOUSE_DOWN,
                                        ZYLM_ON_CHART_LEGEND_MOUSE_UP,
                                        ZYLM_ON_CHART_MOUSE_DOWN,
                                        ZYLM_ON_CHART_MOUSE_TRACK,
                                        ZYLM_ON_CHART_MOUSE_UP,
                                        ZYLM_ON_CLICK_CAPTIONBAR_HYPERLINK,
                                        ZYLM_ON_CLICK_LISTBOX_PIN,
                                        ZYLM_ON_CLICK_TAG_CLOUD,
                                        ZYLM_ON_CLICK_TREEMAP_NODE,
                                        ZYLM_ON_CLICK_WINUI_CAPTION_BUTTON,
                                        ZYLM_ON_CLICK_WINUI_GROUP_CAPTION,
                                        ZYLM_ON_CLICK_WINUI_UI_TILE,
                                        ZYLM_ON_CLOSEPOPUPWINDOW,
                                        ZYLM_ON_DRAGCOMPLETE,
                                        ZYLM_ON_EDITCHANGE,
                                        ZYLM_ON_EDITSCALECHANGED,
                                        ZYLM_ON_GAUGE_CANCEL_TRACK,
                                        ZYLM_ON_GAUGE_CLICK,
                                        ZYLM_ON_GAUGE_FINISH_TRACK,
                                        ZYLM_ON_GAUGE_START_TRACK,
                                        ZYLM_ON_GAUGE_TRACK,
                                        ZYLM_ON_HIGHLIGHTRATING,
                                        ZYLM_ON_HIGHLIGHT_RIBBON_LIST_ITEM,
                                        ZYLM_ON_HSCROLL,
                                        ZYLM_ON_MODIFIEDCHANGE,
                                        ZYLM_ON_MOVETABCOMPLETE,
                                        ZYLM_ON_MOVE_TAB,
                                        ZYLM_ON_PRESS_CLOSE_BUTTON,
                                        ZYLM_ON_RENAME_TAB,
                                        ZYLM_ON_SELECT_UNDO_ACTIONS,
                                        ZYLM_ON_SWAP_TABS,
                                        ZYLM_ON_TOGGLE_RIBBON_MINIMIZE_STATE,
                                        ZYNM_CHANGE_CURRENT_FOLDER,
                                        ZYN_PLANNER_ADD_APPOINTMENT,
                                        ZYN_PLANNER_BEFORE_SELECT_APPOINTMENT,
                                        ZYN_PLANNER_DATE_CHANGED,
                                        ZYN_PLANNER_DAYCAPTION_CLICK,
                                        ZYN_PLANNER_ICONUPDOWN_CLICK,
                                        ZYN_PLANNER_KEYDOWN,
                                        ZYN_PLANNER_LBUTTONDBLCLK,
                                        ZYN_PLANNER_REMOVE_APPOINTMENT,
                                        ZYN_PLANNER_SELECT_APPOINTMENT,
                                        ZYN_PLANNER_TYPE_CHANGED,
                                        ZYN_PLANNER_UPDATE_APPOINTMENT,
                                        ZYN_PLANNER_WEEKCAPTION_CLICK};
    return notices.contains(message);
}

// Asked by a control while it is painted.
bool IsPaintQuestion(UINT message)
{
    return message == ZYLM_ONERASECHILDCONTROLBACKGROUND || message == WM_DRAWITEM ||
           (message >= WM_CTLCOLORMSGBOX && message <= WM_CTLCOLORSTATIC);
}

// Who asks the program, sends it a command or tells it something; null: nobody does.
HWND SenderOf(const CWPRETSTRUCT& told)
{
    if (!IsOfProgram(told.hwnd))
        return nullptr;
    if (told.message == WM_DRAWITEM)
        return reinterpret_cast<DRAWITEMSTRUCT*>(told.lParam)->hwndItem;
    if (IsPaintQuestion(told.message))
        return HWND(told.lParam);
    if (told.message == WM_NOTIFY)
        return reinterpret_cast<NMHDR*>(told.lParam)->hwndFrom;
    if (told.message == WM_COMMAND)
        return told.lParam ? HWND(told.lParam) : told.hwnd;
    return IsNotice(told.message) ? told.hwnd : nullptr;
}

// Which ways through the code have met an impatient owner: a bit for each, shared by all who play at the same time.
class KnownWays
{
public:
    bool Open(const std::string& file)
    {
        const int handle = open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
        void* memory = handle >= 0 && ftruncate(handle, Size) == 0
                           ? mmap(nullptr, Size, PROT_READ | PROT_WRITE, MAP_SHARED, handle, 0)
                           : MAP_FAILED;
        close(handle);
        m_bytes = memory == MAP_FAILED ? nullptr : static_cast<unsigned char*>(memory);
        return m_bytes;
    }
    bool IsOpen() const { return m_bytes; }
    // True the first time that the program comes here this way.
    bool Enter(UINT message, int deed)
    {
        std::array<void*, 40> frames;
        const int count = backtrace(frames.data(), int(frames.size()));
        size_t way = message * 31 + size_t(deed);
        for (int index = 2; index < count; ++index)
            way = (way ^ size_t(frames[size_t(index)])) * 0x9E3779B97F4A7C15u, way ^= way >> 29;
        way %= Size * 8;
        const auto bit = static_cast<unsigned char>(1 << way % 8);
        return !(__atomic_fetch_or(&m_bytes[way / 8], bit, __ATOMIC_RELAXED) & bit);
    }

private:
    static constexpr size_t Size = 1 << 24;
    unsigned char* m_bytes = nullptr;
};

KnownWays known;

// It hears of something before the sender goes on.
LRESULT CALLBACK OnTold(int code, WPARAM wParam, LPARAM lParam)
{
    constexpr int QuestionsToNotice = 30; // so much more is asked than told
    static bool isActing = false;
    const auto& told = *reinterpret_cast<CWPRETSTRUCT*>(lParam);
    const HWND sender = done >= openFrom && !isActing ? SenderOf(told) : nullptr;
    const int times = IsPaintQuestion(told.message) ? patience * QuestionsToNotice : patience;
    if (!sender || !IsWindowVisible(sender)) // who goes is hidden already
        return CallNextHookEx(nullptr, code, wParam, lParam);
    const size_t number = mood() % (known.IsOpen() ? DeedsThatDestroy : std::size(deeds));
    if (known.IsOpen() ? known.Enter(told.message, int(number)) : mood() % unsigned(times) == 0) {
        const auto& deed = deeds[number];
        Remember({deed.name, nullptr}, sender);
        ++done;
        isActing = true;
        deed.run(sender);
        isActing = false;
    }
    return CallNextHookEx(nullptr, code, wParam, lParam);
}

// True while the ways are gone. They begin once all timers of what was done before have had their turn.
bool GoThereAndBack(int milliseconds)
{
    constexpr int TimeToRest = 1500, ActsBetween = 60;
    static int rested = 0;
    static long next = 0;
    if (!ways || done < next)
        return false;
    // What comes later, such as a clock, isn't waited for.
    if (milliseconds >= 0 && rested + milliseconds < TimeToRest) {
        rested += std::max(1, milliseconds);
        platform::MoveClock(DWORD(std::max(1, milliseconds)));
        return true;
    }
    rested = 0;
    if (ways->GoOn())
        return true;
    next = done + ActsBetween;
    return false;
}

// True while a timer may still give them to somebody.
bool WaitForKeys(int milliseconds)
{
    constexpr int TimeToRest = 1500;
    static int rested = 0;
    const std::string place = FindLostKeys();
    if (!place.empty() && milliseconds >= 0 && rested < TimeToRest) {
        rested += std::max(1, milliseconds);
        platform::MoveClock(DWORD(std::max(1, milliseconds)));
        return true;
    }
    rested = 0;
    if (!place.empty())
        End(("Keys reach nobody. They go to " + place).c_str(), LostKeysCode);
    return false;
}

// Called whenever the program waits for its user.
bool OnIdle(int milliseconds)
{
    if (std::this_thread::get_id() != mainThread)
        return false;
    alarm(SecondsToReturn);
    const bool isAway = ways && ways->IsAway();
    if (plan.empty() && ((!isAway && WaitForKeys(milliseconds)) || GoThereAndBack(milliseconds)))
        return true;
    if (done >= most)
        _exit(ways && !ways->IsSound() ? DifferenceCode : 0);
    if (milliseconds >= 0 && Once(2)) { // its timers have their turn
        platform::MoveClock(DWORD(std::max(1, milliseconds)));
        return true;
    }
    if (Once(50))
        RestoreMinimized();
    while (plan.empty())
        MakePlan();
    Act act = std::move(plan.front());
    plan.pop_front();
    Remember(act, WindowFromPoint(Memory().CursorPosition()));
    ++done;
    act.run();
    platform::MoveClock(DWORD(1 + Below(20)));
    return true;
}

// A home of its own: dialogs and lists of files really move and delete.
bool StayIn(const std::string& folder, const std::string& pictures)
{
    for (const char* name : {"HOME", "TMPDIR", "XDG_RUNTIME_DIR", "XDG_CACHE_HOME", "XDG_CONFIG_HOME", "XDG_DATA_HOME"})
        setenv(name, folder.c_str(), 1);
    std::filesystem::current_path(folder);
    return test::ConfineWrites(folder, pictures);
}

int Play(const Hands& hands, const std::function<bool()>& run, const std::string& folder)
{
    random.seed(hands.seed);
    mood.seed(hands.seed);
    most = hands.acts;
    isHiding = hands.isHiding;
    mainThread = std::this_thread::get_id();
    setenv("QT_QPA_PLATFORM", "offscreen", 1);
    setenv("TZ", "UTC", 1);
    if (!hands.ways.empty() && !known.Open(hands.ways))
        return 1;
    if (!StayIn(folder, hands.pictures))
        return CantConfine;
    if (!getenv("ASAN_OPTIONS")) // the sanitizer tells more
        WatchForEnds();
    if (hands.isBackAndForth) {
        ways = std::make_unique<ThereAndBack>(hands.page, hands.pictures);
        mallopt(M_MMAP_THRESHOLD, 32 << 20); // the memory of one picture of the screen is good for the next
        mallopt(M_TRIM_THRESHOLD, 1 << 30);
    }
    if ((patience = hands.patience) > 0 || !hands.ways.empty())
        SetWindowsHookExW(WH_CALLWNDPROCRET, OnTold, nullptr, GetCurrentThreadId());
    platform::SetRegistryFolder(folder);
    platform::Answers().userLocale = platform::Answers().systemLocale = u"en-US";
    platform::StopClockAt({2024, 5, 3, 15, 10, 0, 0, 0});
    platform::host::UseFixedFace(u"Open Sans");
    Memory().Reset();
    platform::host::SetIdleHook(&OnIdle);
    platform::host::SetWebEngineHook([](const auto&) { return nullptr; }); // no pages for hands that follow any link
    MSG message;
    do {
        openFrom = done + ActsToOpen;
        while (PeekMessageW(&message, nullptr, 0, 0, PM_REMOVE))
            DispatchMessageW(&message); // a window that outlived its page asks to be painted until it is
    } while (run());
    return ways && ways->HasFaults() ? DifferenceCode : 0;
}

}

int PlayAtRandom(const Hands& hands, const std::function<bool()>& run)
{
    std::string folder = std::filesystem::temp_directory_path() / "panoply-hands-XXXXXX";
    if (!mkdtemp(folder.data()))
        return 1;
    pid_t player = fork();
    if (player == 0)
        _exit(Play(hands, run, folder));
    int status = 0;
    waitpid(player, &status, 0);
    std::filesystem::remove_all(folder);
    return WIFEXITED(status) ? WEXITSTATUS(status) : CrashCode;
}

}
