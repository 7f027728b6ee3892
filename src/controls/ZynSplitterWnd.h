#pragma once
#include "platform/platform.h"

class CZynSplitterWnd : public CSplitterWnd
{
    DECLARE_DYNAMIC(CZynSplitterWnd)

public:
    int m_nBorderStyle = 2; // lines of its border
};
