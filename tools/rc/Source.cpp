/*
 * Turns a resource script and the files it includes into one list of tokens and serves the parser
 * from it. Read calls ReadFile, which splits a file into tokens, obeys its # orders and expands
 * macros; the tokens of a script go to m_tokens, while those of a header are only searched for
 * constants. Nested files share the macros and constants, so the order of lines and includes
 * matters. Afterwards Peek, Next and Accept walk through the list, and Expression and Flags work
 * out numbers through Evaluate and Operand. Read must come first, as Peek relies on the End token
 * it adds.
 */
#include "Source.h"

#include <algorithm>
#include <cctype>
#include <fstream>
#include <sstream>

namespace fs = std::filesystem;

Error::Error(const Token& token, const std::string& message)
    : std::runtime_error((token.file ? token.file->string() + ":" + std::to_string(token.line) + ": " : "") + message)
{
}

namespace
{

// Compares without regard to case, and the lengths too, so "MENU" doesn't match "MENUITEM". The
// letters are unsigned because toupper must not be given a negative value.
bool SameWord(std::string_view a, std::string_view b)
{
    return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                      [](unsigned char x, unsigned char y) { return std::toupper(x) == std::toupper(y); });
}

bool IsWordLetter(char letter)
{
    return std::isalnum(static_cast<unsigned char>(letter)) || letter == '_';
}

// Covers codes up to 0xFFFF, which is all the callers can produce: 16-bit units, four hex digits
// or three octal ones. For example 0xE9 becomes the two bytes C3 A9.
void AppendUtf8(std::string& text, unsigned code)
{
    if (code < 0x80) {
        text += char(code);
    } else if (code < 0x800) {
        text += char(0xC0 | code >> 6);
        text += char(0x80 | (code & 0x3F));
    } else {
        text += char(0xE0 | code >> 12);
        text += char(0x80 | (code >> 6 & 0x3F));
        text += char(0x80 | (code & 0x3F));
    }
}

// Resource editors like to write scripts in this encoding.
std::string FromUtf16(std::string_view bytes)
{
    std::string text;
    // Starts behind the two bytes of the byte order mark, and leaves out a single byte left over
    // at the end.
    for (size_t i = 2; i + 1 < bytes.size(); i += 2)
        AppendUtf8(text, static_cast<unsigned char>(bytes[i]) | static_cast<unsigned char>(bytes[i + 1]) << 8);
    return text;
}

// A word that begins with a digit is a number only when all of it is: names may begin with digits.
bool ReadNumber(Token& token)
{
    std::string digits = token.text;
    // Suffixes go first, as they would stop the conversion early: "16UL" is read as 16 and marked
    // long.
    while (!digits.empty() && std::string_view("uUlL").find(digits.back()) != std::string_view::npos) {
        token.isLong = token.isLong || digits.back() == 'l' || digits.back() == 'L';
        digits.pop_back();
    }
    // A lone "0" stays decimal; "010" is octal and gives 8, "0x10" gives 16.
    int base = digits.starts_with("0x") || digits.starts_with("0X") ? 16
               : digits.size() > 1 && digits[0] == '0'              ? 8
                                                                    : 10;
    size_t used = 0;
    try {
        token.value = std::int64_t(std::stoull(digits, &used, base));
    } catch (const std::exception&) {
        return false;
    }
    // Unread letters make it a name: in "3D" only the 3 is used, so the token isn't a number.
    return used == digits.size();
}

// Walks once over the text of a file, with m_at at the next unread letter and m_line at its line.
// Every step of One moves m_at forward, which is what ends the loop in Run. Run gives its tokens
// away and can't be called twice.
class Splitter
{
public:
    Splitter(std::string content, const fs::path* file) : m_text(std::move(content)), m_file(file) {}

    std::vector<Token> Run()
    {
        while (m_at < m_text.size())
            One();
        // ReadFile looks for the end of each line without checking for the end of the list, so
        // even a file whose last line is unfinished must end in a NewLine.
        Add(Token::NewLine, "\n");
        return std::move(m_tokens);
    }

private:
    // Past the end this gives a zero, so looking ahead needs no check of its own.
    char Letter(size_t ahead = 0) const { return m_at + ahead < m_text.size() ? m_text[m_at + ahead] : '\0'; }

