/*
 * Stores an XML document as linked nodes and writes it back as text. Nodes and their texts come
 * from the tree's own memory, and names and values are mere views, so a node taken out of its
 * place stays usable as long as the tree lives. Copy, Append, Detach and Indent change the links,
 * which run both ways: a parent lists its children and each child points back. Writer turns nodes
 * into UTF-16 text and adds namespace declarations that a moved node lacks; WriteXml returns that
 * text for one node, WriteXmlBytes encodes a whole document.
 */
#include "platform/com/XmlTree.h"

#include <algorithm>

#include "platform/base/String.h"

namespace platform
{

std::u16string_view XmlNode::Prefix() const
{
    size_t colon = name.find(u':');
    return colon == name.npos ? std::u16string_view() : name.substr(0, colon);
}

// Without a colon npos + 1 wraps to 0 and the whole name is returned; p:a gives a.
std::u16string_view XmlNode::BaseName() const
{
    return name.substr(name.find(u':') + 1);
}

XmlNode* XmlNode::FindAttribute(std::u16string_view qualifiedName) const
{
    for (XmlNode* attribute : attributes) {
        if (attribute->name == qualifiedName)
            return attribute;
    }
    return nullptr;
}

std::u16string XmlNode::Text() const
{
    if (type != NODE_ELEMENT && type != NODE_DOCUMENT)
        return std::u16string(value);
    std::u16string text;
    for (const XmlNode* child : children) {
        if (child->type != NODE_COMMENT && child->type != NODE_PROCESSING_INSTRUCTION)
            text += child->Text();
    }
    return text;
}

// The new node has no parent and stands in no list. It takes name and value as they are, so these
// must be literals or have gone through Keep.
XmlNode* XmlTree::Make(DOMNodeType type, std::u16string_view name, std::u16string_view value)
{
    // Nothing in a node needs its destructor, since all its memory goes with the tree's.
    return new (m_memory.allocate(sizeof(XmlNode), alignof(XmlNode))) XmlNode{
        type, name, value, {}, nullptr, std::pmr::vector<XmlNode*>(&m_memory), std::pmr::vector<XmlNode*>(&m_memory)};
}

template <class Text>
std::u16string_view XmlTree::KeepUnits(const Text& text)
{
    if (text.empty())
        return {};
    auto kept = static_cast<char16_t*>(m_memory.allocate(text.size() * sizeof(char16_t), alignof(char16_t)));
    std::copy(text.begin(), text.end(), kept);
    return {kept, text.size()};
}

std::u16string_view XmlTree::Keep(std::u16string_view text)
{
    return KeepUnits(text);
}

std::u16string_view XmlTree::KeepUtf8(std::string_view text)
{
    bool isPlain = std::none_of(text.begin(), text.end(), [](char c) { return c & 0x80; });
    return isPlain ? KeepUnits(text) : KeepUnits(FromUtf8(text));
}

XmlNode* XmlTree::SetAttribute(XmlNode& element, std::u16string_view name, std::u16string_view value)
{
    XmlNode* attribute = element.FindAttribute(name);
    if (!attribute) {
        attribute = Make(NODE_ATTRIBUTE, Keep(name));
        attribute->parent = &element;
        element.attributes.push_back(attribute);
    }
    attribute->value = Keep(value);
    return attribute;
}

// Takes name and value pairs until one is incomplete. In version="1.0" after one blank, = is at 8
// and the quotes at 9 and 13, so the value is the 3 characters from 10, and the next round begins
// at 14.
void XmlTree::ReadDeclaration(XmlNode& declaration, std::u16string_view data)
{
    for (;;) {
        size_t equals = data.find(u'=');
        size_t open = data.find_first_of(u"\"'", equals);
        if (equals == data.npos || open == data.npos)
            return;
        size_t close = data.find(data[open], open + 1);
        if (close == data.npos)
            return;
        CString name(data.substr(0, equals));
        name.Trim();
        SetAttribute(declaration, name.GetString(), data.substr(open + 1, close - open - 1));
        data.remove_prefix(close + 1);
    }
}

// The source may be of another tree, since every text is kept anew here. The copy has no parent
// yet. Attributes are linked by hand, as Append would put them among the children.
XmlNode* XmlTree::Copy(const XmlNode& source)
{
    XmlNode* copy = Make(source.type, Keep(source.name), Keep(source.value));
    copy->namespaceUri = Keep(source.namespaceUri);
    for (const XmlNode* attribute : source.attributes) {
        copy->attributes.push_back(Copy(*attribute));
        copy->attributes.back()->parent = copy;
    }
    for (const XmlNode* child : source.children)
        Append(*copy, *Copy(*child));
    return copy;
}

// For children only: an attribute would lose its parent but stay in the element's list. The node's
// memory remains, so it can be appended again.
void Detach(XmlNode& node)
{
    if (node.parent)
        std::erase(node.parent->children, &node);
    node.parent = nullptr;
}

// Detaching first keeps the node out of two lists; appending it to the same parent moves it to the
// end. The child must not contain the parent, or the links would form a circle.
void Append(XmlNode& parent, XmlNode& child)
{
    Detach(child);
    child.parent = &parent;
    parent.children.push_back(&child);
}

// Puts each child on its own line with depth tabs before it; an element's end tag gets one fewer,
// so depth must be at least 1 for an element.
void Indent(XmlTree& tree, XmlNode& parent, int depth)
{
    auto isBlank = [](const XmlNode* node) {
        return node->type == NODE_TEXT && node->value.find_first_not_of(u" \t\r\n") == node->value.npos;
    };
    auto lineOf = [&tree](int tabs) { return tree.Keep(u'\n' + std::u16string(size_t(tabs), u'\t')); };
    // Real text makes the blanks beside it count, so such an element is left alone with everything
    // below it.
    bool hasText = std::any_of(parent.children.begin(), parent.children.end(), [&](const XmlNode* child) {
        return (child->type == NODE_TEXT || child->type == NODE_CDATA_SECTION) && !isBlank(child);
    });
    const XmlNode* space = parent.FindAttribute(u"xml:space");
    if (hasText || (space && space->value == u"preserve"))
        return;
    // Takes the parent's allocator, so that the move at the end just hands over the array, and it
    // stays in the tree's memory.
    std::pmr::vector<XmlNode*> children(parent.children.get_allocator());
    bool inDocument = parent.type == NODE_DOCUMENT;
    for (XmlNode* child : parent.children) {
        // Old blanks go, so a second run gives the same result; an element with nothing but blanks
        // becomes empty.
        if (isBlank(child))
            continue;
        if (!inDocument)
            children.push_back(tree.Make(NODE_TEXT, u"#text", lineOf(depth)));
        children.push_back(child);
        Indent(tree, *child, depth + 1);
    }
    if (!children.empty() && !inDocument)
        children.push_back(tree.Make(NODE_TEXT, u"#text", lineOf(depth - 1)));
    for (XmlNode* child : children)
        child->parent = &parent;
    parent.children = std::move(children);
}

namespace
{

// Writes a node; the scopes tell which prefix stands for which namespace where it is written.
class Writer
{
public:
    explicit Writer(bool declareEncoding) : m_declareEncoding(declareEncoding) {}

