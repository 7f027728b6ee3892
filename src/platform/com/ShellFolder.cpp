// Folders, their items, and the menu of an item.
#include <dirent.h>
#include <sys/stat.h>

#include <cstdlib>
#include <cstring>
#include <memory>
#include <string>
#include <vector>

#include "platform/com/ShellItems.h"
#include "platform/system/Paths.h"
#include "platform/user/Menus.h"

using namespace platform;

namespace
{

// Presents folders as COM objects that name their contents by item lists. SHGetDesktopFolder gives
// the root, a Folder with an empty list, and BindToObject makes deeper ones by joining an item to
// the folder's own list. EnumObjects reads a directory once into a vector that Items then walks,
// and GetUIObjectOf turns items into paths for an ItemMenu, which leaves the work to the shell's
// file functions. Lists kept here are released with std::free; those handed out belong to the
// caller.
struct FreeList {
    void operator()(LPITEMIDLIST list) const { std::free(list); }
};
using List = std::unique_ptr<ITEMIDLIST, FreeList>;

// Walks a list that is complete before the first call, so later changes in the directory don't
// show.
class Items final : public ComObject<IEnumIDList>
{
public:
    explicit Items(std::shared_ptr<std::vector<List>> items) : m_items(std::move(items)) {}

    HRESULT Next(ULONG count, LPITEMIDLIST* items, ULONG* fetched) override
    {
        ULONG given = 0;
        // The caller gets a list made by Join to free for itself, while the vector keeps its own.
        // With three items, Next(2) gives two and S_OK, then one and S_FALSE.
        for (; given < count && m_next < m_items->size(); ++given)
            items[given] = shell::Join(nullptr, (*m_items)[m_next++].get());
        if (fetched)
            *fetched = given;
        return given == count ? S_OK : S_FALSE;
    }
    HRESULT Skip(ULONG count) override
    {
        // Held at the end, so m_next never passes the size: from 1 of 3 items, skipping 5 leads to
        // 3.
        m_next = std::min(m_next + count, m_items->size());
        return m_next < m_items->size() ? S_OK : S_FALSE;
    }
    HRESULT Reset() override
    {
        m_next = 0;
        return S_OK;
    }
    HRESULT Clone(IEnumIDList** copy) override
    {
        // The copy shares the items but has its own position, which starts where this one stands.
        auto* items = new Items(m_items);
        items->m_next = m_next;
        *copy = items;
        return S_OK;
    }

private:
    std::shared_ptr<std::vector<List>> m_items;
    size_t m_next = 0;
};

// What can be done with some items of one folder.
class ItemMenu final : public ComObject<IContextMenu2>
{
public:
    ItemMenu(std::vector<std::u16string> paths, ULONG attributes) : m_paths(std::move(paths)), m_attributes(attributes)
    {
    }

    // Each entry's id is firstId plus its Command, and InvokeCommand gets that offset back. With
    // firstId 100, Paste is 103 and Delete 104.
    HRESULT QueryContextMenu(HMENU menu, UINT index, UINT firstId, UINT, UINT flags) override
    {
        UINT position = index;
        auto add = [&](Command command, LPCWSTR text, bool isEnabled = true) {
            InsertMenuW(menu, position++, MF_BYPOSITION | MF_STRING | (isEnabled ? 0U : UINT(MF_GRAYED)),
                        firstId + command, text);
        };
        auto part = [&] { InsertMenuW(menu, position++, MF_BYPOSITION | MF_SEPARATOR, 0, nullptr); };
        add(Open, u"&Open");
        // FALSE means the entry is named by its id, not by its position.
        SetMenuDefaultItem(menu, firstId + Open, FALSE);
        if (!(flags & CMF_DEFAULTONLY)) {
            part();
            add(Cut, u"Cu&t", m_attributes & SFGAO_CANMOVE);
            add(Copy, u"&Copy");
            // Pasting needs exactly one target, and it must be a folder.
            if (m_paths.size() == 1 && m_attributes & SFGAO_FOLDER)
                add(Paste, u"&Paste", shell::CanPaste());
            part();
            add(Delete, u"Move to Tras&h", m_attributes & SFGAO_CANDELETE);
        }
        // One more than the highest offset, even if entries were left out, so the caller's next
        // ids can't clash with these.
        return HRESULT(CommandCount);
    }

