// The buttons in the header, and the menu from which a column's values are chosen.

#include <algorithm>
#include <utility>

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynResourceScope.h"
#include "grid/ZynGridCtrl.h"
#include "grid/ZynGridFilterMenu.h"
#include "resources/grid/Ids.h"
#include "theme/ZynVisualManager.h"

// Draws the filter buttons in the header, collects the distinct values of a column, and opens the
// popup in which some of them are chosen. A click goes to the owner first; after that
// OnColumnButtonClick hands a menu to ShowFilterPopupMenu, which fills an empty list of values
// through GetColumnValues. The choices live in the provider that GetFilterParams makes at first
// need, and IsRowFilteredByMenus asks it about a row. Several methods keep the window handle and
// ask LivesAs after a call that may reach the owner, because the grid may be gone by then.
void CZynGridCtrl::EnableFilterMenu(BOOL enable, UINT menuId, UINT command, BOOL singleColumn)
{
    m_bFilterMenu = enable;
    m_nFilterMenu = menuId;
    m_nFilterCommand = command;
    m_bFilter = enable || m_pfnFilter;
    // Switching off drops the choices of all columns with the provider, so a later switch on
    // begins with a fresh one.
    if (!enable)
        m_pFilterParams.reset();
    else if (CZynGridFilterParamsProvider* params = GetFilterParams())
        params->m_bSingleColumn = singleColumn;
    // m_bFilter has to be set by now, since LoadFilterButtonImages loads nothing while it is
    // FALSE.
    if (enable && !m_filterImages.GetCount())
        LoadFilterButtonImages();
    AdjustLayout();
}

// Null while the menu is off and no provider exists, so callers have to test the result.
CZynGridFilterParamsProvider* CZynGridCtrl::GetFilterParams()
{
    if (m_bFilterMenu && !m_pFilterParams)
        m_pFilterParams.reset(CreateFilterParams());
    return m_pFilterParams.get();
}

CZynGridFilterParamsProvider* CZynGridCtrl::CreateFilterParams()
{
    return new CZynGridFilterParamsProvider;
}

// A row is shown when each column's choice has its value. A group goes with its last row.
BOOL CZynGridCtrl::IsRowFilteredByMenus(CZynGridRow* row)
{
    if (!m_pFilterParams || !IsFilterActive())
        return FALSE;
    if (row->IsAutoGroup())
        return !row->HasUnfilteredSubItems();
    // The first row of a new pass brings the lookups of all columns up to date; the rest of the
    // pass skips it. If the pass goes from 6 to 7, the exchange returns 6 once and 7 from then on.
    if (std::exchange(m_nMenuFilterPass, m_nFilterPass) != m_nFilterPass)
        for (const auto& params : m_pFilterParams->m_map.GetAll())
            params.second->UpdateLookup();
    return std::ranges::any_of(m_pFilterParams->m_map.GetAll(), [&](const auto& params) {
        return m_pFilterParams->FilterRow(row, params.second.get());
    });
}

// The selection goes: what is typed next must not reach a cell that has just been hidden.
void CZynGridCtrl::OnFilterMenuCommand()
{
    const HWND hwnd = m_hWnd;
    PutSelectionAside();
    if (LivesAs(hwnd))
        AdjustLayout();
}

// Values are told apart by their labels: two cells that show the same text give one entry, that of
// the first row. Items are gathered rather than texts because sorting needs their typed values.
int CZynGridCtrl::GetColumnValues(int column, CStringList& values, BOOL sort, BOOL visibleOnly)
{
    values.RemoveAll();
    if (m_virtual.on)
        return 0;
    std::set<CString> seen;
    std::vector<CZynGridItem*> items;
    const CZynGridRowList& rows = GetRowListInUse();
    for (int place = 0; place < rows.GetCount(); ++place) {
        CZynGridRow* row = rows.GetAt(place);
        CZynGridItem* item = row->IsAutoGroup() || (visibleOnly && !row->IsVisible()) ? nullptr : row->GetItem(column);
        if (item && seen.insert(item->GetLabel()).second)
            items.push_back(item);
    }
    if (sort) { // an empty one, numbers and dates as the column is, texts letter by letter
        const auto rank = [](CZynGridItem* item) {
            return item->GetLabel().IsEmpty() ? 0 : item->GetValue().vt == VT_BSTR ? 2 : 1;
        };
        // Ranks come first, so CompareItems is asked about two items of rank 1 and not about a
        // number against a text. An empty cell, 9, 10 and the text "abc" have the ranks 0, 1, 1
        // and 2.
        std::stable_sort(items.begin(), items.end(), [&](CZynGridItem* one, CZynGridItem* other) {
            if (rank(one) != rank(other))
                return rank(one) < rank(other);
            return rank(one) == 1 ? CompareItems(one, other) < 0 : one->GetLabel().Compare(other->GetLabel()) < 0;
        });
    }
    for (CZynGridItem* item : items)
        values.AddTail(item->GetLabel());
    return int(values.GetCount());
}

// --- The buttons

BOOL CZynGridCtrl::LoadFilterButtonImages()
{
    // Cleared before the test: without a filter the strip stays empty, and GetFilterButtonImage
    // then gives -1 for it.
    m_filterImages.Clear();
    m_filterImages.m_sizeImage = CSize(12, 12);
    if (!m_bFilter || !m_filterImages.Load(IDR_GRID_FILTER_BUTTONS))
        return FALSE;
    constexpr COLORREF base = RGB(92, 92, 92);
    m_filterImages.AdaptColors(base, m_bVisualManagerStyle ? SystemInfo().m_clrBarText : SystemInfo().m_clrBtnText);
    CZynCommonTools::GetScaledImageSize(m_filterImages, this);
    if (m_hWnd)
        InvalidateRect(&m_areas.header, FALSE);
    return TRUE;
}

