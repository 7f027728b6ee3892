#pragma once
#include "platform/platform.h"

// The picture of a window that is to be printed: the ground of the theme becomes white, as paper is, and what stood
// light on a dark one becomes dark.
void TurnLightForPaper(CDC* dc, const CRect& picture);
