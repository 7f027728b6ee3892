/*
 * Answers Windows' questions about libraries and resources from one registry in memory; no library
 * file is opened. Static objects fill it: ModuleFunctions adds functions, ResourceTable adds
 * resources, and MissingFunction hides entries for as long as it lives. LoadLibraryW turns a name
 * into a handle and GetProcAddress looks a function up under it. FindResourceExW hands out the
 * address of a Resource as its handle, which the functions after it merely unpack, and LoadStringW
 * is built on top of these. Registration and lookups by name hold the registry's single lock.
 */
#include "platform/system/Modules.h"

#include <algorithm>
#include <cstdio>
#include <deque>
#include <mutex>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "platform/base/Handles.h"
#include "platform/system/Errors.h"

// The linker's names for where this library begins and ends.
extern "C" __attribute__((visibility("hidden"))) const char __ehdr_start, _end;

namespace platform
{

namespace
{

// One library, or the program itself, which has an empty name and isn't listed in
// Registry::handles.
struct Module {
    std::u16string name; // lower case, without folder and ending
    // Function names keep their case and must match exactly, unlike the names of modules.
    std::unordered_map<std::string, FARPROC> functions;
    // By type and name, both as ResourceKey writes them. Several languages of one resource stand in a row.
    std::unordered_map<std::u16string, std::vector<const Resource*>> resources;
};

// One entry for each MissingFunction. An empty function stands for the whole library.
struct Missing {
    std::u16string module;
    std::string function;
    // Entries are marked and not erased, because each MissingFunction remembers its place by
    // index, and erasing one would shift those behind it.
    bool over = false;
};

using ModuleTable = HandleTable<Module, HMODULE, HandleKind::Module>;

// Tables register themselves before main, in any order: everything here is made on first use.
struct Registry {
    std::recursive_mutex lock;
    ModuleTable table;
    std::unordered_map<std::u16string, HMODULE> handles;
    std::deque<Missing> missing;
    HMODULE program = nullptr;
};

// The registry is never deleted, so objects destroyed at the program's end, such as a static
// MissingFunction, still find it. The program's own module is added before anybody can see the
// registry.
Registry& Modules()
{
    static auto* registry = [] {
        auto* made = new Registry;
        made->program = made->table.Add(std::make_shared<Module>());
        return made;
    }();
    return *registry;
}

// Changes a to z only, so resource names that differ in the case of other letters stay different.
char16_t Upper(char16_t letter)
{
    return letter >= u'a' && letter <= u'z' ? char16_t(letter - 32) : letter;
}

// Makes the key that registration and lookup share: "C:\Windows\USER32.DLL" becomes "user32".
// Endings other than these two stay part of the name.
std::u16string ModuleName(std::u16string_view name)
{
    // Without a folder the search gives npos, and npos + 1 wraps to 0, which keeps the whole name.
    name = name.substr(name.find_last_of(u"/\\") + 1);
    std::u16string result(name);
    for (char16_t& letter : result)
        if (letter >= u'A' && letter <= u'Z')
            letter = char16_t(letter + 32);
    if (result.ends_with(u".dll") || result.ends_with(u".drv"))
        result.resize(result.size() - 4);
    return result;
}

// Finds a module or makes it. The caller holds the lock and passes a name that went through
// ModuleName, otherwise LoadLibraryW would look under another key.
std::shared_ptr<Module> ModuleNamed(std::u16string_view name)
{
    Registry& modules = Modules();
    // A new name gets a null handle here, which marks it as new and is filled in right below.
    HMODULE& handle = modules.handles[std::u16string(name)];
    if (!handle) {
        auto module = std::make_shared<Module>();
        module->name = name;
        handle = modules.table.Add(module);
    }
    return modules.table.Find(handle);
}

// With an empty function it asks for the whole library only. One entry that isn't over is enough,
// so of two objects hiding the same function the last to go brings it back. The caller holds the
// lock.
bool IsMissing(const std::u16string& module, std::string_view function)
{
    for (const Missing& missing : Modules().missing)
        if (!missing.over && missing.module == module && (missing.function.empty() || missing.function == function))
            return true;
    return false;
}

// Text in capitals, numbers as "#7"; so the text "#7" means the number 7, as it always has.
bool AppendName(std::u16string& key, LPCWSTR name)
{
    // MAKEINTRESOURCEW puts a number of 16 bits where the pointer would be, so the value has to be
    // judged before anything reads through it.
    UINT_PTR value = reinterpret_cast<UINT_PTR>(name);
    if (value <= 0xFFFF) {
        std::string digits = std::to_string(value);
        key += u'#';
        key.append(digits.begin(), digits.end());
        return true;
    }
    // No program lies in the first megabyte: it is a number, too large to name a resource.
    if (value < 0x100000)
        return false;
    for (; *name; ++name)
        key += Upper(*name);
    return true;
}

// String block 3 becomes "#6", a zero, "#3". The zero can't occur within a name, so type and name
// can't run into each other. An empty key means there is nothing to look for; the number 0 counts
// as null and ends there too.
std::u16string ResourceKey(LPCWSTR type, LPCWSTR name)
{
    std::u16string key;
    if (!type || !name || !AppendName(key, type))
        return {};
    key += u'\0';
    return AppendName(key, name) ? key : std::u16string();
}

std::string Readable(const std::u16string& key)
{
    std::string text;
    for (char16_t unit : key)
        text += unit == 0 ? ' ' : unit < 0x7F ? char(unit) : '?';
    return text;
}

// Whether it was compiled into this library, not into a program that uses it.
bool IsOfLibrary(const void* data)
{
    // The symbols are hidden, so they resolve to the binary this file is linked into and not to
    // another one's.
    return data >= &__ehdr_start && data < &_end;
}

// Strings come in blocks of 16 numbers, each text after its length. Several scripts may have numbers of one block.
const Resource* JoinStrings(const Resource& first, const Resource& second)
{
    // A deque leaves its elements where they are when it grows. In a vector the texts and blocks
    // would move, and the pointers already handed out would dangle.
    static auto* texts = new std::deque<std::u16string>; // they live for ever, as all resources do
    static auto* blocks = new std::deque<Resource>;
    std::u16string& joined = texts->emplace_back();
    auto* one = static_cast<const char16_t*>(first.data);
    auto* other = static_cast<const char16_t*>(second.data);
    for (int i = 0; i < 16; ++i) {
        // Copies the length and its text together: "OK" is 2, O, K, so 3 units. The first block
        // wins wherever it has a text; where both are empty a single 0 is copied, so that later
        // entries keep their number. Both blocks must hold all 16 entries, as their sizes aren't
        // looked at.
        joined.append(*one ? one : other, size_t(*one ? *one : *other) + 1);
        one += *one + 1;
        other += *other + 1;
    }
    // Names, numbers and language come from the first block. The address is taken only now,
    // because appending may have moved the text.
    Resource& block = blocks->emplace_back(first);
    block.data = joined.data();
    block.size = DWORD(joined.size() * sizeof(char16_t));
    return &block;
}

const Resource* ResourceOf(const void* handle)
{
    return static_cast<const Resource*>(handle);
}

}

// May run several times for one library: each call adds to it, and a function registered again
// replaces the earlier one.
ModuleFunctions::ModuleFunctions(LPCWSTR name, std::initializer_list<ModuleFunction> functions)
{
    std::lock_guard lock(Modules().lock);
    auto module = ModuleNamed(ModuleName(name));
    for (const ModuleFunction& function : functions)
        module->functions[function.name] = function.function;
}

MissingFunction::MissingFunction(LPCWSTR module, LPCSTR function)
{
    std::lock_guard lock(Modules().lock);
    // The index the new entry is about to get; the lock keeps others from slipping in between.
    m_entry = Modules().missing.size();
    Modules().missing.push_back({ModuleName(module), function ? function : ""});
}

MissingFunction::~MissingFunction()
{
    std::lock_guard lock(Modules().lock);
    Modules().missing[m_entry].over = true;
}

// Stores the address of each resource and not a copy, hence the table has to outlive every lookup.
ResourceTable::ResourceTable(std::span<const Resource> resources, LPCWSTR name)
{
    std::lock_guard lock(Modules().lock);
    auto module = name ? ModuleNamed(ModuleName(name)) : Modules().table.Find(Modules().program);
    // The library's tables come first, then a program may put something of its own in their place.
    const bool isOwn = !IsOfLibrary(resources.data());
    for (const Resource& resource : resources) {
        auto key = ResourceKey(resource.typeName ? resource.typeName : MAKEINTRESOURCEW(resource.typeId),
                               resource.name ? resource.name : MAKEINTRESOURCEW(resource.id));
        auto& named = module->resources[key];
        // Looks for the same language first. What it finds is replaced when the library's entry
        // meets the program's, while string blocks are joined, since one block may hold numbers
        // from both sides: the program's text goes first, and between two library tables the
        // earlier one does.
        auto other = std::find_if(named.begin(), named.end(),
                                  [&](const Resource* one) { return one->language == resource.language; });
        if (other == named.end() && isOwn) // the library's have no language, those of most programs have one
            other = std::find_if(named.begin(), named.end(), IsOfLibrary);
        if (other == named.end())
            named.push_back(&resource);
        else if (resource.typeId == WORD(UINT_PTR(RT_STRING)))
            *other = isOwn ? JoinStrings(resource, **other) : JoinStrings(**other, resource);
        else if (isOwn && IsOfLibrary(*other))
            *other = &resource;
        else
            std::fprintf(stderr, "The resource %s is there twice; the first counts.\n", Readable(key).c_str());
    }
}

}