    HRESULT InvokeCommand(CMINVOKECOMMANDINFO* info) override
    {
        const UINT command = CommandOf(info->lpVerb);
        // A command can also arrive by its verb, without a menu having been shown, so the limits
        // are tested again.
        if ((command == Cut && !(m_attributes & SFGAO_CANMOVE)) ||
            (command == Delete && !(m_attributes & SFGAO_CANDELETE)))
            return E_ACCESSDENIED; // grey in the menu, too
        switch (command) {
        case Open:
            // Stops at the first path that won't open; those before it are open already.
            for (const std::u16string& path : m_paths)
                if (!shell::OpenFile(info->hwnd, path))
                    return E_FAIL;
            return S_OK;
        case Cut:
        case Copy: shell::CopyFiles(m_paths, command == Cut); return S_OK;
        // front() relies on GetUIObjectOf, which makes no menu for zero items.
        case Paste: return shell::PasteFiles(info->hwnd, m_paths.front()) ? S_OK : E_FAIL;
        case Delete: {
            std::u16string list;
            for (const std::u16string& path : m_paths)
                list += path + u'\0';
            SHFILEOPSTRUCT operation{};
            operation.hwnd = info->hwnd;
            operation.wFunc = FO_DELETE;
            operation.pFrom = list.c_str();
            // No question is asked, because the files go to the trash and not away for good.
            operation.fFlags = FOF_ALLOWUNDO | FOF_NOCONFIRMATION;
            return SHFileOperationW(&operation) ? E_FAIL : S_OK;
        }
        default: return E_INVALIDARG;
        }
    }

    HRESULT HandleMenuMsg(UINT, WPARAM, LPARAM) override { return S_OK; } // nothing is drawn by the owner

private:
    // The order is shared with the names in CommandOf, and CommandCount must stay last.
    enum Command : UINT { Open, Cut, Copy, Paste, Delete, CommandCount };
    static UINT CommandOf(LPCSTR verb)
    {
        // The verb is either a number in pointer form or a real string. Only values below 0x10000
        // are numbers; they must not be read as addresses.
        if (reinterpret_cast<ULONG_PTR>(verb) < 0x10000)
            return UINT(reinterpret_cast<ULONG_PTR>(verb));
        const char* names[] = {"open", "cut", "copy", "paste", "delete"};
        for (UINT i = 0; i < CommandCount; ++i)
            if (!std::strcmp(verb, names[i]))
                return i;
        // No command has this value, so InvokeCommand answers E_INVALIDARG.
        return CommandCount;
    }

    std::vector<std::u16string> m_paths;
    ULONG m_attributes; // that all have
};

// Keeps the folder's list, counted from the desktop, next to its path. An empty list marks the
// desktop itself.
class Folder final : public ComObject<IShellFolder>
{
public:
    Folder(LPCITEMIDLIST list, std::u16string path) : m_list(shell::Join(list, nullptr)), m_path(std::move(path)) {}

    HRESULT ParseDisplayName(HWND, void*, LPWSTR name, ULONG* eaten, LPITEMIDLIST* item, ULONG* attributes) override
    {
        *item = nullptr;
        if (!name || !*name)
            return E_INVALIDARG;
        std::u16string path = name;
        // A relative name in a folder other than the desktop is looked up there and answered with
        // its last item alone. Otherwise the whole list from the desktop is returned.
        bool isOwn = !IsDesktop() && !paths::IsAbsolute(path);
        if (isOwn)
            path = paths::Join(m_path, path);
        List found(shell::FromPath(path));
        if (!found)
            return HRESULT(0x80070002);
        *item = isOwn ? shell::Join(nullptr, ILFindLastID(found.get())) : found.release();
        if (eaten)
            *eaten = ULONG(std::char_traits<char16_t>::length(name));
        // Comes in as the attributes asked about and goes out as those that hold. Whether there
        // are subfolders is asked for only if the caller wants it.
        if (attributes)
            *attributes &= shell::AttributesOf(path, shell::Kind::File, *attributes & SFGAO_HASSUBFOLDER);
        return S_OK;
    }

