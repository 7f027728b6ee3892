// How toolbar buttons look.
#include "app/ZynUserToolsManager.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "core/ZynCommandManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "drawing/ReadableColor.h"
#include "frames/ZynLibraryFrame.h"
#include "theme/ZynVisualManager.h"

namespace
{
constexpr int TextMargin = 3, GlowSize = 10;
}

// A tool of the user's shows its own icon, unless the button was given another image.
CZynUserTool* CZynToolbarButton::GetUserTool() const
{
    const CZynUserToolsManager* tools = GetUserToolsManager();
    return tools && !m_bUserButton ? tools->FindTool(m_nID) : nullptr;
}

void CZynToolbarButton::FillBackground(CDC* dc, CRect rect, BOOL highlight, BOOL checkedImageFrame)
{
    if (m_bNoBackground)
        return;
    // The highlight wins over a check mark or a press: a checked button under the mouse is filled
    // as Hot, not Marked.
    int state = highlight ? Hot : IsChecked() || IsPressed() ? Marked : Normal;
    // During customization buttons look idle, except those with locked images or when the system
    // information asks for states.
    if (IsCustomizing() && !SystemInfo().m_bCustomizeDrawsStates && !m_bLocked)
        state = Normal;
    CZynVisualManager* look = CZynVisualManager::GetInstance();
    if (checkedImageFrame)
        look->DrawCheckedImageFrame(dc, this, rect, state);
    else
        look->DrawMenuImageFrame(dc, this, rect, state);
}

