/*
 * Implements CFile on top of POSIX descriptors, and with it the replacing and reading of whole
 * files. Opening turns the flags into an open call and an advisory lock, and errno values leave as
 * CFileException causes. ReplaceFile lets a callback write a new file beside the old one, syncs
 * and checks it, and then renames it over the old name. Where the folder refuses that, the content
 * is copied into the existing file instead. Until one of these last steps, the old content is
 * untouched.
 */
#include "platform/base/File.h"

#include <algorithm>
#include <cerrno>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include "platform/system/Paths.h"

IMPLEMENT_DYNAMIC(CFile, CObject)

namespace
{

// Locks between openings, as far as the file system knows them: whoever shares takes part, the others are alone.
int LockFor(UINT openFlags)
{
    bool writes = (openFlags & 3) != CFile::modeRead;
    // The sharing mode sits in the bits of 0x70. With shareDenyWrite two readers both get a shared
    // lock, while a writer asks for an exclusive one and fails as long as a reader is there.
    switch (openFlags & 0x70) {
    case CFile::shareExclusive: return LOCK_EX;
    case CFile::shareCompat:
    case CFile::shareDenyWrite: return writes ? LOCK_EX : LOCK_SH;
    default: return LOCK_SH;
    }
}

// The errno value of a failure, or 0.
int OpenDescriptor(const CString& path, UINT openFlags, int* descriptor)
{
    // Indexed by the two access bits; the fourth entry keeps the value 3 inside the table.
    constexpr int Access[] = {O_RDONLY, O_WRONLY, O_RDWR, O_RDWR};
    bool writes = (openFlags & 3) != CFile::modeRead;
    // The system's administrator may open anything, so the attribute has to be looked at.
    DWORD attributes = GetFileAttributesW(path);
    // A missing file reports INVALID_FILE_ATTRIBUTES, which has every bit set and would look
    // read-only without the comparison.
    if (writes && attributes != INVALID_FILE_ATTRIBUTES && (attributes & FILE_ATTRIBUTE_READONLY))
        return EACCES;

    // Without O_NONBLOCK a pipe would keep us waiting for its other end.
    int flags = Access[openFlags & 3] | O_CLOEXEC | O_NONBLOCK | (openFlags & CFile::modeCreate ? O_CREAT : 0);
    // O_TRUNC is left out on purpose: the content may go only once the lock is held. The process's
    // umask reduces the 0666 of a new file.
    int file = open(platform::paths::ToNative({path.GetString(), size_t(path.GetLength())}).c_str(), flags, 0666);
    if (file < 0)
        return errno;
    struct stat status {
    };
    // The order counts: truncating comes last, so a file locked by another opening fails with
    // EBUSY and keeps its content. Other failures of flock are passed over, which lets file
    // systems without locks work.
    int error = 0;
    if (fstat(file, &status) != 0)
        error = errno;
    else if (S_ISDIR(status.st_mode))
        error = EISDIR;
    else if (flock(file, LockFor(openFlags) | LOCK_NB) != 0 && errno == EWOULDBLOCK)
        error = EBUSY;
    else if ((openFlags & CFile::modeCreate) && !(openFlags & CFile::modeNoTruncate) && S_ISREG(status.st_mode) &&
             ftruncate(file, 0) != 0)
        error = errno;
    // Only the opening had to be non-blocking; later reads and writes should wait for their data.
    fcntl(file, F_SETFL, fcntl(file, F_GETFL) & ~O_NONBLOCK);
    // Closing also gives up the lock. The failure was saved in error before, as these calls may
    // change errno.
    if (error)
        close(file);
    else
        *descriptor = file;
    return error;
}

}

CFile::CFile(LPCWSTR fileName, UINT openFlags)
{
    // Collects the details on the stack; what is thrown is a new heap object, since catchers
    // expect a pointer they can Delete().
    CFileException error;
    if (!CFile::Open(fileName, openFlags, &error))
        AfxThrowFileException(error.m_cause, error.m_lOsError, error.m_strFileName);
}

CFile::~CFile()
{
    // A failing close goes unnoticed here, because a destructor must not throw. Call Close() first
    // where the outcome matters.
    if (m_hFile != hFileNull && m_bCloseOnDelete)
        close(int(m_hFile));
}

void CFile::ThrowError(int error) const
{
    CFileException::ThrowErrno(error, m_strFileName);
}

