/*
 * Draws the application button, as a picture or as a tab with a text, and opens what belongs to
 * it. Mouse, keyboard and default action all lead to ShowMainMenu, which picks the main or the
 * backstage category, tells the frame and then opens that category's first panel. Calls to the bar
 * and the frame can run program code that destroys the bar, the button or the panel, so guards and
 * weak references are checked after them. Sizes depend on IsTabStyle and on the text measured
 * last.
 */
#include "ribbon/ZynRibbonMainButton.h"

#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGlyphImages.h"
#include "drawing/ZynPaintDC.h"
#include "ribbon/RibbonAccess.h"
#include "ribbon/RibbonBarParts.h"
#include "ribbon/ZynRibbonMainPanel.h"
#include "ribbon/ZynRibbonPanelMenu.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonMainButton, CZynRibbonButton)

namespace
{

void Load(CZynImageStrip& strip, HBITMAP bitmap)
{
    strip.Clear();
    if (!bitmap)
        return;
    BITMAP info{};
    ::GetObjectW(bitmap, sizeof(info), &info);
    // The whole bitmap is a single image, so the strip's image size must be set before it is
    // added.
    strip.m_sizeImage = CSize(info.bmWidth, info.bmHeight);
    strip.AddImage(bitmap, TRUE);
    // Bitmaps with less than 32 bits per pixel have no alpha channel; the strip is brought to the
    // format that blending needs.
    if (info.bmBitsPixel < 32)
        strip.ConvertTo32Bits(SystemInfo().m_clrBtnFace);
}

}

BOOL CZynRibbonMainButton::IsTabStyle() const
{
    const CZynRibbonBar* bar = GetOwnerRibbonBar();
    return bar && bar->IsTabStyleMainButton();
}

void CZynRibbonMainButton::SetImage(HBITMAP bitmap)
{
    Load(m_image, bitmap);
}

void CZynRibbonMainButton::SetTabImage(HBITMAP bitmap)
{
    Load(m_tabImage, bitmap);
}

void CZynRibbonMainButton::SetImages(const CZynImageStrip* image, const CZynImageStrip* tabImage)
{
    // Both strips are cleared first, so a null source leaves its strip empty instead of keeping
    // the old picture.
    for (auto [from, to] : {std::pair(image, &m_image), std::pair(tabImage, &m_tabImage)}) {
        to->Clear();
        if (from)
            from->CopyTo(*to);
    }
}

void CZynRibbonMainButton::SetTabText(LPCTSTR text)
{
    m_strTabText = m_strOwnTabText = text;
    // The old measurement no longer fits. Until MeasureText runs again, GetImageSize falls back to
    // the picture.
    m_sizeTabText = CSize(0, 0);
}

void CZynRibbonMainButton::SetThemeTabText(const CString& text)
{
    // With "Datei" set by the program, a theme's "File" shows "Datei", but a theme's "Start" shows
    // "Start". m_strOwnTabText isn't changed here, so "Datei" returns with the next theme that
    // says "File".
    m_strTabText = text == u"File" && !m_strOwnTabText.IsEmpty() ? m_strOwnTabText : text;
    m_sizeTabText = CSize(0, 0);
}

CZynImageStrip& CZynRibbonMainButton::GetImageStrip()
{
    // A tab without a picture of its own uses the round button's.
    return IsTabStyle() && m_tabImage.GetCount() ? m_tabImage : m_image;
}

void CZynRibbonMainButton::MeasureText(CDC* dc)
{
    m_sizeTabText = CSize(0, 0);
    if (!IsTabStyle() || m_strTabText.IsEmpty())
        return;
    CString text = m_strTabText;
    ReplaceShortcutText(text);
    m_sizeTabText = dc->GetTextExtent(text);
}

CSize CZynRibbonMainButton::GetImageSize(BOOL)
{
    // A measured tab text takes the place of the picture, so the button is laid out around the
    // text.
    if (m_sizeTabText != CSize(0, 0))
        return m_sizeTabText;
    const CZynImageStrip& strip = GetImageStrip();
    if (strip.GetCount() == 0)
        return CSize(0, 0);
    // Scale is applied below, so the size before any scaling is preferred; a strip that had been
    // scaled already would otherwise grow twice.
    const CSize size = strip.m_sizeImageUnscaled != CSize(0, 0) ? strip.m_sizeImageUnscaled : strip.m_sizeImage;
    return CSize(Scale(size.cx), Scale(size.cy));
}

void CZynRibbonMainButton::OnDraw(CDC* dc)
{
    if (m_rect.IsRectEmpty())
        return;
    Theme().DrawRibbonMainButton(dc, this);
    DrawImage(dc, FALSE, m_rect);
}

