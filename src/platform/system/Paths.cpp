/*
 * Offers Windows' file functions on top of Linux calls. Paths come in as UTF-16, go through
 * ToNative to the system and come back through FromNative, which together keep every byte of a
 * name. Results take Windows' shape in three helpers: Give fills a caller's buffer, Fail sets an
 * error and answers 0, and Done translates errno, which must therefore survive any cleaning up
 * after a failed call. Moving and copying rest on steps that refuse to replace a file; where
 * CopyFileW may replace one, it renames a finished copy over it.
 */
#include "platform/system/Paths.h"

#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <vector>

#include <fcntl.h>
#include <linux/fs.h>
#include <pwd.h>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <unistd.h>

#include "platform/system/Modules.h"
#include "platform/system/Time.h"

namespace fs = std::filesystem;

namespace platform::paths
{

namespace
{

// File names are bytes. What isn't UTF-8 travels as lone surrogates, so that every file can be named and found.
constexpr char16_t StrayByte = 0xDC00;

// U+20AC becomes E2 82 AC: the top 4 bits go into the first byte and 6 into each of the others.
// The code isn't checked, so a lone surrogate comes out as three bytes as well.
void AppendUtf8(std::string& text, char32_t code)
{
    if (code < 0x80) {
        text += char(code);
    } else if (code < 0x800) {
        text += char(0xC0 | code >> 6);
        text += char(0x80 | (code & 0x3F));
    } else if (code < 0x10000) {
        text += char(0xE0 | code >> 12);
        text += char(0x80 | (code >> 6 & 0x3F));
        text += char(0x80 | (code & 0x3F));
    } else {
        text += char(0xF0 | code >> 18);
        text += char(0x80 | (code >> 12 & 0x3F));
        text += char(0x80 | (code >> 6 & 0x3F));
        text += char(0x80 | (code & 0x3F));
    }
}

// The character that begins at `position`, and its length; a length of 0 for bytes that aren't UTF-8.
struct Decoded {
    char32_t code;
    size_t length;
};

// The position must lie within the text, as the first byte is read before any check.
Decoded DecodeUtf8(std::string_view text, size_t position)
{
    auto byte = [&](size_t offset) { return static_cast<unsigned char>(text[position + offset]); };
    unsigned first = byte(0);
    if (first < 0x80)
        return {first, 1};
    // C0 and C1 could only begin a longer spelling of ASCII, so two-byte characters start at C2.
    size_t length = first >= 0xC2 && first < 0xE0 ? 2 : (first & 0xF0) == 0xE0 ? 3 : (first & 0xF8) == 0xF0 ? 4 : 0;
    if (length == 0 || position + length > text.size())
        return {0, 0};
    // Keeps the payload of the first byte: 0x1F for two bytes, 0x0F for three, 0x07 for four.
    char32_t code = first & (0x7F >> length);
    for (size_t i = 1; i < length; ++i) {
        if ((byte(i) & 0xC0) != 0x80)
            return {0, 0};
        code = code << 6 | (byte(i) & 0x3F);
    }
    // The smallest code for each length. E0 80 AF would decode to 0x2F, a slash, and is turned
    // down. Were longer spellings or encoded surrogates accepted, ToNative couldn't give back the
    // same bytes.
    constexpr char32_t Smallest[] = {0, 0, 0x80, 0x800, 0x10000};
    if (code < Smallest[length] || code > 0x10FFFF || (code >= 0xD800 && code < 0xE000))
        return {0, 0};
    return {code, length};
}

// Empty when the link can't be read.
fs::path ProgramPath()
{
    std::error_code error;
    return fs::read_symlink("/proc/self/exe", error);
}

}

// Undoes FromNative: a lone 0xDCE9 becomes the byte E9 again.
std::string ToNative(std::u16string_view path)
{
    std::string text;
    text.reserve(path.size());
    for (size_t i = 0; i < path.size(); ++i) {
        char16_t unit = path[i];
        // Pairs are tried first and swallow both units: D83D DE00 gives 0x10000 + 0xF400 + 0x200 =
        // U+1F600. Otherwise a second half between DC80 and DCFF would be taken for a stray byte.
        if (unit >= 0xD800 && unit < 0xDC00 && i + 1 < path.size() && (path[i + 1] & 0xFC00) == 0xDC00)
            AppendUtf8(text, 0x10000 + (char32_t(unit - 0xD800) << 10) + (path[++i] - 0xDC00));
        else if (unit >= StrayByte + 0x80 && unit <= StrayByte + 0xFF)
            text += char(unit - StrayByte);
        else
            AppendUtf8(text, unit);
    }
    return text;
}

std::u16string FromNative(std::string_view path)
{
    std::u16string text;
    text.reserve(path.size());
    for (size_t i = 0; i < path.size();) {
        Decoded next = DecodeUtf8(path, i);
        // Only one byte is given up, so a good character right behind it is still read. ASCII
        // always decodes, hence stray units lie between DC80 and DCFF, the range that ToNative
        // looks for.
        if (next.length == 0) {
            text += char16_t(StrayByte + static_cast<unsigned char>(path[i++]));
            continue;
        }
        if (next.code >= 0x10000) {
            text += char16_t(0xD800 + ((next.code - 0x10000) >> 10));
            text += char16_t(0xDC00 + (next.code & 0x3FF));
        } else {
            text += char16_t(next.code);
        }
        i += next.length;
    }
    return text;
}

bool IsAbsolute(std::u16string_view path)
{
    return path.starts_with(Separator);
}

// An empty folder gives the name alone and not a path from the root; an empty name adds no
// separator.
std::u16string Join(std::u16string_view folder, std::u16string_view name)
{
    std::u16string path(folder);
    if (!path.empty() && path.back() != Separator && !name.empty())
        path += Separator;
    return path += name;
}

std::u16string FolderOf(std::u16string_view path)
{
    size_t end = path.rfind(Separator);
    if (end == std::u16string_view::npos)
        return {};
    // The root keeps its separator, as the folder of "/file" is "/" and not "", which stands for a
    // path without a folder.
    return std::u16string(path.substr(0, end == 0 ? 1 : end));
}

// A path without a separator is all name, because npos + 1 is 0; one that ends in a separator has
// an empty name.
std::u16string NameOf(std::u16string_view path)
{
    return std::u16string(path.substr(path.rfind(Separator) + 1));
}

// Follows links as far as the path exists and tidies the rest as text, so a file yet to be made
// has a canonical path too.
std::u16string Canonical(std::u16string_view path)
{
    std::error_code error;
    fs::path native = ToNative(path);
    fs::path canonical = fs::weakly_canonical(fs::absolute(native, error), error);
    // Where the disk gives no answer, "." and ".." are at least resolved by text.
    if (error)
        canonical = fs::absolute(native, error).lexically_normal();
    std::string text = canonical.native();
    // "/a/" and "/a" are to compare equal; the root alone keeps its slash.
    while (text.size() > 1 && text.back() == '/')
        text.pop_back();
    return FromNative(text);
}

// Equal texts save the trip to the disk. Two hard links to one file have different paths and count
// as different.
bool IsSame(std::u16string_view a, std::u16string_view b)
{
    return a == b || Canonical(a) == Canonical(b);
}

std::u16string ProgramFolder()
{
    return FromNative(ProgramPath().parent_path().native());
}

std::u16string HomeFolder()
{
    // An empty HOME counts as none; then the user database is asked, and "/" is the last resort.
    if (const char* home = std::getenv("HOME"); home && *home)
        return FromNative(home);
    const passwd* user = getpwuid(getuid());
    return user ? FromNative(user->pw_dir) : u"/";
}

std::u16string ConfigurationFolder()
{
    const char* given = std::getenv("XDG_CONFIG_HOME");
    // A relative XDG_CONFIG_HOME is ignored, since its meaning would change with the current
    // folder.
    std::u16string base = given && *given == '/' ? FromNative(given) : Join(HomeFolder(), u".config");
    std::u16string folder = Join(base, u"panoply");
    std::error_code error;
    fs::path native = ToNative(folder);
    if (fs::is_directory(native, error))
        return folder;
    fs::create_directories(native.parent_path(), error);
    // Only this last folder is made private. EEXIST is fine, as another process may have made it
    // since the check above. An empty answer tells the caller that there is no folder.
    if (mkdir(native.c_str(), 0700) != 0 && errno != EEXIST)
        return {};
    return folder;
}

}

