// Palette, frame ground, bars and menus.

#include "theme/ZynVisualManagerVS2010.h"

#include "bars/ZynCaptionBar.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/ZynSlider.h"
#include "bars/ZynStatusBar.h"
#include "bars/docking/ZynAutoHideButton.h"
#include "bars/toolbars/ZynToolbarComboBoxButton.h"
#include "bars/toolbars/ZynToolbarEditBoxButton.h"
#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "controls/ZynSplitterWnd.h"
#include "drawing/ReadableColor.h"
#include "frames/ZynPopupWindow.h"
#include "menus/ZynPopupMenu.h"
#include "theme/DrawTools.h"
#include "theme/ThemeRegistry.h"

using namespace theme;
using Painter = CZynGdiPainter;

// Gives the class its CRuntimeClass, with the VS2008 manager as base. The registration below needs
// it, since it passes on the runtime class and not an object.
IMPLEMENT_DYNCREATE(CZynVisualManagerVS2010, CZynVisualManagerVS2008)

static ThemeRegistry registered(11, RUNTIME_CLASS(CZynVisualManagerVS2010));

namespace
{

constexpr COLORREF BarBlue = RGB(188, 199, 216), Gold = RGB(229, 195, 101), PaleBlue = RGB(213, 220, 232);

// Paints two flat halves with a hard edge between them, without a border. The division rounds
// down, so an odd height gives the extra row to the lower half: 23 rows from top 0 put the middle
// at 11, with 11 rows above and 12 below.
void FillHalves(CDC* dc, CRect rect, COLORREF upper, COLORREF lower)
{
    const int middle = rect.top + rect.Height() / 2;
    Box(dc, CRect(rect.left, rect.top, rect.right, middle), upper, None);
    Box(dc, CRect(rect.left, middle, rect.right, rect.bottom), lower, None);
}

}

CZynVisualManagerVS2010::CZynVisualManagerVS2010(BOOL temporary) : CZynVisualManagerVS2008(temporary)
{
    m_bGripperShadow = FALSE;
    m_bJoinMenuToButton = TRUE;
    // A virtual call made in a constructor stops at the class being built, and the qualified name
    // spells that out. A class derived from this one has to call its own SetupColors from its own
    // constructor.
    CZynVisualManagerVS2010::SetupColors();
}

// Writes fixed greys into the shared SystemInfo record instead of this object, so other readers of
// that record see them as well. In low-colour mode the base class decides.
void CZynVisualManagerVS2010::UpdateBarColors()
{
    if (IsLowColor()) {
        CZynVisualManagerVS2008::UpdateBarColors();
        return;
    }
    CZynSystemInfo& info = SystemInfo();
    info.m_clrBarFace = RGB(240, 240, 240);
    info.m_clrBarShadow = RGB(160, 160, 160);
    info.m_clrBarHilite = RGB(255, 255, 255);
    info.m_clrBarDkShadow = RGB(120, 120, 120);
    info.m_clrBarLight = RGB(245, 245, 245);
    // GDI brushes and pens keep the colour they were created with, so they have to be renewed
    // after the colours above are assigned. A new bar colour without this step would leave fills
    // and lines in the old one.
    Renew(info.m_brBarFace, info.m_clrBarFace);
    Renew(info.m_penBarFace, info.m_clrBarFace);
    Renew(info.m_penBarShadow, info.m_clrBarShadow);
}

