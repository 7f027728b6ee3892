#pragma once
// The one door to the platform layer: everything above it includes this and nothing else of it.

#include "platform/base/Types.h"
#include "platform/gdi/Edges.h"
#include "platform/gdi/Gdi.h"
#include "platform/gdi/Icons.h"
#include "platform/gdi/ImageLists.h"
#include "platform/gdi/Text.h"
#include "platform/user/Accelerators.h"
#include "platform/user/Caret.h"
#include "platform/user/Dialogs.h"
#include "platform/user/Menus.h"
#include "platform/user/OwnerDraw.h"
