/*
 * Finds a resource and points at its bytes in the module's own memory, so nothing is copied and
 * Free only forgets the pointers.
 */
#include "core/ZynResourceData.h"

#include <string.h>

BOOL CZynResourceData::Load(LPCWSTR name, LPCWSTR type, HINSTANCE module)
{
    Free();
    m_nSize = 0;
    m_hModule = module ? module : AfxFindResourceHandle(name, type);
    HRSRC resource = FindResourceW(m_hModule, name, type);
    m_nSize = resource ? SizeofResource(m_hModule, resource) : 0;
    if (!m_nSize)
        return FALSE;
    m_hData = LoadResource(m_hModule, resource);
    m_pData = static_cast<const BYTE*>(LockResource(m_hData));
    return m_pData != nullptr;
}

void CZynResourceData::Free()
{
    m_hData = nullptr;
    m_pData = nullptr;
}

BOOL CZynResourceData::GetAsString(CString& shownText) const
{
    if (!m_pData || !m_nSize)
        return FALSE;
    // The bytes needn't end in a 0, so strnlen stops at the resource's size.
    auto text = reinterpret_cast<const char*>(m_pData);
    shownText = CString(text, int(strnlen(text, m_nSize)));
    return TRUE;
}
