// The classic look of the ribbon: elements and panels.

#include "ribbon/ZynRibbonPanel.h"
#include "ribbon/ZynRibbonSlider.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManager.h"

using namespace theme;

namespace
{

// Paints the ribbon's elements and panels in plain system colours, read from SystemInfo() at the
// time of each call, so a change of colours needs no update here. Several fill methods also return
// the colour to write in, or None where they have no colour to impose. A button is built up in
// layers: FillRibbonButton lays the ground, image, glyph or text follows, and
// DrawRibbonButtonBorder puts the edge on top. High contrast mostly has a branch of its own,
// because a solid highlight there needs a text colour that goes with it.
BOOL IsHot(const CZynBaseRibbonElement* element)
{
    // An element that has the focus or an open menu looks the same as one under the mouse.
    return element->IsHighlighted() || element->IsFocused() || element->IsDroppedDown();
}

// Tells whether a button looks pushed in. FillRibbonButton asks this only once the button is known
// to be enabled and hot; a checked button that is not hot is dealt with earlier there.
BOOL IsDown(const CZynBaseRibbonElement* element)
{
    return element->IsPressed() || element->IsDroppedDown() || element->IsChecked();
}

}

// Picks the recolouring of an image that stands on the highlight; 0 is the answer wherever no
// highlight applies. With m_bHighContrast set, a dark highlight gives 0 and a light one 2. Where
// IsHighContrast() holds without that flag, a dark highlight gives 1 and a light one 0.
int CZynVisualManager::GetRibbonImageEffect(CZynBaseRibbonElement* element)
{
    // The null test has to stay ahead of the calls on element, as the chain stops at the first
    // condition that holds.
    if (!IsHighContrast() || !element || element->IsDisabled() || element->IsMainPanelElement() ||
        !(element->IsChecked() || element->IsHighlighted()))
        return 0;
    const BOOL dark = CZynGdiPainter::IsDarkColor(SystemInfo().m_clrHilite);
    return SystemInfo().m_bHighContrast ? (dark ? 0 : 2) : (dark ? 1 : 0);
}

// --- Panels

COLORREF CZynVisualManager::DrawRibbonPanelBackground(CDC* dc, CZynRibbonPanel* panel, CRect rect)
{
    dc->FillRect(rect, &SystemInfo().m_brBarFace);
    return GetRibbonPanelTextColor(panel);
}

// The panel is ignored, and UseLightImagesInBackstage calls this without naming one. Code that
// starts to read the panel must cope with what that call passes.
COLORREF CZynVisualManager::GetRibbonPanelTextColor(CZynRibbonPanel*)
{
    return SystemInfo().m_clrBarText;
}

// Returns the colour for the text on the panel. A collapsed panel is painted as its default
// button; an open one gets no fill here, only a frame while it is hot.
COLORREF CZynVisualManager::DrawRibbonPanel(CDC* dc, CZynRibbonPanel* panel, CRect rect, CRect)
{
    CZynSystemInfo& info = SystemInfo();
    if (panel->IsCollapsed()) {
        // With its menu open in high contrast, the collapsed panel is filled with the highlight,
        // so the matching text colour must be returned along with it.
        if (IsHighContrast() && panel->GetDefaultButton().IsDroppedDown()) {
            dc->FillRect(rect, &info.m_brHilite);
            return info.m_clrTextHilite;
        }
        // The ground covers the default button's rectangle, not the one passed in, and the text
        // colour comes from the same call.
        return DrawRibbonPanelBackground(dc, panel, panel->GetDefaultButton().GetRect());
    }
    if (panel->IsHot() && !IsHighContrast()) {
        // Two nested frames, the light one outside and the dark one a pixel further in, make a
        // raised edge. Only the local copy of rect shrinks, so the caller's rectangle stays as it
        // was.
        Frame(dc, rect, info.m_clrBarHilite);
        rect.DeflateRect(1, 1);
        Frame(dc, rect, info.m_clrBarShadow);
    }
    return info.m_clrBarText;
}