    void Write(const XmlNode& node)
    {
        switch (node.type) {
        case NODE_DOCUMENT:
            for (const XmlNode* child : node.children) {
                Write(*child);
                out += u'\n';
            }
            break;
        case NODE_ELEMENT: WriteElement(node); break;
        case NODE_ATTRIBUTE: WriteAttribute(node.name, node.value); break;
        case NODE_TEXT: WriteEscaped(node.value, false); break;
        case NODE_CDATA_SECTION: out += u"<![CDATA[" + Parted(node.value, u"]]>", u"]]]]><![CDATA[>") + u"]]>"; break;
        // XML allows neither two hyphens in a row in a comment nor one at its end, so a--b becomes
        // a- -b and a last hyphen gets a blank after it.
        case NODE_COMMENT:
            out += u"<!--" + Parted(node.value, u"--", u"- -") + (node.value.ends_with(u'-') ? u" -->" : u"-->");
            break;
        case NODE_PROCESSING_INSTRUCTION:
            out.append(u"<?").append(node.name);
            for (const XmlNode* attribute : node.attributes) {
                if (m_declareEncoding || attribute->name != u"encoding") {
                    out += u' ';
                    WriteAttribute(attribute->name, attribute->value);
                }
            }
            if (node.attributes.empty() && !node.value.empty())
                out.append(u" ").append(node.value);
            out += u"?>";
            break;
        default: break;
        }
    }

