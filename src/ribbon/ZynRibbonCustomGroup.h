#pragma once
#include "ribbon/ZynBaseRibbonElement.h"

// Commands that a program offers to users who customize the ribbon, under a name of their own.
struct CZynRibbonCustomGroup {
    CString m_strName;
    CZynCommandIdList m_commands;
};
