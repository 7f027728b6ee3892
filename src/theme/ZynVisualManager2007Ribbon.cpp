// The ribbon of the 2007 look.

#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCaptionButton.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonContextCaption.h"
#include "ribbon/ZynRibbonMainButton.h"
#include "ribbon/ZynRibbonMinimizeButton.h"
#include "ribbon/ZynRibbonPaletteIcon.h"
#include "ribbon/ZynRibbonPanel.h"
#include "ribbon/ZynRibbonProgressBar.h"
#include "ribbon/ZynRibbonQuickAccessToolbar.h"
#include "ribbon/ZynRibbonSlider.h"
#include "ribbon/ZynRibbonStatusBarPane.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManager2007.h"

using namespace theme;
using namespace skin;
using Painter = CZynGdiPainter;
using Base = CZynVisualManager2003;

namespace
{

// How a part of a button looks, in the order in which grouped buttons have their pictures.
enum Look { Rest, Hot, Pressed, Checked, CheckedHot, CheckedDisabled, Beside };

// Focus counts the same as the mouse being over the element, so one reached from the keyboard gets
// the same pictures. The drawing methods below use the result as a picture number too, 0 or 1.
bool IsHot(const CZynBaseRibbonElement* element)
{
    return element->IsHighlighted() || element->IsFocused();
}

// An open drop-down stays down wherever the mouse is. A mere press counts only while the element
// is hot, so a pressed element looks up again once it is neither highlighted nor focused.
bool IsDown(const CZynBaseRibbonElement* element)
{
    return element->IsDroppedDown() || (IsHot(element) && element->IsPressed());
}

// Rows of menus show that they are checked by a mark.
bool IsMenuRow(const CZynBaseRibbonElement* element)
{
    return element->IsMenuMode() && !element->KeepsCheckedLookInMenu();
}

// The test reads a rectangle of the button's layout, so it holds only after the button has been
// laid out. For a split button, m_rectCommand and m_rectMenu are then painted one by one.
bool IsSplit(const CZynRibbonButton* button)
{
    return !button->m_rectCommand.IsRectEmpty();
}

// Only the split branches draw `menu`. For other buttons it matters just where a caller asks
// whether anything is lit at all.
struct Looks {
    Look command, menu; // the second of split buttons alone
};

// The tests run from strongest to weakest: disabled, open, not hot, pressed, hot. Each one
// returns, so the later ones may take it that the earlier ones failed. An unchecked split button
// with the mouse on its menu part, for example, passes the first three and ends as {Beside, Hot}.
Looks GetLooks(const CZynRibbonButton* button)
{
    // A checked row of a menu has its mark already, so it must not be filled as checked as well.
    const bool checked = button->IsChecked() && !IsMenuRow(button);
    // A disabled button that has the focus passes on to the tests below and comes out as hot.
    // FillRibbonButton then shows it in menus with the picture for disabled rows, so the keyboard
    // position stays visible.
    if (button->IsDisabled() && !button->IsFocused())
        return checked ? Looks{CheckedDisabled, CheckedDisabled} : Looks{Rest, Rest};
    // With the menu open, its part is pressed and the command part only keeps it company, even if
    // the mouse is on the command part.
    if (button->IsDroppedDown())
        return IsSplit(button) ? Looks{Beside, Pressed} : Looks{Pressed, Pressed};
    // A checked split button at rest returns {Checked, Rest}. FillRibbonButton turns that second
    // value into Beside, so the two parts still look like one button.
    if (!IsHot(button))
        return {checked ? Checked : Rest, Rest};
    const Look lit = checked ? CheckedHot : Hot;
    // Focus belongs to the button as a whole, not to one of its parts, so the place of the mouse
    // is not asked here and a press shows on the command part.
    if (!IsSplit(button) || button->IsFocused())
        return {button->IsPressed() ? Pressed : lit, Hot};
    // From here on the button is split and under the mouse, and IsMenuAreaHighlighted decides
    // which part is lit.
    const bool onMenu = button->IsMenuAreaHighlighted();
    if (button->IsPressed())
        return onMenu ? Looks{Beside, Pressed} : Looks{Pressed, Beside};
    // While the mouse is on the menu part, a checked command part keeps its Checked look rather
    // than Beside, or it would seem to be switched off.
    return onMenu ? Looks{checked ? Checked : Beside, Hot} : Looks{lit, Beside};
}

}

// --- Grounds

// The frame shows behind captions, tabs and the quick access toolbar.
bool CZynVisualManager2007::IsOnFrame(const CZynBaseRibbonElement* element) const
{
    // Menus, popups and the status bar paint their own grounds, so they are ruled out first. A
    // caption or tab row element shown in one of them would otherwise get colours meant for the
    // frame.
    if (element->IsMenuMode() || element->IsInPopup() || element->m_bOnStatusBar)
        return false;
    return element->IsCaptionButton() || element->m_bCaptionElement || element->m_bTabRowElement ||
           element->IsQATCopy();
}

// Only normal and disabled colours come from here, chosen by the ground under the element. Callers
// that have painted a lit picture return a hot colour instead.
COLORREF CZynVisualManager2007::GetRibbonText(const CZynBaseRibbonElement* element) const
{
    const bool disabled = element->IsDisabled();
    // The order matters: the status bar is asked before menus and popups, and IsOnFrame last,
    // which itself refuses the other grounds.
    const Texts& texts = element->m_bOnStatusBar                         ? m_style.statusText
                         : element->IsMenuMode() || element->IsInPopup() ? m_style.menuText
                         : IsOnFrame(element)                            ? m_style.ribbonTab
                                                                         : m_style.ribbonButton;
    return disabled ? texts.disabled : texts.normal;
}

// Returns null without a category, bar or context, for a colour outside 1 to 7, and when the style
// has no such picture. Callers take null as the sign to use the common picture, so a style may
// give just some of the context parts.
CZynSkin* CZynVisualManager2007::GetContextSkin(const CZynRibbonCategory* category, ContextPart part)
{
    // A null category gives a null bar, so the test of `bar` on the next line also guards the use
    // of `category` there.
    const CZynRibbonBar* bar = category ? category->GetRibbonBar() : nullptr;
    const int color = bar && category->m_nContextID ? bar->GetContextColor(category->m_nContextID) : -1;
    if (color < 1 || color > 7)
        return nullptr;
    // Each colour owns seven neighbouring skins, one for each ContextPart. Colour 3 starts at
    // Context + 14, which is where ReadContextSkins puts the pictures of its third letter.
    CZynSkin& skin = Skin(Context + (7 * (color - 1) + part));
    return skin.HasImage() ? &skin : nullptr;
}

