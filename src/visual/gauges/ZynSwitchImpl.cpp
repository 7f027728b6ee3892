/*
 * Runs a two-state switch: takes input, moves between off and on, and paints track, label and
 * thumb. Clicks, keys, the accessibility action and SetOn meet in Change, which sets m_bOn at once
 * and starts m_slide from 1 down to 0, so the painted thumb merely catches up with the state. A
 * user's click waits in m_pendingClick until OnSlideEnd passes it to the base class. OnDraw
 * derives the thumb's place and the label's opacity from m_bOn and the slide's value.
 */
#include "visual/gauges/ZynSwitchImpl.h"

#include <algorithm>

#include "core/TranslatedText.h"
#include "core/ZynCommonTools.h"
#include "core/ZynUILanguageManager.h"
#include "drawing/ZynGdiPainter.h"
#include "resources/visual/Ids.h"
#include "visual/gauges/GaugeOnPaper.h"

IMPLEMENT_DYNCREATE(CZynSwitchImpl, CZynStaticGaugeImpl)

CZynSwitchImpl::CZynSwitchImpl(CZynVisualContainer* container)
{
    m_bInteractive = TRUE;
    m_bTrackHover = TRUE;
    // The base class starts with ZynDrawStatic; with the dynamic pass alone HasStaticPart gives
    // FALSE, so a moving thumb doesn't touch a kept picture.
    m_dwDrawFlags = ZynDrawDynamic;
    m_textFormat.SetTextAlignment(ZynTextCenter);
    if (container)
        container->AddObject(this);
}

void CZynSwitchImpl::CopyFrom(const CZynBaseVisualObject& other)
{
    CZynStaticGaugeImpl::CopyFrom(other);
    // The base part is copied before this test, so another kind of gauge still passes on what the
    // two have in common. A running slide and a waiting click are not copied.
    auto* source = dynamic_cast<const CZynSwitchImpl*>(&other);
    if (!source || source == this)
        return;
    m_colors = source->m_colors;
    // The looks alone are taken over, since m_colorStates was set up with this object's own
    // m_colors.
    m_colorStates.looks = source->m_colorStates.looks;
    m_bOn = source->m_bOn;
    m_nStyle = source->m_nStyle;
    m_bDrawLabel = source->m_bDrawLabel;
    for (int i = 0; i < 2; ++i) {
        m_strLabels[i] = source->m_strLabels[i];
        m_track[i] = source->m_track[i];
        m_bHideThumb[i] = source->m_bHideThumb[i];
    }
    m_thumb = source->m_thumb;
    m_bStretchImages = source->m_bStretchImages;
    m_nAnimationTime = source->m_nAnimationTime;
}

// --- Settings

void CZynSwitchImpl::SetAnimationTime(UINT milliseconds)
{
    // 5000 becomes 3000. With 0 Change doesn't slide at all.
    m_nAnimationTime = std::min(milliseconds, 3000u);
}

void CZynSwitchImpl::SetVisualManagerMode(BOOL visualManagerColors, BOOL redraw)
{
    // Replaces the whole set, so colours given through SetColors before are lost.
    m_colors = CZynSwitchColors(visualManagerColors);
    UpdateLook(redraw);
}

void CZynSwitchImpl::OnChangeVisualManager()
{
    if (m_colors.fromVisualManager)
        SetVisualManagerMode(TRUE, TRUE);
}

void CZynSwitchImpl::SetColors(const CZynSwitchColors& colors)
{
    m_colors = colors;
    UpdateLook(FALSE);
}

void CZynSwitchImpl::SetStyle(int style)
{
    // Kept as given; DrawTrack clamps it when it looks up the shape of the track.
    m_nStyle = style;
    UpdateLook(FALSE);
}

void CZynSwitchImpl::SetDrawLabel(BOOL draw)
{
    m_bDrawLabel = draw;
    UpdateLook(FALSE);
}

void CZynSwitchImpl::SetOnLabel(const CString& label)
{
    m_strLabels[1] = label;
    UpdateLook(FALSE);
}

