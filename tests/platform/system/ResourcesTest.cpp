/*
 * Checks the resources linked into the test program, first as raw bytes and then through the
 * functions that load them. The layout tests fetch a whole resource with Bytes and let a Reader
 * walk through it. Because each read moves the position, the expectations must stand in the order
 * of the binary format, and nothing may be left after the last one. The other tests look up
 * strings, names, menus and keys, including those that take the place of the library's.
 */
#include <cstring>

#include <gtest/gtest.h>

#include "TestIds.h"
#include "platform/mfc/Ids.h"
#include "platform/platform.h"

namespace
{

// Looks in the running program, for which the null module stands. A resource that isn't there
// gives the text "missing", which then shows in the failed comparison. The length comes from the
// resource, so zeros inside it are kept.
std::string Bytes(LPCWSTR name, LPCWSTR type)
{
    HRSRC resource = FindResourceW(nullptr, name, type);
    if (!resource)
        return "missing";
    auto* data = static_cast<const char*>(LockResource(LoadResource(nullptr, resource)));
    return std::string(data, SizeofResource(nullptr, resource));
}

// Reads a resource piece by piece, as the loaders of dialogs and menus do.
class Reader
{
public:
    explicit Reader(std::string data) : m_data(std::move(data)) {}

    // Copies the bytes, as a value behind a text may lie at an address that doesn't suit its type.
    // A read past the end reports a failure and gives zero, which also makes Text stop. The
    // position moves on all the same, so Left then wraps around to a huge number and not to 0.
    template <class Value>
    Value Get()
    {
        Value value{};
        if (m_at + sizeof value > m_data.size())
            ADD_FAILURE() << "read past the end";
        else
            std::memcpy(&value, m_data.data() + m_at, sizeof value);
        m_at += sizeof value;
        return value;
    }
    WORD Word() { return Get<WORD>(); }
    DWORD Double() { return Get<DWORD>(); }
    std::u16string Text()
    {
        std::u16string text;
        while (char16_t unit = Get<char16_t>())
            text += unit;
        return text;
    }
    // Rounds up to a multiple of four, counted from the start of the resource: 9 becomes 12, and
    // 12 stays.
    void Align() { m_at = (m_at + 3) & ~size_t(3); }
    size_t Left() const { return m_data.size() - m_at; }

private:
    std::string m_data;
    size_t m_at = 0;
};

}

TEST(ResourcesTest, MenuHasTheDocumentedLayout)
{
    Reader menu(Bytes(MAKEINTRESOURCEW(IDR_TEST_MENU), RT_MENU));
    EXPECT_EQ(menu.Double(), 0u);
    // A popup has flags and a text but no number. The bit 0x80 marks the last entry of its level:
    // 0x90 is the popup that ends File, 0x89 the grayed and checked entry that ends More, and 0x80
    // the entry that ends the bar.
    EXPECT_EQ(menu.Word(), 0x10);
    EXPECT_EQ(menu.Text(), u"&File");
    EXPECT_EQ(menu.Word(), 0);
    EXPECT_EQ(menu.Word(), ID_TEST_OPEN);
    EXPECT_EQ(menu.Text(), u"&Open\tCtrl+O");
    EXPECT_EQ(menu.Word(), 0); // the separator: nothing at all
    EXPECT_EQ(menu.Word(), 0);
    EXPECT_EQ(menu.Text(), u"");
    EXPECT_EQ(menu.Word(), 0x90);
    EXPECT_EQ(menu.Text(), u"More");
    EXPECT_EQ(menu.Word(), 0x89);
    EXPECT_EQ(menu.Word(), ID_TEST_ZOOM);
    EXPECT_EQ(menu.Text(), u"Zoom");
    EXPECT_EQ(menu.Word(), 0x80);
    EXPECT_EQ(menu.Word(), ID_TEST_CLOSE);
    EXPECT_EQ(menu.Text(), u"Close");
    EXPECT_EQ(menu.Left(), 0u);
    EXPECT_TRUE(
        Bytes(MAKEINTRESOURCEW(IDR_TEST_MENU), RT_MENU).ends_with(Bytes(MAKEINTRESOURCEW(903), RT_MENU).substr(4)));
}