void CZynVisualManager2007::DrawRibbonCategoryBackground(CDC* dc, CZynRibbonCategory* category, CRect rect)
{
    if (!IsSkinned()) {
        Base::DrawRibbonCategoryBackground(dc, category, rect);
        return;
    }
    // Null for categories outside a context and for contexts without a back of their own. Both get
    // the common back.
    CZynSkin* context = GetContextSkin(category, ContextBack);
    (context ? *context : Skin(CategoryBack)).DrawCached(dc, rect);
}

// With a skin nothing is painted here, and only the normal colour of tab texts goes back to the
// caller.
COLORREF CZynVisualManager2007::DrawRibbonBottomLine(CDC* dc, CZynRibbonBar* bar, CRect rect)
{
    return IsSkinned() ? m_style.ribbonTab.normal : Base::DrawRibbonBottomLine(dc, bar, rect);
}

// Paints from back to front: glow, tab, separator. The colour for the tab's text is returned, not
// set in the device context.
COLORREF CZynVisualManager2007::DrawRibbonCategoryTab(CDC* dc, CZynRibbonTab* tab, BOOL active)
{
    if (!IsSkinned())
        return Base::DrawRibbonCategoryTab(dc, tab, active);
    const CZynRibbonCategory* category = tab->GetCategory();
    const CZynRibbonBar* bar = category ? category->GetRibbonBar() : nullptr;
    const bool minimized = bar && bar->IsMinimized(), open = tab->IsDroppedDown();
    // On a minimized ribbon no page is visible, so the caller's `active` is replaced: a tab counts
    // as active only while its page is dropped down.
    if (minimized)
        active = open;
    // An open tab is drawn as active, never as hot. Focus lights a tab only while the ribbon is
    // minimized; otherwise highlighting alone does.
    const bool hot = !open && (tab->IsHighlighted() || (minimized && tab->IsFocused()));
    CRect rect = tab->GetRect();
    // The picture reaches one pixel below the tab's rectangle. The separator further down takes
    // that pixel off again.
    rect.bottom++;
    CZynSkin* context = GetContextSkin(category, ContextTab);
    // Separators appear when tabs lose their room.
    const int separator = bar && Skin(CategoryTabSeparator).HasImage() ? std::min(bar->GetTabsShrinkPercent(), 100) : 0;
    // Leaves the first column free. The separator itself goes into the last column of the tab.
    if (separator > 0)
        rect.left++;
    // The glow is centred on the tab's upper edge: with a height of 20 and a tab starting at 30 it
    // covers 20 to 40. It must be drawn before the tab, which then lies over its lower half.
    if (CZynSkin* glow = active && !minimized ? GetContextSkin(category, ContextTabGlow) : nullptr) {
        const int height = glow->GetSize().cy, top = rect.top - height / 2;
        glow->Draw(dc, CRect(rect.left, top, rect.right, top + height));
    }
    DrawTabSkin(dc, rect, context ? *context : Skin(CategoryTab), active, hot, tab->IsPressed());
    // The opacity grows with the loss of room: at 40 percent it is 40 * 255 / 100 = 102. The cap
    // of 100 set above gives 255 at most, so the value fits a BYTE.
    if (separator > 0)
        Skin(CategoryTabSeparator)
            .Fill(dc, CRect(rect.right - 1, rect.top, rect.right, rect.bottom - 1), 0, BYTE(separator * 255 / 100));
    // SetRibbonDefaults starts the active colour as None, and the contexts copy it. Unless the
    // style gives a colour for active tabs, they therefore show the hot one.
    const Texts& texts = context ? m_style.contextTab : m_style.ribbonTab;
    return active ? (texts.active == None ? texts.hot : texts.active) : hot ? texts.hot : texts.normal;
}

// The pictures are 0 at rest, 1 hot, 2 pressed, 3 active and 4 active and hot. A press counts only
// on a hot tab, and an active tab that is pressed falls back from 4 to 3.
void CZynVisualManager2007::DrawTabSkin(CDC* dc, CRect rect, CZynSkin& skin, BOOL active, BOOL hot, BOOL pressed)
{
    skin.Draw(dc, rect, active ? 3 + (hot && !pressed) : hot ? 1 + (pressed != 0) : 0);
}

void CZynVisualManager2007::DrawRibbonCategoryScroll(CDC* dc, CZynRibbonCategoryScroll* scroll)
{
    if (!IsSkinned()) {
        Base::DrawRibbonCategoryScroll(dc, scroll);
        return;
    }
    const int glyph = scroll->GetGlyph();
    // Upward scrolling shares the picture of the left button; other glyphs take that of the right
    // one.
    const bool left = glyph == CZynGlyphImages::LargeLeft || glyph == CZynGlyphImages::LargeUp;
    // The sum gives 0 at rest, 1 when highlighted and 2 when also pressed. A press without the
    // highlight stays 0.
    Skin(left ? CategoryPageLeft : CategoryPageRight)
        .DrawCached(dc, scroll->GetRect(), scroll->IsHighlighted() + (scroll->IsHighlighted() && scroll->IsPressed()));
    CZynGlyphImages::DrawCentered(dc, glyph, scroll->GetRect(), CZynGlyphImages::Base);
}

// --- Caption

