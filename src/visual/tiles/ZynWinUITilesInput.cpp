// Mouse, fingers and keyboard on tiles.

#include <algorithm>
#include <cmath>

#include "core/ZynCommonTools.h"
#include "core/ZynGestures.h"
#include "core/ZynSystemInfo.h"
#include "menus/ZynPopupMenu.h"
#include "visual/tiles/ZynWinUITiles.h"

namespace
{

constexpr int DragScrollTimer = 1003; // beside those of the scroll bar's buttons

}

// Asks from the top layer down, in the reverse of the drawing: scroll bar, split boxes, buttons,
// caption row, group captions, tiles. Null means that nothing there takes the mouse.
CZynWinUIBaseObject* CZynWinUITiles::HitTestElement(const CZynPoint& point)
{
    if (!m_rect.PtInRect(point) || (m_scrollBar.IsShown() && m_scrollBar.GetRect().PtInRect(point)))
        return nullptr;
    if (m_splitBoxes.HitTestSplitBox({int(point.x), int(point.y)}))
        return nullptr;
    const auto isAt = [&](const auto& element) { return IsShown(&*element) && element->m_rect.PtInRect(point); };
    if (const auto button = std::find_if(m_buttons.begin(), m_buttons.end(), isAt); button != m_buttons.end())
        return button->get();
    // Scrolled tiles keep rectangles under the caption row, where the clip hides them; without
    // this test they could be clicked through it.
    if (!m_rectCaption.IsRectEmpty() && m_rectCaption.PtInRect(point))
        return nullptr;
    const auto caption = std::find_if(m_groupCaptions.begin(), m_groupCaptions.end(), isAt);
    if (caption != m_groupCaptions.end())
        return (*caption)->m_bClickable ? caption->get() : nullptr;
    const auto tile = std::find_if(m_shown.begin(), m_shown.end(), isAt);
    return tile == m_shown.end() ? nullptr : *tile;
}

void CZynWinUITiles::RedrawElement(const CZynWinUIBaseObject* element)
{
    if (!element || element->m_rect.IsRectEmpty())
        return;
    // A dragged tile is seen at its drag place, not at m_rect. One pixel more than DrawElement's
    // clip is invalidated.
    CZynRect rect = element == m_pDragged ? GetDragRect() : element->m_rect;
    rect.InflateRect(1 + GetFocusMargin(), 1 + GetFocusMargin());
    InvalidateRect(rect);
}

void CZynWinUITiles::SetFocusedElement(CZynWinUIBaseObject* element)
{
    if (element == m_pCurrent)
        return;
    RedrawElement(std::exchange(m_pCurrent, element));
    RedrawElement(element);
    if (element)
        NotifyAccFocus(element);
}

void CZynWinUITiles::SetHot(CZynWinUIBaseObject* element)
{
    if (element == m_pHot)
        return;
    RedrawElement(std::exchange(m_pHot, element));
    RedrawElement(element);
}

// --- Mouse

BOOL CZynWinUITiles::OnMouseDown(int button, const CZynPoint& point)
{
    if (button != ZynMouseLeft || CZynPopupMenu::GetActiveMenu() || IsEditMode())
        return CZynBaseVisualObject::OnMouseDown(button, point);
    // The scroll bar comes first, and m_pPressed is cleared so that the release can't click an
    // element.
    if (m_scrollBar.OnMouseDown(point)) {
        m_pPressed = nullptr;
        return TRUE;
    }
    m_pPressed = HitTestElement(point);
    SetHot(m_pPressed);
    // SetHot does nothing when the element was hot already, so the pressed look needs this redraw
    // of its own.
    RedrawElement(m_pPressed);
    // A press on a tile begins a drag at once if dragging is enabled; whether it was a click is
    // decided in OnMouseUp by m_bDragMoved.
    if (auto* tile = DYNAMIC_DOWNCAST(CZynWinUITile, m_pPressed); tile && m_bDragEnabled)
        StartDrag(tile, point);
    return m_pPressed || CZynBaseVisualObject::OnMouseDown(button, point);
}

