#include <mutex>

#include <libxml/SAX2.h>
#include <libxml/parser.h>
#include <libxml/parserInternals.h>

#include "platform/base/String.h"
#include "platform/com/XmlTree.h"

namespace platform
{

namespace
{

struct Session {
    const XmlReadOptions& options;
    XmlError& error;
    bool failed = false;
};

Session& SessionOf(void* context)
{
    return *static_cast<Session*>(static_cast<xmlParserCtxtPtr>(context)->_private);
}

std::u16string Wide(const xmlChar* text)
{
    return text ? FromUtf8(reinterpret_cast<const char*>(text)) : std::u16string();
}

// The first error is the one to tell; the rest follows from it.
void OnError(void* context, const xmlError* error)
{
    Session& session = SessionOf(context);
    if (session.failed || error->level < XML_ERR_ERROR || error->domain == XML_FROM_NAMESPACE)
        return;
    session.failed = true;
    CString reason(FromUtf8(error->message ? error->message : "").c_str());
    session.error = {error->code, error->line, error->int2, reason.Trim().GetString()};
}

void OnDocumentType(void* context, const xmlChar* name, const xmlChar* externalId, const xmlChar* systemId)
{
    Session& session = SessionOf(context);
    if (!session.options.prohibitDtd) {
        xmlSAX2InternalSubset(context, name, externalId, systemId);
        return;
    }
    auto parser = static_cast<xmlParserCtxtPtr>(context);
    session.failed = true;
    session.error = {XML_ERR_DOCTYPE_NOT_FINISHED, parser->input ? parser->input->line : 0, 0, u"DTD is prohibited."};
    xmlStopParser(parser);
}

// An entity from elsewhere is not even declared, so that nothing can make the parser fetch it.
void OnEntity(void* context, const xmlChar* name, int type, const xmlChar* publicId, const xmlChar* systemId,
              xmlChar* content)
{
    if (!publicId && !systemId)
        xmlSAX2EntityDecl(context, name, type, publicId, systemId, content);
}

xmlParserInputPtr OnExternal(void*, const xmlChar*, const xmlChar*)
{
    return nullptr;
}

class Converter
{
public:
    Converter(XmlTree& tree, bool keepBlanks) : m_tree(tree), m_keepBlanks(keepBlanks) {}

    // The parser has limited the depth.
    void Children(const xmlNode* first, XmlNode& parent)
    {
        for (const xmlNode* node = first; node; node = node->next) {
            XmlNode* made = nullptr;
            switch (node->type) {
            case XML_ELEMENT_NODE: made = Element(node); break;
            case XML_TEXT_NODE: {
                std::string_view text = View(node->content);
                if (!m_keepBlanks && text.find_first_not_of(" \t\r\n") == text.npos)
                    continue;
                made = m_tree.Make(NODE_TEXT, u"#text", m_tree.KeepUtf8(text));
                break;
            }
            case XML_CDATA_SECTION_NODE:
                made = m_tree.Make(NODE_CDATA_SECTION, u"#cdata-section", Keep(node->content));
                break;
            case XML_COMMENT_NODE: made = m_tree.Make(NODE_COMMENT, u"#comment", Keep(node->content)); break;
            case XML_PI_NODE:
                made = m_tree.Make(NODE_PROCESSING_INSTRUCTION, Keep(node->name), Keep(node->content));
                break;
            default: continue;
            }
            made->parent = &parent;
            parent.children.push_back(made);
        }
    }

private:
    XmlNode* Element(const xmlNode* node)
    {
        XmlNode* element = m_tree.Make(NODE_ELEMENT, QualifiedName(node->ns, node->name));
        element->namespaceUri = UriOf(node->ns);
        for (const xmlNs* ns = node->nsDef; ns; ns = ns->next)
            AddAttribute(*element, ns->prefix ? m_tree.KeepUtf8("xmlns:" + std::string(View(ns->prefix))) : u"xmlns",
                         Keep(ns->href));
        for (const xmlAttr* attribute = node->properties; attribute; attribute = attribute->next) {
            const xmlNode* part = attribute->children;
            std::u16string_view value = part ? Keep(part->content) : std::u16string_view();
            if (part && part->next) {
                std::string joined;
                for (; part; part = part->next)
                    joined += View(part->content);
                value = m_tree.KeepUtf8(joined);
            }
            AddAttribute(*element, QualifiedName(attribute->ns, attribute->name), value)->namespaceUri =
                UriOf(attribute->ns);
        }
        Children(node->children, *element);
        return element;
    }

