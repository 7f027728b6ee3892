/*
 * Makes dialogs from templates, runs the loop of modal ones and supplies the default behaviour
 * behind a program's dialog procedure. CreateDialogWindow settles the font and its base units
 * first, since they turn template units into pixels, then makes the window and its controls and
 * sends WM_INITDIALOG. RunModal pumps messages until EndDialog marks the dialog as ended. The
 * state of open dialogs is shared through Dialogs(), from the window's creation until
 * WM_NCDESTROY. Sent messages may run handlers that destroy the dialog, so Find or IsWindow is
 * asked again after them.
 */
#include "platform/user/Dialogs.h"

#include <algorithm>
#include <cstdio>
#include <map>
#include <string>
#include <utility>

#include "platform/base/String.h"
#include "platform/gdi/Gdi.h"
#include "platform/gdi/Text.h"
#include "platform/system/Modules.h"
#include "platform/system/Settings.h"
#include "platform/system/Sound.h"
#include "platform/user/DialogsInternal.h"
#include "platform/user/DialogsTemplate.h"
#include "platform/user/Menus.h"
#include "platform/user/Resolution.h"
#include "platform/user/Windows.h"

namespace platform
{

namespace
{

// The font of a dialog with all that is needed to make it again at another DPI. It is apart from
// Dialog so that LettersAt can work on a copy. Copies share the font handle, so whoever replaces
// it must know who deletes the old one.
struct Letters {
    HFONT font = nullptr;
    SIZE baseUnits{};
    SIZE knownUnits{}; // at 96 DPI; empty where the letters are measured
    int dpi = 0;
    int firstHeight = 0, firstDpi = 0; // of the font that the dialog came with: what is rounded once isn't scaled on
    // At 144 DPI, 100 percent gives a Scale() of 14400 and 80 percent 11520, but 50 percent gives
    // 9600 and not 7200.
    int percent = 100;                 // of the size that a large scale asks for
    LONG unitsTall = 0;                // as the dialog came

