// How a panel places its elements on the ribbon, and gives up room: large elements become medium ones, which stand
// below each other, then small ones; at last the panel collapses to a button.

#include <algorithm>
#include <climits>

#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "ribbon/ElementLoop.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonPanelMenuBar.h"
#include "ribbon/ZynRibbonWindowList.h"

using Element = CZynBaseRibbonElement;

namespace
{

constexpr int WidthStep = 16; // between the widths that are tried

BOOL IsPlaced(const Element* element)
{
    return !element->m_rect.IsRectEmpty();
}

// Between rows; the margins of the elements count as room already.
int GetRowGap(CSize spacing, int verticalMargin)
{
    // A spacing of 8 with margins of 2 gives 8 - 4 - 1 = 3. A spacing of 4 would give -1, which
    // becomes 0, as a negative gap would make the rows overlap.
    return std::max(0, int(spacing.cy) - 2 * verticalMargin - 1);
}

CZynRibbonButton* NewWindowButton(const CZynRibbonWindowList::Window& window)
{
    HICON icon = window.m_hIcon;
    // The window is asked only if the list holds no icon and the handle still names a window.
    if (!icon && IsWindow(window.m_hWnd))
        icon = HICON(SendMessageW(window.m_hWnd, WM_GETICON, ICON_SMALL, 0));
    CString text = window.m_strText;
    // An ampersand in a window title would otherwise make a mnemonic, for which a panel in menu
    // mode searches the labels.
    CZynCommonTools::RemoveAmpersands(text);
    auto* button = new CZynRibbonButton(window.m_nID, text, icon ? CopyIcon(icon) : nullptr, FALSE, nullptr, TRUE);
    button->UpdateTooltipInfo();
    button->SetToolTipText(text);
    return button;
}

void UpdateWindowButtons(CZynRibbonPanel& panel, CZynRibbonPanelMenuBar* menu)
{
    // Removes the buttons of an earlier call by their IDs and builds new ones behind the element
    // with the list's command, so repeated calls don't pile them up. Without a first ID nothing is
    // touched.
    const CZynRibbonWindowList& list = GetRibbonWindowList();
    if (!list.m_nFirstID)
        return;
    // Backwards, so that a removal doesn't shift the elements still to be looked at.
    for (int i = panel.GetCount() - 1; i >= 0; i--)
        if (list.Holds(panel.GetElement(i)->GetID()))
            panel.RemoveAt(i);
    int place = 0;
    while (place < panel.GetCount() && panel.GetElement(place)->GetID() != list.m_nCommand)
        place++;
    // The old buttons are gone by now, so a panel without the command shows no windows.
    if (!list.m_nCommand || place == panel.GetCount())
        return;
    for (const CZynRibbonWindowList::Window& window : list.m_windows) {
        CZynRibbonButton* button = NewWindowButton(window);
        button->SetParentMenu(menu);
        // Counting up before the insertion puts the buttons behind the command in the order of the
        // list: with the command at 2 they go to 3, 4 and 5.
        panel.Insert(button, ++place);
    }
}

}

CZynRibbonWindowList& GetRibbonWindowList()
{
    static CZynRibbonWindowList list;
    return list;
}

// What LayOutRows knows of the rows placed so far. widths has one entry for each finished row,
// with the same index as m_nRow, and BalanceRows compares rows by it. bottom is the lowest edge
// reached, from which an open height is computed.
struct CZynRibbonPanel::RowLayout {
    std::vector<int> widths;
    int lastRowHeight = 0;
    int bottom = 0;
};

void CZynRibbonPanel::EnsureMargins()
{
    // -1 marks a margin that isn't known yet. It is scaled at first use, and a value set before
    // stays.
    if (m_nHorzMargin == -1)
        m_nHorzMargin = Scale(m_nDefaultHorzMargin);
    if (m_nVertMargin == -1)
        m_nVertMargin = Scale(m_nDefaultVertMargin);
}

CSize CZynRibbonPanel::GetElementSpacing() const
{
    CZynRibbonBar* bar = m_btnDefault.GetOwnerRibbonBar();
    if (!bar)
        return CSize(0, 0);
    const CPoint spacing = CZynCommonTools::ScalePointByDpi(bar->GetSizeSpacing().cx, bar->GetSizeSpacing().cy, bar);
    return CSize(spacing.x, spacing.y);
}

