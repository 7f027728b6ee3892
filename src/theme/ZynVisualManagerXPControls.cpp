// Tabs, panes, lists, task panes and controls of the XP look.

#include "bars/ZynBaseControlBar.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "controls/ZynButton.h"
#include "controls/ZynCalendarColors.h"
#include "controls/ZynEdit.h"
#include "controls/ZynListBox.h"
#include "controls/ZynSliderCtrl.h"
#include "controls/ZynSplitterWnd.h"
#include "controls/ZynTabCtrl.h"
#include "core/ZynValueScope.h"
#include "drawing/ReadableColor.h"
#include "grid/ZynGridColors.h"
#include "menus/ZynBaseTabWnd.h"
#include "menus/ZynTasksPane.h"
#include "theme/PlannerKind.h"
#include "theme/ZynVisualManagerXP.h"

using namespace theme;
using Painter = CZynGdiPainter;

namespace
{

// These match the Win32 values of TCS_BOTTOM and TCS_RIGHT (both 2) and TCS_VERTICAL (0x80), so
// they can be tested directly against GetStyle().
constexpr DWORD AtFarSide = 2, Upright = 0x80; // styles of tab controls: tabs at the bottom or right, in a column

// The tab control whose tabs the spin button scrolls.
CZynTabCtrl* FindTabCtrl(CWnd* spin)
{
    // Returns nullptr when there is no spin button, when it has no window yet, or when its parent
    // is some other class. The spin drawing methods take that as an ordinary spin button.
    return spin && spin->GetSafeHwnd() ? DYNAMIC_DOWNCAST(CZynTabCtrl, spin->GetParent()) : nullptr;
}

// LineTo leaves out its end point, so the pixels drawn run from top to bottom - 1. The old pen
// goes back before returning because callers pass pens that live on their own stack, and a pen
// must not be destroyed while it is selected.
void VerticalLine(CDC* dc, CPen& pen, int x, int top, int bottom)
{
    CPen* old = dc->SelectObject(&pen);
    dc->MoveTo(x, top);
    dc->LineTo(x, bottom);
    dc->SelectObject(old);
}

// A dialog may wear the theme.
bool DrawDialogBehind(CDC* dc, const CRect& rect, CZynBaseTabWnd* tabs)
{
    // This test also paints. DrawParentBackground comes last, so it runs only for a dialog control
    // that has a window and lies outside a property sheet. A true result means the rectangle is
    // already filled and the caller must not paint over it.
    return tabs->m_bIsDlgControl && !tabs->IsInPropertySheet() && tabs->GetSafeHwnd() &&
           CZynCommonTools::DrawParentBackground(tabs, dc, rect);
}

// Its tabs lie on the theme's ground, in others on the system's.
bool IsInThemedSheet(const CZynBaseTabWnd* tabs)
{
    return tabs->IsInPropertySheet() && !tabs->UsesDialogColors();
}

}

// Tab windows

void CZynVisualManagerXP::DrawTabAreaBackground(CDC* dc, CRect rect, CZynBaseTabWnd* tabs)
{
    CZynSystemInfo& info = SystemInfo();
    // These styles take a plain system face instead of the light face used by ordinary tab
    // windows.
    bool plain = tabs->IsSlidingBoxStyle() || tabs->IsUnderlineStyle();
    // The order matters: flat tabs go to the base class first, then themed property sheets, then
    // dialogs that can paint themselves behind the tabs. DrawDialogBehind has painted when it
    // returns true, hence the bare return. In the face branch, a sliding-box window outside a
    // property sheet gets m_brBarFace, while the same window in a sheet, or a dialog control
    // without those styles, gets m_brBtnFace.
    if (tabs->IsFlatTab())
        CZynVisualManager::DrawTabAreaBackground(dc, rect, tabs);
    else if (IsInThemedSheet(tabs))
        FillDialogBackground(dc, tabs->GetParent(), rect);
    else if (DrawDialogBehind(dc, rect, tabs))
        return;
    else if (tabs->m_bIsDlgControl || plain)
        dc->FillRect(rect, !plain || tabs->IsInPropertySheet() ? &info.m_brBtnFace : &info.m_brBarFace);
    else
        dc->FillRect(rect, &m_brLightFace);
}

// Draws one tab in layers: the separator at its right, then for the active tab its fill and edges,
// and last the content on top. An inactive tab gets no fill here, so the tab area's background
// shows through.
void CZynVisualManagerXP::DrawTab(CDC* dc, CRect tab, int index, BOOL active, CZynBaseTabWnd* tabs)
{
    int style = tabs->GetTabStyle();
    // Only tab styles 0, 3 and 9 get the look below; the base class draws the others completely.
    if (style != 0 && style != 3 && style != 9) {
        CZynVisualManager::DrawTab(dc, tab, index, active, tabs);
        return;
    }
    COLORREF shadow, text, highlight, face, darkShadow, light;
    CBrush *faceBrush, *darkBrush;
    // Fills in the colours and brushes passed by reference, so it has to run before the pens below
    // are built from them.
    GetTabColors(tabs, shadow, text, highlight, face, darkShadow, light, faceBrush, darkBrush);
    CPen separator(PS_SOLID, 1, shadow), rightEdge(PS_SOLID, 1, darkShadow), leftEdge(PS_SOLID, 1, highlight);

    bool last = tab.right >= tabs->GetTabsRect().right;
    // The tab just before the active one skips its separator, because the active tab draws its own
    // edge there: with tab 3 active, tab 2 draws none. The last tab gets a line only if
    // m_bLineAfterLastTab is set. The separator of the active tab itself is covered by its right
    // edge further down.
    if (index + 1 != tabs->GetActiveTab() && (!last || m_bLineAfterLastTab))
        VerticalLine(dc, separator, tab.right, tab.top + 3, tab.bottom - 3);
    if (active) {
        bool top = tabs->m_location == CZynBaseTabWnd::Top;
        // The fill reaches one pixel past the tab on the side facing the page, so that tab and
        // page join without a line between them. A tab of (10, 0, 60, 20) is filled as (11, 0, 60,
        // 21) with tabs at the top, and as (10, -1, 60, 20) otherwise. Column 60 stays free for
        // the right edge.
        CRect fill(tab.left + (top ? 1 : 0), tab.top - (top ? 0 : 1), tab.right, tab.bottom + (top ? 1 : 0));
        FillTabBackground(dc, fill, faceBrush, index, active, tabs);
        CPen* old = dc->SelectObject(&rightEdge);
        // The edges are one continuous path. Changing the pen keeps the current position, so the
        // next LineTo goes on from the corner just reached: up the right side in the dark pen,
        // then along the top and down the left in the highlight pen.
        if (top) {
            dc->MoveTo(tab.right, tab.bottom);
            dc->LineTo(tab.right, tab.top);
            dc->SelectObject(&leftEdge);
            dc->LineTo(tab.left, tab.top);
            dc->LineTo(tab.left, tab.bottom);
        } else {
            // With tabs away from the top, the dark pen takes the right and bottom edges and the
            // highlight pen the left one.
            dc->MoveTo(tab.right, tab.top);
            dc->LineTo(tab.right, tab.bottom);
            dc->LineTo(tab.left, tab.bottom);
            dc->SelectObject(&leftEdge);
            // LineTo stops one pixel short of its end point, so aiming at tab.top - 2 makes
            // tab.top - 1 the last pixel drawn, the same row in which the fill starts.
            dc->LineTo(tab.left, tab.top - 2);
        }
        // The edge pens are locals, so the previous pen must be selected again before they are
        // destroyed.
        dc->SelectObject(old);
    }

    const CZynSystemInfo& info = SystemInfo();
    COLORREF color;
    // In a dialog control the text colour follows the dialog, and a colour set for the single tab
    // is not consulted. Elsewhere the tab's own colour wins, and None falls back to the theme's
    // active or inactive text colour. The window handle is checked first so that GetParent is not
    // called on a tab window without one.
    if (tabs->m_bIsDlgControl)
        color = active ? info.m_clrBtnText : GetDialogTextColor(tabs->GetSafeHwnd() ? tabs->GetParent() : nullptr);
    else if (color = tabs->GetTabTextColor(index); color == None)
        color = active ? info.m_clrBarText : m_clrInactiveTabText;
    DrawTabContent(dc, tab, index, active, tabs, color);
}