    // The DPI that they are made for, in hundredths. None are smaller than at 96.
    int Scale() const { return std::max(dpi * percent, std::min(dpi * 100, 9600)); }
};

struct Dialog : Letters {
    // Remembered by DPI, so that a control can return to a former place without rounding again.
    std::map<HWND, KnownPlaces> places; // of its controls, in its client area
    HWND focus = nullptr;               // where it was when the dialog was left
    HWND aroundFocus = nullptr;         // holds that; the field of a cell or a name is gone by the return
    UINT defaultId = 0;
    // Enabled again by ReleaseOwner, which also clears this. Null for modeless dialogs and where
    // the owner was disabled before.
    HWND disabledOwner = nullptr;
    bool isModal = false;
    // Set by EndDialog while the window still exists; RunModal then returns the result.
    bool ended = false;
    INT_PTR result = 0;
};

std::map<HWND, Dialog>& Dialogs()
{
    // Entries of a map stay where they are while others come and go, so a pointer from Find holds
    // until that dialog's own WM_NCDESTROY.
    static auto* dialogs = new std::map<HWND, Dialog>;
    return *dialogs;
}

Dialog* Find(HWND window)
{
    auto found = Dialogs().find(window);
    return found == Dialogs().end() ? nullptr : &found->second;
}

// Layouts count on the units that these fonts have on Windows; a stand-in's letters may be a little wider.
SIZE KnownBaseUnits(const std::u16string& face, int pointSize)
{
    struct Known {
        const char16_t* face;
        int pointSize;
        SIZE units;
    };
    static constexpr Known Faces[] = {
        {u"MS Sans Serif", 8, {6, 13}}, {u"MS Shell Dlg", 8, {6, 13}},         {u"MS Shell Dlg 2", 8, {6, 13}},
        {u"Tahoma", 8, {6, 13}},        {u"Microsoft Sans Serif", 8, {6, 13}}, {u"Segoe UI", 9, {7, 15}},
    };
    // Both face and size must match exactly. Otherwise the empty size tells UnitsOf to measure the
    // font.
    for (const Known& known : Faces)
        if (face == known.face && pointSize == known.pointSize)
            return known.units;
    return {};
}

SIZE MeasureBaseUnits(HFONT font)
{
    constexpr char16_t Letters[] = u"ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";
    HDC dc = CreateCompatibleDC(nullptr);
    HGDIOBJ old = SelectObject(dc, font);
    SIZE extent{};
    GetTextExtentPoint32W(dc, Letters, 52, &extent);
    TEXTMETRIC metrics{};
    GetTextMetricsW(dc, &metrics);
    SelectObject(dc, old);
    DeleteDC(dc);
    // The average width of the 52 letters, rounded to the nearest pixel: 338 pixels give 13, then
    // 14 / 2 = 7, for a true average of 6.5.
    return {(extent.cx / 26 + 1) / 2, metrics.tmHeight};
}

SIZE UnitsOf(const Letters& letters)
{
    const SIZE& known = letters.knownUnits;
    // Known units of 6 by 13 become 9 by 20 at a scale of 14400, as MulDiv rounds 19.5 up.
    return known.cx ? SIZE{MulDiv(known.cx, letters.Scale(), 9600), MulDiv(known.cy, letters.Scale(), 9600)}
                    : MeasureBaseUnits(letters.font);
}

// The same letters at another scale. The caller has the old font.
void SetDpi(Letters& letters, int dpi)
{
    LOGFONT look{};
    GetObjectW(letters.font, sizeof look, &look);
    letters.dpi = dpi;
    // Counts from the first height and not from the current one, so changes to and fro don't add
    // up rounding. A height of -11 made at 96 DPI is -22 at 192. The font must exist, since
    // without one firstDpi is 0; callers check that.
    look.lfHeight = MulDiv(letters.firstHeight, letters.Scale(), letters.firstDpi * 100);
    letters.font = CreateFontIndirectW(&look);
    letters.baseUnits = UnitsOf(letters);
}

void SetUpFont(const DialogTemplate& read, Dialog& dialog)
{
    const int dpi = dialog.dpi = int(GetDpiForSystem());
    // Without a font in the template, the handle stays null and the system's units apply. Later
    // code takes the null font as the sign that letters don't decide the size.
    if (!(read.style & DS_SETFONT) || !read.pointSize) {
        LONG units = GetDialogBaseUnits();
        dialog.baseUnits = {LOWORD(DWORD(units)), HIWORD(DWORD(units))};
        return;
    }
    LOGFONT font{};
    // A point is 1/72 inch, and a negative height asks for the height of the characters without
    // the inner leading. 8 points at 96 DPI are 10.67 pixels, thus -11. The percentage goes into
    // the font below but not into this height.
    dialog.firstHeight = -MulDiv(read.pointSize, dpi, 72);
    font.lfHeight = MulDiv(dialog.firstHeight, dialog.Scale(), dpi * 100);
    dialog.firstDpi = dpi;
    font.lfWeight = read.weight;
    font.lfItalic = read.italic;
    font.lfCharSet = DEFAULT_CHARSET;
    // The font is made with the substitute, while the known units are looked up below by the name
    // in the template.
    std::u16string face = read.face.starts_with(u"MS Shell Dlg") ? u"MS Sans Serif" : read.face;
    // At most 31 characters are copied, so a longer name still ends with the zero that the
    // structure started with.
    std::copy_n(face.c_str(), std::min<size_t>(face.size() + 1, LF_FACESIZE - 1), font.lfFaceName);
    dialog.font = CreateFontIndirectW(&font);
    dialog.knownUnits = KnownBaseUnits(read.face, read.pointSize);
    dialog.baseUnits = UnitsOf(dialog);
}

RECT ToPixels(const RECT& units, SIZE base)
{
    // A base unit spans 4 horizontal or 8 vertical template units. With a base of 6 by 13, a width
    // of 50 becomes 75 and a height of 14 becomes 23. Each number is converted alone, so right and
    // bottom may also be a width and a height.
    return {MulDiv(units.left, base.cx, 4), MulDiv(units.top, base.cy, 8), MulDiv(units.right, base.cx, 4),
            MulDiv(units.bottom, base.cy, 8)};
}

// Where the dialog's window goes: `size` is that of its client area.
RECT PlaceDialog(const DialogTemplate& read, DWORD style, DWORD exStyle, const RECT& pixels, HWND owner, bool hasMenu)
{
    // Right and bottom of `pixels` are the size. After the adjustment, left and top are zero or
    // negative: what the frame adds there.
    RECT rect{0, 0, pixels.right, pixels.bottom};
    AdjustWindowRectEx(&rect, style, hasMenu, exStyle);
    SIZE size{rect.right - rect.left, rect.bottom - rect.top};
    POINT place{pixels.left, pixels.top};
    // A child's place counts from its parent and isn't kept inside the screen's work area.
    if (style & WS_CHILD)
        return {place.x, place.y, place.x + size.cx, place.y + size.cy};

    MONITORINFO monitor{};
    monitor.cbSize = sizeof monitor;
    GetMonitorInfoW(MonitorFromWindow(owner, MONITOR_DEFAULTTOPRIMARY), &monitor);
    const RECT& work = monitor.rcWork;
    constexpr LONG UseDefault = -0x8000; // what CW_USEDEFAULT is in a template
    if (read.style & DS_CENTERMOUSE) {
        GetCursorPos(&place);
        place.x -= size.cx / 2;
        place.y -= size.cy / 2;
    } else if ((read.style & DS_CENTER) || read.units.left == UseDefault) {
        place = {(work.left + work.right - size.cx) / 2, (work.top + work.bottom - size.cy) / 2};
    } else {
        if (!(read.style & DS_ABSALIGN) && owner) {
            // Two points are mapped as a rectangle: with a mirrored owner left and right change
            // places, and the first corner is still the left one.
            POINT corners[]{place, {place.x + size.cx, place.y}};
            MapWindowPoints(owner, nullptr, corners, 2);
            place = corners[0];
        }
        // The template places the client area, so the window starts earlier by its frame: with 8
        // pixels at the left, 100 becomes 92.
        place.x += rect.left;
        place.y += rect.top;
    }
    // The upper left corner wins when the dialog is larger than the work area. With a work area
    // from 0 to 1000 and a width of 1200, min gives at most -200 and max brings it back to 0.
    place.x = std::max(work.left, std::min(place.x, work.right - size.cx));
    place.y = std::max(work.top, std::min(place.y, work.bottom - size.cy));
    return {place.x, place.y, place.x + size.cx, place.y + size.cy};
}

void SetPercent(const DialogTemplate& read, Dialog& dialog, int percent)
{
    // For a dialog without a window yet: nothing uses the old font, and all is set up again from
    // the template. The percentage must be set first, as SetUpFont reads it through Scale().
    DeleteObject(dialog.font);
    dialog.percent = percent;
    SetUpFont(read, dialog);
}

// A dialog that a large scale makes taller than the screen gets smaller letters, so that its last buttons are reached.
// What lies in a dialog, maybe on its tabs, has letters like it.
template <class SetPercent>
void FitLetters(const Letters& letters, DWORD style, DWORD exStyle, HWND owner, bool hasMenu, SetPercent setPercent)
{
    if (style & WS_CHILD) {
        const Dialog* around = nullptr;
        // The nearest dialog around decides, starting with the owner itself, and what it settled
        // is taken without measuring.
        for (HWND each = owner; each && !around; each = GetAncestor(each, GA_PARENT))
            around = Find(each);
        if (around && around->percent != 100)
            setPercent(around->percent);
        return;
    }
    if (style & WS_VSCROLL)
        return; // they are scrolled to
    MONITORINFO monitor{};
    monitor.cbSize = sizeof monitor;
    GetMonitorInfoW(MonitorFromWindow(owner, MONITOR_DEFAULTTOPRIMARY), &monitor);
    RECT frame{};
    AdjustWindowRectEx(&frame, style, hasMenu, exStyle);
    // The height left for the client area once the frame, caption and menu are taken off.
    const LONG room = monitor.rcWork.bottom - monitor.rcWork.top - (frame.bottom - frame.top);
    const auto height = [&] { return MulDiv(letters.unitsTall, letters.baseUnits.cy, 8); };
    // With room for 900 pixels and a height of 1200, 100 percent becomes 75. Taking at least one
    // percent off each time makes the loop end even where the quotient rounds to the same value.
    // `letters` must be the object that setPercent changes, or the height would never fall.
    while (height() > room && letters.Scale() > 9600) // units are whole pixels: what should fit may still be too tall
        setPercent(std::min(MulDiv(letters.percent, room, height()), letters.percent - 1));
}

// The letters of an open dialog at another scale, where it may be too tall or no longer so. The caller has the old
// font.
Letters LettersAt(HWND window, const Dialog& dialog, int dpi)
{
    // The copy still names the dialog's font, but SetDpi replaces it at once, so the lambda
    // deletes just the fonts made here. The caller owns the one that is returned.
    Letters letters = dialog;
    // Starts at full size, so a dialog that was shrunk on one screen can grow again on another.
    letters.percent = 100;
    SetDpi(letters, dpi);
    const auto setPercent = [&](int percent) {
        const HFONT old = letters.font;
        letters.percent = percent;
        SetDpi(letters, dpi);
        DeleteObject(old);
    };
    const DWORD style = DWORD(GetWindowLongW(window, GWL_STYLE));
    FitLetters(letters, style, DWORD(GetWindowLongW(window, GWL_EXSTYLE)),
               style & WS_CHILD ? GetAncestor(window, GA_PARENT) : window, !(style & WS_CHILD) && GetMenu(window),
               setPercent);
    return letters;
}

bool CreateControls(HWND window, const DialogTemplate& read, HINSTANCE module)
{
    // Copied because the entry may vanish while controls are made.
    HFONT font = Find(window)->font;
    SIZE base = Find(window)->baseUnits;
    for (const DialogItem& item : read.items) {
        RECT rect = ToPixels(item.units, base);
        auto* data = item.creationData.empty() ? nullptr : const_cast<BYTE*>(item.creationData.data());
        // Fields with a border have the deeper edge in dialogs.
        bool isField = item.style & WS_BORDER &&
                       (!lstrcmpiW(item.className.c_str(), u"Edit") || !lstrcmpiW(item.className.c_str(), u"ListBox"));
        // The border moves from the style to the extended style, so that a field doesn't get both
        // edges.
        DWORD exStyle = item.exStyle | WS_EX_NOPARENTNOTIFY | (isField ? WS_EX_CLIENTEDGE : 0);
        DWORD style = (isField ? item.style & ~WS_BORDER : item.style) | WS_CHILD;
        HWND control =
            CreateWindowExW(exStyle, item.className.c_str(), item.text.c_str(), style, rect.left, rect.top, rect.right,
                            rect.bottom, window, reinterpret_cast<HMENU>(UINT_PTR(item.id)), module, data);
        // Creating a control runs handlers, and one of them may have destroyed the dialog.
        if (!IsWindow(window))
            return false;
        if (!control) {
            // With this style a control that can't be made is left out; otherwise the whole dialog
            // fails.
            if (read.style & DS_NOFAILCREATE)
                continue;
            WNDCLASS known;
            // The message is for unknown classes alone. A control of a known class that refused to
            // be created fails without it.
            if (!GetClassInfoW(module, item.className.c_str(), &known) &&
                !GetClassInfoW(nullptr, item.className.c_str(), &known))
                std::fprintf(stderr, "A dialog doesn't open: there are no controls of the class %s.\n",
                             platform::ToUtf8(item.className).c_str());
            return false;
        }
        if (font)
            SendMessageW(control, WM_SETFONT, WPARAM(font), 0);
        if (SendMessageW(control, WM_GETDLGCODE, 0, 0) & DLGC_DEFPUSHBUTTON)
            if (Dialog* dialog = Find(window); dialog && !dialog->defaultId)
                dialog->defaultId = item.id;
    }
    return IsWindow(window);
}

bool TakesFocusAtStart(const DialogTemplate& read)
{
    // A dialog with this style is a page within another one and must not pull the focus to itself.
    return !(read.style & DS_CONTROL);
}

HWND CreateDialogWindow(HINSTANCE module, const DialogTemplate& read, HWND owner, DLGPROC procedure, LPARAM parameter,
                        HWND disabledOwner, bool isModal)
{
    Dialog dialog;
    dialog.isModal = isModal;
    dialog.disabledOwner = disabledOwner;
    // Comes before the window exists, since the font's units decide how large the window is. Until
    // the entry is made, this function has to delete the font.
    SetUpFont(read, dialog);

    // Visibility is held back until WM_INITDIALOG is done, so the controls don't appear one by
    // one.
    DWORD style = read.style & ~WS_VISIBLE;
    DWORD exStyle = read.exStyle;
    if (read.style & DS_MODALFRAME)
        exStyle |= WS_EX_DLGMODALFRAME;
    if (read.style & DS_CONTROL)
        exStyle |= WS_EX_CONTROLPARENT;
    if (read.style & DS_CONTEXTHELP)
        exStyle |= WS_EX_CONTEXTHELP;
    HMENU menu = read.menu.empty() ? nullptr : LoadMenuW(module, read.menu.c_str());
    dialog.unitsTall = read.units.bottom;
    if (dialog.font)
        FitLetters(dialog, style, exStyle, owner, menu != nullptr,
                   [&](int percent) { SetPercent(read, dialog, percent); });
    RECT rect = PlaceDialog(read, style, exStyle, ToPixels(read.units, dialog.baseUnits), owner, menu != nullptr);
    const char16_t* className = read.className.empty() ? u"#32770" : read.className.c_str();
    HWND window = CreateWindowExW(exStyle, className, read.title.c_str(), style, rect.left, rect.top,
                                  rect.right - rect.left, rect.bottom - rect.top, owner, menu, module, nullptr);
    if (!window) {
        // From a successful creation on, the menu goes with the window and the font with the entry
        // at WM_NCDESTROY.
        DeleteObject(dialog.font);
        DestroyMenu(menu);
        return nullptr;
    }
    // Some handler may have asked the new window as a dialog already.
    Dialogs()[window] = dialog;
    // The program's procedure is reached from here on; messages sent during CreateWindowExW passed
    // without it.
    SetWindowLongPtrW(window, DWLP_DLGPROC, LONG_PTR(procedure));
    if (read.helpId)
        SetWindowContextHelpId(window, read.helpId);
    if (dialog.font)
        SendMessageW(window, WM_SETFONT, WPARAM(dialog.font), 0);
    if (!IsWindow(window))
        return nullptr;
    if (!CreateControls(window, read, module)) {
        if (IsWindow(window))
            DestroyWindow(window);
        return nullptr;
    }

    HWND first = GetNextDlgTabItem(window, nullptr, FALSE);
    // A result other than 0 asks for the focus to be set here; with 0 the program has placed it.
    bool wantsFocus = SendMessageW(window, WM_INITDIALOG, WPARAM(first), parameter) != 0;
    if (!IsWindow(window))
        return nullptr;
    if (wantsFocus && TakesFocusAtStart(read)) {
        // The handler may have hidden or disabled what was first.
        first = GetNextDlgTabItem(window, nullptr, FALSE);
        FocusControl(first ? first : window);
        UpdateDefaultButton(window, first);
    }
    Dialog* made = Find(window);
    // EndDialog may have been called during WM_INITDIALOG. The window is returned without being
    // shown, and RunModal finds the result at once.
    if (made && made->isModal && made->ended)
        return window;
    // A modal dialog is shown even if its template lacks WS_VISIBLE, since its owner is disabled
    // and waits for it.
    if (IsWindow(window) && ((read.style & WS_VISIBLE) || isModal))
        ShowWindow(window, SW_SHOWNORMAL);
    return IsWindow(window) ? window : nullptr;
}

void ReleaseOwner(HWND window)
{
    Dialog* dialog = Find(window);
    // The exchange makes a second call do nothing, so the ways in which a dialog can end may all
    // call this.
    HWND owner = dialog ? std::exchange(dialog->disabledOwner, nullptr) : nullptr;
    if (owner)
        EnableWindow(owner, TRUE);
}

INT_PTR RunModal(HWND window, HWND owner)
{
    bool tellIdle = owner && !(GetWindowLongPtrW(window, GWL_STYLE) & DS_NOIDLEMSG);
    // Looked up at each turn, because a dispatched message may have destroyed the dialog along
    // with its entry.
    while (Dialog* dialog = Find(window)) {
        if (dialog->ended)
            return dialog->result;
        MSG message;
        if (!PeekMessageW(&message, nullptr, 0, 0, PM_REMOVE)) {
            // Sent when the queue is empty, just before waiting.
            if (tellIdle && IsWindowVisible(window))
                SendMessageW(owner, WM_ENTERIDLE, MSGF_DIALOGBOX, LPARAM(window));
            // The owner's handler may have ended the dialog meanwhile; then the head of the loop
            // decides instead of a wait for another message.
            dialog = Find(window);
            if (!dialog || dialog->ended)
                continue;
            if (!GetMessageW(&message, nullptr, 0, 0)) {
                // WM_QUIT was meant for the loops outside as well, so it is posted again for them.
                PostQuitMessage(int(message.wParam));
                return -1;
            }
        } else if (message.message == WM_QUIT) {
            PostQuitMessage(int(message.wParam));
            return -1;
        }
        if (!IsDialogMessageW(window, &message)) {
            TranslateMessage(&message);
            DispatchMessageW(&message);
        }
    }
    return -1; // destroyed instead of ended
}

// A dialog that comes back with its frame may be activated before it is seen: only what lies in it counts.
bool TakesKeysIn(HWND dialog, HWND control)
{
    // Climbs from the control to the dialog; each window on the way must be visible and enabled.
    // The dialog's own state is not asked.
    while (control != dialog && (GetWindowLongPtrW(control, GWL_STYLE) & (WS_VISIBLE | WS_DISABLED)) == WS_VISIBLE)
        control = GetParent(control);
    return control == dialog;
}

void RestoreFocus(HWND window)
{
    Dialog* dialog = Find(window);
    if (!dialog || IsIconic(window))
        return;
    HWND control = dialog->focus;
    // When the focused window is gone, what held it takes the focus. If that was the dialog
    // itself, the first tab stop below is better.
    if (!IsWindow(control) && dialog->aroundFocus != window)
        control = dialog->aroundFocus;
    if (!IsWindow(control) || !IsChild(window, control) || !TakesKeysIn(window, control))
        control = GetNextDlgTabItem(window, nullptr, FALSE);
    if (control)
        SetFocus(control);
}

void SaveFocus(HWND window)
{
    HWND focus = GetFocus();
    // A focus outside the dialog leaves the earlier memory untouched.
    if (Dialog* dialog = Find(window); dialog && focus && IsChild(window, focus)) {
        dialog->focus = focus;
        dialog->aroundFocus = GetParent(focus);
    }
}

// For these messages the procedure's return value is itself the answer, where others put theirs in
// DWLP_MSGRESULT.
bool ReturnsItsOwnResult(UINT message)
{
    switch (message) {
    case WM_CHARTOITEM:
    case WM_COMPAREITEM:
    case WM_VKEYTOITEM:
    case WM_QUERYDRAGICON:
    case WM_INITDIALOG: return true;
    }
    return message >= WM_CTLCOLORMSGBOX && message <= WM_CTLCOLORSTATIC;
}

void EraseBackground(HWND window, HDC dc)
{
    // Asked through the dialog itself, so that its procedure can choose the brush. Without one,
    // the face colour is used.
    auto brush = reinterpret_cast<HBRUSH>(SendMessageW(window, WM_CTLCOLORDLG, WPARAM(dc), LPARAM(window)));
    if (!IsWindow(window))
        return;
    RECT client;
    GetClientRect(window, &client);
    FillRect(dc, &client, brush ? brush : GetSysColorBrush(COLOR_3DFACE));
}

SIZE Scaled(LONG width, LONG height, SIZE from, SIZE to)
{
    // From units of 6 by 13 to 9 by 20, a size of 300 by 130 becomes 450 by 200.
    return {MulDiv(width, to.cx, from.cx), MulDiv(height, to.cy, from.cy)};
}

RECT PlaceIn(HWND window, HWND control)
{
    RECT rect = GivenPlace(control);
    MapWindowPoints(nullptr, window, reinterpret_cast<POINT*>(&rect), 2);
    return rect;
}

// How large the window must be for its letters at another scale. False where the letters don't decide.
bool MeasureAt(HWND window, int dpi, SIZE& size)
{
    const Dialog* dialog = Find(window);
    if (!dialog || !dialog->font || dialog->dpi == dpi || IsZoomed(window) || IsIconic(window))
        return false;
    const Letters next = LettersAt(window, *dialog, dpi);
    // Just the units are needed, and the font that came with them belongs to this function.
    DeleteObject(next.font);
    RECT client{};
    GetClientRect(window, &client);
    // The client area grows by the ratio of the letters' units and not of the DPI, which can
    // differ through rounding and shrinking. The frame is added after that.
    const SIZE room = Scaled(client.right, client.bottom, dialog->baseUnits, next.baseUnits);
    RECT rect{0, 0, room.cx, room.cy};
    AdjustWindowRectEx(&rect, DWORD(GetWindowLongW(window, GWL_STYLE)), GetMenu(window) != nullptr,
                       DWORD(GetWindowLongW(window, GWL_EXSTYLE)));
    size = {rect.right - rect.left, rect.bottom - rect.top};
    return true;
}

// The controls grow with the dialog's letters, and so does a window of its own. Who holds the dialog places it.
void FollowResolution(HWND window, const RECT* place)
{
    Dialog* dialog = Find(window);
    const int dpi = int(GetDpiForWindow(window));
    // Also ends a second notice for the same DPI, which would otherwise scale the controls again.
    if (!dialog || !dialog->font || dialog->dpi == dpi)
        return;
    // Keeps the old font and units after the entry is overwritten: the controls still use that
    // font, and their places are in those units.
    const Letters before = *dialog;
    static_cast<Letters&>(*dialog) = LettersAt(window, *dialog, dpi);
    const HFONT font = dialog->font;

    // Where all goes is settled before anything moves: a program that lays out its controls when the size changes
    // has moved them already by then, and they would grow twice.
    struct Target {
        HWND control;
        RECT rect;
    };
    std::vector<Target> targets;
    std::erase_if(dialog->places, [](const auto& each) { return !IsWindow(each.first); });
    for (HWND control = GetWindow(window, GW_CHILD); control; control = GetWindow(control, GW_HWNDNEXT)) {
        RECT rect = PlaceIn(window, control);
        // A known place is taken as it is; scaling back and forth could drift by a pixel each
        // time.
        if (const RECT* known = dialog->places[control].Find(rect, before.dpi, dpi)) {
            rect = *known;
        } else {
            // Corner and size are scaled apart, so controls of equal size stay equal wherever they
            // stand. Scaled edges could round differently.
            const SIZE corner = Scaled(rect.left, rect.top, before.baseUnits, dialog->baseUnits);
            const SIZE size =
                Scaled(rect.right - rect.left, rect.bottom - rect.top, before.baseUnits, dialog->baseUnits);
            rect = {corner.cx, corner.cy, corner.cx + size.cx, corner.cy + size.cy};
        }
        targets.push_back({control, rect});
    }
    if (place && !IsZoomed(window) && !IsIconic(window)) // those have their place; the normal one is scaled already
        SetWindowPos(window, nullptr, place->left, place->top, place->right - place->left, place->bottom - place->top,
                     SWP_NOZORDER | SWP_NOACTIVATE);
    for (const auto& [control, rect] : targets) {
        // A control with a font of its own keeps it; those with the dialog's old one get the new
        // one.
        if (reinterpret_cast<HFONT>(SendMessageW(control, WM_GETFONT, 0, 0)) == before.font)
            SendMessageW(control, WM_SETFONT, reinterpret_cast<WPARAM>(font), FALSE);
        SetWindowPos(control, nullptr, rect.left, rect.top, rect.right - rect.left, rect.bottom - rect.top,
                     SWP_NOZORDER | SWP_NOACTIVATE);
        // The handlers may have removed the dialog or the control. What is remembered is where the
        // control really went, which may differ from what was asked.
        if (dialog = Find(window); dialog && IsWindow(control))
            dialog->places[control].Remember(dpi, PlaceIn(window, control));
    }
    if (IsWindow(window))
        SendMessageW(window, WM_SETFONT, reinterpret_cast<WPARAM>(font), TRUE);
    // Last, when the controls and the window have been given the new font.
    DeleteObject(before.font);
}

LRESULT DefaultDialogProcedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_GETDPISCALEDSIZE: return MeasureAt(window, int(wParam), *reinterpret_cast<SIZE*>(lParam));
    case WM_DPICHANGED: FollowResolution(window, reinterpret_cast<const RECT*>(lParam)); return 0;
    case WM_DPICHANGED_AFTERPARENT: FollowResolution(window, nullptr); return 0;
    case WM_ERASEBKGND: EraseBackground(window, reinterpret_cast<HDC>(wParam)); return 1;
    case WM_GETFONT:
        if (Dialog* dialog = Find(window); dialog && dialog->font)
            return LRESULT(dialog->font);
        break;
    case WM_SHOWWINDOW:
        // Hiding saves the focus too; the message then goes on to the default handling.
        if (!wParam)
            SaveFocus(window);
        break;
    case WM_ACTIVATE:
        if (LOWORD(wParam))
            RestoreFocus(window);
        else
            SaveFocus(window);
        return 0;
    case WM_SETFOCUS: RestoreFocus(window); return 0;
    case WM_CLOSE:
        // Closing acts like a press of the cancel button. A disabled one blocks it with a beep,
        // while a dialog without one still gets the command.
        if (HWND cancel = GetDlgItem(window, IDCANCEL); cancel && !IsWindowEnabled(cancel))
            MessageBeep(0);
        else
            PostMessageW(window, WM_COMMAND, MAKEWPARAM(IDCANCEL, BN_CLICKED), LPARAM(cancel));
        return 0;
    case DM_GETDEFID:
        // An ended dialog reports no default, so DefaultButton gives 0 for it.
        if (Dialog* dialog = Find(window); dialog && !dialog->ended && dialog->defaultId)
            return MAKELONG(dialog->defaultId, DC_HASDEFID);
        return 0;
    case DM_SETDEFID:
        if (Dialog* dialog = Find(window)) {
            dialog->defaultId = UINT(wParam);
            UpdateDefaultButton(window, GetFocus());
        }
        return TRUE;
    case WM_NCDESTROY: {
        // Must come before the extraction, since ReleaseOwner finds the owner through the entry.
        ReleaseOwner(window);
        // Taken out of the map first but kept in the node, so the font lives until the default
        // handling is over.
        auto node = Dialogs().extract(window);
        LRESULT result = DefWindowProcW(window, message, wParam, lParam);
        if (node) {
            DeleteObject(node.mapped().font);
            if (node.mapped().isModal)
                PostMessageW(nullptr, WM_NULL, 0, 0); // its loop may be waiting
        }
        return result;
    }
    }
    return DefWindowProcW(window, message, wParam, lParam);
}

