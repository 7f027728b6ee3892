#pragma once
// What the desktop knows about files: their kinds, their icons, and what is done with them.

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace platform::host
{

struct FileType {
    std::u16string description; // in the user's language
    std::string icon;           // the desktop's name for it
    std::string genericIcon;    // of the wider kind, such as text
};
FileType TypeOfFile(std::u16string_view path);
// Of the desktop's icon theme, where it has one; else drawn here. Rows of size x size pixels with straight alpha.
std::vector<std::uint32_t> FileIcon(const std::string& icon, const std::string& genericIcon, int size);

bool MoveToTrash(std::u16string_view path);
// The arguments reach the program as they are; no shell reads them.
bool StartProgram(std::u16string_view program, const std::vector<std::u16string>& arguments,
                  std::u16string_view folder);
std::u16string DesktopFolder(); // where the files on the desktop lie

}
