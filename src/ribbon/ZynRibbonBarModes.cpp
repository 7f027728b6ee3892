// The ways to show the ribbon: whole, as tabs alone, behind a thin caption, in one row, for the print preview.
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "frames/ZynFrameSupport.h"
#include "menus/ZynPopupMenu.h"
#include "resources/ribbon/Ids.h"
#include "ribbon/RibbonBarParts.h"
#include "theme/ZynVisualManager.h"

namespace
{

// Paints the children too, and before RedrawWindow returns.
constexpr UINT RedrawAll = RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW | RDW_ALLCHILDREN;

// The text of a command's button stands behind its description.
CString CommandText(UINT id)
{
    // From "Print the document\n&Print" this makes "Print". A text without a line break is used
    // whole.
    CString text = LoadRibbonText(id);
    int end = text.Find(u'\n');
    if (end >= 0)
        text = text.Mid(end + 1);
    text.Remove(u'&');
    return text;
}

}

// --- Minimized to its tabs

void CZynRibbonBar::SetMinimized(BOOL minimized)
{
    // The frame's handlers and the closing of a menu can destroy the bar, so the guard is asked
    // after each of them.
    CZynWindowGuard window(this);
    CFrameWnd* frame = GetFrame();
    // This message carries the state that is wanted; the one after the change carries the state
    // reached. They differ if there is no active category to fold.
    if (frame)
        frame->SendMessage(ZYLM_ON_BEFORE_TOGGLE_RIBBON_MINIMIZE_STATE, minimized);
    if (!window.IsAlive())
        return;
    if (m_pActiveCategory) {
        if (CZynBaseRibbonElement* open = GetDroppedDown())
            open->ClosePopupMenu();
        if (!window.IsAlive())
            return;
        // Read again, since closing the menu may have changed the active category.
        if (m_pActiveCategory)
            m_pActiveCategory->ExpandRibbon(!minimized, TRUE);
        RedrawWindow(nullptr, nullptr, RedrawAll);
    }
    // The frame is fetched anew because the earlier pointer may be out of date by now.
    frame = window.IsAlive() ? GetFrame() : nullptr;
    if (frame)
        frame->SendMessage(ZYLM_ON_TOGGLE_RIBBON_MINIMIZE_STATE, IsMinimized());
    if (window.IsAlive())
        UpdateMinimizeButton();
}

void CZynRibbonBar::ToggleMinimize()
{
    // SetMinimized tests none of these conditions itself, so callers who want them kept should
    // come through here.
    if (CanMinimize() && !m_bAutoHideMode && !IsCollapsedToCaption() && !m_bBackstageMode && GetSafeHwnd())
        SetMinimized(!IsMinimized());
}

// --- Behind a thin caption

void CZynRibbonBar::SetAutoHideMode(BOOL on)
{
    // Only switching on can be refused; switching off goes through.
    if (on && (m_bVMDrawsCaption || !m_bAutoHideEnabled || !m_bReplaceFrameCaption))
        return;
    // Must come before the flag is set, as ToggleMinimize does nothing in auto-hide mode.
    if (on && IsMinimized())
        ToggleMinimize();
    m_bAutoHideMode = on;
    if (!GetSafeHwnd())
        return;
    // The flag may be off already here; ShowAutoHidePopup still accepts a request to hide.
    ShowAutoHidePopup(FALSE);
    // A visible frame that isn't maximized yet becomes so. A hidden one isn't shown just for this.
    if (CFrameWnd* frame = GetFrame(); on && frame) {
        frame->SetFocus();
        if (!frame->IsZoomed() && frame->IsWindowVisible())
            frame->ShowWindow(SW_SHOWMAXIMIZED);
    }
    ForceRecalcLayout(TRUE, FALSE);
}

// The whole ribbon lies over the view, whose place doesn't change.
void CZynRibbonBar::ShowAutoHidePopup(BOOL show)
{
    // Showing needs the mode, hiding doesn't, so that a ribbon still open can be put away after
    // the mode has ended.
    if (show == m_bAutoHideShown || (show && !m_bAutoHideMode) || !GetSafeHwnd())
        return;
    CZynWindowGuard window(this);
    if (CZynBaseRibbonElement* open = GetDroppedDown(); open && !show)
        open->ClosePopupMenu();
    if (!window.IsAlive())
        return;
    // Set before the layout is calculated, since SetWindowPos goes by this flag.
    m_bAutoHideShown = show;
    ReleaseElements();
    m_bFullRedraw = TRUE;
    RecalcFrameLayout();
    if (window.IsAlive())
        AdjustLayout();
}

