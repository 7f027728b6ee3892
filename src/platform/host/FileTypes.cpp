/*
 * Asks the toolkit for a file's kind, its themed icon, the trash, a detached program and the
 * desktop folder, and hands the answers on in standard types. TypeOfFile yields two icon names,
 * which FileIcon takes: it looks them up in the icon theme one after the other and, without a
 * screen or a themed picture, has IconPainter draw one from words found in the names. Both ways
 * end in the same square of pixels. An IconPainter serves for one picture: it is made with a size,
 * told to Draw, and closed by Finish.
 */
#include "platform/host/FileTypes.h"

#include <QDir>
#include <QFile>
#include <QIcon>
#include <QImage>
#include <QMimeDatabase>
#include <QPainter>
#include <QPainterPath>
#include <QProcess>
#include <QStandardPaths>

#include <algorithm>
#include <cmath>

#include "platform/host/Application.h"
#include "platform/host/Desktop.h"

namespace platform::host
{

namespace
{

// Copies the text, so the result may outlive the view.
QString Text(std::u16string_view text)
{
    return QString::fromUtf16(text.data(), qsizetype(text.size()));
}

// Draws on a grid of 32 x 32 whose lines fall on whole pixels.
class IconPainter
{
public:
    // The order of the members matters: the image needs the size, and the painter, declared last,
    // is destroyed before the image it paints on.
    explicit IconPainter(int size) : m_size(size), m_image(size, size, QImage::Format_ARGB32_Premultiplied)
    {
        m_image.fill(Qt::transparent);
        m_painter.begin(&m_image);
        m_painter.setRenderHint(QPainter::Antialiasing);
        // Without a pen shapes are filled only; an outline would make them wider than their grid
        // coordinates.
        m_painter.setPen(Qt::NoPen);
    }
    // Painting has to end before the picture is converted. It is painted with premultiplied alpha,
    // and the conversion restores the straight alpha that FileIcon promises.
    QImage Finish()
    {
        m_painter.end();
        return m_image.convertToFormat(QImage::Format_ARGB32);
    }

    void Draw(const std::string& icon);

private:
    double At(double units) const { return std::round(units * m_size / 32); }
    QRectF Rect(double left, double top, double right, double bottom) const
    {
        return {QPointF(At(left), At(top)), QPointF(At(right), At(bottom))};
    }
    void Box(const QRectF& rect, QColor color, double radius = 0)
    {
        m_painter.setBrush(color);
        m_painter.drawRoundedRect(rect, radius * m_size / 32, radius * m_size / 32);
    }
    // Slanted edges are smoothed in any case, so these points are scaled without rounding, which
    // keeps the proportions at small sizes.
    void Shape(std::initializer_list<QPointF> points, QColor color)
    {
        QPolygonF polygon;
        for (QPointF point : points)
            polygon << QPointF(point.x() * m_size / 32, point.y() * m_size / 32);
        m_painter.setBrush(color);
        m_painter.drawPolygon(polygon);
    }
    // The shade runs over the rectangle's own height, so both colours are reached exactly at its
    // edges.
    void Shaded(const QRectF& rect, QColor top, QColor bottom, double radius)
    {
        QLinearGradient shade(rect.topLeft(), rect.bottomLeft());
        shade.setColorAt(0, top);
        shade.setColorAt(1, bottom);
        m_painter.setBrush(shade);
        m_painter.drawRoundedRect(rect, radius * m_size / 32, radius * m_size / 32);
    }

    void Folder();
    void Home();
    void Computer();
    void Page();
    void Lines(QColor color, double top);
    void Program();

