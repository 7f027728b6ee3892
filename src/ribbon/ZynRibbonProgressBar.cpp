/*
 * Keeps a position within a range and draws it as a bar, upright or lying, with optional labels at
 * its ends. Range, position and second label are passed on to the copies of the element, so that
 * they all show the same. The layout reserves room for labels and bar, OnRectChanged divides the
 * actual rectangle between them, and drawing relies on the bar's rectangle found there. Copies in
 * the quick access toolbar and the simplified ribbon do without labels and have a fixed size.
 */
#include "ribbon/ZynRibbonProgressBar.h"

#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "drawing/Rects.h"
#include "menus/ZynPopupMenu.h"
#include "ribbon/ElementCopies.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonProgressBar, CZynBaseRibbonElement)

CZynRibbonProgressBar::CZynRibbonProgressBar(UINT id, int width, int height, BOOL vertical, int simplifiedType,
                                             BOOL hideInFullMode)
    : m_nWidth(width), m_nHeight(height), m_bVertical(vertical)
{
    m_nID = id;
    m_nSimplifiedType = simplifiedType;
    m_bHideInFullMode = hideInFullMode;
}

void CZynRibbonProgressBar::SetRange(int minimum, int maximum)
{
    m_nMin = minimum;
    // A maximum below the minimum is raised to it, as std::clamp needs ordered limits.
    // SetRange(10, 5) gives the range 10 to 10 and the position 10, and OnDraw then shows nothing.
    m_nMax = std::max(minimum, maximum);
    m_nPos = std::clamp(m_nPos, m_nMin, m_nMax);
    ribbon::ForEachCopy(
        *this, [=](CZynRibbonProgressBar& copy) { copy.SetRange(minimum, maximum); }, TRUE);
    Redraw();
}

void CZynRibbonProgressBar::SetPos(int position, BOOL redraw)
{
    m_nPos = std::clamp(position, m_nMin, m_nMax);
    // Comes before the early return, so the copies get the position even if this element has no
    // place on the screen.
    ribbon::ForEachCopy(
        *this, [=](CZynRibbonProgressBar& copy) { copy.SetPos(position, redraw); }, TRUE);
    if (!redraw || m_rect.IsRectEmpty())
        return;
    Redraw();
    // What lies under an open menu shows through its shadow.
    if (CWnd* host = CZynPopupMenu::GetActiveMenu() ? GetParentWnd() : nullptr; AfxGetSafeHwnd(host)) {
        CRect screen = m_rect;
        host->ClientToScreen(screen);
        CZynPopupMenu::UpdateAllShadows(screen);
    }
}

void CZynRibbonProgressBar::SetSecondLabel(LPCTSTR text, BOOL setsWidth)
{
    m_labels.SetSecond(text, setsWidth);
    ribbon::SetSecondLabelOfCopies(*this, text, setsWidth);
}

// At higher resolutions the bar becomes longer, but only half as much thicker.
CSize CZynRibbonProgressBar::GetBarSize() const
{
    // The thickness is the width of an upright bar and the height of a lying one. A bar of 100 by
    // 22 at twice the resolution is scaled to 200 by 44, and then 44 - (44 - 22) / 2 = 33 remain.
    CSize size = ScaleSize(m_nWidth, m_nHeight);
    if (IsVertical())
        size.cx -= (size.cx - m_nWidth) / 2;
    else
        size.cy -= (size.cy - m_nHeight) / 2;
    return size;
}

CSize CZynRibbonProgressBar::GetLargeSize(CDC* dc)
{
    if (IsQATCopy() || m_bSimplified)
        return ScaleSize(100, 22);
    const BOOL vertical = IsVertical();
    const CSize bar = GetBarSize(), first = m_labels.GetFirstSize(dc, *this, vertical);
    const CSize second = m_labels.GetSecondSize(dc, *this, vertical);
    if (!vertical)
        return CSize(first.cx + second.cx + bar.cx, std::max({bar.cy, first.cy, second.cy}));
    const int labels = first.cy + second.cy; // they stand within its height; something of the bar remains
    // Two labels of 16 at 96 DPI need 16 + 16 + 22 = 54, so a bar of 100 keeps its height and one
    // of 40 grows to 54.
    return CSize(std::max({bar.cx, first.cx, second.cx}), std::max(int(bar.cy), labels + Scale(22)));
}

