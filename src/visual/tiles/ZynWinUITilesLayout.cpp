// Where the tiles stand. All rectangles are where the elements are seen: scrolling moves them.

#include <algorithm>
#include <cmath>

#include "core/ZynCommonTools.h"
#include "visual/ZynBaseVisualCtrl.h"
#include "visual/tiles/ZynWinUITiles.h"

void CZynWinUITiles::OnAfterSetRect(const CZynRect&)
{
    m_bLayoutDirty = TRUE;
}

// Before the next painting, for what has to know the places.
void CZynWinUITiles::UpdateLayout()
{
    // Without a window and its graphics manager nothing can be measured: the flag stays set and
    // the old places stay.
    auto* host = m_bLayoutDirty ? dynamic_cast<CZynBaseVisualCtrl*>(m_pOwnerWnd) : nullptr;
    CZynGraphicsManager* manager = AfxGetSafeHwnd(host) ? host->GetGraphicsManager() : nullptr;
    if (!manager)
        return;
    RecalcLayout(manager);
    m_bLayoutDirty = TRUE; // pictures may only be known while painting
}

void CZynWinUITiles::RecalcLayout(CZynGraphicsManager* manager)
{
    // The order matters: the caption row leaves m_rectContent for the tiles, the tiles leave
    // m_extent for the scroll bar, and the scroll bar moves what has been placed. The list comes
    // last, since it goes by which rectangles are empty.
    m_bLayoutDirty = FALSE;
    PlaceCaptionRow(manager);
    PlaceTiles(manager);
    PlaceScrollBar();
    PlaceView();
    ListShownElements();
}

// --- The caption and its buttons. All heights are even, so that everything in the row has the same middle.

static double RoundUpToEven(double height)
{
    // 31 becomes 32, and 32 stays.
    return 2 * std::ceil(height / 2);
}

double CZynWinUITiles::GetCaptionHeight(CZynGraphicsManager* manager)
{
    const double margin = GetMargins().cy;
    double height = 0;
    if (CString caption = GetShownCaption(); !caption.IsEmpty()) {
        GetUILanguageManager()->TranslateString(caption, CZynWinUIBaseObject::CaptionText, this);
        height = RoundUpToEven(Scale(m_nCaptionExtraHeight) + margin +
                               manager->GetTextSize(caption, GetTextFormat(CaptionFormat)).cy);
    }
    for (const auto& button : m_buttons) {
        if (const double own = button->m_bVisible ? button->GetSize(manager).cy : 0; own > 0)
            height = std::max(height, RoundUpToEven(own + margin));
    }
    // 0 with neither a caption nor a visible button of some size; there is no caption row then.
    return height;
}

void CZynWinUITiles::PlaceCaptionRow(CZynGraphicsManager* manager)
{
    const CZynSize margins = GetMargins();
    const double height = GetCaptionHeight(manager);
    m_rectCaption = height > 0 ? CZynRect(m_rect.left, m_rect.right, m_rect.top, m_rect.top + height) : CZynRect();
    m_rectContent = m_rect;
    m_rectContent.top += height;
    m_rectContent.DeflateRect(2 * margins.cx, margins.cy);

    double left = m_rect.left + 2 * margins.cx, right = m_rect.right - 1;
    const double first = left;
    for (const auto& button : m_buttons) {
        CZynSize size = button->m_bVisible ? button->GetSize(manager) : CZynSize();
        size = {std::ceil(size.cx), RoundUpToEven(size.cy)};
        button->m_rect.SetRectEmpty();
        // A button from the right that doesn't fit any more keeps its empty rectangle, and IsShown
        // then hides it from drawing, mouse and keyboard.
        if (size.IsEmpty() || (button->IsRightAligned() && right - size.cx < left))
            continue;
        // Both heights are even, so the corner is a whole distance below the row's top: 34 in a
        // row of 40 gives 3.
        CZynPoint corner(left, m_rectCaption.CenterPoint().y - size.cy / 2);
        if (button->IsRightAligned()) {
            corner.x = right - size.cx;
            right = corner.x - 1;
        } else {
            left += size.cx + 1;
        }
        button->m_rect = {corner, size};
    }
    m_rectCaptionText = m_rectCaption;
    m_rectCaptionText.left = left == first ? first : left + margins.cx; // above the tiles where nothing is before it
    m_rectCaptionText.right = right - margins.cx;
}

