#pragma once

#include "platform/platform.h"

// The bytes of a resource of the library's own kinds: XML, PNG, SVG, dialog layouts. They stay as long as the program.
class CZynResourceData
{
public:
    CZynResourceData() = default;
    CZynResourceData(LPCWSTR name, LPCWSTR type, HINSTANCE module = nullptr) { Load(name, type, module); }
    CZynResourceData(UINT id, LPCWSTR type, HINSTANCE module = nullptr)
        : CZynResourceData(MAKEINTRESOURCEW(id), type, module)
    {
    }

    // Without a module, the one that has the resource.
    BOOL Load(LPCWSTR name, LPCWSTR type, HINSTANCE module = nullptr);
    void Free();

    const BYTE* GetData() const { return m_pData; }
    DWORD GetSize() const { return m_nSize; }
    HINSTANCE GetModule() const { return m_hModule; }
    // As 8-bit text up to the first 0.
    BOOL GetAsString(CString& shownText) const;

private:
    HGLOBAL m_hData = nullptr;
    HINSTANCE m_hModule = nullptr;
    const BYTE* m_pData = nullptr;
    DWORD m_nSize = 0;
};