using namespace platform;
using namespace platform::paths;

namespace
{

// Registers both before main, so that GetProcAddress finds them under "shlwapi".
const ModuleFunctions shellFunctions(u"shlwapi.dll",
                                     {{"PathMatchSpecW", &PathMatchSpecW}, {"PathStripToRootW", &PathStripToRootW}});

// Must come right after the failed call, while errno is still its own. Success leaves the last
// error as it was.
BOOL Done(bool succeeded)
{
    if (!succeeded)
        SetLastError(ErrorFromErrno(errno));
    return succeeded;
}

DWORD Fail(DWORD error)
{
    SetLastError(error);
    return 0;
}

// Windows' answer for a text that goes into the caller's buffer.
DWORD Give(std::u16string_view text, LPWSTR buffer, DWORD length)
{
    // The two answers count differently: "abc" gives 3 in a buffer of 4, but 4, with the ending 0,
    // in a buffer of 3. A result below the length thus means that it fitted.
    if (!buffer || length <= text.size()) {
        SetLastError(ERROR_INSUFFICIENT_BUFFER);
        return DWORD(text.size() + 1);
    }
    std::copy(text.begin(), text.end(), buffer);
    buffer[text.size()] = 0;
    return DWORD(text.size());
}

// Owns the descriptor and closes it at the end of the scope; a copy would close it twice.
// O_CLOEXEC keeps it out of programs started meanwhile.
class File
{
public:
    File(const std::string& path, int flags, mode_t mode = 0) : m_file(open(path.c_str(), flags | O_CLOEXEC, mode)) {}
    ~File()
    {
        if (m_file >= 0)
            close(m_file);
    }
    File(const File&) = delete;