void CZynVisualManager::DrawRibbonPanelCaption(CDC* dc, CZynRibbonPanel* panel, CRect rect)
{
    // High contrast has no caption band, so the name is written in the bar's text colour.
    // Otherwise FillRibbonPanelCaption paints the band and returns the colour that is readable on
    // it, which is why this must come before the text is drawn.
    const COLORREF color = IsHighContrast() ? SystemInfo().m_clrBarText : FillRibbonPanelCaption(dc, panel, rect);
    const COLORREF before = dc->SetTextColor(color);
    CString name = panel->GetDisplayName();
    // An empty rectangle means there is no launch button to avoid. Otherwise the name is centred
    // in what is left: in a caption from 0 to 100 with the button starting at 86, the text runs
    // from 1 to 85 after the deflating below.
    if (const CRect& launch = panel->GetLaunchButton().GetRect(); !launch.IsRectEmpty())
        rect.right = launch.left;
    rect.DeflateRect(1, 1);
    // DT_NOPREFIX keeps an ampersand in the panel's name visible instead of turning it into an
    // underline.
    dc->DrawText(name, rect, DT_SINGLELINE | DT_CENTER | DT_VCENTER | DT_END_ELLIPSIS | DT_NOPREFIX);
    dc->SetTextColor(before);
}

// The brush and the returned text colour hang on the same IsHot() test. Change both together, or
// text for the active caption ends up on the inactive one.
COLORREF CZynVisualManager::FillRibbonPanelCaption(CDC* dc, CZynRibbonPanel* panel, CRect rect)
{
    CZynSystemInfo& info = SystemInfo();
    dc->FillRect(rect, panel->IsHot() ? &info.m_brActiveCaption : &info.m_brInactiveCaption);
    return panel->IsHot() ? info.m_clrCaptionText : info.m_clrInactiveCaptionText;
}

void CZynVisualManager::DrawRibbonLaunchButton(CDC* dc, CZynRibbonLaunchButton* button, CZynRibbonPanel* panel)
{
    const CZynSystemInfo& info = SystemInfo();
    FillRibbonButton(dc, button);
    // This colour is not painted; it only tells VariantOn which glyph to take. The first match
    // wins, and the panel may be null, in which case a button that is not hot counts as standing
    // on the inactive caption.
    const COLORREF back = IsHighContrast()          ? info.m_clrBarFace
                          : IsHot(button)           ? info.m_clrBarFace
                          : panel && panel->IsHot() ? info.m_clrActiveCaption
                                                    : info.m_clrInactiveCaption;
    CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::Launch, button->GetRect(),
                                  button->IsDisabled() ? CZynGlyphImages::Gray : VariantOn(back));
    DrawRibbonButtonBorder(dc, button);
}

void CZynVisualManager::DrawRibbonDefaultPanelButton(CDC* dc, CZynRibbonDefaultPanelButton* button)
{
    // DrawRibbonDefaultPanelButtonContent repeats this test to choose its text colour. If only one
    // of the two changes, highlight text can land on a ground without the highlight.
    if (IsLowColor() && IsHot(button))
        dc->FillRect(button->GetRect(), &SystemInfo().m_brHilite);
    else
        FillRibbonButton(dc, button);
    DrawRibbonDefaultPanelButtonContent(dc, button);
    DrawRibbonButtonBorder(dc, button);
}

// Draws the image plate near the top and the large text after it. The ground must be there
// already, and the border comes later from the caller.
void CZynVisualManager::DrawRibbonDefaultPanelButtonContent(CDC* dc, CZynRibbonDefaultPanelButton* button)
{
    CRect image = button->GetRect();
    const int size = Scale(32);
    // Centres the plate across the button: with a button 60 wide and a scaled size of 32, the
    // plate starts (60 - 32) / 2 = 14 pixels in. Its distance from the top is fixed.
    image.left += (image.Width() - size) / 2;
    image.top += Scale(4);
    DrawRibbonDefaultPanelButtonImage(dc, button, CRect(image.TopLeft(), CSize(size, size)));
    const BOOL marked = IsLowColor() && IsHot(button);
    // Only the solid highlight needs a text colour of its own; in other cases None is passed.
    button->DrawLargeText(dc, marked ? SystemInfo().m_clrTextHilite : None);
}