void CZynSwitchImpl::SetOffLabel(const CString& label)
{
    m_strLabels[0] = label;
    UpdateLook(FALSE);
}

void CZynSwitchImpl::SetTrackImages(const CZynImage& off, const CZynImage& on, BOOL stretch)
{
    m_track[0] = off;
    m_track[1] = on;
    m_bStretchImages = stretch;
    UpdateLook(FALSE);
}

void CZynSwitchImpl::SetThumbImage(const CZynImage& thumb)
{
    m_thumb = thumb;
    UpdateLook(FALSE);
}

void CZynSwitchImpl::HideThumb(BOOL whenOff, BOOL whenOn)
{
    m_bHideThumb[0] = whenOff;
    m_bHideThumb[1] = whenOn;
    UpdateLook(FALSE);
}

void CZynSwitchImpl::ResetTextFormat()
{
    CZynStaticGaugeImpl::ResetTextFormat();
    // The base class's reset would lose the centring that the constructor chose.
    m_textFormat.SetTextAlignment(ZynTextCenter);
}

CString CZynSwitchImpl::GetLabel(BOOL on) const
{
    // Works on a copy, so the stored label stays untranslated and can be translated anew after a
    // change of language.
    CString label = m_strLabels[on ? 1 : 0];
    if (m_bTranslateName)
        GetUILanguageManager()->TranslateString(label, CZynUILanguageManager::GaugeLabel,
                                                const_cast<CZynSwitchImpl*>(this));
    return label;
}

CZynSize CZynSwitchImpl::GetDefaultSize(CZynGraphicsManager* manager, CZynGaugeImpl*)
{
    if (!m_bDrawLabel)
        return {Scaled(50), Scaled(20)};
    // Both labels are measured, so the size doesn't depend on the state. Labels of 40 x 16 and 30
    // x 16 give 60 x 20.
    const CZynSize on = manager->GetTextSize(GetLabel(TRUE), m_textFormat);
    const CZynSize off = manager->GetTextSize(GetLabel(FALSE), m_textFormat);
    return {1.5 * std::max(on.cx, off.cx), 1.25 * std::max(on.cy, off.cy)};
}

// --- Changes. Whoever waits for a click hears of it when the thumb has arrived.

void CZynSwitchImpl::Change(BOOL on, BOOL redraw, BOOL animate, std::optional<CZynPoint> click)
{
    // What Stop sets off may destroy this switch, so the weak reference is tested before a member
    // is touched again.
    const WeakRef<CZynSwitchImpl> self(this);
    if (m_slide.IsRunning())
        m_slide.Stop(TRUE);
    if (!self)
        return;
    // A slide needs a real change of state and something to be seen. Otherwise the new state is
    // shown at once and OnSlideEnd runs directly.
    const BOOL slides = animate && m_nAnimationTime && on != m_bOn && m_bEnabled && m_bVisible && m_rect.Width() >= 1;
    m_bOn = on;
    // Set before Start, so that the end of the slide finds it. A change by the program puts an
    // empty value here.
    m_pendingClick = click;
    // The time goes over in seconds, 200 as 0.2. If Start fails, the same branch finishes the
    // change, so the click isn't lost.
    if (!slides || !m_slide.Start(1, 0, m_nAnimationTime / 1000.0, CZynAnimationController::SmoothStop)) {
        UpdateLook(redraw);
        OnSlideEnd();
    }
}

void CZynSwitchImpl::OnSlideEnd()
{
    Invalidate();
    // The click is taken out before it is told: it can't be told twice, and a handler that calls
    // SetOn isn't turned away by it. The call comes last because the handler may destroy the
    // switch.
    if (const std::optional<CZynPoint> click = std::exchange(m_pendingClick, {}))
        CZynStaticGaugeImpl::OnClick(*click);
}

void CZynSwitchImpl::StopAnimation()
{
    CZynStaticGaugeImpl::StopAnimation();
    // Once the slide is stopped, OnDraw takes the progress as 0 and puts the thumb at the end that
    // belongs to m_bOn.
    m_slide.Stop();
}

