/*
 * Answers a screen reader's questions about the header, the group-by box and the filter bar of a
 * grid. A child number leads either to an object of its own, handed out by GiveAccessible, or to
 * OnSetAccData, which describes the child in m_accData; SetAccData describes the object itself.
 * Child numbers start at 1, and 0 is CHILDID_SELF. Positions are mostly worked out in the grid's
 * client coordinates and turned into screen coordinates by SetRect. Objects for columns and filter
 * cells are made at the first request and kept in the column's info.
 */
#include "grid/ZynGridAccessible.h"

#include <algorithm>

#include "drawing/ZynPaintDC.h"
#include "grid/ZynGridCtrl.h"
#include "grid/ZynGridFilterBar.h"

HRESULT GiveAccessible(CZynBaseAccessibleObject* object, IDispatch** dispatch)
{
    // The result is written even when there is no object, so the caller finds null and not an old
    // pointer.
    IUnknown* unknown = object ? object->GetInterface(&IID_IAccessible) : nullptr;
    *dispatch = static_cast<IAccessible*>(unknown);
    if (!unknown)
        return S_FALSE;
    // GetInterface doesn't count a reference, but a COM caller will release what it gets. Without
    // this the object would lose a reference that isn't the caller's.
    unknown->AddRef();
    return S_OK;
}

HRESULT GiveAccessible(CWnd* window, IDispatch** dispatch)
{
    *dispatch = nullptr;
    // IAccessible derives from IDispatch, so its pointer can be stored in an IDispatch pointer.
    // The reference that comes with it passes to the caller.
    if (window && window->m_hWnd)
        AccessibleObjectFromWindow(window->m_hWnd, DWORD(OBJID_CLIENT), IID_IAccessible,
                                   reinterpret_cast<void**>(dispatch));
    return *dispatch ? S_OK : S_FALSE;
}

// Wraps either kind of object in a VARIANT. The type is set to VT_DISPATCH last, once there is a
// pointer, so a failed call leaves an empty VARIANT that can be cleared.
template <class Object>
static HRESULT Give(Object* object, VARIANT* child)
{
    child->vt = VT_EMPTY;
    child->pdispVal = nullptr;
    const HRESULT result = GiveAccessible(object, &child->pdispVal);
    if (result == S_OK)
        child->vt = VT_DISPATCH;
    return result;
}

HRESULT GiveAccessible(CZynBaseAccessibleObject* object, VARIANT* child)
{
    return Give(object, child);
}

HRESULT GiveAccessible(CWnd* window, VARIANT* child)
{
    return Give(window, child);
}

IMPLEMENT_DYNAMIC(CZynGridAccGroupByBox, CZynBaseAccessibleObject)
IMPLEMENT_DYNAMIC(CZynGridAccFilterBar, CZynBaseAccessibleObject)

// --- What they have in common

HRESULT CZynGridAccPart::get_accParent(IDispatch** parent)
{
    return parent ? GiveAccessible(GetParentWnd(), parent) : E_INVALIDARG;
}

CWnd* CZynGridAccPart::GetParentWnd() const
{
    return m_pGrid;
}

HRESULT CZynGridAccPart::accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child)
{
    if (!left || !top || !width || !height || child.vt != VT_I4)
        return E_INVALIDARG;
    // Both ways fill m_accData: SetAccData for the object itself, OnSetAccData for a child. The
    // rectangle is read from there, so it must be in screen coordinates by then.
    if (!m_pGrid->m_hWnd || !(child.lVal == CHILDID_SELF ? SetAccData(m_pGrid, m_accData) : OnSetAccData(child.lVal)))
        return S_FALSE;
    const CRect& rect = m_accData.m_rect;
    *left = rect.left;
    *top = rect.top;
    *width = rect.Width();
    *height = rect.Height();
    return S_OK;
}

BOOL CZynGridAccPart::CanClickColumns() const
{
    return m_pGrid->m_hWnd && (m_pGrid->GetHeaderFlags() & (ZynGridHeaderSort | ZynGridHeaderSelect));
}

HRESULT CZynGridAccPart::accDoDefaultAction(VARIANT child)
{
    // Anything that can't be clicked ends as column -1, for which GetColumn must give null. That
    // lookup is also the range check for child numbers beyond the last column.
    const int column = child.vt == VT_I4 && CanClickColumns() ? GetClickedColumn(child.lVal) : -1;
    if (!m_pGrid->GetColumnsInfo()->GetColumn(column))
        return S_FALSE;
    m_pGrid->ClickColumn(column);
    return S_OK;
}