// Draws from back to front: background, image, text, border. The image is placed first, because a
// text beside it starts where the image ends. On a vertical bar the same sums run along y instead
// of x.
void CZynToolbarButton::OnDraw(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL horz, BOOL customize,
                               BOOL highlight, BOOL border, BOOL grayDisabled)
{
    // Holds for the calls below that are given the button itself, and falls back to the former
    // value at every return. m_bHorz, in contrast, stays as set, and GetBadgeRect reads it later.
    CZynValueScope highlighted(m_bHighlighted, highlight);
    m_bHorz = horz;
    FillBackground(dc, rect, highlight);

    CZynVisualManager* look = CZynVisualManager::GetInstance();
    const BOOL isMarked = IsChecked() || IsPressed();
    const int margin = CZynCommonTools::ScaleByDpi(TextMargin, m_pWndParent);
    const CSize imageSize = images ? images->GetImageSize(TRUE) : CSize(0, 0);
    const BOOL hasImage = m_bImage && GetImage() >= 0 && images;
    const BOOL isTextBelow = m_bTextBelow && horz;

    CRect content = rect;
    // The inset is taken off at the two ends that lie along the bar, never across it.
    content.DeflateRect(horz ? GetMenuBarInset() : 0, horz ? 0 : GetMenuBarInset());
    if (m_bExtraPadding) {
        CSize padding = look->GetButtonExtraPadding();
        content.DeflateRect(padding.cx / 2, padding.cy / 2);
    }

    CString text = GetMeasuredText();
    const BOOL hasSideText = m_bText && !isTextBelow && !text.IsEmpty();
    const int textLength = hasSideText ? dc->GetTextExtent(text).cx : 0;

    // The image stands in the middle of what the text leaves.
    CRect room = content;
    // A text below takes height from the image's room, whereas a text beside it takes length, and
    // only if there is an image to share with.
    if (isTextBelow)
        room.bottom -= m_sizeText.cy;
    else if (hasSideText && hasImage)
        (horz ? room.right : room.bottom) -= textLength + margin;
    CPoint at(room.left + (room.Width() - imageSize.cx + 1) / 2, room.top + (room.Height() - imageSize.cy + 1) / 2);
    // Half a margin goes to the gap between image and text, but the image never starts before the
    // content's own margin. With content from 0 to 100, a text of 40, a margin of 3 and an image
    // of 16, the room ends at 57, the image would stand at 21 and moves to 20. If the content is
    // only 50 long, the sum gives -5 and the image is held at 3, so that the text loses its end
    // rather than the image its beginning.
    if (hasSideText && hasImage)
        (horz ? at.x : at.y) =
            std::max<int>((horz ? at.x : at.y) - margin / 2, (horz ? content.left : content.top) + margin);

    const int shift = isMarked && !customize && look->ShiftPressedButtonContent() ? 1 : 0;
    // Tools draw their own icon, so the effects below for disabled, checked or inactive images
    // don't apply to them.
    if (CZynUserTool* tool = hasImage ? GetUserTool() : nullptr) {
        tool->DrawToolIcon(dc, CRect(at + CPoint(shift, shift), imageSize));
    } else if (hasImage) {
        const CZynSystemInfo& info = SystemInfo();
        // A disabled button that is pressed keeps its colors, as does any button drawn for
        // customization.
        const BOOL isGray = IsDisabled() && !IsPressed() && !customize && grayDisabled;
        const BOOL isInactive = !highlight && look->m_bFadeInactiveImage;
        const int effect = look->GetToolbarImageEffect(this, highlight);
        CPoint place = at + CPoint(shift, shift);
        // The image seems to rise: for a place of (10, 10) the shadow goes to (11, 11) and the
        // image to (9, 9). The shadow has to be drawn first, as the two overlap.
        if (highlight && !customize && !IsDroppedDown() && look->m_bShadowHighlightedImage &&
            !info.IsHighContrastMode() && !isMarked && !IsDisabled()) {
            images->Draw(dc, place + CPoint(1, 1), GetImage(), {.shadow = TRUE});
            place.Offset(-1, -1);
        }
        images->Draw(dc, place, GetImage(),
                     {.hilite = IsChecked(),
                      .disabled = isGray,
                      .indeterminate = IsIndeterminate(),
                      .inactive = isInactive,
                      .svgMode = effect});
    }

    if (hasSideText || (isTextBelow && !text.IsEmpty())) {
        const int state = highlight ? Hot : isMarked ? Marked : Normal;
        const COLORREF color = look->GetToolbarButtonTextColor(this, state);
        dc->SetTextColor(color);
        const BOOL showCues = SystemInfo().m_bShowKeyboardCues || IsCustomizing();
        // The display text carries the mark of the mnemonic, so it is used only where underlines
        // are wanted. Otherwise the text that was measured above is drawn.
        const CString drawn = horz && showCues ? GetDisplayText() : text;
        // If the measured text itself is drawn, an ampersand in it is a character to show. Without
        // DT_NOPREFIX it would vanish and underline the next letter.
        const UINT plain = drawn == text && text.Find(u'&') >= 0 ? DT_NOPREFIX : 0u;
        if (isTextBelow) {
            DrawButtonText(dc, drawn, GetTextBelowRect(rect) + CPoint(shift, shift),
                           DT_CENTER | plain | (m_bWrapTextLabels ? DT_WORDBREAK : 0u), color, state);
        } else if (horz) {
            CRect side = content;
            // Goes on from the example above: an image of 16 at 20 with a margin of 3 puts the
            // text at 39, or at 45 with large icons.
            side.left = hasImage ? at.x + imageSize.cx + margin + (CZynToolBar::IsLargeIcons() ? 2 * margin : 0)
                                 : content.left + margin + 1;
            side.OffsetRect(shift, shift);
            DrawButtonText(dc, drawn, side, DT_SINGLELINE | DT_VCENTER | plain, color, state);
        } else {
            // The font runs downward, so that the text begins at its upper right corner.
            TEXTMETRIC metrics;
            dc->GetTextMetrics(&metrics);
            CRect side = content;
            side.top = hasImage ? at.y + imageSize.cy + margin : content.top + margin + 1;
            // Centers the line across the bar, counted from its right edge: a content 22 wide from
            // 0 and a font 13 high give 17, so the letters cover 4 to 17. They lie left of the
            // rectangle, which is why DT_NOCLIP is needed.
            side.left = content.left + (content.Width() + metrics.tmHeight) / 2 - shift;
            side.top += shift;
            DrawButtonText(dc, text, side, DT_SINGLELINE | DT_NOCLIP | DT_NOPREFIX, color, state);
            DrawVerticalCue(dc, side.TopLeft(), metrics.tmHeight, color);
        }
    }

    if (customize || !border || !HasBorder())
        return;
    // A marked button gets its border even when disabled; the hot border is withheld from disabled
    // and indeterminate ones.
    if (isMarked)
        look->DrawButtonBorder(dc, this, rect, Marked);
    else if (highlight && !(m_nStyle & (Disabled | Checked | Indeterminate)))
        look->DrawButtonBorder(dc, this, rect, Hot);
}

// All of a row stand on one line.
CRect CZynToolbarButton::GetTextBelowRect(CRect rect) const
{
    rect.DeflateRect(GetMenuBarInset(), 0);
    if (m_bExtraPadding) {
        const CSize padding = Theme().GetButtonExtraPadding();
        rect.DeflateRect(padding.cx / 2, padding.cy / 2);
    }
    // Measured up from the bottom, so that the image's height has no influence: with a bottom of
    // 50 and a text 15 high the rectangle runs from 34 to 50.
    rect.top = rect.bottom - m_sizeText.cy - 1;
    return rect;
}