// The extra bytes make room for the DWLP_ values, among them the procedure and its result.
const SystemClass g_dialogClass(u"#32770", DefDlgProcW, CS_SAVEBITS | CS_DBLCLKS, DLGWINDOWEXTRA);

}

INT_PTR RunDialog(HINSTANCE module, const DialogTemplate& read, HWND owner, DLGPROC procedure, LPARAM parameter)
{
    if (owner && !IsWindow(owner))
        return -1;
    // The whole top-level window is disabled, even when a control was named as the owner. One that
    // was disabled already isn't noted, so it stays so afterwards.
    HWND top = owner ? GetAncestor(owner, GA_ROOT) : nullptr;
    HWND disabled = top && IsWindowEnabled(top) ? top : nullptr;
    if (disabled)
        EnableWindow(disabled, FALSE);
    HWND window = CreateDialogWindow(module, read, top, procedure, parameter, disabled, true);
    if (!window) {
        // Needed where creation failed before there was an entry; later failures have enabled the
        // owner through WM_NCDESTROY.
        if (disabled)
            EnableWindow(disabled, TRUE);
        return -1;
    }
    INT_PTR result = RunModal(window, top);
    // The window outlasts both EndDialog and WM_QUIT. After the latter, the owner is still
    // disabled and is enabled here.
    if (IsWindow(window)) {
        ReleaseOwner(window);
        DestroyWindow(window);
    }
    return result;
}