    HRESULT EnumObjects(HWND, SHCONTF flags, IEnumIDList** items) override
    {
        *items = nullptr;
        auto found = std::make_shared<std::vector<List>>();
        // Home, computer and media come before the files, and only if the caller wants folders.
        if (IsDesktop() && flags & SHCONTF_FOLDERS) {
            found->emplace_back(shell::Make(shell::Kind::Home, u""));
            found->emplace_back(shell::Make(shell::Kind::Computer, u""));
            for (const std::u16string& medium : shell::Media())
                found->emplace_back(shell::Make(shell::Kind::Medium, medium));
        }
        std::string native = paths::ToNative(m_path);
        DIR* folder = opendir(native.c_str());
        // Without a folder for its files the desktop shows the places alone.
        bool hasFiles = !IsDesktop() || m_path != paths::HomeFolder();
        // On a desktop that shows only the places, a directory that can't be opened is no error.
        if (!folder && hasFiles)
            return HRESULT(errno == EACCES ? 0x80070005 : 0x80070003);
        while (const dirent* entry = folder && hasFiles ? readdir(folder) : nullptr) {
            std::string_view name = entry->d_name;
            if (name == "." || name == ".." || (name.front() == '.' && !(flags & SHCONTF_INCLUDEHIDDEN)))
                continue;
            bool isFolder = entry->d_type == DT_DIR;
            // A link's own type doesn't say what it leads to, and some file systems give no type
            // at all. fstatat with 0 follows the link, so a link to a folder is listed as a folder
            // and one without a target as a file.
            if (entry->d_type == DT_LNK || entry->d_type == DT_UNKNOWN) {
                struct stat status {
                };
                isFolder = fstatat(dirfd(folder), entry->d_name, &status, 0) == 0 && S_ISDIR(status.st_mode);
            }
            if (flags & (isFolder ? SHCONTF_FOLDERS : SHCONTF_NONFOLDERS))
                found->emplace_back(
                    shell::Make(isFolder ? shell::Kind::Folder : shell::Kind::File, paths::FromNative(name)));
        }
        if (folder)
            closedir(folder);
        *items = new Items(std::move(found));
        return S_OK;
    }

    HRESULT BindToObject(LPCITEMIDLIST item, void*, REFIID iid, void** object) override
    {
        *object = nullptr;
        if (shell::IsEmpty(item))
            return E_INVALIDARG;
        List list(shell::Join(m_list.get(), item));
        std::u16string path = shell::PathOf(list.get());
        // A file, or a path that has gone, can't be entered.
        if (!(shell::AttributesOf(path, shell::Kind::Folder, false) & SFGAO_FOLDER))
            return HRESULT(0x80070003);
        auto* folder = new Folder(list.get(), path);
        HRESULT result = folder->QueryInterface(iid, object);
        // Gives up the reference from new. The folder lives on only if QueryInterface has taken
        // one for the caller.
        folder->Release();
        return result;
    }

    HRESULT CompareIDs(LPARAM, LPCITEMIDLIST first, LPCITEMIDLIST second) override
    {
        // The order travels in the low 16 bits. -1 becomes 0x0000FFFF, which the caller reads back
        // as a SHORT; without WORD it would be 0xFFFFFFFF, a negative HRESULT and so a failure.
        return HRESULT(WORD(SHORT(shell::Compare(first, second))));
    }

    HRESULT GetAttributesOf(UINT count, LPCITEMIDLIST* items, ULONG* attributes) override
    {
        // Each item can only take bits away, so what is left holds for all of them. Once one has
        // no subfolders, the question isn't asked for the rest.
        for (UINT i = 0; i < count; ++i) {
            List list(shell::Join(m_list.get(), items[i]));
            // The desktop is a place as well: nobody cuts or deletes it.
            auto kind = shell::IsEmpty(list.get()) ? shell::Kind::Home : shell::Read(ILFindLastID(items[i])).kind;
            *attributes &= shell::AttributesOf(shell::PathOf(list.get()), kind, *attributes & SFGAO_HASSUBFOLDER);
        }
        return S_OK;
    }

    HRESULT GetUIObjectOf(HWND, UINT count, LPCITEMIDLIST* items, REFIID iid, UINT*, void** object) override
    {
        *object = nullptr;
        if (!count || (iid != IID_IContextMenu && iid != IID_IContextMenu2))
            return E_NOINTERFACE;
        std::vector<std::u16string> paths;
        for (UINT i = 0; i < count; ++i)
            paths.push_back(shell::PathOf(List(shell::Join(m_list.get(), items[i])).get()));
        // Just the three bits that ItemMenu looks at; GetAttributesOf cuts them down to what all
        // the items share.
        ULONG attributes = SFGAO_CANMOVE | SFGAO_CANDELETE | SFGAO_FOLDER;
        GetAttributesOf(count, items, &attributes);
        auto* menu = new ItemMenu(std::move(paths), attributes);
        HRESULT result = menu->QueryInterface(iid, object);
        menu->Release();
        return result;
    }

private:
    bool IsDesktop() const { return shell::IsEmpty(m_list.get()); }

    List m_list;
    std::u16string m_path;
};

}

HRESULT SHGetDesktopFolder(IShellFolder** folder)
{
    *folder = new Folder(nullptr, shell::DesktopPath());
    return S_OK;
}
