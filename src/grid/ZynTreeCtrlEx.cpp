/*
 * Translates between the tree view protocol and the grid. WindowProc hands the tree view range of
 * messages to OnTreeMessage, which turns them into calls on rows, while SetItemInfo and
 * FillItemInfo carry data between TVITEM records and a row with its first cell. Selecting,
 * expanding and label editing run through overrides that ask the parent with SendTreeNotify before
 * the base class acts. The parent may delete the item or destroy the window while it answers, so
 * code that goes on afterwards holds rows by WeakRef and asks LivesAs about the window.
 */
#include "grid/ZynTreeCtrlEx.h"

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "drawing/NoColor.h"

IMPLEMENT_DYNAMIC(CZynTreeCtrlEx, CZynGridCtrl)

BEGIN_MESSAGE_MAP(CZynTreeCtrlEx, CZynGridCtrl)
ON_WM_CREATE()
ON_WM_STYLECHANGED()
ON_WM_SETFOCUS()
ON_WM_CANCELMODE()
ON_WM_KEYDOWN()
ON_WM_CHAR()
ON_WM_LBUTTONDOWN()
ON_WM_RBUTTONDOWN()
ON_WM_LBUTTONDBLCLK()
ON_WM_RBUTTONDBLCLK()
ON_WM_MOUSEMOVE()
ON_WM_MOUSELEAVE()
ON_MESSAGE(WM_SETREDRAW, &CZynTreeCtrlEx::OnSetRedraw)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynTreeCtrlEx::OnDpiChanged)
ON_REGISTERED_MESSAGE(ZYLM_POSTADJUSTLAYOUT, &CZynTreeCtrlEx::OnPostAdjustLayout)
END_MESSAGE_MAP()

// The handles that stand for a place, not for an item
static CZynGridRow* ToRow(HTREEITEM item)
{
    // These constants are not addresses of rows and must not be dereferenced. They become null
    // like an empty handle, so callers that treat them differently, such as InsertItem, compare
    // the handle itself.
    if (item == TVI_ROOT || item == TVI_FIRST || item == TVI_LAST || item == TVI_SORT)
        return nullptr;
    return reinterpret_cast<CZynGridRow*>(item);
}

static HTREEITEM ToItem(CZynGridRow* row)
{
    return reinterpret_cast<HTREEITEM>(row);
}

CZynTreeCtrlEx::CZynTreeCtrlEx()
{
    m_bHeader = FALSE;
    m_bSingleSelection = TRUE;
    m_bGridLines = FALSE;
    m_bCurrentRowPointer = FALSE;
    m_bEditOnFirstClick = FALSE;
    m_columns.EnableAutoSize(TRUE);
    // The only column. Labels, images and overlays are read and written through GetItem(0), so it
    // has to be there before the first row is made.
    InsertColumn(0, u"", 100);
}

CZynTreeCtrlEx::~CZynTreeCtrlEx()
{
    // The window goes while this is still a CZynTreeCtrlEx: virtual calls made from the base
    // destructor would no longer reach the overrides here.
    DestroyWindow();
    // These pointers may lead to m_itemImages and m_stateImages, members that are destroyed before
    // the base class part. Cleared, they do not dangle there.
    m_pImages = m_pStateImages = nullptr;
}

// --- Window and styles

int CZynTreeCtrlEx::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynGridCtrl::OnCreate(createStruct) == -1)
        return -1;
    // The indent needs the window's DPI and has to be known before ApplyStyle, which ends with a
    // layout.
    UpdateIndent();
    ApplyStyle(GetStyle());
    return 0;
}

// Derives the grid's switches from the whole style each time, so a bit that was taken away
// switches its feature off again. Two bits work in reverse: TVS_DISABLEDRAGDROP forbids dragging,
// and a missing TVS_EDITLABELS makes the grid read-only. Whole rows are selected only if labels
// cannot be edited.
void CZynTreeCtrlEx::ApplyStyle(DWORD style)
{
    const auto has = [style](DWORD bit) { return BOOL((style & bit) != 0); };
    m_bExpandButtons = has(TVS_HASBUTTONS);
    m_bTreeLines = has(TVS_HASLINES);
    m_bLinesAtRoot = has(TVS_LINESATROOT);
    m_bReadOnly = !has(TVS_EDITLABELS);
    m_bDragSelection = !has(TVS_DISABLEDRAGDROP);
    if (!m_bDragSelection)
        CancelSelectionDrag();
    m_bRowCheckBoxes = has(TVS_CHECKBOXES);
    m_columns.m_bCheckBox = m_bRowCheckBoxes;
    m_bTrackSelect = has(TVS_TRACKSELECT);
    EnableRowsToolTip(has(TVS_INFOTIP));
    SetHotItem(nullptr);
    EnableWholeRowSelection(has(TVS_FULLROWSELECT) && !has(TVS_EDITLABELS));
    AdjustLayout();
}

void CZynTreeCtrlEx::OnStyleChanged(int styleType, LPSTYLESTRUCT styleStruct)
{
    CZynGridCtrl::OnStyleChanged(styleType, styleStruct);
    // Extended styles arrive here too, and their bits mean other things than the TVS_ ones.
    if (styleType == GWL_STYLE)
        ApplyStyle(styleStruct->styleNew);
}