void CZynVisualManager2007::DrawRibbonCaption(CDC* dc, CZynRibbonBar* bar, CRect rect)
{
    CFrameWnd* frame = bar->GetFrame();
    // The frame supplies both the active state and the title, so without one the base class has to
    // draw.
    if (!IsSkinned() || !frame) {
        Base::DrawRibbonCaption(dc, bar, rect);
        return;
    }
    const SavedDC saved(dc);
    const BOOL active = IsWindowActiveCached(frame);
    // On glass the ground is left alone and only the toolbar plate, icon and text are drawn over
    // it.
    if (!bar->IsOnGlass()) {
        // Of one picture with the frame's upper border.
        CRect caption;
        // The window's rectangle comes in screen coordinates and may begin outside the bar's
        // client area. Once converted, it makes the picture start at the window's outer corner and
        // run over its full width, while the bottom comes from the caption.
        frame->GetWindowRect(caption);
        bar->ScreenToClient(caption);
        caption.bottom = bar->GetCaptionRect().bottom;
        // The borders of a maximized window lie beyond the screen, so the picture's ends would be
        // cut off. Left and right therefore come from the caption itself.
        if (frame->IsZoomed())
            caption.left = bar->GetCaptionRect().left, caption.right = bar->GetCaptionRect().right;
        DrawCaptionBackground(dc, caption, active, FrameCaption);
    }
    CRect toolbar = bar->GetQuickAccessToolbar().GetRect();
    // Three conditions for the plate: the toolbar sits in the caption, it has a size, and the main
    // button is not of the tab style.
    if (bar->IsQuickAccessToolbarInCaption() && !toolbar.IsRectEmpty() && !bar->IsTabStyleMainButton()) {
        // The plate reaches past the toolbar, on the right by exactly the room that
        // GetQatExtraOffset reports. If the two differed, the plate's right end would not match
        // the reserved space.
        toolbar.InflateRect(Scale(12, bar), 1, GetQatExtraOffset(), 1);
        // Picture 0 is for an active window, 1 for an inactive one.
        Skin(bar->IsOnGlass() ? CaptionQatGlass : CaptionQat).Draw(dc, toolbar, !active);
    }
    bar->DrawFrameIcon(dc);
    rect.DeflateRect(Scale(4, bar), 0);
    DrawCaptionText(dc, rect, frame, active, m_style.captionCentered);
}

// The right side of the plate's picture, which does not stretch, needs room beyond the last
// button. DrawRibbonCaption widens the plate by the same number.
int CZynVisualManager2007::GetQatExtraOffset()
{
    return IsSkinned() && Skin(CaptionQat).HasImage() ? Skin(CaptionQat).GetSides().right : Base::GetQatExtraOffset();
}

// ReadVersionSection multiplies types below 10 by ten, so a style that says 1 is compared here as
// 10.
int CZynVisualManager2007::GetQatLeftOffset()
{
    return m_style.type == 10 ? 0 : 13;
}

// The array holds the active colour at 0 and the inactive one at 1, hence the negation.
COLORREF CZynVisualManager2007::GetRibbonCaptionTextColor(CZynRibbonBar* bar, BOOL active)
{
    return IsSkinned() ? m_style.captionText[!active] : Base::GetRibbonCaptionTextColor(bar, active);
}

void CZynVisualManager2007::DrawRibbonCaptionButton(CDC* dc, CZynRibbonCaptionButton* button)
{
    if (!IsSkinned()) {
        Base::DrawRibbonCaptionButton(dc, button);
        return;
    }
    const CZynRibbonBar* bar = button->GetOwnerRibbonBar();
    // A button without a ribbon bar has no frame to ask and is drawn as in an active window.
    const BOOL active = !bar || IsWindowActiveCached(bar->GetFrame());
    // DrawCaptionSysButton counts differently from the skins in this file: 1 is pressed and 2 is
    // hot. A press counts only while the button is hot.
    DrawCaptionSysButton(dc, button->GetRect(), button->GetID(),
                         !IsHot(button)        ? 0
                         : button->IsPressed() ? 1
                                               : 2,
                         FALSE, active, !button->IsDisabled());
}

void CZynVisualManager2007::DrawRibbonMinimizeButton(CDC* dc, CZynRibbonButton* button, CRect rect)
{
    const CZynRibbonBar* bar = button->GetOwnerRibbonBar();
    const auto* minimize = DYNAMIC_DOWNCAST(CZynRibbonMinimizeButton, button);
    if (!IsSkinned() || !bar || !minimize) {
        Base::DrawRibbonMinimizeButton(dc, button, rect);
        return;
    }
    // The glyph must stand out from what is behind it: the highlight when hot, the dock colour in
    // the tab row. On the page no ground colour is at hand, so it is estimated from the text
    // colour with its lightness turned round, dark text giving a light ground.
    const COLORREF ground = IsHot(button)              ? m_clrHighlight
                            : button->m_bTabRowElement ? m_clrDockDark
                                                       : Painter::InvertLightness(GetRibbonText(button)); // the page's
    // Disabled glyphs are gray on any ground; for the rest VariantOn chooses by the ground colour.
    const int variant = button->IsDisabled() ? int(CZynGlyphImages::Gray) : VariantOn(ground);
    CZynGlyphImages::DrawCentered(dc, minimize->GetGlyph(bar->IsMinimized()), rect, variant);
}

void CZynVisualManager2007::DrawRibbonMainButton(CDC* dc, CZynRibbonButton* button)
{
    if (!IsSkinned() || !Skin(MainButton).HasImage()) {
        Base::DrawRibbonMainButton(dc, button);
        return;
    }
    // 2 when down, 1 when hot, 0 at rest. The tests run in this order because a pressed button is
    // hot as well.
    const int state = IsDown(button) ? 2 : IsHot(button);
    const CZynRibbonBar* bar = button->GetOwnerRibbonBar();
    // A main button of the tab style fills its whole rectangle with the picture of a single
    // grouped button. The other style draws its own picture centred.
    if (bar && bar->IsTabStyleMainButton())
        Skin(GroupSingle).Draw(dc, button->GetRect(), state);
    else
        Skin(MainButton).DrawCentered(dc, button->GetRect(), state);
}

void CZynVisualManager2007::DrawRibbonMainButtonText(CDC* dc, CZynRibbonButton* button, CRect rect)
{
    const auto* main = DYNAMIC_DOWNCAST(CZynRibbonMainButton, button);
    if (!IsSkinned() || !main) {
        Base::DrawRibbonMainButtonText(dc, button, rect);
        return;
    }
    // The shortcut is put into the text before drawing, and the colour is passed along, so the
    // device context need not be prepared by the caller.
    CString text = main->GetTabText();
    button->ReplaceShortcutText(text);
    button->DrawElementText(dc, text, rect, DT_SINGLELINE | DT_CENTER | DT_VCENTER, GetMainButtonTextColor(button));
}

