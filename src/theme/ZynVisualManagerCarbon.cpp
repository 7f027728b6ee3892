/*
 * Lays a style of its own over the 2007 look. SetupColors loads the style and records in m_bDark
 * whether that worked; ReadStyle and the section readers fill the colours and skins that drawing
 * uses later. The colour getters ask IsDarkTheme() and either answer from the style or hand the
 * call to Base. Frames and caption buttons mostly ask Has() for their skins instead, so a style
 * that lacks a part falls back for that part alone. Colours and brushes such as m_clrPaper and
 * m_brPaper are shared state that has to be set before anything is drawn.
 */
#include "theme/ZynVisualManagerCarbon.h"

#include <cmath>
#include <span>

#include "bars/ZynBaseControlBar.h"
#include "bars/ZynCaptionBar.h"
#include "bars/ZynCaptionButton.h"
#include "controls/ZynBreadcrumb.h"
#include "controls/ZynCalendarColors.h"
#include "controls/ZynSliderCtrl.h"
#include "controls/ZynTabCtrl.h"
#include "core/ZynTagParser.h"
#include "core/ZynValueScope.h"
#include "gantt/ZynGanttTimeScale.h"
#include "menus/ZynBaseTabWnd.h"
#include "menus/ZynPopupMenuBar.h"
#include "planner/ZynAppointment.h"
#include "svg/ZynSVGImage.h"
#include "theme/ControlColors.h"
#include "theme/DrawTools.h"
#include "theme/FrameParts.h"
#include "theme/ThemeRegistry.h"

using namespace theme;
using Base = CZynVisualManager2007;

// MFC needs this to create the manager from its runtime class, which is what the registry entry
// below passes on. It requires that the class can be constructed without arguments.
IMPLEMENT_DYNCREATE(CZynVisualManagerCarbon, CZynVisualManager2007)

namespace
{

// An object at namespace scope, so its constructor runs during start-up and no other code has to
// call it.
ThemeRegistry carbon(9, RUNTIME_CLASS(CZynVisualManagerCarbon));

// The handle stays the property of the CBrush. It must not be deleted by whoever gets it, and it
// is stale once the brush is renewed by SetupColors.
HBRUSH Handle(CBrush& brush)
{
    return HBRUSH(brush.GetSafeHandle());
}

// The line around what a frame holds lies on the frame.
constexpr int LineWidth = 2;
// The values pick the picture in the line's skin: 0 for the line above the content, 1 for the one
// below it.
enum InnerLineState { Above, Below };

// Left and right are those of the content; the line runs LineWidth beyond both so that it closes
// the corners. For a client area from 8 to 308 it covers 6 to 310.
void DrawInnerLine(CDC* dc, CZynSkin& line, int left, int right, int top, InnerLineState state)
{
    line.Draw(dc, CRect(left - LineWidth, top, right + LineWidth, top + LineWidth), state);
}

CRect GetClientPlace(CWnd* window) // in the window's coordinates
{
    CRect frame, client;
    window->GetWindowRect(frame);
    window->GetClientRect(client);
    // Both rectangles are brought to screen coordinates before subtracting. With the window at
    // (100, 50) and the client area starting at (108, 80) on the screen, the result starts at (8,
    // 30) and keeps the client's size.
    window->ClientToScreen(client);
    return client - frame.TopLeft();
}

// Of the buttons in captions of floating windows and in menu bars.
int GetMiniButtonState(bool hot, bool pressed, bool closes)
{
    // The skin holds three pictures for ordinary buttons, then three for closing ones: rest, hot,
    // pressed. Pressed wins over hot, so a pressed close button is 2 + 3 = 5 and a hot ordinary
    // one is 1.
    return (pressed ? 2 : hot) + (closes ? 3 : 0);
}
}

CZynVisualManagerCarbon::CZynVisualManagerCarbon(BOOL temporary) : CZynVisualManager2007(temporary)
{
    // While the base constructor runs, virtual calls do not reach this class yet, so its own style
    // has to be loaded from here. The qualified name states that no further override is meant.
    CZynVisualManagerCarbon::SetupColors();
}

void CZynVisualManagerCarbon::SetHueSaturation(double hueOffset, double saturationOffset)
{
    // Loading a style again is costly, so equal offsets change nothing. The comparison is exact;
    // any other value, however close, loads the style anew.
    if (hueOffset == m_dHueOffset && saturationOffset == m_dSaturationOffset)
        return;
    m_dHueOffset = hueOffset;
    m_dSaturationOffset = saturationOffset;
    ApplyHueSaturation();
}

// Order matters: the style is read with the tint in force, then its pictures are tinted, and the
// paper colour is taken last from what was read. Calling it again replaces the earlier result,
// which is how SetHueSaturation takes effect.
void CZynVisualManagerCarbon::SetupColors()
{
    // An empty function stands for no tint. With both offsets at 0 it stays empty, and neither
    // colours nor pictures are touched.
    std::function<COLORREF(COLORREF)> tint;
    if (m_dHueOffset != 0 || m_dSaturationOffset != 0) {
        // The offsets are captured as copies, so the function stays valid wherever it is stored
        // and does not depend on this object.
        tint = [hueOffset = m_dHueOffset, saturationOffset = m_dSaturationOffset](COLORREF color) {
            double hue, saturation, lightness;
            CZynGdiPainter::RGBToHSL(color, &hue, &saturation, &lightness);
            // Grays have no hue. Without this exit a positive saturation offset would give them a
            // colour, and the gray grounds of the style would turn coloured.
            if (saturation == 0)
                return color;
            // RGBToHSL gives the hue from 0 to 1, HLSToRGBDeg wants degrees. Subtracting whole
            // turns with floor wraps both ways: 324 + 60 = 384 becomes 24, and 10 - 30 = -20
            // becomes 340.
            hue = hue * 360 + hueOffset;
            return CZynGdiPainter::HLSToRGBDeg(hue - 360 * std::floor(hue / 360), lightness,
                                               std::clamp(saturation + saturationOffset, 0.0, 1.0));
        };
    }
    {
        // The parser hands the colours it reads to this function. The inner block ends its effect
        // before the fallback style below can be read.
        const CZynValueScope change(CZynTagParser::m_changeColor, tint);
        SetupStyle(GetStyleResourceName(), 20);
    }
    m_bDark = m_bStyleLoaded;
    // Without the style the manager works as the black 2007 look, untinted, and the setup of the
    // paper colour is skipped.
    if (!m_bDark) {
        SetupStyle(GetStyleResourceID(Black), 20);
        return;
    }
    // The function given to the parser reaches the colours in the style's text; the pictures carry
    // their own and have to be changed one by one.
    if (tint) {
        // The hot grounds of the caption buttons, in both sizes, and the mini buttons keep their
        // colours under a tint. They are recognized by address, so these must be references to the
        // elements of m_skins and not copies.
        const CZynSkin* const untinted[] = {&Skin(skin::ButtonBackHot), &Skin(skin::ButtonCloseBackHot),
                                            &Skin(skin::Small(skin::ButtonBackHot)),
                                            &Skin(skin::Small(skin::ButtonCloseBackHot)), &Skin(skin::MiniButton)};
        for (CZynSkin& skin : m_skins) {
            if (std::find(std::begin(untinted), std::end(untinted), &skin) == std::end(untinted))
                skin.ChangeColors([tint](CZynImageStrip& strip) {
                    // Entries of a strip may be null, so each one is checked before its colours
                    // are changed.
                    for (const auto& picture : strip.m_arSVGItems)
                        if (picture)
                            picture->ChangeColors(tint);
                });
        }
    }
    // The ground of the grid serves as paper for edits, lists and trees alike. It is also written
    // to the system info, so base code that reads m_clrBarWindow agrees. The brush must be renewed
    // with the colour, since some methods fill with the one and others return the other.
    m_clrPaper = SystemInfo().m_clrBarWindow = m_style.grid.m_clrBackground;
    Renew(m_brPaper, m_clrPaper);
}