// Builds the palette in three steps: the base palette, then the colours that differ, then the
// brushes and pens made from them. It may run again on the same object, which is why existing GDI
// objects are replaced and not just created.
void CZynVisualManagerVS2010::SetupColors()
{
    // Has to come first, because the assignments below overwrite parts of what it sets up. A
    // colour not assigned here keeps its earlier value, such as m_clrBarBack, which the brush
    // table reads further down.
    CZynVisualManagerVS2008::SetupColors();
    if (IsLowColor()) {
        // Low-colour mode keeps the base palette apart from the gripper dots, and drops the dialog
        // brush that an earlier full-colour run may have left behind.
        m_clrGripperDots = SystemInfo().m_clrBarDkShadow;
        m_brDialogBack.DeleteObject();
        return;
    }
    // CreateBitmap expects scan lines padded to 16 bits, so each 8-pixel row takes a whole WORD
    // with its bits in the low byte. A BYTE array would be read with the wrong stride.
    const WORD rows[] = {0xDD, 0xDD, 0x77, 0x77, 0xDD, 0xDD, 0x77, 0x77};
    CBitmap pattern;
    pattern.CreateBitmap(8, 8, 1, 1, rows);
    // The CBrush must be empty before a new brush is attached, or a second run would assert in
    // debug builds and lose the old handle. The brush keeps its own copy of the pattern, so the
    // local bitmap may go out of scope.
    m_brFrameDither.DeleteObject();
    m_brFrameDither.CreatePatternBrush(&pattern);

    m_clrHighlight = RGB(255, 239, 187);
    // Pressed, checked and menu highlights share one colour here, yet their brushes stay separate
    // objects, because FillHighlightArea tells the states apart by brush address.
    m_clrHighlightDn = m_clrHighlightChecked = m_clrMenuItemHighlight = RGB(255, 232, 166);
    m_clrHotLight = m_clrPressedLight = m_clrPressedDark = RGB(255, 250, 235);
    m_clrHotDark = RGB(255, 236, 181);
    m_clrMenuBack = RGB(208, 215, 236);
    m_clrHighlightBorder = m_clrHotButtonBorder = Gold;
    m_clrToolbarLight = m_clrToolbarDark = m_clrToolbarDarkShade = BarBlue;
    m_clrVertToolbarLight = m_clrVertToolbarDark = BarBlue;
    m_clrDockLight = m_clrDockDark = RGB(156, 170, 193);
    m_clrCustomizeDark = m_clrCustomizeLight = m_clrToolbarEdge = PaleBlue;
    m_clrImageBack = Painter::BlendColorsHSV(BarBlue, BarBlue, 0.92, 1, 1);
    m_clrSeparator = RGB(133, 145, 162);
    m_clrMenuBorder = RGB(149, 149, 149);
    m_clrGripperDots = RGB(96, 114, 140);
    m_clrPaneBorder = RGB(190, 195, 203);
    m_clrEditBack = RGB(241, 243, 248);
    m_clrEditDisabledBack = PaleBlue;
    // Entries 0 and 2 also feed the two planner brushes in the table below, so changing them
    // recolours the planner's current day too.
    m_clrEditorSelection[0] = RGB(173, 195, 232);
    m_clrEditorSelection[2] = RGB(202, 213, 242);
    m_clrEditorSelection[1] = m_clrEditorSelection[3] = RGB(0, 0, 0);

    m_clrMenuHighlightDark = m_clrHotDark;
    m_clrMenuHighlightLight = RGB(255, 243, 207);
    m_clrMenuHighlightLighter = RGB(255, 251, 240);
    // The pane face and the header face must stay equal for an open menu bar button to match its
    // menu: the button is filled with the header brush, while the popup's gradient starts from the
    // pane face.
    m_clrHeaderFace = m_clrPaneFace = RGB(233, 236, 238);
    m_clrStatusText = RGB(255, 255, 255);
    // Ground of the status bars, and the colour against which disabled pane text is made readable.
    // Changing it affects both the fill and GetStatusBarPaneTextColor.
    m_clrFrameBack = RGB(41, 57, 85);
    m_clrMenuBarGradientTop = RGB(202, 211, 226);
    m_clrMenuBarGradientBottom = RGB(174, 185, 205);
    m_clrTabInactive = RGB(76, 92, 116);
    m_clrTabHot = RGB(107, 117, 121);
    m_clrControlBorder = m_clrSeparator;
    m_clrControlBorderLight = RGB(164, 173, 186);
    m_clrCaptionGradientDark = m_clrCaptionBarDark = m_clrGridHighlight = RGB(62, 83, 120);
    m_clrCaptionGradientLight = m_clrCaptionBarLight = m_clrMainButton = RGB(77, 96, 130);

    // The table holds references to the member brushes but copies of the colours. It therefore has
    // to stand after the assignments above, or the brushes would be made from the previous
    // palette.
    const struct {
        CBrush& brush;
        COLORREF color;
    } brushes[] = {{m_brHighlight, m_clrHighlight},
                   {m_brHighlightDn, m_clrHighlightDn},
                   {m_brHighlightChecked, m_clrHighlightChecked},
                   {m_brMenuBack, m_clrMenuBack},
                   {m_brLightFace, BarBlue},
                   {m_brToolbarLight, BarBlue},
                   {m_brMenuButtonBack, m_clrBarBack},
                   {m_brMenuButtonPressed, RGB(255, 252, 244)},
                   {m_brMenuJunction, m_clrHeaderFace},
                   {m_brEditDisabledBack, m_clrEditDisabledBack},
                   {m_brHeaderFace, m_clrHeaderFace},
                   {m_brFrameBack, m_clrFrameBack},
                   {m_brFrameDark, RGB(75, 94, 129)},
                   {m_brDialogBack, RGB(212, 219, 229)},
                   {m_brPlannerToday, m_clrEditorSelection[0]},
                   {m_brPlannerTodayBack, m_clrEditorSelection[2]}};
    for (const auto& entry : brushes)
        Renew(entry.brush, entry.color);
    Renew(m_penHighlightBorder, m_clrHighlightBorder);
    Renew(m_penSeparator, m_clrSeparator);
    Renew(m_penToolbarEdge, m_clrToolbarEdge);
    CZynGlyphImages::SetVariantColor(CZynGlyphImages::White, RGB(206, 212, 221));
}

