#pragma once
// Stores values and objects, little-endian and with the sizes of the 32-bit program, and loads them again.
// Loading throws at the end of the data and at everything that doesn't belong there.

#include <concepts>
#include <memory>
#include <unordered_map>
#include <vector>

#include "platform/base/File.h"

class CDocument;
class COleDateTime;
class COleDateTimeSpan;
class CTime;

class CArchive
{
public:
    enum Mode { store = 0, load = 1, bNoFlushOnDelete = 2, bNoByteSwap = 4 };

    CArchive(CFile* file, UINT mode, int bufferSize = 4096, void* buffer = nullptr);
    // Closes, and throws when that fails, unless an exception is already on its way.
    ~CArchive() noexcept(false);
    CArchive(const CArchive&) = delete;
    CArchive& operator=(const CArchive&) = delete;

    BOOL IsLoading() const { return (m_nMode & load) != 0; }
    BOOL IsStoring() const { return !IsLoading(); }
    BOOL IsByteSwapping() const { return FALSE; }
    BOOL IsBufferEmpty() const { return m_next == m_buffer.size(); }
    CFile* GetFile() const { return m_pFile; }

    // Which version of the class the object just being read was stored with. Answers once for each object, then -1.
    UINT GetObjectSchema();
    void SetObjectSchema(UINT schema) { m_nObjectSchema = schema; }

    UINT Read(void* buffer, UINT count);
    // Like Read, but less than asked for throws.
    void ReadExactly(void* buffer, size_t count);
    void Write(const void* buffer, UINT count);
    void Flush();
    void Close();
    void Abort();

    // How much is left to read, to hold against a stored count before memory is made for it.
    ULONGLONG GetBytesLeft() const;

    // Text as it is, without a length: lines up to LF when loading.
    void WriteString(LPCWSTR text);
    BOOL ReadString(CString& line);

    CObject* ReadObject(const CRuntimeClass* expected);
    void WriteObject(const CObject* object);
    // A bare class record, without an object.
    CRuntimeClass* ReadClass(const CRuntimeClass* expected = nullptr, UINT* schema = nullptr, DWORD* tag = nullptr);
    void WriteClass(const CRuntimeClass* record);
    void SerializeClass(const CRuntimeClass* record);
    // Gives an object that isn't stored itself a number that others can refer to.
    void MapObject(const CObject* object);

    void WriteCount(DWORD_PTR count);
    // Throws when less is left than so many items of this least size need.
    DWORD_PTR ReadCount(size_t leastItemSize = 0);

    void SetLoadParams(UINT growBy = 1024) {}
    void SetStoreParams(UINT hashSize = 2053, UINT blockSize = 128) {}

    CArchive& operator<<(BYTE value) { return Put(value); }
    CArchive& operator<<(WORD value) { return Put(value); }
    CArchive& operator<<(short value) { return Put(value); }
    CArchive& operator<<(char value) { return Put(value); }
    CArchive& operator<<(char16_t value) { return Put(value); }
    // Only for a real bool: every pointer would turn into one.
    CArchive& operator<<(std::same_as<bool> auto value) { return Put(BYTE(value)); }
    CArchive& operator<<(int value) { return Put(value); }
    CArchive& operator<<(unsigned value) { return Put(value); }
    CArchive& operator<<(float value) { return Put(value); }
    CArchive& operator<<(double value) { return Put(value); }
    CArchive& operator<<(LONGLONG value) { return Put(value); }
    CArchive& operator<<(ULONGLONG value) { return Put(value); }
    CArchive& operator>>(BYTE& value) { return Get(value); }
    CArchive& operator>>(WORD& value) { return Get(value); }
    CArchive& operator>>(short& value) { return Get(value); }
    CArchive& operator>>(char& value) { return Get(value); }
    CArchive& operator>>(char16_t& value) { return Get(value); }
    CArchive& operator>>(bool& value)
    {
        BYTE byte;
        Get(byte);
        value = byte != 0;
        return *this;
    }
    CArchive& operator>>(int& value) { return Get(value); }
    CArchive& operator>>(unsigned& value) { return Get(value); }
    CArchive& operator>>(float& value) { return Get(value); }
    CArchive& operator>>(double& value) { return Get(value); }
    CArchive& operator>>(LONGLONG& value) { return Get(value); }
    CArchive& operator>>(ULONGLONG& value) { return Get(value); }

    CDocument* m_pDocument = nullptr;
    CString m_strFileName;

private:
    template <class Value>
    CArchive& Put(Value value)
    {
        Write(&value, sizeof value);
        return *this;
    }
    template <class Value>
    CArchive& Get(Value& value)
    {
        ReadExactly(&value, sizeof value);
        return *this;
    }
    bool Fill();
    DWORD NextIndex();
    void WriteTag(DWORD index, bool isClass);
    [[noreturn]] void Throw(int cause) const;

    CFile* m_pFile;
    UINT m_nMode;
    size_t m_bufferSize;
    std::vector<BYTE> m_buffer; // loading: what was read ahead; storing: what is still to be written
    size_t m_next = 0;
    UINT m_nObjectSchema = UINT(-1);
    DWORD m_count = 1;                               // numbers given out when storing
    std::unordered_map<const void*, DWORD> m_stored; // classes and objects by their numbers
    struct Loaded {
        CRuntimeClass* record; // null for an object
        UINT schema;
        CObject* object;
    };
    std::vector<Loaded> m_loaded; // by their numbers
    int m_depth = 0;
    int m_exceptions;
};

// UTF-16 behind its marker; 8-bit text is understood as well.
CArchive& operator<<(CArchive& archive, const CStringW& text);
CArchive& operator<<(CArchive& archive, LPCWSTR text);
CArchive& operator>>(CArchive& archive, CStringW& text);
CArchive& operator<<(CArchive& archive, const CStringA& text);
CArchive& operator>>(CArchive& archive, CStringA& text);
CArchive& operator<<(CArchive& archive, const POINT& point);
CArchive& operator>>(CArchive& archive, POINT& point);
CArchive& operator<<(CArchive& archive, const SIZE& size);
CArchive& operator>>(CArchive& archive, SIZE& size);
CArchive& operator<<(CArchive& archive, const RECT& rect);
CArchive& operator>>(CArchive& archive, RECT& rect);
CArchive& operator<<(CArchive& archive, const CObject* object);
CArchive& operator>>(CArchive& archive, CObject*& object);
// A 32-bit status and a double; CTime as 64-bit seconds.
CArchive& operator<<(CArchive& archive, const COleDateTime& date);
CArchive& operator>>(CArchive& archive, COleDateTime& date);
CArchive& operator<<(CArchive& archive, const COleDateTimeSpan& span);
CArchive& operator>>(CArchive& archive, COleDateTimeSpan& span);
CArchive& operator<<(CArchive& archive, const CTime& time);
CArchive& operator>>(CArchive& archive, CTime& time);
