/*
 * Holds the window procedure shared by all controls built on Control, the default answers to
 * common messages, and the drawing helpers they paint with. HandleControl ties one object to each
 * window through a pointer in the window's data, then hands every message to the object's Handle.
 * A derived class answers what it knows and leaves the rest to Control::Handle, which sets up the
 * device context and calls Paint. Much of this sends messages to the parent, which may destroy the
 * window, so callers ask IsAlive before they go on. The drawing helpers take their colours from
 * the system at each call and their sizes from the system's DPI.
 */
#include "platform/controls/Control.h"

#include "platform/base/Geometry.h"
#include "platform/com/Accessibility.h"
#include "platform/gdi/Edges.h"
#include "platform/gdi/Gdi.h"
#include "platform/gdi/ImageLists.h"
#include "platform/gdi/Text.h"
#include "platform/system/Settings.h"
#include "platform/user/Keys.h"

namespace platform
{

// The window data starts as zero, so a null slot means that no object exists yet. It is made at
// WM_NCCREATE; messages that come earlier get the default answer. Slot is a shared_ptr on the
// heap, and the window data owns it until WM_NCDESTROY.
LRESULT HandleControl(HWND window, UINT message, WPARAM wParam, LPARAM lParam,
                      std::shared_ptr<Control> (*make)(HWND window))
{
    using Slot = std::shared_ptr<Control>;
    auto* slot = reinterpret_cast<Slot*>(GetWindowLongPtrW(window, 0));
    if (!slot) {
        if (message != WM_NCCREATE)
            return DefWindowProcW(window, message, wParam, lParam);
        slot = new Slot(make(window));
        SetWindowLongPtrW(window, 0, reinterpret_cast<LONG_PTR>(slot));
    }
    if (message == WM_KEYDOWN)
        wParam = KeyInLayoutOf(window, wParam); // left and right go where the eye goes
    // This copy keeps the object alive while Handle runs. If a notification destroys the window, a
    // nested call with WM_NCDESTROY deletes the slot, and the outer Handle still returns into a
    // living object.
    Slot control = *slot;
    LRESULT answer = control->Handle(message, wParam, lParam);
    // The last message a window gets. Only the call that carries it touches the slot after Handle,
    // so an outer call never uses a deleted one.
    if (message == WM_NCDESTROY) {
        SetWindowLongPtrW(window, 0, 0);
        delete slot;
    }
    return answer;
}

LRESULT Control::Handle(UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_PAINT:
    case WM_PRINTCLIENT: {
        PAINTSTRUCT paint{};
        // Some callers hand over a device context with WM_PAINT.
        auto given = reinterpret_cast<HDC>(wParam);
        HDC dc = given ? given : BeginPaint(m_window, &paint);
        // Font, text alignment and whatever Paint changes are undone by RestoreDC. That matters
        // most for a context the caller gave, who goes on drawing with it.
        int saved = SaveDC(dc);
        if (m_font)
            SelectObject(dc, m_font);
        // Where people write, each text reads in its own direction.
        if (HasEx(WS_EX_RTLREADING) && !HasEx(WS_EX_RIGHT | WS_EX_LEFTSCROLLBAR))
            SetTextAlign(dc, GetTextAlign(dc) | TA_RTLREADING);
        Paint(dc, Client());
        RestoreDC(dc, saved);
        // EndPaint belongs to BeginPaint alone; a given context was never begun here.
        if (!given)
            EndPaint(m_window, &paint);
        return 0;
    }
    // Claims the erasing as done, which leaves the ground to Paint and avoids a flicker between
    // the two.
    case WM_ERASEBKGND: return TRUE;
    case WM_SETFONT:
        // Only the handle is kept. The font still belongs to whoever sent it and is not deleted
        // here.
        m_font = reinterpret_cast<HFONT>(wParam);
        if (LOWORD(DWORD_PTR(lParam)))
            Redraw();
        return 0;
    case WM_GETFONT: return reinterpret_cast<LRESULT>(m_font);
    case WM_SETREDRAW: {
        LRESULT answer = DefWindowProcW(m_window, message, wParam, lParam);
        if (wParam) // scroll bars may have come or gone unseen
            RedrawFrame();
        return answer;
    }
    // Both the frame and the inside can look different when disabled, as FieldBorder and
    // ButtonColors show.
    case WM_ENABLE:
        RedrawFrame();
        Redraw();
        return 0;
    case WM_SETTEXT: {
        // A parent that is painted along, and sets it whenever it paints, would never come to rest.
        const std::u16string before = m_showsGround ? Text() : u"";
        LRESULT answer = DefWindowProcW(m_window, message, wParam, lParam);
        // A control with a ground of its own redraws even for equal text; one that shows the
        // parent's ground redraws only for a real change.
        if (!m_showsGround || Text() != before)
            Redraw();
        return answer;
    }
    // The message may ask for cues that are already in that state, so the state is compared before
    // and after to save a redraw.
    case WM_UPDATEUISTATE: {
        UINT before = HiddenCues();
        LRESULT answer = DefWindowProcW(m_window, message, wParam, lParam);
        if (HiddenCues() != before)
            Redraw();
        return answer;
    }
    default: return DefWindowProcW(m_window, message, wParam, lParam);
    }
}

