#include "controls/ZynSplitterWnd.h"
#include "gallery/GridPages.h"
#include "grid/ZynGridColorItem.h"
#include "grid/ZynGridColumnChooser.h"
#include "grid/ZynGridDateTimeItem.h"
#include "grid/ZynGridPopupDlgItem.h"
#include "grid/ZynGridSerializeManager.h"
#include "grid/ZynGridURLItem.h"
#include "grid/ZynGridView.h"

// Rows that are searched, chosen from lists, dragged; and every kind of cell.
namespace
{

class Filtered : public gallery::Orders
{
public:
    void Fill()
    {
        Orders::Fill();
        SetSortColumn(4);
        EnableFilterMenu(TRUE);
        EnableFilterBar(TRUE, u"Search", FALSE, nullptr, TRUE, RGB(255, 229, 138));
        SetNoMatchText(u"No orders match your search.");
        m_columns.GetColumnFilterEdit(2)->SetWindowText(u"co");
    }
};

class FilterMenu : public Filtered
{
public:
    void Fill()
    {
        Filtered::Fill();
        ::SetTimer(m_hWnd, 78, 100, [](HWND own, UINT, UINT_PTR timer, DWORD) { // when the window is active
            ::KillTimer(own, timer);
            static_cast<FilterMenu*>(CWnd::FromHandlePermanent(own))->OnColumnButtonClick(3, CRect(0, 0, 0, 0));
        });
    }
};

class Rows : public gallery::Orders // to be dragged to other places, and between two of these pages
{
public:
    void Fill()
    {
        Orders::Fill();
        RemoveGroupByColumn(10);
        RemoveGroupByColumn(9);
        m_columns.RemoveSorting();
        m_bDragSelection = TRUE;
        m_nRowHeaderFlags = ZynGridRowHeaderDrag | ZynGridRowHeaderSelect;
        GetSerializeManager()->SetFormat(CZynGridSerializeManager::WholeRows);
        m_chooser.visible = m_chooser.themed = TRUE; // opens when the grid is seen
        m_bRowsDirty = TRUE;
        AdjustLayout();
    }
};

class Kinds : public CZynGridCtrl
{
public:
    void Fill()
    {
        SetVisualManagerColorTheme(TRUE);
        EnableRowHeader(TRUE);
        m_nHeaderFlags = ZynGridHeaderSelect;
        for (LPCTSTR name : {u"Colour", u"Date", u"Time", u"Checked", u"Link", u"Options", u"Number"})
            InsertColumn(GetColumnCount(), name, ScaleByDpi(110));
        const COLORREF colors[] = {RGB(86, 73, 176), RGB(0, 120, 212), RGB(209, 69, 59), RGB(62, 155, 79),
                                   COLORREF(-1)};
        CArray<COLORREF, COLORREF> palette;
        for (const COLORREF color : colors)
            if (color != COLORREF(-1))
                palette.Add(color);
        LPCTSTR pages[] = {u"www.example.org", u"https://example.com/a?b=1", u"mailto:me@example.org", u"/bin/ls",
                           u"example.net"};
        for (int i = 0; i < 5; ++i) {
            CZynGridRow* row = NewRow();
            auto* color = new CZynGridColorItem(colors[i]);
            color->SetPalette(palette, 4);
            color->EnableAutomaticButton(u"Automatic", RGB(128, 128, 128));
            color->EnableOtherButton(u"More Colors...");
            row->AddItem(color);
            auto* date = new CZynGridDateTimeItem;
            date->SetDateTimeFlags(CZynGridDateTimeItem::ShowDate | CZynGridDateTimeItem::CheckBox);
            date->SetEmptyText(u"(none)");
            date->SetValue(COleVariant(COleDateTime(2027, 1, 5 + 3 * i, 0, 0, 0)));
            row->AddItem(date);
            auto* time = new CZynGridDateTimeItem;
            time->SetDateTimeFlags(CZynGridDateTimeItem::ShowTime);
            time->SetValue(COleVariant(COleDateTime(2027, 1, 5, 8 + i, 15 * i % 60, 0)));
            row->AddItem(time);
            row->AddItem(new CZynGridCheckItem(i % 2 == 0, 0, i % 3));
            auto* link = new CZynGridURLItem;
            link->SetValue(COleVariant(pages[i]));
            row->AddItem(link);
            auto* options = new CZynGridItem(COleVariant(u"Blue"));
            for (LPCTSTR option : {u"Blue", u"Green", u"Red"})
                options->AddOption(option);
            options->SetItemFlags(CZynGridItem::OptionsList);
            row->AddItem(options);
            auto* number = new CZynGridItem(COleVariant(LONG(10 * i)));
            number->SetSpinRange(0, 100);
            number->SetItemFlags(CZynGridItem::SpinControl);
            row->AddItem(number);
            AddRow(row, FALSE);
        }
        AdjustLayout();
    }
};

class OrdersView : public CZynGridView
{
    DECLARE_DYNCREATE(OrdersView)

protected:
    CZynGridCtrl* CreateGrid() override { return new gallery::Orders; }
    void OnInitialUpdate() override
    {
        CZynGridView::OnInitialUpdate();
        static_cast<gallery::Orders*>(m_pGrid)->Fill();
    }
};
IMPLEMENT_DYNCREATE(OrdersView, CZynGridView)

class Split : public gallery::Board // up to four views of rows
{
public:
    explicit Split(CWnd* parent) : Board(parent)
    {
        CCreateContext context;
        context.m_pNewViewClass = RUNTIME_CLASS(OrdersView);
        m_splitter.Create(this, 2, 2, CSize(S(40), S(40)), &context);
        CRect rect;
        GetClientRect(&rect);
        m_splitter.MoveWindow(&rect);
        m_splitter.GetPane(0, 0)->SendMessage(WM_INITIALUPDATE);
    }

private:
    CZynSplitterWnd m_splitter;
};

gallery::ThemedPages filtered(u"GridFilter", gallery::Show<gallery::GridHost<Filtered>>, 1100, 560);
gallery::ThemedPages filterMenu(u"GridFilterMenu", gallery::Show<gallery::GridHost<FilterMenu>>, 1100, 560);
gallery::ThemedPages rows(u"GridRows", gallery::Show<gallery::GridHost<Rows>>, 900, 460);
gallery::ThemedPages kinds(u"GridKinds", gallery::Show<gallery::GridHost<Kinds>>, 860, 260);
gallery::ThemedPages split(u"GridSplit", gallery::Show<Split>, 900, 460);

}
