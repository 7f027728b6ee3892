/*
 * Lays out and paints the application menu or the column of the backstage view, and turns it into
 * a result list while the user searches. The element array is kept in four runs: menu commands,
 * the element on the right, the bottom elements, and search results; the counters and m_pRight
 * mark the borders, so they must change together with the array. RecalcWidths and
 * OnSearchTextChanged both end in LayOutElements, which places the commands first, since the right
 * side and the bottom row are positioned from their rectangle. With m_bKeepSize set, elements move
 * but the panel keeps its size.
 */
#include "ribbon/ZynRibbonMainPanel.h"

#include <algorithm>
#include <vector>

#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "menus/ZynPopupMenu.h"
#include "ribbon/Discard.h"
#include "ribbon/ElementLoop.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonMainButton.h"
#include "ribbon/ZynRibbonPanelMenuBar.h"
#include "ribbon/ZynRibbonRecentFilesList.h"
#include "ribbon/ZynRibbonSearchBox.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonMainPanel, CZynRibbonPanel)

namespace
{

constexpr int LeastColumnWidth = 200;
constexpr int LeastBackstageColumnWidth = 170;
constexpr int SideInset = 6; // of plain commands in the backstage view

// A plain command there, beside those that open a page
BOOL IsPlainCommand(const CZynBaseRibbonElement* element)
{
    return element->IsMainPanelElement() && !element->HasSubItems();
}

}

// --- Elements

int CZynRibbonMainPanel::GetMenuElementCount() const
{
    // With 11 elements, of which 3 are results, 2 stand at the bottom and one on the right, the
    // commands are indexes 0 to 4, the right one is 5, the bottom ones 6 and 7, and the results 8
    // to 10.
    return GetCount() - m_nResultCount - m_nBottomCount - (m_pRight != nullptr);
}

BOOL CZynRibbonMainPanel::Add(CZynBaseRibbonElement* element)
{
    return Insert(element, GetMenuElementCount());
}

BOOL CZynRibbonMainPanel::AddSeparator(BOOL visible)
{
    return InsertSeparator(GetMenuElementCount(), visible);
}

void CZynRibbonMainPanel::AddToBottom(CZynBaseRibbonElement* element)
{
    // Inserted before the results, which must stay last. The counter grows only if the insertion
    // worked, or the borders between the runs would shift.
    if (Insert(element, GetCount() - m_nResultCount))
        m_nBottomCount++;
}

int CZynRibbonMainPanel::AddToRight(CZynBaseRibbonElement* element, int width)
{
    if (const int index = m_pRight ? GetIndex(m_pRight) : -1; index >= 0) {
        // There is one element on the right at most. The old one is removed and m_pRight cleared
        // before the new index is computed, so the new element lands directly behind the commands.
        m_pRight = nullptr;
        RemoveAt(index);
    }
    if (Insert(element, GetMenuElementCount()))
        m_pRight = element;
    return m_nRightWidth = width;
}

void CZynRibbonMainPanel::AddRecentFilesList(LPCTSTR label, int width, BOOL showPins)
{
    auto* list = new CZynRibbonRecentFilesList;
    list->SetText(label);
    list->m_bShowPins = showPins;
    AddToRight(list, width);
}

void CZynRibbonMainPanel::RemoveAll()
{
    // The pointers and counters describe elements that the base class is about to remove, so they
    // are reset first.
    m_pRight = nullptr;
    m_pSearchBox = nullptr;
    m_nBottomCount = m_nResultCount = 0;
    m_bSearching = FALSE;
    CZynRibbonPanel::RemoveAll();
}

