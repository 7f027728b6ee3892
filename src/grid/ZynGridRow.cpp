#include "grid/ZynGridRow.h"

#include "grid/ZynGridCtrl.h"

IMPLEMENT_SERIAL(CZynGridRow, CObject, VERSIONABLE_SCHEMA | 1)

CZynGridRow::CZynGridRow(int columns, DWORD_PTR data, int blockSize) : m_dwData(data) {}

CZynGridRow::CZynGridRow(const CString& groupName, DWORD_PTR data, int blockSize) : m_dwData(data), m_bGroup(TRUE) {}

CZynGridRow::~CZynGridRow() = default;

void CZynGridRow::SetOwnerGrid(CZynGridCtrl* grid) {}

void CZynGridRow::SetLines(int lines) {}

void CZynGridRow::EnableRow(BOOL enable) {}

void CZynGridRow::SetBold(BOOL bold) {}

CZynGridItem* CZynGridRow::AddItem(CZynGridItem* item)
{
    return nullptr;
}

CZynGridItem* CZynGridRow::GetItem(int column) const
{
    return nullptr;
}

CZynGridItem* CZynGridRow::CreateItem(int row, int column)
{
    return nullptr;
}

BOOL CZynGridRow::CanReplaceItem(int column, CZynGridItem* newItem)
{
    return FALSE;
}

BOOL CZynGridRow::ReplaceItem(int column, CZynGridItem* newItem, BOOL redraw, BOOL repos)
{
    return FALSE;
}

void CZynGridRow::ReleaseItem(CZynGridItem* item) {}

void CZynGridRow::OnItemChanged(CZynGridItem* item, int row, int column) {}

void CZynGridRow::CopyFrom(const CZynGridRow& source) {}

int CZynGridRow::NotifyItems(int oldDpi, int newDpi)
{
    return 0;
}

CRect CZynGridRow::GetItemRect(CZynGridItem* item)
{
    return CRect(0, 0, 0, 0);
}

CZynGridItem* CZynGridRow::GetMainItem(CZynGridItem* item)
{
    return nullptr;
}

CString CZynGridRow::GetRowText()
{
    return {};
}

CString CZynGridRow::GetRowName()
{
    return {};
}

CString CZynGridRow::GetTooltipText()
{
    return {};
}

void CZynGridRow::Serialize(CArchive& archive) {}

void CZynGridRow::ReadFromArchive(CArchive& archive, BOOL skip) {}

void CZynGridRow::WriteToArchive(CArchive& archive) {}
