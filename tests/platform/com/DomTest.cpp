/*
 * Checks the XML document object model: reading and saving with encodings, refusing dangerous
 * documents, entities, error places, moving nodes between documents and a transform that indents.
 * Load and Saved go through streams and thus deal in bytes, where the declared encoding counts,
 * while loadXML takes wide text. The other helpers wrap single calls and return their results as
 * owning objects. Most tests load a document and compare the XML it gives back, since that shows
 * structure, namespaces and escapes at once.
 */
#include <filesystem>
#include <fstream>

#include <gtest/gtest.h>

#include "platform/base/String.h"
#include "platform/com/Dom.h"
#include "platform/com/Stream.h"

namespace
{

// Just a cast: the text has no length in front of it as a real BSTR has. It is meant for
// parameters that are read, and must not be given to SysFreeString.
BSTR B(const char16_t* text)
{
    return const_cast<BSTR>(text);
}

CComPtr<IXMLDOMDocument2> NewDocument(bool allowDtd = false)
{
    CComPtr<IXMLDOMDocument2> document;
    EXPECT_EQ(document.CoCreateInstance(CLSID_DOMDocument60), S_OK);
    // Blanks are kept as they stand, so they also count in comparisons and as children.
    document->put_preserveWhiteSpace(VARIANT_TRUE);
    // The property forbids what the parameter allows, hence the negation. Document types are
    // refused unless a test asks for them.
    EXPECT_EQ(document->setProperty(B(u"ProhibitDTD"), COleVariant(!allowDtd)), S_OK);
    return document;
}

HRESULT Load(IXMLDOMDocument* document, std::string_view bytes)
{
    CComPtr<IStream> stream;
    stream.Attach(SHCreateMemStream(reinterpret_cast<const BYTE*>(bytes.data()), UINT(bytes.size())));
    VARIANT source{};
    source.vt = VT_UNKNOWN;
    // The VARIANT borrows the stream without a reference; the CComPtr keeps it alive during the
    // call, so the VARIANT must not be cleared.
    source.punkVal = stream;
    VARIANT_BOOL loaded = VARIANT_FALSE;
    HRESULT result = document->load(source, &loaded);
    // The two answers have to agree: a document that is refused gives S_FALSE and not loaded.
    EXPECT_EQ(loaded == VARIANT_TRUE, result == S_OK);
    return result;
}

std::string Saved(IXMLDOMDocument* document)
{
    CComPtr<IStream> stream;
    CreateStreamOnHGlobal(nullptr, TRUE, &stream);
    VARIANT target{};
    target.vt = VT_UNKNOWN;
    target.punkVal = stream;
    EXPECT_EQ(document->save(target), S_OK);
    STATSTG status;
    stream->Stat(&status, STATFLAG_NONAME);
    std::string bytes(status.cbSize.QuadPart, '\0');
    // Saving leaves the position at the end, so without going back nothing would be read.
    stream->Seek({}, STREAM_SEEK_SET, nullptr);
    stream->Read(bytes.data(), ULONG(bytes.size()), nullptr);
    return bytes;
}

// Takes a getter that hands out a BSTR, copies the text by its stored length and frees it.
template <class Object, class Getter>
CString Text(Object* object, Getter getter)
{
    BSTR text = nullptr;
    (object->*getter)(&text);
    CString result(text, int(SysStringLen(text)));
    SysFreeString(text);
    return result;
}

CString Xml(IXMLDOMNode* node)
{
    return Text(node, &IXMLDOMNode::get_xml);
}

CComPtr<IXMLDOMElement> Root(IXMLDOMDocument* document)
{
    CComPtr<IXMLDOMElement> root;
    document->get_documentElement(&root);
    return root;
}

// The index counts from 0 and includes text nodes.
CComPtr<IXMLDOMNode> Child(IXMLDOMNode* node, int index)
{
    CComPtr<IXMLDOMNodeList> list;
    CComPtr<IXMLDOMNode> child;
    node->get_childNodes(&list);
    list->get_item(index, &child);
    return child;
}

}

