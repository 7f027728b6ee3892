/*
 * Shows a text on a filled and outlined shape, with an optional smaller sign, such as a unit,
 * after it. Colours live in m_colors, with fill and outline mirrored in the base class's brushes;
 * TakeThemeColors replaces them as long as the fill isn't the gauge's own. OnDraw chooses brushes
 * and effects, OnDrawShape paints the ground, and OnDrawText places text and sign, scrolled or
 * turned. A text larger than its place is accounted for in m_szRedrawMargin, which grows with
 * SetText and is measured afresh on drawing.
 */
#include "visual/gauges/ZynTextGaugeImpl.h"

#include <algorithm>

#include "core/ZynUILanguageManager.h"
#include "platform/gdi/TextOrder.h"
#include "theme/ZynVisualManager.h"
#include "visual/ZynBaseVisualCtrl.h"
#include "visual/ZynVisualContainer.h"
#include "visual/gauges/ReadableBrush.h"
#include "visual/gauges/ZynCircularGaugeImpl.h"

IMPLEMENT_DYNCREATE(CZynTextGaugeImpl, CZynStaticGaugeImpl)

namespace
{

// Not yet scaled: measuring and drawing both pass it through Scaled, so that they agree.
constexpr double SignGap = 2;

CZynBrush Dimmed(CZynBrush brush, BOOL dim)
{
    if (dim)
        brush.ScaleOpacity(0.5);
    return brush;
}

// How far a text that is too long for its place is drawn beyond it.
CZynSize GetOverhang(CZynTextGaugeImpl& gauge, CZynGraphicsManager* manager)
{
    // A text of 120 x 20 in a gauge of 100 x 30 gives 20 and 0.
    const CZynSize size = gauge.GetContentSize(manager);
    return {std::max(0.0, size.cx - gauge.m_rect.Width()), std::max(0.0, size.cy - gauge.m_rect.Height())};
}

// Until it is drawn again, what the old text covers counts, too.
void AddOverhang(CZynTextGaugeImpl& gauge)
{
    // The cast gives null without an owner or with another kind of window, and AfxGetSafeHwnd
    // accepts that. There is nothing to measure with then.
    auto* window = dynamic_cast<CZynBaseVisualCtrl*>(gauge.m_pOwnerWnd);
    if (!AfxGetSafeHwnd(window))
        return;
    const CZynSize now = GetOverhang(gauge, window->GetGraphicsManager());
    CZynSize& margin = gauge.m_szRedrawMargin;
    // The larger value wins in each direction: after 20 for the old text and 5 for the new one the
    // margin stays 20.
    margin = {std::max(margin.cx, now.cx), std::max(margin.cy, now.cy)};
}

}

CZynTextGaugeImpl::CZynTextGaugeImpl(LPCTSTR text, const CZynColor& color, CZynVisualContainer* container)
    : m_strText(text)
{
    // An empty colour leaves the text brush at its default, whereas the other constructor takes
    // its brush as it is.
    if (!color.IsEmpty())
        m_colors.text = CZynBrush(color);
    Construct(container);
}

CZynTextGaugeImpl::CZynTextGaugeImpl(LPCTSTR text, const CZynBrush& brush, CZynVisualContainer* container)
    : m_strText(text)
{
    m_colors.text = brush;
    Construct(container);
}

void CZynTextGaugeImpl::Construct(CZynVisualContainer* container)
{
    // With the dynamic pass alone a new text doesn't make a kept picture out of date.
    m_dwDrawFlags = ZynDrawDynamic;
    m_textFormat.SetTextAlignment(ZynTextCenter);
    if (container)
        container->AddObject(this);
}

void CZynTextGaugeImpl::CopyFrom(const CZynBaseVisualObject& other)
{
    CZynStaticGaugeImpl::CopyFrom(other);
    auto* source = dynamic_cast<const CZynTextGaugeImpl*>(&other);
    if (!source || source == this)
        return;
    m_strText = source->m_strText;
    m_strSign = source->m_strSign;
    m_brSign = source->m_brSign;
    m_dblSignRatio = source->m_dblSignRatio;
    m_bAlignBaselines = source->m_bAlignBaselines;
    m_colors = source->m_colors;
    m_colorStates.looks = source->m_colorStates.looks;
    std::copy_n(source->m_shapeEffects, int(LooksCount), m_shapeEffects);
    // With both flags copied, the copy goes on following the theme if its source did.
    m_bVisualManagerColors = source->m_bVisualManagerColors;
    m_bFillFromTheme = source->m_bFillFromTheme;
}

// --- Text