void CZynRibbonMainButton::DrawImage(CDC* dc, BOOL, CRect rect)
{
    if (IsTabStyle() && !m_strTabText.IsEmpty()) {
        // Level with the names of the tabs
        const CZynRibbonBar* bar = GetOwnerRibbonBar();
        if (const CRect tabs = bar ? bar->GetTabsGroup().GetRect() : CRect(0, 0, 0, 0); !tabs.IsRectEmpty())
            rect.bottom = tabs.bottom;
        rect.DeflateRect(1, Theme().GetRibbonTabsIndent(), 1, 0);
        int oldMode = dc->SetBkMode(TRANSPARENT);
        Theme().DrawRibbonMainButtonText(dc, this, rect);
        dc->SetBkMode(oldMode);
        return;
    }
    CZynImageStrip& strip = GetImageStrip();
    if (strip.GetCount() == 0)
        return;
    CSize size = GetImageSize(FALSE);
    if (IsTabStyle()) {
        size = ScaleSize(16, 16);
        CSize arrow = CZynGlyphImages::GetSize();
        // The picture and the arrow are centred as one block. With a width of 56, a picture of 16
        // and an arrow of 8, the glyph starts at 28 + 8 - 4 = 32; the picture moves left by 4 and
        // covers 16 to 32, so the block runs from 16 to 40 around the middle at 28.
        CRect glyph(CPoint(rect.CenterPoint().x + size.cx / 2 - arrow.cx / 2, rect.top),
                    CSize(arrow.cx, rect.Height()));
        rect.OffsetRect(-arrow.cx / 2, 0);
        CRect shadow = glyph;
        shadow.OffsetRect(0, 1);
        CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::Down, shadow, CZynGlyphImages::White);
        CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::Down, glyph,
                                      IsDisabled() ? CZynGlyphImages::Gray : CZynGlyphImages::Base);
    }
    CPoint corner(rect.left + (rect.Width() - size.cx) / 2, rect.top + (rect.Height() - size.cy) / 2);
    constexpr BYTE faded = 100;
    strip.DrawEx(dc, CRect(corner, size), 0, CZynImageStrip::AlignStretch, CZynImageStrip::AlignStretch,
                 CRect(0, 0, 0, 0), IsDisabled() ? faded : 255);
}

// --- Mouse, keyboard, and what it opens

BOOL CZynRibbonMainButton::OnMouseButtonDown(CPoint point)
{
    const CZynRibbonBar* bar = GetOwnerRibbonBar();
    if (bar && (bar->GetMainCategory() || bar->GetBackstageCategory())) {
        CZynWindowGuard window(bar);
        const WeakRef<CZynRibbonMainButton> self(this);
        // The base element's handler is called, not the button's, which remains for the case that
        // nothing opens. Afterwards the bar or this button may be gone; then TRUE is returned
        // without touching a member.
        CZynBaseRibbonElement::OnMouseButtonDown(point);
        if (!window.IsAlive() || !self || ShowMainMenu() || !self)
            return TRUE;
    }
    return CZynRibbonButton::OnMouseButtonDown(point);
}

BOOL CZynRibbonMainButton::OnMouseDblClk(CPoint)
{
    CZynRibbonBar* bar = GetOwnerRibbonBar();
    // Only the round button closes the frame, like the system menu's icon in a window's corner.
    if (IsTabStyle() || IsDisabled() || !bar)
        return FALSE;
    if (CWnd* frame = bar->GetParent())
        frame->PostMessage(WM_SYSCOMMAND, SC_CLOSE);
    return TRUE;
}

BOOL CZynRibbonMainButton::OnKeyTipPressed(BOOL menu)
{
    CZynRibbonBar* bar = GetOwnerRibbonBar();
    if (IsDisabled() || !bar)
        return FALSE;
    if (bar->GetKeyTipLevel() == 0)
        bar->HideKeyTips();
    if (!bar->GetMainCategory() && !bar->GetBackstageCategory())
        return CZynRibbonButton::OnKeyTipPressed(menu);
    const WeakRef<CZynRibbonMainButton> self(this);
    // The menu opened by keyboard gets a Home key, so that its first item is selected. The button
    // is checked first, because opening may have destroyed it.
    if (ShowMainMenu() && self && GetPopupMenu())
        GetPopupMenu()->SendMessage(WM_KEYDOWN, VK_HOME);
    return TRUE;
}

// In the application menu, the button is drawn over the corner that the menu has under it.
void CZynRibbonMainButton::PrepareMainPanel(CZynRibbonMainPanel& panel)
{
    CZynRibbonBar* bar = GetOwnerRibbonBar();
    panel.m_pOpener = this;
    // A round button 40 high at 100% gives 20 - 2 = 18. OpenMainPanel places the menu's top at the
    // middle of the button, so the commands start just below its lower half.
    panel.m_nTopOffset = panel.IsBackstageViewPanel() ? Scale(6) : IsTabStyle() ? 0 : m_rect.Height() / 2 - Scale(2);
    CClientDC dc(bar);
    CFont* before = dc.SelectObject(bar->GetFont());
    // Measured with the bar's font before the menu is created, as the menu takes its size from the
    // panel.
    panel.RecalcWidths(&dc, CZynRibbonPanel::OpenHeight);
    dc.SelectObject(before);
}

