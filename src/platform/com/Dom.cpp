/*
 * Puts COM objects before the nodes of an XmlTree. Each object holds a shared pointer to the tree
 * and a plain pointer to its node, so a tree lives as long as some object uses it. MakeObject
 * makes a new object at each request; two objects may stand for one node, and a change through one
 * is seen through the other. DocumentObject starts with an empty tree and takes a new one at each
 * parse, while objects handed out earlier stay with the old tree. Methods find the node behind a
 * foreign interface pointer by casting it to NodeHolder.
 */
#include "platform/com/Dom.h"

#include <algorithm>
#include <memory>

#include "platform/base/File.h"
#include "platform/com/XmlTree.h"
#include "platform/system/Locale.h"

using platform::XmlNode;
using platform::XmlTree;

namespace
{

using TreePointer = std::shared_ptr<XmlTree>;

// Null counts as empty text. The view doesn't own the letters, so whatever a node shall hold goes
// through the tree's Keep first.
std::u16string_view View(BSTR text)
{
    return text ? std::u16string_view(text) : std::u16string_view();
}

// The string is the caller's to free. Empty text gives an empty string, not null.
HRESULT Give(std::u16string_view text, BSTR* result)
{
    if (!result)
        return E_INVALIDARG;
    *result = SysAllocStringLen(text.data(), UINT(text.size()));
    return *result ? S_OK : E_OUTOFMEMORY;
}

template <class Interface>
class DispatchObject : public platform::ComObject<Interface>
{
public:
    // Callers must use the interfaces directly; calls by name are refused here for every object.
    HRESULT GetTypeInfoCount(UINT*) override { return E_NOTIMPL; }
    HRESULT GetTypeInfo(UINT, LCID, ITypeInfo**) override { return E_NOTIMPL; }
    HRESULT GetIDsOfNames(REFIID, LPOLESTR*, UINT, LCID, DISPID*) override { return E_NOTIMPL; }
    HRESULT Invoke(DISPID, REFIID, LCID, WORD, DISPPARAMS*, VARIANT*, EXCEPINFO*, UINT*) override { return E_NOTIMPL; }
};

// How one object finds the node behind another.
struct NodeHolder {
    virtual ~NodeHolder() = default;
    // Keeps the node below alive. The two belong together, so whoever changes one must change the
    // other too.
    TreePointer tree;
    XmlNode* node = nullptr;
};

IXMLDOMNode* MakeObject(const TreePointer& tree, XmlNode* node);

// The node as an object, or S_FALSE without one.
template <class Interface>
HRESULT Give(const TreePointer& tree, XmlNode* node, Interface** result)
{
    if (!result)
        return E_INVALIDARG;
    *result = nullptr;
    // A missing node isn't an error: the caller gets S_FALSE and a null pointer. The cast below
    // isn't checked, so the interface asked for must suit the type of the node.
    if (!node)
        return S_FALSE;
    *result = static_cast<Interface*>(MakeObject(tree, node));
    return S_OK;
}

// A live view: length and items are read from the parent at each call. Who moves children away
// while counting upwards skips some, as the rest move up.
class NodeList : public DispatchObject<IXMLDOMNodeList>
{
public:
    NodeList(TreePointer tree, XmlNode* parent) : m_tree(std::move(tree)), m_parent(parent) {}

    HRESULT get_length(LONG* length) override
    {
        if (!length)
            return E_INVALIDARG;
        *length = LONG(m_parent->children.size());
        return S_OK;
    }
    HRESULT get_item(LONG index, IXMLDOMNode** item) override
    {
        // An index outside the list gives S_FALSE and null; negative ones are sorted out before
        // the cast to size_t.
        bool exists = index >= 0 && size_t(index) < m_parent->children.size();
        return Give(m_tree, exists ? m_parent->children[size_t(index)] : nullptr, item);
    }

private:
    TreePointer m_tree;
    XmlNode* m_parent;
};

class NamedNodeMap : public DispatchObject<IXMLDOMNamedNodeMap>
{
public:
    NamedNodeMap(TreePointer tree, XmlNode* owner) : m_tree(std::move(tree)), m_owner(owner) {}

