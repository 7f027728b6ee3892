#pragma once
// Work on large pictures, shared among the processors.

#include <cstdint>
#include <functional>

namespace platform::host
{

// Calls work(top, bottom) for parts that make up all rows, and returns when the last one is done. Where few pixels
// are read, all stays on the calling thread. The parts may run at the same time, on other threads, and must not throw.
void ShareRows(int rows, std::int64_t pixels, const std::function<void(int top, int bottom)>& work);

}
