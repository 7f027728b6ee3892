#pragma once
#include "platform/platform.h"

class CZynListBox : public CListBox
{
    DECLARE_DYNAMIC(CZynListBox)

public:
    virtual BOOL IsItemEnabled(int item) const { return TRUE; }
};
