// A diagram with 5,000 shapes and as many connectors, beside one that holds only what is seen: the rest must cost
// little.

#define QT_NO_KEYWORDS // "slots" is one of our names
#include <QApplication>

#include <functional>

#include "Pairs.h"
#include "diagram/ZynDiagramConnector.h"
#include "diagram/ZynDiagramShape.h"
#include "diagram/ZynDiagramVisualContainer.h"
#include "visual/ZynVisualContainerCtrl.h"

namespace
{

// The full diagram has 100 * 50 = 5,000 shapes, the small one 600. The twelfth row ends at 11 * 60
// + 10 + 30 = 700, the height of the window.
constexpr int Columns = 50, AllRows = 100, SeenRows = 12;

struct Diagram {
    CWnd frame;
    CZynVisualContainerCtrl control;
    std::vector<CZynDiagramShape*> shapes;
    CZynDiagramVisualContainer* container;

    explicit Diagram(int rows)
    {
        frame.CreateEx(0, AfxRegisterWndClass(0), u"", WS_POPUP | WS_VISIBLE, CRect(0, 0, 1000, 700), nullptr, 0);
        // The class has to be known before CreateCtrl(), so that the container fetched after it is
        // of the type that the cast expects.
        control.m_pContainerClass = RUNTIME_CLASS(CZynDiagramVisualContainer);
        control.CreateCtrl(CRect(0, 0, 1000, 700), &frame, 1);
        container = static_cast<CZynDiagramVisualContainer*>(control.GetVisualContainer());
        const CZynBrush fill(CZynColor(RGB(161, 192, 229))), outline(CZynColor(RGB(70, 100, 160)));
        for (int i = 0; i < rows * Columns; ++i) {
            // Shapes fill the rows from left to right, 80 apart across and 60 down. Number 60 is
            // in column 10 of row 1, at 810 and 70.
            const double left = i % Columns * 80 + 10, top = i / Columns * 60 + 10;
            shapes.push_back(new CZynDiagramShape(CZynRect(left, left + 50, top, top + 30), fill, outline,
                                                  CZynDiagramShape::RoundedRectangle));
            container->AddItem(shapes.back());
        }
        // Each connector joins a shape to the one before it, so the loop begins at 1 and there is
        // one connector fewer than shapes.
        for (size_t i = 1; i < shapes.size(); ++i) {
            auto* connector = new CZynDiagramConnector;
            connector->Connect(shapes[i - 1], shapes[i]);
            container->AddConnector(connector, TRUE, FALSE);
        }
        container->EnableScrollBars(TRUE);
        container->Redraw();
        control.UpdateWindow();
    }
};

// Both diagrams are made in the first call, after the application, and shared by all measurements,
// so changes made by one are still there for the next. Each half gets a copy of the step, and with
// it a counter of its own.
void Measure(const char* work, const std::function<void(Diagram&)>& step)
{
    static Diagram full(AllRows), small(SeenRows);
    bench::Pair(
        work, [step] { step(full); }, [step] { step(small); });
}

}

int main(int argc, char** argv)
{
    QApplication application(argc, argv);
    Measure("diagram scroll", [place = 0](Diagram& diagram) mutable {
        // Goes to 20 and back to 0 in turn, so that each call really scrolls.
        diagram.container->ScrollTo({0, double(++place % 2 * 20)}, TRUE);
        diagram.control.UpdateWindow();
    });
    Measure("diagram move a shape", [place = 0](Diagram& diagram) mutable {
        // The left edge runs from 101 to 119, then to 100 and on again. It differs from the one
        // before in each call, so the shape always moves.
        const double left = 100 + ++place % 20;
        diagram.shapes[60]->SetRect({left, left + 50, 70, 100}, TRUE);
        diagram.control.UpdateWindow();
    });
    bench::RunAll(argc, argv);
}
