/*
 * Checks how clipboard data travel between the Windows formats and the desktop, where they go by
 * media type. Desktop and SetDesktop play the other program: one reads what was put out, the other
 * replaces the contents from outside. Tests put data out inside a block with an Open, which closes
 * the clipboard at its end, and look at the desktop's side after that.
 */
#include "platform/com/Clipboard.h"
#include "platform/gdi/Icon.h"
#include "platform/host/Host.h"
#include "support/Support.h"

namespace
{

// A handle that SetClipboardData accepts belongs to the clipboard from then on, so the tests don't
// free it.
HANDLE Memory(std::string_view bytes)
{
    HANDLE memory = GlobalAlloc(GMEM_MOVEABLE, bytes.size());
    std::copy(bytes.begin(), bytes.end(), static_cast<char*>(GlobalLock(memory)));
    GlobalUnlock(memory);
    return memory;
}

HANDLE Memory(std::u16string_view text)
{
    // The size is in bytes, two for each unit. No zero is added; a text that needs one must have
    // it in the view.
    return Memory(std::string_view(reinterpret_cast<const char*>(text.data()), text.size() * 2));
}

std::string Desktop(const char* type)
{
    auto bytes = platform::host::ClipboardData(type);
    return {bytes.begin(), bytes.end()};
}

void SetDesktop(const char* type, std::string_view text)
{
    platform::host::SetClipboard({{type, {text.begin(), text.end()}}});
}

// The memory stays the clipboard's own, so callers copy the text while their Open is still alive.
template <class Char>
const Char* Get(UINT format)
{
    return static_cast<const Char*>(GlobalLock(GetClipboardData(format)));
}

// Closing in the destructor also covers an ASSERT that leaves the test early; a clipboard left
// open would make the next test fail.
struct Open {
    explicit Open(HWND owner = nullptr) { EXPECT_TRUE(OpenClipboard(owner)); }
    ~Open() { CloseClipboard(); }
};

}

TEST(ClipboardTest, TextsGoOutAndComeInInTheDesktopsForm)
{
    {
        Open open;
        EmptyClipboard();
        // The 11 units include the closing zero. Outside, the zero is gone and the line end is a
        // single \n.
        SetClipboardData(CF_UNICODETEXT, Memory(std::u16string_view(u"Größe €\r\n2\0", 11)));
        EXPECT_FALSE(OpenClipboard(nullptr)) << "one at a time";
    }
    EXPECT_EQ(Desktop("text/plain"), "Größe €\n2");
    // Nobody set this format: it is offered because it can be made from the Unicode text.
    EXPECT_TRUE(IsClipboardFormatAvailable(CF_TEXT));

    SetDesktop("text/plain", "a\nb€");
    Open open;
    EXPECT_EQ(std::u16string(Get<char16_t>(CF_UNICODETEXT)), u"a\r\nb€");
    EXPECT_EQ(std::string(Get<char>(CF_TEXT)), "a\r\nb\x80");
    EXPECT_EQ(GetClipboardData(CF_BITMAP), nullptr);
}

TEST(ClipboardTest, PrivateFormatsReachOtherProgramsByName)
{
    UINT format = RegisterClipboardFormatW(u"Test Format 1");
    EXPECT_EQ(RegisterClipboardFormatW(u"Test Format 1"), format);
    {
        Open open;
        EmptyClipboard();
        SetClipboardData(format, Memory(std::string_view("a\0b", 3)));
    }
    // Blanks of the name become _20, their code in hex, and the zero among the bytes doesn't end
    // the data.
    EXPECT_EQ(Desktop("application/x-panoply.Test_20Format_201"), std::string("a\0b", 3));
    SetDesktop("application/x-panoply.Test_20Format_201", "other");
    Open open;
    EXPECT_EQ(GlobalSize(GetClipboardData(format)), 5u);
    EXPECT_EQ(EnumClipboardFormats(0), format);
    EXPECT_EQ(EnumClipboardFormats(format), 0u);
}

TEST(ClipboardTest, PicturesTravelAsPng)
{
    HDC screen = GetDC(nullptr);
    HDC dc = CreateCompatibleDC(screen);
    HBITMAP bitmap = CreateCompatibleBitmap(screen, 3, 2);
    HGDIOBJ old = SelectObject(dc, bitmap);
    PatBlt(dc, 0, 0, 3, 2, WHITENESS);
    SetPixel(dc, 1, 0, RGB(10, 20, 30));
    // The bitmap has to leave the device context before it is given to the clipboard, which then
    // owns it.
    SelectObject(dc, old);
    {
        Open open;
        EmptyClipboard();
        SetClipboardData(CF_BITMAP, bitmap);
    }
    std::string png = Desktop("image/png");
    ASSERT_EQ(png.substr(1, 3), "PNG");

    SetDesktop("image/png", png); // as if another program had copied it
    {
        Open open;
        HANDLE received = GetClipboardData(CF_BITMAP);
        ASSERT_TRUE(received);
        // Another handle shows that the picture was read from the PNG and isn't the one given away
        // before.
        EXPECT_NE(received, bitmap);
        SelectObject(dc, received);
        EXPECT_EQ(GetPixel(dc, 1, 0), COLORREF(RGB(10, 20, 30)));
        EXPECT_EQ(GetPixel(dc, 2, 1), COLORREF(RGB(255, 255, 255)));
        SelectObject(dc, old);
    }
    DeleteDC(dc);
    ReleaseDC(nullptr, screen);
}

