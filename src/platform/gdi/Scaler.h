#pragma once
// Pictures in another size, row by row.

#include <vector>

#include "platform/base/Types.h"
#include "platform/gdi/Rows.h"

namespace platform
{

struct PixelSource {
    const rows::Pixel* Row(int y) const { return base + y * stride; }

    const rows::Pixel* base = nullptr; // the pixel at (0, 0)
    std::ptrdiff_t stride = 0;
};

enum class Scaling {
    Nearest,
    Smooth, // averages what shrinks, blends between neighbours what grows
};

// Fits the rectangle `from` into width x height pixels. Asked for are the rows of a part of the result only.
class Scaler
{
public:
    struct Axis {
        int size;   // of the source
        int length; // of the result
        bool mirror;
        int begin, end; // the part of the result
    };

    Scaler(const PixelSource& source, POINT corner, const Axis& columns, const Axis& rows, Scaling scaling);

    // Row y of the result, from columns.begin on. Quickest when asked for in order.
    void Row(int y, rows::Pixel* pixels);

private:
    struct Shares {
        Shares(const Axis& axis, Scaling scaling);

        std::vector<rows::Share> items;     // one for each pixel of the result
        std::vector<std::uint16_t> weights; // 256 in all for each
        bool isPlain = true;                // each takes one pixel
        bool isCopy = false;                // each takes its own
    };

    void Across(const rows::Pixel* from, rows::Pixel* to) const;
    const rows::Pixel* AcrossRow(int sourceRow);
    const rows::Pixel* SourceRow(int y) const { return m_source.Row(m_corner.y + y) + m_corner.x; }

    PixelSource m_source;
    POINT m_corner;
    int m_sourceWidth;
    int m_firstRow;
    Shares m_columns;
    Shares m_rows;
    std::vector<std::uint16_t> m_wideWeights; // of the columns, once for each channel
    std::vector<rows::Pixel> m_joined;
    std::vector<rows::Pixel> m_across[2]; // two source rows in their new width
    int m_acrossRow[2]{-1, -1};
};

}