    bool IsOpen() const { return m_file >= 0; }
    operator int() const { return m_file; }

private:
    int m_file;
};

bool CopyContent(int from, int to)
{
    std::vector<char> block(1 << 20);
    for (;;) {
        ssize_t size = read(from, block.data(), block.size());
        if (size < 0 && errno == EINTR)
            continue;
        // 0 is the end of the file and a success, less is an error with errno set.
        if (size <= 0)
            return size == 0;
        // write may take only a part: of 1000 bytes with 600 written, the next round sends 400
        // from offset 600.
        for (ssize_t done = 0; done < size;) {
            ssize_t written = write(to, block.data() + done, size_t(size - done));
            if (written < 0 && errno == EINTR)
                continue;
            if (written < 0)
                return false;
            done += written;
        }
    }
}

// Copies into a file that doesn't exist yet; nothing is left of it when that fails.
bool CopyToNewFile(const std::string& from, const std::string& to)
{
    struct stat status {
    };
    File source(from, O_RDONLY);
    if (!source.IsOpen() || fstat(source, &status) != 0)
        return false;
    // A folder can be opened for reading and would fail only at the first read, with the target
    // already made.
    if (S_ISDIR(status.st_mode)) {
        errno = EISDIR;
        return false;
    }
    // O_EXCL fails if the name exists, so the unlink further down can only hit a file made here.
    // The rights stay narrow until the content is complete.
    File target(to, O_WRONLY | O_CREAT | O_EXCL, 0600);
    if (!target.IsOpen())
        return false;
    timespec times[] = {status.st_atim, status.st_mtim};
    // Times are set after the content, because writing would change them again. fsync comes last,
    // so that an error on the way to the disk counts before success is reported.
    if (CopyContent(source, target) && fchmod(target, status.st_mode & 07777) == 0 && futimens(target, times) == 0 &&
        fsync(target) == 0)
        return true;
    // unlink may set errno itself, and the caller wants the first error.
    int error = errno;
    unlink(to.c_str());
    errno = error;
    return false;
}

bool RenameToNew(const std::string& from, const std::string& to)
{
    // The kernel checks and renames in one step, so no file can appear under the new name in
    // between.
    if (syscall(SYS_renameat2, AT_FDCWD, from.c_str(), AT_FDCWD, to.c_str(), RENAME_NOREPLACE) == 0)
        return true;
    // Only these two mean that the flag isn't supported. Others, such as EEXIST or EXDEV, are real
    // answers and go to the caller.
    if (errno != EINVAL && errno != ENOSYS)
        return false;
    // This file system can't rename without replacing. A hard link never replaces; folders must be looked at first.
    struct stat status {
    };
    if (lstat(from.c_str(), &status) != 0)
        return false;
    // For a moment the file has both names; if the unlink fails, it keeps them.
    if (!S_ISDIR(status.st_mode) && link(from.c_str(), to.c_str()) == 0)
        return unlink(from.c_str()) == 0;
    struct stat existing {
    };
    // lstat, so that a link leading nowhere also counts as existing.
    if (lstat(to.c_str(), &existing) == 0) {
        errno = EEXIST;
        return false;
    }
    return rename(from.c_str(), to.c_str()) == 0;
}

// Walks both texts and remembers only the latest star. With "*.txt" and "a1.txt" the star first
// takes nothing, then "a", then "a1", after which ".txt" fits. Letters from A to Z match in either
// case.
bool Matches(std::u16string_view name, std::u16string_view pattern)
{
    auto fold = [](char16_t letter) { return letter >= u'A' && letter <= u'Z' ? char16_t(letter + 32) : letter; };
    size_t n = 0, p = 0, star = std::u16string_view::npos, retry = 0;
    while (n < name.size()) {
        // Tested before the plain comparison, as a star in the name itself would otherwise use up
        // the pattern's star.
        if (p < pattern.size() && pattern[p] == u'*') {
            star = p++;
            retry = n;
        } else if (p < pattern.size() && (pattern[p] == u'?' || fold(pattern[p]) == fold(name[n]))) {
            ++p;
            ++n;
        } else if (star != std::u16string_view::npos) {
            // The latest star takes one more character, and the pattern goes on right behind it.
            p = star + 1;
            n = ++retry;
        } else {
            return false;
        }
    }
    // The name is used up, so only stars, which may stand for nothing, can remain.
    return pattern.find_first_not_of(u'*', p) == std::u16string_view::npos;
}

}

