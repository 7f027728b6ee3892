#pragma once
#include "platform/platform.h"

class CPanoplyDoc : public CDocument
{
    DECLARE_DYNCREATE(CPanoplyDoc)
};
