// What the 2010 look draws otherwise than the 2007 look.

#include "bars/ZynCaptionBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "controls/ZynButton.h"
#include "controls/ZynControlLook.h"
#include "controls/ZynListBox.h"
#include "core/WindowLists.h"
#include "menus/ZynPopupMenuBar.h"
#include "planner/ZynPlannerView.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonContextCaption.h"
#include "ribbon/ZynRibbonMinimizeButton.h"
#include "ribbon/ZynRibbonPanel.h"
#include "theme/ControlColors.h"
#include "theme/DrawTools.h"
#include "theme/PlannerKind.h"
#include "theme/ZynVisualManager2010.h"

using namespace theme;
using namespace skin;
using Painter = CZynGdiPainter;
using Base = CZynVisualManager2007;

namespace
{

// Of the File tab and the backstage view in our styles.
constexpr COLORREF MainButtonBlue = RGB(24, 100, 190);

// Keyboard focus looks the same as the mouse over the element.
bool IsHot(const CZynBaseRibbonElement* element)
{
    return element->IsHighlighted() || element->IsFocused();
}

// An element without a panel counts as not being on the backstage view.
bool IsOnBackstage(const CZynBaseRibbonElement* element)
{
    const CZynRibbonPanel* panel = element->GetParentPanel();
    return panel && panel->IsBackstageViewPanel();
}

// False for a bar of another class as well, so callers may use the bar as a CZynCaptionBar once
// this has returned true.
bool HasOwnColor(const CZynBaseControlBar* bar)
{
    const auto* caption = DYNAMIC_DOWNCAST(CZynCaptionBar, bar);
    return caption && caption->m_clrBackground != None;
}

}

// --- The ribbon

void CZynVisualManager2010::SetMainButtonColor(COLORREF color)
{
    Base::SetMainButtonColor(color);
    CZynSkin::Change change;
    // The change turns MainButtonBlue into the new colour. It holds the colour by value, so it
    // doesn't depend on this call's variables. For None it stays empty.
    if (color != None)
        change = [color](CZynImageStrip& pictures) { pictures.AdaptColors(MainButtonBlue, color); };
    // These three skins change together, so that the File tab and the buttons of the view it opens
    // keep the same colour.
    for (const skin::Skin skin : {MainButton, BackstageButton, BackstageView})
        Skin(skin).ChangeColors(change);
    WindowLists::InvalidateAll();
}

void CZynVisualManager2010::DrawRibbonMainButton(CDC* dc, CZynRibbonButton* button)
{
    if (!IsSkinned()) {
        Base::DrawRibbonMainButton(dc, button);
        return;
    }
    // A press counts just while the button is hot, so dragging the mouse off an unfocused button
    // shows it at rest again. An open menu keeps it down wherever the mouse is.
    const bool down = button->IsDroppedDown() || (IsHot(button) && button->IsPressed());
    // The first match wins: 2 for down, 1 for hot, 3 for disabled and 0 at rest. A disabled button
    // that has the focus therefore gets picture 1, not 3.
    Skin(MainButton).Draw(dc, button->GetRect(), down ? 2 : IsHot(button) ? 1 : button->IsDisabled() ? 3 : 0);
}

COLORREF CZynVisualManager2010::GetMainButtonTextColor(const CZynRibbonButton* button) const
{
    // White in every state, disabled included, and without asking IsSkinned().
    return RGB(255, 255, 255);
}

void CZynVisualManager2010::DrawTabSkin(CDC* dc, CRect rect, CZynSkin& skin, BOOL active, BOOL hot, BOOL pressed)
{
    // A tab at rest isn't painted, so the frame behind it shows through. Active goes before hot:
    // an active tab under the mouse still gets picture 2.
    if (active || hot || pressed)
        skin.Draw(dc, rect, active ? 2 : 0);
}

void CZynVisualManager2010::DrawRibbonBarOverlay(CDC* dc, CZynRibbonBar* bar, CRect rect)
{
    // The tabs stand on the frame, which is paler while another window is active.
    if (IsSkinned() && !IsWindowActiveCached(bar->GetFrame()))
        Skin(FrameCaption).Fill(dc, rect, 1);
}

