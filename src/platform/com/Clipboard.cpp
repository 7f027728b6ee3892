#include "platform/com/Clipboard.h"

#include <png.h>
#include <unistd.h>

#include <algorithm>
#include <charconv>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "platform/base/Memory.h"
#include "platform/base/String.h"
#include "platform/gdi/Gdi.h"
#include "platform/gdi/Icon.h"
#include "platform/host/Host.h"
#include "platform/user/Messages.h"
#include "platform/user/Windows.h"

namespace
{

using Bytes = std::vector<std::uint8_t>;

struct Entry {
    UINT format;
    HANDLE data;
    bool isBorrowed = false; // made from another program's data; goes when the clipboard closes
};

struct Clipboard {
    bool isOpen = false;
    HWND window = nullptr; // that opened it
    HWND owner = nullptr;  // that emptied it last
    bool isChanged = false;
    std::vector<Entry> entries; // in the order in which they were set
    std::vector<Entry> foreign;
    std::string mark; // goes out with our data, to know them again
    std::map<UINT, std::u16string> names;
};

Clipboard& Own()
{
    static auto* clipboard = new Clipboard;
    return *clipboard;
}

constexpr const char* markType = "application/x-panoply-mark";
constexpr const char* privatePrefix = "application/x-panoply.";

void Free(const Entry& entry)
{
    if (entry.format == CF_BITMAP)
        DeleteObject(entry.data);
    else
        GlobalFree(entry.data);
}

void FreeAll(std::vector<Entry>& entries)
{
    for (const Entry& entry : std::exchange(entries, {}))
        if (entry.data)
            Free(entry);
}

// --- Bytes of the desktop and handles of ours

Bytes BytesOf(HANDLE memory)
{
    auto* data = static_cast<const std::uint8_t*>(GlobalLock(memory));
    if (!data)
        return {};
    Bytes bytes(data, data + GlobalSize(memory));
    GlobalUnlock(memory);
    return bytes;
}

HANDLE MemoryOf(const void* data, size_t size)
{
    HANDLE memory = GlobalAlloc(GMEM_MOVEABLE | GMEM_ZEROINIT, size);
    if (void* target = GlobalLock(memory)) {
        std::copy_n(static_cast<const std::uint8_t*>(data), size, static_cast<std::uint8_t*>(target));
        GlobalUnlock(memory);
    }
    return memory;
}

// A text ends at its 0, or with the block.
std::u16string TextOf(HANDLE memory)
{
    Bytes bytes = BytesOf(memory);
    std::u16string text(bytes.size() / sizeof(char16_t), 0);
    std::copy_n(bytes.data(), text.size() * sizeof(char16_t), reinterpret_cast<std::uint8_t*>(text.data()));
    return text.substr(0, text.find(u'\0'));
}

// Texts have lines that end with CR LF here, and with LF on the desktop.
std::u16string WithLineEnds(const std::u16string& text, bool ours)
{
    std::u16string result;
    for (size_t i = 0; i < text.size(); ++i) {
        bool isPair = text[i] == u'\r' && i + 1 < text.size() && text[i + 1] == u'\n';
        if (!isPair && text[i] != u'\n') {
            result += text[i];
            continue;
        }
        i += isPair;
        result += ours ? u"\r\n" : u"\n";
    }
    return result;
}

Bytes PngOf(HBITMAP bitmap)
{
    BITMAP size;
    if (!GetObjectW(bitmap, sizeof size, &size) || size.bmWidth <= 0 || size.bmHeight <= 0)
        return {};
    BITMAPINFO info{};
    info.bmiHeader.biSize = sizeof info.bmiHeader;
    info.bmiHeader.biWidth = size.bmWidth;
    info.bmiHeader.biHeight = -size.bmHeight;
    info.bmiHeader.biPlanes = 1;
    info.bmiHeader.biBitCount = 32;
    std::vector<std::uint32_t> pixels(size_t(size.bmWidth) * size_t(size.bmHeight));
    HDC screen = GetDC(nullptr);
    GetDIBits(screen, bitmap, 0, UINT(size.bmHeight), pixels.data(), &info, DIB_RGB_COLORS);
    ReleaseDC(nullptr, screen);
    if (!platform::HasAlpha(pixels)) // plain drawing leaves the byte at 0
        for (std::uint32_t& pixel : pixels)
            pixel |= 0xFF000000;

    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = png_uint_32(size.bmWidth);
    image.height = png_uint_32(size.bmHeight);
    image.format = PNG_FORMAT_BGRA;
    png_alloc_size_t length = 0;
    if (!png_image_write_to_memory(&image, nullptr, &length, 0, pixels.data(), 0, nullptr))
        return {};
    Bytes bytes(length);
    if (!png_image_write_to_memory(&image, bytes.data(), &length, 0, pixels.data(), 0, nullptr))
        return {};
    return bytes;
}

HANDLE BitmapOf(const Bytes& png)
{
    auto picture = platform::ReadIconPicture(png);
    if (!picture)
        return nullptr;
    BITMAPINFO info{};
    info.bmiHeader.biSize = sizeof info.bmiHeader;
    info.bmiHeader.biWidth = picture->width;
    info.bmiHeader.biHeight = -picture->height;
    info.bmiHeader.biPlanes = 1;
    info.bmiHeader.biBitCount = 32;
    void* bits = nullptr;
    HBITMAP bitmap = CreateDIBSection(nullptr, &info, DIB_RGB_COLORS, &bits, nullptr, 0);
    if (bitmap)
        std::copy(picture->pixels.begin(), picture->pixels.end(), static_cast<std::uint32_t*>(bits));
    return bitmap;
}

// HTML stands here behind a head that says at which bytes it begins and ends.
Bytes HtmlWithoutHead(const Bytes& bytes)
{
    std::string text(bytes.begin(), bytes.end());
    auto offset = [&text](const char* name, size_t otherwise) {
        size_t place = text.find(name);
        if (place == text.npos)
            return otherwise;
        const char* first = text.data() + place + std::char_traits<char>::length(name);
        size_t value = otherwise;
        std::from_chars(first, text.data() + text.size(), value);
        return std::min(value, text.size());
    };
    size_t start = offset("StartHTML:", 0), end = offset("EndHTML:", text.size());
    if (start >= end)
        return {};
    // Programs that aren't told take it for Latin-1.
    std::string html = "<meta http-equiv=\"content-type\" content=\"text/html; charset=utf-8\">";
    html.append(text, start, end - start);
    return Bytes(html.begin(), html.end());
}

Bytes HtmlWithHead(const Bytes& html)
{
    constexpr const char* before = "<!--StartFragment-->";
    constexpr const char* after = "<!--EndFragment-->";
    std::string text(html.begin(), html.end());
    if (text.find(before) == text.npos)
        text = "<html><body>\r\n" + std::string(before) + text + after + "\r\n</body></html>";
    auto head = [&text](size_t length) {
        char line[200];
        std::snprintf(line, sizeof line,
                      "Version:0.9\r\nStartHTML:%010zu\r\nEndHTML:%010zu\r\nStartFragment:%010zu\r\n"
                      "EndFragment:%010zu\r\n",
                      length, length + text.size(), length + text.find(before) + std::char_traits<char>::length(before),
                      length + text.find(after));
        return std::string(line);
    };
    text = head(head(0).size()) + text;
    return Bytes(text.begin(), text.end());
}

// --- Formats and the desktop's kinds

std::u16string NameOf(UINT format)
{
    auto name = Own().names.find(format);
    return name == Own().names.end() ? std::u16string() : name->second;
}

std::string TypeOf(UINT format)
{
    if (format == CF_UNICODETEXT)
        return "text/plain";
    if (format == CF_BITMAP)
        return "image/png";
    std::u16string name = NameOf(format);
    if (name == u"PNG")
        return "image/png";
    if (name == u"HTML Format")
        return "text/html";
    if (name == u"Rich Text Format")
        return "text/rtf";
    // Names may hold anything, types only some letters.
    std::string type;
    for (char letter : platform::ToUtf8(name)) {
        bool isPlain =
            (letter >= '0' && letter <= '9') || (letter >= 'A' && letter <= 'Z') || (letter >= 'a' && letter <= 'z');
        char code[8];
        std::snprintf(code, sizeof code, isPlain ? "%c" : "_%02x", isPlain ? letter : std::uint8_t(letter));
        type += code;
    }
    return type.empty() ? type : privatePrefix + type;
}

Bytes ToDesktop(const Entry& entry)
{
    if (entry.format == CF_BITMAP)
        return PngOf(HBITMAP(entry.data));
    if (entry.format == CF_UNICODETEXT) {
        std::string text = platform::ToUtf8(WithLineEnds(TextOf(entry.data), false));
        return Bytes(text.begin(), text.end());
    }
    Bytes bytes = BytesOf(entry.data);
    return NameOf(entry.format) == u"HTML Format" ? HtmlWithoutHead(bytes) : bytes;
}

HANDLE FromDesktop(UINT format, const Bytes& bytes)
{
    if (format == CF_BITMAP)
        return BitmapOf(bytes);
    if (format == CF_UNICODETEXT) {
        std::u16string text =
            WithLineEnds(platform::FromUtf8({reinterpret_cast<const char*>(bytes.data()), bytes.size()}), true);
        return MemoryOf(text.c_str(), (text.size() + 1) * sizeof(char16_t));
    }
    if (NameOf(format) == u"HTML Format") {
        Bytes html = HtmlWithHead(bytes);
        html.push_back(0);
        return MemoryOf(html.data(), html.size());
    }
    return MemoryOf(bytes.data(), bytes.size());
}

// Whether the desktop still holds what we gave it last.
bool IsOurs()
{
    Bytes mark = platform::host::ClipboardData(markType);
    return !Own().mark.empty() && std::string(mark.begin(), mark.end()) == Own().mark;
}

bool HasType(const std::string& type)
{
    std::vector<std::string> types = platform::host::ClipboardTypes();
    return !type.empty() && std::find(types.begin(), types.end(), type) != types.end();
}

Entry* Find(std::vector<Entry>& entries, UINT format)
{
    auto found = std::find_if(entries.begin(), entries.end(), [=](const Entry& e) { return e.format == format; });
    return found == entries.end() ? nullptr : &*found;
}

// Asks the owner for what it only promised.
HANDLE Rendered(UINT format)
{
    Entry* entry = Find(Own().entries, format);
    if (entry && !entry->data && IsWindow(Own().owner)) {
        SendMessageW(Own().owner, WM_RENDERFORMAT, format, 0);
        entry = Find(Own().entries, format);
    }
    return entry ? entry->data : nullptr;
}

void GiveToDesktop()
{
    std::vector<platform::host::DataItem> items;
    std::vector<UINT> formats;
    for (const Entry& entry : Own().entries)
        formats.push_back(entry.format);
    for (UINT format : formats) {
        std::string type = TypeOf(format);
        bool isKnown = std::any_of(items.begin(), items.end(), [&](const auto& item) { return item.mimeType == type; });
        HANDLE data = type.empty() || isKnown ? nullptr : Rendered(format);
        if (data)
            items.push_back({type, ToDesktop({format, data})});
    }
    static int count = 0;
    Own().mark = std::to_string(getpid()) + "." + std::to_string(++count);
    items.push_back({markType, Bytes(Own().mark.begin(), Own().mark.end())});
    platform::host::SetClipboard(items);
}

}