CSize CZynRibbonPanel::GetCaptionSize(CDC* dc)
{
    // Popup rows and simplified panels show no caption, and a size of zero leaves the whole height
    // to the elements.
    if (m_nPopupRowMode || m_bSimplified)
        return CSize(0, 0);
    CString name = GetDisplayName();
    // A blank is measured for an empty name, so the caption keeps the height of a line.
    CSize size = dc->GetTextExtent(name.IsEmpty() ? CString(u" ") : name);
    size.cx += Scale(6); // between the lines that separate panels
    size.cy += m_nVertMargin + 1;
    // The launch button is about as wide as the caption is high, so this must follow the final
    // height: a caption of 17 adds 18 to the width.
    if (m_btnLaunch.HasCommand())
        size.cx += size.cy + 1;
    return size;
}

void CZynRibbonPanel::Collapse(CDC* dc)
{
    // Empty rectangles are what the rest of the code takes for elements that aren't shown. The
    // default button then gets the whole rectangle of the panel, reduced to the button's width.
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        item->m_rect.SetRectEmpty();
    m_rect.right = m_rect.left + m_btnDefault.GetLargeSize(dc).cx;
    m_btnDefault.m_rect = m_rect;
    m_nRowCount = 0;
    m_bCaptionShown = FALSE;
    // The request holds for one layout; the next one tries to show the elements again.
    m_bCollapseAtNextLayout = FALSE;
}

void CZynRibbonPanel::LayOutElements(CDC* dc, const CRect& rect)
{
    // Takes the first way that applies: gallery, menu, simplified, hidden, collapsed, columns or
    // rows. The caption, the parts and the keyboard order are emptied before that, so nothing of
    // an earlier layout survives where the chosen way doesn't fill them.
    EnsureMargins();
    m_rectCaption.SetRectEmpty();
    m_rectTopPart.SetRectEmpty();
    m_rectBottomPart.SetRectEmpty();
    m_arKeyboardOrder.RemoveAll();
    if (m_pGallery) {
        LayOutPalette(dc, rect);
        return;
    }
    if (m_bMenuMode) {
        LayOutAsMenu(dc, rect);
        return;
    }
    m_btnLaunch.m_pPanel = this;
    m_btnLaunch.SetParentCategory(m_pParentCategory);
    m_btnDefault.SetParentCategory(m_pParentCategory);
    if (m_bSimplified) {
        m_btnDefault.m_rect.SetRectEmpty();
        LayOutSimplified(dc, rect);
        return;
    }

    m_rect = rect;
    m_btnLaunch.m_rect.SetRectEmpty();
    if (rect.IsRectEmpty()) { // it isn't shown
        for (CZynBaseRibbonElement* item : Each(m_arElements))
            item->m_rect.SetRectEmpty();
        m_btnDefault.m_rect.SetRectEmpty();
        m_bCaptionShown = FALSE;
        return;
    }
    m_btnDefault.MeasureText(dc);
    const int collapsedWidth = m_btnDefault.GetLargeSize(dc).cx;
    if (m_bCollapseAtNextLayout) {
        Collapse(dc);
        return;
    }
    // The elements are to be shown now, so the button must not keep the rectangle from an earlier
    // Collapse.
    m_btnDefault.m_rect.SetRectEmpty();
    m_nContentWidth = 0;
    m_nRowCount = 0;
    m_bCaptionShown = TRUE;
    const CSize caption = GetCaptionSize(dc);
    // The caption may widen the panel, but the room for the elements is still taken from the given
    // rectangle and doesn't grow with it.
    if (!m_bNoCaptionFit)
        m_rect.right = m_rect.left + std::max(rect.Width(), int(caption.cx));
    const CSize available(rect.Width() - m_nHorzMargin, rect.Height() - m_nVertMargin - caption.cy);

    for (CZynBaseRibbonElement* item : Each(m_arElements)) {
        item->MeasureText(dc);
        item->m_nPanelRowMode = m_nPopupRowMode;
        if (m_nPopupRowMode == Element::CompactRow)
            item->SetCompactMode(TRUE);
        else
            item->SetStartMode(FALSE);
        // LayOutRows puts an element into a row only while it has this mark, so one left from the
        // last layout would keep the element out.
        item->m_nRow = Element::NotPlaced;
        item->m_bJustified = FALSE;
    }
    // FALSE means that the panel has been collapsed. FinishLayout must not run then, as it would
    // overwrite the width that Collapse has set.
    const BOOL expanded =
        UsesColumns() ? LayOutColumns(dc, rect, available) : LayOutRows(dc, rect, available, caption.cy);
    // Popup rows have no caption to fit and no launch button to place, so only the keyboard order
    // is left to do for them.
    if (expanded && !m_nPopupRowMode)
        FinishLayout(dc, available.cx, caption, collapsedWidth);
    else if (expanded)
        SetKeyboardOrder();
}

