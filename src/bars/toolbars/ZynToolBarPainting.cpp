// How a toolbar looks, what lies under a point, and what its tooltips say.
#include <cstdlib>
#include <optional>

#include "bars/ZynMiniFrameWnd.h"
#include "bars/toolbars/CustomizeButton.h"
#include "bars/toolbars/NextVersion.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "controls/ZynTooltipFactory.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommandManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynResourceScope.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "drawing/ZynMemoryDC.h"
#include "frames/ZynLibraryFrame.h"
#include "menus/ZynPopupMenu.h"
#include "theme/ZynVisualManager.h"

namespace
{
constexpr int RowGap = 5;

// The strips that one painting chooses from. Only one of them is prepared for drawing at a time.
class ImageSource
{
public:
    // A large strip is used only if it has images, and each kind is decided separately. A bar with
    // large main images but no large cold ones therefore pairs the large main strip with the
    // normal cold strip. The menu strips have no large variant. The object keeps pointers into
    // images and a reference to bar, so both must outlive it.
    ImageSource(const CZynToolBar& bar, CZynToolBarImages& images, bool isLarge, CSize destSize, double scale)
        : m_bar(bar), m_size(destSize), m_scale(scale)
    {
        auto choose = [isLarge](CZynImageStrip& large, CZynImageStrip& normal) {
            return isLarge && large.GetCount() > 0 ? &large : &normal;
        };
        m_main = choose(images.m_large, images.m_images);
        m_cold = choose(images.m_largeCold, images.m_cold);
        m_disabled = choose(images.m_largeDisabled, images.m_disabled);
        m_menu = &images.m_menu;
        m_menuDisabled = &images.m_menuDisabled;
    }
    // Leaving a painting by any path still ends the drawing of a prepared strip. After an explicit
    // Finish this does nothing.
    ~ImageSource() { Finish(); }

    bool HasImages() const { return m_main->GetCount() > 0; }
    bool HasColdImages() const { return m_cold->GetCount() > 0; }

    // Picks the strip for one button, most specific first. A null result means the button has no
    // image to draw. hasDisabledImages tells the caller that the strip already shows the disabled
    // look, which DrawButton uses to decide whether to gray the image.
    CZynImageStrip* Choose(const CZynToolbarButton& button, bool isHot, bool isDisabled, BOOL& hasDisabledImages) const
    {
        auto has = [](const CZynImageStrip* strip) { return strip->GetCount() > 0; };
        hasDisabledImages = FALSE;
        // User images come in a single version, so the hot and disabled states don't matter here
        // and hasDisabledImages stays FALSE. A negative m_nUserImage means there is no picture.
        if (button.m_bUserButton) {
            CZynImageStrip& scaled = CZynToolBar::GetScaledUserImages();
            return button.m_nUserImage < 0 ? nullptr : has(&scaled) ? &scaled : CZynToolBar::GetUserImages();
        }
        const bool isMenu = m_bar.m_bMenuMode && !m_bar.m_bIgnoreMenuButtonSize;
        // A disabled menu button tries the disabled menu strip, then the plain menu strip. If only
        // the plain one has images, hasDisabledImages remains FALSE and DrawButton still asks for
        // graying when m_bGrayDisabled is set.
        if (isDisabled && isMenu && has(m_menuDisabled)) {
            hasDisabledImages = TRUE;
            return m_menuDisabled;
        }
        if (isMenu && has(m_menu))
            return m_menu;
        if (isDisabled && has(m_disabled)) {
            hasDisabledImages = TRUE;
            return m_disabled;
        }
        // Cold images are for buttons at rest on a bar that doesn't use menu images. Everything
        // else ends at the main strip.
        return !isMenu && !isHot && has(m_cold) ? m_cold : m_main;
    }

