/*
 * Keeps a tree of keys and values in memory and in step with a log file that several processes
 * share. Root compares the file's inode and size with what was read last, then reads the tail or
 * starts afresh. Change takes the lock, brings the tree up to date, lets the caller decide, mends
 * the file if needed, appends one record and only then applies it to the tree. Replay and live
 * changes go through the same Apply, so both lead to the same tree. Rewrite swaps the log for a
 * fresh one that holds just the present state.
 */
#include "platform/system/RegistryStore.h"

#include <algorithm>
#include <array>
#include <cerrno>
#include <cstring>
#include <filesystem>
#include <span>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include "platform/base/String.h"
#include "platform/system/Errors.h"

namespace platform
{

namespace
{

// The array has a 17th byte, the terminating zero, which SignatureSize leaves out of the file.
constexpr char Signature[] = "registry log 1\n\n"; // 16 bytes
constexpr size_t SignatureSize = 16;
constexpr size_t HeadSize = 8; // of a record: its size and checksum
constexpr size_t LargestRecord = 1 << 30;
// History that is tolerated on top of twice the live size. With 200 KiB of live records the log is
// rewritten once it passes 1024 + 400 = 1424 KiB, so a small store isn't rewritten at every
// change.
constexpr size_t HistoryAllowed = 1 << 20;
constexpr size_t DeepestKey = 512; // keys are written and freed from parent to child

// The common CRC-32 with the reflected polynomial, one table step per byte. Existing logs depend
// on this exact result: with another sum all their records would count as damaged.
std::uint32_t Checksum(const BYTE* data, size_t size)
{
    static const auto table = [] {
        std::array<std::uint32_t, 256> entries{};
        for (std::uint32_t i = 0; i < 256; ++i) {
            std::uint32_t value = i;
            for (int bit = 0; bit < 8; ++bit)
                value = value & 1 ? 0xEDB88320 ^ value >> 1 : value >> 1;
            entries[i] = value;
        }
        return entries;
    }();
    std::uint32_t sum = 0xFFFFFFFF;
    for (size_t i = 0; i < size; ++i)
        sum = table[(sum ^ data[i]) & 0xFF] ^ sum >> 8;
    return ~sum;
}

void Put(std::vector<BYTE>& bytes, const void* data, size_t size)
{
    auto* first = static_cast<const BYTE*>(data);
    bytes.insert(bytes.end(), first, first + size);
}

// Numbers are stored as 32 bits in the machine's own byte order, and Reader::Number takes them
// back the same way.
void PutNumber(std::vector<BYTE>& bytes, size_t number)
{
    auto value = std::uint32_t(number);
    Put(bytes, &value, sizeof value);
}

void PutText(std::vector<BYTE>& bytes, const std::u16string& text)
{
    PutNumber(bytes, text.size());
    Put(bytes, text.data(), text.size() * sizeof(char16_t));
}

// Lays out a record: size, checksum, kind, path, value name, type, data length, data. Texts carry
// their length in characters, not bytes. Creating a key "A" gives 1 + (4 + 2) + 4 + 4 + 4 = 19
// bytes of content, and 27 with the head. ReadChange must take the fields in this same order.
std::vector<BYTE> Record(const RegistryChange& change)
{
    std::vector<BYTE> bytes;
    bytes.reserve(HeadSize + 64 + change.value.data.size());
    bytes.resize(HeadSize);
    bytes.push_back(change.kind);
    PutText(bytes, change.path);
    PutText(bytes, change.value.name);
    PutNumber(bytes, change.value.type);
    PutNumber(bytes, change.value.data.size());
    Put(bytes, change.value.data.data(), change.value.data.size());
    // The size leaves out the head, and the checksum covers just the content. Both can be filled
    // in only now, when the content is complete.
    auto size = std::uint32_t(bytes.size() - HeadSize);
    std::uint32_t sum = Checksum(bytes.data() + HeadSize, size);
    std::memcpy(bytes.data(), &size, sizeof size);
    std::memcpy(bytes.data() + 4, &sum, sizeof sum);
    return bytes;
}

// Walks over untrusted bytes. The first request that goes past the end makes it fail for good, so
// callers can read all fields in a row and ask IsRead once at the end.
class Reader
{
public:
    Reader(const BYTE* data, size_t size) : m_data(data), m_left(size) {}

