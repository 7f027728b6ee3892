/*
 * Reads a resource script statement by statement and collects each resource with its type, name
 * and language. Run() loops over Statement(), which reads the name and hands over to the method
 * for that kind of resource; these take tokens from the shared m_source and write bytes into an
 * entry made by Add(). String tables are different: they gather in m_strings and become resources
 * after the last statement, because one block of strings may be spread over several tables. Errors
 * are thrown, so a script yields either all its resources or none.
 */
#include "Compiler.h"

#include <algorithm>

void Bytes::Units(const std::u16string& text)
{
    for (char16_t unit : text)
        Word(unit);
}

// Scripts are checked when they are split, so that only whole characters arrive here.
std::u16string ToWide(const Token& token)
{
    std::u16string wide;
    const std::string& text = token.text;
    for (size_t i = 0; i < text.size();) {
        unsigned first = static_cast<unsigned char>(text[i]);
        // The first byte tells the length: below 0x80 it is 1, from 0xF0 on 4, from 0xE0 on 3,
        // else 2. Bytes from 0x80 to 0xC1 can't begin a character and are refused next.
        size_t length = first < 0x80 ? 1 : first >= 0xF0 ? 4 : first >= 0xE0 ? 3 : 2;
        if ((first >= 0x80 && first < 0xC2) || i + length > text.size())
            throw Error(token, "the text isn't UTF-8");
        // The mask keeps the payload of the first byte, and each further byte adds six bits. E2 82
        // AC gives 2, then 0x82, then 0x20AC, the euro sign.
        char32_t code = length == 1 ? first : first & (0x7F >> length);
        for (size_t k = 1; k < length; ++k)
            code = code << 6 | (static_cast<unsigned char>(text[i + k]) & 0x3F);
        if (code >= 0x10000) {
            // Characters beyond 16 bits become a surrogate pair: U+1F600 gives D83D and DE00. The
            // lower half needs no subtraction, as 0x10000 has none of the ten lowest bits.
            wide += char16_t(0xD800 + ((code - 0x10000) >> 10));
            wide += char16_t(0xDC00 + (code & 0x3FF));
        } else {
            wide += char16_t(code);
        }
        i += length;
    }
    return wide;
}

namespace
{

// Changes the letters a to z alone; other characters stay as they are. Names pass through here so
// that spellings in different case mean the same resource.
std::u16string Upper(std::u16string text)
{
    for (char16_t& letter : text)
        if (letter >= u'a' && letter <= u'z')
            letter = char16_t(letter - 32);
    return text;
}

// Types that are followed by plain data or a file. Bare words such as BITMAP or MENU are missing
// because Statement() handles them before it looks here.
const std::map<std::string, int> StandardTypes = {
    {"RT_CURSOR", 1},      {"RT_BITMAP", 2},      {"RT_ICON", 3},    {"RT_MENU", 4},      {"RT_DIALOG", 5},
    {"RT_STRING", 6},      {"RT_ACCELERATOR", 9}, {"RT_RCDATA", 10}, {"RCDATA", 10},      {"RT_GROUP_CURSOR", 12},
    {"RT_GROUP_ICON", 14}, {"RT_HTML", 23},       {"HTML", 23},      {"RT_MANIFEST", 24}, {"DLGINIT", 240},
    {"RT_DLGINIT", 240},   {"RT_TOOLBAR", 241},
};

const ResourceName Menus{{}, 4}, Dialogs{{}, 5}, Strings{{}, 6}, AcceleratorTables{{}, 9}, Toolbars{{}, 241};

}

