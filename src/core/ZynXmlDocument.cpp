/*
 * Wraps the MSXML document interfaces so that callers can chain calls and check the outcome once.
 * Nearly all calls run through Call, which stores the HRESULT in the wrapper and reports success
 * only for S_OK; an empty wrapper gives E_POINTER instead of a crash. GetWrapper turns a returned
 * interface into a new wrapper, and assignment between kinds of wrapper asks the object for the
 * other interface. A document has to be created before use, which the loading methods do on
 * demand. The functions at the end convert attribute values between VARIANT types.
 */
#include "core/ZynXmlDocument.h"

#include <memory>
#include <tuple>

namespace
{

// Null becomes an empty text, so the methods below can hand on optional arguments without a check.
BSTR Text(LPCWSTR text)
{
    return const_cast<BSTR>(text ? text : u"");
}

// Ordered from oldest to newest, because Create uses entry level - 1: level 5 is
// CLSID_DOMDocument60. A new class belongs at the end, or the existing levels change their
// meaning.
constexpr CLSID DocumentClasses[] = {
    platform::MakeGuid("f6d90f11-9c73-11d3-b32e-00c04f990bb4"), // level 1
    platform::MakeGuid("f5078f1b-c551-11d3-89b9-0000f81fe221"),
    platform::MakeGuid("f5078f32-c551-11d3-89b9-0000f81fe221"),
    platform::MakeGuid("88d969c0-f192-11d4-a65f-0040963251e5"),
    CLSID_DOMDocument60,
};

// An identity transform: its one template matches attributes and nodes, copies each and goes on to
// what it contains. The content stays the same and only the indent setting of the output adds line
// breaks.
constexpr LPCWSTR IndentingCopy =
    u"<xsl:stylesheet version=\"1.0\" xmlns:xsl=\"http://www.w3.org/1999/XSL/Transform\">"
    u"<xsl:output method=\"xml\" indent=\"yes\"/><xsl:template match=\"@*|node()\"><xsl:copy>"
    u"<xsl:apply-templates select=\"@*|node()\"/></xsl:copy></xsl:template></xsl:stylesheet>";

// Borrows the pointer without AddRef, so the result must not be cleared with VariantClear and must
// not outlive the object.
VARIANT Object(IUnknown* object)
{
    VARIANT value{};
    value.vt = VT_UNKNOWN;
    value.punkVal = object;
    return value;
}

}

// The target keeps its own m_iid and takes over the object, not the kind. A text node assigned to
// a CZynXmlElement therefore leaves it empty, as the object has no element interface. The result
// code comes from the other wrapper, so a failed conversion shows in IsEmpty and not in GetResult.
CZynXmlInterface& CZynXmlInterface::operator=(const CZynXmlInterface& other)
{
    if (this == &other)
        return *this;
    // Equal IDs mean the stored pointer already has the right interface, and sharing it is enough.
    if (m_iid == other.m_iid) {
        m_pInterface = other.m_pInterface;
    } else {
        // Typed as IUnknown, yet it holds the very interface that m_iid names. Call relies on this
        // when it casts the pointer down with static_cast, so nothing else may be stored in
        // m_pInterface.
        CComPtr<IUnknown> own;
        if (other.m_pInterface)
            other.m_pInterface->QueryInterface(m_iid, reinterpret_cast<void**>(&own));
        m_pInterface = own;
    }
    m_hr = other.m_hr;
    return *this;
}

// Takes ownership of the text and frees it. SysStringLen gives 0 for null, so a getter that
// delivered nothing ends as an empty string.
CString CZynXmlInterface::TakeString(BSTR text)
{
    CString shownText(text, int(SysStringLen(text)));
    SysFreeString(text);
    return shownText;
}

// Call keeps the HRESULT in this wrapper, not in the returned one, whose own code stays S_OK.
// Callers that want the reason for an empty result ask the wrapper they called. No QueryInterface
// happens here, so the kind of Wrapper must match the interface that the method returns.
template <class Wrapper, class Interface, class... Parameters, class... Arguments>
Wrapper CZynXmlInterface::GetWrapper(HRESULT (Interface::*method)(Parameters...), Arguments&&... arguments) const
{
    // The last parameter tells which interface comes back; all begin with IUnknown.
    using Place = std::tuple_element_t<sizeof...(Parameters) - 1, std::tuple<Parameters...>>;
    Wrapper result;
    // With a last parameter of IXMLDOMNode**, Place is that type and object an IXMLDOMNode*.
    std::remove_pointer_t<Place> object = nullptr;
    // S_FALSE, the usual answer for something that is not there, counts as failure and leaves the
    // result empty. Attach adds no reference because the getter has already given one.
    if (Call(method, std::forward<Arguments>(arguments)..., &object))
        static_cast<CZynXmlInterface&>(result).m_pInterface.Attach(object);
    return result;
}