void CZynVisualManagerCarbon::ReadGlobalsSection(const CString& text)
{
    // Base comes before the scope below, so the colours it reads are still tinted.
    Base::ReadGlobalsSection(text);
    // Link and action colours are read without the tint, so a link stays recognizable whatever hue
    // was chosen.
    const CZynValueScope plain(CZynTagParser::m_changeColor, nullptr);
    CZynTagParser parser(text);
    // These are defaults: ReadColor replaces one if the style names it. The action colour starts
    // from the link colour as just read, so a style that sets LinkText alone changes both.
    m_clrLinkText = RGB(124, 182, 242);
    m_clrLinkHotText = RGB(165, 206, 248);
    parser.ReadColor(u"LinkText", m_clrLinkText);
    parser.ReadColor(u"LinkHotText", m_clrLinkHotText);
    m_clrActionText = m_clrLinkText;
    parser.ReadColor(u"ActionText", m_clrActionText);
}

BOOL CZynVisualManagerCarbon::ReadStyle(const CString& text)
{
    if (!Base::ReadStyle(text))
        return FALSE;
    CString section, captionText;
    // The section on floating windows is optional. Without it the style still counts as read, and
    // the drawing methods find no mini skins and use Base.
    if (!CZynTagParser(text).ExtractTag(u"MINIWND", section))
        return TRUE;
    CZynTagParser parser(section);
    // Both the caption and the window around it have a BORDER entry, so the caption is taken out
    // and read by its own parser before the outer one is looked up.
    if (parser.ExtractTag(u"CAPTION", captionText)) {
        CZynTagParser caption(captionText);
        ReadSkin(caption, u"BORDER", skin::MiniCaption, u"MINIBRD_CAPTION");
        ReadSkin(caption, u"BUTTONS", skin::MiniButton, u"MINI_SYS_BTN");
    }
    ReadSkin(parser, u"BORDER", skin::MiniBorder, u"MINIBRD");
    ReadSkin(parser, u"BORDER_TB", skin::MiniLine, u"MINIBRD_TB");
    return TRUE;
}

void CZynVisualManagerCarbon::ReadMainWndSection(const CString& text)
{
    Base::ReadMainWndSection(text);
    // Base has worked through the same text already; this second parser starts from the whole of
    // it and picks up just what this look adds.
    CZynTagParser parser(text);
    CString caption, buttons;
    // The right operand runs only if there is a caption, and the buttons are read only if both
    // tags exist. Otherwise their skins are not assigned here, and DrawCaptionSysButtonBack
    // decides by Has().
    if (parser.ExtractTag(u"CAPTION", caption) && CZynTagParser(caption).ExtractTag(u"BUTTONS", buttons))
        ReadCaptionButtons(buttons);
    ReadSkin(parser, u"BORDER_L", skin::SideLeft, u"MAINBRD_L");
    ReadSkin(parser, u"BORDER_R", skin::SideRight, u"MAINBRD_R");
    ReadSkin(parser, u"BORDER_TB", skin::InnerLine, u"MAINBRD_TB");
}

// Goes through the buttons twice, first for the normal size and then for the small one. Each round
// reads two groups, the ordinary buttons and the close button, and each group supplies glyphs as
// well as the grounds they lie on.
void CZynVisualManagerCarbon::ReadCaptionButtons(const CString& text)
{
    using namespace skin;
    struct Glyph {
        skin::Skin skin;
        LPCWSTR image;
    };
    static constexpr Glyph others[] = {{ButtonRestore, u"SYS_BTN_RESTORE"},
                                       {ButtonMaximize, u"SYS_BTN_MAXIMIZE"},
                                       {ButtonMinimize, u"SYS_BTN_MINIMIZE"},
                                       {ButtonHelp, u"SYS_BTN_HELP"}},
                           close[] = {{ButtonClose, u"SYS_BTN_CLOSE"}};
    CZynTagParser parser(text);
    // The size decides both the skin and the image name. In the second round ButtonHelp becomes
    // Small(ButtonHelp) and its image is SYS_BTN_HELP_S.
    for (const bool small : {false, true}) {
        const CString suffix = small ? u"_S" : u"";
        const auto place = [&](skin::Skin skin) { return small ? Small(skin) : skin; };
        // The glyphs, if the group has a size for them. The rest of it describes the grounds.
        const auto read = [&](LPCWSTR key, std::span<const Glyph> glyphs, CString& grounds) {
            CString group;
            // A missing group returns false, and the caller then leaves the grounds of that group
            // alone too.
            if (!parser.ExtractTag(key, group))
                return false;
            CZynTagParser reader(group);
            // Without an IconSize no glyph is assigned, but the grounds can still be read from the
            // group.
            if (CSize icon; reader.ReadSize(u"IconSize", icon)) {
                CString description;
                // AssignSkin expects a description in the syntax of the style, so the size is
                // written out again as a tag. All glyphs of the group share it.
                description.Format(u"<SIZE>%d,%d</SIZE>", icon.cx, icon.cy);
                for (const Glyph& glyph : glyphs)
                    AssignSkin(description, place(glyph.skin), glyph.image + suffix, CZynSkin::Scaled);
            }
            // Taken after IconSize was read, so what is handed over is what the parser has left.
            grounds = reader.GetBuffer();
            return true;
        };
        CString grounds;
        if (read(small ? u"NORMAL_SMALL" : u"NORMAL", others, grounds)) {
            AssignSkin(grounds, place(ButtonBack), u"SYS_BTN_BACK"); // one for both sizes
            AssignSkin(grounds, place(ButtonBackHot), u"SYS_BTN_BACK_H");
        }
        // Unlike the ordinary grounds above, those of the close button have an image for each
        // size, hence the suffix.
        if (read(small ? u"CLOSE_SMALL" : u"CLOSE", close, grounds)) {
            AssignSkin(grounds, place(ButtonCloseBack), u"SYS_BTN_BACK_C" + suffix);
            AssignSkin(grounds, place(ButtonCloseBackHot), u"SYS_BTN_BACK_C_H" + suffix);
        }
    }
}

