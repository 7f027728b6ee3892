// Where the menu bar's buttons stand: menus from the left, the application's commands and the buttons of a maximized
// document at the right end.
#include "bars/docking/ZynDockBar.h"
#include "bars/docking/ZynDockBarRow.h"
#include "bars/toolbars/CustomizeButton.h"
#include "core/ZynCommonTools.h"
#include "menus/ZynMenuBar.h"
#include "menus/ZynToolbarSystemMenuButton.h"

namespace
{
constexpr CSize DefaultButton(23, 22);
constexpr int Trim = 2;            // a menu's button is so much smaller than a toolbar's
constexpr int MaxCaptionPart = 48; // of a bar in the caption: what its icon may take
constexpr int TextGap = 10;

// Cuts width and height separately, so the shape may change: with 48 as the scaled limit, 64 x 32
// becomes 48 x 32.
CSize LimitToCaption(CSize size, const CWnd* bar)
{
    const int limit = CZynCommonTools::ScaleByDpi(MaxCaptionPart, bar);
    return CSize(std::min<int>(size.cx, limit), std::min<int>(size.cy, limit));
}
}

// A set menu button size wins over the default, and Trim comes off before scaling: 22 - 2 = 20.
// The text height is the lower bound in both cases, so a large menu font isn't cut off. CalcLayout
// must have settled m_bHasImageButtons before this is asked.
int CZynMenuBar::GetRowHeight()
{
    CZynDpiContextScope dpi(this);
    int height = GetButtonOrImageSize().cy;
    if (!m_bHasImageButtons)
        height = CZynCommonTools::ScaleByDpi(
            (m_Options.m_sizeMenuButton.cy > 0 ? m_Options.m_sizeMenuButton.cy : DefaultButton.cy) - Trim, this);
    return std::max(height, CZynCommonTools::GetTextHeight(this, IsHorizontal()));
}

// Works like GetRowHeight, here 23 - 2 = 21 before scaling, but has no lower bound from the text.
int CZynMenuBar::GetColumnWidth()
{
    CZynDpiContextScope dpi(this);
    if (m_bHasImageButtons)
        return GetButtonOrImageSize().cx;
    return CZynCommonTools::ScaleByDpi(
        (m_Options.m_sizeMenuButton.cx > 0 ? m_Options.m_sizeMenuButton.cx : DefaultButton.cx) - Trim, this);
}

// In an exclusive row the bar claims a length that no real row reaches, so that the limit is no
// obstacle to expanding.
int CZynMenuBar::GetAvailableExpandLength() const
{
    return IsExclusiveRow() ? 65535 : CZynToolBar::GetAvailableExpandLength();
}

// A square as the system draws such buttons
void CZynMenuBar::UpdateMDIButtonSize()
{
    // DFCS_ADJUSTRECT makes DrawFrameControl shrink the rectangle to the part inside the button's
    // frame, and that part is what is wanted. The drawing itself goes to a memory context and
    // isn't seen. If nothing usable comes back, the full square is taken.
    const int side = CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXMENUSIZE);
    CRect rect(0, 0, side, side);
    CClientDC screen(nullptr);
    CDC memory;
    if (memory.CreateCompatibleDC(&screen))
        memory.DrawFrameControl(rect, DFC_CAPTION, DFCS_ADJUSTRECT | DFCS_CAPTIONCLOSE);
    m_sizeMDIButton = rect.IsRectEmpty() ? CSize(side, side) : rect.Size();
}

// Client coordinates without the two caption parts. CalcLayout takes the same widths off before it
// wraps, so both must change together, or buttons wrap at one width and are placed in another.
CRect CZynMenuBar::GetButtonArea() const
{
    CRect area;
    GetClientRect(area);
    if (IsInFrameCaption())
        area.DeflateRect(LimitToCaption(GetLeftCaptionSize(), this).cx, 0, GetRightCaptionSize().cx, 0);
    return area;
}

// Index just behind the last ordinary button. The list ends with the commands, then the document's
// buttons, then the customize button. With 10 buttons, one of them customize, 3 of a document and
// 2 commands, it starts at 10 - 1 - 3 = 6 and steps back to 4. It stops early at an id that is no
// command's, so commands that are missing from the bar don't cost an ordinary button its place.
int CZynMenuBar::GetOrdinaryEnd() const
{
    int end = GetCount() - (m_pCustomizeButton ? 1 : 0) - GetMDIButtonCount();
    for (int left = GetCommandButtonCount(); left > 0 && end > 0; left--, end--) {
        const UINT id = GetItemID(end - 1);
        if (std::ranges::none_of(m_commandButtons, [id](const CommandButton& own) { return own.button->m_nID == id; }))
            break;
    }
    return end;
}