    Token& Add(Token::Kind kind, std::string text)
    {
        m_tokens.push_back({kind, std::move(text), 0, false, m_file, m_line});
        return m_tokens.back();
    }

    void One()
    {
        char letter = Letter();
        if (letter == '\n') {
            Add(Token::NewLine, "\n");
            ++m_line;
            // A backslash at the end of a line joins it to the next: no NewLine is added, so a
            // long #define stays one line, but the line count goes on.
            ++m_at;
        } else if (letter == '\\' && (Letter(1) == '\n' || (Letter(1) == '\r' && Letter(2) == '\n'))) {
            m_at += Letter(1) == '\n' ? 2 : 3;
            ++m_line;
        } else if (std::isspace(static_cast<unsigned char>(letter)) || letter == '\0') {
            ++m_at;
        } else if (letter == '/' && Letter(1) == '/') {
            // Stops in front of the line break, so that the next step still adds the NewLine and
            // counts the line.
            m_at = std::min(m_text.find('\n', m_at), m_text.size());
        } else if (letter == '/' && Letter(1) == '*') {
            // A comment without an end reaches to the end of the text; m_at then lies behind it,
            // and Run stops.
            size_t end = std::min(m_text.find("*/", m_at + 2), m_text.size());
            m_line += int(std::count(m_text.begin() + long(m_at), m_text.begin() + long(end), '\n'));
            m_at = end + 2;
        } else if (letter == '"') {
            Quoted(false);
        } else if (letter == 'L' && Letter(1) == '"') {
            ++m_at;
            Quoted(true);
        } else if (letter == '\'') {
            Character();
        } else if (IsWordLetter(letter)) {
            Word();
        } else {
            // Signs of two letters are kept whole, because Rank and Calculate know them as one
            // token: "<<" is doubled, "<=" is a comparison.
            bool isDouble = std::string_view("<>|&=").find(letter) != std::string_view::npos && Letter(1) == letter;
            bool isComparison = (letter == '<' || letter == '>' || letter == '!') && Letter(1) == '=';
            size_t length = isDouble || isComparison ? 2 : 1;
            Add(Token::Sign, m_text.substr(m_at, length));
            m_at += length;
        }
    }

    void Word()
    {
        size_t start = m_at;
        bool isNumber = std::isdigit(static_cast<unsigned char>(Letter()));
        // Inside a number a single quote may part the digits, so 1'000 is one word and becomes
        // 1000 once the quotes are erased.
        while (IsWordLetter(Letter()) || (isNumber && Letter() == '\'' && IsWordLetter(Letter(1))))
            ++m_at;
        std::string word = m_text.substr(start, m_at - start);
        std::erase(word, '\'');
        Token& token = Add(Token::Name, word);
        if (std::isdigit(static_cast<unsigned char>(token.text[0])) && ReadNumber(token))
            token.kind = Token::Number;
    }

    void Character()
    {
        // The search starts behind the first letter, or behind an escaped one, so that a quote
        // which is itself the letter isn't taken for the end.
        size_t end = m_text.find('\'', m_at + (Letter(1) == '\\' ? 3 : 2));
        Token& token = Add(Token::Number, m_text.substr(m_at, end == std::string::npos ? 1 : end - m_at + 1));
        // Three letters are two quotes with one between them: 'A' gives 65.
        token.value = token.text.size() == 3 ? static_cast<unsigned char>(token.text[1]) : 0;
        m_at = end == std::string::npos ? m_at + 1 : end + 1;
    }

