#pragma once
// What the ground floors ask of the theme, which stands above them. The visual manager answers; until there is one, the
// answers are those of the plain look.

#include "drawing/NoColor.h"

class CZynThemeAnswers
{
public:
    static CZynThemeAnswers& Current();
    static void SetSource(CZynThemeAnswers& (*source)()); // of the current theme's answers; made when it is asked for
    // A theme has been installed once; image strips adapt to dark looks only from then on.
    static BOOL IsInstalled() { return m_bInstalled; }

    virtual ~CZynThemeAnswers() = default;

    virtual BOOL IsSystemLookFor(int kind) { return FALSE; } // images of this kind aren't adapted to a dark look
    virtual COLORREF GetBarTextColor();
    virtual BOOL IsDwmCompositionUsed() { return FALSE; }
    virtual int GetWindowCornerPreference(CWnd* window) { return 2; } // as the desktop counts: 1 square, 2 round
    virtual COLORREF GetImageBackgroundColor() { return NoColor; }
    virtual double GetImageFadeFactor() { return 1.0; }
    virtual COLORREF GetDisabledImageBaseColor();

    // The desktop has another accent colour. TRUE: the theme's colours follow it.
    virtual BOOL OnAccentColorChanged() { return FALSE; }
    virtual void TellColorChange(BOOL systemColors) {} // to all windows

    BOOL m_bShadowHighlightedImage = FALSE;
    BOOL m_bEmbossDisabledImage = TRUE;
    BOOL m_bFadeInactiveImage = FALSE;

protected:
    static inline BOOL m_bInstalled = FALSE;
};
