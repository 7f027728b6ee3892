/*
 * Stores values, strings and graphs of objects in a file through a buffer, and loads them again.
 * Classes and objects share one numbering in order of appearance, so a repeated object or class is
 * written as its number alone, and shared or circular pointers survive. Nothing in the data names
 * these numbers when they are assigned, so loading must go through the same steps in the same
 * order as storing. Lengths, numbers and nesting are checked while loading, before memory is
 * allocated or an entry is used. Written bytes reach the file only by Flush or Close, or when the
 * buffer is full.
 */
#include "platform/base/Archive.h"

#include <algorithm>
#include <cstring>
#include <exception>

#include "platform/system/DateTime.h"

namespace
{

constexpr WORD NullTag = 0;
constexpr WORD NewClassTag = 0xFFFF;
constexpr WORD ClassTag = 0x8000;
constexpr WORD BigTag = 0x7FFF; // the number follows with 32 bits
constexpr DWORD BigClassTag = 0x80000000;
constexpr DWORD MostNumbers = 0x3FFFFFFE;
constexpr int DeepestNesting = 5000; // a made-up file must not run us out of stack
constexpr size_t LongestClassName = 63;

}

// The buffer has at least 128 bytes, so a request for 100 gives 128. The table for loading starts
// with one empty entry, which makes number 0 the null object and 1 the first real number. The
// count of exceptions is kept for the destructor.
CArchive::CArchive(CFile* file, UINT mode, int bufferSize, void*)
    : m_strFileName(file->GetFilePath()), m_pFile(file), m_nMode(mode), m_bufferSize(size_t(std::max(bufferSize, 128))),
      m_loaded(1), m_exceptions(std::uncaught_exceptions())
{
}

// May throw, because Close writes the rest of the buffer and a failure there would otherwise go
// unnoticed.
CArchive::~CArchive() noexcept(false)
{
    if (!m_pFile || (m_nMode & bNoFlushOnDelete))
        return;
    try {
        Close();
    } catch (CException* exception) {
        // An equal count means that no exception has begun since construction, so this one may
        // leave. If the archive is being destroyed by another exception, a second one would
        // terminate the program, so it is dropped.
        if (std::uncaught_exceptions() == m_exceptions)
            throw;
        exception->Delete();
    }
}

void CArchive::Throw(int cause) const
{
    AfxThrowArchiveException(cause, m_strFileName);
}

UINT CArchive::GetObjectSchema()
{
    // The schema is handed out once: a second call within the same Serialize gets UINT(-1).
    return std::exchange(m_nObjectSchema, UINT(-1));
}

bool CArchive::Fill()
{
    m_buffer.resize(m_bufferSize);
    m_next = 0;
    // Shrinks the buffer to what really came, so its size marks the end of valid data. Empty means
    // the end of the file.
    m_buffer.resize(m_pFile->Read(m_buffer.data(), UINT(m_bufferSize)));
    return !m_buffer.empty();
}

UINT CArchive::Read(void* buffer, UINT count)
{
    if (!IsLoading())
        Throw(CArchiveException::writeOnly);
    auto target = static_cast<BYTE*>(buffer);
    UINT left = count;
    while (left) {
        if (m_next == m_buffer.size()) {
            // The buffer is used up here, so a large rest can go straight to the target. With a
            // buffer of 4096 that still holds 100 bytes, a read of 5000 copies the 100 and takes
            // 4900 directly from the file.
            if (left >= m_bufferSize)
                return count - left + m_pFile->Read(target, left);
            if (!Fill())
                break;
        }
        size_t part = std::min<size_t>(left, m_buffer.size() - m_next);
        std::memcpy(target, m_buffer.data() + m_next, part);
        m_next += part;
        target += part;
        left -= UINT(part);
    }
    return count - left;
}

void CArchive::ReadExactly(void* buffer, size_t count)
{
    auto target = static_cast<BYTE*>(buffer);
    while (count) {
        // Read counts with UINT, so larger amounts go in pieces of 1 GB.
        UINT part = UINT(std::min<size_t>(count, 0x40000000));
        if (Read(target, part) != part)
            Throw(CArchiveException::endOfFile);
        target += part;
        count -= part;
    }
}

void CArchive::Write(const void* buffer, UINT count)
{
    if (IsLoading())
        Throw(CArchiveException::readOnly);
    if (!count)
        return;
    // Flushing first keeps the order of bytes, also for a large block that then bypasses the
    // buffer.
    if (m_buffer.size() + count > m_bufferSize)
        Flush();
    if (count >= m_bufferSize) {
        m_pFile->Write(buffer, count);
        return;
    }
    auto bytes = static_cast<const BYTE*>(buffer);
    m_buffer.insert(m_buffer.end(), bytes, bytes + count);
}

