#pragma once
// A line with letters that are written from the right: its characters don't stand in the order in which they are read.

#include <optional>
#include <vector>

#include "platform/gdi/TextOrder.h"
#include "platform/platform.h"

class CZynEditCtrl;

struct MixedLine {
    struct Item {
        int offset, next;
        int piece; // -1: no text
    };
    struct Piece { // text between tabs, images and collapsed blocks, which is drawn as a whole
        int left, width;
        CString text;
    };

    // Nothing for a line that runs to the right as a whole.
    static std::optional<MixedLine> At(const CZynEditCtrl& edit, int offset);

    int PlaceOf(int offset) const; // of the caret before it
    int OffsetAt(int x) const;

    std::vector<Item> items;                 // in reading order
    std::vector<platform::UnitPlace> places; // of the items
    std::vector<Piece> pieces;
    int width = 0;
};
