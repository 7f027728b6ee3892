// SVG pictures read and drawn, beside two libraries that do the same.

// Before the toolkit, which gives words like "signals" a meaning.
#include <librsvg/rsvg.h>
#undef TRUE
#undef FALSE

#include <QGuiApplication>
#include <QImage>
#include <QPainter>
#include <QSvgRenderer>

#include <cstring>

#include "Pairs.h"
#include "drawing/ZynGdiPainter.h"
#include "gallery/SvgPictures.h"
#include "svg/ZynSVGImage.h"

namespace
{

// Times loading and drawing five SVG texts at three sizes against librsvg and against Qt, then
// redrawing one loaded picture against blending its ready bitmap. The three Draw functions parse
// the text and make their target afresh on each call, so both costs are part of the result. main
// pairs them by name and calls bench::RunAll last.
constexpr const char* Pictures[] = {gallery::Folder, gallery::Search, gallery::Bell, gallery::Share, gallery::Scene};

void DrawOurs(const char* text, int size)
{
    CZynSVGImage image;
    image.LoadFromBuffer(text, UINT(std::strlen(text)));
    // The exported bitmap is a GDI handle, deleted at once so that repeated runs don't pile
    // handles up.
    DeleteObject(image.ExportToBitmapAtSize({size, size}));
}

void DrawRsvg(const char* text, int size)
{
    RsvgHandle* handle = rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(text), std::strlen(text), nullptr);
    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, size, size);
    cairo_t* context = cairo_create(surface);
    const RsvgRectangle area{0, 0, double(size), double(size)};
    rsvg_handle_render_document(handle, context, &area, nullptr);
    cairo_destroy(context);
    cairo_surface_destroy(surface);
    g_object_unref(handle);
}

void DrawQt(const char* text, int size)
{
    // fromRawData wraps the text without copying it, so the bytes must stay in place while the
    // renderer exists.
    QSvgRenderer renderer(QByteArray::fromRawData(text, int(std::strlen(text))));
    QImage image(size, size, QImage::Format_ARGB32_Premultiplied);
    // A new QImage has undefined pixels, so it is made transparent before anything is blended onto
    // it.
    image.fill(0);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    renderer.render(&painter);
}

auto All(void (*draw)(const char*, int), int size)
{
    // Copies draw and size, as the lambda is used after All has returned. One call draws the whole
    // set of pictures.
    return [=] {
        for (const char* text : Pictures)
            draw(text, size);
    };
}

// A picture that was drawn before, beside copying its bitmap.
struct Cached {
    static constexpr int Size = 32;

    Cached()
    {
        target.CreateCompatibleDC(nullptr);
        target.SelectObject(CBitmap::FromHandle(CZynGdiPainter::CreateDIB32({Size, Size})));
        image.LoadFromBuffer(gallery::Folder, UINT(std::strlen(gallery::Folder)));
        source.CreateCompatibleDC(nullptr);
        // Exported at the size Draw uses, so that Copy blends without scaling.
        source.SelectObject(CBitmap::FromHandle(image.ExportToBitmapAtSize({Size, Size})));
    }
    void Draw() { image.Draw(&target, {0, 0, Size, Size}); }
    void Copy()
    {
        ::AlphaBlend(target, 0, 0, Size, Size, source, 0, 0, Size, Size, {AC_SRC_OVER, 0, 255, AC_SRC_ALPHA});
    }

    CDC target, source;
    CZynSVGImage image;
};

}

int main(int argc, char** argv)
{
    QGuiApplication application(argc, argv);
    for (const int size : {16, 32, 256}) {
        const std::string work = "LoadAndDraw" + std::to_string(size);
        bench::Pair(work + "Rsvg", All(DrawOurs, size), All(DrawRsvg, size));
        bench::Pair(work + "Qt", All(DrawOurs, size), All(DrawQt, size));
    }
    // The lambdas hold this by reference, so it has to outlive RunAll.
    Cached cached;
    bench::Pair(
        "DrawAgain", [&] { cached.Draw(); }, [&] { cached.Copy(); });
    bench::RunAll(argc, argv);
}
