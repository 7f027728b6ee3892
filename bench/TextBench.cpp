// Pages of text on a picture in memory, beside the toolkit's painter drawing the same text in the same face.

#include <QFontMetrics>
#include <QGuiApplication>
#include <QImage>
#include <QPainter>

#include <benchmark/benchmark.h>

#include <string>
#include <vector>

#include "platform/platform.h"

namespace
{

// Times four text jobs, a page, its measuring, a wrapped paragraph and a column of cells, through
// GDI-style calls and through QPainter. Both sides draw on a 900 by 800 picture in memory and take
// their strings from Page and Paragraph, which are built once and shared. The QStrings are
// converted ahead of the loop over state, so their conversion isn't timed. The 48 lines of 16
// pixels take 768 of the 800 pixels of height.
constexpr int Width = 900, Height = 800, Lines = 48, LineHeight = 16;

const std::vector<std::u16string>& Page()
{
    static const std::vector<std::u16string> page = [] {
        const std::u16string words =
            u"Each quick brown fox jumps over 12 lazy dogs (in 0.45 seconds); \"why\", nobody knows. ";
        std::vector<std::u16string> lines;
        // Line i starts i % 40 characters in, so neighbouring lines differ. The sentence has 85
        // characters and doubled 170; the furthest cut ends at 39 + 110 = 149, so no line comes
        // out short.
        for (int i = 0; i < Lines; ++i)
            lines.push_back((words + words).substr(size_t(i % 40), 110));
        return lines;
    }();
    return page;
}

const std::u16string& Paragraph()
{
    static const std::u16string text = [] {
        std::u16string all;
        // Twenty lines of 110 characters, with a space after each, make 2,220 characters to wrap.
        for (int i = 0; i < 20; ++i)
            all += Page()[size_t(i)] + u" ";
        return all;
    }();
    return text;
}

class OurPage
{
public:
    OurPage()
    {
        BITMAPINFO info{};
        // The negative height puts the top row first in memory.
        info.bmiHeader = {sizeof info.bmiHeader, Width, -Height, 1, 32};
        dc = CreateCompatibleDC(nullptr);
        void* bits = nullptr;
        m_bitmap = CreateDIBSection(dc, &info, DIB_RGB_COLORS, &bits, nullptr, 0);
        m_old = SelectObject(dc, m_bitmap);
        PatBlt(dc, 0, 0, Width, Height, WHITENESS);
        SetBkMode(dc, TRANSPARENT);
        // A negative height asks for an em of 12 pixels, the measure that setPixelSize takes in
        // PeerPage.
        m_font = CreateFontW(-12, 0, 0, 0, FW_NORMAL, 0, 0, 0, DEFAULT_CHARSET, 0, 0, 0, 0, u"Segoe UI");
        SelectObject(dc, m_font);
    }
    // A bitmap can't be deleted while it is selected, so the first one is put back before the
    // handles go. Deleting the context releases the font, which is why the font is deleted after
    // it.
    ~OurPage()
    {
        SelectObject(dc, m_old);
        DeleteDC(dc);
        DeleteObject(m_bitmap);
        DeleteObject(m_font);
    }
    // A copy would delete the same handles a second time.
    OurPage(const OurPage&) = delete;

    HDC dc;

private:
    HBITMAP m_bitmap;
    HGDIOBJ m_old;
    HFONT m_font;
};

class PeerPage
{
public:
    PeerPage() : m_image(Width, Height, QImage::Format_RGB32)
    {
        m_image.fill(Qt::white);
        QFont font(QStringLiteral("Open Sans"));
        font.setPixelSize(12);
        // Hinting, subpixel antialiasing and kerning change the work done per glyph, so altering
        // one of these settings changes what is compared.
        font.setHintingPreference(QFont::PreferFullHinting);
        font.setStyleStrategy(QFont::NoSubpixelAntialias);
        font.setKerning(false);
        painter.begin(&m_image);
        painter.setFont(font);
    }
    // Members are destroyed in reverse order, so m_image goes before painter. Ending here lets the
    // painter finish while its image still exists.
    ~PeerPage() { painter.end(); }
    PeerPage(const PeerPage&) = delete;