BOOL OpenClipboard(HWND owner)
{
    Clipboard& clipboard = Own();
    if (clipboard.isOpen)
        return FALSE;
    clipboard.isOpen = true;
    clipboard.window = owner;
    if (!clipboard.entries.empty() && !IsOurs())
        FreeAll(clipboard.entries); // somebody else has copied since
    return TRUE;
}

BOOL CloseClipboard()
{
    Clipboard& clipboard = Own();
    if (!clipboard.isOpen)
        return FALSE;
    if (std::exchange(clipboard.isChanged, false))
        GiveToDesktop();
    FreeAll(clipboard.foreign);
    clipboard.isOpen = false;
    clipboard.window = nullptr;
    return TRUE;
}

BOOL EmptyClipboard()
{
    Clipboard& clipboard = Own();
    if (!clipboard.isOpen)
        return FALSE;
    if (IsWindow(clipboard.owner))
        SendMessageW(clipboard.owner, WM_DESTROYCLIPBOARD, 0, 0);
    FreeAll(clipboard.entries);
    FreeAll(clipboard.foreign);
    clipboard.owner = clipboard.window;
    clipboard.isChanged = true;
    return TRUE;
}

HANDLE SetClipboardData(UINT format, HANDLE data)
{
    // While an owner renders, nobody needs to have the clipboard open.
    Entry* entry = Find(Own().entries, format);
    if (!Own().isOpen && !(entry && !entry->data))
        return nullptr;
    if (!entry)
        entry = &Own().entries.emplace_back(Entry{format, nullptr});
    else if (entry->data && entry->data != data)
        Free(*entry);
    entry->data = data;
    Own().isChanged |= Own().isOpen;
    return data;
}

