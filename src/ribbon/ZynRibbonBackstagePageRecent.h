#pragma once
#include "dialogs/ZynDialog.h"

// The page of the backstage view with the recent files and folders.
class CZynRibbonBackstagePageRecent : public CZynDialog
{
    DECLARE_DYNCREATE(CZynRibbonBackstagePageRecent)

public:
    int m_nMode = 0xFFFF; // which columns and pins it has
};
