#pragma once
#include "controls/ZynShellView.h"

// The files of a folder.
class CView12 : public CZynShellView
{
    DECLARE_DYNCREATE(CView12)

public:
    CView12() { m_bBreadcrumb = TRUE; }
};
