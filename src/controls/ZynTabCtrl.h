#pragma once
#include "platform/platform.h"

class CZynTabCtrl : public CWnd
{
    DECLARE_DYNAMIC(CZynTabCtrl)

public:
    virtual int GetItemCount() const { return 0; }

    BOOL m_bParentBackground = FALSE;
};
