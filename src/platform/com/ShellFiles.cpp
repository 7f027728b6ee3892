// What is done with files: opening, copying, moving, deleting.
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>

#include "platform/base/String.h"
#include "platform/com/Clipboard.h"
#include "platform/com/DataFormats.h"
#include "platform/com/ShellItems.h"
#include "platform/host/FileTypes.h"
#include "platform/host/Host.h"
#include "platform/system/Modules.h"
#include "platform/system/Paths.h"
#include "platform/user/Dialogs.h"

namespace fs = std::filesystem;
using namespace platform;

namespace
{

// Copies, moves, deletes, opens and finds files, and passes them through the clipboard. A paste
// turns the clipboard's URIs into one string of paths; SHFileOperationW splits that string and
// gives each path to PutInto, which settles name collisions. A file that fails does not stop the
// others, and one message names the last that failed. Opening goes through ShellExecuteW, whose
// answers above 32 count as success for both callers here.
constexpr const char* CopiedFilesType = "x-special/gnome-copied-files"; // with "copy" or "cut" in front

// Each path ends with a null and an empty one ends the list: "/a\0/b\0\0" gives /a and /b. A null
// list gives no paths. A list without the second null would be read past its end.
std::vector<fs::path> PathsIn(LPCWSTR list)
{
    std::vector<fs::path> found;
    for (; list && *list; list += std::char_traits<char16_t>::length(list) + 1)
        found.emplace_back(paths::ToNative(list));
    return found;
}

// A name that is free in the folder: "name (copy).txt", "name (copy 2).txt".
fs::path FreeName(const fs::path& wanted)
{
    // Each round builds on the wanted name, so suffixes never pile up. Only the last extension
    // stays behind the suffix: "a.tar.gz" becomes "a.tar (copy).gz". Looking with symlink_status
    // makes a link with a missing target count as taken.
    fs::path free = wanted;
    std::error_code error;
    for (int number = 1; fs::exists(fs::symlink_status(free, error)); ++number) {
        std::string copy = number == 1 ? " (copy)" : " (copy " + std::to_string(number) + ")";
        free = wanted.parent_path() / (wanted.stem().native() + copy + wanted.extension().native());
    }
    return free;
}

// Compares whole components after links are resolved, so /a/bc is not inside /a/b, although the
// text begins alike. A folder counts as inside itself. Where the folder can't be resolved, its
// path is empty and the answer is true, which makes PutInto refuse.
bool IsInside(const fs::path& path, const fs::path& folder)
{
    std::error_code error;
    fs::path whole = fs::weakly_canonical(path, error), outer = fs::weakly_canonical(folder, error);
    return std::mismatch(outer.begin(), outer.end(), whole.begin(), whole.end()).first == outer.end();
}

std::error_code PutInto(const fs::path& file, const fs::path& folder, bool moves, bool findsName)
{
    std::error_code error;
    fs::path target = folder / file.filename();
    // Comes before the search for a free name; otherwise moving a file to where it already is
    // would rename it to "name (copy)".
    if (moves && fs::equivalent(file.parent_path(), folder, error))
        return {}; // it is there already
    // Copying /a into /a/b would keep meeting its own output. A link to a folder is not held back,
    // as symlink_status sees the link and the copy below takes it as a link.
    if (fs::is_directory(fs::symlink_status(file, error)) && IsInside(folder, file))
        return std::make_error_code(std::errc::operation_not_permitted);
    if (fs::exists(fs::symlink_status(target, error))) {
        if (!findsName)
            return std::make_error_code(std::errc::file_exists);
        target = FreeName(target);
    }
    std::u16string from = paths::FromNative(file.native()), to = paths::FromNative(target.native());
    // The cheap way first. If MoveFileW fails, the move goes on as a copy followed by removing the
    // source.
    if (moves && MoveFileW(from.c_str(), to.c_str()))
        return {};
    // Links are copied as links, not as what they point to. No option to overwrite is given, so a
    // file that turned up at the target since the check above yields file_exists.
    fs::copy(file, target, fs::copy_options::recursive | fs::copy_options::copy_symlinks, error);
    if (error) {
        std::error_code ignored;
        // When fs::space itself fails, available is the largest number and not 0, so the first
        // error stands.
        if (fs::space(folder, ignored).available == 0) // the copy knows only that it failed
            error = std::make_error_code(std::errc::no_space_on_device);
        if (error != std::errc::file_exists) // which somebody has made just now
            fs::remove_all(target, ignored); // half a copy looks like a whole one
        return error;
    }
    // The source goes only after the whole copy has succeeded. If removing it fails, that error is
    // returned and the copy stays.
    if (moves)
        fs::remove_all(file, error);
    return error;
}

// Tells the user, where there is a window to do so.
void Report(HWND window, const fs::path& file, const char16_t* done, const std::string& reason)
{
    if (!window)
        return;
    std::u16string text = u"\"" + paths::FromNative(file.filename().native()) + u"\" was not " + done + u".";
    if (!reason.empty())
        text += u"\n" + FromUtf8(reason) + u".";
    MessageBoxW(window, text.c_str(), u"Files", MB_OK | MB_ICONEXCLAMATION);
}

}