// An inactive tab with its own colour is painted in it whatever the style. Otherwise styles 4 to 8
// and 10 go to the base class, and an active tab gets the brush passed in. An inactive tab without
// a colour in the remaining styles is left unpainted and keeps the ground beneath it.
void CZynVisualManagerXP::FillTabBackground(CDC* dc, CRect rect, CBrush* fill, int index, BOOL active,
                                            CZynBaseTabWnd* tabs)
{
    COLORREF own = tabs->GetTabBkColorForDraw(index);
    int style = tabs->GetTabStyle();
    if (own != None && !active) {
        Fill(dc, rect, own);
        // The colour just painted is also kept in this member, so it outlasts the call.
        m_clrCurrentTab = own;
    } else if ((style >= 4 && style <= 8) || style == 10) {
        CZynVisualManager::FillTabBackground(dc, rect, fill, index, active, tabs);
    } else if (active) {
        dc->FillRect(rect, fill);
    }
}

void CZynVisualManagerXP::DrawGlyphButton(CDC* dc, CRect rect, CWnd* window, int glyph, BOOL highlighted, BOOL pressed,
                                          BOOL spare)
{
    // Without a highlight there is nothing special to paint, so the idle button is left to the
    // base class, as are low-colour displays.
    if (IsLowColor() || !highlighted) {
        CZynVisualManager::DrawGlyphButton(dc, rect, window, glyph, highlighted, pressed, spare);
        return;
    }
    DrawHighlight(dc, rect, pressed ? &m_brHighlightDn : &m_brHighlight);
    // The glyph variant is chosen from the colour matching the brush just used. Brush and colour
    // must be switched together, or the glyph may not stand out.
    CZynGlyphImages::DrawCentered(dc, glyph, rect, VariantOn(pressed ? m_clrHighlightDn : m_clrHighlight));
}

// Paints the ground of a button in the tab row, testing the cases in the same order as
// DrawTabAreaBackground so that the button blends into the row. Without a tab window it falls
// through to the light face.
void CZynVisualManagerXP::DrawTabButton(CDC* dc, CRect rect, CZynButton* button, CZynBaseTabWnd* tabs)
{
    CZynSystemInfo& info = SystemInfo();
    if (IsLowColor()) {
        CZynVisualManager::DrawTabButton(dc, rect, button, tabs);
    } else if (tabs && tabs->IsFlatTab()) {
        // The hot state is tested first, so a button that is pushed while the mouse is elsewhere
        // gets the idle bar face.
        FillHighlightArea(dc, rect,
                          !button->hot     ? &info.m_brBarFace
                          : button->pushed ? &m_brHighlightDn
                                           : &m_brHighlight);
    } else if (tabs && IsInThemedSheet(tabs)) {
        FillDialogBackground(dc, tabs->GetParent(), rect);
    } else if (tabs && DrawDialogBehind(dc, rect, tabs)) {
        return;
    } else if (tabs && (tabs->m_bIsDlgControl || tabs->IsSlidingBoxStyle() || tabs->IsUnderlineStyle())) {
        dc->FillRect(rect, &info.m_brBtnFace);
    } else {
        dc->FillRect(rect, &m_brLightFace);
    }
}

void CZynVisualManagerXP::DrawTabButtonBorder(CDC* dc, CRect& rect, CZynButton* button, UINT state,
                                              CZynBaseTabWnd* tabs)
{
    if (IsLowColor()) {
        CZynVisualManager::DrawTabButtonBorder(dc, rect, button, state, tabs);
        return;
    }
    COLORREF dark = SystemInfo().m_clrBarDkShadow;
    // Flat tabs get a frame in a single colour as soon as the button is hot or pushed. Elsewhere
    // the same two colours are used in swapped order: dark first when hot and pushed together,
    // gripper colour first when only one of them holds. A button in neither state gets no border.
    bool both = button->hot && button->pushed, one = button->hot || button->pushed;
    if (one && tabs && tabs->IsFlatTab())
        Frame(dc, rect, dark);
    else if (both)
        Frame(dc, rect, dark, m_clrGripper);
    else if (one)
        Frame(dc, rect, m_clrGripper, dark);
}

COLORREF CZynVisualManagerXP::GetTabFrameColor(CZynBaseTabWnd* tabs)
{
    // The task pane's tab window is recognised by its class name; other tab windows get the
    // separator colour.
    return IsOfClass(tabs, "CZynTaskPaneTabWnd") ? SystemInfo().m_clrBarDkShadow : m_clrSeparator;
}

// Customize frame, frames of floating bars

COLORREF CZynVisualManagerXP::DrawCustomizeSelectionFrame(CDC* dc, CRect rect, BOOL selected)
{
    // The return value is the text colour that goes with the ground painted here. The base class
    // takes over when lists are not to look like toolbars.
    if (IsLowColor() || !m_bToolbarLookInLists)
        return CZynVisualManager::DrawCustomizeSelectionFrame(dc, rect, selected);
    if (selected) {
        DrawHighlight(dc, rect, &m_brHighlight);
        // One channel below 101 is enough for the highlight to count as dark: RGB(255, 200, 100)
        // gives white text, RGB(255, 200, 101) black.
        bool dark =
            GetRValue(m_clrHighlight) < 101 || GetGValue(m_clrHighlight) < 101 || GetBValue(m_clrHighlight) < 101;
        return dark ? RGB(255, 255, 255) : RGB(0, 0, 0);
    }
    dc->FillRect(rect, &m_brMenuBack);
    // An unselected row is filled as a menu first, then the image column on its left is painted
    // over it. With 16-pixel images and a margin of 6, that column is 16 + 6 + 2 = 24 pixels wide.
    rect.right = rect.left + GetMenuImageSize().cx + GetMenuImageMargin() + 2;
    dc->FillRect(rect, &m_brBarBack);
    return SystemInfo().m_clrBarText;
}

