// Item-id lists, and what the files behind them are.
#include "platform/com/ShellItems.h"

#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <vector>

#include "platform/com/ShellPlaces.h"
#include "platform/host/Collation.h"
#include "platform/host/FileTypes.h"
#include "platform/system/Paths.h"

namespace fs = std::filesystem;

namespace platform::shell
{

namespace
{

// Builds, walks and compares item-id lists, and finds out what the files behind them are. A list
// is a run of items, each with its size, its kind and its text in UTF-16, closed by a size of
// zero; an empty or null list means the desktop. FromPath turns a path into a list that starts at
// the home folder, a medium or the computer, and PathOf goes the other way by joining the items
// one after the other. Lists are plain memory from calloc, so the allocator that SHGetMalloc hands
// out, which calls free, can release them.
constexpr size_t HeadSize = 4; // the size, the kind, and a byte that keeps the text aligned

// A media folder holds one folder for each medium that is in.
std::vector<std::u16string> FindMedia()
{
    std::vector<std::u16string> media;
    const char* user = std::getenv("USER");
    // Systems mount media in one or the other of these. A folder that is missing or can't be read
    // sets the error and yields no entries, so nothing is thrown.
    for (std::string folder : {std::string("/media/"), std::string("/run/media/")}) {
        std::error_code error;
        for (const fs::directory_entry& entry : fs::directory_iterator(folder + (user ? user : ""), error))
            if (entry.is_directory(error))
                media.push_back(paths::FromNative(entry.path().native()));
    }
    return media;
}

// The character after the folder must be a slash, or "/media/disk2" would pass as being within
// "/media/disk". The root holds everything.
bool IsWithin(std::u16string_view path, std::u16string_view folder)
{
    return path == folder || folder == u"/" ||
           (path.starts_with(folder) && path.size() > folder.size() && path[folder.size()] == u'/');
}

size_t EndOfNumber(std::u16string_view text, size_t start)
{
    while (start < text.size() && text[start] >= u'0' && text[start] <= u'9')
        ++start;
    return start;
}

// Compares text and numbers in turns. For "file9" and "file10" the texts agree, then 9 is less
// than 10, so "file9" comes first. It can give 0 for names that differ, such as "a1" and "a01", or
// in case only.
int CompareNames(std::u16string_view a, std::u16string_view b)
{
    while (true) {
        auto digitIn = [](std::u16string_view text) {
            return std::min(text.find_first_of(u"0123456789"), text.size());
        };
        size_t startA = digitIn(a), startB = digitIn(b);
        // Once a side has no more digits, or the texts before them differ, numbers no longer
        // matter and the collation decides on all that is left.
        if (startA == a.size() || startB == b.size() || startA != startB ||
            host::Collate(a.substr(0, startA), b.substr(0, startB), true))
            return host::Collate(a, b, true);
        size_t endA = EndOfNumber(a, startA), endB = EndOfNumber(b, startB);
        // Strips leading zeros, so "007" becomes "7" and "000" becomes nothing.
        auto number = [](std::u16string_view digits) {
            return digits.substr(std::min(digits.find_first_not_of(u'0'), digits.size()));
        };
        std::u16string_view first = number(a.substr(startA, endA - startA)),
                            second = number(b.substr(startB, endB - startB));
        // Without leading zeros the longer number is the greater one. Comparing digits as text
        // lets numbers of any length in, with nothing to overflow.
        if (first.size() != second.size())
            return first.size() < second.size() ? -1 : 1;
        if (int order = first.compare(second))
            return order < 0 ? -1 : 1;
        a.remove_prefix(endA);
        b.remove_prefix(endB);
        // Whichever name has something left comes after the other; if both are used up they are
        // equal.
        if (a.empty() || b.empty())
            return int(!a.empty()) - int(!b.empty());
    }
}

}

bool IsEmpty(LPCITEMIDLIST list)
{
    return !list || list->mkid.cb == 0;
}

// Steps by the size in the item itself. Call it only on an item that is not the end: there the
// size is 0 and it would stay in place.
LPCITEMIDLIST Next(LPCITEMIDLIST list)
{
    return reinterpret_cast<LPCITEMIDLIST>(reinterpret_cast<const BYTE*>(list) + list->mkid.cb);
}

// The text points into the list and is not ended by a zero, so it must not outlive the list. Its
// length comes from the size: an item of 8 bytes has (8 - 4) / 2 = 2 characters. An empty or too
// short item reads as a file without a name.
Item Read(LPCITEMIDLIST item)
{
    if (IsEmpty(item) || item->mkid.cb < HeadSize)
        return {};
    return {Kind(item->mkid.abID[0]),
            {reinterpret_cast<const char16_t*>(reinterpret_cast<const BYTE*>(item) + HeadSize),
             (item->mkid.cb - HeadSize) / sizeof(char16_t)}};
}

// A null or empty list still counts 2 bytes, for the zero that ends it.
size_t SizeOf(LPCITEMIDLIST list)
{
    size_t size = sizeof(USHORT);
    for (; !IsEmpty(list); list = Next(list))
        size += list->mkid.cb;
    return size;
}

// Gives a complete list of one item. The memory comes zeroed, which sets both the spare byte and
// the size of zero at the end.
LPITEMIDLIST Make(Kind kind, std::u16string_view text)
{
    size_t size = HeadSize + text.size() * sizeof(char16_t);
    auto* item = static_cast<LPITEMIDLIST>(std::calloc(1, size + sizeof(USHORT)));
    item->mkid.cb = USHORT(size);
    item->mkid.abID[0] = BYTE(kind);
    std::memcpy(reinterpret_cast<BYTE*>(item) + HeadSize, text.data(), text.size() * sizeof(char16_t));
    return item;
}

// Copies both and frees neither. The end of the first is left out: lists of 8 and 10 bytes without
// their ends make 8 + 12 = 20 bytes. Either may be empty or null, hence the tests before copying.
LPITEMIDLIST Join(LPCITEMIDLIST first, LPCITEMIDLIST second)
{
    size_t head = SizeOf(first) - sizeof(USHORT), size = SizeOf(second);
    auto* list = static_cast<BYTE*>(std::calloc(1, head + size));
    if (head)
        std::memcpy(list, first, head);
    if (!IsEmpty(second))
        std::memcpy(list + head, second, size - sizeof(USHORT));
    return reinterpret_cast<LPITEMIDLIST>(list);
}

std::vector<std::u16string> Media()
{
    return FindMedia();
}

// Falls back to the home folder where there is no desktop folder.
std::u16string DesktopPath()
{
    std::u16string path = host::DesktopFolder();
    std::error_code error;
    return fs::is_directory(paths::ToNative(path), error) ? path : paths::HomeFolder();
}

LPITEMIDLIST FromPath(std::u16string_view path, bool mustExist)
{
    std::error_code error;
    // Dots are resolved by the text alone, without following links. A path that is not absolute is
    // taken from the current folder.
    fs::path native = fs::absolute(fs::path(paths::ToNative(path)), error).lexically_normal();
    struct stat status {
    };
    // Asks about the link, not its target, so a link that leads nowhere still exists.
    if (error || (mustExist && lstat(native.c_str(), &status)))
        return nullptr;
    std::u16string full = paths::FromNative(native.native());
    // The loop below and IsWithin expect no slash at the end, except for the root, which is
    // nothing but a slash.
    while (full.size() > 1 && full.back() == u'/')
        full.pop_back();
    LPITEMIDLIST list = nullptr;
    std::u16string place = u"/", home = paths::HomeFolder();
    // Home is tried first, then the media, and the computer takes the rest. The first medium that
    // fits wins.
    if (IsWithin(full, home)) {
        place = home;
        list = Make(Kind::Home, u"");
    } else {
        for (const std::u16string& medium : FindMedia())
            if (!list && IsWithin(full, medium)) {
                place = medium;
                list = Make(Kind::Medium, medium);
            }
        if (!list)
            list = Make(Kind::Computer, u"");
    }
    std::u16string_view rest = std::u16string_view(full).substr(place.size());
    // Each turn takes one name. For "/usr/lib" the place is "/", so the rest "usr/lib" gives the
    // items "usr" and "lib" after the computer.
    while (!rest.empty()) {
        if (rest.front() == u'/') {
            rest.remove_prefix(1);
            continue;
        }
        std::u16string_view name = rest.substr(0, rest.find(u'/'));
        rest.remove_prefix(name.size());
        std::u16string reached(full, 0, full.size() - rest.size());
        // A name with more behind it must be a folder. Only the last one is looked up on the disk,
        // and one that does not exist counts as a file.
        Kind kind = !rest.empty() || fs::is_directory(paths::ToNative(reached), error) ? Kind::Folder : Kind::File;
        // Join has copied both lists, so the old ones can go.
        LPITEMIDLIST item = Make(kind, name), longer = Join(list, item);
        std::free(item);
        std::free(list);
        list = longer;
    }
    return list;
}

// Places know their own path and ignore the folder.
std::u16string PathIn(const std::u16string& folder, LPCITEMIDLIST item)
{
    Item read = Read(item);
    switch (read.kind) {
    case Kind::Home: return paths::HomeFolder();
    case Kind::Computer: return u"/";
    case Kind::Medium: return std::u16string(read.text);
    default: return paths::Join(folder, read.text);
    }
}

std::u16string PathOf(LPCITEMIDLIST list)
{
    std::u16string path;
    // A list that starts with a plain name is relative to the desktop. One that starts with a
    // place needs no beginning, since PathIn replaces the path there.
    if (IsEmpty(list) || Read(list).kind == Kind::Folder || Read(list).kind == Kind::File)
        path = DesktopPath();
    for (; !IsEmpty(list); list = Next(list))
        path = PathIn(path, list);
    return path;
}

std::u16string NameOf(LPCITEMIDLIST list)
{
    if (IsEmpty(list))
        return u"Desktop";
    // Only the last item gives the name; those before it are the way to it.
    while (!IsEmpty(Next(list)))
        list = Next(list);
    Item item = Read(list);
    switch (item.kind) {
    case Kind::Home: return u"Home";
    case Kind::Computer: return u"Computer";
    case Kind::Medium: return paths::NameOf(item.text);
    default: return std::u16string(item.text);
    }
}

// Gives 0 only if nothing is there, as whatever exists has at least the two attributes set first.
// Callers use this as their test for existence.
ULONG AttributesOf(const std::u16string& path, Kind kind, bool looksInside)
{
    std::string native = paths::ToNative(path);
    struct stat link {
    }, status{};
    if (lstat(native.c_str(), &link))
        return 0;
    bool isLink = S_ISLNK(link.st_mode);
    // The status is that of the link's target, so a link to a folder is a folder. A broken link is
    // described by itself.
    if (stat(native.c_str(), &status))
        status = link;
    bool isPlace = kind != Kind::Folder && kind != Kind::File, isFolder = S_ISDIR(status.st_mode);
    ULONG attributes = SFGAO_FILESYSTEM | SFGAO_CANCOPY;
    // Moving, renaming and deleting change the folder around the file, so it is the right to write
    // there that counts. Places can't be moved at all.
    if (!isPlace && access(paths::ToNative(paths::FolderOf(path)).c_str(), W_OK) == 0)
        attributes |= SFGAO_CANMOVE | SFGAO_CANRENAME | SFGAO_CANDELETE;
    if (isFolder)
        attributes |= SFGAO_FOLDER | SFGAO_FILESYSANCESTOR | SFGAO_DROPTARGET;
    if (isLink || native.ends_with(".desktop"))
        attributes |= isLink ? SFGAO_LINK : 0;
    if (!isPlace && paths::NameOf(path).starts_with(u'.'))
        attributes |= SFGAO_HIDDEN | SFGAO_GHOSTED;
    if (access(native.c_str(), W_OK))
        attributes |= SFGAO_READONLY;
    if (isFolder && looksInside) {
        std::error_code error;
        // One subfolder is enough to know, so the search stops at the first.
        for (const fs::directory_entry& entry : fs::directory_iterator(native, error))
            if (entry.is_directory(error)) {
                attributes |= SFGAO_HASSUBFOLDER;
                break;
            }
    }
    return attributes;
}

int Compare(LPCITEMIDLIST first, LPCITEMIDLIST second)
{
    // An empty item comes before any other, and two of them are equal.
    if (IsEmpty(first) || IsEmpty(second))
        return int(!IsEmpty(first)) - int(!IsEmpty(second));
    // The place of the letter in this text is the order of the kinds: home, computer, media,
    // folders, then files.
    auto rank = [](Kind kind) { return int(std::string_view("HCMDF").find(char(kind))); };
    Item a = Read(first), b = Read(second);
    if (a.kind != b.kind)
        return rank(a.kind) < rank(b.kind) ? -1 : 1;
    if (int order = CompareNames(a.text, b.text))
        return order;
    int order = a.text.compare(b.text); // names that differ by case only
    return int(order > 0) - int(order < 0);
}

}

