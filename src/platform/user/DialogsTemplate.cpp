/*
 * Turns the packed bytes of a dialog template into a DialogTemplate. One Reader moves forward
 * through the memory, so the order of the calls is the layout of the format, and a field left out
 * would shift what follows. A read past the end sets a failure flag and yields zeros, which lets
 * parsing go on without a check after each field. ReadDialogTemplate looks at the flag before each
 * item and again at the end, and gives back nothing if it is set.
 */
#include "platform/user/DialogsTemplate.h"

#include <algorithm>
#include <cstring>

#include "platform/base/Memory.h"
#include "platform/system/Modules.h"

namespace platform
{

namespace
{

constexpr size_t LargestTemplate = 0x10000; // where nobody knows the size
constexpr int MostItems = 1024;
constexpr int LongestText = 4096;

class Reader
{
public:
    explicit Reader(const void* data) : m_start(static_cast<const BYTE*>(data)), m_at(m_start)
    {
        // A resource has a size to ask for; a template built at run time may lie in a global
        // block, whose size serves instead.
        size_t size = SizeOfResourceAt(data);
        if (!size)
            if (HGLOBAL memory = GlobalHandle(data))
                size = GlobalSize(memory);
        m_end = m_start + (size ? size : LargestTemplate);
    }

    bool IsGood() const { return m_good; }
    void Fail() { m_good = false; }

    template <class Value>
    Value Get()
    {
        Value value{};
        if (size_t(m_end - m_at) < sizeof value)
            m_good = false;
        if (m_good) {
            // Copied, as a DWORD may begin at an offset that is not a multiple of four.
            std::memcpy(&value, m_at, sizeof value);
            m_at += sizeof value;
        }
        return value;
    }

    std::u16string Text()
    {
        std::u16string text;
        // A failed Get gives 0, which also ends a text that has no terminator.
        while (WORD character = Get<WORD>()) {
            text += char16_t(character);
            if (text.size() > LongestText)
                m_good = false;
        }
        return text;
    }

    // Text, a number after 0xFFFF, or nothing.
    std::u16string TextOrNumber(WORD* number = nullptr)
    {
        // The marker is read on trial: a plain text has its first character there and is read
        // again from this place. FFFF 0007 becomes "#7", and a lone zero word an empty text.
        const BYTE* before = m_at;
        if (Get<WORD>() != 0xFFFF) {
            m_at = before;
            return Text();
        }
        WORD value = Get<WORD>();
        if (number)
            *number = value;
        std::string digits = std::to_string(value);
        return u"#" + std::u16string(digits.begin(), digits.end());
    }

    RECT Units()
    {
        RECT units{};
        // SHORT keeps the sign: 0xFFFF is -1, not 65535.
        for (LONG* value : {&units.left, &units.top, &units.right, &units.bottom})
            *value = Get<SHORT>();
        return units;
    }

    std::vector<BYTE> Bytes(size_t count)
    {
        if (size_t(m_end - m_at) < count)
            m_good = false;
        if (!m_good)
            return {};
        m_at += count;
        return {m_at - count, m_at};
    }

    // Counts from the start of the template, not from address 0: at offset 6, -6 & 3 is 2, which
    // leads to 8. It goes no further than the end.
    void Align() { m_at += std::min<std::ptrdiff_t>((m_start - m_at) & 3, m_end - m_at); }

private:
    const BYTE* m_start;
    const BYTE* m_at;
    const BYTE* m_end;
    bool m_good = true;
};

void ReadClass(Reader& reader, DialogItem& item)
{
    constexpr const char16_t* Classes[] = {u"Button", u"Edit", u"Static", u"ListBox", u"ScrollBar", u"ComboBox"};
    constexpr WORD FirstClass = 0x80;
    WORD number = 0;
    item.className = reader.TextOrNumber(&number);
    // 0x80 gives Button and 0x85 ComboBox; 0x86 names no class and fails the whole template.
    if (number >= FirstClass && number < FirstClass + std::size(Classes))
        item.className = Classes[number - FirstClass];
    else if (number || item.className.empty())
        reader.Fail();
}

DialogItem ReadItem(Reader& reader, bool isExtended)
{
    DialogItem item;
    reader.Align();
    // The two forms order the styles differently, and the id below has 32 bits in the extended one
    // but 16 in the other.
    if (isExtended) {
        item.helpId = reader.Get<DWORD>();
        item.exStyle = reader.Get<DWORD>();
        item.style = reader.Get<DWORD>();
    } else {
        item.style = reader.Get<DWORD>();
        item.exStyle = reader.Get<DWORD>();
    }
    item.units = reader.Units();
    item.id = isExtended ? reader.Get<DWORD>() : reader.Get<WORD>();
    ReadClass(reader, item);
    item.text = reader.TextOrNumber();
    if (WORD count = reader.Get<WORD>())
        item.creationData = reader.Bytes(count);
    return item;
}

}

std::optional<DialogTemplate> ReadDialogTemplate(const void* data)
{
    if (!data)
        return {};
    Reader reader(data);
    DialogTemplate dialog;
    bool isExtended = reader.Get<DWORD>() == 0xFFFF0001;
    if (isExtended) {
        dialog.helpId = reader.Get<DWORD>();
        dialog.exStyle = reader.Get<DWORD>();
        dialog.style = reader.Get<DWORD>();
    } else {
        // What was read in search of the marker is already the style here, so reading starts over.
        reader = Reader(data);
        dialog.style = reader.Get<DWORD>();
        dialog.exStyle = reader.Get<DWORD>();
    }
    int count = reader.Get<WORD>();
    dialog.units = reader.Units();
    dialog.menu = reader.TextOrNumber();
    dialog.className = reader.TextOrNumber();
    dialog.title = reader.Text();
    if (dialog.style & DS_SETFONT) {
        constexpr WORD SystemFont = 0x7FFF;
        dialog.pointSize = reader.Get<WORD>();
        if (dialog.pointSize == SystemFont) {
            dialog.pointSize = 0;
        } else {
            if (isExtended) {
                dialog.weight = reader.Get<WORD>();
                dialog.italic = reader.Get<BYTE>() != 0;
                reader.Get<BYTE>(); // the character set
            }
            dialog.face = reader.Text();
        }
    }
    // Checked before the loop, so that a wild count builds no items.
    if (count > MostItems)
        reader.Fail();
    for (int index = 0; index < count && reader.IsGood(); ++index)
        dialog.items.push_back(ReadItem(reader, isExtended));
    if (!reader.IsGood())
        return {};
    return dialog;
}

}
