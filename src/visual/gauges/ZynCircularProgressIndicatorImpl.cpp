/*
 * Keeps the value, colours, text layout and input of a round progress ring. The value lives in
 * level bar 0 of the base gauge, and UpdateValueText copies it as a percentage into an inner text.
 * Colours pass through SetColors to OnColorsChanged, which hands them on to the base class's
 * brushes and to both texts. Mouse and keys are turned into a value that the owner hears of before
 * SetValue stores it; the owner may destroy the object in between, so a weak reference guards that
 * step. With the marquee option on, values are refused, and the ring turns only after
 * StartMarquee.
 */
#include "visual/gauges/ZynCircularProgressIndicatorImpl.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "core/KeyAsShown.h"
#include "core/ZynMessages.h"
#include "graphics/GeometryMath.h"
#include "theme/ZynVisualManager.h"
#include "visual/ZynVisualContainer.h"
#include "visual/gauges/ReadableBrush.h"

IMPLEMENT_DYNCREATE(CZynCircularProgressIndicatorImpl, CZynCircularGaugeImpl)

namespace
{

// The value is drawn large, for which a contrast of 3 to 1 is commonly held to be enough. The
// small label uses the stricter default of KeepReadable.
constexpr double LargeTextContrast = 3;

void TakeFrom(const CZynGaugeColors& source, CZynCircularProgressIndicatorColors& colors)
{
    colors.fill = source.brushes[CZynGaugeColors::Face];
    colors.frameOutline = source.brushes[CZynGaugeColors::FrameOutline];
    // Ring and figure start from the same colour, but only the copy for the figure is adjusted
    // below. The ring keeps the theme's exact colour.
    colors.value = colors.progressFill = source.brushes[CZynGaugeColors::PointerOutline];
    colors.label = source.brushes[CZynGaugeColors::Text];
    KeepReadable(colors.value, colors.fill.GetColor(), LargeTextContrast);
    KeepReadable(colors.label, colors.fill.GetColor());
}

}

CZynCircularProgressIndicatorColors::CZynCircularProgressIndicatorColors()
{
    CZynGaugeColors theme;
    theme.SetTheme(5);
    TakeFrom(theme, *this);
}

// --- The object

CZynCircularProgressIndicatorImpl::CZynCircularProgressIndicatorImpl(CZynVisualContainer* container)
{
    m_nFrameSize = 0;
    m_dblCapSize = 0;
    // The level bar added below shows the value in place of a pointer. Many methods here count on
    // bar 0 and scale 0 being present.
    RemovePointer(0, FALSE);
    SetLabelFormat(u"");
    SetTickMarkSize(0, TRUE);
    SetTickMarkSize(0, FALSE);
    SetScaleRangeEx(0, 100, 90, TRUE, TRUE, 0);
    AddLevelBar({}, {}, {});

    // Both texts must exist before SetColorTheme and UpdateValueText run, since these write to
    // them.
    for (int i = 0; i < 2; ++i) {
        auto* text = new CZynTextGaugeImpl;
        AddSubGauge(text, TopLeftCorner);
        text->m_textFormat.SetFontWeight(FW_EXTRALIGHT);
        text->m_textFormat.SetWordWrap(i == 1);
        text->m_bTextFormatFromOwner = FALSE;
    }
    SetColorTheme(5);
    UpdateValueText();
    // The container gets the object last, when it is completely set up.
    if (container)
        container->AddObject(this);
}

void CZynCircularProgressIndicatorImpl::CopyFrom(const CZynBaseVisualObject& other)
{
    auto* source = dynamic_cast<const CZynCircularProgressIndicatorImpl*>(&other);
    if (!source || source == this)
        return;
    // The inner texts are taken out while the base class copies and put back afterwards, so this
    // object keeps the very texts that its other methods refer to.
    const std::vector<CZynGaugeImpl*> texts = std::exchange(m_subGauges, {}); // its own ones stay
    CZynCircularGaugeImpl::CopyFrom(other);
    m_subGauges = texts;
    // Options come before UpdateValueText, which reads the format from them. Whether the source's
    // marquee is running isn't copied.
    m_options = source->m_options;
    m_dblStep = source->m_dblStep;
    m_ringStates.looks = source->m_ringStates.looks;
    SetLabel(source->m_strLabel);
    SetColors(source->m_ringColors);
    UpdateValueText();
}

