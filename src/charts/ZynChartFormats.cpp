/*
 * Turns numbers into chart text and gives the formats of lines, boxes, texts and the data table
 * their defaults, reset and scaling. Line widths and paddings stay unscaled beside a ratio, which
 * is applied when a getter is asked for the scaled value. Fonts differ: their size is changed at
 * once when the ratio is set, so a ratio has to reach a text through its method and not just its
 * field.
 */
#include "charts/ZynChartFormats.h"

#include <algorithm>
#include <utility>

#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"

const CString& GetChartFontFamily()
{
    static const CString family(u"Calibri");
    return family;
}

CString FormatChartNumber(double value, const CString& format)
{
    CString text;
    // The caller's format is used only if it passes as one for a real number, as it is applied to
    // a double; otherwise %.9G steps in.
    text.Format(platform::IsNumberFormat(format, platform::NumberFormat::Real) ? LPCTSTR(format) : u"%.9G", value);
    const auto isDigit = [&](int at) { return at >= 0 && at < text.GetLength() && iswdigit(text[at]); };
    // Replaces the first point that stands between two digits, then stops. In "No. 2.5" the first
    // point is passed over and the second becomes the local separator.
    for (int at = text.Find(u'.'); at >= 0; at = text.Find(u'.', at + 1)) {
        if (isDigit(at - 1) && isDigit(at + 1)) { // others are the format's own
            text.SetAt(at, CZynCommonTools::GetDecimalSeparator());
            break;
        }
    }
    return text;
}

// --- Lines

static CZynStrokeStyle RoundStroke()
{
    return {ZynCapRound, ZynCapRound, ZynCapRound, ZynJoinRound};
}

CZynChartLineFormat::CZynChartLineFormat() : m_strokeStyle(RoundStroke()) {}

// The scale ratio isn't touched, so GetScaledWidth goes on applying the last one to the width of
// 1.
void CZynChartLineFormat::Reset()
{
    m_dblWidth = 1;
    m_brLine.Empty();
    m_strokeStyle = RoundStroke();
}

double CZynChartLineFormat::GetScaledWidth(BOOL scaled) const
{
    return scaled ? m_dblWidth * GetLargerRatio(m_szScaleRatio) : m_dblWidth;
}

// --- Boxes

void CZynChartElementFormat::SetScaleRatio(const CZynSize& ratio)
{
    m_szScaleRatio = ratio;
    m_outlineFormat.m_szScaleRatio = ratio;
}

void CZynChartElementFormat::Reset()
{
    m_brFill.Empty();
    for (CZynBrush& brush : m_brAux)
        brush.Empty();
    m_outlineFormat.Reset();
    m_auxLineFormat1.Reset();
    m_auxLineFormat2.Reset();
    m_effect = {};
    m_options = {};
    m_szContentPadding = {3, 3};
    // Unlike a line's reset, this drops the box's own ratio, so paddings are unscaled until
    // SetScaleRatio is called again.
    m_szScaleRatio = {1, 1};
}

CZynSize CZynChartElementFormat::GetContentPadding(BOOL scaled) const
{
    if (!scaled)
        return m_szContentPadding;
    return {m_szContentPadding.cx * m_szScaleRatio.cx, m_szContentPadding.cy * m_szScaleRatio.cy};
}

// --- Texts

CZynChartTextElementFormat::CZynChartTextElementFormat()
{
    CreateTextFormat(12);
}

void CZynChartTextElementFormat::CreateTextFormat(float size)
{
    // Remembers the factor that goes into the font size, so that SetScaleRatio can later work out
    // the change: at 1.5, a size of 12 is created as 18.
    m_dblFontDpiScale = SystemInfo().m_bScaleChartFonts ? CZynCommonTools::GetDpiScale(nullptr) : 1;
    size *= float(m_dblFontDpiScale);
    m_textFormat.Create(GetChartFontFamily(), size);
    m_textFormat.SetTextAlignment(ZynTextCenter);
    m_textFormat.SetParagraphAlignment(ZynParagraphCenter);
}

void CZynChartTextElementFormat::SetScaleRatio(const CZynSize& ratio)
{
    CZynChartElementFormat::SetScaleRatio(ratio);
    const double scale = SystemInfo().m_bScaleChartFonts ? CZynCommonTools::GetDpiScale(nullptr) : m_dblFontDpiScale;
    // The growth is new scale over old: going from 1 to 1.5 turns 12 into 18. The size saved for
    // thumbnails grows too, or leaving that mode would bring back one for the old resolution. With
    // font scaling off, the growth is 1.
    if (const double growth = scale / std::exchange(m_dblFontDpiScale, scale); growth != 1) {
        m_textFormat.ScaleFontSize(1);
        m_textFormat.SetFontSize(float(m_textFormat.GetFontSize() * growth));
        m_fSavedFontSize *= float(growth);
    }
    // Texts shrink with the chart but don't grow: the font follows the resolution by itself.
    m_textFormat.ScaleFontSize(std::min(ratio.cy, 1.0));
}

void CZynChartTextElementFormat::Reset()
{
    CZynChartElementFormat::Reset();
    m_brText.Empty();
    CreateTextFormat(m_bSmallFont ? 8 : 12);
}

void CZynChartTextElementFormat::SetThumbnailMode(BOOL on, double fontScale)
{
    // Compares truth values, as a BOOL may hold other numbers than 1. Without this return, a
    // second call with on set would save the already reduced size as the original.
    if (!m_bSmallFont == !on)
        return;
    m_bSmallFont = on;
    if (on) {
        m_fSavedFontSize = m_textFormat.GetFontSize();
        // A scale below 0.01 counts as not given and becomes two thirds, so 12 turns into 8, the
        // small size that Reset uses.
        m_textFormat.SetFontSize(float(m_fSavedFontSize * (fontScale < 0.01 ? 2.0 / 3 : fontScale)));
    } else if (m_fSavedFontSize != 0) {
        m_textFormat.SetFontSize(m_fSavedFontSize);
        m_fSavedFontSize = 0;
    }
}

// --- The data table

void CZynChartDataTableFormat::SetScaleRatio(const CZynSize& ratio)
{
    m_outlineFormat.m_szScaleRatio = ratio;
    m_columnLineFormat.m_szScaleRatio = ratio;
    m_rowLineFormat.m_szScaleRatio = ratio;
    m_textFormat.SetScaleRatio(ratio);
    m_szScaleRatio = ratio;
}

// Assigns a fresh object over everything, so whatever has to outlive the reset is copied out
// first: the alternate brush, the ratio and the small font flag.
void CZynChartDataTableFormat::Reset()
{
    const CZynBrush alternate = m_brAlternate;
    const CZynSize ratio = m_szScaleRatio;
    const BOOL smallFont = m_textFormat.m_bSmallFont;
    *this = CZynChartDataTableFormat();
    m_brAlternate = alternate;
    // Must come before the text's Reset, which picks 8 or 12 by this flag.
    m_textFormat.m_bSmallFont = smallFont;
    m_textFormat.Reset();
    m_outlineFormat.m_szScaleRatio = m_columnLineFormat.m_szScaleRatio = m_rowLineFormat.m_szScaleRatio = ratio;
    m_szScaleRatio = ratio;
}
