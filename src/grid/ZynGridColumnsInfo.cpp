#include "grid/ZynGridColumnsInfo.h"

#include "grid/ZynGridCtrl.h"

IMPLEMENT_DYNCREATE(CZynHeaderItem, CObject)
IMPLEMENT_DYNCREATE(CZynMergedHeaderItem, CZynHeaderItem)

CZynGridColumnInfo::~CZynGridColumnInfo()
{
    if (m_pFilterEdit) {
        m_pFilterEdit->DestroyWindow();
        delete m_pFilterEdit;
    }
    CZynBaseAccessibleObject::ReleaseAccessibleObject(m_pAccHeader);
    CZynBaseAccessibleObject::ReleaseAccessibleObject(m_pAccFilter);
}

CZynGridColumnsInfo::CZynGridColumnsInfo() = default;

CZynGridColumnsInfo::~CZynGridColumnsInfo()
{
    CZynBaseAccessibleObject::ReleaseAccessibleObject(m_pAccHeader);
}

int CZynGridColumnsInfo::InsertColumn(int position, LPCTSTR name, int width, int image, BOOL hideName)
{
    return -1;
}

void CZynGridColumnsInfo::DeleteAllColumns() {}

int CZynGridColumnsInfo::GetColumnCount(BOOL visibleOnly) const
{
    return 0;
}

int CZynGridColumnsInfo::FindColumn(const CZynGridColumnInfo* column) const
{
    return -1;
}

CZynGridColumnInfo* CZynGridColumnsInfo::GetColumn(int column) const
{
    return nullptr;
}

LPCTSTR CZynGridColumnsInfo::GetColumnName(int column) const
{
    return nullptr;
}

void CZynGridColumnsInfo::SetColumnName(int column, LPCTSTR name) {}

BOOL CZynGridColumnsInfo::GetColumnTextHidden(int column) const
{
    return FALSE;
}

int CZynGridColumnsInfo::GetColumnScrollAlign(int column) const
{
    return 0;
}

int CZynGridColumnsInfo::GetColumnAlign(int column) const
{
    return 0;
}

void CZynGridColumnsInfo::SetColumnAlign(int column, int align) {}

BOOL CZynGridColumnsInfo::GetColumnTextWrap(int column) const
{
    return FALSE;
}

void CZynGridColumnsInfo::SetColumnTextWrap(int column, BOOL wrap) {}

BOOL CZynGridColumnsInfo::GetColumnTextTruncated(int column) const
{
    return FALSE;
}

BOOL CZynGridColumnsInfo::SetColumnTextTruncated(int column, BOOL truncated)
{
    return FALSE;
}

int CZynGridColumnsInfo::GetColumnImage(int column) const
{
    return -1;
}

void CZynGridColumnsInfo::SetColumnImage(int column, int image) {}

BOOL CZynGridColumnsInfo::IsColumnVisible(int column) const
{
    return FALSE;
}

BOOL CZynGridColumnsInfo::IsColumnFixedWidth(int column) const
{
    return TRUE;
}

void CZynGridColumnsInfo::SetColumnFixedWidth(int column, BOOL fixed) {}

BOOL CZynGridColumnsInfo::SetColumnFilterEdit(int column, CWnd* edit)
{
    return FALSE;
}

CWnd* CZynGridColumnsInfo::GetColumnFilterEdit(int column) const
{
    return nullptr;
}

int CZynGridColumnsInfo::GetColumnIterationCount() const
{
    return 0;
}

int CZynGridColumnsInfo::GetNextColumn(int& position) const
{
    return -1;
}

int CZynGridColumnsInfo::GetColumnPosition(int column) const
{
    return -1;
}

int CZynGridColumnsInfo::GetColumnAtPosition(int position) const
{
    return -1;
}

int CZynGridColumnsInfo::GetColumnsOrder(int* columns, int count) const
{
    return 0;
}

int CZynGridColumnsInfo::GetColumnsOrder(CArray<int, int>& columns) const
{
    return 0;
}

BOOL CZynGridColumnsInfo::ChangeColumnOrder(int newPosition, int column)
{
    return FALSE;
}

BOOL CZynGridColumnsInfo::SetColumnVisible(int column, BOOL show)
{
    return FALSE;
}

BOOL CZynGridColumnsInfo::IsFrozenColumn(int column) const
{
    return FALSE;
}

void CZynGridColumnsInfo::UpdateFrozenColumnsWidth() {}

int CZynGridColumnsInfo::GetColumnSortState(int column) const
{
    return 0;
}

void CZynGridColumnsInfo::SetSortColumn(int column, BOOL ascending, BOOL add) {}

BOOL CZynGridColumnsInfo::RemoveSortColumn(int column)
{
    return FALSE;
}

void CZynGridColumnsInfo::RemoveSorting() {}

int CZynGridColumnsInfo::GetSortColumn() const
{
    return -1;
}

int CZynGridColumnsInfo::GetSortColumnCount() const
{
    return 0;
}

int CZynGridColumnsInfo::GetSortAndGroupColumns(int* columns, int count) const
{
    return 0;
}

int CZynGridColumnsInfo::GetGroupColumnCount() const
{
    return 0;
}

int CZynGridColumnsInfo::GetGroupColumn(int position) const
{
    return -1;
}

int CZynGridColumnsInfo::GetGroupColumnPos(int column) const
{
    return -1;
}

int CZynGridColumnsInfo::InsertGroupColumn(int position, int column)
{
    return 0;
}

BOOL CZynGridColumnsInfo::RemoveGroupColumn(int column)
{
    return FALSE;
}

int CZynGridColumnsInfo::GetColumnWidth(int column) const
{
    return 0;
}

BOOL CZynGridColumnsInfo::SetColumnWidth(int column, int width)
{
    return FALSE;
}

int CZynGridColumnsInfo::CalcColumnWidth(int column, int& width, BOOL& bestFit, BOOL scale) const
{
    return 0;
}

int CZynGridColumnsInfo::GetColumnMinWidth(int column) const
{
    return 0;
}

BOOL CZynGridColumnsInfo::ResizeColumn(int column, int width)
{
    return FALSE;
}

BOOL CZynGridColumnsInfo::ClampColumnWidth(int column, int& width) const
{
    return FALSE;
}

BOOL CZynGridColumnsInfo::GetColumnResizeLimits(int column, int& minimum, int& maximum) const
{
    return FALSE;
}

void CZynGridColumnsInfo::RecalcColumnsWidth(int totalWidth, int startColumn) {}

BOOL CZynGridColumnsInfo::EnsureFirstColumnMinWidth()
{
    return FALSE;
}

void CZynGridColumnsInfo::GetColumnRect(int column, CRect& rect) const {}

int CZynGridColumnsInfo::HitTestColumn(CPoint point, BOOL dividerOnly, int delta, int* area) const
{
    return -1;
}

void CZynGridColumnsInfo::SetCheckBoxState(int state) {}

void CZynGridColumnsInfo::SetHighlightColumn(int column, int buttonColumn) {}

void CZynGridColumnsInfo::DrawColumn(CDC* dc, int column, CRect rect, int textMargin, int arrowMargin, BOOL printing,
                                     BOOL noSortArrow, BOOL inGroupBox)
{
}

void CZynGridColumnsInfo::PrintColumn(CDC* dc, int column, CRect rect, CRect clipRect) {}

void CZynGridColumnsInfo::GetColumnTooltip(int column, CString& text, CString& description) {}

CZynBaseAccessibleObject* CZynGridColumnsInfo::GetAccessibleObject()
{
    return nullptr;
}

void CZynGridColumnsInfo::OnColumnsChanged() {}
