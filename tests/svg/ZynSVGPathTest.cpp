/*
 * Reads path data through the path reader and turns the resulting figures back into a short text,
 * which is compared with the expected one. The same wrapper keeps the reader's messages and the
 * places of the start and end markers, so mistakes and marker angles are checked on the same
 * reading. Everything happens in the wrapper's constructor, and a test only looks at the results.
 */
#include <cmath>

#include <gtest/gtest.h>

#include "svg/ZynSVGPathReader.h"

namespace
{

struct Path {
    CZynSVGPath::Figures figures;
    CStringArray messages;
    CZynSVGBase::MarkerPlace start, end;

    explicit Path(svg::Text data)
    {
        CZynSVGPathReader reader(data, figures, &messages);
        // The reader fills figures and messages, which it was given above. The marker places are
        // fetched after it because they depend on the path just read.
        reader.Read();
        start = reader.GetStartPlace();
        end = reader.GetEndPlace();
    }

    // "0,0 L10,0 z" for each figure.
    std::string ToString() const
    {
        std::string all;
        auto point = [&](const CZynPoint& p) {
            char text[64];
            // Rounding to hundredths hides small float errors. Adding 0.0 turns a negative zero
            // into a plain one, which would otherwise print as "-0".
            std::snprintf(text, sizeof text, "%g,%g ", std::round(p.x * 100) / 100 + 0.0,
                          std::round(p.y * 100) / 100 + 0.0);
            all += text;
        };
        for (const auto& figure : figures) {
            if (figure->GetSegments().empty())
                continue;
            point(figure->GetStart());
            for (const auto& segment : figure->GetSegments()) {
                if (auto* curve = dynamic_cast<CZynBezierSegment*>(segment.get())) {
                    all += "C";
                    point(curve->m_control1);
                    point(curve->m_control2);
                } else if (auto* arc = dynamic_cast<CZynArcSegment*>(segment.get())) {
                    all += arc->m_isLargeArc ? "A1" : "A0";
                    // The two digits are the large-arc and clockwise flags. Radii aren't printed,
                    // so a wrong radius wouldn't show in these cases.
                    all += arc->m_isClockwise ? "1 " : "0 ";
                } else {
                    all += "L";
                }
                point(segment->m_point);
            }
            if (figure->IsClosed())
                all += "z ";
        }
        return all;
    }
};

}

TEST(ZynSVGPathTest, Commands)
{
    // Quadratic curves come out as cubic ones with controls two thirds of the way to the quadratic
    // control: Q3 3 6 0 from 0,0 gives 2,2 and 4,2. T mirrors 3,3 about 6,0 to 9,-3, which gives
    // 8,-2 and 10,-2. S after a line has nothing to mirror and starts with the current point.
    const struct {
        svg::Text data;
        std::string figures;
    } cases[] = {
        {u"M10 10 20 20 30 10", "10,10 L20,20 L30,10 "},
        {u"m10 10 20 20", "10,10 L30,30 "},
        {u"M0 0L10 10M20 20L30 30", "0,0 L10,10 20,20 L30,30 "},
        {u"M1 1H5V7h-1v-2", "1,1 L5,1 L5,7 L4,7 L4,5 "},
        {u"M0 0C1 2 3 4 5 6s1 1 5 5", "0,0 C1,2 3,4 5,6 C7,8 6,7 10,11 "},
        {u"M0 0L3 0S4 4 6 0", "0,0 L3,0 C3,0 4,4 6,0 "},
        {u"M0 0Q3 3 6 0T12 0", "0,0 C2,2 4,2 6,0 C8,-2 10,-2 12,0 "},
        {u"M0 0A5 5 0 0 1 10 0", "0,0 A01 10,0 "},
        {u"M0 0a5 5 0 0110 0", "0,0 A01 10,0 "}, // flags need no blanks
        {u"M0 0a5 5 0 10.5.5z", "0,0 A10 0.5,0.5 z "},
        {u"M0 0A0 5 0 0 1 10 0", "0,0 L10,0 "},
        {u"M0 0L10 0L10 10ZL20 20", "0,0 L10,0 L10,10 z 0,0 L20,20 "}, // goes on from the start
        {u"M5 5l1 0l0 1zm1 1l1 1", "5,5 L6,5 L6,6 z 6,6 L7,7 "},
        {u"M0 0H10B90H20", "0,0 L10,0 L10,10 "},
        {u"M-1-1L5 5", "-1,-1 L5,5 "},
        {u"L5 5", ""},
        {u"", ""},
    };
    for (const auto& [data, figures] : cases)
        EXPECT_EQ(Path(data).ToString(), figures) << platform::ToUtf8(data);
}

TEST(ZynSVGPathTest, MistakesAreToldAndTheRestStays)
{
    // The second curve has only two of its three points, so it is dropped whole while the first
    // one stays.
    Path missing(u"M0 0C1 2 3 4 5 6 7 8 9 10");
    ASSERT_EQ(missing.messages.GetSize(), 1);
    EXPECT_EQ(missing.messages[0], u"CZynSVGPath::ReadPathAttribute[14]: 'C' - cannot read point 3");
    EXPECT_EQ(missing.ToString(), "0,0 C1,2 3,4 5,6 ");

    Path unknown(u"M0 0X5L1 1");
    ASSERT_EQ(unknown.messages.GetSize(), 1);
    EXPECT_EQ(unknown.messages[0], u"CZynSVGImage: Unsupported command: X");
    EXPECT_EQ(unknown.ToString(), "0,0 L1,1 ");
}

TEST(ZynSVGPathTest, MarkersFollowThePath)
{
    Path there(u"M0 0L10 0L0 0");
    EXPECT_EQ(there.start.angle, 0);
    // The last line runs back to the left, and its angle is given as -180, not 180.
    EXPECT_EQ(there.end.angle, -180);
    Path closed(u"M5 5L5 15Z");
    EXPECT_EQ(closed.start.point, CZynPoint(5, 5));
    // Closing the path doesn't move the end marker back to the start: it stays at 5,15 with the
    // angle of the drawn line, where 90 points down.
    EXPECT_EQ(closed.end.point, CZynPoint(5, 15));
    EXPECT_EQ(closed.end.angle, 90);
}
