/*
 * Declares the shared string class CStringT, the typed arguments through which text is formatted
 * and scanned, and UTF-16 versions of Windows and C run time text functions. Format and the
 * swprintf family wrap each argument in a FormatArgument that remembers its own type and pass the
 * list on to the formatting functions; swscanf does the same with ScanTarget and ScanText.
 * CStringT itself keeps only a pointer to its characters, with the length and the reference count
 * in a header in front of them.
 */
#pragma once
// Text in UTF-16: the string class and the C run time's functions for it. Numbers are read and written
// with a point, whatever the locale says.

#include <compare>
#include <concepts>
#include <cstdarg>
#include <cstdlib>
#include <cwchar>
#include <cwctype>
#include <functional>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>

#include "platform/base/Types.h"

template <class Char>
class CStringT;
using CStringW = CStringT<char16_t>;
using CStringA = CStringT<char>;
using CString = CStringW;

using BSTR = WCHAR*;

constexpr UINT CP_ACP = 0; // Windows-1252
constexpr UINT CP_UTF8 = 65001;
constexpr DWORD MB_PRECOMPOSED = 1;
constexpr DWORD MB_ERR_INVALID_CHARS = 8;
constexpr DWORD WC_NO_BEST_FIT_CHARS = 0x400;
constexpr DWORD WC_ERR_INVALID_CHARS = 0x80;
constexpr int _MAX_PATH = 260;
constexpr int _MAX_DRIVE = 3;
constexpr int _MAX_DIR = 256;
constexpr int _MAX_FNAME = 256;
constexpr int _MAX_EXT = 256;

namespace platform
{

// An argument of Format with its own type, so that a format can never read it as something else.
class FormatArgument
{
public:
    // Tells which member of the union is in use; characters, integers and pointers share
    // m_integer.
    enum class Kind : BYTE { Integer, Character, NarrowCharacter, Real, Pointer, WideText, NarrowText };

    // The cast to ULONGLONG extends the sign, so an int of -1 is held as 64 set bits and gives
    // 4294967295 when cut to 4 bytes. m_bytes and m_signed keep what the cast loses.
    template <std::integral Number>
    FormatArgument(Number number)
        : m_bytes(sizeof(Number)), m_signed(std::is_signed_v<Number>), m_integer(ULONGLONG(number))
    {
    }
    template <class Enum>
    requires std::is_enum_v<Enum> FormatArgument(Enum value) : FormatArgument(std::underlying_type_t<Enum>(value)) {}
    FormatArgument(char16_t character) : m_kind(Kind::Character), m_bytes(2), m_integer(character) {}
    FormatArgument(char character) : m_kind(Kind::NarrowCharacter), m_bytes(1), m_signed(true), m_integer(character) {}
    FormatArgument(double number) : m_kind(Kind::Real), m_real(number) {}
    FormatArgument(const char16_t* text) : m_kind(Kind::WideText), m_wide(text) {}
    FormatArgument(const char* text) : m_kind(Kind::NarrowText), m_narrow(text) {}
    // Any object pointer converts to this, but char and char16_t pointers match the text overloads
    // better.
    FormatArgument(const volatile void* pointer) : m_kind(Kind::Pointer), m_integer(UINT_PTR(pointer)) {}
    // The text has to outlive the call, as it does for an argument of Format.
    template <class Char>
    FormatArgument(const CStringT<Char>& text) : FormatArgument(text.GetString())
    {
    }