void CZynVisualManager2010::DrawRibbonBarFrame(CDC* dc, CRect rect)
{
    if (!IsSkinned()) {
        Base::DrawRibbonBarFrame(dc, rect);
        return;
    }
    // The frame is painted from a colour and not from a picture, so the changed skins don't affect
    // it and the choice between the own colour and the default blue is made again here.
    const COLORREF color = m_clrMainButton == None ? MainButtonBlue : m_clrMainButton;
    FillDown(dc, rect, color, Painter::LighterColor(color, 0.4));
    // Drawn after the fill, which would otherwise cover it.
    Line(dc, rect.left, rect.top, rect.right, rect.top, SystemInfo().m_clrBarDkShadow);
}

void CZynVisualManager2010::DrawRibbonMinimizeButton(CDC* dc, CZynRibbonButton* button, CRect rect)
{
    const CZynRibbonBar* bar = button->GetOwnerRibbonBar();
    // The icon was made for the row of tabs, and doesn't say that it opens a menu.
    if (IsSkinned() && bar && button->m_bTabRowElement && !bar->GetDisplayOptions() && Skin(MinimizeIcon).HasImage())
        Skin(MinimizeIcon).DrawCentered(dc, rect, bar->IsMinimized(), button->IsDisabled() ? 128 : 255);
    else
        Base::DrawRibbonMinimizeButton(dc, button, rect);
}

CSize CZynVisualManager2010::GetRibbonMinimizeButtonSize(CSize size)
{
    if (!IsSkinned() || !Skin(MinimizeIcon).HasImage())
        return Base::GetRibbonMinimizeButtonSize(size);
    // Four pixels are added to the width alone. As the icon is drawn centred, a picture 16 wide
    // gets a button 20 wide, with 2 pixels free on each side.
    return Skin(MinimizeIcon).GetSize() + CSize(4, 0);
}

void CZynVisualManager2010::DrawRibbonPanelSeparator(CDC* dc, CZynRibbonPanel* panel, CRect rect)
{
    if (IsSkinned())
        Skin(GroupSeparator).DrawAligned(dc, rect, CZynImageStrip::AlignCenter, CZynImageStrip::AlignStretch);
}

COLORREF CZynVisualManager2010::DrawRibbonPanelBackground(CDC* dc, CZynRibbonPanel* panel, CRect rect)
{
    if (!IsSkinned())
        return Base::DrawRibbonPanelBackground(dc, panel, rect);
    // One skin serves the panels of all categories, not just those of the backstage view, which is
    // why they look like one page.
    Skin(BackstagePanel).Draw(dc, rect);
    return GetRibbonPanelTextColor(panel);
}

// Buttons off the backstage view go to the base. On it the states are tried in the order disabled,
// at rest, active and hot, and the text colour returned belongs to the same state as the picture.
COLORREF CZynVisualManager2010::FillRibbonButton(CDC* dc, CZynRibbonButton* button)
{
    if (!IsSkinned() || !IsOnBackstage(button))
        return Base::FillRibbonButton(dc, button);
    // These are picture numbers. There is none for rest, as a resting button is left unpainted.
    enum { Hot, Active, Disabled };
    const bool isPage = button->GetBackstagePage() != nullptr, disabled = button->IsDisabled();
    // A button that opens a page stays active as long as it is checked; one that carries out a
    // command is active just while pressed. Disabled rules out both.
    const bool active = !disabled && (button->IsPressed() || (isPage && button->IsChecked()));
    CZynSkin& skin = Skin(isPage ? BackstageView : BackstageButton);
    if (disabled) {
        // Focus can still reach a disabled button, and then it has to be visible.
        if (button->IsFocused())
            skin.Draw(dc, button->GetRect(), Disabled);
        return m_style.backstage.disabled;
    }
    if (!active && !IsHot(button))
        return m_style.backstage.normal;
    skin.Draw(dc, button->GetRect(), active ? Active : Hot);
    // The mark of the open page goes on top of the button's skin, so it has to be drawn second.
    if (active && isPage)
        Skin(BackstageViewIcon)
            .DrawAligned(dc, button->GetRect(), CZynImageStrip::AlignFar, CZynImageStrip::AlignCenter);
    return active ? m_style.backstage.active : m_style.backstage.hot;
}

