#pragma once
// The base of the ribbon's descriptions, and kinds of fields that they have beside those of TagFields. They come from
// outside: what is missing or makes no sense leaves a value as it is, numbers are moved into their range.

#include <memory>
#include <vector>

#include "core/TagFields.h"
#include "core/ZynXmlInfoBase.h"

class CZynRibbonInfo : public CZynXmlElementInfo
{
public:
    using CZynXmlElementInfo::CZynXmlElementInfo;

    BOOL FromTag(const CString& text) final;
    void ToTag(CString& text) final;
    virtual void Fields(TagFields& fields);

    static std::unique_ptr<CZynRibbonInfo> Create(TagFields& fields);
};

template <class Info>
using InfoList = std::vector<std::unique_ptr<Info>>;

void ByteField(TagFields& fields, LPCWSTR tag, BYTE& value, BYTE usual);
void ResourceField(TagFields& fields, LPCWSTR tag, CZynXmlNameValue& value); // or a command
void ImageField(TagFields& fields, LPCWSTR tag, CZynXmlImageEntry& value);   // written once its images are loaded

// Of the kind that the fields name, still to be read. Null: there is none, or it isn't derived from the class.
template <class Info>
std::unique_ptr<Info> CreateInfo(TagFields& fields)
{
    std::unique_ptr<CZynRibbonInfo> info = CZynRibbonInfo::Create(fields);
    return std::unique_ptr<Info>(dynamic_cast<Info*>(info.get()) ? static_cast<Info*>(info.release()) : nullptr);
}

template <class Info>
void InfosField(TagFields& fields, LPCWSTR tag, LPCWSTR itemTag, InfoList<Info>& list)
{
    fields.Objects(tag, itemTag, list, CreateInfo<Info>);
}
