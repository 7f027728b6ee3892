// All glyphs with their numbers, in the sizes of the usual resolutions, on light and dark.

#include "core/ZynCommonTools.h"
#include "drawing/ZynGlyphImages.h"
#include "drawing/ZynSelectors.h"
#include "gallery/Gallery.h"

namespace
{

void DrawGlyphs(HDC handle, const RECT& client)
{
    CDC& dc = *CDC::FromHandle(handle);
    constexpr int Count = 58, Columns = 15, Cell = 42;
    const int sizes[]{9, 11, 14, 18};
    dc.FillSolidRect(&client, RGB(255, 255, 255));
    CZynFontSelector font(dc);
    int y = 0;
    for (int size : sizes) {
        const bool isDark = size == 11 || size == 18;
        const int height = (Count + Columns - 1) / Columns * (size + 16) + 6;
        const COLORREF back = isDark ? RGB(40, 40, 40) : RGB(245, 245, 245);
        dc.FillSolidRect(CRect(0, y, client.right, y + height), back);
        dc.SetTextColor(isDark ? RGB(130, 130, 130) : RGB(150, 150, 150));
        for (int i = 0; i < Count; ++i) {
            const CRect cell(CPoint(4 + i % Columns * Cell, y + 4 + i / Columns * (size + 16)), CSize(Cell, size + 12));
            CString number;
            number.Format(u"%d", i);
            dc.DrawText(number, CRect(cell.left, cell.top, cell.left + 16, cell.bottom),
                        DT_RIGHT | DT_VCENTER | DT_SINGLELINE);
            CZynGlyphImages::Draw(&dc, i, CPoint(cell.left + 20, cell.top + 6),
                                  CZynGlyphImages::VariantForBackground(back), CSize(size, size));
        }
        y += height;
    }
}

const gallery::Page page(u"Glyphs", gallery::Drawing(DrawGlyphs), 640, 500);

}