UINT DefaultButton(HWND window)
{
    DWORD answer = DWORD(SendMessageW(window, DM_GETDEFID, 0, 0));
    // The high word tells a real id from a plain 0, which means that there is no default.
    return HIWORD(answer) == DC_HASDEFID ? LOWORD(answer) : 0;
}

// The dialog that a window is a part of, maybe on a pane that only holds controls.
static HWND DialogAround(HWND window)
{
    constexpr DWORD Part = WS_CHILD | DS_CONTROL;
    if (!Find(window) || (GetWindowLongPtrW(window, GWL_STYLE) & Part) != Part)
        return nullptr;
    HWND parent = GetParent(window);
    // Passes over panes that are no dialogs themselves, as long as they let the keyboard through
    // to their controls.
    while (!Find(parent) && GetWindowLongPtrW(parent, GWL_EXSTYLE) & WS_EX_CONTROLPARENT)
        parent = GetParent(parent);
    return Find(parent) ? parent : nullptr;
}

HWND OutermostDialog(HWND window)
{
    // A window that isn't part of another dialog comes back unchanged.
    while (HWND around = DialogAround(window))
        window = around;
    return window;
}

}

using namespace platform;

HWND CreateDialogIndirectParamW(HINSTANCE module, const DLGTEMPLATE* dialog, HWND owner, DLGPROC procedure,
                                LPARAM parameter)
{
    auto read = ReadDialogTemplate(dialog);
    return read ? CreateDialogWindow(module, *read, owner, procedure, parameter, nullptr, false) : nullptr;
}

