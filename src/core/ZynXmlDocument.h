#pragma once
// XML documents and their nodes. Each wrapper holds one interface and remembers the result of its last call, so that
// callers may go on and look once. Nothing here throws for what a document lacks: it gives an empty text or wrapper.

#include "platform/platform.h"

class CZynXmlDocument;
class CZynXmlNamedNodeMap;
class CZynXmlNodeList;

class CZynXmlInterface
{
public:
    explicit CZynXmlInterface(REFIID iid) : m_iid(iid) {}
    // From a wrapper of another kind: the same object, if it has the interface.
    CZynXmlInterface(REFIID iid, const CZynXmlInterface& other) : m_iid(iid) { *this = other; }
    CZynXmlInterface(const CZynXmlInterface& other) : CZynXmlInterface(other.m_iid, other) {}
    CZynXmlInterface& operator=(const CZynXmlInterface& other);
    virtual ~CZynXmlInterface() = default;

    BOOL IsEmpty() const { return m_pInterface == nullptr; }
    IUnknown* GetInterface() const { return m_pInterface; }
    HRESULT GetResult() const { return m_hr; }

protected:
    // Calls the object and keeps the result; E_POINTER without one.
    template <class Interface, class... Parameters, class... Arguments>
    BOOL Call(HRESULT (Interface::*method)(Parameters...), Arguments&&... arguments) const
    {
        auto object = static_cast<Interface*>(m_pInterface.p);
        return Keep(object ? (object->*method)(std::forward<Arguments>(arguments)...) : E_POINTER);
    }
    template <class Interface>
    CString GetString(HRESULT (Interface::*getter)(BSTR*)) const
    {
        BSTR text = nullptr;
        Call(getter, &text);
        return TakeString(text);
    }
    // For getters of other objects: runs with the wrapper's place for the pointer.
    template <class Wrapper, class Interface, class... Parameters, class... Arguments>
    Wrapper GetWrapper(HRESULT (Interface::*method)(Parameters...), Arguments&&... arguments) const;

    BOOL Keep(HRESULT hr) const
    {
        m_hr = hr;
        return hr == S_OK;
    }
    static CString TakeString(BSTR text);

    CComPtr<IUnknown> m_pInterface;
    const IID m_iid;
    mutable HRESULT m_hr = S_OK;
};

class CZynXmlNode : public CZynXmlInterface
{
public:
    explicit CZynXmlNode(REFIID iid = IID_IXMLDOMNode) : CZynXmlInterface(iid) {}
    CZynXmlNode(REFIID iid, const CZynXmlNode& other) : CZynXmlInterface(iid, other) {}

    DOMNodeType GetNodeType() const;
    CString GetNodeName() const { return GetString(&IXMLDOMNode::get_nodeName); }
    CString GetText() const { return GetString(&IXMLDOMNode::get_text); }
    BOOL SetText(LPCWSTR text);
    BOOL GetXml(CString& xml) const;
    BOOL HasChildNodes() const;
    // Takes the child away from where it was.
    BOOL AppendChild(const CZynXmlNode& child, CZynXmlNode* result = nullptr);
    CZynXmlNodeList GetChildNodes() const;
    CZynXmlNamedNodeMap GetAttributes() const;
    BOOL TransformNodeToObject(const CZynXmlNode& stylesheet, const VARIANT& output) const;
    BOOL TransformNodeToObject(const CZynXmlNode& stylesheet, CZynXmlNode& target) const;
};

class CZynXmlCharacterData : public CZynXmlNode
{
protected:
    using CZynXmlNode::CZynXmlNode;
};

class CZynXmlComment : public CZynXmlCharacterData
{
public:
    CZynXmlComment() : CZynXmlCharacterData(IID_IXMLDOMComment) {}
    CZynXmlComment(const CZynXmlNode& node) : CZynXmlCharacterData(IID_IXMLDOMComment, node) {}
};

class CZynXmlAttribute : public CZynXmlNode
{
public:
    CZynXmlAttribute() : CZynXmlNode(IID_IXMLDOMAttribute) {}
    CZynXmlAttribute(const CZynXmlNode& node) : CZynXmlNode(IID_IXMLDOMAttribute, node) {}
};

// Empty when made from a node that is no element.
class CZynXmlElement : public CZynXmlNode
{
public:
    CZynXmlElement() : CZynXmlNode(IID_IXMLDOMElement) {}
    CZynXmlElement(const CZynXmlNode& node) : CZynXmlNode(IID_IXMLDOMElement, node) {}

    CString GetTagName() const { return GetString(&IXMLDOMElement::get_tagName); }
    COleVariant GetAttributeValue(LPCWSTR name) const; // without a value when it is missing
    CString GetAttribute(LPCWSTR name) const;
    // The default for an attribute that is missing or says something else.
    BOOL GetAttributeBool(LPCWSTR name, BOOL isDefault = FALSE) const;
    LONG GetAttributeLong(LPCWSTR name, LONG fallback = 0) const;
    BOOL SetAttribute(LPCWSTR name, const COleVariant& value, BOOL onlyIfExists = FALSE);
    CZynXmlAttribute GetAttributeNode(LPCWSTR name) const;
    CZynXmlElement FindChildElement(LPCWSTR tagName) const;
};

