/*
 * Turns control points into sampled curves, and three such curves into a colour table of four
 * bytes an entry. Points are kept sorted by x, which the drawing of the pieces between them relies
 * on. The range has to be set before the points, since setting it removes them, and later changes
 * to the points reach the table when BuildTable is run again.
 */
#include "drawing/ZynColorCurves.h"

#include <algorithm>
#include <cmath>

void CZynToneCurve::SetRange(double minX, double maxX, double step)
{
    this->dMinX = minX;
    this->dMaxX = maxX;
    this->dStep = step;
    m_points.clear();
}

void CZynToneCurve::AddPoint(double x, double y)
{
    auto at = std::find_if(m_points.begin(), m_points.end(), [x](const Point& point) { return point.x >= x; });
    if (at != m_points.end() && at->x == x)
        at->y = y;
    else
        m_points.insert(at, {x, y});
}

int CZynToneCurve::Evaluate(std::vector<double>& values) const
{
    values.clear();
    constexpr double Most = 1 << 20; // a range read from a file may be anything
    double length = std::abs((dMaxX - dMinX) / dStep);
    // A step of 0 makes length infinite or NaN. Written this way round, the test turns both away,
    // and values stays empty.
    if (m_points.empty() || !(length >= 1 && length < Most))
        return 0;
    int last = int(length);
    values.resize(size_t(last) + 1);
    auto sampleOf = [&](double x) { return int(std::min(std::abs((x - dMinX) / dStep), double(last))); };

    if (m_points.front().x > dMinX)
        std::fill_n(values.begin(), sampleOf(m_points.front().x) + 1, m_points.front().y);
    if (m_points.back().x < dMaxX)
        std::fill(values.begin() + sampleOf(m_points.back().x), values.end(), m_points.back().y);
    // From right to left, so where two pieces share a sample the left one has the last word. With
    // dMinX 0 and step 1, a piece from (10, 0) to (14, 100) gives the samples 10 to 14 the values
    // 0, 25, 50, 75 and 100.
    for (size_t i = m_points.size() - 1; i > 0; --i) {
        const Point &left = m_points[i - 1], &right = m_points[i];
        int from = sampleOf(left.x), to = sampleOf(right.x);
        // Points that fall on neighbouring samples are drawn too, or the samples between two such pairs stay empty.
        for (int j = 0; j <= to - from; ++j) {
            double value = to == from ? right.y : left.y + j * (right.y - left.y) / (to - from);
            values[size_t(from + j)] = std::clamp(value, dMinY, dMaxY);
        }
    }
    return int(m_points.size());
}

void CZynToneCurve::Serialize(CArchive& archive)
{
    if (archive.IsStoring()) {
        archive.WriteCount(m_points.size());
        archive.Write(m_points.data(), UINT(m_points.size() * sizeof(Point)));
        return;
    }
    size_t count = size_t(archive.ReadCount());
    m_points.clear();
    for (size_t i = 0; i < count; ++i) { // one by one: the count may be wrong, and then the data end first
        Point point;
        if (archive.Read(&point, sizeof point) != sizeof point)
            AfxThrowArchiveException(CArchiveException::endOfFile);
        m_points.push_back(point);
    }
}

CZynColorCurves::CZynColorCurves(int count) : nCount(std::clamp(count, 0, 256))
{
    // With 256 entries the range 0 to 255 gives 256 samples, one for each entry.
    for (CZynToneCurve* curve : {&red, &green, &blue})
        curve->SetRange(0, this->nCount - 1, 1);
}

void CZynColorCurves::BuildTable()
{
    if (nCount == 0)
        return;
    pTable.assign(size_t(nCount) * 4, 0);
    const CZynToneCurve* curves[] = {&blue, &green, &red};
    std::vector<double> values;
    for (size_t channel = 0; channel < 3; ++channel) {
        // A curve without points leaves values empty, and its channel then keeps the zeros from
        // assign.
        curves[channel]->Evaluate(values);
        for (size_t i = 0; i < values.size() && i < size_t(nCount); ++i)
            pTable[i * 4 + channel] = BYTE(std::clamp(values[i], 0.0, 255.0));
    }
}