using namespace platform;

// Gives the same handle each time and counts no uses. It searches with find, as [] would create
// the very library it asks about.
HMODULE LoadLibraryW(LPCWSTR name)
{
    Registry& modules = Modules();
    std::lock_guard lock(modules.lock);
    std::u16string key = ModuleName(name ? name : u"");
    auto found = modules.handles.find(key);
    if (found == modules.handles.end() || IsMissing(key, "")) {
        SetLastError(ERROR_MOD_NOT_FOUND);
        return nullptr;
    }
    return found->second;
}

// Widens byte by byte without decoding, so it expects names in ASCII.
HMODULE LoadLibraryA(LPCSTR name)
{
    std::string_view text = name ? name : "";
    return LoadLibraryW(std::u16string(text.begin(), text.end()).c_str());
}

HMODULE GetModuleHandleW(LPCWSTR name)
{
    return name ? LoadLibraryW(name) : Modules().program;
}

// Frees nothing and only tells whether the handle is known; it stays usable afterwards.
BOOL FreeLibrary(HMODULE module)
{
    return Modules().table.Find(module) != nullptr;
}

FARPROC GetProcAddress(HMODULE handle, LPCSTR name)
{
    Registry& modules = Modules();
    std::lock_guard lock(modules.lock);
    auto module = modules.table.Find(handle);
    // Numbers in place of names are refused, null among them; find would otherwise read a string
    // at that address.
    if (module && !IS_INTRESOURCE(name)) {
        auto found = module->functions.find(name);
        // Asked again at each call, so a handle fetched before the library was hidden yields no
        // functions either.
        if (found != module->functions.end() && !IsMissing(module->name, name))
            return found->second;
    }
    SetLastError(ERROR_PROC_NOT_FOUND);
    return nullptr;
}