DOMNodeType CZynXmlNode::GetNodeType() const
{
    DOMNodeType type = NODE_INVALID;
    return Call(&IXMLDOMNode::get_nodeType, &type) ? type : NODE_INVALID;
}

BOOL CZynXmlNode::SetText(LPCWSTR text)
{
    return Call(&IXMLDOMNode::put_text, Text(text));
}

BOOL CZynXmlNode::GetXml(CString& xml) const
{
    xml = GetString(&IXMLDOMNode::get_xml);
    // GetString returns only the text, so success is read from the code that its Call left behind.
    return m_hr == S_OK;
}

BOOL CZynXmlNode::HasChildNodes() const
{
    VARIANT_BOOL bHas = VARIANT_FALSE;
    return Call(&IXMLDOMNode::hasChildNodes, &bHas) && bHas == VARIANT_TRUE;
}

BOOL CZynXmlNode::AppendChild(const CZynXmlNode& child, CZynXmlNode* result)
{
    // Makes the static_cast below valid whatever kind of node the child is, since this wrapper
    // holds exactly an IXMLDOMNode.
    CZynXmlNode node(IID_IXMLDOMNode, child);
    CZynXmlNode appended =
        GetWrapper<CZynXmlNode>(&IXMLDOMNode::appendChild, static_cast<IXMLDOMNode*>(node.m_pInterface.p));
    if (result)
        *result = appended;
    // Still the result of appendChild: copying into the caller's wrapper does not touch this one's
    // code.
    return m_hr == S_OK;
}

CZynXmlNodeList CZynXmlNode::GetChildNodes() const
{
    return GetWrapper<CZynXmlNodeList>(&IXMLDOMNode::get_childNodes);
}

CZynXmlNamedNodeMap CZynXmlNode::GetAttributes() const
{
    return GetWrapper<CZynXmlNamedNodeMap>(&IXMLDOMNode::get_attributes);
}

BOOL CZynXmlNode::TransformNodeToObject(const CZynXmlNode& stylesheet, const VARIANT& output) const
{
    if (stylesheet.IsEmpty())
        return Keep(E_INVALIDARG);
    CZynXmlNode style(IID_IXMLDOMNode, stylesheet);
    return Call(&IXMLDOMNode::transformNodeToObject, static_cast<IXMLDOMNode*>(style.m_pInterface.p), output);
}

BOOL CZynXmlNode::TransformNodeToObject(const CZynXmlNode& stylesheet, CZynXmlNode& target) const
{
    CComPtr<IDispatch> dispatch;
    // The target must already have an object, as the transform writes into it and creates none.
    if (!Keep(target.IsEmpty() ? E_POINTER : target.m_pInterface->QueryInterface(&dispatch)))
        return FALSE;
    VARIANT output{};
    output.vt = VT_DISPATCH;
    // Borrowed from the CComPtr above, which outlives the call and releases it; the plain VARIANT
    // releases nothing.
    output.pdispVal = dispatch;
    return TransformNodeToObject(stylesheet, output);
}

COleVariant CZynXmlElement::GetAttributeValue(LPCWSTR name) const
{
    COleVariant value;
    Call(&IXMLDOMElement::getAttribute, Text(name), static_cast<VARIANT*>(&value));
    return value;
}

CString CZynXmlElement::GetAttribute(LPCWSTR name) const
{
    COleVariant value;
    CString valueText;
    // A missing attribute gives S_FALSE, which skips the conversion and returns the empty text.
    if (Call(&IXMLDOMElement::getAttribute, Text(name), static_cast<VARIANT*>(&value))) // most are missing
        VariantToString(value, valueText);
    return valueText;
}

