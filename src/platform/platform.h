#pragma once
// The one door to the platform layer: everything above it includes this and nothing else of it.

#include "platform/base/Types.h"