    void Quoted(bool isWide)
    {
        size_t index = m_tokens.size();
        // In the path of an #include a backslash parts folders and begins no escape, so
        // "res\new.h" keeps its backslash and its n.
        bool isPath = index >= 2 && m_tokens[index - 1].Is("include") && m_tokens[index - 2].Is("#");
        // The token is added before its letters are read, so it bears the line where the text
        // begins, even when the text runs over several lines.
        Add(Token::Text, "").isLong = isWide;
        std::string text;
        ++m_at;
        for (;; ++m_at) {
            char letter = Letter();
            if (m_at >= m_text.size() || letter == '\n')
                throw Error(m_tokens[index], "the text has no end");
            if (letter == '"') {
                ++m_at;
                // Two quotes in a row stand for one quote within the text; a single one ends it.
                if (Letter() != '"')
                    break;
                text += '"';
            } else if (letter == '\\' && !isPath) {
                ++m_at;
                Escape(text);
            } else {
                text += letter;
            }
        }
        m_tokens[index].text = std::move(text);
    }

    // Begins at the letter after the backslash and leaves m_at on the last letter it used, because
    // the loop in Quoted steps on by one.
    void Escape(std::string& text)
    {
        switch (Letter()) {
        case 'n': text += '\n'; break;
        case 't': text += '\t'; break;
        case 'r': text += '\r'; break;
        case 'a': text += '\b'; break; // as the accelerator texts of menus want it
        case '"': text += '"'; break;
        case '\n':
            ++m_line;
            while (m_at + 1 < m_text.size() && (Letter(1) == ' ' || Letter(1) == '\t'))
                ++m_at;
            break;
        case 'x': {
            size_t length = 0;
            // At most four digits belong to the code: "\x00e9f" is 0x00E9 followed by the letter
            // f.
            while (length < 4 && std::isxdigit(static_cast<unsigned char>(Letter(length + 1))))
                ++length;
            if (length)
                AppendUtf8(text, unsigned(std::stoul(m_text.substr(m_at + 1, length), nullptr, 16)));
            m_at += length;
            break;
        }
        case '0':
        case '1':
        case '2':
        case '3':
        case '4':
        case '5':
        case '6':
        case '7': {
            // The digit that chose this case counts as the first, so m_at moves by one less than
            // the length: "\101" is 65, the letter A.
            size_t length = 1;
            while (length < 3 && Letter(length) >= '0' && Letter(length) <= '7')
                ++length;
            AppendUtf8(text, unsigned(std::stoul(m_text.substr(m_at, length), nullptr, 8)));
            m_at += length - 1;
            break;
        }
        default: text += Letter();
        }
    }

    std::string m_text;
    const fs::path* m_file;
    size_t m_at = 0;
    int m_line = 1;
    std::vector<Token> m_tokens;
};

// A higher rank binds more tightly. Zero means that the token is no operator between two values,
// and this is how Evaluate finds the end of an expression.
int Rank(const Token& token)
{
    if (token.kind != Token::Sign)
        return 0;
    static const std::map<std::string, int> ranks = {{"||", 1}, {"&&", 2}, {"|", 3}, {"^", 4},  {"&", 5},  {"==", 6},
                                                     {"!=", 6}, {"<", 7},  {">", 7}, {"<=", 7}, {">=", 7}, {"<<", 8},
                                                     {">>", 8}, {"+", 9},  {"-", 9}, {"*", 10}, {"/", 10}};
    auto found = ranks.find(token.text);
    return found == ranks.end() ? 0 : found->second;
}

// Tells signs apart by their first letter, their length and whether both letters are the same.
// Both sides have been worked out before, even for && and ||, so in "0 && 1 / 0" the division does
// take place; dividing by zero gives 0 here.
std::int64_t Calculate(std::int64_t a, const std::string& sign, std::int64_t b)
{
    const bool isDouble = sign.size() == 2 && sign[0] == sign[1];
    const bool orEqual = sign.size() == 2 && !isDouble;
    switch (sign[0]) {
    case '|': return isDouble ? a || b : a | b;
    case '^': return a ^ b;
    case '&': return isDouble ? a && b : a & b;
    case '=': return a == b;
    case '!': return a != b;
    case '<': return isDouble ? a << b : a < b || (orEqual && a == b);
    case '>': return isDouble ? a >> b : a > b || (orEqual && a == b);
    case '+': return a + b;
    case '-': return a - b;
    case '*': return a * b;
    default: return b ? a / b : 0;
    }
}

}

