#pragma once
// Files on disk and in memory, and the one safe way to replace a user's file.

#include <functional>
#include <utility>

#include "platform/base/Exceptions.h"
#include "platform/base/Memory.h"

class CFile : public CObject
{
    DECLARE_DYNAMIC(CFile)
public:
    enum OpenFlags : UINT {
        modeRead = 0,
        modeWrite = 1,
        modeReadWrite = 2,
        shareCompat = 0,
        shareExclusive = 0x10,
        shareDenyWrite = 0x20,
        shareDenyRead = 0x30,
        shareDenyNone = 0x40,
        modeNoInherit = 0x80,
        modeCreate = 0x1000,
        modeNoTruncate = 0x2000,
        typeText = 0x4000,
        typeBinary = 0x8000
    };
    enum Attribute { normal = 0, readOnly = 1, hidden = 2, system = 4, volume = 8, directory = 0x10, archive = 0x20 };
    enum SeekPosition { begin, current, end };
    static constexpr INT_PTR hFileNull = -1;

    CFile() = default;
    CFile(LPCWSTR fileName, UINT openFlags);
    // Works on a descriptor that stays its owner's.
    explicit CFile(INT_PTR file) : m_hFile(file) {}
    ~CFile() override;

    operator INT_PTR() const { return m_hFile; }

    virtual BOOL Open(LPCWSTR fileName, UINT openFlags, CFileException* error = nullptr);
    virtual void Close();
    virtual void Abort();
    virtual UINT Read(void* buffer, UINT count);
    virtual void Write(const void* buffer, UINT count);
    virtual void Flush();
    virtual ULONGLONG Seek(LONGLONG offset, UINT from);
    virtual void SetLength(ULONGLONG length);
    virtual ULONGLONG GetLength() const;
    virtual ULONGLONG GetPosition() const;
    virtual void LockRange(ULONGLONG position, ULONGLONG count);
    virtual void UnlockRange(ULONGLONG position, ULONGLONG count);
    virtual CFile* Duplicate() const;
    ULONGLONG SeekToEnd() { return Seek(0, end); }
    void SeekToBegin() { Seek(0, begin); }

    virtual CString GetFilePath() const { return m_strFileName; }
    virtual CString GetFileName() const;
    virtual CString GetFileTitle() const;
    virtual void SetFilePath(LPCWSTR path) { m_strFileName = path; }

    static void Rename(LPCWSTR oldName, LPCWSTR newName);
    static void Remove(LPCWSTR fileName);

    INT_PTR m_hFile = hFileNull; // the descriptor

protected:
    [[noreturn]] void ThrowError(int error) const;

    CString m_strFileName;
    BOOL m_bCloseOnDelete = FALSE;
};

// A file in memory, which grows in steps; with 0 it keeps the size of its buffer.
class CMemFile : public CFile
{
    DECLARE_DYNAMIC(CMemFile)
public:
    explicit CMemFile(UINT growBytes = 1024) : m_nGrowBytes(growBytes) {}
    CMemFile(BYTE* buffer, UINT size, UINT growBytes = 0) { Attach(buffer, size, growBytes); }
    ~CMemFile() override;

    // The buffer stays the caller's; one that may grow comes from malloc. A growth of 0 makes it the file's content.
    void Attach(BYTE* buffer, UINT size, UINT growBytes = 0);
    // Hands the buffer over; to be freed with free().
    BYTE* Detach();

    BOOL Open(LPCWSTR fileName, UINT openFlags, CFileException* error = nullptr) override;
    void Close() override;
    void Abort() override { Close(); }
    UINT Read(void* buffer, UINT count) override;
    void Write(const void* buffer, UINT count) override;
    void Flush() override {}
    ULONGLONG Seek(LONGLONG offset, UINT from) override;
    void SetLength(ULONGLONG length) override;
    ULONGLONG GetLength() const override { return m_nFileSize; }
    ULONGLONG GetPosition() const override { return m_nPosition; }
    void LockRange(ULONGLONG position, ULONGLONG count) override;
    void UnlockRange(ULONGLONG position, ULONGLONG count) override;
    CFile* Duplicate() const override;

protected:
    virtual BYTE* Alloc(SIZE_T size);
    virtual BYTE* Realloc(BYTE* memory, SIZE_T size);
    virtual void Free(BYTE* memory);
    void GrowFile(SIZE_T length);

    UINT m_nGrowBytes = 0;
    SIZE_T m_nPosition = 0;
    SIZE_T m_nBufferSize = 0;
    SIZE_T m_nFileSize = 0;
    BYTE* m_lpBuffer = nullptr;
    BOOL m_bAutoDelete = TRUE;
};

// The same in global memory, as clipboard and drag data want it.
class CSharedFile : public CMemFile
{
    DECLARE_DYNAMIC(CSharedFile)
public:
    explicit CSharedFile(UINT allocFlags = GMEM_DDESHARE | GMEM_MOVEABLE, UINT growBytes = 4096)
        : CMemFile(growBytes), m_nAllocFlags(allocFlags)
    {
    }
    ~CSharedFile() override;
    // The memory becomes the file's and is freed with it.
    void SetHandle(HGLOBAL memory, BOOL allowGrow = TRUE);
    HGLOBAL Detach();

protected:
    BYTE* Alloc(SIZE_T size) override;
    BYTE* Realloc(BYTE* memory, SIZE_T size) override;
    void Free(BYTE* memory) override;

    UINT m_nAllocFlags;
    HGLOBAL m_hGlobalMemory = nullptr;
    BOOL m_bAllowGrow = TRUE;
};

// Lines of text, which end in CR LF in the file and in LF in memory, unless opened with typeBinary.
class CStdioFile : public CFile
{
    DECLARE_DYNAMIC(CStdioFile)
public:
    enum class Encoding { Ansi, Utf8 };

    // A new file in UTF-8 begins with a byte-order mark. When reading, the mark decides and is skipped.
    explicit CStdioFile(Encoding encoding = Encoding::Ansi) : m_encoding(encoding) {}
    CStdioFile(LPCWSTR fileName, UINT openFlags, Encoding encoding = Encoding::Ansi);
    ~CStdioFile() override;

    BOOL Open(LPCWSTR fileName, UINT openFlags, CFileException* error = nullptr) override;
    void Close() override;
    void Abort() override;
    void Flush() override;
    ULONGLONG Seek(LONGLONG offset, UINT from) override;

    virtual BOOL ReadString(CString& line); // without the line's end
    virtual void WriteString(LPCWSTR text);

private:
    Encoding m_encoding;
    bool m_translate = true;
    std::string m_ahead; // read from the file; handed out up to m_next
    size_t m_next = 0;
    std::string m_pending; // to be written
};

namespace platform
{

// Replaces a file in one step: writes a new one beside it, lets `check` read that back, then renames it.
// Throws a CFileException, or what the functions throw, with the old file untouched. The new file takes
// over the old one's rights; a link stays a link.
void ReplaceFile(const CString& path, const std::function<void(CFile&)>& write,
                 const std::function<bool(CFile&)>& check = nullptr);

// Whole files at once, for texts and settings. A size beyond the limit throws.
std::string ReadWholeFile(const CString& path, size_t limit = 256 * 1024 * 1024);
void ReplaceFile(const CString& path, std::string_view content);

}