void CZynVisualManagerXP::DrawMenuButtonDropArrow(CDC* dc, CRect rect, BOOL highlighted)
{
    // The arrow occupies the right end of the button, as wide as one glyph. The line that sets it
    // off is the one-pixel column just left of that, two pixels short at top and bottom.
    rect.left = rect.right - CZynGlyphImages::GetSize().cx;
    COLORREF color = highlighted ? GetSliderChannelColor(FALSE) : SystemInfo().m_clrBarFace;
    CZynGlyphImages::DrawCentered(dc, GetExpandArrowGlyph(), rect, VariantOn(color));
    Fill(dc, CRect(rect.left - 1, rect.top + 2, rect.left, rect.bottom - 2), color);
}

// Fills the caption and returns the text colour that suits it. The first bar inside the frame is
// looked at before the frame's own class, so a frame holding a toolbar is drawn as a toolbar
// whatever its class; such captions and those of task panes ignore the active flag.
COLORREF CZynVisualManagerXP::DrawMiniFrameCaption(CDC* dc, CRect rect, CZynMiniFrameWnd* frame, BOOL active)
{
    CZynSystemInfo& info = SystemInfo();
    if (IsOfClass(frame->GetFirstBar(), "CZynBaseToolBar")) {
        dc->FillRect(rect, &m_brFloatBorder);
        return info.m_clrBarHilite;
    }
    if (IsOfClass(frame, "CZynTaskPaneMiniFrameWnd")) {
        dc->FillRect(rect, &info.m_brBarFace);
        return info.m_clrBarText;
    }
    dc->FillRect(rect, active ? &info.m_brActiveCaption : &info.m_brInactiveCaption);
    return active ? info.m_clrCaptionText : info.m_clrInactiveCaptionText;
}

// Draws a border of two nested colours, with separate widths for each side. The outer brush first
// covers the full width of the border, then the inner brush paints over what lies more than two
// pixels from the edge. With a width of 4, two pixels of outer colour remain outside two of inner
// colour.
void CZynVisualManagerXP::FrameBorder(CDC* dc, CRect rect, CRect widths, CBrush* outer, CBrush* inner)
{
    for (CBrush* brush : {outer, inner}) {
        // In the inner pass the strips stop one pixel short at their ends, which leaves single
        // corner pixels in the outer colour and makes the inner band look slightly rounded.
        int shorter = brush == inner ? 1 : 0;
        dc->FillRect(CRect(rect.left, rect.top + shorter, rect.left + widths.left, rect.bottom - shorter), brush);
        dc->FillRect(CRect(rect.left + shorter, rect.top, rect.right - shorter, rect.top + widths.top), brush);
        dc->FillRect(CRect(rect.right - widths.right, rect.top + shorter, rect.right, rect.bottom - shorter), brush);
        dc->FillRect(CRect(rect.left + shorter, rect.bottom - widths.bottom, rect.right - shorter, rect.bottom), brush);
        rect.DeflateRect(2, 2);
        // A side of two pixels or less has no inner band: a width of 1 would become -1 and is held
        // at 0, which makes its strip empty. Without the limit the strip would have its edges
        // reversed.
        widths = CRect(std::max(widths.left - 2, 0), std::max(widths.top - 2, 0), std::max(widths.right - 2, 0),
                       std::max(widths.bottom - 2, 0));
    }
}

void CZynVisualManagerXP::DrawMiniFrameBorder(CDC* dc, CZynMiniFrameWnd* frame, CRect rect, CRect border)
{
    // High contrast overrides the task pane look, so those frames then take the base class border
    // as well.
    if (!IsOfClass(frame, "CZynTaskPaneMiniFrameWnd") || IsHighContrast())
        CZynVisualManager::DrawMiniFrameBorder(dc, frame, rect, border);
    else
        FrameBorder(dc, rect, border, &m_brFloatBorder, &SystemInfo().m_brBarFace);
}

void CZynVisualManagerXP::DrawToolbarFrameBorder(CDC* dc, CZynBaseToolBar*, CRect rect, CRect border)
{
    FrameBorder(dc, rect, border, &m_brFloatBorder, &SystemInfo().m_brBarFace);
}

// Lists

COLORREF CZynVisualManagerXP::DrawListBoxItemSelection(CDC* dc, CZynListBox* list, int item, CRect rect, BOOL focused,
                                                       BOOL selected)
{
    // The return value is the text colour for the row. A row that is neither selected nor focused
    // is not painted here, yet still gets a colour.
    if (IsLowColor())
        return CZynVisualManager::DrawListBoxItemSelection(dc, list, item, rect, focused, selected);
    // Disabled rows are settled before selection and focus, so a disabled row that is selected
    // shows the flat light fill and grey text. Without a list the check is skipped and the row
    // counts as enabled.
    if (list && !list->IsItemEnabled(item)) {
        Fill(dc, rect, SystemInfo().m_clrBarLight);
        return SystemInfo().m_clrGrayText;
    }
    // There are three strengths of highlight: selected and focused together take the pressed
    // brush, selected alone the checked brush, and focused alone the hot brush.
    if (selected || focused)
        DrawHighlight(dc, rect,
                      selected && focused ? &m_brHighlightDn
                      : selected          ? &m_brHighlightChecked
                                          : &m_brHighlight);
    return SystemInfo().m_clrBtnText;
}

COLORREF CZynVisualManagerXP::DrawDropDownListItem(CDC* dc, CWnd* list, int item, CRect rect, BOOL focused,
                                                   BOOL selected)
{
    if (IsHighContrast())
        return CZynVisualManager::DrawDropDownListItem(dc, list, item, rect, focused, selected);
    // Unlike the list box rows above, an idle row is painted here, with the window colour, and its
    // text colour changes to match.
    if (!selected && !focused) {
        dc->FillRect(rect, &SystemInfo().m_brWindow);
        return SystemInfo().m_clrWindowText;
    }
    DrawHighlight(dc, rect, selected && focused ? &m_brHighlightDn : selected ? &m_brHighlightChecked : &m_brHighlight);
    return SystemInfo().m_clrBtnText;
}

COLORREF CZynVisualManagerXP::GetListItemBackColor(CWnd* list, BOOL selected)
{
    if (IsLowColor())
        return CZynVisualManager::GetListItemBackColor(list, selected);
    // Must stay paired with GetListItemTextColor, which chooses its colour for this same highlight
    // or window ground.
    return selected ? m_clrHighlight : SystemInfo().m_clrBarWindow;
}

COLORREF CZynVisualManagerXP::GetListItemTextColor(CWnd* list, BOOL selected)
{
    if (IsLowColor())
        return CZynVisualManager::GetListItemTextColor(list, selected);
    return selected ? GetHighlightedMenuTextColor(nullptr) : SystemInfo().m_clrWindowText;
}

// Task panes

