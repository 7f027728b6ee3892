// The library's own pictures in several sizes, on light and dark.

#include "drawing/ZynImageStrip.h"
#include "gallery/Gallery.h"
#include "resources/drawing/Ids.h"
#include "resources/grid/Ids.h"
#include "theme/ZynVisualManager.h"

namespace
{

struct Source {
    UINT id;
    CSize size; // at 96 DPI
};

// Sizes are those of a single picture in the strip, not of the whole strip; a resource may hold
// several pictures side by side.
const Source Sources[]{
    {IDR_STANDARD_ICONS, {16, 16}}, {IDR_LINK, {16, 16}},          {IDR_TOOL, {16, 16}},       {IDR_USER, {16, 16}},
    {IDR_SEARCH, {16, 16}},         {IDR_SWITCH_ON, {34, 14}},     {IDR_SWITCH_OFF, {34, 14}}, {IDR_BADGE, {15, 15}},
    {IDR_ROUNDED_FRAME, {15, 15}},  {IDR_RIBBON_GLYPHS, {16, 16}},
};

// Draws each source at four scales, first on a light band and then on a dark one. The position x
// carries on across sources, so one row holds the pictures of all strips at one scale.
void DrawPictures(HDC handle, const RECT& client)
{
    CDC& dc = *CDC::FromHandle(handle);
    dc.FillSolidRect(&client, RGB(255, 255, 255));
    int y = 0;
    for (bool isDark : {false, true}) {
        dc.FillSolidRect(CRect(0, y, client.right, y + 250), isDark ? RGB(40, 40, 40) : RGB(245, 245, 245));
        for (double scale : {1.0, 1.5, 2.0, 4.0}) {
            int x = 8;
            for (const Source& source : Sources) {
                CZynImageStrip strip;
                // The cell size is set before loading, since the count and the drawing go by it. A
                // switch of 34 by 14 at scale 1.5 becomes 51 by 21.
                strip.m_sizeImage = CSize(int(source.size.cx * scale), int(source.size.cy * scale));
                strip.Load(source.id);
                if (isDark)
                    strip.InvertLightness();
                for (int i = 0; i < strip.GetCount(); ++i) {
                    strip.DrawEx(&dc, CRect(CPoint(x, y + 8), strip.m_sizeImage), i);
                    x += strip.m_sizeImage.cx + 8;
                }
            }
            // Rows advance by the height of a 16 pixel picture at this scale plus 12: 28, 36, 44
            // and 76, together 184.
            y += int(16 * scale) + 12;
        }
        // Brings one pass to 238, so the dark band begins there and paints over the last 12 pixels
        // of the 250 high light band.
        y += 54;
    }
}

void DrawSigns(HDC handle, const RECT& client)
{
    CDC& dc = *CDC::FromHandle(handle);
    dc.FillSolidRect(&client, RGB(245, 245, 245));
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    int y = 10;
    // Badges grow from 13 to 36 pixels, with numbers of one, two and three digits and the largest
    // int, to show how the text fits or is shortened.
    for (int side : {13, 18, 26, 36}) {
        int x = 10;
        for (int number : {1, 4, 7, 9, 10, 25, 99, 100, INT_MAX}) {
            theme->DrawBadge(&dc, CRect(CPoint(x, y), CSize(side, side)), number, 0xFF000000);
            x += side + 6;
        }
        // One more badge with a bright yellow colour, to show the digit on a light ground.
        theme->DrawBadge(&dc, CRect(CPoint(x, y), CSize(side, side)), 5, RGB(255, 220, 0));
        y += side + 8;
    }
    for (int height : {14, 28}) {
        int x = 10;
        for (bool isOn : {true, false})
            for (int state = 0; state < 3; ++state) {
                // State 0 is the plain switch, 1 sets the first flag after isOn, and 2 clears the
                // last one. The width keeps the 34 to 14 ratio: 34 at height 14, 68 at height 28.
                theme->DrawToggleSwitchDefault(&dc, CRect(CPoint(x, y), CSize(height * 34 / 14, height)), isOn,
                                               state == 1, FALSE, state != 2);
                x += height * 34 / 14 + 6;
            }
        y += height + 8;
    }
}

void DrawCursors(HDC handle, const RECT& client)
{
    CDC& dc = *CDC::FromHandle(handle);
    dc.FillSolidRect(&client, RGB(245, 245, 245));
    dc.FillSolidRect(0, 0, client.right / 2, client.bottom, RGB(40, 40, 40));
    // The same cursors are drawn once from the left edge and once from the middle, so each appears
    // on dark and on light.
    for (int left : {0, int(client.right / 2)}) {
        int x = left + 8;
        for (UINT id : {IDC_SIZE_HORZ, IDC_SIZE_VERT, IDC_TAB_INSIDE, IDC_TAB_OUTSIDE, IDC_EDITOR_MARGIN, IDC_MAGNIFY,
                        IDC_GRID_REMOVE_COLUMN}) {
            for (int size : {32, 48}) {
                // Loaded at the exact size asked for and without LR_SHARED, so each handle belongs
                // to this loop and has to be destroyed after drawing.
                auto cursor = HCURSOR(::LoadImageW(AfxFindResourceHandle(MAKEINTRESOURCEW(id), RT_GROUP_CURSOR),
                                                   MAKEINTRESOURCEW(id), IMAGE_CURSOR, size, size, 0));
                ::DrawIconEx(dc, x, size == 32 ? 8 : 48, cursor, size, size, 0, nullptr, DI_NORMAL);
                ::DestroyCursor(cursor);
            }
            // Leaves 4 pixels beside the 48 pixel cursor. Seven steps of 52 after the margin of 8
            // make 372, half the page's width of 744.
            x += 52;
        }
    }
}

const gallery::Page cursors(u"Cursors", gallery::Drawing(DrawCursors), 744, 104);
void DrawExplorer(HDC handle, const RECT& client)
{
    CDC& dc = *CDC::FromHandle(handle);
    dc.FillSolidRect(&client, RGB(245, 245, 245));
    int y = 8;
    for (int scale : {1, 2}) {
        for (const Source& source : {Source{IDR_EXPLORER_BUTTONS, {25, 25}}, Source{IDR_EXPLORER_HISTORY, {76, 29}},
                                     Source{IDR_EXPLORER_GLYPHS, {16, 16}}}) {
            CZynImageStrip strip;
            strip.m_sizeImage = CSize(source.size.cx * scale, source.size.cy * scale);
            strip.Load(source.id);
            for (int i = 0; i < strip.GetCount(); ++i)
                strip.DrawEx(&dc, CRect(CPoint(8 + i * (strip.m_sizeImage.cx + 4), y), strip.m_sizeImage), i);
            // Strips lie one per row, as their cells differ in height. Starting at 8, the rows add
            // 88 at scale 1 and 158 at scale 2, which ends at 254 within the page's 260.
            y += strip.m_sizeImage.cy + 6;
        }
    }
}

const gallery::Page explorer(u"Explorer", gallery::Drawing(DrawExplorer), 1320, 260);
const gallery::Page signs(u"Signs", gallery::Drawing(DrawSigns), 480, 220);
const gallery::Page page(u"Pictures", gallery::Drawing(DrawPictures), 1500, 500);

}
