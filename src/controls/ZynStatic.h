#pragma once
#include "platform/platform.h"

class CZynStatic : public CStatic
{
    DECLARE_DYNAMIC(CZynStatic)

public:
    BOOL m_bEtchedFrame = FALSE;
};
