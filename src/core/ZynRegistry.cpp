/*
 * Stores typed values in the registry below one present key, which starts at the root and moves
 * with each successful Open or CreateKey. Numbers, sizes, texts and byte blocks are written raw,
 * while objects, lists, arrays, points and rectangles pass through a CArchive in memory and become
 * one REG_BINARY value. The writers end in SetData and the readers in GetData or GetFixedData, so
 * the reader of a type must expect just the form its writer gives.
 */
#include "core/ZynRegistry.h"

#include <algorithm>
#include <limits>

#include "core/ZynStoredData.h"

IMPLEMENT_DYNCREATE(CZynRegistry, CObject)

namespace
{

enum WrittenType : DWORD { WrittenText = 1, WrittenPoint, WrittenBinary, WrittenNumber };

// GetRegistryPath ends its paths with a backslash, which is dropped before they reach the registry
// calls. Just one goes: "A\B\" becomes "A\B".
CString WithoutLastBackslash(LPCTSTR path)
{
    CString fullPath(path);
    if (!fullPath.IsEmpty() && fullPath[fullPath.GetLength() - 1] == u'\\')
        fullPath = fullPath.Left(fullPath.GetLength() - 1);
    return fullPath;
}

bool NamesNothing(LPCTSTR path)
{
    return !path || std::u16string_view(path).find_first_not_of(u'\\') == std::u16string_view::npos;
}

// The count goes first as a DWORD, then each word: three words take 4 + 3 * 2 = 10 bytes.
// LoadWords reads this same layout, so the two can only change together.
void StoreWords(CArchive& ar, const CWordArray& array)
{
    ar << DWORD(array.GetSize());
    for (int i = 0; i < array.GetSize(); ++i)
        ar << array[i];
}

void LoadWords(CArchive& ar, CWordArray& array)
{
    DWORD count = 0;
    ar >> count;
    // A damaged value could claim any count, so it is held against the bytes left before the array
    // grows: with 10 bytes left, 5 words pass and 6 throw. ReadArchive turns the exception into
    // FALSE.
    if (count > ar.GetBytesLeft() / sizeof(WORD))
        AfxThrowArchiveException(CArchiveException::badIndex);
    array.SetSize(int(count));
    for (int i = 0; i < int(count); ++i)
        ar >> array[i];
}

void Empty(CObList& list)
{
    while (!list.IsEmpty())
        delete list.RemoveHead();
}

}

CZynRegistry::~CZynRegistry()
{
    Close();
}

REGSAM CZynRegistry::AccessRights() const
{
    return m_bReadOnly ? KEY_QUERY_VALUE | KEY_ENUMERATE_SUB_KEYS | KEY_NOTIFY : KEY_ALL_ACCESS;
}

// Records the result and turns it into the BOOL that the callers return. Given a fixed error code
// it is also the short way to fail: it stores the code and answers FALSE.
BOOL CZynRegistry::Succeeded(LONG result)
{
    m_lLastError = result;
    return result == ERROR_SUCCESS;
}

// Takes over an open key, which Close later closes. The new key must be open before this call,
// since it is opened relative to the old one.
void CZynRegistry::SetKey(HKEY key)
{
    Close();
    m_hKey = key;
}

BOOL CZynRegistry::KeyExists(LPCTSTR path)
{
    HKEY key = nullptr;
    if (!Succeeded(RegOpenKeyExW(GetKey(), WithoutLastBackslash(path), 0, AccessRights(), &key)))
        return FALSE;
    RegCloseKey(key);
    return TRUE;
}

BOOL CZynRegistry::ValueExists(LPCTSTR name)
{
    return Succeeded(RegQueryValueExW(GetKey(), name, nullptr, nullptr, nullptr, nullptr));
}

BOOL CZynRegistry::CreateKey(LPCTSTR path)
{
    HKEY key = nullptr;
    if (m_bReadOnly || !Succeeded(RegCreateKeyExW(GetKey(), WithoutLastBackslash(path), 0, nullptr,
                                                  REG_OPTION_NON_VOLATILE, KEY_ALL_ACCESS, nullptr, &key, nullptr)))
        return FALSE;
    SetKey(key);
    return TRUE;
}

