/*
 * Reads XML bytes through libxml's callbacks and builds an XmlTree from them; libxml's own
 * document serves just for the DTD and the declaration. ReadXml hangs a Session on the parser's
 * _private field, and the handlers get back to it from the context that libxml passes them. They
 * hand elements, texts and comments to the Builder, which keeps the current place and the text not
 * yet finished. A failure is noted in the session, and ReadXml returns false for it. Only after a
 * good parse is the declaration put in front of the rest.
 */
#include <algorithm>
#include <mutex>
#include <span>

#include <libxml/SAX2.h>
#include <libxml/parser.h>
#include <libxml/parserInternals.h>

#include "platform/base/String.h"
#include "platform/com/XmlTree.h"

namespace platform
{

namespace
{

std::string_view View(const xmlChar* text)
{
    return text ? reinterpret_cast<const char*>(text) : std::string_view();
}

std::string_view View(const xmlChar* text, int length)
{
    return {reinterpret_cast<const char*>(text), size_t(length)};
}

// Makes the nodes while the parser reads, also for what stands in entities.
class Builder
{
public:
    Builder(XmlTree& tree, bool keepBlanks) : m_tree(tree), m_keepBlanks(keepBlanks), m_place(tree.document) {}

    // Namespaces come as pairs of prefix and URI, attributes as groups of five pointers.
    // Declarations become attributes too and stand before the others, wherever they were written
    // in the tag.
    void StartElement(const xmlChar* name, const xmlChar* prefix, const xmlChar* uri, int namespaceCount,
                      const xmlChar** namespaces, int attributeCount, const xmlChar** attributes)
    {
        XmlNode* element = Add(NODE_ELEMENT, QualifiedName(prefix, name));
        element->namespaceUri = KeepUri(uri);
        element->attributes.reserve(size_t(namespaceCount + attributeCount));
        for (const xmlChar** at = namespaces; at < namespaces + 2 * namespaceCount; at += 2)
            AddAttribute(*element, at[0] ? QualifiedName(Xmlns, at[0]) : u"xmlns", View(at[1]));
        // Name, prefix, namespace, begin and end of the value.
        for (const xmlChar** at = attributes; at < attributes + 5 * attributeCount; at += 5)
            AddAttribute(*element, QualifiedName(at[1], at[0]), View(at[3], int(at[4] - at[3])))->namespaceUri =
                KeepUri(at[2]);
        m_place = element;
    }

    void EndElement()
    {
        FinishText();
        m_place = m_place->parent;
    }

    // Only gathers: the pieces a, & and b of one text end up as a single node a&b once another
    // node or the element's end calls FinishText.
    void AddText(std::string_view text) { m_text += text; }

    void AddSection(std::string_view text)
    {
        // Needed before the look at the last child, so that text waiting between two sections
        // becomes a node and parts them, unless it is blank and dropped.
        FinishText();
        // Neighbours are one section that was written in parts.
        if (!m_place->children.empty() && m_place->children.back()->type == NODE_CDATA_SECTION) {
            XmlNode& last = *m_place->children.back();
            // The parts a]] and >b give a]]>b, which undoes the split that the writer makes.
            last.value = m_tree.Keep(std::u16string(last.value) + FromUtf8(text));
        } else {
            Add(NODE_CDATA_SECTION, u"#cdata-section", m_tree.KeepUtf8(text));
        }
    }

    void AddComment(const xmlChar* text) { Add(NODE_COMMENT, u"#comment", m_tree.KeepUtf8(View(text))); }

    void AddInstruction(const xmlChar* target, const xmlChar* data)
    {
        Add(NODE_PROCESSING_INSTRUCTION, m_tree.KeepUtf8(View(target)), m_tree.KeepUtf8(View(data)));
    }

private:
    static constexpr xmlChar Xmlns[] = "xmlns";

    // Waiting text is finished first, to stand before the new node. The node stores views, so name
    // and value must be literals or texts that the tree keeps.
    XmlNode* Add(DOMNodeType type, std::u16string_view name, std::u16string_view value = {})
    {
        FinishText();
        XmlNode* node = m_tree.Make(type, name, value);
        node->parent = m_place;
        m_place->children.push_back(node);
        return node;
    }

    // The parser hands out texts in pieces.
    void FinishText()
    {
        if (m_text.empty())
            return;
        // Drops text that is blank throughout; blanks around other text stay. The buffer is
        // cleared either way, or the dropped blanks would lead the next text.
        if (m_keepBlanks || m_text.find_first_not_of(" \t\r\n") != m_text.npos) {
            XmlNode* node = m_tree.Make(NODE_TEXT, u"#text", m_tree.KeepUtf8(m_text));
            node->parent = m_place;
            m_place->children.push_back(node);
        }
        m_text.clear();
    }

