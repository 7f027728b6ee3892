// The frame of windows that no theme draws: border, caption, system buttons. Plain, but complete.

#include <algorithm>

#include "platform/gdi/DeviceContext.h"
#include "platform/gdi/Icons.h"
#include "platform/gdi/Text.h"
#include "platform/system/Settings.h"
#include "platform/user/HighContrast.h"
#include "platform/user/Menus.h"
#include "platform/user/MenusBar.h"
#include "platform/user/Queue.h"
#include "platform/user/Window.h"

namespace platform
{

namespace
{

// The hit code also identifies a button in ButtonState. MAXIMIZE and RESTORE can share one, as can
// MINIMIZE and OPEN, because a caption shows just one of each pair.
struct ButtonKind {
    int hit;
    WCHAR sign; // in the font of symbols
    UINT command;
};

constexpr ButtonKind CLOSE{HTCLOSE, 0xE8BB, SC_CLOSE};
constexpr ButtonKind MAXIMIZE{HTMAXBUTTON, 0xE922, SC_MAXIMIZE};
constexpr ButtonKind RESTORE{HTMAXBUTTON, 0xE923, SC_RESTORE};
constexpr ButtonKind MINIMIZE{HTMINBUTTON, 0xE921, SC_MINIMIZE};
constexpr ButtonKind OPEN{HTMINBUTTON, 0xE923, SC_RESTORE}; // of a minimized window inside its parent
constexpr ButtonKind HELP{HTHELP, 0xE897, SC_CONTEXTHELP};

struct CaptionButton {
    ButtonKind kind;
    RECT rect; // relative to the window's corner
    bool isEnabled;
};

// The button under the mouse, and the one that is held down.
struct ButtonState {
    // One state serves all windows, as there is one mouse. While a button is held, pressed keeps
    // its code and hot falls back to HTNOWHERE whenever the mouse is off it.
    HWND window = nullptr;
    int hot = HTNOWHERE;
    int pressed = HTNOWHERE;
} buttonState;

FrameEdges EdgesOf(const Window& window)
{
    return FrameEdgesOf(window.style, window.exStyle, GetDpiForWindow(window.handle));
}

bool HasCaption(const Window& window)
{
    // WS_CAPTION consists of two bits, WS_BORDER and WS_DLGFRAME. Testing for either would give a
    // caption to a window that has just a border.
    return (window.style & WS_CAPTION) == WS_CAPTION;
}

RECT CaptionRect(const Window& window, const FrameEdges& edges)
{
    // With a border of 8, a caption of 23 and a window 200 wide, this is 8, 8, 192, 31.
    return {edges.border, edges.border, Width(window.rect) - edges.border, edges.border + edges.caption};
}

bool CanClose(const Window& window)
{
    if (window.windowClass->style & CS_NOCLOSE)
        return false;
    // FALSE asks for the menu as it stands instead of resetting it. A window without one can still
    // be closed. If SC_CLOSE was removed from the menu, GetMenuState returns -1, which has these
    // bits set too, so the button is gray.
    HMENU menu = GetSystemMenu(window.handle, FALSE);
    return !menu || !(GetMenuState(menu, SC_CLOSE, MF_BYCOMMAND) & (MF_GRAYED | MF_DISABLED));
}

// Lays the buttons out from right to left, close first. Drawing, hit testing, tracking and
// DescribeTitleBar all take their rectangles from here, so they agree. DrawCaptionBar also relies
// on the order: the last button is the leftmost and limits the title.
std::vector<CaptionButton> ButtonsOf(const Window& window, const FrameEdges& edges)
{
    std::vector<CaptionButton> buttons;
    if (!HasCaption(window) || !(window.style & WS_SYSMENU))
        return buttons;
    RECT caption = CaptionRect(window, edges);
    int width = GetSystemMetrics(window.exStyle & WS_EX_TOOLWINDOW ? SM_CXSMSIZE : SM_CXSIZE);
    if (window.style & WS_MINIMIZE)
        width = std::min<int>(width, caption.bottom - caption.top); // the title needs the room
    auto add = [&](ButtonKind kind, bool isEnabled) {
        // The count so far is the position: with the caption ending at 192 and a width of 36,
        // close gets 156 to 192 and the next one 120 to 156.
        int right = caption.right - width * int(buttons.size());
        buttons.push_back({kind, {right - width, caption.top, right, caption.bottom}, isEnabled});
    };
    add(CLOSE, CanClose(window));
    if (window.exStyle & WS_EX_TOOLWINDOW)
        return buttons;
    // Either style brings both buttons, and the one whose style is missing is shown disabled. Help
    // appears when neither is there.
    if (window.style & (WS_MAXIMIZEBOX | WS_MINIMIZEBOX)) {
        add(window.style & WS_MAXIMIZE ? RESTORE : MAXIMIZE, window.style & WS_MAXIMIZEBOX);
        add(window.style & WS_MINIMIZE ? OPEN : MINIMIZE, window.style & WS_MINIMIZEBOX);
    } else if (window.exStyle & WS_EX_CONTEXTHELP) {
        add(HELP, true);
    }
    return buttons;
}

// The window's own icons go before those of its class, and small ones before large ones. Null
// means that the caption has no icon, which IconRect turns into an empty rectangle.
HICON CaptionIcon(const Window& window)
{
    if (!(window.style & WS_SYSMENU) || window.exStyle & (WS_EX_TOOLWINDOW | WS_EX_DLGMODALFRAME))
        return nullptr;
    if (window.extras && (window.extras->smallIcon || window.extras->icon))
        return window.extras->smallIcon ? window.extras->smallIcon : window.extras->icon;
    if (HICON icon = window.windowClass->smallIcon ? window.windowClass->smallIcon : window.windowClass->icon)
        return icon;
    return LoadIconW(nullptr, IDI_APPLICATION);
}

RECT IconRect(const Window& window, const RECT& caption)
{
    // Of no width, but in its place: the title starts from its right edge, and HitCaption sees
    // from the width that there is no system menu to hit.
    if (!CaptionIcon(window))
        return {caption.left, caption.top, caption.left, caption.top};
    int size = GetSystemMetrics(SM_CXSMICON);
    int gap = MulDiv(4, int(GetDpiForWindow(window.handle)), 96);
    int top = caption.top + (Height(caption) - size) / 2;
    return {caption.left + gap, top, caption.left + gap + size, top + size};
}

// --- Drawing

void Outline(HDC dc, RECT& rect, COLORREF color)
{
    // Shrinks the caller's rectangle by the line just drawn, so that calls in a row draw nested
    // lines, from the outside in.
    HBRUSH brush = CreateSolidBrush(color);
    FrameRect(dc, &rect, brush);
    DeleteObject(brush);
    InflateRect(&rect, -1, -1);
}

struct CaptionColors {
    COLORREF face, text, grayText;
};

CaptionColors ColorsOf(const Window& window)
{
    return {GetSysColor(COLOR_WINDOW), GetSysColor(window.isActiveFrame ? COLOR_WINDOWTEXT : COLOR_GRAYTEXT),
            GetSysColor(COLOR_BTNSHADOW)};
}

void DrawButton(HDC dc, const Window& window, const CaptionButton& button, const CaptionColors& colors)
{
    // A disabled button counts as neither hot nor pressed, whatever the state says.
    bool isMine = buttonState.window == window.handle && button.isEnabled;
    bool isPressed = isMine && buttonState.pressed == button.kind.hit;
    // While one button is held, no other lights up under the mouse, and the held one is lit just
    // while the mouse is over it.
    bool isHot = isMine && buttonState.hot == button.kind.hit && (isPressed || buttonState.pressed == HTNOWHERE);
    COLORREF text = button.isEnabled ? colors.text : colors.grayText;
    // Comes before the test for high contrast, so close turns red there as well.
    if (isHot && button.kind.hit == HTCLOSE) {
        Fill(dc, button.rect, isPressed ? RGB(241, 112, 122) : RGB(232, 17, 35));
        text = RGB(255, 255, 255);
    } else if (isHot && IsHighContrast()) {
        Fill(dc, button.rect, GetSysColor(COLOR_HIGHLIGHT));
        text = GetSysColor(COLOR_HIGHLIGHTTEXT);
    } else if (isHot) {
        Fill(dc, button.rect, isPressed ? RGB(204, 204, 204) : RGB(229, 229, 229));
    }
    SetTextColor(dc, text);
    RECT rect = button.rect;
    DrawTextW(dc, &button.kind.sign, 1, &rect, DT_CENTER | DT_VCENTER | DT_SINGLELINE | DT_NOPREFIX);
}

HFONT FontOf(int points, LPCWSTR face, const Window& window)
{
    LOGFONT font{};
    // Negative, as it is the height of the characters and not of the line: 8 points at 96 dpi give
    // -11.
    font.lfHeight = -MulDiv(points, int(GetDpiForWindow(window.handle)), 72);
    font.lfWeight = FW_NORMAL;
    font.lfCharSet = DEFAULT_CHARSET;
    std::u16string_view name(face);
    // At most 31 characters; the zero that ends the name is there from the initialization.
    name.copy(font.lfFaceName, LF_FACESIZE - 1);
    return CreateFontIndirectW(&font);
}

void DrawCaptionBar(HDC dc, const Window& window, const FrameEdges& edges)
{
    CaptionColors colors = ColorsOf(window);
    RECT caption = CaptionRect(window, edges);
    Fill(dc, caption, colors.face);
    SetBkMode(dc, TRANSPARENT);

    HFONT signs = FontOf(8, u"Segoe MDL2 Assets", window);
    HGDIOBJ old = SelectObject(dc, signs);
    // Moves left with each button, so that the title below ends before the last one. Without
    // buttons it stays at the caption's edge.
    int right = caption.right;
    for (const CaptionButton& button : ButtonsOf(window, edges)) {
        DrawButton(dc, window, button, colors);
        right = button.rect.left;
    }
    RECT icon = IconRect(window, caption);
    if (Width(icon))
        DrawIconEx(dc, icon.left, icon.top, CaptionIcon(window), Width(icon), Height(icon), 0, nullptr,
                   DI_NORMAL | DI_NOMIRROR);

    NONCLIENTMETRICS metrics{};
    metrics.cbSize = sizeof(metrics);
    SystemParametersInfoW(SPI_GETNONCLIENTMETRICS, sizeof(metrics), &metrics, 0);
    HFONT font = CreateFontIndirectW(&metrics.lfCaptionFont);
    SelectObject(dc, font);
    SetTextColor(dc, colors.text);
    int gap = MulDiv(6, int(GetDpiForWindow(window.handle)), 96);
    RECT text{icon.right + gap, caption.top, right - gap, caption.bottom};
    // In a narrow window the buttons and the icon may leave no room for a title.
    if (!IsEmpty(text))
        DrawTextW(dc, window.text.c_str(), int(window.text.size()), &text,
                  DT_LEFT | DT_VCENTER | DT_SINGLELINE | DT_NOPREFIX | DT_END_ELLIPSIS);
    // The old font goes back in first, since a font should not be deleted while a DC has it
    // selected.
    SelectObject(dc, old);
    DeleteObject(font);
    DeleteObject(signs);
}

void DrawBorder(HDC dc, const Window& window, const FrameEdges& edges)
{
    RECT rect{0, 0, Width(window.rect), Height(window.rect)};
    if (edges.border) {
        bool isFrame = window.style & (WS_THICKFRAME | WS_DLGFRAME) || window.exStyle & WS_EX_DLGMODALFRAME;
        // Gray is for inactive top-level frames. A window inside a parent, or one with a mere line
        // around it, keeps the darker color.
        bool isActive = !isFrame || window.isActiveFrame || !window.top;
        Outline(dc, rect, GetSysColor(isActive ? COLOR_WINDOWFRAME : COLOR_BTNSHADOW));
        COLORREF face = HasCaption(window) ? ColorsOf(window).face : GetSysColor(COLOR_3DFACE);
        // Starts at 1 because the outline above was the first line: a border of 8 gets seven more.
        // Afterwards rect is what lies inside the border.
        for (int line = 1; line < edges.border; ++line)
            Outline(dc, rect, face);
    }
    // The sunken edges drawn next go around the client area and its scroll bars, not around
    // caption and menu.
    rect.top += edges.caption;
    if (window.top && GetMenu(window.handle))
        rect.top += GetSystemMetrics(SM_CYMENU);
    if (window.exStyle & WS_EX_CLIENTEDGE) {
        Outline(dc, rect, RGB(130, 135, 144));
        Outline(dc, rect, GetSysColor(COLOR_WINDOW));
    }
    if (window.exStyle & WS_EX_STATICEDGE && !(window.exStyle & WS_EX_DLGMODALFRAME))
        Outline(dc, rect, GetSysColor(COLOR_BTNSHADOW));
}

// The corner between the two scroll bars.
void DrawScrollCorner(HDC dc, const Window& window)
{
    if ((window.style & (WS_HSCROLL | WS_VSCROLL)) != (WS_HSCROLL | WS_VSCROLL))
        return;
    // The horizontal bar gives the rows and the vertical one the columns, so the square is right
    // on whichever side the vertical bar lies.
    RECT across = ScrollBarRect(window, SB_HORZ);
    RECT down = ScrollBarRect(window, SB_VERT);
    if (!IsEmpty(across) && !IsEmpty(down))
        Fill(dc, {down.left, across.top, down.right, across.bottom}, GetSysColor(COLOR_3DFACE));
}

bool HasFrame(const Window& window, const FrameEdges& edges)
{
    return edges.left || edges.top || window.style & (WS_HSCROLL | WS_VSCROLL);
}

void RepaintButtons(HWND handle)
{
    // The handle may be null or its window gone, as when HoverCaptionButton passes the window that
    // was hot before. drewFrame is set by PaintFrame and keeps this from drawing a caption over a
    // frame that was not drawn here.
    Window* window = WindowOf(handle);
    if (!window || !window->drewFrame || !IsShown(*window))
        return;
    HDC dc = GetWindowDC(handle);
    DrawCaptionBar(dc, *window, EdgesOf(*window));
    ReleaseDC(handle, dc);
    PresentWindow(TopLevelOf(*window), true);
}

}

// Draws the frame from the outside in, clipped to the update region. The handle must belong to a
// living window. Both flags are set before the early return, so they are up to date even where
// nothing is drawn.
void PaintFrame(HWND handle, HRGN update)
{
    Window* window = WindowOf(handle);
    FrameEdges edges = EdgesOf(*window);
    window->drewFrame = HasCaption(*window);
    window->drewBars = window->style & (WS_HSCROLL | WS_VSCROLL);
    if (!HasFrame(*window, edges) || (window->top && window->style & WS_MINIMIZE))
        return;
    HDC dc = GetWindowDC(handle);
    // The region comes in screen coordinates and is moved to those of the frame. If the handle
    // names no region, the whole frame is drawn.
    if (std::shared_ptr<RegionObject> region = FindGdi<RegionObject>(update)) {
        POINT corner = WindowOrigin(*window);
        Region area = region->region;
        area.Offset(-corner.x, -corner.y);
        PutInFrameOf(*window, area);
        HRGN moved = AddGdi<HRGN>(std::make_shared<RegionObject>(std::move(area)));
        SelectClipRgn(dc, moved);
        // The DC has its own copy of the region by now.
        DeleteObject(moved);
    }
    RECT client = InFrameOf(*window, ClientInWindow(*window));
    // Keeps the fills and outlines off the contents of the window.
    ExcludeClipRect(dc, client.left, client.top, client.right, client.bottom);
    DrawBorder(dc, *window, edges);
    if (HasCaption(*window))
        DrawCaptionBar(dc, *window, edges);
    // For a child window GetMenu would give its id instead of a menu, hence the test for a
    // top-level window.
    if (window->top && GetMenu(handle))
        PaintMenuBar(handle, dc);
    DrawScrollCorner(dc, *window);
    ReleaseDC(handle, dc);
    if (window->style & WS_HSCROLL)
        PaintScrollBar(handle, SB_HORZ);
    if (window->style & WS_VSCROLL)
        PaintScrollBar(handle, SB_VERT);
}

// --- Hit testing

namespace
{

// Expects a point that lies on the border. A window that can't be resized, or is maximized,
// answers HTBORDER for all of it.
LRESULT HitBorder(const Window& window, POINT point, int border)
{
    int width = Width(window.rect);
    int height = Height(window.rect);
    if (!(window.style & WS_THICKFRAME) || window.style & WS_MAXIMIZE)
        return HTBORDER;
    // Corners reach further than the border is wide, to be easier to grab: with a border of 8 and
    // a caption of 23 it is 19 pixels. A point at 15, 3 is then HTTOPLEFT, one at 100, 3 in a
    // window 200 wide HTTOP.
    int corner = border + GetSystemMetrics(SM_CYCAPTION) / 2;
    bool left = point.x < corner, right = point.x >= width - corner;
    bool top = point.y < corner, bottom = point.y >= height - corner;
    if (top && (left || right))
        return left ? HTTOPLEFT : HTTOPRIGHT;
    if (bottom && (left || right))
        return left ? HTBOTTOMLEFT : HTBOTTOMRIGHT;
    if (point.y < border || point.y >= height - border)
        return point.y < border ? HTTOP : HTBOTTOM;
    return point.x < border ? HTLEFT : HTRIGHT;
}

LRESULT HitCaption(const Window& window, POINT point, const FrameEdges& edges)
{
    // Disabled buttons are hit too, so a press on one does not drag the window; TrackCaptionButton
    // then ignores it.
    for (const CaptionButton& button : ButtonsOf(window, edges)) {
        if (Contains(button.rect, point))
            return button.kind.hit;
    }
    RECT caption = CaptionRect(window, edges);
    RECT icon = IconRect(window, caption);
    // The gap to the left of the icon belongs to it, as does the caption above and below.
    return Width(icon) && point.x < icon.right ? HTSYSMENU : HTCAPTION;
}

}

LRESULT HitTestFrame(HWND handle, POINT screenPoint)
{
    Window* window = WindowOf(handle);
    POINT corner = WindowOrigin(*window);
    POINT point{screenPoint.x - corner.x, screenPoint.y - corner.y};
    RECT whole{0, 0, Width(window->rect), Height(window->rect)};
    if (!Contains(whole, point))
        return HTNOWHERE;
    FrameEdges edges = EdgesOf(*window);
    // Buttons, icon and scroll bars are laid out in the frame's coordinates and need this point.
    // The client area and the border are compared with the unconverted one.
    const POINT onFrame = InFrameOf(*window, point);
    if (window->style & WS_MINIMIZE)
        return window->top ? HTCAPTION : HitCaption(*window, onFrame, edges);
    if (Contains(ClientInWindow(*window), point))
        return HTCLIENT;
    RECT inner{edges.border, edges.border, whole.right - edges.border, whole.bottom - edges.border};
    // Tested before the caption, so the topmost strip resizes the window even above the buttons.
    if (!Contains(inner, point))
        return HitBorder(*window, point, edges.border);
    if (edges.caption && point.y < edges.border + edges.caption)
        return HitCaption(*window, onFrame, edges);
    if (Contains(ScrollBarRect(*window, SB_VERT), onFrame))
        return HTVSCROLL;
    if (Contains(ScrollBarRect(*window, SB_HORZ), onFrame))
        return HTHSCROLL;
    if (window->top && GetMenu(handle) && point.y < edges.border + edges.caption + GetSystemMetrics(SM_CYMENU))
        return HTMENU;
    // What is left, such as the sunken edge or the corner between the scroll bars, does nothing.
    return HTBORDER;
}

// --- The buttons under the mouse

void HoverCaptionButton(HWND handle, int hit)
{
    Window* window = WindowOf(handle);
    bool isButton = hit == HTCLOSE || hit == HTMAXBUTTON || hit == HTMINBUTTON || hit == HTHELP;
    // Off the buttons there is something to do just while one is still lit.
    if (!window || !window->drewFrame || (!isButton && buttonState.hot == HTNOWHERE))
        return;
    int hot = isButton ? hit : HTNOWHERE;
    if (buttonState.window == handle && buttonState.hot == hot)
        return;
    HWND before = buttonState.window;
    buttonState = {handle, hot, HTNOWHERE};
    // The window left behind has to lose its highlight. The state was changed first, as the
    // drawing reads it.
    if (before != handle)
        RepaintButtons(before);
    RepaintButtons(handle);
    if (isButton) {
        // Without the message for leaving, a button would stay lit when the mouse goes straight
        // from it out of the window.
        TRACKMOUSEEVENT track{sizeof(track), TME_LEAVE | TME_NONCLIENT, handle, 0};
        TrackMouseEvent(&track);
    }
}

// Runs its own message loop from the press until the button is released or the capture is lost.
// The command is sent if the mouse was last over the button and the capture was kept.
void TrackCaptionButton(HWND handle, int hit)
{
    Window* window = WindowOf(handle);
    RECT rect{};
    UINT command = 0;
    for (const CaptionButton& button : ButtonsOf(*window, EdgesOf(*window))) {
        if (button.kind.hit == hit && button.isEnabled) {
            // In screen coordinates, like the position in each message that it is compared with.
            rect = FrameToScreen(*window, button.rect);
            command = button.kind.command;
        }
    }
    // Also the way out for a disabled button, for which no command was noted.
    if (!command)
        return;
    buttonState = {handle, hit, hit};
    RepaintButtons(handle);
    // Brings in the release even when it happens outside the window. If something else takes the
    // capture, the loop ends and the press counts as cancelled.
    SetCapture(handle);
    MSG message;
    bool isInside = true;
    while (GetCapture() == handle && NextLoopMessage(message)) {
        bool isMouse = message.message >= WM_MOUSEFIRST && message.message <= WM_MOUSELAST;
        if (!isMouse) {
            // Painting and timers go on meanwhile, while mouse messages are kept from the window.
            // A handler may destroy the window, so it is looked up again after the loop.
            DispatchMessageW(&message);
            continue;
        }
        isInside = Contains(rect, message.pt);
        int hot = isInside ? hit : HTNOWHERE;
        if (buttonState.hot != hot) {
            buttonState = {handle, hot, hit};
            RepaintButtons(handle);
        }
        if (message.message == WM_LBUTTONUP)
            break;
    }
    // Has to be asked before ReleaseCapture, after which it would be true in any case.
    bool wasCancelled = GetCapture() != handle;
    buttonState = {};
    if (!WindowOf(handle))
        return;
    if (!wasCancelled)
        ReleaseCapture();
    RepaintButtons(handle);
    // Comes last, since the command may close the window.
    if (isInside && !wasCancelled)
        SendMessageW(handle, WM_SYSCOMMAND, command, 0);
}

LRESULT DescribeTitleBar(HWND handle, TITLEBARINFOEX& info)
{
    constexpr DWORD INVISIBLE = 0x8000, UNAVAILABLE = 1;
    Window* window = WindowOf(handle);
    FrameEdges edges = EdgesOf(*window);
    // What is not found below stays invisible, with an empty rectangle.
    std::fill(std::begin(info.rgstate), std::end(info.rgstate), INVISIBLE);
    std::fill(std::begin(info.rgrect), std::end(info.rgrect), RECT{});
    info.rcTitleBar = FrameToScreen(*window, CaptionRect(*window, edges));
    info.rgrect[0] = info.rcTitleBar;
    info.rgstate[0] = HasCaption(*window) ? 0 : INVISIBLE;
    for (const CaptionButton& button : ButtonsOf(*window, edges)) {
        // The places are fixed by TITLEBARINFOEX: 0 is the title bar itself, 1 is reserved, and
        // the buttons follow from 2 to 5.
        int index = button.kind.hit == HTMINBUTTON   ? 2
                    : button.kind.hit == HTMAXBUTTON ? 3
                    : button.kind.hit == HTHELP      ? 4
                                                     : 5;
        info.rgstate[index] = button.isEnabled ? 0 : UNAVAILABLE;
        info.rgrect[index] = FrameToScreen(*window, button.rect);
    }
    return 0;
}

}

using namespace platform;

BOOL GetTitleBarInfo(HWND handle, TITLEBARINFO* info)
{
    // DescribeTitleBar uses the window unchecked, so the handle is tested here.
    if (!IsWindow(handle) || !info)
        return FALSE;
    // The larger structure is filled on the side, because TITLEBARINFO has no room for the
    // buttons' rectangles.
    TITLEBARINFOEX extended{};
    DescribeTitleBar(handle, extended);
    info->rcTitleBar = extended.rcTitleBar;
    std::copy(std::begin(extended.rgstate), std::end(extended.rgstate), info->rgstate);
    return TRUE;
}