void CZynTextGaugeImpl::SetText(const CString& text, const CZynColor& color, BOOL redraw)
{
    m_strText = text;
    if (!color.IsEmpty())
        m_colors.text = CZynBrush(color);
    // Comes after the new text is stored, because it measures that, and before UpdateLook, so that
    // a redraw already counts with the wider margin.
    AddOverhang(*this);
    UpdateLook(redraw);
}

void CZynTextGaugeImpl::SetText(const CString& text, const CZynBrush& brush, BOOL redraw)
{
    m_strText = text;
    // Even an empty brush is taken, and OnDraw then leaves out text and sign.
    m_colors.text = brush;
    AddOverhang(*this);
    UpdateLook(redraw);
}

void CZynTextGaugeImpl::SetTextBrush(const CZynBrush& brush)
{
    m_colors.text = brush;
    UpdateLook(FALSE);
}

void CZynTextGaugeImpl::SetTrailingSign(const CString& sign, double ratio, BOOL alignBaselines, const CZynBrush& brush,
                                        BOOL redraw)
{
    m_strSign = sign;
    // The sign is never larger than the text: 1.5 becomes 1.
    m_dblSignRatio = std::clamp(ratio, 0.1, 1.0);
    m_bAlignBaselines = alignBaselines;
    m_brSign = brush;
    UpdateLook(redraw);
}

void CZynTextGaugeImpl::ResetTextFormat()
{
    CZynStaticGaugeImpl::ResetTextFormat();
    m_textFormat.SetTextAlignment(ZynTextCenter);
}

CString CZynTextGaugeImpl::GetShownText() const
{
    CString text = m_strText;
    if (m_bTranslateName)
        GetUILanguageManager()->TranslateString(text, CZynUILanguageManager::GaugeLabel,
                                                const_cast<CZynTextGaugeImpl*>(this));
    return text;
}

BOOL CZynTextGaugeImpl::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    CZynStaticGaugeImpl::SetAccData(parent, data);
    // Without a name of its own the gauge is read out as the text it shows, translated if that is
    // asked for.
    if (m_strName.IsEmpty())
        data.m_strName = GetShownText();
    data.m_nRole = ROLE_SYSTEM_STATICTEXT;
    return TRUE;
}

// --- Colours

void CZynTextGaugeImpl::SetColors(const CZynTextGaugeColors& colors)
{
    m_colors = colors;
    OnColorsChanged();
    UpdateLook(FALSE);
}

void CZynTextGaugeImpl::OnColorsChanged()
{
    m_brFill = m_colors.fill;
    m_brOutline = m_colors.outline;
    // Cleared before TakeThemeColors, which then judges by the fill just given. A real fill keeps
    // the whole set; with an empty one, and theme colours enabled, the text's colour is replaced,
    // too.
    m_bFillFromTheme = FALSE;
    TakeThemeColors();
}

void CZynTextGaugeImpl::OnFillBrushChanged()
{
    m_colors.fill = m_brFill;
    // From here on the fill counts as the gauge's own, and a change of theme leaves the colours
    // alone unless the fill is empty.
    m_bFillFromTheme = FALSE;
}

CZynBrush CZynTextGaugeImpl::GetDefaultBrush(int part) const
{
    // Fill and outline have no default, so the gauge is transparent on its ground.
    if (part != TextPart)
        return {};
    return CZynBrush(CZynColor(Theme().GetDialogTextColor(m_pOwnerWnd)));
}

void CZynTextGaugeImpl::EnableVisualManagerColors(BOOL enable, BOOL)
{
    m_bVisualManagerColors = enable;
    // Switching off puts nothing back: TakeThemeColors returns at once and the present colours
    // stay.
    TakeThemeColors();
    SetDirty(TRUE);
}

void CZynTextGaugeImpl::OnChangeVisualManager()
{
    TakeThemeColors();
    UpdateLook();
}

// A fill of its own says that the text's colour was made for it.
void CZynTextGaugeImpl::TakeThemeColors()
{
    if (!m_bVisualManagerColors || !(m_bFillFromTheme || m_brFill.IsFullyEmpty()))
        return;
    // Within a circular gauge the text takes the dial's text colour. Without such a parent, or if
    // that brush is empty, the default serves.
    const auto* dial = dynamic_cast<const CZynCircularGaugeImpl*>(m_pParentGauge);
    m_colors.text = dial ? dial->m_colors.brushes[CZynGaugeColors::Text] : CZynBrush();
    if (m_colors.text.IsFullyEmpty())
        m_colors.text = GetDefaultBrush(TextPart);
    // Both copies are written directly, without OnFillBrushChanged, which would mark the fill as
    // the gauge's own.
    m_colors.fill = m_brFill = GetDefaultBrush(FillPart);
    m_colors.outline = m_brOutline = GetDefaultBrush(OutlinePart);
    m_bFillFromTheme = TRUE;
}