// The rectangle is passed by value, so the conversion doesn't alter the caller's, which may still
// be needed in client coordinates.
void CZynGridAccPart::SetRect(CZynAccessibilityData& data, CRect rect) const
{
    if (m_pGrid->m_hWnd)
        m_pGrid->ClientToScreen(&rect);
    data.m_rect = rect;
}

CPoint CZynGridAccPart::ToClient(LONG x, LONG y) const
{
    CPoint point(x, y);
    if (m_pGrid->m_hWnd)
        m_pGrid->ScreenToClient(&point);
    return point;
}

void CZynGridAccPart::FillColumn(CZynAccessibilityData& data, int column, CRect rect) const
{
    const CZynGridColumnsInfo& columns = *m_pGrid->GetColumnsInfo();
    // Clears what was there before, so callers must add their own states after this call, as the
    // column's header does for columns out of view.
    data = {};
    data.m_strName = columns.GetColumnName(column);
    // Columns count from 0 in the grid and from 1 for the reader: column 0 is "Column 1".
    data.m_strDescription.Format(u"Column %d", column + 1);
    data.m_nRole = ROLE_SYSTEM_COLUMNHEADER;
    data.m_nState = STATE_SYSTEM_READONLY;
    if (m_pGrid->IsColumnSelected(column))
        data.m_nState |= STATE_SYSTEM_SELECTED;
    if (columns.GetHighlightColumn() == column)
        data.m_nState |= STATE_SYSTEM_HOTTRACKED;
    // The check box is reported with the first column alone. State 2 is mixed, any other state but
    // 0 is checked.
    if (column == 0 && columns.m_bCheckBox && columns.GetCheckBoxState())
        data.m_nState |= columns.GetCheckBoxState() == 2 ? STATE_SYSTEM_MIXED : STATE_SYSTEM_CHECKED;
    if (CanClickColumns())
        data.m_strDefaultAction = u"Click";
    SetRect(data, rect);
}

// --- Header

CZynBaseAccessibleObject* CZynGridAccHeader::GetColumnObject(int column) const
{
    CZynGridColumnInfo* info = m_pColumns->GetColumn(column);
    // Created once and stored in the column's info, so that later requests for the same column get
    // the same object.
    if (info && !info->m_pAccHeader)
        info->m_pAccHeader = new CZynGridAccHeaderColumn(m_pGrid, info);
    return info ? info->m_pAccHeader : nullptr;
}

LONG CZynGridAccHeader::GetAccChildCount()
{
    return m_pColumns->GetColumnCount();
}

HRESULT CZynGridAccHeader::get_accChild(VARIANT child, IDispatch** ppChild)
{
    if (!ppChild || child.vt != VT_I4)
        return E_INVALIDARG;
    // Child 1 is column 0. CHILDID_SELF becomes -1, finds no column and ends in S_FALSE.
    return GiveAccessible(GetColumnObject(int(child.lVal) - 1), ppChild);
}

HRESULT CZynGridAccHeader::accHitTest(LONG x, LONG y, VARIANT* child)
{
    if (!child)
        return E_INVALIDARG;
    int area = 0;
    const int column = m_pColumns->HitTestColumn(ToClient(x, y), FALSE, 0, &area);
    // A divider lies between columns and is answered as the header itself, like a point beside all
    // columns.
    if (column < 0 || area == ZynGridHeaderHitDivider)
        return Answer(child, CHILDID_SELF);
    return GiveAccessible(GetColumnObject(column), child);
}

BOOL CZynGridAccHeader::SetAccData(CWnd*, CZynAccessibilityData& data)
{
    data = {};
    data.m_strName = u"Grid Header";
    data.m_nRole = ROLE_SYSTEM_LIST;
    SetRect(data, m_pGrid->GetHeaderArea());
    return TRUE;
}

BOOL CZynGridAccHeader::OnSetAccData(LONG child)
{
    m_accData = {};
    CZynBaseAccessibleObject* column = GetColumnObject(int(child) - 1);
    // The column's own object describes itself straight into the header's m_accData, so a column
    // reads the same whether it is asked for through the header or directly.
    return column && column->SetAccData(m_pGrid, m_accData);
}