    // Makes strip the one being drawn from. Neighbouring buttons mostly share a strip, so asking
    // for the current one again costs nothing. Another strip, or null, first ends the drawing of
    // the current one. After a failure nothing is prepared, and the caller must draw without
    // images.
    bool Prepare(CZynImageStrip* strip, BOOL fadeInactive)
    {
        if (strip == m_prepared)
            return true;
        Finish();
        if (!strip)
            return true;
        // Strips outlive the painting, so only one whose m_dScale is still 1 is scaled. Without
        // that test a later painting could enlarge the same pixels again.
        if (m_scale != 1 && strip->m_dScale == 1 && !CZynSystemInfo::IsPerMonitorDpiAwareV2())
            strip->Scale(m_scale);
        if (!strip->PrepareDraw(m_state, m_size, fadeInactive, TRUE))
            return false;
        // Set only after PrepareDraw succeeded, so that Finish calls EndDraw just for strips that
        // were really started.
        m_prepared = strip;
        return true;
    }

    void Finish()
    {
        if (m_prepared)
            m_prepared->EndDraw(m_state);
        m_prepared = nullptr;
    }

    // Public because DoPaint hands it to OnBeforeDrawButtonImages before each Prepare.
    CZynImageDrawState m_state;

private:
    const CZynToolBar& m_bar;
    CSize m_size;
    double m_scale;
    CZynImageStrip *m_main, *m_cold, *m_disabled, *m_menu, *m_menuDisabled;
    CZynImageStrip* m_prepared = nullptr;
};
}

// 0 x 0: as the images are.
CSize CZynToolBar::GetDrawnImageSize(double scale) const
{
    const CSize usual = m_bLocked      ? m_bHasImages ? m_LockedSizes.m_largeImage : m_LockedSizes.m_image
                        : m_bHasImages ? m_Options.m_sizeCurrentImage
                                       : m_Options.m_sizeImage;
    CSize size = usual;
    // Menu mode overrides the usual size. With m_bIgnoreMenuButtonSize the bar takes the normal
    // image size, from its own locked sizes if it is locked.
    if (m_bMenuMode)
        size = m_bIgnoreMenuButtonSize ? m_bLocked ? m_LockedSizes.m_image : m_Options.m_sizeImage
                                       : m_Options.m_sizeMenuImage;
    // (-1, -1) stands for a size that isn't set. At scale 1 it becomes 0 x 0. At any other scale
    // there must be numbers to multiply, so m_sizeImage stands in when m_bHasImages is set, even
    // for a locked bar, and the usual size otherwise.
    if (size == CSize(-1, -1)) {
        if (scale == 1)
            return CSize(0, 0);
        size = m_bHasImages ? m_Options.m_sizeImage : usual;
    }
    // Adding 0.5 before the cut rounds to the nearest pixel: 15 at scale 1.25 gives 18.75, then
    // 19.25, and ends as 19.
    return CSize(int(size.cx * scale + 0.5), int(size.cy * scale + 0.5));
}