// The result is moved out at the end, so a Compiler is good for one run.
std::vector<CompiledResource> Compiler::Run()
{
    while (m_source.Peek().kind != Token::End)
        Statement();
    FinishStrings();
    std::map<std::tuple<ResourceName, ResourceName, int>, int> seen;
    // The counter is 0 at the first sight of a key and raised afterwards. The language belongs to
    // the key, so the same dialog may exist once in each language.
    for (const CompiledResource& resource : m_resources)
        if (seen[{resource.type, resource.name, resource.language}]++)
            throw std::runtime_error("the resource " + std::to_string(resource.name.number) +
                                     std::string(resource.name.text.begin(), resource.name.text.end()) + " of type " +
                                     std::to_string(resource.type.number) +
                                     std::string(resource.type.text.begin(), resource.type.text.end()) +
                                     " is there twice");
    return std::move(m_resources);
}

void Compiler::Statement()
{
    // LANGUAGE and STRINGTABLE have no name before them, so they must be tried before Name() takes
    // a token.
    if (m_source.Accept("LANGUAGE")) {
        int language = int(m_source.Expression());
        m_source.Accept(",");
        // The sublanguage stands above the ten bits of the primary one: 9 and 1 give 9 + 1024 =
        // 1033. It holds for all resources added until the next LANGUAGE.
        m_language = language | int(m_source.Expression()) << 10;
        return;
    }
    if (m_source.Accept("STRINGTABLE"))
        return StringTable();

    ResourceName name = Name();
    Token kind = m_source.Peek();
    if (m_source.Accept("DIALOG"))
        return Dialog(name, false);
    if (m_source.Accept("DIALOGEX"))
        return Dialog(name, true);
    if (m_source.Accept("MENU"))
        return Menu(name, false);
    if (m_source.Accept("MENUEX"))
        return Menu(name, true);
    if (m_source.Accept("ACCELERATORS"))
        return Accelerators(name);
    if (m_source.Accept("TOOLBAR"))
        return Toolbar(name);
    if (m_source.Accept("ICON"))
        return Image(name, false);
    if (m_source.Accept("CURSOR"))
        return Image(name, true);
    if (m_source.Accept("BITMAP"))
        return Bitmap(name);
    if (m_source.Accept("VERSIONINFO")) { // nobody asks for it here
        // Passes over the fixed fields up to the beginning of the block, which SkipBlock() expects
        // to be read already.
        while (!m_source.Accept("BEGIN") && !m_source.Accept("{"))
            if (m_source.Next().kind == Token::End)
                throw Error(kind, "VERSIONINFO has no block");
        return SkipBlock();
    }
    // Only a bare word is looked up here. Anything else is a type of the script's own, a text or a
    // number, and is read like a name.
    auto standard = StandardTypes.find(kind.text);
    if (kind.kind == Token::Name && standard != StandardTypes.end()) {
        m_source.Next();
        return File({{}, standard->second}, name);
    }
    File(Name(), name);
}

// Quoted texts and words without a defined constant become texts; numbers and defined constants
// become numbers. If IDD_MAIN is defined as 101 the result is 101, otherwise the text "IDD_MAIN".
// The number 0 is refused because it marks a name that is a text.
ResourceName Compiler::Name()
{
    Token token = m_source.Next();
    if (token.kind == Token::Text)
        return {Upper(ToWide(token)), 0};
    std::optional<std::int64_t> number;
    if (token.kind == Token::Number)
        number = token.value;
    else if (token.kind == Token::Name)
        number = m_source.Constant(token.text);
    else
        throw Error(token, "expected a resource before \"" + token.text + "\"");
    if (!number)
        return {Upper(ToWide(token)), 0};
    if (*number < 1 || *number > 0xFFFF)
        throw Error(token, "resources have numbers from 1 to 65535");
    return {{}, int(*number)};
}

// The reference points into the vector and is good until the next Add(), which may move the
// elements. Callers finish one resource before they add another.
Bytes& Compiler::Add(const ResourceName& type, const ResourceName& name)
{
    m_resources.push_back({type, name, m_language, {}, {}});
    return m_resources.back().data;
}