    int m_size;
    QImage m_image;
    QPainter m_painter;
};

// Painted from back to front: the lighter front starts 3 units below the back and leaves a dark
// strip of it in sight.
void IconPainter::Folder()
{
    Box(Rect(2, 5, 14, 12), QColor(0xDB9A2B), 2);
    Box(Rect(2, 8, 30, 27), QColor(0xDB9A2B), 2);
    Shaded(Rect(2, 11, 30, 28), QColor(0xFFD675), QColor(0xF6BD45), 2);
}

// The roof comes last because it covers the upper corners of the walls.
void IconPainter::Home()
{
    Box(Rect(6, 13, 26, 28), QColor(0xF2EEE6), 1);
    Box(Rect(13, 18, 19, 28), QColor(0x9A6B3F));
    Shape({{16, 3}, {31, 16}, {28, 18.5}, {16, 8}, {4, 18.5}, {1, 16}}, QColor(0xC8553D));
}

void IconPainter::Computer()
{
    Box(Rect(2, 4, 30, 23), QColor(0x56606E), 2);
    Shaded(Rect(4, 6, 28, 21), QColor(0x5FB4EE), QColor(0x2E7FC4), 0);
    Box(Rect(13, 23, 19, 26), QColor(0x7C8796));
    Box(Rect(9, 26, 23, 28), QColor(0x56606E), 1);
}

void IconPainter::Page()
{
    constexpr double left = 5, top = 2, right = 27, bottom = 30, fold = 7;
    // Whole pixels, and at least one: 1 at size 16 or 32, 2 at 64.
    double line = std::max(1.0, std::floor(m_size / 32.0));
    QColor edge(0x8C97A8);
    QRectF outer = Rect(left, top, right, bottom), inner = outer.adjusted(line, line, -line, -line);
    double cut = At(fold);
    auto outline = [&](const QRectF& rect, double corner) {
        QPainterPath path;
        path.moveTo(rect.topLeft());
        path.lineTo(rect.right() - corner, rect.top());
        path.lineTo(rect.right(), rect.top() + corner);
        path.lineTo(rect.bottomRight());
        path.lineTo(rect.bottomLeft());
        path.closeSubpath();
        return path;
    };
    m_painter.fillPath(outline(outer, cut), edge);
    // The white page lies on the darker one, and what it leaves free is the edge. With the same
    // cut as outside, the slanted edge would be about 1.4 lines wide; half a line less brings it
    // to about 1.06, close to the straight edges.
    m_painter.fillPath(outline(inner, cut - line / 2), Qt::white);
    QPolygonF corner{{outer.right() - cut, outer.top()},
                     {outer.right(), outer.top() + cut},
                     {outer.right() - cut, outer.top() + cut}};
    m_painter.setBrush(QColor(0xC4CCD8));
    m_painter.drawPolygon(corner);
}

void IconPainter::Lines(QColor color, double top)
{
    // The step is at least one pixel more than the thickness, or the lines would merge at small
    // sizes.
    double thickness = std::max(1.0, At(1.6)), step = std::max(thickness + 1, At(4));
    int index = 0;
    for (double y = At(top); y + thickness <= At(27); y += step, ++index) {
        double end = At(index % 3 == 2 ? 18 : 23);
        m_painter.fillRect(QRectF(At(9), y, end - At(9), thickness), color);
    }
}

void IconPainter::Program()
{
    Box(Rect(2, 4, 30, 28), QColor(0x4A6FA5), 2);
    Box(Rect(4, 10, 28, 26), QColor(0xF4F7FB));
    Box(Rect(5, 6, 8, 8), QColor(0xDCE6F4));
    Shape({{8, 13.5}, {14, 18}, {8, 22.5}, {8, 19.8}, {10.6, 18}, {8, 16.2}}, QColor(0x4A6FA5));
    m_painter.fillRect(Rect(15, 21, 23, 23), QColor(0x4A6FA5));
}

// The first word that is found decides, so the order of the tests matters: "text-html" also
// contains "text" and is drawn as a web page only because "html" is asked for earlier. Emblems are
// drawn without a page beneath them, and a name with no known word gets the empty page.
void IconPainter::Draw(const std::string& icon)
{
    auto has = [&](const char* part) { return icon.find(part) != std::string::npos; };
    if (has("emblem")) { // the arrow of a link, in the lower left corner
        Box(Rect(0, 18, 14, 32), QColor(0x8C97A8), 2);
        Box(Rect(1, 19, 13, 31), Qt::white, 1.5);
        if (has("shared")) {
            for (QPointF dot : {QPointF(4.5, 25), QPointF(9.5, 22), QPointF(9.5, 28)})
                m_painter.setBrush(QColor(0x2E7FC4)),
                    m_painter.drawEllipse(dot * m_size / 32, m_size / 16.0, m_size / 16.0);
            return;
        }
        Shape({{5, 21}, {11, 21}, {11, 27}, {9, 25}, {5, 29}, {3, 27}, {7, 23}}, QColor(0x2E7FC4));
        return;
    }
    if (has("home"))
        return Home();
    if (has("computer") || has("drive"))
        return Computer();
    if (has("folder") || has("directory"))
        return Folder();
    if (has("executable") || has("shellscript"))
        return Program();
    Page();
    if (has("image")) {
        Shaded(Rect(8, 11, 24, 25), QColor(0xA8DBF7), QColor(0xE4F4FC), 0);
        m_painter.setBrush(QColor(0xF6BD45));
        m_painter.drawEllipse(QPointF(20, 14.5) * m_size / 32, m_size / 16.0, m_size / 16.0);
        Shape({{8, 25}, {8, 22}, {13, 16}, {17, 21}, {20, 18.5}, {24, 23}, {24, 25}}, QColor(0x4C9A57));
    } else if (has("video")) {
        Box(Rect(8, 12, 24, 25), QColor(0x4B4F5C), 1);
        Shape({{13.5, 14.5}, {20, 18.5}, {13.5, 22.5}}, Qt::white);
    } else if (has("audio")) {
        QColor color(0x8A4FBF);
        Shape({{13, 12}, {22, 10}, {22, 13}, {13, 15}}, color);
        Box(Rect(12, 12, 14, 24), color);
        Box(Rect(20, 11, 22, 22), color);
        // The heads of the notes have no colour of their own: they use the brush that the last Box
        // has left set.
        m_painter.drawEllipse(QPointF(11.5, 23.5) * m_size / 32, 2.6 * m_size / 32, 2.1 * m_size / 32);
        m_painter.drawEllipse(QPointF(19.5, 21.5) * m_size / 32, 2.6 * m_size / 32, 2.1 * m_size / 32);
    } else if (has("package") || has("zip") || has("compressed")) {
        Box(Rect(8, 14, 24, 26), QColor(0xC89B62), 1);
        Box(Rect(8, 11, 24, 15), QColor(0xA87A42), 1);
        Box(Rect(14, 11, 18, 20), QColor(0xF1E2CB));
    } else if (has("pdf") || has("presentation")) {
        Box(Rect(5, 12, 27, 19), QColor(0xC8372D));
        Lines(QColor(0xB4BDCA), 22);
    } else if (has("spreadsheet")) {
        Box(Rect(8, 11, 24, 25), QColor(0x3C8F5A));
        // Cells are 4 units wide and 3 high with one unit of green between them: the first column
        // spans 9 to 13, the next starts at 14.
        for (int row = 0; row < 3; ++row)
            for (int column = 0; column < 3; ++column)
                m_painter.fillRect(Rect(9 + 5 * column, 12.5 + 4 * row, 13 + 5 * column, 15.5 + 4 * row), Qt::white);
    } else if (has("html")) {
        m_painter.setBrush(QColor(0x2E7FC4));
        m_painter.drawEllipse(QPointF(16, 18) * m_size / 32, m_size / 5.0, m_size / 5.0);
        m_painter.fillRect(Rect(10, 17, 22, 19), QColor(0xCFE6F8));
        m_painter.fillRect(Rect(15, 12, 17, 24), QColor(0xCFE6F8));
    } else if (has("script") || has("source") || has("text-x-c") || has("python") || has("json") || has("xml")) {
        Shape({{13, 13}, {14.6, 14.4}, {11, 18.5}, {14.6, 22.6}, {13, 24}, {8, 18.5}}, QColor(0x2E7FC4));
        Shape({{19, 13}, {17.4, 14.4}, {21, 18.5}, {17.4, 22.6}, {19, 24}, {24, 18.5}}, QColor(0x2E7FC4));
    } else if (has("text") || has("document")) {
        Lines(has("document") ? QColor(0x3F74C4) : QColor(0x8C97A8), 11);
    }
}

}

// The database is made once and serves later calls too. For a file of no known kind Qt answers its
// default type rather than an error.
FileType TypeOfFile(std::u16string_view path)
{
    static const QMimeDatabase types;
    QMimeType type = types.mimeTypeForFile(Text(path));
    QString description = type.comment();
    // An empty description has no first character to write to.
    if (!description.isEmpty())
        description[0] = description[0].toUpper();
    FileType found;
    found.description = description.toStdU16String();
    found.icon = type.iconName().toStdString();
    found.genericIcon = type.genericIconName().toStdString();
    return found;
}

// The result has size x size values in any case; where the picture does not reach, they stay zero,
// which is transparent.
std::vector<std::uint32_t> FileIcon(const std::string& icon, const std::string& genericIcon, int size)
{
    QImage image;
    Application(); // here already, since other threads will read pictures with its help
    if (HasScreen()) {
        for (const std::string& name : {icon, genericIcon}) {
            QIcon themed = QIcon::fromTheme(QString::fromStdString(name));
            if (themed.isNull())
                continue;
            // The ratio 1.0 asks for real pixels; with the ratio of a scaled screen the picture
            // could come back larger. The format has 32 bits a pixel, as the copying of rows below
            // needs.
            image = themed.pixmap(QSize(size, size), 1.0).toImage().convertToFormat(QImage::Format_ARGB32);
            if (!image.isNull())
                break;
        }
    }
    std::vector<std::uint32_t> pixels(size_t(size) * size_t(size));
    if (image.isNull()) {
        IconPainter painter(size);
        // Both names are searched as one text, so a word in either of them is enough.
        painter.Draw(icon + " " + genericIcon);
        image = painter.Finish();
    }
    // Themes may lack a size: what they have stands in the middle.
    if (image.width() > size || image.height() > size)
        image = image.scaled(size, size, Qt::KeepAspectRatio, Qt::SmoothTransformation);
    // A picture of 22 x 22 in a square of 32 gets (32 - 22) / 2 = 5 free pixels on each side. It
    // is never larger than the square here, so neither offset is negative.
    int left = (size - image.width()) / 2, top = (size - image.height()) / 2;
    for (int y = 0; y < image.height(); ++y)
        std::copy_n(reinterpret_cast<const std::uint32_t*>(image.constScanLine(y)), image.width(),
                    pixels.begin() + (top + y) * size + left);
    return pixels;
}

bool MoveToTrash(std::u16string_view path)
{
    // Without the folder that the trash lies in, the toolkit takes the current one.
    return QDir().mkpath(QStandardPaths::writableLocation(QStandardPaths::GenericDataLocation)) &&
           QFile::moveToTrash(Text(path));
}

// Tells only whether the program could be started. Nobody waits for it, and it goes on when this
// program ends.
bool StartProgram(std::u16string_view program, const std::vector<std::u16string>& arguments, std::u16string_view folder)
{
    QStringList list;
    for (const std::u16string& argument : arguments)
        list << Text(argument);
    return QProcess::startDetached(Text(program), list, Text(folder));
}

std::u16string DesktopFolder()
{
    return QStandardPaths::writableLocation(QStandardPaths::DesktopLocation).toStdU16String();
}

}