CZynTextGaugeImpl::Look CZynTextGaugeImpl::GetLook() const
{
    // Pressed needs the mouse over the gauge as well. While the button is held and the mouse is
    // elsewhere, it is just highlighted.
    return m_bPressed && m_bHot ? Pressed : m_bPressed || m_bHot ? Highlighted : Regular;
}

CZynBrush CZynTextGaugeImpl::GetCurrentBrush(int part) const
{
    return part == TextPart ? m_colors.text : part == FillPart ? m_brFill : m_brOutline;
}

void CZynTextGaugeImpl::SetShapeEffect(const CZynVisualEffect& effect, int look, BOOL redraw)
{
    if (look < 0 || look >= LooksCount)
        return;
    m_shapeEffects[look] = effect;
    // The effect must know how many states the gauge has, whatever count it came with.
    m_shapeEffects[look].SetStatesCount(GetStatesCount());
    m_bWideRedraw = TRUE;
    UpdateLook(redraw);
}

// --- Sizes

CZynTextFormat CZynTextGaugeImpl::GetSignFormat() const
{
    CZynTextFormat format = m_textFormat;
    format.SetFontSize(float(m_textFormat.GetFontSize() * m_dblSignRatio));
    // OnDrawText works out the left edge of the sign, so the sign has to begin exactly there.
    format.SetTextAlignment(ZynTextLeading);
    return format;
}

double CZynTextGaugeImpl::GetSignWidth(CZynGraphicsManager* manager) const
{
    return m_strSign.IsEmpty() ? 0 : manager->GetTextSize(m_strSign, GetSignFormat()).cx + Scaled(SignGap);
}

CZynSize CZynTextGaugeImpl::Measure(CZynGraphicsManager* manager, double maxWidth) const
{
    // A width of 0 stands for no limit, used where the text doesn't wrap.
    CZynSize size = manager->GetTextSize(GetShownText(), m_textFormat, m_textFormat.IsWordWrap() ? maxWidth : 0);
    // Only the width grows, since the sign's font is at most as large as the text's.
    size.cx += GetSignWidth(manager);
    return size;
}

CZynSize CZynTextGaugeImpl::GetDefaultSize(CZynGraphicsManager* manager, CZynGaugeImpl*)
{
    constexpr double WrappedWidth = 50;
    return Measure(manager, Scaled(WrappedWidth));
}

CZynSize CZynTextGaugeImpl::GetContentSize(CZynGraphicsManager* manager)
{
    // Before the gauge has a width there is no content, and so no overhang either.
    return m_rect.Width() > 0 ? Measure(manager, m_rect.Width()) : CZynSize();
}

// --- Drawing

// White in place of the theme's ground, or a dial that is light there.
BOOL CZynTextGaugeImpl::IsOnPaper() const
{
    if (!m_pContainer || !m_pContainer->m_bPrinting || !m_pContainer->m_bVisualManagerColors)
        return FALSE;
    const auto* dial = dynamic_cast<const CZynCircularGaugeImpl*>(m_pParentGauge);
    // Without a parent gauge the text stands on the paper itself. In a dial that holds only if its
    // colours come from the theme and its face isn't dark; other parents give FALSE.
    return !m_pParentGauge || (dial && dial->m_colors.fromVisualManager &&
                               !dial->m_colors.brushes[CZynGaugeColors::Face].GetColor().IsDark());
}

void CZynTextGaugeImpl::OnDraw(CZynGraphicsManager* manager, const CZynRect&, DWORD passes)
{
    if (!IsDrawnIn(passes) || IsEmpty())
        return;
    // Printing leaves the margin for the screen alone. A scrolled text is clipped to its place and
    // has no overhang.
    if (!m_bPrinting)
        m_szRedrawMargin = IsScrolled() ? CZynSize() : GetOverhang(*this, manager);
    const CZynBrush fill = Dimmed(GetCurrentBrush(FillPart), m_bFlashPhase);
    const CZynBrush outline = Dimmed(GetCurrentBrush(OutlinePart), m_bFlashPhase);
    CZynBrush text = Dimmed(GetCurrentBrush(TextPart), m_bFlashPhase);
    // Changes just the local brush, so the next drawing on the screen has the usual colour again.
    // With a fill of its own the text doesn't stand on white.
    if (fill.IsFullyEmpty() && IsOnPaper())
        KeepReadable(text, CZynColor(1, 1, 1));
    const CZynVisualEffect& effect = m_shapeEffects[GetLook()];
    // An effect needs a filled shape; without a fill the outline is drawn plainly.
    if (fill.IsFullyEmpty())
        OnDrawShape(manager, m_rect, fill, outline);
    else
        DrawWithEffect(manager, effect, m_rect, GetShadowColor(effect.m_nType, fill, {}),
                       [&](CZynGraphicsManager* target) { OnDrawShape(target, m_rect, fill, outline); });
    if (!text.IsFullyEmpty())
        DrawWithEffect(manager, m_effect, m_rect, GetShadowColor(m_effect.m_nType, text, {}),
                       [&](CZynGraphicsManager* target) { OnDrawText(target, m_rect, text, m_textFormat); });
}

