// Tells windows what happens in the folders that they show.
#include <fcntl.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/inotify.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

#include "platform/com/ShellItems.h"
#include "platform/system/Paths.h"

namespace fs = std::filesystem;
using namespace platform;

namespace
{

// One detached thread reads inotify events for all registered folders, gathers a burst, and boils
// it down to at most one change for each registration. The change goes into a pending list, and
// its window gets a message carrying the pointer. The window's thread then takes the notification
// out with SHChangeNotification_Lock and frees it with SHChangeNotification_Unlock. A mutex guards
// the registrations and the pending list, which the callers' threads and the reading thread share.
constexpr int MergeTime = 150;                             // milliseconds in which events become one
constexpr std::chrono::milliseconds LongestMergeTime(600); // in folders where something happens all the time
constexpr std::uint32_t Watched =
    IN_CREATE | IN_DELETE | IN_MOVED_FROM | IN_MOVED_TO | IN_CLOSE_WRITE | IN_ATTRIB | IN_DELETE_SELF | IN_MOVE_SELF;

// Owns both lists and frees them itself, so a copy would free them twice. The second list stays
// null unless the change has a second path.
struct Notification {
    ULONG registration = 0;
    LONG event = 0;
    LPITEMIDLIST lists[2] = {};

    Notification() = default;
    Notification(const Notification&) = delete;
    ~Notification()
    {
        std::free(lists[0]);
        std::free(lists[1]);
    }
};

// Nothing here closes the handle on destruction: Watcher::Remove does, so a registration must not
// be dropped any other way once it has one.
struct Registration {
    ULONG id = 0;
    int watch = -1;
    // The position in this list is the distance from the folder, which IsRenamed counts on. A
    // folder that can't be watched therefore still takes its place, as -1.
    std::vector<int> watchesAbove; // of the folders that it lies in, from its parent up
    HWND window = nullptr;
    UINT message = 0;
    LONG events = 0;
    // The path as it was registered. It isn't brought up to date when the folder moves.
    std::u16string folder;
    int handle = -1; // of the folder, which can be moved and renamed
};

struct Change {
    LONG event = 0;
    std::u16string first, second;
};

class Watcher
{
public:
    static Watcher& Get()
    {
        static auto* watcher = new Watcher; // its thread runs to the very end
        return *watcher;
    }

    ULONG Add(Registration registration)
    {
        std::lock_guard lock(m_lock);
        // For a folder that is already watched, inotify gives the same number again and replaces
        // its mask. Nothing is lost by that, as Watched includes both events that are asked of
        // folders above.
        registration.watch =
            inotify_add_watch(m_inotify, paths::ToNative(registration.folder).c_str(), Watched | IN_ONLYDIR);
        if (registration.watch < 0)
            return 0;
        // Held open, a folder would keep its disk from being taken out.
        const std::string folder = paths::ToNative(registration.folder);
        struct stat its {
        }, home{};
        // On another disk than the home folder's the handle stays -1. The loop below then adds no
        // watches above, and NewPath has nothing to ask.
        if (stat(folder.c_str(), &its) == 0 && stat(paths::ToNative(paths::HomeFolder()).c_str(), &home) == 0 &&
            its.st_dev == home.st_dev)
            registration.handle = open(folder.c_str(), O_PATH | O_CLOEXEC);
        // An open handle keeps a deleted folder from telling so itself, and nothing tells it that it went with another.
        for (std::u16string above = registration.folder; registration.handle >= 0 && above.size() > 1;) {
            above = paths::FolderOf(above);
            // Further up only a new name matters; much else may happen there.
            const std::uint32_t events = IN_MOVE_SELF | (registration.watchesAbove.empty() ? IN_DELETE : 0);
            // IN_MASK_ADD keeps what another registration already asks of this folder; without it,
            // a window that shows the parent would stop hearing of new files.
            registration.watchesAbove.push_back(
                inotify_add_watch(m_inotify, paths::ToNative(above).c_str(), events | IN_MASK_ADD));
        }
        // Numbers begin at 1, because 0 tells the caller that registering failed.
        registration.id = ++m_lastId;
        m_registrations.push_back(std::move(registration));
        return m_lastId;
    }

    bool Remove(ULONG id)
    {
        std::lock_guard lock(m_lock);
        auto place = std::ranges::find(m_registrations, id, &Registration::id);
        if (place == m_registrations.end())
            return false;
        // Copied out before the erase, which ends the registration they belong to.
        std::vector<int> watches = std::move(place->watchesAbove);
        watches.push_back(place->watch);
        if (place->handle >= 0)
            close(place->handle);
        m_registrations.erase(place);
        // Registrations of the same folder, or of folders with a common parent, share watch
        // numbers. A watch goes only when none of the remaining ones uses it.
        for (int watch : watches)
            if (std::ranges::none_of(m_registrations, [watch](const Registration& other) {
                    return other.watch == watch || std::ranges::count(other.watchesAbove, watch);
                }))
                inotify_rm_watch(m_inotify, watch);
        // Messages for these notes may still be queued. Their pointers are then no longer found by
        // Take, which only compares addresses and doesn't follow them.
        std::erase_if(m_pending, [id](const auto& note) { return note->registration == id; });
        return true;
    }