void CZynVisualManager::DrawRibbonDefaultPanelButtonImage(CDC* dc, CZynRibbonDefaultPanelButton* button, CRect rect)
{
    // The plate is a pixel smaller on each side than the square handed in, so a square of 32
    // leaves 30.
    rect.DeflateRect(1, 1);
    dc->FillRect(rect, &SystemInfo().m_brBarFace);
    Frame(dc, rect, SystemInfo().m_clrBarShadow);
    const CSize size = button->GetImageSize(TRUE);
    // Centres the image both ways. On a plate of 30, an image of 16 is set in by 7; one of 34 gets
    // an offset of -2 and sticks out evenly on both sides, as nothing here scales it down.
    const CPoint place(rect.left + (rect.Width() - size.cx) / 2, rect.top + (rect.Height() - size.cy) / 2);
    button->DrawImage(dc, TRUE, CRect(place, size));
}

// --- Buttons

COLORREF CZynVisualManager::FillRibbonButton(CDC* dc, CZynRibbonButton* button)
{
    // Paints the ground of a button and returns its text colour. The cases go from the special to
    // the general: edits, then disabled buttons and those that are not hot, then hot ones in high
    // contrast, then other hot ones.
    CZynSystemInfo& info = SystemInfo();
    const CRect& rect = button->GetRect();
    // An edit gets a complete box with its frame, and the button states below do not apply to it.
    // There is no edit control at hand, so null is passed for it.
    if (IsOfClass(button, "CZynRibbonEdit")) {
        const BOOL hot = button->IsHighlighted() || button->IsDroppedDown();
        Box(dc, rect, GetRibbonEditBackColor(nullptr, hot, button->IsFocused(), button->IsDisabled()),
            info.m_clrBarShadow);
        return None;
    }
    // In a menu a checked button is not filled as pushed in, unless it asks to keep that look
    // there.
    const BOOL menuMode = button->IsMenuMode() && !button->KeepsCheckedLookInMenu();
    // Disabled buttons leave here even when hot, so the code after this block deals with enabled,
    // hot buttons only.
    if (button->IsDisabled() || !IsHot(button)) {
        // A checked button stays marked while the mouse is elsewhere: by the highlight in high
        // contrast, otherwise by a light fill with a sunken edge.
        if (button->IsChecked() && !button->IsDisabled() && !menuMode) {
            if (IsHighContrast()) {
                dc->FillRect(rect, &info.m_brHilite);
                return info.m_clrTextHilite;
            }
            dc->FillRect(rect, &info.m_brLight);
            Frame(dc, rect, info.m_clrBarShadow, info.m_clrBarHilite);
            return None;
        }
        return button->IsDisabled() ? info.m_clrGrayText : info.m_clrBarText;
    }
    if (IsHighContrast()) {
        dc->FillRect(rect, &info.m_brHilite);
        return info.m_clrTextHilite;
    }
    // A hot button that is not down gets no fill at all; DrawRibbonButtonBorder alone makes it
    // stand out.
    if (IsDown(button))
        dc->FillRect(rect, &info.m_brLight);
    return None;
}

