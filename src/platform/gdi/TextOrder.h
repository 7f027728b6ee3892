#pragma once
// For texts that are drawn in several pieces.

#include <string_view>
#include <utility>
#include <vector>

#include "platform/gdi/Gdi.h"

namespace platform
{

// In a mirrored device context pieces follow each other from the right, though each can be read. True for a text that
// is read from the left there: its pieces have to change places for the whole to make sense.
bool ReadsAgainstLayout(HDC dc, std::u16string_view text);

// By its first letter; figures and signs alone are read from the left.
bool ReadsFromRight(std::u16string_view text);

// Some of its letters are, and the others may stand in another order than they are read in.
bool HasLettersFromRight(std::u16string_view text);

// Where a unit stands in a line that is drawn from 0 on.
struct UnitPlace {
    int left = 0;
    int width = 0;
    bool fromRight = false; // what follows stands to the left
};
std::vector<UnitPlace> PlacesOfUnits(HDC dc, std::u16string_view text, bool rightToLeft = false);

// Left and right ends of what some units cover; those that stand side by side are one part.
std::vector<std::pair<int, int>> PartsOf(const std::vector<UnitPlace>& units, size_t from, size_t to);

// Of a caret before the unit with this index, or behind the last one.
int CaretPlace(const std::vector<UnitPlace>& units, size_t index);
// The index for which a caret stands nearest to the place.
size_t CaretIndex(const std::vector<UnitPlace>& units, int place);

}
