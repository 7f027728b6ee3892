#pragma once
// Functions of the C library that behave otherwise on Windows, where code above the layer comes from: clock()
// counts elapsed milliseconds, not processor time, and rand() stays below 32768. Only the door includes this.

#include <algorithm>
#include <cstdlib>
#include <ctime>

#include "platform/system/Time.h"

namespace std
{
namespace platform = ::platform; // for std::rand() and its like
}

#undef CLOCKS_PER_SEC
#define CLOCKS_PER_SEC 1000
#define clock() platform::ClockMilliseconds()
#undef RAND_MAX
#define RAND_MAX 32767
#define rand() platform::SmallRandom()
#define srand(seed) platform::SeedSmallRandom(seed)
