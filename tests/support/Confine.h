#pragma once
#include <string>

namespace test
{

// From now on this process and all that it starts can change files beneath the folder only, and beneath another one
// where it is named. False where the kernel can't promise it.
bool ConfineWrites(const std::string& folder, const std::string& other = {});

}
