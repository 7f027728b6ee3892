#pragma once
// The text of an editor: UTF-16 with single line feeds. Characters and line feeds are kept on both sides of a gap that
// stands where the last change was, so that typing costs the same in a large text as in a small one.

#include <memory>
#include <string_view>
#include <vector>

#include "platform/platform.h"

class CZynEditText
{
public:
    int GetLength() const { return m_nLength; }
    bool IsEmpty() const { return m_nLength == 0; }
    // No check: the offset lies in [0, length).
    char16_t GetAt(int offset) const { return m_pBuffer[offset < m_nGap ? offset : offset + GapSize()]; }
    char16_t operator[](int offset) const { return GetAt(offset); }
    CString Mid(int offset, int count) const; // clipped to the text
    CString GetText() const { return Mid(0, m_nLength); }
    void Copy(int offset, int count, char16_t* target) const; // the range lies in the text
    // The range in one piece, up to the next change. Cheap, but when the gap lies within it: then the gap moves.
    std::u16string_view View(int offset, int count) const;

    void Insert(int offset, std::u16string_view text);
    void Delete(int offset, int count);
    void SetAt(int offset, char16_t ch); // neither may be a line feed
    void Empty();
    void Reserve(int length); // for a text that comes in pieces

    // --- Lines, from 0. A text has one more than line feeds.
    int GetLineFeedCount() const { return int(m_before.size() + m_after.size()); }
    int GetLineFeed(int index) const; // the offset of the line feed that ends this line
    int LineFromOffset(int offset) const;
    int GetLineStart(int line) const { return line <= 0 ? 0 : GetLineFeed(line - 1) + 1; }
    int GetLineEnd(int line) const { return line >= GetLineFeedCount() ? m_nLength : GetLineFeed(line); }

    // --- What a line feed stands for in the file. A new one is as that of the line that it was put into.
    enum FileLineEnd : char { Usual, LineFeed, CarriageReturn, Both };
    FileLineEnd GetFileLineEnd(int line) const { return AtFeed(line).m_fileEnd; }
    void SetFileLineEnd(int line, FileLineEnd end) { AtFeed(line).m_fileEnd = end; }

private:
    int GapSize() const { return m_nCapacity - m_nLength; }
    void MoveGap(int offset) const;
    void Grow(int count);

    std::unique_ptr<char16_t[]> m_pBuffer;
    int m_nCapacity = 0;
    int m_nLength = 0;
    // Where the gap stands is no part of the text's value.
    mutable int m_nGap = 0;
    struct Feed {
        int m_nPlace;
        FileLineEnd m_fileEnd;
    };
    Feed& AtFeed(int index) const
    {
        const size_t before = m_before.size();
        return size_t(index) < before ? m_before[size_t(index)]
                                      : m_after[m_after.size() - 1 - (size_t(index) - before)];
    }
    mutable std::vector<Feed> m_before; // by their offsets: the line feeds before the gap, ascending
    mutable std::vector<Feed> m_after;  // the others, the last one first, by their distance from the text's end
};