void CArchive::Flush()
{
    if (IsLoading()) {
        // The file stands where the archive has read to, so that others can go on there.
        if (m_next < m_buffer.size())
            m_pFile->Seek(-LONGLONG(m_buffer.size() - m_next), CFile::current);
    } else if (!m_buffer.empty()) {
        m_pFile->Write(m_buffer.data(), UINT(m_buffer.size()));
    }
    m_buffer.clear();
    m_next = 0;
}

// Only lets go of the file, which stays open for its owner. Afterwards the destructor has nothing
// left to do.
void CArchive::Close()
{
    if (m_pFile)
        Flush();
    m_pFile = nullptr;
}

// Drops unwritten bytes and, when loading, leaves the file where the last read took it, unlike
// Flush.
void CArchive::Abort()
{
    m_pFile = nullptr;
    m_buffer.clear();
    m_next = 0;
}

ULONGLONG CArchive::GetBytesLeft() const
{
    ULONGLONG length = m_pFile->GetLength(), position = m_pFile->GetPosition();
    // Adds the unread part of the buffer to the rest of the file, as the file's own position is
    // already past the buffer.
    return m_buffer.size() - m_next + (length > position ? length - position : 0);
}

// Writes neither a length nor a terminator, so ReadString finds the end only if the text brings
// its own line feed.
void CArchive::WriteString(LPCWSTR text)
{
    Write(text, UINT(wcslen(text) * sizeof(WCHAR)));
}

BOOL CArchive::ReadString(CString& line)
{
    std::u16string text;
    WCHAR unit;
    bool any = false;
    while (Read(&unit, sizeof unit) == sizeof unit) {
        any = true;
        if (unit == u'\n')
            break;
        text += unit;
    }
    // A carriage return goes only when a line feed followed it. An empty line returns TRUE with
    // empty text, and only the end of the data returns FALSE.
    if (any && unit == u'\n' && text.ends_with(u'\r'))
        text.pop_back();
    line = CString(text);
    return any;
}

DWORD CArchive::NextIndex()
{
    // When loading, the number is the next place in the table, so the caller has to append an
    // entry right after.
    size_t index = IsStoring() ? m_count++ : m_loaded.size();
    if (index > MostNumbers)
        Throw(CArchiveException::badIndex);
    return DWORD(index);
}

void CArchive::WriteTag(DWORD index, bool isClass)
{
    // Object 5 becomes 0x0005 and class 5 becomes 0x8005. Number 40000 doesn't fit, so it becomes
    // 0x7FFF followed by 0x00009C40, or 0x80009C40 for a class. The limit also keeps 0xFFFF free
    // for a new class.
    if (index < BigTag)
        *this << WORD(index | (isClass ? ClassTag : 0));
    else
        *this << BigTag << DWORD(index | (isClass ? BigClassTag : 0));
}

// Gives an object a number without storing its contents, so both directions must call it at the
// same point.
void CArchive::MapObject(const CObject* object)
{
    if (!object)
        return;
    DWORD index = NextIndex();
    if (IsStoring())
        m_stored[object] = index;
    else
        m_loaded.push_back({nullptr, 0, const_cast<CObject*>(object)});
}

void CArchive::WriteObject(const CObject* object)
{
    if (!object) {
        *this << NullTag;
        return;
    }
    // Objects are recognized by address, so they must stay alive until storing is done.
    if (auto found = m_stored.find(object); found != m_stored.end()) {
        WriteTag(found->second, false);
        return;
    }
    WriteClass(object->GetRuntimeClass());
    // Numbered before its contents, so that a pointer back to it from inside becomes a reference
    // and not an endless recursion.
    MapObject(object);
    const_cast<CObject*>(object)->Serialize(*this);
}

void CArchive::WriteClass(const CRuntimeClass* record)
{
    if (record->m_wSchema == 0xFFFF)
        AfxThrowNotSupportedException();
    if (auto found = m_stored.find(record); found != m_stored.end()) {
        WriteTag(found->second, true);
        return;
    }
    WORD length = WORD(std::strlen(record->m_lpszClassName));
    *this << NewClassTag << WORD(record->m_wSchema) << length;
    Write(record->m_lpszClassName, length);
    DWORD index = NextIndex();
    m_stored.emplace(record, index);
}

