#pragma once
// How the parts of the ribbon hand out one another to screen readers.

#include "core/AccessibleParts.h"

namespace ribbon
{

using ::AnswerLocation;
using ::AnswerObject;
using ::AnswerWindow;

}
