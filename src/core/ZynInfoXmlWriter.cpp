#include "core/ZynInfoXmlWriter.h"

BOOL CZynInfoXmlWriter::CheckReadOnlyFiles(const CStringArray& paths)
{
    for (const CString& strPath : paths) {
        DWORD dwAttributes = GetFileAttributesW(strPath);
        if (dwAttributes != INVALID_FILE_ATTRIBUTES && (dwAttributes & FILE_ATTRIBUTE_READONLY)) {
            OnReadOnlyFile(strPath);
            return FALSE;
        }
    }
    return TRUE;
}

BOOL CZynInfoXmlWriter::WriteTextFile(LPCWSTR lpszPath, const CStringArray& lines)
{
    std::string text;
    for (const CString& strLine : lines) {
        if (&strLine != lines.GetData())
            text += "\r\n";
        text += platform::ToUtf8({strLine.GetString(), size_t(strLine.GetLength())});
    }
    return WriteBinaryFile(lpszPath, text.data(), UINT(text.size()));
}

BOOL CZynInfoXmlWriter::WriteBinaryFile(LPCWSTR lpszPath, const void* pData, UINT nSize)
{
    CStringArray paths;
    paths.Add(lpszPath);
    if (!CheckReadOnlyFiles(paths))
        return FALSE;
    CWaitCursor wait;
    try {
        platform::ReplaceFile(lpszPath, {static_cast<const char*>(pData), nSize});
        return TRUE;
    } catch (CException* pException) {
        pException->Delete();
        return FALSE;
    }
}

BOOL CZynInfoXmlWriter::Save(LPCWSTR lpszPath)
{
    if (!lpszPath || !*lpszPath)
        return FALSE;
    CString strText = u"<?xml version=\"1.0\" encoding=\"UTF-8\" standalone=\"yes\"?>";
    m_pInfo->ToTag(strText);
    std::string text = platform::ToUtf8({strText.GetString(), size_t(strText.GetLength())});
    return WriteBinaryFile(lpszPath, text.data(), UINT(text.size()));
}
