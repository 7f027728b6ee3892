/*
 * Registers window classes, finds them again and reads or changes their properties, and keeps the
 * table that gives names their atoms. The platform's own classes are chained up by static objects
 * and become ordinary records as soon as a class is looked up or registered. Names are compared by
 * atom, so case doesn't matter for the letters A to Z. FindClass serves unregistering and the
 * GetClassInfo functions, while the functions for class values reach the class through one of its
 * windows.
 */
#include <cstring>
#include <mutex>
#include <unordered_map>

#include "platform/gdi/Icons.h"
#include "platform/system/Errors.h"
#include "platform/system/Settings.h"
#include "platform/user/Window.h"

namespace platform
{

namespace
{

// Smaller atoms are left to names that are numbers. From here to 0xFFFF there is room for 0x4000
// names.
constexpr ATOM FIRST_NAMED_ATOM = 0xC000;

// Window messages, clipboard formats, classes and properties share one table of names, as they always did.
struct AtomTable {
    std::mutex lock;
    std::unordered_map<std::u16string, ATOM> atoms;
};

AtomTable& Atoms()
{
    static AtomTable table;
    return table;
}

// Changes A to Z alone: "EDIT" and "Edit" are one name, but accented letters keep their case and
// differ.
std::u16string LowerCase(LPCWSTR name)
{
    std::u16string lower(name);
    for (char16_t& letter : lower) {
        if (letter >= u'A' && letter <= u'Z')
            letter += u'a' - u'A';
    }
    return lower;
}

// Classes in the order of their registration. A class stays where it is as long as it lives.
std::vector<std::unique_ptr<WindowClass>>& Classes()
{
    // Pointers to the records are handed out, by FindClass for one. The list may move its elements
    // when it grows, the records behind them stay.
    static std::vector<std::unique_ptr<WindowClass>> classes;
    return classes;
}

const SystemClass*& FirstSystemClass()
{
    // Inside a function, so that it is ready for static objects of other sources, in whatever
    // order they are constructed.
    static const SystemClass* first = nullptr;
    return first;
}

void RegisterSystemClasses()
{
    // Chained in by static objects, also by those of a library that is loaded later.
    while (const SystemClass* record = FirstSystemClass()) {
        // Taken off the chain before anything else, so each record is registered once. As new ones
        // are put in front, the last constructed comes first.
        FirstSystemClass() = record->next;
        auto windowClass = std::make_unique<WindowClass>();
        windowClass->atom = AtomOf(record->name, true);
        windowClass->name = record->name;
        windowClass->procedure = record->procedure;
        // Makes FindClass give the class to any module that has none of its own by that name.
        windowClass->style = record->style | CS_GLOBALCLASS;
        windowClass->windowExtra = record->windowExtra;
        windowClass->systemCursor = record->cursor;
        // Windows takes a small number for a system colour plus 1, as colour 0 would otherwise
        // look like no brush: colour 5 is stored as 6. Negative means no background.
        if (record->background >= 0)
            windowClass->background = reinterpret_cast<HBRUSH>(ULONG_PTR(record->background) + 1);
        Classes().push_back(std::move(windowClass));
    }
}

// Serves both WNDCLASS and WNDCLASSEX; hIconSm, which the smaller lacks, is left to the caller.
// The names given out point into the class and last as long as it does.
template <class Record>
void Describe(const WindowClass& windowClass, HINSTANCE module, Record* record)
{
    // Classes without a module don't show the flag that RegisterSystemClasses added.
    record->style = windowClass.style & ~(windowClass.module ? 0 : CS_GLOBALCLASS);
    record->lpfnWndProc = windowClass.procedure;
    record->cbClsExtra = int(windowClass.extra.size());
    record->cbWndExtra = windowClass.windowExtra;
    // The platform's own classes name the module that asked.
    record->hInstance = windowClass.module ? windowClass.module : module;
    record->hIcon = windowClass.icon;
    record->hCursor = windowClass.cursor;
    if (!record->hCursor && windowClass.systemCursor)
        record->hCursor = LoadCursorW(nullptr, MAKEINTRESOURCEW(windowClass.systemCursor));
    record->hbrBackground = windowClass.background;
    record->lpszMenuName = windowClass.menuNumber         ? windowClass.menuNumber
                           : windowClass.menuName.empty() ? nullptr
                                                          : windowClass.menuName.c_str();
    record->lpszClassName = windowClass.name.c_str();
}

}

// Just links the object in, as other static objects may not be ready yet. It has to exist until
// RegisterSystemClasses has read it.
SystemClass::SystemClass(const WCHAR* name, WNDPROC procedure, UINT style, int windowExtra, int background, int cursor)
    : name(name), procedure(procedure), style(style), windowExtra(windowExtra), background(background), cursor(cursor),
      next(FirstSystemClass())
{
    FirstSystemClass() = this;
}

ATOM AtomOf(LPCWSTR name, bool add)
{
    // A number in place of a name is its own atom and takes no room in the table. Null comes out
    // as 0.
    if (IS_INTRESOURCE(name))
        return ATOM(reinterpret_cast<UINT_PTR>(name));
    AtomTable& table = Atoms();
    std::u16string key = LowerCase(name);
    std::lock_guard lock(table.lock);
    auto found = table.atoms.find(key);
    if (found != table.atoms.end())
        return found->second;
    // An unknown name that isn't to be added gives 0, and so does a new one when the table is
    // full.
    if (!add || table.atoms.size() >= 0x10000 - FIRST_NAMED_ATOM)
        return 0;
    // No name is ever taken out, so the size gives the next free number: the first name gets
    // 0xC000, the third 0xC002.
    ATOM atom = ATOM(FIRST_NAMED_ATOM + table.atoms.size());
    table.atoms.emplace(std::move(key), atom);
    return atom;
}

WindowClass* FindClass(LPCWSTR name, HINSTANCE module)
{
    if (!name)
        return nullptr;
    RegisterSystemClasses();
    // Looking for an unknown class doesn't use up an atom.
    ATOM atom = AtomOf(name, false);
    if (!atom)
        return nullptr;
    WindowClass* global = nullptr;
    // The module's own class wins wherever it stands in the list; a global one is kept in reserve,
    // the latest if there are several. Without a module the first of that name is taken.
    for (auto& windowClass : Classes()) {
        if (windowClass->atom != atom)
            continue;
        if (!module || windowClass->module == module)
            return windowClass.get();
        if (windowClass->style & CS_GLOBALCLASS)
            global = windowClass.get();
    }
    return global;
}

}