// Paints background, buttons and customization marks, in that order, into a memory DC rather than
// straight to target. Separators and buttons outside the clip box are skipped, so a small invalid
// area stays cheap.
void CZynToolBar::DoPaint(CDC* target)
{
    CZynDpiContextScope dpi(this);
    CRect clip, client;
    target->GetClipBox(clip);
    GetClientRect(client);
    CZynMemoryDC memory(*target, this);
    CDC* dc = &memory.GetDC();
    CZynVisualManager* look = CZynVisualManager::GetInstance();

    if ((GetStyle() & TBSTYLE_TRANSPARENT) && !IsFloating())
        m_NcHandler.DrawParentBackground(dc);
    else
        look->DrawBarBackground(dc, this, client, clip, FALSE);
    OnFillBackground(dc);
    dc->SetTextColor(SystemInfo().m_clrBtnText);
    dc->SetBkMode(TRANSPARENT);

    const BOOL noScaling = m_bLocked ? m_bLockedNoDpiScaling : m_Options.m_bNoImageDpiScaling;
    const double scale = noScaling ? 1.0 : CZynCommonTools::GetDpiScale(this);
    ImageSource images(*this, m_bLocked ? m_LockedImages : GetImages(), m_Options.m_bLargeIcons && !m_bMenuMode,
                       GetDrawnImageSize(scale), scale);
    // Cold images are what the theme's fading stands in for.
    CZynValueScope fade(look->m_bFadeInactiveImage, look->m_bFadeInactiveImage && !images.HasColdImages());

    const BOOL isHorizontal = IsHorizontal();
    // The replaced font is selected back at the end, because the DC must not be left holding a
    // font it doesn't own.
    CFont* oldFont = isHorizontal ? SelectDefaultFont(dc) : dc->SelectObject(CZynCommonTools::GetVertFont(this));
    int index = 0;
    // index counts separators and skipped buttons too, since IsButtonHighlighted compares it with
    // m_nHot and m_nPressed, which are positions in the whole list.
    for (POSITION pos = m_Buttons.GetHeadPosition(); pos; index++) {
        auto* button = static_cast<CZynToolbarButton*>(m_Buttons.GetNext(pos));
        CRect part;
        if (button->IsSeparator()) {
            // A wrapping separator in a horizontal bar lies between two rows. It is drawn the way
            // a vertical bar draws its separators, hence the reversed last argument of
            // DrawSeparator.
            const BOOL isBetweenRows = isHorizontal && button->m_bWrap;
            CRect rect;
            // The clip test needs this rectangle and not the button's own, because a separator
            // between rows is drawn below its button.
            GetSeparatorRect(button, rect, isHorizontal);
            if (part.IntersectRect(rect, clip) && !button->m_bHiddenByLayout)
                DrawSeparator(dc, rect, isHorizontal && !isBetweenRows);
            continue;
        }
        if (!part.IntersectRect(button->GetRect(), clip))
            continue;
        const BOOL isHighlighted = IsButtonHighlighted(index);
        // While customizing, buttons are shown as enabled so that they can be recognized and
        // dragged. The customize button never looks disabled.
        const bool isDisabled = button->IsDisabled() && !m_bCustomizeMode && button != m_pCustomizeButton;
        // This wider state only selects the image. DrawButton gets isHighlighted alone, as the
        // button knows itself whether it is pressed or dropped down.
        const bool isHot = isHighlighted || button->IsPressed() || button->IsDroppedDown();
        BOOL hasDisabledImages = FALSE;
        CZynImageStrip* strip =
            images.HasImages() ? images.Choose(*button, isHot, isDisabled, hasDisabledImages) : nullptr;
        // Comes before Prepare, so the state has passed through the hook by the time a new strip
        // is started with it.
        OnBeforeDrawButtonImages(button, images.m_state);
        if (!images.Prepare(strip, look->m_bFadeInactiveImage))
            strip = nullptr;
        DrawButton(dc, button, strip, isHighlighted, hasDisabledImages);
    }
    // The last strip must be ended before DrawCustomization draws its marks on the same DC.
    images.Finish();

    DrawCustomization(dc);
    dc->SelectObject(oldFont);
}

// Draws the frame around the selected button and the mark where a dragged one would land. The
// selection is corrected first, even outside customization, because buttons may have been removed
// since it was made.
void CZynToolBar::DrawCustomization(CDC* dc)
{
    if (m_nSelected >= GetCount())
        m_nSelected = -1;
    if (m_bLocked || !(m_bCustomizeMode || m_bAltDrag))
        return;
    const CZynToolbarButton* selected = m_pSelectedToolBar == this ? GetButton(m_nSelected) : nullptr;
    if (selected && selected->CanBeDragged()) {
        CRect rect = selected->GetRect();
        const COLORREF color = SystemInfo().m_clrBtnText;
        // Two one-pixel frames, one inside the other, make a border two pixels wide.
        dc->Draw3dRect(rect, color, color);
        rect.DeflateRect(1, 1);
        dc->Draw3dRect(rect, color, color);
    }
    // Dropping a button at its own index or the next one leaves the order as it is: with button 3
    // selected, both 3 and 4 put it back in place. An Alt drag then shows no mark, unless it
    // copies, since a copy does change the bar.
    const bool isBesideItself =
        m_pSelectedToolBar == this && (m_nDropIndex == m_nSelected || m_nDropIndex == m_nSelected + 1);
    if (m_bCustomizeMode && m_nDropIndex >= 0 && !(m_bAltDrag && isBesideItself && !m_bDragCopy))
        DrawDropIndicator(dc);
}