void CZynTreeCtrlEx::UpdateIndent()
{
    // m_nIndent stays in 96 DPI units and only the scaled copy is used for drawing levels. If
    // ScaleByDpi makes 24 of 16 and m_dScale is 1.25, the result is int(30.5), so 30. Without an
    // indent of its own the copy is -1, and GetLevelOffset falls back to the base class.
    m_nScaledIndent = m_nIndent > 0 ? int(ScaleByDpi(m_nIndent) * m_dScale + 0.5) : -1;
}

LRESULT CZynTreeCtrlEx::OnDpiChanged(WPARAM wParam, LPARAM lParam)
{
    // Before the base class, so that whatever it works out from GetLevelOffset already has the new
    // indent.
    UpdateIndent();
    return CZynGridCtrl::OnDpiChanged(wParam, lParam);
}

void CZynTreeCtrlEx::OnScaleChanged(double oldScale)
{
    UpdateIndent();
    CZynGridCtrl::OnScaleChanged(oldScale);
}

LRESULT CZynTreeCtrlEx::OnSetRedraw(WPARAM wParam, LPARAM)
{
    // The layout is posted, not done at once, so it runs after Default has switched redrawing on
    // again and after the caller's current work.
    if (wParam) {
        m_bLayoutPending = TRUE;
        PostMessage(ZYLM_POSTADJUSTLAYOUT);
    }
    return Default();
}

LRESULT CZynTreeCtrlEx::OnPostAdjustLayout(WPARAM, LPARAM)
{
    // Several posted messages end in one redraw: the first that finds the window visible clears
    // the flag, and the rest return here. While the window is hidden the flag stays set, so a
    // later message lays out again.
    if (!m_bLayoutPending)
        return 0;
    AdjustLayout();
    if (IsWindowVisible()) {
        m_bLayoutPending = FALSE;
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN | RDW_UPDATENOW);
    }
    return 0;
}

// The parent frees what an item's data stands for.
void CZynTreeCtrlEx::ReleaseRow(CZynGridRow* row)
{
    // The handle is kept because the parent may destroy the window during TVN_DELETEITEM. In that
    // case the base class's handling is skipped and only the row itself is released. Without a
    // window nobody is told.
    const HWND hwnd = m_hWnd;
    if (hwnd && !row->IsAutoGroup())
        SendTreeNotify(TVN_DELETEITEM, row, nullptr);
    if (!hwnd || LivesAs(hwnd))
        CZynGridCtrl::ReleaseRow(row);
    else
        CZynBaseAccessibleObject::ReleaseAccessibleObject(row);
}

void CZynTreeCtrlEx::CleanUp()
{
    const HWND hwnd = m_hWnd;
    // Weak references are collected first, since the parent may remove rows while it is being
    // told, which would shift the places in m_rows. Rows that have gone by then are passed over.
    std::vector<WeakRef<CZynGridRow>> rows;
    for (int place = 0; hwnd && place < m_rows.GetCount(); ++place)
        rows.emplace_back(m_rows.GetAt(place));
    for (const WeakRef<CZynGridRow>& row : rows)
        if (row)
            SendTreeNotify(TVN_DELETEITEM, row, nullptr);
    if (!hwnd || LivesAs(hwnd))
        CZynGridCtrl::CleanUp();
}

// --- Messages of tree views

LRESULT CZynTreeCtrlEx::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    return message >= TV_FIRST && message < TV_FIRST + 0x100 ? OnTreeMessage(message, wParam, lParam)
                                                             : CZynGridCtrl::WindowProc(message, wParam, lParam);
}

