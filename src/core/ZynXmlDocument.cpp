#include "core/ZynXmlDocument.h"

#include <memory>
#include <tuple>

namespace
{

BSTR Text(LPCWSTR lpszText)
{
    return const_cast<BSTR>(lpszText ? lpszText : u"");
}

constexpr CLSID DocumentClasses[] = {
    platform::MakeGuid("f6d90f11-9c73-11d3-b32e-00c04f990bb4"), // level 1
    platform::MakeGuid("f5078f1b-c551-11d3-89b9-0000f81fe221"),
    platform::MakeGuid("f5078f32-c551-11d3-89b9-0000f81fe221"),
    platform::MakeGuid("88d969c0-f192-11d4-a65f-0040963251e5"),
    CLSID_DOMDocument60,
};

constexpr LPCWSTR IndentingCopy =
    u"<xsl:stylesheet version=\"1.0\" xmlns:xsl=\"http://www.w3.org/1999/XSL/Transform\">"
    u"<xsl:output method=\"xml\" indent=\"yes\"/><xsl:template match=\"@*|node()\"><xsl:copy>"
    u"<xsl:apply-templates select=\"@*|node()\"/></xsl:copy></xsl:template></xsl:stylesheet>";

VARIANT Object(IUnknown* pObject)
{
    VARIANT value{};
    value.vt = VT_UNKNOWN;
    value.punkVal = pObject;
    return value;
}

}

CZynXmlInterface& CZynXmlInterface::operator=(const CZynXmlInterface& other)
{
    if (this == &other)
        return *this;
    if (m_iid == other.m_iid) {
        m_pInterface = other.m_pInterface;
    } else {
        CComPtr<IUnknown> pOwn;
        if (other.m_pInterface)
            other.m_pInterface->QueryInterface(m_iid, reinterpret_cast<void**>(&pOwn));
        m_pInterface = pOwn;
    }
    m_hr = other.m_hr;
    return *this;
}

CString CZynXmlInterface::TakeString(BSTR text)
{
    CString strText(text, int(SysStringLen(text)));
    SysFreeString(text);
    return strText;
}

template <class Wrapper, class Interface, class... Parameters, class... Arguments>
Wrapper CZynXmlInterface::GetWrapper(HRESULT (Interface::*method)(Parameters...), Arguments&&... arguments) const
{
    // The last parameter tells which interface comes back; all begin with IUnknown.
    using Place = std::tuple_element_t<sizeof...(Parameters) - 1, std::tuple<Parameters...>>;
    Wrapper result;
    std::remove_pointer_t<Place> pObject = nullptr;
    if (Call(method, std::forward<Arguments>(arguments)..., &pObject))
        static_cast<CZynXmlInterface&>(result).m_pInterface.Attach(pObject);
    return result;
}

DOMNodeType CZynXmlNode::GetNodeType() const
{
    DOMNodeType type = NODE_INVALID;
    return Call(&IXMLDOMNode::get_nodeType, &type) ? type : NODE_INVALID;
}

BOOL CZynXmlNode::SetText(LPCWSTR lpszText)
{
    return Call(&IXMLDOMNode::put_text, Text(lpszText));
}

BOOL CZynXmlNode::GetXml(CString& strXml) const
{
    strXml = GetString(&IXMLDOMNode::get_xml);
    return m_hr == S_OK;
}

BOOL CZynXmlNode::HasChildNodes() const
{
    VARIANT_BOOL bHas = VARIANT_FALSE;
    return Call(&IXMLDOMNode::hasChildNodes, &bHas) && bHas == VARIANT_TRUE;
}

BOOL CZynXmlNode::AppendChild(const CZynXmlNode& child, CZynXmlNode* pResult)
{
    CZynXmlNode node(IID_IXMLDOMNode, child);
    CZynXmlNode appended =
        GetWrapper<CZynXmlNode>(&IXMLDOMNode::appendChild, static_cast<IXMLDOMNode*>(node.m_pInterface.p));
    if (pResult)
        *pResult = appended;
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
    CComPtr<IDispatch> pTarget;
    if (!Keep(target.IsEmpty() ? E_POINTER : target.m_pInterface->QueryInterface(&pTarget)))
        return FALSE;
    VARIANT output{};
    output.vt = VT_DISPATCH;
    output.pdispVal = pTarget;
    return TransformNodeToObject(stylesheet, output);
}

COleVariant CZynXmlElement::GetAttributeValue(LPCWSTR lpszName) const
{
    COleVariant value;
    Call(&IXMLDOMElement::getAttribute, Text(lpszName), static_cast<VARIANT*>(&value));
    return value;
}

