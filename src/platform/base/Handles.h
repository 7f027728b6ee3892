#pragma once
// Handles are numbers made of a slot, a generation and a kind. A number is never given out twice, so that
// a call with the handle of something long gone, or of another kind, finds nothing and fails quietly.

#include <memory>
#include <mutex>
#include <vector>

#include "platform/base/Types.h"

namespace platform
{

enum class HandleKind : unsigned { Window = 1, Menu, Gdi, Icon, ImageList, Accelerators, Hook, Key, Module, Other };

// Safe to use from several threads. Find() keeps the object alive while the caller works with it; Get() is
// the quick look for the interface thread, good until the next call that may close the handle.
template <class Object, class Handle, HandleKind Kind>
class HandleTable
{
public:
    Handle Add(std::shared_ptr<Object> object)
    {
        std::lock_guard lock(m_lock);
        if (m_free.empty()) {
            m_slots.emplace_back();
            m_free.push_back(unsigned(m_slots.size() - 1));
        }
        unsigned index = m_free.back();
        m_free.pop_back();
        Slot& slot = m_slots[index];
        slot.object = std::move(object);
        ++m_count;
        return Value(index, slot.generation);
    }

    std::shared_ptr<Object> Find(Handle handle) const
    {
        std::lock_guard lock(m_lock);
        const Slot* slot = SlotOf(handle);
        return slot ? slot->object : nullptr;
    }

    Object* Get(Handle handle) const
    {
        std::lock_guard lock(m_lock);
        const Slot* slot = SlotOf(handle);
        return slot ? slot->object.get() : nullptr;
    }

    // Closes the handle; the object dies with its last user.
    std::shared_ptr<Object> Remove(Handle handle)
    {
        std::lock_guard lock(m_lock);
        Slot* slot = const_cast<Slot*>(SlotOf(handle));
        if (!slot)
            return nullptr;
        auto object = std::move(slot->object);
        slot->object = nullptr;
        ++slot->generation;
        m_free.push_back(unsigned(slot - m_slots.data()));
        --m_count;
        return object;
    }

    size_t Count() const
    {
        std::lock_guard lock(m_lock);
        return m_count;
    }

private:
    struct Slot {
        std::shared_ptr<Object> object;
        std::uint64_t generation = 1;
    };

    static Handle Value(unsigned index, std::uint64_t generation)
    {
        return reinterpret_cast<Handle>(generation << 28 | std::uint64_t(index) << 4 | unsigned(Kind));
    }

    const Slot* SlotOf(Handle handle) const
    {
        auto value = reinterpret_cast<std::uint64_t>(handle);
        std::uint64_t index = value >> 4 & 0xFFFFFF;
        if ((value & 15) != unsigned(Kind) || index >= m_slots.size())
            return nullptr;
        const Slot& slot = m_slots[index];
        return slot.generation == value >> 28 && slot.object ? &slot : nullptr;
    }

    mutable std::mutex m_lock;
    std::vector<Slot> m_slots;
    std::vector<unsigned> m_free;
    size_t m_count = 0;
};

}