    // Declares what the places above the node declare, the nearest first.
    void Inherit(const XmlNode& node)
    {
        for (const XmlNode* above = node.parent; above; above = above->parent) {
            for (const XmlNode* attribute : above->attributes) {
                if (IsDeclaration(*attribute) && !node.FindAttribute(attribute->name) && !Inherited(attribute->name))
                    m_inherited.push_back(attribute);
            }
        }
    }

    std::u16string out;

private:
    struct Scope {
        std::u16string_view prefix, uri;
    };

    // Keeps a text from ending what it stands in.
    static std::u16string Parted(std::u16string_view value, std::u16string_view end, std::u16string_view instead)
    {
        std::u16string text(value);
        // The search goes on at the last character put in, as it may begin another match: ---
        // becomes - -- and then - - -.
        for (size_t found = 0; (found = text.find(end, found)) != text.npos; found += instead.size() - 1)
            text.replace(found, end.size(), instead);
        return text;
    }

    static bool IsDeclaration(const XmlNode& attribute)
    {
        return attribute.name == u"xmlns" || attribute.name.starts_with(u"xmlns:");
    }

    bool Inherited(std::u16string_view name) const
    {
        return std::any_of(m_inherited.begin(), m_inherited.end(), [&](auto* known) { return known->name == name; });
    }

    std::u16string_view Find(std::u16string_view prefix) const
    {
        auto found =
            std::find_if(m_scopes.rbegin(), m_scopes.rend(), [&](auto& scope) { return scope.prefix == prefix; });
        return found == m_scopes.rend() ? std::u16string_view() : found->uri;
    }

    void Enter(const XmlNode& declaration)
    {
        std::u16string_view name = declaration.name;
        // For xmlns:p this takes what follows the colon, p. For xmlns it is min(npos, 4) + 1 = 5,
        // the end of the name, which gives the empty prefix of the default namespace.
        m_scopes.push_back({name.substr(std::min(name.find(u':'), name.size() - 1) + 1), declaration.value});
    }

    // A node that came from elsewhere may need a declaration that stands nowhere yet.
    void DeclareIfMissing(const XmlNode& node)
    {
        std::u16string_view prefix = node.Prefix();
        // xml and xmlns are bound by XML itself, and an attribute without a prefix is in no
        // namespace, so none of them needs a declaration.
        if (node.namespaceUri.empty() || prefix == u"xml" || prefix == u"xmlns" || Find(prefix) == node.namespaceUri ||
            (node.type == NODE_ATTRIBUTE && prefix.empty()))
            return;
        out += u' ';
        WriteAttribute(prefix.empty() ? u"xmlns" : u"xmlns:" + std::u16string(prefix), node.namespaceUri);
        m_scopes.push_back({prefix, node.namespaceUri});
    }