COLORREF CZynVisualManager2007::GetMainButtonTextColor(const CZynRibbonButton* button) const
{
    return button->IsDisabled() ? m_style.ribbonButton.disabled : m_style.ribbonButton.normal;
}

// --- Panels

COLORREF CZynVisualManager2007::DrawRibbonPanelBackground(CDC* dc, CZynRibbonPanel* panel, CRect rect)
{
    if (!IsSkinned())
        return Base::DrawRibbonPanelBackground(dc, panel, rect);
    // A gradient from the light to the dark toolbar colour, closed by a line in the last pixel
    // column, which is why the line stands at right - 1.
    FillDown(dc, rect, m_clrToolbarLight, m_clrToolbarDark);
    Line(dc, rect.right - 1, rect.top, rect.right - 1, rect.bottom, m_clrToolbarEdge);
    return GetRibbonPanelTextColor(panel);
}

COLORREF CZynVisualManager2007::GetRibbonPanelTextColor(CZynRibbonPanel* panel)
{
    return IsSkinned() ? m_style.ribbonButton.normal : Base::GetRibbonPanelTextColor(panel);
}

COLORREF CZynVisualManager2007::DrawRibbonPanel(CDC* dc, CZynRibbonPanel* panel, CRect rect, CRect caption)
{
    if (!IsSkinned())
        return Base::DrawRibbonPanel(dc, panel, rect, caption);
    // Nothing is painted for a collapsed panel; the caller gets just the text colour.
    if (panel->IsCollapsed())
        return m_style.ribbonButton.normal;
    if (panel->IsMainPanel()) {
        // The picture includes the popup's border, so the rectangle grows by the border size on
        // all four sides.
        rect.InflateRect(GetPopupMenuBorderSize(), GetPopupMenuBorderSize());
        Skin(MainPanel).Draw(dc, rect);
        return m_style.menuText.normal;
    }
    // A panel follows its context only if the style has a context back, as only then is it on a
    // coloured page. In menus it takes the common look. FillRibbonPanelCaption repeats this test,
    // and the two must agree or the caption's text would not suit the ground.
    const bool ofContext = GetContextSkin(panel->GetParentCategory(), ContextBack) && !panel->IsMenuMode();
    const int state = panel->IsHot();
    // Flat panels have one picture for panel and caption together, and they look for a context
    // picture of their own instead of using `ofContext`.
    if (IsRibbonPanelFlat()) {
        CZynSkin* context = panel->IsMenuMode() ? nullptr : GetContextSkin(panel->GetParentCategory(), ContextPanel);
        (context ? *context : Skin(PanelBack)).DrawCached(dc, rect, state);
        return context ? m_style.contextPanelText.normal : m_style.ribbonButton.normal;
    }
    CRect upper = rect;
    // With a caption the panel is painted in two pieces that meet at the caption's top: a panel
    // from 0 to 90 with a caption at 74 gets 0 to 74 and 74 to 90. Without one, the upper picture
    // takes the whole height.
    if (!caption.IsRectEmpty()) {
        upper.bottom = caption.top;
        Skin(ofContext ? ContextPanelBottom : PanelBackBottom)
            .DrawCached(dc, CRect(rect.left, caption.top, rect.right, rect.bottom), state);
    }
    Skin(ofContext ? ContextPanelTop : PanelBackTop).DrawCached(dc, upper, state);
    return ofContext ? m_style.contextPanelText.normal : m_style.ribbonButton.normal;
}

COLORREF CZynVisualManager2007::FillRibbonPanelCaption(CDC* dc, CZynRibbonPanel* panel, CRect rect)
{
    if (!IsSkinned())
        return Base::FillRibbonPanelCaption(dc, panel, rect);
    // The ground of the caption was painted by DrawRibbonPanel, so only the text colour is left to
    // choose here.
    const bool ofContext = GetContextSkin(panel->GetParentCategory(), ContextBack) && !panel->IsMenuMode();
    const Texts& texts = ofContext ? m_style.contextPanelCaption : m_style.panelCaption;
    return panel->IsHot() ? texts.hot : texts.normal;
}

void CZynVisualManager2007::DrawRibbonLaunchButton(CDC* dc, CZynRibbonLaunchButton* button, CZynRibbonPanel* panel)
{
    // The icon decides for both pictures: without it the base class draws the button, even if the
    // style has a back for it.
    if (!IsSkinned() || !Skin(PanelLaunchIcon).HasImage()) {
        Base::DrawRibbonLaunchButton(dc, button, panel);
        return;
    }
    // Disabled comes first, since a disabled button may still have the focus and would otherwise
    // count as hot.
    const int state = button->IsDisabled() ? 3 : IsDown(button) ? 2 : IsHot(button);
    Skin(PanelLaunchButton).Draw(dc, button->GetRect(), state);
    Skin(PanelLaunchIcon).DrawCentered(dc, button->GetRect(), state);
}

void CZynVisualManager2007::DrawRibbonDefaultPanelButton(CDC* dc, CZynRibbonDefaultPanelButton* button)
{
    if (!IsSkinned()) {
        Base::DrawRibbonDefaultPanelButton(dc, button);
        return;
    }
    const int state = IsDown(button) ? 2 : IsHot(button);
    // Three cases follow: a copy on the quick access toolbar with a picture of its own, a copy
    // without one or a button in a menu, and a collapsed panel on the page, which alone may take a
    // context picture.
    if (button->IsQATCopy() && Skin(ButtonDefaultQat).HasImage()) {
        Skin(ButtonDefaultQat).Draw(dc, button->GetRect(), state);
    } else if (button->IsQATCopy() || button->IsMenuMode()) {
        // The colour returned is not used, because the text colour is set for all three cases
        // below.
        FillRibbonButton(dc, button);
        if (CZynSkin& mark = Skin(ButtonDefaultQatIcon); button->IsQATCopy() && mark.HasImage()) {
            CRect rect = button->GetRect();
            // The mark stands on the button's lower edge and takes at most half its height: a mark
            // of 12 on a button of 22 is drawn 11 high.
            rect.top = rect.bottom - std::min<int>(mark.GetSize().cy, rect.Height() / 2);
            mark.Draw(dc, rect);
        }
    } else {
        CZynSkin* context = GetContextSkin(button->m_pParentCategory, ContextButton);
        (context ? *context : Skin(ButtonDefault)).DrawCached(dc, button->GetRect(), state);
    }
    // The content is drawn with the colour set in the device context. The former one is put back
    // afterwards, so the caller's drawing is not affected.
    const COLORREF before = dc->SetTextColor(GetRibbonText(button));
    DrawRibbonDefaultPanelButtonContent(dc, button);
    dc->SetTextColor(before);
}

