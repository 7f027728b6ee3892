/*
 * Holds the bodies of CStringT, a string that shares one counted buffer among its copies. The
 * buffer is a DataHeader with the characters and an ending 0 right behind it, and m_text points at
 * the characters; the empty string is one static buffer that is never counted or freed. Whatever
 * changes text in place first calls Reserve, which makes the buffer this object's alone, and then
 * ReleaseBuffer where the length changes. FormatV, FreeExtra and Replace of text instead build a
 * new string and swap it in. The two instantiations at the end make the code for UTF-16 and for
 * Windows-1252 text.
 */
#include "platform/base/String.h"

#include <algorithm>
#include <atomic>
#include <climits>
#include <cstring>

#include "platform/base/Exceptions.h"
#include "platform/com/Unknown.h"
#include "platform/system/Modules.h"

HINSTANCE AfxFindResourceHandle(LPCWSTR name, LPCWSTR type);

namespace
{

template <class Char>
using View = std::basic_string_view<Char>;

int CompareNoCase(const char16_t* a, const char16_t* b)
{
    return _wcsicmp(a, b);
}
int CompareNoCase(const char* a, const char* b)
{
    return _stricmp(a, b);
}

char16_t Upper(char16_t c)
{
    return towupper(c);
}
char16_t Lower(char16_t c)
{
    return towlower(c);
}
char Upper(char c)
{
    return c >= 'a' && c <= 'z' ? c - 32 : c;
}
char Lower(char c)
{
    return c >= 'A' && c <= 'Z' ? c + 32 : c;
}

bool IsSpace(char16_t c)
{
    return iswspace(c);
}
bool IsSpace(char c)
{
    return c == ' ' || (c >= 9 && c <= 13);
}

// Both overloads convert to the other width, so the second one narrows. Narrow text counts as
// Windows-1252 here, not as UTF-8.
std::u16string Widened(const char* text, int length)
{
    return platform::FromAnsi({text, size_t(length)});
}
std::string Widened(const char16_t* text, int length)
{
    return platform::ToAnsi({text, size_t(length)});
}

}

template <class Char>
int CStringT<Char>::Length(const Char* text)
{
    return text ? int(std::min<size_t>(std::char_traits<Char>::length(text), INT_MAX)) : 0;
}

// The text of an empty string that has no buffer of its own. It is recognised by its address, so
// Release, Share and ReleaseBuffer leave it alone; its header lets GetLength and Preallocate read
// 0 without a special case.
template <class Char>
Char* CStringT<Char>::Nothing()
{
    static constinit struct {
        DataHeader header;
        Char end;
    } nothing{{1, 0, 0}, 0};
    // Header() steps back from the text by one DataHeader, which works here only if there is no
    // padding between the two.
    static_assert(offsetof(decltype(nothing), end) == sizeof(DataHeader));
    return &nothing.end;
}

template <class Char>
Char* CStringT<Char>::Allocate(int capacity)
{
    // The limit keeps later sums of lengths, and the size in bytes, within an int: even one and a
    // half times INT_MAX / 4 still fits.
    if (capacity < 0 || capacity > INT_MAX / 4)
        AfxThrowMemoryException();
    auto header = static_cast<DataHeader*>(std::malloc(sizeof(DataHeader) + (size_t(capacity) + 1) * sizeof(Char)));
    if (!header)
        AfxThrowMemoryException();
    *header = {1, 0, capacity};
    auto text = reinterpret_cast<Char*>(header + 1);
    text[0] = 0;
    return text;
}

// Gives up one reference and frees the buffer with the last one. A count below 2, which takes in
// the locked -1, means no other string holds it, so the atomic subtraction can be left out.
template <class Char>
void CStringT<Char>::Release(Char* text)
{
    if (text == Nothing())
        return;
    DataHeader* header = reinterpret_cast<DataHeader*>(text) - 1;
    std::atomic_ref references(header->references);
    if (references.load(std::memory_order_acquire) < 2 || references.fetch_sub(1, std::memory_order_acq_rel) == 1)
        std::free(header);
}

// Returns a text that a second string may hold: the same one with its count raised, or a copy when
// it is locked, since the holder of a locked buffer may write to it at any time.
template <class Char>
Char* CStringT<Char>::Share(Char* text)
{
    if (text == Nothing())
        return text;
    DataHeader* header = reinterpret_cast<DataHeader*>(text) - 1;
    std::atomic_ref references(header->references);
    if (references.load(std::memory_order_relaxed) > 0) {
        references.fetch_add(1, std::memory_order_relaxed);
        return text;
    }
    Char* copy = Allocate(header->length);
    std::memcpy(copy, text, (size_t(header->length) + 1) * sizeof(Char));
    (reinterpret_cast<DataHeader*>(copy) - 1)->length = header->length;
    return copy;
}