BOOL CFile::Open(LPCWSTR fileName, UINT openFlags, CFileException* error)
{
    // Closing the previous file can throw, while a failure of the opening itself comes back as
    // FALSE with the details in error.
    if (m_hFile != hFileNull)
        CFile::Close();
    CString path = fileName;
    int descriptor = -1;
    int failure = path.IsEmpty() ? ENOENT : OpenDescriptor(path, openFlags, &descriptor);
    if (failure) {
        if (error) {
            error->m_lOsError = LONG(platform::ErrorFromErrno(failure));
            error->m_cause = CFileException::ErrnoToException(failure);
            error->m_strFileName = path;
        }
        return FALSE;
    }
    WCHAR fullPath[4096];
    // The call returns 0 on failure and the needed size when the buffer is too small. So a length
    // of 4095 is a complete path, and from 4096 on the path is kept as it was given.
    DWORD length = GetFullPathNameW(path, std::size(fullPath), fullPath, nullptr);
    m_strFileName = length && length < std::size(fullPath) ? CString(fullPath) : path;
    m_hFile = descriptor;
    m_bCloseOnDelete = TRUE;
    return TRUE;
}

void CFile::Close()
{
    if (m_hFile == hFileNull)
        return;
    // The member is reset before the result is looked at, so that after an exception the
    // destructor doesn't close the same number again. After EINTR, Linux has already released the
    // descriptor, and a second try could hit another file.
    int result = close(int(std::exchange(m_hFile, hFileNull)));
    // Some file systems tell only now that the disk is full.
    if (result != 0 && errno != EINTR)
        ThrowError(errno);
}

void CFile::Abort()
{
    // Unlike Close(), this drops the result and doesn't throw.
    if (m_hFile != hFileNull)
        close(int(std::exchange(m_hFile, hFileNull)));
}

UINT CFile::Read(void* buffer, UINT count)
{
    UINT done = 0;
    // Goes on after a short read, so a result below count means the end was reached. With count
    // 100 and 60 bytes left, the first round gets 60, the second 0, and 60 is returned.
    while (done < count) {
        ssize_t read = ::read(int(m_hFile), static_cast<char*>(buffer) + done, count - done);
        if (read < 0 && errno != EINTR)
            ThrowError(errno);
        if (read == 0)
            break;
        // An interrupted read gives -1, which counts as 0 bytes, and the loop tries again.
        done += UINT(std::max<ssize_t>(read, 0));
    }
    return done;
}

void CFile::Write(const void* buffer, UINT count)
{
    // The system may take only part of the data, so the loop continues behind what was accepted.
    for (UINT done = 0; done < count;) {
        ssize_t written = write(int(m_hFile), static_cast<const char*>(buffer) + done, count - done);
        if (written < 0 && errno != EINTR)
            ThrowError(errno);
        done += UINT(std::max<ssize_t>(written, 0));
    }
}

void CFile::Flush()
{
    // EINVAL comes from things that can't be synced, such as pipes, and EROFS from read-only file
    // systems; neither means lost data.
    if (m_hFile != hFileNull && fsync(int(m_hFile)) != 0 && errno != EINVAL && errno != EROFS)
        ThrowError(errno);
}

ULONGLONG CFile::Seek(LONGLONG offset, UINT from)
{
    // The remainder keeps the index inside the table whatever value is passed.
    constexpr int Origins[] = {SEEK_SET, SEEK_CUR, SEEK_END};
    off_t position = lseek(int(m_hFile), offset, Origins[from % 3]);
    if (position < 0)
        ThrowError(errno);
    return ULONGLONG(position);
}

void CFile::SetLength(ULONGLONG length)
{
    if (ftruncate(int(m_hFile), off_t(length)) != 0)
        ThrowError(errno);
    // ftruncate leaves the position where it was, so it is moved to the new end here.
    Seek(LONGLONG(length), begin);
}

ULONGLONG CFile::GetLength() const
{
    struct stat status;
    if (fstat(int(m_hFile), &status) != 0)
        ThrowError(errno);
    return ULONGLONG(status.st_size);
}

ULONGLONG CFile::GetPosition() const
{
    off_t position = lseek(int(m_hFile), 0, SEEK_CUR);
    if (position < 0)
        ThrowError(errno);
    return ULONGLONG(position);
}

void CFile::LockRange(ULONGLONG position, ULONGLONG count)
{
    // A count of 0 locks up to the end of the file, however far it grows. The last field, the
    // process id, has to be 0 for this kind of lock.
    struct flock range {
        F_WRLCK, SEEK_SET, off_t(position), off_t(count), 0
    };
    // The lock belongs to the opening and not to the process, so two openings in one program
    // exclude each other. The call doesn't wait, and any failure is reported as a lock violation.
    if (fcntl(int(m_hFile), F_OFD_SETLK, &range) != 0)
        AfxThrowFileException(CFileException::lockViolation, LONG(ERROR_LOCK_VIOLATION), m_strFileName);
}

