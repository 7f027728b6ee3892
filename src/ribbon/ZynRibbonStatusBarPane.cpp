/*
 * Measures and draws a status bar element that shows text beside a still image from the status
 * bar's strip or a frame of its own animation. The frame number decides between the two: at -1 the
 * pane rests and uses the bar's strip, from 0 up it uses its own, and each pulse of the controller
 * moves the number on and redraws. Measuring and drawing take the image size from the same method,
 * so the room asked for fits what is drawn. A pane with an icon and no animation images leaves
 * both to the base button.
 */
#include "ribbon/ZynRibbonStatusBarPane.h"

#include "core/ZynCommonTools.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "ribbon/ZynRibbonStatusBar.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonStatusBarPane, CZynRibbonButton)

CZynRibbonStatusBarPane::CZynRibbonStatusBarPane()
{
    // The argument has no effect: this class's SetMargins stores 9 by 0 whatever it is given.
    SetMargins(CSize(0, 0));
    m_animationImages.EnableAutoScale();
}

CZynRibbonStatusBarPane::CZynRibbonStatusBarPane(UINT id, LPCTSTR text, BOOL isStatic, HICON icon,
                                                 LPCTSTR almostLargeText, BOOL alphaIcon)
    : CZynRibbonButton(id, icon, text, FALSE, alphaIcon), m_bStatic(isStatic), m_strAlmostLargeText(almostLargeText)
{
    SetMargins(CSize(0, 0));
    m_animationImages.EnableAutoScale();
}

CZynRibbonStatusBarPane::~CZynRibbonStatusBarPane()
{
    m_animation.Stop();
}

void CZynRibbonStatusBarPane::CopyFrom(const CZynBaseRibbonElement& other)
{
    CZynRibbonButton::CopyFrom(other);
    // The frame number and the running pulse are not copied, so a new copy rests until
    // StartAnimation is called on it.
    if (auto* pane = DYNAMIC_DOWNCAST(CZynRibbonStatusBarPane, const_cast<CZynBaseRibbonElement*>(&other))) {
        m_bStatic = pane->m_bStatic;
        m_bExtended = pane->m_bExtended;
        m_strAlmostLargeText = pane->m_strAlmostLargeText;
        m_nTextAlign = pane->m_nTextAlign;
        m_bTruncated = pane->m_bTruncated;
        pane->m_animationImages.CopyTo(m_animationImages);
    }
}

CString CZynRibbonStatusBarPane::GetToolTipText()
{
    CString text = CZynRibbonButton::GetToolTipText();
    if (text.IsEmpty() && (m_bTruncated || m_animationImages.GetCount() > 0 || !GetDescription().IsEmpty()))
        text = m_strText;
    if (!text.IsEmpty())
        GetUILanguageManager()->TranslateString(text, CZynUILanguageManager::CommandLabel, this);
    return text;
}

// --- Images

void CZynRibbonStatusBarPane::SetAnimationImages(const CZynImageStrip& images)
{
    // Stopping first puts the frame number back to -1, so nothing draws a frame of the old strip
    // once it is cleared.
    StopAnimation();
    m_animationImages.Clear();
    images.CopyTo(m_animationImages);
}

void CZynRibbonStatusBarPane::StartAnimation(UINT interval)
{
    if (m_animationImages.GetCount() == 0)
        return;
    m_nFrame = 0;
    // The controller takes seconds: the default of 500 ms becomes 0.5.
    m_animation.StartPulse(interval / 1000.0);
    Redraw();
}

void CZynRibbonStatusBarPane::StopAnimation()
{
    if (!m_animation.IsRunning())
        return;
    m_animation.Stop();
    // The pane is at rest before the hook runs, so an override that starts the animation again
    // keeps its frame 0.
    m_nFrame = -1;
    OnAnimationStopped();
    Redraw();
}

void CZynRibbonStatusBarPane::ShowNextFrame()
{
    // With three images the frames run 0, 1, 2, 0. The lower bound of 1 avoids a division by zero
    // when the strip is empty.
    m_nFrame = (m_nFrame + 1) % std::max(1, m_animationImages.GetCount());
    Redraw();
}

int CZynRibbonStatusBarPane::GetFrame() const
{
    // Tests the same condition as GetImages, so that the index belongs to the strip returned
    // there.
    return m_nFrame >= 0 ? m_nFrame : m_nSmallImage;
}

CZynImageStrip* CZynRibbonStatusBarPane::GetImages() const
{
    if (m_nFrame >= 0)
        return const_cast<CZynImageStrip*>(&m_animationImages);
    auto* bar = DYNAMIC_DOWNCAST(CZynRibbonStatusBar, m_pRibbonBar);
    return bar ? &bar->m_images : nullptr;
}