// Afterwards the text is this object's alone and has room for so many characters.
template <class Char>
void CStringT<Char>::Reserve(int capacity)
{
    DataHeader* header = Header();
    if (m_text != Nothing() && std::atomic_ref(header->references).load(std::memory_order_acquire) < 2 &&
        header->capacity >= capacity)
        return;
    // Never less than the current length, so no text is lost when a caller asks for little. The
    // static empty text also gets a real buffer here, even for capacity 0, so callers may then
    // write to the header.
    Char* text = Allocate(std::max(capacity, header->length));
    std::memcpy(text, m_text, (size_t(header->length) + 1) * sizeof(Char));
    (reinterpret_cast<DataHeader*>(text) - 1)->length = header->length;
    // The old buffer goes last, because the copy above still reads it; if Allocate throws, the
    // string is unchanged.
    Release(std::exchange(m_text, text));
}

template <class Char>
CStringT<Char>::CStringT() : m_text(Nothing())
{
}

template <class Char>
CStringT<Char>::CStringT(const CStringT& text) : m_text(Share(text.m_text))
{
}

template <class Char>
CStringT<Char>::CStringT(CStringT&& text) noexcept : m_text(std::exchange(text.m_text, Nothing()))
{
}

template <class Char>
CStringT<Char>::CStringT(const Char* text) : m_text(Nothing())
{
    // A pointer with a value below 65536 is a resource number, not an address. If no such string
    // is found, the object stays empty.
    if (text && IS_INTRESOURCE(text))
        LoadString(UINT(UINT_PTR(text)));
    else
        Append(text);
}

template <class Char>
CStringT<Char>::CStringT(const Other* text) : CStringT(text, CStringT<Other>::Length(text))
{
}

template <class Char>
CStringT<Char>::CStringT(const Char* text, int length) : m_text(Nothing())
{
    Append(text, length);
}

template <class Char>
CStringT<Char>::CStringT(const Other* text, int length) : m_text(Nothing())
{
    if (text && length > 0) {
        auto converted = Widened(text, length);
        Append(converted.data(), int(converted.size()));
    }
}

template <class Char>
CStringT<Char>::CStringT(Char character, int count) : m_text(Nothing())
{
    if (count > 0)
        std::fill_n(GetBufferSetLength(count), count, character);
}

template <class Char>
CStringT<Char>::~CStringT()
{
    Release(m_text);
}

template <class Char>
CStringT<Char>& CStringT<Char>::operator=(const CStringT& text)
{
    // Equal pointers mean that the text is already shared, or that the string is assigned to
    // itself. Otherwise Share runs before the old text is released, so a failed allocation changes
    // nothing.
    if (m_text != text.m_text)
        Release(std::exchange(m_text, Share(text.m_text)));
    return *this;
}

template <class Char>
CStringT<Char>& CStringT<Char>::operator=(CStringT&& text) noexcept
{
    std::swap(m_text, text.m_text);
    return *this;
}

template <class Char>
CStringT<Char>& CStringT<Char>::operator=(const Char* text)
{
    // The copy is made first because text may point into this string's own buffer.
    CStringT copy(text);
    if (text != m_text || copy.GetLength() != GetLength()) // its own text stays where callers still read it
        *this = std::move(copy);
    return *this;
}

template <class Char>
CStringT<Char>& CStringT<Char>::operator=(Char character)
{
    return *this = CStringT(&character, 1);
}

template <class Char>
void CStringT<Char>::Empty()
{
    // Gives the buffer up, unlike Truncate(0), which keeps one for further appending.
    Release(std::exchange(m_text, Nothing()));
}

template <class Char>
void CStringT<Char>::SetAt(int index, Char character)
{
    if (index < 0 || index >= GetLength())
        AfxThrowInvalidArgException();
    Reserve(GetLength());
    m_text[index] = character;
}

template <class Char>
Char* CStringT<Char>::GetBuffer(int length)
{
    Reserve(std::max(length, GetLength()));
    return m_text;
}

template <class Char>
Char* CStringT<Char>::GetBufferSetLength(int length)
{
    GetBuffer(length);
    ReleaseBuffer(length);
    return m_text;
}