CRuntimeClass* CArchive::ReadClass(const CRuntimeClass* expected, UINT* schema, DWORD* tag)
{
    WORD shortTag;
    *this >> shortTag;
    // Moves the class bit from 15 to 31, so short and long tags are tested alike: 0x8005 becomes
    // 0x80000005.
    DWORD longTag = DWORD(shortTag & ClassTag) << 16 | (shortTag & ~ClassTag);
    if (shortTag == BigTag)
        *this >> longTag;
    // A reference to an object, or null. Only ReadObject passes a place for it; whoever needs a
    // class gets an exception.
    if (!(longTag & BigClassTag)) {
        if (!tag)
            Throw(CArchiveException::badIndex);
        *tag = longTag;
        return nullptr;
    }

    Loaded loaded{};
    if (shortTag == NewClassTag) {
        WORD storedSchema, length;
        char name[LongestClassName + 1] = {};
        *this >> storedSchema >> length;
        // Checked before reading, so the name fits and the zeroed array keeps its terminator.
        if (length > LongestClassName)
            Throw(CArchiveException::badClass);
        ReadExactly(name, length);
        loaded.record = CRuntimeClass::FromName(name);
        if (!loaded.record || loaded.record->m_wSchema == 0xFFFF)
            Throw(CArchiveException::badClass);
        loaded.schema = storedSchema;
        // Another version is accepted only from a class marked as versionable, whose Serialize can
        // ask for the stored schema.
        if (storedSchema != WORD(loaded.record->m_wSchema) && !(loaded.record->m_wSchema & VERSIONABLE_SCHEMA))
            Throw(CArchiveException::badSchema);
        NextIndex();
        m_loaded.push_back(loaded);
    } else {
        DWORD index = longTag & ~BigClassTag;
        // The table also holds objects, which have no record and can't serve as a class.
        if (index >= m_loaded.size() || !m_loaded[index].record)
            Throw(CArchiveException::badIndex);
        loaded = m_loaded[index];
    }
    if (expected && !loaded.record->IsDerivedFrom(expected))
        Throw(CArchiveException::badClass);
    if (schema)
        *schema = loaded.schema;
    else
        m_nObjectSchema = loaded.schema;
    return loaded.record;
}

void CArchive::SerializeClass(const CRuntimeClass* record)
{
    if (IsStoring())
        WriteClass(record);
    else
        ReadClass(record);
}

CObject* CArchive::ReadObject(const CRuntimeClass* expected)
{
    UINT schema = 0;
    DWORD tag = 0;
    CRuntimeClass* record = ReadClass(expected, &schema, &tag);
    if (!record) {
        if (tag >= m_loaded.size() || m_loaded[tag].record)
            Throw(CArchiveException::badIndex);
        CObject* object = m_loaded[tag].object;
        // Number 0 is a valid null, but any other empty entry belongs to an object that isn't
        // available, such as one whose loading failed.
        if (tag && !object)
            Throw(CArchiveException::badIndex);
        if (object && expected && !object->IsKindOf(expected))
            Throw(CArchiveException::badClass);
        return object;
    }
    // Each nested object adds a level of recursion through Serialize.
    if (m_depth >= DeepestNesting)
        Throw(CArchiveException::genericException);
    std::unique_ptr<CObject> object(record->CreateObject());
    if (!object)
        Throw(CArchiveException::badClass);
    size_t index = NextIndex();
    // Entered before Serialize so that its contents can refer back to it. The table doesn't own
    // it; the unique_ptr does until loading succeeds.
    m_loaded.push_back(Loaded{nullptr, 0, object.get()});

    // Returns the schema and depth to those of the surrounding object, also when Serialize throws.
    struct Restore {
        CArchive& archive;
        UINT schema;
        ~Restore()
        {
            archive.m_nObjectSchema = schema;
            --archive.m_depth;
        }
    } restore{*this, std::exchange(m_nObjectSchema, schema)};
    ++m_depth;
    try {
        object->Serialize(*this);
    } catch (...) {
        // The object is about to be deleted, so its entry must not lead there any more.
        m_loaded[index].object = nullptr;
        throw;
    }
    // The caller takes ownership. Later references return the same pointer, so only one holder may
    // delete it.
    return object.release();
}

void CArchive::WriteCount(DWORD_PTR count)
{
    // The value 0xFFFF is kept as the sign that 32 bits follow: 70000 is stored as 0xFFFF and
    // 0x00011170.
    if (count < 0xFFFF) {
        *this << WORD(count);
        return;
    }
    if (count > UINT32_MAX)
        AfxThrowNotSupportedException();
    *this << WORD(0xFFFF) << DWORD(count);
}

DWORD_PTR CArchive::ReadCount(size_t leastItemSize)
{
    WORD shortCount;
    *this >> shortCount;
    DWORD count = shortCount;
    if (shortCount == 0xFFFF)
        *this >> count;
    // Stops a count that the data can't hold before the caller allocates for it. With 10 bytes
    // left and items of at least 4, up to 2 are accepted. A size of 0 turns the check off.
    if (leastItemSize && count > GetBytesLeft() / leastItemSize)
        Throw(CArchiveException::endOfFile);
    return count;
}

CObject* platform::ReadObject(CArchive& archive, const CRuntimeClass* expected)
{
    return archive.ReadObject(expected);
}