    Kind GetKind() const { return m_kind; }
    bool IsText() const { return m_kind == Kind::WideText || m_kind == Kind::NarrowText; }
    // Doesn't check the kind; ask IsText or GetKind first, as another member of the union may be
    // in use.
    const char16_t* WideText() const { return m_wide; }
    const char* NarrowText() const { return m_narrow; }
    double Real() const;
    // The number cut to so many bytes, as a 32-bit or 64-bit conversion sees it.
    LONGLONG Signed(int bytes) const;
    ULONGLONG Unsigned(int bytes) const;
    int Bytes() const { return m_bytes; }

private:
    Kind m_kind = Kind::Integer;
    BYTE m_bytes = 8;
    bool m_signed = false;
    union {
        ULONGLONG m_integer;
        double m_real;
        const char16_t* m_wide;
        const char* m_narrow;
    };
};

// Only a view: the arguments in the list live until the end of the full expression that makes the
// call, so this mustn't be kept for later.
struct FormatArguments : std::span<const FormatArgument> {
    FormatArguments() = default;
    FormatArguments(std::initializer_list<FormatArgument> list) : span(list.begin(), list.size()) {}
};

// Where swscanf puts what it reads. The place's own type decides, not the format; an array is never overrun.
struct ScanTarget {
    enum class Kind : BYTE { Integer, Real, WideText, NarrowText } kind;
    size_t size; // of a number in bytes, of an array in characters
    void* place;

    // Character types are shut out here, so that a pointer to char or char16_t can only mean text.
    template <std::integral Number>
    requires(!std::same_as<Number, char16_t> && !std::same_as<Number, char>) ScanTarget(Number* number)
        : kind(Kind::Integer), size(sizeof(Number)), place(number)
    {
    }
    template <std::floating_point Number>
    ScanTarget(Number* number) : kind(Kind::Real), size(sizeof(Number)), place(number)
    {
    }
    // A bare pointer doesn't tell how much room it has, so size is SIZE_MAX and the caller must
    // provide enough. An array goes to the overloads below, which know its size.
    template <class Pointer>
    requires std::same_as<Pointer, char16_t*> || std::same_as<Pointer, char*> ScanTarget(const Pointer& text)
        : kind(std::same_as<Pointer, char*> ? Kind::NarrowText : Kind::WideText), size(SIZE_MAX), place(text)
    {
    }
    template <size_t Size>
    ScanTarget(char16_t (&text)[Size]) : kind(Kind::WideText), size(Size), place(text)
    {
    }
    template <size_t Size>
    ScanTarget(char (&text)[Size]) : kind(Kind::NarrowText), size(Size), place(text)
    {
    }
};

std::u16string FormatText(const char16_t* format, FormatArguments arguments);
std::string FormatText(const char* format, FormatArguments arguments);
int FormatInto(char16_t* buffer, size_t size, const char16_t* format, FormatArguments arguments);
int ScanText(const char16_t* text, const char16_t* format, std::initializer_list<ScanTarget> targets);

// Reads a number as the C run time does, but with a point and without "nan", "inf" and hexadecimal digits.
double ReadReal(const char* text, const char** end = nullptr);
double ReadReal(const char16_t* text, const char16_t** end = nullptr);

// Invalid sequences become U+FFFD.
std::string ToUtf8(std::u16string_view text);
std::u16string FromUtf8(std::string_view text);
// What Windows-1252 lacks becomes "?".
std::string ToAnsi(std::u16string_view text);
std::u16string FromAnsi(std::string_view text);

// Is a format that comes from a file or from a person fit for one number of this kind: exactly one
// conversion, width and precision within reason?
enum class NumberFormat { Integer, Real };
bool IsNumberFormat(const char16_t* format, NumberFormat kind);

}

// Shares its text with its copies until one of them is changed.
template <class Char>
class CStringT
{
    using Other = std::conditional_t<std::is_same_v<Char, char>, char16_t, char>;

public:
    using XCHAR = Char;
    using YCHAR = Other;
    using PCXSTR = const Char*;
    using PXSTR = Char*;