// Writes straight into the buffer, so the text must have been made this object's alone by
// GetBuffer or Reserve before.
template <class Char>
void CStringT<Char>::ReleaseBuffer(int length)
{
    if (m_text == Nothing())
        return;
    int capacity = Header()->capacity;
    // A negative length means that the caller wrote an ending 0 and wants it found. The search
    // stops at the capacity, so without a 0 the whole capacity becomes the text.
    if (length < 0)
        length = int(std::find(m_text, m_text + capacity, Char(0)) - m_text);
    if (length > capacity)
        AfxThrowInvalidArgException();
    Header()->length = length;
    m_text[length] = 0;
}

// Marked with -1, the buffer isn't shared: copying the string then copies the characters. Reserve
// comes first because neither a buffer with other holders nor the static empty text may be marked.
template <class Char>
Char* CStringT<Char>::LockBuffer()
{
    Reserve(GetLength());
    Header()->references = -1;
    return m_text;
}

template <class Char>
void CStringT<Char>::UnlockBuffer()
{
    if (m_text != Nothing() && Header()->references < 0)
        Header()->references = 1;
}

template <class Char>
void CStringT<Char>::Preallocate(int length)
{
    if (length > Header()->capacity)
        Reserve(length);
}

template <class Char>
void CStringT<Char>::FreeExtra()
{
    if (Header()->capacity > GetLength())
        *this = CStringT(m_text, GetLength());
}

template <class Char>
void CStringT<Char>::Truncate(int length)
{
    if (length >= GetLength())
        return;
    Reserve(GetLength());
    ReleaseBuffer(std::max(length, 0));
}

template <class Char>
void CStringT<Char>::Append(const Char* text)
{
    Append(text, Length(text));
}

template <class Char>
void CStringT<Char>::Append(const Char* text, int length)
{
    if (!text || length <= 0)
        return;
    int old = GetLength();
    if (length > INT_MAX / 4 - old)
        AfxThrowMemoryException();
    // The text may be a part of this one, which moves when it grows.
    auto offset = std::less<>()(text, m_text) || std::greater<>()(text, m_text + old) ? -1 : text - m_text;
    int needed = old + length;
    // A full buffer grows by half, so that many small appends don't copy the text each time: with
    // 10 characters and no room left, adding 1 reserves 15. The first text of an empty string gets
    // just the room it needs.
    Reserve(needed <= Header()->capacity ? needed : old ? std::max(needed, old + old / 2) : needed);
    // Reserve may have replaced m_text, so a text that was part of this string is read at its
    // offset in the new buffer, where Reserve has copied it.
    std::memmove(m_text + old, offset < 0 ? text : m_text + offset, size_t(length) * sizeof(Char));
    ReleaseBuffer(needed);
}

template <class Char>
CStringT<Char>& CStringT<Char>::operator+=(const CStringT& text)
{
    if (!GetLength())
        return *this = text;
    Append(text.m_text, text.GetLength());
    return *this;
}

template <class Char>
CStringT<Char>& CStringT<Char>::operator+=(const Char* text)
{
    Append(text);
    return *this;
}

template <class Char>
CStringT<Char>& CStringT<Char>::operator+=(Char character)
{
    Append(&character, 1);
    return *this;
}

template <class Char>
CStringT<Char> CStringT<Char>::Joined(const Char* a, int aLength, const Char* b, int bLength)
{
    CStringT result;
    if (aLength > INT_MAX / 4 - bLength)
        AfxThrowMemoryException();
    if (int length = aLength + bLength) {
        Char* text = result.GetBuffer(length);
        std::memcpy(text, a, size_t(aLength) * sizeof(Char));
        if (bLength)
            std::memcpy(text + aLength, b, size_t(bLength) * sizeof(Char));
        result.ReleaseBuffer(length);
    }
    return result;
}

template <class Char>
int CStringT<Char>::Compare(const Char* text) const
{
    return View<Char>(m_text).compare(text ? View<Char>(text) : View<Char>());
}

template <class Char>
int CStringT<Char>::CompareNoCase(const Char* text) const
{
    return ::CompareNoCase(m_text, text ? text : Nothing());
}

template <class Char>
int CStringT<Char>::Collate(const Char* text) const
{
    return lstrcmpW(CStringW(m_text), CStringW(text));
}

template <class Char>
int CStringT<Char>::CollateNoCase(const Char* text) const
{
    return lstrcmpiW(CStringW(m_text), CStringW(text));
}

template <class Char>
CStringT<Char> CStringT<Char>::Mid(int first) const
{
    return Mid(first, GetLength());
}

