/*
 * Gives the drawing tests a bitmap in memory that Direct2D draws on and whose pixels can be read
 * directly. The constructor makes the device context and the bitmap, binds a render target to them
 * and begins drawing. A test draws through target, calls EndDraw and then reads with At, Red or
 * Green. Figure builds geometry from the same factory that makes the targets.
 */
#pragma once
// A bitmap with a render target on it.

#include "support/Support.h"

namespace test
{

// Single threaded, so everything made from it has to stay on one thread.
inline ID2D1Factory& Factory()
{
    static CComPtr<ID2D1Factory> factory = [] {
        CComPtr<ID2D1Factory> made;
        D2D1CreateFactory(D2D1_FACTORY_TYPE_SINGLE_THREADED, IID_ID2D1Factory, nullptr,
                          reinterpret_cast<void**>(&made));
        return made;
    }();
    return *factory;
}

struct Scene {
    // A negative height makes the rows run from the top.
    explicit Scene(int width, int height, D2D1_ALPHA_MODE alpha = D2D1_ALPHA_MODE_IGNORE)
        : width(width), height(std::abs(height)), isTopDown(height < 0)
    {
        dc = CreateCompatibleDC(nullptr);
        BITMAPINFO info{{sizeof(BITMAPINFOHEADER), width, height, 1, 32}, {}};
        // The sign of height is passed on here and decides the row order; other uses take the
        // absolute value.
        bitmap = CreateDIBSection(nullptr, &info, DIB_RGB_COLORS, reinterpret_cast<void**>(&bits), nullptr, 0);
        old = SelectObject(dc, bitmap);
        D2D1_RENDER_TARGET_PROPERTIES properties{};
        properties.pixelFormat = {DXGI_FORMAT_B8G8R8A8_UNORM, alpha};
        Factory().CreateDCRenderTarget(properties, &target);
        const RECT rect{0, 0, width, std::abs(height)};
        target->BindDC(dc, &rect);
        target->BeginDraw();
    }
    ~Scene()
    {
        // The target goes first, as it is bound to the context. The old bitmap is then selected
        // again, because GDI doesn't delete one that is still selected.
        target.Release();
        SelectObject(dc, old);
        DeleteObject(bitmap);
        DeleteDC(dc);
    }
    // A copy would delete the same handles twice.
    Scene(const Scene&) = delete;

    void Clear(float r, float g, float b, float a = 1)
    {
        const D2D1_COLOR_F color{r, g, b, a};
        target->Clear(&color);
    }
    CComPtr<ID2D1SolidColorBrush> Brush(float r, float g, float b, float a = 1)
    {
        CComPtr<ID2D1SolidColorBrush> brush;
        target->CreateSolidColorBrush({r, g, b, a}, nullptr, &brush);
        return brush;
    }
    // 0xAARRGGBB
    std::uint32_t At(int x, int y) const { return bits[(isTopDown ? y : height - 1 - y) * width + x]; }
    // 0xFF804020 shifted by 16 is 0xFF80, and the mask leaves 0x80.
    int Red(int x, int y) const { return At(x, y) >> 16 & 255; }
    int Green(int x, int y) const { return At(x, y) >> 8 & 255; }

    int width, height;
    // At turns y over when this is false: with a height of 2, y = 0 is then the second row in
    // bits.
    bool isTopDown;
    HDC dc;
    HBITMAP bitmap;
    HGDIOBJ old;
    // Belongs to bitmap and is gone once that is deleted.
    std::uint32_t* bits = nullptr;
    CComPtr<ID2D1DCRenderTarget> target;
};

// A path through the points.
inline CComPtr<ID2D1PathGeometry> Figure(std::initializer_list<D2D1_POINT_2F> points, bool closed = true)
{
    CComPtr<ID2D1PathGeometry> path;
    CComPtr<ID2D1GeometrySink> sink;
    Factory().CreatePathGeometry(&path);
    path->Open(&sink);
    // The first point opens the figure, so the list must not be empty.
    sink->BeginFigure(*points.begin(), D2D1_FIGURE_BEGIN_FILLED);
    for (auto point = points.begin() + 1; point != points.end(); ++point)
        sink->AddLine(*point);
    sink->EndFigure(closed ? D2D1_FIGURE_END_CLOSED : D2D1_FIGURE_END_OPEN);
    // The path can't be drawn until its sink is closed.
    sink->Close();
    return path;
}

}