LRESULT CZynTreeCtrlEx::OnTreeMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    // Only a cast: for many messages lParam is a colour or a pointer to a record, and row must be
    // used just where lParam is an item's handle.
    CZynGridRow* row = ToRow(HTREEITEM(lParam));
    const auto redraw = [this] {
        if (m_bRedrawOnColorChange)
            RedrawWindow();
    };
    switch (message) {
    case TVM_INSERTITEMW: return LRESULT(lParam ? InsertItem(*reinterpret_cast<TVINSERTSTRUCT*>(lParam)) : nullptr);
    case TVM_DELETEITEM: return DeleteItem(HTREEITEM(lParam));
    case TVM_GETITEMW: return FillItemInfo(reinterpret_cast<TVITEM*>(lParam));
    case TVM_SETITEMW: return lParam && SetItemInfo(*reinterpret_cast<TVITEM*>(lParam));
    case TVM_GETITEMSTATE: {
        TVITEM item{};
        item.mask = TVIF_HANDLE | TVIF_STATE;
        item.hItem = HTREEITEM(wParam);
        item.stateMask = UINT(lParam);
        // FillItemInfo may set check and overlay bits that were not asked for, so the result is
        // masked once more.
        return FillItemInfo(&item) ? item.state & UINT(lParam) : 0;
    }
    case TVM_EXPAND: return OnExpandMessage(UINT(wParam), row);
    case TVM_GETNEXTITEM: return LRESULT(GetNextItem(HTREEITEM(lParam), UINT(wParam)));
    case TVM_SELECTITEM: return SelectItem(HTREEITEM(lParam), UINT(wParam));
    case TVM_HITTEST: {
        auto* info = reinterpret_cast<TVHITTESTINFO*>(lParam);
        return LRESULT(info ? info->hItem = HitTest(info->pt, &info->flags) : nullptr);
    }
    case TVM_GETCOUNT: return GetRowCount();
    // Whole rows only: an area 100 high with rows of 18 gives 5.
    case TVM_GETVISIBLECOUNT: return m_nRowHeight > 0 ? m_areas.rows.Height() / m_nRowHeight : 0;
    case TVM_ENSUREVISIBLE: {
        const LONGLONG before = GetVScrollPos();
        if (row)
            EnsureVisible(row, TRUE);
        return before != GetVScrollPos();
    }
    case TVM_GETITEMRECT: return OnGetItemRect(BOOL(wParam), reinterpret_cast<RECT*>(lParam));
    case TVM_EDITLABELW: {
        if (!row)
            return 0;
        SelectItem(ToItem(row), TVGN_CARET);
        // The parent can refuse the edit, and a cell may open no editor window. Both give 0
        // instead of a handle.
        if (!EditItem(row) || !row->GetInPlaceWnd())
            return 0;
        SetEditSelection(SelectAllText);
        return LRESULT(row->GetInPlaceWnd()->m_hWnd);
    }
    case TVM_ENDEDITLABELNOW:
        SetEndEditReason(ZynGridEndByCancelMode); // what comes next is no more of it
        // wParam says whether to cancel, EndEditItem wants to know whether to accept, hence the
        // negation.
        return EndEditItem(!wParam);
    case TVM_GETEDITCONTROL: {
        CZynGridRow* current = GetCurSelRow();
        CWnd* edit = current ? current->GetInPlaceWnd() : nullptr;
        return edit && edit->IsKindOf(RUNTIME_CLASS(CEdit)) ? LRESULT(edit->m_hWnd) : 0;
    }
    case TVM_SETTEXTCOLOR: {
        const COLORREF previous = SetTextColor(COLORREF(lParam), m_bRedrawOnColorChange);
        return previous == NoColor ? SystemInfo().m_clrWindowText : previous;
    }
    case TVM_GETTEXTCOLOR: return m_colors.m_clrText == NoColor ? SystemInfo().m_clrWindowText : m_colors.m_clrText;
    case TVM_SETBKCOLOR: {
        const COLORREF previous = std::exchange(m_colors.m_clrBackground, COLORREF(lParam));
        if (previous != COLORREF(lParam)) {
            InitColors();
            OnColorThemeChanged();
            redraw();
        }
        // The cast to LONG keeps the sign: a previous value of 0xFFFFFFFF comes back as -1 in a
        // 64-bit LRESULT too, not as 4294967295.
        return LRESULT(LONG(previous));
    }
    case TVM_GETBKCOLOR:
        return m_colors.m_clrBackground == NoColor ? SystemInfo().m_clrWindow : m_colors.m_clrBackground;
    case TVM_SETLINECOLOR: return SetLineColor(COLORREF(lParam), m_bRedrawOnColorChange);
    case TVM_GETLINECOLOR: return GetLineColor();
    case TVM_SETINDENT:
        // An indent of 0 returns to the automatic one, stored as -1.
        m_nIndent = wParam ? int(wParam) : -1;
        UpdateIndent();
        AdjustLayout();
        return 0;
    case TVM_GETINDENT: {
        if (m_nIndent > 0)
            return m_nIndent;
        // The automatic indent is a row's height taken back to 96 DPI units, the same units
        // TVM_SETINDENT takes. A base row height of 30 at a DPI scale of 1.5 and a grid scale of 1
        // gives 20.
        const double scale = CZynCommonTools::GetDpiScale(this) * (m_dScale > 0 ? m_dScale : 1);
        return LRESULT(m_nBaseRowHeight / scale + 0.5);
    }
    case TVM_SETITEMHEIGHT: {
        const int previous = m_nRowHeight;
        // Only the low 16 bits count, read with their sign. -1 asks for the default height, which
        // is passed on as 0.
        const int height = short(wParam) == -1 ? 0 : short(wParam);
        SetCustomRowHeights(height, height);
        return previous;
    }
    case TVM_GETITEMHEIGHT: return m_nRowHeight;
    case TVM_GETIMAGELIST: {
        CImageList* images = wParam == TVSIL_STATE ? m_pStateImages : m_pImages;
        return images ? LRESULT(images->GetSafeHandle()) : 0;
    }
    case TVM_SETIMAGELIST: {
        CImageList*& images = wParam == TVSIL_STATE ? m_pStateImages : m_pImages;
        BorrowedImages& own = wParam == TVSIL_STATE ? m_stateImages : m_itemImages;
        const LRESULT previous = images ? LRESULT(images->GetSafeHandle()) : 0;
        // The handle is put in without taking ownership: the list that was there before is not
        // destroyed but returned to the caller, who still owns it. A null handle takes the images
        // away.
        own.m_hImageList = HIMAGELIST(lParam);
        images = lParam ? &own : nullptr;
        AdjustLayout();
        return previous;
    }
    case TVM_SORTCHILDREN: {
        const BOOL hasChildren = row ? row->GetSubItemsCount() > 0 : GetRowCount() > 0;
        SortSubItemsByColumn(row, 0);
        return hasChildren;
    }
    case TVM_SORTCHILDRENCB: {
        const auto* sort = reinterpret_cast<TVSORTCB*>(lParam);
        return sort && SortSubItems(ToRow(sort->hParent), sort->lpfnCompare, sort->lParam, TRUE) > 0;
    }
    case TVM_GETTOOLTIPS: return m_pToolTip ? LRESULT(m_pToolTip->GetSafeHwnd()) : 0;
    default: return CZynGridCtrl::WindowProc(message, wParam, lParam);
    }
}