using namespace platform;

UINT RegisterWindowMessageW(LPCWSTR name)
{
    return name && !IS_INTRESOURCE(name) && *name ? AtomOf(name, true) : 0;
}

ATOM RegisterClassExW(const WNDCLASSEX* record)
{
    if (!record || !record->lpszClassName || !record->lpfnWndProc || record->cbClsExtra < 0 || record->cbWndExtra < 0) {
        SetLastError(ERROR_INVALID_PARAMETER);
        return 0;
    }
    RegisterSystemClasses();
    ATOM atom = AtomOf(record->lpszClassName, true);
    for (auto& windowClass : Classes()) {
        // Only the same name in the same module is a duplicate. A module may have its own class
        // beside a global one of that name, and then FindClass gives it its own.
        if (windowClass->atom == atom && windowClass->module == record->hInstance) {
            SetLastError(ERROR_CLASS_ALREADY_EXISTS);
            return 0;
        }
    }
    auto windowClass = std::make_unique<WindowClass>();
    windowClass->atom = atom;
    // A class named by a number has an empty name, and GetClassNameW returns 0 for its windows.
    if (!IS_INTRESOURCE(record->lpszClassName))
        windowClass->name = record->lpszClassName;
    // Null counts as a number here too, so a class without a menu doesn't reach the string
    // assignment.
    if (IS_INTRESOURCE(record->lpszMenuName))
        windowClass->menuNumber = record->lpszMenuName;
    else
        windowClass->menuName = record->lpszMenuName;
    windowClass->module = record->hInstance;
    windowClass->procedure = record->lpfnWndProc;
    windowClass->style = record->style;
    windowClass->windowExtra = record->cbWndExtra;
    windowClass->icon = record->hIcon;
    windowClass->smallIcon = record->hIconSm;
    windowClass->cursor = record->hCursor;
    windowClass->background = record->hbrBackground;
    windowClass->extra.resize(size_t(record->cbClsExtra));
    Classes().push_back(std::move(windowClass));
    return atom;
}

ATOM RegisterClassW(const WNDCLASS* record)
{
    if (!record)
        return 0;
    // Zeroed, so hIconSm, which the shorter record doesn't have, is null.
    WNDCLASSEX extended{};
    extended.cbSize = sizeof(extended);
    extended.style = record->style;
    extended.lpfnWndProc = record->lpfnWndProc;
    extended.cbClsExtra = record->cbClsExtra;
    extended.cbWndExtra = record->cbWndExtra;
    extended.hInstance = record->hInstance;
    extended.hIcon = record->hIcon;
    extended.hCursor = record->hCursor;
    extended.hbrBackground = record->hbrBackground;
    extended.lpszMenuName = record->lpszMenuName;
    extended.lpszClassName = record->lpszClassName;
    return RegisterClassExW(&extended);
}

BOOL UnregisterClassW(LPCWSTR name, HINSTANCE module)
{
    WindowClass* windowClass = FindClass(name, module);
    // Windows point to their class, so it can't go while it has some.
    if (!windowClass || windowClass->windows) {
        SetLastError(windowClass ? ERROR_CLASS_HAS_WINDOWS : ERROR_CLASS_DOES_NOT_EXIST);
        return FALSE;
    }
    std::erase_if(Classes(), [&](const auto& each) { return each.get() == windowClass; });
    return TRUE;
}

BOOL GetClassInfoW(HINSTANCE module, LPCWSTR name, WNDCLASS* record)
{
    WindowClass* windowClass = FindClass(name, module);
    if (!windowClass || !record) {
        SetLastError(ERROR_CLASS_DOES_NOT_EXIST);
        return FALSE;
    }
    Describe(*windowClass, module, record);
    return TRUE;
}

