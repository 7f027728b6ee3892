#include "core/ZynStoredData.h"

#include "core/ZynValueScope.h"

std::unique_ptr<CObject> ReadNewObject(CArchive& ar, const CRuntimeClass* expected)
{
    constexpr int DeepestNesting = 200; // of lists within lists
    static thread_local int nesting = 0;
    if (nesting >= DeepestNesting)
        AfxThrowArchiveException(CArchiveException::genericException);
    CZynValueScope level(nesting, nesting + 1);

    UINT schema = 0;
    CRuntimeClass* record = ar.ReadClass(expected, &schema); // throws where a known object is named instead
    std::unique_ptr<CObject> object(record->CreateObject());
    if (!object)
        AfxThrowArchiveException(CArchiveException::badClass);
    ar.MapObject(object.get());
    const UINT outerSchema = ar.GetObjectSchema();
    ar.SetObjectSchema(schema);
    object->Serialize(ar);
    ar.SetObjectSchema(outerSchema);
    return object;
}
