/*
 * Resamples a picture across its columns and down its rows, from shares worked out once in the
 * constructor. Row looks up the share of its line, then takes one source row, blends two that
 * already have the new width, or joins several at the old width and narrows the sum. Only a
 * pointer to the source is kept, so its pixels must stay valid while rows are asked for.
 */
#include "platform/gdi/Scaler.h"

#include <algorithm>
#include <cstring>

namespace platform
{

Scaler::Shares::Shares(const Axis& axis, Scaling scaling)
{
    std::int64_t size = axis.size, length = axis.length;
    isCopy = size == length && !axis.mirror;
    isPlain = scaling == Scaling::Nearest || size == length;
    items.reserve(size_t(axis.end - axis.begin));
    for (int place = axis.begin; place < axis.end; ++place) {
        std::int64_t i = axis.mirror ? length - 1 - place : place;
        rows::Share share{0, 1, int(weights.size())};
        if (isPlain) {
            share.first = int((2 * i + 1) * size / (2 * length));
            share.weights = 0;
        } else if (size > length) {
            // The part of the source that this pixel covers, in units of 1 / length.
            std::int64_t begin = i * size, end = begin + size;
            share.first = int(begin / length);
            share.count = int((end + length - 1) / length) - share.first;
            std::int64_t given = 0;
            for (int k = 1; k <= share.count; ++k) {
                // Rounding the running total instead of each weight makes the sum exactly 256.
                // With five pixels shrunk to two, the first result covers 2, 4 and 5 units; the
                // totals are 102, 205 and 256, the weights 102, 103 and 51.
                std::int64_t covered = std::min((share.first + k) * length, end) - begin;
                std::int64_t sum = (covered * 512 + size) / (2 * size);
                weights.push_back(std::uint16_t(sum - given));
                given = sum;
            }
        } else if (size > 1) {
            // Between the centres of two source pixels; the outermost ones reach to the edge.
            std::int64_t position =
                std::clamp(((2 * i + 1) * size - length) * 128 / length, std::int64_t(0), (size - 1) * 256);
            // position counts 1/256 pixels from the centre of the first source pixel. Two pixels
            // grown to four give 0, 64, 192 and 256; the last keeps first at 0 with weights 0 and
            // 256, so first + 1 stays inside the source.
            share.first = int(std::min(position / 256, size - 2));
            share.count = 2;
            std::int64_t second = position - std::int64_t(share.first) * 256;
            weights.push_back(std::uint16_t(256 - second));
            weights.push_back(std::uint16_t(second));
        } else {
            weights.push_back(256);
        }
        items.push_back(share);
    }
}

Scaler::Scaler(const PixelSource& source, POINT corner, const Axis& columns, const Axis& rows, Scaling scaling)
    : m_source(source), m_corner(corner), m_sourceWidth(columns.size), m_firstRow(rows.begin),
      m_columns(columns, scaling), m_rows(rows, scaling)
{
    for (std::uint16_t weight : m_columns.weights)
        m_wideWeights.insert(m_wideWeights.end(), 4, weight);
    m_wideWeights.resize(m_wideWeights.size() + 4);
    for (auto& row : m_across)
        row.resize(m_columns.items.size());
}

void Scaler::Across(const rows::Pixel* from, rows::Pixel* to) const
{
    int count = int(m_columns.items.size());
    if (m_columns.isCopy)
        std::memcpy(to, from + m_columns.items[0].first, size_t(count) * sizeof(rows::Pixel));
    else if (m_columns.isPlain)
        rows::Pick(to, from, m_columns.items.data(), count);
    else
        rows::Join(to, from, m_columns.items.data(), count, m_wideWeights.data());
}

// The two rows used last are kept: growing pictures need each of them many times.
const rows::Pixel* Scaler::AcrossRow(int sourceRow)
{
    if (m_columns.isCopy)
        return SourceRow(sourceRow) + m_columns.items[0].first;
    // Neighbouring rows fall into different slots, so Row can hold the upper one while the lower
    // is fetched.
    int slot = sourceRow % 2;
    if (m_acrossRow[slot] != sourceRow) {
        Across(SourceRow(sourceRow), m_across[slot].data());
        m_acrossRow[slot] = sourceRow;
    }
    return m_across[slot].data();
}

void Scaler::Row(int y, rows::Pixel* pixels)
{
    const rows::Share& share = m_rows.items[size_t(y - m_firstRow)];
    const std::uint16_t* weights = m_rows.weights.data() + share.weights;
    int width = int(m_columns.items.size());
    if (share.count == 1 || (share.count == 2 && weights[1] == 0)) {
        std::memcpy(pixels, AcrossRow(share.first), size_t(width) * sizeof(rows::Pixel));
        return;
    }
    if (share.count == 2) {
        const rows::Pixel* upper = AcrossRow(share.first);
        rows::Between(pixels, upper, AcrossRow(share.first + 1), width, weights[1]);
        return;
    }
    // Joining at the source width first takes one pass across for the whole share, not one for
    // each source row.
    m_joined.resize(size_t(m_sourceWidth));
    rows::JoinRows(m_joined.data(), SourceRow(share.first), m_source.stride, share.count, m_sourceWidth, weights);
    Across(m_joined.data(), pixels);
}

}
