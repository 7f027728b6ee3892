// The grid for screen readers: its rows are its children; on demand also what stands around them.

#include "core/ZynSystemInfo.h"
#include "grid/ZynGridAccessible.h"
#include "grid/ZynGridCheckItem.h"
#include "grid/ZynGridCtrl.h"

// Numbers by which single cells and rows are announced
constexpr LONG firstCellId = 500001;
constexpr LONG rowColumn = 1000; // in place of a column

// --- The order of the children

std::vector<CZynGridCtrl::AccPart> CZynGridCtrl::GetAccParts() const
{
    std::vector<AccPart> parts;
    if (!m_bExtendedAccessibility)
        return parts;
    if (m_bGroupByBox && IsGroupActive())
        parts.push_back(AccGroupByBox);
    if (!m_areas.selectAll.IsRectEmpty())
        parts.push_back(AccSelectAll);
    if (m_bHeader)
        parts.push_back(AccHeader);
    if (m_bFilterBar && !m_areas.filterBar.IsRectEmpty())
        parts.push_back(AccFilterBar);
    if (m_wndVertBar.m_hWnd)
        parts.push_back(AccVertBar);
    if (m_wndHorzBar.m_hWnd)
        parts.push_back(AccHorzBar);
    return parts;
}

int CZynGridCtrl::GetAccRowCount() const
{
    return m_virtual.on ? 0 : GetRowListInUse().GetCount();
}

CZynBaseAccessibleObject* CZynGridCtrl::GetAccChild(int number, int& kind)
{
    const std::vector<AccPart> parts = GetAccParts();
    kind = AccRow;
    if (number < 1)
        return nullptr;
    if (number > int(parts.size()))
        return m_virtual.on ? nullptr : GetRowAt(number - int(parts.size()) - 1);
    kind = parts[size_t(number) - 1];
    switch (kind) {
    case AccGroupByBox: return GetAccGroupByBox();
    case AccHeader: return m_columns.GetAccessibleObject();
    case AccFilterBar: return GetAccFilterBar();
    default: return nullptr; // a window, or the box without an object
    }
}

CZynBaseAccessibleObject* CZynGridCtrl::GetAccFilterBar()
{
    if (!m_pAccFilterBar && m_bExtendedAccessibility)
        m_pAccFilterBar = new CZynGridAccFilterBar(this);
    return m_pAccFilterBar;
}

CZynBaseAccessibleObject* CZynGridCtrl::GetAccGroupByBox()
{
    if (!m_pAccGroupByBox && m_bExtendedAccessibility)
        m_pAccGroupByBox = new CZynGridAccGroupByBox(this);
    return m_pAccGroupByBox;
}

CZynBaseAccessibleObject* CZynGridColumnsInfo::GetAccessibleObject()
{
    if (!m_pAccHeader && m_pGrid)
        m_pAccHeader = new CZynGridAccHeader(m_pGrid, this);
    return m_pAccHeader;
}

// --- Answers

static BOOL IsSelf(const VARIANT& child)
{
    return child.vt == VT_I4 && child.lVal == CHILDID_SELF;
}

void CZynGridCtrl::SetSelectAllAccData(CZynAccessibilityData& data)
{
    data = {};
    data.m_strName = u"Select All";
    data.m_strDefaultAction = u"Click";
    data.m_nRole = ROLE_SYSTEM_PUSHBUTTON;
    data.m_nState = IsWholeGridSelected() ? STATE_SYSTEM_SELECTED : STATE_SYSTEM_DEFAULT;
    data.m_rect = m_areas.selectAll;
    ClientToScreen(&data.m_rect);
}

BOOL CZynGridCtrl::OnSetAccData(long child)
{
    m_accData = {};
    if (child >= firstCellId) { // what was announced last
        CZynBaseAccessibleObject* object = m_refs.accItem;
        if (!object)
            object = m_refs.accRow;
        if (child != m_nAccFocus || !object || !object->SetAccData(this, m_accData))
            return FALSE;
        if (auto* check = DYNAMIC_DOWNCAST(CZynGridCheckItem, m_refs.accItem)) {
            if (const int state = check->GetState())
                m_accData.m_nState |= state == 2 ? STATE_SYSTEM_MIXED : STATE_SYSTEM_CHECKED;
            m_accData.m_strDefaultAction = u"Toggle";
        }
        // Readers say a cell's text in place of its name, and then where it stands.
        if (m_refs.accItem && m_accData.m_strDescription.IsEmpty()) {
            const int column = m_refs.accItem->GetColumn();
            CString header = m_bHeader ? GetColumnName(column) : CString();
            if (header.IsEmpty())
                header.Format(u"Column %d", column + 1);
            m_accData.m_strDescription.Format(u"%s, Row %d", LPCTSTR(header), m_refs.accItem->GetID().m_nRow + 1);
        }
        return TRUE;
    }
    int kind = AccRow;
    if (CZynBaseAccessibleObject* object = GetAccChild(int(child), kind))
        return object->SetAccData(this, m_accData);
    if (kind != AccSelectAll)
        return FALSE;
    SetSelectAllAccData(m_accData);
    return TRUE;
}

LONG CZynGridCtrl::GetAccChildCount()
{
    return GetAccRowCount() + LONG(GetAccParts().size());
}

