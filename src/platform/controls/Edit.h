#pragma once
// "Edit": a line of text, or many, to type into.

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "platform/controls/Control.h"
#include "platform/controls/StandardControls.h"
#include "platform/user/ScrollBars.h"

namespace platform
{

struct UnitPlace;

class Edit : public Control
{
public:
    explicit Edit(HWND window) : Control(window) {}
    LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam) override;

protected:
    // A line as it stands in the window. Its characters from `start` to `start + length`; then a line break, or none
    // where it was wrapped, up to `end`.
    struct Line {
        int start = 0;
        int length = 0;
        int end = 0;
        int width = 0;
        bool isBroken = false;    // by a line break of the text
        bool isFromRight = false; // as its paragraph begins
    };
    enum class By { Program, Typing, User };

    // --- Kind
    bool IsMultiLine() const { return Has(ES_MULTILINE); }
    bool IsReadOnly() const { return Has(ES_READONLY); }
    bool HasHorzBar() const { return Has(WS_HSCROLL) || HasScrollBarElsewhere(m_window, SB_HORZ); }
    bool Wraps() const { return IsMultiLine() && !Has(ES_AUTOHSCROLL) && !HasHorzBar(); }
    bool IsSecret() const { return m_secretSign && !IsMultiLine(); }
    int Length() const { return int(m_text.size()); }

    // --- Text (EditText.cpp)
    void SetText(LPCWSTR text);
    void Exchange(int start, int end, std::u16string_view text); // and lays out what it changes
    bool Change(int start, int end, std::u16string_view text, By by);
    bool Fits(size_t linesBefore) const;
    void Remember(int start, std::u16string_view removed, int inserted, By by);
    void Undo();
    void Announce();
    bool Insert(std::u16string_view text, By by); // in the place of the selection
    std::u16string Filtered(std::u16string_view text) const;
    void Erase(int from, int to);
    void Cut();
    void Copy() const;
    void Paste();
    int NextCharacter(int position) const;
    int PreviousCharacter(int position) const;
    int EndOfWord(int position) const; // that stands there
    int NextWord(int position) const;
    int PreviousWord(int position) const;

    // --- Selection
    int SelectionStart() const { return std::min(m_anchor, m_caret); }
    int SelectionEnd() const { return std::max(m_anchor, m_caret); }
    bool HasSelection() const { return m_anchor != m_caret; }
    void Select(int anchor, int caret);
    void MoveCaret(int position, bool extends);

    // --- Lines and places (EditLayout.cpp)
    class Meter;
    void LayOut();
    void WrapAgain(); // in another width or font: what is being read stays in view
    std::vector<Line> Break(const Meter& meter, int start, int end, bool isLast) const;
    int LineOf(int position) const;
    RECT TextRect() const;
    int PageLines() const;
    int NextTab(int x) const;
    std::vector<int> Edges(const Meter& meter, int start, int length) const;
    bool ReadsFromRight(const Line& line) const;
    std::vector<UnitPlace> MixedPlaces(const Meter& meter, const Line& line) const; // none: all runs to the right
    DWORD Alignment() const;
    int LeftOf(const Line& line) const;
    POINT PlaceOf(int position) const;
    int PositionAt(POINT point) const;
    int PositionInLine(int line, int x) const;
    void UpdateCaret();
    void ShowCaretPlace();
    void SetScroll(int topLine, int left);
    void UpdateBars();
    void Scroll(int bar, int code, int position = 0);
    void SetFont(HFONT font);
    void SetMargins(UINT which, int left, int right);

    // --- Input (EditInput.cpp)
    LRESULT HandleInput(UINT message, WPARAM wParam, LPARAM lParam);
    LRESULT DialogCode(const MSG* message) const;
    bool PassKeyToCombo(UINT message, WPARAM wParam, LPARAM lParam);
    bool PressKey(WPARAM key);
    void MoveLines(int lines, bool extends);
    void TypeCharacter(char16_t character);
    void Command(UINT message); // as a message, which those who subclass the edit can change
    void PressMouse(POINT point, bool extends, bool isDouble);
    void DragMouse(POINT point);
    void OpenMenu(LPARAM place);
    bool TurnWheel(int delta);
    void GotFocus();
    void LostFocus(HWND next);

    // --- Messages (Edit.cpp)
    LRESULT HandleEdit(UINT message, WPARAM wParam, LPARAM lParam);
    LRESULT GetSelection(int* start, int* end) const;
    int LineLengthAt(int position) const;
    LRESULT CopyLine(int line, LPWSTR buffer) const;
    void ShowBalloon(const EDITBALLOONTIP* tip);
    void HideBalloon();

    // --- Painting
    void Paint(HDC dc, const RECT& client) override;
    virtual HBRUSH ChooseColors(HDC dc); // of the text, and the answer is the ground
    void DrawLine(HDC dc, const Meter& meter, const Line& line, int y, COLORREF color, const RECT& clip) const;

    std::u16string m_text;
    std::vector<Line> m_lines{Line()};
    int m_anchor = 0;
    int m_caret = 0;
    int m_wantedX = -1;     // where the caret goes up and down
    int m_top = 0;          // the first line in sight
    int m_keptTop = -1;     // where it began when lines were first wrapped again; -1: it has moved since
    int m_page = 1;         // lines that there was room for then
    bool m_isShown = false; // since the text was set; before, a program may have chosen the line at the top
    int m_left = 0;         // pixels scrolled away
    UINT m_limit = 30000;
    bool m_isModified = false;
    char16_t m_secretSign = 0;
    char16_t m_firstHalf = 0; // of a character that comes in two
    std::u16string m_cue;
    bool m_cueStays = false; // with the focus

    struct Step {
        int start = 0;
        int inserted = 0;
        std::u16string removed;
    };
    Step m_undo;
    bool m_canUndo = false;
    bool m_isTyping = false; // the next character belongs to the same step

    int m_lineHeight = 1;
    int m_average = 1; // width of a character
    int m_leftMargin = 0;
    int m_rightMargin = 0;
    RECT m_rect{}; // as set by the caller; empty: the client area
    std::vector<int> m_tabs;

    bool m_isDragging = false;
    int m_wordStart = -1; // of the word that a double click took
    int m_wordEnd = -1;
    int m_wheel = 0;
    HWND m_balloon = nullptr;
};

}
