#pragma once
// What is copied or dragged, as this program holds it (a handle for each clipboard format) and as the desktop passes it
// on (bytes of a MIME type). Formats of our own get types under names of ours.

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/Types.h"

namespace platform
{

std::string TypeOf(UINT format); // empty: other programs can't have it
std::vector<std::uint8_t> ToDesktop(UINT format, HANDLE data);
HANDLE FromDesktop(UINT format, const std::vector<std::uint8_t>& bytes); // the caller's; null for what can't be read
void FreeData(UINT format, HANDLE data);
std::vector<UINT> NamedFormats();

HANDLE MemoryOf(const void* data, size_t size);
std::u16string TextOf(HANDLE memory); // ends at its 0, or with the block

// --- Files, which the desktop names by their URIs

constexpr const char* UriListType = "text/uri-list";

std::string UriOfFile(const std::u16string& path);
std::string FileOfUri(std::string_view uri); // empty: not a file of this machine
std::vector<std::string> LinesOf(const std::vector<std::uint8_t>& bytes);
HANDLE MakeFileList(const std::vector<std::u16string>& paths); // as CF_HDROP has it

}
