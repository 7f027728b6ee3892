#pragma once
// A property of windows without a frame that cover their owner while the user works in them: they lie with it under
// other programs, and under the questions that they ask. Without it they lie above everything, as menus do.

namespace platform
{

constexpr const char16_t* CoversOwner = u"CoversOwner";

}
