#pragma once
// The parts of a grid besides its rows, for screen readers.

#include <vector>

#include "core/ZynBaseAccessibleObject.h"

class CZynGridColumnInfo;
class CZynGridColumnsInfo;
class CZynGridCtrl;

// Hands an object to a reader, with a reference of its own. S_FALSE: there is none.
HRESULT GiveAccessible(CZynBaseAccessibleObject* object, IDispatch** dispatch);
HRESULT GiveAccessible(CZynBaseAccessibleObject* object, VARIANT* child);

class CZynGridAccPart : public CZynBaseAccessibleObject
{
public:
    explicit CZynGridAccPart(CZynGridCtrl* grid) : m_pGrid(grid) {}

    HRESULT get_accParent(IDispatch** parent) override;
    CWnd* GetParentWnd() const override;

protected:
    CZynGridCtrl* m_pGrid;
};

class CZynGridAccHeader : public CZynGridAccPart
{
public:
    CZynGridAccHeader(CZynGridCtrl* grid, CZynGridColumnsInfo* columns) : CZynGridAccPart(grid), m_pColumns(columns) {}

private:
    CZynGridColumnsInfo* m_pColumns;
};

class CZynGridAccHeaderColumn : public CZynGridAccPart
{
public:
    CZynGridAccHeaderColumn(CZynGridCtrl* grid, CZynGridColumnInfo* column) : CZynGridAccPart(grid), m_pColumn(column)
    {
    }

private:
    CZynGridColumnInfo* m_pColumn;
};

class CZynGridAccGroupByBox : public CZynGridAccPart
{
    DECLARE_DYNAMIC(CZynGridAccGroupByBox)

public:
    using CZynGridAccPart::CZynGridAccPart;
};

class CZynGridAccFilterBar : public CZynGridAccPart
{
    DECLARE_DYNAMIC(CZynGridAccFilterBar)

public:
    using CZynGridAccPart::CZynGridAccPart;
};

class CZynGridAccFilterCell : public CZynGridAccPart
{
public:
    CZynGridAccFilterCell(CZynGridCtrl* grid, CZynGridColumnInfo* column) : CZynGridAccPart(grid), m_pColumn(column) {}

private:
    CZynGridColumnInfo* m_pColumn;
};