// --- In columns

BOOL CZynRibbonPanel::LayOutColumns(CDC* dc, const CRect& rect, CSize available)
{
    const CSize spacing = GetElementSpacing();
    const int rowGap = GetRowGap(spacing, m_nVertMargin);
    const CPoint origin(rect.left + m_nHorzMargin, rect.top + m_nVertMargin);
    // Each round places all elements anew, downwards and then in the next column. If the result is
    // too wide, one reduction is made and the round repeated. The loop ends with a fit, or at the
    // latest when ReduceOneStep finds nothing more to change.
    for (;;) {
        std::map<int, int> columns; // how many elements stand at a left edge
        int x = 0, y = 0, columnWidth = 0;
        for (CZynBaseRibbonElement* item : Each(m_arElements)) {
            CSize size = item->GetSize(dc);
            if (size == CSize(0, 0)) {
                item->m_rect.SetRectEmpty();
                continue;
            }
            // A separator closes the column and takes the full height. After a column 60 wide, one
            // of width 3 stands at 60, and with a margin of 4 the next column begins at 67.
            if (item->IsSeparator()) {
                x += columnWidth;
                item->m_rect = CRect(origin + CPoint(x, 0), CSize(size.cx, available.cy));
                x += m_nHorzMargin + size.cx;
                columnWidth = y = 0;
                continue;
            }
            // With all the height it can't share a column: it opens a new one unless it is at the
            // top already, and the next element finds no room below it.
            if (item->IsFullHeight())
                size.cy = available.cy;
            // With 66 available, no gap and elements 22 high, three stand at 0, 22 and 44; the
            // fourth would end at 88 and opens a new column.
            if (y + size.cy > available.cy) {
                if (y == 0) { // too high alone
                    Collapse(dc);
                    return FALSE;
                }
                x += columnWidth + spacing.cx;
                columnWidth = y = 0;
            }
            item->m_rect = CRect(origin + CPoint(x, y), size);
            columns[item->m_rect.left]++;
            columnWidth = std::max(columnWidth, int(size.cx));
            y += size.cy + rowGap;
        }
        // x is the left edge of the last column, whose own width hasn't been added yet.
        if (x + columnWidth <= available.cx) {
            m_nContentWidth = x + columnWidth;
            return TRUE;
        }
        if (columnWidth != 0 && ReduceOneStep(columns))
            continue;
        if (columnWidth != 0 && KeepsOverflowingLayout())
            return TRUE;
        Collapse(dc);
        return FALSE;
    }
}

BOOL CZynRibbonPanel::ReduceOneStep(const std::map<int, int>& columns)
{
    // The steps go from the mildest to the harshest, and the first that changes something ends the
    // call, so that LayOutColumns can measure again before more is given up. Reductions that an
    // element offers itself come first and don't need m_bSizeReductionAllowed.
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        if (IsPlaced(item) && item->CanReduce()) {
            item->Reduce();
            return TRUE;
        }
    if (!m_bSizeReductionAllowed)
        return FALSE;
    if (ReduceLargeRun() || ReduceMediumColumn() || FillMediumColumn(columns))
        return TRUE;
    BOOL changed = FALSE;
    // The last resort has no early exit: all medium elements that can be small change together.
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        if (IsPlaced(item) && item->IsIntermediate() && item->CanBeSmall())
            changed |= item->SetCompactMode(TRUE);
    return changed;
}

// The rightmost large elements that together fill a column become medium ones.
BOOL CZynRibbonPanel::ReduceLargeRun()
{
    // With fewer elements than rows the run has to hold all of them: 2 elements and 3 rows want 2.
    const size_t wanted = size_t(std::min(m_nMaxRows, GetCount()));
    std::vector<Element*> run;
    for (int i = GetCount() - 1; i >= 0; i--) {
        Element* item = m_arElements[i];
        if (!IsPlaced(item))
            continue;
        // An element that isn't large, or can't be compacted, breaks the run, so only neighbours
        // come to share a column. Elements without a place are skipped and don't break it.
        if (!item->IsLarge() || !item->CanBeCompacted()) {
            run.clear();
            continue;
        }
        run.push_back(item);
        if (run.size() < wanted)
            continue;
        BOOL changed = FALSE;
        for (Element* member : run)
            changed |= member->SetCompactMode(TRUE);
        // FALSE if no member took the compact mode; ReduceOneStep then tries its next step.
        return changed;
    }
    return FALSE;
}