// Grounds

void CZynVisualManagerVS2010::FillFrameBackground(CDC* dc, CRect rect, CWnd* window)
{
    int top = rect.top, bottom = rect.bottom;
    if (CWnd* frame = window && window->GetSafeHwnd() ? CWnd::FromHandle(::GetAncestor(*window, GA_ROOT)) : nullptr) {
        CRect area;
        frame->GetClientRect(area);
        // Brings the frame's client area into the coordinates of window. For a child lying 100
        // pixels below the top of that area, area.top becomes -100, so the child starts 100 pixels
        // into the gradient.
        frame->MapWindowPoints(window, area);
        top = area.top;
        // The length comes from the virtual screen and not from the frame, so resizing the frame
        // does not shift the colours. With a virtual screen 1080 high and top at -100, bottom is
        // 990.
        bottom = top + ::GetSystemMetrics(SM_CYVIRTUALSCREEN) + 10;
    }
    // From dark at the top to light, in bands, since the pattern takes one pair of colours at a time.
    constexpr int Bands = 64;
    const SavedDC saved(dc);
    dc->IntersectClipRect(rect);
    // Where the monochrome pattern has a zero bit the brush paints the text colour, and where it
    // has a one the background colour. The text colour stays fixed, so the background colour set
    // per band makes the gradient.
    dc->SetTextColor(RGB(54, 73, 105));
    for (int band = 0; band < Bands; band++) {
        // Bands count upwards from the bottom. The upper edge of one band uses the same expression
        // as the lower edge of the next, so rounding leaves no gap or overlap. With top -100 and
        // bottom 990, band 0 covers 973 to 990, as 1090 / 64 rounds down to 17.
        const CRect strip(rect.left, bottom - (band + 1) * (bottom - top) / Bands, rect.right,
                          bottom - band * (bottom - top) / Bands);
        // A gradient shorter than 64 pixels yields some empty bands, and a small rect touches few
        // of them; both kinds are skipped before the brush is used.
        if (strip.IsRectEmpty() || strip.bottom <= rect.top || strip.top >= rect.bottom)
            continue;
        // Scaled by 64 to stay in integers. Band 0 gives RGB(73, 100, 143) at the bottom and band
        // 63 gives RGB(32, 44, 66) at the top.
        dc->SetBkColor(RGB((4672 - 41 * band) / Bands, (6400 - 56 * band) / Bands, (9152 - 78 * band) / Bands));
        dc->FillRect(strip, &m_brFrameDither);
    }
}

