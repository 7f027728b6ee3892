#pragma once
#include "drawing/NoColor.h"
#include "platform/base/Types.h"

// -1 leaves the control's own colour, named behind each.
struct CZynCalendarColors {
    COLORREF clrCaption = NoColor;     // not filled
    COLORREF clrCaptionText = NoColor; // the text colour
    COLORREF clrSelected = NoColor;    // highlight
    COLORREF clrSelectedText = NoColor;
    COLORREF clrTodayBorder = NoColor;
    COLORREF clrBackground = NoColor;   // window
    COLORREF clrText = NoColor;         // window text
    COLORREF clrInactiveText = NoColor; // grey text: day names, days of other months
    COLORREF clrSeparator = NoColor;    // button shadow
};
