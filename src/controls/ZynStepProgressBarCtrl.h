#pragma once
// Shows how far something with named steps has come: a line of marks, those behind in colour. The names are the lines
// of the window's text.

#include <algorithm>

#include "controls/ZynStatic.h"

class CZynStepProgressBarCtrl : public CZynStatic
{
    DECLARE_DYNCREATE(CZynStepProgressBarCtrl)

public:
    int GetStepCount() const { return int(m_arSteps.GetSize()); }
    int GetCurrentStep() const
    {
        return std::min(m_nStep, GetStepCount());
    } // all before it are done; the count: everything is
    void SetCurrentStep(int step);

    void OnDraw(CDC* dc) override;
    BOOL IsCustomDrawn() override { return TRUE; }

protected:
    void PreSubclassWindow() override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg LRESULT OnSetText(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    void ReadSteps();

    CStringArray m_arSteps;
    int m_nStep = 0; // may be set before there are steps
};
