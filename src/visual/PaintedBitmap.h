#pragma once
// What a graphics manager draws, as a bitmap without transparent places.

#include <functional>

#include "graphics/ZynGraphicsManager.h"

HBITMAP PaintBitmap(CZynGraphicsManager* manager, CSize size, const std::function<void()>& draw); // the caller's
// On a part of a printed page; FALSE: nothing could be drawn.
BOOL PaintPage(CZynGraphicsManager* manager, CDC* dc, const CRect& place, double scale,
               const std::function<void()>& draw);
