/*
 * Reads one stored object for a single owner: a stored null gives null, while a reference back to
 * an earlier object or a class that can't be created throws.
 */
#include "planner/OwnedObjects.h"

std::unique_ptr<CObject> ReadOwnedObject(CArchive& archive, const CRuntimeClass* expected)
{
    UINT schema = 0;
    DWORD earlier = 0;
    const CRuntimeClass* record = archive.ReadClass(expected, &schema, &earlier);
    if (!record) {
        if (earlier)
            AfxThrowArchiveException(CArchiveException::badIndex, archive.m_strFileName);
        return nullptr;
    }
    std::unique_ptr<CObject> object(record->CreateObject());
    if (!object)
        AfxThrowArchiveException(CArchiveException::badClass, archive.m_strFileName);
    // Mapped before Serialize, so that it gets its index ahead of the objects stored inside it, as
    // in writing.
    archive.MapObject(object.get());
    archive.SetObjectSchema(schema);
    object->Serialize(archive);
    return object;
}