    HRESULT getNamedItem(BSTR name, IXMLDOMNode** item) override
    {
        // Compares the name as written, with its prefix; getQualifiedItem below compares namespace
        // and local name, whatever the prefix.
        return Give(m_tree, m_owner->FindAttribute(View(name)), item);
    }
    HRESULT getQualifiedItem(BSTR baseName, BSTR namespaceURI, IXMLDOMNode** item) override
    {
        auto& attributes = m_owner->attributes;
        auto found = std::find_if(attributes.begin(), attributes.end(), [&](XmlNode* attribute) {
            return attribute->BaseName() == View(baseName) && attribute->namespaceUri == View(namespaceURI);
        });
        return Give(m_tree, found == attributes.end() ? nullptr : *found, item);
    }

private:
    TreePointer m_tree;
    XmlNode* m_owner;
};

// True for a stylesheet that copies everything; such a one may ask for indentation.
bool IsCopyingStylesheet(const XmlNode& document, bool* indent)
{
    constexpr std::u16string_view Uri = u"http://www.w3.org/1999/XSL/Transform";
    const XmlNode* root = nullptr;
    for (const XmlNode* child : document.children)
        root = child->type == NODE_ELEMENT ? child : root;
    // Stylesheets are told by their namespace, so any prefix will do.
    if (document.type != NODE_DOCUMENT || !root || root->namespaceUri != Uri)
        return false;
    auto valueOf = [](const XmlNode& node, std::u16string_view name) {
        const XmlNode* attribute = node.FindAttribute(name);
        return attribute ? attribute->value : std::u16string_view();
    };
    auto elements = [](const XmlNode& node) {
        std::vector<const XmlNode*> found;
        std::copy_if(node.children.begin(), node.children.end(), std::back_inserter(found),
                     [](const XmlNode* child) { return child->type == NODE_ELEMENT; });
        return found;
    };
    int templates = 0;
    for (const XmlNode* element : elements(*root)) {
        // Only the indentation is read from it. The flag may be set even if a later element makes
        // the answer false.
        if (element->BaseName() == u"output") {
            *indent = valueOf(*element, u"indent") == u"yes";
            continue;
        }
        auto copy = elements(*element);
        // Looks through one copy element to what it holds. A template with apply-templates inside
        // a copy and one that has it directly are both judged by the same test below.
        auto apply = copy.size() == 1 && copy[0]->BaseName() == u"copy" ? elements(*copy[0]) : copy;
        bool copies = element->BaseName() == u"template" && apply.size() == 1 &&
                      apply[0]->BaseName() == u"apply-templates" && valueOf(*apply[0], u"select") == u"@*|node()";
        // Anything else in the stylesheet would have to be carried out, which
        // transformNodeToObject can't do.
        if (!copies)
            return false;
        ++templates;
    }
    return templates == 1;
}

// What all kinds of nodes have in common. Interface is what callers see, and NodeHolder is how
// other objects of this kind reach the node.
template <class Interface>
class NodeObject : public DispatchObject<Interface>, public NodeHolder
{
public:
    NodeObject(TreePointer nodeTree, XmlNode* treeNode)
    {
        tree = std::move(nodeTree);
        node = treeNode;
    }

