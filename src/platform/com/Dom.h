#pragma once
// The XML document object model, as far as it is called. Results are exact: S_FALSE says "there is none". Loading is
// done when the call returns, whatever put_async said; nothing outside the text itself is ever fetched.

#include "platform/com/Variant.h"

enum DOMNodeType {
    NODE_INVALID,
    NODE_ELEMENT,
    NODE_ATTRIBUTE,
    NODE_TEXT,
    NODE_CDATA_SECTION,
    NODE_ENTITY_REFERENCE,
    NODE_ENTITY,
    NODE_PROCESSING_INSTRUCTION,
    NODE_COMMENT,
    NODE_DOCUMENT
};

struct IXMLDOMNodeList;
struct IXMLDOMNamedNodeMap;

// Names are qualified and compared with case. Texts going in end in 0, as every BSTR does; a constant may be passed.
struct IXMLDOMNode : IDispatch {
    virtual HRESULT get_nodeName(BSTR* name) = 0;
    virtual HRESULT get_nodeType(DOMNodeType* type) = 0;
    virtual HRESULT get_text(BSTR* text) = 0;
    virtual HRESULT put_text(BSTR text) = 0;
    // With the namespace declarations in force, so that it can be read again on its own.
    virtual HRESULT get_xml(BSTR* xml) = 0;
    virtual HRESULT hasChildNodes(VARIANT_BOOL* hasChild) = 0;
    virtual HRESULT get_childNodes(IXMLDOMNodeList** children) = 0;
    virtual HRESULT get_attributes(IXMLDOMNamedNodeMap** attributes) = 0;
    // Takes the node away from where it was, another document included.
    virtual HRESULT appendChild(IXMLDOMNode* newChild, IXMLDOMNode** appended) = 0;
    // Knows one kind of stylesheet: the copy of everything, indented if it says so. The output is a document.
    virtual HRESULT transformNodeToObject(IXMLDOMNode* stylesheet, VARIANT output) = 0;
};
INTERFACE_ID(IXMLDOMNode, IDispatch, "2933bf80-7b36-11d2-b20e-00c04f983e60")

struct IXMLDOMNodeList : IDispatch {
    virtual HRESULT get_length(LONG* length) = 0;
    virtual HRESULT get_item(LONG index, IXMLDOMNode** item) = 0;
};
INTERFACE_ID(IXMLDOMNodeList, IDispatch, "2933bf82-7b36-11d2-b20e-00c04f983e60")

struct IXMLDOMNamedNodeMap : IDispatch {
    virtual HRESULT getNamedItem(BSTR name, IXMLDOMNode** item) = 0;
    virtual HRESULT getQualifiedItem(BSTR baseName, BSTR namespaceURI, IXMLDOMNode** item) = 0;
};
INTERFACE_ID(IXMLDOMNamedNodeMap, IDispatch, "2933bf83-7b36-11d2-b20e-00c04f983e60")

struct IXMLDOMCharacterData : IXMLDOMNode {
};
INTERFACE_ID(IXMLDOMCharacterData, IXMLDOMNode, "2933bf84-7b36-11d2-b20e-00c04f983e60")

struct IXMLDOMAttribute : IXMLDOMNode {
};
INTERFACE_ID(IXMLDOMAttribute, IXMLDOMNode, "2933bf85-7b36-11d2-b20e-00c04f983e60")

struct IXMLDOMElement : IXMLDOMNode {
    virtual HRESULT get_tagName(BSTR* tagName) = 0;
    virtual HRESULT getAttribute(BSTR name, VARIANT* value) = 0;
    virtual HRESULT setAttribute(BSTR name, VARIANT value) = 0;
    virtual HRESULT getAttributeNode(BSTR name, IXMLDOMAttribute** attribute) = 0;
};
INTERFACE_ID(IXMLDOMElement, IXMLDOMNode, "2933bf86-7b36-11d2-b20e-00c04f983e60")

struct IXMLDOMText : IXMLDOMCharacterData {
};
INTERFACE_ID(IXMLDOMText, IXMLDOMCharacterData, "2933bf87-7b36-11d2-b20e-00c04f983e60")

struct IXMLDOMComment : IXMLDOMCharacterData {
};
INTERFACE_ID(IXMLDOMComment, IXMLDOMCharacterData, "2933bf88-7b36-11d2-b20e-00c04f983e60")

// The declaration at the beginning is one as well, with its parts as attributes.
struct IXMLDOMProcessingInstruction : IXMLDOMNode {
};
INTERFACE_ID(IXMLDOMProcessingInstruction, IXMLDOMNode, "2933bf89-7b36-11d2-b20e-00c04f983e60")

struct IXMLDOMParseError : IDispatch {
    virtual HRESULT get_errorCode(LONG* code) = 0;
    virtual HRESULT get_reason(BSTR* reason) = 0;
    virtual HRESULT get_line(LONG* line) = 0;
    virtual HRESULT get_linepos(LONG* linePosition) = 0;
};
INTERFACE_ID(IXMLDOMParseError, IDispatch, "3efaa426-272f-11d2-836f-0000f87a7782")

struct IXMLDOMDocument : IXMLDOMNode {
    virtual HRESULT get_documentElement(IXMLDOMElement** element) = 0;
    virtual HRESULT createElement(BSTR tagName, IXMLDOMElement** element) = 0;
    virtual HRESULT createComment(BSTR data, IXMLDOMComment** comment) = 0;
    virtual HRESULT createProcessingInstruction(BSTR target, BSTR data, IXMLDOMProcessingInstruction** pi) = 0;
    virtual HRESULT createNode(VARIANT type, BSTR name, BSTR namespaceURI, IXMLDOMNode** node) = 0;
    // A path or an IStream.
    virtual HRESULT load(VARIANT source, VARIANT_BOOL* successful) = 0;
    virtual HRESULT loadXML(BSTR xml, VARIANT_BOOL* successful) = 0;
    virtual HRESULT save(VARIANT destination) = 0;
    virtual HRESULT get_parseError(IXMLDOMParseError** error) = 0;
    virtual HRESULT put_async(VARIANT_BOOL async) = 0;
    virtual HRESULT put_validateOnParse(VARIANT_BOOL validate) = 0;
    virtual HRESULT put_resolveExternals(VARIANT_BOOL resolve) = 0;
    virtual HRESULT get_preserveWhiteSpace(VARIANT_BOOL* preserve) = 0;
    virtual HRESULT put_preserveWhiteSpace(VARIANT_BOOL preserve) = 0;
};
INTERFACE_ID(IXMLDOMDocument, IXMLDOMNode, "2933bf81-7b36-11d2-b20e-00c04f983e60")

struct IXMLDOMDocument2 : IXMLDOMDocument {
    // "ProhibitDTD" (on at first) and "SelectionLanguage".
    virtual HRESULT setProperty(BSTR name, VARIANT value) = 0;
};
INTERFACE_ID(IXMLDOMDocument2, IXMLDOMDocument, "2933bf95-7b36-11d2-b20e-00c04f983e60")

constexpr CLSID CLSID_DOMDocument60 = platform::MakeGuid("88d96a05-f192-11d4-a65f-0040963251e5");