// A full column of medium elements becomes small. An element that opens another column than the run's is not counted.
BOOL CZynRibbonPanel::ReduceMediumColumn()
{
    // Goes from right to left and takes neighbours with the same left edge as one column. INT_MIN
    // means that no run has begun.
    std::vector<Element*> run;
    int left = INT_MIN;
    for (int i = GetCount() - 1; i >= 0; i--) {
        Element* item = m_arElements[i];
        if (!IsPlaced(item))
            continue;
        if ((left != INT_MIN && item->m_rect.left != left) || !item->IsIntermediate() || !item->CanBeSmall()) {
            run.clear();
            left = INT_MIN;
            continue;
        }
        left = item->m_rect.left;
        run.push_back(item);
        // A column that isn't full stays medium here; its elements become small only in the last
        // step of ReduceOneStep.
        if (int(run.size()) < m_nMaxRows)
            continue;
        BOOL changed = FALSE;
        for (Element* member : run)
            changed |= member->SetCompactMode(TRUE);
        return changed;
    }
    return FALSE;
}

// A large element joins the column after it, when that one has room.
BOOL CZynRibbonPanel::FillMediumColumn(const std::map<int, int>& columns)
{
    // Relies on the counts and left edges of the round just placed. With three rows, a large
    // element before a column of two medium ones finds 2 < 3 and may join as the third.
    for (int i = 0; i + 1 < GetCount(); i++) {
        Element *item = m_arElements[i], *next = m_arElements[i + 1];
        if (!IsPlaced(item) || !item->IsLarge() || !item->CanBeCompacted() || !next->IsIntermediate())
            continue;
        const auto column = columns.find(next->m_rect.left);
        if (column == columns.end() || column->second >= m_nMaxRows)
            continue;
        // Only the state changes here; the next round of LayOutColumns gives the element its new
        // place.
        item->m_bIntermediate = TRUE;
        return TRUE;
    }
    return FALSE;
}

// --- In rows