// Returns 0 when everything worked or the user said no; the latter shows only in
// fAnyOperationsAborted. The operation itself must not be null, but its two path strings may be.
int SHFileOperationW(SHFILEOPSTRUCT* operation)
{
    constexpr int Failed = 0x78, NoPaths = 0x7C;
    std::vector<fs::path> files = PathsIn(operation->pFrom);
    operation->fAnyOperationsAborted = FALSE;
    if (files.empty())
        return NoPaths;
    // Points into files, which must therefore not change until answer() has run.
    const fs::path* failed = nullptr; // the last one
    std::error_code reason;
    // Captures by reference, so it sees the failure found by whichever loop ran before it. The
    // reason can be empty, as when MoveToTrash returns false, and the message then has no second
    // line.
    const auto answer = [&] {
        if (failed)
            Report(operation->hwnd, *failed,
                   operation->wFunc == FO_DELETE ? u"deleted"
                   : operation->wFunc == FO_MOVE ? u"moved"
                                                 : u"copied",
                   reason ? reason.message() : std::string());
        return failed ? Failed : 0;
    };
    if (operation->wFunc == FO_DELETE) {
        // FOF_ALLOWUNDO decides between the trash and removal for good, and the question below
        // changes its words to match.
        bool keeps = operation->fFlags & FOF_ALLOWUNDO;
        if (!(operation->fFlags & FOF_NOCONFIRMATION)) {
            std::u16string what = files.size() == 1 ? u"\"" + paths::FromNative(files[0].filename().native()) + u"\""
                                                    : FromUtf8(std::to_string(files.size())) + u" items";
            std::u16string question = keeps ? u"Move " + what + u" to the trash?" : u"Delete " + what + u" for good?";
            if (MessageBoxW(operation->hwnd, question.c_str(), u"Delete", MB_YESNO | MB_ICONQUESTION) != IDYES) {
                operation->fAnyOperationsAborted = TRUE;
                return 0;
            }
        }
        for (const fs::path& file : files) {
            std::error_code error;
            // Asks about the entry itself, so a link whose target is gone can still be deleted. A
            // path that doesn't exist counts as a failure.
            bool done = fs::exists(fs::symlink_status(file, error));
            if (done && keeps)
                done = host::MoveToTrash(paths::FromNative(file.native()));
            else if (done)
                done = fs::remove_all(file, error) != std::uintmax_t(-1) && !error;
            if (!done) {
                failed = &file;
                reason = error;
            }
        }
        return answer();
    }
    const fs::path folder = paths::ToNative(operation->pTo ? operation->pTo : u"");
    std::error_code error;
    // An unknown function and a missing or null destination end here, before any file is touched.
    if ((operation->wFunc != FO_COPY && operation->wFunc != FO_MOVE) || !fs::is_directory(folder, error))
        return NoPaths;
    for (const fs::path& file : files) {
        error = PutInto(file, folder, operation->wFunc == FO_MOVE, operation->fFlags & FOF_RENAMEONCOLLISION);
        if (error) {
            failed = &file;
            reason = error;
        }
    }
    return answer();
}

// --- Clipboard

