/*
 * Creates COM objects from a linked list of class makers, and supplies the GUID, task memory and
 * BSTR functions around them. Registrations add to the list, and CoCreateInstance walks it to the
 * matching maker. The initialize functions only keep a count for each thread, which object
 * creation doesn't consult. Each BSTR comes from AllocateText with a hidden header in front, which
 * the length and free functions step back to.
 */
#include "platform/com/Unknown.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <random>

#include "platform/base/String.h"

namespace
{

struct ComClass {
    CLSID clsid;
    HRESULT (*create)(REFIID iid, void** object);
    ComClass* next;
};

// Constant initialization sets this before any constructor of a static runs, so registrations in
// other files may come in any order.
constinit ComClass* firstClass = nullptr;
thread_local int initialized = 0;

// In front of each BSTR, whose address is 8 beyond.
struct TextHeader {
    std::uint32_t unused;
    // Leaves out the ending zeros.
    std::uint32_t bytes;
};

// The text must come from AllocateText and must not be null.
TextHeader* HeaderOf(BSTR text)
{
    return reinterpret_cast<TextHeader*>(text) - 1;
}

BSTR AllocateText(const void* content, size_t bytes)
{
    if (bytes > INT32_MAX)
        return nullptr;
    // The ending 0 is a whole character even behind an odd number of bytes.
    auto header = static_cast<TextHeader*>(std::malloc(sizeof(TextHeader) + bytes + 3));
    if (!header)
        return nullptr;
    *header = {0, std::uint32_t(bytes)};
    auto start = reinterpret_cast<char*>(header + 1);
    // Without content the text is left unset for the caller to fill; only the ending is written.
    if (content)
        std::memcpy(start, content, bytes);
    // After 5 bytes the zeros lie at 5, 6 and 7, so the character at offset 6 is a whole 0.
    std::memset(start + bytes, 0, 3);
    return reinterpret_cast<BSTR>(start);
}

}

platform::ComClassRegistration::ComClassRegistration(REFCLSID clsid, HRESULT (*create)(REFIID iid, void** object))
{
    // The newest goes in front, so of two makers for one clsid the later one is found.
    firstClass = new ComClass{clsid, create, firstClass};
}

HRESULT CoInitialize(LPVOID reserved)
{
    return CoInitializeEx(reserved, COINIT_APARTMENTTHREADED);
}

HRESULT CoInitializeEx(LPVOID, DWORD)
{
    // S_FALSE still counts as success, and such a call needs its own CoUninitialize too.
    return initialized++ ? S_FALSE : S_OK;
}

void CoUninitialize()
{
    if (initialized)
        --initialized;
}

HRESULT OleInitialize(LPVOID reserved)
{
    return CoInitialize(reserved);
}

void OleUninitialize()
{
    CoUninitialize();
}

HRESULT CoCreateInstance(REFCLSID clsid, IUnknown* outer, DWORD, REFIID iid, LPVOID* object)
{
    if (!object)
        return E_POINTER;
    *object = nullptr;
    for (ComClass* known = firstClass; known; known = known->next) {
        // Aggregation is refused only for a known class; an unknown one reports
        // REGDB_E_CLASSNOTREG with or without an outer object.
        if (known->clsid == clsid)
            return outer ? CLASS_E_NOAGGREGATION : known->create(iid, object);
    }
    return REGDB_E_CLASSNOTREG;
}

HRESULT CoCreateGuid(GUID* guid)
{
    if (!guid)
        return E_INVALIDARG;
    std::random_device random;
    std::uint32_t words[4] = {random(), random(), random(), random()};
    std::memcpy(guid, words, sizeof words);
    // Marks a random GUID, version 4: a Data3 of 0xABCD becomes 0x4BCD, and a first Data4 byte of
    // 0xFF becomes 0xBF.
    guid->Data3 = WORD((guid->Data3 & 0x0FFF) | 0x4000);
    guid->Data4[0] = BYTE((guid->Data4[0] & 0x3F) | 0x80);
    return S_OK;
}

