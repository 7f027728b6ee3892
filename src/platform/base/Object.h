/*
 * Lets an object tell its class at run time without C++ RTTI: a class that takes part owns a
 * static CRuntimeClass record, and the virtual GetRuntimeClass returns it. The DECLARE macros go
 * in the class body and the matching IMPLEMENT macros in one source, where they define the record,
 * link it to the base's record and register it for lookup by name. Each level adds to the one
 * before: DYNAMIC gives the record, DYNCREATE a factory, SERIAL a schema and an operator that
 * reads a pointer from an archive. IsKindOf and DYNAMIC_DOWNCAST rest on the chain of base
 * records.
 */
#pragma once
// The root of the class library: objects that know their class by name, can be made by it and be stored.

#include "platform/base/Types.h"

class CArchive;
class CObject;

// Checks of the developer's own; they cost nothing.
#define ASSERT(condition) static_cast<void>(sizeof(!(condition)))
// The condition still runs here, while ASSERT only takes its size and never evaluates it; a call
// that has to happen belongs in VERIFY.
#define VERIFY(condition) static_cast<void>(condition)
#define ASSERT_VALID(object) static_cast<void>(sizeof(object))
#define ASSERT_KINDOF(class_name, object) static_cast<void>(sizeof(object))
#define TRACE(...) static_cast<void>(0)

constexpr UINT VERSIONABLE_SCHEMA = 0x80000000;

// One constant record per class, filled by IMPLEMENT_RUNTIMECLASS in the order of these fields, so
// a field added or moved here changes that macro and CObject::classCObject too.
struct CRuntimeClass {
    LPCSTR m_lpszClassName;
    int m_nObjectSize;
    UINT m_wSchema; // 0xFFFF: can't be stored
    // IMPLEMENT_DYNAMIC leaves this null; DYNCREATE and SERIAL put in the class's own
    // CreateObject.
    CObject* (*m_pfnCreateObject)();
    const CRuntimeClass* m_pBaseClass;

    // Null where the class can't be made by its record.
    CObject* CreateObject() const;
    static CObject* CreateObject(LPCSTR className);
    BOOL IsDerivedFrom(const CRuntimeClass* base) const;

    static CRuntimeClass* FromName(LPCSTR className);
    static CRuntimeClass* FromName(LPCWSTR className);

    // All records, in no order.
    static const CRuntimeClass* First();
    const CRuntimeClass* Next() const { return m_pNextClass; }

    // Mutable because the records are const and yet registration has to link them into the list.
    // It is null before registration, and stays null in the last record of the list.
    mutable const CRuntimeClass* m_pNextClass;
};

namespace platform
{
// Puts a class where FromName finds it.
struct ClassRegistration {
    // Keeps the address of the record, so the record must live as long as the list is used; the
    // macros pass static ones.
    explicit ClassRegistration(const CRuntimeClass& record);
};
}

class CObject
{
public:
    virtual ~CObject() = default;
    CObject(const CObject&) = delete;
    CObject& operator=(const CObject&) = delete;

    static const CRuntimeClass classCObject;
    virtual CRuntimeClass* GetRuntimeClass() const;
    BOOL IsKindOf(const CRuntimeClass* record) const { return GetRuntimeClass()->IsDerivedFrom(record); }
    BOOL IsSerializable() const { return GetRuntimeClass()->m_wSchema != 0xFFFF; }
    virtual void Serialize(CArchive& archive);

protected:
    CObject() = default;
};

// Pastes "class" and the name together, so it takes a plain class name without a namespace in
// front. The record itself is const and must not be written through the pointer this gives.
#define RUNTIME_CLASS(class_name) (const_cast<CRuntimeClass*>(&class_name::class##class_name))

// Leaves the class in its public section, so members written after the macro are public until the
// next access word.
#define DECLARE_DYNAMIC(class_name)                                                                                    \
public:                                                                                                                \
    static const CRuntimeClass class##class_name;                                                                      \
    CRuntimeClass* GetRuntimeClass() const override;

#define DECLARE_DYNCREATE(class_name)                                                                                  \
    DECLARE_DYNAMIC(class_name)                                                                                        \
    static CObject* CreateObject();

#define DECLARE_SERIAL(class_name)                                                                                     \
    DECLARE_DYNCREATE(class_name)                                                                                      \
    friend CArchive& operator>>(CArchive& archive, class_name*& object);

// The record holds only constants and addresses, so it may point to a base's record in another
// source before that source's statics have run.
#define IMPLEMENT_RUNTIMECLASS(class_name, base_class_name, schema, create)                                            \
    const CRuntimeClass class_name::class##class_name = {                                                              \
        #class_name, int(sizeof(class_name)), schema, create, &base_class_name::class##base_class_name, nullptr};      \
    CRuntimeClass* class_name::GetRuntimeClass() const                                                                 \
    {                                                                                                                  \
        return RUNTIME_CLASS(class_name);                                                                              \
    }                                                                                                                  \
    static const platform::ClassRegistration register##class_name(class_name::class##class_name);

#define IMPLEMENT_DYNAMIC(class_name, base_class_name)                                                                 \
    IMPLEMENT_RUNTIMECLASS(class_name, base_class_name, 0xFFFF, nullptr)

#define IMPLEMENT_DYNCREATE(class_name, base_class_name)                                                               \
    CObject* class_name::CreateObject()                                                                                \
    {                                                                                                                  \
        return new class_name;                                                                                         \
    }                                                                                                                  \
    IMPLEMENT_RUNTIMECLASS(class_name, base_class_name, 0xFFFF, class_name::CreateObject)

// The static_cast in the reading operator checks nothing, so it relies on ReadObject to hold the
// object to the record passed as expected.
#define IMPLEMENT_SERIAL(class_name, base_class_name, schema)                                                          \
    CObject* class_name::CreateObject()                                                                                \
    {                                                                                                                  \
        return new class_name;                                                                                         \
    }                                                                                                                  \
    IMPLEMENT_RUNTIMECLASS(class_name, base_class_name, schema, class_name::CreateObject)                              \
    [[maybe_unused]] CArchive& operator>>(CArchive& archive, class_name*& object)                                      \
    {                                                                                                                  \
        object = static_cast<class_name*>(platform::ReadObject(archive, RUNTIME_CLASS(class_name)));                   \
        return archive;                                                                                                \
    }

namespace platform
{
CObject* ReadObject(CArchive& archive, const CRuntimeClass* expected);
CObject* DynamicDownCast(const CRuntimeClass* record, const CObject* object);
}

// By the class records, so a class without a record of its own counts as its base.
#define STATIC_DOWNCAST(class_name, object) (static_cast<class_name*>(object))
#define DYNAMIC_DOWNCAST(class_name, object)                                                                           \
    (static_cast<class_name*>(platform::DynamicDownCast(RUNTIME_CLASS(class_name), object)))