DWORD GetFullPathNameW(LPCWSTR path, DWORD length, LPWSTR result, LPWSTR* fileName)
{
    if (!path || !*path)
        return Fail(ERROR_INVALID_NAME);
    std::error_code error;
    // Resolves ".." as text, without following links, so the file needn't exist.
    fs::path full = fs::absolute(ToNative(path), error).lexically_normal();
    if (error)
        return Fail(ErrorFromErrno(error.value()));
    DWORD size = Give(FromNative(full.native()), result, length);
    // The name is a pointer into the caller's buffer and thus needs a result that fitted. For
    // "/a/b.txt" it points at "b.txt"; after a closing separator it is null.
    if (fileName && result && size < length) {
        LPWSTR end = result + size;
        LPWSTR name = end;
        while (name > result && name[-1] != Separator)
            --name;
        *fileName = name == end ? nullptr : name;
    }
    return size;
}

// Ignores the module and gives the program's path for any handle.
DWORD GetModuleFileNameW(HMODULE, LPWSTR path, DWORD length)
{
    std::u16string program = FromNative(ProgramPath().native());
    if (program.empty())
        return Fail(ERROR_FILE_NOT_FOUND);
    // A path cut short names another file.
    if (program.size() >= length)
        return Fail(ERROR_INSUFFICIENT_BUFFER);
    return Give(program, path, length);
}

DWORD GetTempPathW(DWORD length, LPWSTR path)
{
    std::error_code error;
    fs::path folder = fs::temp_directory_path(error);
    std::u16string text = error ? u"/tmp" : FromNative(folder.native());
    // Callers may append a file name directly.
    if (text.back() != Separator)
        text += Separator;
    return Give(text, path, length);
}

DWORD GetCurrentDirectoryW(DWORD length, LPWSTR path)
{
    std::error_code error;
    fs::path folder = fs::current_path(error);
    return error ? Fail(ErrorFromErrno(error.value())) : Give(FromNative(folder.native()), path, length);
}

// Buffer and length stand the other way round than in GetCurrentDirectoryW.
UINT GetSystemDirectoryW(LPWSTR path, UINT length)
{
    return Give(u"/usr/bin", path, length);
}

