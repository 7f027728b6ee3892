#pragma once
// Pictures and texts of visual objects.

#define IDR_TILE_BADGES 17278 // ten signs of 15 x 15 in a row, see CZynWinUITile::BadgeGlyph

#define IDS_SWITCH 17453
