/*
 * Converts copied and dragged data between this program's handles and the bytes of MIME types.
 * TypeOf chooses the type for a format, and ToDesktop and FromDesktop choose the matching
 * conversion: pictures as PNG, texts as UTF-8, files as URI lists, HTML without or with its head,
 * and other formats byte for byte. The names that RegisterClipboardFormatW records are shared by
 * all of them, so a private format has a type only once it is registered here. Handles made here
 * are released by FreeData with the format they were made for.
 */
#include "platform/com/DataFormats.h"

#include <png.h>

#include <algorithm>
#include <charconv>
#include <cstring>
#include <map>

#include "platform/base/Memory.h"
#include "platform/base/String.h"
#include "platform/com/Clipboard.h"
#include "platform/gdi/Gdi.h"
#include "platform/gdi/Icon.h"
#include "platform/system/Paths.h"
#include "platform/user/Windows.h"

namespace platform
{

namespace
{

using Bytes = std::vector<std::uint8_t>;

constexpr const char* privatePrefix = "application/x-panoply.";

Bytes BytesOf(HANDLE memory)
{
    auto* data = static_cast<const std::uint8_t*>(GlobalLock(memory));
    if (!data)
        return {};
    Bytes bytes(data, data + GlobalSize(memory));
    GlobalUnlock(memory);
    return bytes;
}

// Texts have lines that end with CR LF here, and with LF on the desktop.
std::u16string WithLineEnds(const std::u16string& text, bool ours)
{
    std::u16string result;
    for (size_t i = 0; i < text.size(); ++i) {
        // CR LF and a single LF both count as one line end, and a CR alone stays a letter. Text
        // that already has the wanted ends thus comes out unchanged.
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

// Bitmaps that are blended hold premultiplied colours, files straight ones. What can't be premultiplied stays.
void MakeStraight(std::vector<std::uint32_t>& pixels)
{
    auto exceeds = [](std::uint32_t pixel) {
        const std::uint32_t alpha = pixel >> 24;
        return (pixel >> 16 & 255) > alpha || (pixel >> 8 & 255) > alpha || (pixel & 255) > alpha;
    };
    // A premultiplied channel can't exceed its alpha, so a single pixel such as 0x80FF0000 shows
    // that the colours are straight already.
    if (std::ranges::any_of(pixels, exceeds))
        return;
    for (std::uint32_t& pixel : pixels) {
        const std::uint32_t alpha = pixel >> 24;
        // Divides by the alpha with rounding: 64 at alpha 128 gives (64 * 255 + 64) / 128 = 128.
        // As no channel exceeds its alpha here, the result stays within 255.
        auto channel = [&](int shift) { return ((pixel >> shift & 255) * 255 + alpha / 2) / alpha << shift; };
        // Alpha 0 would divide by zero, and at 255 both kinds of colour are the same.
        if (alpha && alpha < 255)
            pixel = alpha << 24 | channel(16) | channel(8) | channel(0);
    }
}

Bytes PngOf(HBITMAP bitmap)
{
    BITMAP size;
    if (!GetObjectW(bitmap, sizeof size, &size) || size.bmWidth <= 0 || size.bmHeight <= 0)
        return {};
    BITMAPINFO info{};
    info.bmiHeader.biSize = sizeof info.bmiHeader;
    info.bmiHeader.biWidth = size.bmWidth;
    // A negative height asks for the top row first, which is the order in a PNG.
    info.bmiHeader.biHeight = -size.bmHeight;
    info.bmiHeader.biPlanes = 1;
    info.bmiHeader.biBitCount = 32;
    // At 32 bits a pixel the rows need no padding, so width times height is the exact size.
    std::vector<std::uint32_t> pixels(size_t(size.bmWidth) * size_t(size.bmHeight));
    HDC screen = GetDC(nullptr);
    GetDIBits(screen, bitmap, 0, UINT(size.bmHeight), pixels.data(), &info, DIB_RGB_COLORS);
    ReleaseDC(nullptr, screen);
    if (!HasAlpha(pixels)) // plain drawing leaves the byte at 0
        for (std::uint32_t& pixel : pixels)
            pixel |= 0xFF000000;
    // Must come after the alpha is filled in. Pixels with colour but alpha 0 would look straight;
    // opaque ones pass unchanged.
    MakeStraight(pixels);

    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = png_uint_32(size.bmWidth);
    image.height = png_uint_32(size.bmHeight);
    image.format = PNG_FORMAT_BGRA;
    png_alloc_size_t length = 0;
    // Without a buffer the call only finds out the length; the second one writes.
    if (!png_image_write_to_memory(&image, nullptr, &length, 0, pixels.data(), 0, nullptr))
        return {};
    Bytes bytes(length);
    if (!png_image_write_to_memory(&image, bytes.data(), &length, 0, pixels.data(), 0, nullptr))
        return {};
    return bytes;
}

HANDLE BitmapOf(const Bytes& png)
{
    constexpr int MaxSide = 32767; // photographs are larger than icons may be
    auto picture = ReadPngPicture(png, MaxSide);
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
    // The reverse of MakeStraight. The pointer to the bits is set only if the bitmap could be
    // made.
    if (bitmap)
        std::ranges::copy(Premultiplied(picture->pixels), static_cast<std::uint32_t*>(bits));
    return bitmap;
}

// HTML stands here behind a head that says at which bytes it begins and ends.
Bytes HtmlWithoutHead(const Bytes& bytes)
{
    std::string text(bytes.begin(), bytes.end());
    // Reads the number behind a name in the head, so StartHTML:0000000105 gives 105. A missing
    // name, or one without digits behind it as in StartHTML:-1, gives the other value. Numbers
    // beyond the end are cut to the size.
    auto offset = [&text](const char* name, size_t otherwise) {
        size_t place = text.find(name);
        if (place == text.npos)
            return otherwise;
        const char* first = text.data() + place + std::char_traits<char>::length(name);
        size_t value = otherwise;
        std::from_chars(first, text.data() + text.size(), value);
        return std::min(value, text.size());
    };
    // Text without a head is taken whole.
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
    // HTML that marks its fragment itself is left as it is; other HTML becomes the fragment of a
    // small page.
    if (text.find(before) == text.npos)
        text = "<html><body>\r\n" + std::string(before) + text + after + "\r\n</body></html>";
    // The offsets count from the start of the head, so the head must know its own length. All
    // numbers have ten digits, which makes that length the same whatever they are.
    auto head = [&text](size_t length) {
        char line[200];
        std::snprintf(line, sizeof line,
                      "Version:0.9\r\nStartHTML:%010zu\r\nEndHTML:%010zu\r\nStartFragment:%010zu\r\n"
                      "EndFragment:%010zu\r\n",
                      length, length + text.size(), length + text.find(before) + std::char_traits<char>::length(before),
                      length + text.find(after));
        return std::string(line);
    };
    // The first call only measures, giving 105 bytes, and the second writes the true offsets:
    // StartHTML is 105, and for a page wrapped above StartFragment is 105 + 14 + 20 = 139.
    text = head(head(0).size()) + text;
    return Bytes(text.begin(), text.end());
}

// --- Files

// The head of a list of files; names follow, each ended by a 0, and one more 0.
struct FileListHead {
    DWORD offset = sizeof(FileListHead); // of the first name
    POINT point{};
    BOOL isOutsideClient = FALSE;
    BOOL isWide = TRUE;
};

// Begins where the head says. An empty name ends the list, and so does the end of the block; a
// last name without its 0 is then left out.
std::vector<std::u16string> NamesIn(HANDLE files)
{
    const Bytes bytes = BytesOf(files);
    FileListHead head;
    if (bytes.size() < sizeof head)
        return {};
    std::memcpy(&head, bytes.data(), sizeof head);
    std::vector<std::u16string> names;
    std::u16string name;
    for (size_t at = head.offset; at + sizeof(char16_t) <= bytes.size(); at += sizeof(char16_t)) {
        char16_t letter;
        // Copied byte by byte, since the offset in the head needn't be even.
        std::memcpy(&letter, &bytes[at], sizeof letter);
        if (letter) {
            name += letter;
        } else if (name.empty()) {
            break;
        } else {
            names.push_back(std::exchange(name, {}));
        }
    }
    return names;
}

Bytes UrisOf(HANDLE files)
{
    Bytes uris;
    for (const std::u16string& name : NamesIn(files)) {
        // Each URI has a line of its own that ends with CR LF, as the type demands.
        const std::string uri = UriOfFile(name) + "\r\n";
        uris.insert(uris.end(), uri.begin(), uri.end());
    }
    return uris;
}

HANDLE FilesOf(const Bytes& uris)
{
    std::vector<std::u16string> paths;
    // Lines that name no file, such as web addresses and comments, are skipped. If none is left
    // the result is null, not an empty list.
    for (const std::string& line : LinesOf(uris))
        if (std::string path = FileOfUri(line); !path.empty())
            paths.push_back(paths::FromNative(path));
    return paths.empty() ? nullptr : MakeFileList(paths);
}

// --- Names of formats

std::map<UINT, std::u16string>& Names()
{
    static auto* names = new std::map<UINT, std::u16string>;
    return *names;
}

std::u16string NameOf(UINT format)
{
    auto name = Names().find(format);
    return name == Names().end() ? std::u16string() : name->second;
}

}

std::string UriOfFile(const std::u16string& path)
{
    constexpr std::string_view plain = "/-_.~";
    std::string uri = "file://";
    for (char letter : paths::ToNative(path)) {
        auto byte = std::uint8_t(letter);
        bool isPlain = byte < 128 && (std::isalnum(byte) || plain.find(letter) != std::string_view::npos);
        char code[4];
        std::snprintf(code, sizeof code, "%%%02X", byte);
        uri += isPlain ? std::string(1, letter) : code;
    }
    return uri;
}

std::string FileOfUri(std::string_view uri)
{
    constexpr std::string_view scheme = "file://";
    if (!uri.starts_with(scheme))
        return {};
    uri.remove_prefix(scheme.size());
    uri.remove_prefix(std::min(uri.find('/'), uri.size())); // the machine's name
    std::string path;
    for (size_t i = 0; i < uri.size(); ++i) {
        // A percent sign with fewer than two characters behind it stands for itself.
        if (uri[i] != '%' || i + 2 >= uri.size()) {
            path += uri[i];
            continue;
        }
        // %20 gives 32, the space. Two characters that are no hexadecimal number give 0, for which
        // the whole path is refused below.
        path += char(std::strtol(std::string(uri.substr(i + 1, 2)).c_str(), nullptr, 16));
        i += 2;
    }
    // A 0 inside would end the path early for functions that take C strings.
    return path.find('\0') == std::string::npos ? path : std::string();
}

std::vector<std::string> LinesOf(const Bytes& bytes)
{
    // Starts with one line so that back() is valid. Empty input, or a line end at the very end,
    // therefore gives an empty line, which FilesOf passes over.
    std::vector<std::string> lines(1);
    for (std::uint8_t byte : bytes) {
        if (byte == '\n')
            lines.emplace_back();
        else if (byte != '\r' && byte)
            lines.back() += char(byte);
    }
    return lines;
}

HANDLE MakeFileList(const std::vector<std::u16string>& paths)
{
    FileListHead head;
    std::u16string names;
    // Two paths a and b are stored as a, 0, b, 0 and the last 0, which is the form that NamesIn
    // reads.
    for (const std::u16string& path : paths)
        names += path + u'\0';
    names += u'\0';
    std::string block(reinterpret_cast<const char*>(&head), sizeof head);
    block.append(reinterpret_cast<const char*>(names.data()), names.size() * sizeof(char16_t));
    return MemoryOf(block.data(), block.size());
}

HANDLE MemoryOf(const void* data, size_t size)
{
    // A movable block has no fixed address, so it must be locked for the copying.
    HANDLE memory = GlobalAlloc(GMEM_MOVEABLE | GMEM_ZEROINIT, size);
    if (void* target = GlobalLock(memory)) {
        std::copy_n(static_cast<const std::uint8_t*>(data), size, static_cast<std::uint8_t*>(target));
        GlobalUnlock(memory);
    }
    return memory;
}

std::u16string TextOf(HANDLE memory)
{
    Bytes bytes = BytesOf(memory);
    // Counts whole letters only: of five bytes two letters are made, and the last byte is dropped.
    std::u16string text(bytes.size() / sizeof(char16_t), 0);
    std::copy_n(bytes.data(), text.size() * sizeof(char16_t), reinterpret_cast<std::uint8_t*>(text.data()));
    return text.substr(0, text.find(u'\0'));
}

std::string TypeOf(UINT format)
{
    if (format == CF_HDROP)
        return UriListType;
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
    // Other bytes become an underscore and two hexadecimal digits: My Data gives My_20Data. The
    // underscore itself is written _5f, so different names can't get the same type.
    for (char letter : ToUtf8(name)) {
        bool isPlain =
            (letter >= '0' && letter <= '9') || (letter >= 'A' && letter <= 'Z') || (letter >= 'a' && letter <= 'z');
        char code[8];
        std::snprintf(code, sizeof code, isPlain ? "%c" : "_%02x", isPlain ? letter : std::uint8_t(letter));
        type += code;
    }
    // A format without a name, such as CF_TEXT or CF_OWNERDISPLAY, has no type.
    return type.empty() ? type : privatePrefix + type;
}

Bytes ToDesktop(UINT format, HANDLE data)
{
    if (format == CF_BITMAP)
        return PngOf(HBITMAP(data));
    if (format == CF_UNICODETEXT) {
        // TextOf stops at the 0, so the desktop gets the text without it.
        std::string text = ToUtf8(WithLineEnds(TextOf(data), false));
        return Bytes(text.begin(), text.end());
    }
    if (format == CF_HDROP)
        return UrisOf(data);
    Bytes bytes = BytesOf(data);
    return NameOf(format) == u"HTML Format" ? HtmlWithoutHead(bytes) : bytes;
}

HANDLE FromDesktop(UINT format, const Bytes& bytes)
{
    if (format == CF_BITMAP)
        return BitmapOf(bytes);
    if (format == CF_HDROP)
        return FilesOf(bytes);
    if (format == CF_UNICODETEXT) {
        std::u16string text = WithLineEnds(FromUtf8({reinterpret_cast<const char*>(bytes.data()), bytes.size()}), true);
        // One letter more than the text, for the 0 at which TextOf and other readers stop.
        return MemoryOf(text.c_str(), (text.size() + 1) * sizeof(char16_t));
    }
    if (NameOf(format) == u"HTML Format") {
        Bytes html = HtmlWithHead(bytes);
        // Added after the head was written, so EndHTML doesn't count it.
        html.push_back(0);
        return MemoryOf(html.data(), html.size());
    }
    return MemoryOf(bytes.data(), bytes.size());
}

void FreeData(UINT format, HANDLE data)
{
    // Bitmaps are GDI objects and everything else is global memory, so the format must be the one
    // the data were made for.
    if (format == CF_BITMAP)
        DeleteObject(data);
    else
        GlobalFree(data);
}

std::vector<UINT> NamedFormats()
{
    std::vector<UINT> formats;
    for (const auto& [format, name] : Names())
        formats.push_back(format);
    return formats;
}

}

using namespace platform;

UINT RegisterClipboardFormatW(LPCWSTR name)
{
    // Formats and messages share one row of numbers.
    UINT format = name && *name ? RegisterWindowMessageW(name) : 0;
    // Registering a name again gives the same number, and emplace leaves the known entry alone.
    if (format)
        Names().emplace(format, name);
    return format;
}

int GetClipboardFormatNameW(UINT format, LPWSTR name, int size)
{
    std::u16string known = NameOf(format);
    // The predefined formats have no name here and give 0 as well.
    if (known.empty() || size <= 0)
        return 0;
    lstrcpynW(name, known.c_str(), size);
    return lstrlenW(name);
}

UINT DragQueryFileW(HDROP files, UINT index, LPWSTR name, UINT size)
{
    const std::vector<std::u16string> names = NamesIn(files);
    if (index == 0xFFFFFFFF)
        return UINT(names.size());
    if (index >= names.size())
        return 0;
    // The length is without the final 0, so the caller's buffer needs one letter more.
    if (!name || !size)
        return UINT(names[index].size());
    lstrcpynW(name, names[index].c_str(), int(size));
    return UINT(lstrlenW(name));
}
