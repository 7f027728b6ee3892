/*
 * Shows one number in a row of cells, as segment digits or as text. FormatValue writes the number,
 * GetCellsOf turns the text into exactly m_nCells cells, LayOutCells gives each a rectangle and
 * OnDraw paints them. During an animation the data object keeps the old number and m_dblPending
 * holds the new one, while OnDraw moves each changed cell from one to the other.
 * OnAnimationFinished, SetDirty or the next SetIndicatorValue then puts the pending number in
 * place.
 */
#include "visual/gauges/ZynNumericIndicatorImpl.h"

#include <algorithm>
#include <cmath>

#include "core/ZynSystemInfo.h"
#include "visual/gauges/GaugeOnPaper.h"

IMPLEMENT_DYNCREATE(CZynNumericIndicatorImpl, CZynGaugeImpl)

namespace
{

// MostCells also sets the length of the text that FormatValue returns for a number it can't show.
constexpr int MostCells = 100, MostDecimals = 20;
constexpr double UnlitOpacity = 0.15;

}

CZynNumericIndicatorImpl::CZynNumericIndicatorImpl(int style, CZynVisualContainer* container)
{
    m_nRtlMode = Mirrored;
    m_nFrameSize = 1;
    // The only data object holds the number; SetIndicatorValue uses m_arData[0] without a check.
    AddData(new CZynGaugeDataObject);
    m_textFormat.SetTextAlignment(ZynTextCenter);
    SetStyle(style);
    if (container)
        container->AddObject(this);
}

void CZynNumericIndicatorImpl::CopyFrom(const CZynBaseVisualObject& other)
{
    CZynGaugeImpl::CopyFrom(other);
    auto* source = dynamic_cast<const CZynNumericIndicatorImpl*>(&other);
    if (!source || source == this)
        return;
    m_nCells = source->m_nCells;
    m_nDecimals = source->m_nDecimals;
    m_nSeparatorWidth = source->m_nSeparatorWidth;
    m_bSeparatorsInDigitalStyle = source->m_bSeparatorsInDigitalStyle;
    m_bSign = source->m_bSign;
    m_bDecimalPoint = source->m_bDecimalPoint;
    m_bLeadingZeros = source->m_bLeadingZeros;
    m_bInvisibleSegments = source->m_bInvisibleSegments;
    // Set directly, as SetStyle would also reset the colours. Those are copied further down.
    m_nStyle = source->m_nStyle;
    // Goes through the setter because the segment renderer has to be rebuilt for the type.
    SetDigitType(source->m_nDigitType);
    m_nFormat = source->m_nFormat;
    m_nState = source->m_nState;
    m_nAlignHorz = source->m_nAlignHorz;
    m_nAlignVert = source->m_nAlignVert;
    m_colors = source->m_colors;
    m_colorStates.looks = source->m_colorStates.looks;
}

// --- Settings

void CZynNumericIndicatorImpl::SetStyle(int style, BOOL visualManagerColors)
{
    // Setting the same style again keeps colours that were changed by hand; a new style replaces
    // them.
    if (style == m_nStyle)
        return;
    m_nStyle = style;
    ResetColors(visualManagerColors, FALSE);
}

void CZynNumericIndicatorImpl::SetDigitType(int type)
{
    m_nDigitType = type;
    m_renderer = CZynSegmentRenderer(type);
    Change(TRUE);
}

void CZynNumericIndicatorImpl::SetFormat(int format)
{
    m_nFormat = format;
    Change();
}

void CZynNumericIndicatorImpl::SetState(int state)
{
    m_nState = state;
    Change();
}

void CZynNumericIndicatorImpl::SetCells(int cells)
{
    // 150 becomes 100. With 0 cells OnDraw paints just the box.
    m_nCells = std::clamp(cells, 0, MostCells);
    Change();
}

void CZynNumericIndicatorImpl::SetDecimals(int decimals)
{
    m_nDecimals = std::clamp(decimals, 0, MostDecimals);
    Change();
}