HWND CreateDialogParamW(HINSTANCE module, LPCWSTR name, HWND owner, DLGPROC procedure, LPARAM parameter)
{
    HRSRC resource = FindResourceW(module, name, RT_DIALOG);
    // A missing resource is passed on as null.
    auto* data = static_cast<const DLGTEMPLATE*>(resource ? LockResource(LoadResource(module, resource)) : nullptr);
    return CreateDialogIndirectParamW(module, data, owner, procedure, parameter);
}

INT_PTR DialogBoxIndirectParamW(HINSTANCE module, const DLGTEMPLATE* dialog, HWND owner, DLGPROC procedure,
                                LPARAM parameter)
{
    auto read = ReadDialogTemplate(dialog);
    // Failure is -1, as 0 may be a result that the dialog ended with.
    return read ? RunDialog(module, *read, owner, procedure, parameter) : -1;
}

INT_PTR DialogBoxParamW(HINSTANCE module, LPCWSTR name, HWND owner, DLGPROC procedure, LPARAM parameter)
{
    HRSRC resource = FindResourceW(module, name, RT_DIALOG);
    auto* data = static_cast<const DLGTEMPLATE*>(resource ? LockResource(LoadResource(module, resource)) : nullptr);
    return DialogBoxIndirectParamW(module, data, owner, procedure, parameter);
}