LRESULT CZynTreeCtrlEx::OnExpandMessage(UINT code, CZynGridRow* row)
{
    if (!row)
        return FALSE;
    // ExpandRow notifies the parent, which may delete the row, so the row is used again only while
    // target still holds it.
    const WeakRef<CZynGridRow> target = row;
    const BOOL before = row->IsExpanded();
    // TVE_TOGGLE is 3, the bits of TVE_COLLAPSE (1) and TVE_EXPAND (2) together, so it also serves
    // as the mask that strips flags such as TVE_COLLAPSERESET.
    switch (code & TVE_TOGGLE) {
    case TVE_EXPAND: ExpandRow(row, TRUE); break;
    case TVE_COLLAPSE: ExpandRow(row, FALSE); break;
    case TVE_TOGGLE: ExpandRow(row, !before); break;
    }
    // The children go only if the row really is collapsed, as the parent may have refused. They
    // are passed as a copy, because removing them changes the row's own list.
    if (target && (code & TVE_COLLAPSERESET) && !row->IsExpanded())
        RemoveRows(std::vector(row->GetSubRows()));
    // Tells whether the state changed, so expanding an expanded row gives FALSE.
    return target && before != row->IsExpanded();
}

LRESULT CZynTreeCtrlEx::OnGetItemRect(BOOL textOnly, RECT* rect)
{
    CZynGridRow* row = rect ? ToRow(*reinterpret_cast<HTREEITEM*>(rect)) : nullptr; // the handle comes where it goes
    if (!row)
        return FALSE;
    const CRect rowRect = row->GetRect();
    // A row without a place on the screen, for instance under a collapsed parent, has an empty
    // rectangle, and the caller's record then stays as it is.
    if (rowRect.IsRectEmpty())
        return FALSE;
    CZynGridItem* item = row->GetItem(0);
    *rect = textOnly && item ? item->GetRect() : rowRect;
    return TRUE;
}

// --- Items

// Before the first sibling with a greater text; null: at the end
static CZynGridRow* FindSortedPlace(const std::vector<CZynGridRow*>& siblings, const CString& text)
{
    // The result is the row to insert behind. Among apple and cherry, banana gets apple, and aaa
    // gets null because the very first sibling is greater. Case does not matter, and an equal text
    // goes behind those already there. The siblings have to be in order already.
    CZynGridRow* after = nullptr;
    for (CZynGridRow* row : siblings) {
        CZynGridItem* item = row->GetItem(0);
        if (item && item->GetLabel().CompareNoCase(text) > 0)
            return after;
        after = row;
    }
    return after;
}

HTREEITEM CZynTreeCtrlEx::InsertItem(const TVINSERTSTRUCT& insert)
{
    CZynGridRow* parent = ToRow(insert.hParent);
    // A parent that is not in the list gets no children. TVI_ROOT and null pass as null and mean
    // the top level.
    if (parent && m_rows.Find(parent) < 0)
        return nullptr;
    CZynGridRow* row = CreateRow(1);
    row->AllowSubItems(TRUE);
    row->SetExpanded(FALSE);
    TVITEM item = insert.item;
    // The caller's record does not know the new row yet. The data goes in before the row is
    // placed, since sorting needs its label.
    item.hItem = ToItem(row);
    SetItemInfo(item);

    std::vector<CZynGridRow*> siblings;
    // Below a parent, InsertSubItem finds the place from after by itself, so siblings are
    // collected only for sorting and for the top level. There GetSubtreeEnd jumps over all
    // descendants from one top-level row to the next.
    if (insert.hInsertAfter == TVI_SORT || !parent) {
        if (parent)
            siblings = parent->GetSubRows();
        else
            for (int place = 0; place < m_rows.GetCount(); place = m_rows.GetSubtreeEnd(place))
                siblings.push_back(m_rows.GetAt(place));
    }
    CZynGridRow* after = ToRow(insert.hInsertAfter);
    BOOL first = insert.hInsertAfter == TVI_FIRST;
    if (insert.hInsertAfter == TVI_SORT) {
        after = FindSortedPlace(siblings, row->GetItem(0) ? row->GetItem(0)->GetLabel() : CString());
        // No predecessor among existing siblings means the front. With no siblings at all the
        // front and the end are the same, and the row is simply appended.
        first = !after && !siblings.empty();
    }
    if (parent) {
        parent->AllowSubItems(TRUE);
        parent->InsertSubItem(row, after, TRUE, first);
    } else if (first) {
        InsertRowAt(0, row, TRUE);
    } else {
        const BOOL known = after && std::ranges::find(siblings, after) != siblings.end();
        // The new row must go behind the whole subtree of after, or it would split it. If A stands
        // at 0 with children at 1 and 2, the place is 3. A handle that is no top-level row leads
        // to the end of the list.
        InsertRowAt(known ? m_rows.GetSubtreeEnd(m_rows.Find(after)) : m_rows.GetCount(), row, TRUE);
    }
    return ToItem(row);
}

