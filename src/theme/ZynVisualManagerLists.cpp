// Customize frame, mini-frames, headers, lists, task panes, splitters, the property list's and the calendars' looks.

#include "bars/ZynBaseControlBar.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/ZynSlider.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "bars/toolbars/ZynToolbarComboBoxButton.h"
#include "controls/ZynCalendarColors.h"
#include "controls/ZynHeaderCtrl.h"
#include "controls/ZynListBox.h"
#include "controls/ZynSplitterWnd.h"
#include "drawing/ReadableColor.h"
#include "menus/ZynTasksPane.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManager.h"

using namespace theme;

// Unselected items take the bars' colours or the window's, as m_bToolbarLookInLists says. A
// selected one gets the highlight with an inverted outline one pixel inside. The result is the
// text colour for the ground just painted.
COLORREF CZynVisualManager::DrawCustomizeSelectionFrame(CDC* dc, CRect rect, BOOL selected)
{
    CZynSystemInfo& info = SystemInfo();
    if (!selected) {
        dc->FillRect(rect, m_bToolbarLookInLists ? &info.m_brBarFace : &info.m_brWindow);
        return m_bToolbarLookInLists ? info.m_clrBarText : info.m_clrWindowText;
    }
    dc->FillRect(rect, &info.m_brHilite);
    rect.DeflateRect(1, 1);
    // PATINVERT combines the brush with what is there by XOR, so a pixel hit twice would turn
    // back. The four strips therefore do not overlap: for a 10 by 10 rectangle they cover 8, 9, 9
    // and 10 pixels, which is its whole outline of 36.
    dc->PatBlt(rect.left, rect.top + 1, 1, rect.Height() - 2, PATINVERT);
    dc->PatBlt(rect.left, rect.top, rect.Width() - 1, 1, PATINVERT);
    dc->PatBlt(rect.right - 1, rect.top, 1, rect.Height() - 1, PATINVERT);
    dc->PatBlt(rect.left, rect.bottom - 1, rect.Width(), 1, PATINVERT);
    return info.m_clrTextHilite;
}

void CZynVisualManager::DrawMenuButtonDropArrow(CDC* dc, CRect rect, BOOL highlighted)
{
    // Cuts rect down to the glyph's width at the right end. With a glyph 9 wide and a right edge
    // of 100 the arrow starts at 91.
    rect.left = rect.right - CZynGlyphImages::GetSize().cx;
    CZynGlyphImages::DrawCentered(dc, GetExpandArrowGlyph(), rect,
                                  highlighted ? CZynGlyphImages::White : CZynGlyphImages::Base);
    // Two pixels wide, so the shadow and the light line lie side by side and look like a groove
    // before the arrow.
    Frame(dc, CRect(rect.left - 3, rect.top + 2, rect.left - 1, rect.bottom - 2), SystemInfo().m_clrBtnShadow,
          SystemInfo().m_clrBtnHilite);
}

COLORREF CZynVisualManager::DrawMiniFrameCaption(CDC* dc, CRect rect, CZynMiniFrameWnd* frame, BOOL active)
{
    const CZynSystemInfo& info = SystemInfo();
    // A frame whose first bar is a toolbar shows the active caption even while it is inactive.
    active = active || IsOfClass(frame->GetFirstBar(), "CZynBaseToolBar");
    Fill(dc, rect, active ? info.m_clrActiveCaption : info.m_clrInactiveCaption);
    return active ? info.m_clrCaptionText : info.m_clrInactiveCaptionText;
}

// Draws single lines at different depths. A pending dock replaces one colour in each of the two
// outer lines, dark red for docking at a bar and dark blue for docking as a tab, so it shows on
// opposite sides of the frame.
void CZynVisualManager::DrawMiniFrameBorder(CDC* dc, CZynMiniFrameWnd* frame, CRect rect, CRect border)
{
    const CZynSystemInfo& info = SystemInfo();
    COLORREF pending = None; // what a release of the mouse would do shows in the border
    if (frame->GetPendingDock() == CZynMiniFrameWnd::DockAtBar)
        pending = RGB(127, 0, 0);
    else if (frame->GetPendingDock() == CZynMiniFrameWnd::DockAsTab)
        pending = RGB(0, 0, 127);
    Frame(dc, rect, pending == None ? info.m_clrBarFace : pending, info.m_clrBarDkShadow);
    rect.DeflateRect(1, 1);
    Frame(dc, rect, info.m_clrBarHilite, pending == None ? info.m_clrBarShadow : pending);
    // border holds the widths of the border's sides, and rect is already one pixel in. With a
    // width of 4 this moves it 2 further, to the innermost line at depth 3; the next step goes
    // back out to depth 2.
    rect.DeflateRect(border.right - 2, border.top - 2);
    Frame(dc, rect, info.m_clrBarFace);
    rect.InflateRect(1, 1);
    Frame(dc, rect, info.m_clrBarFace);
}

// Draws three lines at fixed depths 0, 1 and 2 and takes no notice of the border widths it is
// given.
void CZynVisualManager::DrawToolbarFrameBorder(CDC* dc, CZynBaseToolBar*, CRect rect, CRect)
{
    const CZynSystemInfo& info = SystemInfo();
    Frame(dc, rect, info.m_clrBarFace, info.m_clrBarDkShadow);
    rect.DeflateRect(1, 1);
    Frame(dc, rect, info.m_clrBarHilite, info.m_clrBarShadow);
    rect.DeflateRect(1, 1);
    Frame(dc, rect, info.m_clrBarFace);
}