    HRESULT get_nodeName(BSTR* name) override { return Give(node->name, name); }
    HRESULT get_nodeType(DOMNodeType* type) override
    {
        if (!type)
            return E_INVALIDARG;
        *type = node->type;
        return S_OK;
    }
    HRESULT get_text(BSTR* text) override { return Give(node->Text(), text); }
    HRESULT put_text(BSTR text) override
    {
        if (node->type == NODE_DOCUMENT)
            return E_FAIL;
        if (node->type != NODE_ELEMENT) {
            // The BSTR is the caller's, so the node gets what the tree keeps.
            node->value = tree->Keep(View(text));
            return S_OK;
        }
        // Detach takes the node out of this very list, so the loop ends when the list is empty.
        // Taking the last one first spares moving the others.
        while (!node->children.empty())
            platform::Detach(*node->children.back());
        // Empty text leaves the element without children, not with an empty text node.
        if (!View(text).empty())
            platform::Append(*node, *tree->Make(NODE_TEXT, u"#text", tree->Keep(View(text))));
        return S_OK;
    }
    HRESULT get_xml(BSTR* xml) override { return Give(platform::WriteXml(*node), xml); }
    HRESULT hasChildNodes(VARIANT_BOOL* hasChild) override
    {
        if (!hasChild)
            return E_INVALIDARG;
        *hasChild = node->children.empty() ? VARIANT_FALSE : VARIANT_TRUE;
        // The answer is given twice, in the variable and as S_OK or S_FALSE.
        return node->children.empty() ? S_FALSE : S_OK;
    }
    HRESULT get_childNodes(IXMLDOMNodeList** children) override
    {
        if (!children)
            return E_INVALIDARG;
        *children = new NodeList(tree, node);
        return S_OK;
    }
    HRESULT get_attributes(IXMLDOMNamedNodeMap** attributes) override
    {
        if (!attributes)
            return E_INVALIDARG;
        *attributes = nullptr;
        // Other kinds have no attributes: S_FALSE and null, where an element without any gets an
        // empty map.
        if (node->type != NODE_ELEMENT && node->type != NODE_PROCESSING_INSTRUCTION)
            return S_FALSE;
        *attributes = new NamedNodeMap(tree, node);
        return S_OK;
    }
    HRESULT appendChild(IXMLDOMNode* newChild, IXMLDOMNode** appended) override
    {
        // Null and objects of another implementation have no NodeHolder and are refused.
        auto child = dynamic_cast<NodeHolder*>(newChild);
        if (!child || !Accepts(*child->node))
            return E_INVALIDARG;
        if (child->tree != tree) {
            // The other document keeps no part in it; the object goes on with the node that moved.
            XmlNode* copy = tree->Copy(*child->node);
            // The object's hold on its old tree is given up last, since it may be the only one and
            // the node is needed until then. Objects made earlier for nodes below it stay with the
            // old tree.
            platform::Detach(*child->node);
            child->node = copy;
            child->tree = tree;
        }
        platform::Append(*node, *child->node);
        if (appended) {
            *appended = newChild;
            // The caller gets a second reference to the same object and has to release it.
            newChild->AddRef();
        }
        return S_OK;
    }
    HRESULT transformNodeToObject(IXMLDOMNode* stylesheet, VARIANT output) override
    {
        auto style = dynamic_cast<NodeHolder*>(stylesheet);
        // The target must be a document made here, passed as an object in the variant.
        auto target =
            output.vt == VT_DISPATCH || output.vt == VT_UNKNOWN ? dynamic_cast<NodeHolder*>(output.punkVal) : nullptr;
        if (!style || !target || target->node->type != NODE_DOCUMENT)
            return E_INVALIDARG;
        bool indent = false;
        if (!IsCopyingStylesheet(*style->node, &indent))
            return E_NOTIMPL;
        // Built in a tree of its own, so that a document can also be transformed into itself.
        auto result = std::make_shared<XmlTree>();
        // A document's copy takes the place of the new tree's document; any other node is put
        // below it.
        if (node->type == NODE_DOCUMENT)
            result->document = result->Copy(*node);
        else
            platform::Append(*result->document, *result->Copy(*node));
        if (indent)
            platform::Indent(*result, *result->document);
        // The node is taken before the tree is moved from; afterwards result is null.
        target->node = result->document;
        target->tree = std::move(result);
        return S_OK;
    }

protected:
    bool Accepts(const XmlNode& child) const
    {
        if (child.type == NODE_DOCUMENT || child.type == NODE_ATTRIBUTE ||
            (node->type != NODE_ELEMENT && node->type != NODE_DOCUMENT))
            return false;
        // Goes from this node up to the root. A node put below itself or below one of its own
        // descendants would make a ring.
        for (const XmlNode* above = node; above; above = above->parent) {
            if (above == &child)
                return false;
        }
        // A document has one root and no text beside it.
        auto& children = node->children;
        // The child itself doesn't count, so a root may be appended to its own document again.
        bool hasRoot = std::any_of(children.begin(), children.end(), [&child](const XmlNode* known) {
            return known->type == NODE_ELEMENT && known != &child;
        });
        // Beside the root, a document thus takes comments and processing instructions.
        return node->type != NODE_DOCUMENT ||
               (child.type == NODE_ELEMENT ? !hasRoot : child.type != NODE_TEXT && child.type != NODE_CDATA_SECTION);
    }
};

class ElementObject : public NodeObject<IXMLDOMElement>
{
public:
    using NodeObject::NodeObject;