CString CZynXmlElement::GetAttribute(LPCWSTR lpszName) const
{
    COleVariant value;
    CString strValue;
    if (Call(&IXMLDOMElement::getAttribute, Text(lpszName), static_cast<VARIANT*>(&value))) // most are missing
        VariantToString(value, strValue);
    return strValue;
}

BOOL CZynXmlElement::GetAttributeBool(LPCWSTR lpszName, BOOL bDefault) const
{
    BOOL bValue;
    return SUCCEEDED(VariantToBool(GetAttributeValue(lpszName), bValue)) ? bValue : bDefault;
}

LONG CZynXmlElement::GetAttributeLong(LPCWSTR lpszName, LONG nDefault) const
{
    LONG nValue;
    return SUCCEEDED(VariantToLong(GetAttributeValue(lpszName), nValue)) ? nValue : nDefault;
}

BOOL CZynXmlElement::SetAttribute(LPCWSTR lpszName, const COleVariant& value, BOOL bOnlyIfExists)
{
    if (bOnlyIfExists && GetAttributeNode(lpszName).IsEmpty())
        return FALSE;
    return Call(&IXMLDOMElement::setAttribute, Text(lpszName), value);
}

CZynXmlAttribute CZynXmlElement::GetAttributeNode(LPCWSTR lpszName) const
{
    return GetWrapper<CZynXmlAttribute>(&IXMLDOMElement::getAttributeNode, Text(lpszName));
}

CZynXmlElement CZynXmlElement::FindChildElement(LPCWSTR lpszTagName) const
{
    CZynXmlNodeList children = GetChildNodes();
    for (int i = 0, nCount = children.GetLength(); i < nCount; ++i) {
        CZynXmlElement child = children.GetItem(i);
        if (!child.IsEmpty() && child.GetTagName() == lpszTagName)
            return child;
    }
    return {};
}

CString CZynXmlProcessingInstruction::GetEncoding() const
{
    return GetAttributes().GetNamedItem(u"encoding").GetText();
}

BOOL CZynXmlProcessingInstruction::SetEncoding(LPCWSTR lpszEncoding)
{
    if (!lpszEncoding || !*lpszEncoding)
        return Keep(E_INVALIDARG);
    CZynXmlNode encoding = GetAttributes().GetNamedItem(u"encoding");
    encoding.SetText(lpszEncoding);
    return Keep(encoding.GetResult());
}

CZynXmlNode CZynXmlNamedNodeMap::GetNamedItem(LPCWSTR lpszName, LPCWSTR lpszNamespaceURI) const
{
    if (lpszNamespaceURI && *lpszNamespaceURI)
        return GetWrapper<CZynXmlNode>(&IXMLDOMNamedNodeMap::getQualifiedItem, Text(lpszName), Text(lpszNamespaceURI));
    return GetWrapper<CZynXmlNode>(&IXMLDOMNamedNodeMap::getNamedItem, Text(lpszName));
}

int CZynXmlNodeList::GetLength() const
{
    LONG nLength = 0;
    return Call(&IXMLDOMNodeList::get_length, &nLength) ? nLength : 0;
}

CZynXmlNode CZynXmlNodeList::GetItem(int nIndex) const
{
    return GetWrapper<CZynXmlNode>(&IXMLDOMNodeList::get_item, LONG(nIndex));
}

int CZynXmlParseError::GetNumber(HRESULT (IXMLDOMParseError::*getter)(LONG*)) const
{
    LONG nValue = 0;
    return Call(getter, &nValue) ? nValue : -1;
}

BOOL CZynXmlDocument::Create(int nLevel)
{
    if (!IsEmpty())
        return TRUE;
    constexpr int Newest = int(std::size(DocumentClasses));
    if (nLevel < 0 || nLevel > Newest)
        return Keep(E_INVALIDARG);
    for (int nTried = nLevel ? nLevel : Newest; nTried > 0 && IsEmpty(); nTried = nLevel ? 0 : nTried - 1) {
        Keep(CoCreateInstance(DocumentClasses[nTried - 1], nullptr, CLSCTX_INPROC_SERVER, m_iid,
                              reinterpret_cast<void**>(&m_pInterface)));
        m_nLevel = nTried;
    }
    if (m_hr == S_OK && IsEmpty())
        Keep(S_FALSE);
    if (m_hr == S_OK && SetAsync(FALSE) && SetPreserveWhiteSpace(TRUE) && SetResolveExternals(FALSE) &&
        SetValidateOnParse(FALSE) && (m_nLevel < 4 || SetProperty(u"SelectionLanguage", u"XPath")))
        return TRUE;
    m_pInterface.Release();
    return FALSE;
}

