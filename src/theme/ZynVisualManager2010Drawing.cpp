// What the 2010 look draws otherwise than the 2007 look.

#include "bars/ZynCaptionBar.h"
#include "controls/ZynButton.h"
#include "menus/ZynPopupMenuBar.h"
#include "planner/ZynPlannerView.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonContextCaption.h"
#include "ribbon/ZynRibbonMinimizeButton.h"
#include "ribbon/ZynRibbonPanel.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManager2010.h"

using namespace theme;
using namespace skin;
using Painter = CZynGdiPainter;
using Base = CZynVisualManager2007;

namespace
{

// Of the File tab and the backstage view in our styles.
constexpr COLORREF MainButtonBlue = RGB(24, 100, 190);

bool IsHot(const CZynBaseRibbonElement* element)
{
    return element->IsHighlighted() || element->IsFocused();
}

bool IsOnBackstage(const CZynBaseRibbonElement* element)
{
    const CZynRibbonPanel* panel = element->GetParentPanel();
    return panel && panel->IsBackstageViewPanel();
}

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
    for (const skin::Skin skin : {MainButton, BackstageButton, BackstageView})
        Skin(skin).Tint(MainButtonBlue, color);
}

void CZynVisualManager2010::DrawRibbonMainButton(CDC* dc, CZynRibbonButton* button)
{
    if (!IsSkinned()) {
        Base::DrawRibbonMainButton(dc, button);
        return;
    }
    const bool down = button->IsDroppedDown() || (IsHot(button) && button->IsPressed());
    Skin(MainButton).Draw(dc, button->GetRect(), down ? 2 : IsHot(button) ? 1 : button->IsDisabled() ? 3 : 0);
}

COLORREF CZynVisualManager2010::GetMainButtonTextColor(const CZynRibbonButton* button) const
{
    return RGB(255, 255, 255);
}

void CZynVisualManager2010::DrawTabSkin(CDC* dc, CRect rect, CZynSkin& skin, BOOL active, BOOL hot, BOOL pressed)
{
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
    const COLORREF color = m_clrMainButton == None ? MainButtonBlue : m_clrMainButton;
    FillDown(dc, rect, color, Painter::LighterColor(color, 0.4));
    Line(dc, rect.left, rect.top, rect.right, rect.top, SystemInfo().m_clrBarDkShadow);
}

void CZynVisualManager2010::DrawRibbonMinimizeButton(CDC* dc, CZynRibbonButton* button, CRect rect)
{
    const CZynRibbonBar* bar = button->GetOwnerRibbonBar();
    if (IsSkinned() && bar && Skin(MinimizeIcon).HasImage())
        Skin(MinimizeIcon).DrawCentered(dc, rect, bar->IsMinimized(), button->IsDisabled() ? 128 : 255);
    else
        Base::DrawRibbonMinimizeButton(dc, button, rect);
}

CSize CZynVisualManager2010::GetRibbonMinimizeButtonSize(CSize size)
{
    if (!IsSkinned() || !Skin(MinimizeIcon).HasImage())
        return Base::GetRibbonMinimizeButtonSize(size);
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
    Skin(BackstagePanel).Draw(dc, rect);
    return GetRibbonPanelTextColor(panel);
}

COLORREF CZynVisualManager2010::FillRibbonButton(CDC* dc, CZynRibbonButton* button)
{
    if (!IsSkinned() || !IsOnBackstage(button))
        return Base::FillRibbonButton(dc, button);
    enum { Hot, Active, Disabled };
    const bool isPage = button->GetBackstagePage() != nullptr, disabled = button->IsDisabled();
    const bool active = !disabled && (button->IsPressed() || (isPage && button->IsChecked()));
    CZynSkin& skin = Skin(isPage ? BackstageView : BackstageButton);
    if (disabled) {
        if (button->IsFocused())
            skin.Draw(dc, button->GetRect(), Disabled);
        return m_style.backstage.disabled;
    }
    if (!active && !IsHot(button))
        return m_style.backstage.normal;
    skin.Draw(dc, button->GetRect(), active ? Active : Hot);
    if (active && isPage)
        Skin(BackstageViewIcon)
            .DrawAligned(dc, button->GetRect(), CZynImageStrip::AlignFar, CZynImageStrip::AlignCenter);
    return active ? m_style.backstage.active : m_style.backstage.hot;
}

CFont* CZynVisualManager2010::GetRibbonButtonFont(CZynBaseRibbonElement* element)
{
    return CZynCommonTools::GetRegularFont(&CWnd::wndTop);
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
    const COLORREF color = DYNAMIC_DOWNCAST(CZynCaptionBar, bar)->m_clrBackground;
    FillDown(dc, client, Painter::ScaleColorPercent(color, 150), color);
    Frame(dc, client, Painter::ScaleColorPercent(color, 80));
}

COLORREF CZynVisualManager2010::GetCaptionBarTextColor(CZynCaptionBar* bar)
{
    return IsSkinned() && HasOwnColor(bar) ? SystemInfo().m_clrBarText : Base::GetCaptionBarTextColor(bar);
}

void CZynVisualManager2010::DrawCaptionBarMessageArea(CDC* dc, CZynCaptionBar* bar, CRect rect)
{
    if (!IsSkinned())
        Base::DrawCaptionBarMessageArea(dc, bar, rect);
}

COLORREF CZynVisualManager2010::DrawCaptionBarMessageButton(CDC* dc, CZynCaptionBar* bar, CRect rect, BOOL pressed,
                                                            BOOL hot, BOOL disabled, BOOL dropDown, BOOL closes)
{
    if (!IsSkinned() || !bar->IsMessageBarMode() || !HasOwnColor(bar))
        return Base::DrawCaptionBarMessageButton(dc, bar, rect, pressed, hot, disabled, dropDown, closes);
    if (closes && !hot)
        return None;
    const auto shade = [color = bar->m_clrBackground](int percent) {
        return Painter::ScaleColorPercent(color, percent);
    };
    if (pressed || hot)
        FillDown(dc, rect, shade(pressed && hot ? 100 : 170), shade(pressed && hot ? 95 : 105));
    Box(dc, rect, None, shade(80));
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
    dc->FillRect(rect, m_brMenuGroup.GetSafeHandle() ? &m_brMenuGroup : &m_brMenuBack);
    return m_style.menuGroupText == None ? m_style.menuText.normal : m_style.menuGroupText;
}

// Separators of menus are dotted.
void CZynVisualManager2010::DrawSeparatorLinesDefault(CDC* dc, CRect rect, BOOL horizontal)
{
    const int width = horizontal && IsSkinned() ? Skin(BackstageSeparatorHorz).GetSize().cx : 0;
    if (width <= 0) {
        Base::DrawSeparatorLinesDefault(dc, rect, horizontal);
        return;
    }
    const SavedDC saved(dc);
    const int y = rect.top + rect.Height() / 2 - 1;
    const CRect line(rect.left, y, rect.right, y + 1);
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

// --- Controls on pages of the backstage view

BOOL CZynVisualManager2010::DrawButtonBackground(CDC* dc, CRect rect, CZynButton* button, COLORREF& text)
{
    if (!IsSkinned() || !button || !button->backstageMode || !Skin(BackstagePush).HasImage())
        return Base::DrawButtonBackground(dc, rect, button, text);
    return DrawPushButtonSkin(dc, rect, button, text, BackstagePush);
}
