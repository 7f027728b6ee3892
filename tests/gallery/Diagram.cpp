// A diagram with all kinds of items and lines. Everything can be moved, connected and, with a double click, renamed.

#include "diagram/ZynDiagramCustomShape.h"
#include "diagram/ZynDiagramElbowConnector.h"
#include "diagram/ZynDiagramShelfConnector.h"
#include "diagram/ZynDiagramTableShape.h"
#include "diagram/ZynDiagramVisualContainer.h"
#include "diagram/ZynDiagramVisualContainerCtrl.h"
#include "gallery/Board.h"

namespace
{

// Shared by the shapes, the tables and the house, so a change here shows on all of them.
const CZynBrush Shadow(CZynColor(0.1, 0.1, 0.1, 0.3));
const CZynColor Black(0, 0, 0);

class Host : public gallery::Board
{
public:
    // The order matters: the control has to exist before its container can be fetched, and the
    // shapes before lines can join them. The tables and the house come last and bring their own
    // line.
    explicit Host(CWnd* parent) : gallery::Board(parent)
    {
        CRect client;
        GetClientRect(client);
        m_control.CreateCtrl(client, this, 1);
        // The result is dereferenced at once, so the control's container must be of this class;
        // the cast gives null for another one.
        auto& diagram = *DYNAMIC_DOWNCAST(CZynDiagramVisualContainer, m_control.GetVisualContainer());
        diagram.EnableVisualManagerColors(TRUE, FALSE, TRUE);
        diagram.SetEditMode(TRUE, ZynEditArrowKeys | ZynEditCopyByCtrl);
        diagram.m_bEditOnDoubleClick = diagram.m_bZoomByWheel = TRUE;
        diagram.EnableScrollBars(TRUE);

        // The indexes below follow the order of names in AddShapes, three to a row: 0 is Rounded,
        // 1 Ellipse, 3 Capsule, 4 Diamond, 5 Rectangle and 8 Cloud.
        std::vector<CZynDiagramShape*> shapes = AddShapes(diagram);
        Join(diagram, new CZynDiagramConnector, shapes[0], ZynHitRight, shapes[1], ZynHitLeft,
             CZynDiagramConnector::CapFilledTriangle);
        Join(diagram, new CZynDiagramConnector, shapes[3], ZynHitRight, shapes[4], ZynHitLeft,
             CZynDiagramConnector::CapNotchedArrow);
        // Ellipse is at the end of the first column step and Rectangle one column right and one
        // row down, so this line has to bend, as does the next from Diamond down to Cloud.
        Join(diagram, new CZynDiagramElbowConnector(CZynDiagramElbowConnector::LevelEnds), shapes[1], ZynHitRight,
             shapes[5], ZynHitLeft, CZynDiagramConnector::CapOpenArrow);
        Join(diagram, new CZynDiagramElbowConnector(CZynDiagramElbowConnector::UprightEnds), shapes[4], ZynHitBottom,
             shapes[8], ZynHitTop, CZynDiagramConnector::CapDiamond);
        AddTables(diagram);
    }

private:
    // The far edges are scaled as positions, not as sizes, so two rectangles that touch before
    // scaling still touch after it, whatever the rounding.
    CRect At(int x, int y, int width, int height) { return {S(x), S(y), S(x + width), S(y + height)}; }

    std::vector<CZynDiagramShape*> AddShapes(CZynDiagramVisualContainer& diagram)
    {
        const LPCTSTR names[] = {u"Rounded",   u"Ellipse",       u"Star",      u"Capsule", u"Diamond",
                                 u"Rectangle", u"Parallelogram", u"Trapezoid", u"Cloud"};
        std::vector<CZynDiagramShape*> shapes;
        for (int i = 0; i < 9; ++i) {
            // Runs from 0 to 8/9, which keeps each colour part between 0 and 1: the first shape
            // gets 0.75, 0.92, 0.98 and the last about 0.93, 0.81, 0.80.
            const double hue = i / 9.0;
            CZynColor light(0.75 + 0.2 * hue, 0.92 - 0.12 * hue, 0.98 - 0.2 * hue), dark = light;
            dark.MakeDarker(0.35);
            // The remainder gives the column and the quotient the row: for i = 5 they are 2 and 1,
            // so the corner is at 304, 124. The index is also passed on as a number to the shape,
            // so the order of names must be kept in step with it.
            auto* shape = new CZynDiagramShape(At(24 + i % 3 * 140, 24 + i / 3 * 100, 110, 66),
                                               CZynBrush(light, CZynColor(1, 1, 1), ZynGradientVertical),
                                               CZynBrush(dark), UINT(i), Shadow);
            shape->AddTextData(names[i], Black);
            diagram.AddItem(shape);
            shapes.push_back(shape);
        }
        return shapes;
    }

