// The buttons of shortcut panes.

#include "core/ZynAccessible.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynUILanguageManager.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynGdiPainter.h"
#include "menus/ZynOutlookBarPane.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynOutlookButton, CZynToolbarButton, 1)

namespace
{

constexpr int Margin = 5; // around image and label

UINT PrefixFormat()
{
    return CZynCommonTools::m_bStripMnemonics ? 0 : UINT(DT_NOPREFIX);
}

}

BOOL CZynOutlookButton::CanBeDropped(CZynToolBar* target) const
{
    return target && target->IsKindOf(RUNTIME_CLASS(CZynOutlookBarPane));
}

void CZynOutlookButton::OnChangeParentWnd(CWnd* wndParent)
{
    CZynToolbarButton::OnChangeParentWnd(wndParent);
    m_pPane = DYNAMIC_DOWNCAST(CZynOutlookBarPane, wndParent);
}

int CZynOutlookButton::GetPaneDrawOption() const
{
    return m_pPane && m_pPane->IsFlatMode() ? 1 : 0;
}

BOOL CZynOutlookButton::IsPaneDrawnByVisualManager() const
{
    return !m_pPane || m_pPane->m_bVisualManagerStyle;
}

BOOL CZynOutlookButton::IsPaneCustomDrawBackground() const
{
    return m_pPane && m_pPane->IsCustomDrawBackground();
}

DWORD CZynOutlookButton::GetOwnerBarStyle() const
{
    for (CWnd* window = m_pPane; AfxGetSafeHwnd(window); window = window->GetParent())
        if (IsOfClass(window, "CZynOutlookBar"))
            return static_cast<CZynBaseControlBar*>(window)->GetBarStyle() & (CBRS_ALIGN_ANY | CBRS_BORDER_ANY);
    return 0;
}

CString CZynOutlookButton::GetLabel() const
{
    CString label = m_strText;
    GetUILanguageManager()->TranslateString(label, 19, reinterpret_cast<void*>(UINT_PTR(m_nID)));
    return label;
}

CSize CZynOutlookButton::OnCalculateSize(CDC* dc, const CSize& defaultSize, BOOL horz)
{
    CString label = GetLabel();
    const int around = CZynCommonTools::ScaleByDpi(Margin, m_pPane);
    CSize textSize(0, 0);
    m_bLabelFits = TRUE;
    if (horz) {
        // As wide as it must be to be as low as the image.
        CRect rect(0, 0, 0, 0);
        CSize lineSize = dc->GetTextExtent(label);
        if (m_bText && !label.IsEmpty()) {
            for (int cx = 1; cx <= lineSize.cx; cx++) {
                rect = CRect(0, 0, cx, 0);
                dc->DrawText(label, rect, DT_CALCRECT | DT_WORDBREAK | PrefixFormat());
                if (rect.Height() <= std::max(defaultSize.cy, lineSize.cy))
                    break;
            }
        }
        return CSize(defaultSize.cx + rect.Width() + 2 * around,
                     std::max(m_sizeImage.cy, std::min(defaultSize.cy, LONG(rect.Height()))));
    }
    int margin = GetPaneDrawOption() ? around : 0;
    if (m_bText && !label.IsEmpty()) {
        CRect rect(margin, 0, defaultSize.cx - dc->GetTextExtent(u"   ", 3).cx, 0);
        dc->DrawText(label, rect, DT_CALCRECT | DT_WORDBREAK | PrefixFormat());
        textSize = rect.Size();
        m_bLabelFits = defaultSize.cx - margin >= textSize.cx;
    }
    if (m_nImage < 0 || m_sizeImage.cx == 0) // its mark lies around the text
        textSize.cx += 2 * around;
    return CSize(std::max(std::min(defaultSize.cx, textSize.cx), m_sizeImage.cx + 4),
                 defaultSize.cy + textSize.cy + 2 * around);
}

CRect CZynOutlookButton::GetImageAreaRect() const
{
    CRect rect = m_rect;
    rect.top += 2;
    rect = CZynCommonTools::AlignRect(rect, m_sizeImage, CZynCommonTools::AlignCenter, CZynCommonTools::AlignNear);
    rect.InflateRect(2, 0);
    return rect;
}

CRect CZynOutlookButton::GetImageRect() const
{
    if (m_sizeImage.cx <= 0 || m_sizeImage.cy <= 0)
        return CRect(0, 0, 0, 0);
    BOOL whole = !GetPaneDrawOption() && m_bText && !m_strText.IsEmpty();
    return CZynCommonTools::AlignRect(whole ? m_rect : GetImageAreaRect(), m_sizeImage, CZynCommonTools::AlignCenter,
                                      CZynCommonTools::AlignCenter);
}