// The result is TRUE even when nothing was drawn, which is the case for invisible buttons, those
// without room and those outside the clip region.
BOOL CZynToolBar::DrawButton(CDC* dc, CZynToolbarButton* button, CZynImageStrip* images, BOOL highlight,
                             BOOL disabledImages)
{
    const CRect rect = button->GetRect();
    if (!button->m_bVisible || button->m_bHiddenByLayout || !dc->RectVisible(rect))
        return TRUE;
    // During an Alt drag the bar is still in use, so its buttons and badges keep their normal
    // look.
    const BOOL customize = m_bCustomizeMode && !m_bAltDrag && !m_bLocked;
    // The last argument asks for graying. An image from a disabled strip is left as it is unless
    // m_bGrayDisabledAnyway insists.
    button->OnDraw(dc, rect, images, IsHorizontal(), customize, highlight, m_bDrawBorders,
                   m_bGrayDisabled && (!disabledImages || m_Options.m_bGrayDisabledAnyway));
    if (!customize && button->HasBadge())
        button->DrawBadge(dc);
    return TRUE;
}

void CZynToolBar::DrawSeparator(CDC* dc, const CRect& rect, BOOL horz)
{
    Theme().DrawSeparator(dc, this, rect, horz);
}

// Gives the button's own rectangle, except for a wrapping separator in a horizontal bar. That one
// becomes a strip below its row, as wide as the client area and RowGap high: with a bottom of 28
// it reaches from 28 to 33.
void CZynToolBar::GetSeparatorRect(const CZynToolbarButton* button, CRect& rect, BOOL horz) const
{
    rect = button->GetRect();
    if (!button->IsSeparator() || !button->m_bWrap || !horz)
        return;
    CRect client;
    GetClientRect(client);
    rect = CRect(client.left, rect.bottom, client.right, rect.bottom + RowGap);
}

BOOL CZynToolBar::IsButtonHighlighted(int index) const
{
    // A negative index must be refused here, or -1 would match m_nHot when no button is hot.
    if (index < 0 || (IsCustomizeMode() && !m_bLocked && !m_bAlwaysOperate))
        return FALSE;
    if (m_bMenuMode)
        return index == m_nHot;
    // While a button is pressed, only that one is highlighted. With m_nHot 2 and m_nPressed 4,
    // button 2 fails the second condition and button 4 passes. With nothing pressed, the hot
    // button is highlighted.
    return (index == m_nHot || index == m_nPressed) && (m_nPressed == -1 || m_nPressed == index);
}

CFont* CZynToolBar::SelectDefaultFont(CDC* dc)
{
    return CZynBaseToolBar::SelectDefaultFont(dc);
}

// --- Hits

int CZynToolBar::HitTest(CPoint point) const
{
    int index = 0;
    for (POSITION pos = m_Buttons.GetHeadPosition(); pos; index++) {
        const auto* button = static_cast<CZynToolbarButton*>(m_Buttons.GetNext(pos));
        CRect rect = button->GetRect();
        if (IsHiddenCommand(button->m_nID) || rect.IsRectEmpty())
            continue;
        // Widens the target sideways to cover the gaps between buttons. Where widened neighbours
        // overlap, the earlier button wins.
        rect.InflateRect(m_nHitMargin, 0);
        if (rect.PtInRect(point) && !button->m_bHiddenByLayout)
            return button->IsSeparator() ? -1 : index;
    }
    return -1;
}

void CZynToolBar::GetItemRect(int index, CRect& rect) const
{
    const CZynToolbarButton* button = GetButton(index);
    rect = button ? button->GetRect() : CRect(0, 0, 0, 0);
}

// A highlight with rounded corners may reach past the button, so the area grows by the corner
// size. An empty rectangle stays empty, or a button without a place would cause a redraw around
// the origin.
void CZynToolBar::GetInvalidateItemRect(int index, CRect& rect) const
{
    GetItemRect(index, rect);
    if (!rect.IsRectEmpty())
        rect.InflateRect(Theme().GetRoundedCornerSize());
}

// Returns the button even if the bar has no window to redraw, and null if the index is out of
// range. Painting happens later, so several calls can be gathered into one.
CZynToolbarButton* CZynToolBar::InvalidateButton(int index)
{
    CZynToolbarButton* button = GetButton(index);
    if (!button || !GetSafeHwnd())
        return button;
    CRect rect;
    GetInvalidateItemRect(index, rect);
    if (button == m_pCustomizeButton) {
        rect.right += 10;
        rect.bottom += 10;
    }
    // Themes may draw the customize button over the bar's border.
    RedrawWindow(rect, nullptr, RDW_INVALIDATE | RDW_ERASE | (button == m_pCustomizeButton ? RDW_FRAME : 0));
    button->RedrawHostedWindow();
    return button;
}

