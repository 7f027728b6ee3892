#pragma once
#include "platform/platform.h"

class CZynTabCtrl : public CWnd
{
    DECLARE_DYNAMIC(CZynTabCtrl)

public:
    BOOL m_bParentBackground = FALSE;
};