BOOL CZynXmlElement::GetAttributeBool(LPCWSTR name, BOOL isDefault) const
{
    BOOL value;
    // The value is read only after a successful conversion; a missing attribute, or text such as
    // "maybe", gives the default.
    return SUCCEEDED(VariantToBool(GetAttributeValue(name), value)) ? value : isDefault;
}

LONG CZynXmlElement::GetAttributeLong(LPCWSTR name, LONG fallback) const
{
    LONG value;
    return SUCCEEDED(VariantToLong(GetAttributeValue(name), value)) ? value : fallback;
}

BOOL CZynXmlElement::SetAttribute(LPCWSTR name, const COleVariant& value, BOOL onlyIfExists)
{
    // The lookup also sets the result code, so after this return GetResult speaks of the search
    // and not of a write.
    if (onlyIfExists && GetAttributeNode(name).IsEmpty())
        return FALSE;
    return Call(&IXMLDOMElement::setAttribute, Text(name), value);
}

CZynXmlAttribute CZynXmlElement::GetAttributeNode(LPCWSTR name) const
{
    return GetWrapper<CZynXmlAttribute>(&IXMLDOMElement::getAttributeNode, Text(name));
}

// Looks at direct children only and returns the first match. Texts and comments in the list become
// empty wrappers on conversion to an element and are passed over. An empty parent has a list of
// length 0, so the loop does not run.
CZynXmlElement CZynXmlElement::FindChildElement(LPCWSTR tagName) const
{
    CZynXmlNodeList children = GetChildNodes();
    for (int i = 0, count = children.GetLength(); i < count; ++i) {
        CZynXmlElement child = children.GetItem(i);
        if (!child.IsEmpty() && child.GetTagName() == tagName)
            return child;
    }
    return {};
}

CString CZynXmlProcessingInstruction::GetEncoding() const
{
    // No step needs a check: a missing map or attribute is an empty wrapper, and the text of that
    // is empty.
    return GetAttributes().GetNamedItem(u"encoding").GetText();
}

BOOL CZynXmlProcessingInstruction::SetEncoding(LPCWSTR encodingText)
{
    if (!encodingText || !*encodingText)
        return Keep(E_INVALIDARG);
    CZynXmlNode encoding = GetAttributes().GetNamedItem(u"encoding");
    encoding.SetText(encodingText);
    // The write went through another wrapper, so its code is copied here. Without an encoding
    // attribute that is E_POINTER, as none is added.
    return Keep(encoding.GetResult());
}

CZynXmlNode CZynXmlNamedNodeMap::GetNamedItem(LPCWSTR name, LPCWSTR namespaceURI) const
{
    if (namespaceURI && *namespaceURI)
        return GetWrapper<CZynXmlNode>(&IXMLDOMNamedNodeMap::getQualifiedItem, Text(name), Text(namespaceURI));
    return GetWrapper<CZynXmlNode>(&IXMLDOMNamedNodeMap::getNamedItem, Text(name));
}

int CZynXmlNodeList::GetLength() const
{
    LONG length = 0;
    return Call(&IXMLDOMNodeList::get_length, &length) ? length : 0;
}

CZynXmlNode CZynXmlNodeList::GetItem(int index) const
{
    return GetWrapper<CZynXmlNode>(&IXMLDOMNodeList::get_item, LONG(index));
}

int CZynXmlParseError::GetNumber(HRESULT (IXMLDOMParseError::*getter)(LONG*)) const
{
    LONG value = 0;
    // -1 cannot be mistaken for a position that the parser reports.
    return Call(getter, &value) ? value : -1;
}

