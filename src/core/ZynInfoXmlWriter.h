#pragma once

#include "core/ZynXmlInfoBase.h"

// Writes a described model as a UTF-8 file. A file is replaced whole or stays as it was.
class CZynInfoXmlWriter
{
public:
    explicit CZynInfoXmlWriter(CZynXmlInfoBase* pInfo) : m_pInfo(pInfo) {}

    // FALSE at the first file that is there and must not be written.
    virtual BOOL CheckReadOnlyFiles(const CStringArray& paths);
    virtual void OnWriteEvent(LPARAM lParam) {}
    virtual void OnReadOnlyFile(LPCWSTR lpszPath) {}
    virtual BOOL WriteTextFile(LPCWSTR lpszPath, const CStringArray& lines);
    virtual BOOL WriteBinaryFile(LPCWSTR lpszPath, const void* pData, UINT nSize);
    virtual BOOL Save(LPCWSTR lpszPath);
    virtual ~CZynInfoXmlWriter() = default;

protected:
    CZynXmlInfoBase* m_pInfo;
};