BOOL EndDialog(HWND window, INT_PTR result)
{
    Dialog* dialog = Find(window);
    if (!dialog)
        return FALSE;
    // The window is merely marked and hidden here. RunDialog destroys it once the loop has seen
    // the mark, so handlers still running keep a valid window.
    dialog->ended = true;
    dialog->result = result;
    // The owner must be able to take the activation when the dialog goes.
    ReleaseOwner(window);
    if (IsWindow(window))
        SetWindowPos(window, nullptr, 0, 0, 0, 0,
                     SWP_NOSIZE | SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_HIDEWINDOW);
    // A modeless one only stays hidden: keys must not go there any more.
    HWND owner = GetWindow(window, GW_OWNER);
    // The activation moves on only if the dialog had it, so that ending one in the background
    // doesn't disturb another window.
    if (IsWindowVisible(owner) && IsWindowEnabled(owner) && GetActiveWindow() == window)
        SetActiveWindow(owner);
    if (IsWindow(window))
        PostMessageW(window, WM_NULL, 0, 0); // wakes the loop
    return TRUE;
}

LRESULT DefDlgProcW(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    auto procedure = reinterpret_cast<DLGPROC>(GetWindowLongPtrW(window, DWLP_DLGPROC));
    INT_PTR result = 0;
    if (procedure) {
        // Cleared first, so a procedure that handles a message without setting a result answers 0.
        SetWindowLongPtrW(window, DWLP_MSGRESULT, 0);
        result = procedure(window, message, wParam, lParam);
        if (!IsWindow(window))
            return result;
    }
    // WM_INITDIALOG returns even a 0, which tells CreateDialogWindow to leave the focus alone. The
    // others go on to the default handling then.
    if (ReturnsItsOwnResult(message) && (result || message == WM_INITDIALOG))
        return result;
    // WM_NCDESTROY goes on even when the procedure handled it, as the default handling removes the
    // entry and the font.
    if (result && message != WM_NCDESTROY)
        return GetWindowLongPtrW(window, DWLP_MSGRESULT);
    return DefaultDialogProcedure(window, message, wParam, lParam);
}

