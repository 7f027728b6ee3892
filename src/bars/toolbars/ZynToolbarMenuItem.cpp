// How a menu button looks as an item of a popup menu: the column of images, the text, the shortcut, the arrow.
#include "bars/toolbars/ZynToolbarMenuButton.h"

#include <algorithm>

#include "app/ZynUserToolsManager.h"
#include "controls/ZynBreadcrumb.h"
#include "core/ZynCommandManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemOptions.h"
#include "core/ZynUILanguageManager.h"
#include "drawing/ReadableColor.h"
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

// Gives -1 for a command that is none of these four; DrawSystemGlyph takes a negative result as
// nothing to draw.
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

// Prefers the bold font of the popup menu in which the item stands. An item outside a popup menu
// bar, a bar with no menu, or a font with no GDI handle falls back on the shared bold font for the
// parent window.
CFont* CZynToolbarMenuButton::GetMenuFont() const
{
    auto* menuBar = DYNAMIC_DOWNCAST(CZynPopupMenuBar, m_pWndParent);
    CZynPopupMenu* menu = menuBar ? menuBar->GetPopupMenu() : nullptr;
    CFont* font = menu ? menu->GetMenuBoldFont() : nullptr;
    return font && font->GetSafeHandle() ? font : CZynCommonTools::GetBoldFont(m_pWndParent);
}

// A zero size means that there is no arrow: DrawArrow stops on it, and DrawText then keeps nothing
// free for it. Otherwise it is the glyph plus a scaled 10 by 4, so a glyph 9 wide takes 19 where
// nothing is scaled.
CSize CZynToolbarMenuButton::GetArrowAreaSize() const
{
    if (!IsSubMenu() && !m_bDrawArrow && !m_bMenuOnly)
        return CSize(0, 0);
    return CZynGlyphImages::GetSize() + CSize(CZynCommonTools::ScalePointByDpi(10, 4, m_pWndParent));
}

// The text offset is the same scaled gap of 3 that ItemPainter uses, plus half the menu image's
// width: 3 + 16 / 2 = 11 for an unscaled image 16 wide.
void CZynToolbarMenuButton::GetMenuItemOffsets(const CWnd* window, int& text, int& glyph)
{
    CZynDpiContextScope scope(window);
    text = CZynCommonTools::ScaleByDpi(3, window) + CZynToolBar::GetMenuImageSize(window).cx / 2;
    glyph = CZynGlyphImages::GetSize().cx;
}

// Null when no table is current or the command isn't in it; DrawOwnImage then goes on to the user
// tool and the image strip.
HICON CZynCommandIcons::Find(UINT command)
{
    if (!m_current)
        return nullptr;
    const auto icon = m_current->m_icons.find(command);
    return icon != m_current->m_icons.end() ? icon->second : nullptr;
}

// Paints one item, once. DrawMenuItem makes it for a single call, so theme, contrast mode and
// enabled state are read at construction and stay the same through all the steps, which share the
// rectangles and the text colour as members.
class CZynToolbarMenuButton::ItemPainter
{
public:
    // An item whose m_pPopupMenu is set is painted as highlighted even if the caller did not ask
    // for it, unless m_bOpenNotHighlighted forbids that.
    ItemPainter(CZynToolbarMenuButton& item, CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL customize,
                BOOL highlight, BOOL grayDisabled, BOOL contentOnly)
        : item(item), dc(dc), rect(rect), images(images), customize(customize),
          highlight(highlight || (item.m_pPopupMenu && !item.m_bOpenNotHighlighted)), grayDisabled(grayDisabled),
          contentOnly(contentOnly)
    {
    }

    void Draw();

private:
    void DrawGroupCaption();
    BOOL DrawInDropDownList(); // FALSE: it stands in a menu
    void LayOutImageColumn();
    BOOL DrawImage();
    BOOL DrawOwnImage();
    void DrawStripImage(CPoint point);
    void DrawImageFrame(BOOL hasImage);
    BOOL DrawSystemGlyph();
    void DrawText(BOOL hasImage);
    CString GetLabel(CString& shortcut);
    void DrawArrow();