void CZynCircularProgressIndicatorImpl::SetOptions(const Options& options)
{
    // More than a shortcut: a real change sets the value back to the start of the range below, and
    // setting equal options must not do that.
    if (options == m_options)
        return;
    // The ring mustn't go on turning once the option is gone, because a marquee that is off shows
    // a value.
    if (!options.marquee)
        StartMarquee(FALSE);
    m_options = options;
    SetLevelBarValue(GetScaleStart(), 0);
    UpdateValueText();
    SetDirty(TRUE, TRUE);
}

void CZynCircularProgressIndicatorImpl::SetLabel(const CString& label)
{
    if (label == m_strLabel)
        return;
    m_strLabel = label;
    GetLabelText().SetText(label);
    SetDirty(TRUE, TRUE);
}

// --- Value

void CZynCircularProgressIndicatorImpl::SetRange(double start, double finish)
{
    // The new range has to be in place before the value is clamped to it: 80 becomes 50 when 0 to
    // 100 changes to 0 to 50. The change isn't reported through NotifyValueChange.
    SetScaleRangeEx(start, finish, 90, TRUE, TRUE, 0);
    SetLevelBarValue(GetScale(0)->Clamp(GetValue()), 0);
    UpdateValueText();
}

void CZynCircularProgressIndicatorImpl::GetRange(double& start, double& finish) const
{
    start = GetScaleStart();
    finish = GetScaleFinish();
}

double CZynCircularProgressIndicatorImpl::GetStep(BOOL orDefault) const
{
    // Zero stands for a step that wasn't set. The default follows the direction of the range, so
    // it leads from the start towards the finish.
    return m_dblStep != 0 || !orDefault ? m_dblStep : GetScaleFinish() > GetScaleStart() ? 1 : -1;
}

double CZynCircularProgressIndicatorImpl::GetValue() const
{
    const CZynGaugeLevelBarObject* bar = GetLevelBar(0);
    // This is the target. During an animation the ring still shows less or more, which GetRing
    // reads through GetShownValue.
    return bar ? bar->m_dblValue : 0;
}

BOOL CZynCircularProgressIndicatorImpl::SetValue(double value, int, UINT animationTime, BOOL redraw)
{
    // NaN is refused because clamping wouldn't bring it into the range. Other values outside the
    // range are accepted and moved to its nearer end, and the pointer index is ignored.
    if (m_options.marquee || std::isnan(value))
        return FALSE;
    SetLevelBarValue(GetScale(0)->Clamp(value), 0, animationTime, redraw);
    // The text is brought up to date before the notification, so a handler finds value and text in
    // agreement. The notification is sent even if the value didn't change.
    UpdateValueText();
    NotifyValueChange();
    return TRUE;
}

CString CZynCircularProgressIndicatorImpl::FormatValue(double value) const
{
    CString format = m_options.valueFormat;
    // One character can't hold a complete conversion, so it is shown as it is.
    if (format.GetLength() <= 1)
        return format;
    const double start = GetScaleStart(), span = GetScaleFinish() - start;
    // The format receives a percentage, not the value: 20 in a range of 0 to 50 is 40. The
    // absolute value keeps it positive when the range runs down.
    const double percent = span != 0 ? std::abs((value - start) / span) * 100 : 0;
    int signs = 0; // a single one at the end starts nothing
    // Counts the percent signs at the end. An even number consists of escaped pairs and stays, as
    // in "%.0f%%"; with an odd number the last has no partner and is cut off, so "%.0f%" becomes
    // "%.0f".
    while (signs < format.GetLength() && format[format.GetLength() - 1 - signs] == u'%')
        ++signs;
    if (signs % 2)
        format = format.Left(format.GetLength() - 1);
    CString text;
    const_cast<CZynCircularProgressIndicatorImpl*>(this)->FormatLabel(text, format, percent, 0);
    return text;
}

