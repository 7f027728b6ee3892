// The resource compiler: rc [-I folder]... [--first-image N] script.rc result.cpp
// The result holds a table of resources that registers itself. Compiled data go into result.bin beside it; whole
// files are taken in by the assembler as they are, so that megabytes cost next to nothing.

#include <cstdio>
#include <cstring>
#include <fstream>
#include <iostream>
#include <iterator>
#include <string_view>

#include "Compiler.h"

namespace fs = std::filesystem;

static std::string Literal(const std::u16string& text)
{
    if (text.empty())
        return "nullptr";
    std::string literal = "u\"";
    for (char16_t unit : text) {
        char code[8];
        std::snprintf(code, sizeof code, "\\u%04x", unit);
        literal += unit >= 0x20 && unit < 0x7F && unit != '"' && unit != '\\' ? std::string(1, char(unit)) : code;
    }
    return literal + '"';
}

static void Write(const fs::path& result, const std::vector<CompiledResource>& resources)
{
    // This path ends up in .incbin lines, where a relative one would depend on the folder that the
    // assembler runs in.
    fs::path binary = fs::absolute(result).replace_extension(".bin");
    std::ofstream data(binary, std::ios::binary);
    std::ofstream code(result);
    std::string table;
    size_t offset = 0;
    code << "// Made by the resource compiler.\n#include \"platform/system/Modules.h\"\n\n"
            "asm(\".section .rodata.resources,\\\"a\\\",@progbits\\n\"\n";
    for (size_t i = 0; i < resources.size(); ++i) {
        const CompiledResource& resource = resources[i];
        std::string symbol = "resource_data_" + std::to_string(i);
        std::string file;
        // A whole file is loaded for its size and hash alone; its bytes are not copied into the
        // .bin.
        if (!resource.file.empty()) {
            std::ifstream input(resource.file, std::ios::binary);
            file.assign(std::istreambuf_iterator<char>(input), {});
        }
        size_t size = resource.file.empty() ? resource.data.Size() : file.size();
        std::string_view bytes =
            resource.file.empty() ? std::string_view(reinterpret_cast<const char*>(resource.data.Data().data()), size)
                                  : file;
        // Compiler caches see only this text: other data must give another one.
        code << "    \"/* " << std::hash<std::string_view>()(bytes) << " */\\n.balign 16\\n" << symbol << ":\\n";
        // Without bytes there is just the label, so that the table row still has an address.
        if (!resource.file.empty() && size)
            code << ".incbin \\\"" << resource.file.string() << "\\\"\\n";
        else if (size)
            code << ".incbin \\\"" << binary.string() << "\\\", " << offset << ", " << size << "\\n";
        code << "\"\n";
        // Compiled data are packed without gaps, since .balign does the aligning: pieces of 10 and
        // 6 bytes lie at offsets 0 and 10, even with a whole file between them.
        if (resource.file.empty()) {
            data.write(reinterpret_cast<const char*>(resource.data.Data().data()), std::streamsize(size));
            offset += size;
        }
        table += "    {" + Literal(resource.type.text) + ", " + std::to_string(resource.type.number) + ", " +
                 Literal(resource.name.text) + ", " + std::to_string(resource.name.number) + ", " +
                 std::to_string(resource.language) + ", " + symbol + ", " + std::to_string(size) + "},\n";
    }
    // The extra byte keeps the label of an empty last resource inside the section. Then .previous
    // leads back to the section that the compiler was filling.
    code << "    \".byte 0\\n.previous\\n\");\n\nextern \"C\" {\n";
    // The labels are not made global, so several results can be linked into one program although
    // their names are the same.
    for (size_t i = 0; i < resources.size(); ++i)
        code << "extern const char resource_data_" << i << "[] __attribute__((visibility(\"hidden\")));\n";
    code << "}\n\n";
    // C++ has no arrays without elements, so a script without resources gets no table.
    if (!resources.empty())
        code << "static const platform::Resource resources[] = {\n"
             << table << "};\n"
             << "static const platform::ResourceTable table(resources);\n";
    // Closing writes out what is still buffered, so a failure there shows up in the stream states
    // only afterwards.
    data.close();
    code.close();
    if (!data || !code)
        throw std::runtime_error("can't write " + result.string());
}

// Writes a rule for make: the result depends on the files that the source has read.
static void WriteDependencies(const fs::path& result, const Source& source)
{
    std::ofstream file(result.string() + ".d");
    file << result.string() << ":";
    for (const fs::path& dependency : source.Files()) {
        file << " \\\n  ";
        // In a makefile a bare space would end the name and a # would start a comment.
        for (char letter : dependency.string())
            file << (letter == ' ' || letter == '#' ? "\\" : "") << letter;
    }
    file << "\n";
}

int main(int argc, char** argv)
{
    std::vector<fs::path> folders, files;
    int firstImage = 1;
    for (int i = 1; i < argc; ++i) {
        if (!std::strcmp(argv[i], "-I") && i + 1 < argc)
            folders.emplace_back(argv[++i]);
        else if (!std::strcmp(argv[i], "--first-image") && i + 1 < argc)
            firstImage = std::atoi(argv[++i]);
        else
            files.emplace_back(argv[i]);
    }
    // Whatever is not a complete option counts as a file, even an -I with nothing behind it.
    if (files.size() != 2) {
        std::cerr << "rc [-I folder]... [--first-image N] script.rc result.cpp\n";
        return 2;
    }
    try {
        Source source(folders);
        source.Read(files[0]);
        // The script is compiled before Write opens its files, so an error in it stops the run
        // before the result is touched.
        Write(files[1], Compiler(source, firstImage).Run());
        WriteDependencies(files[1], source);
        return 0;
    } catch (const std::exception& error) {
        // A half-written result would look up to date to the build, so it is removed.
        std::cerr << error.what() << "\n";
        fs::remove(files[1]);
        return 1;
    }
}