BOOL CZynTreeCtrlEx::DeleteItem(HTREEITEM item)
{
    const WeakRef<CZynGridRow> row = ToRow(item);
    // A handle that stands for no item, such as TVI_ROOT or null, empties the whole tree.
    if (!row) {
        RemoveAll();
        return TRUE;
    }
    // The selection goes to the item's neighbour, or up.
    if (HoldsSelection(*row) && m_rows.Find(row) >= 0) {
        // The next sibling is preferred, then the previous one, then the parent. If there is none
        // of them, nothing stays selected. This happens before the removal, while the neighbours
        // can still be found from the row.
        const HTREEITEM next = GetNextSibling(row, 1), neighbour = next ? next : GetNextSibling(row, -1);
        MoveSelectionTo(neighbour ? ToRow(neighbour) : row->GetParentRow());
    }
    // Moving the selection notifies the parent, who may have deleted the row already.
    return row && RemoveRow(row);
}

BOOL CZynTreeCtrlEx::SetItemInfo(const TVITEM& item)
{
    CZynGridRow* row = ToRow(item.hItem);
    if (!row)
        return FALSE;
    CZynGridItem* cell = row->GetItem(0);
    if (cell && (item.mask & TVIF_TEXT) && item.pszText)
        cell->SetValue(COleVariant(item.pszText), FALSE);
    // SetImage takes all three images at once, so those the mask leaves out are passed back
    // unchanged.
    if (cell && (item.mask & (TVIF_IMAGE | TVIF_SELECTEDIMAGE)))
        cell->SetImage(item.mask & TVIF_IMAGE ? item.iImage : cell->GetImage(),
                       item.mask & TVIF_SELECTEDIMAGE ? item.iSelectedImage : cell->GetSelectedImage(),
                       cell->GetOverlayImage());
    if (item.mask & TVIF_PARAM)
        row->SetData(DWORD_PTR(item.lParam));
    // Gives an item without children the mark of having some, to be supplied later. A cChildren of
    // 0 does not take that mark away.
    if ((item.mask & TVIF_CHILDREN) && item.cChildren && !row->GetSubItemsCount())
        row->SetSubItemsOnDemand(TRUE);
    if (item.mask & TVIF_STATE) {
        if (item.stateMask & TVIS_BOLD)
            row->SetBold((item.state & TVIS_BOLD) != 0);
        const BOOL expanded = (item.state & TVIS_EXPANDED) != 0;
        // A row without children has nothing to open, so only its flag is set, ready for the
        // children that may follow.
        if ((item.stateMask & TVIS_EXPANDED) && row->GetSubItemsCount())
            row->Expand(expanded);
        else if (item.stateMask & TVIS_EXPANDED)
            row->SetExpanded(expanded);
        // State images count from 1 and checks from 0: a state of 0x2000 is image 2 and becomes
        // check 1. Image 0, which means none, is held at check 0. FillItemInfo does the reverse.
        if (const int image = int((item.state & TVIS_STATEIMAGEMASK) >> 12); item.stateMask & TVIS_STATEIMAGEMASK)
            row->SetCheck(std::max(0, image - 1));
        if (cell && (item.stateMask & TVIS_OVERLAYMASK))
            cell->SetImage(cell->GetImage(), cell->GetSelectedImage(), int((item.state & TVIS_OVERLAYMASK) >> 8));
    }
    row->RedrawRow();
    return TRUE;
}

