/*
 * Translates MENU and MENUEX statements into the binary menu template. Menu writes the header, and
 * MenuItems writes the items between the brackets, calling itself for each popup, so that a
 * popup's items directly follow the popup. All levels append to the same Bytes, while each level
 * remembers where its own last item keeps its flags.
 */
#include "Compiler.h"

namespace
{

constexpr int Popup = 0x0010, Last = 0x0080;

struct Option {
    const char* word;
    int flag;
};
constexpr Option Options[] = {{"GRAYED", 0x0001},    {"INACTIVE", 0x0002},     {"BITMAP", 0x0004},
                              {"CHECKED", 0x0008},   {"MENUBARBREAK", 0x0020}, {"MENUBREAK", 0x0040},
                              {"OWNERDRAW", 0x0100}, {"HELP", 0x4000}};

std::u16string MenuText(Source& source)
{
    Token text = source.NextText();
    if (text.kind != Token::Text)
        throw Error(text, "expected a menu text before \"" + text.text + "\"");
    return ToWide(text);
}

}

void Compiler::Menu(const ResourceName& name, bool extended)
{
    Begin();
    // The resources may move while the items are added.
    Bytes data;
    data.Word(extended ? 1 : 0);
    data.Word(extended ? 4 : 0);
    if (extended)
        data.Double(0); // the help number
    MenuItems(data, extended);
    Add({{}, 4}, name) = std::move(data);
}

void Compiler::MenuItems(Bytes& data, bool extended)
{
    if (!m_source.Accept("{"))
        m_source.Expect("BEGIN");
    // Which item is the last is known only at the closing bracket, so the place of the newest
    // item's flags is kept and patched then. It is local to the call, so a nested popup doesn't
    // disturb the level above.
    std::optional<size_t> flagsOfLast;
    while (!AtEnd()) {
        Token start = m_source.Peek();
        bool isPopup = m_source.Accept("POPUP");
        if (!isPopup)
            m_source.Expect("MENUITEM");
        bool isSeparator = !isPopup && m_source.Accept("SEPARATOR");
        std::u16string text = isSeparator ? std::u16string() : MenuText(m_source);

        if (extended) {
            // Number, type, state and help number follow; each may be left out or empty.
            std::int64_t values[4] = {};
            for (std::int64_t& value : values) {
                if (!m_source.Accept(","))
                    break;
                if (!m_source.Peek().Is(","))
                    value = m_source.Expression();
            }
            // Extended items start on a multiple of four bytes, and the text before may have ended
            // anywhere.
            data.Align(4);
            data.Double(isSeparator ? 0x0800 : values[1]);
            data.Double(values[2]);
            data.Double(values[0]);
            flagsOfLast = data.Size();
            data.Word(isPopup ? 1 : 0);
            data.Text(text);
            data.Align(4);
            if (isPopup)
                data.Double(values[3]);
        } else {
            std::int64_t id = 0;
            if (!isPopup && !isSeparator) {
                m_source.Accept(",");
                id = m_source.Expression();
            }
            int flags = isPopup ? Popup : 0;
            // Options may come in any order, with or without commas. The loop ends after a pass
            // over the whole table that accepts none: for "CHECKED, GRAYED" the first pass takes
            // CHECKED, the second GRAYED, the third nothing, and the flags are 0x0009.
            for (bool found = true; found;) {
                m_source.Accept(",");
                found = false;
                for (const Option& option : Options) {
                    if (m_source.Accept(option.word)) {
                        flags |= option.flag;
                        found = true;
                    }
                }
            }
            flagsOfLast = data.Size();
            data.Word(flags);
            if (!isPopup)
                data.Word(id);
            data.Text(text);
        }
        if (isPopup)
            MenuItems(data, extended);
    }
    // Without an item there are no flags to mark as last, so an empty menu or popup is an error.
    if (!flagsOfLast)
        throw Error(m_source.Peek(), "a menu needs an item");
    data.Patch(*flagsOfLast, data.Data()[*flagsOfLast] | Last);
}