void CZynRibbonBar::OnFrameClick(CPoint screen)
{
    CRect window;
    GetWindowRect(window);
    // A click outside puts the ribbon away, but not while a popup menu is active, because that
    // menu may belong to it.
    if (m_bAutoHideShown && !window.PtInRect(screen) && !CZynPopupMenu::GetActiveMenu())
        ShowAutoHidePopup(FALSE);
}

HDWP CZynRibbonBar::SetWindowPos(const CWnd* insertAfter, int x, int y, int cx, int cy, UINT flags, HDWP hdwp)
{
    if (!m_bAutoHideShown)
        return CZynControlBar::SetWindowPos(insertAfter, x, y, cx, cy, flags, hdwp);
    // The shown ribbon takes its own full height instead of the one that the layout passes.
    // SWP_NOZORDER is removed, or wndTop would be ignored. The window is moved at once and not
    // added to the deferred batch, so the handle goes back unchanged.
    CWnd::SetWindowPos(&CWnd::wndTop, x, y, cx, m_nBarHeight, flags & ~UINT(SWP_NOZORDER));
    return hdwp;
}

// --- In one row

void CZynRibbonBar::SetSimplifiedMode(BOOL on)
{
    // A bar in a dialog bar can't be simplified; there a request to switch on counts as off.
    on = on && !m_bInDialogBar;
    if (on == m_bSimplifiedMode)
        return;
    m_bSimplifiedMode = on;
    for (int i = 0; i < GetCategoryCount(); ++i)
        m_arCategories[i]->SetSimplifiedMode(on);
    m_pQAT->SetSimplifiedMode(on);
    m_pCaptionElements->SetSimplifiedMode(on);
    m_pTabElements->SetSimplifiedMode(on);
    // Goes by the flag set above, so it can't be moved ahead of it.
    UpdateMargins();
    if (!GetSafeHwnd())
        return;
    if (m_pQAT->GetCustomizeButton()) {
        Commands commands;
        // The toolbar's commands are read out and handed back, so it is rebuilt with the same
        // contents.
        m_pQAT->GetCommands(commands);
        m_pQAT->RebuildCommands(commands);
    }
    ForceRecalcLayout(TRUE, FALSE);
}

// --- Print preview

// What the program shows, hides and chooses meanwhile is seen after the preview.
BOOL CZynRibbonBar::IsHiddenForPreview(const CZynRibbonCategory* category) const
{
    // Contextual categories stay visible during the preview, along with the preview's own.
    return m_bPrintPreviewMode && category != m_pPrintPreviewCategory && !category->m_pContextCaption;
}

void CZynRibbonBar::SetPrintPreviewMode(BOOL on)
{
    if (!m_bPrintPreview || on == m_bPrintPreviewMode)
        return;
    // Made at the first preview and kept for later ones.
    if (on && !m_pPrintPreviewCategory)
        m_pPrintPreviewCategory = AddPrintPreviewCategory();
    if (!m_pPrintPreviewCategory)
        return;
    m_bPrintPreviewMode = on;
    if (on) {
        ShowAutoHidePopup(FALSE);
        SetPrintPreviewKeys(m_pPrintPreviewCategory->GetPanel(0), m_pPrintPreviewCategory->GetPanel(1),
                            m_pPrintPreviewCategory->GetPanel(2));
        m_pPrintPreviewCategory->SetVisible(TRUE);
        // Remembered before ActivateCategory replaces it.
        m_pCategoryBeforePreview = m_pActiveCategory;
        m_bNoActiveCategory = FALSE;
        ActivateCategory(m_pPrintPreviewCategory);
    } else {
        // The mode flag is off by now, so IsHiddenForPreview no longer rules out the category to
        // return to.
        m_pPrintPreviewCategory->SetVisible(FALSE);
        m_pPrintPreviewCategory->GetTab().SetRect(CRect(0, 0, 0, 0));
        CZynRibbonCategory* before = std::exchange(m_pCategoryBeforePreview, nullptr);
        // The earlier category may have been hidden during the preview; then the first usable one
        // takes its place. If there is none, m_bNoActiveCategory records it.
        ActivateCategory(before && IsCategoryShown(before) ? before : FindFirstUsableCategory());
        m_bNoActiveCategory = !m_pActiveCategory;
    }
    UpdateTabsGroup();
    if (GetSafeHwnd())
        ForceRecalcLayout();
}

void CZynRibbonBar::EnablePrintPreview(BOOL on)
{
    m_bPrintPreview = on;
    if (!on && m_pPrintPreviewCategory)
        RemoveCategory(GetCategoryIndex(m_pPrintPreviewCategory));
}