    CStringT();
    CStringT(const CStringT& text);
    CStringT(CStringT&& text) noexcept;
    // A resource number in place of the pointer loads that string.
    CStringT(const Char* text);
    // Text of the other width is converted through Windows-1252, so UTF-16 characters outside it
    // become "?" in a narrow string. A resource number isn't understood here.
    CStringT(const Other* text);
    CStringT(const Char* text, int length);
    CStringT(const Other* text, int length);
    // Explicit, so that a lone character or number never turns into a string by accident.
    explicit CStringT(Char character, int count = 1);
    explicit CStringT(std::basic_string_view<Char> text) : CStringT(text.data(), int(text.size())) {}
    explicit CStringT(const std::basic_string<Char>& text) : CStringT(text.data(), int(text.size())) {}
    CStringT(const CStringT<Other>& text) : CStringT(text.GetString(), text.GetLength()) {}
    ~CStringT();

    CStringT& operator=(const CStringT& text);
    CStringT& operator=(CStringT&& text) noexcept;
    CStringT& operator=(const Char* text);
    CStringT& operator=(const Other* text) { return *this = CStringT(text); }
    CStringT& operator=(Char character);

    // Read from the header, so it takes no search for the ending 0 and counts zeros inside the
    // text.
    int GetLength() const { return Header()->length; }
    BOOL IsEmpty() const { return GetLength() == 0; }
    void Empty();
    // The pointer holds until this string is changed or destroyed; a change may move the text.
    const Char* GetString() const { return m_text; }
    operator const Char*() const { return m_text; }
    // The index isn't checked, unlike in SetAt. At GetLength() it gives the ending 0.
    Char GetAt(int index) const { return m_text[index]; }
    void SetAt(int index, Char character);
    // A template for each index type, so that s[i] is an exact match and doesn't compete with the
    // conversion to a pointer followed by plain indexing.
    template <std::integral Index>
    Char operator[](Index index) const
    {
        return m_text[index];
    }

    // A buffer for at least so many characters and an ending NUL; ReleaseBuffer takes over what was written.
    Char* GetBuffer() { return GetBuffer(GetLength()); }
    Char* GetBuffer(int length);
    // Sets the length before the text is written, so the caller fills exactly that many characters
    // and needs no ReleaseBuffer.
    Char* GetBufferSetLength(int length);
    // -1 takes the length from the first 0 in the buffer. A length above the capacity throws.
    void ReleaseBuffer(int length = -1);
    void ReleaseBufferSetLength(int length) { ReleaseBuffer(length); }
    // After this, copies of the string get their own characters until UnlockBuffer, so the caller
    // can keep writing through the pointer.
    Char* LockBuffer();
    void UnlockBuffer();
    void Preallocate(int length);
    void FreeExtra();
    void Truncate(int length);

    void SetString(const Char* text) { *this = text; }
    // Builds the new string before the old text goes, so the text may be a part of this one.
    void SetString(const Char* text, int length) { *this = CStringT(text, length); }
    void Append(const Char* text);
    void Append(const Char* text, int length);
    // Copies the characters even if this string is empty, where += would share them.
    void Append(const CStringT& text) { Append(text.m_text, text.GetLength()); }
    void AppendChar(Char character) { Append(&character, 1); }
    CStringT& operator+=(const CStringT& text);
    CStringT& operator+=(const Char* text);
    CStringT& operator+=(const Other* text) { return *this += CStringT(text); }
    CStringT& operator+=(Char character);

    int Compare(const Char* text) const;
    int CompareNoCase(const Char* text) const;
    int Collate(const Char* text) const;
    int CollateNoCase(const Char* text) const;

    CStringT Mid(int first) const;
    CStringT Mid(int first, int count) const;
    CStringT Left(int count) const;
    CStringT Right(int count) const;
    CStringT SpanIncluding(const Char* characters) const;
    CStringT SpanExcluding(const Char* characters) const;
    CStringT Tokenize(const Char* separators, int& start) const;

    int Find(Char character, int start = 0) const;
    int Find(const Char* text, int start = 0) const;
    int ReverseFind(Char character) const;
    int FindOneOf(const Char* characters) const;

