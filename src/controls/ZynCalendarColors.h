#pragma once
#include "platform/base/Types.h"

// -1 leaves the control's own colour, named behind each.
struct CZynCalendarColors {
    COLORREF clrCaption = COLORREF(-1);     // not filled
    COLORREF clrCaptionText = COLORREF(-1); // the text colour
    COLORREF clrSelected = COLORREF(-1);    // highlight
    COLORREF clrSelectedText = COLORREF(-1);
    COLORREF clrTodayBorder = COLORREF(-1);
    COLORREF clrBackground = COLORREF(-1);   // window
    COLORREF clrText = COLORREF(-1);         // window text
    COLORREF clrInactiveText = COLORREF(-1); // grey text: day names, days of other months
    COLORREF clrSeparator = COLORREF(-1);    // button shadow
};