void CZynTextGaugeImpl::OnDrawShape(CZynGraphicsManager* manager, const CZynRect& rect, const CZynBrush& fill,
                                    const CZynBrush& outline)
{
    DrawBox(manager, rect, GetCornerRadius() * GetScale(), fill, outline, GetScale());
}

void CZynTextGaugeImpl::OnDrawText(CZynGraphicsManager* manager, const CZynRect& rect, const CZynBrush& brush,
                                   const CZynTextFormat& source)
{
    CZynTextFormat format = source;
    CZynRect area = rect;
    const BOOL isScrolled = IsScrolled();
    // "42 min" is read from the left in every window, though it begins at the right.
    const BOOL isTurned =
        manager->m_isRightToLeft && !m_strSign.IsEmpty() && !platform::ReadsFromRight(m_strSign.GetString());
    // Has to live until the end of the method, as text and sign are both drawn under it. Leading
    // and trailing change places below to match.
    const CZynTransformScope plain(manager, rect, isTurned);
    if (isTurned && format.GetTextAlignment() == ZynTextLeading)
        format.SetTextAlignment(ZynTextTrailing);
    else if (isTurned && format.GetTextAlignment() == ZynTextTrailing)
        format.SetTextAlignment(ZynTextLeading);
    if (isScrolled) {
        manager->SetClipRect(rect, RGN_AND);
        // The clip set above takes over; the area is shifted and must not cut the text itself.
        format.SetClip(FALSE);
        if (IsScrolledSideways()) {
            area.OffsetRect(-m_dblScrollOffset, 0);
            // The area is widened to hold the whole content. In a place from 0 to 100, content of
            // 160 scrolled by 30 gets an area from -30 to 130.
            area.right = std::max(area.right, area.left + GetContentSize(manager).cx);
        } else {
            area.OffsetRect(0, -m_dblScrollOffset);
        }
    }

    const CString text = GetShownText();
    if (!m_strSign.IsEmpty()) {
        CZynTextFormat signFormat = GetSignFormat();
        const double gap = Scaled(SignGap), signWidth = manager->GetTextSize(m_strSign, signFormat).cx;
        // As wide as so many zeros: the sign stands still while figures run.
        const CZynSize size = manager->GetTextSize(text, format);
        const double width = std::max(size.cx, manager->GetTextSize(CString(u'0', text.GetLength()), format).cx);
        // The bottom of the area becomes the common baseline. For a text 20 high, centred in 0 to
        // 40, the top becomes 5 and the bottom 25, which is 15 below the text's own top at 10.
        if (m_bAlignBaselines) {
            constexpr double BaselineBelowTop = 0.75;
            switch (format.GetParagraphAlignment()) {
            case ZynParagraphNear: area.bottom = area.top + BaselineBelowTop * size.cy; break;
            case ZynParagraphCenter:
                area.top = area.CenterPoint().y - BaselineBelowTop * size.cy;
                area.bottom = area.top + size.cy;
                break;
            }
            // Both parts stand on the same bottom edge, so their baselines meet although the font
            // sizes differ.
            for (CZynTextFormat* part : {&format, &signFormat}) {
                part->SetParagraphAlignment(ZynParagraphFar);
                part->SetBaselineAlignment(TRUE);
            }
        }
        // Copied after the vertical changes, so the sign shares them, and before the horizontal
        // ones, so its right edge stays at the end of the place.
        CZynRect sign = area;
        switch (format.GetTextAlignment()) {
        case ZynTextLeading: sign.left = area.left + width + gap; break;
        case ZynTextTrailing:
            // In 0 to 100, with a gap of 2 and a sign of 18, the text ends at 80 and the sign
            // begins at 82.
            area.right -= gap + signWidth;
            sign.left = area.right + gap;
            break;
        // Moving the text left by half the sign keeps the pair about centred. With a width of 40
        // in the same place the text runs from 21 to 61 and the sign from 63 to 81.
        default: area.OffsetRect(-signWidth / 2, 0); sign.left = area.CenterPoint().x + width / 2 + gap;
        }
        // If the text leaves no room, the sign is dropped and the text is still drawn.
        if (sign.right > sign.left)
            manager->DrawText(m_strSign, sign, signFormat,
                              m_brSign.IsFullyEmpty() ? brush : Dimmed(m_brSign, m_bFlashPhase));
    }
    manager->DrawText(text, area, format, brush);
    if (isScrolled)
        manager->ReleaseClip();
}
