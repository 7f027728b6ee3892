#pragma once
// What the pages with grids share.

#include "gallery/Board.h"
#include "grid/ZynGridCheckItem.h"
#include "grid/ZynGridCtrl.h"

namespace gallery
{

// Orders in groups, with a frozen part.
class Orders : public CZynGridCtrl
{
public:
    int GetTextMargin() override { return 8; }

    void Fill()
    {
        SetVisualManagerColorTheme(TRUE);
        EnableGroupByBox(TRUE);
        EnableRowHeader(TRUE);
        EnableWholeRowSelection(TRUE);
        SetExpandBoxStyle(TriangleExpandBox, FALSE);
        SetCustomRowHeights(ScaleByDpi(24), ScaleByDpi(24));
        const struct {
            LPCTSTR name;
            int width;
            int align;
        } columns[] = {{u"Order", 120, HDF_LEFT}, {u"Customer", 150, HDF_LEFT}, {u"Article", 196, HDF_LEFT},
                       {u"City", 96, HDF_LEFT},   {u"Due", 88, HDF_LEFT},       {u"Quantity", 74, HDF_RIGHT},
                       {u"Price", 66, HDF_RIGHT}, {u"Amount", 86, HDF_RIGHT},   {u"Paid", 52, HDF_CENTER},
                       {u"Region", 90, HDF_LEFT}, {u"Status", 90, HDF_LEFT}};
        for (const auto& column : columns) {
            const int index = InsertColumn(GetColumnCount(), column.name, ScaleByDpi(column.width));
            GetColumnsInfo()->SetColumnAlign(index, column.align);
        }
        LPCTSTR customers[] = {u"Gasthof Sonnblick", u"Hotel Seeblick",  u"Bakery Moser",   u"Alpenhof Kitchen",
                               u"Corner House Café", u"Lindenhof Foods", u"Harbour Kitchen"};
        LPCTSTR articles[] = {u"Coffee beans, dark roast", u"Cocoa powder, alkalised", u"Coconut flakes, toasted",
                              u"Corn syrup, light", u"Coconut milk, organic"};
        LPCTSTR cities[] = {u"Zell am See", u"Bregenz", u"Salzburg", u"Davos", u"Gdańsk", u"Tallinn"};
        LPCTSTR regions[] = {u"Alpine", u"Baltic", u"Iberian"};
        LPCTSTR states[] = {u"Open", u"Packed", u"Shipped"};
        for (int i = 0; i < 60; ++i) {
            CZynGridRow* row = NewRow();
            const int quantity = 12 * (1 + i * 7 % 25);
            const int price = 190 + i * 137 % 1900;
            row->AddItem(new CZynGridItem(COleVariant(LONG(40290 + i))));
            row->AddItem(new CZynGridItem(COleVariant(customers[i % 7])));
            row->AddItem(new CZynGridItem(COleVariant(articles[i % 5])));
            row->AddItem(new CZynGridItem(COleVariant(cities[i % 6])));
            row->AddItem(new CZynGridItem(COleVariant(COleDateTime(2027, 6, 1 + i % 28, 0, 0, 0))));
            row->AddItem(new CZynGridItem(COleVariant(LONG(quantity))));
            row->AddItem(new CZynGridItem(COleVariant(price / 100.0)));
            row->AddItem(new CZynGridItem(COleVariant(quantity * price / 100.0)));
            row->AddItem(new CZynGridCheckItem(i % 4 != 0));
            row->AddItem(new CZynGridItem(COleVariant(regions[i % 3])));
            row->AddItem(new CZynGridItem(COleVariant(states[i / 3 % 3])));
            AddRow(row, FALSE);
        }
        FreezeColumns(2);
        GetColumnsInfo()->SetColumnVisible(9, FALSE);
        GetColumnsInfo()->SetColumnVisible(10, FALSE);
        SetSortColumn(4);
        InsertGroupByColumn(0, 9);
        InsertGroupByColumn(1, 10);
        SelectRowByIndex(3);
    }
};

template <class Grid>
class GridHost : public Board
{
public:
    explicit GridHost(CWnd* parent) : Board(parent)
    {
        CRect rect;
        GetClientRect(&rect);
        m_grid.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP, rect, this, 1);
        m_grid.Fill();
        m_grid.SetFocus();
    }

private:
    Grid m_grid;
};

}
