/*
 * Keeps two lists in step: a resource's m_natives has an entry for an owner exactly while that
 * owner's m_resources lists the resource. Entries are keyed by what GetNativeOwner returns, so
 * managers with the same owner share one set of native objects. Destroy and DetachFromManager undo
 * the link from the resource's side and DropAll from the owner's, so whichever dies first leaves
 * no pointer to itself behind.
 */
#include "graphics/ZynGraphicsResource.h"

#include <algorithm>

#include "graphics/ZynGraphicsManager.h"

IMPLEMENT_DYNAMIC(CZynGraphicsResource, CObject)

void CZynNativeOwner::DropAll()
{
    for (const CZynGraphicsResource* resource : std::exchange(m_resources, {}))
        std::erase_if(resource->m_natives, [this](auto& attachment) { return attachment.owner == this; });
}

CZynGraphicsResource::~CZynGraphicsResource()
{
    CZynGraphicsResource::Destroy();
}

void CZynGraphicsResource::Destroy(BOOL)
{
    for (Attachment& attachment : std::exchange(m_natives, {})) {
        // Resources that live for one call stand at the end.
        std::vector<const CZynGraphicsResource*>& listed = attachment.owner->m_resources;
        // A reverse iterator's base is one past its element: with this resource last of three,
        // next(found).base() is begin + 2, the entry to erase.
        auto found = std::find(listed.rbegin(), listed.rend(), this);
        if (found != listed.rend())
            listed.erase(std::next(found).base());
    }
}

void CZynGraphicsResource::AttachToManager(const CZynGraphicsManager* manager, Native native, Native second,
                                           Native third) const
{
    CZynNativeOwner* owner = &manager->GetNativeOwner();
    auto found = std::find_if(m_natives.begin(), m_natives.end(), [&](auto& entry) { return entry.owner == owner; });
    if (found == m_natives.end()) {
        owner->m_resources.push_back(this);
        found = m_natives.insert(m_natives.end(), {owner, {}});
    }
    // Lets go of the earlier natives; a second or third that is not given becomes null.
    found->natives[0] = std::move(native);
    found->natives[1] = std::move(second);
    found->natives[2] = std::move(third);
}

void CZynGraphicsResource::DetachFromManager(const CZynGraphicsManager* manager) const
{
    CZynNativeOwner& owner = manager->GetNativeOwner();
    if (std::erase_if(m_natives, [&](auto& entry) { return entry.owner == &owner; }))
        std::erase(owner.m_resources, this);
}

// The index must be 0 to 2. The pointer is borrowed and holds only as long as the entry keeps its
// native.
void* CZynGraphicsResource::GetNative(const CZynGraphicsManager* manager, int index) const
{
    for (const Attachment& attachment : m_natives) {
        if (attachment.owner == &manager->GetNativeOwner())
            return attachment.natives[index].get();
    }
    return nullptr;
}

CZynGraphicsManager* CZynGraphicsResource::GetManager() const
{
    CZynGraphicsManager* result = nullptr;
    // The visit cannot stop early, so the first living manager is kept by hand.
    ForEachManager([&](CZynGraphicsManager& manager) { result = result ? result : &manager; });
    return result;
}
