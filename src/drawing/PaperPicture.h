#pragma once
#include "platform/platform.h"

// The picture of a window that is to be printed: one with a dark ground becomes dark on light, as paper is.
void TurnLightForPaper(CDC* dc, const CRect& picture);