// Colours are premultiplied here and straight in files: translucent edges have no dark or light seams anywhere.
TEST(ClipboardTest, TranslucentPicturesKeepTheirColours)
{
    const std::vector<std::uint32_t> pixels{0x80800000, 0, 0xFF102030, 0x40004000};
    BITMAPINFO info{};
    // The negative height puts the top row first; the picture is four pixels in one row.
    info.bmiHeader = {sizeof info.bmiHeader, 4, -1, 1, 32};
    void* bits = nullptr;
    HBITMAP bitmap = CreateDIBSection(nullptr, &info, DIB_RGB_COLORS, &bits, nullptr, 0);
    std::ranges::copy(pixels, static_cast<std::uint32_t*>(bits));
    {
        Open open;
        EmptyClipboard();
        SetClipboardData(CF_BITMAP, bitmap);
    }
    const std::string png = Desktop("image/png");
    const auto file = platform::ReadIconPicture({reinterpret_cast<const BYTE*>(png.data()), png.size()});
    ASSERT_TRUE(file);
    // The first pixel has alpha 0x80 and red 0x80 already multiplied by it, so its straight red is
    // 0x80 * 255 / 0x80 = 0xFF. The green of the last goes from 0x40 to 0xFF likewise. The opaque
    // pixel stays as it was.
    EXPECT_EQ(file->pixels, (std::vector<std::uint32_t>{0x80FF0000, 0, 0xFF102030, 0x4000FF00}));

    SetDesktop("image/png", png);
    Open open;
    DIBSECTION received{};
    ASSERT_EQ(GetObjectW(GetClipboardData(CF_BITMAP), sizeof received, &received), int(sizeof received));
    // Reading the file multiplies the colours again and must give back the very same values.
    EXPECT_TRUE(std::ranges::equal(pixels, std::span(static_cast<std::uint32_t*>(received.dsBm.bmBits), 4)));
}

TEST(ClipboardTest, PhotographsArriveHoweverLarge)
{
    HDC screen = GetDC(nullptr);
    {
        Open open;
        EmptyClipboard();
        SetClipboardData(CF_BITMAP, CreateCompatibleBitmap(screen, 6000, 2));
    }
    ReleaseDC(nullptr, screen);
    SetDesktop("image/png", Desktop("image/png"));
    Open open;
    BITMAP received{};
    EXPECT_TRUE(GetObjectW(GetClipboardData(CF_BITMAP), sizeof received, &received));
    EXPECT_EQ(received.bmWidth, 6000);
}

TEST(ClipboardTest, HtmlLosesAndGetsItsHead)
{
    UINT html = RegisterClipboardFormatW(u"HTML Format");
    SetDesktop("text/html", "<b>x</b>");
    std::string received;
    {
        Open open;
        received = Get<char>(html);
    }
    // The head gives the places as decimal byte offsets from the start of the data; 14 and 12 are
    // the lengths of the two labels.
    size_t start = std::stoul(received.substr(received.find("StartFragment:") + 14, 10));
    size_t end = std::stoul(received.substr(received.find("EndFragment:") + 12, 10));
    EXPECT_EQ(received.substr(start, end - start), "<b>x</b>");
    {
        Open open;
        EmptyClipboard();
        SetClipboardData(html, Memory(std::string_view(received)));
    }
    const std::string given = Desktop("text/html"); // its letters are UTF-8, and it says so
    EXPECT_LT(given.find("charset=utf-8"), given.find("<html>"));
    // The head with its offsets is for Windows programs and must not reach the desktop.
    EXPECT_EQ(given.find("StartHTML"), given.npos);
}

TEST(ClipboardTest, PromisedDataAreAskedFor)
{
    test::TestWindow owner;
    // Null as data is a promise: the owner gets this message when somebody wants the format and
    // sets the data then, without opening the clipboard itself.
    owner.on[WM_RENDERFORMAT] = [](HWND, WPARAM format, LPARAM) -> LRESULT {
        if (format == CF_UNICODETEXT)
            SetClipboardData(UINT(format), Memory(std::u16string_view(u"late\0", 5)));
        return 0;
    };
    {
        Open open(owner);
        EmptyClipboard();
        SetClipboardData(CF_OWNERDISPLAY, nullptr);
        SetClipboardData(CF_UNICODETEXT, nullptr);
    }
    EXPECT_EQ(Desktop("text/plain"), "late");
    EXPECT_EQ(GetClipboardOwner(), HWND(owner));

    // New contents from outside end the promise; otherwise the owner's text would come back here.
    SetDesktop("text/plain", "later");
    Open open;
    EXPECT_EQ(std::u16string(Get<char16_t>(CF_UNICODETEXT)), u"later");
}