namespace
{

void WriteLength(CArchive& archive, DWORD length)
{
    // A length of 300 becomes 0xFF and a word. The word form ends below 0xFFFE, because that value
    // marks wide text.
    if (length < 0xFF)
        archive << BYTE(length);
    else if (length < 0xFFFE)
        archive << BYTE(0xFF) << WORD(length);
    else
        archive << BYTE(0xFF) << WORD(0xFFFF) << length;
}

// Both widths are understood, whichever is asked for.
template <class Char>
void ReadText(CArchive& archive, CStringT<Char>& text)
{
    BYTE byte;
    WORD word;
    DWORD length;
    bool wide = false;
    // The mark for wide text comes before the length, so the loop goes round once more: 0xFF,
    // 0xFFFE, 3 means three wide characters.
    for (;;) {
        archive >> byte;
        length = byte;
        if (byte < 0xFF)
            break;
        archive >> word;
        if (word == 0xFFFE && !wide) {
            wide = true;
            continue;
        }
        length = word;
        if (word == 0xFFFF)
            archive >> length;
        break;
    }
    // The product is taken in 64 bits so it can't wrap, and the check comes before the string is
    // allocated.
    if (length > INT32_MAX / 4 || length * (wide ? 2ull : 1ull) > archive.GetBytesLeft())
        AfxThrowArchiveException(CArchiveException::endOfFile, archive.m_strFileName);
    if (wide) {
        CStringW read;
        archive.ReadExactly(read.GetBufferSetLength(int(length)), length * sizeof(WCHAR));
        text = CStringT<Char>(read);
    } else {
        CStringA read;
        archive.ReadExactly(read.GetBufferSetLength(int(length)), length);
        text = CStringT<Char>(read);
    }
}

}

CArchive& operator<<(CArchive& archive, const CStringW& text)
{
    archive << BYTE(0xFF) << WORD(0xFFFE);
    WriteLength(archive, DWORD(text.GetLength()));
    archive.Write(text.GetString(), UINT(text.GetLength() * sizeof(WCHAR)));
    return archive;
}

CArchive& operator<<(CArchive& archive, LPCWSTR text)
{
    return archive << CStringW(text);
}

CArchive& operator<<(CArchive& archive, const CStringA& text)
{
    WriteLength(archive, DWORD(text.GetLength()));
    archive.Write(text.GetString(), UINT(text.GetLength()));
    return archive;
}

CArchive& operator>>(CArchive& archive, CStringW& text)
{
    ReadText(archive, text);
    return archive;
}

CArchive& operator>>(CArchive& archive, CStringA& text)
{
    ReadText(archive, text);
    return archive;
}

CArchive& operator<<(CArchive& archive, const POINT& point)
{
    return archive << point.x << point.y;
}

CArchive& operator>>(CArchive& archive, POINT& point)
{
    return archive >> point.x >> point.y;
}

CArchive& operator<<(CArchive& archive, const SIZE& size)
{
    return archive << size.cx << size.cy;
}

CArchive& operator>>(CArchive& archive, SIZE& size)
{
    return archive >> size.cx >> size.cy;
}

CArchive& operator<<(CArchive& archive, const RECT& rect)
{
    return archive << rect.left << rect.top << rect.right << rect.bottom;
}

CArchive& operator>>(CArchive& archive, RECT& rect)
{
    return archive >> rect.left >> rect.top >> rect.right >> rect.bottom;
}

CArchive& operator<<(CArchive& archive, const CObject* object)
{
    archive.WriteObject(object);
    return archive;
}

// No class is expected here, so any may arrive, and the caller has to check before using it as a
// derived type.
CArchive& operator>>(CArchive& archive, CObject*& object)
{
    object = archive.ReadObject(nullptr);
    return archive;
}

CArchive& operator<<(CArchive& archive, const COleDateTime& date)
{
    return archive << int(date.m_status) << date.m_dt;
}

CArchive& operator>>(CArchive& archive, COleDateTime& date)
{
    int status;
    archive >> status >> date.m_dt;
    date.m_status = COleDateTime::DateTimeStatus(status);
    return archive;
}

CArchive& operator<<(CArchive& archive, const COleDateTimeSpan& span)
{
    return archive << int(span.m_status) << span.m_span;
}

CArchive& operator>>(CArchive& archive, COleDateTimeSpan& span)
{
    int status;
    archive >> status >> span.m_span;
    span.m_status = COleDateTimeSpan::DateTimeSpanStatus(status);
    return archive;
}

CArchive& operator<<(CArchive& archive, const CTime& time)
{
    // Stored with 64 bits whatever the width of the time type.
    return archive << LONGLONG(time.GetTime());
}

CArchive& operator>>(CArchive& archive, CTime& time)
{
    LONGLONG seconds;
    archive >> seconds;
    time = CTime(seconds);
    return archive;
}