// The path is relative to the present key: after Open("A"), Open("B") leads to A\B, and Close goes
// back to the root. A failure leaves the present key open.
BOOL CZynRegistry::Open(LPCTSTR path)
{
    m_strKeyPath = path;
    HKEY key = nullptr;
    if (!Succeeded(RegOpenKeyExW(GetKey(), WithoutLastBackslash(path), 0, AccessRights(), &key)))
        return FALSE;
    SetKey(key);
    return TRUE;
}

HKEY CZynRegistry::GetKey()
{
    if (!m_hKey)
        m_hKey = Root();
    return m_hKey;
}

void CZynRegistry::Close()
{
    if (m_hKey)
        m_lLastError = RegCloseKey(m_hKey);
    m_hKey = nullptr;
}

BOOL CZynRegistry::DeleteValue(LPCTSTR name)
{
    return Succeeded(RegDeleteValueW(GetKey(), name));
}

// RegDeleteKeyW refuses a key that still has subkeys, so these go first, each by a call of this
// same method with its full path. The first failure ends the work, and what was deleted until then
// stays deleted. The root comes from admin, not from m_bAdmin.
BOOL CZynRegistry::DeleteKey(LPCTSTR path, BOOL admin)
{
    // An application without a key of its own has an empty path; what lies below the root isn't its own.
    if (m_bReadOnly || NamesNothing(path))
        return FALSE;
    CString fullPath = WithoutLastBackslash(path);
    HKEY root = admin ? HKEY_LOCAL_MACHINE : HKEY_CURRENT_USER;
    HKEY key = nullptr;
    if (!Succeeded(RegOpenKeyExW(root, fullPath, 0, KEY_ALL_ACCESS, &key)))
        return FALSE;
    BOOL deleted = TRUE;
    // Each round asks for index 0 because a deletion moves the remaining keys up: of A, B and C,
    // first A is at 0, then B, then C. Counting the index up would skip B.
    for (;;) {
        DWORD keys = 0, longest = 0;
        deleted = Succeeded(RegQueryInfoKeyW(key, nullptr, nullptr, nullptr, &keys, &longest, nullptr, nullptr, nullptr,
                                             nullptr, nullptr, nullptr));
        if (!deleted || keys == 0)
            break;
        std::u16string name(longest + 1, u'\0');
        DWORD length = DWORD(name.size());
        deleted = Succeeded(RegEnumKeyExW(key, 0, name.data(), &length, nullptr, nullptr, nullptr, nullptr)) &&
                  DeleteKey(fullPath + u"\\" + name.c_str(), admin);
        if (!deleted)
            break;
    }
    RegCloseKey(key);
    return deleted && Succeeded(RegDeleteKeyW(root, fullPath));
}

BOOL CZynRegistry::GetNames(CStringArray& names, bool keys)
{
    constexpr DWORD LongestName = 1024;
    char16_t name[LongestName];
    for (DWORD index = 0;; ++index) {
        DWORD length = LongestName;
        m_lLastError = keys ? RegEnumKeyExW(GetKey(), index, name, &length, nullptr, nullptr, nullptr, nullptr)
                            : RegEnumValueW(GetKey(), index, name, &length, nullptr, nullptr, nullptr, nullptr);
        if (m_lLastError != ERROR_SUCCESS)
            return index > 0 || (keys && m_lLastError != ERROR_NO_MORE_ITEMS);
        names.Add(name);
    }
}

BOOL CZynRegistry::GetValueNames(CStringArray& names)
{
    return GetNames(names, false);
}

BOOL CZynRegistry::GetSubKeyNames(CStringArray& names)
{
    return GetNames(names, true);
}

// --- Writing

BOOL CZynRegistry::SetData(LPCTSTR name, DWORD type, const void* data, size_t size)
{
    if (m_bReadOnly)
        return FALSE;
    if (size > std::numeric_limits<DWORD>::max())
        return Succeeded(ERROR_NOT_ENOUGH_MEMORY);
    m_dwLastSize = DWORD(size);
    return Succeeded(RegSetValueExW(GetKey(), name, 0, type, static_cast<const BYTE*>(data), DWORD(size)));
}