// --- The interface

using namespace platform;

namespace
{

// One static object serves everybody, so references are not counted and Release never destroys it.
// Size and origin of a block are not known, which is what -1 says.
class Allocator final : public IMalloc
{
public:
    HRESULT QueryInterface(REFIID iid, void** object) override
    {
        if (!object)
            return E_POINTER;
        *object = iid == IID_IMalloc || iid == IID_IUnknown ? this : nullptr;
        return *object ? S_OK : E_NOINTERFACE;
    }
    ULONG AddRef() override { return 1; }
    ULONG Release() override { return 1; }

    void* Alloc(SIZE_T size) override { return std::malloc(size); }
    void* Realloc(void* memory, SIZE_T size) override { return std::realloc(memory, size); }
    void Free(void* memory) override { std::free(memory); }
    SIZE_T GetSize(void*) override { return SIZE_T(-1); }
    int DidAlloc(void*) override { return -1; }
    void HeapMinimize() override {}
};

}

HRESULT SHGetMalloc(IMalloc** allocator)
{
    static Allocator only;
    *allocator = &only;
    return S_OK;
}

// Points into the given list, so the result must not be freed by itself. An empty or null list
// comes back as it is.
LPITEMIDLIST ILFindLastID(LPCITEMIDLIST list)
{
    while (!shell::IsEmpty(list) && !shell::IsEmpty(shell::Next(list)))
        list = shell::Next(list);
    return const_cast<LPITEMIDLIST>(list);
}