template <class Char>
CStringT<Char> CStringT<Char>::Mid(int first, int count) const
{
    // Ranges beyond the text are cut, not refused: of 5 characters, Mid(3, 10) gives the last 2
    // and Mid(9, 1) gives nothing. A range that covers everything takes a share of the buffer
    // instead of a new one.
    first = std::clamp(first, 0, GetLength());
    count = std::clamp(count, 0, GetLength() - first);
    return count == GetLength() ? *this : CStringT(m_text + first, count);
}

template <class Char>
CStringT<Char> CStringT<Char>::Left(int count) const
{
    return Mid(0, count);
}

template <class Char>
CStringT<Char> CStringT<Char>::Right(int count) const
{
    return Mid(GetLength() - std::clamp(count, 0, GetLength()));
}

template <class Char>
CStringT<Char> CStringT<Char>::SpanIncluding(const Char* characters) const
{
    size_t end = View<Char>(m_text).find_first_not_of(characters);
    return end == View<Char>::npos ? *this : Left(int(end));
}

template <class Char>
CStringT<Char> CStringT<Char>::SpanExcluding(const Char* characters) const
{
    size_t end = View<Char>(m_text).find_first_of(characters);
    return end == View<Char>::npos ? *this : Left(int(end));
}

// Skips separators before a token, so runs of them give no empty tokens. For "a,b" and "," the
// calls return "a" with start 2, "b" with start 4, and then an empty string with start -1, which
// is the sign to stop.
template <class Char>
CStringT<Char> CStringT<Char>::Tokenize(const Char* separators, int& start) const
{
    if (start < 0)
        return {};
    View<Char> text(m_text, GetLength());
    size_t first = text.find_first_not_of(separators, start);
    if (first == text.npos) {
        start = -1;
        return {};
    }
    size_t end = std::min(text.find_first_of(separators, first), text.size());
    start = int(end) + 1;
    return Mid(int(first), int(end - first));
}

template <class Char>
int CStringT<Char>::Find(Char character, int start) const
{
    // npos becomes -1 when cast to int, which is the answer for nothing found.
    return start < 0 ? -1 : int(View<Char>(m_text, GetLength()).find(character, start));
}

template <class Char>
int CStringT<Char>::Find(const Char* text, int start) const
{
    return start < 0 || !text ? -1 : int(View<Char>(m_text, GetLength()).find(text, start));
}

template <class Char>
int CStringT<Char>::ReverseFind(Char character) const
{
    return int(View<Char>(m_text, GetLength()).rfind(character));
}

template <class Char>
int CStringT<Char>::FindOneOf(const Char* characters) const
{
    return int(View<Char>(m_text, GetLength()).find_first_of(characters));
}

template <class Char>
int CStringT<Char>::Insert(int index, Char character)
{
    Char text[] = {character, 0};
    return Insert(index, text);
}

template <class Char>
int CStringT<Char>::Insert(int index, const Char* text)
{
    index = std::clamp(index, 0, GetLength());
    if (int length = Length(text)) {
        // The text may point into this string, so both pieces are taken before Truncate writes:
        // "abcd" with "xy" at 2 is cut to "ab" and then gets "xy" and "cd".
        CStringT rest = Mid(index);
        CStringT inserted(text, length);
        Truncate(index);
        *this += inserted;
        *this += rest;
    }
    return GetLength();
}

template <class Char>
int CStringT<Char>::Delete(int index, int count)
{
    int length = GetLength();
    index = std::max(index, 0);
    if (count > 0 && index < length) {
        count = std::min(count, length - index);
        Reserve(length);
        std::memmove(m_text + index, m_text + index + count, size_t(length - index - count) * sizeof(Char));
        ReleaseBuffer(length - count);
    }
    return GetLength();
}

template <class Char>
int CStringT<Char>::Replace(Char old, Char character)
{
    int count = old == character ? 0 : int(std::count(m_text, m_text + GetLength(), old));
    if (count) {
        Reserve(GetLength());
        std::replace(m_text, m_text + GetLength(), old, character);
    }
    return count;
}

template <class Char>
int CStringT<Char>::Replace(const Char* old, const Char* text)
{
    View<Char> all(m_text, GetLength()), searched(old ? old : Nothing());
    if (searched.empty())
        return 0;
    std::basic_string<Char> result;
    int count = 0;
    size_t from = 0;
    // The search goes on behind each match and never looks at the text put in, so replacing "a" by
    // "aa" in "aba" ends with "aabaa" and a count of 2.
    for (size_t found; (found = all.find(searched, from)) != all.npos; ++count) {
        result.append(all, from, found - from).append(text ? text : Nothing());
        from = found + searched.size();
    }
    if (count)
        *this = CStringT(result.append(all, from));
    return count;
}