BOOL CZynRegistry::WriteArchive(LPCTSTR name, const std::function<void(CArchive&)>& store)
{
    if (m_bReadOnly)
        return FALSE;
    try {
        CMemFile file;
        CArchive ar(&file, CArchive::store);
        store(ar);
        // Closing the archive flushes its buffer into the file; before that the length could be
        // too small. The length is read before Detach, which leaves the file empty and hands over
        // a block from malloc, hence std::free.
        ar.Close();
        size_t size = size_t(file.GetLength());
        std::unique_ptr<BYTE, decltype(&std::free)> data(file.Detach(), &std::free);
        m_dwLastType = WrittenBinary;
        return SetData(name, REG_BINARY, data.get(), size);
    } catch (CException* exception) {
        exception->Delete();
        return FALSE;
    }
}

// WriteObject stores the class along with the data, so that Read can make the object anew.
BOOL CZynRegistry::Write(LPCTSTR name, CObject* object)
{
    return WriteArchive(name, [&](CArchive& ar) { ar.WriteObject(object); });
}

BOOL CZynRegistry::Write(LPCTSTR name, CObject& object)
{
    return WriteArchive(name, [&](CArchive& ar) { object.Serialize(ar); });
}

BOOL CZynRegistry::Write(LPCTSTR name, CObList& list)
{
    return WriteArchive(name, [&](CArchive& ar) { list.Serialize(ar); });
}

BOOL CZynRegistry::Write(LPCTSTR name, LPBYTE data, UINT bytes)
{
    m_dwLastType = WrittenBinary;
    return SetData(name, REG_BINARY, data, bytes);
}

// Stored as an array of two DWORDs, and Read accepts no other count. The type is set last because
// the inner Write sets it to binary.
BOOL CZynRegistry::Write(LPCTSTR name, CPoint& point)
{
    CDWordArray array;
    array.Add(DWORD(point.x));
    array.Add(DWORD(point.y));
    BOOL written = Write(name, array);
    m_dwLastType = WrittenPoint;
    return written;
}

BOOL CZynRegistry::Write(LPCTSTR name, CRect& rect)
{
    return WriteArchive(name, [&](CArchive& ar) { ar << rect; });
}

BOOL CZynRegistry::Write(LPCTSTR name, CWordArray& array)
{
    return WriteArchive(name, [&](CArchive& ar) { StoreWords(ar, array); });
}

BOOL CZynRegistry::Write(LPCTSTR name, CByteArray& array)
{
    return WriteArchive(name, [&](CArchive& ar) { array.Serialize(ar); });
}

BOOL CZynRegistry::Write(LPCTSTR name, CDWordArray& array)
{
    return WriteArchive(name, [&](CArchive& ar) { array.Serialize(ar); });
}

BOOL CZynRegistry::Write(LPCTSTR name, CStringArray& array)
{
    return WriteArchive(name, [&](CArchive& ar) { array.Serialize(ar); });
}

BOOL CZynRegistry::Write(LPCTSTR name, CStringList& list)
{
    return WriteArchive(name, [&](CArchive& ar) { list.Serialize(ar); });
}

// A null text is stored as an empty one. The ending 0 is stored too, and m_dwLastSize then counts
// characters instead of bytes: "abc" takes 8 bytes and leaves 4.
BOOL CZynRegistry::Write(LPCTSTR name, LPCTSTR value)
{
    std::u16string_view text = value ? value : u"";
    m_dwLastType = WrittenText;
    BOOL written = SetData(name, REG_SZ, text.data(), (text.size() + 1) * sizeof(TCHAR));
    m_dwLastSize = DWORD(text.size() + 1);
    return written;
}

BOOL CZynRegistry::Write(LPCTSTR name, CSize& size)
{
    return SetData(name, REG_BINARY, static_cast<SIZE*>(&size), sizeof(SIZE));
}

BOOL CZynRegistry::Write(LPCTSTR name, DWORD value)
{
    m_dwLastType = WrittenNumber;
    return SetData(name, REG_DWORD, &value, sizeof value);
}

BOOL CZynRegistry::Write(LPCTSTR name, int value)
{
    return Write(name, DWORD(value));
}

// --- Reading

