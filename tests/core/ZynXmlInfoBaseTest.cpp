/*
 * Saves a small model to an XML file and reads it back, then checks how resources are written as a
 * name with a number. Writer and reader reach the data through the virtual ToTag and FromTag:
 * Model wraps its element in ROOT, the base class of the element handles its type and
 * accessibility name, and Gauge adds a title. On reading, ELEMENT_NAME decides through Make which
 * type is created.
 */
#include <filesystem>
#include <fstream>

#include <sys/stat.h>

#include <gtest/gtest.h>

#include "core/ZynInfoXmlReader.h"
#include "core/ZynInfoXmlWriter.h"
#include "core/ZynTagParser.h"

namespace
{

struct Gauge : CZynXmlElementInfo {
    Gauge() : CZynXmlElementInfo(u"Gauge") {}
    // Both the base class and the parser here are given the whole text, so neither takes tags away
    // from the other. Without a title the reading fails.
    BOOL FromTag(const CString& text) override
    {
        CZynXmlElementInfo::FromTag(text);
        return CZynTagParser(text).ReadUnescapedString(u"TITLE", title);
    }
    void ToTag(CString& text) override
    {
        CZynXmlElementInfo::ToTag(text);
        CZynTagParser::AppendTag(text, CZynTagParser::WriteString(u"TITLE", title));
    }
    CString title;
};

// Null for an unknown name is passed on by CreateElementInfo, so Model::FromTag can refuse the
// file.
CZynXmlElementInfo* Make(const CString& name)
{
    return name == u"Gauge" ? new Gauge : nullptr;
}

struct Model : CZynXmlInfoBase {
    Model() : CZynXmlInfoBase(1, 3) {}
    BOOL FromTag(const CString& text) override
    {
        CZynTagParser parser(text);
        CString content;
        if (!parser.ExtractTag(u"ROOT", content))
            return FALSE;
        element.reset(CreateElementInfo(content, Make));
        return element != nullptr;
    }
    // Needs an element, since it is used without a check.
    void ToTag(CString& text) override
    {
        CString content;
        element->ToTag(content);
        CZynTagParser::AppendTagIndented(text, u"ROOT", content);
    }
    std::unique_ptr<CZynXmlElementInfo> element;
};

}

TEST(ZynXmlInfoBaseTest, AModelIsSavedAndReadAgain)
{
    // mkdtemp writes the real name over the X characters, so this has to be an array that can be
    // changed. remove_all uses the finished name later.
    char folder[] = "/tmp/info-test-XXXXXX";
    std::filesystem::path path = std::filesystem::path(mkdtemp(folder)) / "model.xml";
    CString file(path.c_str());
    Model model, read;
    // The model owns the object; the plain pointer is kept to change and compare the title further
    // down.
    auto gauge = new Gauge;
    gauge->title = u"\x20AC <1>";
    gauge->m_strAccName = u"speed";
    model.element.reset(gauge);
    ASSERT_TRUE(CZynInfoXmlWriter(&model).Save(file));
    // The euro sign is stored as three bytes of UTF-8 and the angle brackets as entities. The tags
    // of the base class come first, because Gauge::ToTag calls it first.
    EXPECT_EQ(platform::ReadWholeFile(file),
              "<?xml version=\"1.0\" encoding=\"UTF-8\" standalone=\"yes\"?>\r\n<ROOT>\r\n"
              "\t<ELEMENT_NAME>Gauge</ELEMENT_NAME>\r\n"
              "\t<ACCTESTING_NAME>speed</ACCTESTING_NAME>\r\n"
              "\t<TITLE>\xE2\x82\xAC &lt;1&gt;</TITLE>\r\n</ROOT>");
    ASSERT_TRUE(CZynInfoXmlReader(&read, u"ZYN_VISUAL_XML", 0).ReadFromFile(file));
    EXPECT_EQ(read.m_dwFlags, 0u);
    EXPECT_EQ(static_cast<Gauge&>(*read.element).title, gauge->title);
    EXPECT_EQ(read.element->m_strAccName, u"speed");

    // From here on the file is read-only: saving has to report its failure, and the file must
    // still be readable after it.
    chmod(path.c_str(), 0444);
    gauge->title = u"other";
    EXPECT_FALSE(CZynInfoXmlWriter(&model).Save(file));
    EXPECT_TRUE(CZynInfoXmlReader(&read, nullptr, 0).ReadFromFile(file));
    EXPECT_FALSE(CZynInfoXmlReader(&read, nullptr, 0).ReadFromFile(u"/tmp/not/there"));
    std::filesystem::remove_all(folder);

    // An unknown type and a missing type name both give null.
    EXPECT_EQ(CreateElementInfo(u"<ELEMENT_NAME>Other</ELEMENT_NAME>", Make), nullptr);
    EXPECT_EQ(CreateElementInfo(u"<TITLE>x</TITLE>", Make), nullptr);
}

TEST(ZynXmlInfoBaseTest, ResourcesByNameAndNumber)
{
    CZynXmlNameValue value;
    EXPECT_TRUE(ReadNameValue(value, u"<NAME>IDB_X</NAME><VALUE>4294967295</VALUE>"));
    // The whole range of an unsigned number has to come through, beyond what an int can hold.
    EXPECT_EQ(value.m_nValue, 0xFFFFFFFF);
    CString text;
    WriteNameValue(value, text);
    EXPECT_EQ(text, u"<NAME>IDB_X</NAME>\r\n<VALUE>4294967295</VALUE>");
    // A text without tags is taken as the name itself.
    EXPECT_TRUE(ReadNameValueOrText(value, u"IDB_Y"));
    EXPECT_EQ(value.m_strName, u"IDB_Y");
}
