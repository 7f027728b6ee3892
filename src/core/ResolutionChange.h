#pragma once

#include <vector>

// The scales that windows had before the desktop's changed: image strips that were scaled for one are known by it.
inline std::vector<double> scalesBefore;
