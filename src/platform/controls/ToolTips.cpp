// "tooltips_class32": short texts beside the mouse. The control owns the timing; whoever asked for it may give the
// text, the place and the picture.

#include "platform/controls/ToolTips.h"

#include <algorithm>
#include <cstring>
#include <string>
#include <utility>
#include <vector>

#include "platform/base/Geometry.h"
#include "platform/controls/Control.h"
#include "platform/controls/StandardControls.h"
#include "platform/gdi/Gdi.h"
#include "platform/gdi/Icons.h"
#include "platform/gdi/Text.h"
#include "platform/system/Modules.h"
#include "platform/system/Settings.h"

namespace platform
{

namespace
{

constexpr UINT_PTR SHOW_TIMER = 1;
constexpr UINT_PTR HIDE_TIMER = 2;
constexpr UINT_PTR WATCH_TIMER = 3; // the mouse may leave without a message that comes here
constexpr UINT WATCH_INTERVAL = 100;
constexpr UINT QUIET_INTERVAL = 1000; // while no tip is shown or due: the mouse may lie there all night

class ToolTip final : public Control
{
public:
    using Control::Control;
    ~ToolTip() override;
    LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam) override;
    void Relay(const MSG& message);

private:
    struct Tool {
        UINT flags = 0;
        HWND window = nullptr;
        UINT_PTR id = 0;
        RECT rect{};
        HINSTANCE module = nullptr;
        LPCWSTR source = nullptr; // a resource's number, LPSTR_TEXTCALLBACKW, or null for `text`
        std::u16string text;
        LPARAM data = 0;

        // The window that the mouse must be in.
        HWND Place() const { return flags & TTF_IDISHWND ? reinterpret_cast<HWND>(id) : window; }
    };

    // --- Tools
    LRESULT HandleTools(UINT message, WPARAM wParam, LPARAM lParam);
    int IndexOf(const TOOLINFO* info) const;
    int ToolAt(HWND window, POINT point) const; // in the window's coordinates
    void Take(Tool& tool, const TOOLINFO& info);
    static void TakeText(Tool& tool, LPCWSTR text);
    void Describe(const Tool& tool, TOOLINFO& info) const;
    void Delete(int index);
    void UpdateListening();

    // --- Timing
    void SetDelay(UINT which, int milliseconds);
    int Delay(UINT which) const;
    void Hover(int index);
    void Watch();
    void Forget();

    // --- The tip
    bool IsShown() const { return m_isShown; }
    bool MayShow(const Tool& tool) const;
    std::u16string AskText(Tool& tool);
    void Show();
    void Pop();
    void Refresh();
    SIZE TextSize(HDC dc, RECT* title, RECT* text) const;
    SIZE Measure();
    POINT PlaceFor(const Tool& tool, SIZE size);
    void Shape(SIZE size);
    LRESULT Tell(const Tool& tool, UINT code);
    UINT Format() const;

    // --- Painting
    void Paint(HDC dc, const RECT& client) override;
    bool IsBalloon() const { return Has(TTS_BALLOON); }
    RECT Body(const RECT& client) const;
    std::vector<POINT> Outline(const RECT& client) const;

