/*
 * Answers the Reg calls from a stored tree of keys, mixed with a fixed table of system values that
 * are worked out at the moment of the call. Each call first builds an Access, which takes the one
 * lock, turns the handle into a path with rights, and holds the lock until the call returns. The
 * work is then done on paths, walked anew from the root each time. Changes go through the store's
 * Change, whose callback checks the current tree and describes the change without touching the
 * tree itself. Enumeration and counting both go through Look, so their indexes and numbers agree.
 */
#include "platform/system/Registry.h"

#include <algorithm>
#include <limits>
#include <mutex>
#include <optional>

#include "platform/base/Handles.h"
#include "platform/base/String.h"
#include "platform/host/Host.h"
#include "platform/system/Paths.h"
#include "platform/system/RegistryStore.h"
#include "platform/system/Settings.h"
#include "platform/system/Time.h"

namespace platform
{

namespace
{

// An open key is a path and rights, not a pointer into the tree. A key can therefore vanish or the
// store be replaced while handles are open, and each call has to look again whether the path
// exists.
struct OpenKey {
    std::u16string path;
    REGSAM access;
};

struct Service {
    // Guards both the store and the handle table; whatever touches either must hold it.
    std::recursive_mutex lock;
    std::unique_ptr<RegistryStore> store;
    HandleTable<OpenKey, HKEY, HandleKind::Key> keys;
};

Service& TheService()
{
    // Never destroyed, so calls made while static objects are torn down at exit still find the
    // lock and the tables.
    static auto* service = new Service;
    return *service;
}

// Makes the store on first use. The caller must hold the lock, or two threads could each make one.
RegistryStore& Store()
{
    Service& service = TheService();
    if (!service.store) {
        std::string folder = paths::ToNative(paths::ConfigurationFolder());
        // Without a folder the registry is empty, and writing fails as it does below something that is no folder.
        service.store = std::make_unique<RegistryStore>(folder.empty() ? "/dev/null" : folder);
    }
    return *service.store;
}

// --- The system's own values: they are never stored, and answer what the desktop says at this moment.

DWORD Accent()
{
    return Answers().accent ? *Answers().accent : host::DesktopPalette().accent;
}

DWORD IsLight()
{
    // The settings and the desktop both say "dark" while the value says "light", hence the
    // negation. An answer in the settings wins over the desktop.
    return !(Answers().darkApps ? *Answers().darkApps : host::DesktopPalette().dark);
}

DWORD AccentColor()
{
    return 0xFF000000 | Accent();
}

// A COLORREF has red in its lowest byte, this value has blue there, so the two swap places: an
// accent of 0x00D47800 becomes 0xC40078D4.
DWORD ColorizationColor()
{
    COLORREF color = Accent();
    return 0xC4000000 | DWORD(GetRValue(color)) << 16 | DWORD(GetGValue(color)) << 8 | GetBValue(color);
}

DWORD AccentOnTitleBars()
{
    return Answers().accentOnTitleBars.value_or(false);
}

DWORD Zero()
{
    return 0;
}

// A row without a name has no reader either: it only makes its key exist, so that it can be
// opened.
struct SystemValue {
    const char16_t* path;
    const char16_t* name;
    DWORD (*read)();
};

#define WINDOWS_KEY u"HKEY_CURRENT_USER\\Software\\Microsoft\\Windows\\"
constexpr SystemValue SystemValues[] = {
    {WINDOWS_KEY "DWM", u"AccentColor", AccentColor},
    {WINDOWS_KEY "DWM", u"ColorizationColor", ColorizationColor},
    {WINDOWS_KEY "DWM", u"ColorPrevalence", AccentOnTitleBars},
    {WINDOWS_KEY "CurrentVersion\\Themes\\Personalize", u"AppsUseLightTheme", IsLight},
    {WINDOWS_KEY "CurrentVersion\\Themes\\Personalize", u"SystemUsesLightTheme", IsLight},
    {WINDOWS_KEY "CurrentVersion\\Themes\\Personalize", u"ColorPrevalence", AccentOnTitleBars},
    {WINDOWS_KEY "CurrentVersion\\Explorer\\Advanced", u"HideFileExt", Zero},
    {WINDOWS_KEY "CurrentVersion\\Explorer\\Advanced", u"ShowSuperHidden", Zero},
    {u"HKEY_CURRENT_USER\\Control Panel\\Desktop", nullptr, nullptr},
};
#undef WINDOWS_KEY

// Compares without regard to case. The sizes must match first, since the views needn't end with a
// 0 and the comparison is bounded by the length of the first.
bool SameText(std::u16string_view a, std::u16string_view b)
{
    return a.size() == b.size() && _wcsnicmp(a.data(), b.data(), a.size()) == 0;
}

// True for the keys in the table and for their parents too: "HKEY_CURRENT_USER\Software" counts
// because a backslash follows it in a row, "HKEY_CURRENT_USER\Soft" doesn't. A path longer than
// the row fails in SameText, before the index could run past the end.
bool IsSystemKey(std::u16string_view path)
{
    return std::any_of(std::begin(SystemValues), std::end(SystemValues), [&](const SystemValue& value) {
        std::u16string_view key = value.path;
        return SameText(key.substr(0, path.size()), path) && (key.size() == path.size() || key[path.size()] == u'\\');
    });
}

const SystemValue* FindSystemValue(std::u16string_view path, std::u16string_view name)
{
    // Rows without a name must be skipped before the comparison, which would otherwise make a view
    // of a null pointer.
    for (const SystemValue& value : SystemValues)
        if (value.name && SameText(value.path, path) && SameText(value.name, name))
            return &value;
    return nullptr;
}

// --- Keys

// One level of the registry as it shows: what is stored, and what the system adds.
struct Level {
    std::vector<std::u16string> keys;
    std::vector<RegistryValue> values;
};

// Goes down one name at a time and gives null as soon as one is missing. The pointer leads into
// the store's tree, so use it only under the lock and don't keep it.
RegistryKey* Walk(RegistryKey& root, std::u16string_view path)
{
    RegistryKey* key = &root;
    while (key && !path.empty()) {
        std::u16string_view name = path.substr(0, path.find(u'\\'));
        // Takes the name and its backslash; the last name has none, so the minimum keeps the cut
        // within the path. "A\B" leaves "B", then nothing.
        path.remove_prefix(std::min(name.size() + 1, path.size()));
        key = key->FindKey(name);
    }
    return key;
}

bool IsRoot(std::u16string_view path)
{
    return path.find(u'\\') == std::u16string_view::npos;
}

// Roots and system keys exist even with nothing stored for them. Walk can thus still give null
// where this says true, and callers must allow for that.
bool Exists(RegistryKey& root, std::u16string_view path)
{
    return IsRoot(path) || Walk(root, path) || IsSystemKey(path);
}

Level Look(const OpenKey& key)
{
    Level level;
    // Stored entries come first and system ones after them; this order is what the enumeration
    // indexes count.
    if (RegistryKey* stored = Walk(Store().Root(), key.path)) {
        for (const auto& child : stored->keys)
            level.keys.push_back(child->name);
        level.values = stored->values;
    }
    for (const SystemValue& value : SystemValues) {
        std::u16string_view path = value.path;
        if (value.name && SameText(path, key.path)) {
            DWORD number = value.read();
            auto* bytes = reinterpret_cast<const BYTE*>(&number);
            level.values.push_back({value.name, REG_DWORD, {bytes, bytes + sizeof number}});
        } else if (path.size() > key.path.size() && path[key.path.size()] == u'\\' &&
                   SameText(path.substr(0, key.path.size()), key.path)) {
            // Only the next name below the key is wanted. For "HKEY_CURRENT_USER\Software" eight
            // rows lead to "Microsoft", and the check below lets it in once, also when it is
            // stored already.
            std::u16string_view child = path.substr(key.path.size() + 1);
            child = child.substr(0, child.find(u'\\'));
            if (std::none_of(level.keys.begin(), level.keys.end(), [&](auto& name) { return SameText(name, child); }))
                level.keys.emplace_back(child);
        }
    }
    return level;
}

std::optional<OpenKey> Find(HKEY handle)
{
    constexpr REGSAM Everything = KEY_ALL_ACCESS;
    // The predefined roots are fixed handles outside the table, so they are compared first and
    // carry full rights.
    if (handle == HKEY_CURRENT_USER)
        return OpenKey{u"HKEY_CURRENT_USER", Everything};
    if (handle == HKEY_LOCAL_MACHINE)
        return OpenKey{u"HKEY_LOCAL_MACHINE", Everything};
    if (handle == HKEY_CLASSES_ROOT)
        return OpenKey{u"HKEY_CLASSES_ROOT", Everything};
    if (handle == HKEY_USERS)
        return OpenKey{u"HKEY_USERS", Everything};
    auto key = TheService().keys.Find(handle);
    return key ? std::optional(*key) : std::nullopt;
}

// Empty parts of a path, as a doubled or ending backslash leaves them, don't count.
std::u16string Below(const std::u16string& path, LPCWSTR subKey)
{
    std::u16string result = path;
    // A null subKey counts as empty and gives the path itself. "A\\B\" yields "A", an empty part
    // and "B", so "\A\B" is appended.
    for (std::u16string_view rest = subKey ? subKey : u""; !rest.empty();) {
        std::u16string_view name = rest.substr(0, rest.find(u'\\'));
        rest.remove_prefix(std::min(name.size() + 1, rest.size()));
        if (!name.empty())
            result.append(u"\\").append(name);
    }
    return result;
}

// What a call on an open key needs, or the error that it answers with.
struct Access {
    // All bits of the right must have been granted when the key was opened. A right of 0 checks
    // only that the handle is known.
    Access(HKEY handle, REGSAM right) : guard(TheService().lock)
    {
        if (auto found = Find(handle)) {
            key = std::move(*found);
            error = (key.access & right) == right ? ERROR_SUCCESS : ERROR_ACCESS_DENIED;
        }
    }
    // Declared first, so the lock is held before the handle is looked up and let go only after the
    // other members are gone.
    std::lock_guard<std::recursive_mutex> guard;
    OpenKey key;
    // Stays as it is when the handle isn't found.
    DWORD error = ERROR_INVALID_HANDLE;
};

// The length counts characters: on entry the room with the ending 0, on success the text without
// it. "DWM" needs 4 and answers 3. When the room is too small, neither buffer nor length changes.
LSTATUS Give(std::u16string_view text, LPWSTR buffer, DWORD* length)
{
    if (!buffer || !length)
        return ERROR_INVALID_PARAMETER;
    if (text.size() >= *length)
        return ERROR_MORE_DATA;
    std::copy(text.begin(), text.end(), buffer);
    buffer[text.size()] = 0;
    *length = DWORD(text.size());
    return ERROR_SUCCESS;
}

LSTATUS Give(const RegistryValue& value, DWORD* type, BYTE* data, DWORD* size)
{
    if (type)
        *type = value.type;
    // Without a size, data can't be bounded, so only a call that wants neither, or just the type,
    // succeeds.
    if (!size)
        return data ? ERROR_INVALID_PARAMETER : ERROR_SUCCESS;
    // The caller's room is kept before size is overwritten with the length needed, which is
    // reported even with ERROR_MORE_DATA. Null data just asks for that length.
    DWORD room = *size;
    *size = DWORD(value.data.size());
    if (!data)
        return ERROR_SUCCESS;
    if (room < value.data.size())
        return ERROR_MORE_DATA;
    std::copy(value.data.begin(), value.data.end(), data);
    return ERROR_SUCCESS;
}

}

// Handles opened before stay valid, as they hold only paths; from now on they look into the new
// store.
void SetRegistryFolder(const std::string& folder)
{
    Service& service = TheService();
    std::lock_guard lock(service.lock);
    service.store = std::make_unique<RegistryStore>(folder);
}

}