BOOL GetClassInfoExW(HINSTANCE module, LPCWSTR name, WNDCLASSEX* record)
{
    WindowClass* windowClass = FindClass(name, module);
    if (!windowClass || !record) {
        SetLastError(ERROR_CLASS_DOES_NOT_EXIST);
        return FALSE;
    }
    Describe(*windowClass, module, record);
    record->hIconSm = windowClass->smallIcon;
    return TRUE;
}

int GetClassNameW(HWND window, LPWSTR name, int size)
{
    Window* found = WindowOf(window);
    if (!found || !found->windowClass || size <= 0)
        return 0;
    const std::u16string& text = found->windowClass->name;
    // The copy writes no end mark, so one place is kept for it: with size 5, "Button" becomes
    // "Butt" and the result is 4.
    int length = int(text.copy(name, size_t(size - 1)));
    name[length] = 0;
    return length;
}

// Negative indexes name the properties of the class; from 0 on they are byte offsets into its
// extra memory.
ULONG_PTR GetClassLongPtrW(HWND window, int index)
{
    Window* found = WindowOf(window);
    if (!found || !found->windowClass)
        return 0;
    WindowClass& windowClass = *found->windowClass;
    switch (index) {
    case GCLP_MENUNAME:
        return reinterpret_cast<ULONG_PTR>(windowClass.menuNumber ? windowClass.menuNumber
                                                                  : windowClass.menuName.c_str());
    case GCLP_HBRBACKGROUND: return reinterpret_cast<ULONG_PTR>(windowClass.background);
    case GCLP_HCURSOR:
        // The platform's cursor is loaded when first asked for, and then kept in the class.
        if (!windowClass.cursor && windowClass.systemCursor)
            windowClass.cursor = LoadCursorW(nullptr, MAKEINTRESOURCEW(windowClass.systemCursor));
        return reinterpret_cast<ULONG_PTR>(windowClass.cursor);
    case GCLP_HICON: return reinterpret_cast<ULONG_PTR>(windowClass.icon);
    case GCLP_HICONSM: return reinterpret_cast<ULONG_PTR>(windowClass.smallIcon);
    case GCLP_HMODULE: return reinterpret_cast<ULONG_PTR>(windowClass.module);
    case GCLP_WNDPROC: return reinterpret_cast<ULONG_PTR>(windowClass.procedure);
    case GCL_CBWNDEXTRA: return ULONG_PTR(windowClass.windowExtra);
    case GCL_CBCLSEXTRA: return windowClass.extra.size();
    case GCL_STYLE: return windowClass.style;
    case GCW_ATOM: return windowClass.atom;
    default: break;
    }
    ULONG_PTR value = 0;
    // The whole value must fit: with 16 extra bytes and values of 8, offset 8 is the last that
    // works, and 9 gives 0. Copied by bytes, as the offset needn't be aligned.
    if (index >= 0 && size_t(index) + sizeof(value) <= windowClass.extra.size())
        std::memcpy(&value, windowClass.extra.data() + index, sizeof(value));
    return value;
}

ULONG_PTR SetClassLongPtrW(HWND window, int index, LONG_PTR value)
{
    Window* found = WindowOf(window);
    if (!found || !found->windowClass)
        return 0;
    // Read before the change. For a platform cursor this also loads it, so the caller gets a real
    // handle that can be set again later.
    ULONG_PTR old = GetClassLongPtrW(window, index);
    WindowClass& windowClass = *found->windowClass;
    switch (index) {
    case GCLP_HBRBACKGROUND: windowClass.background = reinterpret_cast<HBRUSH>(value); break;
    case GCLP_HCURSOR:
        windowClass.cursor = reinterpret_cast<HCURSOR>(value);
        // Otherwise a cursor set to null would be replaced by the platform's at the next look.
        windowClass.systemCursor = 0;
        break;
    case GCLP_HICON: windowClass.icon = reinterpret_cast<HICON>(value); break;
    case GCLP_HICONSM: windowClass.smallIcon = reinterpret_cast<HICON>(value); break;
    case GCLP_WNDPROC: windowClass.procedure = reinterpret_cast<WNDPROC>(value); break;
    case GCL_STYLE: windowClass.style = UINT(value); break;
    default:
        // Other negative indexes, such as GCW_ATOM, change nothing but still return their value.
        if (index >= 0 && size_t(index) + sizeof(value) <= windowClass.extra.size())
            std::memcpy(windowClass.extra.data() + index, &value, sizeof(value));
        break;
    }
    return old;
}

DWORD GetClassLongW(HWND window, int index)
{
    // Keeps the low 32 bits, which is enough for styles and sizes.
    return DWORD(GetClassLongPtrW(window, index));
}

DWORD SetClassLongW(HWND window, int index, LONG value)
{
    return DWORD(SetClassLongPtrW(window, index, value));
}

WORD GetClassWord(HWND window, int index)
{
    // Keeps the low 16 bits; an atom fits in them.
    return WORD(GetClassLongPtrW(window, index));
}