// Unlike InvalidateButton, this repaints at once because of RDW_UPDATENOW. OnWindowPosChanged
// relies on it after each move or resize.
void CZynToolBar::InvalidateCustomizeButton()
{
    if (!GetSafeHwnd() || !m_pCustomizeButton)
        return;
    CRect rect = m_pCustomizeButton->GetRect();
    if (rect.IsRectEmpty())
        return;
    rect.right += 10;
    rect.bottom += 10;
    RedrawWindow(rect, nullptr, RDW_FRAME | RDW_UPDATENOW | RDW_ERASE | RDW_INVALIDATE);
}

// --- Texts

BOOL CZynToolBar::GetMessageString(UINT id, CString& text) const
{
    CFrameWnd* frame = GetParentFrame();
    if (!frame)
        return FALSE;
    {
        // The scope exists only for bars that set m_nResourceScope. The inner block ends it right
        // after the lookup, so it affects no other resource loading.
        std::optional<CZynResourceScope> scope;
        if (m_nResourceScope)
            scope.emplace();
        frame->GetMessageString(id, text);
    }
    return !text.IsEmpty();
}

// A dropped-down bar sits in a small frame of its own, so the question goes to that frame's
// parent. FALSE means that the caller has to find a text itself.
BOOL CZynToolBar::GetButtonTooltipFromFrame(CZynToolbarButton* button, CString& text) const
{
    CFrameWnd* frame = GetParentFrame();
    if (IsOfClass(frame, "CZynDropDownFrame"))
        frame = frame->GetParentFrame();
    CZynLibraryFrame* host = CZynLibraryFrame::Of(frame);
    return host && host->GetToolbarButtonToolTipText(button, text);
}

BOOL CZynToolBar::GetButtonShortcutText(CZynToolbarButton* button, CString& text) const
{
    return button->GetKeyboardShortcut(text);
}

// Brings the tooltip control's tools in line with the buttons. With recreate all tools are removed
// and added again, otherwise existing ones only get new rectangles. Tool ids are button positions
// plus one, so the second way is valid only while the list of buttons is unchanged.
void CZynToolBar::UpdateTooltips(BOOL recreate)
{
    if (!AfxGetSafeHwnd(m_pToolTip))
        return;
    if (recreate) {
        TOOLINFO tool{};
        tool.cbSize = sizeof tool;
        // Runs from the end because deleting a tool moves those after it: removing number 2 leaves
        // 0 and 1 where they were.
        for (int i = m_pToolTip->GetToolCount() - 1; i >= 0; i--) {
            if (m_pToolTip->SendMessage(TTM_ENUMTOOLSW, WPARAM(i), LPARAM(&tool)))
                m_pToolTip->SendMessage(TTM_DELTOOLW, 0, LPARAM(&tool));
        }
        m_nTooltipCount = 0;
    }
    int index = -1;
    for (POSITION pos = m_Buttons.GetHeadPosition(); pos;) {
        auto* button = static_cast<CZynToolbarButton*>(m_Buttons.GetNext(pos));
        index++;
        if (button->m_nStyle == CZynToolbarButton::Separator)
            continue;
        CString text;
        GetCommandTip(button->m_nID, text);
        const CRect rect = button->m_bHiddenByLayout ? CRect(0, 0, 0, 0) : button->GetRect();
        // Separators have no tool, but they use up a number, which keeps ids in step with
        // GetButton.
        const int tool = index + 1; // 0 would be the whole bar
        // A field that has no room still has its old place, where others are by now.
        if (button->m_bHiddenByLayout || !button->AddToolTip(this, tool, m_pToolTip, text)) {
            // No text is stored here. The control asks for it when it is about to show the tip,
            // and OnNeedTipText answers.
            if (recreate)
                m_pToolTip->AddTool(this, LPSTR_TEXTCALLBACKW, rect, UINT_PTR(tool));
            else
                m_pToolTip->SetToolRect(this, UINT_PTR(tool), rect);
        }
        if (recreate && !button->m_bHiddenByLayout)
            m_nTooltipCount++;
    }
}