// --- The groups

CZynSize CZynWinUITiles::GetGroupCaptionSize(CZynGraphicsManager* manager, int group)
{
    CZynWinUITilesGroupCaption* caption = FindGroupCaption(group);
    if (!caption || !caption->m_bVisible)
        return {};
    return manager->GetTextSize(caption->Translate(caption->m_strName, CZynWinUIBaseObject::NameText),
                                GetTextFormat(GroupFormat));
}

void CZynWinUITiles::PlaceTiles(CZynGraphicsManager* manager)
{
    m_extent = NoExtent;
    // A group without visible tiles isn't placed, so what its caption had before has to go first.
    for (const auto& caption : m_groupCaptions)
        caption->m_rect = caption->m_rectGroup = CZynRect();
    Shown group;
    for (auto tile = m_shown.begin(); tile != m_shown.end(); ++tile) {
        // While a view is open no tile gets a place, so IsShown is false for them all.
        if ((*tile)->m_bVisible && !m_pViewElement)
            group.push_back(*tile);
        else
            (*tile)->m_rect.SetRectEmpty();
        // A group ends where the next tile has another number; tiles of one group must therefore
        // follow each other in m_shown. A hidden tile can be the last one as well.
        const BOOL isLast = std::next(tile) == m_shown.end() || (*std::next(tile))->m_nGroup != (*tile)->m_nGroup;
        if (isLast && !group.empty())
            PlaceGroup(manager, std::exchange(group, {}));
    }
}

void CZynWinUITiles::PlaceGroup(CZynGraphicsManager* manager, const Shown& tiles)
{
    const CZynSize margins = GetMargins();
    CZynPoint corner = m_rectContent.TopLeft();
    // m_extent includes the gap after the last tile: with margins of 8 and a cell that ends at
    // 200, the tile is seen up to 192 and the next group starts at 232.
    if (m_extent != NoExtent && m_bHorizontal)
        corner.x = m_extent + 4 * margins.cx;
    else if (m_extent != NoExtent)
        corner.y = m_extent + 2 * margins.cy;

    const int id = tiles[0]->m_nGroup;
    CZynSize size = GetGroupCaptionSize(manager, id);
    size = {std::ceil(size.cx), std::ceil(size.cy)};
    const CZynPoint start = corner + CZynPoint(0, size.IsEmpty() ? 0 : size.cy + margins.cy);
    if (m_bHorizontal)
        PlaceInColumns(tiles, start);
    else
        PlaceInRows(tiles, start);

    CZynWinUITilesGroupCaption* caption = FindGroupCaption(id);
    if (!caption)
        return;
    caption->m_rectGroup = {corner, CZynSize()};
    for (const CZynWinUITile* tile : tiles) {
        caption->m_rectGroup.right = std::max(caption->m_rectGroup.right, tile->m_rect.right);
        caption->m_rectGroup.bottom = std::max(caption->m_rectGroup.bottom, tile->m_rect.bottom);
    }
    if (size.IsEmpty())
        return;
    // A long name is read to its end: the next group makes room for it.
    const double right = std::max(caption->m_rectGroup.right, corner.x + size.cx);
    caption->m_rect = {corner.x, right, corner.y, corner.y + size.cy};
    caption->m_rectGroup.right = right;
    if (m_bHorizontal)
        m_extent = std::max(m_extent, right + margins.cx);
}

void CZynWinUITiles::PlaceTile(CZynWinUITile* tile, const CZynRect& cell)
{
    const CZynSize gap = GetMargins();
    // The cell includes the gap to the right and below, and m_extent counts it; the tile itself is
    // smaller by that gap.
    m_extent = std::max(m_extent, m_bHorizontal ? cell.right : cell.bottom);
    const CZynRect previous = std::exchange(tile->m_rect, cell);
    tile->m_rect.right -= gap.cx;
    tile->m_rect.bottom -= gap.cy;
    if (tile->m_rect != previous)
        tile->OnChangeRect(previous);
}

