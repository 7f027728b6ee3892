#include "platform/base/Memory.h"

#include <malloc.h>

#include <cstdlib>
#include <cstring>
#include <mutex>
#include <unordered_map>

#include "platform/system/Errors.h"

namespace
{

// Pictures and documents come and go all the time. To give their memory back to the system each time, and to get fresh
// pages from it, takes longer than most of the work done in them.
[[maybe_unused]] const bool isMemoryKept = mallopt(M_TRIM_THRESHOLD, 32 << 20) && mallopt(M_MMAP_THRESHOLD, 4 << 20);

struct Block {
    void* address = nullptr;
    SIZE_T size = 0;
    bool moveable = false;
    int locks = 0;
};

// Handles are never given out twice while the program runs, except for fixed blocks, whose handle is their address.
class Blocks
{
public:
    static Blocks& Get()
    {
        static auto& blocks = *new Blocks; // used until the very end
        return blocks;
    }

    HGLOBAL Add(const Block& block)
    {
        HGLOBAL handle = block.moveable ? reinterpret_cast<HGLOBAL>(m_next += 16) : block.address;
        m_blocks[handle] = block;
        return handle;
    }
    Block* Find(HGLOBAL handle)
    {
        auto found = m_blocks.find(handle);
        if (found != m_blocks.end())
            return &found->second;
        SetLastError(ERROR_INVALID_HANDLE);
        return nullptr;
    }
    HGLOBAL FindAddress(LPCVOID address)
    {
        for (auto& [handle, block] : m_blocks) {
            if (block.address == address)
                return handle;
        }
        return nullptr;
    }
    void Remove(HGLOBAL handle) { m_blocks.erase(handle); }

    std::mutex lock;

private:
    // Odd, so that no address is taken for one.
    UINT_PTR m_next = 0x10000001;
    std::unordered_map<HGLOBAL, Block> m_blocks;
};

// An empty block has an address as well.
void* Resize(void* address, SIZE_T old, SIZE_T size, UINT flags)
{
    void* memory = std::realloc(address, size ? size : 1);
    if (!memory)
        SetLastError(ERROR_NOT_ENOUGH_MEMORY);
    else if ((flags & GMEM_ZEROINIT) && size > old)
        std::memset(static_cast<char*>(memory) + old, 0, size - old);
    return memory;
}

}

HGLOBAL GlobalAlloc(UINT flags, SIZE_T size)
{
    void* memory = Resize(nullptr, 0, size, flags);
    if (!memory)
        return nullptr;
    std::lock_guard lock(Blocks::Get().lock);
    return Blocks::Get().Add({memory, size, (flags & GMEM_MOVEABLE) != 0});
}

HGLOBAL GlobalReAlloc(HGLOBAL memory, SIZE_T size, UINT flags)
{
    Blocks& blocks = Blocks::Get();
    std::lock_guard lock(blocks.lock);
    Block* block = blocks.Find(memory);
    if (!block || (flags & GMEM_MODIFY))
        return block ? memory : nullptr;
    // What somebody holds the address of stays where it is.
    bool mayMove = (block->moveable && !block->locks) || (flags & GMEM_MOVEABLE);
    if (!mayMove && size > block->size) {
        SetLastError(ERROR_NOT_ENOUGH_MEMORY);
        return nullptr;
    }
    if (mayMove) {
        void* address = Resize(block->address, block->size, size, flags);
        if (!address)
            return nullptr;
        block->address = address;
    }
    block->size = size;
    if (block->moveable || block->address == memory)
        return memory;
    Block moved = *block;
    blocks.Remove(memory);
    return blocks.Add(moved);
}

HGLOBAL GlobalFree(HGLOBAL memory)
{
    if (!memory)
        return nullptr;
    Blocks& blocks = Blocks::Get();
    std::lock_guard lock(blocks.lock);
    Block* block = blocks.Find(memory);
    if (!block)
        return memory;
    std::free(block->address);
    blocks.Remove(memory);
    return nullptr;
}

LPVOID GlobalLock(HGLOBAL memory)
{
    std::lock_guard lock(Blocks::Get().lock);
    Block* block = Blocks::Get().Find(memory);
    if (!block)
        return nullptr;
    ++block->locks;
    return block->address;
}

BOOL GlobalUnlock(HGLOBAL memory)
{
    std::lock_guard lock(Blocks::Get().lock);
    Block* block = Blocks::Get().Find(memory);
    if (!block)
        return FALSE;
    if (!block->moveable)
        return TRUE;
    if (block->locks)
        --block->locks;
    if (!block->locks)
        SetLastError(NO_ERROR);
    return block->locks != 0;
}

SIZE_T GlobalSize(HGLOBAL memory)
{
    std::lock_guard lock(Blocks::Get().lock);
    Block* block = Blocks::Get().Find(memory);
    return block ? block->size : 0;
}

HGLOBAL GlobalHandle(LPCVOID address)
{
    std::lock_guard lock(Blocks::Get().lock);
    return Blocks::Get().FindAddress(address);
}
