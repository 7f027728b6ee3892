// Legends: on every side of a chart, over it, and apart from it in windows of their own.

#include "charts/ZynChartLegendCtrl.h"
#include "charts/legend/ZynChartLegendVisualObject.h"
#include "gallery/ChartBoard.h"

namespace
{

using gallery::AddLine;

// Names in a column begin below each other.
class AlignedCell : public CZynChartLegendCell
{
    // Provides the runtime class record that RUNTIME_CLASS(AlignedCell) refers to in Fill, where a
    // legend is told by class, not by object, which cells to use.
    DECLARE_DYNCREATE(AlignedCell)

public:
    void UpdateFormat() override
    {
        // The base goes first, so that nothing it writes into m_format can undo the alignment set
        // after it.
        CZynChartLegendCell::UpdateFormat();
        m_format.m_nAlignment = ZynTextLeading;
    }
};

IMPLEMENT_DYNCREATE(AlignedCell, CZynChartLegendCell)

class Legends : public gallery::ChartBoard
{
public:
    // While a constructor runs, a virtual call reaches no further than the class under
    // construction, so the qualified name spells out what happens anyway. m_legends is already
    // constructed at this point, so Fill may use it.
    explicit Legends(CWnd* parent) : ChartBoard(parent) { Legends::Fill(); }

private:
    static constexpr int Width = 320, Height = 230;

    void AddLines(CZynChartVisualObject& chart)
    {
        AddLine(chart, u"Coast line", {4.8, 5.1, 5.7, 5.9, 6.1, 6.6, 7.0, 7.2, 6.9, 6.8, 6.4, 6.8});
        AddLine(chart, u"Airport", {4.0, 4.2, 4.6, 4.7, 4.7, 5.0, 5.2, 5.3, 5.1, 4.9, 4.6, 4.9});
        AddLine(chart, u"Old town and harbour", {2.1, 2.0, 2.4, 2.9, 3.4, 3.9, 4.2, 4.1, 3.6, 3.1, 2.6, 2.8});
    }

    // Takes unscaled units and scales the edges instead of the size, so that neighbours meet
    // exactly: a legend at 800 that is 290 wide ends at S(1090), where the next column begins. The
    // control is stored before its id is worked out, so the first one gets 101. The reference
    // returned points into a control that m_legends owns and ends with it.
    CZynChartLegendVisualObject& AddLegend(int x, int y, int width, int height)
    {
        m_legends.push_back(std::make_unique<CZynChartLegendCtrl>());
        m_legends.back()->CreateCtrl({S(x), S(y), S(x + width), S(y + height)}, this, UINT(100 + m_legends.size()));
        return *m_legends.back()->GetLegend();
    }

    void Fill() override
    {
        struct Place {
            int position;
            BOOL overlap;
            const char16_t* title;
        };
        int index = 0;
        for (const Place& place :
             {Place{ZynLegendTop, FALSE, u"Above"}, Place{ZynLegendBottom, FALSE, u"Below"},
              Place{ZynLegendLeft, FALSE, u"On the left"}, Place{ZynLegendRight, FALSE, u"On the right"},
              Place{ZynLegendTopAlignLeft, FALSE, u"Above, at the left"},
              Place{ZynLegendBottomAlignRight, FALSE, u"Below, at the right"},
              Place{ZynLegendBottomLeft, FALSE, u"Beside the lower edge"},
              Place{ZynLegendBottomRight, TRUE, u"Over the chart"}}) {
            // Four charts to a row: index 5 gives column 1 and row 1, so that chart starts at 320,
            // 230.
            CZynChartVisualObject& chart = Add(index % 4 * Width, index / 4 * Height, Width, Height, place.title);
            chart.SetLegendPosition(place.position, place.overlap);
            AddLines(chart);
            ++index;
        }

        // Fill may run more than once. Legend windows from an earlier run are destroyed here, and
        // the ids start at 101 again.
        m_legends.clear();
        CZynChartVisualObject& first = Add(0, 2 * Height, 400, 260, u"Passengers, millions");
        CZynChartVisualObject& second = Add(400, 2 * Height, 400, 260, u"Delays, minutes");
        // These two charts show no legend of their own, because the separate windows below
        // describe them.
        for (CZynChartVisualObject* chart : {&first, &second})
            chart->m_nLegendPosition = ZynLegendNone;
        AddLines(first);
        AddLine(second, u"Trains", {3, 4, 4, 5, 7, 9, 12, 11, 8, 6, 4, 3});
        AddLine(second, u"Buses", {5, 5, 6, 6, 7, 8, 8, 9, 8, 7, 6, 6});

        // The three legends in this column are 160, 50 and 50 high, which adds up to the 260 of
        // the charts beside them.
        CZynChartLegendVisualObject& both = AddLegend(800, 2 * Height, 290, 160);
        both.m_format.m_bTitle = both.m_format.m_bChartNames = TRUE;
        both.m_strTitle = u"Both charts";
        both.AddChart(&first);
        both.AddChart(&second);
        CZynChartLegendVisualObject& beside = AddLegend(800, 2 * Height + 160, 290, 50);
        beside.m_bVertical = FALSE;
        beside.AddChart(&second);
        CZynChartLegendVisualObject& narrow = AddLegend(800, 2 * Height + 210, 290, 50);
        narrow.m_bVertical = FALSE;
        narrow.AddChart(&first);
        narrow.AddChart(&second);
        CZynChartLegendVisualObject& small = AddLegend(1090, 2 * Height, 190, 100);
        small.m_format.m_bHorizontalLines = small.m_format.m_bVerticalLines = FALSE;
        small.m_pCellClass = RUNTIME_CLASS(AlignedCell);
        small.AddChart(&first);
        CZynChartLegendVisualObject& titled = AddLegend(1090, 2 * Height + 100, 190, 160);
        titled.m_format.m_bTitle = TRUE;
        titled.m_strTitle = u"On the way";
        titled.AddChart(&second);
    }

    // Holds pointers, so that the controls stay where they are when the vector grows and
    // references from AddLegend remain valid while more are added.
    std::vector<std::unique_ptr<CZynChartLegendCtrl>> m_legends;
};

// The width holds four charts of 320, the height two rows of 230 and the row of 260 below them.
gallery::Page page(
    u"ChartLegends", [](HWND window) { gallery::Show<Legends>(CWnd::FromHandle(window)); }, 1280, 720);

}