BOOL CZynXmlDocument::CreateNew(LPCWSTR lpszEncoding, LPCWSTR lpszRootName, LPCWSTR lpszVersion, BOOL bStandalone,
                                int nLevel)
{
    if (!IsCreated(nLevel))
        return FALSE;
    auto orDefault = [](LPCWSTR lpszText, LPCWSTR lpszDefault) {
        return lpszText && *lpszText ? lpszText : lpszDefault;
    };
    CString strData;
    strData.Format(u"version=\"%s\" encoding=\"%s\"", orDefault(lpszVersion, u"1.0"),
                   orDefault(lpszEncoding, u"utf-16"));
    if (bStandalone)
        strData += u" standalone=\"yes\"";
    CZynXmlProcessingInstruction declaration = CreateProcessingInstruction(u"xml", strData);
    if (m_hr != S_OK || !AppendChild(declaration))
        return FALSE;
    if (!lpszRootName || !*lpszRootName)
        return TRUE;
    CZynXmlElement root = CreateElement(lpszRootName);
    return m_hr == S_OK && AppendChild(root);
}

BOOL CZynXmlDocument::Load(const VARIANT& source)
{
    VARIANT_BOOL bLoaded = VARIANT_FALSE;
    return IsCreated() && Call(&IXMLDOMDocument::load, source, &bLoaded) && bLoaded == VARIANT_TRUE;
}

BOOL CZynXmlDocument::LoadXML(LPCWSTR lpszText)
{
    VARIANT_BOOL bLoaded = VARIANT_FALSE;
    return IsCreated() && Call(&IXMLDOMDocument::loadXML, Text(lpszText), &bLoaded) && bLoaded == VARIANT_TRUE;
}

BOOL CZynXmlDocument::LoadFromStream(IStream* pStream)
{
    if (!IsCreated())
        return FALSE;
    STATSTG status{};
    if (!pStream || FAILED(pStream->Stat(&status, STATFLAG_NONAME)) || !status.cbSize.QuadPart)
        return Keep(E_INVALIDARG);
    return Load(Object(pStream));
}

BOOL CZynXmlDocument::LoadFromBuffer(const void* pData, UINT nSize)
{
    if (!IsCreated())
        return FALSE;
    if (!pData || !nSize)
        return Keep(E_INVALIDARG);
    CComPtr<IStream> pStream;
    pStream.Attach(SHCreateMemStream(static_cast<const BYTE*>(pData), nSize));
    return pStream ? LoadFromStream(pStream) : Keep(E_OUTOFMEMORY);
}

BOOL CZynXmlDocument::Save(const VARIANT& destination) const
{
    return Call(&IXMLDOMDocument::save, destination);
}

BOOL CZynXmlDocument::SaveToStream(IStream* pStream) const
{
    return Save(Object(pStream));
}

BOOL CZynXmlDocument::SaveToBuffer(BYTE*& pData, UINT& nSize) const
{
    pData = nullptr;
    nSize = 0;
    CComPtr<IStream> pStream;
    STATSTG status{};
    if (!Keep(CreateStreamOnHGlobal(nullptr, TRUE, &pStream)) || !SaveToStream(pStream) ||
        !Keep(pStream->Stat(&status, STATFLAG_NONAME)) || !Keep(pStream->Seek({}, STREAM_SEEK_SET, nullptr)))
        return FALSE;
    auto pBuffer = std::make_unique<BYTE[]>(status.cbSize.QuadPart);
    if (!Keep(pStream->Read(pBuffer.get(), ULONG(status.cbSize.QuadPart), nullptr)))
        return FALSE;
    pData = pBuffer.release();
    nSize = UINT(status.cbSize.QuadPart);
    return TRUE;
}

BOOL CZynXmlDocument::SaveToFile(CFile& file) const
{
    BYTE* pData = nullptr;
    UINT nSize = 0;
    if (!SaveToBuffer(pData, nSize))
        return FALSE;
    std::unique_ptr<BYTE[]> pOwned(pData);
    file.Write(pData, nSize);
    return TRUE;
}

CZynXmlElement CZynXmlDocument::CreateElement(LPCWSTR lpszName, LPCWSTR lpszNamespaceURI)
{
    if (lpszNamespaceURI && *lpszNamespaceURI)
        return CreateNode(NODE_ELEMENT, lpszName, lpszNamespaceURI);
    return GetWrapper<CZynXmlElement>(&IXMLDOMDocument::createElement, Text(lpszName));
}

CZynXmlNode CZynXmlDocument::CreateNode(int nType, LPCWSTR lpszName, LPCWSTR lpszNamespaceURI)
{
    return GetWrapper<CZynXmlNode>(&IXMLDOMDocument::createNode, COleVariant(nType), Text(lpszName),
                                   Text(lpszNamespaceURI));
}