void CZynRibbonMainPanel::CopyFrom(const CZynRibbonPanel& other)
{
    CZynRibbonPanel::CopyFrom(other);
    const auto* source = DYNAMIC_DOWNCAST(CZynRibbonMainPanel, &other);
    if (!source)
        return;
    m_nBottomCount = source->m_nBottomCount;
    m_nTopOffset = source->m_nTopOffset;
    m_pOpener = source->m_pOpener;
    m_bRefreshResults = source->m_bRefreshResults;
    m_nRightWidth = source->m_nRightWidth;
    // A pointer into the source's elements would be wrong here; the index leads to the counterpart
    // among this panel's own copies.
    m_pRight = source->m_pRight ? GetElement(source->GetIndex(source->m_pRight)) : nullptr;
    if (auto* list = DYNAMIC_DOWNCAST(CZynRibbonRecentFilesList, m_pRight))
        list->RemoveAll(); // it lists the files of now
    m_pSearchBox = source->m_pSearchBox
                       ? DYNAMIC_DOWNCAST(CZynRibbonSearchBox, GetElement(source->GetIndex(source->m_pSearchBox)))
                       : nullptr;
}

CRect CZynRibbonMainPanel::GetMenuElementsRect() const
{
    CRect rect = m_rectCommands;
    if (m_pRight && !m_pRight->GetRect().IsRectEmpty())
        rect.right = m_pRight->GetRect().right;
    return rect;
}

// Menus of its commands cover what stands on the right.
BOOL CZynRibbonMainPanel::GetPreferredMenuLocation(CRect& rect)
{
    if (!m_pRight || m_pRight->GetRect().IsRectEmpty() || !AfxGetSafeHwnd(m_pParentMenu))
        return FALSE;
    rect = m_pRight->GetRect();
    rect.DeflateRect(1, 1);
    // The place is kept clear of the frame and the menu's shadow: with a right edge of 500 and a
    // shadow of 4, the result ends at 500 - 1 - 7 = 492. It is returned in screen coordinates.
    const int shadow = CZynPopupMenu::m_bShadows ? Theme().m_nMenuShadowDepth : 0;
    rect.right -= 3 + shadow;
    rect.bottom -= 3 + shadow;
    m_pParentMenu->ClientToScreen(rect);
    return TRUE;
}

// --- Layout

void CZynRibbonMainPanel::RecalcWidths(CDC* dc, int)
{
    // A text left from the last search would not match the full list of commands that is measured
    // now.
    if (m_pSearchBox)
        m_pSearchBox->SetEditText(u"");
    m_arWidths.RemoveAll();
    m_nWidthIndex = 0;
    CZynValueScope measuring(m_bMeasuring, TRUE);
    // The rectangle is practically unlimited, so the panel takes its natural size. m_bMeasuring
    // keeps the elements from being told about these trial positions.
    LayOutElements(dc, CRect(0, 0, 32767, 32767));
    // This panel has a single width and is never reduced in steps like panels on the ribbon.
    m_arWidths.Add(m_nPanelWidth);
    m_bKeepSize = FALSE;
}

int CZynRibbonMainPanel::GetFirstLaidOut() const
{
    return m_bSearching ? GetCount() - m_nResultCount : 0;
}