void CZynNumericIndicatorImpl::SetSeparatorWidth(int width)
{
    m_nSeparatorWidth = std::max(width, 0);
    Change();
}

int CZynNumericIndicatorImpl::GetSeparatorWidth() const
{
    // Layout and sizes ask here rather than read the member, because digital cells stand without
    // gaps unless separators are switched on for them.
    return IsDigital() && !m_bSeparatorsInDigitalStyle ? 0 : m_nSeparatorWidth;
}

void CZynNumericIndicatorImpl::SetSign(BOOL sign)
{
    m_bSign = sign;
    Change();
}

void CZynNumericIndicatorImpl::SetDecimalPoint(BOOL point)
{
    m_bDecimalPoint = point;
    Change();
}

void CZynNumericIndicatorImpl::SetLeadingZeros(BOOL zeros)
{
    m_bLeadingZeros = zeros;
    Change();
}

void CZynNumericIndicatorImpl::SetInvisibleSegments(BOOL draw)
{
    m_bInvisibleSegments = draw;
    Change();
}

void CZynNumericIndicatorImpl::SetAlignHorz(int alignment)
{
    m_nAlignHorz = alignment;
    Change();
}

void CZynNumericIndicatorImpl::SetAlignVert(int alignment)
{
    m_nAlignVert = alignment;
    Change();
}

void CZynNumericIndicatorImpl::SetTextFormatAutoSize(BOOL autoSize)
{
    if (!autoSize && m_bKeepFontSize)
        m_textFormat.ScaleFontSize(1);
    // While this is set, UpdateFontSize fits the font to the cells at each drawing; otherwise the
    // font stays as given.
    m_bKeepFontSize = autoSize;
    Change();
}

void CZynNumericIndicatorImpl::SetTextFormat(const CZynTextFormat& format)
{
    CZynGaugeImpl::SetTextFormat(format);
}

void CZynNumericIndicatorImpl::ResetTextFormat()
{
    CZynGaugeImpl::ResetTextFormat();
    // The base's reset replaces the format, so the centring has to be set once more to keep
    // characters in the middle of their cells.
    m_textFormat.SetTextAlignment(ZynTextCenter);
}

void CZynNumericIndicatorImpl::SetColors(const CZynNumericIndicatorColors& colors)
{
    m_colors = colors;
    Change();
}

void CZynNumericIndicatorImpl::ResetColors(BOOL visualManagerColors, BOOL redraw)
{
    // The colours depend on the style, so m_nStyle must be set before this call.
    m_colors = CZynNumericIndicatorColors(IsDigital(), visualManagerColors);
    Change(redraw);
}

void CZynNumericIndicatorImpl::OnChangeVisualManager()
{
    if (m_colors.fromVisualManager)
        ResetColors(TRUE, TRUE);
}

// --- Value. While digits change the old one stays in place.

BOOL CZynNumericIndicatorImpl::SetIndicatorValue(double value, BOOL redraw, UINT animationTime, int animationType)
{
    CZynVisualDataObject& data = *m_arData[0];
    // A change that is still running is ended at its target, so the next one starts from there and
    // not from the number before it.
    if (IsChanging()) {
        data.GetAnimation().Stop();
        data.m_dblValue = m_dblPending;
    }
    if (data.m_dblValue == value)
        return TRUE;
    // Stored before the animation starts, since both drawing and OnAnimationFinished read it.
    m_dblPending = value;
    // The animation runs from 0 to 1 as a share of the way, not through the numbers between.
    // Milliseconds become seconds: 250 is 0.25. With no time, or if it can't start, the number
    // changes at once.
    if (!animationTime || !data.GetAnimation().Start(0, 1, animationTime * 0.001, animationType))
        data.m_dblValue = value;
    if (redraw)
        Invalidate();
    return TRUE;
}