// Returns the command under the point, 0 for a button without one, or -1 for no hit, so 0 must not
// be taken for a miss. If info is given, its lpszText is filled with text that the caller has to
// release with free, as OnNeedTipText does.
INT_PTR CZynToolBar::OnToolHitTest(CPoint point, TOOLINFO* info) const
{
    if (!m_Options.m_bShowTooltips)
        return -1;
    if (const INT_PTR hit = CZynBaseToolBar::OnToolHitTest(point, info); hit != -1)
        return hit;
    const int index = HitTest(point);
    CZynToolbarButton* button = GetButton(index);
    if (!button || button->IsDroppedDown())
        return -1;
    const UINT id = button->HasCommand() ? button->m_nID : 0;
    if (!info)
        return id;

    CString text;
    // The frame is asked first, then the button's custom text, then the command's tip, and the
    // button's own text comes last. A user button with its own m_strText skips the command's tip,
    // because the user's wording is the better description.
    if (!GetButtonTooltipFromFrame(button, text) && !button->GetCustomToolTipText(text)) {
        if ((id && !button->m_bUserButton) || button->m_strText.IsEmpty())
            GetCommandTip(id, text);
        if (text.IsEmpty())
            button->GetText(text);
    }
    if (text.IsEmpty())
        return -1;
    CString shortcut, description;
    // Turns "Save" with the shortcut Ctrl+S into "Save (Ctrl+S)". A tip that ends this way already
    // is left alone.
    if (id && m_Options.m_bShowShortcutKeys && GetButtonShortcutText(button, shortcut))
        if (const CString keys = u" (" + shortcut + u")"; text.Right(keys.GetLength()) != keys) // the tip may have them
            text += keys;
    if (id)
        GetMessageString(id, description);
    CZynTooltipFactory::SetTooltipText(info, m_pToolTip, CZynTooltipFactory::ToolBars, text, description);
    CRect rect;
    GetItemRect(index, rect);
    info->rect = rect;
    info->uId = id;
    info->hwnd = m_hWnd;
    return id;
}

// Answers the tooltip control's request for text. It goes by the present cursor position rather
// than by the tool id in the message, so that OnToolHitTest can build the text. FALSE leaves the
// request unanswered.
BOOL CZynToolBar::OnNeedTipText(UINT, NMHDR* header, LRESULT* result)
{
    if (!m_pToolTip || header->hwndFrom != m_pToolTip->GetSafeHwnd())
        return FALSE;
    const HWND menu = AfxGetSafeHwnd(CZynPopupMenu::GetActiveMenu());
    if (menu && !::IsChild(menu, m_hWnd))
        return FALSE; // the bar doesn't follow the mouse now
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    TOOLINFO info{};
    info.cbSize = sizeof info;
    if (OnToolHitTest(point, &info) == -1 || !info.lpszText || info.lpszText == LPSTR_TEXTCALLBACKW) {
        m_pToolTip->SetTitle(TTI_NONE, u""); // of the button before, in a balloon
        return FALSE;
    }
    // The control reads it after this returns.
    static CString text;
    // One buffer serves all toolbars, so the pointer stays valid only until the next request. The
    // copy has to be made before the original is freed.
    text = info.lpszText;
    free(info.lpszText);
    reinterpret_cast<NMTTDISPINFO*>(header)->lpszText = const_cast<LPWSTR>(LPCTSTR(text));
    *result = 0;
    return TRUE;
}

LRESULT CZynToolBar::OnUpdateToolTips(WPARAM kinds, LPARAM)
{
    if (kinds & CZynTooltipFactory::ToolBars) {
        // Must come before UpdateTooltips, which works on whatever control m_pToolTip holds and
        // does nothing if there is none.
        CZynTooltipFactory::CreateToolTip(m_pToolTip, this, CZynTooltipFactory::ToolBars);
        UpdateTooltips();
    }
    return 0;
}

// --- Changes of theme, colours, fonts and language