template <class Char>
int CStringT<Char>::Remove(Char character)
{
    int length = GetLength();
    int count = int(std::count(m_text, m_text + length, character));
    if (count) {
        Reserve(length);
        std::remove(m_text, m_text + length, character);
        ReleaseBuffer(length - count);
    }
    return count;
}

template <class Char>
CStringT<Char>& CStringT<Char>::TrimLeft()
{
    int count = 0;
    // The ending 0 isn't a space, so the loop stops at the end of the text without a check of the
    // length.
    while (IsSpace(m_text[count]))
        ++count;
    Delete(0, count);
    return *this;
}

template <class Char>
CStringT<Char>& CStringT<Char>::TrimLeft(Char character)
{
    Char characters[] = {character, 0};
    return TrimLeft(characters);
}

template <class Char>
CStringT<Char>& CStringT<Char>::TrimLeft(const Char* characters)
{
    size_t first = View<Char>(m_text, GetLength()).find_first_not_of(characters);
    Delete(0, int(std::min<size_t>(first, GetLength())));
    return *this;
}

template <class Char>
CStringT<Char>& CStringT<Char>::TrimRight()
{
    int length = GetLength();
    while (length && IsSpace(m_text[length - 1]))
        --length;
    Truncate(length);
    return *this;
}

template <class Char>
CStringT<Char>& CStringT<Char>::TrimRight(Char character)
{
    Char characters[] = {character, 0};
    return TrimRight(characters);
}

template <class Char>
CStringT<Char>& CStringT<Char>::TrimRight(const Char* characters)
{
    // If nothing is to be kept, npos + 1 wraps round to 0 and the whole text goes.
    Truncate(int(View<Char>(m_text, GetLength()).find_last_not_of(characters) + 1));
    return *this;
}

template <class Char>
CStringT<Char>& CStringT<Char>::MakeUpper()
{
    Reserve(GetLength());
    std::transform(m_text, m_text + GetLength(), m_text, [](Char c) { return Upper(c); });
    return *this;
}

template <class Char>
CStringT<Char>& CStringT<Char>::MakeLower()
{
    Reserve(GetLength());
    std::transform(m_text, m_text + GetLength(), m_text, [](Char c) { return Lower(c); });
    return *this;
}

template <class Char>
CStringT<Char>& CStringT<Char>::MakeReverse()
{
    Reserve(GetLength());
    std::reverse(m_text, m_text + GetLength());
    return *this;
}

template <class Char>
void CStringT<Char>::FormatV(const Char* format, platform::FormatArguments arguments)
{
    if (!format)
        AfxThrowInvalidArgException();
    // An argument may be this very string, so it changes last.
    *this = CStringT(platform::FormatText(format, arguments));
}

template <class Char>
BOOL CStringT<Char>::LoadString(UINT id)
{
    // Strings come in blocks of 16; the library's resource module changes for a while now and then.
    return LoadString(AfxFindResourceHandle(MAKEINTRESOURCEW(id / 16 + 1), RT_STRING), id);
}

template <class Char>
BOOL CStringT<Char>::LoadString(HINSTANCE module, UINT id)
{
    // Without a buffer the answer is the place of the text itself, which has no ending 0.
    const char16_t* text = nullptr;
    int length = LoadStringW(module, id, reinterpret_cast<LPWSTR>(&text), 0);
    *this = length > 0 && text ? CStringT(text, length) : CStringT();
    return length > 0;
}

template <class Char>
CStringT<Char> CStringT<Char>::FromResource(UINT id)
{
    CStringT text;
    if (!text.LoadString(id))
        AfxThrowResourceException();
    return text;
}

template <class Char>
BSTR CStringT<Char>::AllocSysString() const
{
    CStringW wide(*this);
    BSTR text = SysAllocStringLen(wide, wide.GetLength());
    if (!text)
        AfxThrowMemoryException();
    return text;
}

template <class Char>
BSTR CStringT<Char>::SetSysString(BSTR* text) const
{
    // AllocSysString may throw; it does so before *text is touched, so the old string stays valid.
    BSTR old = std::exchange(*text, AllocSysString());
    SysFreeString(old);
    return *text;
}

// The member bodies are in this source only, so other sources link to these two instantiations and
// no third character type can be used.
template class CStringT<char16_t>;
template class CStringT<char>;
