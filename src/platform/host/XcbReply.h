#pragma once
#include <cstdlib>
#include <memory>

namespace platform::host
{

struct FreeReply {
    void operator()(void* memory) const { std::free(memory); }
};

// What the X server has answered; it belongs to whoever asked.
template <class Reply>
using XcbReply = std::unique_ptr<Reply, FreeReply>;

}