void CFile::UnlockRange(ULONGLONG position, ULONGLONG count)
{
    struct flock range {
        F_UNLCK, SEEK_SET, off_t(position), off_t(count), 0
    };
    if (fcntl(int(m_hFile), F_OFD_SETLK, &range) != 0)
        ThrowError(errno);
}

CFile* CFile::Duplicate() const
{
    // Both descriptors stand for the same opening: they share the position and the locks, and a
    // Seek on one moves the other. The caller owns the returned object.
    int descriptor = fcntl(int(m_hFile), F_DUPFD_CLOEXEC, 0);
    if (descriptor < 0)
        ThrowError(errno);
    auto file = new CFile(INT_PTR(descriptor));
    file->m_strFileName = m_strFileName;
    file->m_bCloseOnDelete = TRUE;
    return file;
}

CString CFile::GetFileName() const
{
    // Without a slash ReverseFind gives -1 and the whole name is returned. In "/tmp/a.txt" the
    // last slash is at 4, so the name starts at 5.
    return m_strFileName.Mid(m_strFileName.ReverseFind(u'/') + 1);
}

CString CFile::GetFileTitle() const
{
    return GetFileName();
}

void CFile::Rename(LPCWSTR oldName, LPCWSTR newName)
{
    if (!MoveFileW(oldName, newName))
        CFileException::ThrowOsError(LONG(GetLastError()), oldName);
}

void CFile::Remove(LPCWSTR fileName)
{
    if (!DeleteFileW(fileName))
        CFileException::ThrowOsError(LONG(GetLastError()), fileName);
}

namespace
{

// The new file beside the old one, gone again unless it was kept.
struct NewFile {
    // Empty means there is nothing to remove, either because no named file was made or because it
    // was renamed into place.
    std::string path;
    int descriptor = -1;

    ~NewFile()
    {
        if (descriptor >= 0)
            close(descriptor);
        if (!path.empty())
            unlink(path.c_str());
    }
};

void TakeOverRights(int descriptor, const std::string& oldPath)
{
    struct stat status;
    if (stat(oldPath.c_str(), &status) != 0) {
        // The umask can be read only by setting it, hence the two calls. mkostemp creates files
        // with 0600, so a new file gets its usual rights here: a mask of 022 gives 0644.
        mode_t mask = umask(0);
        umask(mask);
        fchmod(descriptor, 0666 & ~mask);
        return;
    }
    // Only an administrator may give a file away; for the others the new file is theirs.
    if (fchown(descriptor, status.st_uid, status.st_gid) != 0 && fchown(descriptor, uid_t(-1), status.st_gid) != 0)
        status.st_mode &= ~mode_t(S_ISUID | S_ISGID);
    // Comes after fchown, which may clear the set-user and set-group bits. Those bits were dropped
    // above if neither owner nor group could be taken over, as they would then lend the wrong
    // account's rights.
    fchmod(descriptor, status.st_mode & 07777);
}

bool IsRefusal(int error)
{
    // These errors can come from the folder alone, so writing into the existing file may still
    // succeed.
    return error == EACCES || error == EPERM || error == EBUSY;
}

// In a folder where the user may change a file but not replace it. Its space is there before the old content goes.
void WriteInPlace(CFile& content, const CString& path)
{
    // Without modeCreate, opening neither creates nor truncates, so the old content is still there
    // while space is reserved.
    CFile file(path, CFile::modeWrite | CFile::shareDenyNone);
    ULONGLONG oldLength = file.GetLength(), length = content.GetLength();
    // posix_fallocate returns its error instead of setting errno. Growing from 100 to 250 bytes
    // reserves 150 from offset 100 on.
    int error = length <= oldLength ? 0 : posix_fallocate(int(file), off_t(oldLength), off_t(length - oldLength));
    if (error) {
        // Takes back whatever growth was achieved before the failure; the old bytes have not been
        // touched yet.
        file.SetLength(oldLength);
        CFileException::ThrowErrno(error, path);
    }
    content.SeekToBegin();
    char buffer[16384];
    while (UINT read = content.Read(buffer, sizeof buffer))
        file.Write(buffer, read);
    // Cuts off the rest of the old content when the new one is shorter.
    file.SetLength(length);
    file.Flush();
    // Closed explicitly so that a late error is thrown rather than lost in the destructor.
    file.Close();
}

}

