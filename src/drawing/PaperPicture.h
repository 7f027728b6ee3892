#pragma once
#include "platform/platform.h"

// The picture of a window that is to be printed: one with the ground of a dark theme becomes dark on white, as
// paper is.
void TurnLightForPaper(CDC* dc, const CRect& picture);