void Source::Read(const fs::path& script)
{
    ReadFile(script, true);
    // The End token keeps Peek and Next within the list. It borrows the file of the token before
    // it, so that an error at the end can name one; an empty script has none to lend.
    m_tokens.push_back({Token::End, "the end of the file"});
    if (m_tokens.size() > 1)
        m_tokens.back().file = m_tokens[m_tokens.size() - 2].file;
}

// Looks first in the folder of the file that holds the name, then in m_folders in their order, and
// takes the first match. The token must have a file. Each file found is also noted in m_files.
fs::path Source::Locate(const Token& name)
{
    std::vector<fs::path> places = {name.file->parent_path()};
    places.insert(places.end(), m_folders.begin(), m_folders.end());
    std::string path = name.text;
    std::replace(path.begin(), path.end(), '\\', '/');
    for (const fs::path& place : places) {
        if (fs::is_regular_file(place / path)) {
            m_files.insert(fs::absolute(place / path).lexically_normal());
            // The normalized path gives a file one spelling however it was reached, which Include
            // needs to recognise a header it has read.
            return fs::absolute(place / path).lexically_normal();
        }
    }
    throw Error(name, "no file \"" + name.text + "\"");
}

std::vector<Token> Source::Split(const fs::path& file)
{
    std::ifstream stream(file, std::ios::binary);
    std::ostringstream content;
    content << stream.rdbuf();
    // The input stream is tested, not the output: copying an empty file marks only the output as
    // failed, and an empty file is allowed.
    if (!stream)
        throw std::runtime_error("can't read " + file.string());
    std::string text = content.str();
    // A byte order mark left in place would stand before the first token, and a # order on the
    // first line would go unnoticed.
    if (text.starts_with("\xEF\xBB\xBF"))
        text.erase(0, 3);
    else if (text.starts_with("\xFF\xFE"))
        text = FromUtf16(text);
    // Tokens point to the path stored in m_files, so its entries must stay where they are as long
    // as tokens are in use.
    return Splitter(std::move(text), &*m_files.insert(file).first).Run();
}

// Works line by line. Lines without a # are collected in code, which is handed over at each
// #include and at the end: to m_tokens for a script, to ReadConstants for a header.
void Source::ReadFile(const fs::path& file, bool isScript)
{
    std::vector<Token> tokens = Split(fs::absolute(file).lexically_normal());
    std::vector<Token> code;
    // For each open #if: whether its present part counts, and whether one has counted already.
    struct Branch {
        bool active, taken, outer;
    };
    std::vector<Branch> branches;
    // The innermost branch is enough, since a branch can be active only if the one around it is.
    auto active = [&] { return branches.empty() || branches.back().active; };

    for (size_t i = 0; i < tokens.size();) {
        size_t end = i;
        while (tokens[end].kind != Token::NewLine)
            ++end;
        if (!tokens[i].Is("#")) {
            // The NewLine at the end of the line is a valid next token for the last word.
            for (; i < end && active(); ++i)
                isScript ? Expand(tokens[i], tokens[i + 1], code) : code.push_back(tokens[i]);
            i = end + 1;
            continue;
        }
        Line line(tokens.begin() + long(i) + 1, tokens.begin() + long(end));
        i = end + 1;
        if (line.empty())
            continue;
        const std::string& order = line[0].text;
        if (order == "if" || order == "ifdef" || order == "ifndef") {
            // In a part that is skipped the condition isn't even worked out; the branch is still
            // pushed, so that its #endif has something to close.
            bool holds = active() && Condition(line);
            branches.push_back({holds, holds, active()});
        } else if (order == "elif" || order == "else") {
            if (branches.empty())
                throw Error(line[0], "no #if for this #" + order);
            Branch& branch = branches.back();
            // At most one part of an #if counts. With "#if 0", "#elif 1", "#else" the second part
            // is taken, and taken then keeps the #else out.
            branch.active = branch.outer && !branch.taken && (order == "else" || Condition(line));
            branch.taken = branch.taken || branch.active;
        } else if (order == "endif") {
            if (branches.empty())
                throw Error(line[0], "no #if for this #endif");
            branches.pop_back();
        } else if (!active()) {
            continue;
        } else if (order == "include") {
            // What stands before may name constants that the included file needs, and the other way round.
            if (!isScript)
                ReadConstants(code);
            else
                m_tokens.insert(m_tokens.end(), code.begin(), code.end());
            code.clear();
            Include(line);
        } else if (order == "define" && line.size() > 1) {
            // A name without a body is stored too, with an empty line, so that #ifdef finds it.
            m_macros[line[1].text] = Line(line.begin() + 2, line.end());
        } else if (order == "undef" && line.size() > 1) {
            m_macros.erase(line[1].text);
        } else if (order == "error") {
            throw Error(line[0], "#error");
        }
    }
    if (isScript)
        m_tokens.insert(m_tokens.end(), code.begin(), code.end());
    else
        ReadConstants(code);
}