using namespace platform;

LSTATUS RegOpenKeyExW(HKEY handle, LPCWSTR subKey, DWORD, REGSAM access, HKEY* result)
{
    Access open(handle, 0);
    if (open.error || !result)
        return LSTATUS(result ? open.error : ERROR_INVALID_PARAMETER);
    // The rights asked for are stored with the new handle, and later calls are checked against
    // them.
    std::u16string path = Below(open.key.path, subKey);
    if (!Exists(Store().Root(), path))
        return ERROR_FILE_NOT_FOUND;
    *result = TheService().keys.Add(std::make_shared<OpenKey>(OpenKey{path, access}));
    return ERROR_SUCCESS;
}

LSTATUS RegCreateKeyExW(HKEY handle, LPCWSTR subKey, DWORD, LPWSTR, DWORD, REGSAM access, const SECURITY_ATTRIBUTES*,
                        HKEY* result, DWORD* disposition)
{
    Access open(handle, 0);
    if (open.error || !result)
        return LSTATUS(result ? open.error : ERROR_INVALID_PARAMETER);
    std::u16string path = Below(open.key.path, subKey);
    bool existed = Exists(Store().Root(), path);
    if (!existed) {
        // The right to create is needed only when the key is missing; opening an existing one this
        // way works without it.
        if (!(open.key.access & KEY_CREATE_SUB_KEY))
            return ERROR_ACCESS_DENIED;
        // This comes before the outputs are set, so a failed change leaves no handle behind and
        // result and disposition untouched.
        DWORD error = Store().Change([&](RegistryKey&, RegistryChange& change) {
            change = {RegistryChange::CreateKey, path, {}};
            return ERROR_SUCCESS;
        });
        if (error)
            return LSTATUS(error);
    }
    if (disposition)
        *disposition = existed ? REG_OPENED_EXISTING_KEY : REG_CREATED_NEW_KEY;
    *result = TheService().keys.Add(std::make_shared<OpenKey>(OpenKey{path, access}));
    return ERROR_SUCCESS;
}

