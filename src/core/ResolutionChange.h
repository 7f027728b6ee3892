#pragma once

// The scale that windows had before the desktop's changed: image strips that were scaled for it are known by it.
inline double scaleBefore = 1;