BOOL CZynTreeCtrlEx::FillItemInfo(TVITEM* item)
{
    CZynGridRow* row = item ? ToRow(item->hItem) : nullptr;
    if (!row)
        return FALSE;
    CZynGridItem* cell = row->GetItem(0);
    // With m_bMaskedFill off, state and parameter are filled in unasked, and all state bits with
    // them. Text, images and children still follow the caller's mask.
    const UINT mask = m_bMaskedFill ? item->mask : item->mask | TVIF_STATE | TVIF_PARAM;
    const UINT stateMask = m_bMaskedFill ? item->stateMask : UINT(-1);
    if (mask & TVIF_CHILDREN)
        item->cChildren = row->IsGroup() ? 1 : row->GetSubItemsCount();
    if (mask & TVIF_IMAGE)
        item->iImage = cell ? cell->GetImage() : 0;
    if (mask & TVIF_SELECTEDIMAGE)
        item->iSelectedImage = cell ? std::max(0, cell->GetSelectedImage()) : 0;
    if (mask & TVIF_PARAM)
        item->lParam = LPARAM(row->GetData());
    if (mask & TVIF_STATE) {
        item->state = 0;
        if ((stateMask & TVIS_SELECTED) && row->IsSelectedOrCurrent())
            item->state |= TVIS_SELECTED;
        if ((stateMask & TVIS_EXPANDED) && row->GetSubItemsCount() && row->IsExpanded())
            item->state |= TVIS_EXPANDED;
        if ((stateMask & TVIS_BOLD) && row->IsBold())
            item->state |= TVIS_BOLD;
        if (row->HasCheckBox())
            item->state |= UINT(row->GetCheck() + 1) << 12;
        if (cell)
            item->state |= UINT(std::max(0, cell->GetOverlayImage())) << 8;
    }
    // The copy is cut to the buffer and always ends with a null character: a cchTextMax of 260
    // takes at most 259 characters.
    if ((mask & TVIF_TEXT) && item->pszText && item->cchTextMax > 0)
        lstrcpynW(item->pszText, cell ? cell->FormatItem() : CString(), item->cchTextMax);
    return TRUE;
}

// --- From item to item

HTREEITEM CZynTreeCtrlEx::GetNextSibling(CZynGridRow* row, int step)
{
    const CZynGridRowList& rows = GetRowListInUse();
    int place = rows.Find(row);
    if (place < 0)
        return nullptr;
    const CZynGridRow* parent = row->GetParentRow();
    // Walks the flat list, where descendants stand between siblings and are stepped over. The
    // first row outside the parent's subtree ends the search early. At the top level there is no
    // such border, so it runs until GetAt gives null.
    for (place += step; CZynGridRow* next = rows.GetAt(place); place += step) {
        if (next->GetParentRow() == parent) {
            if (!next->IsFilteredOut())
                return ToItem(next);
        } else if (parent && !next->IsSubItemOf(parent)) {
            return nullptr;
        }
    }
    return nullptr;
}

HTREEITEM CZynTreeCtrlEx::GetNextItem(HTREEITEM item, UINT code)
{
    // The visible places and the shown order come from the layout. The selected row and a row's
    // parent do not need it.
    if (m_bRowsDirty && code != TVGN_CARET && code != TVGN_PARENT)
        AdjustLayout();
    CZynGridRow* row = ToRow(item);
    // The codes from TVGN_NEXT to TVGN_PREVIOUSVISIBLE start from an item. Without one they all
    // answer with the root, which also keeps the cases below from using a null row.
    // TVGN_FIRSTVISIBLE lies in that range but needs no item.
    if (!row && code >= TVGN_NEXT && code <= TVGN_PREVIOUSVISIBLE && code != TVGN_FIRSTVISIBLE)
        code = TVGN_ROOT;
    const auto shown = [this](int number) { return ToItem(GetRowAt(m_layout.GetShown(number))); };
    switch (code) {
    case TVGN_ROOT: return ToItem(GetRowListInUse().GetAt(0));
    case TVGN_PARENT: return ToItem(row->GetParentRow());
    case TVGN_CHILD: return ToItem(row->GetSubItem(0));
    case TVGN_CARET: return ToItem(GetCurSelRow());
    case TVGN_NEXT: return GetNextSibling(row, 1);
    case TVGN_PREVIOUS: return GetNextSibling(row, -1);
    case TVGN_FIRSTVISIBLE: return m_nFirstVisible < 0 ? nullptr : ToItem(GetRowAt(m_nFirstVisible));
    case TVGN_LASTVISIBLE: return m_nLastVisible < 0 ? nullptr : ToItem(GetRowAt(m_nLastVisible));
    // The number of shown rows up to and including this one is the number of the next, counting
    // from 0. If places 0, 1 and 4 are shown, the row at 1 gives 2, which is place 4. The previous
    // one leaves the row itself out and takes one away: 1 - 1 = 0, place 0.
    case TVGN_NEXTVISIBLE: return shown(m_layout.GetShownCount(0, GetRowPosition(row) + 1));
    case TVGN_PREVIOUSVISIBLE: return shown(m_layout.GetShownCount(0, GetRowPosition(row)) - 1);
    default: return nullptr;
    }
}

HTREEITEM CZynTreeCtrlEx::HitTest(CPoint point, UINT* flags)
{
    UINT found = 0;
    if (point.y < m_areas.rows.top)
        found |= TVHT_ABOVE;
    if (point.y >= m_areas.rows.bottom)
        found |= TVHT_BELOW;
    if (point.x >= m_areas.rows.right)
        found |= TVHT_TORIGHT;
    if (point.x < m_areas.rows.left)
        found |= TVHT_TOLEFT;
    CZynGridRow* row = nullptr;
    // Outside the rows the flags only tell the direction, two of them at a corner, and no row is
    // looked for.
    if (!found) {
        CZynGridItemID id;
        CZynGridItem* item = nullptr;
        int area = -1;
        row = CZynGridCtrl::HitTest(point, id, item, &area);
        found = !row                          ? TVHT_NOWHERE
                : area == ZynGridHitExpandBox ? TVHT_ONITEMBUTTON
                : area == ZynGridHitCheckBox  ? TVHT_ONITEMSTATEICON
                                              : TVHT_ONITEMLABEL;
    }
    if (flags)
        *flags = found;
    return ToItem(row);
}