// Headers

COLORREF CZynVisualManager::GetHeaderTextColor(CZynHeaderCtrl*, BOOL pressed, BOOL hot)
{
    const CZynSystemInfo& info = SystemInfo();
    return IsHighContrast() && (pressed || hot) && !info.m_bIsWindows10OrLater ? info.m_clrTextHilite : None;
}

void CZynVisualManager::FillHeaderBackground(CZynHeaderCtrl* header, CDC* dc, CRect rect)
{
    CZynSystemInfo& info = SystemInfo();
    dc->FillRect(rect, header && header->UsesButtonColors() ? &info.m_brBtnFace : &info.m_brBarFace);
}

// rect is the caller's own. For a pressed item its left and top move in by one, so what the caller
// then draws in it shifts as well.
void CZynVisualManager::DrawHeaderItemBorder(CZynHeaderCtrl* header, CDC* dc, CRect& rect, BOOL pressed, BOOL)
{
    CZynSystemInfo& info = SystemInfo();
    if (header && header->GetSafeHwnd() && (header->GetStyle() & 0x500))
        dc->FillRect(rect, &info.m_brBtnFace);
    bool button = header && header->UsesButtonColors();
    // Light and shadow must come from the same family, the buttons' or the bars', as
    // FillHeaderBackground picks for the ground.
    COLORREF light = button ? info.m_clrBtnHilite : info.m_clrBarHilite;
    COLORREF shadow = button ? info.m_clrBtnShadow : info.m_clrBarShadow;
    if (pressed) {
        Frame(dc, rect, shadow);
        rect.left++;
        rect.top++;
    } else {
        Frame(dc, rect, light, shadow);
    }
}

void CZynVisualManager::DrawHeaderSortArrow(CZynHeaderCtrl*, CDC* dc, CRect rect, BOOL ascending)
{
    DrawSortArrow(dc, rect, ascending, 0);
}

// Used by header controls and grids alike. The theme's arrow is drawn if the header theme is open
// and the drawing function is there, and a glyph otherwise.
void CZynVisualManager::DrawSortArrow(CDC* dc, CRect rect, BOOL ascending, int)
{
    if (!m_hThemeHeader || !m_pfDrawThemeBackground) {
        // The glyph's variant depends on the ground at the middle of rect, so the header's
        // background has to be painted first.
        CZynGlyphImages::DrawCentered(dc, ascending ? CZynGlyphImages::LargeUp : CZynGlyphImages::LargeDown, rect,
                                      VariantOn(GroundColor(dc, rect.CenterPoint())));
        return;
    }
    // Asks for one and a half times the height, 15 for a height of 10. A narrower rectangle grows
    // by half of that at both sides, here by 7 each, and keeps its centre.
    int wanted = rect.Height() * 3 / 2;
    if (rect.Width() < wanted)
        rect.InflateRect(wanted / 2, 0);
    m_pfDrawThemeBackground(m_hThemeHeader, dc->GetSafeHdc(), 4, ascending ? 1 : 2, rect, nullptr);
}

// List boxes, combo boxes, list and tree controls

COLORREF CZynVisualManager::FillListBoxBackground(CDC* dc, CZynListBox*, CRect rect)
{
    dc->FillRect(rect, &SystemInfo().m_brWindow);
    return SystemInfo().m_clrWindowText;
}

COLORREF CZynVisualManager::GetListBoxBackColor(CZynListBox*)
{
    return SystemInfo().m_clrBarWindow;
}

// Sets items off slightly from the list's background: a very light one is darkened by 0.025,
// others are lightened by 0.1. None is passed on before the colour functions see it.
COLORREF CZynVisualManager::GetListBoxItemFillColor(CZynListBox* list)
{
    COLORREF color = GetListBoxBackColor(list);
    if (color == None)
        return None;
    return CZynGdiPainter::IsVeryLightColor(color) ? CZynGdiPainter::DarkerColor(color, 0.025)
                                                   : CZynGdiPainter::LighterColor(color, 0.1);
}

COLORREF CZynVisualManager::DrawListBoxItemSelection(CDC* dc, CZynListBox* list, int item, CRect rect, BOOL focused,
                                                     BOOL selected)
{
    CZynSystemInfo& info = SystemInfo();
    COLORREF text = None;
    // A disabled item gets gray text but no highlight, even when it is selected.
    if (selected && list && !list->IsItemEnabled(item)) {
        text = info.m_clrGrayText;
    } else if (selected) {
        dc->FillRect(rect, &info.m_brHilite);
        text = info.m_clrTextHilite;
    }
    // Drawn after the fill, since DrawFocusRect inverts what is already there and the highlight
    // would cover it.
    if (focused)
        dc->DrawFocusRect(rect);
    return text;
}

// The caption takes the ground of the list's parent, so it blends in with the dialog around it.
// Without a list the brush method gets null.
COLORREF CZynVisualManager::DrawListBoxCaption(CDC* dc, CWnd* list, CRect rect)
{
    ::FillRect(dc->GetSafeHdc(), rect, GetDialogBackBrush(list ? list->GetParent() : nullptr));
    Frame(dc, rect, SystemInfo().m_clrBarShadow);
    return SystemInfo().m_clrBarText;
}

// Fills the ground in both cases, unlike DrawListBoxItemSelection, which paints it only for a
// selected item that is enabled.
COLORREF CZynVisualManager::DrawDropDownListItem(CDC* dc, CWnd*, int, CRect rect, BOOL focused, BOOL selected)
{
    CZynSystemInfo& info = SystemInfo();
    dc->FillRect(rect, selected ? &info.m_brHilite : &info.m_brWindow);
    if (focused)
        dc->DrawFocusRect(rect);
    return selected ? info.m_clrTextHilite : info.m_clrWindowText;
}