    // Insert and Delete return the new length, Replace and Remove the number of characters or
    // matches changed.
    int Insert(int index, Char character);
    int Insert(int index, const Char* text);
    int Delete(int index, int count = 1);
    int Replace(Char old, Char character);
    int Replace(const Char* old, const Char* text);
    int Remove(Char character);
    // The right end goes first, so that TrimLeft has fewer characters to move.
    CStringT& Trim() { return TrimRight().TrimLeft(); }
    CStringT& Trim(Char character) { return TrimRight(character).TrimLeft(character); }
    CStringT& Trim(const Char* characters) { return TrimRight(characters).TrimLeft(characters); }
    CStringT& TrimLeft();
    CStringT& TrimLeft(Char character);
    CStringT& TrimLeft(const Char* characters);
    CStringT& TrimRight();
    CStringT& TrimRight(Char character);
    CStringT& TrimRight(const Char* characters);
    CStringT& MakeUpper();
    CStringT& MakeLower();
    CStringT& MakeReverse();

    // Takes numbers, pointers and text of both widths; what an argument is decides how it is read.
    template <class... Arguments>
    void Format(const Char* format, Arguments... arguments)
    {
        // Arguments come by value, so a CStringT argument is a copy that keeps its text alive
        // until FormatV returns, even if the argument is this very string.
        FormatV(format, {platform::FormatArgument(arguments)...});
    }
    template <class... Arguments>
    void Format(UINT formatId, Arguments... arguments)
    {
        // FromResource throws if the string can't be loaded. Its temporary lives to the end of
        // this statement, so the pointer stays good during the call.
        Format(FromResource(formatId).GetString(), arguments...);
    }
    template <class... Arguments>
    void AppendFormat(const Char* format, Arguments... arguments)
    {
        // A separate string keeps this one unchanged if formatting throws, and lets this one be an
        // argument too.
        CStringT text;
        text.Format(format, arguments...);
        *this += text;
    }
    template <class... Arguments>
    void AppendFormat(UINT formatId, Arguments... arguments)
    {
        AppendFormat(FromResource(formatId).GetString(), arguments...);
    }
    void FormatV(const Char* format, platform::FormatArguments arguments);

    // FALSE if the string is missing or has no characters; this object is then empty, whatever it
    // held before.
    BOOL LoadString(UINT id);
    BOOL LoadString(HINSTANCE module, UINT id);
    BSTR AllocSysString() const;
    // Frees the string that *text held and puts the new one there, so *text must be a valid BSTR
    // or null.
    BSTR SetSysString(BSTR* text) const;

    friend CStringT operator+(const CStringT& a, const CStringT& b)
    {
        return Joined(a, a.GetLength(), b, b.GetLength());
    }
    friend CStringT operator+(const CStringT& a, const Char* b) { return Joined(a, a.GetLength(), b, Length(b)); }
    friend CStringT operator+(const Char* a, const CStringT& b) { return Joined(a, Length(a), b, b.GetLength()); }
    friend CStringT operator+(const CStringT& a, Char b) { return Joined(a, a.GetLength(), &b, 1); }
    friend CStringT operator+(Char a, const CStringT& b) { return Joined(&a, 1, b, b.GetLength()); }

    friend bool operator==(const CStringT& a, const CStringT& b)
    {
        return a.GetLength() == b.GetLength() && a.Compare(b) == 0;
    }
    friend bool operator==(const CStringT& a, const Char* b) { return a.Compare(b) == 0; }
    friend bool operator==(const CStringT& a, Char b) { return a.GetLength() == 1 && a[0] == b; }
    friend std::strong_ordering operator<=>(const CStringT& a, const CStringT& b) { return a.Compare(b) <=> 0; }
    friend std::strong_ordering operator<=>(const CStringT& a, const Char* b) { return a.Compare(b) <=> 0; }

    static int Length(const Char* text);

private:
    // Lies in front of the characters in the same block of memory, which is how Header() finds it
    // from m_text alone.
    struct DataHeader {
        int references; // -1: locked, not shared
        int length;
        int capacity;
    };