LSTATUS RegCloseKey(HKEY handle)
{
    // The error is settled before the removal: a handle that isn't known answers
    // ERROR_INVALID_HANDLE, a predefined root answers success.
    Access open(handle, 0);
    TheService().keys.Remove(handle);
    return LSTATUS(open.error);
}

LSTATUS RegSetValueExW(HKEY handle, LPCWSTR name, DWORD, DWORD type, const BYTE* data, DWORD size)
{
    Access open(handle, KEY_SET_VALUE);
    if (open.error)
        return LSTATUS(open.error);
    if (size && !data)
        return ERROR_INVALID_PARAMETER;
    // A null name means the same as an empty one, the key's unnamed value.
    std::u16string_view valueName = name ? name : u"";
    if (FindSystemValue(open.key.path, valueName))
        return ERROR_ACCESS_DENIED;
    return LSTATUS(Store().Change([&](RegistryKey& root, RegistryChange& change) {
        if (!Exists(root, open.key.path))
            return ERROR_KEY_DELETED;
        // May be null for a key that exists only through the system table or as a root; the value
        // then counts as new.
        RegistryKey* key = Walk(root, open.key.path);
        RegistryValue* old = key ? key->FindValue(valueName) : nullptr;
        // A value with the same type and bytes leaves the change unfilled. The comparison takes
        // both ends, so data of another length also differs.
        if (!old || old->type != type || !std::equal(old->data.begin(), old->data.end(), data, data + size))
            change = {RegistryChange::SetValue, open.key.path, {std::u16string(valueName), type, {data, data + size}}};
        return ERROR_SUCCESS;
    }));
}

