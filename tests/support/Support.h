#pragma once
// What a test needs to be the program's user. Every test program begins each test with the same world: a stopped
// clock (15 May 2024, 10:00), one typeface for all names, an empty registry, English as in the United States, a
// screen of 1920 x 1080 pixels in memory. platform::RunClock() lets real time pass,
// platform::host::UseFixedFace({}) brings the real faces back, platform::Answers() changes what the system says.

#include <gtest/gtest.h>

#include "support/Hand.h"
#include "support/Picture.h"
#include "support/TestWindow.h"

namespace test
{

// What is still alive of what this test has made, as "2 windows, 1 timer"; empty when nothing is.
std::string Left();

}
