// The grid beside the toolkit's table view with its sorting proxy, on the same data.

#define QT_NO_KEYWORDS // "slots" is one of our names
#include "Pairs.h"
#include "grid/ZynGridCtrl.h"

#include <QAbstractTableModel>
#include <QApplication>
#include <QHeaderView>
#include <QScrollBar>
#include <QSortFilterProxyModel>
#include <QStandardItemModel>
#include <QTableView>

namespace
{

constexpr int Width = 800, Height = 600, Columns = 8, RowHeight = 19;
constexpr int Millions = 1'000'000, Many = 100'000;

// Gives the same number for the same cell at any time, so both grids show the same data without
// storing it. The product wraps at 32 bits, and the shift drops its low bits. Row 1 gives
// 10,368,889, which is 68,889 in most columns and 9 in column 1. With only 20 values, column 1 has
// many equal rows for sorting and grouping.
int Value(int row, int column)
{
    return int((unsigned(row) * 2654435761u >> 8) % (column == 1 ? 20u : 100'000u));
}

// --- Ours

struct OurGrid {
    CWnd frame;
    CZynGridCtrl grid;

    OurGrid()
    {
        frame.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, CRect(0, 0, Width, Height), nullptr, 0);
        grid.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, Width, Height), &frame, 1);
        grid.m_bWaitCursor = FALSE;
        for (int column = 0; column < Columns; ++column)
            grid.InsertColumn(column, u"column", 90);
    }
    // The grid is a child of the frame, so its window goes first.
    ~OurGrid()
    {
        grid.DestroyWindow();
        frame.DestroyWindow();
    }

    void Fill()
    {
        for (int row = 0; row < Many; ++row) {
            CZynGridRow* added = grid.NewRow();
            for (int column = 0; column < Columns; ++column)
                added->AddItem(new CZynGridItem(COleVariant(LONG(Value(row, column)))));
            grid.AddRow(added, FALSE);
        }
        // The layout is worked out once, after the last row, and the update then paints it as part
        // of the call.
        grid.AdjustLayout();
        grid.UpdateWindow();
    }
    // No rows are stored: the grid asks the function for a cell when it needs one. A negative
    // column has no data here, so its value is left as it is.
    void OpenVirtual()
    {
        grid.EnableVirtualMode(TRUE, Millions, [](CZynGridDispInfo* info, LPARAM) {
            if (info->m_nColumn >= 0)
                info->m_value = COleVariant(LONG(Value(info->m_nRow, info->m_nColumn)));
            return TRUE;
        });
        grid.UpdateWindow();
    }
};

// Made on first use and kept for the rest of the run; the three scroll measurements share it.
OurGrid& OurVirtual()
{
    static auto* grid = [] {
        auto* made = new OurGrid;
        made->OpenVirtual();
        return made;
    }();
    return *grid;
}

OurGrid* MakeRows()
{
    auto* grid = new OurGrid;
    grid->Fill();
    return grid;
}

OurGrid& OurRows()
{
    static OurGrid* grid = MakeRows();
    return *grid;
}

// Each work has rows of its own: those of the others come sorted or filtered.
OurGrid& OurGroupedRows()
{
    static OurGrid* grid = MakeRows();
    return *grid;
}

OurGrid& OurFilteredRows()
{
    static OurGrid* grid = MakeRows();
    return *grid;
}

// --- The toolkit's

class Model : public QAbstractTableModel
{
public:
    int rowCount(const QModelIndex&) const override { return Millions; }
    int columnCount(const QModelIndex&) const override { return Columns; }
    // The view asks for fonts, colours and more through the same function. An empty answer to all
    // but the text leaves those as usual.
    QVariant data(const QModelIndex& index, int role) const override
    {
        return role == Qt::DisplayRole ? QVariant(Value(index.row(), index.column())) : QVariant();
    }
};

struct PeerGrid {
    QTableView view;

    PeerGrid()
    {
        view.resize(Width, Height);
        view.verticalHeader()->setDefaultSectionSize(RowHeight);
        view.horizontalHeader()->setDefaultSectionSize(90);
        // By pixel, so that the scroll bar counts in pixels. Scroll() relies on this when it sets
        // the position times the row height.
        view.setVerticalScrollMode(QAbstractItemView::ScrollPerPixel);
    }
    void Open(QAbstractItemModel* model)
    {
        view.setModel(model);
        view.show();
        QApplication::processEvents();
    }
};

PeerGrid& PeerVirtual()
{
    static auto* grid = [] {
        auto* made = new PeerGrid;
        made->Open(new Model);
        return made;
    }();
    return *grid;
}

// Holds real items, to match the rows of OurGrid::Fill(), with the sorting and filtering proxy
// between them and the view. The proxy gets its source only when the model is full, so it doesn't
// have to follow each row as it is added.
struct PeerRows : PeerGrid {
    QStandardItemModel model{0, Columns};
    QSortFilterProxyModel proxy;

    PeerRows()
    {
        for (int row = 0; row < Many; ++row) {
            QList<QStandardItem*> items;
            for (int column = 0; column < Columns; ++column) {
                auto* item = new QStandardItem;
                item->setData(Value(row, column), Qt::DisplayRole);
                items.append(item);
            }
            // The model takes over the items, so nobody else has to delete them.
            model.appendRow(items);
        }
        proxy.setSourceModel(&model);
        Open(&proxy);
    }
};