// With a number of 0 it looks for a free name and creates an empty file there; with any other it
// only composes the name, and the first round returns.
UINT GetTempFileNameW(LPCWSTR folder, LPCWSTR prefix, UINT number, LPWSTR path)
{
    std::u16string_view start = prefix ? std::u16string_view(prefix).substr(0, 3) : std::u16string_view();
    bool makeFile = number == 0;
    // Process and time give different starting points, so that programs seldom try the same names.
    UINT next = makeFile ? UINT(getpid()) * 31 + UINT(MonotonicTime() / 1000) : number;
    for (int attempt = 0; attempt < 0x10000; ++attempt, ++next) {
        char digits[16];
        // 0x12340 gives "2340.tmp". An id of 0 becomes 1, because 0 is the answer for failure.
        UINT id = next & 0xFFFF ? next & 0xFFFF : 1;
        std::snprintf(digits, sizeof digits, "%X.tmp", id);
        std::u16string full = Join(folder, std::u16string(start) + FromNative(digits));
        // No length is passed, so the caller's buffer must hold MAX_PATH units, ending 0 included.
        if (full.size() >= MAX_PATH)
            return Fail(ERROR_FILENAME_EXCED_RANGE);
        if (makeFile) {
            // Checking and creating are one step here, so two processes can't get the same file. A
            // taken name leads to the next number, any other error ends the search.
            File file(ToNative(full), O_WRONLY | O_CREAT | O_EXCL, 0600);
            if (!file.IsOpen() && errno == EEXIST)
                continue;
            if (!file.IsOpen())
                return Fail(ErrorFromErrno(errno));
        }
        Give(full, path, MAX_PATH);
        return id;
    }
    return Fail(ERROR_FILE_EXISTS);
}

DWORD GetFileAttributesW(LPCWSTR path)
{
    struct stat status {
    };
    if (!path || stat(ToNative(path).c_str(), &status) != 0) {
        SetLastError(ErrorFromErrno(path ? errno : ENOENT));
        return INVALID_FILE_ATTRIBUTES;
    }
    // Read-only means that nobody has the right to write: 0444 is, 0644 isn't, whoever asks.
    // Folders are never reported so.
    DWORD attributes = 0;
    if (S_ISDIR(status.st_mode))
        attributes |= FILE_ATTRIBUTE_DIRECTORY;
    else if (!(status.st_mode & 0222))
        attributes |= FILE_ATTRIBUTE_READONLY;
    std::u16string name = NameOf(path);
    // Names with a leading dot are hidden, but "." and ".." are not.
    if (name.size() > 1 && name[0] == u'.' && name != u"..")
        attributes |= FILE_ATTRIBUTE_HIDDEN;
    // FILE_ATTRIBUTE_NORMAL is given only when nothing else applies.
    return attributes ? attributes : FILE_ATTRIBUTE_NORMAL;
}

// Only the read-only attribute has an effect; others are accepted and change nothing.
BOOL SetFileAttributesW(LPCWSTR path, DWORD attributes)
{
    std::string native = ToNative(path);
    struct stat status {
    };
    if (stat(native.c_str(), &status) != 0)
        return Done(false);
    if (S_ISDIR(status.st_mode))
        return TRUE;
    mode_t mode = status.st_mode & 07777;
    // Setting takes the right to write from everybody, clearing gives it back to the owner alone:
    // 0664 becomes 0444 and then 0644.
    mode = attributes & FILE_ATTRIBUTE_READONLY ? mode & ~mode_t(0222) : mode | 0200;
    // Without a change chmod is left out, as it would fail on another user's file.
    return Done(mode == (status.st_mode & 07777) || chmod(native.c_str(), mode) == 0);
}

BOOL MoveFileW(LPCWSTR from, LPCWSTR to)
{
    std::string source = ToNative(from), target = ToNative(to);
    if (RenameToNew(source, target))
        return TRUE;
    // EXDEV means another file system, where only copying and deleting helps. Folders can't go
    // that way, as CopyToNewFile refuses them.
    if (errno != EXDEV)
        return Done(false);
    return Done(CopyToNewFile(source, target) && unlink(source.c_str()) == 0);
}

BOOL CopyFileW(LPCWSTR from, LPCWSTR to, BOOL failIfExists)
{
    std::string source = ToNative(from), target = ToNative(to);
    if (failIfExists)
        return Done(CopyToNewFile(source, target));
    if (GetFileAttributesW(to) != INVALID_FILE_ATTRIBUTES) {
        // A rename asks only for rights in the folder and would replace a read-only file without
        // complaint, so this has to be checked by hand.
        if ((GetFileAttributesW(to) & FILE_ATTRIBUTE_DIRECTORY) || _waccess(to, 2) != 0)
            return BOOL(Fail(ERROR_ACCESS_DENIED));
        if (IsSame(from, to))
            return BOOL(Fail(ERROR_SHARING_VIOLATION));
    }
    // The old file stays whole until the copy is.
    std::string beside = target + ".new-" + std::to_string(getpid());
    // The copy lies in the target's folder, hence on the same file system, and the rename swaps it
    // in with one step.
    if (CopyToNewFile(source, beside)) {
        if (rename(beside.c_str(), target.c_str()) == 0)
            return TRUE;
        int error = errno;
        unlink(beside.c_str());
        errno = error;
    }
    return Done(false);
}