    HRESULT get_tagName(BSTR* tagName) override { return get_nodeName(tagName); }
    HRESULT getAttribute(BSTR name, VARIANT* value) override
    {
        if (!value)
            return E_INVALIDARG;
        *value = {};
        const XmlNode* attribute = node->FindAttribute(View(name));
        // VT_NULL tells a missing attribute from one that is there but empty, which gives an empty
        // string and S_OK.
        value->vt = attribute ? VT_BSTR : VT_NULL;
        return attribute ? Give(attribute->value, &value->bstrVal) : S_FALSE;
    }
    HRESULT setAttribute(BSTR name, VARIANT value) override
    {
        // A missing name and a malformed one give different errors.
        if (View(name).empty())
            return E_INVALIDARG;
        if (!platform::IsXmlName(View(name)))
            return E_FAIL;
        COleVariant text;
        // The invariant locale keeps 1.5 from becoming 1,5 on some systems, and the flag writes
        // truth values as words, not as -1 and 0.
        HRESULT result = VariantChangeTypeEx(&text, &value, LOCALE_INVARIANT, VARIANT_ALPHABOOL, VT_BSTR);
        if (FAILED(result))
            return result;
        // The length comes from the BSTR, and a null one counts as empty.
        tree->SetAttribute(*node, View(name), {text.bstrVal ? text.bstrVal : u"", SysStringLen(text.bstrVal)});
        return S_OK;
    }
    HRESULT getAttributeNode(BSTR name, IXMLDOMAttribute** attribute) override
    {
        return Give(tree, node->FindAttribute(View(name)), attribute);
    }
};

IXMLDOMNode* MakeObject(const TreePointer& tree, XmlNode* node)
{
    switch (node->type) {
    case NODE_ELEMENT: return new ElementObject(tree, node);
    case NODE_ATTRIBUTE: return new NodeObject<IXMLDOMAttribute>(tree, node);
    case NODE_COMMENT: return new NodeObject<IXMLDOMComment>(tree, node);
    case NODE_PROCESSING_INSTRUCTION: return new NodeObject<IXMLDOMProcessingInstruction>(tree, node);
    // Texts and CDATA sections share this interface.
    default: return new NodeObject<IXMLDOMText>(tree, node);
    }
}

class ParseError : public DispatchObject<IXMLDOMParseError>
{
public:
    // Has its own copy of the error, so a later load doesn't change an object handed out before.
    explicit ParseError(platform::XmlError error) : m_error(std::move(error)) {}

    HRESULT get_errorCode(LONG* code) override { return Number(m_error.code, code); }
    HRESULT get_line(LONG* line) override { return Number(m_error.line, line); }
    HRESULT get_linepos(LONG* linePosition) override { return Number(m_error.column, linePosition); }
    HRESULT get_reason(BSTR* reason) override
    {
        HRESULT result = Give(m_error.reason, reason);
        return SUCCEEDED(result) && m_error.reason.empty() ? S_FALSE : result;
    }

private:
    HRESULT Number(LONG value, LONG* result) const
    {
        if (!result)
            return E_INVALIDARG;
        *result = value;
        // S_FALSE says that there was no error; the number is written all the same.
        return m_error.code ? S_OK : S_FALSE;
    }

    platform::XmlError m_error;
};

HRESULT ReadAll(IStream* stream, std::string& content)
{
    constexpr size_t Most = 256 * 1024 * 1024;
    char buffer[16384];
    ULONG read = 0;
    // A stream may give less than was asked for, so only a count of 0 ends the reading.
    do {
        if (HRESULT result = stream->Read(buffer, sizeof buffer, &read); FAILED(result))
            return result;
        content.append(buffer, read);
    } while (read && content.size() < Most);
    // The count is still above 0 only if the limit of 256 MiB ended the loop. Content that reaches
    // it is refused, not cut.
    return read ? E_OUTOFMEMORY : S_OK;
}

class DocumentObject : public NodeObject<IXMLDOMDocument2>
{
public:
    // The document node is inside the tree that is made in the same step, so the node can be set
    // only afterwards.
    DocumentObject() : NodeObject(std::make_shared<XmlTree>(), nullptr) { node = tree->document; }