HWND GetDlgItem(HWND window, int id)
{
    // Looks at direct children alone and takes the first in their order when ids repeat.
    for (HWND child = GetWindow(window, GW_CHILD); child; child = GetWindow(child, GW_HWNDNEXT))
        if (int(GetWindowLongPtrW(child, GWL_ID)) == id)
            return child;
    return nullptr;
}

LRESULT SendDlgItemMessageW(HWND window, int id, UINT message, WPARAM wParam, LPARAM lParam)
{
    HWND control = GetDlgItem(window, id);
    return control ? SendMessageW(control, message, wParam, lParam) : 0;
}

BOOL SetDlgItemTextW(HWND window, int id, LPCWSTR text)
{
    HWND control = GetDlgItem(window, id);
    return control && SetWindowTextW(control, text);
}

UINT GetDlgItemTextW(HWND window, int id, LPWSTR text, int size)
{
    // Emptied first, so the caller has a valid string even when there is no such control.
    if (text && size > 0)
        text[0] = 0;
    HWND control = GetDlgItem(window, id);
    return control ? UINT(GetWindowTextW(control, text, size)) : 0;
}

BOOL SetDlgItemInt(HWND window, int id, UINT value, BOOL isSigned)
{
    // The digits are ASCII, so each can be widened alone. 4294967295 is written as -1 when signed.
    std::string digits = isSigned ? std::to_string(int(value)) : std::to_string(value);
    return SetDlgItemTextW(window, id, std::u16string(digits.begin(), digits.end()).c_str());
}