BOOL CZynRibbonPanel::LayOutRows(CDC* dc, const CRect& rect, CSize available, int captionHeight)
{
    // OpenHeight as the bottom asks for as much height as the rows need; m_rect.bottom is then
    // computed once they are placed.
    const BOOL openHeight = rect.bottom == OpenHeight;
    const CSize spacing = GetElementSpacing();
    const CPoint origin(rect.left + m_nHorzMargin, rect.top + m_nVertMargin);
    int maxWidth = available.cx;
    // Balanced rows can be narrower than the width at which they were broken. RecalcWidths keeps
    // the trial width that led to a content width, and the rows are broken at that width again to
    // get the same layout. While the map is being filled it isn't used.
    if (!m_bSuppressWidthMap)
        if (const auto mapped = m_widthMap.find(maxWidth); mapped != m_widthMap.end())
            maxWidth = mapped->second;

    // Large elements stand before the rows, with the separators between them.
    int x = 0;
    if (!m_nPopupRowMode) {
        int lastHeight = 0;
        BOOL afterLarge = FALSE;
        for (CZynBaseRibbonElement* item : Each(m_arElements)) {
            const BOOL large = !item->IsSeparator() && item->CanBeLarge() && item->IsLarge();
            // A separator belongs to the block only if it follows a large element. Other elements
            // are left for the rows, but a large one further on still joins the block.
            if (!large && !(item->IsSeparator() && afterLarge)) {
                afterLarge = FALSE;
                continue;
            }
            const CSize size = item->GetSize(dc);
            if (size == CSize(0, 0))
                continue;
            if (large)
                lastHeight = size.cy;
            // With an open height there is no panel height to fill, so a separator takes that of
            // the large element before it.
            item->m_rect = CRect(origin + CPoint(x, 0), CSize(size.cx, openHeight ? lastHeight : available.cy));
            item->m_nRow = Element::InLeadingBlock;
            x += m_nHorzMargin + size.cx + (large ? spacing.cx : 0);
            afterLarge = large;
        }
    }

    // Each row begins behind the block of large elements, not at the edge of the panel.
    const int rowStart = x, rowGap = GetRowGap(spacing, m_nVertMargin) + (m_nPopupRowMode ? m_nVertMargin : 0);
    const CZynRibbonBar* menuOwner = m_pParentMenu ? m_pParentMenu->GetRibbonBar() : nullptr;
    const BOOL centerRows = m_nPopupRowMode && menuOwner && menuOwner->IsSimplifiedMode();
    RowLayout layout;
    int y = 0;
    // CenterRowVert finds the elements by their row number, so it has to run before the count goes
    // up. The width that is kept includes the block of large elements.
    auto endRow = [&] {
        if (centerRows)
            CenterRowVert(m_nRowCount, layout.lastRowHeight);
        layout.widths.push_back(x);
        m_nRowCount++;
    };
    for (CZynBaseRibbonElement* item : Each(m_arElements)) {
        if (item->m_nRow != Element::NotPlaced)
            continue;
        const CSize size = item->GetSize(dc);
        if (size == CSize(0, 0) || item->IsSeparator()) {
            item->m_rect.SetRectEmpty();
            continue;
        }
        // Compares the x that the element would lead to. With a margin of 4, a spacing of 2 and
        // elements 40 wide, x goes from 0 to 45 and 90; for a maximum of 100 the third would reach
        // 135 and starts a new row.
        if (m_nHorzMargin + size.cx + spacing.cx + x - 1 > maxWidth) {
            if (x == rowStart) { // too wide alone
                Collapse(dc);
                return FALSE;
            }
            // endRow reads x and the height of the row, so both are reset only after it.
            endRow();
            y += layout.lastRowHeight + rowGap;
            layout.lastRowHeight = 0;
            x = rowStart;
        }
        // Rows don't shrink their elements as columns do: if the height doesn't suffice, the panel
        // collapses.
        if (y + size.cy > available.cy) {
            Collapse(dc);
            return FALSE;
        }
        item->m_rect = CRect(origin + CPoint(x, y), size);
        item->m_nRow = m_nRowCount;
        layout.lastRowHeight = std::max(layout.lastRowHeight, int(size.cy));
        x += m_nHorzMargin + size.cx + spacing.cx - 1;
        m_nContentWidth = std::max(m_nContentWidth, x - 1);
        layout.bottom = std::max(layout.bottom, int(item->m_rect.bottom));
    }
    // Closes the last row, so a panel with only large elements still counts one row.
    endRow();
    m_nContentWidth = std::max(m_nContentWidth, rowStart);
    if (openHeight) {
        m_rect.bottom = m_nVertMargin - spacing.cy + layout.bottom + captionHeight;
        available.cy = m_rect.bottom - m_rect.top - m_nVertMargin - captionHeight;
    }

    // Balancing moves elements to other rows, so it is left out where their order has to be kept.
    if (!m_bQATMenuLook && m_nRowCount > 1 && !m_bPreserveElementOrder && !m_nPopupRowMode)
        BalanceRows(layout, m_nContentWidth);
    if (!openHeight && !m_nPopupRowMode && m_nRowCount > 1) {
        // The spare height is shared by the gaps above, between and below the rows. With 70
        // available and two rows of 22, the gap is (70 - 44) / 3 = 8; the first row moves down by
        // 8, the second by 2 * 8 - 1 = 15.
        const int gap = (available.cy - m_nRowCount * layout.lastRowHeight) / (m_nRowCount + 1);
        if (gap > 0)
            for (CZynBaseRibbonElement* item : Each(m_arElements))
                if (IsPlaced(item) && item->m_nRow != Element::InLeadingBlock)
                    item->m_rect.OffsetRect(0, (item->m_nRow + 1) * gap - item->m_nRow);
    }
    if (m_bQATMenuLook && layout.lastRowHeight > 0 && GetCount() > 0) {
        CRect& last = m_arElements[GetCount() - 1]->m_rect;
        last.bottom = last.top + layout.lastRowHeight;
    }
    return TRUE;
}

