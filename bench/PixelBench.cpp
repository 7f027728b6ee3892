// Pictures in other sizes and blurred, beside the toolkit doing the same.

#include <QGuiApplication>
#include <QImage>

#include <benchmark/benchmark.h>

#include <algorithm>
#include <cmath>

#include "drawing/ZynConvolveOperation.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynResampleContributions.h"

// The toolkit's own blur; it has no public header.
void qt_blurImage(QImage& image, qreal radius, bool quality, int transposed = 0);

namespace
{

// Soft shapes, as icons and shadows have them.
void Scribble(DWORD* pixels, int width, int height)
{
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            // Alpha falls from the middle outwards and reaches 0 at half the width. In a picture
            // 400 wide it is 255 at the centre, cut from 260, and 260 - 130 = 130 at a distance of
            // 100.
            int alpha = std::clamp(int(260 - std::hypot(x - width / 2, y - height / 2) * 520 / width), 0, 255);
            // Each colour is a share of alpha and can't exceed it, as premultiplied pixels
            // require: with alpha 130 at x = 300 of 400, red is 97.
            pixels[y * width + x] =
                DWORD(alpha << 24 | (alpha * x / width) << 16 | (alpha / 2) << 8 | alpha * y / height);
        }
}

class Dib
{
public:
    explicit Dib(int width, int height) : m_size(width, height)
    {
        // The handle is assigned here and not in the initializer list: it is declared first, so it
        // would be made before m_size and m_bits were set up.
        handle = CZynGdiPainter::CreateDIB32(m_size, &m_bits);
        Scribble(static_cast<DWORD*>(m_bits), width, height);
    }
    ~Dib() { DeleteObject(handle); }
    // A copy would delete the same bitmap a second time.
    Dib(const Dib&) = delete;
    CRect Rect() const { return {CPoint(), m_size}; }

    HBITMAP handle;

private:
    CSize m_size;
    void* m_bits = nullptr;
};

QImage Picture(int width, int height)
{
    // Rows of 32-bit pixels have no padding, so Scribble may index them as y * width + x.
    QImage image(width, height, QImage::Format_ARGB32_Premultiplied);
    Scribble(reinterpret_cast<DWORD*>(image.bits()), width, height);
    return image;
}

void ResizeOurs(benchmark::State& state)
{
    // Both bitmaps are made outside the loop, so that only the resampling is timed. The peer's
    // scaled makes a new image in each turn.
    Dib source(int(state.range(0)), int(state.range(0))), target(int(state.range(1)), int(state.range(1)));
    for (auto _ : state)
        ResampleBitmap(target.handle, target.Rect(), source.handle, source.Rect());
}

void ResizePeer(benchmark::State& state)
{
    QImage source = Picture(int(state.range(0)), int(state.range(0)));
    for (auto _ : state)
        benchmark::DoNotOptimize(
            source.scaled(int(state.range(1)), int(state.range(1)), Qt::IgnoreAspectRatio, Qt::SmoothTransformation));
}

void BlurOurs(benchmark::State& state)
{
    Dib source(400, 300);
    CZynGaussianBlurOperation blur(CZynRect(0, 400, 0, 300));
    blur.SetStdDeviation(double(state.range(0)));
    // Process returns a bitmap for each turn, and without deleting it here they would pile up.
    for (auto _ : state)
        DeleteObject(blur.Process(source.handle, FALSE));
}

void BlurPeer(benchmark::State& state)
{
    QImage source = Picture(400, 300);
    for (auto _ : state) {
        // The blur changes the image it is given. Without a fresh copy, each turn would blur the
        // result of the last.
        QImage copy = source.copy();
        qt_blurImage(copy, double(state.range(0)) * 2, true); // its radius is about two deviations
        benchmark::DoNotOptimize(copy);
    }
}

// The first number is the side of the source and the second that of the target: {16, 24} enlarges
// by half, {1000, 400} shrinks. Both lists must stay alike, or rows have no partner.
BENCHMARK(ResizeOurs)->Name("Resize/ours")->Args({16, 24})->Args({32, 24})->Args({300, 450})->Args({1000, 400});
BENCHMARK(ResizePeer)->Name("Resize/peer")->Args({16, 24})->Args({32, 24})->Args({300, 450})->Args({1000, 400});
BENCHMARK(BlurOurs)->Name("Blur/ours")->Arg(2)->Arg(5)->Arg(20)->Arg(100);
BENCHMARK(BlurPeer)->Name("Blur/peer")->Arg(2)->Arg(5)->Arg(20)->Arg(100);

}

int main(int argc, char** argv)
{
    // The application picks its platform while it is constructed, so this has to be set before.
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QGuiApplication application(argc, argv);
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
