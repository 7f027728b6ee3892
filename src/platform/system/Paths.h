#pragma once
// Files and folders by path. Paths are shown and kept as the system has them: "/" parts them, case counts, and
// "\" and ":" are letters like others.

#include <string>
#include <string_view>

#include "platform/base/Types.h"
#include "platform/system/Errors.h"

constexpr DWORD INVALID_FILE_ATTRIBUTES = 0xFFFFFFFF;
constexpr DWORD FILE_ATTRIBUTE_READONLY = 0x0001;
constexpr DWORD FILE_ATTRIBUTE_HIDDEN = 0x0002;
constexpr DWORD FILE_ATTRIBUTE_SYSTEM = 0x0004;
constexpr DWORD FILE_ATTRIBUTE_DIRECTORY = 0x0010;
constexpr DWORD FILE_ATTRIBUTE_ARCHIVE = 0x0020;
constexpr DWORD FILE_ATTRIBUTE_NORMAL = 0x0080;

// A result that doesn't fit is not stored; the answer is then the length it needs with its ending 0.
DWORD GetFullPathNameW(LPCWSTR path, DWORD length, LPWSTR result, LPWSTR* fileName);
DWORD GetModuleFileNameW(HMODULE module, LPWSTR path, DWORD length);
DWORD GetTempPathW(DWORD length, LPWSTR path);
DWORD GetCurrentDirectoryW(DWORD length, LPWSTR path);
UINT GetSystemDirectoryW(LPWSTR path, UINT length);
UINT GetTempFileNameW(LPCWSTR folder, LPCWSTR prefix, UINT number, LPWSTR path);
DWORD GetFileAttributesW(LPCWSTR path);
BOOL SetFileAttributesW(LPCWSTR path, DWORD attributes);
BOOL MoveFileW(LPCWSTR from, LPCWSTR to); // never replaces a file
BOOL CopyFileW(LPCWSTR from, LPCWSTR to, BOOL failIfExists);
BOOL DeleteFileW(LPCWSTR path);
BOOL CreateDirectoryW(LPCWSTR path, void* security);
BOOL RemoveDirectoryW(LPCWSTR path);
int _waccess(LPCWSTR path, int mode); // 0 exists, 2 may be written, 4 may be read
BOOL PathMatchSpecW(LPCWSTR file, LPCWSTR spec);
BOOL PathStripToRootW(LPWSTR path);
// Puts the environment's values in place of %NAME%; unknown names stay. The length with its ending 0.
DWORD ExpandEnvironmentStringsW(LPCWSTR text, LPWSTR result, DWORD length);

// The one place that knows how paths are made here.
namespace platform::paths
{

constexpr char16_t Separator = u'/';

bool IsAbsolute(std::u16string_view path);
std::u16string Join(std::u16string_view folder, std::u16string_view name);
std::u16string FolderOf(std::u16string_view path); // without the ending separator, but "/" for the root
std::u16string NameOf(std::u16string_view path);
// Absolute, without "." and ".."; links are followed as far as the path exists.
std::u16string Canonical(std::u16string_view path);
bool IsSame(std::u16string_view a, std::u16string_view b);

std::string ToNative(std::u16string_view path);
std::u16string FromNative(std::string_view path);

std::u16string ProgramFolder();
std::u16string ConfigurationFolder(); // the program's own, made on demand; empty when it can't be made
std::u16string HomeFolder();

}