    QPainter painter;

private:
    QImage m_image;
};

QString ToQString(const std::u16string& text)
{
    return QString::fromUtf16(text.data(), qsizetype(text.size()));
}

void PageOurs(benchmark::State& state)
{
    OurPage page;
    for (auto _ : state)
        for (int i = 0; i < Lines; ++i)
            TextOutW(page.dc, 4, i * LineHeight, Page()[size_t(i)].data(), int(Page()[size_t(i)].size()));
}

void PagePeer(benchmark::State& state)
{
    PeerPage page;
    std::vector<QString> lines;
    for (const std::u16string& line : Page())
        lines.push_back(ToQString(line));
    for (auto _ : state)
        for (int i = 0; i < Lines; ++i)
            page.painter.drawText(QPoint(4, i * LineHeight + 12), lines[size_t(i)]);
}

void MeasureOurs(benchmark::State& state)
{
    OurPage page;
    for (auto _ : state)
        for (const std::u16string& line : Page()) {
            SIZE size;
            GetTextExtentPoint32W(page.dc, line.data(), int(line.size()), &size);
            // Keeps the compiler from dropping a result that nothing reads.
            benchmark::DoNotOptimize(size);
        }
}

void MeasurePeer(benchmark::State& state)
{
    PeerPage page;
    QFontMetrics metrics(page.painter.font());
    std::vector<QString> lines;
    for (const std::u16string& line : Page())
        lines.push_back(ToQString(line));
    for (auto _ : state)
        for (const QString& line : lines)
            benchmark::DoNotOptimize(metrics.horizontalAdvance(line));
}

void ParagraphOurs(benchmark::State& state)
{
    OurPage page;
    for (auto _ : state) {
        // A RECT holds edges and a QRect a size: 10 to 410 and 10 to 790 is the same area as the
        // 400 by 780 in ParagraphPeer.
        RECT rect{10, 10, 410, Height - 10};
        DrawTextW(page.dc, Paragraph().data(), int(Paragraph().size()), &rect, DT_WORDBREAK | DT_NOPREFIX);
    }
}

void ParagraphPeer(benchmark::State& state)
{
    PeerPage page;
    QString text = ToQString(Paragraph());
    for (auto _ : state)
        page.painter.drawText(QRect(10, 10, 400, Height - 20), Qt::TextWordWrap, text);
}

// A list's column: short texts, each in its cell, cut with an ellipsis where they are too long.
void CellsOurs(benchmark::State& state)
{
    OurPage page;
    for (auto _ : state)
        for (int i = 0; i < Lines; ++i) {
            // Cells are 120 pixels wide, and the texts run from 10 to 29 characters: row 19 has
            // 29, row 20 has 10 again.
            RECT rect{4, i * LineHeight, 124, (i + 1) * LineHeight};
            DrawTextW(page.dc, Page()[size_t(i)].data(), 10 + i % 20, &rect,
                      DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS | DT_NOPREFIX);
        }
}

void CellsPeer(benchmark::State& state)
{
    PeerPage page;
    std::vector<QString> texts;
    for (int i = 0; i < Lines; ++i)
        texts.push_back(ToQString(Page()[size_t(i)].substr(0, size_t(10 + i % 20))));
    QFontMetrics metrics(page.painter.font());
    // The shortening belongs in the timed loop, because DrawTextW does it within its own call when
    // given DT_END_ELLIPSIS.
    for (auto _ : state)
        for (int i = 0; i < Lines; ++i)
            page.painter.drawText(QRect(4, i * LineHeight, 120, LineHeight), Qt::TextSingleLine | Qt::AlignVCenter,
                                  metrics.elidedText(texts[size_t(i)], Qt::ElideRight, 120));
}

// The two sides share the word before the slash, so a filter such as "Page/" runs both.
BENCHMARK(PageOurs)->Name("Page/ours");
BENCHMARK(PagePeer)->Name("Page/peer");
BENCHMARK(MeasureOurs)->Name("Measure/ours");
BENCHMARK(MeasurePeer)->Name("Measure/peer");
BENCHMARK(ParagraphOurs)->Name("Paragraph/ours");
BENCHMARK(ParagraphPeer)->Name("Paragraph/peer");
BENCHMARK(CellsOurs)->Name("Cells/ours");
BENCHMARK(CellsPeer)->Name("Cells/peer");

}

int main(int argc, char** argv)
{
    // Has to be set before the application object, whose constructor picks the platform plugin.
    // With "offscreen" no display is needed.
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QGuiApplication application(argc, argv);
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