UINT GetDlgItemInt(HWND window, int id, BOOL* translated, BOOL isSigned)
{
    char16_t text[32];
    UINT length = GetDlgItemTextW(window, id, text, int(std::size(text)));
    if (translated)
        *translated = FALSE;
    size_t at = 0;
    while (at < length && text[at] == u' ')
        ++at;
    // In an unsigned number the minus is not skipped, so the loop finds no digit and the call
    // fails.
    bool negative = isSigned && at < length && text[at] == u'-';
    at += negative;
    std::int64_t value = 0;
    bool any = false;
    for (; at < length && text[at] >= u'0' && text[at] <= u'9'; ++at, any = true) {
        value = value * 10 + text[at] - u'0';
        // Checked after each digit, so 64 bits can't overflow. The signed limit is 2147483647, or
        // 2147483648 after a minus.
        if (value > (isSigned ? INT32_MAX + std::int64_t(negative) : std::int64_t(UINT32_MAX)))
            return 0;
    }
    // Digits must reach the end of the text: "12a" fails, and so does "12" with a space behind it.
    // As 0 is also a valid number, `translated` is what tells them apart.
    if (!any || at < length)
        return 0;
    if (translated)
        *translated = TRUE;
    return UINT(negative ? -value : value);
}

BOOL CheckDlgButton(HWND window, int id, UINT check)
{
    HWND control = GetDlgItem(window, id);
    if (control)
        SendMessageW(control, BM_SETCHECK, check, 0);
    return control != nullptr;
}

UINT IsDlgButtonChecked(HWND window, int id)
{
    return UINT(SendDlgItemMessageW(window, id, BM_GETCHECK, 0, 0));
}

BOOL CheckRadioButton(HWND window, int first, int last, int check)
{
    for (HWND child = GetWindow(window, GW_CHILD); child; child = GetWindow(child, GW_HWNDNEXT))
        if (int id = GetDlgCtrlID(child); id >= first && id <= last)
            SendMessageW(child, BM_SETCHECK, id == check, 0);
    return TRUE;
}

BOOL MapDialogRect(HWND window, RECT* rect)
{
    Dialog* dialog = Find(window);
    // Works for windows with an entry alone, since the units are those of the dialog's own font.
    if (!dialog || !rect)
        return FALSE;
    *rect = ToPixels(*rect, dialog->baseUnits);
    return TRUE;
}

LONG GetDialogBaseUnits()
{
    // Those of the system's own font.
    int dpi = int(GetDpiForSystem());
    // 8 by 16 at 96 DPI, thus 12 by 24 at 144. The width is in the low word, where SetUpFont reads
    // it.
    return MAKELONG(MulDiv(8, dpi, 96), MulDiv(16, dpi, 96));
}