// Columns two squares wide. In a low window the whole group is one row.
void CZynWinUITiles::PlaceInColumns(const Shown& tiles, const CZynPoint& start)
{
    const CZynSize square = GetSquareSize();
    // With squares of 100 and 190 left below start, two rows don't fit.
    m_bSingleRow = m_rectContent.bottom - start.y < 2 * square.cy;
    CZynPoint place = start;
    double column = start.x;
    for (CZynWinUITile* tile : tiles) {
        const CZynSize size = tile->GetSize();
        if (m_bSingleRow) {
            PlaceTile(tile, {place, size});
            place.x += size.cx;
            continue;
        }
        // A wide tile can't go beside a square one, so it opens a row of its own.
        if (tile->IsWide() && place.x > column) {
            place.x = column;
            place.y += square.cy;
        }
        // The first tile of a column is placed even where it is too high; moving it on would only
        // leave an empty column.
        if (place.y > start.y && place.y + size.cy > m_rectContent.bottom) {
            column += 2 * square.cx;
            place = {column, start.y};
        }
        PlaceTile(tile, {place, size});
        // The row is full after a wide tile or a second square: with squares of 100, two small
        // ones and a wide one stand at 0, 0, at 100, 0 and at 0, 100.
        if (tile->IsWide() || place.x > column) {
            place.x = column;
            place.y += size.cy;
        } else {
            place.x += size.cx;
        }
    }
}

void CZynWinUITiles::PlaceInRows(const Shown& tiles, const CZynPoint& start)
{
    CZynPoint place = start;
    for (CZynWinUITile* tile : tiles) {
        const CZynSize size = tile->GetSize();
        // A tile wider than the window still gets a row, as the first one isn't wrapped.
        if (place.x > start.x && place.x + size.cx > m_rectContent.right) {
            place.x = start.x;
            place.y += size.cy;
        }
        PlaceTile(tile, {place, size});
        place.x += size.cx;
    }
}

// --- Scrolling

void CZynWinUITiles::PlaceScrollBar()
{
    m_scrollBar.Reset();
    m_splitBoxes.Clear();
    const double start = m_bHorizontal ? m_rect.left : std::max(m_rect.top, m_rectCaption.bottom);
    const double end = m_bHorizontal ? m_rect.right : m_rect.bottom;
    // Everything fits, and the bar stays reset. An open view leaves the tiles without places,
    // which ends here as well; m_position is kept then, so that they come back scrolled as before.
    if (m_extent <= end || start >= end) {
        if (!m_pViewElement)
            m_position = 0;
        return;
    }
    m_scrollBar.SetHorizontal(m_bHorizontal);
    m_scrollBar.m_dblTotal = m_extent - start + (m_bHorizontal ? GetMargins().cx : 0); // as much as before the first
    m_scrollBar.m_dblPage = end - start;
    m_scrollBar.m_dblLineStep = m_bHorizontal ? GetSquareSize().cx : GetSquareSize().cy;
    CZynRect bar = m_rect;
    if (m_bHorizontal) {
        bar.top = bar.bottom - CZynCommonTools::GetSystemMetricsForWindow(m_pOwnerWnd, SM_CYHSCROLL);
    } else {
        bar.top = start;
        bar.left = bar.right - CZynCommonTools::GetSystemMetricsForWindow(m_pOwnerWnd, SM_CXVSCROLL);
    }
    if (CRect track = bar; m_splitBoxes.CalcSplitBox(!m_bHorizontal, track))
        bar = track;
    m_scrollBar.SetRect(bar);
    m_position = std::min(m_position, m_scrollBar.GetMaxPos());
    m_scrollBar.SetPos(m_position, TRUE, FALSE);
    // Up to here tiles were placed as if nothing were scrolled. Rounding moves them by whole
    // pixels.
    MoveElements(-std::round(m_position));
}

void CZynWinUITiles::MoveElements(double distance)
{
    const CZynPoint offset = m_bHorizontal ? CZynPoint(distance, 0) : CZynPoint(0, distance);
    const auto move = [&offset](CZynRect& rect) {
        if (!rect.IsRectEmpty())
            rect.OffsetRect(offset);
    };
    for (const auto& tile : m_tiles)
        move(tile->m_rect);
    for (const auto& caption : m_groupCaptions) {
        move(caption->m_rect);
        move(caption->m_rectGroup);
    }
}

