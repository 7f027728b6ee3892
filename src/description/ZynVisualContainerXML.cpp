#include "description/ZynVisualContainerXML.h"

BOOL CZynVisualContainerXML::FromTag(const CString& text)
{
    BOOL isComplete = FALSE;
    TagFields::Read(text, [&](TagFields& fields) { Fields(fields, isComplete); });
    return isComplete;
}

void CZynVisualContainerXML::ToTag(CString& text)
{
    BOOL isComplete;
    TagFields::Write(text, [&](TagFields& fields) { Fields(fields, isComplete); });
}

void CZynVisualContainerXML::Fields(TagFields& fields, BOOL& isComplete)
{
    fields.Block(u"ZYN_CONTAINER", [&](TagFields& root) {
        root.Block(u"HEADER", [&](TagFields& header) {
            header.Int(u"VERSION", m_nVersion);
            isComplete = TRUE;
        });
        root.Block(u"CONTAINER", [&](TagFields& container) { m_container.Fields(container); });
    });
}