// GetKeyState follows the messages this thread has taken from its queue. If the button was down
// before SetFocus and is up after it, somebody ran a message loop in between, such as a message
// box, and the press is over. Without a held button only the life of the window counts.
bool Control::TakeFocus(HWND target) const
{
    const bool isPress = GetKeyState(VK_LBUTTON) < 0;
    SetFocus(target);
    return IsAlive() && !(isPress && GetKeyState(VK_LBUTTON) >= 0);
}

RECT Control::Client() const
{
    RECT rect{};
    GetClientRect(m_window, &rect);
    return rect;
}

RECT Control::ClientWithoutBars() const
{
    RECT client = Client();
    if (Has(WS_VSCROLL))
        client.right += GetSystemMetrics(SM_CXVSCROLL);
    if (Has(WS_HSCROLL))
        client.bottom += GetSystemMetrics(SM_CYHSCROLL);
    return client;
}

// Without m_font the context is measured with the font it comes with. The old font goes back
// before the context is released, as m_font isn't ours to leave selected.
TEXTMETRIC Control::FontMetrics() const
{
    HDC dc = GetDC(m_window);
    HGDIOBJ old = m_font ? SelectObject(dc, m_font) : nullptr;
    TEXTMETRIC metrics{};
    GetTextMetricsW(dc, &metrics);
    if (old)
        SelectObject(dc, old);
    ReleaseDC(m_window, dc);
    return metrics;
}

std::u16string Control::Text() const
{
    // Some windows answer a length that isn't quite true.
    int length = GetWindowTextLengthW(m_window);
    std::u16string text(size_t(length > 0 ? length : 0), 0);
    // The count passed includes the closing null, for which the string has room behind its last
    // character. The resize then cuts the text to what was really copied.
    text.resize(size_t(GetWindowTextW(m_window, text.data(), length + 1)));
    return text;
}

// Sent, not posted: the parent has dealt with it on return, and may have destroyed this window.
LRESULT Control::Notify(int code)
{
    return SendMessageW(Parent(), WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(m_window), code),
                        reinterpret_cast<LPARAM>(m_window));
}

void Control::RedrawGround()
{
    RECT rect = Client();
    MapWindowPoints(m_window, Parent(), reinterpret_cast<POINT*>(&rect), 2);
    // RDW_ALLCHILDREN brings this control into the redraw again, after the parent has drawn the
    // ground beneath it.
    RedrawWindow(Parent(), &rect, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN);
}

void Control::EraseAsParent(HDC dc)
{
    int saved = SaveDC(dc);
    POINT origin{};
    MapWindowPoints(m_window, Parent(), &origin, 1);
    // Moves the origin so that the parent draws in its own coordinates. For a control at (10, 20)
    // in its parent, the parent's point (10, 20) lands on this control's (0, 0).
    OffsetWindowOrgEx(dc, origin.x, origin.y, nullptr);
    SendMessageW(Parent(), WM_ERASEBKGND, reinterpret_cast<WPARAM>(dc), 0);
    RestoreDC(dc, saved);
}

// Invalidates the same region once more, now with erasing, so the next BeginPaint sends
// WM_ERASEBKGND even if the first call had asked for none.
void Control::EraseUpdate()
{
    HRGN update = CreateRectRgn(0, 0, 0, 0);
    GetUpdateRgn(m_window, update, FALSE);
    InvalidateRgn(m_window, update, TRUE);
    DeleteObject(update);
}