BOOL CZynRibbonMainButton::ShowMainMenu()
{
    CZynRibbonBar* bar = GetOwnerRibbonBar();
    if (IsDisabled() || !AfxGetSafeHwnd(bar) || bar->IsBackstageMode())
        return FALSE;
    WeakRef<CZynRibbonCategory> category = bar->GetMainCategory();
    // The backstage view wins if it is enabled, or if there is no main category to fall back on.
    if (bar->GetBackstageCategory() && (!category || bar->IsBackstageEnabled()))
        category = bar->GetBackstageCategory();
    if (!category || category->GetPanelCount() == 0 ||
        (category == bar->GetBackstageCategory() && bar->IsPrintPreviewMode()))
        return FALSE;
    const CZynWindowGuard window(bar);
    const WeakRef<CZynRibbonMainButton> self(this);
    m_bMenuNotified = FALSE;
    CZynBaseRibbonElement::ShowPopupMenu(); // tells the frame
    const WeakRef<CZynRibbonPanel> panel = category ? category->GetPanel(0) : nullptr;
    // TRUE also when something has been destroyed meanwhile, so that callers don't go on with an
    // ordinary click.
    if (!window.IsAlive() || !self || !panel)
        return TRUE;
    if (auto* mainPanel = DYNAMIC_DOWNCAST(CZynRibbonMainPanel, panel))
        PrepareMainPanel(*mainPanel);
    if (panel->IsBackstageViewPanel())
        return bar->OnBeforeShowBackstageView() && window.IsAlive() && panel && bar->OpenBackstageView(*panel);
    // The order matters: the bar may refuse or be destroyed in its callback, and only then are the
    // window, the button and the panel known to be usable.
    return bar->OnBeforeShowMainPanel() && window.IsAlive() && self && panel && OpenMainPanel(*panel);
}

BOOL CZynRibbonMainButton::OpenMainPanel(CZynRibbonPanel& panel)
{
    CZynRibbonBar* bar = GetOwnerRibbonBar();
    const CZynWindowGuard window(bar);
    // Closing the popup of a hidden ribbon may destroy the bar, so the position is taken only
    // after the check.
    bar->ShowAutoHidePopup(FALSE);
    if (!window.IsAlive())
        return TRUE;
    CRect rect = m_rect;
    bar->ClientToScreen(rect);
    CZynRibbonPanelMenu* menu;
    if (panel.IsMainPanel()) {
        menu = new CZynRibbonPanelMenu(&panel);
    } else { // a plain menu of its elements
        CZynRibbonElementArray items;
        panel.GetElements(items);
        menu = new CZynRibbonPanelMenu(bar, items, IntermediateRow, TRUE);
        menu->GetPanelMenuBar().m_bDropDown = menu->GetPanelMenuBar().m_bAllItemsAreMenu = TRUE;
    }
    menu->SetParentRibbonElement(this);
    const int y = IsTabStyle() ? rect.bottom : rect.CenterPoint().y;
    if (!menu->Create(bar, CZynCommonTools::IsWindowRTL(bar) ? rect.right : rect.left, y, nullptr))
        return FALSE;
    // Only a menu that was really created marks the button as dropped down.
    SetDroppedDown(menu);
    return TRUE;
}

// --- Screen readers

HRESULT CZynRibbonMainButton::get_accParent(IDispatch** parent)
{
    return ribbon::AnswerWindow(AfxGetSafeHwnd(GetOwnerRibbonBar()), parent);
}

HRESULT CZynRibbonMainButton::accNavigate(LONG direction, VARIANT start, VARIANT* end)
{
    if (!end || start.vt != VT_I4)
        return E_INVALIDARG;
    // The result is emptied first, so every answer of S_FALSE leaves a valid variant.
    end->vt = VT_EMPTY;
    const CZynRibbonBar* bar = GetOwnerRibbonBar();
    BOOL forth = direction == NAVDIR_RIGHT || direction == NAVDIR_NEXT;
    // The one step offered is forward from the button itself to the quick access toolbar, and only
    // if that has elements.
    if (!forth || start.lVal != CHILDID_SELF || !AfxGetSafeHwnd(bar) || bar->GetQuickAccessToolbar().GetCount() == 0)
        return S_FALSE;
    return ribbon::AnswerObject(&bar->GetQuickAccessToolbar(), end);
}

BOOL CZynRibbonMainButton::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    CZynRibbonButton::SetAccData(parent, data);
    if (!GetAccTestingName(data.m_strName)) {
        CString name = m_strText.IsEmpty() ? CString(u"Application menu") : m_strText;
        ReplaceShortcutText(name, FALSE, TRUE);
        data.m_strName = name;
    }
    data.m_nRole = ROLE_SYSTEM_BUTTONMENU + 1; // a button that drops down a grid
    data.m_nState = STATE_SYSTEM_HASPOPUP | STATE_SYSTEM_FOCUSABLE;
    if (IsHighlighted() || IsFocused())
        data.m_nState |= STATE_SYSTEM_FOCUSED;
    return TRUE;
}