TEST(DomTest, ANestedElementCanBeReadOnItsOwn)
{
    auto document = NewDocument();
    // The prefix x is declared on the root alone, while y is declared there and again on g with
    // another address.
    ASSERT_EQ(Load(document, R"(<svg xmlns="urn:svg" xmlns:x="urn:link" xmlns:y="urn:y"><g xmlns:y="urn:new"><use )"
                             R"(x:href="#a&amp;b" y:z="1"/> text </g></svg>)"),
              S_OK);
    // The XML of the inner element has to bring along the declarations it inherits, or it couldn't
    // be loaded alone. For y the nearer one, urn:new, must win.
    CString xml = Xml(Child(Root(document), 0));
    auto alone = NewDocument();
    VARIANT_BOOL loaded;
    ASSERT_EQ(alone->loadXML(B(xml), &loaded), S_OK) << CStringA(xml).GetString();
    CComPtr<IXMLDOMNamedNodeMap> attributes;
    CComPtr<IXMLDOMNode> attribute;
    Child(Root(alone), 0)->get_attributes(&attributes);
    EXPECT_EQ(attributes->getQualifiedItem(B(u"href"), B(u"urn:link"), &attribute), S_OK);
    EXPECT_EQ(Text(attribute.p, &IXMLDOMNode::get_text), u"#a&b");
    EXPECT_EQ(attributes->getQualifiedItem(B(u"z"), B(u"urn:new"), &attribute), S_OK);
    // This goes by the full name, and x:href isn't href. The pointer is cleared when nothing is
    // found.
    EXPECT_EQ(attributes->getNamedItem(B(u"href"), &attribute), S_FALSE);
    EXPECT_EQ(attribute.p, nullptr);
    EXPECT_EQ(Text(Root(alone).p, &IXMLDOMNode::get_text), u" text ");
}

TEST(DomTest, HostileDocumentsAreRefused)
{
    std::string secret = "/tmp/dom-test-secret";
    // The file really exists, so a document that refers to it can't fail merely for want of it.
    std::ofstream(secret) << "secret";
    // Each entity holds the one before it ten times. With 10 characters in e0, e11 would grow to
    // 10 * 10^11 = 10^12 characters.
    std::string bomb = "<!DOCTYPE a [<!ENTITY e0 \"0123456789\">";
    for (int i = 1; i < 12; ++i) {
        std::string inner;
        for (int j = 0; j < 10; ++j)
            inner += "&e" + std::to_string(i - 1) + ";";
        bomb += "<!ENTITY e" + std::to_string(i) + " \"" + inner + "\">";
    }
    // Nothing is nested here, yet 20000 uses of 50000 characters make 10^9. A limit on depth alone
    // wouldn't catch this.
    std::string wide = "<!DOCTYPE a [<!ENTITY e \"" + std::string(50000, 'x') + "\">]><a>";
    for (int i = 0; i < 20000; ++i)
        wide += "&e;";
    // Depth alone, without entities: 100000 elements inside each other could cost a recursive
    // reader its stack.
    std::string deep;
    for (int i = 0; i < 100000; ++i)
        deep += "<a>";
    const std::string documents[] = {
        bomb + "]><a>&e11;</a>",
        bomb + "]><a b=\"&e11;\"/>",
        wide + "</a>",
        deep,
        "<!DOCTYPE a [<!ENTITY x SYSTEM \"file://" + secret + "\">]><a>&x;</a>",
    };
    for (const std::string& text : documents) {
        // Document types are allowed here, so a refusal comes from the contents and not from the
        // ban.
        auto document = NewDocument(true);
        EXPECT_EQ(Load(document, text), S_FALSE) << text.substr(0, 60);
        EXPECT_EQ(Root(document).p, nullptr);
    }
    // Neither a parameter entity nor the document type's own address is followed.
    auto document = NewDocument(true);
    EXPECT_EQ(Load(document, "<!DOCTYPE a PUBLIC \"-//x\" \"http://127.0.0.1:9/x.dtd\" [<!ENTITY % p SYSTEM \"file://" +
                                 secret + "\"> %p; <!ENTITY own \"mine\">]><a b=\"&own;\">&own;</a>"),
              S_OK);
    // The entity declared after the skipped one is still known, in the attribute and in the text.
    EXPECT_EQ(Xml(Root(document)), u"<a b=\"mine\">mine</a>");
    // With the ban in place even an empty document type is refused.
    EXPECT_EQ(Load(NewDocument(), "<!DOCTYPE a><a/>"), S_FALSE);
    std::filesystem::remove(secret);
}

TEST(DomTest, WhatStandsInEntitiesIsPartOfTheDocument)
{
    // Each pair is a document and the XML it must give back. An entity used twice puts its
    // elements in twice. In the second, &#38; turns into & at the declaration, so the value is
    // x&amp;y; that is read again where it is used and means x&y. In the last, neighbouring CDATA
    // sections become one.
    const std::pair<std::string, const char16_t*> documents[] = {
        {"<!DOCTYPE a [<!--no--><?no part?><!ENTITY e 'p<b c=\"d\"/>q'>]><a>1&e;2&e;</a>",
         u"<a>1p<b c=\"d\"/>q2p<b c=\"d\"/>q</a>"},
        {"<!DOCTYPE a [<!ENTITY e 'x&#38;amp;y'>]><a b='&e;'>&e;<b>&e;</b></a>",
         u"<a b=\"x&amp;y\">x&amp;y<b>x&amp;y</b></a>"},
        {"<!DOCTYPE a [<!ENTITY n 'urn:n'>]><p:a xmlns:p='&n;'><p:b p:c='1'/></p:a>",
         u"<p:a xmlns:p=\"urn:n\"><p:b p:c=\"1\"/></p:a>"},
        {"<a>1&lt;<![CDATA[2]]><![CDATA[<]]><!--c-->3&#233;</a>", u"<a>1&lt;<![CDATA[2<]]><!--c-->3\u00e9</a>"},
    };
    for (const auto& [text, expected] : documents) {
        auto document = NewDocument(true);
        EXPECT_EQ(Load(document, text), S_OK) << text;
        EXPECT_EQ(Xml(Root(document)), expected) << text;
    }
}

TEST(DomTest, ErrorsTellTheirPlace)
{
    auto document = NewDocument();
    EXPECT_EQ(Load(document, "<a>\n  <b></c>\n</a>"), S_FALSE);
    CComPtr<IXMLDOMParseError> error;
    LONG line = 0;
    document->get_parseError(&error);
    EXPECT_EQ(error->get_line(&line), S_OK);
    EXPECT_EQ(line, 2);
    EXPECT_NE(Text(error.p, &IXMLDOMParseError::get_reason).Find(u"mismatch"), -1);
    EXPECT_EQ(Load(document, "<a/>"), S_OK);
    document->get_parseError(&error);
    // A successful load clears the error before it, and S_FALSE says that there is no place to
    // tell.
    EXPECT_EQ(error->get_line(&line), S_FALSE);
}

TEST(DomTest, EncodingsInAndOut)
{
    auto document = NewDocument();
    // What wide text declares is not how it is stored.
    VARIANT_BOOL loaded;
    ASSERT_EQ(document->loadXML(B(u"<?xml version=\"1.0\" encoding=\"windows-1252\"?><a>\xE4\x20AC</a>"), &loaded),
              S_OK);
    EXPECT_EQ(Text(Root(document).p, &IXMLDOMNode::get_text), u"\xE4\x20AC");
    // The declaration is kept, and both letters go out as numeric references, though windows-1252
    // has bytes for them.
    EXPECT_EQ(Saved(document), "<?xml version=\"1.0\" encoding=\"windows-1252\"?>\n<a>&#228;&#8364;</a>\n");
    // Now the declaration counts: the bytes E4 and 80 are read as windows-1252.
    ASSERT_EQ(Load(document, "<?xml version=\"1.0\" encoding=\"windows-1252\"?><a>\xE4\x80</a>"), S_OK);
    EXPECT_EQ(Text(Root(document).p, &IXMLDOMNode::get_text), u"\xE4\x20AC");
    ASSERT_EQ(document->loadXML(B(u"<?xml version=\"1.0\" encoding=\"utf-16\"?><a>\xE4</a>"), &loaded), S_OK);
    std::string wide = Saved(document);
    // The byte order mark FF FE comes first, then < with its low byte in front.
    EXPECT_EQ(wide.substr(0, 4), std::string("\xFF\xFE<\0", 4));
    ASSERT_EQ(Load(document, wide), S_OK);
    EXPECT_EQ(Text(Root(document).p, &IXMLDOMNode::get_text), u"\xE4");
}

TEST(DomTest, BuildingMovingAndIndenting)
{
    auto document = NewDocument(), other = NewDocument();
    VARIANT_BOOL loaded;
    ASSERT_EQ(document->loadXML(B(u"<a><b>keep <i>this</i></b><c/></a>"), &loaded), S_OK);
    ASSERT_EQ(other->loadXML(B(u"<p:x xmlns:p='urn:p'><p:y/></p:x>"), &loaded), S_OK);
    CComPtr<IXMLDOMNode> moved = Child(Root(other), 0);
    // The node is moved, not copied: further down, the other document no longer has it. It takes
    // its namespace along.
    EXPECT_EQ(Root(document)->appendChild(moved, nullptr), S_OK);
    EXPECT_EQ(CComQIPtr<IXMLDOMElement>(moved)->setAttribute(B(u"size"), COleVariant(1.5)), S_OK);
    for (const char16_t* name : {u"sum insured", u"a<b", u"1st", u"# sold"}) { // nobody could read the document again
        EXPECT_EQ(CComQIPtr<IXMLDOMElement>(moved)->setAttribute(B(name), COleVariant(1.5)), E_FAIL);
        CComPtr<IXMLDOMElement> element;
        EXPECT_EQ(document->createElement(B(name), &element), E_FAIL);
    }
    CComPtr<IXMLDOMElement> price;
    EXPECT_EQ(document->createElement(B(u"pre\u021B"), &price), S_OK); // as the reader takes it
    EXPECT_EQ(Xml(Root(other)), u"<p:x xmlns:p=\"urn:p\"/>");
    // By now the moved node stands inside this root, so appending the root to it would close a
    // ring.
    EXPECT_EQ(moved->appendChild(Root(document), nullptr), E_INVALIDARG); // into itself
    EXPECT_EQ(document->appendChild(moved, nullptr), E_INVALIDARG);       // a second root

    auto style = NewDocument(), copy = NewDocument();
    // The template copies each node and attribute as it is, so the indenting is all that changes.
    ASSERT_EQ(style->loadXML(B(u"<t:stylesheet version='1.0' xmlns:t='http://www.w3.org/1999/XSL/Transform'>"
                               u"<t:output indent='yes'/><t:template match='@*|node()'><t:copy>"
                               u"<t:apply-templates select='@*|node()'/></t:copy></t:template></t:stylesheet>"),
                             &loaded),
              S_OK);
    VARIANT output{};
    output.vt = VT_DISPATCH;
    output.pdispVal = copy;
    EXPECT_EQ(document->transformNodeToObject(style, output), S_OK);
    // The children of a get lines of their own, but b holds text, where added blanks would change
    // the content, so it stays on one line.
    EXPECT_EQ(Xml(copy), u"<a>\n\t<b>keep <i>this</i></b>\n\t<c/>\n\t<p:y xmlns:p=\"urn:p\" size=\"1.5\"/>\n</a>\n");
    // This document is no stylesheet, which is answered with an error.
    EXPECT_EQ(document->transformNodeToObject(document, output), E_NOTIMPL);

    CComPtr<IXMLDOMComment> comment;
    // XML allows no double hyphen inside a comment. The text must be written so that the document
    // can still be loaded.
    document->createComment(B(u"a--->b"), &comment);
    Root(document)->appendChild(comment, nullptr);
    EXPECT_EQ(other->loadXML(B(Xml(document)), &loaded), S_OK) << CStringA(Xml(document)).GetString();
}