// The gradient covers the upper half and the lower half is flat. For 21 rows the gradient gets 10
// and the flat part 11, as the halving rounds down.
void CZynVisualManagerVS2010::FillSplit(CDC* dc, const CRect& rect, COLORREF top, COLORREF middle, COLORREF lower)
{
    const int half = rect.top + rect.Height() / 2;
    FillDown(dc, CRect(rect.left, rect.top, rect.right, half), top, middle);
    Fill(dc, CRect(rect.left, half, rect.right, rect.bottom), lower);
}

// Shared by active captions and the menu item highlight, so a change to the menu highlight colours
// shows in both.
void CZynVisualManagerVS2010::FillActiveCaption(CDC* dc, const CRect& rect)
{
    FillSplit(dc, rect, m_clrMenuHighlightLighter, m_clrMenuHighlightLight, m_clrMenuHighlightDark);
}

void CZynVisualManagerVS2010::FillInactiveCaption(CDC* dc, const CRect& rect)
{
    FillDown(dc, rect, m_clrCaptionGradientLight, m_clrCaptionGradientDark);
}

void CZynVisualManagerVS2010::FillHeaderFace(CDC* dc, const CRect& rect)
{
    FillDown(dc, rect, m_clrHeaderFace, m_clrMenuBack);
}

void CZynVisualManagerVS2010::DrawBarBackground(CDC* dc, CZynBaseControlBar* bar, CRect client, CRect clip,
                                                BOOL nonClient)
{
    // Flat fills below use rect and so paint just the clip area when there is one. Gradients use
    // client instead: started from the clip, a partial repaint would show different colours from
    // its surroundings.
    const CRect rect = clip.IsRectEmpty() ? client : clip;
    auto* menu = DYNAMIC_DOWNCAST(CZynPopupMenuBar, bar);
    const bool palette =
        IsOfClass(bar, "CZynColorBar") || IsOfClass(bar, "CZynCalculator") || IsOfClass(bar, "CZynCalendarBar");
    // Must be tested before the next branch, which sends bars with dialog colours to the base
    // class and would take this ribbon case as well. The brush is chosen for the ribbon's parent,
    // not for the ribbon itself.
    if (!IsLowColor() && bar && bar->UsesDialogColors() && IsOfClass(bar, "CZynRibbonBar")) {
        ::FillRect(dc->GetSafeHdc(), rect, GetDialogBackBrush(bar->GetParent()));
    } else if (IsLowColor() || palette || !bar || bar->UsesDialogColors()) {
        CZynVisualManagerVS2008::DrawBarBackground(dc, bar, client, clip, nonClient);
    } else if (IsOfClass(bar, "CZynMenuBar")) {
        FillDown(dc, client, m_clrMenuBarGradientTop, m_clrMenuBarGradientBottom);
    } else if (IsOfClass(bar, "CZynAutoHideDockBar") || IsOfClass(bar, "CZynAutoHideToolBar")) {
        // Passing the bar as window ties its ground to the frame's gradient, so an auto-hide strip
        // blends with the splitters and MDI area around it.
        FillFrameBackground(dc, client, bar);
    } else if (IsOfClass(bar, "CZynStatusBar") || IsOfClass(bar, "CZynRibbonStatusBar")) {
        dc->FillRect(rect, &m_brFrameBack);
    } else if (IsOfClass(bar, "CZynToolBox") || IsOfClass(bar, "CZynToolBoxPage")) {
        Fill(dc, rect, RGB(255, 255, 255));
    } else if (menu) {
        FillDown(dc, client, m_clrPaneFace, m_clrMenuBack);
        if (!menu->m_bNoImageColumn) {
            // Narrows client to the image column after the gradient has used the full width.
            // Taking one pixel off the top and bottom keeps the flat column clear of the menu's
            // edges.
            client.right = client.left + menu->GetGutterWidth();
            client.DeflateRect(0, 1);
            dc->FillRect(client, &m_brHeaderFace);
        }
    } else {
        CZynVisualManagerVS2008::DrawBarBackground(dc, bar, client, clip, nonClient);
    }
}