void CZynVisualManagerXP::DrawTaskGroupCaption(CDC* dc, CZynTaskGroup* group, BOOL hot, BOOL selected, BOOL canCollapse)
{
    CZynTasksPane* pane = group->m_pPane;
    // Flat captions are drawn entirely by the base class; the rest of this method handles the
    // raised and toolbox looks.
    if (pane->UsesFlatCaptions()) {
        CZynVisualManager::DrawTaskGroupCaption(dc, group, hot, selected, canCollapse);
        return;
    }
    CZynSystemInfo& info = SystemInfo();
    // The font, background mode and text colour set below are not put back one by one; that is
    // left to this object when it goes out of scope.
    SavedDC saved(dc);
    CRect caption = group->m_rect, label = caption;
    // The hot colour is a promise that a click does something, so a group that cannot collapse
    // keeps its normal colour under the mouse.
    COLORREF text = hot && canCollapse ? group->m_clrTextHot : group->m_clrText;
    if (text == None)
        text = info.m_clrWindowText;
    if (pane->IsToolBoxStyle()) {
        CRect rect = caption;
        rect.DeflateRect(1, 0, 1, 1);
        COLORREF fill = m_clrHighlightChecked;
        // GetFocus returns null when no window of this thread has the focus. Checking the pane's
        // handle first keeps a pane without a window from matching that null.
        if (selected && pane->GetSafeHwnd() && ::GetFocus() == pane->GetSafeHwnd()) {
            DrawHighlight(dc, rect, &m_brHighlightChecked);
        } else {
            // The variable fill must follow whatever is painted, because the text and the expand
            // box are both coloured from it.
            fill = IsHighContrast() ? info.m_clrBarWindow : info.m_clrBarShadow;
            Fill(dc, rect, fill);
        }
        // Replaces the group's own text colour, which was not chosen with these fills in mind.
        text = Painter::ContrastingGray(fill);
        if (canCollapse) {
            // The expand box is 9 units wide and starts 6 units in, scaled for the pane. At a
            // scale of 1, a caption 25 pixels high places it (25 - 9) / 2 = 8 pixels below the
            // top, and the label then starts 6 + 9 + 6 = 21 pixels from the left.
            int side = Scale(9, pane), left = caption.left + Scale(6, pane);
            CRect box(CPoint(left, caption.top + (caption.Height() - side) / 2), CSize(side, side));
            if (pane->UsesGlyphArrows()) {
                CZynGlyphImages::DrawCentered(dc, group->m_bCollapsed ? GetExpandArrowGlyph() : GetDropArrowGlyph(TRUE),
                                              box, CZynGlyphImages::VariantForBackground(info.m_clrBarText, TRUE));
            } else {
                // Later themes have arrows here, without a box behind them.
                DrawTreeExpandBox(dc, box, !group->m_bCollapsed, Painter::BlendColors(text, fill, 75));
            }
            label.left = box.right + Scale(6, pane);
            // The expand box on the left replaces the arrow button on the right. Clearing the flag
            // here stops the code below from reserving room for that button and from drawing it.
            canCollapse = FALSE;
        }
    }
    // A negative offset in the pane means that none was set, and the theme's default is used. Only
    // the default is scaled; an offset from the pane is taken as it stands, zero included.
    auto metric = [&](int own, int index) { return own >= 0 ? own : Scale(m_nTasksPaneMetrics[index], pane); };
    if (group->m_hIcon) {
        // The icon is inset by 5 pixels, and the label then moves right by the icon's width plus
        // the same 5.
        DrawTaskGroupIcon(dc, group, 5, hot, selected, canCollapse);
        label.left += group->m_sizeIcon.cx + 5;
    } else {
        label.left += metric(pane->m_nCaptionHorzOffset, 4);
    }
    label.top += metric(pane->m_nCaptionVertOffset, 5);
    // Keeps a square as wide as the caption is high free for the arrow button: a caption from 0 to
    // 100 and 24 high ends its label at 76. In a very narrow caption the limit stops the label's
    // right edge from passing its left one.
    if (canCollapse)
        label.right = std::max(label.left, caption.right - caption.Height());
    dc->SelectObject(pane->GetBoldFont());
    dc->SetBkMode(TRANSPARENT);
    dc->SetTextColor(text);
    KeepTextReadable(dc, label);
    dc->DrawText(group->GetShownName(), label, DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS);

    // The test looks at the stored name, not at the shown name drawn above. A group without a
    // stored name gets no arrow button.
    if (!canCollapse || group->m_strName.IsEmpty())
        return;
    // This is the square left free beside the label, so it relies on label.right having been
    // shortened above. The button inside is the glyph size plus 4 pixels each way, centred.
    CRect square(label.right, caption.top, caption.right, caption.bottom);
    CSize size = CZynGlyphImages::GetSize();
    CRect button = CZynCommonTools::AlignRect(square, CSize(size.cx + 4, size.cy + 4), CZynCommonTools::AlignCenter,
                                              CZynCommonTools::AlignCenter);
    if (hot && IsHighContrast())
        Frame(dc, button, info.m_clrWindowText);
    else if (hot)
        Box(dc, button, m_clrHighlight, info.m_clrHilite);
    // The arrow shows what a click will do: down opens a collapsed group, up closes an open one.
    CZynGlyphImages::DrawCentered(dc, group->m_bCollapsed ? CZynGlyphImages::Down : CZynGlyphImages::Up, button);
}

void CZynVisualManagerXP::DrawTasksPaneSeparator(CDC* dc, CRect rect)
{
    // The line is one pixel high at the top of the rectangle; the rest is left unpainted.
    Fill(dc, CRect(rect.left, rect.top, rect.right, rect.top + 1), SystemInfo().m_clrBarShadow);
}

void CZynVisualManagerXP::DrawTask(CDC* dc, CZynTaskItem* task, CImageList* images, BOOL hot, BOOL selected)
{
    if (task->m_bSeparator) {
        // A separator is a single pixel row through the middle of the task's rectangle, with no
        // icon or text.
        int y = task->m_rect.CenterPoint().y;
        Fill(dc, CRect(task->m_rect.left, y, task->m_rect.right, y + 1), SystemInfo().m_clrBarShadow);
        return;
    }
    // Lends the task the theme's hot colour while the base class draws it, unless the task has one
    // of its own. The scope must be a named local that outlives the call below; a temporary would
    // end before the drawing starts.
    CZynValueScope<COLORREF> color(task->m_clrTextHot,
                                   task->m_clrTextHot == None ? m_clrTaskTextHot : task->m_clrTextHot);
    CZynVisualManager::DrawTask(dc, task, images, hot, selected);
}

void CZynVisualManagerXP::DrawTasksPaneScrollButton(CDC* dc, CRect rect, int offset, int glyph, BOOL hot)
{
    // The ground reaches above the button by offset pixels, while the highlight and the glyph stay
    // within the button: with a top of 100 and an offset of 4, filling starts at 96.
    CRect ground = rect;
    ground.top -= offset;
    dc->FillRect(ground, &SystemInfo().m_brWindow);
    if (hot)
        DrawHighlight(dc, rect, &m_brHighlight);
    CZynGlyphImages::DrawCentered(dc, glyph, rect, hot ? VariantOn(m_clrHighlight) : CZynGlyphImages::Base);
}

// Property list, splitters, date-time pickers, calendars

COLORREF CZynVisualManagerXP::GetPaneBackColor(CZynPropList* list)
{
    // With more than 8 bits per pixel the base colour is darkened to 94 percent, so a channel of
    // 200 becomes 188. At 8 bits or fewer so fine a shade may not be available, and the colour
    // stays as it is.
    COLORREF color = CZynVisualManager::GetPaneBackColor(list);
    return SystemInfo().m_nBitsPerPixel <= 8 ? color : Painter::ScaleColorPercent(color, 94);
}

COLORREF CZynVisualManagerXP::GetPropListGroupTextColor(CZynPropList* list)
{
    return list ? SystemInfo().m_clrBtnShadow : SystemInfo().m_clrBarShadow;
}