// --- A column's header

int CZynGridAccHeaderColumn::GetColumn() const
{
    // Looked up at every call, since the object holds the column's info and not its index, which
    // may change.
    return m_pGrid->GetColumnsInfo()->FindColumn(m_pColumn);
}

CRect CZynGridAccHeaderColumn::GetButtonRect() const
{
    CRect rect(0, 0, 0, 0);
    m_pGrid->GetColumnsInfo()->GetColumnRect(GetColumn(), rect);
    return m_pGrid->GetColumnButtonRect(rect, GetColumn());
}

HRESULT CZynGridAccHeaderColumn::get_accParent(IDispatch** parent)
{
    // The parent is the header object that the columns' info gives, one level nearer than the
    // grid's window that other parts name.
    return parent ? GiveAccessible(m_pGrid->GetColumnsInfo()->GetAccessibleObject(), parent) : E_INVALIDARG;
}

LONG CZynGridAccHeaderColumn::GetAccChildCount()
{
    // The yes or no serves as the count: one child with a filter button, none without.
    return m_pGrid->HasColumnFilterButton(GetColumn());
}

HRESULT CZynGridAccHeaderColumn::accHitTest(LONG x, LONG y, VARIANT* child)
{
    // The hit serves as the child number: inside the button it is 1, elsewhere 0, which is
    // CHILDID_SELF.
    return child ? Answer(child, GetButtonRect().PtInRect(ToClient(x, y))) : E_INVALIDARG;
}

BOOL CZynGridAccHeaderColumn::SetAccData(CWnd*, CZynAccessibilityData& data)
{
    const int column = GetColumn();
    CRect rect(0, 0, 0, 0), seen;
    m_pGrid->GetColumnsInfo()->GetColumnRect(column, rect);
    FillColumn(data, column, rect);
    // A column scrolled out of the header area has a rectangle that doesn't meet it. A column with
    // an empty rectangle is left out of this test and doesn't get these states.
    if (!rect.IsRectEmpty() && !seen.IntersectRect(rect, m_pGrid->GetHeaderArea()))
        data.m_nState |= STATE_SYSTEM_INVISIBLE | STATE_SYSTEM_OFFSCREEN;
    return TRUE;
}

BOOL CZynGridAccHeaderColumn::OnSetAccData(LONG child)
{
    m_accData = {};
    if (child != 1)
        return FALSE;
    // A column without a name gets a general text, so that the reader isn't given a "Filter by"
    // with nothing after it.
    m_accData.m_strName =
        m_pColumn->m_strName.IsEmpty() ? CString(u"Filter Button") : u"Filter by " + m_pColumn->m_strName;
    m_accData.m_nRole = ROLE_SYSTEM_BUTTONDROPDOWN;
    m_accData.m_nState = STATE_SYSTEM_DEFAULT;
    if (CanClickColumns())
        m_accData.m_strDefaultAction = u"Click";
    SetRect(m_accData, GetButtonRect());
    return TRUE;
}

// --- Group-by box

int CZynGridAccGroupByBox::GetClickedColumn(LONG child)
{
    // Children follow the order of grouping, not that of the columns. If the grid is grouped by
    // column 4 first, child 1 gives 4.
    return m_pGrid->GetColumnsInfo()->GetGroupColumn(int(child) - 1);
}

LONG CZynGridAccGroupByBox::GetAccChildCount()
{
    return m_pGrid->GetColumnsInfo()->GetGroupColumnCount();
}

HRESULT CZynGridAccGroupByBox::accHitTest(LONG x, LONG y, VARIANT* child)
{
    // The hit test counts from 0, so item 0 becomes child 1, and -1 for a miss becomes
    // CHILDID_SELF.
    return child ? Answer(child, m_pGrid->HitTestGroupByBox(ToClient(x, y)) + 1) : E_INVALIDARG;
}

BOOL CZynGridAccGroupByBox::SetAccData(CWnd*, CZynAccessibilityData& data)
{
    data = {};
    data.m_strName = u"GroupBy Box";
    data.m_nRole = ROLE_SYSTEM_GROUPING;
    SetRect(data, m_pGrid->GetGroupByBoxArea());
    return TRUE;
}