COLORREF CZynVisualManagerVS2010::DrawBarCaption(CDC* dc, CZynBaseControlBar* bar, BOOL active, CRect rect,
                                                 CRect buttons)
{
    if (IsLowColor())
        return CZynVisualManagerVS2008::DrawBarCaption(dc, bar, active, rect, buttons);
    // Extends the fill by one row below the caption rectangle.
    rect.bottom++;
    if (active)
        FillActiveCaption(dc, rect);
    else
        FillInactiveCaption(dc, rect);
    // The text colour follows the ground: the bar text colour on the light yellow active caption,
    // white on the dark blue inactive one.
    return active ? SystemInfo().m_clrBarText : RGB(255, 255, 255);
}

COLORREF CZynVisualManagerVS2010::DrawMiniFrameCaption(CDC* dc, CRect rect, CZynMiniFrameWnd* frame, BOOL active)
{
    if (IsLowColor())
        return CZynVisualManagerVS2008::DrawMiniFrameCaption(dc, rect, frame, active);
    // A floating toolbar keeps the dark caption even when active, as does a call without a frame.
    // The returned text colour has to match the fill chosen here.
    if (active && frame && !IsOfClass(frame->GetFirstBar(), "CZynBaseToolBar")) {
        FillActiveCaption(dc, rect);
        return SystemInfo().m_clrBarText;
    }
    FillInactiveCaption(dc, rect);
    return RGB(255, 255, 255);
}

void CZynVisualManagerVS2010::DrawMiniFrameBorder(CDC* dc, CZynMiniFrameWnd* frame, CRect rect, CRect border)
{
    if (IsLowColor()) {
        CZynVisualManagerVS2008::DrawMiniFrameBorder(dc, frame, rect, border);
        return;
    }
    CRect inside = rect;
    inside.DeflateRect(border);
    const SavedDC saved(dc);
    // Cuts the inside out of the clip region so that one fill of the whole rectangle leaves just
    // the border. A 200 by 100 frame at 0, 0 with 4-pixel borders excludes 4, 4, 196, 96, and the
    // gradient still runs over the full 100 rows.
    dc->ExcludeClipRect(inside);
    FillInactiveCaption(dc, rect);
}

// Passing no frame is fine here: the low-colour case, the one path of DrawMiniFrameBorder that
// hands the frame on, has already been dealt with.
void CZynVisualManagerVS2010::DrawToolbarFrameBorder(CDC* dc, CZynBaseToolBar* toolbar, CRect rect, CRect border)
{
    if (IsLowColor())
        CZynVisualManagerVS2008::DrawToolbarFrameBorder(dc, toolbar, rect, border);
    else
        DrawMiniFrameBorder(dc, nullptr, rect, border);
}

void CZynVisualManagerVS2010::DrawDockingSplitter(CDC* dc, CZynSlider* slider, CRect rect, BOOL borderLine)
{
    if (IsLowColor())
        CZynVisualManagerVS2008::DrawDockingSplitter(dc, slider, rect, borderLine);
    else
        FillFrameBackground(dc, rect, slider);
}

void CZynVisualManagerVS2010::DrawSplitterBar(CDC* dc, CZynSplitterWnd* splitter, CRect rect)
{
    CWnd* parent = splitter && splitter->GetSafeHwnd() ? splitter->GetParent() : nullptr;
    // The frame ground is used just for splitters placed directly inside a control bar; those
    // between views keep the base drawing.
    if (!IsLowColor() && IsOfClass(parent, "CZynBaseControlBar"))
        FillFrameBackground(dc, rect, splitter);
    else
        CZynVisualManagerVS2008::DrawSplitterBar(dc, splitter, rect);
}

BOOL CZynVisualManagerVS2010::DrawMdiClientBackground(CDC* dc, CWnd* client, CRect rect)
{
    // The gradient is limited to programs whose main window is an MDI frame. TRUE below reports
    // that the background has been painted.
    if (IsLowColor() || !IsOfClass(AfxGetMainWnd(), "CMDIFrameWnd"))
        return CZynVisualManagerVS2008::DrawMdiClientBackground(dc, client, rect);
    FillFrameBackground(dc, rect, client);
    return TRUE;
}

