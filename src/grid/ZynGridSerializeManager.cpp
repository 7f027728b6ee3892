// Not built yet: nothing is read or written, so cells keep their types in one grid only.

#include "grid/ZynGridSerializeManager.h"

#include "grid/ZynGridCtrl.h"

CZynGridSerializeManager::CZynGridSerializeManager(CZynGridCtrl* grid) : m_pGrid(grid) {}

CZynGridSerializeManager::~CZynGridSerializeManager() = default;

BOOL CZynGridSerializeManager::SetFormat(UINT flags)
{
    return FALSE;
}

UINT CZynGridSerializeManager::GetClipboardFormat()
{
    return 0;
}

CString CZynGridSerializeManager::GetClipboardFormatName()
{
    return {};
}

BOOL CZynGridSerializeManager::ReadFromFile(CFile* file, UINT format, TCHAR separator)
{
    return FALSE;
}

BOOL CZynGridSerializeManager::GetBoundingRange(CZynGridRange& range, CZynGridItemID offset)
{
    return FALSE;
}

BOOL CZynGridSerializeManager::GetEntryRange(int entry, CZynGridRange& range)
{
    return FALSE;
}

void CZynGridSerializeManager::Clear() {}

BOOL CZynGridSerializeManager::PrepareCopy()
{
    return FALSE;
}

BOOL CZynGridSerializeManager::WriteToFile(CFile* file)
{
    return FALSE;
}

BOOL CZynGridSerializeManager::CanDropAt(int row, int column, int sourceRow, int sourceColumn, BOOL move, BOOL after)
{
    return FALSE;
}

BOOL CZynGridSerializeManager::DropAt(int row, int column, int sourceRow, int sourceColumn, BOOL move, BOOL after)
{
    return FALSE;
}

BOOL CZynGridSerializeManager::CanPasteAt(int row, int column, BOOL move)
{
    return FALSE;
}

BOOL CZynGridSerializeManager::PasteAt(int row, int column, BOOL move)
{
    return FALSE;
}

BOOL CZynGridSerializeManager::ClearSourceRanges(BOOL confirm)
{
    return FALSE;
}

BOOL CZynGridSerializeManager::CheckTarget(int rowOffset, int columnOffset, BOOL confirm)
{
    return FALSE;
}

void CZynGridSerializeManager::RedrawRanges(CZynGridItemID offset) {}

BOOL CZynGridSerializeManager::ComputeOffset(CZynGridItemID source, CZynGridItemID target, CZynGridItemID& offset)
{
    return FALSE;
}

BOOL CZynGridSerializeManager::RangeToPositions(const CZynGridRange& range, CZynGridRange& positions) const
{
    return FALSE;
}

BOOL CZynGridSerializeManager::PositionsToRange(const CZynGridRange& positions, CZynGridRange& range) const
{
    return FALSE;
}

BOOL CZynGridSerializeManager::IdToPosition(CZynGridItemID id, CZynGridItemID& position) const
{
    return FALSE;
}
