// How large a toolbar is and where its buttons stand.
#include <optional>

#include "bars/ZynMiniFrameWnd.h"
#include "bars/ZynReBar.h"
#include "bars/docking/ZynDockBar.h"
#include "bars/docking/ZynDockBarRow.h"
#include "bars/toolbars/CustomizeButton.h"
#include "bars/toolbars/ZynTabbedToolbar.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "menus/ZynTabWnd.h"
#include "theme/ZynVisualManager.h"

namespace
{
// Applied to both sides, so a 16 by 15 image becomes 32 by 30 when large icons are on.
constexpr double LargeIconFactor = 2.0;
// RowGap is the space in pixels between wrapped rows. Unlimited, 32767, means no limit and is also
// compared against, so it must not be scaled or have borders added before those comparisons.
constexpr int RowGap = 5, Unlimited = 0x7FFF;
constexpr DWORD HorizontalAlignment = CBRS_ALIGN_TOP | CBRS_ALIGN_BOTTOM;

// Adding 0.5 before the cast rounds positive sides to the nearest pixel. With the default factor a
// side of -1 stays -1, because -1.5 is cut towards zero.
CSize Enlarge(CSize size, double factor = LargeIconFactor)
{
    return CSize(int(size.cx * factor + 0.5), int(size.cy * factor + 0.5));
}

// What a bar measures its texts with.
class MeasuringDC
{
public:
    // The font stays selected as long as the object lives, so texts are measured with the font for
    // the bar's direction: the default one when lying, the vertical one when upright.
    MeasuringDC(CZynToolBar& bar, bool isHorizontal) : m_dc(&bar)
    {
        m_pOldFont =
            isHorizontal ? bar.SelectDefaultFont(&m_dc) : m_dc.SelectObject(CZynCommonTools::GetVertFont(&bar));
    }
    // The old font goes back in here, before the member m_dc is destroyed and its device context
    // released.
    ~MeasuringDC() { m_dc.SelectObject(m_pOldFont); }
    operator CDC*() { return &m_dc; }

private:
    CClientDC m_dc;
    CFont* m_pOldFont;
};

// A floating bar in one row stays in it, whatever size its buttons get.
int LengthToRemember(const CZynToolBar& bar, int length)
{
    for (int i = 0; i < bar.GetCount(); i++)
        if (bar.GetButton(i)->m_bWrap)
            return length;
    // No button ends a row, so the bar has a single one. Storing its present width instead would
    // make it wrap as soon as larger buttons need more.
    return Unlimited;
}
}

// --- Sizes of buttons and images

void CZynToolBar::SetSizes(CSize button, CSize image)
{
    // While the sizes are frozen the call changes nothing, neither the options nor the image
    // strips.
    if (m_Options.m_bSizesFrozen)
        return;
    m_Options.m_sizeButton = button;
    m_Options.m_sizeImage = image;
    CZynToolBarImages& images = GetImages();
    images.m_images.m_sizeImage = images.m_cold.m_sizeImage = images.m_disabled.m_sizeImage = image;
    images.m_large.m_sizeImage = images.m_largeCold.m_sizeImage = images.m_largeDisabled.m_sizeImage = Enlarge(image);
    // The current sizes are derived from the two just stored, so this has to come after them.
    UpdateCurrentSizes();
    if (m_pUserImages) {
        m_pUserImages->m_sizeImage = image;
        UpdateScaledUserImages();
    }
}

void CZynToolBar::UpdateCurrentSizes()
{
    // Derived from the basic size each time and not from the last current one, so switching large
    // icons on repeatedly doesn't enlarge twice.
    m_Options.m_sizeCurrentButton = m_Options.m_bLargeIcons ? Enlarge(m_Options.m_sizeButton) : m_Options.m_sizeButton;
    m_Options.m_sizeCurrentImage = m_Options.m_bLargeIcons ? Enlarge(m_Options.m_sizeImage) : m_Options.m_sizeImage;
}

void CZynToolBar::SetLockedSizes(CSize button, CSize image, BOOL noDpiScaling)
{
    m_bLockedNoDpiScaling = noDpiScaling;
    CZynToolBarImages& images = m_LockedImages;
    // Menu images keep the plain size even with large icons; just the three large strips below are
    // enlarged.
    for (CZynImageStrip* strip :
         {&images.m_images, &images.m_cold, &images.m_disabled, &images.m_menu, &images.m_menuDisabled})
        strip->m_sizeImage = image;
    for (CZynImageStrip* strip : {&images.m_large, &images.m_largeCold, &images.m_largeDisabled})
        strip->m_sizeImage = Enlarge(image);
    // Both pairs start with the plain sizes. UpdateLockedSizes then replaces the large pair if
    // large icons are on.
    m_LockedSizes = {button, image, button, image};
    UpdateLockedSizes();
}

// Recomputes the large pair from the plain one and tells whether that changed anything, which lets
// SetLargeIcons pass over locked bars that stay as they are.
bool CZynToolBar::UpdateLockedSizes()
{
    const CZynToolBarSizes old = m_LockedSizes;
    m_LockedSizes.m_largeButton = m_Options.m_bLargeIcons ? Enlarge(old.m_button) : old.m_button;
    m_LockedSizes.m_largeImage = m_Options.m_bLargeIcons ? Enlarge(old.m_image) : old.m_image;
    return !(m_LockedSizes == old);
}

void CZynToolBar::SetMenuSizes(CSize button, CSize image)
{
    m_Options.m_sizeMenuButton = button;
    m_Options.m_sizeMenuImage = image;
}

