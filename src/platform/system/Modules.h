#pragma once
// System libraries as tables of functions, and the resources that were compiled into the program.

#include <initializer_list>
#include <span>

#include "platform/base/Types.h"

// Cast to the function's real type before calling it.
using FARPROC = void (*)();

inline const LPWSTR RT_CURSOR = MAKEINTRESOURCEW(1);
inline const LPWSTR RT_BITMAP = MAKEINTRESOURCEW(2);
inline const LPWSTR RT_ICON = MAKEINTRESOURCEW(3);
inline const LPWSTR RT_MENU = MAKEINTRESOURCEW(4);
inline const LPWSTR RT_DIALOG = MAKEINTRESOURCEW(5);
inline const LPWSTR RT_STRING = MAKEINTRESOURCEW(6);
inline const LPWSTR RT_ACCELERATOR = MAKEINTRESOURCEW(9);
inline const LPWSTR RT_RCDATA = MAKEINTRESOURCEW(10);
inline const LPWSTR RT_GROUP_CURSOR = MAKEINTRESOURCEW(12);
inline const LPWSTR RT_GROUP_ICON = MAKEINTRESOURCEW(14);
inline const LPWSTR RT_VERSION = MAKEINTRESOURCEW(16);
inline const LPWSTR RT_HTML = MAKEINTRESOURCEW(23);
inline const LPWSTR RT_MANIFEST = MAKEINTRESOURCEW(24);
inline const LPWSTR RT_DLGINIT = MAKEINTRESOURCEW(240);
inline const LPWSTR RT_TOOLBAR = MAKEINTRESOURCEW(241);

HMODULE LoadLibraryW(LPCWSTR name);
HMODULE LoadLibraryA(LPCSTR name);
HMODULE GetModuleHandleW(LPCWSTR name); // null: the program itself
BOOL FreeLibrary(HMODULE module);
FARPROC GetProcAddress(HMODULE module, LPCSTR name);

// Data live as long as the program. A module of null means the program itself.
HRSRC FindResourceW(HMODULE module, LPCWSTR name, LPCWSTR type);
HRSRC FindResourceExW(HMODULE module, LPCWSTR type, LPCWSTR name, WORD language);
HGLOBAL LoadResource(HMODULE module, HRSRC resource);
void* LockResource(HGLOBAL resource);
DWORD SizeofResource(HMODULE module, HRSRC resource);
BOOL FreeResource(HGLOBAL resource);
// With a length of 0 the text's address in the resource is stored through `text`; it has no ending 0.
int LoadStringW(HINSTANCE module, UINT id, LPWSTR text, int length);

namespace platform
{

struct ModuleFunction {
    template <class Function>
    ModuleFunction(const char* functionName, Function* address)
        : name(functionName), function(reinterpret_cast<FARPROC>(address))
    {
    }
    const char* name;
    FARPROC function;
};

// Registers a system library's functions; a library exists once somebody registered it, under names without case
// and with or without ".dll". Meant for static objects beside the functions:
//     static const platform::ModuleFunctions functions(u"user32.dll", {{"TrackMouseEvent", &TrackMouseEvent}});
class ModuleFunctions
{
public:
    ModuleFunctions(LPCWSTR module, std::initializer_list<ModuleFunction> functions);
};

// Takes a function or, without a function's name, a whole library away for a while, as on a system without it.
class MissingFunction
{
public:
    explicit MissingFunction(LPCWSTR module, LPCSTR function = nullptr);
    ~MissingFunction();
    MissingFunction(const MissingFunction&) = delete;

private:
    size_t m_entry;
};

// One resource as the resource compiler writes it: a name is text or, where that is null, a number.
struct Resource {
    const char16_t* typeName;
    WORD typeId;
    const char16_t* name;
    WORD id;
    WORD language;
    const void* data;
    DWORD size;
};

// Adds a table of resources to the program (or to the module of that name). Tables live for ever.
class ResourceTable
{
public:
    explicit ResourceTable(std::span<const Resource> resources, LPCWSTR module = nullptr);
};

// How much of the resource that begins there belongs to it; 0 when no resource does.
DWORD SizeOfResourceAt(const void* data);

}