    const BYTE* Take(size_t size)
    {
        m_good = m_good && size <= m_left;
        if (!m_good)
            return nullptr;
        const BYTE* taken = m_data;
        m_data += size;
        m_left -= size;
        return taken;
    }
    std::uint32_t Number()
    {
        std::uint32_t value = 0;
        if (const BYTE* data = Take(sizeof value))
            std::memcpy(&value, data, sizeof value);
        return value;
    }
    std::u16string Text()
    {
        // The length may be garbage. The string is sized only after Take has found that many
        // bytes, so a damaged record can't cause a huge allocation.
        size_t length = Number();
        const BYTE* data = Take(length * sizeof(char16_t));
        std::u16string text(data ? length : 0, u'\0');
        if (data)
            std::memcpy(text.data(), data, length * sizeof(char16_t));
        return text;
    }
    // Bytes left over count as a failure too: the fields have to fill the record exactly.
    bool IsRead() const { return m_good && m_left == 0; }

private:
    const BYTE* m_data;
    size_t m_left;
    bool m_good = true;
};

bool IsTooDeep(const std::u16string& path)
{
    // A path of 512 names has 511 backslashes and passes; one more name is refused. Describe and
    // the destruction of nested keys recurse once per level, so this bounds the stack they use.
    return size_t(std::ranges::count(path, u'\\')) >= DeepestKey;
}

bool ReadChange(const BYTE* data, size_t size, RegistryChange& change)
{
    Reader reader(data, size);
    const BYTE* kind = reader.Take(1);
    change.kind = kind ? RegistryChange::Kind(*kind) : RegistryChange::Kind();
    change.path = reader.Text();
    change.value.name = reader.Text();
    change.value.type = reader.Number();
    size_t length = reader.Number();
    const BYTE* bytes = reader.Take(length);
    if (bytes)
        change.value.data.assign(bytes, bytes + length);
    return change.kind >= RegistryChange::CreateKey && change.kind <= RegistryChange::DeleteValue && reader.IsRead() &&
           !IsTooDeep(change.path);
}

// The size of the record that begins there, and what it says; 0 when it isn't whole.
size_t ReadRecord(std::span<const BYTE> bytes, size_t at, RegistryChange& change)
{
    // The order matters: the subtraction would wrap around if `at` lay beyond the end, which
    // happens when FindNextRecord follows a wrong length.
    if (at > bytes.size() || bytes.size() - at < HeadSize)
        return 0;
    std::uint32_t size, sum;
    std::memcpy(&size, &bytes[at], sizeof size);
    std::memcpy(&sum, &bytes[at + 4], sizeof sum);
    if (size == 0 || size > bytes.size() - at - HeadSize)
        return 0;
    const BYTE* content = &bytes[at + HeadSize];
    // The layout is checked before the checksum, so a false start in a search whose fields don't
    // fit is dropped without summing its bytes.
    return ReadChange(content, size, change) && Checksum(content, size) == sum ? HeadSize + size : 0;
}

// Where the log goes on behind a damaged record; 0 when it doesn't.
size_t FindNextRecord(std::span<const BYTE> bytes, size_t at)
{
    if (bytes.size() - at < HeadSize)
        return 0;
    RegistryChange change;
    std::uint32_t size;
    std::memcpy(&size, &bytes[at], sizeof size);
    // Tries the stored length first: if only the content is damaged, a record at 100 with a size
    // of 42 is followed by one at 100 + 8 + 42 = 150. A result is always greater than `at`, which
    // leaves 0 free to mean none.
    if (size_t next = at + HeadSize + size; ReadRecord(bytes, next, change))
        return next;
    // Its length is wrong too.
    for (size_t next = at + 1; next < bytes.size(); ++next) {
        if (ReadRecord(bytes, next, change))
            return next;
    }
    return 0;
}

// Orders names without case, the shorter first when one begins the other: "Soft" comes before
// "Software". The views needn't end in a zero, hence the explicit length.
int CompareNames(std::u16string_view a, std::u16string_view b)
{
    int order = _wcsnicmp(a.data(), b.data(), std::min(a.size(), b.size()));
    return order ? order : a.size() < b.size() ? -1 : a.size() > b.size();
}

// Finds where a name is or would have to be inserted. The binary search relies on the keys being
// sorted by CompareNames, so every insertion has to use this place.
template <class Keys>
auto Place(Keys& keys, std::u16string_view name)
{
    return std::lower_bound(keys.begin(), keys.end(), name, [](const auto& key, std::u16string_view wanted) {
        return CompareNames(key->name, wanted) < 0;
    });
}

// Carries out one change on the tree. Creating a key or setting a value makes the missing keys on
// the way; a deletion whose path doesn't exist does nothing. An empty path means the root, which
// has no parent and so can't be deleted.
void Apply(RegistryKey& root, const RegistryChange& change)
{
    RegistryKey* key = &root;
    RegistryKey* parent = nullptr;
    bool creates = change.kind == RegistryChange::CreateKey || change.kind == RegistryChange::SetValue;
    for (std::u16string_view rest = change.path; !rest.empty();) {
        std::u16string_view name = rest.substr(0, rest.find(u'\\'));
        // The last name has no backslash behind it, so the extra character is taken only if there
        // is one.
        rest.remove_prefix(std::min(name.size() + 1, rest.size()));
        RegistryKey* next = key->FindKey(name);
        if (!next) {
            if (!creates)
                return;
            auto made = std::make_unique<RegistryKey>();
            made->name = name;
            next = key->keys.insert(Place(key->keys, name), std::move(made))->get();
        }
        parent = key;
        key = next;
    }
    if (change.kind == RegistryChange::DeleteKey && parent) {
        // Erasing the owning pointer frees the whole subtree; the log needs no records for the
        // keys below.
        parent->keys.erase(Place(parent->keys, key->name));
    } else if (change.kind == RegistryChange::DeleteValue) {
        if (RegistryValue* value = key->FindValue(change.value.name))
            key->values.erase(key->values.begin() + (value - key->values.data()));
    } else if (change.kind == RegistryChange::SetValue) {
        // An existing value keeps its place and the spelling of its name, and only its type and
        // data change.
        if (RegistryValue* value = key->FindValue(change.value.name)) {
            value->type = change.value.type;
            value->data = change.value.data;
        } else {
            key->values.push_back(change.value);
        }
    }
}

void Describe(const RegistryKey& key, const std::u16string& path, std::vector<BYTE>& bytes)
{
    // Only an empty key needs a record of its own. Any other comes back on replay as part of the
    // path of its values or subkeys.
    if (key.keys.empty() && key.values.empty() && !path.empty()) {
        std::vector<BYTE> record = Record({RegistryChange::CreateKey, path, {}});
        Put(bytes, record.data(), record.size());
    }
    for (const RegistryValue& value : key.values) {
        std::vector<BYTE> record = Record({RegistryChange::SetValue, path, value});
        Put(bytes, record.data(), record.size());
    }
    for (const auto& child : key.keys)
        Describe(*child, path.empty() ? child->name : path + u'\\' + child->name, bytes);
}

std::vector<BYTE> Describe(const RegistryKey& root)
{
    std::vector<BYTE> bytes;
    Put(bytes, Signature, SignatureSize);
    Describe(root, {}, bytes);
    return bytes;
}

// A write may take only part of the bytes or be interrupted by a signal, so it goes on until all
// are out. On failure, part of them may already be in the file.
bool WriteAll(int file, const std::vector<BYTE>& bytes)
{
    for (size_t done = 0; done < bytes.size();) {
        ssize_t written = write(file, bytes.data() + done, bytes.size() - done);
        if (written < 0 && errno == EINTR)
            continue;
        if (written <= 0)
            return false;
        done += size_t(written);
    }
    return true;
}

}

RegistryKey* RegistryKey::FindKey(std::u16string_view keyName) const
{
    auto place = Place(keys, keyName);
    return place != keys.end() && CompareNames((*place)->name, keyName) == 0 ? place->get() : nullptr;
}

// Values stay in order of arrival, so this is a linear search. The pointer lasts only until a
// value is added to or removed from the key, since the vector holds the values themselves.
RegistryValue* RegistryKey::FindValue(std::u16string_view valueName)
{
    for (RegistryValue& value : values)
        if (value.name.size() == valueName.size() && CompareNames(value.name, valueName) == 0)
            return &value;
    return nullptr;
}

// One process at a time writes. The lock has a file of its own, since the store's file is replaced at times.
class RegistryStore::Lock
{
public:
    // Each Lock opens the file anew, and flock tells such openings apart even within one process.
    // A `decide` that called Change on the same folder would therefore wait for itself until the
    // attempts run out.
    explicit Lock(const std::string& folder)
    {
        m_file = open((folder + "/registry.lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
        if (m_file < 0) {
            m_error = ErrorFromErrno(errno);
            return;
        }
        // Nobody holds it for long, unless that process hangs; then this one must not.
        for (int attempt = 0; flock(m_file, LOCK_EX | LOCK_NB) != 0; ++attempt) {
            // A thousand pauses of 2 ms make about two seconds before it gives up.
            if ((errno != EWOULDBLOCK && errno != EINTR) || attempt == 1000) {
                m_error = ERROR_LOCK_VIOLATION;
                return;
            }
            usleep(2000);
        }
    }
    ~Lock()
    {
        // Closing the file also releases the lock.
        if (m_file >= 0)
            close(m_file);
    }
    Lock(const Lock&) = delete;
    DWORD Failure() const { return m_error; }

private:
    int m_file;
    DWORD m_error = ERROR_SUCCESS;
};

// Reads nothing yet. The inode is still 0, so the first call of Root finds a difference and loads
// the file.
RegistryStore::RegistryStore(std::string folder)
    : m_folder(std::move(folder)), m_path(m_folder + "/registry"), m_root(std::make_unique<RegistryKey>())
{
}

RegistryStore::~RegistryStore()
{
    if (m_file >= 0)
        close(m_file);
}

// The reference holds until the next call that reloads, since Reload builds a new tree.
RegistryKey& RegistryStore::Root()
{
    struct stat status {
    };
    if (stat(m_path.c_str(), &status) != 0) {
        if (errno == ENOENT && m_inode)
            Reload();
    } else if (status.st_ino != m_inode || size_t(status.st_size) < m_size) {
        // A rewrite by another process puts a new file under the name, seen by its inode. The old
        // file is still open here, so its inode number can't be given to the new one meanwhile.
        Reload();
    } else if (size_t(status.st_size) > m_size) {
        ReadOn();
    }
    return *m_root;
}

void RegistryStore::Reload()
{
    if (m_file >= 0)
        close(m_file);
    m_file = open(m_path.c_str(), O_RDONLY | O_CLOEXEC);
    m_root = std::make_unique<RegistryKey>();
    m_size = 0;
    m_isDamaged = false;
    m_searchedSize = 0;
    struct stat status {
    };
    // A file that is missing or can't be opened leaves inode 0 and an empty tree.
    m_inode = m_file >= 0 && fstat(m_file, &status) == 0 ? status.st_ino : 0;
    if (m_file >= 0)
        ReadOn();
    // Counted by writing the whole tree out in memory, so it is done once per reload and not for
    // every change.
    m_liveSize = Describe(*m_root).size();
}

// Takes in what has been added. It stops before a last record that isn't whole: another process may be at it. One
// with others behind it is damaged, and costs no more than itself.
void RegistryStore::ReadOn()
{
    struct stat status {
    };
    if (fstat(m_file, &status) != 0 || size_t(status.st_size) <= m_size)
        return;
    std::vector<BYTE> bytes(size_t(status.st_size) - m_size);
    size_t length = 0;
    while (length < bytes.size()) {
        ssize_t size = pread(m_file, bytes.data() + length, bytes.size() - length, off_t(m_size + length));
        if (size < 0 && errno == EINTR)
            continue;
        if (size <= 0)
            break;
        length += size_t(size);
    }
    size_t at = 0;
    // A file shorter than the signature leaves m_size at 0, which makes OpenToWrite replace it.
    // With a wrong signature the records behind it are still tried.
    if (m_size == 0) {
        if (length < SignatureSize)
            return;
        m_isDamaged = std::memcmp(bytes.data(), Signature, SignatureSize) != 0;
        at = SignatureSize;
    }
    bytes.resize(length);
    while (at < length) {
        RegistryChange change;
        if (size_t size = ReadRecord(bytes, at, change)) {
            Apply(*m_root, change);
            at += size;
            continue;
        }
        // If the file still ends where the last vain search ended, the search isn't repeated.
        // Otherwise every call of Root would scan the same broken tail byte by byte.
        size_t next = m_size + length == m_searchedSize ? 0 : FindNextRecord(bytes, at);
        if (!next) {
            m_searchedSize = m_size + length;
            break;
        }
        m_isDamaged = true;
        at = next;
    }
    // `at` now stands behind the last sound record, so a broken tail stays outside m_size and is
    // looked at again next time.
    m_size += at;
}

DWORD RegistryStore::Change(const std::function<DWORD(RegistryKey&, RegistryChange&)>& decide)
{
    Lock lock(m_folder);
    if (lock.Failure())
        return lock.Failure();
    RegistryKey& root = Root();
    RegistryChange change;
    if (DWORD error = decide(root, change))
        return error;
    if (!change.kind)
        return ERROR_SUCCESS;
    // ReadChange rejects deeper paths, so such a record would count as damage when read back.
    if (IsTooDeep(change.path))
        return ERROR_INVALID_PARAMETER;
    std::vector<BYTE> record = Record(change);
    if (record.size() > LargestRecord)
        return ERROR_NOT_ENOUGH_MEMORY;
    if (DWORD error = OpenToWrite())
        return error;
    if (DWORD error = Append(record))
        return error;
    // Goes through m_root and not `root`: OpenToWrite may have rewritten and reloaded the store,
    // and the tree that `root` refers to is then gone.
    Apply(*m_root, change);
    // Not being able to tidy up loses nothing.
    if (m_size > HistoryAllowed + 2 * m_liveSize)
        Rewrite(false);
    return ERROR_SUCCESS;
}

// Makes sure that the file exists and ends with a whole record. Whatever else it holds is kept beside it.
DWORD RegistryStore::OpenToWrite()
{
    struct stat status {
    };
    if (m_file < 0) // no store yet, or one that must be left alone because it can't be read
        return stat(m_path.c_str(), &status) == 0 ? ERROR_ACCESS_DENIED : Rewrite(false);
    if (fstat(m_file, &status) != 0)
        return ErrorFromErrno(errno);
    // The caller holds the lock, so no other writer is in the middle of a record. Bytes beyond
    // m_size are a broken leftover, not work in progress.
    bool isDamaged = m_isDamaged || size_t(status.st_size) > m_size;
    return isDamaged || size_t(status.st_size) != m_size || m_size == 0 ? Rewrite(isDamaged) : ERROR_SUCCESS;
}

DWORD RegistryStore::Append(const std::vector<BYTE>& record)
{
    int file = open(m_path.c_str(), O_WRONLY | O_APPEND | O_CLOEXEC);
    if (file < 0)
        return ErrorFromErrno(errno);
    DWORD error = ERROR_SUCCESS;
    if (!WriteAll(file, record)) {
        // The error is taken before ftruncate can overwrite errno. Cutting back to m_size is right
        // because OpenToWrite has made sure that the file ended there.
        error = ErrorFromErrno(errno);
        // If this fails too, the next writer finds the broken end and mends it.
        [[maybe_unused]] int cut = ftruncate(file, off_t(m_size));
    } else {
        // Counts the store's own record as read, otherwise Root would read it again after Change
        // has applied it.
        m_size += record.size();
    }
    close(file);
    return error;
}

// Needs the lock, since the temporary name is the same for all processes. The new log is written
// and synced beside the old one and then renamed over it, so a reader sees either the old file or
// the new one, each complete.
DWORD RegistryStore::Rewrite(bool keepOld)
{
    std::vector<BYTE> bytes = Describe(*m_root);
    std::string fresh = m_path + ".new";
    int file = open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (file < 0)
        return ErrorFromErrno(errno);
    bool written = WriteAll(file, bytes) && fsync(file) == 0;
    int error = errno;
    close(file);
    if (written && keepOld) {
        std::string kept;
        // Takes the first free number, as link fails with EEXIST for a used one. The link keeps
        // the old content reachable when the rename takes away its first name. Where linking fails
        // for another reason, the file is copied.
        for (int number = 1; kept.empty() || (link(m_path.c_str(), kept.c_str()) != 0 && errno == EEXIST); ++number)
            kept = m_path + ".damaged-" + std::to_string(number);
        std::error_code failure;
        if (!std::filesystem::exists(kept, failure))
            std::filesystem::copy_file(m_path, kept, failure);
        written = !failure;
        error = failure.value();
    }
    if (written && rename(fresh.c_str(), m_path.c_str()) == 0) {
        Reload();
        return ERROR_SUCCESS;
    }
    if (written)
        error = errno;
    unlink(fresh.c_str());
    return ErrorFromErrno(error);
}

}
