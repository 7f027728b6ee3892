// How a menu button looks as an item of a popup menu: the column of images, the text, the shortcut, the arrow.
#include "bars/toolbars/ZynToolbarMenuButton.h"

#include "app/ZynUserToolsManager.h"
#include "controls/ZynBreadcrumb.h"
#include "core/ZynCommandManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemOptions.h"
#include "core/ZynUILanguageManager.h"
#include "drawing/ZynGlyphImages.h"
#include "drawing/ZynImageStrip.h"
#include "drawing/ZynSelectors.h"
#include "frames/ZynLibraryFrame.h"
#include "menus/ZynDropDownList.h"
#include "menus/ZynPopupMenu.h"
#include "theme/ZynVisualManager.h"

namespace
{

// Commands that never show their image in menus
constexpr UINT commandBack = 17020, commandForward = 17021;

int GlyphOf(UINT systemCommand)
{
    switch (systemCommand) {
    case SC_MINIMIZE: return CZynGlyphImages::Minimize;
    case SC_MAXIMIZE: return CZynGlyphImages::Maximize;
    case SC_CLOSE: return CZynGlyphImages::Close;
    case SC_RESTORE: return CZynGlyphImages::Restore;
    default: return -1;
    }
}

}

CFont* CZynToolbarMenuButton::GetMenuFont() const
{
    auto* menuBar = DYNAMIC_DOWNCAST(CZynPopupMenuBar, m_pWndParent);
    CZynPopupMenu* menu = menuBar ? menuBar->GetPopupMenu() : nullptr;
    CFont* font = menu ? menu->GetMenuBoldFont() : nullptr;
    return font && font->GetSafeHandle() ? font : CZynCommonTools::GetBoldFont(m_pWndParent);
}

CSize CZynToolbarMenuButton::GetArrowAreaSize() const
{
    if (!IsSubMenu() && !m_bDrawArrow && !m_bMenuOnly)
        return CSize(0, 0);
    return CZynGlyphImages::GetSize() + CSize(CZynCommonTools::ScalePointByDpi(10, 4, m_pWndParent));
}

void CZynToolbarMenuButton::GetMenuItemOffsets(const CWnd* window, int& text, int& glyph)
{
    CZynDpiContextScope scope(window);
    text = CZynCommonTools::ScaleByDpi(3, window) + CZynToolBar::GetMenuImageSize(window).cx / 2;
    glyph = CZynGlyphImages::GetSize().cx;
}

HICON CZynCommandIcons::Find(UINT command)
{
    if (!m_current)
        return nullptr;
    const auto icon = m_current->m_icons.find(command);
    return icon != m_current->m_icons.end() ? icon->second : nullptr;
}