void CZynVisualManagerXP::DrawSplitterBorder(CDC* dc, CZynSplitterWnd* splitter, CRect rect)
{
    // Without a splitter two lines are drawn. A border size of 1 gives just the outer frame, 2 or
    // more adds the inner one, and larger sizes add no further lines. Zero or less draws nothing.
    int lines = splitter ? splitter->GetBorderSize() : 2;
    if (lines <= 0)
        return;
    Frame(dc, rect, SystemInfo().m_clrBarShadow);
    if (lines >= 2) {
        rect.DeflateRect(1, 1);
        Frame(dc, rect, SystemInfo().m_clrBarFace);
    }
}

void CZynVisualManagerXP::DrawSplitterBox(CDC* dc, CZynSplitterWnd* splitter, CRect rect)
{
    Fill(dc, rect, GetVisualContainerBackColor(splitter));
    // The special border colour is asked for only while the splitter is drawing a view box.
    // Otherwise, or if the answer is None, the frame takes the bar face colour.
    COLORREF border = splitter && splitter->m_bDrawingViewBox ? GetSplitterBoxBorderColor(splitter) : None;
    Frame(dc, rect, border == None ? SystemInfo().m_clrBarFace : border);
}

COLORREF CZynVisualManagerXP::GetVisualContainerBackColor(void*)
{
    return IsHighContrast() ? SystemInfo().m_clrBarFace : m_clrSmallCaptionButton;
}

void CZynVisualManagerXP::DrawDateTimeDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL pressed, BOOL hot, CWnd*)
{
    // Follows the colour actually painted so that the arrow can be matched to it. Pressed wins
    // over hot, and a disabled button gets the grey arrow on whichever ground was drawn.
    COLORREF ground = SystemInfo().m_clrBarFace;
    if (pressed || hot) {
        DrawHighlight(dc, rect, pressed ? &m_brHighlightDn : &m_brHighlight);
        ground = pressed ? m_clrHighlightDn : m_clrHighlight;
    } else {
        Box(dc, rect, ground, SystemInfo().m_clrBarHilite);
    }
    CZynGlyphImages::DrawCentered(dc, GetDropArrowGlyph(FALSE), rect,
                                  disabled ? CZynGlyphImages::Gray : VariantOn(ground));
}

void CZynVisualManagerXP::GetCalendarColors(CWnd* calendar, CZynCalendarColors& colors)
{
    // The base class fills the whole record first and a single entry is replaced afterwards. In
    // the opposite order the highlight could be overwritten.
    CZynVisualManager::GetCalendarColors(calendar, colors);
    if (!IsLowColor())
        colors.clrSelected = m_clrHighlight;
}

int CZynVisualManagerXP::DrawLightBoxCloseButton(CDC* dc, CWnd* dialog, CRect rect, BOOL hot, BOOL pressed)
{
    if (IsLowColor())
        return CZynVisualManager::DrawLightBoxCloseButton(dc, dialog, rect, hot, pressed);
    CSize size = CZynGlyphImages::GetSize();
    // The button is twice the glyph size, centred, but no larger than the space given. With a 9 by
    // 9 glyph in a space of 30 by 14 it becomes 18 by 14.
    rect = CZynCommonTools::AlignRect(
        rect, CSize(std::min(int(2 * size.cx), rect.Width()), std::min(int(2 * size.cy), rect.Height())),
        CZynCommonTools::AlignCenter, CZynCommonTools::AlignCenter);
    // An idle button has no ground painted here; the bar face colour then serves only to choose
    // the glyph.
    COLORREF ground = pressed ? m_clrHighlightDn : hot ? m_clrHighlight : SystemInfo().m_clrBarFace;
    if (hot || pressed) {
        FillHighlightArea(dc, rect, pressed ? &m_brHighlightDn : &m_brHighlight);
        Frame(dc, rect, SystemInfo().m_clrBarDkShadow);
    }
    return CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::Close, rect, VariantOn(ground));
}

// Auto-hide buttons, calculator, edits, spin buttons

COLORREF CZynVisualManagerXP::GetAutoHideButtonTextColor(CZynAutoHideButton*)
{
    return SystemInfo().m_clrBtnDkShadow;
}

BOOL CZynVisualManagerXP::DrawCalculatorButton(CDC* dc, CRect rect, CZynToolbarButton* button, int state, int command)
{
    if (IsLowColor())
        return CZynVisualManager::DrawCalculatorButton(dc, rect, button, state, command);
    // The state comes before the command, so command 14 gets the checked brush only when neither
    // state 1 nor state 2 applies. The text colour is changed for state 1 alone, since its darker
    // ground may need another one; the frame is drawn in all of these cases.
    if (state == 1) {
        dc->FillRect(rect, &m_brHighlightDn);
        dc->SetTextColor(Painter::ContrastingGray(m_clrHighlightDn));
    } else if (state == 2) {
        dc->FillRect(rect, &m_brHighlight);
    } else if (command == 14) {
        dc->FillRect(rect, &m_brHighlightChecked);
    }
    Frame(dc, rect, m_clrHighlightBorder);
    return TRUE;
}

BOOL CZynVisualManagerXP::DrawCalculatorDisplay(CDC* dc, CRect rect, const CString&, BOOL)
{
    // Paints the ground and the frame only. The text to be shown is passed in but not drawn here.
    dc->FillRect(rect, &SystemInfo().m_brWindow);
    Frame(dc, rect, m_clrHighlightBorder);
    return TRUE;
}

BOOL CZynVisualManagerXP::DrawEditBrowseButton(CDC* dc, CRect rect, CZynEdit* edit, int state)
{
    // An edit has to opt in through m_bVisualManagerStyle; otherwise the base class draws its
    // button.
    if (IsLowColor() || !edit || !edit->m_bVisualManagerStyle)
        return CZynVisualManager::DrawEditBrowseButton(dc, rect, edit, state);
    // The highlighted frame grows by a pixel at the top, right and bottom, but not on the left
    // where the text area adjoins: (80, 1, 100, 19) becomes (80, 0, 101, 20). The idle frame keeps
    // to the original rectangle.
    CRect outer = rect;
    outer.InflateRect(0, 1, 1, 1);
    if (state == 1 || state == 2) {
        dc->FillRect(rect, state == 1 ? &m_brHighlightDn : &m_brHighlight);
        Frame(dc, outer, m_clrHighlightBorder);
        if (state == 1)
            dc->SetTextColor(Painter::ContrastingGray(m_clrHighlightDn));
    } else {
        dc->FillRect(rect, &SystemInfo().m_brBarFace);
        Frame(dc, rect, SystemInfo().m_clrBarHilite);
    }
    return TRUE;
}

void CZynVisualManagerXP::DrawRibbonHostedButton(CDC* dc, CZynButton* button, CRect rect)
{
    const CZynSystemInfo& info = SystemInfo();
    if (IsLowColor()) {
        CZynVisualManager::DrawRibbonHostedButton(dc, button, rect);
        return;
    }
    // IsWindowEnabled needs a valid window handle, so that is tested first. A button without a
    // window counts as disabled and, unless hot or pressed, gets the flat bar face.
    bool enabled = button->GetSafeHwnd() && button->IsWindowEnabled();
    if (button->IsPressed() || button->hot)
        DrawHighlight(dc, rect, button->IsPressed() ? &m_brHighlightDn : &m_brHighlight);
    else if (enabled)
        Box(dc, rect, m_clrMenuBack, None);
    else
        Box(dc, rect, info.m_clrBarFace, info.m_clrBarHilite);
}