// The rows of the column; where they end. Its width becomes that of the widest.
int CZynRibbonMainPanel::PlaceCommands(CDC* dc, const CRect& rect, int top)
{
    const BOOL backstage = IsBackstageViewPanel(), flat = Theme().IsRibbonMainPanelFlat();
    const int first = GetFirstLaidOut(), end = m_bSearching ? GetCount() : GetMenuElementCount();
    if (m_bSearching)
        for (int i = 0; i < first; i++)
            if (i < GetMenuElementCount())
                m_arElements[i]->m_rect.SetRectEmpty();

    int bottomBlock = 0; // of the backstage view: at the lower end of its column
    if (backstage && m_nBottomCount > 0 && !m_bMeasuring) {
        bottomBlock = CZynCommonTools::GetSystemMetricsForWindow(GetParentWnd(), SM_CYHSCROLL);
        for (int i = end - m_nBottomCount; i < end; i++) {
            m_arElements[i]->MeasureText(dc);
            m_arElements[i]->SetTextOnRight(TRUE);
            bottomBlock += m_arElements[i]->GetSize(dc).cy + 2;
        }
    }

    if (!backstage && !m_bSearching)
        LineUpTexts();

    int width = 0, y = top;
    for (int i = first; i < end; i++) {
        CZynBaseRibbonElement* item = m_arElements[i];
        // Both kinds of main panel elements are set in by SideInset unless the theme is flat:
        // those with sub-items get it as an inner margin, plain ones through their rectangle
        // below.
        item->m_nMainPanelMargin = item->IsMainPanelElement() && item->HasSubItems() && !flat ? SideInset : 0;
        item->MeasureText(dc);
        item->SetTextOnRight(TRUE);
        CSize size = item->GetSize(dc);
        // An element without a size gets an empty rectangle and uses no row.
        if (size == CSize(0, 0)) {
            item->m_rect.SetRectEmpty();
            continue;
        }
        const BOOL inset = IsPlainCommand(item) && !flat;
        // The inset counts towards the column's width here and is taken off the rectangle again
        // below. A command 100 wide asks for 112 and is placed 6 further right.
        if (inset)
            size.cx += 2 * SideInset;
        if (bottomBlock > 0 && i == end - m_nBottomCount && m_nScrollOffset == 0)
            y = std::max<int>(y, m_rectCommands.bottom - rect.top - m_nVertMargin - bottomBlock);
        item->m_rect =
            CRect(CPoint(rect.left + m_nHorzMargin - m_nHorzScrollOffset, rect.top + m_nVertMargin + y), size);
        // The panel doesn't grow during a search, so results that would reach below the command
        // area get no rectangle.
        if (m_bSearching && item->m_rect.bottom > m_rectCommands.bottom)
            item->m_rect.SetRectEmpty();
        else if (inset)
            item->m_rect.DeflateRect(SideInset, 0);
        width = std::max(width, int(size.cx));
        y += size.cy + (backstage ? 2 : 0);
    }
    // A widest row of 180 is raised to 200 in the menu at 100%. With a margin of 2, the command
    // area is then 204 wide and the panel 208, before anything on the right is added.
    width = std::max(width, Scale(backstage ? LeastBackstageColumnWidth : LeastColumnWidth));
    if (!m_bKeepSize) {
        m_rectCommands.right = m_rectCommands.left + width + 2 * m_nHorzMargin + (backstage ? 2 * m_nHorzMargin : 0);
        m_nPanelWidth = width + 4 * m_nHorzMargin;
    }
    AlignCommands(width + 2 * m_nHorzMargin);
    return y;
}

// Commands without an image leave room for it where others have one.
void CZynRibbonMainPanel::LineUpTexts()
{
    std::vector<CZynRibbonButton*> plain;
    // The exact class is compared, so derived buttons, which may draw their image differently,
    // take no part.
    for (int i = 0; i < GetMenuElementCount(); i++)
        if (m_arElements[i]->GetRuntimeClass() == RUNTIME_CLASS(CZynRibbonButton))
            plain.push_back(static_cast<CZynRibbonButton*>(m_arElements[i]));
    const auto hasImage = [](CZynRibbonButton* button) { return button->HasImage(FALSE); };
    const bool hasImages = std::ranges::any_of(plain, hasImage);
    // The flag is written for every plain button, also to clear it when the last image has gone.
    for (CZynRibbonButton* button : plain)
        button->m_bRoomForImage = hasImages && !hasImage(button);
}

// All rows are as wide as the column; separators begin at the texts.
void CZynRibbonMainPanel::AlignCommands(int width)
{
    const BOOL flat = Theme().IsRibbonMainPanelFlat();
    BOOL standard = FALSE;
    const int image = m_pParentCategory
                          ? int(m_pParentCategory->GetImageSize(!IsBackstageViewPanel(), GetParentWnd(), standard).cx)
                          : 0;
    const int end = m_bSearching ? GetCount() : GetMenuElementCount();
    for (int i = GetFirstLaidOut(); i < end; i++) {
        CZynBaseRibbonElement* item = m_arElements[i];
        if (item->m_rect.IsRectEmpty())
            continue;
        const BOOL inset = (IsPlainCommand(item) && !flat) || item->IsBackstageCloseButton();
        // Results reach the edge of the command area, which keeps its size during a search.
        // Otherwise an inset row loses 12: its left edge was already moved by 6, and 6 remain free
        // on the right.
        item->m_rect.right =
            m_bSearching ? int(m_rectCommands.right) : int(m_rectCommands.left) + width - (inset ? 2 * SideInset : 0);
        if (item->IsSeparator() && image > 0)
            item->m_rect.left += image + Scale(4);
    }
}

