#pragma once
#include "controls/ZynInfoBoxView.h"

// The page that the program opens with: what it is, and how to go on.
class CPanoplyView : public CZynInfoBoxView
{
    DECLARE_DYNCREATE(CPanoplyView)

public:
    CPanoplyView();
};
