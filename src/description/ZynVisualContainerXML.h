#pragma once
// The description of a visual container as a document: read from a resource, a file or a text, and written to a file.

#include "core/ZynInfoXmlReader.h"
#include "core/ZynInfoXmlWriter.h"
#include "description/ZynVisualContainerInfo.h"

class CZynVisualContainerXML : public CZynXmlInfoBase
{
public:
    CZynVisualContainerXML() : CZynXmlInfoBase(1, 0) {}

    BOOL FromTag(const CString& text) override; // FALSE: it is no such document
    void ToTag(CString& text) override;

    CZynVisualContainerInfo m_container;

private:
    void Fields(TagFields& fields, BOOL& isComplete);
};

class CZynVisualContainerXMLLoader : public CZynInfoXmlReader
{
public:
    explicit CZynVisualContainerXMLLoader(CZynVisualContainerXML& description)
        : CZynInfoXmlReader(&description, u"ZYN_VISUAL_XML", 0)
    {
    }
};

class CZynVisualContainerXMLWriter : public CZynInfoXmlWriter
{
public:
    explicit CZynVisualContainerXMLWriter(CZynVisualContainerXML& description) : CZynInfoXmlWriter(&description) {}
    BOOL SaveToFile(LPCWSTR path) { return Save(path); }
};
