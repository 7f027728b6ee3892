/*
 * Implements Windows Imaging Component objects on top of 32-bit images in memory. Pixels live in a
 * shared Image, and a format GUID beside it tells how to read their alpha. Files and streams are
 * read completely and decoded at once into a decoder, whose frame shares its image. Converters and
 * scalers pull a full copy out of any source through the public interface and hold a result of
 * their own once Initialize has succeeded. The factory creates all of these and is itself
 * registered under its class ID.
 */
#include "platform/vector/Imaging.h"

#include <algorithm>
#include <climits>
#include <cstring>
#include <vector>

#include "platform/base/File.h"
#include "platform/com/Stream.h"
#include "platform/gdi/DeviceContext.h"
#include "platform/gdi/Icons.h"
#include "platform/gdi/Scaler.h"
#include "platform/host/VectorPictures.h"
#include "platform/vector/Objects.h"

namespace platform::vector
{

namespace
{

// The position is checked first so that the subtractions can't wrap, and subtracting avoids a sum
// that could overflow. In a width of 10, X = 8 with Width = 3 fails because 3 > 2. An empty
// rectangle at the very edge still fits.
bool Fits(const WICRect& rect, UINT width, UINT height)
{
    return rect.X >= 0 && rect.Y >= 0 && rect.Width >= 0 && rect.Height >= 0 && UINT(rect.X) <= width &&
           UINT(rect.Y) <= height && UINT(rect.Width) <= width - rect.X && UINT(rect.Height) <= height - rect.Y;
}

std::uint32_t Premultiply(std::uint32_t pixel)
{
    // Alpha is set to 255 before scaling so that the top byte ends up as the pixel's own alpha;
    // left as it was, it would be scaled by itself.
    return Scale(pixel | 0xFF000000, pixel >> 24);
}

// Divides each colour by alpha, rounded to the nearest: 64 at alpha 128 gives (64 * 255 + 64) /
// 128 = 128. The cap at 255 catches colours greater than their alpha, which would spill into the
// next channel. Alpha 0 would divide by zero, and no colour can be recovered from it, so the pixel
// becomes 0.
std::uint32_t Unpremultiply(std::uint32_t pixel)
{
    const std::uint32_t alpha = pixel >> 24;
    if (alpha == 0 || alpha == 255)
        return alpha ? pixel : 0;
    auto channel = [&](int shift) {
        return std::min(((pixel >> shift & 255) * 255 + alpha / 2) / alpha, 255u) << shift;
    };
    return alpha << 24 | channel(16) | channel(8) | channel(0);
}

// Pixels in memory, behind any of the interfaces.
template <class Interface>
class Source : public Counted<Interface>
{
public:
    HRESULT GetSize(UINT* width, UINT* height) override
    {
        *width = UINT(m_image->width);
        *height = UINT(m_image->height);
        return S_OK;
    }
    HRESULT GetPixelFormat(WICPixelFormatGUID* format) override
    {
        *format = m_format;
        return S_OK;
    }
    HRESULT GetResolution(double* dpiX, double* dpiY) override
    {
        *dpiX = *dpiY = m_dpi;
        return S_OK;
    }
    HRESULT CopyPixels(const WICRect* rect, UINT stride, UINT bufferSize, BYTE* buffer) override
    {
        // No rectangle means the whole image.
        const WICRect part = rect ? *rect : WICRect{0, 0, m_image->width, m_image->height};
        if (!buffer || !Fits(part, UINT(m_image->width), UINT(m_image->height)))
            return E_INVALIDARG;
        // Must come before the size check, which counts Height - 1 rows.
        if (part.Width == 0 || part.Height == 0)
            return S_OK;
        const std::uint64_t row = std::uint64_t(part.Width) * 4;
        // The last row needs only its pixels, not a full stride: 3 by 2 pixels with a stride of 16
        // need 16 + 12 = 28 bytes. The sum is made in 64 bits so that a huge stride can't wrap and
        // pass.
        if (stride < row || std::uint64_t(stride) * (part.Height - 1) + row > bufferSize)
            return E_INVALIDARG;
        for (int y = 0; y < part.Height; ++y)
            std::memcpy(buffer + size_t(y) * stride, m_image->Row(part.Y + y) + part.X, row);
        return S_OK;
    }

protected:
    // An image object rather than null, because the getters use m_image without a check, even
    // before Initialize.
    Source() : m_image(std::make_shared<Image>()) {}
    Source(std::shared_ptr<Image> image, const GUID& format, double dpi = 96)
        : m_image(std::move(image)), m_format(format), m_dpi(dpi)
    {
    }

