#pragma once
#include "platform/platform.h"

// The bold form of a font that a control was given. It is made once and kept in `bold`, whose owner deletes it when the
// control gets another font.
inline CFont* GetBoldForm(HFONT font, CFont& bold)
{
    LOGFONT logFont{};
    if (!bold.GetSafeHandle() && ::GetObjectW(font, sizeof logFont, &logFont)) {
        logFont.lfWeight = FW_BOLD;
        bold.CreateFontIndirect(&logFont);
    }
    return &bold;
}
