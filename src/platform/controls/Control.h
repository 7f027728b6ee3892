#pragma once
// What stands behind a control's window, and what all controls do alike. For the sources of this folder.

#include <memory>
#include <string>
#include <string_view>

#include "platform/gdi/DeviceContext.h"
#include "platform/gdi/Text.h"
#include "platform/user/Windows.h"

namespace platform
{

// One object a window. It lives until the message in work is done, even if a notification destroys the window:
// calls with the dead handle then fail quietly. Styles are read from the window at each use, since callers change
// them at any time.
class Control
{
public:
    explicit Control(HWND window) : m_window(window) {}
    virtual ~Control() = default;
    Control(const Control&) = delete;

    // Ends with the base's answer for what it leaves.
    virtual LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam);

protected:
    // The whole client area, on any device context. Its state is restored afterwards.
    virtual void Paint(HDC dc, const RECT& client) = 0;

    virtual HWND Parent() const { return GetParent(m_window); } // who gets the notifications
    DWORD Style() const { return DWORD(GetWindowLongPtrW(m_window, GWL_STYLE)); }
    bool Has(DWORD style) const { return (Style() & style) == style; }
    bool HasEx(DWORD style) const { return (DWORD(GetWindowLongPtrW(m_window, GWL_EXSTYLE)) & style) == style; }
    bool IsAlive() const { return IsWindow(m_window); }
    bool IsEnabled() const { return !Has(WS_DISABLED); }
    bool HasFocus() const { return GetFocus() == m_window; }
    static bool IsKeyHeld(int key) { return GetKeyState(key) < 0; }
    // When the mouse presses. False if that is over: whoever lost the focus has closed all, or asked something.
    bool TakeFocus(HWND target) const;
    RECT Client() const;
    RECT ClientWithoutBars() const; // as large as it would be then
    TEXTMETRIC FontMetrics() const;
    std::u16string Text() const; // as WM_GETTEXT tells it
    UINT HiddenCues() const { return UINT(SendMessageW(m_window, WM_QUERYUISTATE, 0, 0)); }

    // With its ground, which some controls draw apart.
    void Redraw(const RECT* rect = nullptr)
    {
        m_showsGround ? RedrawGround() : void(InvalidateRect(m_window, rect, TRUE));
    }
    void RedrawFrame() { RedrawWindow(m_window, nullptr, nullptr, RDW_FRAME | RDW_ERASE | RDW_INVALIDATE); }
    void RedrawGround();        // of controls that show what lies under them: the parent's
    void EraseAsParent(HDC dc); // its ground shines through
    void EraseUpdate();         // before it is painted, also where the caller wanted no erasing
    // The border of a field, after the default WM_NCPAINT.
    void PaintFieldFrame() { PaintFieldFrame(HasFocus()); }
    void PaintFieldFrame(bool hasFocus);
    virtual LRESULT Notify(int code); // WM_COMMAND to the parent
    void TellReaders(DWORD event) const;
    // Lets the parent choose colours; the answer is the background's brush. Where that paints nothing, the parent's
    // ground is there afterwards, unless others stand on it.
    HBRUSH AskColors(HDC dc, UINT message, bool isAlone = true);

    const HWND m_window;
    HFONT m_font = nullptr; // the caller's; without one the device context keeps its own

private:
    bool m_showsGround = false; // the parent gave a brush that paints nothing
};

// The procedure of the class whose windows have a T behind them. It needs sizeof(void*) of window data.
LRESULT HandleControl(HWND window, UINT message, WPARAM wParam, LPARAM lParam,
                      std::shared_ptr<Control> (*make)(HWND window));
template <class T>
LRESULT CALLBACK ControlProcedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    return HandleControl(window, message, wParam, lParam,
                         [](HWND window) -> std::shared_ptr<Control> { return std::make_shared<T>(window); });
}

// Of the edit control in a combo box: it hands over the keys that move in the list.
constexpr DWORD ES_COMBO = 0x0200;

// What lists, trees and their headers write with until they get a font.
HFONT IconTitleFont();
// When the resolution changes, the one that was in force is gone: who had it gets its successor.
bool TakeNewTitleFont(HWND control, HFONT font);
// The boxes of lists and trees, clear and checked; trees count from 1.
HIMAGELIST CreateCheckImages(int first);

// --- The plain look

int Scaled(int pixels); // from 96 DPI
COLORREF Mix(COLORREF a, COLORREF b, int percentOfB);
void Outline(HDC dc, const RECT& rect, COLORREF color, int width);
int LineWidth(); // of borders

enum class Mood { Normal, Hot, Pressed, Disabled };
struct FaceColors {
    COLORREF face, border, text;
};
FaceColors ButtonColors(Mood mood, bool isDefault, bool isChecked);
COLORREF FieldBorder(bool isEnabled, bool hasFocus);
// Of check boxes and radio buttons; `check` is BST_.
void DrawMark(HDC dc, const RECT& box, Mood mood, int check, bool isRadio);
// A sign of the system's symbol face, in the middle of a rectangle.
void DrawSign(HDC dc, const RECT& rect, char16_t sign, int size, COLORREF color);
void DrawDropArrow(HDC dc, const RECT& rect, COLORREF color); // the one of the scroll bars
// The focus mark inside a control.
void DrawFocus(HDC dc, const RECT& rect);

}
