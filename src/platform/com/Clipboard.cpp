/*
 * Keeps what this program copied as a list of entries and exchanges it with the desktop. Between
 * opening and closing, entries are changed and isChanged is set; closing then has promised data
 * rendered and hands over what has a MIME type, together with a fresh mark. The next opening
 * compares the desktop's mark with ours and drops the entries if another program has copied since.
 * Data of other programs are converted when asked for and kept in a second list until the
 * clipboard is emptied or closed.
 */
#include "platform/com/Clipboard.h"

#include <unistd.h>

#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "platform/base/String.h"
#include "platform/com/DataFormats.h"
#include "platform/host/Host.h"
#include "platform/user/Messages.h"
#include "platform/user/Windows.h"

using namespace platform;

namespace
{

using Bytes = std::vector<std::uint8_t>;

struct Entry {
    UINT format;
    // Null while the data are only promised; Rendered asks the owner for them.
    HANDLE data;
    bool isBorrowed = false; // made from another program's data; goes when the clipboard closes
};

struct Clipboard {
    bool isOpen = false;
    HWND window = nullptr; // that opened it
    HWND owner = nullptr;  // that emptied it last
    bool isChanged = false;
    std::vector<Entry> entries; // in the order in which they were set
    std::vector<Entry> foreign;
    std::string mark; // goes out with our data, to know them again
};

Clipboard& Own()
{
    // Never deleted, so it can still be used while static objects are destroyed at exit.
    static auto* clipboard = new Clipboard;
    return *clipboard;
}

constexpr const char* markType = "application/x-panoply-mark";

void FreeAll(std::vector<Entry>& entries)
{
    // The list is emptied before the handles are freed, so it doesn't hold a freed one at any
    // time.
    for (const Entry& entry : std::exchange(entries, {}))
        if (entry.data)
            FreeData(entry.format, entry.data);
}

// Whether the desktop still holds what we gave it last.
bool IsOurs()
{
    Bytes mark = platform::host::ClipboardData(markType);
    // An empty mark means that nothing was handed over yet.
    return !Own().mark.empty() && std::string(mark.begin(), mark.end()) == Own().mark;
}

bool HasType(const std::string& type)
{
    std::vector<std::string> types = platform::host::ClipboardTypes();
    return !type.empty() && std::find(types.begin(), types.end(), type) != types.end();
}

Entry* Find(std::vector<Entry>& entries, UINT format)
{
    auto found = std::find_if(entries.begin(), entries.end(), [=](const Entry& e) { return e.format == format; });
    return found == entries.end() ? nullptr : &*found;
}

// Asks the owner for what it only promised.
HANDLE Rendered(UINT format)
{
    Entry* entry = Find(Own().entries, format);
    if (entry && !entry->data && IsWindow(Own().owner)) {
        SendMessageW(Own().owner, WM_RENDERFORMAT, format, 0);
        // Looked up again because the owner answers with SetClipboardData, which may add entries
        // and so move them in memory.
        entry = Find(Own().entries, format);
    }
    return entry ? entry->data : nullptr;
}

void GiveToDesktop()
{
    std::vector<platform::host::DataItem> items;
    // The formats are copied first: rendering sends messages to the owner, who may change the
    // entries during the loop.
    std::vector<UINT> formats;
    for (const Entry& entry : Own().entries)
        formats.push_back(entry.format);
    for (UINT format : formats) {
        std::string type = TypeOf(format);
        // Two formats can share a type, as CF_BITMAP and a registered PNG do. The first with data
        // wins, and later ones aren't even rendered.
        bool isKnown = std::any_of(items.begin(), items.end(), [&](const auto& item) { return item.mimeType == type; });
        HANDLE data = type.empty() || isKnown ? nullptr : Rendered(format);
        if (data)
            items.push_back({type, ToDesktop(format, data)});
    }
    static int count = 0;
    // Process number and counter, such as 4711.2 for the second copy of process 4711, tell this
    // copy from earlier ones and from those of other running instances.
    Own().mark = std::to_string(getpid()) + "." + std::to_string(++count);
    items.push_back({markType, Bytes(Own().mark.begin(), Own().mark.end())});
    platform::host::SetClipboard(items);
}

}

BOOL OpenClipboard(HWND owner)
{
    Clipboard& clipboard = Own();
    if (clipboard.isOpen)
        return FALSE;
    clipboard.isOpen = true;
    clipboard.window = owner;
    if (!clipboard.entries.empty() && !IsOurs())
        FreeAll(clipboard.entries); // somebody else has copied since
    return TRUE;
}

