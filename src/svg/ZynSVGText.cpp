/*
 * Reads a text with its nested tspans into a tree of runs, lays it out and paints it. A run keeps
 * its words and what is said of its place in m_said. Place walks through the tree with a pen, lets
 * PlaceRuns add a piece for each run that has text and a font, then shifts the pieces for their
 * alignment. PrepareLayout joins their boxes into m_bounds, while Draw places them again and lets
 * each run paint its own.
 */
#include "svg/ZynSVGText.h"

#include <algorithm>
#include <cmath>

#include "core/ZynXmlDocument.h"
#include "graphics/ZynGraphicsManager.h"

using svg::View;

IMPLEMENT_DYNCREATE(CZynSVGText, CZynSVGBase)

namespace
{

// Lines are joined by single blanks; blanks inside a line stay.
CString NormalizeTextWhitespace(svg::Text text)
{
    std::u16string line;
    bool isLineStart = false;
    for (const char16_t c : svg::Trim(text)) {
        // Passing over a blank leaves isLineStart as it is, so a whole indentation goes: "a", a
        // line break and three blanks before "b" give "a b".
        if (c == u'\r' || (isLineStart && svg::IsBlank(c)))
            continue;
        isLineStart = c == u'\n';
        line += isLineStart ? u' ' : c;
    }
    return CString(svg::Text(line));
}

}

CZynSVGText::CZynSVGText(CZynSVGBase* parent, const CZynXmlElement& element) : CZynSVGBase(parent, element)
{
    m_own.tagName = u"text";
    // No x differs from an x of 0: without one the run goes on where the pen is.
    if (!element.GetAttribute(u"x").IsEmpty())
        m_said.x = ReadLength(element, u"x", Horizontal, FALSE);
    m_said.dx = ReadLength(element, u"dx", Horizontal, TRUE);
    if (const CString y = element.GetAttribute(u"y"); !y.IsEmpty()) {
        m_said.y = ReadOffset(y);
        if (y.Find(u'%') >= 0)
            ResolvePercentage(m_said.y->value, Vertical, FALSE);
    }
    m_said.dy = ReadOffset(element.GetAttribute(u"dy"));
    ReadText(element);
}

CZynSVGText::Offset CZynSVGText::ReadOffset(const CString& text)
{
    constexpr int UnitLength = 2;
    const int length = text.GetLength() - UnitLength;
    // An "em" length stays a factor until the font size is at hand: "1.5em" becomes 1.5 and TRUE,
    // and Resolve is given the size at layout.
    if (length > 0 && text.Right(UnitLength).CompareNoCase(u"em") == 0)
        return {svg::ParseLength(View(text.Left(length))), TRUE};
    return {svg::ParseLength(View(text)), FALSE};
}

void CZynSVGText::ReadText(const CZynXmlElement& element)
{
    const CZynXmlNodeList nodes = element.GetChildNodes();
    const int count = nodes.GetLength();
    bool isBlankBefore = false;
    for (int i = 0; i < count; ++i) {
        const CZynXmlNode node = nodes.GetItem(i);
        if (node.GetNodeName() == u"tspan") {
            // The constructor reads the tspan's own nodes in turn, which builds the tree.
            m_runs.push_back(std::make_unique<CZynSVGText>(this, CZynXmlElement(node)));
            m_runs.back()->m_said.isBlankBefore |= isBlankBefore;
            isBlankBefore = false;
        } else if (node.GetNodeName() == u"#text") {
            const CString written = node.GetText();
            if (NormalizeTextWhitespace(View(written)).IsEmpty()) {
                // Blanks alone make no run, but a run that follows is told of them, so that words
                // don't touch.
                isBlankBefore = true;
                continue;
            }
            // Only text before any run is this element's own. Later text becomes a run, or it
            // would be placed before the runs it follows.
            if (m_said.text.IsEmpty() && m_runs.empty()) {
                SetText(written);
                continue;
            }
            auto run = std::make_unique<CZynSVGText>();
            run->m_parent = this;
            run->SetText(written);
            run->m_said.isBlankBefore |= isBlankBefore;
            isBlankBefore = false;
            m_runs.push_back(std::move(run));
        }
    }
    if (m_said.text.IsEmpty() && m_runs.empty() && count <= 1)
        SetText(element.GetText());
}

void CZynSVGText::SetText(const CString& written)
{
    m_said.text = NormalizeTextWhitespace(View(written));
    // Asks the text as written, since normalising has trimmed both ends.
    m_said.isBlankBefore = !written.IsEmpty() && svg::IsBlank(written[0]);
    m_said.isBlankAfter = !written.IsEmpty() && svg::IsBlank(written[written.GetLength() - 1]);
}

void CZynSVGText::CopyFrom(const CZynSVGBase& other)
{
    CZynSVGBase::CopyFrom(other);
    const auto& text = static_cast<const CZynSVGText&>(other);
    m_said = text.m_said;
    // Emptied so that PrepareLayout measures again.
    m_bounds = CZynRect();
    m_runs.clear();
    for (const auto& run : text.m_runs) {
        m_runs.push_back(std::make_unique<CZynSVGText>());
        m_runs.back()->m_parent = this;
        m_runs.back()->CopyFrom(*run);
    }
}

BOOL CZynSVGText::IsEqual(const CZynSVGBase& other) const
{
    const auto* text = dynamic_cast<const CZynSVGText*>(&other);
    return text && CZynSVGBase::IsEqual(other) && m_said == text->m_said &&
           std::equal(m_runs.begin(), m_runs.end(), text->m_runs.begin(), text->m_runs.end(),
                      [](const auto& a, const auto& b) { return a->IsEqual(*b); });
}

