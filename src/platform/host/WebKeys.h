#pragma once
// Keys by the names that scripts in pages know them by.

namespace platform::host
{

const char* NameOfKeyCode(int code);          // where it lies on the keyboard, by the kernel's number: "KeyA"
const char* NameOfVirtualKey(int virtualKey); // what it does, "ArrowLeft"; null: it types

}
