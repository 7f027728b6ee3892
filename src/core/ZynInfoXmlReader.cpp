#include "core/ZynInfoXmlReader.h"

#include "core/ZynResourceData.h"

BOOL CZynInfoXmlReader::ReadFromResource(LPCWSTR lpszName, LPCWSTR lpszType, HINSTANCE hModule)
{
    if (!lpszType)
        lpszType = m_lpszResourceType;
    if (!lpszName || !lpszType)
        return FALSE;
    CZynResourceData data(lpszName, lpszType, hModule);
    m_hResourceModule = data.GetModule();
    return data.GetData() && ReadFromUtf8({reinterpret_cast<const char*>(data.GetData()), data.GetSize()});
}

BOOL CZynInfoXmlReader::ReadFromResource(UINT nId, LPCWSTR lpszType, HINSTANCE hModule)
{
    return ReadFromResource(MAKEINTRESOURCEW(nId), lpszType, hModule);
}

BOOL CZynInfoXmlReader::ReadFromFile(LPCWSTR lpszPath)
{
    if (!lpszPath)
        return FALSE;
    std::string text;
    try {
        text = platform::ReadWholeFile(lpszPath);
    } catch (CException* pException) {
        pException->Delete();
        return FALSE;
    }
    return ReadFromUtf8(text);
}

BOOL CZynInfoXmlReader::ReadFromBuffer(LPCWSTR lpszText)
{
    return lpszText && m_pInfo->FromTag(lpszText);
}

BOOL CZynInfoXmlReader::ReadFromUtf8(std::string_view text)
{
    std::u16string wide = platform::FromUtf8(text);
    return wide.size() > 1 && ReadFromBuffer(wide.c_str());
}