void CZynVisualManager2007::DrawRibbonDefaultPanelButtonImage(CDC* dc, CZynRibbonDefaultPanelButton* button, CRect rect)
{
    if (!IsSkinned() || !Skin(ButtonDefaultIcon).HasImage()) {
        Base::DrawRibbonDefaultPanelButtonImage(dc, button, rect);
        return;
    }
    Skin(ButtonDefaultIcon).Draw(dc, rect);
    // Keeps a strip free at the bottom of the icon, so the large image is centred in the part
    // above it and not in the whole.
    rect.bottom -= Scale(8);
    const CSize size = button->GetImageSize(TRUE);
    const CPoint place(rect.left + (rect.Width() - size.cx) / 2, rect.top + (rect.Height() - size.cy) / 2);
    button->DrawImage(dc, TRUE, CRect(place, size));
}

COLORREF CZynVisualManager2007::DrawRibbonButtonsGroup(CDC* dc, CZynBaseRibbonElement* group, CRect rect)
{
    const CZynRibbonBar* bar = group->GetOwnerRibbonBar();
    if (!IsSkinned())
        return Base::DrawRibbonButtonsGroup(dc, group, rect);
    // Only the quick access toolbar outside the caption gets a plate here. Inside the caption
    // DrawRibbonCaption has painted one, and other groups leave the drawing to their buttons.
    if (DYNAMIC_DOWNCAST(CZynRibbonQuickAccessToolbar, group) && bar && !bar->IsQuickAccessToolbarInCaption())
        Skin(PanelQat).Draw(dc, rect);
    return None;
}

// --- Buttons

COLORREF CZynVisualManager2007::FillRibbonButton(CDC* dc, CZynRibbonButton* button)
{
    if (!IsSkinned())
        return Base::FillRibbonButton(dc, button);
    const CRect rect = button->GetRect();
    if (IsOfClass(button, "CZynRibbonEdit")) {
        // The null edit is fine on this path, as the skinned branch of GetRibbonEditBackColor does
        // not touch it. The border follows separately in DrawRibbonButtonBorder.
        Fill(dc, rect, GetRibbonEditBackColor(nullptr, IsHot(button), button->IsFocused(), button->IsDisabled()));
        return None;
    }
    const Looks looks = GetLooks(button);
    // A row of a menu gets one picture over its full width, even if it is split. Scroll buttons of
    // galleries stand in menus, too, but are drawn like ordinary buttons.
    if (button->IsMenuMode() && !button->IsGalleryScrollButton()) {
        if (looks.command != Rest || looks.menu != Rest)
            Skin(button->IsDisabled() ? MenuButtonDisabled : MenuButton).Draw(dc, rect);
        return GetRibbonText(button);
    }
    // The pane's picture has two states: 0 for hot and 1 for the other lit looks, such as pressed
    // or checked.
    if (button->m_bOnStatusBar) {
        if (looks.command != Rest)
            Skin(StatusPaneButton).Draw(dc, rect, looks.command != Hot);
        return looks.command == Rest ? GetRibbonText(button) : m_style.toolbarText.hot;
    }
    const int location = button->m_nLocationInGroup;
    // Copies on the quick access toolbar and elements of the tab row are drawn singly, whatever
    // place in a group they report.
    const bool inGroup =
        location != CZynBaseRibbonElement::NotInGroup && !button->IsQATCopy() && !button->m_bTabRowElement;
    if (inGroup) {
        // Called for the Rest look as well, because grouped buttons have a picture for it; single
        // ones show nothing at rest.
        FillGroupedButton(dc, button, looks.command, looks.menu);
    } else if (IsSplit(button)) {
        // Their pictures begin with that of the hot part.
        const skin::Skin command = button->m_bMenuBelow ? ButtonMenuVert : ButtonMenuHorz;
        // Hot is picture 0, Pressed 1, Checked 2, CheckedHot 3 and Beside 5. Rest and
        // CheckedDisabled draw nothing for split buttons.
        const auto draw = [&](skin::Skin skin, const CRect& part, Look look) {
            if (look != Rest && look != CheckedDisabled)
                Skin(skin).Draw(dc, part, look == Beside ? 5 : look - 1);
        };
        // A menu part at rest next to a lit or checked command part becomes Beside. Without this a
        // checked split button, {Checked, Rest}, would show only half of itself.
        const Look menu = looks.menu == Rest && looks.command != Rest ? Beside : looks.menu;
        draw(command, button->m_rectCommand, looks.command);
        // The skin of the menu part must follow that of the command part in the enumeration, for
        // both the horizontal and the vertical pair.
        draw(command + 1, button->m_rectMenu, menu);
    } else if (looks.command != Rest) {
        const int height = Skin(ButtonSmall).GetSize().cy;
        // Large means more than one and a half times the small picture's height. If that is 22, a
        // button of 33 still takes the small picture (66 > 66 fails) and one of 34 the large.
        const bool large = 2 * rect.Height() > 3 * height && Skin(ButtonLarge).HasImage();
        // Here CheckedDisabled does have a picture, number 4, unlike in the split case above.
        Skin(large ? ButtonLarge : ButtonSmall).Draw(dc, rect, looks.command - 1);
    }
    // A disabled button may have a lit look through its focus, but its text must still be the
    // disabled one.
    if (button->IsDisabled())
        return GetRibbonText(button);
    return looks.command == Rest && looks.menu == Rest ? GetRibbonText(button) : m_style.ribbonButton.hot;
}