// A document that already has an object stays as it is, whatever level is asked for. Otherwise the
// object is created, set up for synchronous loading without validation or external files, and
// dropped again if any setting fails.
BOOL CZynXmlDocument::Create(int level)
{
    if (!IsEmpty())
        return TRUE;
    constexpr int Newest = int(std::size(DocumentClasses));
    if (level < 0 || level > Newest)
        return Keep(E_INVALIDARG);
    // Level 0 tries 5, 4, 3, 2, 1 until one class can be created. Level 3 tries entry 2 of the
    // table once, then the step sets tried to 0 and ends the loop.
    for (int tried = level ? level : Newest; tried > 0 && IsEmpty(); tried = level ? 0 : tried - 1) {
        Keep(CoCreateInstance(DocumentClasses[tried - 1], nullptr, CLSCTX_INPROC_SERVER, m_iid,
                              reinterpret_cast<void**>(&m_pInterface)));
        // Set on each attempt; as the loop stops at the first success, the last number is the
        // level in use.
        m_nLevel = tried;
    }
    // Guards against a success code without an object, which would otherwise pass the test below.
    if (m_hr == S_OK && IsEmpty())
        Keep(S_FALSE);
    // The chain stops at the first failure, and m_hr then tells which error it was. The selection
    // language is set from level 4 upwards.
    if (m_hr == S_OK && SetAsync(FALSE) && SetPreserveWhiteSpace(TRUE) && SetResolveExternals(FALSE) &&
        SetValidateOnParse(FALSE) && (m_nLevel < 4 || SetProperty(u"SelectionLanguage", u"XPath")))
        return TRUE;
    // Dropping the object makes IsEmpty true again, so a later Create starts afresh and no
    // half-configured document is used.
    m_pInterface.Release();
    return FALSE;
}

// Meant for a document without content, since the declaration and root are appended to whatever is
// there. Without arguments it writes version="1.0" encoding="utf-16" and no root element.
BOOL CZynXmlDocument::CreateNew(LPCWSTR encoding, LPCWSTR rootName, LPCWSTR version, BOOL standalone, int level)
{
    if (!IsCreated(level))
        return FALSE;
    auto orDefault = [](LPCWSTR text, LPCWSTR fallback) { return text && *text ? text : fallback; };
    CString data;
    data.Format(u"version=\"%s\" encoding=\"%s\"", orDefault(version, u"1.0"), orDefault(encoding, u"utf-16"));
    // XML fixes the order of the declaration: standalone comes after version and encoding.
    if (standalone)
        data += u" standalone=\"yes\"";
    CZynXmlProcessingInstruction declaration = CreateProcessingInstruction(u"xml", data);
    // The code must be read before AppendChild, which replaces it with its own.
    if (m_hr != S_OK || !AppendChild(declaration))
        return FALSE;
    if (!rootName || !*rootName)
        return TRUE;
    CZynXmlElement root = CreateElement(rootName);
    return m_hr == S_OK && AppendChild(root);
}

// Both the HRESULT and the flag have to agree, as a text that does not parse is reported through
// them and not by an exception. GetParseError then has the details.
BOOL CZynXmlDocument::Load(const VARIANT& source)
{
    VARIANT_BOOL bLoaded = VARIANT_FALSE;
    return IsCreated() && Call(&IXMLDOMDocument::load, source, &bLoaded) && bLoaded == VARIANT_TRUE;
}

BOOL CZynXmlDocument::LoadXML(LPCWSTR text)
{
    VARIANT_BOOL bLoaded = VARIANT_FALSE;
    return IsCreated() && Call(&IXMLDOMDocument::loadXML, Text(text), &bLoaded) && bLoaded == VARIANT_TRUE;
}

BOOL CZynXmlDocument::LoadFromStream(IStream* stream)
{
    if (!IsCreated())
        return FALSE;
    STATSTG status{};
    // STATFLAG_NONAME keeps Stat from allocating a name that would have to be freed. A stream of
    // length 0 is refused before the parser sees it.
    if (!stream || FAILED(stream->Stat(&status, STATFLAG_NONAME)) || !status.cbSize.QuadPart)
        return Keep(E_INVALIDARG);
    return Load(Object(stream));
}

BOOL CZynXmlDocument::LoadFromBuffer(const void* data, UINT size)
{
    if (!IsCreated())
        return FALSE;
    if (!data || !size)
        return Keep(E_INVALIDARG);
    CComPtr<IStream> stream;
    // The stream holds its own copy of the bytes, so the caller's buffer is not needed afterwards.
    // It arrives with a reference, which Attach takes over.
    stream.Attach(SHCreateMemStream(static_cast<const BYTE*>(data), size));
    return stream ? LoadFromStream(stream) : Keep(E_OUTOFMEMORY);
}

BOOL CZynXmlDocument::Save(const VARIANT& destination) const
{
    return Call(&IXMLDOMDocument::save, destination);
}

BOOL CZynXmlDocument::SaveToStream(IStream* stream) const
{
    return Save(Object(stream));
}

