/*
 * Reads and writes PNG pictures with libpng and keeps them as DIB sections. Each way of loading
 * ends in LoadFromFile for an open file, where ReadPngImage decodes the rows and CreatePngDib
 * turns them into a bitmap; both ways of saving take the finished bytes from SaveToBuffer. Errors
 * of libpng jump back into Decode or Encode through the Session, go on from there as exceptions
 * and end in Succeeds, so that callers only learn whether it worked.
 */
#include "drawing/ZynPngBitmap.h"

#include <algorithm>
#include <csetjmp>
#include <cstring>
#include <memory>
#include <string>
#include <vector>

#include <png.h>

#include "drawing/ZynDibBits.h"

IMPLEMENT_DYNAMIC(CZynPngException, CException)

BOOL CZynPngException::GetErrorMessage(LPTSTR error, UINT maxError, UINT*) const
{
    if (!error || maxError == 0)
        return FALSE;
    lstrcpynW(error, m_message, int(maxError));
    return TRUE;
}

namespace
{

// A picture is never larger than this, whatever its file says: what is decoded would not fit into memory.
constexpr png_uint_32 MaxSide = 32767;
// The limit on the sides isn't enough by itself, as 32767 by 32767 pixels of four bytes are nearly
// 4 GiB. A picture of 16384 by 16384 with alpha takes exactly this many bytes and is still
// accepted.
constexpr std::uint64_t MaxBytes = 1ull << 30;

struct Picture {
    std::vector<BYTE> pixels; // rows from the top; red, green, blue and perhaps alpha
    int width = 0;
    int height = 0;
    int channels = 0;
};

// libpng is written in C, which exceptions can't pass: its errors, and ours in its callbacks, leave it by a jump back
// to where it was called. From there they go on as exceptions.
struct Session {
    CFile* file;
    // Set anew by each call of Decode and Encode, and valid only until that call returns.
    jmp_buf back;
    char message[128]{};

