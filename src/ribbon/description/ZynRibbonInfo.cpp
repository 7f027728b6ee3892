/*
 * Moves ribbon descriptions between objects and tagged text. One virtual Fields method per class
 * serves both directions: FromTag runs it with a reader, ToTag with a writer, so a field added
 * there is both read and written. Create looks at the element name first, to make an object of the
 * right class whose Fields can then read the rest.
 */
#include "ribbon/description/ZynRibbonInfo.h"

#include "ribbon/description/ZynRibbonXmlModel.h"

BOOL CZynRibbonInfo::FromTag(const CString& text)
{
    TagFields::Read(text, [this](TagFields& fields) { Fields(fields); });
    return TRUE;
}

void CZynRibbonInfo::ToTag(CString& text)
{
    TagFields::Write(text, [this](TagFields& fields) { Fields(fields); });
}

void CZynRibbonInfo::Fields(TagFields& fields)
{
    // On reading, an object keeps the name from its constructor. A Button_Gallery thus becomes a
    // palette description named Button_Palette and is written back under that name.
    if (!fields.IsReading())
        fields.Text(u"ELEMENT_NAME", m_strElementName); // has chosen the class
    fields.Text(u"ACCTESTING_NAME", m_strAccName);
    fields.Bool(u"TRANSLATION_ALLOWED", m_bTranslationAllowed, TRUE);
}

std::unique_ptr<CZynRibbonInfo> CZynRibbonInfo::Create(TagFields& fields)
{
    CString kind;
    fields.Text(u"ELEMENT_NAME", kind);
    return std::unique_ptr<CZynRibbonInfo>(CZynRibbonXmlModel::CreateInfoByType(kind));
}

// --- Fields

void ByteField(TagFields& fields, LPCWSTR tag, BYTE& value, BYTE usual)
{
    // Int works on an int, so the byte passes through a copy, which starts with the present value
    // and so keeps it if the field is missing.
    int number = value;
    fields.Int(tag, number, usual);
    value = BYTE(number);
}

void ResourceField(TagFields& fields, LPCWSTR tag, CZynXmlNameValue& value)
{
    fields.Block(tag, [&value](TagFields& block) {
        block.RawText(u"NAME", value.m_strName);
        block.UInt(u"VALUE", value.m_nValue);
    });
}

void ImageField(TagFields& fields, LPCWSTR tag, CZynXmlImageEntry& value)
{
    // An image comes in two forms: a bare name as the content of the tag, or nested NAME and VALUE
    // tags. A '<' in the content tells the second form, which is left to ResourceField.
    if (fields.IsReading()) {
        CString content;
        fields.RawText(tag, content);
        if (!content.IsEmpty() && content.Find(u'<') < 0)
            value.m_resource.m_strName = content; // a name alone
    } else if (!value.m_images.m_hbmImageWell) {
        return;
    }
    ResourceField(fields, tag, value.m_resource);
}