    // Null when nobody waits for it any more.
    std::unique_ptr<Notification> Take(HANDLE handle)
    {
        std::lock_guard lock(m_lock);
        auto place =
            std::ranges::find(m_pending, static_cast<Notification*>(handle), &std::unique_ptr<Notification>::get);
        if (place == m_pending.end())
            return nullptr;
        // From here on the caller owns it, so a Remove in the meantime can't free lists that a
        // window is reading.
        std::unique_ptr<Notification> taken = std::move(*place);
        m_pending.erase(place);
        return taken;
    }

private:
    struct Event {
        int watch;
        std::uint32_t mask, cookie;
        std::u16string name;
    };

    Watcher() : m_inotify(inotify_init1(IN_NONBLOCK | IN_CLOEXEC))
    {
        // Started in the body, when all members are ready. If inotify couldn't be opened, Run
        // returns at once and every Add answers 0.
        std::thread([this] { Run(); }).detach();
    }

    void Run()
    {
        pollfd source{m_inotify, POLLIN, 0};
        while (m_inotify >= 0) {
            if (poll(&source, 1, -1) <= 0)
                continue;
            std::vector<Event> events;
            // Events at 0, 100 and 200 ms followed by quiet are told at about 350 ms. If they
            // never pause, gathering stops once 600 ms have passed. No lock is held meanwhile, so
            // Add and Remove needn't wait.
            const auto end = std::chrono::steady_clock::now() + LongestMergeTime;
            do
                Read(events);
            while (std::chrono::steady_clock::now() < end && poll(&source, 1, MergeTime) > 0);
            Tell(events);
        }
    }

    void Read(std::vector<Event>& events) const
    {
        alignas(inotify_event) std::array<char, 16384> buffer;
        // With nothing to read this gives -1, and the loop below doesn't run.
        ssize_t size = read(m_inotify, buffer.data(), buffer.size());
        for (ssize_t at = 0; at < size;) {
            auto* event = reinterpret_cast<const inotify_event*>(buffer.data() + at);
            events.push_back({event->wd, event->mask, event->cookie,
                              event->len ? paths::FromNative(event->name) : std::u16string()});
            // The length includes the zeros that pad the name, so it leads exactly to the next
            // event. Events about a watched folder itself have no name and a length of 0.
            at += ssize_t(sizeof *event + event->len);
        }
    }

    // The folder was deleted, or has another path.
    static bool IsItsEnd(const Event& event, const Registration& registration)
    {
        const std::vector<int>& above = registration.watchesAbove;
        if (event.mask & IN_MOVE_SELF)
            return std::ranges::count(above, event.watch);
        // The parent tells of everything deleted in it, so the name has to match: for /a/b/c, the
        // deletion of "c" in /a/b counts, that of "d" doesn't.
        return event.mask & IN_DELETE && !above.empty() && event.watch == above.front() &&
               paths::Join(paths::FolderOf(registration.folder), event.name) == registration.folder;
    }

    // Where the folder is now.
    static fs::path NewPath(const Registration& registration)
    {
        std::error_code error;
        // The system keeps this link up to date with the open folder. Without a handle the link
        // doesn't exist, and the path comes back empty.
        return fs::read_symlink("/proc/self/fd/" + std::to_string(registration.handle), error);
    }

    // Whether the folder above that the event tells of has another name, but is where it was.
    static bool IsRenamed(const Event& event, const Registration& registration, fs::path now)
    {
        fs::path old = paths::ToNative(registration.folder);
        auto above = std::ranges::find(registration.watchesAbove, event.watch);
        // Cuts both paths down to the folder that holds the moved one. If /a/b becomes /a/x, the
        // paths /a/b/c and /a/x/c both lose two levels and leave /a: renamed. If it went to /z/b,
        // /a and /z differ: moved.
        for (auto levels = above - registration.watchesAbove.begin() + 2; levels > 0; --levels) {
            old = old.parent_path();
            now = now.parent_path();
        }
        return old == now;
    }