void CZynWinUITiles::OnMouseMove(const CZynPoint& point)
{
    if (CZynPopupMenu::GetActiveMenu() || m_scrollBar.DragThumbTo(point))
        return;
    if (IsDragging())
        return DragTo(point);
    m_scrollBar.OnMouseMove(point);
    CZynWinUIBaseObject* element = m_scrollBar.IsPressed() ? nullptr : HitTestElement(point);
    // While A is pressed only A can be hot: over B neither is, and back over A it is again.
    SetHot(m_pPressed && element != m_pPressed ? nullptr : element);
}

void CZynWinUITiles::OnMouseUp(int button, const CZynPoint& point)
{
    if (button != ZynMouseLeft)
        return;
    if (m_scrollBar.IsPressed()) {
        m_scrollBar.m_ptRelease = point;
        return m_scrollBar.OnMouseUp();
    }
    // Has to be read before EndDrag, which ends the dragging.
    const BOOL wasMoved = IsDragging() && m_bDragMoved;
    EndDrag(wasMoved);
    // Forgotten before the click, which may destroy the element. A press on A released over B
    // clicks neither.
    CZynWinUIBaseObject* pressed = std::exchange(m_pPressed, nullptr);
    RedrawElement(pressed);
    if (pressed && !wasMoved && HitTestElement(point) == pressed)
        OnClickElement(pressed); // the last thing: all may be gone
}

void CZynWinUITiles::OnCancelMode()
{
    m_scrollBar.OnMouseLeave();
    if (!IsDragging())
        SetHot(nullptr);
}

void CZynWinUITiles::OnMouseLeave()
{
    // Nothing is dropped: the tile goes back to its place. OnKeyboardDown comes here as well for
    // Escape.
    EndDrag(FALSE);
    if (m_scrollBar.IsPressed())
        m_scrollBar.OnMouseUp();
    RedrawElement(std::exchange(m_pPressed, nullptr));
    SetHot(nullptr);
}

BOOL CZynWinUITiles::OnSetCursor(const CZynPoint& point)
{
    if (IsEditMode() || CZynPopupMenu::GetActiveMenu() || IsDragging() || !HitTestElement(point))
        return CZynBaseVisualObject::OnSetCursor(point);
    ::SetCursor(CZynCommonTools::GetDpiMetrics(m_pOwnerWnd)->GetHandCursor());
    return TRUE;
}

BOOL CZynWinUITiles::GetToolTip(const CZynPoint& point, CString& text, CString& description)
{
    text.Empty();
    description.Empty();
    CZynWinUIBaseObject* element = IsDragging() || CZynPopupMenu::GetActiveMenu() ? nullptr : HitTestElement(point);
    // A description alone is enough for a tooltip; the element's name then stands in for the
    // missing title.
    if (!element || (element->m_strToolTip.IsEmpty() && element->m_strToolTipDescription.IsEmpty()))
        return FALSE;
    text = element->Translate(element->m_strToolTip.IsEmpty() ? element->m_strName : element->m_strToolTip,
                              CZynWinUIBaseObject::NameText);
    description = element->Translate(element->m_strToolTipDescription, CZynWinUIBaseObject::DescriptionText);
    return TRUE;
}

// --- Scrolling

BOOL CZynWinUITiles::OnMouseWheel(const CZynPoint&, short delta)
{
    if (!m_scrollBar.IsShown() || delta == 0)
        return FALSE;
    // One step per WHEEL_DELTA of 120, but at least one: 240 makes two steps, a fine wheel's 40
    // makes one.
    for (int notches = std::max(1, std::abs(int(delta)) / WHEEL_DELTA); notches > 0; --notches)
        m_scrollBar.Step(delta < 0);
    CPoint cursor; // other tiles are under the mouse now
    ::GetCursorPos(&cursor);
    if (AfxGetSafeHwnd(m_pOwnerWnd) && !IsDragging()) {
        m_pOwnerWnd->ScreenToClient(&cursor);
        SetHot(HitTestElement(FromWindow(cursor)));
    }
    return TRUE;
}