void CZynNumericIndicatorImpl::OnAnimationFinished(CZynVisualDataObject* data)
{
    data->m_dblValue = m_dblPending;
}

void CZynNumericIndicatorImpl::SetDirty(BOOL dirty, BOOL redraw)
{
    // The test for an empty list comes before the first use of the data object.
    if (dirty && !m_arData.empty() && IsChanging()) { // another look: nothing to move between
        m_arData[0]->GetAnimation().Stop();
        m_arData[0]->m_dblValue = m_dblPending;
        // The number jumps to its target here, so a redraw is due even if the caller wanted none.
        redraw = TRUE;
    }
    CZynGaugeImpl::SetDirty(dirty, redraw);
}

BOOL CZynNumericIndicatorImpl::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    // The state is the index, so the order must follow the states' numbers.
    constexpr LPCTSTR States[] = {u"", u" - ERROR", u" - OFF", u" - NOT READY"};
    CZynGaugeImpl::SetAccData(parent, data);
    // Reports the target, not the number still on its way out, and trims the spaces that
    // FormatValue may add to fill the cells: "42 - OFF".
    CString text = FormatValue(GetShownTarget());
    text.Trim();
    data.m_strValue = text + States[std::clamp(m_nState, 0, 3)];
    data.m_nRole = ROLE_SYSTEM_STATICTEXT;
    return TRUE;
}

// --- The text of a value

CString CZynNumericIndicatorImpl::FormatValue(double value) const
{
    // A little below 2 to the power of 63, about 9.223e18; converting a larger double to int64_t
    // is undefined.
    constexpr double TooMuch = 9.2e18; // for a whole number
    CString text;
    // 101 characters are more than the most cells allowed, so in the normal state GetCellsOf shows
    // the error word.
    if (!std::isfinite(value) || (IsHexadecimal() && std::abs(value) > TooMuch))
        return CString(u'#', MostCells + 1); // fits nowhere
    if (IsHexadecimal()) {
        // Fractions are cut off. Going through the signed type keeps negative numbers defined: -1
        // becomes FFFFFFFF with 32 bits and sixteen F otherwise.
        const auto whole = uint64_t(int64_t(value));
        const uint64_t shown = m_nFormat == Hexadecimal32 ? whole & 0xFFFFFFFF : whole;
        text.Format(u"%llX", static_cast<unsigned long long>(shown));
        if (m_bLeadingZeros && text.GetLength() < m_nCells)
            text = CString(u'0', m_nCells - text.GetLength()) + text;
        return text;
    }

    // With 2 decimals the limit is 0.005, so -0.004 is written as 0.00 and not as -0.00.
    if (m_nFormat == FixedPoint && std::abs(value) < std::pow(10, -m_nDecimals) / 2)
        value = 0; // nothing is left of it, not even the sign
    const BOOL isNegative = m_bSign && value < 0;
    // Without a sign, -5 is shown as 5. With leading zeros the sign is put back at the very front
    // below, or the zeros would stand before it.
    if (!m_bSign || m_bLeadingZeros)
        value = std::abs(value); // the sign comes first of all
    const BOOL isPointInCell = IsDigital() && IsPointShown();
    if (m_nFormat == FixedPoint) {
        text.Format(u"%.*f", m_nDecimals, value);
    } else {
        constexpr int DigitAndExponent = 6;
        // Counts the characters that fit, then leaves 6 for one digit and an exponent such as
        // e+100. Ten cells with a sign and a point in a cell of its own give 10 - 1 - 1 = 8, so at
        // most 2 decimals: -1.23e+100 has exactly ten characters. A point that shares a digit's
        // cell leaves room for one decimal more.
        const int room = m_nCells - (m_bSign ? 1 : 0) + (isPointInCell ? 1 : 0) - (IsPointShown() ? 1 : 0);
        text.Format(u"%.*e", std::clamp(m_nDecimals, 0, std::max(room - DigitAndExponent, 0)), value);
    }

    const BOOL fillsUp = m_bLeadingZeros || (IsDigital() && m_bInvisibleSegments);
    if (!fillsUp)
        return text;
    // Such a point takes no cell: it is either drawn within a digit's cell or dropped, so the text
    // may be one character longer than the row.
    const BOOL hasFreePoint = text.FindOneOf(u".,") >= 0 && (IsDigital() || !m_bDecimalPoint);
    int missing = m_nCells + (hasFreePoint ? 1 : 0) - text.GetLength();
    CString sign;
    // In 8 digital cells -12.5 with 2 decimals starts as 12.50 with 4 to fill. The sign takes one
    // and zeros the other three: -00012.50. A positive number gets a space instead, so its digits
    // don't shift. If the row is already full, a minus is still added and makes the text too long,
    // while the space is dropped.
    if (m_bSign && m_bLeadingZeros && (missing > 0 || isNegative)) {
        sign = isNegative ? u"-" : u" ";
        --missing;
    }
    return sign + CString(m_bLeadingZeros ? u'0' : u' ', std::max(missing, 0)) + text;
}