BOOL CZynGridAccGroupByBox::OnSetAccData(LONG child)
{
    m_accData = {};
    const int column = GetClickedColumn(child);
    if (column < 0 || !m_pGrid->m_hWnd)
        return FALSE;
    // The item's rectangle is worked out with a device context, so the grid's font has to be
    // selected before it is asked for. The old font goes back in before the context is destroyed
    // at the end of the method.
    CZynClientDC dc(m_pGrid);
    const HFONT oldFont = m_pGrid->SelectGridFont(&dc);
    CRect rect(0, 0, 0, 0);
    m_pGrid->GetGroupByItemRect(int(child) - 1, rect, &dc);
    ::SelectObject(dc.m_hDC, oldFont);
    FillColumn(m_accData, column, rect);
    return TRUE;
}

// --- Filter bar

std::vector<int> CZynGridAccFilterBar::GetColumns() const
{
    std::vector<int> columns;
    // Gathered anew at each call, in rising column order. Child numbers are places in this list
    // and not column indexes, so they shift when a column gains or loses its edit.
    for (int column = 0; column < m_pGrid->GetColumnCount(); ++column)
        if (m_pGrid->GetColumnsInfo()->GetColumnFilterEdit(column))
            columns.push_back(column);
    return columns;
}

CWnd* CZynGridAccFilterBar::GetClearButton() const
{
    CWnd* button = m_pGrid->m_hWnd ? m_pGrid->GetDlgItem(CZynGridCtrl::ClearFiltersId) : nullptr;
    // Tests the button's own style, so the answer doesn't depend on whether the grid or a window
    // above it is visible.
    return button && (button->GetStyle() & WS_VISIBLE) ? button : nullptr;
}

CZynBaseAccessibleObject* CZynGridAccFilterBar::GetCell(int column) const
{
    CZynGridColumnInfo* info = m_pGrid->GetColumnsInfo()->GetColumn(column);
    if (info && !info->m_pAccFilter)
        info->m_pAccFilter = new CZynGridAccFilterCell(m_pGrid, info);
    return info ? info->m_pAccFilter : nullptr;
}

LONG CZynGridAccFilterBar::GetAccChildCount()
{
    // The clear button counts as one more child while it is shown, and it comes before the cells.
    return LONG(GetColumns().size()) + (GetClearButton() != nullptr);
}

HRESULT CZynGridAccFilterBar::get_accChild(VARIANT child, IDispatch** ppChild)
{
    if (!ppChild || child.vt != VT_I4)
        return E_INVALIDARG;
    CWnd* button = GetClearButton();
    if (button && child.lVal == 1)
        return GiveAccessible(button, ppChild);
    const std::vector<int> columns = GetColumns();
    // With the button shown, child 2 is the first cell: 2 - 1 - 1 = 0. Without it, child 1 is: 1 -
    // 1 - 0 = 0.
    const LONG number = child.lVal - 1 - (button != nullptr);
    const BOOL known = number >= 0 && number < LONG(columns.size());
    return GiveAccessible(known ? GetCell(columns[size_t(number)]) : nullptr, ppChild);
}

HRESULT CZynGridAccFilterBar::accHitTest(LONG x, LONG y, VARIANT* child)
{
    if (!child)
        return E_INVALIDARG;
    CRect rect(0, 0, 0, 0);
    if (CWnd* button = GetClearButton()) {
        // The button is tested first, against the screen point as it came in. The columns further
        // down are in client coordinates and need the converted point.
        button->GetWindowRect(&rect);
        if (rect.PtInRect(CPoint(x, y)))
            return GiveAccessible(button, child);
    }
    const CPoint point = ToClient(x, y);
    for (const int column : GetColumns()) {
        m_pGrid->GetColumnsInfo()->GetColumnRect(column, rect);
        // The column's rectangle counts for left and right only; the height comes from the filter
        // bar's area. The right edge is excluded, so a point on the border of two columns belongs
        // to one of them.
        if (m_pGrid->GetFilterBarArea().PtInRect(point) && point.x >= rect.left && point.x < rect.right)
            return GiveAccessible(GetCell(column), child);
    }
    return Answer(child, CHILDID_SELF);
}

BOOL CZynGridAccFilterBar::SetAccData(CWnd*, CZynAccessibilityData& data)
{
    data = {};
    data.m_strName = u"Filter Bar";
    data.m_nRole = ROLE_SYSTEM_ROW;
    SetRect(data, m_pGrid->GetFilterBarArea());
    return TRUE;
}