    DataHeader* Header() const { return reinterpret_cast<DataHeader*>(m_text) - 1; }
    static Char* Nothing();
    static Char* Allocate(int capacity);
    static void Release(Char* text);
    static Char* Share(Char* text);
    static CStringT Joined(const Char* a, int aLength, const Char* b, int bLength);
    static CStringT FromResource(UINT id);
    // Needed before each change in place: copies share the buffer, and without this call they
    // would change as well.
    void Reserve(int capacity);

    // Never null: an empty string points at Nothing() or at a buffer of its own. So it can be
    // passed as a C string, and Header() can be used, without a check.
    Char* m_text;
};

// Keeps other sources from making their own code for these members, whose bodies are in
// String.cpp.
extern template class CStringT<char16_t>;
extern template class CStringT<char>;

// Gives the same value as the hash of a string_view with the same characters, so strings can be
// keys of unordered containers.
template <class Char>
struct std::hash<CStringT<Char>> {
    size_t operator()(const CStringT<Char>& text) const
    {
        return std::hash<std::basic_string_view<Char>>()({text.GetString(), size_t(text.GetLength())});
    }
};

int MultiByteToWideChar(UINT codePage, DWORD flags, LPCSTR text, int length, LPWSTR wide, int size);
int WideCharToMultiByte(UINT codePage, DWORD flags, LPCWSTR wide, int length, LPSTR text, int size,
                        LPCSTR defaultChar = nullptr, BOOL* usedDefaultChar = nullptr);

// The l functions take null as empty text. By the user's rules, as the coll ones; the rest by code.
int lstrlenW(LPCWSTR text);
int lstrcmpW(LPCWSTR first, LPCWSTR second);
int lstrcmpiW(LPCWSTR first, LPCWSTR second);
LPWSTR lstrcpyW(LPWSTR target, LPCWSTR text);
LPWSTR lstrcpynW(LPWSTR target, LPCWSTR text, int size);
LPWSTR lstrcatW(LPWSTR target, LPCWSTR text);

// These stand as overloads beside the C library's functions for wchar_t; the pointer type decides
// which one is called.
size_t wcslen(const char16_t* text);
size_t wcsnlen(const char16_t* text, size_t most);
int wcscmp(const char16_t* first, const char16_t* second);
int wcsncmp(const char16_t* first, const char16_t* second, size_t count);
int wcscoll(const char16_t* first, const char16_t* second);
int _wcsicmp(const char16_t* first, const char16_t* second);
int _wcsnicmp(const char16_t* first, const char16_t* second, size_t count);
int _wcsicoll(const char16_t* first, const char16_t* second);
char16_t* wcscpy(char16_t* target, const char16_t* text);
char16_t* wcsncpy(char16_t* target, const char16_t* text, size_t count);
char16_t* wcscat(char16_t* target, const char16_t* text);
char16_t* _wcsdup(const char16_t* text); // to be freed with free()
const char16_t* wcschr(const char16_t* text, char16_t character);
const char16_t* wcsrchr(const char16_t* text, char16_t character);
const char16_t* wcsstr(const char16_t* text, const char16_t* part);
const char16_t* wcspbrk(const char16_t* text, const char16_t* characters);
size_t wcsspn(const char16_t* text, const char16_t* characters);
size_t wcscspn(const char16_t* text, const char16_t* characters);
inline char16_t* wcschr(char16_t* text, char16_t c)
{
    // The cast to const picks the overload above; without it this function would call itself for
    // ever. The result points into the caller's own writable text, so const may be cast away.
    return const_cast<char16_t*>(wcschr((const char16_t*)text, c));
}
inline char16_t* wcsrchr(char16_t* text, char16_t c)
{
    return const_cast<char16_t*>(wcsrchr((const char16_t*)text, c));
}
inline char16_t* wcsstr(char16_t* text, const char16_t* part)
{
    return const_cast<char16_t*>(wcsstr((const char16_t*)text, part));
}
// Deleted, so that narrow text given to the wide function stops the compiler; _stricmp is the one
// for it.
int _wcsicmp(const char* first, const char* second) = delete;
int _stricmp(const char* first, const char* second);
int _strnicmp(const char* first, const char* second, size_t count);