    // Keep the order of these members: they are initialized as declared, and gap, menuBar,
    // hasColumn and disabled below read item, customize or menuBar.
    CZynToolbarMenuButton& item;
    CDC* const dc;
    const CRect rect;
    CZynImageStrip* const images;
    const BOOL customize, highlight, grayDisabled;
    const BOOL contentOnly; // the caller has drawn the highlight

    CZynVisualManager& theme = Theme();
    const BOOL fullWidth = theme.IsMenuHighlightFullWidth(); // the highlight covers the image, too
    const BOOL highContrast = SystemInfo().IsHighContrastMode();
    const int gap = CZynCommonTools::ScaleByDpi(3, item.m_pWndParent);
    CZynPopupMenuBar* const menuBar = DYNAMIC_DOWNCAST(CZynPopupMenuBar, item.m_pWndParent);
    // Outside a popup menu bar the item counts as having an image column.
    const BOOL hasColumn = !menuBar || !menuBar->m_bNoImageColumn;
    // While customizing, the disabled look marks what can't be customized, not the state of the
    // command.
    const BOOL disabled = customize ? !item.CanBeCustomized() : item.IsDisabled();
    // Changes on the way: Draw sets it, DrawText may adjust it, and DrawArrow uses what DrawText
    // has left there.
    COLORREF textColor = NoColor;
    CSize imageSize = CSize(0, 0);
    CRect columnRect; // of images
    CRect backRect;   // what is filled or framed around an image
};

// The order is that of the layers: highlight, ground of the column, image, frame, text, arrow.
// LayOutImageColumn must run before the column is filled, as the later steps read its rectangles.
void CZynToolbarMenuButton::ItemPainter::Draw()
{
    if (item.m_nID == GroupCaption) {
        DrawGroupCaption();
        return;
    }
    textColor = theme.GetMenuItemTextColor(&item, highlight, disabled);
    if (DrawInDropDownList())
        return;
    if (highlight && !contentOnly && fullWidth)
        theme.DrawMenuItemHighlight(dc, &item, rect, textColor);
    LayOutImageColumn();
    // The column gets its own ground where the highlight doesn't cover it, or under a checked item
    // if the theme has no skin for the check area. High contrast mode and a caller that wants the
    // content alone go without.
    if (hasColumn && !contentOnly && !highContrast &&
        (!fullWidth || (item.IsChecked() && !theme.IsMenuCheckAreaSkinned())))
        item.FillBackground(dc, backRect, highlight, TRUE);
    BOOL hasImage = hasColumn && DrawImage();
    // Runs before DrawSystemGlyph, so a system glyph doesn't count as an image here and gets no
    // hot border.
    DrawImageFrame(hasImage);
    // The glyph is a last resort, tried when no image was drawn. Its result tells DrawText that
    // the column is taken.
    hasImage = hasImage || DrawSystemGlyph();
    DrawText(hasImage);
    DrawArrow();
}

void CZynToolbarMenuButton::ItemPainter::DrawGroupCaption()
{
    CRect captionRect = rect;
    captionRect.DeflateRect(theme.GetMenuItemHorzMargin(), 0);
    // DrawMenuLabelEx paints the caption's ground and also returns the text colour, so it has to
    // come before the text.
    CZynTextColorSelector color(*dc, theme.DrawMenuLabelEx(dc, captionRect, &item));
    CZynFontSelector font(*dc, item.GetMenuFont());
    captionRect.left += gap;
    captionRect.bottom -= 2;
    // GetLabel cuts off what stands behind a tab; a caption doesn't show it.
    CString shortcut;
    dc->DrawText(GetLabel(shortcut), captionRect, DT_SINGLELINE | DT_VCENTER);
}