std::vector<CZynNumericIndicatorImpl::Cell> CZynNumericIndicatorImpl::GetErrorCells() const
{
    const std::u16string_view word = u"Error";
    // The word is shortened to "E" below 3 cells and to "Err" below 5.
    const int length = m_nCells < 3 ? 1 : m_nCells < 5 ? 3 : 5;
    std::vector<Cell> cells(m_nCells);
    // The word stands at the right end: in 8 cells it starts at index 3. Taking the smaller count
    // keeps a row of 0 cells from being written to.
    for (int i = 0; i < std::min(length, m_nCells); ++i)
        cells[m_nCells - std::min(length, m_nCells) + i].character = word[i];
    return cells;
}

std::vector<CZynNumericIndicatorImpl::Cell> CZynNumericIndicatorImpl::GetCellsOf(double value) const
{
    const CString text = FormatValue(value);
    std::vector<Cell> cells;
    BOOL isBehindPoint = FALSE, isExponent = FALSE;
    for (int i = 0; i < text.GetLength(); ++i) {
        const char16_t character = text[i];
        if (character == u'.' || character == u',') {
            isBehindPoint = TRUE;
            // In digital style the point belongs to the cell before it; as text it gets a cell of
            // its own. If it isn't shown it vanishes, yet the digits behind it still count as
            // decimals.
            if (IsPointShown() && IsDigital() && !cells.empty())
                cells.back().hasPoint = TRUE;
            else if (IsPointShown())
                cells.push_back({character, Point});
            continue;
        }
        isExponent = isExponent || (character == u'e' && m_nFormat == Exponent);
        const BOOL isSign = !isExponent && (character == u'-' || character == u'+');
        // From the e on, all characters are plain digits, the exponent's sign too. In 1.5e-03 only
        // the 5 is a decimal.
        cells.push_back({character, isSign ? Sign : isBehindPoint && !isExponent ? Decimal : Digit});
    }
    // Only the normal state turns a number that is too long into an error. When off or not ready
    // the digits aren't shown anyway, so the row is simply cut below.
    if (m_nState == Error || (m_nState == Normal && int(cells.size()) > m_nCells))
        return GetErrorCells();
    for (Cell& cell : cells) {
        // The whole cell is replaced, so its former kind and point go too. As text it gets no
        // character, and DrawCell then draws nothing.
        if (m_nState == Off)
            cell = {char16_t(IsDigital() ? u'\t' : u'\0')};
        else if (m_nState == NotReady)
            cell = {u'-'};
    }
    // Cuts from the left and fills on the left, so the row ends with the last cell and always has
    // m_nCells of them: 42 in 5 cells follows three empty ones.
    if (int(cells.size()) > m_nCells)
        cells.erase(cells.begin(), cells.end() - m_nCells);
    cells.insert(cells.begin(), m_nCells - cells.size(), Cell());
    return cells;
}