PeerRows& PeersRows()
{
    static auto* grid = new PeerRows;
    return *grid;
}

PeerRows& PeersGroupedRows()
{
    static auto* grid = new PeerRows;
    return *grid;
}

PeerRows& PeersFilteredRows()
{
    static auto* grid = new PeerRows;
    return *grid;
}

// --- The work

template <class Next>
void Scroll(const char* work, Next next)
{
    const auto step = [next](auto set) {
        return [=, position = 0]() mutable {
            position = next(position);
            set(position);
        };
    };
    bench::Pair(work, step([](int position) { OurVirtual().grid.SetVScrollPos(LONGLONG(position) * RowHeight); }),
                step([](int position) {
                    PeerVirtual().view.verticalScrollBar()->setValue(position * RowHeight);
                    QApplication::processEvents();
                }));
}

void RegisterAll()
{
    bench::Pair(
        "grid open 1,000,000 virtual rows",
        [] {
            OurGrid grid;
            grid.OpenVirtual();
        },
        [] {
            // The model is declared before the grid, so it is still there when the view is
            // destroyed.
            Model model;
            PeerGrid grid;
            grid.Open(&model);
        });
    // The remainders bring the position back before the rows end. By thumb it goes to 377,771,
    // then 755,542, then 134,313: far jumps that seldom find anything still on the screen.
    Scroll("grid scroll by lines", [](int position) { return (position + 1) % 1000; });
    Scroll("grid scroll by pages", [](int position) { return (position + 30) % 100'000; });
    Scroll("grid scroll by thumb", [](int position) { return (position + 377'771) % 999'000; });
    bench::Pair(
        "grid make 100,000 rows",
        [] {
            OurGrid grid;
            grid.Fill();
        },
        [] { PeerRows grid; });
    bench::Pair(
        "grid sort by two columns",
        [ascending = TRUE]() mutable {
            CZynGridCtrl& grid = OurRows().grid;
            // Turning the order round each time leaves real work to do; rows already in the wanted
            // order would measure something else.
            ascending = !ascending;
            grid.EnableMultipleSort(TRUE);
            // Column 1 comes first and column 0 decides among its equal rows. Only the second call
            // asks for the redraw.
            grid.SetSortColumnNoRedraw(1, ascending, FALSE);
            grid.SetSortColumn(0, ascending, TRUE);
            grid.UpdateWindow();
        },
        [order = Qt::AscendingOrder]() mutable { // it keeps the order of equal rows
            order = order == Qt::AscendingOrder ? Qt::DescendingOrder : Qt::AscendingOrder;
            // The proxy sorts by one column at a time, so the lesser column goes first and the one
            // that matters most last.
            PeersRows().proxy.sort(0, order);
            PeersRows().proxy.sort(1, order);
            QApplication::processEvents();
        });
    bench::Pair(
        "grid group (peer: sort)",
        [] {
            CZynGridCtrl& grid = OurGroupedRows().grid;
            // The grouped grid is painted before the grouping is taken away again, so each round
            // starts from ungrouped rows.
            grid.InsertGroupByColumn(0, 1);
            grid.UpdateWindow();
            grid.RemoveGroupByColumn(1);
        },
        [] {
            PeersGroupedRows().proxy.sort(1);
            QApplication::processEvents();
            // Sorting by column -1 brings back the order of the source, which gives the next round
            // its full work again.
            PeersGroupedRows().proxy.sort(-1);
        });
    bench::Pair( // one letter more, one less
        "grid filter while typing",
        [text = false]() mutable {
            CZynGridCtrl& grid = OurFilteredRows().grid;
            // The bar is switched on in the first round only. After that the text changes between
            // "12" and "1", which narrows the rows and widens them again.
            if (!grid.IsFilterBarEnabled())
                grid.EnableFilterBar(TRUE);
            text = !text;
            grid.SetFilterBarText(2, text ? u"12" : u"1");
            grid.UpdateWindow();
        },
        [text = false]() mutable {
            PeersFilteredRows().proxy.setFilterKeyColumn(2);
            text = !text;
            PeersFilteredRows().proxy.setFilterFixedString(text ? "12" : "1");
            QApplication::processEvents();
        });
    bench::Pair(
        "grid change one cell",
        [number = 0]() mutable {
            CZynGridCtrl& grid = OurRows().grid;
            // The number grows with each round, so the cell always gets a value it didn't have.
            // These are the rows that the sorting uses too.
            grid.GetRowAt(5)->GetItem(2)->SetValue(COleVariant(LONG(++number)));
            grid.UpdateWindow();
        },
        [number = 0]() mutable {
            // Goes through the proxy, so row 5 is the sixth row as the view shows it, not as the
            // model stores it.
            PeersRows().proxy.setData(PeersRows().proxy.index(5, 2), ++number, Qt::DisplayRole);
            QApplication::processEvents();
        });
}

}

int main(int argc, char** argv)
{
    // Comes first because the widgets of the peer can't be made without it.
    QApplication application(argc, argv);
    RegisterAll();
    bench::RunAll(argc, argv);
}
