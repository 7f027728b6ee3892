#include "core/ZynXmlInfoBase.h"

#include "core/ZynTagParser.h"

BOOL CZynXmlElementInfo::FromTag(const CString& strText)
{
    CZynTagParser parser(strText);
    parser.ReadUnescapedString(u"ACCTESTING_NAME", m_strAccName);
    parser.ReadBool(u"TRANSLATION_ALLOWED", m_bTranslationAllowed);
    return TRUE;
}

void CZynXmlElementInfo::ToTag(CString& strText)
{
    CZynTagParser::AppendTag(strText, CZynTagParser::WriteTag(u"ELEMENT_NAME", m_strElementName));
    CZynTagParser::AppendTag(strText, CZynTagParser::WriteString(u"ACCTESTING_NAME", m_strAccName));
    CZynTagParser::AppendTag(strText, CZynTagParser::WriteBool(u"TRANSLATION_ALLOWED", m_bTranslationAllowed, TRUE));
}

CZynXmlElementInfo* CreateElementInfo(const CString& strText, CZynXmlElementFactory pfnFactory)
{
    CString strName;
    if (!pfnFactory || !CZynTagParser(strText).ReadString(u"ELEMENT_NAME", strName) || strName.IsEmpty())
        return nullptr;
    CZynXmlElementInfo* pInfo = pfnFactory(strName);
    if (pInfo)
        pInfo->FromTag(strText);
    return pInfo;
}

BOOL ReadNameValue(CZynXmlNameValue& value, const CString& strText)
{
    CZynTagParser parser(strText);
    BOOL bName = parser.ReadString(u"NAME", value.m_strName);
    return parser.ReadUInt(u"VALUE", value.m_nValue) || bName;
}

BOOL ReadNameValueOrText(CZynXmlNameValue& value, const CString& strText)
{
    if (!ReadNameValue(value, strText))
        value.m_strName = strText;
    return TRUE;
}

void WriteNameValue(const CZynXmlNameValue& value, CString& strText)
{
    CZynTagParser::AppendTag(strText, CZynTagParser::WriteTag(u"NAME", value.m_strName));
    CZynTagParser::AppendTag(strText, CZynTagParser::WriteUInt(u"VALUE", value.m_nValue, 0));
}

void WriteImageEntry(const CZynXmlImageEntry& entry, CString& strText)
{
    if (entry.m_images.m_hbmImageWell)
        WriteNameValue(entry.m_resource, strText);
}
