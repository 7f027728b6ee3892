#include "theme/ZynVisualManagerCarbon.h"

#include <cmath>

#include "bars/ZynBaseControlBar.h"
#include "controls/ZynCalendarColors.h"
#include "core/ZynTagParser.h"
#include "core/ZynValueScope.h"
#include "menus/ZynBaseTabWnd.h"
#include "menus/ZynPopupMenuBar.h"
#include "planner/ZynAppointment.h"
#include "theme/DrawTools.h"
#include "theme/ThemeRegistry.h"

using namespace theme;
using Base = CZynVisualManager2007;

IMPLEMENT_DYNCREATE(CZynVisualManagerCarbon, CZynVisualManager2007)

namespace
{

ThemeRegistry carbon(9, RUNTIME_CLASS(CZynVisualManagerCarbon));

HBRUSH Handle(CBrush& brush)
{
    return HBRUSH(brush.GetSafeHandle());
}

bool IsDisabled(const CWnd* control)
{
    return control && control->GetSafeHwnd() && !control->IsWindowEnabled();
}

}

CZynVisualManagerCarbon::CZynVisualManagerCarbon(BOOL temporary) : CZynVisualManager2007(temporary)
{
    CZynVisualManagerCarbon::SetupColors();
}

void CZynVisualManagerCarbon::SetHueSaturation(double hueOffset, double saturationOffset)
{
    if (hueOffset == m_dHueOffset && saturationOffset == m_dSaturationOffset)
        return;
    m_dHueOffset = hueOffset;
    m_dSaturationOffset = saturationOffset;
    ApplyHueSaturation();
}

void CZynVisualManagerCarbon::SetupColors()
{
    // The style's colours are of one hue: a tint moves all that are near it.
    constexpr double Hue = 213, Half = 0.5;
    const auto shade = [](double hue, double saturation) {
        return CZynGdiPainter::HLSToRGBDeg(hue - 360 * std::floor(hue / 360), Half, std::clamp(saturation, 0.0, 1.0));
    };
    const bool tinted = m_dHueOffset != 0 || m_dSaturationOffset != 0;
    const COLORREF from = tinted ? shade(Hue, Half) : None;
    const COLORREF to = tinted ? shade(Hue + m_dHueOffset, Half + m_dSaturationOffset) : None;
    {
        const CZynValueScope base(CZynTagParser::m_clrBase, from), tone(CZynTagParser::m_clrTone, to);
        SetupStyle(GetStyleResourceName(), 20);
    }
    m_bDark = m_bStyleLoaded;
    if (!m_bDark) {
        SetupStyle(GetStyleResourceID(Black), 20);
        return;
    }
    if (tinted) {
        for (CZynSkin& skin : m_skins)
            skin.Tint(from, to);
    }
    m_clrPaper = SystemInfo().m_clrBarWindow = m_style.grid.m_clrBackground;
    Renew(m_brPaper, m_clrPaper);
}

void CZynVisualManagerCarbon::ReadGlobalsSection(const CString& text)
{
    Base::ReadGlobalsSection(text);
    const CZynValueScope plain(CZynTagParser::m_clrBase, None);
    CZynTagParser parser(text);
    m_clrLinkText = RGB(124, 182, 242);
    m_clrLinkHotText = RGB(165, 206, 248);
    parser.ReadColor(u"LinkText", m_clrLinkText);
    parser.ReadColor(u"LinkHotText", m_clrLinkHotText);
    m_clrActionText = m_clrLinkText;
    parser.ReadColor(u"ActionText", m_clrActionText);
}

void CZynVisualManagerCarbon::ReadMenuSection(const CString& text)
{
    Base::ReadMenuSection(text);
    CZynTagParser parser(text);
    m_clrMenuGutterLight = m_clrMenuGutterDark = None;
    if (parser.ReadColor(u"GutterLight", m_clrMenuGutterLight))
        m_clrMenuGutterDark = m_clrMenuGutterLight;
    parser.ReadColor(u"GutterDark", m_clrMenuGutterDark);
}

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
    return IsDarkTheme() ? IsDisabled(button) ? m_style.toolbarText.disabled : m_clrLinkText
                         : Base::GetUrlLinkColor(button, visited);
}

COLORREF CZynVisualManagerCarbon::GetLinkButtonColor(CWnd* button, BOOL visited, BOOL hot)
{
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
    return IsDarkTheme() ? SystemInfo().m_clrBarFace : Base::GetPaneBackColor(list);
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
    return IsDarkTheme() ? disabled || prompt ? m_style.ribbonButton.disabled : m_style.ribbonButton.normal
                         : Base::GetRibbonComboTextColor(element, hot, disabled, prompt);
}

HBRUSH CZynVisualManagerCarbon::GetEditBackBrush(CWnd* edit)
{
    if (!IsDarkTheme())
        return Base::GetEditBackBrush(edit);
    if (!edit || !edit->GetSafeHwnd() || (edit->IsWindowEnabled() && !(edit->GetStyle() & ES_READONLY)))
        return Handle(m_brPaper);
    return GetDialogBackBrush(edit->GetParent());
}

HBRUSH CZynVisualManagerCarbon::GetEditCtlColors(CWnd* control, COLORREF& text, COLORREF& back)
{
    if (!IsDarkTheme())
        return Base::GetEditCtlColors(control, text, back);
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
        outer = second = window && window->GetSafeHwnd() == ::GetFocus() ? m_clrHighlightBorder : m_clrToolbarEdge;
        inner = m_clrPaper;
    }
}

void CZynVisualManagerCarbon::GetInfoBoxColors(void* infoBox, COLORREF& back, COLORREF& text, COLORREF& border,
                                               COLORREF& link)
{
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
    const bool isOwn = back != PlannerNoColor;
    Base::GetPlannerCellColors(view, selected, isShort, flags, back, secondBack, border, secondBorder, text);
    if (IsDarkTheme() && !isOwn) {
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
    if (IsDarkTheme() && IsA(bar, "CZynOutlookBarPane"))
        dc->FillRect(client, &m_brPaper);
    else
        Base::DrawBarBackground(dc, bar, client, clip, nonClient);
    const auto* menu = DYNAMIC_DOWNCAST(CZynPopupMenuBar, bar);
    if (!IsDarkTheme() || !menu || menu->m_bNoImageColumn || menu->IsRibbonPanel() || IsA(bar, "CZynColorBar") ||
        m_clrMenuGutterLight == None)
        return;
    constexpr int FlatPart = 35;
    const CRect gutter(client.left, client.top + 1, client.left + menu->GetGutterWidth(), client.bottom - 1);
    FillAcross(dc, gutter, m_clrMenuGutterLight, m_clrMenuGutterDark, FlatPart);
}

void CZynVisualManagerCarbon::DrawTabAreaBackground(CDC* dc, CRect rect, CZynBaseTabWnd* tabs)
{
    if (IsDarkTheme() && tabs->m_bIsDlgControl && !tabs->IsFlatTab())
        dc->FillRect(rect, &m_brDialogBack);
    else
        Base::DrawTabAreaBackground(dc, rect, tabs);
}

void CZynVisualManagerCarbon::DrawTabContent(CDC* dc, CRect rect, int index, BOOL active, CZynBaseTabWnd* tabs,
                                             COLORREF text)
{
    // Without a tab behind the text, or with one of the dialog's colour.
    const bool onGround = tabs->IsSlidingBoxStyle() || tabs->IsUnderlineStyle() || tabs->m_bIsDlgControl;
    Base::DrawTabContent(dc, rect, index, active, tabs, IsDarkTheme() && onGround ? SystemInfo().m_clrBarText : text);
}