HRSRC FindResourceExW(HMODULE handle, LPCWSTR type, LPCWSTR name, WORD language)
{
    Registry& modules = Modules();
    std::lock_guard lock(modules.lock);
    auto module = modules.table.Find(handle ? handle : modules.program);
    std::u16string key = ResourceKey(type, name);
    if (module && !key.empty()) {
        auto found = module->resources.find(key);
        if (found != module->resources.end()) {
            // The list is never empty, because ResourceTable puts a resource in as soon as it
            // makes one. The first registered stands in when the wanted language isn't there.
            const Resource* best = found->second.front();
            for (const Resource* resource : found->second)
                if (resource->language == language)
                    best = resource;
            return reinterpret_cast<HRSRC>(const_cast<Resource*>(best));
        }
    }
    SetLastError(ERROR_RESOURCE_NAME_NOT_FOUND);
    return nullptr;
}

// Name and type change places on the way. Both have the same type, so the compiler won't notice a
// mix-up.
HRSRC FindResourceW(HMODULE module, LPCWSTR name, LPCWSTR type)
{
    return FindResourceExW(module, type, name, 0);
}

HGLOBAL LoadResource(HMODULE, HRSRC resource)
{
    return resource;
}

void* LockResource(HGLOBAL resource)
{
    return resource ? const_cast<void*>(ResourceOf(resource)->data) : nullptr;
}

DWORD SizeofResource(HMODULE, HRSRC resource)
{
    return resource ? ResourceOf(resource)->size : 0;
}

DWORD platform::SizeOfResourceAt(const void* data)
{
    Registry& modules = Modules();
    std::lock_guard lock(modules.lock);
    // The program is missing from the map of names and has to be added by hand.
    std::vector<HMODULE> handles{modules.program};
    for (const auto& [name, handle] : modules.handles)
        handles.push_back(handle);
    // Goes through every resource and compares starting addresses; a pointer into the middle of
    // one gives 0.
    for (HMODULE handle : handles)
        if (auto module = modules.table.Find(handle))
            for (const auto& [key, languages] : module->resources)
                for (const Resource* resource : languages)
                    if (resource->data == data)
                        return resource->size;
    return 0;
}

BOOL FreeResource(HGLOBAL)
{
    // Zero is what Windows answers here when all went well.
    return FALSE;
}

int LoadStringW(HINSTANCE module, UINT id, LPWSTR text, int length)
{
    // Number 35 lies in block 35 / 16 + 1 = 3, behind 35 % 16 = 3 other entries.
    if (id > 0xFFFF || !text || length < 0)
        return 0;
    // Strings come in blocks of 16, each one after its length.
    HRSRC block = FindResourceW(module, MAKEINTRESOURCEW(id / 16 + 1), RT_STRING);
    if (!block)
        return 0;
    auto* entry = static_cast<const char16_t*>(LockResource(block));
    const char16_t* end = entry + SizeofResource(module, block) / sizeof(char16_t);
    for (UINT skip = id % 16; skip && entry < end; --skip)
        entry += 1 + *entry;
    // Length and text must both lie within the block, so a block cut short gives 0 instead of
    // reading past its end.
    if (entry >= end || *entry >= end - entry)
        return 0;
    int size = *entry++;
    if (length == 0) {
        *reinterpret_cast<LPCWSTR*>(text) = entry;
        return size;
    }
    // Leaves room for the ending 0, which the result doesn't count. An empty text therefore gives
    // 0, just like one that isn't there.
    size = std::min(size, length - 1);
    std::copy_n(entry, size, text);
    text[size] = 0;
    return size;
}