// Screen readers hear which item is the current one in the control that has the focus, and in open lists.
void Control::TellReaders(DWORD event) const
{
    // A focus event from a child that lacks the focus would draw the reader away from where the
    // user is. Windows without WS_CHILD, such as open lists, are exempt; other events need only a
    // visible window.
    bool isItem = event == EVENT_OBJECT_FOCUS;
    if (IsWindowVisible(m_window) && (!isItem || HasFocus() || !Has(WS_CHILD)))
        NotifyWinEvent(event, m_window, OBJID_CLIENT, CHILDID_SELF);
}

HBRUSH Control::AskColors(HDC dc, UINT message, bool isAlone)
{
    HWND parent = Parent();
    auto target = reinterpret_cast<WPARAM>(dc);
    auto self = reinterpret_cast<LPARAM>(m_window);
    LRESULT brush = SendMessageW(parent, message, target, self);
    if (!brush) // the parent's procedure forgot to ask the system
        brush = DefWindowProcW(parent ? parent : m_window, message, target, self);
    // The parent may have destroyed the window while answering. Only the static message decides
    // m_showsGround; the others leave it as it was.
    if (message == WM_CTLCOLORSTATIC && IsAlive()) {
        m_showsGround = brush == reinterpret_cast<LRESULT>(GetStockObject(NULL_BRUSH));
        if (m_showsGround && isAlone && parent && GetWindowLongPtrW(parent, GWL_STYLE) & WS_CLIPCHILDREN)
            EraseAsParent(dc); // the parent itself leaves this place out
    }
    return reinterpret_cast<HBRUSH>(brush);
}

void Control::PaintFieldFrame(bool hasFocus)
{
    DWORD style = Style();
    bool hasBorder = style & WS_BORDER || GetWindowLongPtrW(m_window, GWL_EXSTYLE) & WS_EX_CLIENTEDGE;
    // Windows with a dialog or sizing frame keep what the default procedure drew.
    if (!hasBorder || style & (WS_DLGFRAME | WS_THICKFRAME))
        return;
    RECT window{}, client = Client();
    GetWindowRect(m_window, &window);
    MapWindowPoints(m_window, nullptr, reinterpret_cast<POINT*>(&client), 2);
    // The border's thickness is the distance from the window's edge to the client area. The
    // smaller of the two sides is taken, since a scroll bar on the left widens that one. With a
    // thickness of 2 and a line of 1, one ring gets the border's colour and the inner one the
    // field's.
    int thickness = int(std::min(client.top - window.top, client.left - window.left)),
        line = std::min(LineWidth(), thickness);
    // A window context has its origin at the window's corner, not at the client area's.
    OffsetRect(&window, -window.left, -window.top);
    HDC dc = GetWindowDC(m_window);
    Outline(dc, window, FieldBorder(IsEnabled(), hasFocus), line);
    InflateRect(&window, -line, -line);
    Outline(dc, window, GetSysColor(IsEnabled() ? COLOR_WINDOW : COLOR_3DFACE), thickness - line);
    ReleaseDC(m_window, dc);
}

bool TakeNewTitleFont(HWND control, HFONT font)
{
    LOGFONT look{};
    // The order counts: IconTitleFont may delete the font that was in force, and only then does
    // GetObjectW fail for it. A font that is still alive is the caller's own, or the current one,
    // and stays.
    if (IconTitleFont() == font || GetObjectW(font, sizeof look, &look))
        return false;
    SendMessageW(control, WM_SETFONT, 0, TRUE);
    return true;
}

// One font is shared by all callers and owned here, so nobody else may delete it. It is made anew
// when the height or face name in the system's settings differs, and the old handle is dead from
// then on.
HFONT IconTitleFont()
{
    static HFONT font = nullptr;
    LOGFONT wanted{}, have{};
    SystemParametersInfoW(SPI_GETICONTITLELOGFONT, sizeof wanted, &wanted, 0);
    bool isAlive = font && GetObjectW(font, sizeof have, &have);
    if (isAlive && have.lfHeight == wanted.lfHeight && std::u16string_view(have.lfFaceName) == wanted.lfFaceName)
        return font;
    if (isAlive)
        DeleteObject(font);
    return font = CreateFontIndirectW(&wanted);
}

