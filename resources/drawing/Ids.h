#pragma once
// Pictures that the whole library shows. Their numbers are known to applications, which may bring their own.

#define IDR_GLYPHS 17322