COLORREF CZynVisualManager::GetComboBorderColor(CWnd*, BOOL hot)
{
    return hot ? SystemInfo().m_clrBarHilite : SystemInfo().m_clrBarShadow;
}

COLORREF CZynVisualManager::GetComboInnerBorderColor(CWnd*)
{
    return SystemInfo().m_clrBarHilite;
}

COLORREF CZynVisualManager::GetSeparatorAccentColor(CWnd*)
{
    return GetAccentColorForBackground(UnsetColor);
}

// Draws an upright bar beside the item's text edge, in units scaled for the window. Unscaled, a
// rectangle of 0, 0 to 100, 20 gives a bar from 1 to 3 across and from 2 to 18 down.
void CZynVisualManager::DrawComboItemSeparator(CDC* dc, CWnd* window, int, CRect rect)
{
    int left = rect.left + Scale(1, window), inset = Scale(2, window);
    Fill(dc, CRect(left, rect.top + inset, left + Scale(2, window), rect.bottom - inset),
         GetSeparatorAccentColor(window));
}

// The caller gets a handle it must not delete. GetListCtrlSortColumnColor reads its colour back
// from this brush, so a different brush changes the sorted column as well.
HBRUSH CZynVisualManager::GetListCtrlBackBrush(CWnd*)
{
    return HBRUSH(SystemInfo().m_brWindow.GetSafeHandle());
}

COLORREF CZynVisualManager::GetListCtrlTextColor(CWnd* list)
{
    // Lists that stay readable while disabled draw their own colour.
    return list && list->GetSafeHwnd() && !list->IsWindowEnabled() ? SystemInfo().m_clrGrayText
                                                                   : SystemInfo().m_clrWindowText;
}

COLORREF CZynVisualManager::GetListCtrlSortColumnColor(CWnd* list)
{
    return CZynGdiPainter::ScaleColorChannels(BrushColor(GetListCtrlBackBrush(list)), 0.97, 0.97, 0.97);
}

COLORREF CZynVisualManager::GetIndicatorAccentColor(CWnd*)
{
    return GetAccentColorForBackground(0xFF000000);
}

// Three scaled units wide and flush with the left edge, while the top and bottom keep a gap of two
// units.
void CZynVisualManager::DrawAccentIndicator(CDC* dc, CWnd* window, int, CRect rect)
{
    int inset = Scale(2, window);
    Fill(dc, CRect(rect.left, rect.top + inset, rect.left + Scale(3, window), rect.bottom - inset),
         GetIndicatorAccentColor(window));
}

// Asks Windows directly instead of the stored system info. GetListItemTextColor does the same, and
// the two must stay a pair for the text to be readable.
COLORREF CZynVisualManager::GetListItemBackColor(CWnd*, BOOL selected)
{
    return ::GetSysColor(selected ? COLOR_HIGHLIGHT : COLOR_WINDOW);
}

COLORREF CZynVisualManager::GetListItemTextColor(CWnd*, BOOL selected)
{
    return ::GetSysColor(selected ? COLOR_HIGHLIGHTTEXT : COLOR_WINDOWTEXT);
}

// Draws a minus for an expanded node and adds the upright stroke of a plus for a collapsed one.
// The inside is not filled, so the caller paints the ground. A 9 by 9 box has its strokes from 2
// to 7, crossing at 4; an odd size puts them exactly in the middle.
void CZynVisualManager::DrawTreeExpandBox(CDC* dc, CRect rect, BOOL expanded, COLORREF color)
{
    Frame(dc, rect, color);
    rect.DeflateRect(2, 2);
    const CPoint center = rect.TopLeft() + CSize(rect.Width() / 2, rect.Height() / 2); // also above the window's edge
    Fill(dc, CRect(rect.left, center.y, rect.right, center.y + 1), color);
    if (!expanded)
        Fill(dc, CRect(center.x, rect.top, center.x + 1, rect.bottom), color);
}

// Task panes

void CZynVisualManager::DrawTasksPaneFocusRect(CDC* dc, CRect rect)
{
    // DrawFocusRect depends on the DC's text and background colours. They are fixed to white and
    // black for this call, and the saved state comes back at the end of the scope.
    SavedDC saved(dc);
    dc->SetTextColor(RGB(255, 255, 255));
    dc->SetBkColor(RGB(0, 0, 0));
    dc->DrawFocusRect(rect);
}

void CZynVisualManager::FillTasksPaneBackground(CDC* dc, CRect rect)
{
    dc->FillRect(rect, &SystemInfo().m_brWindow);
}