COLORREF CZynVisualManagerVS2010::GetPrintPreviewBackColor()
{
    // Equals the lowest band of FillFrameBackground, so the two should be changed together.
    return IsLowColor() ? CZynVisualManagerVS2008::GetPrintPreviewBackColor() : RGB(73, 100, 143);
}

COLORREF CZynVisualManagerVS2010::GetStatusBarPaneTextColor(CZynStatusBar* bar, const CZynStatusPaneRecord* pane)
{
    const bool disabled = pane && (pane->nStyle & SBPS_DISABLED);
    // A pane that brings its own colour for its current state, enabled or disabled, is left to the
    // base class. None marks a colour that was not set, and a missing pane counts as enabled.
    if (IsLowColor() || (pane && (disabled ? pane->clrTextDisabled : pane->clrText) != None))
        return CZynVisualManagerVS2008::GetStatusBarPaneTextColor(bar, pane);
    return disabled ? ReadableColor(SystemInfo().m_clrGrayText, m_clrFrameBack) : m_clrStatusText;
}

COLORREF CZynVisualManagerVS2010::DrawPopupWindowCaption(CDC* dc, CRect rect, CZynPopupWindow* popup)
{
    // popup is read without a null test, so outside low-colour mode the caller must pass a window.
    if (IsLowColor() || popup->m_bSmallCaption)
        return CZynVisualManagerVS2008::DrawPopupWindowCaption(dc, rect, popup);
    FillDown(dc, popup->GetCaptionGround(rect), m_clrPaneFace, m_clrMenuBack);
    return SystemInfo().m_clrBarText;
}

void CZynVisualManagerVS2010::DrawCaptionBarButton(CDC* dc, CZynCaptionBar* bar, CRect rect, COLORREF color, BOOL flat)
{
    // A button with an explicit colour goes to the base class, and so does one on a message bar
    // unless that bar uses dialog colours. bar is read just when color is None, and must not be
    // null then.
    if (IsLowColor() || color != None || (bar->IsMessageBarMode() && !bar->UsesDialogColors())) {
        CZynVisualManagerVS2008::DrawCaptionBarButton(dc, bar, rect, color, flat);
        return;
    }
    FillDown(dc, rect, m_clrCaptionBarLight, m_clrCaptionBarDark);
    if (!flat)
        Frame(dc, rect, m_clrDockLight, m_clrToolbarEdge);
}

// Menus and toolbar buttons

void CZynVisualManagerVS2010::DrawMenuItemHighlight(CDC* dc, CZynToolbarButton* button, CRect rect, COLORREF& text)
{
    if (IsLowColor()) {
        CZynVisualManagerVS2008::DrawMenuItemHighlight(dc, button, rect, text);
        return;
    }
    // Leaves two pixels free at the left and right of the highlight, except for the customize
    // button, which fills its full width. This has to precede the call below, whose lambda takes
    // rect by reference.
    if (!IsOfClass(button, "CZynCustomizeMenuButton"))
        rect.DeflateRect(2, 0);
    DrawRoundBox(
        dc, rect, [&] { FillActiveCaption(dc, rect); }, m_clrHighlightBorder);
    // The downcast gives null for a button of another class, so GetHighlightedMenuTextColor has to
    // cope with null.
    text = GetHighlightedMenuTextColor(DYNAMIC_DOWNCAST(CZynToolbarMenuButton, button));
}