void CZynSwitchImpl::SetOn(BOOL on, BOOL redraw, BOOL animate)
{
    if (m_pendingClick && m_slide.IsRunning()) // the program doesn't know yet what the user has chosen
        return;
    Change(on, redraw, animate, {});
}

void CZynSwitchImpl::OnClick(const CZynPoint& point)
{
    // The base class's OnClick is left to OnSlideEnd, so whoever hears of the click already reads
    // the new state from IsOn.
    if (IsPressable())
        Change(!m_bOn, TRUE, TRUE, point);
}

BOOL CZynSwitchImpl::OnKeyboardDown(UINT key, UINT, UINT)
{
    if (!IsPressable())
        return FALSE;
    // The arrows follow the direction in which the thumb moves: at 50 x 20 left means off and
    // right means on, while up and down do nothing. For a square both are FALSE, and just the
    // space bar works.
    const BOOL isWide = m_rect.Width() > m_rect.Height(), isHigh = m_rect.Width() < m_rect.Height();
    BOOL on = m_bOn;
    switch (key) {
    case VK_SPACE: on = !on; break;
    case VK_LEFT: on = on && !isWide; break;
    case VK_RIGHT: on = on || isWide; break;
    case VK_UP: on = on && !isHigh; break;
    case VK_DOWN: on = on || isHigh; break;
    }
    // A key that changes nothing, such as VK_RIGHT while it is on, is reported as not handled.
    if (on == m_bOn)
        return FALSE;
    // There is no mouse position, but the optional must hold a point, or OnSlideEnd would tell
    // nobody.
    Change(on, TRUE, TRUE, CZynPoint(-1, -1));
    return TRUE;
}

// --- Screen readers

BOOL CZynSwitchImpl::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    CZynStaticGaugeImpl::SetAccData(parent, data);
    // The general word is a last resort, for a switch with neither a name nor a tooltip.
    if (m_strName.IsEmpty() && m_strToolTip.IsEmpty())
        data.m_strName = LoadTranslatedText(IDS_SWITCH);
    data.m_strValue = GetLabel(m_bOn);
    data.m_nRole = ROLE_SYSTEM_CHECKBUTTON;
    data.m_nState =
        STATE_SYSTEM_FOCUSABLE | (m_bOn ? STATE_SYSTEM_CHECKED : 0) | (HasFocus() ? STATE_SYSTEM_FOCUSED : 0);
    data.m_strDefaultAction = u"Toggle";
    return TRUE;
}

HRESULT CZynSwitchImpl::accDoDefaultAction(VARIANT child)
{
    if (child.vt != VT_I4)
        return E_INVALIDARG;
    if (child.lVal != CHILDID_SELF)
        return S_FALSE;
    // Without animation the click is told before this call returns.
    if (IsPressable())
        Change(!m_bOn, TRUE, FALSE, CZynPoint(-1, -1));
    return S_OK;
}

// --- Drawing

CZynBrush CZynSwitchImpl::Shown(const CZynBrush& brush) const
{
    // ConvertToGrayscale changes the brush itself, so it gets a copy and m_colors keeps its
    // colours.
    CZynBrush shown = brush;
    if (!m_bEnabled)
        shown.ConvertToGrayscale();
    return shown;
}

const CZynBrush& CZynSwitchImpl::Pick(int on, int other) const
{
    // The brush for the on state is optional: if it is empty, the common one serves both states.
    // The reference points into m_colors and holds until that set is replaced.
    return m_bOn && !m_colors.brushes[on].IsFullyEmpty() ? m_colors.brushes[on] : m_colors.brushes[other];
}

