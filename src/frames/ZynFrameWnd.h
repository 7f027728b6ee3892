#pragma once
// The main frame of a program with one document at a time.

#include "frames/ZynFrameBase.h"

class CZynFrameWnd : public CZynFrameBase<CFrameWnd>
{
    DECLARE_DYNCREATE(CZynFrameWnd)

public:
    CZynFrameWnd() = default;
    void GetWindowList(std::vector<CZynWindowListEntry>& list) override;
};