void CZynVisualManagerXP::DrawSpinButtonBackground(CDC* dc, CRect half, BOOL, BOOL, CWnd* window)
{
    CZynTabCtrl* tabs = FindTabCtrl(window);
    // Inside a tab control the half button takes the border colour of the tabs, so that it looks
    // like part of the tab row.
    Box(dc, half, SystemInfo().m_clrBarFace, tabs ? GetTabCtrlBorderColor(tabs) : SystemInfo().m_clrBarHilite);
}

int CZynVisualManagerXP::DrawSpinButtonHighlight(CDC* dc, CRect half, BOOL pressed, BOOL, CWnd* window)
{
    // The frame for a tab control comes after the highlight, which would otherwise cover it. The
    // return value is the glyph variant that suits the fill just used.
    DrawHighlight(dc, half, pressed ? &m_brHighlightDn : &m_brHighlight);
    if (CZynTabCtrl* tabs = FindTabCtrl(window))
        Frame(dc, half, GetTabCtrlBorderColor(tabs));
    return VariantOn(pressed ? m_clrHighlightDn : m_clrHighlight);
}

// App bar, smart docking, desktop alerts

void CZynVisualManagerXP::DrawAppBarBorder(CDC* dc, CRect rect, CRect widths)
{
    CZynSystemInfo& info = SystemInfo();
    // Only the inner band depends on the theme: a dark theme takes the dark shadow there in place
    // of the bar face.
    FrameBorder(dc, rect, widths, &m_brFloatBorder, IsDarkTheme() ? &info.m_brDkShadow : &info.m_brBarFace);
}

void CZynVisualManagerXP::GetSmartDockingColors(COLORREF& face, COLORREF& border)
{
    face = m_clrBarBack;
    border = m_clrMenuBorder;
}

void CZynVisualManagerXP::DrawPopupWindowBackground(CDC* dc, CRect rect)
{
    if (IsLowColor())
        CZynVisualManager::DrawPopupWindowBackground(dc, rect);
    else
        dc->FillRect(rect, &m_brMenuBack);
}

void CZynVisualManagerXP::DrawPopupWindowBorder(CDC* dc, CRect rect)
{
    if (IsLowColor()) {
        CZynVisualManager::DrawPopupWindowBorder(dc, rect);
        return;
    }
    // Two frames, one inside the other: the border line, then a line in the menu's ground colour
    // that keeps one pixel of space between border and content.
    Frame(dc, rect, m_clrMenuBorder);
    rect.DeflateRect(1, 1);
    Frame(dc, rect, m_clrMenuBack);
}

COLORREF CZynVisualManagerXP::GetPopupWindowBorderColor()
{
    // Outside low colour this has to stay the colour of the outer frame in DrawPopupWindowBorder,
    // or borders drawn from the two would differ.
    return IsLowColor() ? CZynVisualManager::GetPopupWindowBorderColor() : m_clrMenuBorder;
}

void CZynVisualManagerXP::DrawPopupWindowRoundedBorder(CDC* dc, CRect rect, int corner)
{
    // The same pair of lines as in DrawPopupWindowBorder, with rounded corners and no fill. The
    // outer rounding is one pixel larger because the inner rectangle is one pixel smaller on each
    // side, which keeps the two curves together: a corner of 8 gives 9 outside and 8 inside.
    Painter painter(*dc);
    painter.DrawRoundRect(rect, CSize(corner + 1, corner + 1), None, m_clrMenuBorder);
    rect.DeflateRect(1, 1);
    painter.DrawRoundRect(rect, CSize(corner, corner), None, m_clrMenuBack);
}

void CZynVisualManagerXP::DrawPopupWindowButton(CDC* dc, CRect rect, CZynButton* button)
{
    // The first test lets a button through when it is pushed or hot, but the colour depends on
    // IsPressed. A button that is pushed without being pressed is filled like a hot one.
    if (IsLowColor() || (!button->pushed && !button->hot))
        CZynVisualManager::DrawPopupWindowButton(dc, rect, button);
    else
        Fill(dc, rect, button->IsPressed() ? m_clrHighlightDn : m_clrHighlight);
}

void CZynVisualManagerXP::DrawPopupWindowButtonBorder(CDC* dc, CRect rect, CZynButton* button)
{
    // Keyboard focus is enough for a border, even though the ground of such a button comes from
    // the base class. The handle is checked first so that a button without a window does not match
    // a null focus.
    if (IsLowColor())
        CZynVisualManager::DrawPopupWindowButtonBorder(dc, rect, button);
    else if (button->pushed || button->hot || (button->GetSafeHwnd() && ::GetFocus() == button->GetSafeHwnd()))
        Frame(dc, rect, m_clrHighlightBorder);
}

// Planner, grid, breadcrumb

COLORREF CZynVisualManagerXP::DrawPlannerDayCaption(CDC* dc, CZynPlannerView* view, CRect rect, BOOL today,
                                                    BOOL selected, BOOL noBorder, BOOL horizontal)
{
    // Today keeps the highlighted caption even when it is selected; other selected days go to the
    // base class, as do calls without a view or in high contrast.
    if (!view || IsHighContrast() || (selected && !today))
        return CZynVisualManager::DrawPlannerDayCaption(dc, view, rect, today, selected, noBorder, horizontal);
    // Leaves a one-pixel rim unpainted. The line below then falls on the last row inside the
    // reduced rectangle, over the highlight.
    rect.DeflateRect(1, 1);
    dc->FillRect(rect, &m_brHighlight);
    Line(dc, rect.left, rect.bottom - 1, rect.right, rect.bottom - 1, m_clrHighlightBorder);
    return SystemInfo().m_clrBtnText;
}

void CZynVisualManagerXP::DrawPlannerViewMarker(CDC* dc, CZynPlannerView* view, CRect rect)
{
    dc->FillRect(rect, &m_brHighlight);
    // After the fill, the rectangle is cut down to the separator itself: the rightmost column in a
    // schedule view, the bottom row in the others.
    if (KindOf(view) == PlannerKind::Schedule)
        rect.left = rect.right - 1;
    else
        rect.top = rect.bottom - 1;
    Fill(dc, rect, m_clrSeparator);
}

void CZynVisualManagerXP::DrawGridSelectAllMark(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL selected)
{
    if (IsLowColor())
        CZynVisualManager::DrawGridSelectAllMark(grid, dc, rect, selected);
    else
        DrawGridHeaderSeparatorLine(grid, dc, rect, selected ? m_clrHighlightDn : SystemInfo().m_clrBarShadow);
}

void CZynVisualManagerXP::DrawGridFilterButton(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL hot, BOOL pressed)
{
    if (IsLowColor()) {
        CZynVisualManager::DrawGridFilterButton(grid, dc, rect, hot, pressed);
        return;
    }
    // An idle button is left unpainted, and in this look a pressed one is not told apart from a
    // hot one. The highlight stays one pixel clear of the edges.
    rect.DeflateRect(1, 1);
    if (hot)
        DrawHighlight(dc, rect, &m_brHighlight);
}

