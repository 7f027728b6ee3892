#include "core/ZynInfoXmlWriter.h"

BOOL CZynInfoXmlWriter::CheckReadOnlyFiles(const CStringArray& paths)
{
    for (const CString& path : paths) {
        DWORD attributes = GetFileAttributesW(path);
        if (attributes != INVALID_FILE_ATTRIBUTES && (attributes & FILE_ATTRIBUTE_READONLY)) {
            OnReadOnlyFile(path);
            return FALSE;
        }
    }
    return TRUE;
}

BOOL CZynInfoXmlWriter::WriteTextFile(LPCWSTR path, const CStringArray& lines)
{
    std::string text;
    for (const CString& line : lines) {
        if (&line != lines.GetData())
            text += "\r\n";
        text += platform::ToUtf8({line.GetString(), size_t(line.GetLength())});
    }
    return WriteBinaryFile(path, text.data(), UINT(text.size()));
}

BOOL CZynInfoXmlWriter::WriteBinaryFile(LPCWSTR path, const void* data, UINT size)
{
    CStringArray paths;
    paths.Add(path);
    if (!CheckReadOnlyFiles(paths))
        return FALSE;
    CWaitCursor wait;
    try {
        platform::ReplaceFile(path, {static_cast<const char*>(data), size});
        return TRUE;
    } catch (CException* exception) {
        exception->Delete();
        return FALSE;
    }
}

BOOL CZynInfoXmlWriter::Save(LPCWSTR path)
{
    if (!path || !*path)
        return FALSE;
    CString shownText = u"<?xml version=\"1.0\" encoding=\"UTF-8\" standalone=\"yes\"?>";
    m_pInfo->ToTag(shownText);
    std::string text = platform::ToUtf8({shownText.GetString(), size_t(shownText.GetLength())});
    return WriteBinaryFile(path, text.data(), UINT(text.size()));
}