void CZynSwitchImpl::OnDraw(CZynGraphicsManager* manager, const CZynRect&, DWORD passes)
{
    if (!IsDrawnIn(passes))
        return;
    const GaugeOnPaper paper(m_colors, m_pContainer);
    CZynRect rect = m_rect;
    const double room = Scaled(2); // for the focus
    rect.DeflateRect(room, room);
    // A picture in its own size shrinks the track to it, centred, so that the thumb runs on the
    // picture. In a room 60 wide a picture of 40 takes 10 off each side; a larger one takes
    // nothing off.
    if (const CZynImage& picture = m_track[m_bOn ? 1 : 0]; !m_bStretchImages && !picture.IsEmpty()) {
        const CZynSize size = manager->GetImageSize(picture);
        rect.DeflateRect(std::max(rect.Width() - size.cx, 0.0) / 2, std::max(rect.Height() - size.cy, 0.0) / 2);
    }
    if (rect.IsRectEmpty())
        return;

    const BOOL isVertical = rect.Height() > rect.Width();
    const double breadth = isVertical ? rect.Width() : rect.Height(),
                 length = isVertical ? rect.Height() : rect.Width();
    // The round thumbs fill the breadth, the others two thirds of it, and none is longer than the
    // track. A track of 50 x 20 gives 20 for Pill and 13.3 for Framed.
    const double size = std::min(m_nStyle == Pill || m_nStyle == Slim ? breadth : breadth * 2 / 3, length);
    const double margin = std::max(size / 6, 2.0);
    const double progress = m_slide.IsRunning() ? m_slide.GetValue() : 0; // back from where it goes
    // With length 50 and size 20 the thumb has 30 to go. Switched on, it stands at 0 for progress
    // 1, at 22.5 for 0.25 and at 30 for 0; switched off, it runs the other way.
    const double place = (length - size) * (m_bOn ? 1 - progress : progress);
    CZynRect thumb = rect, label = rect;
    // The label gets the part that the thumb leaves free once at rest. It doesn't move during the
    // slide.
    label.DeflateRect(margin + 1, margin + 1);
    if (isVertical) {
        thumb.top = rect.top + place;
        thumb.bottom = thumb.top + size;
        (m_bOn ? label.bottom : label.top) = m_bOn ? rect.bottom - size - 1 : rect.top + size + 1;
    } else {
        thumb.left = rect.left + place;
        thumb.right = thumb.left + size;
        (m_bOn ? label.right : label.left) = m_bOn ? rect.right - size - 1 : rect.left + size + 1;
    }
    // The order matters: the thumb comes after the label and covers it where they meet on the way.
    DrawTrack(manager, rect, margin, size);
    if (m_bDrawLabel) {
        m_textFormat.SetDrawingAngle(isVertical ? 90 : 0);
        DrawLabel(manager, label);
    }
    if (!m_bHideThumb[m_bOn ? 1 : 0])
        DrawThumb(manager, thumb, 1.5 * margin);
    if (HasFocus() && CZynCommonTools::IsFocusCueVisible(m_pOwnerWnd)) {
        static const CZynStrokeStyle dashes(ZynCapFlat, ZynCapFlat, ZynCapFlat, ZynJoinMiter, 10, ZynDashDash);
        CZynRect frame = m_rect;
        frame.DeflateRect(0.5, 0.5);
        manager->DrawRectangle(frame, m_colors.brushes[CZynSwitchColors::Focus], 1, &dashes);
    }
}

void CZynSwitchImpl::DrawPicture(CZynGraphicsManager* manager, const CZynImage& picture, const CZynRect& rect) const
{
    // Declared out here because shown may refer to it until the picture is drawn.
    CZynImage grey;
    if (!m_bEnabled) {
        grey = picture;
        grey.SetGrayScale(1);
    }
    const CZynImage& shown = m_bEnabled ? picture : grey;
    CZynRect place = rect;
    if (!m_bStretchImages) {
        const CZynSize size = manager->GetImageSize(picture);
        place = {rect.TopLeft() +
                     CZynPoint(std::max(rect.Width() - size.cx, 0.0) / 2, std::max(rect.Height() - size.cy, 0.0) / 2),
                 size};
    }
    manager->DrawImage(shown, place.TopLeft(), place.Size());
}