BOOL CZynToolbarMenuButton::ItemPainter::DrawInDropDownList()
{
    auto* list = menuBar ? DYNAMIC_DOWNCAST(CZynDropDownList, menuBar->GetPopupMenu()) : nullptr;
    if (!list)
        return FALSE;
    CRect clientRect;
    menuBar->GetClientRect(clientRect);
    // An item outside the list's client area is not painted. The method still returns TRUE, or
    // Draw would go on to paint it as a menu item.
    if (clientRect.IntersectRect(clientRect, rect)) {
        if (highlight)
            theme.DrawMenuItemHighlight(dc, &item, rect, textColor);
        CZynTextColorSelector color(*dc, textColor);
        list->DrawItem(dc, &item, highlight);
    }
    return TRUE;
}

void CZynToolbarMenuButton::ItemPainter::LayOutImageColumn()
{
    const int margin = theme.GetMenuImageMargin();
    imageSize = menuBar ? menuBar->GetItemImageSize() : CZynToolBar::GetMenuImageSize(item.m_pWndParent);
    // One margin lies left of the column and one is added to its width: with rect.left 0, margin 2
    // and an image 16 wide it runs from 2 to 20.
    columnRect = CRect(rect.left + margin, rect.top, rect.left + 2 * margin + imageSize.cx, rect.bottom);
    // An empty column at the item's left edge. DrawText can still start the highlight at
    // backRect.left.
    if (!hasColumn)
        columnRect.right = columnRect.left = rect.left;
    backRect = columnRect;
    // With a full-width highlight the ground reaches from the item's edge, less the padding, to
    // the column's right end. Otherwise it is the column, one pixel wider and one lower edge row
    // shorter.
    if (fullWidth) {
        const CRect paddingRect = theme.GetMenuItemPadding();
        backRect.left = rect.left;
        backRect.DeflateRect(paddingRect.left, paddingRect.top, 0, paddingRect.bottom);
    } else {
        backRect.right++;
        backRect.bottom--;
    }
}

// The command's image, or one that the frame or the breadcrumb has for it.
BOOL CZynToolbarMenuButton::ItemPainter::DrawImage()
{
    // The first source that draws something wins; the others are not asked.
    if (DrawOwnImage())
        return TRUE;
    if (CZynLibraryFrame* frame = CZynLibraryFrame::Around(item.m_pWndParent);
        frame && frame->OnDrawMenuImage(dc, &item, columnRect))
        return TRUE;
    if (!menuBar || !menuBar->GetPopupMenu())
        return FALSE;
    // FromHandlePermanent gives null for a window without a lasting CWnd object, and the cast
    // passes null on, so a requester of another kind simply yields no image.
    CWnd* requester = CWnd::FromHandlePermanent(menuBar->GetPopupMenu()->m_hwndRequester);
    auto* breadcrumb = DYNAMIC_DOWNCAST(CZynBreadcrumb, requester);
    return breadcrumb && breadcrumb->DrawMenuItemImage(dc, item.m_nID, columnRect);
}

BOOL CZynToolbarMenuButton::ItemPainter::DrawOwnImage()
{
    const UINT id = item.m_nID;
    // FALSE here lets DrawImage ask the frame and the breadcrumb, so these commands may still get
    // a picture from them.
    if (id == commandBack || id == commandForward || GetCommandManager()->IsMenuItemWithoutImage(id))
        return FALSE;
    // An odd spare pixel goes to the left of the image but below it: with 19 for 16, (19 - 16 + 1)
    // / 2 = 2 across and (19 - 16) / 2 = 1 down.
    const CPoint point(columnRect.left + (columnRect.Width() - imageSize.cx + 1) / 2,
                       columnRect.top + (columnRect.Height() - imageSize.cy) / 2);
    if (HICON icon = CZynCommandIcons::Find(id)) {
        CZynCommonTools::DrawIconAligned(dc, icon, columnRect, CZynCommonTools::AlignCenter,
                                         CZynCommonTools::AlignCenter, item.m_pWndParent);
        return TRUE;
    }
    if (CZynUserTool* tool = item.GetUserTool()) {
        tool->DrawToolIcon(dc, CRect(point, imageSize));
        return TRUE;
    }
    // The index must lie within the strip, from 0 to the count less one; anything else counts as
    // no image.
    if (!images || item.GetImage() < 0 || item.GetImage() >= images->GetCount())
        return FALSE;
    DrawStripImage(point);
    return TRUE;
}