// Draws the edge over what FillRibbonButton has painted, so it has to be called after it. Buttons
// that are disabled or at rest get none.
void CZynVisualManager::DrawRibbonButtonBorder(CDC* dc, CZynRibbonButton* button)
{
    const CZynSystemInfo& info = SystemInfo();
    const BOOL checked = button->IsChecked() && !button->IsMenuMode();
    // The pressed state is asked for separately because IsHot does not include it.
    if (button->IsDisabled() || !(IsHot(button) || button->IsPressed() || checked))
        return;
    const CRect& rect = button->GetRect();
    // One flat box replaces the two-coloured edge here. The early return also skips the divider of
    // a split button.
    if (IsHighContrast() || CZynGdiPainter::m_bAlphaCorrect) {
        Box(dc, rect, None, info.m_clrBarShadow);
        return;
    }
    // The order of the two colours is what tells a sunken edge from a raised one: shadow first
    // when down, highlight first when merely hot.
    const BOOL down = button->IsPressed() || button->IsDroppedDown() || checked;
    if (down)
        Frame(dc, rect, info.m_clrBarShadow, info.m_clrBarHilite);
    else
        Frame(dc, rect, info.m_clrBarHilite, info.m_clrBarShadow);
    // The two parts of a split button
    const CRect& menu = button->m_rectMenu;
    // An empty menu rectangle means the button has no separate menu part, so there is nothing to
    // divide.
    if (menu.IsRectEmpty())
        return;
    // The divider lies on the menu part's side facing the command: its top if the menu is below,
    // otherwise its left. It stops a pixel short of both ends to keep clear of the border; a menu
    // part from 10 to 50 gets a line from 11 to 49.
    if (button->m_bMenuBelow)
        Line(dc, menu.left + 1, menu.top, menu.right - 1, menu.top, info.m_clrBarShadow);
    else
        Line(dc, menu.left, menu.top + 1, menu.left, menu.bottom - 1, info.m_clrBarShadow);
}

// Fills an entry that is highlighted, focused or checked. For other entries lightGlyph is left
// untouched, so the caller must give it a value before the call.
COLORREF CZynVisualManager::FillRecentFileButton(CDC* dc, CZynRibbonButton* button, BOOL& lightGlyph)
{
    if (!button->IsHighlighted() && !button->IsFocused() && !button->IsChecked())
        return None;
    dc->FillRect(button->GetRect(), &SystemInfo().m_brHilite);
    // A dark highlight calls for a light glyph, as it does for light text.
    lightGlyph = CZynGdiPainter::IsDarkColor(SystemInfo().m_clrHilite);
    return SystemInfo().m_clrTextHilite;
}

// Uses the same three states as FillRecentFileButton, so the raised edge appears just where that
// method has filled the entry. Keep the two conditions alike.
void CZynVisualManager::DrawRecentFileButtonBorder(CDC* dc, CZynRibbonButton* button)
{
    if (button->IsHighlighted() || button->IsFocused() || button->IsChecked())
        Frame(dc, button->GetRect(), SystemInfo().m_clrBarHilite, SystemInfo().m_clrBarShadow);
}

void CZynVisualManager::DrawRibbonButtonCheckFrame(CDC* dc, CRect rect)
{
    dc->FillRect(rect, &SystemInfo().m_brBtnFace);
    Frame(dc, rect, SystemInfo().m_clrBtnShadow, SystemInfo().m_clrBtnHilite);
}

// The main panel's buttons share the ordinary fill, and DrawRibbonMainPanelButtonBorder shares the
// ordinary edge. Change them as a pair, as the edge is drawn to suit the states the fill shows.
COLORREF CZynVisualManager::FillRibbonMainPanelButton(CDC* dc, CZynRibbonButton* button)
{
    return FillRibbonButton(dc, button);
}

void CZynVisualManager::DrawRibbonMainPanelButtonBorder(CDC* dc, CZynRibbonButton* button)
{
    DrawRibbonButtonBorder(dc, button);
}

// The arrow takes its shade from the text colour selected in the device context, so the caller
// must set that colour before calling.
void CZynVisualManager::DrawRibbonMenuArrow(CDC* dc, CZynBaseRibbonElement* element, CRect rect)
{
    const COLORREF text = ReadableColor(dc, rect, dc->GetTextColor()); // as the text beside it
    const int glyph = element->OpensMenuBeside() ? CZynGlyphImages::Right : CZynGlyphImages::Down;
    // Disabled comes first and is gray on any ground. Outside high contrast, light text gets the
    // white arrow and dark text the base one.
    const int variant = element->IsDisabled()                ? int(CZynGlyphImages::Gray)
                        : IsHighContrast()                   ? CZynGlyphImages::VariantForBackground(text, TRUE)
                        : !CZynGdiPainter::IsDarkColor(text) ? int(CZynGlyphImages::White)
                                                             : int(CZynGlyphImages::Base);
    CZynGlyphImages::DrawCentered(dc, glyph, rect, variant);
}