// Below the commands, and as wide as they are
int CZynRibbonMainPanel::PlaceSearchBox(CDC* dc, int top)
{
    const int inset = std::max(0, 4 - Theme().GetRibbonTabStyle(m_pOpener));
    // The width must be known before the box is measured, as its size is read right after.
    m_pSearchBox->SetWidth(m_rectCommands.Width() - inset);
    m_pSearchBox->MeasureText(dc);
    const int height = m_pSearchBox->GetSize(dc).cy;
    m_pSearchBox->m_rect = CRect(m_rectCommands.left + inset, top, m_rectCommands.right, top + height);
    return height;
}

int CZynRibbonMainPanel::PlaceBottomRow(CDC* dc, const CRect& rect, int top)
{
    const int margin = std::max(m_nHorzMargin, 2), right = rect.left + m_nPanelWidth - margin;
    int y = top, x = right, left = rect.left + margin, rowHeight = 0;
    if (m_pSearchBox) {
        rowHeight = PlaceSearchBox(dc, y);
        left = m_rectCommands.right;
    }
    const int end = GetCount() - m_nResultCount;
    // Filled from the right and from the last element backwards, so the element added last stands
    // at the far right.
    for (int i = end - 1; i >= end - m_nBottomCount; i--) {
        CZynBaseRibbonElement* item = m_arElements[i];
        if (item == m_pSearchBox)
            continue;
        item->MeasureText(dc);
        CSize size = item->GetSize(dc);
        if (size == CSize(0, 0)) {
            item->m_rect.SetRectEmpty();
            continue;
        }
        size.cx += 3;
        // With the right edge at 400, the left limit at 210 and two buttons of 100 including the
        // extra 3, the first covers 300 to 400. The second would start at 196, so it goes into a
        // new row. An element too wide for any row is placed all the same and sticks out on the
        // left.
        if (x - size.cx < left) { // the search box may take the whole first row
            x = right;
            // The row height is reset as it is added, so a row without elements adds nothing.
            y += std::exchange(rowHeight, 0);
            left = rect.left + margin;
        }
        item->m_rect = CRect(x - size.cx, y, x, y + size.cy);
        rowHeight = std::max(rowHeight, int(size.cy));
        x -= size.cx + 4;
    }
    return y + rowHeight;
}