    HRESULT get_documentElement(IXMLDOMElement** element) override
    {
        auto root = std::find_if(node->children.begin(), node->children.end(),
                                 [](const XmlNode* child) { return child->type == NODE_ELEMENT; });
        return Give(tree, root == node->children.end() ? nullptr : *root, element);
    }
    HRESULT createElement(BSTR tagName, IXMLDOMElement** element) override
    {
        return Create(NODE_ELEMENT, View(tagName), {}, element);
    }
    HRESULT createComment(BSTR data, IXMLDOMComment** comment) override
    {
        return Create(NODE_COMMENT, u"#comment", View(data), comment);
    }
    HRESULT createProcessingInstruction(BSTR target, BSTR data, IXMLDOMProcessingInstruction** pi) override
    {
        HRESULT result = Create(NODE_PROCESSING_INSTRUCTION, View(target), View(data), pi);
        // Only S_OK promises that an object was made, so the cast below it can rely on one.
        if (result == S_OK && View(target) == u"xml")
            tree->ReadDeclaration(*dynamic_cast<NodeHolder*>(*pi)->node, View(data));
        return result;
    }
    HRESULT createNode(VARIANT type, BSTR name, BSTR namespaceURI, IXMLDOMNode** created) override
    {
        COleVariant number;
        // The type may come as a number or as text such as "1".
        if (FAILED(VariantChangeTypeEx(&number, &type, LOCALE_INVARIANT, 0, VT_I4)))
            return E_INVALIDARG;
        auto nodeType = DOMNodeType(number.lVal);
        std::u16string_view nodeName = View(name);
        // The caller's name counts for elements, attributes and processing instructions. Texts,
        // CDATA sections and comments have fixed names, and other types can't be made.
        switch (nodeType) {
        case NODE_ELEMENT:
        case NODE_ATTRIBUTE:
        case NODE_PROCESSING_INSTRUCTION: break;
        case NODE_TEXT: nodeName = u"#text"; break;
        case NODE_CDATA_SECTION: nodeName = u"#cdata-section"; break;
        case NODE_COMMENT: nodeName = u"#comment"; break;
        default: return E_INVALIDARG;
        }
        HRESULT result = Create(nodeType, nodeName, {}, created);
        // Create knows nothing of namespaces, so this one is put into the finished node.
        if (result == S_OK)
            dynamic_cast<NodeHolder*>(*created)->node->namespaceUri = tree->Keep(View(namespaceURI));
        return result;
    }