// Draws one of two layouts. Flat captions are finished in the first block, which returns. The
// others are painted as a tool box or as a classic bar, then share the steps for icon, name and
// collapse button. area, text and canCollapse carry the choice of the earlier steps to the later
// ones.
void CZynVisualManager::DrawTaskGroupCaption(CDC* dc, CZynTaskGroup* group, BOOL hot, BOOL selected, BOOL canCollapse)
{
    const CZynSystemInfo& info = SystemInfo();
    CZynTasksPane* pane = group->m_pPane;
    CRect caption = group->m_rect;
    // Font, text colour and background mode change below; this brings them back at the early
    // return as well as at the end.
    SavedDC saved(dc);
    dc->SetBkMode(TRANSPARENT);
    dc->SelectObject(pane->GetBoldFont());
    CSize glyph = CZynGlyphImages::GetSize();

    if (pane->UsesFlatCaptions()) {
        // A caption that cannot collapse does not react to the mouse. The text colour that comes
        // back also picks the arrow's variant.
        COLORREF text = FillTaskGroupCaptionBar(dc, caption, group, hot && canCollapse);
        int variant = CZynGlyphImages::VariantForBackground(text, TRUE);
        bool arrowAtLeft = canCollapse && pane->UsesFlatFill();
        if (arrowAtLeft) {
            CRect arrow = caption;
            // The arrow's slot is twice the glyph's height at the left and three times at the
            // right, so 18 or 27 for a height of 9. The caption then shrinks by the slot, which
            // keeps icon and name off the arrow.
            arrow.right = arrow.left + 2 * glyph.cy;
            CZynGlyphImages::DrawCentered(dc, group->m_bCollapsed ? GetExpandArrowGlyph() : GetDropArrowGlyph(TRUE),
                                          arrow, variant);
            caption.left = arrow.right;
        } else if (canCollapse) {
            CRect arrow = caption;
            arrow.left = arrow.right - 3 * glyph.cy;
            CZynGlyphImages::DrawCentered(
                dc, group->m_bCollapsed ? CZynGlyphImages::ChevronDown : CZynGlyphImages::ChevronUp, arrow, variant);
            caption.right = arrow.left;
        }
        if (group->m_hIcon) {
            // With the arrow at the left its slot already gives the distance, so the extra gap is
            // for the other cases.
            if (!arrowAtLeft)
                caption.left += Scale(5, pane);
            int top = caption.top + (caption.Height() - group->m_sizeIcon.cy) / 2;
            ::DrawIconEx(dc->GetSafeHdc(), caption.left, top, group->m_hIcon, group->m_sizeIcon.cx,
                         group->m_sizeIcon.cy, 0, nullptr, CZynCommonTools::GetDrawIconFlags(pane));
            caption.left += group->m_sizeIcon.cx;
        }
        caption.DeflateRect(Scale(5, pane), 0);
        dc->SetTextColor(text);
        // It is given only the DC and the rectangle, so the text colour must be set and the ground
        // painted before.
        KeepTextReadable(dc, caption);
        dc->DrawText(group->GetShownName(), caption, DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS);
        return;
    }

    COLORREF text = info.m_clrBarWindow;
    CRect area = caption;
    if (pane->IsToolBoxStyle()) {
        CRect fill = caption;
        // Leaves one pixel free at the left, right and bottom, but none at the top.
        fill.DeflateRect(1, 0, 1, 1);
        // The highlight shows only while the pane itself has the keyboard focus. A selected group
        // in a pane without it looks like the rest.
        bool focused = pane->GetSafeHwnd() && ::GetFocus() == pane->GetSafeHwnd();
        Fill(dc, fill, selected && focused ? info.m_clrHilite : info.m_clrBarShadow);
        if (canCollapse) {
            // Unscaled, in a caption 20 high that starts at 0, 0, the box spans 6 to 15 across and
            // 5 to 14 down, and the name's area begins at 21.
            int side = Scale(9, pane), left = caption.left + Scale(6, pane);
            int top = caption.top + (caption.Height() - side) / 2;
            CRect box(left, top, left + side, top + side);
            if (pane->UsesGlyphArrows()) {
                CZynGlyphImages::DrawCentered(dc, group->m_bCollapsed ? GetExpandArrowGlyph() : GetDropArrowGlyph(TRUE),
                                              box, CZynGlyphImages::VariantForBackground(info.m_clrBarWindow, TRUE));
            } else {
                // DrawTreeExpandBox draws only lines, so the box needs its ground first.
                dc->FillRect(box, &SystemInfo().m_brBarFace);
                DrawTreeExpandBox(dc, box, !group->m_bCollapsed, info.m_clrBarText);
            }
            area.left = box.right + Scale(6, pane);
            // The box at the left already does the job. Clearing this stops the button at the
            // right from being drawn and gives its width to the name.
            canCollapse = FALSE;
        }
    } else {
        Fill(dc, caption, group->m_bSpecial ? info.m_clrHilite : info.m_clrBarFace);
        // The group's own colours win. None falls back to a colour that suits the ground just
        // filled, special or plain.
        text = hot && canCollapse ? group->m_clrTextHot : group->m_clrText;
        if (text == None)
            text = group->m_bSpecial ? info.m_clrBarWindow : info.m_clrWindowText;
    }

    // An offset of 0 or more set on the pane is used as it is, without scaling. A negative one
    // stands for the theme's metric, scaled for the pane.
    auto metric = [&](int own, int index) { return own >= 0 ? own : Scale(m_nTasksPaneMetrics[index], pane); };
    int horizontal = metric(pane->m_nCaptionHorzOffset, 4);
    CRect label = area;
    // The icon is drawn only if it leaves room for a square of the caption's height: in a caption
    // 200 by 25 it must be narrower than 175.
    if (group->m_hIcon && group->m_sizeIcon.cx < caption.Width() - caption.Height()) {
        DrawTaskGroupIcon(dc, group, 5, hot, selected, canCollapse);
        // The 5 is the offset given to DrawTaskGroupIcon above, so the two have to change
        // together.
        label.left += group->m_sizeIcon.cx + 5;
    } else {
        label.left += horizontal;
    }
    label.top += metric(pane->m_nCaptionVertOffset, 5);
    // The name ends before the collapse button, whose slot is as wide as the caption is high. In a
    // very narrow pane max keeps the right edge from passing the left one.
    label.right = std::max(label.left, caption.right - (canCollapse ? caption.Height() : horizontal));
    dc->SetTextColor(text);
    KeepTextReadable(dc, label);
    dc->DrawText(group->GetShownName(), label, DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS);

    if (canCollapse) {
        // Uses the same slot at the right, but never starts left of the name.
        int left = std::max(label.left, caption.right - caption.Height());
        CRect square(left, label.top, caption.right, caption.bottom); // level with the text
        CRect button =
            CZynCommonTools::AlignRect(square, glyph, CZynCommonTools::AlignCenter, CZynCommonTools::AlignCenter);
        button.InflateRect(2, 2);
        // A button that would stick out below the caption is left out. The fill, the hot frame and
        // the glyph follow in this order because each lies on top of the one before.
        if (button.bottom <= caption.bottom) {
            dc->FillRect(button, &SystemInfo().m_brBarFace);
            if (hot)
                Frame(dc, button, info.m_clrBarWindow, info.m_clrBarShadow);
            CZynGlyphImages::DrawCentered(dc, group->m_bCollapsed ? CZynGlyphImages::Down : CZynGlyphImages::Up,
                                          button);
        }
    }
}