void CZynRibbonMainPanel::LayOutElements(CDC* dc, const CRect& rect)
{
    CZynDpiContextScope dpi(GetParentWnd());
    EnsureMargins();
    m_arKeyboardOrder.RemoveAll();
    const BOOL backstage = IsBackstageViewPanel();
    if (!m_bKeepSize) {
        m_rectCommands = rect - CPoint(m_nHorzScrollOffset, 0);
        if (!backstage) {
            m_rectCommands.DeflateRect(m_nHorzMargin, m_nVertMargin);
            m_rectCommands.top += m_nTopOffset;
        }
    }
    // While searching, the results begin at the top of the unchanged command area. In the
    // backstage view the scroll offset moves the rows up.
    const int start =
        m_bSearching ? int(m_rectCommands.top - rect.top) : m_nTopOffset - (backstage ? m_nScrollOffset : 0);
    int y = PlaceCommands(dc, rect, start);
    if (!backstage && !m_bKeepSize) {
        // The bottom edge is known only now that the rows are placed; the right side and the
        // bottom row below depend on it.
        m_rectCommands.bottom = rect.top + m_nVertMargin + y;
        m_rectCommands.InflateRect(1, 1);
    }

    if (m_pRight && !m_bSearching) {
        // The recent files are read on demand: when the list is new, or after CopyFrom has emptied
        // it.
        if (auto* list = DYNAMIC_DOWNCAST(CZynRibbonRecentFilesList, m_pRight); list && list->GetCount() == 0)
            list->FillList();
        m_pRight->SetStartMode(FALSE);
        m_pRight->MeasureText(dc);
        const CSize size = m_pRight->GetSize(dc);
        const int width = std::max<int>(size.cx, Scale(m_nRightWidth));
        if (!m_bKeepSize) {
            // The command area is stretched to the height of the right element, so that both sides
            // end on one line. With a kept size this has been done already and must not be added
            // again.
            m_rectCommands.bottom = std::max<int>(m_rectCommands.bottom, m_rectCommands.top + size.cy);
            m_rectCommands.bottom += GetRightAreaExtraHeight();
            m_nPanelWidth += width;
        }
        m_pRight->m_rect =
            CRect(m_rectCommands.right, m_rectCommands.top, m_rectCommands.right + width, m_rectCommands.bottom);
        if (!m_pRight->IsKindOf(RUNTIME_CLASS(CZynRibbonRecentFilesList)))
            m_pRight->m_rect.DeflateRect(0, 1);
        y = std::max<int>(y, m_rectCommands.bottom - rect.top - m_nVertMargin);
    }
    if (!backstage && !m_bSearching) {
        // PlaceBottomRow works with positions in the window, while y counts from the top of the
        // rectangle, hence the subtraction at the end.
        if (m_nBottomCount > 0)
            y = PlaceBottomRow(dc, rect, m_rectCommands.bottom + m_nVertMargin + Scale(3)) + Scale(3) - rect.top;
        else
            y += CZynCommonTools::GetTextHeight(GetParentWnd());
    }
    if (!m_bMeasuring)
        for (CZynBaseRibbonElement* item : Each(m_arElements))
            item->OnRectChanged(dc);
    // The scroll offset is added back, so the height doesn't depend on the position: 900 of
    // content scrolled by 200 leaves y at 700 and gives 900 again.
    m_nTotalHeight = m_nScrollOffset + y;
    if (m_bKeepSize)
        return;
    m_rect = rect;
    if (backstage) {
        m_nPanelWidth = rect.Width();
        m_rectCommands.bottom = rect.bottom + 3;
    } else {
        m_rect.bottom = rect.top + m_nVertMargin + y;
        m_rect.right = rect.left + m_nPanelWidth + m_nHorzMargin;
    }
}

// --- Drawing

void CZynRibbonMainPanel::DrawMainButton(CDC* dc, CWnd* window)
{
    CZynRibbonBar* bar = m_pOpener ? m_pOpener->GetOwnerRibbonBar() : nullptr;
    if (!AfxGetSafeHwnd(bar) || !AfxGetSafeHwnd(window) || m_pOpener->GetRect().IsRectEmpty() ||
        bar->IsTabStyleMainButton())
        return;
    CRect rect = m_pOpener->GetRect();
    // The button belongs to the bar, so its rectangle is converted to the coordinates of the
    // menu's window.
    bar->MapWindowPoints(window, rect);
    if (rect.top > m_rectCommands.bottom)
        return;
    // The button draws itself at m_rect, so it is lent the converted place, and the look of an
    // open button, for this one call.
    CZynValueScope place(m_pOpener->m_rect, rect);
    CZynValueScope highlighted(m_pOpener->m_bHighlighted, TRUE), dropped(m_pOpener->m_bDroppedDown, TRUE);
    m_pOpener->OnDraw(dc);
}