BOOL CZynGridCtrl::HasColumnFilterButton(int)
{
    return m_bFilter;
}

int CZynGridCtrl::GetFilterButtonImage(int column, BOOL showSort)
{
    const int sort = showSort ? m_columns.GetColumnSortState(column) : 0;
    // Image 0 is for an unsorted column, 1 for a positive sort state, 2 for a negative one. A
    // strip with just two images has no number 2, so the result is -1 and OnDrawColumnButton draws
    // a sort arrow instead.
    const int image = sort > 0 ? 1 : sort < 0 ? 2 : 0;
    const CZynImageStrip& images = m_pOwnFilterImages ? *m_pOwnFilterImages : m_filterImages;
    return image < images.GetCount() ? image : -1;
}

void CZynGridCtrl::OnDrawColumnButton(CDC* dc, CRect rect, int column, BOOL showSort)
{
    if (rect.IsRectEmpty())
        return;
    CZynImageStrip& images = m_pOwnFilterImages ? *m_pOwnFilterImages : m_filterImages;
    const int image = GetFilterButtonImage(column, showSort);
    if (image >= 0) {
        Theme().DrawGridFilterButton(this, dc, rect, column == m_columns.GetHighlightButtonColumn(), FALSE);
        const CSize size = images.GetImageSize(TRUE);
        if (size.cx >= rect.Width())
            return;
        // Centred, then one pixel to the right: 12 pixels in a width of 17 begin at 5 / 2 + 1 = 3.
        // A picture higher than the button starts at its top instead of above it.
        const CPoint at(rect.left + (rect.Width() - size.cx) / 2 + 1,
                        std::max(int(rect.top), int(rect.top + (rect.Height() - size.cy) / 2)));
        images.DrawEx(dc, CRect(at, size), image);
        return;
    }
    const int sort = showSort ? m_columns.GetColumnSortState(column) : 0;
    if (!sort)
        return;
    const int margin = ScaleByDpi(5);
    rect.DeflateRect(margin, margin);
    // A wide button keeps a square at its right end for the arrow. 30 by 20 becomes 20 by 20, then
    // loses int(2.68) = 2 at top and bottom, which leaves 20 by 16.
    if (rect.Width() >= rect.Height()) {
        rect.left = rect.right - rect.Height();
        rect.DeflateRect(0, int(rect.Height() * 0.134));
    }
    OnDrawSortArrow(dc, rect, sort > 0);
}

CRect CZynGridCtrl::GetColumnButtonRect(CRect cellRect, int column)
{
    if (!HasColumnFilterButton(column))
        return CRect(0, 0, 0, 0);
    // In a column narrower than the button, the button takes the whole cell and doesn't reach into
    // the column before.
    cellRect.left = std::max(cellRect.left, cellRect.right - LONG(m_nButtonWidth));
    return cellRect;
}

// --- The menu

void CZynGridCtrl::OnColumnButtonClick(int column, CRect)
{
    const HWND hwnd = m_hWnd;
    SendToOwner(ZYLM_GRID_COLUMN_BTN_CLICK, WPARAM(GetDlgCtrlID()), LPARAM(column));
    if (!LivesAs(hwnd) || !m_bFilter || !m_bFilterMenu)
        return;
    CMenu menu; // the popup takes its first submenu over
    HMENU items = nullptr;
    if (m_nFilterMenu && menu.LoadMenu(m_nFilterMenu) && menu.GetSubMenu(0)) {
        items = menu.GetSubMenu(0)->m_hMenu;
        // RemoveMenu takes the submenu out without destroying it; otherwise it would go with the
        // local menu while the popup still uses it.
        menu.RemoveMenu(0, MF_BYPOSITION);
    }
    CStringList values;
    ShowFilterPopupMenu(items, m_nFilterCommand ? m_nFilterCommand : UINT(FilterMenuId), column, nullptr, values, -1,
                        -1, 0);
}

BOOL CZynGridCtrl::ShowFilterPopupMenu(HMENU menu, UINT command, int column, CZynGridFilterParams* params,
                                       CStringList& values, int x, int y, DWORD flags)
{
    // Without parameters from the caller, the column's own ones are taken from the provider.
    if (!params && GetFilterParams())
        params = GetFilterParams()->GetColumnParams(column);
    if (!params || !m_hWnd) {
        if (menu)
            ::DestroyMenu(menu);
        return FALSE;
    }
    if (values.IsEmpty())
        GetColumnValues(column, values, TRUE, FALSE);
    auto* popup = new CZynGridFilterPopupMenu(command, &values, params, this); // deletes itself
    const HWND hwnd = m_hWnd;
    // SendMessage returns when the old menu has handled the close, and the grid may have been
    // destroyed meanwhile. The new popup has no window yet, so it is deleted by hand in that case.
    if (CZynPopupMenu* open = CZynPopupMenu::GetActiveMenu())
        open->SendMessage(WM_CLOSE);
    if (!LivesAs(hwnd)) {
        delete popup;
        return FALSE;
    }
    // -1, -1 asks for the place right below the column's button, in screen coordinates.
    if (x == -1 && y == -1 && column >= 0) {
        CRect rect(0, 0, 0, 0);
        m_columns.GetColumnRect(column, rect);
        rect = GetColumnButtonRect(rect, column);
        ClientToScreen(&rect);
        x = rect.left;
        y = rect.bottom;
    }
    return popup->Create(this, x, y, menu, FALSE, flags != 0);
}