// A macro may stand for more than a number: for texts, or whole statements.
void Source::Expand(const Token& token, const Token& next, Line& code, int depth) const
{
    const auto macro = token.kind == Token::Name ? m_macros.find(token.text) : m_macros.end();
    // Names that stand for a number stay as they are; Operand looks up their value when an
    // expression is read.
    if (macro == m_macros.end() || macro->second.empty() || Constant(token.text)) {
        code.push_back(token);
        return;
    }
    // Parameters aren't kept apart from the body, so a macro that has them shows by a body
    // beginning with a bracket, used with a bracket behind it.
    if (next.Is("(") && macro->second[0].Is("("))
        throw Error(token, "\"" + token.text + "\" has parameters, which aren't understood here");
    if (depth > 50)
        throw Error(token, "\"" + token.text + "\" stands for itself");
    Line body = macro->second;
    // The token after the macro is lent to the body, so that the body's last word can also see
    // what follows it. The loop stops before it, and the caller handles it.
    body.push_back(next);
    for (size_t i = 0; i + 1 < body.size(); ++i) {
        // The tokens take on the place of use, so errors point there and Locate starts from the
        // folder of that file.
        body[i].file = token.file;
        body[i].line = token.line;
        // A macro's own name in its body isn't expanded again. Macros that stand for each other
        // are caught by the depth instead.
        if (body[i].text == token.text)
            code.push_back(body[i]);
        else
            Expand(body[i], body[i + 1], code, depth + 1);
    }
}

void Source::Include(const Line& line)
{
    if (line.size() < 2 || line[1].kind != Token::Text)
        return; // the language's own headers hold nothing for us
    fs::path found = Locate(line[1]);
    std::string ending = found.extension();
    const bool isScript = ending != ".h" && ending != ".hpp";
    // Headers are read once. A script may stand in several places, such as a menu that others have in common.
    if (!isScript && !m_headers.insert(found).second)
        return;
    // Scripts may be read repeatedly, so only the depth stops one that includes itself; it goes
    // back down after each file, and includes side by side don't add up.
    if (++m_depth > 50)
        throw Error(line[1], "\"" + line[1].text + "\" includes itself");
    ReadFile(found, isScript);
    --m_depth;
}

bool Source::Condition(const Line& line)
{
    auto isDefined = [&](const Token& name) {
        return m_macros.contains(name.text) || name.text == "RC_INVOKED" || name.text == "__cplusplus";
    };
    if (line[0].text == "ifdef" || line[0].text == "ifndef")
        return line.size() > 1 && isDefined(line[1]) == (line[0].text == "ifdef");
    // What is defined, and names that nobody knows, become numbers; the rest is an expression.
    Line words;
    for (size_t i = 1; i < line.size(); ++i) {
        Token word = line[i];
        if (word.Is("defined")) {
            // For "defined(X)" the index moves two on to X and one more to the closing bracket,
            // which the loop then steps over. Without brackets it moves one on to X.
            const bool inBrackets = i + 1 < line.size() && line[i + 1].Is("(");
            i += inBrackets ? 2 : 1;
            word.value = i < line.size() && isDefined(line[i]);
            word.kind = Token::Number;
            // A name before a bracket is left alone, as Operand may read it as a cast.
            i += inBrackets;
        } else if (word.kind == Token::Name && !Constant(word.text) && !(i + 1 < line.size() && line[i + 1].Is("("))) {
            word.kind = Token::Number;
            word.value = 0;
        }
        words.push_back(word);
    }
    size_t position = 0;
    // A condition that can't be worked out counts as false.
    return Evaluate(words, position).value_or(0) != 0;
}