void CZynRibbonMainPanel::DoPaint(CDC* dc)
{
    CRect clip, common;
    dc->GetClipBox(clip);
    if (m_rect.IsRectEmpty() || !common.IntersectRect(clip, m_rect))
        return;
    CZynVisualManager* look = CZynVisualManager::GetInstance();
    CWnd* host = GetParentWnd();
    const COLORREF before = dc->GetTextColor(), text = look->DrawRibbonPanel(dc, this, m_rect, m_rectCaption);
    if (IsBackstageViewPanel()) {
        const CRect page(m_rectCommands.right, m_rect.top, m_rect.right, m_rect.bottom);
        if (AfxGetSafeHwnd(host))
            look->FillPropertySheetBackground(dc, host, page);
        else
            look->FillRibbonMainPanel(dc, this, page);
    } else {
        if (m_pRight && !m_bSearching)
            look->FillRibbonMainPanelBottom(dc, this, m_pRight->GetRect());
        look->FillRibbonMainPanel(dc, this, m_rectCommands);
        look->DrawRibbonMainPanelFrame(dc, this, GetMenuElementsRect());
    }
    for (CZynBaseRibbonElement* item : Each(m_arElements)) {
        // The colour is set anew for each element, as the one before may have changed it.
        dc->SetTextColor(text == NoColor ? before : text);
        // The element on the right keeps its rectangle during a search, so it has to be left out
        // here explicitly.
        if (common.IntersectRect(clip, item->m_rect) && !(m_bSearching && item == m_pRight))
            item->OnDraw(dc);
        if (CZynBaseRibbonElement* page = item->GetBackstagePage(); page && !page->m_rect.IsRectEmpty())
            page->OnDraw(dc);
    }
    dc->SetTextColor(before);
    DrawMainButton(dc, host);
}

void CZynRibbonMainPanel::OnDrawExtras(CDC* dc, CZynRibbonPanelMenuBar* menuBar)
{
    if (AfxGetSafeHwnd(menuBar))
        DrawMainButton(dc, menuBar->GetParent());
}

CZynBaseRibbonElement* CZynRibbonMainPanel::MouseButtonDown(CPoint point)
{
    const WeakRef<CZynRibbonPanel> self(this);
    CZynBaseRibbonElement* pressed = CZynRibbonPanel::MouseButtonDown(point);
    // The base call may have ended this panel; self is tested first so that no member is read
    // then.
    CZynRibbonBar* bar = self && m_pOpener ? m_pOpener->GetOwnerRibbonBar() : nullptr;
    if (!AfxGetSafeHwnd(bar) || !AfxGetSafeHwnd(m_pParentMenu) || IsBackstageViewPanel())
        return pressed;
    // DrawMainButton shows a picture of the button inside the menu. A click there must act like
    // one on the button itself and close the menu.
    CRect rect = m_pOpener->GetRect();
    bar->MapWindowPoints(m_pParentMenu, rect);
    if (!rect.PtInRect(point))
        return pressed;
    // Closing may destroy this panel, so nothing of it is used afterwards.
    m_pOpener->ClosePopupMenu();
    return nullptr;
}

// --- Search

void CZynRibbonMainPanel::RemoveResults()
{
    // The keyboard order and m_pHighlighted may point to results, so they are cleared before those
    // are discarded.
    m_arKeyboardOrder.RemoveAll();
    for (; m_nResultCount > 0; m_nResultCount--) {
        CZynBaseRibbonElement* result = m_arElements[GetCount() - 1];
        if (m_pHighlighted == result)
            m_pHighlighted = nullptr;
        m_arElements.RemoveAt(GetCount() - 1);
        ribbon::Discard(result);
    }
    m_bSearching = FALSE;
}