TEST(ResourcesTest, AcceleratorsHaveTheDocumentedLayout)
{
    Reader keys(Bytes(MAKEINTRESOURCEW(IDR_TEST_MENU), RT_ACCELERATOR));
    // Flags, key and command; a fourth word only fills each entry up to eight bytes. 0x0B is
    // FVIRTKEY, FNOINVERT and FCONTROL, and 0x95 is FVIRTKEY, FSHIFT and FALT with 0x80 for the
    // last entry.
    const WORD expected[][3] = {{0, 3, ID_TEST_CLOSE}, {0x0B, 'O', ID_TEST_OPEN}, {0x95, 0x70, ID_TEST_ZOOM}};
    for (auto& entry : expected) {
        for (WORD value : entry)
            EXPECT_EQ(keys.Word(), value);
        keys.Word();
    }
    EXPECT_EQ(keys.Left(), 0u);
}

TEST(ResourcesTest, DialogHasTheDocumentedLayout)
{
    Reader dialog(Bytes(MAKEINTRESOURCEW(IDD_TEST), RT_DIALOG));
    // The low word is version 1; 0xFFFF in the high word tells the extended template from the old
    // one.
    EXPECT_EQ(dialog.Double(), 0xFFFF0001u);
    EXPECT_EQ(dialog.Double(), 0u);                 // help number
    EXPECT_EQ(dialog.Double(), 0u);                 // extended style
    EXPECT_EQ(dialog.Double(), 0x80000000u | 0x40); // NOT took the frame away, FONT brought its bit
    EXPECT_EQ(dialog.Word(), 5);
    for (int value : {10, 20, 200, 100})
        EXPECT_EQ(dialog.Get<SHORT>(), value);
    EXPECT_EQ(dialog.Text(), u"");
    EXPECT_EQ(dialog.Text(), u"");
    EXPECT_EQ(dialog.Text(), u"Größe … \"x\"");
    EXPECT_EQ(dialog.Word(), 8);
    EXPECT_EQ(dialog.Word(), 400);
    // Two bytes read as one word: the low one says not italic, the high one is character set 1.
    EXPECT_EQ(dialog.Word(), 0x0100);
    EXPECT_EQ(dialog.Text(), u"MS Shell Dlg");

    struct Item {
        DWORD exStyle, style;
        SHORT x, y, width, height;
        DWORD id;
        WORD windowClass;
        std::u16string className, text;
    };
    const Item items[] = {
        {0, 0x50020000, 7, 9, 40, 8, 0xFFFFFFFF, 0x82, u"", u"Name:"},
        {0, 0x50A00000, 50, 7, 100, 14, 1000, 0x81, u"", u""},
        {0x200, 0x50010000, 7, 30, 100, 50, 70000, 0, u"SysListView32", u"Pick"},
        {0, 0x50800000, 1, 2, 3, 4, 1002, 0x82, u"", u"\u0011"},
        {0, 0x50010001, 140, 80, 50, 14, 1, 0x80, u"", u"OK"},
    };
    for (const Item& item : items) {
        SCOPED_TRACE(item.id);
        // A text can end at any even position, but each item begins at a multiple of four.
        dialog.Align();
        EXPECT_EQ(dialog.Double(), 0u);
        EXPECT_EQ(dialog.Double(), item.exStyle);
        EXPECT_EQ(dialog.Double(), item.style);
        for (int value : {item.x, item.y, item.width, item.height})
            EXPECT_EQ(dialog.Get<SHORT>(), value);
        EXPECT_EQ(dialog.Double(), item.id);
        if (item.windowClass) {
            EXPECT_EQ(dialog.Word(), 0xFFFF);
            EXPECT_EQ(dialog.Word(), item.windowClass);
        } else {
            EXPECT_EQ(dialog.Text(), item.className);
        }
        if (item.text == u"\u0011") {
            EXPECT_EQ(dialog.Word(), 0xFFFF);
            EXPECT_EQ(dialog.Word(), 0x11);
        } else {
            EXPECT_EQ(dialog.Text(), item.text);
        }
        EXPECT_EQ(dialog.Word(), 0);
    }
    EXPECT_EQ(dialog.Left(), 0u);
    EXPECT_EQ(Bytes(MAKEINTRESOURCEW(IDD_TEST), RT_DLGINIT), std::string("\xE8\x03\x03\x04\x03\0\0\0ab\0\0\0", 13));
}