namespace platform::shell
{

// Offers the same files in three forms. For /a and /b, cut, the first holds "cut" and then one URI
// a line, the second the URIs with "\r\n" after each, and the third the plain paths with a line
// break between them. Only the first says whether the files are to be moved.
void CopyFiles(const std::vector<std::u16string>& paths, bool cuts)
{
    std::string copied = cuts ? "cut" : "copy", uris, text;
    for (const std::u16string& path : paths) {
        copied += "\n" + UriOfFile(path);
        uris += UriOfFile(path) + "\r\n";
        text += (text.empty() ? "" : "\n") + paths::ToNative(path);
    }
    if (OpenClipboard(nullptr)) { // what this program had on it goes
        EmptyClipboard();
        CloseClipboard();
    }
    auto item = [](const char* type, const std::string& data) {
        return host::DataItem{type, {data.begin(), data.end()}};
    };
    host::SetClipboard({item(CopiedFilesType, copied), item(UriListType, uris), item("text/plain", text)});
}

// Looks at the types alone and not at the data, so PasteFiles can still find no file and return
// false.
bool CanPaste()
{
    std::vector<std::string> types = host::ClipboardTypes();
    return std::ranges::find(types, UriListType) != types.end() ||
           std::ranges::find(types, CopiedFilesType) != types.end();
}

bool PasteFiles(HWND window, const std::u16string& folder)
{
    std::vector<std::string> lines = LinesOf(host::ClipboardData(CopiedFilesType));
    // Must be read before lines may be replaced by the plain URI list, which has no such word in
    // front.
    bool cuts = lines.front() == "cut";
    // The first line is the word, so fewer than two lines means there are no files in this form.
    if (lines.size() < 2)
        lines = LinesOf(host::ClipboardData(UriListType));
    std::u16string files;
    for (const std::string& line : lines)
        if (std::string path = FileOfUri(line); !path.empty())
            files += paths::FromNative(path) + u'\0';
    if (files.empty())
        return false;
    SHFILEOPSTRUCT operation{};
    operation.hwnd = window;
    operation.wFunc = cuts ? FO_MOVE : FO_COPY;
    operation.pFrom = files.c_str();
    operation.pTo = folder.c_str();
    // Copying into the folder the files come from thus gives "name (copy)" instead of an error.
    operation.fFlags = FOF_RENAMEONCOLLISION;
    bool done = SHFileOperationW(&operation) == 0;
    // Files that were cut can be pasted once, since their old paths are gone afterwards. After a
    // failure the clipboard stays as it is.
    if (cuts && done)
        host::SetClipboard({});
    return done;
}

}

// --- Opening

HINSTANCE ShellExecuteW(HWND, LPCWSTR verb, LPCWSTR file, LPCWSTR, LPCWSTR folder, int)
{
    // Done has no meaning beyond being above 32, the limit OpenFile and ShellExecuteExW test
    // against.
    constexpr ULONG_PTR NotFound = 2, NoProgram = 31, Done = 42;
    auto answer = [](ULONG_PTR code) { return reinterpret_cast<HINSTANCE>(code); };
    std::u16string target = file ? file : u"", wanted = verb ? verb : u"open";
    if (target.empty() || (wanted != u"open" && wanted != u"explore"))
        return answer(NoProgram);
    std::u16string start = target.substr(0, 8);
    for (char16_t& letter : start)
        letter = letter >= u'A' && letter <= u'Z' ? char16_t(letter + 32) : letter;
    bool isLink = false;
    for (std::u16string_view scheme : {u"http://", u"https://", u"ftp://", u"mailto:"})
        isLink = isLink || start.starts_with(scheme);
    if (!isLink) {
        // A relative path is taken from the given folder; without one, fs::absolute takes it from
        // the current directory.
        if (!paths::IsAbsolute(target) && folder && *folder)
            target = paths::Join(folder, target);
        std::error_code error;
        fs::path path = fs::absolute(paths::ToNative(target), error);
        if (error || !fs::exists(path, error))
            return answer(NotFound);
        target = paths::FromNative(path.native());
    }
    return answer(host::OpenWithDesktop(target) ? Done : NoProgram);
}

bool shell::OpenFile(HWND window, const std::u16string& path)
{
    constexpr ULONG_PTR NotFound = 2, LastFailure = 32;
    // A null verb means "open" to ShellExecuteW.
    const auto answer = ULONG_PTR(ShellExecuteW(window, nullptr, path.c_str(), nullptr, nullptr, SW_SHOWNORMAL));
    if (answer > LastFailure)
        return true;
    Report(window, paths::ToNative(path), u"opened",
           answer == NotFound ? std::make_error_code(std::errc::no_such_file_or_directory).message()
                              : "No program for it was found");
    return false;
}

BOOL ShellExecuteExW(SHELLEXECUTEINFO* info)
{
    constexpr ULONG_PTR LastFailure = 32;
    if (!info)
        return FALSE;
    // The desktop does the opening, so there is no process handle to hand back, and callers must
    // expect null.
    info->hProcess = nullptr;
    info->hInstApp =
        ShellExecuteW(info->hwnd, info->lpVerb, info->lpFile, info->lpParameters, info->lpDirectory, info->nShow);
    if (ULONG_PTR(info->hInstApp) > LastFailure)
        return TRUE;
    // Stands for every failure of the call above; hInstApp still tells a missing file from a
    // missing program.
    SetLastError(ERROR_FILE_NOT_FOUND);
    return FALSE;
}