// --- Pressed like a button

BOOL CZynNumericIndicatorImpl::OnMouseDown(int button, const CZynPoint&)
{
    if (!m_bInteractive || !m_bEnabled || IsEditMode() || button != ZynMouseLeft)
        return FALSE;
    // Remembered until the button is released or the mouse leaves; OnMouseUp needs it to tell a
    // click from a release that began elsewhere.
    m_bPressed = TRUE;
    return TRUE;
}

void CZynNumericIndicatorImpl::OnMouseUp(int button, const CZynPoint& point)
{
    // The press is cleared before the place is tested, so letting go outside ends it without a
    // click.
    if (button == ZynMouseLeft && std::exchange(m_bPressed, FALSE) && m_rect.PtInRect(point))
        OnClick(point);
}

void CZynNumericIndicatorImpl::OnMouseLeave()
{
    // Leaving while pressed only drops the press; the base isn't told then.
    if (!std::exchange(m_bPressed, FALSE))
        CZynGaugeImpl::OnMouseLeave();
}

BOOL CZynNumericIndicatorImpl::OnSetCursor(const CZynPoint& point)
{
    if (!m_bInteractive || !m_bEnabled || IsEditMode())
        return CZynGaugeImpl::OnSetCursor(point);
    ::SetCursor(SystemInfo().GetHandCursor());
    return TRUE;
}

// --- Drawing

CZynSize CZynNumericIndicatorImpl::GetDefaultSize(CZynGraphicsManager* manager, CZynGaugeImpl*)
{
    const int count = int(GetCellsOf(GetDataValue(0)).size());
    CZynSize cell;
    if (IsDigital()) {
        cell = CZynSegmentRenderer::GetDefaultCellSize(NeedsPointRoom());
        // The extra 2 are the margins of 1 that LayOutCells takes off at both sides of a digital
        // cell.
        cell = {Scaled(cell.cx + 2), Scaled(cell.cy)};
    } else {
        cell = manager->GetTextSize(u"W", m_textFormat);
    }
    // There is one gap less than there are cells; the 4 added to the height are the margins above
    // and below.
    return {cell.cx * count + std::max(count - 1, 0) * GetSeparatorWidth() * m_szScaleRatio.cx + Scaled(2),
            cell.cy + Scaled(4)};
}

CZynBrush CZynNumericIndicatorImpl::GetCellBrush(int kind) const
{
    using Colors = CZynNumericIndicatorColors;
    // Indexed by the cell's kind, so the order must follow that of the kinds; some of them share a
    // brush.
    const int brushes[] = {Colors::Digit, Colors::Decimal, Colors::Dot, Colors::Sign, Colors::Dot, Colors::Sign};
    return m_colors.brushes[brushes[kind]];
}