void CZynToolBar::SetLargeIcons(BOOL large)
{
    m_Options.m_bLargeIcons = large;
    // The shared sizes must be current before the bars are laid out below, since they measure
    // their buttons with them.
    UpdateCurrentSizes();
    ForEachToolBar([](CZynToolBar& bar) {
        // Leaves the lambda for this bar alone; the walk goes on with the next. Bars that aren't
        // locked take the shared sizes and are always adjusted.
        if (bar.m_bLocked && !bar.UpdateLockedSizes())
            return;
        // Adjusting may destroy the window, and the bar with it, so the handle is kept outside the
        // object and checked before a member is read again.
        const HWND hwnd = bar.m_hWnd;
        bar.OnLargeIconsChanged();
        bar.AdjustSizeImmediate();
        if (!::IsWindow(hwnd) || !bar.m_bLocked)
            return;
        if (auto* parent = DYNAMIC_DOWNCAST(CZynBaseControlBar, bar.GetParent()))
            parent->AdjustSizeImmediate();
    });
}

// Scales in place, and just when the process is per-monitor DPI aware (V2) and scaling isn't
// switched off. A locked bar goes by its own switch, the others by the shared option.
void CZynToolBar::ScaleSizeByDpi(CSize& size) const
{
    if (CZynSystemInfo::IsPerMonitorDpiAwareV2() &&
        !(m_bLocked ? m_bLockedNoDpiScaling : m_Options.m_bNoImageDpiScaling))
        size = CSize(CZynCommonTools::ScalePointByDpi(size.cx, size.cy, this));
}

int CZynToolBar::ScaleWidthByDpi(int width) const
{
    // The width travels as a size of no height, so it follows the same conditions as whole sizes
    // do.
    CSize size(width, 0);
    ScaleSizeByDpi(size);
    return size.cx;
}

CSize CZynToolBar::GetButtonOrImageSize(BOOL large) const
{
    // Large sizes count only for a bar that has images; one with texts alone keeps the plain
    // button size even when large icons are on.
    const bool isLarge = large && m_bHasImages;
    CSize size = m_bLocked ? isLarge ? m_LockedSizes.m_largeButton : m_LockedSizes.m_button
                 : isLarge ? m_Options.m_sizeCurrentButton
                           : m_Options.m_sizeButton;
    ScaleSizeByDpi(size);
    // Added after scaling, so the theme's padding is taken as it is and not multiplied by the DPI.
    if (WantsExtraButtonPadding())
        size += Theme().GetButtonExtraPadding();
    return size;
}

CSize CZynToolBar::GetMenuImageSize(const CWnd* window)
{
    constexpr int large = 20;
    // A size of -1 by -1 means that none was set for menus, and the toolbar image size serves
    // instead.
    CSize size = m_Options.m_sizeMenuImage == CSize(-1, -1) ? m_Options.m_sizeImage : m_Options.m_sizeMenuImage;
    // One side under 20 is enough: 16 by 16 becomes 20 by 20. This precedes the scaling, so the 20
    // is in unscaled pixels.
    if (m_Options.m_bWantLargeMenuImages && (size.cx < large || size.cy < large))
        size = CSize(large, large);
    return m_Options.m_bNoImageDpiScaling ? size : CSize(CZynCommonTools::ScalePointByDpi(size.cx, size.cy, window));
}

CSize CZynToolBar::GetMenuButtonSize()
{
    // A width of -1 marks the menu size as not set; the height isn't looked at.
    return m_Options.m_sizeMenuButton.cx == -1 ? m_Options.m_sizeButton : m_Options.m_sizeMenuButton;
}

CSize CZynToolBar::CalcCellSize()
{
    CZynDpiContextScope dpi(this);
    CSize size;
    if (!m_bMenuMode) {
        size = GetButtonOrImageSize();
    } else if (m_bLargeMenuItems) {
        // GetMenuImageSize reads this shared option, so it is set just for this block, to get
        // images of at least 20 by 20 whatever the option says.
        CZynValueScope large(m_Options.m_bWantLargeMenuImages, TRUE);
        const int margin = CZynCommonTools::ScaleByDpi(6, this);
        size = GetMenuImageSize(this) + CSize(margin, margin);
    } else {
        // The menu size is taken only with a positive width and a height other than zero, so the
        // -1 that stands for "not set" falls through to the ordinary button size.
        size = m_Options.m_sizeMenuButton.cx > 0 && m_Options.m_sizeMenuButton.cy != 0 && !m_bIgnoreMenuButtonSize
                   ? m_Options.m_sizeMenuButton
                   : m_Options.m_sizeButton;
        ScaleSizeByDpi(size);
    }
    // Relies on GetMaxButtonHeight having run, with its result in m_nUniformHeight. Otherwise a
    // row is at least as high as a line of text.
    if (m_bUniformHeight)
        size.cy = m_nUniformHeight;
    else
        size.cy = std::max<int>(size.cy, CZynCommonTools::GetTextHeight(this, IsHorizontal()));
    return size;
}