// For buttons whose upper part is a control and which don't draw their text through OnDraw. It
// uses the button's stored rectangle and gives the device context its text color back.
void CZynToolbarButton::DrawTextBelowControl(CDC* dc, BOOL highlight, UINT format)
{
    const int state = highlight ? Hot : IsChecked() || IsPressed() ? Marked : Normal;
    const COLORREF color = Theme().GetToolbarButtonTextColor(this, state);
    const COLORREF before = dc->SetTextColor(color);
    DrawButtonText(dc, GetDisplayText(), GetTextBelowRect(m_rect), DT_CENTER | format, color, state);
    dc->SetTextColor(before);
}

// Text drawing underlines upright texts only.
void CZynToolbarButton::DrawVerticalCue(CDC* dc, CPoint origin, int height, COLORREF color) const
{
    if (!SystemInfo().m_bShowKeyboardCues || IsCustomizing())
        return;
    const CString text = GetDisplayText();
    // A doubled ampersand stands for a character and is skipped in pairs. In "A&&B&C" the search
    // finds 1, sees its twin at 2, goes on from 3 and stops at 4, so C is underlined. A single
    // ampersand at the very end marks nothing.
    int mark = text.Find(u'&');
    while (mark >= 0 && mark + 1 < text.GetLength() && text[mark + 1] == u'&')
        mark = text.Find(u'&', mark + 2);
    if (mark < 0 || mark + 1 >= text.GetLength())
        return;
    // The width of the text before the letter and of the text including it give the two ends of
    // the line; both are measured without ampersands, as the text was drawn.
    CString before = text.Left(mark), with = text.Left(mark + 2);
    CZynCommonTools::RemoveAmpersands(before);
    CZynCommonTools::RemoveAmpersands(with);
    const int start = before.IsEmpty() ? 0 : dc->GetTextExtent(before).cx, end = dc->GetTextExtent(with).cx;
    // The feet of letters that run downward point left, so the underline is a column one pixel
    // wide at the left side: an origin of 17 and a height of 13 put it at 4.
    const int x = origin.x - height;
    dc->FillSolidRect(CRect(x, origin.y + start, x + 1, origin.y + end), color);
}

int CZynToolbarButton::DrawButtonText(CDC* dc, const CString& text, CRect rect, UINT format, COLORREF color, int)
{
    // Plain drawing takes the color from the device context, so callers must have selected it
    // there; `color` counts only in the themed call below. A call that merely measures must not
    // touch the color, hence the test for DT_CALCRECT.
    if (!SystemInfo().m_nDrawWithAlpha) {
        if (!(format & DT_CALCRECT) && !KeepsTextColor())
            KeepTextReadable(dc, rect, !IsDisabled());
        return dc->DrawText(text, rect, format);
    }
    return Theme().DrawControlText(dc, text, rect, format, GlowSize, KeepsTextColor() ? color : NoColor);
}

int CZynToolbarButton::OnDrawOnCustomizeList(CDC* dc, const CRect& rect, BOOL selected)
{
    constexpr int imageMargin = 3;
    CZynVisualManager* look = CZynVisualManager::GetInstance();
    const CSize cell = CZynToolBar::GetMenuImageSize(m_pWndParent);
    const int column = cell.cx + 2 * imageMargin;

    CZynToolBarImages& common = CZynToolBar::GetImages();
    // One index serves both strips, so the menu's images are used only if there are as many as in
    // the main strip. Otherwise an index could name another image or none.
    CZynImageStrip* images = common.m_menu.GetCount() == common.m_images.GetCount() ? &common.m_menu : &common.m_images;
    if (m_bUserButton)
        images = CZynToolBar::GetScaledUserImages().GetCount() > 0 ? &CZynToolBar::GetScaledUserImages()
                                                                   : CZynToolBar::GetUserImages();
    const BOOL hasImage = GetImage() >= 0 && images;

    // Where the highlight doesn't span the full width, the image gets a hot frame of its own and
    // the selection starts to the right of it. An item without an image is selected over the whole
    // row.
    if (selected && !look->IsMenuHighlightFullWidth() && hasImage) {
        CRect frame(rect.left, rect.top, rect.left + column, rect.bottom);
        look->DrawMenuImageFrame(dc, this, frame, Hot);
        look->DrawButtonBorder(dc, this, frame, Hot);
    }
    CRect row = rect;
    if (selected && hasImage && !look->IsMenuHighlightFullWidth())
        row.left += column;
    const COLORREF color = look->DrawCustomizeSelectionFrame(dc, row, selected);

    CZynImageDrawState state;
    const CPoint at(rect.left + imageMargin, rect.top + (rect.Height() - cell.cy) / 2);
    if (CZynUserTool* tool = hasImage ? GetUserTool() : nullptr) {
        // Comes before the strip, as OnDraw does it, so that a tool looks the same in the list as
        // on its bar.
        tool->DrawToolIcon(dc, CRect(at, cell));
    } else if (hasImage && images->PrepareDraw(state, cell)) {
        images->Draw(dc, at.x, at.y, GetImage());
        images->EndDraw(state);
    }

    CString text;
    GetText(text);
    CRect label = rect;
    label.left += cell.cx + 2 * CZynCommonTools::ScaleByDpi(4, m_pWndParent) + 2;
    const COLORREF before = dc->SetTextColor(color);
    dc->DrawText(text, label, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS);
    dc->SetTextColor(before);
    return column + dc->GetTextExtent(text).cx;
}