BOOL CZynVisualManagerXP::FillGridColorRecord(CZynGridCtrl* grid, CZynGridColors& colors)
{
    // On low-colour displays the record is returned untouched, so what the caller put in it still
    // holds.
    if (IsLowColor())
        return TRUE;
    const COLORREF text = SystemInfo().m_clrBarText;
    // The same limit as in DrawCustomizeSelectionFrame, written differently: the lowest channel at
    // 100 or less makes the highlight dark and its text white. A change to one should be made in
    // the other as well.
    const bool isDark =
        std::min({GetRValue(m_clrHighlight), GetGValue(m_clrHighlight), GetBValue(m_clrHighlight)}) <= 100;
    colors.m_HeaderColors.m_clrBack = m_clrBarBack;
    colors.m_HeaderColors.m_clrText = text;
    colors.m_GroupColors.m_clrBack = m_clrMenuBack;
    colors.m_GroupColors.m_clrText = text;
    colors.m_SelColors.m_clrBack = m_clrHighlight;
    colors.m_SelColors.m_clrBorder = m_clrHighlightBorder;
    colors.m_SelColors.m_clrText = isDark ? RGB(255, 255, 255) : RGB(0, 0, 0);
    colors.m_clrHorzLine = colors.m_clrVertLine = GetGridLineStyleColor(grid);
    colors.m_OffsetColors.m_clrText = text;
    return TRUE;
}

COLORREF CZynVisualManagerXP::DrawColumnChooserItem(CDC* dc, CZynGridCtrl* grid, CRect rect, BOOL selected)
{
    if (IsLowColor())
        return CZynVisualManager::DrawColumnChooserItem(dc, grid, rect, selected);
    // The normal column box is drawn first in either state. For a selected item the highlight then
    // covers all but its outermost pixel; for the others None is returned, as no special text
    // colour is needed.
    DrawGridColumnBox(dc, rect, grid);
    if (!selected)
        return None;
    rect.DeflateRect(1, 1);
    dc->FillRect(rect, &m_brHighlight);
    return GetHighlightedMenuTextColor(nullptr);
}

void CZynVisualManagerXP::DrawBreadcrumbItemBack(CDC* dc, CZynBreadcrumbItem* item, CRect rect, UINT state,
                                                 COLORREF color)
{
    // A colour given by the caller takes precedence over the theme, so the base class paints with
    // it.
    if (IsLowColor() || color != None)
        CZynVisualManager::DrawBreadcrumbItemBack(dc, item, rect, state, color);
    else
        DrawExplorerItemBackground(dc, nullptr, rect, state);
}

// What lies under them is light in every state.
void CZynVisualManagerXP::DrawBreadcrumbItemText(CDC* dc, CZynBreadcrumb* breadcrumb, const CString& text, CRect rect,
                                                 UINT state, COLORREF color)
{
    // In every state but this one the text becomes black, provided that the caller gave no colour
    // and the display is not low on colours. Otherwise the colour is handed on unchanged, None
    // included.
    constexpr UINT Normal = 32;
    CZynVisualManager::DrawBreadcrumbItemText(dc, breadcrumb, text, rect, state,
                                              !IsLowColor() && color == None && state != Normal ? RGB(0, 0, 0) : color);
}

void CZynVisualManagerXP::DrawBreadcrumbArrowGlyph(CDC* dc, CZynBreadcrumbItem* item, CRect rect, UINT state)
{
    constexpr UINT Pressed = 1;
    // The glyph is matched to the ground at the centre of the rectangle and not to the state, so
    // the background has to be painted before this is called. A pressed arrow points down, towards
    // its list.
    if (IsLowColor())
        CZynVisualManager::DrawBreadcrumbArrowGlyph(dc, item, rect, state);
    else
        CZynGlyphImages::DrawCentered(dc, state == Pressed ? GetDropArrowGlyph(FALSE) : int(CZynGlyphImages::Right),
                                      rect, VariantOn(GroundColor(dc, rect.CenterPoint())));
}

void CZynVisualManagerXP::DrawBreadcrumbButtonGlyph(CDC* dc, CZynBreadcrumbItem* button, CRect rect, UINT state)
{
    if (IsLowColor())
        CZynVisualManager::DrawBreadcrumbButtonGlyph(dc, button, rect, state);
    else
        CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::HiddenFolders, rect,
                                      VariantOn(GroundColor(dc, rect.CenterPoint())));
}

void CZynVisualManagerXP::DrawBreadcrumbArrowBack(CDC* dc, CZynBreadcrumbItem* item, CRect rect, UINT state,
                                                  COLORREF color)
{
    // The item background is asked for with Hot when the state is Near, so both look the same.
    // States are compared as whole values, so a combination of bits including Near would be passed
    // on as it is.
    constexpr UINT Hot = 0x40, Near = 0x800;
    if (IsLowColor() || color != None)
        CZynVisualManager::DrawBreadcrumbArrowBack(dc, item, rect, state, color);
    else
        DrawExplorerItemBackground(dc, nullptr, rect, state == Near ? Hot : state);
}

void CZynVisualManagerXP::DrawBreadcrumbButtonBack(CDC* dc, CZynBreadcrumbItem* button, CRect rect, UINT state,
                                                   COLORREF color)
{
    if (IsLowColor() || color != None)
        CZynVisualManager::DrawBreadcrumbButtonBack(dc, button, rect, state, color);
    else
        DrawExplorerItemBackground(dc, nullptr, rect, state);
}

HBRUSH CZynVisualManagerXP::GetGridCaptionRowBrush(CZynGridCtrl*)
{
    // The brush still belongs to this object. The caller may paint with the handle but must not
    // delete it.
    return HBRUSH(m_brBarBack.GetSafeHandle());
}

HBRUSH CZynVisualManagerXP::GetDialogButtonAreaBrush(CWnd*, COLORREF& line)
{
    // Hands back two results, the line colour through the reference and the brush as the return
    // value. The handle stays owned by this object.
    line = m_clrSeparatorOverride;
    return HBRUSH(m_brBarShadow.GetSafeHandle());
}

// Push buttons and tab controls

BOOL CZynVisualManagerXP::DrawButtonBackground(CDC* dc, CRect rect, CZynButton* button, COLORREF& text)
{
    // Paints the button and reports a text colour to go with it. Disabled is settled first and
    // leaves early, so that a disabled button shows no highlight even when it is checked or hot.
    const CZynSystemInfo& info = SystemInfo();
    bool window = button->GetSafeHwnd();
    if (window && !button->IsWindowEnabled()) {
        Box(dc, rect, info.m_clrBarFace, info.m_clrBarShadow);
        text = info.m_clrGrayText;
        return TRUE;
    }
    // Kept in step with the ground painted below, because the text colour is worked out from it at
    // the end.
    COLORREF fill = info.m_clrBarFace;
    // Pressed or checked is tested before hot, so a checked button does not change its fill when
    // the mouse passes over it.
    if (button->IsPressed() || button->IsChecked()) {
        DrawHighlight(dc, rect, &m_brHighlightDn, button);
        fill = m_clrHighlightDn;
    } else if (button->hot) {
        DrawHighlight(dc, rect, &m_brHighlight, button);
        fill = m_clrHighlight;
    } else {
        // An idle default button is marked by its border alone. Without a window it cannot be the
        // default.
        bool marked = window && button->IsDefaultButton(TRUE);
        Box(dc, rect, fill, marked ? m_clrHighlightBorder : info.m_clrBarDkShadow);
    }
    // The limit here is 128, higher than the 100 used for list and grid selections. A lowest
    // channel of 128 gives white text, 129 the bar's text colour; high contrast ignores this and
    // takes a contrasting grey.
    bool dark = GetRValue(fill) <= 128 || GetGValue(fill) <= 128 || GetBValue(fill) <= 128;
    text = IsHighContrast() ? Painter::ContrastingGray(fill) : dark ? RGB(255, 255, 255) : info.m_clrBarText;
    return TRUE;
}