CZynRibbonCategory* CZynRibbonBar::AddPrintPreviewCategory()
{
    if (!m_bPrintPreview)
        return nullptr;
    CZynRibbonCategory* active = m_pActiveCategory;
    CZynRibbonCategory* category;
    {
        const CZynValueScope preview(m_bPrintPreviewMode, TRUE); // it gets no place among those that users arrange
        category = AddCategory(LoadRibbonText(IDS_ZYN_PREVIEW), IDR_ZYN_PREVIEW_SMALL, IDR_ZYN_PREVIEW_LARGE);
    }
    // If no category was active before, none is afterwards, even if adding this one made it
    // active.
    if (!active) {
        category->SetActive(FALSE);
        m_pActiveCategory = nullptr;
    }
    // Stays hidden until SetPrintPreviewMode shows it.
    category->SetVisible(FALSE);
    m_pPrintPreviewCategory = category;
    UpdateTabsGroup();

    struct Button {
        UINT command;
        int smallImage, largeImage;
    };
    auto add = [category](CZynRibbonPanel* panel, Button button) {
        CString text = CommandText(button.command);
        if (button.command == AFX_ID_PREVIEW_NUMPAGE) { // room for either text
            CString one = LoadRibbonText(IDS_ZYN_ONE_PAGE), two = LoadRibbonText(IDS_ZYN_TWO_PAGES);
            // The longer text is chosen by its number of characters.
            text = one.GetLength() > two.GetLength() ? one : two;
        }
        panel->Add(new CZynRibbonButton(button.command, text, button.smallImage, button.largeImage));
    };
    auto addPanel = [category](UINT name, int image) {
        return category->AddPanel(LoadRibbonText(name), &category->GetImages(CZynRibbonCategory::SmallImages), image);
    };
    // SetPrintPreviewMode fetches the panels by position for their keys: 0 print, 1 zoom, 2 pages.
    // Keep this order.
    add(addPanel(IDS_ZYN_PREVIEW_PRINT, 4), {AFX_ID_PREVIEW_PRINT, 4, 0});
    CZynRibbonPanel* zoom = addPanel(IDS_ZYN_PREVIEW_ZOOM, 6);
    add(zoom, {AFX_ID_PREVIEW_ZOOMIN, 6, 1});
    add(zoom, {AFX_ID_PREVIEW_ZOOMOUT, 7, 2});
    add(zoom, {AFX_ID_PREVIEW_NUMPAGE, 1, 4});
    CZynRibbonPanel* pages = addPanel(IDS_ZYN_PREVIEW_PAGES, 5);
    add(pages, {AFX_ID_PREVIEW_NEXT, 2, -1});
    add(pages, {AFX_ID_PREVIEW_PREV, 3, -1});
    pages->AddSeparator();
    add(pages, {AFX_ID_PREVIEW_CLOSE, 5, 3});
    return category;
}

void CZynRibbonBar::SetPrintPreviewKeys(CZynRibbonPanel* print, CZynRibbonPanel* zoom, CZynRibbonPanel* preview)
{
    print->SetKeys(u"zp");
    zoom->SetKeys(u"zz");
    preview->SetKeys(u"zv");
    constexpr struct {
        UINT command;
        LPCTSTR keys;
    } buttons[] = {{AFX_ID_PREVIEW_NEXT, u"x"},    {AFX_ID_PREVIEW_PREV, u"v"},     {AFX_ID_PREVIEW_CLOSE, u"c"},
                   {AFX_ID_PREVIEW_ZOOMIN, u"qi"}, {AFX_ID_PREVIEW_ZOOMOUT, u"qo"}, {AFX_ID_PREVIEW_PRINT, u"p"},
                   {AFX_ID_PREVIEW_NUMPAGE, u"1"}};
    // Keys go by command id, so a button can change its panel without a change here.
    for (const auto& button : buttons)
        SetElementKeys(button.command, button.keys);
}

// --- The button that minimizes

CZynRibbonMinimizeButton* CZynRibbonBar::CreateMinimizeButton()
{
    return new CZynRibbonMinimizeButton(this);
}

CZynRibbonMinimizeButton* CZynRibbonBar::GetMinimizeButton() const
{
    // With a nonzero placement the button belongs to the active category, so there is none without
    // one. With zero it is the first caption element, and null if something else stands there.
    if (m_nMinimizeButtonPlacement)
        return m_pActiveCategory ? m_pActiveCategory->GetMinimizeButton() : nullptr;
    return DYNAMIC_DOWNCAST(CZynRibbonMinimizeButton, m_pCaptionElements->GetButton(0));
}

