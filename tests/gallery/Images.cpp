// Image strips of every kind in every state; skins and soft shadows at several resolutions.

#include "drawing/ZynControlRenderer.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynSelectors.h"
#include "gallery/Gallery.h"
#include "resources/drawing/Ids.h"
#include "svg/ZynSVGImage.h"

namespace
{

constexpr COLORREF Magenta = RGB(255, 0, 255);
// The order is a contract: DrawStates tests these positions by number, and DrawImages writes the
// names as captions, 78 pixels apart like the columns beneath them.
constexpr LPCTSTR States[]{u"normal", u"disabled", u"inactive", u"half",       u"grey",
                           u"shadow", u"checked",  u"mixed",    u"one colour", u"inverted"};

// The same images with alpha, or without on a ground of the key colour.
void LoadBitmaps(CZynImageStrip& strip, bool isKeyed, CSize size)
{
    CZynImageStrip pictures;
    pictures.m_sizeImage = size;
    pictures.Load(IDR_STANDARD_ICONS);
    strip.m_sizeImage = size;
    for (int i = 0; i < pictures.GetCount(); ++i) {
        CZynBitmapRef image(pictures.ExtractBitmap(i));
        if (isKeyed) {
            // 24 bits leave no room for alpha, so what is transparent has to be told by a colour.
            CZynBitmapRef plain(CZynGdiPainter::CreateDIB24(size));
            {
                // The block ends both DCs before the bitmap is handed on, as GDI doesn't let a
                // bitmap be selected into two DCs at once.
                CZynBitmapDC from(image), to(plain);
                // The ground is the grey of the page, so half transparent edges blend to what they
                // would be there.
                to.FillSolidRect(CRect(CPoint(0, 0), size), RGB(245, 245, 245));
                ::AlphaBlend(to, 0, 0, size.cx, size.cy, from, 0, 0, size.cx, size.cy,
                             {AC_SRC_OVER, 0, 255, AC_SRC_ALPHA});
                // Pixels that still have exactly the ground colour become the key; blended edge
                // pixels keep their colour and get no magenta fringe.
                for (int y = 0; y < size.cy; ++y)
                    for (int x = 0; x < size.cx; ++x)
                        if (to.GetPixel(x, y) == RGB(245, 245, 245))
                            to.SetPixel(x, y, Magenta);
            }
            image = plain;
        }
        strip.AddImage(image);
    }
    if (isKeyed)
        strip.m_clrTransparent = Magenta;
}

// Draws images 3 to 5 of the strip once per state, from left to right. At size 20 the three take 2
// * 24 + 20 = 68 pixels, which fits the column step of 78.
void DrawStates(CDC& dc, CZynImageStrip& strip, int x, int y)
{
    // The switch is static and so shared by all strips; it is turned off again at the end, or
    // later drawing would have it too.
    CZynImageStrip::m_bAlwaysShadows = TRUE;
    for (int state = 0; state < int(std::size(States)); ++state) {
        CZynImageDrawState ds;
        // Grey is asked for before PrepareDraw, while the other states are arguments of Draw.
        ds.m_bGray = state == 4;
        if (!strip.PrepareDraw(ds, CSize(0, 0), TRUE))
            continue;
        for (int i = 0; i < 3; ++i)
            strip.Draw(&dc, x + i * (strip.m_sizeImage.cx + 4), y, i + 3, state == 6, state == 1, state == 7,
                       state == 5, state == 2, state == 3 ? 128 : 255, FALSE,
                       state == 8   ? 1
                       : state == 9 ? 2
                                    : 0);
        strip.EndDraw(ds);
        x += 78;
    }
    CZynImageStrip::m_bAlwaysShadows = FALSE;
}

void DrawSkins(CDC& dc, int y)
{
    // Normal, hot and pressed, one below the other.
    static const char svg[] =
        "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 12 36' width='12' height='36'>"
        "<rect x='.5' y='.5' width='11' height='11' rx='3' fill='#FDFDFD' stroke='#C8C6C4'/>"
        "<rect x='.5' y='12.5' width='11' height='11' rx='3' fill='#E5F1FB' stroke='#0078D4'/>"
        "<rect x='.5' y='24.5' width='11' height='11' rx='3' fill='#CCE4F7' stroke='#005A9E'/></svg>";
    CZynSVGImage picture;
    // Without the terminating zero, which is not part of the text.
    picture.LoadFromBuffer(svg, sizeof svg - 1);
    int x = 10;
    for (double scale : {1.0, 1.5, 2.0}) {
        // From a vector picture skins are made at the size that is needed, from a bitmap they are scaled.
        const int cell = int(12 * scale), corner = int(4 * scale);
        // At scale 1.5 a cell is 18 and the corner 6, so the sharp sheet is 18 x 54; the plain one
        // is exported at scale 1.
        CZynBitmapRef sharp(picture.ExportToBitmapAtSize(CSize(cell, 3 * cell))), plain(picture.ExportToBitmap(1));
        CZynControlRenderer fromVector, fromBitmap;
        fromVector.Create(
            CZynRendererSpec(sharp, CLR_DEFAULT, CRect(0, 0, cell, cell), CRect(corner, corner, corner, corner)));
        // Cell and corners are in pixels of the unscaled bitmap, since Scale comes afterwards.
        fromBitmap.Create(CZynRendererSpec(plain, CLR_DEFAULT, CRect(0, 0, 12, 12), CRect(4, 4, 4, 4)));
        fromBitmap.Scale(scale);
        const int width = int(60 * scale), height = int(22 * scale);
        for (int state = 0; state < 3; ++state) {
            const CRect rect(CPoint(x + state * (width + 8), y), CSize(width, height));
            // The shadow goes first so that the skin is painted over it.
            CZynGdiPainter(dc).DrawShadow(rect, int(4 * scale), 100, 75);
            fromVector.Draw(&dc, rect, UINT(state));
            fromBitmap.Draw(&dc, rect + CPoint(0, height + 10), UINT(state));
        }
        // At scale 1 this is 3 * 68 + 12 = 216, so the next group starts at 226.
        x += 3 * (width + 8) + 12;
    }
}

void DrawImages(HDC handle, const RECT& client)
{
    CDC& dc = *CDC::FromHandle(handle);
    dc.FillSolidRect(&client, RGB(245, 245, 245));
    CZynFontSelector font(dc);
    for (int i = 0; i < int(std::size(States)); ++i)
        dc.TextOut(10 + i * 78, 6, States[i]);
    int y = 28;
    for (int size : {16, 20}) {
        // Kind 0 loads the strip straight from the resource, 1 adds single bitmaps with alpha, 2
        // adds them with the key colour.
        for (int kind = 0; kind < 3; ++kind) {
            CZynImageStrip strip;
            if (kind == 0) {
                strip.m_sizeImage = CSize(size, size);
                strip.Load(IDR_STANDARD_ICONS);
            } else {
                LoadBitmaps(strip, kind == 2, CSize(size, size));
            }
            DrawStates(dc, strip, 10, y);
            y += size + 8;
        }
    }
    DrawSkins(dc, y + 10);
}

const gallery::Page page(u"Images", gallery::Drawing(DrawImages), 1010, 320);

}