void CZynToolbarMenuButton::DrawMenuItem(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL customize,
                                         BOOL highlight, BOOL grayDisabled, BOOL contentOnly)
{
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    const CZynSystemInfo& info = SystemInfo();
    const int gap = CZynCommonTools::ScaleByDpi(3, m_pWndParent);
    auto* menuBar = DYNAMIC_DOWNCAST(CZynPopupMenuBar, m_pWndParent);

    if (m_nID == GroupCaption) {
        CRect captionRect = rect;
        captionRect.DeflateRect(manager->GetMenuItemHorzMargin(), 0);
        CZynTextColorSelector color(*dc, manager->DrawMenuLabelEx(dc, captionRect, this));
        CZynFontSelector font(*dc, GetMenuFont());
        captionRect.left += gap;
        captionRect.bottom -= 2;
        dc->DrawText(m_strText, captionRect, DT_SINGLELINE | DT_VCENTER);
        return;
    }

    const BOOL disabled = customize ? !CanBeCustomized() : IsDisabled();
    if (m_pPopupMenu && !m_bOpenNotHighlighted)
        highlight = TRUE;
    COLORREF textColor = manager->GetMenuItemTextColor(this, highlight, disabled);

    if (auto* list = menuBar ? DYNAMIC_DOWNCAST(CZynDropDownList, menuBar->GetPopupMenu()) : nullptr) {
        CRect clientRect;
        menuBar->GetClientRect(clientRect);
        if (!clientRect.IntersectRect(clientRect, rect))
            return;
        if (highlight)
            manager->DrawMenuItemHighlight(dc, this, rect, textColor);
        CZynTextColorSelector color(*dc, textColor);
        list->DrawItem(dc, this, highlight);
        return;
    }

    const BOOL fullWidth = manager->IsMenuHighlightFullWidth();
    if (highlight && !contentOnly && fullWidth)
        manager->DrawMenuItemHighlight(dc, this, rect, textColor);

    // The column of images, and what is filled or framed around an image.
    const int margin = manager->GetMenuImageMargin();
    const CSize imageSize = menuBar ? menuBar->GetItemImageSize() : CZynToolBar::GetMenuImageSize(m_pWndParent);
    const BOOL column = !menuBar || !menuBar->m_bNoImageColumn;
    CRect columnRect(rect.left + margin, rect.top, rect.left + 2 * margin + imageSize.cx, rect.bottom);
    if (!column)
        columnRect.right = columnRect.left = rect.left;
    CRect backRect = columnRect;
    if (fullWidth) {
        CRect paddingRect = manager->GetMenuItemPadding();
        backRect.DeflateRect(paddingRect.left, paddingRect.top, 0, paddingRect.bottom);
    } else {
        backRect.right++;
        backRect.bottom--;
    }
    const BOOL highContrast = info.IsHighContrastMode();
    if (column && !contentOnly && !highContrast && (!fullWidth || (IsChecked() && !manager->IsMenuCheckAreaSkinned())))
        FillBackground(dc, backRect, highlight, TRUE);

    // The image
    BOOL imageDrawn = FALSE;
    const int image = GetImage();
    const BOOL wantsImage = column && m_nID != commandBack && m_nID != commandForward &&
                            !GetCommandManager()->IsMenuItemWithoutImage(m_nID);
    CPoint imagePoint(columnRect.left + (columnRect.Width() - imageSize.cx + 1) / 2,
                      columnRect.top + (columnRect.Height() - imageSize.cy) / 2);
    if (HICON icon = wantsImage ? CZynCommandIcons::Find(m_nID) : nullptr) {
        CZynCommonTools::DrawIconAligned(dc, icon, columnRect, CZynCommonTools::AlignCenter,
                                         CZynCommonTools::AlignCenter, m_pWndParent);
        imageDrawn = TRUE;
    } else if (CZynUserTool* tool = wantsImage ? GetUserTool() : nullptr) {
        tool->DrawToolIcon(dc, CRect(imagePoint, imageSize));
        imageDrawn = TRUE;
    } else if (wantsImage && images && image >= 0 && image < images->GetCount()) {
        const BOOL faded = !highlight && manager->m_bFadeInactiveImage;
        const BOOL gray = disabled && grayDisabled;
        const BOOL shadow =
            highlight && !customize && manager->m_bShadowHighlightedImage && !highContrast && !IsChecked() && !disabled;
        const int effect = manager->GetToolbarImageEffect(this, highlight);
        if (shadow) {
            images->Draw(dc, imagePoint.x + 1, imagePoint.y + 1, image, FALSE, FALSE, FALSE, TRUE);
            imagePoint -= CPoint(1, 1);
        }
        images->Draw(dc, imagePoint.x, imagePoint.y, image, FALSE, gray, FALSE, FALSE, faded, 255, FALSE, effect);
        imageDrawn = TRUE;
    }
    if (!imageDrawn && column)
        if (CZynLibraryFrame* frame = CZynLibraryFrame::Around(m_pWndParent))
            imageDrawn = frame->OnDrawMenuImage(dc, this, columnRect);

    if (!imageDrawn && column && menuBar && menuBar->GetPopupMenu()) {
        CWnd* requester = CWnd::FromHandlePermanent(menuBar->GetPopupMenu()->m_hwndRequester);
        if (auto* breadcrumb = DYNAMIC_DOWNCAST(CZynBreadcrumb, requester))
            imageDrawn = breadcrumb->DrawMenuItemImage(dc, m_nID, columnRect);
    }

    // Frames and marks
    if (IsChecked() && column) {
        manager->DrawMenuImageBorder(dc, this, backRect, Marked);
        if (!imageDrawn)
            manager->DrawMenuCheckMark(dc, this, backRect, highlight, m_bRadio);
    } else if (highlight && imageDrawn && !contentOnly && !fullWidth) {
        manager->DrawMenuImageBorder(dc, this, backRect, Hot);
    }
    BOOL glyphDrawn = FALSE;
    if (int glyph = GlyphOf(m_nID); glyph >= 0 && !imageDrawn && column) {
        CRect glyphRect = columnRect;
        glyphRect.DeflateRect(margin, 0);
        // In themes that highlight the text alone it lies on the menu's ground.
        COLORREF glyphColor = fullWidth ? textColor : manager->GetMenuItemTextColor(this, FALSE, disabled);
        CZynGlyphImages::DrawCentered(dc, glyph, glyphRect,
                                      disabled ? CZynGlyphImages::Gray
                                               : CZynGlyphImages::VariantForBackground(glyphColor, TRUE));
        glyphDrawn = TRUE;
    }

    // The text
    CRect textRect(columnRect.right + margin + 2 + gap + manager->GetMenuTextExtraOffset(), rect.top, rect.right,
                   rect.bottom);
    if (!column)
        textRect.left = rect.left + 2 * gap;
    if (m_nTextRightInset > 0)
        textRect.right -= m_nTextRightInset;
    if (highlight && contentOnly) {
        textColor = manager->GetHighlightedMenuTextColor(this);
    } else if (highlight && !fullWidth) {
        CRect fillRect(textRect.left - gap - 1, rect.top, rect.right - 1, rect.bottom);
        if (!IsChecked() && !imageDrawn && !glyphDrawn)
            fillRect.left = backRect.left;
        manager->DrawMenuItemHighlight(dc, this, fillRect, textColor);
    }

    CString label = m_strText, shortcut;
    if (int tab = label.Find(u'\t'); tab >= 0) {
        shortcut = label.Mid(tab + 1);
        label = label.Left(tab);
    }
    const BOOL dots = m_bEllipsis && label.Right(3) == u"...";
    if (dots)
        label = label.Left(label.GetLength() - 3);
    GetUILanguageManager()->TranslateString(label, CZynUILanguageManager::CommandLabel);
    if (dots)
        label += u"...";

    const BOOL isDefault =
        menuBar && menuBar->m_nDefaultItem && HasCommand() && m_nID == menuBar->m_nDefaultItem && !m_bMenuOnly;
    CZynFontSelector font(*dc, isDefault ? GetMenuFont() : dc->GetCurrentFont());
    if (!m_bWholeText && dc->GetTextExtent(label).cx > textRect.Width()) {
        while (!label.IsEmpty() && dc->GetTextExtent(label + u"...").cx > textRect.Width())
            label = label.Left(label.GetLength() - 1);
        label += u"...";
    }
    if (!info.m_bShowKeyboardCues && !customize)
        CZynCommonTools::RemoveAmpersands(label, FALSE);

    CSize arrowSize = GetArrowAreaSize();
    CRect shortcutRect = textRect;
    shortcutRect.right -= gap + CZynGlyphImages::GetSize().cx + arrowSize.cx;
    auto drawTexts = [&](COLORREF clr, int offset) {
        CZynTextColorSelector color(*dc, clr);
        CRect labelRect = textRect, keysRect = shortcutRect;
        labelRect.OffsetRect(offset, offset);
        keysRect.OffsetRect(offset, offset);
        CZynPopupMenu::DrawTextWithHighlight(dc, label, labelRect, DT_SINGLELINE | DT_VCENTER);
        if (!shortcut.IsEmpty())
            dc->DrawText(shortcut, keysRect, DT_RIGHT | DT_SINGLELINE | DT_VCENTER);
    };
    if (disabled && !highlight && manager->m_bEmbossDisabledImage && !CZynPopupMenu::HasHighlightWords())
        drawTexts(info.m_clrBtnHilite, 1);
    drawTexts(textColor, 0);

    // The arrow
    if (arrowSize.cx) {
        CRect arrowRect = rect;
        arrowRect.left = arrowRect.right - arrowSize.cx;
        if (HasSplitInPopup()) {
            m_rectSplit = arrowRect;
            manager->DrawMenuSplitSeparator(dc, this, arrowRect, FALSE, highlight ? Hot : Normal);
        }
        int glyph = m_bDropDownGlyph ? manager->GetDropArrowGlyph(TRUE) : manager->GetExpandArrowGlyph();
        CZynGlyphImages::DrawCentered(dc, glyph, arrowRect,
                                      disabled ? CZynGlyphImages::Gray
                                               : CZynGlyphImages::VariantForBackground(textColor, TRUE));
    }
}