CFont* CZynVisualManager2010::GetRibbonButtonFont(CZynBaseRibbonElement* element)
{
    // The element isn't looked at, so all of them get the same regular font.
    return CZynCommonTools::GetRegularFont(&CWnd::wndTop);
}

void CZynVisualManager2010::DrawRibbonCategoryBackground(CDC* dc, CZynRibbonCategory* category, CRect rect)
{
    const CZynRibbonBar* bar = category->GetRibbonBar();
    // Nothing is painted for the backstage category, whose panels have a background of their own.
    // A category without a bar goes to the base.
    if (!IsSkinned() || !bar || category != bar->GetBackstageCategory())
        Base::DrawRibbonCategoryBackground(dc, category, rect);
}

void CZynVisualManager2010::DrawRibbonContextCaptionText(CDC* dc, CZynRibbonContextCaption* caption, CRect rect,
                                                         const CString& text)
{
    if (!IsSkinned()) {
        Base::DrawRibbonContextCaptionText(dc, caption, rect, text);
        return;
    }
    // White with a shadow, as it lies on any of the eight colours.
    constexpr UINT format = DT_CENTER | DT_VCENTER | DT_SINGLELINE | DT_NOPREFIX | DT_END_ELLIPSIS;
    const COLORREF before = dc->SetTextColor(RGB(10, 10, 10));
    // The shadow lies one pixel right and down and is drawn first, so that the white text covers
    // it. The background mode isn't set here: it has to be transparent already, or the second text
    // would wipe out the shadow.
    dc->DrawText(text, rect + CPoint(1, 1), format);
    dc->SetTextColor(RGB(255, 255, 255));
    dc->DrawText(text, rect, format);
    dc->SetTextColor(before);
}

// --- Bars and menus

void CZynVisualManager2010::DrawBarBackground(CDC* dc, CZynBaseControlBar* bar, CRect client, CRect clip,
                                              BOOL nonClient)
{
    if (!IsSkinned() || !HasOwnColor(bar)) {
        Base::DrawBarBackground(dc, bar, client, clip, nonClient);
        return;
    }
    // HasOwnColor() has already proved the class, so the cast can't give null here.
    const COLORREF color = DYNAMIC_DOWNCAST(CZynCaptionBar, bar)->m_clrBackground;
    // The whole client area is filled, not just the clip. The shades come from the bar's one
    // colour: 150 percent running to 100, with a frame of 80.
    FillDown(dc, client, Painter::ScaleColorPercent(color, 150), color);
    Frame(dc, client, Painter::ScaleColorPercent(color, 80));
}

COLORREF CZynVisualManager2010::GetCaptionBarTextColor(CZynCaptionBar* bar)
{
    return IsSkinned() && HasOwnColor(bar) ? SystemInfo().m_clrBarText : Base::GetCaptionBarTextColor(bar);
}

void CZynVisualManager2010::DrawCaptionBarMessageArea(CDC* dc, CZynCaptionBar* bar, CRect rect)
{
    // With a style the message area gets no background of its own, and the bar's shows through.
    if (!IsSkinned())
        Base::DrawCaptionBarMessageArea(dc, bar, rect);
}