// Texts under images may need rows higher than the buttons are.
int CZynToolBar::GetMaxButtonHeight()
{
    // Cleared first, so that the early return also leaves CalcCellSize with ordinary heights. The
    // callers store the returned height in m_nUniformHeight, and this flag says whether it counts.
    m_bUniformHeight = FALSE;
    if (!m_bTextLabels || !IsHorizontal() || !GetSafeHwnd())
        return 0;
    const CSize cell = GetButtonOrImageSize();
    MeasuringDC dc(*this, true);
    int height = 0;
    for (POSITION pos = m_Buttons.GetHeadPosition(); pos;) {
        auto* button = static_cast<CZynToolbarButton*>(m_Buttons.GetNext(pos));
        button->m_bTextBelow = !button->IsSeparator(); // also of a new button, or when the bar has lain down
        if (!button->m_bTextBelow || IsHiddenCommandButton(button))
            continue;
        // An empty text is filled in before measuring, as the height is meant to include it.
        if (button->m_strText.IsEmpty())
            SetDefaultButtonText(button);
        height = std::max<int>(height, button->OnCalculateSize(dc, cell, TRUE).cy);
    }
    // With cells 22 high and a tallest button of 38, the rows become 38 high. If the tallest is 22
    // too, the flag stays off and the ordinary cell height applies.
    m_bUniformHeight = height > cell.cy;
    return height;
}

BOOL CZynToolBar::IsHiddenCommand(UINT command)
{
    return m_Options.m_bHideCommands && m_lstHiddenCommands.Find(command);
}

BOOL CZynToolBar::IsHiddenCommandButton(const CZynToolbarButton* button) const
{
    // Of menus those whose commands are hidden; what has none yet may be filled as it opens.
    const auto* menu =
        m_bMenuMode && m_Options.m_bHideCommands ? DYNAMIC_DOWNCAST(CZynToolbarMenuButton, button) : nullptr;
    const BOOL hidesEmpty = m_bHideEmpty || (menu && !menu->GetItems().IsEmpty());
    // A command on the hidden list stays hidden even while customizing. Buttons hidden merely for
    // being empty come back then, so that they can be worked with.
    return IsHiddenCommand(button->m_nID) || (hidesEmpty && !IsCustomizeMode() && button->CanBeHidden());
}

BOOL CZynToolBar::HasVisibleCustomizeButton() const
{
    return m_pCustomizeButton && !m_pCustomizeButton->m_bNotShown;
}

// --- Wrapping

int CZynToolBar::WrapToolBar(int width, int height, CDC* given, int buttonWidth, int buttonHeight)
{
    const bool isHorizontal = IsHorizontal();
    // Created just when the caller passes no device context. It is declared outside the expression
    // because the context must live through the whole loop.
    std::optional<MeasuringDC> own;
    CDC* dc = given ? given : static_cast<CDC*>(own.emplace(*this, isHorizontal));
    // A negative width or height asks for the bar's own cell size. SizeToolBar passes both, since
    // it wraps many times with the same cell.
    const CSize cell(buttonWidth < 0 ? GetColumnWidth() : buttonWidth,
                     buttonHeight < 0 ? GetRowHeight() : buttonHeight);
    // A floating bar may grow downwards without limit. A docked horizontal one sets aside the
    // width of its customize button, which the loop leaves out.
    if (IsFloating())
        height = Unlimited;
    else if (isHorizontal && m_pCustomizeButton)
        width -= m_pCustomizeButton->OnCalculateSize(dc, cell, TRUE).cx;

    CRect client;
    GetClientRect(client);
    int top = client.top, x = 0, rows = 1;
    CZynToolbarButton* previous = nullptr;
    for (POSITION pos = m_Buttons.GetHeadPosition(); pos;) {
        auto* button = static_cast<CZynToolbarButton*>(m_Buttons.GetNext(pos));
        // Cleared before the hidden buttons are skipped, so that none of them keeps a row end from
        // an earlier wrapping.
        button->m_bWrap = FALSE;
        if (button == m_pCustomizeButton || !button->m_bVisible || IsHiddenCommandButton(button))
            continue;
        const bool isSeparator = button->IsSeparator();
        CSize size = button->OnCalculateSize(dc, cell, isHorizontal);
        // A separator at the start of a row takes no room, just as GetPopupBarSize counts it.
        if (isSeparator && x == 0)
            size = CSize(0, 0);
        // The flag goes on the button before, as it marks the end of a row. With width 60 and
        // buttons of 23, the third would reach 69, so the second gets it. Separators don't open a
        // row, and the first button never wraps, so even width 0 gives one button per row.
        if (x + size.cx > width && top + size.cy < height && !isSeparator && previous) {
            previous->m_bWrap = TRUE;
            top += size.cy + RowGap;
            rows++;
            x = 0;
        }
        x += size.cx;
        previous = button;
    }
    return rows;
}

void CZynToolBar::SizeToolBar(int length, BOOL lengthIsHeight)
{
    const CSize cell(GetColumnWidth(), GetRowHeight());
    MeasuringDC dc(*this, IsHorizontal());
    // Each call overwrites the wrap flags of all buttons, so the trials below leave traces and the
    // last call decides how the bar stands.
    auto wrap = [&](int width) { return WrapToolBar(width, Unlimited, dc, cell.cx, cell.cy); };

    if (lengthIsHeight) {
        // Starts from one row. If the wanted height is no more than that row needs, it stays at
        // this.
        wrap(Unlimited);
        CSize size = GetPopupBarSize(FALSE);
        // At least 1, or the loop below would never advance.
        const int step = std::max<int>(GetButtonOrImageSize().cx, 1);
        if (length > size.cy) {
            // The narrowest bar that is no higher
            const int full = size.cx;
            // Grows from the narrowest, highest bar by one button at a time. Going up to full +
            // step makes sure that a width of at least one whole row is tried: with full 100 and
            // step 23 the last is 115.
            for (int width = 0; width <= full + step; width += step) {
                wrap(width);
                size = GetPopupBarSize(FALSE);
                if (size.cy <= length)
                    break;
            }
        }
        wrap(size.cx);
        return;
    }

    const int rows = wrap(length);
    // Width 0 gives the most rows. If that is as many as the given length yields, there is nothing
    // to search for.
    if (length > 0 && wrap(0) != rows) {
        // The narrowest bar with as many rows
        int low = 0, high = length;
        // low always gives another number of rows than wanted, high always the wanted one; they
        // close in until they are neighbours. Three buttons of 23 in a floating bar of length 60
        // make two rows, and high ends at 46.
        while (low + 1 < high) {
            const int middle = (low + high) / 2;
            (wrap(middle) == rows ? high : low) = middle;
        }
        wrap(high);
    } else {
        // Needed again because the test above has wrapped at width 0 when the length is positive.
        wrap(length);
    }
    // Leaves the flags as they come out at the width measured for these rows, not at the width
    // that was merely tried.
    wrap(GetPopupBarSize(FALSE).cx);
}

