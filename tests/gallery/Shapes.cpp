// Pens, brushes and shapes of the drawing interface, and the painter's own beside them.

#include "drawing/ZynAlphaDC.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynSelectors.h"
#include "gallery/Gallery.h"

namespace
{

constexpr COLORREF Ink = RGB(30, 60, 110), Fill = RGB(160, 200, 240), Accent = RGB(220, 110, 30);

void DrawPens(CDC& dc)
{
    // The five styles run from 0 to 4. Each gets a level line and a slanted one that falls more
    // steeply with the style: for style 4 they are at y = 44, and from 44 down to 68.
    for (int style = PS_SOLID; style <= int(PS_DASHDOTDOT); ++style) {
        CZynPenSelector pen(dc, Ink, 1, style);
        // Keeps the gaps of the dashed lines from being filled with the background colour.
        dc.SetBkMode(TRANSPARENT);
        dc.MoveTo(10, 12 + style * 8);
        dc.LineTo(130, 12 + style * 8);
        dc.MoveTo(140, 12 + style * 8);
        dc.LineTo(200, 20 + style * 12);
    }
    for (int width = 1; width <= 8; ++width) {
        CZynPenSelector pen(dc, Ink, width);
        dc.MoveTo(205 + width * 14, 50);
        dc.LineTo(215 + width * 14, 12);
    }
    // Joins and caps are paired by index, so the three corners show round with round, bevel with
    // flat, and miter with square.
    const DWORD joins[]{PS_JOIN_ROUND, PS_JOIN_BEVEL, PS_JOIN_MITER},
        caps[]{PS_ENDCAP_ROUND, PS_ENDCAP_FLAT, PS_ENDCAP_SQUARE};
    for (int i = 0; i < 3; ++i) {
        LOGBRUSH brush{BS_SOLID, Accent, 0};
        CPen geometric(int(PS_GEOMETRIC | joins[i] | caps[i]), 9, &brush),
            dotted(PS_GEOMETRIC | PS_DOT | int(caps[i]), 4, &brush);
        // The selectors are declared after the pens they use. Locals are destroyed in reverse
        // order, so a pen is not deleted while a selector still refers to it.
        CZynPenSelector pen(dc, &geometric);
        POINT points[]{{350 + i * 60, 50}, {365 + i * 60, 15}, {390 + i * 60, 45}};
        dc.Polyline(points, 3);
        CZynPenSelector dots(dc, &dotted);
        dc.MoveTo(540, 15 + i * 14);
        dc.LineTo(620, 15 + i * 14);
    }
}

// Takes any device context, because DrawTranslucent runs it a second time on its alpha context. A
// change here shows in both places.
void DrawShapes(CDC& dc)
{
    CZynBrushSelector brush(dc, Fill);
    for (int width = 1; width <= 4; ++width) {
        CZynPenSelector pen(dc, Ink, width);
        // Columns are 75 apart and 65 wide: the fourth starts at 235 and ends at 300, just before
        // the small circles at 310.
        int x = 10 + (width - 1) * 75;
        dc.Rectangle(x, 70, x + 30, 95);
        dc.Ellipse(x + 35, 70, x + 65, 95);
        dc.RoundRect(x, 100, x + 65, 125, 14, 14);
    }
    CZynPenSelector pen(dc, Ink);
    // Odd diameters from 3 to 19 here, even ones from 4 to 18 in the next loop, as the two round
    // differently on the pixel grid. x moves on by the size just drawn before the size grows: 310,
    // 317, 326.
    for (int size = 3, x = 310; size < 20; x += size + 4, size += 2)
        dc.Ellipse(x, 72, x + size, 72 + size);
    for (int size = 4, x = 310; size < 20; x += size + 4, size += 2)
        dc.Ellipse(x, 100, x + size, 100 + size);
    // The outline crosses itself, so the middle of the star shows the fill mode: the default,
    // alternate, leaves it empty.
    POINT star[]{{480, 70}, {495, 120}, {455, 90}, {505, 90}, {465, 120}};
    dc.Polygon(star, 5);
    // The centre is (540, 95). The first radial points right and the second straight up, and the
    // arc runs counterclockwise between them, which gives the upper right quarter.
    dc.Pie(515, 70, 565, 120, 600, 95, 540, 0);
    dc.Chord(570, 70, 620, 120, 620, 95, 590, 0);
    POINT curve[]{{310, 150}, {350, 100}, {390, 200}, {430, 140}};
    dc.PolyBezier(curve, 4);
}

void DrawPainted(CDC& dc)
{
    CZynGdiPainter painter(dc);
    painter.FillGradient(CRect(10, 170, 110, 220), RGB(255, 255, 255), Ink);
    painter.FillGradient(CRect(115, 170, 215, 220), RGB(255, 255, 255), Ink, FALSE, 20, 10);
    // The angles are 30, 120, 210 and 300 degrees, one in each quadrant.
    for (int i = 0; i < 4; ++i)
        painter.FillAngleGradient(CRect(220 + i * 55, 170, 270 + i * 55, 220), Fill, Accent, 30 + i * 90);
    CZynGdiPainter::FillTwoPartGradient(&dc, 445, 170, 535, 220, Fill, RGB(80, 130, 200), Ink, Accent);
    // Odd circles pass COLORREF(-1) in place of a fill, and the small ones below pass it in place
    // of a line colour. The small ones grow from 3 to 8 pixels, since their right and bottom edges
    // gain one more pixel with each step.
    for (int i = 0; i < 6; ++i) {
        painter.DrawAntialiasedLine(545, 170 + i * 10, 620, 190 + i * 4, Ink, i);
        painter.DrawEllipse(CRect(10 + i * 40, 235, 40 + i * 40, 265), i % 2 ? COLORREF(-1) : Fill, Ink, i);
        painter.DrawEllipse(CRect(10 + i * 12, 275, 13 + i * 13, 278 + i), Accent, COLORREF(-1));
    }
    for (int width = 1; width <= 3; ++width)
        painter.DrawRoundRect(CRect(90 + width * 45, 272, 130 + width * 45, 294), CSize(10, 10), Fill, Ink, nullptr,
                              width);
    painter.DrawOpenRoundRect(CRect(275, 278, 335, 296), CSize(5, 5), Fill, Ink);
    painter.DrawArc(CRect(260, 235, 300, 275), 350, 100, FALSE, Ink);
    painter.DrawCheckMark(CRect(310, 240, 330, 260), Ink, 2);
    painter.DrawGripDots(CRect(340, 235, 440, 243), Ink, 5, nullptr, TRUE);
    painter.DrawDottedRect(CRect(340, 250, 440, 270), Ink);
    CRect edge(450, 235, 500, 270);
    painter.DrawEdge(edge, EDGE_RAISED, BF_RECT, FALSE, RGB(255, 255, 255), RGB(160, 160, 160), RGB(240, 240, 240),
                     RGB(100, 100, 100));
    // Given as position and size, this is the same box as the corners (520, 235) and (600, 275)
    // that the shadow gets.
    dc.FillSolidRect(520, 235, 80, 40, RGB(250, 250, 250));
    painter.DrawShadow(CRect(520, 235, 600, 275), 6, 100, 60);
}

void DrawTranslucent(CDC& dc)
{
    // Drawn straight to the target before the alpha context exists, so that there is something to
    // show through it.
    CZynGdiPainter(dc).FillGradient(CRect(10, 300, 630, 370), Fill, RGB(255, 255, 255), FALSE);
    CZynAlphaDC alpha(dc, CRect(20, 305, 620, 365), 0.5);
    DrawShapes(alpha);
    alpha.FillSolidRect(30, 310, 90, 50, Accent);
    // A stock font belongs to the system, so nobody has to delete it.
    CZynFontSelector font(alpha, CFont::FromHandle(HFONT(GetStockObject(DEFAULT_GUI_FONT))), Ink);
    alpha.TextOut(140, 325, u"Text through a translucent device context");
}

gallery::Page page(u"Shapes", gallery::Drawing([](HDC hDC, const RECT& client) {
                       CDC& dc = *CDC::FromHandle(hDC);
                       // The parts use fixed pixel positions in bands from top to bottom, so a
                       // shape that is moved can run into the next band. The translucent part
                       // comes last because it blends with what is already there.
                       dc.FillSolidRect(&client, RGB(255, 255, 255));
                       DrawPens(dc);
                       DrawShapes(dc);
                       DrawPainted(dc);
                       DrawTranslucent(dc);
                   }),
                   640, 380);

}
