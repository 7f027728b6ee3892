/*
 * Turns a picture file held in memory into premultiplied 32-bit pixels with its size and
 * resolution. The format is told from the content and must be on a short list before anything is
 * decoded, and the caller's structure is touched only once decoding has succeeded.
 */
#include "platform/host/VectorPictures.h"

#include <algorithm>
#include <climits>
#include <cstring>

#include <QBuffer>
#include <QImage>
#include <QImageReader>

#include "platform/host/Application.h"

namespace platform::host
{

bool DecodePicture(const std::uint8_t* data, std::size_t size, DecodedPicture& picture)
{
    if (!data || !size || size > INT_MAX)
        return false;
    Application(); // the decoders are plug-ins, found through it
    // This refers to the caller's bytes without copying them, which is enough because both readers
    // are gone before the function returns.
    const QByteArray bytes = QByteArray::fromRawData(reinterpret_cast<const char*>(data), int(size));
    QBuffer buffer;
    buffer.setData(bytes);
    buffer.open(QIODevice::ReadOnly);
    QImageReader reader(&buffer);
    reader.setDecideFormatFromContent(true);
    reader.setAutoTransform(true); // a photograph may lie on its side, and say so
    static constexpr const char* Formats[] = {"png", "bmp", "jpeg", "jpg", "gif", "ico"};
    const QByteArray format = reader.format();
    if (std::none_of(std::begin(Formats), std::end(Formats), [&](const char* name) { return format == name; }))
        return false;
    QImage image = reader.read();
    if (image.isNull())
        return false;
    if (format == "bmp") { // of a file that ends early the rest would show what was in the memory
        image.fill(0);
        buffer.seek(0);
        QImageReader(&buffer, format).read(&image);
    }
    image = image.convertToFormat(QImage::Format_ARGB32_Premultiplied);
    picture.width = image.width();
    picture.height = image.height();
    // An inch is 0.0254 metres: 3780 dots per metre give 96.012. A file that names no resolution
    // counts as 96.
    picture.dpi = image.dotsPerMeterX() > 0 ? image.dotsPerMeterX() * 0.0254 : 96;
    picture.pixels.resize(std::size_t(picture.width) * picture.height);
    for (int y = 0; y < picture.height; ++y)
        std::memcpy(picture.pixels.data() + std::size_t(y) * picture.width, image.constScanLine(y),
                    std::size_t(picture.width) * 4);
    return true;
}

}