void CZynRibbonProgressBar::OnRectChanged(CDC* dc)
{
    CZynBaseRibbonElement::OnRectChanged(dc);
    // Cleared before the early return, so that no label stays behind from a layout that had them.
    m_labels.Clear();
    m_rectBar = m_rect;
    if (m_rect.IsRectEmpty() || IsQATCopy() || m_bSimplified)
        return;
    // Only a lying bar is brought back to its own size between the labels; an upright one uses the
    // height that is left.
    if (m_labels.Place(dc, *this, IsVertical(), m_rectBar) && !IsVertical())
        m_rectBar = CZynCommonTools::AlignRect(m_rectBar, GetBarSize(), CZynCommonTools::AlignCenter,
                                               CZynCommonTools::AlignCenter, TRUE);
}

void CZynRibbonProgressBar::OnDraw(CDC* dc)
{
    if (m_rectBar.IsRectEmpty() || m_nMax <= m_nMin)
        return;
    m_labels.Draw(dc, *this, IsVertical());
    CRect bar = Shrunk(m_rectBar, 5);
    const BOOL isLine = m_bThin && Theme().IsFlatProgressBar();
    if (isLine || IsVertical()) {
        // Limits the thickness, never the length. A lying bar 22 high has 12 left after the
        // margins, of which a line takes the middle 4.
        const int thickness = Scale(isLine ? 4 : 12);
        bar = Centered(IsVertical() ? CSize(std::min(thickness, bar.Width()), bar.Height())
                                    : CSize(bar.Width(), std::min(thickness, bar.Height())),
                       bar);
    }
    DrawBar(dc, bar, m_nPos);
}

void CZynRibbonProgressBar::DrawBar(CDC* dc, const CRect& bar, int position)
{
    const CRect filled =
        CZynCommonTools::CalcProgressRect(bar, m_nMin, m_nMax, position, IsVertical(), m_nInfiniteMode);
    Theme().DrawRibbonProgressBar(dc, this, bar, filled, m_nInfiniteMode != ShowsPosition);
}

void CZynRibbonProgressBar::CopyFrom(const CZynBaseRibbonElement& other)
{
    CZynBaseRibbonElement::CopyFrom(other);
    // A source of another class still hands over what the base class copies. The bar's rectangle
    // is left out, as OnRectChanged finds it for each element.
    const auto* bar = DYNAMIC_DOWNCAST(CZynRibbonProgressBar, &other);
    if (!bar)
        return;
    m_nMin = bar->m_nMin;
    m_nMax = bar->m_nMax;
    m_nPos = bar->m_nPos;
    m_nWidth = bar->m_nWidth;
    m_nHeight = bar->m_nHeight;
    m_nInfiniteMode = bar->m_nInfiniteMode;
    m_bVertical = bar->m_bVertical;
    m_bThin = bar->m_bThin;
    m_labels.CopyFrom(bar->m_labels);
}

// The text, and a small bar that is half full.
void CZynRibbonProgressBar::DrawInCustomizeList(CDC* dc, const CString& text, CRect rect, int imageWidth, BOOL)
{
    CZynValueScope disabled(m_bDisabled, m_bListDisabledLook);
    rect.left += imageWidth;
    CRect sample = CutRight(rect, 2 * rect.Height());
    dc->DrawText(text, Shrunk(rect, Scale(3), 0), GetListTextFormat());
    // In a row 20 high the sample is 40 by 20. Lying it shrinks to 38 by 10, upright to 14 by 18.
    sample = IsVertical() ? Shrunk(sample, sample.Width() / 3, 1) : Shrunk(sample, 1, sample.Height() / 4);
    // Both members are replaced while the sample is drawn, since DrawBar reads the mode itself. A
    // range from 20 to 80 gives 50.
    CZynValueScope position(m_nPos, m_nMin + (m_nMax - m_nMin) / 2), mode(m_nInfiniteMode, int(ShowsPosition));
    DrawBar(dc, sample, m_nPos);
}

BOOL CZynRibbonProgressBar::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    CZynBaseRibbonElement::SetAccData(parent, data);
    data.m_nRole = ROLE_SYSTEM_PROGRESSBAR;
    data.m_strDefaultAction.Empty();
    // Screen readers get the position as the name, in place of what the base class has set.
    data.m_strName.Format(u"%d", m_nPos);
    data.m_nState = m_rect.IsRectEmpty() ? STATE_SYSTEM_INVISIBLE : STATE_SYSTEM_NORMAL;
    return TRUE;
}
