/*
 * Turns a circular gauge into a knob: a mark shows the value, and a rotation gesture changes it.
 * The mark is kept as the first pointer, since the gesture and the exchange of marks both use
 * index 0. To draw it, its value becomes an angle, the angle a set of points, and the points go to
 * the base class, with greyed brushes if the knob is disabled. Labels are text unless a strip of
 * pictures with a positive cell width is set.
 */
#include "visual/gauges/ZynKnob.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "core/ZynGestures.h"
#include "drawing/ReadableColor.h"
#include "theme/ZynVisualManager.h"
#include "visual/ZynVisualContainer.h"
#include "visual/gauges/DialBand.h"
#include "visual/gauges/ReadableBrush.h"

IMPLEMENT_DYNCREATE(CZynKnobPointer, CZynGaugeDataObject)
IMPLEMENT_DYNCREATE(CZynKnob, CZynCircularGaugeImpl)

void CZynKnobPointer::CopyFrom(const CZynVisualDataObject& other)
{
    CZynGaugeDataObject::CopyFrom(other);
    if (auto* source = dynamic_cast<const CZynKnobPointer*>(&other)) {
        m_dblOffsetFromCenter = source->m_dblOffsetFromCenter;
        m_dblWidth = source->m_dblWidth;
        m_nStyle = source->m_nStyle;
    }
}

CZynKnob::CZynKnob(CZynVisualContainer* container)
{
    m_dblCapSize = 0;
    m_bInteractive = TRUE;
    m_nFrameSize = 2;
    m_bLabelsOutside = TRUE;
    m_bScaleOutsideFace = TRUE;
    m_colors.SetTheme(1, this);
    // Needs scale 0 to exist already, as SetKnobPointer does nothing without it.
    SetKnobPointer(CZynKnobPointer());
    if (container)
        container->AddObject(this);
}

void CZynKnob::CopyFrom(const CZynBaseVisualObject& other)
{
    CZynCircularGaugeImpl::CopyFrom(other);
    if (auto* source = dynamic_cast<const CZynKnob*>(&other)) {
        m_labels = source->m_labels;
        m_dblLabelWidth = source->m_dblLabelWidth;
        m_szLabelMargins = source->m_szLabelMargins;
    }
}

void CZynKnob::SetKnobPointer(const CZynKnobPointer& pointer, BOOL redraw)
{
    if (!GetScale(0))
        return;
    // Read before the old pointer goes, so exchanging the mark keeps the knob's value; a first
    // mark begins at the scale's start.
    const double value = m_arData.empty() ? GetScaleStart() : GetDataValue(0);
    RemovePointer(0, FALSE);
    auto* copy = new CZynKnobPointer;
    copy->CopyFrom(pointer);
    AdoptPointer(copy, 0, redraw);
    copy->m_dblValue = value;
    // The adopted pointer is last: [A, B] has become [B, new] and now turns into [new, B], with
    // the rest in their old order.
    std::rotate(m_arData.begin(), m_arData.end() - 1, m_arData.end()); // it is the first one
}

// --- The mark on it