void CZynToolbarMenuButton::ItemPainter::DrawStripImage(CPoint point)
{
    const int image = item.GetImage();
    const int effect = theme.GetToolbarImageEffect(&item, highlight);
    // The lifted look: for a point at 10,10 the shadow goes to 11,11 and the image to 9,9. The
    // shadow is drawn first so that the image covers it.
    if (highlight && !customize && theme.m_bShadowHighlightedImage && !highContrast && !item.IsChecked() && !disabled) {
        images->Draw(dc, point + CPoint(1, 1), image, {.shadow = TRUE});
        point -= CPoint(1, 1);
    }
    images->Draw(dc, point, image,
                 {.disabled = disabled && grayDisabled,
                  .inactive = !highlight && theme.m_bFadeInactiveImage,
                  .svgMode = effect});
}

void CZynToolbarMenuButton::ItemPainter::DrawImageFrame(BOOL hasImage)
{
    // A checked item with an image shows its state by the border alone; the check mark or radio
    // mark takes the place of a missing image.
    if (item.IsChecked() && hasColumn) {
        theme.DrawMenuImageBorder(dc, &item, backRect, Marked);
        if (!hasImage)
            theme.DrawMenuCheckMark(dc, &item, backRect, highlight, item.m_bRadio);
    } else if (highlight && hasImage && !contentOnly && !fullWidth) {
        theme.DrawMenuImageBorder(dc, &item, backRect, Hot);
    }
}

BOOL CZynToolbarMenuButton::ItemPainter::DrawSystemGlyph()
{
    const int glyph = GlyphOf(item.m_nID);
    if (glyph < 0 || !hasColumn)
        return FALSE;
    CRect glyphRect = columnRect;
    glyphRect.DeflateRect(theme.GetMenuImageMargin(), 0);
    // In themes that highlight the text alone it lies on the menu's ground.
    const COLORREF color = fullWidth ? textColor : theme.GetMenuItemTextColor(&item, FALSE, disabled);
    CZynGlyphImages::DrawCentered(
        dc, glyph, glyphRect, disabled ? CZynGlyphImages::Gray : CZynGlyphImages::VariantForBackground(color, TRUE));
    return TRUE;
}