HRESULT CZynGridCtrl::get_accChild(VARIANT child, IDispatch** ppChild)
{
    if (!ppChild || child.vt != VT_I4)
        return E_INVALIDARG;
    *ppChild = nullptr;
    if (child.lVal >= firstCellId)
        return S_FALSE;
    int kind = AccRow;
    CZynBaseAccessibleObject* object = GetAccChild(int(child.lVal), kind);
    if (kind == AccVertBar || kind == AccHorzBar)
        return GiveAccessible(kind == AccVertBar ? &m_wndVertBar : &m_wndHorzBar, ppChild);
    return GiveAccessible(object, ppChild);
}

HRESULT CZynGridCtrl::get_accName(VARIANT child, BSTR* name)
{
    if (!IsSelf(child))
        return CZynWnd::get_accName(child, name);
    CString text;
    GetWindowText(text);
    return Answer(name, text.IsEmpty() ? CString(u"GridControl") : text);
}

HRESULT CZynGridCtrl::get_accValue(VARIANT child, BSTR* value)
{
    return IsSelf(child) ? S_FALSE : CZynWnd::get_accValue(child, value);
}

HRESULT CZynGridCtrl::get_accDescription(VARIANT child, BSTR* description)
{
    return IsSelf(child) ? S_FALSE : CZynWnd::get_accDescription(child, description);
}

HRESULT CZynGridCtrl::get_accRole(VARIANT child, VARIANT* role)
{
    return role && IsSelf(child) ? Answer(role, ROLE_SYSTEM_TABLE) : CZynWnd::get_accRole(child, role);
}

HRESULT CZynGridCtrl::get_accState(VARIANT child, VARIANT* state)
{
    return state && IsSelf(child) ? Answer(state, 0) : CZynWnd::get_accState(child, state);
}

HRESULT CZynGridCtrl::get_accDefaultAction(VARIANT child, BSTR* action)
{
    return child.vt == VT_I4 && child.lVal <= 0 ? DISP_E_MEMBERNOTFOUND : CZynWnd::get_accDefaultAction(child, action);
}

HRESULT CZynGridCtrl::accSelect(LONG flags, VARIANT child)
{
    CComPtr<IAccessible> standard;
    ::CreateStdAccessibleObject(m_hWnd, OBJID_CLIENT, IID_IAccessible, reinterpret_cast<void**>(&standard));
    return standard ? standard->accSelect(flags, child) : E_INVALIDARG;
}

HRESULT CZynGridCtrl::accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child)
{
    return CZynWnd::accLocation(left, top, width, height, child);
}

HRESULT CZynGridCtrl::accDoDefaultAction(VARIANT child)
{
    int kind = AccRow;
    if (child.vt == VT_I4 && child.lVal >= firstCellId && child.lVal == m_nAccFocus)
        if (auto* check = DYNAMIC_DOWNCAST(CZynGridCheckItem, m_refs.accItem)) {
            child.lVal = 1; // its box
            return check->accDoDefaultAction(child);
        }
    if (child.vt == VT_I4)
        GetAccChild(int(child.lVal), kind);
    if (kind != AccSelectAll)
        return S_FALSE;
    SelectAll();
    return S_OK;
}

HRESULT CZynGridCtrl::accHitTest(LONG x, LONG y, VARIANT* child)
{
    if (!child)
        return E_INVALIDARG;
    CPoint point(x, y);
    ScreenToClient(&point);
    const std::vector<AccPart> parts = GetAccParts();
    for (size_t part = 0; part < parts.size(); ++part) {
        CRect rect(0, 0, 0, 0);
        switch (parts[part]) {
        case AccGroupByBox: rect = GetGroupByBoxArea(); break;
        case AccSelectAll: rect = m_areas.selectAll; break;
        case AccHeader: rect = m_areas.header; break;
        case AccFilterBar: rect = m_areas.filterBar; break;
        case AccVertBar:
        case AccHorzBar: {
            CScrollBar& bar = parts[part] == AccVertBar ? m_wndVertBar : m_wndHorzBar;
            bar.GetWindowRect(&rect);
            if (rect.PtInRect(CPoint(x, y)))
                return GiveAccessible(&bar, child);
            continue;
        }
        default: break;
        }
        if (!rect.PtInRect(point))
            continue;
        int kind = AccRow;
        if (CZynBaseAccessibleObject* object = GetAccChild(int(part) + 1, kind))
            return GiveAccessible(object, child);
        return Answer(child, LONG(part) + 1);
    }
    CZynGridItemID id;
    CZynGridItem* item = nullptr;
    CZynGridRow* row = HitTest(point, id, item);
    if (!row || m_virtual.on) // rows that are made on demand don't stay for a reader
        return Answer(child, CHILDID_SELF);
    m_refs.accRow = row;
    m_refs.accItem = item;
    return GiveAccessible(row, child);
}

void CZynGridCtrl::NotifyAccFocus(CZynGridRow* row, CZynGridItem* item)
{
    if (!SystemInfo().m_bAccessibilitySupport || !row || !m_hWnd)
        return;
    m_refs.accRow = row;
    m_refs.accItem = item;
    const LONG column = item ? item->GetColumn() : rowColumn;
    const LONG id = firstCellId + (column << 16) + (row->GetIndex() & 0xFFFF);
    if (std::exchange(m_nAccFocus, id) != id)
        SystemInfo().NotifyWinEvent(EVENT_OBJECT_FOCUS, m_hWnd, OBJID_CLIENT, id);
}
