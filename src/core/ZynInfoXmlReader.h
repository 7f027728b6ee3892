#pragma once

#include "core/ZynXmlInfoBase.h"

// Fills a described model from a resource, a file or a text. Resources and files are UTF-8.
class CZynInfoXmlReader
{
public:
    // The model takes over the flags.
    CZynInfoXmlReader(CZynXmlInfoBase* info, LPCWSTR resourceType, DWORD flags)
        : m_pInfo(info), m_lpszResourceType(resourceType)
    {
        info->m_dwFlags = flags;
    }

    virtual BOOL ReadFromResource(LPCWSTR name, LPCWSTR type = nullptr, HINSTANCE module = nullptr);
    virtual BOOL ReadFromResource(UINT id, LPCWSTR type = nullptr, HINSTANCE module = nullptr);
    virtual BOOL ReadFromFile(LPCWSTR path);
    virtual BOOL ReadFromBuffer(LPCWSTR text);
    virtual ~CZynInfoXmlReader() = default;

protected:
    CZynXmlInfoBase* m_pInfo;
    LPCWSTR m_lpszResourceType;            // used when a call names none
    HINSTANCE m_hResourceModule = nullptr; // where the last resource was found

private:
    BOOL ReadFromUtf8(std::string_view text);
};