BOOL CZynGridAccFilterBar::OnSetAccData(LONG child)
{
    m_accData = {};
    const std::vector<int> columns = GetColumns();
    // While the clear button is shown, child 1 gives -1 here and FALSE: the button is a window and
    // answers for itself.
    const LONG number = child - 1 - (GetClearButton() != nullptr);
    return number >= 0 && number < LONG(columns.size()) &&
           GetCell(columns[size_t(number)])->SetAccData(m_pGrid, m_accData);
}

// --- A cell of the filter bar

CString CZynGridAccFilterCell::GetText() const
{
    CString text;
    // No edit, or one without a window, gives an empty text, which the cell treats as no filter.
    if (CWnd* edit = m_pColumn->m_pFilterEdit; edit && edit->m_hWnd)
        edit->GetWindowText(text);
    return text;
}

CRect CZynGridAccFilterCell::GetButtonRect() const
{
    CWnd* edit = m_pColumn->m_pFilterEdit;
    if (!edit || !edit->m_hWnd)
        return CRect(0, 0, 0, 0);
    CRect window, client; // the button stands in the frame
    edit->GetWindowRect(&window);
    edit->GetClientRect(&client);
    edit->ClientToScreen(&client);
    // Takes the strip between the client area and the right edge of the window. With a window from
    // 100 to 200 and a client area that ends at 182, the button is 182 to 200.
    return CRect(client.right, window.top, window.right, window.bottom);
}

HRESULT CZynGridAccFilterCell::get_accParent(IDispatch** parent)
{
    return parent ? GiveAccessible(m_pGrid->GetAccFilterBar(), parent) : E_INVALIDARG;
}

LONG CZynGridAccFilterCell::GetAccChildCount()
{
    // The button is a child only while there is text for it to clear.
    return !GetText().IsEmpty();
}

HRESULT CZynGridAccFilterCell::accHitTest(LONG x, LONG y, VARIANT* child)
{
    // The point is used unconverted, because GetButtonRect is in screen coordinates here, unlike
    // that of the column's header.
    return child ? Answer(child, GetButtonRect().PtInRect(CPoint(x, y))) : E_INVALIDARG;
}

BOOL CZynGridAccFilterCell::SetAccData(CWnd*, CZynAccessibilityData& data)
{
    const int column = m_pGrid->GetColumnsInfo()->FindColumn(m_pColumn);
    const CString text = GetText();
    data = {};
    data.m_strName = u"FilterColumn";
    data.m_strDescription.Format(u"Filter for column %d", column + 1);
    // An empty filter lets all rows through and is read out as "all", not as silence.
    data.m_strValue = text.IsEmpty() ? CString(u"all") : text;
    data.m_nRole = ROLE_SYSTEM_TEXT;
    data.m_nState = STATE_SYSTEM_FOCUSABLE;
    if (CWnd* edit = m_pColumn->m_pFilterEdit; edit && edit->m_hWnd && ::GetFocus() == edit->m_hWnd)
        data.m_nState |= STATE_SYSTEM_FOCUSED;
    CRect rect(0, 0, 0, 0);
    m_pGrid->GetColumnsInfo()->GetColumnRect(column, rect);
    // The column's rectangle gives left and right; top and bottom have to come from the filter
    // bar.
    rect.top = m_pGrid->GetFilterBarArea().top;
    rect.bottom = m_pGrid->GetFilterBarArea().bottom;
    SetRect(data, rect);
    return TRUE;
}

BOOL CZynGridAccFilterCell::OnSetAccData(LONG child)
{
    m_accData = {};
    if (child != 1)
        return FALSE;
    m_accData.m_strName = u"Clear Filter Button";
    m_accData.m_strDescription.Format(u"Filter button for column %d",
                                      m_pGrid->GetColumnsInfo()->FindColumn(m_pColumn) + 1);
    m_accData.m_nRole = ROLE_SYSTEM_PUSHBUTTON;
    m_accData.m_nState = STATE_SYSTEM_DEFAULT;
    m_accData.m_strDefaultAction = u"Click";
    // Stored directly, because the rectangle is in screen coordinates already. SetRect would shift
    // it a second time by the grid's position.
    m_accData.m_rect = GetButtonRect();
    return TRUE;
}