// Gray is imposed only where colours are few; GetRibbonDisabledColor goes by its flag instead.
COLORREF CZynVisualManager::GetRibbonDisabledTextColor(BOOL)
{
    return IsLowColor() ? SystemInfo().m_clrGrayText : None;
}

COLORREF CZynVisualManager::GetRibbonDisabledColor(BOOL flag)
{
    return flag ? SystemInfo().m_clrGrayText : None;
}

// Goes by the system's own flag and not by IsHighContrast(), as do the tests for the tab row, the
// status bar, ribbon buttons and bars. The element is not looked at, so all elements get the same
// answer.
BOOL CZynVisualManager::UseLightImagesInPanelMenu(CZynBaseRibbonElement*)
{
    return SystemInfo().m_bHighContrast;
}

// The texts of the view tell what ground its commands have.
BOOL CZynVisualManager::UseLightImagesInBackstage(CZynBaseRibbonElement*)
{
    // Light text implies a dark ground, and a dark ground needs light images: white text is not
    // dark, so the result is TRUE.
    return !CZynGdiPainter::IsDarkColor(GetRibbonPanelTextColor());
}

BOOL CZynVisualManager::UseLightImagesInTabRow(CZynBaseRibbonElement*)
{
    return SystemInfo().m_bHighContrast;
}

BOOL CZynVisualManager::UseLightImagesInRibbonStatusBar(CZynBaseRibbonElement*)
{
    return SystemInfo().m_bHighContrast;
}

BOOL CZynVisualManager::UseLightImagesOnRibbonButton(CZynBaseRibbonElement*)
{
    return SystemInfo().m_bHighContrast;
}

BOOL CZynVisualManager::UseLightImagesOnBar(CZynBaseRibbonElement*)
{
    return SystemInfo().m_bHighContrast;
}

int CZynVisualManager::GetRibbonTabStyle(CZynBaseRibbonElement*)
{
    return 2;
}

// --- Edits and boxes

COLORREF CZynVisualManager::GetRibbonEditBackColor(CZynRibbonEditCtrl*, BOOL, BOOL, BOOL disabled)
{
    // Only the disabled state matters; heat and focus leave the ground unchanged. FillRibbonButton
    // passes null for the control, so the control must not be relied on here.
    return disabled ? SystemInfo().m_clrBarFace : SystemInfo().m_clrBarWindow;
}

COLORREF CZynVisualManager::GetRibbonEditTextColor(CZynRibbonEditCtrl*, BOOL, BOOL disabled)
{
    return disabled ? SystemInfo().m_clrGrayText : None;
}

// GetRibbonComboTextColor and PrepareRibbonSearchIcon take their colour from here too, both with
// null for the control, which keeps prompts and the search icon in one shade.
COLORREF CZynVisualManager::GetRibbonEditPromptColor(CZynRibbonEditCtrl*, BOOL, BOOL)
{
    return GetPromptTextColor();
}

void CZynVisualManager::DrawRibbonComboDropButton(CDC* dc, CZynBaseRibbonElement*, CRect rect, BOOL disabled,
                                                  BOOL dropped, BOOL hot)
{
    DrawComboDropButton(dc, rect, disabled, dropped, hot, nullptr);
}

// Disabled outranks the prompt, and the prompt outranks ordinary text. The prompt's colour is thus
// asked for only while the box is enabled.
COLORREF CZynVisualManager::GetRibbonComboTextColor(CZynBaseRibbonElement*, BOOL hot, BOOL disabled, BOOL prompt)
{
    if (disabled)
        return SystemInfo().m_clrGrayText;
    return prompt                            ? GetRibbonEditPromptColor(nullptr, hot, disabled)
           : CZynGdiPainter::m_bAlphaCorrect ? None
                                             : SystemInfo().m_clrWindowText;
}

void CZynVisualManager::DrawDropDownSeparator(CDC* dc, CZynBaseRibbonElement*, CRect rect)
{
    if (!IsHighContrast())
        Fill(dc, rect, SystemInfo().m_clrBarShadow);
}