// Places the icon from the bottom edge up, centred in the height that the vertical offset leaves.
// For a group 25 high, an icon of 16 and an offset of 3, free is 3 and the icon starts 6 below the
// top. An icon that is too tall gets 0 and stands on the bottom edge.
void CZynVisualManager::DrawTaskGroupIcon(CDC* dc, CZynTaskGroup* group, int offset, BOOL, BOOL, BOOL)
{
    if (!group->m_hIcon)
        return;
    CZynTasksPane* pane = group->m_pPane;
    int vertical = pane->m_nCaptionVertOffset >= 0 ? pane->m_nCaptionVertOffset : Scale(m_nTasksPaneMetrics[5], pane);
    int free = std::max((group->m_rect.Height() - int(group->m_sizeIcon.cy) - vertical) / 2, 0);
    ::DrawIconEx(dc->GetSafeHdc(), group->m_rect.left + offset, group->m_rect.bottom - group->m_sizeIcon.cy - free,
                 group->m_hIcon, group->m_sizeIcon.cx, group->m_sizeIcon.cy, 0, nullptr,
                 CZynCommonTools::GetDrawIconFlags(pane));
}

// Draws the left, bottom and right sides of a group, and the top only if closed. The old pen goes
// back in because the pens belong to the system info.
void CZynVisualManager::DrawTaskGroupTopLine(CDC* dc, CRect rect, BOOL special, BOOL closed)
{
    CPen* old = dc->SelectObject(special ? &SystemInfo().m_penHilite : &SystemInfo().m_penBarFace);
    dc->MoveTo(rect.left, rect.top);
    dc->LineTo(rect.left, rect.bottom - 1);
    dc->LineTo(rect.right - 1, rect.bottom - 1);
    // LineTo leaves out its end point. An open shape goes one pixel further so that the right side
    // still reaches the top row; a closed one gets that pixel from the next line.
    dc->LineTo(rect.right - 1, closed ? rect.top : rect.top - 1);
    if (closed)
        dc->LineTo(rect.left, rect.top);
    dc->SelectObject(old);
}

// Draws a separator, a label or a command. Icon and text share the task's rectangle from left to
// right, so rect.left moves along with what is already placed.
void CZynVisualManager::DrawTask(CDC* dc, CZynTaskItem* task, CImageList* images, BOOL hot, BOOL)
{
    CZynSystemInfo& info = SystemInfo();
    CRect rect = task->m_rect;
    SavedDC saved(dc);
    // A separator is only a line across the middle and needs none of the pane's settings. The
    // saved DC brings the old pen back.
    if (task->m_bSeparator) {
        dc->SelectObject(&info.m_penBarFace);
        int y = rect.CenterPoint().y;
        dc->MoveTo(rect.left, y);
        dc->LineTo(rect.right, y);
        return;
    }

    CZynTasksPane* pane = task->m_pGroup->m_pPane;
    // Both stay 0 without an image list, so no icon is drawn and only the gap is added before the
    // text.
    int width = 0, height = 0;
    if (images && images->GetSafeHandle())
        ::ImageList_GetIconSize(images->GetSafeHandle(), &width, &height);
    if (task->m_nIcon >= 0 && width > 0 && height > 0) {
        // Text that wraps has its first line at the top, so the icon goes there too. Otherwise it
        // is centred, and one taller than the task starts at its top.
        int top = pane->m_bWrapTasks ? rect.top : rect.top + std::max((rect.Height() - height) / 2, 0);
        images->Draw(dc, task->m_nIcon, CPoint(rect.left, top), ILD_TRANSPARENT);
    }
    // The icon's width is added even for a task without an icon, so that the names in a pane line
    // up. Images 16 wide and a gap of 4 put the text 20 from the left.
    rect.left += width + (pane->m_nIconGap >= 0 ? pane->m_nIconGap : Scale(m_nTasksPaneMetrics[9], pane));

    // Command 0 makes a task a label. Labels take no notice of hot or of being disabled, and they
    // alone can be bold.
    bool isLabel = task->m_nCommand == 0;
    COLORREF text = task->m_clrText;
    CFont* font = pane->GetRegularFont();
    if (isLabel) {
        if (task->m_bBold)
            font = pane->GetBoldFont();
    } else if (!task->m_bEnabled) {
        // Replaces the task's own colour, so a disabled command looks disabled even if it has one.
        text = GetDisabledTextColor();
    } else if (hot) {
        font = pane->GetUnderlineFont();
        text = task->m_clrTextHot;
    }
    dc->SelectObject(font);
    dc->SetTextColor(text == None ? info.m_clrWindowText : text);
    dc->SetBkMode(TRANSPARENT);
    KeepTextReadable(dc, rect, isLabel || task->m_bEnabled);
    CString name = task->GetShownName();
    // Labels and commands have separate switches for wrapping.
    if (isLabel ? pane->m_bWrapLabels : pane->m_bWrapTasks) {
        dc->DrawText(name, rect, DT_WORDBREAK);
    } else {
        // On a single line DrawText does not break at these characters, so they are taken out.
        // name is a local string and the task keeps its text.
        name.Remove(u'\n');
        name.Remove(u'\r');
        dc->DrawText(name, rect, DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS);
    }
}

