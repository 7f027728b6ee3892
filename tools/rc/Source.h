#pragma once
// Reads a resource script with everything it includes and hands out its words. Constants come from the same
// headers that the program uses: #define, constexpr and enum are understood, all other C++ is passed over.

#include <cstdint>
#include <filesystem>
#include <map>
#include <optional>
#include <set>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

struct Token {
    enum Kind { End, NewLine, Name, Number, Text, Sign };
    Kind kind = End;
    std::string text;       // of a Text: without quotes, escapes done, UTF-8
    std::int64_t value = 0; // of a Number
    bool isLong = false;    // a Number written with L, a Text written with L
    const std::filesystem::path* file = nullptr;
    int line = 0;

    bool Is(std::string_view sign) const { return (kind == Sign || kind == Name) && text == sign; }
};

class Error : public std::runtime_error
{
public:
    Error(const Token& token, const std::string& message);
};

class Source
{
public:
    explicit Source(std::vector<std::filesystem::path> folders) : m_folders(std::move(folders)) {}

    void Read(const std::filesystem::path& script);
    // A file named in the script: beside the script, else in one of the folders.
    std::filesystem::path Locate(const Token& name);

    const Token& Peek(size_t ahead = 0) const;
    Token Next();
    Token NextText();                   // long ones are written in several pieces, one behind the other
    bool Accept(std::string_view sign); // takes the next word if it is this one, whatever its case
    void Expect(std::string_view sign);
    std::int64_t Expression(); // a constant expression, as far as it goes
    // In styles a part marked with NOT takes bits away from what is there already.
    std::uint32_t Flags(std::uint32_t start);
    std::optional<std::int64_t> Constant(const std::string& name) const;

    const std::set<std::filesystem::path>& Files() const { return m_files; }

private:
    using Line = std::vector<Token>;

    std::vector<Token> Split(const std::filesystem::path& file);
    void ReadFile(const std::filesystem::path& file, bool isScript);
    void Expand(const Token& token, const Token& next, Line& code, int depth = 0) const;
    void Include(const Line& line);
    bool Condition(const Line& line);
    void ReadConstants(const std::vector<Token>& tokens);
    std::optional<std::int64_t> Evaluate(const std::vector<Token>& tokens, size_t& position, int depth = 0) const;
    std::optional<std::int64_t> Operand(const std::vector<Token>& tokens, size_t& position, int depth) const;

    std::vector<std::filesystem::path> m_folders;
    std::set<std::filesystem::path> m_files;
    std::set<std::filesystem::path> m_headers;
    int m_depth = 0; // of scripts within scripts
    std::map<std::string, Line> m_macros;
    std::map<std::string, std::int64_t> m_constants = {{"IDC_STATIC", -1}}; // the number of labels
    std::vector<Token> m_tokens;
    size_t m_position = 0;
};
