#pragma once
// What brushes, stroke styles, text formats, images and geometries have in common: they describe something, and each
// graphics manager that draws with them keeps its own native object on them.

#include <memory>
#include <vector>

#include "platform/platform.h"

class CZynGraphicsManager;
class CZynGraphicsResource;

// Stands for a manager and everything drawn offscreen for it: they share native objects, which go with the last of
// them.
class CZynNativeOwner
{
public:
    explicit CZynNativeOwner(CZynGraphicsManager* manager) : manager(manager) {}
    ~CZynNativeOwner() { DropAll(); }
    CZynNativeOwner(const CZynNativeOwner&) = delete;
    CZynNativeOwner& operator=(const CZynNativeOwner&) = delete;
    void DropAll();

    CZynGraphicsManager* manager; // null once it is gone

private:
    friend class CZynGraphicsResource;
    std::vector<const CZynGraphicsResource*> m_resources;
};

class CZynGraphicsResource : public CObject
{
    DECLARE_DYNAMIC(CZynGraphicsResource)

public:
    ~CZynGraphicsResource() override;

    virtual BOOL IsNull() const { return m_natives.empty(); }
    // Drops the native objects. The next drawing call makes them again from what the resource says then.
    virtual void Destroy(BOOL detach = TRUE);
    virtual void ResetHandle() { Destroy(); }
    virtual void SerializeData(CArchive& archive) {}

    // The managers' side. A resource may be used by several managers, each with its own native objects, and resources
    // and managers may die in any order.
    using Native = std::shared_ptr<void>;
    void AttachToManager(const CZynGraphicsManager* manager, Native native, Native second = nullptr,
                         Native third = nullptr) const;
    void DetachFromManager(const CZynGraphicsManager* manager) const;
    // Null when this manager has made none yet. Index 1 and 2 are the second and the third.
    void* GetNative(const CZynGraphicsManager* manager, int index = 0) const;
    // One that has native objects of the resource; null when there is none.
    CZynGraphicsManager* GetManager() const;

protected:
    CZynGraphicsResource() = default;

    // Calls visit(CZynGraphicsManager&) for every manager that has native objects of the resource.
    template <class Visit>
    void ForEachManager(Visit visit) const
    {
        for (const Attachment& attachment : m_natives) {
            if (attachment.owner->manager)
                visit(*attachment.owner->manager);
        }
    }

private:
    friend class CZynNativeOwner;
    struct Attachment {
        CZynNativeOwner* owner;
        Native natives[3];
    };
    mutable std::vector<Attachment> m_natives;
};
