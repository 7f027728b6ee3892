#pragma once

#include "core/ZynXmlInfoBase.h"

// Writes a described model as a UTF-8 file. A file is replaced whole or stays as it was.
class CZynInfoXmlWriter
{
public:
    explicit CZynInfoXmlWriter(CZynXmlInfoBase* info) : m_pInfo(info) {}

    // FALSE at the first file that is there and must not be written.
    virtual BOOL CheckReadOnlyFiles(const CStringArray& paths);
    virtual void OnWriteEvent(LPARAM lParam) {}
    virtual void OnReadOnlyFile(LPCWSTR path) {}
    virtual BOOL WriteTextFile(LPCWSTR path, const CStringArray& lines);
    virtual BOOL WriteBinaryFile(LPCWSTR path, const void* data, UINT size);
    virtual BOOL Save(LPCWSTR path);
    virtual ~CZynInfoXmlWriter() = default;

protected:
    CZynXmlInfoBase* m_pInfo;
};