void CZynVisualManagerCarbon::ReadMenuSection(const CString& text)
{
    Base::ReadMenuSection(text);
    CZynTagParser parser(text);
    // Both are cleared first, so colours of a style loaded earlier do not linger. A gutter given
    // by GutterLight alone is plain, as the dark end copies it; GutterDark then replaces that end.
    // If GutterLight is missing, the light colour stays None, and menus and ribbon panels get no
    // gutter colours.
    m_clrMenuGutterLight = m_clrMenuGutterDark = None;
    if (parser.ReadColor(u"GutterLight", m_clrMenuGutterLight))
        m_clrMenuGutterDark = m_clrMenuGutterLight;
    parser.ReadColor(u"GutterDark", m_clrMenuGutterDark);
}

// From here on the pattern repeats: paper for content, the bar text colour for what is written on
// it, the disabled toolbar text for anything faint. In the fallback look every one of these
// questions goes to Base.
COLORREF CZynVisualManagerCarbon::GetWindowBackColor()
{
    return IsDarkTheme() ? m_clrPaper : Base::GetWindowBackColor();
}

COLORREF CZynVisualManagerCarbon::GetWindowTextColor()
{
    return IsDarkTheme() ? SystemInfo().m_clrBarText : Base::GetWindowTextColor();
}

COLORREF CZynVisualManagerCarbon::GetPromptTextColor()
{
    return IsDarkTheme() ? m_style.toolbarText.disabled : Base::GetPromptTextColor();
}

COLORREF CZynVisualManagerCarbon::GetLinkColor()
{
    return IsDarkTheme() ? m_clrLinkText : Base::GetLinkColor();
}

COLORREF CZynVisualManagerCarbon::GetMainInstructionColor(CWnd* dialog)
{
    return IsDarkTheme() ? m_clrLinkText : Base::GetMainInstructionColor(dialog);
}

COLORREF CZynVisualManagerCarbon::GetUrlLinkColor(CWnd* button, BOOL visited)
{
    // The conditions nest: first the look, then the state of the button. In the dark look a
    // visited link has the same colour as a new one.
    return IsDarkTheme() ? IsDisabled(button) ? m_style.toolbarText.disabled : m_clrLinkText
                         : Base::GetUrlLinkColor(button, visited);
}

COLORREF CZynVisualManagerCarbon::GetLinkButtonColor(CWnd* button, BOOL visited, BOOL hot)
{
    // Disabled is tested before hot, so a disabled button does not light up under the mouse.
    return IsDarkTheme() ? IsDisabled(button) ? m_style.toolbarText.disabled
                           : hot              ? m_clrLinkHotText
                                              : m_clrLinkText
                         : Base::GetLinkButtonColor(button, visited, hot);
}

COLORREF CZynVisualManagerCarbon::GetPopupWindowLinkColor(CZynPopupWindow* popup, BOOL visited)
{
    return IsDarkTheme() ? m_clrLinkText : Base::GetPopupWindowLinkColor(popup, visited);
}

COLORREF CZynVisualManagerCarbon::GetEditTextColor(CWnd* edit)
{
    return IsDarkTheme() ? IsDisabled(edit) ? m_style.toolbarText.disabled : SystemInfo().m_clrBarText
                         : Base::GetEditTextColor(edit);
}

COLORREF CZynVisualManagerCarbon::FillBreadcrumbBackground(CDC* dc, CZynBreadcrumb* breadcrumb, CRect rect)
{
    // A control with its own colour, or one that does not follow the visual manager, is left to
    // Base. The null test has to precede the message, which is sent through the pointer.
    if (!IsDarkTheme() || !breadcrumb || !breadcrumb->m_bVisualManagerStyle ||
        COLORREF(breadcrumb->SendMessage(BRCM_GETBKCOLOR)) != None)
        return Base::FillBreadcrumbBackground(dc, breadcrumb, rect);
    dc->FillRect(rect, &m_brPaper);
    // Returns the colour for the text on this ground, which is dimmed when the control is
    // disabled.
    return GetEditTextColor(breadcrumb);
}

COLORREF CZynVisualManagerCarbon::GetComboTextColor(CZynToolbarComboBoxButton* button, BOOL disabled, BOOL hot,
                                                    BOOL dropped)
{
    return IsDarkTheme() ? disabled ? m_style.toolbarText.disabled : m_style.toolbarText.normal
                         : Base::GetComboTextColor(button, disabled, hot, dropped);
}

COLORREF CZynVisualManagerCarbon::GetComboInnerBorderColor(CWnd* combo)
{
    return IsDarkTheme() ? m_clrPaper : Base::GetComboInnerBorderColor(combo);
}

BOOL CZynVisualManagerCarbon::OwnerDrawsComboList(CWnd* combo)
{
    return IsDarkTheme() ? TRUE : Base::OwnerDrawsComboList(combo);
}

COLORREF CZynVisualManagerCarbon::GetListBoxBackColor(CZynListBox* list)
{
    return IsDarkTheme() ? m_clrPaper : Base::GetListBoxBackColor(list);
}

HBRUSH CZynVisualManagerCarbon::GetListCtrlBackBrush(CWnd* list)
{
    // Lends out the handle of m_brPaper, the same brush that fills lists elsewhere, so the area
    // below the last row matches the rows.
    return IsDarkTheme() ? Handle(m_brPaper) : Base::GetListCtrlBackBrush(list);
}

COLORREF CZynVisualManagerCarbon::GetListItemBackColor(CWnd* list, BOOL selected)
{
    return IsDarkTheme() ? selected ? m_clrHighlight : m_clrPaper : Base::GetListItemBackColor(list, selected);
}

COLORREF CZynVisualManagerCarbon::GetListCtrlSortColumnColor(CWnd* list)
{
    return IsDarkTheme() ? m_style.menuRarely : Base::GetListCtrlSortColumnColor(list);
}

COLORREF CZynVisualManagerCarbon::GetEditorBackColor(CZynEditCtrl* editor)
{
    return IsDarkTheme() ? m_clrPaper : Base::GetEditorBackColor(editor);
}

HBRUSH CZynVisualManagerCarbon::GetEditorBackBrush(CZynEditCtrl* editor)
{
    return IsDarkTheme() ? Handle(m_brPaper) : Base::GetEditorBackBrush(editor);
}

COLORREF CZynVisualManagerCarbon::GetEditorTextColor(CZynEditCtrl* editor)
{
    return IsDarkTheme() ? SystemInfo().m_clrBarText : Base::GetEditorTextColor(editor);
}

COLORREF CZynVisualManagerCarbon::GetEditorMarginBackColor(CZynEditCtrl* editor)
{
    return IsDarkTheme() ? SystemInfo().m_clrBarFace : Base::GetEditorMarginBackColor(editor);
}

COLORREF CZynVisualManagerCarbon::GetEditorLineNumberColor(CZynEditCtrl* editor)
{
    return IsDarkTheme() ? m_clrLinkText : Base::GetEditorLineNumberColor(editor);
}

COLORREF CZynVisualManagerCarbon::GetEditorCurrentLineColor(CZynEditCtrl* editor)
{
    return IsDarkTheme() ? SystemInfo().m_clrBarLight : Base::GetEditorCurrentLineColor(editor);
}

