#include "core/ZynRegistry.h"

#include <algorithm>
#include <limits>

IMPLEMENT_DYNCREATE(CZynRegistry, CObject)

namespace
{

enum WrittenType : DWORD { WrittenText = 1, WrittenPoint, WrittenBinary, WrittenNumber };

CString WithoutLastBackslash(LPCTSTR lpszPath)
{
    CString strPath(lpszPath);
    if (!strPath.IsEmpty() && strPath[strPath.GetLength() - 1] == u'\\')
        strPath = strPath.Left(strPath.GetLength() - 1);
    return strPath;
}

bool NamesNothing(LPCTSTR lpszPath)
{
    return !lpszPath || std::u16string_view(lpszPath).find_first_not_of(u'\\') == std::u16string_view::npos;
}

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

BOOL CZynRegistry::Succeeded(LONG lResult)
{
    m_lLastError = lResult;
    return lResult == ERROR_SUCCESS;
}

void CZynRegistry::SetKey(HKEY hKey)
{
    Close();
    m_hKey = hKey;
}

BOOL CZynRegistry::KeyExists(LPCTSTR lpszPath)
{
    HKEY hKey = nullptr;
    if (!Succeeded(RegOpenKeyExW(GetKey(), WithoutLastBackslash(lpszPath), 0, AccessRights(), &hKey)))
        return FALSE;
    RegCloseKey(hKey);
    return TRUE;
}

BOOL CZynRegistry::ValueExists(LPCTSTR lpszName)
{
    return Succeeded(RegQueryValueExW(GetKey(), lpszName, nullptr, nullptr, nullptr, nullptr));
}

BOOL CZynRegistry::CreateKey(LPCTSTR lpszPath)
{
    HKEY hKey = nullptr;
    if (m_bReadOnly || !Succeeded(RegCreateKeyExW(GetKey(), WithoutLastBackslash(lpszPath), 0, nullptr,
                                                  REG_OPTION_NON_VOLATILE, KEY_ALL_ACCESS, nullptr, &hKey, nullptr)))
        return FALSE;
    SetKey(hKey);
    return TRUE;
}

BOOL CZynRegistry::Open(LPCTSTR lpszPath)
{
    m_strKeyPath = lpszPath;
    HKEY hKey = nullptr;
    if (!Succeeded(RegOpenKeyExW(GetKey(), WithoutLastBackslash(lpszPath), 0, AccessRights(), &hKey)))
        return FALSE;
    SetKey(hKey);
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

BOOL CZynRegistry::DeleteValue(LPCTSTR lpszName)
{
    return Succeeded(RegDeleteValueW(GetKey(), lpszName));
}

BOOL CZynRegistry::DeleteKey(LPCTSTR lpszPath, BOOL bAdmin)
{
    // An application without a key of its own has an empty path; what lies below the root isn't its own.
    if (m_bReadOnly || NamesNothing(lpszPath))
        return FALSE;
    CString strPath = WithoutLastBackslash(lpszPath);
    HKEY hRoot = bAdmin ? HKEY_LOCAL_MACHINE : HKEY_CURRENT_USER;
    HKEY hKey = nullptr;
    if (!Succeeded(RegOpenKeyExW(hRoot, strPath, 0, KEY_ALL_ACCESS, &hKey)))
        return FALSE;
    BOOL bDeleted = TRUE;
    for (;;) {
        DWORD dwKeys = 0, dwLongest = 0;
        bDeleted = Succeeded(RegQueryInfoKeyW(hKey, nullptr, nullptr, nullptr, &dwKeys, &dwLongest, nullptr, nullptr,
                                              nullptr, nullptr, nullptr, nullptr));
        if (!bDeleted || dwKeys == 0)
            break;
        std::u16string name(dwLongest + 1, u'\0');
        DWORD dwLength = DWORD(name.size());
        bDeleted = Succeeded(RegEnumKeyExW(hKey, 0, name.data(), &dwLength, nullptr, nullptr, nullptr, nullptr)) &&
                   DeleteKey(strPath + u"\\" + name.c_str(), bAdmin);
        if (!bDeleted)
            break;
    }
    RegCloseKey(hKey);
    return bDeleted && Succeeded(RegDeleteKeyW(hRoot, strPath));
}

BOOL CZynRegistry::GetNames(CStringArray& arNames, bool bKeys)
{
    constexpr DWORD LongestName = 1024;
    char16_t szName[LongestName];
    for (DWORD dwIndex = 0;; ++dwIndex) {
        DWORD dwLength = LongestName;
        m_lLastError = bKeys ? RegEnumKeyExW(GetKey(), dwIndex, szName, &dwLength, nullptr, nullptr, nullptr, nullptr)
                             : RegEnumValueW(GetKey(), dwIndex, szName, &dwLength, nullptr, nullptr, nullptr, nullptr);
        if (m_lLastError != ERROR_SUCCESS)
            return dwIndex > 0 || (bKeys && m_lLastError != ERROR_NO_MORE_ITEMS);
        arNames.Add(szName);
    }
}

BOOL CZynRegistry::GetValueNames(CStringArray& arNames)
{
    return GetNames(arNames, false);
}

BOOL CZynRegistry::GetSubKeyNames(CStringArray& arNames)
{
    return GetNames(arNames, true);
}

// --- Writing

BOOL CZynRegistry::SetData(LPCTSTR lpszName, DWORD dwType, const void* pData, size_t nSize)
{
    if (m_bReadOnly)
        return FALSE;
    if (nSize > std::numeric_limits<DWORD>::max())
        return Succeeded(ERROR_NOT_ENOUGH_MEMORY);
    m_dwLastSize = DWORD(nSize);
    return Succeeded(RegSetValueExW(GetKey(), lpszName, 0, dwType, static_cast<const BYTE*>(pData), DWORD(nSize)));
}

BOOL CZynRegistry::WriteArchive(LPCTSTR lpszName, const std::function<void(CArchive&)>& store)
{
    if (m_bReadOnly)
        return FALSE;
    try {
        CMemFile file;
        CArchive ar(&file, CArchive::store);
        store(ar);
        ar.Close();
        size_t nSize = size_t(file.GetLength());
        std::unique_ptr<BYTE, decltype(&std::free)> data(file.Detach(), &std::free);
        m_dwLastType = WrittenBinary;
        return SetData(lpszName, REG_BINARY, data.get(), nSize);
    } catch (CException* pException) {
        pException->Delete();
        return FALSE;
    }
}

BOOL CZynRegistry::Write(LPCTSTR lpszName, CObject* pObject)
{
    return WriteArchive(lpszName, [&](CArchive& ar) { ar.WriteObject(pObject); });
}

BOOL CZynRegistry::Write(LPCTSTR lpszName, CObject& object)
{
    return WriteArchive(lpszName, [&](CArchive& ar) { object.Serialize(ar); });
}

BOOL CZynRegistry::Write(LPCTSTR lpszName, CObList& list)
{
    return WriteArchive(lpszName, [&](CArchive& ar) { list.Serialize(ar); });
}

BOOL CZynRegistry::Write(LPCTSTR lpszName, LPBYTE pData, UINT nBytes)
{
    m_dwLastType = WrittenBinary;
    return SetData(lpszName, REG_BINARY, pData, nBytes);
}

BOOL CZynRegistry::Write(LPCTSTR lpszName, CPoint& point)
{
    CDWordArray array;
    array.Add(DWORD(point.x));
    array.Add(DWORD(point.y));
    BOOL bWritten = Write(lpszName, array);
    m_dwLastType = WrittenPoint;
    return bWritten;
}

BOOL CZynRegistry::Write(LPCTSTR lpszName, CRect& rect)
{
    return WriteArchive(lpszName, [&](CArchive& ar) { ar << rect; });
}

BOOL CZynRegistry::Write(LPCTSTR lpszName, CWordArray& array)
{
    return WriteArchive(lpszName, [&](CArchive& ar) { StoreWords(ar, array); });
}

BOOL CZynRegistry::Write(LPCTSTR lpszName, CByteArray& array)
{
    return WriteArchive(lpszName, [&](CArchive& ar) { array.Serialize(ar); });
}

BOOL CZynRegistry::Write(LPCTSTR lpszName, CDWordArray& array)
{
    return WriteArchive(lpszName, [&](CArchive& ar) { array.Serialize(ar); });
}

BOOL CZynRegistry::Write(LPCTSTR lpszName, CStringArray& array)
{
    return WriteArchive(lpszName, [&](CArchive& ar) { array.Serialize(ar); });
}

BOOL CZynRegistry::Write(LPCTSTR lpszName, CStringList& list)
{
    return WriteArchive(lpszName, [&](CArchive& ar) { list.Serialize(ar); });
}

BOOL CZynRegistry::Write(LPCTSTR lpszName, LPCTSTR lpszValue)
{
    std::u16string_view text = lpszValue ? lpszValue : u"";
    m_dwLastType = WrittenText;
    BOOL bWritten = SetData(lpszName, REG_SZ, text.data(), (text.size() + 1) * sizeof(TCHAR));
    m_dwLastSize = DWORD(text.size() + 1);
    return bWritten;
}

BOOL CZynRegistry::Write(LPCTSTR lpszName, CSize& size)
{
    return SetData(lpszName, REG_BINARY, static_cast<SIZE*>(&size), sizeof(SIZE));
}

BOOL CZynRegistry::Write(LPCTSTR lpszName, DWORD dwValue)
{
    m_dwLastType = WrittenNumber;
    return SetData(lpszName, REG_DWORD, &dwValue, sizeof dwValue);
}

BOOL CZynRegistry::Write(LPCTSTR lpszName, int nValue)
{
    return Write(lpszName, DWORD(nValue));
}

// --- Reading

BOOL CZynRegistry::GetFixedData(LPCTSTR lpszName, void* pData, DWORD dwSize)
{
    BYTE data[16] = {};
    DWORD dwRead = dwSize;
    if (!Succeeded(RegQueryValueExW(GetKey(), lpszName, nullptr, &m_dwLastType, data, &dwRead)))
        return FALSE;
    m_dwLastSize = dwRead;
    std::copy_n(data, dwSize, static_cast<BYTE*>(pData));
    return TRUE;
}

BOOL CZynRegistry::GetData(LPCTSTR lpszName, std::vector<BYTE>& arData)
{
    // Another process may write between the two calls; then the size is another one.
    do {
        DWORD dwSize = 0;
        if (!Succeeded(RegQueryValueExW(GetKey(), lpszName, nullptr, &m_dwLastType, nullptr, &dwSize)))
            return FALSE;
        arData.resize(dwSize);
        m_lLastError = RegQueryValueExW(GetKey(), lpszName, nullptr, &m_dwLastType, arData.data(), &dwSize);
        m_dwLastSize = dwSize;
        if (m_lLastError == ERROR_SUCCESS)
            arData.resize(dwSize);
    } while (m_lLastError == ERROR_MORE_DATA);
    return m_lLastError == ERROR_SUCCESS;
}

BOOL CZynRegistry::ReadArchive(LPCTSTR lpszName, const std::function<void(CArchive&)>& load)
{
    std::vector<BYTE> arData;
    if (!GetData(lpszName, arData))
        return FALSE;
    if (m_dwLastType != REG_BINARY)
        return Succeeded(ERROR_DATATYPE_MISMATCH);
    try {
        CMemFile file(arData.data(), UINT(arData.size()));
        CArchive ar(&file, CArchive::load);
        load(ar);
        return TRUE;
    } catch (CException* pException) {
        pException->Delete();
        return FALSE;
    }
}

BOOL CZynRegistry::Read(LPCTSTR lpszName, CObject*& pObject, const CRuntimeClass* pExpected)
{
    return ReadArchive(lpszName, [&](CArchive& ar) { pObject = ar.ReadObject(pExpected); });
}

BOOL CZynRegistry::Read(LPCTSTR lpszName, CObject& object)
{
    return ReadArchive(lpszName, [&](CArchive& ar) { object.Serialize(ar); });
}

BOOL CZynRegistry::Read(LPCTSTR lpszName, CObList& list, const CRuntimeClass* pExpected)
{
    Empty(list);
    return ReadArchive(lpszName, [&](CArchive& ar) {
        for (DWORD_PTR nLeft = ar.ReadCount(sizeof(WORD)); nLeft; --nLeft)
            list.AddTail(ar.ReadObject(pExpected));
    });
}

BOOL CZynRegistry::Read(LPCTSTR lpszName, BYTE** ppData, UINT* pBytes)
{
    *ppData = nullptr;
    *pBytes = 0;
    std::vector<BYTE> arData;
    if (!GetData(lpszName, arData))
        return FALSE;
    if (m_dwLastType != REG_BINARY)
        return Succeeded(ERROR_DATATYPE_MISMATCH);
    *ppData = new BYTE[arData.size()];
    *pBytes = UINT(arData.size());
    std::copy(arData.begin(), arData.end(), *ppData);
    return TRUE;
}

BOOL CZynRegistry::Read(LPCTSTR lpszName, CRect& rect)
{
    return ReadArchive(lpszName, [&](CArchive& ar) {
        CRect rectRead;
        ar >> rectRead;
        rect = rectRead;
    });
}

BOOL CZynRegistry::Read(LPCTSTR lpszName, CPoint& point)
{
    CDWordArray array;
    if (!Read(lpszName, array) || array.GetSize() != 2)
        return FALSE;
    point = CPoint(int(array[0]), int(array[1]));
    return TRUE;
}

BOOL CZynRegistry::Read(LPCTSTR lpszName, CByteArray& array)
{
    array.RemoveAll();
    return ReadArchive(lpszName, [&](CArchive& ar) { array.Serialize(ar); });
}

BOOL CZynRegistry::Read(LPCTSTR lpszName, CWordArray& array)
{
    array.RemoveAll();
    return ReadArchive(lpszName, [&](CArchive& ar) { LoadWords(ar, array); });
}

BOOL CZynRegistry::Read(LPCTSTR lpszName, CDWordArray& array)
{
    array.RemoveAll();
    return ReadArchive(lpszName, [&](CArchive& ar) { array.Serialize(ar); });
}

BOOL CZynRegistry::Read(LPCTSTR lpszName, CStringArray& array)
{
    array.RemoveAll();
    return ReadArchive(lpszName, [&](CArchive& ar) { array.Serialize(ar); });
}

BOOL CZynRegistry::Read(LPCTSTR lpszName, CStringList& list)
{
    list.RemoveAll();
    return ReadArchive(lpszName, [&](CArchive& ar) { list.Serialize(ar); });
}

BOOL CZynRegistry::Read(LPCTSTR lpszName, CString& strValue)
{
    strValue.Empty();
    std::vector<BYTE> arData;
    if (!GetData(lpszName, arData))
        return FALSE;
    if (m_dwLastType != REG_SZ && m_dwLastType != REG_EXPAND_SZ)
        return Succeeded(ERROR_DATATYPE_MISMATCH);
    // Whoever wrote it may have left out the ending 0.
    std::u16string text(arData.size() / sizeof(TCHAR), u'\0');
    std::copy_n(arData.begin(), text.size() * sizeof(TCHAR), reinterpret_cast<BYTE*>(text.data()));
    strValue = text.c_str();
    return TRUE;
}

BOOL CZynRegistry::Read(LPCTSTR lpszName, CSize& size)
{
    return GetFixedData(lpszName, static_cast<SIZE*>(&size), sizeof(SIZE));
}

BOOL CZynRegistry::Read(LPCTSTR lpszName, DWORD& dwValue)
{
    return GetFixedData(lpszName, &dwValue, sizeof dwValue);
}

BOOL CZynRegistry::Read(LPCTSTR lpszName, int& nValue)
{
    return GetFixedData(lpszName, &nValue, sizeof nValue);
}

// --- The holder and the application's path

CZynRegistry& CZynRegistryHolder::GetRegistry(BOOL bAdmin, BOOL bReadOnly, BOOL bPlainClass)
{
    if (m_pRegistry)
        return *m_pRegistry;
    if (m_pRegistryClass && !bPlainClass) {
        CObject* pObject = m_pRegistryClass->CreateObject();
        m_pRegistry.reset(DYNAMIC_DOWNCAST(CZynRegistry, pObject));
        if (!m_pRegistry)
            delete pObject;
    }
    if (!m_pRegistry)
        m_pRegistry = std::make_unique<CZynRegistry>();
    m_pRegistry->m_bReadOnly = bReadOnly;
    m_pRegistry->m_bAdmin = bAdmin;
    m_pRegistry->m_hKey = bAdmin ? HKEY_LOCAL_MACHINE : HKEY_CURRENT_USER;
    return *m_pRegistry;
}

CString GetRegistryPath(LPCTSTR lpszSection, LPCTSTR lpszPath)
{
    if (lpszPath && *lpszPath)
        return lpszPath;
    const CWinApp* pApp = AfxGetApp();
    if (!pApp || !pApp->m_pszRegistryKey || !pApp->m_pszProfileName)
        return CString();
    CString strPath(u"SOFTWARE\\");
    if (*pApp->m_pszRegistryKey)
        strPath += CString(pApp->m_pszRegistryKey) + u"\\";
    strPath += CString(pApp->m_pszProfileName) + u"\\";
    if (lpszSection)
        strPath += lpszSection;
    return strPath + u"\\";
}