// --- Selection, expanding, editing: the parent is asked

BOOL CZynTreeCtrlEx::SelectItem(HTREEITEM item, UINT code)
{
    CZynGridRow* row = ToRow(item);
    if (m_bRowsDirty)
        AdjustLayout();
    // An item that is not in the list or is filtered out can be neither scrolled to nor selected.
    if (row && (m_rows.Find(row) < 0 || row->IsFilteredOut()))
        return FALSE;
    if (code == TVGN_FIRSTVISIBLE) {
        if (row)
            ScrollToRow(row->GetIndex());
        return row != nullptr;
    }
    if (code != TVGN_CARET)
        return FALSE;
    const HWND hwnd = m_hWnd;
    const WeakRef<CZynGridRow> target = row;
    // All ancestors are opened first, as a row under a collapsed one could not be seen. Each step
    // notifies the parent, so the ancestors are held weakly as well.
    if (row)
        for (WeakRef<CZynGridRow> parent = row->GetParentRow(); parent;
             parent = parent ? parent->GetParentRow() : nullptr)
            ExpandRow(parent, TRUE);
    if (!LivesAs(hwnd) || (row && !target))
        return FALSE;
    // The index is taken only now, because rows may have come or gone while the ancestors were
    // opened. Without a row the empty ID clears the selection.
    const CZynGridItemID id = row ? CZynGridItemID(row->GetIndex(), -1) : CZynGridItemID();
    SetCurSel(id, row ? SM_SINGLE | SM_SELECT | SM_ROW : 0);
    // Success is judged by what is selected in the end, since the parent may have refused or
    // chosen another item.
    if (!LivesAs(hwnd) || GetCurSelRow() != row)
        return FALSE;
    if (row)
        EnsureVisible(row, TRUE);
    if (LivesAs(hwnd))
        UpdateWindow();
    return TRUE;
}

// It is selected, or something under it.
BOOL CZynTreeCtrlEx::HoldsSelection(const CZynGridRow& row)
{
    CZynGridRow* selected = GetCurSelRow();
    return selected && (selected == &row || selected->IsSubItemOf(&row));
}

// Without scrolling. Null: nothing is selected.
void CZynTreeCtrlEx::MoveSelectionTo(CZynGridRow* row)
{
    if (m_bRowsDirty)
        AdjustLayout();
    if (row != GetCurSelRow())
        SetCurSel(row ? CZynGridItemID(row->GetIndex(), -1) : CZynGridItemID(),
                  row ? SM_SINGLE | SM_SELECT | SM_ROW : 0);
}

BOOL CZynTreeCtrlEx::SetCurSel(CZynGridItemID id, DWORD flags, BOOL redraw)
{
    const WeakRef<CZynGridRow> oldRow = GetCurSelRow();
    const WeakRef<CZynGridRow> newRow = id.m_nRow >= 0 ? GetRow(id.m_nRow) : nullptr;
    // Changes made during a layout, and those that stay on the same row, are no change of
    // selection for the parent and go through without notifications.
    if (m_bInLayout || oldRow.Get() == newRow.Get())
        return CZynGridCtrl::SetCurSel(id, flags, redraw);
    const UINT action = UINT(m_mouse.source); // 1 mouse, 2 keyboard, as TVC_ has them
    const HWND hwnd = m_hWnd;
    const BOOL hadRow = newRow != nullptr;
    if (!SendTreeNotify(TVN_SELCHANGING, oldRow, newRow, action) || (hwnd && !LivesAs(hwnd)))
        return FALSE;
    if (hadRow && !newRow) // the parent has removed it
        return FALSE;
    const BOOL result = CZynGridCtrl::SetCurSel(id, flags, redraw);
    // Reports the row that is really current now, which need not be the one asked for. If it is
    // still the old one, SendTreeNotify sends nothing.
    if (!hwnd || LivesAs(hwnd))
        SendTreeNotify(TVN_SELCHANGED, oldRow, GetCurSelRow(), action);
    return result;
}

void CZynTreeCtrlEx::ExpandRow(CZynGridRow* row, BOOL expand)
{
    // The negations make any nonzero BOOL equal to TRUE. A row already in the wanted state causes
    // no notifications.
    if (!row || !row->IsExpanded() == !expand)
        return;
    const UINT action = expand ? TVE_EXPAND : TVE_COLLAPSE;
    const WeakRef<CZynGridRow> target = row;
    if (!SendTreeNotify(TVN_ITEMEXPANDING, nullptr, row, action) || !target)
        return;
    CZynGridCtrl::ExpandRow(row, expand);
    if (target && !expand && HoldsSelection(*row)) // nobody would see it
        MoveSelectionTo(row);
    // TVN_ITEMEXPANDED follows only if the row still exists and has really reached the wanted
    // state.
    if (target && !row->IsExpanded() == !expand)
        SendTreeNotify(TVN_ITEMEXPANDED, nullptr, row, action);
}