// Segments keep their shape: where they aren't spread over the width they stand together.
std::vector<CZynRect> CZynNumericIndicatorImpl::LayOutCells(const std::vector<Cell>& cells,
                                                            std::vector<CZynRect>& gaps) const
{
    std::vector<CZynRect> rects;
    const int count = int(cells.size());
    const double gap = count > 1 ? GetSeparatorWidth() * m_szScaleRatio.cx : 0;
    const double marginX = Scaled(IsDigital() ? 1 : 2), marginY = Scaled(2);
    // The list of cells must not be empty, as this divides by their count. As text, a width of 200
    // with 5 cells and gaps of 4 gives (200 - 4 - 16) / 5 = 36.
    const double even = (m_rect.Width() - 2 * marginX - (count - 1) * gap) / count;
    const BOOL isPacked = IsDigital() && m_nAlignHorz != AlignSpread;
    // The four numbers are left, right, top and bottom, in this order.
    CZynRect first(m_rect.left + marginX, m_rect.left + marginX + even, m_rect.top, m_rect.bottom);
    double digit = even, separator = even;
    if (IsDigital()) {
        first.DeflateRect(marginX, marginY);
        if (isPacked) { // as large as all of them have room
            const double narrow = double(
                std::count_if(cells.begin(), cells.end(), [](const Cell& cell) { return cell.kind == Separator; }));
            constexpr double SeparatorPart = 0.45;
            const double room = m_rect.Width() - 2 * marginX - (count - 1) * gap;
            // A separator counts as 0.45 of a digit, so 8 cells with 2 separators share the room
            // as 6.9 digits. The lower bound keeps the divisor well above zero.
            const double widest = room / std::max(count - narrow * (1 - SeparatorPart), 0.5) - 2 * marginX;
            const CZynRect box = m_renderer.Fit({0, widest, first.top, first.bottom}, NeedsPointRoom());
            // The fitted box may be narrower than the room allows when the height is the limit;
            // the digits then stand closer and the rest becomes spare.
            digit = box.Width() + 2 * marginX;
            separator = digit * SeparatorPart;
        }
    }
    double total = (count - 1) * gap;
    for (const Cell& cell : cells)
        total += cell.kind == Separator ? separator : digit;
    const double spare = m_rect.Width() - total;
    // With 80 to spare and a margin of 1, the row starts at 1 when near, at 40 when centred and at
    // 79 when far, where it ends one margin before the right edge.
    double x = m_rect.left + (!isPacked                   ? marginX
                              : m_nAlignHorz == AlignFar  ? spare - marginX
                              : m_nAlignHorz == AlignNear ? marginX
                                                          : spare / 2);
    for (const Cell& cell : cells) {
        const double width = cell.kind == Separator ? separator : digit;
        CZynRect rect(x, x + width, m_rect.top, m_rect.bottom);
        x += width;
        // Comparing addresses finds the last cell, which has no gap behind it. The gap starts on a
        // whole pixel for a clean edge.
        if (gap > 0 && &cell != &cells.back())
            gaps.push_back({std::round(x), std::round(x) + gap, m_rect.top + marginY, m_rect.bottom - marginY});
        x += gap;
        if (IsDigital()) {
            rect.DeflateRect(marginX, marginY);
            // Only the width, height and top of this box are used; its left side is reckoned from
            // 0 and worked out anew below.
            const CZynRect box = m_renderer.Fit({0, digit - 2 * marginX, rect.top, rect.bottom}, NeedsPointRoom());
            const double top = m_nAlignVert == AlignNear  ? rect.top
                               : m_nAlignVert == AlignFar ? rect.bottom - box.Height()
                                                          : box.top;
            // A separator keeps its whole narrow cell, while a digit's box is centred in its own.
            const double left = cell.kind == Separator ? rect.left : rect.CenterPoint().x - box.Width() / 2;
            rect = {left, cell.kind == Separator ? rect.right : left + box.Width(), top, top + box.Height()};
        }
        rects.push_back(rect);
    }
    return rects;
}

void CZynNumericIndicatorImpl::UpdateFontSize()
{
    const int count = int(GetCellsOf(GetDataValue(0)).size());
    if (!m_bKeepFontSize || IsDigital() || count == 0)
        return;
    const double cell = m_rect.Width() / count - GetSeparatorWidth();
    // The smaller side of a cell decides: 5 cells over 200 with separators of 4 are 36 wide, and
    // with a height of 50 the size becomes 36 * 2 / 3 * 1.2 = 28.8.
    const double size = std::min(cell, m_rect.Height()) * 2 / 3 * 1.2;
    // Tiny differences are ignored, so the format isn't changed at each drawing, and a gauge with
    // hardly any room keeps its font.
    if (size > 1 && std::abs(size - m_textFormat.GetFontSize()) > 0.01)
        m_textFormat.SetFontSize(float(size));
}

