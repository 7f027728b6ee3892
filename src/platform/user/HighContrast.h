#pragma once
// Whether the user needs strong colours: then all that the system draws takes them from GetSysColor.

#include "platform/system/Settings.h"

namespace platform
{

inline bool IsHighContrast()
{
    HIGHCONTRAST answer{sizeof answer};
    return SystemParametersInfoW(SPI_GETHIGHCONTRAST, sizeof answer, &answer, 0) &&
           (answer.dwFlags & HCF_HIGHCONTRASTON);
}

}
