// The desktop's visual style as the library that callers bind by name: the parts of windows, drawn as the system's own
// controls are. A part that isn't here fails, and the caller draws it itself.

#include <algorithm>
#include <array>
#include <string_view>

#include "platform/base/Geometry.h"
#include "platform/controls/Control.h"
#include "platform/system/Modules.h"
#include "platform/system/Settings.h"

namespace platform
{

namespace
{

// The numbering most drawing functions share. Where a part counts its states differently, its
// function translates them or defines its own constant.
enum States { Normal = 1, Hot, Pressed, Disabled, Checked, HotChecked };

constexpr HRESULT NotDrawn = HRESULT(0x80070490); // element not found

// The colors are read anew with each object, so a changed system color shows at the next drawing.
struct Colors {
    COLORREF window = GetSysColor(COLOR_WINDOW), face = GetSysColor(COLOR_3DFACE), shadow = GetSysColor(COLOR_3DSHADOW),
             text = GetSysColor(COLOR_BTNTEXT), dull = GetSysColor(COLOR_GRAYTEXT),
             accent = GetSysColor(COLOR_HIGHLIGHT);
    // Must stay below face and shadow: members are initialized in order of declaration, and this
    // one is mixed from both.
    COLORREF line = Mix(face, shadow, 60);
};

// Positive amounts shrink the rectangle on both sides. Too large an amount turns its edges round,
// so a caller that may get there must test for an empty result.
RECT Inset(RECT rect, int x, int y)
{
    InflateRect(&rect, -x, -y);
    return rect;
}

// Whatever isn't hot, pressed or disabled counts as normal, including Checked, HotChecked and
// unknown numbers. A caller that cares about checking must pass it on separately, as DrawFace
// does.
Mood MoodOf(int state)
{
    return state == Hot        ? Mood::Hot
           : state == Pressed  ? Mood::Pressed
           : state == Disabled ? Mood::Disabled
                               : Mood::Normal;
}

void DrawFace(HDC dc, const RECT& rect, int state)
{
    const FaceColors colors = ButtonColors(MoodOf(state), state == Checked, false);
    Fill(dc, rect, colors.face);
    Outline(dc, rect, colors.border, LineWidth());
}

// What lies under the mouse or is selected, on any ground.
void DrawHighlight(HDC dc, const RECT& rect, int state)
{
    const Colors colors;
    // The usual state leaves the ground untouched, so these parts can lie on any background. Zero
    // is what DrawMenu passes for an item without highlight.
    if (state == Normal || state == 0)
        return;
    if (state == Disabled) {
        Fill(dc, rect, Mix(colors.face, colors.shadow, 12));
        return;
    }
    // Strength rises from hot (12) through checked (20) to pressed or hot and checked (28). The
    // border takes double the strength of its face, so it stands out at each step.
    const int strength = state == Hot ? 12 : state == HotChecked || state == Pressed ? 28 : 20;
    Fill(dc, rect, Mix(colors.window, colors.accent, strength));
    Outline(dc, rect, Mix(colors.window, colors.accent, 2 * strength), LineWidth());
}

// --- The classes. Each draws a part, or answers false.

bool DrawButton(HDC dc, int part, int state, const RECT& rect)
{
    enum { Push = 1, Radio, Check, Group };
    const Colors colors;
    if (part == Push) {
        DrawFace(dc, rect, state);
        return true;
    }
    if (part == Group) {
        Outline(dc, rect, colors.line, LineWidth());
        return true;
    }
    if (part != Radio && part != Check)
        return false;
    // Marks count their states in fours, one group per value, and the order within a group is that
    // of States. State 6 gives value 5 / 4 = 1 and mood 5 % 4 + 1 = 2, which is Hot; states 9 to
    // 12 give value 2.
    const int side = std::min(rect.right - rect.left, rect.bottom - rect.top), value = (state - 1) / 4;
    // The mark is a square as large as the shorter side allows, centered in the rest: in 20 by 13
    // it is 13 wide and starts 3 from the left.
    const int left = (rect.left + rect.right - side) / 2, top = (rect.top + rect.bottom - side) / 2;
    DrawMark(dc, {left, top, left + side, top + side}, MoodOf((state - 1) % 4 + 1), value, part == Radio);
    return true;
}

bool DrawToolBar(HDC dc, int part, int state, const RECT& rect)
{
    enum { Button = 1, DropDown, Split, SplitDropDown, Separator, SeparatorVert };
    const COLORREF line = Colors().line;
    if (part >= Button && part <= SplitDropDown) {
        if (state != Disabled) // its dull image says enough
            DrawHighlight(dc, rect, state);
    } else if (part == Separator) {
        // Separator is an upright line between buttons that stand side by side, and SeparatorVert
        // a level one between stacked buttons. The name tells the direction of the bar, not of the
        // line.
        const int x = (rect.left + rect.right - LineWidth()) / 2, gap = Scaled(2);
        Fill(dc, {x, rect.top + gap, x + LineWidth(), rect.bottom - gap}, line);
    } else if (part == SeparatorVert) {
        const int y = (rect.top + rect.bottom - LineWidth()) / 2, gap = Scaled(2);
        Fill(dc, {rect.left + gap, y, rect.right - gap, y + LineWidth()}, line);
    } else {
        return false;
    }
    return true;
}

bool DrawReBar(HDC dc, int part, int, const RECT& rect)
{
    enum { Back, Gripper, GripperVert };
    const Colors colors;
    if (part == Back) {
        Fill(dc, rect, colors.face);
        return true;
    }
    if (part != Gripper && part != GripperVert)
        return false;
    // Each dot is followed by a gap of its own size. If Scaled(1) is 1, dots are 2 wide and begin
    // every 4.
    const int dot = Scaled(1) + 1, step = 2 * dot;
    // The inset leaves a strip one dot wide, or one pixel more if the halves don't divide evenly,
    // so the loops below draw a single row of dots. A gripper 9 wide with dots of 2 is inset by 3
    // and leaves 3, too little for a second dot.
    const RECT area = part == Gripper ? Inset(rect, (rect.right - rect.left - dot) / 2, Scaled(2))
                                      : Inset(rect, Scaled(2), (rect.bottom - rect.top - dot) / 2);
    for (int y = area.top; y + dot <= area.bottom; y += step)
        for (int x = area.left; x + dot <= area.right; x += step)
            Fill(dc, {x, y, x + dot, y + dot}, colors.shadow);
    return true;
}

bool DrawMenu(HDC dc, int part, int state, const RECT& rect)
{
    enum { Back = 9, BorderLine, Check, CheckBack, Gutter, Item, Separator };
    const Colors colors;
    switch (part) {
    case Back: Fill(dc, rect, GetSysColor(COLOR_MENU)); return true;
    // Answers true without drawing, since false would make DrawThemeBackground fail and the caller
    // draw a gutter of its own.
    case Gutter: return true; // the menu's ground
    // State 1 is the ground of a disabled check mark, any other that of a live one. The mark
    // itself, Check, falls to the default and is left to the caller.
    case CheckBack: DrawHighlight(dc, rect, state == 1 ? int(Disabled) : int(Checked)); return true;
    case Item: // 1 normal, 2 hot, 3 disabled, 4 disabled under the mouse
        DrawHighlight(dc, rect, state == 2 ? int(Hot) : state == 4 ? int(Disabled) : 0);
        return true;
    case Separator: {
        const int y = (rect.top + rect.bottom - LineWidth()) / 2;
        Fill(dc, {rect.left, y, rect.right, y + LineWidth()}, colors.line);
        return true;
    }
    default: return false;
    }
}

bool DrawComboBox(HDC dc, int part, int state, const RECT& rect)
{
    if (part != 1)
        return false;
    const Colors colors;
    // Otherwise only the arrow is drawn, and the field's own ground shows through.
    if (state == Hot || state == Pressed)
        DrawHighlight(dc, rect, state);
    DrawDropArrow(dc, rect, state == Disabled ? colors.dull : colors.text);
    return true;
}

bool DrawEdit(HDC dc, int part, int state, const RECT& rect)
{
    if (part != 1 && (part < 6 || part > 9)) // with and without scroll bars
        return false;
    // State 3 means focus here, while the shared numbering calls it Pressed.
    enum { Focused = 3 };
    Fill(dc, rect, GetSysColor(state == Disabled ? COLOR_3DFACE : COLOR_WINDOW));
    Outline(dc, rect, state == Hot ? Colors().accent : FieldBorder(state != Disabled, state == Focused), LineWidth());
    return true;
}

bool DrawSpin(HDC dc, int part, int state, const RECT& rect)
{
    constexpr std::u16string_view signs = u"5643"; // up, down, right, left
    if (part < 1 || part > 4)
        return false;
    const FaceColors colors = ButtonColors(MoodOf(state), false, false);
    DrawFace(dc, rect, state);
    const int room = std::min(rect.right - rect.left, rect.bottom - rect.top);
    // Parts count from 1 and the signs from 0. The test above keeps the index within the four
    // signs.
    DrawSign(dc, rect, signs[size_t(part) - 1], std::min(Scaled(12), room), colors.text);
    return true;
}

bool DrawHeader(HDC dc, int part, int state, const RECT& rect)
{
    enum { Item = 1, SortArrow = 4 };
    const Colors colors;
    if (part == SortArrow) {
        DrawSign(dc, rect, state == 1 ? u'5' : u'6', Scaled(10), colors.text);
        return true;
    }
    if (part != Item)
        return false;
    // The ground lies between face and window. Pressing tints it by 22, and every other state but
    // Normal by 10.
    const COLORREF ground = Mix(colors.face, colors.window, 50);
    Fill(dc, rect, state == Normal ? ground : Mix(ground, colors.accent, state == Pressed ? 22 : 10));
    // Only the right and bottom edges get a line. Neighbouring items would otherwise show a double
    // line where they meet.
    Fill(dc, {rect.right - LineWidth(), rect.top, rect.right, rect.bottom}, colors.line);
    Fill(dc, {rect.left, rect.bottom - LineWidth(), rect.right, rect.bottom}, colors.line);
    return true;
}

bool DrawTreeView(HDC dc, int part, int state, const RECT& rect)
{
    if (part != 2)
        return false;
    const Colors colors;
    // State 2 is an open branch with its arrow down; any other state points right.
    DrawSign(dc, rect, state == 2 ? u'6' : u'4', Scaled(12), Mix(colors.window, colors.text, 70));
    return true;
}

bool DrawToolTip(HDC dc, int part, int, const RECT& rect)
{
    if (part != 1)
        return false;
    const Colors colors;
    // The ground is the window color, and GetThemeColor answers with the matching window text
    // color for this class.
    Fill(dc, rect, colors.window);
    Outline(dc, rect, colors.line, LineWidth());
    return true;
}

bool DrawProgress(HDC dc, int part, int state, const RECT& rect)
{
    enum { Bar = 1, BarVert, Chunk, ChunkVert, Filled, FilledVert, Frame = 11, FrameVert = 12 };
    const Colors colors;
    if (part == Bar || part == BarVert || part == Frame || part == FrameVert) {
        Fill(dc, rect, Mix(colors.face, colors.shadow, 20));
        Outline(dc, rect, colors.line, LineWidth());
        return true;
    }
    // Parts 3 to 6 are the moving fill, level and upright. Numbers between these and the frame at
    // 11 aren't drawn.
    if (part < Chunk || part > FilledVert)
        return false;
    constexpr COLORREF error = RGB(218, 38, 38), paused = RGB(218, 178, 38);
    // The fill stays inside the border that the bar has drawn. At the start of progress it may be
    // too narrow for that: 2 pixels less a line of 1 on each side leave nothing, and the fill is
    // skipped.
    const RECT inside = Inset(rect, LineWidth(), LineWidth());
    // States 2 and 3 report an error and a pause in fixed colors; the rest follows the system's
    // accent.
    if (!IsRectEmpty(&inside))
        Fill(dc, inside, state == 2 ? error : state == 3 ? paused : colors.accent);
    return true;
}

bool DrawTrackBar(HDC dc, int part, int state, const RECT& rect)
{
    enum { Track = 1, TrackVert, Thumb, ThumbLast = 8 };
    // Thumbs have a focus state at 4, which pushes disabled to 5, so the shared Disabled must not
    // be used here. State 4 itself looks like the normal thumb.
    constexpr int ThumbDisabled = 5; // after the one with the focus
    const Colors colors;
    if (part == Track || part == TrackVert) {
        Fill(dc, rect, Mix(colors.face, colors.shadow, 30));
        Outline(dc, rect, colors.line, LineWidth());
        return true;
    }
    // All six thumb shapes, parts 3 to 8, are drawn as the same plain block.
    if (part < Thumb || part > ThumbLast)
        return false;
    Fill(dc, rect,
         state == Hot             ? Mix(colors.accent, colors.text, 45)
         : state == Pressed       ? Mix(colors.face, colors.shadow, 90)
         : state == ThumbDisabled ? colors.line
                                  : colors.accent);
    return true;
}

bool DrawScrollBar(HDC dc, int part, int state, const RECT& rect)
{
    enum { Arrow = 1, Thumb, ThumbVert, TrackFirst, TrackLast = 7, GripperLast = 9, SizeBox = 10 };
    const Colors colors;
    // The part's resting strength is raised by 25 under the mouse and by 60 when pressed. For a
    // thumb resting at 40 that makes 65 and 100; a disabled part falls back to the plain face.
    const auto shade = [&](int state, int normal) {
        return Mix(colors.face, colors.shadow,
                   state == Hot        ? normal + 25
                   : state == Pressed  ? normal + 60
                   : state == Disabled ? 0
                                       : normal);
    };
    if (part == Arrow) {
        // Arrow states run in fours, one group per direction: up, down, left, right. State 7 gives
        // mood 6 % 4 + 1 = 3, pressed, and direction 6 / 4 = 1, down. The clamp keeps the index
        // inside the four signs for numbers past 16.
        const int mood = (state - 1) % 4 + 1, direction = std::clamp((state - 1) / 4, 0, 3);
        Fill(dc, rect, shade(mood, 0));
        const int room = std::min(rect.right - rect.left, rect.bottom - rect.top);
        DrawSign(dc, rect, u"5634"[direction], std::min(Scaled(12), room),
                 mood == Disabled ? colors.dull : colors.text);
    } else if (part == Thumb || part == ThumbVert) {
        Fill(dc, rect, shade(state, 40));
    } else if (part >= TrackFirst && part <= TrackLast) {
        // The track reacts only to being pressed, with a strength of 60, and not to the mouse
        // passing over it.
        Fill(dc, rect, state == Pressed ? shade(state, 0) : colors.face);
    } else if (part == SizeBox) {
        const int size = std::min(rect.right - rect.left, rect.bottom - rect.top);
        DrawSign(dc, rect, state == 2 ? u'x' : u'o', size, colors.shadow);
    } else {
        // Grippers, parts 8 and 9, count as drawn though nothing is painted, so the caller adds
        // none. Any other number is refused.
        return part > TrackLast && part <= GripperLast; // thumbs are plain
    }
    return true;
}

bool DrawStatus(HDC dc, int part, int, const RECT& rect)
{
    enum { Back, Pane, GripperPane, Gripper };
    const Colors colors;
    if (part == Back)
        Fill(dc, rect, colors.face);
    else if (part == Pane)
        Fill(dc, {rect.right - LineWidth(), rect.top + Scaled(2), rect.right, rect.bottom - Scaled(2)}, colors.line);
    else if (part == Gripper)
        DrawSign(dc, rect, u'o', std::min(rect.right - rect.left, rect.bottom - rect.top), colors.shadow);
    else
        return false;
    return true;
}

bool DrawTab(HDC dc, int part, int state, const RECT& rect)
{
    enum { Item = 1, ItemLast = 8, Page };
    const Colors colors;
    if (part == Page) {
        Fill(dc, rect, colors.face);
        // The page is closed by a line at the bottom only, while each tab gets a full outline.
        Fill(dc, {rect.left, rect.bottom - LineWidth(), rect.right, rect.bottom}, colors.line);
        return true;
    }
    if (part < Item || part > ItemLast)
        return false;
    // State 3 is the selected tab, not a pressed one. It takes the window color to stand out from
    // the tabs beside it.
    enum { Selected = 3 };
    Fill(dc, rect,
         state == Selected ? colors.window
         : state == Hot    ? Mix(colors.window, colors.accent, 12)
                           : Mix(colors.face, colors.shadow, 6));
    Outline(dc, rect, colors.line, LineWidth());
    return true;
}

bool DrawWindow(HDC dc, int part, int state, const RECT& rect)
{
    enum { Caption = 1, SmallCaption, FrameLeft = 7, FrameBottom = 9 };
    const Colors colors;
    if (part == Caption || part == SmallCaption || (part >= FrameLeft && part <= FrameBottom)) {
        // Any state but 1 gives the inactive caption, for frames as well as title bars.
        constexpr int Active = 1;
        Fill(dc, rect, GetSysColor(state == Active ? COLOR_ACTIVECAPTION : COLOR_INACTIVECAPTION));
        return true;
    }
    // Minimize, maximize, close, restore and help; the close button has a small form, and all have one for documents.
    struct Button {
        int part;
        char16_t sign;
    };
    constexpr Button buttons[] = {{15, u'0'}, {16, u'0'}, {17, u'1'}, {18, u'r'}, {19, u'r'},
                                  {20, u'r'}, {21, u'2'}, {22, u'2'}, {23, u's'}, {24, u's'}};
    // Looks the part up by its number, so a new button needs only a row in the table, with r as
    // the sign that selects the red treatment.
    const auto found = std::ranges::find(buttons, part, &Button::part);
    if (found == std::end(buttons))
        return false;
    const bool closes = found->sign == u'r', lit = state == Hot || state == Pressed;
    constexpr COLORREF red = RGB(232, 17, 35), white = RGB(255, 255, 255);
    // At rest and when disabled no ground is filled, so the caption beneath stays visible and only
    // the sign is drawn over it.
    if (lit)
        Fill(dc, rect,
             closes ? (state == Hot ? red : Mix(red, white, 40))
                    : Mix(colors.face, colors.shadow, state == Hot ? 25 : 50));
    const int room = std::min(rect.right - rect.left, rect.bottom - rect.top);
    // White is used only on the red ground of a lit close button. Everywhere else the sign follows
    // the button text color or its dull form.
    DrawSign(dc, rect, found->sign, std::min(Scaled(14), room),
             lit && closes       ? white
             : state == Disabled ? colors.dull
                                 : colors.text);
    return true;
}

bool DrawExplorerBar(HDC dc, int part, int, const RECT& rect)
{
    enum { NormalHead = 8 };
    // The only part drawn here is the head, as a plain band in the line color; other parts are
    // left to the caller.
    if (part == NormalHead)
        Fill(dc, rect, Colors().line);
    return part == NormalHead;
}

bool DrawTaskDialog(HDC dc, int part, int state, const RECT& rect)
{
    enum { ExpandButton = 13, Collapsed = 3 }; // 1 to 3 are open
    if (part != ExpandButton)
        return false;
    const Colors colors;
    Outline(dc, rect, colors.line, LineWidth());
    // States up to 3 get the up arrow and those from 4 on the down arrow, whatever their mood.
    DrawSign(dc, rect, state <= Collapsed ? u'5' : u'6', Scaled(12), colors.text);
    return true;
}

struct StyleClass {
    std::u16string_view name;
    // False means that the part is unknown. DrawThemeBackground turns that into NotDrawn, which
    // tells the caller to draw for itself.
    bool (*draw)(HDC, int part, int state, const RECT&);
};

// A class's place here is its handle less one, so MENU, the fourth, has handle 4. FindStyle and
// OpenThemeData both rest on this order, and the table is constant so that handles stay valid.
constexpr StyleClass Classes[] = {
    {u"BUTTON", &DrawButton},       {u"TOOLBAR", &DrawToolBar},         {u"REBAR", &DrawReBar},
    {u"MENU", &DrawMenu},           {u"COMBOBOX", &DrawComboBox},       {u"EDIT", &DrawEdit},
    {u"SPIN", &DrawSpin},           {u"HEADER", &DrawHeader},           {u"TREEVIEW", &DrawTreeView},
    {u"TOOLTIP", &DrawToolTip},     {u"PROGRESS", &DrawProgress},       {u"TRACKBAR", &DrawTrackBar},
    {u"SCROLLBAR", &DrawScrollBar}, {u"STATUS", &DrawStatus},           {u"TAB", &DrawTab},
    {u"WINDOW", &DrawWindow},       {u"EXPLORERBAR", &DrawExplorerBar}, {u"TASKDIALOG", &DrawTaskDialog},
};

// --- The library's functions. A handle is the class's place in the table, counted from 1.

const StyleClass* FindStyle(HTHEME theme)
{
    const size_t place = reinterpret_cast<size_t>(theme);
    // A null handle is place 0 and fails the first test, and numbers past the end fail the second.
    // The handle is never followed as a pointer.
    return place >= 1 && place <= std::size(Classes) ? &Classes[place - 1] : nullptr;
}

HTHEME OpenThemeData(HWND, LPCWSTR className)
{
    // A null name is caught before a string view is made from it, which would read through the
    // pointer. An unknown name gives a null handle, the usual sign that a class has no style.
    const auto found =
        className ? std::ranges::find(Classes, std::u16string_view(className), &StyleClass::name) : std::end(Classes);
    // One is added so that the first class doesn't get the null handle that means failure.
    return found == std::end(Classes) ? nullptr : reinterpret_cast<HTHEME>(size_t(found - Classes) + 1);
}

HTHEME OpenThemeDataForDpi(HWND window, LPCWSTR className, UINT)
{
    // The requested resolution isn't used: sizes come from Scaled and LineWidth at the time of
    // drawing.
    return OpenThemeData(window, className);
}

HRESULT CloseThemeData(HTHEME theme)
{
    // Handles own nothing, so there is nothing to free and closing merely checks the number.
    return FindStyle(theme) ? S_OK : E_INVALIDARG;
}

HRESULT DrawThemeBackground(HTHEME theme, HDC dc, int part, int state, const RECT* rect, const RECT* clip)
{
    const StyleClass* style = FindStyle(theme);
    // A bad handle is reported before a missing rectangle, so E_POINTER implies that the handle
    // was good.
    if (!style || !rect)
        return style ? E_POINTER : E_INVALIDARG;
    // Saving the context undoes the clipping below and whatever the drawing function changes in
    // it. RestoreDC must be reached for refused parts too, or the caller's context would stay
    // clipped.
    const int saved = SaveDC(dc);
    if (clip)
        IntersectClipRect(dc, clip->left, clip->top, clip->right, clip->bottom);
    const bool drawn = style->draw(dc, part, state, *rect);
    RestoreDC(dc, saved);
    return drawn ? S_OK : NotDrawn;
}

HRESULT GetThemeColor(HTHEME theme, int, int state, int property, COLORREF* color)
{
    // The numbers are those that callers pass as property ids, so they must not be renumbered.
    enum { BorderColor = 3801, FillColor, TextColor, EdgeFill = 3808, FillHint = 3821 };
    const StyleClass* style = FindStyle(theme);
    if (!style || !color)
        return style ? E_POINTER : E_INVALIDARG;
    const Colors colors;
    // Colors are given for chosen pairs of class and property, whatever the part. Any other pair
    // fails and leaves the caller's variable unwritten.
    if (property == TextColor && (style->name == u"TOOLBAR" || style->name == u"TAB" || style->name == u"MENU"))
        *color = state == Disabled ? colors.dull : colors.text;
    else if (property == TextColor && style->name == u"TOOLTIP")
        *color = GetSysColor(COLOR_WINDOWTEXT);
    else if (property == FillHint && style->name == u"PROGRESS")
        *color = colors.accent;
    else if (property == BorderColor && style->name == u"COMBOBOX")
        *color = FieldBorder(true, false);
    else if (property == FillColor && style->name == u"COMBOBOX")
        *color = colors.window;
    else if (property == EdgeFill && style->name == u"TAB")
        *color = colors.line;
    else
        return NotDrawn;
    return S_OK;
}

COLORREF GetThemeSysColor(HTHEME, int index)
{
    return GetSysColor(index);
}

HRESULT GetThemePartSize(HTHEME theme, HDC, int part, int, const RECT*, int, SIZE* size)
{
    const StyleClass* style = FindStyle(theme);
    // Only the radio button and check box have a size of their own, a square of 13 before scaling.
    // Bad arguments get the same NotDrawn as parts without a size.
    if (!style || !size || style->name != u"BUTTON" || (part != 2 && part != 3))
        return NotDrawn;
    *size = {Scaled(13), Scaled(13)};
    return S_OK;
}

HRESULT GetThemeBackgroundRegion(HTHEME theme, HDC, int, int, const RECT* rect, HRGN* region)
{
    // The shapes drawn here fill their rectangles, so the region is simply the whole rectangle.
    // The caller owns it and has to delete it.
    if (!FindStyle(theme) || !rect || !region)
        return NotDrawn;
    *region = CreateRectRgn(rect->left, rect->top, rect->right, rect->bottom);
    return S_OK;
}

// Ties each function to the name under which callers look it up. A function without an entry here
// can't be found by name.
const ModuleFunctions library(u"UxTheme.dll", {{"OpenThemeData", &OpenThemeData},
                                               {"OpenThemeDataForDpi", &OpenThemeDataForDpi},
                                               {"CloseThemeData", &CloseThemeData},
                                               {"DrawThemeBackground", &DrawThemeBackground},
                                               {"GetThemeColor", &GetThemeColor},
                                               {"GetThemeSysColor", &GetThemeSysColor},
                                               {"GetThemePartSize", &GetThemePartSize},
                                               {"GetThemeBackgroundRegion", &GetThemeBackgroundRegion}});

}

}