void CZynNumericIndicatorImpl::OnDraw(CZynGraphicsManager* manager, const CZynRect&, DWORD passes)
{
    using Colors = CZynNumericIndicatorColors;
    // All of it belongs to the dynamic pass; the static one draws nothing here.
    if (!m_bVisible || m_rect.IsRectEmpty() || !(passes & ZynDrawDynamic))
        return;
    const GaugeOnPaper paper(m_colors, m_pContainer, m_colors.brushes[Colors::Fill]);
    const double ratio = GetScale(), radius = GetCornerRadius() * ratio;
    DrawBox(manager, m_rect, radius, m_colors.brushes[Colors::Fill], {}, ratio);

    // Has to run before the cells are drawn, as DrawCell uses the text format it changes.
    UpdateFontSize();
    const std::vector<Cell> cells = GetCellsOf(GetDataValue(0));
    if (!cells.empty()) {
        std::vector<Cell> next = IsChanging() ? GetCellsOf(m_dblPending) : cells;
        // The new cells are read with the index of the old ones below, so both rows must be
        // equally long.
        if (next.size() != cells.size())
            next = cells;
        std::vector<CZynRect> gaps;
        const std::vector<CZynRect> rects = LayOutCells(cells, gaps);
        const double progress = IsChanging() ? m_arData[0]->GetAnimation().GetValue() : 0;
        const BOOL isUpward = m_dblPending > GetDataValue(0);
        for (size_t i = 0; i < cells.size(); ++i) {
            const CZynRect& rect = rects[i];
            // Only cells whose character differs are animated: from 129 to 130 the 1 stands still.
            if (next[i].character == cells[i].character) {
                DrawCell(manager, cells[i], rect, 1);
            } else if (IsDigital()) { // one fades into the other
                DrawCell(manager, cells[i], rect, 1 - progress);
                DrawCell(manager, next[i], rect, progress);
            } else { // one pushes the other out
                // A growing number moves upward. In a cell 40 high at a quarter of the way, the
                // old character is 10 above its place and the new one 30 below, so they stay
                // exactly one cell apart.
                const double way = rect.Height() * (isUpward ? -1 : 1);
                CZynRect old = rect, fresh = rect;
                old.OffsetRect(0, way * progress);
                fresh.OffsetRect(0, way * (progress - 1));
                // Without the clip both characters would be seen above and below their cell while
                // they move.
                manager->SetClipRect(rect, RGN_AND);
                DrawCell(manager, cells[i], old, 1);
                DrawCell(manager, next[i], fresh, 1);
                manager->ReleaseClip();
            }
        }
        for (const CZynRect& gap : gaps)
            manager->FillRectangle(gap, m_colors.brushes[Colors::Separator]);
    }
    // The outline comes last, so that neither cells nor separators cover it.
    DrawBox(manager, m_rect, radius, {}, m_colors.brushes[Colors::Outline], ratio);
}

void CZynNumericIndicatorImpl::DrawCell(CZynGraphicsManager* manager, const Cell& cell, const CZynRect& rect,
                                        double opacity)
{
    CZynBrush brush = GetCellBrush(cell.kind);
    // Works on a copy, so fading leaves the gauge's colours as they are.
    brush.ScaleOpacity(opacity);
    if (!IsDigital()) {
        if (cell.character)
            manager->DrawText(CString(cell.character), rect, m_textFormat, brush);
        return;
    }
    // An empty digital cell is drawn as a space, so that its unlit segments can still be seen.
    const char16_t character = cell.character ? cell.character : u' ';
    // When the gauge is off the unlit segments are shown whatever the setting says; otherwise the
    // cells would be blank.
    m_renderer.DrawChar(*manager, brush, character, rect, NeedsPointRoom(),
                        m_bInvisibleSegments || m_nState == Off ? UnlitOpacity : 0);
    if (cell.hasPoint) {
        // The point has its own brush and fades along with its digit.
        CZynBrush point = GetCellBrush(Point);
        point.ScaleOpacity(opacity);
        m_renderer.DrawDecimalPoint(*manager, point, rect);
    }
}