    // Shared, not copied, between a decoder and its frames.
    std::shared_ptr<Image> m_image;
    GUID m_format = GUID_WICPixelFormat32bppPBGRA;
    double m_dpi = 96;
};

class Bitmap final : public Source<IWICBitmap>
{
public:
    using Source::Source;
    // The constructors inherited above stay protected as they are in the base, so the factory
    // needs this public one.
    Bitmap(std::shared_ptr<Image> image, const GUID& format) : Source(std::move(image), format) {}
    // Hands out the image itself, not a copy, so whoever draws into it changes this bitmap.
    const std::shared_ptr<Image>& Pixels() const override { return m_image; }
};

class Frame final : public Source<IWICBitmapFrameDecode>
{
public:
    Frame(std::shared_ptr<Image> image, double dpi) : Source(std::move(image), GUID_WICPixelFormat32bppPBGRA, dpi) {}
};

// Everything of a source; null when it can't tell it.
std::shared_ptr<Image> Load(IWICBitmapSource* source, GUID& format)
{
    UINT width = 0, height = 0;
    if (!source || FAILED(source->GetSize(&width, &height)) || FAILED(source->GetPixelFormat(&format)))
        return nullptr;
    auto image = std::make_shared<Image>(int(width), int(height));
    // Asks for rows without gaps, which is how Image stores them, so the copy can go straight into
    // its pixels.
    if (FAILED(source->CopyPixels(nullptr, width * 4, UINT(image->pixels.size() * 4),
                                  reinterpret_cast<BYTE*>(image->pixels.data()))))
        return nullptr;
    return image;
}

class Converter final : public Source<IWICFormatConverter>
{
public:
    // Dithering, palette and threshold are ignored; the conversion only changes how alpha is
    // stored.
    HRESULT Initialize(IWICBitmapSource* source, REFWICPixelFormatGUID format, WICBitmapDitherType, IWICPalette*,
                       double, WICBitmapPaletteType) override
    {
        GUID from{};
        std::shared_ptr<Image> image = Load(source, from);
        if (!image)
            return E_INVALIDARG;
        for (std::uint32_t& pixel : image->pixels) {
            // The top byte of this format carries no meaning, so it is made opaque before anything
            // reads it as alpha.
            if (from == GUID_WICPixelFormat32bppBGR)
                pixel |= 0xFF000000;
            // Alpha has to be taken out or multiplied in only when exactly one side is
            // premultiplied; otherwise the colours stay as they are.
            if (from == GUID_WICPixelFormat32bppPBGRA && format != from)
                pixel = Unpremultiply(pixel);
            else if (from != GUID_WICPixelFormat32bppPBGRA && format == GUID_WICPixelFormat32bppPBGRA)
                pixel = Premultiply(pixel);
        }
        // Replaced only after success, so a failed call leaves the former result in place.
        m_image = std::move(image);
        m_format = format;
        return S_OK;
    }
};

// The scaler is asked for one target row at a time, and each goes straight into the new image.
std::shared_ptr<Image> Resize(const Image& source, int width, int height, Scaling scaling)
{
    auto result = std::make_shared<Image>(width, height);
    platform::Scaler scaler({source.pixels.data(), source.width}, {0, 0}, {source.width, width, false, 0, width},
                            {source.height, height, false, 0, height}, scaling);
    for (int y = 0; y < height; ++y)
        scaler.Row(y, result->Row(y));
    return result;
}

class BitmapScaler final : public Source<IWICBitmapScaler>
{
public:
    HRESULT Initialize(IWICBitmapSource* source, UINT width, UINT height, WICBitmapInterpolationMode mode) override
    {
        constexpr UINT Longest = 32768;
        GUID format{};
        const std::shared_ptr<Image> image = Load(source, format);
        // Empty sources and targets are refused before scaling. The limit on each side also keeps
        // the conversions to int in range.
        if (!image || !image->width || !image->height || !width || !height || width > Longest || height > Longest)
            return E_INVALIDARG;
        // Nearest neighbour is kept as it is; the other modes all become smooth scaling. The
        // pixels keep the source's format.
        m_image = Resize(*image, int(width), int(height),
                         mode == WICBitmapInterpolationModeNearestNeighbor ? Scaling::Nearest : Scaling::Smooth);
        m_format = format;
        return S_OK;
    }
};

class Decoder final : public Counted<IWICBitmapDecoder>
{
public:
    Decoder(std::shared_ptr<Image> image, double dpi) : m_image(std::move(image)), m_dpi(dpi) {}
    HRESULT GetFrameCount(UINT* count) override
    {
        *count = 1;
        return S_OK;
    }
    // A decoder has a single frame, so an index other than 0 fails and leaves the caller with
    // null.
    HRESULT GetFrame(UINT index, IWICBitmapFrameDecode** frame) override
    {
        *frame = nullptr;
        return index == 0 ? Return(frame, new Frame(m_image, m_dpi)) : E_INVALIDARG;
    }

private:
    std::shared_ptr<Image> m_image;
    double m_dpi;
};

// The literal is unsigned; the cast makes it negative, which is what FAILED tests for.
constexpr HRESULT UnknownImageFormat = HRESULT(0x88982F07);

// Doesn't touch the result when decoding fails, so both callers set it to null beforehand.
HRESULT Decode(const BYTE* data, size_t size, IWICBitmapDecoder** decoder)
{
    host::DecodedPicture picture;
    if (!host::DecodePicture(data, size, picture))
        return UnknownImageFormat;
    auto image = std::make_shared<Image>();
    image->width = picture.width;
    image->height = picture.height;
    // Moved rather than copied, as the decoded picture isn't needed afterwards.
    image->pixels = std::move(picture.pixels);
    return Return(decoder, new Decoder(std::move(image), picture.dpi));
}

// Reads from the caller's buffer without copying it, so the buffer must outlive the stream. The
// position never passes the size, which keeps the subtraction in Read from wrapping.
class MemoryStream final : public ComObject<IWICStream>
{
public:
    HRESULT InitializeFromMemory(BYTE* buffer, DWORD size) override
    {
        m_data = buffer;
        m_size = size;
        m_next = 0;
        return buffer ? S_OK : E_INVALIDARG;
    }
    // Gives what is left when less remains than asked for, and says so with S_FALSE: with 10
    // bytes, position 8 and a request for 5, it copies 2. At the end it copies 0.
    HRESULT Read(void* data, ULONG size, ULONG* read) override
    {
        const DWORD count = std::min<DWORD>(size, m_size - m_next);
        std::copy_n(m_data + m_next, count, static_cast<BYTE*>(data));
        m_next += count;
        if (read)
            *read = count;
        return count == size ? S_OK : S_FALSE;
    }
    HRESULT Seek(LARGE_INTEGER move, DWORD origin, ULARGE_INTEGER* position) override
    {
        // An origin that is neither the start nor the current position counts as the end. The sum
        // is signed, so moving by -4 from the end of 10 bytes leads to 6.
        const LONGLONG base = origin == STREAM_SEEK_SET ? 0 : origin == STREAM_SEEK_CUR ? m_next : m_size;
        const LONGLONG next = base + move.QuadPart;
        // Standing exactly at the end is allowed. A refused move leaves the position unchanged.
        if (next < 0 || next > m_size)
            return STG_E_INVALIDFUNCTION;
        m_next = DWORD(next);
        if (position)
            position->QuadPart = m_next;
        return S_OK;
    }
    HRESULT Stat(STATSTG* status, DWORD) override
    {
        *status = {};
        status->type = STGTY_STREAM;
        status->cbSize.QuadPart = m_size;
        return S_OK;
    }
    // The stream is read-only, so writing and resizing are refused, while Commit succeeds because
    // nothing can be pending.
    HRESULT Write(const void*, ULONG, ULONG*) override { return STG_E_ACCESSDENIED; }
    HRESULT SetSize(ULARGE_INTEGER) override { return STG_E_ACCESSDENIED; }
    HRESULT CopyTo(IStream*, ULARGE_INTEGER, ULARGE_INTEGER*, ULARGE_INTEGER*) override { return E_NOTIMPL; }
    HRESULT Commit(DWORD) override { return S_OK; }
    HRESULT Revert() override { return E_NOTIMPL; }
    HRESULT LockRegion(ULARGE_INTEGER, ULARGE_INTEGER, DWORD) override { return STG_E_INVALIDFUNCTION; }
    HRESULT UnlockRegion(ULARGE_INTEGER, ULARGE_INTEGER, DWORD) override { return STG_E_INVALIDFUNCTION; }
    HRESULT Clone(IStream**) override { return E_NOTIMPL; }

private:
    const BYTE* m_data = nullptr;
    DWORD m_size = 0;
    DWORD m_next = 0;
};

class ImagingFactory final : public ComObject<IWICImagingFactory>
{
public:
    HRESULT CreateDecoderFromFilename(LPCWSTR filename, const GUID*, DWORD, WICDecodeOptions,
                                      IWICBitmapDecoder** decoder) override
    {
        *decoder = nullptr;
        CFile file;
        // Each failure to open is reported as a file that wasn't found. Sharing is left open so
        // that files in use by others can still be read.
        if (!filename || !file.Open(filename, CFile::modeRead | CFile::shareDenyNone))
            return HRESULT(0x80070002);
        const ULONGLONG size = file.GetLength();
        // Read takes a 32-bit count, so larger files are refused before the size is cut down to
        // it.
        if (size > INT_MAX)
            return UnknownImageFormat;
        std::vector<BYTE> data(size);
        // Shrinks the buffer to what was really read, so the decoder never sees the zeros behind
        // it.
        data.resize(file.Read(data.data(), UINT(size)));
        return Decode(data.data(), data.size(), decoder);
    }
    HRESULT CreateDecoderFromStream(IStream* stream, const GUID*, WICDecodeOptions,
                                    IWICBitmapDecoder** decoder) override
    {
        *decoder = nullptr;
        if (!stream)
            return E_INVALIDARG;
        std::vector<BYTE> data;
        BYTE part[65536];
        // Reads from the stream's current position until a call fails or brings nothing. A short
        // read isn't the end, since S_FALSE counts as success; the next round finds 0 bytes. What
        // came before a failure is still decoded.
        for (;;) {
            ULONG read = 0;
            if (FAILED(stream->Read(part, sizeof part, &read)) || !read)
                break;
            data.insert(data.end(), part, part + read);
        }
        return Decode(data.data(), data.size(), decoder);
    }
    HRESULT CreateFormatConverter(IWICFormatConverter** converter) override { return Return(converter, new Converter); }
    HRESULT CreateBitmapScaler(IWICBitmapScaler** scaler) override { return Return(scaler, new BitmapScaler); }
    HRESULT CreateStream(IWICStream** stream) override { return Return(stream, new MemoryStream); }
    HRESULT CreateBitmap(UINT width, UINT height, REFWICPixelFormatGUID format, WICBitmapCreateCacheOption,
                         IWICBitmap** bitmap) override
    {
        *bitmap = nullptr;
        constexpr UINT Longest = 32768;
        if (!width || !height || width > Longest || height > Longest)
            return E_INVALIDARG;
        // The format is only noted as a label; the memory is 32 bits a pixel either way.
        return Return(bitmap, new Bitmap(std::make_shared<Image>(int(width), int(height)), format));
    }
    HRESULT CreateBitmapFromHBITMAP(HBITMAP handle, HPALETTE, WICBitmapAlphaChannelOption options,
                                    IWICBitmap** bitmap) override
    {
        *bitmap = nullptr;
        BitmapPixels pixels = ReadBitmap(handle);
        if (!pixels.width || !pixels.height)
            return E_INVALIDARG;
        // The option decides how the top byte will be read; the pixels themselves aren't changed.
        // Without alpha the format is BGR, whose top byte the converter later makes opaque.
        const GUID& format = options == WICBitmapUsePremultipliedAlpha ? GUID_WICPixelFormat32bppPBGRA
                             : options == WICBitmapUseAlpha            ? GUID_WICPixelFormat32bppBGRA
                                                                       : GUID_WICPixelFormat32bppBGR;
        return FromPixels(std::move(pixels.pixels), pixels.width, pixels.height, format, bitmap);
    }
    HRESULT CreateBitmapFromHICON(HICON icon, IWICBitmap** bitmap) override
    {
        *bitmap = nullptr;
        const IconPixels pixels = PixelsOfIcon(icon);
        if (!pixels.pixels)
            return E_INVALIDARG;
        // Works on a copy, because the icon's pixels are only borrowed and have to be
        // premultiplied for the format given below.
        std::vector<std::uint32_t> copy(size_t(pixels.width) * pixels.height);
        std::transform(pixels.pixels, pixels.pixels + copy.size(), copy.begin(), Premultiply);
        return FromPixels(std::move(copy), pixels.width, pixels.height, GUID_WICPixelFormat32bppPBGRA, bitmap);
    }

private:
    // The vector must hold width * height pixels, as CopyPixels finds its rows by these numbers
    // without checking the vector.
    static HRESULT FromPixels(std::vector<std::uint32_t> pixels, int width, int height, const GUID& format,
                              IWICBitmap** bitmap)
    {
        auto image = std::make_shared<Image>();
        image->width = width;
        image->height = height;
        image->pixels = std::move(pixels);
        return Return(bitmap, new Bitmap(std::move(image), format));
    }
};

// Exists for the effect of its constructor, which runs during static initialisation and makes the
// factory available by its class ID.
const ComClassRegistration registration(CLSID_WICImagingFactory, CreateComObject<ImagingFactory>);

}

}