    void WriteElement(const XmlNode& node)
    {
        size_t scopes = m_scopes.size();
        out.append(u"<").append(node.name);
        // Taking the list away leaves it empty for the children, so only the outermost element
        // repeats what it inherits.
        for (const XmlNode* declaration : std::exchange(m_inherited, {})) {
            out += u' ';
            WriteAttribute(declaration->name, declaration->value);
            Enter(*declaration);
        }
        // All declarations are entered before any name is checked, because one may stand after the
        // attribute that uses it.
        for (const XmlNode* attribute : node.attributes) {
            if (IsDeclaration(*attribute))
                Enter(*attribute);
        }
        // An element without a prefix that has its own xmlns is not checked, or it could get a
        // second attribute of that name.
        if (!node.FindAttribute(u"xmlns") || !node.Prefix().empty())
            DeclareIfMissing(node);
        for (const XmlNode* attribute : node.attributes) {
            if (!IsDeclaration(*attribute))
                DeclareIfMissing(*attribute);
            out += u' ';
            WriteAttribute(attribute->name, attribute->value);
        }
        if (node.children.empty()) {
            out += u"/>";
        } else {
            out += u'>';
            for (const XmlNode* child : node.children)
                Write(*child);
            out.append(u"</").append(node.name) += u'>';
        }
        m_scopes.resize(scopes);
    }

    void WriteAttribute(std::u16string_view name, std::u16string_view value)
    {
        out.append(name) += u"=\"";
        WriteEscaped(value, true);
        out += u'"';
    }

    void WriteEscaped(std::u16string_view text, bool inAttribute)
    {
        for (char16_t c : text) {
            switch (c) {
            case u'&': out += u"&amp;"; break;
            case u'<': out += u"&lt;"; break;
            // Escaped so that ]]> can't arise in plain text, where XML forbids it.
            case u'>': out += u"&gt;"; break;
            // A bare one would be read back as a line feed.
            case u'\r': out += u"&#13;"; break;
            case u'"': out += inAttribute ? u"&quot;" : u"\""; break;
            // In an attribute the parser would turn a bare line feed or tab into a blank.
            case u'\n': out += inAttribute ? u"&#10;" : u"\n"; break;
            case u'\t': out += inAttribute ? u"&#9;" : u"\t"; break;
            default:
                // No XML holds the other control characters.
                if (c >= u' ' && c < 0xFFFE)
                    out += c;
                break;
            }
        }
    }

    bool m_declareEncoding;
    std::vector<Scope> m_scopes;
    std::vector<const XmlNode*> m_inherited;
};

}

std::u16string WriteXml(const XmlNode& node)
{
    Writer writer(false);
    writer.Inherit(node);
    writer.Write(node);
    return std::move(writer.out);
}

std::string WriteXmlBytes(const XmlTree& tree)
{
    Writer writer(true);
    writer.Write(*tree.document);
    CString encoding;
    if (!tree.document->children.empty()) {
        if (const XmlNode* declared = tree.document->children.front()->FindAttribute(u"encoding"))
            encoding = CString(declared->value);
    }
    encoding.MakeLower();
    if (encoding.IsEmpty() || encoding == u"utf-8")
        return ToUtf8(writer.out);
    if (encoding.Find(u"utf-16") == 0 || encoding == u"ucs-2") {
        // Plain utf-16, like utf-16le and ucs-2, gets the low byte first: A becomes 41 00, and the
        // mark in front FF FE.
        bool bigEndian = encoding == u"utf-16be";
        std::string bytes;
        for (char16_t c : u'\xFEFF' + writer.out) {
            bytes += char(bigEndian ? c >> 8 : c);
            bytes += char(bigEndian ? c : c >> 8);
        }
        return bytes;
    }
    // Plain letters and references are the same in every other encoding.
    std::string bytes;
    for (size_t i = 0; i < writer.out.size(); ++i) {
        unsigned code = writer.out[i];
        // A surrogate pair makes one reference: D83D DE00 gives 0x10000 + 0xF600 = 0x1F600,
        // written as the decimal number 128512.
        if ((code & 0xFC00) == 0xD800 && i + 1 < writer.out.size())
            code = 0x10000 + ((code & 0x3FF) << 10 | (writer.out[++i] & 0x3FF));
        if (code < 0x80)
            bytes += char(code);
        else
            bytes += "&#" + std::to_string(code) + ';';
    }
    return bytes;
}

}