// Reads the wrap flags but doesn't set them, so for a horizontal bar SizeToolBar or WrapToolBar
// has to run first. The result excludes the borders.
CSize CZynToolBar::GetPopupBarSize(BOOL vertical)
{
    CZynDpiContextScope dpi(this);
    if (m_Buttons.IsEmpty() || !GetSafeHwnd())
        return GetButtonOrImageSize();
    const CSize cell(GetColumnWidth(), GetRowHeight());
    // With a uniform height the buttons are measured against their plain height, and the common
    // one replaces the result below. A button of height 0 keeps it and so takes no room.
    const CSize defaultSize(cell.cx, m_bUniformHeight ? GetButtonOrImageSize().cy : cell.cy);
    MeasuringDC dc(*this, !vertical);

    // Starting from one cell keeps a bar whose buttons are all hidden from shrinking to nothing.
    CSize size = cell;
    // One pixel stays free before the first button, as in LayoutButtons. Hence an x of 1 below
    // means the start of a row.
    CPoint at(vertical ? 0 : 1, vertical ? 1 : 0);
    for (POSITION pos = m_Buttons.GetHeadPosition(); pos;) {
        auto* button = static_cast<CZynToolbarButton*>(m_Buttons.GetNext(pos));
        // A floating bar shows no customize button. Stopping here instead of skipping supposes
        // that it is the last in the list, as LayoutButtons does too.
        if (button == m_pCustomizeButton && IsFloating())
            break;
        if (IsHiddenCommandButton(button))
            continue;
        CSize own = button->OnCalculateSize(dc, defaultSize, !vertical);
        if (m_bUniformHeight && own.cy > 0)
            own.cy = m_nUniformHeight;
        if (!vertical && button->IsSeparator() && (at.x == 1 || button->m_bWrap))
            own = CSize(0, 0);
        size.cx = std::max(size.cx, at.x + own.cx);
        size.cy = std::max(size.cy, at.y + own.cy);
        if (vertical) {
            at.y += own.cy;
        } else {
            at.x += own.cx;
            // With rows 22 high the tops are 0, 27 and 54, so three rows need a height of 76.
            if (button->m_bWrap)
                at = CPoint(1, at.y + cell.cy + RowGap);
        }
    }
    return size;
}

CSize CZynToolBar::CalcLayout(DWORD mode, int length)
{
    const BOOL isHorizontal = (mode & Horizontal) != 0;
    if (!GetSafeHwnd())
        return GetButtonOrImageSize();
    // Measured as if shown at first; further down it is taken out again if it would have nothing
    // to offer.
    if (m_pCustomizeButton)
        m_pCustomizeButton->m_bNotShown = FALSE;
    // Has to precede the wrapping and measuring, which use the uniform height and its flag.
    m_nUniformHeight = GetMaxButtonHeight();

    CRect inside(0, 0, 0, 0);
    CalcInsideRect(inside, isHorizontal);
    // An empty rectangle is drawn in by the borders, so its sides cross: with 2 pixels on each
    // side left is 2 and right is -2, which gives 4.
    const CSize insets(inside.left - inside.right, inside.top - inside.bottom);

    const BOOL isDynamic = (m_dwBarStyle & CBRS_SIZE_DYNAMIC) != 0;
    if (m_dwBarStyle & CBRS_SIZE_FIXED) {
        // stays as it was wrapped
    } else if (isDynamic && (mode & RememberedLength)) {
        SizeToolBar(m_nMRUWidth);
    } else if (isDynamic && (mode & HorizontalDock)) {
        SizeToolBar(Unlimited);
    } else if (isDynamic && (mode & VerticalDock)) {
        SizeToolBar(0);
    } else if (isDynamic && length != -1) {
        const BOOL isHeight = (mode & LengthIsHeight) != 0;
        // The given length includes the borders, whereas SizeToolBar counts just the buttons.
        SizeToolBar(length - (isHeight ? insets.cy : insets.cx), isHeight);
    } else if (isDynamic && IsFloating()) {
        SizeToolBar(m_nMRUWidth);
    } else {
        SizeToolBar(isHorizontal ? Unlimited : 0);
    }

    CSize size = GetPopupBarSize(!isHorizontal);
    if (m_pCustomizeButton && !m_pCustomizeButton->HasCustomizeCommand() && m_pCustomizeButton->m_lstHidden.IsEmpty()) {
        m_pCustomizeButton->m_bNotShown = TRUE;
        size = GetPopupBarSize(!isHorizontal);
    }
    // Without Commit the call is a trial and the remembered width stays. It is taken before the
    // borders are added, since SizeToolBar later gets it back as it is.
    if ((mode & Commit) && isHorizontal && isDynamic && IsFloating())
        m_nMRUWidth = LengthToRemember(*this, size.cx);
    size += insets;
    // The long side becomes a mark rather than a measure; AdjustSizeImmediate replaces it by the
    // room in the parent.
    if (mode & Stretch)
        (isHorizontal ? size.cx : size.cy) = Unlimited;
    UpdateMnemonics();
    return size;
}

