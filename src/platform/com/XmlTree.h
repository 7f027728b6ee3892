#pragma once
// The nodes behind the document object model, read with libxml2 and written by hand.

#include <memory_resource>
#include <string>
#include <string_view>
#include <vector>

#include "platform/com/Dom.h"

namespace platform
{

// All that a node has lies in the memory of its tree; texts are kept there with XmlTree::Keep.
struct XmlNode {
    DOMNodeType type = NODE_INVALID;
    std::u16string_view name; // qualified
    std::u16string_view value;
    std::u16string_view namespaceUri;
    XmlNode* parent = nullptr;
    std::pmr::vector<XmlNode*> attributes;
    std::pmr::vector<XmlNode*> children;

    std::u16string_view Prefix() const;
    std::u16string_view BaseName() const;
    XmlNode* FindAttribute(std::u16string_view qualifiedName) const;
    // What a reader sees: the text below, joined.
    std::u16string Text() const;
};

// Nodes live as long as their tree, also when they are in no place of it.
class XmlTree
{
public:
    XmlTree() { document = Make(NODE_DOCUMENT, u"#document"); }
    XmlTree(const XmlTree&) = delete;
    XmlTree& operator=(const XmlTree&) = delete;

    // Copies neither text: they are constants or kept.
    XmlNode* Make(DOMNodeType type, std::u16string_view name, std::u16string_view value = {});
    std::u16string_view Keep(std::u16string_view text);
    std::u16string_view KeepUtf8(std::string_view text);
    XmlNode* SetAttribute(XmlNode& element, std::u16string_view name, std::u16string_view value);
    // The pseudo-attributes of a declaration: version="1.0" encoding="utf-8".
    void ReadDeclaration(XmlNode& declaration, std::u16string_view data);
    XmlNode* Copy(const XmlNode& source);

    XmlNode* document;

private:
    template <class Text>
    std::u16string_view KeepUnits(const Text& text);

    std::pmr::monotonic_buffer_resource m_memory;
};

void Detach(XmlNode& node);
void Append(XmlNode& parent, XmlNode& child);
// Puts each element on a line of its own, except where text stands between them.
void Indent(XmlTree& tree, XmlNode& parent, int depth = 0);

struct XmlReadOptions {
    bool wide = false; // the bytes are UTF-8 made from wide text, whatever encoding they declare
    bool prohibitDtd = true;
    bool keepBlanks = false;
};

struct XmlError {
    int code = 0;
    int line = 0;
    int column = 0;
    std::u16string reason;
};

// False leaves a reason. Entities of the text itself are put in, within limits; external ones are refused.
bool ReadXml(std::string_view bytes, const XmlReadOptions& options, XmlTree& tree, XmlError& error);

bool IsXmlName(std::u16string_view name); // else a document with it can't be read again

// As wide text, whose declaration names no encoding.
std::u16string WriteXml(const XmlNode& node);
// In the encoding that the document declares, UTF-8 without one.
std::string WriteXmlBytes(const XmlTree& tree);

}