COLORREF CZynVisualManager2010::DrawCaptionBarMessageButton(CDC* dc, CZynCaptionBar* bar, CRect rect, BOOL pressed,
                                                            BOOL hot, BOOL disabled, BOOL dropDown, BOOL closes)
{
    if (!IsSkinned() || !bar->IsMessageBarMode() || !HasOwnColor(bar))
        return Base::DrawCaptionBarMessageButton(dc, bar, rect, pressed, hot, disabled, dropDown, closes);
    // The closing button stays bare until the mouse is over it, and None tells the caller that
    // nothing was drawn.
    if (closes && !hot)
        return None;
    const auto shade = [color = bar->m_clrBackground](int percent) {
        return Painter::ScaleColorPercent(color, percent);
    };
    // Pressed and hot together give the darker shades, 100 to 95 percent. One of them alone gives
    // 170 to 105, so a pressed button lightens again when the mouse leaves it.
    if (pressed || hot)
        FillDown(dc, rect, shade(pressed && hot ? 100 : 170), shade(pressed && hot ? 95 : 105));
    Box(dc, rect, None, shade(80));
    // A closing button gets this far just when hot, and 0 is black. For the last case
    // GetCaptionBarTextColor() takes its own branch, as the bar was found above to have a colour.
    return closes ? 0 : disabled ? SystemInfo().m_clrGrayText : GetCaptionBarTextColor(bar);
}

void CZynVisualManager2010::DrawCaptionBarMessageButtonBorder(CDC* dc, CZynCaptionBar* bar, CRect rect, BOOL pressed,
                                                              BOOL hot, BOOL disabled, BOOL dropDown, BOOL closes)
{
    if (!IsSkinned() || !HasOwnColor(bar))
        Base::DrawCaptionBarMessageButtonBorder(dc, bar, rect, pressed, hot, disabled, dropDown, closes);
}

COLORREF CZynVisualManager2010::DrawMenuLabel(CDC* dc, CRect rect)
{
    if (!IsSkinned())
        return Base::DrawMenuLabel(dc, rect);
    // Brush and text colour fall back separately, so a style may give one and leave the other to
    // the menu's ordinary look.
    dc->FillRect(rect, m_brMenuGroup.GetSafeHandle() ? &m_brMenuGroup : &m_brMenuBack);
    return m_style.menuGroupText == None ? m_style.menuText.normal : m_style.menuGroupText;
}

// Separators of menus are dotted.
void CZynVisualManager2010::DrawSeparatorLinesDefault(CDC* dc, CRect rect, BOOL horizontal)
{
    const int width = horizontal && IsSkinned() ? Skin(BackstageSeparatorHorz).GetSize().cx : 0;
    // Vertical lines and styles without the picture go to the base. This also keeps a width of 0
    // out of the loop below, which would never end.
    if (width <= 0) {
        Base::DrawSeparatorLinesDefault(dc, rect, horizontal);
        return;
    }
    const SavedDC saved(dc);
    // Picks a single row just above the middle: with a top of 10 and a height of 6 it is 10 + 3 -
    // 1 = 12.
    const int y = rect.top + rect.Height() / 2 - 1;
    const CRect line(rect.left, y, rect.right, y + 1);
    // The last picture may reach past the end. With a width of 4 and a line from 0 to 10 the
    // pictures start at 0, 4 and 8, and the last is cut at 10. SavedDC restores the old clipping
    // on return.
    dc->IntersectClipRect(line);
    Fill(dc, line, m_style.menuSeparator[1]);
    for (int x = line.left; x < line.right; x += width)
        Skin(BackstageSeparatorHorz).Draw(dc, CRect(x, y, x + width, y + 1));
}

void CZynVisualManager2010::DrawShortcutBarScrollButtonBorder(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed)
{
    if (!IsSkinned())
        Base::DrawShortcutBarScrollButtonBorder(dc, rect, highlighted, pressed);
}

void CZynVisualManager2010::DrawShortcutBarScrollButton(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed,
                                                        COLORREF& text)
{
    if (IsSkinned() && Skin(ShortcutPageButton).HasImage())
        rect.right--;
    Base::DrawShortcutBarScrollButton(dc, rect, highlighted, pressed, text);
}

void CZynVisualManager2010::DrawShortcutBarSeparatorLine(CDC* dc, CRect rect)
{
    if (IsSkinned())
        Frame(dc, rect, SystemInfo().m_clrBarFace);
    else
        Base::DrawShortcutBarSeparatorLine(dc, rect);
}