// Returns the length without the null when the path fits, the size needed with the null when it
// doesn't, and 0 when nothing is found. "/usr/bin/ls" has 11 letters: a length of 12 gives 11, a
// length of 11 gives 12 and writes nothing.
DWORD SearchPathW(LPCWSTR path, LPCWSTR file, LPCWSTR extension, DWORD length, LPWSTR result, LPWSTR* fileName)
{
    std::u16string name = file ? file : u"";
    if (name.empty())
        return 0;
    // A dot anywhere in the name counts as an extension, and then none is added.
    if (extension && name.find(u'.') == std::u16string::npos)
        name += extension;
    const char* usual = std::getenv("PATH");
    std::string folders = path ? paths::ToNative(path) : usual ? usual : "/usr/local/bin:/usr/bin:/bin";
    for (size_t start = 0; start <= folders.size();) {
        size_t end = std::min(folders.find(':', start), folders.size());
        // If name is absolute, the / operator drops the folder, and the name itself is tested.
        fs::path found = fs::path(folders.substr(start, end - start)) / paths::ToNative(name);
        start = end + 1;
        std::error_code error;
        // An empty piece, as in "/bin::/usr/bin", makes a relative path and is skipped. The file
        // has to be executable only when PATH or its substitute is searched, not when the caller
        // gave the folders.
        if (!found.is_absolute() || !fs::is_regular_file(found, error) || (!path && access(found.c_str(), X_OK)))
            continue;
        std::u16string whole = paths::FromNative(found.native());
        if (whole.size() >= length)
            return DWORD(whole.size()) + 1;
        result[whole.copy(result, whole.size())] = 0;
        // Points into the caller's buffer, just behind the last slash.
        if (fileName)
            *fileName = result + whole.rfind(u'/') + 1;
        return DWORD(whole.size());
    }
    return 0;
}

namespace platform
{

// Splits the arguments at blanks outside quotes. A backslash counts only before a quote or another
// backslash: a "b c" d\"e gives three arguments, a, b c and d"e. Null arguments give an empty
// list.
bool StartProgram(LPCWSTR program, LPCWSTR arguments, LPCWSTR folder)
{
    std::vector<std::u16string> list;
    bool isInside = false, isQuoted = false;
    for (const char16_t* next = arguments; next && *next; ++next) {
        bool isEscaped = *next == u'\\' && (next[1] == u'"' || next[1] == u'\\');
        if (*next == u'"') {
            isQuoted = !isQuoted;
        } else if ((*next == u' ' || *next == u'\t') && !isQuoted) {
            isInside = false;
            continue;
        }
        // A quote opens an argument too, so "" passes an empty one instead of vanishing.
        if (!isInside)
            list.emplace_back();
        isInside = true;
        if (isEscaped)
            ++next;
        if (isEscaped || *next != u'"')
            list.back() += *next;
    }
    return host::StartProgram(program, list, folder ? folder : u"");
}

bool GetFileStatus(std::u16string_view path, FileStatus& status)
{
    struct stat found {
    };
    // stat follows links, so a link gives the values of its target, and one without a target
    // fails. On failure status is left as it was.
    if (stat(paths::ToNative(path).c_str(), &found))
        return false;
    status = {std::uint64_t(found.st_size), found.st_mtime, S_ISDIR(found.st_mode)};
    return true;
}

std::u16string TargetOfLink(std::u16string_view path)
{
    fs::path native = paths::ToNative(path);
    std::error_code error;
    if (fs::is_symlink(native, error)) {
        // Follows a chain of links to its end, and still gives a path where the last target
        // doesn't exist.
        fs::path target = fs::weakly_canonical(native, error);
        return error ? std::u16string() : paths::FromNative(target.native());
    }
    if (native.extension() != ".desktop")
        return {};
    std::ifstream file(native);
    bool isLink = false, isEntry = false;
    std::string line, target;
    while (std::getline(file, line)) {
        // Keys count only below the [Desktop Entry] heading; any other heading switches them off
        // again.
        if (line.starts_with('['))
            isEntry = line.starts_with("[Desktop Entry]");
        else if (isEntry && line.starts_with("Type=Link"))
            isLink = true;
        else if (isEntry && line.starts_with("URL="))
            target = line.substr(4);
    }
    // Decided after the whole file is read, so Type and URL may come in either order. A URL may
    // also be a bare path beginning with a slash.
    std::string found = target.starts_with('/') ? target : FileOfUri(target);
    return isLink ? paths::FromNative(found) : std::u16string();
}

}

// --- The library, for those who look its functions up

static const ModuleFunctions shellFunctions(u"shell32.dll",
                                            {{"ILFindLastID", &ILFindLastID},
                                             {"ILIsEqual", &ILIsEqual},
                                             {"SHChangeNotifyRegister", &SHChangeNotifyRegister},
                                             {"SHChangeNotifyDeregister", &SHChangeNotifyDeregister},
                                             {"SHChangeNotification_Lock", &SHChangeNotification_Lock},
                                             {"SHChangeNotification_Unlock", &SHChangeNotification_Unlock},
                                             {"SHCreateItemFromIDList", &SHCreateItemFromIDList},
                                             {"SHGetFileInfoW", &SHGetFileInfoW},
                                             {"SHGetImageList", &SHGetImageList}});