CSize CZynMenuBar::CalcLayout(DWORD mode, int length)
{
    if (!GetSafeHwnd())
        return CZynToolBar::CalcLayout(mode, length);
    CZynDpiContextScope dpi(this);
    // Sizes and command buttons come first, because everything measured below depends on them.
    UpdateMDIButtonSize();
    RestoreCommandButtons();
    // Buttons of a document, the system menu and the customize button don't count here: their
    // images alone shouldn't give the whole bar the size of a toolbar's buttons.
    m_bHasImageButtons = FALSE;
    for (int i = 0; i < GetCount(); i++) {
        const CZynToolbarButton* button = GetButton(i);
        if (!DYNAMIC_DOWNCAST(CZynToolbarMenuButtonsButton, button) &&
            !DYNAMIC_DOWNCAST(CZynToolbarSystemMenuButton, button) && button != m_pCustomizeButton &&
            button->m_bImage && button->GetImage() >= 0)
            m_bHasImageButtons = TRUE;
    }
    if (IsFloating() || !IsExclusiveRow())
        return CZynToolBar::CalcLayout(mode, length);

    CRect room;
    if (const CZynDockBarRow* row = GetDockBarRow())
        row->GetRowRect(room);
    else
        GetParent()->GetClientRect(room);
    const bool isHorizontal = (mode & Horizontal) != 0 && !(mode & VerticalDock);
    CRect inside(0, 0, 0, 0);
    CalcInsideRect(inside, isHorizontal);
    // The empty rectangle comes back turned inside out, so the differences are the sums of the
    // borders: left 2 and right -3 give 5.
    const CSize insets(inside.left - inside.right, inside.top - inside.bottom);
    UpdateMnemonics();
    if (!isHorizontal)
        return CSize(GetPopupBarSize(TRUE).cx + insets.cx, room.Height());

    int width = room.Width();
    if (IsInFrameCaption())
        width -= LimitToCaption(GetLeftCaptionSize(), this).cx + GetRightCaptionSize().cx;
    // A very narrow frame could make the width negative, as 10 - 12 - 1 = -3; wrapping then gets
    // 1.
    WrapToolBar(std::max<int>(width - insets.cx - 1, 1));
    const int height = std::max(GetPopupBarSize(FALSE).cy, LimitToCaption(GetLeftCaptionSize(), this).cy);
    return CSize(room.Width(), height + insets.cy);
}