void CZynRibbonBar::ShowMinimizeButton(BOOL show, BOOL recalc)
{
    // A ribbon that can't be minimized keeps its old setting as well.
    if (show == m_bMinimizeButtonShown || !CanMinimize())
        return;
    m_bMinimizeButtonShown = show;
    if (!m_nMinimizeButtonPlacement) {
        // Looking first keeps a second button from being added, and keeps some other element at
        // index 0 from being removed.
        if (show && !GetMinimizeButton())
            m_pCaptionElements->AddButton(CreateMinimizeButton(), 0);
        else if (!show && GetMinimizeButton())
            m_pCaptionElements->RemoveButton(0);
    }
    if (recalc && GetSafeHwnd())
        ForceRecalcLayout();
}

void CZynRibbonBar::SetMinimizeButtonPlacement(int placement, BOOL recalc)
{
    if (placement == m_nMinimizeButtonPlacement)
        return;
    BOOL shown = m_bMinimizeButtonShown;
    // Taken out under the old placement, since ShowMinimizeButton goes by the current one, then
    // put back under the new. Only the second step may recalculate the layout.
    if (shown)
        ShowMinimizeButton(FALSE, FALSE);
    m_nMinimizeButtonPlacement = placement;
    if (shown)
        ShowMinimizeButton(TRUE, recalc);
}

void CZynRibbonBar::UpdateMinimizeButton(BOOL redraw)
{
    CZynRibbonMinimizeButton* button = GetMinimizeButton();
    if (!button)
        return;
    button->SetMinimized(IsMinimized());
    if (redraw)
        RedrawElement(button);
}

// --- Margins

void CZynRibbonBar::SetExtendedMargins(BOOL on)
{
    // The setting is stored even in simplified mode, where it has no effect until UpdateMargins
    // runs after that mode ends.
    if (std::exchange(m_bExtendedMargins, on) == on || m_bSimplifiedMode)
        return;
    UpdateMargins();
    ShowAutoHidePopup(FALSE);
    ForceRecalcLayout();
}

void CZynRibbonBar::UpdateMargins()
{
    // Simplified mode wins over extended margins if both are on.
    m_sizeMargins = m_bSimplifiedMode    ? CSize(Scale(6), Scale(6))
                    : m_bExtendedMargins ? CSize(Scale(10), Scale(6))
                                         : CSize(0, 0);
    ApplyMargins();
}

void CZynRibbonBar::ApplyMargins()
{
    for (int i = 0; i < GetCategoryCount(); ++i)
        m_arCategories[i]->SetPadding(m_sizeMargins);
    // In simplified mode only the categories of the row get the margins; the main and backstage
    // categories and the bar's own elements get none.
    CSize margins = m_bSimplifiedMode ? CSize(0, 0) : m_sizeMargins;
    for (CZynRibbonCategory* category : {m_pMainCategory, m_pBackstageCategory})
        if (category)
            category->SetPadding(margins);
    ForEachOwnElement([margins](CZynBaseRibbonElement* element) { element->SetPadding(margins); });
    // Zero margins leave the toolbar its own padding: the row's margins in simplified mode,
    // otherwise the spacing from SetSizeSpacing. With extended margins that spacing isn't applied
    // here.
    if (margins == CSize(0, 0))
        m_pQAT->SetPadding(m_bSimplifiedMode ? m_sizeMargins : m_sizeSpacing);
}

void CZynRibbonBar::SetSizeSpacing(int cx, int cy, BOOL recalc)
{
    constexpr int limit = 10;
    // Each value is held between 0 and 10, so (14, -3) becomes (10, 0).
    m_sizeSpacing = CSize(std::clamp(cx, 0, limit), std::clamp(cy, 0, limit));
    ApplyMargins();
    if (recalc && GetSafeHwnd())
        ForceRecalcLayout();
}

void CZynRibbonBar::SetApplicationModes(UINT mask)
{
    if (std::exchange(m_nApplicationModes, mask) == mask)
        return;
    // If the new mask hides the active category, its open menu is closed before another one takes
    // over. Closing can destroy the bar, hence the guard.
    if (m_pActiveCategory && !IsCategoryShown(m_pActiveCategory)) {
        CZynWindowGuard window(this);
        if (CZynBaseRibbonElement* open = GetDroppedDown())
            open->ClosePopupMenu();
        if (!window.IsAlive())
            return;
        ActivateCategory(FindFirstUsableCategory());
        m_bNoActiveCategory = !m_pActiveCategory;
    }
    ForceRecalcLayout();
}