void platform::ReplaceFile(const CString& path, const std::function<void(CFile&)>& write,
                           const std::function<bool(CFile&)>& check)
{
    DWORD attributes = GetFileAttributesW(path);
    bool exists = attributes != INVALID_FILE_ATTRIBUTES;
    // A missing file is fine and will be created; only an empty path, a read-only file or a
    // directory is turned away.
    if (path.IsEmpty() || (exists && (attributes & (FILE_ATTRIBUTE_READONLY | FILE_ATTRIBUTE_DIRECTORY))))
        CFileException::ThrowErrno(path.IsEmpty() ? ENOENT : EACCES, path);
    // A link's target is replaced, not the link.
    std::u16string target = paths::Canonical({path.GetString(), size_t(path.GetLength())});
    std::string targetPath = paths::ToNative(target);
    // In a folder of one's own another's file could be replaced, too, whatever its rights say.
    if (exists && faccessat(AT_FDCWD, targetPath.c_str(), W_OK, AT_EACCESS) != 0)
        CFileException::ThrowErrno(errno, path);
    struct stat status;
    if (exists && stat(targetPath.c_str(), &status) == 0 && !S_ISREG(status.st_mode))
        CFileException::ThrowErrno(EACCES, path); // a device or a pipe would be gone

    NewFile fresh;
    // The new file must be in the target's folder, because rename can't cross file systems.
    // mkostemp replaces the X's in this string with the name it chose.
    std::string pattern = paths::ToNative(paths::Join(paths::FolderOf(target), u".new-XXXXXX"));
    fresh.descriptor = mkostemp(pattern.data(), O_CLOEXEC);
    // The path is set only on success. If the folder refuses a new file but the old one exists,
    // the content is gathered in memory instead, and the path stays empty as the sign for that.
    if (fresh.descriptor >= 0)
        fresh.path = pattern;
    else if (int error = errno;
             !exists || !IsRefusal(error) || (fresh.descriptor = memfd_create("new", MFD_CLOEXEC)) < 0)
        CFileException::ThrowErrno(error, path);

    CFile file{INT_PTR(fresh.descriptor)};
    // Errors while writing then name the file the user knows, not the temporary one.
    file.SetFilePath(path);
    // If this throws, the destructor of fresh removes the new file and the old one stays as it
    // was. The callback must leave the file open, since the sync and the check use the same
    // descriptor.
    write(file);
    // Must come before the rename, or a crash could leave the name pointing at incomplete content.
    if (fsync(fresh.descriptor) != 0 && errno != EINVAL)
        CFileException::ThrowErrno(errno, path);
    if (check) {
        file.SeekToBegin();
        if (!check(file))
            AfxThrowFileException(CFileException::genericException, -1, path);
    }
    if (fresh.path.empty())
        return WriteInPlace(file, path);
    // Done before the rename, so the file doesn't appear under its final name with the narrow
    // rights of a temporary one.
    TakeOverRights(fresh.descriptor, targetPath);
    // Setting -1 keeps the destructor from closing it twice. An error that shows up at closing
    // still stops the replacement in time.
    if (close(std::exchange(fresh.descriptor, -1)) != 0)
        CFileException::ThrowErrno(errno, path);
    if (rename(fresh.path.c_str(), targetPath.c_str()) == 0) {
        fresh.path.clear();
        return;
    }
    // A folder may allow new files and yet forbid replacing someone else's, as one with the sticky
    // bit does; then the content is copied.
    if (!exists || !IsRefusal(errno))
        CFileException::ThrowErrno(errno, path);
    fresh.descriptor = open(fresh.path.c_str(), O_RDONLY | O_CLOEXEC);
    CFile written{INT_PTR(fresh.descriptor)};
    // The temporary file remains until the copy has ended, and fresh deletes it afterwards, also
    // on an exception.
    WriteInPlace(written, path);
}

void platform::ReplaceFile(const CString& path, std::string_view content)
{
    ReplaceFile(path, [content](CFile& file) {
        // Write() takes a UINT, so the cast below would cut a larger size and store only part of
        // the content.
        if (content.size() > UINT32_MAX)
            AfxThrowFileException(CFileException::diskFull);
        file.Write(content.data(), UINT(content.size()));
    });
}

std::string platform::ReadWholeFile(const CString& path, size_t limit)
{
    CFile file(path, CFile::modeRead | CFile::shareDenyNone);
    std::string content;
    // Not by the length: some files have none and yet a content.
    char buffer[16384];
    while (UINT read = file.Read(buffer, sizeof buffer)) {
        // Checked before appending, and the limit itself is still allowed. With a limit of 20000,
        // a first block of 16384 passes and a second of 5000 makes 21384 and throws.
        if (content.size() + read > limit)
            AfxThrowFileException(CFileException::genericException, -1, path);
        content.append(buffer, read);
    }
    return content;
}