void CZynRibbonMainPanel::AddResults(const CString& text)
{
    CZynRibbonBar* bar = GetRibbonBar();
    CZynRibbonElementArray found;
    bar->FindByText(text, found);
    CWnd* owner = bar->GetOwnerWindow();
    CFrameWnd* frame = DYNAMIC_DOWNCAST(CFrameWnd, owner);
    if (!frame && AfxGetSafeHwnd(owner))
        frame = owner->GetParentFrame();
    const auto isListed = [this](UINT id) { // from another place, such as the toolbar
        // Compares with the results added so far. A command found both on a tab and on the toolbar
        // has the same ID in both places and is listed once.
        for (int i = GetCount() - m_nResultCount; i < GetCount(); i++)
            if (m_arElements[i]->m_nID == id)
                return true;
        return false;
    };
    for (CZynBaseRibbonElement* source : Each(found)) {
        if (isListed(source->m_nID) || source->IsHiddenByCustomization() || !bar->IsSearchResultAllowed(source))
            continue;
        if (m_bRefreshResults && frame) {
            // The state of a command on a tab that isn't shown may be out of date, so it is
            // updated before disabled ones are dropped.
            CZynRibbonCmdUI update;
            source->OnUpdateCmdUI(&update, frame, TRUE);
            if (source->IsDisabled())
                continue;
        }
        // The source stays in its place on the ribbon; the list gets a copy of the same class,
        // linked to it by SetOriginal. A class that can't be created at run time is skipped.
        auto* copy = DYNAMIC_DOWNCAST(CZynBaseRibbonElement, source->GetRuntimeClass()->CreateObject());
        if (!copy)
            continue;
        copy->m_bListRow = TRUE;
        copy->CopyFrom(*source);
        copy->m_bMainPanelElement = FALSE; // the backstage view's are wider
        copy->SetParentMenu(m_pParentMenu);
        copy->SetOriginal(source);
        // A command shown by its icon alone would be an empty row, so its tooltip serves as the
        // text.
        if (copy->m_strText.IsEmpty())
            copy->m_strText = copy->m_strToolTip;
        m_arElements.Add(copy);
        // The counter must grow with the array, as isListed and the layout find the results by it.
        m_nResultCount++;
    }
}

void CZynRibbonMainPanel::OnSearchTextChanged(const CString& text)
{
    CZynRibbonBar* bar = GetRibbonBar();
    if (!m_pOpener || !AfxGetSafeHwnd(bar))
        return;
    RemoveResults();
    // One letter would match too much. With fewer than two, the search ends and the normal
    // commands are laid out again.
    if (text.GetLength() >= 2) {
        m_bSearching = TRUE;
        AddResults(text);
    }
    CClientDC dc(bar);
    CFont* before = dc.SelectObject(bar->GetFont());
    {
        // The menu is open, so the elements are rearranged within its present size.
        CZynValueScope keep(m_bKeepSize, TRUE);
        LayOutElements(&dc, m_rect);
    }
    dc.SelectObject(before);
    if (m_nResultCount > 0) {
        CZynBaseRibbonElement* first = m_arElements[GetCount() - m_nResultCount];
        // The first result is marked at once, so that Enter can run it without an arrow key.
        first->m_bFocused = first->m_bHighlighted = TRUE;
        m_pHighlighted = first;
    }
    if (CWnd* host = GetParentWnd(); AfxGetSafeHwnd(host)) {
        host->Invalidate();
        host->UpdateWindow();
    }
}

BOOL CZynRibbonMainPanel::OnSearchKey(UINT key)
{
    // Other keys are refused, so they stay with the search box for editing.
    if (!m_bSearching || (key != VK_UP && key != VK_DOWN && key != VK_RETURN))
        return FALSE;
    // No value scope may be open here: it would write its old value back into a panel that the
    // command has destroyed.
    if (key == VK_RETURN) // the command may end the panel
        return OnKey(key);
    // The arrows move among the result rows only, not to the search box or the bottom buttons.
    CZynValueScope rows(m_bListRowsOnly, TRUE);
    return OnKey(key);
}

void CZynRibbonMainPanel::EnableCommandSearch(BOOL enable, LPCTSTR prompt, LPCTSTR keys, int, BOOL refresh)
{
    m_bRefreshResults = refresh;
    if (enable && !m_pSearchBox) {
        auto* box = new CZynRibbonSearchBox;
        box->SetKeys(keys);
        // The box counts as a bottom element, so removing it must lower m_nBottomCount as well.
        AddToBottom(box);
        m_pSearchBox = box;
    } else if (!enable && m_pSearchBox) {
        m_nBottomCount--;
        RemoveAt(GetIndex(std::exchange(m_pSearchBox, nullptr)));
    }
    // Also reached when the box was there before, so a second call changes the prompt but not the
    // keys.
    if (m_pSearchBox)
        m_pSearchBox->EnableSearchMode(TRUE, prompt);
}
