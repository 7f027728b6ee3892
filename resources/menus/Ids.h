#pragma once
#include "resources/bars/Ids.h"