// It says at once where the ring is going.
void CZynCircularProgressIndicatorImpl::UpdateValueText()
{
    GetValueText().SetText(FormatValue(GetValue()));
    // The trailing sign has a colour of its own that the text brush doesn't carry. This is why
    // OnColorsChanged has to come through here too.
    GetValueText().SetTrailingSign(m_options.trailingSign, m_options.trailingSignRatio, m_options.alignTrailingSign,
                                   m_ringColors.trailingSign);
}

// --- Colours

void CZynCircularProgressIndicatorImpl::SetColorTheme(int theme)
{
    m_colors.SetTheme(theme, this);
    // The change must come before TakeFrom, which derives the ring, the figure and the label from
    // these two brushes.
    if (theme == 1) { // its figures would be too faint
        m_colors.brushes[CZynGaugeColors::Text].SetColor(CZynColor(RGB(105, 105, 105)));
        m_colors.brushes[CZynGaugeColors::PointerOutline] = m_colors.brushes[CZynGaugeColors::Text];
    }
    // A new object first, because TakeFrom fills only some of the colours and the others would
    // keep what the last theme left. The result is also the yardstick by which
    // OnChangeVisualManager recognises colours that were set separately.
    m_themeColors = Colors();
    TakeFrom(m_colors, m_themeColors);
    SetColors(m_themeColors);
}

void CZynCircularProgressIndicatorImpl::SetColors(const Colors& colors)
{
    m_ringColors = colors;
    OnColorsChanged();
    SetDirty(TRUE, TRUE);
}

void CZynCircularProgressIndicatorImpl::OnColorsChanged()
{
    // Face and frame are drawn by the base class from m_colors, so the ring's own colours are
    // mirrored there.
    m_colors.brushes[CZynGaugeColors::Face] = m_ringColors.fill;
    m_colors.brushes[CZynGaugeColors::FrameOutline] = m_ringColors.frameOutline;
    // Copies are made readable, not the stored colours. Otherwise an adjusted colour would later
    // look like one that somebody had chosen.
    CZynBrush value = m_ringColors.value, label = m_ringColors.label;
    // With an empty fill the texts stand on the dialog's background, so the contrast is measured
    // against that brush.
    if (m_colors.fromVisualManager && m_ringColors.fill.IsFullyEmpty()) { // on the container's ground
        LOGBRUSH ground{};
        ::GetObjectW(Theme().GetDialogBackBrush(nullptr), sizeof ground, &ground);
        KeepReadable(value, ground.lbColor, LargeTextContrast);
        KeepReadable(label, ground.lbColor);
    }
    GetValueText().SetTextBrush(value);
    GetLabelText().SetTextBrush(label);
    UpdateValueText();
}

void CZynCircularProgressIndicatorImpl::EnableVisualManagerColors(BOOL enable, BOOL)
{
    // Either way the colours set before through SetColors are replaced by the theme's.
    SetColorTheme(enable ? 5 : 4);
}

void CZynCircularProgressIndicatorImpl::OnChangeVisualManager()
{
    if (!m_colors.fromVisualManager || m_nCurrentState >= 0)
        return;
    // Both sets must be saved first, since SetColorTheme overwrites them.
    const Colors before = m_themeColors, own = m_ringColors;
    SetColorTheme(5);
    Colors colors = m_themeColors;
    // A colour that differs from the old theme was set separately and is kept, and one that equals
    // it follows the new theme. A colour missing from this list would be reset by each change of
    // the visual manager.
    for (CZynBrush Colors::*brush :
         {&Colors::fill, &Colors::frameOutline, &Colors::value, &Colors::trailingSign, &Colors::label,
          &Colors::progressFill, &Colors::progressOutline, &Colors::progressFillGradient,
          &Colors::progressOutlineGradient, &Colors::trackFill, &Colors::trackOutline}) {
        if (!(own.*brush).IsEqual(before.*brush))
            colors.*brush = own.*brush;
    }
    SetColors(colors);
}

// --- Sizes

