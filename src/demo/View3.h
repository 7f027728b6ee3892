#pragma once
#include "charts/view/ZynChartView.h"
#include "graphics/ZynBrush.h"
#include "graphics/ZynStrokeStyle.h"

// The weather of a month. A line and dots follow the mouse from day to day.
class CView3 : public CZynChartView
{
    DECLARE_DYNCREATE(CView3)

public:
    CView3();

    void OnInitialUpdate() override;
    void OnPrint(CDC* dc, CPrintInfo* info) override;

protected:
    afx_msg LRESULT OnChartMouseTrack(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChartAfterDraw(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChartAfterRecalcLayout(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    struct TrackedPoint {
        double x = -1;
        double y = -1;
        CPoint screen;

        bool operator==(const TrackedPoint&) const = default;
    };

    void FollowTheme();
    void AdjustColors(COLORREF ground);
    void AddAxes();
    void AddSamples();

    std::vector<TrackedPoint> m_arTracked; // of each series, that under the mouse
    double m_dblTrackX = -1;               // -1: no day
    double m_dblBandWidth = 0;
    CZynBrush m_brLine;
    CZynBrush m_brBand;
    CZynStrokeStyle m_strokeLine;
    CZynChartAxis* m_pAxisTemperature = nullptr;
    CZynChartAxis* m_pAxisPressure = nullptr;
    BOOL m_bFilled = FALSE;
};
