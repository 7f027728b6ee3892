// One scene through all graphics managers: Direct2D, GDI+, GDI.

#include <cmath>

#include "gallery/Gallery.h"
#include "graphics/ZynEngine3D.h"
#include "graphics/ZynShapeGeometry.h"

namespace
{

constexpr int Width = 500, Height = 480;
const CZynColor Dark(RGB(64, 64, 64)), White(RGB(255, 255, 255)), Yellow(RGB(255, 192, 0)), Blue(RGB(68, 114, 196)),
    Orange(RGB(237, 125, 49)), Green(RGB(112, 173, 71)), Grey(RGB(165, 165, 165));
const CZynColor Colors[] = {Blue, Orange, Green, Yellow, Grey};

CZynBrush Darker(const CZynColor& color)
{
    CZynBrush brush(color);
    brush.MakeDarker(0.25);
    return brush;
}

// Outlines of the GDI manager leave out the right and the lower edge, as GDI does.
void DrawFrame(CZynGraphicsManager& manager, CZynRect rect)
{
    if (manager.GetKind() != ZynGraphicsGDI) {
        rect.right -= 1;
        rect.bottom -= 1;
    }
    manager.DrawRectangle(rect, CZynBrush(Dark));
}

void DrawBrushes(CZynGraphicsManager& manager)
{
    constexpr int Gradients = 19;
    for (int i = 0; i < Gradients; ++i) {
        const CZynRect rect(10 + i % 10 * 44, 48 + i % 10 * 44, 10 + i / 10 * 44, 48 + i / 10 * 44);
        manager.FillRectangle(rect, CZynBrush(Blue, White, i));
        DrawFrame(manager, rect);
    }
    manager.FillEllipse(CZynEllipse({470, 30}, 20, 20), CZynBrush(Orange, White, 16));
    manager.FillRoundedRectangle({CZynRect(450, 490, 55, 90), 8, 8}, CZynBrush(Green, White, 16));
}

void DrawPies(CZynGraphicsManager& manager)
{
    const double angles[] = {0, 70, 120, 210, 270, 360};
    for (int i = 0; i < 5; ++i) {
        const CZynBrush fill(Colors[i]);
        manager.DrawPie(CZynEllipse({70, 160}, 55, 55), angles[i], angles[i + 1], fill, CZynBrush(), i == 1 ? 8 : 0);
        manager.DrawDoughnut(CZynEllipse({190, 160}, 55, 55), 0.5, angles[i], angles[i + 1], fill, CZynBrush(White), 0,
                             1.5);
    }
    for (int i : {1, 0, 2, 3, 4}) // from back to front
        manager.Draw3DDoughnut(CZynEllipse({320, 150}, 60, 30), 0.4, 25, angles[i], angles[i + 1], CZynBrush(Colors[i]),
                               Darker(Colors[i]), CZynBrush());
    manager.DrawTorus(CZynEllipse({440, 160}, 50, 36), 22, 0, 360, CZynBrush(Orange), CZynBrush(Yellow),
                      CZynBrush(Dark));
}

void DrawSections(CZynGraphicsManager& manager)
{
    const CZynBrush white(White), line(Dark);
    const double heights[] = {0, 35, 75, 110};
    for (int i = 0; i < 3; ++i)
        manager.DrawSideShape(CZynRect(15, 105, 230, 340), 16, 25, 24, CZynBrush(Colors[i]), white, heights[i],
                              heights[i + 1]);
    const CZynRect pyramid(120, 220, 230, 340), cone(230, 320, 230, 340);
    manager.DrawPyramid(pyramid, 20, CZynBrush(Orange), Darker(Orange), line, 30, 55, -1, FALSE, CZynBrush(Yellow));
    manager.DrawPyramid(pyramid, 20, CZynBrush(Blue), Darker(Blue), line, 30, 0, 45, FALSE);
    manager.DrawPyramid(cone, 20, CZynBrush(Green), Darker(Green), line, 0, 50, -1, TRUE, CZynBrush(Yellow));
    manager.DrawPyramid(cone, 20, CZynBrush(Blue), Darker(Blue), line, 0, 0, 40, TRUE);
}

void DrawFigures(CZynGraphicsManager& manager)
{
    const CZynBrush line(Dark), white(White);
    for (int i = 0; i < 2; ++i) {
        const double top = 235 + i * 25;
        manager.DrawCheckBox(CZynRect(335, 355, top, top + 20), i == 0, Dark, white);
        manager.DrawRadioButton(CZynRect(360, 380, top, top + 20), i == 0, Dark, white);
    }
    manager.DrawLine({335, 300}, {372, 300}, line);
    manager.DrawArrowHead({335, 300}, {380, 300}, 8, line, line);
    manager.DrawNotchedArrowHead({335, 320}, {380, 320}, 10, CZynBrush(Orange), line);
    manager.DrawOpenRoundedRect(390, 490, 235, 262, CZynSize(6, 6), line, CZynBrush(Yellow, White, 1));

    CZynShapeStarGeometry star;
    star.SetSides(5);
    star.SetCenter({415, 300});
    star.SetSize({24, 24});
    manager.FillGeometry(star, CZynBrush(Yellow, Orange, 8));
    manager.DrawGeometry(star, line);
    CZynPointsArray wave;
    for (int i = 0; i <= 60; ++i)
        wave.Add({440 + i * 0.85, 300 + 18 * std::sin(i * 0.35)});
    manager.DrawLines(wave, CZynBrush(Blue), 2);
}

void DrawTexts(CZynGraphicsManager& manager)
{
    const CZynBrush line(Dark);
    const CZynTextFormat plain(u"Segoe UI", 12);
    manager.DrawText(u"Quarterly revenue", CZynRect(10, 200, 352, 372), plain, line);
    CZynTextFormat bold(u"Segoe UI", 16, 700);
    bold.SetTextAlignment(ZynTextCenter);
    manager.DrawText(u"Centred bold", CZynRect(150, 300, 350, 375), bold, CZynBrush(Orange));
    CZynTextFormat turned(plain);
    turned.SetDrawingAngle(30);
    manager.DrawText(u"Turned by 30°", CZynRect(325, 425, 355, 415), turned, line);
    CZynTextFormat trimmed(plain);
    trimmed.SetTrimming(TRUE);
    trimmed.SetUnderline(TRUE);
    manager.DrawText(u"Far too long to fit in here", CZynRect(400, 490, 335, 352), trimmed, line);
}

void DrawLines(CZynGraphicsManager& manager)
{
    const CZynBrush line(Dark);
    double top = 380;
    for (int dash : {ZynDashDash, ZynDashDot, ZynDashDashDot, ZynDashDashDotDot}) {
        const CZynStrokeStyle style(0, 0, 0, 0, 10, dash);
        manager.DrawLine({10, top}, {110, top}, line, 1, &style);
        manager.DrawLine({120, top}, {200, top}, line, 3, &style);
        top += 8;
    }
}

void DrawClipsAndShadows(CZynGraphicsManager& manager)
{
    const CZynRect area(220, 280, 375, 405);
    manager.SetClipEllipse(CZynEllipse(area));
    manager.FillRectangle(area, CZynBrush(Green, White, 3));
    manager.SetClipRect(CZynRect(240, 260, 370, 410), RGN_DIFF);
    manager.FillRectangle(area, CZynBrush(Blue));
    manager.ReleaseClip();
    manager.ReleaseClip();

    const CZynEllipse ellipse({305, 392}, 15, 10);
    manager.EnableShadow(TRUE, {3, 3});
    manager.FillEllipse(ellipse, CZynBrush(Blue));
    manager.EnableShadow(FALSE);
    manager.FillEllipse(ellipse, CZynBrush(Blue));
}

void DrawImages(CZynGraphicsManager& manager)
{
    CZynImage image;
    {
        std::unique_ptr<CZynGraphicsManager> drawing(manager.CreateOffscreenManager(CZynRect(0, 40, 0, 40), &image));
        if (!drawing)
            return;
        drawing->Clear(White);
        drawing->FillEllipse(CZynEllipse({20, 20}, 18, 18), CZynBrush(Orange, Yellow, 9));
        drawing->DrawLine({0, 0}, {40, 40}, CZynBrush(Dark), 2);
        drawing->EndDraw();
    }
    manager.DrawImage(image, {10, 420});
    manager.DrawImage(image, {55, 420}, CZynSize(60, 50), 0.5);
    manager.DrawImage(image, {120, 420}, CZynSize(50, 50), 1, 0, CZynRect(20, 40, 20, 40));
}

// A bar with three visible faces.
void DrawBar(CZynGraphicsManager& manager)
{
    std::unique_ptr<CZynEngine3D> engine(CreateEngine3D(ZynEngine3DPlain, 0));
    engine->AttachManager(&manager);
    const CZynBrush none;
    const CZynPoint middle(215.5, 434.2),
        corners[] = {{185.3, 425.1}, {217.2, 417.4}, {245.8, 426.6}, {245.8, 462.9}, {215.5, 473.2}, {185.3, 463.4}};
    engine->DrawQuadrangle(middle, corners[0], corners[1], corners[2], CZynBrush(Yellow), none);
    engine->DrawQuadrangle(middle, corners[2], corners[3], corners[4], Darker(Orange), none);
    engine->DrawQuadrangle(middle, corners[4], corners[5], corners[0], CZynBrush(Orange), none);
    engine->DetachManager(CZynRect(), &manager);
}

// The GDI manager has neither transforms nor layers.
void DrawLayers(CZynGraphicsManager& manager)
{
    const CZynRect square(0, 34, 0, 34);
    CZynBrush fading;
    fading.SetLinearGradient({{White, 0}, {CZynColor(1, 1, 1, 0), 1}}, {0, 0}, {100, 0});
    for (int i = 0; i < 3; ++i) {
        manager.PushTransform();
        manager.TranslateTransform(CZynSize(290 + i * 60, 430));
        manager.RotateTransform(15 * i, {17, 17});
        if (i == 1)
            manager.PushLayer(CZynRectangleGeometry(square), 0.5);
        else if (i == 2)
            manager.PushOpacityMaskLayer(CZynRectangleGeometry(square), fading);
        manager.FillRectangle(square, CZynBrush(Green));
        manager.FillEllipse(CZynEllipse({17, 17}, 12, 12), CZynBrush(Blue));
        if (i)
            manager.PopLayer();
        manager.PopTransform();
    }
}

void DrawScene(CZynGraphicsManager& manager)
{
    manager.Clear(White);
    DrawBrushes(manager);
    DrawPies(manager);
    DrawSections(manager);
    DrawFigures(manager);
    DrawTexts(manager);
    DrawLines(manager);
    DrawClipsAndShadows(manager);
    DrawImages(manager);
    DrawBar(manager);
    if (manager.GetKind() != ZynGraphicsGDI)
        DrawLayers(manager);
}

gallery::Page page(u"Graphics", gallery::Drawing([](HDC handle, const RECT&) {
                       CDC& dc = *CDC::FromHandle(handle);
                       CPoint place;
                       for (int kind : {ZynGraphicsD2D, ZynGraphicsGdiPlus, ZynGraphicsGDI}) {
                           CBitmap picture;
                           std::unique_ptr<CZynGraphicsManager> manager(CZynGraphicsManager::CreateManager(kind));
                           std::unique_ptr<CZynGraphicsManager> drawing(
                               manager->CreateOffscreenManagerEx(CZynRect(0, Width, 0, Height), &picture));
                           DrawScene(*drawing);
                           drawing = nullptr;
                           CDC source;
                           source.CreateCompatibleDC(&dc);
                           CBitmap* before = source.SelectObject(&picture);
                           dc.BitBlt(place.x, place.y, Width, Height, &source, 0, 0, SRCCOPY);
                           source.SelectObject(before);
                           place.x += Width;
                       }
                   }),
                   3 * Width, Height);

}