void CZynOutlookButton::OnDraw(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL horz, BOOL customizeMode,
                               BOOL highlight, BOOL, BOOL)
{
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    BOOL themed = IsPaneDrawnByVisualManager(), flat = GetPaneDrawOption();
    BOOL backImage = m_pPane && m_pPane->HasBackImage();
    BOOL pressed = IsPressed(), checked = IsChecked();
    BOOL marked = !customizeMode && (highlight || checked || pressed);
    // The same that the button's size was made of, or the label would stick out of it.
    const int around = CZynCommonTools::ScaleByDpi(Margin, m_pPane);
    const CSize padding = m_bExtraPadding ? theme->GetButtonExtraPadding() : CSize(0, 0);
    const int extra = int(horz ? padding.cx : padding.cy);

    CRect imageRect(0, 0, 0, 0), textRect = rect;
    CSize imageSize = m_nImage >= 0 ? m_sizeImage : CSize(0, 0);
    if (horz) {
        imageRect = CRect(CPoint(rect.left + around, rect.top + (rect.Height() - imageSize.cy) / 2), imageSize);
        textRect.left += imageSize.cx + 2 * around + extra;
    } else {
        imageRect =
            CRect(CPoint(rect.left + (rect.Width() - imageSize.cx) / 2, rect.top + around + extra / 2), imageSize);
        textRect.top += around + imageSize.cy + CZynCommonTools::ScaleByDpi(2, m_pPane) + extra;
    }

    const BOOL whole = flat || imageSize.cx == 0; // else only the image is marked
    CRect frameRect = whole ? rect : imageRect;
    if (!whole)
        frameRect.InflateRect(2 + extra / 2, 2 + extra / 2);
    m_bHighlighted = highlight;
    if (!backImage && themed) {
        FillBackground(dc, frameRect, highlight);
    } else if (marked) {
        CZynGdiPainter(*dc).HighlightRect(frameRect, (pressed && highlight) || checked ? 80 : 85);
    }

    CPoint imagePoint = imageRect.TopLeft();
    if (!customizeMode && highlight && pressed && theme->ShiftPressedButtonContent())
        imagePoint.Offset(1, 1);
    if (imageSize.cx > 0 && images &&
        !(m_pPane && m_pPane->OnDrawButtonImage(dc, this, CRect(imagePoint, imageSize)))) {
        int effect = themed ? theme->GetToolbarImageEffect(this, highlight) : 0;
        images->Draw(dc, imagePoint, m_nImage, {.disabled = IsDisabled(), .svgMode = effect});
    }
    if (themed && marked)
        theme->DrawButtonBorder(dc, this, frameRect, (pressed && highlight) || checked ? 1 : 2);

    CString label = GetLabel();
    if (m_bText && !label.IsEmpty())
        DrawLabel(dc, textRect, label, highlight, horz);
    if (!(m_pPane && m_pPane->OnDrawButtonBadge(dc, this, imageRect)) && HasBadge())
        DrawBadge(dc);
    m_bHighlighted = FALSE;
}

void CZynOutlookButton::DrawLabel(CDC* dc, CRect rect, const CString& label, BOOL highlight, BOOL horz)
{
    const CZynSystemInfo& info = SystemInfo();
    BOOL backImage = m_pPane && m_pPane->HasBackImage();
    COLORREF color = m_pPane && !IsDisabled() ? m_pPane->m_clrLabels : NoColor;
    if (color == NoColor && backImage)
        color = IsDisabled() ? info.m_clrGrayText : info.m_clrWindowText;
    if (color == NoColor)
        color = Theme().GetToolbarButtonTextColor(this, highlight ? Hot : IsChecked() || IsPressed() ? Marked : Normal);

    if (GetPaneDrawOption()) {
        // No wider than it was measured, or a line would stay empty.
        const int margin = CZynCommonTools::ScaleByDpi(Margin, m_pPane);
        rect.DeflateRect(horz ? margin : std::max(margin, int(margin + dc->GetTextExtent(u"   ", 3).cx) / 2), 0);
    }
    UINT format = DT_WORDBREAK | PrefixFormat() | (m_bLabelFits ? DT_CENTER : DT_END_ELLIPSIS);
    if (horz) {
        CRect labelRect = rect;
        dc->DrawText(label, labelRect, format | DT_CALCRECT);
        rect.top += std::max(0, (rect.Height() - labelRect.Height()) / 2);
    }
    COLORREF oldColor = dc->SetTextColor(color);
    if (!backImage)
        KeepTextReadable(dc, rect, !IsDisabled());
    dc->DrawText(label, rect, format);
    dc->SetTextColor(oldColor);
}

BOOL CZynOutlookButton::FillAccessibilityData(CWnd* window, CZynAccessibilityData& data)
{
    BOOL filled = CZynToolbarButton::FillAccessibilityData(window, data);
    CRect clientRect, bothRect;
    if (AfxGetSafeHwnd(m_pPane)) {
        m_pPane->GetClientRect(clientRect);
        if (!bothRect.IntersectRect(m_rect, clientRect))
            data.m_nState |= STATE_SYSTEM_INVISIBLE;
    }
    return filled;
}