BOOL CZynTreeCtrlEx::EditItem(CZynGridRow* row, LPPOINT point)
{
    const WeakRef<CZynGridRow> target = row;
    return SendTreeNotify(TVN_BEGINLABELEDIT, nullptr, row) && target && CZynGridCtrl::EditItem(row, point);
}

// The parent hears the new name before the item has it, and takes it by answering anything but 0.
BOOL CZynTreeCtrlEx::EndEditItem(BOOL accept)
{
    // A second call while the parent is still being asked goes straight to the base class, so the
    // question is not put twice.
    if (!m_refs.editedItem || m_edit.ending)
        return CZynGridCtrl::EndEditItem(accept);
    const HWND hwnd = m_hWnd;
    m_edit.ending = TRUE; // a question of the parent's takes the focus
    const BOOL refused = SendTreeNotify(TVN_ENDLABELEDIT, nullptr, m_refs.editedItem->GetRow(), !accept);
    if (!LivesAs(hwnd))
        return TRUE;
    m_edit.ending = FALSE;
    // SendTreeNotify gives TRUE when the answer was 0, and for this notification 0 means the text
    // is rejected. It also gives TRUE when notifications are off, so in that case the result must
    // not count as a refusal.
    return CZynGridCtrl::EndEditItem(accept && (!refused || !m_bNotifications));
}

// What comes of it is the owner's business. Cells that are dragged would take the place of others' labels.
BOOL CZynTreeCtrlEx::OnBeginDrag(CPoint point)
{
    if (SendTreeNotify(TVN_BEGINDRAG, nullptr, GetCurSelRow(), 0, &point))
        CZynGridCtrl::OnBeginDrag(point);
    return TRUE;
}

BOOL CZynTreeCtrlEx::SendTreeNotify(UINT code, CZynGridRow* oldRow, CZynGridRow* newRow, UINT action,
                                    const POINT* point)
{
    CWnd* owner = GetNotifyWnd();
    // Without a window to ask, the result is FALSE, the same as an objection from the parent.
    if (!owner || !::IsWindow(owner->m_hWnd))
        return FALSE;
    // With notifications off the parent counts as having answered 0. Hosts that add children on
    // expanding can still get TVN_ITEMEXPANDING through m_bNotifyExpandingAlways.
    if (!m_bNotifications && !(code == TVN_ITEMEXPANDING && m_bNotifyExpandingAlways))
        return TRUE;
    const NMHDR header{m_hWnd, UINT_PTR(GetDlgCtrlID()), code};
    const auto send = [&](auto& record) { return owner->SendMessage(WM_NOTIFY, header.idFrom, LPARAM(&record)) == 0; };
    const auto fill = [&](TVITEM& item, CZynGridRow* row, UINT mask, UINT stateMask) {
        item.hItem = ToItem(row);
        item.mask = mask;
        item.stateMask = stateMask;
        // For a null row this fills nothing, and the record keeps its zeros apart from the masks.
        FillItemInfo(&item);
    };
    switch (code) {
    case NM_CLICK:
    case NM_DBLCLK:
    case NM_RCLICK:
    case NM_RDBLCLK:
    case NM_SETFOCUS: {
        NMHDR record = header;
        return send(record);
    }
    }
    if (!oldRow && !newRow)
        return TRUE;
    if (code == TVN_BEGINLABELEDIT || code == TVN_ENDLABELEDIT) {
        TCHAR text[1024] = {};
        NMTVDISPINFO record{};
        record.hdr = header;
        record.item.pszText = action ? nullptr : text; // none: what was typed is dropped
        record.item.cchTextMax = action ? 0 : int(std::size(text));
        fill(record.item, newRow, TVIF_TEXT | TVIF_PARAM | TVIF_STATE | TVIF_HANDLE, TVIS_SELECTED | TVIS_EXPANDED);
        // The label's present text is already in the buffer. At the end of an edit the editor's
        // text replaces it, as the item itself does not have the new text yet.
        if (CWnd* edit = code == TVN_ENDLABELEDIT ? newRow->GetInPlaceWnd() : nullptr)
            edit->GetWindowText(text, int(std::size(text)));
        return send(record);
    }
    UINT mask = TVIF_PARAM | TVIF_HANDLE;
    UINT stateMask = 0;
    switch (code) {
    case TVN_BEGINDRAG: mask |= TVIF_STATE; break;
    case TVN_ITEMEXPANDED:
    case TVN_ITEMEXPANDING:
        mask |= TVIF_STATE | TVIF_IMAGE;
        stateMask = TVIS_SELECTED | TVIS_EXPANDED;
        break;
    case TVN_SELCHANGED:
    case TVN_SELCHANGING:
        if (oldRow == newRow)
            return TRUE;
        mask |= TVIF_STATE;
        stateMask = TVIS_SELECTED;
        break;
    }
    NMTREEVIEW record{};
    record.hdr = header;
    record.action = action;
    fill(record.itemOld, oldRow, mask, stateMask);
    fill(record.itemNew, newRow, mask, stateMask);
    if (point)
        record.ptDrag = *point;
    return send(record);
}