// `command` and `menu` are values of Look and serve directly as picture numbers, so changing the
// order of that enumeration changes what is drawn here.
void CZynVisualManager2007::FillGroupedButton(CDC* dc, CZynRibbonButton* button, int command, int menu)
{
    using Element = CZynBaseRibbonElement;
    const int location = button->m_nLocationInGroup;
    if (IsSplit(button)) {
        const int place = location == Element::FirstInGroup || location == Element::OnlyInGroup ? 0
                          : location == Element::InsideGroup                                    ? 1
                                                                                                : 2;
        // The six split pictures are pairs of command and menu part for the first, middle and last
        // place. A button alone in its group needs both outer edges, so it joins the command part
        // of the first (GroupMenu + 0) with the menu part of the last (GroupMenu + 5).
        const int end = location == Element::OnlyInGroup ? 2 : place;
        Skin(GroupMenu + 2 * place).Draw(dc, button->m_rectCommand, command);
        Skin(GroupMenu + (2 * end + 1)).Draw(dc, button->m_rectMenu, menu);
        return;
    }
    const skin::Skin skin = location == Element::OnlyInGroup    ? GroupSingle
                            : location == Element::FirstInGroup ? GroupFirst
                            : location == Element::LastInGroup  ? GroupLast
                                                                : GroupMiddle;
    Skin(skin).Draw(dc, button->GetRect(), command);
}

// Only edits get a box. Its inside stays unfilled, since FillRibbonButton has laid the ground
// already. Disabled outranks dropped down, and that outranks hot.
void CZynVisualManager2007::DrawRibbonButtonBorder(CDC* dc, CZynRibbonButton* button)
{
    if (!IsSkinned())
        Base::DrawRibbonButtonBorder(dc, button);
    else if (button->IsEditing() || IsOfClass(button, "CZynRibbonEdit")) // all others are drawn with their borders
        Box(dc, button->GetRect(), None,
            button->IsDisabled()      ? m_style.ribbonEdit.disabled
            : button->IsDroppedDown() ? m_style.ribbonEdit.pressed
            : IsHot(button)           ? m_style.ribbonEdit.hot
                                      : m_style.ribbonEdit.normal);
}

void CZynVisualManager2007::DrawRibbonButtonCheckFrame(CDC* dc, CRect rect)
{
    if (IsSkinned())
        Skin(MenuItemBack).Draw(dc, rect);
    else
        Base::DrawRibbonButtonCheckFrame(dc, rect);
}

COLORREF CZynVisualManager2007::FillRecentFileButton(CDC* dc, CZynRibbonButton* button, BOOL& lightGlyph)
{
    if (!IsSkinned())
        return Base::FillRecentFileButton(dc, button, lightGlyph);
    // The caller's flag is set before the hot test, so it has a value on each skinned path.
    lightGlyph = FALSE;
    // The first picture of ButtonSmall is the hot one, so no state is passed. At rest the panel's
    // ground stays visible.
    if (IsHot(button))
        Skin(ButtonSmall).Draw(dc, button->GetRect());
    return None;
}

void CZynVisualManager2007::DrawRecentFileButtonBorder(CDC* dc, CZynRibbonButton* button)
{
    if (!IsSkinned())
        Base::DrawRecentFileButtonBorder(dc, button);
}

// Disabled beats focus and focus beats hot, so an edit being typed in keeps its colour as the
// mouse passes over. `edit` may be null while a style is loaded.
COLORREF CZynVisualManager2007::GetRibbonEditBackColor(CZynRibbonEditCtrl* edit, BOOL hot, BOOL focused, BOOL disabled)
{
    if (!IsSkinned())
        return Base::GetRibbonEditBackColor(edit, hot, focused, disabled);
    return disabled  ? m_style.ribbonEditDisabled
           : focused ? m_style.ribbonEditPressed
           : hot     ? m_style.ribbonEditHot
                     : m_style.ribbonEditBack;
}

COLORREF CZynVisualManager2007::FillRibbonMainPanelButton(CDC* dc, CZynRibbonButton* button)
{
    if (!IsSkinned())
        return Base::FillRibbonMainPanelButton(dc, button);
    // Two pictures, at rest and hot. A disabled button differs only by the colour of its text.
    Skin(MainPanelButton).Draw(dc, button->GetRect(), IsHot(button));
    return button->IsDisabled() ? m_style.menuText.disabled : m_style.menuText.normal;
}

void CZynVisualManager2007::DrawRibbonMainPanelButtonBorder(CDC* dc, CZynRibbonButton* button)
{
    if (!IsSkinned())
        Base::DrawRibbonMainPanelButtonBorder(dc, button);
}

void CZynVisualManager2007::DrawRibbonComboDropButton(CDC* dc, CZynBaseRibbonElement* element, CRect rect,
                                                      BOOL disabled, BOOL dropped, BOOL hot)
{
    // Edits in toolbars and in the ribbon share this drawing. EditButton and ribbonEditButton,
    // both filled by ReadRibbonEdit, give the ribbon its own look.
    if (IsSkinned())
        DrawDropButtonFace(dc, rect, EditButton, m_style.ribbonEditButton, disabled, dropped, hot);
    else
        Base::DrawRibbonComboDropButton(dc, element, rect, disabled, dropped, hot);
}

void CZynVisualManager2007::DrawRibbonPaletteIcon(CDC* dc, CZynRibbonPaletteIcon* icon)
{
    if (!IsSkinned()) {
        Base::DrawRibbonPaletteIcon(dc, icon);
        return;
    }
    // The palette's three buttons lie on top of each other, so each has its own picture: row up at
    // the top, the menu button at the bottom, and the remaining one between them.
    const skin::Skin skin = icon->IsRowUpIcon() ? PaletteTop : icon->IsMoreIcon() ? PaletteBottom : PaletteMiddle;
    Skin(skin).Draw(dc, icon->GetRect(), icon->IsDisabled() ? 3 : IsDown(icon) ? 2 : IsHot(icon));
}

void CZynVisualManager2007::DrawRibbonPaletteFrame(CDC* dc, CZynRibbonPaletteButton* palette, CRect rect)
{
    if (IsSkinned())
        Box(dc, rect, m_style.ribbonEditBack, m_style.ribbonEdit.normal);
    else
        Base::DrawRibbonPaletteFrame(dc, palette, rect);
}