void CZynWinUITiles::IsScrollPoint(int timerId, const CZynPoint& point)
{
    // Timers other than that of the drag belong to the scroll bar's buttons.
    if (timerId != DragScrollTimer)
        return m_scrollBar.Step(timerId == CZynVisualScrollBar::NextButton);
    if (!IsDragging() || !m_scrollBar.IsShown())
        return;
    // Past the end of the window it steps forwards, before the start back; with vertical scrolling
    // the start lies below the caption row.
    const double place = Along(point);
    if (place > Along(m_rect.BottomRight()))
        m_scrollBar.Step(TRUE);
    else if (place < Along(m_bHorizontal ? m_rect.TopLeft() : m_rectContent.TopLeft()))
        m_scrollBar.Step(FALSE);
}

BOOL CZynWinUITiles::GetGestureConfig(CZynGestureConfig& config)
{
    config.EnablePan(TRUE, GC_PAN | GC_PAN_WITH_SINGLE_FINGER_VERTICALLY | GC_PAN_WITH_SINGLE_FINGER_HORIZONTALLY |
                               GC_PAN_WITH_GUTTER | GC_PAN_WITH_INERTIA);
    return TRUE;
}

BOOL CZynWinUITiles::OnGesturePan(const CZynPoint& from, const CZynPoint& to, CZynSize& overshoot)
{
    return m_scrollBar.Pan(from, to, overshoot);
}

// --- Dragging a tile to another place

CZynRect CZynWinUITiles::GetDragRect() const
{
    return {m_ptDrag, m_pDragged->m_rect.Size()};
}

// m_ptGrab is where in the tile it was taken: a tile at 100, 50 pressed at 110, 65 gives 10, 15,
// and a mouse at 200, 100 then puts its corner at 190, 85.
void CZynWinUITiles::StartDrag(CZynWinUITile* tile, const CZynPoint& point)
{
    m_pDragged = tile;
    m_ptDrag = tile->m_rect.TopLeft();
    m_ptGrab = point - m_ptDrag;
    m_bDragMoved = FALSE;
    constexpr double Everywhere = 1e6; // also outside the window, where the tiles are scrolled
    SetAutoRepeat({-Everywhere, Everywhere, -Everywhere, Everywhere}, DragScrollTimer, 0);
}

void CZynWinUITiles::DragTo(const CZynPoint& point)
{
    RedrawElement(m_pDragged);
    m_ptDrag = point - m_ptGrab;
    RedrawElement(m_pDragged);
    // Once the mouse has left the tile's own place it counts as moved, even if it comes back; a
    // small tremble within it stays a click.
    m_bDragMoved = m_bDragMoved || !m_pDragged->m_rect.PtInRect(point);
}

void CZynWinUITiles::EndDrag(BOOL drop)
{
    if (!IsDragging())
        return;
    SetAutoRepeat({}, 0, 0);
    // Called twice, for RedrawElement goes by m_pDragged: first the place the tile was dragged to,
    // then, with m_pDragged null, its own.
    RedrawElement(m_pDragged);
    CZynWinUITile* tile = std::exchange(m_pDragged, nullptr);
    RedrawElement(tile);
    if (drop)
        Drop(tile, m_ptDrag);
}

