#pragma once

#include "core/ZynXmlInfoBase.h"

// Fills a described model from a resource, a file or a text. Resources and files are UTF-8.
class CZynInfoXmlReader
{
public:
    // The model takes over the flags.
    CZynInfoXmlReader(CZynXmlInfoBase* pInfo, LPCWSTR lpszResourceType, DWORD dwFlags)
        : m_pInfo(pInfo), m_lpszResourceType(lpszResourceType)
    {
        pInfo->m_dwFlags = dwFlags;
    }

    virtual BOOL ReadFromResource(LPCWSTR lpszName, LPCWSTR lpszType = nullptr, HINSTANCE hModule = nullptr);
    virtual BOOL ReadFromResource(UINT nId, LPCWSTR lpszType = nullptr, HINSTANCE hModule = nullptr);
    virtual BOOL ReadFromFile(LPCWSTR lpszPath);
    virtual BOOL ReadFromBuffer(LPCWSTR lpszText);
    virtual ~CZynInfoXmlReader() = default;

protected:
    CZynXmlInfoBase* m_pInfo;
    LPCWSTR m_lpszResourceType;            // used when a call names none
    HINSTANCE m_hResourceModule = nullptr; // where the last resource was found

private:
    BOOL ReadFromUtf8(std::string_view text);
};