    [[noreturn]] void Fail(const char* text)
    {
        // Copies at most 127 characters; the array starts zeroed, so the text stays terminated
        // however long it was.
        std::strncpy(message, text, sizeof message - 1);
        std::longjmp(back, 1);
    }
    [[noreturn]] void Throw() const { throw new CZynPngException(CString(message)); }
};

[[noreturn]] void OnError(png_structp png, png_const_charp message)
{
    // libpng doesn't expect its error handler to return, and the jump in Fail sees to that.
    static_cast<Session*>(png_get_error_ptr(png))->Fail(message);
}

void OnWarning(png_structp, png_const_charp) {}

// Texts and other extras aren't asked for, and a few bytes of them can unfold to gigabytes.
void SkipExtras(png_structp png, CFile& file)
{
    constexpr png_byte Extras[] = "tEXt\0zTXt\0iTXt\0sPLT\0eXIf\0hIST\0pCAL";
    // Each name takes five bytes, four letters and a zero, the last zero being the literal's own:
    // 35 / 5 = 7 chunks.
    png_set_keep_unknown_chunks(png, PNG_HANDLE_CHUNK_NEVER, Extras, sizeof Extras / 5);
    // No chunk is longer than its file; the colour profile that is left is packed.
    constexpr ULONGLONG Unpacked = 8 << 20;
    // The limit is 8 MiB for small files and the file's length for larger ones, so a 20 MiB file
    // may have a chunk of 20 MiB.
    png_set_chunk_malloc_max(png, png_alloc_size_t(std::max(Unpacked, file.GetLength())));
}

// What the file throws ends in its own handler, before the jump.
template <class Work>
bool Succeeds(Work work)
{
    try {
        return work();
    } catch (CException* exception) {
        exception->Delete();
    } catch (...) {
    }
    return false;
}

void OnRead(png_structp png, png_bytep data, png_size_t size)
{
    auto* session = static_cast<Session*>(png_get_io_ptr(png));
    // Fewer bytes than asked for are an error too, which is how a truncated file is noticed.
    // png_error is called only after Succeeds has returned, so its jump crosses no exception
    // handler.
    if (!Succeeds([&] { return session->file->Read(data, UINT(size)) == UINT(size); }))
        png_error(png, "Read Error");
}

void OnWrite(png_structp png, png_bytep data, png_size_t size)
{
    auto* session = static_cast<Session*>(png_get_io_ptr(png));
    if (!Succeeds([&] {
            // Write returns no count, so the distance the position has moved shows whether
            // everything was written.
            auto before = session->file->GetPosition();
            session->file->Write(data, UINT(size));
            return session->file->GetPosition() - before == size;
        }))
        png_error(png, "Write Error");
}

void OnFlush(png_structp png)
{
    auto* session = static_cast<Session*>(png_get_io_ptr(png));
    Succeeds([&] {
        session->file->Flush();
        return true;
    });
}

// Everything between setjmp and longjmp is plain data: no object with a destructor may be jumped over.
bool Decode(Session& session, png_structp png, png_infop info, Picture& picture, png_bytep* rows)
{
    // Returns 0 when called and 1 after a jump from Fail. Each of the two calls for a picture has
    // to set it again, because jumping into a function that has already returned is undefined.
    if (setjmp(session.back))
        return false;
    if (!rows) { // the header first, so that the caller can make room
        png_set_user_limits(png, MaxSide, MaxSide);
        SkipExtras(png, *session.file);
        png_set_read_fn(png, &session, OnRead);
        // ReadPngImage has already taken the eight bytes of the signature from the file.
        png_set_sig_bytes(png, 8);
        png_read_info(png, info);
        int depth = png_get_bit_depth(png, info), type = png_get_color_type(png, info);
        // These conversions leave 8 bits per channel and either three or four channels. A grey
        // picture of 1 bit with a transparent shade, for example, is expanded to grey with alpha
        // and then to red, green, blue and alpha.
        if (depth == 16)
            png_set_strip_16(png);
        if (type == PNG_COLOR_TYPE_PALETTE || depth < 8 || png_get_valid(png, info, PNG_INFO_tRNS))
            png_set_expand(png);
        if (type == PNG_COLOR_TYPE_GRAY || type == PNG_COLOR_TYPE_GRAY_ALPHA)
            png_set_gray_to_rgb(png);
        double gamma = 0;
        // Only files that state their gamma are adjusted. One with 0.45455 matches the 2.2 of the
        // screen, as the product is about 1, and keeps its colours.
        if (png_get_gAMA(png, info, &gamma))
            png_set_gamma(png, 2.2, gamma);
        png_set_interlace_handling(png);
        // Has to follow all the conversions, so that the channels and row bytes asked for next
        // describe the converted rows and not those in the file.
        png_read_update_info(png, info);
        picture.width = int(png_get_image_width(png, info));
        picture.height = int(png_get_image_height(png, info));
        picture.channels = png_get_channels(png, info);
        std::uint64_t bytes = std::uint64_t(png_get_rowbytes(png, info)) * std::uint64_t(picture.height);
        if ((picture.channels != 3 && picture.channels != 4) || bytes > MaxBytes)
            session.Fail("Visual PNG: out of memory");
        return true;
    }
    png_read_image(png, rows);
    png_read_end(png, nullptr);
    return true;
}

// Reads from the file's current position; false for what is no PNG. Throws for a damaged one.
bool ReadPngImage(CFile& file, Picture& picture)
{
    BYTE signature[8];
    if (file.Read(signature, 8) != 8 || png_sig_cmp(signature, 0, 8) != 0)
        return false;
    Session session{&file};
    // Frees libpng's structures on every way out, also when Throw is called. That is possible
    // because Throw runs here, after Decode has returned, and not inside the jump.
    struct Reader {
        png_structp png = nullptr;
        png_infop info = nullptr;
        ~Reader() { png_destroy_read_struct(&png, &info, nullptr); }
    } reader;
    reader.png = png_create_read_struct(PNG_LIBPNG_VER_STRING, &session, OnError, OnWarning);
    reader.info = reader.png ? png_create_info_struct(reader.png) : nullptr;
    if (!reader.info)
        return false;
    if (!Decode(session, reader.png, reader.info, picture, nullptr))
        session.Throw();
    // The buffers are made between the two calls, outside Decode, so no jump can skip their
    // destructors.
    size_t rowBytes = size_t(picture.width) * size_t(picture.channels);
    picture.pixels.resize(rowBytes * size_t(picture.height));
    std::vector<png_bytep> rows;
    for (int y = 0; y < picture.height; ++y)
        rows.push_back(picture.pixels.data() + size_t(y) * rowBytes);
    if (!Decode(session, reader.png, reader.info, picture, rows.data()))
        session.Throw();
    return true;
}

HBITMAP CreatePngDib(const Picture& picture)
{
    BITMAPINFO info{};
    info.bmiHeader = {sizeof info.bmiHeader, picture.width, picture.height, 1, WORD(picture.channels * 8)};
    void* memory = nullptr;
    HBITMAP bitmap = CreateDIBSection(nullptr, &info, DIB_RGB_COLORS, &memory, nullptr, 0);
    CZynDibBits bits;
    if (!bits.Attach(bitmap)) {
        DeleteObject(bitmap);
        return nullptr;
    }
    const BYTE* from = picture.pixels.data();
    for (int y = 0; y < picture.height; ++y) {
        BYTE* to = bits.Row(y);
        for (int x = 0; x < picture.width; ++x, from += picture.channels, to += picture.channels) {
            // PNG rows start with red, those of a DIB with blue.
            to[0] = from[2];
            to[1] = from[1];
            to[2] = from[0];
            if (picture.channels == 4)
                to[3] = from[3];
        }
    }
    return bitmap;
}

// The bitmap's rows with straight alpha, blue first.
bool PreparePngRows(HBITMAP bitmap, Picture& picture)
{
    DIBSECTION section{};
    CZynDibBits bits;
    // GetObject fills a whole DIBSECTION only for bitmaps made as one; for others it returns a
    // smaller size, and they are refused.
    if (GetObjectW(bitmap, sizeof section, &section) != int(sizeof section) || !bits.Attach(bitmap) ||
        bits.m_nBytesPerPixel < 3)
        return false;
    picture = {{}, bits.Width(), bits.m_nHeight, bits.m_nBytesPerPixel};
    for (int y = 0; y < picture.height; ++y)
        picture.pixels.insert(picture.pixels.end(), bits.Row(y), bits.Row(y) + bits.m_nRowBytes);
    if (picture.channels == 4)
        for (size_t i = 0; i < picture.pixels.size(); i += 4) {
            int alpha = picture.pixels[i + 3];
            // Divides the alpha out of the colour, rounded: 64 at alpha 128 becomes (64 * 255 +
            // 64) / 128 = 128. A colour larger than its alpha is held at 255, and alpha 0 gives
            // black without a division.
            for (size_t c = i; c < i + 3; ++c)
                picture.pixels[c] = alpha ? BYTE(std::min((picture.pixels[c] * 255 + alpha / 2) / alpha, 255)) : 0;
        }
    return true;
}

bool Encode(Session& session, png_structp png, png_infop info, const Picture& picture, png_bytep* rows)
{
    if (setjmp(session.back))
        return false;
    png_set_write_fn(png, &session, OnWrite, OnFlush);
    png_set_compression_level(png, 9);
    png_set_IHDR(png, info, png_uint_32(picture.width), png_uint_32(picture.height), 8,
                 picture.channels == 4 ? PNG_COLOR_TYPE_RGB_ALPHA : PNG_COLOR_TYPE_RGB, PNG_INTERLACE_NONE,
                 PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
    png_write_info(png, info);
    // The rows come blue first, and libpng swaps them while writing. Like its other conversions
    // for writing, this is set after png_write_info.
    png_set_bgr(png);
    png_write_image(png, rows);
    png_write_end(png, nullptr);
    return true;
}

void WritePngImage(CFile& file, Picture& picture)
{
    Session session{&file};
    struct Writer {
        png_structp png = nullptr;
        png_infop info = nullptr;
        ~Writer() { png_destroy_write_struct(&png, &info); }
    } writer;
    writer.png = png_create_write_struct(PNG_LIBPNG_VER_STRING, &session, OnError, OnWarning);
    writer.info = writer.png ? png_create_info_struct(writer.png) : nullptr;
    if (!writer.info)
        throw new CZynPngException(CString("Visual PNG: out of memory"));
    std::vector<png_bytep> rows;
    size_t rowBytes = size_t(picture.width) * size_t(picture.channels);
    for (int y = 0; y < picture.height; ++y)
        rows.push_back(picture.pixels.data() + size_t(y) * rowBytes);
    if (!Encode(session, writer.png, writer.info, picture, rows.data()))
        session.Throw();
}

}

const CString& CZynPngBitmap::ResourceType()
{
    static const CString type(u"PNG");
    return type;
}

BOOL CZynPngBitmap::Load(UINT id, HINSTANCE instance)
{
    return Load(MAKEINTRESOURCEW(id), instance);
}

BOOL CZynPngBitmap::Load(LPCTSTR name, HINSTANCE instance)
{
    if (!instance)
        instance = AfxFindResourceHandle(name, ResourceType());
    HRSRC resource = FindResourceW(instance, name, ResourceType());
    if (!resource)
        return FALSE;
    return LoadFromBuffer(static_cast<const BYTE*>(LockResource(LoadResource(instance, resource))),
                          SizeofResource(instance, resource));
}

BOOL CZynPngBitmap::LoadFromFile(LPCTSTR path)
{
    CFile file;
    return file.Open(path, CFile::modeRead | CFile::shareDenyNone) && LoadFromFile(file);
}

BOOL CZynPngBitmap::LoadFromFile(CFile& file)
{
    // The new bitmap is complete before the old one is deleted below, so a failed load leaves the
    // current picture in place.
    HBITMAP bitmap = nullptr;
    Succeeds([&] {
        Picture picture;
        if (ReadPngImage(file, picture))
            bitmap = CreatePngDib(picture);
        return true;
    });
    if (!bitmap)
        return FALSE;
    DeleteObject();
    return Attach(bitmap);
}

BOOL CZynPngBitmap::LoadFromBuffer(const BYTE* data, UINT size)
{
    if (!data || size == 0)
        return FALSE;
    // The file works directly on the caller's bytes and neither copies nor frees them. The cast is
    // harmless because loading only reads.
    CMemFile file(const_cast<BYTE*>(data), size);
    return LoadFromFile(file);
}

BOOL CZynPngBitmap::SaveToFile(LPCTSTR path)
{
    BYTE* data = nullptr;
    // The picture is fully encoded before the target is touched, so a failure in encoding leaves
    // an existing file alone.
    UINT size = SaveToBuffer(data);
    std::unique_ptr<BYTE[]> owner(data);
    return size && Succeeds([&] {
               platform::ReplaceFile(path, {reinterpret_cast<const char*>(data), size});
               return true;
           });
}

BOOL CZynPngBitmap::SaveToFile(CFile& file)
{
    BYTE* data = nullptr;
    UINT size = SaveToBuffer(data);
    std::unique_ptr<BYTE[]> owner(data);
    return size && Succeeds([&] {
               file.Write(data, size);
               return true;
           });
}

UINT CZynPngBitmap::SaveToBuffer(BYTE*& out)
{
    // On failure out stays null and the result is 0. Otherwise the caller owns the array and must
    // free it with delete[], as both SaveToFile methods do through unique_ptr.
    out = nullptr;
    UINT size = 0;
    Succeeds([&] {
        Picture picture;
        if (!PreparePngRows(*this, picture))
            return false;
        CMemFile file(1024);
        WritePngImage(file, picture);
        UINT length = UINT(file.GetLength());
        std::unique_ptr<BYTE[]> copy(new BYTE[length]);
        file.SeekToBegin();
        if (file.Read(copy.get(), length) != length)
            return false;
        // Given up only after the whole read has succeeded; until then copy frees the array on an
        // early return or an exception.
        out = copy.release();
        size = length;
        return true;
    });
    return size;
}