void CZynKnob::CreatePointerPoints(double radius, CZynPointsArray& points, int index, BOOL shadow)
{
    const auto* pointer = dynamic_cast<const CZynKnobPointer*>(GetPointer(index));
    const CZynCircularGaugeScale* scale = pointer ? GetScale(pointer->m_nScale) : nullptr;
    // A pointer of another class, a missing scale or a radius of 0 leaves points as they came. So
    // does the shadow of a circle or line while the pointer effect is off.
    if (!scale || !(radius > 0) ||
        (shadow && pointer->m_nStyle != CZynKnobPointer::Needle && !m_effects.pointer.IsOn()))
        return;
    const double ratio = Scaled(1), angle = scale->GetAngle(pointer->GetShownValue());
    const CZynPoint along = DialBand::At({}, 1, angle), across = DialBand::At({}, 1, angle - 90);
    const CZynPoint center = GetDial().center + (shadow ? CZynPoint(2 * ratio, 2 * ratio) : CZynPoint());
    // A set width is held to a tenth of the radius; 0 or less lets each style pick its own.
    const double own = std::clamp(Scaled(pointer->m_dblWidth), 0.0, radius / 10);
    switch (pointer->m_nStyle) {
    case CZynKnobPointer::Circle: {
        // At ratio 1 and radius 100 the default size is 12.5 and the centre lies 81.5 out, which
        // leaves 6 between the dot and the rim. The second point holds the radii.
        const double size = own > 0 ? own : std::max(2 * ratio, radius / 8);
        points = {center + along * (radius - 6 * ratio - size), {size, size}};
        break;
    }
    case CZynKnobPointer::Line: {
        const double offset = pointer->m_dblOffsetFromCenter;
        const CZynPoint from = center + along * (radius * (offset > 0 ? std::clamp(offset, 0.5, 1.0) : 0.5));
        const CZynPoint to = center + along * (radius - 4 * ratio), side = across * (own > 0 ? own : 2 * ratio);
        points = {from - side, from + side, to + side, to - side};
        break;
    }
    default: {
        const double length = radius - 0.2 * ratio, width = own > 0 ? own : length / 3;
        const CZynPoint from = center - along * (0.9 * length), tip = center + along * length;
        // At ratio 1 and radius 100 the length is 99.8 and the default width about 33.3, so the
        // head begins about 66.5 out. The floor of 10 keeps a thin needle's head long.
        const CZynPoint neck = tip - along * std::max(width, 10 * ratio), side = across * (width / 2);
        if (width < 2)
            points = {from, tip};
        else
            points = {from + side, from - side, neck - side, tip, neck + side};
    }
    }
}

void CZynKnob::DrawPointer(CZynGraphicsManager* manager, const CZynPointsArray& points, const CZynPointsArray& shadow,
                           int pointer, const CZynBrush& outline, const CZynBrush& fill)
{
    if (m_bEnabled)
        return CZynCircularGaugeImpl::DrawPointer(manager, points, shadow, pointer, outline, fill);
    // Copies are greyed, so the caller's brushes keep their colours for when the knob is enabled
    // again.
    CZynBrush greyOutline = outline, greyFill = fill;
    greyOutline.ConvertToGrayscale();
    greyFill.ConvertToGrayscale();
    CZynCircularGaugeImpl::DrawPointer(manager, points, shadow, pointer, greyOutline, greyFill);
}

static bool CanBeSeen(const CZynColor& color, COLORREF ground)
{
    constexpr double LeastContrast = 1.3;
    return GetContrast(color.ToCOLORREF(), ground) >= LeastContrast;
}

void CZynKnob::AdjustColorTheme(CZynGaugeColors& colors, int theme)
{
    using Colors = CZynGaugeColors;
    auto& brushes = colors.brushes;
    CZynBrush &pointer = brushes[Colors::Pointer], &face = brushes[Colors::Face];
    // The pointer's colour is copied now because the next line overwrites it; theme 5 falls back
    // on it.
    const CZynColor grey(RGB(128, 128, 128)), hand = pointer.GetColor();
    pointer.SetColors(face.GetColor2(), face.GetColor(), ZynGradientHorizontal, face.GetOpacity());
    CZynColor darker = face.GetColor();
    switch (theme) {
    case 2:
        darker.MakeDarker(0.05);
        pointer.SetColors(CZynColor(), darker, ZynGradientHorizontal);
        brushes[Colors::PointerOutline] = brushes[Colors::FrameOutline];
        break;
    case 3:
        // Reads the face's colour before the next line replaces it. Theme 4 goes the other way
        // round, so that its pointer follows the new face.
        pointer.SetColors(grey, face.GetColor(), ZynGradientHorizontal);
        face.SetColors(CZynColor(RGB(47, 79, 79)), grey, ZynGradientDiagonalDown);
        brushes[Colors::Text].SetColor(grey);
        brushes[Colors::TickMarkOutline].SetColor(grey);
        break;
    case 4:
        face.SetColors(CZynColor(RGB(220, 220, 220)), CZynColor(1, 1, 1), ZynGradientDiagonalDown);
        darker = face.GetColor();
        darker.MakeDarker(0.05);
        pointer.SetColors(CZynColor(1, 1, 1), darker, ZynGradientHorizontal);
        brushes[Colors::PointerOutline] = brushes[Colors::FrameOutline];
        break;
    case 5: {
        CZynColor color = brushes[Colors::PointerOutline].GetColor();
        color.MakeLighter(0.2);
        const COLORREF ground = face.GetColor().ToCOLORREF();
        pointer.SetColor(CanBeSeen(color, ground) ? color : hand);
        // Its marks and labels stand on the dialog, not on the face that the theme's are for.
        LOGBRUSH dialog{};
        ::GetObjectW(Theme().GetDialogBackBrush(nullptr), sizeof dialog, &dialog);
        CZynBrush &marks = brushes[Colors::TickMarkOutline], &text = brushes[Colors::Text];
        // Kept to see whether KeepReadable changed the text. If it did, or if the marks are too
        // faint on the dialog, they take the text's brush.
        const CZynBrush onFace = text;
        KeepReadable(text, dialog.lbColor);
        if (!text.IsEqual(onFace) || !CanBeSeen(marks.GetColor(), dialog.lbColor))
            marks = text;
        break;
    }
    }
}