void CZynSVGText::ApplyStyleSheet()
{
    CZynSVGBase::ApplyStyleSheet();
    for (const auto& run : m_runs)
        run->ApplyStyleSheet();
}

void CZynSVGText::Recolor(CZynSVGRecoloring& recoloring)
{
    CZynSVGBase::Recolor(recoloring);
    for (const auto& run : m_runs)
        run->Recolor(recoloring);
}

double CZynSVGText::GetDrop(CZynGraphicsManager& manager, const CZynTextFormat& format) const
{
    constexpr double Hanging = 0.8; // where letters of such scripts hang, as a part of the ascent
    if (m_own.isHanging)
        return manager.GetTextBaseline(format) * Hanging;
    const bool isCentered = format.GetParagraphAlignment() == ZynParagraphCenter;
    return isCentered ? manager.GetTextBaseline(format) - manager.GetTextSize(u"x", format).cy / 2 : 0;
}

// Runs without a place of their own begin here when there is no text before them.
CZynPoint CZynSVGText::GetStart(CZynGraphicsManager& manager) const
{
    const CZynTextFormat& format = GetTextFormat();
    const double y = m_said.y ? m_said.y->Resolve(std::abs(format.GetFontSize())) : 0;
    return {m_said.x.value_or(0), y + GetDrop(manager, format)};
}

void CZynSVGText::PrepareLayout(CZynGraphicsManager* manager)
{
    if (!manager || !m_bounds.IsRectEmpty())
        return;
    m_bounds = CZynRect();
    for (Piece& piece : Place(*manager)) {
        piece.box.InflateRect(0, 0, 1, 1);
        m_bounds.UnionRect(m_bounds, piece.box);
    }
}

BOOL CZynSVGText::Draw(CZynGraphicsManager* manager)
{
    for (const Piece& piece : Place(*manager))
        piece.text->Paint(*manager, piece.box);
    return TRUE;
}

std::vector<CZynSVGText::Piece> CZynSVGText::Place(CZynGraphicsManager& manager) const
{
    std::vector<Piece> pieces;
    CZynPoint pen = GetStart(manager);
    PlaceRuns(manager, pen, pieces);
    // What follows without an x of its own is aligned together with what it follows.
    for (auto first = pieces.begin(); first != pieces.end();) {
        // A group runs up to the next piece with a place of its own; the search starts behind
        // first, so it holds at least one.
        const auto next = std::find_if(first + 1, pieces.end(), [](const Piece& piece) { return piece.isPlaced; });
        const double width = (next - 1)->box.right - first->box.left;
        const int alignment = first->text->GetTextFormat().GetTextAlignment();
        // The group's first text decides for all. Pieces from 100 to 130 and 130 to 160 are 60
        // wide: centred, each moves left by 30.
        const double anchor = alignment == ZynTextTrailing ? width : alignment == ZynTextCenter ? width / 2 : 0;
        for (; first != next; ++first)
            first->box.OffsetRect(-anchor, 0);
    }
    return pieces;
}

void CZynSVGText::PlaceRuns(CZynGraphicsManager& manager, CZynPoint& pen, std::vector<Piece>& pieces) const
{
    const CZynTextFormat& format = GetTextFormat();
    const double fontSize = std::abs(format.GetFontSize());
    const size_t first = pieces.size();
    // A tspan that holds only further runs moves the pen for them. The outermost text is left out;
    // its pen comes from GetStart.
    if (m_said.text.IsEmpty() && dynamic_cast<const CZynSVGText*>(m_parent)) {
        pen = {m_said.x.value_or(pen.x) + m_said.dx,
               (m_said.y ? m_said.y->Resolve(fontSize) + GetDrop(manager, format) : pen.y) +
                   m_said.dy.Resolve(fontSize)};
    }
    if (!m_said.text.IsEmpty() && !format.GetFontFamily().IsEmpty() && fontSize != 0) {
        // Normalising took the blanks at the ends away; one gap as wide as a hyphen stands for
        // them, even if both sides had some.
        if (!pieces.empty() && (m_said.isBlankBefore || pieces.back().text->m_said.isBlankAfter))
            pen.x += manager.GetTextSize(u"-", format).cx;
        const double x = m_said.x.value_or(pen.x) + m_said.dx;
        // pen.y is a baseline already, while a y of the run's own still needs the drop.
        const double baseline =
            (m_said.y ? m_said.y->Resolve(fontSize) + GetDrop(manager, format) : pen.y) + m_said.dy.Resolve(fontSize);
        // The shift moves only this piece: the pen below keeps the plain baseline, so what follows
        // isn't shifted with it.
        const double top = baseline + m_own.baselineShift - manager.GetTextBaseline(format);
        pieces.push_back(
            {this, CZynRect(CZynPoint(x, top), manager.GetTextSize(m_said.text, format)), m_said.x.has_value()});
        pen = {pieces.back().box.right, baseline};
    }
    for (const auto& run : m_runs)
        run->PlaceRuns(manager, pen, pieces);
    // Also marks a piece that came from a nested run, so that alignment starts anew at the x given
    // out here.
    if (m_said.x && first < pieces.size())
        pieces[first].isPlaced = true;
}

void CZynSVGText::Paint(CZynGraphicsManager& manager, const CZynRect& box) const
{
    // Fill and line both draw the same letters; the line gives only its brush, not its width or
    // style.
    auto draw = [&](const CZynBrush& brush) { manager.DrawText(m_said.text, box, GetTextFormat(), brush); };
    // Either the line or the fill colours text, not both.
    if (GetPaint(FALSE).IsEmpty() || GetStrokeWidth() <= 0)
        PaintShape(manager, draw, nullptr);
    else
        PaintShape(manager, nullptr, [&](const CZynBrush& brush, double, const CZynStrokeStyle*) { draw(brush); });
}