void CZynSwitchImpl::DrawTrack(CZynGraphicsManager* manager, const CZynRect& area, double margin, double thumb)
{
    const CZynBrush fill = Shown(m_colors.brushes[m_bOn ? CZynSwitchColors::FillOn : CZynSwitchColors::FillOff]);
    const CZynBrush outline = Shown(Pick(CZynSwitchColors::OnOutline, CZynSwitchColors::TrackOutline));
    // How much thinner than the thumb, and how round.
    const struct {
        double inset, radius;
    } shapes[] = {{0, 0},         {1.5 * margin, 0},           {0, 2 * margin}, {1.5 * margin, 1.5 * margin},
                  {0, thumb / 2}, {margin, thumb / 2 - margin}};
    // The rows stand in the order of Style. For Slim with a thumb of 20 the margin is 3.33, the
    // track 13.33 thick and its radius 6.67, just half of that.
    const auto& shape = shapes[std::clamp(m_nStyle, 0, int(std::size(shapes)) - 1)];
    CZynRect rect = area;
    rect.DeflateRect(shape.inset, shape.inset);
    if (const CZynImage& picture = m_track[m_bOn ? 1 : 0]; !picture.IsEmpty())
        return DrawPicture(manager, picture, rect);
    DrawBox(manager, rect, shape.radius, fill, outline, GetScale());
}

void CZynSwitchImpl::DrawThumb(CZynGraphicsManager* manager, const CZynRect& rect, double radius)
{
    if (!m_thumb.IsEmpty())
        return DrawPicture(manager, m_thumb, rect);
    const CZynBrush fill = Shown(Pick(CZynSwitchColors::ThumbOn, CZynSwitchColors::Thumb));
    const CZynBrush outline = Shown(Pick(CZynSwitchColors::ThumbOnOutline, CZynSwitchColors::ThumbOutline));
    if (m_nStyle == Pill || m_nStyle == Slim) {
        const double width = GetScale() * (m_nStyle == Slim && m_colors.fromVisualManager ? 2 : 1);
        CZynRect round = rect;
        // The line is drawn half to each side of the ellipse; this keeps its outer edge within the
        // thumb's place.
        round.DeflateRect(width / 2, width / 2);
        manager->FillEllipse(round, fill);
        manager->DrawEllipse(round, outline, width);
    } else {
        DrawBox(manager, rect, m_nStyle == Rounded || m_nStyle == RoundedFlat ? radius : 0, fill, outline, GetScale());
    }
}

// The new one appears as the thumb goes.
void CZynSwitchImpl::DrawLabel(CZynGraphicsManager* manager, const CZynRect& rect)
{
    CZynBrush brush = m_colors.brushes[m_bOn ? CZynSwitchColors::LabelOn : CZynSwitchColors::LabelOff];
    if (brush.IsFullyEmpty()) {
        // Without a brush of its own the label takes a grey that contrasts with the track's fill
        // for this state.
        const CZynBrush& below = m_colors.brushes[m_bOn ? CZynSwitchColors::FillOn : CZynSwitchColors::FillOff];
        brush = CZynColor(CZynGdiPainter::ContrastingGray(below.GetColor().ToCOLORREF()));
    }
    brush = Shown(brush);
    // m_bOn has changed already, so this is the new label: invisible at value 1, three quarters
    // opaque at 0.25.
    if (m_slide.IsRunning())
        brush.ScaleOpacity(1 - m_slide.GetValue());
    // What doesn't fit is read from its beginning, and stays in the track.
    const CString label = GetLabel(m_bOn);
    CZynTextFormat format = m_textFormat;
    if (manager->GetTextSize(label, format).cx > rect.Width() && format.GetDrawingAngle() == 0)
        format.SetTextAlignment(ZynTextLeading);
    // Each SetClipRect needs its ReleaseClip, or what is drawn afterwards would be cut off as
    // well.
    manager->SetClipRect(m_rect, RGN_AND);
    manager->DrawText(label, rect, format, brush);
    manager->ReleaseClip();
}