// Saves into a memory stream and copies that into a new array. The outputs are cleared first and
// set only after the last step succeeds, so on failure there is nothing to delete.
BOOL CZynXmlDocument::SaveToBuffer(BYTE*& data, UINT& size) const
{
    data = nullptr;
    size = 0;
    CComPtr<IStream> stream;
    STATSTG status{};
    // Saving leaves the position at the end, so without the Seek the Read below would find no
    // bytes. TRUE lets the stream free its memory when it is released.
    if (!Keep(CreateStreamOnHGlobal(nullptr, TRUE, &stream)) || !SaveToStream(stream) ||
        !Keep(stream->Stat(&status, STATFLAG_NONAME)) || !Keep(stream->Seek({}, STREAM_SEEK_SET, nullptr)))
        return FALSE;
    auto buffer = std::make_unique<BYTE[]>(status.cbSize.QuadPart);
    if (!Keep(stream->Read(buffer.get(), ULONG(status.cbSize.QuadPart), nullptr)))
        return FALSE;
    data = buffer.release();
    size = UINT(status.cbSize.QuadPart);
    return TRUE;
}

BOOL CZynXmlDocument::SaveToFile(CFile& file) const
{
    BYTE* data = nullptr;
    UINT size = 0;
    if (!SaveToBuffer(data, size))
        return FALSE;
    // CFile::Write reports errors by throwing, and this owner frees the array in that case too.
    std::unique_ptr<BYTE[]> owned(data);
    file.Write(data, size);
    return TRUE;
}

CZynXmlElement CZynXmlDocument::CreateElement(LPCWSTR name, LPCWSTR namespaceURI)
{
    // createElement has no parameter for a namespace, so the general createNode does it. Its node
    // becomes an element wrapper on return.
    if (namespaceURI && *namespaceURI)
        return CreateNode(NODE_ELEMENT, name, namespaceURI);
    return GetWrapper<CZynXmlElement>(&IXMLDOMDocument::createElement, Text(name));
}

CZynXmlNode CZynXmlDocument::CreateNode(int type, LPCWSTR name, LPCWSTR namespaceURI)
{
    return GetWrapper<CZynXmlNode>(&IXMLDOMDocument::createNode, COleVariant(type), Text(name), Text(namespaceURI));
}

CZynXmlComment CZynXmlDocument::CreateComment(LPCWSTR text)
{
    return GetWrapper<CZynXmlComment>(&IXMLDOMDocument::createComment, Text(text));
}

CZynXmlProcessingInstruction CZynXmlDocument::CreateProcessingInstruction(LPCWSTR target, LPCWSTR data)
{
    return GetWrapper<CZynXmlProcessingInstruction>(&IXMLDOMDocument::createProcessingInstruction, Text(target),
                                                    Text(data));
}

CZynXmlElement CZynXmlDocument::GetDocumentElement() const
{
    return GetWrapper<CZynXmlElement>(&IXMLDOMDocument::get_documentElement);
}

CZynXmlProcessingInstruction CZynXmlDocument::GetProcessingInstruction() const
{
    CZynXmlNodeList children = GetChildNodes();
    for (int i = 0, count = children.GetLength(); i < count; ++i) {
        CZynXmlNode child = children.GetItem(i);
        if (child.GetNodeType() == NODE_PROCESSING_INSTRUCTION)
            return child;
    }
    return {};
}

CZynXmlParseError CZynXmlDocument::GetParseError() const
{
    return GetWrapper<CZynXmlParseError>(&IXMLDOMDocument::get_parseError);
}

BOOL CZynXmlDocument::GetPreserveWhiteSpace() const
{
    VARIANT_BOOL bKeep = VARIANT_FALSE;
    return Call(&IXMLDOMDocument::get_preserveWhiteSpace, &bKeep) && bKeep == VARIANT_TRUE;
}

BOOL CZynXmlDocument::SetProperty(LPCWSTR name, const COleVariant& value)
{
    if (IsEmpty())
        return Keep(E_POINTER);
    // setProperty belongs to IXMLDOMDocument2, which the stored pointer does not promise, so the
    // object is asked for it.
    CComQIPtr<IXMLDOMDocument2> document(m_pInterface);
    return Keep(document ? document->setProperty(Text(name), value) : E_NOINTERFACE);
}

