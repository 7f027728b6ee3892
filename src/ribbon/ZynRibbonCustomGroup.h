#pragma once
#include <vector>

#include "platform/platform.h"

// Commands that a program offers to users who customize the ribbon, under a name of their own.
struct CZynRibbonCustomGroup {
    CString m_strName;
    std::vector<UINT> m_commands; // 0: a separator
};