// The base class places all buttons from the left, and this method corrects the result from the
// right. The variable edge is the border of what is still free: the customize button, the
// document's buttons and the commands each move it, and the caption text gets what is left.
void CZynMenuBar::LayoutButtons()
{
    CZynToolBar::LayoutButtons();
    if (!GetSafeHwnd() || GetCount() == 0)
        return;
    CZynDpiContextScope dpi(this);
    const bool isHorizontal = IsHorizontal();
    const CRect area = GetButtonArea();
    const int mdiCount = GetMDIButtonCount(), end = GetCount() - (m_pCustomizeButton ? 1 : 0);
    const int row = GetRowHeight();
    bool isWrapped = false;
    // The last button before the customize button isn't asked, since a wrap behind it starts no
    // further row of these.
    for (int i = 0; i < end - 1; i++)
        isWrapped = isWrapped || GetButton(i)->m_bWrap;

    // Beside the icon of a frame, which may be higher, a single row stands in the middle.
    const int top = IsInFrameCaption() && !isWrapped ? std::max(0, (area.Height() - row) / 2) : 0;
    // The base class knows nothing of the caption's icon, so visible buttons are shifted behind
    // it. Empty rectangles mean hidden buttons and stay as they are.
    for (int i = 0; i < GetCount() && IsInFrameCaption(); i++) {
        const CRect rect = GetButton(i)->GetRect();
        if (!rect.IsRectEmpty())
            GetButton(i)->SetRect(rect + CPoint(area.left, top));
    }

    int edge = isHorizontal ? area.right : area.bottom;
    if (HasVisibleCustomizeButton()) {
        const CRect customize = static_cast<CZynToolbarButton*>(m_pCustomizeButton)->GetRect();
        if (!customize.IsRectEmpty())
            edge = isHorizontal ? customize.left : customize.top;
    }
    int lastRow = area.bottom - row; // the bar may be higher than its rows
    // The last visible button tells where the last row is, and the document's buttons stand in
    // that row.
    for (int i = 0; i < end - mdiCount; i++)
        if (const CRect rect = GetButton(i)->GetRect(); !rect.IsRectEmpty())
            lastRow = rect.top;
    // Runs backwards, so the last button is outermost. With an edge of 500 and a width of 18 it
    // stands at 482, and the next one ends at 481.
    for (int i = end - 1; i >= end - mdiCount; i--) {
        CRect rect(CPoint(area.left + (area.Width() - m_sizeMDIButton.cx) / 2, edge - m_sizeMDIButton.cy),
                   m_sizeMDIButton);
        if (isHorizontal)
            rect = CRect(CPoint(edge - m_sizeMDIButton.cx, lastRow + (row - m_sizeMDIButton.cy) / 2), m_sizeMDIButton);
        GetButton(i)->SetRect(rect);
        edge = (isHorizontal ? rect.left : rect.top) - 1;
    }

    // In several rows they stay where there is room.
    const int extra = end - mdiCount - GetOrdinaryEnd();
    if (!isWrapped || (mdiCount == 0 && extra < 2)) {
        // Only the horizontal place changes, so a command keeps its row. A vertical bar hides
        // them.
        for (int i = end - mdiCount - 1; i >= end - mdiCount - extra; i--) {
            CRect rect = GetButton(i)->GetRect();
            const int left = edge - rect.Width();
            if (!isHorizontal || left < area.left)
                rect.SetRectEmpty();
            else
                rect.OffsetRect(left - rect.left, 0);
            GetButton(i)->SetRect(rect);
            // The edge moves on even past a hidden command, so that those further left find no
            // room either and are hidden, too.
            edge = isHorizontal ? left : edge;
        }
    }

    m_rectCaptionText.SetRectEmpty();
    // The text is shown whole or not at all. With a gap of 10, an area from 30 and a first row
    // that ends at 200, it starts at 250; 100 wide, it needs an edge of at least 350.
    if (const CSize text = GetCaptionTextSize(); text.cx > 0 && isHorizontal) {
        const int gap = CZynCommonTools::ScaleByDpi(TextGap, this);
        const int left = m_nFirstRowEnd >= 0 ? area.left + m_nFirstRowEnd + 2 * gap : area.left + gap;
        if (left + text.cx <= edge)
            m_rectCaptionText = CRect(left, area.top + top, left + text.cx, area.top + top + row);
    }
    UpdateTooltips();
}

// A narrower frame may need more rows, a wider one fewer. The row is being placed now, so it hears of it later.
void CZynMenuBar::OnSize(UINT type, int cx, int cy)
{
    CZynToolBar::OnSize(type, cx, cy);
    // Only a new width counts. The new height that Refit brings posts nothing, which keeps the two
    // from calling each other forever.
    if (std::exchange(m_nLastWidth, cx) != cx && GetDockBarRow())
        PostMessage(FitHeightMessage);
}

// Conditions are checked anew, since the bar may have been floated or moved between the posting
// and now. Refit is called only for a different height.
LRESULT CZynMenuBar::OnFitHeight(WPARAM, LPARAM)
{
    CZynDockBarRow* row = GetDockBarRow();
    if (!row || !GetParentDockBar() || IsFloating() || !IsExclusiveRow() || !IsHorizontal())
        return 0;
    const int height = CalcFixedLayout(FALSE, TRUE).cy;
    if (height != row->GetHeight())
        Refit();
    return 0;
}

void CZynMenuBar::OnSettingChange(UINT flags, LPCTSTR section)
{
    CZynToolBar::OnSettingChange(flags, section);
    UpdateMDIButtonSize();
    RedrawWindow();
}

// Keeps dropped buttons between the system menu button and the right end. A result of -1 means
// that nothing may be dropped there.
int CZynMenuBar::FindDropIndex(CPoint point, CRect& rect) const
{
    int index = CZynToolBar::FindDropIndex(point, rect);
    if (index < 0)
        return index;
    if (index == 0 && HasSystemMenuButton())
        return -1;
    // A drop behind the ordinary buttons is moved back to their end, and the mark is centred on
    // the last of them to show the place that will really be used.
    if (const int end = GetOrdinaryEnd(); index > end) {
        index = end;
        const CZynToolbarButton* last = GetButton(end - 1);
        const CRect own = last ? last->GetRect() : CRect(0, 0, 0, 0);
        const CPoint center = own.CenterPoint();
        rect.OffsetRect(IsHorizontal() ? center.x - rect.CenterPoint().x : 0,
                        IsHorizontal() ? 0 : center.y - rect.CenterPoint().y);
    }
    return index;
}