CSize CZynRibbonStatusBarPane::GetShownImageSize() const
{
    CSize size(0, 0);
    // The larger of both images counts even while the animation rests, so the pane keeps its width
    // when it starts or stops: 16 and 20 pixels give 20.
    if (m_animationImages.GetCount() > 0)
        size = m_animationImages.GetImageSize(TRUE, GetParentWnd());
    auto* bar = DYNAMIC_DOWNCAST(CZynRibbonStatusBar, m_pRibbonBar);
    if (bar && m_nSmallImage >= 0 && bar->m_images.GetCount() > 0) {
        const CSize own = bar->m_images.GetImageSize(TRUE, GetParentWnd());
        size = CSize(std::max(size.cx, own.cx), std::max(size.cy, own.cy));
    }
    return size;
}

// --- Size

void CZynRibbonStatusBarPane::MeasureText(CDC* dc)
{
    CZynRibbonButton::MeasureText(dc);
    if (m_strAlmostLargeText.IsEmpty())
        return;
    // The reserved text sets the width in both directions. If it takes 60 pixels, a text of 80 is
    // cut to 60 and marked as truncated, and one of 40 still gets 60.
    const int width = dc->GetTextExtent(m_strAlmostLargeText).cx;
    m_bTruncated = width < dc->GetTextExtent(m_strText).cx;
    m_sizeText.cx = width;
}

void CZynRibbonStatusBarPane::OnChangeDPI(UINT oldDpi, UINT newDpi)
{
    CZynRibbonButton::OnChangeDPI(oldDpi, newDpi);
    SetMargins(CSize(0, 0)); // a button has others
}

CSize CZynRibbonStatusBarPane::GetMediumSize(CDC* dc)
{
    MeasureText(dc);
    const CSize image = GetShownImageSize();
    if (m_hSmallIcon)
        return CZynRibbonButton::GetMediumSize(dc);
    return CSize(m_sizeText.cx + 2 * m_sizeMargin.cx + m_sizePadding.cx + image.cx,
                 std::max(image.cy + m_sizePadding.cy + 2 * m_sizeMargin.cy, m_sizeText.cy));
}

// --- Drawing

COLORREF CZynRibbonStatusBarPane::OnFillBackground(CDC* dc)
{
    // What can't be chosen shows nothing under the mouse.
    const BOOL quiet = m_bStatic || m_bDisabled;
    // The theme is handed the pane itself, so the states it is to see go into the pane's own
    // members. A static pane passes as enabled even when it is disabled.
    const CZynValueScope disabled(m_bDisabled, m_bStatic ? FALSE : m_bDisabled);
    const CZynValueScope pressed(m_bPressed, quiet ? FALSE : m_bPressed);
    const CZynValueScope highlighted(m_bHighlighted, quiet ? FALSE : m_bHighlighted);
    return Theme().DrawRibbonStatusBarPane(dc, DYNAMIC_DOWNCAST(CZynRibbonStatusBar, m_pRibbonBar), this);
}

int CZynRibbonStatusBarPane::DrawElementText(CDC* dc, const CString& text, CRect rect, UINT, COLORREF color)
{
    // The caller's format is ignored; alignment comes from m_nTextAlign alone, and left needs no
    // flag. Right-aligned text keeps one more margin from the edge.
    UINT format = DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS;
    if (m_nTextAlign == TA_RIGHT) {
        format |= DT_RIGHT;
        rect.right -= m_sizeMargin.cx;
    } else if (m_nTextAlign == TA_CENTER)
        format |= DT_CENTER;
    return CZynRibbonButton::DrawElementText(dc, text, rect, format, color);
}

void CZynRibbonStatusBarPane::OnDraw(CDC* dc)
{
    CZynImageStrip* images = GetImages();
    const int frame = GetFrame();
    if (m_animationImages.GetCount() == 0 && m_hSmallIcon) {
        CZynRibbonButton::OnDraw(dc);
        return;
    }
    if (m_rect.IsRectEmpty())
        return;
    const COLORREF color = OnFillBackground(dc);
    const CSize size = GetShownImageSize();
    CRect textRect = m_rect;
    textRect.DeflateRect(m_sizeMargin.cx, 0);
    // The range check also covers a resting pane without an image, whose index is negative; its
    // text then starts at the left margin.
    if (images && frame >= 0 && frame < images->GetCount()) {
        CRect rect = m_rect;
        // With a margin of 9 the gap is 4, so a 16 pixel image takes the first 24 pixels and the
        // text follows. Without text the image is centred in the whole pane.
        if (!m_strText.IsEmpty())
            rect.right = rect.left + 2 * GetTextImageGap() + size.cx;
        const BYTE alpha = m_bDisabled && !DrawsEnabledWhenDisabled() ? 127 : 255;
        const int mode = UsesLightImages() ? int(CZynImageStrip::SvgMonochrome) : Theme().GetRibbonImageEffect(this);
        images->DrawEx(dc, rect, frame, CZynImageStrip::AlignCenter, CZynImageStrip::AlignCenter, CRect(0, 0, 0, 0),
                       alpha, FALSE, mode);
        textRect.left = rect.right;
    }
    if (CString text = m_strText; !text.IsEmpty()) {
        GetUILanguageManager()->TranslateString(text, CZynUILanguageManager::CommandLabel, this);
        DrawElementText(dc, text, textRect, 0, color);
    }
}