double CZynCircularProgressIndicatorImpl::GetRingWidth() const
{
    const double size = std::min(m_rect.Width(), m_rect.Height());
    // From 1 up the width is a size in units. Below that it is a share of a quarter of the side:
    // 0.5 at a side of 200 gives 25. Zero or less chooses the width by shape.
    if (m_options.width >= 1)
        return Scaled(m_options.width);
    if (m_options.width > 0)
        return m_options.width * size / 4;
    // Divisors of the side, one row per shape in the order of the options. The row {15, 5} makes a
    // ring of 10 from a side of 150, and a compact one is relatively thicker. The column index is
    // the result of a comparison, so it is 0 or 1.
    constexpr double Parts[][2] = {{30, 30}, {15, 5}, {10, 5}, {10, 5}, {30, 30}, {16, 6}}; // the second: when compact
    const int shape = std::clamp(m_options.shape, 0, int(std::size(Parts)) - 1);
    return std::max(size / Parts[shape][IsCompact()], Scaled(2));
}

BOOL CZynCircularProgressIndicatorImpl::IsCompact() const
{
    constexpr double RoomForText = 24;
    return std::min(m_rect.Width(), m_rect.Height()) < ScaleDoubleByDpi(this, RoomForText);
}

// Half the ring is wide enough for most labels; words that are longer would be broken.
static double GetLabelWidth(CZynGraphicsManager* manager, const CString& label, CZynTextFormat format, double side)
{
    double width = side / 2;
    // Must be the font size that LayoutSubGauges gives the label, or the words are measured at the
    // wrong size. The format is a copy, so the label's own isn't touched.
    format.SetFontSize(float(0.1 * side));
    format.SetWordWrap(FALSE);
    int at = 0;
    // The widest word decides. With a side of 100 a word of 60 gives 62, one of 90 is held to 75,
    // and shorter ones leave the 50. Without a manager nothing can be measured and half the side
    // remains.
    for (CString word = label.Tokenize(u" ", at); manager && at != -1; word = label.Tokenize(u" ", at))
        width = std::max(width, manager->GetTextSize(word, format).cx + 2);
    return std::min(width, side * 0.75); // as much as there is between both sides of the ring
}

void CZynCircularProgressIndicatorImpl::LayoutSubGauges(CZynGraphicsManager* manager)
{
    // The square between the inner edges of the ring, less 2 units on each side. A side of 100 and
    // a ring of 10 leave 76.
    const double side = std::min(m_rect.Width(), m_rect.Height()) - 2 * (GetRingWidth() + 2);
    const BOOL hasRoom = !IsCompact() && side > 4;
    CZynTextGaugeImpl &value = GetValueText(), &label = GetLabelText();
    value.m_bVisible = hasRoom && !m_options.marquee && !m_options.valueFormat.IsEmpty();
    label.m_bVisible = hasRoom && !m_strLabel.IsEmpty();

    const CZynPoint center = m_rect.CenterPoint();
    const CZynRect square(center.x - side / 2, center.x + side / 2, center.y - side / 2, center.y + side / 2);
    auto place = [](CZynTextGaugeImpl& text, const CZynRect& rect, double fontSize, int alignment) {
        text.SetRect(rect);
        CZynTextFormat format = text.m_textFormat;
        format.SetFontSize(float(fontSize));
        format.SetParagraphAlignment(alignment);
        // The format is written back only if something differs. The alignment is compared
        // separately, so a change in it alone counts as well.
        if (format != text.m_textFormat || alignment != text.m_textFormat.GetParagraphAlignment())
            text.m_textFormat = format;
    };
    if (value.m_bVisible) {
        CZynRect rect = square;
        // The label gets the lowest third. With a side of 90 the figure has 60 in height and a
        // font of 24, and the label takes the last 30 with a font of 9; alone, the figure would
        // have a font of 36.
        if (label.m_bVisible)
            rect.bottom -= side / 3;
        place(value, rect, 0.4 * rect.Height(), ZynParagraphCenter);
    }
    if (!label.m_bVisible)
        return;
    // A label without a figure may use the whole square and is centred in it.
    if (!value.m_bVisible)
        return place(label, square, 0.1 * side, ZynParagraphCenter);
    const double half = GetLabelWidth(manager, m_strLabel, label.m_textFormat, side) / 2;
    place(label, {center.x - half, center.x + half, square.top + side * 2 / 3, square.bottom}, 0.1 * side,
          ZynParagraphNear);
}

// --- What goes round