// One UTF-16 unit each, by Unicode's simple rules and not by the locale's.
int iswalpha(char16_t character);
int iswdigit(char16_t character);
int iswalnum(char16_t character);
int iswspace(char16_t character);
int iswpunct(char16_t character);
int iswupper(char16_t character);
int iswlower(char16_t character);
int iswprint(char16_t character);
char16_t towupper(char16_t character);
char16_t towlower(char16_t character);
char16_t* _wcsupr(char16_t* text);
char16_t* _wcslwr(char16_t* text);
// Text, or one character in place of the pointer.
LPWSTR CharUpperW(LPWSTR text);
LPWSTR CharLowerW(LPWSTR text);
DWORD CharUpperBuffW(LPWSTR text, DWORD length);
DWORD CharLowerBuffW(LPWSTR text, DWORD length);
BOOL IsCharAlphaW(WCHAR character);
BOOL IsCharAlphaNumericW(WCHAR character);
BOOL IsCharUpperW(WCHAR character);
BOOL IsCharLowerW(WCHAR character);

LONG wcstol(const char16_t* text, char16_t** end, int base);
ULONG wcstoul(const char16_t* text, char16_t** end, int base);
LONGLONG _wcstoi64(const char16_t* text, char16_t** end, int base);
double wcstod(const char16_t* text, char16_t** end);
// "-1" and "4294967295" give the same 32 bits.
int _wtoi(const char16_t* text);
LONG _wtol(const char16_t* text);
LONGLONG _wtoi64(const char16_t* text);
double _wtof(const char16_t* text);
char16_t* _itow(int value, char16_t* text, int base);

// The C library's own would follow the locale.
inline double platform_atof(const char* text)
{
    return platform::ReadReal(text);
}
// A macro takes effect on any later atof( in the source, which is why <cstdlib> has to be included
// above: its own declaration would be rewritten too. std::atof(x) becomes std::platform_atof(x)
// and doesn't compile.
#define atof(text) platform_atof(text)

template <class... Targets>
int swscanf(const char16_t* text, const char16_t* format, Targets&&... targets)
{
    // The forwarding references keep arrays as arrays, so ScanTarget learns their size; passed by
    // value they would become bare pointers with size SIZE_MAX.
    return platform::ScanText(text, format, {platform::ScanTarget(targets)...});
}

// All end the text with NUL; -1 when it doesn't fit.
template <class... Arguments>
int _snwprintf(char16_t* buffer, size_t size, const char16_t* format, Arguments... arguments)
{
    return platform::FormatInto(buffer, size, format, {platform::FormatArgument(arguments)...});
}
template <class... Arguments>
int swprintf_s(char16_t* buffer, size_t size, const char16_t* format, Arguments... arguments)
{
    return platform::FormatInto(buffer, size, format, {platform::FormatArgument(arguments)...});
}
template <size_t Size, class... Arguments>
int wsprintfW(char16_t (&buffer)[Size], const char16_t* format, Arguments... arguments)
{
    // The size comes from the array itself, so a bare pointer doesn't compile here; _snwprintf and
    // swprintf_s take the size from the caller.
    return platform::FormatInto(buffer, Size, format, {platform::FormatArgument(arguments)...});
}

// There are no drives; the folder keeps its closing "/". A part longer than its _MAX_ size leaves all parts empty.
void _wsplitpath(const char16_t* path, char16_t* drive, char16_t* folder, char16_t* name, char16_t* extension);
void _wmakepath(char16_t* path, const char16_t* drive, const char16_t* folder, const char16_t* name,
                const char16_t* extension);