// Skips what older scripts say about memory, and opens the block.
void Compiler::Begin()
{
    // Any number of these words may come in any order. The token that opens the block is left to
    // the caller, since File() may find a file name there instead.
    static const char* const words[] = {"DISCARDABLE", "MOVEABLE", "FIXED", "PURE", "IMPURE", "PRELOAD", "LOADONCALL"};
    while (std::any_of(std::begin(words), std::end(words), [&](const char* word) { return m_source.Accept(word); })) {
    }
}

// Takes the closing token when it finds it, so a loop must not ask again after true. The end of
// the script throws, which keeps such loops from running forever.
bool Compiler::AtEnd()
{
    if (m_source.Peek().kind == Token::End)
        throw Error(m_source.Peek(), "a block has no END");
    return m_source.Accept("END") || m_source.Accept("}");
}

static void OpenBlock(Source& source)
{
    if (!source.Accept("{"))
        source.Expect("BEGIN");
}

void Compiler::StringTable()
{
    Begin();
    OpenBlock(m_source);
    while (!AtEnd()) {
        // Kept for the messages, as the expression takes the token away.
        Token start = m_source.Peek();
        std::int64_t id = m_source.Expression();
        m_source.Accept(",");
        Token text = m_source.NextText();
        if (text.kind != Token::Text)
            throw Error(text, "expected a text before \"" + text.text + "\"");
        if (id < 0 || id > 0xFFFF)
            throw Error(start, "strings have numbers from 0 to 65535");
        // Tables of the same language flow together in one map, sorted by number, which
        // FinishStrings() relies on. A number may occur again in another language.
        if (!m_strings[m_language].emplace(int(id), ToWide(text)).second)
            throw Error(start, "the string " + std::to_string(id) + " is there twice");
    }
}

// Strings travel in blocks of sixteen, each behind its length; an empty one is one that doesn't exist.
void Compiler::FinishStrings()
{
    for (const auto& [language, strings] : m_strings) {
        m_language = language;
        for (auto string = strings.begin(); string != strings.end();) {
            // String 100 is in block 6, which has the numbers 96 to 111 and becomes resource 7.
            int block = string->first / 16;
            Bytes& data = Add(Strings, {{}, block + 1});
            // All sixteen entries are written, with length 0 for the missing ones, as a string is
            // found by its position. The iterator moves on with each string written, so the outer
            // loop continues at the next block that has any.
            for (int id = block * 16; id < block * 16 + 16; ++id) {
                bool exists = string != strings.end() && string->first == id;
                data.Word(exists ? std::int64_t(string->second.size()) : 0);
                if (exists)
                    data.Units((string++)->second);
            }
        }
    }
}

void Compiler::Accelerators(const ResourceName& name)
{
    constexpr int VirtualKey = 1, NoInvert = 2, Shift = 4, Control = 8, Alt = 16, Last = 128;
    Begin();
    OpenBlock(m_source);
    Bytes& data = Add(AcceleratorTables, name);
    while (!AtEnd()) {
        Token event = m_source.Peek();
        std::int64_t key;
        if (event.kind == Token::Text) {
            m_source.Next();
            // A letter behind ^ becomes its control character: "^C" gives 0x43 & 0x1F = 3.
            bool isControl = event.text.size() == 2 && event.text[0] == '^';
            if (!isControl && event.text.size() != 1)
                throw Error(event, "a key is one letter, ^ and a letter, or a number");
            key = isControl ? event.text[1] & 0x1F : event.text[0];
        } else {
            key = m_source.Expression();
        }
        m_source.Accept(",");
        std::int64_t id = m_source.Expression();
        int flags = 0;
        // VIRTKEY and ASCII may follow without a comma; the other words need one.
        while (m_source.Accept(",") || m_source.Peek().Is("VIRTKEY") || m_source.Peek().Is("ASCII")) {
            if (m_source.Accept("VIRTKEY"))
                flags |= VirtualKey;
            else if (m_source.Accept("NOINVERT"))
                flags |= NoInvert;
            else if (m_source.Accept("SHIFT"))
                flags |= Shift;
            else if (m_source.Accept("CONTROL"))
                flags |= Control;
            else if (m_source.Accept("ALT"))
                flags |= Alt;
            else if (!m_source.Accept("ASCII"))
                throw Error(m_source.Peek(), "\"" + m_source.Peek().text + "\" says nothing about a key");
        }
        // The virtual key codes of letters are those of the capitals, so "a" must become 0x41.
        if ((flags & VirtualKey) && event.kind == Token::Text)
            key = std::toupper(int(key));
        data.Word(flags);
        data.Word(key);
        data.Word(id);
        data.Word(0);
    }
    // Each entry takes eight bytes and begins with its flags, so the last flags are eight bytes
    // before the end. With three entries byte 16 gets the mark that ends the table; an empty table
    // has nothing to mark.
    if (data.Size())
        data.Patch(data.Size() - 8, data.Data()[data.Size() - 8] | Last);
}