// Draws the frame of a marked or hot menu button outside popups. On the menu bar it paints a
// rounded box, on other toolbars just the pressed fill while the menu is open; the remaining cases
// go to the base class.
void CZynVisualManagerVS2010::DrawMenuImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    auto* item = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, button);
    const bool marked = state == CZynToolbarButton::Marked || state == CZynToolbarButton::Hot;
    if (IsLowColor() || !item || !marked || IsInMenu(button) || IsOfClass(button, "CZynCustomizeMenuButton")) {
        CZynVisualManagerVS2008::DrawMenuImageFrame(dc, button, rect, state);
        return;
    }
    const bool open = item->IsDroppedDown();
    if (!IsOnMenuBar(button)) {
        if (open)
            FillHighlightArea(dc, rect, &m_brHighlightDn, button);
        else
            CZynVisualManagerVS2008::DrawMenuImageFrame(dc, button, rect, state);
        return;
    }
    CZynPopupMenu* menu = item->m_pPopupMenu;
    rect.DeflateRect(1, 1);
    // Pushes the side facing the menu past the button, so the two look joined. A button of 0, 0,
    // 50, 22 shrinks to 1, 1, 49, 21, and with DropBelow its bottom moves to 24, two rows beyond
    // the original edge.
    if (open && menu && m_bJoinMenuToButton) { // open towards the menu
        switch (menu->m_dropDirection) {
        case CZynPopupMenu::DropBelow: rect.bottom += 3; break;
        case CZynPopupMenu::DropAbove: rect.top -= 3; break;
        case CZynPopupMenu::DropRight: rect.right += 3; break;
        case CZynPopupMenu::DropLeft: rect.left -= 3; break;
        default: break;
        }
    }
    // rect is captured by reference, so the fill uses the rectangle as stretched by the switch
    // above.
    const auto fill = [&] {
        if (open)
            dc->FillRect(rect, &m_brHeaderFace);
        else
            FillHalves(dc, rect, m_clrHotLight, m_clrHotDark);
    };
    DrawRoundBox(dc, rect, fill, open ? m_clrMenuBorder : m_clrHighlightBorder);
}

void CZynVisualManagerVS2010::DrawButtonBorder(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    // On the menu bar no border is drawn here, because DrawMenuImageFrame already gives the button
    // its rounded outline.
    if (IsLowColor() || !IsOnMenuBar(button))
        CZynVisualManagerVS2008::DrawButtonBorder(dc, button, rect, state);
}

void CZynVisualManagerVS2010::FillHighlightArea(CDC* dc, CRect rect, CBrush* brush, CObject* element)
{
    // The brush serves as a state marker and is compared by address. A different brush of the same
    // colour is not recognised and goes to the base class, so callers must pass the member brushes
    // themselves.
    const bool pressed = brush == &m_brHighlightDn || brush == &m_brHighlightChecked;
    if (IsLowColor() || IsInMenu(element) || (!pressed && brush != &m_brHighlight))
        CZynVisualManagerVS2008::FillHighlightArea(dc, rect, brush, element);
    else if (pressed)
        Box(dc, rect, brush == &m_brHighlightDn ? m_clrHighlightDn : m_clrHighlightChecked, None);
    else
        FillHalves(dc, rect, m_clrHotLight, m_clrHotDark);
}

CRect CZynVisualManagerVS2010::GetMenuItemPadding()
{
    // Four margins in the order left, top, right, bottom, scaled one by one; the right side gets
    // none.
    return CRect(Scale(3), Scale(1), 0, Scale(2));
}

COLORREF CZynVisualManagerVS2010::GetToolbarButtonTextColor(CZynToolbarButton* button, int state)
{
    if (IsLowColor() || IsOfClass(button, "CZynOutlookButton"))
        return CZynVisualManagerVS2008::GetToolbarButtonTextColor(button, state);
    // In customize mode the enabled state does not count: a button is greyed when it cannot be
    // customized. state is ignored here, so hovering or pressing does not change the text colour.
    const bool disabled = CZynToolBar::m_bCustomizeMode ? !button->CanBeCustomized() : button->IsDisabled();
    return disabled ? SystemInfo().m_clrGrayText : SystemInfo().m_clrBtnText;
}

COLORREF CZynVisualManagerVS2010::GetDisabledTextColor()
{
    return IsLowColor() ? CZynVisualManagerVS2008::GetDisabledTextColor() : RGB(140, 140, 140);
}

