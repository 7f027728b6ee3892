#pragma once
// Path data: one letter for each command, then its numbers.

#include "svg/ZynSVGPath.h"

class CZynSVGPathReader
{
public:
    CZynSVGPathReader(svg::Text data, CZynSVGPath::Figures& figures, CStringArray* messages)
        : m_words(svg::SplitNumbers(data)), m_figures(figures), m_messages(messages)
    {
    }

    // What was read before a mistake stays.
    void Read();

    // Where markers stand; of use once everything is read.
    CZynSVGBase::MarkerPlace GetStartPlace() const;
    CZynSVGBase::MarkerPlace GetEndPlace() const;

private:
    void Run(char16_t letter);
    void Move();
    void ReadLines();
    void ReadAxis(bool isHorizontal);
    void ReadCurves(bool isSmooth);
    void ReadQuadratics(bool isSmooth);
    void ReadArcs();
    void Close();
    void ReadBearing();

    bool ReadNumber(double& value) { return svg::ReadNextNumber(m_words, m_next, value); }
    bool ReadFlag(bool& flag);
    bool ReadPoint(CZynPoint& point);
    void ReportMissing(int value);
    void BeginFigure(CZynPoint start);
    CZynComplexGeometry& GetFigure(); // ready for a segment
    void GoTo(const CZynPoint& point, const CZynPoint& before, const CZynPoint& reflected);

    svg::Words m_words;
    size_t m_next = 0;
    CZynSVGPath::Figures& m_figures;
    CStringArray* m_messages;

    char16_t m_command = 0;
    bool m_isRelative = false;
    double m_bearing = 0; // turns horizontal and vertical lines
    CZynPoint m_current;
    CZynPoint m_reflected; // the control point that smooth curves mirror
    // For markers: the first point, where the path goes from there, and where the last segment came from.
    std::optional<CZynPoint> m_first;
    std::optional<CZynPoint> m_firstAim;
    CZynPoint m_lastFrom;
    CZynPoint m_last;
};
