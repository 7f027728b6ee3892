// Strings, numbers in text, archives and XML, beside the toolkit's own.
#include <QBuffer>
#include <QDataStream>
#include <QHash>
#include <QString>
#include <QXmlStreamReader>

#include "Pairs.h"
#include "core/ZynTagParser.h"
#include "core/ZynXmlDocument.h"

namespace
{

// Both halves of a pair repeat their work this many times, so one call of ours stands against one
// call of the peer's. It is also the number of groups in Picture().
constexpr int Count = 1000;

// Both string types hold 16-bit UTF-16 units, which is what allows the cast. The length goes
// along, so the text isn't searched for its end, and the QString gets a copy of its own.
QString ToQString(const CString& text)
{
    return QString(reinterpret_cast<const QChar*>(text.GetString()), text.GetLength());
}

// Built on the first call and kept for the whole run, so the reference stays valid and later calls
// cost next to nothing.
const CString& Style()
{
    static const CString style = [] {
        CString text = u"<STYLE>";
        // The length is tested before each entry is added, so the text ends with the first entry
        // that reaches 204,800 characters, and that entry is whole. Entry 300 reads <COLOR_300>44,
        // 20, 30</COLOR_300>, as 300 % 256 is 44. The line break and tab after it matter to
        // StylePeer.
        for (int i = 0; text.GetLength() < 200 * 1024; ++i)
            text.AppendFormat(u"<COLOR_%d>%d, 20, 30</COLOR_%d>\r\n\t", i, i % 256, i);
        return text + u"</STYLE>";
    }();
    return style;
}

// The names must match the tags that Style() writes. An entry there takes fewer than 40
// characters, so the text goes on past COLOR_5000 and each of these names is found.
const std::vector<CString>& StyleNames()
{
    static const std::vector<CString> names = [] {
        std::vector<CString> all(5000);
        for (int i = 0; i < int(all.size()); ++i)
            all[size_t(i)].Format(u"COLOR_%d", i);
        return all;
    }();
    return names;
}

// Each group has an id of its own and exactly one path, whose "d" has 15 characters. Both XML
// functions therefore look for 1,000 paths and 15,000 characters in all.
const std::string& Picture()
{
    static const std::string picture = [] {
        std::string text = "<svg xmlns=\"http://www.w3.org/2000/svg\">";
        for (int i = 0; i < Count; ++i)
            text += "<g id=\"a" + std::to_string(i) + "\"><path fill=\"#123456\" d=\"M10 10 L20 20 Z\"/></g>\n";
        return text + "</svg>";
    }();
    return picture;
}

// One string is formatted over and over, so its old contents are replaced in each round. The last
// one is "999 items, 369.63 units". Handing over the length keeps the compiler from dropping the
// loop.
void FormatOurs()
{
    CString text;
    for (int i = 0; i < Count; ++i)
        text.Format(u"%d items, %.2f %s", i, i * 0.37, u"units");
    benchmark::DoNotOptimize(text.GetLength());
}

// asprintf() returns a new string in each round, and its %s takes narrow text, hence the plain
// literals here.
void FormatPeer()
{
    QString text;
    for (int i = 0; i < Count; ++i)
        text = QString::asprintf("%d items, %.2f %s", i, i * 0.37, "units");
    benchmark::DoNotOptimize(text.size());
}

// The CString around the first literal is needed, because two bare literals can't be added. Each
// round appends 15 characters; Replace() then makes 15,000 into 16,000, and the search for a word
// that isn't there has to go through the whole text.
void BuildOurs()
{
    CString text;
    for (int i = 0; i < Count; ++i)
        text += CString(u"part ") + u"of a text" + u'\n';
    text.Replace(u"part", u"piece");
    benchmark::DoNotOptimize(text.Find(u"nowhere"));
}

void BuildPeer()
{
    QString text;
    for (int i = 0; i < Count; ++i)
        text += QString("part ") + QLatin1String("of a text") + QChar(u'\n');
    text.replace("part", "piece");
    benchmark::DoNotOptimize(text.indexOf("nowhere"));
}

void CompareOurs()
{
    // MakeUpper() changes the string it is called on, so it works on a copy of first. The two
    // differ only in case, which leaves no early difference at which a comparison could stop.
    static const CString first = u"A name in mixed letters and Umlaute \xE4\xF6", second = CString(first).MakeUpper();
    int sum = 0;
    for (int i = 0; i < Count; ++i)
        sum += first.CompareNoCase(second);
    benchmark::DoNotOptimize(sum);
}

void ComparePeer()
{
    static const QString first = QString::fromUtf16(u"A name in mixed letters and Umlaute \xE4\xF6"),
                         second = first.toUpper();
    int sum = 0;
    for (int i = 0; i < Count; ++i)
        sum += first.compare(second, Qt::CaseInsensitive);
    benchmark::DoNotOptimize(sum);
}

// Writes an int, a double and a string per round into memory and reads them back. An archive holds
// no names or types for these values, so the reading loop must keep the order of the writing loop.
void ArchiveOurs()
{
    CMemFile file(4096);
    CArchive store(&file, CArchive::store);
    CString text = u"a text of some length", read;
    for (int i = 0; i < Count; ++i)
        store << i << 0.5 << text;
    // The archive collects what it is given in a buffer; closing it puts the rest into the file.
    // Only then may the file go back to its start for the second archive.
    store.Close();
    file.SeekToBegin();
    CArchive load(&file, CArchive::load);
    int number;
    double real;
    for (int i = 0; i < Count; ++i)
        load >> number >> real >> read;
    benchmark::DoNotOptimize(number);
}

void ArchivePeer()
{
    QBuffer file;
    file.open(QIODevice::ReadWrite);
    QDataStream stream(&file);
    QString text = "a text of some length", read;
    for (int i = 0; i < Count; ++i)
        stream << i << 0.5 << text;
    // The buffer has one position for reading and writing, which stands at the end after the first
    // loop. Without this step the reads would find nothing.
    file.seek(0);
    int number;
    double real;
    for (int i = 0; i < Count; ++i)
        stream >> number >> real >> read;
    benchmark::DoNotOptimize(number);
}

// Asks for each tag by name in a parser made anew for each call, so its construction is part of
// what is measured. The string for the content is used again for all names.
void StyleOurs()
{
    CZynTagParser parser(Style());
    CString content;
    int length = 0;
    for (const CString& name : StyleNames()) {
        if (parser.ExtractTag(name, content))
            length += content.GetLength();
    }
    benchmark::DoNotOptimize(length);
}

// The reader only goes forward and can't be asked for a name, so one pass puts all values into a
// hash, and the names are looked up there afterwards.
void StylePeer()
{
    QXmlStreamReader reader(ToQString(Style()));
    QHash<QString, QString> values;
    QString name;
    while (!reader.atEnd()) {
        auto token = reader.readNext();
        // The name is kept until the text that follows its tag arrives. The line breaks between
        // entries come as text too, while the name is still that of the entry before; without the
        // whitespace test they would replace its value.
        if (token == QXmlStreamReader::StartElement)
            name = reader.name().toString();
        else if (token == QXmlStreamReader::Characters && !reader.isWhitespace())
            values.insert(name, reader.text().toString());
    }
    // Converted on the first call only, so that later calls don't pay for turning 5,000 names into
    // the toolkit's strings.
    static const std::vector<QString> names = [] {
        std::vector<QString> all;
        for (const CString& name : StyleNames())
            all.push_back(ToQString(name));
        return all;
    }();
    int length = 0;
    // take() removes what it returns. That does no harm, as no name occurs twice and the hash is
    // filled again in the next call.
    for (const QString& wanted : names)
        length += int(values.take(wanted).size());
    benchmark::DoNotOptimize(length);
}

// Loads the whole tree first and then walks it: from the root to each child, and from there to its
// first node, which is the path in a group. A child that gives no such node is passed over.
void XmlOurs()
{
    CZynXmlDocument document;
    document.LoadFromBuffer(Picture().data(), UINT(Picture().size()));
    CZynXmlNodeList children = document.GetDocumentElement().GetChildNodes();
    int length = 0;
    for (int i = 0, count = children.GetLength(); i < count; ++i) {
        CZynXmlElement path = children.GetItem(i).GetChildNodes().GetItem(0);
        if (!path.IsEmpty())
            length += path.GetAttribute(u"d").GetLength();
    }
    benchmark::DoNotOptimize(length);
}

void XmlPeer()
{
    // fromRawData() doesn't copy the bytes but points to them. They belong to the static text in
    // Picture(), which outlives the reader.
    QXmlStreamReader reader(QByteArray::fromRawData(Picture().data(), qsizetype(Picture().size())));
    int length = 0;
    // No tree is built here: the paths are picked out as they pass, at whatever depth they lie.
    while (!reader.atEnd()) {
        if (reader.readNext() == QXmlStreamReader::StartElement && reader.name() == u"path")
            length += int(reader.attributes().value("d").size());
    }
    benchmark::DoNotOptimize(length);
}

// The value itself isn't needed; working it out before main() starts is what registers the pairs.
// The && keeps them in this order, and a Pair that returned false would leave out those after it.
const bool registered =
    bench::Pair("Format", FormatOurs, FormatPeer) && bench::Pair("Build text", BuildOurs, BuildPeer) &&
    bench::Pair("Compare", CompareOurs, ComparePeer) && bench::Pair("Archive", ArchiveOurs, ArchivePeer) &&
    bench::Pair("Style", StyleOurs, StylePeer) && bench::Pair("Xml", XmlOurs, XmlPeer);

}

BENCHMARK_MAIN();