void CZynVisualManager2010::DrawMenuImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    // Picture numbers of the skin, not button states, though Hot is a name in both; that is why
    // the state is compared below with CZynToolbarButton::Hot.
    enum { Rest, Hot, Checked = 3, Pressed };
    // The null test has to come before the parent is read. Buttons of other toolbars keep the 2007
    // frame.
    if (!IsSkinned() || !button || !IsOfClass(button->m_pWndParent, "CZynOutlookBarToolBar") ||
        !Skin(ShortcutPageButton).HasImage()) {
        Base::DrawMenuImageFrame(dc, button, rect, state);
        return;
    }
    const bool hot = state == CZynToolbarButton::Hot;
    if (!hot && !button->IsChecked())
        return;
    rect.DeflateRect(0, 2);
    // Checked goes before pressed, so pressing the chosen page's button doesn't change its
    // picture. Buttons neither hot nor checked have already returned.
    Skin(ShortcutPageButton).Draw(dc, rect, button->IsChecked() ? Checked : button->IsPressed() ? Pressed : Hot);
}

// --- Lists, grids and tiles

COLORREF CZynVisualManager2010::GetListCtrlItemBackColor(CWnd* list, int focused, BOOL disabled)
{
    return IsSkinned() && focused && !disabled ? m_style.ribbonEditButton.hot.start
                                               : Base::GetListCtrlItemBackColor(list, focused, disabled);
}

COLORREF CZynVisualManager2010::GetListItemBackColor(CWnd* list, BOOL selected)
{
    if (!IsSkinned())
        return Base::GetListItemBackColor(list, selected);
    // The selected colour is the one GetListCtrlItemBackColor() gives a focused item, so both
    // kinds of list match.
    return selected ? m_style.ribbonEditButton.hot.start : m_clrToolbarLight;
}

COLORREF CZynVisualManager2010::GetTreeCtrlItemBackColor(CWnd* tree, HANDLE selected, BOOL focused, BOOL disabled)
{
    // Just the items that aren't selected differ from 2007; the base still colours the selection.
    return IsSkinned() && !selected ? m_clrToolbarLight
                                    : Base::GetTreeCtrlItemBackColor(tree, selected, focused, disabled);
}

COLORREF CZynVisualManager2010::GetTabCtrlBackColor(CZynTabCtrl* tabs)
{
    const COLORREF color = Base::GetTabCtrlBackColor(tabs);
    // The base is asked first to learn whether the control has a colour. Anything but the default
    // is kept; the default is replaced by the style's.
    if (!IsSkinned() || color != SystemInfo().m_clrBarLight) // the control's own
        return color;
    return m_nStyle2010 == Silver ? SystemInfo().m_clrBarHilite : m_clrToolbarLight;
}

COLORREF CZynVisualManager2010::GetTabCtrlBorderColor(CZynTabCtrl* tabs)
{
    return IsSkinned() && m_nStyle2010 == Black ? SystemInfo().m_clrBarFace : Base::GetTabCtrlBorderColor(tabs);
}

COLORREF CZynVisualManager2010::GetGridLineColor(CZynGridCtrl* grid)
{
    // Silver keeps the line colour of 2007, while Blue borrows the border of its headers and Black
    // the dark toolbar colour.
    if (!IsSkinned() || m_nStyle2010 == Silver)
        return Base::GetGridLineColor(grid);
    return m_nStyle2010 == Blue ? m_style.header.normal.border : m_clrToolbarDark;
}

COLORREF CZynVisualManager2010::GetGridTreeLineColor(CZynGridCtrl* grid)
{
    return IsSkinned() && m_nStyle2010 == Black ? m_clrToolbarDark : Base::GetGridTreeLineColor(grid);
}

void CZynVisualManager2010::GetTilesColors(CZynTilesColors& colors)
{
    Base::GetTilesColors(colors);
    if (!IsSkinned())
        return;
    // Must follow the call to the base, which would overwrite it. Black puts light tiles on a dark
    // ground; the other styles change the ground and keep the base's tiles.
    colors.back = Solid(m_nStyle2010 == Black ? m_clrToolbarDark : m_clrToolbarLight);
    if (m_nStyle2010 == Black)
        colors.tile = Solid(m_clrToolbarLight);
}