void CZynVisualManagerVS2010::DrawExplorerItemBackground(CDC* dc, CWnd* window, CRect rect, UINT state)
{
    enum { Selected = 1, Hot = 0x40, Near = 0x800 };
    if (IsLowColor()) {
        CZynVisualManagerVS2008::DrawExplorerItemBackground(dc, window, rect, state);
        return;
    }
    // A disabled window and other states leave the background as it is. state is compared as a
    // whole value and not tested bit by bit.
    if ((window && window->GetSafeHwnd() && !window->IsWindowEnabled()) ||
        (state != Selected && state != Hot && state != Near))
        return;
    rect.DeflateRect(1, 1);
    DrawHighlight(dc, rect, state == Selected ? &m_brHighlightDn : &m_brHighlight);
}

// Edit and combo boxes

void CZynVisualManagerVS2010::DrawComboDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                                                  CZynToolbarComboBoxButton* button)
{
    // An idle button gets just the arrow, on whatever ground is already there; the disabled,
    // dropped and hot looks come from the base class.
    if (IsLowColor() || disabled || dropped || hot)
        CZynVisualManagerVS2008::DrawComboDropButton(dc, rect, disabled, dropped, hot, button);
    else
        CZynGlyphImages::DrawCentered(dc, GetDropArrowGlyph(FALSE), rect);
}

void CZynVisualManagerVS2010::DrawComboBorder(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                                              CZynToolbarComboBoxButton* button)
{
    if (IsLowColor()) {
        CZynVisualManagerVS2008::DrawComboBorder(dc, rect, disabled, dropped, hot, button);
        return;
    }
    rect.DeflateRect(1, 1);
    // None as the fill leaves the inside untouched. Disabled wins over dropped and hot, so a
    // disabled box does not light up under the mouse.
    Box(dc, rect, None,
        disabled         ? m_clrControlBorderLight
        : dropped || hot ? m_clrHighlightBorder
                         : m_clrControlBorder);
}

void CZynVisualManagerVS2010::DrawToolbarEditBorder(CDC* dc, CRect rect, BOOL disabled, BOOL hot,
                                                    CZynToolbarEditBoxButton* button)
{
    if (IsLowColor() || !CZynToolbarEditBoxButton::m_bFlat)
        CZynVisualManagerVS2008::DrawToolbarEditBorder(dc, rect, disabled, hot, button);
    else
        Box(dc, rect, None, disabled ? m_clrControlBorderLight : hot ? m_clrHighlightBorder : m_clrControlBorder);
}

void CZynVisualManagerVS2010::DrawEditBoxFrame(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                                               CZynToolbarComboBoxButton* button)
{
    // Paints the ground without a border, which DrawComboBorder and DrawToolbarEditBorder draw
    // separately. dropped and hot make no difference here.
    if (IsLowColor())
        CZynVisualManagerVS2008::DrawEditBoxFrame(dc, rect, disabled, dropped, hot, button);
    else
        Box(dc, rect, disabled ? m_clrEditDisabledBack : m_clrEditBack, None);
}

// The returned brush is a member of this manager or a stock object, so the caller must not delete
// it. back matches the brush in both cases; otherwise the text would stand on a patch of another
// colour.
HBRUSH CZynVisualManagerVS2010::GetEditCtlColors(CWnd* control, COLORREF& text, COLORREF& back)
{
    if (IsLowColor())
        return CZynVisualManagerVS2008::GetEditCtlColors(control, text, back);
    if (control && control->GetSafeHwnd() && !control->IsWindowEnabled()) {
        text = SystemInfo().m_clrBtnDkShadow;
        back = m_clrEditDisabledBack;
        return HBRUSH(m_brEditDisabledBack.GetSafeHandle());
    }
    text = RGB(0, 0, 0);
    back = RGB(255, 255, 255);
    return HBRUSH(::GetStockObject(WHITE_BRUSH));
}

void CZynVisualManagerVS2010::GetControlBorderColors(CWnd* window, COLORREF& outer, COLORREF& second, COLORREF& inner)
{
    // Runs first so that the three colours have values on the early return. With an open combo box
    // theme handle the base colours stay; without one the outer two lines take the separator
    // colour.
    CZynVisualManagerVS2008::GetControlBorderColors(window, outer, second, inner);
    if (IsLowColor() || GetHandlesForWindow(window)->m_hThemeComboBox)
        return;
    outer = second = m_clrSeparator;
    inner = SystemInfo().m_clrBarWindow;
}
