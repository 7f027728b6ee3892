#pragma once
// Between the support's own sources.

#include <cstddef>

namespace test
{

void StartScript();
size_t StepsLeft();

}