HIMAGELIST CreateCheckImages(int first)
{
    int size = Scaled(16);
    HIMAGELIST images = ImageList_Create(size, size, ILC_COLOR32 | ILC_MIRROR, first + 2, 0);
    // With first 0 the images are clear and checked, at 0 and 1. With first 1 the loop runs from
    // -1, so image 0 is one more clear box, 1 is clear and 2 is checked.
    for (int state = -first; state < 2; ++state) {
        HDC screen = GetDC(nullptr), dc = CreateCompatibleDC(screen);
        HBITMAP bitmap = CreateCompatibleBitmap(screen, size, size);
        HGDIOBJ old = SelectObject(dc, bitmap);
        RECT box{0, 0, size, size};
        FillRect(dc, &box, GetSysColorBrush(COLOR_WINDOW));
        InflateRect(&box, -Scaled(2), -Scaled(2));
        Outline(dc, box, GetSysColor(COLOR_3DSHADOW), LineWidth());
        if (state == 1)
            DrawSign(dc, box, u'b', Scaled(12), GetSysColor(COLOR_HIGHLIGHT));
        // The bitmap must leave the context before the image list can read it. The list takes a
        // copy, so the bitmap is deleted afterwards.
        SelectObject(dc, old);
        ImageList_Add(images, bitmap, nullptr);
        DeleteObject(bitmap);
        DeleteDC(dc);
        ReleaseDC(nullptr, screen);
    }
    return images;
}

// --- The plain look

int Scaled(int pixels)
{
    // MulDiv rounds to the nearest: 13 at 120 DPI is 16.25 and gives 16.
    return MulDiv(pixels, int(GetDpiForSystem()), 96);
}

int LineWidth()
{
    // Rounds down, but never to nothing: 1 at 144 DPI, 2 at 192.
    return std::max(1, int(GetDpiForSystem()) / 96);
}

// Works on each of the three channels alone. From 200 to 100 at 25 percent gives 200 - 25 = 175.
// The percentage must lie in 0 to 100, or a channel could spill into its neighbour.
COLORREF Mix(COLORREF a, COLORREF b, int percentOfB)
{
    auto part = [&](int shift) {
        int from = int(a >> shift & 255), to = int(b >> shift & 255);
        return COLORREF(from + (to - from) * percentOfB / 100) << shift;
    };
    return part(0) | part(8) | part(16);
}

// Grows inwards, one ring a turn, so the outer edge stays on the rectangle. A width of 0 draws
// nothing.
void Outline(HDC dc, const RECT& rect, COLORREF color, int width)
{
    RECT line = rect;
    HBRUSH brush = CreateSolidBrush(color);
    for (int i = 0; i < width; ++i, InflateRect(&line, -1, -1))
        FrameRect(dc, &line, brush);
    DeleteObject(brush);
}

FaceColors ButtonColors(Mood mood, bool isDefault, bool isChecked)
{
    COLORREF face = GetSysColor(COLOR_3DFACE), window = GetSysColor(COLOR_WINDOW),
             accent = GetSysColor(COLOR_HIGHLIGHT), shadow = GetSysColor(COLOR_3DSHADOW),
             text = GetSysColor(COLOR_BTNTEXT);
    switch (mood) {
    case Mood::Disabled: return {face, Mix(face, shadow, 45), GetSysColor(COLOR_GRAYTEXT)};
    case Mood::Pressed: return {Mix(window, accent, 28), Mix(accent, text, 25), text};
    // A checked button already rests at 18 percent accent, so it needs 22 to stand out under the
    // mouse, where a clear one needs only 10.
    case Mood::Hot: return {Mix(window, accent, isChecked ? 22 : 10), accent, text};
    default:
        return {isChecked ? Mix(window, accent, 18) : Mix(face, window, 70),
                isDefault || isChecked ? accent : Mix(face, shadow, 90), text};
    }
}

COLORREF FieldBorder(bool isEnabled, bool hasFocus)
{
    // The focus wins over the disabled look.
    if (hasFocus)
        return GetSysColor(COLOR_HIGHLIGHT);
    return Mix(GetSysColor(COLOR_3DFACE), GetSysColor(COLOR_3DSHADOW), isEnabled ? 100 : 45);
}