void Compiler::Toolbar(const ResourceName& name)
{
    // The number of items stands before them in the data, so they are collected first. A separator
    // counts as an item with the id 0.
    std::vector<std::int64_t> items;
    Begin();
    std::int64_t width = m_source.Expression();
    m_source.Accept(",");
    std::int64_t height = m_source.Expression();
    OpenBlock(m_source);
    while (!AtEnd()) {
        if (m_source.Accept("SEPARATOR")) {
            items.push_back(0);
        } else {
            m_source.Expect("BUTTON");
            items.push_back(m_source.Expression());
        }
    }
    Bytes& data = Add(Toolbars, name);
    for (std::int64_t value : {std::int64_t(1), width, height, std::int64_t(items.size())})
        data.Word(value);
    for (std::int64_t id : items)
        data.Word(id);
}

void Compiler::RawData(Bytes& data, const char* end)
{
    // Both closing forms end the data: AtEnd() also accepts a brace and throws if the script stops
    // first.
    while (!m_source.Accept(end) && !AtEnd()) {
        Token token = m_source.Peek();
        if (token.kind == Token::Text) {
            m_source.Next();
            if (token.isLong) {
                data.Units(ToWide(token));
            } else {
                // Text without L becomes one byte per character, not its UTF-8 form, and gets no
                // ending 0.
                for (char16_t unit : ToWide(token)) {
                    if (unit > 0xFF)
                        throw Error(token, "a text of bytes holds a character above 255");
                    data.Byte(unit);
                }
            }
        } else {
            // The first token of the expression decides the width: 32 bits if it is marked long,
            // otherwise 16.
            std::int64_t value = m_source.Expression();
            token.isLong ? data.Double(value) : data.Word(value);
        }
        m_source.Accept(",");
    }
}

void Compiler::File(const ResourceName& type, const ResourceName& name)
{
    Begin();
    Token content = m_source.Peek();
    if (content.kind == Token::Text) {
        m_source.Next();
        Add(type, name);
        // Only the path is kept; the resource's own data stay empty.
        m_resources.back().file = m_source.Locate(content);
        return;
    }
    if (!content.Is("BEGIN") && !content.Is("{"))
        throw Error(content, "expected a file or a block before \"" + content.text + "\"");
    m_source.Next();
    // What a resource editor keeps for itself is no resource.
    bool isKept = type.text != u"TEXTINCLUDE" && type.text != u"DESIGNINFO";
    // Name() has put the type into capitals, so the comparison holds for any spelling in the
    // script.
    if (isKept)
        return RawData(Add(type, name), "END");
    SkipBlock();
}

// From behind its beginning.
void Compiler::SkipBlock()
{
    // Starts at 1 because the opening token is already read, and stops behind the closing token
    // that matches it, past any blocks inside.
    for (int depth = 1; depth;) {
        Token token = m_source.Next();
        if (token.kind == Token::End)
            throw Error(token, "a block has no END");
        depth += token.Is("BEGIN") || token.Is("{") ? 1 : token.Is("END") || token.Is("}") ? -1 : 0;
    }
}
