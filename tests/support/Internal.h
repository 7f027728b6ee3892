#pragma once
// Between the support's own sources.

#include <cstddef>

namespace test
{

void MakeWorld(); // for every test of this program
void StartScript();
size_t StepsLeft();

}