// Before or after the nearest tile, in its group. A tile that is nearest to its own place stays there.
void CZynWinUITiles::Drop(CZynWinUITile* tile, const CZynPoint& place)
{
    SetHot(nullptr);
    // The tile itself is the first candidate, and a tie doesn't replace it. Corners are compared,
    // not centres.
    CZynWinUITile* nearest = tile;
    for (CZynWinUITile* other : m_shown) {
        if (IsShown(other) && place.DistanceTo(other->m_rect.TopLeft()) < place.DistanceTo(nearest->m_rect.TopLeft()))
            nearest = other;
    }
    if (nearest == tile)
        return;
    const CZynRect dropped(place, tile->m_rect.Size());
    const BOOL isAfter = Along(dropped.CenterPoint()) > Along(nearest->m_rect.CenterPoint());
    // Erased first, as the place to insert has to be found in the shortened list; isAfter adds 0
    // or 1 to it. Taking over the group and standing next to a tile of it keeps the group in one
    // piece, which PlaceTiles relies on.
    std::erase(m_shown, tile);
    tile->m_nGroup = nearest->m_nGroup;
    m_shown.insert(std::find(m_shown.begin(), m_shown.end(), nearest) + isAfter, tile);
    OnLayoutChanged();
    EnsureVisible(tile);
}

// --- Keyboard

BOOL CZynWinUITiles::OnKeyboardDown(UINT key, UINT, UINT)
{
    if (IsDragging()) {
        if (key == VK_ESCAPE)
            OnMouseLeave();
        return FALSE;
    }
    // FindByKey compares places, so they have to be up to date.
    UpdateLayout();
    if (key == VK_RETURN || key == VK_SPACE)
        return IsShown(m_pCurrent) && OnClickElement(m_pCurrent);
    CZynWinUIBaseObject* element = FindByKey(key);
    if (!element || element == m_pCurrent)
        return FALSE;
    SetFocusedElement(element);
    EnsureVisible(element);
    return TRUE;
}

CZynWinUIBaseObject* CZynWinUITiles::FindByKey(UINT key) const
{
    switch (key) {
    case VK_HOME: return FindFirstTile();
    case VK_END: {
        const auto last =
            std::find_if(m_shown.rbegin(), m_shown.rend(), [this](const auto* tile) { return IsShown(tile); });
        return last == m_shown.rend() ? nullptr : *last;
    }
    case VK_TAB: return FindByTab(::GetKeyState(VK_SHIFT) >= 0);
    case VK_LEFT:
    case VK_RIGHT:
    case VK_UP:
    case VK_DOWN: return IsShown(m_pCurrent) ? FindBeside(key) : FindFirstTile();
    default: return nullptr;
    }
}

// The order is that of m_shown; a group of -1 stands for any.
CZynWinUITile* CZynWinUITiles::FindFirstTile(int group) const
{
    for (CZynWinUITile* tile : m_shown) {
        if (IsShown(tile) && (group == -1 || tile->m_nGroup == group))
            return tile;
    }
    return nullptr;
}

// The next tile on a line through the current element. Along the groups it may lie beside the line: not all groups
// have as many rows.
CZynWinUIBaseObject* CZynWinUITiles::FindBeside(UINT key) const
{
    const BOOL isAcross = key == VK_LEFT || key == VK_RIGHT;
    const BOOL isForward = key == VK_RIGHT || key == VK_DOWN;
    const CZynRect& from = m_pCurrent->m_rect;
    CZynPoint line = from.CenterPoint();
    // The line runs through the first column of squares: with squares of 100 a tile from 0 to 200
    // is left at x = 50, so Down stays in that column.
    if (!isAcross)
        line.x = std::min(line.x, from.left + GetSquareSize().cx / 2);
    else if (m_pCurrent->IsLarge() && HasLargeTiles())
        line.y -= GetSquareSize().cy / 2;

    CZynWinUITile* best = nullptr;
    double least = 0;
    for (CZynWinUITile* tile : m_shown) {
        if (!IsShown(tile) || tile == m_pCurrent)
            continue;
        const CZynRect& to = tile->m_rect;
        const double gap = isAcross ? (isForward ? to.left - from.right : from.left - to.right)
                                    : (isForward ? to.top - from.bottom : from.top - to.bottom);
        const double beside = isAcross ? std::max({to.top - line.y, line.y - to.bottom, 0.0})
                                       : std::max({to.left - line.x, line.x - to.right, 0.0});
        // Beside the line is allowed only in the direction in which groups follow each other.
        if (gap < 0 || (beside > 0 && isAcross != m_bHorizontal))
            continue;
        constexpr double Detour = 4; // rather far on the line than near beside it
        // 50 away on the line counts 50; 10 away but 12 beside it counts 10 + 48 = 58 and loses.
        // On a tie the earlier in m_shown stays.
        if (const double distance = gap + Detour * beside; !best || distance < least) {
            best = tile;
            least = distance;
        }
    }
    return best;
}