CSize CZynToolBar::CalcFixedLayout(BOOL stretch, BOOL horz)
{
    return CalcLayout((stretch ? DWORD(Stretch) : 0) | (horz ? DWORD(Horizontal) : 0));
}

CSize CZynToolBar::CalcSize(int length, BOOL lengthIsHeight)
{
    m_nUniformHeight = GetMaxButtonHeight();
    SizeToolBar(length, lengthIsHeight);
    const BOOL isHorizontal = IsHorizontal();
    const CSize size = GetPopupBarSize(!isHorizontal);
    // Outside a dock bar even a trial length is remembered here, unlike in CalcLayout, which needs
    // Commit for that.
    if (!GetParentDockBar())
        m_nMRUWidth = LengthToRemember(*this, isHorizontal ? size.cx : size.cy);
    return size;
}

// --- Placing the buttons

void CZynToolBar::LayoutButtons()
{
    if (!GetSafeHwnd() || m_Buttons.IsEmpty())
        return;
    CZynDpiContextScope dpi(this);
    m_nFirstRowEnd = -1;
    const bool isHorizontal = IsHorizontal(), isFloating = IsFloating();
    const bool isInRebar = m_bCustomizeMode && IsOfClass(GetParent(), "CZynReBar");
    CRect client;
    GetClientRect(client);
    const int start = (isHorizontal ? client.left : client.top) + 1;
    const int end = isHorizontal ? client.right : client.bottom;
    const CSize cell(GetColumnWidth(), GetRowHeight());
    MeasuringDC dc(*this, isHorizontal);

    CSize customizeSize(0, 0);
    const bool hasCustomize = m_pCustomizeButton && !isFloating && !isInRebar;
    if (hasCustomize) {
        // Rebuilt by each layout, so a button that has found room again leaves the list by itself.
        m_pCustomizeButton->m_lstHidden.RemoveAll();
        // The button is measured as shown even if the last layout hid it; otherwise the room kept
        // for it might be too small.
        CZynValueScope shown(m_pCustomizeButton->m_bNotShown, FALSE);
        customizeSize = m_pCustomizeButton->OnCalculateSize(
            dc, isHorizontal ? CSize(cell.cx, client.Height()) : CSize(client.Width(), cell.cy), isHorizontal);
    }

    int at = start, top = client.top, rowLength = 0, visibleButtons = 0;
    bool isAfterSeparator = false, isWrapped = false;
    CZynToolbarButton* lastShown = nullptr;
    std::vector<CZynToolbarButton*> row;
    for (POSITION pos = m_Buttons.GetHeadPosition(); pos;) {
        auto* button = static_cast<CZynToolbarButton*>(m_Buttons.GetNext(pos));
        if (button == m_pCustomizeButton)
            break;
        const bool isSeparator = button->IsSeparator();
        CSize size = button->OnCalculateSize(dc, cell, isHorizontal);
        // Buttons with their text below fill the whole row, so that they line up whatever their
        // own height.
        if (button->m_bTextBelow && isHorizontal && size.cy > 0)
            size.cy = cell.cy;
        // A separator needs a shown button before it: none is shown at the start of a row or right
        // after another separator.
        bool isVisible = isSeparator ? at != start && !isAfterSeparator : !IsHiddenCommandButton(button);
        if (!isVisible)
            size = CSize(0, 0);
        else if (!isSeparator)
            visibleButtons++;

        // Kept so that a button which turns out not to fit can give its room back.
        const int before = at;
        const CRect rect = isHorizontal ? CRect(CPoint(at, top), size) : CRect(CPoint(client.left, at), size);
        at += isHorizontal ? size.cx : size.cy;

        if (hasCustomize && !IsCustomizeMode()) {
            const bool isLast = !pos || m_Buttons.GetAt(pos) == m_pCustomizeButton;
            const bool isCustomizeNeeded =
                !isLast || m_pCustomizeButton->HasCustomizeCommand() || !m_pCustomizeButton->m_lstHidden.IsEmpty();
            // With the end at 200 and a customize button of 12, the buttons must stop at 188. The
            // last one may reach 200, provided that none was listed as hidden and the customize
            // button has no command of its own.
            const int room = isCustomizeNeeded ? isHorizontal ? customizeSize.cx : customizeSize.cy : 0;
            if (at > end - room) {
                isVisible = false;
                at = before;
                // What a box is called goes with it.
                auto* label = row.empty() ? nullptr : DYNAMIC_DOWNCAST(CZynToolbarLabel, row.back());
                if (label && !isSeparator && !label->m_bHiddenByLayout) {
                    // Steps back to where the label began, so its room is free for what follows.
                    // The label was the last one placed, so whether a separator comes last now
                    // depends on the button before it.
                    at = isHorizontal ? label->m_rect.left : label->m_rect.top;
                    label->m_bHiddenByLayout = TRUE;
                    label->OnShow(FALSE);
                    isAfterSeparator = row.size() > 1 && row[row.size() - 2]->IsSeparator();
                }
                // Labels aren't listed, since they are no use in the menu without their box.
                if (button->CanBeShownOnCustomizeMenu() && !DYNAMIC_DOWNCAST(CZynToolbarLabel, button))
                    m_pCustomizeButton->m_lstHidden.AddTail(button);
            }
        }
        // Becomes negative when a label was taken back: after a label of 40 and a box that didn't
        // fit, the row loses those 40 again.
        rowLength += at - before;
        if (isHorizontal && !isWrapped)
            m_nFirstRowEnd = at;

        // OnShow is called just when the state changes, not at each layout.
        if (button->m_bHiddenByLayout != !isVisible) {
            button->m_bHiddenByLayout = !isVisible;
            button->OnShow(isVisible);
        }
        button->SetRect(rect);
        if (isVisible) {
            isAfterSeparator = isSeparator;
            lastShown = button;
        }
        row.push_back(button);

        const bool isLastButton = !pos || m_Buttons.GetAt(pos) == m_pCustomizeButton;
        if (!isHorizontal || !(button->m_bWrap || isLastButton))
            continue;
        // The spare room is halved: with the right edge at 200, start 1 and buttons 159 long, each
        // moves by 20.
        const int offset = (client.right - rowLength - start) / 2;
        if (isFloating && m_bTextLabels && offset > 0) {
            for (CZynToolbarButton* member : row) {
                CRect moved = member->m_rect;
                moved.OffsetRect(offset, 0);
                member->SetRect(moved);
            }
        }
        row.clear();
        isWrapped = true;
        isAfterSeparator = false;
        at = start;
        rowLength = 0;
        // The same step as in GetPopupBarSize; if the two differed, the rows wouldn't fit the size
        // computed for the bar.
        top += cell.cy + RowGap;
    }

    // What it would separate has no room.
    if (hasCustomize && !m_pCustomizeButton->m_lstHidden.IsEmpty() && lastShown && lastShown->IsSeparator()) {
        lastShown->m_bHiddenByLayout = TRUE;
        lastShown->OnShow(FALSE);
    }

    if (m_pCustomizeButton) {
        const bool isShown =
            hasCustomize && (m_pCustomizeButton->HasCustomizeCommand() || !m_pCustomizeButton->m_lstHidden.IsEmpty());
        m_pCustomizeButton->m_bNotShown = !isShown;
        // A customize button that isn't shown gets an empty rectangle, so it keeps no place from
        // an earlier layout.
        CRect rect(0, 0, 0, 0);
        if (isShown && isHorizontal)
            rect = CRect(client.right - customizeSize.cx, client.top, client.right - 1, client.bottom);
        else if (isShown)
            rect = CRect(client.left, client.bottom - 1 - customizeSize.cy, client.right, client.bottom - 1);
        m_pCustomizeButton->SetRect(rect);
        if (m_pCustomizeButton->m_bHiddenByLayout != !isShown) {
            m_pCustomizeButton->m_bHiddenByLayout = !isShown;
            m_pCustomizeButton->OnShow(isShown);
        }
    }
    UpdateTooltips(visibleButtons != m_nTooltipCount);
    Invalidate();
}