// Moves the narrowest element of the widest row to the end of a later one, as long as that makes the panel narrower.
void CZynRibbonPanel::BalanceRows(RowLayout& layout, int previousWidth)
{
    std::vector<int>& widths = layout.widths;
    BOOL moved = FALSE;
    for (;;) {
        // Of equally wide rows this finds the first, which has the most rows after it to take an
        // element.
        const int widest = int(std::max_element(widths.begin(), widths.end()) - widths.begin());
        Element* narrowest = nullptr;
        for (CZynBaseRibbonElement* item : Each(m_arElements))
            if (item->m_nRow == widest && IsPlaced(item) &&
                (!narrowest || item->m_rect.Width() < narrowest->m_rect.Width()))
                narrowest = item;
        if (!narrowest)
            break;
        const int width = narrowest->m_rect.Width();
        // Only later rows are tried, and the sum must stay below the widest row, or nothing would
        // be gained. Widths of 200 and 120 with a narrowest element of 50 become 150 and 170; the
        // second row is now the widest, no row follows it, and the loop ends.
        int row = widest + 1;
        while (row < int(widths.size()) && width + widths[size_t(row)] >= widths[size_t(widest)])
            row++;
        if (row >= int(widths.size()))
            break;

        // The element goes behind the rightmost one of its new row, at the same top.
        int right = 0, top = 0;
        for (CZynBaseRibbonElement* item : Each(m_arElements))
            if (item->m_nRow == row && IsPlaced(item)) {
                right = std::max(right, int(item->m_rect.right));
                top = item->m_rect.top;
            }
        const int left = narrowest->m_rect.left;
        // What stood to the right of the element moves left to close the hole.
        for (CZynBaseRibbonElement* item : Each(m_arElements))
            if (item->m_nRow == widest && IsPlaced(item) && item->m_rect.left > left)
                item->m_rect.OffsetRect(-(m_nHorzMargin + width), 0);
        narrowest->m_rect.MoveToXY(m_nHorzMargin + right, top);
        narrowest->m_nRow = row;
        // These sums leave out the margins and serve to compare rows; the width that counts is
        // measured from the rectangles below.
        widths[size_t(row)] += width;
        widths[size_t(widest)] -= width;
        moved = TRUE;
    }
    if (!moved)
        return;
    int right = 0;
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        right = std::max(right, int(item->m_rect.right));
    // With 300 before, a new width of 275 keeps 300, as the difference is within 32, while 260 is
    // taken over.
    const int width = right - (m_nHorzMargin + m_rect.left);
    // A little gained is not worth another width.
    m_nContentWidth = std::abs(width - previousWidth) <= 32 ? previousWidth : width;
}

void CZynRibbonPanel::CenterRowVert(int row, int rowHeight)
{
    // An element 22 high in a row of 30 moves down by 4. Nothing is moved up.
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        if (item->m_nRow == row && IsPlaced(item) && !item->IsQATCustomizeButton())
            item->m_rect.OffsetRect(0, std::max(0, (rowHeight - item->m_rect.Height()) / 2));
}

// --- What follows for both

void CZynRibbonPanel::CenterColumnVert(int first, int last, int captionHeight)
{
    if (last < first || first < 0)
        return;
    // The free height below the last element of the column, without the caption and the margins.
    const int room = m_rect.Height() - 2 * m_nVertMargin - captionHeight -
                     (m_arElements[last]->m_rect.bottom - m_rect.top - m_nVertMargin);
    // With 30 to spare, a pair moves by 10 and 20, which leaves 10 in each gap. Otherwise all
    // elements move together by half of it, 15.
    const BOOL pair = last == first + 1;
    int offset = std::max(0, room / (pair ? 3 : 2));
    for (int i = first; i <= last; i++) {
        m_arElements[i]->m_rect.OffsetRect(0, offset);
        if (pair)
            offset *= 2; // gaps above, between and below
    }
}

void CZynRibbonPanel::JustifyColumn(int first, int last)
{
    // Two passes, since the widest element has to be known before the first one is stretched. The
    // left edges stay.
    int width = 0;
    for (int i = first; i <= last; i++)
        width = std::max(width, m_arElements[i]->m_rect.Width());
    for (int i = first; i <= last; i++) {
        m_arElements[i]->m_rect.right = m_arElements[i]->m_rect.left + width;
        m_arElements[i]->m_bJustified = TRUE;
    }
}

void CZynRibbonPanel::ArrangeColumns(int captionHeight)
{
    // Neighbours with the same left edge form a column; an element without a place ends it as
    // well. This depends on the rectangles that LayOutColumns has just set.
    for (int first = 0; first < GetCount();) {
        if (!IsPlaced(m_arElements[first])) {
            first++;
            continue;
        }
        int last = first;
        while (last + 1 < GetCount() && IsPlaced(m_arElements[last + 1]) &&
               m_arElements[last + 1]->m_rect.left == m_arElements[first]->m_rect.left)
            last++;
        if (m_bCenterColumnVert)
            CenterColumnVert(first, last, captionHeight);
        if (m_bJustifyColumns)
            JustifyColumn(first, last);
        first = last + 1;
    }
}

int CZynRibbonPanel::GetContentWidth()
{
    EnsureMargins();
    int right = INT_MIN;
    for (CZynBaseRibbonElement* item : Each(m_arElements))
        if (IsPlaced(item))
            right = std::max(right, int(item->m_rect.right));
    // INT_MIN is left if no element has a place, which gives 0. With a margin of 4, a panel at 100
    // and a right edge at 180, the width is 180 - 2 - 100 - 1 = 77.
    return right == INT_MIN ? 0 : std::max(0, right - m_nHorzMargin / 2 - int(m_rect.left) - 1);
}