    // One thing that happened is told as it was; of more it is only said that the folder is another. With a folder that
    // went along as one above it was renamed, its new path is told.
    static Change ChangeOf(const std::vector<Event>& events, const Registration& registration)
    {
        const std::u16string& folder = registration.folder;
        std::vector<Change> changes;
        const Event* moved = nullptr;
        auto pathOf = [&](const Event& event) { return paths::Join(folder, event.name); };
        for (const Event& event : events) {
            bool isFolder = event.mask & IN_ISDIR;
            const bool isItself = event.watch == registration.watch;
            const fs::path now = event.mask & IN_MOVE_SELF ? NewPath(registration) : fs::path();
            // What happens to the folder itself, or above it, outweighs the rest of the burst and
            // is returned at once. A registration that didn't ask for SHCNE_RENAMEFOLDER gets
            // SHCNE_UPDATEDIR further down.
            if (isItself && !now.empty() && registration.events & SHCNE_RENAMEFOLDER)
                return {SHCNE_RENAMEFOLDER, folder, paths::FromNative(now.native())};
            if (!isItself && !now.empty() && IsRenamed(event, registration, now))
                return {SHCNE_UPDATEDIR, folder, paths::FromNative(now.native())};
            if (event.mask & (IN_DELETE_SELF | IN_MOVE_SELF) || !isItself)
                return {SHCNE_UPDATEDIR, folder, {}};
            // Counts as a deletion until the other half with the same cookie arrives. Renaming
            // a.txt to b.txt thus ends as one SHCNE_RENAMEITEM, while a file that left the folder
            // stays deleted.
            if (event.mask & IN_MOVED_FROM) {
                moved = &event;
                changes.push_back({isFolder ? SHCNE_RMDIR : SHCNE_DELETE, pathOf(event), {}});
            } else if (event.mask & IN_MOVED_TO && moved && moved->cookie == event.cookie) {
                changes.back() = {isFolder ? SHCNE_RENAMEFOLDER : SHCNE_RENAMEITEM, pathOf(*moved), pathOf(event)};
            } else if (event.mask & (IN_CREATE | IN_MOVED_TO)) {
                changes.push_back({isFolder ? SHCNE_MKDIR : SHCNE_CREATE, pathOf(event), {}});
            } else if (event.mask & IN_DELETE) {
                changes.push_back({isFolder ? SHCNE_RMDIR : SHCNE_DELETE, pathOf(event), {}});
            } else if (changes.empty() || changes.back().first != pathOf(event)) {
                changes.push_back({SHCNE_UPDATEITEM, pathOf(event), {}});
            }
        }
        return changes.size() == 1 ? changes.front() : Change{SHCNE_UPDATEDIR, folder, {}};
    }

    void Tell(const std::vector<Event>& all)
    {
        struct Post {
            HWND window;
            UINT message;
            Notification* note;
        };
        std::vector<Post> posts;
        {
            std::lock_guard lock(m_lock);
            for (const Registration& registration : m_registrations) {
                std::vector<Event> events;
                // One event can matter to several registrations, so each picks its own from the
                // whole burst.
                std::ranges::copy_if(all, std::back_inserter(events), [&](const Event& event) {
                    return event.watch == registration.watch || IsItsEnd(event, registration);
                });
                if (events.empty())
                    continue;
                Change change = ChangeOf(events, registration);
                // The merged change is what gets tested. A window that asks for SHCNE_CREATE but
                // not SHCNE_UPDATEDIR hears nothing when two files appear in one burst.
                if (!(change.event & registration.events))
                    continue;
                auto note = std::make_unique<Notification>();
                note->registration = registration.id;
                note->event = change.event;
                note->lists[0] = shell::FromPath(change.first, false);
                note->lists[1] = change.second.empty() ? nullptr : shell::FromPath(change.second, false);
                posts.push_back({registration.window, registration.message, note.get()});
                // Pending before its message is posted, so that the window finds it however
                // quickly it answers.
                m_pending.push_back(std::move(note));
            }
        }
        // Posted after the lock is released. The note may be gone by now, so its address is passed
        // on but not followed.
        for (const Post& post : posts)
            PostMessageW(post.window, post.message, reinterpret_cast<WPARAM>(post.note), LPARAM(getpid()));
    }

    std::mutex m_lock;
    int m_inotify;
    ULONG m_lastId = 0;
    std::vector<Registration> m_registrations;
    std::vector<std::unique_ptr<Notification>> m_pending;
};

}

// Takes exactly one folder and answers 0 otherwise. The sources and fRecursive aren't used: the
// events cover the folder's direct entries, not what happens deeper down.
ULONG SHChangeNotifyRegister(HWND window, int, LONG events, UINT message, int count, const SHChangeNotifyEntry* entries)
{
    if (count != 1 || !entries || !entries->pidl)
        return 0;
    Registration registration;
    registration.window = window;
    registration.message = message;
    registration.events = events;
    registration.folder = shell::PathOf(entries->pidl);
    return Watcher::Get().Add(std::move(registration));
}

BOOL SHChangeNotifyDeregister(ULONG id)
{
    return id && Watcher::Get().Remove(id);
}

// On success the lists point into the notification and last until SHChangeNotification_Unlock. On
// null, neither output is set. A second call for the same notification finds nothing, as the first
// took it out.
HANDLE SHChangeNotification_Lock(HANDLE notification, DWORD, LPITEMIDLIST** lists, LONG* event)
{
    std::unique_ptr<Notification> note = Watcher::Get().Take(notification);
    if (!note)
        return nullptr;
    *lists = note->lists;
    *event = note->event;
    return note.release();
}

BOOL SHChangeNotification_Unlock(HANDLE lock)
{
    delete static_cast<Notification*>(lock);
    return lock != nullptr;
}