// --- Labels

void CZynKnob::SetLabelImage(const CZynImage& strip, double cellWidth, const CZynSize& margins)
{
    m_labels = strip;
    m_dblLabelWidth = cellWidth;
    m_szLabelMargins = margins;
    SetDirty(TRUE);
}

CZynSize CZynKnob::GetLabelSize(CZynGraphicsManager* manager, const CString& text, const CZynTextFormat& format)
{
    if (!(m_dblLabelWidth > 0))
        return CZynCircularGaugeImpl::GetLabelSize(manager, text, format);
    // Margins count on both sides: a cell of 20 with margins of 2 needs 24 before scaling.
    // DrawLabel takes them off again.
    return {Scaled(m_dblLabelWidth + 2 * m_szLabelMargins.cx),
            Scaled(m_labels.GetSize(manager).cy + 2 * m_szLabelMargins.cy)};
}

void CZynKnob::DrawLabel(CZynGraphicsManager* manager, const CZynTextFormat& format, const CZynRect& rect,
                         const CString& text, double value, int scale, const CZynBrush& brush)
{
    if (!(m_dblLabelWidth > 0))
        return CZynCircularGaugeImpl::DrawLabel(manager, format, rect, text, value, scale, brush);
    // The cell number is the count of major ticks before this value. With ticks 0, 5, 10, 15, 20
    // and every second one major, 20 gets index 2, so cells 20 wide give the piece from 40 to 60.
    // The comparison is exact, so value must be one that GetTicks returns.
    int index = 0;
    for (const CZynGaugeTick& tick : GetScale(scale)->GetTicks()) {
        if (tick.value == value)
            break;
        index += tick.isMajor;
    }
    const double height = m_labels.GetSize(manager).cy;
    CZynRect place = rect;
    place.DeflateRect(Scaled(m_szLabelMargins.cx), Scaled(m_szLabelMargins.cy));
    manager->DrawImage(m_labels, place.TopLeft(), place.Size(), 1, 1,
                       {index * m_dblLabelWidth, (index + 1) * m_dblLabelWidth, 0, height});
}

// --- Two fingers turn it

BOOL CZynKnob::GetGestureConfig(CZynGestureConfig& config)
{
    config.EnableRotate(TRUE);
    config.EnablePan(FALSE);
    config.EnableZoom(FALSE);
    return TRUE;
}

BOOL CZynKnob::OnGestureRotate(const CZynPoint&, double radians)
{
    // Clockwise; whole turns say nothing.
    const double turn = std::remainder(radians, 2 * std::numbers::pi) * 180 / std::numbers::pi;
    // The turn is wrapped to half a circle either way, so 370 degrees count as 10, and is
    // subtracted because clockwise lowers the angle. ValueToAngle must run first, as it fills the
    // angle that AngleToValue starts from. A failed conversion or an unchanged value reports FALSE
    // without calling SetValue.
    double angle = 0, value = 0;
    if (!m_bInteractive || !m_bEnabled || !ValueToAngle(GetDataValue(0), angle, 0) ||
        !AngleToValue(angle - turn, value, 0) || value == GetDataValue(0))
        return FALSE;
    return SetValue(value);
}