BOOL CloseClipboard()
{
    Clipboard& clipboard = Own();
    if (!clipboard.isOpen)
        return FALSE;
    if (clipboard.isChanged)
        GiveToDesktop();
    clipboard.isChanged = false; // though promised data were set meanwhile
    FreeAll(clipboard.foreign);
    clipboard.isOpen = false;
    clipboard.window = nullptr;
    return TRUE;
}

BOOL EmptyClipboard()
{
    Clipboard& clipboard = Own();
    if (!clipboard.isOpen)
        return FALSE;
    // The old owner hears of it while its handles still exist.
    if (IsWindow(clipboard.owner))
        SendMessageW(clipboard.owner, WM_DESTROYCLIPBOARD, 0, 0);
    FreeAll(clipboard.entries);
    FreeAll(clipboard.foreign);
    clipboard.owner = clipboard.window;
    clipboard.isChanged = true;
    return TRUE;
}

HANDLE SetClipboardData(UINT format, HANDLE data)
{
    // While an owner renders, nobody needs to have the clipboard open.
    Entry* entry = Find(Own().entries, format);
    // When closed, only a promised entry that is still without data can be filled.
    if (!Own().isOpen && !(entry && !entry->data))
        return nullptr;
    // A handle that is set again must not be freed, since the entry goes on using it.
    if (!entry)
        entry = &Own().entries.emplace_back(Entry{format, nullptr});
    else if (entry->data && entry->data != data)
        FreeData(format, entry->data);
    entry->data = data;
    // A promise that is filled after closing is no change; otherwise the next closing would hand
    // the same copy over again.
    Own().isChanged |= Own().isOpen;
    return data;
}

HANDLE GetClipboardData(UINT format)
{
    Clipboard& clipboard = Own();
    if (!clipboard.isOpen)
        return nullptr;
    if (Find(clipboard.entries, format))
        return Rendered(format);
    if (Entry* known = Find(clipboard.foreign, format))
        return known->data;

    HANDLE data = nullptr;
    if (format == CF_TEXT) {
        // CF_TEXT isn't asked of the desktop but made from the wide text, with one byte more for
        // the final 0.
        if (HANDLE wide = GetClipboardData(CF_UNICODETEXT)) {
            std::string text = platform::ToAnsi(TextOf(wide));
            data = MemoryOf(text.c_str(), text.size() + 1);
        }
    } else if (clipboard.entries.empty() && !clipboard.isChanged && HasType(TypeOf(format))) {
        // Not after EmptyClipboard: until closing, the desktop still has the old content.
        data = FromDesktop(format, platform::host::ClipboardData(TypeOf(format)));
    }
    // Kept, so that asking again gives the same handle and closing frees it.
    if (data)
        clipboard.foreign.push_back({format, data, true});
    return data;
}

BOOL IsClipboardFormatAvailable(UINT format)
{
    if (format == CF_TEXT)
        format = CF_UNICODETEXT;
    Clipboard& clipboard = Own();
    // While changes are pending the desktop is out of date, and the entries alone decide.
    if (clipboard.isChanged || (!clipboard.entries.empty() && IsOurs()))
        return Find(clipboard.entries, format) != nullptr;
    return HasType(TypeOf(format));
}

UINT EnumClipboardFormats(UINT format)
{
    std::vector<UINT> formats;
    if (Own().isChanged || !Own().entries.empty()) {
        for (const Entry& entry : Own().entries)
            formats.push_back(entry.format);
    } else {
        for (UINT known : {CF_UNICODETEXT, CF_BITMAP, CF_HDROP})
            if (HasType(TypeOf(known)))
                formats.push_back(known);
        for (UINT known : NamedFormats())
            if (HasType(TypeOf(known)))
                formats.push_back(known);
    }
    if (std::find(formats.begin(), formats.end(), CF_UNICODETEXT) != formats.end())
        formats.push_back(CF_TEXT);
    // A format that isn't in the list ends the enumeration. With text and a picture from the
    // desktop and no registered formats, calls starting from 0 give 13, 2, 1 and 0.
    auto next = format ? std::find(formats.begin(), formats.end(), format) : formats.begin();
    if (format && next != formats.end())
        ++next;
    return Own().isOpen && next != formats.end() ? *next : 0;
}

HWND GetClipboardOwner()
{
    return IsOurs() && IsWindow(Own().owner) ? Own().owner : nullptr;
}

HWND GetOpenClipboardWindow()
{
    return Own().window;
}
