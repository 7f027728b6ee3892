#pragma once
// Turns the statements of a script into resources in their documented binary layouts.

#include "Source.h"

// Little-endian data as they stand in resources.
class Bytes
{
public:
    void Byte(int value) { m_data.push_back(std::uint8_t(value)); }
    void Word(std::int64_t value) { Byte(int(value)), Byte(int(value >> 8)); }
    void Double(std::int64_t value) { Word(value), Word(value >> 16); } // 32 bits
    void Units(const std::u16string& text);                             // without an ending 0
    void Text(const std::u16string& text) { Units(text), Word(0); }
    void Align(size_t size) { m_data.resize((m_data.size() + size - 1) / size * size); }
    void Append(const std::uint8_t* data, size_t size) { m_data.insert(m_data.end(), data, data + size); }
    void Patch(size_t position, int value) { m_data[position] = std::uint8_t(value); }
    size_t Size() const { return m_data.size(); }
    const std::vector<std::uint8_t>& Data() const { return m_data; }

private:
    std::vector<std::uint8_t> m_data;
};

// A resource's name or type: a text in capitals, or a number.
struct ResourceName {
    std::u16string text;
    int number = 0;
    auto operator<=>(const ResourceName&) const = default;
};

struct CompiledResource {
    ResourceName type;
    ResourceName name;
    int language = 0;
    Bytes data;
    std::filesystem::path file; // instead of data: the whole file as it is
};

std::u16string ToWide(const Token& text);

class Compiler
{
public:
    Compiler(Source& source, int firstImage) : m_source(source), m_lastImage(firstImage - 1) {}
    std::vector<CompiledResource> Run();

private:
    void Statement();
    ResourceName Name();
    Bytes& Add(const ResourceName& type, const ResourceName& name);
    void Begin();
    bool AtEnd();

    void StringTable();
    void FinishStrings();
    void Accelerators(const ResourceName& name);
    void Toolbar(const ResourceName& name);
    void RawData(Bytes& data, const char* end);

    void Menu(const ResourceName& name, bool extended);
    void MenuItems(Bytes& data, bool extended);

    void Dialog(const ResourceName& name, bool extended);
    void DialogItem(Bytes& data, bool extended);
    void NameOrNumber(Bytes& data);

    void Image(const ResourceName& name, bool isCursor);
    void Bitmap(const ResourceName& name);
    void File(const ResourceName& type, const ResourceName& name);
    void SkipBlock();

    Source& m_source;
    std::vector<CompiledResource> m_resources;
    std::map<int, std::map<int, std::u16string>> m_strings; // by language and id
    int m_language = 0;
    int m_lastImage; // pictures are numbered over all scripts of the program
};
