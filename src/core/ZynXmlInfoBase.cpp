/*
 * Reads and writes the part of a description that elements have in common, and pairs of a
 * resource's name and number. CreateElementInfo takes the kind from ELEMENT_NAME, lets the factory
 * make the object and fills it through the virtual FromTag, so that a derived kind can read its
 * own tags as well.
 */
#include "core/ZynXmlInfoBase.h"

#include "core/ZynTagParser.h"

BOOL CZynXmlElementInfo::FromTag(const CString& text)
{
    CZynTagParser parser(text);
    parser.ReadUnescapedString(u"ACCTESTING_NAME", m_strAccName);
    parser.ReadBool(u"TRANSLATION_ALLOWED", m_bTranslationAllowed);
    return TRUE;
}

void CZynXmlElementInfo::ToTag(CString& text)
{
    CZynTagParser::AppendTag(text, CZynTagParser::WriteTag(u"ELEMENT_NAME", m_strElementName));
    CZynTagParser::AppendTag(text, CZynTagParser::WriteString(u"ACCTESTING_NAME", m_strAccName));
    CZynTagParser::AppendTag(text, CZynTagParser::WriteBool(u"TRANSLATION_ALLOWED", m_bTranslationAllowed, TRUE));
}

CZynXmlElementInfo* CreateElementInfo(const CString& text, CZynXmlElementFactory factory)
{
    CString name;
    // No factory, no such tag or an empty one gives null here; a kind that the factory refuses
    // gives null below.
    if (!factory || !CZynTagParser(text).ReadString(u"ELEMENT_NAME", name) || name.IsEmpty())
        return nullptr;
    CZynXmlElementInfo* info = factory(name);
    if (info)
        info->FromTag(text);
    return info;
}

BOOL ReadNameValue(CZynXmlNameValue& value, const CString& text)
{
    CZynTagParser parser(text);
    BOOL name = parser.ReadString(u"NAME", value.m_strName);
    // The number is read first because || would skip it once the name was found. Either of the two
    // is enough for TRUE.
    return parser.ReadUInt(u"VALUE", value.m_nValue) || name;
}

BOOL ReadNameValueOrText(CZynXmlNameValue& value, const CString& text)
{
    if (!ReadNameValue(value, text))
        value.m_strName = text;
    return TRUE;
}

void WriteNameValue(const CZynXmlNameValue& value, CString& text)
{
    CZynTagParser::AppendTag(text, CZynTagParser::WriteTag(u"NAME", value.m_strName));
    CZynTagParser::AppendTag(text, CZynTagParser::WriteUInt(u"VALUE", value.m_nValue, 0));
}

void WriteImageEntry(const CZynXmlImageEntry& entry, CString& text)
{
    if (entry.m_images.m_hbmImageWell)
        WriteNameValue(entry.m_resource, text);
}