COLORREF CZynVisualManagerCarbon::GetPaneBackColor(CZynPropList* list)
{
    // A shade derived from the toolbar instead of a colour of its own, so it follows the style and
    // its tint.
    return IsDarkTheme() ? CZynGdiPainter::DarkerColor(m_clrToolbarLight, 0.1) : Base::GetPaneBackColor(list);
}

COLORREF CZynVisualManagerCarbon::GetPropListGroupTextColor(CZynPropList* list)
{
    return IsDarkTheme() ? SystemInfo().m_clrBarText : Base::GetPropListGroupTextColor(list);
}

COLORREF CZynVisualManagerCarbon::GetPropListDisabledTextColor(CZynPropList* list)
{
    return IsDarkTheme() ? m_style.menuText.disabled : Base::GetPropListDisabledTextColor(list);
}

COLORREF CZynVisualManagerCarbon::GetPropListCommandTextColor(CZynPropList* list)
{
    return IsDarkTheme() ? m_clrActionText : Base::GetPropListCommandTextColor(list);
}

COLORREF CZynVisualManagerCarbon::GetRibbonEditTextColor(CZynRibbonEditCtrl* edit, BOOL hot, BOOL disabled)
{
    return IsDarkTheme() ? disabled ? m_style.ribbonButton.disabled : m_style.ribbonButton.normal
                         : Base::GetRibbonEditTextColor(edit, hot, disabled);
}

COLORREF CZynVisualManagerCarbon::GetRibbonComboTextColor(CZynBaseRibbonElement* element, BOOL hot, BOOL disabled,
                                                          BOOL prompt)
{
    // A prompt is shown as faint as disabled text, so it is not mistaken for a value that was
    // entered.
    return IsDarkTheme() ? disabled || prompt ? m_style.ribbonButton.disabled : m_style.ribbonButton.normal
                         : Base::GetRibbonComboTextColor(element, hot, disabled, prompt);
}

HBRUSH CZynVisualManagerCarbon::GetEditBackBrush(CWnd* edit)
{
    if (!IsDarkTheme())
        return Base::GetEditBackBrush(edit);
    // A missing control counts as an editable one. Disabled and read-only edits take the ground of
    // their parent instead of paper, which shows that nothing can be typed there.
    if (!edit || !edit->GetSafeHwnd() || (edit->IsWindowEnabled() && !(edit->GetStyle() & ES_READONLY)))
        return Handle(m_brPaper);
    return GetDialogBackBrush(edit->GetParent());
}

HBRUSH CZynVisualManagerCarbon::GetEditCtlColors(CWnd* control, COLORREF& text, COLORREF& back)
{
    if (!IsDarkTheme())
        return Base::GetEditCtlColors(control, text, back);
    // Text, back and brush have to belong together: Windows puts back behind the characters and
    // the brush on the rest of the control. That is why the same test picks the bar face or the
    // paper in both.
    text = GetEditTextColor(control);
    back = IsDisabled(control) ? SystemInfo().m_clrBarFace : m_clrPaper;
    return Handle(IsDisabled(control) ? SystemInfo().m_brBarFace : m_brPaper);
}

COLORREF CZynVisualManagerCarbon::FillListBoxBackground(CDC* dc, CZynListBox* list, CRect rect)
{
    if (!IsDarkTheme())
        return Base::FillListBoxBackground(dc, list, rect);
    dc->FillRect(rect, &m_brPaper);
    return SystemInfo().m_clrBarText;
}

void CZynVisualManagerCarbon::FillTasksPaneBackground(CDC* dc, CRect rect)
{
    if (IsDarkTheme())
        dc->FillRect(rect, &m_brDialogBack);
    else
        Base::FillTasksPaneBackground(dc, rect);
}

COLORREF CZynVisualManagerCarbon::FillPropListBackground(CDC* dc, CZynPropList* list, CRect rect, COLORREF& back)
{
    if (!IsDarkTheme())
        return Base::FillPropListBackground(dc, list, rect, back);
    dc->FillRect(rect, &m_brPaper);
    // The colour reported in back is that of the brush just used, so anything the list fills later
    // blends in with it.
    back = m_clrPaper;
    return SystemInfo().m_clrBarText;
}

void CZynVisualManagerCarbon::FillPropListPane(CDC* dc, CZynPropList* list, CRect rect)
{
    if (IsDarkTheme())
        dc->FillRect(rect, &m_brDialogBack);
    else
        Base::FillPropListPane(dc, list, rect);
}

void CZynVisualManagerCarbon::GetEditPromptAndLinkColors(COLORREF& prompt, COLORREF& link)
{
    // Base sets both values first and the dark look overwrites them, so the arguments are filled
    // in either look.
    Base::GetEditPromptAndLinkColors(prompt, link);
    if (IsDarkTheme()) {
        prompt = m_style.toolbarText.disabled;
        link = m_clrLinkText;
    }
}

void CZynVisualManagerCarbon::GetControlBorderColors(CWnd* window, COLORREF& outer, COLORREF& second, COLORREF& inner)
{
    Base::GetControlBorderColors(window, outer, second, inner);
    if (IsDarkTheme()) {
        // The outer two lines share one colour, which shows the focus, and the inner one is paper,
        // so it looks like part of the field. A null window counts as not focused.
        outer = second =
            window && window->GetSafeHwnd() == ::GetFocus() ? m_clrHighlightBorder : m_style.toolbarSeparator[1];
        inner = m_clrPaper;
    }
}

void CZynVisualManagerCarbon::GetInfoBoxColors(void* infoBox, COLORREF& back, COLORREF& text, COLORREF& border,
                                               COLORREF& link)
{
    // Replaces a colour only while it still says Derived; one that the info box chose itself
    // stays. This runs before Base, which then finds those values already settled. The text colour
    // gets no suggestion and is left to Base.
    const auto suggest = [](COLORREF& color, COLORREF own) { color = color == skin::Derived ? own : color; };
    if (IsDarkTheme()) {
        suggest(back, m_clrPaper);
        suggest(border, m_clrToolbarEdge);
        suggest(link, m_clrLinkText);
    }
    Base::GetInfoBoxColors(infoBox, back, text, border, link);
}

void CZynVisualManagerCarbon::GetCalendarColors(CWnd* calendar, CZynCalendarColors& colors)
{
    Base::GetCalendarColors(calendar, colors);
    if (IsDarkTheme()) {
        colors.clrBackground = m_clrPaper;
        colors.clrText = GetEditTextColor(calendar);
    }
}

COLORREF CZynVisualManagerCarbon::GetViewBackColor(CWnd* window)
{
    return IsDarkTheme() ? m_clrPaper : Base::GetViewBackColor(window);
}