// --- Planner: flat captions between lines

void CZynVisualManager2010::DrawPlannerHeader(CDC* dc, CZynPlannerView* view, CRect rect)
{
    // Filled in the colour of the lines, so that gaps left by captions drawn over it look like
    // lines.
    if (IsSkinned() && KindOf(view) != PlannerKind::Month)
        Fill(dc, rect, GetPlannerLineColor(view));
    else
        Base::DrawPlannerHeader(dc, view, rect);
}

COLORREF CZynVisualManager2010::DrawPlannerDayCaption(CDC* dc, CZynPlannerView* view, CRect rect, BOOL today,
                                                      BOOL selected, BOOL noBorder, BOOL horizontal)
{
    const PlannerKind kind = KindOf(view);
    // Today's caption stays as in 2007 so that it stands out, and so do the month view's when
    // m_bPlannerNames is set.
    if (!IsSkinned() || !view || today || (kind == PlannerKind::Month && m_bPlannerNames))
        return Base::DrawPlannerDayCaption(dc, view, rect, today, selected, noBorder, horizontal);
    // One column or row is left free for the line: on the left between days, at the bottom in a
    // month. The other kinds are filled whole.
    if (kind == PlannerKind::Days)
        rect.left++;
    else if (kind == PlannerKind::Month)
        rect.bottom--;
    Fill(dc, rect, GetPlannerFrameColor(view, FALSE, TRUE));
    return RGB(0, 0, 0);
}

// --- Controls on pages of the backstage view

void CZynVisualManager2010::DrawControlSeparator(CDC* dc, CWnd* control, CRect rect, BOOL horizontal)
{
    // The cast finds the look on whatever class of control carries it and gives null for the
    // others, which the base then draws.
    const auto* look = dynamic_cast<CZynControlLook*>(control);
    if (!IsSkinned() || !look || !look->m_bBackstageMode) {
        Base::DrawControlSeparator(dc, control, rect, horizontal);
        return;
    }
    Fill(dc, rect, RGB(255, 255, 255));
    const CPoint middle = rect.CenterPoint();
    if (!horizontal) {
        Skin(BackstageSeparatorVert).Draw(dc, CRect(middle.x, rect.top, middle.x + 1, rect.bottom));
        return;
    }
    // At least 1, so that the loop moves on even if the picture has no width.
    const int width = std::max<int>(1, Skin(BackstageSeparatorHorz).GetSize().cx);
    const SavedDC saved(dc);
    // Pictures are drawn at full width, so the last one is clipped where the separator ends.
    dc->IntersectClipRect(rect);
    for (int x = rect.left; x < rect.right; x += width)
        Skin(BackstageSeparatorHorz).Draw(dc, CRect(x, middle.y, x + width, middle.y + 1));
}

COLORREF CZynVisualManager2010::DrawListBoxItemSelection(CDC* dc, CZynListBox* list, int item, CRect rect, BOOL focused,
                                                         BOOL selected)
{
    // The base paints the item first, or it would cover the arrow. Its text colour is returned
    // unchanged.
    const COLORREF text = Base::DrawListBoxItemSelection(dc, list, item, rect, focused, selected);
    if (IsSkinned() && selected && list && list->IsBackstageMode()) {
        rect.DeflateRect(0, 1);
        Skin(BackstageListIcon).DrawAligned(dc, rect, CZynImageStrip::AlignFar, CZynImageStrip::AlignCenter);
    }
    return text;
}

BOOL CZynVisualManager2010::DrawButtonBackground(CDC* dc, CRect rect, CZynButton* button, COLORREF& text)
{
    // Without the picture the base draws the button, even in backstage mode. Either way the text
    // colour goes on to the method that draws.
    if (!IsSkinned() || !button || !button->backstageMode || !Skin(BackstagePush).HasImage())
        return Base::DrawButtonBackground(dc, rect, button, text);
    return DrawPushButtonSkin(dc, rect, button, text, BackstagePush);
}
