#pragma once
// What is in an item-id list. For the sources of this folder.

#include <string>
#include <string_view>
#include <vector>

#include "platform/com/Shell.h"

namespace platform::shell
{

enum class Kind : BYTE { Home = 'H', Computer = 'C', Medium = 'M', Folder = 'D', File = 'F' };

struct Item {
    Kind kind = Kind::File;
    std::u16string_view text; // the name; the path of a medium
};
bool IsEmpty(LPCITEMIDLIST list); // the desktop
LPCITEMIDLIST Next(LPCITEMIDLIST list);
Item Read(LPCITEMIDLIST item);
size_t SizeOf(LPCITEMIDLIST list); // with its end

// The caller frees them with the shell's allocator.
LPITEMIDLIST Make(Kind kind, std::u16string_view text);
LPITEMIDLIST Join(LPCITEMIDLIST first, LPCITEMIDLIST second);
LPITEMIDLIST FromPath(std::u16string_view path, bool mustExist = true); // null: there is no such file

std::u16string PathOf(LPCITEMIDLIST list);
// Of the item in the folder with that path, and of that path; names of places are their own.
std::u16string PathIn(const std::u16string& folder, LPCITEMIDLIST item);
std::u16string NameOf(LPCITEMIDLIST list);
ULONG AttributesOf(const std::u16string& path, Kind kind, bool looksInside);
int Compare(LPCITEMIDLIST first, LPCITEMIDLIST second); // one item each: folders first, numbers by value
std::vector<std::u16string> Media();
std::u16string DesktopPath();

bool OpenFile(HWND window, const std::u16string& path); // where that fails, the user hears of it
void CopyFiles(const std::vector<std::u16string>& paths, bool cuts);
bool PasteFiles(HWND window, const std::u16string& folder);
bool CanPaste();

}