// Finds `constexpr int NAME = 5;` and `enum { NAME = 5, OTHER }`.
void Source::ReadConstants(const std::vector<Token>& tokens)
{
    for (size_t i = 0; i < tokens.size(); ++i) {
        if (tokens[i].Is("constexpr")) {
            size_t sign = i + 1;
            // The last name before the sign is the constant; type names before it are passed over.
            // Other signs on the way, such as a star, end the attempt.
            while (sign < tokens.size() && tokens[sign].kind == Token::Name)
                ++sign;
            if (sign >= tokens.size() || !tokens[sign].Is("="))
                continue;
            size_t position = sign + 1;
            auto value = Evaluate(tokens, position);
            // The value counts only if the semicolon follows at once: of "1.5" just the 1 is read,
            // the point comes next, and nothing is stored.
            if (value && position < tokens.size() && tokens[position].Is(";"))
                m_constants[tokens[sign - 1].text] = *value;
        } else if (tokens[i].Is("enum")) {
            while (i < tokens.size() && !tokens[i].Is("{") && !tokens[i].Is(";"))
                ++i;
            // The value for the next name without one of its own. It is empty after a value that
            // can't be worked out, and names then get none until one is given again.
            std::optional<std::int64_t> next = 0;
            while (i < tokens.size() && !tokens[i].Is("}") && !tokens[i].Is(";")) {
                ++i;
                if (i >= tokens.size() || tokens[i].kind != Token::Name)
                    continue;
                const std::string& name = tokens[i].text;
                size_t position = i + 2;
                if (i + 1 < tokens.size() && tokens[i + 1].Is("=")) {
                    next = Evaluate(tokens, position);
                    // Goes back to the last token of the value. For "NAME = 5, OTHER" NAME gets 5
                    // and next becomes 6; the steps below stop on the comma, and OTHER gets 6.
                    i = position - 1;
                }
                if (next)
                    m_constants[name] = (*next)++;
                while (i + 1 < tokens.size() && !tokens[i + 1].Is(",") && !tokens[i + 1].Is("}"))
                    ++i;
                ++i;
                if (i < tokens.size() && tokens[i].Is("}"))
                    break;
            }
        }
    }
}

std::optional<std::int64_t> Source::Constant(const std::string& name) const
{
    if (auto macro = m_macros.find(name); macro != m_macros.end() && !macro->second.empty()) {
        size_t position = 0;
        auto value = Evaluate(macro->second, position, 1);
        // The whole body must be used up. A body such as "5, 6" is no constant, though it starts
        // with a number, and Expand puts its tokens in instead.
        return position == macro->second.size() ? value : std::nullopt;
    }
    auto constant = m_constants.find(name);
    return constant == m_constants.end() ? std::nullopt : std::optional(constant->second);
}

// Reads one value with the signs before it and moves position behind it. These signs bind more
// tightly than any operator between values: "-2 + 3" is 1.
std::optional<std::int64_t> Source::Operand(const std::vector<Token>& tokens, size_t& position, int depth) const
{
    // The depth grows with brackets, signs and macros, so "#define A B" with "#define B A" ends
    // without a value.
    if (position >= tokens.size() || depth > 50)
        return std::nullopt;
    const Token& token = tokens[position++];
    if (token.kind == Token::Number)
        return token.value;
    if (token.Is("(")) {
        auto value = Evaluate(tokens, position, depth + 1);
        if (position >= tokens.size() || !tokens[position].Is(")"))
            return std::nullopt;
        ++position;
        return value;
    }
    if (token.Is("-") || token.Is("~") || token.Is("+") || token.Is("!")) {
        auto value = Operand(tokens, position, depth + 1);
        if (value && token.text != "+")
            *value = token.text == "-" ? -*value : token.text == "~" ? ~*value : !*value;
        return value;
    }
    if (token.kind != Token::Name)
        return std::nullopt;
    // A cast: DWORD(5).
    if (position < tokens.size() && tokens[position].Is("(") && !Constant(token.text))
        return Operand(tokens, position, depth + 1);
    if (auto macro = m_macros.find(token.text); macro != m_macros.end() && !macro->second.empty()) {
        size_t inner = 0;
        return Evaluate(macro->second, inner, depth + 1);
    }
    auto constant = m_constants.find(token.text);
    return constant == m_constants.end() ? std::nullopt : std::optional(constant->second);
}

