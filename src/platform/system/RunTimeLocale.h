#pragma once

namespace platform
{

// What people read and type between a number's whole and its decimals in the locale that _wsetlocale chose. Formats and
// scans have a point all the same, as files need it.
char16_t RunTimePoint();

}
