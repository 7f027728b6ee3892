#include "core/ZynInfoXmlReader.h"

#include "core/ZynResourceData.h"

BOOL CZynInfoXmlReader::ReadFromResource(LPCWSTR name, LPCWSTR type, HINSTANCE module)
{
    if (!type)
        type = m_lpszResourceType;
    if (!name || !type)
        return FALSE;
    CZynResourceData data(name, type, module);
    m_hResourceModule = data.GetModule();
    return data.GetData() && ReadFromUtf8({reinterpret_cast<const char*>(data.GetData()), data.GetSize()});
}

BOOL CZynInfoXmlReader::ReadFromResource(UINT id, LPCWSTR type, HINSTANCE module)
{
    return ReadFromResource(MAKEINTRESOURCEW(id), type, module);
}

BOOL CZynInfoXmlReader::ReadFromFile(LPCWSTR path)
{
    if (!path)
        return FALSE;
    std::string text;
    try {
        text = platform::ReadWholeFile(path);
    } catch (CException* exception) {
        exception->Delete();
        return FALSE;
    }
    return ReadFromUtf8(text);
}

BOOL CZynInfoXmlReader::ReadFromBuffer(LPCWSTR text)
{
    return text && m_pInfo->FromTag(text);
}

BOOL CZynInfoXmlReader::ReadFromUtf8(std::string_view text)
{
    std::u16string wide = platform::FromUtf8(text);
    return wide.size() > 1 && ReadFromBuffer(wide.c_str());
}