HRESULT CLSIDFromString(LPCOLESTR text, CLSID* clsid)
{
    constexpr std::u16string_view Pattern = u"{xxxxxxxx-xxxx-xxxx-xxxx-xxxxxxxxxxxx}";
    if (!clsid)
        return E_INVALIDARG;
    *clsid = GUID_NULL;
    if (!text)
        return S_OK;
    std::u16string digits;
    // Looks at one character more than the pattern has, enough to tell that a text is too long. A
    // wrong length skips the loop and fails on the digit count below.
    size_t length = wcsnlen(text, Pattern.size() + 1);
    for (size_t i = 0; i < length && length == Pattern.size(); ++i) {
        // The bound matters because the cast drops high bits: U+0130 would otherwise pass as '0'.
        bool digit = text[i] < 128 && std::strchr("0123456789abcdefABCDEF", char(text[i]));
        if (Pattern[i] == u'x' ? !digit : text[i] != Pattern[i])
            return CO_E_CLASSSTRING;
        if (digit)
            digits += text[i];
    }
    if (digits.size() != 32)
        return CO_E_CLASSSTRING;
    auto number = [&digits](size_t first, size_t count) {
        return wcstoul(digits.substr(first, count).c_str(), nullptr, 16);
    };
    *clsid = {number(0, 8), WORD(number(8, 4)), WORD(number(12, 4)), {}};
    for (int i = 0; i < 8; ++i)
        clsid->Data4[i] = BYTE(number(16 + 2 * i, 2));
    return S_OK;
}

int StringFromGUID2(REFGUID guid, LPOLESTR text, int size)
{
    // 38 characters and the ending 0.
    constexpr int Length = 39;
    if (!text || size < Length)
        return 0;
    const BYTE* d = guid.Data4;
    swprintf_s(text, Length, u"{%08X-%04X-%04X-%02X%02X-%02X%02X%02X%02X%02X%02X}", guid.Data1, guid.Data2, guid.Data3,
               d[0], d[1], d[2], d[3], d[4], d[5], d[6], d[7]);
    return Length;
}

LPVOID CoTaskMemAlloc(SIZE_T size)
{
    // malloc may return null for 0 bytes, which would look like a failure.
    return std::malloc(size ? size : 1);
}

LPVOID CoTaskMemRealloc(LPVOID memory, SIZE_T size)
{
    if (memory && !size) {
        std::free(memory);
        return nullptr;
    }
    return std::realloc(memory, size ? size : 1);
}

void CoTaskMemFree(LPVOID memory)
{
    std::free(memory);
}

BSTR SysAllocString(const OLECHAR* text)
{
    return text ? AllocateText(text, wcslen(text) * sizeof(OLECHAR)) : nullptr;
}

BSTR SysAllocStringLen(const OLECHAR* text, UINT length)
{
    return AllocateText(text, size_t(length) * sizeof(OLECHAR));
}

BSTR SysAllocStringByteLen(LPCSTR text, UINT bytes)
{
    return AllocateText(text, bytes);
}

INT SysReAllocString(BSTR* text, const OLECHAR* value)
{
    // Copied before the old text is freed, so the value may point into it, and a failed copy
    // leaves it untouched.
    BSTR copy = SysAllocString(value);
    if (value && !copy)
        return FALSE;
    SysFreeString(std::exchange(*text, copy));
    return TRUE;
}

void SysFreeString(BSTR text)
{
    if (text)
        std::free(HeaderOf(text));
}

UINT SysStringLen(BSTR text)
{
    // Rounds down: 5 bytes count as 2 characters.
    return SysStringByteLen(text) / sizeof(OLECHAR);
}

UINT SysStringByteLen(BSTR text)
{
    return text ? HeaderOf(text)->bytes : 0;
}