void CZynRibbonPanel::FinishLayout(CDC*, int availableWidth, CSize caption, int collapsedWidth)
{
    // Stretches a single tagged element over all the room. It comes before the content is
    // measured, so that GetContentWidth counts the new width.
    if (m_bFillMode && GetCount() == 1 && m_arElements[0]->GetLayoutTag() && IsPlaced(m_arElements[0]))
        m_arElements[0]->m_rect.right = m_arElements[0]->m_rect.left + availableWidth;
    if (m_bAlignByColumn && (m_bCenterColumnVert || m_bJustifyColumns))
        ArrangeColumns(caption.cy);

    int content = m_bAlignByColumn ? GetContentWidth() : m_nContentWidth - 1;
    // Content narrower than the caption is centred over it: 50 under a caption of 80 moves right
    // by 15, and from then on the caption's width counts as the content's.
    if (content < caption.cx && !m_bNoCaptionFit) {
        for (CZynBaseRibbonElement* item : Each(m_arElements))
            if (IsPlaced(item))
                item->m_rect.OffsetRect((caption.cx - content) / 2, 0);
        m_nContentWidth = std::max(m_nContentWidth, int(caption.cx));
        content = caption.cx;
    }
    if (GetCount() == 0)
        m_nContentWidth = m_nHorzMargin + std::max(int(caption.cx), collapsedWidth);
    // An expanded panel is never narrower than its collapsed button. The launch button and the
    // caption follow the right edge, so they are placed only after this.
    m_rect.right =
        m_rect.left + (content < collapsedWidth ? m_nHorzMargin + collapsedWidth : content + 2 * m_nHorzMargin);
    PlaceLaunchButton(caption.cy);
    m_rectCaption = m_rect;
    m_rectCaption.top = m_rect.bottom - caption.cy - 1;
    SetKeyboardOrder();
}

void CZynRibbonPanel::PlaceLaunchButton(int captionHeight)
{
    if (HasLaunchButton()) {
        // With the panel's edges at 200 and 90 and a caption of 17, the button reaches from 182 to
        // 198 and from 73 to 89, a square of 16.
        const int right = m_rect.right - 1, bottom = m_rect.bottom - 1;
        m_btnLaunch.m_rect.SetRect(right - captionHeight, bottom - captionHeight + 1, right - 1, bottom);
    } else if (m_btnLaunch.HasCommand()) {
        // A button that has a command but isn't shown gets an empty rectangle at the top right
        // corner, so it still has a position.
        m_btnLaunch.m_rect.SetRect(m_rect.right, m_rect.top, m_rect.right, m_rect.top);
    }
}

void CZynRibbonPanel::SetKeyboardOrder()
{
    // Sorts by the left edge. Elements with equal edges keep their order, so a column is walked
    // through before the next one. The array must have been emptied before, or elements would
    // stand in it twice.
    for (CZynBaseRibbonElement* item : Each(m_arElements)) {
        if (!IsPlaced(item))
            continue;
        INT_PTR place = 0;
        while (place < m_arKeyboardOrder.GetSize() && m_arKeyboardOrder[place]->m_rect.left <= item->m_rect.left)
            place++;
        m_arKeyboardOrder.InsertAt(place, item);
    }
}

// --- Measures for the category

int CZynRibbonPanel::GetHeight(CDC* dc)
{
    EnsureMargins();
    const int margin = m_bSimplified ? 1 : Scale(3);
    m_btnDefault.MeasureText(dc);
    int row = 0;
    if (m_pParentCategory) {
        TEXTMETRIC metrics;
        dc->GetTextMetrics(&metrics);
        BOOL standard = FALSE;
        const CSize image = m_pParentCategory->GetImageSize(FALSE, GetParentWnd(), standard);
        // A row is at least as high as a line of text or a small image with its padding; the loop
        // below raises it to the highest medium element.
        row = std::max(int(metrics.tmHeight), int(image.cy)) + int(m_btnDefault.m_sizePadding.cy) + 2 * margin;
    }
    int largest = 0;
    for (CZynBaseRibbonElement* item : Each(m_arElements)) {
        item->MeasureText(dc);
        // An element that is always large never stands in a row, so it counts for the largest
        // height only.
        if (!item->IsAlwaysLarge())
            row = std::max(row, int(item->CalcMediumSize(dc).cy));
        largest = std::max(largest, int(item->GetLargeSize(dc).cy));
    }
    if (m_bSimplified)
        return m_nContentHeight = row;
    // Three rows of 22 with a spacing of 2 need 66 + 4 = 70. The content is then at least as high
    // as the collapsed button and the highest large element.
    const int rows = row * m_nMaxRows + std::max(0, (m_nMaxRows - 1) * int(GetElementSpacing().cy));
    m_nContentHeight = std::max({rows, int(m_btnDefault.GetLargeSize(dc).cy), largest});
    return margin + 2 * m_nVertMargin + m_nContentHeight;
}