void CZynCircularProgressIndicatorImpl::StartMarquee(BOOL start, double speed)
{
    // Starting needs the option, stopping doesn't.
    if (start && !m_options.marquee)
        return;
    // A marquee that is already running keeps its speed; to change it, stop it first.
    if (start == m_bMarqueeRunning)
        return;
    // The flag must be set before RunMarquee, which does nothing without it.
    m_bMarqueeRunning = start;
    m_dblMarqueeSpeed = speed;
    if (start)
        RunMarquee();
    else
        m_marquee.Stop();
    Invalidate();
}

// One turn. Dots start slower and gather again at its end.
void CZynCircularProgressIndicatorImpl::RunMarquee()
{
    if (!m_bMarqueeRunning)
        return;
    const double usual = IsCompact() ? 1 : m_options.shape == Options::RunningDots ? 2.5 : 3;
    // A higher speed means a shorter turn: 0.5 takes 5 seconds, and from 0.97 up it stays at 0.3.
    // Zero or less chooses the usual time of the shape.
    const double seconds = m_dblMarqueeSpeed > 0 ? (1 - std::clamp(m_dblMarqueeSpeed, 0.001, 0.97)) * 10 : usual;
    m_marquee.Start(0, 1, seconds, CZynAnimationController::Linear);
}

void CZynCircularProgressIndicatorImpl::StopAnimation()
{
    CZynCircularGaugeImpl::StopAnimation();
    StartMarquee(FALSE);
}

// --- Input: the whole circle is pressed like a button, and follows the mouse

BOOL CZynCircularProgressIndicatorImpl::IsInRing(const CZynPoint& point) const
{
    // The hole in the middle counts too, but the corners of the rectangle don't.
    return m_rect.CenterPoint().DistanceTo(point) <= std::min(m_rect.Width(), m_rect.Height()) / 2;
}

void CZynCircularProgressIndicatorImpl::SetPressed(BOOL pressed)
{
    m_bPressed = pressed;
    SetDirty(TRUE, TRUE);
}

BOOL CZynCircularProgressIndicatorImpl::ValueFromPoint(const CZynPoint& point, double& value, int, BOOL isPress)
{
    if (isPress && !IsInRing(point))
        return FALSE;
    // Start and sweep come from the drawn ring, so the value fits what is seen. The sweep is at
    // least slightly more than zero, which the division below needs.
    const Ring ring = GetRing();
    const CZynPoint away = point - ring.center;
    const double angle = std::atan2(-away.y, away.x) * 180 / std::numbers::pi;
    const double whole = std::abs(ring.sweep);
    // On a clockwise ring that starts at the top, a point to the right has the angle 0 and has
    // travelled 90 of 360 degrees, a quarter of the range. In the gap of an open ring the nearer
    // end counts.
    double travel = NormalizeAngleDeg(ring.sweep < 0 ? ring.start - angle : angle - ring.start);
    if (travel > whole)
        travel = travel - whole < (360 - whole) / 2 ? whole : 0;
    value = GetScaleStart() + (GetScaleFinish() - GetScaleStart()) * travel / whole;
    return TRUE;
}

BOOL CZynCircularProgressIndicatorImpl::SetFromPoint(const CZynPoint& point, BOOL isTracking)
{
    double value = 0;
    if (m_options.marquee || !ValueFromPoint(point, value, 0, FALSE))
        return FALSE;
    const double start = GetScaleStart(), finish = GetScaleFinish(), span = std::abs(finish - start);
    // Within 1% of an end the value snaps to it, since an exact end is hard to hit: in 0 to 100,
    // 99.2 becomes 100.
    if (std::abs(value - finish) <= span / 100)
        value = finish;
    else if (std::abs(value - start) <= span / 100)
        value = start;
    // No jump over the top.
    if (value == GetValue() || (isTracking && std::abs(value - GetValue()) > span * 0.9))
        return FALSE;
    const WeakRef<CZynCircularProgressIndicatorImpl> self(this);
    NotifyOwner(ZYLM_ON_GAUGE_TRACK, value, ToWindow(point));
    if (self)
        SetValue(value);
    return TRUE;
}