// With a skin no room is set aside for a border, as DrawRibbonPaletteFrame boxes the very
// rectangle it is given.
CSize CZynVisualManager2007::GetRibbonPaletteBorderSize(CZynRibbonPaletteButton* palette)
{
    return IsSkinned() ? CSize(0, 0) : Base::GetRibbonPaletteBorderSize(palette);
}

void CZynVisualManager2007::DrawRibbonSeparator(CDC* dc, CRect rect, BOOL horizontal)
{
    using enum CZynImageStrip::Align;
    if (!IsSkinned())
        Base::DrawRibbonSeparator(dc, rect, horizontal);
    else if (horizontal)
        DrawSeparatorLinesDefault(dc, rect, TRUE);
    else
        Skin(PanelSeparator).DrawAligned(dc, rect, AlignCenter, AlignStretch);
}

// --- Application menu and other popups

void CZynVisualManager2007::DrawRibbonMainPanelFrame(CDC* dc, CZynRibbonPanel* panel, CRect rect)
{
    if (IsSkinned() && Skin(MainPanelBorder).HasImage())
        Skin(MainPanelBorder).DrawFrame(dc, rect);
    else
        Base::DrawRibbonMainPanelFrame(dc, panel, rect);
}

void CZynVisualManager2007::FillRibbonMainPanel(CDC* dc, CZynRibbonPanel* panel, CRect rect)
{
    if (IsSkinned())
        dc->FillRect(rect, &m_brMenuBack);
    else
        Base::FillRibbonMainPanel(dc, panel, rect);
}

void CZynVisualManager2007::FillRibbonMainPanelBottom(CDC* dc, CZynRibbonPanel* panel, CRect rect)
{
    if (!IsSkinned()) {
        Base::FillRibbonMainPanelBottom(dc, panel, rect);
        return;
    }
    Fill(dc, rect, m_style.mainPanelBack);
    // The separator takes the first two pixel columns and is drawn after the fill, which would
    // cover it otherwise.
    DrawSeparatorLinesDefault(dc, CRect(rect.left, rect.top, rect.left + 2, rect.bottom), FALSE);
}

void CZynVisualManager2007::FillRibbonPanelMenuBar(CDC* dc, CRect rect)
{
    if (IsSkinned())
        dc->FillRect(rect, &m_brMenuBack);
    else
        Base::FillRibbonPanelMenuBar(dc, rect);
}

// --- Contexts and the status bar

COLORREF CZynVisualManager2007::DrawRibbonContextCaption(CDC* dc, CZynRibbonContextCaption* caption)
{
    if (!IsSkinned())
        return Base::DrawRibbonContextCaption(dc, caption);
    // Colour 0 and anything below it take the eighth record, at index 7; colour 3 takes index 2
    // and colours above 7 are held at 7. GetContextSkin differs here: it gives no picture at all
    // for colour 0.
    const int color = std::clamp(caption->m_nContextColor, 0, 7), record = color ? color - 1 : 7;
    CZynSkin& skin = Skin(Context + (7 * record + ContextCaption));
    // Without a picture, both the gradient and the returned text colour come from the system's bar
    // colours, so they suit each other.
    if (!skin.HasImage()) {
        FillDown(dc, caption->GetRect(), SystemInfo().m_clrBarFace, SystemInfo().m_clrBarShadow);
        return SystemInfo().m_clrBarText;
    }
    skin.Draw(dc, caption->GetRect());

    // Lines beside the first and the last of the context's tabs, too.
    CZynRibbonElementArray tabs;
    caption->CollectTabs(tabs);
    CZynSkin& ownRule = Skin(Context + (7 * record + ContextRule));
    // The line of the context's own colour wins; the separator common to all contexts stands in
    // for it.
    CZynSkin& rule = ownRule.HasImage() ? ownRule : Skin(ContextSeparator);
    if (caption->m_nLastTabRight > 0 && tabs.GetSize() > 0 && rule.HasImage()) {
        // Both lines take their height from the first tab, so the array must not be empty, which
        // the test above ensures. Each is centred on its edge: at 100 with a width of 3 it covers
        // 99 to 102.
        const CRect& tab = tabs[0]->GetRect();
        const int width = rule.GetSize().cx;
        for (const int x : {int(caption->GetRect().left), caption->m_nLastTabRight})
            rule.Draw(dc, CRect(x - width / 2, tab.top, x - width / 2 + width, tab.bottom));
    }
    return m_style.contextCaption;
}

COLORREF CZynVisualManager2007::DrawRibbonStatusBarPane(CDC* dc, CZynRibbonStatusBar* bar,
                                                        CZynRibbonStatusBarPane* pane)
{
    return IsSkinned() ? FillRibbonButton(dc, pane) : Base::DrawRibbonStatusBarPane(dc, bar, pane);
}

COLORREF CZynVisualManager2007::GetRibbonLabelTextColor(CZynBaseRibbonElement* element)
{
    return IsSkinned() && element ? GetRibbonText(element) : Base::GetRibbonLabelTextColor(element);
}

COLORREF CZynVisualManager2007::GetRibbonHyperlinkColor(CZynBaseRibbonElement* element)
{
    if (!IsSkinned() || !element || element->IsDisabled())
        return Base::GetRibbonHyperlinkColor(element);
    const bool hot = element->IsHighlighted();
    // The two status bar colours are used as a pair. If either is missing, both states fall back
    // to the common link colours, so a link does not change its family of colours when hot.
    if (element->m_bOnStatusBar && m_style.statusLink != None && m_style.statusLinkHot != None)
        return hot ? m_style.statusLinkHot : m_style.statusLink;
    return hot ? m_style.linkHot : m_style.link;
}

void CZynVisualManager2007::DrawRibbonSliderChannel(CDC* dc, CZynRibbonSlider* slider, CRect rect)
{
    // A slider with a channel colour of its own is left to the base class, since the style's
    // colours would override it.
    if (!IsSkinned() || (slider && slider->GetChannelColor() != None))
        Base::DrawRibbonSliderChannel(dc, slider, rect);
    else
        DrawSeparatorLines(dc, rect, m_clrToolbarEdge, m_style.menuSeparator[1], rect.Width() > rect.Height());
}

