/*
 * Keeps the records of registered classes in one singly linked list and answers questions about
 * classes from them. Static ClassRegistration objects put their records in front of the list while
 * statics are initialised; FromName then walks that list, whereas IsDerivedFrom climbs the
 * separate chain of base records. Creating an object by name joins two steps: find the record,
 * then call its function pointer.
 */
#include "platform/base/Object.h"

#include <cstdio>
#include <cstring>

#include "platform/base/String.h"

namespace
{

// Both are null before any constructor runs, so a registration in another source may come first in
// the static order.
constinit const CRuntimeClass* firstClass = nullptr;
constinit const CRuntimeClass* lastClass = nullptr;

}

const CRuntimeClass CObject::classCObject = {"CObject", sizeof(CObject), 0xFFFF, nullptr, nullptr, nullptr};
static const platform::ClassRegistration registerCObject(CObject::classCObject);

platform::ClassRegistration::ClassRegistration(const CRuntimeClass& record)
{
    // A program and the library may each have a class of that name; to the linker both records are one.
    if (record.m_pNextClass || &record == lastClass) {
        std::fprintf(stderr, "Two classes are called %s. Give yours another name.\n", record.m_lpszClassName);
        return;
    }
    // New records go in front, so the first one registered stays last with a null m_pNextClass.
    // That is why the check above also compares with lastClass.
    record.m_pNextClass = firstClass;
    firstClass = &record;
    if (!lastClass)
        lastClass = &record;
}

const CRuntimeClass* CRuntimeClass::First()
{
    return firstClass;
}

CRuntimeClass* CRuntimeClass::FromName(LPCSTR className)
{
    for (const CRuntimeClass* record = firstClass; record; record = record->m_pNextClass) {
        if (className && !std::strcmp(record->m_lpszClassName, className))
            return const_cast<CRuntimeClass*>(record);
    }
    return nullptr;
}

CRuntimeClass* CRuntimeClass::FromName(LPCWSTR className)
{
    return FromName(CStringA(className));
}

CObject* CRuntimeClass::CreateObject() const
{
    if (m_pfnCreateObject)
        return m_pfnCreateObject();
    std::fprintf(stderr, "The class %s can't be made by its name without DECLARE_DYNCREATE.\n", m_lpszClassName);
    return nullptr;
}

CObject* CRuntimeClass::CreateObject(LPCSTR className)
{
    const CRuntimeClass* record = FromName(className);
    return record ? record->CreateObject() : nullptr;
}

BOOL CRuntimeClass::IsDerivedFrom(const CRuntimeClass* base) const
{
    const CRuntimeClass* record = this;
    // A class counts as derived from itself, as the walk starts with this record.
    while (record && record != base)
        record = record->m_pBaseClass;
    return record != nullptr;
}

CRuntimeClass* CObject::GetRuntimeClass() const
{
    return const_cast<CRuntimeClass*>(&classCObject);
}

void CObject::Serialize(CArchive&) {}

CObject* platform::DynamicDownCast(const CRuntimeClass* record, const CObject* object)
{
    return object && object->IsKindOf(record) ? const_cast<CObject*>(object) : nullptr;
}