void CZynToolBar::AdjustSizeImmediate(BOOL)
{
    if (!GetSafeHwnd())
        return;
    // Resizing and laying out parents can destroy this window, and the object with it. The handle
    // is therefore kept in a local and tested after such calls, before members are used again.
    const HWND hwnd = m_hWnd;
    const BOOL isHorizontal = IsHorizontal();
    for (POSITION pos = m_Buttons.GetHeadPosition(); pos;) {
        auto* button = static_cast<CZynToolbarButton*>(m_Buttons.GetNext(pos));
        // Set before anything is measured, because the size of a button depends on where its text
        // stands.
        button->m_bTextBelow = !button->IsSeparator() && m_bTextLabels && isHorizontal;
    }

    CFrameWnd* frame = GetParentFrame();
    if (auto* tabs = DYNAMIC_DOWNCAST(CZynTabWnd, GetParent())) {
        if (auto* bar = DYNAMIC_DOWNCAST(CZynTabbedToolbar, tabs->GetParent()))
            bar->AdjustLayout(); // is as large as its largest bar
        if (!::IsWindow(hwnd))
            return;
        const CSize page = tabs->GetPageArea().Size();
        // A bar on a tab always fills the page, so its own computed size isn't asked for here.
        CWnd::SetWindowPos(nullptr, 0, 0, page.cx, page.cy, SWP_NOMOVE | SWP_NOACTIVATE | SWP_NOZORDER);
        if (!::IsWindow(hwnd))
            return;
    } else if (auto* rebar = DYNAMIC_DOWNCAST(CZynReBar, GetParent())) {
        rebar->SetBandSize(this, CalcFixedLayout(FALSE, isHorizontal));
        if (!::IsWindow(hwnd))
            return;
    } else if (frame) {
        // Outside a dock bar the bar takes the whole room of its parent unless its length is known
        // to be given or to follow from its buttons.
        const BOOL isStretched = !GetParentDockBar() && (m_length == Length::Any || m_length == Length::Parent);
        CSize size = CalcFixedLayout(isStretched, isHorizontal);
        CRect parent, window;
        GetParent()->GetClientRect(parent);
        GetWindowRect(window);
        // A length that the owner chose is kept as the window has it; only the thickness comes
        // from the layout.
        if (m_length == Length::Given)
            (isHorizontal ? size.cx : size.cy) = isHorizontal ? window.Width() : window.Height();
        const int limit = GetLengthLimit();
        auto fit = [limit](LONG& side, int room) {
            // Touches just a side marked as Unlimited. With room 800 and a limit of 600 it becomes
            // 600; with a negative limit, or one above the room, it becomes 800.
            if (side == Unlimited)
                side = limit >= 0 && room >= limit ? limit : room;
        };
        fit(size.cx, parent.Width());
        fit(size.cy, parent.Height());
        // Only the thickness is compared, so a bar that merely computes another length isn't
        // resized here.
        const bool isOther = isHorizontal ? window.Height() != size.cy : window.Width() != size.cx;
        if (isOther) {
            CSize least;
            GetMinSize(least);
            if (!m_bCustomizeMode)
                size = CSize(std::max(size.cx, least.cx), std::max(size.cy, least.cy));
            CWnd::SetWindowPos(nullptr, 0, 0, size.cx, size.cy, SWP_NOMOVE | SWP_NOACTIVATE | SWP_NOZORDER);
            if (!::IsWindow(hwnd))
                return;
            if (CZynDockBarRow* row = GetDockBarRow())
                row->RefreshBarSize(this);
            else
                RefreshBarRect();
        }

        CZynDockBarRow* row = GetDockBarRow();
        // Without a visible place in a dock row, the frame around the bar does the layout, and the
        // buttons are placed afterwards in whatever size results.
        if (IsFloating() || !IsVisible() || !row) {
            if (auto* mini = DYNAMIC_DOWNCAST(CZynMiniFrameWnd, GetParent())) {
                mini->AdjustLayout();
                mini->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_FRAME | RDW_ALLCHILDREN);
            } else if (!IsOfClass(this, {"CZynDropDownToolBar", "CZynPropertiesToolBar"})) {
                frame->RecalcLayout();
            }
            if (::IsWindow(hwnd)) {
                LayoutButtons();
                Invalidate();
            }
            return;
        }
        const int thickness = isHorizontal ? size.cy : size.cx;
        // The row must be as thick as the bar before the frame lays everything out below.
        if (row->GetHeight() != thickness)
            GetParentDockBar()->ResizeRow(row, thickness);
        if (m_bCustomizeMode && ::IsWindow(hwnd)) {
            SetBarRect(CRect(GetBarRect().TopLeft(), size));
            row->RepositionByScratch();
        }
        if (isOther && ::IsWindow(hwnd))
            row->ReturnBars(); // it has got its whole length, for which there may be no room, or left some to others
        frame->RecalcLayout();
        if (!::IsWindow(hwnd))
            return;
    }
    LayoutButtons();
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_FRAME);
}