TEST(ResourcesTest, StringsAreFoundByNumber)
{
    // Strings lie in blocks of 16: 911 is the last of its block (56 * 16 + 15), 912 the first of
    // the next, and 928 begins another. 913 and 927 are empty places in a block that exists, while
    // 40000 has no block. 0x10000 + 911 must not be cut down to 911.
    struct {
        UINT id;
        std::u16string_view text;
    } const cases[] = {{911, u"First"},      {912, u"Zweite Zeile\nhier"}, {928, u"In the next block"}, {913, u""},
                       {927, u""},           {929, u"Shared text"},        {930, u"and another"},       {40000, u""},
                       {0x10000 + 911, u""}, {914, u"From another script"}};
    for (auto& [id, text] : cases) {
        char16_t buffer[100] = u"old";
        EXPECT_EQ(LoadStringW(nullptr, id, buffer, 100), int(text.size())) << id;
        if (!text.empty()) {
            EXPECT_EQ(std::u16string_view(buffer), text);
        }
    }
    char16_t small[4];
    // Three units and the closing zero fit; the result counts the units alone.
    EXPECT_EQ(LoadStringW(nullptr, 911, small, 4), 3);
    CString text;
    EXPECT_TRUE(text.LoadString(911));
    EXPECT_EQ(text, CString(MAKEINTRESOURCEW(911)));
    EXPECT_FALSE(text.IsEmpty());
    EXPECT_FALSE(text.LoadString(940));
    EXPECT_TRUE(text.IsEmpty());
    EXPECT_EQ(std::u16string_view(small), u"Fir");
}

TEST(ResourcesTest, NamesIgnoreCaseAndMayBeginWithDigits)
{
    std::string content = Bytes(u"2007_2_MAINBRD", u"png");
    // Rules out "missing" first, so that the comparisons below can't succeed with two resources
    // that aren't there.
    EXPECT_TRUE(content.starts_with("#pragma once\n") && content.ends_with("};\n")) << content;
    EXPECT_EQ(Bytes(MAKEINTRESOURCEW(7), u"Style_XML"), content);
    EXPECT_EQ(Bytes(u"#7", u"STYLE_XML"), content);
    EXPECT_EQ(Bytes(MAKEINTRESOURCEW(2), RT_MANIFEST), content);

    EXPECT_EQ(FindResourceW(nullptr, MAKEINTRESOURCEW(7), u"PNG"), nullptr);
    // A number that is too large must not be read as an address.
    EXPECT_EQ(FindResourceW(nullptr, reinterpret_cast<LPCWSTR>(UINT_PTR(0x10007)), u"STYLE_XML"), nullptr);
}

TEST(ResourcesTest, ProgramsOwnTakeThePlaceOfTheLibrarys)
{
    EXPECT_EQ(Bytes(MAKEINTRESOURCEW(16139), u"SVG"), Bytes(u"2007_2_MAINBRD", u"PNG"));
    CString text;
    EXPECT_TRUE(text.LoadString(AFX_IDS_IDLEMESSAGE));
    EXPECT_EQ(text, u"At your service");
    EXPECT_TRUE(text.LoadString(AFX_IDS_HELPMODEMESSAGE)) << "the library's neighbour in the same block";
    EXPECT_TRUE(text.LoadString(AFX_IDS_SCTASKLIST));
    EXPECT_EQ(text, u"Show what is running") << "it bears a language";
    EXPECT_TRUE(text.LoadString(AFX_IDS_SCRESTORE)) << "its neighbour";
}

TEST(ResourcesTest, MenusAndKeysAreLoadedFromThem)
{
    HMENU menu = LoadMenuW(nullptr, MAKEINTRESOURCEW(IDR_TEST_MENU));
    ASSERT_EQ(GetMenuItemCount(menu), 2);
    // The separator counts as an entry, so More is at position 2.
    HMENU file = GetSubMenu(menu, 0), more = GetSubMenu(file, 2);
    EXPECT_EQ(GetMenuItemID(file, 0), UINT(ID_TEST_OPEN));
    EXPECT_TRUE(GetMenuState(file, 1, MF_BYPOSITION) & MF_SEPARATOR);
    char16_t text[20];
    GetMenuStringW(more, 0, text, 20, MF_BYPOSITION);
    EXPECT_EQ(std::u16string_view(text), u"Zoom");
    EXPECT_EQ(GetMenuState(more, ID_TEST_ZOOM, MF_BYCOMMAND) & (MF_GRAYED | MF_CHECKED), UINT(MF_GRAYED | MF_CHECKED));
    DestroyMenu(menu);

    HACCEL keys = LoadAcceleratorsW(nullptr, MAKEINTRESOURCEW(IDR_TEST_MENU));
    ACCEL entries[4];
    ASSERT_EQ(CopyAcceleratorTableW(keys, entries, 4), 3);
    EXPECT_EQ(entries[2].cmd, ID_TEST_ZOOM);
    DestroyAcceleratorTable(keys);
}