void CZynWinUITiles::OnScroll(CZynVisualScrollBar*, double)
{
    const double before = std::round(m_position);
    m_position = m_scrollBar.m_dblPosition;
    // The difference of the rounded positions, not the rounded difference, or small steps would
    // add up to an error: from 10.4 to 10.6 it is 10 - 11 = -1.
    MoveElements(before - std::round(m_position));
    Invalidate();
}

BOOL CZynWinUITiles::IsFullyVisible(const CZynWinUIBaseObject* element) const
{
    if (!element || element->m_rect.IsRectEmpty())
        return FALSE;
    const CZynRect& rect = element->m_rect;
    const double start = Along(rect.TopLeft()), end = Along(rect.BottomRight());
    const double from = Along(m_rectContent.TopLeft()), to = Along(m_rectContent.BottomRight());
    // For an element longer than the space its start is enough, as both ends can't be in view
    // together.
    return start >= from && (end - start > to - from ? start : end) <= to;
}

void CZynWinUITiles::EnsureVisible(const CZynWinUIBaseObject* element, BOOL atStart)
{
    UpdateLayout();
    if (!m_scrollBar.IsShown() || !element || element->m_rect.IsRectEmpty() ||
        element->IsKindOf(RUNTIME_CLASS(CZynWinUITilesCaptionButton)))
        return;
    // Above the first tile there is nothing but the name of its group, which no key would reach.
    if (!atStart && !m_bHorizontal && element == FindFirstTile() &&
        element->m_rect.bottom + std::round(m_position) <= m_rectContent.bottom) {
        // Adding m_position gave the tile's place without scrolling; it is whole in view at 0, so
        // the top is shown.
        m_scrollBar.SetPos(0, TRUE, TRUE);
        return;
    }
    if (!atStart && IsFullyVisible(element))
        return;
    const double fromStart = Along(element->m_rect.TopLeft()) - Along(m_rectContent.TopLeft());
    const double fromEnd = Along(element->m_rect.BottomRight()) - Along(m_rectContent.BottomRight());
    // The shortest way, but not past the element's start. With a content from 50 to 450, a tile
    // from 420 to 520 gives min(370, 70) = 70, one from 10 to 110 gives min(-40, 0) = -40.
    const double distance = atStart ? fromStart : std::min(fromStart, std::max(fromEnd, 0.0));
    m_scrollBar.SetPos(std::clamp(m_position + distance, 0.0, m_scrollBar.GetMaxPos()), TRUE, TRUE);
}

// --- The view over the tiles

CRect CZynWinUITiles::GetViewRect()
{
    UpdateLayout();
    return ToWindow(m_rectContent);
}

void CZynWinUITiles::PlaceView()
{
    CWnd* view = GetPopupWnd();
    if (!view)
        return;
    const CRect place = ToWindow(m_rectContent);
    CRect now;
    view->GetWindowRect(now);
    m_pOwnerWnd->ScreenToClient(now);
    // A narrow window can leave a negative width or height, which counts as 0.
    if (now != place)
        view->SetWindowPos(nullptr, place.left, place.top, std::max(0, place.Width()), std::max(0, place.Height()),
                           SWP_NOZORDER | SWP_NOACTIVATE);
}

void CZynWinUITiles::ListShownElements()
{
    // m_elements holds plain pointers, so it is filled anew with each layout.
    m_elements.clear();
    const auto list = [this](const auto& elements) {
        for (const auto& element : elements) {
            if (IsShown(&*element))
                m_elements.push_back(&*element);
        }
    };
    list(m_buttons);
    list(m_groupCaptions);
    list(m_shown);
}

BOOL CZynWinUITiles::IsShown(const CZynWinUIBaseObject* element) const
{
    // Placed, not necessarily in sight: a tile that is scrolled away counts as shown. Null is
    // allowed.
    return element && element->m_bVisible && !element->m_rect.IsRectEmpty();
}
