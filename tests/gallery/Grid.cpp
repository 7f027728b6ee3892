#include "gallery/Board.h"
#include "grid/ZynGridCheckItem.h"
#include "grid/ZynGridCtrl.h"

// Tables: one with cells of every look, one with groups, frozen columns and sorting.
namespace
{

class Cells : public CZynGridCtrl
{
public:
    void Fill()
    {
        SetVisualManagerColorTheme(TRUE);
        SetSelItemTint(TRUE);
        m_nHeaderFlags = ZynGridHeaderSelect;
        EnableRowHeader(TRUE);
        for (int column = 0; column < 10; ++column)
            InsertColumn(column, CString(char16_t(u'A' + column)), ScaleByDpi(70));
        for (int number = 1; number <= 50; ++number) {
            CZynGridRow* row = CreateRow(10);
            for (int column = 0; column < 10; ++column)
                row->GetItem(column)->SetValue(COleVariant(LONG(number * (column + 1))));
            AddRow(row, FALSE);
        }
        AdjustLayout();
        const auto color = [this](int first, int last, int column, COLORREF back, COLORREF text) {
            for (int row = first; row <= last; ++row) {
                GetItemByID({row, column})->SetBackgroundColor(back, FALSE);
                GetItemByID({row, column})->SetTextColor(text, FALSE);
            }
        };
        color(3, 12, 2, RGB(155, 187, 89), RGB(83, 101, 51));
        color(3, 12, 3, RGB(131, 162, 66), RGB(83, 101, 51));
        for (const int column : {6, 7}) {
            color(3, 6, column, RGB(252, 217, 147), RGB(149, 63, 60));
            color(9, 11, column, RGB(203, 191, 215), RGB(97, 76, 119));
        }
        for (int row = 0; row < 20; ++row) {
            GetItemByID({row, 0})->SetDataBarValue(100 - 5 * row);
            GetItemByID({row, 9})->SetColorScaleValue(5 * row);
            GetItemByID({row, 8})->SetIconSetValue(5 * row);
        }
        if (CZynGridItem* text = MergeRange({1, 14, 4, 16})) {
            text->SetItemFlags(CZynGridItem::MultiLine | CZynGridItem::WordWrap);
            text->EnableHyperlinks(TRUE);
            text->ResetValue(FALSE);
            text->SetItemFlags(CZynGridItem::MultiLine | CZynGridItem::WordWrap);
            text->SetValue(
                COleVariant(u"The quick brown fox jumps over the lazy dog. You can read the full story about "
                            u"this <a href=\"#1\">here</a>."));
        }
        SetCurSel(4, 5, SM_SINGLE | SM_SELECT);
        SetCurSel(7, 7, SM_EXTEND | SM_SELECT);
    }
};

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
class Host : public gallery::Board
{
public:
    explicit Host(CWnd* parent) : gallery::Board(parent)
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

// The first page of the orders, as it goes to a printer.
class Paper : public gallery::Board
{
public:
    explicit Paper(CWnd* parent) : gallery::Board(parent, COLOR_WINDOW)
    {
        m_orders.Create(WS_CHILD, CRect(0, 0, S(900), S(600)), this, 1);
        m_orders.Fill();
    }

protected:
    void OnPaint()
    {
        CPaintDC dc(this);
        CRect area;
        GetClientRect(&area);
        area.DeflateRect(S(24), S(24));
        m_orders.BeginPrinting(nullptr, 0, m_orders.GetDisplayRowCount() - 1);
        m_orders.SetPrintDC(&dc, area);
        m_orders.CreatePrintFonts(&dc, nullptr);
        m_orders.PreparePrinting(&dc, nullptr);
        m_orders.PrintPage(&dc, nullptr);
        m_orders.ReleasePrintFonts(&dc, nullptr);
        m_orders.SetPrintDC(nullptr);
    }
    DECLARE_MESSAGE_MAP()

private:
    Orders m_orders;
};

BEGIN_MESSAGE_MAP(Paper, gallery::Board)
ON_WM_PAINT()
END_MESSAGE_MAP()

gallery::ThemedPages cells(u"Grid", gallery::Show<Host<Cells>>, 820, 520);
gallery::Page paper(
    u"GridPrint", [](HWND window) { gallery::Show<Paper>(CWnd::FromHandle(window)); }, 700, 900);
gallery::ThemedPages orders(u"GridOrders", gallery::Show<Host<Orders>>, 1100, 680);

}
