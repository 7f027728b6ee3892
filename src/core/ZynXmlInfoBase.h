#pragma once
// Models that are described in tag-structured text: the ribbon and the visual container. Their readers and writers
// are CZynInfoXmlReader and CZynInfoXmlWriter.

#include "drawing/ZynImageStrip.h"
#include "platform/platform.h"

// The root of a described model.
class CZynXmlInfoBase
{
public:
    CZynXmlInfoBase(int nVersion, DWORD dwFlags) : m_nVersion(nVersion), m_dwFlags(dwFlags) {}
    virtual BOOL FromTag(const CString& strText) = 0;
    virtual void ToTag(CString& strText) = 0; // appends
    virtual ~CZynXmlInfoBase() = default;

    int m_nVersion;
    DWORD m_dwVersionStamp = 0;
    DWORD m_dwFlags; // what the model reads and writes; its own to define
};

// What the description of every single element has. Derived ones call these two first.
class CZynXmlElementInfo
{
public:
    explicit CZynXmlElementInfo(const CString& strElementName) : m_strElementName(strElementName) {}
    virtual ~CZynXmlElementInfo() = default;
    virtual BOOL FromTag(const CString& strText);
    virtual void ToTag(CString& strText);

    CString m_strElementName; // its kind; chosen by whoever made it, never read back
    CString m_strAccName;     // by which automated tests find the element
    BOOL m_bTranslationAllowed = TRUE;
};

// Makes the description of a named kind; null for a name it doesn't know.
using CZynXmlElementFactory = CZynXmlElementInfo* (*)(const CString& strElementName);
// The description of the element in this text, filled from it. The caller owns it.
CZynXmlElementInfo* CreateElementInfo(const CString& strText, CZynXmlElementFactory pfnFactory);

// A resource by its symbol and number.
struct CZynXmlNameValue {
    CString m_strName;
    UINT m_nValue = 0;
};
BOOL ReadNameValue(CZynXmlNameValue& value, const CString& strText);
// A text without elements is the name. Always TRUE.
BOOL ReadNameValueOrText(CZynXmlNameValue& value, const CString& strText);
void WriteNameValue(const CZynXmlNameValue& value, CString& strText);

// Images by the name or number of their resource.
struct CZynXmlImageEntry {
    CZynXmlNameValue m_resource;
    HINSTANCE m_hInstance = nullptr;
    CZynImageStrip m_images;
};
void WriteImageEntry(const CZynXmlImageEntry& entry, CString& strText); // only when there are images
