/*
 * Builds a fixed diagram of a small network when the view is first initialised. One constant table
 * gives the stations with their text, form, rectangle and colours, and a second one pairs them by
 * their index in the first. OnInitialUpdate makes the shapes from the first table, then the
 * connectors from the second. The order of the stations therefore matters: moving one changes what
 * the pairs mean.
 */
#include "demo/View7.h"

#include "core/ZynCommonTools.h"
#include "diagram/ZynDiagramConnector.h"
#include "diagram/ZynDiagramShape.h"
#include "diagram/ZynDiagramVisualContainer.h"

IMPLEMENT_DYNCREATE(CView7, CZynDiagramView)

namespace
{

struct Look {
    COLORREF fill1, fill2;
    int gradient;
    COLORREF outline;
};

const Look BlueCloud{RGB(161, 192, 229), RGB(198, 217, 239), ZynGradientRadialTopLeft, RGB(150, 185, 225)};
const Look BlueBar{RGB(136, 159, 215), RGB(167, 182, 222), ZynGradientVertical, RGB(136, 159, 215)};
const Look Yellow{RGB(255, 212, 121), RGB(255, 227, 168), ZynGradientVertical, RGB(254, 206, 103)};
const Look Orange{RGB(229, 107, 23), RGB(244, 164, 121), ZynGradientVertical, RGB(229, 107, 23)};
const Look Red{RGB(199, 103, 100), RGB(207, 125, 123), ZynGradientVertical, RGB(199, 103, 100)};
const Look Green{RGB(106, 178, 59), RGB(150, 196, 124), ZynGradientVertical, RGB(97, 163, 54)};
const Look Gray{RGB(192, 192, 192), RGB(209, 209, 209), ZynGradientVertical, RGB(165, 165, 165)};

constexpr UINT Box = CZynDiagramShape::RoundedRectangle, Cloud = CZynDiagramShape::Cloud;

struct Station {
    LPCTSTR label; // null: it has no text
    UINT kind;
    CRect rect;
    // A reference, so it has to name a Look that lives as long as the table, as the constants
    // above do.
    const Look& look;
};

// The enum below counts on this order: FirstUser is 7, so the names after it run from SecondUser,
// 8, to Lan, 12. A station put in before them shifts these numbers.
const Station Stations[] = {
    {u"Internet", Cloud, {70, 80, 190, 150}, BlueCloud}, {u"Service Center", Box, {20, 215, 260, 245}, BlueBar},
    {nullptr, Box, {20, 260, 60, 300}, Yellow},          {nullptr, Box, {70, 260, 110, 300}, Yellow},
    {nullptr, Box, {120, 260, 160, 300}, Yellow},        {nullptr, Box, {170, 260, 210, 300}, Yellow},
    {nullptr, Box, {220, 260, 260, 300}, Yellow},        {u"User", Box, {250, 20, 290, 60}, Yellow},
    {u"User", Box, {310, 40, 350, 80}, Yellow},          {u"Server", Box, {20, 50, 70, 90}, Orange},
    {u"Server", Box, {90, 20, 140, 60}, Yellow},         {u"", Box, {200, 130, 240, 180}, Red},
    {u"LAN", Cloud, {245, 150, 345, 190}, BlueCloud},    {u"Workstation", Box, {350, 160, 440, 200}, Orange},
    {u"Workstation", Box, {340, 220, 430, 260}, Orange}, {u"Admin", Box, {350, 100, 410, 140}, Green},
    {u"Printer", Cloud, {290, 270, 390, 310}, Gray},
};

// Indexes of the stations.
enum { Internet = 0, ServiceCenter = 1, FirstUser = 7, SecondUser, LeftServer, RightServer, Gateway, Lan };
// Lan + 1 to Lan + 4 are entries 13 to 16: the two workstations, Admin and the printer.
constexpr std::pair<int, int> Connections[] = {
    {Internet, ServiceCenter},
    {Internet, LeftServer},
    {Internet, RightServer},
    {Internet, FirstUser},
    {Internet, SecondUser},
    {Internet, Gateway},
    {Gateway, Lan},
    {Lan, Lan + 1},
    {Lan, Lan + 2},
    {Lan, Lan + 3},
    {Lan, Lan + 4},
};

}

void CView7::OnInitialUpdate()
{
    CZynDiagramView::OnInitialUpdate();
    CZynDiagramVisualContainer* diagram = GetDiagramContainer();
    // Without a container the flag stays FALSE, so a later call can still fill the diagram.
    if (m_bFilled || !diagram)
        return;
    m_bFilled = TRUE;
    diagram->SetEditMode(TRUE, ZynEditArrowKeys);
    diagram->m_bEditOnDoubleClick = diagram->m_bZoomByWheel = TRUE;

    // Filled in table order, so shapes[i] belongs to Stations[i]. It holds plain pointers and
    // deletes nothing.
    std::vector<CZynDiagramShape*> shapes;
    const CZynBrush shadow(CZynColor(0.1, 0.1, 0.1, 0.2));
    for (const Station& station : Stations) {
        const Look& look = station.look;
        auto* shape = new CZynDiagramShape(station.rect, CZynBrush(look.fill1, look.fill2, look.gradient),
                                           CZynBrush(look.outline), station.kind, shadow);
        if (station.label)
            shape->AddTextData(station.label, CZynColor(0, 0, 0));
        diagram->AddItem(shape);
        shapes.push_back(shape);
    }
    // A second loop, because a connector needs both of its shapes, and a pair may name stations
    // from anywhere in the table.
    for (const auto& [from, to] : Connections) {
        auto* connector = new CZynDiagramConnector;
        connector->Connect(shapes[from], shapes[to]);
        diagram->AddConnector(connector, TRUE, TRUE);
    }
    // Comes last, when the shapes and connectors are in the container; the rectangles in the table
    // are not scaled.
    CZynCommonTools::ScaleVisualContainerByDpi(diagram, 0, this);
}