// --- Menus and the application panel

void CZynVisualManager::DrawRibbonMainPanelFrame(CDC* dc, CZynRibbonPanel*, CRect rect)
{
    Frame(dc, rect, SystemInfo().m_clrBarShadow);
    // The second frame lies a pixel outside the rectangle passed in: for 10 to 100 it runs from 9
    // to 101. The caller's drawing area must leave room for it.
    rect.InflateRect(1, 1);
    Frame(dc, rect, SystemInfo().m_clrBarHilite);
}

void CZynVisualManager::FillRibbonMainPanel(CDC* dc, CZynRibbonPanel*, CRect rect)
{
    dc->FillRect(rect, &SystemInfo().m_brWindow);
}

void CZynVisualManager::FillRibbonMainPanelBottom(CDC* dc, CZynRibbonPanel*, CRect rect)
{
    dc->FillRect(rect, &SystemInfo().m_brBtnFace);
    Frame(dc, rect, SystemInfo().m_clrBtnShadow, SystemInfo().m_clrBtnHilite);
}

void CZynVisualManager::FillRibbonPanelMenuBar(CDC* dc, CRect rect)
{
    dc->FillRect(rect, &SystemInfo().m_brBarFace);
}

void CZynVisualManager::FillRibbonMenuArea(CDC* dc, CRect rect)
{
    dc->FillRect(rect, &SystemInfo().m_brWindow);
}

void CZynVisualManager::DrawRibbonSeparator(CDC* dc, CRect rect, BOOL)
{
    // With alpha correction a single line at the left edge is drawn and the width of rect plays no
    // part; otherwise the whole rectangle gets a two-coloured frame.
    if (CZynGdiPainter::m_bAlphaCorrect)
        Line(dc, rect.left, rect.top, rect.left, rect.bottom, SystemInfo().m_clrBtnShadow);
    else
        Frame(dc, rect, SystemInfo().m_clrBarShadow, SystemInfo().m_clrBarHilite);
}

// Any state other than 2 draws the check glyph, zero included, so the caller must not ask for a
// mark on an unchecked item.
void CZynVisualManager::DrawRibbonCheckMark(CDC* dc, CRect rect, int state)
{
    const int glyph = state == 2 ? int(CZynGlyphImages::Undetermined) : CZynGlyphImages::GetCheckGlyph();
    // The white copy, a pixel down and to the right, has to come first. The base glyph then covers
    // most of it and leaves a light rim; in the other order the white would hide the mark.
    CZynGlyphImages::DrawCentered(dc, glyph, rect + CPoint(1, 1), CZynGlyphImages::White);
    CZynGlyphImages::DrawCentered(dc, glyph, rect, CZynGlyphImages::Base);
}

void CZynVisualManager::DrawRibbonRadioMark(CDC* dc, CRect rect)
{
    // Built from two copies like the check mark, with the white one underneath.
    CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::Radio, rect + CPoint(1, 1), CZynGlyphImages::White);
    CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::Radio, rect, CZynGlyphImages::Base);
}

// Draws the key tip as a small tooltip box with the keys in capitals. Text colour and background
// mode are both put back at the end, since the device context goes on being used by the caller.
void CZynVisualManager::DrawRibbonKeyTip(CDC* dc, CZynBaseRibbonElement* element, CRect rect, const CString& text)
{
    Box(dc, rect, GetSysColor(COLOR_INFOBK), SystemInfo().m_clrBtnShadow);
    const COLORREF before =
        dc->SetTextColor(element->IsDisabled() ? SystemInfo().m_clrBtnShadow : GetSysColor(COLOR_INFOTEXT));
    const int mode = dc->SetBkMode(TRANSPARENT);
    // The text passed in is const, so a copy is turned into capitals.
    CString keys = text;
    keys.MakeUpper();
    dc->DrawText(keys, rect, DT_SINGLELINE | DT_CENTER | DT_VCENTER | DT_NOPREFIX);
    dc->SetBkMode(mode);
    dc->SetTextColor(before);
}