class CZynXmlProcessingInstruction : public CZynXmlNode
{
public:
    CZynXmlProcessingInstruction() : CZynXmlNode(IID_IXMLDOMProcessingInstruction) {}
    CZynXmlProcessingInstruction(const CZynXmlNode& node) : CZynXmlNode(IID_IXMLDOMProcessingInstruction, node) {}

    // Of the declaration that begins a document.
    CString GetEncoding() const;
    BOOL SetEncoding(LPCWSTR encodingText);
};

class CZynXmlNamedNodeMap : public CZynXmlInterface
{
public:
    CZynXmlNamedNodeMap() : CZynXmlInterface(IID_IXMLDOMNamedNodeMap) {}
    CZynXmlNode GetNamedItem(LPCWSTR name, LPCWSTR namespaceURI = nullptr) const;
};

class CZynXmlNodeList : public CZynXmlInterface
{
public:
    CZynXmlNodeList() : CZynXmlInterface(IID_IXMLDOMNodeList) {}
    int GetLength() const;
    CZynXmlNode GetItem(int index) const;
};

class CZynXmlParseError : public CZynXmlInterface
{
public:
    CZynXmlParseError() : CZynXmlInterface(IID_IXMLDOMParseError) {}
    int GetLine() const { return GetNumber(&IXMLDOMParseError::get_line); } // -1 without an error
    int GetLinePos() const { return GetNumber(&IXMLDOMParseError::get_linepos); }
    CString GetReason() const { return GetString(&IXMLDOMParseError::get_reason); }

private:
    int GetNumber(HRESULT (IXMLDOMParseError::*getter)(LONG*)) const;
};

// Loading is done, for better or worse, when the call returns. Nothing but the text itself is read.
class CZynXmlDocument : public CZynXmlNode
{
public:
    CZynXmlDocument() : CZynXmlNode(IID_IXMLDOMDocument) {}

    // Level 0 takes the newest class there is, 1 to 5 only that one.
    BOOL Create(int level = 0);
    BOOL IsCreated(int level = 0) { return !IsEmpty() || Create(level); }
    BOOL CreateNew(LPCWSTR encoding = nullptr, LPCWSTR rootName = nullptr, LPCWSTR version = nullptr,
                   BOOL standalone = FALSE, int level = 0);

    BOOL Load(const VARIANT& source);
    BOOL LoadXML(LPCWSTR text);
    BOOL LoadFromStream(IStream* stream);
    BOOL LoadFromBuffer(const void* data, UINT size);

    BOOL Save(const VARIANT& destination) const;
    BOOL SaveToStream(IStream* stream) const;
    BOOL SaveToBuffer(BYTE*& data, UINT& size) const; // the caller deletes the array
    BOOL SaveToFile(CFile& file) const;

    CZynXmlElement CreateElement(LPCWSTR name, LPCWSTR namespaceURI = nullptr);
    CZynXmlNode CreateNode(int type, LPCWSTR name, LPCWSTR namespaceURI);
    CZynXmlComment CreateComment(LPCWSTR text);
    CZynXmlProcessingInstruction CreateProcessingInstruction(LPCWSTR target, LPCWSTR data);

    CZynXmlElement GetDocumentElement() const;
    CZynXmlProcessingInstruction GetProcessingInstruction() const; // the first
    CZynXmlParseError GetParseError() const;

    BOOL SetAsync(BOOL async) { return SetFlag(&IXMLDOMDocument::put_async, async); }
    BOOL SetValidateOnParse(BOOL validate) { return SetFlag(&IXMLDOMDocument::put_validateOnParse, validate); }
    BOOL SetResolveExternals(BOOL resolve) { return SetFlag(&IXMLDOMDocument::put_resolveExternals, resolve); }
    BOOL SetPreserveWhiteSpace(BOOL keep) { return SetFlag(&IXMLDOMDocument::put_preserveWhiteSpace, keep); }
    BOOL GetPreserveWhiteSpace() const;
    BOOL SetProperty(LPCWSTR name, const COleVariant& value);

    // A copy with each element on a line of its own.
    BOOL CopyFormattedTo(CZynXmlDocument& target) const;

private:
    BOOL SetFlag(HRESULT (IXMLDOMDocument::*setter)(VARIANT_BOOL), BOOL value)
    {
        return Call(setter, value ? VARIANT_TRUE : VARIANT_FALSE);
    }

    int m_nLevel = 0;
};

// Values of attributes; numbers and dates as the invariant locale writes them.
BOOL VariantHasValue(const VARIANT& value);
BOOL IsStringVariantType(VARTYPE type);
BOOL IsDateVariantType(VARTYPE type);
BOOL IsConvertibleVariantType(VARTYPE type);
// A type of 0 means the target's own, a missing source the target itself.
HRESULT ChangeVariantType(VARIANT& target, VARTYPE type = VT_EMPTY, const VARIANT* source = nullptr,
                          LCID locale = LOCALE_USER_DEFAULT);
HRESULT VariantToBool(const VARIANT& value, BOOL& result);
HRESULT VariantToLong(const VARIANT& value, LONG& result);
HRESULT VariantToString(const VARIANT& value, CString& result);