void CZynToolBar::OnChangeVisualManager()
{
    if (!GetSafeHwnd())
        return;
    m_bRoundedCorners = Theme().HasToolbarRoundedCorners(this);
    UpdateWindowRegion();
    // Fitting the layout can destroy this window, so the handle is kept to test for that before
    // members are touched again.
    const HWND hwnd = m_hWnd;
    // A locked bar inside another control bar, apart from a rebar, is laid out by that parent.
    // Such a bar, like a tabbed one, only reloads its images and informs its buttons.
    const bool isPartOfPane = m_bLocked && !GetParentDockBar() && !IsOfClass(GetParent(), "CZynReBar") &&
                              DYNAMIC_DOWNCAST(CZynBaseControlBar, GetParent());
    if (!isPartOfPane && !IsTabbed()) { // buttons may have more padding now
        const CZynWindowValueScope length(this, m_length, FindLength());
        for (POSITION pos = m_Buttons.GetHeadPosition(); pos;)
            if (auto* button = static_cast<CZynToolbarButton*>(m_Buttons.GetNext(pos)); button->GetHwnd())
                button->m_rect.SetRectEmpty(); // a control has another place in it now
        FitToFixedLayout();
        if (::IsWindow(hwnd))
            LayoutButtons();
    }
    if (!::IsWindow(hwnd))
        return;
    ReloadImages();
    for (POSITION pos = m_Buttons.GetHeadPosition(); pos;)
        static_cast<CZynToolbarButton*>(m_Buttons.GetNext(pos))->OnThemeChanged();
}

// The order matters: the system colours are read first, the theme derives its own from them, and
// images and windows follow. Switching high contrast on or off goes further and makes the frame
// lay itself out and take the theme change.
void CZynToolBar::OnSysColorChange()
{
    CZynSystemInfo& info = SystemInfo();
    if (info.m_bIgnoreSysColorChange)
        return;
    const BOOL wasHighContrast = info.IsHighContrastMode();
    info.UpdateSysColors();
    Theme().SetupColors();
    ReloadImages();
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_FRAME | RDW_ALLCHILDREN);
    if (wasHighContrast == info.IsHighContrastMode())
        return;
    if (CFrameWnd* frame = GetParentFrame()) {
        // Sending to a saved handle is harmless if RecalcLayout has destroyed the frame, while
        // frame itself would then dangle.
        const HWND hwnd = frame->m_hWnd;
        frame->RecalcLayout();
        ::SendMessageW(hwnd, ZYLM_CHANGEVISUALMANAGER, 0, 0);
    }
}

// The base class always runs, and its brush is the answer unless the button that owns the control
// supplies one. Buttons are asked only if the theme colours toolbar controls or an unlocked bar is
// being customized.
HBRUSH CZynToolBar::OnCtlColor(CDC* dc, CWnd* control, UINT color)
{
    HBRUSH brush = CZynBaseToolBar::OnCtlColor(dc, control, color);
    if (!Theme().UseToolbarControlColors() && (!m_bCustomizeMode || m_bLocked))
        return brush;
    for (POSITION pos = m_Buttons.GetHeadPosition(); pos;) {
        auto* button = static_cast<CZynToolbarButton*>(m_Buttons.GetNext(pos));
        if (!button->IsOwnerOf(AfxGetSafeHwnd(control)))
            continue;
        const HBRUSH own = button->OnCtlColor(dc, color);
        return own ? own : brush;
    }
    return brush;
}

LRESULT CZynToolBar::OnSetControlAero(WPARAM wParam, LPARAM lParam)
{
    // The base class goes first, and the buttons are then given the m_bOnGlass that holds after
    // it.
    const LRESULT result = CZynBaseToolBar::OnSetControlAero(wParam, lParam);
    for (POSITION pos = m_Buttons.GetHeadPosition(); pos;)
        static_cast<CZynToolbarButton*>(m_Buttons.GetNext(pos))->SetOnGlass(m_bOnGlass);
    return result;
}

void CZynToolBar::OnSettingChange(UINT flags, LPCTSTR section)
{
    CZynBaseToolBar::OnSettingChange(flags, section);
    if (flags != SPI_SETICONTITLELOGFONT && flags != SPI_SETNONCLIENTMETRICS && flags != SPI_SETWORKAREA)
        return;
    // Buttons measure themselves with these metrics, so they are updated before the buttons are
    // told, and the bar is resized last.
    CZynCommonTools::GetDpiMetrics(this)->UpdateTextMetrics();
    NotifyButtons();
    AdjustSizeImmediate();
}

