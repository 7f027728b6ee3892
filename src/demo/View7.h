#pragma once
#include "diagram/ZynDiagramView.h"

// A small network whose parts can be moved, connected and renamed.
class CView7 : public CZynDiagramView
{
    DECLARE_DYNCREATE(CView7)

public:
    void OnInitialUpdate() override;

private:
    BOOL m_bFilled = FALSE;
};
