#pragma once
// What a graphics manager draws, as a bitmap without transparent places.

#include <functional>

#include "graphics/ZynGraphicsManager.h"

HBITMAP PaintBitmap(CZynGraphicsManager* manager, CSize size, const std::function<void()>& draw); // the caller's
