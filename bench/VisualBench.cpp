// A container with thousands of visual objects, beside the toolkit's scene of items.

#include <QApplication>
#include <QGraphicsRectItem>
#include <QGraphicsView>
#include <QScrollBar>

#include "Pairs.h"
#include "visual/ZynBaseVisualObject.h"
#include "visual/ZynVisualContainer.h"
#include "visual/ZynVisualContainerCtrl.h"

namespace
{

// Times a visual container of 10,000 squares against a QGraphicsScene holding the same squares,
// both laid out by PlaceOf. RegisterAll pairs making, drawing, scrolling, hit testing and moving.
// The making row builds a new view on each run; the other rows share one view per side, made on
// first use, so a scroll position or a moved square carries over to later rows.
constexpr int Many = 10'000, Columns = 100, Cell = 20, Size = 16;
constexpr int ViewWidth = 1000, ViewHeight = 800; // 50 by 40 of them

// Fills the grid row by row. Index 2505 is column 5 of row 25, so its square starts at 100, 500.
QRectF PlaceOf(int index)
{
    return QRectF(index % Columns * Cell, index / Columns * Cell, Size, Size);
}

// --- Ours

class Square : public CZynBaseVisualObject
{
public:
    void OnDraw(CZynGraphicsManager* manager, const CZynRect&, DWORD passes) override
    {
        // The passes are bits, and the square draws in the static one alone, so other passes add
        // nothing.
        if (passes & ZynDrawStatic)
            manager->FillRectangle(m_rect, m_brFill);
    }
};

struct OurView {
    CWnd frame;
    CZynVisualContainerCtrl control;
    // Bound from the control, so it must stay declared after it.
    CZynVisualContainer& container = *control.GetVisualContainer();

    OurView()
    {
        frame.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, CRect(0, 0, ViewWidth, ViewHeight),
                       nullptr, 0);
        control.CreateCtrl(CRect(0, 0, ViewWidth, ViewHeight), &frame, 1);
        for (int i = 0; i < Many; ++i) {
            auto* square = new Square;
            const QRectF place = PlaceOf(i);
            // The order is left, right, top, bottom, not that of a RECT.
            square->SetRect({place.left(), place.right(), place.top(), place.bottom()});
            square->SetFillBrush(CZynBrush(CZynColor(RGB(0, 120, 215))));
            container.AddObject(square);
        }
        container.EnableScrollBars(TRUE);
        container.Redraw();
    }
    ~OurView()
    {
        control.DestroyWindow();
        frame.DestroyWindow();
    }
};

OurView& Ours()
{
    // Left undeleted on purpose of lifetime: no destructor runs after main's QApplication is gone.
    // The same holds for Peers.
    static auto* view = new OurView;
    return *view;
}

// --- The toolkit's

struct PeerView {
    QGraphicsScene scene;
    // Refers to the scene, which therefore has to be declared first.
    QGraphicsView view{&scene};
    std::vector<QGraphicsItem*> items;

    PeerView()
    {
        for (int i = 0; i < Many; ++i)
            items.push_back(scene.addRect(PlaceOf(i), Qt::NoPen, QColor(0, 120, 215)));
        view.resize(ViewWidth, ViewHeight);
        view.setAlignment(Qt::AlignLeft | Qt::AlignTop);
        view.show();
        QApplication::processEvents();
    }
};

PeerView& Peers()
{
    static auto* view = new PeerView;
    return *view;
}

void RegisterAll()
{
    bench::Pair(
        "visual make 10,000", [] { OurView view; }, [] { PeerView view; });
    bench::Pair(
        "visual draw 2,000 of 10,000", [] { Ours().container.Redraw(); }, [] { Peers().view.viewport()->repaint(); });
    // The flag flips on each run, so the view really moves 300 pixels instead of being told to go
    // where it already is.
    bench::Pair(
        "visual scroll",
        [down = false]() mutable {
            down = !down;
            Ours().container.ScrollTo({0, down ? 300.0 : 0.0}, TRUE);
        },
        [down = false]() mutable {
            down = !down;
            Peers().view.verticalScrollBar()->setValue(down ? 300 : 0);
            QApplication::processEvents();
        });
    // The point lies inside a square wherever the scroll row left the view: 308 falls in row 15,
    // which starts at 300, and 608 in row 30, which starts at 600.
    bench::Pair(
        "visual hit test", [] { benchmark::DoNotOptimize(Ours().container.GetObjectAt(CPoint(405, 308))); },
        [] { benchmark::DoNotOptimize(Peers().view.itemAt(405, 308)); });
    bench::Pair(
        "visual move one",
        [x = 0]() mutable {
            x = (x + 1) % 10;
            Ours().container.GetAt(2505)->SetRect({100.0 + x, 116.0 + x, 500, 516}, TRUE); // seen either way
        },
        [x = 0]() mutable {
            x = (x + 1) % 10;
            // The item keeps its rectangle and setPos adds an offset to it, so x alone matches the
            // 100 + x on our side.
            Peers().items[2505]->setPos(x, 0);
            QApplication::processEvents();
        });
}

}

int main(int argc, char** argv)
{
    QApplication application(argc, argv);
    RegisterAll();
    bench::RunAll(argc, argv);
}
