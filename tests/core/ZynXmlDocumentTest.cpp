/*
 * Takes the XML wrapper classes through the life of a document: built, saved to memory, loaded,
 * searched and copied with indentation, and then through its failures. Errors are told by return
 * values and by GetResult. An object without a node behind it is empty, and its methods may still
 * be called.
 */
#include <gtest/gtest.h>

#include "core/ZynXmlDocument.h"

namespace
{

std::string Xml(const CZynXmlNode& node)
{
    CString xml;
    EXPECT_TRUE(node.GetXml(xml));
    // Here the letter \xE4 becomes the single byte E4, while the bytes saved below hold it in
    // UTF-8 as C3 A4.
    return CStringA(xml).GetString();
}

}

TEST(ZynXmlDocumentTest, BuiltSavedAndLoadedAgain)
{
    CZynXmlDocument document;
    ASSERT_TRUE(document.CreateNew(u"utf-8", u"list"));
    CZynXmlElement root = document.GetDocumentElement();
    EXPECT_TRUE(root.SetAttribute(u"width", 12.5));
    EXPECT_TRUE(root.SetAttribute(u"on", true));
    // With TRUE as the last argument an attribute must already exist to be set. This one does not,
    // so it is refused and is missing from the saved text.
    EXPECT_FALSE(root.SetAttribute(u"new", 1, TRUE));
    CZynXmlElement item = document.CreateElement(u"item", u"urn:items");
    item.SetText(u"\xE4 < b");
    EXPECT_TRUE(root.AppendChild(document.CreateComment(u"made")));
    EXPECT_TRUE(root.AppendChild(item));

    BYTE* data = nullptr;
    UINT size = 0;
    ASSERT_TRUE(document.SaveToBuffer(data, size));
    // The length is passed along instead of relying on a closing zero. The buffer belongs to the
    // caller, who frees it with delete[].
    std::string bytes(reinterpret_cast<char*>(data), size);
    delete[] data;
    EXPECT_EQ(bytes, "<?xml version=\"1.0\" encoding=\"utf-8\"?>\n<list width=\"12.5\" on=\"True\"><!--made-->"
                     "<item xmlns=\"urn:items\">\xC3\xA4 &lt; b</item></list>\n");

    CZynXmlDocument loaded;
    ASSERT_TRUE(loaded.LoadFromBuffer(bytes.data(), size));
    root = loaded.GetDocumentElement();
    EXPECT_TRUE(root.GetAttributeBool(u"on"));
    // 12.5 loses its fraction as a whole number, while True is no number at all and gives the
    // default of 7.
    EXPECT_EQ(root.GetAttributeLong(u"width", 7), 12);
    EXPECT_EQ(root.GetAttributeLong(u"on", 7), 7);
    EXPECT_EQ(root.GetAttribute(u"none"), u"");
    // A missing attribute is told by S_FALSE, which is not an error code.
    EXPECT_EQ(root.GetResult(), S_FALSE);
    EXPECT_EQ(root.FindChildElement(u"item").GetText(), u"\xE4 < b");
    EXPECT_TRUE(root.FindChildElement(u"Item").IsEmpty());

    CZynXmlDocument copy;
    ASSERT_TRUE(loaded.CopyFormattedTo(copy));
    EXPECT_EQ(copy.GetProcessingInstruction().GetEncoding(), u"utf-8");
    // The copy gets line breaks and tabs between elements, but none around the text of item, where
    // they would change the content.
    EXPECT_EQ(Xml(copy.GetDocumentElement()), "<list width=\"12.5\" on=\"True\">\n\t<!--made-->\n\t"
                                              "<item xmlns=\"urn:items\">\xE4 &lt; b</item>\n</list>");
}

TEST(ZynXmlDocumentTest, FailuresStayInTheResult)
{
    CZynXmlDocument document;
    EXPECT_FALSE(document.Create(3)); // only the newest class is there
    EXPECT_FALSE(document.LoadFromBuffer("", 0));
    EXPECT_EQ(document.GetResult(), E_INVALIDARG);
    EXPECT_FALSE(document.LoadXML(u"<a>\n<b></a>"));
    // The end tag that does not match stands after the line break.
    EXPECT_EQ(document.GetParseError().GetLine(), 2);
    EXPECT_FALSE(document.GetParseError().GetReason().IsEmpty());
    EXPECT_TRUE(document.GetDocumentElement().IsEmpty());

    ASSERT_TRUE(document.LoadXML(u"<a><!--c--></a>"));
    // A successful load clears the error of the one before.
    EXPECT_EQ(document.GetParseError().GetLine(), -1);
    CZynXmlNode comment = document.GetDocumentElement().GetChildNodes().GetItem(0);
    // A comment is no element, so the conversion gives an empty object instead of a wrong one. The
    // last check shows that the same node does fit its own class.
    CZynXmlElement element = comment;
    EXPECT_TRUE(element.IsEmpty());
    EXPECT_EQ(element.GetTagName(), u"");
    EXPECT_EQ(element.GetResult(), E_POINTER);
    EXPECT_FALSE(CZynXmlComment(comment).IsEmpty());
}
