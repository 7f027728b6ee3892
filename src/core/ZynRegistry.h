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

    virtual BOOL GetValueNames(CStringArray& names);
    virtual BOOL KeyExists(LPCTSTR path);
    virtual BOOL ValueExists(LPCTSTR name);
    virtual BOOL CreateKey(LPCTSTR path);
    virtual BOOL Open(LPCTSTR path); // from the present key, the root at first
    virtual HKEY GetKey();
    virtual void Close();
    virtual BOOL DeleteValue(LPCTSTR name);
    virtual BOOL DeleteKey(LPCTSTR path, BOOL admin = FALSE); // from the root, with all below it

    virtual BOOL Write(LPCTSTR name, CObject* object);
    virtual BOOL Write(LPCTSTR name, CObject& object);
    virtual BOOL Write(LPCTSTR name, CObList& list);
    virtual BOOL Write(LPCTSTR name, LPBYTE data, UINT bytes);
    virtual BOOL Write(LPCTSTR name, CPoint& point);
    virtual BOOL Write(LPCTSTR name, CRect& rect);
    virtual BOOL Write(LPCTSTR name, CWordArray& array);
    virtual BOOL Write(LPCTSTR name, CByteArray& array);
    virtual BOOL Write(LPCTSTR name, CDWordArray& array);
    virtual BOOL Write(LPCTSTR name, CStringArray& array);
    virtual BOOL Write(LPCTSTR name, CStringList& list);
    virtual BOOL Write(LPCTSTR name, LPCTSTR value);
    virtual BOOL Write(LPCTSTR name, CSize& size);
    virtual BOOL Write(LPCTSTR name, DWORD value);
    virtual BOOL Write(LPCTSTR name, int value);

    // What is made here becomes the caller's. Stored data name classes: only those derived from expected are made.
    virtual BOOL Read(LPCTSTR name, CObject*& object, const CRuntimeClass* expected);
    virtual BOOL Read(LPCTSTR name, CObject& object);
    virtual BOOL Read(LPCTSTR name, CObList& list, const CRuntimeClass* expected);
    virtual BOOL Read(LPCTSTR name, BYTE** data, UINT* bytes); // the caller deletes the array
    virtual BOOL Read(LPCTSTR name, CRect& rect);
    virtual BOOL Read(LPCTSTR name, CPoint& point);
    virtual BOOL Read(LPCTSTR name, CByteArray& array);
    virtual BOOL Read(LPCTSTR name, CWordArray& array);
    virtual BOOL Read(LPCTSTR name, CDWordArray& array);
    virtual BOOL Read(LPCTSTR name, CStringArray& array);
    virtual BOOL Read(LPCTSTR name, CStringList& list);
    virtual BOOL Read(LPCTSTR name, CString& value);
    virtual BOOL Read(LPCTSTR name, CSize& size);
    virtual BOOL Read(LPCTSTR name, DWORD& value);
    virtual BOOL Read(LPCTSTR name, int& value);
    virtual BOOL GetSubKeyNames(CStringArray& names);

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
    BOOL Succeeded(LONG result);
    void SetKey(HKEY key);
    BOOL SetData(LPCTSTR name, DWORD type, const void* data, size_t size);
    BOOL GetData(LPCTSTR name, std::vector<BYTE>& data);
    BOOL GetFixedData(LPCTSTR name, void* buffer, DWORD size);
    BOOL GetNames(CStringArray& names, bool keys);
    BOOL WriteArchive(LPCTSTR name, const std::function<void(CArchive&)>& store);
    BOOL ReadArchive(LPCTSTR name, const std::function<void(CArchive&)>& load);
};

// Makes the registry object at the first need and deletes it at the end of the scope:
//     CZynRegistryHolder holder;
//     CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
class CZynRegistryHolder
{
public:
    CZynRegistry& GetRegistry(BOOL admin = FALSE, BOOL readOnly = FALSE, BOOL plainClass = FALSE);

    static inline CRuntimeClass* m_pRegistryClass = nullptr; // the application's own subclass

private:
    std::unique_ptr<CZynRegistry> m_pRegistry;
};

constexpr LPCTSTR ZYN_CONTROL_BARS_SECTION = u"ZylControlBars";

// The key of a section under the application's own, ended by a backslash; a given path comes back as it is. Empty
// when there is no application.
CString GetRegistryPath(LPCTSTR section, LPCTSTR path = nullptr);
