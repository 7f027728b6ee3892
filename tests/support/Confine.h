#pragma once
#include <string>

namespace test
{

// From now on this process and all that it starts can change files beneath the folder only. False where the kernel
// can't promise it.
bool ConfineWrites(const std::string& folder);

}