// The ground reaches offset pixels above the button, while the hot look and the glyph keep to the
// button itself. The glyph is drawn last so that neither covers it.
void CZynVisualManager::DrawTasksPaneScrollButton(CDC* dc, CRect rect, int offset, int glyph, BOOL hot)
{
    CZynSystemInfo& info = SystemInfo();
    CRect ground = rect;
    ground.top -= offset;
    dc->FillRect(ground, &info.m_brBarFace);
    if (hot) {
        CZynGdiPainter(*dc).HighlightRect(rect);
        Frame(dc, rect, info.m_clrBarHilite, info.m_clrBarDkShadow);
    }
    CZynGlyphImages::DrawCentered(dc, glyph, rect);
}

void CZynVisualManager::DrawTasksPaneBorder(CDC* dc, CRect rect)
{
    Frame(dc, rect, SystemInfo().m_clrBarFace);
}

// Paints the caption's bar and returns the colour for its text. Panes without flat fill, and all
// panes in high contrast, get a fill and a frame. With flat fill only a hot caption is painted; at
// rest both colours stay None and the pane's own ground shows through.
COLORREF CZynVisualManager::FillTaskGroupCaptionBar(CDC* dc, CRect rect, CZynTaskGroup* group, BOOL hot)
{
    const CZynSystemInfo& info = SystemInfo();
    COLORREF text = GetDialogTextColor(group->m_pPane);
    COLORREF fill = None, frame = None;
    if (!group->m_pPane->UsesFlatFill() || IsHighContrast()) {
        fill = BrushColor(GetDialogBackBrush(group->m_pPane));
        frame = info.m_clrBarShadow;
        // High contrast marks a hot caption with the highlight and its text colour together.
        // Without it the fill is only lightened, by 0.04 at rest and by 0.01 when hot.
        if (IsHighContrast() && hot) {
            fill = info.m_clrHilite;
            text = info.m_clrTextHilite;
        } else if (!IsHighContrast() && fill != None) {
            fill = CZynGdiPainter::LighterColor(fill, hot ? 0.01 : 0.04);
        }
    } else if (hot) {
        fill = info.m_clrBarLight;
        frame = info.m_clrBarShadow;
    }
    if (fill != None)
        Fill(dc, rect, fill);
    if (frame != None)
        Frame(dc, rect, frame);
    return text;
}

// Property sheets and splitters

void CZynVisualManager::DrawPropertySheetNavBackground(CDC* dc, CZynPropertySheet*, CRect rect)
{
    dc->FillRect(rect, &SystemInfo().m_brBarFace);
}

void CZynVisualManager::DrawDockingSplitter(CDC* dc, CZynSlider* slider, CRect rect, BOOL borderLine)
{
    const CZynSystemInfo& info = SystemInfo();
    CRect client = rect;
    if (slider->GetSafeHwnd()) {
        CRect screen = info.m_rectWorkArea;
        slider->ScreenToClient(screen);
        // The first rectangle for DrawBarBackground reaches back to the work area's left edge, the
        // second is the slider itself. For a slider at 300 on the screen and a work area from 0,
        // client.left becomes -300.
        client.left = std::min(client.left, screen.left);
    }
    DrawBarBackground(dc, slider, client, rect, FALSE);

    DWORD style = slider->GetBarStyle();
    // High contrast draws the line even if the caller did not ask for one.
    if (!borderLine && !IsHighContrast())
        return;
    CRect line = rect;
    bool before = false; // the line lies towards the view: after a pane at the left or top, before one at the right
    // Shrinks the line to one pixel at the side the alignment tells. A slider from 100 to 104 that
    // belongs to a left pane gets its line from 103 to 104. A style without alignment leaves only
    // the ground.
    if (style & CBRS_ALIGN_LEFT)
        line.left = line.right - 1;
    else if (style & CBRS_ALIGN_RIGHT)
        line.right = line.left + 1, before = true;
    else if (style & CBRS_ALIGN_TOP)
        line.top = line.bottom - 1;
    else if (style & CBRS_ALIGN_BOTTOM)
        line.bottom = line.top + 1, before = true;
    else
        return;
    // The light colour is for a requested line at the right or bottom pane; the others, and the
    // one that high contrast adds, are dark.
    Fill(dc, line, borderLine && before ? info.m_clrBarHilite : info.m_clrBarDkShadow);
}