COLORREF CZynVisualManagerCarbon::DrawDropDownListItem(CDC* dc, CWnd* list, int item, CRect rect, BOOL focused,
                                                       BOOL selected)
{
    // Focused and selected items keep the highlight of Base; just the plain rows need the dark
    // ground.
    if (!IsDarkTheme() || focused || selected)
        return Base::DrawDropDownListItem(dc, list, item, rect, focused, selected);
    dc->FillRect(rect, &m_brPaper);
    return SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManagerCarbon::GetCalculatorDisplayTextColor()
{
    return IsDarkTheme() ? SystemInfo().m_clrBarText : Base::GetCalculatorDisplayTextColor();
}

void CZynVisualManagerCarbon::GetPlannerCellColors(CZynPlannerView* view, BOOL selected, BOOL isShort, DWORD flags,
                                                   COLORREF& back, COLORREF& secondBack, COLORREF& border,
                                                   COLORREF& secondBorder, COLORREF& text)
{
    // This has to be read before Base, which takes back by reference and may change it. An
    // appointment or cell that came with its own colour keeps what Base makes of it.
    const bool isOwn = back != PlannerNoColor;
    Base::GetPlannerCellColors(view, selected, isShort, flags, back, secondBack, border, secondBorder, text);
    if (IsDarkTheme() && !isOwn) {
        // The borders are not touched and stay as Base set them.
        back = SystemInfo().m_clrBarHilite;
        secondBack = SystemInfo().m_clrBarFace;
        text = SystemInfo().m_clrBarText;
    }
}

// For marks and texts on the dark ground; what is selected has a darker one.
COLORREF CZynVisualManagerCarbon::GetAccentColor()
{
    return IsDarkTheme() ? m_clrLinkText : Base::GetAccentColor();
}

void CZynVisualManagerCarbon::DrawEditBoxFrame(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                                               CZynToolbarComboBoxButton* button)
{
    if (IsDarkTheme())
        dc->FillRect(rect, disabled ? &SystemInfo().m_brBarFace : &m_brPaper);
    else
        Base::DrawEditBoxFrame(dc, rect, disabled, dropped, hot, button);
}

void CZynVisualManagerCarbon::DrawBarBackground(CDC* dc, CZynBaseControlBar* bar, CRect client, CRect clip,
                                                BOOL nonClient)
{
    // This pane shows paper over its whole area; any other bar gets its background from Base, and
    // a menu then has the gutter painted on top.
    if (IsDarkTheme() && IsOfClass(bar, "CZynOutlookBarPane"))
        dc->FillRect(client, &m_brPaper);
    else
        Base::DrawBarBackground(dc, bar, client, clip, nonClient);
    // The cast gives null for a bar of another kind, which the next test relies on before it looks
    // at the menu's members.
    const auto* menu = DYNAMIC_DOWNCAST(CZynPopupMenuBar, bar);
    // No gutter for menus without an image column, for ribbon panels, which
    // DrawRibbonPanelBackground fills, for colour bars, or when the style names no gutter colour.
    if (!IsDarkTheme() || !menu || menu->m_bNoImageColumn || menu->IsRibbonPanel() || IsOfClass(bar, "CZynColorBar") ||
        m_clrMenuGutterLight == None)
        return;
    constexpr int FlatPart = 35;
    // One pixel stays free at the top and bottom for the menu's border. A client area of 200 by
    // 300 with a gutter of 24 gives the strip from (0, 1) to (24, 299).
    const CRect gutter(client.left, client.top + 1, client.left + menu->GetGutterWidth(), client.bottom - 1);
    FillAcross(dc, gutter, m_clrMenuGutterLight, m_clrMenuGutterDark, FlatPart);
}

void CZynVisualManagerCarbon::DrawTabAreaBackground(CDC* dc, CRect rect, CZynBaseTabWnd* tabs)
{
    // Three ways: flat tabs and those in dialog colours stay with Base, tabs that are a dialog
    // control lie on the dialog's brush, and the rest go to the 2003 look directly, past the 2007
    // one.
    if (!IsDarkTheme() || tabs->IsFlatTab() || tabs->UsesDialogColors())
        Base::DrawTabAreaBackground(dc, rect, tabs);
    else if (tabs->m_bIsDlgControl)
        dc->FillRect(rect, &m_brDialogBack);
    else
        CZynVisualManager2003::DrawTabAreaBackground(dc, rect, tabs);
}

// Tabs have the shapes of the 2003 look, in the colours of the style; but flat ones would lie on white there.
void CZynVisualManagerCarbon::DrawTab(CDC* dc, CRect tab, int index, BOOL active, CZynBaseTabWnd* tabs)
{
    if (IsDarkTheme() && !tabs->IsFlatTab())
        CZynVisualManager2003::DrawTab(dc, tab, index, active, tabs);
    else
        Base::DrawTab(dc, tab, index, active, tabs);
}

void CZynVisualManagerCarbon::GetTabColors(CZynBaseTabWnd* tabs, COLORREF& shadow, COLORREF& text, COLORREF& highlight,
                                           COLORREF& face, COLORREF& darkShadow, COLORREF& light, CBrush*& faceBrush,
                                           CBrush*& darkBrush)
{
    Base::GetTabColors(tabs, shadow, text, highlight, face, darkShadow, light, faceBrush, darkBrush);
    // Both pointers now refer to a brush owned by the system info, so the caller may use them but
    // not delete them. Flat tabs keep the brushes of Base.
    if (IsDarkTheme() && !tabs->IsFlatTab())
        faceBrush = darkBrush = &SystemInfo().m_brBarFace;
}

void CZynVisualManagerCarbon::DrawTabContent(CDC* dc, CRect rect, int index, BOOL active, CZynBaseTabWnd* tabs,
                                             COLORREF text)
{
    // Without a tab behind the text, or with one of the dialog's colour.
    const bool onGround =
        (tabs->IsSlidingBoxStyle() || tabs->IsUnderlineStyle() || tabs->m_bIsDlgControl) && !tabs->UsesDialogColors();
    Base::DrawTabContent(dc, rect, index, active, tabs, IsDarkTheme() && onGround ? SystemInfo().m_clrBarText : text);
}

// --- Frames

void CZynVisualManagerCarbon::DrawFrameCaption(CDC* dc, CWnd* window, CRect rect, BOOL active)
{
    Base::DrawFrameCaption(dc, window, rect, active);
    // The line lies on the last two rows of the caption, so it has to come after Base. A minimized
    // window has no content to put a line around.
    if (!Has(skin::InnerLine) || window->IsIconic())
        return;
    const CRect client = GetClientPlace(window);
    DrawInnerLine(dc, Skin(skin::InnerLine), client.left, client.right, rect.bottom - LineWidth, Above);
}

void CZynVisualManagerCarbon::DrawFrameSides(CDC* dc, CWnd* window, CRect rect, BOOL active)
{
    Base::DrawFrameSides(dc, window, rect, active);
    // Both sides must be there, or the frame would be half in this look and half in that of Base.
    // The line below the content is optional and depends on its own skin.
    if (!Has(skin::SideLeft) || !Has(skin::SideRight) || window->IsIconic())
        return;
    const CRect client = GetClientPlace(window);
    // The sides fill the space between the window's edge and the client area, and !active picks
    // the picture: 0 for the active window, 1 for an inactive one.
    Skin(skin::SideLeft).Draw(dc, CRect(rect.left, rect.top, client.left, client.bottom), !active);
    Skin(skin::SideRight).Draw(dc, CRect(client.right, rect.top, rect.right, client.bottom), !active);
    // Starts at client.bottom, so it lies on the lower border and not on the content.
    if (Has(skin::InnerLine))
        DrawInnerLine(dc, Skin(skin::InnerLine), client.left, client.right, client.bottom, Below);
}

void CZynVisualManagerCarbon::DrawCaptionSysButtonBack(CDC* dc, CRect rect, BOOL closes, int state, BOOL small)
{
    const auto place = [&](skin::Skin skin) { return small ? skin::Small(skin) : skin; };
    // The hot ground decides whether this look has buttons at all. The plain ground under it is
    // drawn without asking for it separately.
    const skin::Skin hot = place(closes ? skin::ButtonCloseBackHot : skin::ButtonBackHot);
    if (!Has(hot)) {
        Base::DrawCaptionSysButtonBack(dc, rect, closes, state, small);
        return;
    }
    enum { Rest, Pressed };
    // Takes LineWidth + 1 = 3 pixels off the top as well as the bottom, which keeps the button
    // centred: one of 30 pixels becomes 24 high.
    rect.DeflateRect(0, LineWidth + 1); // clear of the line below the caption
    Skin(place(closes ? skin::ButtonCloseBack : skin::ButtonBack)).Draw(dc, rect);
    // The hot ground goes over the plain one. State 0 draws none, state 1 its pressed picture, and
    // any other state its first picture.
    if (state != Rest)
        Skin(hot).Draw(dc, rect, state == Pressed);
}

void CZynVisualManagerCarbon::DrawStatusBarBackground(CDC* dc, CWnd* bar, CRect strip, CPoint barCorner, BOOL active)
{
    Base::DrawStatusBarBackground(dc, bar, strip, barCorner, active);
    // The client width is needed for the length of the line, so a bar without a window gets the
    // background of Base and no line.
    if (!Has(skin::InnerLine) || !bar->GetSafeHwnd())
        return;
    CRect client;
    bar->GetClientRect(client);
    // barCorner places the bar within the strip, while the width comes from its own client area,
    // so the line matches the bar even where the strip is wider.
    DrawInnerLine(dc, Skin(skin::InnerLine), barCorner.x, barCorner.x + client.Width(), strip.top, Below);
}

COLORREF CZynVisualManagerCarbon::DrawMiniFrameCaption(CDC* dc, CRect rect, CZynMiniFrameWnd* frame, BOOL active)
{
    if (!Has(skin::MiniCaption))
        return Base::DrawMiniFrameCaption(dc, rect, frame, active);
    // The width assumes that the frame is as wide on the right as on the left: a caption from 4 to
    // 204 gives 0 to 208. Starting at 0 also covers the frame above it.
    const CRect whole(0, 0, rect.right + rect.left, rect.bottom); // with the frame around it
    Skin(skin::MiniCaption).Draw(dc, whole, !active);
    DrawInnerLine(dc, Skin(skin::MiniLine), rect.left, rect.right, rect.bottom - LineWidth, Above);
    // The title colour is returned for the caller, index 0 for an active window and 1 for an
    // inactive one.
    return m_style.captionTitle[!active];
}

// Shared by floating windows and floating toolbars. It returns false before drawing anything if a
// skin is missing or the frame is too narrow, and the two callers then use Base.
bool CZynVisualManagerCarbon::DrawMiniBorder(CDC* dc, CRect rect, CRect border)
{
    constexpr int Least = 3, Whole = 4; // what a side needs; of its whole width the inside may be covered
    if (!Has(skin::MiniBorder) || !Has(skin::SideLeft) || !Has(skin::SideRight) || border.left < Least)
        return false;
    const int bottom = rect.bottom - border.bottom;
    // With a border of 3 the side is still drawn 4 wide, and its last column falls on the inside.
    // The sides stop at bottom, where the lower piece begins and runs the full width, so they do
    // not overlap.
    Skin(skin::SideLeft).Draw(dc, CRect(rect.left, rect.top, rect.left + std::max<int>(border.left, Whole), bottom));
    Skin(skin::SideRight)
        .Draw(dc, CRect(rect.right - std::max<int>(border.right, Whole), rect.top, rect.right, bottom));
    Skin(skin::MiniBorder).Draw(dc, CRect(rect.left, bottom, rect.right, rect.bottom));
    DrawInnerLine(dc, Skin(skin::MiniLine), rect.left + border.left, rect.right - border.right, bottom, Below);
    return true;
}

void CZynVisualManagerCarbon::DrawMiniFrameBorder(CDC* dc, CZynMiniFrameWnd* frame, CRect rect, CRect border)
{
    if (!DrawMiniBorder(dc, rect, border))
        Base::DrawMiniFrameBorder(dc, frame, rect, border);
}

void CZynVisualManagerCarbon::DrawToolbarFrameBorder(CDC* dc, CZynBaseToolBar* toolbar, CRect rect, CRect border)
{
    if (!DrawMiniBorder(dc, rect, border))
        Base::DrawToolbarFrameBorder(dc, toolbar, rect, border);
}

void CZynVisualManagerCarbon::DrawBarCaptionButton(CDC* dc, CZynCaptionButton* button, BOOL active, BOOL horizontal,
                                                   BOOL maximized, BOOL disabled, int glyph)
{
    if (!Has(skin::MiniButton)) {
        Base::DrawBarCaptionButton(dc, button, active, horizontal, maximized, disabled, glyph);
        return;
    }
    // -1 asks the button for its own glyph. It must be resolved before the test for closes below,
    // which compares glyphs.
    if (glyph == -1)
        glyph = button->GetIconID(horizontal, maximized);
    // A pushed or focused button counts as hot, so it lights up without the mouse over it as well.
    // A disabled one never does.
    const bool hot = !disabled && (button->m_bHighlighted || button->m_bPushed || button->m_bFocused);
    const bool closes = glyph == CZynGlyphImages::Close || glyph == CZynGlyphImages::CloseWindow;
    const CRect rect = button->GetRect();
    // Pressed is passed only together with hot, so a disabled button stays in its resting picture
    // even while the mouse holds it.
    Skin(skin::MiniButton).Draw(dc, rect, GetMiniButtonState(hot, hot && button->IsPressed(), closes));
    const bool bright = !disabled && (active || hot);
    CZynGlyphImages::DrawCentered(dc, glyph, rect, bright ? CZynGlyphImages::White : CZynGlyphImages::LightGray);
}

void CZynVisualManagerCarbon::DrawMenuBarSystemButton(CDC* dc, CRect rect, UINT command, UINT state, BOOL hot)
{
    // A command outside these three leaves -1, and the button is drawn by Base.
    const int glyph = command == SC_MINIMIZE ? 3 : command == SC_RESTORE ? 4 : command == SC_CLOSE ? 5 : -1;
    if (!Has(skin::MiniButton) || glyph == -1) {
        Base::DrawMenuBarSystemButton(dc, rect, command, state, hot);
        return;
    }
    const bool disabled = state & ODS_DISABLED, pressed = state & ODS_SELECTED;
    // A disabled button gets no ground at all, just the dark gray glyph on the menu bar.
    if (!disabled)
        Skin(skin::MiniButton).Draw(dc, rect, GetMiniButtonState(hot, pressed, command == SC_CLOSE));
    CZynGlyphImages::DrawCentered(dc, glyph, rect,
                                  disabled         ? CZynGlyphImages::DarkGray
                                  : hot || pressed ? CZynGlyphImages::White
                                                   : CZynGlyphImages::LightGray);
}

// --- Menus and controls

void CZynVisualManagerCarbon::DrawMenuItemHighlight(CDC* dc, CZynToolbarButton* button, CRect rect, COLORREF& text)
{
    if (!IsDarkTheme()) {
        Base::DrawMenuItemHighlight(dc, button, rect, text);
        return;
    }
    // Calls the XP version directly, past that of Base. The text colour is set afterwards, so
    // whatever that call put there is replaced.
    CZynVisualManagerXP::DrawMenuItemHighlight(dc, button, rect, text);
    text = button->IsDisabled() ? m_style.menuText.disabled : m_style.menuText.hot;
}

void CZynVisualManagerCarbon::DrawMenuTearOffBar(CDC* dc, CRect rect, BOOL active)
{
    if (!IsDarkTheme()) {
        Base::DrawMenuTearOffBar(dc, rect, active);
        return;
    }
    // An active bar has the hot colours and a frame, a resting one those of the toolbar. The grip
    // is drawn last so that it lies on top of both.
    FillDown(dc, rect, active ? m_clrHotLight : m_clrToolbarLight, active ? m_clrHotDark : m_clrToolbarDark);
    if (active)
        Frame(dc, rect, m_clrHighlightBorder);
    Skin(skin::Tear).DrawCentered(dc, rect);
}

void CZynVisualManagerCarbon::DrawMenuScrollButton(CDC* dc, CRect rect, BOOL down, BOOL highlighted, BOOL pressed,
                                                   BOOL animated)
{
    if (!IsDarkTheme()) {
        Base::DrawMenuScrollButton(dc, rect, down, highlighted, pressed, animated);
        return;
    }
    COLORREF top = highlighted ? m_clrCheckedLight : m_clrHotLight;
    COLORREF bottom = highlighted ? m_clrCheckedDark : m_clrHotDark;
    // The button at the bottom has its gradient turned over, so the two mirror each other at the
    // ends of the menu. The upper one is extended by a pixel to cover the row above it.
    if (down)
        std::swap(top, bottom);
    else
        --rect.top;
    FillDown(dc, rect, top, bottom);
    if (highlighted)
        Frame(dc, rect, m_clrHighlightBorder);
    // The glyph has to stand out from the colour at the bottom as it is after the swap, so
    // VariantOn must not be asked any earlier.
    CZynGlyphImages::DrawCentered(dc, down ? CZynGlyphImages::Down : CZynGlyphImages::Up, rect, VariantOn(bottom));
}

int CZynVisualManagerCarbon::DrawShowAllButton(CDC* dc, CRect rect, int state)
{
    if (!IsDarkTheme())
        return Base::DrawShowAllButton(dc, rect, state);
    // Leaves a pixel free around the circle: a height of 20 gives 9, a circle 18 across. The width
    // of the rectangle has no influence.
    const int half = rect.Height() / 2 - 1;
    const CPoint middle = rect.CenterPoint();
    CZynGdiPainter(*dc).DrawEllipse(CRect(middle.x - half, middle.y - half, middle.x + half, middle.y + half),
                                    m_clrHotLight, m_clrPressedLight);
    // The glyph comes from the root class, since Base would bring its own ground and cover the
    // circle. The result of that call is passed on.
    return CZynVisualManager::DrawShowAllButton(dc, rect, state);
}

void CZynVisualManagerCarbon::DrawTasksPaneScrollButton(CDC* dc, CRect rect, int offset, int glyph, BOOL hot)
{
    if (!IsDarkTheme()) {
        Base::DrawTasksPaneScrollButton(dc, rect, offset, glyph, hot);
        return;
    }
    --rect.top;
    // Kept in a variable because the glyph variant has to match the same colour that the gradient
    // ends in.
    const COLORREF bottom = hot ? m_clrCheckedDark : m_clrHotDark;
    FillDown(dc, rect, hot ? m_clrCheckedLight : m_clrHotLight, bottom);
    if (hot)
        Frame(dc, rect, m_clrHighlightBorder);
    CZynGlyphImages::DrawCentered(dc, glyph, rect, VariantOn(bottom));
}

void CZynVisualManagerCarbon::DrawSpinButtonBackground(CDC* dc, CRect half, BOOL first, BOOL disabled, CWnd* window)
{
    if (IsDarkTheme())
        Box(dc, half, disabled ? SystemInfo().m_clrBarFace : m_clrHotDark, SystemInfo().m_clrBarHilite);
    else
        Base::DrawSpinButtonBackground(dc, half, first, disabled, window);
}

void CZynVisualManagerCarbon::DrawDockingSplitter(CDC* dc, CZynSlider* slider, CRect rect, BOOL borderLine)
{
    if (IsDarkTheme())
        dc->FillRect(rect, &SystemInfo().m_brBarFace);
    else
        Base::DrawDockingSplitter(dc, slider, rect, borderLine);
}

void CZynVisualManagerCarbon::DrawSliderTicks(CDC* dc, CZynSliderCtrl* slider, CRect rect, BOOL vertical, BOOL first,
                                              BOOL alternateLook)
{
    // None leaves the inside of a tick unfilled; only the line is drawn, darker if the slider is
    // disabled.
    if (IsDarkTheme())
        Box(dc, rect, None, IsDisabled(slider) ? SystemInfo().m_clrBarShadow : SystemInfo().m_clrBarHilite);
    else
        Base::DrawSliderTicks(dc, slider, rect, vertical, first, alternateLook);
}

void CZynVisualManagerCarbon::DrawPropertySheetNavBackground(CDC* dc, CZynPropertySheet* sheet, CRect rect)
{
    const COLORREF edge = SystemInfo().m_clrBarLight, middle = SystemInfo().m_clrBarFace;
    if (IsDarkTheme())
        CZynGdiPainter(*dc).FillFourColorGradient(rect, edge, middle, middle, edge, TRUE);
    else
        Base::DrawPropertySheetNavBackground(dc, sheet, rect);
}

void CZynVisualManagerCarbon::DrawCaptionBarMessageArea(CDC* dc, CZynCaptionBar* bar, CRect rect)
{
    const CZynToolTipParams& tip = m_style.toolTip;
    // The message area borrows the gradient of the tooltips. A style without one, or a bar with a
    // message colour of its own, is drawn by Base.
    if (!IsDarkTheme() || !m_style.hasToolTip || bar->m_clrMessage != None) {
        Base::DrawCaptionBarMessageArea(dc, bar, rect);
        return;
    }
    FillDown(dc, rect, tip.m_clrFill, tip.m_clrFillGradient);
    Frame(dc, rect, tip.m_clrBorder);
}

COLORREF CZynVisualManagerCarbon::DrawCustomizeSelectionFrame(CDC* dc, CRect rect, BOOL selected)
{
    if (!IsDarkTheme())
        return Base::DrawCustomizeSelectionFrame(dc, rect, selected);
    if (selected) {
        FillDown(dc, rect, m_clrHotLight, m_clrHotDark);
        Frame(dc, rect, m_clrHotButtonBorder);
        return m_style.menuText.hot;
    }
    dc->FillRect(rect, &m_brPaper);
    // What remains is the image column of a sample menu item: with images 16 wide and a margin of
    // 3 it is 16 + 6 + 2 = 24. The rectangle is narrowed only after the paper has filled all of
    // it.
    rect.right = rect.left + GetMenuImageSize().cx + 2 * GetMenuImageMargin() + 2;
    FillAcross(dc, rect, m_clrToolbarLight, m_clrToolbarDark);
    return SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManagerCarbon::DrawRibbonPanelBackground(CDC* dc, CZynRibbonPanel* panel, CRect rect)
{
    constexpr int FlatPart = 35;
    // Without a gutter colour in the style there is nothing to blend, so Base takes over.
    // Otherwise the panel has the colours of the menu gutter, running down instead of across.
    if (!IsDarkTheme() || m_clrMenuGutterLight == None)
        return Base::DrawRibbonPanelBackground(dc, panel, rect);
    FillDown(dc, rect, m_clrMenuGutterLight, m_clrMenuGutterDark, FlatPart);
    return m_style.ribbonButton.normal;
}

int CZynVisualManagerCarbon::GetToolbarImageEffect(CZynToolbarButton* button, BOOL hot)
{
    // Hot and checked buttons have a bright ground in the dark look, so their images are inverted.
    // In a popup menu being checked does not count, but being hot does.
    const bool marked = hot || (button->IsChecked() && !IsOfClass(button->m_pWndParent, "CZynPopupMenuBar"));
    return IsDarkTheme() && marked ? int(CZynImageStrip::SvgInverted) : Base::GetToolbarImageEffect(button, hot);
}

COLORREF CZynVisualManagerCarbon::GetTabCtrlBackColor(CZynTabCtrl* tabs)
{
    // Tabs that show their parent's background are asked of Base even in the dark look, or they
    // would stand out from it.
    const bool isOwn = tabs && tabs->m_bParentBackground;
    return IsDarkTheme() && !isOwn ? SystemInfo().m_clrBarFace : Base::GetTabCtrlBackColor(tabs);
}

// --- Tables, gauges and Gantt charts

// The first cell of a range is left out of the selection.
COLORREF CZynVisualManagerCarbon::FillGridItemSelection(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL selected,
                                                        BOOL active, BOOL sorted)
{
    // Just the active cell is handled here, on paper like the unselected ones; None in place of a
    // text colour leaves that choice to the caller.
    if (!IsDarkTheme() || !active)
        return Base::FillGridItemSelection(grid, dc, rect, selected, active, sorted);
    dc->FillRect(rect, &m_brPaper);
    return None;
}

// Dark, since light text lies on them.
void CZynVisualManagerCarbon::GetGridItemDecorColors(CZynGridCtrl* grid, COLORREF& low, COLORREF& middle,
                                                     COLORREF& high)
{
    Base::GetGridItemDecorColors(grid, low, middle, high);
    if (IsDarkTheme()) {
        low = RGB(50, 0, 0);
        middle = RGB(174, 112, 0);
        high = RGB(0, 100, 0);
    }
}

COLORREF CZynVisualManagerCarbon::GetGridBorderColor()
{
    return IsDarkTheme() ? RGB(197, 197, 197) : Base::GetGridBorderColor();
}

void CZynVisualManagerCarbon::GetCircularGaugeColors(CZynGaugeColors& colors)
{
    Base::GetCircularGaugeColors(colors);
    // Base fills in the whole set and a single entry is replaced, so the scale and the pointer
    // keep their usual colours.
    if (IsDarkTheme())
        colors.brushes[CZynGaugeColors::Frame] = GetGaugeFrame();
}

void CZynVisualManagerCarbon::GetLinearGaugeColors(CZynLinearGaugeColors& colors)
{
    Base::GetLinearGaugeColors(colors);
    if (IsDarkTheme())
        colors.brushes[CZynLinearGaugeColors::Frame] = GetGaugeFrame();
}

// Built anew at each call, so the frames follow the dialog colour of whichever style is loaded.
// Both kinds of gauges use it.
CZynBrush CZynVisualManagerCarbon::GetGaugeFrame() const
{
    const COLORREF back = m_style.dialogBack;
    return CZynBrush(CZynColor(back), CZynColor(CZynGdiPainter::LighterColor(back, 0.5)), ZynGradientDiagonalDown);
}

void CZynVisualManagerCarbon::GetGanttChartColors(CZynGanttChart* chart, CZynGanttChartColors& colors, COLORREF scheme)
{
    using Colors = CZynGanttChartColors;
    Base::GetGanttChartColors(chart, colors, scheme);
    // Derived means that the chart has no scheme colour of its own. If one was chosen, the colours
    // that Base computed from it stay.
    if (!IsDarkTheme() || scheme != skin::Derived)
        return;
    const CZynSystemInfo& info = SystemInfo();
    // A reference, so the assignments below change the caller's set. Entries not named here keep
    // the values from Base.
    auto& c = colors.colors;
    c[Colors::Background] = c[Colors::WorkingDay] = info.m_clrBarFace;
    // Days off are told from working days only by this slightly darker shade of the same face
    // colour.
    c[Colors::NonWorkingDay] = CZynGdiPainter::DarkerColor(info.m_clrBarFace, 0.1);
    c[Colors::MajorLine] = c[Colors::MinorLine] = info.m_clrBarShadow;
    c[Colors::Selection] = info.m_clrHilite;
    c[Colors::Group] = c[Colors::Link] = c[Colors::SelectionOutline] = m_style.toolbarText.disabled;
}

void CZynVisualManagerCarbon::DrawGanttHeaderCell(CZynGanttChart* chart, CDC* dc, const CZynGanttHeaderCell& cell,
                                                  BOOL highlighted)
{
    if (!IsDarkTheme()) {
        Base::DrawGanttHeaderCell(chart, dc, cell, highlighted);
        return;
    }
    dc->FillRect(cell.cellRect, &SystemInfo().m_brBarFace);
    // The first colour equals the fill and does not show, so a cell appears with lines just on the
    // sides drawn in the shadow colour, and neighbouring cells do not get double lines.
    Frame(dc, cell.cellRect, SystemInfo().m_clrBarFace, SystemInfo().m_clrBarShadow);
}

COLORREF CZynVisualManagerCarbon::GetGanttHeaderTextColor(BOOL highlighted)
{
    // A highlighted header looks like any other in the dark look, for the text here as for the
    // cell above.
    return IsDarkTheme() ? SystemInfo().m_clrBarText : Base::GetGanttHeaderTextColor(highlighted);
}