int CZynRibbonPanel::GetCollapsedWidth(CDC* dc)
{
    // A panel that doesn't collapse answers with the last width that RecalcWidths recorded; before
    // that has run, the button's width has to do.
    if ((IsNeverCollapsed() || m_bSimplified) && !m_arWidths.IsEmpty())
        return m_arWidths[m_arWidths.GetSize() - 1];
    m_btnDefault.MeasureText(dc);
    return m_btnDefault.GetLargeSize(dc).cx;
}

// Lays the panel out again and again, for ever less room, and keeps the widths at which it changes.
void CZynRibbonPanel::RecalcWidths(CDC* dc, int height)
{
    EnsureMargins();
    m_arKeyboardOrder.RemoveAll();
    CRect work;
    SystemParametersInfoW(SPI_GETWORKAREA, 0, &work, 0);
    m_btnDefault.MeasureText(dc);
    const int collapsedWidth = m_btnDefault.GetLargeSize(dc).cx;
    m_arWidths.RemoveAll();
    m_widthMap.clear();
    m_nWidthIndex = 0;
    // Keeps LayOutRows from using m_widthMap while it is being filled here.
    CZynValueScope measuring(m_bSuppressWidthMap, TRUE);
    // Renewed before the measuring, since the window buttons add to the widths.
    UpdateWindowButtons(*this, m_pParentMenu);

    if (m_bQATMenuLook || m_bSimplified) {
        LayOutElements(dc, CRect(0, 0, work.Width() - 10, height));
        m_arWidths.Add(m_nContentWidth);
    } else if (UsesColumns()) {
        // Begins with more room than a panel needs, so the first layout shows the elements
        // unreduced. The loop ends when a layout collapses the panel, which clears
        // m_bCaptionShown.
        CRect room(0, 0, 32767, height);
        LayOutElements(dc, room);
        for (int last = INT_MAX; m_bCaptionShown;) {
            if (m_nContentWidth < last) {
                last = m_nContentWidth;
                // A single element counts as narrow enough up to one and a half times the button:
                // 90 for a button of 60. If that is so at the first layout, its width is the only
                // one and the collapsed width isn't added.
                if (collapsedWidth >= last || (GetCount() == 1 && collapsedWidth * 3 / 2 >= last)) {
                    // Collapsed it would gain nothing.
                    if (!m_arWidths.IsEmpty())
                        break;
                    m_arWidths.Add(last);
                    return;
                }
                m_arWidths.Add(last);
                // After a width of 300 the next try has room for 284. A layout that isn't narrower
                // than the last one isn't recorded, and the room shrinks by another step.
                room.right = last - WidthStep;
            } else {
                room.right -= WidthStep;
            }
            if (2 * m_nHorzMargin >= room.Width())
                break;
            LayOutElements(dc, room);
        }
    } else {
        // For each count of rows, tries growing widths until the layout has just that many rows,
        // and records its content width. More rows are accepted only if they aren't wider than the
        // layout before.
        int previous = INT_MAX;
        for (int rows = 1; rows <= m_nMaxRows; rows++)
            for (int width = collapsedWidth + 1; width < work.Width(); width += WidthStep) {
                LayOutElements(dc, CRect(0, 0, width, height));
                if (previous < m_nContentWidth)
                    break;
                if (m_nRowCount != rows || m_nContentWidth <= 0)
                    continue;
                // Outside popups only the two highest counts of rows remain: with a maximum of 3,
                // the width for one row is dropped as soon as two rows work.
                if (rows == m_nMaxRows - 1 && !m_nPopupRowMode)
                    m_arWidths.RemoveAll();
                previous = m_nContentWidth;
                m_arWidths.Add(previous);
                // The key has the form of the available width that LayOutRows looks up, which
                // includes one margin.
                m_widthMap[m_nHorzMargin + previous] = width;
                break;
            }
        if (m_arWidths.IsEmpty())
            m_arWidths.Add(32767);
    }
    // The collapsed width stands last. A panel that never collapses, or is simplified, gets it
    // only if nothing else was recorded, so the array isn't left empty.
    if ((!IsNeverCollapsed() && !m_bSimplified) || m_arWidths.IsEmpty())
        m_arWidths.Add(collapsedWidth);
}
