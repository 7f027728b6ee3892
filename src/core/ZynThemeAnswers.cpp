/*
 * Keeps one pointer to the function that supplies the current theme's answers, and falls back to a
 * plain object with the system's bar colours while none is set.
 */
#include "core/ZynThemeAnswers.h"

#include "core/ZynSystemInfo.h"

static CZynThemeAnswers& (*theSource)() = nullptr;

void CZynThemeAnswers::SetSource(CZynThemeAnswers& (*source)())
{
    theSource = source;
}

CZynThemeAnswers& CZynThemeAnswers::Current()
{
    static CZynThemeAnswers plain;
    return theSource ? theSource() : plain;
}

COLORREF CZynThemeAnswers::GetBarTextColor()
{
    return SystemInfo().m_clrBarText;
}

COLORREF CZynThemeAnswers::GetDisabledImageBaseColor()
{
    return SystemInfo().m_clrBarFace;
}