// A missing splitter counts as a border of 2. Sizes of 0 or less draw nothing, and sizes above 2
// still give two lines.
void CZynVisualManager::DrawSplitterBorder(CDC* dc, CZynSplitterWnd* splitter, CRect rect)
{
    const CZynSystemInfo& info = SystemInfo();
    int lines = splitter ? splitter->GetBorderSize() : 2;
    if (lines <= 0)
        return;
    Frame(dc, rect, info.m_clrBarShadow, info.m_clrBarHilite);
    if (lines >= 2) {
        rect.DeflateRect(1, 1);
        Frame(dc, rect, info.m_clrBarFace);
    }
}

void CZynVisualManager::DrawSplitterBox(CDC* dc, CZynSplitterWnd*, CRect rect)
{
    dc->FillRect(rect, &SystemInfo().m_brBarFace);
    Frame(dc, rect, SystemInfo().m_clrBarLight, SystemInfo().m_clrBarShadow);
}

void CZynVisualManager::DrawSplitterBar(CDC* dc, CZynSplitterWnd* splitter, CRect rect)
{
    FillSplitterBar(dc, splitter, rect);
    // Puts the frame's left and right sides just outside the bar, so that inside it only the lines
    // at the top and bottom are seen.
    rect.InflateRect(1, 0);
    Frame(dc, rect, SystemInfo().m_clrBarHilite, SystemInfo().m_clrBarShadow);
}

void CZynVisualManager::FillSplitterBar(CDC* dc, CZynSplitterWnd*, CRect rect)
{
    Fill(dc, rect, SystemInfo().m_clrBarFace);
}

COLORREF CZynVisualManager::GetVisualContainerBackColor(void*)
{
    return SystemInfo().m_clrBarFace;
}

COLORREF CZynVisualManager::FillInactiveCaptionArea(CDC* dc, CRect rect)
{
    const CZynSystemInfo& info = SystemInfo();
    Fill(dc, rect, info.m_clrInactiveCaption);
    Frame(dc, rect, info.m_clrInactiveBorder);
    return info.m_clrInactiveCaptionText;
}

// The property list. None of the program's lists asks for the look of bars; without a list it is meant.

COLORREF CZynVisualManager::FillPropListBackground(CDC* dc, CZynPropList*, CRect rect, COLORREF& back)
{
    dc->FillRect(rect, &SystemInfo().m_brWindow);
    back = SystemInfo().m_clrWindow;
    return SystemInfo().m_clrWindowText;
}

// The same test on list decides the colour in GetPaneBackColor, so a change here belongs there
// too.
void CZynVisualManager::FillPropListPane(CDC* dc, CZynPropList* list, CRect rect)
{
    dc->FillRect(rect, list ? &SystemInfo().m_brBtnFace : &SystemInfo().m_brBarFace);
}

// A selected name has the highlight. Otherwise the text colour comes from the same family as the
// pane's ground.
COLORREF CZynVisualManager::FillPropListNameCell(CDC* dc, CZynProp*, CZynPropList* list, CRect rect, BOOL selected)
{
    CZynSystemInfo& info = SystemInfo();
    if (selected) {
        dc->FillRect(rect, &info.m_brHilite);
        return info.m_clrTextHilite;
    }
    FillPropListPane(dc, list, rect);
    return list ? info.m_clrBtnText : info.m_clrBarText;
}

COLORREF CZynVisualManager::GetPaneBackColor(CZynPropList* list)
{
    return list ? SystemInfo().m_clrBtnFace : SystemInfo().m_clrBarFace;
}

COLORREF CZynVisualManager::GetPropListGroupTextColor(CZynPropList* list)
{
    return list ? SystemInfo().m_clrBtnDkShadow : SystemInfo().m_clrBarDkShadow;
}

COLORREF CZynVisualManager::GetPropListDisabledTextColor(CZynPropList*)
{
    return SystemInfo().m_clrGrayText;
}

COLORREF CZynVisualManager::GetPropListCommandTextColor(CZynPropList*)
{
    return SystemInfo().m_clrHotLinkText;
}

void CZynVisualManager::DrawPropListDropButton(CDC* dc, CRect rect, BOOL enabled, BOOL pressed, BOOL hot)
{
    if (DrawThemedDropButton(dc, rect, !enabled, pressed, hot))
        return;
    // Needed only as the button that the shared drawing routine asks for; it lives for this call.
    CZynToolbarComboBoxButton button;
    DrawComboDropButton(dc, rect, !enabled, pressed, hot, &button);
}

// Returns the colour for the button's text. The themed way may return None if the theme names no
// colour, so the caller needs one of its own for that case.
COLORREF CZynVisualManager::DrawPropListBrowseButton(CDC* dc, CRect rect, BOOL barLook, BOOL enabled, BOOL pressed,
                                                     BOOL hot, CZynPropList*)
{
    CZynSystemInfo& info = SystemInfo();
    HTHEME theme = GetHandlesForWindow(nullptr)->m_hThemeButton;
    if (theme && m_pfDrawThemeBackground) {
        // The order matters: disabled wins over pressed, and pressed over hot.
        int state = !enabled ? 4 : pressed ? 3 : hot ? 2 : 1;
        m_pfDrawThemeBackground(theme, dc->GetSafeHdc(), 1, state, rect, nullptr);
        COLORREF text = None;
        if (m_pfGetThemeColor)
            m_pfGetThemeColor(theme, 1, state, 3803, &text);
        return text;
    }
    CZynToolbarComboBoxButton button;
    dc->FillRect(rect, barLook ? &info.m_brBarFace : &info.m_brBtnFace);
    DrawButtonBorder(dc, &button, rect, pressed ? 1 : hot ? 2 : 0);
    return enabled ? info.m_clrBarText : info.m_clrGrayText;
}

