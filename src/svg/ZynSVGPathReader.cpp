/*
 * Walks through the words of path data and turns commands into segments of figures, which the
 * caller owns. Read takes a letter and Run picks the method for it. These methods share m_next,
 * the next word, and the pen in m_current; GoTo moves the pen after a segment and keeps what
 * smooth curves and markers need. The two places for markers are to be asked for after Read.
 */
#include "svg/ZynSVGPathReader.h"

#include <cmath>
#include <numbers>

#include "svg/ZynSVGShapes.h"

void CZynSVGPathReader::Read()
{
    while (m_next < m_words.size()) {
        const svg::Text word = m_words[m_next];
        if (word.size() != 1 || !svg::IsLetter(word[0])) {
            const size_t before = m_next;
            ReadLines(); // numbers after a command's own go on as lines
            // Goes on by at least one word, so that one which is neither a command nor a number
            // can't hold up the loop for good.
            m_next = std::max(m_next, before + 1);
            continue;
        }
        ++m_next;
        m_isRelative = word[0] >= u'a';
        m_command = word[0];
        // Run knows capitals only; m_command keeps the letter as written, for messages.
        Run(m_isRelative ? char16_t(word[0] - u'a' + u'A') : word[0]);
    }
}

void CZynSVGPathReader::Run(char16_t letter)
{
    switch (letter) {
    case u'M': return Move();
    case u'L': return ReadLines();
    case u'H': return ReadAxis(true);
    case u'V': return ReadAxis(false);
    case u'C': return ReadCurves(false);
    case u'S': return ReadCurves(true);
    case u'Q': return ReadQuadratics(false);
    case u'T': return ReadQuadratics(true);
    case u'A': return ReadArcs();
    case u'Z': return Close();
    case u'B': return ReadBearing();
    }
    if (m_messages) {
        CString message;
        message.Format(u"CZynSVGImage: Unsupported command: %c", m_command);
        m_messages->Add(message);
    }
}

// --- Numbers

// Flags may stand without a blank behind them.
bool CZynSVGPathReader::ReadFlag(bool& flag)
{
    if (m_next >= m_words.size())
        return false;
    svg::Text& word = m_words[m_next];
    if (word[0] != u'0' && word[0] != u'1') {
        double value;
        if (!ReadNumber(value))
            return false;
        flag = value != 0;
        return true;
    }
    flag = word[0] == u'1';
    // Only the digit is taken off, and the rest of the word is read next: "0110" gives the flags 0
    // and 1 and leaves "10" as the x of the end.
    word.remove_prefix(1);
    if (word.empty())
        ++m_next;
    return true;
}

bool CZynSVGPathReader::ReadPoint(CZynPoint& point)
{
    // Relative numbers count from the pen, so the point starts there.
    point = m_current;
    return svg::ReadPoint(m_words, m_next, point, m_isRelative);
}

void CZynSVGPathReader::ReportMissing(int value)
{
    if (!m_messages)
        return;
    CString message;
    message.Format(u"CZynSVGPath::ReadPathAttribute[%d]: '%c' - cannot read point %d", int(m_next), m_command, value);
    m_messages->Add(message);
}

// --- Segments

void CZynSVGPathReader::BeginFigure(CZynPoint start)
{
    // What means "no start yet" is also a point. Depth, which nothing here looks at, tells them apart.
    if (start == CZynComplexGeometry::UnsetStart())
        start.z = 1;
    m_figures.push_back(std::make_unique<CZynComplexGeometry>(start, FALSE));
}

// A segment after a closed figure begins a new one where that one began. Without any start it is lost.
CZynComplexGeometry& CZynSVGPathReader::GetFigure()
{
    if (m_figures.empty())
        m_figures.push_back(std::make_unique<CZynComplexGeometry>(CZynComplexGeometry::UnsetStart(), FALSE));
    else if (m_figures.back()->IsClosed())
        BeginFigure(m_current);
    return *m_figures.back();
}

void CZynSVGPathReader::GoTo(const CZynPoint& point, const CZynPoint& before, const CZynPoint& reflected)
{
    if (!m_firstAim)
        m_firstAim = reflected;
    // Comes first: before may refer to m_current itself, which changes two lines below.
    m_lastFrom = before;
    m_last = point;
    m_current = point;
    // Lines and arcs pass their end, so that a smooth curve after them has nothing to mirror: its
    // first control point is the pen.
    m_reflected = reflected;
}

void CZynSVGPathReader::Move()
{
    CZynPoint point;
    if (!ReadPoint(point))
        return;
    BeginFigure(point);
    // Markers start at the first figure; later moves don't change that.
    if (!m_first)
        m_first = point;
    m_current = m_last = m_reflected = point;
}