CZynXmlComment CZynXmlDocument::CreateComment(LPCWSTR lpszText)
{
    return GetWrapper<CZynXmlComment>(&IXMLDOMDocument::createComment, Text(lpszText));
}

CZynXmlProcessingInstruction CZynXmlDocument::CreateProcessingInstruction(LPCWSTR lpszTarget, LPCWSTR lpszData)
{
    return GetWrapper<CZynXmlProcessingInstruction>(&IXMLDOMDocument::createProcessingInstruction, Text(lpszTarget),
                                                    Text(lpszData));
}

CZynXmlElement CZynXmlDocument::GetDocumentElement() const
{
    return GetWrapper<CZynXmlElement>(&IXMLDOMDocument::get_documentElement);
}

CZynXmlProcessingInstruction CZynXmlDocument::GetProcessingInstruction() const
{
    CZynXmlNodeList children = GetChildNodes();
    for (int i = 0, nCount = children.GetLength(); i < nCount; ++i) {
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

BOOL CZynXmlDocument::SetProperty(LPCWSTR lpszName, const COleVariant& value)
{
    if (IsEmpty())
        return Keep(E_POINTER);
    CComQIPtr<IXMLDOMDocument2> pDocument(m_pInterface);
    return Keep(pDocument ? pDocument->setProperty(Text(lpszName), value) : E_NOINTERFACE);
}

BOOL CZynXmlDocument::CopyFormattedTo(CZynXmlDocument& target) const
{
    if (IsEmpty() || !target.IsCreated())
        return Keep(E_POINTER);
    target.SetPreserveWhiteSpace(GetPreserveWhiteSpace());
    CZynXmlDocument stylesheet;
    if (!stylesheet.LoadXML(IndentingCopy))
        return Keep(stylesheet.GetResult());
    BOOL bCopied = TransformNodeToObject(stylesheet, target);
    HRESULT hr = m_hr;
    CString strEncoding = GetProcessingInstruction().GetEncoding();
    if (!strEncoding.IsEmpty())
        target.GetProcessingInstruction().SetEncoding(strEncoding);
    Keep(hr);
    return bCopied;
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
    return IsStringVariantType(type) || IsDateVariantType(type) || type == VT_DISPATCH;
}

HRESULT ChangeVariantType(VARIANT& target, VARTYPE type, const VARIANT* pSource, LCID locale)
{
    if (!pSource)
        pSource = &target;
    if (type == VT_EMPTY)
        type = target.vt;
    if (pSource == &target && type == target.vt)
        return S_OK;
    USHORT flags = VARIANT_NOUSEROVERRIDE;
    if (pSource->vt == VT_BOOL || type == VT_BOOL)
        flags |= VARIANT_ALPHABOOL;
    return VariantChangeTypeEx(&target, pSource, locale, flags, type);
}

HRESULT VariantToBool(const VARIANT& value, BOOL& bResult)
{
    if (!VariantHasValue(value))
        return DISP_E_BADVARTYPE;
    COleVariant converted;
    if (value.vt != VT_BOOL && IsConvertibleVariantType(value.vt)) {
        if (HRESULT hr = ChangeVariantType(converted, VT_BOOL, &value, LOCALE_INVARIANT); FAILED(hr))
            return hr;
        bResult = converted.boolVal == VARIANT_TRUE;
    } else {
        bResult = value.boolVal == VARIANT_TRUE;
    }
    return S_OK;
}

HRESULT VariantToLong(const VARIANT& value, LONG& nResult)
{
    if (!VariantHasValue(value))
        return DISP_E_BADVARTYPE;
    COleVariant converted;
    if (value.vt != VT_I4 && IsConvertibleVariantType(value.vt)) {
        if (HRESULT hr = ChangeVariantType(converted, VT_I4, &value, LOCALE_INVARIANT); FAILED(hr))
            return hr;
        nResult = converted.lVal;
    } else {
        nResult = value.lVal;
    }
    return S_OK;
}

HRESULT VariantToString(const VARIANT& value, CString& strResult)
{
    if (!VariantHasValue(value))
        return DISP_E_BADVARTYPE;
    COleVariant converted;
    if (value.vt != VT_BSTR) {
        if (HRESULT hr = ChangeVariantType(converted, VT_BSTR, &value, LOCALE_INVARIANT); FAILED(hr))
            return hr;
    }
    BSTR text = value.vt == VT_BSTR ? value.bstrVal : converted.bstrVal;
    strResult = CString(text, int(SysStringLen(text)));
    return S_OK;
}
