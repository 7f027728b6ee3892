#pragma once
// What brushes, stroke styles, text formats, images and geometries have in common: they describe something, and each
// graphics manager that draws with them keeps its own native object on them.

#include <memory>
#include <vector>

#include "platform/platform.h"

class CZynGraphicsManager;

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

    // The managers' side. Natives are kept by root manager: the offscreen managers of one share them. They clean up
    // after themselves, so resources and managers may die in any order.
    using Native = std::shared_ptr<void>;
    void AttachToManager(CZynGraphicsManager* manager, Native native, Native second = nullptr,
                         Native third = nullptr) const;
    void DetachFromManager(const CZynGraphicsManager* manager) const;
    // Null when this manager has made none yet. Index 1 and 2 are the second and the third.
    void* GetNative(const CZynGraphicsManager* manager, int index = 0) const;
    // The first manager that drew with the resource and still lives.
    CZynGraphicsManager* GetManager() const;

protected:
    CZynGraphicsResource() = default;

private:
    friend class CZynGraphicsManager;
    struct Attachment {
        CZynGraphicsManager* manager;
        Native natives[3];
    };
    mutable std::vector<Attachment> m_natives;
};