int CZynVisualManagerXP::GetGlyphStateForButton(CZynButton* button, BOOL checked, BOOL pushed, BOOL pressed,
                                                BOOL focused)
{
    // The special glyph states apply to high contrast alone, and only to a button that has a
    // window.
    if (!SystemInfo().m_bHighContrast || !button || !button->GetSafeHwnd())
        return CZynVisualManager::GetGlyphStateForButton(button, checked, pushed, pressed, focused);
    if (pressed)
        return CZynGlyphImages::Gray;
    // A hot or focused button gets the white glyph, except while it is pushed and also the default
    // button: hot, pushed and default together give the base glyph.
    bool marked = (button->hot || focused) && !(pushed && button->IsDefaultButton(TRUE));
    return marked ? CZynGlyphImages::White : CZynGlyphImages::Base;
}

void CZynVisualManagerXP::DrawMenuButtonSplit(CDC* dc, CZynMenuButton* button, CRect rect)
{
    if (IsLowColor())
        CZynVisualManager::DrawMenuButtonSplit(dc, button, rect);
    else
        VerticalLine(dc, m_penSeparator, rect.left, rect.top, rect.bottom);
}

COLORREF CZynVisualManagerXP::GetSliderOutlineColor(CZynSliderCtrl* slider, BOOL hot, BOOL pressed, BOOL disabled)
{
    // Sliders have to opt in through m_bVisualManagerStyle, and disabled ones keep the outline of
    // the base class.
    if (IsLowColor() || disabled || !slider || !slider->m_bVisualManagerStyle)
        return CZynVisualManager::GetSliderOutlineColor(slider, hot, pressed, disabled);
    return hot || pressed ? m_clrHighlightBorder : SystemInfo().m_clrBarShadow;
}

COLORREF CZynVisualManagerXP::GetTabCtrlBackColor(CZynTabCtrl* tabs)
{
    // A control that shows its parent's background must not get the theme colour, so the base
    // class decides. A null control is accepted and gets the theme colour.
    if (IsLowColor() || (tabs && tabs->m_bParentBackground))
        return CZynVisualManager::GetTabCtrlBackColor(tabs);
    return SystemInfo().m_clrBarHilite;
}

void CZynVisualManagerXP::DrawTabCtrlTab(CDC* dc, CZynTabCtrl* tabs, CRect rect, int index, BOOL selected, BOOL pressed,
                                         BOOL hot, BOOL separatorOnly)
{
    CZynSystemInfo& info = SystemInfo();
    if (IsLowColor()) {
        CZynVisualManager::DrawTabCtrlTab(dc, tabs, rect, index, selected, pressed, hot, separatorOnly);
    } else if (selected || hot) {
        // A selected tab keeps the same brush with or without the mouse over it. The stronger one
        // marks a tab that is hot but not selected.
        DrawHighlight(dc, rect, hot && !selected ? &m_brHighlightDn : &m_brHighlight);
    } else if (separatorOnly) {
        // A tab that asks for its separator only gets a one-pixel line in its last column, one
        // pixel short at each end, and no ground.
        Fill(dc, CRect(rect.right - 1, rect.top + 1, rect.right, rect.bottom - 1), info.m_clrBarDkShadow);
    } else {
        dc->FillRect(rect, &info.m_brBarFace);
        Frame(dc, rect, info.m_clrBarDkShadow);
    }
}

void CZynVisualManagerXP::FillTabCtrlItem(CDC* dc, CZynTabCtrl* tabs, CRect rect, int index, BOOL selected, BOOL hot,
                                          BOOL pressed)
{
    // The base class fills selected tabs, and idle ones are left unpainted, so that only the hot
    // tab is highlighted here.
    if (IsLowColor() || selected) {
        CZynVisualManager::FillTabCtrlItem(dc, tabs, rect, index, selected, hot, pressed);
    } else if (hot) {
        // The highlight shrinks by a pixel only when the tabs lie in a row along the top, that is,
        // when neither style bit is set. At the other sides it fills the whole rectangle.
        if (!(tabs->GetStyle() & (AtFarSide | Upright)))
            rect.DeflateRect(1, 1);
        FillHighlightArea(dc, rect, &m_brHighlight);
    }
}

void CZynVisualManagerXP::DrawTabCtrlBorder(CDC* dc, CZynTabCtrl* tabs, CRect rect, int index, BOOL selected, BOOL hot,
                                            BOOL pressed, BOOL multiLine)
{
    // What remains after this test is an idle tab in a single row, whose border is reduced to one
    // separating line.
    if (IsLowColor() || selected || hot || pressed || multiLine) {
        CZynVisualManager::DrawTabCtrlBorder(dc, tabs, rect, index, selected, hot, pressed, multiLine);
        return;
    }
    // Nothing follows the last tab, so it needs no separator: with four tabs, index 3 draws none.
    if (index == tabs->GetItemCount() - 1)
        return;
    // The line is drawn with the pen the caller has selected. In a column it runs below the tab,
    // in a row along its right side.
    if (tabs->GetStyle() & Upright) {
        dc->MoveTo(rect.left, rect.bottom);
        dc->LineTo(rect.right, rect.bottom);
    } else {
        dc->MoveTo(rect.right, rect.top);
        dc->LineTo(rect.right, rect.bottom);
    }
}

COLORREF CZynVisualManagerXP::GetTileBorderColor(CWnd* tiles, int index)
{
    // A negative index means no particular tile and gives the neutral shadow colour. From 0 up,
    // the border takes the colour of a selected tile, whether or not that tile is selected.
    return IsLowColor() ? CZynVisualManager::GetTileBorderColor(tiles, index)
           : index >= 0 ? GetTileHighlightColor(tiles, index, TRUE)
                        : SystemInfo().m_clrBarDkShadow;
}

COLORREF CZynVisualManagerXP::GetTileHighlightColor(CWnd* tiles, int index, BOOL selected)
{
    if (IsLowColor())
        return CZynVisualManager::GetTileHighlightColor(tiles, index, selected);
    return selected ? SystemInfo().m_clrHilite : m_clrHighlight;
}

COLORREF CZynVisualManagerXP::GetTilesBackBorderColor(CWnd* tiles)
{
    return IsLowColor() ? CZynVisualManager::GetTilesBackBorderColor(tiles) : SystemInfo().m_clrBarShadow;
}