BOOL CZynXmlDocument::CopyFormattedTo(CZynXmlDocument& target) const
{
    if (IsEmpty() || !target.IsCreated())
        return Keep(E_POINTER);
    // The copy follows the source in how it treats white space, instead of the setting that Create
    // gave it.
    target.SetPreserveWhiteSpace(GetPreserveWhiteSpace());
    CZynXmlDocument stylesheet;
    if (!stylesheet.LoadXML(IndentingCopy))
        return Keep(stylesheet.GetResult());
    BOOL copied = TransformNodeToObject(stylesheet, target);
    // The encoding lookups below run on this wrapper too and overwrite m_hr, so the result of the
    // transform is set aside and put back at the end.
    HRESULT hr = m_hr;
    CString encoding = GetProcessingInstruction().GetEncoding();
    if (!encoding.IsEmpty())
        target.GetProcessingInstruction().SetEncoding(encoding);
    Keep(hr);
    return copied;
}

BOOL VariantHasValue(const VARIANT& value)
{
    return value.vt != VT_EMPTY && value.vt != VT_NULL;
}

BOOL IsStringVariantType(VARTYPE type)
{
    return type == VT_BSTR || type == VT_LPSTR || type == VT_LPWSTR;
}

BOOL IsDateVariantType(VARTYPE type)
{
    return type == VT_DATE || type == VT_FILETIME;
}

BOOL IsConvertibleVariantType(VARTYPE type)
{
    // Objects are included because the conversion can read their default value.
    return IsStringVariantType(type) || IsDateVariantType(type) || type == VT_DISPATCH;
}

HRESULT ChangeVariantType(VARIANT& target, VARTYPE type, const VARIANT* source, LCID locale)
{
    if (!source)
        source = &target;
    if (type == VT_EMPTY)
        type = target.vt;
    // Converting a value in place to the type it already has needs no call.
    if (source == &target && type == target.vt)
        return S_OK;
    // Ignores the user's own changes to number and date formats, so a text reads the same under
    // each account.
    USHORT flags = VARIANT_NOUSEROVERRIDE;
    // Makes a boolean become the word True or False instead of the number -1 or 0.
    if (source->vt == VT_BOOL || type == VT_BOOL)
        flags |= VARIANT_ALPHABOOL;
    return VariantChangeTypeEx(&target, source, locale, flags, type);
}

HRESULT VariantToBool(const VARIANT& value, BOOL& result)
{
    if (!VariantHasValue(value))
        return DISP_E_BADVARTYPE;
    COleVariant converted;
    if (value.vt != VT_BOOL && IsConvertibleVariantType(value.vt)) {
        if (HRESULT hr = ChangeVariantType(converted, VT_BOOL, &value, LOCALE_INVARIANT); FAILED(hr))
            return hr;
        // VARIANT_TRUE is -1; the comparison turns it into a BOOL of 1.
        result = converted.boolVal == VARIANT_TRUE;
    } else {
        result = value.boolVal == VARIANT_TRUE;
    }
    return S_OK;
}

HRESULT VariantToLong(const VARIANT& value, LONG& result)
{
    if (!VariantHasValue(value))
        return DISP_E_BADVARTYPE;
    COleVariant converted;
    if (value.vt != VT_I4 && IsConvertibleVariantType(value.vt)) {
        // On failure the caller's variable stays unset, so the HRESULT must be checked before it
        // is read.
        if (HRESULT hr = ChangeVariantType(converted, VT_I4, &value, LOCALE_INVARIANT); FAILED(hr))
            return hr;
        result = converted.lVal;
    } else {
        result = value.lVal;
    }
    return S_OK;
}

// A text is copied directly, other types are converted first: a VT_I4 of 42 becomes "42". On
// failure the result keeps what it held.
HRESULT VariantToString(const VARIANT& value, CString& result)
{
    if (!VariantHasValue(value))
        return DISP_E_BADVARTYPE;
    COleVariant converted;
    if (value.vt != VT_BSTR) {
        if (HRESULT hr = ChangeVariantType(converted, VT_BSTR, &value, LOCALE_INVARIANT); FAILED(hr))
            return hr;
    }
    // Either BSTR still belongs to its VARIANT, so the text is copied and not freed here.
    BSTR text = value.vt == VT_BSTR ? value.bstrVal : converted.bstrVal;
    result = CString(text, int(SysStringLen(text)));
    return S_OK;
}