COLORREF CZynVisualManager::GetRibbonHyperlinkColor(CZynBaseRibbonElement* element)
{
    const CZynSystemInfo& info = SystemInfo();
    // The highlighted state borrows the colour of visited links, so hovering shows even without a
    // colour of its own. A disabled link ignores the mouse.
    return element->IsDisabled()      ? info.m_clrGrayText
           : element->IsHighlighted() ? info.m_clrHotLinkVisitedText
                                      : info.m_clrHotLinkText;
}

COLORREF CZynVisualManager::GetRibbonLabelTextColor(CZynBaseRibbonElement*)
{
    return IsHighContrast() ? SystemInfo().m_clrWindowText : SystemInfo().m_clrBarText;
}

// --- Galleries, colours, sliders and progress. Their elements say where; what isn't drawn here is theirs to draw.

void CZynVisualManager::DrawRibbonPaletteIcon(CDC*, CZynRibbonPaletteIcon*) {}

// The glyph number comes from the caller; the white copy goes underneath, as with check marks.
void CZynVisualManager::DrawRibbonPaletteIconGlyph(CDC* dc, CZynRibbonPaletteIcon*, CRect rect, int glyph)
{
    CZynGlyphImages::DrawCentered(dc, glyph, rect + CPoint(1, 1), CZynGlyphImages::White);
    CZynGlyphImages::DrawCentered(dc, glyph, rect, CZynGlyphImages::Base);
}

void CZynVisualManager::DrawRibbonPaletteFrame(CDC* dc, CZynRibbonPaletteButton*, CRect rect)
{
    Frame(dc, rect, SystemInfo().m_clrBarShadow);
}

CSize CZynVisualManager::GetRibbonPaletteBorderSize(CZynRibbonPaletteButton*)
{
    return CSize(Scale(1), Scale(1));
}

// Draws one colour cell: the fill, its thin outline, then the hot or selected edge around the
// whole cell.
void CZynVisualManager::DrawRibbonColorButton(CDC* dc, CZynRibbonColorButton* button, CZynRibbonPaletteIcon*,
                                              CRect rect, COLORREF color, BOOL top, BOOL bottom, BOOL hot,
                                              BOOL selected)
{
    CRect box = rect;
    // Where top or bottom is set, the box reaches that edge and its line is left out, so cells can
    // join into a strip. For a cell of 20 by 20 with only top set, the box spans 1 to 19 across
    // and 0 to 18 down, and gets a bottom line at 17.
    box.DeflateRect(1, top ? 0 : 2, 1, bottom ? 0 : 2);
    // None means the cell has no colour to show; its outline is still drawn.
    if (color != None)
        Fill(dc, box, color);
    const COLORREF frame = SystemInfo().m_clrBtnShadow;
    Line(dc, box.left, box.top, box.left, box.bottom, frame);
    Line(dc, box.right - 1, box.top, box.right - 1, box.bottom, frame);
    if (!top)
        Line(dc, box.left, box.top, box.right, box.top, frame);
    if (!bottom)
        Line(dc, box.left, box.bottom - 1, box.right, box.bottom - 1, frame);
    DrawRibbonColorBoxBorder(dc, nullptr, rect, hot, selected);
}

// Pressed wins over hot, and with neither nothing is drawn. DrawRibbonColorButton passes null for
// the element, so it must stay unused.
void CZynVisualManager::DrawRibbonColorBoxBorder(CDC* dc, CZynBaseRibbonElement*, CRect rect, BOOL hot, BOOL pressed)
{
    const CZynSystemInfo& info = SystemInfo();
    if (pressed)
        Frame(dc, rect, info.m_clrBarShadow, info.m_clrBarHilite);
    else if (hot)
        Frame(dc, rect, info.m_clrBarHilite, info.m_clrBarShadow);
}

void CZynVisualManager::DrawRibbonSliderThumbFrame(CDC* dc, CZynRibbonSlider* slider, CRect rect, BOOL hot,
                                                   BOOL pressed, BOOL disabled)
{
    DrawSliderThumb(dc, slider, rect, hot, pressed, disabled);
}