void CZynToolbarButton::Redraw()
{
    // A button without a window or a place has nothing to redraw. RDW_UPDATENOW paints before the
    // call returns, so don't call this from within painting.
    if (AfxGetSafeHwnd(m_pWndParent) && !m_rect.IsRectEmpty())
        m_pWndParent->RedrawWindow(m_rect, nullptr, RDW_UPDATENOW | RDW_ERASE | RDW_INVALIDATE);
}

void CZynToolbarButton::RedrawHostedWindow()
{
    // Includes child windows, such as the edit field inside a combo box.
    if (HWND window = GetHwnd())
        ::RedrawWindow(window, nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW | RDW_ALLCHILDREN);
}

// --- Badges

namespace
{
int GetBadgeNumber(UINT command)
{
    // Lookup leaves the value alone when the command has no entry, so 0 means that there is no
    // number.
    int number = 0;
    GetCommandManager()->m_mapGlyphs.Lookup(command, number);
    return number;
}

bool IsBadgeOfFrame(UINT command)
{
    int value = 0;
    // Only the presence of the entry counts; its value is ignored.
    return GetCommandManager()->m_mapCustomDraw.Lookup(command, value);
}
}

BOOL CZynToolbarButton::HasBadge() const
{
    return GetBadgeNumber(m_nID) > 0 || IsBadgeOfFrame(m_nID);
}

CSize CZynToolbarButton::GetBadgeSize() const
{
    CZynDpiContextScope dpi(m_pWndParent);
    CZynVisualManager* look = CZynVisualManager::GetInstance();
    // A number takes precedence over a badge of the frame. DrawBadge must ask in the same order,
    // or it would draw one kind into the space measured for the other.
    if (GetBadgeNumber(m_nID) > 0)
        return look->GetBadgeSize(m_rect.Size());
    if (!IsBadgeOfFrame(m_nID))
        return CSize(0, 0);
    CZynLibraryFrame* frame = CZynLibraryFrame::Of(QueryHostFrame(m_pWndParent));
    CSize size = frame ? frame->GetCommandBadgeSize(const_cast<CZynToolbarButton*>(this)) : CSize(0, 0);
    // The frame may answer (-1, -1) to get the usual size. (0, 0), which also results when there
    // is no such frame, means no badge.
    return size == CSize(-1, -1) ? look->GetBadgeSize(m_rect.Size()) : size;
}

CRect CZynToolbarButton::GetBadgeRect() const
{
    CSize size = GetBadgeSize();
    if (size == CSize(0, 0))
        return CRect(0, 0, 0, 0);
    // A text under the image fills the bottom of the button, so the badge goes to the near edge
    // there and to the bottom elsewhere.
    const int vertical = m_bTextBelow && m_bHorz ? CZynCommonTools::AlignNear : CZynCommonTools::AlignBottom;
    return CZynCommonTools::AlignRect(m_rect, size, CZynCommonTools::AlignRight, vertical);
}

void CZynToolbarButton::DrawBadge(CDC* dc)
{
    const CRect rect = GetBadgeRect();
    if (rect.IsRectEmpty())
        return;
    if (int number = GetBadgeNumber(m_nID); number > 0) {
        // Stays unset if the command has no color of its own, which leaves the choice to the
        // theme.
        COLORREF color = UnsetColor;
        GetCommandManager()->m_mapGlyphColors.Lookup(m_nID, color);
        Theme().DrawBadge(dc, rect, number, color);
    } else if (CZynLibraryFrame* frame = CZynLibraryFrame::Of(QueryHostFrame(m_pWndParent))) {
        frame->DrawCommandBadge(dc, this, rect);
    }
}