LSTATUS RegQueryValueExW(HKEY handle, LPCWSTR name, DWORD*, DWORD* type, BYTE* data, DWORD* size)
{
    Access open(handle, KEY_QUERY_VALUE);
    if (open.error)
        return LSTATUS(open.error);
    std::u16string_view valueName = name ? name : u"";
    // Asked before the store, so the live answer wins over a stored value of the same name.
    if (const SystemValue* value = FindSystemValue(open.key.path, valueName)) {
        DWORD number = value->read();
        auto* bytes = reinterpret_cast<const BYTE*>(&number);
        return Give({{}, REG_DWORD, {bytes, bytes + sizeof number}}, type, data, size);
    }
    RegistryKey& root = Store().Root();
    RegistryKey* key = Walk(root, open.key.path);
    // Tells a key that is gone from one that is there but lacks the value, which answers
    // ERROR_FILE_NOT_FOUND.
    if (!key && !Exists(root, open.key.path))
        return ERROR_KEY_DELETED;
    RegistryValue* value = key ? key->FindValue(valueName) : nullptr;
    return value ? Give(*value, type, data, size) : LSTATUS(ERROR_FILE_NOT_FOUND);
}

LSTATUS RegDeleteValueW(HKEY handle, LPCWSTR name)
{
    Access open(handle, KEY_SET_VALUE);
    if (open.error)
        return LSTATUS(open.error);
    std::u16string valueName = name ? name : u"";
    if (FindSystemValue(open.key.path, valueName))
        return ERROR_ACCESS_DENIED;
    return LSTATUS(Store().Change([&](RegistryKey& root, RegistryChange& change) {
        RegistryKey* key = Walk(root, open.key.path);
        if (!key || !key->FindValue(valueName))
            return ERROR_FILE_NOT_FOUND;
        change = {RegistryChange::DeleteValue, open.key.path, {valueName, 0, {}}};
        return ERROR_SUCCESS;
    }));
}