// Works out the longest expression from position on and leaves position at the first token that
// isn't part of it. In "1 + 2 * 3 | 8" the plus waits for the stronger star; the bar is weaker
// than both, so 6 and then 7 are made before it is pushed, and the end gives 15.
std::optional<std::int64_t> Source::Evaluate(const std::vector<Token>& tokens, size_t& position, int depth) const
{
    // Operators are applied by rank: each open one waits for a stronger one behind it.
    std::vector<std::int64_t> values;
    std::vector<const Token*> signs;
    auto apply = [&] {
        std::int64_t right = values.back();
        values.pop_back();
        values.back() = Calculate(values.back(), signs.back()->text, right);
        signs.pop_back();
    };
    for (;;) {
        auto value = Operand(tokens, position, depth);
        if (!value)
            return std::nullopt;
        values.push_back(*value);
        int rank = position < tokens.size() ? Rank(tokens[position]) : 0;
        // Equal ranks are applied at once, which makes them work from left to right: "8 - 3 - 2"
        // is 3. Rank 0 applies all that are left.
        while (!signs.empty() && Rank(*signs.back()) >= rank)
            apply();
        if (rank == 0)
            return values.back();
        signs.push_back(&tokens[position++]);
    }
}

const Token& Source::Peek(size_t ahead) const
{
    return m_tokens[std::min(m_position + ahead, m_tokens.size() - 1)];
}

Token Source::Next()
{
    Token token = Peek();
    // The End token is given out again and again, but never passed.
    if (m_position + 1 < m_tokens.size())
        ++m_position;
    return token;
}

// Joins texts that stand side by side into one. The first token may be of another kind and is then
// returned alone, so callers have to check it.
Token Source::NextText()
{
    Token token = Next();
    while (token.kind == Token::Text && Peek().kind == Token::Text)
        token.text += Next().text;
    return token;
}

// Moves on only if the word matches. A quoted text never does, so a caption "BEGIN" isn't taken
// for the keyword, and neither does the End token.
bool Source::Accept(std::string_view sign)
{
    const Token& token = Peek();
    if ((token.kind != Token::Name && token.kind != Token::Sign) || !SameWord(token.text, sign))
        return false;
    ++m_position;
    return true;
}

void Source::Expect(std::string_view sign)
{
    if (!Accept(sign))
        throw Error(Peek(), "expected " + std::string(sign) + " before \"" + Peek().text + "\"");
}

std::int64_t Source::Expression()
{
    // Evaluate moves m_position even when it fails, so the first token is kept for the message.
    Token start = Peek();
    auto value = Evaluate(m_tokens, m_position);
    if (!value)
        throw Error(start, "\"" + start.text + "\" is no known number");
    return *value;
}

// Changes the given flags from left to right. Starting at 0x30, "NOT 0x10 | 0x4" gives 0x20 and
// then 0x24.
std::uint32_t Source::Flags(std::uint32_t start)
{
    std::uint32_t flags = start;
    do {
        bool off = Accept("NOT");
        size_t position = m_position;
        // Operand reads one value only and leaves the bar to the loop; Evaluate would join the
        // values, and NOT couldn't be told for each.
        auto value = Operand(m_tokens, m_position, 0);
        if (!value)
            throw Error(m_tokens[position], "\"" + m_tokens[position].text + "\" is no known style");
        flags = off ? flags & ~std::uint32_t(*value) : flags | std::uint32_t(*value);
    } while (Accept("|"));
    return flags;
}
