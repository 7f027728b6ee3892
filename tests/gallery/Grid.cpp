#include "gallery/GridPages.h"

// Tables: one with cells of every look, one with groups, frozen columns and sorting.
using gallery::Orders;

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
        color(3, 12, 2, RGB(155, 187, 89), RGB(48, 60, 24));
        color(3, 12, 3, RGB(131, 162, 66), RGB(30, 40, 12));
        for (const int column : {6, 7}) {
            color(3, 6, column, RGB(252, 217, 147), RGB(130, 45, 42));
            color(9, 11, column, RGB(203, 191, 215), RGB(80, 58, 102));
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
        dc.FillSolidRect(area, RGB(255, 255, 255));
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

gallery::ThemedPages cells(u"Grid", gallery::Show<gallery::GridHost<Cells>>, 820, 520);
gallery::Page paper(
    u"GridPrint", [](HWND window) { gallery::Show<Paper>(CWnd::FromHandle(window)); }, 700, 900);
gallery::ThemedPages orders(u"GridOrders", gallery::Show<gallery::GridHost<Orders>>, 1100, 680);

}