BOOL CZynRegistry::GetFixedData(LPCTSTR name, void* buffer, DWORD size)
{
    // The local buffer starts as zeros, so a stored value shorter than size is filled up with
    // them, while a longer one fails with ERROR_MORE_DATA. size may be at most 16. The caller's
    // buffer changes only after success.
    BYTE data[16] = {};
    DWORD read = size;
    if (!Succeeded(RegQueryValueExW(GetKey(), name, nullptr, &m_dwLastType, data, &read)))
        return FALSE;
    m_dwLastSize = read;
    std::copy_n(data, size, static_cast<BYTE*>(buffer));
    return TRUE;
}

// Asks for the size first, then for the bytes, and starts over when the value has grown in
// between.
BOOL CZynRegistry::GetData(LPCTSTR name, std::vector<BYTE>& data)
{
    // Another process may write between the two calls; then the size is another one.
    do {
        DWORD size = 0;
        if (!Succeeded(RegQueryValueExW(GetKey(), name, nullptr, &m_dwLastType, nullptr, &size)))
            return FALSE;
        data.resize(size);
        m_lLastError = RegQueryValueExW(GetKey(), name, nullptr, &m_dwLastType, data.data(), &size);
        m_dwLastSize = size;
        if (m_lLastError == ERROR_SUCCESS)
            data.resize(size);
    } while (m_lLastError == ERROR_MORE_DATA);
    return m_lLastError == ERROR_SUCCESS;
}

// The opposite of WriteArchive. Only REG_BINARY gets as far as load. An exception from damaged
// data becomes FALSE, by which time load may have filled part of its target.
BOOL CZynRegistry::ReadArchive(LPCTSTR name, const std::function<void(CArchive&)>& load)
{
    std::vector<BYTE> data;
    if (!GetData(name, data))
        return FALSE;
    if (m_dwLastType != REG_BINARY)
        return Succeeded(ERROR_DATATYPE_MISMATCH);
    try {
        // The file works on the bytes of data without copying them, so data has to outlive both
        // file and archive.
        CMemFile file(data.data(), UINT(data.size()));
        CArchive ar(&file, CArchive::load);
        load(ar);
        return TRUE;
    } catch (CException* exception) {
        exception->Delete();
        return FALSE;
    }
}

BOOL CZynRegistry::Read(LPCTSTR name, CObject*& object, const CRuntimeClass* expected)
{
    return ReadArchive(name, [&](CArchive& ar) { object = ReadNewObject(ar, expected).release(); });
}

BOOL CZynRegistry::Read(LPCTSTR name, CObject& object)
{
    return ReadArchive(name, [&](CArchive& ar) { object.Serialize(ar); });
}

// The objects the list held are deleted first, even if reading then fails. The count is read here
// and not by CObList::Serialize, so that each object is checked against expected. After a failure
// halfway the list keeps those read until then.
BOOL CZynRegistry::Read(LPCTSTR name, CObList& list, const CRuntimeClass* expected)
{
    Empty(list);
    return ReadArchive(name, [&](CArchive& ar) {
        for (DWORD_PTR left = ar.ReadCount(sizeof(WORD)); left; --left)
            list.AddTail(ReadNewObject(ar, expected).release());
    });
}

BOOL CZynRegistry::Read(LPCTSTR name, BYTE** data, UINT* bytes)
{
    *data = nullptr;
    *bytes = 0;
    std::vector<BYTE> dataBytes;
    if (!GetData(name, dataBytes))
        return FALSE;
    if (m_dwLastType != REG_BINARY)
        return Succeeded(ERROR_DATATYPE_MISMATCH);
    *data = new BYTE[dataBytes.size()];
    *bytes = UINT(dataBytes.size());
    std::copy(dataBytes.begin(), dataBytes.end(), *data);
    return TRUE;
}

BOOL CZynRegistry::Read(LPCTSTR name, CRect& rect)
{
    return ReadArchive(name, [&](CArchive& ar) {
        // Read into a local rectangle first: if the data ends early, the exception leaves the
        // caller's as it was.
        CRect readRect;
        ar >> readRect;
        rect = readRect;
    });
}

BOOL CZynRegistry::Read(LPCTSTR name, CPoint& point)
{
    CDWordArray array;
    if (!Read(name, array) || array.GetSize() != 2)
        return FALSE;
    point = CPoint(int(array[0]), int(array[1]));
    return TRUE;
}

