#pragma once
// For texts that are drawn in several pieces.

#include <string_view>
#include <vector>

#include "platform/gdi/Gdi.h"

namespace platform
{

// In a mirrored device context pieces follow each other from the right, though each can be read. True for a text that
// is read from the left there: its pieces have to change places for the whole to make sense.
bool ReadsAgainstLayout(HDC dc, std::u16string_view text);

// By its first letter; figures and signs alone are read from the left.
bool ReadsFromRight(std::u16string_view text);

// Where the units of a text stand that is drawn from 0 on.
struct UnitPlace {
    int left = 0;
    int width = 0;
    bool fromRight = false; // what follows stands to the left
};
std::vector<UnitPlace> PlacesOfUnits(HDC dc, std::u16string_view text);

}
