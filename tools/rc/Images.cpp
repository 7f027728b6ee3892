/*
 * Turns the picture files a script names into icon, cursor and bitmap resources. Both methods take
 * the file name from the script, load the whole file into a Reader and copy the wanted parts into
 * resources made with Add. Reader builds numbers from single bytes and reports a read past the end
 * at the token that named the file. Picture numbers come from m_lastImage, which counts on from
 * one icon or cursor to the next, so that they stay distinct.
 */
#include "Compiler.h"

#include <fstream>
#include <iterator>

namespace
{

std::vector<std::uint8_t> Load(const std::filesystem::path& file)
{
    std::ifstream stream(file, std::ios::binary);
    return {std::istreambuf_iterator<char>(stream), {}};
}

class Reader
{
public:
    Reader(const Token& name, std::vector<std::uint8_t> data) : m_name(name), m_data(std::move(data)) {}

    unsigned Byte(size_t at) const
    {
        if (at >= m_data.size())
            throw Error(m_name, "\"" + m_name.text + "\" ends too early");
        return m_data[at];
    }
    // Low byte first: the bytes 34 12 give 0x1234. Icon and cursor files store their numbers this
    // way, PNG files the other way round.
    unsigned Word(size_t at) const { return Byte(at) | Byte(at + 1) << 8; }
    unsigned Double(size_t at) const { return Word(at) | Word(at + 2) << 16; }
    unsigned BigDouble(size_t at) const
    {
        return Byte(at) << 24 | Byte(at + 1) << 16 | Byte(at + 2) << 8 | Byte(at + 3);
    }
    // More than 24 bytes are asked for, so the width at 16 and the height at 20 are there to be
    // read.
    bool IsPng() const { return m_data.size() > 24 && m_data[0] == 0x89 && m_data[1] == 'P' && m_data[2] == 'N'; }
    const std::uint8_t* Part(size_t at, size_t size) const
    {
        // Subtracting from the size, after the check of the start, avoids a sum of start and size
        // that could wrap round.
        if (at > m_data.size() || size > m_data.size() - at)
            throw Error(m_name, "\"" + m_name.text + "\" ends too early");
        return m_data.data() + at;
    }
    size_t Size() const { return m_data.size(); }

private:
    // Only a reference, so the token must outlive the Reader.
    const Token& m_name;
    std::vector<std::uint8_t> m_data;
};

}

// An icon or cursor is a group that names its pictures; each picture is a resource of its own.
void Compiler::Image(const ResourceName& name, bool isCursor)
{
    constexpr int Cursor = 1, Icon = 3, GroupCursor = 12, GroupIcon = 14;
    Begin();
    Token fileName = m_source.Next();
    Reader file(fileName, Load(m_source.Locate(fileName)));

    Bytes group;
    group.Word(0);
    group.Word(isCursor ? 2 : 1);
    // Ends a group entry with size and number; the caller must have written its first eight bytes.
    // A cursor's size includes the four bytes of the hot spot.
    auto addPicture = [&](size_t at, size_t size, int hotX, int hotY) {
        Bytes& picture = Add({{}, isCursor ? Cursor : Icon}, {{}, ++m_lastImage});
        if (isCursor) {
            picture.Word(hotX);
            picture.Word(hotY);
        }
        picture.Append(file.Part(at, size), size);
        group.Double(std::int64_t(picture.Size()));
        group.Word(m_lastImage);
    };

    if (file.IsPng() && !isCursor) {
        unsigned width = file.BigDouble(16), height = file.BigDouble(20);
        group.Word(1);
        // One byte can't hold 256, so 0 stands for it: 48 stays 48, 256 becomes 0.
        group.Byte(width < 256 ? int(width) : 0);
        group.Byte(height < 256 ? int(height) : 0);
        group.Word(0); // colours and a spare byte
        group.Word(1);
        group.Word(32);
        addPicture(0, file.Size(), 0, 0);
    } else {
        if (file.Word(0) != 0 || file.Word(2) != (isCursor ? 2U : 1U))
            throw Error(fileName, "\"" + fileName.text + "\" is no " + (isCursor ? "cursor" : "icon"));
        unsigned count = file.Word(4);
        group.Word(count);
        for (size_t entry = 6; entry < 6 + 16 * count; entry += 16) {
            size_t size = file.Double(entry + 8), at = file.Double(entry + 12);
            if (isCursor) {
                group.Word(file.Byte(entry) ? file.Byte(entry) : 256);
                group.Word(2 * (file.Byte(entry + 1) ? file.Byte(entry + 1) : 256)); // picture and mask
                // A cursor's directory entry holds the hot spot where an icon's has planes and
                // bits per pixel, so those two come from the picture's own header.
                group.Word(file.Word(at + 12));
                group.Word(file.Word(at + 14));
            } else {
                for (size_t i = 0; i < 8; ++i)
                    group.Byte(int(file.Byte(entry + i)));
            }
            addPicture(at, size, int(file.Word(entry + 4)), int(file.Word(entry + 6)));
        }
    }
    Add({{}, isCursor ? GroupCursor : GroupIcon}, name) = std::move(group);
}

// In resources a bitmap has no file header.
void Compiler::Bitmap(const ResourceName& name)
{
    constexpr size_t FileHeader = 14;
    Begin();
    Token fileName = m_source.Next();
    Reader file(fileName, Load(m_source.Locate(fileName)));
    if (file.Byte(0) != 'B' || file.Byte(1) != 'M')
        throw Error(fileName, "\"" + fileName.text + "\" is no bitmap");
    // In a file shorter than the header the subtraction wraps round, but Part checks the start
    // first and throws.
    Add({{}, 2}, name).Append(file.Part(FileHeader, file.Size() - FileHeader), file.Size() - FileHeader);
}