void CZynToolbarMenuButton::ItemPainter::DrawText(BOOL hasImage)
{
    // With a column that ends at 20, margin 2, gap 3 and no extra offset the text starts at 20 + 2
    // + 2 + 3 = 27.
    CRect textRect(columnRect.right + theme.GetMenuImageMargin() + 2 + gap + theme.GetMenuTextExtraOffset(), rect.top,
                   rect.right, rect.bottom);
    if (!hasColumn)
        textRect.left = rect.left + 2 * gap;
    if (item.m_nTextRightInset > 0)
        textRect.right -= item.m_nTextRightInset;
    if (highlight && contentOnly) {
        textColor = theme.GetHighlightedMenuTextColor(&item);
    } else if (highlight && !fullWidth) {
        // The highlight starts a gap and a pixel before the text, at 27 - 3 - 1 = 23, and so
        // leaves the image alone. If the column holds neither image nor check it starts at
        // backRect.left instead.
        CRect fillRect(textRect.left - gap - 1, rect.top, rect.right - 1, rect.bottom);
        if (!item.IsChecked() && !hasImage)
            fillRect.left = backRect.left;
        theme.DrawMenuItemHighlight(dc, &item, fillRect, textColor);
    }

    CString shortcut, label = GetLabel(shortcut);
    const BOOL isDefault = menuBar && menuBar->m_nDefaultItem && item.HasCommand() &&
                           item.m_nID == menuBar->m_nDefaultItem && !item.m_bMenuOnly;
    CZynFontSelector font(*dc, isDefault ? item.GetMenuFont() : dc->GetCurrentFont());
    CRect shortcutRect = textRect;
    // Keeps the right end free for a glyph's width and the arrow area, arrow or not, so shortcuts
    // of items with a glyph-wide reserve stay clear of it.
    shortcutRect.right -= gap + CZynGlyphImages::GetSize().cx + item.GetArrowAreaSize().cx;
    if (item.HasBadge() && !customize) // which lies at the right end
        shortcutRect.right = std::min(shortcutRect.right, item.GetBadgeRect().left - gap);
    // What the label may take: for a shortcut area of 200, a shortcut of 50 and a gap of 3 that is
    // 147.
    const int room =
        shortcut.IsEmpty() ? textRect.Width() : shortcutRect.Width() - dc->GetTextExtent(shortcut).cx - gap;
    // Drops one character at a time until the rest fits together with the dots. If nothing fits,
    // the dots remain alone.
    if (!item.m_bWholeText && dc->GetTextExtent(label).cx > room) {
        while (!label.IsEmpty() && dc->GetTextExtent(label + u"...").cx > room)
            label = label.Left(label.GetLength() - 1);
        label += u"...";
    }
    if (!SystemInfo().m_bShowKeyboardCues && !customize)
        CZynCommonTools::RemoveAmpersands(label, FALSE);

    // Label and shortcut share the offset so that the embossed look can draw both twice. The label
    // must be final by now, as it is captured by reference.
    const auto drawTexts = [&](COLORREF color, int offset) {
        CZynTextColorSelector selector(*dc, color);
        CZynPopupMenu::DrawTextWithHighlight(dc, label, textRect + CPoint(offset, offset), DT_SINGLELINE | DT_VCENTER);
        if (!shortcut.IsEmpty())
            dc->DrawText(shortcut, shortcutRect + CPoint(offset, offset), DT_RIGHT | DT_SINGLELINE | DT_VCENTER);
    };
    textColor = ReadableColor(dc, textRect, textColor, disabled ? DisabledContrast : ReadableContrast);
    // The light copy goes one pixel right and down and must come first; the real text is then
    // drawn over it.
    if (disabled && !highlight && theme.m_bEmbossDisabledImage && !CZynPopupMenu::HasHighlightWords())
        drawTexts(SystemInfo().m_clrBtnHilite, 1);
    drawTexts(textColor, 0);
}

// Translated; the shortcut stands behind a tab.
CString CZynToolbarMenuButton::ItemPainter::GetLabel(CString& shortcut)
{
    CString label = item.m_strText;
    // "Open\tCtrl+O" gives the label "Open" and the shortcut "Ctrl+O". Without a tab the caller's
    // string stays as it was, so pass an empty one.
    if (int tab = label.Find(u'\t'); tab >= 0) {
        shortcut = label.Mid(tab + 1);
        label = label.Left(tab);
    }
    // The dots come off before the translation and go back on after it: "Save As..." is looked up
    // as "Save As".
    const BOOL dots = item.m_bEllipsis && label.Right(3) == u"...";
    if (dots)
        label = label.Left(label.GetLength() - 3);
    GetUILanguageManager()->TranslateString(label, CZynUILanguageManager::CommandLabel);
    return dots ? label + u"..." : label;
}

void CZynToolbarMenuButton::ItemPainter::DrawArrow()
{
    const CSize size = item.GetArrowAreaSize();
    if (!size.cx)
        return;
    const CRect arrowRect(rect.right - size.cx, rect.top, rect.right, rect.bottom);
    if (item.HasSplitInPopup()) {
        // Drawing also records this area in the item, so m_rectSplit is as of the last time the
        // item was painted.
        item.m_rectSplit = arrowRect;
        theme.DrawMenuSplitSeparator(dc, &item, arrowRect, FALSE, highlight ? Hot : Normal);
    }
    CZynGlyphImages::DrawCentered(
        dc, item.m_bDropDownGlyph ? theme.GetDropArrowGlyph(TRUE) : theme.GetExpandArrowGlyph(), arrowRect,
        disabled ? CZynGlyphImages::Gray : CZynGlyphImages::VariantForBackground(textColor, TRUE));
}

void CZynToolbarMenuButton::DrawMenuItem(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL customize,
                                         BOOL highlight, BOOL grayDisabled, BOOL contentOnly)
{
    ItemPainter(*this, dc, rect, images, customize, highlight, grayDisabled, contentOnly).Draw();
}
