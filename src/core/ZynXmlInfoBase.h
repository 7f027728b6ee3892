#pragma once
// Models that are described in tag-structured text: the ribbon and the visual container. Their readers and writers
// are CZynInfoXmlReader and CZynInfoXmlWriter.

#include "drawing/ZynImageStrip.h"
#include "platform/platform.h"

// The root of a described model.
class CZynXmlInfoBase
{
public:
    CZynXmlInfoBase(int version, DWORD flags) : m_nVersion(version), m_dwFlags(flags) {}
    virtual BOOL FromTag(const CString& text) = 0;
    virtual void ToTag(CString& text) = 0; // appends
    virtual ~CZynXmlInfoBase() = default;

    int m_nVersion;
    DWORD m_dwVersionStamp = 0;
    DWORD m_dwFlags; // what the model reads and writes; its own to define
};

// What the description of every single element has. Derived ones call these two first.
class CZynXmlElementInfo
{
public:
    explicit CZynXmlElementInfo(const CString& elementName) : m_strElementName(elementName) {}
    virtual ~CZynXmlElementInfo() = default;
    virtual BOOL FromTag(const CString& text);
    virtual void ToTag(CString& text);

    CString m_strElementName; // its kind; chosen by whoever made it, never read back
    CString m_strAccName;     // by which automated tests find the element
    BOOL m_bTranslationAllowed = TRUE;
};

// Makes the description of a named kind; null for a name it doesn't know.
using CZynXmlElementFactory = CZynXmlElementInfo* (*)(const CString& elementName);
// The description of the element in this text, filled from it. The caller owns it.
CZynXmlElementInfo* CreateElementInfo(const CString& text, CZynXmlElementFactory factory);

// A resource by its symbol and number.
struct CZynXmlNameValue {
    CString m_strName;
    UINT m_nValue = 0;
};
BOOL ReadNameValue(CZynXmlNameValue& value, const CString& text);
// A text without elements is the name. Always TRUE.
BOOL ReadNameValueOrText(CZynXmlNameValue& value, const CString& text);
void WriteNameValue(const CZynXmlNameValue& value, CString& text);

// Images by the name or number of their resource.
struct CZynXmlImageEntry {
    CZynXmlNameValue m_resource;
    HINSTANCE m_hInstance = nullptr;
    BOOL m_bNoScaling = FALSE; // it is loaded as it is at every resolution
    CZynImageStrip m_images;
};
void WriteImageEntry(const CZynXmlImageEntry& entry, CString& text); // only when there are images