    void AddTables(CZynDiagramVisualContainer& diagram)
    {
        CZynDiagramTableShape* tables[2];
        const std::vector<LPCTSTR> rows[] = {{u"Number", u"Customer", u"Day", u"Total"}, {u"Number", u"Name", u"Town"}};
        for (int i = 0; i < 2; ++i) {
            auto* table = tables[i] = new CZynDiagramTableShape;
            table->m_brFill = CZynColor(1, 1, 1);
            table->m_brOutline = CZynColor(RGB(70, 100, 150));
            table->m_brShadow = Shadow;
            table->m_bShowConnectedAnchors = TRUE;
            for (LPCTSTR row : rows[i])
                table->AddTextData(row, Black);
            diagram.AddItem(table);
            table->SetCaption(i ? u"Customers" : u"Orders", CZynColor(RGB(70, 100, 150)), CZynColor(1, 1, 1));
            // The first table goes to 470, 24 and the second to 600, 174, to the right of the
            // three columns of shapes, which end at 414.
            const CPoint place = At(470 + i * 130, 24 + i * 150, 0, 0).TopLeft();
            table->SetRect({place, CZynSize()}); // as large as its texts
        }
        auto* line = new CZynDiagramShelfConnector;
        // This line is tied to single rows of the tables. Join isn't used for it, since that would
        // also set an end cap.
        line->Connect(tables[0], tables[1], CZynDiagramTableShape::GetRowAnchor(1, TRUE),
                      CZynDiagramTableShape::GetRowAnchor(0, FALSE));
        diagram.AddConnector(line, TRUE, TRUE);

        auto* house = new CZynDiagramCustomShape;
        // The outline below is drawn in coordinates from 0 to 10, apart from the place and size
        // that SetRect gives the house.
        house->m_rectDesign = {0, 10, 0, 10};
        house->m_brShadow = Shadow;
        house->m_brFill = CZynColor(RGB(240, 200, 160));
        house->m_brOutline = CZynColor(RGB(150, 90, 50));
        // The outline starts at the left eave, goes up to the ridge at 5, 0, down to the right
        // eave at 10, 4 and round the two lower corners. y grows downwards.
        auto& figure = house->AddFigure({0, 4});
        for (const CZynPoint& point : {CZynPoint(5, 0), CZynPoint(10, 4), CZynPoint(10, 10), CZynPoint(0, 10)})
            figure.path.AddLine(point);
        house->SetRect(At(610, 24, 80, 80));
        house->AddTextData(u"House", Black);
        diagram.AddItem(house);
    }

    // Callers name each object together with its anchor, while Connect wants both objects first
    // and then both anchors; this puts them in that order. It works for straight and elbow lines
    // alike, as both come in through the base class.
    void Join(CZynDiagramVisualContainer& diagram, CZynDiagramConnector* line, CZynDiagramVisualObject* from,
              UINT fromAnchor, CZynDiagramVisualObject* to, UINT toAnchor, int cap)
    {
        line->SetEndCap(cap, 11, 4);
        line->Connect(from, to, fromAnchor, toAnchor);
        diagram.AddConnector(line, TRUE, TRUE);
    }

    CZynDiagramVisualContainerCtrl m_control;
};

void Open(HWND window)
{
    // Static, so that the application object outlives this call and is made once, however often
    // the page is opened.
    static CWinApp app(u"Diagram");
    new Host(CWnd::FromHandle(window));
}

gallery::Page page(u"Diagram", Open, 720, 360);

}
