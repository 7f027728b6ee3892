#pragma once
// Saved state: typed values in the registry, under the application's key.

#include <functional>
#include <memory>
#include <vector>

#include "platform/platform.h"

// One key at a time. Every operation answers FALSE when it fails, and leaves the reason in m_lLastError.
class CZynRegistry : public CObject
{
    DECLARE_DYNCREATE(CZynRegistry)

public:
    ~CZynRegistry() override;

    virtual BOOL GetValueNames(CStringArray& arNames);
    virtual BOOL KeyExists(LPCTSTR lpszPath);
    virtual BOOL ValueExists(LPCTSTR lpszName);
    virtual BOOL CreateKey(LPCTSTR lpszPath);
    virtual BOOL Open(LPCTSTR lpszPath); // from the present key, the root at first
    virtual HKEY GetKey();
    virtual void Close();
    virtual BOOL DeleteValue(LPCTSTR lpszName);
    virtual BOOL DeleteKey(LPCTSTR lpszPath, BOOL bAdmin = FALSE); // from the root, with all below it

    virtual BOOL Write(LPCTSTR lpszName, CObject* pObject);
    virtual BOOL Write(LPCTSTR lpszName, CObject& object);
    virtual BOOL Write(LPCTSTR lpszName, CObList& list);
    virtual BOOL Write(LPCTSTR lpszName, LPBYTE pData, UINT nBytes);
    virtual BOOL Write(LPCTSTR lpszName, CPoint& point);
    virtual BOOL Write(LPCTSTR lpszName, CRect& rect);
    virtual BOOL Write(LPCTSTR lpszName, CWordArray& array);
    virtual BOOL Write(LPCTSTR lpszName, CByteArray& array);
    virtual BOOL Write(LPCTSTR lpszName, CDWordArray& array);
    virtual BOOL Write(LPCTSTR lpszName, CStringArray& array);
    virtual BOOL Write(LPCTSTR lpszName, CStringList& list);
    virtual BOOL Write(LPCTSTR lpszName, LPCTSTR lpszValue);
    virtual BOOL Write(LPCTSTR lpszName, CSize& size);
    virtual BOOL Write(LPCTSTR lpszName, DWORD dwValue);
    virtual BOOL Write(LPCTSTR lpszName, int nValue);

    // What is made here becomes the caller's. Stored data name classes: only those derived from pExpected are made.
    virtual BOOL Read(LPCTSTR lpszName, CObject*& pObject, const CRuntimeClass* pExpected);
    virtual BOOL Read(LPCTSTR lpszName, CObject& object);
    virtual BOOL Read(LPCTSTR lpszName, CObList& list, const CRuntimeClass* pExpected);
    virtual BOOL Read(LPCTSTR lpszName, BYTE** ppData, UINT* pBytes); // the caller deletes the array
    virtual BOOL Read(LPCTSTR lpszName, CRect& rect);
    virtual BOOL Read(LPCTSTR lpszName, CPoint& point);
    virtual BOOL Read(LPCTSTR lpszName, CByteArray& array);
    virtual BOOL Read(LPCTSTR lpszName, CWordArray& array);
    virtual BOOL Read(LPCTSTR lpszName, CDWordArray& array);
    virtual BOOL Read(LPCTSTR lpszName, CStringArray& array);
    virtual BOOL Read(LPCTSTR lpszName, CStringList& list);
    virtual BOOL Read(LPCTSTR lpszName, CString& strValue);
    virtual BOOL Read(LPCTSTR lpszName, CSize& size);
    virtual BOOL Read(LPCTSTR lpszName, DWORD& dwValue);
    virtual BOOL Read(LPCTSTR lpszName, int& nValue);
    virtual BOOL GetSubKeyNames(CStringArray& arNames);

    LONG m_lLastError = ERROR_SUCCESS;
    DWORD m_dwLastType = 0; // read: the registry's type; written: 1 text, 2 point, 3 binary, 4 number
    DWORD m_dwLastSize = 0;
    HKEY m_hKey = HKEY_CURRENT_USER;
    BOOL m_bAdmin = FALSE; // the root is HKEY_LOCAL_MACHINE
    CString m_strKeyPath;  // as given to Open
    BOOL m_bReadOnly = FALSE;

private:
    HKEY Root() const { return m_bAdmin ? HKEY_LOCAL_MACHINE : HKEY_CURRENT_USER; }
    REGSAM AccessRights() const;
    BOOL Succeeded(LONG lResult);
    void SetKey(HKEY hKey);
    BOOL SetData(LPCTSTR lpszName, DWORD dwType, const void* pData, size_t nSize);
    BOOL GetData(LPCTSTR lpszName, std::vector<BYTE>& arData);
    BOOL GetFixedData(LPCTSTR lpszName, void* pData, DWORD dwSize);
    BOOL GetNames(CStringArray& arNames, bool bKeys);
    BOOL WriteArchive(LPCTSTR lpszName, const std::function<void(CArchive&)>& store);
    BOOL ReadArchive(LPCTSTR lpszName, const std::function<void(CArchive&)>& load);
};

// Makes the registry object at the first need and deletes it at the end of the scope:
//     CZynRegistryHolder holder;
//     CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
class CZynRegistryHolder
{
public:
    CZynRegistry& GetRegistry(BOOL bAdmin = FALSE, BOOL bReadOnly = FALSE, BOOL bPlainClass = FALSE);

    static inline CRuntimeClass* m_pRegistryClass = nullptr; // the application's own subclass

private:
    std::unique_ptr<CZynRegistry> m_pRegistry;
};

constexpr LPCTSTR ZYN_CONTROL_BARS_SECTION = u"ZylControlBars";

// The key of a section under the application's own, ended by a backslash; a given path comes back as it is. Empty
// when the application has no key.
CString GetRegistryPath(LPCTSTR lpszSection, LPCTSTR lpszPath = nullptr);