// Texts are loaded first, since the sizes depend on them. A bar that shares its row is fitted
// again before the final resize, and the window is tested in between because fitting may have
// destroyed it.
LRESULT CZynToolBar::OnAfterChangeUILanguage(WPARAM, LPARAM)
{
    for (POSITION pos = m_Buttons.GetHeadPosition(); pos;)
        static_cast<CZynToolbarButton*>(m_Buttons.GetNext(pos))->LoadDefaultText();
    FollowLanguage(*this);
    const HWND hwnd = m_hWnd;
    if (GetDockBarRow() && !IsExclusiveRow())
        FitToFixedLayout(); // longer words would push buttons out
    if (::IsWindow(hwnd))
        AdjustSizeImmediate();
    return 0;
}

// One listener serves all toolbars. It only informs the buttons, whereas OnSettingChange also
// resizes its bar.
static const CZynRecordListener fontsChanged(CZynRecordListener::FontsChanged, [] {
    CZynToolBar::ForEachToolBar([](CZynToolBar& bar) { bar.NotifyButtons(); });
});

void CZynToolBar::NotifyButtons()
{
    for (POSITION pos = m_Buttons.GetHeadPosition(); pos;)
        static_cast<CZynToolbarButton*>(m_Buttons.GetNext(pos))->OnGlobalFontsChanged();
}

// Only buttons that show a text containing '&' can look different when underlines appear or
// vanish. Each is invalidated, and the bar then paints once for all of them.
void CZynToolBar::RedrawMnemonicButtons()
{
    ForEachToolBar([](CZynToolBar& bar) {
        bool isTouched = false;
        for (int i = 0; const CZynToolbarButton* button = bar.GetButton(i); i++) {
            if (button->IsSeparator() || !button->m_bText || button->m_strText.Find(u'&') < 0)
                continue;
            bar.InvalidateButton(i);
            isTouched = true;
        }
        if (isTouched)
            bar.UpdateWindow();
    });
}

// --- The window outside its buttons

BOOL CZynToolBar::OnEraseBkgnd(CDC*)
{
    // DoPaint fills the whole background itself. Erasing here as well would make the bar flicker.
    return TRUE;
}

void CZynToolBar::OnNcCalcSize(BOOL, NCCALCSIZE_PARAMS* params)
{
    m_NcHandler.CalcNonClientSize(params);
}

void CZynToolBar::OnNcPaint()
{
    m_NcHandler.OnNcPaint();
}

LRESULT CZynToolBar::OnNcHitTest(CPoint)
{
    // Mouse messages over the gripper thus arrive as client messages, and the bar handles them
    // like those over its buttons.
    return HTCLIENT; // the gripper, too
}

void CZynToolBar::OnWindowPosChanged(WINDOWPOS* position)
{
    CZynBaseToolBar::OnWindowPosChanged(position);
    CRect rect;
    GetWindowRect(rect);
    // A bar that only shrank keeps valid contents. Going from 200 x 26 to 200 x 52 repaints
    // everything, going to 180 x 26 doesn't, except in a rebar.
    if (rect.Width() > m_sizeLast.cx || rect.Height() > m_sizeLast.cy || IsOfClass(GetParent(), "CZynReBar"))
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN);
    m_sizeLast = rect.Size();
    InvalidateCustomizeButton();
}

void CZynToolBar::OnWindowPosChanging(WINDOWPOS* position)
{
    CZynBaseToolBar::OnWindowPosChanging(position);
    // AdjustSizeImmediate can move the window and so bring this message back. The second call
    // finds its own handle here and stops, where it would otherwise recurse. CZynValueScope puts
    // the old value back afterwards.
    static HWND adjusted = nullptr; // it moves the bar itself
    if (adjusted == m_hWnd || !IsOfClass(GetParent(), "CZynReBar"))
        return;
    CZynValueScope adjusting(adjusted, m_hWnd);
    AdjustSizeImmediate();
}