// A file that has gone is still the same, though nobody knows any more whether it was a folder.
BOOL ILIsEqual(LPCITEMIDLIST first, LPCITEMIDLIST second)
{
    // FromPath makes a file of a name it can't find, so the same path may be a folder in an older
    // list and a file in a newer one. Places must match exactly.
    auto isFile = [](shell::Kind kind) { return kind == shell::Kind::Folder || kind == shell::Kind::File; };
    for (; !shell::IsEmpty(first) && !shell::IsEmpty(second);
         first = shell::Next(first), second = shell::Next(second)) {
        shell::Item a = shell::Read(first), b = shell::Read(second);
        if (a.text != b.text || (a.kind != b.kind && !(isFile(a.kind) && isFile(b.kind))))
            return FALSE;
    }
    // Equal only if both end together; otherwise one is merely the beginning of the other.
    return shell::IsEmpty(first) && shell::IsEmpty(second);
}

// The list is new and the caller frees it. The desktop is a list with nothing but its end.
HRESULT SHGetSpecialFolderLocation(HWND, int which, LPITEMIDLIST* list)
{
    switch (which) {
    case CSIDL_DESKTOP: *list = static_cast<LPITEMIDLIST>(std::calloc(1, sizeof(ITEMIDLIST))); return S_OK;
    case CSIDL_PERSONAL:
    case CSIDL_PROFILE: *list = shell::Make(shell::Kind::Home, u""); return S_OK;
    case CSIDL_DRIVES: *list = shell::Make(shell::Kind::Computer, u""); return S_OK;
    case CSIDL_LOCAL_APPDATA: {
        // The variable counts only if it holds an absolute path. The folder need not exist yet, as
        // a program may be about to create it.
        const char* data = std::getenv("XDG_DATA_HOME");
        *list = shell::FromPath(
            data && *data == '/' ? paths::FromNative(data) : paths::Join(paths::HomeFolder(), u".local/share"), false);
        return *list ? S_OK : E_FAIL;
    }
    default: *list = nullptr; return E_INVALIDARG;
    }
}

// The buffer must have room for MAX_PATH characters. A path that would not fit with its zero is
// refused rather than cut, and the buffer is left as an empty text. A null list fails, while an
// empty one gives the desktop's path.
BOOL SHGetPathFromIDListW(LPCITEMIDLIST list, LPWSTR path)
{
    std::u16string found = list ? shell::PathOf(list) : u"";
    path[0] = 0;
    if (found.empty() || found.size() >= size_t(MAX_PATH))
        return FALSE;
    path[found.copy(path, found.size())] = 0;
    return TRUE;
}

HRESULT SHGetDataFromIDListW(IShellFolder* folder, LPCITEMIDLIST item, int format, void* data, int size)
{
    if (!folder || shell::IsEmpty(item) || format != SHGDFIL_DESCRIPTIONID || size < int(sizeof(SHDESCRIPTIONID)))
        return E_INVALIDARG;
    auto& description = *static_cast<SHDESCRIPTIONID*>(data);
    // Everything is cleared first, so items other than the computer report a class id of zeros.
    description = {};
    if (shell::Read(ILFindLastID(item)).kind == shell::Kind::Computer)
        description.clsid = MakeGuid("20d04fe0-3aea-1069-a2d8-08002b30309d");
    return S_OK;
}