void DrawMark(HDC dc, const RECT& box, Mood mood, int check, bool isRadio)
{
    COLORREF window = GetSysColor(COLOR_WINDOW), face = GetSysColor(COLOR_3DFACE),
             accent = GetSysColor(COLOR_HIGHLIGHT), text = GetSysColor(COLOR_WINDOWTEXT),
             dull = GetSysColor(COLOR_GRAYTEXT);
    COLORREF frame = Mix(window, text, 55), field = window, sign = GetSysColor(COLOR_HIGHLIGHTTEXT);
    bool isOn = check != BST_UNCHECKED;
    switch (mood) {
    case Mood::Disabled:
        frame = Mix(face, dull, 60);
        field = isOn ? frame : face;
        sign = face;
        break;
    case Mood::Pressed:
        frame = accent;
        field = isOn ? Mix(accent, text, 25) : Mix(window, accent, 28);
        break;
    case Mood::Hot:
        frame = isOn ? Mix(accent, window, 15) : accent;
        field = isOn ? frame : window;
        break;
    case Mood::Normal:
        if (isOn)
            frame = field = accent;
    }
    // Pressed sets the frame to plain accent; a filled mark takes the darker field instead, so
    // that no lighter edge remains.
    if (isOn && mood == Mood::Pressed)
        frame = field;
    int side = box.right - box.left;
    if (isRadio) {
        constexpr char16_t DISC = u'p', RING = u'q', DOT = u'h';
        // The order is from back to front: the ring covers the disc's edge, and the dot lies on
        // both.
        DrawSign(dc, box, DISC, side, field);
        DrawSign(dc, box, RING, side, frame);
        if (isOn)
            DrawSign(dc, box, DOT, side, sign);
        return;
    }
    Fill(dc, box, field);
    Outline(dc, box, frame, LineWidth());
    if (check == BST_CHECKED) {
        DrawSign(dc, box, u'a', Scaled(17), sign);
    } else if (check == BST_INDETERMINATE) {
        int inset = Scaled(3), half = LineWidth();
        int middle = (box.top + box.bottom) / 2;
        // The bar's height follows the parity of the box to stay in its middle. With a line of 1,
        // a side of 13 gives a bar of 3 with 5 above and below; a side of 16 gives a bar of 2 with
        // 7 on each side.
        Fill(dc, {box.left + inset, middle - half, box.right - inset, middle + half + side % 2}, sign);
    }
}

namespace
{

void DrawSignOf(LPCWSTR face, HDC dc, const RECT& rect, char16_t sign, int size, COLORREF color)
{
    LOGFONT font{};
    // A negative height asks for the size of the characters themselves, without the leading above
    // them.
    font.lfHeight = -size;
    font.lfCharSet = DEFAULT_CHARSET;
    std::u16string_view(face).copy(font.lfFaceName, LF_FACESIZE - 1);
    HFONT signs = CreateFontIndirectW(&font);
    HGDIOBJ oldFont = SelectObject(dc, signs);
    COLORREF oldColor = SetTextColor(dc, color);
    int oldMode = SetBkMode(dc, TRANSPARENT);
    RECT place = rect;
    sign = SignFor(dc, sign);
    DrawTextW(dc, &sign, 1, &place, DT_CENTER | DT_VCENTER | DT_SINGLELINE | DT_NOPREFIX | DT_NOCLIP);
    SetBkMode(dc, oldMode);
    SetTextColor(dc, oldColor);
    // A font that is still selected can't be deleted, so the old one goes back first.
    SelectObject(dc, oldFont);
    DeleteObject(signs);
}

}

void DrawSign(HDC dc, const RECT& rect, char16_t sign, int size, COLORREF color)
{
    DrawSignOf(u"Marlett", dc, rect, sign, size, color);
}

void DrawDropArrow(HDC dc, const RECT& rect, COLORREF color)
{
    // The arrow keeps its share of the scroll bar's width: 8 for a bar of 17, 16 for one of 34.
    DrawSignOf(u"Segoe MDL2 Assets", dc, rect, 0xE70D, MulDiv(GetSystemMetrics(SM_CXVSCROLL), 8, 17), color);
}

void DrawFocus(HDC dc, const RECT& rect)
{
    // DrawFocusRect makes its dots from the context's text and background colours. Fixed black and
    // white give the same pattern whatever colours the control was drawing with.
    COLORREF oldText = SetTextColor(dc, RGB(0, 0, 0)), oldBack = SetBkColor(dc, RGB(255, 255, 255));
    DrawFocusRect(dc, &rect);
    SetTextColor(dc, oldText);
    SetBkColor(dc, oldBack);
}

}