    std::vector<Tool> m_tools;
    int m_tool = -1;        // under the mouse
    bool m_isQuiet = false; // it was shown or clicked; the mouse must leave it first
    bool m_isShown = false;
    bool m_isActive = true;
    bool m_isTracking = false;
    bool m_isListening = false;
    POINT m_trackPlace{};
    int m_delays[4] = {-1, -1, -1, -1};
    int m_widest = -1;
    RECT m_margin{};
    COLORREF m_backColor = CLR_INVALID;
    COLORREF m_textColor = CLR_INVALID;
    UINT_PTR m_icon = TTI_NONE;
    std::u16string m_title;
    HFONT m_ownFont = nullptr;
    POINT m_tip{}; // where the balloon points, in its window
    bool m_pointsUp = true;
};

// --- Tools with TTF_SUBCLASS: their messages come here by themselves

std::vector<ToolTip*>& Listeners()
{
    static std::vector<ToolTip*> listeners;
    return listeners;
}

LRESULT CALLBACK Listen(int code, WPARAM wParam, LPARAM lParam)
{
    auto* message = reinterpret_cast<const MSG*>(lParam);
    if (code == HC_ACTION && wParam == PM_REMOVE && message->message >= WM_NCMOUSEMOVE)
        for (ToolTip* tip : std::vector(Listeners()))
            if (std::ranges::find(Listeners(), tip) != Listeners().end())
                tip->Relay(*message);
    return CallNextHookEx(nullptr, code, wParam, lParam);
}

void ToolTip::UpdateListening()
{
    static HHOOK hook = nullptr;
    bool listens = std::ranges::any_of(m_tools, [](const Tool& tool) { return tool.flags & TTF_SUBCLASS; });
    if (listens == m_isListening)
        return;
    m_isListening = listens;
    if (listens)
        Listeners().push_back(this);
    else
        std::erase(Listeners(), this);
    if (!hook && listens)
        hook = SetWindowsHookExW(WH_GETMESSAGE, Listen, nullptr, 0);
    else if (hook && Listeners().empty())
        UnhookWindowsHookEx(std::exchange(hook, nullptr));
}

ToolTip::~ToolTip()
{
    DeleteObject(m_ownFont);
}

// --- Tools

int ToolTip::IndexOf(const TOOLINFO* info) const
{
    auto found = std::ranges::find_if(m_tools, [&](const Tool& tool) {
        return info && tool.id == info->uId && (tool.window == info->hwnd || tool.flags & TTF_IDISHWND);
    });
    return found == m_tools.end() ? -1 : int(found - m_tools.begin());
}

int ToolTip::ToolAt(HWND window, POINT point) const
{
    // A disabled control doesn't get the mouse, but has a tip.
    POINT screen = point;
    ClientToScreen(window, &screen);
    auto inner =
        reinterpret_cast<HWND>(SendMessageW(m_window, TTM_WINDOWFROMPOINT, 0, reinterpret_cast<LPARAM>(&screen)));
    for (size_t index = 0; index < m_tools.size(); ++index) {
        const Tool& tool = m_tools[index];
        HWND place = tool.Place();
        bool isHere = tool.flags & TTF_IDISHWND ? place == window || place == inner
                                                : place == window && PtInRect(&tool.rect, point);
        if (isHere)
            return int(index);
    }
    return -1;
}

void ToolTip::TakeText(Tool& tool, LPCWSTR text)
{
    bool isReference = text == LPSTR_TEXTCALLBACKW || (text && IS_INTRESOURCE(text));
    tool.source = isReference ? text : nullptr;
    tool.text = isReference || !text ? u"" : text;
}

void ToolTip::Take(Tool& tool, const TOOLINFO& info)
{
    tool.flags = info.uFlags;
    tool.window = info.hwnd;
    tool.id = info.uId;
    tool.rect = info.rect;
    tool.module = info.hinst;
    tool.data = info.lParam;
    TakeText(tool, info.lpszText);
}

void ToolTip::Describe(const Tool& tool, TOOLINFO& info) const
{
    info.uFlags = tool.flags;
    info.hwnd = tool.window;
    info.uId = tool.id;
    info.rect = tool.rect;
    info.hinst = tool.module;
    info.lParam = tool.data;
    if (tool.source)
        info.lpszText = const_cast<LPWSTR>(tool.source);
    else if (info.lpszText && !IS_INTRESOURCE(info.lpszText) && info.lpszText != LPSTR_TEXTCALLBACKW)
        info.lpszText[tool.text.copy(info.lpszText, 79)] = 0; // buffers have 80 characters
}

void ToolTip::Delete(int index)
{
    if (index == m_tool)
        Forget();
    m_tools.erase(m_tools.begin() + index);
    if (m_tool > index)
        --m_tool;
    UpdateListening();
}

LRESULT ToolTip::HandleTools(UINT message, WPARAM wParam, LPARAM lParam)
{
    auto* info = reinterpret_cast<TOOLINFO*>(lParam);
    switch (message) {
    case TTM_ADDTOOLW: {
        if (!info)
            return FALSE;
        int index = IndexOf(info); // adding it again changes it
        if (index < 0) {
            index = int(m_tools.size());
            m_tools.emplace_back();
        }
        Take(m_tools[size_t(index)], *info);
        UpdateListening();
        return TRUE;
    }
    case TTM_DELTOOLW:
        if (int index = IndexOf(info); index >= 0)
            Delete(index);
        return 0;
    case TTM_NEWTOOLRECTW:
        if (int index = IndexOf(info); index >= 0)
            m_tools[size_t(index)].rect = info->rect;
        return 0;
    case TTM_GETTOOLINFOW:
    case TTM_SETTOOLINFOW: {
        int index = IndexOf(info);
        if (index < 0)
            return FALSE;
        if (message == TTM_GETTOOLINFOW)
            Describe(m_tools[size_t(index)], *info);
        else
            Take(m_tools[size_t(index)], *info);
        return TRUE;
    }
    case TTM_UPDATETIPTEXTW:
        if (int index = IndexOf(info); index >= 0) {
            m_tools[size_t(index)].module = info->hinst;
            TakeText(m_tools[size_t(index)], info->lpszText);
            if (index == m_tool)
                Refresh();
        }
        return 0;
    case TTM_GETTEXTW:
        if (int index = IndexOf(info); index >= 0 && info->lpszText) {
            std::u16string text = AskText(m_tools[size_t(index)]);
            info->lpszText[text.copy(info->lpszText, wParam ? wParam - 1 : 79)] = 0;
        }
        return 0;
    case TTM_ENUMTOOLSW:
        if (wParam >= m_tools.size() || !info)
            return FALSE;
        Describe(m_tools[wParam], *info);
        return TRUE;
    case TTM_GETCURRENTTOOLW:
        if (m_tool >= 0 && info)
            Describe(m_tools[size_t(m_tool)], *info);
        return m_tool >= 0;
    case TTM_HITTESTW: {
        auto* hit = reinterpret_cast<TTHITTESTINFO*>(lParam);
        int index = hit ? ToolAt(hit->hwnd, hit->pt) : -1;
        if (index >= 0)
            Describe(m_tools[size_t(index)], hit->ti);
        return index >= 0;
    }
    default: return 0;
    }
}

// --- Timing

int ToolTip::Delay(UINT which) const
{
    if (m_delays[which] >= 0)
        return m_delays[which];
    int first = int(GetDoubleClickTime());
    return which == TTDT_AUTOPOP ? first * 10 : which == TTDT_RESHOW ? first / 5 : first;
}

void ToolTip::SetDelay(UINT which, int milliseconds)
{
    if (which > TTDT_INITIAL)
        return;
    if (which != TTDT_AUTOMATIC) {
        m_delays[which] = milliseconds;
        return;
    }
    bool isUsual = milliseconds < 0;
    m_delays[TTDT_INITIAL] = isUsual ? -1 : milliseconds;
    m_delays[TTDT_RESHOW] = isUsual ? -1 : milliseconds / 5;
    m_delays[TTDT_AUTOPOP] = isUsual ? -1 : milliseconds * 10;
}

void ToolTip::Relay(const MSG& message)
{
    if (m_isTracking)
        return;
    switch (message.message) {
    case WM_MOUSEMOVE:
    case WM_NCMOUSEMOVE: {
        POINT point{GET_X_LPARAM(message.lParam), GET_Y_LPARAM(message.lParam)};
        if (message.message == WM_NCMOUSEMOVE)
            ScreenToClient(message.hwnd, &point);
        Hover(ToolAt(message.hwnd, point));
        break;
    }
    case WM_LBUTTONDOWN:
    case WM_RBUTTONDOWN:
    case WM_MBUTTONDOWN:
    case WM_NCLBUTTONDOWN:
    case WM_NCRBUTTONDOWN:
    case WM_NCMBUTTONDOWN:
    case WM_KEYDOWN:
    case WM_SYSKEYDOWN:
    case WM_MOUSEWHEEL:
        KillTimer(m_window, SHOW_TIMER);
        m_isQuiet = true;
        Pop();
        break;
    }
}

void ToolTip::Hover(int index)
{
    if (index != m_tool) {
        bool wasShown = IsShown();
        Forget();
        if (index < 0 || !IsAlive() || index >= int(m_tools.size()))
            return;
        m_tool = index;
        SetTimer(m_window, SHOW_TIMER, UINT(Delay(wasShown ? TTDT_RESHOW : TTDT_INITIAL)), nullptr);
        SetTimer(m_window, WATCH_TIMER, WATCH_INTERVAL, nullptr);
    } else if (index >= 0 && !m_isQuiet && !IsShown()) {
        // The mouse has to rest.
        SetTimer(m_window, SHOW_TIMER, UINT(Delay(TTDT_INITIAL)), nullptr);
    }
}

void ToolTip::Watch()
{
    if (m_tool < 0 || m_isTracking)
        return;
    const Tool& tool = m_tools[size_t(m_tool)];
    POINT point{};
    GetCursorPos(&point);
    HWND place = tool.Place();
    auto under =
        reinterpret_cast<HWND>(SendMessageW(m_window, TTM_WINDOWFROMPOINT, 0, reinterpret_cast<LPARAM>(&point)));
    ScreenToClient(place, &point);
    bool isHere = under == place || IsChild(place, under);
    if (!isHere || (!(tool.flags & TTF_IDISHWND) && !PtInRect(&tool.rect, point)))
        Forget();
    else
        SetTimer(m_window, WATCH_TIMER, m_isQuiet && !IsShown() ? QUIET_INTERVAL : WATCH_INTERVAL, nullptr);
}

// The mouse is on no tool.
void ToolTip::Forget()
{
    for (UINT_PTR timer : {SHOW_TIMER, HIDE_TIMER, WATCH_TIMER})
        KillTimer(m_window, timer);
    Pop();
    m_tool = -1;
    m_isQuiet = false;
}

// --- The tip

LRESULT ToolTip::Tell(const Tool& tool, UINT code)
{
    NMHDR header{m_window, tool.id, UINT(code)};
    return SendMessageW(tool.window, WM_NOTIFY, tool.id, reinterpret_cast<LPARAM>(&header));
}

std::u16string ToolTip::AskText(Tool& tool)
{
    auto load = [](HINSTANCE module, LPCWSTR number) {
        char16_t text[1024];
        int length = LoadStringW(module, LOWORD(reinterpret_cast<ULONG_PTR>(number)), text, int(std::size(text)));
        return std::u16string(text, size_t(std::max(length, 0)));
    };
    if (tool.source != LPSTR_TEXTCALLBACKW)
        return tool.source ? load(tool.module, tool.source) : tool.text;
    NMTTDISPINFO ask{};
    ask.hdr = {m_window, tool.id, UINT(TTN_GETDISPINFOW)};
    ask.lpszText = ask.szText;
    ask.uFlags = tool.flags;
    ask.lParam = tool.data;
    UINT_PTR id = tool.id;
    HWND window = tool.window;
    SendMessageW(window, WM_NOTIFY, id, reinterpret_cast<LPARAM>(&ask));
    std::u16string text;
    if (ask.lpszText && IS_INTRESOURCE(ask.lpszText))
        text = load(ask.hinst, ask.lpszText);
    else if (ask.lpszText && ask.lpszText != LPSTR_TEXTCALLBACKW)
        text = ask.lpszText;
    if (ask.uFlags & TTF_DI_SETITEM) { // it is always the same
        TOOLINFO info{};
        info.hwnd = window;
        info.uId = id;
        if (int index = IndexOf(&info); index >= 0)
            TakeText(m_tools[size_t(index)], text.c_str());
    }
    return text;
}

bool ToolTip::MayShow(const Tool& tool) const
{
    if (!m_isActive)
        return false;
    if (Has(TTS_ALWAYSTIP) || m_isTracking)
        return true;
    HWND active = GetActiveWindow(), top = GetAncestor(tool.window, GA_ROOT);
    return active && (active == top || GetAncestor(top, GA_ROOTOWNER) == GetAncestor(active, GA_ROOTOWNER));
}

void ToolTip::Show()
{
    KillTimer(m_window, SHOW_TIMER);
    if (m_tool < 0 || !MayShow(m_tools[size_t(m_tool)]))
        return;
    m_isQuiet = true;
    std::u16string text = AskText(m_tools[size_t(m_tool)]);
    if (!IsAlive() || m_tool < 0 || (text.empty() && m_title.empty()))
        return;
    SetWindowTextW(m_window, text.c_str());
    Tool tool = m_tools[size_t(m_tool)];
    SIZE size = Measure();
    POINT place = PlaceFor(tool, size);
    SetWindowPos(m_window, nullptr, place.x, place.y, size.cx, size.cy, SWP_NOZORDER | SWP_NOACTIVATE);
    Shape(size);
    m_isShown = true;
    // Whoever listens may have another size and place, and has set them when this returns.
    Tell(tool, TTN_SHOW);
    if (!IsAlive() || !m_isShown)
        return;
    ShowWindow(m_window, SW_SHOWNOACTIVATE);
    Redraw();
    if (!m_isTracking)
        SetTimer(m_window, HIDE_TIMER, UINT(Delay(TTDT_AUTOPOP)), nullptr);
}

void ToolTip::Pop()
{
    KillTimer(m_window, HIDE_TIMER);
    if (!std::exchange(m_isShown, false))
        return;
    ShowWindow(m_window, SW_HIDE);
    if (m_tool >= 0)
        Tell(Tool(m_tools[size_t(m_tool)]), TTN_POP);
}

// The text may be another one now.
void ToolTip::Refresh()
{
    if (IsShown())
        Show();
}

UINT ToolTip::Format() const
{
    UINT format = Has(TTS_NOPREFIX) ? DT_NOPREFIX : DT_HIDEPREFIX;
    return m_widest >= 0 ? format | DT_EXPANDTABS | DT_WORDBREAK : format | DT_EXPANDTABS;
}

SIZE ToolTip::TextSize(HDC dc, RECT* title, RECT* text) const
{
    std::u16string words = Text();
    RECT body{0, 0, m_widest > 0 ? m_widest : 0x7FFF, 0};
    if (words.empty())
        body = {};
    else
        DrawTextW(dc, words.c_str(), int(words.size()), &body, Format() | DT_CALCRECT);
    RECT head{};
    if (!m_title.empty()) {
        int icon = m_icon ? Scaled(16) + Scaled(6) : 0;
        DrawTextW(dc, m_title.c_str(), int(m_title.size()), &head, DT_SINGLELINE | DT_NOPREFIX | DT_CALCRECT);
        head.bottom = std::max<int>(head.bottom, icon ? Scaled(16) : 0);
        head.right += icon + head.right / 8; // it is drawn bold
        int gap = words.empty() ? 0 : Scaled(4);
        OffsetRect(&body, 0, head.bottom + gap);
    }
    if (title)
        *title = head;
    if (text)
        *text = body;
    return {std::max(head.right, body.right), std::max(head.bottom, body.bottom)};
}

SIZE ToolTip::Measure()
{
    HDC dc = GetDC(m_window);
    HGDIOBJ old = SelectObject(dc, m_font);
    SIZE size = TextSize(dc, nullptr, nullptr);
    SelectObject(dc, old);
    ReleaseDC(m_window, dc);
    int across = IsBalloon() ? Scaled(10) : Scaled(6), down = IsBalloon() ? Scaled(8) : Scaled(3);
    size.cx += 2 * across + m_margin.left + m_margin.right;
    size.cy += 2 * down + m_margin.top + m_margin.bottom + (IsBalloon() ? Scaled(12) : 0);
    if (DWORD style = Style(); style & WS_BORDER && !IsBalloon()) {
        size.cx += 2 * GetSystemMetrics(SM_CXBORDER);
        size.cy += 2 * GetSystemMetrics(SM_CYBORDER);
    }
    return size;
}

// Below the mouse, or above it where the screen ends.
POINT ToolTip::PlaceFor(const Tool& tool, SIZE size)
{
    POINT point{};
    GetCursorPos(&point);
    int cursor = Scaled(20);
    RECT rect = tool.rect;
    if (tool.flags & TTF_IDISHWND)
        GetClientRect(tool.Place(), &rect);
    MapWindowPoints(tool.Place(), nullptr, reinterpret_cast<POINT*>(&rect), 2);
    if (m_isTracking) {
        point = m_trackPlace;
        cursor = 0;
    } else if (tool.flags & TTF_CENTERTIP || IsBalloon()) {
        point = {(rect.left + rect.right) / 2, IsBalloon() ? (rect.top + rect.bottom) / 2 : rect.bottom};
        cursor = 0;
    }
    MONITORINFO monitor{};
    monitor.cbSize = sizeof(monitor);
    GetMonitorInfoW(MonitorFromPoint(point, MONITOR_DEFAULTTONEAREST), &monitor);
    const RECT& work = monitor.rcWork;
    POINT place{point.x, point.y + cursor};
    if (IsBalloon())
        place.x -= Scaled(24);
    else if (tool.flags & TTF_CENTERTIP)
        place.x -= size.cx / 2;
    m_pointsUp = place.y + size.cy <= work.bottom;
    if (!m_pointsUp)
        place.y = point.y - size.cy - (cursor ? Scaled(2) : 0);
    place.x = std::max(std::min<LONG>(place.x, work.right - size.cx), work.left);
    place.y = std::max(place.y, work.top);
    m_tip = {std::clamp<LONG>(point.x - place.x, Scaled(10), size.cx - Scaled(22)), m_pointsUp ? 0 : size.cy - 1};
    return place;
}

// --- Painting

RECT ToolTip::Body(const RECT& client) const
{
    RECT body = client;
    if (IsBalloon())
        (m_pointsUp ? body.top : body.bottom) += m_pointsUp ? Scaled(12) : -Scaled(12);
    return body;
}

std::vector<POINT> ToolTip::Outline(const RECT& client) const
{
    RECT body = Body(client);
    int right = body.right - 1, bottom = body.bottom - 1, corner = Scaled(2), stem = Scaled(12);
    LONG base = m_pointsUp ? body.top : bottom;
    std::vector<POINT> points{{body.left + corner, body.top}};
    if (m_pointsUp)
        points.insert(points.end(), {{m_tip.x, base}, {m_tip.x, m_tip.y}, {m_tip.x + stem, base}});
    points.insert(
        points.end(),
        {{right - corner, body.top}, {right, body.top + corner}, {right, bottom - corner}, {right - corner, bottom}});
    if (!m_pointsUp)
        points.insert(points.end(), {{m_tip.x + stem, base}, {m_tip.x, m_tip.y}, {m_tip.x, base}});
    points.insert(points.end(),
                  {{body.left + corner, bottom}, {body.left, bottom - corner}, {body.left, body.top + corner}});
    return points;
}

void ToolTip::Shape(SIZE size)
{
    if (!IsBalloon()) {
        SetWindowRgn(m_window, nullptr, FALSE);
        return;
    }
    // A region leaves out its right and lower edge, which the outline has.
    std::vector<POINT> outline = Outline({0, 0, size.cx, size.cy});
    HRGN region = CreatePolygonRgn(outline.data(), int(outline.size()), WINDING);
    HRGN shifted = CreateRectRgn(0, 0, 0, 0);
    for (POINT by : {POINT{1, 0}, POINT{-1, 1}, POINT{1, 0}}) {
        CombineRgn(shifted, region, nullptr, RGN_COPY);
        OffsetRgn(shifted, by.x, by.y);
        CombineRgn(region, region, shifted, RGN_OR);
    }
    DeleteObject(shifted);
    SetWindowRgn(m_window, region, FALSE);
}

void ToolTip::Paint(HDC dc, const RECT& client)
{
    COLORREF window = GetSysColor(COLOR_WINDOW), text = GetSysColor(COLOR_WINDOWTEXT);
    COLORREF back = m_backColor == CLR_INVALID ? window : m_backColor;
    COLORREF front = m_textColor == CLR_INVALID ? Mix(text, window, 25) : m_textColor;
    Fill(dc, client, back);
    if (IsBalloon()) {
        std::vector<POINT> outline = Outline(client);
        HPEN pen = CreatePen(PS_SOLID, 1, Mix(text, window, 55));
        HGDIOBJ oldPen = SelectObject(dc, pen), oldBrush = SelectObject(dc, GetStockObject(NULL_BRUSH));
        Polygon(dc, outline.data(), int(outline.size()));
        SelectObject(dc, oldBrush);
        SelectObject(dc, oldPen);
        DeleteObject(pen);
    }
    RECT body = Body(client), title{}, words{};
    TextSize(dc, &title, &words);
    int x = body.left + m_margin.left + (IsBalloon() ? Scaled(10) : Scaled(6));
    int y = body.top + m_margin.top + (IsBalloon() ? Scaled(8) : Scaled(3));
    OffsetRect(&title, x, y);
    OffsetRect(&words, x, y);
    SetBkMode(dc, TRANSPARENT);
    SetTextColor(dc, front);
    if (!m_title.empty()) {
        if (m_icon) {
            constexpr int ICONS[] = {0, 32516, 32515, 32513}; // information, warning, error
            HICON icon = m_icon <= TTI_ERROR ? LoadIconW(nullptr, MAKEINTRESOURCEW(ICONS[m_icon]))
                                             : reinterpret_cast<HICON>(m_icon);
            DrawIconEx(dc, title.left, title.top, icon, Scaled(16), Scaled(16), 0, nullptr, DI_NORMAL | DI_NOMIRROR);
            title.left += Scaled(16) + Scaled(6);
        }
        LOGFONT bold{};
        GetObjectW(m_font, sizeof(bold), &bold);
        bold.lfWeight = FW_BOLD;
        HFONT font = CreateFontIndirectW(&bold);
        HGDIOBJ old = SelectObject(dc, font);
        DrawTextW(dc, m_title.c_str(), int(m_title.size()), &title,
                  DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_NOCLIP);
        SelectObject(dc, old);
        DeleteObject(font);
    }
    std::u16string label = Text();
    DrawTextW(dc, label.c_str(), int(label.size()), &words, Format() | DT_NOCLIP);
}

// --- Messages

LRESULT ToolTip::Handle(UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_NCCREATE: {
        LONG_PTR border = IsBalloon() ? 0 : LONG_PTR(WS_BORDER);
        SetWindowLongPtrW(m_window, GWL_STYLE,
                          LONG_PTR((Style() & ~(WS_CHILD | WS_CAPTION | WS_THICKFRAME)) | WS_POPUP) | border);
        SetWindowLongPtrW(m_window, GWL_EXSTYLE,
                          GetWindowLongPtrW(m_window, GWL_EXSTYLE) | WS_EX_TOOLWINDOW | WS_EX_TOPMOST |
                              WS_EX_NOACTIVATE);
        break;
    }
    case WM_DPICHANGED:
    case WM_CREATE: {
        NONCLIENTMETRICS metrics{};
        metrics.cbSize = sizeof(metrics);
        SystemParametersInfoW(SPI_GETNONCLIENTMETRICS, sizeof(metrics), &metrics, 0);
        const HFONT before = std::exchange(m_ownFont, CreateFontIndirectW(&metrics.lfStatusFont));
        if (m_font == before)
            m_font = m_ownFont;
        DeleteObject(before);
        if (!m_isTracking) // the mouse may be over something else now
            Forget();
        return 0;
    }
    case WM_DESTROY:
        m_isShown = false;
        m_tool = -1;
        m_tools.clear();
        UpdateListening();
        return 0;
    case WM_SETFONT: m_font = wParam ? reinterpret_cast<HFONT>(wParam) : m_ownFont; return 0;
    case WM_NCHITTEST: return HTTRANSPARENT;
    case WM_MOUSEACTIVATE: return MA_NOACTIVATE;
    case WM_TIMER:
        if (wParam == SHOW_TIMER)
            Show();
        else if (wParam == HIDE_TIMER)
            Pop();
        else if (wParam == WATCH_TIMER)
            Watch();
        return 0;

    case TTM_ACTIVATE:
        m_isActive = wParam;
        if (!m_isActive)
            Forget();
        return 0;
    case TTM_RELAYEVENT:
        if (lParam)
            Relay(*reinterpret_cast<const MSG*>(lParam));
        return 0;
    case TTM_POP: // the next move of the mouse begins anew, also on the same tool
        Forget();
        return 0;
    case TTM_POPUP:
        if (m_tool >= 0)
            Show();
        return 0;
    case TTM_UPDATE: Refresh(); return 0;
    case TTM_TRACKACTIVATE: {
        Forget();
        m_isTracking = wParam;
        if (m_isTracking)
            m_tool = IndexOf(reinterpret_cast<const TOOLINFO*>(lParam));
        if (m_tool >= 0)
            Show();
        return 0;
    }
    case TTM_TRACKPOSITION:
        m_trackPlace = {GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam)};
        if (m_isTracking && IsShown() && m_tool >= 0) {
            RECT rect{};
            GetWindowRect(m_window, &rect);
            SIZE size{rect.right - rect.left, rect.bottom - rect.top};
            POINT place = PlaceFor(m_tools[size_t(m_tool)], size);
            Shape(size);
            SetWindowPos(m_window, nullptr, place.x, place.y, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
        }
        return 0;
    case TTM_WINDOWFROMPOINT:
        return reinterpret_cast<LRESULT>(WindowFromPoint(*reinterpret_cast<const POINT*>(lParam)));

    case TTM_GETDELAYTIME:
        return wParam <= TTDT_INITIAL ? Delay(wParam == TTDT_AUTOMATIC ? TTDT_INITIAL : UINT(wParam)) : 0;
    case TTM_SETDELAYTIME: SetDelay(UINT(wParam), SHORT(LOWORD(DWORD_PTR(lParam)))); return 0;
    case TTM_GETTOOLCOUNT: return LRESULT(m_tools.size());
    case TTM_GETTIPBKCOLOR: return m_backColor == CLR_INVALID ? GetSysColor(COLOR_INFOBK) : m_backColor;
    case TTM_GETTIPTEXTCOLOR: return m_textColor == CLR_INVALID ? GetSysColor(COLOR_INFOTEXT) : m_textColor;
    case TTM_SETTIPBKCOLOR:
        m_backColor = COLORREF(wParam);
        Redraw();
        return 0;
    case TTM_SETTIPTEXTCOLOR:
        m_textColor = COLORREF(wParam);
        Redraw();
        return 0;
    case TTM_GETMAXTIPWIDTH: return m_widest;
    case TTM_SETMAXTIPWIDTH: return std::exchange(m_widest, int(lParam));
    case TTM_GETMARGIN: *reinterpret_cast<RECT*>(lParam) = m_margin; return 0;
    case TTM_SETMARGIN: m_margin = *reinterpret_cast<const RECT*>(lParam); return 0;
    case TTM_SETTITLEW: {
        const std::u16string title = lParam ? reinterpret_cast<LPCWSTR>(lParam) : u"";
        if (std::exchange(m_icon, wParam) != wParam || title != m_title) {
            m_title = title;
            Refresh(); // asks for the text, and who answers may set the title along with it
        }
        return TRUE;
    }
    case TTM_GETTITLE: {
        auto* title = reinterpret_cast<TTGETTITLE*>(lParam);
        title->uTitleBitmap = UINT(m_icon);
        if (title->pszTitle && title->cch)
            title->pszTitle[m_title.copy(title->pszTitle, title->cch - 1)] = 0;
        return 0;
    }
    case TTM_GETBUBBLESIZE: {
        int index = IndexOf(reinterpret_cast<const TOOLINFO*>(lParam));
        if (index < 0)
            return 0;
        if (!IsShown())
            SetWindowTextW(m_window, AskText(m_tools[size_t(index)]).c_str());
        SIZE size = Measure();
        return LRESULT(DWORD(MAKELONG(size.cx, size.cy)));
    }
    case TTM_ADJUSTRECT: { // between the text's rectangle and the window's
        auto* rect = reinterpret_cast<RECT*>(lParam);
        int across = IsBalloon() ? Scaled(10) : Scaled(6) + 1, down = IsBalloon() ? Scaled(8) : Scaled(3) + 1;
        int sign = wParam ? 1 : -1;
        InflateRect(rect, sign * across, sign * down);
        rect->left -= sign * m_margin.left;
        rect->top -= sign * m_margin.top;
        rect->right += sign * m_margin.right;
        rect->bottom += sign * m_margin.bottom;
        return TRUE;
    }
    }
    if (message >= TTM_ACTIVATE && message <= TTM_GETCURRENTTOOLW)
        return HandleTools(message, wParam, lParam);
    return Control::Handle(message, wParam, lParam);
}

const SystemClass g_toolTip(TOOLTIPS_CLASSW, ControlProcedure<ToolTip>, CS_DBLCLKS | CS_SAVEBITS | CS_DROPSHADOW,
                            sizeof(void*));

}

}