    XmlNode* AddAttribute(XmlNode& element, std::u16string_view name, std::string_view value)
    {
        XmlNode* attribute = m_tree.Make(NODE_ATTRIBUTE, name, m_tree.KeepUtf8(value));
        attribute->parent = &element;
        element.attributes.push_back(attribute);
        return attribute;
    }

    std::u16string_view QualifiedName(const xmlChar* prefix, const xmlChar* name)
    {
        return m_tree.KeepUtf8(prefix ? (std::string(View(prefix)) += ':') += View(name) : View(name));
    }

    // Most elements have the namespace of the one before, and the parser has each text once.
    std::u16string_view KeepUri(const xmlChar* uri)
    {
        // Compares addresses, not letters. A null URI means no namespace and leaves the remembered
        // one, so elements in u, in none and in u again keep the text once.
        if (uri && uri != m_lastUri) {
            m_lastUri = uri;
            m_keptUri = m_tree.KeepUtf8(View(uri));
        }
        return uri ? m_keptUri : std::u16string_view();
    }

    XmlTree& m_tree;
    bool m_keepBlanks;
    XmlNode* m_place;
    std::string m_text;
    const xmlChar* m_lastUri = nullptr;
    std::u16string_view m_keptUri;
};

// What the handlers of one ReadXml call share. It holds references to the caller's options and
// error and lives on ReadXml's stack, so it is valid only while that call runs.
struct Session {
    const XmlReadOptions& options;
    XmlError& error;
    Builder builder;
    xmlParserCtxtPtr parser;
    size_t fromEntities = 0;
    bool failed = false;
};

// Works for entities too, since libxml gives the parsers it makes for them the same _private.
Session& SessionOf(void* context)
{
    return *static_cast<Session*>(static_cast<xmlParserCtxtPtr>(context)->_private);
}

// Called at the end of what makes a node or text. Entities have parsers of their own, and must not blow the document
// up. Stopping a parser frees the text that it is just handing out.
void Limit(void* context, size_t size = sizeof(XmlNode))
{
    // This is 16,777,216 bytes, a rough measure of nodes and text. Charges of 1,000 bytes pass
    // 16,777 times and the next one stops the parse.
    constexpr size_t MostFromEntities = 16 << 20;
    Session& session = SessionOf(context);
    // The document's own parser returns before the addition, so a large document without entities
    // is never stopped here.
    if (context == session.parser || (session.fromEntities += size) <= MostFromEntities)
        return;
    if (!session.failed) {
        int line = session.parser->input ? session.parser->input->line : 0;
        session.error = {XML_ERR_ENTITY_LOOP, line, 0, u"Entities make the document too large."};
    }
    session.failed = true;
    // Both must stop: if only the entity's parser did, the outer one would go on to the next
    // reference.
    xmlStopParser(static_cast<xmlParserCtxtPtr>(context));
    xmlStopParser(session.parser);
}

std::u16string Wide(const xmlChar* text)
{
    return FromUtf8(View(text));
}

// The first error is the one to tell; the rest follows from it.
void OnError(void* context, const xmlError* error)
{
    Session& session = SessionOf(context);
    // Warnings pass, and so do namespace errors such as an undeclared prefix, which do not clear
    // wellFormed either. Recoverable errors count, even where libxml still finishes a well-formed
    // document.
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
    // Set before the parser is stopped, so that OnError ignores whatever the stop brings up.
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

void OnStartElement(void* context, const xmlChar* name, const xmlChar* prefix, const xmlChar* uri, int namespaceCount,
                    const xmlChar** namespaces, int attributeCount, int, const xmlChar** attributes)
{
    SessionOf(context).builder.StartElement(name, prefix, uri, namespaceCount, namespaces, attributeCount, attributes);
    // An element with two declarations and three attributes counts as six nodes.
    Limit(context, sizeof(XmlNode) * size_t(1 + namespaceCount + attributeCount));
}

void OnEndElement(void* context, const xmlChar*, const xmlChar*, const xmlChar*)
{
    SessionOf(context).builder.EndElement();
}

void OnText(void* context, const xmlChar* text, int length)
{
    SessionOf(context).builder.AddText(View(text, length));
    Limit(context, size_t(length));
}

void OnSection(void* context, const xmlChar* text, int length)
{
    SessionOf(context).builder.AddSection(View(text, length));
    Limit(context, sizeof(XmlNode) + size_t(length));
}

// What stands among declarations is no part of the document.
void OnComment(void* context, const xmlChar* text)
{
    if (static_cast<xmlParserCtxtPtr>(context)->inSubset)
        return;
    SessionOf(context).builder.AddComment(text);
    Limit(context);
}

void OnInstruction(void* context, const xmlChar* target, const xmlChar* data)
{
    if (static_cast<xmlParserCtxtPtr>(context)->inSubset)
        return;
    SessionOf(context).builder.AddInstruction(target, data);
    Limit(context);
}

struct FreeContext {
    void operator()(xmlParserCtxt* context) const { xmlFreeParserCtxt(context); }
};
struct FreeDocument {
    void operator()(xmlDoc* document) const { xmlFreeDoc(document); }
};

}

// After false the tree may hold what was read up to the failure, so its content counts only after
// true. With options.wide the bytes are taken as UTF-8, whatever encoding the declaration names.
bool ReadXml(std::string_view bytes, const XmlReadOptions& options, XmlTree& tree, XmlError& error)
{
    static std::once_flag started;
    std::call_once(started, xmlInitParser);

    error = {};
    std::unique_ptr<xmlParserCtxt, FreeContext> context(xmlNewParserCtxt());
    Session session{options, error, {tree, options.keepBlanks}, context.get()};
    if (!context || bytes.size() > INT32_MAX) {
        error = {XML_ERR_NO_MEMORY, 0, 0, u"The document is too large."};
        return false;
    }
    context->_private = &session;
    context->sax->serror = reinterpret_cast<xmlStructuredErrorFunc>(OnError);
    // The handlers not replaced here keep libxml's defaults, which make the document with its
    // version and encoding and look up entities.
    context->sax->internalSubset = OnDocumentType;
    context->sax->entityDecl = OnEntity;
    context->sax->resolveEntity = OnExternal;
    context->sax->startElementNs = OnStartElement;
    context->sax->endElementNs = OnEndElement;
    context->sax->characters = OnText;
    context->sax->ignorableWhitespace = OnText;
    context->sax->cdataBlock = OnSection;
    context->sax->comment = OnComment;
    context->sax->processingInstruction = OnInstruction;
    // NOENT puts an entity's content in place of its reference, so it comes through the handlers
    // above. Without IGNORE_ENC a declaration that names UTF-16 would contradict the UTF-8 bytes.
    int flags = XML_PARSE_NONET | XML_PARSE_NOENT | (options.wide ? XML_PARSE_IGNORE_ENC : 0);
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
        // The data runs from just after the 5 characters of the opening to the closing ?>. With
        // version="1.0" alone that closing is at 19, so 14 characters are passed on.
        tree.ReadDeclaration(*declaration, FromUtf8(bytes.substr(5, bytes.find("?>") - 5)));
    } else if (document->standalone != -1) { // -1: there is no declaration
        declaration = tree.Make(NODE_PROCESSING_INSTRUCTION, u"xml");
        tree.SetAttribute(*declaration, u"version", document->version ? Wide(document->version) : u"1.0");
        if (document->encoding)
            tree.SetAttribute(*declaration, u"encoding", Wide(document->encoding));
        // -2 means a declaration that says nothing of standalone, so only 0 and 1 are written out.
        if (document->standalone >= 0)
            tree.SetAttribute(*declaration, u"standalone", document->standalone ? u"yes" : u"no");
    }
    if (declaration) {
        declaration->parent = tree.document;
        // XML allows nothing before the declaration, and WriteXmlBytes looks for the encoding in
        // the first child.
        tree.document->children.insert(tree.document->children.begin(), declaration);
    }
    return true;
}

// libxml's own check refuses many letters that its reader takes, Romanian ones among them. The
// surrogates stand for all that is beyond 16 bits.
bool IsXmlName(std::u16string_view name)
{
    using Range = std::pair<char16_t, char16_t>;
    // These may begin a name. The gaps at 0xD7 and 0xF7 leave out the signs × and ÷; the Romanian
    // ș, 0x219, falls into 0xF8 to 0x2FF.
    static constexpr Range Letters[] = {{u':', u':'},     {u'A', u'Z'},     {u'_', u'_'},     {u'a', u'z'},
                                        {0xC0, 0xD6},     {0xD8, 0xF6},     {0xF8, 0x2FF},    {0x370, 0x37D},
                                        {0x37F, 0x1FFF},  {0x200C, 0x200D}, {0x2070, 0x218F}, {0x2C00, 0x2FEF},
                                        {0x3001, 0xDFFF}, {0xF900, 0xFDCF}, {0xFDF0, 0xFFFD}};
    static constexpr Range Others[] = {{u'-', u'.'}, {u'0', u'9'}, {0xB7, 0xB7}, {0x300, 0x36F}, {0x203F, 0x2040}};
    auto isIn = [](std::span<const Range> ranges, char16_t unit) {
        return std::ranges::any_of(ranges, [unit](Range range) { return unit >= range.first && unit <= range.second; });
    };
    // a-1 passes; 1a fails, because digits and the hyphen may only follow. The test for an empty
    // name comes first, since front() needs a character.
    return !name.empty() && isIn(Letters, name.front()) &&
           std::ranges::all_of(name, [&](char16_t unit) { return isIn(Letters, unit) || isIn(Others, unit); });
}

}
