/*
 * Declares the registry calls of Windows with their types and constants, so that code written for
 * them can be built against this layer. A caller opens or creates a key below one of the four
 * roots, passes the resulting HKEY to the calls that read, write, list or delete, and hands it
 * back to RegCloseKey. Each call answers with an LSTATUS, while results come back through
 * pointers.
 */
#pragma once
// The registry: a store of the program's own under the user's configuration folder, and the system's own values,
// served from the desktop. A change is on disk when the call returns.

#include <string>

#include "platform/base/Types.h"
#include "platform/system/Errors.h"

using REGSAM = DWORD;
using LSTATUS = LONG;

// The roots are fixed numbers dressed as handles and point at nothing, so they may be compared but
// never dereferenced. They are const and not constexpr because a reinterpret_cast can't be part of
// a constant expression.
inline const HKEY HKEY_CLASSES_ROOT = reinterpret_cast<HKEY>(ULONG_PTR(0x80000000));
inline const HKEY HKEY_CURRENT_USER = reinterpret_cast<HKEY>(ULONG_PTR(0x80000001));
inline const HKEY HKEY_LOCAL_MACHINE = reinterpret_cast<HKEY>(ULONG_PTR(0x80000002));
inline const HKEY HKEY_USERS = reinterpret_cast<HKEY>(ULONG_PTR(0x80000003));

// The numbers are those of Windows. RegistryValue::type goes into the log as a plain number, so
// changing one here would give values in existing stores another type.
constexpr DWORD REG_NONE = 0;
constexpr DWORD REG_SZ = 1;
constexpr DWORD REG_EXPAND_SZ = 2;
constexpr DWORD REG_BINARY = 3;
constexpr DWORD REG_DWORD = 4;
constexpr DWORD REG_MULTI_SZ = 7;
constexpr DWORD REG_QWORD = 11;

constexpr REGSAM KEY_QUERY_VALUE = 0x0001;
constexpr REGSAM KEY_SET_VALUE = 0x0002;
constexpr REGSAM KEY_CREATE_SUB_KEY = 0x0004;
constexpr REGSAM KEY_ENUMERATE_SUB_KEYS = 0x0008;
constexpr REGSAM KEY_NOTIFY = 0x0010;
constexpr REGSAM KEY_CREATE_LINK = 0x0020;
// A union of rights: 0x20019 is 0x20000 with 0x0001, 0x0008 and 0x0010, that is query, enumerate
// and notify.
constexpr REGSAM KEY_READ = 0x20019;
constexpr REGSAM KEY_WRITE = 0x20006;
constexpr REGSAM KEY_ALL_ACCESS = 0xF003F;

constexpr DWORD REG_OPTION_NON_VOLATILE = 0;
constexpr DWORD REG_OPTION_VOLATILE = 1;
constexpr DWORD REG_CREATED_NEW_KEY = 1;
constexpr DWORD REG_OPENED_EXISTING_KEY = 2;

struct FILETIME;
struct SECURITY_ATTRIBUTES;

LSTATUS RegCreateKeyExW(HKEY key, LPCWSTR subKey, DWORD reserved, LPWSTR className, DWORD options, REGSAM access,
                        const SECURITY_ATTRIBUTES* security, HKEY* result, DWORD* disposition);
LSTATUS RegOpenKeyExW(HKEY key, LPCWSTR subKey, DWORD options, REGSAM access, HKEY* result);
LSTATUS RegCloseKey(HKEY key);
LSTATUS RegSetValueExW(HKEY key, LPCWSTR name, DWORD reserved, DWORD type, const BYTE* data, DWORD size);
LSTATUS RegQueryValueExW(HKEY key, LPCWSTR name, DWORD* reserved, DWORD* type, BYTE* data, DWORD* size);
LSTATUS RegDeleteValueW(HKEY key, LPCWSTR name);
LSTATUS RegDeleteKeyW(HKEY key, LPCWSTR subKey);
LSTATUS RegEnumKeyExW(HKEY key, DWORD index, LPWSTR name, DWORD* length, DWORD* reserved, LPWSTR className,
                      DWORD* classLength, FILETIME* lastWrite);
LSTATUS RegEnumValueW(HKEY key, DWORD index, LPWSTR name, DWORD* length, DWORD* reserved, DWORD* type, BYTE* data,
                      DWORD* size);
LSTATUS RegQueryInfoKeyW(HKEY key, LPWSTR className, DWORD* classLength, DWORD* reserved, DWORD* subKeys,
                         DWORD* longestSubKey, DWORD* longestClass, DWORD* values, DWORD* longestValueName,
                         DWORD* longestValue, DWORD* securityDescriptor, FILETIME* lastWrite);

namespace platform
{

// The folder that holds the store. Tests give one of their own; open keys of the old store go dead.
void SetRegistryFolder(const std::string& folder);

}
