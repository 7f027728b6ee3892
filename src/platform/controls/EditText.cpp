// What happens to the text of an edit control.
#include <algorithm>
#include <utility>

#include "platform/base/Memory.h"
#include "platform/base/String.h"
#include "platform/com/Accessibility.h"
#include "platform/com/Clipboard.h"
#include "platform/controls/Edit.h"
#include "platform/system/Sound.h"

namespace platform
{

namespace
{

bool IsLowSurrogate(char16_t character)
{
    return character >= 0xDC00 && character <= 0xDFFF;
}

// What stands on or in the character before it, and so has no place of its own.
bool IsMark(char16_t character)
{
    return (character >= 0x0300 && character <= 0x036F) || (character >= 0x20D0 && character <= 0x20FF) ||
           (character >= 0xFE00 && character <= 0xFE0F) || character == 0x200D;
}

enum class Kind { Space, Word, Sign };

bool IsDigit(char16_t character)
{
    return character >= u'0' && character <= u'9';
}

// What stands between two digits belongs to their number: who double-clicks a price takes all of it.
Kind KindOf(const std::u16string& text, int position)
{
    const size_t at = size_t(position);
    const char16_t character = text[at];
    if (character <= u' ' || character == 0xA0 || character == 0x3000)
        return Kind::Space;
    if (character == u'.' || character == u',')
        return at > 0 && IsDigit(text[at - 1]) && IsDigit(text[at + 1]) ? Kind::Word : Kind::Sign;
    bool isWord = character == u'_' || character >= 0x80 || IsDigit(character) ||
                  (character >= u'A' && character <= u'Z') || (character >= u'a' && character <= u'z');
    return isWord ? Kind::Word : Kind::Sign;
}

void PutOnClipboard(HWND owner, std::u16string_view text)
{
    if (!OpenClipboard(owner))
        return;
    EmptyClipboard();
    HGLOBAL memory = GlobalAlloc(GMEM_MOVEABLE, (text.size() + 1) * sizeof(char16_t));
    auto* copy = static_cast<char16_t*>(GlobalLock(memory));
    copy[text.copy(copy, text.size())] = 0;
    GlobalUnlock(memory);
    SetClipboardData(CF_UNICODETEXT, memory);
    CloseClipboard();
}

std::u16string TakeFromClipboard(HWND owner)
{
    if (!OpenClipboard(owner))
        return {};
    std::u16string text;
    HGLOBAL memory = GetClipboardData(CF_UNICODETEXT);
    if (auto* data = memory ? static_cast<const char16_t*>(GlobalLock(memory)) : nullptr) {
        text.assign(data, GlobalSize(memory) / sizeof(char16_t));
        text.resize(std::min(text.find(u'\0'), text.size()));
        GlobalUnlock(memory);
    }
    CloseClipboard();
    return text;
}

}

// --- Characters and words

int Edit::NextCharacter(int position) const
{
    if (position >= Length())
        return Length();
    if (m_text[size_t(position)] == u'\r' && position + 1 < Length() && m_text[size_t(position) + 1] == u'\n')
        return position + 2;
    ++position;
    while (position < Length() && (IsLowSurrogate(m_text[size_t(position)]) || IsMark(m_text[size_t(position)])))
        ++position;
    return position;
}

int Edit::PreviousCharacter(int position) const
{
    if (position <= 0)
        return 0;
    --position;
    if (position > 0 && m_text[size_t(position)] == u'\n' && m_text[size_t(position) - 1] == u'\r')
        return position - 1;
    while (position > 0 && (IsLowSurrogate(m_text[size_t(position)]) || IsMark(m_text[size_t(position)])))
        --position;
    return position;
}

int Edit::EndOfWord(int position) const
{
    if (IsSecret() || position >= Length())
        return Length();
    const Kind kind = KindOf(m_text, position);
    while (position < Length() && KindOf(m_text, position) == kind)
        ++position;
    return position;
}

int Edit::NextWord(int position) const
{
    if (IsSecret())
        return Length();
    if (position < Length() && KindOf(m_text, position) != Kind::Space)
        position = EndOfWord(position);
    while (position < Length() && KindOf(m_text, position) == Kind::Space)
        ++position;
    return position;
}

int Edit::PreviousWord(int position) const
{
    if (IsSecret())
        return 0;
    while (position > 0 && KindOf(m_text, position - 1) == Kind::Space)
        --position;
    if (position > 0) {
        Kind kind = KindOf(m_text, position - 1);
        while (position > 0 && KindOf(m_text, position - 1) == kind)
            --position;
    }
    return position;
}

// --- Changes

void Edit::SetText(LPCWSTR text)
{
    m_text = text ? text : u"";
    m_anchor = m_caret = m_top = m_left = 0;
    m_wantedX = m_keptTop = -1;
    m_isModified = m_canUndo = m_isTyping = m_isShown = false;
    LayOut();
    if (!IsMultiLine() && ReadsFromRight(m_lines[0]))
        ShowCaretPlace(); // where the text begins
    UpdateBars();
    UpdateCaret();
    Redraw();
    TellReaders(EVENT_OBJECT_VALUECHANGE);
}

bool Edit::Fits(size_t linesBefore) const
{
    DWORD style = Style();
    RECT rect = TextRect();
    if (!IsMultiLine())
        return style & ES_AUTOHSCROLL || m_lines[0].width <= rect.right - rect.left;
    return style & (ES_AUTOVSCROLL | WS_VSCROLL) || m_lines.size() <= linesBefore || int(m_lines.size()) <= PageLines();
}

// A change that the user can take back. Answers whether there was room for it.
bool Edit::Change(int start, int end, std::u16string_view text, By by)
{
    std::u16string removed = m_text.substr(size_t(start), size_t(end - start));
    size_t lines = m_lines.size();
    Exchange(start, end, text);
    if (by != By::Program && text.size() > removed.size() && !Fits(lines)) {
        Exchange(start, start + int(text.size()), removed);
        MessageBeep(0);
        Notify(EN_MAXTEXT);
        return false;
    }
    Remember(start, removed, int(text.size()), by);
    m_anchor = m_caret = start + int(text.size());
    m_isModified = true;
    Announce();
    return true;
}

// What is typed or erased in one go is taken back in one go.
void Edit::Remember(int start, std::u16string_view removed, int inserted, By by)
{
    bool goesOn = m_canUndo && m_isTyping && by == By::Typing;
    m_isTyping = by == By::Typing;
    if (goesOn && inserted && removed.empty() && start == m_undo.start + m_undo.inserted) {
        m_undo.inserted += inserted;
        return;
    }
    if (goesOn && !inserted && !m_undo.inserted) {
        if (start + int(removed.size()) == m_undo.start) { // backwards
            m_undo.start = start;
            m_undo.removed.insert(0, removed);
            return;
        }
        if (start == m_undo.start) {
            m_undo.removed += removed;
            return;
        }
    }
    m_undo = {start, inserted, std::u16string(removed)};
    m_canUndo = true;
}

// Twice restores what was undone.
void Edit::Undo()
{
    if (!m_canUndo || IsReadOnly())
        return;
    Step step = std::exchange(m_undo, {});
    std::u16string removed = m_text.substr(size_t(step.start), size_t(step.inserted));
    Exchange(step.start, step.start + step.inserted, step.removed);
    m_undo = {step.start, int(step.removed.size()), std::move(removed)};
    m_isTyping = false;
    m_anchor = step.start;
    m_caret = step.start + int(step.removed.size());
    m_isModified = true;
    Announce();
}

void Edit::Announce()
{
    m_wantedX = -1;
    HideBalloon();
    Notify(EN_UPDATE);
    if (!IsAlive())
        return;
    UpdateBars();
    ShowCaretPlace();
    Redraw();
    TellReaders(EVENT_OBJECT_VALUECHANGE);
    TellReaders(EVENT_OBJECT_TEXTSELECTIONCHANGED);
    Notify(EN_CHANGE);
}

// As the styles allow it: capitals, digits, one line.
std::u16string Edit::Filtered(std::u16string_view text) const
{
    std::u16string result;
    for (size_t index = 0; index < text.size(); ++index) {
        char16_t character = text[index];
        bool isBreak = character == u'\n' || character == u'\r';
        if (isBreak && !IsMultiLine())
            break;
        if (isBreak) {
            if (character == u'\r' && index + 1 < text.size() && text[index + 1] == u'\n')
                ++index;
            result += u"\r\n";
        } else if (character) {
            result += character;
        }
    }
    if (Has(ES_UPPERCASE))
        CharUpperBuffW(result.data(), DWORD(result.size()));
    else if (Has(ES_LOWERCASE))
        CharLowerBuffW(result.data(), DWORD(result.size()));
    return result;
}

bool Edit::Insert(std::u16string_view text, By by)
{
    std::u16string wanted = Filtered(text);
    int start = SelectionStart(), end = SelectionEnd();
    size_t rest = m_text.size() - size_t(end - start);
    size_t room = m_limit > rest ? m_limit - rest : 0;
    bool isCut = wanted.size() > room;
    if (isCut)
        wanted.resize(room && IsLowSurrogate(wanted[room]) ? room - 1 : room);
    bool isDone = (!wanted.empty() || start != end) && (!isCut || !wanted.empty()) && Change(start, end, wanted, by);
    if (isCut && IsAlive()) {
        MessageBeep(0);
        Notify(EN_MAXTEXT);
    }
    return isDone;
}

void Edit::Erase(int from, int to)
{
    if (IsReadOnly() || from == to)
        return;
    Change(std::min(from, to), std::max(from, to), {}, By::Typing);
}

void Edit::Copy() const
{
    if (IsSecret())
        MessageBeep(0);
    else if (HasSelection())
        PutOnClipboard(m_window, std::u16string_view(m_text).substr(size_t(SelectionStart()),
                                                                    size_t(SelectionEnd() - SelectionStart())));
}

void Edit::Cut()
{
    Copy();
    if (HasSelection() && !IsReadOnly() && !IsSecret())
        Change(SelectionStart(), SelectionEnd(), {}, By::User);
}

void Edit::Paste()
{
    if (IsReadOnly())
        return;
    std::u16string text = TakeFromClipboard(m_window);
    if (Has(ES_NUMBER) &&
        !std::ranges::all_of(text, [](char16_t character) { return character >= u'0' && character <= u'9'; }))
        MessageBeep(0);
    else if (!text.empty())
        Insert(text, By::User);
}

}