// Paints the ground and returns a shadow colour, not a text colour. The description area uses it
// unchanged, and the information icon uses only the painting.
COLORREF CZynVisualManager::FillPropListGroupArea(CDC* dc, CZynPropList* list, CRect rect)
{
    FillPropListPane(dc, list, rect);
    return list ? SystemInfo().m_clrBtnShadow : SystemInfo().m_clrBarShadow;
}

COLORREF CZynVisualManager::FillPropListDescriptionArea(CDC* dc, CZynPropList* list, CRect rect)
{
    return FillPropListGroupArea(dc, list, rect);
}

void CZynVisualManager::DrawPropListInfoIcon(CDC* dc, CZynPropList* list, CRect rect)
{
    const CZynSystemInfo& info = SystemInfo();
    FillPropListGroupArea(dc, list, rect);
    rect.DeflateRect(2, 2);
    COLORREF fill = list ? info.m_clrWindow : info.m_clrBarHilite, color = GetPropListDisabledTextColor(list);
    // GetPropListDisabledTextColor may say None, but the letter needs a real colour.
    if (color == None)
        color = info.m_clrGrayText;
    // Replaces both colours, so that the letter and its circle contrast as window text does with
    // the window.
    if (IsHighContrast()) {
        fill = info.m_clrWindow;
        color = info.m_clrWindowText;
    }
    CZynGdiPainter(*dc).DrawEllipse(rect, fill, info.m_clrHilite);
    DrawInformationLetter(dc, rect, color);
}

// Date-time pickers and calendars

void CZynVisualManager::DrawDateTimeDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL pressed, BOOL hot,
                                               CWnd* control)
{
    CZynSystemInfo& info = SystemInfo();
    HTHEME theme = GetHandlesForWindow(control)->m_hThemeButton;
    // The theme's button is used only from a height of 15 on; lower ones are drawn by hand.
    if (theme && m_pfDrawThemeBackground && rect.Height() >= 15) {
        bool off = control && control->GetSafeHwnd() && !control->IsWindowEnabled();
        // rect is a copy. The arrow at the end is centred in the shortened rectangle and so stays
        // in the middle of the themed button.
        rect.bottom--;
        m_pfDrawThemeBackground(theme, dc->GetSafeHdc(), 1, off ? 4 : pressed ? 3 : hot ? 2 : 1, rect, nullptr);
    } else if (CZynGdiPainter::m_bAlphaCorrect) {
        Box(dc, rect, info.m_clrBtnFace, pressed ? info.m_clrBtnShadow : info.m_clrBtnHilite);
    } else {
        dc->FillRect(rect, &info.m_brBtnFace);
        // Exchanging the light and the shadow colour makes the button look pushed in.
        if (pressed)
            Frame(dc, rect, info.m_clrBtnShadow, info.m_clrBtnHilite);
        else
            Frame(dc, rect, info.m_clrBtnHilite, info.m_clrBtnShadow);
    }
    CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::Down, rect,
                                  disabled ? CZynGlyphImages::Gray : CZynGlyphImages::DarkGray);
}

// Paints the list's ground as well as naming the colours, so it has to run before anything is
// drawn in rect. Links look the same whether hot or not.
void CZynVisualManager::GetDateTimeListColors(CDC* dc, CRect rect, CZynDateTimeList*, COLORREF& text, COLORREF& link,
                                              COLORREF& hotLink)
{
    dc->FillRect(rect, &SystemInfo().m_brBarFace);
    text = SystemInfo().m_clrBarText;
    link = hotLink = SystemInfo().m_clrHotLinkVisitedText;
}

// States 1 and 2 are the marked ones and differ only in the shade of the slider channel colour.
// High contrast shows both with the highlight. The result is the text colour for the ground just
// painted.
COLORREF CZynVisualManager::DrawDateTimeListItem(CDC* dc, CRect rect, CZynDateTimeList*, int state)
{
    CZynSystemInfo& info = SystemInfo();
    if (state != 1 && state != 2) {
        dc->FillRect(rect, &info.m_brBarFace);
        return info.m_clrBarText;
    }
    if (IsHighContrast()) {
        Fill(dc, rect, info.m_clrHilite);
        return info.m_clrTextHilite;
    }
    COLORREF color = GetSliderChannelColor(state == 1);
    Fill(dc, rect, color);
    // Derived from the fill, so the text stays readable in either shade.
    return CZynGdiPainter::ContrastingGray(color);
}

// Sets only some of the fields. For an enabled calendar clrText and clrSeparator are not touched,
// so the caller must have filled them before.
void CZynVisualManager::GetCalendarColors(CWnd* calendar, CZynCalendarColors& colors)
{
    const CZynSystemInfo& info = SystemInfo();
    colors.clrCaption = info.m_clrBtnFace;
    // High contrast exchanges the button's face and text colours for the selected day, here for
    // its ground and below for its text.
    colors.clrSelected = IsHighContrast() ? info.m_clrBtnText : info.m_clrBtnFace;
    colors.clrTodayBorder = RGB(187, 85, 3);
    if (calendar && calendar->GetSafeHwnd() && !calendar->IsWindowEnabled()) {
        colors.clrCaptionText = colors.clrSelectedText = colors.clrText = info.m_clrGrayText;
        colors.clrSeparator = info.m_clrBtnLight;
    } else {
        colors.clrCaptionText = info.m_clrBtnText;
        colors.clrSelectedText = IsHighContrast() ? info.m_clrBtnFace : info.m_clrBtnText;
    }
}
