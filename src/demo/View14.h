#pragma once
#include <array>

#include "visual/ZynVisualContainer.h"
#include "visual/ZynVisualContainerView.h"

class CZynGridCtrl;

// A dashboard: a team, and beside it the work of whoever is selected.
class CDemoVisualContainer : public CZynVisualContainer
{
    DECLARE_DYNCREATE(CDemoVisualContainer)

public:
    void Fill();
    void AdjustChart(BOOL onPaper = FALSE); // to the colours round it
    CZynGridCtrl* GetGrid();                // the team

    void OnDraw(CZynGraphicsManager* manager, const CZynRect& clip) override;
    void OnChangeVisualManager() override;
    void OnObjectCreated(int id) override;

private:
    static constexpr int Days = 7, Weeks = 3;

    struct Person {
        int minutes; // until the answer, on average
        std::array<std::array<int, Days>, Weeks> tickets;
        int inProgress, answered;
    };

    void AdjustGauges();
    void UpdateDashboard();

    std::vector<Person> m_team; // by the data of the grid's rows
};

class CView14 : public CZynVisualContainerView
{
    DECLARE_DYNCREATE(CView14)

public:
    CView14();

    CZynVisualContainerCtrl* CreateContainerCtrl() override;
    BOOL LoadContainer(CZynVisualContainer* container, UINT resourceId) override;
    void OnPrint(CDC* dc, CPrintInfo* info) override;

private:
    DECLARE_MESSAGE_MAP()

    afx_msg void OnSetFocus(CWnd* oldWnd);
};
