// A container with 10,000 objects written to its description and read from it, beside a reader and a writer of XML that
// make nothing of the same text.

#define QT_NO_KEYWORDS // "slots" is one of our names
#include <QApplication>
#include <QXmlStreamReader>
#include <QXmlStreamWriter>

#include "Pairs.h"
#include "visual/ZynVisualContainer.h"
#include "visual/gauges/ZynTextGaugeImpl.h"

int main(int argc, char** argv)
{
    QApplication application(argc, argv);
    CZynVisualContainer container;
    for (int i = 0; i < 10'000; ++i) {
        auto* text = new CZynTextGaugeImpl(u"Text");
        const double left = i % 100 * 50, top = i / 100 * 20;
        text->SetRect({left, left + 48, top, top + 18});
        container.AddObject(text);
    }
    CString description;
    container.SaveToBuffer(description);
    const QString same(reinterpret_cast<const QChar*>(description.GetString()), description.GetLength());

    bench::Pair(
        "description of 10,000 objects read",
        [&] {
            CZynVisualContainer read;
            read.LoadFromBuffer(description);
        },
        [&] {
            QXmlStreamReader reader(same);
            while (!reader.atEnd())
                reader.readNext();
        });
    bench::Pair(
        "description of 10,000 objects written",
        [&] {
            CString written;
            container.SaveToBuffer(written);
        },
        [&] {
            QXmlStreamReader reader(same);
            QString written;
            QXmlStreamWriter writer(&written);
            while (!reader.atEnd()) {
                reader.readNext();
                if (reader.tokenType() != QXmlStreamReader::Invalid)
                    writer.writeCurrentToken(reader);
            }
        });
    bench::RunAll(argc, argv);
}