HANDLE GetClipboardData(UINT format)
{
    Clipboard& clipboard = Own();
    if (!clipboard.isOpen)
        return nullptr;
    if (Find(clipboard.entries, format))
        return Rendered(format);
    if (Entry* known = Find(clipboard.foreign, format))
        return known->data;

    HANDLE data = nullptr;
    if (format == CF_TEXT) {
        if (HANDLE wide = GetClipboardData(CF_UNICODETEXT)) {
            std::string text = platform::ToAnsi(TextOf(wide));
            data = MemoryOf(text.c_str(), text.size() + 1);
        }
    } else if (clipboard.entries.empty() && !clipboard.isChanged && HasType(TypeOf(format))) {
        data = FromDesktop(format, platform::host::ClipboardData(TypeOf(format)));
    }
    if (data)
        clipboard.foreign.push_back({format, data, true});
    return data;
}

BOOL IsClipboardFormatAvailable(UINT format)
{
    if (format == CF_TEXT)
        format = CF_UNICODETEXT;
    Clipboard& clipboard = Own();
    if (clipboard.isChanged || (!clipboard.entries.empty() && IsOurs()))
        return Find(clipboard.entries, format) != nullptr;
    return HasType(TypeOf(format));
}

UINT EnumClipboardFormats(UINT format)
{
    std::vector<UINT> formats;
    if (Own().isChanged || !Own().entries.empty()) {
        for (const Entry& entry : Own().entries)
            formats.push_back(entry.format);
    } else {
        for (UINT known : {CF_UNICODETEXT, CF_BITMAP})
            if (HasType(TypeOf(known)))
                formats.push_back(known);
        for (const auto& [known, name] : Own().names)
            if (HasType(TypeOf(known)))
                formats.push_back(known);
    }
    if (std::find(formats.begin(), formats.end(), CF_UNICODETEXT) != formats.end())
        formats.push_back(CF_TEXT);
    auto next = format ? std::find(formats.begin(), formats.end(), format) : formats.begin();
    if (format && next != formats.end())
        ++next;
    return Own().isOpen && next != formats.end() ? *next : 0;
}

HWND GetClipboardOwner()
{
    return IsOurs() && IsWindow(Own().owner) ? Own().owner : nullptr;
}

HWND GetOpenClipboardWindow()
{
    return Own().window;
}

UINT RegisterClipboardFormatW(LPCWSTR name)
{
    // Formats and messages share one row of numbers.
    UINT format = name && *name ? RegisterWindowMessageW(name) : 0;
    if (format)
        Own().names.emplace(format, name);
    return format;
}

int GetClipboardFormatNameW(UINT format, LPWSTR name, int size)
{
    std::u16string known = NameOf(format);
    if (known.empty() || size <= 0)
        return 0;
    lstrcpynW(name, known.c_str(), size);
    return lstrlenW(name);
}