    static std::string_view View(const xmlChar* text)
    {
        return text ? reinterpret_cast<const char*>(text) : std::string_view();
    }

    std::u16string_view Keep(const xmlChar* text) { return m_tree.KeepUtf8(View(text)); }

    std::u16string_view QualifiedName(const xmlNs* ns, const xmlChar* name)
    {
        return ns && ns->prefix ? m_tree.KeepUtf8((std::string(View(ns->prefix)) += ':') += View(name)) : Keep(name);
    }

    // Most elements have the namespace of the one before.
    std::u16string_view UriOf(const xmlNs* ns)
    {
        if (ns && ns != m_lastNamespace) {
            m_lastNamespace = ns;
            m_lastUri = Keep(ns->href);
        }
        return ns ? m_lastUri : std::u16string_view();
    }

    XmlNode* AddAttribute(XmlNode& element, std::u16string_view name, std::u16string_view value)
    {
        XmlNode* attribute = m_tree.Make(NODE_ATTRIBUTE, name, value);
        attribute->parent = &element;
        element.attributes.push_back(attribute);
        return attribute;
    }

    XmlTree& m_tree;
    bool m_keepBlanks;
    const xmlNs* m_lastNamespace = nullptr;
    std::u16string_view m_lastUri;
};

struct FreeContext {
    void operator()(xmlParserCtxt* context) const { xmlFreeParserCtxt(context); }
};
struct FreeDocument {
    void operator()(xmlDoc* document) const { xmlFreeDoc(document); }
};

}

bool ReadXml(std::string_view bytes, const XmlReadOptions& options, XmlTree& tree, XmlError& error)
{
    static std::once_flag started;
    std::call_once(started, xmlInitParser);

    Session session{options, error};
    error = {};
    std::unique_ptr<xmlParserCtxt, FreeContext> context(xmlNewParserCtxt());
    if (!context || bytes.size() > INT32_MAX) {
        error = {XML_ERR_NO_MEMORY, 0, 0, u"The document is too large."};
        return false;
    }
    context->_private = &session;
    context->sax->serror = reinterpret_cast<xmlStructuredErrorFunc>(OnError);
    context->sax->internalSubset = OnDocumentType;
    context->sax->entityDecl = OnEntity;
    context->sax->resolveEntity = OnExternal;
    int flags = XML_PARSE_NONET | XML_PARSE_NOENT | XML_PARSE_COMPACT | (options.wide ? XML_PARSE_IGNORE_ENC : 0);
    std::unique_ptr<xmlDoc, FreeDocument> document(xmlCtxtReadMemory(context.get(), bytes.data(), int(bytes.size()),
                                                                     nullptr, options.wide ? "UTF-8" : nullptr, flags));
    if (!document || !context->wellFormed || session.failed) {
        if (!session.failed)
            error = {XML_ERR_DOCUMENT_EMPTY, 0, 0, u"XML document must have a top level element."};
        return false;
    }

    XmlNode* declaration = nullptr;
    if (options.wide && bytes.starts_with("<?xml")) {
        // The parser was told to look past the encoding.
        declaration = tree.Make(NODE_PROCESSING_INSTRUCTION, u"xml");
        tree.ReadDeclaration(*declaration, FromUtf8(bytes.substr(5, bytes.find("?>") - 5)));
    } else if (document->standalone != -1) { // -1: there is no declaration
        declaration = tree.Make(NODE_PROCESSING_INSTRUCTION, u"xml");
        tree.SetAttribute(*declaration, u"version", document->version ? Wide(document->version) : u"1.0");
        if (document->encoding)
            tree.SetAttribute(*declaration, u"encoding", Wide(document->encoding));
        if (document->standalone >= 0)
            tree.SetAttribute(*declaration, u"standalone", document->standalone ? u"yes" : u"no");
    }
    if (declaration)
        Append(*tree.document, *declaration);
    Converter(tree, options.keepBlanks).Children(document->children, *tree.document);
    return true;
}

}