// Sets all three colours on both paths. In high contrast an enabled button shows heat through
// frame and glyph alone, and pressing changes nothing; a disabled one takes the ordinary colours.
void CZynVisualManager::GetRibbonSliderButtonColors(CZynRibbonSlider*, BOOL hot, BOOL pressed, BOOL disabled,
                                                    COLORREF& frame, COLORREF& fill, COLORREF& glyph)
{
    const CZynSystemInfo& info = SystemInfo();
    if (IsHighContrast() && !disabled) {
        frame = hot ? info.m_clrHilite : info.m_clrBarWindow;
        glyph = hot ? info.m_clrHilite : info.m_clrWindowText;
        fill = info.m_clrBarFace;
        return;
    }
    frame = disabled ? info.m_clrBarShadow : info.m_clrBarDkShadow;
    // Pressed counts only together with hot: hot and pressed gives the shadow colour, hot alone
    // the highlight, and pressed without hot the plain bar face.
    fill = hot && pressed ? info.m_clrBarShadow : hot ? info.m_clrBarHilite : info.m_clrBarFace;
    glyph = info.m_clrBarShadow;
}

// Shares its colours with the zoom buttons although it has no glyph; the glyph's colour is used
// only in high contrast, where it paints the whole thumb.
void CZynVisualManager::DrawSliderThumb(CDC* dc, CZynRibbonSlider* slider, CRect rect, BOOL hot, BOOL pressed,
                                        BOOL disabled)
{
    COLORREF frame = 0, fill = 0, glyph = 0;
    GetRibbonSliderButtonColors(slider, hot, pressed, disabled, frame, fill, glyph);
    if (IsHighContrast())
        frame = fill = glyph; // the others are the ground's
    Box(dc, rect, fill, frame);
}

void CZynVisualManager::DrawRibbonSliderChannel(CDC* dc, CZynRibbonSlider* slider, CRect rect)
{
    Frame(dc, rect, SystemInfo().m_clrBarShadow, SystemInfo().m_clrBarHilite);
    // The slider may be null, so that is tested first. Intersecting with rect keeps the coloured
    // part from running past the channel.
    if (slider && slider->GetChannelColor() != None)
        Fill(dc, slider->GetChannelFillRect() & rect, slider->GetChannelColor());
}

void CZynVisualManager::DrawRibbonSliderZoomButton(CDC* dc, CZynRibbonSlider* slider, CRect rect, BOOL zoomIn, BOOL hot,
                                                   BOOL pressed, BOOL disabled)
{
    COLORREF frame = 0, fill = 0, glyph = 0;
    GetRibbonSliderButtonColors(slider, hot, pressed, disabled, frame, fill, glyph);
    CZynGdiPainter(*dc).DrawEllipse(rect, fill, frame);
    const CPoint center = rect.CenterPoint();
    // Half the length of the sign, kept clear of the circle. For a width of 20 and a scaled margin
    // of 3 the arm is 10 - 3 = 7; with the centre pixel each stroke is 15 long, which is what the
    // + 1 at the far end is for.
    const int arm = rect.Width() / 2 - Scale(3);
    Line(dc, center.x - arm, center.y, center.x + arm + 1, center.y, glyph);
    // The upright stroke turns the minus into a plus, so zooming out needs no glyph of its own.
    if (zoomIn)
        Line(dc, center.x, center.y - arm, center.x, center.y + arm + 1, glyph);
}

void CZynVisualManager::DrawRibbonProgressBar(CDC* dc, CZynRibbonProgressBar*, CRect rect, CRect filled, BOOL)
{
    // Both rectangles shrink by the same pixel, which keeps the filled part in line with the
    // frame. The frame goes on last so that the fill cannot cover it.
    rect.DeflateRect(1, 1);
    filled.DeflateRect(1, 1);
    dc->FillRect(filled, &SystemInfo().m_brHilite);
    Frame(dc, rect, SystemInfo().m_clrBarShadow, SystemInfo().m_clrBarHilite);
}