// Tiles, the captions of groups that can be clicked, and the buttons above, which are ordered from the right.
CZynWinUIBaseObject* CZynWinUITiles::FindByTab(BOOL forward) const
{
    const auto getCaption = [this](int group) -> CZynWinUIBaseObject* {
        CZynWinUITilesGroupCaption* caption = FindGroupCaption(group);
        return IsShown(caption) && caption->m_bClickable ? caption : nullptr;
    };
    std::vector<CZynWinUIBaseObject*> buttons;
    // m_buttons runs from the right, so going forward the list is reversed, and buttons[0] is
    // where Tab enters in either direction.
    for (const auto& button : m_buttons) {
        if (IsShown(button.get()))
            buttons.insert(forward ? buttons.begin() : buttons.end(), button.get());
    }
    if (const auto at = std::find(buttons.begin(), buttons.end(), m_pCurrent); at != buttons.end()) {
        if (std::next(at) != buttons.end())
            return *std::next(at);
        CZynWinUITile* first = FindFirstTile();
        CZynWinUIBaseObject* caption = first ? getCaption(first->m_nGroup) : nullptr;
        return caption ? caption : first;
    }
    if (const auto* caption = DYNAMIC_DOWNCAST(CZynWinUITilesGroupCaption, m_pCurrent)) {
        int group = caption->m_nGroup;
        for (const CZynWinUITile* tile : m_shown) {
            // With groups in ascending order the last one written is the nearest before this; if
            // there is none, Shift+Tab goes on to the buttons.
            if (!forward && IsShown(tile) && tile->m_nGroup < caption->m_nGroup)
                group = tile->m_nGroup;
        }
        if (forward || group != caption->m_nGroup)
            return FindFirstTile(group);
        return buttons.empty() ? nullptr : buttons[0];
    }
    const auto current = std::find(m_shown.begin(), m_shown.end(), m_pCurrent);
    if (current == m_shown.end() || !IsShown(m_pCurrent)) {
        CZynWinUITile* first = FindFirstTile();
        return first || buttons.empty() ? first : buttons[0];
    }
    const int group = (*current)->m_nGroup;
    int wanted = group;
    // Read from the back, the last one written is the next group: from group 1 in 1, 1, 2, 3 it is
    // first 3, then 2.
    for (auto tile = m_shown.rbegin(); forward && tile != m_shown.rend(); ++tile) {
        if (IsShown(*tile) && (*tile)->m_nGroup > group)
            wanted = (*tile)->m_nGroup;
    }
    // Backwards a tile leads to its own group's caption, forwards to that of the next group; Tab
    // doesn't go through the tiles one by one here.
    if (CZynWinUIBaseObject* caption = !forward || wanted != group ? getCaption(wanted) : nullptr)
        return caption;
    if (!buttons.empty())
        return buttons[0];
    Shown tiles;
    std::copy_if(m_shown.begin(), m_shown.end(), std::back_inserter(tiles),
                 [this](const CZynWinUITile* tile) { return IsShown(tile); });
    const size_t index = size_t(std::find(tiles.begin(), tiles.end(), *current) - tiles.begin());
    // With neither such a caption nor buttons Tab goes round the tiles: back from 0 of 5 is (0 +
    // 4) % 5 = 4. The current tile is shown, so the size isn't 0.
    return tiles[(index + (forward ? 1 : tiles.size() - 1)) % tiles.size()];
}
