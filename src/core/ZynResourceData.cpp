#include "core/ZynResourceData.h"

#include <string.h>

BOOL CZynResourceData::Load(LPCWSTR lpszName, LPCWSTR lpszType, HINSTANCE hModule)
{
    Free();
    m_nSize = 0;
    m_hModule = hModule ? hModule : AfxFindResourceHandle(lpszName, lpszType);
    HRSRC hResource = FindResourceW(m_hModule, lpszName, lpszType);
    m_nSize = hResource ? SizeofResource(m_hModule, hResource) : 0;
    if (!m_nSize)
        return FALSE;
    m_hData = LoadResource(m_hModule, hResource);
    m_pData = static_cast<const BYTE*>(LockResource(m_hData));
    return m_pData != nullptr;
}

void CZynResourceData::Free()
{
    m_hData = nullptr;
    m_pData = nullptr;
}

BOOL CZynResourceData::GetAsString(CString& strText) const
{
    if (!m_pData || !m_nSize)
        return FALSE;
    auto text = reinterpret_cast<const char*>(m_pData);
    strText = CString(text, int(strnlen(text, m_nSize)));
    return TRUE;
}