void CZynVisualManager2007::DrawRibbonProgressBar(CDC* dc, CZynRibbonProgressBar* progress, CRect rect, CRect filled,
                                                  BOOL infinite)
{
    // DrawThemedProgressBar reports whether it has drawn. If not, the base class draws the bar, so
    // something appears in either case.
    if (!IsSkinned() || !DrawThemedProgressBar(dc, rect, filled, infinite, progress->IsVertical(), progress->GetPos(),
                                               progress->GetMin(), progress->GetMax()))
        Base::DrawRibbonProgressBar(dc, progress, rect, filled, infinite);
}

void CZynVisualManager2007::DrawSliderThumb(CDC* dc, CZynRibbonSlider* slider, CRect rect, BOOL hot, BOOL pressed,
                                            BOOL disabled)
{
    // ReadRibbonSlider stores the thumbs in a fixed order in which THUMB is 0 and THUMB_R is 3,
    // hence the step for vertical sliders. A null slider counts as horizontal.
    const skin::Skin thumb = RibbonSliderThumb + (slider && slider->IsVertical() ? 3 : 0);
    // Comparing `hot` with 0 makes a picture number of 0 or 1 out of any BOOL.
    if (IsSkinned() && Skin(thumb).HasImage())
        Skin(thumb).DrawCentered(dc, rect, disabled ? 3 : pressed ? 2 : hot != 0);
    else
        Base::DrawSliderThumb(dc, slider, rect, hot, pressed, disabled);
}

void CZynVisualManager2007::DrawRibbonSliderZoomButton(CDC* dc, CZynRibbonSlider* slider, CRect rect, BOOL zoomIn,
                                                       BOOL hot, BOOL pressed, BOOL disabled)
{
    if (IsSkinned())
        Skin(zoomIn ? SliderPlus : SliderMinus).DrawCentered(dc, rect, disabled ? 3 : pressed ? 2 : hot != 0);
    else
        Base::DrawRibbonSliderZoomButton(dc, slider, rect, zoomIn, hot, pressed, disabled);
}

// --- Key tips and marks

void CZynVisualManager2007::DrawRibbonKeyTip(CDC* dc, CZynBaseRibbonElement* element, CRect rect, const CString& text)
{
    if (!IsSkinned() || !Skin(KeyTip).HasImage()) {
        Base::DrawRibbonKeyTip(dc, element, rect, text);
        return;
    }
    Skin(KeyTip).Draw(dc, rect);
    CString keys = text;
    keys.MakeUpper();
    // The colour is set for this text alone and put back afterwards. The keys are drawn in upper
    // case from a copy, so the caller's string stays as it is.
    const COLORREF before = dc->SetTextColor(element->IsDisabled() ? m_style.keyTipDisabled : m_style.keyTipText);
    dc->DrawText(keys, rect, DT_SINGLELINE | DT_VCENTER | DT_CENTER);
    dc->SetTextColor(before);
}

void CZynVisualManager2007::DrawRibbonCheckMark(CDC* dc, CRect rect, int state)
{
    // MenuCheck is drawn without a state, so it cannot show state 2, which goes to the base class.
    if (IsSkinned() && state != 2 && Skin(MenuCheck).HasImage())
        Skin(MenuCheck).DrawCentered(dc, rect);
    else
        Base::DrawRibbonCheckMark(dc, rect, state);
}

void CZynVisualManager2007::DrawRibbonRadioMark(CDC* dc, CRect rect)
{
    if (IsSkinned() && Skin(MenuRadio).HasImage())
        Skin(MenuRadio).DrawCentered(dc, rect);
    else
        Base::DrawRibbonRadioMark(dc, rect);
}

COLORREF CZynVisualManager2007::GetRibbonDisabledTextColor(BOOL disabled)
{
    if (!IsSkinned())
        return Base::GetRibbonDisabledTextColor(disabled);
    return disabled ? m_style.ribbonTab.disabled : m_style.ribbonTab.normal;
}

COLORREF CZynVisualManager2007::GetRibbonDisabledColor(BOOL flag)
{
    if (!IsSkinned())
        return Base::GetRibbonDisabledColor(flag);
    return flag ? m_style.ribbonButton.disabled : m_style.ribbonButton.normal;
}

// --- Images on dark frames

BOOL CZynVisualManager2007::NeedsLightImage(const CZynBaseRibbonElement* element, COLORREF ground) const
{
    // A hot, checked or open element lies on a filled picture, so the dark frame behind it no
    // longer matters. A disabled element does not count as filled.
    const bool filled =
        element && !element->IsDisabled() && (IsHot(element) || element->IsChecked() || element->IsDroppedDown());
    return !filled && Painter::IsDarkColor(ground);
}

BOOL CZynVisualManager2007::UseLightImagesInPanelMenu(CZynBaseRibbonElement* element)
{
    if (!IsSkinned())
        return Base::UseLightImagesInPanelMenu(element);
    // Without an element the question is about the frame itself. An element off the frame has
    // another ground and keeps its usual image.
    return (!element || IsOnFrame(element)) && NeedsLightImage(element, m_clrDockDark);
}

BOOL CZynVisualManager2007::UseLightImagesInTabRow(CZynBaseRibbonElement* element)
{
    return IsSkinned() ? NeedsLightImage(element, m_clrDockDark) : Base::UseLightImagesInTabRow(element);
}

BOOL CZynVisualManager2007::UseLightImagesOnRibbonButton(CZynBaseRibbonElement* element)
{
    return IsSkinned() ? NeedsLightImage(element, m_clrDockDark) : Base::UseLightImagesOnRibbonButton(element);
}

// White text, for example, becomes black with its lightness turned round. That is a dark ground,
// so the images are the light ones.
BOOL CZynVisualManager2007::UseLightImagesInRibbonStatusBar(CZynBaseRibbonElement* element)
{
    // Light texts stand on a dark ground.
    return IsSkinned() ? NeedsLightImage(element, Painter::InvertLightness(m_style.statusText.normal))
                       : Base::UseLightImagesInRibbonStatusBar(element);
}
