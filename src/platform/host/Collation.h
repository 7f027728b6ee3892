#pragma once
// The order of texts as the user's language has it. Works before the host starts and on every thread.

#include <string_view>

namespace platform::host
{

int Collate(std::u16string_view first, std::u16string_view second, bool ignoreCase);

}