void CZynSVGPathReader::ReadLines()
{
    for (CZynPoint point; ReadPoint(point);) {
        GetFigure().AddLine(point);
        GoTo(point, m_current, point);
    }
}

void CZynSVGPathReader::ReadAxis(bool isHorizontal)
{
    for (double value; ReadNumber(value);) {
        CZynPoint point = m_current;
        double& along = isHorizontal ? point.x : point.y;
        // The other coordinate stays the pen's. Without a bearing, "h10" goes from (5, 5) to (15,
        // 5) and "H10" to (10, 5).
        along = m_isRelative ? along + value : value;
        if (m_bearing != 0) {
            const double distance = m_reflected.DistanceTo(point);
            const double angle = m_bearing * std::numbers::pi / 180;
            point = m_reflected + CZynPoint(std::cos(angle), std::sin(angle)) * distance;
        }
        GetFigure().AddLine(point);
        GoTo(point, m_current, point);
    }
}

void CZynSVGPathReader::ReadCurves(bool isSmooth)
{
    while (true) {
        // The last control point mirrored at the pen: (8, 3) seen from (10, 0) gives (12, -3).
        // Unless the curve is smooth, it is read over.
        CZynPoint control1 = m_current * 2 - m_reflected;
        CZynPoint control2, end;
        if (!isSmooth && !ReadPoint(control1))
            return;
        // A smooth curve's numbers begin here, so having none left is the normal end; for the
        // other kind a point is missing.
        if (!ReadPoint(control2))
            return isSmooth ? void() : ReportMissing(2);
        if (!ReadPoint(end))
            return ReportMissing(isSmooth ? 2 : 3);
        GetFigure().AddBezier(control1, control2, end);
        GoTo(end, control2, control2);
    }
}

void CZynSVGPathReader::ReadQuadratics(bool isSmooth)
{
    constexpr double Share = 2.0 / 3;
    while (true) {
        CZynPoint control = m_current * 2 - m_reflected;
        CZynPoint end;
        if (!isSmooth && !ReadPoint(control))
            return;
        if (!ReadPoint(end))
            return isSmooth ? void() : ReportMissing(2);
        // A cubic curve takes the same course when its control points lie two thirds of the way to
        // the quadratic one. Along one axis, 0, 3 and 6 become 0, 2, 4 and 6.
        GetFigure().AddBezier(m_current + (control - m_current) * Share, end + (control - end) * Share, end);
        // Keeps the quadratic control point, as the next smooth curve mirrors that one, not the
        // cubic ones.
        GoTo(end, control, control);
    }
}

void CZynSVGPathReader::ReadArcs()
{
    while (true) {
        CZynPoint radii, end;
        double rotation;
        bool isLarge, isClockwise;
        // Radii are sizes, not places, so they are read without m_isRelative.
        if (!svg::ReadPoint(m_words, m_next, radii))
            return;
        if (!ReadNumber(rotation))
            return ReportMissing(2);
        if (!ReadFlag(isLarge))
            return ReportMissing(3);
        if (!ReadFlag(isClockwise))
            return ReportMissing(4);
        if (!ReadPoint(end))
            return ReportMissing(5);
        CZynComplexGeometry& figure = GetFigure();
        if (radii.x == 0 || radii.y == 0)
            figure.AddLine(end);
        else
            figure.AddArc(end, {std::abs(radii.x), std::abs(radii.y)}, isClockwise, isLarge, rotation);
        GoTo(end, m_current, end);
    }
}

void CZynSVGPathReader::Close()
{
    if (m_figures.empty())
        return;
    m_figures.back()->SetClosed(TRUE);
    const CZynPoint& start = m_figures.back()->GetStart();
    // Only x and y: the depth that BeginFigure may have set must not get into the pen.
    m_current = m_reflected = {start.x, start.y};
}

void CZynSVGPathReader::ReadBearing()
{
    double value = 0;
    const bool isRead = ReadNumber(value);
    // A small letter turns further, a capital sets the angle anew. Without a number it goes back
    // to 0.
    m_bearing = isRead && m_isRelative ? m_bearing + value : value;
}

// --- Markers

CZynSVGBase::MarkerPlace CZynSVGPathReader::GetStartPlace() const
{
    const CZynPoint first = m_first.value_or(CZynPoint());
    // Without a segment the aim is the point itself, which gives the angle 0.
    return {first, svg::GetDirectionAngle(first, m_firstAim.value_or(first))};
}

CZynSVGBase::MarkerPlace CZynSVGPathReader::GetEndPlace() const
{
    return {m_last, svg::GetDirectionAngle(m_lastFrom, m_last)};
}