BOOL CZynRegistry::Read(LPCTSTR name, CByteArray& array)
{
    array.RemoveAll();
    return ReadArchive(name, [&](CArchive& ar) { array.Serialize(ar); });
}

BOOL CZynRegistry::Read(LPCTSTR name, CWordArray& array)
{
    array.RemoveAll();
    return ReadArchive(name, [&](CArchive& ar) { LoadWords(ar, array); });
}

BOOL CZynRegistry::Read(LPCTSTR name, CDWordArray& array)
{
    array.RemoveAll();
    return ReadArchive(name, [&](CArchive& ar) { array.Serialize(ar); });
}

BOOL CZynRegistry::Read(LPCTSTR name, CStringArray& array)
{
    array.RemoveAll();
    return ReadArchive(name, [&](CArchive& ar) { array.Serialize(ar); });
}

BOOL CZynRegistry::Read(LPCTSTR name, CStringList& list)
{
    list.RemoveAll();
    return ReadArchive(name, [&](CArchive& ar) { list.Serialize(ar); });
}

// REG_EXPAND_SZ is taken as it stands, so a name such as %TEMP% isn't replaced. The text ends at
// the first 0, and an odd last byte is dropped: 7 bytes give 3 characters.
BOOL CZynRegistry::Read(LPCTSTR name, CString& value)
{
    value.Empty();
    std::vector<BYTE> data;
    if (!GetData(name, data))
        return FALSE;
    if (m_dwLastType != REG_SZ && m_dwLastType != REG_EXPAND_SZ)
        return Succeeded(ERROR_DATATYPE_MISMATCH);
    // Whoever wrote it may have left out the ending 0.
    std::u16string text(data.size() / sizeof(TCHAR), u'\0');
    std::copy_n(data.begin(), text.size() * sizeof(TCHAR), reinterpret_cast<BYTE*>(text.data()));
    value = text.c_str();
    return TRUE;
}

BOOL CZynRegistry::Read(LPCTSTR name, CSize& size)
{
    return GetFixedData(name, static_cast<SIZE*>(&size), sizeof(SIZE));
}

BOOL CZynRegistry::Read(LPCTSTR name, DWORD& value)
{
    return GetFixedData(name, &value, sizeof value);
}

BOOL CZynRegistry::Read(LPCTSTR name, int& value)
{
    return GetFixedData(name, &value, sizeof value);
}

// --- The holder and the application's path

CZynRegistry& CZynRegistryHolder::GetRegistry(BOOL admin, BOOL readOnly, BOOL plainClass)
{
    // The first call settles everything: later ones get the same object, whatever they ask for.
    if (m_pRegistry)
        return *m_pRegistry;
    // The application's class is used unless plainClass is set. If it makes something that isn't a
    // CZynRegistry, that object is deleted and a plain registry takes its place.
    if (m_pRegistryClass && !plainClass) {
        CObject* object = m_pRegistryClass->CreateObject();
        m_pRegistry.reset(DYNAMIC_DOWNCAST(CZynRegistry, object));
        if (!m_pRegistry)
            delete object;
    }
    if (!m_pRegistry)
        m_pRegistry = std::make_unique<CZynRegistry>();
    m_pRegistry->m_bReadOnly = readOnly;
    m_pRegistry->m_bAdmin = admin;
    m_pRegistry->m_hKey = admin ? HKEY_LOCAL_MACHINE : HKEY_CURRENT_USER;
    return *m_pRegistry;
}

// With the registry key "Firm" and the profile name "Editor", the section "Bars" gives
// "SOFTWARE\Firm\Editor\Bars\". DeleteKey refuses the empty result that comes without an
// application or profile name.
CString GetRegistryPath(LPCTSTR section, LPCTSTR path)
{
    if (path && *path)
        return path;
    const CWinApp* app = AfxGetApp();
    if (!app || !app->m_pszProfileName || !*app->m_pszProfileName)
        return CString();
    CString fullPath(u"SOFTWARE\\");
    if (app->m_pszRegistryKey && *app->m_pszRegistryKey) // else the program's name alone, as for its own settings
        fullPath += CString(app->m_pszRegistryKey) + u"\\";
    fullPath += CString(app->m_pszProfileName) + u"\\";
    if (section)
        fullPath += section;
    return fullPath + u"\\";
}