// Works out from the present rectangles who decides on the bar's length, so that a change of DPI
// can keep that relation. Bars in dock bars, floating frames, tabs or rebars get Any, as their
// containers place them.
CZynToolBar::Length CZynToolBar::FindLength() const
{
    const CWnd* parentWnd = GetParent();
    if (GetParentDockBar() || IsFloating() || IsTabbed() || IsOfClass(parentWnd, "CZynReBar"))
        return Length::Any;
    const BOOL isHorizontal = IsHorizontal();
    CRect parent, client;
    parentWnd->GetClientRect(parent);
    GetClientRect(client);
    const LONG length = isHorizontal ? client.right : client.bottom;
    // A bar that reaches the far edge of its frame is taken to follow the frame's length.
    if (parentWnd->IsFrameWnd() && length >= (isHorizontal ? parent.right : parent.bottom))
        return Length::Parent;
    LONG needed = 0;
    for (POSITION pos = m_Buttons.GetHeadPosition(); pos;) {
        const auto* button = static_cast<const CZynToolbarButton*>(m_Buttons.GetNext(pos));
        // A button without room shows that the bar is shorter than its buttons need, so the length
        // comes from outside. The customize button doesn't count, as it is hidden just when
        // everything fits.
        if (button->m_bHiddenByLayout && button != m_pCustomizeButton)
            return Length::Given;
        needed = std::max(needed, isHorizontal ? button->m_rect.right : button->m_rect.bottom);
    }
    constexpr int Border = 2;
    // Up to 2 pixels beyond the last button count as border. A length of 300 with buttons ending
    // at 250 is Given, one with buttons ending at 298 is Buttons.
    return length - needed > Border ? Length::Given : Length::Buttons;
}

void CZynToolBar::FitToFixedLayout(BOOL recalc)
{
    // Handles only lengths that come from the parent or the owner: these keep the window's length
    // and adapt the thickness. For others the base class fits both.
    if (m_length != Length::Parent && m_length != Length::Given) {
        CZynBaseToolBar::FitToFixedLayout(recalc);
        return;
    }
    const BOOL isHorizontal = IsHorizontal();
    const CSize size = CalcFixedLayout(FALSE, isHorizontal);
    CRect window;
    GetWindowRect(window);
    const HWND hwnd = m_hWnd;
    CWnd::SetWindowPos(nullptr, 0, 0, isHorizontal ? window.Width() : size.cx, isHorizontal ? size.cy : window.Height(),
                       SWP_NOMOVE | SWP_NOACTIVATE | SWP_NOZORDER);
    if (::IsWindow(hwnd))
        LayoutButtons(); // the buttons may have other sizes even if the bar hasn't
}

// --- Changes of place and size

void CZynToolBar::OnSize(UINT type, int cx, int cy)
{
    UpdateWindowRegion();
    CZynBaseToolBar::OnSize(type, cx, cy);
    if (m_bCustomizeMode && !m_bLocked)
        CancelWidthChange();
    // Whoever sets the flag has to call LayoutButtons afterwards, or the buttons keep the places
    // of the old size.
    if (!m_bSuppressLayout)
        LayoutButtons();
    for (CWnd* control = GetWindow(GW_CHILD); control; control = control->GetNextWindow())
        control->Invalidate(); // the ground that shows through is another
    if (!IsFloating())
        return;
    // FALSE gives the frame's own copy of the system menu, so other windows aren't affected. After
    // the first time the entries are gone, and deleting them again merely fails.
    CMenu* menu = GetParent()->GetSystemMenu(FALSE);
    if (!menu)
        return;
    for (UINT command : {SC_MAXIMIZE, SC_MINIMIZE, SC_RESTORE})
        menu->DeleteMenu(command, MF_BYCOMMAND);
    if (!CanBeClosed())
        menu->EnableMenuItem(SC_CLOSE, MF_BYCOMMAND | MF_GRAYED);
}