BOOL CZynCircularProgressIndicatorImpl::OnMouseDown(int button, const CZynPoint& point)
{
    // While the ring is pressed, another button is reported as handled although nothing happens.
    if (!m_bInteractive || !m_bEnabled || IsEditMode() || button != ZynMouseLeft || !IsInRing(point))
        return m_bPressed;
    SetPressed(TRUE);
    // The owner may destroy the object in this call, so nothing after it touches a member.
    SetFromPoint(point, FALSE);
    return TRUE;
}

void CZynCircularProgressIndicatorImpl::OnMouseMove(const CZynPoint& point)
{
    if (m_bPressed)
        SetFromPoint(point, TRUE);
}

void CZynCircularProgressIndicatorImpl::OnMouseUp(int button, const CZynPoint& point)
{
    if (!m_bPressed || button != ZynMouseLeft)
        return;
    // The press ends before the click is reported, because the click may run the owner's code.
    // Releasing outside the circle gives no click.
    SetPressed(FALSE);
    if (IsInRing(point))
        OnClick(point);
}

void CZynCircularProgressIndicatorImpl::OnMouseLeave()
{
    // Leaving ends the press without a click, so the value stays where the drag had brought it.
    if (m_bPressed)
        SetPressed(FALSE);
    else
        CZynCircularGaugeImpl::OnMouseLeave();
}

BOOL CZynCircularProgressIndicatorImpl::OnKeyboardDown(UINT key, UINT, UINT)
{
    if (!m_bInteractive || !m_bEnabled)
        return FALSE;
    if (key == VK_SPACE || key == VK_RETURN) {
        OnClick({});
        return TRUE;
    }
    // One step is 1% of the range, whatever its size, and ten of them make a page.
    const double start = GetScaleStart(), finish = GetScaleFinish(), small = std::abs(finish - start) / 100;
    double value = GetValue();
    if (m_bDrawnMirrored && m_pOwnerWnd)
        key = KeyAsShown(*m_pOwnerWnd, key); // as other gauges do
    switch (key) {
    // Page up lowers the value and page down raises it, whereas the up arrow raises it.
    case VK_PRIOR: value -= 10 * small; break;
    case VK_NEXT: value += 10 * small; break;
    case VK_HOME: value = start; break;
    case VK_END: value = finish; break;
    case VK_LEFT:
    case VK_DOWN:
    case VK_SUBTRACT: value -= small; break;
    case VK_RIGHT:
    case VK_UP:
    case VK_ADD: value += small; break;
    default: return FALSE;
    }
    value = GetScale(0)->Clamp(value);
    // Compared after clamping, so a key that pushes against an end is left unhandled for others to
    // use.
    if (m_options.marquee || value == GetValue())
        return FALSE;
    const WeakRef<CZynCircularProgressIndicatorImpl> self(this);
    // A key press is a finished change, so it is reported as the end of a track. There is no mouse
    // position, hence -1.
    NotifyOwner(ZYLM_ON_GAUGE_FINISH_TRACK, value, {-1, -1});
    if (self)
        SetValue(value);
    return TRUE;
}

BOOL CZynCircularProgressIndicatorImpl::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    // The base class fills in the data first; role, value and state are then replaced.
    CZynCircularGaugeImpl::SetAccData(parent, data);
    data.m_nRole = ROLE_SYSTEM_PROGRESSBAR;
    // A marquee has no value to report, so the label speaks for it. Otherwise the text is the one
    // shown, or the bare value if no format is set.
    if (m_options.marquee)
        data.m_strValue = m_strLabel;
    else if (!m_options.valueFormat.IsEmpty())
        data.m_strValue = FormatValue(GetValue());
    else
        data.m_strValue.Format(u"%f", GetValue());
    data.m_nState = STATE_SYSTEM_READONLY;
    // Replaces the read-only state instead of adding to it, since an interactive ring can be
    // changed by the user.
    if (m_bInteractive && m_bEnabled)
        data.m_nState = STATE_SYSTEM_FOCUSABLE | STATE_SYSTEM_SELECTABLE | (m_bPressed ? STATE_SYSTEM_PRESSED : 0) |
                        (HasFocus() ? STATE_SYSTEM_FOCUSED | STATE_SYSTEM_SELECTED : 0);
    return TRUE;
}