BOOL DeleteFileW(LPCWSTR path)
{
    // unlink too needs rights in the folder only, so read-only files are turned down here.
    if (GetFileAttributesW(path) != INVALID_FILE_ATTRIBUTES &&
        (GetFileAttributesW(path) & (FILE_ATTRIBUTE_READONLY | FILE_ATTRIBUTE_DIRECTORY)))
        return BOOL(Fail(ERROR_ACCESS_DENIED));
    return Done(unlink(ToNative(path).c_str()) == 0);
}

BOOL CreateDirectoryW(LPCWSTR path, void*)
{
    return Done(mkdir(ToNative(path).c_str(), 0777) == 0);
}

BOOL RemoveDirectoryW(LPCWSTR path)
{
    return Done(rmdir(ToNative(path).c_str()) == 0);
}

int _waccess(LPCWSTR path, int mode)
{
    std::string native = ToNative(path);
    // A mode of 0 leaves nothing to ask for but whether the file exists. Unlike the functions
    // above, failure is told through -1 and errno.
    int wanted = (mode & 2 ? W_OK : 0) | (mode & 4 ? R_OK : 0);
    if (access(native.c_str(), wanted) != 0)
        return -1;
    // Who may write everything is still told of a file that nobody should write.
    if ((mode & 2) && (GetFileAttributesW(path) & FILE_ATTRIBUTE_READONLY)) {
        errno = EACCES;
        return -1;
    }
    return 0;
}

BOOL PathMatchSpecW(LPCWSTR file, LPCWSTR spec)
{
    std::u16string_view name = file, patterns = spec;
    for (;;) {
        size_t end = patterns.find(u';');
        std::u16string_view pattern = patterns.substr(0, end);
        // A pattern of blanks alone gives npos, which min turns into the pattern's length; it
        // becomes empty and matches nothing.
        pattern.remove_prefix(std::min(pattern.find_first_not_of(u' '), pattern.size()));
        // "*.*" means every file, also one without a dot, which Matches would refuse.
        if (pattern == u"*.*" || (!pattern.empty() && Matches(name, pattern)))
            return TRUE;
        if (end == std::u16string_view::npos)
            return FALSE;
        patterns.remove_prefix(end + 1);
    }
}

// Cuts in place: "/home/a" becomes "/" and gives TRUE, "a/b" becomes empty and gives FALSE.
BOOL PathStripToRootW(LPWSTR path)
{
    bool absolute = path && IsAbsolute(path);
    if (path && *path)
        path[absolute ? 1 : 0] = 0;
    return absolute;
}

DWORD ExpandEnvironmentStringsW(LPCWSTR text, LPWSTR result, DWORD length)
{
    std::u16string_view rest = text;
    std::u16string expanded;
    while (!rest.empty()) {
        size_t start = rest.find(u'%');
        // A sign without a partner is ordinary text, and so is all that follows it.
        size_t end = start == rest.npos ? rest.npos : rest.find(u'%', start + 1);
        if (end == rest.npos) {
            expanded += rest;
            break;
        }
        expanded += rest.substr(0, start);
        const char* value = getenv(ToNative(rest.substr(start + 1, end - start - 1)).c_str());
        // The second sign of an unknown name may begin the next one.
        expanded += value ? FromNative(value) : std::u16string(rest.substr(start, end - start));
        // In "100% of %HOME%" the name " of " is unknown: "% of " is copied, and the rest starts
        // at the second sign, so HOME is still found.
        rest.remove_prefix(value ? end + 1 : end);
    }
    DWORD size = Give(expanded, result, length);
    // Counts the ending 0 in both cases, while Give does so only when the buffer is too small:
    // "abc" gives 4 either way.
    return size > expanded.size() ? size : size + 1;
}
