#pragma once
// Vector glyphs for a certain size in pixels.

#include <string>
#include <string_view>

// Glyphs are drawn on a grid of few units, with lines that are one unit wide. Drawn at 1.5 times that size, most edges
// would come to lie within pixels and be grey. This gives the same SVG for a size in pixels: lines are a whole number
// of pixels wide, edges lie between pixels, and what was symmetrical still is.
//
// Of paths, absolute coordinates are fitted one by one, and relative ones as lengths, which keeps diagonals at 45
// degrees. Understood are symbols of units x units with the path commands M, L, H, V and Z, and circles.
std::string FitGlyphs(std::string_view svg, int units, int pixels);