// Without a name of its own the call would delete the key that it stands on, which is never what a caller with an
// empty text meant.
LSTATUS RegDeleteKeyW(HKEY handle, LPCWSTR subKey)
{
    Access open(handle, 0);
    if (open.error)
        return LSTATUS(open.error);
    std::u16string path = Below(open.key.path, subKey);
    // Below drops empty parts, so a subKey of nothing but backslashes ends up here as well. Past
    // this point the path has a parent, so a root can't be deleted.
    if (path == open.key.path)
        return ERROR_INVALID_PARAMETER;
    // Covers the parents of system keys too, so "Software" under the current user can't be
    // deleted.
    if (IsSystemKey(path))
        return ERROR_ACCESS_DENIED;
    return LSTATUS(Store().Change([&](RegistryKey& root, RegistryChange& change) {
        RegistryKey* key = Walk(root, path);
        if (!key)
            return ERROR_FILE_NOT_FOUND;
        // Deletes no subtree: the caller has to remove the keys below first.
        if (!key->keys.empty())
            return ERROR_ACCESS_DENIED;
        change = {RegistryChange::DeleteKey, path, {}};
        return ERROR_SUCCESS;
    }));
}

LSTATUS RegEnumKeyExW(HKEY handle, DWORD index, LPWSTR name, DWORD* length, DWORD*, LPWSTR, DWORD*, FILETIME*)
{
    Access open(handle, KEY_ENUMERATE_SUB_KEYS);
    if (open.error)
        return LSTATUS(open.error);
    // The level is built anew on each call, so indexes shift with changes: after key 0 is deleted,
    // the next stored one is at 0. A key that is gone shows as an empty level and ends the
    // enumeration.
    Level level = Look(open.key);
    return index < level.keys.size() ? Give(level.keys[index], name, length) : LSTATUS(ERROR_NO_MORE_ITEMS);
}

LSTATUS RegEnumValueW(HKEY handle, DWORD index, LPWSTR name, DWORD* length, DWORD*, DWORD* type, BYTE* data,
                      DWORD* size)
{
    Access open(handle, KEY_QUERY_VALUE);
    if (open.error)
        return LSTATUS(open.error);
    Level level = Look(open.key);
    if (index >= level.values.size())
        return ERROR_NO_MORE_ITEMS;
    // The name goes first; if it doesn't fit, type, data and size are left alone.
    LSTATUS named = Give(level.values[index].name, name, length);
    return named ? named : Give(level.values[index], type, data, size);
}

LSTATUS RegQueryInfoKeyW(HKEY handle, LPWSTR, DWORD*, DWORD*, DWORD* subKeys, DWORD* longestSubKey, DWORD* longestClass,
                         DWORD* values, DWORD* longestValueName, DWORD* longestValue, DWORD* securityDescriptor,
                         FILETIME* lastWrite)
{
    Access open(handle, KEY_QUERY_VALUE);
    if (open.error)
        return LSTATUS(open.error);
    Level level = Look(open.key);
    // Names are measured in characters without the ending 0, so a buffer for RegEnumKeyExW or
    // RegEnumValueW needs one more. Data is measured in bytes.
    size_t keyName = 0, valueName = 0, data = 0;
    for (const auto& key : level.keys)
        keyName = std::max(keyName, key.size());
    for (const RegistryValue& value : level.values) {
        valueName = std::max(valueName, value.name.size());
        data = std::max(data, value.data.size());
    }
    // Each output is optional; a null target is skipped.
    auto answer = [](DWORD* target, size_t value) {
        if (target)
            *target = DWORD(value);
    };
    answer(subKeys, level.keys.size());
    answer(longestSubKey, keyName);
    answer(longestClass, 0);
    answer(values, level.values.size());
    answer(longestValueName, valueName);
    answer(longestValue, data);
    answer(securityDescriptor, 0);
    if (lastWrite)
        *lastWrite = {};
    return ERROR_SUCCESS;
}