    HRESULT load(VARIANT source, VARIANT_BOOL* successful) override
    {
        std::string content;
        HRESULT result = E_INVALIDARG;
        // A stream is tried first; for a variant without an object the pointer stays null, and the
        // source must be a path.
        CComQIPtr<IStream> stream(source.vt == VT_UNKNOWN || source.vt == VT_DISPATCH ? source.punkVal : nullptr);
        if (stream) {
            result = ReadAll(stream, content);
        } else if (source.vt == VT_BSTR && source.bstrVal) {
            try {
                content = platform::ReadWholeFile(source.bstrVal);
                result = S_OK;
            } catch (CException* exception) {
                WCHAR reason[400];
                exception->GetErrorMessage(reason, std::size(reason));
                // MFC exceptions that are caught by pointer must be deleted with their own method.
                exception->Delete();
                // An unreadable file is reported like a parse error, with code 1 and no place, and
                // load gives S_FALSE. A stream that fails gives its own error code instead.
                m_error = {1, 0, 0, reason};
                return Finish(false, successful);
            }
        }
        if (FAILED(result))
            return result;
        return Finish(Read(content, false), successful);
    }
    HRESULT loadXML(BSTR xml, VARIANT_BOOL* successful) override
    {
        std::u16string_view text = View(xml);
        // A byte order mark isn't part of the text.
        if (text.starts_with(u'\xFEFF'))
            text.remove_prefix(1);
        // The true tells Read that the bytes were UTF-16 and became UTF-8 only here.
        return Finish(Read(platform::ToUtf8(text), true), successful);
    }
    HRESULT save(VARIANT destination) override
    {
        std::string bytes = platform::WriteXmlBytes(*tree);
        CComQIPtr<IStream> stream(destination.vt == VT_UNKNOWN || destination.vt == VT_DISPATCH ? destination.punkVal
                                                                                                : nullptr);
        // Like load, takes a stream before a path. Each failure to write the file becomes
        // E_ACCESSDENIED, whatever its cause.
        if (stream)
            return stream->Write(bytes.data(), ULONG(bytes.size()), nullptr);
        if (destination.vt != VT_BSTR || !destination.bstrVal)
            return E_INVALIDARG;
        try {
            platform::ReplaceFile(destination.bstrVal, bytes);
            return S_OK;
        } catch (CException* exception) {
            exception->Delete();
            return E_ACCESSDENIED;
        }
    }
    HRESULT get_parseError(IXMLDOMParseError** error) override
    {
        if (!error)
            return E_INVALIDARG;
        *error = new ParseError(m_error);
        return S_OK;
    }
    // Accepted without effect, as load returns only when it is done. The two settings below can
    // only be switched off, which they are already.
    HRESULT put_async(VARIANT_BOOL) override { return S_OK; }
    HRESULT put_validateOnParse(VARIANT_BOOL validate) override { return validate ? E_NOTIMPL : S_OK; }
    HRESULT put_resolveExternals(VARIANT_BOOL resolve) override { return resolve ? E_ACCESSDENIED : S_OK; }
    HRESULT get_preserveWhiteSpace(VARIANT_BOOL* preserve) override
    {
        if (!preserve)
            return E_INVALIDARG;
        *preserve = m_keepBlanks ? VARIANT_TRUE : VARIANT_FALSE;
        return S_OK;
    }
    HRESULT put_preserveWhiteSpace(VARIANT_BOOL preserve) override
    {
        // Counts from the next load on; the present tree stays as it is.
        m_keepBlanks = preserve != VARIANT_FALSE;
        return S_OK;
    }
    HRESULT setProperty(BSTR name, VARIANT value) override
    {
        if (View(name) == u"ProhibitDTD") {
            if (value.vt != VT_BOOL)
                return E_INVALIDARG;
            m_prohibitDtd = value.boolVal != VARIANT_FALSE;
            return S_OK;
        }
        // Accepted without effect; unknown properties are an error.
        return View(name) == u"SelectionLanguage" ? S_OK : E_FAIL;
    }

private:
    template <class Interface>
    HRESULT Create(DOMNodeType type, std::u16string_view name, std::u16string_view value, Interface** created)
    {
        if (!created)
            return E_INVALIDARG;
        *created = nullptr;
        const bool isOwnName = type == NODE_ELEMENT || type == NODE_ATTRIBUTE || type == NODE_PROCESSING_INSTRUCTION;
        // Fixed names such as #text aren't valid XML names, so only names given by the caller are
        // checked.
        if (isOwnName && !platform::IsXmlName(name))
            return E_FAIL;
        // The new node belongs to the tree but has no parent until appendChild places it.
        return Give(tree, tree->Make(type, tree->Keep(name), tree->Keep(value)), created);
    }

    bool Read(std::string_view bytes, bool wide)
    {
        // The old tree isn't touched, so objects made from it keep valid nodes.
        auto fresh = std::make_shared<XmlTree>();
        bool read = platform::ReadXml(bytes, {wide, m_prohibitDtd, m_keepBlanks}, *fresh, m_error);
        // A document that failed to load is empty.
        tree = read ? std::move(fresh) : std::make_shared<XmlTree>();
        // Must follow the tree: the old pointer leads into a tree that may be gone by now.
        node = tree->document;
        return read;
    }

    static HRESULT Finish(bool read, VARIANT_BOOL* successful)
    {
        if (successful)
            *successful = read ? VARIANT_TRUE : VARIANT_FALSE;
        // Bad XML is no failed call: the caller sees S_FALSE and finds the reason through
        // get_parseError.
        return read ? S_OK : S_FALSE;
    }

    bool m_keepBlanks = false;
    // Documents with a DTD are refused until setProperty allows them.
    bool m_prohibitDtd = true;
    platform::XmlError m_error;
};

// Registered when static objects are set up, so nothing has to call it.
const platform::ComClassRegistration documentClass(CLSID_DOMDocument60, platform::CreateComObject<DocumentObject>);

}