void CZynToolBar::EnableDocking(DWORD alignment)
{
    CZynBaseToolBar::EnableDocking(alignment);
}

void CZynToolBar::OnBeforeChangeParent(CWnd* parent, BOOL delay)
{
    CZynBaseToolBar::OnBeforeChangeParent(parent, delay);
    m_bInMiniFrame = DYNAMIC_DOWNCAST(CZynMiniFrameWnd, parent) != nullptr;
}

void CZynToolBar::OnAfterDock(CZynBaseControlBar* target, LPCRECT rect, int method)
{
    CZynBaseToolBar::OnAfterDock(target, rect, method);
    m_bInMiniFrame = FALSE;
    CRect window;
    // Both calls below need the rectangle in the parent's coordinates, while GetWindowRect gives
    // it in those of the screen.
    GetWindowRect(window);
    if (CWnd* parent = GetParent()) {
        parent->ScreenToClient(window);
        parent->InvalidateRect(window);
    }
}

void CZynToolBar::OnAfterFloat()
{
    // Set before the base class runs, so that whatever it triggers already finds the bar floating.
    m_bInMiniFrame = TRUE;
    CZynBaseToolBar::OnAfterFloat();
    UpdateWindowRegion(); // it may have got its size while it was still docked
    // Nine tenths of the monitor's width: 1728 on one of 1920. The minimum below also turns a
    // remembered Unlimited into this real width.
    const int room = CZynCommonTools::GetMonitorRectFromWindow(this).Width() * 9 / 10;
    CalcSize(std::min(m_nMRUWidth, room), FALSE); // or else the whole frame may not find room on the screen
    if (auto* mini = DYNAMIC_DOWNCAST(CZynMiniFrameWnd, GetParent()))
        mini->AdjustLayout();
    LayoutButtons(); // it may have got its size while it still thought that it stood upright
}

CSize CZynToolBar::GetExtraBorderSize(int& mode) const
{
    mode = 0;
    return GetParentDockBar() ? Theme().GetToolbarButtonMargin(const_cast<CZynToolBar*>(this)) : CSize(0, 0);
}

LRESULT CZynToolBar::OnDpiChangedBeforeParent(WPARAM, LPARAM)
{
    // Must happen before the parent changes, while the bar and its buttons still have matching
    // rectangles of the old DPI. OnPostDPIChanged sets it back to Any.
    if (!SystemInfo().m_bSuppressDpiChange) // else nothing follows that forgets it again
        m_length = FindLength();
    return Default();
}

LRESULT CZynToolBar::OnDPIChangedAfterParent(WPARAM, LPARAM)
{
    const HWND hwnd = m_hWnd;
    const LRESULT result = Default();
    if (!::IsWindow(hwnd) || SystemInfo().m_bSuppressDpiChange)
        return result;
    // m_nDpi still holds the old value here, as OnPostDPIChanged updates it later. A width of 300
    // goes from 96 to 144 DPI as 450, but Unlimited is a mark and must stay as it is.
    if (IsFloating() && m_nMRUWidth != Unlimited && m_nDpi)
        m_nMRUWidth = CZynCommonTools::ScaleByDpiRatio(m_nMRUWidth, m_nDpi, CZynCommonTools::GetDpiForWindow(this));
    if (GetDockBarRow() || IsFloating())
        AdjustSizeImmediate();
    // Posted, not called, so that the buttons are told after the current message has been dealt
    // with.
    if (::IsWindow(hwnd))
        PostMessage(ZYLM_POSTDPICHANGED);
    return result;
}

LRESULT CZynToolBar::OnPostDPIChanged(WPARAM, LPARAM)
{
    const HWND hwnd = m_hWnd;
    // Without a recorded DPI the present one counts as the old, so the first call sees no
    // difference.
    const UINT dpi = CZynCommonTools::GetDpiForWindow(this), old = m_nDpi ? m_nDpi : dpi;
    m_nDpi = dpi;
    BOOL isChanged = FALSE;
    for (POSITION pos = m_Buttons.GetHeadPosition(); pos;) {
        auto* button = static_cast<CZynToolbarButton*>(m_Buttons.GetNext(pos));
        // The call stands before the ||, so every button is told even after one has reported a
        // change.
        isChanged = button->OnDpiChanged(old, dpi) || isChanged;
        if (!::IsWindow(hwnd))
            return 0;
    }
    if (IsFloating()) {
        if (isChanged)
            AdjustSizeImmediate();
        if (!::IsWindow(hwnd))
            return 0;
        LayoutButtons();
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN);
    } else {
        // Dock bars lay out their rows themselves. A bar that was only loaded has the size that its owner gave it.
        if (isChanged || (old != dpi && !GetDockBarRow()))
            AdjustSizeImmediate();
        // Comes before m_length is reset below, because FitToFixedLayout chooses by it which side
        // to keep.
        if (::IsWindow(hwnd) && !m_bLocked && !IsTabbed())
            FitToFixedLayout();
        if (!::IsWindow(hwnd))
            return 0;
        m_length = Length::Any;
        // A control bar around this one has to follow its new size; in a dock bar the rows take
        // care of that.
        if (auto* parent = DYNAMIC_DOWNCAST(CZynBaseControlBar, GetParent()); parent && !GetParentDockBar())
            parent->AdjustLayout();
    }
    return 0;
}
